/*
 * Lets her offer an orange at a frog's shrine in a small built level, and checks what becomes of
 * the fruit, the count of gifts and her freedom to move. A second, empty level is there so that
 * she can leave and come back.
 */
#include "Journey.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/Find.h"

namespace {

// She stands before a frog's.
struct Shrine : Journey {
  Shrine() {
    build("a.tmx", thing("FrogStatue", 160, 80));
    build("b.tmx");
    go("a.tmx");
    raze.Position = {640, 0, 374};
    raze.Direction = facing::Up;
    wait(40);
  }
  int oranges() const { return raze.Items_Count[int(IngredientList::Orange)]; }
  // This walks her from Z 374 past 400, so a test asks it last.
  bool letsHerGo() {
    hold(Down, 60);
    return raze.Position.Z > 400;
  }

  // Initialised before the constructor's body, which already uses it.
  Player& raze = *Game1::player;
};

}  // namespace

TEST(SixShrinesPleaseAGod) {
  Shrine frogs;
  Game1::Globals->DonatedOranges = 5;
  expect(frogs.raze.ShowOpenButton, false, "she has no orange");
  frogs.raze.GiveIngredient(IngredientList::Orange, 2, false);
  frogs.wait(2);
  expect(frogs.raze.ShowOpenButton, true);
  frogs.press(A);
  frogs.wait(40);
  expect(frogs.oranges(), 1);
  expect(Game1::Globals->DonatedOranges, 6);
  expect(frogs.raze.PickedUpObject, false, "the fruit is on the shrine now");
  expect(Game1::Narrator->DLines.size(), 1u, "the frog god smiles upon her");
  // Coming back loads the shrine anew, so its frame must come from what was remembered.
  frogs.go("b.tmx");
  frogs.go("a.tmx");
  eachThing("FrogStatue", [](LevelObject& shrine) { expect(shrine.Frame, 1, "and keeps it"); });
}

TEST(SheIsFreeAgainIfHerOfferingBreaks) {
  Shrine frogs;
  frogs.raze.GiveIngredient(IngredientList::Orange, 1, false);
  frogs.wait(2);
  frogs.press(A);
  frogs.wait(5);
  // Five updates after the press the offering is still under way.
  eachThing("PickUpableGeneric", [](LevelObject& fruit) { fruit.Alive = false; });
  frogs.wait(90);
  expect(frogs.letsHerGo(), true);
}

TEST(ABombInHerHandsIsNoOffering) {
  Shrine frogs;
  frogs.raze.GiveIngredient(IngredientList::Orange, 1, false);
  frogs.raze.Ability[0] = makeItem("E_Bombs");
  Pad::press(B);
  frogs.wait(30);
  expect(frogs.raze.HoldingBomb, true);
  frogs.press(A);
  frogs.wait(60);
  Pad::release(B);
  expect(frogs.oranges(), 1);
  expect(frogs.letsHerGo(), true);
}
