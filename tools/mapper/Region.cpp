#include "mapper/Region.h"

const std::vector<Region>& regions() {
  static const std::vector<std::string> tufts{"g.tuft.1", "g.tuft.2", "g.tuft.3"},
      stones{"s.pebble", "s.crack"};
  // Where several lands share a screen they are told by their place here.
  static const std::vector<Region> all{
      {"overworld",
       "home",
       0,
       1,
       23,
       "cliff",
       "grass:4",
       false,
       false,
       {tufts, {"g.mark.1", "g.mark.2", "g.clover.1"}, {"g.flower.w", "g.flower.y", "g.flower.p"}}},
      {"jungle",
       "jungle",
       1,
       23,
       40,
       "cliff",
       "grass:4",
       false,
       false,
       {tufts, {"g.mark.1", "g.clover.1"}, {"g.flower.p", "g.flower.y"}}},
      {"canyon",
       "canyon",
       2,
       60,
       72,
       "cliff",
       "grass:4",
       false,
       false,
       {{{"s.ripple.1", "s.ripple.2"}, stones, {"s.tuft"}}}},
      {"darklands",
       "dark",
       3,
       72,
       88,
       "cliff",
       "grass:4",
       false,
       false,
       {{{"g.tuft.1", "g.mark.1"}, stones, {"g.mark.2"}}}},
      {"labyrinth",
       "maze",
       4,
       88,
       98,
       "blocks",
       "slate:4",
       true,
       false,
       {{{"s.crack", "s.ripple.2"}, stones, {"s.pebble"}}}},
      {"house", "inn", 0, 104, 106, "housewall", "dark:0", true, true, {}},
      {"cave", "cave", 0, 98, 104, "cliff", "dark:0", false, true, {}},
      {"revaze", "jungle", 1, 52, 57, "cliff", "grass:4", false, false, {}},
      {"temple", "canyon", 2, 106, 109, "cliff", "grass:4", false, false, {}},
      {"mansion", "", 3, 109, 112, "cliff", "grass:4", false, false, {}},
      {"castle", "maze", 4, 112, 117, "cliff", "grass:4", false, false, {}},
  };
  return all;
}

const Region* regionNamed(std::string_view name) {
  for (const Region& region : regions())
    if (region.name == name) return &region;
  return nullptr;
}
