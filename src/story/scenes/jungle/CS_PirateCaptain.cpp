/*
 * Brings a boss into a flooding room and hands over to the fight, or shows only a chest once the
 * story is past it. The constructor chooses by the objective; if the fight is still to come,
 * Update() waits until the player has gone far enough up the room. From there each step books the
 * next through a camera move, a timer, a tween or a line of speech. The captain seen first is a
 * puppet, and the enemy that fights appears where it lands. The flag inited lets the entrance
 * start once, and not at all beside the chest.
 */
#include "core/effects/Bursts.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"

namespace {

// The captain's room. The gate falls shut, the water rises, and One-Hook Willy swims in.
class CS_PirateCaptain final : public CutScene {
 public:
  CS_PirateCaptain() {
    captain->play("swimming");
    captain->Alpha = 0;
    if (objective() > Globaler::jungles_revazeEnter) leaveReward();
  }

  void Update(GameTime time) override {
    // Z shrinks towards the top, so this is true once she has walked up past 896.
    if (!inited && Game1::player->Position.Z < 896) initScene();
    CutScene::Update(time);
  }

 private:
  // He has been beaten: only his chest is here, on dry ground until she can swim.
  void leaveReward() {
    inited = true;
    const bool canSwim = isIn(Game1::player->Inventory_NE, ItemList::Flippers);
    placeChest({mapCenter.X, 0, 640}, 11, canSwim);
    if (canSwim) return;
    Game1::WaterLevelUp = false;
    shutGate({768, 0, 64});  // beyond it she would drown
  }

  // Only a swimmer passes it.
  static void shutGate(Vector3 at) {
    LevelObject& gate = Game1::CurrentLevel->place("DoorGate", at);
    gate.Row = 2;
    gate.Velocity = {2, 1, 0};
  }

  void initScene() {
    inited = true;
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    shutGate({736, 0, 1480});
    sendPlayer({mapCenter.X, 0, Game1::player->Position.Z - 112}, facing::Up);
    focusCameraOnTarget({mapCenter.X, 480}, 2, {this, &CS_PirateCaptain::raiseWater});
  }
  void raiseWater() {
    Game1::WaterLevelUp = true;
    Game1::playSoundCue(cue::LakeRises);
    tweener.after(0.4f, 0.5f).repeat(2).begins(this, [this] {
      spawn<WaterRipple>(captain->getPosition(), 2, 6.f);
    });
    after(1, &CS_PirateCaptain::swimsIn);
  }
  void swimsIn() {
    smallSplash(captain->getPosition());
    tweener.tween(captain, 0.25f).to(captain->Alpha, 1);
    Game1::SControl->playSounds({cue::SwimStroke, cue::SwimStroke, cue::SwimStroke}, {0, 1000, 1000}, false);
    // 256 and 116 make 372, and the leap adds 136 more, so the boss appears at 508.
    tweener.tween(captain, 2).to(captain->myZ, captain->myZ + 116).then(this, &CS_PirateCaptain::leapsOut);
  }
  // Forward takes 0.6 s, up 0.3 s and down again, by the reflected repeat, another 0.3 s, so he
  // touches the ground just as lands() runs. The camera arrives after 1.6 s, when boss has long
  // been set; a pan shorter than the leap would let goPlayer() use a null pointer.
  void leapsOut() {
    focusCameraOnTarget({768, 690}, 1.6f, {this, &CS_PirateCaptain::goPlayer});
    Game1::playSoundCue(cue::HugeThingRises);
    bigSplash(captain->getPosition(), {32, 8});
    captain->play("jump");
    captain->showShadow = 1;
    tweener.tween(captain, 0.6f).to(captain->myZ, captain->myZ + 136);
    Game1::playSoundCue("hop_11");
    tweener.tween(captain, 0.3f).to(captain->myY, 100).ease(Ease::SineOut).repeat(1).reflect();
    after(0.6f, &CS_PirateCaptain::lands);
  }
  void lands() {
    captain->play("kill");
    const Vector3 at{captain->myX, 0, captain->myZ};
    spawn<T_Shockwave>(at, 32.f, 20.f, 8, 0.f, 0);
    Game1::makeLandDust(at, 1);
    boss = &Game1::CurrentLevel->placeEnemy("BossPirateCaptain", at);
  }

  void goPlayer() {
    boss->bounce(4.2f, 0.1f, 1);
    says("One-Hook Willy: Avast ye! This be as far as ye go, young lass.", &CS_PirateCaptain::almostStart);
  }
  void almostStart() {
    boss->bounce(4.2f, 0.1f, 1);
    says("One-Hook Willy: Draw yer blade, lil' scallywag! It be duelin' time!",
         &CS_PirateCaptain::startFight);
  }
  void startFight() {
    Game1::SwitchBGMusic("KM2_Boss_Mini", 2, 1);
    releasePlayer();
    focusCam = true;  // on the whole arena, until he is beaten
    boss->StartFight();
  }

  Puppet* captain = puppet("pirateCaptain", {mapCenter.X, 0, 256});
  Enemy* boss = nullptr;
  bool inited = false;
};

SCENE(CS_PirateCaptain);

}  // namespace
