/*
 * Paints the water of a level into out.ground, then its bank, the grass around it and last the
 * wooden decks. Later paint covers earlier paint, so the order of the steps decides what is seen.
 * paintWater calls paintDecks only if the text has '<' cells, and that asks decksAcross which way
 * each deck runs. Colours follow pixel masks, while posts are set from the cells of the text.
 */
#include "mapper/Painter.h"

void Painter::paintWater(const Mask& water) {
  Plane<std::uint8_t> deep = distance(water, 9);
  Mask shallow = shapes.smooth(cells("-"), Corners::Calm) & water;
  Mask ripple = shallow & (~moved(shallow, 0, 1) | ~moved(shallow, 1, 0));
  // Indexed by the distance from the shore, so distance must not return more than 10, the last
  // entry.
  Ink inks[] = {Empty,          ink("water:5"), ink("water:4"), ink("water:4"),
                ink("water:3"), ink("water:3"), ink("water:3"), ink("water:3"),
                ink("water:3"), ink("water:2"), ink("water:2")};
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      int ring = deep.at(x, y);
      if (ring == 0) continue;
      Ink& each = out.ground.at(x, y);
      // Ring 6 is a broken line: x + y = 20 leaves 4 and takes water:4, x + y = 26 leaves 10 and
      // keeps water:3 like the rings beside it.
      each = ring == 6 && (x + y) % 16 < 9 ? inks[2] : inks[ring];
      if (ring > 3 && shallow.at(x, y)) each = ripple.at(x, y) ? inks[1] : inks[2];
    }
  }
  // The bank above the water.
  const char* bank[] = {"dirt:2", "dirt:1", "dirt:0", "water:1", "water:2", "water:2"};
  // Widest band first: each pass covers all but the lowest row of the one before, so the top row
  // ends as bank[0]. Counting upwards would leave all six rows in bank[5].
  for (int down = 6; down > 0; down--) paint(out.ground, water & ~moved(water, 0, down), ink(bank[down - 1]));
  Mask above = moved(water, 0, -1), beside = moved(water, 1, 0) | moved(water, -1, 0);
  paint(out.ground, ~water & above, ink("grass:5"));
  paint(out.ground, ~water & moved(water, 0, 1), ink("grass:1"));
  paint(out.ground, ~water & beside & ~above, ink("grass:1"));
  out.water = shapes.smooth(cells("~-<"), Corners::Soft);
  if (any(cells("<"))) paintDecks(water);
}

// Planks lie across the way: a deck runs east and west if water lies above and below it.
Mask Painter::decksAcross() const {
  const Plane<char>& cells = text.cells;
  Mask across(cells.width, cells.height), seen = across;
  for (int y = 0; y < cells.height; y++) {
    for (int x = 0; x < cells.width; x++) {
      if (cells.at(x, y) != '<' || seen.at(x, y)) continue;
      seen.at(x, y) = 1;
      std::vector<std::pair<int, int>> deck{{x, y}};
      for (size_t i = 0; i < deck.size(); i++) {
        for (auto [right, down] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}}) {
          int column = deck[i].first + right, row = deck[i].second + down;
          if (!cells.holds(column, row) || cells.at(column, row) != '<' || seen.at(column, row)) continue;
          seen.at(column, row) = 1;
          deck.emplace_back(column, row);
        }
      }
      // The scan goes row by row, so the cell that starts a deck lies in its top row. Only the
      // last row has to be searched for.
      int first = y, last = y;
      for (auto [column, row] : deck) last = std::max(last, row);
      auto wet = [&](int row) {
        return row >= 0 && row < cells.height && std::any_of(deck.begin(), deck.end(), [&](auto plank) {
                 char sign = cells.at(plank.first, row);
                 return sign == '~' || sign == '-';
               });
      };
      if (wet(first - 1) && wet(last + 1))
        for (auto [column, row] : deck) across.at(column, row) = 1;
    }
  }
  return across;
}

void Painter::paintDecks(const Mask& water) {
  Mask planks = cells("<"), across = decksAcross();
  Mask deck = out.deck = enlarged(planks), sideways = enlarged(across);
  fill(out.ground, deck & sideways, "deck", true);
  fill(out.ground, deck & ~sideways, "deck");
  for (auto [right, down] : {std::pair(0, 1), {0, -1}, {1, 0}, {-1, 0}}) {
    // Only the sides along the way get an edge: upper and lower for a deck across, left and right
    // for the others. Each shade then moves one pixel inwards.
    Mask edge = deck & (down ? sideways : ~sideways) & ~moved(deck, right, down);
    for (const char* shade : {"wood:1", "wood:5", "wood:3", "wood:1"}) {
      paint(out.ground, edge, ink(shade));
      edge = moved(edge, right, down) & deck;
    }
  }
  Mask front = deck & ~moved(deck, 0, -1) & moved(water, 0, -1);
  paint(out.ground, front, ink("wood:4"));
  int below = 0;
  for (const char* shade : {"wood:0", "wood:1", "wood:0", "water:1", "water:1", "water:1"})
    paint(out.ground, moved(front, 0, ++below) & ~deck, ink(shade));

  auto wet = [&](int x, int y) {
    return text.cells.holds(x, y) && (text.cells.at(x, y) == '~' || text.cells.at(x, y) == '-');
  };
  auto open = [&](int x, int y) { return text.cells.holds(x, y) && text.cells.at(x, y) != '<'; };
  for (int y = 0; y < text.height(); y++) {
    for (int x = 0; x < text.width(); x++) {
      if (!planks.at(x, y)) continue;
      int left = x * CellSize, above = y * CellSize;
      // Every second cell gets a post, so that they stand apart.
      if (!across.at(x, y) && y % 2 == 0) {
        if (wet(x - 1, y)) posts.emplace_back(left + 2, above + 10);
        if (wet(x + 1, y)) posts.emplace_back(left + 14, above + 10);
      }
      if (across.at(x, y) && x % 2 == 0) {
        if (open(x, y - 1)) posts.emplace_back(left + 8, above + 4);
        if (open(x, y + 1)) posts.emplace_back(left + 8, above + 15);
      }
    }
  }
}
