/*
 * Foretells where a mine cart stops. asSwitched lays the supposed shape of each junction into a
 * copy of the collision grid, and rideFrom then follows the rails through that copy cell by cell,
 * so the level itself stays untouched.
 */
#include "tale/Rails.h"

namespace tale {

namespace rails {

constexpr int Shapes = 6;
// The two sides by which the rails leave a junction of each shape, indexed by its Frame.
constexpr int Ends[Shapes][2] = {{facing::Up, facing::Right},   {facing::Right, facing::Down},
                                 {facing::Down, facing::Left},  {facing::Left, facing::Up},
                                 {facing::Left, facing::Right}, {facing::Up, facing::Down}};

bool hasShape(const Thing* junction, int shape) {
  // The first two shapes are there unless the file denies them, the other four only if it grants
  // them.
  return written(junction, "TJ_a" + std::to_string(shape + 1), shape < 2) != 0;
}

Grid<int> asSwitched(const Supposed& supposed) {
  Grid<int> codes = level().Grid_Collision;
  for (const Thing* junction : things("TrackJunction")) {
    int shape = junction->Frame;
    const auto switched = supposed.switched.find(junction->IDNumber);
    // Only shapes that the junction has use up a turn. With shapes 0 and 1 alone, two turns from 0
    // go to 1, skip 2 to 5 and end at 0 again.
    for (int times = switched == supposed.switched.end() ? 0 : switched->second; times > 0;)
      times -= hasShape(junction, shape = (shape + 1) % Shapes);
    const Point cell = cellOf(junction);
    // Wipes the rails of the present shape from all nine cells first; the three cells of the new
    // one go on top.
    for (int i = 0; i < 9; ++i) codes.set(cell.Y + i / 3 - 1, cell.X + i % 3 - 1, ground::Platform);
    for (const Point rail : {cell, beside(cell, Ends[shape][0]), beside(cell, Ends[shape][1])})
      codes.set(rail.Y, rail.X, ground::Track);
  }
  return codes;
}

}  // namespace rails

int shapesOf(const Thing* junction) {
  int shapes = 0;
  for (int shape = 0; shape < rails::Shapes; ++shape) shapes += rails::hasShape(junction, shape);
  return shapes;
}

// Straight on if it can, else round a corner, else back from a closed end.
std::optional<Ride> rideFrom(Point cell, int way, const Survey& survey) {
  const Grid<int> codes = rails::asSwitched(survey.supposed);
  const auto codeAt = [&](int to) { return codes.at(beside(cell, to).Y, beside(cell, to).X); };
  const auto leads = [&](int to) { return codeAt(to) >= ground::Track; };
  // The limit of 500 cells is what ends a ride in circles, and gives nothing.
  for (int cells = 0; cells < 500; ++cells, cell = beside(cell, way)) {
    // The two sides across the way. Where both have rails, right wins over left and down over up.
    const int first = way % 2 ? facing::Right : facing::Down, second = opposite(first);
    if (leads(way)) continue;
    if (leads(first) || leads(second))
      way = leads(first) ? first : second;
    else if (codeAt(way) == ground::Platform || (cells == 0 && leads(opposite(way))))
      way = opposite(way);
    else
      return Ride{cell, way};
  }
  return {};
}

}  // namespace tale
