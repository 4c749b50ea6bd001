#pragma once

#include "core/effects/Particle.h"

// What lies on the floor and hurts her while she stands in it.

// Dark slime. It spreads, and fades after some seconds.
class TerraOzzPuddle final : public Particle {
 public:
  enum Sizes { Small = 1, Splash, Track };

  TerraOzzPuddle(Vector3 at, float scale, int size);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;

 private:
  void drawSmear(SpriteBatch&) const;

  float lightAlpha = 0.6f;
  float fullScale;
};

// It runs down a pit, and leaves no puddle at the edge.
void spillSlime(Vector3 at, float scale, TerraOzzPuddle::Sizes);

class IceGroundSpikes final : public Particle {
 public:
  explicit IceGroundSpikes(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

class GooPuddle final : public Particle {
 public:
  explicit GooPuddle(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};
