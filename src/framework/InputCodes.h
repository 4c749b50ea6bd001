/*
 * Gives buttons single bits, which can be combined in one number, and keys plain codes, which
 * cannot.
 */
#pragma once

// The numbers under which the settings know keys and buttons.
// clang-format off
namespace codes {

// Each button is its own power of two, so a set of them is a sum: A with Start is 4096 + 16 =
// 4112. A new one needs a free bit.
enum class Buttons {
  None = 0, DPadUp = 1, DPadDown = 2, DPadLeft = 4, DPadRight = 8, Start = 16, Back = 32, LeftStick = 64,
  RightStick = 128, LeftShoulder = 256, RightShoulder = 512, BigButton = 2048,
  A = 1 << 12, B = 1 << 13, X = 1 << 14, Y = 1 << 15,
  LeftThumbstickLeft = 1 << 21, RightTrigger = 1 << 22, LeftTrigger = 1 << 23,
  RightThumbstickUp = 1 << 24, RightThumbstickDown = 1 << 25, RightThumbstickRight = 1 << 26,
  RightThumbstickLeft = 1 << 27, LeftThumbstickUp = 1 << 28, LeftThumbstickDown = 1 << 29,
  LeftThumbstickRight = 1 << 30
};

// A name without a number is one more than the name before it: PageUp is 33, Delete 46. A name put
// in between shifts those after it, up to the next written number.
enum class Keys {
  None = 0, Back = 8, Tab, Enter = 13, Escape = 27, Space = 32, PageUp, PageDown, End, Home,
  Left, Up, Right, Down, Insert = 45, Delete,
  D0 = 48, D1, D2, D3, D4, D5, D6, D7, D8, D9,
  A = 65, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  NumPad0 = 96, NumPad1, NumPad2, NumPad3, NumPad4, NumPad5, NumPad6, NumPad7, NumPad8, NumPad9,
  F1 = 112, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  LeftShift = 160, RightShift, LeftControl, RightControl, LeftAlt, RightAlt
};

}  // namespace codes
// clang-format on
