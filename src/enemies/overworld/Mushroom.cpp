/*
 * Idle, Jump and Land follow one another in act, which Update calls before it sets the row and
 * finishes with endUpdate. Idle counts bobs in SecondTimer, Jump moves Position.Y by hand, and
 * Land decides through jumpCount whether the next hop follows soon or after a fresh round of bobs.
 * DamageMe and CollisionPlayer leave the state alone and steer the pattern by writing those two
 * counters.
 */
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/ItemList.h"
#include "state/Motion.h"

namespace {

// Bobs on the spot, then hops about three times in a row.
class Mushroom final : public Enemy {
 public:
  explicit Mushroom(Vector3 at) : Enemy("Mushroom", at) {
    Health = 5;
    Size = {14, 16, 8};
    FrameSize = {32, 32};
    Center = {16, 26};
    DamageOffset = 96;
    puffOffset = 16;
    // Update overwrites Row on every tick, so the row it was born with is kept in colour.
    colour = Row = Game1::Next(3);
    SecondTimer = Game1::Next(4);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    act(slowed(time));
    VelocityToZero(0.1f);
    endUpdate(time);
    Row = DamageHeight > 0 ? 0 : colour;  // all colours share one hurt row
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // Two bobs are left before it hops, and with one hop already counted the series ends after two
    // hops instead of three.
    jumpCount = 1;
    SecondTimer = 2;
    Enemy::DamageMe(from, damage, force);
  }
  void CollisionPlayer() override {
    // Any count above 1 makes the next landing end the series; the full four bobs lie ahead.
    jumpCount = 5;
    SecondTimer = 0;
    Enemy::CollisionPlayer();
  }
  void Die() override {
    // Without this guard a second call could drop another item.
    if (!Alive) return;
    endInSmoke("poof", puffScale);
    if (Game1::Next(10) >= 6) popUp(dropPickUp(Position, int(IngredientList::Mushroom), {}));
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    // The shadow shrinks and fades with height: at 0 it has scale 4 and strength 0.3, at 50 it has
    // 3.5 and 0.2.
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {224, 0, 32, 32},
                        .colour = Color::White * (0.3f - Position.Y / 500),
                        .origin = {16, 16},
                        .scale = 4 - Position.Y / 100,
                        .depth = Zdepth + 5});
  }

 private:
  enum class Animations { Idle, Jump, Land };
  static constexpr int Ready = 4;  // bobs before a hop

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (!frameIsOver(ms, 200)) return;
        ++Frame;
        // While bobs are missing, Frame goes back from 2 to 0. Once SecondTimer is 4 it may reach
        // 3, and that starts the hop.
        if (Frame == 2 && SecondTimer < Ready) {
          ++SecondTimer;
          Frame = 0;
        }
        if (Frame > 2) hop();
        return;
      case Animations::Jump:
        Frame = Velocity.Y > 0 ? 3 : 4;
        if (Velocity.Y > -11) Velocity.Y -= 0.4f * Game1::TimeDelta;
        Position.Y += Velocity.Y * Game1::TimeDelta;
        if (Position.Y < 0) land();
        return;
      case Animations::Land:
        if (!frameIsOver(ms, 60) || ++Frame <= 6) return;
        animation = Animations::Idle;
        Frame = 1;
        // With jumpCount at 0, the first two landings set SecondTimer to Ready, so two more
        // pictures bring the next hop. The third sets it to 0, which asks for four bobs.
        SecondTimer = ++jumpCount > 2 ? 0 : Ready;
        if (jumpCount > 2) jumpCount = 0;
        return;
    }
  }

  void hop() {
    animation = Animations::Jump;
    Velocity = GetNewVelocity(Game1::RandomFloat(55, 65, 10));
    // This must follow the line above, which assigns the whole vector and would wipe out the
    // upward speed.
    Velocity.Y = Game1::RandomFloat(65, 75, 10);
    Game1::playSoundCue("hop_9", Position);
  }
  void land() {
    animation = Animations::Land;
    Position.Y = 0;
    Velocity = {};
    Frame = 5;
    Timer = 0;
    Game1::playSoundCue(cue::TileGives, Position);
    Game1::makeLandDust(Position + Vector3{0, 0, 10}, 1);
  }

  Animations animation = Animations::Idle;
  int colour, jumpCount = 0;
};

ENEMY_KIND(Mushroom);

}  // namespace
