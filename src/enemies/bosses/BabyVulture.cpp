/*
 * A small flying enemy that steers by wingbeat. Each beat sets a fresh velocity towards the
 * player, and Update then moves the chick, pushes it away from its fellows and lets the base class
 * do its part. A blow stops both beat and aim until DamageTimer has run down. Death waits for the
 * knockback to fade, and may leave a heart.
 */
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A chick. It flies straight at her, over walls and holes, and aims anew with each beat of its wings.
class BabyVulture final : public Enemy {
 public:
  explicit BabyVulture(Vector3 at) : Enemy("BabyVulture", {at.X, 20, at.Z}) {
    Health = 2;
    Size = {14, 16, 12};
    FrameSize = {36, 21};
    Center = {16, 16};
    DamageOffset = 21;
    puffOffset = -16;
    CollisionInts.clear();
    drops = None;
    if (Position.X < Game1::player->Position.X) Se = SpriteEffects::FlipHorizontally;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (DamageTimer < 1 && frameIsOver(slowed(time), 80)) {
      Frame = (Frame + 1) % 6;
      Velocity = GetVelocityToPlayer(3.5f);
    }
    if (Velocity.X != 0) Se = Velocity.X > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    PositionPlusVelocities(0.4f);
    for (const Enemy* other : Game1::CurrentLevel->Enemies)
      if (other->is("BabyVulture")) Position += stepAside(Position, other->Position, {128, 96});
    BaseUpdate(time.ms, -1);
    // With its health gone it still flies back from the last blow, and dies once both parts of
    // that push are below 4.
    if (Health <= 0 && std::abs(DamageVelocity.X) < 4 && std::abs(DamageVelocity.Z) < 4) Die();
  }

  void Die() override {
    // Die can be called again from outside, and a second call must not drop another heart.
    if (!Alive) return;
    const Player& player = *Game1::player;
    // A heart comes only if more than 2 health is missing: with a maximum of 10, at 7 but not at
    // 8.
    if (player.Health < player.MaxHealth - 2) {
      Vector3 at = Position;  // or nearer to her, if there is only sky below
      // Steps of 16 lead towards the player until there is floor or 32 or less remains. From 100
      // away with no floor between, the heart stops at 20.
      while (Game1::CurrentLevel->codeAt(at) != ground::Floor && at.DistanceTo(player.Position) > 32)
        at += (player.Position - at).LimitLength(16);
      Game1::dropItem(at, 1, 25, "heart");
    }
    Enemy::Die();
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    // Its own flight is cancelled, so that only the push of the blow moves it.
    Velocity = {};
    Enemy::DamageMe(from, damage, force);
  }
  void PlayerCollision(Axis, int) override { Game1::player->DamageMe(Position, 1, 8, false); }
  // Left empty so that walls do not stop it.
  void CollisionX() override {}
  void CollisionZ() override {}

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    Game1::CurrentLevel->drawShadow(batch, Sprite,
                                    {.at = lying(Position),
                                     .cell = {Frame * FrameSize.X, DamageHeight, FrameSize.X, FrameSize.Y},
                                     .colour = Color::Black * 0.3f,
                                     .origin = Center,
                                     .scale = Scale,
                                     .effects = Se,
                                     .depth = Zdepth + 5});
  }
};

ENEMY_KIND(BabyVulture);

}  // namespace
