/*
 * Flies a winged boss in and then takes him through six attacks in a fixed order, with a short
 * Idle between them. Update() chooses between the breakdown, the flight in, and act(), which moves
 * him in every tick but changes frames when their time is over. start() resets the counters and
 * drops the rays, so no star outlasts its attack. The ball has its own motion: the attacks set its
 * target, hide it while a shot takes its place, and show it again.
 */
#include <cmath>
#include <vector>

#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/effects/GroundMarks.h"
#include "core/effects/Lightning.h"
#include "core/player/Player.h"
#include "core/projectiles/Beam.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "enemies/bosses/Boss.h"
#include "enemies/bosses/KingBall.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Achievements.h"
#include "state/Motion.h"

namespace {

// The Minotaur King with his wings, on the roof of the world: lightning, two throws of his ball, a puff of
// smoke, a star of five rays that turns, volleys from the air, a sweep of his sword, and all over again.
class BossMinoKing2 final : public Boss {
 public:
  explicit BossMinoKing2(Vector3 at) : Boss("BossMinoKing2", at) {
    Health = 150;
    Size = {22, 64, 20};
    FrameSize = {48, 64};
    Center = {24, 43};
    DamageOffset = 274;
    GrappleOutcome = 2;
    ball.place(Position + Vector3{88, 96, 16});
    // pulse swings between 0 and 0.5 for as long as he exists and is added to the width of the
    // rays, which so varies from 3 to 3.5.
    lasting.tween(this, 0.1f).to(pulse, 0.5f).ease(Ease::SineInOut).reflect().forever();
    lasting.tween(this, 1, 2).to(ballLightAlpha, 1);
  }

  void StartFight() override { start(Animations::Land); }
  void BallOn() { showBall(true); }
  void BallOff() { showBall(false); }

  // The sword does not reach him in the air; arrows do.
  void WeaponCollision(Vector3 from, int damage, float force) override {
    if (Position.Y < 32) Boss::WeaponCollision(from, damage, force);
  }
  void DamageMe(Vector3, int damage, float force) override {
    const bool isOnHisWay = animation == Animations::Land || animation == Animations::TakeOff ||
                            animation == Animations::PuffAppear || animation == Animations::PuffDisappear;
    // After a blow DamageTimer is 700, and the next one counts when 101 ms have passed. While he
    // lands, takes off or changes place in the smoke, he takes none.
    if (isOnHisWay || DamageTimer > 599) return;
    if (force != 0 && Velocity.Y < 1) Velocity.Y = 5;  // his next landing begins with it
    // A blow without damage leaves here, after its force has had its effect. The others take 4 at
    // most, so 150 health needs at least 38 of them.
    if (damage < 1) return;
    DamageTimer = 700;
    Health -= std::min(damage, 4);
    showBlow();
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override { DamageMe(from, damage, force); }
  void PlayerCollision(Axis axis, int damage) override {
    if (Position.Y < 4) Boss::PlayerCollision(axis, damage);
  }
  void Die() override {
    Game1::TimeDeltaTimer = 0;
    // Die() may be called again while he breaks down; without this the end would begin anew.
    if (isBeaten()) return;
    beginEnd();
    start(Animations::Idle);
    ball.isThere = true;
  }
  // His height is taken off the box, so that it lies where he is drawn and not at his shadow: at
  // 90 up it moves up by 90.
  Rectangle GetRectangle() const override {
    Rectangle box = Boss::GetRectangle();
    box.Y -= toInt(Position.Y);
    return box;
  }

  void Update(GameTime time) override {
    const float seconds = time.seconds * Game1::TimeDelta;
    const int ms = slowed(time);
    tweener.Update(seconds);
    lasting.Update(seconds);
    ball.update(seconds, ms);
    // Only one of these branches runs in a tick. In the first two act() is left out, so he neither
    // attacks nor starts to die while he flies in, and Health is not looked at again once he is
    // beaten.
    if (isBeaten()) {
      breaksDown();
      explode(time, {.across = 70, .before = 32});
    } else if (animation == Animations::PermaFlapping) {
      flyIn(ms);
    } else if (!trapsRest()) {
      act(ms);
      if (Health < 1) Die();
    }
    Se = ball.swingsTo();
    // He blinks more slowly than others.
    if (DamageTimer > 0) DamageTimer -= time.ms;
    // He shows the hit picture while the rest of 200 is between 1 and 99. From 700 downwards that
    // is at 699 to 601, 499 to 401, 299 to 201 and 99 to 1, so four flashes.
    DamageHeight = DamageTimer % 200 > 0 && DamageTimer % 200 < 100 ? DamageOffset : 0;
  }

  void Draw(SpriteBatch& batch) override {
    // A forceZdepth other than 0 replaces the depth taken from his position. He has no shadow
    // then, as there is no ground below him yet.
    const bool comesFromBelow = forceZdepth != 0;
    const float depth = comesFromBelow ? forceZdepth : Zdepth + Position.Z;
    struct Look {
      Point cell, frame;
      Vector2 origin;
    };
    static constexpr Look Flies{{0, 192}, {118, 82}, {59, 48}}, Crouches{{708, 192}, {78, 54}, {39, 35}},
        Stands{{0, 0}, {48, 64}, {24, 43}}, Swings{{1104, 64}, {48, 64}, {24, 43}};
    const bool flies = animation == Animations::PermaFlapping || animation == Animations::Flapping ||
                       animation == Animations::Flap_ShootOrb;
    const bool crouches = animation == Animations::Land || animation == Animations::TakeOff;
    const int swing = ball.swing();
    // The order matters: a swing hides every other pose, even in Idle, where the sword may still
    // be moving. Its picture comes from the ball, all others from Frame and Row.
    const Look& look = swing >= 0 ? Swings : flies ? Flies : crouches ? Crouches : Stands;
    const Point picture = swing >= 0 ? Point{swing, 0} : Point{Frame, Row};
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {look.cell.X + picture.X * look.frame.X,
                                 look.cell.Y + picture.Y * look.frame.Y + DamageHeight, look.frame.X,
                                 look.frame.Y - hiddenTail()},
                        .origin = look.origin,
                        .scale = Scale,
                        .effects = Se,
                        .depth = depth});
    if (!comesFromBelow) drawShadow(batch, {576, 0}, Center, 5.55f);
    ball.Draw(batch, Sprite, comesFromBelow ? depth + 0.02f : ball.at.Z + 2 * Zdepth, !comesFromBelow);
    for (const Beam& ray : rays) drawRay(batch, ray, depth - 2);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    ball.Draw_Lights(batch, Sprite, ballLightAlpha);
    for (const Beam& ray : rays) ray.drawLight(batch);
  }

 private:
  // The tables in start() and act() are read by these values, so their entries must keep this
  // order.
  enum class Animations {
    Idle,
    PermaFlapping,
    Land,
    TakeOff,
    Flapping,
    PuffAppear,
    PuffDisappear,
    CastLR,
    Lightning,
    Lasers,
    OrbSwipe,
    Flap_ShootOrb
  };
  enum Orbs { Sword = 1, Spear, Ball };
  static constexpr Color Violet{242, 126, 245};
  static constexpr float Height = 90;        // of his flight
  static constexpr float ClearOfEdge = 200;  // all but his tail

  void start(Animations what) {
    // Frame does not begin at 0 everywhere. The poses from 13 on share a row with other pictures,
    // and TakeOff begins at 5 because it plays the crouch backwards.
    constexpr struct {
      int row, frame;
    } First[] = {{0, 13}, {0, 0}, {0, 0},  {0, 5},  {0, 0},  {1, 0},
                 {2, 0},  {0, 0}, {2, 13}, {2, 13}, {1, 13}, {0, 0}};
    animation = what;
    Row = First[int(what)].row;
    Frame = First[int(what)].frame;
    Timer = SecondTimer = 0;
    if (what != Animations::Idle) ball.weapon = {};
    rayLength = 0;
    rays.clear();
  }
  void beside(Vector3 offset) { ball.target = Position + offset; }
  void hangBall() { beside({64, 96, 44}); }
  void showBall(bool on) {
    ball.isThere = on;
    for (int i = 0; i < 2; ++i) Game1::makeLightOrb(ball.at, 16, 0.2f, 0, 4);
    for (int i = 0; i < 16; ++i) {
      const Vector3 offset{Game1::Next(-20, 20), Game1::Next(20, 40), Game1::Next(2, 8)};
      const Vector3 drift{Game1::RandomFloat(-600, 600, 100), Game1::RandomFloat(-600, 600, 100),
                          Game1::RandomFloat(-600, 600, 100)};
      const float size = float(Game1::Next(1, 3));
      spawn<P_Dust>(ball.at + offset, drift, Vector3{size, 0, size}, Color{176, 72, 199}, P_Dust::Square);
    }
  }
  void throwOrb(int kind, Vector3 velocity) {
    showBall(false);
    // The shot starts on the ground plane, so the ball's height is taken off Z to let it appear
    // where the ball was seen. A ball at 110 up and Z 500 gives 500 - 110 + 20 = 410.
    ball.weapon = &shots::B_MKOrb({ball.at.X, 0, ball.at.Z - ball.at.Y + 20}, kind, velocity);
  }

  void act(int ms) {
    // These three run in every tick, before the frame time is checked, so that the motion stays
    // smooth between frames.
    if (animation == Animations::Lasers) turnStar(ms);
    if (animation == Animations::Land) fallDown();
    if (animation == Animations::Flapping) Position.Y = std::min(Position.Y + 2, Height);
    constexpr int FrameTimes[] = {150, 80, 70, 80, 80, 60, 60, 80, 80, 80, 80, 80};
    if (!frameIsOver(ms, FrameTimes[int(animation)])) return;
    switch (animation) {
      case Animations::Idle:
        return idle();
      case Animations::PermaFlapping:
        return;
      case Animations::Land:
        hangBall();
        if (Position.Y > 4) return;
        if (++Frame < 6) return;
        start(Animations::Idle);
        // idle() attacks when its count reaches 5, so starting at 4 lets the next attack follow
        // after one idle frame of 150 ms instead of five.
        SecondTimer = 4;
        return;
      case Animations::TakeOff:
        if (--Frame < 0) start(Animations::Flapping);
        return;
      case Animations::Flapping:
        hangBall();
        if (!beatWings()) return;
        start(Animations::Flap_ShootOrb);
        // Flipped before the first volley, so his first flight brings aimed spears and his second
        // crossing ones.
        crossing = !crossing;
        return;
      case Animations::Flap_ShootOrb:
        return shootFromAir();
      case Animations::PuffDisappear:
        return vanish();
      case Animations::PuffAppear:
        if (++Frame == 3) puff();
        if (Frame < 13) return;
        hangBall();
        // He has changed place, so the ball is put at its target at once; otherwise it would come
        // sliding over from where he vanished.
        ball.at = ball.target;
        showBall(true);
        return start(Animations::Idle);
      case Animations::CastLR:
        return throwBalls();
      case Animations::Lightning:
        return callLightning();
      case Animations::Lasers:
        ++SecondTimer;
        if (++Frame == 16) beside({0, 180, 36});
        // Frame 18 is set straight back to 16, so the two last pictures alternate, and the line
        // above, which reacts to counting up to 16, moves the ball just once.
        if (Frame > 17) Frame = 16;
        return;
      case Animations::OrbSwipe:
        return swipe();
    }
  }
  void idle() {
    hangBall();
    Frame = Frame == 18 ? 13 : Frame + 1;
    if (++SecondTimer < 5) return;
    constexpr Animations Attacks[] = {Animations::Lightning, Animations::CastLR,  Animations::PuffDisappear,
                                      Animations::Lasers,    Animations::TakeOff, Animations::OrbSwipe};
    start(Attacks[attack]);
    attack = (attack + 1) % int(std::size(Attacks));
  }

  // --- Wings
  bool beatWings() {
    // True once in six frames, when a beat is complete; the flying states count their time in
    // these beats.
    Frame = (Frame + 1) % 6;
    if (Frame != 0) return false;
    Game1::playSoundCue(cue::SwimStroke);
    return true;
  }
  // From behind the edge, while everybody speaks: his feet clear it before he comes over it.
  void flyIn(int ms) {
    // He rises to ClearOfEdge while he is behind the edge. When Z has come down to 360,
    // forceZdepth becomes 0, and from then on he sinks to Height in front of it.
    if (forceZdepth != 0)
      Position.Y = std::min(Position.Y + 2, ClearOfEdge);
    else
      Position.Y = std::max(Position.Y - 3, Height);
    if (Position.X > float(32 * Game1::CurrentLevel->Width)) Position.X -= 2;
    if (Position.Z > 360)
      Position.Z -= 2;
    else
      forceZdepth = 0;
    if (frameIsOver(ms, 80)) beatWings();
    hangBall();
  }
  // It slides over the edge after him, a row at a time.
  int hiddenTail() const {
    constexpr int Tail = 16;
    if (animation != Animations::PermaFlapping) return 0;
    // One row less is hidden for every 3 units he sinks: 16 rows at 200, 6 at 170, none from 152
    // down.
    return std::max(0, Tail - toInt(ClearOfEdge - Position.Y) / 3);
  }
  void fallDown() {
    if (Position.Z < 416) Position.Z += 4 * Game1::TimeDelta;
    if (Velocity.Y > -16) Velocity.Y -= 0.5f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y >= 0) return;
    Position.Y = 0;
    // A fall from his flight is faster than 8 and counts as an impact. He stays in Land while he
    // gets up, and gravity pulls at him in each tick of it; those tiny falls must not shake the
    // camera and set the frame back to 1 again.
    if (Velocity.Y < -8) {
      Frame = 1;
      Timer = 0;
      Game1::Camera->Shake(20, 0.98f);
      Game1::playSoundCue(cue::HeavyImpact);
      spawn<T_Shockwave>(Position, 40.f, 26.f, 8, 0.f, 0);
    }
    Velocity.Y = 0;
  }
  void shootFromAir() {
    hangBall();
    if (!beatWings()) return;
    // Every second beat throws, from 2 to 20, so ten volleys come before he lands at 21.
    if (++SecondTimer % 2 == 0) fireVolley();
    if (SecondTimer >= 21) start(Animations::Land);
  }
  // Two spears: one down her column and one along her row, or both from anywhere right at her.
  void fireVolley() {
    constexpr float Top = 256, Bottom = 960, Left = 64, Right = 1152;
    const int kinds = crossing ? 4 : 5;
    // The same pattern does not come twice in a row. lastVolley is kept from one flight to the
    // next, though the two kinds read the number differently.
    int pattern = Game1::Next(kinds);
    while (pattern == lastVolley) pattern = Game1::Next(kinds);
    lastVolley = pattern;
    const Vector3 her = Game1::player->Position;
    const auto throwSpear = [](Vector3 from, Vector3 velocity) { shots::B_MKOrb(from, Spear, velocity); };
    if (crossing) {
      // 0 is top and left, 1 top and right, 2 bottom and right, 3 bottom and left, so the four
      // patterns cover all pairs of one column and one row.
      const bool falls = pattern < 2, fromLeft = pattern == 0 || pattern == 3;
      throwSpear({her.X, 0, falls ? Top : Bottom}, {0, 0, falls ? 7.f : -7.f});
      throwSpear({fromLeft ? Left : Right, 0, her.Z}, {fromLeft ? 7.f : -7.f, 0, 0});
      return;
    }
    const auto throwAt = [&](float x, float z) {
      const Vector2 way = Vector2{x, z}.DirectionTo(lying(her)) * 8;
      throwSpear({x, 0, z}, {way.X, 0, way.Y});
    };
    // 0 is top and bottom, 1 top and left, 2 top and right, 3 bottom and left, 4 bottom and right.
    // 64 times 1 to 18 gives 64 to 1152, from Left to Right, and 4 to 15 gives 256 to 960, from
    // Top to Bottom.
    throwAt(float(64 * Game1::Next(1, 19)), pattern < 3 ? Top : Bottom);
    if (pattern == 0)
      throwAt(float(64 * Game1::Next(1, 19)), Bottom);
    else
      throwAt(pattern % 2 == 1 ? Left : Right, float(64 * Game1::Next(4, 16)));
  }

  // --- Smoke
  void puff() const {
    const Vector3 behind{0, -48, -48};  // on his wings they would be spots
    Game1::makeParticleExplosion(Position + behind, Color::Black, 50, 5, 0.5f);
    Game1::makeShockWave(Position, 0, 10, 0);
    Game1::Camera->Shake(12, 0.95f);
    Game1::playSoundCue(cue::BombBlast);
  }
  void vanish() {
    if (Frame == 0) showBall(false);
    if (++Frame == 4) puff();
    if (Frame < 13) return;
    // None is where her brother lies, nor so near that she would kneel before his crown.
    static constexpr Vector3 Places[] = {{640, 0, 448}, {320, 0, 512}, {1056, 0, 512}, {320, 0, 768}};
    // The first time it is the middle; after that one of the three others, which may be the one he
    // is on.
    Position = Places[hasVanished ? Game1::Next(1, 4) : 0];
    hasVanished = true;
    start(Animations::PuffAppear);
  }

  // --- His ball, out of the right hand and out of the left. It sets SecondTimer when it is back.
  void throwBalls() {
    ++Frame;
    if (Frame == 3) beside({70, 110, 0});
    if (Frame == 9) {
      showBall(true);
      beside({-70, 110, 0});
    }
    // Each hand repeats its pose by going back two frames. Counting alone, the right hand waits at
    // 0, throws at 1 and waits at 2; at 3 the frames run on to the left hand, which throws at once
    // and waits at 4. At 5 nothing holds him, and the attack ends.
    const bool isRight = Frame == 6 && SecondTimer <= 2, isLeft = Frame == 12 && SecondTimer <= 4;
    if (isRight || isLeft) {
      if (SecondTimer == 1 || SecondTimer == 3) throwOrb(Ball, {});
      ++SecondTimer;
      Frame -= 2;
    } else if (Frame >= 12) {
      showBall(true);
      start(Animations::Idle);
    }
  }

  // --- Lightning strikes wherever she stands
  void callLightning() {
    ++Frame;
    if (Frame == 16) {
      beside({0, 160, 36});
      Game1::playSoundCue(cue::KingLaughs);
      tweener.after(0.5f).then(this, &BossMinoKing2::boltIntoSky);
    }
    // Frames 17 and 18 go round 22 times. Each odd count sends a bolt to the place where she is at
    // that moment, so there are eleven, one every 320 ms, and she has to keep moving.
    if (Frame == 18 && SecondTimer < 22) {
      if (SecondTimer % 2 == 1) spawn<MKLightning>(Game1::player->Position, 900);
      ++SecondTimer;
      Frame = 16;
    }
    if (Frame >= 21) start(Animations::Idle);
  }
  void boltIntoSky() {
    Game1::makeParticleExplosion(ball.at, Color::White, 50, 5, 0.5f);
    for (int i = 0; i < 7; ++i)
      Game1::makeLightOrb(ball.at - Vector3{0, 0, 64 * i}, 15, 0.25f, 0.1f * float(i), 0);
  }

  // --- Five rays, which turn behind him
  void turnStar(int ms) {
    constexpr int Begins = 9, Grown = 19, Turns = 14, Ends = 90, Rays = 5, Longest = 20, Step = 56;
    constexpr float Raised = 24;  // above where they hurt
    // SecondTimer counts frames of 80 ms, but the rays grow by one step in each tick until they
    // have 20, which makes them 56 * 19 = 1064 long. A rayLength of 1 is a ray of length 0, so it
    // must be at least 1 whenever rays are built.
    if (SecondTimer > Begins && SecondTimer <= Grown) rayLength = std::min(rayLength + 1, Longest);
    // starRotation is not reset by start(), so the next star begins at the angle where the last
    // one stopped.
    if (SecondTimer >= Turns) starRotation += 0.01f;
    if (SecondTimer > Ends && --rayLength < 1) return start(Animations::Idle);
    // The rays are built anew in each tick from Position, angle and length; nothing is carried
    // over in them.
    rays.clear();
    if (SecondTimer <= Begins) return;
    for (int i = 0; i < Rays; ++i) {
      Beam ray{.from = {Position.X, Position.Z - 68},
               .rotation = MathHelper::TwoPi / Rays * float(i) + starRotation,
               .length = float(Step * (rayLength - 1)),
               .width = 3 + pulse,
               .colour = Beam::Dark,
               .halo = 1};
      ray.to = ray.from + Game1::AngleToVector(ray.rotation) * ray.length;
      // The hit is tested before the ray is raised for drawing. With the two steps swapped, she
      // would be hurt 24 units above the line on the ground.
      if (ray.hitsPlayer()) Game1::player->DamageMe(Position, 2, 6, true);
      ray.from.Y -= Raised;
      rays.push_back(ray);
    }
    if ((humTimer += ms) <= 225) return;
    humTimer = 0;
    Game1::playSoundCue(cue::Shock);
    Game1::makeRadialLight(ball.at, Violet, 15, 1, 0, 0.1f);
    Game1::makeParticleExplosion({Position.X, 0, Position.Z - 35}, Violet, 25, 10, 0.5f);
    Game1::makeLightOrb({Position.X, 96, Position.Z}, 4, 0.5f, 0, 1);
  }

  // It starts behind him, and leaves over the golden rail before him, below his feet if they are in its way.
  void drawRay(SpriteBatch& batch, Beam ray, float depth) const {
    constexpr float Rail = 776, BeforeRail = 914, Feet = 52;
    ray.draw(batch, depth);
    const Vector2 way = Game1::AngleToVector(ray.rotation);
    const bool isUnderHim = std::abs(way.X / way.Y * (Rail - ray.from.Y)) < Feet;
    // This is the distance along the ray to the rail, or to below his feet. Straight down with Z
    // at 768, the ray starts at 768 - 68 - 24 = 676; his feet at 820 lie below the rail at 776, so
    // the front part begins after 144.
    const float inside = ((isUnderHim ? std::max(Rail, Position.Z + Feet) : Rail) - ray.from.Y) / way.Y;
    // A ray that points up or sideways does not reach the rail, and a short one ends before it, so
    // neither has a front part.
    if (way.Y <= 0 || inside >= ray.length) return;
    ray.from += way * inside;
    ray.length -= inside;
    ray.drawShaft(batch, BeforeRail);
  }

  void swipe() {
    ++Frame;
    if (Frame == 14) beside({0, 210, 36});
    if (Frame == 16) {
      static constexpr Vector2 Fists[] = {{0, -164}, {-8, -104}, {-8, -56}, {-8, -28}, {32, -24}, {64, -28}};
      const float side = Game1::player->Position.X < Position.X ? -1.f : 1.f;
      // Timer must climb from -500 first, so this pose is held for about 580 ms while the sword
      // comes down.
      Timer = -500;
      showBall(false);
      beside({68 * side, 104, 0});
      ball.weapon = &shots::B_MKOrb(Position + Vector3{68 * side, 0, -70}, Sword, {side, 0, 0}, Fists);
    }
    if (Frame < 23) return;
    ball.isThere = true;
    start(Animations::Idle);
  }

  // --- The end
  // He drops to his knees, and light breaks out of him.
  void breaksDown() {
    // Die() has put him into Idle, so Row is 0 and the kneeling pictures follow in the same row,
    // after the idle ones that end at 18.
    Frame = 19 + lastPose(5);
    if (ExplodingTimer % 20 == 0)
      Game1::makeRadialLight(Position, Color::White, ExplodingTimer / 2, 0.6f, 0, 0.05f);
    hangBall();
  }
  void falls() override {
    dismissOthers();
    // A bolt that was already called is a particle and would strike on after his defeat, so each
    // one is found by its type and ended.
    for (const Ref<Particle>& each : Game1::Particles)
      if (dynamic_cast<MKLightning*>(each.get())) each->Alive = false;
  }
  void leavesReward() override {
    spawn<SpinParticleControl>(Position + Vector3{0, 48, 0}, 0.f, 0.3f, 2.f, 10.f, 100, 25);
    steps::CS_MinotaurThroneOutside::startCrumbling();
    Game1::Achievementer->CheckAchievment(5);
  }

  Animations animation = Animations::PermaFlapping;
  int attack = 0;            // the next one
  float forceZdepth = 1.9f;  // he comes from behind the castle's edge
  KingBall ball{{708, 246, 32, 28}, -16};
  float ballLightAlpha = 0;
  bool hasVanished = false;  // the first time he comes back in the middle
  bool crossing = true;      // the last volleys
  int lastVolley = 0;
  std::vector<Beam> rays;
  float starRotation = 0, pulse = 0;
  int rayLength = 0, humTimer = 0;
};

ENEMY_KIND(BossMinoKing2);

}  // namespace

ENEMY_STEP(BossMinoKing2, BallOn);
ENEMY_STEP(BossMinoKing2, BallOff);
