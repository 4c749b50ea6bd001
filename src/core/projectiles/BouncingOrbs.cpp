/*
 * Moves shots that rebound from walls and scenery. Each subclass's Update calls roll, which
 * animates, flies and tests for the player. CollisionX and CollisionZ lead to bounceOff, which
 * reverses the speed on that axis, raises switchCount and calls the subclass's bounces for sparks.
 * roll reads the same count to end the orb, and Die shows the burst in the subclass's own way.
 */
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"

namespace {

// Comes back from the walls, and bursts at the fourth.
class BouncingOrb : public EnemyShot {
 public:
  void CollisionX() override { bounceOff(Axis::X); }
  void CollisionZ() override { bounceOff(Axis::Z); }
  void Stop() override { Die(); }
  void Draw_Lights(SpriteBatch& batch) override { drawOrbLight(batch, *this); }

 protected:
  BouncingOrb(Vector3 at, Vector3 velocity, Color colour)
      : EnemyShot({at.X, 20, at.Z}, velocity, 8), colour(colour) {
    Rotation = 0;
  }

  virtual void bounces() = 0;
  bool hasBounced() const { return switchCount > 0; }

  void roll(GameTime time) {
    if (frameIsOver(time.ms, 80)) Frame = (Frame + 1) % 6;
    fly();
    // The fourth bounce makes the count 4 and ends the orb here. Alive is asked below so that one
    // that has just burst can't hurt her.
    if (switchCount > 3) Die();
    if (Alive && meetsPlayer(HitsRolling)) hitPlayer(behind());
  }

  Color colour;

 private:
  void bounceOff(Axis axis) {
    const float half = float(axis == Axis::X ? Size.X : Size.Y);
    bool met = false;
    const auto push = [&](Rectangle wall) {
      // Moves it out along the axis of the collision alone, so its place on the other axis stands.
      along(Position, axis) = pushedOut(along(Position, axis), half, wall, axis);
      met = true;
    };
    const Level& level = *Game1::CurrentLevel;
    level.wholeWalls(Position, GetRectangle(), push);
    // Measured again, since the walls may have moved Position.
    const Rectangle box = GetRectangle();
    for (Rectangle scenery : level.Coll_Anims)
      if (scenery.Intersects(box)) push(scenery);
    if (!met) return;
    // Reversed once for the whole call, however many walls pushed: two reversals for two walls
    // would cancel out and leave it heading into them.
    along(Velocity, axis) *= -1;
    ++switchCount;
    bounces();
  }

  int switchCount = 0;  // walls met so far
};

// The scientist's: a ball of fire with a trail.
class B_ScientistOrb final : public BouncingOrb {
 public:
  B_ScientistOrb(Vector3 at, Vector3 velocity) : BouncingOrb(at, velocity, Orb::Glow[Orb::Orange]) {}

  void Update(GameTime time) override {
    roll(time);
    // Comes after roll so that the trail takes in the orb's new place.
    trail.follow(Position);
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    burstOrb(Position, colour);
  }
  void Draw(SpriteBatch& batch) override { trail.draw(batch, *this); }

 private:
  void bounces() override {
    Game1::makeLightOrb(Position, 4, 0.5f, 0, 4);
    orbSparks(Position, colour, 16, 30);
  }

  OrbTrail trail;
};

// One of a row of eyes' glares that follow each other.
class B_OrbTrain final : public BouncingOrb {
 public:
  B_OrbTrain(Vector3 at, Vector3 velocity, int row, bool showDie)
      : BouncingOrb(at, velocity, Orb::glowOf(row, Color::White)), showDie(showDie) {
    Row = row;
    Scale = 3;
    // The size swings between 3 and 3.5, a quarter of a second each way.
    tweener.tween(this, 0.25f).to(Scale, 3.5f).reflect().forever();
    tweener.tween(this, 0.25f, 0.2f).to(grown, 1);
    Game1::makeLightOrb(Position, 10, 0.25f, 0, 0);
    Game1::playSoundCue(cue::OrbPops);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    roll(time);
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    // Without showDie it just goes, with no light, sound or sparks.
    if (!showDie) return;
    Game1::makeLightOrb(Position + Vector3{0, 0, 32}, 10, 0.15f, 0, 4);
    Game1::playSoundCue(cue::OrbPops, Position);
    orbSparks(Position, colour, 8);
  }
  // Out of his eyes before him, and back behind him.
  void Draw(SpriteBatch& batch) override {
    drawOrb(batch, *this, grown, Position.Z + (hasBounced() ? 8 : 1000));
  }
  void Draw_Lights(SpriteBatch& batch) override { drawOrbLight(batch, *this, grown); }

 private:
  void bounces() override { orbSparks(Position, colour, 8, 30); }

  bool showDie;
  float grown = OrbSpark;
};

}  // namespace

Projectile& shots::B_ScientistOrb(Vector3 at, Vector3 velocity) {
  return shoot<::B_ScientistOrb>(at, velocity);
}

Projectile& shots::B_OrbTrain(Vector3 at, Vector3 velocity, int row, bool showDie) {
  return shoot<::B_OrbTrain>(at, velocity, row, showDie);
}
