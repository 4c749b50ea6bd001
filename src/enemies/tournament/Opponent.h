#pragma once

#include "core/things/Enemy.h"

// Whom Raze fights in the tournament. The scene tells each by the height of his box what to do: he walks to
// his mark, waits there while the mayor speaks, and fights.
class Opponent : public Enemy {
 public:
  static constexpr Vector3 Doorway{888, 0, 284};  // of the fighters' tent

  void Update(GameTime) override;
  void Die() override;
  bool actsInScenes() const override { return true; }

 protected:
  enum { Waits = 0, WalksOut = 1 };  // all other heights: he fights

  Opponent(std::string name, Vector3 at);

  virtual void wait(int ms);
  virtual void walk(int ms) = 0;  // one update of his steps
  virtual void fight(int ms) = 0;

  void strike(float force) const;
  void hopBack(float force);

  struct Look {
    Point cell, frame;
    Vector2 origin;
  };
  void draw(SpriteBatch&, const Look& body, const Look& shadow, float shadowDepth, bool grows = false) const;
};
