#include "core/player/Doorway.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/things/Entity.h"
#include "core/things/Find.h"
#include "framework/SpriteBatch.h"
#include "state/DoorTypes.h"

namespace {

// From 1 to 0 between two depths.
float fades(float depth, float from, float to) { return std::clamp((to - depth) / (to - from), 0.f, 1.f); }

// Dark at first, and then gone.
Color dimmed(Color colour, float light) {
  const Color dark = colour * light;
  return {dark.R, dark.G, dark.B, (colour * std::min(1.f, 3 * light)).A};
}

}  // namespace

bool standsInDoorway(const Player& raze) {
  return raze.EnteringDoor && !raze.InWater &&
         (Game1::FadeNewDoorType == doorType::Plain || Game1::FadeNewDoorType == doorType::Stairs);
}

bool leavesDownwards(const Player& raze) {
  return standsInDoorway(raze) && Doorway(raze.PositionV2()).leadsDown();
}

Doorway::Doorway(Vector2 feet) : feet(feet) {
  if (Game1::isOutdoors(Game1::LevelName) || Game1::LevelName.starts_with("forestMaze")) return;
  eachThing("Door", [&](const LevelObject& thing) {
    const bool ofHouse = thing.Size.Y > 0;
    if (toInt(thing.Velocity.Y) != doorType::Plain || ofHouse) return;
    constexpr int Before = Game1::TILE_SIZE;
    const Rectangle box = thing.GetRectangle();
    const int x = toInt(thing.Velocity.X) % 2 == 0 ? Before : 0, y = Before - x;
    if (!Rectangle{box.X - x, box.Y - y, box.Width + 2 * x, box.Height + 2 * y}.Contains(toInt(feet.X),
                                                                                         toInt(feet.Y)))
      return;
    // Nothing is dark in the open, where no wall stands beside the way.
    const Vector3 beside = x ? Vector3{box.X, 0, box.Y - 32} : Vector3{box.X - 32, 0, box.Y};
    const int code = Game1::CurrentLevel->codeAt(beside);
    if (code == ground::OpenAir || code == ground::Rim) return;
    door = box;
    faces = toInt(thing.Velocity.X);
    isSunny = thing.Row > 0;
  });
}

bool Doorway::leadsDown() const { return faces == facing::Up; }
bool Doorway::leadsUp() const { return faces == facing::Down; }

// How much can be seen of what is so far across.
float Doorway::lightAt(float x) const {
  // Her head is still outside when her feet are in the dark.
  if (faces == facing::Up) return std::max(0.5f, fades(feet.Y - float(door.Y), 8, 88));
  if (faces == facing::Down) {
    // This arch begins a cell before the door, and its posts stand before her.
    const float depth = float(door.Bottom()) - feet.Y;
    const float hair = depth > -32 ? 0 : 4;  // hangs out before a post as soon as it is below the lintel
    const bool behindPost = x < float(door.X) - hair || x > float(door.Right()) + hair;
    return behindPost ? float(depth < -40) : fades(depth, -32, 16);
  }
  // The wall goes on above the far end of the way. Her hair flies behind, and still goes with her.
  const auto depth = [&](float at) {
    return faces == facing::Left ? at - float(door.X) : float(door.Right()) - at;
  };
  return std::min(fades(depth(x), 16, 40), fades(depth(feet.X), -12, 22));
}

void Doorway::draw(SpriteBatch& batch, const Texture* sheet, DrawCall call) const {
  if (!faces) return batch.Draw(sheet, call);
  if (faces == facing::Down) {
    // Nothing of her shows on the wall above.
    const int above = toInt((float(door.Y) - call.at.Y) / call.scale + call.origin.Y);
    const int hidden = std::clamp(above, 0, call.cell.Height);
    call.cell.Y += hidden;
    call.cell.Height -= hidden;
    call.origin.Y -= float(hidden);
  }
  const float right = call.effects == SpriteEffects::None ? call.scale : -call.scale;
  for (int i = 0; i < call.cell.Width; ++i) {
    DrawCall column = call;
    column.cell.X += i;
    column.cell.Width = 1;
    column.origin.X -= float(i);
    const float light = lightAt(call.at.X + (0.5f - column.origin.X) * right);
    column.colour = isSunny ? call.colour * std::min(1.f, 3 * light) : dimmed(call.colour, light);
    batch.Draw(sheet, column);
  }
}
