#pragma once

#include <string>
#include <string_view>

enum Language { English, French, Spanish, German, Portuguese, Japanese };

namespace TranslationLibrary {

// The text in the language of the game; the English one where there is no translation.
std::string translate(std::string_view english);

// Japanese has no blanks between words: its rows break anywhere. A text without translation keeps its words.
bool breaksAnywhere(std::string_view text);

}  // namespace TranslationLibrary
