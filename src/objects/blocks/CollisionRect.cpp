#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "state/Game1.h"

namespace {

// An unseen wall, ground that holds her back, mud in which she sinks to her ankles, or stone that stands out
// of the water.
class CollisionRect final : public LevelObject {
 public:
  explicit CollisionRect(Vector3 at) : LevelObject("CollisionRect", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = Collidable = Enemy_Collidable = true;
  }

  void Init() override {
    Collidable = SecondID != Mud;
    Enemy_Collidable =
        Collidable && SecondID != StopsSwimmers && SecondID != SlowsHer && SecondID != KeepsHerDry;
    if (SecondID != KeepsHerDry) return;
    constexpr int Rim = 8;  // the stone is that much wider than the box, as hers is wider than her feet
    const Rectangle box = GetRectangle();
    Game1::CurrentLevel->kerbs.push_back(
        {box.X - Rim, box.Y - Rim, box.Width + 2 * Rim, box.Height + 2 * Rim});
  }

  bool isPassedOver() const override { return SecondID >= SlowsHerStopsEnemies; }
  void onCollision(Axis axis, Player& player) override {
    if (SecondID == SlowsHerStopsEnemies || SecondID == SlowsHer)
      player.SlowPlayer = true;
    else if (SecondID == KeepsHerDry)
      player.OnKerb = true;
    else
      LevelObject::onCollision(axis, player);
  }

  void Update(GameTime) override {
    Player& player = *Game1::player;
    if (SecondID == Mud && GetRectangle().Intersects(player.GetRectangle())) player.InGrass_Mire = true;
    if (SecondID == StopsSwimmers) Collidable = player.InWater;
    if (SecondID == StopsWalkers) Collidable = !player.InWater;
  }

 private:
  enum { StopsAll, StopsSwimmers, StopsWalkers, SlowsHerStopsEnemies, SlowsHer, KeepsHerDry, Mud };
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
