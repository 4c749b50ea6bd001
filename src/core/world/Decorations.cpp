/*
 * Goes once through the scenery of a level and adds what belongs to it, looking pieces up by their
 * full picture names in the tables below. The functions named `is...` both recognise a piece and
 * furnish it; the first one to say yes ends the search, and only what none of them knows reaches
 * `layFlat`. New scenery joins the same list and is visited in its turn. At the end the pieces
 * that were replaced are removed and the flat ones are put in order by `stackFlat`. Positions are
 * in world units, four to a pixel of a picture.
 */
#include "core/world/Decorations.h"

#include <algorithm>
#include <cctype>
#include <string>
#include <utility>
#include <vector>

#include "core/things/LevelObject.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "state/Game1.h"

namespace {

// The offsets are in world units from the tree's position, `z` going down the level.
constexpr struct {
  std::string_view tree, shadow;
  int x, z;  // of the shadow beside the tree
} trees[] = {
    {"Overworld/tree-60x64x1", "Overworld/treeShadow-56x30x1", 8, 180},
    {"jungles/tree-42x42x1", "jungles/treeShadow-42x32x1", 0, 72},
    {"darklands/tree-58x67x1", "darklands/treeShadow-58x24x1", 0, 188},
    {"canyonlands/canyonTree-58x64x1", "canyonlands/canyonTreeShadow-54x40x1", 8, 140},
    {"canyonlands/canyonTree2-58x64x1", "canyonlands/canyonTreeShadow-54x40x1", 8, 140},
    {"labyrinth/tree-57x56x1", "labyrinth/treeShadow-52x24x1", 12, 168},
};

// The number goes to the emitter as the Z of its velocity.
enum Fume { None, Smoke = 1, Mist = 3 };
// Only `minOpacity` is compared with this. Where it is set, both opacities of the row are used.
constexpr int AsUsual = 0;  // the light's own opacities

// Offsets count from the tile's position. In `fumeAt` Y is the height above the ground and Z goes
// down the level.
constexpr struct {
  std::string_view lamp;
  int lightX, lightZ, opacity;  // no opacity: no light
  int minOpacity, maxOpacity;
  Fume fume = None;
  Vector3 fumeAt{};
} lamps[] = {
    {"HouseDecor/torch-14x24x8", -284, -285, 100, AsUsual, AsUsual},
    {"jungles/tikiTorch-10x29x6", -296, -272, 100, AsUsual, AsUsual, Smoke, {8, 80, 90}},
    {"darklands/lantern-25x29x4", 0, 0, 0, AsUsual, AsUsual, Mist, {52, 72, 124}},
    {"canyonlands/torch-16x17x4", -284, -284, 80, AsUsual, AsUsual, Smoke, {20, 56, 62}},
    {"turtle/revazeTorch-15x20x8", -288, -264, 100, 130, 85, Smoke, {16, 56, 62}},
    {"turtle/lantern-12x14x1", -296, -280, 80, 90, 60},
    {"temple/torchPot-16x20x4", -288, -264, 100, 150, 100, Smoke, {20, 56, 62}},
    {"temple/wallTorch-16x23x4", -288, -264, 100, 100, 55},
    {"darklandsDungeon/groundTorch-16x21x5", -288, -264, 100, 100, 55, Smoke, {20, 56, 62}},
    {"darklandsDungeon/wallTorch-10x21x8", -300, -264, 100, 100, 55},
    {"labyrinth/torch-15x19x8", -288, -264, 100, 100, 55, Smoke, {20, 56, 62}},
    {"labyrinth/wallSconce-16x24x8", -300, -264, 100, 150, 100},
    {"castle/brazier-22x34x4", -272, -248, 100, 150, 100},
};

// Where somebody cooks or forges: the mouth of a chimney or the tip of a fire, in pixels of the picture.
constexpr struct {
  std::string_view sheet;
  int x, y;
  int interval = 600;  // ms
  bool isMagic = false;
} hearths[] = {
    {"Overworld/lilyHouse-68x67x1", 50, 2},
    {"Overworld/houseSm-46x55x1", 36, 1},
    {"Overworld/houseTavern-88x57x1", 14, 2},
    {"Overworld/houseBlackSmith-95x59x1", 45, 2},
    {"Overworld/willowHouse-162x114x1", 133, 21, 140, true},
    {"Overworld/charcoalKiln-74x68x1", 36, 28, 300},
    {"Overworld/charcoalKiln-96x80x4", 44, 31, 300},
    {"Overworld/campFire-30x30x4", 15, 10},
    {"Overworld/spit-54x38x4", 27, 5},
    {"jungles/boarSpit-85x48x4", 44, 8},
    {"jungles/fishSpit-44x29x3", 22, 10},
    {"canyonlands/house-90x74x1", 16, 20},
    {"canyonlands/gourdHut-112x104x1", 87, 24, 140, true},
    {"darklands/cottage-80x82x1", 58, 4},
    {"darklands/bakery-82x68x1", 61, 5},
    {"darklands/stiltHut-90x98x1", 68, 16},
    {"garden/kiln-142x116x4", 106, 16},
};

// `x` and `z` say where the object goes, from the tile's position; the rest is handed to it
// unchanged.
constexpr struct {
  std::string_view rock;
  int x, z, number;
  Vector2 center;
  Vector3 size;
} rocks[] = {
    {"Overworld/rock-32x37x1", 64, 96, 0, {16, 34}, {30, 0, 18}},
    {"Overworld/rock-16x16x1", 32, 36, 2, {16, 35}, {16, 0, 8}},
    {"Overworld/rock-16x15x1", 32, 36, 3, {16, 36}, {16, 0, 8}},
    {"Overworld/rock-32x28x1", 64, 68, 1, {16, 33}, {32, 0, 14}},
    {"Overworld/rock-22x18x1", 44, 48, 10, {17, 40}, {18, 0, 8}},
    {"jungles/rock-32x28x1", 60, 76, 6, {16, 39}, {32, 0, 14}},
    {"jungles/rock-21x21x1", 48, 52, 18, {17, 40}, {18, 0, 8}},
};

constexpr std::string_view flowers[] = {"Overworld/flowers-7x8x7", "Overworld/flowerP-7x8x1",
                                        "Overworld/flowerW-7x8x1"};
constexpr std::string_view flatPieces[] = {"Overworld/doorFloor-16x18x1", "labyrinth/shackle3-26x15x1",
                                           "labyrinth/lgBottom-60x31x1", "labyrinth/midBottom-60x27x1",
                                           "labyrinth/smBottom-50x25x1"};
constexpr std::string_view lowPieces[] = {"Overworld/waterWave-5x3x13", "jungles/steps-16x15x1"};

// Compares whole names, so another size or number of frames in the name is another picture.
template <class List>
bool isOneOf(const List& list, std::string_view name) {
  return std::find(std::begin(list), std::end(list), name) != std::end(list);
}

// The flowers of a level file stand still. Each gets a picture that sways, and is seen no more.
void sway(Level& level, AnimTile& flower) {
  // The first kind has its colours as frames, so frame 3 becomes flowerBounce3; for the others
  // chance picks one.
  int colour = flower.name == flowers[0] ? flower.frame : Game1::Next(7);
  AnimTile& swaying =
      level.placeScenery("Overworld/flowerBounce" + std::to_string(colour) + "-7x9x7", flower.position, 2);
  // Some get a frame and a speed of their own, so that a bed of flowers does not sway in step.
  if (Game1::Next(10) > 5) {
    swaying.frame = Game1::Next(7);
    swaying.fps = 1.5f;
  }
  swaying.center = {3, 8};
  // This depth stays: when `decorate` comes to the new picture, no table or word in `layFlat` fits
  // its name.
  swaying.additionalZdepth = Game1::RandomFloat(1, 999, 1000);
  flower.opacity = 0;
}

bool isTree(Level& level, AnimTile& tile) {
  for (const auto& row : trees) {
    if (row.tree != tile.name) continue;
    // A tree of this kind that the level has put far back keeps its depth.
    bool liesBack = tile.name == "darklands/tree-58x67x1" && tile.additionalZdepth <= -100;
    // Trees in one row differ by where they stand: at X 1500 it is -7.5, at 3000 it is -7. The
    // shadow placed next is laid flat when the loop reaches it.
    if (!liesBack) tile.additionalZdepth = tile.position.X / 3000 - 8;
    level.placeScenery(row.shadow, tile.position + Vector2(row.x, row.z), 4);
    return true;
  }
  return false;
}

// The player walks behind the crown and before the trunk.
bool isBigTree(Level& level, AnimTile& tile) {
  // One picture cannot be both before and behind somebody, so three new ones take its place.
  if (tile.name != "Overworld/bigTree-75x90x1") return false;
  level.placeScenery("Overworld/bigTreeShadow-100x44x1", tile.position + Vector2(-48, 264), 4);
  AnimTile& trunk = level.placeScenery("Overworld/bigTreeBase-56x22x1", tile.position + Vector2(36, 272), 4);
  trunk.additionalZdepth = Game1::RandomFloat(1, 999, 1000);
  AnimTile& crown =
      level.placeScenery("Overworld/bigTreeTop-75x73x1", tile.position, tile.position.Y + tile.center.Y * 4);
  crown.additionalZdepth = Game1::RandomFloat(1, 999, 1000) - 40;
  // Only marked here, because `decorate` is still walking the list; it removes the tile
  // afterwards.
  tile.Alive = false;
  return true;
}

// `middle` is in pixels of the ring's picture, `room` in world units.
constexpr struct {
  std::string_view reed, ring;
  Vector2 middle;  // of the ring
  float room;      // that it wants
} reeds[] = {{"Overworld/cattails-26x28x2", "Overworld/reedRing-28x9x2", {14, 6}, 64},
             {"Overworld/waterGrass-14x15x1", "Overworld/reedRing-16x7x2", {8, 4}, 40}};

// Out in the water it has a ring round it. The cells along a bank are partly land.
constexpr Vector2 Around[] = {{0, 0}, {-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
// Looks at the foot and at eight points round it, `room` away. For cattails with their foot at
// (640, 320) these reach from 576 to 704 across and from 256 to 384 down, and one that is not
// water is enough to leave out the ring. The answer is true even then, as the reed has been
// recognised.
bool isReed(Level& level, const AnimTile& tile) {
  for (const auto& row : reeds) {
    if (row.reed != tile.name) continue;
    const Vector2 foot = tile.position + tile.center * 4;
    const bool isOpen = std::ranges::all_of(Around, [&](Vector2 way) {
      return ground::isWater(level.codeAt({foot.X + way.X * row.room, 0, foot.Y + way.Y * row.room}));
    });
    // Puts the ring's middle on the foot: {14, 6} is 56 and 24 units, so for a foot at (640, 320)
    // it is placed at (584, 296).
    if (isOpen) level.placeScenery(row.ring, foot - row.middle * 4, 4);
    return true;
  }
  return false;
}

// The velocity carries settings here: X is the interval and Z the kind. The emitter is returned so
// that `isHearth` can change the interval.
LevelObject& placeFume(Level& level, Vector3 at, Fume fume) {
  LevelObject& emitor = level.place("Emitor", at);
  emitor.Size = {6, 0, 4};
  emitor.Velocity = Vector3(1780, 1, fume);  // one every 1780 ms
  return emitor;
}

bool isHearth(Level& level, const AnimTile& tile) {
  for (const auto& row : hearths) {
    if (row.sheet != tile.name) continue;
    // For the mouth at {50, 2} of a picture 67 high, that is 188 to the right and 260 up.
    const int left = 4 * row.x - 12, height = 4 * (tile.height - row.y);
    // The emitter stands at the lower edge of the picture and is raised from there, so its place
    // in depth is that of the house's front and not of the roof.
    const Vector3 foot{tile.position.X, 0, tile.position.Y + 4 * tile.height};
    LevelObject& emitor = placeFume(level, foot + Vector3(left, height, 0), Smoke);
    emitor.Velocity.X = float(row.interval);
    // 1 for magic smoke, 0 for any other.
    emitor.Row = row.isMagic;
    return true;
  }
  return false;
}

// Light and fume do not depend on each other: a row without opacity can still give mist, and one
// without fume just a light.
bool isLamp(Level& level, const AnimTile& tile) {
  for (const auto& row : lamps) {
    if (row.lamp != tile.name) continue;
    if (row.opacity > 0) {
      Light& light = level.placeLight("wasteTorch-158x158", tile.position + Vector2(row.lightX, row.lightZ));
      // By day a torch only shimmers: two of them would bleach a path.
      light.opacity = float(row.opacity) * (Game1::Dark_Level > 0 ? 1.f : 0.5f);
      if (row.minOpacity != AsUsual) {
        // In a dark level this torch gets stronger limits than its row has.
        bool isNeeded = tile.name == "labyrinth/torch-15x19x8" && Game1::Dark_Level >= 1;
        light.minOpacity = isNeeded ? 200 : row.minOpacity;
        light.maxOpacity = isNeeded ? 150 : row.maxOpacity;
        light.fadeInSpeed = light.fadeOutSpeed = 0.1f;
      }
    }
    // A tile's Y is the level's Z. For a tikiTorch at (320, 640) the smoke starts at (328, 80,
    // 730).
    if (row.fume != None)
      placeFume(level, row.fumeAt + Vector3(tile.position.X, 0, tile.position.Y), row.fume);
    return true;
  }
  return false;
}

// A bookshelf stays as it is and gets a thrower in front. A rock is replaced: its tile stays in
// the list, but unseen and without collision, and the object takes over.
bool isBookshelfOrRock(Level& level, AnimTile& tile) {
  if (tile.name == "darklandsDungeon/bookShelf-20x32x1" ||
      tile.name == "darklandsDungeon/bookShelf-31x32x1") {
    // Half the width in world units: 20 pixels make 80, so 40. The wider shelf has its own number.
    float middle = tile.width == 20 ? 40 : 64;
    level.place("BookCaseThrower", {tile.position.X + middle, 0, tile.position.Y + 96});
    return true;
  }
  for (const auto& row : rocks) {
    if (row.rock != tile.name) continue;
    tile.opacity = 0;
    tile.collidable = false;
    LevelObject& rock = level.place("BombableGeneric", {tile.position.X + row.x, 0, tile.position.Y + row.z});
    rock.IDNumber = row.number;
    rock.Center = row.center;
    rock.Size = row.size;
    return true;
  }
  return false;
}

// What lies flat, grows low or hangs has its place in the order of drawing whatever its row.
constexpr float Flat = 1;
// The first match counts, and a piece that fits none keeps its depth. Shadows and carpets are
// found whatever their capitals, while the words for hanging things must match exactly. The
// original of a swaying flower comes through here as well.
void layFlat(AnimTile& tile) {
  std::string small = tile.name;
  std::transform(small.begin(), small.end(), small.begin(), [](unsigned char c) { return std::tolower(c); });
  auto has = [](const std::string& name, const char* part) { return name.find(part) != name.npos; };
  if (isOneOf(flatPieces, tile.name) || has(small, "shadow") || has(small, "carpet")) {
    tile.zDepth = Flat;
    tile.additionalZdepth = Game1::RandomFloat(800, 990, 1000);
  } else if (isOneOf(flowers, tile.name) || isOneOf(lowPieces, tile.name)) {
    tile.zDepth = 2;
    tile.additionalZdepth = Game1::RandomFloat(1, 500, 1000);
  } else if (has(tile.name, "vine") || has(tile.name, "waterDrip") || has(tile.name, "slimeDrip")) {
    tile.zDepth = 3;
    tile.additionalZdepth = Game1::RandomFloat(1, 900, 5000);
  }
}

// Chance gives their depths, but a rug lies on a larger one, and a shadow on both.
void stackFlat(Level& level) {
  // The depths are only dealt out anew among the pieces, so the set of values stays the same.
  std::vector<AnimTile*> pieces;
  std::vector<float> depths;
  for (AnimTile* tile : level.Animations) {
    if (tile->zDepth != Flat) continue;
    pieces.push_back(tile);
    depths.push_back(tile->additionalZdepth);
  }
  // False sorts before true, so shadows come last. The area is negative to put large pieces first:
  // 60 by 31 gives -1860, before -288 for 16 by 18.
  const auto layer = [](const AnimTile* tile) {
    return std::pair{tile->name.find("hadow") != tile->name.npos, -tile->width * tile->height};
  };
  // Stable, so that pieces of equal size keep the order of the list.
  std::stable_sort(pieces.begin(), pieces.end(),
                   [&](const AnimTile* a, const AnimTile* b) { return layer(a) < layer(b); });
  std::sort(depths.begin(), depths.end());
  // The largest rug gets the lowest depth and the smallest shadow the highest.
  for (std::size_t i = 0; i < pieces.size(); ++i) pieces[i]->additionalZdepth = depths[i];
}

}  // namespace

void decorate(Level& level) {
  // The list grows on the way: shadows are laid flat, too.
  for (AnimTile* tile : level.Animations) {
    if (isOneOf(flowers, tile->name)) sway(level, *tile);
    // The order of the calls matters only in that the first yes skips the rest, `layFlat`
    // included.
    if (!isTree(level, *tile) && !isBigTree(level, *tile) && !isLamp(level, *tile) &&
        !isHearth(level, *tile) && !isReed(level, *tile) && !isBookshelfOrRock(level, *tile))
      layFlat(*tile);
  }
  // Not before the loop is over, as removing a tile would disturb the walk through the list.
  level.Animations.removeIf([](AnimTile* tile) { return !tile->Alive; });
  // Last, because it needs the depths of all flat pieces, also of the shadows added on the way.
  stackFlat(level);
}
