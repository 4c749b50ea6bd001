/*
 * Plays fights and walks, in real levels and in small built rooms, and watches positions update by
 * update for what walls, tables, people and falling water should prevent. Two signs give a fault
 * away: a body that stays where it can't be, and a step too long for one update. Since a creature
 * that never moves would pass such checks, several tests also demand that it got somewhere. Her
 * health is refilled in the longer fights, so that they last as long as the loop.
 */
#include <map>

#include "Knight.h"
#include "Room.h"
#include "Test.h"

// Nobody is driven into a wall or through it, however they fight.
namespace walls {

// Counted in a row and compared with less than, so 44 updates inside still pass and 45 don't.
constexpr int Passing = 45;  // updates: a hatching spider flies over its shell

struct Fight {
  const char* level;
  Point from;
  const char* foe;
  int down;     // updates that she walks first
  int pause;    // between two strokes
  int updates;  // that she strikes on for
  float step;   // the farthest that it is moved at once, be it by its like
};

// A stroke falls on update 0 and then once per pause: 300 updates with a pause of 12 make 25
// strokes, and a pause of 300 makes a single one.
constexpr Fight fights[] = {{"mansion-6.tmx", {11, 8}, "DropSpider", 40, 12, 300, 60},
                            {"mansion-6.tmx", {11, 8}, "DropSpider", 40, 20, 300, 60},
                            {"mansion-23.tmx", {9, 6}, "LabSandWorm", 0, 37, 2400, 5},
                            {"mansion-23.tmx", {12, 6}, "LabSandWorm", 0, 37, 2400, 5},
                            {"castle-4.tmx", {5, 11}, "LabSandWorm", 0, 37, 2400, 5},
                            {"overworld-17x16.tmx", {26, 32}, "LabSpringWorm", 0, 300, 300, 8},
                            {"overworld-17x18.tmx", {27, 28}, "LabSpringWorm", 0, 300, 300, 8}};

// A spider that has landed on its shell walks out over it.
bool isInside(const Enemy& enemy) {
  const Level& level = *Game1::CurrentLevel;
  const Rectangle middle{toInt(enemy.Position.X) - 4, toInt(enemy.Position.Z) - 4, 8, 8};
  return level.codeAt(enemy.Position) == ground::Wall || (enemy.stopsAtScenery && level.hasScenery(middle));
}

}  // namespace walls

TEST(NobodyLeavesAFightThroughAWall) {
  Knight game("mansion-6.tmx", {.objective = Globaler::lab_talkToBlacksmith});
  for (const walls::Fight& row : walls::fights) {
    game.enter(row.level, 0, Level::middleOf(row.from.Y, row.from.X));
    game.hold(Down, row.down);
    struct Way {
      Vector3 last;
      int inside = 0;
    };
    // Belongs to this row alone, as the keys are addresses of enemies in the level just entered.
    std::map<const Enemy*, Way> ways;
    int inside = 0;
    float step = 0;
    for (int i = 0; i < row.updates; ++i) {
      if (i % row.pause == 0) Pad::press(A);
      game.wait(1);
      Pad::release(A);
      game.raze().Health = game.raze().MaxHealth;
      for (const Enemy* enemy : Game1::CurrentLevel->Enemies) {
        if (enemy->Name != row.foe) continue;
        // An enemy seen for the first time starts from where it is now, so its first step is 0 and
        // not a leap from nowhere.
        Way& way = ways.try_emplace(enemy, Way{enemy->Position}).first->second;
        // One update outside starts the count anew: 30 in, 1 out and 20 in make 30, not 50.
        way.inside = walls::isInside(*enemy) ? way.inside + 1 : 0;
        inside = std::max(inside, way.inside);
        step = std::max(step, Vector2::Distance(lying(way.last), lying(enemy->Position)));
        way.last = enemy->Position;
      }
    }
    const std::string name = std::string(row.foe) + " in " + row.level + ": ";
    // Without this, a row whose enemy isn't in the level would pass the other two checks.
    expect(ways.empty(), false, name);
    expect(inside < walls::Passing, true, name + std::to_string(inside) + " updates in a wall");
    expect(step < row.step, true, name + "moved by " + std::to_string(step));
  }
}

// She stands in the corner between a wall and a doorway, and it comes from anywhere.
TEST(ABatsBlowLeavesHerInTheRoom) {
  for (int side = 0; side < 24; ++side) {
    Room room;
    for (int i = 0; i < 20; ++i) {
      // The gap at column 10 is the doorway, filled by the door at 640, 704. Column 9 makes the
      // other wall, so walking down and left brings her into the corner beside it.
      if (i != 10) room.ground(i, 11, ground::Wall);
      room.ground(9, i, ground::Wall);
    }
    room.level().place("Door", {640, 0, 704});  // it is shut to whoever is thrown
    room.play(30, {Down, Left});
    // The 24 sides are 15 degrees apart, 80 pixels from her; the bat may well start above a wall.
    const Vector2 way = Game1::AngleToVector(float(side) * MathHelper::TwoPi / 24) * 80;
    room.level().placeEnemy("DarkBat", room.raze().Position + Vector3{way.X, 0, way.Y});
    for (int i = 0; i < 120; ++i) {
      const Vector3 before = room.raze().Position;
      room.play(1);
      const float step = Vector2::Distance(lying(before), lying(room.raze().Position));
      expect(step < 40, true, "side " + std::to_string(side) + ", " + std::to_string(step));
    }
  }
}

TEST(CoinsFallWhereThePirateStoodAtTheRange) {
  Knight game("revaze-6.tmx", {.door = 19, .objective = Globaler::jungles_revazeGetEyes});
  constexpr int Middle = 552, Far = 200;  // the range is wider
  for (int i = 0; i < 10; ++i) {
    Enemy& pirate = Game1::CurrentLevel->placeEnemy("PirateAnchor", {Middle, 0, 328});
    // A blow of its whole health beats it at once. There are ten, as one alone might leave no
    // coin.
    pirate.DamageMe(pirate.Position, pirate.Health, 0);
  }
  game.wait(60);
  int coins = 0;
  eachThing("Coin_PU", [&](const LevelObject& coin) {
    ++coins;
    expect(std::abs(coin.Position.X - Middle) < Far, true);
  });
  expect(coins > 0, true);
}

TEST(AnOctopusBehindTheGreatAnchorSwimsOutAsTheTideFalls) {
  Knight game("revaze-10.tmx", {.door = 16, .objective = Globaler::jungles_revazeGetEyes});
  game.raze().HasFlippers = true;
  const Vector3 lever = Knight::all("SwitchPipe")[0]->Position;
  game.walkTo(lever.X, lever.Z + 60);
  game.hold(Up, 5);
  // The lever works both ways, so the water has to be up before the octopus is moved and the next
  // pull lets it fall. Without this, a level that starts at low tide would be flooded instead.
  if (!Game1::WaterLevelUp) game.press(A), game.wait(100);
  Enemy& octopus = *Knight::foe("Octo");
  octopus.Position = {416, 0, 556};
  game.press(A);
  float step = 0;
  for (int i = 0; i < 150; ++i) {
    const Vector3 before = octopus.Position;
    game.wait(1);
    step = std::max(step, Vector2::Distance(lying(before), lying(octopus.Position)));
  }
  expect(Game1::WaterLevelUp, false);
  // From 416 it has to come more than 72 pixels to the left, and in steps below 8, so that being
  // set down there in one leap doesn't count.
  expect(octopus.Position.X < 344, true, "beside the anchor");
  expect(step < 8, true, "moved by " + std::to_string(step));
}

TEST(NoJellyfishIsLeftOverTheSandAsTheTideFalls) {
  Knight game("revaze-14.tmx", {.door = 10, .objective = Globaler::jungles_revazeGetEyes});
  game.raze().HasFlippers = true;
  const Vector3 lever = Knight::all("SwitchPipe")[1]->Position;
  game.walkTo(lever.X, lever.Z + 60);
  game.hold(Up, 5);
  if (!Game1::WaterLevelUp) game.press(A), game.wait(100);
  Enemy& jellyfish = *Knight::foe("Jellyfish");
  // Put there while the water is high; once it has fallen, the place under the jellyfish has to be
  // deep water still.
  jellyfish.Position = {780, 0, 527};
  game.press(A);
  game.wait(70);
  expect(Game1::WaterLevelUp, false);
  expect(Game1::CurrentLevel->codeAt(jellyfish.Position), int(ground::DeepWater));
}

TEST(TheHookBringsNobodyThroughATable) {
  Knight game("mansion-2.tmx", {.objective = Globaler::lab_talkToBlacksmith});
  game.enter("mansion-2.tmx", 0, Level::middleOf(16, 8));
  game.raze().Ability[0] = makeItem("E_GrappleHook");
  const Enemy& chair = *Knight::foe("DarkCouch");
  const Vector3 before = chair.Position;
  game.hold(Up, 3);
  game.press(B);
  game.wait(50);
  expect(chair.Position.X, before.X, "it comes straight at her");
  // This also proves that the hook caught it: a miss would leave the chair where it was, outside
  // the table, and pass the last check.
  expect(chair.Position.Z > before.Z, true, "as far as the table");
  expect(walls::isInside(chair), false);
}

TEST(AGhostShutsNobodyIntoACorner) {
  Room room;
  for (int i = 0; i < 20; ++i)
    for (int row : {9, 11}) room.ground(i, row, ground::Wall);
  // Closes the left end of a passage one cell high, so her only way out leads past the ghost, 88
  // pixels to her right.
  room.ground(9, 10, ground::Wall);
  room.raze().Position = {672, 0, 672};
  room.level().placeEnemy("Ghost", {760, 0, 672});
  for (int i = 0; i < 300; ++i) {
    room.raze().Health = room.raze().MaxHealth;
    room.play(1, {Pad::MoveRight});
  }
  expect(room.raze().Position.X > 900, true, "she gets past it: " + std::to_string(room.raze().Position.X));
}

// They live in a yard with somebody in the middle, far from the heroine.
TEST(NobodyWalksThroughPeople) {
  for (const char* kind : {"PigSpear", "CanyonBoxer", "ChickenPUG"}) {
    Room room;
    room.raze().Position = {1200, 0, 1200};
    for (int i = 0; i < 7; ++i)
      for (const Point cell : {Point{i, 5}, Point{6, i}}) room.ground(cell.X, cell.Y, ground::Wall);
    const LevelObject& person = room.level().place("NPC_2", {200, 0, 160});
    const bool isHen = std::string_view(kind) == "ChickenPUG";
    const Vector3 home{120, 0, 160};
    // The hen is a plain object and no Enemy, so it is placed by the other call. Just one of the
    // two pointers is set, and the loop reads its position through that one.
    const LevelObject* hen = isHen ? &room.level().place(KindName(kind), home) : nullptr;
    const Enemy* enemy = isHen ? nullptr : &room.level().placeEnemy(KindName(kind), home);
    int inside = 0, beyond = 0;
    for (int i = 0; i < 12000; ++i) {
      room.play(1);
      const Vector3 at = hen ? hen->Position : enemy->Position;
      const Vector3 way = at - person.Position;
      // Only a body on the ground counts; one that is 1 or more up may pass over him.
      if (at.Y < 1 && std::abs(way.X) < 36 && std::abs(way.Z) < 16) ++inside;
      if (way.X > 60) ++beyond;
    }
    expect(inside, 0, kind);
    expect(beyond > 0, true, std::string(kind) + " gets round him");
  }
}

TEST(NobodyMarchesOnTheSpotForGood) {
  const struct {
    const char* about;
    const char* kind;
    Vector3 from;
  } rows[] = {{"at the edge of the world", "PigSpear", {160, 0, 160}},
              {"in a corner on the way home", "CanyonBoxer", {100, 0, 100}}};
  for (const auto& row : rows) {
    Room room;
    room.raze().Position = {1200, 0, 1200};
    for (int i = 0; i < 6; ++i)
      for (const Point cell : {Point{i, 5}, Point{5, i}}) room.ground(cell.X, cell.Y, ground::Wall);
    Enemy& enemy = room.level().placeEnemy(KindName(row.kind), {600, 0, 600});
    // It was placed at 600, outside the walls, and is moved into the yard only now, so it has them
    // in its way.
    enemy.Position = row.from;  // she has lured it there
    Vector3 last;
    int still = 0, longest = 0;
    for (int i = 0; i < 12000; ++i) {
      room.play(1);
      // The mark moves only when it has got 2 pixels away from it. Trembling between X 100 and 101
      // therefore counts as standing still, though it moves in every update.
      still = Vector2::Distance(lying(enemy.Position), lying(last)) < 2 ? still + 1 : 0;
      if (still == 0) last = enemy.Position;
      longest = std::max(longest, still);
    }
    expect(longest < 600, true, std::string(row.about) + ", updates: " + std::to_string(longest));
  }
}
