/*
 * Drives a boss with two bodies, a doctor and a brute, and the laser that he can set going. Update
 * moves the laser, hands the current animation to play and then lets the beam burn; play steps the
 * frames and calls the method for the move. Idle leads to chooseMove and IdleHyde to breathes, and
 * each walks through its own fixed order, with a potion and a change back as the doors between
 * them. The order of the Animations enum carries meaning, since ranges of it decide who is safe
 * and how he falls. When he is beaten, sags and explode take over from play.
 */
#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/effects/Puddles.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Beam.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/Steps.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "enemies/bosses/Boss.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Globaler.h"
#include "state/Motion.h"
#include "state/SoundControl.h"

namespace {

// Two orbs that hover at the wall. They line up on her side of the room, join in a laser and sweep across it.
class OrbLaser {
 public:
  // Lets width swing between 0 and 0.4 without end, so the beam is drawn between 2.5 and 2.9 wide.
  OrbLaser() { flicker.tween(this, 0.05f).to(width, 0.4f).ease(Ease::SineInOut).reflect().forever(); }

  // Lays out the whole run in advance. The orbs rise, stand in line at 1.8 seconds, shine from
  // 2.3, cross from 2.5 to 7, fade, float home from 7.5 and settle from 9. A change to one time
  // has to fit the lengths of the tweens in lineUp, cross and floatHome.
  void sweep(float middle) {
    const bool right = Game1::player->Position.X > middle;
    near = right ? 1152 : 256;
    far = right ? 256 : 1152;
    stage = Gathers;
    tweener.tween(this, 0.4f).to(orbs[0].Y, 70).to(orbs[1].Y, 70).ease(Ease::BackOut);
    tweener.after(0.3f).then(this, &OrbLaser::lineUp);
    tweener.after(2.3f).then(this, [this] { turn(Shines); });
    tweener.after(2.5f).then(this, &OrbLaser::cross);
    tweener.after(7).then(this, [this] { turn(Fades); });
    tweener.after(7.5f).then(this, &OrbLaser::floatHome);
    tweener.after(9).then(this, &OrbLaser::settle);
  }

  // Cancelling also drops the steps of sweep that are still to come, which would otherwise light
  // the beam again later.
  void goOut() {
    tweener.cancel();
    stage = Rests;
  }

  // It moves on while he listens, but harms nobody then.
  void move(GameTime time) {
    tweener.Update(time.seconds);
    flicker.Update(time.seconds * Game1::TimeDelta);
  }
  // The beam grows and shrinks by 24 with each update at normal speed. The orbs stand 480 apart in
  // the sweep, so it takes 20 updates to reach across and 20 to vanish.
  void burn() {
    const int step = toInt(Game1::TimeDelta * 24);
    const Vector2 way = standing(orbs[1]) - standing(orbs[0]);
    if (stage == Fades) length = std::max(length - step, 0);
    if (stage != Shines) return;
    length = std::min(length + step, toInt(way.Length()));
    rotation = Game1::VectorToAngle(way);
    const auto whole = [](Vector3 at) { return Point{toInt(at.X), toInt(at.Z)}; };
    // Tests the full line between the orbs on the floor plan, from the first moment of Shines and
    // whatever length is drawn. A fading beam doesn't get here.
    if (Player::LineIntersectsRect(whole(orbs[0]), whole(orbs[1]), Game1::player->GetRectangle()))
      Game1::player->Electrocute(1);
  }

  void draw(SpriteBatch& batch, float depth) const {
    // The second orb lies 2 higher in depth, so the beam, at 1.1, passes below it.
    for (int i = 0; i < 2; ++i)
      batch.Draw(Game1::masterTileset, {.at = standing(orbs[i]),
                                        .cell = {800, 352, 13, 13},
                                        .origin = {6, 6},
                                        .depth = orbs[i].Z + depth + 1 + 2 * float(i)});
    if (isSeen()) beam().draw(batch, orbs[1].Z + depth + 1.1f);
  }
  void drawLight(SpriteBatch& batch) const {
    if (isSeen()) beam().drawLight(batch);
  }
  void puff() const {
    for (const Vector3& orb : orbs) spawn<SmokePuff>(orb);
  }

 private:
  enum Stages { Rests, Gathers, Shines, Fades };
  static constexpr Vector3 Home[] = {{416, 56, 212}, {988, 56, 212}};

  void turn(Stages next) {
    stage = next;
    Game1::playSoundCue(cue::CoilsCrackle);
  }
  // Both get the same X and differ in Z, so the beam runs down the room and cross can carry it
  // sideways by X alone.
  void lineUp() {
    tweener.tween(this, 1.5f).to(orbs[0], {near, 24, 256}).ease(Ease::SineInOut);
    tweener.tween(this, 1.5f).to(orbs[1], {near, 24, 736}).ease(Ease::SineInOut);
  }
  void cross() { tweener.tween(this, 4.5f).to(orbs[0].X, far).to(orbs[1].X, far).ease(Ease::SineInOut); }
  void floatHome() {
    tweener.tween(this, 1.5f).to(orbs[0].Y, 70).to(orbs[1].Y, 70).ease(Ease::BackIn);
    for (int i = 0; i < 2; ++i)
      tweener.tween(this, 1).to(orbs[i].X, Home[i].X).to(orbs[i].Z, Home[i].Z).ease(Ease::SineInOut);
  }
  void settle() {
    stage = Rests;
    tweener.tween(this, 0.5f).to(orbs[0].Y, Home[0].Y).to(orbs[1].Y, Home[1].Y).ease(Ease::BackIn);
  }

  // Relies on Shines and Fades standing last in Stages.
  bool isSeen() const { return stage >= Shines && length >= 2; }
  Beam beam() const {
    return {.from = standing(orbs[0]), .rotation = rotation, .length = float(length), .width = 2.5f + width};
  }

  Tweener tweener, flicker;
  Vector3 orbs[2] = {Home[0], Home[1]};
  Stages stage = Rests;
  float near = 0, far = 0;  // where the sweep begins and ends
  int length = 0;
  float rotation = 0, width = 0;
};

// Dr. Hekyll throws his bottles, shoots, and sets the orbs free. Then he drinks, and is somebody else: a
// brute whom nothing hurts until he has run into a wall.
class BossScientist final : public Boss {
 public:
  explicit BossScientist(Vector3 at) : Boss("BossScientist", at) {
    Health = 100;
    Size = {18, 18, 16};
    FrameSize = {48, 32};
    Center = {24, 26};
    DamageOffset = 462;
    GrappleOutcome = 0;
  }

  // Ends FaceBack. He then only breathes until StartFight.
  void Turn() { animation = Animations::PermaIdle; }
  void StartFight() override {
    animation = Animations::Idle;
    // Timer may stand near 2000 from breathing, and Idle acts after 1000, so without this he could
    // move at once.
    fightTimer = Timer = 0;
  }

  bool CanAttack() override { return Position.Y <= 4; }
  // At most 4 a blow, so his 100 health last for at least 25 blows. High in a jump, or as a brute
  // who isn't dazed, he takes none.
  void DamageMe(Vector3 from, int damage, float) override {
    if (isSafe() || Position.Y > 8) return;
    const float leap = Velocity.Y;  // a blow doesn't end it, or he would hang in the air
    Enemy::DamageMe(from, std::min(damage, 4), 0);
    Velocity.Y = leap;
  }
  // Goes through the same checks, so even this can't hurt him while he is safe.
  void UnavoidableDamage(Vector3 from, int damage, float force) override { DamageMe(from, damage, force); }
  void PlayerCollision(Axis, int) override { CollisionPlayer(); }
  void CollisionPlayer() override {
    Player& player = *Game1::player;
    // Meeting her ends the charge without a daze, so he stays safe and goes back to breathing.
    if (animation == Animations::WalkHyde) {
      player.DamageMe(Position, 1, 10, false);
      start(Animations::IdleHyde);
    }
    if (CanAttack()) player.DamageMe(Position, 1, 8, false);
  }
  // Something has stopped the brute. Sliding back he only comes to rest against the next thing.
  void HitSomething() override {
    if (animation == Animations::Dazed) Velocity.X = Velocity.Z = 0;
    if (animation != Animations::WalkHyde) return;
    // oldVel is the reverse of the charge, stored as it began, so the rebound doesn't depend on
    // what the collision has left of Velocity. A charge at 9 throws him back at 7.2.
    const Vector3 back = oldVel * 0.8f;
    start(Animations::Dazed);
    Velocity = {back.X, 3, back.Z};
    Game1::makeParticleExplosion(Position - Vector3{0, 0, 30}, Color::White, 25, 10, 0.5f);
    Game1::playSoundCue(cue::BombBlast);
    Game1::Camera->Shake(6, 0.98f);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    laser.move(time);
    fightTimer += slowed(time);
    if (isBeaten()) {
      sags();
      return explode(time, {.leaves = Keepsake::Glasses, .clears = 31, .chest = chestPlace()});
    }
    // The limit keeps Timer below 2000, and picture uses Timer / 125 as an index into tables of
    // 16: 1999 / 125 is 15, the last entry.
    if (animation <= Animations::PermaIdle) frameIsOver(slowed(time), 1999);  // two breaths
    if (animation == Animations::PermaIdle || trapsRest()) return;
    play(time);
    laser.burn();
    outlast(60000, 14, 20, 15);
    blink(time.ms);
    if (Health < 1) Die();
  }

  void Draw(SpriteBatch& batch) override {
    if (isGone) return laser.draw(batch, Zdepth);
    const Picture shown = picture();
    DrawCall call{.at = standing(Position),
                  .cell = shown.cell,
                  .origin = shown.origin,
                  .scale = Scale,
                  .effects = Se,
                  .depth = Zdepth + Position.Z};
    if (!isSafe()) call.cell.Y += DamageHeight;
    batch.Draw(Sprite, call);
    // The flash at his hand is a picture of its own beside him: frame 10 takes the cell at 480,
    // frame 12 the one at 512.
    if (animation == Animations::ShootSide && Frame >= 10 && Frame <= 12) {
      call.at.X += side() * 120;
      call.cell = {320 + 16 * Frame, 272 + DamageHeight, 16, 32};
      call.origin = {8, 20};
      call.depth += 1;
      batch.Draw(Sprite, call);
    }
    // The shadow grows and pales with his height. At 300 its scale is 6 and its alpha 0.18, and
    // from 750 on it is gone.
    const bool flies = Position.Y >= 2;
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {432, 0, 48, 32},
                        .colour = Color::White * (flies ? std::max(0.3f - Position.Y / 2500, 0.f) : 0.3f),
                        .origin = {24, 26},
                        .scale = flies ? 4 + Position.Y / 150 : 4,
                        .depth = Zdepth + 5});
    laser.draw(batch, Zdepth);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    drawGlow(batch, {150, 220, 255});
    laser.drawLight(batch);
  }

 private:
  enum class Animations {
    FaceBack,   // until he hears her
    PermaIdle,  // until the scene starts the fight
    Idle,
    Jump,
    ThrowBottle,
    DrinkPotion,
    ShootSide,
    RaiseArms,
    Beaten,
    TransformHyde,
    IdleHyde,
    WalkHyde,
    GroundPound,
    Dazed,
    TransformJekyl
  };
  struct Picture {
    Rectangle cell;
    Vector2 origin;
  };

  static float middleX() { return float(Game1::CurrentLevel->Width * 32); }
  float side() const { return Se == SpriteEffects::None ? 1 : -1; }
  // The brute, unless he is dazed.
  bool isSafe() const { return animation >= Animations::TransformHyde && animation != Animations::Dazed; }

  void start(Animations what) {
    animation = what;
    // The change back plays the frames of TransformHyde in reverse, from 7 down.
    Frame = what == Animations::TransformJekyl ? 7 : 0;
    Timer = SecondTimer = 0;
    facePlayer();
    // comeDown leaves a speed of up to -12 or so behind on the ground, and flies adds Velocity.Y
    // from the first update, so a jump has to begin at zero.
    if (what == Animations::Jump) Velocity.Y = 0;
    if (what != Animations::WalkHyde) return;
    Velocity.Y = 4;
    // A wall met before the charge has begun then gives no rebound to the side.
    oldVel = {};
  }

  void play(GameTime time) {
    // True when a frame has just ended, with Frame already counted up. The methods called after it
    // see the new frame, so frame 0 itself triggers nothing in them.
    const auto next = [&](int limit) { return frameIsOver(time.ms, limit) && ++Frame; };
    switch (animation) {
      case Animations::Idle:
        if (frameIsOver(slowed(time), 1000)) chooseMove();
        return;
      case Animations::Jump:
        if (next(80)) jumps();
        // Runs with each update and not just with each frame. jumps may have started another
        // animation by then, which is why flies asks again.
        return flies();
      case Animations::ThrowBottle:
        if (next(80)) throwsBottles();
        return;
      case Animations::DrinkPotion:
        if (next(80)) drinks();
        return;
      case Animations::ShootSide:
        if (next(70)) shoots();
        return;
      case Animations::RaiseArms:
        if (next(80)) raisesArms();
        return;
      case Animations::TransformHyde:
        if (!next(100)) return;
        if (Frame == 1) flash(Color::Green);
        if (Frame == 8) start(Animations::GroundPound);
        return;
      case Animations::TransformJekyl:
        if (!frameIsOver(time.ms, 80)) return;
        if (Frame-- == 7) flash(Color::White);
        // start sets Frame again at once, so picture doesn't see the -1.
        if (Frame < 0) start(Animations::Idle);
        return;
      case Animations::IdleHyde:
        VelocityToZero(0.3f);
        comeDown(0.5f);  // from the hop in which he met her
        if (frameIsOver(time.ms, 160)) breathes();
        return;
      case Animations::WalkHyde:
        if (next(40)) stamps();
        return slide(0.5f, 0.4f);
      case Animations::GroundPound:
        if (next(70)) pounds();
        return;
      case Animations::Dazed:
        if (next(80) && Frame == 6) {
          Frame = 0;
          // Five rounds of six frames, about 2.4 seconds, are the time in which the brute can be
          // hurt.
          if (++SecondTimer > 4) {
            start(Animations::IdleHyde);
            // Set after start, which clears it, so his first breath follows without a wait.
            Timer = 500;
            return;
          }
        }
        VelocityToZero(0.2f);
        return slide(0.4f, 0.5f);
      default:
        return;
    }
  }

  // Velocity.Y isn't cleared on the ground; the clamp at 0 alone holds him there. Whoever wants
  // him to hop has to set a new speed, as start and HitSomething do.
  void comeDown(float fall) {
    if (Velocity.Y > -12) Velocity.Y -= fall;
    Position.Y = std::max(Position.Y + Velocity.Y, 0.f);
  }
  // On the ground, and down to it.
  void slide(float fall, float brake) {
    comeDown(fall);
    PositionPlusVelocities(brake);
  }

  // --- The doctor

  void chooseMove() {
    // The drink stands fifth. The index is kept while he is the brute, so the doctor comes back
    // with the jump after it.
    static constexpr Animations Order[] = {Animations::Jump,      Animations::ThrowBottle, Animations::Jump,
                                           Animations::ShootSide, Animations::DrinkPotion, Animations::Jump,
                                           Animations::RaiseArms};
    const Animations next = Order[attack];
    attack = (attack + 1) % int(std::size(Order));
    start(next);
    falling = false;
  }

  void flash(Color colour) {
    // Kept in a member because flashes runs later from the tweener.
    flashColour = colour;
    tweener.after(0.3f).repeat(2).begins(this, &BossScientist::flashes);
  }
  void flashes() {
    const Vector3 heart = Position - Vector3{0, 0, 30};
    Game1::playSoundCue(cue::DarkHeartbeat);
    Game1::makeRadialLight(heart, flashColour, 20, 0.5f, 0, 0.1f);
    Game1::makeParticleExplosion(heart, flashColour, 25, 10, 0.5f);
  }

  void jumps() {
    if (Frame == 3) {
      Velocity.Y = 14;
      Game1::playSoundCue(cue::HeavyJump);
    }
    // Frames 7 and 8 repeat as long as he is in the air. On landing flies sets 9, and the jump
    // ends two frames later.
    if (Position.Y > 0 && Frame >= 9) Frame = 7;
    if (Frame == 11) start(Animations::Idle);
  }
  // Out of sight, and down again in the corner that is farthest from her.
  void flies() {
    if (animation != Animations::Jump) return;
    // Remembers his place until he comes down, because the new one depends on it.
    if (!falling) oldz = Position.Z;
    Position.Y += Velocity.Y;
    // There is no gravity here. At 14 for each update he needs 58 updates to pass 800, and as many
    // to fall below the floor again.
    if (!falling && Position.Y > 800) {
      const Player& player = *Game1::player;
      const float half = float(Game1::CurrentLevel->Height * 32);
      falling = true;
      Frame = 7;
      Velocity.Y = -14;
      // He lands on the other side of the middle from her. Z is 385 only if both she and the spot
      // he left are in the lower half of the room, and 608 otherwise.
      Position = {player.Position.X < middleX() ? 1024.f : 384.f, 800,
                  player.Position.Z >= half && oldz >= half ? 385.f : 608.f};
      Game1::playSoundCue(cue::HeavyFall);
    } else if (falling && Position.Y < 0) {
      falling = false;
      Position.Y = Velocity.Y = 0;
      Frame = 9;
      quake(cue::HeavyImpact);
    }
  }
  void quake(std::string_view cue) const {
    Game1::playSoundCue(cue);
    spawn<T_Shockwave>(Vector3{Position.X, 0, Position.Z}, 32.f, 20.f, 8, 0.f, 0);
    Game1::Camera->Shake(6, 0.96f);
  }

  void throwsBottles() {
    if (Frame <= 7) facePlayer();
    if (Frame == 1) {
      // Chosen anew for each bottle and before frame 2, from which on picture shows the two kinds
      // differently.
      bottleType = Game1::Next(2);
      Game1::playSoundCue("hop_9");
    }
    if (Frame == 7) {
      shots::B_Beaker(Position + Vector3{0, 64, 8}, bottleType, 88 * side());
      Game1::playSoundCue("throw");
    }
    // Adds a tenth of a second to this frame.
    if (Frame == 10) Timer = -100;
    if (Frame < 11) return;
    // SecondTimer goes 0, 1, 2, which makes three bottles.
    if (SecondTimer > 1) return start(Animations::Idle);
    ++SecondTimer;
    Frame = 0;
  }

  void shoots() {
    // He turns with her up to the shot, so that side gives the muzzle and the aim the same
    // direction.
    if (Frame <= 10) facePlayer();
    if (Frame == 10) {
      const Vector3 from = Position + Vector3{90 * side(), 0, 0};
      const Vector2 way = (Game1::player->PositionV2() - lying(from)).Normalized() * 8;
      Game1::playSoundCue(cue::DarkHeartbeat);
      shots::B_ScientistOrb(from, {way.X, 0, way.Y});
    }
    // Four returns to frame 3 make five shots. After the last one the frames run on to 19.
    if (Frame == 14 && SecondTimer <= 3) {
      ++SecondTimer;
      Frame = 3;
    }
    if (Frame > 18) start(Animations::Idle);
  }

  void drinks() {
    if (Frame == 1 || Frame == 5) Game1::playSoundCue("hop_9");
    if (Frame == 5) Game1::SControl->playSounds({"hop_2", "hop_2", "hop_2"}, {0, 200, 200}, false);
    if (Frame == 11) start(Animations::TransformHyde);
  }

  void raisesArms() {
    if (Frame == 1) Game1::playSoundCue(cue::SparksClimb);
    // The coils light up in the first round and the sweep starts in the fourth, about 1.3 seconds
    // into the move.
    if (Frame == 4 && SecondTimer == 0) steps::CS_BossScientist::lightUpCoils();
    if (Frame == 4 && SecondTimer == 3) laser.sweep(middleX());
    // Nine returns to frame 1 keep his arms up for a good 3 seconds. The sweep takes longer than
    // that and goes on during his next moves.
    if (Frame == 5 && SecondTimer <= 8) {
      ++SecondTimer;
      Frame = 1;
    }
    if (Frame == 6) start(Animations::Idle);
  }

  // --- The brute

  void breathes() {
    static constexpr int Breath[] = {1, 2, 1, 0, 1, 2, 1};
    // Read before SecondTimer is counted up, so it stays within the seven entries; the last breath
    // then starts the next move.
    Frame = Breath[SecondTimer];
    if (++SecondTimer < int(std::size(Breath))) return;
    static constexpr Animations Order[] = {Animations::WalkHyde, Animations::WalkHyde, Animations::WalkHyde,
                                           Animations::GroundPound, Animations::TransformJekyl};
    start(Order[bruteAttack]);
    // Wraps after the change back, so the next time he is the brute he begins with the three
    // charges again.
    bruteAttack = (bruteAttack + 1) % int(std::size(Order));
  }

  void stamps() {
    if (Frame == 1 || Frame == 5) Game1::playSoundCue(cue::HeavyImpact);
    if (Frame == 8) {
      Frame = 0;
      Game1::Camera->Shake(6, 0.96f);
      // Stamps on the spot for three rounds, about a second, and then charges. The count goes past
      // 3 afterwards, so he doesn't aim again; a hit or the touch of her ends the run.
      if (++SecondTimer == 3) {
        Velocity = GetVelocityToPlayer(9);
        oldVel = Velocity * -1;
      }
    }
    for (int i = 0; i < 2; ++i) {
      const float behind = -side();
      const Vector3 offset{behind * float(Game1::Next(16, 32)), 0, Game1::Next(-4, 16)};
      const Vector3 drift{behind * Game1::RandomFloat(80, 120, 100), 0, Game1::RandomFloat(-100, 100, 100)};
      spawn<P_Dust>(Vector3{Position.X, 0, Position.Z} + offset, drift, Vector3{2, 0, 2});
    }
  }

  void pounds() {
    if (Frame == 1) Game1::playSoundCue(cue::DeepBreath);
    if (Frame == 7) Game1::playSoundCue(cue::StoneKnocks);
    if (Frame == 11 || Frame == 14) quake(cue::CrateBursts);
    if (Frame == 11) {
      const int column = Game1::Next(5, 17), row = Game1::Next(5, 10);
      Game1::CurrentLevel->placeEnemy("DarkZombie", Level::middleOf(row, column) + Vector3{0, 700, 0});
    }
    if (Frame < 16) return;
    // Four rounds, each with two quakes and one zombie dropped from 700 above a random tile. Going
    // back to 10 makes the next quake follow one frame later.
    if (SecondTimer > 2) return start(Animations::IdleHyde);
    ++SecondTimer;
    Frame = 10;
  }

  // --- The end

  // The brute shrinks first.
  void sags() {
    // The frames run from 7 to 0 while ExplodingTimer goes from 0 to 31. TransformJekyl lies in
    // the tested range and so keeps the shrinking going; Beaten lies before it, so he can't fall
    // back into it.
    const bool shrinks = animation >= Animations::TransformHyde && ExplodingTimer < 32;
    animation = shrinks ? Animations::TransformJekyl : Animations::Beaten;
    Frame = shrinks ? 7 - ExplodingTimer / 4 : lastPose(5, 12);
  }
  void falls() override {
    laser.goOut();
    dismissOthers();
  }
  static Vector3 chestPlace() { return {middleX(), 700, 448}; }  // from the ceiling
  void leavesReward() override {
    laser.puff();
    for (const Ref<Particle>& each : Game1::Particles)  // what slime lies about dries up
      if (auto* slime = dynamic_cast<TerraOzzPuddle*>(each.get()))
        slime->Alpha = std::min(slime->Alpha, 0.3f);
    dropChest(chestPlace(), 23, false);
    Game1::player->GiveItem(ItemList::HeartQ_4, true);
    Game1::Globals->Def_BossScientist = true;
    steps::CS_BossScientist::freeExit();
  }

  Picture picture() const {
    constexpr Vector2 Man{24, 26}, Brute{24, 31};
    // An eighth of a second each. Between his moves there is time for one breath.
    static constexpr int Breath[] = {0, 0, 1, 2, 3, 3, 4, 0, 0, 5, 1, 2, 3, 3, 4, 0},
                         Shaking[] = {10, 7, 8, 7, 8, 7, 8, 10, 10, 10, 10, 7, 8, 7, 10, 10};
    // The cells of a row are 48 wide, so a frame number turns directly into a column.
    const auto cell = [&](int frame, int y, int height) { return Rectangle{48 * frame, y, 48, height}; };
    switch (animation) {
      case Animations::FaceBack:
        return {cell(Shaking[Timer / 125], 0, 32), {24, 27}};
      case Animations::ThrowBottle:
        if (bottleType == 1 && Frame >= 2 && Frame <= 6) return {{384, 272 + 32 * (Frame - 2), 48, 32}, Man};
        return {cell(Frame, 32, 32), Man};
      case Animations::DrinkPotion:
        return {cell(Frame, 64, 32), Man};
      case Animations::ShootSide:
        // The move is spread over two rows, so frame 10 is the first cell of the second one.
        return {Frame < 10 ? cell(Frame, 96, 32) : cell(Frame - 10, 128, 32), Man};
      case Animations::RaiseArms:
        return {cell(Frame, 160, 32), Man};
      case Animations::Beaten:
        return {cell(6 + Frame, 160, 32), Man};
      case Animations::TransformHyde:
      case Animations::TransformJekyl:
        return {cell(Frame, 192, 38), Brute};
      case Animations::IdleHyde:
        // His breath uses the cells after the eight of the change, in the same row.
        return {cell(Frame + 8, 192, 38), Brute};
      case Animations::Jump:
        return {cell(Frame, 230, 38), Brute};
      case Animations::WalkHyde:
        return {cell(Frame, 268, 38), Brute};
      case Animations::Dazed:
        return {cell(Frame, 306, 38), Brute};
      case Animations::GroundPound:
        return {Frame < 8 ? cell(Frame, 382, 40) : cell(Frame - 8, 422, 40), Brute};
      default:
        return {cell(Breath[Timer / 125], 0, 32), Man};
    }
  }

  Animations animation = Animations::FaceBack;
  int attack = 0, bruteAttack = 0;  // the next ones
  int bottleType = 0;
  bool falling = false;  // from his jump
  float oldz = 0;        // where he took off
  Vector3 oldVel;        // from the wall that he runs into
  Color flashColour = Color::White;
  OrbLaser laser;
};

ENEMY_KIND(BossScientist);

}  // namespace

ENEMY_STEP(BossScientist, Turn);
