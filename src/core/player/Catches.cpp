/*
 * Decides what bites and sends it up out of the water. hookCatch takes a list of kinds from the
 * fishing spot around the lure, or from the pond if there is none, draws one and lets rarer finds
 * and special places replace it. The result stays in fishingIngredient, which catchTurn and
 * landCatch read, so hookCatch has to come before them.
 */
#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// What hangs on her hook.
namespace catches {

using enum IngredientList;
using Kinds = std::vector<IngredientList>;

constexpr int MostCounted = 100;

// By region, from the overworld to the labyrinth.
const Kinds& ofRegion(int region) {
  // The index has to be 0 to 4.
  static const Kinds regions[] = {{Fish2, Fish1, Fish3},
                                  {Fish7, Fish3, Fish8},
                                  {Fish9, Fish8, Fish4, Crab},
                                  {Fish5, Fish4, Fish6},
                                  {Fish10, Fish6, Fish1}};
  return regions[region];
}

// The pond has nearly everything, and more as the story goes on.
Kinds ofPond() {
  Kinds kinds{Fish1, Fish2, Fish3, Fish4, Fish7, Fish8, Fish9, Crab};
  int objective = Game1::Globals->MainQuestObjective;
  // Objective 35 makes it ten kinds, 48 makes it eleven.
  if (objective > 34) kinds.insert(kinds.end(), {Fish5, Fish6});
  if (objective >= 48) kinds.push_back(Fish10);
  return kinds;
}

Kinds ofSpot(int number) {
  // Numbers 2 to 6 name a region outright: 4 gives region 2, the one with four kinds. Lower ones
  // follow the zone of the level, except on this one overworld map, which gets the pond's list, as
  // do numbers above 6.
  if (number >= 2 && number <= 6) return ofRegion(number - 2);
  if (number <= 1 && Game1::LevelName != "overworld-20x17.tmx")
    return ofRegion(int(Game1::CurrentLevel->Zone));
  return ofPond();
}

// The first spot in the list whose box, widened by 16 on each side, holds the lure; it need not be
// the nearest.
LevelObject* spotNear(Vector3 lure) {
  for (LevelObject* spot : Game1::CurrentLevel->LevelObjects) {
    if (!spot->is("FishingSpot") || spot->Frame == -10) continue;
    Rectangle box = spot->GetRectangle();
    if (Rectangle{box.X - 16, box.Y - 16, box.Width + 32, box.Height + 32}.Contains(toInt(lure.X),
                                                                                    toInt(lure.Z)))
      return spot;
  }
  return nullptr;
}

// In two places something waits for her.
IngredientList ofPlace(const Player& raze, IngredientList other) {
  if (Game1::LevelName == "jungles-24x20.tmx") return Crab;
  const auto& owned = raze.Inventory_NE;
  // Comes up at each catch here until she owns the HeartNecklace.
  if (Game1::LevelName == "jungles-22x22.tmx" && Game1::Globals->Rose_State == 1 && raze.Position.Z > 1472 &&
      raze.Position.X > 1600 && std::find(owned.begin(), owned.end(), ItemList::HeartNecklace) == owned.end())
    return Necklace;
  return other;
}

}  // namespace catches

void Player::hookCatch() {
  using namespace catches;
  Game1::playSoundCue(cue::BigSplash);
  Kinds kinds;
  if (LevelObject* spot = spotNear(LurePosition)) {
    kinds = ofSpot(spot->IDNumber);
    steps::FishingSpot::Die(*spot);
  } else {
    kinds = ofPond();
  }
  fishingIngredient = kinds[Game1::Next(int(kinds.size()))];
  if (Game1::Next(20) == 19) fishingIngredient = Fishbones;
  // Drawn after Fishbones, so Seaweed wins if both come up. The place is asked last and overrules
  // either.
  if (Game1::Next(20) == 19) fishingIngredient = Seaweed;
  fishingIngredient = ofPlace(*this, fishingIngredient);

  LureState = 5;
  lureTimer = 0;
  LureVelocity = {0, 6, 0};

  int& caught = Game1::Globals->achieve_totalFishFished;
  // The count stops at 100, and the statistic is still reported then.
  caught = std::min(caught + 1, MostCounted);
  Game1::Achievementer->AchieveStat("STAT_FISH_SPOTS", caught);
}

// Fish hang by their mouth, which is at the left of their pictures, all else from its top.
float Player::catchTurn() const {
  // Relies on the order of the enum: whatever stands between Fishbones and Fish10 is turned like a
  // fish.
  const bool isFish =
      fishingIngredient >= IngredientList::Fishbones && fishingIngredient <= IngredientList::Fish10;
  return isFish ? MathHelper::PiOver2 : 0;
}

void Player::landCatch() { GiveIngredient(fishingIngredient, 1, true); }
