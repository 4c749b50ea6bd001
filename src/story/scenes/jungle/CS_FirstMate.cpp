/*
 * Stages the words before a boss fight, or the room as it is afterwards. The constructor chooses
 * by the objective; before the fight it places the enemy, and a chain of lines runs to goPlayer,
 * which starts the fight and frees the player. In between, the narrators' quarrel turns the mate
 * wild and back, and crewIs changes the crew in the background along with him.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/AnimatedTile.h"
#include "state/Globaler.h"

namespace {

// The pirates' first mate is at home, and he has manners.
class CS_FirstMate final : public CutScene {
 public:
  CS_FirstMate() {
    // Returns before the enemy is placed, so mate stays null on this branch. The steps that use it
    // are reached through firstDialog, which is not set going here.
    if (objective() > Globaler::jungles_getBombs) {
      placeChest({mapCenter.X, 0, 256}, 10, true);
      crewIsShocked();
      return;
    }
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    mate = &Game1::CurrentLevel->placeEnemy("BossFirstMate", {mapCenter.X, 0, 224});
    sendPlayer({mapCenter.X, 0, Game1::player->Position.Z - 64}, facing::Up);
    tweener.after(0.5f).then(this, &CS_FirstMate::closeGate);
    after(1.2f, &CS_FirstMate::firstDialog);
  }

  void crewIsShocked() { crewIs(Shocked); }

 private:
  static void closeGate() { Game1::CurrentLevel->place("DoorGate", {448, 0, 500}).Velocity = {2, 1, 0}; }

  void firstDialog() {
    says(
        "First Pri-Mate: Goodness me! The least you can do is knock before rudely intruding into one's "
        "abode!");
    says("First Pri-Mate: What discourtesy among today's youth! Like wild animals, I must say.",
         &CS_FirstMate::firstNarrator);
  }
  void firstNarrator() {
    narrates(1, "Zavud: Are you kidding, Grandpa? It's a monkey! He should talk like a monkey!",
             &CS_FirstMate::dialog2);
  }
  enum Moods { Mixed, Wild, Shocked };
  static void crewIs(Moods mood) {
    // A row holds one frame list for each mood, in the order of the enum: Wild is 1, so a Teal
    // sailor gets {0, 1, 0, 1} and another {5, 6, 7}. A new mood needs an entry in both rows.
    static const std::vector<int> Red[] = {{0}, {5, 6, 7}, {0, 0, 0}},
                                  Teal[] = {{0}, {0, 1, 0, 1}, {2, 2, 2}};
    for (AnimTile* sailor : Game1::CurrentLevel->Animations)
      if (contains(sailor->name, "holdCrew"))
        sailor->frameOrder = (contains(sailor->name, "Teal") ? Teal : Red)[mood];
  }
  void dialog2() {
    steps::BossFirstMate::GoWild(*mate);
    crewIs(Wild);  // at last he is one of them
    says("First Pri-Mate: Ahhh Ahhh, Oooh Oooh!", &CS_FirstMate::narrator2);
  }
  void narrator2() {
    steps::BossFirstMate::StopShort(*mate);
    crewIs(Mixed);
    narrates(11, "Raze: No, stop changing the story, <D>Zavud! I like the smart monkey!",
             &CS_FirstMate::dialog3);
  }
  void dialog3() {
    says(
        "First Pri-Mate: *cough* Pardon me. I must've swallowed a piece of banana peel unaware during "
        "brunch.");
    says("First Pri-Mate: Now, to teach you some manners. Primitive behavior shan't be tolerated!",
         &CS_FirstMate::goPlayer);
  }
  void goPlayer() {
    Game1::SwitchBGMusic("KM2_Boss_Mini", 2, 1);
    mate->StartFight();
    releasePlayer();
  }

  Enemy* mate = nullptr;
};

SCENE(CS_FirstMate);

}  // namespace

SCENE_STEP(CS_FirstMate, crewIsShocked);
