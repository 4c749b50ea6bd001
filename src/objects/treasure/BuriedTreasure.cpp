#include <cmath>

#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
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
    Velocity.Y = 1;
  }

  void Init() override {
    const Globaler& story = *Game1::Globals;
    if (IDNumber == Sleeper) Alive = story.sleepyManState > 0;
    if (IDNumber == Ghost) Alive = story.darklandsGhostTreasureState > 0;
    if (IDNumber == Lighthouse) Alive = story.Lighthouse_State > 2;
  }

  void GiveAway() {
    if (!Alive) return;
    Alive = false;
    remember(*this);
    Globaler& story = *Game1::Globals;
    switch (IDNumber) {
      case Anything:
        return giveAnything();
      case Gem:
        return giveGem();
      case Sleeper:
        raiseChest(20, 0, 1);
        story.sleepyManState = 2;
        return;
      case Ghost:
        raiseChest(22, 40);
        story.darklandsGhostTreasureState = 2;
        return;
      case QuarterCrystal:
        return Game1::player->GiveItem(ItemList::Crystal, true);
      case CoinChest: {
        LevelObject& chest = raiseChest(0, 40);
        chest.Position.Y = 1;
        chest.Velocity.Y = 3;
        return Game1::playSoundCue(cue::BigSplash, Position);
      }
      case Lighthouse:
        raiseChest(21, 40);
        story.Lighthouse_State = 4;
        return;
    }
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
  enum { Anything, Gem, Sleeper, Ghost, QuarterCrystal, CoinChest, Lighthouse };

  void giveAnything() {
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
    speed.Z = std::abs(speed.Z);
    constexpr int GemPickUp = 38;
    popUp(dropPickUp({Position.X, 16, Position.Z}, GemPickUp, speed));
  }

  void makeCoins(int amount) {
    for (int i = 0; i < amount; ++i)
      dropCoin(Position, {Game1::RandomFloat(-1000, 1000, 100), Game1::RandomFloat(500, 900, 100),
                          Game1::RandomFloat(200, 800, 100)});
  }

  LevelObject& raiseChest(int contents, float aside, float fromScale = 0) {
    LevelObject& chest = Game1::CurrentLevel->place("Chest_Small", Position + Vector3{aside, 0, 48});
    chest.IDNumber = contents;
    chest.Scale = fromScale;
    chest.scaleThis(4, 0.125f, false, 0, 0);
    return chest;
  }
};

OBJECT_KIND(BuriedTreasure);

}  // namespace

OBJECT_STEP(BuriedTreasure, GiveAway);
