/*
 * Runs a pig through standing, walking and throwing, with animation naming the state and start as
 * the way into each. Standing ends after a count of breaths, walking after a time or when she
 * comes into line, and a throw leads back to standing. SecondTimer is shared: it counts breaths
 * while the pig stands and milliseconds left while it walks. Braking and moving happen in Update
 * after act, so act only sets speeds.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "state/Motion.h"

namespace {

// Marches along rows and columns, and throws its spear at whoever stands in line with it.
class PigSpear final : public Enemy {
 public:
  explicit PigSpear(Vector3 at) : Enemy("PigSpear", at) {
    Health = 10;
    Size = {14, 18, 8};
    FrameSize = {44, 38};
    Center = {22, 28};
    DamageOffset = 228;
    look(facing::Down, Stands);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    act(slowed(time));
    VelocityToZero(Brake);
    PositionPlusVelocities(Brake);
    BaseUpdate(time.ms, -1);
  }

  // It stands and watches her.
  void Hold() override {
    Direction = Game1::player->Position.X > Position.X ? facing::Right : facing::Left;
    start(Animations::Idle, Stands);
    Velocity = {};
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    // In a walk this ends the stretch on the next update; while it stands, the count of breaths
    // begins again.
    SecondTimer = 0;
    Enemy::DamageMe(from, damage, force);
  }
  void CollisionPlayer() override {
    SecondTimer = 0;
    Enemy::CollisionPlayer();
  }
  // The hook pulls it through everything.
  void HitSomething() override {
    notThisWay = Direction;
    // A walk has at most 100 ms left after a bump. The count of breaths stays below that, so
    // standing is not cut short.
    SecondTimer = std::min(SecondTimer, 100);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {352, 0}, Center, 5);
  }

 private:
  enum class Animations { Idle, Walk, Throw };
  enum { Walks = 0, Stands = 3 };  // from here on three rows: down, aside, up
  static constexpr float Brake = 0.4f;

  void look(int direction, int rows) {
    constexpr int Rows[] = {2, 1, 0, 1};
    Direction = direction;
    // Directions run from 1 to 4, hence the minus 1. Down is 3 and picks Rows[2], which is 0: row
    // 0 walking, row 3 standing.
    Row = rows + Rows[direction - 1];
    Se = direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }
  void start(Animations what, int rows) {
    animation = what;
    look(Direction, rows);
    Frame = Timer = SecondTimer = 0;
  }

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (!frameIsOver(ms, 200)) return;
        breathe();
        if (SecondTimer == 8) setOut();
        return;
      case Animations::Walk:
        walk(ms);
        return;
      case Animations::Throw:
        if (frameIsOver(ms, 80)) swing();
        return;
    }
  }

  void breathe() {
    constexpr int Breath[] = {0, 8, 9, 8};
    Frame = Breath[++SecondTimer % 4];
  }
  void setOut() {
    // A draw of 1, 2 or 3 gives one of the other directions: from 4 with a draw of 2, (3 + 2) % 4
    // + 1 is 2.
    if (getsNowhere() || notThisWay == Direction) Direction = (Direction - 1 + Game1::Next(1, 4)) % 4 + 1;
    notThisWay = 0;
    start(Animations::Walk, Walks);
    // Set after start, which has just zeroed it.
    SecondTimer = Game1::Next(2000, 3000);
  }
  void walk(int ms) {
    if (frameIsOver(ms, 100)) {
      Frame = (Frame + 1) % 8;
      if (Frame % 2 == 0) raiseDust();
    }
    const Vector3 push = ahead(1);
    // The sum is its speed along the heading, so it is pushed only while that is below 2 and the
    // brake can't stop it.
    if (Velocity.X * push.X + Velocity.Z * push.Z < 2) Velocity += push;
    SecondTimer -= ms;
    if (SecondTimer < 0) start(Animations::Idle, Stands);
    if (GetDistanceToPlayer() < AttackRadius.X) aim();
  }
  void raiseDust() const {
    const Vector3 from{toInt(Position.X) + Game1::Next(-20, 20), 0, toInt(Position.Z) + Game1::Next(-12, 12)};
    const Vector3 drift{Game1::RandomFloat(-100, 100, 80) - Velocity.X / 2, 0,
                        Game1::RandomFloat(-100, 100, 80) - Velocity.Z / 2};
    spawn<P_Dust>(from, drift, Vector3{2, 0, 2}, Color::White, P_Dust::Any, -12);
  }

  void aim() {
    const Vector3 way = Game1::player->Position - Position;
    // A lane of 64 to either side counts as in line. Rows are tried first, so if she is close both
    // ways it throws sideways.
    if (std::abs(way.Z) < 64)
      Direction = way.X > 0 ? facing::Right : facing::Left;
    else if (std::abs(way.X) < 64)
      Direction = way.Z > 0 ? facing::Down : facing::Up;
    else
      return;
    start(Animations::Throw, Stands);
    // hand depends on Direction, so this has to follow the choice above.
    lunge(way - hand());
  }
  // Into line with her, or the spear would pass her.
  void lunge(Vector3 way) {
    const Axis axis = throwsAside() ? Axis::Z : Axis::X;
    const float across = along(way, axis);
    Velocity = {};
    // The speed that the brake uses up over just that distance: for 20 units it is the root of 2 *
    // 0.4 * 20, which is 4.
    along(Velocity, axis) = std::copysign(std::sqrt(2 * Brake * std::abs(across)), across);
  }
  void swing() {
    if (Frame == 3) {
      shots::PigsSpear(Position + hand(), ahead(throwsAside() ? 11 : 9) + Vector3{0, 2.5f, 0});
      Timer = -500;
    }
    if (++Frame > 6) start(Animations::Idle, Stands);
  }
  bool throwsAside() const { return Direction == facing::Left || Direction == facing::Right; }
  Vector3 hand() const {
    constexpr Vector3 Hands[] = {{-28, 48, 0}, {60, 48, 4}, {28, 48, 0}, {-60, 48, 4}};
    return Hands[Direction - 1];
  }

  Animations animation = Animations::Idle;
  // 0 means no way is barred, as directions begin at 1.
  int notThisWay = 0;  // there it has run into something
};

ENEMY_KIND(PigSpear);

}  // namespace
