/*
 * The fight runs as two nested state machines: an animation that play() acts on, and within a
 * swoop a stage set by enter(). Swoops and feather rings take turns, with a short rest of
 * wingbeats between them. The height is kept in posY, apart from Position, and is moved by tweens
 * in lasting; it decides whether the bird hurts her, whether a sword hurts the bird, and how the
 * shadow looks. SecondTimer counts for whichever state is running, so a change of state has to set
 * it anew. Once beaten, Update() leaves all this and plays the fall.
 */
#include <utility>

#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "enemies/bosses/Boss.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// The old buzzard on the roof of the temple. It sweeps the roof three times, breaks it with blocks, calls its
// chicks, and lands at last, out of breath: then a sword reaches it, while it throws rings of feathers.
class BossVulture final : public Boss {
 public:
  explicit BossVulture(Vector3 at) : Boss("BossVulture", at) {
    Health = 60;
    Size = {48, 0, 32};
    Zdepth += 16;
    DamageOffset = 144;
    CollWithEnemies = false;
    Se = SpriteEffects::FlipHorizontally;
    // The bob starts only when the flight down from 600 has ended, since startBob() takes the
    // height it finds as its lowest point.
    flyTo(32).then(this, &BossVulture::startBob);
  }

  void StartFight() override {
    animation = Animations::IdleFlap;
    // rests() attacks when its count gets to 5, so starting from 4 makes the first swoop begin
    // with the next wing picture instead of the fifth.
    SecondTimer = 4;
    fightTimer = 0;
  }

  // The limit lies just above the top of its bob while it calls the chicks (48 + 16 = 64), so
  // touching it hurts there too, as it does in the passes and at rest.
  bool CanAttack() override { return posY < 65; }
  // In the air it loses no more than a feather.
  void WeaponCollision(Vector3 from, int damage, float force) override {
    // Below 30 the blow goes on to Boss. That covers the time on the roof at height 0 and the
    // lower part of the bob in a pass, which runs from 16 to 32.
    if (posY < 30) return Boss::WeaponCollision(from, damage, force);
    const int swing = Game1::player->SwordSwipeNumber;
    // The sword can touch it in several updates of one swing; remembering the number of the swing
    // makes that a single feather and sound.
    if (std::exchange(LastHitNumber, swing) == swing) return;
    Game1::playSoundCue(cue::SmallWingBeat);
    spawn<Giblet>((Position + from) * 0.5f + Vector3{0, 32, 0}, Vector3{0, 3, 3}, 60, true, true, 2.f);
  }
  // No blow through here takes more than 4, so 60 Health lasts for at least 15 of them.
  void DamageMe(Vector3 from, int damage, float) override { Boss::DamageMe(from, std::min(damage, 4), 0); }
  void PlayerCollision(Axis, int) override {
    if (CanAttack()) Game1::player->DamageMe(Position, 1, 8, false);
  }
  void Die() override {
    if (isBeaten()) return;
    for (const Ref<Projectile>& shot : Game1::Projectiles) shot->Die();
    Frame = 0;
    Boss::Die();
  }

  void Update(GameTime time) override {
    const float seconds = time.seconds * Game1::TimeDelta;
    // Both run before the test for defeat, because falls() puts his slide over the roof into
    // lasting, and it has to go on while he goes down.
    tweener.Update(seconds);
    lasting.Update(seconds);
    fightTimer += slowed(time);
    if (isBeaten()) {
      goDown();
      return explode(time, {.leaves = Keepsake::Napkin, .across = 70, .before = 32, .wings = 192});
    }
    // When this ends the update, the attacks stand still although the tweens above have already
    // moved on.
    if (animation != Animations::PermaIdle && trapsRest()) return;
    if (DamageTimer < 300) play(slowed(time));  // a hit takes its breath away for a moment
    if (animation == Animations::PermaIdle) return;
    outlast(45000, 11, 12);
    blink(time.ms);
    if (Health < 1) Die();
  }

  void Draw(SpriteBatch& batch) override {
    // In a pass it is sorted by where its shadow lies, ToShadow further down, and not by its own
    // line.
    const float depth = Zdepth + Position.Z + (sweeps() ? ToShadow : 0);
    const auto draw = [&](Rectangle cell, Vector2 origin) {
      cell.Y += DamageHeight;
      batch.Draw(Sprite, {.at = {Position.X, Position.Z - posY},
                          .cell = cell,
                          .origin = origin,
                          .scale = Scale,
                          .effects = Se,
                          .depth = depth});
    };
    if (isBeaten()) {
      draw({800 + 112 * Frame, 64, 112, 78}, {60, 34});
    } else if (sweeps()) {
      draw({608 + 96 * Frame, 0, 96, 48}, {48, 24});
    } else if (animation == Animations::FastFlap) {
      draw({112 * Frame, 0, 112, 64}, {60, 34});
    } else {
      // Body and head are separate pictures laid over the same point, so cawing only swaps the
      // head.
      draw({112 * Frame, 64, 112, 78}, {60, 34});
      draw({608 + 34 * Frame, cawing ? 64 : 102, 34, 38}, {10, 31});
    }
    // The higher it flies, the fainter and larger the shadow. At 60 its strength is 0.3 - 0.03 =
    // 0.27 and its scale grows by 0.2; from 600 on max() holds the strength at 0, which would
    // otherwise turn negative.
    Game1::CurrentLevel->drawShadow(batch, Sprite,
                                    {.at = lying(Position) + Vector2{0, ToShadow},
                                     .cell = {560, 0, 48, 32},
                                     .colour = Color::White * std::max(0.3f - posY / 2000, 0.f),
                                     .origin = {24, 16},
                                     .scale = Scale + posY / 300,
                                     .depth = Zdepth + 3});
  }

 private:
  enum class Animations { PermaIdle, IdleFlap, FastFlap, Swoop };
  enum Stages { Climbs, Passes, DropsBlocks, Returns, CallsChicks, Leaves };  // of a swoop
  static constexpr float Sky = 800, ToShadow = 40;

  bool sweeps() const { return animation == Animations::Swoop && stage == Passes; }
  static int right() { return Game1::CurrentLevel->Width * 64 + 32; }
  static bool byChance() { return Game1::Next(10) > 4; }
  void faceRight(bool yes) { Se = yes ? SpriteEffects::None : SpriteEffects::FlipHorizontally; }

  // --- Its height
  Tween& flyTo(float height) {
    // A flight still under way, or the endless bob, would go on writing posY against the new one.
    lasting.cancel();
    return lasting.tween(this, 2).to(posY, height).ease(Ease::SineInOut);
  }
  // Swings between the present posY and 16 above it until lasting is cancelled. It cancels nothing
  // itself, so an earlier flight must be over or stopped by stayAt() before this is called.
  void startBob() { lasting.tween(this, 0.5f).to(posY, posY + 16).ease(Ease::SineInOut).forever().reflect(); }
  void stayAt(float height) {
    lasting.cancel();
    posY = height;
  }

  void play(int ms) {
    switch (animation) {
      case Animations::PermaIdle:
        return flap(ms, 120);
      case Animations::IdleFlap:
        return rests(ms);
      case Animations::FastFlap:
        return throwsFeathers(ms);
      case Animations::Swoop:
        return swoops(ms);
    }
  }
  void flap(int ms, int limit) {
    if (!frameIsOver(ms, limit)) return;
    if (++Frame < 4) return;
    Frame = 0;
    Game1::playSoundCue(cue::VultureWingBeat);
  }

  void rests(int ms) {
    // The feathers leave fps at 60. It goes back up by one an update, so the wings slow down
    // gradually.
    if (fps < 120) ++fps;
    if (!frameIsOver(ms, fps)) return;
    Frame = (Frame + 1) % 4;
    if (++SecondTimer < 5) return;
    SecondTimer = 0;
    // The old value picks the attack while the flag flips, so the two alternate.
    if (std::exchange(swoopsNext, !swoopsNext)) {
      animation = Animations::Swoop;
      enter(Climbs);
      flyTo(Sky);
    } else {
      animation = Animations::FastFlap;
      fps = 120;
    }
  }

  // --- Three rings of feathers, ever faster
  void throwsFeathers(int ms) {
    if (fps > 60) --fps;
    if (!frameIsOver(ms, fps)) return;
    Frame = (Frame + 1) % 5;
    // Counts wing pictures, not time: the rings leave at 14, 39 and 64, 25 pictures apart, so
    // their pace follows fps. After the last ring it goes on beating until 90 without throwing
    // more.
    const int beat = SecondTimer++;
    if (beat == 14 || beat == 39 || beat == 64) {
      shots::Vulture_FeatherCircle({Position.X, 16, Position.Z + 8}, GetVelocityToPlayer(10));
      Game1::playSoundCue(cue::LakeRises);
    }
    if (beat < 90) return;
    animation = Animations::IdleFlap;
    Frame = 0;
    SecondTimer = 0;
  }

  // --- Over the roof
  void enter(Stages next) {
    stage = next;
    SecondTimer = 0;
  }
  void swoops(int ms) {
    // A pass has two pictures, 0 and 1, and the other stages have four. beginPasses() clears
    // Frame, so no 2 or 3 is carried over into the cells of a pass.
    if (stage != Passes)
      flap(ms, fps);
    else if (frameIsOver(ms, fps))
      Frame = !Frame;
    switch (stage) {
      case Climbs:
        if (posY >= Sky) beginPasses();
        return;
      case Passes:
        return passes();
      case DropsBlocks:
        return dropsBlocks();
      case Returns:
        if (posY <= 48 && Frame == 0) perches();
        return;
      case CallsChicks:
        return callsChicks();
      case Leaves:
        if (posY >= Sky) comesToRest();
    }
  }

  void beginPasses() {
    enter(Passes);
    // This has to come before startBob(): it stops the climb and sets the lowest point of the bob.
    stayAt(16);
    startBob();
    velX = byChance() ? -1 : 1;
    Position.X = velX > 0 ? -32 : float(right());
    Frame = 0;
    Size = {26, 0, 18};
    nextPass();
  }
  // Each goes along the line on which she stands.
  void nextPass() {
    faceRight(velX > 0);
    Game1::playSoundCue(cue::VultureRises);
    tweener.after(0.25f).then(this, [] { Game1::playSoundCue(cue::BigWhoosh); });
    Game1::Camera->Shake(8, 0.95f);
    // Her line is read once for each pass, so the bird doesn't follow when she steps aside.
    Position.Z = Game1::player->Position.Z;
  }
  void passes() {
    Position.X += float(16 * velX);
    const Vector3 at{Position.X + float(Game1::Next(-10, 10)), 0, Position.Z + float(Game1::Next(8, 12))};
    const Vector3 drift{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(0, 100, 100)};
    const int size = Game1::Next(1, 3);
    spawn<P_Dust>(at, drift, Vector3{size, 0, size}, Color::White, P_Dust::Square);
    // Both edges count as inside. A pass to the left ends at -48, and the first step back leads to
    // -32, so the new pass isn't taken for a finished one.
    if (Position.X >= -32 && Position.X <= float(right())) return;
    if (++SecondTimer < 3) {
      velX = -velX;
      return nextPass();
    }
    Game1::playSoundCue(cue::VultureRises);
    enter(DropsBlocks);
    stayAt(Sky);
    Size = {48, 0, 30};
  }

  void dropsBlocks() {
    posY = Sky;  // against the last step of its bobbing
    // True at 19, 79, 139, 199 and 259: five blocks, each above the cell where she stands at that
    // moment. The remaining updates up to 340 are a pause before it returns.
    if (SecondTimer % 60 == 19 && SecondTimer < 260) {
      const Point cell = Level::cellOf(Game1::player->Position);
      Game1::CurrentLevel->place("FallingBlock", Level::middleOf(cell.Y, cell.X));
    }
    if (++SecondTimer <= 340) return;
    Game1::playSoundCue(cue::VultureDives);
    enter(Returns);
    // It changes place while still at Sky, where the shadow has no strength left; then it turns
    // towards the middle of the level and comes down.
    Position = {Game1::Next(8, 15) * 64, 0, 416};
    faceRight(Position.X <= float(Game1::CurrentLevel->Width * 32));
    flyTo(48);
  }

  void perches() {
    startBob();
    enter(CallsChicks);
    Game1::playSoundCue(cue::VultureDives);
    Size = {48, 16, 30};
    cawing = true;
    lrvelocity = byChance() ? -2.5f : 2.5f;
  }
  // Five, and those of last time count.
  static bool hasAllChicks() {
    int count = 0;
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies) count += enemy->is("BabyVulture");
    return count >= 5;
  }
  void callsChicks() {
    // Calls fall at 9, 79, 149, 219 and 289. One that comes while five chicks are there is left
    // out, not put off.
    if (SecondTimer % 70 == 9 && SecondTimer < 290 && !hasAllChicks())
      Game1::CurrentLevel->placeEnemy("BabyVulture", {Game1::Next(1, 23) * 64, 0, 192});
    ++SecondTimer;
    Position.X = std::clamp(Position.X + lrvelocity, 448.f, 1088.f);
    // clamp() gives back the limit itself, so the exact comparison holds. The next step leads away
    // from it, from 448 to 450.5, and doesn't turn again.
    if (Position.X == 448 || Position.X == 1088) lrvelocity = -lrvelocity;
    if (SecondTimer > 290 && Frame == 0) cawing = false;
    if (SecondTimer <= 500) return;
    enter(Leaves);
    flyTo(Sky);
  }

  void comesToRest() {
    animation = Animations::IdleFlap;
    SecondTimer = 0;
    const int row = Game1::Next(8, 13);
    const bool fromRight = byChance();
    Position = {fromRight ? 1152 : 384, 0, 64 * row};  // both wings over the roof
    faceRight(!fromRight);
    // No bob follows, so it stays at 0, in reach of the sword, until the next climb. The flight
    // takes 2 seconds but the rest only five pictures, so the feathers start while it is still
    // sinking.
    flyTo(0);
    Size.Z = 36;
  }

  // He reels, topples over, and drops on his back, which costs him some feathers.
  void goDown() {
    constexpr int Lies = 3;
    if (std::exchange(Frame, lastPose(4)) == Frame || Frame < Lies) return;
    Game1::playSoundCue("land");
    Game1::Camera->Shake(12, 0.95f);
    Game1::makeLandDust(Position + Vector3{0, 0, 64}, 1);
    // They start 96 and 192 to either side and fly outwards at 3 and 6, the outer ones faster.
    for (const int side : {-2, -1, 1, 2})
      spawn<Giblet>(Position + Vector3{96 * side, 16, 32}, Vector3{3 * side, 7, 0}, 60, true, true, 2.f);
  }
  float& height() override { return posY; }
  void falls() override {
    // Otherwise a flight or bob would go on writing posY, which height() hands out by reference.
    lasting.cancel();
    // Brings him over the roof: from x 200 he slides to 384, while anywhere between 384 and 1152
    // he stays where he is.
    lasting.tween(this, 0.5f).to(Position.X, std::clamp(Position.X, 384.f, 1152.f)).ease(Ease::SineOut);
    dismissOthers();
  }
  void leavesReward() override {
    dropChest({Game1::CurrentLevel->Width * 32, 700, 640}, 12, true);
    Game1::Globals->reach(Globaler::canyons_headToGolem);
  }

  Animations animation = Animations::PermaIdle;
  Stages stage = Climbs;
  bool swoopsNext = true;  // else the feathers
  int fps = 120;           // ms a frame
  int velX = 1;            // of a pass
  float posY = 600;        // how high it flies
  bool cawing = false;
  float lrvelocity = 0;  // while the chicks come
};

ENEMY_KIND(BossVulture);

}  // namespace
