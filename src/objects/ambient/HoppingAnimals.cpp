#include <algorithm>
#include <cctype>
#include <optional>

#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/Wander.h"
#include "state/Motion.h"

namespace {

// How a small animal gets along. One that runs moves in every frame, one that hops only while it is in the
// air.
struct Gait {
  int last;  // frame
  int takesOff, lands;
  bool hops;
  int fleeingAgain;  // the frame after the last while it flees
  float fleeingSpeed;
  int skipped = -1;  // a frame that is not part of the hop
};

// Small animals that live near their home and run for a tree when she comes near. They vanish there, and are
// back when the level is entered again.
class SmallAnimal : public LevelObject {
 public:
  void Update(GameTime time) override {
    if (!inited) settle();
    if (!Alive) return;
    const int ms = slowed(time);
    if (animation == Animations::RunToTree) {
      flee(ms);
    } else {
      if (animation == Animations::Walk)
        walk(ms);
      else if ((Timer -= ms) < 0)
        idled();
      if (GetDistanceToPlayer() < 160) seekRefuge();
    }
    const Level& level = *Game1::CurrentLevel;
    if (Position.X < -64 || Position.X > float(level.Width * 64 + 64) || Position.Z < -64 ||
        Position.Z > float(level.Height * 64 + 64))
      Alive = false;
  }

  void Draw(SpriteBatch& batch) override {
    const bool isInWood = animation == Animations::RunToTree && isClosed(Position);
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {FrameSize.X * Frame, FrameSize.Y * Row, FrameSize.X, FrameSize.Y},
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = isInWood ? 3 + Zdepth / 100 : Position.Z + Zdepth});
  }

 protected:
  enum class Animations { Idle, Walk, Stand, RunToTree };

  SmallAnimal(std::string name, Vector3 at, const Gait& gait, Point frame, Vector2 center, Point steps)
      : LevelObject(std::move(name), at), gait(gait), steps(steps) {
    Size = {6, 6, 6};
    FrameSize = frame;
    Center = center;
    Timer = Game1::Next(200);
    CollisionInts.push_back(ground::ShallowWater);
  }

  virtual void idled() { setOff(); }
  virtual void seekRefuge() { runToTree(); }
  virtual void fled() {}  // another step

  void setOff() {
    animation = Animations::Walk;
    SecondTimer = Game1::Next(steps.X, steps.Y);
    Velocity = wander(*this, startPosition, 130, 1.5f);
  }

  void rest(Animations how, int frame) {
    animation = how;
    Frame = frame;
    Timer = Game1::Next(1000, 2000);
  }

  void runTo(Vector2 refuge) { runTo(refuge, refuge); }

  // By way of a place on the way there.
  void runTo(Vector2 refuge, Vector2 by) {
    treePosition = refuge;
    next = by;
    const Vector2 way = (next - PositionV2()).Normalized() * gait.fleeingSpeed;
    Velocity = {way.X, 0, way.Y};
    animation = Animations::RunToTree;
  }

  // The nearest one that doesn't stand where she comes from, nor beyond water or a wall.
  void runToTree() {
    const Vector2 here = PositionV2(), her = Game1::player->PositionV2();
    std::optional<Vector2> nearest;
    Vector2 by;
    float distance = 10000;
    for (const AnimTile* tile : Game1::CurrentLevel->Animations) {
      const auto hideout = hideoutAt(*tile);
      if (!hideout || Vector2::Distance(here, *hideout) >= distance) continue;
      const bool isAside = her.X > here.X ? hideout->X < here.X : hideout->X > here.X;
      const bool isBehind = her.Y < here.Y ? hideout->Y > here.Y : hideout->Y < here.Y;
      constexpr int Edge = 16;  // of the wood, around a crown
      const Rectangle crown(toInt(tile->position.X) - Edge, toInt(tile->position.Y) - Edge,
                            4 * tile->width + 2 * Edge, 4 * tile->height + 2 * Edge);
      const auto isThere = [&](Vector3 at) { return crown.Contains(toInt(at.X), toInt(at.Z)); };
      if (!isAside && !isBehind) continue;
      const auto corner = cornerOf(*tile);
      if (corner ? !canReach(*corner, [](Vector3) { return false; }) : !canReach(*hideout, isThere)) continue;
      distance = Vector2::Distance(here, *hideout);
      nearest = hideout;
      by = corner.value_or(*hideout);
    }
    if (nearest) runTo(*nearest, by);
  }

  // Until it is there, nothing in the straight way would stop it.
  template <class IsThere>
  bool canReach(Vector2 refuge, IsThere isThere) const {
    constexpr float Step = 16;
    const Vector2 way = refuge - lying(Position);
    for (float gone = Step; gone < way.Length(); gone += Step) {
      const Vector2 part = way * (gone / way.Length());
      const Vector3 at = Position + Vector3{part.X, 0, part.Y};
      if (isThere(at)) return true;
      if (std::ranges::find(CollisionInts, Game1::CurrentLevel->codeAt(at)) != CollisionInts.end())
        return false;
    }
    return true;
  }

  int SecondTimer = 0;         // steps or hops still to do
  Vector2 treePosition, next;  // where it hides, and where it runs first

 private:
  // Behind the crown of a tree, or under those of a wood. What is low is a dead tree, or the shade of one.
  static std::optional<Vector2> hideoutAt(const AnimTile& tile) {
    constexpr int Low = 53;
    if (isTree(tile)) {
      if (tile.height <= Low || tile.center.Y > float(tile.height)) return {};
      return tile.position + Vector2{2 * tile.width, 4 * (2 * tile.height / 5)};
    }
    const Vector2 trunk = tile.position + Vector2{2 * tile.width, 4 * tile.height - 64};
    if (!isNamed(tile, "/wood") || !isClosed({trunk.X, 0, trunk.Y})) return {};
    return trunk - Vector2{0, 40};
  }

  // Before a tree it is seen until it has run round it.
  std::optional<Vector2> cornerOf(const AnimTile& tile) const {
    const float foot = tile.position.Y + 4 * tile.center.Y, middle = tile.position.X + float(2 * tile.width);
    if (!isTree(tile) || Position.Z < foot) return {};
    const float aside = float(2 * tile.width + 2 * FrameSize.X);
    return Vector2{Position.X < middle ? middle - aside : middle + aside, foot - 16};
  }

  static bool isTree(const AnimTile& tile) { return isNamed(tile, "tree"); }

  static bool isNamed(const AnimTile& tile, std::string_view word) {
    const auto same = [](char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == b; };
    return std::search(tile.name.begin(), tile.name.end(), word.begin(), word.end(), same) != tile.name.end();
  }

  static bool isClosed(Vector3 at) { return ground::isWall(Game1::CurrentLevel->codeAt(at)); }

  // Somewhere on its cell; beside it if that is taken.
  void settle() {
    inited = true;
    const Level& level = *Game1::CurrentLevel;
    const Point cell = Level::cellOf(Position);
    Position.X = float(cell.X * 64 + Game1::Next(16, 48));
    Position.Z = float(cell.Y * 64 + Game1::Next(16, 48));
    if (cell.X < 1 || cell.Y < 1 || cell.X >= level.Width - 1 || cell.Y >= level.Height - 1) {
      Alive = false;
      return;
    }
    for (const Vector3 beside :
         {Vector3{}, Vector3{64, 0, 0}, Vector3{-64, 0, 0}, Vector3{0, 0, 64}, Vector3{0, 0, -64}}) {
      if (level.codeAt(Position + beside) != ground::Floor) continue;
      Position += beside;
      startPosition = Position;
      return;
    }
    Alive = false;
  }

  // True after each step of one that runs, and after each hop.
  bool stepFrame(int ms, int again) {
    if (!frameIsOver(ms, 80)) return false;
    if (++Frame == gait.skipped) ++Frame;
    if (Frame <= gait.last) return !gait.hops;
    Frame = again;
    return true;
  }
  bool moves() const { return Frame >= gait.takesOff && Frame <= gait.lands; }

  void face() {
    if (Velocity.X != 0) Se = Velocity.X < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  void walk(int ms) {
    if (stepFrame(ms, 0) && --SecondTimer == 0) return rest(Animations::Idle, 0);
    if (moves()) {
      Position.X += Velocity.X * Game1::TimeDelta;
      CollisionX();
      Position.Z += Velocity.Z * Game1::TimeDelta;
      CollisionZ();
    }
    face();
  }

  void flee(int ms) {
    stepFrame(ms, gait.fleeingAgain);
    if (moves()) Position += Velocity * Game1::TimeDelta;
    face();
    if (Vector2::Distance(PositionV2(), next) < 8) {
      if (next == treePosition)
        Alive = false;
      else
        runTo(treePosition);
    }
    fled();
  }

  const Gait& gait;
  Point steps;  // of one walk, at least and below
  Vector3 startPosition;
  bool inited = false;

 protected:
  Animations animation = Animations::Idle;
};

// Now and then it sits up before it goes on.
class Chipmunk final : public SmallAnimal {
 public:
  explicit Chipmunk(Vector3 at) : SmallAnimal("Chipmunk", at, Runs, {14, 14}, {7, 10}, {10, 20}) {}

 private:
  static constexpr Gait Runs{1, 0, 2, false, 0, 4.5f};

  void idled() override {
    if (animation == Animations::Stand) return rest(Animations::Idle, 0);
    if (Game1::Next(10) > 4 || forcewalk) {
      forcewalk = false;
      return setOff();
    }
    forcewalk = true;
    rest(Animations::Stand, 2);
  }

  bool forcewalk = false;
};

OBJECT_KIND(Chipmunk);

// It prefers to dive into the nearest water.
class Frog final : public SmallAnimal {
 public:
  explicit Frog(Vector3 at) : SmallAnimal("Frog", at, Leaps, {12, 17}, {6, 14}, {1, 4}) {
    Timer = Game1::Next(1000);
    std::erase(CollisionInts, int(ground::ShallowWater));
  }

 private:
  static constexpr int Landed = 8;
  static constexpr Gait Leaps{10, 2, 5, true, 1, 5, 7};

  void seekRefuge() override {
    const Level& level = *Game1::CurrentLevel;
    const auto isDeep = [&](Vector3 at) { return level.codeAt(at) == ground::DeepWater; };
    const Point cell = Level::cellOf(Position);
    Point from{cell.X - 1, cell.Y - 1}, to{cell.X + 1, cell.Y + 1};
    for (int scan = 0; scan < 10; ++scan) {
      for (int row = std::max(from.Y, 0); row <= std::min(to.Y, level.Height - 1); ++row)
        for (int column = std::max(from.X, 0); column <= std::min(to.X, level.Width - 1); ++column)
          if (level.Grid_Collision.at(row, column) == ground::DeepWater &&
              canReach(lying(Level::middleOf(row, column)), isDeep))
            return runTo(lying(Level::middleOf(row, column)));
      from = {from.X - 1, from.Y - 1};
      to = {to.X + 2, to.Y + 2};
    }
    runToTree();
  }

  void fled() override {
    const bool isDown = Frame >= Landed || !Alive;
    if (!isDown || Game1::CurrentLevel->codeAt(Position) != ground::DeepWater) return;
    Alive = false;
    for (int i = 0; i < 20; ++i) {
      const Vector3 from{Game1::Next(-8, 8), 0, Game1::Next(4, 7)};
      const Vector3 velocity{Game1::Next(-3, 3), Game1::Next(3, 5), Game1::Next(2, 3)};
      const int size = Game1::Next(1, 3);
      spawn<P_WaterSquare>(Position + from, velocity, Vector3{size, 0, size}, Color::LightBlue);
    }
    spawn<WaterRipple>(Vector3{Position.X, 0, Position.Z}, 3, 4.f);
  }
};

OBJECT_KIND(Frog);

class Lizard final : public SmallAnimal {
 public:
  explicit Lizard(Vector3 at) : SmallAnimal("Lizard", at, Runs, {18, 9}, {9, 6}, {10, 20}) {}

 private:
  static constexpr Gait Runs{5, 0, 5, false, 0, 5};
};

OBJECT_KIND(Lizard);

class Rabbit final : public SmallAnimal {
 public:
  explicit Rabbit(Vector3 at) : SmallAnimal("Rabbit", at, Hops, {16, 15}, {8, 12}, {3, 6}) {}

 private:
  static constexpr Gait Hops{6, 2, 4, true, 2, 5};
};

OBJECT_KIND(Rabbit);

}  // namespace
