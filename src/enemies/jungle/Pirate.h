#pragma once

#include "core/things/Enemy.h"

// The pirates of the coast. They idle, wander about, and attack whoever comes within their reach.
class Pirate : public Enemy {
 public:
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void CollisionPlayer() override;
  void HitSomething() override;

 protected:
  enum class Animations { Idle, Walk, Attack };
  struct Manners {
    int reach;         // from where he attacks
    int keepsAway;     // nearer than that he stops walking
    int attackFrames;  // ms each
  };
  static constexpr int Pause = 3000;  // ms between two attacks

  Pirate(std::string name, Vector3 at, Manners);

  virtual void look() { faceVelocity(); }
  virtual void setOut();        // from idling
  virtual void stepWalk() = 0;  // the next picture of his walk, and of his attack
  virtual void stepAttack() = 0;
  virtual bool seesChance() const;
  virtual void attack();
  void rest(int least, int below);
  void endAttack(int least = 500, int below = 1000);

  Animations animation = Animations::Idle;

 private:
  void act(int ms);

  Manners manners;
};
