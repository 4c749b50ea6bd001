#include "effects/Smoke.h"
#include "enemies/Enemy.h"
#include "framework/SpriteBatch.h"
#include "game/motion.h"
#include "player/Player.h"

namespace {

// Drifts about, and dives at her with every second beat of its wings. No level has one yet, nor the next.
class Bat : public Enemy {
 public:
  explicit Bat(Vector3 at) : Bat("Bat", at) {
    FrameSize = {28, 13};
    Center = {14, 12};
    DamageOffset = 13;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (--driftTimer < 1) {
      drift = {Game1::RandomFloat(-40, 40, 10), 0, Game1::RandomFloat(-40, 40, 10)};
      driftTimer = Game1::Next(60, 90);
    }
    if (frameIsOver(time.ms, 100)) {
      Frame = !Frame;
      if (Frame == 1) flap();
    }
    // It only drifts in the first half.
    Velocity = driftTimer > 30 ? drift + dive * 0.5f : dive;
    PositionPlusVelocities(0.25f);
    BaseUpdate(time.ms, -1);
    if (Health < 1) Die();
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    bounce(5, 0.12f, 1);
    Enemy::DamageMe(from, damage, 3 * force);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {Frame * FrameSize.X, 0, FrameSize.X, FrameSize.Y},
                        .colour = Color::Black * 0.4f,
                        .origin = Center - Vector2{0, 7},
                        .depth = Zdepth + 5});
  }

 protected:
  Bat(const char* name, Vector3 at) : Enemy(name, {at.X, 32, at.Z}) {
    StartPosition = at;
    Size = {14, 16, 6};
    CollisionInts = {1, 19, 21, 22, 25, 31, 37};
  }

  virtual void flap() {
    Game1::playSoundCue("blank037", Position);
    aim();
  }
  void aim() {
    const Vector3 her = Game1::player->Position;
    const float across = Game1::RandomFloat(15, 35, 10), down = Game1::RandomFloat(15, 35, 10);
    dive = {her.X > Position.X ? across : -across, 0, her.Z > Position.Z ? down : -down};
  }

 private:
  Vector3 drift, dive;
  int driftTimer = 60;  // updates
};

// The same in flames, which it goes up in.
class FireBat final : public Bat {
 public:
  explicit FireBat(Vector3 at) : Bat("FireBat", at) {
    FrameSize = {32, 18};
    Center = {16, 12};
    DamageOffset = 18;
  }

  void Update(GameTime time) override {
    Bat::Update(time);
    if (Alive) blaze(Position + Vector3{-40, 16, -2}, Position + Vector3{40, 32, 4});
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    burstIntoFlames(Position);
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }
  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {Frame * 32, 18, 32, 18},
                        .colour = Color::White * 0.3f,
                        .origin = {16, 5},
                        .scale = Scale - 0.5f});
  }

 private:
  void flap() override { aim(); }
};

ENEMY_KIND(Bat);
ENEMY_KIND(FireBat);

}  // namespace
