/*
 * Keeps how much of a formatted line is visible and draws just that. type moves on by time, press
 * by the button, and both change the same three numbers, from which shownOf works out the visible
 * length of a row. Rows are counted from the start of the text, except in shownRow, which counts
 * from the top of the page.
 */
#include "core/text/LineTyper.h"

#include <algorithm>

#include "framework/CueNames.h"
#include "framework/Font.h"
#include "framework/SpriteBatch.h"
#include "framework/Utf8.h"
#include "state/Game1.h"

void LineTyper::begin(FormattedLine next) {
  line = std::move(next);
  currentLine = topLine = printLineLength = 0;
}

void LineTyper::type(int ms) {
  typingTimer += float(ms);
  if (hasTypedRow() || typingTimer <= 20) return;
  ++printLineLength;
  // Set to zero, not lowered by 20, so a call types one character at most: at 16 ms a call, one in
  // every second call.
  typingTimer = 0;
  if (!hasTypedRow()) {
    Game1::playSoundCue(cue::LetterTyped);
    for (Point pause : line.pauses)
      if (pause == Point{printLineLength, currentLine}) typingTimer = -500;
  } else if (currentLine < lastRow() && currentLine < topLine + 2) {
    ++currentLine;
    printLineLength = 0;
  }
}

bool LineTyper::press() {
  typingTimer = 0;
  // With five rows, the first press fills rows 0 to 2, the second turns to row 3, the third fills
  // rows 3 and 4, and the fourth returns true.
  const bool pageIsFull = currentLine == lastRow() || currentLine == topLine + 2;
  if (!pageIsFull || !hasTypedRow()) {
    currentLine = std::min(lastRow(), topLine + 2);
    // rowLength reads currentLine, so that has to be set first.
    printLineLength = rowLength();
    return false;
  }
  if (currentLine == lastRow()) return true;
  turnPage();
  return false;
}

void LineTyper::turnPage() {
  topLine += 3;
  currentLine = topLine;
  printLineLength = 0;
}

bool LineTyper::isAtEnd() const { return currentLine == lastRow() && hasTypedRow(); }

int LineTyper::shownOf(int row) const {
  if (row > lastRow() || row > currentLine) return 0;
  const int length = int(line.rows[row].size());
  return row < currentLine ? length : std::min(length, printLineLength);
}

std::string LineTyper::shownRow(int row) const {
  row += topLine;
  return row > lastRow() ? "" : utf8(line.rows[row].substr(0, shownOf(row)));
}

void LineTyper::draw(SpriteBatch& batch, const SpriteFont& font, Vector2 at, int rowHeight,
                     Color colour) const {
  const auto place = [&](int row) { return at + Vector2{0, rowHeight * (row - topLine)}; };
  for (int row = 0; row < 3; ++row) batch.DrawString(&font, shownRow(row), place(topLine + row), colour);
  for (const ColorWord& word : line.colourWords) {
    const int shown = shownOf(word.Line) - word.StartInt;
    if (word.Line < topLine || word.Line > topLine + 2 || shown <= 0) continue;
    const std::string before = utf8(line.rows[word.Line].substr(0, word.StartInt));
    const Vector2 offset{toInt(font.MeasureString(before).X), 0};
    batch.DrawString(&font, utf8(word.Word.substr(0, shown)), place(word.Line) + offset, word.Colour);
  }
}
