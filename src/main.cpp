#include <cstdio>
#include <random>
#include <string_view>

#include "framework/Host.h"
#include "framework/Random.h"
#include "game/Game1.h"
#include "platform/Window.h"
#include "services/UsageEvents.h"

int main(int count, char** words) {
  if (count > 1) {
    std::string_view answer = count == 3 && words[1] == std::string_view("--usage-events") ? words[2] : "";
    if (answer != "yes" && answer != "no") {
      std::fprintf(stderr, "usage: %s [--usage-events yes|no]\n", words[0]);
      return 2;
    }
    UsageEventsApi::agree(answer == "yes");
  }
  if (!Window::open("Kestrelmoor 2", Window::OnScreen)) return 1;
  Game1::RandomNumber = Random(std::random_device()());
  {
    Game1 game;
    UsageEventsApi events(UsageEventsApi::service());
    GameHost(game).run();
  }
  Window::close();
}
