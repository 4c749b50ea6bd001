#pragma once

#include "text/LineFormat.h"

// Types a line character by character, in pages of three rows.
class LineTyper {
 public:
  enum Event { None, Character, PageEnd, LineEnd };

  void begin(FormattedLine);
  Event step(int ms);
  // The action button: completes the page (PageEnd, LineEnd), turns it (None), or the line is over (true).
  bool press();
  bool isComplete() const;  // the whole line has been shown

  FormattedLine line;
  int currentLine = 0, topLine = 0;  // the row being typed, the first row of the page
  int printLineLength = 0;           // characters shown of that row
  float typingTimer = 0;
};
