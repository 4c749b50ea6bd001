#pragma once

#include "core/effects/Particle.h"

// A broken piece: it flies, bounces, comes to rest and fades, if there is ground. The number counts the cells
// of the debris in the shared sheet.
class Giblet final : public Particle {
 public:
  Giblet(Vector3 at, Vector3 velocity, int number, bool shadow = true, bool straight = true,
         float startAlpha = 1);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool livesOffScreen() const override { return true; }

 private:
  bool hasShadow, straighten;
  bool sinks = false;  // in a pit or in water
  float friction;
};

// One that the heroine's hook has torn off. It comes along on the hook and drops when that is gone.
class P_GrappleGib : public Particle {
 public:
  P_GrappleGib(Vector3 hook, Vector3 offset, int direction, int number)
      : P_GrappleGib(hook, offset, direction, Rectangle{16 * (number % 20), 16 * (number / 20), 16, 16}) {}
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 protected:
  P_GrappleGib(Vector3 hook, Vector3 offset, int direction, Rectangle cell);

  Vector3 offset;  // from the hook

 private:
  Rectangle cell;
  bool hooked = true;
};

// What protects the genie.
class P_GenieShield final : public P_GrappleGib {
 public:
  P_GenieShield(Vector3 arm, int direction);

 private:
  static Vector3 hookOr(Vector3 place);
  static Vector3 ahead(int direction);
};

// What something breaks into: so many pieces of these numbers, with speeds as of GetRandomVelocity. Those of
// an opacity above 1 stay whole for a while, and fade on the ground.
void scatter(Vector3 at, int count, int first, int last, float min, float max, float ymin, float ymax,
             float opacity = 1);
// The speed of a piece that flies high, and at most so fast to each side.
Vector3 tossed(int aside);
// Pieces of rock that are tossed far.
void throwRubble(Vector3 at, int count, int first, int last);
