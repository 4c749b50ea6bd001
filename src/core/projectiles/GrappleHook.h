#pragma once

#include "core/projectiles/Projectile.h"

class Enemy;
class LevelObject;

// The heroine's hook on its chain. It shoots out, catches hold, and pulls her along or brings back what it
// has caught.
class GrappleHook final : public Projectile {
 public:
  static constexpr float Speed = 16;

  GrappleHook(Vector3 at, Vector3 velocity, int direction);

  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

  float distance = 0;  // the length of the chain

 private:
  enum class Stages { Out, Back, BackWithPrey, SwingsAshore, Holds };

  void flyOut();
  void meet(LevelObject&);
  void holdOn(Vector3 to, float nearest, float slack);
  void flyBack();
  void come();               // it is in her hand again
  void swingAshore(Enemy&);  // what has come over water or a pit
  Vector3 placeAshore(const Enemy&) const;
  void end();
  void catchEnemies();
  bool grab(Enemy&);
  void knockOff(Enemy&, int piece, Vector2 worn);
  bool isOutOfView() const;

  float height = 0;    // of a flier that it brings
  int waitcount = 30;  // updates until it catches more widely
  Stages stage = Stages::Out;
};
