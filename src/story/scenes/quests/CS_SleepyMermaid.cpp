/*
 * Lets a sleeping mermaid be woken once and leave for the sea. The constructor lays her on the
 * beach while the saved state is 0, and wakeUp starts a chain of steps, each called by a timer, a
 * tween or the end of a spoken line, that ends with the camera going back to the player.
 */
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

// A mermaid has fallen asleep on the beach, and is late for somebody.
class CS_SleepyMermaid final : public CutScene {
 public:
  CS_SleepyMermaid() {
    // On later visits the mermaid stays null, so wakeUp and the steps after it need a scene that
    // was built with state 0.
    if (Game1::Globals->sleepyMermaidState != 0) return;
    mermaid = puppet("mermaid", {1984, 0, 1948});
    mermaid->Zdepth += 16;
    mermaid->showShadow = 2;
    mermaid->play("sleep");
    mermaid->listens(162);
    sleeps({1968, 0, 1900});
  }

  // She has been played awake, perhaps from far along the beach.
  void wakeUp() {
    // Saved at the start, so a scene built anew from here on has no mermaid.
    Game1::Globals->sleepyMermaidState = 1;
    Game1::player->RemovePlayerControls = true;
    // Halfway between where she sleeps, at x 1984, and where she will land in the sea, at 1792.
    focusCameraOnTarget({1888, 1980}, 1);
    wakes();
    Game1::player->lookAt(mermaid->getPosition());
    mermaid->isNPC = false;
    mermaid->play("awake");
    mermaid->jump();
    mermaid->bounce();
    after(1, &CS_SleepyMermaid::thanks);
  }

 private:
  void thanks() {
    mermaid->play("chats");
    says("Mermaid Marigold: Blub! I've overslept! Thank you, thank you! I'm so late!",
         &CS_SleepyMermaid::thinksOfHim);
  }
  void thinksOfHim() {
    mermaid->play("dreams");
    says("Mermaid Marigold: I've sneaked out to meet my sweetheart. He's got two legs! Don't tell my father!",
         &CS_SleepyMermaid::isInAHurry);
  }
  void isInAHurry() {
    mermaid->play("holdsBreath");
    says("Mermaid Marigold: I'd love to chat, but he can only hold his breath for so long!",
         &CS_SleepyMermaid::jumpOut);
  }
  void jumpOut() {
    mermaid->play("jump");
    mermaid->Se = SpriteEffects::FlipHorizontally;
    // The leap through the air and the tween along the ground both take 0.5 seconds, so she comes
    // down where farewell makes the splash.
    mermaid->jump(40, 0.5f, false);
    mermaid->collide = false;
    constexpr Vector3 Sea{1792, 0, 1980};
    Game1::player->lookAt(Sea);
    tweener.tween(mermaid, 0.5f)
        .to(mermaid->myX, Sea.X)
        .to(mermaid->myZ, Sea.Z)
        .then(this, &CS_SleepyMermaid::farewell);
  }
  // Used twice at the same spot, once as she lands and once as she dives.
  void splash() const {
    bigSplash(mermaid->getPosition());
    Game1::playSoundCue(cue::HugeThingRises);
  }
  void farewell() {
    mermaid->showShadow = 0;
    mermaid->play("water");
    mermaid->Se = SpriteEffects::FlipHorizontally;
    splash();
    says("Mermaid Marigold: Bye-bye! Come and visit us! Bring gills!", &CS_SleepyMermaid::vanish);
  }
  void vanish() {
    mermaid->play("dive", "hide");
    splash();
    after(0.8f, &CS_SleepyMermaid::looksBack);
  }
  void looksBack() {
    spawn<WaterRipple>(mermaid->getPosition() + Vector3{0, 0, 8}, 2, 4.f);
    returnCamToLily(1, 0);
  }

  Puppet* mermaid = nullptr;
};

SCENE(CS_SleepyMermaid);

}  // namespace

SCENE_STEP(CS_SleepyMermaid, wakeUp);
