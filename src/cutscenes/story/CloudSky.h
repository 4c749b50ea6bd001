#pragma once

#include "cutscenes/CutScene.h"

// A sky of four rows of clouds that drift to the left for ever. The nearest row lies over everything, the
// others just above the sky, whatever their place.
class CloudSky : public CutScene {
 public:
  void Update(GameTime) override;

 protected:
  CloudSky(float thirdRow, float fourthRow);  // how far down these two hang

 private:
  Puppet* clouds[2][4];  // each row is there twice, one behind the other
};
