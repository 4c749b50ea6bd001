/*
 * Answers from fixed tables what an objective says and where it lies, what a potion is brewed from
 * and which colour a letter means, and keeps the log of messages. The three objective lookups
 * share objective(), which deals with numbers out of range and with the one objective that depends
 * on the screens already seen. LogSomething is the one method here that changes the object: it
 * turns a message into a wrapped line and enters it in three lists that must stay in step.
 */
#include "state/Globaler.h"

#include <algorithm>

#include "framework/Font.h"
#include "state/Game1.h"
#include "state/MenuText.h"

namespace globaler {

// The views point at string literals, so a copy is cheap and what the lookups return stays valid
// for the whole run.
struct Objective {
  std::string_view text;
  std::string_view land;       // the screen of the land where it is marked
  std::string_view room = {};  // where it waits, if not there
};

// The place in this table is the number of the objective, so an entry put in or moved renumbers
// those behind it. Entries that read alike are still separate steps and must not be merged.
constexpr Objective Objectives[] = {
    {"Enjoy the adventure!", "overworld-20x20.tmx"},
    {"Wake up.", "overworld-20x20.tmx"},
    {"Head to the festival.", "overworld-20x20.tmx"},
    {"Collect 5 Minotaur Coins to enter the tournament.", "overworld-20x20.tmx"},
    {"Talk to the Mayor about entering the tournament.", "overworld-20x20.tmx"},
    {"Save your brother from the evil Minotaur King.", "overworld-20x20.tmx"},
    {"Find a better weapon.", "overworld-20x18.tmx"},
    {"Find the Old King's tomb.", "overworld-20x18.tmx"},
    {"Find Revaze the Ancient One in the Emerald Jungles to the Southeast.", "overworld-22x20.tmx"},
    {"Find Gruff a Nomnom Juice so you can cross the bridge.", "overworld-22x19.tmx"},
    {"Give Gruff a Nomnom Juice so you can cross the bridge.", "overworld-22x20.tmx"},
    {"Search the Emerald Jungles for Anchortown.", "jungles-23x21.tmx"},
    {"Find a way to deal with the pirate barricade.", "jungles-25x22.tmx"},
    {"Find the ancient one known as Revaze.", "jungles-24x20.tmx"},
    {"Fish the crabs in the waters around Revaze.", "jungles-24x20.tmx"},
    {"Enter Revaze's shell.", "jungles-24x20.tmx"},
    {"Find the Labyrinth Key.", "jungles-24x20.tmx", "revaze-pirateBoss.tmx"},
    {"Find the Labyrinth Key.", "jungles-24x20.tmx", "revaze-octopus.tmx"},
    {"Search Revaze's shell for the skull's missing eyes.", "jungles-24x20.tmx", "revaze-octopus.tmx"},
    {"Find the Labyrinth Key.", "jungles-24x20.tmx", "revaze-octopus.tmx"},
    {"Find the entrance to Sunkiss Canyons.", "overworld-18x20.tmx"},
    {"Find the entrance to Sunkiss Canyons.", "overworld-18x20.tmx"},
    {"Find the entrance to Sunkiss Canyons.", "overworld-18x20.tmx"},
    {"Find the entrance to the temple.", "overworld-16x20.tmx"},
    {"Find a way to enter the temple.", "overworld-16x22.tmx"},
    {"Find the evil bard.", "overworld-19x22.tmx"},
    {"Open the temple.", "overworld-16x20.tmx", "temple-8.tmx"},
    {"Find the second key piece.", "overworld-16x20.tmx", "temple-8.tmx"},
    {"Find the second key piece.", "overworld-16x20.tmx", "temple-genieBoss.tmx"},
    {"Find the second key piece.", "overworld-16x20.tmx", "temple-genieBoss.tmx"},
    {"Find the entrance to the Periwinkle Woods.", "overworld-16x20.tmx", "temple-genieBoss.tmx"},
    {"Find the entrance to the Periwinkle Woods.", "overworld-22x17.tmx"},
    {"Find the missing bridge worker.", "overworld-22x18.tmx"},
    {"Enter Periwinkle Woods.", "overworld-22x17.tmx"},
    {"Talk to the owl.", "overworld-23x16.tmx"},
    {"Find a way into the Periwinkle Woods town.", "overworld-24x17.tmx"},
    {"Find Monsterton in Periwinkle Woods.", "overworld-24x17.tmx"},
    {"Learn a way to wake the owl.", "overworld-24x17.tmx"},
    {"Wake the Great Owl.", "overworld-23x16.tmx"},
    {"Enter the haunted mansion.", "overworld-25x16.tmx", "mansion-bossVampire.tmx"},
    {"Find the third key piece.", "overworld-25x16.tmx", "mansion-bossVampire.tmx"},
    {"Find the third key piece.", "overworld-25x16.tmx", "mansion-bossVampire.tmx"},
    {"Find the third key piece.", "overworld-25x16.tmx", "mansion-bossScientist.tmx"},
    {"Find the third key piece.", "overworld-25x16.tmx", "mansion-bossScientist.tmx"},
    {"Talk to the blacksmith in Zezovuduz.", "overworld-20x20.tmx"},
    {"Talk to Grandma about forging the key.", "overworld-20x20.tmx"},
    {"Meet Grandma and the other witches in the North Woods.", "overworld-21x16.tmx"},
    {"Use the re-forged key to open the Labyrinth gate.", "overworld-18x18.tmx"},
    {"Find the castle at the center of the Labyrinth.", "overworld-16x16.tmx"},
    {"Find the castle at the center of the Labyrinth.", "overworld-16x16.tmx"},
    {"Find the castle at the center of the Labyrinth.", "overworld-16x16.tmx"},
    {"Stop the Minotaur King and save your brother.", "overworld-16x16.tmx", "castle-minotaurThrone.tmx"},
    {"Stop the Minotaur King and save your brother.", "overworld-16x16.tmx", "castle-minotaurThrone.tmx"},
    {"Stop the Minotaur King and save your brother.", "overworld-16x16.tmx", "castle-minotaurThrone.tmx"},
    {"Stop the Minotaur King and save your brother.", "overworld-16x16.tmx", "castle-minotaurThrone.tmx"},
    {"Rejoice in your victory!", "overworld-20x20.tmx", "castle-minotaurThrone.tmx"},
    {"Adventure is out there!!", "overworld-20x20.tmx"},
};
// Checks the count only: two entries that have changed places still compile.
static_assert(std::size(Objectives) == Globaler::over + 1);

// A number out of range gives empty views instead of reading past the table, so callers get an
// empty text and empty map names. Globals is needed only for jungles_headToTown, since the other
// numbers return before it is read.
Objective objective(int number) {
  if (number < 0 || number > Globaler::over) return {};
  if (number != Globaler::jungles_headToTown) return Objectives[number];
  // From the town she goes on to Revaze, and comes to the barricade.
  const auto& seen = Game1::Globals->FoundOW;
  // Column and row of jungles-23x21.tmx. Once that cell is among those found, the text and place
  // of jungles_talkToRevaze are given instead; the objective number itself does not change.
  const bool knowsTown = std::ranges::find(seen, Point{23, 21}) != seen.end();
  return Objectives[knowsTown ? Globaler::jungles_talkToRevaze : number];
}

constexpr struct {
  char letter;
  int R, G, B;
} Colours[] = {
    {'A', 200, 34, 37}, {'B', 60, 188, 252}, {'C', 128, 128, 128}, {'D', 42, 146, 197},  {'E', 128, 128, 128},
    {'F', 0, 104, 0},   {'G', 0, 184, 0},    {'H', 239, 186, 33},  {'I', 255, 109, 255}, {'J', 0, 166, 123},
    {'K', 0, 0, 0},     {'M', 59, 166, 56},  {'N', 172, 124, 0},   {'O', 288, 92, 16},   {'P', 152, 120, 248},
    {'R', 228, 0, 88},  {'U', 1, 252, 252},  {'Y', 178, 152, 0},
};

constexpr int LogWidth = 750;

}  // namespace globaler

std::string_view Globaler::Return_QuestDescription(int number) { return globaler::objective(number).text; }

std::string_view Globaler::Return_ObjectiveMapNameOW(int number) { return globaler::objective(number).land; }

// Prefers the room to the screen of the land: an entry with jungles-24x20.tmx and
// revaze-pirateBoss.tmx gives the latter, while Return_ObjectiveMapNameOW gives the former.
// Without a room both give the same.
std::string_view Globaler::Return_ObjectiveMapNameAnywhere(int number) {
  globaler::Objective objective = globaler::objective(number);
  return objective.room.empty() ? objective.land : objective.room;
}

// The line is cleaned and wrapped before anything is stored, because the check for a repeat
// compares it with lines that were stored in that form.
void Globaler::LogSomething(std::string_view name, std::string_view body, Color colour) {
  std::string prefix(name);
  prefix += Game1::Language == Japanese ? "：" : ": ";
  std::string line = prefix;
  line += body;
  // A mark is '<' and the two characters behind it, so "a <B>key" becomes "a key". Each pass
  // removes at least the '<', so the loop ends, and a mark cut short at the end of the text is
  // erased as far as it goes. This comes before wrapping, so that marks take up no width.
  for (std::size_t mark; (mark = line.find('<')) != line.npos;) line.erase(mark, 3);
  line = menuText::wrapped(Game1::Language == Japanese ? Game1::fontPS18 : Game1::fontPS12, line,
                           globaler::LogWidth);
  // Only the newest line is compared. The same message is entered again once another has come
  // between, but a repeat that differs only in colour is dropped. Returning here, before the first
  // add, keeps the three lists equally long.
  if (!log_text.empty() && log_text.front() == line) return;

  // Newest first: the entry goes in at the front, and the 101st pushes the oldest out at the back.
  auto add = [](auto& list, auto entry) {
    list.insert(list.begin(), std::move(entry));
    if (list.size() > 100) list.pop_back();
  };
  // One index means one message in all three lists, so an entry must go into each of them.
  add(log_text, line);
  add(log_names, prefix);
  add(log_colour, colour);
}

// An ingredient may serve more than one potion: Tulip belongs to both Jar_Health and
// Jar_ArmorOrbs.
std::array<IngredientList, 4> Globaler::ReturnRecipe(ItemList potionType) {
  using enum IngredientList;
  switch (potionType) {
    case ItemList::Jar_Health:
      return {Apple, Mushroom, Clover, Tulip};
    case ItemList::Jar_ReduceCost:
      return {Toadstool, Fish3, CanyonWisp, Clam};
    case ItemList::Jar_DoubleDamage:
      return {WaterDrop, Willow, Skyorrin, Melon};
    case ItemList::Jar_SlowTime:
      return {RootWeed, Snailshell, RedMushroom, Fish7};
    case ItemList::Jar_BubbleShield:
      return {Bellflower, Carambola, Fish6, Poinsettia};
    case ItemList::Jar_ArmorOrbs:
      return {Fishbones, Spikeshell, Jojoba, Tulip};
    case ItemList::Jar_Resurrection:
      return {Orange, Seaweed, Chrysanthemum, Starfish};
    case ItemList::Jar_Ghost:
      return {MoonFlower, Aster, PurpleMushroom, Fish5};
    case ItemList::Jar_Fire:
      return {Sunkiss, Guts, FlameTongue, Jojoba};
    case ItemList::Jar_Speedster:
      return {Raze, GreenMushroom, Crab, Fish1};
    // Any other item gets four apples, so the answer alone does not tell whether there is a
    // recipe. A new potion needs a case of its own above.
    default:
      return {Apple, Apple, Apple, Apple};
  }
}

Vector3 Globaler::FirePotPosition() {
  if (Game1::LevelName == "revaze-8.tmx") return {736, 0, 556};
  if (Game1::LevelName == "orrin-house4.tmx") return {408, 0, 340};
  // The zero point stands for a level without a pot; neither of the two real places is zero.
  return {};
}

// Takes exactly one capital letter: "B" gives 60, 188, 252, while "b", "AB", an empty text or a
// letter not in the table gives white. The size is tested first because front() must not be called
// on an empty view.
Color Globaler::ReturnColour(std::string_view chara) {
  for (const auto& colour : globaler::Colours)
    if (chara.size() == 1 && chara.front() == colour.letter) return {colour.R, colour.G, colour.B, 255};
  return Color::White;
}

// Goes by LevelName, not by CurrentLevel.
bool Globaler::IsOwMap() { return Game1::isOutdoors(Game1::LevelName); }
