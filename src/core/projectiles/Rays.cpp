/*
 * Moves beams through the level and throws them back from walls. A wall ends a beam's flight but
 * not its picture: the old beam stops and shrinks, while a fresh one, made through the factory
 * pointer that the constructor was given, flies on with one axis of the velocity turned round. The
 * count of reflections passes from beam to beam in Velocity.Y, which is never added to the
 * position. The final classes choose the limits and the looks, and the hostile one also tests its
 * whole line against the heroine.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/projectiles/Beam.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Beams that grow out behind their head. At a wall they shrink away, and another flies on from there. Nobody
// shoots any yet.
class Ray : public Projectile {
 public:
  void Update(GameTime) override {
    if (Stopped) {
      // Zero is tested before the shrinking, so a beam of length 66 takes 22 updates to reach 0
      // and is gone on the 23rd.
      if (length < 1) Alive = false;
      length = std::max(length - Growth, 0);
      return;
    }
    // The length may pass the limit by one step: at 63 of 63 it still grows to 66.
    if (length <= longest) length += Growth;
    if (step(Axis::X)) step(Axis::Z);
  }
  void Die() override { Alive = false; }

 protected:
  // The height of its velocity counts how often it has been thrown back.
  Ray(shots::Straight* another, Vector3 at, Vector3 velocity, int longest, int reflections)
      : another(another), longest(longest), reflections(reflections) {
    Position = at;
    Velocity = velocity;
    Rotation = Game1::VectorToAngle(lying(velocity));
  }

  Vector2 tail() const { return lying(Position) - Game1::AngleToVector(Rotation) * float(4 * length); }
  void drawBeam(SpriteBatch& batch, float width, Beam::Colours colour) const {
    const Beam beam{.from = tail() - Vector2{0, Position.Y},
                    .rotation = Rotation,
                    .length = float(4 * length),
                    .width = width,
                    .hasArrived = Stopped,
                    .colour = colour};
    beam.draw(batch, Position.Z + 24.65f);
  }

  int length = 0;  // in pixels of the art

 private:
  static constexpr int Growth = 3;

  // False if it has ended here.
  bool step(Axis axis) {
    const Level& level = *Game1::CurrentLevel;
    const Vector3 before = Position;
    along(Position, axis) += along(Velocity, axis);
    const Rectangle ground{0, 0, 64 * level.Width, 64 * level.Height};
    if (!ground.Contains(toInt(Position.X), toInt(Position.Z))) return Alive = false;
    if (level.codeAt(Position) != ground::Wall) return true;
    Stopped = true;
    // Back to where it was before this axis moved, so that the next beam doesn't begin inside the
    // wall.
    Position = before;
    Vector3 back = Velocity;
    along(back, axis) *= -1;
    // With a limit of 3 and a velocity that starts at height 0, the counts 0, 1 and 2 each send on
    // another beam, and the fourth beam is the last.
    if (back.Y >= float(reflections)) return false;
    ++back.Y;
    another(Position, back);
    return false;
  }

  shots::Straight* another;
  int longest, reflections;
};

class BeamShot final : public Ray {
 public:
  BeamShot(Vector3 at, Vector3 velocity) : Ray(shots::BeamShot, {at.X, 16, at.Z}, velocity, 63, 3) {}

  void Update(GameTime time) override {
    Ray::Update(time);
    // Both ends lie on the ground, so the tail's Y is a depth like the head's Z.
    const Point from{toInt(Position.X), toInt(Position.Z)}, to{toInt(tail().X), toInt(tail().Y)};
    Player& raze = *Game1::player;
    if (!Alive || !Player::LineIntersectsRect(from, to, raze.GetRectangle())) return;
    Stopped = true;
    raze.DamageMe(Position - Velocity, 1, 3, false);
  }
  void Draw(SpriteBatch& batch) override {
    drawBeam(batch, 2, Beam::Red);
    batch.Draw(Game1::square, {.at = lying(Position) + Vector2{0, 8},
                               .colour = Color::White * 0.1f,
                               .rotation = Rotation,
                               .origin = {2, 0},
                               .scale = Scale,
                               .depth = 6.65f,
                               .size = {4, length}});
  }
};

class BeamShot_Player final : public Ray {
 public:
  BeamShot_Player(Vector3 at, Vector3 velocity) : Ray(shots::BeamShot_Player, at, velocity, 31, 2) {}
  void Draw(SpriteBatch& batch) override { drawBeam(batch, 1.4f, Beam::Blue); }
};

}  // namespace

// The leading colons pick the class; the bare name would mean this function itself.
Projectile& shots::BeamShot(Vector3 at, Vector3 velocity) { return shoot<::BeamShot>(at, velocity); }
Projectile& shots::BeamShot_Player(Vector3 at, Vector3 velocity) {
  return shoot<::BeamShot_Player>(at, velocity);
}
