#pragma once

#include "core/effects/Particle.h"

// A note of a tune drifts up and away.
class P_MusicNote final : public Particle {
 public:
  explicit P_MusicNote(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// Confetti falls over the whole picture for as long as there is something to celebrate. What is thrown
// flutters down once.
class P_Confetti final : public Particle {
 public:
  explicit P_Confetti(Vector3 at);
  P_Confetti(Vector3 at, Vector3 thrown);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

  bool returns = true;  // at the top, when it has fallen out of the picture

 private:
  bool isThrown = false;
};
