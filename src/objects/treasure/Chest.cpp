/*
 * Fills in what the two kinds of chest hold and which gates they open. AnyChest plays the lid and
 * calls openLid, which calls giveContents, where IDNumber picks the item and the story marks that
 * go with it. If opendoors is set by then, openRoom follows once the lid has stood open for a
 * while, or when the room is left. A number without a case gives nothing.
 */
#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/scenes/Steps.h"
#include "core/things/Drops.h"
#include "core/things/Gates.h"
#include "core/ui/GUI.h"
#include "core/world/CameraController.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "objects/treasure/AnyChest.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

class Chest final : public AnyChest {
 public:
  explicit Chest(Vector3 at) : AnyChest("Chest", at, Large) {}

 private:
  // It gives at frame 6, one picture before the lid is fully open at 7.
  static constexpr Shape Large{{22, 16, 12}, 32, {16, 25}, 7, 6};

  // lift has just handed the controls back, so they have to be taken away again here.
  void keyPiece(ItemList piece, int achievement) {
    gives(piece);
    Game1::player->RemovePlayerControls = true;  // until the scene that follows
    Game1::Achievementer->CheckAchievment(achievement);
  }

  void openLid() override {
    constexpr int GeniesTrap = 101;  // no chest at all
    // The trap leaves out the whole of the usual opening: nothing is given and the chest is not
    // remembered as opened.
    if (IDNumber != GeniesTrap) return AnyChest::openLid();
    Alive = false;
    spawn<SmokePuff>(Position + Vector3{0, 0, -20}, 5.f, 6.f, true);
    steps::CS_GenieBoss::initScene();
  }

  void giveContents() override {
    Player& player = *Game1::player;
    switch (IDNumber) {
      case 0:
        return fewCoins(20, 30);
      case 27:
        return fewCoins(30, 50);
      case 2:
        // Setting it this late is enough, since Update looks at the flag only from the last frame
        // on.
        opendoors = true;
        [[fallthrough]];
      case 1:
        return gives(ItemList::Gold_Key);
      case 5:
        return gives(ItemList::HeartQ_1);
      case 10:
        Game1::Globals->reach(Globaler::jungles_talkToRevaze);
        return gives(ItemList::Bombs);
      case 11:
        player.HasFlippers = true;
        // The test must come before the assignment, or the sound would never play.
        if (!Game1::WaterLevelUp) Game1::playSoundCue(cue::LakeRises);
        Game1::WaterLevelUp = true;
        return gives(ItemList::Flippers);
      case 12:
        return gives(ItemList::GrappleHook);
      case 13:
        return gives(ItemList::RexTeleporter);
      case 14:
        Game1::Globals->reach(Globaler::lab_findCastleEntrance);
        return gives(ItemList::MirrorShield);
      case 21:
        return keyPiece(ItemList::KeyPiece1, 2);
      case 22:
        return keyPiece(ItemList::KeyPiece2, 3);
      case 23:
        return keyPiece(ItemList::KeyPiece3, 4);
      default:
        return;
    }
  }

  void openRoom() override {
    // In this level the door gates stay as they are and only walls numbered 9 sink. The camera
    // overriders go too, without counting as something opened.
    const bool cyclops = Game1::CurrentLevel->Name == "overworld-15x18.tmx";
    bool any = false;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (cyclops && thing->is("CameraOverrider")) thing->Alive = false;
      if (thing->is("DoorGate") && !cyclops)
        openGate(*thing);
      else if (thing->is("RaisingWall") && (!cyclops || thing->IDNumber == 9))
        lowerWall(*thing);
      else
        continue;
      any = true;
    }
    if (any) shake(8);
  }
};

OBJECT_KIND(Chest);

class Chest_Small final : public AnyChest {
 public:
  explicit Chest_Small(Vector3 at) : AnyChest("Chest_Small", at, Small) {}

 private:
  // Here the lid is fully open in the same frame, 3, in which it gives.
  static constexpr Shape Small{{16, 16, 8}, 23, {16, 18}, 3, 3};

  // Under deep water the lid can be neither opened nor lifted further.
  bool lidMoves() const override { return !isUnderWater(); }

  // Chests that a deed makes appear are known to the progress record, too.
  void tick() {
    static constexpr struct {
      std::string_view level;
      int contents;
      int Globaler::*chest;
    } Rewards[] = {{"mansion-4.tmx", 1, &Globaler::Mansion4Chest},
                   {"mansion-16.tmx", 1, &Globaler::Mansion16Chest},
                   {"mansion-20.tmx", 1, &Globaler::Mansion20Chest},
                   {"castle-7.tmx", 1, &Globaler::Castle7Chest},
                   {"revaze-8.tmx", 1, &Globaler::Revaze8Chest},
                   {"overworld-23x18.tmx", 3, &Globaler::Ow23x18Chest}};
    // Level and contents must both match, so other chests in the same level leave the record
    // alone.
    const std::string& level = Game1::LevelName;
    for (const auto& reward : Rewards)
      if (reward.level == level && reward.contents == IDNumber) Game1::Globals->*reward.chest = 2;
    // This one is told from others by its exact place, so moving it in the level means changing
    // these numbers too.
    if (level == "orrin-house4.tmx" && IDNumber == 0 && Position == Vector3{408, 0, 340})
      Game1::Globals->OrrinHouse4Chest = 2;
    if (IDNumber != 1 || (level != "castle-7.tmx" && level != "mansion-20.tmx")) return;
    opendoors = true;
    // openRoom looks for the camera mark with this number, which is no longer the number of the
    // contents.
    if (level == "castle-7.tmx") IDNumber = 4;  // the gates that it opens
  }

  void giveContents() override {
    Player& player = *Game1::player;
    Globaler& progress = *Game1::Globals;
    // Read before tick, which may change IDNumber: in castle-7 the 1 becomes 4, and she would get
    // a crystal instead of the key.
    const int contents = IDNumber;
    tick();
    switch (contents) {
      case 0:
        return fewCoins(20, 26);
      case 30:
        return manyCoins(30, 40);
      case 2:
        opendoors = true;
        [[fallthrough]];
      case 1:
        return gives(ItemList::Gold_Key);
      case 4:
        return gives(ItemList::Crystal);
      case 5:
        return gives(ItemList::Five_Gems);
      case 10:
        progress.foundBlueGem = true;
        return gives(ItemList::BlueGem);
      case 11:
        progress.foundGreenGem = true;
        return gives(ItemList::GreenGem);
      case 13:
        return gives(ItemList::CombatScroll);
      case 14:
        gives(ItemList::Honeycomb);
        return Game1::Gui->AddGuiTicker(IngredientList::HoneycombOLD, player.Count_Honeycombs);
      case 20:
        // Digging up this chest has set the state to 2; opening it moves the quest on.
        progress.sleepyManState = 3;
        return gives(ItemList::HeartQ_1);
      case 21:
        progress.Lighthouse_State = 5;
        return gives(ItemList::HeartQ_1);
      case 3:
        return gives(ItemList::HeartQ_1);
      case 22:
        progress.darklandsGhostTreasureState = 3;
        return gives(ItemList::Crystal);
      default:
        return;
    }
  }

  // Where a mark with its number stands, the camera shows the gates as they open.
  void openRoom() override {
    // If there is such a mark the opening is left to the camera, so no gate is touched here and
    // nothing shakes.
    if (Game1::CamController->showMark(IDNumber)) {
      Game1::CamController->OpenBoth = true;
      return;
    }
    bool any = false;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (!thing->is("DoorGate")) continue;
      openGate(*thing);
      any = true;
    }
    if (any) shake(8);
  }
};

OBJECT_KIND(Chest_Small);

}  // namespace
