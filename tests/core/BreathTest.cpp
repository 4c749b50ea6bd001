#include "Test.h"
#include "core/things/Breath.h"

TEST(WhoBreathesKeepsHisFeetOnTheGround) {
  Breath breath(0.5f);
  const DrawCall whole{.cell = {256, 0, 32, 32}, .origin = {16, 22}};
  const auto top = [](const DrawCall& part) { return -part.origin.Y; };
  const auto foot = [&](const DrawCall& part) { return top(part) + float(part.cell.Height); };
  int sunk = 0, upright = 0;
  for (int update = 0; update < 360; ++update) {
    breath.Update(16, {});
    const std::vector<DrawCall> parts = breath.parts(whole);
    const bool isSunk = top(parts[0]) > top(whole);
    ++(isSunk ? sunk : upright);
    expect(foot(parts[isSunk]), foot(whole), "feet");
    if (isSunk) expect(foot(parts[0]), top(parts[1]), "no gap at the hips");
  }
  expect(sunk > 60 && upright > sunk, true, "now and then");
  for (int update = 0; update < 360; ++update) {
    breath.Update(16, {float(update), 0, 0});
    expect(breath.parts(whole).size(), size_t(1), "not while he walks");
  }
}
