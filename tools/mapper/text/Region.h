#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

// A land or a kind of room: its colours and what its walls are made of.
struct Region {
  std::string_view name, palette;
  int zone = 0;                      // "ZONE", for the game
  std::string_view face = "cliff";   // the piece that hangs down from every lower edge of high ground
  std::string_view top = "grass:4";  // the ink of high ground
  std::string_view steps = "steps";  // the piece that its stairs repeat
  bool square = false;               // built by people: no slanting corners
  bool hedged = false;               // a garden: its high ground is hedges
  bool arid = false;                 // a desert: sand below, bare rock above
  bool planted = false;              // its deep woods are single trees, not a sea of leaves
  bool built = false;                // a room with walls that have faces, tops and doorways
  bool rough = false;                // a cave: what lies on its floor has no corners either
  bool furnished = false;            // things stand all along its walls, also before posts and panels
  std::string_view floor, second;    // the pieces that built floors repeat
  bool airy = false;                 // no sky is painted: a scene lets clouds drift there
  bool tidal = false;                // its waters rise and fall
  // Small marks on the ground: two common families and a rare one.
  std::array<std::vector<std::string>, 3> marks;
};

const std::vector<Region>& regions();
const Region* regionNamed(std::string_view name);
