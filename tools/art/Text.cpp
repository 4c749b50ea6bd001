#include "art/Text.h"

#include <charconv>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iterator>

std::string readFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

std::vector<Line> readLines(const std::string& path, Slips& slips) {
  std::ifstream file(path);
  if (!file) slips.add({path, 0}, "cannot be read");
  std::vector<Line> lines;
  std::string text;
  for (int number = 1; std::getline(file, text); number++) {
    for (size_t at = text.find("//"); at != text.npos; at = text.find("//", at + 1))
      if (at == 0 || text[at - 1] == ' ') text.resize(at);
    Line line{{path, number}, text, words(text)};
    if (!line.words.empty()) lines.push_back(std::move(line));
  }
  return lines;
}

std::string writeFile(const std::string& path, const std::string& bytes) {
  std::error_code error;
  if (std::filesystem::exists(path, error) && readFile(path) == bytes) return "";
  std::string half = path + ".new";
  std::ofstream file(half, std::ios::binary);
  file.write(bytes.data(), std::streamsize(bytes.size()));
  file.close();
  if (!file) return path + " could not be written";
  std::filesystem::rename(half, path, error);
  return error ? path + ": " + error.message() : "";
}

bool number(std::string_view text, double& into) {
  double value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) return false;
  into = value;
  return true;
}

bool numbers(std::string_view text, std::string_view marks, std::vector<int*> into) {
  for (size_t i = 0; i < into.size(); i++) {
    size_t end = i < marks.size() ? text.find(marks[i]) : text.size();
    if (end == text.npos || !number(text.substr(0, end), *into[i])) return false;
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return true;
}

std::string shortNumber(double value) {
  char text[32];
  auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::fixed, 3).ptr;
  while (end[-1] == '0') end--;
  if (end[-1] == '.') end--;
  return value == 0 ? "0" : std::string(text, end);
}
