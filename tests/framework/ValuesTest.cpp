/*
 * Pins down the edge cases of the small value types: rectangles, vectors, matrices and colours.
 * Two of the tests run a table of inputs and wanted results through expect, where the shown row or
 * its text tells which case failed. Results are compared exactly, apart from those of the
 * rotation, which are only near.
 */
#include <cmath>

#include "Test.h"
#include "framework/Values.h"

TEST(RectanglesMeet) {
  // Right and bottom lie outside: a neighbour at 9 shares one column with the box, one at 10
  // merely touches it. A negative size reaches back, so {12, 12, -5, -5} covers 7 to 12 and meets
  // the box. At x 2147483647 the sum of x and width exceeds 32 bits, which must not look like a
  // meeting. The box does not contain itself.
  const Rectangle box{0, 0, 10, 10};
  const struct {
    Rectangle other;
    bool intersects, contains;
  } rows[] = {
      {{9, 0, 5, 5}, true, false},     {{10, 0, 5, 5}, false, false},  {{0, 10, 5, 5}, false, false},
      {{2, 2, 0, 0}, true, true},      {{0, 0, 9, 9}, true, true},     {box, true, false},
      {{12, 12, -5, -5}, true, false}, {{15, 5, -5, 1}, false, false}, {{2147483647, 0, 9, 9}, false, false},
  };
  for (const auto& row : rows) {
    expect(box.Intersects(row.other), row.intersects, shown(row.other));
    expect(row.other.Intersects(box), row.intersects, shown(row.other));
    expect(box.Contains(row.other), row.contains, shown(row.other));
  }
  expect(box.Contains(0, 9) && !box.Contains(10, 5) && !box.Contains(5, 10), true,
         "left and top belong to it");
  expect(Rectangle{10, 10, -5, -5}.Contains(7, 7), false, "turned round it holds nothing");
}

TEST(VectorsHaveTheirOwnRules) {
  const struct {
    const char* about;
    Vector2 is, wanted;
  } rows[] = {
      {"zero has no direction", Vector2::One.DirectionTo(Vector2::One), {0, 0}},
      {"halves go to the even neighbour", Vector2(2.5f, -2.5f).Round(), {2, -2}},
      {"and up from odd ones", Vector2(3.5f, -3.5f).Round(), {4, -4}},
      {"0 counts as positive", Vector2(0, -3).Sign(), {1, -1}},
      {"arrives", Vector2(0, 0).MoveToward({3, 4}, 6), {3, 4}},
      {"on its way", Vector2(0, 0).MoveToward({10, 0}, 4), {4, 0}},
      {"limited", Vector2(3, 4).LimitLength(2.5f), {1.5f, 2}},
      {"short enough", Vector2(0.25f, 0.5f).LimitLength(), {0.25f, 0.5f}},
      {"not beyond", Vector2::Lerp({0, 0}, {2, 4}, 1.5f), {2, 4}},
      {"nor before", Vector2(1, 1).Lerp({2, 4}, -1), {1, 1}},
      {"along the wall", Vector2(3, 4).Slide({0, 1}), {3, 0}},
  };
  for (const auto& row : rows) expect(row.is, row.wanted, row.about);
  expect(Vector3(1e-30f, 0, 0).Normalized(), Vector3(), "too short for a direction");
  // Among equal axes the search for the largest takes Y and that for the smallest takes Z: 1 * 10
  // + 2.
  expect(int(Vector3(1, 2, 2).MaxAxisIndex()) * 10 + int(Vector3(2, 1, 1).MinAxisIndex()), 12, "ties");
  // The remainder keeps the sign of the left side: -5 % 3 is -2, and 5 % -3 is 2.
  expect((Vector3(-5, 5, 1) % Vector3(3, -3, 0.75f)).ToString(), "(-2, 2, 0.25)");
  expect(Vector2(1, 9) < Vector2(2, 0) && Vector3(1, 2, 4) > Vector3(1, 2, 3), true, "order");
}

TEST(MatricesActFromTheRight) {
  Matrix move = Matrix::CreateTranslation({10, 0, 5}), grow = Matrix::CreateScale({2, 2, 5});
  // The right factor acts first: (1, 1) grows to (2, 2) and moves to (12, 2). The other way round
  // it moves to (11, 1) and grows to (22, 2).
  expect(move * grow * Vector2(1, 1), Vector2(12, 2));
  expect(grow * move * Vector2(1, 1), Vector2(22, 2));
  Vector2 turned = Matrix::CreateRotationZ(MathHelper::PiOver2) * Vector2(1, 0);
  expectNear(turned.X, 0);
  expectNear(turned.Y, 1);
}

TEST(ColoursFadeAsAWhole) {
  // Alpha fades with the rest, and fractions are cut off: 255 * 0.5 is 127.5 and gives 127.
  expect(Color::White * 0.5f, Color(127, 127, 127, 127));
  expect(Color::Black * 0.3f, Color(0, 0, 0, 76));
  expect(Color::White * 1.5f, Color(382, 382, 382, 382), "drawing clamps it");
  expect(Color::Gray, Color(190, 190, 190));
  expect(Color::Transparent, Color(255, 255, 255, 0));
}
