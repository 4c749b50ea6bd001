/*
 * Writes achievements and stats to the log and keeps no record, so a repeated call logs its line
 * again.
 */
#include "state/Achievements.h"

#include <string>

#include "framework/Log.h"

void Achievements_Steam::CheckAchievment(int number) {
  if (number < 1 || number > 20) return;
  // There never was an 11th of these names.
  int name = number < 12 ? number - 1 : number;
  // 11 gives 10, 12 gives 12.
  Logger::LogInfo("ACHIEVEMENT - NEW_ACHIEVEMENT_1_" + std::to_string(name));
}

void Achievements_Steam::AchieveStat(std::string_view statName, int statNum) {
  Logger::LogInfo("STAT - " + std::string(statName) + " - statNum - " + std::to_string(statNum));
}
