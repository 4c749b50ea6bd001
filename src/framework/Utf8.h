/*
 * Turns UTF-8 bytes into code points and back. Decoding takes one character at a time off the
 * front of a view until it is empty; encoding writes each code point it is given without checking
 * it.
 */
#pragma once

#include <string>
#include <string_view>

// Takes the first character off a text that is not empty. Bytes that are no UTF-8 each count as U+FFFD.
inline char32_t nextCharacter(std::string_view& text) {
  // Past the end it reads 0, which is no continuation byte, so a cut-off sequence fails the check
  // below.
  auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
  unsigned first = byte(0);
  unsigned length = first < 0x80                    ? 1
                    : first >= 0xC2 && first < 0xE0 ? 2
                    : first >= 0xE0 && first < 0xF0 ? 3
                                                    : 4;
  char32_t character = length == 1 ? first : first & (0x7Fu >> length);
  bool valid = length == 1 || (first >= 0xC2 && first < 0xF5);
  for (unsigned i = 1; i < length && valid; ++i) {
    valid = (byte(i) & 0xC0) == 0x80;
    character = character << 6 | (byte(i) & 0x3F);
  }
  constexpr char32_t Least[] = {0, 0, 0x80, 0x800, 0x10000};
  // Refuses overlong forms, values past U+10FFFF and the surrogates: 0xD800 >> 11 is 0x1B.
  valid = valid && character >= Least[length] && character < 0x110000 && (character >> 11) != 0x1B;
  // Only the bad byte goes, as the next may start a character.
  text.remove_prefix(valid ? length : 1);
  return valid ? character : 0xFFFD;
}

inline std::u32string characters(std::string_view text) {
  std::u32string result;
  while (!text.empty()) result += nextCharacter(text);
  return result;
}

inline std::string utf8(std::u32string_view text) {
  std::string result;
  for (char32_t c : text) {
    if (c < 0x80) {
      result += char(c);
      continue;
    }
    const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    constexpr char32_t First[] = {0, 0xC0, 0xE0, 0xF0};
    // U+20AC has more = 2 and becomes E2 82 AC.
    result += char(First[more] | c >> 6 * more);
    for (int i = more - 1; i >= 0; --i) result += char(0x80 | (c >> 6 * i & 0x3F));
  }
  return result;
}
