/*
 * Turns a marked spot into its find when GiveAway is called. IDNumber chooses between a chest that
 * rises beside the spot and a find that comes out directly: coins, a gem, a crystal or a snake.
 * Init runs on each entry and either hides a spot whose quest is not far enough, or puts back the
 * chest of one already dug. The quest states set here are carried on by the small chest when it is
 * opened.
 */
#include <cmath>

#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "core/world/Remembered.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

// A place to dig. Some hide what a quest speaks of, and nothing before.
class BuriedTreasure final : public LevelObject {
 public:
  explicit BuriedTreasure(Vector3 at) : LevelObject("BuriedTreasure", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = true;
    // Velocity doesn't move the spot: Y is the opacity of its mark, and any X but 0 hides it.
    Velocity.Y = 1;
  }

  void Init() override {
    // Frame must be set before Init. A dug spot skips the quest tests, as only its chest matters
    // now.
    if (Frame == Dug) return standChestAgain();
    const Globaler& story = *Game1::Globals;
    if (IDNumber == Sleeper) Alive = story.sleepyManState > 0;
    if (IDNumber == Ghost) Alive = story.darklandsGhostTreasureState > 0;
    if (IDNumber == Lighthouse) Alive = story.Lighthouse_State > 2;
  }

  void GiveAway() {
    if (!Alive) return;
    // Cleared first, so that a second dig finds nothing.
    Alive = false;
    remember(*this);
    if (LevelObject* chest = placeChest()) return raise(*chest);
    if (IDNumber == Anything) giveAnything();
    if (IDNumber == Gem) giveGem();
    if (IDNumber == QuarterCrystal) Game1::player->GiveItem(ItemList::Crystal, true);
  }

  void Draw(SpriteBatch& batch) override {
    const bool isMarked = Velocity.X == 0;
    if (!isMarked) return;
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {480, 0, 16, 16},
                                      .colour = Color::White * Velocity.Y,
                                      .depth = 2.1f});
  }

 private:
  enum { Buried, Dug };  // frames
  enum { Anything, Gem, Sleeper, Ghost, QuarterCrystal, CoinChest, Lighthouse };

  void giveAnything() {
    // Of twenty equal chances one is a snake, nine are 18 to 20 coins and ten are a gem.
    const int luck = Game1::Next(20);
    if (luck == 0)
      Game1::CurrentLevel->placeEnemy("Snake", Position + Vector3{0, 0, 32});
    else if (luck < 10)
      makeCoins(Game1::Next(18, 21));
    else
      giveGem();
  }

  // It jumps out towards her.
  void giveGem() {
    Vector3 speed = Game1::GetRandomVelocity(2, 5, 2, 3);
    // A throw up the screen is mirrored, so the gem comes down it.
    speed.Z = std::abs(speed.Z);
    constexpr int GemPickUp = 38;
    popUp(dropPickUp({Position.X, 16, Position.Z}, GemPickUp, speed));
  }

  void makeCoins(int amount) {
    for (int i = 0; i < amount; ++i)
      dropCoin(Position, {Game1::RandomFloat(-1000, 1000, 100), Game1::RandomFloat(500, 900, 100),
                          Game1::RandomFloat(200, 800, 100)});
  }

  // Some treasures are a chest; null for the others.
  LevelObject* placeChest() const {
    // The contents are the IDNumber that Chest_Small reads. The Ghost's spot, for one, places a
    // chest with 22, which pays a crystal.
    static constexpr struct {
      int mark, contents;
    } Chests[] = {{Sleeper, 20}, {Ghost, 22}, {CoinChest, 0}, {Lighthouse, 21}};
    for (const auto& row : Chests) {
      if (row.mark != IDNumber) continue;
      LevelObject& chest = Game1::CurrentLevel->place("Chest_Small", Position + Vector3{40, 0, 48});
      chest.IDNumber = row.contents;
      return &chest;
    }
    return nullptr;
  }

  // Open or not, as she has left it.
  void standChestAgain() const {
    if (LevelObject* chest = placeChest()) Remembered(*Game1::CurrentLevel).restore(*chest);
  }

  void raise(LevelObject& chest) {
    Globaler& story = *Game1::Globals;
    // The chest swells from nothing to its full scale of 4; the Sleeper's starts at 1.
    chest.Scale = IDNumber == Sleeper ? 1 : 0;
    chest.scaleThis(4, 0.125f, false, 0, 0);
    // These states mean that the chest is out but unopened; Chest_Small raises them to 3, 3 and 5.
    if (IDNumber == Sleeper) story.sleepyManState = 2;
    if (IDNumber == Ghost) story.darklandsGhostTreasureState = 2;
    if (IDNumber == Lighthouse) story.Lighthouse_State = 4;
    if (IDNumber != CoinChest) return;
    // A height above 0 makes AnyChest's fall take over, and the upward speed keeps it from waiting
    // for her to finish showing a find. It comes down too slowly to bounce.
    chest.Position.Y = 1;
    chest.Velocity.Y = 3;
    Game1::playSoundCue(cue::BigSplash, Position);
  }
};

OBJECT_KIND(BuriedTreasure);

}  // namespace

OBJECT_STEP(BuriedTreasure, GiveAway);
