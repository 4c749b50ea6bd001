#include <algorithm>
#include <cmath>
#include <vector>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Their bodies follow the way that the head has taken, and burst piece by piece.
class LabWorm : public Enemy {
 protected:
  LabWorm(const char* name, Vector3 at) : Enemy(name, at) {
    Health = 10;
    CollWithEnemies = false;
    GrappleOutcome = 0;
    trail.reserve(66);
  }

  bool isDying() const { return dyingTimer > 0; }

  void follow(Vector2 head, size_t longest) {
    trail.insert(trail.begin(), head);
    if (trail.size() > longest) trail.resize(longest);
  }
  void puffAt(Vector2 place) const { spawn<SmokePuff>(Vector3{place.X, puffOffset, place.Y}); }
  // A row is a pair of them: the second half shows it hurt.
  void drawPiece(SpriteBatch& batch, Vector2 at, int frame, SpriteEffects mirrored, float depth,
                 int row = 0) const {
    batch.Draw(Sprite,
               {.at = at,
                .cell = {frame * FrameSize.X, 2 * FrameSize.Y * row + DamageHeight, FrameSize.X, FrameSize.Y},
                .origin = Center,
                .scale = Scale,
                .effects = mirrored,
                .depth = Zdepth + depth});
  }

  std::vector<Vector2> trail;  // where the head has been, newest first

  int dyingTimer = 0;  // updates
};

// Runs slantwise from wall to wall. A blow stops it, and it spits a ball of energy at her.
class LabSandWorm final : public LabWorm {
 public:
  explicit LabSandWorm(Vector3 at) : LabWorm("LabSandWorm", at) {
    Size = {14, 15, 10};
    FrameSize = {32, 32};
    Center = {16, 16};
    DamageOffset = 32;
    puffOffset = -24;
    Velocity = {3, 0, 3};
    lieDown();
  }
  void Init() override { lieDown(); }

  void Update(GameTime time) override {
    if (isDying()) return wither();
    tweener.Update(time.seconds);
    if (pauseTimer > SpitTime)
      pauseTimer -= slowed(time);
    else if (pauseTimer > 0)
      spit(slowed(time));
    run();
    if (Velocity.X != 0) Se = Velocity.X > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    bite();
    BaseUpdate(time.ms, -1);
  }

  // It can't be hurt while it spits, and nothing throws it back.
  void DamageMe(Vector3, int damage, float) override {
    if (DamageTimer > 299 || isDying()) return;
    if (Frame != 0) return ring(damage);
    Velocity = {};
    if (pauseTimer == 0) pauseTimer = SpitTime + 400;
    Timer = -500;
    if (damage < 1) return;
    DamageTimer = damage == 1 ? 399 : 400;
    Health -= damage;
    Game1::playSoundCue(cue::EnemyHit);
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override { DamageMe(from, damage, force); }
  void PlayerCollision(Axis, int) override { Game1::player->DamageMe(Position, 1, 8, false); }

  void Die() override {
    if (isDying()) return;
    dyingTimer = 1;
    puffAt(PositionV2());
  }

  void Draw(SpriteBatch& batch) override {
    const int head = Frame == 0 && ripple(0) > 0.5f ? Snaps : Frame;
    if (!isDying()) drawPiece(batch, standing(Position), head, Se, Position.Z + (Frame > 1 ? 64.1f : 4.1f));
    for (size_t i = 9; i < std::min<size_t>(gone + trail.size(), 46); i += 12) {
      if (i < gone) continue;
      const Vector2 place = trail[i - gone + size_t(6 * ripple(i))];
      drawPiece(batch, place, 1, Se, place.Y + 3.2f);
    }
  }

 private:
  static constexpr int SpitTime = 1000;
  static constexpr size_t Length = 65, Bites = 15;
  static constexpr int Snaps = 8;  // the frame of its head

  void lieDown() {
    const Point cell = Level::cellOf(Position);
    Position = Level::middleOf(cell.Y, cell.X);
    trail.assign(60, lying(Position));
  }

  // From 0 to 1. Its rings crowd together and stretch in waves as it crawls, and its jaws snap in time.
  float ripple(size_t point) const { return 0.5f + 0.5f * std::sin(crawled + 0.13f * float(point)); }

  void spit(int ms) {
    Frame = std::max(Frame, 2);
    if (!frameIsOver(ms, 80)) return;
    ++Frame;
    if (Frame == 6) shots::Orb(Position, GetVelocityToPlayer(6), 0, true);
    if (Frame <= 8) return;
    pauseTimer = Frame = 0;
    const Vector3 her = Game1::player->Position;
    Velocity = {her.X > Position.X ? 3.f : -3.f, 0, her.Z > Position.Z ? 3.f : -3.f};
  }

  void run() {
    for (Axis axis : {Axis::X, Axis::Z}) {
      Vector3 next = Position;
      along(next, axis) += along(Velocity, axis) * Game1::TimeDelta;
      if (!moveTo(next)) along(Velocity, axis) = -along(Velocity, axis);
    }
    if (Velocity.X != 0) crawled += 0.2f * Game1::TimeDelta;
    // While it stands its body gathers behind it.
    sinceLastPoint += (Velocity.X == 0 ? 3 : std::abs(Velocity.X)) * Game1::TimeDelta;
    if (sinceLastPoint <= 2) return;
    sinceLastPoint = 0;
    follow(PositionV2(), Length);
  }

  void bite() {
    const Rectangle her = Game1::player->GetRectangle();
    for (size_t i = Bites; i < trail.size(); i += Bites) {
      const Rectangle piece{toInt(trail[i].X) - 24, toInt(trail[i].Y) - 24, 48, 48};
      if (piece.Intersects(her)) return PlayerCollision(Axis::X, 1);
    }
  }

  void wither() {
    if (++dyingTimer <= 14) return;
    dyingTimer = 2;
    Alive = trail.size() > Bites;
    if (Alive) {
      trail.erase(trail.begin(), trail.begin() + Bites);
      gone += Bites;
    }
    puffAt(trail[0]);
  }

  float crawled = 0;         // so far has its ripple run
  size_t gone = 0;           // points of its trail, as it bursts
  float sinceLastPoint = 0;  // of its trail, in units run
  int pauseTimer = 0;        // ms in which it stands, and then spits
};

// Rests, rears up, and darts at whoever is near. A blow glances off its plates. Only when it is stretched
// out, or has just bitten, do they open at its tail, where it can be hurt.
class LabSpringWorm final : public LabWorm {
 public:
  explicit LabSpringWorm(Vector3 at) : LabWorm("LabSpringWorm", at) {
    Size = {14, 16, 10};
    FrameSize = {26, 21};
    Center = {13, 15};
    DamageOffset = 21;
    puffOffset = 4;
    coilUp();
  }
  void Init() override { coilUp(); }

  void Update(GameTime time) override {
    if (isDying()) return wither();
    const int ms = slowed(time);
    tweener.Update(time.seconds * Game1::TimeDelta);
    if ((newTimer += ms) > 80) {
      newTimer = 0;
      Frame = (Frame + 1) % 7;
    }
    snapTimer = std::max(snapTimer - ms, 0);
    gleamTimer = std::max(gleamTimer - ms, 0);
    act(ms);
    look();
    follow(head, Tail + 1);
    Position = {trail[Tail].X, 0, trail[Tail].Y};
    DamageVelocity = {};
    BaseUpdate(time.ms, -1);
  }

  bool CanAttack() override { return !isDying(); }
  void DamageMe(Vector3 from, int damage, float force) override {
    if (isBare()) return Enemy::DamageMe(from, damage, force);
    ring(damage);
    gleamTimer = GleamTime;
  }

  void Die() override {
    if (isDying()) return;
    dyingTimer = 1;
    burst(Tail);
  }
  void PlayerCollision(Axis, int) override { bite(PositionV2()); }
  void CollisionPlayer() override {}
  void HitSomething() override {}

  void Draw(SpriteBatch& batch) override {
    const float raised = rears();
    const Vector2 neck = snap * (float(snapTimer) / SnapTime) - (course * 12 + Vector2{0, 36}) * raised;
    drawPiece(batch, head + neck, mouth(), Se, depthAt(10), Row);
    if (trail.size() > Tail) drawCoils(batch);
    for (size_t i = 10; i < Tail && i < trail.size(); i += 10)
      drawPiece(batch, trail[i] + neck * (i == 10 ? 0.5f : 0), 7, SpriteEffects::None,
                depthAt(i) - float(i) / 100);
    if (trail.size() > Tail) drawTail(batch);
    if (gleamTimer > 0)
      drawPiece(batch, head + neck - Vector2{12, 28}, 9, SpriteEffects::None, depthAt(10) + 1,
                gleamTimer / 100);
  }

 private:
  enum class Stages { Rests, Springs, Holds };
  enum Rows { Aside, Towards, Away };
  static constexpr size_t Tail = 50;  // that many updates behind the head
  static constexpr int RestTime = 1000, RearTime = 400, SnapTime = 240, GleamTime = 299;
  static constexpr int Shut = 0, Wide = 3;  // its mouth

  void coilUp() {
    head = lying(Position);
    trail.assign(Tail + 1, head);
  }

  bool isBare() const {
    return (stage == Stages::Springs && Timer > 400) || (stage == Stages::Holds && Timer < 450);
  }

  // Aside it is drawn looking left. At rest it keeps an eye on her.
  void look() {
    if (stage == Stages::Rests) course = head.DirectionTo(lying(Game1::player->Position));
    if (course.X != 0) Se = course.X > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    Row = std::abs(course.X) >= std::abs(course.Y) ? Aside : course.Y > 0 ? Towards : Away;
  }

  // From 0 to 1: how high it holds its head before it darts.
  float rears() const {
    if (stage != Stages::Rests) return 0;
    return std::clamp(float(Timer - RestTime + RearTime) / 100, 0.f, 1.f);
  }
  int mouth() const {
    if (snapTimer > 0) return Shut;
    return stage == Stages::Springs || rears() > 0 ? Wide : Frame;
  }

  // Grass that stands behind its coil doesn't hide the body that darts out of it.
  float depthAt(size_t point) const {
    const float here = trail[std::min(point, trail.size() - 1)].Y;
    return std::clamp(trail.back().Y, here, here + 64);
  }

  // Half of its body lies coiled where it has darted from or to, and all of it while it rests.
  void drawCoils(SpriteBatch& batch) const {
    const Vector2 middle = trail[Tail / 2];
    const int coils = int(middle == trail[0]) + int(middle == trail[Tail]);
    if (coils > 0) drawPiece(batch, middle + Vector2{0, 20}, 7, SpriteEffects::None, middle.Y - 0.05f, coils);
  }

  // Bare it throbs, and sticks out from where the body lies coiled.
  void drawTail(SpriteBatch& batch) const {
    const Vector2 end = trail[Tail];
    if (!isBare()) return drawPiece(batch, end, 8, SpriteEffects::None, depthAt(Tail) - 0.5f);
    const Vector2 place = end - course * std::max(0.f, 48 - Vector2::Distance(end, trail[Tail - 10]));
    drawPiece(batch, place, 8, SpriteEffects::None, place.Y, 1 + Timer / 100 % 2);
  }

  void act(int ms) {
    switch (stage) {
      case Stages::Rests:
        if (!frameIsOver(ms, RestTime)) return;
        Velocity = GetNewVelocity(5);
        course = lying(Velocity).Normalized();
        stage = Stages::Springs;
        return;
      case Stages::Springs:
        if (frameIsOver(ms, 1000)) stage = Stages::Holds;
        dart();
        return;
      case Stages::Holds:
        if (frameIsOver(ms, 500)) stage = Stages::Rests;
        return;
    }
  }

  void dart() {
    const Vector2 before = head;
    head += lying(Velocity) * Game1::TimeDelta;
    const int across = toInt(2 * Size.X), deep = toInt(2 * Size.Z);
    const Rectangle box{toInt(head.X) - across, toInt(head.Y) - deep, 2 * across, 2 * deep};
    const bool meetsHer = box.Intersects(Game1::player->GetRectangle());
    if (meetsHer) bite(before);
    if (!meetsHer && hasRoom(box)) return;
    head = before;
    Timer = 0;
    stage = Stages::Holds;
  }
  // Its head snaps at her, however near she stands.
  void bite(Vector2 from) {
    const Vector3 her = Game1::player->Position;
    if (snapTimer == 0) {
      snapTimer = SnapTime;
      snap = head.DirectionTo(lying(her)) * 32;
    }
    Game1::player->DamageMe({from.X, 0, from.Y}, 2, 8, false);
  }

  void wither() {
    if (++dyingTimer % 10 == 0) burst(Tail - size_t(dyingTimer));
  }

  // From the tail to the head, which takes its neck with it.
  void burst(size_t piece) {
    Alive = piece > 10;
    Game1::playSoundCue("poof");
    puffAt(Alive ? trail[piece] : head);
    trail.resize(piece - 8);
  }

  Stages stage = Stages::Rests;
  Vector2 head;
  Vector2 course;                     // which way that looks and darts
  Vector2 snap;                       // how far it reaches out to bite
  int snapTimer = 0, gleamTimer = 0;  // ms left of a bite, and of the light on its plates
  int newTimer = 0;
};

ENEMY_KIND(LabSandWorm);
ENEMY_KIND(LabSpringWorm);

}  // namespace
