#pragma once

// Puts the heroine where she comes in.
void placeArrival(int door);
