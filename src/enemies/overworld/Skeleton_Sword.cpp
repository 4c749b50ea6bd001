/*
 * Frame tells the two modes apart: 0 and 1 are patrol, 2 and 3 belong to the lunge. AttackTimer
 * measures time within either mode. patrol hands over through attack, which sets Frame to Draws
 * and the clock below zero, and lunge hands back through turn, which clears both and picks a new
 * direction.
 */
#include <cmath>

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Marches up and down and to the sides, and lunges at whoever stands in line with it.
class Skeleton_Sword final : public Enemy {
 public:
  explicit Skeleton_Sword(Vector3 at) : Enemy("Skeleton_Sword", at) {
    Health = 3;
    Size = {14, 16, 10};
    FrameSize = {32, 32};
    Center = {16, 22};
    DamageOffset = 96;
    AttackTimer = Game1::Next(800);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    AttackTimer += ms;
    if (isLunging())
      lunge();
    else
      patrol(ms);
    endUpdate(time);
  }

  void PlayerCollision(Axis axis, int damage) override {
    if (Position.Y >= 2) return;
    // A value beyond Turns makes the next Update call turn, in patrol and lunge alike.
    AttackTimer = Turns + 200;
    Enemy::PlayerCollision(axis, damage);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {128, 0}, Center, 5);
    if (Frame != Lunges) return;
    const Vector2 step{toInt(Velocity.X), toInt(Velocity.Z)};
    // Three ghosts trail the lunge at 3, 6 and 9 steps behind, with strengths 0.7, 0.4 and 0.1,
    // each drawn a little deeper than the last.
    for (int i = 1; i <= 3; ++i) {
      batch.Draw(Sprite, {.at = standing(Position) - step * float(3 * i),
                          .cell = {Frame * 32, Row * 32 + DamageHeight, 32, 32},
                          .colour = Color::White * (1 - 0.3f * float(i)),
                          .origin = Center,
                          .scale = Scale,
                          .effects = Se,
                          .depth = Position.Z - 0.1f * float(i)});
    }
  }

 private:
  static constexpr int WindsUp = -250, Stands = 900, Turns = 1000;  // of AttackTimer
  static constexpr int Draws = 2, Lunges = 3;                       // the frames

  bool isLunging() const { return Frame >= Draws; }

  void turn() {
    AttackTimer = Frame = Timer = 0;
    // The upper bound is not drawn itself, so the 1 is needed for Left to come up.
    march(Game1::Next(facing::Up, facing::Left + 1), 3);
  }

  void patrol(int ms) {
    // The toggle stays at 0 or 1 and so cannot slip into Draws.
    if (frameIsOver(ms, 200)) Frame = !Frame;
    if (AttackTimer > Stands) Velocity = {};
    if (AttackTimer > Turns) turn();
    if (standsStill()) Frame = 0;
    const Vector3 way = Game1::player->Position - Position;
    // turn has set the clock to 0, so after a change of direction it walks for half a second
    // before it can attack.
    if (AttackTimer <= 500 || GetDistanceToPlayer() >= 300) return;
    // The sideways lane is tested first. A player at (100, 30) draws a lunge to the right, one at
    // (60, -20) does too, and one at (20, -90) draws one upwards.
    if (std::abs(way.Z) < 48)
      attack(way.X > 0 ? facing::Right : facing::Left);
    else if (std::abs(way.X) < 48)
      attack(way.Z > 0 ? facing::Down : facing::Up);
  }
  void attack(int direction) {
    march(direction, 0);
    Frame = Draws;
    // lunge waits while the clock is negative, which gives 250 ms of warning.
    AttackTimer = WindsUp;
  }
  void lunge() {
    if (AttackTimer < 0) return;
    // Changing Frame to Lunges makes the start and its sound happen once per attack.
    if (Frame == Draws && AttackTimer <= Stands) {
      march(Direction, 5);
      Frame = Lunges;
      Game1::playSoundCue(cue::RodWhips, Position);
    }
    if (AttackTimer > Stands) {
      Frame = Draws;
      Velocity = {};
    }
    if (Frame == Lunges && meetsPlayer(Velocity * 5)) {
      // Stopped before the touch is handled, so it does not push on through the player.
      Velocity = {};
      CollisionPlayer();
    }
    if (AttackTimer > Turns || standsStill()) turn();
  }
};

ENEMY_KIND(Skeleton_Sword);

}  // namespace
