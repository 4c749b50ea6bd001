#include "framework/TouchController.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "framework/Content.h"
#include "framework/SpriteBatch.h"
#include "platform/Gpu.h"
#include "platform/Pad.h"
#include "platform/Window.h"

namespace touch {

constexpr float BeforeFading = 2, Fading = 1, BeforeLeaving = 20;  // seconds since the last touch
constexpr float Bright = 0.5f, Faint = 0.1f;

constexpr int CrossSize = 360, ButtonSize = 150;

// Where a button's middle lies, counted from a corner of the window. The sizes are meant for a picture of
// 1920 by 1080, or 1080 by 1980 if it stands upright.
struct Button {
  Pad::Button button;
  char letter;
  TouchController::Shown shownFrom;
  int x, y;  // below zero: from the right and from the bottom
};
constexpr Button buttons[] = {
    {Pad::A_Button, 'A', TouchController::ConfirmAndBack, -250, -120},
    {Pad::B_Button, 'B', TouchController::ConfirmAndBack, -110, -250},
    {Pad::C_Button, 'C', TouchController::Everything, -390, -250},
    {Pad::D_Button, 'D', TouchController::Everything, -250, -380},
    {Pad::StartPressed, 'P', TouchController::Everything, -110, 110},
    {Pad::MapPressed, 'M', TouchController::Everything, 110, 110},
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

Rectangle place(const Button& button) {
  int size = toInt(ButtonSize * scale());
  int x = toInt(float(button.x) * scale()), y = toInt(float(button.y) * scale());
  return {(x < 0 ? Window::width() : 0) + x - size / 2, (y < 0 ? Window::height() : 0) + y - size / 2, size,
          size};
}

bool isShown(const Button& button) { return shown >= button.shownFrom; }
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

void TouchController::show(Shown what) { touch::shown = what; }

void TouchController::hear(const SDL_Event& event) {
  switch (event.type) {
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
      touch::fingers[event.tfinger.fingerId] = {event.tfinger.x, event.tfinger.y};
      touch::wanted = true;
      break;
    case SDL_FINGERUP:
      touch::fingers.erase(event.tfinger.fingerId);
      break;
    case SDL_KEYDOWN:
    case SDL_CONTROLLERBUTTONDOWN:
      touch::wanted = false;
      break;
  }
}

void TouchController::frame(float seconds) {
  bool pressed[Pad::Count]{};
  for (const auto& [id, finger] : touch::fingers) touch::pressBelow(finger, pressed);
  for (int i = 0; i < Pad::Count; ++i) {
    if (pressed[i] == touch::held[i]) continue;
    touch::held[i] = pressed[i];
    pressed[i] ? Pad::press(Pad::Button(i)) : Pad::release(Pad::Button(i));
  }
  touch::sinceTouched += seconds;
  if (!touch::fingers.empty() || touch::shown != Everything) touch::sinceTouched = 0;
}

float TouchController::opacity() {
  using namespace touch;
  if (!wanted || sinceTouched > BeforeLeaving) return 0;
  return MathHelper::Lerp(Bright, Faint, MathHelper::Clamp((sinceTouched - BeforeFading) / Fading, 0, 1));
}

Rectangle TouchController::directions() {
  int size = toInt(touch::CrossSize * touch::scale()), edge = size / 6;
  return {edge, Window::height() - edge - size, size, size};
}

void TouchController::draw() {
  if (opacity() == 0) return;
  SpriteBatch batch;
  static touch::Shapes shapes;
  static SpriteFont* font = ContentManager().LoadSpriteFont("fontPS_12");
  auto fill = [&](Rectangle to, int shape, bool held) {
    float size = float(to.Width) / touch::Shapes::Cell;
    batch.Draw(&shapes, {.at = {to.X, to.Y},
                         .cell = {shape * touch::Shapes::Cell, 0, touch::Shapes::Cell, touch::Shapes::Cell},
                         .colour = (held ? Color::Gold : Color::White) * opacity(),
                         .scale = size});
  };
  batch.Begin();
  for (const touch::Button& button : touch::buttons) {
    if (!touch::isShown(button)) continue;
    Rectangle at = touch::place(button);
    fill(at, 0, touch::held[button.button]);
    batch.DrawString(font, {&button.letter, 1},
                     {.at = {at.X + at.Width / 2, at.Y + at.Height / 2},
                      .colour = Color::Black * opacity(),
                      .origin = {8, 8},
                      .scale = float(at.Height) / 40});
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
