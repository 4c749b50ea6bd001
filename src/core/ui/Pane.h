#pragma once

#include "framework/Values.h"

// What lies over the world in one part of the picture. It thins out while it would hide the heroine, what she
// stands before, an enemy near her, or a hen.
class Pane {
 public:
  void Update(Rectangle place);
  float visible() const { return alpha; }

 private:
  float alpha = 1;
};
