#include <fcntl.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "Test.h"

#if defined(__SANITIZE_ADDRESS__)
// The graphics driver must stay loaded, or the leak check cannot tell its blocks from lost ones.
extern "C" int dlclose(void*) { return 0; }
// The check's own record of the driver's thread-local blocks can go astray, and then it falls over that.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif

Test::Test(const char* name, void (*run)(), std::string_view after)
    : name(name), run(run), after(after), next(first()) {
  first() = this;
}

Test*& Test::first() {
  static Test* test = nullptr;
  return test;
}

static int failures = 0;

static const int terminal = dup(STDOUT_FILENO);

void tell(const std::string& line) { dprintf(terminal, "       %s\n", line.c_str()); }

void failed(const std::string& what, const char* file, int line) {
  std::printf("  %s:%d: %s\n", file, line, what.c_str());
  std::fflush(stdout);
  ++failures;
}

void expectNear(double is, double wanted, std::string_view about, double by, const char* file, int line) {
  if (std::abs(is - wanted) <= by) return;
  failed(std::string(about) + (about.empty() ? "" : ": ") + shown(is) + ", expected " + shown(wanted), file,
         line);
}

namespace {

// What a running test has said so far lies in a file, so that a crash swallows nothing.
struct Running {
  const Test* test;
  std::FILE* said;
  std::chrono::steady_clock::time_point since;
};

std::map<pid_t, Running> running;

void start(const Test* test) {
  std::FILE* said = std::tmpfile();
  std::fflush(stdout);
  pid_t child = fork();
  if (child == 0) {
    dup2(fileno(said), STDOUT_FILENO);
    dup2(fileno(said), STDERR_FILENO);
    // A test that runs in a circle is ended by the processor's time, which a busy machine doesn't stretch.
    constexpr itimerval Work{.it_interval = {}, .it_value = {.tv_sec = 180, .tv_usec = 0}};
    setitimer(ITIMER_PROF, &Work, nullptr);
    alarm(900);
    test->run();
    std::fflush(stdout);
    std::exit(failures ? 1 : 0);
  }
  running[child] = {test, said, std::chrono::steady_clock::now()};
}

// Waits for one test to end and tells how it went.
bool finishOne() {
  int status = 0;
  pid_t child = wait(&status);
  Running ended = running[child];
  running.erase(child);
  bool good = WIFEXITED(status) && WEXITSTATUS(status) == 0;
  auto ms =
      std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - ended.since);
  std::printf("%s %s (%d ms)\n", good ? "ok    " : "FAILED", ended.test->name, int(ms.count()));
  if (!good) {
    std::rewind(ended.said);
    char line[4096];
    while (std::fgets(line, sizeof line, ended.said)) std::fputs(line, stdout);
    if (WIFSIGNALED(status)) std::printf("  ended by a signal: %s\n", strsignal(WTERMSIG(status)));
  }
  std::fclose(ended.said);
  std::fflush(stdout);
  return good;
}

}  // namespace

// tests [WORD ...]: runs the tests whose names hold one of the words, or all of them.
int main(int count, char** words) {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  setenv("SDL_JOYSTICK_ALLOW_BACKGROUND_EVENTS", "1", 0);
  setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
  setenv("GALLIUM_DRIVER", "llvmpipe", 0);
  setenv("LP_NUM_THREADS", "0", 0);
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) unsetenv(name);  // the game speaks English then
  int passed = 0, failed = 0;
  auto tally = [&](bool good) { ++(good ? passed : failed); };
  const auto isWanted = [&](std::string_view test) {
    return count < 2 || std::any_of(words + 1, words + count,
                                    [=](const char* word) { return test.find(word) != test.npos; });
  };
  std::size_t atOnce = std::max(1u, std::thread::hardware_concurrency());
  std::vector<const Test*> later;
  for (const Test* test = Test::first(); test; test = test->next) {
    if (!isWanted(test->name)) continue;
    if (!test->after.empty() && isWanted(test->after)) {
      later.push_back(test);
      continue;
    }
    if (running.size() >= atOnce) tally(finishOne());
    start(test);
  }
  while (!running.empty() || !later.empty()) {
    std::erase_if(later, [](const Test* test) {
      for (const auto& [process, other] : running)
        if (other.test->name == test->after) return false;
      start(test);
      return true;
    });
    tally(finishOne());
  }
  std::printf("%d passed, %d failed\n", passed, failed);
  return failed || !passed ? 1 : 0;
}
