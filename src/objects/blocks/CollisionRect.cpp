#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "state/Game1.h"

namespace {

// An unseen wall, ground that holds her back, or stone that stands out of the water.
class CollisionRect final : public LevelObject {
 public:
  explicit CollisionRect(Vector3 at) : LevelObject("CollisionRect", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = Collidable = Enemy_Collidable = true;
  }

  void Init() override {
    Enemy_Collidable = SecondID != StopsSwimmers && SecondID != SlowsHer && SecondID != KeepsHerDry;
  }

  void onCollision(Axis axis, Player& player) override {
    if (SecondID == SlowsHerStopsEnemies || SecondID == SlowsHer)
      player.SlowPlayer = true;
    else if (SecondID == KeepsHerDry)
      player.OnKerb = true;
    else
      LevelObject::onCollision(axis, player);
  }

  void Update(GameTime) override {
    if (SecondID == StopsSwimmers) Collidable = Game1::player->InWater;
    if (SecondID == StopsWalkers) Collidable = !Game1::player->InWater;
  }

 private:
  enum { StopsAll, StopsSwimmers, StopsWalkers, SlowsHerStopsEnemies, SlowsHer, KeepsHerDry };
};

OBJECT_KIND(CollisionRect);

// Marks a piece of the floor for whoever builds a level, and does nothing.
class FloorCZDepthRect final : public LevelObject {
 public:
  explicit FloorCZDepthRect(Vector3 at) : LevelObject("FloorCZDepthRect", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = true;
  }
};

OBJECT_KIND(FloorCZDepthRect);

}  // namespace
