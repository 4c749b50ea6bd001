/*
 * Tries the things of the festival and the town: straw men, the bell, balloon stands, seeds and
 * the tournament. Some tests put a thing into a level and hit or update it directly, which lets
 * them count single updates; others play through Hero with buttons and dialogue. Story flags and
 * her belongings are set by hand first, since what a thing offers her depends on them.
 */
#include "Hero.h"
#include "Room.h"
#include "Test.h"
#include "core/text/Dialoguer.h"
#include "core/things/Steps.h"
#include "core/world/AnimatedTile.h"
#include "state/PermaListItem.h"

TEST(StrawMenLoseTheirHeads) {
  const struct {
    const char* about;
    const char* level;
    WeaponTypes weapon;
    int damage, hits;
    bool stands;
  } rows[] = {{"one hit is not enough", "tent-sword.tmx", WeaponTypes::Sword, 9, 1, true},
              {"two are", "tent-sword.tmx", WeaponTypes::Sword, 2, 2, false},
              {"weak ones count half", "tent-sword.tmx", WeaponTypes::Sword, 1, 3, true},
              {"they are there for archers", "tent-arrow.tmx", WeaponTypes::Sword, 2, 5, true},
              {"who need one arrow", "tent-arrow.tmx", WeaponTypes::Arrow, 3, 1, false},
              {"the dojo's last for ever", "overworld-16x19-dojo.tmx", WeaponTypes::Sword, 5, 50, true}};
  for (const auto& row : rows) {
    Room room(row.level);
    LevelObject& dummy = room.level().place("Dummy", {900, 0, 640});
    for (int hit = 0; hit < row.hits; ++hit) {
      // Gives each hit a number of its own, as a new swing would have, so that two hits are not
      // taken for one swing touching twice.
      ++room.raze().SwordSwipeNumberObj;
      dummy.WeaponCollision(row.damage, row.weapon);
    }
    expect(dummy.Alive, row.stands, row.about);
  }
  Room room;
  const LevelObject& old = room.level().place("Dummy", {900, 0, 640});
  const LevelObject& dropped = room.level().place("Dummy", {900, 600, 640});
  // The second straw man falls from 600 right onto the first and reaches him in the 50th update.
  // The two checks pin that moment from both sides, and only the lower one may be lost.
  room.play(49);
  expect(old.Alive, true, "still above it");
  room.play(1);
  expect(old.Alive, false, "crushed");
  expect(dropped.Alive, true);
}

// Between him and the table there is no room for her.
TEST(AStrawManThatLandsOnHerShovesHerAside) {
  Room room("tent-sword.tmx");
  Player& raze = room.raze();
  raze.Position = {684, 0, 208};
  const LevelObject& dummy = room.level().place("Dummy", {672, 60, 224});
  // She has to be pushed out bit by bit. A limit of 8 for each update catches a sudden jump, and
  // the check after the loop catches her being left inside him.
  for (int update = 0; update < 20; ++update) {
    const Vector3 before = raze.Position;
    room.play(1);
    expect(raze.Position.DistanceTo(before) < 8, true);
  }
  expect(dummy.GetRectangle().Intersects(raze.GetRectangle()), false);
}

TEST(StrawLiesWhereStrawMenLand) {
  Play game("tent-sword.tmx");
  int seen = 0;
  for (const AnimTile* tile : Game1::CurrentLevel->Animations) {
    const float depth = tile->cover().depth;
    // above the ring that is painted on the floor, below all shadows
    if (tile->name == "HouseDecor/dummyBase-14x8x1" && depth > 2 && depth < 5) ++seen;
  }
  expect(seen, 4);
}

TEST(OnlyAChargedSpinRingsTheBell) {
  const struct {
    const char* about;
    bool spins, charged, wins;
  } rows[] = {{"a swing", false, false, false},
              {"a spin out of three swings", true, false, false},
              {"a spin from a charged sword", true, true, true}};
  Play game("overworld-20x20.tmx");
  Player& raze = *Game1::player;
  LevelObject& tower = Game1::CurrentLevel->place("StrongestSwing", raze.Position + Vector3{0, 0, -200});
  // All rows share one tower and one list of lines, and nothing clears that list in between. So
  // the winning row has to come last, or its words would count for the rows after it.
  for (const auto& row : rows) {
    raze.IsRoundHouse = row.spins;
    raze.NotComboRoundhouse = row.charged;
    tower.WeaponCollision(1, WeaponTypes::Sword);
    for (int i = 0; i < 60; ++i) tower.Update({});
    expect(!Game1::Dialoger->DLines.empty(), row.wins, row.about);
  }
}

TEST(SheFliesFromStandToStand) {
  Room room;
  Player& raze = room.raze();
  Game1::Globals->Engineer_State = 1;
  LevelObject& stand = room.level().place("BalloonStand", {640, 0, 620});
  // Called only after Engineer_State is set, so that the stand starts out with the state that the
  // test wants.
  stand.Init();
  raze.Direction = facing::Up;
  room.play(1);
  expect(raze.ShowTeleportButton, true, "offered");
  steps::BalloonStand::CallBalloon(stand);
  room.play(240);
  expect(raze.StopDrawing && raze.StopUpdating && !Game1::FadeOut, true, "aboard");
  room.play(120);
  expect(Game1::FadeOut, true, "away");
  // The fade would lead to another level. The test stays in this room instead and takes it back by
  // hand, so that the arrival can be played on the same stand.
  Game1::FadeOut = false;
  Game1::FadeAlpha = 0;

  steps::BalloonStand::GetOffBalloon(stand);
  room.play(230);
  expect(raze.RemovePlayerControls && !raze.StopDrawing, true, "hops out");
  room.play(20);
  expect(raze.RemovePlayerControls, false, "on her feet");
  expect(Vector2::Distance(raze.PositionV2(), {640, 600}) < 64, true);
}

TEST(TheWizardsBalloonIsInHerWayUntilHeHasTalked) {
  Hero hero("overworld-18x18.tmx");
  // A reference to her real position: writing to it moves her, and later it tells how far she
  // came. The same 90 updates of Up are blocked at first and lead past the stand after the talk.
  Vector3& at = Game1::player->Position;
  at = {1200, 0, 1250};
  hero.hold(Up, 90);
  expect(at.Z > 1140, true, "stands before the basket");
  hero.press(A);
  expect(hero.read(), true, "he talks");
  hero.wait(300);
  hero.hold(Up, 90);
  expect(at.Z < 1000, true, "walks over the empty stand");
}

TEST(SeedsGrowIntoTreesThatStay) {
  Play game("overworld-20x20.tmx");
  Player& raze = *Game1::player;
  game.wait(60);
  Game1::Globals->First_BabyTree = false;
  raze.Count_TreeSeeds = 1;
  raze.Direction = facing::Down;
  // The plot lies 34 below her and she faces down, so it is right before her when A is pressed.
  const LevelObject& plot = Game1::CurrentLevel->place("TreeLordBaby", raze.Position + Vector3{0, 0, 34});
  game.wait(2);
  expect(raze.ShowOpenButton, true, "offered");
  game.press(A);
  game.wait(300);
  expect(plot.Frame, 9, "grown");
  expect(raze.Count_TreeSeeds, 0);
  expect(Game1::Globals->TreeLord_State, 10, "the last one");
  expect(raze.RemovePlayerControls || raze.PickedUpObject, false, "her hands are free");
  expect(Game1::Perma_Objects.back().Name, "TreeLordBaby", "remembered");
}

TEST(ASongBelowAStandBringsTheBalloonToIt) {
  Hero hero;
  Globaler& story = *Game1::Globals;
  story.Engineer_State = 1;
  story.Learned_Songs = {Globaler::SummonBalloon};
  story.Teleporters_Found = {"overworld-21x17.tmx"};
  // The level is begun only now, after the flags are set, so that it starts with the song and the
  // other stand already known.
  hero.begin("overworld-20x19.tmx", {});
  Player& raze = *Game1::player;
  raze.Ability[0] = makeItem("E_Guitar");
  raze.Position = {1088, 0, 2176};
  // The horse stands in the same column, 1120, as the place where she is to wait, 54 above it. So
  // it has to give way before the balloon can come.
  LevelObject& horse = Game1::CurrentLevel->place("PlayerHorse", {1120, 0, 2080});
  hero.wait(60);
  // Who has looked at the settings while somebody spoke gets the map all the same.
  Game1::Dialoger->AddLine("Villager: Nice weather for a balloon!");
  hero.wait(30);
  hero.press(Start), hero.press(Start);
  hero.read();
  hero.sing({Right, Down, Up, Right});
  hero.press(A);
  hero.wait(180);
  expect(std::abs(horse.Position.X - 1120) > 100, true, "her horse makes room for it");
  expect(Vector2::Distance(raze.PositionV2(), {1120, 2134}) < 8, true, "she waits on the stand");
}

// Between the bouts she is cheered. However fast one reads, that is over when the next one begins.
TEST(EachBoutOfTheTournamentFindsHerInTheRing) {
  Hero hero("overworld-20x20-tournament.tmx", {.objective = Globaler::intro_enterTournament});
  const auto mayFight = [] {
    return !Game1::CurrentLevel->Enemies.empty() && !Game1::player->RemovePlayerControls;
  };
  for (const char* bout : {"first", "second", "final"}) {
    expect(hero.readUntil(mayFight), true, bout);
    expect(Game1::player->StopDrawing, false, bout);
    for (Enemy* rival : Game1::CurrentLevel->Enemies) rival->Die();
    // Lets the beaten rivals leave the level. Otherwise mayFight could still be true from the old
    // bout, and the next one would pass without having begun.
    hero.wait(2);
  }
}
