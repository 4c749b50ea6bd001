/*
 * Plays the cure of a sick zombie, whose saved state is 0 before the first talk, 1 while he waits
 * for a potion and Cured at the end. The constructor puts him in bed or, once cured, beside it as
 * a skeleton. When zombieTalk finds the potion on the player, it starts a chain in which each step
 * calls the next by a timer, a tween or the end of a spoken line, from drinkPotion to giveHeart.
 */
#include "core/effects/Smoke.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "framework/CueNames.h"

namespace {

// A zombie with a cold. There is a potion against that, and it works a little too well.
class CS_SickZombie final : public CutScene {
 public:
  CS_SickZombie() {
    if (Game1::Globals->sickZombieState < Cured) {
      zombie->Zdepth += OnTheBed;
      zombie->Size = {37, 22};  // the bed's, and he is heard on every side of it
      zombie->listens(166);
    } else {
      removeSigns();
      zombie->setPosition({352, 0, 268});
      becomeSkeleton();
    }
  }

  // She speaks to him at his bed.
  void zombieTalk() {
    int& state = Game1::Globals->sickZombieState;
    zombie->play("shake");
    // The first talk just asks, even if she has the potion with her. The jar is looked for from
    // the second talk on.
    if (state == 0) {
      state = 1;
      says("Zombie: B-b-brrr! I'm chilled to the b-b-bones. And I can see them.");
      says("Zombie: If only I had a <O>Dragonheart <O>Potion!");
      if (isIn(Game1::Globals->Learned_Potions, ItemList::Jar_Fire)) return;
      says(
          "Zombie: You d-don't know how to make a <O>Dragonheart <O>Potion? What do they teach you in "
          "school?");
      says("Zombie: What a p-pity. Achoo! Could you hand me my nose?");
    } else if (has(ItemList::Jar_Fire)) {
      removeSigns();
      says("Zombie: Is that... a <O>Dragonheart <O>Potion?! For m-m-me?!", &CS_SickZombie::drinkPotion);
    } else {
      says("Zombie: I still d-dream of a <O>Dragonheart <O>Potion. It's s-so cold in here.");
    }
  }

 private:
  enum { Cured = 2 };
  static constexpr float OnTheBed = 64;

  static void removeSigns() {
    eachThing("Sign", [](LevelObject& sign) { sign.Alive = false; });
  }
  void becomeSkeleton() {
    zombie->play("skeleton");
    zombie->listens(166);
  }

  void drinkPotion() {
    Game1::player->RemovePlayerControls = true;
    Game1::player->swapJar(ItemList::Jar_Fire, ItemList::Jar_Empty);
    zombie->Timer = 0;
    zombie->play("drink");
    tweener.after(0.4f).repeat(2).begins(this, [] { Game1::playSoundCue(cue::Plip); });
    // Both timers start now, so he boils for 0.75 seconds before warmsUp, not for 1.5.
    after(0.75f, &CS_SickZombie::boils);
    after(1.5f, &CS_SickZombie::warmsUp);
  }
  // It comes out of his ears.
  void boils() {
    zombie->play("boils");
    tweener.after(0.25f).repeat(2).begins(this, [this] {
      // A puff on either side, 48 from his middle, and each drifts on outward.
      for (const float side : {-1.f, 1.f})
        spawn<P_WhiteSmoke>(zombie->getPosition() + Vector3{48 * side, 40, 0}, Vector3{4 * side, 1, 0},
                            P_WhiteSmoke::White, false)
            .Zdepth += OnTheBed;
    });
  }
  void warmsUp() {
    zombie->play("curedInBed");
    says("Zombie: Aaaah! That warms me right up! I can feel my toes! Both of them!", &CS_SickZombie::jumpOut);
  }
  void jumpOut() {
    // He will land at x 352, and this keeps her 72 to the right of it.
    Game1::player->MoveToPosition({424, 0, 266}, facing::Left);
    Game1::player->completion = {this, &CS_SickZombie::hasRoom};
  }
  void hasRoom() {
    Game1::player->turn(facing::Left);
    after(0.3f, &CS_SickZombie::leapsOutOfBed);
  }
  void leapsOutOfBed() {
    // Until now he had the size of the bed, which must not go with him.
    zombie->Size = {12, 8};
    zombie->play("curedStand");
    zombie->jump(32, 0.5f);
    // As long as the jump, so he comes down just as he arrives. The constructor puts the cured
    // zombie on the same spot.
    tweener.tween(zombie, 0.5f)
        .to(zombie->myX, 352)
        .to(zombie->myZ, 268)
        .then(this, &CS_SickZombie::isSoWarm);
  }
  void isSoWarm() {
    // Takes back what the constructor added, and not before he has landed, so he keeps the depth
    // he had in bed during the leap.
    zombie->Zdepth -= OnTheBed;
    zombie->showShadow = 1;
    says("Zombie: I'm so warm! So nice and warm!");
    says("Zombie: Almost a little too warm.", &CS_SickZombie::burn);
  }

  // --- Too well
  void burn() {
    // The timers run on after this method has returned, so they take the position by value.
    const Vector3 at = zombie->getPosition();
    tweener.after(0.025f).repeat(40).begins(this, [at] {
      blaze(at - Vector3{28, 0, 24}, at + Vector3{28, 0, 24});
    });
    tweener.after(0.2f).repeat(5).begins(this, [at] {
      Game1::makeLightOrb(at + Vector3{0, 0, 30}, 4, 2, 0, 0);
      Game1::playSoundCue(cue::FireCatches);
    });
    // The change falls amid the flames: 40 times 0.025 and 5 times 0.2 both come to one second, so
    // he turns halfway through and speaks a second after they end.
    after(0.5f, &CS_SickZombie::becomeSkeleton);
    after(2, &CS_SickZombie::isThin);
  }
  void isThin() {
    says("Zombie: I may have overdone it. Well, I won't be needing this anymore. Here!",
         &CS_SickZombie::giveHeart);
  }
  void giveHeart() {
    // Her controls have been off since drinkPotion, and no other step here sets them back, so the
    // whole chain has to lead to this one.
    Game1::player->RemovePlayerControls = false;
    give(ItemList::HeartQ_1);
    Game1::Globals->sickZombieState = Cured;
  }

  Puppet* zombie = puppet("sickZombie", {256, 0, 204});
};

SCENE(CS_SickZombie);

}  // namespace

SCENE_STEP(CS_SickZombie, zombieTalk);
