#pragma once

#include "core/projectiles/Projectile.h"
#include "framework/Tweener.h"
#include "framework/Values.h"

class SpriteBatch;
struct Texture;

// The glowing ball of the minotaur king. It hangs beside him or wherever he wants it, and is gone while he
// has thrown it.
class KingBall {
 public:
  // The first of eight pictures in his sheet, and how far it bobs up.
  KingBall(Rectangle cell, float bobsTo);

  void update(float seconds, int ms);
  void place(Vector3 there) { at = target = there; }
  Vector2 seen() const { return {at.X, at.Z - at.Y - bob}; }

  void Draw(SpriteBatch&, Texture* sheet, float depth, bool hasShadow = true) const;
  void Draw_Lights(SpriteBatch&, Texture* sheet, float brightness = 1) const;

  // The sword that he has made of it: how many eighths of a turn he has swung it, or -1 if there is none.
  int swing() const;
  SpriteEffects swingsTo() const;  // he is drawn doing so to the left

  Vector3 at, target;
  bool isThere = true;     // it comes and goes slowly
  Ref<Projectile> weapon;  // that he has made of it: it is gone for as long

 private:
  Rectangle cell;
  int frame = 0, timer = 0;
  float alpha = 1, bob = 0, glow = 0.25f;
  Tweener tweener;
};
