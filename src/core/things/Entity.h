#pragma once

#include "framework/Values.h"

class SpriteBatch;

// Who faces where. Everything else in the game counts directions the same way.
namespace facing {
enum : int { Up = 1, Right, Down, Left };
}

// What the heroine and all that fights her have in common.
class Entity {
 public:
  Entity();
  virtual ~Entity() = default;

  virtual void Update(GameTime) {}
  virtual void Draw(SpriteBatch&) {}

  Vector2 PositionV2() const;                          // on the ground, in whole units
  virtual Vector3 seenAt() const { return Position; }  // where its picture stands
  Vector3 ahead(float distance) const;                 // so far the way it faces
  virtual Rectangle GetRectangle() const = 0;
  virtual bool hasRoom(Rectangle) const = 0;  // nothing there would stop it
  // False if it stays where it is, as there is no room. Out of what it stands in it can go anywhere.
  bool moveTo(Vector3 place);

  Vector3 Position, Velocity;  // the point on the ground; movement an update
  Vector3 Size;                // of the collision box, in art pixels
  float Scale = 4;
  float MaxSpeed = 2;
  float Weight = 1;  // factor on knock-back
  int Direction = facing::Up;
  float Zdepth;  // below 1: which of two actors in the same row lies in front
  int Row = 0, Frame = 0, Timer = 0;
  bool Alive = true;
  int Health = 1, MaxHealth = 6;
  int DamageTimer = 0;     // milliseconds of hurt time left
  int DamageHeight = 0;    // from a frame to its hurt-coloured copy, while it blinks
  Vector3 DamageVelocity;  // knock-back
  SpriteEffects Se = SpriteEffects::None;

 protected:
  bool frameIsOver(int ms, int limit);  // adds to Timer; past the limit it starts anew
};
