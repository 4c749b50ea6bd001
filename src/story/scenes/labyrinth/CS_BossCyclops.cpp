/*
 * Prepares a boss court and runs the talk before the fight. The constructor reads the objective:
 * once that is far enough it places a chest, otherwise it parks the camera regions and leaves
 * Update to watch the way in. When she steps there, initScene places the boss, the lines follow
 * one another, and startFight frees her, brings the regions back and sets him going.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "state/Globaler.h"

namespace {

// A round court with four mirrors, and somebody who has not had a visitor for a long time.
class CS_BossCyclops final : public CutScene {
 public:
  CS_BossCyclops() {
    for (const Vector3& post : {Vector3{1504, 0, 1312}, {1504, 0, 1632}, {2208, 0, 1312}, {2208, 0, 1632}})
      Game1::CurrentLevel->place("MirrorPost", post);
    setPillars(false);
    inited = objective() >= Globaler::lab_getMirrorShield;
    if (inited) {
      placeChest({1856, 0, 1408}, MirrorShieldChest, has(ItemList::MirrorShield));
      eachThing("CameraOverrider", [](LevelObject& region) { region.Alive = false; });
    } else {
      parkCameraRegions(true);
    }
  }

  void Update(GameTime time) override {
    constexpr Rectangle WayIn{1728, 1856, 192, 64};
    if (!inited && isSheIn(WayIn)) {
      // Set before the scene starts, so that it starts only once; when all is over the constructor
      // has set it already.
      inited = true;
      initScene();
    }
    // Null until talk places it. From then on it blocks her as long as some RaisingWall is solid,
    // and gives way when none is.
    if (threshold) threshold->Collidable = isShutIn();
    CutScene::Update(time);
  }

 private:
  enum { ClosesWayIn = 9, MirrorShieldChest = 14 };

  static void setPillars(bool up) {
    eachThing("RaisingWall", [&](LevelObject& pillar) {
      // Only walls with this number move, while isShutIn looks at every RaisingWall.
      if (pillar.IDNumber == ClosesWayIn) setRaised(pillar, up);
    });
  }

  static bool isShutIn() {
    bool shut = false;
    eachThing("RaisingWall", [&](const LevelObject& pillar) { shut |= pillar.Collidable; });
    return shut;
  }

  void initScene() {
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    boss = &Game1::CurrentLevel->placeEnemy("BossCyclops", {1856, 0, 1440});
    sendPlayer({1856, 0, 1600}, facing::Up);
    Game1::player->RexTeleport_State = 0;
    focusCameraOnTarget({1856, 1472}, 2, {this, &CS_BossCyclops::talk});
  }
  void drawls(const char* line, void (CS_BossCyclops::*next)()) {
    // boss is null until initScene has placed him, so no drawl may come before that.
    boss->bounce(4.2f, 0.1f, 1);
    says(line, next);
  }
  void talk() {
    setPillars(true);
    // The raised pillars would hide whoever stands right behind them.
    threshold = &Game1::CurrentLevel->place("CollisionRect", {1728, 0, 1796});
    threshold->Size = {48, 0, 16};
    // It is there to stop her alone, so enemies do not collide with it.
    threshold->Enemy_Collidable = threshold->PlayerSlideOff = false;
    drawls("Cyclops: Straaaaanger...", &CS_BossCyclops::talk2);
  }
  void talk2() { drawls("Cyclops: Smaaaaash...", &CS_BossCyclops::talk3); }
  void talk3() {
    says("Raze: Wait! We don't have to fight!");
    says(
        "Raze: The <A>Minotaur <A>King made you do all this, didn't he? I'll beat him, and we'll all be "
        "free!",
        &CS_BossCyclops::talk4);
  }
  void talk4() { drawls("Cyclops: Nobody... leeeeaves...", &CS_BossCyclops::talk5); }
  void talk5() { drawls("Cyclops: Nobody... in the caaaastle...", &CS_BossCyclops::talk6); }
  void talk6() {
    says("Raze: I haven't come all this way to turn round now. Sorry about your eye.",
         &CS_BossCyclops::talk7);
  }
  void talk7() { drawls("Cyclops: Diiiiie...", &CS_BossCyclops::startFight); }
  void startFight() {
    Game1::SwitchBGMusic("KM2_Boss_Mini", 2, 1);
    releasePlayer();
    parkCameraRegions(false);
    boss->StartFight();
  }

  Enemy* boss = nullptr;
  LevelObject* threshold = nullptr;
  bool inited = false;  // she has come in, or it is all over
};

SCENE(CS_BossCyclops);

}  // namespace
