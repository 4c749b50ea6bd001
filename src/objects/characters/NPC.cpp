/*
 * Runs a townsperson who stays near one spot, or swaps him for a sign when his shop is shut. Init
 * settles the route and decides whether the shop is closed, so it needs the properties to be read
 * already. Each update then either walks, by one of several patterns, or turns him to the player
 * and offers talk. The patterns share Velocity and waitTimer: the first holds speed and direction,
 * the second stops both steps and animation while he rests.
 */
#include <algorithm>
#include <array>
#include <ctime>

#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"
#include "state/Game1.h"

namespace {

// Somebody who stays near one spot: he goes between three points, or up and down, or round a rectangle.
class NPC final : public Talker {
 public:
  // The points start where he stands, so a route without properties stays put. The speed of 2 also
  // serves the patterns that pace or go round, which begin by heading right.
  explicit NPC(Vector3 at) : Talker("NPC", at) {
    wayPointPosition.fill(lying(at));
    Velocity.X = 2;
  }

  // A point left at exactly (0, 0) counts as not given and becomes his own place. The shop test
  // needs linePointer, so it can't be made in the constructor.
  void Init() override {
    for (Vector2& point : wayPointPosition)
      if (point == Vector2::Zero) point = lying(Position);
    removeAndAddSign = linePointer >= 231 && linePointer <= 234 && !isOpeningTime();
  }

  // Numbers in the keys run from 1 to 3 and the arrays from 0, hence the minus one. An unknown key
  // returns false.
  bool setProperty(std::string_view key, std::string_view value) override {
    if (key == "talkP1") return parse(value, linePointer);
    if (key == "NPCpattern") return parse(value, pattern);
    if (key == "NPCframeX") return parse(value, FrameX);
    if (key == "NPCtravelDistanceX") return parse(value, travelDistance.X);
    if (key == "NPCtravelDistanceY") return parse(value, travelDistance.Y);
    if (key == "NPCproxRadiusX") return parse(value, proxRadius.X);
    if (key == "NPCproxRadiusY") return parse(value, proxRadius.Y);
    if (key == "NPCproxInt") return parse(value, proxInt);
    if (key == "disablePlayerInteraction") return parse(value, disablePlayerInteraction);
    if (const int number = numberIn(key, "wayPointAction"); number > 0 && number <= 3)
      return parse(value, wayPointAction[number - 1]);
    if (const int number = numberIn(key, "wayPointXFirst"); number > 0 && number <= 3)
      return parse(value, xFirst[number - 1]);
    if (const int number = numberIn(key, "wayPointPos"); number > 0 && number <= 3)
      return parse(value, key == "X" ? wayPointPosition[number - 1].X : wayPointPosition[number - 1].Y);
    return false;
  }

  void WeaponCollision(int, WeaponTypes) override { bounce(4.5f, 0.2f, 1); }

  void Update(GameTime time) override {
    if (removeAndAddSign) return closeShop();
    tweener.Update(time.seconds);
    breath.Update(time.ms, Position);
    // Being near renews playerInWayTimer to 600 ms, so he goes on facing her for that long after
    // she leaves before he walks again.
    if (disablePlayerInteraction || (!isNear() && playerInWayTimer < 1)) {
      walk(time.ms);
    } else {
      playerInWayTimer -= time.ms;
      turnToPlayer();
      if (isNear()) {
        playerInWayTimer = 600;
        offerTalk();
        talk();
      }
    }
    callOut();
  }

  // FrameX picks the kind of picture: 3 takes the large 50 by 55 cells, 1 and 2 the usual 32 by 32
  // ones with a shadow. Other values draw nothing.
  void Draw(SpriteBatch& batch) override {
    if (FrameX == Large) {
      batch.Draw(Sprite, {.at = lying(Position),
                          .cell = {50 * Frame, 793 + 55 * Row, 50, 55},
                          .origin = Center * 2,
                          .scale = Scale,
                          .effects = Se,
                          .depth = Position.Z});
    } else if (FrameX == 1 || FrameX == 2) {
      const Point sheet = block();
      drawPerson(batch, {sheet.X + 32 * Frame, sheet.Y + 32 * Row, 32, 32}, Color::White);
      drawPersonsShadow(batch);
    }
  }

 private:
  enum { Large = 3 };
  enum Patterns { Points, Across, UpAndDown, Clockwise, Anticlockwise };
  static constexpr int Rest = 2000;

  // Some shopkeepers go by the player's own clock.
  static bool isOpeningTime() {
    const std::time_t now = std::time(nullptr);
    const int hour = std::localtime(&now)->tm_hour;
    // Both ends count, so the shop is open from 9:00 until 17:59.
    return hour >= 9 && hour <= 17;
  }

  void closeShop() {
    Alive = removeAndAddSign = false;
    // Moved first, because sign and board are placed from the new Position. The sign ends up at
    // (+8, 0, -16) from where he stood.
    Position += Vector3{-8, 0, -64};
    Level& level = *Game1::CurrentLevel;
    level.place("Sign", Position + Vector3{16, 0, 48}).IDNumber = 235;
    AnimTile& board = level.placeScenery("Overworld/signs/sign2-16x16", lying(Position), Position.Z);
    board.zDepth += float(4 * board.offset.Y);
    level.makeSolid(board);
  }

  void walk(int ms) {
    if (waitTimer > 0) {
      waitTimer -= ms;
      return;
    }
    Timer += ms;
    if (Timer > 150) {
      Timer = 0;
      Frame = (Frame + 1) % (FrameX == Large ? 8 : 2);
    }
    if (pattern == Points) {
      goToPoint();
      return;
    }
    // Points returns earlier because it steps without Velocity and calls look itself.
    look(Velocity);
    const Vector2 from = wayPointPosition[0];
    // The distance is given in quarter units: the default 32 makes a way of 128. It must not be
    // negative, or the lower bound given to std::clamp would exceed the upper one.
    const Vector2 to = from + Vector2{4 * travelDistance.X, 4 * travelDistance.Y};
    if (pattern == Across) {
      pace(Position.X, Velocity.X, from.X, to.X);
    } else if (pattern == UpAndDown) {
      if (Velocity.Z == 0) Velocity.Z = 1;
      pace(Position.Z, Velocity.Z, from.Y, to.Y);
    } else {
      round(from, to);
    }
  }

  void look(Vector3 way) {
    if (way.X != 0) {
      Row = 2;
      Se = way.X < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    }
    // Tested last so that Z decides the row when both parts are set, as in UpAndDown, where
    // Velocity.X keeps its 2.
    if (way.Z != 0) Row = way.Z > 0 ? 1 : 3;
  }

  void turn() {
    waitTimer = Rest;
    Frame = 0;
  }

  void pace(float& at, float speed, float from, float to) {
    // Half the speed per update: Across moves 1, UpAndDown 0.5. Past an end he is put back on it,
    // turned round and left to rest.
    at += speed / 2;
    if (at >= from && at <= to) return;
    at = std::clamp(at, from, to);
    Velocity = Velocity * -1.f;
    turn();
  }

  // Each side reached turns the velocity by a quarter. Clockwise from (2, 0) gives Z 2 at the
  // right edge, X -2 at the bottom, Z -2 at the left and X 2 at the top. The clamp puts him back
  // inside, or the next update would find him outside again.
  void round(Vector2 from, Vector2 to) {
    const float way = pattern == Clockwise ? 1 : -1;
    Position += Velocity;
    if (Position.X > to.X || Position.X < from.X) {
      Position.X = std::clamp(Position.X, from.X, to.X);
      Velocity = {0, 0, Velocity.X * way};
    } else if (Position.Z > to.Y || Position.Z < from.Y) {
      Position.Z = std::clamp(Position.Z, from.Y, to.Y);
      Velocity = {-Velocity.Z * way, 0, 0};
    } else {
      return;
    }
    turn();
  }

  // One axis after the other.
  void goToPoint() {
    const Vector2 point = wayPointPosition[nextWaypoint];
    const bool x = xFirst[nextWaypoint];
    // approach returns true while he is still on his way, so the second axis waits until the first
    // is done.
    if (approach(x ? Axis::X : Axis::Z, x ? point.X : point.Y)) return;
    if (approach(x ? Axis::Z : Axis::X, x ? point.Y : point.X)) return;
    const int action = wayPointAction[nextWaypoint];
    // The action that shows row 0, frame 1 depends on the axis order: 3 when X goes first, 5
    // otherwise. With Z first, action 3 is simply row 3. Action 4 is row 2 flipped.
    const int standsUp = x ? 3 : 5;
    turn();
    Timer = 0;
    Row = action == standsUp ? 0 : action == 4 ? 2 : action;
    // Has to follow turn(), which sets Frame to 0.
    if (action == standsUp) Frame = 1;
    if (action == 4) Se = SpriteEffects::FlipHorizontally;
    nextWaypoint = Game1::Next(3);
  }

  bool approach(Axis axis, float target) {
    const float way = target - along(Position, axis);
    // The tolerance equals the step of 2, so he can't swing back and forth over the target. From
    // 95 to 100 he goes to 97 and 99 and stops there.
    if (way >= -2 && way <= 2) return false;
    Vector3 step;
    along(step, axis) = way > 0 ? 2 : -2;
    Position += step;
    look(step);
    return true;
  }

  std::array<Vector2, 3> wayPointPosition;
  std::array<int, 3> wayPointAction{};
  std::array<bool, 3> xFirst{true, true, true};
  int nextWaypoint = 0, waitTimer = 0;
  int pattern = Points;
  Point travelDistance{32, 32};
  int FrameX = 1;
  bool disablePlayerInteraction = false;
  bool removeAndAddSign = false;  // his shop is closed
};

OBJECT_KIND(NPC);

}  // namespace
