/*
 * Makes objects from the name of their type, and checks that an unknown name gives a null pointer
 * and a single warning.
 */
#include "Logged.h"
#include "Test.h"
#include "framework/Kind.h"

namespace {

struct Fruit : OfLevel {
  explicit Fruit(int seeds) : seeds(seeds) {}
  int seeds;
};
struct Quince : Fruit {
  // Doubled, so that 10 from 5 proves this constructor ran.
  explicit Quince(int seeds) : Fruit(2 * seeds) {}
};

KIND(Fruit, Quince, int);

}  // namespace

TEST(KindsAreMadeByName) {
  Logged log;
  expect(makeKind<Fruit>("Quince", 5)->seeds, 10);
  for (int i = 0; i < 3; ++i) expect(makeKind<Fruit>("Pear", 5) == nullptr, true);
  expect(log.text(), "warning: nothing is called Pear\n", "logged once");
}
