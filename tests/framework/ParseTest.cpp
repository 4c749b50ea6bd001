/*
 * Parses texts as int, float and bool, and checks that a text which does not fit as a whole is
 * refused. Blanks around a number and a leading plus are allowed.
 */
#include "Test.h"
#include "framework/Parse.h"

TEST(TextsBecomeValuesOnlyAsAWhole) {
  const struct {
    const char* text;
    bool isInteger, isNumber;
    float value;
  } rows[] = {
      {"12", true, true, 12},     {" -7 ", true, true, -7},      {"+3", true, true, 3},
      {"1.5", false, true, 1.5f}, {"2e1", false, true, 20},      {"1,5", false, false, 0},
      {"", false, false, 0},      {"5 apples", false, false, 0}, {"+-5", false, false, 0},
      {"nan", false, false, 0},   {"inf", false, false, 0},      {"99999999999", false, true, 99999999999.f},
      {"1e99", false, false, 0},  {"0x10", false, false, 0},
  };
  for (const auto& row : rows) {
    // Still -1 afterwards means that a refused text left the variable alone.
    int integer = -1;
    float number = -1;
    expect(parse(row.text, integer), row.isInteger, row.text);
    expect(parse(row.text, number), row.isNumber, row.text);
    expect(integer, row.isInteger ? int(row.value) : -1, row.text);
    expect(number, row.isNumber ? row.value : -1, row.text);
  }
  bool answer = false;
  expect(parse(" True", answer) && answer, true, "any case");
  expect(parse("yes", answer), false, "not a word for everything");
}
