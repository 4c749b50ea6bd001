#pragma once

#include "core/effects/Particle.h"

// A mote of colour that sways, glows and rises. Its maker says how it ends: fadeOut or expandOut.
class P_VekParticle final : public Particle {
 public:
  P_VekParticle(Vector3 at, Vector3 size, Color colour, float scale, float glowScale, float glowAlpha,
                Vector3 velocity = {});
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;
  bool livesOffScreen() const override { return true; }
  bool playsAtGameOver() const override { return true; }

  void fadeOut(float time, float delay);
  void expandOut(float time, float scale);
  void sineX() { sway(myX); }
  void sineY() { sway(myY); }
  void scaleWobble();
  void killThis() { Alive = false; }

  Speck speck = Speck::Mote;
  bool glow = false;
  float glowScale, glowAlpha;
  float myX, myY, myZ;  // where it is drawn; Position keeps to where it was made

 private:
  void sway(float& at);
};

// One spark of a scene's flash.
class P_BasicRect final : public Particle {
 public:
  P_BasicRect(Vector3 at, Vector3 velocity, Vector3 size, Color colour, float alpha);
  void Update(GameTime) override;
  void Draw(SpriteBatch& batch) override { drawSpeck(batch, Speck::Spark); }
};

// A mote that is thrown, bounces and fades.
class P_BasicSquare : public Particle {
 public:
  using Particle::Particle;
  void Update(GameTime) override;
  void Draw(SpriteBatch& batch) override { drawSpeck(batch, Speck::Mote); }
};

// Soot and embers that sink, darken, and creep away along the ground.
class P_BalrogSmoke final : public Particle {
 public:
  P_BalrogSmoke(Vector3 at, Vector3 velocity);
  void Update(GameTime) override;
  void Draw(SpriteBatch& batch) override { drawSpeck(batch, Speck::Dust); }

 private:
  void land();

  bool hasLanded = false;
};

// A mote of random size, which only hangs there until its maker says more.
P_VekParticle& anyMote(Vector3 at, Color colour);
// A glowing mote of random size that sways as it rises and is gone after three seconds.
P_VekParticle& risingMote(Vector3 at, Color colour);
