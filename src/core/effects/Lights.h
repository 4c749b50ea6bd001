#pragma once

#include "core/effects/Particle.h"
#include "framework/SpriteBatch.h"

// A soft round light. The call tells where its middle is, how large it is and how bright.
void drawSoftLight(SpriteBatch&, DrawCall);

// A soft disc of light. Its maker lets it grow and fade (Game1::makeLightOrb).
class LightOrb final : public Particle {
 public:
  explicit LightOrb(Vector3 at);
  void Update(GameTime time) override { tweener.Update(time.seconds); }
  void Draw_Lights(SpriteBatch&) override;
};

// Rays that turn (Game1::makeRadialLight).
class RadialSpinner final : public Particle {
 public:
  RadialSpinner(Vector3 at, Color colour, float rotationSpeed);
  void Update(GameTime) override;
  void Draw_Lights(SpriteBatch&) override;
};

// A light that turns so far, and stays. Its maker gives it a size.
class RadialLight final : public Particle {
 public:
  RadialLight(Vector3 at, float turn, float seconds);
  void Update(GameTime time) override { tweener.Update(time.seconds); }
  void Draw_Lights(SpriteBatch&) override;
};

// A ring that opens quickly.
class LightCircle_Expanding final : public Particle {
 public:
  explicit LightCircle_Expanding(Vector3 at);
  void Update(GameTime) override;
  void Draw_Lights(SpriteBatch&) override;
};

// The column of light in which she holds up what she has found.
class GetItemLight final : public Particle {
 public:
  GetItemLight(Vector3 at, float scale = 4);
  void Update(GameTime) override;
  void Draw_Lights(SpriteBatch&) override;
};

// A star that flashes once.
class P_LightParticle final : public Particle {
 public:
  P_LightParticle(Vector3 at, Vector3 size, Color colour);
  void Update(GameTime time) override { tweener.Update(time.seconds); }
  void Draw_Lights(SpriteBatch&) override;
};

class TeleportBeacon final : public Particle {
 public:
  explicit TeleportBeacon(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;

 private:
  int totalTimer = 0;
};

// A glow like that of a portal, with motes that rise from it.
class FakePortal final : public Particle {
 public:
  explicit FakePortal(Vector3 at);
  void Update(GameTime) override;
  void Draw_Lights(SpriteBatch&) override;

 private:
  float lightAlpha = 0;
};
