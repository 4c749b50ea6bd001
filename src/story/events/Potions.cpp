/*
 * Teaches potion recipes and lets the lessons at the witch's hut go on. The handlers share the
 * list Learned_Potions, which learn keeps free of duplicates, while announce shows the ticker for
 * a new recipe. Those that use teach announce in any case, and two others announce only what learn
 * reports as new.
 */
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/ui/GUI.h"
#include "state/Achievements.h"

// Recipes, and the lessons of the witch.
namespace potions {

// Returns true only if the potion was not known yet. As a known one returns early, achievement 14
// is checked just at the push that brings the list from nine to ten.
bool learn(ItemList potion) {
  std::vector<ItemList>& known = Game1::Globals->Learned_Potions;
  if (isIn(known, potion)) return false;
  known.push_back(potion);
  if (known.size() == 10) Game1::Achievementer->CheckAchievment(14);
  return true;
}

void announce() { Game1::Gui->AddGuiTicker(IngredientList::NewRecipe, 1); }

// The result of learn is ignored, so the ticker also appears for a recipe that she knows.
void teach(ItemList potion) {
  announce();
  learn(potion);
}

}  // namespace potions

LINE_EVENT(newRecipe_ghost) {
  potions::teach(ItemList::Jar_Ghost);
  // The map is refreshed only if advance reports that the story has moved.
  if (story.advance(Globaler::dark_learnPotion, Globaler::dark_enterTown)) updateMap();
}
LINE_EVENT(newRecipe_doubleDamage) {
  potions::teach(ItemList::Jar_DoubleDamage);
  steps::CS_WitchHut::continueLesson2();
}
LINE_EVENT(newRecipe_slowTime) {
  potions::teach(ItemList::Jar_SlowTime);
  steps::CS_WitchHut::continueLesson4();
}
LINE_EVENT(newRecipe_bubbleShield) {
  potions::teach(ItemList::Jar_BubbleShield);
  say("Witch: It also keeps out the stench of these walls. That alone is worth a fish.");
}
LINE_EVENT(newRecipe_dragonheart) { potions::teach(ItemList::Jar_Fire); }
LINE_EVENT(newRecipe_mushroomSoup) { potions::teach(ItemList::Jar_ReduceCost); }
LINE_EVENT(newRecipe_armorOrbs) { potions::teach(ItemList::Jar_ArmorOrbs); }
LINE_EVENT(newRecipe_resurrection) {
  if (potions::learn(ItemList::Jar_Resurrection)) potions::announce();
}
LINE_EVENT(newRecipe_speedster) {
  if (potions::learn(ItemList::Jar_Speedster)) potions::announce();
}

LINE_EVENT(witchAnyQuestions) {
  (choice == 1 ? steps::CS_WitchHut::AboutTheTroll : steps::CS_WitchHut::NoImGood)();
}
LINE_EVENT(returnBottle) {
  if (choice == 1)
    steps::CS_WitchHut::ReturnTheBottle();
  else
    say("Witch: Then I shall wait until you are ready to continue. It will come off your break.");
}
LINE_EVENT(payCourseFee) {
  if (choice == 1)
    steps::CS_WitchHut::PayCourseFee();
  else
    say("Witch: I will need that gold eventually, my dear. Chalk is not free, and neither are frogs.");
}
