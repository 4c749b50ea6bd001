/*
 * Checks how plants give way to swings, blows and fire. The kind of a plant is its Row, which is
 * set before Init runs, and the outcome is read from Alive or from the list of things in the
 * level.
 */
#include "Room.h"
#include "Test.h"

TEST(PlantsAreCutEachInItsWay) {
  enum { Reed = 1, LeafyBush = 0, Thorns = 17, DryBush = 25 };
  const struct {
    const char* about;
    int row, swings;
    bool stands;
  } rows[] = {{"one swing cuts a bush", LeafyBush, 1, false},
              {"none cuts a reed", Reed, 6, true},
              {"thorns take more than two", Thorns, 2, true},
              {"and at most five", Thorns, 5, false}};
  for (const auto& row : rows) {
    Room room;
    LevelObject& plant = room.level().place("CuttableGeneric", {700, 0, 640});
    // Row has to be set before Init, so that Init already finds the right kind of plant.
    plant.Row = row.row;
    plant.Init();
    for (int i = 0; i < row.swings; ++i) {
      // She is put back before each swing, 60 units from the plant, so that no step of hers
      // changes the reach. A swing gets 60 updates in all.
      room.raze().Position = {640, 0, 640};
      room.raze().Direction = facing::Right;
      room.play(1, {Pad::A_Button});
      room.play(59);
    }
    expect(plant.Alive, row.stands, row.about);
  }
}

TEST(TreesDropTheirFruitOnce) {
  Room room;
  LevelObject& tree = room.level().place("FruitOverlay", {700, 0, 640});
  tree.Frame = 1;
  tree.Row = 2;
  tree.Init();
  // Counts the tree itself as well, so 1 means that no fruit has fallen.
  auto things = [&] { return room.level().LevelObjects.size(); };
  tree.WeaponCollision(3, WeaponTypes::Sword);
  expect(things(), 1, "this one is bare");
  tree.Alpha = 1;
  tree.WeaponCollision(2, WeaponTypes::Sword);
  expect(things(), 1, "too weak a blow");
  tree.WeaponCollision(3, WeaponTypes::Sword);
  // The first of these two blows brings down the fruit and the second finds none, hence 2 things
  // and not 3.
  tree.WeaponCollision(3, WeaponTypes::Sword);
  expect(things(), 2);
  const LevelObject& orange = *room.level().LevelObjects[1];
  expect(orange.IDNumber, int(IngredientList::Orange));
  expect(orange.Position, Vector3{700, 100, 720});
  expect(orange.SaveToMap, false, "what falls down is never remembered");
}

TEST(FireRunsFromTuftToTuft) {
  Room room;
  // Each tuft stands 64 units from the one before, round a corner, and only the first is lit.
  for (Vector3 at : {Vector3{640, 0, 640}, {704, 0, 640}, {704, 0, 704}})
    room.level().place("TallGrass", at).Init();
  room.level().LevelObjects[0]->Burn();
  room.play(600);
  for (const LevelObject* thing : room.level().LevelObjects) expect(thing->is("TallGrass"), false);
}
