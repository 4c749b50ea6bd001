// What the pause screen's pages look like.

#include <algorithm>
#include <vector>

#include "core/player/Player.h"
#include "core/ui/Buttons.h"
#include "core/ui/MenuSettings.h"
#include "core/ui/Parchment.h"
#include "core/ui/PauseScreen.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/MenuText.h"
#include "state/Translate.h"

namespace pausePages {

// MenuOptionInt is the index into this list, so the order has to be that of the page constants,
// with Map last. turnPage takes Map + 1 as the number of pages, and a page added at one place
// needs the other too.
constexpr std::string_view names[] = {"Equipment", "Items", "Notes", "Settings", "Log", "Map"};

using namespace parchment;
using TranslationLibrary::translate;

// A note is a number from 1 to 4. It picks both the picture and the height at which drawSongs puts
// it.
struct Song {
  std::string_view name;
  int notes[4];
};
// Learned_Songs holds indices into this table, in the order in which they are listed on the page.
// Moving a row would give a learned song another name and other notes.
constexpr Song songRows[] = {{"Minuet of the Desert", {4, 3, 2, 4}},
                             {"Aria to the Morning", {3, 3, 2, 3}},
                             {"Rising Wind Sonata", {2, 4, 1, 2}},
                             {"Concerto of the Hoof", {2, 4, 4, 2}},
                             {"Overture of the Wise", {4, 3, 2, 1}}};

// What there is to find for the two buttons. Of things in one row she has only one at a time.
constexpr ItemList tools[][3] = {{ItemList::Shield, ItemList::WoodShield, ItemList::MirrorShield},
                                 {ItemList::Torch},
                                 {ItemList::Bow, ItemList::TriBow},
                                 {ItemList::Boomerang},
                                 {ItemList::FishingRod},
                                 {ItemList::Bombs},
                                 {ItemList::Shovel},
                                 {ItemList::Guitar, ItemList::Accordian},
                                 {ItemList::GrappleHook},
                                 {ItemList::RexTeleporter},
                                 {ItemList::BeeMedallion},
                                 {ItemList::Falcon}};

}  // namespace pausePages

void PauseScreen::Draw(SpriteBatch& batch) {
  using namespace pausePages;
  drawSheet(batch);
  // The order of these questions matters. Settings alone go before everything else and have no
  // tabs; the travel map goes before the pages, because MenuOptionInt still names the page that
  // was open last.
  if (OnlySettings) {
    menuSettings->Draw(batch);
    drawTitle(batch, "Paused");
    return drawHints(batch);
  }
  if (ShowTeleportMap) return drawTravel(batch);
  if (MenuOptionInt == Equipment) drawEquipment(batch);
  if (MenuOptionInt == Items) drawItems(batch);
  if (MenuOptionInt == Notes) drawNotes(batch);
  if (MenuOptionInt == Settings) menuSettings->Draw(batch);
  if (MenuOptionInt == Log) drawLog(batch);
  if (MenuOptionInt == Map) drawMap(batch);
  // The tabs come after the page, so that they lie over whatever reaches up to them.
  drawTabs(batch);
  drawHints(batch);
}

void PauseScreen::drawHints(SpriteBatch& batch) const {
  using parchment::LowerEdge;
  const bool hasTools = !Game1::player->Inventory.empty();
  // The travel map is asked for first, since MenuOptionInt keeps its old page meanwhile and would
  // bring up that page's hints. Items, Notes, Log and the row of key items get no legend.
  if (ShowTeleportMap)
    drawLegend(batch, {{Pad::A_Button, "Travel"}, {Pad::B_Button, "Back"}}, LowerEdge);
  else if (OnlySettings || MenuOptionInt == Settings)
    menuSettings->showLanguages || menuSettings->sureBool
        ? drawLegend(batch, {{Pad::A_Button, "Choose"}, {Pad::B_Button, "Back"}}, LowerEdge)
        : drawLegend(batch, {{Pad::A_Button, "Choose"}}, LowerEdge);
  else if (MenuOptionInt == Equipment && !neSelecting)
    drawLegend(batch, {{Pad::B_Button, {}, hasTools}, {Pad::C_Button, "Equip", hasTools}}, LowerEdge);
  else if (MenuOptionInt == Map)
    drawLegend(batch, {{Pad::A_Button, "Zoom"}, {Pad::B_Button, "Center"}, {Pad::C_Button, "Close"}},
               LowerEdge);
}

void PauseScreen::drawTitle(SpriteBatch& batch, std::string_view title) const {
  parchment::writeTitle(batch, Game1::fontPS18, pausePages::translate(title),
                        Game1::Language == Japanese ? 46 : 48);
}

void PauseScreen::drawTabs(SpriteBatch& batch) const {
  using namespace pausePages;
  draw(batch, {{1328, 644, 238, 158}}, 8, 4);
  draw(batch, {{1804, 644, 238, 26}}, 8, 4);
  // A button without its top looks pressed.
  bool canTurn = !Game1::FadeOut && !menuSettings->sureBool;
  int row = Game1::ControllerButtonRow;
  for (int side = 0; side < 2; ++side) {
    // While the screen fades or a question waits for its answer, Update turns no page, so the
    // buttons don't look pressed then either.
    bool held = canTurn && (side == 0 ? Input::PressingLeftBumper() : Input::PressingRightBumper());
    float x = side == 0 ? 268 : 624;
    int column = 1088 + 19 * side;
    // On these two rows the button is drawn in two halves of 14 pixels. A held one lacks the
    // second half and its label sinks by 4. Other values of the row get a plain piece without a
    // label, which vanishes while held.
    if (row == 1 || row == 2) {
      int top = row == 2 ? 240 : 208;
      draw(batch, {{column, top, 19, 14}}, x, 28);
      if (!held) draw(batch, {{column, top + 14, 19, 14}}, x, 32);
      drawKeyLabel(batch, side == 0 ? Pad::LeftBumper : Pad::RightBumper,
                   TopLeft + Vector2{x + 38, held ? 58 : 54}, 4);
    } else if (!held) {
      draw(batch, {{1050 + 19 * side, 268, 19, 13}}, x, 32);
    }
  }
  constexpr int pages = int(std::size(names));
  const bool japanese = Game1::Language == Japanese;
  const SpriteFont* small = japanese ? Game1::fontPS18 : Game1::fontPS12;
  for (int by : {-1, 1}) {
    // Adding pages keeps the index from going negative: left of Equipment, (0 - 1 + 6) % 6 = 5
    // gives Map, and right of Map comes Equipment again.
    std::string name = translate(names[(MenuOptionInt + by + pages) % pages]);
    float width = small->MeasureString(name).X;
    float scale = width > 185 && !japanese ? 0.85f : 1;
    // The names are centred at 146 and 826, by their width after shrinking. One of 200 pixels is
    // drawn at 0.85, so it takes 170 and starts at 741 on the right side.
    int x = toInt(486 + float(by) * 340 - width * scale / 2);
    write(batch, small, name, float(x), japanese ? 52 : 60, Gold, scale);
  }
  std::string name = translate(names[MenuOptionInt]);
  // The length is measured in the large letters, and only a name over 260 changes to the small
  // ones. It is then measured again in the font it is written with, or it wouldn't be centred.
  bool isLong = !japanese && Game1::fontPS18->MeasureString(name).X > 260;
  const SpriteFont* font = isLong ? Game1::fontPS12 : Game1::fontPS18;
  write(batch, font, name, float(486 - toInt(font->MeasureString(name).X / 2)),
        isLong     ? 52
        : japanese ? 45
                   : 48);
}

// --- Equipment

void PauseScreen::drawEquipment(SpriteBatch& batch) const {
  using namespace pausePages;
  const Player& player = *Game1::player;
  drawInventory(batch);
  draw(batch, {{349, 336, 109, 3}}, 112, 482);
  drawKeyItems(batch);
  draw(batch, {{320, 343, 45, 18}}, 608, 120);
  draw(batch, {{375, 343, 39, 18}}, 758, 120);
  // The cursor is either among the tools or among the key items, and one name serves for both.
  // List and index are switched together, as an index of one means nothing in the other.
  const auto& items = neSelecting ? player.Inventory_NE : player.Inventory;
  const int chosen = neSelecting ? InventoryNE_Selection : InventorySelection;
  // With nothing under the cursor, as when she has no tools, the name of Empty is written, and
  // fainter. The wrapping below uses 344 because the letters are drawn at 0.75: that is 258 on the
  // screen, about the 256 allowed for a single row.
  const std::string name = translate(ReturnItemName(has(items, chosen) ? items[chosen] : ItemList::Empty));
  // What is too long even in small letters takes two rows.
  if (const std::string rows = menuText::wrapped(Game1::fontPS12, name, 344); rows != name)
    write(batch, Game1::fontPS12, rows, 640, 143, Color::White, 0.75f);
  else
    writeName(batch, name, 640, 152, 256, 0.75f, has(items, chosen) ? Color::White : Faint);
  drawProgress(batch);
  for (int button = 0; button < 2; ++button) {
    float x = 708 + 120 * float(button);
    draw(batch, {{320, 224, 24, 25}, {12, 12}}, x, 536);
    drawItem(batch, player.Ability[button]->ListType, x, 536);
    // drawButton counts the buttons from 1, the arrays of the player from 0.
    drawButton(batch, button + 1, TopLeft + Vector2{x + 22, 552});
  }
}

void PauseScreen::drawInventory(SpriteBatch& batch) const {
  using namespace pausePages;
  const Player& player = *Game1::player;
  // A row of tools of which she has none adds its first thing here. If she has any of them, even a
  // later one, nothing of that row is missing.
  std::vector<ItemList> missing;
  for (const auto& tool : tools)
    if (std::ranges::find_first_of(player.Inventory, tool) == player.Inventory.end())
      missing.push_back(tool[0]);
  // PressedPause sets the selection to -1 for an empty list, and the frame of the cursor is then
  // shown on the first cell.
  const int owned = int(player.Inventory.size()), cursor = std::max(InventorySelection, 0);
  for (int index = 0; index < 24; ++index) {
    // There are six cells in a row and four rows. Cell 8 is column 2 of row 1, so its middle is at
    // 284, 256.
    float x = 100 + 92 * float(index % 6), y = 168 + 88 * float(index / 6);
    Vector2 middle{11, 11};
    draw(batch, {{349, 224, 23, 22}, middle}, x, y);
    // The place alone isn't enough, as it may be out of date, nor is the kind, as there may be two
    // alike; both have to agree. The caller asks index < owned first, for this reads Inventory at
    // that index.
    auto isOn = [&](int button) {
      return player.AbilityIndex[button] == index &&
             player.Ability[button]->ListType == player.Inventory[index];
    };
    if (index < owned && (isOn(0) || isOn(1))) draw(batch, {{372, 224, 23, 22}, middle}, x, y);
    // The cursor is half clear until the timer passes 300 and full for the rest of its 900. Moving
    // sets the timer to 300, so the frame is full right after a move.
    if (index == cursor && !neSelecting)
      draw(batch, {{395, 224, 23, 22}, middle, Color::White * (oneSecondTimer > 300 ? 1 : 0.5f)}, x, y);
    // What she lacks follows what she has: with three tools, cell 3 shows the first missing one.
    // With none, the count starts at cell 1.
    if (index < owned)
      drawItem(batch, player.Inventory[index], x, y);
    else if (const int next = index - std::max(owned, 1); has(missing, next))  // none under the cursor
      drawItem(batch, missing[next], x, y, 4, Unseen);
  }
  // The marks reach over the next cell.
  for (int button = 0; button < 2; ++button) {
    int index = player.AbilityIndex[button];
    // The index may lie outside the list or point at something else than the button holds; no mark
    // is drawn then.
    if (!has(player.Inventory, index) || player.Inventory[index] != player.Ability[button]->ListType)
      continue;
    // The mark sits 12 right of and 8 below the middle of its cell, so these numbers go with the
    // 100 and 168 above.
    drawButton(batch, button + 1, TopLeft + Vector2{112 + 92 * (index % 6), 176 + 88 * (index / 6)});
  }
}

void PauseScreen::drawKeyItems(SpriteBatch& batch) const {
  using namespace pausePages;
  const Player& player = *Game1::player;
  // Only the things listed here can show a number. One that can be held several times needs a row
  // with its counter.
  const struct {
    ItemList item;
    int count;
  } counts[] = {{ItemList::Honeycomb, player.Count_Honeycombs},
                {ItemList::CanyonBone, player.Count_CanyonBones},
                {ItemList::CombatScroll, player.Count_CombatScrolls},
                {ItemList::MinotaurCoin, player.Count_MinotaurCoins},
                {ItemList::TreeSeed, player.Count_TreeSeeds},
                {ItemList::Ingred_Gem, player.Count_Gems}};
  for (int place = 0; place < 6; ++place) {
    // Six places show a window on the list which starts at neStartInt; updateEquipment moves it so
    // that the cursor stays inside.
    int index = neStartInt + place;
    float x = 132 + 80 * float(place);
    draw(batch, {{400, 272, 22, 20}, {11, 10}}, x, 540);
    if (neSelecting && index == InventoryNE_Selection)
      draw(batch, {{400, 294, 22, 20}, {11, 10}, Color::White * (oneSecondTimer > 300 ? 1 : 0.5f)}, x, 540);
    // The frame is already drawn, so places beyond the end of the list stay as empty frames.
    if (!has(player.Inventory_NE, index)) continue;
    drawItem(batch, player.Inventory_NE[index], x, 540);
    for (const auto& row : counts) {
      if (row.item == player.Inventory_NE[index] && row.count != 0) drawCount(batch, row.count, x, 540);
    }
  }
  constexpr Rectangle arrow{406, 248, 7, 19};
  // The arrows tell that there is more on that side. With eight things and a start of 1 the right
  // one shows, as 7 < 8; with a start of 2 the last is in view and it goes.
  if (neStartInt + 6 < int(player.Inventory_NE.size())) draw(batch, {arrow, {11, 9}}, 612, 540);
  if (neStartInt >= 1) draw(batch, {arrow, {11, 9}, Color::White, SpriteEffects::FlipHorizontally}, 52, 540);
}

// Parts of hearts, crystals and the key, and gold.
void PauseScreen::drawProgress(SpriteBatch& batch) const {
  using namespace pausePages;
  const Player& player = *Game1::player;
  draw(batch, {{320, 254, 34, 30}, {17, 15}}, 700, 256);
  // The second point of each part is the corner that touches the middle, so all of them can be
  // drawn at the same place and meet there.
  const Cell heartParts[] = {
      {{354, 246, 13, 11}, {13, 11}}, {{354, 257, 13, 11}, {13, 0}}, {{367, 246, 13, 11}, {0, 11}}};
  // The table has three parts, and min keeps a higher count from reading past its end. The
  // crystals below do the same.
  for (int part = 0; part < std::min(player.QuarterHearts, 3); ++part)
    draw(batch, heartParts[part], 700, 256);
  draw(batch, {{368, 272, 30, 30}, {15, 15}}, 836, 256);
  // All parts use one picture; only the origin differs, which shifts each to its own place round
  // the middle.
  const Vector2 crystalParts[] = {{6, 12}, {12, 6}, {0, 6}};
  for (int part = 0; part < std::min(player.QuarterCrystals, 3); ++part)
    draw(batch, {{448, 224, 12, 12}, crystalParts[part]}, 836, 256);

  // From this objective on the whole key takes the place of the three pieces, whatever the pieces
  // say. The comparison relies on the objectives being numbered in the order of the story.
  if (Game1::Globals->MainQuestObjective >= Globaler::lab_openDoor) {
    draw(batch, {{384, 248, 20, 19}}, 724, 324);
    draw(batch, {{544, 656, 39, 24}, {20, 13}}, 764, 364);
  } else {
    // The pieces are reached by counting on from KeyPiece1, so the three have to follow each other
    // in ItemList, in the same order as here.
    const bool held[] = {player.KeyPiece1, player.KeyPiece2, player.KeyPiece3};
    for (int piece = 0; piece < 3; ++piece) {
      float x = 628 + 96 * float(piece);
      draw(batch, {{384, 248, 20, 19}}, x, 324);
      // Of what is missing one sees the shape.
      drawItem(batch, ItemList(int(ItemList::KeyPiece1) + piece), x + 40, 364, 4,
               held[piece] ? Color::White : Unseen);
    }
  }

  draw(batch, {{320, 343, 45, 18}}, 628, 404);
  draw(batch, {{375, 343, 39, 18}}, 746, 404);
  draw(batch, {{329, 148, 9, 9}}, 656, 424);
  std::string gold = std::to_string(player.Gold);
  // Each digit is written by itself at steps of 34, so that it sits in its own place whatever its
  // width. 120 puts its digits at 704, 738 and 772.
  for (size_t digit = 0; digit < gold.size(); ++digit)
    write(batch, Game1::fontPS18, gold.substr(digit, 1), 704 + 34 * float(digit), 432);
}

// --- Items

void PauseScreen::drawItems(SpriteBatch& batch) const {
  using namespace pausePages;
  draw(batch, {{1016, 388, 222, 10}}, 40, 564);
  drawIngredients(batch);
  drawName(batch, 508, 148);
  drawRecipes(batch, 228);
  // The potion learned last is at the end of the list. The size is made an int before 1 is taken
  // off, so an empty list gives -1 and no star.
  int newest = int(Game1::Globals->Learned_Potions.size()) - 1;
  // The star stays for the whole visit: Update turns state 1 into 2 when this page is open, and
  // ClosePauseMenu then turns 2 into 0.
  if (NewPotionState >= 1 && newest >= 0) {
    Cell star{{320, 304, 16, 16}, {2, 11}};
    // Five potions stand in a row, 76 apart. The one with index 7 is in column 2 of row 1, so its
    // star is at 708, 392.
    float x = 556 + 76 * float(newest % 5), y = 316 + 76 * float(newest / 5);
    draw(batch, star, x, y);
    // The same star is laid over itself in faint black after 500 of the timer, which makes it
    // twinkle.
    star.colour = Color::Black * 0.2f;
    if (oneSecondTimer > 500) draw(batch, star, x, y);
  }
  draw(batch, {{464, 400, 82, 22}}, 546, 464);
  drawRecipe(batch, 594, 504);
}

// --- Notes

void PauseScreen::drawNotes(SpriteBatch& batch) const {
  using namespace pausePages;
  const Globaler& globals = *Game1::Globals;
  const Player& player = *Game1::player;
  // The list is as wide as its longest name, and the rest gives way.
  int longest = 0;
  for (const Song& song : songRows)
    longest = std::max(longest, toInt(bodyFont()->MeasureString(translate(song.name)).X));
  // The list is 400 wide and grows only for a name that leaves less than 40 beside it.
  const int wider = std::max(longest + 40 - 400, 0);
  // About a third of the growth goes to the left, and the right half of the page moves over by as
  // much. Dividing before multiplying keeps the shift a multiple of 4: for 50 it is 50 / 12 * 4 =
  // 16, so the list starts at 80 and ends at 530.
  const float aside = float(wider / 12 * 4);
  drawSongs(batch, 96 - aside, 400 + float(wider));
  const struct {
    int sheetX, given;
  } fruits[] = {{1120, globals.DonatedApples},
                {1080, globals.DonatedOranges},
                {1140, globals.DonatedJojobas},
                {1100, globals.DonatedMelons}};
  auto drawBox = [&](float y) {
    draw(batch, {{544, 432, 38, 14}}, 560 + aside, y);
    draw(batch, {{598, 432, 38, 14}}, 712 + aside, y);
  };
  writeHeading(batch, "Offerings", 712 + aside, 126);
  float y = 166;
  for (const auto& fruit : fruits) {
    drawBox(y - 18);
    draw(batch, {{fruit.sheetX, 624, 20, 20}, {10, 10}}, 624 + aside, y + 10);
    write(batch, Game1::fontPS18, std::to_string(fruit.given) + " / 6", 692 + aside, y);
    y += 64;
  }
  // A scroll that has been turned into a move still counts. With one scroll in her bag and two
  // moves known, the page says 3 / 4.
  int scrolls = player.Count_CombatScrolls + player.CombatMove_Blast + player.CombatMove_Pound +
                player.CombatMove_Roll + player.CombatMove_Spin;
  writeHeading(batch, "Combat Scroll", 712 + aside, 434);
  drawBox(462);
  drawItem(batch, ItemList::CombatScroll, 624 + aside, 490);
  write(batch, Game1::fontPS18, std::to_string(scrolls) + " / 4", 692 + aside, 480);
  draw(batch, {{184, 934, 63, 13}}, 586 + aside, 536);
}

void PauseScreen::drawSongs(SpriteBatch& batch, float left, float width) const {
  using namespace pausePages;
  const auto& learned = Game1::Globals->Learned_Songs;
  const float middle = left + width / 2;
  writeHeading(batch, "Songs", middle, 126);
  auto drawRow = [&](int row, bool isChosen) {
    float y = 148 + 44 * float(row);
    // The chosen row changes to its second picture after 300 of the timer. updateNotes sets the
    // timer to 300, so a row lights up as soon as it is chosen.
    int cellY = isChosen && oneSecondTimer > 300 ? 446 : 432;
    draw(batch, {{544, cellY, 88, 14}}, left, y);
    // The right piece is placed from the right edge and the left one from the left edge, so they
    // cover each other more or less as the width changes.
    draw(batch, {{592, cellY, 44, 14}}, left + width - 176, y);
    // The rows are filled in the order of learning, and the rest of the five show question marks.
    if (has(learned, row))
      writeName(batch, translate(songRows[learned[row]].name), left + 24, y + 22, width, 1,
                isChosen ? Color::White : Gold);
    else
      write(batch, Game1::fontPS12, "? ? ?", left + 24, y + 22, Faint);
  };
  for (int row = 0; row < 5; ++row) drawRow(row, false);
  // Each row covers the last one's lower edge; the chosen one is seen whole.
  if (!learned.empty()) drawRow(selectedInt, true);
  draw(batch, {{448, 654, 84, 48}, {49, 24}}, middle + 24, 484);
  if (!has(learned, selectedInt)) return;
  for (int i = 0; i < 4; ++i) {
    // A higher number is drawn lower: note 1 at 436 and note 4 at 532. The same number picks the
    // picture, 11 pixels further along the sheet for each step.
    int note = songRows[learned[selectedInt]].notes[i];
    draw(batch, {{389 + 11 * note, 656, 11, 11}, {5, 5}}, middle - 98 + 60 * float(i),
         404 + 32 * float(note));
  }
}

// --- Log

void PauseScreen::drawLog(SpriteBatch& batch) const {
  using namespace pausePages;
  draw(batch, {{1804, 670, 238, 132}}, 8, 108);
  const bool japanese = Game1::Language == Japanese;
  // French puts a space before the colon; it is one that doesn't break, so the colon can't slip
  // into the next row. Japanese has a wide colon of its own.
  const char* colon = japanese ? "：" : Game1::Language == French ? "\u00A0:" : ":";
  write(batch, bodyFont(), translate("Quest Objective") + colon, 90, 142, Tan);
  std::string quest = translate(Globaler::Return_QuestDescription(Game1::Globals->MainQuestObjective));
  write(batch, bodyFont(), menuText::wrapped(bodyFont(), quest, 790), 90, 172);
  write(batch, bodyFont(), translate("Log") + colon, 90, japanese ? 246 : 254, Tan);
  // The log is shown from the same target as the maps. The cell starts at 0 whatever logInt is, so
  // the text has to be in the target already, moved by the scrolling, before this page is drawn.
  batch.Draw(Game1::mapTarget, {.at = TopLeft + Vector2{90, 280}, .cell = {0, 0, 766, 284}, .scale = 1});
  // The mark runs over 284 pixels while logInt goes from 0 to logIntLast - 284. With a log of 684
  // and logInt at 100 it is 284 * 100 / 400 = 71. Multiplying first matters with whole numbers,
  // and a log that fits needs no division by zero or less.
  int scrolled = logIntLast > 284 ? 284 * logInt / (logIntLast - 284) : 0;
  draw(batch, {{1024, 268, 12, 18}}, 864, float(228 + std::max(scrolled, 0)));
}
