#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/things/KindName.h"
#include "core/world/Grid.h"
#include "core/world/Ground.h"
#include "core/world/Nearby.h"
#include "framework/Lifetime.h"
#include "framework/List.h"
#include "framework/Values.h"

class AnimTile;
class Enemy;
class LevelObject;
class Light;
class Remembered;
class SpriteBatch;
struct DrawCall;
struct LevelFile;
struct Placement;
struct Texture;

enum class Zones { overworld, jungles, canyons, darklands, labyrinth };

// One map and all that lives in it until the next one is entered.
class Level : public OfLevel {
 public:
  // An empty level, floor all over.
  Level(std::string name, int width, int height);

  // Enters a level: begins its lifetime, makes it Game1::CurrentLevel, fills it from its file and from what
  // is remembered of it, and puts the player at its start. If the file is missing or damaged, null and a line
  // in the log; then nothing at all has changed.
  static Level* load(std::string_view name);

  // Makes a thing of that kind and adds it. What is placed while the game runs is not part of the level's
  // file.
  LevelObject& place(KindName kind, Vector3 at);
  Enemy& placeEnemy(KindName kind, Vector3 at);
  // A parameter as a level's file gives it; all are set before the thing's Init.
  static void set(LevelObject&, std::string_view key, std::string_view value);
  static void set(Enemy&, std::string_view key, std::string_view value);
  AnimTile& placeScenery(std::string_view sheet, Vector2 at, float zDepth);
  Light& placeLight(std::string_view sheet, Vector2 at);
  // A solid piece of scenery gets its box only here (or while the level is filled), and loses it with its
  // life.
  void makeSolid(const AnimTile&);
  void removeScenery(std::string_view sheet);

  static Vector3 middleOf(int row, int column) { return {column * 64 + 32, 0, row * 64 + 32}; }
  static Point cellOf(Vector3 at) { return {toInt(at.X) / 64, toInt(at.Z) / 64}; }
  // What the ground does at a place: wall beyond the edges.
  int codeAt(Vector3 at) const { return Grid_Collision.at(cellOf(at).Y, cellOf(at).X); }
  void setCodeAt(Vector3 at, int code) { Grid_Collision.set(cellOf(at).Y, cellOf(at).X, code); }
  int codeBelowTide(int row, int column) const;
  // The cells to which open ones lead from there, the nearest first.
  template <class IsOpen>
  std::vector<Point> cellsFrom(Point start, IsOpen isOpen) const;
  // It was floor from the start, and neither planks nor paving.
  bool isSoil(Vector3 at) const { return !isHard.at(cellOf(at).Y, cellOf(at).X); }
  bool isJetty(Vector3 at) const { return jetties.at(cellOf(at).Y, cellOf(at).X); }
  // The colour of most of the ground there; none in the open air.
  std::optional<Color> paintAt(Vector3 at) const;
  // Nothing is there for a shadow to fall on.
  bool isOpenAir(Vector3 at) const {
    const int code = codeAt(at);
    return code == ground::OpenAir || (code != ground::Floor && !paintAt(at));
  }
  Color colourAt(Vector3 at) const;  // of what she treads on
  // The tide of the shell covers the place when it is in.
  bool isTidal(Vector3 at) const;
  // It covers the place now, be it only because the water laps over the ground beside it.
  bool isLapped(Vector3 at) const;
  bool isWet(Vector3 at) const { return codeAt(at) == ground::DeepWater || isLapped(at); }
  bool hasScenery(Rectangle at) const;       // that is solid
  bool isBehindScenery(Vector2 feet) const;  // that is taller than whoever stands there
  // The moving slab that carries whoever stands there, or at most so far beside it.
  const LevelObject* slabAt(Vector3 at, int beside = 0) const;
  // She can hop down southwards from there, so the cliff below is no wall to what is thrown over it.
  bool isLedge(Vector3 at) const;
  // Land is seen there: where it meets water, the ground is painted with round corners.
  // She swims right up to walls and woods, over their bank: it counts only if asked for.
  bool isBank(Vector3 at, bool alsoOfWalls = false) const;
  bool isKerb(Vector3 at) const;   // of a basin, in a cell of water
  bool flowsAt(Vector3 at) const;  // over a pit
  // Water is seen above the ground there. A falling tide bares it to walkers at once, but fades slowly.
  bool isCovered(Vector3 at) const;
  // The part of a cell that a code from 2 to 9 blocks; all of it for any other.
  static Rectangle wallOf(int code, int row, int column);
  // Calls hit(wall) for all that blocks the box in the cells up to `reach` away, row by row. `full` lists the
  // codes that block a whole cell. The box is not moved in between. Who wades finds the ground below the
  // tide.
  template <class Codes, class Hit>
  void walls(Vector3 at, int reach, Rectangle box, const Codes& full, Hit hit, bool wades = false) const;
  // The same for whole walls alone, which are all that stops a shot.
  template <class Hit>
  void wholeWalls(Vector3 at, Rectangle box, Hit hit) const;
  template <class Codes>
  bool hasWall(Rectangle place, const Codes& full, bool wades = false) const;
  // Neither such ground nor solid scenery is there.
  template <class Codes>
  bool isOpen(Rectangle place, const Codes& full) const {
    return !hasScenery(place) && !hasWall(place, full);
  }
  // How many corners of the box lie on such ground.
  template <class Test>
  int cornersOn(Rectangle box, Test isSuch) const;
  // The direction in which a picture leaves the land that some of its corners lie on.
  Vector3 wayOffLand(Rectangle picture) const;

  // Enemies meet each other and many things, so these find both by their place. That works from sortCrowd on
  // until scatterCrowd, which the play of the enemies stands between; else everybody is asked.
  void sortCrowd();
  void scatterCrowd() { isSorted = false; }
  template <class Meet>
  void enemiesNear(Rectangle box, Meet meet) const {
    meetNear(Enemies, enemiesByPlace, box, meet);
  }
  template <class Meet>
  void objectsNear(Rectangle box, Meet meet) const {
    meetNear(LevelObjects, objectsByPlace, box, meet);
  }

  // One of the things that grow in this region, for a pick-up's IDNumber.
  int randomIngredient() const;

  void DrawTiles(SpriteBatch&);
  void drawSurf(SpriteBatch&) const;  // round what stands in the tide
  // Lets somebody be seen through the scenery that hides them, faintly and in that colour, and the
  // heroine also through great enemies. Returns for how many pictures they have been `hiddenFor` by now: so
  // it comes and goes gently, and does not blink when they breathe. Who is taller than a cell has their `top`
  // in another.
  int drawHidden(SpriteBatch&, const Texture*, const DrawCall& somebody, Color, int hiddenFor = Long,
                 bool isHeroine = false, Rectangle top = {}) const;
  static constexpr int Long = 24;  // they are clearly seen by then
  static constexpr Color Heroine{130, 50, 200};
  static constexpr Color Danger{220, 40, 50};  // of whoever would hurt her
  // A shadow ends where a wall or the open air begins.
  void drawShadow(SpriteBatch&, const Texture*, DrawCall shadow) const;
  // What lies in the water ends at the bank.
  void drawAfloat(SpriteBatch&, const Texture*, const DrawCall& floating) const;
  // A mark on the ground ends at the water.
  void drawAshore(SpriteBatch&, const Texture*, const DrawCall& mark) const;
  void ChangeAnimTile();  // one step of the water and all else that moves in the ground

  std::string Name;
  int Width, Height;  // in tiles
  Zones Zone = Zones::overworld;
  List<Enemy*> Enemies;
  bool enemiesWait = false;  // for the end of a talk, of a song, or of a look elsewhere
  List<LevelObject*> LevelObjects;
  List<Light*> Lights;
  List<AnimTile*> Animations;
  List<Rectangle> Coll_Anims;  // the boxes of solid scenery
  Grid<int> Grid_Collision;
  struct DryCell {
    int row, column, code;
  };
  std::vector<DryCell> underWater;                    // what the ground was before the tide rose
  Grid<Tile> Grid_1, Grid_2, Grid_3, Grid_4, Grid_5;  // the lowest first
  std::vector<Point> DigSpots;                        // cells dug up during this visit
  std::vector<Vector3> FishingSpots_Positions;
  std::vector<int> FishingSpots_IDs;
  std::vector<Rectangle> kerbs;
  std::optional<Color> slime;  // of rings and drops, if it fills the water
  bool oddeven = false;        // slow pictures in the ground change every other time

 private:
  void fill(const LevelFile&);
  void readGround(const LevelFile&);
  void readSettings(const Placement&);
  void placeFromFile(const Placement&, Remembered&, int& draggables);
  void clearBelowBridge(const LevelObject& bridge);
  void placeEnemyFromFile(const Placement&, const Remembered&);
  void populateUsingGrid();

  template <class Thing, class Meet>
  void meetNear(const List<Thing*>& all, const Nearby<Thing>& byPlace, Rectangle box, Meet meet) const {
    if (isSorted) return byPlace.visit(box, meet);
    for (Thing* thing : all) meet(*thing);
  }
  Grid<bool> isHard, jetties;
  Nearby<Enemy> enemiesByPlace;
  Nearby<LevelObject> objectsByPlace;
  bool isSorted = false;
};

template <class IsOpen>
std::vector<Point> Level::cellsFrom(Point start, IsOpen isOpen) const {
  Grid<bool> seen(Height, Width, true);
  seen.set(start.Y, start.X, true);
  std::vector<Point> cells{start};
  for (size_t i = 0; i < cells.size(); ++i) {
    for (const Point way : {Point{0, -1}, {1, 0}, {0, 1}, {-1, 0}}) {
      const Point next{cells[i].X + way.X, cells[i].Y + way.Y};
      if (seen.at(next.Y, next.X) || !isOpen(next)) continue;
      seen.set(next.Y, next.X, true);
      cells.push_back(next);
    }
  }
  return cells;
}

template <class Codes, class Hit>
void Level::walls(Vector3 at, int reach, Rectangle box, const Codes& full, Hit hit, bool wades) const {
  Point cell = cellOf(at);
  for (int row = std::max(0, cell.Y - reach); row <= std::min(Height - 1, cell.Y + reach); ++row)
    for (int column = std::max(0, cell.X - reach); column <= std::min(Width - 1, cell.X + reach); ++column) {
      int code = wades ? codeBelowTide(row, column) : Grid_Collision.at(row, column);
      if (code <= ground::Floor) continue;
      bool whole = std::find(std::begin(full), std::end(full), code) != std::end(full);
      if (!whole && (code < 2 || code > 9)) continue;
      Rectangle wall = wallOf(whole ? int(ground::Wall) : code, row, column);
      if (wall.Intersects(box)) hit(wall);
    }
}

template <class Codes>
bool Level::hasWall(Rectangle place, const Codes& full, bool wades) const {
  bool found = false;
  const Vector3 middle{place.X + place.Width / 2.f, 0, place.Y + place.Height / 2.f};
  const int reach = 1 + std::max(place.Width, place.Height) / 128;
  walls(
      middle, reach, place, full, [&](Rectangle) { found = true; }, wades);
  return found;
}

template <class Test>
int Level::cornersOn(Rectangle box, Test isSuch) const {
  int count = 0;
  for (int x : {box.Left(), box.Right()})
    for (int z : {box.Top(), box.Bottom()})
      if (Grid_Collision.has(z / 64, x / 64)) count += isSuch(Grid_Collision.at(z / 64, x / 64));
  return count;
}

template <class Hit>
void Level::wholeWalls(Vector3 at, Rectangle box, Hit hit) const {
  const Point cell = cellOf(at);
  for (int row = std::max(0, cell.Y - 1); row <= std::min(Height - 1, cell.Y + 1); ++row)
    for (int column = std::max(0, cell.X - 1); column <= std::min(Width - 1, cell.X + 1); ++column) {
      if (Grid_Collision.at(row, column) != ground::Wall) continue;
      const Rectangle wall = wallOf(ground::Wall, row, column);
      if (wall.Intersects(box)) hit(wall);
    }
}
