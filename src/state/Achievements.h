#pragma once

#include <string_view>

#include "framework/Values.h"

class SpriteBatch;

// Where the game reports what has been achieved. There is nobody to tell yet but the log.
class Achievements_Steam {
 public:
  void CheckAchievment(int number);  // 1 to 20
  void AchieveStat(std::string_view statName, int statNum);
  void Update() {}
  void DrawGamer(SpriteBatch&, Vector2, Color) {}  // the player's name, where a service knows one
};

// Would hear the service's answers.
struct SteamHelper {
  static SteamHelper& GetInstance() {
    static SteamHelper helper;
    return helper;
  }
  void InitializeCallbacks() {}
};
