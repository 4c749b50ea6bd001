/*
 * Scripts talk, trade and test the story's state through these short calls, which hand on to the
 * speakers, the player and the level held in Game1. They keep no state of their own. An event
 * travels with the last line of a talk, so it belongs to the end and not to the first words.
 */
#include "core/text/Say.h"

#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/Level.h"

void say(const Lines& lines, std::string_view event) {
  // The last line is known by its address, not by its words, so a repeated text does not carry the
  // event twice. This needs the reference in the loop.
  for (const std::string_view& line : lines)
    Game1::Dialoger->AddLine(line, &line == &lines.back() ? event : "");
}

void ask(const Lines& lines, std::string_view event, std::string yes, std::string no) {
  for (std::size_t i = 0; i + 1 < lines.size(); ++i) Game1::Dialoger->AddLine(lines[i]);
  // There must be at least one line, as the last carries the question with its event and both
  // answers.
  Game1::Dialoger->AddLine(lines.back(), event, {yes, no});
  const auto namesPrice = [](std::string_view line) { return contains(line, "<Y>"); };
  Game1::Dialoger->DLines.back().asksForGold =
      yes.starts_with("Pay") || std::ranges::any_of(lines, namesPrice);
}

void sayOneOf(const Pool& pool, std::string_view event, int chances) {
  // The pool must not be empty. With three entries and ten chances the draw is 0 to 9, and 2 to 9
  // all become the last entry: eight in ten.
  const int last = int(pool.size()) - 1;
  say(pool[std::min(last, Game1::Next(std::max(last + 1, chances)))], event);
}

void narrate(const Lines& lines, int clock) {
  for (std::string_view line : lines) Game1::Narrator->AddLine(line, clock);
}

void askChildren(std::string_view line, std::string_view event, std::string first, std::string second) {
  Game1::Narrator->AddLine(line, 12, event, {first, second});
}

void give(ItemList item) { Game1::player->GiveItem(item, true); }

void award(ItemList prize) {
  give(prize);
  // Saved after the gift, so that the prize is part of what is saved.
  Game1::SaveStuff();
}

void take(ItemList item, int amount) { Game1::player->RemoveItem_NE(item, amount); }

bool pay(int gold) {
  if (Game1::player->Gold < gold) return false;
  Game1::player->ChangeGoldAmount(-gold);
  return true;
}

bool has(ItemList item) {
  return isIn(Game1::player->Inventory, item) || isIn(Game1::player->Inventory_NE, item);
}

void updateMap() { Game1::Gui->AddGuiTicker(IngredientList::MapUpdated, 1); }

bool isPlaying(std::string_view scene) {
  return Game1::CutSceneController && Game1::CutSceneController->Name == scene;
}

bool taleIsOver() { return Game1::Globals->MainQuestObjective == Globaler::over; }

bool openGates() {
  bool any = false;
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!thing->is("DoorGate")) continue;
    openGate(*thing);
    any = true;
  }
  return any;
}
