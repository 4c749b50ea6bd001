#pragma once

#include "core/effects/Particle.h"

// A rare ingredient that comes down from the sky in a column of light. It takes the controls from her when
// she touches it; whoever made it appear gives them back.
class Ingredient final : public Particle {
 public:
  Ingredient(Vector3 at, int number);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;

 private:
  struct Look {
    Rectangle cell;
    Vector2 origin;
    Color motes;
  };
  static const Look looks[3];

  void comesDown();
  void flashes(float delay);
  bool hasPicture() const { return Row >= 0 && Row < 3; }
  const Look& look() const { return looks[hasPicture() ? Row : 0]; }

  bool isTaken = false;
  float lightAlpha = 0.1f;
};

// Thrown out of something, it bounces, comes to rest and heals her a little.
class KeyPickup final : public Particle {
 public:
  KeyPickup(Vector3 at, Vector3 velocity);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  enum { Lying, Taken };

  void fly();
  void stepAlong(Axis);
};
