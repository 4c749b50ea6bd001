/*
 * Rolls boulders through a level and supplies them from a generator. The generator counts time,
 * places a RollingBall at its own spot and hands it a velocity; from then on the ball runs by
 * itself. Each update moves it, lets it hop or bounce, tests for walls once its first 30 updates
 * are over, and breaks pots while it is low. It ends through Die, or without any effects when it
 * is far outside the level. Both kinds stand still while trapsRest holds.
 */
#include <algorithm>

#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/Find.h"
#include "core/things/PickUpableGeneric.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Motion.h"

namespace {

// A boulder that rolls straight on over whoever is in its way, until it breaks at a wall.
class RollingBall final : public LevelObject {
 public:
  explicit RollingBall(Vector3 at) : LevelObject("RollingBall", at), jaws(at.Z) {
    Size = {14, 16, 8};
    Alpha = 0;
    Collidable = true;
    SaveToMap = false;
    CollisionInts = {ground::Wall, ground::Stairs, ground::SideStairs};
    if (Game1::CurrentLevel->Name.find("castle-") != std::string::npos) dustCol = {200, 200, 200};
  }

  void onCollision(Axis, Player& raze) override { raze.DamageMe({Position.X, 0, Position.Z}, 1, 8); }
  void Die() {
    // Die is reached from the wall callback and from the object step, so a ball that is already
    // gone must not shatter again.
    if (!Alive) return;
    Alive = false;
    // Out of sight it just goes, with no sound, splinters or shake.
    if (!IsOnScreen()) return;
    Game1::playSoundCue(cue::BoulderBreaks);
    const Vector3 before = Position + Vector3{0, 48, 48};  // the railing or wall that stops it
    for (int i = 0; i < 5; ++i) {
      const Vector3 offset{Game1::Next(-20, 20), Game1::Next(12), Game1::Next(-12, 12)};
      spawn<Giblet>(before + offset, Game1::GetRandomVelocity(4, 7, 5, 7), 240);
    }
    spawn<SmokePuff>(before).Frame = 2;
    shake(7, 0.97f);
  }

  void Update(GameTime time) override {
    if (trapsRest()) return;
    if (Alpha < 1) Alpha += 0.1f;
    roll(slowed(time));
    if (IsOnScreen() && Position.Y < 16 && Game1::Next(10) > 3) raiseDust();
    if (ignorecoll > 0)
      --ignorecoll;
    else
      Game1::CurrentLevel->walls(Position, 2, GetRectangle(), CollisionInts, [this](Rectangle) { Die(); });
    // Size.Y is 16, so a ball that is 64 or more above the ground passes over the pots.
    if (Position.Y < Size.Y * 4) breakPots(GetRectangle());
    if (isFarOutside()) Alive = false;
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall ball{.at = lying(Position) + Vector2{0, 8},
                  .cell = {64, 0, 16, 16},
                  .colour = Color::White * (0.3f * Alpha),
                  .origin = {8, 11},
                  .effects = Se,
                  .depth = Zdepth + 6};
    batch.Draw(Sprite, ball);
    // It comes out of the dark, from under the upper teeth.
    const int light = toInt(255 * std::min(Alpha, 1.f));
    // Rolling down the screen, it starts with its top 11 rows hidden and shows one more for every
    // 4 units: after 20 units 11 - 5 leaves 6 hidden, from 44 on none. The other ways hide
    // nothing.
    const int hidden = Velocity.Z > 0 ? std::clamp(11 - toInt((Position.Z - jaws) / 4), 0, 16) : 0;
    ball.at = standing(Position);
    ball.cell = {16 * Frame, hidden, 16, 16 - hidden};
    ball.colour = {light, light, light};
    // The origin shifts with the cut, so that the rows still shown stay in their place.
    ball.origin.Y -= float(hidden);
    ball.depth = Position.Z + Zdepth + 8;
    batch.Draw(Sprite, ball);
  }

 private:
  // Now and then it hops over something. A spiked log throws it up, and it bounces on over its back.
  void roll(int ms) {
    Position += Velocity * Game1::TimeDelta;
    if (Velocity.Y > -12) Velocity.Y -= 0.2f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y < 0) {
      Position.Y = 0;
      // On the ground Velocity.Y stays below zero, so a rolling ball comes here at every update.
      // Next(100) has to give 91 to 99, about 9 times in 100, and ignorecoll bars the first 16
      // updates, until it is down to 14.
      if (Game1::Next(100) > 90 && ignorecoll <= 14) Velocity.Y = Game1::RandomFloat(10, 18, 10);
    }
    eachThing("SpikeLog", [this](const LevelObject& log) {
      constexpr float Back = 32;
      // A ball that already rises is left alone, so one touch does not throw it over and over. The
      // lower it is, the harder the throw: 3 at the ground, 2 at a height of 16, each times
      // TimeDelta.
      if (Velocity.Y <= 0 && Position.Y < Back && log.GetRectangle().Intersects(GetRectangle()))
        Velocity.Y = (3 - Position.Y / 16) * Game1::TimeDelta;
    });
    if (frameIsOver(ms, 70)) Frame = (Frame + 1) % 4;
  }

  void raiseDust() {
    const Vector3 at{Position.X + Game1::Next(-20, 20), 0, Position.Z + Game1::Next(12, 20)};
    const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(10, 100, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    const int size = Game1::Next(1, 3);
    spawn<P_Dust>(at, drift, Vector3{size, 0, size}, dustCol, P_Dust::Square);
  }

  bool isFarOutside() const {
    constexpr float Far = 128;
    const Level& level = *Game1::CurrentLevel;
    return Position.X < -Far || Position.Z < -Far || Position.X > float(level.Width * 64) + Far ||
           Position.Z > float(level.Height * 64) + Far;
  }

  const float jaws;  // where it was let go
  Color dustCol{189, 172, 107};
  int ignorecoll = 30;  // updates in which it leaves the wall that it comes out of
};

OBJECT_KIND(RollingBall);

// It lets one boulder after the other roll one way. Its velocity holds their speed, the time between two of
// them in milliseconds, and the direction.
class RollingBallGenerator final : public LevelObject {
 public:
  explicit RollingBallGenerator(Vector3 at) : LevelObject("RollingBallGenerator", at) {
    Size = {20, 0, 20};
    Velocity = {4, 4000, 0};
    Collidable = true;
  }

  void Update(GameTime time) override {
    if (trapsRest()) return;
    tweener.Update(time.seconds * Game1::TimeDelta);
    // A wait below 100 ms counts as 100, so that a zero in Velocity.Y does not let a ball out at
    // every update.
    if (!frameIsOver(slowed(time), std::max(toInt(Velocity.Y), 100))) return;
    Game1::playSoundCue("hop_6", Position);
    bounce(4.3f, 0.1f, 1);
    // Down, left, up, right: clockwise, to agree with Draw, which turns the picture by a quarter
    // for each unit of Velocity.Z. With a number outside 0 to 3 the ball is placed but given no
    // velocity here.
    static constexpr Vector3 Ways[] = {{0, 0, 1}, {-1, 0, 0}, {0, 0, -1}, {1, 0, 0}};
    const int way = toInt(Velocity.Z);
    LevelObject& ball = Game1::CurrentLevel->place("RollingBall", Position + Vector3{0, 0, 4});
    if (way >= 0 && way < 4) ball.Velocity = Ways[way] * Velocity.X;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {0, 0, 24, 24},
                        .rotation = Velocity.Z * MathHelper::PiOver2,
                        .origin = {12, 12},
                        .scale = Scale,
                        .depth = Position.Z + Zdepth - 64});
  }
};

OBJECT_KIND(RollingBallGenerator);

}  // namespace

OBJECT_STEP(RollingBall, Die);
