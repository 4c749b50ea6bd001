/*
 * Sends a spiked ball to and fro by means of the Shuttle base, hurting the player on contact and
 * breaking pots on its way. When run answers anything but OnItsWay, the ball bounces and makes a
 * sound.
 */
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"

namespace {

// A ball of spikes that bounces between two ends.
class SpikeBall final : public Shuttle {
 public:
  explicit SpikeBall(Vector3 at) : Shuttle("SpikeBall", at, 6) {
    Size = {10, 0, 10};
    Collidable = true;
  }

  void onCollision(Axis, Player& raze) override { raze.DamageMe(Position, 1, 8); }

  void Update(GameTime time) override {
    if (trapsRest()) return;
    // Has to come before the early return below, or the tweener would stand still while the ball
    // is on its way.
    tweener.Update(time.seconds);
    breakPots(GetRectangle());
    if (run(Game1::TimeDelta) == OnItsWay) return;
    bounce(4.4f, 0.1f, 1);
    Game1::playSoundCue("footstep", Position);
  }

  void Draw(SpriteBatch& batch) override {
    const bool floats = Game1::CurrentLevel->isCovered(Position);
    // Over covered ground it gets a ring and loses the lowest 5 of its 15 rows, so that it looks
    // partly sunk.
    if (floats) drawWadingRing(batch, Position, toInt(Position.X + Position.Z) / 32, Position.Z + 0.1f);
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {0, 0, 16, floats ? 10 : 15},
                        .origin = {8, 8},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Position.Z});
  }
};

OBJECT_KIND(SpikeBall);

}  // namespace
