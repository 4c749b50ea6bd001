/*
 * Adds up what separate runs have achieved, from the files that each leaves in its folder.
 * Achievements are looked up in the game's own log, game.txt. Quarters of hearts and crystals are
 * read from quarters.txt, merged so that a find shared by several runs counts once, and added to
 * what the save "afterwards" already holds. The runs must have ended before either check, or their
 * files may be incomplete.
 */
#include "tale/Total.h"

#include <sstream>

#include "Test.h"
#include "platform/Files.h"
#include "state/SaveFile.h"
#include "tale/Tale.h"

namespace tale {

namespace total {

// All that the game reports as achieved: in which run, and by which errand.
constexpr struct {
  // The number ends the game's report, the run says whose log must hold it, and the errand serves
  // only the message.
  int name;
  std::string_view run, errand;
} Achievements[] = {{0, "walk", "beat the Old King"},
                    {1, "walk", "beat the octopus"},
                    {2, "walk", "beat the genie"},
                    {3, "walk", "beat Dr. Hekyll"},
                    {4, "walk", "beat the winged king"},
                    {5, "maze", "have it forged anew"},
                    {6, "post", "carry the post"},
                    {9, "canyons", "have all combat scrolls read"},
                    {12, "lands", "see a land, feed its shrine and dig"},
                    {14, "recipes", "ask the witch of the maze"},
                    {15, "songs", "pull it out of the mud"},
                    {16, "arena", "win ten rounds"},
                    {17, "arena", "win ten rounds"},
                    {18, "lands", "see a land, feed its shrine and dig"},
                    {19, "fish", "sell them to Tim"},
                    {20, "flowers", "sell them to Flo"}};

struct Quarter {
  std::string kind, level;
  Point cell;

  // What one run has found another may come upon, too, from a step aside.
  bool isSame(const Quarter& other) const {
    // Steps across and down are added: cells 10,4 and 11,5 are 2 apart and the same, 10,4 and 12,5
    // are 3 apart and not.
    return kind == other.kind && level == other.level &&
           std::abs(cell.X - other.cell.X) + std::abs(cell.Y - other.cell.Y) < 3;
  }
};

std::vector<Quarter> quartersOf(const std::vector<std::string>& runs) {
  std::vector<Quarter> all;
  for (const std::string& run : runs) {
    // What earlier runs found, each to be matched once at most. New finds go only into all, so two
    // quarters lying close together in one run still count as two.
    std::vector<Quarter> others = all;
    std::istringstream found(Files::read(folder() / run / "quarters.txt").value_or(""));
    for (Quarter next; found >> next.kind >> next.level >> next.cell.X >> next.cell.Y;) {
      const auto same = std::ranges::find_if(others, [&](const Quarter& each) { return each.isSame(next); });
      if (same == others.end())
        all.push_back(next);
      else
        others.erase(same);
    }
  }
  return all;
}

}  // namespace total

void expectAchieved(const std::vector<std::string>& runs) {
  for (const auto& [name, run, errand] : total::Achievements) {
    if (!std::ranges::count(runs, run)) continue;
    // The line break belongs to the search, or number 1 would be found in the report of 14.
    const std::string report = "ACHIEVEMENT - NEW_ACHIEVEMENT_1_" + std::to_string(name) + "\n";
    // A missing log reads as empty and fails the check.
    const bool isReported =
        Files::read(folder() / run / "game.txt").value_or("").find(report) != std::string::npos;
    expect(isReported, true, "the game's report when she has to " + std::string(errand));
  }
}

void expectAllQuarters(const std::vector<std::string>& runs) {
  const auto bytes = Files::read(folder() / "saves/afterwards/save_file_1.txt");
  const auto save = parseSave(bytes.value_or(""));
  if (!save) return failed("the save after the tale can't be read", __FILE__, __LINE__);
  constexpr int WonElsewhere = 3;  // hearts in chests that are left to the tests of their rooms
  const SavedPlayer& her = save->player;
  const std::vector<total::Quarter> quarters = total::quartersOf(runs);
  const auto found = [&](std::string_view kind) {
    return int(std::ranges::count(quarters, kind, &total::Quarter::kind));
  };
  // Two points of health are one heart, so MaxHealth times 2 gives quarters. A maximum of 30 makes
  // 60; with 2 loose quarters, 15 found and the 3 from elsewhere that is 80, or twenty hearts.
  expect(her.MaxHealth * 2 + her.QuarterHearts + found("heart") + WonElsewhere, 20 * 4, "quarters of hearts");
  // Ten points of energy make a crystal of four quarters: 100 points give 40, and 12 more are
  // needed for 52.
  expect(toInt(her.MaxEnergy) / 10 * 4 + her.QuarterCrystals + found("crystal"), 13 * 4,
         "quarters of energy");
}

}  // namespace tale
