#pragma once

#include <string>
#include <string_view>

enum Language { English, French, Spanish, German, Portuguese, Japanese };

namespace TranslationLibrary {

// The text in the language of the game; the English one where there is no translation.
std::string translate(std::string_view english);

}  // namespace TranslationLibrary
