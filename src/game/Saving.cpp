/*
 * Writes the game in play to the chosen save slot and brings it back. SaveStuff gathers a header,
 * the player, the globals and the lists of lasting changes in one SaveRecord; LoadStuff reads that
 * record and spreads it over Game1 again. Both pass the player through copyPlayer, so a single
 * list of fields serves either direction, while store and restore treat the values that need more
 * than a copy. In EDITING_MODE neither of them does anything.
 */
#include <ctime>

#include "core/player/Player.h"
#include "core/ui/GUI.h"
#include "framework/Log.h"
#include "state/Game1.h"
#include "state/SaveFiles.h"

namespace saving {

SaveFiles files(int slot) { return SaveFiles(Game1::OSDir(), slot); }

std::string twoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

// "5.3.2024  9:07pm": the day first. Noon and midnight are 12 and 0 in the morning.
std::string dateAndTime(const std::tm& now) {
  int hour = now.tm_hour > 12 ? now.tm_hour - 12 : now.tm_hour;
  // tm_mon counts from 0 and tm_year from 1900, so March 2024 arrives as 2 and 124.
  return std::to_string(now.tm_mday) + "." + std::to_string(now.tm_mon + 1) + "." +
         std::to_string(now.tm_year + 1900) + "  " + std::to_string(hour) + ":" + twoDigits(now.tm_min) +
         (now.tm_hour > 12 ? "pm" : "am");
}

// A heart that still grows is hers already, as its pieces are gone.
int maxHealth() { return Game1::player->MaxHealth + (Game1::Gui->NewHeartShow ? 2 : 0); }
// While a new heart is shown she is saved with full health: a MaxHealth of 6 gives 8 of 8.
int health() { return Game1::Gui->NewHeartShow ? maxHealth() : Game1::player->Health; }

Game1::SaveSlotInfo header() {
  const Globaler& globals = *Game1::Globals;
  std::time_t now = std::time(nullptr);
  return {.exists = true,
          .lastPlayed = dateAndTime(*std::localtime(&now)),
          .timePlayed = twoDigits(globals.TotalTimePlayed_Hours) + ":" +
                        twoDigits(globals.TotalTimePlayed_Minutes) + ":" +
                        twoDigits(globals.TotalTimePlayed_Seconds),
          .maxhealth = std::to_string(maxHealth()),
          .health = std::to_string(health()),
          .gold = std::to_string(Game1::player->Gold)};
}

// From the player to the save and back.
template <class From, class To>
void copyPlayer(const From& from, To& to) {
  // The fields have the same names on both sides. One that is added here is both saved and loaded;
  // one that is left out stays as it is in the target.
  to.SwordLevel = from.SwordLevel;
  to.ShieldLevel = from.ShieldLevel;
  to.Inventory = from.Inventory;
  to.Inventory_NE = from.Inventory_NE;
  to.Ingredients = from.Ingredients;
  to.Items_Count = from.Items_Count;
  to.Count_CanyonBones = from.Count_CanyonBones;
  to.Count_CombatScrolls = from.Count_CombatScrolls;
  to.Count_Honeycombs = from.Count_Honeycombs;
  to.Count_MinotaurCoins = from.Count_MinotaurCoins;
  to.Count_TreeSeeds = from.Count_TreeSeeds;
  to.Count_Gems = from.Count_Gems;
  to.MaxHealth = from.MaxHealth;
  to.Health = from.Health;
  to.MaxEnergy = from.MaxEnergy;
  to.QuarterHearts = from.QuarterHearts;
  to.QuarterCrystals = from.QuarterCrystals;
  to.Gold = from.Gold;
  to.Keys_Gold = from.Keys_Gold;
  to.EnemiesKilled = from.EnemiesKilled;
  to.HasChargeSword = from.HasChargeSword;
  to.HasSwordBeams = from.HasSwordBeams;
  to.BowUpgrade = from.BowUpgrade;
  to.HasFlippers = from.HasFlippers;
  to.AbilityIndex = from.AbilityIndex;
  to.ChoseGuitar = from.ChoseGuitar;
  to.ChosePig = from.ChosePig;
  to.CombatMove_Pound = from.CombatMove_Pound;
  to.CombatMove_Roll = from.CombatMove_Roll;
  to.CombatMove_Spin = from.CombatMove_Spin;
  to.CombatMove_Blast = from.CombatMove_Blast;
  to.KeyPiece1 = from.KeyPiece1;
  to.KeyPiece2 = from.KeyPiece2;
  to.KeyPiece3 = from.KeyPiece3;
  to.CanResurrectState = from.CanResurrectState;
  to.InMineCart = from.InMineCart;
  to.MineCartID = from.MineCartID;
}

constexpr std::string_view ItemPrefix = "Kestrelmoor2.";

void store(const Player& player, SavedPlayer& saved) {
  // The copy has to come first, as it also writes MaxHealth and Health, which the next two lines
  // replace with the values that count a growing heart.
  copyPlayer(player, saved);
  saved.MaxHealth = maxHealth();
  saved.Health = health();
  saved.Direction = Game1::Globals->PlayerDirection;
  saved.EnteringDoorDirection = Game1::Globals->PlayerDoorDirection;
  // The item itself is not saved, just its class name behind the prefix. restore takes the prefix
  // off and has makeItem build a new one, so both buttons must hold an item here.
  for (int button : {0, 1})
    saved.Ability[button] = std::string(ItemPrefix) + player.Ability[button]->ClassName;
}

void restore(const SavedPlayer& saved, Player& player) {
  copyPlayer(saved, player);
  player.Direction = saved.Direction;
  player.EnteringDoorDirection = saved.EnteringDoorDirection;
  for (int button : {0, 1}) {
    std::string_view name = saved.Ability[button];
    // A name without the prefix, an empty one included, leaves the button with the item it already
    // has. So does a name for which makeItem yields nothing.
    if (!name.starts_with(ItemPrefix)) continue;
    name.remove_prefix(ItemPrefix.size());
    if (name == "E_FireBall") name = "E_Tomahawk";  // it became one
    if (auto item = makeItem(name)) player.Ability[button] = item;
  }
  // Any state above 0 comes back as 2, whatever it was when saved, and the interface is told.
  if (player.CanResurrectState > 0) {
    player.CanResurrectState = 2;
    Game1::Gui->SetResTrue();
  }
}

}  // namespace saving

Game1::Warning Game1::notSaved{"The game could not be saved."};
Game1::Warning Game1::settingsNotSaved{"The settings could not be saved."};

// An empty problem means success. The first failure shows the warning for 7000 ms; further ones do
// not start it again until a success has cleared told.
void Game1::Warning::note(const std::string& problem) {
  if (!problem.empty() && !told) ms = 7000;
  told = !problem.empty();
}

void Game1::SaveStuff() {
  if (EDITING_MODE) return;
  SaveRecord save;
  save.header = saving::header();
  saving::store(*player, save.player);
  save.globals = *Globals;
  save.WaterLevelUp = WaterLevelUp;
  save.Forest_Maze_Attempt = Forest_Maze_Attempt;
  save.Perma_Objects = Perma_Objects;
  save.Perma_Enemies = Perma_Enemies;
  save.Perma_MineCarts = Perma_MineCarts;
  std::string problem = saving::files(SaveSlotSelected).write(writeSave(save));
  notSaved.note(problem);
  if (!problem.empty()) return Logger::LogError("The game could not be saved: " + problem);
  Logger::LogInfo("Saved in slot " + std::to_string(SaveSlotSelected + 1));
  // runClocks takes 0.02 off per update, so the saving sign lasts about 100 updates. It is set
  // after the write, and a failed save does not show it.
  ShowSavingAlpha = 2;
  ShowSavingTimer = ShowSavingFrame = 0;
}

void Game1::LoadStuff() {
  if (EDITING_MODE) return;
  std::optional<SaveRecord> save = saving::files(SaveSlotSelected).read();
  // Without a readable save the method ends here, with the player, the globals and the lists
  // untouched; DidntCompleteLoad is the sign of it.
  DidntCompleteLoad = !save;
  if (!save) return;
  SaveSlot[SaveSlotSelected] = save->header;
  *Globals = save->globals;
  saving::restore(save->player, *player);
  WaterLevelUp = save->WaterLevelUp;
  Forest_Maze_Attempt = save->Forest_Maze_Attempt;
  Perma_Objects = save->Perma_Objects;
  Perma_Enemies = save->Perma_Enemies;
  Perma_MineCarts = save->Perma_MineCarts;
}

void Game1::LoadInitialValues() {
  // Just the headers are read, enough to describe the three slots without loading a game.
  for (int slot : {0, 1, 2}) SaveSlot[slot] = saving::files(slot).header();
}
