/*
 * Turns a canal to slime and back, in step with a saved state that runs from Slimy through Clean
 * to Thanked. While it is Slimy, the constructor dyes the level anew, and in the sewer Update
 * waits until no enemy is left; a flash then leads to clearSlime, which saves Clean and dyes the
 * level back. Outside the sewer, a scene built in the Clean state waits until the player has come
 * far enough down the map, and the heart piece she gets there moves the state on to Thanked.
 */
#include <utility>

#include "core/effects/Particle.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/world/AnimatedTile.h"
#include "framework/CueNames.h"
#include "framework/Ref.h"
#include "state/Globaler.h"

namespace {

// Blockburg's canal runs green with slime, and what makes it lives in the sewer.
class CS_LabSlime final : public CutScene {
 public:
  CS_LabSlime() {
    giveHeart = state == Clean && !isInSewer();
    if (state == Slimy) {
      dye(true);
    } else if (!giveHeart) {
      // Reached in the sewer once it is Clean, and everywhere once the thanks are over.
      Game1::CurrentLevel->Enemies.clear();
      for (const auto& particle : Game1::Particles) particle->Alive = false;
    }
  }

  void Update(GameTime time) override {
    if (giveHeart && Game1::player->Position.Z > 512 && !Game1::player->EnteringDoor) giveHeartPiece();
    if (isInSewer() && state == Slimy && !hasCompleted && Game1::CurrentLevel->Enemies.empty()) {
      // The state stays Slimy for the half second until clearSlime runs, so without this flag the
      // flash and the call would start again on each Update.
      hasCompleted = true;
      flashWhite(0.5f);
      after(0.5f, &CS_LabSlime::clearSlime);
    }
    CutScene::Update(time);
  }

  void talkAboutSlime() {
    if (state != Slimy) return;
    turnToVillager();
    says("Villager: Don't drink the water! The sewers are full of slime! It waved at me this morning!");
    says("Villager: You're a knight, aren't you? Could you go down there? We'll hold your nose for you.");
  }

 private:
  enum States { Slimy, Clean, Thanked };

  static bool isInSewer() { return Game1::CurrentLevel->Name == "overworld-16x17-sewer.tmx"; }

  static void turnToVillager() {
    constexpr float ByTheBridge = 300;
    Player& raze = *Game1::player;
    eachThing("NPC_2", [&](LevelObject& villager) {
      // Villagers farther off than 300 keep their pose. Should several be near, the last of them
      // gives the speaker's place.
      if (villager.Position.DistanceTo(raze.Position) > ByTheBridge) return;
      turnPerson(villager, raze.Position);
      raze.lookAt(villager.Position);
      Game1::Dialoger->speaker = villager.Position;
    });
  }

  // Green or clear: the water of the canal, and all that it runs through.
  static void dye(bool green) {
    constexpr struct {
      int water, slime;  // the first of five
    } Tiles[] = {{194, 160}, {2785, 2741}, {2845, 2801}, {2905, 2861}};
    Level& level = *Game1::CurrentLevel;
    level.slime.reset();
    if (green) level.slime = {170, 230, 90};
    for (int row = 0; row < level.Height; ++row)
      for (int column = 0; column < level.Width; ++column) {
        Tile tile = level.Grid_2.at(row, column);
        for (const auto& [water, slime] : Tiles) {
          if (green && tile.id == water) tile.id = slime;
          // Back from slime, any of five ids in a row counts: 160 to 164 all become 194. The other
          // way a single id is looked for, 194, and it becomes 160.
          if (!green && tile.id >= slime && tile.id < slime + 5) tile.id = water;
        }
        level.Grid_2.set(row, column, tile);
      }

    constexpr std::pair<std::string_view, std::string_view> Looks[] = {
        {"labyrinth/waterFall-16x16x8", "labyrinth/slimeFall-16x16x8"},
        {"Overworld/singlePillar-7x29x1", "labyrinth/slimePillar-7x29x1"},
        {"labyrinth/waterPipe-28x30x1", "labyrinth/slimeWaterPipe-28x30x1"},
        {"labyrinth/waterMouth-44x36x2", "labyrinth/slimeMouth-44x36x2"},
        {"labyrinth/canalDuck-30x30x4", "labyrinth/slimeHand-30x30x4"}};
    // Counted beforehand, so that pieces added while the loop runs are not walked as well.
    const int pieces = int(level.Animations.size());
    for (int i = 0; i < pieces; ++i) {
      AnimTile& old = *level.Animations[i];
      for (const auto& [clean, slimy] : Looks) {
        // Nothing is taken out of the list here. A replaced piece just gets opacity 0, which keeps
        // it from being replaced a second time.
        if (old.opacity == 0 || old.name != (green ? clean : slimy)) continue;
        AnimTile& dyed = level.placeScenery(green ? slimy : clean, old.position, old.zDepth);
        dyed.additionalZdepth = old.additionalZdepth;
        dyed.fps = old.fps;
        old.opacity = 0;
      }
    }
  }
  void clearSlime() {
    Game1::playSoundCue(cue::SecretFound);
    state = Clean;
    dye(false);
  }

  void giveHeartPiece() {
    // Put down first, or Update would start these lines again on its next call.
    giveHeart = false;
    turnToVillager();
    says("Villager: Look at our water! You can see the bottom! And what we've thrown in there!");
    says("Villager: Please, take this as a token of our appreciation.", &CS_LabSlime::getHeart);
  }
  void getHeart() {
    give(ItemList::HeartQ_1);
    // Saved together with the gift: a scene built anew before this still finds Clean and offers
    // the heart again.
    state = Thanked;
  }

  int& state = Game1::Globals->labSlimeState;
  bool giveHeart = false;  // once she comes down the square
  bool hasCompleted = false;
};

SCENE(CS_LabSlime);

}  // namespace

SCENE_STEP(CS_LabSlime, talkAboutSlime);
