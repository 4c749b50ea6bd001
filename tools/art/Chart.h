#pragma once

#include <map>
#include <string>
#include <vector>

#include "art/Picture.h"

// A country drawn as a map: one letter a place, whatever size the picture gets. Coasts and woods lose their
// corners, high ground gets an edge and steep ground a face, letters of a way are joined to a line, and small
// drawings stand wherever their ground is.
struct Chart {
  enum Lie { Flat, High, Steep, Wet, Way };
  struct Ground {
    int material = -1;
    Lie lie = Flat;
    std::vector<std::string> drawings;  // what grows or stands there
    int rare = 1;                       // in one place of so many
  };
  int width = 0, height = 0;
  std::map<char, Ground> grounds;
  std::vector<std::string> rows;

  Picture draw() const;
  // Where the drawings of a ground stand, from the far ones to the near ones.
  struct Stand {
    int x, y;
    const std::string* drawing;
  };
  std::vector<Stand> stands() const;

 private:
  struct Place {
    double x, y;
  };
  const Ground& at(double x, double y) const;
  const Ground* letter(int column, int row) const;  // null beyond the chart
  bool paved(int column, int row) const;
  Place bend(int column, int row) const;
  void drawWays(Picture& picture) const;
};
