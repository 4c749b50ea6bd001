/*
 * Holds an egg sac still until blade or fire has used up its health, then lets DropSpiders out.
 * Blows take health at once in WeaponCollision(), while Burn() only sets a flag that makes each
 * later Update() call burn(). Die() reads the same flag to choose between one spider and three.
 */
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/Steps.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Spiders' eggs. Whoever hacks them open has three spiders to deal with, whoever burns them only one.
class SpiderSac final : public Enemy {
 public:
  explicit SpiderSac(Vector3 at) : Enemy("SpiderSac", at) {
    Health = 10;
    Size = {14, 16, 10};
    FrameSize = {32, 32};
    Center = {16, 22};
    DamageOffset = 32;
    Frame = 1;
    CollWithEnemies = false;
    AttackRadius = {300, 300};
    GrappleOutcome = 3;
  }

  // Nothing in this class puts the fire out, so a sac that is cut open after it has caught fire
  // still counts as burnt in Die().
  void Burn() override { isBurning = true; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (isBurning) burn();
    DamageVelocity = {};
    BaseUpdate(time.ms, -1);
  }

  // A blade cuts deep, but never moves it.
  void WeaponCollision(Vector3, int damage, float) override {
    // One swing can touch the sac in many updates, and its number makes it count once. A swing
    // that comes too early is turned away before its number is noted, so it can still land when
    // DamageTimer has dropped below 400.
    if (DamageTimer > 399 || LastHitNumber == Game1::player->SwordSwipeNumber) return;
    LastHitNumber = Game1::player->SwordSwipeNumber;
    if (damage < 1) return;
    DamageTimer = 400;
    // A blow of 2 takes 4, so three of them finish the 10 points.
    Health -= 2 * damage;
    Game1::playSoundCue(cue::EnemyHit);
  }
  // Being solid is all that touch does here: she is pushed out, and the damage is ignored.
  void PlayerCollision(Axis axis, int) override { pushPlayerOut(axis); }
  void CollisionPlayer() override {}

  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<SmokePuff>(Position + Vector3{0, 16, 0});
    leaveShell();
    if (!isBurning) scatter(Position, 4, 213, 216, 3, 8, 5, 7);
    // The turns are measured from the direction to the player: a quarter to one side, straight
    // away from her, and a quarter to the other side. A turn of 0 would send a spider right at
    // her.
    hatch(MathHelper::PiOver2);
    if (isBurning) return;
    hatch(MathHelper::Pi);
    hatch(-MathHelper::PiOver2);
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }

 private:
  void burn() {
    blaze(Position - Vector3{28, 0, 0}, Position + Vector3{28, 48, 24});
    // The count passes 10 on the eleventh update, so a full sac of 10 points burns for 110
    // updates.
    if (++burnCount <= 10) return;
    burnCount = 0;
    --Health;
  }

  void leaveShell() const {
    Level& level = *Game1::CurrentLevel;
    // The two shells differ in size, so each has its own offset from the position.
    const Vector2 corner = lying(Position) - (Frame == 0 ? Vector2{64, 44} : Vector2{60, 56});
    const char* shell = Frame == 0 ? "darklands/brokeEgg1-30x20x1" : "darklands/brokeEgg2-28x22x1";
    level.placeScenery(shell, corner, Position.Z + 0.246f);
    level.Coll_Anims.add(GetRectangle());
  }

  // Never towards her.
  void hatch(float turned) const {
    const Vector2 way = Game1::AngleToVector(GetRotationToPlayer() + turned);
    Enemy& spider = Game1::CurrentLevel->placeEnemy("DropSpider", Position);
    // The ground plane is X and Z, so the Y of the flat vector becomes Z.
    spider.Velocity = {way.X, 0, way.Y};
    steps::DropSpider::PopOut(spider);
  }

  bool isBurning = false;
  int burnCount = 0;  // updates since it lost a point of health
};

ENEMY_KIND(SpiderSac);

}  // namespace
