/*
 * Looks up translations of English texts and breaks texts into rows that fit a box. The table of a
 * language is read from its file when the first text is asked for, and kept from then on. Rows are
 * measured with the font and come back as index ranges, so the text itself is not cut or copied
 * for the caller.
 */
#include "state/Translate.h"

#include <algorithm>
#include <functional>
#include <map>
#include <ranges>
#include <set>

#include "framework/Font.h"
#include "framework/Log.h"
#include "framework/Utf8.h"
#include "platform/Files.h"
#include "state/Game1.h"

namespace translations {

using Texts = std::map<std::string, std::string, std::less<>>;

// What stands between the quotes of a line.
std::string quoted(std::string_view line) {
  // Without a quote, find gives npos and adding 1 wraps to 0, which the loop takes as nothing to
  // read. With just one quote, end lies before start and the text stays empty.
  std::size_t start = line.find('"') + 1, end = line.rfind('"');
  std::string text;
  for (std::size_t i = start; start > 0 && i < end; ++i) {
    // A backslash makes an n a line break and leaves any other character as it is, so \" gives a
    // plain quote. One right before the closing quote has nothing to act on and is kept.
    if (line[i] != '\\' || i + 1 == end)
      text += line[i];
    else if (line[++i] == 'n')
      text += '\n';
    else
      text += line[i];
  }
  return text;
}

// Reads a gettext file. What is marked as fuzzy belongs to an English text that has changed since.
Texts read(std::string_view file) {
  Texts texts;
  std::string english, translated;
  // Points to the text that a following line beginning with a quote continues, or is null between
  // entries.
  std::string* growing = nullptr;
  bool isFuzzy = false;
  // Stores an entry once its translation is complete. The fuzzy mark is cleared only then, because
  // it stands above the msgid, whose own call of finish must not lose it.
  auto finish = [&] {
    if (growing == &translated && !translated.empty() && !isFuzzy) texts.emplace(english, translated);
    if (growing == &translated) isFuzzy = false;
    growing = nullptr;
  };
  while (!file.empty()) {
    std::string_view line = file.substr(0, file.find('\n'));
    // The last line may lack its line break, and then size plus 1 would reach past the end.
    file.remove_prefix(std::min(file.size(), line.size() + 1));
    if (line.starts_with("#")) {
      // The entry before is stored first, so that a mark found here counts for the next one.
      finish();
      if (line.starts_with("#,") && line.find("fuzzy") != line.npos) isFuzzy = true;
    } else if (line.starts_with("msgid")) {
      finish();
      growing = &english;
      english = quoted(line);
    } else if (line.starts_with("msgstr")) {
      growing = &translated;
      translated = quoted(line);
    } else if (line.starts_with("\"") && growing) {
      *growing += quoted(line);
    }
  }
  finish();
  texts.erase("");  // the file's own data
  return texts;
}

Texts load(Language language) {
  // In the order of the Language values. The first is never used for a path, since translate
  // returns early for English.
  constexpr const char* names[] = {"", "fr", "es", "de", "pt_BR", "ja"};
  std::string path = Files::contentFolder() + "/translations/" + names[language] + ".po", problem;
  auto file = Files::read(path, &problem);
  if (!file) Logger::LogError("The translations " + path + " cannot be read: " + problem);
  // A file that cannot be read gives an empty table. translate keeps it like any other, so the
  // attempt is not repeated.
  return read(file.value_or(""));
}

// How many of the characters that fit make a row where there is no blank to break at: the next must not begin
// with a closing mark or a small kana, nor this one end with an opening mark or half a number.
std::size_t rowLength(std::u32string_view text, std::size_t fitting) {
  constexpr std::u32string_view NeverFirst =
      U"。、！？：…〜―ー々）」』.,!?:)"
      U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ";
  constexpr std::u32string_view NeverLast = U"（「『(", Digits = U"0123456789０１２３４５６７８９";
  const auto isOf = [](std::u32string_view set, char32_t c) { return set.find(c) != set.npos; };
  // Steps back from the widest row until both neighbours of the break are allowed. In 12345 with
  // three fitting, every break would split the number, so the row keeps all three.
  for (std::size_t end = fitting; end > 0 && end < text.size(); --end) {
    const char32_t last = text[end - 1], next = text[end];
    if (!isOf(NeverFirst, next) && !isOf(NeverLast, last) && !(isOf(Digits, last) && isOf(Digits, next)))
      return end;
  }
  return fitting;
}

}  // namespace translations

std::string TranslationLibrary::translate(std::string_view english) {
  using namespace translations;
  if (Game1::Language == English) return std::string(english);
  static std::map<Language, Texts> languages;
  auto texts = languages.find(Game1::Language);
  if (texts == languages.end()) texts = languages.emplace(Game1::Language, load(Game1::Language)).first;
  const auto text = texts->second.find(english);
  Game1::TwoGotIt = text != texts->second.end();
  if (Game1::TwoGotIt) return text->second;

  static std::set<std::string, std::less<>> missed;
  // The set is shared by all languages: a text is logged the first time it is missed and not
  // again.
  if (missed.emplace(english).second) Logger::LogInfo("NOT FOUND: " + std::string(english));
  return std::string(english);
}

// In UTF-8 the later bytes of a character lie below 0xC0, so they cannot be mistaken for such
// first bytes.
bool TranslationLibrary::breaksAnywhere(std::string_view text) {
  // The first bytes of kana and Chinese characters.
  return Game1::Language == Japanese &&
         std::any_of(text.begin(), text.end(), [](unsigned char c) { return c >= 0xE3 && c <= 0xE9; });
}

void TranslationLibrary::widen(std::u32string& text) {
  // The wide forms keep the order of the plain ones, so one distance serves digits, capitals and
  // small letters.
  constexpr char32_t ToWide = U'０' - U'0';
  for (char32_t& c : text)
    if ((c >= U'0' && c <= U'9') || (c >= U'A' && c <= U'Z') || (c >= U'a' && c <= U'z')) c += ToWide;
}

std::vector<TranslationLibrary::Row> TranslationLibrary::rows(const std::u32string& text,
                                                              const SpriteFont& font, float width,
                                                              bool breakAtHyphens) {
  const bool hasWords = !breaksAnywhere(utf8(text));
  std::vector<Row> rows;
  std::size_t start = 0;
  const auto widthUpTo = [&](std::size_t end) {
    return font.MeasureString(utf8(text.substr(start, end - start))).X;
  };
  const auto fits = [&](std::size_t end) { return widthUpTo(end) < width; };
  const auto endsWord = [&](std::size_t end) {
    return text[end] == U' ' || (breakAtHyphens && text[end - 1] == U'-');
  };
  while (widthUpTo(text.size()) > width) {  // the last row may fill the box
    const auto ends = std::views::iota(start + 1, text.size() + 1);
    // Searches by halves, which relies on a row growing wider with each character. The loop's
    // condition ensures that some end does not fit; if that is first the case at 6, then 5 is the
    // last that fits. At least one character is taken, or a very narrow box would never let the
    // loop end.
    const std::size_t fitting = std::max(start + 1, *std::ranges::partition_point(ends, fits) - 1);
    // Goes back to the last break between words. In "ab cdef" with five fitting, the row ends at 2
    // and the next starts at 3, behind the blank. Text without words starts at its lower limit and
    // so skips this search.
    std::size_t end = hasWords ? fitting : start;
    while (end > start && !endsWord(end)) --end;
    // No break was found, so the row is cut inside the word. rowLength counts from the start of
    // the row, hence the difference.
    if (end == start) end += translations::rowLength(text.substr(start), fitting - start);
    rows.push_back({start, end});
    start = end;
    while (start < text.size() && text[start] == U' ') ++start;
  }
  // The rest always makes a row, so an empty text gives one empty row.
  rows.push_back({start, text.size()});
  return rows;
}
