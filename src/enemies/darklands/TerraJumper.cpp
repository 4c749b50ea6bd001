/*
 * Moves a small slime in hops. Update() counts AttackTimer down to hop(), which sets a speed along
 * the ground and one upwards; fall() then brings it down, and land() stops it with a splash.
 * SlimeBarrel throws these and TerraOzzling breaks up into them, and both rely on the timers set
 * in the constructor or replace them after placing.
 */
#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A small slime that hops at her now and then.
class TerraJumper final : public Enemy {
 public:
  explicit TerraJumper(Vector3 at) : Enemy("TerraJumper", at) {
    Size = {10, 8, 4};
    FrameSize = {9, 9};
    Center = {4, 7};
    DamageOffset = 27;
    CollWithEnemies = false;
    std::erase(CollisionInts, 19);
    AttackTimer = Game1::Next(400, 800);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    if (invincibleTimer > 0) invincibleTimer -= ms;
    // Leaves before any movement and before BaseUpdate(), but after invincibleTimer has been
    // counted, so that protection runs out even here.
    if (GrapplePause == 2) return;
    if (frameIsOver(ms, 100)) Frame = !Frame;
    // The timer is counted only if it is not dazed, so a daze delays the next hop by its own
    // length.
    if (DazedTimer < 1 && (AttackTimer -= ms) < 1) hop();
    VelocityToZero(0.25f);
    PositionPlusVelocities(0.4f);
    if (fall(0.5f, 5)) land();
    BaseUpdate(time.ms, -1);
  }

  // The blow that has freed it does not strike it at once.
  void DamageMe(Vector3 from, int damage, float force) override {
    if (invincibleTimer < 1) Enemy::DamageMe(from, damage, force);
  }
  void PlayerCollision(Axis axis, int damage) override {
    // Touching her ends the hop and keeps it down for 1200, longer than the usual pause between
    // hops.
    AttackTimer = 1200;
    Velocity = {};
    Enemy::PlayerCollision(axis, damage);
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    splash(10);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    // The same picture again in faint black, laid on the ground as its shadow.
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {Frame * 9, DamageHeight, 9, 9},
                        .colour = Color::Black * 0.3f,
                        .origin = {4, 6},
                        .scale = Scale,
                        .depth = Zdepth + 5});
  }

 private:
  void splash(int drops) const { scatter(Position, drops, 91, 92, 1, 6, 1, 4); }

  void hop() {
    // If she is in water or it makes no headway, it hops in a random direction and then waits 5000
    // to 12000 instead of 700 to 1200.
    const bool isHopeless = Game1::player->InWater || getsNowhere();
    const float speed = Game1::RandomFloat(60, 80, 10);
    AttackTimer = isHopeless ? Game1::Next(5000, 12000) : Game1::Next(700, 1200);
    Velocity = isHopeless ? anyWay(speed) : GetVelocityToPlayer(speed);
    // Must follow the line above, which replaces the whole vector, height included.
    Velocity.Y = Game1::RandomFloat(500, 800, 100);
    Game1::playSoundCue(cue::SoftHop);
  }
  void land() {
    splash(Game1::Next(1, 4));
    Game1::playSoundCue(cue::SlimeSplits);
    Velocity = {};
  }

  // Counts down from its creation in slowed milliseconds; DamageMe() ignores blows until it is
  // below 1.
  int invincibleTimer = 150;
};

ENEMY_KIND(TerraJumper);

}  // namespace
