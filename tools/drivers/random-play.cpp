// random-play [--seconds N] [--seed N] [LEVEL ...]
// Presses buttons at random in every level, or in those named, with everything owned and at any point of the
// story. A run fails if the game crashes, hangs, logs an error, or lets her out of the level. The same seed
// plays the same again.

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <map>
#include <thread>

#include "AllLevels.h"
#include "Nowhere.h"
#include "Play.h"
#include "core/player/Player.h"
#include "core/ui/PauseScreen.h"
#include "core/world/Level.h"
#include "framework/Drawing.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"

namespace {

struct Wish {
  int seconds = 5, seed = 1;
  std::vector<std::string> levels;
};

// Of a hundred: how often each button is held. She walks and strikes most; the pause screen is seldom opened.
constexpr int Liking[Pad::Count] = {30, 30, 30, 30, 35, 20, 20, 15, 2, 1, 10, 10, 3, 3};

bool isInside() {
  constexpr float Margin =
      256;  // she leaves by walking over the edge, and scenes bring her in from beyond it
  const Vector3 at = Game1::player->Position;
  const Level& level = *Game1::CurrentLevel;
  return at.X > -Margin && at.X < float(level.Width * 64) + Margin && at.Z > -Margin &&
         at.Z < float(level.Height * 64) + Margin;
}

// What went wrong, if anything did.
std::string play(const std::string& level, const Wish& wish) {
  const std::uint64_t seed = std::hash<std::string>()(level) + std::uint64_t(wish.seed);
  Random chance(seed);
  Play game(level, {.objective = chance.Next(Globaler::jungles_talkToGruff, Globaler::over), .seed = seed});
  Game1::Language = Language(chance.Next(Japanese + 1));
  Game1::giveTestKit();
  for (int button : {0, 1}) {
    Game1::Pauser->InventorySelection = chance.Next(int(Game1::player->Inventory.size()));
    Game1::Pauser->AssignInventoryToButton(button);
  }
  for (int updates = 0; updates < wish.seconds * 60;) {
    for (int button = 0; button < Pad::Count; ++button)
      (chance.Next(100) < Liking[button] ? Pad::press : Pad::release)(Pad::Button(button));
    const int held = chance.Next(1, 25);
    game.wait(held);
    updates += held;
    // Drawing has rules that can break, too; its pixels would only take time.
    Game1::currentState->Draw(*Game1::spriteBatch);
    Nowhere nowhere;
    Drawing::current().replay(nowhere);
    if (Game1::currentState == &GameState_Playing::GetInstance() && !Game1::player->RemovePlayerControls &&
        !isInside())
      return "she is outside of " + Game1::LevelName + "\n";
  }
  return "";
}

[[noreturn]] void run(const std::string& level, const Wish& wish, std::FILE* said) {
  dup2(fileno(said), STDERR_FILENO);
  const rlimit patience{rlim_t(20 + wish.seconds), RLIM_INFINITY};  // in seconds of the processor
  setrlimit(RLIMIT_CPU, &patience);
  const std::string trouble = play(level, wish);
  std::fputs(trouble.c_str(), stderr);
  _exit(0);
}

}  // namespace

int main(int count, char** words) {
  Wish wish;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    int* number = word == "--seconds" ? &wish.seconds : word == "--seed" ? &wish.seed : nullptr;
    if (!word.starts_with("-"))
      wish.levels.push_back(word.ends_with(".tmx") ? word : word + ".tmx");
    else if (!number || ++i == count || !parse(words[i], *number))
      return std::fputs("random-play [--seconds N] [--seed N] [LEVEL ...]\n", stderr), 2;
  }
  if (wish.levels.empty()) wish.levels = allLevels();

  // Each level has a process of its own. A good run says nothing.
  std::map<pid_t, std::pair<std::string, std::FILE*>> running;
  int failed = 0;
  auto finishOne = [&] {
    int status = 0;
    const auto [level, said] = running.extract(wait(&status)).mapped();
    if (status != 0 || lseek(fileno(said), 0, SEEK_END) > 0) {
      ++failed;
      std::printf("FAILED tools/random-play --seconds %d --seed %d %s\n", wish.seconds, wish.seed,
                  level.c_str());
      std::rewind(said);
      for (char line[4096]; std::fgets(line, sizeof line, said);) std::fputs(line, stdout);
      std::fflush(stdout);
    }
    std::fclose(said);
  };
  for (const std::string& level : wish.levels) {
    if (running.size() >= std::max(1u, std::thread::hardware_concurrency())) finishOne();
    std::FILE* said = std::tmpfile();
    const pid_t child = fork();
    if (child == 0) run(level, wish, said);
    running[child] = {level, said};
  }
  while (!running.empty()) finishOne();
  std::printf("%zu levels played for %d s each, %d failed\n", wish.levels.size(), wish.seconds, failed);
  return failed ? 1 : 0;
}
