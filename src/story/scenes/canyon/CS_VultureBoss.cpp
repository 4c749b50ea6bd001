#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// The roof of the temple, among the clouds. Somebody up here has been waiting for lunch.
class CS_VultureBoss final : public CutScene {
 public:
  CS_VultureBoss() {
    int& portal = Game1::Globals->Portal_Temple;
    portal = std::max(portal, 2);
    for (const auto& [x, z, frame] : Clouds) {
      LevelObject& cloud = Game1::CurrentLevel->place("SceneryCloud", {x, 0, z});
      cloud.Frame = frame;
      cloud.Zdepth = z < 1000 ? 1.5f : 2000;  // behind the roof, or before everything
    }
    setWalls(false);
    if (objective() < Globaler::canyons_headToGolem) return;
    inited = true;
    placeChest({mapCenter.X, 0, 640}, 12, owns(ItemList::GrappleHook));
  }

  // The camera keeps the roof in view until she has her reward. The roof is a little wider than the picture,
  // which leans to her side.
  void Update(GameTime time) override {
    const Player& player = *Game1::player;
    if (focusCam && owns(ItemList::GrappleHook) && player.CurrentAnimation != Animations::GetItem) {
      focusCam = false;
      centreView();
      closeBehindWalls(false);
    }
    if (!inited && player.Position.Z < 896) initScene();
    if (boss) CameraPosition.X = MathHelper::Lerp(mapCenter.X, player.Position.X, 0.1f);
    CutScene::Update(time);
  }

 private:
  static constexpr struct {
    int x, z, frame;
  } Clouds[] = {{200, 555, 1},   {555, 500, 0},   {1000, 500, 1},  {1400, 555, 1},
                {1700, 500, 0},  {2100, 555, 1},  {200, 1500, 1},  {650, 1580, 0},
                {1100, 1580, 1}, {1400, 1500, 1}, {1700, 1530, 0}, {2100, 1500, 1}};

  // The raised walls would hide her.
  static void closeBehindWalls(bool close) {
    for (const int column : {11, 12, 13})
      Game1::CurrentLevel->setCodeAt(Level::middleOf(13, column), close ? ground::BottomHalf : ground::Floor);
  }

  void initScene() {
    inited = true;
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    sendPlayer({mapCenter.X, 0, Game1::player->Position.Z - 180}, facing::Up);
    focusCameraOnTarget({mapCenter.X, 584}, 2, {this, &CS_VultureBoss::dropVulture});
  }
  void dropVulture() {
    Game1::playSoundCue(cue::VultureDives);
    Game1::Camera->Shake(8, 0.96f);
    setWalls(true);
    closeBehindWalls(true);
    boss = &Game1::CurrentLevel->placeEnemy("BossVulture", {768, 0, 448});
    after(2, &CS_VultureBoss::vultureSpeaks);
  }
  void vultureSpeaks() {
    boss->bounce(4.2f, 0.1f, 1);
    says("Vulture: Oh, is it lunch time already?", &CS_VultureBoss::startFight);
  }
  void startFight() {
    Game1::SwitchBGMusic("KM2_Boss_Mini", 2, 1);
    Game1::playSoundCue(cue::VultureDives);
    releasePlayer();
    focusCam = true;
    boss->StartFight();
  }

  Enemy* boss = nullptr;
  bool inited = false;
};

SCENE(CS_VultureBoss);

}  // namespace
