/*
 * Checks where the camera comes to rest, how long an override steers it, and which shake wins.
 * View supplies the level through Game1::CurrentLevel, and the tests call the camera directly,
 * without running a game.
 */
#include "Test.h"
#include "core/world/Camera.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "state/Game1.h"

namespace {

// A level of that size, seen by a camera of its own.
struct View {
  // The camera member is built before this body runs, so its constructor can't rely on
  // CurrentLevel being this level.
  View(int width, int height) : level("test.tmx", width, height) { Game1::CurrentLevel = &level; }
  Level level;
  Camera2D camera{Game1::ScreenWidth, Game1::ScreenHeight};
};

}  // namespace

TEST(TheViewKeepsWithinTheLevel) {
  // The numbers fit cells of 64 and a screen of 1280 by 720: 40 cells are 2560, so the lowest
  // centre is 2560 - 360 = 2200. A level narrower than the screen is centred instead, 15 cells at
  // 480.
  const struct {
    int width, height;
    Vector2 target, seen;
  } rows[] =
      {
          {40, 40, {1000, 1000}, {1000, 1000}}, {40, 40, {0, 9999}, {640, 2200}},
          {15, 10, {0, 9999}, {480, 320}},      {20, 20, {0, 700}, {640, 700}},
          {19, 12, {0, 9999}, {608, 384}},  // hardly higher than the screen: it does not scroll
          {20, 12, {0, 9999}, {640, 408}},
      };
  for (const auto& row : rows) {
    View view(row.width, row.height);
    view.camera.snapTo(row.target);
    expect(view.camera.finalPosition == row.seen, true,
           std::to_string(row.width) + " x " + std::to_string(row.height));
  }
}

TEST(SteeringLastsForOneUpdate) {
  View view(100, 100);
  Camera2D& camera = view.camera;
  camera.snapTo({1000, 1000});
  camera.OverridePosition({2000, 1000}, 0.5f);
  camera.Update({1000, 1000});
  // Half of the way from 1000 to 2000; the target given to Update is passed over. The next update
  // goes 5 percent of the way from 1500 to 2500.
  expect(camera.finalPosition.X, 1500);
  camera.Update({2500, 1000});
  expectNear(camera.finalPosition.X, 1550, "the usual rate again");
  camera.OverrideZoom(0.2f, 1);
  camera.Update({});
  // The wanted 0.2 is raised to the lower limit.
  expect(camera.finalZoom, 0.5f);
}

TEST(OnlyAStrongerShakeReplacesOne) {
  View view(100, 100);
  ControllerShake rumble;
  Game1::ControllerShaker = &rumble;
  Camera2D& camera = view.camera;
  camera.Shake(8, 0.96f);
  expect(rumble.Timer, 500);
  camera.Shake(4, 0.1f);
  expect(camera.shakeIntensity, 8.f);
  expectNear(camera.shakeDegredation, 0.96);
  // Strength goes by magnitude, so -10 beats 8. The rate of 0.1 is raised to 0.5, and the rumble
  // grows in proportion: 500 / 8 = 625 / 10.
  camera.Shake(-10, 0.1f);
  expect(camera.shakeIntensity, -10.f);
  expect(camera.shakeDegredation, 0.5f);
  expect(rumble.Timer, 625);
  for (int i = 0; i < 30; ++i) camera.Update({});
  // It has to end at exactly zero; halving 10 thirty times would still leave about 1e-8.
  expect(camera.shakeIntensity, 0.f);
}
