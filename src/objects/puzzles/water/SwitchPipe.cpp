#include "core/scenes/Steps.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// A pipe from which water pours: while the temple is flooded, or in the octopus' room while it is open.
class WaterPipe final : public LevelObject {
 public:
  explicit WaterPipe(Vector3 at) : LevelObject("WaterPipe", at), bossRoom(isOctopusRoom()) {
    Size = {16, 0, 16};
    Velocity.X = 2;  // quarter turns
    Zdepth = bossRoom ? 5.1574f : 3.1574f;
  }

  static bool isOctopusRoom() { return Game1::CurrentLevel->Name == "revaze-octopus.tmx"; }

  void TurnOn() { ON = true; }
  void TurnOff() { ON = false; }
  void toggle() { ON = !ON; }
  bool isOn() const { return ON; }

  // It begins, goes round, and ends the way it began.
  void Update(GameTime time) override {
    if (!frameIsOver(slowed(time), 80)) return;
    const int round = bossRoom ? 4 : 7, end = bossRoom ? 12 : 11, ebb = bossRoom ? 3 : 4;
    if (bossRoom ? ON : Game1::WaterLevelUp) {
      if (++Frame >= end) Frame = round;
    } else if (Frame > 0 && --Frame > ebb) {
      Frame = ebb;
    }
  }

  void Draw(SpriteBatch& batch) override {
    const Rectangle cell =
        bossRoom ? Rectangle{26 * Frame, 50 + 49 * Row, 26, 49} : Rectangle{19 * Frame, 50 * Row, 19, 50};
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = cell,
                        .rotation = Velocity.X * MathHelper::PiOver2 - MathHelper::Pi,
                        .origin = bossRoom ? Vector2{13, 15} : Vector2{10, 14},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth});
  }

 private:
  bool bossRoom;
  bool ON = false;
};

OBJECT_KIND(WaterPipe);

// A lever that floods the sunken temple and drains it. The octopus has it open and shut pipes instead.
class SwitchPipe final : public LevelObject {
 public:
  explicit SwitchPipe(Vector3 at) : LevelObject("SwitchPipe", at), bossRoom(WaterPipe::isOctopusRoom()) {
    Size = {14, 0, 8};
    Center = {11, 16};
    Collidable = Enemy_Collidable = Breakable = true;
    PlayerSlideOff = false;
  }

  // The octopus has opened all pipes again.
  void Reset() {
    Frame = ToLeft;
    bossBlock = false;
  }

  void WeaponCollision(int, WeaponTypes type) override {
    if (type != WeaponTypes::Sword || bossBlock || !strokes.isNew()) return;
    if ((Frame != Left && Frame != Right) || (bossRoom && !Game1::WaterLevelUp)) return;
    Frame = Frame == Left ? ToRight : ToLeft;
    Timer = 0;
    if (bossRoom)
      turnPipes();
    else if (Game1::IsWaterLevel)
      moveWater();
  }

  void Update(GameTime time) override {
    if ((Frame == ToLeft || Frame == ToRight) && frameIsOver(time.ms, 80)) --Frame;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {22 * Frame, 0, 22, 22},
                        .origin = Center,
                        .scale = Scale,
                        .depth = Zdepth + Position.Z});
  }

 private:
  enum Positions { Left, ToLeft, Right, ToRight };

  static void moveWater() {
    shake(4, 0.97f);
    Game1::WaterLevelUp = !Game1::WaterLevelUp;
    if (Game1::WaterLevelUp) Game1::playSoundCue("pressurePlate");
    Game1::playSoundCue(cue::LakeRises);
    if (Game1::WaterLevelUp) return;
    Game1::playSoundCue("pressurePlate_2");
    const int objective = Game1::Globals->MainQuestObjective;
    if (Game1::LevelName != "revaze-9.tmx" || objective > Globaler::jungles_pirateDefeated) return;
    Game1::Globals->reach(Globaler::jungles_revazeGetEyes);
    steps::CS_RevazeBossDoor::focusOnDoor();
  }

  // With all of them shut the water runs off, and the boss has to come up.
  void turnPipes() {
    bossBlock = true;
    eachOf<WaterPipe>([this](WaterPipe& pipe) {
      if (pipe.IDNumber == IDNumber) pipe.toggle();
    });
    Game1::playSoundCue(cue::LakeRises);
    Game1::playSoundCue("pressurePlate_2");
    if (anyOf<WaterPipe>([](WaterPipe& pipe) { return pipe.isOn(); })) return;
    Game1::WaterLevelUp = false;
    shake(4, 0.97f);
    for (Enemy* boss : Game1::CurrentLevel->Enemies) steps::BossOctopus::LowerRise(*boss);
  }

  Strokes strokes;
  bool bossRoom;
  bool bossBlock = false;  // it has been used since the room was flooded
};

OBJECT_KIND(SwitchPipe);

}  // namespace

OBJECT_STEP(WaterPipe, TurnOn);
OBJECT_STEP(WaterPipe, TurnOff);
OBJECT_STEP(SwitchPipe, Reset);
