#pragma once

#include <functional>
#include <string>

#include "art/Text.h"

// Why a line cannot be read.
struct Fault {
  std::string reason;
};

// Hands out the words of a line one after another. What is missing or wrong is thrown as a Fault.
class Words {
 public:
  explicit Words(const Line& line) : line(line) {}

  bool more() const { return at < line.words.size(); }
  const std::string& next();
  double number(double least = -1e5, double most = 1e5);
  double positive(double most = 1e5) { return number(1e-3, most); }

  const Line& line;

 private:
  size_t at = 0;
};

// "D4", "F#3" or "Bb2" as a key of the piano.
int keyOf(const std::string& note);

// Reads a text to its end and notes the faults of all lines.
void readText(const std::string& path, Slips& slips, const std::function<void(Words&)>& take);
