/*
 * Runs the laboratory: the doctor's speech, the start of his fight, the coils, and the closing
 * narration that leads to the next level. If he is already beaten, the constructor puts out a
 * chest and stops, so neither boss nor speech appears. Otherwise she walks in, talk to talk7
 * follow one another, and begins shuts the gates and starts the fight. The coils and the ending
 * are separate entry points, registered as scene steps at the bottom. Stuck zombies stir on their
 * own timer throughout.
 */
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/Motion.h"
#include "story/scenes/darklands/MansionArena.h"

namespace {

// The laboratory. Dr. Hekyll is busy, and takes her for his new assistant.
class CS_BossScientist final : public MansionArena {
 public:
  CS_BossScientist() {
    coilLeft->play("off");
    coilRight->play("offLeft");
    puppet("scientistTable", {636, 0, 192})->play("on");
    // The glows are made without the puppet helper that the coils use, so they have to be added to
    // the level's puppets by hand. They stay hidden until charges.
    for (Puppet* glow : {glowLeft, glowRight}) {
      glow->play("hide");
      Game1::LOPuppets.add(glow);
    }
    if (Game1::Globals->Def_BossScientist) {
      placeChest({mapCenter.X, 0, 448}, 23, objective() > Globaler::dark_fightScientist);
      return;
    }
    Game1::CurrentLevel->placeEnemy("BossScientist", {mapCenter.X, 0, 304});
    // Once the level's music has begun, or it would go on.
    tweener.after(0).then(this, [this] { walkIn({this, &CS_BossScientist::talk}); });
  }

  // Whoever is stuck in the walls struggles, now one, now another.
  void Update(GameTime time) override {
    // The timer is tested before it is lowered, so a zombie stirs on the update after it has
    // dropped below zero. A new pause is drawn even if there was no zombie to stir.
    if (zombieTimer < 0) {
      stirZombie();
      zombieTimer = Game1::Next(500, 3000);
    } else {
      zombieTimer -= slowed(time);
    }
    CutScene::Update(time);
  }

  // The coils answer half a second after the call.
  void lightUpCoils() { after(0.5f, &CS_BossScientist::charges); }

  // She holds the third piece of the key.
  void postFight() {
    // Controls and display are not given back here, since the narration ends by leaving the level.
    Game1::Gui->HideHud = Game1::player->RemovePlayerControls = true;
    Game1::player->Direction = facing::Down;
    narrates(12, "Grandpa: At long last <B>Raze held all three pieces of the key in her hands!");
    narrates(
        12,
        "Grandpa: But somebody else had heard of it, too. And so the <A>Minotaur <A>King set his plans in "
        "motion...",
        &CS_BossScientist::changeLevel);
  }

 private:
  static void stirZombie() {
    int count = 0;
    eachThing("WallZombie", [&](LevelObject&) { ++count; });
    if (count == 0) return;
    // The first pass counts, the second picks. With three zombies and 1 drawn, the first visit
    // lowers it to 0 and the second zombie matches; after that it is negative and nobody else
    // does. The check above keeps an empty room from drawing out of zero.
    int chosen = Game1::Next(count);
    eachThing("WallZombie", [&](LevelObject& zombie) {
      if (chosen-- == 0) zombie.Frame = 1;
    });
  }

  // --- His speech
  void hekyll(std::string_view line, void (CS_BossScientist::*next)()) {
    bounceBoss();
    says(line, next);
  }
  void talk() {
    hekyll(
        "Dr. Hekyll: What took you so long? Without an assistant my efficiency has dropped by 3.47 percent! "
        "3.48!",
        &CS_BossScientist::talk2);
  }
  void talk2() {
    hekyll("Dr. Hekyll: I had to clean up the last one myself. The smell was unbearable. He'd have hated it.",
           &CS_BossScientist::talk3);
  }
  void talk3() {
    hekyll("Dr. Hekyll: Now make yourself useful, put on some gloves, and hold this spleen-",
           &CS_BossScientist::turnScientist);
  }
  void turnScientist() {
    // No pointer to the boss is kept, so he is found through the enemy list. That relies on every
    // enemy in the room being a BossScientist.
    for (Enemy* boss : Game1::CurrentLevel->Enemies) steps::BossScientist::Turn(*boss);
    after(0.5f, &CS_BossScientist::talk4);
  }
  void talk4() {
    hekyll(
        "Dr. Hekyll: You're not from the agency. I suppose that you've come for my ancient magic artifact?",
        &CS_BossScientist::talk5);
  }
  void talk5() {
    hekyll("Dr. Hekyll: Since it came to me, I can power a whole legion of experiments! And a toaster!",
           &CS_BossScientist::talk6);
  }
  void talk6() {
    hekyll(
        "Dr. Hekyll: All my evil ideas slept. Now they're alive! Only my ambition can limit them, and "
        "it won't!",
        &CS_BossScientist::talk7);
  }
  void talk7() {
    // He bounces once for two lines, which is why hekyll is not used here. Only the second line
    // leads on to the fight.
    bounceBoss();
    says("Dr. Hekyll: I'd sooner die than give it up! I've tried both. Dying was all right.");
    says("Dr. Hekyll: Prepare to become my latest subject, thief!", &CS_BossScientist::begins);
  }
  void begins() {
    shutGates();
    startFight("KM2_Boss_Main");
  }

  void charges() {
    Game1::playSoundCue(cue::CoilsCrackle);
    Game1::Camera->Shake(12, 0.95f);
    // Each coil goes on to its second picture by itself, while the glows end hidden again, ready
    // for another charge.
    coilLeft->play("on", "ballsOut");
    coilRight->play("onLeft", "ballsOutLeft");
    glowLeft->play("on", "hide");
    glowRight->play("onLeft", "hide");
  }

  void changeLevel() {
    centreView();
    // The objective and the fade are set before leaveFor, so that both are in place when the
    // change of level is asked for.
    Game1::Globals->reach(Globaler::lab_talkToBlacksmith);
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::FadeAlpha = 1;
    Game1::leaveFor("labyrinth-forge.tmx", 0);
  }

  // The right one is the left one's mirror image.
  static constexpr Vector3 LeftWall{324, 0, 84}, RightWall{1084, 0, 84};
  // These are filled in before the constructor's body runs, so it can play them at once.
  Puppet *coilLeft = puppet("scientistCoils", LeftWall), *coilRight = puppet("scientistCoils", RightWall);
  Puppet* glowLeft = Lifetime::make<Puppet>("scientistCoilLight", LeftWall);
  Puppet* glowRight = Lifetime::make<Puppet>("scientistCoilLight", RightWall);
  int zombieTimer = 0;  // ms until the next one stirs
};

SCENE(CS_BossScientist);

}  // namespace

SCENE_STEP(CS_BossScientist, lightUpCoils);
SCENE_STEP(CS_BossScientist, postFight);
SCENE_STEP(CS_BossScientist, freeExit);
