#include "core/things/Breath.h"

#include <algorithm>

namespace {

// The row of their eyes, if one can see them.
int eyesOf(Rectangle cell) {
  const int person = cell.Y / 128 * 16 + cell.X / 64;
  const bool isChild = (person >= 16 && person <= 18) || person == 40;
  const bool isSeenFromBehind = cell.X % 64 != 0 || cell.Y % 64 != 0;
  constexpr int OfAnotherBuild[] = {47, 73, 78, 80, 81};
  if (isSeenFromBehind || std::ranges::count(OfAnotherBuild, person)) return 0;
  return isChild ? 13 : 10;
}

}  // namespace

void Breath::Update(int ms, Vector3 feet) {
  passed = feet == stoodAt ? (passed + ms) % pace : Out;
  stoodAt = feet;
}

std::vector<DrawCall> Breath::parts(const DrawCall& whole) const {
  constexpr int Hips = 23, Legs = 24;
  const auto part = [&](Rectangle cell, int row) {
    DrawCall call = whole;
    call.cell = {whole.cell.X + cell.X, whole.cell.Y + cell.Y, cell.Width, cell.Height};
    call.origin = whole.origin - Vector2{cell.X, row};
    return call;
  };
  if (passed < Out) return {part({0, 0, 32, Hips}, 1), part({0, Legs, 32, 32 - Legs}, Legs)};
  const int eyes = eyesOf(whole.cell);
  if (eyes == 0 || passed < Blinks || passed >= Looks) return {whole};
  return {whole, part({13, eyes + 2, 7, 1}, eyes)};  // the skin below them is their lids
}
