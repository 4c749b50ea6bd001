#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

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
  void beRaised() {
    while (rise() < Raised) {
    }
    growingAdd = Longer;
    Collidable = false;
  }

  bool isPassedOver() const override { return true; }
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

OBJECT_STEP(BarrierBridge, beRaised);
