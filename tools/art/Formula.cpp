#include "art/Formula.h"

#include <cctype>
#include <cstdlib>

namespace {

class Formula {
 public:
  Formula(std::string_view text, const Values& values) : text(text), values(values) {}

  bool value(int& into) {
    long result = sum();
    into = int(result);
    return good && at == text.size() && std::labs(result) < 100000;
  }

 private:
  char next() const { return at < text.size() ? text[at] : '\0'; }

  long sum() {
    long left = product();
    while (next() == '+' || next() == '-') left = text[at++] == '+' ? left + product() : left - product();
    return left;
  }

  long product() {
    long left = term();
    while (good && (next() == '*' || next() == '/')) {
      bool times = text[at++] == '*';
      long right = term();
      if (!times && right == 0) return good = false;
      left = times ? left * right : left / right;
      if (std::labs(left) > 100000000) good = false;
    }
    return left;
  }

  long term() {
    if (next() == '-') return at++, -term();
    if (next() == '(') {
      at++;
      long inner = ++depth < 50 ? sum() : 0;
      depth--;
      if (next() != ')') return good = false;
      at++;
      return inner;
    }
    size_t start = at;
    while (std::isdigit(static_cast<unsigned char>(next())) && at - start < 7) at++;
    if (at > start) return std::strtol(std::string(text.substr(start, at - start)).c_str(), nullptr, 10);
    while (std::isalpha(static_cast<unsigned char>(next()))) at++;
    auto found = values.find(text.substr(start, at - start));
    if (found == values.end()) return good = false;
    return found->second;
  }

  std::string_view text;
  const Values& values;
  size_t at = 0;
  int depth = 0;
  bool good = true;
};

}  // namespace

bool fillIn(std::string& text, const Values& values) {
  for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open)) {
    size_t close = text.find('}', open);
    int value = 0;
    if (close == text.npos ||
        !Formula(std::string_view(text).substr(open + 1, close - open - 1), values).value(value)) {
      text = text.substr(open, close == text.npos ? close : close - open + 1);
      return false;
    }
    text.replace(open, close - open + 1, std::to_string(value));
  }
  return true;
}
