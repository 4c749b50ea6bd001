#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>

#include "Test.h"
#include "tale/Tale.h"
#include "tale/Total.h"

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
  if (from.empty() && chapter.empty()) tale::expectAchieved({"walk"});
}

// After the tale she goes round the world again, for all that she has left undone.
TEST_AFTER(TheWholeTale, EverythingCanBeHad) {
  const std::string only = tale::setting("TALE_CHAPTER");
  std::vector<std::string> runs;
  for (const auto& chapters :
       {tale::treasureHunts(), tale::favours(), tale::gamesForPrizes(), tale::collections()})
    for (const tale::Chapter& chapter : chapters) {
      if (!only.empty() && only != chapter.name) continue;
      taleTest::start({.name = chapter.name, .from = "afterwards", .last = "", .onKept = {}}, {chapter});
      runs.push_back(chapter.name);
    }
  taleTest::awaitAll();
  tale::expectAchieved(runs);
  if (only.empty()) tale::expectAllQuarters(runs);
}
