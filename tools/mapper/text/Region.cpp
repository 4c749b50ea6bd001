#include "mapper/text/Region.h"

namespace {

using Family = std::vector<std::string>;

Region land(std::string_view name, std::string_view palette, int zone, std::array<Family, 3> marks = {}) {
  Region region;
  region.name = name;
  region.palette = palette;
  region.zone = zone;
  region.marks = std::move(marks);
  return region;
}

// One of the five lands that she walks through.
Region country(std::string_view name, std::string_view palette, int zone, std::array<Family, 3> marks,
               std::string_view steps = "steps") {
  Region region = land(name, palette, zone, std::move(marks));
  region.steps = steps;
  region.face = "crag";
  region.top = "upland:3";
  region.planted = true;
  return region;
}

// Walls built by people, black above them.
Region built(Region region, std::string_view face, std::string_view floor, std::string_view second) {
  region.face = face;
  region.top = "dark:0";
  region.square = region.built = true;
  region.floor = floor;
  region.second = second;
  return region;
}

// Walls that nobody built, in the colours of the land above.
Region cavern(std::string_view name, int zone, std::string_view face = "cavewall",
              std::string_view floor = "cavefloor") {
  Region region = built(land(name, name, zone), face, floor, "cavepath");
  region.square = false;
  region.rough = true;
  return region;
}

// Where somebody lives. Its drawings bring their own colours.
Region home(std::string_view name, int zone, std::string_view face, std::string_view floor,
            std::string_view second) {
  Region region = built(land(name, "inn", zone), face, floor, second);
  region.furnished = true;
  return region;
}

Region tent(std::string_view name, std::string_view palette) {
  Region region = home(name, 0, "tentwall", "tentfloor", "tentcloth");
  region.palette = palette;
  return region;
}

std::vector<Region> makeRegions() {
  const Family tufts{"g.tuft.1", "g.tuft.2", "g.tuft.3"}, stones{"s.pebble", "s.crack"};
  const Family blossoms{"g.flower.w", "g.flower.y", "g.flower.p"};
  Region labyrinth = country("labyrinth", "garden", 4, {{tufts, {"g.clover.1"}, blossoms}});
  labyrinth.face = "hedgewall";
  labyrinth.hedged = true;
  Region canyon = country("canyon", "canyon", 2,
                          {{{"dry.ripple", "dry.pebble", "dry.tuft.1"},
                            {"dry.stones", "dry.tuft.2", "s.crack"},
                            {"dry.bloom.1", "dry.bloom.2", "dry.tuft.1"}}},
                          "steps.hewn");
  canyon.arid = true;
  Region castle = built(land("castle", "castle", 4), "kingswall", "kingsfloor", "kingsway");
  castle.airy = true;
  Region revaze = built(land("revaze", "shell", 1), "shellwall", "shellfloor", "shelldeck");
  revaze.square = false;
  revaze.tidal = true;
  Region saucer = home("saucer", 3, "saucerwall", "saucerfloor", "saucerpad");
  saucer.square = false;
  Region mill = home("mill", 3, "millwall", "millfloor", "millstraw");
  mill.square = false;
  return {
      // Where several lands share a screen they are told by their place here.
      country("overworld", "home", 0, {{tufts, {"g.mark.1", "g.tuft.4", "g.clover.1"}, blossoms}}),
      country("jungle", "jungle", 1,
              {{tufts, {"g.tuft.4", "g.sprout", "g.clover.1"}, {"g.flower.p", "g.flower.y"}}}, "steps.logs"),
      canyon,
      country("darklands", "dark", 3, {{{"g.tuft.1", "g.mark.1"}, stones, {"g.mark.2"}}}, "steps.crooked"),
      labyrinth,
      land("night", "night", 0, {{tufts, {"g.mark.1"}, {"g.tuft.2"}}}),
      land("dawn", "dawn", 0),
      home("house", 0, "cottagewall", "cottagefloor", "cottageflags"),
      home("smithy", 0, "cottagewall.smithy", "cottagefloor", "cottageflags"),
      tent("tent", "inn"),
      home("ghosthouse", 3, "crookedwall", "crookedfloor", "crookedtiles"),
      built(land("tomb", "tomb", 0), "tombwall", "tombfloor", "tombway"),
      built(land("vault", "vault", 3), "tombwall", "tombfloor", "tombway"),
      cavern("cave", 0),
      cavern("hollow", 0),
      cavern("redcave", 2, "cavewall.red", "cavefloor.red"),
      cavern("gloom", 3, "cavewall", "cavefloor.gloom"),
      cavern("forge", 0),
      revaze,
      built(land("temple", "temple", 2), "sunwall", "sunfloor", "sunway"),
      built(land("arena", "temple", 2), "blocks", "strewn", "sunway"),
      built(land("mansion", "mansion", 3), "manorwall", "parquet", "checkered"),
      castle,
      built(land("sewer", "sewer", 4), "sewerwall", "sewerfloor", "sewergrate"),
      saucer,
      tent("bluetent", "bluetent"),
      tent("greentent", "greentent"),
      home("wagon", 0, "wagonwall", "cottagefloor", "tentcloth"),
      home("hut", 0, "hutwall", "hutfloor", "hutmat"),
      home("adobe", 0, "adobewall", "adobefloor", "adobeglaze"),
      home("ship", 0, "shipwall", "shipdeck", "shipgrating"),
      mill,
      home("cellar", 0, "cellarwall", "cellarfloor", "cellarflags"),
      home("tower", 0, "towerwall", "towerfloor", "towerstars"),
      home("lyingtower", 0, "towerwall.lying", "cottagefloor", "towerstars"),
      home("witchhut", 0, "witchwall", "witchfloor", "witchboards"),
      home("dojo", 0, "dojowall", "dojomats", "dojoboards"),
      home("sandcastle", 0, "sandwall", "sandfloor", "sandmosaic"),
  };
}

}  // namespace

const std::vector<Region>& regions() {
  static const std::vector<Region> all = makeRegions();
  return all;
}

const Region* regionNamed(std::string_view name) {
  for (const Region& region : regions())
    if (region.name == name) return &region;
  return nullptr;
}
