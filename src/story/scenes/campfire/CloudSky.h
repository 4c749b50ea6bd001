#pragma once

#include "core/scenes/CutScene.h"
#include "story/scenes/CloudRows.h"

// A sky of four rows of clouds. The nearest one lies over everything, the others just above the sky.
class CloudSky : public CutScene {
 public:
  void Update(GameTime) override;

 protected:
  CloudSky(float thirdRow, float fourthRow);  // how far down these two hang

 private:
  CloudRows clouds;
};
