/*
 * Swings a spiked ball in a circle round a post, hurting the player and breaking pots along chain
 * and ball. Velocity is not movement here: X times Y is the turn in degrees per update, and Z the
 * number of links. Hits and drawing both get their places from at, so they agree on the ground
 * point.
 */
#include "core/player/Player.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"

namespace {

// A post that swings a ball of spikes round on a chain.
class RotatingThing final : public LevelObject {
 public:
  explicit RotatingThing(Vector3 at) : LevelObject("RotatingThing", at) {
    Size = {14, 0, 8};
    Velocity = {1, 1, 2};
    Collidable = Enemy_Collidable = true;
  }

  void Update(GameTime) override {
    if (trapsRest()) return;
    rotation += Velocity.X * Velocity.Y;
    // Tests points 50 apart along the chain. With 2 links the limit is 24 * 2 + 40 = 88, so only
    // 50 is tested before the ball at 103; with 4 links it is 50 and 100, then the ball at 151.
    for (int reach = 50; reach < Spacing * links() + 40; reach += 50) hurtAt(float(reach));
    hurtAt(ball());
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite,
               {.at = lying(Position), .cell = {0, 0, 14, 21}, .origin = {7, 16}, .depth = Position.Z - 16});
    for (int i = 0; i < links(); ++i) drawPiece(batch, Spacing * i + 40, {15, 0, 8, 7}, {4, 4});
    drawPiece(batch, ball(), {24, 0, 16, 15}, {8, 8});
  }

 private:
  static constexpr int Spacing = 24;

  int links() const { return toInt(Velocity.Z); }
  float ball() const { return float(Spacing * links() + 55); }
  Vector2 at(float reach) const {
    return PositionV2() + Game1::AngleToVector(MathHelper::ToRadians(rotation)) * reach;
  }

  void hurtAt(float reach) {
    const Vector2 middle = at(reach);
    const Rectangle box{toInt(middle.X) - 12, toInt(middle.Y) - 12, 24, 24};
    breakPots(box);
    Player& raze = *Game1::player;
    if (box.Intersects(raze.GetRectangle())) raze.DamageMe(Position, 1, 8);
  }

  // The chain hangs above the ground, where its shadow is.
  void drawPiece(SpriteBatch& batch, float reach, Rectangle cell, Vector2 origin) const {
    const Vector2 ground = at(reach);
    DrawCall piece{.at = ground - Vector2{0, 32}, .cell = cell, .origin = origin, .depth = ground.Y};
    batch.Draw(Sprite, piece);
    // The exact comparison holds because the ball's reach comes from the same function; links sit
    // at 40, 64 and so on, never at that reach.
    if (reach == ball()) Game1::CurrentLevel->drawHidden(batch, Sprite, piece, Level::Danger);
    piece.at.Y += 24;
    piece.colour = Color::Black * 0.3f;
    piece.depth = Zdepth + 8;
    batch.Draw(Sprite, piece);
  }

  float rotation = 0;  // degrees, clockwise from the top
};

OBJECT_KIND(RotatingThing);

}  // namespace
