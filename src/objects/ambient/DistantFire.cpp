#include <algorithm>
#include <cmath>

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// What burns or smoulders beyond the border of the level: a column of smoke drifts over, and from a blaze
// also ash.
class DistantFire final : public LevelObject {
 public:
  explicit DistantFire(Vector3 at) : LevelObject("DistantFire", at) { SaveToMap = false; }

  void Update(GameTime time) override {
    seconds += time.seconds;
    if (frameIsOver(time.ms, 300) && Row == Burns) shedAsh();
  }

  void Draw(SpriteBatch& batch) override {
    if (Row == Burns) glow(batch);
    for (int i = 0; i < Billows; ++i) {
      const float turns = seconds / Life + float(i) / Billows, age = turns - std::floor(turns);
      const float aside = 90 * std::sin(std::floor(turns) * 5 + float(i) * 2.4f);
      const Vector2 at = lying(Position + drift() * age) + Vector2{aside * age, 0};
      batch.Draw(Sprite, {.at = at,
                          .cell = {64 * (i % 2), 56 * Row, 64, 56},
                          .colour = fireOn(age) * (strength(age) * clearOfHer(at)),
                          .origin = {32, 28},
                          .scale = (Row == Burns ? 2 : 1) * (1 + 1.5f * std::sqrt(age)),
                          .effects = i % 4 > 1 ? SpriteEffects::FlipHorizontally : SpriteEffects::None,
                          .depth = 5998 - age});
    }
  }

 private:
  enum Rows { Burns, Smoulders };
  static constexpr int Billows = 7;
  static constexpr float Life = 7;

  // It lies over all: a true light would cost a day's picture a pass of its own.
  void glow(SpriteBatch& batch) const {
    const float flicker = 1 + 0.12f * std::sin(seconds * 5) + 0.08f * std::sin(seconds * 13);
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {1266, 305, 44, 44},
                                      .colour = Color{140, 44, 20, 90} * flicker,
                                      .origin = {22, 22},
                                      .scale = 17,
                                      .depth = 5999});
  }

  Vector3 drift() const { return Velocity; }  // of a billow, as long as it lasts
  Color fireOn(float age) const {
    const float lit = Row == Burns ? std::max(0.f, 1 - 3 * age) : 0;
    return {255, toInt(255 - 100 * lit), toInt(255 - 150 * lit)};
  }
  float strength(float age) const {
    return std::min({1.f, 12 * age, 1.6f * (1 - age)}) * (Row == Burns ? 1 : 0.6f);
  }
  // She is to be seen below it.
  static float clearOfHer(Vector2 at) {
    const float away = Vector2::Distance(at, Game1::player->PositionV2() - Vector2{0, 48});
    return std::clamp(away / 260 - 0.4f, 0.1f, 1.f);
  }

  static void shedAsh() {
    const Vector2 view = Game1::Camera->finalPosition;
    const Vector3 at{view.X + float(Game1::Next(-640, 640)), 0, view.Y + float(Game1::Next(-400, 300))};
    const bool glows = Game1::Next(4) == 0;
    P_VekParticle& flake = anyMote(at, glows ? Color{255, 140, 50} : Color{90, 84, 100});
    flake.speck = Particle::Speck::Dust;
    flake.sineX();
    flake.tweener.tween(&flake, 4).to(flake.myZ, at.Z + 160);
    flake.fadeOut(1, 3);
  }

  float seconds = 0;
};

OBJECT_KIND(DistantFire);

}  // namespace
