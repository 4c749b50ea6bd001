/*
 * Moves a cloud to the left in an endless round and shades it by its distance from the moon.
 * Update sets two strengths, Alpha for the cloud and moonAlpha for a black copy, and Draw lays the
 * copy over the cloud.
 */
#include <algorithm>

#include "core/things/LevelObject.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A small cloud over the camp fire, which turns pale as it passes the moon.
class IntroCloud final : public LevelObject {
 public:
  explicit IntroCloud(Vector3 at) : LevelObject("IntroCloud", at) {
    Size = Vector3(16);
    Frame = Game1::Next(6);
    Zdepth = Game1::RandomFloat(80000, 90000, 1000);
    Velocity.X = -Zdepth / 1000;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    Position.X += Velocity.X;
    if (Position.X < -100) Position.X = 1380;
    const float x = Position.X;
    if (x >= MoonLeft && x <= MoonRight) {
      // The distance to the nearer edge thins the cloud: at x = 750 it is 30, so Alpha is 0.85.
      // From 60 inwards it stays at 0.7.
      const float toEdge = x > 690 ? MoonRight - x : x - MoonLeft;
      moonAlpha = 0;
      Alpha = std::max(0.7f, 1 - toEdge / 200);
    } else if (x > 0) {
      const float away = x < MoonLeft ? MoonLeft - x : x - MoonRight;
      // 80 away from the moon gives 0.1, and from 240 on it stays at 0.3.
      moonAlpha = std::min(0.3f, away / 800);
      if (Alpha < 1) Alpha += 0.05f;
    }
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall cloud{.at = lying(Position),
                   .cell = {48 * Frame, 32 * Row, 48, 32},
                   .colour = Color::White * Alpha,
                   .origin = {24, 16},
                   .scale = Scale,
                   .depth = Zdepth};
    batch.Draw(Sprite, cloud);
    cloud.colour = Color::Black * moonAlpha;
    cloud.depth += 0.01f;
    batch.Draw(Sprite, cloud);
  }

 private:
  static constexpr float MoonLeft = 600, MoonRight = 780;
  float moonAlpha = 0;  // how dark it is away from the moon
};

OBJECT_KIND(IntroCloud);

}  // namespace
