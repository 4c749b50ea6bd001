/*
 * Plays with fingers alone: SDL touch events go in through Input::hear, and the tests look at held
 * directions, the places of the buttons and what the game does. TouchController decides with show
 * which controls there are and where, so places are asked for after the mode is set. frame turns a
 * touch into held directions and also lets the controls fade. Two tests go through a whole errand
 * in the game, one in the pause screen and one in a shop.
 */
#include <SDL.h>

#include <algorithm>
#include <string>

#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/ui/PauseScreen.h"
#include "framework/Input.h"
#include "framework/TouchController.h"
#include "platform/Window.h"

namespace {

void finger(Uint32 type, float x = 0, float y = 0) {
  SDL_Event event{};
  event.type = type;
  // SDL gives the place of a finger as a part of the window from 0 to 1.
  event.tfinger.x = x / float(Window::width());
  event.tfinger.y = y / float(Window::height());
  Input::hear(event);
}

// Touches the cross at a place given in parts of its width and height, and leaves the finger
// there. More than 1 lies beside the cross.
std::string heldAt(float part, float down) {
  Rectangle cross = TouchController::directions();
  finger(SDL_FINGERDOWN, float(cross.X) + part * float(cross.Width),
         float(cross.Y) + down * float(cross.Height));
  TouchController::frame(0.1f);
  return {Input::PressingUp() ? 'U' : '.', Input::PressingDown() ? 'D' : '.',
          Input::PressingLeft() ? 'L' : '.', Input::PressingRight() ? 'R' : '.'};
}

// Down and up between two frames.
void tap(Play& game, Rectangle on) {
  finger(SDL_FINGERDOWN, float(on.X + on.Width / 2), float(on.Y + on.Height / 2));
  // Goes up at 0, 0, so a tap has to count where the finger came down.
  finger(SDL_FINGERUP);
  game.wait(2);
}

}  // namespace

TEST(FingersSteer) {
  const struct {
    float part, down;
    const char* held;
  } rows[] = {{0.5f, 0.5f, "...."},
              {0.2f, 0.1f, "U.L."},
              {0.9f, 0.5f, "...R"},
              {0.5f, 0.7f, ".D.."},
              {1.2f, 0.5f, "...."}};
  for (const auto& row : rows) expect(heldAt(row.part, row.down), row.held, std::to_string(row.part));
  heldAt(0.5f, 0.1f);
  TouchController::show(TouchController::ConfirmAndBack);
  // The finger touches the same spot as before, so the mode alone makes the difference.
  expect(heldAt(0.5f, 0.1f), "....", "no use for directions: what was held is let go");
  TouchController::show(TouchController::Everything);
  heldAt(0.5f, 0.1f);
  finger(SDL_FINGERUP);
  TouchController::frame(0.1f);
  expect(Input::PressingUp(), false, "the finger has left");
}

// Zavud's longest words stand in the picture's upper right corner, and questions in the lower left one.
TEST(ButtonsKeepOffWordsOnAnyScreen) {
  const struct {
    int width, height;
  } screens[] = {{1280, 720},  {2340, 1080}, {2520, 1080}, {2160, 1440},
                 {2048, 1536}, {1080, 1200}, {1080, 1980}, {1536, 2048}};
  for (const auto [width, height] : screens) {
    Window::open("", Window::OffScreen, width, height);
    TouchController::show(TouchController::Talk);
    // The game's 1280 by 720 picture is fitted into the window and centred. In 2340 by 1080 the
    // height decides with a scale of 1.5, and the point 704, 24 lands at 1266, 36.
    const float scale = std::min(float(width) / 1280, float(height) / 720);
    const auto inWindow = [&](int x, int y) {
      return Point{width / 2 + toInt(float(x - 640) * scale), height / 2 + toInt(float(y - 360) * scale)};
    };
    const auto between = [&](Point corner, Point end) {
      // Turns two corners into a corner and a size.
      return Rectangle{corner.X, corner.Y, end.X - corner.X, end.Y - corner.Y};
    };
    const std::string screen = std::to_string(width) + " x " + std::to_string(height);
    expect(TouchController::placeOf(Start).Intersects(between(inWindow(704, 24), inWindow(1250, 180))), false,
           screen);
    TouchController::show(TouchController::Question);
    expect(TouchController::directions().Intersects(between(inWindow(10, 535), inWindow(600, 660))), false,
           screen + ", the question");
    expect(TouchController::placeOf(Start).Intersects(TouchController::directions()), false, screen);
    // Closed in every round, so that the next one opens with its own size.
    Window::close();
  }
}

TEST(FingersAloneEquipAnItem) {
  Play game("overworld-20x20.tmx");
  Game1::player->GiveItem(ItemList::Bow, false);
  Game1::player->GiveItem(ItemList::Bombs, false);
  game.wait(100);
  tap(game, TouchController::placeOf(Start));
  expect(Game1::ControllerButtonRow, 0, "prompts name the buttons on the screen");
  tap(game, TouchController::placeOf(Pad::RightBumper));
  expect(Game1::Pauser->MenuOptionInt, int(PauseScreen::Equipment));
  const Rectangle cross = TouchController::directions();
  // tap hits the middle of what it gets, and the middle of the right half is the right arm of the
  // cross. That moves from the bow to the bombs.
  tap(game, {cross.X + cross.Width / 2, cross.Y, cross.Width / 2, cross.Height});
  tap(game, TouchController::placeOf(C));
  tap(game, TouchController::placeOf(Start));
  expect(Game1::Pauser->IsPaused, false);
  expect(Game1::player->Ability[1]->ListType == ItemList::Bombs, true, "the second item lies on X");
}

TEST(FingersAloneDeclineAnOffer) {
  Play game("anchor-shop.tmx");
  Game1::player->Position = {224, 0, 544};  // below a crystal
  game.wait(60);
  // Walks up to the crystal, so that A speaks to it.
  game.hold(Up, 8);
  tap(game, TouchController::placeOf(A));
  game.wait(300);
  const Rectangle cross = TouchController::directions();
  // The middle of the lower half is the lower arm, which moves to the second answer.
  tap(game, {cross.X, cross.Y + cross.Height / 2, cross.Width, cross.Height / 2});
  tap(game, TouchController::placeOf(A));
  const auto& lines = Game1::Dialoger->DLines;
  // With no line at all, lines[0] would reach outside the list.
  expect(lines.empty() ? "" : lines[0].line, "Please come again!");
}

TEST(TouchControlsComeAndGo) {
  expect(TouchController::opacity(), 0, "nobody has touched the screen");
  finger(SDL_FINGERDOWN);
  // A frame of no length takes note of the finger before it leaves.
  TouchController::frame(0);
  finger(SDL_FINGERUP);
  // The times add up: 0.5 holds at 1.9 s, 2.5 s is halfway down to 0.1, and that stays until it is
  // gone at 20.5 s.
  const struct { float after, opacity; } rows[] = {{1.9f, 0.5f}, {0.6f, 0.3f}, {1, 0.1f}, {16, 0.1f}, {1, 0}};
  for (const auto& row : rows) {
    TouchController::frame(row.after);
    expectNear(TouchController::opacity(), row.opacity, std::to_string(row.after));
  }
  finger(SDL_FINGERDOWN);
  TouchController::frame(0.1f);
  expect(TouchController::opacity(), 0.5f, "back at once");
  SDL_Event key{};
  key.type = SDL_KEYDOWN;
  Input::hear(key);
  expect(TouchController::opacity(), 0, "there is a keyboard");
}
