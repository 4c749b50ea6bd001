#pragma once

// How she leaves one level and comes into the next. Levels and saves hold these numbers.
namespace doorType {

enum : int {
  MineTrack = -4,
  Plain = 0,
  Wide = 1,  // she keeps her place along it, and the screen fades to black
  Stairs = 2,
  Standing = 3,
  Pit = 4,  // she falls in, and comes from above
  ScreenEdge = 5,
  Travel = 6,  // by portal or balloon
  Pad = 7,     // it beams her away
  Swimming = 8
};

}  // namespace doorType

// Ways into a level that are no door's.
namespace doorNumber {

enum : int { Portal = -6, Balloon = -7, ScreenEdge = -9 };

}  // namespace doorNumber
