#pragma once

#include <string>
#include <vector>

#include "art/Slips.h"

// A place between the brackets of a function: the second of "set" is {"set", 1}.
struct Argument {
  std::string function;
  int number = 0;
  auto operator<=>(const Argument&) const = default;
};

// A text in double quotes.
struct Literal {
  std::string text;
  Place place;
  Argument argument;       // of the innermost call, also within braces
  bool isWhole = true;     // nothing is added to it
  std::string comparedTo;  // what stands before its == or !=
};

// What a file of C++ says in quotes, and what it calls the texts that its functions take.
struct Source {
  explicit Source(const std::string& path);

  struct Parameter {
    std::string name;
    Argument argument;
  };

  std::string path, text;
  std::vector<Literal> literals;
  std::vector<Parameter> parameters;
};
