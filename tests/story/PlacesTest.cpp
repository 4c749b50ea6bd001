/*
 * Plays through real levels and checks that what stands in them can be reached, used, bought or
 * seen. Many tests ask levelsWith for the map files that mention a kind of thing, then have a
 * Visitor enter each level, stand beside the thing and press buttons as a player would. Everything
 * works on the one running game behind Game1, so story state, dialogue lines and open windows
 * carry over from one step to the next. That is why tests reset what they depend on before a
 * visit, and close menus or read talks to the end before they move on.
 */
#include <algorithm>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "AllLevels.h"
#include "Hero.h"
#include "Test.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/GUI.h"
#include "core/ui/TradePopup.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "platform/Files.h"
#include "state/PermaListItem.h"

// Things that only work if their level places them well, wherever the levels have them.
namespace {

struct Visitor : Champion {
  Visitor() : Champion("yard.tmx", Globaler::jungles_talkToGruff) {}

  // Late in the story, and without enemies.
  void visit(const std::string& level) {
    // Her health comes last, since whatever met her on arrival may have hurt her before the
    // enemies were removed.
    go(level, Globaler::dark_crossBridge, 1);
    wait(120);
    read();
    Game1::CurrentLevel->Enemies.clear();
    raze().Health = raze().MaxHealth;
  }
  void standAt(Vector3 spot) {
    raze().ClearPlayer();
    // Only X and Z of the spot count. Her height is set to the ground, so callers may pass the
    // position of a thing that hangs or floats.
    raze().Position = {spot.X, 0, spot.Z};
    wait(2);
    read();
    wait(40);  // right after a talk she starts no other
  }
};

// The yard shows every kind, but makes nothing of it.
std::vector<std::string> levelsWith(const std::string& kind) {
  // Searches the raw text of each map for the kind in double quotes, so Sign does not match a
  // longer name that merely begins with it. A file that cannot be read counts as empty and is left
  // out. The maps are .xml files, but levels are entered by their .tmx names, hence the new
  // ending.
  std::vector<std::string> levels;
  for (const auto& file : std::filesystem::directory_iterator(Files::contentFolder() + "/Maps")) {
    const std::filesystem::path& path = file.path();
    if (path.extension() != ".xml" || path.stem() == "yard") continue;
    if (Files::read(path).value_or("").find('"' + kind + '"') != std::string::npos)
      levels.push_back(path.stem().string() + ".tmx");
  }
  // Directory order is unspecified; sorting makes each run visit the levels in the same order.
  std::ranges::sort(levels);
  // Without this, a renamed kind would leave the caller's loop with nothing to do, and its test
  // would pass unnoticed.
  expect(levels.empty(), false, "no " + kind);
  return levels;
}

}  // namespace

TEST(TreesGrowFromWhicheverSideShePlants) {
  Visitor hero;
  for (const std::string& level : levelsWith("TreeLordBaby")) {
    for (const Pad::Button way : {Right, Left}) {
      // The same level is visited once for each direction, so what the first planting left on
      // record must not be there for the second.
      Game1::Perma_Objects.clear();
      hero.visit(level);
      hero.raze().Count_TreeSeeds = 2;
      const LevelObject& plot = hero.find("TreeLordBaby");
      const LevelObject& horse =  // where the trunk will be, or where she will
          Game1::CurrentLevel->place("PlayerHorse", plot.Position + Vector3{way == Right ? 60 : 150, 0, 0});
      hero.standAt(plot.Position + Vector3{way == Right ? -80 : 80, 0, 0});
      hero.hold(way, 10);
      hero.press(A);
      expect(hero.readUntil([&] { return hero.isFree(); }, 20), true, level);
      expect(Game1::LevelName, level);
      expect(plot.Frame, 9, level);
      // She starts 80 from the plot and has to end about 160 from it, on the side she came from or
      // the other: anything above 152 and below 168 will do.
      expect(std::abs(std::abs(hero.raze().Position.X - plot.Position.X) - 160) < 8, true,
             level + ": she has made room");
      for (const LevelObject* trunk : Hero::all("CollisionRect"))
        expect(trunk->GetRectangle().Intersects(horse.GetRectangle()), false, level + ": her horse, too");
      // When she plants facing left, the horse starts at 150 and she ends near 160, only some 10
      // apart. The horse must therefore have been moved, and not onto her.
      expect(horse.Position.DistanceTo(hero.raze().Position) > 80, true, level + ": but not to where she is");
    }
  }
}

TEST(FireJetsBurn) {
  Visitor hero;
  for (const std::string& level : levelsWith("FloorFireJet")) {
    hero.visit(level);
    // 32 each way is half a cell of 64.
    hero.standAt(hero.find("FloorFireJet").Position + Vector3{32, 0, 32});
    // She presses nothing here, so a loss of health can only come from the place itself.
    hero.wait(300);
    expect(hero.raze().Health < hero.raze().MaxHealth, true, level);
  }
}

TEST(SheStandsAtCauldronsNotInThem) {
  Visitor hero;
  for (const std::string& level : levelsWith("AlchemyPot")) {
    hero.story().Witch_State = 100;  // her lessons are over
    hero.visit(level);
    const Vector3 pot = hero.find("AlchemyPot").Position;
    hero.standAt(pot + Vector3{0, 0, 110});
    hero.hold(Up, 40);
    // She starts 110 below the pot and walks up against it; she must be stopped while still more
    // than 24 below its position.
    expect(hero.raze().Position.Z > pot.Z + 24, true, level);
    hero.press(A);
    expect(Game1::Alchemyer->IsOpen, true, level);
    // The menu has to be shut before the next level is entered. The limit of five tries keeps a
    // menu that stays open from hanging the test.
    for (int i = 0; i < 5 && Game1::Alchemyer->IsOpen; ++i) hero.hold(B, 30);
  }
}

// Some rooms hold the camera, so that their puzzle is in view, but they reach beyond the picture.
TEST(SheStaysInThePictureOfAHeldCamera) {
  const struct {
    const char* level;
    Vector3 corner;
  } rooms[] = {{"revaze-4.tmx", {594, 0, 944}},
               {"revaze-17.tmx", {1574, 0, 944}},
               {"overworld-22x16-cave.tmx", {288, 0, 720}}};
  Visitor hero;
  for (const auto& [level, corner] : rooms) {
    hero.visit(level);
    hero.standAt(corner);
    hero.wait(60);
    // How far she is from the middle of the picture, on the ground plane. The camera does not
    // follow her here, so the distance depends on the corner she was put in.
    const Vector2 away = lying(hero.raze().Position) - Game1::Camera->finalPosition;
    expect(std::abs(away.X) < 600 && std::abs(away.Y) < 320, true, level);
  }
}

TEST(SheIsSeenAboveTheWindowWhenSheTrades) {
  const struct {
    const char* level;
    Vector3 before;
  } traders[] = {{"overworld-19x18.tmx", {1248, 0, 1376}},
                 {"jungles-24x22.tmx", {1312, 0, 1952}},
                 {"overworld-24x18-redTent.tmx", {352, 0, 352}}};
  Visitor hero;
  for (const auto& [level, before] : traders) {
    hero.visit(level);
    hero.standAt(before);
    hero.hold(Up, 10);
    hero.press(A);
    expect(hero.readUntil([] { return Game1::TradingPopup->IsOpen; }), true, level);
    hero.wait(120);
    // The camera's position is the middle of the picture, so half the screen height above it is
    // the top edge. Her Z less that edge is her height on the screen, counted downwards. On a
    // screen 720 high with the camera at 1000, the top is 640, and at Z 1100 she is seen at 460.
    const float top = Game1::Camera->finalPosition.Y - float(Game1::ScreenHeight) / 2;
    expect(hero.raze().Position.Z - top < Game1::ScreenHeight - TradePopup::Height, true, level);
    hero.press(B);
  }
}

TEST(ShopsTakeThePriceThatTheySay) {
  Visitor hero;
  int sold = 0;
  for (const bool asGhost : {false, true}) {
    // Buying empties slots, so the second round, as a ghost, needs the stock of a fresh game
    // again.
    hero.story().ShopItems = Globaler().ShopItems;
    for (const std::string& level : levelsWith("ShopItem")) {
      hero.visit(level);
      for (const LevelObject* slot : hero.all("ShopItem")) {
        const std::string about = level + ", slot " + std::to_string(slot->IDNumber);
        Player& raze = hero.raze();
        // Set anew for each slot, as the timer may run down while she shops, and the first round
        // must not be haunted at all.
        raze.ghostTimer = asGhost ? 60000 : 0;
        raze.Gold = 400;
        hero.standAt(slot->Position + Vector3{24, 0, 56});
        hero.hold(Up, 10);
        hero.press(A);
        expect(hero.somebodySpeaks(), true, about);
        // With no talk there is no line to take a price from, so the rest of the slot is skipped.
        if (!hero.somebodySpeaks()) continue;
        hero.wait(200);
        const auto& notices = Game1::Gui->gui_ticker;
        expect(std::any_of(notices.begin(), notices.end(),
                           [](const auto& notice) { return notice->thing == IngredientList::GoldCoin; }),
               true, about + ": she sees her gold");
        // A copy, because reading on clears the dialogue that the price stands in.
        const std::string words = Game1::Dialoger->DLines.back().line;
        // The first number in the line is taken as the price: from "It costs 80 gold" atoi reads
        // 80, and she must have 320 of her 400 left. If there is no digit, the position is cut
        // back to the end of the text, atoi gives 0, and nothing may have been charged.
        const std::size_t number = words.find_first_of("0123456789");
        hero.readUntil([&] { return hero.isFree() && raze.CurrentAnimation != Animations::GetItem; });
        expect(400 - raze.Gold, std::atoi(words.c_str() + std::min(number, words.size())),
               about + ": " + words);
        // Slots are numbered from 1 and the stock from 0.
        sold += hero.story().ShopItems[slot->IDNumber - 1] == int(ItemList::Empty);
      }
    }
  }
  // Eighteen slots must end up empty in each of the two rounds, 36 in all.
  expect(sold, 2 * 18);
}

TEST(FestivalGoersComplainOfHerSword) {
  Champion hero("overworld-20x20-festival.tmx", Globaler::jungles_talkToGruff);
  hero.readUntil([&] { return hero.isFree(); });
  LevelObject& villager = Game1::CurrentLevel->place("NPC_2", hero.raze().Position + Vector3{-84, 0, 0});
  hero.press(Left);
  for (int swings = 0; swings < 60 && !hero.somebodySpeaks(); ++swings) {
    // Put back within reach before each swing, since either of them may have moved since the last.
    villager.Position = hero.raze().Position + Vector3{-90, 0, 0};
    hero.press(A);
    hero.wait(30);
  }
  expect(hero.somebodySpeaks() && Game1::Dialoger->DLines.front().englishName == "Villager", true);
}

TEST(PlantsBarHerWay) {
  Visitor hero;
  for (const std::string& level : levelsWith("CuttableGeneric")) {
    // Not visit, as the plants are to be checked just as the level sets them up.
    hero.go(level, Globaler::dark_crossBridge, 1);
    for (const LevelObject* plant : hero.all("CuttableGeneric")) expect(plant->Collidable, true, level);
  }
  for (const char* level : {"mansion-6.tmx", "overworld-20x21.tmx"}) {  // webs and eggs, bushes
    hero.visit(level);
    // Made after the visit and anew for each level, since it is given no level of its own.
    const tale::Survey survey;
    const auto isClear = [&](Vector2 at) {
      const int price = survey.prices[survey.spotAt(at)];
      return price == survey.Open || price == survey.Narrow;
    };
    int tried = 0;
    for (const LevelObject* plant : hero.all("CuttableGeneric")) {
      const Vector3 below = plant->Position + Vector3{0, 0, 48};
      // The order matters: only plants with free ground below them are counted, and after three of
      // those the rest are passed over.
      if (!isClear(lying(below)) || ++tried > 3) continue;
      hero.standAt(below);
      hero.hold(Up, 20);
      expect(hero.raze().Position.Z > plant->Position.Z + 16, true, level);
    }
    expect(tried > 0, true, level);
  }
}

// What she pulls out when something bites there.
static IngredientList strikeAt(const LevelObject& spot) {
  // Skips casting and waiting by putting her straight into the moment of a bite, with the lure at
  // the spot. A single update with B freshly pressed then settles the catch, and B is released so
  // that the next call counts as a new press.
  Player& raze = *Game1::player;
  raze.ClearPlayer();
  raze.Ability[0] = makeItem("E_FishingRod");
  raze.CurrentAnimation = Animations::Fishing;
  raze.LurePosition = spot.Position;
  raze.LureState = 2;
  raze.lureCount = 5;
  Pad::press(B);
  Pad::nextFrame();
  raze.Update({});
  Pad::release(B);
  return raze.fishingIngredient;
}

// She cuts all grass, shakes all trees, beats all enemies and fishes everywhere, as often as it takes.
TEST(EveryIngredientCanBeHad) {
  using enum IngredientList;
  Visitor hero;
  // Starts with all that is wanted, by statues, recipes and trades. Each find is struck off, and
  // the test succeeds once nothing is left.
  std::set<IngredientList> missing{Apple, Orange, Melon, Jojoba};  // for the statues
  for (int jar = int(ItemList::Jar_Empty); jar <= int(ItemList::Jar_Sludge); ++jar)
    for (IngredientList kind : Globaler::ReturnRecipe(ItemList(jar))) missing.insert(kind);
  for (int id = 0; id < 100; ++id) {
    TradePopup trade;
    trade.OpenMenu(id);
    missing.insert(trade.youGive.begin(), trade.youGive.end());
  }

  // A set, so a level with several of these sources is visited only once a day.
  std::set<std::string> levels;
  for (const char* source : {"TallGrass", "FruitOverlay", "FishingSpot", "PickUp_Random", "CanyonBoxer"})
    for (const std::string& level : levelsWith(source)) levels.insert(level);
  // Finds are partly a matter of luck, so the round is repeated up to twenty times, but ends as
  // soon as nothing is missing.
  for (int day = 0; day < 20 && !missing.empty(); ++day)
    for (const std::string& level : levels) {
      if (missing.empty()) break;
      hero.go(level, Globaler::dark_crossBridge, 1);
      for (LevelObject* tree : hero.all("FruitOverlay")) tree->WeaponCollision(3, WeaponTypes::Sword);
      for (int times = 0; times < 10; ++times) {  // they are back whenever she is, which this saves
        for (LevelObject* tuft : hero.all("TallGrass")) {
          tuft->Alive = true;
          tuft->WeaponCollision(1, WeaponTypes::Sword);
        }
        for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
          enemy->Alive = enemy->Name != "TerraOzzling" && enemy->Name != "SpiderSac";  // these only multiply
          if (enemy->Alive) enemy->Die();
        }
      }
      // Gathered after all ten rounds, as cutting, shaking and beating leave their finds lying in
      // the level. The number of a pick-up is its ingredient.
      for (const LevelObject* thing : hero.all("PickUpItem")) missing.erase(IngredientList(thing->IDNumber));
      for (const LevelObject* spot : hero.all("FishingSpot")) missing.erase(strikeAt(*spot));
    }
  for (IngredientList kind : missing)
    expect(std::string(ReturnIngredientName(kind)), "", "nowhere to be had");
}

// Nothing else has shells but the sand.
TEST(AFewWalksAlongTheCoastFillTheKidsBucket) {
  constexpr int Kid = 50, Walks = 4;
  Visitor hero;
  TradePopup trade;
  trade.OpenMenu(Kid);
  // Adds up over all levels and all four walks; an ingredient that never turned up counts as 0
  // below.
  std::map<IngredientList, int> found;
  for (int walk = 0; walk < Walks; ++walk)
    for (const std::string& level : levelsWith("PickUp_Random")) {
      if (!level.starts_with("jungles-")) continue;
      hero.go(level, Globaler::dark_crossBridge, 1);
      for (const LevelObject* thing : hero.all("PickUpItem")) ++found[IngredientList(thing->IDNumber)];
    }
  for (int row = 0; row < 3; ++row)
    expect(found[trade.youGive[row]] >= trade.youNeed[row], true,
           std::string(ReturnIngredientName(trade.youGive[row])));
}

// On days on which she can go anywhere.
TEST(NobodyLooksLikeSomebodyOfAnotherName) {
  Visitor hero;
  // No level is entered in this test. The maps are read as files, but what people say may depend
  // on the story, so it is set by hand.
  hero.story().MainQuestObjective = Globaler::dark_crossBridge;
  const auto isDayOfItsOwn = [](const std::string& level) {
    return std::ranges::any_of(std::vector{"-festival", "-tournament", "-ending", "-party"},
                               [&](const char* day) { return level.find(day) != std::string::npos; });
  };
  std::map<std::string, std::string> names;  // by the number of the looks
  for (const std::string& level : levelsWith("NPC_2")) {
    if (isDayOfItsOwn(level)) continue;
    const LevelFile file = readLevel(level);
    for (const Placement& person : file.objects) {
      if (person.name != "NPC_2") continue;
      std::string looks, talk;
      // Properties may come in any order, so both are collected before either is used.
      for (const auto& [key, value] : person.properties) {
        if (key == "IDNumber") looks = value;
        if (key == "NPC2talkP1") talk = value;
      }
      // Emptied first, so that the first line afterwards belongs to this person and not to the one
      // before.
      Game1::Dialoger->DLines.clear();
      if (!talk.empty()) DialogLibrary::RunLine(std::stoi(talk));
      if (Game1::Dialoger->DLines.empty()) continue;
      std::string name = Game1::Dialoger->DLines[0].name;
      if (name == "Broomhilda") name = "Witch";  // as her sisters call her
      if (name == "Knight") name = "Guard";      // who wears the same armour
      // The first name met for some looks is kept, and try_emplace hands back that one for
      // everybody after. If looks 7 first belong to a Witch, a Guard with looks 7 fails.
      expect(names.try_emplace(looks, name).first->second, name, level + ": " + looks);
    }
  }
}

// Whoever has no looks of his own speaks through a sign, and something solid has to stop her before it.
TEST(NobodyRunsPastAWord) {
  Visitor hero;
  Player& raze = hero.raze();
  for (bool* move :
       {&raze.CombatMove_Pound, &raze.CombatMove_Roll, &raze.CombatMove_Spin, &raze.CombatMove_Blast})
    *move = true;  // the dojo has a scroll for each
  for (const std::string& level : levelsWith("Sign")) {
    hero.visit(level);
    for (const LevelObject* sign : hero.all("Sign")) {
      const Rectangle box = sign->GetRectangle();
      // Below the middle of the sign's lower edge. A box at 128, 64 that is 64 wide and high gives
      // 160, 188.
      const Vector3 below{box.X + box.Width / 2, 0, box.Y + box.Height + 60};
      if (Game1::CurrentLevel->codeAt(below) != ground::Floor) continue;
      hero.standAt(below);
      hero.hold(Up, 40);
      // Past means beyond the middle of the sign. She may get there only if a prompt is showing by
      // then.
      const bool isPast = raze.Position.Z < float(box.Y + box.Height / 2);
      expect(raze.ShowDialogButton || raze.ShowOpenButton || !isPast, true,
             level + ": sign " + std::to_string(sign->IDNumber));
    }
  }
}

TEST(TheMayorsPlinthIsAsSolidUnderHisSuccessor) {
  Visitor hero;
  hero.visit("overworld-16x22.tmx");
  std::vector<Rectangle> plinths;
  for (const AnimTile* tile : Game1::CurrentLevel->Animations)
    if (tile->name.starts_with("canyonlands/mayor")) plinths.push_back(tile->solidBox());
  expect(int(plinths.size()), 1, "only one of them stands there");
  // at() throws if there is no plinth, where an index would read beyond the end.
  const Rectangle box = plinths.at(0);
  hero.standAt({box.X + box.Width / 2, 0, box.Y + box.Height + 60});
  hero.hold(Up, 60);
  expect(hero.raze().Position.Z > box.Y + box.Height, true);
}

TEST(FingerpostsPointWhereTheySay) {
  const struct {
    std::string sheet;
    std::vector<std::string> ways;
  } posts[] = {{"Overworld/fingerpost-30x34x1", {"East", "West"}},
               {"Overworld/fingerpostNorthEast-30x34x1", {"North", "East"}},
               {"Overworld/fingerpostNorthSouth-30x34x1", {"North", "South"}}};
  Visitor hero;
  for (const auto& [sheet, ways] : posts)
    for (const std::string& level : levelsWith(sheet)) {
      hero.visit(level);
      for (const AnimTile* post : Game1::CurrentLevel->Animations) {
        if (post->name != sheet) continue;
        hero.standAt({post->position.X + 60, 0, post->position.Y + 180});
        hero.hold(Up, 20);
        hero.press(A);
        std::vector<std::string> read;
        // Drops the first three characters and keeps the rest up to the first space, so "xx:East
        // road" gives "East". The three dropped must not contain a space themselves, or the length
        // would be wrong.
        for (const DialogueLine& line : Game1::Dialoger->DLines)
          read.push_back(line.line.substr(3, line.line.find(' ') - 3));
        // The order of the lines counts as well as the words.
        expect(read == ways, true, level);
        hero.read();
      }
    }
}

TEST(TheChipmunkKingSpeaksToWhoWalksUpHisCarpet) {
  Hero hero("chipmunkKing.tmx");
  hero.wait(80);
  hero.hold(Up, 100);
  hero.press(A);
  expect(hero.somebodySpeaks(), true);
  expect(hero.read(), true);
  // Checked after the talk has been read to its end.
  expect(Game1::Globals->Chipmunk_State, 1);
}
