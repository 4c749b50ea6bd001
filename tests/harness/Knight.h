#pragma once

#include <algorithm>
#include <cmath>

#include "Hero.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"

// Somebody who fights well enough, and has hearts to spare.
struct Knight : Hero {
  Knight(std::string_view level, Entry entry) : Hero(level, entry) { raze().MaxHealth = raze().Health = 40; }

  Player& raze() { return *Game1::player; }
  static bool isFree() {
    const Player& raze = *Game1::player;
    return !raze.RemovePlayerControls && raze.CurrentAnimation != Animations::GetItem && !somebodySpeaks();
  }
  static Enemy* foe(std::string_view name) {
    for (Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->Name == name && enemy->Alive) return enemy;
    return nullptr;
  }

  // Into another level: through a door, or right to a place.
  void enter(std::string_view level, int door, Vector3 at = {}) {
    Game1::FadeNewDoorType = 0;
    Game1::FadeNewDoorNumber = door;
    Game1::ChangeLevel(door, level);
    if (door == 0) raze().Position = raze().LastSafePosition = at;
    wait(40);
  }

  // Straight at it, like a child: through water, arms and all.
  void rush(Vector3 at, int updates) {
    while (updates-- > 0) {
      const Vector3 way = at - raze().Position;
      if (std::abs(way.X) <= 6 && std::abs(way.Z) <= 6) break;
      lean(Left, way.X < -6);
      lean(Right, way.X > 6);
      lean(Up, way.Z < -6);
      lean(Down, way.Z > 6);
      wait(1);
    }
    for (const Pad::Button way : {Left, Right, Up, Down}) lean(way, false);
  }
  void face(Vector3 at) {
    const Vector3 way = at - raze().Position;
    if (std::abs(way.X) > std::abs(way.Z))
      hold(way.X > 0 ? Right : Left, 2);
    else
      hold(way.Z > 0 ? Down : Up, 2);
  }
  // True once it is beaten; false if it took too long or cannot be reached any more.
  bool beat(std::string_view name, int seconds) {
    int patience = 15;
    for (int blows = seconds * 4; blows > 0 && patience > 0; --blows) {
      Enemy* enemy = foe(name);
      if (!enemy) return true;
      if (!enemy->CanAttack()) {
        --patience;
        wait(10);
        continue;
      }
      patience = 15;
      if (enemy->GetDistanceToPlayer() > 90) {
        rush(enemy->Position + Vector3{0, 0, std::max(60.f, 2 * enemy->Size.Z + 24)}, 15);
        if (enemy->GetDistanceToPlayer() > 110) continue;
      }
      face(enemy->Position);
      press(A);
      wait(10);
    }
    return false;
  }
  void openChest(int contents) {
    wait(200);
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->Name == "Chest" && thing->IDNumber == contents) {
        walkTo(thing->Position.X, thing->Position.Z + 50);
        break;
      }
    hold(Up, 10);
    press(A);
    wait(60);
  }

  // Her torch, held to one pot after the other.
  void lightPots() {
    for (int tries = 40; tries > 0; --tries) {
      const LevelObject* dark = nullptr;
      eachThing("FirePot", [&](const LevelObject& pot) {
        if (pot.Frame == 0 && (!dark || pot.GetDistanceToPlayer() < dark->GetDistanceToPlayer())) dark = &pot;
      });
      if (!dark) return;
      walkTo(dark->Position.X, dark->Position.Z + 48);
      Pad::press(B);
      hold(Up, 12);
      wait(20);
      Pad::release(B);
      wait(1);
    }
  }
};
