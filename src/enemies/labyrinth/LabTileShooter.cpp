/*
 * Keeps a floor tile in a cycle that Frame drives: at frame 0 lurk waits, and from frame 1 on step
 * moves it along until it lies flat again. Update picks one of the two each time, so the wait and
 * the attack never run together. SecondTimer counts the throws of one rise, and lurk must clear it
 * before each new one.
 */
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "state/Motion.h"

namespace {

// A tile of the floor that rises behind her back, throws three pieces of stone and sinks again.
class LabTileShooter final : public Enemy {
 public:
  explicit LabTileShooter(Vector3 at) : Enemy("LabTileShooter", at) {
    Health = 3;
    Size = {12, 16, 10};
    FrameSize = {32, 23};
    Center = {16, 14};
    DamageOffset = 23;
    GrappleOutcome = 0;
    AttackTimer = Game1::Next(1000, 2000);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    if (Frame == Lies)
      lurk(ms);
    else if (frameIsOver(ms, 80))
      step();
    DamageVelocity = {};
    BaseUpdate(time.ms, -1);
  }

  bool CanAttack() override { return Frame >= 3 && Frame <= 17; }
  void CollisionPlayer() override {
    if (CanAttack()) Enemy::CollisionPlayer();
  }
  // Nobody stumbles over it.
  void PlayerCollision(Axis, int) override { CollisionPlayer(); }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Frame == Lies ? 4 : Position.Z); }

 private:
  static constexpr int Lies = 0, WindsUp = 7, Throws = 13;

  void lurk(int ms) {
    if (AttackTimer > 0) AttackTimer -= ms;
    // The wait runs down even while she looks, so once it is over the tile rises as soon as she is
    // far enough off and turned away.
    const bool isUnseen = GetDistanceToPlayer() > 100 && !Game1::player->IsFacing(Position, 0.1f);
    if (AttackTimer > 0 || !noticesPlayer() || !isUnseen) return;
    Frame = 1;
    Timer = SecondTimer = 0;
    Game1::playSoundCue("unlock_2", Position);
  }
  void step() {
    ++Frame;
    // This must come before the throw, which reads Se to choose the side the stone leaves from.
    if (Frame >= 5 && Frame <= Throws)
      Se = Position.X < Game1::player->Position.X ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    if (Frame == Throws) {
      const int side = Se == SpriteEffects::None ? 16 : -16;
      Game1::playSoundCue("throw_4", Position);
      shots::B_TileRock(Position + Vector3{side, 20, 0}, GetVelocityToPlayer(7, side), -4 * side);
    }
    // Frames 7 to 16 run three times: SecondTimer reaches 1 and 2 and goes back, then 3 lets it
    // sink.
    if (Frame == 16 && ++SecondTimer < 3) Frame = WindsUp;
    if (Frame == 17) {
      Se = SpriteEffects::None;
      Game1::playSoundCue("unlock_4", Position);
    }
    if (Frame <= 20) return;
    Frame = Lies;
    AttackTimer = Game1::Next(3000, 4000);
  }
};

ENEMY_KIND(LabTileShooter);

}  // namespace
