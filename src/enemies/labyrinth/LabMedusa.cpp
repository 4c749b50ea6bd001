/*
 * Runs her as a chain of states in act(): stone, waiting, staring, walking, where the first that
 * applies wins. The level's properties fill the way points before Init() bounds their number and
 * puts her on the first. When sees() finds the player, gaze() starts a stare, and strike() then
 * petrifies either the player or herself. She writes to Position directly instead of moving by
 * Velocity, which is why walls don't stop her. Frame doubles as state: the value Stone decides
 * what can hurt her, and wake() leads back out of it.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "core/effects/Foliage.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Walks from place to place, through walls, too, and turns to stone whoever her eyes meet. Thrown back by a
// mirror shield, her look does so to herself: only then can she be blasted to pieces.
class LabMedusa final : public Enemy {
 public:
  explicit LabMedusa(Vector3 at) : Enemy("LabMedusa", at) {
    Health = 3;
    // Just a carrier for her pace: Init() moves it into speed and clears it.
    Velocity.X = 2;
    GrappleOutcome = 2;
    Size = {16, 16, 10};
    FrameSize = {36, 36};
    Center = {18, 24};
    puffOffset = 28;
    look(facing::Left);
    // A way point that no property sets thus lies where she was placed, not at the origin.
    wayPoints.fill({lying(at), 0});
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key == "LabMed_totalWayPoints") return parse(value, TotalWayPoints);
    if (key == "LabMed_pingPong") return parse(value, PingPong);
    // The digit names the way point, counted from 1: LabMed_wayPointPos3X sets place.X of
    // wayPoints[2]. A key without a digit from 1 to 8 is refused.
    const size_t digit = key.find_first_of("12345678");
    if (digit == key.npos) return false;
    WayPoint& point = wayPoints[key[digit] - '1'];
    if (key.starts_with("LabMed_wayPointAction")) return parse(value, point.action);
    return key.starts_with("LabMed_wayPointPos") &&
           parse(value, key.ends_with('X') ? point.place.X : point.place.Y);
  }
  void Init() override {
    speed = Velocity.X;
    Velocity = {};
    // nextWaypoint indexes the array unchecked, so the count has to stay between 1 and 8.
    TotalWayPoints = std::clamp(TotalWayPoints, 1, int(wayPoints.size()));
    waitTimer = Game1::Next(2000);
    if (TotalWayPoints == 1) return;
    Position.X = wayPoints[0].place.X;
    Position.Z = wayPoints[0].place.Y;
    nextWaypoint = 1;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    act(slowed(time));
    // Drops any push before the base update, so that nothing throws her off her line.
    DamageVelocity = {};
    BaseUpdate(time.ms, -1);
  }

  void CollisionPlayer() override {
    if (Frame != Stone) Enemy::CollisionPlayer();
  }
  void DamageMe(Vector3, int damage, float) override { ring(damage); }
  void UnavoidableDamage(Vector3, int, float) override {
    // As stone she dies at once, whatever her Health; in other states this does nothing.
    if (Frame == Stone) Die();
  }
  void Die() override {
    if (!Alive) return;
    endInSmoke("poof", puffScale);
    for (int i = 0; i < 6; ++i) {
      const Vector3 speed = Game1::GetRandomVelocity(4, 10, 4, 8);
      Giblet& piece = spawn<Giblet>(Position, speed, Game1::Next(244, 253));
      piece.Alpha = 2.5f;
      piece.scaleThis(float(Game1::Next(4, 7)), 0.3f, false, 1, 0);
    }
  }

  void Draw(SpriteBatch& batch) override {
    // Column by column: of what is in a hedge, only the upper half is seen.
    for (int column = 0, end; column < FrameSize.X; column = end) {
      const bool hidden = isHidden(column);
      // Gathers neighbouring columns of the same kind into one draw. A hidden run gets the top 20
      // rows of the 36.
      for (end = column + 1; end < FrameSize.X && isHidden(end) == hidden;) ++end;
      const Rectangle cell{Frame * FrameSize.X + column, Row * FrameSize.Y, end - column,
                           hidden ? toInt(Center.Y) - 4 : FrameSize.Y};
      // The origin moves with the slice: one that starts at column 10 has it at 18 - 10 = 8, and
      // so joins its neighbour.
      drawCell(batch, cell, Center - Vector2{float(column), 0}, Position.Z);
    }
    if (!isInHedge()) drawShadow(batch, {252, 36 * Row}, Center, 5);
    if (Frame == Stone) return;
    const float aside = Direction == facing::Right ? 8 : Direction == facing::Left ? -8 : 0;
    const int gaze = gazeLength();
    // The rays are anchored at her end and cut at the far one: a gaze of 60 takes rows 36 to 95 of
    // the picture, with the origin at its lower edge.
    batch.Draw(Sprite, {.at = standing(Position) + Vector2{aside, -36},
                        .cell = {288 + 48 * (Game1::OneSecondTimer / 75 % 4), LongestGaze - gaze, 48, gaze},
                        .colour = Color::White * (attacking ? 1 : 0.8f),
                        .rotation = MathHelper::PiOver2 * float(Direction - 1),
                        .origin = {24, float(gaze)},
                        .scale = Scale,
                        .depth = Zdepth + Position.Z + (Row == 0 ? -1.f : 1.f)});
  }

 private:
  struct WayPoint {
    Vector2 place;
    int action;  // below 0 she walks on at once
  };
  static constexpr int LastStep = 4, Stone = 6;
  static constexpr int LongestGaze = 96;  // in pixels
  static constexpr float HalfOfRaze = 32;

  void act(int ms) {
    if (Frame == Stone) {
      if (frameIsOver(ms, 5000)) wake();
    } else if (waitTimer > 0) {
      waitTimer -= ms;
      // A gaze begun here is held at its start, as this branch goes before the staring one. The
      // stare runs once waitTimer is used up, even if the player has left by then.
      if (sees(500)) gaze();
    } else if (attacking) {
      if (frameIsOver(ms, 70)) stare();
    } else {
      if (frameIsOver(ms, 80)) {
        Frame = (Frame + 1) % (LastStep + 1);
        if (isInHedge()) throwLeaves(Position, Plant::Bush, 1);
      }
      if (TotalWayPoints > 1)
        walk();
      else
        Row = Frame = 0;
      if (sees(400)) gaze();
    }
  }

  bool isInHedge(float aside = 0) const {
    return Game1::CurrentLevel->codeAt(Position + Vector3{aside, 0, 0}) == ground::Wall;
  }
  bool isHidden(int column) const {
    const float aside = (float(column) + 0.5f - Center.X) * Scale;
    // Flipped, the sheet's left columns appear on her right, so the offset changes its sign.
    return isInHedge(Se == SpriteEffects::None ? aside : -aside);
  }

  void look(int direction) {
    Direction = direction;
    // Left has no row of its own: it takes row 1 and mirrors it.
    Row = direction == facing::Left ? 1 : direction - 1;
    Se = direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  void walk() {
    const WayPoint& next = wayPoints[nextWaypoint];
    const Axis across = Direction % 2 ? Axis::X : Axis::Z;
    const float pace = speed * Game1::TimeDelta;
    // Slides sideways by at most one pace per update. At a pace of 2 it takes 26 updates to get 52
    // aside.
    const float drift = std::clamp(wayRound(across) - aside, -pace, pace);
    aside += drift;
    along(Position, across) += drift;
    Vector3 goal{next.place.X, 0, next.place.Y};
    // The goal shifts as well, so that she walks parallel to her line; otherwise she would slant
    // back to it and turn the wrong way.
    along(goal, across) += aside;
    const float angle = Game1::VectorToAngle(lying(goal - Position));
    if (Vector2::Distance(lying(goal), PositionV2()) > 4) {
      // Rounds to quarter turns, and the + 4 keeps the remainder from being negative: -1 becomes
      // 3, three places after Up.
      look(facing::Up + (int(std::round(angle / MathHelper::PiOver2)) + 4) % 4);
      const Vector2 step = Game1::AngleToVector(angle) * pace;
      Position += Vector3{step.X, 0, step.Y};
      return;
    }
    if (next.action >= 0) {
      Frame = 0;
      waitTimer = Game1::Next(2000, 2500);
    }
    nextWaypoint += way;
    if (nextWaypoint >= 0 && nextWaypoint < TotalWayPoints) return;
    if (PingPong) way = -way;
    // With three points, going back and forth gives 0, 1, 2, 1, 0: the end just reached is not
    // visited twice. Otherwise she goes on from the last to the first. This needs at least two
    // points, which act() checks before it calls walk().
    nextWaypoint = !PingPong ? 0 : way > 0 ? 1 : TotalWayPoints - 2;
  }

  // How far beside her line she passes whom she has turned to stone, if there is room.
  float wayRound(Axis across) const {
    constexpr float Near = 140, Beside = 52;
    const Player& raze = *Game1::player;
    if (raze.stoneTimer <= 0 || Vector2::Distance(lying(raze.Position), lying(Position)) > Near) return 0;
    // Measured from her line, not from where she is. With the line at 100, aside 10 and the player
    // at 130, it is 130 - 110 + 10 = 30.
    const float off = along(raze.Position, across) - along(Position, across) + aside;
    if (std::abs(off) >= Beside) return 0;
    const float nearer = off > 0 ? -Beside : Beside;
    // The shorter way round is tried first. For an off of 30 that is 30 - 52 = -22, then 30 + 52 =
    // 82; if both places are wall, she stays on her line.
    for (const float side : {nearer, -nearer}) {
      Vector3 place = raze.Position;
      along(place, across) += side;
      if (Game1::CurrentLevel->codeAt(place) != ground::Wall) return off + side;
    }
    return 0;
  }

  // What her eyes sweep: so far ahead, and as wide there as her rays spread.
  bool sees(float reach) const {
    const Player& raze = *Game1::player;
    if (raze.stoneTimer > 0 || raze.BreathTimer > 0) return false;
    const Vector2 ahead = Game1::AngleToVector(MathHelper::PiOver2 * float(Direction - 1));
    const Vector3 way = raze.Position - Position;
    // Splits the way to the player into a part along her look and a part across it. Behind her the
    // first is negative. The width allowed grows by a quarter of the distance: 32 close by, 132 at
    // 400.
    const float distance = way.X * ahead.X + way.Z * ahead.Y;
    const float aside = std::abs(way.X * ahead.Y - way.Z * ahead.X);
    return distance >= 0 && distance < reach && aside < HalfOfRaze + distance / 4;
  }

  // She sees through walls, but the rays end where nothing but wall is left before her.
  int gazeLength() const {
    const Vector2 step = Game1::AngleToVector(MathHelper::PiOver2 * float(Direction - 1)) * Scale;
    int length = LongestGaze;
    Vector3 end = Position + Vector3{step.X, 0, step.Y} * float(length);
    // Searches from the far end inwards, so a wall with open ground behind it doesn't shorten the
    // rays. If wall fills everything from 60 pixels on, 60 are left.
    for (; length > 0 && Game1::CurrentLevel->codeAt(end) == ground::Wall; --length)
      end -= Vector3{step.X, 0, step.Y};
    return length;
  }

  void gaze() {
    attacking = true;
    SecondTimer = Timer = 0;
    Frame = 5;
  }
  void stare() {
    // Frame swings between 4 and 5, and each time it passes 5 counts once. At 70 ms a tick the
    // strike falls on the third, about 210 ms in, and the end on the fifth. Frame is 6, the value
    // of Stone, just within this call.
    if (++Frame <= 5) return;
    Frame = LastStep;
    ++SecondTimer;
    // Raze may have run out of the rays by now.
    if (SecondTimer == 2 && sees(float(gazeLength()) * Scale + HalfOfRaze)) strike(*Game1::player);
    // Also keeps the Stone that strike() may have set: the count is 2 then, so the reset below is
    // not reached.
    if (SecondTimer < 3) return;
    Frame = SecondTimer = 0;
    attacking = false;
  }
  void strike(Player& raze) {
    constexpr int Mirror = 3;
    // All three must hold: a shield raised, of the mirror level, and turned towards her.
    if (!isShield(raze.CurrentAnimation) || raze.ShieldLevel != Mirror || !raze.IsFacing(Position, 0.1f))
      return raze.StoneMe();
    Game1::makeLightOrb(Position, 4, 0.5f, 0, 4);
    Game1::makeRadialLight(Position, Color::White, 8, 1, 0, 0.1f);
    Game1::playSoundCue(cue::TurnsToStone);
    Frame = Stone;
    // Starts the five seconds of stone afresh, without what the stare has left on the clock.
    Timer = 0;
  }
  void wake() {
    Game1::makeLightOrb(Position, 4, 0.5f, 0, 4);
    Game1::playSoundCue(cue::AnchorDrops);
    Frame = 0;
    // strike() leaves this set, and without clearing it she would go on with the old stare after
    // her wait.
    attacking = false;
    waitTimer = 600;
  }

  std::array<WayPoint, 8> wayPoints;
  int TotalWayPoints = 1, nextWaypoint = 0, way = 1;
  bool PingPong = true;  // she goes back the same way
  bool attacking = false;
  float speed = 2;
  float aside = 0;  // from her line
  int waitTimer = 0;
};

ENEMY_KIND(LabMedusa);

}  // namespace
