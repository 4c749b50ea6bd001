/*
 * Prepares the builders' site by the river for the stage the story has reached, and plays the talk
 * that ends their work. The constructor first removes the things that don't belong to the stage,
 * then the scenery, and either makes the river impassable or, from dark_crossBridge on, clears the
 * way. completed() walks the player up to the builders; youDidIt, sayFarewell and mapIsNew follow
 * by callbacks. On the way the objective moves to dark_headToOwl, so that a later visit finds the
 * bridge open and the builders gone.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/world/AnimatedTile.h"
#include "state/Globaler.h"

namespace {

// Two builders and a river. What stands on their site depends on how far they have got.
class CS_BridgeConstruction final : public CutScene {
 public:
  CS_BridgeConstruction() {
    const int now = objective();
    // The predicates name what stays, and the rest of the site goes: first CuttableGeneric things
    // and signs stay without builders, then Barb alone, and from dark_crossBridge the collision
    // shapes, with both builders at that one objective.
    if (now < Globaler::dark_headToConstruction)
      clearSite([](const LevelObject& thing) { return thing.is("CuttableGeneric") || thing.is("Sign"); });
    else if (now < Globaler::dark_crossBridge)
      clearSite([](const LevelObject& thing) { return thing.IDNumber == Barb; });
    else
      clearSite([&](const LevelObject& thing) {
        const bool isBuilder = thing.IDNumber == Barb || thing.IDNumber == Betty;
        return thing.is("FortyFiveDegree") || thing.is("CollisionRect") ||
               (isBuilder && now == Globaler::dark_crossBridge);
      });
    if (now < Globaler::dark_crossBridge)
      leaveUnbuilt();
    else
      openBridge();
    if (now == Globaler::dark_crossBridge)
      Game1::CurrentLevel->place("SpawnDialogRect", {960, 0, 1212}).Size = {212, 0, 132};
  }

  // --- She sets foot on the bridge
  void completed() {
    leadPlayer({1068, 0, 1280}, facing::Up);
    Game1::player->completion = {this, &CS_BridgeConstruction::youDidIt};
  }

 private:
  enum Builders { Barb = 69, Betty };
  static constexpr Rectangle killRect{964, 1140, 760, 356};
  // What survives keepScenery, matched by full name. The water pieces stand in both lists, since
  // they would otherwise be taken out with the rest.
  static constexpr std::string_view Unbuilt[] = {"Overworld/waterGrass-9x11x1", "Overworld/waterWave-5x3x13",
                                                 "Overworld/lumber-21x28x1", "Overworld/bridgeUnderC-32x38x1",
                                                 "Overworld/singlePillar-7x29x1"};
  static constexpr std::string_view Built[] = {
      "Overworld/waterGrass-9x11x1", "Overworld/waterWave-5x3x13", "Overworld/bridge-110x38x1",
      "Overworld/pillarsWithRope-119x29x1", "Overworld/shadowPostOffice-54x22x1"};

  // Just the position point counts, from 964 to 1724 across and from 1140 to 1496 down. A thing
  // that merely reaches into the site stays.
  static bool isOnSite(Vector2 at) { return killRect.Contains(toInt(at.X), toInt(at.Y)); }

  template <class Keep>
  static void clearSite(Keep stays) {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (isOnSite(lying(thing->Position)) && !stays(*thing)) thing->Alive = false;
  }
  template <class Names>
  static void keepScenery(const Names& names) {
    for (AnimTile* tile : Game1::CurrentLevel->Animations)
      if (isOnSite(tile->position) && !isIn(names, std::string_view(tile->name))) tile->Alive = false;
  }
  static void leaveUnbuilt() {
    keepScenery(Unbuilt);
    for (std::string_view beyondSite :
         {"Overworld/bridgePlanDone-56x50x1", "Overworld/pillarsWithRope-119x29x1"})
      Game1::CurrentLevel->removeScenery(beyondSite);
    // Both ends are barred, and between them is only the river, also in the row into which the hump reaches.
    for (int column = 18; column <= 25; ++column) {
      // Columns 18 and 25 become walls in rows 19 and 20; columns 19 to 24 become deep water in
      // rows 18 to 20.
      const bool isEnd = column == 18 || column == 25;
      for (int row = isEnd ? 19 : 18; row <= 20; ++row)
        Game1::CurrentLevel->Grid_Collision.set(row, column, isEnd ? ground::Wall : ground::DeepWater);
    }
  }
  static void openBridge() {
    keepScenery(Built);
    Game1::CurrentLevel->removeScenery("Overworld/bridgePlan-56x50x1");
    // The grid isn't touched here: the level's own values hold for the finished bridge, and boxes
    // go if their corner lies on the site.
    Game1::CurrentLevel->Coll_Anims.removeIf([](Rectangle box) { return killRect.Contains(box.X, box.Y); });
  }

  static void turnBuilders(Poses bettys, Poses barbs) {
    eachThing("NPC_2", [&](LevelObject& person) {
      if (person.IDNumber == Betty) pose(person, bettys);
      if (person.IDNumber == Barb) pose(person, barbs);
    });
  }

  void youDidIt() {
    Game1::player->Direction = facing::Up;
    // Progress is recorded before the first line, so it doesn't hang on the talk being heard out.
    Game1::Globals->reach(Globaler::dark_headToOwl);
    turnBuilders(ToTheRight, ToTheLeft);  // to each other
    says("Betty: It's the knight who saved me from the wolves! Look, Barb! I told you she was small!");
    says("Barb: And I told you not to wander into caves, Betty. Twice. I put up a sign.",
         &CS_BridgeConstruction::sayFarewell);
  }
  void sayFarewell() {
    turnBuilders(Ahead, Ahead);
    says("Betty: What matters is that I lived, and we finished the bridge in record time! Eleven nails!");
    says("Barb: Be careful over there, Miss Knight. They say it's haunted. I built no way back.");
    says("Betty: Farewell! And thank you! Don't jump in the middle!", &CS_BridgeConstruction::mapIsNew);
  }
  void mapIsNew() {
    Game1::player->RemovePlayerControls = false;
    updateMap();
  }
};

SCENE(CS_BridgeConstruction);

}  // namespace

SCENE_STEP(CS_BridgeConstruction, completed);
