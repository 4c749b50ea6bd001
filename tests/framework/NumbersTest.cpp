/*
 * Checks that toInt cuts off fractions, stops at the ends of int and makes 0 of nan.
 */
#include <climits>
#include <cmath>

#include "Test.h"
#include "framework/Numbers.h"

TEST(NumbersFromOutsideFit) {
  const struct {
    double value;
    int whole;
  } rows[] = {{2.9, 2}, {-2.9, -2}, {1e20, INT_MAX}, {-1e20, INT_MIN}, {INFINITY, INT_MAX}, {NAN, 0}};
  for (const auto& row : rows) expect(toInt(row.value), row.whole);
}
