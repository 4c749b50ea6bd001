#pragma once

#include <string>

#include "core/scenes/CutScene.h"

// The forge in the labyrinth: a golem's head, a golem's hands, and no golem.
class GolemForge : public CutScene {
 public:
  void Update(GameTime) override;

 protected:
  GolemForge();

  void moveHandsToAnvil(Action then);
  void moveHandsBack(Action then);
  void strikeAnvil();  // one blow from either side, a second apart
  void orbsAtWork() const;
  void sparksAtWork() const;  // before everything
  Puppet* placeWork(std::string_view actor, Vector3 at);

  static constexpr float centerX = 704;
  Puppet* golem;
  Puppet* work = nullptr;  // what lies on the anvil

 private:
  struct Hand {
    void play(const std::string& pose) const;  // and then rest

    Puppet *hand, *shadow, *hammer;  // the one in the air
    float side;                      // of the anvil
    float flight = 0;                // so high above the hand is its hammer
  };
  Hand placeHand(float side);
  std::string_view mood() const;
  static bool isBeforeHim();
  void blow();  // into his fire
  void bob(Puppet& hand);
  void toss(Hand&);  // its hammer, for fun
  void letsGo(Hand&);
  void moveHands(float aside, float height, float z, Vector2 shadow, Action then);

  static constexpr float Floor = -26;  // the anvil stands in a hollow
  void strike(Hand&);

  Hand left, right;
  Puppet* breath;
  bool works = false;
  float untilBreath = 6;  // seconds in which nobody speaks
};
