#pragma once

#include "framework/Values.h"

class Player;
class SpriteBatch;
struct DrawCall;
struct Texture;

// Whether she goes through a door, out or in.
bool standsInDoorway(const Player&);
// Whether that way leads down out of a room, where she is below everything.
bool leavesDownwards(const Player&);

// The way through the wall of a room to one of its doors. Whoever goes in is lost in the dark.
class Doorway {
 public:
  // The one that somebody stands in or right before, if there is any.
  explicit Doorway(Vector2 feet);

  bool leadsDown() const;
  bool leadsUp() const;
  // How much the dark leaves of them.
  float light() const { return faces ? lightAt(feet.X) : 1; }
  // Draws of a picture of theirs what can be seen there.
  void draw(SpriteBatch&, const Texture*, DrawCall) const;

 private:
  float lightAt(float x) const;

  Vector2 feet;
  Rectangle door;
  int faces = 0;         // into the room; 0 if there is none
  bool isSunny = false;  // there is light at its end
};
