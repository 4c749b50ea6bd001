#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/PermaListItem.h"

// What a save keeps of the player; the names are the player's own.
struct SavedPlayer {
  int Direction = 3, EnteringDoorDirection = 3;
  int SwordLevel = 1, ShieldLevel = 1;
  std::vector<ItemList> Inventory, Inventory_NE;
  std::vector<IngredientList> Ingredients;
  std::array<int, 60> Items_Count{};
  int Count_CanyonBones = 0, Count_CombatScrolls = 0, Count_Honeycombs = 0, Count_MinotaurCoins = 0;
  int Count_TreeSeeds = 0, Count_Gems = 0;
  int MaxHealth = 6, Health = 6;
  float MaxEnergy = 80;
  int QuarterHearts = 0, QuarterCrystals = 0, Gold = 0, Keys_Gold = 0, EnemiesKilled = 0;
  bool HasChargeSword = false, HasSwordBeams = false, BowUpgrade = false, HasFlippers = false;
  std::array<std::string, 2> Ability;  // the items on the two buttons, by class name
  std::array<int, 2> AbilityIndex{0, 1};
  bool ChoseGuitar = false, ChosePig = false;
  bool CombatMove_Pound = false, CombatMove_Roll = false, CombatMove_Spin = false, CombatMove_Blast = false;
  bool KeyPiece1 = false, KeyPiece2 = false, KeyPiece3 = false;
  int CanResurrectState = 0;
  bool InMineCart = false;
  int MineCartID = 0;
};

// All that a save holds.
struct SaveRecord {
  Game1::SaveSlotInfo header;
  SavedPlayer player;
  Globaler globals;
  bool WaterLevelUp = true;
  std::string Forest_Maze_Attempt;
  std::vector<PermaListItem> Perma_Objects, Perma_Enemies, Perma_MineCarts;
};

// From and to the bytes of a file. Nothing comes of bytes that are cut short, zeroed or make no sense; single
// values that no game can have are put right.
std::optional<SaveRecord> parseSave(std::string_view bytes);
std::optional<Game1::SaveSlotInfo> parseSaveHeader(std::string_view bytes);
std::string writeSave(const SaveRecord&);
