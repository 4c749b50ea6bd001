#include "framework/Host.h"
#include "game/Game1.h"
#include "platform/Window.h"

int main() {
  if (!Window::open("Kestrelmoor 2", Window::OnScreen)) return 1;
  {
    Game1 game;
    GameHost(game).run();
  }
  Window::close();
}
