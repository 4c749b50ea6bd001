#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "art/Picture.h"

// A free outline that is blown up like a cushion and lit from the top left: the bodies of large pictures.
struct Form {
  enum Kind {
    None,
    Closed,  // "form": the curve runs round it
    Limb     // "limb": the curve runs along its middle
  };
  static Kind called(std::string_view name);

  struct Point {
    double x = 0, y = 0;
    double width = 1;  // of a limb
    bool corner = false;
  };

  Kind kind = None;
  std::vector<Point> points;
  bool mirror = false;  // the points are its left half
  int material = -1;
  int darkest = 1, lightest = 4;
  int light = 0;    // hundredths of the full light, added
  int bevel = 0;    // flat on top, and round only so far from its edge
  int grain = 0;    // furrows so far apart: along a limb, or as rings within an outline
  int tapered = 0;  // so much of a limb's end runs to a point
  int seed = 0;     // another grain; a coat that has one lies untidily
  // The piece that covers it in rows, or follows a limb. Each takes the light of the place where it lies.
  std::string coat;
  int stepX = 6, stepY = 4;

  // A point ("3,-4", "3,-4!" a corner, "3,-4,9" with a width) or a flag. False if it is neither.
  bool read(std::string_view word);
  // Empty, or why it cannot be drawn.
  std::string fault() const;
  // The anchor is the point 0,0. Flipping turns the outline round, but not the light.
  Drawing draw(bool flip, const std::vector<Drawing>& coats) const;
};
