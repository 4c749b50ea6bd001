/*
 * Plays out what the heroine can do with her items, her horse and her changes of state, and checks
 * where she, her prey and her projectiles end up. Most cases build a Range, set her up, let
 * updates pass and read the result from her or the level; use() holds an item on B, and flying()
 * finds what is in the air. Other cases walk through existing levels with Play, Hero, Solver or
 * Champion, where the terrain itself matters. A cell is 64 units wide, and in a Range she starts
 * at 640, 640. Game1 is global, so a case builds its room first.
 */
#include <algorithm>
#include <vector>

#include "Room.h"
#include "Solver.h"
#include "Test.h"
#include "core/projectiles/Arrow.h"
#include "core/projectiles/Boomerang.h"
#include "core/projectiles/GrappleHook.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/PickUpableGeneric.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/Map.h"
#include "core/ui/PauseScreen.h"
#include "framework/Audio.h"

namespace {

// Stands still and takes hits.
struct Target final : Enemy {
  explicit Target(Vector3 at) : Enemy("Snake", at) {
    Size = {8, 8, 8};
    // High enough to outlive the items used on it, so that the damage can be read as 100 minus
    // what is left.
    Health = 100;
    drops = None;
  }
  void Update(GameTime time) override { BaseUpdate(time.ms, 0); }
  // Empty, so that bumping into it does nothing to her of its own accord.
  void PlayerCollision(Axis, int) override {}
};

// A room with all that her items open.
struct Range : Room {
  explicit Range(const char* name = "room.tmx") : Room(name) {
    // These screens live in globals. They are renewed with the room so that nothing left open by
    // an earlier case carries over.
    renew(Game1::Mapper);
    renew(Game1::Pauser);
    renew(Game1::Alchemyer);
    Game1::PLAY_SFX = false;
    Game1::Camera->snapTo({640, 640});
    // The view spans 0 to 1424 across and 208 to 1072 down, with her row of 640 in the middle of
    // its height. Cases that take place further down have to move it.
    Game1::CamRect = {0, 208, 1424, 864};
    raze().Direction = facing::Right;
  }

  // On the button B, which is held for so many updates; then time passes.
  void use(const char* item, int held, int after) {
    // Slot 0 answers to B and slot 1 to C, so an item for C has to be put into Ability[1] by hand.
    raze().Ability[0] = makeItem(item);
    play(held, {B});
    play(after);
  }
  // Something of another folder that only has to be there.
  LevelObject& thing(const char* name, Vector3 at) {
    auto* thing = Lifetime::make<LevelObject>(name, at, false);
    thing->Size = {8, 8, 8};
    level().LevelObjects.add(thing);
    return *thing;
  }
  // Fills columns 12 to 19 of all twenty rows. The new ground begins at 12 * 64 = 768, two cells
  // to the right of where she starts, so she stays dry until she walks or is put there.
  void flood(int code) {
    for (int row = 0; row < 20; ++row) {
      for (int column = 12; column < 20; ++column) ground(column, row, code);
    }
  }
};

}  // namespace

TEST(HerItemsHitAndCost) {
  const struct {
    const char* item;
    int held, after;
    int damage;  // to somebody four cells ahead
    float energy;
  } rows[] = {
      {"E_Bow", 20, 30, 3, 60},      {"E_Bow", 4, 30, 0, 80},         // not drawn yet
      {"E_Boomerang", 2, 40, 2, 60}, {"E_Boomerang", 2, 150, 4, 60},  // there and back
      {"E_Tomahawk", 2, 40, 3, 60},  {"E_GrappleHook", 2, 30, 0, 70},
  };
  for (const auto& row : rows) {
    Range room;
    Target& target = room.place<Target>({896, 0, 640});
    // Energy is full at 80, and the lowest value is kept because it may fill up again before the
    // end. A shot that costs 20 leaves 60 here, and a bow let go too early leaves the 80
    // untouched.
    float least = 80;
    room.raze().Ability[0] = makeItem(row.item);
    room.play(row.held, {B});
    // Single updates, so that the lowest energy is seen even if it lasts for one update. Damage is
    // read right after this stretch: the boomerang has done 2 after 40 updates and 4 after 150,
    // when it has passed the target again.
    for (int i = 0; i < row.after; ++i) {
      room.play(1);
      least = std::min(least, room.raze().Energy);
    }
    expect(100 - target.Health, row.damage, row.item);
    expect(least, row.energy, row.item);
    // Long enough for anything that returns to be caught, so that no weapon is left hanging in the
    // air.
    room.play(200);
    expect(flying<ReturningWeapon>() || flying<GrappleHook>(), false, "back in her hand");
  }
}

TEST(WhateverBreaksIntoHerArrivalTheTeleporterWorksAgain) {
  Range room;
  const Player& raze = room.raze();
  // The first use sets the beacon close to 640. She then walks away from it, and the second press
  // of B sends her back.
  room.use("E_RexTeleport", 1, 10);
  room.play(40, {Right});
  room.play(1, {B});
  // Stops as soon as she is within 10 units of the beacon's place, so that the interruption falls
  // into her arrival. The limit of 60 keeps a failed journey from looping for ever.
  for (int i = 0; i < 60 && raze.Position.X > 650; ++i) room.play(1);
  room.raze().ClearPlayer();  // as for a scene, or for something that her boomerang brings
  room.play(30);
  // If the broken arrival left its state behind, this press would not count as a first use, and
  // the state would not become 1.
  room.play(1, {B});
  expect(raze.RexTeleport_State, 1, "a new beacon");
}

TEST(NothingFliesThroughAHead) {
  for (const char* item : {"E_Bow", "E_Boomerang", "E_GrappleHook"}) {
    Range room;
    // Its middle lies 40 units below her line of flight, and it is made 16 tall, so a hit depends
    // on its height and not on its footprint alone.
    Target& target = room.place<Target>({800, 0, 680});  // half a cell further down than she
    target.Size.Y = 16;
    target.GrappleOutcome = 3;
    room.use(item, 20, 40);
    expect(target.Health < 100, true, item);
  }
}

TEST(TheTomahawkComesHomeFromSomebodyWhoHasVanished) {
  Range room;
  Target& target = room.place<Target>({1000, 0, 640});
  // After 18 updates the tomahawk is still on its way. Its target disappears now, and the weapon
  // has to find its way back without it.
  room.use("E_Tomahawk", 2, 16);
  expect(flying<Tomahawk>() != nullptr, true, "on its way");
  target.Alive = false;
  room.play(100);
  expect(flying<Tomahawk>() != nullptr, false);
}

TEST(ArrowsPassButterfliesAndTripTargetsInWalls) {
  Range room;
  LevelObject& butterfly = room.level().place("Butterfly", {760, 0, 640});
  butterfly.Alive = true;  // not every one comes
  // Column 14 covers 896 to 960, so the switch at 928 sits in the middle of the wall. The arrow
  // flies at 640, just where rows 9 and 10 meet, and therefore both of them are walled.
  room.ground(14, 9, ground::Wall);
  room.ground(14, 10, ground::Wall);
  const LevelObject& target = room.level().place("SwitchArrow", {928, 0, 640});
  room.use("E_Bow", 20, 40);
  expect(butterfly.Alive, true);
  // The value counts up with a hit, so an arrow that stuck in the switch and struck it again on
  // the next update would give more than 1.
  expect(target.Velocity.Z, 1.f, "on, and once only");
}

TEST(AnArrowStaysInTheEdgeBelowHer) {
  Range room;
  // She stands at 640, on the border of columns 9 and 10, so both are needed to stop an arrow shot
  // straight down.
  for (int column : {9, 10}) room.ground(column, 14, ground::Wall);
  room.raze().turn(facing::Down);
  room.use("E_Bow", 20, 40);
  // The middle of the wall's row: 14 * 64 + 32 = 928. The arrow has to be still there, as it is
  // used without asking.
  expect(flying<Arrow>()->Position.Z, 14 * 64 + 32.f);
}

TEST(AThrowCountsOnceOnADummy) {
  Range room;
  const LevelObject& dummy = room.level().place("Dummy", {800, 0, 640});
  // A boomerang passes twice, there and back. If both passes counted, the dummy would be gone
  // after this first throw instead of the second.
  room.use("E_Boomerang", 2, 200);
  expect(dummy.Alive, true);
  room.use("E_Boomerang", 2, 200);
  expect(dummy.Alive, false);
}

TEST(OnlyASpinWakesAStatue) {
  Range room;
  const LevelObject& statue = room.level().place("Statue", {740, 0, 640});
  // A tap of A is a plain blow and must leave the statue on frame 0; holding A for 90 updates
  // leads to the spin that changes it to 1.
  room.play(1, {A});
  room.play(40);
  expect(statue.Frame, 0);
  room.play(90, {A});
  room.play(40);
  expect(statue.Frame, 1);
}

TEST(TheHookPullsHerOrBringsThings) {
  Range room;
  const Rectangle anchor = room.thing("GrappleAnchor", {900, 0, 640}).GetRectangle();
  // The solid rectangle starts at the anchor's own corner, so the hook must catch the anchor
  // before it is stopped by the wall, and she must come to rest in front of both.
  room.level().place("CollisionRect", {anchor.X, 0, anchor.Y});  // it is set into a wall
  room.use("E_GrappleHook", 2, 40);
  expectNear(room.raze().Position.X, 860, "over to the anchor", 24);
  expect(room.raze().Grappling, 0.f);
  expect(flying<GrappleHook>() == nullptr, true);
  // Walking away shows that no pull is left: a rope still attached would drag her back to 860.
  room.play(20, {Left});
  expect(room.raze().Position.X < 860, true, "free again");

  Range both;
  both.thing("GrappleAnchor", {900, 0, 640});
  both.raze().Ability = {makeItem("E_GrappleHook"), makeItem("E_FishingRod")};
  // Both buttons go down together, the hook on B and the rod on C. Passing 800 shows that the hook
  // won and that the cast did not stop the pull.
  both.play(12, {B, C});
  both.play(40);
  expect(both.raze().Position.X > 800, true, "she doesn't fish on the rope");

  Range other;
  LevelObject& coin = other.level().place("Coin_PU", {800, 0, 640});
  other.use("E_GrappleHook", 2, 60);
  expect(coin.Alive, false);
  expect(other.raze().Gold, 1, "a coin comes along");

  Range lost;
  lost.use("E_GrappleHook", 2, 3);
  // The hook is taken away behind her back after five updates. Her Grappling has to notice that
  // there is none left, or she would stay caught in that state.
  Game1::Projectiles.clear();
  lost.play(2);
  expect(lost.raze().Grappling, 0.f, "a hook that is lost does not hold her for ever");

  Range gap;
  gap.thing("GrappleAnchor", {900, 0, 640});
  // Columns 11 and 12 make a pit from 704 to 832, between her at 640 and the anchor at 900.
  for (int column : {11, 12}) gap.ground(column, 9, ground::Pit), gap.ground(column, 10, ground::Pit);
  gap.use("E_GrappleHook", 2, 18);
  expect(gap.raze().Grappling > 1, true, "on her way");
  // She turns to stone in the middle of the pull. It has to carry on to 860, since stopping
  // half-way would leave her above the pit; the stone itself lasts beyond the landing.
  gap.raze().StoneMe();
  gap.play(60);
  expectNear(gap.raze().Position.X, 860, "over the gap, though turned to stone", 24);
  expect(gap.raze().stoneTimer > 0, true);
}

TEST(TheHookBringsWalkersOverPitsAndLeavesSwimmersInTheWater) {
  // Columns 12 and 13 lie between her and the prey, from 768 to 896. The wolves start at 930 on
  // the far side, the swimmer at 860 in the water itself.
  constexpr int Edge = 768;
  const struct {
    const char* kind;
    int between;
    float from;
    bool comesAshore;
  } rows[] = {{"Wolf", ground::Pit, 930, true},
              {"Wolf", ground::DeepWater, 930, true},
              {"OctoWater", ground::DeepWater, 860, false}};
  // She stands 2, 10, 18 and so on up to 58 units from the edge. Close to it there is hardly any
  // room in front of her, yet a walker must still be set down on the floor and not on the brink.
  for (const auto& row : rows)
    for (int away = 2; away < 60; away += 8) {
      Range room;
      for (int z = 0; z < 20; ++z) room.ground(12, z, row.between), room.ground(13, z, row.between);
      room.raze().Position.X = float(Edge - away);
      const Enemy& prey = room.level().placeEnemy(KindName(row.kind), {row.from, 0, 640});
      room.use("E_GrappleHook", 2, 30);
      const std::string name = row.kind + std::to_string(away);
      expect(prey.Position.X < Edge, row.comesAshore, name);
      expect(room.level().codeAt(prey.Position), row.comesAshore ? int(ground::Floor) : row.between, name);
    }
  Range room;  // on a narrow bank at the end of the world
  // Row 17 is water from 1088 to 1152 and row 19 a wall from 1216, which leaves one row of floor,
  // 1152 to 1216, for her at 1200. The crab comes from 1060, beyond the water, and must end on
  // that strip.
  for (int x = 0; x < 20; ++x) {
    room.ground(x, 17, ground::DeepWater);
    room.ground(x, 19, ground::Wall);
  }
  Game1::Camera->snapTo({640, 1000});
  // The view now starts at 208 + 360 = 568 and reaches down to 1432, so that both she and the crab
  // are in it.
  Game1::CamRect.Y += 360;
  room.raze().Position = {640, 0, 1200};
  room.raze().Direction = facing::Up;
  const Enemy& crab = room.level().placeEnemy("Crab", {640, 0, 1060});
  room.use("E_GrappleHook", 2, 60);
  expect(room.level().codeAt(crab.Position), int(ground::Floor));
  expect(crab.Position.Z > 1152, true, "beside her");
}

TEST(HerBombsAndHerHookFlyOverWhatIsFlat) {
  const struct {
    const char* about;
    const char* level;
    int door;
    Point place;
    Pad::Button way;
  } rows[] = {{"signs", "temple-3.tmx", 4, {14, 8}, Left},
              {"an open gate", "mansion-21.tmx", 25, {5, 6}, Up},
              {"holes for spikes", "mansion-23.tmx", 2, {19, 7}, Right},
              {"the ground by a spring", "castle-16.tmx", 19, {16, 11}, Left}};
  Solver game("temple-3.tmx", Globaler::lab_headToTop);
  for (const auto& row : rows) {
    game.enter(row.level, row.door);
    game.raze().Ability[0] = makeItem("E_Bombs");
    game.raze().Ability[1] = makeItem("E_GrappleHook");
    // Cells turn into the middle of the cell: {14, 8} becomes 928, 544. The door is where she
    // enters, and from there she walks on her own feet.
    game.walkTo(row.place.X * 64 + 32, row.place.Y * 64 + 32);
    game.hold(row.way, 2);
    game.press(C);
    game.wait(16);
    // A hook stopped by the flat thing right next to her would be gone or near by now; more than
    // 200 units away means that it has flown across.
    const auto* hook = flying<GrappleHook>();
    expect(hook && hook->Position.DistanceTo(game.raze().Position) > 200, true, row.about);
    game.wait(60);

    // B is held until the bomb is in her hands, then she leans towards the obstacle and lets go of
    // B while still leaning, so that the bomb is thrown that way. Letting go of the direction
    // first would change the throw.
    game.lean(B, true);
    game.wait(30);
    game.lean(row.way, true);
    game.wait(3);
    game.lean(B, false);
    game.wait(1);
    game.lean(row.way, false);
    game.wait(60);
    expect(Hero::all("Bomb").size(), 1u, row.about);
  }
}

TEST(LightningReachesCrabsUnderWater) {
  Range room;
  room.flood(ground::DeepWater);
  const Enemy& crab = room.level().placeEnemy("Crab", {900, 0, 640});
  // Three strikes with 100 updates between them, as one alone need not be enough for a crab.
  for (int i = 0; i < 3; ++i) room.use("E_Lightning", 2, 100);
  expect(crab.Alive, false);
}

TEST(SheDrinks) {
  using enum ItemList;
  Range room;
  Player& raze = room.raze();
  for (ItemList item : {Bow, Jar_Health, Jar_Fire}) raze.GiveItem(item, false);
  raze.Ability = {makeItem(Jar_Health), makeItem(Jar_Fire)};
  // These are places in the inventory, counted from 0: the bow is 0, the health potion 1 and the
  // fire potion 2. Drinking from slot 0 must therefore empty place 1 and leave the bow alone.
  raze.AbilityIndex = {1, 2};
  raze.MaxHealth = 12;
  raze.Health = 2;
  room.play(90, {B});
  expect(raze.Health, 12, "health fills up");
  expect(raze.Inventory == std::vector{Bow, Jar_Empty, Jar_Fire}, true, "only that bottle is empty");
  expect(raze.Ability[0]->ListType, Jar_Empty);
  room.play(60, {Pad::C_Button});
  expect(raze.DragonheartTimer > 0, true, "and she has fire in her veins");
}

TEST(SheSwims) {
  Range room;
  Player& raze = room.raze();
  raze.HasFlippers = true;
  // The water starts at 768, so she has 28 units of floor left and is swimming well before the 30
  // updates are over.
  raze.Position.X = 740;
  room.flood(ground::DeepWater);
  room.play(30, {Right});
  expect(raze.CurrentAnimation, Animations::Swim_Side);
  float from = raze.Position.X;
  room.play(60, {Right});
  expectNear(raze.Position.X - from, 110, "slowly", 15);
  from = raze.Position.X;
  // Swimming covers about 110 units in 60 updates, so these 46 would give some 84. More than 100
  // can only come from the dive.
  room.play(1, {D});
  room.play(45);
  expect(raze.WaterRolling, false);
  expect(raze.Position.X > from + 100, true, "a dive is quicker");
  room.play(250, {Left});
  expect(raze.CurrentAnimation, Animations::Run_Side, "and out again");
}

TEST(ADiveToAJettyEndsOnItsPlanks) {
  Play game("overworld-20x20.tmx");
  Player& raze = *Game1::player;
  game.wait(60);
  raze.HasFlippers = true;
  // The jetty is one cell wide, from 1984 to 2048, and ends at 2240. She starts 100 units to
  // either side of it, at 1884 or 2148.
  constexpr float End = 35 * 64, LeftSide = 31 * 64, RightSide = LeftSide + 64, Away = 100;
  // The heights lie well inside the jetty, just before its end, on the end and 5 units past it. In
  // the last two she would miss the planks if she went on in a straight line.
  for (const float z : {End - 40, End - 4, End, End + 5}) {
    for (const Pad::Button way : {Left, Right}) {
      raze.Position = {way == Right ? LeftSide - Away : RightSide + Away, 0, z};
      game.hold(way, 5);
      expect(isSwim(raze.CurrentAnimation), true);
      game.press(D);
      game.wait(120);
      const std::string about =
          (way == Right ? "from the left at " : "from the right at ") + std::to_string(z);
      expect(raze.CurrentAnimation, Animations::Idle, about);
      expect(Game1::CurrentLevel->codeAt(raze.Position), ground::Floor, about);
    }
  }
}

TEST(WhoStopsAtTheWatersEdgeStandsOnTheBank) {
  Play game("overworld-20x20.tmx");
  Player& raze = *Game1::player;
  game.wait(60);
  raze.HasFlippers = true;
  constexpr float Bank = 32 * 64, Painted = 8;  // so far it reaches out over the water
  int swims = 0;
  for (const float x : {1850, 1960, 1975, 2060, 2076, 2100})
    for (int updates = 12; updates <= 24; updates += 2) {
      raze.Position = {x, 0, Bank - 50};
      game.wait(2);
      game.hold(Down, updates);
      game.wait(60);
      const bool isAfloat = isSwim(raze.CurrentAnimation);
      const bool isOnLand = Game1::CurrentLevel->codeAt(raze.Position) == ground::Floor;
      expect(isAfloat || isOnLand || raze.Position.Z <= Bank + Painted, true,
             "after " + std::to_string(updates) + " updates at " + std::to_string(x));
      swims += isAfloat;
    }
  // Without this count the loop would also pass if she could not get into the water at all.
  expect(swims > 5, true, "further out she swims");
}

TEST(BetweenWaterAndWhatIsSolidSheComesToRest) {
  const struct {
    std::string_view level, what;
    Vector3 start;
    Pad::Button along;
  } banks[] = {{"overworld-20x18.tmx", "statue", {1632, 0, 1552}, Right},
               {"overworld-24x17.tmx", "mushroom", {2272, 0, 464}, Left}};
  // After the button is let go she may swim on, but on land she may slide less than half a cell.
  constexpr float LittleStep = 32;
  Play game;
  for (const auto& bank : banks) {
    game.begin(bank.level, {});
    Game1::CurrentLevel->Enemies.clear();  // a blow would push her
    game.wait(120);
    Player& raze = *Game1::player;
    raze.HasFlippers = true;
    // The length of the run changes one update at a time, so that she stops at different points of
    // the narrow place between the water and the solid thing.
    for (int updates = 8; updates <= 20; ++updates) {
      const std::string about = std::string(bank.what) + " after " + std::to_string(updates) + " updates";
      raze.Position = bank.start;
      game.wait(2);
      game.hold(bank.along, updates);
      const Vector3 end = raze.Position;
      game.wait(60);
      const Vector3 rest = raze.Position;
      expect(isRun(raze.CurrentAnimation), false, about);
      expect(isSwim(raze.CurrentAnimation) || rest.DistanceTo(end) < LittleStep, true, about);
      // Position is compared exactly, seven updates later: being pushed to and fro between bank
      // and obstacle would show even if she hardly moved.
      game.wait(7);
      expect(raze.Position, rest, about);
    }
  }
}

TEST(SheLeapsOffLedges) {
  for (bool water : {false, true}) {
    Range room;
    Player& raze = room.raze();
    raze.HasFlippers = true;
    if (water) room.flood(ground::DeepWater);
    raze.Position.X = 710;
    Target& below = room.place<Target>({818, 0, 640});
    // Sets by hand what pushing against a ledge would build up, so that the leap can start in a
    // flat room. She goes from 710 to 800, which is past 768 and so in the water when the room is
    // flooded.
    raze.FlipDirection = facing::Right;
    raze.FlippingAmount = 6;
    raze.FlipBufferTimer = 40;
    room.play(2);
    expect(raze.CurrentAnimation, Animations::Flip_Side);
    room.play(40);
    expectNear(raze.Position.X, 800, "always as far", 8);
    expect(raze.CurrentAnimation, water ? Animations::Swim_Side : Animations::Idle);
    // The target has 100 health and stands 18 units from where she lands. An ordinary blow would
    // leave it alive, so being crushed has to kill outright.
    expect(below.Alive, false, "whoever stands below is crushed");
  }
}

TEST(SheDashes) {
  Range room;
  Player& raze = room.raze();
  raze.CombatMove_Roll = true;
  Target& target = room.place<Target>({800, 0, 640});
  // The charge is a roll on D with A pressed during it, and it needs CombatMove_Roll. The target,
  // 160 units ahead, lies within the 210 that she covers.
  room.play(2, {D});
  room.play(1, {A});
  float from = raze.Position.X;
  room.play(40);
  expectNear(raze.Position.X - from, 210, "a straight charge", 15);
  expect(target.Health < 100, true);
  expect(raze.Energy < 62, true);
  expect(raze.Health, 6);
}

TEST(SheRides) {
  Range room("overworld-20x19.tmx");
  Player& raze = room.raze();
  LevelObject& horse = room.level().place("PlayerHorse", {698, 0, 640});
  room.play(2);
  expect(raze.ShowMountButton, true);
  room.play(1, {A});
  room.play(40);
  expect(raze.RidingHorse, true);
  // While she rides, the horse is no object of its own any more; getting off puts one back and
  // notes the level and place in Globals.
  expect(horse.Alive, false);
  float from = raze.Position.X;
  room.play(40, {Right});
  // Forty updates have to bring more than 40 * 5.5 = 220 units.
  expect(raze.Position.X - from > 40 * 5.5f, true, "faster than on foot");
  room.play(20);
  room.play(1, {A});
  room.play(40);
  expect(raze.RidingHorse, false);
  expect(raze.RemovePlayerControls, false);
  expect(Game1::Globals->HorseLevelName, "overworld-20x19.tmx");
  expectNear(Game1::Globals->HorsePosition.X, raze.Position.X, "it waits where she got off", 10);

  // Turned to stone or beaten she falls off, and it stays there.
  for (bool beaten : {false, true}) {
    room.play(20, {Up});
    room.play(1, {A});
    room.play(80);  // just out of the stone, nothing hurts her
    expect(raze.RidingHorse, true);
    if (beaten)
      raze.DamageMe(raze.Position, 99, 0);
    else
      raze.StoneMe();
    room.play(80);
    expect(raze.RidingHorse, false);
    expect(raze.CurrentAnimation, beaten ? Animations::Die : Animations::Idle);
    int horses = 0;
    // The horse she mounted may still be in the list, no longer alive, so the living ones alone
    // are counted. There must be one: neither lost with her fall nor doubled.
    for (const LevelObject* thing : room.level().LevelObjects)
      horses += thing->is("PlayerHorse") && thing->Alive;
    expect(horses, 1);
    raze.DeStoneMe();
  }
}

TEST(TheHorseComesOnlyWhereThereIsRoom) {
  for (bool room4 : {true, false}) {
    Range room("overworld-20x19.tmx");
    Player& raze = room.raze();
    // A place that no horse would take by itself, used as a mark. If it is unchanged at the end,
    // the horse was not moved.
    Game1::Globals->HorsePosition = {1, 0, 2};
    if (!room4) {
      // The eight cells around cell 10, 10 become wall and she is put in its middle, 10 * 64 + 32
      // = 672, so there is no way in for a horse.
      for (Point cell : {Point{9, 9}, {10, 9}, {11, 9}, {9, 10}, {11, 10}, {9, 11}, {10, 11}, {11, 11}})
        room.ground(cell.X, cell.Y, ground::Wall);
      raze.Position = {672, 0, 672};
    }
    // Stands for a horse song just played, with little of its time left, which spares the notes.
    // The same two values call the horse in the cases below.
    raze.MusicSuccessful = 4;
    raze.SongTimer = 100;
    room.play(10);
    expect(raze.RemovePlayerControls, room4, "she waits only for one that comes");
    room.play(80);
    expect(raze.RemovePlayerControls, false);
    expect(Game1::Globals->HorsePosition == Vector3{1, 0, 2}, !room4, "where it was parked is remembered");
  }
}

TEST(TheHorseStaysBehindHerWhenItIsCalledAgain) {
  Range room("overworld-20x19.tmx");
  // The second call finds the horse already there. It must not end up in front of her, nearer to
  // the lower edge, where it would cover her.
  for (int i = 0; i < 2; ++i) {
    room.raze().MusicSuccessful = 4;
    room.raze().SongTimer = 100;
    room.play(90);
    for (const LevelObject* thing : room.level().LevelObjects)
      expect(thing->Position.Z < room.raze().Position.Z, true);
  }
}

// A scene begins as she rides along a bank.
TEST(NoSceneLeavesTheHorseInTheWater) {
  // Row 9 ends at 640 and row 11 begins at 704. She rides 16 units away from either one, at 656 or
  // 688, so a horse left a little to the side would stand in the water.
  for (const int water : {9, 11}) {
    Range room("overworld-20x19.tmx");
    Player& raze = room.raze();
    for (int column = 0; column < 20; ++column) room.ground(column, water, ground::DeepWater);
    raze.Position.Z = water == 9 ? 656 : 688;
    room.level().place("PlayerHorse", {698, 0, raze.Position.Z});
    room.play(2);
    room.play(1, {A});
    room.play(40);
    expect(raze.RidingHorse, true);
    // Being moved by a scene takes her off the horse at once, without the usual getting off, and
    // the place noted for it must still be on the floor.
    raze.MoveToPosition(raze.Position + Vector3{200, 0, water == 9 ? 0.f : -60.f}, facing::Right);
    room.play(1);
    expect(raze.RidingHorse, false);
    expect(room.level().codeAt(Game1::Globals->HorsePosition), ground::Floor);
  }
}

TEST(TheHorseLeapsOutOfNoFordAndStaysOnTheLand) {
  // The first place is in the middle of the ford, the second 34 units from the left edge of the
  // level.
  for (const Vector3 left : {Vector3{400, 0, 400}, Vector3{34, 0, 640}}) {
    Range room("overworld-20x19.tmx");
    // A square of seven by seven cells, columns and rows 3 to 9. Cell 48, for example, gives 3 + 6
    // = 9 for both.
    for (int cell = 0; cell < 49; ++cell) room.ground(3 + cell % 7, 3 + cell / 7, ground::ShallowWater);
    // Far away, so that the horse is left to itself.
    room.raze().Position = {1100, 0, 1100};
    const LevelObject& horse = room.level().place("PlayerHorse", left);
    float longest = 0, least = left.X, farthest = 0;
    for (int i = 0; i < 9000; ++i) {
      const Vector3 before = horse.Position;
      room.play(1);
      // The longest step of a single update shows a leap: anything of 4 units or more is no
      // walking. The two other values show that it keeps away from the edge and does not merely
      // stand still.
      longest = std::max(longest, horse.Position.DistanceTo(before));
      farthest = std::max(farthest, horse.Position.DistanceTo(left));
      least = std::min(least, horse.Position.X);
    }
    expect(longest < 4, true, "it walks: " + std::to_string(longest));
    expect(least > 30, true, "within reach: " + std::to_string(least));
    expect(farthest > 100, true, "it wanders: " + std::to_string(farthest));
  }
}

TEST(TheHorseGoesRoundWhatIsInItsWay) {
  Range room("overworld-20x19.tmx");
  // A barrier in column 13 from row 7 down, wall and deep water by turns, between the horse at
  // 1000 and her at 640. The way round leads over the open rows above it, and the floor is checked
  // after every update.
  for (int row = 7; row < 20; ++row) room.ground(13, row, row % 2 == 0 ? ground::Wall : ground::DeepWater);
  LevelObject& horse = room.level().place("PlayerHorse", {1000, 0, 640});
  room.raze().MusicSuccessful = 4;
  room.raze().SongTimer = 100;
  for (int i = 0; i < 80; ++i) {
    room.play(1);
    expect(room.level().codeAt(horse.Position), ground::Floor);
  }
  expect(horse.GetDistanceToPlayer() < 80, true);
}

TEST(ABlowBeforeHerSongGivesTheMusicBack) {
  Hero hero("overworld-20x20.tmx", {});
  Game1::Globals->Learned_Songs = {Globaler::CallHorse};
  Game1::player->Ability[0] = makeItem("E_Guitar");
  hero.wait(120);
  Game1::player->Position = {1472, 0, 2144};
  Hero::lean(B, true);
  hero.wait(30);
  // The notes of the horse song, played while B holds the guitar up. The blow has to fall between
  // the last note and the song itself, when the level's music has been silenced and the song has
  // not begun.
  for (const Pad::Button note : {Right, Down, Down, Right}) {
    hero.press(note);
    hero.wait(10);
  }
  hero.wait(10);
  expect(Game1::player->MusicWait > 0, true, "her song is about to begin");
  Game1::player->DamageMe(Game1::player->Position + Vector3{40, 0, 0}, 1, 4);
  Hero::lean(B, false);
  hero.wait(120);
  expect(Game1::CurrentMusic->IsPlaying(), true);
}

TEST(SongsAreRecognised) {
  using Notes = std::vector<Pad::Button>;
  const struct {
    const char* about;
    const char* level;
    Notes notes;
    bool learned;
    int result, length;
  } rows[] = {
      {"a song", "room.tmx", {Left, Left, Right, Left}, true, 3, 10000},
      {"one she hasn't learned", "room.tmx", {Left, Left, Right, Left}, false, 0, 0},
      {"after a wrong start", "room.tmx", {Up, Up, Up, Up, Left, Left, Right, Left}, true, 3, 10000},
      {"no horse indoors", "room.tmx", {Right, Down, Down, Right}, true, -2, 0},
      {"but outdoors", "overworld-20x19.tmx", {Right, Down, Down, Right}, true, 4, 6500},
  };
  for (const auto& row : rows) {
    // The level is part of the row because the horse song gives -2 indoors and 4 outdoors.
    Range room(row.level);
    Player& raze = room.raze();
    if (row.learned) Game1::Globals->Learned_Songs = {Globaler::WakeUp, Globaler::CallHorse};
    raze.Ability[0] = makeItem("E_Accordian");
    // B stays down from here until after the checks, since the instrument is played while it is
    // held. The notes are pressed on top of it, with a pause after each so that two equal ones
    // count as two.
    Pad::press(B);
    room.play(2);
    for (Pad::Button note : row.notes) {
      room.play(1, {note});
      room.play(4);
    }
    expect(raze.MusicSuccessful, row.result, row.about);
    // The timer does not start with the last note but a moment later. Fifty units of tolerance
    // cover the updates that have already run off it.
    if (row.result > 0) room.play(46);
    expectNear(raze.SongTimer, row.length, row.about, 50);
    Pad::release(B);
  }
}

TEST(SheCatchesFish) {
  Range room("overworld-20x19.tmx");
  Player& raze = room.raze();
  room.flood(ground::DeepWater);
  LevelObject& spot = room.level().place("FishingSpot", {900, 0, 640});
  spot.Size = {14, 12, 14};
  spot.IDNumber = 6;
  raze.Ability[0] = makeItem("E_FishingRod");
  room.play(45, {B});
  // The bite comes after a time that is not fixed, so the loop waits for the count to reach 5 and
  // gives up after 2000 updates.
  for (int i = 0; i < 2000 && raze.lureCount < 5; ++i) room.play(1);
  expect(raze.LureState, 2, "the lure floats");
  room.play(3, {B});
  expect(raze.LureState, 5, "she strikes while it bites");
  room.play(60);
  expect(raze.CurrentAnimation, Animations::GetItem);
  expect(int(raze.Ingredients.size()), 1);

  room.play(250);
  room.play(45, {B});
  room.play(100);
  expect(raze.LureState, 2);
  float gap = 0;
  Pad::press(B);
  // Updates are run one by one with B held, as the end of the rope has to be compared with the
  // lure after each of them. The widest gap counts; an empty rope is passed over, because it has
  // no end to compare.
  for (int i = 0; i < 200; ++i) {
    room.update();
    if (!raze.RopePositions.empty())
      gap = std::max(gap, raze.RopePositions.back().DistanceTo(standing(raze.LurePosition)));
  }
  Pad::release(B);
  expect(raze.CurrentAnimation, Animations::Idle, "held, the button brings the lure home");
  expect(gap < 24, true, "the line holds it all the way");

  const Vector3 hidden{900, 0, 640};
  // The rock stands in front of the place where the lure would fall, with its foot at 700. The
  // lure must then come down below 680, where the rock does not hide it.
  room.level().placeScenery("jungles/seaStack-68x38x4", {hidden.X - 136, hidden.Z - 64}, hidden.Z + 60);
  for (const bool jetty : {false, true}) {
    // Cell 13, 11 is floor from 832 to 896 and from 704 to 768, just where the lure would be moved
    // to. Then it has to stay behind the rock. The floor remains, so this round comes last.
    if (jetty) room.ground(13, 11, ground::Floor);
    room.play(60);
    room.play(45, {B});
    room.play(100);
    expect(raze.LureState, 2);
    expect(raze.LurePosition.Z > hidden.Z + 40, !jetty,
           jetty ? "but not on a jetty" : "it comes down before the rock, where she can see it");
    room.play(200, {B});
  }
}

TEST(SheRidesAMineCart) {
  Range room;
  Player& raze = room.raze();
  // The rails run right along row 10 to column 14 and then down to row 13, which makes one corner.
  // The last cell has its middle at 14 * 64 + 32 = 928 and 13 * 64 + 32 = 864, and she gets out
  // about 40 below that.
  for (int column = 10; column <= 14; ++column) room.ground(column, 10, ground::Track);
  for (int row = 10; row <= 13; ++row) room.ground(14, row, ground::Track);
  LevelObject& cart = room.thing("MineCart", Level::middleOf(10, 10));
  cart.IDNumber = 7;
  raze.Position = {620, 0, 672};
  // Puts her into the middle of the jump towards the cart, with 672, 672 as its goal, the middle
  // of the cart's cell.
  raze.MineCartPre = raze.Frame = 1;
  raze.MineCartPreX = raze.MineCartPreZ = 672;
  raze.CurrentAnimation = Animations::Jump_Side;
  room.play(40);
  expect(raze.InMineCart, true);
  expect(raze.MineCartID, 7);
  room.play(90);
  expect(raze.InMineCart, false, "where the rails end she hops out");
  expectNear(raze.Position.X, 928, "round the corner", 20);
  expectNear(raze.Position.Z, 864 + 40, "and down", 30);
  expect(cart.Alive, false);
  expect(room.level().LevelObjects.size(), 1, "the cart stays behind");
}

TEST(SheTakesBackASpotThatTeleports) {
  Range room;
  Player& raze = room.raze();
  room.use("E_RexTeleport", 1, 5);
  Vector3 beacon = raze.Position;
  room.play(60, {Right});
  room.play(1, {B});
  room.play(50);
  // The same spot exactly, not merely near it, and the state is 0 again so that the next use sets
  // a new beacon.
  expect(raze.Position == beacon, true);
  expect(raze.CurrentAnimation, Animations::Idle);
  expect(raze.RexTeleport_State, 0);
}

TEST(TheKingsSwordTestsHer) {
  Champion hero("overworld-22x16.tmx", Globaler::jungles_talkToGruff);
  // With 20 health she can bear the pulling and gains the sword, level 3 instead of 2; with 6 it
  // beats her. The round that she loses comes last, as nothing brings her back afterwards.
  for (int health : {20, 6}) {
    Player& raze = hero.raze();
    raze.SwordLevel = 2;
    raze.Health = health;
    hero.go("overworld-22x16.tmx", Globaler::jungles_talkToGruff, 2);  // out of the cave on its island
    hero.wait(120);
    const Vector3 stone = hero.find("SwordInStone").Position;
    expect(hero.walkTo(stone.X, stone.Z - 80), true, "there is room above it");
    // She stands 80 units above the stone and must face down before A can grip the sword.
    hero.hold(Down, 10);
    hero.press(A);
    expect(raze.PullingSword, true);
    for (int i = 0; i < 95 && raze.PullingSword; ++i) hero.press(A);
    expect(raze.SwordLevel, health == 20 ? 3 : 2);
    expect(raze.pullingSwordDeath, health == 6);
    // Her reward is read to the end and her hearts are filled up before the next round sets her
    // health; otherwise the refilling would spoil the 6.
    if (health == 20) hero.readUntil([&] { return hero.isFree() && raze.RefillHearts == 0; });
  }
}

TEST(StoneAndGhostPass) {
  Range room;
  Player& raze = room.raze();
  raze.StoneMe();
  room.play(60, {Right});
  expect(raze.Position.X, 640.f, "a stone stands");
  // A is pressed for one update and released for one, as a button held down would be a single
  // press. Forty presses take 80 updates.
  for (int i = 0; i < 40; ++i) {
    room.play(1, {A});
    room.play(1);
  }
  expect(raze.stoneTimer, 0, "she has shaken herself free");
  raze.GhostMe();
  room.play(30, {Right});
  expect(raze.CurrentAnimation, Animations::Ghost);
  expect(raze.Position.X > 700, true);
  room.play(1200);
  expect(raze.CurrentAnimation, Animations::Idle);
  raze.GhostMe();
  // The tile lies 100 units to her right with a wrong sign, and 60 updates carry her well over it:
  // in half that time a ghost has already gone more than 60 units.
  room.level().place("FloorTilePuzzle", raze.Position + Vector3{100, 0, 0}).Velocity.X = 3;  // the wrong sign
  room.play(60, {Right});
  expect(raze.CurrentAnimation, Animations::Fall, "no ghost floats over a tile that gives way");
  expect(raze.ghostTimer, 0);
}

TEST(WhatSheCantUseDoesntOfferItself) {
  const struct {
    KindName kind;
    bool servesGhosts;
  } rows[] = {
      {"PickUpableGeneric", false}, {"DragableGeneric", false}, {"AlchemyPot", false}, {"PlayerHorse", false},
      {"MineCart", false},          {"CemeteryGate", false},    {"Chest", false},      {"Sign", true}};
  for (const auto& row : rows) {
    Room room;
    Player& raze = room.raze();
    // The thing is placed 140 units above her. She walks up until something is offered, so the
    // distances of the different kinds need not be known.
    room.level().place(row.kind, {640, 0, 500}).IDNumber = 1;
    const auto isOffered = [&] {
      return raze.ShowDialogButton || raze.ShowOpenButton || raze.ShowBrewButton || raze.ShowCartJump ||
             raze.ShowDragButton || raze.ShowPickUpButton || raze.ShowMountButton;
    };
    const auto expectOffer = [&](bool wanted, const char* to) {
      // The offers are worked out anew during the updates, so a few have to pass after each change
      // before the flags are read.
      room.play(3);
      expect(isOffered(), wanted, std::string(row.kind) + " " + to);
    };
    for (int i = 0; i < 60 && !isOffered(); ++i) room.play(1, {Up});
    room.play(20);
    expectOffer(true, "to her");
    raze.GhostMe();
    expectOffer(row.servesGhosts, "to a ghost");
    raze.DeGhostMe();
    expectOffer(true, "to her again");
    raze.StoneMe();
    expectOffer(false, "to a stone");
    raze.DeStoneMe();
    expectOffer(true, "to her once more");
    raze.CombatMove_Roll = true;
    room.play(2, {D});
    room.play(1, {A});
    expectOffer(false, "in the midst of her charge");
  }
}

TEST(HerShovelGetsIntoSoilButIntoNoPlanksAndNoPaving) {
  Play game("overworld-20x20.tmx");
  Player& raze = *Game1::player;
  raze.Ability[0] = makeItem("E_Shovel");
  const std::vector<Point>& dug = Game1::CurrentLevel->DigSpots;
  const struct {
    const char* ground;
    Point cell;
    bool isSoil;
  } places[] = {
      {"the jetty", {31, 33}, false}, {"the square", {24, 22}, false}, {"the meadow", {25, 6}, true}};
  for (const auto& [ground, cell, isSoil] : places) {
    // middleOf takes the row first, hence Y before X. Half a cell is taken off, so she stands on
    // the upper edge of the cell and digs into the one below her: for {25, 6} she is at 1632, 384.
    raze.Position = Level::middleOf(cell.Y, cell.X) - Vector3{0, 0, 32};
    game.press(B);
    game.wait(90);
    expect(std::ranges::count(dug, cell), isSoil ? 1 : 0, ground);
  }
}
