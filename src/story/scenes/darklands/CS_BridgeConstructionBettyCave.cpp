/*
 * Plays a rescue from a wolf pack while the objective is dark_saveBetty. With any other objective
 * the constructor just empties the cave. Otherwise a puppet takes the place of Betty's NPC, she
 * calls for help, and attack sets the wolves loose. Update looks at the list of enemies on each
 * frame and starts the thanks when it is empty. The steps in between call one another through the
 * camera, the dialogue and timers.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// The wolves' cave. Betty the builder has been cornered, and the pack waits for its dinner.
class CS_BridgeConstructionBettyCave final : public CutScene {
 public:
  CS_BridgeConstructionBettyCave() {
    if (objective() == Globaler::dark_saveBetty) {
      replaceBetty();
      moveLily();
    } else {
      clearCave();
    }
  }

  void Update(GameTime time) override {
    const auto& pack = Game1::CurrentLevel->Enemies;
    if (objective() == Globaler::dark_saveBetty) {
      // An empty pack counts as a victory only while she has health left. hasCompleted is needed
      // since the pack stays empty on the frames after thankYou, which would otherwise start again
      // and again.
      if (!pack.empty())
        hop(slowed(time));
      else if (!hasCompleted && Game1::player->Health > 0)
        thankYou();
    }
    // The pack is restless while they speak.
    if (focusCam)
      for (Enemy* wolf : pack) wolf->Update(time);
    CutScene::Update(time);
  }

 private:
  static constexpr Vector2 BettysCorner{608, 336};

  // Nobody has been beaten here: they are simply not at home.
  static void clearCave() {
    Game1::CurrentLevel->Enemies.clear();
    eachThing("NPC_2", [](LevelObject& person) { person.Alive = false; });
  }
  void replaceBetty() {
    eachThing("NPC_2", [this](LevelObject& person) {
      // The puppet's name is one above the person's number: an IDNumber of 20 would give "npc21".
      // If no NPC_2 is there, betty stays null, which the later steps check for.
      betty = puppet("npc" + std::to_string(person.IDNumber + 1), person.Position);
      betty->showShadow = 1;
      betty->standsFirm();
      betty->play("runDown");
      person.Alive = false;
    });
  }

  void hop(int ms) {
    // Drawn as 250, with frames of 16 ms, the timer is at -6 after sixteen frames, and the next
    // call makes a wolf hop. It starts at 0, so the first hop comes at once.
    if (minoTimer >= 1) {
      minoTimer -= ms;
      return;
    }
    const auto& pack = Game1::CurrentLevel->Enemies;
    // Needs a pack that isn't empty, which Update has checked before it calls.
    pack[Game1::Next(pack.size())]->Velocity.Y = 3;
    minoTimer = Game1::Next(100, 500);
  }

  // --- Help!
  void moveLily() {
    Game1::SwitchBGMusic("KM2_Cave", 0.01f, 1);
    sendPlayer({608, 0, 640}, facing::Up);
    focusCameraOnTarget({608, 500}, 1, {this, &CS_BridgeConstructionBettyCave::goBetty});
  }
  void bettyHops() {
    if (betty) betty->bounce();
  }
  void goBetty() {
    bettyHops();
    says("Betty: Help! I've told them that I'm all elbows! They say they like elbows!",
         &CS_BridgeConstructionBettyCave::howl);
  }
  void howl() {
    Game1::playSoundCue(cue::WolfHowls);
    after(1, &CS_BridgeConstructionBettyCave::attack);
  }
  void attack() {
    Game1::SwitchBGMusic("KM2_Boss_Mini", 2, 1);
    goPlayer();
    for (Enemy* wolf : Game1::CurrentLevel->Enemies) wolf->release(Game1::Next(1000));
  }

  // --- The pack is beaten
  void thankYou() {
    hasCompleted = true;
    // The dialogue hangs on the end of her walk, not on the camera's.
    Game1::player->completion = Action(this, &CS_BridgeConstructionBettyCave::speakBetty);
    sendPlayer({528, 0, 416}, facing::Up);  // out of her way
    Game1::SwitchBGMusic("KM2_Cave", 0.01f, 1);
    focusCameraOnTarget(BettysCorner, 1);
  }
  void speakBetty() {
    Game1::player->Direction = facing::Up;
    if (betty) betty->play("idleDown");
    bettyHops();
    says("Betty: You did it! And I'd only come in here for a bit of firewood!");
    says("Betty: I'd better get back to work. That bridge won't finish itself. I've waited to see.",
         &CS_BridgeConstructionBettyCave::leaveBetty);
    // Called as soon as the lines are handed over. leaveBetty waits until the last one is done.
    Game1::Globals->reach(Globaler::dark_crossBridge);
  }
  void leaveBetty() {
    // Without a puppet there is nobody to run, but the map and the controls still have to be seen
    // to.
    if (!betty) return bettyIsGone();
    Game1::player->Direction = facing::Down;
    betty->collide = false;
    runsOut(*betty, 1024, 3);
    after(2, &CS_BridgeConstructionBettyCave::bettyIsGone);
  }
  void bettyIsGone() {
    updateMap();
    goPlayer();
  }

  void goPlayer() { releasePlayer(); }

  Puppet* betty = nullptr;
  int minoTimer = 0;          // ms until one of them hops
  bool hasCompleted = false;  // she says thank you
};

SCENE(CS_BridgeConstructionBettyCave);

}  // namespace
