/*
 * Turns a spoken line into what the boxes can show. splitSpeaker cuts the name from the text, and
 * formatLine breaks a text into rows. The marks come out before the rows are measured, so they
 * take no width; each is remembered by its place in the bare text, which is then turned into a row
 * and a place in that row. These places count characters, not bytes, since formatLine works on
 * UTF-32.
 */
#include "core/text/LineFormat.h"

#include <algorithm>

#include "framework/Utf8.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Translate.h"

namespace lineFormat {

constexpr std::string_view WideColon = "\uFF1A";
constexpr char32_t HardSpace = U'\u00A0';

bool endsWord(char32_t c) {
  return c == U' ' || c == U'!' || c == U'.' || c == U',' || c == U'?' || c == HardSpace;
}

struct Marks {
  struct Word {
    Color colour;
    std::size_t start, length;
  };
  std::vector<Word> words;  // places in the text without marks
  std::vector<std::size_t> pauses;
};

// Takes the marks out of a text. A tag colours the word behind it, in Japanese one character; what the end of
// the text cuts off is no tag.
Marks takeMarks(std::u32string& text, bool hasWords) {
  // "<R>Run! @Go" becomes "Run! Go", with a coloured word at 0 of length 3 and a pause at 5. The
  // sign that ends a word is itself left uncoloured.
  Marks marks;
  std::u32string plain;
  bool inWord = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char32_t c = text[i];
    if (c == U'@') {
      marks.pauses.push_back(plain.size());
      continue;
    }
    if (c == U'<' && i + 2 < text.size()) {
      const char letter = text[i + 1] < 128 ? char(text[i + 1]) : ' ';
      marks.words.push_back({Globaler::ReturnColour({&letter, 1}), plain.size(), 0});
      inWord = true;
      i += 2;
      continue;
    }
    if (endsWord(c)) inWord = false;
    plain += c;
    if (!inWord) continue;
    ++marks.words.back().length;
    if (!hasWords) inWord = false;
    // A row may end at a hyphen: what follows is a word of its own.
    if (inWord && c == U'-' && i + 1 < text.size() && text[i + 1] != U'<')
      marks.words.push_back({marks.words.back().colour, plain.size(), 0});
  }
  text = plain;
  return marks;
}

}  // namespace lineFormat

FormattedLine formatLine(std::string_view spoken, const SpriteFont& font, int width, bool breakAtHyphens) {
  std::u32string text = characters(spoken);
  const bool hasWords = !TranslationLibrary::breaksAnywhere(spoken);
  const lineFormat::Marks marks = lineFormat::takeMarks(text, hasWords);
  // Widening has to wait until the marks are out, as takeMarks looks for the narrow signs. The
  // places found before it are used unchanged after it.
  if (!hasWords) TranslationLibrary::widen(text);
  const auto rows = TranslationLibrary::rows(text, font, float(width), breakAtHyphens);
  // The last row that starts at or before the place. A place in the gap between two rows so falls
  // to the upper one, beyond its end; such a coloured word is dropped below.
  const auto rowOf = [&](std::size_t place) {
    int row = int(rows.size()) - 1;
    while (row > 0 && rows[row].start > place) --row;
    return row;
  };

  FormattedLine line;
  for (const auto& row : rows) line.rows.push_back(text.substr(row.start, row.end - row.start));
  for (const auto& word : marks.words) {
    const int row = rowOf(word.start);
    const std::size_t start = word.start - rows[row].start;
    if (start < line.rows[row].size())
      line.colourWords.push_back({line.rows[row].substr(start, word.length), word.colour, row, int(start)});
  }
  for (std::size_t pause : marks.pauses) {
    const int row = rowOf(pause);
    line.pauses.push_back({int(pause - rows[row].start), row});
  }
  return line;
}

Spoken splitSpeaker(std::string_view shown, std::string_view english, std::string_view nobody) {
  const auto before = [](std::string_view text, std::string_view mark) {
    return text.substr(0, text.find(mark));
  };
  Spoken spoken;
  spoken.englishName = before(before(english, ":"), lineFormat::WideColon);  // it may be translated already
  if (std::size_t colon = shown.find(lineFormat::WideColon); colon != shown.npos) {
    spoken.name = shown.substr(0, colon);
    spoken.text = shown.substr(colon + lineFormat::WideColon.size());
  } else if (colon = shown.find(':'); colon != shown.npos) {
    spoken.name = shown.substr(0, colon);
    // Skips the colon and the space behind it. A line that ends at its colon, as "Raze:", has size
    // 5 and colon 4: without the min, substr(6) would throw.
    spoken.text = shown.substr(std::min(colon + 2, shown.size()));
  } else {
    spoken.name = nobody;
    spoken.text = shown;
  }
  // The letter must be read before the loop below erases the tags.
  if (spoken.name.size() > 2 && spoken.name[0] == '<') spoken.colourLetter = spoken.name[1];
  // A translated name may have a tag before each of its words.
  for (std::size_t tag; (tag = spoken.name.find('<')) != spoken.name.npos;) spoken.name.erase(tag, 3);
  if (spoken.englishName.size() > 2 && spoken.englishName[0] == '<') spoken.englishName.erase(0, 3);
  return spoken;
}
