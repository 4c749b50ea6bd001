/*
 * Two fiery enemy shots: a small one that flies straight or weaves, and a big one that grows,
 * flies and bursts into four orbs. Other code makes them through the two functions at the end, as
 * the classes themselves are local. Both run their tweens first, then move, then look for walls
 * and for her. The big ball keeps its stage in two flags: a chain of tween callbacks starts the
 * flight, and burst() turns it into a fading flash that harms nobody.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace genieOrbs {

constexpr Color Fire{255, 125, 0};

}  // namespace genieOrbs

namespace {

// A small ball of fire that flies straight, or weaves from side to side ever wider. Most fly through walls.
// From higher up it sinks as it flies.
class B_GenieOrb final : public EnemyShot {
 public:
  enum Paths { Weaving, Straight, ToWall };

  B_GenieOrb(Vector3 at, Vector3 velocity, int path)
      : EnemyShot({at.X, std::max(at.Y, Lowest), at.Z}, velocity, 8), path(path), middle(Position) {
    // The sideways direction is a quarter turn from Rotation, so it must be taken before the next
    // line clears that.
    aside = Game1::AngleToVector(Rotation - MathHelper::PiOver2);
    Rotation = 0;
    // Several leave one hand: they part before they are large.
    Scale = 1;
    // The pulsing between 4 and 5 starts only once the growth has ended, so that two tweens never
    // pull at Scale together.
    tweener.tween(this, 0.5f).to(Scale, 4).then(this, [this] {
      tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
    });
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (Stopped) return Die();
    if (frameIsOver(time, 80)) Frame = (Frame + 1) % 6;
    // Only the middle moves along the path. Position is worked out anew from it and the swing, so
    // the weaving never bends the course.
    middle += Vector3{Velocity.X, 0, Velocity.Z} * Game1::TimeDelta;
    middle.Y = std::max(middle.Y - Game1::TimeDelta, Lowest);
    if (path == Weaving) swing();
    const Vector2 swung = aside * (offset * Game1::TimeDelta);
    Position = middle + Vector3{swung.X, 0, swung.Y};
    trail.follow(Position);
    if (path == ToWall && Game1::CurrentLevel->codeAt(Position) == ground::Wall) return Die();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
  }
  void Stop() override { Die(); }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    burstOrb(Position, genieOrbs::Fire);
  }

  void Draw(SpriteBatch& batch) override { trail.draw(batch, *this); }
  void Draw_Lights(SpriteBatch& batch) override { drawOrbLight(batch, *this); }

 private:
  static constexpr float Lowest = 20;

  // Multiplying by side lets one test serve both ways: with side -1 and offset 42 the product is
  // -42, so it swings back through the middle to the other limit. At first offset gains 0.2, 0.4
  // and so on. The first turn comes at the 21st call, with offset 42 against a reach of 40.4.
  void swing() {
    reach += 0.4f;
    if (speed < 6) speed += 0.2f;
    if (offset * side < reach) {
      offset += side * speed;
    } else {
      side = -side;
      speed = 1;
    }
  }

  int path;
  Vector3 middle;  // of its weaving
  Vector2 aside;
  float reach = 32, offset = 0, side = 1, speed = 0;
  OrbTrail trail;
};

// It grows, waits a moment and flies at her ever slower. Where it stops it bursts into four small ones.
class B_GenieOrbBig final : public EnemyShot {
 public:
  // The base gets no velocity, and launch keeps it until flies(). With equal scales there is no
  // tween, so the chain to waits() and flies() never begins and the ball hangs where it is.
  B_GenieOrbBig(Vector3 at, Vector3 velocity, float startScale, float endScale)
      : EnemyShot(at, {}, 8), launch(velocity) {
    Scale = startScale;
    if (startScale == endScale) return;
    tweener.tween(this, 0.5f).to(Scale, endScale).ease(Ease::SineInOut).then(this, &B_GenieOrbBig::waits);
  }

  void Update(GameTime time) override {
    // From Alpha 0.5 the flash takes ten updates to vanish, and only then is the shot gone.
    if (isBursting) {
      Alpha -= 0.05f;
      Scale += 0.5f;
      if (Alpha < 0.01f) Alive = false;
      return;
    }
    tweener.Update(time.seconds);
    if (frameIsOver(time, 80)) Frame = (Frame + 1) % 6;
    Position += Velocity * Game1::TimeDelta;
    if (!isFlying) return;
    // The power makes the slowing follow the time passed and not the number of updates. Launched
    // at 10 along X, with TimeDelta 1, it falls below 0.9 after 96 updates and bursts.
    Velocity = Velocity * std::pow(0.975f, Game1::TimeDelta);
    const bool isSlow = std::abs(Velocity.X) < 0.9f && std::abs(Velocity.Z) < 0.9f;
    if (Stopped || isSlow || Game1::CurrentLevel->codeAt(Position) == ground::Wall) return Die();
    for (int i = 0; i < 2; ++i) trailSpark();
    if (!meetsPlayer(HitsRolling)) return;
    // burst() and not Die(), so a ball that hits her releases no small ones.
    burst();
    Game1::player->DamageMe(behind(), 1, 8, false);
  }

  // Alive stays true here, for the flash has yet to be drawn. The flag keeps a second call from
  // shooting four more.
  void Die() override {
    if (isBursting) return;
    burst();
    for (int i = 0; i < 4; ++i) {
      const Vector2 way = Game1::AngleToVector(float(i) * MathHelper::PiOver2) * 7;
      shoot<Orb>(Position, Vector3{way.X, 0, way.Y}, Orb::Orange, true);
    }
  }

  void Draw(SpriteBatch& batch) override {
    const float heroine = Game1::player->Position.Z;
    float depth = Zdepth + Position.Z + 100;  // in front of the face that it comes out of
    // It has slowed a little by the time that it is clear of his mouth.
    const bool hasLeft = isFlying && Velocity.Length() < 0.88f * launch.Length();
    // Once it is clear and stands farther back than she does, its depth is held to just past hers,
    // or the 100 added above would count in full.
    if (hasLeft && Position.Z < heroine) depth = std::min(depth, heroine + 6);
    drawBall(batch, standing(Position), Frame, Alpha, depth);
    if (!isBursting) drawBall(batch, lying(Position), 2, 0.1f, Zdepth + 5);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    if (!isBursting) drawBall(batch, standing(Position), Frame, 0.55f, 1);
  }

 private:
  void waits() { tweener.after(0.2f).then(this, &B_GenieOrbBig::flies); }
  void flies() {
    isFlying = true;
    Velocity = launch;
  }

  void burst() {
    tweener.cancel();
    Game1::makeLightOrb(Position, 20, 1, 0, 4);
    Game1::playSoundCue(cue::OrbBursts);
    Game1::makeParticleExplosion(Position, genieOrbs::Fire, 20, 8, 0.5f);
    Game1::makeParticleExplosion_Circle(Position, genieOrbs::Fire, 20, 8, 0.5f);
    Alpha = 0.5f;
    isBursting = true;
  }
  void trailSpark() const {
    const Vector3 offset{Game1::Next(-28, 28), 0, Game1::Next(-28, 28)};
    const Vector3 speed{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    spawn<P_Dust>(Position + offset, speed, Vector3{2, 0, 2}, genieOrbs::Fire, P_Dust::Square);
  }
  void drawBall(SpriteBatch& batch, Vector2 at, int frame, float strength, float depth) const {
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = {784 + 39 * frame, 464, 39, 39},
                                      .colour = Color::White * strength,
                                      .origin = {20, 20},
                                      .scale = Scale,
                                      .depth = depth});
  }

  Vector3 launch;  // its speed, once it flies
  bool isFlying = false, isBursting = false;
};

}  // namespace

// The leading colons reach the class, as the plain name would find this function itself.
Projectile& shots::B_GenieOrb(Vector3 at, Vector3 velocity, int path) {
  return shoot<::B_GenieOrb>(at, velocity, path);
}

Projectile& shots::B_GenieOrbBig(Vector3 at, Vector3 velocity, float startScale, float endScale) {
  return shoot<::B_GenieOrbBig>(at, velocity, startScale, endScale);
}
