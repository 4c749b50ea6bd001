#pragma once

#include <string>
#include <string_view>

#include "art/Picture.h"

// Plain bodies that a layer can name instead of a drawn piece, lit from the top left like everything else.
struct Shape {
  enum Kind {
    None,
    Ball,
    Lump,
    Dome,
    Cone,
    Tube,
    Pipe,
    Box,
    Oval,
    Ring,
    Rod,
    Glow,
    Cloud,
    Blades,
    Flame,
    Stream,
    Foam,
    Flag,
    Bolt,
    Sweep,
    Puff,
    Rays
  };
  static Kind called(std::string_view name);

  Kind kind = None;
  int material = -1;
  int width = 1, height = 1;  // of a rod: where it ends, seen from its start
  int thick = 1;              // of a ring or a rod
  int top = 0;                // how far a box shows its upper side
  int shade = -1;             // one shade everywhere
  int seed = 0;               // another stone or cloud; of moving things, the moment of their eight

  // A sweep is what a blade leaves in the air: its seed says where the blade is, one of eight directions from
  // down right against the clock.

  // A puff opens and tears apart in ten moments.

  // The picture's top left corner lies at the layer's position, but for a rod that runs up or to the left.
  Picture draw() const;
};

// How light a surface is that looks this way (x to the right, y down, z towards us), and the shade for that.
double lightOn(double x, double y, double z);
int shadeIn(double light);
// The same number for the same place, always.
unsigned chance(int x, int y, int salt = 0);
// Soft noise between 0 and 1, of the same sort.
double noise(double x, double y, int salt);
