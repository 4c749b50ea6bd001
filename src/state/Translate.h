#pragma once

#include <cstddef>
#include <string>
#include <string_view>

enum Language { English, French, Spanish, German, Portuguese, Japanese };

namespace TranslationLibrary {

// The text in the language of the game; the English one where there is no translation.
std::string translate(std::string_view english);

// Japanese has no blanks between words: its rows break anywhere. A text without translation keeps its words.
bool breaksAnywhere(std::string_view text);

// Letters and digits take the form that stands among kana.
void widen(std::u32string& text);

// How many of the characters that fit make a row where there is no blank to break at: the next must not begin
// with a closing mark or a small kana, nor this one end with an opening mark or half a number.
std::size_t rowLength(std::u32string_view text, std::size_t fitting);

}  // namespace TranslationLibrary
