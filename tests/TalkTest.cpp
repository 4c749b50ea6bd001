#include <algorithm>
#include <map>
#include <set>

#include "Play.h"
#include "Test.h"
#include "objects/LevelObject.h"
#include "player/Player.h"
#include "text/DialogLibrary.h"
#include "text/Dialoguer.h"
#include "text/LineFormat.h"
#include "text/Narratorer.h"
#include "text/shop.h"
#include "world/Level.h"

namespace {

// All that has been said since the last time, in the order of the queues.
std::vector<DialogueLine> heard() {
  std::vector<DialogueLine> lines = Game1::Narrator->DLines;
  lines.insert(lines.end(), Game1::Dialoger->DLines.begin(), Game1::Dialoger->DLines.end());
  Game1::Narrator->ClearStuff();
  Game1::Dialoger->ClearStuff();
  return lines;
}

// Every state that a talk may depend on.
constexpr int Globaler::*states[] = {&Globaler::Festival_CupGame,
                                     &Globaler::Festival_FlagRace,
                                     &Globaler::Festival_StrengthTest,
                                     &Globaler::Festival_SwordTent,
                                     &Globaler::Festival_ShieldTent,
                                     &Globaler::Festival_ThrowTent,
                                     &Globaler::Festival_FortuneTeller,
                                     &Globaler::Festival_Mayor,
                                     &Globaler::FishShop_State,
                                     &Globaler::FlowerShop_State,
                                     &Globaler::Stan_State,
                                     &Globaler::FishTrader_State,
                                     &Globaler::fortuneTellerState,
                                     &Globaler::Postal_State,
                                     &Globaler::Postal_DeliveryStatus,
                                     &Globaler::Witch_State,
                                     &Globaler::WitchDark_State,
                                     &Globaler::WitchCanyon_State,
                                     &Globaler::WitchJungle_State,
                                     &Globaler::WitchLabyrinth_State,
                                     &Globaler::Blacksmith_State,
                                     &Globaler::Colosseum_State,
                                     &Globaler::DarkBard_State,
                                     &Globaler::Archaeologist_State,
                                     &Globaler::ArchJungle_State,
                                     &Globaler::CampCups_State,
                                     &Globaler::RaveRevi_Darav,
                                     &Globaler::HorseInMud_State,
                                     &Globaler::QueenBee_State,
                                     &Globaler::SandCastle_State,
                                     &Globaler::SandCastleMom_State,
                                     &Globaler::ArrowGame_State,
                                     &Globaler::Lighthouse_State,
                                     &Globaler::RandomRoll_Interaction,
                                     &Globaler::OWRace_State,
                                     &Globaler::Benjamin_State,
                                     &Globaler::Rose_State,
                                     &Globaler::SpiderFarmer_State,
                                     &Globaler::Chipmunk_State,
                                     &Globaler::trollHunterState,
                                     &Globaler::sleepyManState,
                                     &Globaler::sleepyMermaidState,
                                     &Globaler::beggarState,
                                     &Globaler::labSlimeState,
                                     &Globaler::sickZombieState,
                                     &Globaler::darklandsGhostTreasureState,
                                     &Globaler::ghostRejuvPotionState};

// A state of the story in which everybody is as far as everybody else.
void tellStory(int state, int objective, bool owns) {
  *Game1::Globals = Globaler();
  Globaler& story = *Game1::Globals;
  for (auto field : states) story.*field = state;
  story.MainQuestObjective = objective;
  story.BorrowedJar = owns;
  constexpr const char* places[] = {"overworld-20x20.tmx", "anchor-shop.tmx", "overworld-20x20-festival.tmx"};
  Game1::LevelName = places[(state + objective) % 3];
  Game1::CurrentLevel->Zone = state % 2 ? Zones::canyons : Zones::overworld;
  if (state < 3) story.Postal_DeliveryMap = Game1::LevelName;
  story.Postal_DeliveryTimer = owns ? 1000 : 0;

  Player& raze = *Game1::player;
  raze.Inventory.clear();
  raze.Inventory_NE.clear();
  raze.Ingredients = {IngredientList::Fishbones};
  if (owns) {
    for (int item = 0; item <= int(ItemList::Falcon); ++item)
      if (item % 2 == objective % 2) raze.Inventory.push_back(ItemList(item));
    raze.Inventory_NE = {ItemList::HeartNecklace, ItemList::CombatScroll};
  }
  raze.ghostTimer = owns && state % 2 ? 20000 : 0;
  raze.Gold = raze.Count_Gems = raze.Count_Honeycombs = raze.Count_CanyonBones = owns ? 1000 : 0;
  raze.Count_MinotaurCoins = owns ? 5 : state;
  raze.Count_CombatScrolls = owns;
  raze.Items_Count.fill(owns ? 100 : 0);
}

// Whether the box can show the line as it is meant: its colours known, its rows wide enough, two pages at
// most.
std::string problemOf(const DialogueLine& line) {
  if (line.englishName.empty() || line.englishName.size() > 25) return "has no speaker";
  if (line.line.empty() || line.line.find("  ") != line.line.npos) return "is empty, or has a double blank";
  for (std::size_t at = 0; (at = line.line.find('<', at)) != line.line.npos; ++at)
    if (line.line.size() < at + 4 || line.line[at + 2] != '>' ||
        Globaler::ReturnColour(line.line.substr(at + 1, 1)) == Color::White)
      return "has a colour that is none";
  const FormattedLine rows = formatLine(line.line, *Game1::fontPS18, 840, true);
  return rows.rows.size() > 6 ? "is too long" : "";
}

bool hasMeaning(const std::string& event) {
  return event.empty() || event == "f" || event.starts_with("buy_") || Named<EventScript>::all.has(event);
}

}  // namespace

TEST(EverybodyHasSomethingProperToSay) {
  Play game("overworld-20x20.tmx");
  std::set<std::string> seen, events;
  const auto check = [&](const std::string& who) {
    for (const DialogueLine& line : heard()) {
      if (!seen.insert(line.line).second) continue;
      events.insert(line.flag);
      expect(problemOf(line), "", who + ": " + line.line);
      expect(hasMeaning(line.flag), true, who + ": " + line.flag);
    }
  };
  for (int talk = 0; talk < 2100; ++talk) {
    if (!Named<TalkScript>::all.has(std::to_string(talk))) continue;
    // Each time another state and another objective, until most pairs that matter have met.
    for (int i = 0; i < 96; ++i) {
      tellStory(i % 32, i * 5 % 57, i / 2 % 2);
      DialogLibrary::RunLine(talk);
      check(std::to_string(talk));
    }
  }
  // What their questions and answers lead to, and so on until nothing new is said.
  std::set<std::string> done{""};
  while (events != done)
    for (const std::string& event : std::set<std::string>(events)) {
      if (!done.insert(event).second) continue;
      for (int state = 0; state <= 10; ++state)
        for (int choice : {0, 1, 2}) {
          tellStory(state, 40, state % 2);
          DialogLibrary::LineTrigger(event, choice);
          check(event);
        }
    }
}
