#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

class SpriteFont;

enum Language { English, French, Spanish, German, Portuguese, Japanese };

namespace TranslationLibrary {

// The text in the language of the game; the English one where there is no translation.
std::string translate(std::string_view english);

// Japanese has no blanks between words: its rows break anywhere. A text without translation keeps its words.
bool breaksAnywhere(std::string_view text);

// Letters and digits take the form that stands among kana.
void widen(std::u32string& text);

struct Row {
  std::size_t start, end;  // without the blanks at which it breaks
};

// A row ends at the last blank, or behind the last hyphen, before it is as wide as the box. A word that is
// wider breaks anywhere, and so does Japanese, but not before a closing mark.
std::vector<Row> rows(const std::u32string& text, const SpriteFont&, float width, bool breakAtHyphens = true);

}  // namespace TranslationLibrary
