// What the story has changed in the levels since they were drawn.

#include <algorithm>

#include "core/player/Collection.h"
#include "core/player/Player.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/world/AnimatedTile.h"
#include "state/Globaler.h"
#include "state/PermaListItem.h"
#include "story/Story.h"

namespace adjustments {

// Hands out a reference to the one set of Globals, so what is written through it, such as
// LastTrollLevelName, is a change to the story's own state.
Globaler& story() { return *Game1::Globals; }

// A part of the name is enough, so one call can reach several sheets: "Overworld/burntTree" finds
// both the burntTree and the burntTreeTurned tiles. The change works on the tile itself and not on
// a copy. It must not add tiles to Animations or take any out, since the loop is still walking
// that list.
template <class Change>
void eachTile(std::string_view namePart, Change change) {
  for (AnimTile* tile : Game1::CurrentLevel->Animations) {
    if (contains(tile->name, namePart)) change(*tile);
  }
}

// Clears the Alive flag and erases nothing here. It strikes all things of the kind, so where one
// of several people is to go, the rules below test the IDNumber or the position instead.
void remove(KindName kind) {
  eachThing(kind, [](LevelObject& thing) { thing.Alive = false; });
}

void openGates() { eachThing("DoorGate", openAtOnce); }
void lowerWalls() { eachThing("RaisingWall", lowerAtOnce); }

// Out of sight and out of the way, but still there.
void hideLeft(std::string_view tilePart, float by) {
  eachTile(tilePart, [&](AnimTile& tile) {
    // Obstacles are kept in a list of their own, apart from the tiles. The box has to be asked for
    // before the tile moves and taken out of that list, or an unseen obstacle would stay behind at
    // the old place.
    if (tile.collidable) Game1::CurrentLevel->Coll_Anims.remove(tile.solidBox());
    tile.position.X -= by;
  });
}

// --- Chests that stand there once they have been earned, and stay open once emptied.

const struct {
  std::string_view level;
  // Points to the field of Globaler that holds this chest's progress, so one loop can serve chests
  // whose states are kept in different fields.
  int Globaler::*state;
  // Below shownFrom there is no chest, from there on a closed one, and from openFrom on an open
  // one. With 1 and 2 that means: state 0 nothing, 1 closed, 2 open.
  int shownFrom, openFrom;
  Vector3 at;
  int id;
} chests[] = {
    {"mansion-4.tmx", &Globaler::Mansion4Chest, 1, 2, {640, 0, 1280}, 1},
    {"mansion-16.tmx", &Globaler::Mansion16Chest, 1, 2, {1832, 0, 636}, 1},
    {"mansion-20.tmx", &Globaler::Mansion20Chest, 1, 2, {504, 0, 896}, 1},
    {"castle-7.tmx", &Globaler::Castle7Chest, 1, 2, {544, 0, 472}, 1},
    {"overworld-23x18.tmx", &Globaler::Ow23x18Chest, 1, 2, {932, 0, 752}, 3},
    {"revaze-8.tmx", &Globaler::Revaze8Chest, 1, 2, {736, 0, 556}, 1},
    {"orrin-house4.tmx", &Globaler::OrrinHouse4Chest, 1, 2, {408, 0, 340}, 0},
};

void placeChest() {
  for (const auto& row : chests) {
    int state = story().*row.state;
    if (row.level != Game1::LevelName || state < row.shownFrom) continue;
    LevelObject& chest = Game1::CurrentLevel->place("Chest_Small", row.at);
    chest.IDNumber = row.id;
    // Frame 3 is the open chest. One that hasn't been emptied keeps the frame it was placed with.
    if (state >= row.openFrom) chest.Frame = 3;
  }
}

// After an ambush a chest falls from above, and is known by where it came from.
void standFallenChest() {
  if (Game1::LevelName != "orchid-tomb-3.tmx" && Game1::LevelName != "revaze-17.tmx") return;
  // A height above 0 in the remembered position marks the chest that fell. It is set down at the
  // same X and Z but on the ground: one remembered at {500, 300, 700} stands at {500, 0, 700},
  // already open.
  for (const PermaListItem& item : Game1::Perma_Objects)
    if (item.LevelName == Game1::LevelName && item.Name == "Chest_Small" && item.Position.Y > 0)
      Game1::CurrentLevel->place("Chest_Small", {item.Position.X, 0, item.Position.Z}).Frame = 3;
}

// --- Scenery that makes room for other scenery once the story has come so far

constexpr int Unmasked = Globaler::canyons_enterDungeon;  // the mayor of Dustwood
// The value of trollHunterState from which the jungle scenery changes. In state 1, just before it,
// placeTroll still lets the troll roam.
constexpr int Friends = 2;                                // the hunter and his troll
// The value of Postal_State from which the post office is cleared; emptyPigeonholes goes by it
// too.
constexpr int LastLetter = 28;                            // is with her

const struct {
  std::string_view level, before, after;
  // The first value of the progress at which the second sheet is shown in place of the first.
  int since;
  // Rows that leave this out go by the main quest; the others name the counter of their own side
  // story.
  int Globaler::*progress = &Globaler::MainQuestObjective;
} replacements[] = {
    {"overworld-16x22.tmx", "canyonlands/mayorStatue-30x51x1", "canyonlands/mayorGoat-36x51x1", Unmasked},
    {"overworld-16x22.tmx", "", "canyonlands/pillowCarpet-24x18x1", Globaler::over},
    {"canyon-house4.tmx", "canyonlands/rallyLoot-44x34x1", "Overworld/hay-28x22x1", Unmasked},
    {"overworld-19x22.tmx", "canyonlands/rallyLoot-44x34x1", "", Unmasked},
    {"overworld-19x22.tmx", "canyonlands/seizedMusic-104x80x1", "canyonlands/emptyCart-104x80x1", Unmasked},
    {"overworld-19x22.tmx", "canyonlands/noMusic-40x52x1", "canyonlands/muchMusic-40x52x1", Unmasked},
    {"overworld-19x22.tmx", "canyonlands/rallyRoyalBox-56x64x1", "canyonlands/rallyBareBox-56x64x1",
     Globaler::over},
    {"darklands-house2-floor2.tmx", "homes/bardPillowCarpet-30x16x1", "homes/raiderPillowCarpet-30x16x1",
     Globaler::dark_talkToOwl},
    {"jungles-21x22.tmx", "jungles/highSeat-101x121x1", "jungles/highSeatInBloom-101x121x1", Friends,
     &Globaler::trollHunterState},
    {"jungles-21x22.tmx", "jungles/peltFrame-62x54x1", "jungles/friendsFrame-62x54x1", Friends,
     &Globaler::trollHunterState},
    {"jungles-21x22.tmx", "jungles/boarSpit-85x48x4", "jungles/stewSpit-85x48x4", Friends,
     &Globaler::trollHunterState},
    {"jungles-21x22.tmx", "jungles/netSnare-77x96x1", "jungles/trollSwing-77x96x1", Friends,
     &Globaler::trollHunterState},
    {"jungles-21x22.tmx", "jungles/trollTrap-71x45x1", "jungles/capBasket-71x45x1", Friends,
     &Globaler::trollHunterState},
    {"orrin-postOffice.tmx", "inn/mailSacks-40x26x1", "inn/mop-36x40x1", LastLetter, &Globaler::Postal_State},
    {"orrin-postOffice.tmx", "inn/mailCart-52x38x1", "inn/emptyMailCart-52x38x1", LastLetter,
     &Globaler::Postal_State},
    {"orrin-postOffice.tmx", "inn/postCounter-68x32x1", "inn/clearedPostCounter-68x32x1", LastLetter,
     &Globaler::Postal_State},
    {"orrin-postOffice.tmx", "inn/parcels-46x38x1", "", LastLetter, &Globaler::Postal_State},
    {"orrin-postOffice.tmx", "HouseDecor/package-13x14x1", "", LastLetter, &Globaler::Postal_State},
};

void replaceScenery() {
  for (const auto& row : replacements) {
    if (row.level != Game1::LevelName) continue;
    // Nothing is added here: the level holds both sheets, and the one that doesn't fit the time is
    // taken out. With trollHunterState 1 the friendsFrame goes and the peltFrame stays; from 2 on
    // it is the other way round.
    Game1::CurrentLevel->removeScenery(story().*row.progress < row.since ? row.after : row.before);
  }
}

// --- The home town after the fire

// What stands there, what the fire has left of it, and how far it is mended when Raze is in the labyrinth.
constexpr std::string_view burnt[][3] = {
    {"Overworld/houseStore-66x59x1", "Overworld/coldStore-72x58x1", "Overworld/risingStore-72x68x4"},
    {"", "Overworld/coldRoofHole-40x24x1", "Overworld/roofBoards-40x24x1"},
    {"", "Overworld/coldThatchHole-28x16x1", "Overworld/thatchBoards-28x16x1"},
    {"", "Overworld/coldScorch-84x48x1", "Overworld/greenScorch-84x48x1"},
    {"", "Overworld/coldScorchTurned-84x48x1", "Overworld/greenScorchTurned-84x48x1"},
    {"Overworld/tree-60x64x1", "Overworld/burntTree-36x50x1", "Overworld/sproutingTree-36x50x1"},
    {"Overworld/treeShadow-56x30x1", "", ""},
    {"Overworld/blossomTurned-58x58x1", "Overworld/burntTreeTurned-36x50x1",
     "Overworld/sproutingTreeTurned-36x50x1"},
    {"Overworld/bigTreeBase-56x22x1", "", ""},
    {"Overworld/bigTreeTop-75x73x1", "", ""},
    {"Overworld/bigTreeShadow-100x44x1", "", ""},
    {"Overworld/wheat-36x26x2", "Overworld/stubble-36x26x1", "Overworld/youngWheat-36x26x1"},
    {"Overworld/haystack-38x42x1", "", ""},
    {"Overworld/belfry-48x94x4", "Overworld/silentBelfry-48x94x1", "Overworld/belfry-48x94x4"},
    {"", "Overworld/fallenBell-24x18x1", ""},
    {"Overworld/appleFountain-60x58x3", "Overworld/rainFountain-60x58x1", "Overworld/appleFountain-60x58x3"},
    {"HouseDecor/laundryLine-26x21x1", "Overworld/burntLaundry-26x21x1", "HouseDecor/laundryLine-26x21x1"},
    {"Overworld/clover-48x28x2", "", "Overworld/clover-48x28x2"},
    {"Overworld/daisies-48x28x2", "", "Overworld/daisies-48x28x2"},
    {"Overworld/poppies-48x28x2", "", "Overworld/poppies-48x28x2"},
    {"Overworld/buttercups-48x28x2", "", "Overworld/buttercups-48x28x2"},
    {"", "Overworld/coldRafters-40x22x1", ""},
    {"", "Overworld/pails-36x18x1", ""},
    {"", "Overworld/puddleCarpet-42x12x1", ""},
    {"Overworld/tentArrow-78x78x3", "Overworld/patchedTent-78x78x3", "Overworld/patchedTent-78x78x3"},
    {"Overworld/appleCart-56x40x1", "Overworld/upsetCart-68x41x1", "Overworld/appleCart-56x40x1"},
    {"", "Overworld/roofLadder-13x46x1", "Overworld/roofLadder-13x46x1"},
    // indoors
    {"", "homes/openRoofCarpet-58x38x1", "homes/sawdustCarpet-58x38x1"},
    {"", "homes/dripPail-16x46x8", "homes/roofersTrestle-30x20x1"},
    {"", "temple/shaft-82x112x1", ""},
    {"", "sunSpot-44x24", ""},
};

void smoke(const AnimTile& ruin) {
  constexpr float Often = 500, WhiteSmoke = 1;
  // Tiles are measured at a quarter of their size in the world, so half the width counts twice and
  // the whole height four times. For a ruin 72 wide and 58 high the smoke rises 144 to the right
  // of its corner and 232 below it.
  const float middle = ruin.position.X + ruin.width * 2.f, foot = ruin.position.Y + ruin.height * 4.f;
  // The emitter gets its settings through Velocity, which is no movement here. The Y of a tile is
  // the Z of the world, hence the foot in third place, with the height of the smoke in the second.
  Game1::CurrentLevel->place("Emitor", {middle - 32, 170, foot}).Velocity = {Often, 1, WhiteSmoke};
}

// The values are the column numbers of the table burnt, 0 to 2, so the order here and the order in
// its rows must stay the same.
enum TownState { Whole, Burnt, Mended };

TownState townState() {
  // Both ends of the story look alike: before the invasion, and when all is over. This has to be
  // asked first, as the comparison below knows only Burnt and Mended.
  if (story().orrinInvasionState == 0 || objective() == Globaler::over) return Whole;
  return objective() < Globaler::lab_getMirrorShield ? Burnt : Mended;
}

void mendHouses() {
  const TownState state = townState();
  for (const auto& row : burnt) {
    // Sheets are compared by name and not by column. The appleCart stands in the first and the
    // third column: when the town is Mended, the first entry equals the wanted one and is spared.
    // Going by column number would take the cart out.
    for (std::string_view sheet : row)
      if (sheet != row[state]) Game1::CurrentLevel->removeScenery(sheet);
  }
}

void mendTown() {
  // LevelName is the level that was asked for, Name that of the level in place. Where the two
  // differ the town is left just as it was drawn.
  if (Game1::CurrentLevel->Name != Game1::LevelName) return;  // it burns
  // This must come before the return for Whole: the ruins are drawn in the level as well, and an
  // unharmed town has to be rid of them.
  mendHouses();
  if (townState() == Whole) return;
  remove("FruitOverlay");
  // The great tree no longer hides whoever stands behind it.
  for (const float x : {544, 608, 672}) {
    // Six cells in all, three across and two deep, 64 apart, become plain floor.
    for (const float z : {2080, 2144}) Game1::CurrentLevel->setCodeAt({x, 0, z}, ground::Floor);
  }
  // A mended town keeps the cleared ground but has no more smoke.
  if (townState() == Mended) return;
  for (std::string_view ruin : {"Overworld/coldStore", "Overworld/burntTree"}) eachTile(ruin, smoke);
}

// What is seen of it from the screens around.
const struct {
  std::string_view level;
  // The first fire stands at first, and each further one is shifted by apart. In the top row the
  // four get a Z of 460, 1100, 1740 and 2380. The drift becomes their Velocity.
  Vector3 first, apart, drift;
} horizons[] = {
    {"overworld-19x20.tmx", {2650, 0, 460}, {0, 0, 640}, {-260, 0, -400}},
    {"overworld-21x20.tmx", {-90, 0, 460}, {0, 0, 640}, {260, 0, -400}},
    {"overworld-20x19.tmx", {400, 0, 2670}, {640, 0, 0}, {300, 0, -400}},
    {"overworld-20x21.tmx", {200, 0, -240}, {640, 0, 0}, {460, 0, 520}},
};

void showDistantFire() {
  // During the fire itself orrinInvasionState is still 0, and townState would answer Whole. That
  // is why this moment needs a test of its own beside Burnt.
  const bool burns = objective() == Globaler::lab_talkToBlacksmith && story().orrinInvasionState == 0;
  if (!burns && townState() != Burnt) return;
  for (const auto& row : horizons) {
    if (row.level != Game1::LevelName) continue;
    for (int i = 0; i < 4; ++i) {
      LevelObject& fire = Game1::CurrentLevel->place("DistantFire", row.first + row.apart * i);
      fire.Velocity = row.drift;
      // Row 0 is used while the town burns and row 1 afterwards.
      fire.Row = !burns;
    }
  }
}

// --- Levels with a rule of their own

void freeChipmunks() {
  // The drawn chipmunk gives way to a living one on the same spot, the tile's Y becoming the Z of
  // the world. This is the one rule that adjustLevel also applies in editing mode.
  eachTile("Overworld/chipmunk-14x14x2", [](AnimTile& tile) {
    tile.Alive = false;
    Game1::CurrentLevel->place("CKChipmunk", {tile.position.X, 0, tile.position.Y});
  });
}

// Some of the pigeonholes are empty, different ones each time.
void emptyPigeonholes() {
  // After the last letter there is no chance left in it: all the letters go, together with their
  // obstacles.
  if (story().Postal_State >= LastLetter) return hideLeft("letter", 1000);
  // The same hole may be drawn twice, so five is the most that can be emptied. A letter already
  // moved away is no longer in the hole and isn't moved again.
  for (int i = 0; i < 5; ++i) {
    int column = Game1::Next(5), row = Game1::Next(2);
    // The holes lie in a grid that starts at 256, 80. Column 2 in row 1 gives the rectangle at
    // 392, 140, 68 wide and 60 high.
    Rectangle hole{column * 68 + 256, row * 60 + 80, 68, 60};
    eachTile("letter", [&](AnimTile& letter) {
      if (hole.Contains(Point{toInt(letter.position.X), toInt(letter.position.Y)})) letter.position.X -= 1000;
    });
  }
}

// The master writes down only the moves that she has learnt.
void showScrolls() {
  // The place on the wall tells the move: left of 340 the pound, from there to 480 the roll, to
  // 600 the spin, and beyond that the blast. The tests rely on rising limits, and scrolls and
  // signs are judged by the same ones.
  auto knows = [](float x) {
    const Player& player = *Game1::player;
    if (x < 340) return player.CombatMove_Pound;
    if (x < 480) return player.CombatMove_Roll;
    if (x < 600) return player.CombatMove_Spin;
    return player.CombatMove_Blast;
  };
  eachTile("canyonlands/scroll-14x18x1", [&](AnimTile& scroll) {
    if (!knows(scroll.position.X)) scroll.position.Y -= 1000;
  });
  eachThing("Sign", [&](LevelObject& sign) {
    // The sign has to go with its scroll, or she could still read about a move that she hasn't
    // learnt. The Z of a thing is the same direction as the Y of a tile.
    if (!knows(sign.Position.X)) sign.Position.Z -= 1000;
  });
}

// The room is shut behind her, whichever way she came, until the mirrors are right.
void openMirrorRoom() {
  const auto& completed = story().MirrorPuzzCompleted;
  bool done = std::find(completed.begin(), completed.end(), Game1::LevelName) != completed.end();
  bool fromBelow = Game1::FadeNewDoorNumber == 2;
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!thing->is("CameraOverrideObject") && !thing->is("DoorGate")) continue;
    // Once the puzzle is solved all gates and camera overrides go. Until then one side of Z 384 is
    // cleared: the greater Z if she came through door 2, the smaller otherwise. Gates and
    // overrides are treated alike, so that the camera fits the gates that are left.
    if (done || (fromBelow ? thing->Position.Z > 384 : thing->Position.Z < 384)) thing->Alive = false;
  }
}

// To whoever comes from the island the drowned king's right hand is shut, and so is the gate before it.
void shutKingsHand() {
  if (Game1::FadeNewDoorNumber != 2) return;
  // Each wall is turned into its opposite, so raised and lowered ones change places. A second run
  // in the same visit would undo the first.
  eachThing("RaisingWall", [](LevelObject& wall) { setRaised(wall, !isRaised(wall)); });
}

void lookAtBossDoor() {
  if (Game1::WaterLevelUp || objective() > Globaler::jungles_pirateDefeated) return;
  // Entering this level does more than change its looks: it also reports a step of the main quest
  // to the story.
  story().reach(Globaler::jungles_revazeGetEyes);
  steps::CS_RevazeBossDoor::focusOnDoor();
}

// While they wait in the North Woods the witches aren't at home.
void joinCoven() {
  if (objective() != Globaler::lab_assembleTheWitches) return;
  eachThing("NPC_2", [](LevelObject& person) {
    // The &= can clear the flag but not set it again. With a plain = witch 25 would be struck out
    // in the first round and brought back in the second, since 25 isn't 41.
    for (const int witch : {25, 41, 42, 54}) person.Alive &= person.IDNumber != witch;
  });
}

// The door of the sun takes fire or a key. Once it is open, its lock would take the key of another door.
bool isSunDoorOpen() { return objective() > Globaler::canyons_headToGolem; }

// The lock is removed along with the opening of the gates, so that no key can be spent on a door
// that is open already.
void openCauseway() {
  if (!isSunDoorOpen()) return;
  remove("KeyDoor");
  openGates();
}

// Nor is there a use for the key that was meant for it.
void replaceKey() {
  constexpr int Gems = 5;
  // The IDNumber decides what a chest holds. The frame isn't touched, so an open chest stays open
  // and a closed one stays closed.
  if (isSunDoorOpen()) eachThing("Chest_Small", [](LevelObject& chest) { chest.IDNumber = Gems; });
}

void closePirateShop() {
  bool soldOut = true;
  // One item with another row is enough to make this false. In a shop without any ShopItem it
  // stays true.
  eachThing("ShopItem", [&](const LevelObject& item) { soldOut &= item.Row == 0 || item.Row == 24; });
  if (story().Postal_State >= 20 && soldOut) remove("NPC_2");
}

const struct {
  std::string_view level;
  // A plain function pointer, so the lambdas can't capture anything and find what they need
  // through Game1 and story(). A level may have several rows, which run from top to bottom: in
  // orrin-postOffice first mendHouses, then emptyPigeonholes.
  void (*adjust)();
} levelRules[] = {
    {"chipmunkKing.tmx", freeChipmunks},
    {"overworld-20x20.tmx",
     [] {
       mendTown();
       if (story().Postal_State < 2) return;
       // The sign and the plant are picked out by their exact X. If either is moved in the level,
       // the number here has to follow.
       eachThing("Sign", [](LevelObject& sign) { sign.Alive &= sign.Position.X != 868; });
       eachThing("CuttableGeneric", [](LevelObject& plant) { plant.Alive &= plant.Position.X != 892; });
     }},
    {"orrin-blacksmith.tmx", mendHouses},
    {"orrin-lilyHouse.tmx", mendHouses},
    {"orrin-postOffice.tmx", mendHouses},
    {"orrin-tavern.tmx", mendHouses},
    {"orrin-lilyHouse.tmx",
     [] {
       // Grandma is in the square, and then with the witches.
       if (objective() >= Globaler::lab_talkToBlacksmith && objective() <= Globaler::lab_assembleTheWitches)
         remove("NPC_2");
     }},
    {"orrin-house4.tmx",
     [] {
       // State 0 is also the one in which placeChest sets down no chest, so the fire and the chest
       // appear together.
       if (story().OrrinHouse4Chest == 0)
         eachTile("fireplace-50x44x4", [](AnimTile& fire) { fire.opacity = 0; });
     }},
    {"witchHut.tmx", joinCoven},
    {"witchHut-canyons.tmx", joinCoven},
    {"witchHut-darklands.tmx", joinCoven},
    {"jungles-22x21.tmx", joinCoven},
    {"trollHouse.tmx",
     [] {
       // Nobody meets him before he bars the bridge, and until he has had his juice he guards it.
       if (objective() >= Globaler::jungles_headToTown) return;
       remove("NPC_2");
       // The rod is a tile and not part of him, so it has to be hidden separately or it would be
       // left standing without its owner.
       hideLeft("gruffsRod", 5000);
     }},
    {"overworld-21x17-wizHouse.tmx",
     [] {
       if (story().Engineer_State == 0) remove("NPC_2");  // he sits in his balloon
     }},
    {"orrin-postOffice.tmx", emptyPigeonholes},
    {"anchor-house5.tmx",
     [] {
       // Without the rod neither the people nor the fish are there; with it the level stays as
       // drawn.
       if (owns(ItemList::FishingRod)) return;
       remove("NPC_2");
       hideLeft("fish", 1000);
     }},
    {"anchor-shop.tmx", collection::hideMissing},
    {"revaze-pirateBoss.tmx",
     [] {
       eachThing("WallCannon", [](LevelObject& cannon) {
         cannon.setProperty("bossRoom", "true");
         cannon.Zdepth += 5;
       });
     }},
    {"revaze-9.tmx", lookAtBossDoor},
    {"revaze-17.tmx", openGates},
    {"orrin-blacksmith.tmx",
     [] {
       // Both are asked for, so that someone who holds only the TriBow still sees the bows.
       if (!owns(ItemList::Bow) && !owns(ItemList::TriBow))
         eachTile("bow-", [](AnimTile& bow) { bow.Alive = false; });
     }},
    {"canyon-house4.tmx",
     [] {
       if (objective() > Globaler::canyons_headToBard) remove("NPC_2");
     }},
    {"mansion-22.tmx", openMirrorRoom},
    {"overworld-22x16-cave.tmx", shutKingsHand},
    {"overworld-23x18.tmx",
     [] {
       // Until the chest of this level has been earned the sign is moved far out of reach. From
       // state 1 on it stays in its place, and placeChest adds the chest.
       if (story().Ow23x18Chest <= 0) eachThing("Sign", [](LevelObject& sign) { sign.Position.Z -= 2000; });
     }},
    {"overworld-19x18-flowerShop.tmx", collection::hideMissing},
    {"temple-vultureBoss.tmx", lowerWalls},
    {"temple-16.tmx", replaceKey},
    {"temple-19.tmx", openCauseway},
    {"overworld-19x22.tmx",
     [] {
       // The ring stands until she has heard in Dustwood whom it holds.
       if (objective() >= Globaler::canyons_headToBard) return lowerWalls();
       // The walls are set in both cases, here raised and above lowered, so it doesn't matter how
       // they were drawn.
       eachThing("RaisingWall", raiseWall);
     }},
    {"colosseum-interior.tmx", [] { eachThing("DoorGate", shutGate); }},
    {"overworld-16x19-dojo.tmx", showScrolls},
    {"overworld-19x21.tmx",
     [] {
       if (story().Postal_State >= 26) remove("NPC_2");
     }},
    {"anchor-house6-sandCastle.tmx",
     [] {
       constexpr int Steve = 43;  // moves in when he has had his letter
       // For whole numbers this is the same step as the >= 26 in overworld-19x21: the people there
       // are gone as soon as Steve is here.
       if (story().Postal_State > 25) return;
       eachThing("NPC_2", [](LevelObject& person) { person.Alive &= person.IDNumber != Steve; });
     }},
    {"pirateShip-shop.tmx", closePirateShop},
    {"jungles-22x22.tmx",
     [] {
       if (story().Rose_State == 1) placeRosesNecklace();
     }},
};

// The troll that is hunted roams the south, and is never met twice in the same place.
void placeTroll() {
  // In state 1 the troll is about, but not in the level where he was placed last. Coming straight
  // back there finds nobody; he has to turn up somewhere else first.
  if (story().trollHunterState != 1 || story().LastTrollLevelName == Game1::LevelName) return;
  // With draws from 0 to 9 three out of ten entries go without him. LastTrollLevelName then stays
  // as it was.
  if (Game1::Next(10) <= 2) return;
  constexpr struct {
    std::string_view level;
    Vector3 at;
  } places[] = {{"overworld-20x22.tmx", {1952, 0, 1312}},
                {"jungles-22x21.tmx", {672, 0, 2080}},
                {"jungles-22x22.tmx", {1184, 0, 1760}},
                {"overworld-20x21.tmx", {2016, 0, 1888}},
                {"overworld-21x21.tmx", {2080, 0, 1120}}};
  for (const auto& row : places) {
    if (row.level != Game1::LevelName) continue;
    Vector3 at = row.at;
    // This level has a second place for him, taken on draws from 5 to 9; up to 4 he stands where
    // the table says.
    if (row.level == "jungles-22x21.tmx" && Game1::Next(10) > 4) at = {864, 0, 1440};
    Game1::CurrentLevel->place("HunterTroll", at);
    story().LastTrollLevelName = Game1::LevelName;
  }
}

// --- Pipes of a solved water puzzle

constexpr std::string_view TavernCellar = "orrin-tavern-basement.tmx";

// Where the water flows once a room's puzzle is solved: quarter turns of the pipe that stands there. An X of
// 0 is the whole row.
const struct {
  std::string_view level;
  float z, x;
  // Goes unchanged into the Row of the pipe, so the turn is also the row of its sheet.
  int turns;
} pipes[] = {
    {"revaze-4.tmx", 416, 0, 0},      {"revaze-4.tmx", 608, 0, 0},      {"revaze-4.tmx", 800, 0, 0},
    {"revaze-11.tmx", 800, 480, 0},   {"revaze-11.tmx", 800, 672, 0},   {"revaze-11.tmx", 800, 864, 1},
    {"revaze-11.tmx", 992, 480, 0},   {"revaze-11.tmx", 992, 672, 1},   {"revaze-11.tmx", 992, 864, 3},
    {"revaze-10.tmx", 480, 0, 0},     {"revaze-10.tmx", 672, 1248, 1},  {"revaze-10.tmx", 672, 1440, 1},
    {"revaze-10.tmx", 672, 1632, 3},  {"revaze-10.tmx", 672, 1824, 0},  {"revaze-10.tmx", 864, 1248, 0},
    {"revaze-10.tmx", 864, 1440, 1},  {"revaze-10.tmx", 864, 1632, 1},  {"revaze-10.tmx", 864, 1824, 2},
    {"revaze-10.tmx", 864, 2016, 0},  {"revaze-10.tmx", 1056, 1440, 1}, {"revaze-10.tmx", 1056, 1632, 3},
    {"revaze-10.tmx", 1056, 1824, 0}, {"revaze-10.tmx", 1056, 2016, 3}, {"revaze-16.tmx", 416, 352, 0},
    {"revaze-16.tmx", 416, 544, 1},   {"revaze-16.tmx", 416, 736, 2},   {"revaze-16.tmx", 608, 352, 0},
    {"revaze-16.tmx", 608, 544, 3},   {"revaze-16.tmx", 608, 736, 0},   {"revaze-16.tmx", 608, 928, 2},
    {"revaze-16.tmx", 800, 544, 1},   {"revaze-16.tmx", 800, 736, 1},   {"revaze-16.tmx", 800, 928, 3},
    {"revaze-16.tmx", 992, 352, 0},   {"revaze-16.tmx", 992, 544, 0},   {"revaze-16.tmx", 992, 736, 1},
    {"revaze-16.tmx", 992, 928, 2},   {"revaze-16.tmx", 1184, 352, 0},  {"revaze-16.tmx", 1184, 544, 1},
    {"revaze-16.tmx", 1184, 736, 3},  {"revaze-16.tmx", 1184, 928, 2},  {"revaze-16.tmx", 1376, 0, 3},
    {TavernCellar, 480, 224, 0},      {TavernCellar, 480, 416, 1},      {TavernCellar, 480, 608, 3},
    {TavernCellar, 480, 800, 1},      {TavernCellar, 480, 992, 3},
};

}  // namespace adjustments

// Sets down a fishing spot and not the necklace itself. Neither the level nor Rose_State is
// checked here; that is up to the caller, as in the rule for jungles-22x22.
void placeRosesNecklace() { Game1::CurrentLevel->place("FishingSpot", {2016, 0, 1888}); }

void adjustLevel() {
  using namespace adjustments;
  for (const auto& rule : levelRules) {
    // While editing, the other rules are skipped, or what the story has changed would show up as
    // part of the drawn level.
    if (Game1::EDITING_MODE && rule.level != "chipmunkKing.tmx") continue;
    if (rule.level == Game1::LevelName) rule.adjust();
  }
  if (Game1::EDITING_MODE) return;
  // The chests are placed after the level rules. A rule that runs over a whole kind, such as
  // replaceKey over Chest_Small, therefore doesn't reach them.
  placeChest();
  standFallenChest();
  replaceScenery();
  showDistantFire();
  placeTroll();
}

void Game1::LockWaterRotators() {
  if (LevelName == "revaze-11.tmx") {
    // This is a copy of the cell, so the changed tile has to be written back with set.
    Tile pipe = CurrentLevel->Grid_3.at(12, 15);
    // An id of 9 becomes 2. Ids up to 7 are left alone, so a pipe that has already been exchanged
    // this way isn't shifted again by a second call.
    if (pipe.id > 7) pipe.id -= 7;  // its twin on the sheet
    CurrentLevel->Grid_3.set(12, 15, pipe);
  }
  eachThing("WaterGenerator", [](LevelObject& spout) { spout.setProperty("on", "false"); });
  // Properties are text, so the flag is the word and not a bool. Unlike the exchange above, these
  // two steps apply in whatever level is current.
  eachThing("WaterRotator", [](LevelObject& pipe) { pipe.setProperty("locked", "true"); });
}

void layPipes() {
  eachThing("WaterRotator", [](LevelObject& pipe) {
    // A pipe is known by its exact position: in revaze-11 the one at X 864, Z 800 gets row 1. In
    // revaze-4 an X of 0 in the table lets all pipes at Z 416 match. A pipe without an entry keeps
    // its row, and if several entries fit, the last one wins.
    for (const auto& row : adjustments::pipes) {
      if (row.level == Game1::LevelName && row.z == pipe.Position.Z &&
          (row.x == 0 || row.x == pipe.Position.X))
        pipe.Row = row.turns;
    }
  });
}
