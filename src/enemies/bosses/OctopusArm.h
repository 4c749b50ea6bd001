#pragma once

#include "core/things/Enemy.h"

// One of the octopus's seven arms. The head tells it what to do; nothing can hurt it.
class OctopusArm final : public Enemy {
 public:
  enum class Animations { Idle, RaiseArm, LowerArm, Slap, UnderWater, ChasePlayer, Ricochet };

  OctopusArm(Vector3 at, float rotation);

  void InitAnimation(Animations);
  void chaseFrom(Vector3 at);  // unseen, until it strikes
  void roam(float speed);      // wherever its place on the ring points to

  float reach() const;                 // how far it is stretched out under the water, up to 1
  static float drynessAt(Vector2 at);  // 1 on sand, until the tide is there

  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void DamageMe(Vector3, int, float) override {}
  bool CanAttack() override;
  void PlayerCollision(Axis, int) override;

  Animations Animation = Animations::RaiseArm;
  float rotation;  // on the ring round the head

 private:
  bool frameIsOver(int limit);
  void chase();
  void creep();
  void slide(Axis);
  float dryness() const { return drynessAt(PositionV2()); }
  void ripple(int frame, float scale) const;

  float Alpha = 1;         // of its shape under the water
  bool willSlap = false;   // as soon as it is up
  bool isClosing = false;  // the end of a chase
};
