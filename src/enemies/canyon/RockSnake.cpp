/*
 * A round buffer of the head's last 56 positions stands in for a body: each update writes one, and
 * drawing, biting and dying read back from it by age. While alive it steers, moves, records the
 * head and then bites with its middle. Once burst has begun, Update only withers, so the trail
 * stays frozen while the pieces go up one by one.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "enemies/SimpleEnemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Crawls in wide circles, its body behind its head, and turns back wherever it bumps into something.
class RockSnake final : public SimpleEnemy {
 public:
  explicit RockSnake(Vector3 at) : SimpleEnemy("RockSnake", at) {
    Health = 3;
    Size = {14, 16, 8};
    FrameSize = {16, 16};
    Center = {8, 12};
    DamageOffset = 32;
    heading = Game1::RandomFloat(-314, 314, 100);
  }

  void Update(GameTime time) override {
    if (isDying()) return wither(time.ms);
    tweener.Update(time.seconds);
    if (hitWait > 0) --hitWait;
    heading += 0.02f;
    const Vector2 way = Game1::AngleToVector(heading) * 3;
    move(DamageTimer < 100 ? Vector3{way.X, 0, way.Y} : Vector3{});
    Position.Y = 0;
    // Rounds to the nearest quarter turn, and the mask keeps it within 0 to 3: a heading of -1.57
    // gives -1, which becomes frame 3.
    Frame = toInt(std::round(heading / MathHelper::PiOver2)) & 3;
    trail[age++ % trail.size()] = Position;
    if (age > Bites) bite();
    blinkOrDie(time);
  }

  bool CanAttack() override { return !isDying(); }
  void DamageMe(Vector3 from, int damage, float force) override {
    if (isDying()) return;
    Game1::playSoundCue(cue::RockChips, Position);
    Enemy::DamageMe(from, damage, force);
  }
  void Die() override {
    if (!isDying()) burst();
  }
  void HitSomething() override {
    if (hitWait > 0) return;
    // A second bump within ten updates would add another half turn and send it on into the same
    // obstacle.
    hitWait = 10;
    heading += MathHelper::Pi;
    bounce(5, 0.12f, 1);
    Game1::playSoundCue(cue::RockChips, Position);
  }

  void Draw(SpriteBatch& batch) override {
    if (!isDying()) drawBody(batch, Position.Z);
    for (int piece = std::max(burstPieces, 1); piece < Pieces && age > Behind[piece]; ++piece) {
      const Vector3 at = past(Behind[piece]);
      batch.Draw(Sprite, {.at = lying(at),
                          .cell = {16 * (piece - 1), 16 + DamageHeight, 16, 16},
                          .origin = Center,
                          .scale = Scale,
                          .depth = at.Z - 0.01f * float(piece)});
    }
  }

 private:
  static constexpr int Pieces = 5;                                           // the head is the first
  // The tail's 55 is the most that the 56 places of the trail can give: one more would wrap round
  // to the head.
  static constexpr size_t Behind[Pieces] = {0, 15, 30, 45, 55}, Bites = 24;  // updates behind the head

  // Needs age to be greater than updates, or the unsigned subtraction wraps. At age 60, past(15)
  // reads slot 44.
  Vector3 past(size_t updates) const { return trail[(age - 1 - updates) % trail.size()]; }

  void bite() const {
    const Vector3 middle = past(Bites);
    const int across = toInt(Size.X), deep = toInt(Size.Z);
    const Rectangle body{toInt(middle.X) - across, toInt(middle.Z) - deep, 2 * across, 2 * deep};
    Player& raze = *Game1::player;
    if (body.Intersects(raze.GetRectangle())) raze.DamageMe(Position, 1, 8, false);
  }

  bool isDying() const { return burstPieces > 0; }
  void wither(int ms) {
    constexpr int PieceTime = 100;
    blink(ms);
    if (frameIsOver(ms, PieceTime)) burst();
  }
  // From the head to the tail, which leaves what there is to take.
  void burst() {
    if (isDying()) Position = past(Behind[burstPieces]);
    // The count is compared first, since Behind has no entry 5. A snake too young to have the next
    // piece ends early: at age 20 the head bursts, and the next call is the last.
    if (++burstPieces == Pieces || age <= Behind[burstPieces]) return Enemy::Die();
    Game1::playSoundCue("poof");
    spawn<SmokePuff>(Position);
  }

  int burstPieces = 0;
  float heading;
  int hitWait = 0;                // updates until it may turn back again
  std::array<Vector3, 56> trail;  // where the head has been
  size_t age = 0;                 // updates
};

ENEMY_KIND(RockSnake);

}  // namespace
