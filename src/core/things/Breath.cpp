/*
 * Somebody's picture is split or overlaid so that he seems to breathe and blink while he stands.
 * Update keeps a clock that runs only as long as the feet do not move, and parts reads it: first
 * comes the breath, later the blink, otherwise the whole picture. Which row bends and where the
 * eyes are is looked up by the actor's name and the cell, and a cell that is not known stays as it
 * is.
 */
#include "core/things/Breath.h"

#include <algorithm>

namespace {

// Where somebody bends, and his eyes, if one can see them. Below them is the skin of his lids.
struct Stance {
  // Counted in rows from the top of the cell. 0 means that this cell neither breathes nor blinks.
  int bends = 0;
  Rectangle eyes;
};

// Whoever has a sheet of his own keeps still in these cells of it.
constexpr struct {
  std::string_view who;
  Point cell;
  Stance stance;
} Own[] = {
    {"lily", {0, 0}, {22}},
    {"lily", {32, 0}, {22, {20, 12, 1, 2}}},
    {"lily", {64, 0}, {22, {13, 12, 6, 2}}},
    {"lily", {96, 0}, {22, {20, 12, 1, 2}}},
    {"lily", {128, 480}, {22, {11, 12, 1, 2}}},
    {"lily", {0, 32}, {20, {13, 16, 6, 3}}},
    {"lily", {224, 320}, {22}},
    {"zavud", {0, 96}, {22, {13, 14, 6, 2}}},
    {"zavud", {160, 96}, {22}},
    {"zavud", {192, 160}, {22, {18, 14, 1, 2}}},
    {"zavud", {224, 96}, {22, {18, 14, 1, 2}}},
    {"zavud", {96, 160}, {22, {13, 14, 1, 2}}},
    {"zavud", {0, 160}, {21, {13, 17, 6, 2}}},
    {"zavud", {224, 128}, {20}},  // his chest, as he lies
    {"zavudSword", {0, 128}, {40, {29, 31, 6, 2}}},
    {"grandpa", {400, 32}, {24, {30, 9, 1, 2}}},
    {"mayor", {0, 0}, {25, {13, 10, 6, 2}}},
    {"mayor", {32, 0}, {25}},
    {"mayor", {0, 64}, {25, {19, 10, 1, 2}}},
    {"bard", {0, 0}, {27, {13, 12, 6, 2}}},
    {"bard", {160, 0}, {27, {13, 12, 6, 2}}},
    {"fisherman", {336, 48}, {30}},
    {"pirateSlash", {0, 0}, {19}},
    {"pirateRapier", {0, 0}, {21}},
    {"mino", {0, 0}, {22}},
    {"mino", {84, 0}, {22}},
    {"beggar", {0, 0}, {25}},
    {"sickZombie", {0, 0}, {18}},
    {"sickZombie", {224, 0}, {28}},
};

Stance ofTownsfolk(Point cell) {
  constexpr int Hips = 23;
  // Each person has a block of 64 by 128, sixteen to a row. Cell {192, 128} gives 1 * 16 + 3 = 19.
  const int person = cell.Y / 128 * 16 + cell.X / 64;
  const bool isChild = (person >= 16 && person <= 18) || person == 40;
  const bool isSeenFromBehind = cell.X % 64 != 0 || cell.Y % 64 != 0;
  // Behind spectacles, a patch or a moustache, or in a face of another build.
  constexpr int HaveOtherEyes[] = {3, 11, 12, 46, 47, 52, 55, 62, 73, 78, 80, 81};
  if (isSeenFromBehind || std::ranges::count(HaveOtherEyes, person)) return {Hips};
  const int eyes = isChild ? 13 : 10;
  // The upper half of a block looks at us with both eyes, the lower half aside with one.
  return {Hips, cell.Y % 128 == 0 ? Rectangle{13, eyes, 6, 2} : Rectangle{19, eyes, 1, 2}};
}

Stance stanceOf(std::string_view who, Point cell) {
  if (who.find("npc") != who.npos) return ofTownsfolk(cell);
  for (const auto& own : Own)
    if (own.who == who && own.cell == cell) return own.stance;
  return {};
}

}  // namespace

void Breath::Update(int ms, Vector3 feet) {
  // A step sets the clock to the end of a breath, so nobody breathes as he halts. At a pace of
  // 1600 he blinks 800 ms later and breathes after 1100.
  passed = feet == stoodAt ? (passed + ms) % pace : Out;
  stoodAt = feet;
}

std::vector<DrawCall> Breath::parts(const DrawCall& whole) const {
  const auto [bends, eyes] = stanceOf(who, {whole.cell.X, whole.cell.Y});
  if (bends == 0) return {whole};
  const auto part = [&](Rectangle cell, int row) {
    DrawCall call = whole;
    call.cell = {whole.cell.X + cell.X, whole.cell.Y + cell.Y, cell.Width, cell.Height};
    call.origin = whole.origin - Vector2{cell.X, row};
    return call;
  };
  const int width = whole.cell.Width, height = whole.cell.Height;
  if (passed < Out) {
    // One row is left out at the bend and all above it sinks by one, so the height stays the same.
    // With a bend at 23, rows 0 to 22 are drawn at 1 to 23, and the legs from 24 on stay. In a
    // cell cut shorter than the bend, the limit keeps the height of the legs from going below 0.
    const int upper = std::min(bends, height - 1), legs = upper + 1;  // she may stand in water
    return {part({0, 0, width, upper}, 1), part({0, legs, width, height - legs}, legs)};
  }
  if (eyes.Width == 0 || passed < Blinks || passed >= Looks) return {whole};
  // The row of skin below the eyes is laid over their first row, so it has to follow the whole
  // picture.
  return {whole, part({eyes.X, eyes.Bottom(), eyes.Width, 1}, eyes.Y)};
}
