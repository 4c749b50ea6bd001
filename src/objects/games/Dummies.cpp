/*
 * Drops straw targets from the air and brings them to life once they have landed. StrawMan holds
 * what both kinds share: the fall, the shadow below, the smoke and the fading. Each kind's
 * Update() must call drop(), which carries it to the floor, and both wait for that before they do
 * their part. Dummy then counts strokes, while DummyArcher plays its frames, shoots and fades.
 */
#include "core/effects/Bursts.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/Steps.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Game1.h"

namespace {

// A man of straw for the training games, which let him drop from above.
class StrawMan : public LevelObject {
 public:
  // In the air he does not stand in her way; he does so only at a height of exactly 0.
  void onCollision(Axis axis, Player& player) override {
    if (Position.Y == 0) LevelObject::onCollision(axis, player);
  }

  void Die() {
    // Called twice, it still makes one puff of smoke. fade() ends him without any.
    if (!Alive) return;
    Alive = false;
    spawn<SmokePuff>(Position);
  }

 protected:
  StrawMan(std::string name, Vector3 at) : LevelObject(std::move(name), at) {
    Size = {10, 16, 8};
    Collidable = Enemy_Collidable = Breakable = true;
    PlayerSlideOff = false;
  }

  // What stands on the very same spot is crushed.
  void drop() {
    if (Position.Y <= 0) return;
    // Twelve for each update, however long that is: from 120 he lands with the tenth.
    Position.Y -= 12;
    if (Position.Y > 0) return;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing != this && thing->Position == Position) thing->Alive = false;
    Game1::playSoundCue("bombExplode_2");
    spawn<Shockwave>(Position, 0.f, 8, 0);
    shake(8, 0.95f);
    // The last step may pass the floor, as from 4 to -8, while onCollision() and the dummy's
    // WeaponCollision() test for exactly 0.
    Position.Y = 0;
  }

  // While he falls it tells where to.
  void drawShadowBelow(SpriteBatch& batch) const {
    if (Position.Y <= 0) return;
    batch.Draw(Game1::npcsheet, {.at = lying(Position),
                                 .cell = {992, 1008, 32, 16},
                                 .origin = {16, 7},
                                 .scale = Scale * 100 / (100 + Position.Y),
                                 .depth = Zdepth + 5});
  }

  void fade() {
    Alpha -= 0.02f;
    if (Alpha < 0.1f) Alive = false;
  }
};

// It spins when it is struck, until it has lost its head.
class Dummy final : public StrawMan {
 public:
  explicit Dummy(Vector3 at) : StrawMan("Dummy", at) {
    const std::string& level = Game1::LevelName;
    if (at.Y > 100) Game1::playSoundCue(cue::FallingWhistle);
    // A stroke takes at most 2, so the usual 4 lasts for two strong strokes or four that do 1.
    // Here a single arrow that does damage is enough, and the 100000 of the next case needs at
    // least 50000 strokes.
    if (level == ArrowTent) headoff = 1;
    if (level == "colosseum-interior.tmx" || level == "overworld-16x19-dojo.tmx") headoff = 100000;
  }

  void WeaponCollision(int damage, WeaponTypes type) override {
    if (!Alive || Position.Y != 0 || (type != WeaponTypes::Arrow && Game1::LevelName == ArrowTent)) return;
    if (!strokes.isNew()) return;
    turn() = Game1::Next(10) >= 3 ? 1 : -1;
    frameTime() = 0;
    bounce(4.5f, 0.12f, 1);
    if ((headoff -= std::min(damage, 2)) <= 0) loseHead();
  }

  void Update(GameTime time) override {
    if (frameTime() < 200) spin(time.ms);
    drop();
    if (Row == Headless) fade();
    tweener.Update(time.seconds);
  }

  void Draw(SpriteBatch& batch) override {
    drawShadowBelow(batch);
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {16 * Frame, 21 * Row, 16, 21},
                        .colour = Color::White * Alpha,
                        .origin = {8, 16},
                        .scale = Scale,
                        .depth = Position.Z});
  }

 private:
  static constexpr std::string_view ArrowTent = "tent-arrow.tmx";
  static constexpr int Frames = 19, Headless = 1;

  float& turn() { return Velocity.X; }  // a frame to the right or to the left
  float& frameTime() { return Velocity.Y; }

  // Ever more slowly.
  void spin(int ms) {
    // frameTime() is how long a picture stays, in ms. Growing by a half, it needs 200 updates to
    // get from 0 to 100; then steps of 3 or more carry it to 200 within 34 updates, and there
    // Update() stops the spin.
    frameTime() += frameTime() < 100 ? 0.5f : float(Game1::Next(3, 7));
    Timer += ms;
    if (frameTime() >= float(Timer)) return;
    Timer = 0;
    // Adding Frames keeps the remainder from going below zero: one to the left of 0 is (0 - 1 +
    // 19) % 19 = 18.
    Frame = (Frame + toInt(turn()) + Frames) % Frames;
  }

  void loseHead() {
    // The second game is asked only if the first did not count it, so one head is not counted in
    // both.
    steps::CS_Tent_Sword::countDestroyed() || steps::CS_ArrowGame::countDestroyed();
    const Vector3 velocity = Game1::GetRandomVelocity(6, 9, 5, 9);
    spawn<Giblet>(Position + Vector3{0, 64, 0}, velocity, 9).Alpha = 3;  // it lies there for long
    Game1::playSoundCue(cue::PotBreaks);
    Die();
  }

  int headoff = 4;  // what the head can still take
  Strokes strokes;
};

OBJECT_KIND(Dummy);

// Draws its bow, shoots once and fades away. Its direction says which way.
class DummyArcher final : public StrawMan {
 public:
  explicit DummyArcher(Vector3 at) : StrawMan("DummyArcher", at) {
    Timer = -500;
    Game1::playSoundCue(cue::FallingWhistle);
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key != "direction" || !parse(value, direction)) return false;
    Se = direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    return true;
  }

  void Update(GameTime time) override {
    drop();
    if (Position.Y <= 0 && Frame < Lowered && frameIsOver(time.ms, 80)) step();
    if (Frame == Lowered) fade();
    tweener.Update(time.seconds);
  }

  void Draw(SpriteBatch& batch) override {
    drawShadowBelow(batch);
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {32 * Frame, 0, 32, 32},
                        .colour = Color::White * Alpha,
                        .origin = {16, 22},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
  }

 private:
  enum { Drawn = 9, Aimed = 13, Lowered = 16 };

  // Frame 13 is reached four times. The first three send it back to 12 and raise secondCounter to
  // 3; the fourth shoots and leaves it at 13. Then 16 is reached with 3 and with 4, and each sends
  // it back to 14. With 5 it stays at 16, and Update() begins to fade it.
  void step() {
    ++Frame;
    if (Frame == Drawn) Game1::playSoundCue(cue::Pop);
    if (Frame == Aimed) {
      if (secondCounter == 3) return shootArrow();
      ++secondCounter;
      Frame = Aimed - 1;
    } else if (Frame == Lowered && secondCounter < 5) {
      ++secondCounter;
      Frame = Lowered - 2;
    }
  }

  void shootArrow() const {
    Game1::playSoundCue(cue::SmallBow);
    const Vector3 velocity = direction == facing::Left   ? Vector3{-8, 0, 0}
                             : direction == facing::Down ? Vector3{0, 0, 8}
                                                         : Vector3{8, 0, 0};
    const Vector3 bow{0, 0, direction == facing::Left ? -4 : 0};
    shots::DummyArrow(Position + bow, velocity);
  }

  int secondCounter = 0;  // three times it aims longer, then it breathes out twice
  int direction = facing::Right;
};

OBJECT_KIND(DummyArcher);

}  // namespace

OBJECT_STEP(StrawMan, Die);
