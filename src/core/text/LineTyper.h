#pragma once

#include <string_view>

#include "core/text/LineFormat.h"

class SpriteBatch;

// Types a line character by character, in pages of three rows.
class LineTyper {
 public:
  void begin(FormattedLine);
  void type(int ms);
  // The action button: shows the rest of the page, or turns it. True when the line has been read.
  bool press();
  void turnPage();
  bool hasTypedRow() const { return printLineLength >= rowLength(); }
  bool isAtEnd() const;  // nothing is left to show
  bool hasMorePages() const { return topLine + 3 < int(line.rows.size()); }
  std::string shownRow(int row) const;  // of the page, as far as it has been typed
  // The page's rows, and the coloured words over them.
  void draw(SpriteBatch&, const SpriteFont&, Vector2 at, int rowHeight, Color) const;

  FormattedLine line;
  int currentLine = 0, topLine = 0;  // the row being typed, the first row of the page
  int printLineLength = 0;           // characters shown of that row

 private:
  int rowLength() const { return int(line.rows[currentLine].size()); }
  int lastRow() const { return int(line.rows.size()) - 1; }
  int shownOf(int row) const;

  float typingTimer = 0;
};
