#pragma once

#include "core/effects/Particle.h"

// A note of a tune drifts up and away.
class P_MusicNote final : public Particle {
 public:
  explicit P_MusicNote(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// Confetti falls over the whole picture for as long as there is something to celebrate, or once if it is
// thrown.
class P_Confetti final : public Particle {
 public:
  explicit P_Confetti(Vector3 at);
  P_Confetti(Vector3 at, Vector3 thrown);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  bool isThrown = false;
};
