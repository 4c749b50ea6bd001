#pragma once

#include <vector>

// What a way takes beside her feet.
enum Means { OnFoot = 0, Hook = 1, Swim = 2, Bombs = 4, Story = 8, Around = 16, AllMeans = 31 };

// Places by their numbers, and the ways that lead from one to another.
class Routes {
 public:
  // The number of the first of so many new places.
  int add(size_t places) {
    const size_t first = onward.size();
    onward.resize(first + places);
    backward.resize(first + places);
    return int(first);
  }
  void link(int from, int to, int takes) {
    onward[size_t(from)].push_back({to, takes});
    backward[size_t(to)].push_back({from, takes});
  }

  // For every place, whether she gets there from this one with these means; and from there to this one.
  std::vector<bool> from(int place, int means) const { return spread(onward, place, means); }
  std::vector<bool> to(int place, int means) const { return spread(backward, place, means); }

 private:
  struct Link {
    int place, takes;
  };
  using Links = std::vector<std::vector<Link>>;

  static std::vector<bool> spread(const Links& links, int start, int means) {
    std::vector<bool> reached(links.size());
    reached[size_t(start)] = true;
    for (std::vector<int> open{start}; !open.empty();) {
      const int here = open.back();
      open.pop_back();
      for (auto [place, takes] : links[size_t(here)]) {
        if (takes & ~means || reached[size_t(place)]) continue;
        reached[size_t(place)] = true;
        open.push_back(place);
      }
    }
    return reached;
  }

  Links onward, backward;
};
