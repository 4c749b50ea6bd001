#pragma once

#include "framework/Values.h"

class SpriteBatch;

// A beam from a staff, an eye or an orb.
struct Beam {
  enum Colours { Red, Yellow, Dark, Blue };  // as the shared sheet has them beside each other

  Vector2 from{};
  float rotation = 0, length = 0;
  float width = 3;  // a twelfth of what is to be seen
  Vector2 to{};     // what it meets
  bool hasArrived = false;
  Colours colour = Red;
  float halo = 0;  // by so much its light is wider

  void draw(SpriteBatch&, float depth) const;
  void drawShaft(SpriteBatch&, float depth) const;  // without the flares at its ends
  void drawLight(SpriteBatch&) const;
  bool crosses(Rectangle) const;
  bool hitsPlayer() const;
};
