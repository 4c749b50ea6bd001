/*
 * Shows an animated ripple on the water that now and then throws up a droplet. Frame drives it
 * all: Update counts it up every 100 ms, Draw picks the picture by it, and negative values are a
 * pause in which nothing is drawn.
 */
#include "core/effects/Water.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Ripples where fish bite. Most of those that a level has wait their turn unseen.
class FishingSpot final : public LevelObject {
 public:
  explicit FishingSpot(Vector3 at) : LevelObject("FishingSpot", at) {
    Size = {14, 12, 14};
    Timer = Game1::Next(-500, 0);
  }

  // Fished empty.
  void Die() {
    Alive = false;
    // Spots with another IDNumber are not remembered as fished empty.
    if (IDNumber == Once) remember(*this);
  }

  void Update(GameTime time) override {
    if (Frame == Dormant || !frameIsOver(slowed(time), 100)) return;
    // After frame 9 it starts again between -3 and 0; from -3 it stays hidden for three beats.
    if (++Frame == 10) Frame = Game1::Next(-3, 1);  // a pause
    if (Frame >= 1 && Frame <= 6 && Game1::Next(10) >= 5) throwDroplet();
  }

  void Draw(SpriteBatch& batch) override {
    // Hides dormant spots too, as Dormant is negative.
    if (Frame < 0) return;
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {16 * Frame, 0, 16, 16},
                        .colour = Color::White * Alpha,
                        .origin = {8, 7},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + 5});
  }

 private:
  enum { Dormant = -10, Once = 1 };

  void throwDroplet() {
    const Vector3 from{Game1::Next(-4, 5), 0, Game1::Next(-4, 5)};
    const Vector3 velocity = Game1::GetRandomVelocity(1, 2, 2, 3);
    const int size = Game1::Next(1, 3);
    spawn<P_WaterSquare>(Position + from, velocity, Vector3{size, 0, size}, Color::LightBlue);
  }
};

OBJECT_KIND(FishingSpot);

}  // namespace

OBJECT_STEP(FishingSpot, Die);
