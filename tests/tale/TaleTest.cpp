#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>

#include "Test.h"
#include "tale/Tale.h"

namespace taleTest {

constexpr int Seconds = 1200;  // for a run on a busy machine; a stuck player gives up long before

// There is one game a process.
void start(const tale::Playing& playing, const std::vector<tale::Chapter>& chapters = tale::wholeTale()) {
  std::fflush(nullptr);
  if (fork() != 0) return;
  alarm(Seconds);
  const bool hasArrived = tale::playThrough(chapters, playing);
  std::exit(hasArrived ? 0 : 1);
}

void awaitAll() {
  for (int status = 0; wait(&status) > 0;) expect(status, 0, "how a run has ended");
}

void startDisturbed(const std::string& chapter) {
  if (tale::setting("TALE_DISTURBED") == "no") return;
  start(
      {.name = chapter + "-disturbed", .from = chapter, .last = chapter, .isDisturbed = true, .onKept = {}});
}

// Each chapter is played again, disturbed, as soon as the walk has come to it.
void startWalk(const std::string& from) {
  int ends[2];
  expect(pipe(ends), 0);
  const auto sayKept = [&](std::string_view chapter) {
    dprintf(ends[1], "%s\n", std::string(chapter).c_str());
  };
  start({.name = "walk", .from = from, .last = "", .onKept = sayKept});
  close(ends[1]);
  std::FILE* kept = fdopen(ends[0], "r");
  for (char chapter[64]; std::fscanf(kept, "%63s", chapter) == 1;) startDisturbed(chapter);
  std::fclose(kept);
}

// All that the game reports as achieved: in which run, and by which errand.
constexpr struct {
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

void expectAchieved(bool inWalk) {
  for (const auto& [name, run, errand] : Achievements)
    if ((run == "walk") == inWalk)
      expect(tale::hasReported(run, "ACHIEVEMENT - NEW_ACHIEVEMENT_1_" + std::to_string(name)), true,
             "reported as she had to " + std::string(errand));
}

}  // namespace taleTest

// From the title to the title after the credits, by buttons alone. See README.md.
TEST(TheWholeTale) {
  using namespace taleTest;
  alarm(2 * Seconds);
  const std::string from = tale::setting("TALE_FROM"), chapter = tale::setting("TALE_CHAPTER");
  if (chapter.empty()) {
    startWalk(from);
  } else {
    start({.name = chapter, .from = chapter, .last = chapter, .onKept = {}});
    startDisturbed(chapter);
  }
  awaitAll();
  if (from.empty() && chapter.empty()) expectAchieved(true);
}

// After the tale she goes round the world again, for all that she has left undone.
TEST_AFTER(TheWholeTale, EverythingCanBeHad) {
  const std::string only = tale::setting("TALE_CHAPTER");
  for (const auto& chapters :
       {tale::treasureHunts(), tale::favours(), tale::gamesForPrizes(), tale::collections()})
    for (const tale::Chapter& chapter : chapters)
      if (only.empty() || only == chapter.name)
        taleTest::start({.name = chapter.name,
                         .from = "afterwards",
                         .last = "",
                         .isDisturbed = tale::setting("TALE_DISTURBED") == "all",
                         .onKept = {}},
                        {chapter});
  taleTest::awaitAll();
  if (only.empty()) taleTest::expectAchieved(false);
}
