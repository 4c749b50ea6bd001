#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/Values.h"

class SpriteFont;

// A coloured word in a formatted line.
struct ColorWord {
  std::u32string Word;
  Color Colour;
  int Line = 0, StartInt = 0;  // its row, and its place there in characters
};

// A spoken text broken into rows, its marks taken out. "<R>" before a word colours it, "@" is a pause, and
// "#", "$", "{" and "^" stand for the buttons A to D.
struct FormattedLine {
  std::vector<std::u32string> rows;
  std::vector<ColorWord> colourWords;
  std::vector<Point> pauses;  // before the character X of row Y
};

FormattedLine formatLine(std::string_view text, const SpriteFont&, int width, bool breakAtHyphens);

// "Name: text" taken apart, in the shown language and in English.
struct Spoken {
  std::string name, text, englishName;
  char colourLetter = 0;  // if the name is coloured by a tag
};
Spoken splitSpeaker(std::string_view shown, std::string_view english, std::string_view nobody);
