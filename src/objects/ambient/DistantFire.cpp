#include <algorithm>
#include <cmath>

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// What burns or smoulders beyond the border of the level: a column of smoke leans over, and from a blaze come
// embers and ash.
class DistantFire final : public LevelObject {
 public:
  explicit DistantFire(Vector3 at) : LevelObject("DistantFire", at) {
    SaveToMap = false;
    seconds = (at.X + at.Z) / 190;  // no two are alike
  }

  void Update(GameTime time) override {
    seconds += time.seconds;
    tear(time.seconds);
    if (Row != Burns || !frameIsOver(time.ms, 300)) return;
    shedEmber();
    if (Frame % 2) shedAsh();
  }

  void Draw(SpriteBatch& batch) override {
    if (Row == Burns) glow(batch);
    for (int i = 0; i < Billows; ++i) {
      const auto [at, age] = billow(i);
      const float torn = Haze * std::clamp(5 * (age - tornFrom), 0.f, 1.f);
      const float worn = std::max({age * Stages, wornNearHer(at), torn});
      const int stage = int(worn);
      if (stage >= Stages) continue;
      const float strength = (Row == Burns ? 1 : 0.8f) * std::min((Stages - worn) / (Stages - Pales), 1.f);
      // The next picture comes in over this one, as so large a thing must not change at once. Both together
      // are as strong as one.
      const float next =
          stage + 1 < Stages ? strength * std::clamp(2 * (worn - float(stage)) - 1, 0.f, 1.f) : 0;
      DrawCall puff{.at = at,
                    .cell = {64 * stage, 56 * Row, 64, 56},
                    .colour = Color::White * ((strength - next) / (1 - next)),
                    .origin = {32, 28},
                    .effects = i % 2 ? SpriteEffects::FlipHorizontally : SpriteEffects::None,
                    .depth = 5998 + std::copysign(age, drift().Z)};  // the lower one lies in front
      batch.Draw(Sprite, puff);
      if (next > 0) {
        DrawCall coming = puff;
        coming.cell.X += 64;
        coming.colour = Color::White * next;
        batch.Draw(Sprite, coming);
      }
      if (Row != Burns) continue;
      puff.cell.Y = 56 * Outline;  // of the whole column: it lies behind all
      puff.colour = Color::White * strength;
      puff.depth -= 2;
      batch.Draw(Sprite, puff);
    }
  }

 private:
  enum Rows { Burns, Smoulders, Outline };
  static constexpr int Billows = 10, Stages = 12, Pales = 6, Haze = 9;
  static constexpr float Life = 9;

  struct Billow {
    Vector2 at;
    float age;  // of its life
  };
  Billow billow(int i) const {
    const float turns = seconds / Life + float(i) / Billows, age = turns - std::floor(turns);
    const float aside = 90 * std::sin(std::floor(turns) * 5 + float(i) * 2.4f);
    return {lying(Position + drift() * age) + Vector2{aside * (0.2f + age), 0}, age};
  }

  // It lies over all: a true light would cost a day's picture a pass of its own.
  void glow(SpriteBatch& batch) const {
    const float flicker = 1 + 0.12f * std::sin(seconds * 5) + 0.08f * std::sin(seconds * 13);
    batch.Draw(Game1::masterTileset, {.at = lying(Position + drift() * 0.2f),
                                      .cell = {1266, 305, 44, 44},
                                      .colour = Color{140, 44, 20, 90} * flicker,
                                      .origin = {22, 22},
                                      .scale = 15,
                                      .depth = 5990});
  }

  Vector3 drift() const { return Velocity; }  // of a billow, as long as it lasts
  // It is torn around her, so that she sees where she is, and bit by bit from there on.
  static float wornNearHer(Vector2 at) {
    const float away = Vector2::Distance(at, Game1::player->PositionV2() - Vector2{0, 48});
    return std::clamp((380 - away) / 27, 0.f, float(Stages));
  }

  void tear(float passed) {
    float goal = 1;
    for (int i = 0; i < Billows; ++i)
      if (const auto [at, age] = billow(i); wornNearHer(at) > Haze / 2.f) goal = std::min(goal, age);
    tornFrom += std::clamp(goal - tornFrom, -passed / 3, passed / 3);
  }

  void shedEmber() const {
    const float aside = float(Game1::Next(-90, 90));
    P_VekParticle& ember = fleck(Position + Vector3{aside, 0, 0}, Color{255, 170, 60}, 3);
    ember.speck = Particle::Speck::Mote;
    const Vector3 goal = Position + drift() * Game1::RandomFloat(50, 120, 100);
    ember.tweener.tween(&ember, 4).to(ember.myZ, goal.Z);
    ember.tweener.tween(&ember, 4).to(ember.myX, goal.X + 2 * aside).ease(Ease::SineInOut);
    ember.fadeOut(1, 3);
  }

  static void shedAsh() {
    const Vector2 view = Game1::Camera->finalPosition;
    const Vector3 at{view.X + float(Game1::Next(-640, 640)), 0, view.Y + float(Game1::Next(-400, 300))};
    P_VekParticle& flake = fleck(at, {112, 104, 116}, 2);
    flake.speck = Particle::Speck::Dust;
    flake.sineX();
    flake.tweener.tween(&flake, 4).to(flake.myZ, at.Z + 160);
    flake.fadeOut(1, 3);
  }

  static P_VekParticle& fleck(Vector3 at, Color colour, int size) {
    P_VekParticle& fleck = anyMote(at, colour);
    fleck.Size = Vector3(float(Game1::Next(size - 1, size + 1)));
    fleck.Scale = 4;
    fleck.Zdepth = 6000;
    return fleck;
  }

  float seconds = 0;
  float tornFrom = 1;  // the age of a billow
};

OBJECT_KIND(DistantFire);

}  // namespace
