#pragma once

#include "framework/Values.h"

// The rumble in the player's hands.
class ControllerShake {
 public:
  void Shake(float power, int time, float fade);
  void Update(GameTime);
  void Reset();

  int Timer = 0;
  float Power = 0;
  float FadeOut = 0;  // taken from the power at every update

 private:
  void send();
};
