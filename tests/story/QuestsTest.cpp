/*
 * Plays side quests and story scenes from start to finish through simulated button presses, then
 * checks what the player would notice and what the story state has become. Quest wraps one loaded
 * level and adds what the tests share: placing the player, talking, playing songs, guarding
 * somebody and killing the enemies. Player, story flags, level and dialogue are all reached
 * through Game1, so a test can change them directly between presses. Where a level depends on a
 * story flag, the flag is set first and ChangeLevel follows, so that the level is built from the
 * new state. Time passes only through waiting, holding or reading, so the waits between an action
 * and its check are part of the test.
 */
#include <algorithm>
#include <cstdlib>

#include "Hero.h"
#include "Test.h"
#include "core/player/Songs.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "objects/characters/Talker.h"

namespace {

// Inherits the button and dialogue helpers from Hero and adds the steps that quests have in
// common. It holds no state of its own: raze() and story() look up the current Game1 objects on
// each call, so they stay right after a level change.
struct Quest : Hero {
  explicit Quest(std::string_view level, int door = 1) : Hero(level, {.door = door}) {
    // Health and its maximum are both set to 40, so that later checks have a known start: a test
    // that waits for Health < 40 is waiting for the first wound.
    raze().MaxHealth = raze().Health = 40;
    wait(60);
  }
  static Player& raze() { return *Game1::player; }
  static Globaler& story() { return *Game1::Globals; }
  // True only when no scene has a hold on her in any form. One flag isn't enough, since a scene
  // may hand back control while the screen still fades, the HUD is hidden or she still holds up an
  // item.
  static bool isFree() {
    return !raze().RemovePlayerControls && !raze().StopUpdating && !raze().StopDrawing &&
           raze().CurrentAnimation != Animations::GetItem && !somebodySpeaks() && !Game1::FadeOut &&
           !Game1::Gui->HideHud;
  }
  // The 20 updates come first so that a scene which has just been triggered can take hold;
  // otherwise isFree might still be true from before and the wait would end at once. The result
  // tells whether she was free again within the given seconds.
  bool goesOn(int seconds = 60) { return wait(20), readUntil(isFree, seconds); }
  void appear(Vector3 at) {
    // LastSafePosition moves along with her, so that whatever puts her back on safe ground doesn't
    // return her to where she stood before the jump.
    raze().Position = raze().LastSafePosition = at;
    wait(4);
  }
  void speakTo(Vector3 at, Pad::Button way) {
    appear(at);
    // Walking for 30 updates both turns her to the speaker and closes the gap that is left, so the
    // given place need only be roughly in front of him.
    hold(way, 30);
    press(A);
    wait(10);
  }
  // Again and again, as somebody who cannot read notes.
  bool learns(Globaler::Songs song) {
    const auto isHers = [&] { return isIn(story().Learned_Songs, song); };
    // The song must be in songs::all, because the result of the search is dereferenced without a
    // look at the end.
    const auto& sheet = *std::find_if(std::begin(songs::all), std::end(songs::all),
                                      [&](const auto& known) { return known.song == song; });
    // Each try either gets on with a talk or plays the whole tune once, so the 60 tries cover the
    // talking too. Notes are played only while nobody speaks and StopUpdating is set; at other
    // times the same buttons would make her walk about.
    for (int tries = 0; tries < 60 && !isHers(); ++tries) {
      if (somebodySpeaks()) press(A);
      wait(30);
      if (somebodySpeaks() || !raze().StopUpdating) continue;
      for (const int note : sheet.notes) {
        // Notes count from 1, hence the minus one: 1 is Up, 2 Right, 3 Left and 4 Down. A sheet of
        // 4, 3, 2, 1 is played as Down, Left, Right, Up.
        constexpr Pad::Button Buttons[] = {Up, Right, Left, Down};
        press(Buttons[note - 1]);
        wait(3);
      }
    }
    return isHers();
  }
  // Stays with somebody and strikes at whoever comes nearest to him. Says how many seconds it took.
  int guard(Vector2 ward, const std::function<bool()>& isOver) {
    // Gives up after 90 seconds of 60 updates each and then returns 0. An end within the first
    // second gives 0 as well, since the division drops the rest: 59 updates are 0 seconds, 150 are
    // 2.
    for (int updates = 0; updates < 90 * 60; ++updates) {
      if (isOver()) {
        // lean keeps a button down from one update to the next, so all five are let go before the
        // caller goes on with its own presses.
        for (const Pad::Button button : {Left, Right, Up, Down, A}) lean(button, false);
        return updates / 60;
      }
      const Enemy* foe = nullptr;
      for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
        const auto far = [&](const Enemy& other) { return Vector2::Distance(other.PositionV2(), ward); };
        // Distance is measured from the ward and not from her, so she leaves a foe at her side for
        // one that is closer to him. Enemies that cannot attack are passed over.
        if (enemy->CanAttack() && (!foe || far(*enemy) < far(*foe))) foe = enemy;
      }
      // Refilled on each update, so that the test depends on whether she keeps the enemies off and
      // not on whether she survives.
      raze().Health = raze().MaxHealth;
      const Vector2 way = foe ? foe->PositionV2() - raze().PositionV2() : Vector2{};
      // Within 40 units on an axis she stops pressing that way, which keeps her from trembling
      // around the foe. If he is 100 to the right and 30 below, only Right is held. Without a foe
      // the way is zero and she stands still.
      lean(Left, way.X < -40);
      lean(Right, way.X > 40);
      lean(Up, way.Y < -40);
      lean(Down, way.Y > 40);
      // Down for 2 updates out of 12 and up for the other 10, since a button that stayed down
      // would give one press only. That makes five strokes a second.
      lean(A, updates % 12 < 2);
      wait(1);
    }
    return 0;
  }
  static void slayAll() {
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) enemy->Die();
  }
};

}  // namespace

TEST(ATavernSongAndADream) {
  Quest quest("orrin-tavern.tmx", 5);
  quest.raze().GiveItem(ItemList::Guitar, false);
  quest.speakTo({516, 0, 190}, Up);
  expect(quest.learns(Globaler::GrandpaHint), true);
  expect(quest.goesOn(), true);
  // Asks him from two sides, because he must answer from both, and is used once while he sleeps
  // and once when he is awake. The text tells the two rounds apart when a check fails.
  const auto askRumple = [&](const std::string& when) {
    const struct {
      Vector3 at;
      Pad::Button way;
    } sides[] = {{{360, 0, 300}, Left}, {{280, 0, 430}, Up}};
    for (const auto& side : sides) {
      quest.speakTo(side.at, side.way);
      expect(quest.somebodySpeaks(), true, when);
      quest.read();
    }
  };
  askRumple("in his sleep");
  // Calls the step of the scene directly, so the test needn't play whatever would lead up to it.
  // The bard is then tried at once, while Rumple still has his dream to tell.
  steps::CS_SleepyTavern::wakeUp();
  quest.speakTo({516, 0, 190}, Up);
  expect(quest.somebodySpeaks(), false, "the bard lets Rumple speak first");
  quest.wait(60);
  expect(quest.goesOn(), true, "Rumple has told his dream");
  askRumple("awake");
}

TEST(TheBardNeedsAMinuteOfPeace) {
  Quest quest("overworld-20x16.tmx");
  const auto speaks = [&] { return quest.speakTo({1412, 0, 1740}, Up), Hero::somebodySpeaks(); };
  expect(speaks(), false, "he is still with his horse");
  quest.story().MainQuestObjective = Globaler::dark_headToConstruction;
  quest.story().Learned_Songs = {Globaler::CallHorse, Globaler::GrandpaHint};
  quest.raze().GiveItem(ItemList::Guitar, false);
  // He was not there to talk to before; the new objective and songs take effect with this second
  // loading of the level.
  Game1::ChangeLevel(1, "overworld-20x16.tmx");
  quest.wait(60);
  const auto talk = [&] {
    expect(speaks(), true, "the bard");
    quest.read();
  };
  talk();
  quest.appear({1700, 0, 1500});
  // The dead come no nearer while she hears a hint, and so he gets no further.
  quest.raze().Ability[0] = makeItem("E_Guitar");
  quest.wait(300);
  quest.sing({Down, Left, Right, Up});
  expect(Hero::somebodySpeaks(), true, "grandfather");
  const auto dead = Game1::CurrentLevel->Enemies.size();
  // Seventy seconds are longer than the minute he needs. The hint stays open all the while, so an
  // unchanged number of enemies shows that the attack stands still behind it.
  quest.wait(70 * 60);
  expect(Game1::CurrentLevel->Enemies.size(), dead);
  expect(quest.readUntil([] { return isPlaying("CS_BardProtect") && Game1::CutSceneController->focusCam; }),
         true, "nobody has helped him");
  quest.read();
  quest.wait(150);
  expect(quest.goesOn(), true);
  expect(quest.story().BardProtect_State, 1);
  bool any = false;
  for (const Enemy* enemy : Game1::CurrentLevel->Enemies) any |= enemy->Name == "DarkZombie";
  expect(any, false, "he has shouted at them");

  // Where they come up is chance: she may need another try.
  const auto remembers = [] { return Game1::Dialoger->DLines[0].line.starts_with("That's it!"); };
  int seconds = 0;
  for (int tries = 0; tries < 5; ++tries) {
    talk();
    quest.appear({1412, 0, 1740});
    seconds = quest.guard({1412, 1628}, Hero::somebodySpeaks);
    // The zero is tested first: after a time-out there may be no line for remembers() to look at.
    // A failed try is read to its end, and the next round asks the bard again.
    if (seconds == 0 || remembers()) break;
    quest.read();
    quest.wait(90);
    quest.goesOn();
  }
  expect(seconds > 60, true, "she keeps them off");
  // She is put far below him on purpose. Finding her above 1640 afterwards, when StopUpdating is
  // set, proves that the scene has brought her to him and not that she stood there already.
  quest.appear({1412, 0, 2150});
  quest.readUntil([&] { return quest.raze().StopUpdating; });
  expect(quest.raze().Position.Z < 1640, true, "she has come over for her lesson");
  expect(quest.learns(Globaler::SummonBalloon), true);
  expect(quest.goesOn(), true, "he has flown away");
  expect(quest.raze().IsFacing({1412, 0, 1628}, 0), true, "she looks after him");
  expect(quest.story().BardProtect_State, 10);
  quest.appear({1412, 0, 1740});
  // Walks up through the spot at 1628 where he stood. Passing 1620 is possible only if nothing
  // solid has been left behind.
  quest.hold(Up, 60);
  expect(quest.raze().Position.Z < 1620, true, "where he stood is nobody");
}

// The dead have pushed her right before him.
TEST(SheHidesNoBardWhoLaments) {
  Quest quest("yard.tmx");
  quest.story().Learned_Songs = {Globaler::CallHorse, Globaler::GrandpaHint};
  Game1::ChangeLevel(1, "overworld-20x16.tmx");
  quest.wait(60);
  quest.speakTo({1412, 0, 1740}, Up);
  quest.read();
  quest.appear({1412, 0, 1670});
  for (int i = 0; i < 70 * 60 && !Hero::somebodySpeaks(); ++i) {
    quest.raze().Health = quest.raze().MaxHealth;
    quest.wait(1);
  }
  quest.read();
  quest.wait(90);
  expect(Hero::somebodySpeaks(), true, "he has given up");
  // She was put at his own X of 1412, so a distance of more than 60 to the side shows that she no
  // longer covers him while he speaks.
  expect(std::abs(quest.raze().Position.X - 1412) > 60, true);
  expect(quest.goesOn(), true);
  quest.wait(60);
  // A short step toward him is enough to turn her round, from whichever side she has ended up on.
  quest.hold(quest.raze().Position.X < 1412 ? Right : Left, 8);  // the dead may have pushed her a step away
  quest.press(A);
  quest.wait(10);
  expect(Hero::somebodySpeaks(), true, "she can ask him again from there");
}

TEST(NobodyDisturbsTheBardAtTheParty) {
  Quest quest("overworld-24x16-party.tmx");
  quest.appear({1180, 0, 1612});
  quest.hold(Right, 60);
  expect(quest.raze().Position.X < 1280, true, "he stands there");
  quest.press(A);
  quest.wait(4);
  expect(quest.raze().CurrentAnimation == Animations::Idle, true, "her sword stays down");
}

TEST(TheHorseComesOutOfTheMudOnEverySide) {
  Quest quest("jungles-23x22.tmx");
  quest.story().MainQuestObjective = Globaler::canyons_headToVulture;
  quest.raze().Ability[0] = makeItem("E_GrappleHook");
  // Offsets from the horse, each with the button that turns her toward it: 100 below looks Up, 90
  // above looks Down. The right side is tried from 260 and from 110, so both a long and a short
  // throw of the hook are covered.
  const struct {
    Vector3 away;
    Pad::Button way;
  } places[] = {{{0, 0, 100}, Up},
                {{0, 0, -90}, Down},
                {{260, 0, 10}, Left},
                {{110, 0, 0}, Left},
                {{-110, 0, 0}, Right}};
  for (const auto& place : places) {
    Game1::ChangeLevel(1, "jungles-23x22.tmx");
    quest.wait(60);
    // Relies on the horse being the last enemy in the level, which the check of its name confirms.
    // The reference is good only until the next ChangeLevel and is therefore taken anew for each
    // place.
    const Enemy& horse = *Game1::CurrentLevel->Enemies[Game1::CurrentLevel->Enemies.size() - 1];
    expect(horse.Name, "Horse");
    // Put back to 0 each time; otherwise the 2 from the previous side would satisfy the check
    // below without any pull.
    quest.story().HorseInMud_State = 0;
    quest.appear(horse.Position + place.away);
    quest.hold(place.way, 3);
    quest.wait(10);
    quest.hold(B, 3);
    quest.wait(120);
    expect(quest.story().HorseInMud_State, 2, "pulled from " + place.away.ToString());
  }
  expect(quest.learns(Globaler::CallHorse), true);
  expect(quest.goesOn(), true);
  expect(quest.raze().ChosePig, true);
}

TEST(RosesNecklaceIsFishedUpFromTheJetty) {
  Quest quest("yard.tmx");
  quest.story().Rose_State = 1;
  Game1::ChangeLevel(1, "jungles-22x22.tmx");
  quest.wait(90);
  quest.raze().Ability[0] = makeItem("E_FishingRod");
  quest.appear({2016, 0, 1440});
  expect(quest.walkTo(2016, 1680), true);
  quest.hold(Down, 2);
  quest.wait(20);
  quest.hold(B, 22);
  // A bite comes at no fixed moment, so this waits update by update for lureCount to reach 5 and
  // pulls right afterwards. The limit of 2000 updates keeps a rod without a bite from hanging the
  // test.
  for (int i = 0; i < 2000 && quest.raze().lureCount < 5; ++i) quest.wait(1);
  expect(quest.raze().lureCount, 5, "something bites");
  quest.hold(B, 3);
  quest.wait(90);
  quest.goesOn();
  expect(isIn(quest.raze().Inventory_NE, ItemList::HeartNecklace), true);
}

TEST(TheMermaidIsLate) {
  Quest quest("overworld-20x22.tmx");
  quest.appear({1984, 0, 2040});
  // Turns her Down first, so that the Up found later can only have come from the scene.
  quest.hold(Down, 2);
  steps::CS_SleepyMermaid::wakeUp();
  quest.wait(90);
  expect(quest.raze().Direction, int(facing::Up), "she looks at whoever thanks her");
  quest.read();
  quest.wait(15);
  // Looked at only 15 updates after the first talk has been read, in the gap before the next one,
  // where a HUD that fades in for a moment would show.
  expect(Game1::Gui->HudOpacity <= 0, true, "no hearts between two lines");
  quest.wait(60);
  expect(quest.raze().Direction, int(facing::Left), "and looks after her");
  quest.read();
  expect(quest.goesOn(), true);
}

TEST(TheCrewOfTheSaucerIsBeaten) {
  Quest quest("jungles-25x19.tmx");
  quest.appear({1440, 0, 480});
  expect(quest.readUntil([] { return Game1::LevelName == "ufo.tmx"; }), true, "lifted");
  quest.wait(120);
  expect(quest.goesOn(), true, "they have agreed on chickens, or not");
  expect(int(Game1::CurrentLevel->Enemies.size()), 13);
  quest.slayAll();
  expect(quest.readUntil([] { return Game1::LevelName == "jungles-25x19.tmx"; }), true, "sent home");
  quest.wait(300);
  expect(quest.goesOn(), true, "back on her feet");
  expect(quest.story().ufoState, 3);
}

TEST(NineStonesMakeAFace) {
  Quest quest("jungles-23x19.tmx");
  quest.appear({1100, 0, 1968});
  // Any order of straight columns will do.
  eachThing("DragableGeneric", [](LevelObject& stone) {
    // Rows 5 to 13 become numbers 0 to 8, laid out in three columns and three rows. Row 9 is
    // number 4 and goes to 700 + 70 + 4 = 774 and 1900 + 70 = 1970. Adding the number leaves the
    // stones slightly askew, so the puzzle has to accept a square that isn't exact.
    const int number = stone.Row - 5;
    stone.Position = {700.f + 70 * float(number % 3) + float(number), 0, 1900.f + 70 * float(number / 3)};
  });
  quest.wait(60);
  Vector3 first, last;
  eachThing("DragableGeneric", [&](const LevelObject& stone) {
    if (stone.Row == 5) first = stone.Position;
    if (stone.Row == 13) last = stone.Position;
  });
  // The stones were laid 148 and 140 apart from first to last. A distance of exactly 184 both ways
  // shows that the scene has moved them into their final square.
  expect(last - first, Vector3{184, 0, 184}, "they have closed before anybody speaks");
  quest.wait(60);
  expect(quest.goesOn(), true);
  expect(has(ItemList::Shovel), true);
  expect(quest.raze().Position.DistanceTo(Hero::find("NPC_2").Position) < 90, true, "out of his hands");
  Game1::ChangeLevel(1, "jungles-23x19.tmx");
  eachThing("DragableGeneric", [](const LevelObject& stone) {
    if (stone.Row == 13) expect(stone.Position, Vector3{948, 0, 2060});
  });
  quest.appear({680, 0, 1922});
  quest.hold(Right, 90);
  expect(quest.raze().Position.X < 720, true, "nobody wades through it");
}

TEST(TheQueenGetsRidOfHerGuests) {
  Quest quest("overworld-19x17.tmx");
  steps::CS_QueenBee::beginCutscene();
  quest.wait(60);
  expect(quest.goesOn(), true, "she has begged for help");
  quest.slayAll();
  quest.wait(90);
  expect(quest.goesOn(), true);
  expect(quest.story().QueenBee_State, 1);
}

TEST(TheQueenThanksRazeWhereSheStands) {
  Quest quest("overworld-19x17.tmx");
  for (const Vector3 place : {Vector3{1024, 0, 1120}, Vector3{1312, 0, 120}}) {  // at the hive and on a road
    quest.story().QueenBee_State = 0;
    Game1::ChangeLevel(1, "overworld-19x17.tmx");
    quest.wait(60);
    quest.appear(place);
    quest.slayAll();
    quest.wait(90);
    expect(Hero::somebodySpeaks(), true);
    expect(quest.goesOn(), true);
    // Compared exactly, because the thanks must leave her where she was, both near the hive and
    // far from it.
    expect(quest.raze().Position, place);
  }
}

TEST(TheQueensGuestsNeedNoCall) {
  Quest quest("overworld-19x17.tmx");
  quest.appear({1120, 0, 1850});
  // No scene has been started here; the constructor's 40 hearts' worth of health must drop within
  // 10 seconds merely because she stands near them.
  expect(quest.readUntil([&] { return quest.raze().Health < 40; }, 10), true,
         "they fight whoever comes near");
  quest.raze().Ability[0] = makeItem("E_Bow");
  for (int shots = 0; shots < 5 && !Hero::somebodySpeaks(); ++shots) {  // a sting may spoil one
    quest.appear({544, 0, 1440});
    quest.hold(Up, 2);
    quest.hold(B, 40);
    quest.wait(120);
  }
  expect(Hero::somebodySpeaks(), true, "the queen has seen her shoot");
}

// The queen calls her only once.
TEST(TheQueensGuestsFightOnWhenRazeComesBack) {
  Quest quest("overworld-19x17.tmx");
  quest.walkTo(928, 1360);
  expect(quest.goesOn(), true);
  Game1::ChangeLevel(1, "overworld-19x18.tmx");
  quest.wait(60);
  Game1::ChangeLevel(1, "overworld-19x17.tmx");
  // Taken after the second loading, since the enemies of the earlier visit went with their level.
  // It must have moved more than 8 units in 400 updates although nobody has called her this time.
  const Enemy& guest = *Game1::CurrentLevel->Enemies[0];
  const Vector3 lair = guest.Position;
  quest.wait(400);
  expect(guest.Position.DistanceTo(lair) > 8, true);
}

TEST(SpidersOutChickensHome) {
  Quest quest("overworld-23x17.tmx");
  // Checks and reports at once: as long as a web hangs no cow may be visible, and without webs
  // exactly three must be. Cows with zero opacity don't count. The result is true when the webs
  // are gone.
  const auto isFarmWell = [] {
    int webs = 0, cows = 0;
    for (const AnimTile* tile : Game1::CurrentLevel->Animations) {
      webs += tile->name.starts_with("darklands/web");
      cows += tile->name.starts_with("darklands/cow-") && tile->opacity > 0;
    }
    expect(cows, webs > 0 ? 0 : 3, "free cows");
    return webs == 0;
  };
  expect(isFarmWell(), false);
  quest.appear({1200, 0, 1200});
  quest.wait(140);
  expect(quest.goesOn(), true, "the farmer has called");
  expect(quest.story().SpiderFarmer_State, 1);
  // Killing once isn't enough if others come after the first, so it is repeated 20 times with 40
  // updates between. The same pattern clears the sewer further down.
  for (int i = 0; i < 20; ++i) {
    quest.slayAll();
    quest.wait(40);
  }
  quest.wait(60);
  expect(quest.goesOn(), true);
  expect(quest.story().SpiderFarmer_State, 2);
  expect(isFarmWell(), true);
  quest.story().SpiderFarmer_State = 3;
  Game1::ChangeLevel(1, "overworld-23x17-farm.tmx");
  quest.wait(60);
  bool throws = false;  // or she puts it down on the threshold
  for (int tries = 0; tries < 20 && quest.story().SpiderFarmer_State == 3; ++tries) {
    // Looked up on each try, because the level may have been loaded again since the last one and
    // the old pointer would be dead.
    LevelObject* chicken = nullptr;
    eachThing("ChickenPUG", [&](LevelObject& any) { chicken = &any; });
    quest.appear(chicken->Position + Vector3{0, 0, 44});
    Hero::lean(Up, true);
    quest.wait(10);
    quest.press(A);
    Hero::lean(Up, false);
    quest.wait(40);
    if (!quest.raze().PickedUpObject) continue;  // it has run away
    // Changes only after a successful catch, so the two ways take turns however often the chicken
    // escapes.
    throws = !throws;
    // The remainder of the try by three gives -16, 0 or 16 units from the middle of the doorway.
    const float aside = float(tries % 3 - 1) * 16;  // she need not stand in the middle of the doorway
    quest.appear({672 + aside, 0, throws ? 560.f : 672.f});
    quest.hold(Down, throws ? 20 : 5);
    // A direction still held when A is pressed makes it a throw; with none held she puts the
    // chicken down. Hence the start further back at 560 for the throw, and 672, close to the
    // threshold, for the other.
    Hero::lean(Down, throws);
    quest.wait(4);
    quest.press(A);
    Hero::lean(Down, false);
    bool runsOut = false;
    for (int i = 0; i < 90; ++i) {
      quest.wait(1);
      // Collected over 90 updates because the chicken is past 720 and alive only for a while. It
      // must be dead to the level by the end, which a single look could not tell from never having
      // left.
      runsOut |= chicken->Alive && !quest.raze().PickedUpObject && chicken->Position.Z > 720;
    }
    expect(runsOut, true, throws ? "thrown" : "put down");
    expect(chicken->Alive, false);
    if (quest.story().SpiderFarmer_State == 3) Game1::ChangeLevel(1, "overworld-23x17-farm.tmx");
  }
  expect(quest.story().SpiderFarmer_State, 4);
  Game1::ChangeLevel(1, "overworld-23x17.tmx");
  expect(isFarmWell(), true, "when she comes back");
}

TEST(TheCanalRunsClearAgain) {
  Quest quest("overworld-16x17-sewer.tmx");
  const auto slime = [] {
    int cells = 0;
    for (int row = 0; row < Game1::CurrentLevel->Height; ++row)
      for (int column = 0; column < Game1::CurrentLevel->Width; ++column)
        cells += Game1::CurrentLevel->Grid_2.at(row, column).id == 160;
    return cells;
  };
  expect(slime() > 0, true);
  for (int i = 0; i < 20; ++i) {
    quest.slayAll();
    quest.wait(20);
  }
  expect(slime(), 0);
  Game1::ChangeLevel(1, "overworld-16x17.tmx");
  quest.appear({1100, 0, 1100});
  quest.wait(10);
  expect(quest.goesOn(), true);
  expect(quest.story().labSlimeState, 2);
}

TEST(SheClimbsOutAtBothEndsOfEveryCanal) {
  Quest quest("overworld-16x17.tmx");
  quest.raze().HasFlippers = true;
  constexpr float Face = 35;
  for (const float canal : {8.5f, 24.5f, 35.f}) {
    for (const auto& [way, side] : {std::pair(Left, -1.f), {Right, 1.f}}) {
      const std::string end = std::to_string(canal) + (side < 0 ? " west" : " east");
      quest.appear({canal * 64, 0, 13.5f * 64});
      expect(quest.raze().InWater, true, end);
      Pad::press(way);
      // Steps one update at a time instead of using hold, so that each moment in the water can be
      // checked. As long as she swims, the point 35 units ahead of her must not be on the kerb:
      // she has to climb out before her face goes into the wall.
      for (int i = 0; i < 300 && quest.raze().InWater; ++i) {
        expect(Game1::CurrentLevel->isKerb(quest.raze().seenAt() + Vector3{side * Face, 0, 0}), false, end);
        quest.wait(1);
      }
      Pad::release(way);
      expect(quest.raze().InWater, false, end);
    }
  }
}

TEST(TheSewersMillGrindsWhoFollowsHer) {
  Quest quest("overworld-16x17-sewer.tmx");
  const auto fatSlimes = [] {
    int count = 0;
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies) count += enemy->is("TerraOzzling");
    return count;
  };
  expect(fatSlimes(), 4);
  quest.hold(Left, 70);  // beyond the slot of a blade
  quest.wait(400);
  quest.hold(Right, 150);  // and back, for whoever has slipped through
  quest.wait(400);
  expect(fatSlimes(), 0, "without a stroke of her sword");
}

TEST(TheZombieIsCuredTooWell) {
  Quest quest("darklands-house4.tmx", 3);
  const struct {
    Vector3 at;
    Pad::Button way;
  } sides[] = {{{260, 0, 320}, Up}, {{360, 0, 200}, Left}, {{170, 0, 200}, Right}};
  for (const auto& side : sides) {
    // Reset for each side, so that each talk has to move the state from 0 to 1 by itself.
    quest.story().sickZombieState = 0;
    quest.speakTo(side.at, side.way);
    quest.read();
    expect(quest.story().sickZombieState, 1);
    quest.wait(40);
  }
  quest.raze().Inventory = {ItemList::Jar_Fire, ItemList::Jar_Empty};
  quest.speakTo(sides[2].at, sides[2].way);
  quest.read();
  quest.wait(100);
  for (int i = 0; i < 4; ++i) {
    quest.read();
    quest.wait(130);
  }
  expect(quest.goesOn(), true);
  expect(quest.story().sickZombieState, 2);
  expect(has(ItemList::Jar_Fire), false, "he drank it");
}

TEST(OneCupHidesACoin) {
  Quest quest("overworld-24x18.tmx");
  quest.raze().Gold = 100;
  int games = 0;
  for (; games < 12 && quest.story().CampCups_State != 10; ++games) {
    quest.appear({1168, 0, 1124});
    // Only the first game is started by hand; the later ones must follow from the host's own talk.
    // She picks from the same spot each time, so winning is chance, and up to 12 games are allowed
    // for it.
    if (games == 0) steps::CS_CupGame::StartCupsGame();
    expect(quest.readUntil([] {
      bool any = false;
      eachThing("PickUpableGeneric", [&](const LevelObject& cup) { any |= cup.Row == 7 && cup.Alive; });
      return any && !Game1::player->RemovePlayerControls;
    }),
           true);
    quest.appear({1168, 0, 1130});
    quest.hold(Down, 8);
    quest.press(A);
    quest.wait(60);
    const LevelObject* hers = quest.raze().PickedObject;
    expect(hers && hers->Position.Y > 32, true, "over her head while he speaks");
    bool another = false;
    eachThing("PickUpableGeneric", [&](const LevelObject& cup) {
      another |= cup.Row == 7 && &cup != hers && cup.Position.Y > 32;
    });
    quest.read();
    // Lifted cups are counted while he speaks, before read() ends the talk, and compared with the
    // state afterwards. If she has won, hers is the only one up; if she has lost, a second one
    // must be.
    expect(another, quest.story().CampCups_State != 10, "he lifts the right one if it isn't hers");
  }
  expect(quest.story().CampCups_State, 10);
  expect(quest.goesOn(), true);
}

TEST(TwentyFiveFlagsInThreeQuartersOfAMinute) {
  Quest quest("overworld-19x19.tmx");
  steps::CS_OWRace::StartFlagGame();
  // Two seconds over the 45, to lose the first race on purpose. The second start then also shows
  // that a lost race can be run again.
  quest.wait(60 * 47);
  quest.read();
  expect(quest.story().OWRace_State, 1, "too late");
  steps::CS_OWRace::StartFlagGame();
  quest.raze().Ability[0] = makeItem("E_Jar_Ghost");
  for (const Vector2 flag :
       {Vector2{1076, 672}, {1548, 732},  {1836, 444},  {2068, 652},  {1924, 908},  {1564, 904},
        {1572, 1120},       {1864, 1376}, {2004, 1676}, {1944, 1964}, {1592, 2080}, {1272, 2104},
        {1088, 2240},       {888, 2100},  {1072, 1864}, {1304, 1988}, {1596, 1984}, {1904, 1848},
        {2192, 1716},       {2260, 1448}, {2056, 1132}, {1796, 1064}, {1444, 1024}, {1184, 876}})
    quest.walkTo(flag.X, flag.Y, 30);
  quest.press(B);
  quest.wait(120);
  quest.walkTo(908, 592, 30);
  quest.wait(60);
  expect(quest.somebodySpeaks(), true);
  expect(quest.raze().CurrentAnimation, Animations::Ghost, "also while the host speaks");
  expect(quest.readUntil([] { return !Game1::Narrator->DLines.empty(); }), true,
         "a ghost's prize is explained, too");
  quest.read();
  expect(quest.goesOn(), true);
  expect(quest.story().OWRace_State, 9);
}

TEST(TenRoundsInTheArena) {
  Quest quest("colosseum.tmx", 2);
  const int gold = quest.raze().Gold;
  for (int round = 1; round <= 10; ++round) {
    expect(quest.readUntil([] { return Quest::isFree() && !Game1::CurrentLevel->Enemies.empty(); }), true,
           "round " + std::to_string(round));
    quest.wait(30);
    quest.slayAll();
    quest.wait(10);
  }
  expect(quest.readUntil([&] { return quest.story().Colosseum_State == 10 && Quest::isFree(); }), true);
  expect(quest.raze().Gold, gold + 45);
  quest.wait(240);
  int coins = 0;
  eachThing("Coin_PU", [&](const LevelObject& coin) {
    ++coins;
    expect(Game1::CurrentLevel->codeAt(coin.Position), int(ground::Floor), "none hangs on the wall");
  });
  // Coins she has already picked up are no longer things in the level but part of her Gold, so
  // both are added and the prize of 45 is taken off. With 50 on the floor and 15 picked up that is
  // 65, enough for the check.
  expect(coins + quest.raze().Gold - gold - 45 > 60, true, "she can reach what they threw");
  quest.raze().Health = 0;
  quest.wait(10);
  expect(quest.readUntil([] { return Game1::LevelName == "colosseum-interior.tmx"; }), true);
  expect(quest.story().Colosseum_State, 10, "a bomb of her own takes nothing from the champion");
}

TEST(OneOfTwoPuzzlesStays) {
  Quest quest("overworld-16x21-cave.tmx");
  const auto isHere = [](std::string_view kind) {
    bool here = false;
    // A thing beyond X 5000 counts as absent even though it still exists in the level.
    eachThing(KindName(kind), [&](const LevelObject& thing) { here |= thing.Position.X < 5000; });
    return here;
  };
  quest.wait(60);
  expect(quest.goesOn(), true);
  expect(isHere("PushBlock") && !isHere("SingingStone"), true, "the first answer");
  steps::CS_PuzzleChoice::showSingingStones();
  expect(isHere("SingingStone") && !isHere("PushBlock"), true, "the other one");
}

TEST(NothingUnseenStandsInTheHomeSquare) {
  Quest quest("yard.tmx");
  for (const int objective : {Globaler::jungles_talkToGruff, Globaler::jungles_revazeComplete}) {
    quest.story().MainQuestObjective = objective;
    Game1::ChangeLevel(1, "overworld-20x20.tmx");
    quest.wait(60);
    quest.appear({1676, 0, 1300});
    quest.hold(Up, 40);
    expect(quest.raze().Position.Z < 1200, true, "where the tent's sign was placed");
  }
}

TEST(TheKidShowsOffHisCastle) {
  Quest quest("yard.tmx");
  quest.story().SandCastle_State = 10;
  Game1::ChangeLevel(2, "anchor-house6-sandCastle.tmx");
  quest.wait(90);
  quest.speakTo({1574, 0, 480}, Up);
  expect(quest.story().SandCastle_State, 11);
}

TEST(SteveIsTheSameManWhenHeHasMovedIn) {
  Quest quest("overworld-19x21.tmx");
  constexpr int Nobody = -1;
  // Gives the IDNumber of the living NPC_2 who has 310, or Nobody. Taking the number at his camp
  // first makes it the measure for the house, so the test asks for the same man and not just for
  // somebody.
  const auto looks = [] {
    int number = Nobody;
    eachThing("NPC_2", [&](const LevelObject& person) {
      const auto* steve = dynamic_cast<const Talker*>(&person);
      if (person.Alive && steve && steve->has(310)) number = person.IDNumber;
    });
    return number;
  };
  const int steve = looks();
  for (const bool hasHisLetter : {false, true}) {
    quest.story().Postal_State = hasHisLetter ? 26 : 25;
    Game1::ChangeLevel(1, "anchor-house6-sandCastle.tmx");
    expect(looks(), hasHisLetter ? steve : Nobody, "at Sharon's");
    Game1::ChangeLevel(1, "overworld-19x21.tmx");
    expect(looks(), hasHisLetter ? Nobody : steve, "at his camp");
  }
}

TEST(TheWellOnlySpeaksToWhomItSees) {
  Quest quest("overworld-20x20.tmx");
  Vector3 well;
  eachThing("WishingWell", [&](const LevelObject& thing) { well = thing.Position; });
  const struct {
    Vector3 from;
    Pad::Button way;
    bool speaks;
  } ways[] = {{{128, 0, 210}, Up, true},   {{128, 0, 210}, Down, false}, {{20, 0, 150}, Right, true},
              {{20, 0, 150}, Left, false}, {{20, 0, 150}, Up, false},    {{128, 0, 90}, Down, true},
              {{128, 0, 90}, Up, false}};
  for (const auto& row : ways) {
    quest.appear(well + row.from);
    quest.hold(row.way, 2);
    quest.press(A);
    quest.wait(10);
    // The distance of the row from the start of the array is its index, so a failure names the
    // case: the second one prints 1. This works only because the loop takes the rows by reference.
    expect(quest.somebodySpeaks(), row.speaks, std::to_string(int(&row - ways)));
    quest.read();
    quest.wait(30);
  }
}

TEST(SheMayLeaveTheArenaAfterEachRound) {
  Quest quest("colosseum-interior.tmx");
  openGates();
  quest.wait(60);
  Game1::ChangeLevel(2, "colosseum.tmx");
  expect(quest.readUntil([] { return Quest::isFree() && !Game1::CurrentLevel->Enemies.empty(); }), true);
  quest.slayAll();
  // Recognises the question by the flag on its first line, not by its words. The list is empty
  // between talks and has to be checked first.
  const auto isAsked = [] {
    const auto& lines = Game1::Dialoger->DLines;
    return !lines.empty() && lines[0].flag == "colosseumNextRound";
  };
  expect(quest.readUntil(isAsked), true);
  expect(Game1::Gui->HideHud, false, "she sees how many hearts are left");
  quest.wait(120);
  quest.press(Down);
  quest.press(A);
  quest.wait(200);
  expect(Game1::LevelName, "colosseum-interior.tmx");
  expect(quest.goesOn(), true);
}

TEST(ScenesWithoutALevel) {
  Quest quest("yard.tmx");
  // Puts a scene into the yard without its own level. The name is set by hand, since the scene is
  // made here and not by a level.
  const auto begin = [](std::string_view name) {
    Game1::CutSceneController = makeKind<CutScene>(name);
    Game1::CutSceneController->Name = name;
  };
  begin("CS_AwayTeam");
  quest.wait(200);
  expect(quest.readUntil([] { return !Quest::raze().RemovePlayerControls; }), true, "beamed out again");

  quest.story().MainQuestObjective = Globaler::canyons_talkToBowGuy;
  begin("CS_TurtleBridge");
  steps::CS_TurtleBridge::getInWater();
  quest.wait(240);
  expect(int(Game1::CutSceneController->puppets.size()), 6, "a mother and five steps");

  // Somebody must be standing there before the scene begins, because the yard is not the level it
  // was made for.
  Game1::CurrentLevel->place("NPC_2", {200, 0, 200}).Init();
  begin("CS_Zezovuduz");
  steps::CS_Zezovuduz::switchNPC();
  quest.wait(600);
  expect(Quest::somebodySpeaks(), true, "a bow");
  expect(quest.goesOn(), true);
  begin("CS_Rockband");
  // Nothing is checked here but that the scene runs for 20 seconds without breaking.
  quest.wait(60 * 20);
}

TEST(TheSkyWizardBeginsWhenHisBoxNoLongerHidesHer) {
  Quest game("overworld-20x19.tmx");
  game.appear({1500, 0, 2440});
  game.hold(Up, 40);
  // Waits for the box to leave its usual offset of 0, at most 400 updates. Her place is then
  // checked at that very moment, and the failure text prints how far she had come.
  for (int i = 0; i < 400 && Game1::Dialoger->offsetY == 0; ++i) game.wait(1);
  expect(game.somebodySpeaks(), true);
  expect(game.raze().Position.Z < 2150, true, std::to_string(game.raze().Position.Z));
}
