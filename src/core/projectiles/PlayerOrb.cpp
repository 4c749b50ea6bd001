/*
 * Runs the player's blue orb in its two ways of moving, told apart by circles. A circling orb is
 * placed anew around her with each update and meets no walls; a flying one moves by its Velocity
 * and is stopped by them. Both strike enemies through EnemyCollision, and a hit ends the orb. A
 * circling orb that has lasted long enough clears circles and goes on as a flying one, which also
 * changes how Draw shows it.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Blue energy. As a shield it circles her until it has hit somebody; otherwise it flies off at once.
class B_PlayerOrb final : public Projectile {
 public:
  B_PlayerOrb(Vector3 at, Vector3 velocity, bool circles, float angle) : circles(circles), angle(angle) {
    Size = {16, 14};
    Position = {at.X, 32, at.Z};
    Velocity = velocity;
    Rotation = Game1::VectorToAngle(lying(velocity)) - MathHelper::PiOver2;
    // Set once: a shield orb that later flies off still strikes with 8.
    AttackPower = circles ? 8 : 1;
    tweener.tween(this, circles ? 1 : 0.1f).to(Scale, 5).reflect().forever();
    // The ring opens from her middle outward to 90.
    if (circles) tweener.tween(this, 0.9f).to(radius, 90).ease(Ease::SineInOut);
  }

  bool fliesOverSmallThings() const override { return true; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // Stopped is set by a wall during fly, so the orb bursts in the update after.
    if (Stopped) return Die();
    if (circles)
      circle(slowed(time));
    else
      fly(slowed(time));
    // The box reaches up by the orb's height, to cover it where it is seen as well as the ground
    // below.
    EnemyCollision(seen());
    if (!circles) endAtLevelsEdge();
  }

  void Die() override {
    if (!Alive) return;
    Alive = false;
    flashOut(Position);
    for (int i = 0; i < 14; ++i) throwSpark(Game1::Next(1, 3), 12);
  }

  void Draw(SpriteBatch& batch) override {
    if (circles) return batch.Draw(Game1::playersprite, shield());
    // The orb and two fainter copies, set back by 3 and 6 steps of its Velocity and each 1 deeper,
    // so that they lie beneath it.
    for (int shade = 0; shade < 3; ++shade) {
      constexpr float strengths[] = {1, 0.6f, 0.2f};
      DrawCall call = orb();
      call.at -= lying(Velocity) * float(3 * shade);
      call.colour = Color::White * (Alpha * strengths[shade]);
      call.depth -= float(shade);
      batch.Draw(Game1::masterTileset, call);
    }
  }

  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = {851, 368, 77, 59},
                                      .colour = Color::White * 0.1f,
                                      .rotation = Rotation,
                                      .origin = {60, 29},
                                      .scale = Scale - 1,
                                      .effects = Se});
  }

 private:
  static constexpr int Lasts = 60000;

  void circle(int ms) {
    // With a TimeDelta of 1 a full turn takes about 314 updates.
    angle += 0.02f * Game1::TimeDelta;
    const Vector2 way = Game1::AngleToVector(angle);
    const Player& raze = *Game1::player;
    // Any change in her aura widens or narrows the ring at once, because the place is worked out
    // afresh from her own.
    Position = raze.seenAt() + Vector3{way.X, 0, way.Y} * (radius * raze.aura) + Vector3{0, 20, 0};
    if ((age += ms) <= Lasts) return;
    // Its time is up: it leaves straight outward from her at speed 8, and the next Update takes
    // the flying branch.
    circles = false;
    Velocity = {way.X * 8, 0, way.Y * 8};
  }

  void fly(int ms) {
    if ((particleTimer += ms) > 8) {
      // Set back to zero instead of lowered by 8, so a long update still throws just one spark.
      particleTimer = 0;
      throwSpark(1, 8);
    }
    Position.X += Velocity.X * Game1::TimeDelta;
    CollisionX();
    // A wall met along X ends the move here, before Z is touched.
    if (Stopped) return;
    Position.Z += Velocity.Z * Game1::TimeDelta;
    CollisionZ();
  }

  void throwSpark(int size, int ahead) {
    const auto any = [] { return Game1::RandomFloat(-600, 600, 100); };
    const Vector3 from{toInt(Position.X) + Game1::Next(-12, 12), Game1::Next(20, 40),
                       toInt(Position.Z) + Game1::Next(2, ahead)};
    spawn<P_Dust>(from, Vector3{any(), any(), any()}, Vector3{size, 0, size}, Color{49, 167, 255},
                  P_Dust::Square);
  }

  DrawCall orb() const {
    return {.at = standing(Position),
            .cell = {850, 280, 14, 14},
            .colour = Color::White * Alpha,
            .rotation = Rotation,
            .origin = {7, 7},
            .scale = Scale,
            .effects = Se,
            .depth = Position.Z + 16.62f};
  }

  // Behind her it shows its back, beside her its edge, before her its front.
  DrawCall shield() const {
    // The nearest of eight directions. The angle has to stay at zero or above, since % keeps a
    // minus sign and would lead to a cell left of the first.
    const int eighth = toInt(std::round(angle / MathHelper::PiOver4)) % 8;
    DrawCall call = orb();
    // Five cells serve eight directions, by mirroring. At three quarters of a turn eighth is 6,
    // which takes cell 2 and flips it.
    call.cell = {1440 + 14 * std::min(eighth, 8 - eighth), 584, 14, 14};
    call.rotation = 0;
    call.scale *= Game1::player->aura;
    call.effects = eighth > 4 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    return call;
  }

  bool circles;
  float angle;
  float radius = 0;
  int age = 0, particleTimer = 0;
};

}  // namespace

Projectile& shots::B_PlayerOrb(Vector3 at, Vector3 velocity, float angle) {
  return shoot<::B_PlayerOrb>(at, velocity, false, angle);
}

// Doesn't go through shoot: the new orb is handed to the caller as a Ref. It needs no velocity, as
// circle places it.
Ref<Projectile> makeShieldOrb(Vector3 at, float angle) { return new B_PlayerOrb(at, {}, true, angle); }
