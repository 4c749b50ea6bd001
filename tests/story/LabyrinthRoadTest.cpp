/*
 * Plays the later story from the burning town to the last king, mostly by walking into scenes,
 * reading them and winning the fights that follow. Road adds two things to Knight: a stricter wait
 * for the end of a scene and a way to beat the cyclops. The scene tests set the global objective
 * before they enter a level, because it decides what happens there. Bosses are entered twice where
 * a fall or a retreat must lead back to the same fight.
 */
#include "Knight.h"
#include "Test.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Light.h"

namespace {

struct Road : Knight {
  using Knight::Knight;

  // Waits first, since a scene that is about to begin has not yet taken control and she would
  // count as free at once. Being free is not enough either: she must be updated again and the fade
  // must be over, or the next input would be lost.
  bool readsUntilFree(int seconds = 90) {
    wait(60);
    return readUntil([] { return isFree() && !Game1::player->StopUpdating && Game1::FadeAlpha == 0; },
                     seconds);
  }

  // Behind a mirror while he looks for her, and at his feet as soon as he is dazed.
  bool beatCyclops(int seconds) {
    constexpr Vector2 Mirrors[] = {{1504, 1632}, {2208, 1632}, {2208, 1312}, {1504, 1312}};
    constexpr int Looks = 2, Dazed = 3;  // the rows that show it
    // Two passes are allowed for each second given, so 240 seconds make at most 480. The mirror
    // changes only after he has been dazed, and after the fourth one the remainder leads back to
    // the first.
    for (int mirror = 0, blows = seconds * 2; blows > 0; --blows) {
      const Enemy* cyclops = foe("BossCyclops");
      if (!cyclops) return true;
      if (cyclops->Row == Dazed) {
        // The foe is asked for again before the pointer is used, because the last blow may have
        // removed him from the level. The check of his health ends the beating while he is still
        // falling.
        while (foe("BossCyclops") && cyclops->Row == Dazed && cyclops->Health > 0) {
          rush(cyclops->Position + Vector3{0, 0, 60}, 15);
          face(cyclops->Position);
          press(A);
          wait(10);
        }
        ++mirror;
      }
      // His boulders break holes where she stands, so she only goes there when he looks.
      const Vector2 eye = lying(cyclops->Position) - Vector2{0, 32};
      const Vector2 post = Mirrors[mirror % 4] - Vector2{0, 20};
      // Lies on the line from his eye through the mirror and beyond it, so the mirror stands
      // between them. It is worked out anew in each pass, as he moves.
      const Vector2 behind = post + eye.DirectionTo(post) * 70;
      const float aside = post.X < eye.X ? 230.f : -230.f;
      // Unless he looks, she keeps 230 units to the side of that spot, towards him, and changes
      // between two depths 60 units apart with each pass. The floor behind the mirror thus stays
      // whole for when she needs it.
      const Vector2 place = cyclops->Row == Looks ? behind : behind + Vector2{aside, blows % 2 * 60.f};
      // A step of less than 20 units is not worth it and would only make her turn about in her
      // hiding place.
      if (Vector2::Distance(raze().PositionV2(), place) > 20) walkTo(place.X, place.Y, 16);
      wait(5);
      raze().Health = 40;
    }
    return false;
  }
};

// From where she walks up into a scene.
struct Approach {
  std::string_view level;
  int objective;
  Vector3 start;
};

}  // namespace

TEST(RainSavesTheTown) {
  Road road("overworld-20x20.tmx", {.objective = Globaler::lab_talkToBlacksmith});
  expect(road.readsUntilFree(), true, "the alarm");
  expect(Game1::CurrentLevel->Enemies.empty(), false);
  // Whoever leaves finds the town burning again.
  Game1::ChangeLevel(1, Game1::FadeNewLevelName = "overworld-20x20.tmx");
  expect(road.readsUntilFree(), true, "and again");
  // The last one falls when she is about to leave once more.
  road.raze().Position = {40, 0, 1104};
  road.hold(Left, 20);
  expect(Game1::FadeOut, true);
  // They must fall after the fade has begun: the rescue then has to win over a change of level
  // that is already under way.
  for (Enemy* soldier : Game1::CurrentLevel->Enemies) soldier->Health = 0;
  // Hens are at home where Grandma will stand.
  const Vector3 garden{480, 0, 1976};
  for (int hens = 0; hens < 5; ++hens) Game1::CurrentLevel->place("ChickenPUG", garden);
  road.wait(60);
  int inHerWay = 0;
  // Besides answering, it counts: each time it is asked during the rain, every hen within 60 units
  // of the garden adds one. One hen in the way at one such moment is enough to fail the check
  // below.
  const auto isSaved = [&] {
    if (Game1::CurrentLevel->Name == "overworld-20x20.tmx") return true;
    if (Game1::Show_Rain > 0)
      for (const LevelObject* hen : Hero::all("ChickenPUG"))
        inHerWay += hen->Position.DistanceTo(garden) < 60;
    return false;
  };
  expect(road.readUntil(isSaved), true);
  expect(inHerWay, 0, "they have made room for her spell");
  expect(Game1::Globals->orrinInvasionState > 0, true);
}

TEST(TheTownIsMendedAfterTheFire) {
  constexpr std::string_view Leaks = "homes/dripPail-16x46x8", IsMended = "homes/roofersTrestle-30x20x1";
  // An empty tavern means neither dripping pails nor a trestle. The store follows the objective
  // and the state of the invasion together: the same objective gives a burnt store with state 0
  // and a cold one with state 1.
  constexpr struct {
    int objective, invasion;
    std::string_view store, tavern;
  } rows[] = {{Globaler::dark_fightScientist, 0, "Overworld/houseStore-66x59x1", ""},
              {Globaler::lab_talkToBlacksmith, 0, "Overworld/burntStore-72x58x1", ""},  // it burns
              {Globaler::lab_talkToBlacksmith, 1, "Overworld/coldStore-72x58x1", Leaks},
              {Globaler::lab_openDoor, 2, "Overworld/coldStore-72x58x1", Leaks},
              {Globaler::lab_getMirrorShield, 2, "Overworld/risingStore-72x68x4", IsMended},  // she was away
              {Globaler::over, 2, "Overworld/houseStore-66x59x1", ""}};
  Champion hero("yard.tmx", Globaler::dark_fightScientist);
  // Joins the names of all matching tiles, so comparing with a single name also proves that there
  // is just one. Two stores standing in the same place would give a longer string.
  const auto shown = [](std::initializer_list<std::string_view> parts) {
    std::string names;
    for (const AnimTile* tile : Game1::CurrentLevel->Animations)
      for (const std::string_view part : parts)
        if (tile->name.find(part) != std::string::npos) names += tile->name;
    return names;
  };
  const auto isSunlit = [] {
    for (const Light* light : Game1::CurrentLevel->Lights)
      if (light->name == "sunSpot-44x24") return true;
    return false;
  };
  for (const auto& row : rows) {
    const std::string when = "objective " + std::to_string(row.objective);
    // Must be set before go(), which loads the town that is to show it.
    hero.story().orrinInvasionState = row.invasion;
    hero.go("overworld-20x20.tmx", row.objective, 1);
    expect(shown({"Store"}), row.store, when);
    hero.go("orrin-tavern.tmx", row.objective, 5);
    expect(shown({Leaks, IsMended}), row.tavern, when);
    // Sunlight comes through the roof just in the rows with leaks, and is gone where the trestle
    // stands.
    expect(isSunlit(), row.tavern == Leaks, when);
  }
}

TEST(TheKeyMakesAGhostFleshAndBlood) {
  const Approach rows[] = {{"overworld-21x16.tmx", Globaler::lab_assembleTheWitches, {1056, 0, 1420}},
                           {"overworld-18x18.tmx", Globaler::lab_openDoor, {1440, 0, 960}}};
  Road road("overworld-20x20.tmx", {.objective = Globaler::lab_talkToGrandma});
  for (const auto& row : rows) {
    Game1::Globals->MainQuestObjective = row.objective;
    road.enter(row.level, 0, row.start);
    road.raze().GhostMe();
    road.hold(Up, 10);
    // Proves that she comes in as a ghost, since otherwise the timer of 0 at the end would show
    // nothing.
    expect(road.raze().ghostTimer > 0, true, std::string(row.level));
    road.hold(Up, 110);
    // Any later objective will do, as the story's values grow while it goes on.
    expect(road.readUntil([&] { return objective() > row.objective; }, 120), true, std::string(row.level));
    expect(road.raze().ghostTimer, 0, std::string(row.level));
  }
}

TEST(NoBossSpeaksToAGhost) {
  const Approach rows[] = {{"overworld-19x22.tmx", Globaler::canyons_headToBard, {992, 0, 1900}},
                           {"mansion-bossVampire.tmx", Globaler::dark_headToVlad, {672, 0, 900}},
                           {"overworld-15x18.tmx", Globaler::lab_enterLabyrinth, {1824, 0, 2020}}};
  Road road("overworld-20x20.tmx", {.objective = Globaler::lab_talkToGrandma});
  for (const auto& row : rows) {
    Game1::Globals->MainQuestObjective = row.objective;
    // Here she is a ghost already before she enters, so the meeting itself has to end it.
    road.raze().GhostMe();
    road.enter(row.level, 0, row.start);
    for (int updates = 0; updates < 900 && !Hero::somebodySpeaks(); ++updates) {
      // Up is let go while a scene holds her controls and pressed again when she has them back.
      // The 900 updates are a limit for bosses who stay silent.
      road.lean(Up, !road.raze().RemovePlayerControls);
      road.wait(1);
    }
    road.lean(Up, false);
    expect(Hero::somebodySpeaks(), true, std::string(row.level));
    expect(road.raze().ghostTimer, 0, std::string(row.level));
  }
}

TEST(TheCyclopsBurnsHimself) {
  Road road("overworld-15x18.tmx", {.objective = Globaler::lab_enterLabyrinth});
  const auto comesIn = [&] {
    road.enter("overworld-15x18.tmx", 0, {1824, 0, 2020});
    road.hold(Up, 60);
    return road.readsUntilFree();
  };
  expect(comesIn(), true);
  Enemy* cyclops = road.foe("BossCyclops");
  cyclops->DamageMe({}, 5, 0);
  // The blow of 5 must leave all of his 50, so that only his own reflected gaze can bring him
  // down.
  expect(cyclops->Health, 50, "nothing hurts him");
  // Who leaves him finds him as he was.
  expect(comesIn(), true, "again");
  expect(road.beatCyclops(240), true);
  expect(Game1::Globals->MainQuestObjective, int(Globaler::lab_getMirrorShield));
  // His chest falls from the sky, and opens the way out.
  road.openChest(14);
  road.readsUntilFree();
  expect(Game1::player->ShieldLevel, 3);
  road.walkTo(1824, 2000);
  expect(Game1::player->Position.Z > 1950, true, "the pillars are down");
}

// Past her brother, past the king, and past the king with wings: then the owl comes.
TEST(ABrotherAndTwoKings) {
  Road road("castle-1.tmx", {.objective = Globaler::lab_headToTop});
  // The limit of sixty rounds lets a fight that can't be won fail at the caller's check. Her
  // health is refilled before each round, so these fights try the story and not her skill.
  const auto beats = [&](const char* who) {
    for (int tries = 0; tries < 60 && road.foe(who); ++tries) {
      road.raze().Health = 40;
      road.beat(who, 5);
    }
    return !road.foe(who);
  };
  road.raze().SwordLevel = road.raze().ShieldLevel = 3;
  road.enter("castle-1.tmx", 0, {832, 0, 1250});
  road.hold(Up, 60);
  expect(road.readsUntilFree(), true, "the ceremony");
  expect(Game1::Globals->MainQuestObjective, int(Globaler::lab_fightZavud));

  road.enter("castle-minotaurThrone.tmx", 16);
  expect(road.readsUntilFree(), true, "the throne room");
  road.hold(Down, 200);
  // She walks towards the exit for 200 updates and must still be above depth 1400.
  expect(road.raze().Position.Z < 1400, true, "the soldiers let nobody out");
  expect(beats("BossMinoZavud"), true);
  expect(Game1::Globals->MainQuestObjective, int(Globaler::lab_fightMK));
  expect(road.readsUntilFree(), true, "the king rises");
  // Who falls now begins with him.
  road.enter("castle-minotaurThrone.tmx", 16);
  // Entered with the objective already at the king, so her brother's fight is not asked for a
  // second time.
  expect(road.readsUntilFree(), true, "and again");
  expect(beats("BossMinoKing"), true);
  expect(Game1::Globals->MainQuestObjective, int(Globaler::lab_fightMK2));
  const auto flies = [] { return Game1::LevelName == "castle-minotaurThroneOutside.tmx"; };
  expect(road.readUntil(flies, 60), true, "out onto the roof");
  expect(road.readsUntilFree(150), true, "a brother's throw");
  expect(beats("BossMinoKing2"), true);
  expect(road.readUntil([] { return Game1::LevelName == "overworld-20x20-ending.tmx"; }, 90), true,
         "the owl");
  expect(Game1::Globals->MainQuestObjective, int(Globaler::ending_celebration));
}

TEST(TheHoleInHisRoofIsNoDangerOnceTheLastKingIsBeaten) {
  Road road("castle-minotaurThroneOutside.tmx", {.objective = Globaler::lab_fightMK2});
  expect(road.readsUntilFree(150), true);
  Enemy* king = road.foe("BossMinoKing2");
  king->Health = 40;
  const auto isOpen = [] { return Game1::CurrentLevel->codeAt({640, 0, 576}) == ground::Pit; };
  // She waits to the left of the middle until the floor at (640, 576) has turned into a pit, for
  // at most sixty rounds of one walk and sixty updates each.
  for (int seconds = 0; seconds < 60 && !isOpen(); ++seconds) {
    road.raze().Health = 40;
    road.walkTo(420, 576);
    road.wait(60);
  }
  expect(isOpen(), true, "he has left the middle");
  king->Health = 0;
  road.raze().Health = 1;
  // With the king beaten and one point of health left, she walks from 420 along depth 576 straight
  // over the open pit at 640. The ending must come all the same.
  road.hold(Right, 180);
  expect(road.readUntil([] { return Game1::LevelName == "overworld-20x20-ending.tmx"; }), true);
}
