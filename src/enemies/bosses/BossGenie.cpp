/*
 * Runs a floating boss who travels and attacks by turns. Idle ends in leave(), which takes the
 * next attack from a fixed round and a place to suit it; travel() brings him there and starts it,
 * by way of NewShield if his shield is gone. Changes of animation go through start(), which clears
 * the counters that the attacks share and puts out the beams. RemoveShield() strips the shield,
 * and from then until a new one has grown ordinary hits count. While the staff is up,
 * raisesStaff() lights the beams and shine() ages, aims and shrinks them.
 */
#include <array>

#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "enemies/bosses/Boss.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "objects/traps/lasers/FollowingBeam.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// An ancient djinn, who floats from place to place: four beams, volleys of orbs, big orbs that burst. His
// golden shield keeps all weapons off until a hook tears it away, and he soon grows a new one.
class BossGenie final : public Boss {
 public:
  explicit BossGenie(Vector3 at) : Boss("BossGenie", at) {
    Health = 60;
    Size = {26, 32, 22};
    FrameSize = {56, 60};
    Center = {28, 36};
    DamageOffset = 484;
    Zdepth += 32;
    GrappleOutcome = 3;
    // Swings posY between its start of 0 and 20. It runs on lasting and not on tweener, so
    // Update() can stop the floating when he is beaten while other tweens go on.
    lasting.tween(this, 1).to(posY, 20).ease(Ease::SineInOut).forever().reflect();
  }

  void StartFight() override {
    fightTimer = 0;
    start(Animations::StaffRaise);
  }

  bool RemoveShield() {
    // False tells the caller that there was no shield to take.
    if (!isShielded) return false;
    Game1::playSoundCue("unlock");
    // Must come before DamageMe(), which ignores hits while isShielded is set.
    losesShield();
    DamageMe(Position, 1, 0);
    // The animation is not changed: it goes on from picture 5 with its rounds counted anew.
    Frame = 5;
    SecondTimer = Timer = 0;
    return true;
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    if (!isShielded) Boss::DamageMe(from, std::min(damage, 4), force);
  }
  // Blasts and fire reach him through his shield.
  void UnavoidableDamage(Vector3 from, int damage, float force) override {
    Boss::UnavoidableDamage(from, std::min(damage, 4), force);
  }

  void Update(GameTime time) override {
    const float seconds = time.seconds * Game1::TimeDelta;
    tweener.Update(seconds);
    if (!isBeaten()) lasting.Update(seconds);
    for (FollowingBeam& laser : lasers) laser.pulse(seconds);
    const int ms = slowed(time);
    fightTimer += ms;
    if (animation == Animations::Beaten) Frame = lastPose(4, 15);
    if (isBeaten())
      return explode(
          time, {.leaves = Keepsake::LampLid, .wings = 96, .clears = 31, .chest = chestPlace(), .shake = 12});
    if (animation == Animations::PermaIdle)
      hover(ms);
    else if (!trapsRest())
      fight(ms);
    VelocityToZero(0.4f);
    DamageVelocity = {};
    // Y is left out, as his floating is a matter of drawing, through posY.
    Position += Vector3{Velocity.X, 0, Velocity.Z} * Game1::TimeDelta;
    outlast(50000, 9, 15, 10);
    // BaseUpdate() is not called here, so the blinking and the check for death are done by hand.
    blink(time.ms);
    if (Health < 1) Die();
  }

  void Draw(SpriteBatch& batch) override {
    if (isGone) return;
    struct Look {
      Point cell, frame;
      Vector2 origin;
    };
    static constexpr Look Floats{{0, 0}, {56, 60}, {28, 36}}, Spits{{392, 0}, {56, 60}, {28, 36}},
        Strikes{{0, 60}, {68, 65}, {41, 30}}, Grows{{0, 125}, {66, 49}, {23, 30}},
        Raises{{0, 174}, {66, 68}, {38, 47}}, Sags{{596, 416}, {75, 68}, {38, 43}};
    const Look& look = animation == Animations::SkullFace    ? Spits
                       : animation == Animations::StrikeDown ? Strikes
                       : animation == Animations::NewShield  ? Grows
                       : animation == Animations::StaffRaise ? Raises
                       : animation == Animations::Beaten     ? Sags
                                                             : Floats;
    // Once a beam shines from it, the staff stays up.
    const int frame = animation == Animations::StaffRaise && SecondTimer > 0 ? std::max(Frame, 2) : Frame;
    // posY lifts the body and the smoke, while the shadow below is drawn at Position and stays on
    // the floor.
    const Vector2 at{Position.X, Position.Z - posY};
    const float depth = Zdepth + Position.Z;
    batch.Draw(Sprite, {.at = at,
                        .cell = {look.cell.X + frame * look.frame.X,
                                 look.cell.Y + DamageHeight + (isShielded ? Shielded : 0), look.frame.X,
                                 look.frame.Y},
                        .origin = look.origin,
                        .scale = Scale,
                        .depth = depth});
    if (animation != Animations::Beaten)
      batch.Draw(Sprite, {.at = at,
                          .cell = {608 + 22 * baseFrame, 179 + DamageHeight, 22, 19},
                          .origin = {11, 1},
                          .scale = Scale,
                          .depth = depth - 1});
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {800, 176, 56, 60},
                        .origin = Center,
                        .scale = Scale,
                        .depth = Zdepth + 5});
    if (animation != Animations::StaffRaise) return;
    if (lasers[0].age > FollowingBeam::Charged)
      batch.Draw(Sprite, {.at = staff(),
                          .cell = {608, 208, 16, 16},
                          .colour = Color::White * 0.8f,
                          .origin = {8, 8},
                          .scale = Scale + 2 * (lasers[0].width() - 3),
                          .depth = depth + 16});
    // What ends behind his back, he hides.
    for (int i = 0; i < int(lasers.size()); ++i) {
      const Vector2 end = lasers[i].end();
      // A hidden beam is sorted by its end. The others go in front of him, one step apart by
      // index, so that their order holds.
      const bool isHidden = end.Y < Position.Z - 32 && std::abs(end.X - Position.X) < 96;
      lasers[i].Draw(batch, isHidden ? end.Y : depth + 1 + float(i));
    }
  }
  void Draw_Lights(SpriteBatch& batch) override {
    drawGlow(batch, animation == Animations::SkullFace ? Color{190, 120, 255} : Color{255, 180, 110});
    for (const FollowingBeam& laser : lasers) laser.Draw_Lights(batch);
  }

 private:
  enum class Animations { PermaIdle, Idle, SkullFace, StrikeDown, NewShield, StaffRaise, Beaten };
  // The height of the four rows in one set, 60 + 65 + 49 + 68, so a cell of the shielded set lies
  // 242 below its plain twin.
  static constexpr int Shielded = 242;  // from his picture to the one with the shield

  static FollowingBeam newBeam() { return FollowingBeam{3, 700, Beam::Yellow, 1}; }
  Vector2 staff() const { return lying(Position) - Vector2{64, 128}; }

  void start(Animations next) {
    animation = next;
    Frame = Timer = SecondTimer = thirdTimer = 0;
    reversing = false;
    for (FollowingBeam& laser : lasers) laser.goOut();
    // Flips from false at the start of the volleys, so Volleys gets the fans and MoreVolleys the
    // single orbs.
    if (next == Animations::StrikeDown) isFan = !isFan;
  }
  void losesShield() {
    isShielded = false;
    const float arm = Se == SpriteEffects::None ? 64 : -64;
    // Subtracting Position.Y makes the height come out at 38, whatever his own is.
    spawn<P_GenieShield>(Position + Vector3{arm, 38 - Position.Y, 64}, Game1::player->Direction);
  }
  // True on a tick that changes the picture, so fight() can count them: 7 of 120 ms, about 840 ms
  // of Idle before he leaves.
  bool hover(int ms) {
    if (!frameIsOver(ms, 120)) return false;
    Frame = (Frame + 1) % 7;
    return true;
  }

  void fight(int ms) {
    // A hit on the way does not hold him up, as isMoving skips this.
    if (!isMoving && DamageTimer >= 250) return;  // stunned for a moment
    if ((baseTimer += ms) > 80) {
      baseTimer = 0;
      baseFrame = (baseFrame + 1) % 8;
    }
    if (isMoving) return travel(ms);
    switch (animation) {
      case Animations::PermaIdle:
      case Animations::Idle:
        if (hover(ms) && ++SecondTimer == 7) leave();
        return;
      case Animations::SkullFace:
        return spits(ms);
      case Animations::StrikeDown:
        return strikes(ms);
      case Animations::NewShield:
        return growsShield(ms);
      case Animations::StaffRaise:
        raisesStaff(ms);
        if (lasers[0].buzzes(ms)) Game1::makeLightOrb({Position.X - 64, 128, Position.Z}, 8, 0.5f, 0, 1);
        for (FollowingBeam& laser : lasers)
          if (laser.age > 0) shine(laser, ms);
    }
  }

  // --- From place to place; where he goes tells what he will do there
  void leave() {
    static constexpr Vector3 Places[] = {
        {512, 0, 512}, {1152, 0, 512}, {512, 0, 768}, {1152, 0, 768}, {832, 0, 640}};
    constexpr int Centre = 4;
    start(Animations::Idle);
    isMoving = true;
    attack = (attack + 1) % std::size(Attacks);
    // The order of Places matters: the first two, with the smaller Z, serve the big orbs, the
    // first four serve the volleys, and the last is the centre.
    movePosition = Places[attack == SkullFaces ? Game1::Next(2) : attack == Beams ? Centre : Game1::Next(4)];
  }
  void travel(int ms) {
    const Vector2 way = lying(movePosition) - lying(Position);
    // The speed is set afresh until he is within 32 of the place; after that the braking in
    // Update() brings him to rest.
    if (way.Length() > 32) {
      hover(ms);
      const Vector2 speed = way.Normalized() * 5;
      Velocity = {speed.X, 0, speed.Y};
      return;
    }
    isMoving = false;
    // attack is left as it is while a shield grows, so growsShield() can start the one that he
    // came for.
    start(isShielded ? Attacks[attack] : Animations::NewShield);
  }
  void growsShield(int ms) {
    if (!frameIsOver(ms, 80)) return;
    if (++Frame == 10) Game1::playSoundCue("poof");
    if (Frame < 12) return;
    // Set on the twelfth tick, about 960 ms in; until then he can be hurt.
    isShielded = true;
    start(Attacks[attack]);
  }

  // --- Three big orbs
  void spits(int ms) {
    if (!frameIsOver(ms, 80)) return;
    // Closing turns round at picture 2 twice, which makes three orbs in all. The third time Frame
    // runs down to -1, and start() resets it before it could be drawn.
    if (!reversing) {
      ++Frame;
    } else if (--Frame == 2 && thirdTimer < 2) {
      reversing = false;
      ++thirdTimer;
      SecondTimer = 0;
    }
    if (Frame < 0) return start(Animations::Idle);
    if (Frame < 9) return;
    reversing = SecondTimer > 5;
    Frame = reversing ? 6 : 7;
    // While open, the mouth goes between pictures 7 and 9. The second arrival at 9 fires, 11 ticks
    // or about 880 ms after the start, and the seventh begins to close it.
    if (reversing || ++SecondTimer != 2) return;
    const Vector3 mouth = Position + Vector3{0, 0, 8};
    flash(mouth);
    shots::B_GenieOrbBig(mouth, GetVelocityToPlayer(12), 0, 4);
  }
  static void sparkle(Vector3 at) {
    Game1::makeParticleExplosion(at, Color::White, 20, 20, 0.5f);
    Game1::makeLightOrb(at, 20, 0.5f, 0, 1);
    Game1::makeRadialLight(at, Color::White, 10, 1, 0, 0.1f);
  }
  static void flash(Vector3 at) {
    sparkle(at);
    Game1::playSoundCue(cue::Transformation);
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.8f, 0.4f, true, 1);
    Game1::Camera->Shake(12, 0.95f);
  }

  // --- Six volleys: every other time fans of five, else single orbs that weave
  void strikes(int ms) {
    if (!frameIsOver(ms, 80)) return;
    if (++Frame == 8) fireVolley();
    // SecondTimer goes up after the shot, so the volleys see 0 to 5, the indexes of the tables in
    // fireVolley(). Going back to 6 puts 6 ticks, about 480 ms, between shots.
    if (Frame == 12 && SecondTimer < 5) {
      Frame = 6;
      ++SecondTimer;
    }
    if (Frame == 13) start(Animations::Idle);
  }
  void fireVolley() const {
    const Vector3 hand = Position + Vector3{-30, 0, 115};
    Game1::makeLightOrb(Position + Vector3{-52, 0, 116}, 8, 0.25f, 0, 4);
    sparkle(hand);
    Game1::playSoundCue(cue::LightBallOpens);
    static constexpr float FanTurns[] = {0, -0.3f, 0, 0.3f, 0, 0}, Turns[] = {0, -0.3f, 0.3f, 0, -0.6f, 0.6f};
    const auto throwOrb = [&](float angle, float speed, float ahead, int path) {
      const Vector2 way = Game1::AngleToVector(angle) * speed;
      const Vector3 velocity{way.X, 0, way.Y};
      // ahead starts an orb some steps along its way. In a fan at speed 6 the middle orb begins 18
      // in front, its neighbours 9 and the outer ones 0, which makes an arrowhead.
      shots::B_GenieOrb(hand + velocity * ahead, velocity, path);
    };
    const float toHer = GetRotationToPlayer();
    if (!isFan) return throwOrb(toHer + Turns[SecondTimer], 3, 0, 0);
    const float middle = toHer + FanTurns[SecondTimer];
    for (float side : {-1.f, 1.f}) {
      throwOrb(middle + 0.3f * side, 6, 1.5f, 1);
      throwOrb(middle + 0.6f * side, 6, 0, 1);
    }
    throwOrb(middle, 6, 3, 1);
  }

  // --- Four beams, one after the other. All stay until the last one is done.
  void raisesStaff(int ms) {
    if (!frameIsOver(ms, 70)) return;
    // Lights the beam of this round. With the wait of 1500 ms set at picture 8, the next one
    // follows about 2.1 seconds later.
    if (Frame == 0 && SecondTimer < int(lasers.size())) lasers[SecondTimer].age = 300;
    if (++Frame == 8) {
      Timer = -1500;
      flash({Position.X - 64, 104, Position.Z});
    }
    if (Frame < 9) return;
    // The age test keeps the act going until the last beam has been lit and had its time; its
    // length then tells when it is drawn in.
    if (lasers.back().age > 2000 && !lasers.back().isLongerThan(3)) return start(Animations::Idle);
    // SecondTimer is tested before it goes up, so 0, 1 and 2 lead to another beam. At 3 Frame goes
    // between 8 and 9, which repeats the test above on each tick without a second flash.
    Frame = SecondTimer < 3 ? 0 : 8;
    SecondTimer = std::min(SecondTimer + 1, 3);
  }
  // It hurts along its whole way as long as anything is left of it.
  void shine(FollowingBeam& laser, int ms) {
    laser.age += ms;
    // A beam hunts her until its age passes 2500, then lies still until the last one is older than
    // 2800, and they shrink together.
    if (laser.age <= 2500)
      laser.chase(staff());
    else if (lasers.back().age > 2800)
      laser.shrink();
    if (!laser.isLongerThan(0) || !laser.touchesPlayer()) return;
    Game1::player->DamageMe(Position, 1, 8, false);
    // A hit moves a young beam on to 2000, so it hunts for 500 ms more at most.
    laser.age = std::max(laser.age, 2000);
  }

  float& height() override { return posY; }
  void falls() override {
    // The shield has to go first, or Draw() would add Shielded to the cell of his fall.
    if (isShielded) losesShield();
    start(Animations::Beaten);
  }
  // One source for the spot that the explosion, the smoke and the chest share.
  static Vector3 chestPlace() { return {float(Game1::CurrentLevel->Width * 32), 0, 640}; }
  void leavesReward() override {
    spawn<SmokePuff>(chestPlace() + Vector3{0, 64, 0}, 5.f, 6.f, true);
    dropChest(chestPlace(), 22, false);
    Game1::player->GiveItem(ItemList::HeartQ_4, true);
    Game1::Globals->Def_BossDjinn = true;
  }

  enum Steps { Volleys, SkullFaces, MoreVolleys, Beams };
  // Indexed by Steps, so the two lists must keep the same order and length.
  static constexpr Animations Attacks[] = {Animations::StrikeDown, Animations::SkullFace,
                                           Animations::StrikeDown, Animations::StaffRaise};

  Animations animation = Animations::PermaIdle;
  // Starts at Beams because StartFight() raises the staff without leave(); the first trip then
  // gives (3 + 1) % 4 = 0, Volleys.
  int attack = Beams;  // the last one, or the one that he is on his way to
  bool isShielded = true;
  bool isMoving = false;
  Vector3 movePosition;
  int baseFrame = 0, baseTimer = 0;  // of the smoke on which he sits
  float posY = 0;                    // how high he floats
  bool reversing = false;            // he shuts his mouth
  int thirdTimer = 0;                // how often he has opened it again
  bool isFan = false;
  // raisesStaff() has the last index, 3, written out, so another number of beams means a change
  // there too.
  std::array<FollowingBeam, 4> lasers{newBeam(), newBeam(), newBeam(), newBeam()};
};

ENEMY_KIND(BossGenie);

}  // namespace

ENEMY_STEP(BossGenie, RemoveShield);
