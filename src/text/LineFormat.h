#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/Values.h"

class SpriteFont;

// A coloured word, or the place of a pause, in a formatted line.
struct ColorWord {
  std::string word;
  Color colour;
  int row = 0, position = 0;  // in characters from the start of its row
};

// A spoken text broken into rows, its marks taken out.
struct FormattedLine {
  std::vector<std::u32string> rows;
  std::vector<ColorWord> colourWords, pauses;
};

FormattedLine formatLine(std::string_view text, const SpriteFont&, int width);

// The colour that a letter stands for: "<R>" before a word paints it red.
Color tagColour(char letter);

// "Name: text" taken apart, in the shown language and in English.
struct Spoken {
  std::string name, text, englishName;
  char colourTag = 0;  // of the name, if it begins with a tag
};
Spoken splitSpeaker(std::string_view shown, std::string_view english);
