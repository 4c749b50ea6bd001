// What only those who make the game get to see.

#include <algorithm>
#include <filesystem>

#include "core/player/Player.h"
#include "core/world/Camera.h"
#include "framework/Log.h"
#include "game/PlayState.h"
#include "platform/Files.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// Serves test runs: it picks where a developer's start leads, fills a game with nearly all the
// gear, and keeps the name of the last level in a text file. startTestGame makes play current,
// gives the kit, reads that file into FadeNewLevelName and changes to the level. SaveLastLevelName
// writes the same file, but only in EDITING_MODE.
bool Game1::EDITING_MODE = false, Game1::QuenbysBuild = false, Game1::USE_TAOS = false;
Game1::Offsets Game1::TextureOffsets, Game1::TextureOffsets_Enemies;
int Game1::SHOWCOLL = 0, Game1::TakingScreensTimer = -1, Game1::updatefps = 0, Game1::drawfps = 0;

namespace developer {

std::string folder() { return Game1::OSDir() + "Kestrelmoor 2"; }
std::string lastLevelFile() { return folder() + "/DEBUG_levelloadname.txt"; }

}  // namespace developer

bool Game1::isEditing() {
  return animEditor.debugging || lightEditor.debugging || objectEditor.debugging || enemyEditor.debugging;
}

// The first flag wins if both are set; with neither, the destination and the objective stay as
// they are.
void Game1::prepareDeveloperStart() {
  if (QuenbysBuild) {
    FadeNewLevelName = "jungles-24x20.tmx";
    Globals->MainQuestObjective = Globaler::jungles_talkToRevaze;
  } else if (EDITING_MODE) {
    FadeNewLevelName = "overworld-18x19.tmx";
    Globals->MainQuestObjective = Globaler::dark_headToOwl;
    StaticCamera = true;
  }
}

void Game1::startTestGame() {
  Camera->Snap(player->PositionV2());
  // Set directly and not through ChangeGameState, so there is no fade and Reset is not called.
  currentState = &GameState_Playing::GetInstance();
  giveTestKit();
  // Follows the kit, so that these numbers hold whatever the items have done to them.
  player->Health = player->MaxHealth = 20;
  player->Energy = player->MaxEnergy = 130;
  LoadLastLevelName();
  // The name goes in as a copy: ChangeLevel takes a view, and may overwrite FadeNewLevelName while
  // it still reads from it. If the file could not be read, the earlier name is used.
  ChangeLevel(0, std::string(FadeNewLevelName));
}

void Game1::giveTestKit() {
  using enum ItemList;
  // No game gives these, or not for long. With them she would own more than the equipment page holds.
  constexpr ItemList without[] = {Bow,       Tomahawk, Jar_Sludge, Empty, ResurrectionFlower,
                                  Crystal_4, GoldCoin, WoodShield};
  Player& raze = *player;
  for (int item = 0; item <= int(Falcon); ++item) {
    if (std::ranges::find(without, ItemList(item)) == std::end(without)) raze.GiveItem(ItemList(item), false);
  }
  // Every second ingredient, in uneven amounts: 0, 2, 4, 6 and 8 give 1, 3, 5, 2 and 4.
  for (int thing = 0; thing < int(IngredientList::Empty); thing += 2)
    raze.GiveIngredient(IngredientList(thing), 1 + thing % 5, false);
  for (int potion = int(ItemList::Jar_Health); potion <= int(ItemList::Jar_Speedster); ++potion)
    Globals->Learned_Potions.push_back(ItemList(potion));
  for (int song = 0; song < 5; ++song) Globals->Learned_Songs.push_back(Globaler::Songs(song));
  // 11 columns by 7 rows make the 77 screens that showOnMap counts. For a screen known already it
  // returns before it gets to achievement 12.
  for (int column = 15; column <= 25; ++column) {
    for (int row = 16; row <= 22; ++row) Globals->FoundOW.push_back({column, row});
  }
  for (const char* stand : {"overworld-21x17", "overworld-20x19", "overworld-16x20", "overworld-16x17",
                            "overworld-17x22", "overworld-18x18", "overworld-18x21", "overworld-21x21",
                            "overworld-23x18", "overworld-25x16", "jungles-24x21", "jungles-25x19"})
    Globals->Teleporters_Found.push_back(stand + std::string(".tmx"));
  for (const char* dungeon : {"revaze-", "temple-", "mansion-", "castle-"}) {
    for (int room = 1; room < 30; ++room)
      Globals->FoundLevels.push_back(dungeon + std::to_string(room) + ".tmx");
  }
  raze.Gold = 1234;
  raze.HasFlippers = raze.HasChargeSword = raze.HasSwordBeams = true;
  raze.CombatMove_Pound = raze.CombatMove_Spin = raze.CombatMove_Roll = raze.CombatMove_Blast = true;
  raze.Count_CombatScrolls = 0;  // all four are learned
}

void Game1::SaveLastLevelName() {
  if (!EDITING_MODE || LevelName == "objectPalette.tmx") return;
  std::error_code ignored;  // the writing tells
  std::filesystem::create_directory(developer::folder(), ignored);
  // An empty result means success. The line break is where LoadLastLevelName cuts.
  if (Files::replaceWhole(developer::lastLevelFile(), LevelName + "\n").empty())
    Logger::LogInfo("quenby - SAVED LAST LEVEL NAME");
  else
    Logger::LogError("couldn't save last level name - quenby");
}

void Game1::LoadLastLevelName() {
  // Without a line break find gives npos, and the whole text becomes the name.
  if (auto text = Files::read(developer::lastLevelFile(), nullptr, 4096))
    FadeNewLevelName = text->substr(0, text->find('\n'));
  else
    Logger::LogError("couldn't load last level name - quenby");
}

void Game1::LoadTextureOffsets() {
  TextureOffsets = {{"Bandit-42x42.png", {1214, 1772}},
                    {"Bandit_Leader-48x48.png", {1593, 628}},
                    {"Bandit_LeaderB-48x48.png", {1, 1059}}};
  TextureOffsets_Enemies = {
      {"IceBird.png", {1, 1081}}, {"IceWorm.png", {1, 1835}}, {"RatKing.png", {1171, 1}}};
}
