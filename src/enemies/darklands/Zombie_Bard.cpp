/*
 * Drives a zombie through two phases, told apart by Row: digOut() raises it from the ground, and
 * shamble() walks it towards StartPosition. Update() picks between them unless it has just been
 * hurt, and once Row is Walks nothing here sets it back. CanAttack() guards contact in both
 * directions, so a half-buried zombie neither hurts nor is hurt.
 */
#include "effects/Gibs.h"
#include "effects/GroundMarks.h"
#include "enemies/Enemy.h"
#include "game/motion.h"

namespace {

// Crawls out of the ground and shambles to the place where the bard plays: its StartPosition, which the scene
// sets. It cares for nobody else.
class Zombie_Bard final : public Enemy {
 public:
  explicit Zombie_Bard(Vector3 at) : Enemy("DarkZombie", at) {
    Health = 4;
    Size = {14, 0, 6};
    FrameSize = {32, 32};
    Center = {16, 23};
    DamageOffset = 96;
    puffOffset = 24;
    Frame = Buried;
    CollWithEnemies = false;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (DamageTimer < 1) {
      if (Row == DigsOut)
        digOut(time.ms);
      else
        shamble(time.ms);
    }
    endUpdate(time);
  }

  // Buried is -1, so a zombie still in its grave fails the frame test as well.
  bool CanAttack() override { return Position.Y <= 4 && (Row != DigsOut || Frame >= 4); }
  void DamageMe(Vector3 from, int damage, float force) override {
    if (CanAttack()) Enemy::DamageMe(from, damage, force);
  }
  void PlayerCollision(Axis axis, int damage) override {
    if (CanAttack()) Enemy::PlayerCollision(axis, damage);
  }
  void CollisionPlayer() override {
    if (!CanAttack()) return;
    // Contact counts from frame 4, while it is still climbing; setting Row here cuts the rest of
    // the climb short.
    Row = Walks;
    Velocity = {};
    Enemy::CollisionPlayer();
  }
  void Die() override { endInSmoke("poof", puffScale); }

  void Draw(SpriteBatch& batch) override {
    if (Frame == Buried) return;
    drawBody(batch, Position.Z);
    if (Row == Walks) drawShadow(batch, {160, 64}, Center, 5);
  }

 private:
  enum { DigsOut, Walks };  // the rows of its sheet
  static constexpr int Buried = -1;

  void digOut(int ms) {
    // True on the first call only, so the pit and the turn towards her come once.
    if (Frame == Buried) {
      Frame = 0;
      // A negative start holds the first frame up to 750 longer.
      Timer = Game1::Next(-750, 0);
      spawn<ZombiePit>(Position, 0);
      CollWithEnemies = true;
      facePlayer();
    }
    if (Frame == 0 || Frame == 3) Game1::playSoundCue("blank106", Position);
    if (Frame <= 3) {
      const Vector3 clod{toInt(Position.X) + Game1::Next(-24, 24), 0,
                         toInt(Position.Z) + Game1::Next(-12, 12)};
      scatter(clod, 1, 56, 59, 1, 4, 1, 4);
    }
    if (!frameIsOver(ms, 80) || ++Frame < 8) return;
    Row = Walks;
    // The next step of the walk is then (7 + 1) % 8 = 0, its first picture.
    Frame = 7;
    Game1::playSoundCue("blank086", Position);
  }
  void shamble(int ms) {
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 8;
    // Normalising drops the distance, so it walks at 0.75 from near or far.
    const Vector2 way = (lying(StartPosition) - lying(Position)).Normalized() * 0.75f;
    Velocity = {way.X, 0, way.Y};
  }
};

ENEMY_KIND(Zombie_Bard);

}  // namespace
