/*
 * Flies a crow through four states: hidden in its tree, keeping pace beside her, diving, and
 * climbing back. act sets the height and changes state, while Update adds the sideways speeds
 * afterwards, so a state that moves Position itself needs Velocity at zero. Each dive ends by
 * drawing a new height, distance and speed for the next round. How high it is decides what can
 * touch it.
 */
#include <cmath>

#include "core/effects/Weather.h"
#include "core/player/Player.h"
#include "enemies/SimpleEnemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Sits in a tree until somebody passes. Then it keeps beside her, high up, and swoops whenever it is level
// with her.
class Crow final : public SimpleEnemy {
 public:
  explicit Crow(Vector3 at) : SimpleEnemy("Crow", {at.X, 128, at.Z}) {
    StartPosition = at;
    Health = 3;
    Size = {12, 12, 10};
    FrameSize = {20, 20};
    Center = {10, 12};
    DamageOffset = 20;
    AttackRadius = {200, 200};
    CollWithEnemies = false;
    chooseHeight();
    // Replaces the distance just drawn, so its first approach is always to 200; later ones use the
    // draw.
    distance = 200;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    act(time.ms);
    brake(DamageVelocity, 0.25f);
    Position.X += Velocity.X + DamageVelocity.X;
    Position.Z += Velocity.Z + DamageVelocity.Z;
    blinkOrDie(time);
  }

  // Out of reach while it is up there.
  void DamageMe(Vector3 from, int damage, float force) override {
    if (Position.Y >= Low) return;
    state = States::SwoopUp;
    const Vector3 astray{Game1::Next(-8, 8), Game1::Next(-8, 8), Game1::Next(-8, 8)};
    Enemy::DamageMe(from + astray, damage, force * Game1::RandomFloat(40, 60, 100));
    // Whichever way it was diving, it now climbs away from her.
    Velocity.X = swoop(Position.X > Game1::player->Position.X ? 1 : -1);
  }
  void UnavoidableDamage(Vector3 from, int damage, float) override {
    // A higher limit than for a blow, so this can still reach it between 60 and 100, where a sword
    // can't.
    if (Position.Y >= 100) return;
    state = States::SwoopUp;
    Enemy::UnavoidableDamage(from, damage, 0);
  }
  void PlayerCollision(Axis, int damage) override {
    if (Position.Y >= Low) return;
    Game1::player->DamageMe(Position, damage, 8, false);
    // A hit of 0 turns it around into the climb, just as a real blow would.
    DamageMe(Game1::player->Position, 0, 6);
    bounce(4.6f, 0.1f, 1);
  }
  void EnemyCollision(Axis, Enemy&) override {}

  void Draw(SpriteBatch& batch) override {
    if (state == States::Tree) return;
    drawBody(batch, Position.Z);
    // The same frame in faint black at its place on the ground, without the height, serves as its
    // shadow.
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {Frame * 20, 0, 20, 20},
                        .colour = Color::Black * 0.4f,
                        .origin = Center,
                        .effects = Se,
                        .depth = Zdepth + 5});
  }

 private:
  enum class States { Tree, Circle, SwoopDown, SwoopUp };
  static constexpr float Low = 60;

  void chooseHeight() {
    height = float(Game1::Next(155, 165));
    distance = float(Game1::Next(200, 220));
    speed = Game1::RandomFloat(100, 200, 100);
  }

  void act(int ms) {
    switch (state) {
      case States::Tree:
        // Timer is 0 until she is noticed. wake then sets it to 1, ten updates carry it to 11, and
        // the second call of wake lets the crow out.
        if (Timer > 0 ? ++Timer > 10 : noticesPlayer()) wake();
        return;
      case States::Circle:
        circle();
        beatWings(ms, 40);
        return;
      case States::SwoopDown:
        Frame = 1;
        Position.X += Velocity.X;  // once more: a swoop is twice as fast
        // Each update covers a twentieth of the way left to 24, which it would never quite reach,
        // so the dive ends below 33. From a height of 160 that takes 53 updates.
        Position.Y = MathHelper::Lerp(Position.Y, 24, 0.05f);
        if (Position.Y >= 33) return;
        state = States::SwoopUp;
        chooseHeight();
        return;
      case States::SwoopUp:
        Position.X += Velocity.X;
        Velocity.X *= 0.98f;
        // Aiming 10 above the height keeps the last of the climb from crawling.
        Position.Y = MathHelper::Lerp(Position.Y, height + 10, 0.05f);
        if (Position.Y > height - 2) {
          state = States::Circle;
          // circle moves Position by itself, and a leftover speed would be added on top.
          Velocity = {};
        }
        beatWings(ms, 100);
        return;
    }
  }

  // First the leaves rustle.
  void wake() {
    if (Timer > 0) {
      Timer = 0;
      state = States::Circle;
      return;
    }
    Timer = 1;
    Game1::playSoundCue(cue::OutOfLeaves, Position);
    for (int i = 0; i < 10; ++i) {
      const Vector3 speed{Game1::RandomFloat(-300, 300, 100), Game1::RandomFloat(200, 400, 100),
                          Game1::RandomFloat(-100, 100, 100)};
      spawn<P_Leaf2>(Position + Vector3{Game1::Next(-16, 16), 0, 0}, speed);
    }
  }

  void circle() {
    if (Position.Y < height) Position.Y += 2;
    const Vector3 her = Game1::player->Position;
    const float side = Position.X > her.X ? 1 : -1;
    // The way to a spot beside her, on the side where it already is. With her at 100, the crow at
    // 250 and a distance of 200, the spot is 300 and 50 are left.
    const Vector3 left{her.X + side * distance - Position.X, 0, her.Z - Position.Z};
    Position.X += MathHelper::Clamp(left.X, -speed, speed);
    Position.Z += MathHelper::Clamp(left.Z, -speed, speed);
    Se = side < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;  // it is drawn looking left
    if (std::abs(left.X) >= 10 || std::abs(left.Z) >= 8) return;
    state = States::SwoopDown;
    Velocity.X = swoop(-side);
    Game1::playSoundCue(cue::Swoop, Position);
  }
  static float swoop(float side) { return side * Game1::RandomFloat(180, 220, 100); }
  void beatWings(int ms, int limit) {
    if (!frameIsOver(ms, limit)) return;
    // Twice in each round of twelve frames.
    if (Frame % 6 == 0) Game1::playSoundCue(cue::SmallWingBeat, Position);
    Frame = (Frame + 1) % 12;
  }

  States state = States::Tree;
  float height = 0, distance = 0, speed = 0;  // of its flight beside her
};

ENEMY_KIND(Crow);

}  // namespace
