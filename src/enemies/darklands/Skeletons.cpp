/*
 * Skeletons that have two phases, told apart by Row. While it Rises, rise waits for her, lets the
 * ground stir and plays the frames of crawling out; then Row becomes Walks for good, and act lets
 * AttackTimer lead it through standing, walking and throwing. How far out it is decides what can
 * touch it. The two final classes only supply a Look.
 */
#include "core/effects/Gibs.h"
#include "core/effects/GroundMarks.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "enemies/SimpleEnemy.h"
#include "framework/CueNames.h"
#include "state/Motion.h"
#include "state/SoundControl.h"

namespace {

// Crawl out of the ground, walk at her and throw bones that come back.
class BuriedSkeleton : public SimpleEnemy {
 public:
  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (Row == Rises) {
      rise(slowed(time));
    } else {
      // Being hurt sends it back to the standing part, where act brakes it.
      if (DamageTimer > 0) AttackTimer = 0;
      act(slowed(time));
      move(Velocity);
      sink(10);
    }
    faceVelocity();
    blinkOrDie(time);
  }

  // Each kind of contact begins at its own frame of the rising: unavoidable damage at 3, touching
  // her at 4, ordinary blows at 5. Once it walks, isOut is true for any frame.
  void DamageMe(Vector3 from, int damage, float force) override {
    if (isOut(5)) Enemy::DamageMe(from, damage, force);
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override {
    if (isOut(3)) Enemy::UnavoidableDamage(from, damage, force);
  }
  void PlayerCollision(Axis axis, int damage) override {
    if (isOut(4)) Enemy::PlayerCollision(axis, damage);
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue("bombExplode");
    // Seven pieces in a row on the sheet: 30 to 36 for the plain skeleton, 128 to 134 for the
    // burning one.
    for (int piece = look.firstPiece; piece < look.firstPiece + 7; ++piece) {
      const Vector3 speed{Game1::RandomFloat(-800, 800, 100), Game1::RandomFloat(500, 900, 100),
                          Game1::RandomFloat(-800, 800, 100)};
      spawn<Giblet>(Position, speed, piece);
    }
  }

  void Draw(SpriteBatch& batch) override {
    // A burning one stays unseen until it starts to come out; the other shows its first frame even
    // while it waits.
    if (Row != Rises || Frame > 0 || !look.burns) drawBody(batch, Position.Z);
  }

 protected:
  struct Look {
    float speed;
    int bone;  // its kind, as Skeleton_Bone numbers them
    int firstPiece;
    bool burns;
  };
  BuriedSkeleton(const char* name, Vector3 at, Look look) : SimpleEnemy(name, at), look(look) {
    Health = 3;
    Size = {14, 16, 6};
    FrameSize = {32, 23};
    Center = {16, 20};
    DamageOffset = 44;
    Row = Rises;
  }

 private:
  enum { Walks, Rises };  // the rows of its sheet
  static constexpr int Aims = 2, Throws = 5, Risen = 13;
  static constexpr int SetsOut = 800, AimsAnew = 2000;  // of AttackTimer

  bool isOut(int frame) const { return Row == Walks || Frame >= frame; }

  // The ground crunches for a while before it comes.
  void rise(int ms) {
    if (dustTimer > 0) {
      if ((dustTimer += ms) <= 800) return;
      dustTimer = Timer = 0;
      Frame = 1;
    } else if (Frame == 0) {
      if (!noticesPlayer()) return;
      // Any value above 0 means that the ground is stirring, so it starts at 1. Past 800 it is
      // cleared and frame 1 begins.
      dustTimer = 1;
      Game1::SControl->playSounds(std::vector<std::string>(10, "foot_snow"), std::vector<int>(10, 200),
                                  false);
      spawn<CrawlOutPit>(Position, 0);
    } else if (frameIsOver(ms, 70)) {
      if (++Frame == 2 && look.burns) Game1::playSoundCue(cue::BonesGroan, Position);
      if (Frame < Risen) return;
      Row = Walks;
      Frame = 0;
      AttackTimer = 500;
    }
  }

  void act(int ms) {
    // From frame 2 on the throw has the say and the walking timer stands still. The bone leaves at
    // frame 5, 300 ms after the aiming began; 100 ms later it stands again with AttackTimer at 0.
    if (Frame >= Aims) {
      if (!frameIsOver(ms, 100)) return;
      if (++Frame == Throws) {
        Game1::playSoundCue("throw_4");
        shots::Skeleton_Bone(Position + Vector3{0, 32, 0}, GetVelocityToPlayer(8), look.bone);
      } else if (Frame > Throws) {
        Frame = AttackTimer = 0;
      }
      return;
    }
    // Frame 1 is always finished, so that it comes to rest in frame 0 and not in the middle of a
    // step.
    if ((Frame == 1 || AttackTimer > 1000) && frameIsOver(ms, 100)) Frame = !Frame;
    const int before = AttackTimer;
    AttackTimer += ms;
    // True only in the one update that crosses 800. The timer then jumps to between 1300 and 1800,
    // which leaves 200 to 700 ms of walking until 2000.
    if (before < SetsOut && AttackTimer >= SetsOut) {
      AttackTimer = Game1::Next(1300, 1800);
      Velocity = GetVelocityToPlayer(look.speed);
    } else if (before < SetsOut) {
      brake(Velocity, 0.1f);
    } else if (AttackTimer > AimsAnew) {
      // One short of SetsOut: if she is not noticed, the next update crosses the mark again and it
      // walks on in a new direction without standing still.
      AttackTimer = SetsOut - 1;
      if (!noticesPlayer()) return;
      Frame = Aims;
      Timer = 0;
      Velocity = {};
    }
  }

  Look look;
  int dustTimer = 0;  // ms since somebody has woken it
};

class Skeleton final : public BuriedSkeleton {
 public:
  explicit Skeleton(Vector3 at) : BuriedSkeleton("Skeleton", at, {2, 536, 30, false}) {}
};

class FireSkeleton final : public BuriedSkeleton {
 public:
  explicit FireSkeleton(Vector3 at) : BuriedSkeleton("FireSkeleton", at, {3, 600, 128, true}) {}
};

ENEMY_KIND(Skeleton);
ENEMY_KIND(FireSkeleton);

}  // namespace
