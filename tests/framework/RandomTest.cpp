/*
 * Checks that a seed repeats its row of numbers, that the numbers are spread evenly, and that odd
 * ranges do no harm.
 */
#include "Test.h"
#include "framework/Random.h"

TEST(ChanceCanBeRepeated) {
  Random first(7), again(7), other(8);
  int same = 0, counts[6] = {};
  for (int i = 0; i < 6000; ++i) {
    // The upper end is left out: -2 to 3 are six values, so 6000 draws give about 1000 of each.
    int drawn = first.Next(-2, 4);
    expect(again.Next(-2, 4), drawn);
    // Two unrelated rows agree by chance in one draw of six, again about 1000.
    same += other.Next(-2, 4) == drawn;
    // Leaves before a stray number can index outside of counts.
    if (drawn < -2 || drawn > 3) return failed("out of range", __FILE__, __LINE__);
    ++counts[drawn + 2];
  }
  for (int count : counts) expectNear(count, 1000, "all alike", 150);
  expectNear(same, 1000, "another seed gives another row", 150);
}

TEST(ChanceCopesWithAnyRange) {
  Random random;
  const int least = -2147483647 - 1, most = 2147483647;
  expect(random.Next(5, 5), 5);
  expect(random.Next(5, 2), 5, "the wrong way round");
  expect(random.Next(-3), 0);
  bool low = false, high = false;
  // The width of this range does not fit an int. Fifty draws on one side of zero would hardly be
  // chance.
  for (int i = 0; i < 50; ++i) (random.Next(least, most) < 0 ? low : high) = true;
  expect(low && high, true, "the whole range");
}
