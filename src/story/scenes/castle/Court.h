#pragma once

#include "core/scenes/CutScene.h"

// Scenes before the Minotaur King, his orb and his soldiers.
class Court : public CutScene {
 protected:
  static constexpr Vector2 Lying{22, 5};  // the room of her brother, whom she doesn't tread on in a fight
  enum Who { Idle, Anybody };
  // Now and then a soldier hops; the pause is somewhere between these.
  void fidget(GameTime, int least, int below, Who = Idle);
  // Magic strikes: a purple light, and sparks.
  static void purpleBurst(Vector3 at);

 private:
  int minoTimer = 0;  // ms to the next hop
};
