/*
 * Makes a blob hop at her in rounds, with Frame serving as both picture and state: below Crouches
 * it rests, from there on hop leads it through crouch, leap, fall and landing. Update moves it and
 * lets it sink after that, and land is what ends the fall. Then hop either crouches again or goes
 * back to rest.
 */
#include <algorithm>

#include "enemies/SimpleEnemy.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Rests, and hops at her three times in a row. Of its sort it alone feels slow motion.
class MiniBlob final : public SimpleEnemy {
 public:
  explicit MiniBlob(Vector3 at) : SimpleEnemy("MiniBlob", at) {
    Health = 3;
    Size = {14, 16, 6};
    FrameSize = {24, 28};
    Center = {12, 25};
    DamageOffset = 168;
    Frame = Lands;
    restTime = Game1::Next(2000, 4000);
    AttackTimer = Game1::Next(1000);
  }

  void Update(GameTime time) override {
    if (Frame < Crouches)
      rest(time.ms);
    else if (frameIsOver(time.ms, 80))
      hop();
    brake(Velocity, 0.1f * Game1::TimeDelta);
    move(Velocity, Game1::TimeDelta);
    if (sink(10, Game1::TimeDelta)) land();
    // AttackTimer counts up here, so after a blow a rest of 1000 ms has about 200 left.
    if (DamageTimer > 0) AttackTimer = 800;
    tweener.Update(time.seconds);
    lasting.Update(time.seconds);  // a leap has the last word on its height
    blinkOrDie(time);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    bounce(4.5f, 0.12f, 1);
    Enemy::DamageMe(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position) - Vector2{0, toInt(Position.Y) / 3},
                        .cell = {24 * Frame, DamageHeight, 24, 28},
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Position.Z});
    // The shadow pales and shrinks with height: at 90 its strength is 0.12 and its scale 3, and
    // from 150 up it is gone.
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {800, 64, 16, 16},
                                      .colour = Color::White * std::max(0.f, 0.3f - Position.Y / 500),
                                      .origin = {8, 13},
                                      .scale = 4 - Position.Y / 90,
                                      .depth = 5.78f});
  }

 private:
  enum { Crouches = 2, Leaps, Rises, Falls, Lands };

  void rest(int ms) {
    if (frameIsOver(ms, 100)) Frame = !Frame;
    if ((AttackTimer += ms) <= restTime) return;
    AttackTimer = 0;
    restTime = Game1::Next(1000, 3000);
    Frame = Crouches;
  }
  void hop() {
    // While it still rises, the frame waits at Rises.
    if (Velocity.Y <= 0 || Frame < Rises) ++Frame;
    // In the air the frame can't run past Falls; only land may go on to Lands.
    if (Velocity.Y < 0 && Position.Y > 0 && Frame > Falls) {
      Frame = Falls;
    } else if (Frame == Leaps) {
      bounce(4.5f, 0.2f, 1);
      Velocity = GetVelocityToPlayer(5);
      // Must follow the line above, which overwrites the whole Velocity.
      Velocity.Y = 7;
      jump(Game1::Next(64, 96), 0.2f);
    } else if (Frame > Lands) {
      // After a rest hops goes 1, 2, 0, and the 0 sends it back to rest.
      hops = (hops + 1) % 3;
      Frame = hops == 0 ? 1 : int(Crouches);
      if (hops > 0) Timer = -100;
    }
  }
  void land() {
    Velocity = {};
    if (Frame != Falls) return;
    Frame = Lands;
    Timer = 0;
  }

  int restTime, hops = 0;
};

ENEMY_KIND(MiniBlob);

}  // namespace
