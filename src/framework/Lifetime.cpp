#include "framework/Lifetime.h"

#include <vector>

namespace lifetime {

struct Owned {
  void* thing;
  void (*destroy)(void*);
};

// Never destroyed themselves: what is alive when the program ends may stay so.
std::vector<Owned>& present = *new std::vector<Owned>;
std::vector<Owned>& past = *new std::vector<Owned>;

}  // namespace lifetime

void Lifetime::own(void* thing, void (*destroy)(void*)) { lifetime::present.push_back({thing, destroy}); }

void Lifetime::turn() {
  ++count;
  std::vector<lifetime::Owned> leaving;
  leaving.swap(lifetime::past);
  lifetime::past.swap(lifetime::present);
  // The youngest first: it may still look at what was there before it.
  while (!leaving.empty()) {
    lifetime::Owned last = leaving.back();
    leaving.pop_back();
    last.destroy(last.thing);
  }
}
