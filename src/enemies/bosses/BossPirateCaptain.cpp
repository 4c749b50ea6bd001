/*
 * Turns three attacks and the rests between them into a fixed round. Update hands each step to
 * play, which calls the method for the current animation; an attack counts its steps with Timer,
 * Frame and SecondTimer and ends in idle, and idles starts the next one by attack. These counters
 * are shared, so start clears them, and idles also clears what the throws and the horn remember.
 * Once he is beaten play no longer runs, so animation and Frame keep his last moment, which Draw
 * and the choice of keepsake both read.
 */
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/CutScene.h"
#include "core/things/Find.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Camera.h"
#include "enemies/bosses/Boss.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// One-Hook Willy throws his hat, calls his cannons with a horn, and comes spinning with his sword, always in
// that order.
class BossPirateCaptain final : public Boss {
 public:
  explicit BossPirateCaptain(Vector3 at) : Boss("BossPirateCaptain", at) {
    Health = 50;
    Size = {16, 20, 8};
    FrameSize = {32, 40};
    Center = {16, 33};
    DamageOffset = 108;
  }

  void StartFight() override {
    idle();
    // Set after idle, which clears it. One step of 300 ms then leads to the first attack, where
    // later rests take three.
    SecondTimer = 2;
    fightTimer = 0;
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // At most 4 a blow, so his 50 health last for at least 13 blows. During the spin a blow does
    // nothing.
    if (animation != Animations::SwordSpin) Enemy::DamageMe(from, std::min(damage, 4), force);
  }
  void PlayerCollision(Axis axis, int damage) override {
    // Stops him before the base class handles the touch. In a spin desVel stays, so he gathers
    // speed again.
    Velocity = {};
    Enemy::PlayerCollision(axis, damage);
  }
  void CollisionPlayer() override { Velocity = {}; }
  void Die() override {
    if (!isBeaten()) Game1::Globals->reach(Globaler::jungles_pirateDefeated);
    Boss::Die();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    fightTimer += slowed(time);
    // The hat is left behind only if it was on his head when he fell; in flight there is none to
    // leave, and Draw shows him without it.
    if (isBeaten()) return explode(time, {.leaves = hatFlies() ? Keepsake::None : Keepsake::CaptainsHat});
    Timer += slowed(time);
    play();
    DamageVelocity = {};
    PositionPlusVelocities(0.4f);
    if (animation != Animations::SwordSpin) faceVelocity();
    outlast(30000, 9, 10, 10);
    BaseUpdate(time.ms, -1);
  }

  void Draw(SpriteBatch& batch) override {
    struct Look {
      Point cell, frame;
      Vector2 origin;
    };
    static constexpr Look Stands{{0, 0}, {32, 40}, {16, 33}}, Throws{{0, 44}, {64, 39}, {32, 32}},
        Beckons{{96, 0}, {64, 39}, {32, 32}}, Blows{{288, 0}, {42, 44}, {21, 34}},
        Spins{{768, 48}, {64, 58}, {32, 35}}, GoesDown{{792, 0}, {42, 44}, {21, 34}},
        GoesDownBald{{960, 0}, {42, 44}, {21, 34}};
    const bool beckons = isHatFar();
    const Look& look = isBeaten()                           ? hatFlies() ? GoesDownBald : GoesDown
                       : beckons                            ? Beckons
                       : animation == Animations::ThrowHat  ? Throws
                       : animation == Animations::BlowHorn  ? Blows
                       : animation == Animations::SwordSpin ? Spins
                                                            : Stands;
    // The spin has no cells for being hurt because DamageMe ignores blows then, but a beaten
    // captain uses them again.
    const int hurt = animation == Animations::SwordSpin && !isBeaten() ? 0 : DamageHeight;
    // Timer runs on while he waits for the hat, so it can drive this: at 450 ms the index is 3 and
    // the frame 0.
    constexpr int ToAndFro[] = {1, 2, 1, 0};
    const int frame = isBeaten() ? lastPose(4) : beckons ? ToAndFro[Timer / 150 % 4] : Frame;
    batch.Draw(Sprite,
               {.at = standing(Position),
                .cell = {look.cell.X + frame * look.frame.X, look.cell.Y + hurt, look.frame.X, look.frame.Y},
                .origin = look.origin,
                .scale = Scale,
                .effects = Se,
                .depth = Zdepth + Position.Z});
    drawShadow(batch, {64, 0}, {16, 28}, 5);
  }

 private:
  enum class Animations { PermaIdle, Idle, ThrowHat, BlowHorn, SwordSpin };
  // Well above the 5 that the blowing counts to, so the two uses of SecondTimer can't be confused.
  static constexpr int PutAway = 99;  // of SecondTimer: he rests from blowing

  static float middleX() { return float(Game1::CurrentLevel->Width * 32); }

  void start(Animations what) {
    animation = what;
    Frame = Timer = SecondTimer = 0;
  }
  void idle() {
    start(Animations::Idle);
    Velocity = desVel = {};
  }
  bool frameIsOver(int limit) {
    if (Timer <= limit) return false;
    Timer = 0;
    return true;
  }

  void play() {
    switch (animation) {
      case Animations::PermaIdle:
        if (frameIsOver(300)) Frame = !Frame;
        return;
      case Animations::Idle:
        return idles();
      case Animations::ThrowHat:
        return throwsHat();
      case Animations::BlowHorn:
        return blowsHorn();
      case Animations::SwordSpin:
        return spins();
    }
  }

  void idles() {
    if (!frameIsOver(300)) return;
    Frame = !Frame;
    if (++SecondTimer < 3) return;
    facePlayer();
    constexpr Animations Attacks[] = {Animations::ThrowHat, Animations::BlowHorn, Animations::SwordSpin};
    // start clears only the counters, so the memory of the last throws and horn calls is cleared
    // below.
    start(Attacks[attack]);
    attack = (attack + 1) % 3;
    hatThrowCount = 0;
    putAway = blewTwice = false;
  }

  // --- His hat: three times
  void throwsHat() {
    // Returns before Timer is read, so it keeps growing and the next frame follows at once when a
    // longer flight ends.
    if (Frame == Waits && hat && hat->Alive) return;  // until it is back
    if (!frameIsOver(70)) return;
    if (Frame == 0) Game1::playSoundCue("hop_6");
    ++Frame;
    if (Frame == 4) Game1::playSoundCue("slash_10");
    // He swings through frames 3 and 4 again until SecondTimer is 2, and the slash sounds three
    // times before the first throw.
    if (Frame == 5 && SecondTimer <= 1) {
      ++SecondTimer;
      Frame = 3;
    }
    if (Frame == 5) facePlayer();
    if (Frame == 6) {
      Game1::playSoundCue("hop_6");
      hat = &shots::B_PirateHat(Position, GetVelocityToPlayer(9), this);
    }
    // Back to the wind-up after the first and second throw, with the slash sounding twice. After
    // the third the count is 3, and frame 12 ends the attack.
    if (Frame == 11 && ++hatThrowCount <= 2) {
      SecondTimer = 0;
      Frame = 4;
    }
    if (Frame == 12) idle();
  }

  bool hatFlies() const {
    return animation == Animations::ThrowHat && (Frame == Waits - 1 || Frame == Waits);
  }
  // When it comes near he has to hold out his hook.
  bool isHatFar() const {
    constexpr float Far = 200;
    return animation == Animations::ThrowHat && Frame == Waits && hat && hat->Alive &&
           (hat->Position - Position).Length() > Far;
  }

  // --- His horn: the cannons of his side answer; twice when he is hurt
  void blowsHorn() {
    // Asked before frameIsOver, which would set Timer back every 90 ms so that it could not reach
    // 1400.
    if (SecondTimer == PutAway) {
      if (Timer > 1400) idle();
      return;
    }
    if (!frameIsOver(90)) return;
    if (putAway) return lowersHorn();
    // The cases go by the frame that is ending. The cannons are called at 7, and the loop below
    // goes back to 9, so one blowing calls them once.
    switch (Frame++) {
      case 0:
        Game1::playSoundCue("hop_10");
        break;
      case 5:
        Game1::playSoundCue(cue::Stamp);
        break;
      case 6:
        Game1::Camera->Shake(12, 0.95f);
        break;
      case 7:
        callCannons();
        break;
    }
    // Holds the note: frames 9 and 10 come back five times before he goes on to 12.
    if (Frame == 11 && SecondTimer < 5) {
      ++SecondTimer;
      Frame = 9;
    }
    if (Frame < 12) return;
    SecondTimer = 0;
    // Frame counts down from here, 1, 0 and then below zero, as he lowers the horn.
    Frame = 2;
    putAway = true;
  }
  void lowersHorn() {
    if (--Frame >= 0) return;
    Frame = 0;
    SecondTimer = PutAway;
    // At 29 health or less he starts once more from frame 0. blewTwice keeps it to one repeat for
    // each attack.
    if (Health > 29 || blewTwice) return;
    blewTwice = true;
    putAway = false;
    SecondTimer = 0;
  }
  void callCannons() const {
    const bool left = Position.X < middleX();
    eachThing("WallCannon", [&](LevelObject& cannon) {
      // A cannon exactly in the middle answers neither side, and a captain standing there counts
      // as being on the right.
      if (left ? cannon.Position.X >= middleX() : cannon.Position.X <= middleX()) return;
      cannon.Frame = 1;
      // A start below zero of up to a second, different for each, so that they don't fire
      // together.
      cannon.Timer = -Game1::Next(1000);
    });
  }

  // --- His sword: nothing can hurt him, and bombs fly away
  void spins() {
    batBombs();
    const float lean = 0.05f * Game1::TimeDelta;
    // He goes 5 percent of the way to desVel with each update at normal speed, so he swings wide
    // and doesn't turn sharply.
    Velocity.X = MathHelper::Lerp(Velocity.X, desVel.X, lean);
    Velocity.Z = MathHelper::Lerp(Velocity.Z, desVel.Z, lean);
    if (GetDistanceToPlayer() < 100) Game1::player->DamageMe(Position, 2, 10, false);
    if (!frameIsOver(50)) return;
    if (Frame % 2 == 0) Game1::makeParticleExplosion(Position, Color::White, 1, 5, 0.25f);
    if (++Frame < 4) return;
    Frame = 0;
    Game1::playSoundCue("slash_6");
    // He aims anew after each third turn. idle has left desVel at zero, so he spins on the spot
    // for the first three.
    if (++SecondTimer % 3 == 0) desVel = GetVelocityToPlayer(4.5f);
    // 21 turns of four frames take a little over four seconds. idle then clears both Velocity and
    // desVel.
    if (SecondTimer < 21) return;
    idle();
    facePlayer();
  }
  void batBombs() const {
    eachThing("Bomb", [&](LevelObject& bomb) {
      const Vector2 way = lying(bomb.Position) - lying(Position);
      if (way.Length() >= 90) return;
      const Vector2 speed = way.Normalized() * 9;
      // Only a bomb that is a PickUpableGeneric has this flag to clear; the others just get the
      // new velocity.
      if (auto* thing = dynamic_cast<PickUpableGeneric*>(&bomb)) thing->Stopped = false;
      bomb.Velocity = {speed.X, 5, speed.Y};
    });
  }

  void falls() override {
    // Undoes what callCannons set, so the cannons don't go on after his fall.
    eachThing("WallCannon", [](LevelObject& cannon) { cannon.Frame = 0; });
  }
  void leavesReward() override {
    dropChest({middleX(), 700, 640}, 11, false);
    if (Game1::CutSceneController) Game1::CutSceneController->focusCam = false;
  }

  static constexpr int Waits = 7;  // the frame in which he holds out his hand for the hat

  Animations animation = Animations::PermaIdle;
  int attack = 0;  // the next one
  Vector3 desVel;  // where the spin leans
  Ref<Projectile> hat;
  int hatThrowCount = 0;
  bool putAway = false;  // he lowers the horn
  bool blewTwice = false;
};

ENEMY_KIND(BossPirateCaptain);

}  // namespace
