#pragma once

#include "core/effects/Particle.h"

// The light that gathers in front of her while she holds the sword back.

// A spark that is drawn in. Its position counts from her.
class P_Charge1x1 final : public Particle {
 public:
  P_Charge1x1(Vector3 offset, Vector3 velocity);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool livesOffScreen() const override { return true; }
};

// The ring of a full charge.
class P_ChargeCircle final : public Particle {
 public:
  P_ChargeCircle();
  void Update(GameTime time) override { tweener.Update(time.seconds); }
  void Draw_Lights(SpriteBatch&) override;
};

// Glows that shrink before her, wherever she turns: one that brightens, one that fades.
class P_ChargeSquare final : public Particle {
 public:
  P_ChargeSquare();
  void Update(GameTime) override;
  void Draw_Lights(SpriteBatch&) override;
};

class P_ChargeSquare2 final : public Particle {
 public:
  P_ChargeSquare2();
  void Update(GameTime) override;
  void Draw_Lights(SpriteBatch&) override;
};

// The last one for the start of a beam, which stays where it was made.
class P_ChargeSquare3 final : public Particle {
 public:
  explicit P_ChargeSquare3(int direction);
  void Update(GameTime) override;
  void Draw_Lights(SpriteBatch&) override;
};

// A charge that has been used or given up leaves no glow behind.
void clearChargeGlow();
