#pragma once

#include "tale/Tale.h"

// Games of the fair that others play elsewhere, too. Each is one try, and names who is to be spoken to.
namespace tale::fair {

void playInTent(int host, void (*playOn)());
void runRace(int host, int Globaler::*state);   // each flag comes in a puff of smoke
void guessCup(int host, int Globaler::*state);  // any cup: she may try as often as she likes

}  // namespace tale::fair
