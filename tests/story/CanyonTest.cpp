/*
 * Plays through the canyon chapter by pressing buttons, from the lowered bridge to the second key
 * piece. Each test sets a level, a quest objective and the gear it needs, walks or fights, and
 * then reads dialogue until the player is free again or the objective has moved on. The helpers of
 * Champion do the walking, fighting and reading; waits between them give cutscenes time to start.
 * Some tests set the objective themselves or start a scene directly, so they do not depend on one
 * another.
 */
#include <cmath>

#include "Hero.h"
#include "Test.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "framework/Audio.h"
#include "framework/TouchController.h"

// The chapter in the canyons, played with real buttons from the drawbridge to the second key piece.

namespace {

using Canyon = Champion;

void enter(std::string_view level, int door) {
  // The fade's target is set along with the arguments, so that both name the same level and door.
  Game1::FadeNewLevelName = level;
  Game1::FadeNewDoorNumber = door;
  Game1::ChangeLevel(door, level);
}

// Into his trap, and through all that he says.
bool meetMayor(Canyon& game) {
  game.raze().Position = {992, 0, 1900};
  game.wait(60);
  game.hold(Up, 50);
  // Being free is not enough, as she may be so before the talk begins; the enemy's arrival shows
  // that it is over.
  return game.readUntil([&] { return !Game1::CurrentLevel->Enemies.empty() && game.isFree(); });
}

bool bridgeIsOpen() { return Game1::CurrentLevel->Grid_Collision.at(15, 14) == ground::Floor; }

}  // namespace

TEST(AnArrowLowersTheBridge) {
  Canyon game("overworld-18x20.tmx", Globaler::canyons_getBow);
  game.raze().GiveItem(ItemList::Bow, false);
  game.raze().Ability[0] = makeItem("E_Bow");
  game.raze().Position = {1560, 0, 1110};  // 32 before the place to which she walks
  game.wait(60);
  expect(bridgeIsOpen(), false);
  // An arrow may miss, so she turns left and shoots up to five times, stopping as soon as the hit
  // has started a talk.
  for (int tries = 0; tries < 5 && !Hero::somebodySpeaks(); ++tries) {
    game.hold(Left, 2);
    game.hold(B, 30);
    game.wait(60);
  }
  expect(game.story().MainQuestObjective, int(Globaler::canyons_talkWithOwl));
  expect(game.read(), true);
  expect(bridgeIsOpen(), true);
  game.wait(600);
  int people = 0;
  eachThing("NPC_2", [&](const LevelObject& person) { people += person.Alive; });
  expect(people, 0, "the raider has gone home");
  // Loading the level again builds its grid anew, so the open bridge must now come from the
  // progress of the story.
  enter("overworld-18x20.tmx", 0);
  expect(bridgeIsOpen(), true, "another day");
}

TEST(TheTownMeetsWhereverSheComesFrom) {
  constexpr int ScreenEdge = -9;
  Canyon game("overworld-17x20.tmx", Globaler::canyons_headToTown);
  for (const int from : {facing::Right, facing::Down}) {
    // Objective and gold are set back in each round, so that the 30 gold come from this meeting
    // and not from the one before.
    game.story().MainQuestObjective = Globaler::canyons_headToTown;
    game.raze().Gold = 0;
    game.raze().EnteringDoorDirection = from;
    // Arriving over the edge of the screen needs a position along that edge, and the two
    // directions use different ones.
    Game1::FadeNewDoorSidePosition = from == facing::Right ? 740 : 1184;
    enter("overworld-16x22.tmx", ScreenEdge);
    expect(game.reaches(Globaler::canyons_headToBard, 150), true);
    expect(game.isFree(), true);
    expect(game.raze().Gold, 30);
  }
}

TEST(TheBeggarIsNoBeggar) {
  Canyon game("overworld-16x22.tmx", Globaler::canyons_headToBard);
  game.story().beggarState = 3;
  game.raze().Gold = 400;
  game.wait(60);
  for (int gifts = 0; gifts < 2; ++gifts) {
    game.walkTo(980, 1685);
    // The walk may end on either side of 1616, so she is turned towards it before A is pressed. Up
    // leads to a smaller Z.
    game.hold(game.raze().Position.Z > 1616 ? Up : Down, 4);
    game.press(A);
    game.wait(20);
    expect(game.readUntil([&] { return game.isFree(); }), true);
    game.wait(60);
  }
  // The second gift starts one more scene, which has to end before gold and hearts are counted:
  // 400 gold are gone after two gifts.
  expect(game.readUntil([&] { return game.isFree(); }), true, "the fairy has flown away");
  expect(game.raze().Gold, 0);
  expect(game.raze().QuarterHearts, 1);
}

TEST(TheTempleYieldsToASong) {
  Canyon game("overworld-16x20.tmx", Globaler::canyons_talkWithOwl);
  steps::CS_CanyonEntrance::goOwl();
  expect(game.reaches(Globaler::canyons_headToTown, 90), true, "the owl");
  game.story().MainQuestObjective = Globaler::canyons_enterDungeon;
  // Skips the chapters between the owl and the temple, so what she would have learned there is
  // given here.
  game.story().Learned_Songs = {Globaler::OpenSesame};
  game.raze().Ability[0] = makeItem("E_Accordian");
  game.walkTo(1216, 860);
  // B is held during the whole song, with time for the instrument to come out before the first
  // note.
  Pad::press(B);
  game.wait(30);
  for (const Pad::Button note : {Down, Left, Right, Down}) {
    game.press(note);
    game.wait(10);
  }
  Pad::release(B);
  expect(game.reaches(Globaler::canyons_headToVulture), true, "the door");
  expect(game.isFree(), true);
}

TEST(TheMayorsTrap) {
  Canyon game("overworld-19x22.tmx", Globaler::canyons_headToBard);
  expect(meetMayor(game), true);
  // Worked out in integers from left to right this is 1694, a little less than the 1800 updates of
  // half a minute.
  expect(game.fight([] { return Game1::CurrentLevel->Enemies.empty(); }) > 30 * 60 * 16 / 17, true,
         "half a minute at least");
  // The song lesson stops her updates, which marks the end of the talk before it.
  expect(game.readUntil([&] { return game.raze().StopUpdating; }), true, "the lesson");
  game.wait(300);
  expect(game.read(), true);
  expect(TouchController::directions().Width > 0, true, "fingers can play, too");
  for (const Pad::Button note : {Down, Left, Up, Down, Down, Left, Right, Down}) game.press(note);
  expect(game.reaches(Globaler::canyons_enterDungeon), true,
         "the first four were wrong, the next four right");
  expect(game.isFree(), true);
  // Comparing the whole list also fails if the song was learned twice.
  expect(game.story().Learned_Songs == std::vector<Globaler::Songs>{Globaler::OpenSesame}, true);
}

// He comes down on her at the upper edge of his stage, and she runs to the lower one.
TEST(TheMayorIsSeenUpToHisHat) {
  Canyon game("overworld-19x22.tmx", Globaler::canyons_headToBard);
  expect(meetMayor(game), true);
  game.raze().DEBUG_INVINCIBLE = true;
  Enemy& mayor = *Game1::CurrentLevel->Enemies[0];
  // Leaning stays on while single updates are counted, which hold could not do.
  game.lean(Up, true);
  // After his last leap he stays there.
  for (int updates = 0, stands = 0; updates < 3000 && stands < 90; ++updates) {
    game.wait(1);
    // Counts updates in a row in which he stands at the upper edge; a leap sets it back to 0.
    // After 90 he is taken to have settled, and 3000 keeps the search from running for ever.
    stands = mayor.CanAttack() && mayor.Position.Z < 1150 ? stands + 1 : 0;
  }
  game.lean(Up, false);
  game.hold(Down, 150);
  constexpr float Hat = 144, HalfPicture = 360;
  const float middle = Game1::Camera->finalPosition.Y;
  expect(mayor.CanAttack(), true, "he still stands");
  // Z grows downwards and the picture reaches 360 to each side of its middle. With the middle at
  // 1300 he must stand below 1084 for his hat to show, and she above 1628 for her feet.
  expect(mayor.Position.Z - Hat > middle - HalfPicture, true, "his hat");
  expect(game.raze().Position.Z > 1550, true, "she is far away");
  expect(game.raze().Position.Z + 32 < middle + HalfPicture, true, "and in view, too");
}

TEST(AFightGoesOnWithItsMusicAfterHerSong) {
  Canyon game("overworld-19x22.tmx", Globaler::canyons_headToBard);
  game.story().Learned_Songs = {Globaler::WakeUp};
  game.raze().Ability[0] = makeItem("E_Guitar");
  expect(meetMayor(game), true);
  game.wait(60);
  // A copy of the name, because the song changes what is playing before the two are compared.
  const std::string music(Game1::CurrentMusic->Name);
  expect(music, "KM2_Boss_Mini");
  game.raze().DEBUG_INVINCIBLE = true;
  game.sing({Left, Left, Right, Left});
  expect(std::string(Game1::CurrentMusic->Name), music);
}

TEST(ADoorOfThreeLeavesOpensEvenIfOneIsOutOfSight) {
  Canyon game("overworld-19x22.tmx", Globaler::canyons_enterDungeon);
  game.story().Learned_Songs = {Globaler::OpenSesame};
  game.raze().Ability[0] = makeItem("E_Guitar");
  game.walkTo(1850, 1584);
  game.wait(60);
  expect(Hero::all("SongDoor").size(), 3u);
  // Makes sure that this leaf really is out of the picture; otherwise the test would prove nothing
  // about unseen ones.
  expect(Game1::CamRect.Contains(Point{1536, 1216}), false, "the upper leaf");
  game.sing({Down, Left, Right, Down});
  expect(Hero::all("SongDoor").size(), 0u);
}

TEST(TheVultureWaitsOnTheRoof) {
  Canyon game("temple-vultureBoss.tmx", Globaler::canyons_headToVulture, 10);
  const auto isHere = [] { return !Game1::CurrentLevel->Enemies.empty(); };
  game.raze().Ability[0] = makeItem("E_Jar_SlowTime");
  game.wait(60);
  // The jar is used before the vulture comes, so its arrival falls into slowed time.
  game.press(B);
  game.wait(80);
  // Goes up in short steps and stops when it appears, as the exact place that calls it is not
  // needed.
  for (int steps = 0; steps < 60 && !isHere(); ++steps) game.hold(Up, 10);
  expect(game.readUntil([&] { return isHere() && game.isFree(); }), true);
  expect(Game1::CurrentLevel->Enemies[0]->CanAttack(), true, "slow time does not keep it in the sky");
  // Comes to 2541 updates, a little under three quarters of a minute.
  expect(game.fight([&] { return !isHere(); }, 600) > 45 * 60 * 16 / 17, true);
  expect(game.story().MainQuestObjective, int(Globaler::canyons_headToGolem));
  game.wait(180);
  for (const Pad::Button side : {Left, Right}) {
    game.walkTo(768, 780);
    game.hold(side, 200);
    const float aside = std::abs(game.raze().Position.X - Game1::Camera->Center().X);
    // More than 500 from the middle shows that the camera has stopped following her; less than 600
    // keeps her whole body inside.
    expect(aside > 500 && aside < 600, true, "at the edge of the roof she is whole in the picture");
  }
  game.walkTo(768, 706);
  game.hold(Up, 20);
  game.press(A);
  game.readUntil([&] { return owns(ItemList::GrappleHook) && game.isFree(); });
  game.wait(120);
  game.read();
  // The camera must be given back too, or she would walk out of the picture.
  expect(game.isFree() && !Game1::CutSceneController->focusCam, true);
  expect(game.walkTo(800, 1400), true, "the way back is open");
}

TEST(TheDoorOfTheSunOpensOnce) {
  Canyon game("temple-19.tmx", Globaler::canyons_headToGolem, 22);
  steps::CS_CanyonBossDoor::openDoor();
  expect(game.reaches(Globaler::canyons_fightGolem), true);
  // Opening the door again must not set the story back, neither right after the first time nor
  // much later.
  for (const int later : {int(Globaler::canyons_fightGolem), int(Globaler::dark_enterDungeon)}) {
    game.story().MainQuestObjective = later;
    enter("temple-19.tmx", 22);
    steps::CS_CanyonBossDoor::openDoor();
    game.wait(60);
    expect(game.isFree(), true);
    expect(game.story().MainQuestObjective, later);
  }
}

// From the bait in the treasure chamber to the owl's second advice, with an interlude that nobody can miss.
TEST(TheGenieGuardsTheSecondKeyPiece) {
  Canyon game("temple-genieBoss.tmx", Globaler::canyons_fightGolem, 23);
  game.raze().GiveItem(ItemList::GrappleHook, false);
  game.raze().Ability[0] = makeItem("E_GrappleHook");
  const auto openChest = [&] {
    game.walkTo(832, 706);
    // Up also turns her to the chest, and the 40 updates let the pause after a talk pass.
    game.hold(Up, 40);  // nothing opens right after a talk
    game.press(A);
    game.wait(60);
  };
  const auto isHere = [] { return !Game1::CurrentLevel->Enemies.empty(); };
  game.wait(200);
  game.read();
  // The first opening is the bait and calls the genie; the one after the fight, at the same place,
  // gives the key piece.
  openChest();
  expect(game.readUntil([&] { return isHere() && game.isFree(); }), true);
  // Comes to 2823 updates, a little under fifty seconds.
  expect(game.fight([&] { return !isHere(); }, 600) > 50 * 60 * 16 / 17, true);
  game.wait(60);
  game.readUntil([&] { return game.isFree(); });
  game.wait(120);
  game.read();
  openChest();
  // The interlude is awaited before the level that follows it, so skipping it would fail here.
  expect(game.readUntil([] { return Game1::LevelName == "baseball.tmx"; }), true);
  expect(game.readUntil([] { return Game1::LevelName == "overworld-16x20.tmx"; }, 240), true);
  expect(game.reaches(Globaler::dark_headToConstruction), true);
  expect(game.readUntil([&] { return game.isFree(); }), true);
}
