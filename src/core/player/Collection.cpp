/*
 * Records which fish and flowers have been sold and shows or hides their tiles to match. Fish keep
 * a number each in Globaler, flowers are listed in SoldFlowers, and isSold covers both. The table
 * ties each kind to its tile. hideMissing shifts the unsold tiles by -2000 and sell shifts one
 * back by 2000, so hideMissing must run just once on a freshly loaded level, before anything is
 * sold there.
 */
#include "core/player/Collection.h"

#include <algorithm>
#include <string_view>

#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace collection {

constexpr struct {
  IngredientList kind;
  std::string_view tile;
  // Null marks a flower. This alone tells the two groups apart.
  int Globaler::*fish = nullptr;
} pieces[] = {{IngredientList::Fish1, "jungles/fish1-15x14x1", &Globaler::Fish1_State},
              {IngredientList::Fish2, "jungles/fish2-18x12x1", &Globaler::Fish2_State},
              {IngredientList::Fish3, "jungles/fish3-17x11x1", &Globaler::Fish3_State},
              {IngredientList::Fish4, "jungles/fish4-11x10x1", &Globaler::Fish4_State},
              {IngredientList::Fish5, "jungles/fish5-13x9x1", &Globaler::Fish5_State},
              {IngredientList::Fish6, "jungles/fish6-18x13x1", &Globaler::Fish6_State},
              {IngredientList::Fish7, "jungles/fish7-14x10x1", &Globaler::Fish7_State},
              {IngredientList::Fish8, "jungles/fish8-12x10x1", &Globaler::Fish8_State},
              {IngredientList::Fish9, "jungles/fish9-13x16x1", &Globaler::Fish9_State},
              {IngredientList::Fish10, "jungles/fish10-17x16x1", &Globaler::Fish10_State},
              {IngredientList::Bellflower, "flowers/flower1-16x16x1"},
              {IngredientList::Raze, "flowers/flower2-16x16x1"},
              {IngredientList::Poinsettia, "flowers/flower3-16x16x1"},
              {IngredientList::MoonFlower, "flowers/flower4-16x16x1"},
              {IngredientList::Tulip, "flowers/flower5-16x16x1"},
              {IngredientList::Willow, "flowers/flower6-16x16x1"},
              {IngredientList::Skyorrin, "flowers/flower7-16x16x1"},
              {IngredientList::CanyonWisp, "flowers/flower8-16x16x1"},
              {IngredientList::Chrysanthemum, "flowers/flower9-16x16x1"},
              {IngredientList::Aster, "flowers/flower10-16x16x1"},
              {IngredientList::Sunkiss, "flowers/flower11-16x16x1"},
              {IngredientList::DesertPuff, "flowers/flower12-16x16x1"},
              {IngredientList::WaterDrop, "flowers/flower13-16x16x1"},
              {IngredientList::FlameTongue, "flowers/flower14-16x16x1"},
              {IngredientList::CactusRose, "flowers/flower15-16x16x1"},
              {IngredientList::Daisy, "flowers/flower16-16x16x1"}};

// What is not on show lies out of sight, far to the left.
void move(std::string_view tile, float by) {
  // Shifts from wherever the tile is now, so calls add up. A level without such a tile is left as
  // it is.
  for (AnimTile* shown : Game1::CurrentLevel->Animations) {
    if (shown->name == tile) shown->position.X += by;
  }
}

bool hasAll(bool fish) {
  // Pieces of the other group pass unasked: for fish the sixteen flowers count as done and the ten
  // fish have to be sold.
  return std::all_of(std::begin(pieces), std::end(pieces),
                     [&](const auto& piece) { return bool(piece.fish) != fish || isSold(piece.kind); });
}

}  // namespace collection

int* collection::fishState(IngredientList kind) {
  for (const auto& piece : pieces) {
    // A flower is in the table too but has no state, so it must not match here.
    if (piece.kind == kind && piece.fish) return &(Game1::Globals->*piece.fish);
  }
  return nullptr;
}

bool collection::isSold(IngredientList kind) {
  // A fish that is merely caught has 1 and does not count. Any kind that is no fish is looked up
  // among the flowers.
  if (const int* state = fishState(kind)) return *state >= 2;
  const auto& flowers = Game1::Globals->SoldFlowers;
  return std::find(flowers.begin(), flowers.end(), kind) != flowers.end();
}

void collection::sell(IngredientList kind) {
  // A second sale would list a flower twice and push its tile 2000 too far to the right.
  if (isSold(kind)) return;
  int* fish = fishState(kind);
  if (fish)
    *fish = 2;
  else
    Game1::Globals->SoldFlowers.push_back(kind);
  // Asked after the sale is recorded, so that the last missing piece counts itself.
  if (fish && hasAllFish()) Game1::Achievementer->CheckAchievment(19);
  if (!fish && hasAllFlowers()) Game1::Achievementer->CheckAchievment(20);
  for (const auto& piece : pieces) {
    if (piece.kind == kind) move(piece.tile, 2000);
  }
}

bool collection::hasAllFish() { return hasAll(true); }
bool collection::hasAllFlowers() { return hasAll(false); }

void collection::hideMissing() {
  for (const auto& piece : pieces) {
    if (!isSold(piece.kind)) move(piece.tile, -2000);
  }
}
