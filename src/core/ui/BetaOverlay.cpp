/*
 * Draws a board of cheat buttons and a small read-out of the level, the quest objective and the
 * update and draw rates. Draw shows both while the board is open, and the read-out alone if only
 * showDebugOverlay is set. Labels and states are read anew from the player, the interface and the
 * game at each drawing. Only the flash on a clicked button is remembered, by clickedButton, which
 * is told the button's area and stores it for drawBoard.
 */
#include "core/ui/BetaOverlay.h"

#include "core/player/Player.h"
#include "core/ui/GUI.h"
#include "framework/Font.h"
#include "framework/Log.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace betaOverlay {

// clang-format off
constexpr const char* objectives[] = {
    "intro", "intro_wakeUpLily", "intro_enterFestival", "intro_playGames", "intro_enterTournament",
    "intro_wakeUpLilyAgain", "intro_getLantern", "intro_enterCatacombs", "jungles_talkToGruff",
    "jungles_talkToWitch", "jungles_giveGruffJuice", "jungles_headToTown", "jungles_getBombs",
    "jungles_talkToRevaze", "jungles_fishCrabsRevaze", "jungles_crabsCaughtRevaze", "jungles_revazeEnter",
    "jungles_pirateDefeated", "jungles_revazeGetEyes", "jungles_revazeComplete", "canyons_talkToBowGuy",
    "canyons_getBow", "canyons_crossBridge", "canyons_talkWithOwl", "canyons_headToTown",
    "canyons_headToBard", "canyons_enterDungeon", "canyons_headToVulture", "canyons_headToGolem",
    "canyons_fightGolem", "canyons_talkToOwlAgain", "dark_headToConstruction", "dark_saveBetty",
    "dark_crossBridge", "dark_headToOwl", "dark_learnPotion", "dark_enterTown", "dark_learnSong",
    "dark_talkToOwl", "dark_enterDungeon", "dark_openMiniBossDoor", "dark_headToVlad", "dark_openBossDoor",
    "dark_fightScientist", "lab_talkToBlacksmith", "lab_talkToGrandma", "lab_assembleTheWitches",
    "lab_openDoor", "lab_enterLabyrinth", "lab_getMirrorShield", "lab_findCastleEntrance", "lab_headToTop",
    "lab_fightZavud", "lab_fightMK", "lab_fightMK2", "ending_celebration", "over"};
// clang-format on
static_assert(std::size(objectives) == Globaler::over + 1);
// Indexed by Game1::Language, so the order must be that of the language values.
constexpr const char* languages[] = {"English", "French", "Spanish", "German", "Portuguese", "Japanese"};

void fill(SpriteBatch& batch, Rectangle area, Color colour) { batch.Draw(Game1::square, area, colour); }
// Two pixels less on each side: a button of 150 by 48 leaves 146 by 44. Filling the whole area
// first and this part after it makes a border.
Rectangle inside(Rectangle area) { return {area.X + 2, area.Y + 2, area.Width - 4, area.Height - 4}; }
std::string state(const char* name, bool on) { return std::string(name) + (on ? "ON" : "OFF"); }

// From the top down. An empty label leaves its place free.
void column(SpriteBatch& batch, int x, int height, int pitch, std::initializer_list<std::string> labels) {
  // The place moves on even for an empty label. In the second column, with a pitch of 64, the
  // fifth label is empty, so 384 stays free and Test Dialog stands at 448.
  int y = 128;
  for (const std::string& label : labels) {
    if (!label.empty()) BetaOverlay::DrawButton(batch, {x, y, 150, height}, label);
    y += pitch;
  }
}

}  // namespace betaOverlay

void BetaOverlay::Update(GameTime) { Debug::Assert(false, "Cheat mode?"); }

void BetaOverlay::clickedButton(Rectangle button) {
  buttonAlpha = 1.5f;
  buttonRect = button;
}

void BetaOverlay::DrawButton(SpriteBatch& batch, Rectangle area, std::string_view name) {
  betaOverlay::fill(batch, area, Color::White);
  betaOverlay::fill(batch, betaOverlay::inside(area), Color::Black);
  batch.DrawString(Game1::font0b, name, {area.X + 8, area.Y + 6}, Color::White);
}

void BetaOverlay::Draw(SpriteBatch& batch) const {
  if (IsOpen) drawBoard(batch);
  // The read-out comes after the board, whose shade covers the whole screen and would otherwise
  // darken it.
  if (IsOpen || showDebugOverlay) drawReadOut(batch);
}

void BetaOverlay::drawBoard(SpriteBatch& batch) const {
  using namespace betaOverlay;
  const Player& player = *Game1::player;
  fill(batch, {0, 0, Game1::ScreenWidth, Game1::ScreenHeight}, Color::Black * 0.8f);
  batch.DrawString(Game1::fontPS12, "Give Potion:", {1000, 90}, Color::White);
  batch.DrawString(Game1::fontPS12, "Give Equip:", {600, 90}, Color::White);
  // HUD is turned round because the flag says that it is hidden, and the two sounds count as on at
  // any volume but 0. These calls only paint: the area of a click reaches clickedButton from its
  // caller, so a column that is moved here has to be moved there too.
  column(batch, 16, 48, 64,
         {state("Invincible: ", player.DEBUG_INVINCIBLE), state("Max Energy: ", player.DEBUG_MAXENERGY),
          state("Fast Walk: ", player.DEBUG_SPEEDSTER), state("HUD: ", !Game1::Gui->HideHud),
          state("Debug Overlay: \n", showDebugOverlay), state("MUSIC: ", Game1::MASTER_MusicVolume != 0),
          state("SFX: ", Game1::MASTER_SFXVolume != 0)});
  column(batch, 200, 48, 64,
         {"Give Heart", "+All Ingedients", "+50 Gold", "+6 Minotar \nCoins", "", "Test Dialog",
          "Test Narration", "Clear Dialog \nand Narration"});
  column(batch, 400, 48, 64,
         {"Launch \nBalloon Map", "Unlock \nBalloons", "Unlock \nOW Map", "Unlock \nRevaze Map",
          "Unlock \nTemple Map", "Unlock \nMansion Map", "Unlock \nCastle Map"});
  column(batch, 600, 40, 48,
         {"Lantern", "Shovel", "Floaties \n(swimming)", "Yo-yo \n(grapplehook)", "Teleporter", "Guitar",
          "Accordion", "Bee Medallion", "", "EVERYTHING"});
  column(batch, 800, 48, 64,
         {"Unlock \nAll Recipes", "Unlock \nAll Songs", "Unlock \nCombat Moves", "10 Honeycomb", "100 Gems",
          "", "OPEN DOORS"});
  // Eleven buttons need the closer pitch: the last begins at 128 + 10 * 48 = 608 and ends at 648.
  // At the pitch of 64 and height of 48 used for other columns it would end at 816.
  column(batch, 1020, 40, 48,
         {"Health", "Speedster", "Slow Time", "Double Damage", "Mushroom Soup", "Ghoul-ixir", "Armour Orbs",
          "Bubble Shield", "Resurrection", "Dragonheart", "Empty Bottle"});
  // Painted after the columns, so the flash covers the label too, while the white border stays
  // visible around it.
  if (buttonAlpha > 0) fill(batch, inside(buttonRect), Color::DarkGray * buttonAlpha);
  // Starting at -2 puts the upper border just off the screen, so the black of the box begins right
  // at the edge.
  const Rectangle frame{closeButton.X + 2, -2, 64, 64};
  fill(batch, frame, Color::White);
  fill(batch, inside(frame), Color::Black);
  batch.DrawString(Game1::font0b, "X", {.at = {closeButton.X + 18, 10}, .scale = 3});
}

void BetaOverlay::drawReadOut(SpriteBatch& batch) {
  using namespace betaOverlay;
  const SpriteFont* font = Game1::font0b;
  const int number = Game1::Globals->MainQuestObjective;
  // The name is cut before its ending. If there is none, find gives npos and substr keeps the
  // whole name.
  const std::string level = "Level Name: " + Game1::LevelName.substr(0, Game1::LevelName.find(".tmx")) +
                            "     " + languages[Game1::Language];
  // A number outside the table is shown as it is, -1 as "-1", instead of reading past the names.
  // The static_assert above keeps the table as long as the range tested here.
  const std::string objective =
      "Quest Obj: " + (number >= 0 && number <= Globaler::over ? objectives[number] : std::to_string(number));
  const std::string rates =
      "U: " + std::to_string(Game1::updatefps) + "\nD: " + std::to_string(Game1::drawfps);
  const Color shade = Color::Black * 0.9f;
  fill(batch, {0, 0, 72, 54}, shade);
  // The text starts at 80, so 94 more than its width leaves 14 pixels of shade to its right. This
  // strip reaches down to 32 and the next begins at 22; where they overlap the ground is a little
  // darker.
  fill(batch, {0, 0, toInt(font->MeasureString(level).X + 94), 32}, shade);
  fill(batch, {0, 22, toInt(font->MeasureString(objective).X + 94), 32}, shade);
  // All the text follows the three shades, or a later shade would cover an earlier line.
  batch.DrawString(font, rates, {16, 12}, Color::White);
  batch.DrawString(font, level, {80, 10}, Color::White);
  batch.DrawString(font, objective, {80, 30}, Color::White);
}
