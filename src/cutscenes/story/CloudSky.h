#pragma once

#include "cutscenes/CloudRows.h"
#include "cutscenes/CutScene.h"

// A sky of four rows of clouds. The nearest one lies over everything, the others just above the sky.
class CloudSky : public CutScene {
 public:
  void Update(GameTime) override;

 protected:
  CloudSky(float thirdRow, float fourthRow);  // how far down these two hang

 private:
  CloudRows clouds;
};
