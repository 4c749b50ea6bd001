#include <algorithm>

#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "objects/traps/Traps.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// The heart of the shell is just a pool of water. Then somebody throws a rock into it.
class CS_OctopusBoss final : public CutScene {
 public:
  CS_OctopusBoss() {
    if (Game1::Globals->Def_BossOctopus) {
      placeChest({mapCenter.X, 0, mapCenter.Y}, 21, objective() >= Globaler::jungles_revazeComplete);
      runDry(1);
    } else {
      after(0, &CS_OctopusBoss::walkIn);  // once the level's music has begun, or it would go on
    }
  }

  // While the water is low, the ceiling comes down on whoever stays on the ledges. From the last blow until
  // she has put the heart away it holds, or a block would hang over her all the time.
  void Update(GameTime time) override {
    CutScene::Update(time);
    Player& player = *Game1::player;
    player.WadeDepth = Game1::Globals->Def_BossOctopus ? 0 : depthAt(player.PositionV2());
    if (Game1::Globals->Def_BossOctopus) runDry(0.02f);
    const bool octopusBursts = boss && boss->Alive && boss->Health < 1;
    if (Game1::WaterLevelAlpha >= 0.05f || octopusBursts || trapsRest()) {
      fallingRocksTimer = -1000;
    } else if (player.Position.X < 512 || player.Position.X > 1280) {
      fallingRocksTimer += slowed(time);
      if (fallingRocksTimer <= 500) return;
      fallingRocksTimer = -500;
      Game1::Camera->Shake(8, 0.999f);
      Game1::CurrentLevel->place("FallingBlock", player.Position);
    }
  }

  void throwRock() {
    Player& player = *Game1::player;
    posePlayer(0, 13);
    rock = &shots::B_OctoRock({player.Position.X, 48, player.Position.Z}, {});
    after(0.2f, &CS_OctopusBoss::letsGo);
    for (float rumble : {1.9f, 2.1f, 2.3f})
      tweener.after(rumble).then(this, [] { Game1::Camera->Shake(12, 0.95f); });
    after(2.5f, &CS_OctopusBoss::raiseOctopus);
  }

  // She has the key, and something tickles.
  void achoo() {
    Game1::player->RemovePlayerControls = true;
    Game1::playSoundCue(cue::SneezeBegins);
    says("<P>Revaze: Ahh...", &CS_OctopusBoss::achoo2);
  }

 private:
  // The pool sinks away with its master, so that the reward lies on the ground.
  static void runDry(float by) {
    constexpr std::string_view Pool = "turtle/lagoon-208x192x4", Deep = "turtle/lagoonDeep-208x192x4";
    Level& level = *Game1::CurrentLevel;
    bool isDry = false;
    for (AnimTile* tile : level.Animations)
      if (tile->name == Pool || tile->name == Deep) isDry = (tile->opacity -= by) <= 0;
    if (!isDry) return;
    level.removeScenery(Pool);
    level.removeScenery(Deep);
    for (int row = 0; row < level.Height; ++row)
      for (int column = 0; column < level.Width; ++column)
        if (level.Grid_Collision.at(row, column) == ground::ShallowWater)
          level.Grid_Collision.set(row, column, ground::Floor);
  }

  // In the middle of the pool the water reaches up to her waist.
  static int depthAt(Vector2 feet) {
    constexpr Vector2 Middle{896, 552}, Reach{272, 200};
    constexpr float Waist = 5;
    const float out = ((feet - Middle) / Reach).Length();
    return toInt(Waist * std::clamp(3 - 2.8f * out, 0.f, 1.f));
  }

  void walkIn() {
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    sendPlayer({mapCenter.X, 0, 768}, facing::Up);
    focusCameraOnTarget({mapCenter.X, 640}, 2.5f, {this, &CS_OctopusBoss::shutDoor});
  }
  void shutDoor() {
    narrates(12,
             "Grandpa: After braving many dangers, our young hero finally reached the heart of <P>Revaze's "
             "shell.");
    narrates(11, "Raze: Well? It's just a pool of water.");
    narrates(1, "Zavud: If I were <B>Raze, I'd throw a rock in there!");
    narrates(11, "Raze: Yeah!");
    narrates(12, "Grandpa: Oh ho ho! You know, there are times when it is best not to disturb the-");
    askChildren("Raze / Zavud: Rock! Rock! Rock!", "octopusThrowRock", "Throw rock!", "...throw rock");
  }
  void letsGo() {
    Game1::player->PuppetMode = false;
    Game1::playSoundCue(cue::BonesRattle);
    rock->Velocity = {0, 6, -6};
  }

  void raiseOctopus() {
    LevelObject& gate = Game1::CurrentLevel->place("DoorGate", {864, 0, 968});
    gate.Row = 2;
    gate.Velocity = {2, 1, 0};
    Game1::Camera->Shake(12, 0.96f);
    Game1::playSoundCue(cue::BoltStrikes);
    const Vector3 at{mapCenter.X, 0, 512};
    boss = &Game1::CurrentLevel->placeEnemy("BossOctopus", at);
    Game1::makeParticleExplosion(at, {175, 224, 255}, 100, 10, 0.5f);
    Game1::makeParticleExplosion(at, Color::White, 100, 10, 0.5f);
    Game1::playSoundCue(cue::HugeThingRises);
    after(1, &CS_OctopusBoss::octopusSpeaks);
  }
  void gurgles(int further) {
    tweener.after(1).repeat(further).begins(this, [] { Game1::playSoundCue(cue::PowerLetGo); });
  }
  void octopusSpeaks() {
    gurgles(1);
    says("Octopus: Freeeeeshhhh fleeeesshhhhhh.", &CS_OctopusBoss::grandpaAgain);
  }
  void grandpaAgain() {
    narrates(6, "Grandpa: The pirate's deadly pet octopus emerged from the waters, ready to follow orders!",
             &CS_OctopusBoss::finalOctoDialog);
  }
  void finalOctoDialog() {
    gurgles(2);
    says("Octopus: Squeeeeeeze, teeeeaaaar, devoouuuur.", &CS_OctopusBoss::goPlayer);
  }
  void goPlayer() {
    Game1::SwitchBGMusic("KM2_Boss_Main", 2, 1);
    boss->StartFight();
    releasePlayer();
  }

  void achoo2() {
    Game1::playSoundCue(cue::SneezeBegins);
    says("<P>Revaze: Ahh...", &CS_OctopusBoss::switchMaps);
  }
  void switchMaps() {
    Game1::Globals->reach(Globaler::jungles_revazeComplete);
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::FadeAlpha = 1;
    Game1::leaveFor("jungles-24x20.tmx", 4);
  }

  Projectile* rock = nullptr;  // in her hands, and then in the air
  Enemy* boss = nullptr;
  int fallingRocksTimer = 0;  // ms towards the next one
};

SCENE(CS_OctopusBoss);

}  // namespace

SCENE_STEP(CS_OctopusBoss, throwRock);
SCENE_STEP(CS_OctopusBoss, achoo);
