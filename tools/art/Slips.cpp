#include "art/Slips.h"

#include <algorithm>
#include <charconv>

void Slips::add(const Place& place, const std::string& reason) {
  std::string line = place.file + ":" + std::to_string(place.line) + ": " + reason;
  if (std::find(lines.begin(), lines.end(), line) == lines.end()) lines.push_back(line);
}

std::string Slips::text() const {
  std::string all;
  for (const std::string& line : lines) all += line + "\n";
  return all;
}

std::vector<std::string> words(std::string_view line) {
  std::vector<std::string> found;
  constexpr std::string_view blanks = " \t\r";
  for (size_t at = line.find_first_not_of(blanks); at != line.npos;) {
    size_t end = std::min(line.find_first_of(blanks, at), line.size());
    found.emplace_back(line.substr(at, end - at));
    at = line.find_first_not_of(blanks, end);
  }
  return found;
}

std::vector<std::string> split(std::string_view text, char at) {
  std::vector<std::string> parts;
  for (;;) {
    size_t end = text.find(at);
    parts.emplace_back(text.substr(0, end));
    if (end == text.npos) return parts;
    text.remove_prefix(end + 1);
  }
}

bool number(std::string_view text, int& into) {
  int value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  into = value;
  return true;
}
