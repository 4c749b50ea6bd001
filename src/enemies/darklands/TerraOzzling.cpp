/*
 * Lets a slime drop to the ground, splash, and then creep after the player in straight legs of 64.
 * act() tells these phases apart by Position.Y, Row and Frame, without a separate state. creep()
 * uses up left in small jerks and calls chooseWay() when it is 0; chooseWay() compares the
 * position with start to find out whether the last leg was blocked. Die() hands over to three
 * TerraJumpers.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/GroundMarks.h"
#include "core/effects/Puddles.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Creeps after her from cell to cell and leaves a trail of slime. Cut down, it falls apart into three small
// ones.
class TerraOzzling final : public Enemy {
 public:
  explicit TerraOzzling(Vector3 at) : Enemy("TerraOzzling", at) {
    Health = 6;
    Size = {14, 16, 10};
    FrameSize = {32, 32};
    Center = {16, 18};
    DamageOffset = 64;
    GrappleOutcome = 2;
    std::erase(CollisionInts, 19);
    const Point cell = Level::cellOf(at);
    // Legs run from the middle of one cell to the next, so it must begin in the middle too. The
    // given height is kept, and anything above 0 makes it fall first.
    Position = Level::middleOf(cell.Y, cell.X) + Vector3{0, at.Y, 8};
    // Swings between 0.5 and 0.2 for as long as it lives; Draw_Lights() reads it as the strength
    // of the glow.
    lasting.tween(this, 1).to(lightAlpha, 0.2f).reflect().forever();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (DamageTimer < 1) act(slowed(time));
    DamageVelocity = {};  // it sticks to the ground
    endUpdate(time);
  }

  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<SlimePop>(Position, 4.f);
    // All three start on the same spot, but each draws its own first wait of 400 to 800, which
    // spreads their hops.
    for (int i = 0; i < 3; ++i) Game1::CurrentLevel->placeEnemy("TerraJumper", Position);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {256, 32}, Center + Vector2{0, Position.Y / 4}, 5);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {Frame * 32, Row * 32 + DamageHeight, 32, 32},
                        .colour = Color::White * lightAlpha,
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = 1});
  }

 private:
  enum { Creeps, Drops };  // the rows of its sheet
  static constexpr int LastSplash = 7;

  void act(int ms) {
    if (Position.Y > 0) {
      Row = Drops;
      if (frameIsOver(ms, 80)) Frame = !Frame;
      Position.Y -= 16 * Game1::TimeDelta;
      if (Position.Y > 0) return;
      Position.Y = 0;
      Timer = 0;
      // Frames 0 and 1 belong to the fall. Starting at 2 is what sends the next updates into the
      // splash branch, which shows 2 to 7 for 80 each, about 480 in all.
      Frame = 2;
    } else if (Row == Drops && Frame > 1) {
      if (frameIsOver(ms, 80) && ++Frame > LastSplash) Row = Frame = 0;
    } else {
      Row = Creeps;
      creep(ms);
      if (frameIsOver(ms, 90)) Frame = (Frame + 1) % 10;
    }
  }

  void creep(int ms) {
    // Cleared in every update, so the speed set below lasts for a single one and it moves in
    // jerks. With 16 ms an update, moveTimer reaches 64 on the fourth, and that one moves it.
    Velocity = {};
    if (left == 0) return chooseWay();
    if ((moveTimer += ms) <= 60) return;
    moveTimer = 0;
    // The last step is cut to what is left, so that left ends at exactly 0, as the test above
    // needs. Velocity is a speed, hence the division by TimeDelta.
    const float step = std::min(left, 4 * Game1::TimeDelta);
    Velocity = ahead(step / Game1::TimeDelta);
    left -= step;
  }
  // To the side first, and round what stands in its way.
  void chooseWay() {
    const Vector3 way = Game1::player->Position - Position;
    // Less than 8 gained since the last leg began means that something held it.
    const bool isBlocked = (Position - start).Length() < 8;
    // Stays zero if no leg begins below, so that resting beside her is not taken for being blocked
    // next time.
    start = {};
    // Within 32 on both axes no leg starts; left stays 0 and the choice is made afresh in the next
    // update.
    if (std::abs(way.X) > 32 || std::abs(way.Z) > 32) {
      // Directions run from 1 to 4. From 4 the sum gives 4 % 4 + 1 = 1 or 6 % 4 + 1 = 3, the two
      // neighbours, so it does not push on or turn right round.
      if (isBlocked)
        Direction = (Direction + (Game1::Next(0, 2) ? 0 : 2)) % 4 + 1;  // a quarter turn
      else if (std::abs(way.X) > 32)
        Direction = way.X > 0 ? facing::Right : facing::Left;
      else
        Direction = way.Z > 0 ? facing::Down : facing::Up;
      left = 64;
      start = Position;
    }
    Se = left > 0 && Direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    spawn<TerraOzzPuddle>(Position + Vector3{0, 0, -2}, 0.f, TerraOzzPuddle::Track);
  }

  Vector3 start;      // of the way to the next cell
  float left = 0;     // of it
  int moveTimer = 0;  // ms since its last little step
  float lightAlpha = 0.5f;
};

ENEMY_KIND(TerraOzzling);

}  // namespace
