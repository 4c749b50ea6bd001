/*
 * Works out how deep each side of a mount's legs stands in shallow water, and draws legs, rings
 * and grass to match. The constructor measures both sides once from the given middle, and the
 * drawing relies on these two numbers. An object therefore holds for one place only and has to be
 * made anew when the animal moves.
 */
#include "core/player/Hooves.h"

#include <utility>

#include "core/effects/Water.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace hooves {

constexpr Vector3 Left{-20, 0, -4}, Right{20, 0, -4};

// The shore may lie between its knees and its feet.
int rowsUnderWater(Vector3 leg) {
  const Level& level = *Game1::CurrentLevel;
  // Goes down the leg in steps of 4, one row of the picture each. If the third step is the first
  // in water, two rows are dry and 3 is returned; if none is, 0.
  int dry = 0;
  for (; dry < Hooves::Legs; ++dry, leg.Z += 4)
    if (level.codeAt(leg) == ground::ShallowWater && !level.isBank(leg)) break;
  return Hooves::Legs - dry;
}

}  // namespace hooves

Hooves::Hooves(Vector3 middle)
    : middle(middle),
      left(hooves::rowsUnderWater(middle + hooves::Left)),
      right(hooves::rowsUnderWater(middle + hooves::Right)) {}

// Both sides have to be over the edge. With ground under one of them there is still room.
bool Hooves::lackRoom() const {
  const auto isOverEdge = [&](float hoof) {
    const int code = Game1::CurrentLevel->codeAt(middle + Vector3{hoof, 0, 0});
    return code == ground::DeepWater || ground::isPit(code);
  };
  return isOverEdge(-44) && isOverEdge(44);
}

void Hooves::drawLegs(SpriteBatch& batch, const Texture* sheet, const DrawCall& animal) const {
  constexpr int Half = 16;
  // In a mirrored picture the left half of the cell shows the legs on the right, so the depths
  // change places.
  const bool isMirrored = animal.effects == SpriteEffects::FlipHorizontally;
  for (const auto& [x, under] :
       {std::pair{0, isMirrored ? right : left}, {Half, isMirrored ? left : right}}) {
    if (under == Legs) continue;
    DrawCall legs = animal;
    legs.cell = {animal.cell.X + x, animal.cell.Y + Belly, Half, Legs - under};
    // Moving the origin by the same offset keeps the cut piece where it sits in the whole picture.
    legs.origin -= Vector2{float(x), float(Belly)};
    batch.Draw(sheet, legs);
  }
}

// The ring lies where the water begins: with 3 of 5 rows under, 8 further down than the top of the
// leg.
void Hooves::drawRings(SpriteBatch& batch, int frame, float depth) const {
  for (const auto& [leg, under] : {std::pair{hooves::Left, left}, {hooves::Right, right}})
    if (under > 0)
      drawWadingRing(batch, middle + leg + Vector3{0, 0, 4.f * float(Legs - under)}, frame, depth);
}

void Hooves::drawGrass(SpriteBatch& batch, int kind, int frame, float strength, float depth) const {
  for (const Vector2 tuft : {Vector2{-48, -4}, {-24, -8}, {0, -4}, {24, -8}, {48, -4}})
    batch.Draw(Game1::playersprite, {.at = lying(middle) + tuft,
                                     .cell = {1376 + frame * 16, 144 + kind * 16, 16, 16},
                                     .colour = Color::White * strength,
                                     .origin = {8, 10},
                                     .depth = depth});
}
