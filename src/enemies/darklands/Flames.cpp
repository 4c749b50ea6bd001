#include "effects/Smoke.h"
#include "enemies/Enemy.h"
#include "framework/SpriteBatch.h"
#include "game/motion.h"
#include "player/Player.h"

namespace {

// What burns and hops. Others pass below it while it is high up. No level has any yet.
class HoppingFire : public Enemy {
 public:
  void EnemyCollision(Axis axis, Enemy& walker) override {
    if (Position.Y < High) Enemy::EnemyCollision(axis, walker);
  }

 protected:
  static constexpr float High = 48;

  HoppingFire(const char* name, Vector3 at) : Enemy(name, at) { Size = {14, 16, 6}; }

  void hop(float speed, float height) {
    Velocity = GetVelocityToPlayer(speed);
    Velocity.Y = height;
  }
  void endHop(GameTime time) {
    VelocityToZero(0.1f);
    PositionPlusVelocities(0.25f);
    if (fall(0.5f, 16)) Velocity = {};
    BaseUpdate(time.ms, -1);
    if (Health < 1) Die();
  }
};

class FireSkull final : public HoppingFire {
 public:
  explicit FireSkull(Vector3 at) : HoppingFire("FireSkull", at) {
    FrameSize = {15, 35};
    Center = {7, 28};
    DamageOffset = 35;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (Frame == 0 && noticesPlayer()) {
      Frame = 1;
      Timer = 0;
      Game1::playSoundCue("hop_11", Position);
      hop(6, 5);
    } else if (Frame > 0 && frameIsOver(time.ms, 70)) {
      if (Frame == 7) Game1::playSoundCue("land");
      Frame = (Frame + 1) % 12;
    }
    if (Velocity.X != 0) Se = Velocity.X > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    endHop(time);
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<SmokePuff>(Position, 4.f, float(Game1::Next(2, 5)));
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {786, 74, 12, 5},
                                      .colour = Color::White * 0.4f,
                                      .origin = {6, 2},
                                      .depth = Zdepth + 4});
  }
};

class FlameEnemy final : public HoppingFire {
 public:
  explicit FlameEnemy(Vector3 at) : HoppingFire("FlameEnemy", at) {
    FrameSize = {24, 28};
    Center = {12, 20};
    DamageOffset = 28;
    AttackTimer = Game1::Next(500, 1500);
    lasting.tween(this, 0.1f).to(Scale, 5).reflect().forever();
    Game1::playSoundCue("blank096");
  }

  void Update(GameTime time) override {
    if (frameIsOver(time.ms, 25)) {
      Frame = (Frame + 1) % 21;
      blaze(Position + Vector3{-28, 16, -2}, Position + Vector3{28, 48, 4});
    }
    if (DamageTimer > 0) AttackTimer = 1000;
    if (Position.Y < 24 && (AttackTimer += time.ms) > 2000) {
      AttackTimer = Game1::Next(1000);
      hop(5, 7);
      Game1::playSoundCue("hop_9");
    }
    faceVelocity();
    endHop(time);
  }
  // At the height of its hop it flies over everything.
  void CollisionX() override {
    if (Position.Y < High) Enemy::CollisionX();
  }
  void CollisionZ() override {
    if (Position.Y < High) Enemy::CollisionZ();
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue("blank096");
    burstIntoFlames(Position);
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }
  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = lying(Position) - Vector2{0, 16},
                                      .cell = {320, 64, 32, 32},
                                      .colour = Color::White * 0.5f,
                                      .origin = {16, 16},
                                      .scale = 6});
  }
};

ENEMY_KIND(FireSkull);
ENEMY_KIND(FlameEnemy);

}  // namespace
