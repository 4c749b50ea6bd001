/*
 * Shortens the name of a key to a label for the player. The name goes through a table of labels,
 * then the digits, then the arrows, and the first match wins; a name that matches nowhere is
 * returned as it is.
 */
#include "state/Game1.h"

std::string Game1::KeyName(std::string_view key) {
  // Labels need not be unique: Add and OemPlus both give "+".
  constexpr std::pair<std::string_view, const char*> labels[] = {
      {"LeftAlt", "LtAl"},       {"RightAlt", "RtAl"},     {"LeftShift", "LtSt"},   {"RightShift", "RtSt"},
      {"LeftControl", "LtCr"},   {"RightControl", "RtCr"}, {"LeftWindows", "LtWi"}, {"RightWindows", "RtWi"},
      {"Insert", "INSRT"},       {"Delete", "DEL"},        {"Home", "HOME"},        {"End", "END"},
      {"PageUp", "PgUp"},        {"PageDown", "PgDn"},     {"CapsLock", "CPSLK"},   {"Enter", "ENTR"},
      {"Escape", "ESC"},         {"Back", "BCKSPC"},       {"Tab", "TAB"},          {"Add", "+"},
      {"Subtract", "-"},         {"Multiply", "*"},        {"Divide", "/"},         {"Decimal", "."},
      {"OemPlus", "+"},          {"OemMinus", "-"},        {"OemComma", ","},       {"OemPeriod", "."},
      {"OemQuestion", "/"},      {"OemSemicolon", ";"},    {"OemTilde", "~"},       {"OemOpenBrackets", "["},
      {"OemCloseBrackets", "]"}, {"OemPipe", "|"},         {"OemQuotes", "\""}};
  for (const auto& [name, label] : labels)
    if (key == name) return label;
  for (std::string_view digits : {"D", "NumPad"}) {
    // "D5" and "NumPad5" both become "5". The exact length keeps out the letter "D" and "Down",
    // which begin alike.
    if (key.size() == digits.size() + 1 && key.starts_with(digits) && key.back() >= '0' && key.back() <= '9')
      return {key.back()};
  }
  // Arrows are words, so they follow the chosen language.
  if (key == "Up" || key == "Down" || key == "Left" || key == "Right")
    return TranslationLibrary::translate(key);
  return std::string(key);
}
