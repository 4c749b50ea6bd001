#include "Logged.h"
#include "Test.h"
#include "framework/Kind.h"

namespace {

struct Fruit : OfLevel {
  explicit Fruit(int seeds) : seeds(seeds) {}
  int seeds;
};
struct Apple : Fruit {
  explicit Apple(int seeds) : Fruit(2 * seeds) {}
};

KIND(Fruit, Apple, int);

}  // namespace

TEST(KindsAreMadeByName) {
  Logged log;
  expect(makeKind<Fruit>("Apple", 5)->seeds, 10);
  for (int i = 0; i < 3; ++i) expect(makeKind<Fruit>("Pear", 5) == nullptr, true);
  expect(log.text(), "warning: nothing is called Pear\n", "logged once");
}
