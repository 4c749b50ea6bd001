/*
 * Turns text into numbers and truth values: blanks are cut off, then the rest must match to its
 * last character. Results go into a local first, so the caller's value changes only on success.
 */
#include "framework/Parse.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>

namespace {

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  size_t first = text.find_first_not_of(blanks);
  // Blanks alone become an empty text, which then fails as a number and as a word.
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

template <class Number>
bool parseNumber(std::string_view text, Number& into) {
  text = trimmed(text);
  // from_chars takes no plus sign, so one is dropped. "+-5" keeps its plus and fails; without it,
  // it would pass as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number number;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The second test refuses leftovers: "12px" stops at the p. A number too large for the type
  // comes back as an error.
  if (error != std::errc() || end != text.data() + text.size()) return false;
  into = number;
  return true;
}

}  // namespace

bool parse(std::string_view text, int& into) { return parseNumber(text, into); }

bool parse(std::string_view text, unsigned& into) { return parseNumber(text, into); }

bool parse(std::string_view text, float& into) {
  float number;
  // from_chars also reads "inf" and "nan", which are refused here.
  if (!parseNumber(text, number) || !std::isfinite(number)) return false;
  into = number;
  return true;
}

bool parse(std::string_view text, bool& into) {
  auto is = [text = trimmed(text)](std::string_view word) {
    // Compares lengths, too. Only the text is lowered, so the word must be given in small letters.
    return std::equal(text.begin(), text.end(), word.begin(), word.end(),
                      [](unsigned char a, unsigned char b) { return std::tolower(a) == b; });
  };
  if (!is("true") && !is("false")) return false;
  into = is("true");
  return true;
}
