#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>

#include "tale/Sight.h"

// The one way-finder: where she can stand in this level, and how she gets there.
namespace tale {

// Where she wants to be.
struct Goal {
  std::function<bool(Vector2)> holds;
  bool isDry = true;  // no place where she swims will do
  std::optional<bool> highWater = {};
};
Goal anywhere();
Goal near(Vector2 place, float distance = 12);
Goal inside(Rectangle);
// In line with it and within her arm's length, on the side from which she faces that way.
Goal before(Rectangle, int facing = Any, int gap = 20);

// The level as it would be after some deeds. Without any it is as it is.
struct Supposed {
  std::set<int> thrown;                      // groups whose gates and bridges have changed
  std::set<int> solved;                      // groups that a puzzle has opened
  std::set<std::string> overcome;            // kinds that are in the way no more
  std::map<int, int> switched;               // how often the junctions of a group have been
  std::map<int, std::pair<int, int>> carts;  // the cells to which they have been ridden
  std::set<std::pair<int, int>> grown;       // bridges, by the cells of their roots
  bool highWater = Game1::WaterLevelUp;
  bool carries = false;  // a pot, with which she can't swim

  auto operator<=>(const Supposed&) const = default;
};

// A price for every spot of a grid of 16, and the ways over what can't be walked.
class Survey {
 public:
  enum Prices : std::uint8_t {
    Barred = 0,
    Open = 2,
    Narrow = 3,
    Swum = 6,
    Brink = 8,
    OnSlab = 12,
    Harmful = 20,
    Overgrown = 30,  // by something that she can clear away
    Shunned = 80
  };
  enum Leaps { None, Hop, Hook };
  struct Leap {
    Leaps kind;
    int facing, to, cost;
  };

  explicit Survey(Supposed = {});

  int spotAt(Vector2 place) const;
  Vector2 placeOf(int spot) const { return {float(spot % columns * Step), float(spot / columns * Step)}; }
  int standingAt(Vector2 place) const;  // the nearest spot that isn't barred, or -1
  int groundAt(Point cell) const { return ground.at(cell.Y, cell.X); }
  bool isWet(int spot) const { return groundAt(cellOf(placeOf(spot))) == ground::DeepWater; }
  bool meets(const Goal&, int spot) const;
  bool isWalled(Vector2 from, Vector2 to) const;  // for what flies straight
  std::optional<Vector2> hookLanding(Vector2 from, int facing) const;
  Thing* obstacleAt(Vector2 place) const;
  bool fillsItsWay(const Thing& log) const;
  void shun(Vector2 place, int around);

  static constexpr int Step = 16;
  const Supposed supposed;
  const int columns, rows;
  std::vector<std::uint8_t> prices;
  std::multimap<int, Leap> leaps;  // by the spot where they begin

 private:
  void layWater();
  void layDevices();
  void markGround();
  void markThing(Thing&);
  void addHops(const Thing& ledge);
  void addHooks(const Thing& post);
  bool isShut(const Thing& gate) const;
  bool isRimOfSlab(int spot) const;
  template <class Visit>
  void eachSpotIn(Rectangle, Visit);
  void mark(Rectangle feet, Prices);
  void markSolid(Rectangle);
  void markHole(Rectangle);

  Grid<int> ground;
  Things obstacles, posts, hookStoppers, raisedWalls;
};

// All that a moving slab ever covers.
Rectangle sweepOf(const Thing* slab);

// The cheapest ways from one spot: to all others, or until one meets the goal.
class Ways {
 public:
  Ways(const Survey&, int from, const Goal* until = nullptr);

  bool reaches(int spot) const { return spot >= 0 && costs[spot] != Never; }
  int first(const Goal&) const;  // the nearest spot that meets it, or -1
  int nearestTo(Vector2 place) const;
  std::vector<int> pathTo(int spot) const;
  int updatesTo(int spot) const;  // roughly

  const Survey& survey;
  std::vector<int> spots;  // all that are reached, the nearest first
  std::vector<int> costs;

 private:
  static constexpr int Never = 1 << 30;
  std::vector<int> cameFrom;
};

}  // namespace tale
