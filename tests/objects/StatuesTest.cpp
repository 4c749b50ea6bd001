#include "Journey.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/Find.h"

TEST(SixShrinesPleaseAGod) {
  Journey journey;
  journey.build("a.tmx", thing("FrogStatue", 160, 80));
  journey.build("b.tmx");
  journey.go("a.tmx");
  Player& raze = *Game1::player;
  raze.Position = {640, 0, 374};
  raze.Direction = facing::Up;
  Game1::Globals->DonatedOranges = 5;
  journey.wait(40);
  expect(raze.ShowOpenButton, false, "she has no orange");
  raze.GiveIngredient(IngredientList::Orange, 2, false);
  journey.wait(2);
  expect(raze.ShowOpenButton, true);
  journey.press(A);
  journey.wait(40);
  expect(raze.Items_Count[int(IngredientList::Orange)], 1);
  expect(Game1::Globals->DonatedOranges, 6);
  expect(raze.PickedUpObject, false, "the fruit is on the shrine now");
  expect(Game1::Narrator->DLines.size(), 1u, "the frog god smiles upon her");
  journey.go("b.tmx");
  journey.go("a.tmx");
  eachThing("FrogStatue", [](LevelObject& shrine) { expect(shrine.Frame, 1, "and keeps it"); });
}

TEST(SheIsFreeAgainIfHerOfferingBreaks) {
  Journey journey;
  journey.build("a.tmx", thing("FrogStatue", 160, 80));
  journey.go("a.tmx");
  Player& raze = *Game1::player;
  raze.Position = {640, 0, 374};
  raze.Direction = facing::Up;
  journey.wait(40);
  raze.GiveIngredient(IngredientList::Orange, 1, false);
  journey.wait(2);
  journey.press(A);
  journey.wait(5);
  eachThing("PickUpableGeneric", [](LevelObject& fruit) { fruit.Alive = false; });
  journey.wait(90);
  journey.hold(Down, 60);
  expect(raze.Position.Z > 400, true);
}

TEST(ABombInHerHandsIsNoOffering) {
  Journey journey;
  journey.build("a.tmx", thing("FrogStatue", 160, 80));
  journey.go("a.tmx");
  Player& raze = *Game1::player;
  raze.Position = {640, 0, 374};
  raze.Direction = facing::Up;
  journey.wait(40);
  raze.GiveIngredient(IngredientList::Orange, 1, false);
  raze.Ability[0] = makeItem("E_Bombs");
  Pad::press(B);
  journey.wait(30);
  expect(raze.HoldingBomb, true);
  journey.press(A);
  journey.wait(60);
  Pad::release(B);
  expect(raze.Items_Count[int(IngredientList::Orange)], 1);
  journey.hold(Down, 60);
  expect(raze.Position.Z > 400, true, "she can walk away");
}
