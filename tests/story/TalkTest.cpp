/*
 * Runs talk scripts, events, line layout, deliveries and shop sales inside a started game and
 * checks what they leave behind. The tests on talks set fields of the shared Game1::Globals and
 * Game1::player by hand, call DialogLibrary with a talk number or an event name, and read the
 * result from the dialogue queues or from those same fields. Because the queues outlive a single
 * call, heard empties both after copying them, and readOn works off the Dialoger's line by line,
 * firing the events that the lines carry. The layout tests take their row widths from the font's
 * own measure of a sample text.
 */
#include <algorithm>
#include <cctype>
#include <set>

#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/text/DialogLibrary.h"
#include "core/text/Dialoguer.h"
#include "core/text/LineFormat.h"
#include "core/text/Narratorer.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/Font.h"
#include "framework/Utf8.h"
#include "state/MenuText.h"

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
  // The object has been overwritten in place, so whatever an earlier talk changed is gone and
  // fields not named here hold their defaults. The player is not renewed: of her, only what is set
  // below is known.
  Globaler& story = *Game1::Globals;
  for (auto field : states) story.*field = state;
  story.MainQuestObjective = objective;
  story.BorrowedJar = owns;
  constexpr const char* places[] = {"overworld-20x20.tmx", "anchor-shop.tmx", "overworld-20x20-festival.tmx"};
  // Only the name changes; no level is loaded. State 4 with objective 20 gives 24 % 3 = 0, the
  // first place.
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
  // A mark takes three characters and must have at least one behind it: at position 0, a text of 4
  // passes the size test and one of 3 fails. That test stands first, so the index at + 2 stays
  // inside the text. White is taken as the answer for an unknown letter, so a mark for white
  // itself would be refused too.
  for (std::size_t at = 0; (at = line.line.find('<', at)) != line.line.npos; ++at)
    if (line.line.size() < at + 4 || line.line[at + 2] != '>' ||
        Globaler::ReturnColour(line.line.substr(at + 1, 1)) == Color::White)
      return "has a colour that is none";
  const FormattedLine rows = formatLine(line.line, *Game1::fontPS18, 840, true);
  return rows.rows.size() > 6 ? "is too long" : "";
}

// Names with buy_ carry price and goods themselves and are not looked up; any other name except f
// needs a registered EventScript, which catches a misspelt one.
bool hasMeaning(const std::string& event) {
  return event.empty() || event == "f" || event.starts_with("buy_") || Named<EventScript>::all.has(event);
}

}  // namespace

// Two stages share seen and events: the registered talks are run in 64 states each and the flags
// of their lines are gathered, then those flags are fired as events, whose lines may bring more. A
// text is judged only the first time it turns up, so a failure names the first talk or event that
// said it.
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
    // Each state twice, once rich and once poor, and each objective at least once.
    for (int i = 0; i < 64; ++i) {
      // i and i + 32 give the same state and have the same parity, but i / 32 differs, so one of
      // them is rich and the other poor: i = 3 gives state 3, objective 15, rich; i = 35 gives
      // state 3, objective 175 % 57 = 4, poor. As 5 and 57 share no divisor, the first 57 rounds
      // reach the objectives 0 to 56 without a repeat.
      tellStory(i % 32, i * 5 % 57, i / 32 != i % 2);
      DialogLibrary::RunLine(talk);
      check(std::to_string(talk));
    }
  }
  // What their questions and answers lead to, and so on until nothing new is said.
  std::set<std::string> done{""};
  // Runs until a pass finds no new flag. The empty flag is in done from the start, so it is not
  // fired, and lines without an event put it in events as well, so the two sets can become equal.
  // Each pass walks over a copy, because check adds to events meanwhile.
  while (events != done)
    for (const std::string& event : std::set<std::string>(events)) {
      if (!done.insert(event).second) continue;
      for (int state = 0; state <= 10; ++state)
        for (int choice : {0, 1, 2}) {
          // The story is told anew before every trigger, as the one before may have changed it.
          tellStory(state, 40, state % 2);
          DialogLibrary::LineTrigger(event, choice);
          check(event);
        }
    }
}

// What somebody says while the state is the first, and no longer when it is the second.
TEST(NobodySpeaksOfWhatIsOver) {
  using G = Globaler;
  const struct {
    int talk;
    const char* level;
    int G::*state;
    int said, over;
    const char* words;
  } rows[] = {
      {127, "colosseum-interior", &G::Colosseum_State, 1, 4, "Thinking of entering"},
      {139, "overworld-24x18", &G::Festival_SwordTent, 9, 0, "broke all my dummies"},
      {140, "overworld-24x18", &G::Festival_CupGame, 9, 0, "from the festival"},
      {178, "overworld-24x17", &G::darklandsGhostTreasureState, 1, 2, "lost <G>Crystal"},
      {202, "anchor-house4", &G::sleepyMermaidState, 0, 1, "A mermaid sleeps"},
      {202, "anchor-house4", &G::MainQuestObjective, G::jungles_talkToGruff, G::over, "dares to sail"},
      {202, "overworld-16x22", &G::MainQuestObjective, G::canyons_headToTown, G::over, "no handle"},
      {202, "overworld-20x20", &G::MainQuestObjective, G::jungles_talkToGruff, G::canyons_getBow, "a troll"},
      {202, "overworld-20x20", &G::orrinInvasionState, 0, 2, "Nothing ever happens"},
      {202, "overworld-20x20", &G::Postal_State, 0, 30, "No post again"},
      {205, "overworld-24x17", &G::MainQuestObjective, G::dark_learnSong, G::lab_talkToBlacksmith,
       "don't go"},
      {308, "overworld-16x17", &G::Postal_State, 0, 30, "A new face"},
  };
  Play game("overworld-20x20.tmx");
  for (const auto& row : rows) {
    // Unlike tellStory this really changes the level, and it comes before Globals is reset, so
    // nothing that the change writes there reaches the talk.
    Game1::ChangeLevel(1, std::string(row.level) + ".tmx");
    for (const int state : {row.said, row.over}) {
      *Game1::Globals = Globaler();
      Game1::Globals->*row.state = state;
      bool isSaid = false;
      // A talk may choose among several lines, so one call proves little. Said once in 500 is
      // enough for the first state; for the second the words must be missing from all 500.
      for (int i = 0; i < 500; ++i) {
        DialogLibrary::RunLine(row.talk);
        for (const DialogueLine& line : heard()) isSaid |= line.line.find(row.words) != line.line.npos;
      }
      expect(isSaid, state == row.said, std::string(row.words) + " at " + std::to_string(state));
    }
  }
}

namespace {

// Reads what is being said, and takes the first answer to every question.
std::string readOn() {
  std::string last;
  while (!Game1::Dialoger->DLines.empty()) {
    // Copied, because the event may change the queue this line sits in. The line is erased only
    // afterwards, so an event must leave it in front; lines that the event adds behind it are read
    // in later rounds.
    const DialogueLine line = Game1::Dialoger->DLines.front();
    // The bool serves as the number of the choice: 1, the first answer, if the line asks
    // something, otherwise 0.
    if (!line.flag.empty()) DialogLibrary::LineTrigger(line.flag, !line.questions.empty());
    Game1::Dialoger->DLines.erase(Game1::Dialoger->DLines.begin());
    last = line.line;
  }
  return last;
}

}  // namespace

TEST(AColouredWordKeepsItsColourBeyondAHyphen) {
  Play game("yard.tmx");
  // There is room for two letters behind the hyphen, not for all of ouest, so the row has to end
  // at the hyphen. The one coloured word becomes two entries, and the second stands on row 1,
  // counted from 0.
  const int width = toInt(Game1::fontPS18->MeasureString("au nord-ou").X);
  const FormattedLine line = formatLine("au <R>nord-ouest", *Game1::fontPS18, width, true);
  expect(int(line.rows.size()), 2);
  expect(int(line.colourWords.size()), 2);
  const auto& [word, colour, row, start] = line.colourWords.back();
  expect(word == U"ouest" && row == 1, true);
}

TEST(TheLastRowMayFillTheBox) {
  Play game("yard.tmx");
  // The text is exactly as wide as the row, which must still count as fitting; one sign more opens
  // a second row.
  const int width = toInt(Game1::fontPS18->MeasureString("to the north").X);
  expect(int(formatLine("to the north", *Game1::fontPS18, width, true).rows.size()), 1);
  expect(int(formatLine("to the north!", *Game1::fontPS18, width, true).rows.size()), 2);
}

namespace {

// In talks as well as in menus and in the log.
void expectRows(std::string_view text, std::string_view shown, std::string_view widest) {
  // The same width goes to formatLine and to menuText::wrapped, and both must break alike. The
  // extra pixel keeps a row as wide as the sample from being lost to rounding.
  const int width = toInt(Game1::fontPS18->MeasureString(widest).X) + 1;
  std::string rows;
  for (const auto& row : formatLine(text, *Game1::fontPS18, width, true).rows)
    rows += (rows.empty() ? "" : "\n") + utf8(row);
  expect(rows, shown);
  expect(menuText::wrapped(Game1::fontPS18, text, float(width)), shown);
}

}  // namespace

TEST(ARowEndsAtABlankOrBehindAHyphen) {
  Play game("yard.tmx");
  // The sample holds ten signs. With its hyphen, une grand- is just ten and fits; leur grand-
  // would be eleven, so that row ends at the blank. The space before the question mark does not
  // break, so là goes down with it. A word without blank or hyphen is cut after ten signs.
  const std::pair<const char*, const char*> cases[] = {
      {"the old mill", "the old\nmill"},
      {"une grand-mère", "une grand-\nmère"},
      {"leur grand-mère", "leur\ngrand-mère"},
      {"arrière-arrière-papi", "arrière-\narrière-\npapi"},
      {"far East - the sea", "far East -\nthe sea"},
      {"Qui va là\u00A0?", "Qui va\nlà\u00A0?"},
      {"incomprehensible", "incomprehe\nnsible"},
  };
  for (const auto& [text, shown] : cases) expectRows(text, shown, "ten signs.");
}

TEST(NoJapaneseRowBeginsWithAClosingMark) {
  Play game("yard.tmx");
  Game1::Language = Japanese;
  // Four full signs fit. Where 。 or the small ょ would begin the next row, the sign before it goes
  // down too, and an opening 「 moves down rather than end a row. The 10 stays together and is
  // shown in wide digits. A text of closing marks alone has no better place to break, so its row
  // is simply filled.
  const std::pair<const char*, const char*> cases[] = {
      {"一二三四五", "一二三四\n五"},         {"一二三四。", "一二三\n四。"},
      {"一二三四」！五", "一二三\n四」！五"}, {"いりぐちょ", "いりぐ\nちょ"},
      {"一二三「四五」", "一二三\n「四五」"}, {"一二三10枚", "一二三\n１０枚"},
      {"。。。。。。", "。。。。\n。。"},
  };
  for (const auto& [text, shown] : cases) expectRows(text, shown, "一二三四");
}

TEST(AnswersHideNeitherTheQuestionNorHer) {
  constexpr int Hair = 12;            // of which a few rows may vanish where it is narrow
  Play game("orrin-postOffice.tmx");  // all of it is in the picture
  game.wait(60);
  Dialoguer& talk = *Game1::Dialoger;
  const Vector3 home = Game1::player->Position;
  std::set<int> heights;
  for (const std::vector<std::string>& answers :
       {std::vector<std::string>{"Yes", "Maybe"}, {"Yes", "No", "What was that again, if you please?"}})
    for (int x = 80; x < 14 * 64; x += 80)
      for (int z = 80; z < 10 * 64; z += 20) {
        Game1::player->Position = {x, 0, z};
        talk.AddLine("Postmaster: Well?", "", answers);
        // The answers open some updates after the line is queued. With the cap of 100, a list that
        // stays shut fails the check below instead of hanging the test.
        for (int i = 0; i < 100 && !talk.answers.choiceMode; ++i) game.wait(1);
        const Rectangle list = talk.answers.place, question = talk.place();
        const Vector2 feet = Game1::Camera->GetTransformation() * Game1::player->PositionV2();
        // Her picture is taken as 64 wide and 100 high, with her feet at the middle of its lower
        // edge. Feet at 400, 300 give a box from 368, 212 that is 88 high and still ends at 300,
        // as only the top is trimmed.
        const Rectangle her{toInt(feet.X) - 32, toInt(feet.Y) - 100 + Hair, 64, 100 - Hair};
        const std::string where = std::to_string(answers.size()) + " answers, she at " + shown(feet);
        expect(talk.answers.choiceMode && list.Y >= 0 && list.Bottom() <= 720, true, where);
        expect(list.Intersects(question), false, where);
        if (answers.size() == 2) expect(list.Intersects(her), false, where);
        heights.insert(question.Y);
        talk.ClearStuff();
        Game1::player->Position = home;
        game.wait(20);
      }
  expect(int(heights.size()), 2, "the question stands above and below");
}

// At whatever moment of its opening or closing the level has been left.
TEST(TheNextNarrationOpensAfterALevelChange) {
  Play game("overworld-20x20.tmx");
  const auto read = [&](int updates) {
    for (int i = 0; i < updates && !Game1::Narrator->DLines.empty(); i += 2) game.press(A);
  };
  for (int moment = 0; moment < 50; ++moment) {
    Game1::Narrator->AddLine("Grandpa: Oh.");
    // One press counts as two updates, so an odd moment needs one more wait: moment 7 makes three
    // presses and one wait. Presses stop early once the queue is empty. The pause after the level
    // change is moment % 3, so the next line comes 0, 1 or 2 updates after it.
    read(moment - moment % 2);
    game.wait(moment % 2);
    Game1::ChangeLevel(1, "orrin-tavern.tmx");
    game.wait(moment % 3);
    Game1::Narrator->AddLine("Grandpa: Ah.");
    read(200);
    expect(Game1::Narrator->DLines.empty(), true, "after update " + std::to_string(moment));
  }
}

// Whoever brews what she has been told gets what she has been promised.
TEST(RecipesAreToldRight) {
  Play game("overworld-20x20.tmx");
  const auto plain = [](std::string text) {
    // Colour marks, blanks and capitals are taken out of the talk and of the ingredient's name
    // alike, so a name is found even where a mark or a blank splits it.
    for (std::size_t at; (at = text.find('<')) != text.npos;) text.erase(at, 3);
    std::erase(text, ' ');
    std::transform(text.begin(), text.end(), text.begin(),
                   [](unsigned char c) { return char(std::tolower(c)); });
    return text;
  };
  for (int talk : {75, 76, 77, 78, 173, 303, 309}) {
    *Game1::Globals = Globaler();
    Game1::Globals->Postal_DeliveryMap = Game1::LevelName;
    Game1::Globals->Postal_DeliveryStatus = talk == 303;
    DialogLibrary::RunLine(talk);
    std::string told;
    // Gathered before readOn, which empties the queue; what she has learned is looked at only
    // afterwards, when the events of the lines have run.
    for (const DialogueLine& line : Game1::Dialoger->DLines) told += plain(line.line);
    readOn();
    const std::vector<ItemList>& learned = Game1::Globals->Learned_Potions;
    expect(int(learned.size()), 1, std::to_string(talk));
    for (IngredientList part : Globaler::ReturnRecipe(learned.empty() ? ItemList::Empty : learned[0])) {
      const std::string name(ReturnIngredientName(part));
      expect(told.find(plain(name)) != told.npos, true, std::to_string(talk) + " tells of " + name);
    }
  }
}

TEST(ThePostIsDelivered) {
  Play game("overworld-20x20.tmx");
  Globaler& story = *Game1::Globals;
  Player& raze = *Game1::player;
  // Gives a number, not just yes or no, so that a thing handed over twice fails the comparison
  // with 1.
  const auto carries = [&](ItemList item) {
    return std::count(raze.Inventory_NE.begin(), raze.Inventory_NE.end(), item);
  };
  const auto talk = [](const char* level, int number) {
    Game1::LevelName = level;
    DialogLibrary::RunLine(number);
    readOn();
  };
  const auto askPostmaster = [&] { talk("orrin-postOffice.tmx", 62); };

  const struct {
    int state, recipient, minutes;
    const char* level;
    ItemList thing;
  } chain[] = {{11, 301, 0, "orrin-house4.tmx", ItemList::Letter},
               {12, 302, 0, "anchor-house4.tmx", ItemList::Package},
               {13, 303, 0, "canyon-house2.tmx", ItemList::Letter},
               {14, 135, 0, "overworld-19x18-flowerShop.tmx", ItemList::Letter},
               {15, 304, 0, "overworld-24x18-blueTent.tmx", ItemList::Letter},
               {16, 80, 2, "anchor-shop.tmx", ItemList::Package},
               {17, 76, 0, "witchHut-canyons.tmx", ItemList::Letter},
               {18, 307, 0, "darklands-house1.tmx", ItemList::Letter},
               {19, 130, 3, "pirateShip-shop.tmx", ItemList::Package},
               {20, 308, 0, "overworld-16x17.tmx", ItemList::Letter},
               {21, 157, 0, "anchor-house6-sandCastle.tmx", ItemList::Letter},
               {22, 308, 0, "overworld-16x17.tmx", ItemList::Package},
               {24, 309, 0, "overworld-21x17-wizHouse.tmx", ItemList::Package},
               {25, 310, 0, "overworld-19x21.tmx", ItemList::Letter},
               {26, 207, 0, "trollHouse.tmx", ItemList::Letter},
               {27, 147, 2, "overworld-16x19-dojo.tmx", ItemList::Package},
               {28, 311, 0, "darklands-house5.tmx", ItemList::Letter}};
  askPostmaster();
  int gold = 0;
  for (const auto& row : chain) {
    const std::string about = "delivery " + std::to_string(row.state);
    expect(story.Postal_State, row.state, about);
    expect(story.Postal_DeliveryMap, row.level, about);
    expect(carries(row.thing), 1, about);
    // A delivery of 2 minutes starts at 120000, while -3000 stands for one without a time limit
    // and is also what remains after the handing over.
    expect(story.Postal_DeliveryTimer, row.minutes ? row.minutes * 60000 : -3000, about);
    if (row.minutes) {  // the first one comes too late, and there is another
      // Time 0 makes her late: the recipient must not take the delivery as done, and the next
      // visit to the postmaster has to start it again with its full time.
      story.Postal_DeliveryTimer = 0;
      talk(row.level, row.recipient);
      expect(story.Postal_DeliveryStatus < 5, true, about + " is late");
      askPostmaster();
      expect(story.Postal_DeliveryTimer, row.minutes * 60000, about + " again");
    }
    askPostmaster();  // who only tells the way
    expect(story.Postal_State, row.state, about);
    expect(raze.Gold, gold, about);
    talk(row.level, row.recipient);
    expect(story.Postal_DeliveryTimer, -3000, about);
    // Talking to the recipient of 22 moves the state to 23 by itself and leaves her with a
    // package; the next visit to the postmaster brings 24, hence no row for 23.
    if (row.state == 22) {  // the town's answers, which are for the post office
      expect(carries(ItemList::Package), 1, about);
      expect(story.Postal_State, 23, about);
    } else {
      expect(carries(row.thing), 0, about);
      expect(story.Postal_DeliveryStatus, 5, about);
    }
    if (row.state == 21) raze.ghostTimer = 1000;  // a ghost does not look at the heart that it gets
    askPostmaster();
    raze.ghostTimer = 0;
    // Every delivery but the last is expected to pay 10. The sum is checked in the next round, so
    // the last row sees 160.
    if (row.state < 28) gold += 10;
  }
  expect(raze.QuarterHearts, 1);
  expect(story.Postal_State, 30);
  expect(raze.RemovePlayerControls, false);
}

TEST(ShopsSellWhatLiesThere) {
  Play game("overworld-20x20.tmx");
  Player& raze = *Game1::player;
  // A tag holds the price and the goods. Only choice 1 with enough gold buys: 250 of 250 leaves 0,
  // while 249 stays untouched. A price that is not a number, or none at all, must change nothing.
  const struct {
    const char* tag;
    int gold, choice, left;
    bool sold;
  } rows[] = {{"buy_250_crystal", 250, 1, 0, true},     {"buy_250_crystal", 249, 1, 249, false},
              {"buy_250_crystal", 999, 2, 999, false},  {"buy_100_emptyJar", 150, 1, 50, true},
              {"buy_1x0_emptyJar", 150, 1, 150, false}, {"buy_", 150, 1, 150, false}};
  for (const auto& row : rows) {
    Game1::CurrentLevel->LevelObjects.clear();
    // All entries start as 28, which the checks below treat as the Crystal. Counter 3 belongs to
    // entry 2 and counter 7 to entry 6, one less than its number. Both counters are marked alike,
    // yet a sale may empty only the one placed first.
    Game1::Globals->ShopItems.assign(18, 28);
    for (int place : {3, 7}) {
      LevelObject& counter = Game1::CurrentLevel->place(KindName(std::string_view("Counter")), {});
      counter.Name = "ShopItem";
      counter.IDNumber = place;
      counter.Row = 28;
      counter.Velocity.X = 1;
    }
    raze.Gold = row.gold;
    const std::string about = std::string(row.tag) + " for " + std::to_string(row.gold);
    DialogLibrary::LineTrigger(row.tag, row.choice);
    expect(raze.Gold, row.left, about);
    expect(Game1::Globals->ShopItems[2], int(row.sold ? ItemList::Empty : ItemList::Crystal), about);
    expect(Game1::Globals->ShopItems[6], int(ItemList::Crystal), about + ": only what she asked for first");
  }
  // The player is not reset between rows, so this sums up the table: of the three crystal rows
  // only the first was paid.
  expect(raze.QuarterCrystals, 1);
}
