#pragma once

#include "framework/Values.h"

class Player;
class SpriteBatch;
struct DrawCall;
struct Texture;

// The way into a house, a tent or a cave out of doors, as long as she passes it. If the level says how large
// the door is, it opens for her; before others she fades.
class HouseDoor {
 public:
  explicit HouseDoor(const Player&);

  bool isPassed() const { return passed; }
  // The dark behind the open door.
  void open(SpriteBatch&) const;
  // Draws of a picture of hers what can be seen there.
  void draw(SpriteBatch&, const Texture*, DrawCall) const;

 private:
  bool passed = false;
  float feet = 0;
  int threshold = 0;  // where the house stands; the sill may be higher
  float shown = 1;    // how much of her is still outside
  float opened = 0;   // how far the door is, and she up its steps
  Rectangle opening;
};
