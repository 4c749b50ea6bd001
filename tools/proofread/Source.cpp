/*
 * Cuts C++ into tokens and picks out the texts in quotes, each with the call and position it is
 * passed to, and the names of parameters that take text. The constructor walks the tokens once
 * with a stack of open brackets. It does not parse the language but judges a token by its
 * neighbours, two back and one ahead.
 */
#include "proofread/Source.h"

#include <algorithm>
#include <cctype>

#include "art/Text.h"

namespace {

// The view leads into the text it was cut from and must not outlive it.
struct Token {
  std::string_view text;
  int line;
};

bool isOfWord(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

// Of the token, comment or blank that the text begins with.
size_t lengthOfFirst(std::string_view text) {
  // An #include is one token to the end of its line, so its quoted file name does not count as a
  // literal.
  if (text.starts_with("//") || text.starts_with("#include")) return text.find('\n');
  if (text.starts_with("/*")) return text.find("*/") + 2;
  if (text.starts_with("R\"(")) return text.find(")\"") + 2;
  if (text.starts_with("==") || text.starts_with("!=")) return 2;
  size_t end = 1;
  if (text[0] == '"' || text[0] == '\'') {
    while (end < text.size() && text[end] != text[0]) end += text[end] == '\\' ? 2 : 1;
    return end + 1;
  }
  // Keeps 1'000 in one piece; otherwise its mark would open a character literal.
  const bool isNumber = std::isdigit(static_cast<unsigned char>(text[0]));
  while (isOfWord(text[0]) && end < text.size() && (isOfWord(text[end]) || (isNumber && text[end] == '\'')))
    ++end;
  return end;
}

// With two empty ones at either end, so that each has neighbours.
std::vector<Token> tokensOf(std::string_view text) {
  std::vector<Token> tokens(2);
  for (int line = 1; !text.empty();) {
    const std::string_view token = text.substr(0, lengthOfFirst(text));
    const bool isComment = token.starts_with("//") || token.starts_with("/*");
    if (token != " " && token != "\n" && !isComment) tokens.push_back({token, line});
    // Counted after the token is stored, so one that spans several lines has the line it begins
    // on.
    line += int(std::ranges::count(token, '\n'));
    text.remove_prefix(token.size());
  }
  tokens.resize(tokens.size() + 2);
  return tokens;
}

}  // namespace

Source::Source(const std::string& path) : path(path), text(readFile(path)) {
  struct Bracket {
    Argument argument;
    bool countsCommas;
  };
  // The lowest entry is never popped, so there is a last one even outside all brackets.
  std::vector<Bracket> open(1);
  const std::vector<Token> tokens = tokensOf(text);
  for (size_t i = 2; i + 2 < tokens.size(); ++i) {
    const std::string_view token = tokens[i].text, before = tokens[i - 1].text, after = tokens[i + 1].text;
    const Argument argument = open.back().argument;
    const std::string_view name = before == ">" ? tokens[i - 2].text : before;  // make<Puppet>(
    if (token == "(" && !name.empty() && isOfWord(name[0]) && name != "for" && name != "if") {
      open.push_back({{std::string(name)}, true});
    } else if (token == "(" || token == "{") {
      // Passes the outer argument on and ignores commas: in set(a, {"b", "c"}) both texts belong
      // to {"set", 1}.
      open.push_back({argument, false});
    } else if (token == ")" || token == "}") {
      if (open.size() > 1) open.pop_back();
    } else if (token == ",") {
      open.back().argument.number += open.back().countsCommas;
    } else if (token[0] == '"') {
      const bool isJoined = before == "+" || after == "+" || before.ends_with('"') || after.starts_with('"');
      literals.push_back({std::string(token.substr(1, token.size() - 2)),
                          {path, tokens[i].line},
                          argument,
                          !isJoined,
                          std::string(before == "==" || before == "!=" ? tokens[i - 2].text : "")});
    } else if (open.back().countsCommas && (name == "string_view" || name == "string" ||
                                            (before == "*" && tokens[i - 2].text == "char"))) {
      // In play(std::string_view actor, std::string_view cue) the last name gives {"cue", {"play",
      // 1}}.
      parameters.push_back({std::string(token), argument});
    }
  }
}
