/*
 * Runs a boss fight round one chest, which is bait until the boss is beaten and the reward
 * afterwards. The constructor sets the hall up from the story flags and, before the intro has been
 * played, starts a short talk. Two steps are started from outside: initScene, whose chain brings
 * the boss in and ends by raising the walls for the fight, and postFight, whose chain tells the
 * end and leaves for another level.
 */
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Narratorer.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// A lone chest in an empty hall. It is not that kind of chest. Those who tell of it speak from below, and
// leave the lamp above in view.
class CS_GenieBoss final : public CutScene {
 public:
  CS_GenieBoss() {
    const Globaler& story = *Game1::Globals;
    int& portal = Game1::Globals->Portal_Temple;
    // This can only raise it: 1 becomes 3, but 5 stays 5.
    portal = std::max(portal, 3);
    const bool isBeaten = story.Def_BossDjinn, isOver = objective() >= Globaler::canyons_talkToOwlAgain;
    if (!isOver && !isBeaten && !story.playedGenieIntro) {
      leadPlayer({mapCenter.X, 0, 832}, facing::Up);  // as far as the picture reaches
      focusCameraOnTarget({mapCenter.X, 576}, 2, {this, &CS_GenieBoss::littleTalk});
    }
    // Three cases: not beaten gives Bait; beaten, but with the objective still before
    // canyons_talkToOwlAgain, gives Reward with false; both gives Reward with true. The chain of
    // postFight is what leads from the second case to the third.
    placeChest(startpos, isBeaten ? Reward : Bait, isBeaten && isOver);
    parkCameraRegions(true);
    eachThing("RaisingWall", lowerAtOnce);
  }

  // --- She has opened the chest
  void initScene() {
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    Game1::Gui->HideHud = Game1::player->RemovePlayerControls = true;
    focusCameraOnTarget(lying(startpos), 0.5f, {this, &CS_GenieBoss::addGenie});
  }

  // --- She has shown what was in the other one
  void postFight() {
    // No later step of this scene gives the controls back: the baseball scene keeps them off, and
    // its loadMap returns them.
    Game1::Gui->HideHud = Game1::player->RemovePlayerControls = true;
    Game1::player->Direction = facing::Down;
    narrates(12, "Grandpa: After a long, hot battle, <B>Raze was one key piece closer to the Labyrinth!");
    narrates(5, "Zavud: Yeah, yeah, <B>Raze found another piece, blah blah blah.");
    narrates(5, "Zavud: What about me and the <A>Minotaur <A>King? We haven't been in this for AGES!");
    narrates(12, "Grandpa: Oh ho! Meanwhile, behind high walls, dark plans were taking shape...",
             &CS_GenieBoss::changeLevel);
  }

 private:
  enum { Reward = 22, Bait = 101 };

  void littleTalk() {
    // From now on the constructor skips the walk and the talk.
    Game1::Globals->playedGenieIntro = true;
    narrates(-1, "Grandpa: In the middle of the hall <B>Raze saw a single treasure chest.");
    narrates(5, "Zavud: Free loot!");
    narrates(7, "Raze: Something about this seems strange...", &CS_GenieBoss::releasePlayer);
  }

  void addGenie() {
    // As large as he is, and before him.
    for (Vector2 aside : {Vector2{0, 156}, {-60, 130}, {60, 130}, {0, 90}, {-62, 50}, {66, 44}, {0, 36}})
      spawn<SmokePuff>(startpos + Vector3{aside.X, aside.Y, 0}, 5.f, 7.f);
    // Throws her back from the chest, down the picture, and off the ground.
    Game1::player->DamageVelocity.Z = 6;
    Game1::player->Velocity.Y = 4;
    Game1::Camera->Shake(25, 0.98f);
    Game1::playSoundCue(cue::Transformation);
    Game1::playSoundCue(cue::BoltStrikes);
    Game1::playSoundCue("poof");
    const Vector3 at = startpos - Vector3{0, 0, 64};
    Game1::makeParticleExplosion(at, Color::White, 50, 20, 0.5f);
    for (int i = 0; i < 2; ++i) Game1::makeRadialLight(at, Color::White, 40, 1, 0, 0.1f);
    Game1::makeLightOrb(at, 25, 1, 0, 0);
    // He is placed 0.2 seconds later, behind the smoke, and genieTalk follows at 1.2, so boss is
    // set before it is used. The place is captured by value because addGenie has long returned by
    // then.
    tweener.after(0.2f).then(this, [this, at] { boss = &Game1::CurrentLevel->placeEnemy("BossGenie", at); });
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.5f, 0.4f, true, 1);
    after(1.2f, &CS_GenieBoss::genieTalk);
  }
  void genieTalk() {
    boss->bounce(4.2f, 0.1f, 1);
    says("Ancient Djinn: WHO LIFTS MY LID?! Two thousand years I slept, and you didn't even knock!");
    says("Ancient Djinn: My master hid his treasure here, and bade me guard it. I'm very good at it.");
    says("Ancient Djinn: You get three wishes. The first is to run. The others won't be needed!",
         &CS_GenieBoss::startTheFight);
  }
  void startTheFight() {
    Game1::SwitchBGMusic("KM2_Boss_Main", 2, 1);
    releasePlayer();
    boss->StartFight();
    // These two undo what the constructor did for the quiet hall, where the camera regions were
    // parked and the walls lowered.
    parkCameraRegions(false);
    setWalls(true);
  }

  void changeLevel() {
    centreView();
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::FadeAlpha = 1;
    Game1::leaveFor("baseball.tmx", 0);
    Game1::Globals->reach(Globaler::canyons_talkToOwlAgain);
  }

  const Vector3 startpos{mapCenter.X, 0, 640};
  Enemy* boss = nullptr;
};

SCENE(CS_GenieBoss);

}  // namespace

SCENE_STEP(CS_GenieBoss, initScene);
SCENE_STEP(CS_GenieBoss, postFight);
