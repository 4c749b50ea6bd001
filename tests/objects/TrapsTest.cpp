/*
 * Puts single traps, blocks and platforms into an otherwise plain Room and counts updates until
 * they move, carry, fall or hurt. Each test places its things with put(), lets play() run a number
 * of updates with or without buttons held, and then reads positions, health, frames or ground
 * codes. Where a good result could also come from nothing happening at all, a second check shows
 * that the thing was really at work. Most loops build a new Room for each case, so that no trap is
 * left over from the one before.
 */
#include <functional>
#include <map>

#include "Hero.h"
#include "Room.h"
#include "Test.h"
#include "core/things/Steps.h"
#include "state/PermaListItem.h"

namespace {

using Keys = std::map<const char*, const char*>;

// As a level places it.
LevelObject& put(Room& room, const char* kind, Vector3 at, const Keys& keys = {}) {
  LevelObject& thing = room.level().place(KindName(kind), at);
  for (auto [key, value] : keys) Level::set(thing, key, value);
  // Init() comes last, so that it finds the keys already set.
  thing.Init();
  return thing;
}

}  // namespace

TEST(SheShovesBlocksIntoFreeCells) {
  const struct {
    const char* about;
    float she;  // beside the middle of the block
    int ground;
    const char* thing;
    Keys keys;
    float moves;
  } rows[] = {{"a free cell", 0, ground::Floor, nullptr, {}, 64},
              {"a wall", 0, ground::Wall, nullptr, {}, 0},
              {"another block", 0, ground::Floor, "PushBlock", {}, 0},
              {"from a little to the side she finds its middle", 12, ground::Floor, nullptr, {}, 64},
              {"one that is stuck", 0, ground::Floor, nullptr, {{"PBstuck", "true"}}, 0},
              {"one of a finished puzzle", 0, ground::Floor, nullptr, {{"Row", "11"}}, 0}};
  for (const auto& row : rows) {
    Room room;
    // The block at Z 704 fills row 11 of column 10, so this is the cell it would be shoved into. A
    // push that succeeds moves it by exactly one cell, to 768.
    room.ground(10, 12, row.ground);
    LevelObject& block = put(room, "PushBlock", {640, 0, 704}, row.keys);
    if (row.thing) put(room, row.thing, {640, 0, 768});
    room.raze().Position = {672 + row.she, 0, 680};
    room.play(45, {Pad::MoveDown});
    expect(block.Position, Vector3{640, 0, 704 + row.moves}, row.about);
    expect(room.raze().PushingBlock, false, row.about);
    // A block that has not moved has no way back to test.
    if (row.moves == 0) continue;
    expect(steps::PushBlock::ReturnToStart(block), true, row.about);
    expect(block.Position.Z, 704.f, row.about);
  }
}

TEST(PlatformsCarryHerExactly) {
  const struct {
    const char* about;
    Keys keys;
    float slow;
  } rows[] = {{"to and fro", {{"MP_speed", "3"}, {"MP_travelDistanceX", "100"}}, 1},
              {"in slow motion", {{"MP_speed", "3"}, {"MP_travelDistanceX", "100"}}, 0.3f},
              {"round a rectangle", {{"IDNumber", "3"}, {"MP_speed", "2.5"}, {"MP_waitTime", "100"}}, 1}};
  for (const auto& row : rows) {
    Room room;
    // This is global and outlives the Room, so each row sets it, also those at full speed.
    Game1::TimeDelta = row.slow;
    LevelObject& slab = put(room, "MovingPlatform", {600, 0, 600}, row.keys);
    const Vector3 stands = room.raze().Position - slab.Position;
    bool moved = false;
    for (int i = 0; i < 500; ++i) {
      room.play(1);
      moved = moved || slab.Position != Vector3{600, 0, 600};
      // Her place on the slab is compared after each update, not just at the end, since a lag of
      // one update would even out when the slab stops or turns.
      const Vector3 now = room.raze().Position - slab.Position;
      expect(Vector2::Distance(lying(now), lying(stands)) < 0.01f, true, row.about);
    }
    expect(moved, true, row.about);
  }
}

TEST(NoSlabLeavesHerInTheAirWhileSomebodySpeaks) {
  Hero hero("temple-11.tmx", {.objective = Globaler::canyons_enterDungeon});
  hero.wait(60);
  Player& raze = *Game1::player;
  raze.Ability[0] = makeItem("E_Guitar");
  Game1::Globals->Learned_Songs = {Globaler::CallHorse};
  const LevelObject& pan = Hero::find("MovingPlatform");
  raze.Position = pan.Position + Vector3{64, 0, 64};
  hero.sing({Right, Down, Down, Right});
  expect(hero.somebodySpeaks(), true, "no horse comes into a temple");
  // While the text is shown, the slab may not move on without her, nor she without it.
  expectNear(raze.Position.Z, pan.Position.Z + 64, "", 1);
  expect(hero.read(), true);
  hero.wait(60);
  expect(raze.CurrentAnimation, Animations::Idle, "she still stands on it");
}

TEST(SheFallsOnlyWhereNoSlabLiesBelowHer) {
  bool fell = false, stood = false;
  for (int wait = 0; wait < 100; wait += 2) {
    Room room;
    // The pit reaches from X 384 to 640 and the slab starts at its left end. She walks in from the
    // right, at 720, so it depends on the wait whether the slab has come across to meet her.
    for (int column : {6, 7, 8, 9})
      for (int row : {9, 10, 11}) room.ground(column, row, ground::Pit);
    const LevelObject& slab = put(room, "MovingPlatform", {384, 0, 608}, {{"MP_speed", "2"}});
    room.raze().Position = {720, 0, 670};
    room.play(wait);
    const auto falls = [&] { return room.raze().CurrentAnimation == Animations::Fall; };
    for (int i = 0; i < 30 && !falls(); ++i) room.play(1, {Pad::MoveLeft});
    const Vector3 at = room.raze().Position;
    if (falls()) expect(slab.GetRectangle().Contains(toInt(at.X), toInt(at.Z)), false, std::to_string(wait));
    (falls() ? fell : stood) = true;
  }
  expect(fell && stood, true, "she has come too early, and in time");
}

TEST(SheDrawsHerFeetInOnTheSlabThatCarriesHer) {
  for (const Pad::Button way : {Pad::MoveLeft, Pad::MoveDown}) {
    Room room;
    for (int column = 8; column <= 12; ++column)
      for (int row = 8; row <= 12; ++row) room.ground(column, row, ground::Pit);
    const LevelObject& slab = put(room, "MovingPlatform", {608, 0, 608}, {{"MP_speed", "2"}});
    room.raze().Position = {672, 0, 680};
    // She starts at 64, 72 on the slab and walks towards one edge; then nothing is pressed. With
    // pit all around, only the drawing in of her feet can bring her back within 24 and 108.
    room.play(12, {way});
    room.play(30);
    const Vector3 stands = room.raze().Position - slab.Position;
    expect(stands.X >= 24 && stands.Z <= 108, true, "neither foot hangs in the air");
    expect(room.raze().CurrentAnimation, Animations::Idle);
  }
}

TEST(PlatformsWaitForTheirGroup) {
  Room room;
  LevelObject& quick = put(room, "MovingPlatform", {0, 0, 0},
                           {{"MP_IDNum", "1"}, {"MP_travelDistanceX", "20"}, {"MP_waitTime", "100"}});
  LevelObject& slow = put(room, "MovingPlatform", {0, 0, 300},
                          {{"MP_IDNum", "1"}, {"MP_travelDistanceX", "200"}, {"MP_waitTime", "100"}});
  // Nobody waits for one that never comes to a stop of its own.
  put(room, "MovingPlatform", {300, 0, 600}, {{"MP_IDNum", "1"}, {"IDNumber", "9"}});
  // The quick one has only 20 to go and the slow one 200, yet after 190 updates the quick one is
  // still at its end. If the third were waited for, neither would have turned back 30 updates
  // later.
  room.play(190);
  expect(quick.Position.X, 20.f, "it waits");
  room.play(30);
  expect(quick.Position.X < 20, true, "it has set off again");
  expect(slow.Position.X < 200, true, "so has the other");
}

TEST(ASlabFallsUnderHerAndComesBack) {
  Room room;
  LevelObject& slab = put(room, "BreakAwayPlatform", {672, 0, 672});
  // The collision is reported by hand, and then she is taken away, so that only the slab's own
  // clock is at work. The ground under it holds for 71 updates and is a pit at the 72nd.
  slab.onCollision(Axis::X, room.raze());
  room.raze().Position = {100, 0, 100};
  auto code = [&] { return room.level().codeAt(slab.Position); };
  room.play(71);
  expect(code(), int(ground::Floor));
  room.play(1);
  expect(code(), int(ground::Pit));
  room.play(190);
  expect(code(), int(ground::Platform));
  room.play(30);
  expect(slab.Frame, 0);
}

// Whoever walks into a trap has a moment to see it. Those that run on their own can be watched from afar.
TEST(TrapsWarnBeforeTheyHurt) {
  const struct {
    const char* kind;
    Vector3 at;  // from her
    Keys keys;
    // Both are counted from the placing of the trap, so the second play() runs only for the
    // difference. Spikes must leave her unhurt after 40 updates and have hurt her by 60.
    int safe, hurt;  // after so many updates
  } rows[] = {{"FloorSpikes", {-32, 0, -32}, {}, 40, 60},
              {"FallingBlockTrap", {0, 0, 0}, {}, 60, 85},
              {"FallingRock", {0, 0, 0}, {}, 60, 120},
              {"LaserShooter", {0, 0, -200}, {}, 90, 260},
              {"FloorFireJet", {-32, 0, -32}, {{"Collidable", "true"}}, 110, 140},
              {"FloorFireJet",
               {-32, 0, -32},
               {{"Collidable", "true"}, {"VelocityX", "0"}, {"VelocityY", "4"}},
               230,
               260},
              {"FireTrap", {0, 0, -120}, {}, 120, 150},
              {"FloorSaw", {-200, 0, 0}, {}, 25, 60},
              {"SpikeBall", {-200, 0, 0}, {}, 15, 40},
              {"SpikeLog", {-200, 0, -100}, {}, 30, 100},
              {"RotatingThing", {-103, 0, 0}, {}, 60, 95},
              {"SpinningOrbs", {0, 0, 150}, {{"VelocityZ", "1"}, {"VelocityY", "-1"}}, 60, 110},
              {"RollingBallGenerator", {0, 0, -200}, {}, 240, 290},
              {"FourWayLaser", {-32, 0, -232}, {{"FWLpattern", "0"}, {"FWLstartCorner", "1"}}, 80, 105}};
  for (const auto& row : rows) {
    Room room;
    const int health = room.raze().Health;
    put(room, row.kind, room.raze().Position + row.at, row.keys);
    room.play(row.safe);
    expect(room.raze().Health, health, std::string(row.kind) + " is seen first");
    room.play(row.hurt - row.safe);
    expect(room.raze().Health < health, true, std::string(row.kind) + " hurts");
  }
}

TEST(PotsBreakWhereTrapsRunAndChestsFall) {
  constexpr Vector3 Beside{-103, 0, 0}, Above{0, 700, 0};
  const std::pair<const char*, Vector3> rows[] = {{"SpikeBall", Beside},     {"SpikeLog", Beside},
                                                  {"RotatingThing", Beside}, {"FloorSaw", Beside},
                                                  {"SpinningOrbs", Beside},  {"Chest_Small", Above}};
  for (const auto& [kind, from] : rows) {
    Room room;
    room.raze().Position = {200, 0, 200};
    const LevelObject& pot = put(room, "PickUpableGeneric", {640, 0, 640});
    // This one stands 360 further down, out of the trap's way. It must stay whole, which shows
    // that the other was broken by being hit.
    const LevelObject& aside = put(room, "PickUpableGeneric", {640, 0, 1000});
    put(room, kind, Vector3{640, 0, 640} + from);
    room.play(150);
    expect(pot.Alive, false, kind);
    expect(aside.Alive, true, kind);
  }
}

TEST(ABlockStopsALaser) {
  Room room;
  room.ground(10, 2, ground::Wall);
  const int health = room.raze().Health;
  put(room, "FourWayLaser", {640, 0, 192}, {{"FWLpattern", "9"}});
  put(room, "PushBlock", {640, 0, 448});
  room.raze().Position = {672, 0, 640};
  room.play(20);
  expect(room.raze().Health, health, "behind the block");
  // Now she stands between the laser at 192 and the block at 448. That she is hurt here proves
  // that the beam was running and that the block had kept it from her.
  room.raze().Position = {672, 0, 380};
  room.play(60);
  expect(room.raze().Health < health, true, "before it");
}

TEST(PillarsRiseAndSinkAsTheyAreTold) {
  Room room;
  LevelObject& wall = put(room, "RaisingWall", {672, 0, 760}, {{"SizeY", "1"}});
  expect(wall.Frame, 6, "it stands from the beginning");
  room.play(40, {Pad::MoveDown});
  expect(room.raze().Position.Z < wall.Position.Z, true, "nobody gets past");
  // Size.Y is the order that the wall obeys: 1 to stand, 0 to sink. It is changed while the room
  // runs, and the wall gets 60 updates to go down before she tries again.
  wall.Size.Y = 0;
  room.play(60);
  expect(wall.Frame, 0);
  room.play(60, {Pad::MoveDown});
  expect(room.raze().Position.Z > wall.Position.Z, true, "the way is free");
}

TEST(AShieldSendsASkullItsOrbBack) {
  Room room;
  LevelObject& skull = put(room, "WasteSkull", room.raze().Position - Vector3{0, 0, 220}, {{"SizeY", "0"}});
  Player& raze = room.raze();
  const int health = raze.Health;
  for (int i = 0; i < 200 && skull.Alive; ++i) {
    // Only the shots and the skull are updated here, not the whole room, so nothing of her own
    // lowers the shield. It is raised anew each round in case a hit has changed her animation.
    raze.CurrentAnimation = Animations::Shield_Up;
    raze.Direction = facing::Up;
    for (const Ref<Projectile>& shot : Game1::Projectiles) shot->Update({});
    skull.Update({});
  }
  expect(skull.Alive, false);
  expect(raze.Health, health);
  expect(Game1::Perma_Objects.size(), size_t(1), "it stays so");
}
