/*
 * Finds the system's language and data folder, and counts the words of a text.
 */
#include "framework/Environment.h"

#include <cstdlib>
#include <cstring>

#include "platform/Files.h"

std::string Environment::GetFolderPath(SpecialFolder) { return Files::dataFolder(); }

// The first variable that is set and not empty decides, cut before its encoding: "de_DE.UTF-8"
// becomes "de-DE".
std::string Environment::culture() {
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    if (!value || !*value) continue;
    std::string culture(value, std::strcspn(value, ".@"));
    std::replace(culture.begin(), culture.end(), '_', '-');
    return culture;
  }
  return "";
}

int MyExtensions::WordCount(std::string_view text) {
  int words = 0;
  bool inWord = false;
  for (char c : text) {
    const bool isLetter = c != ' ' && c != '.' && c != '?';
    // Counts a word at its first letter only, so "Hi... you?" gives 2.
    words += isLetter && !inWord;
    inWord = isLetter;
  }
  return words;
}
