#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// One of six heads that the vampire sends out. It keeps its height and flies at her, or anywhere, for a
// moment at a time; no wall stops it.
class VampireHead final : public Enemy {
 public:
  explicit VampireHead(Vector3 at) : Enemy("VampireHead", at) {
    Position.Y = 32;
    Health = 2;
    Size = {14, 16, 6};
    DamageOffset = 17;
    CollisionInts.clear();
    waitTimer = Game1::Next(20);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (DamageTimer <= 0) fly(slowed(time));
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  void Die() override { endInSmoke("poof", puffScale, puffScale); }

  void Draw(SpriteBatch& batch) override {
    draw(batch, standing(Position), Frame, 1, Position.Z);
    draw(batch, lying(Position), Shadow, 0.3f, 5);
  }

 private:
  static constexpr int Shadow = 2;  // its cell

  void fly(int ms) {
    if (frameIsOver(ms, 100) && ++Frame > 1) {
      Frame = 0;
      Game1::playSoundCue(cue::AirRush, Position);
    }
    if (--waitTimer >= 1) return;
    if (SecondTimer > 0) SecondTimer -= ms;
    if (SecondTimer > 0) return;
    squeezesThrough = getsNowhere();  // or all six would hover around her, each kept off by the next
    Velocity = GetVelocityToPlayer(Game1::RandomFloat(20, 40, 10));
    SecondTimer = Game1::Next(500, 1000);
    if (Game1::Next(10) > 7) Velocity = Game1::GetRandomVelocity(1, 3, 0, 0);
  }

  void draw(SpriteBatch& batch, Vector2 at, int cell, float strength, float depth) const {
    batch.Draw(Sprite, {.at = at,
                        .cell = {24 * cell, DamageHeight, 24, 17},
                        .colour = Color::White * strength,
                        .origin = {12, 12},
                        .scale = Scale,
                        .depth = Zdepth + depth});
  }

  int waitTimer;  // updates before its first course
};

ENEMY_KIND(VampireHead);

}  // namespace
