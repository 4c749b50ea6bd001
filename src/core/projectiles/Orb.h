#pragma once

#include <array>

#include "core/projectiles/EnemyShot.h"

constexpr float OrbSpark = 0.3f;  // how large a ball is when it is shot

// A ball of energy in one of four colours, which bursts into sparks.
class Orb final : public EnemyShot {
 public:
  enum Colours { Orange, Magenta, Blue, Red };

  static constexpr Color Glow[] = {{255, 125, 0}, {255, 0, 219}, {49, 167, 255}, {255, 80, 70}};

  static Color glowOf(int row, Color other = Glow[Orange]) {
    return row >= Orange && row <= Red ? Glow[row] : other;
  }

  // One of a volley stays a spark for some seconds, so that it doesn't hide who shoots it.
  Orb(Vector3 at, Vector3 velocity, int colour, bool playSound, float staysSpark = 0);
  void Update(GameTime) override;
  void Die() override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;

 private:
  float grown = OrbSpark;
};

Rectangle orbCell(int frame, int row);
// Of those that plants and sea monsters shoot: six colours, of which the first is green.
Color wildGlow(int row);

// How all such balls begin, end, throw sparks and shine.
void flashIn(Vector3 at, Color, bool playSound);  // if it is in view
void flashOut(Vector3 at);
void burstOrb(Vector3 at, Color);
void burstBigOrb(Vector3 at, Color);
void orbSparks(Vector3 at, Color, int count, int lowest = 20, Point spread = {20, 8});
void drawOrb(SpriteBatch&, const Projectile& orb, float grown, float depth);
void drawOrbLight(SpriteBatch&, const Projectile& orb, float grown = 1);
void drawBoltLight(SpriteBatch&, const Projectile& bolt, Vector2 aside = {});  // longer, the way it points

// What a ball of fire leaves behind it.
class OrbTrail {
 public:
  void follow(Vector3 at) { places[++steps % places.size()] = at; }
  void draw(SpriteBatch&, const Projectile& orb) const;

 private:
  std::array<Vector3, 17> places;
  size_t steps = 0;
};
