/*
 * Magic orbs that run through six pictures while their size pulses, glow in the light pass and
 * hurt the player on touch. They share a base for the pulse, the pictures and the drawing, but
 * move by themselves in Update instead of through fly(), so walls and pillars do not stop them and
 * TimeDelta plays no part in their steps. A hit goes through hitPlayer(), which calls the orb's
 * own Die(). The Die() of the big orb shoots four small ones, while the swinging orb keeps its
 * centre line in Position and its swing apart from it.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "core/effects/Dust.h"
#include "core/effects/Lights.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "framework/Random.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace crocus {

constexpr Color Pink{255, 0, 219};

}  // namespace crocus

namespace {

// A family of magic orbs. Nobody throws any yet, but for the small ones that the big one bursts into.
class CrocusOrb : public EnemyShot {
 protected:
  CrocusOrb(Vector3 at, Vector3 velocity, int size) : EnemyShot(at, velocity, size) {
    // A ball is drawn unturned, so the angle that the base constructor took from the velocity goes
    // back to 0.
    Rotation = 0;
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
  }

  // Pulse and pictures both run on the raw time: the overload of frameIsOver() that takes
  // milliseconds is the one without slow motion.
  void turnOver(GameTime time, int frameTime = 80) {
    tweener.Update(time.seconds);
    if (frameIsOver(time.ms, frameTime)) Frame = (Frame + 1) % 6;
  }
  void drawBall(SpriteBatch& batch, Vector2 at, Rectangle cell, float strength, float scale, float depth) {
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = cell,
                                      .colour = Color::White * strength,
                                      .origin = {cell.Width / 2, cell.Height / 2},
                                      .scale = scale,
                                      .depth = depth});
  }
};

// Flies straight, in one of the colours of such orbs.
class Crocus_Orb final : public CrocusOrb {
 public:
  Crocus_Orb(Vector3 at, Vector3 velocity, int colour) : CrocusOrb(at, velocity, 6) {
    // Row has to be set before the flash, as it picks the colour of the glow as well as the row of
    // the picture.
    Row = colour;
    flashIn(at, wildGlow(Row), true);
  }

  void Update(GameTime time) override {
    turnOver(time);
    // Sinks by 1 an update down to 48. An orb that starts at 56 is there after eight updates; one
    // that starts lower keeps its height.
    if (Position.Y > 48) --Position.Y;
    for (int i = 0; i < 2; ++i) shed();
    Position += Vector3{Velocity.X, 0, Velocity.Z};
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    burstBigOrb(Position, wildGlow(Row));
  }

  void Draw(SpriteBatch& batch) override {
    drawBall(batch, standing(Position), cell(), Alpha, Scale, Position.Z + 1.62f);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    drawBall(batch, standing(Position), cell(), 0.5f, Scale, 0);
    drawBall(batch, lying(Position), cell(), 0.4f, Scale, 0);
  }

 private:
  Rectangle cell() const { return orbCell(Frame, Row); }

  // Leaves a speck of dust around the orb, in its own colour. The height is held at 30 or more, so
  // a low orb does not shed into the floor.
  void shed() const {
    const Vector3 from{toInt(Position.X) + Game1::Next(-16, 16),
                       std::max(30, toInt(Position.Y)) + Game1::Next(10),
                       toInt(Position.Z) + Game1::Next(2, 8)};
    const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    const int size = Game1::Next(1, 3);
    spawn<P_Dust>(from, drift, Vector3{size, 0, size}, wildGlow(Row), P_Dust::Square);
  }
};

// Slows down and bursts into four.
class Crocus_BigOrb final : public CrocusOrb {
 public:
  Crocus_BigOrb(Vector3 at, Vector3 velocity) : CrocusOrb(at, velocity, 16) {}

  void Update(GameTime time) override {
    turnOver(time, 70);
    Position += Vector3{Velocity.X, 0, Velocity.Z};
    Velocity = Velocity * 0.97f;
    if (meetsPlayer(HitsRolling)) return hitPlayer(behind(), 2);
    // Both parts must be slow, so a flight along one axis is judged by that axis. With a
    // Velocity.X of 6 it takes 46 updates (6 * 0.97^46 is about 1.48), some 150 units from the
    // start. Without any velocity it bursts in its first update.
    if (std::abs(Velocity.X) < 1.5f && std::abs(Velocity.Z) < 1.5f) Die();
    endAtLevelsEdge();
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    // One orb for each diagonal. They start 24 above the big one and then sink to 48 by their own
    // Update.
    for (Vector3 way : {Vector3{-5, 0, 5}, {-5, 0, -5}, {5, 0, -5}, {5, 0, 5}})
      shoot<Crocus_Orb>(Position + Vector3{0, 24, 0}, way, int(Orb::Magenta));
    spawn<LightOrb>(Position).scaleThis(float(Game1::Next(4, 8)), 0.5f, true, 0, 0);
    orbSparks(Position, crocus::Pink, 20, 20, {40, 16});
    spawn<LightCircle_Expanding>(Position);
  }

  void Draw(SpriteBatch& batch) override {
    drawBall(batch, standing(Position), {784 + 39 * Frame, 464, 39, 39}, Alpha, Scale, Position.Z + 1.62f);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    drawBall(batch, standing(Position), {320 + 29 * Frame, 505, 29, 29}, 0.1f, Scale + 2, 0);
  }
};

// Comes down the room and swings from side to side.
class Crocus_SinOrb final : public CrocusOrb {
 public:
  // The trail is filled at once, because Draw reads its places 10 and 16 long before so many
  // updates have passed.
  explicit Crocus_SinOrb(Vector3 at) : CrocusOrb(at, {}, 6) { trail.fill(lying(at)); }

  void Update(GameTime time) override {
    constexpr float End = 1200;
    turnOver(time);
    Position.Z += 4;
    // Worked out from Z alone, so the swing depends on where it is and not on when it started. At
    // Z 157 it is about 110 to one side, at 314 back on the line, at 471 about 110 to the other
    // side.
    xdiff = std::sin(Position.Z / 100) * 110;
    // Moves each place one back and drops the oldest. The first entry must be written afterwards,
    // or the newest place would be missing.
    std::shift_right(trail.begin(), trail.end(), 1);
    trail[0] = lying(Position) + Vector2{xdiff, 0};
    // Past the end it just disappears: Die() is passed over, so there is no burst.
    if (Position.Z > End) Alive = false;
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
  }
  void Die() override {
    Alive = false;
    burstBigOrb(Position, crocus::Pink);
  }

  // Position stays on the centre line, so the box is moved by the swing. meetsPlayer() asks for
  // this box and so hits where the orb is seen.
  Rectangle GetRectangle() const override {
    Rectangle box = CrocusOrb::GetRectangle();
    box.X += toInt(xdiff);
    return box;
  }

  void Draw(SpriteBatch& batch) override {
    const float depth = Zdepth + Position.Z;
    drawBall(batch, trail[0] - Vector2{0, 20}, cell(), 1, float(flicker.Next(700, 1000)) / 250, depth + 101);
    drawBall(batch, trail[10], cell(), 0.75f, 3, depth + 100);
    drawBall(batch, trail[16], cell(), 0.5f, 2, depth + 99);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    drawBall(batch, trail[0] - Vector2{0, 20}, cell(), 1, 4, 0);
  }

 private:
  Rectangle cell() const { return {1024 + 23 * Frame, 922, 23, 23}; }

  float xdiff = 0;                // from the line along which it comes
  std::array<Vector2, 17> trail;  // where it has been seen, newest first
  Random flicker;                 // pictures change nothing in the game
};

}  // namespace

// The functions bear the names of the classes, so the leading :: is needed to reach the class and
// not the function itself.
Projectile& shots::Crocus_Orb(Vector3 at, Vector3 velocity, int colour) {
  return shoot<::Crocus_Orb>(at, velocity, colour);
}

Projectile& shots::Crocus_BigOrb(Vector3 at, Vector3 velocity) {
  return shoot<::Crocus_BigOrb>(at, velocity);
}

Projectile& shots::Crocus_SinOrb(Vector3 at) { return shoot<::Crocus_SinOrb>(at); }
