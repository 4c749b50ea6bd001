#pragma once

#include <vector>

#include "framework/Tweener.h"
#include "framework/Values.h"

class Puppet;

// The owl who brings word, and takes letters. Below him his shadow grows as he comes down.
class MessengerOwl {
 public:
  MessengerOwl(Vector3 sky, Vector3 perch);

  Tween& comes();
  void lands();
  void hops();
  Tween& leavesFor(Vector3 sky);

  std::vector<Puppet*> pieces;

 private:
  Tween& flies(Vector3 to, Ease);
  void raisesDust() const;

  Vector3 perch;
  Puppet *shadow, *body;
};
