#pragma once

#include "projectiles/EnemyShot.h"

// A ball of energy in one of four colours, which bursts into sparks.
class Orb final : public EnemyShot {
 public:
  enum Colours { Orange, Magenta, Blue, Red };

  Orb(Vector3 at, Vector3 velocity, int colour, bool playSound);
  void Update(GameTime) override;
  void Die() override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;
};

// How all such balls end and shine.
void burstOrb(Vector3 at, Color);
void drawOrbLight(SpriteBatch&, const Projectile& orb);
