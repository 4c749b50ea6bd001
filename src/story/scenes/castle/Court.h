#pragma once

#include "core/scenes/CutScene.h"

// Scenes before the Minotaur King, his orb and his soldiers.
class Court : public CutScene {
 protected:
  enum Who { Idle, Anybody };
  // Now and then a soldier hops; the pause is somewhere between these.
  void fidget(GameTime, int least, int below, Who = Idle);
  // Magic strikes: a purple light, and sparks.
  static void purpleBurst(Vector3 at);
  // While they fight round her brother, what flies passes over him, and nobody treads on him. His picture
  // reaches so far up.
  static void guard(Puppet& brother, float up);

 private:
  int minoTimer = 0;  // ms to the next hop
};
