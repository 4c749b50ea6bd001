#include "core/world/ControllerShake.h"

#include "framework/Input.h"

void ControllerShake::Shake(float power, int time, float fade) {
  Timer = time;
  Power = power;
  FadeOut = fade;
  send();
}

// The timer runs at twice the speed of the clock. The motors know when it ends, so that a pause stops them,
// too.
void ControllerShake::send() { Input::ShakeController(Power * 0.5f, Timer / 2); }

void ControllerShake::Update(GameTime time) {
  if (Timer < 1) return;
  Timer -= 2 * time.ms;
  if (Timer <= 0 || FadeOut >= Power) {
    Reset();
  } else if (FadeOut > 0) {
    Power -= FadeOut;
    send();
  }
}

void ControllerShake::Reset() { Shake(0, 0, 0); }
