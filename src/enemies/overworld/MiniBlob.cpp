#include <algorithm>

#include "enemies/Enemy.h"
#include "framework/SpriteBatch.h"
#include "game/motion.h"

namespace {

// Rests, and hops at her three times in a row. No level has one yet.
class MiniBlob final : public Enemy {
 public:
  explicit MiniBlob(Vector3 at) : Enemy("MiniBlob", at) {
    Health = 3;
    Size = {14, 16, 6};
    FrameSize = {24, 28};
    Center = {12, 25};
    DamageOffset = 28;
    restTime = Game1::Next(2000, 4000);
    AttackTimer = Game1::Next(1000);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    if (DamageTimer > 0) AttackTimer = 800;
    if (Frame < Crouches)
      rest(ms);
    else if (frameIsOver(ms, 80))
      hop();
    VelocityToZero(0.1f);
    PositionPlusVelocities(0.25f);
    if (fall(0.5f, 10)) {
      Frame = Lands;
      Timer = 0;
      Velocity = {};
    }
    BaseUpdate(time.ms, -1);
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    bounce(4.5f, 0.12f, 1);
    Enemy::DamageMe(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {800, 64, 16, 16},
                                      .colour = Color::White * std::max(0.f, 0.3f - Position.Y / 500),
                                      .origin = {8, 13},
                                      .scale = 4 - Position.Y / 90,
                                      .depth = Zdepth + 5});
  }

 private:
  enum { Crouches = 2, Leaps, Rises, Falls, Lands };

  void rest(int ms) {
    if (frameIsOver(ms, 100)) Frame = !Frame;
    if ((AttackTimer += ms) <= restTime) return;
    AttackTimer = hops = 0;
    restTime = Game1::Next(1000, 3000);
    Frame = Crouches;
    Timer = 0;
  }
  void hop() {
    if (Position.Y > 0) {
      Frame = Velocity.Y > 0 ? Rises : Falls;
    } else if (Frame == Crouches) {
      Frame = Leaps;
      bounce(4.5f, 0.2f, 1);
      Velocity = GetVelocityToPlayer(5);
      Velocity.Y = 9;
    } else if (++hops == 3) {
      Frame = 1;
    } else {
      Frame = Crouches;
      Timer = -100;
    }
  }

  int restTime, hops = 0;
};

ENEMY_KIND(MiniBlob);

}  // namespace
