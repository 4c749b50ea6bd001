#pragma once

#include <string>
#include <vector>

#include "art/Slips.h"

// One line of a text, without its comment, and its words. Empty lines are left out.
struct Line {
  Place place;
  std::string text;
  std::vector<std::string> words;
};

std::vector<Line> readLines(const std::string& path, Slips& slips);
// The whole file; empty if there is none.
std::string readFile(const std::string& path);
// Writes the file only if that changes it, and never leaves half of one. Empty, or what went wrong.
std::string writeFile(const std::string& path, const std::string& bytes);

// The whole text must be a number.
bool number(std::string_view text, double& into);
// Numbers with the given marks between them: "48x32@6,31".
bool numbers(std::string_view text, std::string_view marks, std::vector<int*> into);
// A number as it stands in a level: no exponent, nothing after the point that says nothing.
std::string shortNumber(double value);
