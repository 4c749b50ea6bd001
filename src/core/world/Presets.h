#pragma once

#include <string_view>

class AnimTile;

// What is known of the sheets of scenery beside their size (content/levels/presets.txt): the solid base, the
// feet, how a picture moves.
struct Presets {
  static void apply(AnimTile&);  // by its name; nothing if the name has none
};
