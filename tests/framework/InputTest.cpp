/*
 * Feeds made-up SDL events to Input::hear and asks Input and Pad what they make of them. Presses
 * that count once need frames, so Watcher runs inside a GameHost and writes letters for what it
 * sees in each update. Events sent before a frame show up in that frame. Held keys and sticks last
 * from one step of a test to the next, so the order of the lines matters.
 */
#include <SDL.h>

#include "Play.h"
#include "Test.h"
#include "framework/Host.h"
#include "framework/Input.h"

namespace {

void key(SDL_Scancode code, bool down) {
  SDL_Event event{};
  event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
  event.key.keysym.scancode = code;
  Input::hear(event);
}

void stick(SDL_GameControllerAxis axis, int value, int gamepad = 0) {
  SDL_Event event{};
  event.type = SDL_CONTROLLERAXISMOTION;
  event.caxis.which = gamepad;
  event.caxis.axis = Uint8(axis);
  event.caxis.value = Sint16(value);
  Input::hear(event);
}

// A game that only looks at its buttons.
struct Watcher : SpriteGame {
  void Update(GameTime) override {
    // One h or - for each update, followed by the letters of what was pressed or released.
    seen += Input::A_Button_Down() ? 'h' : '-';
    if (Input::A_Button_Pressed()) seen += 'p';
    if (Input::A_Button_Released()) seen += 'r';
    if (Input::PressedStart()) seen += 's';
  }
  std::string frame(int updates) {
    // Emptied first, so that the answer covers this frame alone.
    seen.clear();
    host.update(updates);
    return seen;
  }
  std::string seen;
  GameHost host{*this};
};

}  // namespace

TEST(PressesCountOnceAFrame) {
  Watcher game;
  key(SDL_SCANCODE_Z, true);
  key(SDL_SCANCODE_ESCAPE, true);
  // Three updates read "hps", "hs" and "hs": Z is pressed in the first only. Escape stays down
  // from here on, yet later frames show no s, so holding it does not count as pressing again.
  expect(game.frame(3), "hpshshs", "a slow frame: Start counts in each update");
  key(SDL_SCANCODE_Z, true);
  expect(game.frame(1), "h", "a key that repeats");
  key(SDL_SCANCODE_Z, false);
  expect(game.frame(2), "-r-");
  key(SDL_SCANCODE_Z, true);
  key(SDL_SCANCODE_Z, false);
  // The key is up again by the time of the update, hence the -, but neither the press nor the
  // release is lost.
  expect(game.frame(1), "-pr", "down and up between two frames");
  key(SDL_SCANCODE_RETURN, true);
  expect(game.frame(1), "hp", "Enter does the same");
}

TEST(PromptsShowWhatWasTouchedLast) {
  expect(Pad::usesKeys(), true, "at first");
  stick(SDL_CONTROLLER_AXIS_LEFTX, 100);
  expect(Pad::usesKeys(), true, "a trembling stick");
  stick(SDL_CONTROLLER_AXIS_LEFTX, 30000);
  expect(Pad::usesKeys(), false);
  key(SDL_SCANCODE_Z, true);
  expect(Pad::usesKeys(), true);
}

TEST(ButtonsAreHeldByWhateverHoldsThem) {
  key(SDL_SCANCODE_W, true);
  key(SDL_SCANCODE_UP, true);
  key(SDL_SCANCODE_W, false);
  expect(Input::PressingUp(), true, "the other key still holds it");
  key(SDL_SCANCODE_UP, false);
  expect(Input::PressingUp(), false);

  // The rows build on each other. From rest 16383 is too little and 16384 enough, but a direction
  // that is held stays held at 13000. Positive y is down.
  const struct {
    int x, y;
    const char* ways;
  } rows[] = {{0, 0, "...."},      {16383, 0, "...."},     {16384, 0, "...R"},  {13000, 0, "...R"},
              {-32768, 0, "..L."}, {23000, 23000, ".D.R"}, {0, -32768, "U..."}, {0, 0, "...."}};
  for (const auto& row : rows) {
    stick(SDL_CONTROLLER_AXIS_LEFTX, row.x);
    stick(SDL_CONTROLLER_AXIS_LEFTY, row.y);
    std::string ways = {Input::PressingUp() ? 'U' : '.', Input::PressingDown() ? 'D' : '.',
                        Input::PressingLeft() ? 'L' : '.', Input::PressingRight() ? 'R' : '.'};
    expect(ways, row.ways, std::to_string(row.x) + " " + std::to_string(row.y));
  }

  stick(SDL_CONTROLLER_AXIS_LEFTX, 32767);
  // A stick value belongs to its gamepad: the 100 of gamepad 1 must not replace the 32767 of
  // gamepad 0.
  stick(SDL_CONTROLLER_AXIS_LEFTX, 100, 1);
  expect(Input::PressingRight(), true, "another gamepad trembles on the table");
  SDL_Event gone{};
  gone.type = SDL_CONTROLLERDEVICEREMOVED;
  gone.cdevice.which = 1;
  Input::hear(gone);
  expect(Input::PressingRight(), true, "and is pulled out");
  gone.cdevice.which = 0;
  Input::hear(gone);
  expect(Input::PressingRight(), false, "a gamepad that goes lets go");
}

TEST(KeysHaveShortNames) {
  Play game;
  Game1::Language = German;
  // D7 loses its D, but the letter D stays whole. Only Up has a German word here.
  const char* rows[][2] = {{"D7", "7"},       {"NumPad0", "0"},   {"D", "D"},
                           {"OemTilde", "~"}, {"Space", "Space"}, {"Up", "Oben"}};
  for (const auto& row : rows) expect(Game1::KeyName(row[0]), row[1]);
}
