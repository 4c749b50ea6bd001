// Which song belongs to which level.

#include <limits>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/things/Find.h"
#include "state/Globaler.h"

namespace levelMusic {

// Infinity stands for a side without a limit: a finite coordinate passes both strict comparisons,
// so a row names only the sides that matter to it.
constexpr float Beyond = std::numeric_limits<float>::infinity();

// The part of a level in which the heroine arrives.
struct Area {
  // left and right are compared with X, top and bottom with Z, and Z grows from top to bottom.
  // {.top = 1600} therefore means a Z above 1600 at whatever X.
  float left = -Beyond, right = Beyond, top = -Beyond, bottom = Beyond;
};

// The table fills the fields by position, so a new field put in the middle would shift the values
// of the longer rows. In the witchHut row the last 1 reaches fade only because all, -1 and {} fill
// the three places before it.
struct Row {
  std::string_view level;  // see `fits`
  std::string_view song;   // none: what plays goes on
  Area area = {};
  int objective = -1;           // -1: at any
  std::string_view scene = {};  // while it runs
  float fade = 0.02f, maximum = 1;
};

constexpr Area all{};
constexpr std::string_view Overworld = "KM2_OW_Overworld", Canyonlands = "KM2_OW_Canyonlands";
constexpr std::string_view Jungles = "KM2_OW_Jungles", Darklands = "KM2_OW_Darklands";

// The first row that fits decides.
const Row rows[] = {
    {"intro.tmx", "KM2_StoryByTheCampFire", all, Globaler::over},
    {"intro.tmx", "KM2_StoryByTheCampFire", all, -1, {}, 0.003f},
    {"orrin-lilyHouse.tmx", "KM2_StoryByTheCampFire", all, Globaler::intro_wakeUpLily, {}, 0.003f},
    {"orrin-lilyHouse.tmx", "stop", all, Globaler::intro_wakeUpLilyAgain, {}, 0.01f, 0.3f},
    {"orrin-lilyHouse.tmx", "KM2_Inn", all, -1, {}, 0.01f},
    {"overworld-24x16-party.tmx", "KM2_Tavern"},
    {"colosseum.tmx", "stop"},

    // Where two regions meet, the one she comes from plays on until the next change.
    {"overworld-19x21.tmx", Canyonlands, {.top = 1600}},
    {"overworld-19x21.tmx", Overworld},
    {"overworld-18x19.tmx", Canyonlands, {.right = 896, .top = 896}},
    {"overworld-18x19.tmx", Overworld},
    {"overworld-18x20.tmx", Canyonlands, {.right = 1088}},
    {"overworld-18x20.tmx", Overworld},
    {"overworld-18x21.tmx", Canyonlands, {.top = 1344}},
    {"overworld-18x21.tmx", Canyonlands, {.right = 64}},
    {"overworld-18x21.tmx", Overworld},
    {"overworld-20x21.tmx", Overworld, {.bottom = 1344}},
    {"overworld-20x21.tmx", Canyonlands, {.right = 1344}},
    {"overworld-20x21.tmx", Jungles},
    {"overworld-20x22.tmx", Canyonlands, {.right = 1280}},
    {"overworld-20x22.tmx", Jungles},
    {"overworld-21x21.tmx", Overworld, {.right = 1536, .bottom = 1344}},
    {"overworld-21x21.tmx", Jungles},
    {"overworld-21x20.tmx", Jungles, {.left = 1600, .top = 1664}},
    {"overworld-21x20.tmx", Overworld},
    {"overworld-22x20.tmx", Overworld, {.right = 1408, .bottom = 1600}},
    {"overworld-22x20.tmx", Jungles},
    {"overworld-22x19.tmx", Jungles, {.left = 1344, .top = 1280}},
    {"overworld-22x19.tmx", Overworld, {.right = 1728}},
    {"overworld-22x19.tmx", Darklands},
    {"overworld-22x18.tmx", Overworld, {.right = 1280}},
    {"overworld-22x18.tmx", Darklands},
    {"overworld-22x17.tmx", Overworld, {.right = 960}},
    {"overworld-22x17.tmx", Darklands},
    {"overworld-22x16.tmx", Overworld, {.right = 960}},
    {"overworld-22x16.tmx", Darklands},
    {"jungles-23x19.tmx", Darklands, {.bottom = 1280}},
    {"jungles-23x19.tmx", Jungles},
    {"jungles-24x19.tmx", Darklands, {.bottom = 768}},
    {"jungles-24x19.tmx", Jungles},
    {"jungles-25x19.tmx", Darklands, {.bottom = 768}},
    {"jungles-25x19.tmx", Jungles},

    {"overworld-20x18.tmx", "KM2_Graveyard"},
    {"forestMaze.tmx", "KM2_Graveyard"},
    {"forestMaze-end.tmx", "KM2_Graveyard"},
    {"orchid-tomb-", "KM2_Graveyard"},
    {"overworld-20x20-festival.tmx", "KM2_Festival"},
    {"overworld-20x20-tournament.tmx", "KM2_Festival"},
    {"jail.tmx", "KM2_Dungeon_Castle"},
    {"baseball.tmx", "KM2_Dungeon_Castle"},
    {"labyrinth-forge.tmx", "KM2_Dungeon_Castle", all, Globaler::lab_talkToBlacksmith},
    {"shop", "KM2_Shop"},
    {"overworld-19x18-flowerShop.tmx", "KM2_Shop"},
    {"jungles-23x21.tmx", "KM2_Town_Anchortown"},
    {"anchor-", "KM2_Town_Anchortown"},
    {"overworld-16x22.tmx", "KM2_Town_Dustwood"},
    {"canyon-house", "KM2_Town_Dustwood"},
    {"overworld-24x17.tmx", "KM2_Town_Monsterton"},
    {"darklands-house", "KM2_Town_Monsterton"},
    {"overworld-16x17.tmx", "KM2_Town_Labyrinth"},
    {"labHouse-", "KM2_Town_Labyrinth"},
    {"witchHut", "KM2_WitchHut", all, -1, {}, 1},
    {"orrin-tavern.tmx", "KM2_Tavern"},
    {"orrin-tavern-basement.tmx", "KM2_Tavern"},
    {"combat", "KM2_WizardsTune"},
    {"overworld-19x22-bardCave.tmx", "KM2_WizardsTune"},
    {"overworld-15x22-cave.tmx", "KM2_WizardsTune"},
    {"overworld-17x21-cave.tmx", "KM2_WizardsTune"},
    {"overworld*cave", "KM2_Cave"},
    {"orrin-house5.tmx", "KM2_Cave"},
    {"overworld-20x20.tmx", "KM2_Boss_Mini", all, -1, "CS_OrrinInvasion"},
    {"overworld-20x20.tmx", "KM2_Town_Zezovuduz"},
    {"orrin-", "KM2_Boss_Mini", all, -1, "CS_OrrinInvasion"},
    {"orrin-", "KM2_Town_Zezovuduz"},
    {"tent-fortune.tmx", "KM2_WizardsTune"},
    {"overworld-24x18-redTent.tmx", "KM2_WizardsTune"},
    {"overworld-21x17-wizHouse.tmx", "KM2_WizardsTune"},
    {"tent-", "KM2_MiniGame"},
    {"overworld-21x20-gabby.tmx", "KM2_MiniGame"},
    {"jungles*cave", "KM2_Cave"},
    {"jungles-25x22.tmx", "KM2_PirateCamp"},
    {"jungles-firstPrimate.tmx", {}, all, Globaler::jungles_getBombs},
    {"jungles-firstPrimate.tmx", "KM2_PirateCamp"},
    {"pirateShip", {}, all, Globaler::jungles_getBombs},
    {"pirateShip", "KM2_PirateCamp"},
    {"revaze-", "KM2_Dungeon_Revaze", all, -1, {}, 1},
    {"(jungles)", Jungles},
    {"temple-", "KM2_Dungeon_Temple"},
    {"colosseum", "KM2_WizardsTune"},
    {"(canyons)", Canyonlands},
    {"overworld-16x19-dojo.tmx", Canyonlands},
    {"mansion-", "KM2_Dungeon_Mansion"},
    {"(darklands)", Darklands},
    {"overworld-24x16-mausoleum.tmx", Darklands},
    {"overworld-24x18-blueTent.tmx", Darklands},
    {"overworld-24x18-greenTent.tmx", Darklands},
    {"overworld-23x17-farm.tmx", Darklands},
    {"ufo.tmx", Darklands},
    {"castle-minotaurThroneOutside.tmx", "KM2_Boss_Minotaur"},
    {"castle-", "KM2_Dungeon_Castle"},
    {"(labyrinth)", "KM2_OW_Labryinth"},
    {"labyrinth-forge.tmx", "KM2_OW_Labryinth"},
    {"overworld-16x17-sewer.tmx", "KM2_OW_Labryinth"},
    {"(overworld)", Overworld},
};

// Indoors the music is softer.
const std::string_view houses[] = {"orrin-",
                                   "anchor-",
                                   "tent",
                                   "Tent",
                                   "canyon-",
                                   "witchHut",
                                   "labHouse-",
                                   "darklands-house",
                                   "chipmunkKing.tmx",
                                   "overworld-23x17-farm.tmx",
                                   "trollHouse.tmx"};

// A name with its ending is a whole name, "(jungles)" a region, and anything else a part of a name, or two of
// them with a * between.
bool fits(std::string_view pattern) {
  // Two names count: a whole name may equal LevelName or the Name of CurrentLevel, while a part of
  // a name is looked for in LevelName alone.
  const std::string& name = Game1::LevelName;
  if (pattern.front() == '(') {
    // Zone is the index, so these names have to follow its numbers, from 0 for (overworld) to 4
    // for (labyrinth). A further zone needs a name here before a level may use it.
    constexpr std::string_view regions[] = {"(overworld)", "(jungles)", "(canyons)", "(darklands)",
                                            "(labyrinth)"};
    return regions[int(Game1::CurrentLevel->Zone)] == pattern;
  }
  // The ending keeps longer names out: colosseum.tmx fits that level alone, while plain colosseum,
  // further down in the table, fits colosseum-interior.tmx too.
  if (pattern.ends_with(".tmx")) return pattern == name || pattern == Game1::CurrentLevel->Name;
  size_t star = pattern.find('*');
  if (star == pattern.npos) return contains(name, pattern);
  // For overworld*cave the star is at 9, so the parts are overworld and cave. Each is looked for
  // in the whole name, so their order and what lies between them don't count.
  return contains(name, pattern.substr(0, star)) && contains(name, pattern.substr(star + 1));
}

bool fits(const Row& row) {
  Vector3 at = Game1::player->Position;
  // The borders lie outside the area. In overworld-20x21.tmx a Z of 1500 fails bottom = 1344; then
  // an X of 1000 passes right = 1344 and gives Canyonlands, while an X of 1344 fails that too and
  // falls through to Jungles.
  return fits(row.level) && (row.objective < 0 || row.objective == objective()) && at.X > row.area.left &&
         at.X < row.area.right && at.Z > row.area.top && at.Z < row.area.bottom &&
         (row.scene.empty() || (Game1::CutSceneController && Game1::CutSceneController->Name == row.scene));
}

bool isHouse() {
  // The forge is a house only at some points of the story, which a pattern can't say, so it is
  // decided before the list. While she has to talk to the blacksmith, the music isn't softened.
  if (Game1::CurrentLevel->Name == "labyrinth-forge.tmx")
    return objective() != Globaler::lab_talkToBlacksmith;
  return std::any_of(std::begin(houses), std::end(houses),
                     [](std::string_view house) { return fits(house); });
}

}  // namespace levelMusic

void Game1::SwitchBGMusic() {
  // The order of the rows carries meaning. A region row such as (jungles) has no further
  // condition, so a level of that zone gets to no row below it, and special cases must stand
  // above. All five regions have such a row, so zones 0 to 4 find a song.
  for (const levelMusic::Row& row : levelMusic::rows) {
    if (!levelMusic::fits(row)) continue;
    // A row without a song leaves the music alone but still ends the search: at the objective
    // jungles_getBombs, jungles-firstPrimate.tmx stops here and doesn't get to the KM2_PirateCamp
    // row under it.
    if (!row.song.empty()) SwitchBGMusic(row.song, row.fade, row.maximum);
    break;
  }
  insideHouse = levelMusic::isHouse();
  // Comes after the row's own call, so these are the last values sent. For witchHut.tmx the row
  // sends a fade of 1 and a maximum of 1, and this follows with 0.01 and 0.75.
  if (insideHouse) SwitchBGMusic("", 0.01f, 0.75f);
}
