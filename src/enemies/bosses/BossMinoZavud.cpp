/*
 * Runs one boss as a chain of animations: Update passes slowed milliseconds to act(), which waits
 * for a frame to end and then calls the method of the current animation. idle() picks the next
 * attack from a fixed ring, start() clears the counters, and each attack finds its own way back to
 * Idle, the sword throw by way of IdleNoSword. Leaps end in land(), which Update calls from its
 * falling code, so frames and height steer each other. The attacks share Frame, Timer and
 * SecondTimer and count different things with them. Thrown swords fly apart from all this in
 * flySwords().
 */
#include <array>
#include <cmath>

#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/effects/GroundMarks.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "enemies/bosses/Boss.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// Her own brother, with horns and three swords. He charges, leaps, drives his sword into the ground, dashes,
// calls bolts from the sky and throws all his swords, in this order. She only has to knock some sense into
// him.
class BossMinoZavud final : public Boss {
 public:
  explicit BossMinoZavud(Vector3 at) : Boss("BossMinoZavud", at) {
    Health = 70;
    Size = {14, 16, 8};
    FrameSize = {32, 32};
    Center = {16, 21};
    DamageOffset = 256;
    GrappleOutcome = 2;
  }

  // Nothing reaches him in his leaps.
  void DamageMe(Vector3 from, int damage, float force) override {
    // Above a height of 16 a blow is dropped whole; below it at most 4 damage goes on, so a blow
    // of 10 counts as 4. UnavoidableDamage() and PlayerCollision() come through here as well, so
    // both limits hold for them too.
    if (Position.Y <= 16) Boss::DamageMe(from, std::min(damage, 4), force);
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override { DamageMe(from, damage, force); }
  // She can shove him, but he doesn't let himself be pushed along.
  void PlayerCollision(Axis axis, int) override {
    pushPlayerOut(axis);
    // She is pushed out before this test, so that happens at each touch, but the shove and the
    // bounce come again only after 1500 ms of slowed time.
    if (standsFirm > 0) return;
    standsFirm = 1500;
    if (!slams()) DamageMe(Game1::player->Position, 0, 6);
    bounce(4.6f, 0.1f, 1);
  }
  // In a slam she neither stops him nor makes him bounce. Her bubble never hurts him.
  void PlayerCollisionX() override {
    // Taken before the base version runs, as that may change Velocity. In a slam the old value
    // goes back whole, so he keeps his course and his fall.
    const Vector3 speed = Velocity;
    Boss::PlayerCollisionX();
    if (slams()) Velocity = speed;
  }
  void PlayerCollisionZ() override {
    const Vector3 speed = Velocity;
    Boss::PlayerCollisionZ();
    if (slams()) Velocity = speed;
  }
  void CollisionPlayer() override {
    bounce(4.6f, 0.1f, 1);
    Game1::player->DamageMe(Position, 1, 8, false);
  }
  void bounce(float scaleTo, float time, int repeat) override {
    // While Scale is still 4.1 or more a new bounce is refused, so touches in a row can't pile one
    // swelling on the other.
    if (!slams() && Scale < 4.1f) Boss::bounce(scaleTo, time, repeat);
  }

  // The scene puts the boy back in his place.
  void Die() override {
    Globaler& globals = *Game1::Globals;
    globals.reach(Globaler::lab_fightMK);
    // Noted while both still stand where the fight ended. replaceZavud() comes last, when the
    // shots are gone and he no longer counts as alive.
    globals.ZavudDiedLeft = Position.X < Game1::player->Position.X;
    Game1::TimeDeltaTimer = 0;
    for (const Ref<Projectile>& shot : Game1::Projectiles) shot->Die();
    Alive = false;
    steps::CS_MinotaurThrone::replaceZavud();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // The tweens are moved on before this test, so rows of pillars already under way go on even
    // when the rest of the update is skipped.
    if (trapsRest()) return;
    const int ms = slowed(time);
    standsFirm -= ms;
    act(ms);
    flySwords(ms);
    // Slams and the three dashes lose speed at 0.075 instead of 0.2. The dash after the bolts also
    // starts with 12, but it belongs to ChargeSlash and so brakes at the higher rate.
    const bool glides = slams() || animation == Animations::SlashDash;
    VelocityToZero(glides ? 0.075f : 0.2f);
    PositionPlusVelocities(0.4f);
    if (Velocity.Y > -14) Velocity.Y -= 0.6f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y < 0) {
      Position.Y = 0;
      // land() has to see the speed of the fall, so Velocity.Y is cleared only afterwards. He also
      // comes through here while he merely stands, because gravity pulls him a little below 0
      // again, and land() must tell that from a real landing.
      land();
      Velocity.Y = 0;
    }
    faceVelocity();
    BaseUpdate(time.ms, -1);
  }

  void Draw(SpriteBatch& batch) override {
    struct Look {
      Point cell, frame;
      Vector2 origin;
    };
    // One entry for each of Animations, in the same order. Strips in drawWhole() and FrameTimes in
    // act() are indexed the same way, so a new animation needs an entry in all three.
    static constexpr Look Looks[] = {{{0, 0}, {32, 32}, {16, 21}},   {{0, 32}, {32, 32}, {16, 21}},
                                     {{0, 64}, {32, 48}, {16, 28}},  {{384, 32}, {32, 32}, {16, 21}},
                                     {{0, 160}, {64, 48}, {32, 26}}, {{0, 208}, {64, 48}, {32, 31}},
                                     {{416, 0}, {32, 32}, {16, 21}}, {{0, 160}, {64, 48}, {32, 26}}};
    const Look& look = Looks[int(animation)];
    Point cell{look.cell.X + Frame * look.frame.X, look.cell.Y};
    // In frames 6 to 9 of a dash the cell comes from the strip that dash() chose. With CutsAside
    // nothing changes: 0 + 6 * 64 is 384 in row 160, the same cell as before.
    if (cuts()) cell = {cut.X + (Frame - FirstCut) * look.frame.X, cut.Y};
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {cell.X, cell.Y + DamageHeight, look.frame.X, look.frame.Y},
                        .origin = look.origin,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
    drawWhole(batch);
    drawShadow(batch, {672, 0}, {16, 23}, 5);
    if (animation == Animations::ChargeSlash && Frame < 6) drawBlaze(batch);
    if (whirls()) {
      // Frame 5 counts as 0 here and frames 0 to 2 as 1 to 3, so the turn runs on while the frames
      // wrap. Frame 5 begins with Timer at -300, which gives -300 / 80 - 2 = -5.75; frame 2 ends
      // near (70 + 210) / 80 - 2 = 1.5, a little more than one full round later. The first throw
      // begins at frame 0 and so has a shorter swing from -1.125.
      const float turn = float(Timer + 70 * ((Frame + 1) % 6)) / 80 - 2;  // round, and then forwards
      drawSword(batch, side(),
                {.at = standing(Position) + whirlingFist(),
                 .rotation = turn * side(),
                 .origin = {16, 25},
                 .depth = Position.Z - 0.2f + Zdepth});
    }
    for (const Sword& sword : swords) {
      if (sword.way == Sword::InHand) continue;
      // throwSword() added the 24 that is taken off here, so at the throw the picture sits just
      // where the whirled one was. As aside fades, the sword sinks until it hangs 24 above its
      // shadow, which is drawn at sword.at itself.
      DrawCall call{.at = sword.at + sword.aside - Vector2{0, 24},
                    .rotation = sword.rotation,
                    .origin = {16, 16},
                    .depth = sword.at.Y + 0.1f + Zdepth};
      drawSword(batch, 1, call);
      call.at = sword.at;
      call.colour = Color::Black * 0.3f;
      call.depth = Zdepth + 5.1f;
      drawSword(batch, 1, call);
    }
  }

 private:
  enum class Animations {
    Idle,
    IdleNoSword,
    RaiseSword,
    ThrowSword,
    ChargeSlash,
    SwordSlam,
    SwordInGround,
    SlashDash
  };
  static constexpr Color Spark{248, 247, 73};

  // Where the pictures of his cut in a dash begin, by its way
  static constexpr Point CutsAside{384, 160}, CutsDown{256, 64}, CutsUp{384, 112};
  static constexpr int FirstCut = 6, LastCut = 9;

  float side() const { return Se == SpriteEffects::None ? 1.f : -1.f; }
  // The sword that he whirls lies behind it.
  Vector2 whirlingFist() const { return {84 * side(), -68}; }
  bool slams() const { return animation == Animations::SwordSlam; }
  bool cuts() const {
    const bool dashes = animation == Animations::ChargeSlash || animation == Animations::SlashDash;
    return dashes && Frame >= FirstCut && Frame <= LastCut;
  }
  // Leaves repeats and Velocity alone. A counter that must not begin at 0 has to be set after this
  // call, as waitForSwords() does with SecondTimer.
  void start(Animations what) {
    animation = what;
    cut = CutsAside;
    Frame = Timer = SecondTimer = 0;
  }

  // Crest, cape and sword are larger than his cell. So the whole of him lies behind it.
  void drawWhole(SpriteBatch& batch) const {
    static constexpr Point Strips[] = {{704, 0},  {960, 0},    {704, 64},  {704, 128},
                                       {1408, 0}, {1088, 128}, {704, 192}, {1408, 0}};
    Point cell = Strips[int(animation)];
    cell.X += Frame * 64;
    // The sideways cut already lies in the ordinary strip, so only the other two need new cells:
    // downwards from 1408, upwards from 1664, which is four cells of 64 further on.
    if (cuts() && cut != CutsAside) cell = {(cut == CutsDown ? 1408 : 1664) + (Frame - FirstCut) * 64, 64};
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {cell.X, cell.Y + DamageHeight, 64, 64},
                        .origin = {32, 47},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z - 0.1f});
  }
  // His blade burns when he winds up for bolts, and so tells them from a mere dash.
  void drawBlaze(SpriteBatch& batch) const {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {Frame * 64, 112, 64, 48},
                        .origin = {32, 39},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z + 0.1f});
  }
  // Clockwise or, with -1, the other way: behind it lie two pale pictures of where it has just been.
  void drawSword(SpriteBatch& batch, float way, DrawCall call) const {
    call.cell = {384, 0, 32, 32};
    call.scale = Scale;
    call.effects = Se;
    const DrawCall now = call;
    // The pale pictures lag by 0.8 and 0.4 radians. The shadow passes through here too, so its
    // black of 0.3 is thinned again, to 0.06 and 0.135 for the two behind it.
    for (const auto& [turnedBack, strength] : {std::pair{0.8f, 0.2f}, {0.4f, 0.45f}, {0.f, 1.f}}) {
      call.rotation = now.rotation - way * turnedBack;
      call.colour = now.colour * strength;
      batch.Draw(Sprite, call);
    }
  }

  void act(int ms) {
    constexpr int FrameTimes[] = {120, 120, 70, 70, 70, 80, 70, 70};
    // Dust rises at each update, so this stands before the test that lets only one step per frame
    // through.
    if (animation == Animations::SlashDash && Frame >= 6 && Frame <= 9) raiseDust();
    if (!frameIsOver(ms, FrameTimes[int(animation)])) return;
    switch (animation) {
      case Animations::Idle:
        return idle();
      case Animations::IdleNoSword:
        return waitForSwords();
      case Animations::RaiseSword:
        return raiseSword();
      case Animations::ThrowSword:
        return throwSword();
      case Animations::ChargeSlash:
        return chargeSlash();
      case Animations::SwordSlam:
        return swordSlam();
      case Animations::SwordInGround:
        return swordInGround();
      case Animations::SlashDash:
        return slashDash();
    }
  }

  void idle() {
    if (Frame == 0 && SecondTimer == 0) facePlayer();
    Frame = (Frame + 1) % 4;
    // Six frames of 120 ms make about 0.7 seconds of rest. waitForSwords() sets the count to 5, so
    // after the throw a single frame is enough.
    if (++SecondTimer < 6) return;
    constexpr Animations Attacks[] = {
        Animations::ChargeSlash, Animations::SwordSlam, Animations::SwordInGround, Animations::SlashDash,
        Animations::RaiseSword,  Animations::SwordSlam, Animations::ThrowSword};
    facePlayer();
    repeats = 0;
    start(Attacks[attack]);
    // After ThrowSword, the seventh, the ring begins again with ChargeSlash.
    attack = (attack + 1) % int(std::size(Attacks));
    // swordInGround() starts a hop only after a landing, so the first one has to come from here.
    if (animation == Animations::SwordInGround) hop();
  }

  // --- Nine bolts from the tip of his sword
  void raiseSword() {
    if (Frame == 0) Game1::playSoundCue(cue::RodWhips);
    if (++Frame == 8) return start(Animations::Idle);
    // Frames 4 to 6 repeat, about 210 ms for each round. The first round only counts; at
    // SecondTimer 2 to 10 a bolt flies, which makes nine. At 11 frame 7 is kept, and the next step
    // ends the attack.
    if (Frame < 7 || ++SecondTimer > 10) return;
    Frame = 4;
    if (SecondTimer < 2) return;
    const Vector3 from = Position + Vector3{26 * side(), 0, -55};
    const Vector3 tip = Position + Vector3{84 * side(), 0, -152};
    Game1::Camera->Shake(10, 0.97f);
    Game1::makeLightOrb(tip, 10, 0.15f, 0, 0);
    Game1::makeParticleExplosion(tip, Spark, 10, 20, 0.5f);
    Game1::makeRadialLight(tip, Spark, 8, 1, 0, 0.1f);
    constexpr Vector2 Height{0, 32};  // at which it flies
    // The bolt starts beside him and not at the tip; the rest of the way is passed on as an
    // offset. With side() at 1 that is (58, -97) plus Height, so (58, -65).
    shots::B_MinoBolt(from, GetVelocityToPlayer(10, 16 * side(), -40), lying(tip - from) + Height);
  }

  // --- Three swords that come back
  struct Sword {
    enum Ways { InHand, Out, Back } way = InHand;
    // Hits and the way back go by at alone; aside moves just the picture.
    Vector2 at, aside;  // as it leaves his fist, it is seen so far off
    float rotation = 0, aim = 0, speed = 0;
    int timer = 0;
  };
  void throwSword() {
    if (Frame == 2) {
      Game1::playSoundCue(cue::HeavyCut);
      // Frame 2, the last in which whirls() shows the sword in his fist, is just over, so the
      // flying one takes its place without a gap. SecondTimer is the number of the throw, 0 to 2,
      // and picks the slot.
      swords[SecondTimer] = {.way = Sword::Out,
                             .at = lying(Position),
                             .aside = whirlingFist() + Vector2{0, 24},
                             .aim = GetRotationToPlayer(),
                             .speed = 11};
    }
    // Holds frame 5 for 300 ms longer, in which he whirls the next sword if there is one.
    if (Frame == 4) Timer = -300;
    if (++Frame < 6) return;
    Frame = 0;
    if (++SecondTimer == int(swords.size())) start(Animations::IdleNoSword);
  }
  // Above his head, before each throw
  bool whirls() const {
    return animation == Animations::ThrowSword && (Frame < 3 || (Frame == 5 && SecondTimer < 2));
  }
  void waitForSwords() {
    Frame = (Frame + 1) % 4;
    // He goes on only when all three are back, so the next throw finds each slot free.
    for (const Sword& sword : swords)
      if (sword.way != Sword::InHand) return;
    start(Animations::Idle);
    SecondTimer = 5;
  }
  void flySwords(int ms) {
    bool fly = false;
    for (Sword& sword : swords) {
      if (sword.way == Sword::InHand) continue;
      fly = true;
      for (float* off : {&sword.aside.X, &sword.aside.Y}) damp(*off, 4 * Game1::TimeDelta, 4);
      if ((sword.timer += ms) > 30) {
        sword.timer = 0;
        sword.rotation += MathHelper::PiOver4;
      }
      if (sword.way == Sword::Out) {
        sword.at += Game1::AngleToVector(sword.aim) * (sword.speed * Game1::TimeDelta);
        // On the way out the speed falls by 0.1 per update from 11 to 2, which takes about 90
        // updates. Then the sword turns, starts again at 1 and gains 0.15 per update up to 8.
        sword.speed -= 0.1f;
        if (sword.speed <= 2) {
          sword.way = Sword::Back;
          sword.speed = 1;
        }
      } else {
        sword.speed = std::min(sword.speed + 0.15f, 8.f);
        // The aim is where he is now and not where he threw from, so the sword finds him even if
        // he has been shoved away.
        sword.at += sword.at.DirectionTo(lying(Position)) * (sword.speed * Game1::TimeDelta);
        if (Vector2::Distance(sword.at, lying(Position)) < 48) {
          sword.way = Sword::InHand;
          Game1::playSoundCue(cue::WoodGives);
        }
      }
      Player& raze = *Game1::player;
      // A sword that he caught in this same update no longer hurts her, however close to him she
      // stands.
      if (sword.way != Sword::InHand && Vector2::Distance(sword.at, lying(raze.Position)) < 48)
        raze.DamageMe({sword.at.X, 0, sword.at.Y}, 2, 8, false);
    }
    if (!fly || (whirrTimer += ms) <= 250) return;
    whirrTimer = 0;
    Game1::playSoundCue("slash_5");
  }

  // --- A long charge: five bolts, and if she isn't before him he comes after them
  void windUp() {
    // Both callers ask before they raise Frame, so this comes once per wind-up. slashDash() sets
    // Frame back to 0 and so gets it again for each of its dashes.
    if (Frame != 0) return;
    Game1::playSoundCue(cue::DarkHeartbeat);
    Game1::makeLightOrb(Position, 0, 0.5f, 0, 20);
  }
  void chargeSlash() {
    windUp();
    // Frames 4 and 5 are played four times in all, so the wind-up lasts 12 frames of 70 ms, about
    // 0.84 seconds.
    if (++Frame == 6 && SecondTimer <= 2) {
      ++SecondTimer;
      Frame = 4;
      owesBolts = true;
    } else if (Frame == 6) {
      // If her Z is greater than his, she gets the bolts now; shootBolts() clears owesBolts, so
      // the step at frame 7 is passed over and he stays where he is. Otherwise bolts and dash come
      // together one frame later.
      if (Game1::player->Position.Z > Position.Z) shootBolts();
    } else if (Frame == 7 && owesBolts) {
      shootBolts();
      dash();
    } else if (Frame == 11) {
      start(Animations::Idle);
    }
  }
  void dash() {
    Game1::playSoundCue(cue::CoilsCrackle);
    tweener.after(0.05f).repeat(4).begins(this, [this] { Game1::makeLightOrb(Position, 10, 0.15f, 0, 0); });
    Game1::Camera->Shake(10, 0.97f);
    Game1::makeParticleExplosion(Position, Spark, 20, 20, 0.5f);
    Velocity = GetVelocityToPlayer(12);
    // The larger part of the speed picks the pictures, and a tie counts as sideways: (5, -9) in X
    // and Z gives CutsUp.
    const bool aside = std::abs(Velocity.X) >= std::abs(Velocity.Z);
    cut = aside ? CutsAside : Velocity.Z > 0 ? CutsDown : CutsUp;
  }
  void shootBolts() {
    owesBolts = false;
    const float toHer = GetRotationToPlayer();
    const Vector3 blade = Position + Vector3{32 * side(), 0, 0};
    const auto shootBolt = [&](float turn, float ahead) {
      const Vector2 way = Game1::AngleToVector(toHer + turn) * 8;
      const Vector3 velocity{way.X, 0, way.Y};
      // ahead counts in steps of the velocity, whose length is 8. The middle bolt starts 24 in
      // front of the blade, the next two 12 and the outer two right at it, so the five fly as a
      // wedge.
      shots::B_MinoBolt(blade + velocity * ahead, velocity, {});
    };
    for (float side : {-1.f, 1.f}) {
      shootBolt(0.3f * side, 1.5f);
      shootBolt(0.6f * side, 0);
    }
    shootBolt(0, 3);
  }

  // --- Three leaps onto her
  void swordSlam() {
    ++Frame;
    if (Frame == 2) {
      Game1::playSoundCue(cue::BigWhoosh);
      Velocity = GetVelocityToPlayer(12);
      Velocity.Y = 12;
    }
    if (Frame < 4) return;
    // Frame 3 is held while he rises and frame 4 while he falls, until landSlam() sets 5. From
    // there the frames run on to 10, and after the third landing he rests.
    if (Velocity.Y > 0)
      Frame = 3;
    else if (Frame > 4 && Position.Y > 1)
      Frame = 4;
    else if (Frame == 10) {
      if (++SecondTimer > 2) return start(Animations::Idle);
      Frame = 0;
    }
  }
  void landSlam() {
    // This also keeps land() from slamming again at the next update, since it looks for frames 3
    // and 4.
    Frame = 5;
    Velocity = {};
    Game1::Camera->Shake(10, 0.97f);
    Game1::playSoundCue(cue::BoltStrikes);
    const bool left = Se != SpriteEffects::None;
    spawn<Shockwave>(Position + Vector3{left ? -32 : 32, 0, 0}, 0.f, left ? 15 : 8, 0);
    // The blow reaches 99 to all sides, whichever way he faces; just the wave starts 32 off, on
    // the side he looks to.
    if (GetDistanceToPlayer() <= 99) Game1::player->DamageMe(Position, 1, 8, false);
  }

  // --- Three hops, and sand shoots up in three lines from where he lands
  void hop() {
    Game1::playSoundCue("hop_6");
    Velocity.Y = 8;
  }
  void swordInGround() {
    ++Frame;
    // Waits at frame 3 as long as he is in the air. landInGround() then sets frame 4 and holds it
    // for an extra half second.
    if (Frame > 3 && Position.Y > 4) Frame = 3;
    if (Frame < 8) return;
    if (++repeats > 2) return start(Animations::Idle);
    Frame = 0;
    hop();
  }
  void landInGround() {
    Frame = 4;
    Timer = -500;
    Velocity = {};
    spawn<Shockwave>(Position, 0.f, 8, 0);
    Game1::makeRadialLight(Position + Vector3{0, 0, 64}, Spark, 8, 1, 0, 0.1f);
    Game1::playSoundCue(cue::BoltStrikes);
    Game1::Camera->Shake(20, 0.98f);
    pillarAim = GetRotationToPlayer();
    pillarRow = 0;
    // Each run raises one row of three pillars. The aim stays as it was at the landing, so she can
    // step out of the lines, while Position is read anew for each row.
    tweener.after(0.15f).repeat(8).begins(this, &BossMinoZavud::raisePillars);
  }
  void raisePillars() {
    ++pillarRow;
    for (float turn : {0.f, -MathHelper::PiOver4, MathHelper::PiOver4}) {
      // The third row, for example, lies 165 from him: one pillar along the aim and one 45 degrees
      // to either side.
      const Vector2 way = Game1::AngleToVector(pillarAim + turn) * (55 * float(pillarRow));
      raiseSandPillar(Position + Vector3{way.X, 0, way.Y});
    }
  }

  // --- Three dashes
  void slashDash() {
    windUp();
    ++Frame;
    // Frames 4 and 5 are played three times, so 10 frames or about 0.7 seconds pass before dash().
    if (Frame == 6 && SecondTimer <= 1) {
      ++SecondTimer;
      Frame = 4;
    } else if (Frame == 6) {
      dash();
    } else if (Frame == 10) {
      // The frame after the cut lasts half a second longer, and he glides on in it until the next
      // step clears Velocity.
      Timer = -500;
    } else if (Frame == 11) {
      Velocity = {};
      if (++repeats > 2) return start(Animations::Idle);
      Frame = SecondTimer = 0;
    }
  }
  void raiseDust() const {
    const Vector3 at{Position.X + float(Game1::Next(-16, 16)), 0, Position.Z + float(Game1::Next(-4, 12))};
    const Vector3 drift{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(-100, 100, 100)};
    spawn<P_Dust>(at, drift, Vector3{2, 0, 2}, Color::White, P_Dust::Any);
  }

  void land() {
    if (animation == Animations::SwordSlam && (Frame == 3 || Frame == 4)) landSlam();
    // Standing gives a Velocity.Y of about -0.6 at normal pace, while the fall from a hop that
    // began with 8 is far faster. Below -2 it is therefore a true landing.
    if (animation == Animations::SwordInGround && Frame <= 3 && Velocity.Y < -2) landInGround();
  }

  Animations animation = Animations::Idle;
  int attack = 0;      // the next one
  int repeats = 0;     // of a hop or a dash
  int standsFirm = 0;  // ms
  Point cut = CutsAside;
  bool owesBolts = false;
  std::array<Sword, 3> swords;
  int whirrTimer = 0;
  float pillarAim = 0;
  int pillarRow = 0;
};

ENEMY_KIND(BossMinoZavud);

}  // namespace
