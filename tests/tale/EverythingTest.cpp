#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>

#include "Test.h"
#include "tale/Tale.h"

// After the tale she goes round the world again, for the chests that she has left behind.
TEST_AFTER(TheWholeTale, EverythingCanBeHad) {
  constexpr int Rounds = 8;
  const auto hunts = tale::treasureHunts(Rounds);
  for (int i = 0; i < Rounds; ++i) {
    std::fflush(nullptr);
    if (fork() != 0) continue;
    alarm(600);
    const bool hasAll = tale::playThrough(
        {hunts[i]}, {.name = "hunt-" + std::to_string(i), .from = "afterwards", .last = "", .onKept = {}});
    std::exit(hasAll ? 0 : 1);
  }
  for (int status = 0; wait(&status) > 0;) expect(status, 0, "how a round has ended");
}
