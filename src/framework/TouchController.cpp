#include "framework/TouchController.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "framework/Content.h"
#include "framework/SpriteBatch.h"
#include "platform/Gpu.h"
#include "platform/Window.h"

namespace touch {

constexpr float BeforeFading = 2, Fading = 1, BeforeLeaving = 20;  // seconds since the last touch
constexpr float Bright = 0.5f, Faint = 0.1f;

constexpr int CrossSize = 360, ButtonSize = 150;

// Where a button's middle lies. The sizes are meant for a picture of 1920 by 1080, or 1080 by 1980 if it
// stands upright. Names and colours are those of a gamepad's buttons, as the game's prompts show them.
struct Button {
  Pad::Button button;
  std::string_view name;
  Color colour;
  TouchController::Shown shownFrom, shownUpTo;
  int x;  // from the left; below zero: from the right
  int y;  // from where the hearts and items end; below zero: from the bottom
};
using enum TouchController::Shown;
constexpr Color Grey{255, 255, 255};
constexpr Button buttons[] = {
    {Pad::A_Button, "A", {130, 255, 120}, ConfirmAndBack, Pages, -250, -120},
    {Pad::B_Button, "B", {255, 120, 110}, ConfirmAndBack, Pages, -110, -250},
    {Pad::C_Button, "X", {120, 180, 255}, Everything, Pages, -390, -250},
    {Pad::D_Button, "Y", {255, 240, 110}, Everything, Everything, -250, -380},
    {Pad::StartPressed, "II", Grey, Everything, Pages, -110, 80},
    {Pad::MapPressed, "M", Grey, Pages, Pages, -270, 80},
    {Pad::LeftBumper, "LB", Grey, Pages, Pages, -270, -420},
    {Pad::RightBumper, "RB", Grey, Pages, Pages, -110, -420},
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

// The picture stands in the middle of the window, and the display takes its top sixth.
int belowTheDisplay() {
  int picture = std::min(Window::height(), Window::width() * 9 / 16);
  return (Window::height() - picture) / 2 + picture / 6;
}

Rectangle place(const Button& button) {
  int size = toInt(ButtonSize * scale());
  int x = toInt(float(button.x) * scale()), y = toInt(float(button.y) * scale());
  return {(x < 0 ? Window::width() : 0) + x - size / 2,
          (y < 0 ? Window::height() : belowTheDisplay()) + y - size / 2, size, size};
}

bool isShown(const Button& button) { return shown >= button.shownFrom && shown <= button.shownUpTo; }
bool isCrossShown() { return shown >= TouchController::Menu; }

void pressBelow(Vector2 finger, bool (&pressed)[Pad::Count]) {
  Point at{toInt(finger.X * float(Window::width())), toInt(finger.Y * float(Window::height()))};
  for (const Button& button : buttons)
    if (isShown(button) && place(button).Contains(at)) pressed[button.button] = true;
  Rectangle cross = TouchController::directions();
  if (!isCrossShown() || !cross.Contains(at)) return;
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

// A disc and an arm of the cross, side by side.
struct Shapes final : Texture {
  static constexpr int Cell = 20;
  Shapes() { Width = 2 * Cell, Height = Cell; }
  void load() override {
    if (handle) return;
    Picture picture(Width, Height);
    for (int y = 0; y < Cell; ++y) {
      for (int x = 0; x < Cell; ++x) {
        float fromMiddle = std::hypot(float(x) - 9.5f, float(y) - 9.5f);
        paint(picture.at(x, y), fromMiddle < 10, fromMiddle < 8.5f);
        paint(picture.at(Cell + x, y), true, x > 0 && y > 0 && x < Cell - 1 && y < Cell - 1);
      }
    }
    Gpu::upload(*this, picture);
  }
  static void paint(std::uint8_t* pixel, bool covered, bool inside) {
    std::fill_n(pixel, 3, inside ? 200 : 40);
    pixel[3] = covered ? 255 : 0;
  }
};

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
  int size = toInt(touch::CrossSize * touch::scale()), edge = size / 6;
  return {edge, Window::height() - size / 4 - size, size, size};  // above the word "Saved"
}

Rectangle TouchController::placeOf(Pad::Button which) {
  for (const touch::Button& button : touch::buttons)
    if (button.button == which) return touch::place(button);
  return {};
}

void TouchController::draw() {
  if (opacity() == 0) return;
  SpriteBatch batch;
  static touch::Shapes shapes;
  static SpriteFont* font = ContentManager().LoadSpriteFont("fontPS_12");
  auto fill = [&](Rectangle to, int shape, bool held, Color colour = Color::White) {
    float size = float(to.Width) / touch::Shapes::Cell;
    batch.Draw(&shapes, {.at = {to.X, to.Y},
                         .cell = {shape * touch::Shapes::Cell, 0, touch::Shapes::Cell, touch::Shapes::Cell},
                         .colour = (held ? Color::Gold : colour) * opacity(),
                         .scale = size});
  };
  batch.Begin();
  for (const touch::Button& button : touch::buttons) {
    if (!touch::isShown(button)) continue;
    Rectangle at = touch::place(button);
    fill(at, 0, touch::held[button.button], button.colour);
    batch.DrawString(font, button.name,
                     {.at = {at.X + at.Width / 2, at.Y + at.Height / 2},
                      .colour = Color::Black * opacity(),
                      .origin = {8 * int(button.name.size()), 8},
                      .scale = float(at.Height) / 50});
  }
  if (touch::isCrossShown()) {
    Rectangle cross = directions();
    int arm = cross.Width / 3;
    auto fillArm = [&](int column, int row, bool held) {
      fill({cross.X + column * arm, cross.Y + row * arm, arm, arm}, 1, held);
    };
    fillArm(1, 0, touch::held[Pad::MoveUp]);
    fillArm(0, 1, touch::held[Pad::MoveLeft]);
    fillArm(1, 1, false);
    fillArm(2, 1, touch::held[Pad::MoveRight]);
    fillArm(1, 2, touch::held[Pad::MoveDown]);
  }
  batch.End();
}
