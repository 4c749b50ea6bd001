#pragma once

#include <string_view>

// Where the game reports what has been achieved. There is nobody to tell yet but the log.
class Achievements_Steam {
 public:
  void CheckAchievment(int number);  // 1 to 20
  void AchieveStat(std::string_view statName, int statNum);
};
