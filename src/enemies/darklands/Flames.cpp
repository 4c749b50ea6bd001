/*
 * Two burning enemies share one way of hopping: hop aims the velocity at her and gives it an
 * upward part, and endHop closes each Update by braking, moving and sinking. The skull hops when
 * it is in frame 0 and she is near enough, the flame when its AttackTimer has run far enough. From
 * the height High upwards both skip enemy collisions, and the flame skips CollisionX and
 * CollisionZ too.
 */
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "enemies/SimpleEnemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// What burns and hops. Others pass below it while it is high up.
class HoppingFire : public SimpleEnemy {
 public:
  void EnemyCollision(Axis axis, Enemy& walker) override {
    if (Position.Y < High) Enemy::EnemyCollision(axis, walker);
  }

 protected:
  static constexpr float High = 48;

  HoppingFire(const char* name, Vector3 at) : SimpleEnemy(name, at) { Size = {14, 16, 6}; }

  void hop(float speed, float height) {
    Velocity = GetVelocityToPlayer(speed);
    Velocity.Y = height;
  }
  // Comes after hop in an update, so that a new speed counts at once. When sink returns true the
  // whole velocity is cleared, sideways as well, and the hop does not slide on.
  void endHop(GameTime time) {
    brake(Velocity, 0.1f);
    move(Velocity);
    if (sink(16)) Velocity = {};
    blinkOrDie(time);
  }
};

class FireSkull final : public HoppingFire {
 public:
  explicit FireSkull(Vector3 at) : HoppingFire("FireSkull", at) {
    FrameSize = {15, 35};
    Center = {7, 28};
    DamageOffset = 28;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    // Frame 0 is the waiting state. From frame 1 through 11 and back to 0 takes 11 * 70 = 770 ms,
    // and no new hop can start before that.
    if (Frame == 0 && isWhollyNear()) {
      Frame = 1;
      Timer = 0;
      Game1::playSoundCue("hop_11", Position);
      hop(6, 5);
    } else if (Frame > 0 && frameIsOver(time.ms, 70)) {
      // Tested before the frame is raised, so it sounds as frame 7 ends, about 490 ms after the
      // start.
      if (Frame == 7) Game1::playSoundCue("land");
      Frame = (Frame + 1) % 12;
    }
    // Without sideways speed it keeps the side that it faced last.
    if (Velocity.X != 0) Se = Velocity.X > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    endHop(time);
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<SmokePuff>(Position).scaleThis(float(Game1::Next(2, 5)), 0.8f, false, 0, 0);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {786, 74, 12, 5},
                                      .colour = Color::White * 0.4f,
                                      .origin = {6, 2},
                                      .scale = Scale,
                                      .depth = Zdepth + Position.Z - 1.1f});
  }

 private:
  // The skull's whole rectangle has to lie within AttackRadius of her on both axes; a mere overlap
  // does not set it off.
  bool isWhollyNear() const {
    const Vector3 her = Game1::player->Position;
    const Rectangle near{toInt(her.X) - AttackRadius.X, toInt(her.Z) - AttackRadius.Y, 2 * AttackRadius.X,
                         2 * AttackRadius.Y};
    return near.Contains(GetRectangle());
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
    Game1::playSoundCue(cue::FlameLicks);
  }

  void Update(GameTime time) override {
    lasting.Update(time.seconds);
    if (frameIsOver(time.ms, 25)) {
      Frame = (Frame + 1) % 21;
      shedFlames(Position, 2);
    }
    // While it is hurt the timer is held at 1000, so about a second must pass before it can hop
    // again.
    if (DamageTimer > 0) AttackTimer = 1000;
    // The time is added in the second operand and so counts only below a height of 24. After a hop
    // it starts again below 1000, which leaves more than 1000 ms to be spent low before the next
    // one.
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
    Game1::playSoundCue(cue::FlameLicks);
    burstIntoFlames(Position, 50);
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }
  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = lying(Position) - Vector2{0, 16},
                                      .cell = {864, 160, 32, 29},
                                      .colour = Color::White * 0.5f,
                                      .origin = {16, 15},
                                      .scale = 6});
  }
};

ENEMY_KIND(FireSkull);
ENEMY_KIND(FlameEnemy);

}  // namespace
