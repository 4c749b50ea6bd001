#pragma once

#include <string>
#include <string_view>
#include <vector>

// A line of a text that somebody wrote.
struct Place {
  std::string file;
  int line = 0;
};

// What is wrong in the texts. Reading goes on after a slip, so that all of them can be told at once.
class Slips {
 public:
  void add(const Place& place, const std::string& reason);
  bool any() const { return !lines.empty(); }
  // One line a slip: "file:line: reason".
  std::string text() const;

 private:
  std::vector<std::string> lines;
};

// The parts of a line between blanks.
std::vector<std::string> words(std::string_view line);
std::vector<std::string> split(std::string_view text, char at);
// The whole text must be a number.
bool number(std::string_view text, int& into);
