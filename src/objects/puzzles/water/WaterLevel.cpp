#include "cutscenes/CutScene.h"
#include "enemies/Enemy.h"
#include "framework/SpriteBatch.h"
#include "game/Globaler.h"
#include "game/motion.h"
#include "objects/drops.h"
#include "objects/puzzles/puzzles.h"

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

  bool call(std::string_view step) override {
    if (step != "TurnOn" && step != "TurnOff") return false;
    ON = step == "TurnOn";
    return true;
  }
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
  bool call(std::string_view step) override {
    if (step != "Reset") return false;
    Frame = ToLeft;
    bossBlock = false;
    return true;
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
    Game1::playSoundCue("blank154");
    if (Game1::WaterLevelUp) return;
    Game1::playSoundCue("pressurePlate_2");
    int& objective = Game1::Globals->MainQuestObjective;
    if (Game1::LevelName != "revaze-9.tmx" || objective > Globaler::jungles_pirateDefeated) return;
    objective = Globaler::jungles_revazeGetEyes;
    CutScene::step("CS_RevazeBossDoor.focusOnDoor");
  }

  // With all of them shut the water runs off, and the boss has to come up.
  void turnPipes() {
    bossBlock = true;
    eachOf<WaterPipe>([this](WaterPipe& pipe) {
      if (pipe.IDNumber == IDNumber) pipe.toggle();
    });
    Game1::playSoundCue("blank154");
    Game1::playSoundCue("pressurePlate_2");
    if (anyOf<WaterPipe>([](WaterPipe& pipe) { return pipe.isOn(); })) return;
    Game1::WaterLevelUp = false;
    shake(4, 0.97f);
    for (Enemy* boss : Game1::CurrentLevel->Enemies)
      if (boss->Name == "BossOctopus") boss->call("LowerRise");
  }

  Strokes strokes;
  bool bossRoom;
  bool bossBlock = false;  // it has been used since the room was flooded
};

OBJECT_KIND(SwitchPipe);

// A bridge that bars the way until the water lifts it and draws it out.
class BarrierBridge final : public LevelObject {
 public:
  explicit BarrierBridge(Vector3 at) : LevelObject("BarrierBridge", at) {
    Size = {16, 2, 32};
    TwoDimentional = Collidable = Enemy_Collidable = true;
    Zdepth = Game1::RandomFloat(0, 999, 1000) + 5;
  }

  void Init() override {
    along(Size, axis()) = float(16 * cells());
    along(Size, isAcross() ? Axis::Z : Axis::X) = 16;
  }

  // The level is entered with the water up.
  bool call(std::string_view step) override {
    if (step != "beRaised") return false;
    while (rise() < Raised) {
    }
    growingAdd = Longer;
    Collidable = false;
    return true;
  }

  void Update(GameTime) override {
    if (Game1::WaterLevelUp) {
      rise();
      if (growingAdd < Longer)
        growingAdd += 2;
      else
        Collidable = false;
    } else {
      if (pyOffset > 0) shift(-1);
      if (growingAdd > 0)
        growingAdd -= 2;
      else
        Collidable = true;
    }
  }

  void Draw(SpriteBatch& batch) override {
    draw(batch, 0, 1, Zdepth, 0.1f);
    draw(batch, 32, Game1::WaterLevelAlpha, Zdepth - 0.2f, -0.1f);
  }

 private:
  static constexpr int Raised = 64, Longer = 128;
  bool isAcross() const { return toInt(Velocity.Z) != 0; }
  int cells() const { return toInt(Size.Y); }  // of its length on dry ground
  Axis axis() const { return isAcross() ? Axis::X : Axis::Z; }

  // It grows by one unit at either end.
  void shift(int by) {
    pyOffset += by;
    along(Position, axis()) -= float(by);
    along(Size, axis()) += 0.5f * float(by);
  }
  int rise() {
    if (pyOffset < Raised) shift(1);
    return pyOffset;
  }

  // Head, middle pieces, a stretched line and the tail; its wet picture lies 32 pixels further right.
  void draw(SpriteBatch& batch, int sheetX, float alpha, float depth, float lineDepth) {
    const Vector2 start = lying(Position) + Vector2{0, isAcross() ? 64.f : 0.f};
    const auto piece = [&](int at, Rectangle cell, Vector2 origin, float deeper = 0, float stretch = 1) {
      batch.Draw(Sprite, {.at = start + (isAcross() ? Vector2{float(at), 0} : Vector2{0, float(at)}),
                          .cell = {sheetX, cell.Y, 32, cell.Height},
                          .colour = Color::White * alpha,
                          .rotation = isAcross() ? -MathHelper::PiOver2 : 0,
                          .origin = origin,
                          .scale = Scale,
                          .depth = depth + deeper,
                          .stretch = {1, stretch}});
    };
    piece(0, {0, 0, 32, 32}, {8, 16});
    int end = 64;
    for (int i = 1; cells() > i + 1; ++i, end += 64) piece(64 * i, {0, 32, 32, 16}, {8, 0});
    if (growingAdd > 0) piece(end, {0, 32, 32, 1}, {8, 0}, lineDepth, float(growingAdd) / Scale);
    piece(end + growingAdd, {0, 48, 32, 32}, {8, 0});
  }

  int pyOffset = 0;    // how far it has risen
  int growingAdd = 0;  // and been drawn out
};

OBJECT_KIND(BarrierBridge);

}  // namespace
