#pragma once

// Puts the heroine where she comes in.
void placeArrival(int door);

// The mine carts: where they are left, where they wait in the next level, and where she finds one.
void rememberCarts();
void placeCarts();
void bringCart();
