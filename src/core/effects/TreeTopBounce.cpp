/*
 * Swings one cell of the tileset from side to side until it has been shaken five times. Update
 * moves Position and counts the swings, and Draw looks up the cell by Frame, which the constructor
 * has set.
 */
#include "core/effects/TreeTopBounce.h"

#include "framework/SpriteBatch.h"
#include "state/Motion.h"

TreeTopBounce::TreeTopBounce(Vector3 at, int crown) : middle(at.X - 2) {
  Position = at;
  Frame = crown;
}

void TreeTopBounce::Update(GameTime time) {
  Timer -= float(slowed(time));
  if (Timer >= 1) return;
  Timer = float(Game1::Next(40, 70));
  // With at.X = 100 the middle is 98, so the crown goes to 96, 100, 96, 100, 96, and the fifth
  // swing ends it.
  Position.X = Position.X < middle ? middle + 2 : middle - 2;
  if (++shakes > 4) Alive = false;
}

void TreeTopBounce::Draw(SpriteBatch& batch) {
  static constexpr struct {
    Rectangle cell;
    Vector2 offset, origin;
    float depth;
  } Crowns[] = {{{1024, 0, 44, 41}, {0, -60}, {22, 20}, 30},
                {{1024, 41, 61, 59}, {-4, -76}, {30, 30}, 30},
                {{1024, 100, 60, 51}, {8, -116}, {30, 26}, 30},
                {{1024, 151, 60, 58}, {4, -96}, {30, 29}, 56},
                {{1024, 209, 59, 55}, {8, -72}, {30, 27}, 56}};
  // An index outside the table draws nothing.
  if (Frame < 0 || Frame >= int(std::size(Crowns))) return;
  const auto& crown = Crowns[Frame];
  batch.Draw(Game1::masterTileset, {.at = lying(Position) + crown.offset,
                                    .cell = crown.cell,
                                    .origin = crown.origin,
                                    .scale = Scale,
                                    .depth = Zdepth + Position.Z + crown.depth});
}
