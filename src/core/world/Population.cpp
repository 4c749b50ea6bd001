// What a level's file only hints at: where the player starts, what grows, flies and lurks there today.

#include <iterator>

#include "core/effects/Particle.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Decorations.h"
#include "core/world/Level.h"
#include "framework/Ref.h"
#include "state/Game1.h"
#include "state/ItemList.h"

namespace {

using Ingredients = std::initializer_list<IngredientList>;

// Each table is drawn from evenly, so an item's chance is one in the length of its table.
constexpr IngredientList overworldItems[] = {IngredientList::Mushroom, IngredientList::Clover,
                                             IngredientList::Tulip, IngredientList::Chrysanthemum};
constexpr IngredientList jungleGrassItems[] = {IngredientList::Toadstool, IngredientList::Willow,
                                               IngredientList::Skyorrin, IngredientList::CanyonWisp};
constexpr IngredientList beachItems[] = {IngredientList::Spikeshell, IngredientList::Clam,
                                         IngredientList::Snailshell, IngredientList::Starfish,
                                         IngredientList::Seaweed,    IngredientList::Fishbones};
constexpr IngredientList canyonItems[] = {IngredientList::Sunkiss,     IngredientList::Jojoba,
                                          IngredientList::DesertPuff,  IngredientList::WaterDrop,
                                          IngredientList::FlameTongue, IngredientList::CactusRose};
// RootWeed must stay last: pickUpAtSpot leaves out the last entry, while randomIngredient draws
// from all six.
constexpr IngredientList darklandsItems[] = {IngredientList::RedMushroom,    IngredientList::GreenMushroom,
                                             IngredientList::PurpleMushroom, IngredientList::Aster,
                                             IngredientList::Raze,           IngredientList::RootWeed};
constexpr IngredientList labyrinthItems[] = {IngredientList::Poinsettia, IngredientList::Bellflower,
                                             IngredientList::Daisy, IngredientList::Carambola};

// One of the table, by chance; a heart is none of them, and has the number 0.
constexpr int Heart = 0;
// Draws an index from 0 to last - 1. A smaller last shuts out the end of the table; it must not
// exceed Count.
template <size_t Count>
int oneOf(const IngredientList (&items)[Count], int last = Count) {
  return int(items[Game1::Next(last)]);
}

bool has(std::string_view name, std::string_view part) { return name.find(part) != name.npos; }

// What lies at a spot of the ground that the file leaves to chance.
int pickUpAtSpot(const Level& level) {
  // The name goes before the zone, so a level with "jungles" or "revaze" in its name has its own
  // table whatever zone it lies in.
  if (has(level.Name, "jungles")) return oneOf(jungleGrassItems);
  if (has(level.Name, "revaze")) return oneOf(beachItems);
  switch (level.Zone) {
    case Zones::overworld:
      return has(level.Name, "cave") ? Heart : oneOf(overworldItems);
    case Zones::canyons:
      return oneOf(canyonItems);
    case Zones::darklands: {
      // Drawn from the first five of six entries. In the one level named below the draw is made as
      // well, but its result gives way to the MoonFlower.
      int withoutRoots = oneOf(darklandsItems, std::size(darklandsItems) - 1);
      return Game1::LevelName == "overworld-23x16.tmx" ? int(IngredientList::MoonFlower) : withoutRoots;
    }
    case Zones::labyrinth:
      return oneOf(labyrinthItems);
    case Zones::jungles:
      break;
  }
  return Heart;
}

// The same for a marker among the placed things, which may choose between two tables; 0 is nothing.
int pickUpAtMarker(const Level& level, int choice) {
  if (has(level.Name, "jungles"))
    return choice == 0 ? oneOf(jungleGrassItems) : choice == 1 ? oneOf(beachItems) : 0;
  if (has(level.Name, "revaze")) return choice == 0 ? oneOf(beachItems) : 0;
  // Relies on the order of Zones: canyons and all that come after it count as regions, and a
  // region has just one table, for choice 0.
  bool isRegion = level.Zone >= Zones::canyons;
  if (isRegion) return choice == 0 ? level.randomIngredient() : 0;
  if (!has(level.Name, "overworld") || has(level.Name, "cave")) return 0;
  return choice == 0 ? oneOf(overworldItems) : choice == 1 ? oneOf(jungleGrassItems) : 0;
}

// The empty name stands for no enemy; readMarkers compares with it before it places one.
constexpr KindName Nobody{std::string_view()};

// The length is deduced from the braced list at the call, so kinds can be added there without a
// count to keep. An entry listed twice is twice as likely.
template <size_t Count>
KindName oneOf(const KindName (&kinds)[Count]) {
  return kinds[Game1::Next(Count)];
}

KindName enemyAtSpot(const Level& level) {
  // Nobody stands twice among the nine, so two of nine draws leave the spot empty.
  if (level.Zone != Zones::overworld && has(level.Name, "jungles-"))
    return oneOf({Nobody, "Armadillo", "Wasp", "Crab", Nobody, "Mosquito", "PirateKnives", "PirateRapier",
                  "PirateSlash"});
  switch (level.Zone) {
    case Zones::labyrinth:
      return oneOf({"LabMiniMino", "LabSpringWorm", "PigSpear", "Wasp2", "LabCyclops"});
    case Zones::darklands:
      return oneOf({"DarkAxeGuy", "DarkReaper", "DarkSwordGuy", "DarkZombie", "TerraOzzling", "FrogBurp",
                    "DropSpider", "Ghost"});
    case Zones::canyons:
      return oneOf({"Cactus", "CactusHead", "CanyonArcher", "CanyonBat", "CanyonBoxer", "CanyonPounder",
                    "CanyonSkeleton", "Djinn"});
    case Zones::overworld:
      return oneOf({"Snake", "Rat", "Mushroom", "Wolf", "Armadillo", "Furcoon", "Snail", "Wasp"});
    case Zones::jungles:
      break;
  }
  return Nobody;
}

// Calls make(column, row) for every block of so many tiles that fits into the level.
template <class Make>
void forEachBlock(const Level& level, int tiles, Make make) {
  // The division drops what is left over: a level 23 tiles wide has one column of blocks of 15,
  // and one narrower than a block has none.
  for (int row = 0; row < level.Height / tiles; ++row)
    for (int column = 0; column < level.Width / tiles; ++column) make(column, row);
}

// Width and height are those of a block in the world, not of the level. Column 2 with a width of
// 640 gives an x from 1280 to 1919.
Vector3 somewhereIn(int column, int row, int width, int height) {
  return {float(Game1::Next(width * column, width * column + width)), 0,
          float(Game1::Next(height * row, height * row + height))};
}

// Insects drift between four points near the place where they are made.
void placeInsect(Level& level, KindName kind, int column, int row) {
  // 640 is ten tiles of 64, which fits the blocks of ten tiles for which this is called.
  LevelObject& insect = level.place(kind, somewhereIn(column, row, 640, 640));
  for (char number = '0'; number < '4'; ++number) {
    int x = toInt(insect.Position.X) + Game1::Next(-200, 200);
    int z = toInt(insect.Position.Z) + Game1::Next(-200, 200);
    // The points are stored as text under FFPosX0 to FFPosX3 and FFPosY0 to FFPosY3, the keys that
    // a level's file may set for a Firefly. FFPosY holds the z. Init is called after all four are
    // set.
    insect.setProperty(std::string("FFPosX") + number, std::to_string(x));
    insect.setProperty(std::string("FFPosY") + number, std::to_string(z));
  }
  insect.Init();
}

// Without a marker the player starts near the middle, at 704 for a width of 23 tiles, since 23 / 2
// is cut to 11. If there are several markers, the last in reading order wins.
void placePlayer(const Level& level) {
  Vector3& player = Game1::player->Position;
  player = Vector3(level.Width / 2 * 64, 0, level.Height / 2 * 64);
  for (int row = 0; row < level.Height; ++row)
    for (int column = 0; column < level.Width; ++column)
      if (level.Grid_Collision.at(row, column) == ground::PlayerStart) player = Level::middleOf(row, column);
}

void placeWeather(Level& level) {
  // A cloud's column is 1920 wide, twice the 960 of its block of 15 tiles, so clouds spread beyond
  // the right edge of the level.
  if (Game1::Show_Clouds > 0)
    forEachBlock(level, 15, [&](int column, int row) {
      LevelObject& cloud = level.place("Cloud", somewhereIn(column, row, 1920, 960));
      if (Game1::Show_Clouds == 2) cloud.Row = 1;
    });
  if (Game1::Show_Butterflies > 0)
    forEachBlock(level, 10, [&](int column, int row) {
      for (int i = 0; i < Game1::Show_Butterflies; ++i) placeInsect(level, "Butterfly", column, row);
    });
  if (Game1::Show_Fog > 0)
    forEachBlock(level, 10, [&](int column, int row) {
      // Strengths 2, 3 and 4 give 5, 7 and 15 patches for each block; any other strength above 0
      // gives 3.
      int patches = Game1::Show_Fog == 2 ? 5 : Game1::Show_Fog == 3 ? 7 : Game1::Show_Fog == 4 ? 15 : 3;
      for (int i = 0; i < patches; ++i) level.place("Fog", somewhereIn(column, row, 960, 960));
    });
  // Canyons have beams even if the level doesn't ask for them. There is one for each column of
  // tiles, but its x is drawn from a range that begins far to the left of the level, and its z
  // lies above the top edge.
  if (Game1::Show_Beams > 0 || level.Zone == Zones::canyons)
    for (int i = 0; i < level.Width; ++i)
      level.place("LightBeam", Vector3{float(Game1::Next(-64 * level.Width - 5120, 64 * level.Width)), 0,
                                       float(Game1::Next(-1000, 0))});
  // Fireflies belong to darkland levels out of doors; a single one of the words below in the name
  // rules them out.
  bool isOpenDarkland = level.Zone == Zones::darklands && has(level.Name, "overworld-");
  for (const char* indoors : {"cave", "combat", "farm", "mausoleum", "Tent"})
    if (has(level.Name, indoors)) isOpenDarkland = false;
  if (isOpenDarkland)
    forEachBlock(level, 10, [&](int column, int row) { placeInsect(level, "Firefly", column, row); });
  if (Game1::Show_Birds > 0) {
    float right = level.Width * 64 + 200;
    // One controller stands in the upper half and one in the lower, both 200 beyond the right
    // edge. At 16 tiles of height the ranges are 200 to 511 and 512 to 923. In a low level min and
    // max keep both from being empty: 3 tiles give 95 to 95 and 96 to 96.
    int middle = level.Height * 32, bottom = std::max(level.Height * 64 - 100, middle + 1);
    level.place("BirdController", {right, 0, float(Game1::Next(std::min(200, middle - 1), middle))});
    level.place("BirdController", {right, 0, float(Game1::Next(middle, bottom))});
  }
}

// Markers become what they stand for, and floor.
void readMarkers(Level& level) {
  for (int row = 0; row < level.Height; ++row)
    for (int column = 0; column < level.Width; ++column) {
      int code = level.Grid_Collision.at(row, column);
      if (code == ground::PickUpSpot) {
        // The spot becomes floor whether or not anything is placed, or its marker would stay in
        // the grid as a code. An item appears for 8 and 9, in two of ten cases.
        level.Grid_Collision.set(row, column, ground::Floor);
        if (Game1::Next(10) > 7)
          level.place("PickUpItem", Level::middleOf(row, column)).IDNumber = pickUpAtSpot(level);
      } else if (code == ground::EnemySpot) {
        level.Grid_Collision.set(row, column, ground::Floor);
        // Four of ten spots, those that draw 6 to 9, ask for an enemy, and even then enemyAtSpot
        // may answer Nobody.
        const KindName kind = Game1::Next(10) > 5 ? enemyAtSpot(level) : Nobody;
        if (kind != Nobody) level.placeEnemy(kind, Level::middleOf(row, column));
      } else if (code >= ground::BottomRightOpen && code <= ground::TopRightOpen) {
        // Three quarters: half a wall and a box beside it.
        bool top = code <= ground::BottomLeftOpen;
        // The box fills the quarter beside the open one, so it stands left when the right is open.
        // BottomRightOpen in column 2 and row 1 leaves the top half as wall and puts the box at x
        // 128 and z 96. The range tests rely on the order of the four codes.
        bool left = code == ground::BottomRightOpen || code == ground::TopRightOpen;
        level.Grid_Collision.set(row, column, top ? ground::TopHalf : ground::BottomHalf);
        Vector3 corner(column * 64 + (left ? 0 : 32), 0, row * 64 + (top ? 32 : 0));
        level.place("CollisionRect", corner).Size = {8, 0, 8};
      }
    }
}

// Some trees bear fruit today, some fish bite, and some things lie about.
void rollPlacedThings(Level& level) {
  // Things are only collected in the first loop, so that nothing is placed in the level while its
  // list is being walked.
  std::vector<LevelObject*> fruits, fishes, markers;
  for (LevelObject* thing : level.LevelObjects) {
    if (thing->is("FruitOverlay")) {
      thing->Row = Game1::Next(1, 4);
      // About half of the fruits are hidden here; the picks further down can bring some of them
      // back.
      if (Game1::Next(100) > 49) thing->setProperty("hide", "True");
      fruits.push_back(thing);
    } else if (thing->is("FishingSpot") && thing->IDNumber != 1 &&
               Game1::LevelName != "overworld-20x17.tmx") {
      Vector3 at = thing->Position;
      // Positions and IDs are filled in step: the same index in both lists means the same spot.
      level.FishingSpots_Positions.push_back(Vector3(toInt(at.X), 0, toInt(at.Z)));
      level.FishingSpots_IDs.push_back(thing->IDNumber);
      thing->Frame = -10;  // not to be seen
      fishes.push_back(thing);
    } else if (thing->is("PickUp_Random")) {
      markers.push_back(thing);
    }
  }
  // The same fruit may be picked twice, so one or two are sure to show if there are any.
  for (int i = 0; i < 2 && !fruits.empty(); ++i) {
    LevelObject* fruit = fruits[Game1::Next(int(fruits.size()))];
    fruit->Alpha = 1;
    fruit->setProperty("hide", "False");
  }
  // Every collected spot was hidden above. Up to four get a frame from 0 to 4 and show again,
  // fewer if a spot is picked more than once.
  for (int i = 0; i < 4 && !fishes.empty(); ++i) {
    LevelObject* fish = fishes[Game1::Next(int(fishes.size()))];
    fish->Frame = Game1::Next(5);
  }
  for (LevelObject* marker : markers) {
    int item = pickUpAtMarker(level, marker->IDNumber);
    // An item of 0 would be a heart on a PickUpItem, but from a marker it means nothing, so it is
    // sorted out first.
    if (item != 0 && Game1::Next(10) > 7) level.place("PickUpItem", marker->Position).IDNumber = item;
  }
}

}  // namespace

// Goes by the zone alone, unlike pickUpAtSpot, which looks at the level's name first.
int Level::randomIngredient() const {
  switch (Zone) {
    case Zones::overworld:
      return oneOf(overworldItems);
    case Zones::jungles:
      return oneOf(jungleGrassItems);
    case Zones::canyons:
      return oneOf(canyonItems);
    case Zones::darklands:
      return oneOf(darklandsItems);
    case Zones::labyrinth:
      return oneOf(labyrinthItems);
  }
  return Heart;
}

// The order counts: decorate gets a grid in which item, enemy and three-quarter markers are
// already replaced, and rollPlacedThings comes after everything else here that places things.
void Level::populateUsingGrid() {
  Game1::Particles.clear();
  placePlayer(*this);
  placeWeather(*this);
  readMarkers(*this);
  decorate(*this);
  rollPlacedThings(*this);
  for (AnimTile* tile : Animations)
    if (tile->collidable) makeSolid(*tile);
}
