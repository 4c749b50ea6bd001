/*
 * Runs the fight with a one-eyed boss as a small state machine. StartFight() throws boulders
 * first, then attack() goes round a table of look, walk and boulders, with a pause in Idle between
 * them. Update() lets act() advance the current animation by picture ticks, and separately ages
 * the beam, whose path may meet a mirror post. That contact is kept in mirror until the next pass
 * of stare() turns it into a daze, which opens him to damage. Once beaten he leaves this loop,
 * sinks down and explodes.
 */
#include "core/effects/Bursts.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "enemies/bosses/Boss.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "objects/traps/lasers/FollowingBeam.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// A giant with one eye: boulders, a burning look, heavy steps that shake rocks loose. Only his own look,
// thrown back by a mirror post, can daze him, and only then can he be hurt.
class BossCyclops final : public Boss {
 public:
  explicit BossCyclops(Vector3 at) : Boss("BossCyclops", at) {
    Health = 50;
    Size = {18, 32, 14};
    DamageOffset = 114;
    GrappleOutcome = 0;
    Se = SpriteEffects::FlipHorizontally;
    beam.nearEnough = 8;
    start(Animations::PermaIdle);
  }

  bool IsPermaIdle() const { return animation == Animations::PermaIdle; }
  void StartFight() override { start(Animations::ThrowRock); }

  void DamageMe(Vector3 from, int damage, float) override {
    // Capped, so a hit of 10 takes 4; the force is dropped, as he stands firm.
    if (animation == Animations::Dazed) Boss::DamageMe(from, std::min(damage, 4), 0);
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override {
    if (animation == Animations::Dazed) Boss::UnavoidableDamage(from, std::min(damage, 4), force);
  }
  void CollisionX() override {}  // his walk has bounds of its own
  void CollisionZ() override {}
  void Die() override {
    Row = Dazes;  // only there has he got a hurt copy
    Frame = GoesDown;
    FrameSize.X = 48;
    Center.X = 24;
    beginEnd();
  }

  void Update(GameTime time) override {
    const float seconds = time.seconds * Game1::TimeDelta;
    tweener.Update(seconds);
    beam.pulse(seconds);
    if (isBeaten()) {
      goDown();
      return explode(time,
                     {.leaves = Keepsake::Horn, .across = 70, .lowest = -12, .highest = 79, .before = 32});
    }
    const int ms = slowed(time);
    if (animation == Animations::PermaIdle) return breathes(ms);
    if (trapsRest()) return;
    act(ms);
    // Depends on the beam's age and not on the animation, so the beam outlives the stare and goes
    // on into a daze.
    if (beam.age > 0) look(ms);
    turnRocksAside();
    if (animation != Animations::Dazed) DamageTimer = 0;
    DamageVelocity = {};
    VelocityToZero(0.4f);
    PositionPlusVelocities(0.4f);
    // Before the third daze a capped hit from 9 leaves 5, and this makes it 9 again. From that
    // daze on, 9 can go to 5, to 1 and below zero.
    if (dazes < 3) Health = std::max(Health, 9);
    BaseUpdate(time.ms, -1);
  }

  void Draw(SpriteBatch& batch) override {
    if (Row != Dazes) DamageHeight = 0;
    drawBody(batch, Position.Z);
    drawShadow(batch, {304, 0}, {19, 28}, 5);
    if (beam.age <= FollowingBeam::Charged) return;
    // The glow grows with the beam: at width 3 it has the plain Scale, at width 4 it is 2 larger.
    const float depth = Zdepth + Position.Z, glow = Scale + 2 * (beam.width() - 3);
    batch.Draw(Sprite, {.at = eye(),
                        .cell = {304, 48, 16, 16},
                        .colour = Color::White * 0.8f,
                        .origin = {8, 8},
                        .scale = 1,
                        .effects = Se,
                        .depth = depth + 16,
                        .stretch = {glow, glow - 1}});
    beam.Draw(batch, depth + 1);
  }
  void Draw_Lights(SpriteBatch& batch) override { beam.Draw_Lights(batch); }

 private:
  enum class Animations { PermaIdle, Idle, LaserEye, Dazed, Walk, ThrowRock };
  enum Rows { Walks, Breathes, Stares, Dazes, Lifts, Throws };
  enum { GoesDown = 8, Sits = GoesDown + 2 };  // pictures of the row in which he is dazed
  static constexpr int Boulders = 3, Strides = 4, Stars = 8;

  bool isMirrored() const { return Se != SpriteEffects::None; }
  float ahead() const { return isMirrored() ? -1.f : 1.f; }
  Vector2 eye() const { return lying(Position) + Vector2{16 * ahead(), -32}; }

  // Enters an animation with clean counters, so a longer first wait must be set after this call.
  // Velocity is left alone, and the beam too unless a new look begins.
  void start(Animations what) {
    animation = what;
    Frame = Timer = SecondTimer = 0;
    FrameSize = {what == Animations::ThrowRock ? 48 : 38, 38};
    Center = {what == Animations::ThrowRock ? 24.f : 19.f, 29};
    // One row for each value of Animations, in the order of the enum: ThrowRock is 5 and gives
    // Lifts.
    constexpr int Shows[] = {Breathes, Breathes, Stares, Dazes, Walks, Lifts};
    Row = Shows[int(what)];
    if (what == Animations::LaserEye) {
      // From 500 it takes about 700 ms to reach the 1200 at which look() begins to test for
      // mirrors. The old mirror must be forgotten, or stare() would daze him at its first pass.
      beam.age = 500;
      mirror = nullptr;
    }
    if (what == Animations::ThrowRock) facePlayer();
  }
  void breathes(int ms) {
    if (frameIsOver(ms, 200)) Frame = (Frame + 1) % 5;
  }

  void act(int ms) {
    constexpr int FrameTime = 80;
    switch (animation) {
      case Animations::PermaIdle:
        return;
      case Animations::Idle:
        if (frameIsOver(ms, 500)) attack();
        return;
      case Animations::LaserEye:
        if (frameIsOver(ms, FrameTime)) stare();
        return;
      case Animations::Dazed:
        // Frame moves on when a tick is over, as the tick is tested first. The first round takes 9
        // ticks from picture 0, the other seven take 8 from picture 1: 65 ticks, about 5.2
        // seconds, on top of the wait set in stare().
        if (!frameIsOver(ms, FrameTime) || ++Frame < 9) return;
        Frame = 1;
        if (++SecondTimer == Stars) start(Animations::Idle);
        return;
      case Animations::Walk:
        if (frameIsOver(ms, FrameTime)) stomp();
        return stride();
      case Animations::ThrowRock:
        if (frameIsOver(ms, FrameTime)) throwRock();
        return;
    }
  }
  void attack() {
    // StartFight() throws boulders without touching next, so the second attack of a fight is the
    // look.
    constexpr Animations Attacks[] = {Animations::LaserEye, Animations::Walk, Animations::ThrowRock};
    facePlayer();
    start(Attacks[next]);
    next = (next + 1) % 3;
    if (animation == Animations::Walk) Velocity.X = -4 * ahead();  // he takes a step back first
  }

  // --- Three boulders
  void throwRock() {
    // Seven ticks lift a boulder, and the sixth tick of the throw lets it go. Later lifts begin at
    // picture 1, so boulders leave at ticks 13, 26 and 39, about a second apart.
    ++Frame;
    if (Row == Throws && Frame == 6) {
      Game1::playSoundCue("throw_5");
      shots::B_CyclopsRock(Position + Vector3{-24 * ahead(), 0, 0});
    }
    if (Frame < 7) return;
    Frame = 0;
    if (Row == Lifts) {
      Row = Throws;
    } else if (++SecondTimer < Boulders) {
      facePlayer();
      Row = Lifts;
      Frame = 1;
    } else {
      start(Animations::Idle);
    }
  }

  // --- His look
  void stare() {
    // The first pass below comes after 7 ticks, later ones after 3, since Frame goes back to 4.
    if (++Frame < 7) return;
    const bool hasHitHer = beam.age == 0 && !mirror;
    if (SecondTimer > 9 || beam.age > 3399 || hasHitHer) return start(Animations::Idle);
    Frame = 4;
    ++SecondTimer;
    const Vector3 at{eye().X, 0, eye().Y};
    Game1::makeRadialLight(at, Color::White, 20, 0.5f, 0, 0.1f);
    Game1::makeParticleExplosion(at, {255, 139, 251}, 30, 50, 0.5f);
    Game1::playSoundCue(cue::OrbPops);
    if (!mirror) return;
    // Counted as the daze begins, so the third one already lifts the floor under his health.
    ++dazes;
    start(Animations::Dazed);
    Timer = -500;
    Game1::playSoundCue(cue::LightTears);
    Game1::makeParticleExplosion(Position, Color::White, 30, 50, 0.5f);
  }
  void look(int ms) {
    beam.age += ms;
    if (beam.age > FollowingBeam::Over) return void(beam.drawIn());
    const bool buzzes = mirror ? beam.follow(eye(), mirror->PositionV2() + FollowingBeam::ToGlass, ms)
                               : beam.followPlayer(eye(), ms);
    if (buzzes) Game1::makeLightOrb({eye().X, 8, Position.Z}, 4, 0.5f, 0, 1);
    if (beam.age > 1200) meetMirrors(ms);
    beam.harm(Position, 2);
  }
  void meetMirrors(int ms) {
    eachThing("MirrorPost", [&](LevelObject& post) {
      const Point half{toInt(post.Size.X), toInt(post.Size.Z)};
      // The box lies behind the foot of the post: with Position.Z 100 and Size.Z 8 it reaches from
      // 76 to 92.
      const Rectangle box{toInt(post.Position.X) - half.X, toInt(post.Position.Z) - 3 * half.Y, 2 * half.X,
                          2 * half.Y};
      if (!beam.crosses(box)) return;
      const bool isThrownBack = steps::MirrorPost::Reflect(post);
      // Reflect() has been called by now even if a mirror is known, but the first post to throw
      // the look back is the one kept.
      if (mirror) return;
      beam.follow(eye(), post.PositionV2() + FollowingBeam::ToGlass, ms);  // no farther
      if (!isThrownBack) return;
      mirror = &post;
      // Leaves stare() time for its next pass, at most 3 ticks or about 240 ms away, before its
      // limit of 3399 would end the look without a daze.
      beam.age = 3000;
    });
  }

  // --- To and fro, and rocks fall
  void stomp() {
    Frame = (Frame + 1) % 8;
    // He stops near his starting place, and not before his fourth turn.
    if (SecondTimer >= Strides && std::abs(Position.X - StartPosition.X) < 20) return start(Animations::Idle);
    if (Frame != 3 && Frame != 7) return;
    shakeGround();
    // Both feet shake the ground, but a rock falls for one of them, about every 640 ms.
    if (Frame != 3) return;
    const Vector2 view = Game1::Camera->finalPosition;
    const float x = Game1::Next(10) > 4 ? Game1::player->Position.X : view.X + float(Game1::Next(-600, 600));
    Game1::CurrentLevel->place("CanyonRock", {x, 0, view.Y - 400});
  }
  void shakeGround() const {
    Game1::playSoundCue(cue::GiantStep);
    Game1::Camera->Shake(8, 0.97f);
    spawn<T_Shockwave>(Position + Vector3{0, 0, 24}, 24.f, 16.f, 8, 0.f, 0);
  }
  void stride() {
    // stomp() may have ended the walk in this same tick, and then he must neither move on nor
    // turn.
    if (animation != Animations::Walk) return;
    constexpr float Bound = 128;
    Position.X += 2 * ahead() * Game1::TimeDelta;
    if ((Position.X - StartPosition.X) * ahead() <= Bound) return;
    // Put on the bound before Se is flipped, because ahead() changes with it.
    Position.X = StartPosition.X + Bound * ahead();
    Se = isMirrored() ? SpriteEffects::None : SpriteEffects::FlipHorizontally;
    ++SecondTimer;
  }

  // He sits down hard, and tips over.
  void goDown() {
    const int pose = GoesDown + lastPose(4);
    // Frame still holds the pose of the last Update(), so the ground shakes once for a new pose
    // and not while it lasts.
    if (pose > Frame && pose >= Sits) shakeGround();
    Frame = pose;
  }

  // Those that come down on his back roll off it, to one side of him.
  void turnRocksAside() {
    eachThing("CanyonRock", [&](LevelObject& rock) {
      const Vector3 way = rock.Position - Position;
      if (std::abs(way.X) > 110 || way.Z < -80 || way.Z > 0) return;
      rock.Velocity.X = way.X < 0 ? -5 : 5;
      rock.Velocity.Z = 0;
    });
  }

  // Update() no longer ages the beam once he is beaten, so it is put out here.
  void falls() override { beam.goOut(); }
  void leavesReward() override {
    Game1::SwitchBGMusic("KM2_OW_Labryinth", 0.005f, 1);
    dropChest({1856, 700, 1408}, 14, true);
    Game1::Globals->reach(Globaler::lab_getMirrorShield);
  }

  Animations animation = Animations::PermaIdle;
  int next = 0;   // of his attacks
  int dazes = 0;  // he cannot fall before the third
  FollowingBeam beam{3};
  // Borrowed from the level, not owned. meetMirrors() sets it, and the start of the next look
  // clears it.
  LevelObject* mirror = nullptr;  // that has thrown his look back
};

ENEMY_KIND(BossCyclops);

}  // namespace

ENEMY_STEP(BossCyclops, IsPermaIdle);
