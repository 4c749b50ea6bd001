#pragma once

#include <string_view>

// Values that come as text: from level files, saves, settings. The whole text must be one, whatever the
// machine's language; blanks around it do no harm. If it is none, the answer is false and `into` stays.
bool parse(std::string_view text, int& into);  // decimal digits with a sign
bool parse(std::string_view text, unsigned& into);
bool parse(std::string_view text, float& into);  // with a point, and perhaps an exponent
bool parse(std::string_view text, bool& into);   // "True" or "false"
