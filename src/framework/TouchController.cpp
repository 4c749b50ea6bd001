#include "framework/TouchController.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "framework/Content.h"
#include "framework/SpriteBatch.h"
#include "platform/Window.h"

namespace touch {

constexpr float BeforeFading = 2, Fading = 1, BeforeLeaving = 20;  // seconds since the last touch
constexpr float Bright = 0.5f, Faint = 0.1f;

constexpr int ButtonSize = 150;

using enum TouchController::Shown;
constexpr int AnyPage = Pages | PickPages | LonePage;

// Where a button's middle lies: clear of the words that are to be read there. The sizes are meant for a
// picture of 1920 by 1080, or 1080 by 1980 if it stands upright.
struct Button {
  Pad::Button button;
  int picture;  // in the sheet's upper row
  int shownIn;
  int x;  // from the left; below zero: from the right
  int y;  // from the top of the game's picture; below zero: from the window's bottom
};
constexpr Button buttons[] = {
    {Pad::A_Button, 0, ~(Sky | Aside | Credits), -165, -115},
    {Pad::A_Button, 0, Aside, 165, -115},
    {Pad::B_Button, 1, ~(Talk | Question | Aside | Sky | Credits), -95, -270},
    {Pad::B_Button, 1, Sky, -95, 810},
    {Pad::C_Button, 2, Everything, -330, -150},
    {Pad::C_Button, 2, PickPages, -270, -270},
    {Pad::C_Button, 2, Pot, -95, -430},
    {Pad::D_Button, 3, Everything, -265, -310},
    {Pad::StartPressed, 4, AnyPage, -95, 310},
    {Pad::StartPressed, 4, Question, 95, 95},  // the answers are on the right
    {Pad::StartPressed, 4, Everything | Talk | Aside | Credits, -95, 355},
    {Pad::MapPressed, 5, Pages | PickPages, 95, 310},
    {Pad::LeftBumper, 6, Pages | PickPages, 95, -465},
    {Pad::RightBumper, 7, Pages | PickPages, -95, -465},
};

struct Cross {
  int shownIn;
  int size;
  int x, y;  // its corner, from the lower left one of the window
};
constexpr Cross crosses[] = {
    {Everything, 360, 60, 90},                     // above the word "Saved"
    {Menu | AnyPage | Counter | Pot, 300, 9, 90},  // beside what lies on the page
    {Question, 300, 9, 300},                       // above the speaker's name, or all below the picture
};

TouchController::Shown shown = TouchController::Everything;
bool wanted = false;
float sinceTouched = 0;
std::map<SDL_FingerID, Vector2> fingers;  // where they are, as parts of the window
bool held[Pad::Count];

// Upright the height decides about the sizes, else the width. On a tablet, whose sides differ less, they are
// smaller, as the hands are not.
float scale() {
  float width = float(Window::width()), height = float(Window::height());
  bool upright = height > width;
  float size = upright ? std::pow(width / 1080, 0.2f) * std::pow(height / 1980, 0.8f)
                       : std::pow(width / 1920, 0.8f) * std::pow(height / 1080, 0.2f);
  bool tablet = std::max(width, height) < 1.5f * std::min(width, height);
  return tablet ? size * 0.7f : size;
}

// Of the game, which lies in the middle of the window between two bars.
int pictureHeight() { return std::min(Window::height(), Window::width() * 9 / 16); }
int barHeight() { return (Window::height() - pictureHeight()) / 2; }

Rectangle place(const Button& button) {
  const int size = toInt(ButtonSize * scale());
  const int x = toInt(float(button.x) * scale()), y = toInt(float(button.y) * scale());
  const int picture = pictureHeight(), bar = barHeight(), reach = size * 5 / 8;
  int fromTop = bar + button.y * picture / 1080;
  // Better still above or below the picture, where there is room.
  if (bar > 2 * reach) fromTop = button.y < 540 ? bar - reach : bar + picture + reach;
  return {(x < 0 ? Window::width() : 0) + x - size / 2, (y < 0 ? Window::height() + y : fromTop) - size / 2,
          size, size};
}

Rectangle place(const Cross& cross) {
  const int size = toInt(float(cross.size) * scale());
  int y = toInt(float(cross.y) * scale());
  if (cross.shownIn == Question && y + size > barHeight()) y = barHeight() + cross.y * pictureHeight() / 1080;
  return {toInt(float(cross.x) * scale()), Window::height() - y - size, size, size};
}

void pressBelow(Vector2 finger, bool (&pressed)[Pad::Count]) {
  Point at{toInt(finger.X * float(Window::width())), toInt(finger.Y * float(Window::height()))};
  for (const Button& button : buttons)
    if ((button.shownIn & shown) && place(button).Contains(at)) pressed[button.button] = true;
  Rectangle cross = TouchController::directions();
  if (!cross.Contains(at)) return;
  // Nine fields: the corners are two directions at once, the middle is none.
  int column = 3 * (at.X - cross.X) / cross.Width, row = 3 * (at.Y - cross.Y) / cross.Height;
  if (row == 0) pressed[Pad::MoveUp] = true;
  if (row == 2) pressed[Pad::MoveDown] = true;
  if (column == 0) pressed[Pad::MoveLeft] = true;
  if (column == 2) pressed[Pad::MoveRight] = true;
}

void pressBelowFingers() {
  bool pressed[Pad::Count]{};
  for (const auto& [id, finger] : fingers) pressBelow(finger, pressed);
  for (int i = 0; i < Pad::Count; ++i) {
    if (std::exchange(held[i], pressed[i]) == pressed[i]) continue;
    pressed[i] ? Pad::press(Pad::Button(i)) : Pad::release(Pad::Button(i));
  }
}

}  // namespace touch

void TouchController::show(Shown what) {
  touch::shown = what;
  touch::pressBelowFingers();
}

void TouchController::hear(const SDL_Event& event) {
  switch (event.type) {
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
      touch::fingers[event.tfinger.fingerId] = {event.tfinger.x, event.tfinger.y};
      touch::wanted = true;
      touch::sinceTouched = 0;
      touch::pressBelowFingers();  // at once: the finger may be gone before the next frame
      break;
    case SDL_FINGERUP:
      touch::fingers.erase(event.tfinger.fingerId);
      touch::pressBelowFingers();
      break;
    case SDL_KEYDOWN:
    case SDL_CONTROLLERBUTTONDOWN:
      touch::wanted = false;
      break;
  }
}

void TouchController::frame(float seconds) {
  touch::sinceTouched += seconds;
  if (!touch::fingers.empty() || touch::shown < Everything) touch::sinceTouched = 0;
}

float TouchController::opacity() {
  using namespace touch;
  if (!wanted || sinceTouched > BeforeLeaving) return 0;
  return MathHelper::Lerp(Bright, Faint, MathHelper::Clamp((sinceTouched - BeforeFading) / Fading, 0, 1));
}

Rectangle TouchController::directions() {
  for (const touch::Cross& cross : touch::crosses)
    if (cross.shownIn & touch::shown) return touch::place(cross);
  return {};
}

Rectangle TouchController::placeOf(Pad::Button which) {
  for (const touch::Button& button : touch::buttons)
    if (button.button == which && (button.shownIn & touch::shown)) return touch::place(button);
  return {};
}

void TouchController::draw() {
  if (opacity() == 0) return;
  static Texture* sheet = ContentManager().LoadTexture2D("Sprites/touch");
  SpriteBatch batch;
  batch.Begin();
  auto draw = [&](Rectangle to, Rectangle cell, bool held) {
    for (int layer = 0; layer < 2; ++layer)  // else flowers below would break up the letters
      batch.Draw(sheet, {.at = {to.X, to.Y},
                         .cell = cell,
                         .colour = (held ? Color::Gold : Color::White) * opacity(),
                         .scale = float(to.Width) / float(cell.Width)});
  };
  for (const touch::Button& button : touch::buttons)
    if (button.shownIn & touch::shown)
      draw(touch::place(button), {25 * button.picture, 0, 25, 25}, touch::held[button.button]);
  if (const Rectangle cross = directions(); cross.Width > 0) {
    int arm = cross.Width / 3;
    auto drawArm = [&](int column, int row, bool held) {
      draw({cross.X + column * arm, cross.Y + row * arm, arm, arm}, {20 * column, 25 + 20 * row, 20, 20},
           held);
    };
    drawArm(1, 0, touch::held[Pad::MoveUp]);
    drawArm(0, 1, touch::held[Pad::MoveLeft]);
    drawArm(1, 1, false);
    drawArm(2, 1, touch::held[Pad::MoveRight]);
    drawArm(1, 2, touch::held[Pad::MoveDown]);
  }
  batch.End();
}
