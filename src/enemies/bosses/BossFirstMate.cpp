/*
 * Drives a hopping, throwing boss by a state that play() acts on. In the fight a throw leads to a
 * taunt or to Idle, and Idle chooses between another throw and a hop; a player who comes near
 * during either makes him hop at once. A hit sets forceJump, which cuts a series of throws short
 * and turns the next choice into a hop. Timer advances in Update() and is used up by
 * frameIsOver(), while fall() applies gravity after play() and reports a landing back through
 * Frame.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/things/PickUpableGeneric.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "enemies/bosses/Boss.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"
#include "state/SoundControl.h"

namespace {

// The pirates' first mate, a monkey with manners and bombs. He hops from corner to corner, away from whoever
// comes near, and throws what he has: barrels, banana peels, bombs.
class BossFirstMate final : public Boss {
 public:
  explicit BossFirstMate(Vector3 at) : Boss("BossFirstMate", at) {
    Health = 40;
    Size = {16, 20, 8};
    FrameSize = {40, 32};
    Center = {20, 26};
    DamageOffset = 192;
  }

  // He drinks his tea, or forgets himself.
  bool fightsDuringTalk() const override {
    return animation == Animations::PermIdle || animation == Animations::Raves;
  }
  // A monkey after all: he leaps with both arms up, drums on the planks and on his chest, and lifts his hat.
  void GoWild() {
    start(Animations::Raves, 1);
    Frame = InTheAir;
    Timer = SecondTimer = 0;
    Velocity.Y = 6;
    Game1::playSoundCue("hop");
  }
  void StopShort() {
    start(Animations::PermIdle, 0);
    Frame = HatOff;  // until he thinks of his tea
    Timer = 0;
    Se = SpriteEffects::None;
  }

  void StartFight() override {
    fightTimer = 0;
    throws(BombRow);
  }

  bool CanAttack() override { return Position.Y < 32; }
  void DamageMe(Vector3 from, int damage, float force) override {
    stands([&] { Enemy::DamageMe(from, std::min(damage, 5), force); });
  }
  void UnavoidableDamage(Vector3 from, int, float force) override {
    // The damage passed in is ignored in favour of 8, and five times 8 makes up his 40 health.
    stands([&] { Enemy::UnavoidableDamage(from, 8, force); });
  }
  void PlayerCollision(Axis, int) override { CollisionPlayer(); }
  void PlayerCollisionX() override {}
  void PlayerCollisionZ() override {}
  void CollisionPlayer() override {
    // Touching him hurts near the floor, so she can pass beneath a hop.
    if (Position.Y < 4) Game1::player->DamageMe(Position, 1, 8, false);
  }

  void Update(GameTime time) override {
    // Comes before the return for a beaten boss, because the slide begun in fallsBeside() still
    // has to run.
    tweener.Update(time.seconds);
    fightTimer += slowed(time);
    if (isBeaten()) return explode(time, {.leaves = Keepsake::MatesHat});
    Timer += slowed(time);
    play();
    // A hop is slowed in jumps() instead.
    if (animation != Animations::Jump) VelocityToZero(0.1f);
    DamageVelocity = {};
    PositionPlusVelocities(0.4f);
    Position.Z = std::max(Position.Z, BackWall);
    Position.X = std::clamp(Position.X, LeftWall, RightWall);
    fall();
    outlast(20000, 4, 10, 5);
    BaseUpdate(time.ms, -1);
  }

  void Draw(SpriteBatch& batch) override {
    int column = Frame, row = Row;
    if (isBeaten()) {
      column = GoesDown + lastPose(4);
      row = 0;
    } else if (animation == Animations::Throw && Frame >= 3) {
      // Pictures 3 to 8 come from the row of the thing thrown, later ones from his own row again.
      // With a peel, picture 8 is column 5 of row 4, and picture 9 is column 3 of row 2.
      column = Frame < 9 ? Frame - 3 : Frame - 6;
      if (Frame < 9) row += ThrowRow;
    } else if (Row == 1 && Frame == InTheAir) {
      column = flight();
    }
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {40 * column, DamageHeight + 32 * row, 40, 32},
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
    drawShadow(batch, {160, 0}, Center, 5);
  }

 private:
  enum class Animations { PermIdle, Raves, Idle, Jump, Throw, Oohooh };
  enum { BarrelRow = 1, PeelRow = 2, BombRow = 3 };         // what he throws, and where its pictures are
  enum { Drums = 1, HatOff, Screams, Sip = 5, GoesDown };   // pictures of the first row; 4 is his shadow
  enum { InTheAir = 2, Rises = 6, Slows, Falls, Paddles };  // of the second row, his hops
  // Further up his hat would leave the hold as he hops, further aside he would stand in its posts.
  static constexpr float BackWall = 212, LeftWall = 144, RightWall = 816;
  // The order is a code that farCorner() and flee() rely on: right + 2 * low, with right and low 0
  // or 1.
  static constexpr std::array<Vector2, 4> Corners{{{224, 224}, {736, 224}, {224, 416}, {736, 416}}};

  static Vector2 centre() {
    return {float(Game1::CurrentLevel->Width * 32), float(Game1::CurrentLevel->Height * 32)};
  }

  // Nothing moves him, but it makes him hop away.
  template <class Hit>
  void stands(Hit hit) {
    // At a height of 32 or more he takes no hit. Lower down Velocity is put back afterwards, so a
    // knock cannot spoil a hop under way.
    if (!CanAttack()) return;
    forceJump = true;
    const Vector3 before = Velocity;
    hit();
    Velocity = before;
  }

  // Leaves Timer and SecondTimer alone, so callers that need a fresh count set them, as throws()
  // does.
  void start(Animations what, int row) {
    animation = what;
    Row = row;
    Frame = 0;
  }
  void throws(int what) {
    start(Animations::Throw, 2);
    Timer = SecondTimer = 0;
    ThrowRow = what;
  }
  void jumpsTo(Vector2 corner) {
    start(Animations::Jump, 1);
    desiredPosition = corner;
  }

  void play() {
    switch (animation) {
      case Animations::PermIdle:
        if (frameIsOver(Frame == Sip ? 700 : 1500)) Frame = Frame == Sip ? 0 : Sip;
        return;
      case Animations::Raves:
        return raves();
      case Animations::Idle:
        idles();
        // flee() comes last, so if she is near, its hop replaces whatever idles() has just begun.
        return flee();
      case Animations::Oohooh:
        taunts();
        return flee();
      case Animations::Jump:
        return jumps();
      case Animations::Throw:
        return swings();
    }
  }

  // Tests and resets in one, so ask once for a tick. A negative Timer stretches the next picture:
  // from -50 a limit of 50 takes about 100 ms.
  bool frameIsOver(int limit) {
    if (Timer <= limit) return false;
    Timer = 0;
    return true;
  }

  void raves() {
    if (!frameIsOver(100)) return;
    Se = Se == SpriteEffects::None ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    // In the air he turns about, but the dance waits until fall() has put him on the planks.
    if (Position.Y > 0) return;
    constexpr int Dance[] = {Drums, Screams, Drums, Screams, HatOff, HatOff, HatOff, HatOff};
    // GoWild() sets SecondTimer back to 0, so it cannot run past the table.
    if (SecondTimer == int(std::size(Dance))) return GoWild();
    Row = 0;
    Frame = Dance[SecondTimer++];
    // SecondTimer has already moved on, so 5 means that the first HatOff has just been chosen.
    if (SecondTimer == 5) cries();
  }
  static void cries() { Game1::SControl->playSounds({"hop_5", "hop_5", "hop_6"}, {0, 200, 200}, false); }

  // --- What next?
  void idles() {
    if (!frameIsOver(300)) return;
    // From 0 the choice takes three ticks, about 900 ms, with a sip on the first. After a hop
    // SecondTimer starts at 2, so he chooses on the next tick.
    Frame = ++SecondTimer == 1 ? Sip : 0;
    if (SecondTimer < 3) return;
    SecondTimer = 0;
    facePlayer();
    // After three throws chosen here with no hop between them, the next choice is a hop.
    if (forceJump || notJumpedCounter >= 3) {
      forceJump = false;
      notJumpedCounter = 0;
      return jumpsTo(farCorner());
    }
    ++notJumpedCounter;
    throws(justThrewBomb ? Game1::Next(1, 3) : int(BombRow));
    justThrewBomb = !justThrewBomb;
  }
  // On the other side of the room, and in the other row if she waits there.
  Vector2 farCorner() const {
    const Vector2 middle = centre(), her = Game1::player->PositionV2();
    const bool right = Position.X <= middle.X;
    const bool isThere = right == (her.X > middle.X);
    // With him on the left and her at the top right, right and low are both 1, which gives corner
    // 3 at {736, 416}.
    const bool low = isThere ? her.Y <= middle.Y : Game1::Next(10) >= 5;
    return Corners[right + 2 * low];
  }
  void flee() {
    if (GetDistanceToPlayer() > 159) return;
    const Vector2 middle = centre();
    const int own = (Position.X >= middle.X) + 2 * (Position.Z >= middle.Y);
    const int corner = Game1::Next(3);
    // Steps over the corner of his own quarter without a second draw: if own is 1, then 0, 1 and 2
    // become 0, 2 and 3.
    jumpsTo(Corners[corner + (corner >= own)]);
  }

  // --- He hops
  void jumps() {
    Velocity = Velocity * (1 - 0.025f * Game1::TimeDelta);
    faceVelocity();
    if (!frameIsOver(100)) return;
    const Vector2 way = desiredPosition - lying(Position);
    if (Frame++ == 0) leap(way);
    // A tick would move him on to the landing pictures while he is still up, so he is held here
    // until fall() sets the next one.
    if (Frame > InTheAir && Position.Y > 0) Frame = InTheAir;
    // More than 80 still to go after a landing means another hop, aimed afresh. Otherwise two more
    // ticks bring him to Idle.
    if (way.Length() > 80 && Frame == 4) {
      Frame = 0;
    } else if (Frame > 5) {
      start(Animations::Idle, 0);
      forceJump = false;
      notJumpedCounter = 0;
      SecondTimer = 2;
      facePlayer();
    }
  }
  void leap(Vector2 way) {
    const float distance = way.Length();
    // A longer way gets a faster and higher leap: 200 gives 8 along the floor and 6 up.
    const float speed = distance < 130 ? 4 : distance < 230 ? 8 : distance < 310 ? 10 : 12;
    const Vector2 step = way.Normalized() * speed;
    Velocity = {step.X, speed - 2, step.Y};
    Game1::playSoundCue("hop");
  }
  // He holds his hat on, hangs, and paddles all the way down.
  int flight() const {
    constexpr int Poses[] = {Rises, Slows, InTheAir, InTheAir, Falls, Paddles, Falls, Paddles};
    // Vertical speed picks the pose: 6 gives index 0, 0 gives 3, and the clamp keeps a full fall
    // of -8 at 7.
    return Poses[std::clamp(int((5 - Velocity.Y) / 1.5f), 0, 7)];
  }
  void fall() {
    if (Velocity.Y > -8) Velocity.Y -= 0.3f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y >= 0) return;
    // Landing does not clear Velocity.Y, so GoWild() and leap() set it outright instead of adding
    // to it.
    Position.Y = 0;
    // Gravity pulls him under the floor while he stands, too. This test lets the thud and the dust
    // come once, when a hop ends.
    if (Row != 1 || Frame != InTheAir) return;
    Frame = InTheAir + 1;
    Timer = 20;
    if (animation == Animations::Raves) Game1::Camera->Shake(6, 0.95f);
    Game1::playSoundCue("land");
    Game1::makeLandDust(Position, 1);
  }

  // --- He throws
  void swings() {
    if (!frameIsOver(50)) return;
    // Makes pictures 7 and 8 last about 100 ms instead of 50, so he lets go some 550 ms after the
    // start.
    if (Frame == 6 || Frame == 7) Timer = -50;
    if (Frame++ == 8) letsGo();
    if (Frame < 12) return;
    // Up to two more throws can follow the first. throws() clears SecondTimer, so the length of
    // the series is carried across that call.
    if (Game1::Next(10) >= 5 && SecondTimer <= 1 && !forceJump) {
      const int series = SecondTimer + 1;
      facePlayer();
      throws(Game1::Next(1, 3));
      SecondTimer = series;
    } else {
      // If he was hit meanwhile, he skips the taunt, and a single tick of Idle leads to the hop.
      start(forceJump ? Animations::Idle : Animations::Oohooh, 0);
      SecondTimer = forceJump ? 2 : 0;
    }
  }
  void letsGo() {
    const int distance = GetDistanceToPlayer();
    const float speed = (distance < 200   ? 4
                         : distance < 300 ? 5
                         : distance < 400 ? 6
                                          : 8) +
                        Game1::RandomFloat(10, 100, 100);
    Vector3 velocity = GetVelocityToPlayer(speed);
    velocity.Y = speed;
    const float paw = Se == SpriteEffects::None ? 48 : -48;
    Game1::playSoundCue("throw");
    if (ThrowRow == PeelRow) {
      shots::B_BananaPeel(Position + Vector3{0, 32, 0}, velocity, {paw, -32});
    } else if (ThrowRow == BarrelRow) {
      LevelObject& barrel = Game1::CurrentLevel->place("RollingBarrell", Position);
      barrel.Velocity = GetVelocityToPlayer(5);
      Level::set(barrel, "beside", std::to_string(1.5f * paw));  // held out at arm's length
    } else {
      Level::set(throwBomb(velocity), "BlowTimer", "-5");  // a long fuse
    }
  }

  // --- He is pleased with himself
  void taunts() {
    if (!frameIsOver(100)) return;
    if (Frame == 0) cries();
    // Frame returns to 2 and not to 0, so he cries once in a taunt. The whole takes 8 ticks: 4 to
    // the first return, then twice 2.
    if (++Frame <= 3) return;
    Frame = 2;
    if (++SecondTimer <= 2) return;
    SecondTimer = 0;
    start(Animations::Idle, 0);
  }

  // Not upon her, or she would be hidden until he bursts.
  void fallsBeside(Vector2 her) {
    constexpr float Apart = 112, Least = 72;
    const Vector2 way = lying(Position) - her;
    if (std::abs(way.X) >= Apart || way.Y < 0 || way.Y > Apart) return;
    const float aside = way.X > 0 ? Apart : -Apart;
    float to = std::clamp(her.X + aside, LeftWall, RightWall);
    // The wall may have brought the place back too near her. With her at 780 and him at 790, 892
    // is clamped to 816, 36 away, so he goes to 668 on her other side.
    if (std::abs(to - her.X) < Least) to = her.X - aside;
    tweener.tween(this, 0.3f).to(Position.X, to).ease(Ease::SineOut);
  }
  void falls() override {
    start(Animations::Idle, 0);
    fallsBeside(Game1::player->PositionV2());
    steps::CS_FirstMate::crewIsShocked();
    const auto breaks = [](LevelObject& thing) { thing.WeaponCollision(1, WeaponTypes::Sword); };
    eachThing("LO_BananaPeel", breaks);
    eachThing("RollingBarrell", breaks);
    eachThing("Bomb", [](LevelObject& bomb) {
      // A bomb that is being carried stays. The cast relies on things called Bomb being of this
      // type.
      if (static_cast<PickUpableGeneric&>(bomb).PickedUp) return;
      bomb.Alive = false;
      spawn<SmokePuff>(bomb.Position);
    });
  }
  void leavesReward() override { dropChest({centre().X, 700, 256}, 10, true); }

  Animations animation = Animations::PermIdle;
  int ThrowRow = BombRow;
  // Starts true to match the bomb that StartFight() throws, so the first choice in idles() is a
  // drawn one.
  bool justThrewBomb = true;  // he throws one every other time
  bool forceJump = false;     // he has been hit
  int notJumpedCounter = 0;   // throws since his last hop
  Vector2 desiredPosition;
};

ENEMY_KIND(BossFirstMate);

}  // namespace

ENEMY_STEP(BossFirstMate, GoWild);
ENEMY_STEP(BossFirstMate, StopShort);
