/*
 * Plays short scenes with animals and checks where they end up: fleeing into a refuge, carried
 * through a door, walking home or flying off. A scene sets up a room, puts her at a chosen
 * distance, steps the game by updates and then reads the animal's Alive flag and position. For
 * those that flee or are carried home, Alive turning false means that they got away, so the
 * reference is still read after that.
 */
#include "Room.h"
#include "Test.h"

TEST(AnimalsRunWhereTheyAreSafe) {
  constexpr const char *Tree = "Overworld/tree-60x64x1", *Wood = "Overworld/woodOak-48x54x4", *None = nullptr,
                       *Shade = "Overworld/treeLordShade-222x52x1";
  const struct {
    const char* about;
    const char* kind;
    const char* refuge;
    float at;
    int strip;  // of ground in its way
    bool stays;
  } rows[] = {{"a rabbit hides behind a tree", "Rabbit", Tree, 930, ground::Floor, false},
              {"never behind her", "Rabbit", Tree, 300, ground::Floor, true},
              {"nor beyond a river", "Rabbit", Tree, 930, ground::DeepWater, true},
              {"nor on a cliff", "Rabbit", Tree, 930, ground::Wall, true},
              {"but in a wood", "Rabbit", Wood, 768, ground::Wall, false},
              {"it does not know how to dive", "Rabbit", None, 0, ground::DeepWater, true},
              {"a frog does", "Frog", None, 0, ground::DeepWater, false},
              {"without water it hides like the others", "Frog", Tree, 930, ground::Floor, false},
              {"without any refuge a chipmunk stays calm", "Chipmunk", None, 0, ground::Floor, true},
              {"and no shade hides it", "Chipmunk", Shade, 750, ground::Floor, true}};
  for (const auto& row : rows) {
    Room room;
    const LevelObject& animal = room.level().place(KindName(row.kind), {740, 0, 640});
    // Column 13 spans x 832 to 896 from top to bottom. A refuge at 930 therefore lies behind the
    // strip, while the wood at 768 lies before it, so a wall there does not matter.
    for (int line = 0; line < 20; ++line) room.ground(13, line, row.strip);
    if (row.refuge) room.level().placeScenery(row.refuge, {row.at, 420}, 11);
    for (int i = 0; i < 300 && animal.Alive; ++i) {
      // Set back before each update, so that she stays 100 units to the left of where the animal
      // began.
      room.raze().Position = {640, 0, 640};
      room.play(1);
    }
    expect(animal.Alive, row.stays, row.about);
  }
}

TEST(ChickensAreCarriedHome) {
  const struct {
    const char* about;
    const char* level;
    int quest;
    bool vanishes;
  } rows[] = {{"into the farm's house", "overworld-23x17-farm.tmx", 3, true},
              {"only while they are missed", "overworld-23x17-farm.tmx", 2, false},
              {"no other door is theirs", "room.tmx", 3, false}};
  for (const auto& row : rows) {
    Room room(row.level);
    Game1::Globals->SpiderFarmer_State = row.quest;
    room.level().place("Door", {668, 0, 608});
    const LevelObject& chicken = room.level().place("ChickenPUG", {690, 0, 640});
    room.raze().Direction = facing::Right;
    room.play(1);
    room.play(1, {Pad::A_Button});
    room.play(30);
    // The second row differs from the first only in the quest state and the third only in the
    // level, so each condition is tested alone.
    expect(chicken.Alive, !row.vanishes, row.about);
    expect(room.raze().PickedUpObject, !row.vanishes, "her hands are free again");
  }
}

TEST(AHenGoesHomeRoundAPond) {
  Room room;
  const Vector3 home{320, 0, 640};
  const LevelObject& hen = room.level().place("ChickenPUG", home);
  // The pond covers x 448 to 768 and z 448 to 832, right across the straight line at z 640 between
  // the far bank and the hen's home.
  for (int column = 7; column < 12; ++column)
    for (int row = 7; row < 13; ++row) room.ground(column, row, ground::DeepWater);
  room.raze().Position = {270, 0, 640};
  room.raze().Direction = facing::Right;
  room.play(1);
  room.play(1, {Pad::A_Button});
  room.play(30);
  while (room.raze().Position.Z < 900) room.play(1, {Pad::MoveDown});
  while (room.raze().Position.X < 900) room.play(1, {Pad::MoveRight});
  while (room.raze().Position.Z > 640) room.play(1, {Pad::MoveUp});
  room.play(10);
  room.play(1, {Pad::A_Button});
  room.play(30);
  expect(room.raze().PickedUpObject, false);
  int patience = 20000;
  while (patience-- > 0 && hen.Alive && hen.Position.DistanceTo(home) > 200) room.play(1);
  expect(hen.Alive, true, "not drowned");
  // Patience ends at -1 when the updates run out. A dead hen would also end the loop early, with
  // patience left, so both have to be checked.
  expect(patience > 0, true, "at home");
}

TEST(BirdsFlyOffOnce) {
  Room room;
  LevelObject& bird = room.level().place("SittingBird", {900, 0, 640});
  room.play(100);
  expect(bird.Position.X, 900.f, "she is far enough away");
  room.raze().Position.X = 760;
  room.play(2);
  // At 760 she was 140 units away, which frightens the bird. At 300 she is 600 away, and still it
  // must not come back.
  room.raze().Position.X = 300;
  room.play(400);
  expect(bird.Alive, false, "it never lands again");
}
