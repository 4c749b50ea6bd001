#pragma once

#include <string>
#include <vector>

#include "art/Art.h"
#include "mapper/masks/Masks.h"
#include "mapper/painting/Doorways.h"
#include "mapper/text/LevelText.h"

// A level as pictures, one for each thing that may lie on another: so the kinds of edges add up in the tile
// sheets instead of multiplying. A pixel depends only on the nearest cells and on its place in a block of
// 32 x 32, therefore the same few tiles come again and again and join by themselves.
struct Painting {
  Picture ground;             // opaque
  Picture trim;               // borders and kerbs on the floor of a room
  Picture rock, wood;         // cliffs and walls; deep wood
  Mask rockShade, woodShade;  // their shadows
  Picture marks;              // tufts, pebbles, flowers
  Picture standing;           // fences and hedges, which sort with the player
  Mask feet;                  // the cells these stand in
  Picture over;               // what the player walks under
  Mask steep;                 // the faces of cliffs
  Mask highland;              // in the rock: the ground on top of cliffs
  Mask forest;                // deep wood that is yet to be planted
  Mask solid;                 // where nobody can walk
  Mask water, deck;           // for the foam along the shore
  Mask kerb;                  // stone in cells of water
  Mask flooded;               // the cells that the tide covers
  Picture tide;               // its shore, in the cells around them
  Mask masonry;               // the walls that it washes round
  Plane<std::uint8_t> lands;  // the region of each pixel, where several meet
  // The feet of the posts along jetties.
  std::vector<std::pair<int, int>> posts;
};

class Painter {
 public:
  // `scenery` has the pixels that the level's things cover.
  Painter(const Art& art, const Shapes& shapes, const LevelText& text, const Region& region,
          const Mask& scenery, Slips& slips);
  Painting draw();

 private:
  Ink ink(std::string_view name) const;
  Picture piece(const std::string& name) const;
  void put(Picture& into, const std::string& name, int x, int y, bool dark = false) const;
  Mask cells(std::string_view signs) const;
  // Pixels of a drawn pattern that is repeated all over.
  void fill(Picture& into, const Mask& mask, const std::string& pattern, bool turned = false) const;
  void fill(Picture& into, const Mask& mask, const Picture& pattern, bool turned = false) const;
  Mask patterned(const std::string& pattern) const;
  Mask strewn(const std::string& marks, const Mask& ground) const;
  Mask frayed(const Mask& patch, const Mask& specks, int deepest = 11) const;

  void measureHeights();
  void paintOutdoors();
  Mask aridGround() const;
  void paintSand(const Mask& drifts);
  void paintRiverbed();
  void paintSlabs();
  void paintBareRock(const Mask& path);
  void paintPath(const Mask& path, const Mask& free);
  void paintSoil();
  void paintSky();
  void paintPits();
  void paintPaving(const Mask& paving);
  void paintCliff(int storey, const Mask& path);
  void paintStairs(const Mask& stairs);
  void layBoulders(Picture& into, int x, int y, int which) const;
  void paintWood();
  void paintLeaves(const Mask& wood);
  void paintGarden();
  void paintBasins();
  void paintHedges();
  void paintOver();
  void scatterMarks();
  void stamp(Picture& into, const std::vector<std::string>& family, int column, int row, int variant);
  void divideLands();
  void giveWatersToLands();
  void paintWater(const Mask& water, const Mask& sand = {});
  void paintBeach(const Mask& water, const Mask& sand, const Mask& shallow);
  Mask waters() const;
  Mask shallows() const;
  void paintDepths();
  void paintDecks(const Mask& water);
  Mask decksAcross() const;
  // Built rooms. Their drawings are parts of a wall or a floor: "sunwall.side", or else "room.side".
  std::string ownerOf(std::string_view whole, const std::string& name) const;
  Picture part(std::string_view whole, const std::string& name) const;
  std::vector<Picture> variants(std::string_view whole, const std::string& name) const;
  void paintRoom();
  void paintFloor(const Mask& walls, const Mask& built);
  Mask ground(const Mask& drawn) const;
  void layFloor(const Mask& ways, const std::string& name, const Mask& walls);
  void wearFloor(const Mask& walls);
  void paintDrifts();
  void paintBasins(const Mask& walls);
  void paintChasms();
  void paintRoofEdge();
  Mask paintBattlements();
  void paintWalls(const Mask& built);
  bool isHidden(const Picture& ornament, int left, int top) const;
  void adornWalls(const Mask& walls, const Mask& doors);
  void paintBlocks(const Mask& blocks);
  void paintDoorway(const Doorway& doorway);
  Mask masonry(const Mask& walls) const;
  Mask floodedCells() const;
  Mask wavy(const Mask& even, int strength) const;
  Mask reachOfTide(const Mask& flooded) const;
  void paintFlats();
  void paintJetties(const Mask& walls);
  void paintTide(const Mask& rock, const Mask& doors);
  void paintStanding();
  void paintFences(Picture& steepRails, Picture& tufts);
  void paintHedge(int column, int row);

  const Art& art;
  const Shapes& shapes;
  const LevelText& text;
  const Mask& scenery;
  Slips& slips;
  const Region& region;
  unsigned seed = 0;
  int width, height;   // pixels
  Plane<double> bays;  // how far an edge steps back there, from 0 to 1
  Painting out;
  Plane<int> heights;  // storeys of each cell
  Mask fences, hedges;
  Mask face, top;  // of the cliffs painted so far
  Picture rails;   // the boulders beside stairs: no cliff covers them
};

// Where a picture has any pixel.
inline Mask drawnOn(const Picture& picture) {
  Mask drawn(picture.width, picture.height);
  std::ranges::transform(picture.pixels, drawn.values.begin(), [](Ink ink) { return ink != Empty; });
  return drawn;
}

inline void paint(Picture& into, const Mask& mask, Ink ink) {
  for (size_t i = 0; i < mask.values.size(); i++)
    if (mask.values[i]) into.pixels[i] = ink;
}

// Lighter or darker by so many shades.
inline void shade(Picture& into, const Mask& mask, int by) {
  Picture other = into.shaded(by);
  for (size_t i = 0; i < mask.values.size(); i++)
    if (mask.values[i]) into.pixels[i] = other.pixels[i];
}
