/*
 * Shows her passing through a doorway that leads up or down the screen. The constructor finds the
 * door around her and turns her remaining steps into two shares, how far the door is open and how
 * much of her is still outside. From these, open paints the dark gap and draw cuts and fades her
 * pictures. A door without a size leaves the opening empty, and then she only fades.
 */
#include "core/player/HouseDoor.h"

#include <algorithm>
#include <cmath>

#include "core/player/Doorway.h"
#include "core/player/Player.h"
#include "core/things/Find.h"
#include "framework/SpriteBatch.h"

namespace {

constexpr int Pixel = 4;
const Color Dark{43, 40, 66};  // as in the doorways that always stand open

float part(int of, int all) { return std::clamp(float(of) / float(all), 0.f, 1.f); }

// How far the arch of a high door reaches into its row, on either side.
int insetAt(int row, Point size) {
  // For a door 16 wide, the top row is set in by 5 on either side and the ninth by nothing. Half a
  // row is taken off to measure at its middle.
  constexpr int High = 28, Arch = 9;
  if (size.Y < High || row >= Arch) return 0;
  const float up = (float(Arch - row) - 0.5f) / Arch;
  return toInt(float(size.X) / 2 * (1 - std::sqrt(1 - up * up)));
}

}  // namespace

HouseDoor::HouseDoor(const Player& raze) {
  if (!standsInDoorway(raze) || raze.EnteringDoorDirection % 2 == 0) return;
  feet = raze.Position.Z;
  // She takes 64 steps out of a level, and 32 into one.
  const int steps = raze.EnteringDoorAmount;
  // On the way out she is whole down to 56 steps, half gone at 48 and gone at 40. Coming in, she
  // begins to show below 32 and is whole at 16.
  shown = Game1::FadeOut ? part(steps - 40, 16) : part(32 - steps, 16);
  // On the way out the door is fully open at 52, before she begins to fade at 56 has gone far;
  // coming in, it closes over the last 16 steps.
  opened = Game1::FadeOut ? part(64 - steps, 12) : part(steps, 16);
  eachThing("Door", [&](const LevelObject& door) {
    const Rectangle box = door.GetRectangle();
    // Three times as high as the door, so that she is still found when her steps have taken her
    // before or behind it.
    const Rectangle around{box.X, box.Y - box.Height, box.Width, 3 * box.Height};
    if (!around.Contains(toInt(raze.Position.X), toInt(raze.Position.Z))) return;
    if (door.Size.Y == 0) {
      // A way that lies in the open leads into nothing dark.
      const Vector3 behind{float(box.X + box.Width / 2), 0, float(box.Y - 32)};
      passed = Game1::isOutdoors(Game1::LevelName) && !raze.hasRoom(raze.boxAt(behind), true);
      return;
    }
    const int half = toInt(door.Center.X) * Pixel, top = box.Bottom() - toInt(door.Center.Y) * Pixel;
    opening = {box.X + box.Width / 2 - half, top, 2 * half, toInt(door.Size.Y) * Pixel};
    threshold = box.Bottom();
    passed = true;
  });
}

void HouseDoor::open(SpriteBatch& batch) const {
  constexpr int Leaf = 2;  // it hangs on the left, and its edge still shows
  const Point size{opening.Width / Pixel, opening.Height / Pixel};
  for (int row = 0; row < size.Y; ++row) {
    const int inset = insetAt(row, size), right = size.X - inset;
    // The gap grows from the right. In a row of 16 without an arch, half open gives 9 to 16, and
    // fully open 2 to 16, which leaves the leaf's edge.
    const int left = std::max(inset, right - toInt(float(right - Leaf) * opened));
    if (left >= right) continue;
    batch.Draw(Game1::square, {.at = {float(opening.X + left * Pixel), float(opening.Y + row * Pixel)},
                               .cell = {0, 0, 1, 1},
                               .colour = Dark,
                               .scale = Pixel,
                               .depth = float(threshold + 16),
                               .size = {right - left, 1}});
  }
}

void HouseDoor::draw(SpriteBatch& batch, const Texture* sheet, DrawCall call) const {
  if (shown <= 0) return;
  if (opening.Width == 0) {
    call.colour = call.colour * shown;
    return batch.Draw(sheet, call);
  }
  // She climbs to the sill and ducks under the lintel, and then the dark takes her.
  const float ducks = std::min(1.f, 3 * (1 - shown)), around = 64 * (1 - ducks);
  call.at.Y -= opened * std::max(0.f, feet - float(opening.Bottom()));
  // From pixels on the screen to pixels of the picture, rounded up so that no sliver sticks out.
  // Where nothing is to be cut, the negative number becomes 0.
  const auto hidden = [&](float pixels) { return std::max(0, toInt(std::ceil(pixels / call.scale))); };
  const bool turned = call.effects != SpriteEffects::None;
  const float before = call.origin.X * call.scale, behind = float(call.cell.Width) * call.scale - before;
  int left = hidden(float(opening.X) - around - call.at.X + (turned ? behind : before));
  int right = hidden(call.at.X + (turned ? before : behind) - float(opening.Right()) - around);
  // The cuts were measured on the screen, but the cell is cut in the unmirrored picture.
  if (turned) std::swap(left, right);
  const int top = hidden(float(opening.Y) - around - call.at.Y + call.origin.Y * call.scale);
  call.cell = {call.cell.X + left, call.cell.Y + top, call.cell.Width - left - right, call.cell.Height - top};
  if (call.cell.Width <= 0 || call.cell.Height <= 0) return;
  call.origin -= Vector2{float(left), float(top)};
  call.colour = call.colour * std::min(1.f, 1.5f * shown);
  batch.Draw(sheet, call);
}
