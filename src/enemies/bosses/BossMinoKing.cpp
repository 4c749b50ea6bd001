/*
 * Steps a boss through Idle and a fixed round of attacks, with a sword stroke put in between when
 * she is close. Update() calls act(), which moves the current animation on by one frame when its
 * time is over, and then lets the ball and the beams follow. start() enters each state and sends
 * the ball back to his hand; an attack that wants it elsewhere sets ball.target afterwards. The
 * attacks count their rounds in SecondTimer, so its meaning changes with the state.
 */
#include <array>

#include "core/effects/GroundMarks.h"
#include "core/effects/Lights.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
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
#include "objects/traps/lasers/FollowingBeam.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// The Minotaur King on foot: spears from all sides, four beams out of his ball, a jump to another place, more
// spears, his ball itself, and at last his soldiers. Whoever comes near is met by a sword.
class BossMinoKing final : public Boss {
 public:
  explicit BossMinoKing(Vector3 at) : Boss("BossMinoKing", at) {
    Health = 80;
    Size = {26, 64, 16};
    FrameSize = {48, 48};
    Center = {24, 37};
    TextureOffset = {0, 32};  // below his ball
    DamageOffset = 192;
    GrappleOutcome = 2;
    ball.place(hand());
  }

  bool CanAttack() override { return animation != Animations::Dissappear && !isHidden(); }
  void DamageMe(Vector3, int damage, float) override {
    // His own beam has been thrown back at him.
    if (animation == Animations::RaiseHands && Game1::player->doLaserTimer > 2899)
      beams.back().age = std::max(beams.back().age, 2800);
    // DamageTimer is set to 560 and refuses blows while above 499, so the next one counts as soon
    // as it has run down by 61. At no more than 4 a blow, his 80 health takes at least 20.
    if (!CanAttack() || DamageTimer > 499 || damage < 1) return;
    DamageTimer = 560;
    Health -= std::min(damage, 4);
    showBlow();
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override { DamageMe(from, damage, force); }
  void PlayerCollision(Axis axis, int damage) override {
    if (!isHidden()) Boss::PlayerCollision(axis, damage);
  }
  // There is no dying phase here: he is gone at once, the shots in flight end with him, and the
  // scene takes over.
  void Die() override {
    Alive = false;
    for (const Ref<Projectile>& shot : Game1::Projectiles) shot->Die();
    dismissOthers();
    steps::CS_MinotaurThrone::moveToPositions();
    Game1::Globals->reach(Globaler::lab_fightMK2);
    Game1::TimeDeltaTimer = 0;
  }

  void Update(GameTime time) override {
    if (trapsRest()) return;
    const float seconds = time.seconds * Game1::TimeDelta;
    const int ms = slowed(time);
    tweener.Update(seconds);
    // The states act before the ball is updated, so that it already moves towards the target set
    // in this tick. Se is read from it after that.
    act(ms);
    CollWithEnemies = !isHidden();
    ball.update(seconds, ms);
    Se = ball.swingsTo();
    for (FollowingBeam& beam : beams)
      if (beam.age > 0) shine(beam, ms);
    if (beams[0].buzzes(ms)) {
      Game1::makeParticleExplosion(ball.at, {228, 103, 255}, 10, 20, 0.5f);
      Game1::makeLightOrb(ball.at, 20, 0.5f, 0, 1);
    }
    blink(ms);
    if (Health < 1) Die();
  }

  void Draw(SpriteBatch& batch) override {
    if (!isHidden()) {
      // A swing of 0 or more names a picture of the arm that follows his weapon, and takes the
      // place of the normal pose. Below zero there is no swing to show.
      if (const int swing = ball.swing(); swing < 0)
        drawBody(batch, Position.Z);
      else
        drawCell(batch, {336 + 48 * swing, 80 + DamageHeight, 48, 48}, Center, Position.Z);
      batch.Draw(Sprite, {.at = lying(Position),
                          .cell = {240, 64, 48, 18},
                          .colour = Color::White * 0.3f,
                          .origin = {24, 9},
                          .depth = Zdepth + 5.55f});
      ball.Draw(batch, Sprite, Zdepth + ball.at.Z);
    }
    // The beams are drawn even when he is hidden. Each lies one step of depth further than the one
    // before, so that crossing beams keep a fixed order.
    for (int i = 0; i < int(beams.size()); ++i) beams[i].Draw(batch, Zdepth + Position.Z + 1 + float(i));
  }
  void Draw_Lights(SpriteBatch& batch) override {
    if (!isHidden()) ball.Draw_Lights(batch, Sprite);
    for (const FollowingBeam& beam : beams) beam.Draw_Lights(batch);
  }

 private:
  enum class Animations { Idle, Point, Laugh, RaiseHands, Dissappear, Invisible, SwordAttack, CallTroops };
  enum Orbs { Sword = 1, Spear, Ball };
  enum Volleys { InLine, Walls, Aimed };
  enum Edges { Top = 704, Bottom = 1344, Left = 576, Right = 1600 };  // of the hall before the throne

  bool isHidden() const { return animation == Animations::Invisible; }
  Vector3 hand() const { return {Position.X + 68, 64, Position.Z + 8}; }
  static float hallCentre() { return float(Game1::CurrentLevel->Width * 32); }

  void start(Animations what) {
    // The rows stand in the order of Animations, so a new state needs its entry at the same place.
    constexpr int Rows[] = {0, 1, 2, 3, 0, 0, 1, 2};
    animation = what;
    Row = Rows[int(what)];
    Frame = Timer = SecondTimer = 0;
    ball.target = hand();
    // Idle keeps the weapon, because its swing may still be going on when the attack is over;
    // act() holds the last idle frame until it ends.
    if (what != Animations::Idle) ball.weapon = {};
  }

  void act(int ms) {
    if (!frameIsOver(ms, animation == Animations::Idle ? 140 : 80)) return;
    switch (animation) {
      case Animations::Idle:
        if (Frame == 4 && ball.swing() >= 0) return;  // one thing after the other
        Frame = (Frame + 1) % 5;
        if (Frame == 0) decide();
        return;
      case Animations::Point:
        return point();
      case Animations::Laugh:
        return laugh();
      case Animations::RaiseHands:
        return raiseHands();
      case Animations::Dissappear:
        if (++Frame == 1)
          whirl();
        else
          start(Animations::Invisible);
        return;
      case Animations::Invisible:
        return waitUnseen();
      case Animations::SwordAttack:
        return swingSword();
      case Animations::CallTroops:
        return callTroops();
    }
  }
  void decide() {
    // A sword stroke does not move attack on, so the round continues where it was. justSworded
    // forces an attack from the list next, even if she stays close.
    if (GetDistanceToPlayer() <= 127 && !justSworded) {
      justSworded = true;
      return start(Animations::SwordAttack);
    }
    constexpr Animations Attacks[] = {Animations::Point, Animations::RaiseHands, Animations::Dissappear,
                                      Animations::Point, Animations::Laugh,      Animations::CallTroops};
    justSworded = false;
    start(Attacks[attack]);
    attack = (attack + 1) % int(std::size(Attacks));
    // volley counts apart from attack. The list holds Point twice, so one round brings InLine and
    // Walls, the next Aimed and InLine.
    if (animation == Animations::Point) volley = (volley + 1) % 3;
  }
  // Two pictures over and over, `times` times. True each time that they start anew.
  bool again(int from, int times) {
    // Frame 6 goes back to `from` as long as rounds are left. After that it stays 6 and climbs on,
    // which is how the callers tell that they are done.
    if (++Frame != 6 || SecondTimer >= times) return false;
    ++SecondTimer;
    Frame = from;
    return true;
  }

  // --- Spears
  static void throwSpear(Vector3 from, Vector3 velocity) { shots::B_MKOrb(from, Spear, velocity); }
  void point() {
    // InLine and Aimed throw in every second of 22 rounds, which makes 11 spears. A round of Aimed
    // starts a frame later and is shorter, 240 ms instead of 320. The walls need 11 rounds, of
    // which two throw.
    if (again(volley == Aimed ? 3 : 2, volley == Walls ? 11 : 22)) {
      if (volley == Walls)
        throwWall();
      else if (SecondTimer % 2 == 0)
        throwFromEdge();
    } else if (Frame > 6) {
      start(Animations::Idle);
    }
  }
  // Ten beside each other, first from his side, then from the other.
  void throwWall() const {
    if (SecondTimer != 2 && SecondTimer != 6) return;
    const bool fromRight = SecondTimer == 2 ? Position.X > hallCentre() : Position.X < hallCentre();
    // From 768 to 1344 in steps of 64 there are ten spears.
    for (int z = 768; z <= Bottom; z += 64)
      throwSpear({fromRight ? Right : Left, 0, z}, {fromRight ? -7.f : 7.f, 0, 0});
  }
  // Straight down her column or along her row; or from anywhere right at her.
  void throwFromEdge() {
    int edge = Game1::Next(4);
    while (edge == lastEdge) edge = Game1::Next(4);
    // Remembering the edge keeps two spears in a row from coming out of the same one. Edges 0 and
    // 1 are top and bottom, 2 and 3 left and right; Edge and Inwards below rely on that order.
    lastEdge = edge;
    const Vector3 her = Game1::player->Position;
    const bool isAimed = volley == Aimed;
    const bool fromSide = edge > 1;
    Vector3 from{her.X, 0, her.Z};
    // 64 times 11 to 21 gives 704 to 1344, so the spear starts between Top and Bottom. In the same
    // way 9 to 25 spans Left to Right.
    if (isAimed && fromSide) from.Z = float(64 * Game1::Next(11, 22));
    if (isAimed && !fromSide) from.X = float(64 * Game1::Next(9, 26));
    constexpr int Edge[] = {Top, Bottom, Left, Right};
    (fromSide ? from.X : from.Z) = float(Edge[edge]);
    if (isAimed) {
      const Vector2 way = lying(from).DirectionTo(lying(her)) * 8;
      return throwSpear(from, {way.X, 0, way.Y});
    }
    constexpr Vector3 Inwards[] = {{0, 0, 7}, {0, 0, -7}, {7, 0, 0}, {-7, 0, 0}};
    throwSpear(from, Inwards[edge]);
  }

  // --- His ball: it tells him through SecondTimer when it is back, and then he has laughed enough
  void laugh() {
    if (again(2, 20)) {
      // The ball is thrown in the first round alone. The others pass the time until it is back,
      // and after 20 he stops laughing in any case.
      if (SecondTimer > 1) return;
      ball.isThere = false;
      shots::B_MKOrb({ball.at.X, 0, ball.at.Z - 32}, Ball, {});
    } else if (Frame >= 6) {
      ball.isThere = true;
      start(Animations::Idle);
    }
  }

  // --- Four beams, one after the other. All stay until the last one is done.
  static FollowingBeam newBeam() { return FollowingBeam{3, 700, Beam::Dark, 1}; }
  void raiseHands() {
    constexpr int Pause = 9;  // loops between two beams
    if (Frame == 0) {
      ball.target = {Position.X, 180, Position.Z + 16};  // clear of his crown
      beams[0].age = 1;
    }
    if (++Frame < 6) return;
    // Frames 4 and 5 go round, 160 ms a round, and every ninth round lights another beam, about
    // 1.4 seconds after the last. He stays in this loop until the fourth beam has shrunk to almost
    // nothing.
    if (beams.back().age <= 2000 || beams.back().isLongerThan(7)) {
      Frame = 4;
      if (++SecondTimer % Pause == 0 && SecondTimer / Pause < int(beams.size()))
        beams[SecondTimer / Pause].age = 1;
    } else if (Frame >= 7) {
      for (FollowingBeam& beam : beams) beam.goOut();
      start(Animations::Idle);
    }
  }
  // It hurts along its whole way until the attack ends, however little is left of it.
  void shine(FollowingBeam& beam, int ms) {
    constexpr int Spent = 2500, Stands = 2700;
    beam.age += ms;
    // Up to 2700 a beam turns after her, then it stands still. None shrinks before the last one is
    // past 3000, so they go together.
    if (beam.age <= Stands)
      beam.chase(standing(ball.at) - Vector2{0, 16});
    else if (beams.back().age > 3000)
      beam.shrink();
    // Until 1300 a beam can be seen but does not hurt, which gives her time to get away.
    if (beam.age <= 1300 || !beam.touchesPlayer()) return;
    // strike() comes before the test of the age, so a spent beam still hurts but no longer hurries
    // the next one.
    if (!FollowingBeam::strike(Position, 2) || beam.age >= Spent) return;
    // The next one comes sooner.
    beam.age = Spent;
    SecondTimer = SecondTimer < 7 ? 7 : SecondTimer < 16 ? 16 : std::max(SecondTimer, 25);
  }

  // --- Somewhere else
  void whirl() const {
    spawn<SpinParticleControl>(Position, 0.f, 0.3f, 2.f, 10.f, 100, 25);
    spawn<LightOrb>(lyingAt()).scaleThis(50, 1.5f, true, 0, 0);
    Game1::Camera->Shake(20, 0.98f);
    for (const Vector3& puff : {Vector3{0, 0, 5}, {0, 80, 5}, {50, 40, 5}, {-50, 40, 5}})
      spawn<BlackSmokeA>(lyingAt() + puff, 4.f, false);
  }
  Vector3 lyingAt() const { return {Position.X, 0, Position.Z}; }
  void waitUnseen() {
    if (++Frame < 12) return;
    if (Frame > 12) return start(Animations::Idle);
    // Frame 12 is set back to 11, so the count is repeated at each step. He returns as soon as no
    // more than one soldier can still fight.
    if (waitForEnemies && soldiers() > 1) {
      Frame = 11;
      return;
    }
    static constexpr Vector3 Places[] = {{1088, 0, 896}, {768, 0, 1088}, {1408, 0, 1088}};
    constexpr int Centre = 0, LeftSide = 1, RightSide = 2;
    const bool sheIsLeft = Game1::player->Position.X < hallCentre();
    const int away = sheIsLeft ? RightSide : LeftSide;
    // He picks the side she is not on, or the centre if he was on that side already, so he does
    // not come back where he left. If she is left and he was right, he appears in the centre.
    place = place == away ? Centre : away;
    Position = Places[place];
    // place() comes after the move because hand() is worked out from Position.
    ball.place(hand());
    whirl();
  }
  static int soldiers() {
    int count = 0;
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) count += enemy->is("LabMiniMino") && enemy->CanAttack();
    return count;
  }

  void swingSword() {
    if (Frame == 0) ball.target = {Position.X, 180, Position.Z};
    // He lifts the ball first and strikes one frame later, which is her warning. The side is
    // chosen here, so walking round him afterwards does not turn the blow.
    if (++Frame == 2) {
      const float side = Position.X > Game1::player->Position.X ? -1.f : 1.f;
      ball.isThere = false;
      ball.target = Position + Vector3{78 * side, 140, 0};  // over his fist
      static constexpr Vector2 Fists[] = {{-70, -88}, {-70, -58}, {-72, -30}, {-72, -4}, {-26, 20}, {-3, 12}};
      ball.weapon = &shots::B_MKOrb(Position + Vector3{8 * side, 0, -150}, Sword, {side, 0, 0}, Fists);
    }
    if (Frame < 7) return;
    ball.isThere = true;
    start(Animations::Idle);
    ball.place(hand());
  }

  void callTroops() {
    static constexpr Vector3 Sides[] = {{512, 0, 896}, {512, 0, 1152}, {1664, 0, 896}, {1664, 0, 1152}};
    if (again(2, 6)) {
      // Rounds 1 to 4 bring one soldier each, at Sides[0] to Sides[3]. Two more rounds pass before
      // he leaves.
      if (SecondTimer <= 4)
        steps::LabMiniMino::JumpIn(Game1::CurrentLevel->placeEnemy("LabMiniMino", Sides[SecondTimer - 1]));
    } else if (Frame >= 6) {
      waitForEnemies = true;
      start(Animations::Dissappear);
    }
  }

  Animations animation = Animations::Idle;
  int attack = 0;   // the next one
  int volley = -1;  // of three kinds of spears, the last one
  int lastEdge = 0;
  bool justSworded = false;
  int place = 0;
  bool waitForEnemies = false;  // from his first call on he stays away until they are beaten
  KingBall ball{{0, 0, 32, 32}, 16};
  std::array<FollowingBeam, 4> beams{newBeam(), newBeam(), newBeam(), newBeam()};
};

ENEMY_KIND(BossMinoKing);

}  // namespace
