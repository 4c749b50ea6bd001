#pragma once

#include <vector>

#include "framework/Tweener.h"
#include "framework/Values.h"

class Puppet;

// The great owl on the wing. There is room for two in his claws.
class GreatOwl {
 public:
  GreatOwl(Vector3 at, float shadowZ);

  static constexpr float Hold = 88;  // how high he is when the feet of those whom he holds touch the ground
  // Whoever he carries has to fly along, as long as he does.
  static constexpr float Flight = 1.5f;
  Tween& swoops(Vector3 to);
  Tween& leaves(Vector3 to);

  void seizes(Puppet& lily, Puppet& zavud);
  void letsGo();
  void flutters(float scaleTo);

  std::vector<Puppet*> pieces;

 private:
  void beatsWings();
  Tween& flies(Vector3 to, Ease height);

  Puppet *shadow, *leftWing, *rightWing, *body, *claws;
};
