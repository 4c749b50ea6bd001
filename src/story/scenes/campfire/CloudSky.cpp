/*
 * Adds the four cloud rows to the scene and drifts them in Update, which an overriding scene must
 * still call.
 */
#include "story/scenes/campfire/CloudSky.h"

CloudSky::CloudSky(float thirdRow, float fourthRow)
    : clouds{{"clouds1", 556, 0.5f, 5000},
             {"clouds2", 480, 0.3f, 1.9f},
             {"clouds3", thirdRow, 0.1f, 1.8f},
             {"clouds4", fourthRow, 0.05f, 1.7f}} {
  for (Puppet* cloud : clouds.pieces) puppets.add(cloud);
}

void CloudSky::Update(GameTime time) {
  CutScene::Update(time);
  clouds.drift();
}
