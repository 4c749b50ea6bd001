/*
 * Three enemy orbs on a common base that turns their frames, makes them pulse and draws their
 * cells. Each Update first lets the base do its part, then moves Position itself and looks whether
 * the player is met. They differ in their path and in their end: the big one slows until it dies
 * and then shoots four of the small ones, while the swinging one leaves quietly at the end of its
 * way.
 */
#include <cmath>

#include "effects/Lights.h"
#include "framework/SpriteBatch.h"
#include "game/motion.h"
#include "projectiles/Orb.h"
#include "world/FadeController.h"

namespace crocus {

constexpr Color Pink{255, 0, 219};

}  // namespace crocus

namespace {

// A family of magic orbs. Nobody throws any yet, but for the small ones that the big one bursts into.
class CrocusOrb : public EnemyShot {
 protected:
  // The size swings between its first value and 5, a tenth of a second each way. It moves only
  // because turnOver updates the tweener.
  CrocusOrb(Vector3 at, Vector3 velocity, int size) : EnemyShot(at, velocity, size) {
    Rotation = 0;
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
  }

  void turnOver(GameTime time) {
    tweener.Update(time.seconds);
    // Six frames of 80 ms make a round of about half a second.
    if (frameIsOver(time, 80)) Frame = (Frame + 1) % 6;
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

// Flies straight, in one of the colours of all orbs.
class Crocus_Orb final : public CrocusOrb {
 public:
  Crocus_Orb(Vector3 at, Vector3 velocity, int colour) : CrocusOrb(at, velocity, 6) {
    Row = colour;
    // Height plays no part here. An orb thrown out of view flies just the same, but without sound
    // and flash.
    if (!Game1::CamRect.Contains(toInt(at.X), toInt(at.Z))) return;
    Game1::playSoundCue("blank094", at);
    Game1::fadeController->flashScreen_Lights(Orb::Glow[Row], {}, 0, 1, 0.1f, true, 1);
  }

  void Update(GameTime time) override {
    turnOver(time);
    // Sinks by one an update down to 48 and then keeps its height, as Velocity.Y is not used.
    if (Position.Y > 48) --Position.Y;
    orbSparks(Position, Orb::Glow[Row], 2, 30);
    Position += Vector3{Velocity.X, 0, Velocity.Z};
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
  }
  void Die() override {
    // A second call does nothing, so the burst is shown once.
    if (!Alive) return;
    Alive = false;
    burstBigOrb(Position, Orb::Glow[Row]);
  }

  void Draw(SpriteBatch& batch) override {
    drawBall(batch, standing(Position), orbCell(Frame, Row), Alpha, Scale, Position.Z + 1.62f);
  }
  void Draw_Lights(SpriteBatch& batch) override { drawOrbLight(batch, *this); }
};

// Slows down and bursts into four.
class Crocus_BigOrb final : public CrocusOrb {
 public:
  Crocus_BigOrb(Vector3 at, Vector3 velocity) : CrocusOrb(at, velocity, 16) {}

  void Update(GameTime time) override {
    turnOver(time);
    Position += Vector3{Velocity.X, 0, Velocity.Z};
    // At 5 along one axis it takes 40 updates to fall below 1.5. Both axes must be that slow
    // before it bursts, so one made without velocity bursts in its first update.
    Velocity = Velocity * 0.97f;
    if (meetsPlayer(HitsRolling)) return hitPlayer(behind(), 2);
    if (std::abs(Velocity.X) < 1.5f && std::abs(Velocity.Z) < 1.5f) Die();
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    // The four leave along the diagonals, 24 above the big orb; one that starts at 54 sinks to 48
    // in six updates.
    for (Vector3 way : {Vector3{-5, 0, 5}, {-5, 0, -5}, {5, 0, -5}, {5, 0, 5}})
      shoot<Crocus_Orb>(Position + Vector3{0, 24, 0}, way, int(Orb::Magenta));
    spawn<LightOrb>(Position).scaleThis(float(Game1::Next(4, 8)), 0.5f, true, 0, 0);
    orbSparks(Position, crocus::Pink, 20);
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
  explicit Crocus_SinOrb(Vector3 at) : CrocusOrb(at, {}, 6), middle(at.X) {}

  void Update(GameTime time) override {
    constexpr float End = 1200, Swing = 110;
    turnOver(time);
    Position.Z += 4;
    // X is worked out afresh from Z, so no error adds up. A whole swing takes 628 units of Z, or
    // 157 updates, and at Z = 157 the orb is 110 to the right of the middle.
    Position.X = middle + std::sin(Position.Z / 100) * Swing;
    trail.follow(Position);
    // Clears Alive without Die, so there is no burst, and the next line no longer lets it hit her.
    if (Position.Z > End) Alive = false;
    if (Alive && meetsPlayer(HitsRolling)) hitPlayer(behind());
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    burstBigOrb(Position, crocus::Pink);
  }

  void Draw(SpriteBatch& batch) override { trail.draw(batch, *this); }
  void Draw_Lights(SpriteBatch& batch) override { drawOrbLight(batch, *this); }

 private:
  float middle;
  OrbTrail trail;
};

KIND(Projectile, Crocus_Orb, Vector3, Vector3, int);
KIND(Projectile, Crocus_BigOrb, Vector3, Vector3);
KIND(Projectile, Crocus_SinOrb, Vector3);

}  // namespace
