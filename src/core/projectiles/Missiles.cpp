/*
 * Moves, draws and breaks shots that fly until a wall, the player or the level's edge ends them.
 * Missile::Update holds the common round: break if stopped earlier, move, test the player, then
 * test the edge. Subclasses give it their picture and rolling rule, and override how they break
 * and where a hit comes from. B_CanyonArrow replaces that round because it can stay stuck, and
 * ThrowingKnife builds on EnemyShot directly. Stopping and dying are two steps: Stop raises a flag
 * and a later Update acts on it, except for the cannon ball, which dies at once. The functions at
 * the end are how other code makes these shots.
 */
#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/EnemyShot.h"
#include "core/projectiles/Shots.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// Arrows, spikes and balls, which break where they meet something.
class Missile : public EnemyShot {
 public:
  void Update(GameTime time) override {
    if (Stopped) return Die();
    fly(passed(time));
    if (meetsPlayer(look.rolling)) hitPlayer(comesFrom());
    endAtLevelsEdge();
  }
  void Draw(SpriteBatch& batch) override { draw(batch, look.cell, look.origin); }
  // Only the flag is set. The velocity stays, unlike in Projectile::Stop, and the next Update
  // breaks the shot.
  void Stop() override { Stopped = true; }
  void Die() override {
    // Die can be reached more than once, as when one move meets two walls and Stop leads straight
    // here. Without this test the pieces and the sound would come twice.
    if (!Alive) return;
    Alive = false;
    shatter();
  }

 protected:
  // What differs in the picture of each kind: its cell in the tileset, the point of that cell that
  // is laid on the shot's place, and the rule that meetsPlayer gets for a rolling player.
  struct Look {
    Rectangle cell;
    Vector2 origin;
    Rolling rolling;
  };
  Missile(Vector3 at, Vector3 velocity, int size, int ignoredWalls, Look look)
      : EnemyShot(at, velocity, size, ignoredWalls), look(look) {}

  // Its result is what fly gets, so it sets the unit in which ignoredWalls is counted: 1 counts
  // updates.
  virtual int passed(GameTime) const { return 1; }  // most ignore walls for some updates
  virtual Vector3 comesFrom() const { return beside(); }
  virtual void shatter() = 0;
  // The two halves are neighbouring piece numbers: 88 throws 88 and 89.
  void breakInTwo(int firstPiece) {
    Game1::playSoundCue("ding_5", Position);
    for (int piece : {firstPiece, firstPiece + 1})
      spawn<Giblet>(Position, GetRandomVelocity(2, 5, 2, 6), piece);
  }

  Look look;
};

// Out of a trap in the wall.
class B_Arrow : public Missile {
 public:
  // Hands its own cell to the protected constructor, which WormFang uses with another cell, so
  // that both share size, shadow and zadd.
  B_Arrow(Vector3 at, Vector3 velocity) : B_Arrow(at, velocity, {672, 384, 10, 15}) {}

  void Update(GameTime time) override {
    if (zadd > 0) --zadd;
    Missile::Update(time);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall arrow = picture(look.cell, look.origin);
    // The shadow is made before zadd raises the depth, so only the arrow itself is brought
    // forward.
    drawShadow(batch, shadowOf(arrow, 0.3f * Alpha, arrow.depth));
    arrow.depth += float(zadd);
    batch.Draw(Game1::masterTileset, arrow);
  }

 protected:
  B_Arrow(Vector3 at, Vector3 velocity, Rectangle cell)
      : Missile(at, velocity, 6, 5, {cell, {5, 7}, HitsRolling}) {}

 private:
  void shatter() override { breakInTwo(88); }

  int zadd = 32;  // at first it is seen in front of what it has come out of
};

// Spat by the canyon's worms, who have plenty.
class WormFang final : public B_Arrow {
 public:
  WormFang(Vector3 at, Vector3 velocity) : B_Arrow(at, velocity, {1280, 444, 10, 15}) {}

 private:
  Vector3 comesFrom() const override { return behind(2); }
  void shatter() override { breakInTwo(146); }
};

class B_CactusSpike final : public Missile {
 public:
  // It starts six steps along its way: with a velocity of {5, 0, 0} that is 30 to the right of the
  // given place.
  B_CactusSpike(Vector3 at, Vector3 velocity)
      : Missile(at + velocity * 6, velocity, 6, 5, {{513, 295, 7, 8}, {4, 4}, HitsRolling}) {}

 private:
  void shatter() override {
    Game1::playSoundCue(cue::ThornSticks, Position);
    spawn<SmokePuffSmall>(Position);
  }
};

class B_CannonBall final : public Missile {
 public:
  B_CannonBall(Vector3 at, Vector3 velocity)
      : Missile(at, velocity, 8, 50, {{712, 368, 12, 12}, {6, 6}, MissesRolling}) {}

  void Update(GameTime time) override {
    Missile::Update(time);
    // A ball that a wall has just ended must not break pots as well, hence the test of Alive after
    // the common round.
    if (Alive && breakPots(GetRectangle())) Die();
  }
  void Stop() override { Die(); }

 private:
  // Counts slowed time instead of updates, so the 50 given to the constructor is an amount of
  // time, where the 5 of the others is a number of updates.
  int passed(GameTime time) const override { return slowed(time); }
  void shatter() override {
    Game1::playSoundCue("ding_5", Position);
    constexpr Vector3 InFront{0, 64, 64};  // of what it has met, and yet at the same place of the picture
    // One puff falls in the upper half, from -12 to 0, and one in the lower, from 0 to 12.
    for (int top : {-12, 0}) {
      const Vector3 offset{Game1::Next(-12, 12), 0, Game1::Next(top, top + 12)};
      spawn<SmokePuffSmall>(Position + offset + InFront);
    }
  }
};

// A piece of the floor.
class B_TileRock final : public Missile {
 public:
  B_TileRock(Vector3 at, Vector3 velocity, float hand)
      : Missile(at, velocity, 6, 5, {{768, 368, 9, 9}, {4.5f, 4.5f}, MissesRolling}) {
    // Drawn upright, whichever way it flies.
    Rotation = 0;
    aside.X = hand;
  }

 private:
  Vector3 comesFrom() const override { return behind(2); }
  void shatter() override {
    Game1::playSoundCue("ding_5", Position);
    spawn<SmokePuffSmall>(Position);
  }
};

// An archer's. It stays in the wall that it has hit, and breaks on a shield, on pillars that may sink, and on
// scenery, whose foot is wider than what is seen above it.
class B_CanyonArrow final : public Missile {
 public:
  B_CanyonArrow(Vector3 at, Vector3 velocity)
      : Missile(at + velocity * 6, velocity, 6, 5, {{593, 289, 5, 13}, {3, 6}, MissesRolling}) {
    Game1::playSoundCue("bow_shoot", at);
  }

  void Update(GameTime time) override {
    // A stuck arrow neither moves nor hurts, since it returns here. It holds its full strength
    // until Timer passes 1000, then loses a hundredth with each update.
    if (Stopped) {
      Timer += float(slowed(time));
      if (Timer > 1000) Alpha -= 0.01f;
      return;
    }
    spawn<P_Streak>(Position, Velocity * Game1::TimeDelta);
    fly();
    // Reached with Stopped set only in the update in which fly has met something, for later ones
    // return above. So what it hit is judged once: here it breaks, elsewhere it stays.
    if (Stopped && (Game1::CurrentLevel->hasScenery(GetRectangle()) || meetsPillar())) return Die();
    if (!meetsPlayer(MissesRolling)) return;
    Player& player = *Game1::player;
    player.DamageMe(behind(2), 1, 8, false);
    // Read after DamageMe, so that it sees what the hit has left. The arrow ends either way, but
    // leaves pieces only below 100.
    if (player.DamageTimer < 100) shatter();
    Alive = false;
  }
  void Draw(SpriteBatch& batch) override { draw(batch, {Stopped ? 598 : 593, 289, 5, 13}, {3, 6}); }

 private:
  void shatter() override { breakInTwo(117); }
};

// It spins. One that her shield has stopped falls to the ground.
class ThrowingKnife final : public EnemyShot {
 public:
  // The height is fixed at 20, whatever at.Y says.
  ThrowingKnife(Vector3 at, Vector3 velocity) : EnemyShot({at.X, 20, at.Z}, velocity, 10) { Rotation = 0; }

  void Update(GameTime time) override {
    if (Stopped) return Die();
    if (frameIsOver(time, 40)) Frame = (Frame + 1) % 8;
    fly();
    if (!meetsPlayer(HitsRolling)) return;
    Player& player = *Game1::player;
    player.DamageMe(behind(), 1, 8, false);
    // Die has to come before Alive is cleared, because it does nothing for a knife that is no
    // longer alive. At 200 or more the knife vanishes without falling.
    if (player.DamageTimer < 200) Die();
    Alive = false;
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<Giblet>(Position, GetRandomVelocity(4, 7, 3, 6), 76, true, false);
  }
  void Draw(SpriteBatch& batch) override {
    // The eight frames lie side by side, 15 apart: frame 3 begins at 676 + 45 = 721.
    const DrawCall knife = picture({676 + 15 * Frame, 256, 15, 15}, {8, 8});
    batch.Draw(Game1::masterTileset, knife);
    drawShadow(batch, shadowOf(knife, 0.2f, Zdepth + 5));
  }
};

}  // namespace

// The leading :: picks the class. Inside shots the plain name would find this function instead.
Projectile& shots::B_Arrow(Vector3 at, Vector3 velocity) { return shoot<::B_Arrow>(at, velocity); }
Projectile& shots::WormFang(Vector3 at, Vector3 velocity) { return shoot<::WormFang>(at, velocity); }
Projectile& shots::B_CactusSpike(Vector3 at, Vector3 velocity) {
  return shoot<::B_CactusSpike>(at, velocity);
}

Projectile& shots::B_CannonBall(Vector3 at, Vector3 velocity) { return shoot<::B_CannonBall>(at, velocity); }
Projectile& shots::B_TileRock(Vector3 at, Vector3 velocity, float hand) {
  return shoot<::B_TileRock>(at, velocity, hand);
}
Projectile& shots::B_CanyonArrow(Vector3 at, Vector3 velocity) {
  return shoot<::B_CanyonArrow>(at, velocity);
}

Projectile& shots::ThrowingKnife(Vector3 at, Vector3 velocity) {
  return shoot<::ThrowingKnife>(at, velocity);
}
