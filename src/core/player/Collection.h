#pragma once

#include "state/ItemList.h"

// The fish and the flowers that two shops collect: one of each kind is on show there once it has been sold.
namespace collection {

int* fishState(IngredientList);  // 0 never caught, 1 caught, 2 sold; null if it is no fish
bool isSold(IngredientList);
void sell(IngredientList);  // puts it on show
bool hasAllFish();
bool hasAllFlowers();

// When one of the shops is entered.
void hideMissing();

}  // namespace collection
