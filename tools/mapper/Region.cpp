#include "mapper/Region.h"

namespace {

using Family = std::vector<std::string>;

Region land(std::string_view name, std::string_view palette, int zone, int firstRow, int behindRow,
            std::array<Family, 3> marks = {}) {
  Region region;
  region.name = name;
  region.palette = palette;
  region.zone = zone;
  region.firstRow = firstRow;
  region.behindRow = behindRow;
  region.marks = std::move(marks);
  return region;
}

// One of the five lands that she walks through. They share their rows: what one saves, another may use.
Region country(std::string_view name, std::string_view palette, int zone, std::array<Family, 3> marks) {
  Region region = land(name, palette, zone, 1, 93, std::move(marks));
  region.face = "crag";
  region.top = "upland:3";
  region.planted = true;
  return region;
}

// Walls built by people, black above them.
Region built(Region region, std::string_view face, std::string_view floor, std::string_view second) {
  region.face = face;
  region.top = "dark:0";
  region.square = region.room = region.built = true;
  region.floor = floor;
  region.second = second;
  return region;
}

std::vector<Region> makeRegions() {
  const Family tufts{"g.tuft.1", "g.tuft.2", "g.tuft.3"}, stones{"s.pebble", "s.crack"};
  const Family blossoms{"g.flower.w", "g.flower.y", "g.flower.p"};
  Region labyrinth = country("labyrinth", "garden", 4, {{tufts, {"g.clover.1"}, blossoms}});
  labyrinth.face = "hedgewall";
  labyrinth.hedged = true;
  Region cave = land("cave", "cave", 0, 96, 104);
  cave.top = "dark:0";
  cave.room = true;
  Region hollow = cave;
  hollow.name = hollow.palette = "hollow";
  Region redcave = cave;
  redcave.name = redcave.palette = "redcave";
  redcave.zone = 2;
  redcave.floor = redcave.second = "cavesand";
  redcave.firstRow = 93;
  redcave.behindRow = 96;
  Region castle = built(land("castle", "castle", 4, 112, 117), "kingswall", "kingsfloor", "royalcarpet");
  castle.airy = true;
  Region gloom = redcave;
  gloom.name = gloom.palette = "gloom";
  gloom.zone = 3;
  gloom.square = true;
  gloom.firstRow = 109;
  gloom.behindRow = 112;
  return {
      // Where several lands share a screen they are told by their place here.
      country("overworld", "home", 0, {{tufts, {"g.mark.1", "g.tuft.4", "g.clover.1"}, blossoms}}),
      country("jungle", "jungle", 1,
              {{tufts, {"g.tuft.4", "g.sprout", "g.clover.1"}, {"g.flower.p", "g.flower.y"}}}),
      country("canyon", "canyon", 2, {{{"s.ripple.1", "s.ripple.2"}, stones, {"s.tuft"}}}),
      country("darklands", "dark", 3, {{{"g.tuft.1", "g.mark.1"}, stones, {"g.mark.2"}}}),
      labyrinth,
      land("night", "night", 0, 117, 120, {{tufts, {"g.mark.1"}, {"g.tuft.2"}}}),
      land("dawn", "dawn", 0, 117, 120),
      built(land("house", "inn", 0, 104, 106), "housewall", "planks", "flags"),
      built(land("tent", "inn", 0, 104, 106), "tentwall", "strewn", "planks"),
      built(land("ghosthouse", "dark", 3, 104, 106), "housewall", "planks", "flags"),
      built(land("tomb", "dark", 0, 104, 106), "blocks", "flags", "strewn"),
      cave,
      hollow,
      redcave,
      gloom,
      built(land("revaze", "shell", 1, 52, 57), "shellwall", "shellfloor", "shellbed"),
      built(land("temple", "temple", 2, 106, 109), "sunwall", "sunfloor", "sunway"),
      built(land("arena", "temple", 2, 106, 109), "blocks", "strewn", "sunway"),
      built(land("mansion", "mansion", 3, 109, 112), "manorwall", "parquet", "checkered"),
      castle,
      built(land("sewer", "maze", 4, 112, 117), "blocks", "flags", "planks"),
      built(land("saucer", "steel", 3, 104, 106), "blocks", "flags", "strewn"),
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
