#include "Bench.h"
#include "Play.h"
#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/List.h"

// From the file to a level that can be played.
BENCH(level_build) {
  static Play game("overworld-20x20.tmx");
  return time([] { Level::load("overworld-20x20.tmx"); });
}

namespace {

struct Post final : LevelObject {
  explicit Post(Vector3 at) : LevelObject("Post", at, false) {
    Size = {4, 0, 4};
    Enemy_Collidable = true;
  }
};

// Walks about, and at whoever comes near.
struct Walker final : Enemy {
  explicit Walker(Vector3 at) : Enemy("Rat", at) { Size = {8, 8, 6}; }
  void Update(GameTime time) override {
    if (timeIsUp(time.ms)) {
      SecondTimer = Game1::Next(500, 1500);
      Velocity = GetNewVelocity(2);
    }
    endUpdate(time);
  }
};

// An update of the running game with 200 things, 60 enemies and 500 particles, or so many times as much of
// each in a level so many times as long.
double updateCrowd(int times) {
  static Play game("overworld-20x20.tmx");
  static Level* crowd = nullptr;
  if (!crowd) {
    Game1::CurrentLevel = crowd = Lifetime::make<Level>("crowd.tmx", 40, 40 * times);
    Game1::player->Health = Game1::player->MaxHealth = 1000000;
  }
  auto somewhere = [] {
    return Vector3{float(Game1::Next(100, 2400)), 0, float(Game1::Next(100, crowd->Height * 64 - 100))};
  };
  // Dust that nobody sees is gone at once.
  auto inView = [] {
    Vector2 view = Game1::Camera->finalPosition;
    return Vector3{view.X + float(Game1::Next(-500, 500)), 0, view.Y + float(Game1::Next(-300, 300))};
  };
  while (crowd->LevelObjects.size() < 200 * times) crowd->LevelObjects.add(Lifetime::make<Post>(somewhere()));
  while (crowd->Enemies.size() < 60 * times) crowd->Enemies.add(Lifetime::make<Walker>(somewhere()));
  while (Game1::Particles.size() < 500 * times) spawn<P_Dust>(inView(), Vector3{1, 4, 0}, Vector3{1, 1, 1});
  return time([] { game.wait(1); });
}

}  // namespace

BENCH(world_update) { return updateCrowd(1); }
BENCH(world_update_10x) { return updateCrowd(10); }
