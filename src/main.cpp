/*
 * Starts the program. obey settles the command line, hasContent looks for the files the game
 * cannot do without, and then the window opens, the random numbers get their seed and GameHost
 * runs the game. The early steps can end the run: with 2 for a wrong word, with 1 for missing
 * content or a window that does not open.
 */
#include <cstdio>
#include <filesystem>
#include <optional>
#include <random>
#include <string_view>

#include "framework/Host.h"
#include "framework/Random.h"
#include "platform/Files.h"
#include "platform/Window.h"
#include "services/UsageEvents.h"
#include "state/Game1.h"

namespace {

constexpr const char* Help = R"(Usage: kestrelmoor [OPTION]
Plays Kestrelmoor 2, a top-down action-adventure.

  --usage-events yes|no  agree to usage events, or take that back, and play
  -h, --help             show this and end
  --version              show the version and end

Arrows or W A S D walk, Z or Enter acts, X and C use items, V rolls, Escape pauses,
K and L turn the pages, F11 switches full screen. Gamepads and touch screens work, too.
Saves and settings lie in $XDG_DATA_HOME/kestrelmoor2 (~/.local/share/kestrelmoor2).
)";

// The status to end with, unless the game is to be played.
std::optional<int> obey(int count, char** words) {
  std::optional<bool> agrees;
  for (int i = 1; i < count; ++i) {
    const std::string_view word = words[i], next = i + 1 < count ? words[i + 1] : "";
    if (word == "--help" || word == "-h") return std::fputs(Help, stdout), 0;
    if (word == "--version") return std::printf("Kestrelmoor 2 %s\n", Game1::VersionNum), 0;
    if (word != "--usage-events" || (next != "yes" && next != "no")) {
      std::fprintf(stderr, "kestrelmoor: \"%s\" %s. Try --help.\n", words[i],
                   word == "--usage-events" ? "needs yes or no" : "is not understood");
      return 2;
    }
    agrees = next == "yes";
    ++i;
  }
  // Done only after all words have been read, so "--usage-events no --version" shows the version
  // and changes nothing. If the option is repeated, the last answer counts.
  if (agrees) UsageEventsApi::agree(*agrees);
  return {};
}

// Other files have stand-ins; without these there is nothing to read, to see or to begin with.
bool hasContent() {
  for (const char* file : {"Maps/intro.xml", "Maps/overworld-20x20.xml", "Sprites/masterTileset.png",
                           "fonts/PressStart2P_400Regular.ttf"}) {
    const std::string path = Files::contentFolder() + "/" + file;
    // With an error code the test does not throw; a path that cannot be examined counts as
    // missing.
    if (std::error_code error; std::filesystem::is_regular_file(path, error)) continue;
    Window::complain(
        "Kestrelmoor 2 cannot find its content: " + path +
        " is missing.\nBuild or install the game again, or name the folder in KESTRELMOOR_CONTENT.");
    return false;
  }
  return true;
}

void setIcon() {
  std::string ignored;  // the desktop has one of its own then
  if (auto png = Files::read(Files::contentFolder() + "/Icons/128.png"))
    Window::setIcon(Picture::decode(*png, ignored));
}

}  // namespace

int main(int count, char** words) {
  if (auto status = obey(count, words)) return *status;
  // The content is checked first, so no window opens when a file is missing.
  if (!hasContent() || !Window::open("Kestrelmoor 2", Window::OnScreen)) return 1;
  setIcon();
  Game1::RandomNumber = Random(std::random_device()());
  {
    // The block makes events and then game end before the window is closed.
    Game1 game;
    UsageEventsApi events(UsageEventsApi::service());
    GameHost(game).run();
  }
  Window::close();
}
