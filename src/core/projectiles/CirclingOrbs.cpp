/*
 * Moves two kinds of enemy shot that turn as they go. Orb_Circling reckons its place afresh in
 * each update from StartPosition, an angle and a distance, so a change made to Position elsewhere
 * doesn't last. SpinThree moves its middle by a velocity and draws three orbs round it; when it is
 * stopped or dies, it throws three aimed Orbs from that middle.
 */
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Orbs that go round in circles. Nobody throws any yet.

// Winds outwards from where it began.
class Orb_Circling final : public EnemyShot {
 public:
  Orb_Circling(Vector3 at, float rotation, float turn, float distance, float widening, int colour,
               float scale)
      : EnemyShot(at, {}, 6), rotation(rotation), turn(turn), distance(distance), widening(widening) {
    StartPosition = at;
    Row = colour;
    Scale = scale;
  }

  void Update(GameTime time) override {
    if (frameIsOver(time.ms, 80) && Row != Solid) Frame = (Frame + 1) % 6;
    rotation += turn;
    distance += widening;
    const Vector2 way = Game1::AngleToVector(rotation) * distance;
    Position = {StartPosition.X + way.X, 0, StartPosition.Z + way.Y};
    // The turn slows to about 0.02 while the widening grows to about 1, so the coil opens up. A
    // turn of 0.03 gets there in about 20 updates; a negative one keeps its pace.
    if (turn > 0.02f) turn -= 0.0005f;
    if (widening < 1) widening += 0.0005f;
    if (meetsPlayer(HitsRolling)) hitPlayer(behind(), 1, 3);
  }
  void Die() override { Alive = false; }
  void Draw(SpriteBatch& batch) override {
    DrawCall orb = picture(orbCell(Frame, Row), {15, 15});
    orb.depth = Position.Z + 1.62f;
    batch.Draw(Game1::masterTileset, orb);
    if (Row != Solid) return;
    orb = shadowOf(orb, 0.3f, 6.62f);
    orb.at.Y += 8;
    batch.Draw(Game1::masterTileset, orb);
  }

 private:
  static constexpr int Solid = 5;  // this row doesn't flicker, and has a shadow

  float rotation;  // round the middle
  float turn;      // an update
  float distance, widening;
};

// Three round an unseen middle, from which three others fly at her when it bursts.
class SpinThree final : public EnemyShot {
 public:
  SpinThree(Vector3 at, Vector3 velocity, int colour, bool playSound) : EnemyShot(at, velocity, 6) {
    Row = colour;
    Rotation = 0;
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
    flashIn(at, wildGlow(Row), playSound);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // Asked before it moves, so that it bursts where it was stopped.
    if (Stopped) return Die();
    if (Position.Y > 48) --Position.Y;
    if (frameIsOver(time, 80)) Frame = (Frame + 1) % 6;
    fly();
    // At 0.06 an update, a full round takes about 105 updates. Only Draw uses this angle, so the
    // arms play no part in the test for the player below.
    armRotation += 0.06f;
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
  }
  void Die() override {
    if (!Alive) return;
    // Cleared first, so that a second call throws no more orbs.
    Alive = false;
    burstBigOrb(Position, wildGlow(Row));
    const float aim = GetRotationToPlayer();
    // One goes straight at her and the others 0.3 radians, about 17 degrees, to either side, all
    // at speed 8. The aim is taken once, at the burst.
    for (float aside : {0.f, -0.3f, 0.3f}) {
      const Vector2 way = Game1::AngleToVector(aim + aside) * 8;
      shoot<Orb>(Position, Vector3{way.X, 0, way.Y}, int(Orb::Orange), true);
    }
  }

  void Draw(SpriteBatch& batch) override {
    for (int i = 0; i < 3; ++i) {
      // The arms stand a third of a circle apart: with armRotation at 0 they are at 0, 120 and 240
      // degrees, each 40 from the middle.
      const float angle = armRotation + float(i) * 2 * MathHelper::Pi / 3;
      batch.Draw(Game1::masterTileset, {.at = lying(Position) + Game1::AngleToVector(angle) * 40,
                                        .cell = orbCell(Frame, Row),
                                        .colour = Color::White * Alpha,
                                        .origin = {15, 15},
                                        .scale = Scale,
                                        .depth = Position.Z + 1.62f});
    }
  }

 private:
  float armRotation = 0;
};

}  // namespace

Projectile& shots::Orb_Circling(Vector3 at, float rotation, float turn, float distance, float widening,
                                int colour, float scale) {
  return shoot<::Orb_Circling>(at, rotation, turn, distance, widening, colour, scale);
}

Projectile& shots::SpinThree(Vector3 at, Vector3 velocity, int colour, bool playSound) {
  return shoot<::SpinThree>(at, velocity, colour, playSound);
}
