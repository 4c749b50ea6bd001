/*
 * Turns a game's progress into the bytes of a save and back. One template, `contents`, lists the
 * fields for both directions, so writing and reading follow the same order. Reading then goes in
 * steps: parse the bytes, refuse a save that is cut short or zeroed, and bring the remaining
 * values into their ranges with the `putRight` functions. The header stands first and can be read
 * by itself for the list of slots.
 */
#include "state/SaveFile.h"

#include <algorithm>
#include <iterator>

#include "framework/Parse.h"
#include "state/Bytes.h"

namespace saveFile {

// The thirteen calls of `entry` and the list of mine carts. It must grow with each entry added at
// the end, or the new one is neither written nor read.
constexpr int LaterEntries = 14;

// Indexed by the number of the song. Saves hold these texts instead of numbers, so a changed text
// would make older saves forget the song.
constexpr std::string_view SongNames[] = {"OpenSesame", "WakeUp", "SummonBalloon", "CallHorse",
                                          "GrandpaHint"};

void songs(ByteWriter& file, const std::vector<Globaler::Songs>& learned) {
  file.list(learned, 1, [&](Globaler::Songs song) { file(std::string(SongNames[song])); });
}

// Names that are unknown are skipped, and a song listed twice is learned once.
void songs(ByteReader& file, std::vector<Globaler::Songs>& learned) {
  std::vector<std::string> names;
  file(names);
  for (const std::string& name : names) {
    const auto* known = std::find(std::begin(SongNames), std::end(SongNames), name);
    if (known == std::end(SongNames)) continue;
    // The place in the table is the enumerator's number: "CallHorse" is found at 3.
    const auto song = Globaler::Songs(known - SongNames);
    if (std::find(learned.begin(), learned.end(), song) == learned.end()) learned.push_back(song);
  }
}

template <class File, class Header>
void header(File& file, Header& slot) {
  file(slot.lastPlayed, slot.timePlayed, slot.maxhealth, slot.health, slot.gold);
}

// Everything in a save, in its order. What is added later joins the counted entries at the end, so that older
// saves can still be read; their count is returned.
template <class File, class Save>
int contents(File& file, Save& save) {
  // `auto&` becomes a reference to const when a save is written, and a plain one when it is read.
  auto& player = save.player;
  auto& globals = save.globals;
  // From here to the counted entries nothing marks a field in the file. A field that is added,
  // dropped, moved or given another type shifts what follows it, and older saves become
  // unreadable.
  header(file, save.header);
  file(globals.TotalTimePlayed_Days, globals.TotalTimePlayed_Hours, globals.TotalTimePlayed_Minutes,
       globals.TotalTimePlayed_Seconds);
  file(globals.LastDoorName, globals.LastDoorNumber, globals.LastDoorType, globals.LastDoorSidePos,
       globals.MainQuestObjective, globals.LastPortalLevel);
  file(globals.PlayerLastDoorX, globals.PlayerLastDoorY, globals.OW_Current_X, globals.OW_Current_Y);

  file(player.Direction, player.EnteringDoorDirection, player.SwordLevel, player.ShieldLevel);
  file(player.Inventory, player.Inventory_NE, player.Ingredients);
  // No count is written before these, so the length of Items_Count is part of the format.
  for (auto& count : player.Items_Count) file(count);
  file(player.Count_CanyonBones, player.Count_CombatScrolls, player.Count_Honeycombs,
       player.Count_MinotaurCoins, player.Count_TreeSeeds, player.Count_Gems, player.MaxHealth,
       player.MaxEnergy, player.Health, player.QuarterHearts, player.QuarterCrystals, player.Gold,
       player.Keys_Gold);
  file(player.HasChargeSword, player.HasSwordBeams, player.BowUpgrade, player.EnemiesKilled);
  file(player.Ability[0], player.Ability[1], player.AbilityIndex[0], player.AbilityIndex[1]);
  file(player.HasFlippers, player.ChoseGuitar, player.ChosePig, player.CombatMove_Pound,
       player.CombatMove_Roll, player.CombatMove_Spin, player.CombatMove_Blast, player.KeyPiece1,
       player.KeyPiece2, player.KeyPiece3, player.CanResurrectState);

  file(save.WaterLevelUp, save.Forest_Maze_Attempt, globals.Learned_Potions);
  // The type of `file` picks the overload that writes or the one that reads.
  songs(file, globals.Learned_Songs);
  file(globals.SoldFlowers);
  file(globals.Blacksmith_State, globals.Colosseum_State, globals.DarkBard_State, globals.Engineer_State);
  file(globals.Fish10_State, globals.Fish1_State, globals.Fish2_State, globals.Fish3_State,
       globals.Fish4_State, globals.Fish5_State, globals.Fish6_State, globals.Fish7_State,
       globals.Fish8_State, globals.Fish9_State);
  file(globals.FishShop_State, globals.FlowerShop_State, globals.Postal_State);
  file(globals.WitchCanyon_State, globals.WitchDark_State, globals.WitchJungle_State,
       globals.WitchLabyrinth_State, globals.Witch_State);
  file(globals.SpiderFarmer_State, globals.Archaeologist_State, globals.Stan_State, globals.Stan_TradeInt);
  file(globals.Festival_CupGame, globals.Festival_FlagRace, globals.Festival_FortuneTeller,
       globals.Festival_Mayor, globals.Festival_ShieldTent, globals.Festival_StrengthTest,
       globals.Festival_SwordTent, globals.Festival_ThrowTent);
  file(globals.DonatedApples, globals.DonatedJojobas, globals.DonatedMelons, globals.DonatedOranges);
  file(globals.Mansion16Chest, globals.Mansion20Chest, globals.Mansion4Chest, globals.Castle7Chest,
       globals.Ow23x18Chest);
  file(globals.placedGreenGem, globals.foundGreenGem, globals.placedBlueGem, globals.foundBlueGem,
       globals.placedDoorLight, globals.bossScientistDoorLeft, globals.bossScientistDoorRight);
  file(globals.FirstLabyrinthVisit, globals.First_Book, globals.First_Crystal, globals.First_Heart,
       globals.First_ResFlower, globals.First_FullHeart, globals.First_HealthPotion, globals.First_JarShield,
       globals.First_Butterfly, globals.First_Key, globals.First_Soup, globals.First_FairyFountain,
       globals.First_GhostPotion);
  file(globals.CampCups_State, globals.GolemForge_State, globals.First_CombatScroll, globals.RaveRevi_Darav,
       globals.HorseInMud_State, globals.ZezovuduzBard_State, globals.QueenBee_State,
       globals.First_CanyonBone, globals.First_Honeycomb);
  file(globals.SandCastle_State, globals.SandCastleMom_State, globals.TreeLord_State, globals.ArrowGame_State,
       globals.FishTrader_State, globals.FishTrader_TradeInt, globals.Lighthouse_State,
       globals.BardProtect_State, globals.RandomRoll_Interaction, globals.OWRace_State);
  file(globals.trollHunterState, globals.sleepyManState, globals.sleepyMermaidState, globals.labSlimeState,
       globals.sickZombieState, globals.darklandsGhostTreasureState, globals.ghostRejuvPotionState,
       globals.orrinInvasionState);
  file(globals.Portal_Revaze, globals.Portal_Temple, globals.Portal_Mansion, globals.Portal_Castle);
  file(globals.First_BabyTree, globals.zavudCoinState, globals.ufoState, globals.fortuneTellerState,
       globals.mansionShowUpdate);
  file(globals.Chipmunk_State, globals.Revaze8Chest, globals.OrrinHouse4Chest, globals.beggarState,
       globals.ZavudDiedLeft, globals.First_SwordPull);
  file(globals.Postal_DeliveryMap, globals.Postal_DeliveryStatus, globals.Postal_DeliveryTimer,
       globals.Postal_DeliveryType, globals.Postal_NPCIndex);
  file(globals.HorseLevelName, globals.HorsePosition);

  auto lasting = [&](auto& item) { file(item.LevelName, item.Name, item.Position, item.State); };
  file.list(save.Perma_Objects, 18, lasting);
  // The state of an enemy is not stored, unlike that of objects and carts.
  file.list(save.Perma_Enemies, 14, [&](auto& item) { file(item.LevelName, item.Name, item.Position); });
  file(globals.FoundLevels, globals.FoundOW, globals.Teleporters_Found, globals.ShopItems,
       globals.Hint_Levels, globals.MirrorPuzzCompleted, globals.FirePotsCompleted);

  // Writing puts down our own count; reading overwrites it with the count in the file, which then
  // decides how many entries follow.
  int later = LaterEntries;
  file(later);
  // `number` lives on between the calls and counts them. With a count of 9 in the file, the
  // entries up to Def_BossScientist are read, and the rest keep the values they had before.
  auto entry = [&, number = 0](auto& value) mutable {
    if (number++ < later) file(value);
  };
  entry(globals.BorrowedJar);
  entry(globals.achieve_totalEnemiesDefeated);
  entry(globals.achieve_totalFishFished);
  entry(globals.achieve_totalGoldSpent);
  entry(globals.achieve_totalGrassCut);
  entry(globals.ArchJungle_State);
  entry(globals.Def_BossOctopus);
  entry(globals.Def_BossDjinn);
  entry(globals.Def_BossScientist);
  entry(player.InMineCart);
  entry(player.MineCartID);
  entry(globals.Benjamin_State);
  entry(globals.Rose_State);
  // The fourteenth entry, number 13 from zero. It is tested by hand because a list needs its own
  // function for the items.
  if (later > 13) file.list(save.Perma_MineCarts, 18, lasting);
  // More than LaterEntries when a later game wrote the file.
  return later;
}

// A disk that fails leaves zeros, from some byte to the end of the file. They read as empty texts and lists,
// so the header's last text is missing, or bytes are left over, or the last cart has lost its name.
bool isZeroed(const Game1::SaveSlotInfo& slot) { return slot.gold.empty(); }

// The zeros can begin after the length of a cart's name, which then is filled with them. An empty
// name is not taken as a sign here; `putRight` drops such a cart.
bool isZeroed(const SaveRecord& save, bool hasLeftovers) {
  const auto& carts = save.Perma_MineCarts;
  return hasLeftovers || isZeroed(save.header) || (!carts.empty() && carts.back().Name.ends_with('\0'));
}

// Names in a save lead to files of the game, so none may lead out of their folder.
bool isName(std::string_view name) {
  // Printable ASCII without slashes. The ban on a leading dot rules out "..".
  return !name.empty() && name.size() <= 100 && name.front() != '.' &&
         std::all_of(name.begin(), name.end(),
                     [](char c) { return c >= ' ' && c <= '~' && c != '/' && c != '\\'; });
}

// ".tmx" alone is refused, since a name may not begin with a dot.
bool isLevel(std::string_view name) { return isName(name) && name.ends_with(".tmx"); }

template <class T, class Test>
void keepOnly(std::vector<T>& values, Test fits) {
  std::erase_if(values, [&](const T& value) { return !fits(value); });
}

// Counts on enums without gaps that begin at zero. The negative numbers need their own test, as a
// save can hold any int.
template <class T>
void keepUpTo(std::vector<T>& values, T last) {
  keepOnly(values, [&](T value) { return int(value) >= 0 && value <= last; });
}

void atLeastZero(std::initializer_list<int*> counts) {
  for (int* count : counts) *count = std::max(*count, 0);
}

// Cuts each text to 30 bytes and puts a question mark for whatever is not printable ASCII, each
// byte by itself.
void putRight(Game1::SaveSlotInfo& slot) {
  for (std::string* text : {&slot.lastPlayed, &slot.timePlayed, &slot.maxhealth, &slot.health, &slot.gold}) {
    if (text->size() > 30) text->resize(30);
    std::replace_if(
        text->begin(), text->end(), [](char c) { return c < ' ' || c > '~'; }, '?');
  }
  // Not part of the file: a header that could be read is what makes the slot exist.
  slot.exists = true;
}

void putRight(SavedPlayer& player) {
  // 3 is down, the fallback for a direction that is none.
  for (int* direction : {&player.Direction, &player.EnteringDoorDirection})
    if (*direction < 1 || *direction > 4) *direction = 3;
  player.SwordLevel = std::clamp(player.SwordLevel, 1, 3);
  player.ShieldLevel = std::clamp(player.ShieldLevel, 1, 3);
  keepUpTo(player.Inventory, ItemList::Falcon);
  keepUpTo(player.Inventory_NE, ItemList::Falcon);
  // Leaves out Empty and the notices, which come after Necklace.
  keepUpTo(player.Ingredients, IngredientList::Necklace);
  for (int& count : player.Items_Count) atLeastZero({&count});
  atLeastZero({&player.Count_CanyonBones, &player.Count_CombatScrolls, &player.Count_Honeycombs,
               &player.Count_MinotaurCoins, &player.Count_TreeSeeds, &player.Count_Gems,
               &player.QuarterHearts, &player.QuarterCrystals, &player.Gold, &player.Keys_Gold,
               &player.EnemiesKilled});
  player.MaxHealth = std::clamp(player.MaxHealth, 6, 40);
  // Comes after MaxHealth has been limited, as that is the upper bound here: 45 of 50 becomes 40
  // of 40. Zero becomes 1, so nobody continues dead.
  player.Health = std::clamp(player.Health, 1, player.MaxHealth);
  player.MaxEnergy = std::clamp(player.MaxEnergy, 80.f, 130.f);
  for (int button : {0, 1}) {
    int& index = player.AbilityIndex[button];
    // Checked after the inventory was filtered, since that may have shortened it. -1 is allowed.
    // With three items, an index of 5 on the second button becomes 1, and the name of its ability
    // is cleared along with it.
    if (index >= -1 && index < int(player.Inventory.size())) continue;
    index = button;
    player.Ability[button].clear();
  }
}

void putRight(Globaler& globals) {
  atLeastZero({&globals.TotalTimePlayed_Days, &globals.TotalTimePlayed_Hours,
               &globals.TotalTimePlayed_Minutes, &globals.TotalTimePlayed_Seconds});
  // What is too large is dropped, not carried over: 75 minutes become 0 and add no hour.
  if (globals.TotalTimePlayed_Hours > 23) globals.TotalTimePlayed_Hours = 0;
  if (globals.TotalTimePlayed_Minutes > 59) globals.TotalTimePlayed_Minutes = 0;
  if (globals.TotalTimePlayed_Seconds > 59) globals.TotalTimePlayed_Seconds = 0;
  // The number, type and side of a door mean something just in their own level, so they are reset
  // together with its name.
  if (!isLevel(globals.LastDoorName)) {
    const Globaler fresh;
    globals.LastDoorName = fresh.LastDoorName;
    globals.LastDoorNumber = fresh.LastDoorNumber;
    globals.LastDoorType = globals.LastDoorSidePos = 0;
  }
  // An empty name is the usual value for "none", so a bad one becomes that.
  for (std::string* level : {&globals.LastPortalLevel, &globals.Postal_DeliveryMap, &globals.HorseLevelName})
    if (!isLevel(*level)) level->clear();
  globals.MainQuestObjective = std::clamp<int>(globals.MainQuestObjective, Globaler::intro, Globaler::over);
  // The screens lie in columns 15 to 25 and rows 16 to 22. If either number is outside, both are
  // replaced; the 27 and 28 of a new game also turn into 20 and 20, the screen where it starts.
  if (globals.OW_Current_X < 15 || globals.OW_Current_X > 25 || globals.OW_Current_Y < 16 ||
      globals.OW_Current_Y > 22)
    globals.OW_Current_X = globals.OW_Current_Y = 20;

  auto& potions = globals.Learned_Potions;
  // Neither the empty jar nor Sludge is a potion to be learned.
  keepOnly(potions,
           [](ItemList item) { return item >= ItemList::Jar_Health && item <= ItemList::Jar_Speedster; });
  // Keeps the first of each potion and the order: 12, 14, 12 becomes 12, 14. The value compared
  // with lies before the range that is being shifted, so it does not change meanwhile.
  for (std::size_t i = 0; i < potions.size(); ++i)
    potions.erase(std::remove(potions.begin() + i + 1, potions.end(), potions[i]), potions.end());
  keepUpTo(globals.SoldFlowers, IngredientList::Necklace);
  for (auto* names : {&globals.FoundLevels, &globals.Teleporters_Found, &globals.Hint_Levels,
                      &globals.MirrorPuzzCompleted, &globals.FirePotsCompleted})
    keepOnly(*names, isName);

  const std::vector<int> usual = Globaler().ShopItems;
  // There is one entry for each counter, looked up by its number. A longer list is cut; in a
  // shorter one the -1 marks the gaps for the loop below: with 16 entries, the last two become 26
  // and 28 again.
  globals.ShopItems.resize(usual.size(), -1);
  for (std::size_t i = 0; i < usual.size(); ++i)
    if (int item = globals.ShopItems[i]; item < 0 || item > int(ItemList::Falcon))
      globals.ShopItems[i] = usual[i];
}

void putRight(SaveRecord& save) {
  putRight(save.header);
  putRight(save.player);
  putRight(save.globals);
  std::string& maze = save.Forest_Maze_Attempt;
  bool isDigits = std::all_of(maze.begin(), maze.end(), [](char c) { return c >= '0' && c <= '9'; });
  // Either "DONE" or at most five digits, which may also be none; anything else starts the attempt
  // anew.
  if (maze != "DONE" && (maze.size() > 5 || !isDigits)) maze.clear();
  // An entry goes if either its level or its own name is unfit.
  for (auto* things : {&save.Perma_Objects, &save.Perma_Enemies, &save.Perma_MineCarts})
    keepOnly(*things, [](const PermaListItem& item) { return isName(item.LevelName) && isName(item.Name); });
  // Carts are told apart by a number kept as text, so one that does not parse becomes "0".
  for (PermaListItem& cart : save.Perma_MineCarts)
    if (int number; !parse(cart.Name, number)) cart.Name = "0";
}

}  // namespace saveFile

std::optional<SaveRecord> parseSave(std::string_view bytes) {
  ByteReader file(bytes);
  SaveRecord save;
  // Such a save may hold entries unknown here. They stay unread at the end, so leftover bytes are
  // no sign of damage then.
  const bool isOfALaterGame = saveFile::contents(file, save) > saveFile::LaterEntries;
  // Has to come before `putRight`, which would remove the cart whose zeroed name gives the damage
  // away.
  if (!file.isGood() || saveFile::isZeroed(save, !file.atEnd() && !isOfALaterGame)) return {};
  saveFile::putRight(save);
  return save;
}

// Does not ask whether the end was reached, since the rest of the save follows the header.
std::optional<Game1::SaveSlotInfo> parseSaveHeader(std::string_view bytes) {
  ByteReader file(bytes);
  Game1::SaveSlotInfo slot;
  saveFile::header(file, slot);
  if (!file.isGood() || saveFile::isZeroed(slot)) return {};
  saveFile::putRight(slot);
  return slot;
}

std::string writeSave(const SaveRecord& save) {
  ByteWriter file;
  saveFile::contents(file, save);
  // A member is not moved by itself on return; without this the whole save would be copied.
  return std::move(file.bytes);
}
