#pragma once

#include "tale/Tale.h"

// What she is handed because another errand shows that she can find it, and deeds that several chapters
// share.
namespace tale::people {

void beHanded(ItemList potion);
void beHanded(IngredientList, int needed);
void beHandedGold(int needed);
void dig();  // wherever something lies buried in this level

}  // namespace tale::people
