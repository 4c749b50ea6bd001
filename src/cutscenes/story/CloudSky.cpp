/*
 * Two copies of four cloud rows are laid end to end, and Update drifts both copies of a row left
 * at that row's pace. A cloud past its left limit comes in again at 1280.
 */
#include "cutscenes/story/CloudSky.h"

#include "cutscenes/Puppet.h"

CloudSky::CloudSky(float thirdRow, float fourthRow) {
  const float rows[] = {556, 480, thirdRow, fourthRow};
  constexpr std::string_view Actors[] = {"clouds1", "clouds2", "clouds3", "clouds4"};
  for (int copy = 0; copy < 2; ++copy)
    for (int row = 0; row < 4; ++row) {
      Puppet* cloud = clouds[copy][row] = puppet(Actors[row], {-64, 0, rows[row]});
      cloud->play("idle");
      if (copy == 1) cloud->myX += float(4 * cloud->FrameSize.X - 128);
      // The small share for `copy` keeps a row's two clouds from tying in depth.
      cloud->Zdepth = row == 0 ? 5000 + float(copy) : 2 - 0.1f * float(row) + 0.01f * float(copy) - rows[row];
    }
}

void CloudSky::Update(GameTime time) {
  CutScene::Update(time);
  constexpr float Drift[] = {0.5f, 0.3f, 0.1f, 0.05f};
  for (auto& copy : clouds)
    for (int row = 0; row < 4; ++row) {
      Puppet& cloud = *copy[row];
      cloud.myX -= Drift[row];
      if (cloud.myX < float(-4 * cloud.FrameSize.X)) cloud.myX = 1280;
    }
}
