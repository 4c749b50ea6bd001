/*
 * Runs a boss as a state machine: animation names the state, and Frame, Timer and SecondTimer
 * count inside it. Update() ages Timer, then play() hands the tick to the method of that state;
 * start() enters a state with the counters at zero. He drops in on his own and idles until
 * StartFight(), after which Idle and an attack take turns. Once he is beaten, Update() returns
 * before play(), so the states stand still while he explodes.
 */
#include "core/effects/Bursts.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Orb.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "enemies/bosses/Boss.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/lasers/FollowingBeam.h"
#include "state/Motion.h"

namespace {

// The Mayor of Dustwood and his staff: a beam, an earthquake, five orbs, and four leaps that come down where
// she stands. Always in that order.
class BossMayor final : public Boss {
 public:
  // The height of the given point is ignored. He begins 800 up and already in the frame of a fall,
  // so his arrival runs through comesDown() like the landing of a leap.
  explicit BossMayor(Vector3 at) : Boss("BossMayor", {at.X, 800, at.Z}) {
    Health = 50;
    Size = {18, 18, 16};
    DamageOffset = 224;
    Velocity.Y = -16;
    Frame = Falls;
  }

  // PermaIdle has no way out of its own, so the fight waits for this call. fightTimer has been
  // counting since he was created and starts afresh here.
  void StartFight() override {
    start(Animations::Idle);
    fightTimer = 0;
  }

  bool CanAttack() override { return Position.Y <= 4; }
  // Whatever the weapon, Boss is handed at most 3 damage and no force: a blow of 10 arrives as 3.
  void DamageMe(Vector3 from, int damage, float) override { Boss::DamageMe(from, std::min(damage, 3), 0); }
  // A bomb reaches him in the air, too.
  void UnavoidableDamage(Vector3 from, int damage, float force) override { DamageMe(from, damage, force); }
  void PlayerCollision(Axis, int) override { CollisionPlayer(); }
  void CollisionPlayer() override {
    if (Position.Y < 4) hitPlayer();
  }
  void Die() override { beginEnd(); }  // the music goes on until he is gone

  void Update(GameTime time) override {
    const float seconds = time.seconds * Game1::TimeDelta;
    // These two run on even when he is beaten, which is why falls() has to stop both the repeating
    // flashes and the beam.
    tweener.Update(seconds);
    laser.pulse(seconds);
    fightTimer += slowed(time);
    // It is gone before the bard comes out of his cage.
    if (isBeaten()) return explode(time, {.leaves = Keepsake::TopHat, .lasts = 2.5f});
    Timer += slowed(time);
    play(slowed(time));
    outlast(30000, 9, 11);
    blink(time.ms);
    if (Health < 1) Die();
  }

  void Draw(SpriteBatch& batch) override {
    static constexpr struct {
      Point cell, frame;
      Vector2 origin;
    } Stands{{0, 0}, {44, 48}, {22, 36}}, Leaps{{264, 0}, {44, 48}, {22, 36}},
        Raises{{0, 48}, {44, 48}, {22, 36}}, Slams{{0, 96}, {44, 64}, {22, 44}},
        Swipes{{0, 160}, {64, 64}, {32, 38}}, GoesDown{{440, 96}, {44, 64}, {22, 44}};
    const auto& look = isBeaten()                            ? GoesDown
                       : isLeaping()                         ? Leaps
                       : animation == Animations::StaffRaise ? Raises
                       : animation == Animations::StaffSlam  ? Slams
                       : animation == Animations::StaffSwipe ? Swipes
                                                             : Stands;
    const int picture = isBeaten() ? lastPose(4) : Frame;
    const float depth = Zdepth + Position.Z;
    DrawCall body{.at = standing(Position),
                  .cell = {look.cell.X + picture * look.frame.X, look.cell.Y + DamageHeight, look.frame.X,
                           look.frame.Y},
                  .origin = look.origin,
                  .scale = Scale,
                  .effects = Se,
                  .depth = depth};
    batch.Draw(Sprite, body);
    // The hand with the staff comes before his face.
    if (animation == Animations::StaffRaise && (Frame == 4 || Frame == 5)) {
      // The two arm pictures lie in the sheet in reverse order, on the same row as the body, so X
      // alone has to change.
      body.cell.X = Frame == 4 ? 484 : 440;
      body.depth += 100;
      batch.Draw(Sprite, body);
    }
    // The shadow stays on the ground, and grows and fades with his height. At 750 the scale is 4 +
    // 5 = 9 and the alpha 0.3 - 0.3 = 0; higher up, as at 900 where a fall begins, max() keeps the
    // alpha from going below zero.
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {396, 48, 44, 48},
                        .colour = Color::White * std::max(0.3f - Position.Y / 2500, 0.f),
                        .origin = {22, 36},
                        .scale = 4 + Position.Y / 150,
                        .effects = Se,
                        .depth = Zdepth + 4});
    laser.Draw(batch, depth + 1);
  }
  void Draw_Lights(SpriteBatch& batch) override { laser.Draw_Lights(batch); }

 private:
  enum class Animations { FirstJump, PermaIdle, Idle, StaffRaise, StaffSlam, StaffSwipe, JumpUp, JumpDown };
  enum { Falls = 4, Landed = 6 };  // frames of a leap
  static constexpr int Reach = 120;

  bool isLeaping() const {
    return animation == Animations::FirstJump || animation == Animations::JumpUp ||
           animation == Animations::JumpDown;
  }
  // Inwards if he stands on her: no wall of the arena holds her under him.
  void hitPlayer() const {
    // The blow is given a source 24 units beyond him, seen from StartPosition. If he stands 100 to
    // the right of it, the blow comes from 124.
    const Vector2 outwards = lying(StartPosition).DirectionTo(lying(Position)) * 24;
    Game1::player->DamageMe(Position + Vector3{outwards.X, 0, outwards.Y}, 1, 8, false);
  }
  void hitPlayerNear() const {
    if (GetDistanceToPlayer() < Reach) hitPlayer();
  }
  // Whoever needs another first frame, or a head start on Timer, must set it after this call, as
  // goesUp() and standsUp() do.
  void start(Animations next) {
    animation = next;
    Frame = Timer = SecondTimer = 0;
    Se = SpriteEffects::None;
  }
  // Time beyond the limit is dropped, so a long tick still moves on by one frame at most. Setting
  // Timer below zero holds a frame for longer, as swipes() does.
  bool frameIsOver(int limit) {
    if (Timer <= limit) return false;
    Timer = 0;
    return true;
  }

  void play(int ms) {
    switch (animation) {
      case Animations::FirstJump:
      case Animations::JumpDown:
        return comesDown();
      case Animations::PermaIdle:
        if (frameIsOver(180)) Frame = (Frame + 1) % 6;
        return;
      case Animations::Idle:
        if (frameIsOver(180) && ++Frame == 6) attack();
        return;
      case Animations::StaffRaise:
        return shines(ms);
      case Animations::StaffSlam:
        return slams();
      case Animations::StaffSwipe:
        return swipes();
      case Animations::JumpUp:
        return goesUp();
    }
  }

  void attack() {
    constexpr Animations Attacks[] = {Animations::StaffRaise, Animations::StaffSlam, Animations::StaffSwipe,
                                      Animations::JumpUp};
    // The state is entered before option moves on, so option already names the following attack
    // while this one runs.
    start(Attacks[option]);
    option = (option + 1) % 4;
    if (animation == Animations::StaffRaise) {
      Game1::playSoundCue("charge_up_6");
      laser.goOut();
      // An age of 0 means no beam, and shines() leaves early on it; 1 sets it going.
      laser.age = 1;
      // It repeats without end, so shines() must finish it when the attack is over, and falls() if
      // he is beaten before that.
      tweener.after(0.2f, 1).forever().begins(this, [this] { flash({Position.X, 96, Position.Z}); });
    } else if (animation == Animations::JumpUp) {
      JumpAmount = 0;
      leaps();
    } else if (animation == Animations::StaffSlam) {
      Game1::playSoundCue(cue::HeavyJump);
    }
  }
  static void flash(Vector3 staff) {
    Game1::makeParticleExplosion_PerfectCircle(staff, Color::White, 10, Game1::Next(4, 8), 0.25f, 4);
    Game1::makeLightOrb({staff.X, 0, staff.Z - staff.Y}, Game1::Next(8, 12), 0.2f, 0, 0);
    Game1::playSoundCue(cue::Shock);
  }

  // --- The beam follows her
  void shines(int ms) {
    // While the beam has an age, frame 8 turns back into 3, so the frames go round from 3 to 7.
    // When the age is 0 again, frame 8 is shown once and frame 9 ends the attack.
    if (frameIsOver(70) && ++Frame > 7) {
      if (laser.age > 0) {
        Frame = 3;
      } else if (Frame > 8) {
        tweener.finish();
        return start(Animations::Idle);
      }
    }
    looksAtHer();
    if (laser.age == 0) return;
    laser.age += ms;
    if (laser.age > 4000) {
      laser.drawIn();
      return;
    }
    if (laser.followPlayer(lying(Position) - Vector2{0, 96}, ms))
      Game1::makeLightOrb({Position.X, 72, Position.Z}, 4, 0.5f, 0, 1);
    if (!laser.touchesPlayer()) return;
    hitPlayer();
    // A hit cuts the beam short: touched at an age of 1200 it jumps to 3500, which leaves 500 ms
    // before drawIn(). max() keeps an older beam from being set back.
    laser.age = std::max(laser.age, 3500);
  }

  // Only while he is seen from the side.
  void looksAtHer() {
    // Within 24 units to either side Se keeps its value, so he does not flip to and fro while she
    // stands right before him.
    const float aside = Game1::player->Position.X - Position.X;
    if (Frame < 3 || Frame > 7)
      Se = SpriteEffects::None;
    else if (std::abs(aside) > 24)
      Se = aside > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  // --- The ground shakes, and the rocks above it come loose
  void slams() {
    if (!frameIsOver(80)) return;
    if (++Frame == 5) {
      Game1::playSoundCue(cue::Slam);
      wave();
      Game1::Camera->Shake(15, 0.99f);
    }
    // Frame 9 is turned back into 8 until SecondTimer is 24, which at 80 ms a step keeps the
    // ground shaking for about two seconds.
    if (Frame == 9 && SecondTimer < 24) {
      Frame = 8;
      ++SecondTimer;
      // Waves follow at 5, 10, 15 and 20. These hurt her when she is near; the first one, at frame
      // 5, comes without that check. Rocks come loose at 3, 6, 9, 12, 15 and 18.
      if (SecondTimer % 5 == 0) {
        wave();
        hitPlayerNear();
      }
      if (SecondTimer < 20 && SecondTimer % 3 == 0) loosenRock();
    }
    if (Frame == 10) start(Animations::Idle);
  }
  void wave() const { spawn<T_Shockwave>(Position + Vector3{0, 0, 24}, 24.f, 16.f, 8, 0.f, 0); }
  void loosenRock() const {
    Game1::Camera->Shake(6, 0.97f);
    const Vector2 view = Game1::Camera->finalPosition;
    // The first rock comes down in her column, so standing still does not help; the others are
    // spread over the view.
    const bool isFirst = SecondTimer == 3;
    const float x = isFirst ? Game1::player->Position.X : view.X + float(Game1::Next(-600, 600));
    Game1::CurrentLevel->place("CanyonRock", {x, 0, view.Y - 400});
  }

  // --- Five orbs
  void swipes() {
    if (!frameIsOver(70)) return;
    if (++Frame == 5) {
      const Vector3 staff = Position + Vector3{40, 32, 76};
      flash(staff);
      shoot<Orb>(staff, GetVelocityToPlayer(8, 40, 76), Orb::Orange, true);
    } else if (Frame == 8) {
      // Timer has to climb from -300 past 70, so this frame lasts about 370 ms and spaces out the
      // orbs.
      Timer = -300;
    } else if (Frame == 9) {
      // The first orb flies with SecondTimer at 0, and going back to frame 4 brings the next at 1,
      // 2, 3 and 4. That makes five before this test ends the attack.
      if (SecondTimer > 3) return start(Animations::Idle);
      ++SecondTimer;
      Frame = 4;
    }
  }

  // --- Up, and down on her
  void leaps() {
    start(Animations::JumpUp);
    Game1::playSoundCue(cue::HeavyJump);
    Velocity.Y = 3;
  }
  // He crouches until frame 2, then gathers speed up to 16. Her place is taken once, as he passes
  // 700, so she can still walk out from under him while he falls.
  void goesUp() {
    if (Frame < 3 && frameIsOver(80)) ++Frame;
    if (Frame < 2) return;
    if (Velocity.Y < 16) Velocity.Y += 0.5f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y <= 700) return;
    const Vector2 place = placeNearHer();
    Position = {place.X, 900, place.Y};
    Velocity.Y = -16;
    start(Animations::JumpDown);
    Frame = Falls;
    Game1::playSoundCue(cue::FallingWhistle);
  }
  // Where she is, but with both arms within the ring of pipes.
  Vector2 placeNearHer() const {
    constexpr Vector2 Free{260, 190};
    const Vector2 middle = lying(StartPosition), away = lying(Game1::player->Position) - middle;
    // Dividing by Free makes a circle of the ellipse, so one limit serves both axes. If she is 520
    // to the right of the middle, 520 / 260 = 2 is cut to 1, and he lands 260 to the right.
    return middle + (away / Free).LimitLength() * Free;
  }
  void comesDown() {
    if (Frame == Landed) {
      if (frameIsOver(1000)) standsUp();
      return;
    }
    if (Velocity.Y > -20) Velocity.Y -= 0.5f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y >= 0) return;
    Position.Y = Velocity.Y = 0;
    Frame = Landed;
    // With this head start he stays down for 950 ms instead of 1000.
    Timer = 50;
    spawn<T_Shockwave>(Position, 32.f, 20.f, 8, 0.f, 0);
    Game1::Camera->Shake(12, 0.98f);
    Game1::playSoundCue(cue::Slam);
    if (animation == Animations::JumpDown) hitPlayerNear();
  }
  void standsUp() {
    if (animation == Animations::FirstJump) return start(Animations::PermaIdle);
    // JumpAmount is raised after each landing but the last: 0, 1 and 2 lead to another leap, and
    // 3, after the fourth, to Idle.
    if (JumpAmount == 3) return start(Animations::Idle);
    ++JumpAmount;
    leaps();
    Frame = 1;  // he is crouching already
  }

  void falls() override {
    tweener.cancel();
    laser.goOut();
    start(Animations::Idle);
    eachThing("CanyonRock", [](LevelObject& rock) {
      rock.Alive = false;
      spawn<SmokePuff>(rock.Position + Vector3{0, 32, 0});
      scatter(rock.Position, 10, 305, 311, 3, 7, 5, 9);
    });
  }
  void leavesReward() override {
    Game1::SwitchBGMusic("stop", 2, 1);
    steps::CS_CanyonBard::positionCam();
  }

  Animations animation = Animations::FirstJump;
  int option = 0;      // the next attack
  int JumpAmount = 0;  // leaps after the first
  FollowingBeam laser{3, 600, Beam::Yellow};
};

ENEMY_KIND(BossMayor);

}  // namespace
