/*
 * Glides the centre and zoom of the view towards their targets, holds the centre within the level
 * and turns the result into a drawing matrix. Overrides and cover are requests that the next
 * Update uses and then clears, so whoever steers must repeat them before each one. Shakes only
 * offset the matrix and never move the centre itself.
 */
#include "core/world/Camera.h"

#include <algorithm>
#include <cmath>

#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "state/Game1.h"

namespace {

// Shares of the remaining way covered per update, whatever time has passed: from 100 pixels off,
// 0.05 moves 5, then 4.75.
constexpr float FollowRate = 0.05f, SteeredRate = 0.115f;

float clampZoom(float zoom) { return std::clamp(zoom, Camera2D::MIN_ZOOM, Camera2D::MAX_ZOOM); }

// Keeps the picture within so many tiles; fewer than fill it stand in its middle.
float clampAxis(float at, int tiles, int screen) {
  // Ten tiles on a 1280 pixel screen are centred at 320. Thirty tiles allow centres from 640 to
  // 1280.
  if (tiles * 64 < screen) return tiles * 32;
  int half = screen / 2;
  return std::min(std::max(at, float(half)), float(tiles * 64 - half));
}

}  // namespace

Camera2D::Camera2D(float backBufferWidth, float backBufferHeight) : view(backBufferWidth, backBufferHeight) {}

void Camera2D::Update(Vector2 targetPosition) {
  // The zero vector stands for no override, just as a zoom of 0 does below.
  if (overridePosition != Vector2()) targetPosition = overridePosition;
  cover += (coverGoal - cover) * SteeredRate;
  // A window hiding the lowest 200 pixels moves the middle of the rest up by 100, so the camera
  // aims 100 lower.
  targetPosition.Y += cover / 2;
  finalPosition += (targetPosition - finalPosition) * overridePositionROC;
  finalZoom += ((overrideZoom != 0 ? overrideZoom : targetZoom) - finalZoom) * overrideZoomROC;

  finalPosition = withinLevel(finalPosition);
  goal = withinLevel(targetPosition);
  shake();
  // Dividing by the zoom widens the area as the picture shrinks: half a view of 640 plus 128
  // reaches 1536 at zoom 0.5.
  const Vector2 reach = (view / 2 + Vector2{VIEW_AREA_PADDING_HOR, VIEW_AREA_PADDING_VER}) / finalZoom;
  const Vector2 corner = finalPosition - reach;
  viewArea = {toInt(corner.X), toInt(corner.Y), toInt(2 * reach.X), toInt(2 * reach.Y)};

  overridePosition = {};
  overrideZoom = coverGoal = 0;
  overridePositionROC = FollowRate;
  overrideZoomROC = SteeredRate;
}

Vector2 Camera2D::withinLevel(Vector2 at) const {
  const Level& level = *Game1::CurrentLevel;
  // A room that is hardly higher than the screen does not scroll by those few pixels.
  const bool isRoom = level.Height == 12 && level.Width < 20;
  at = {clampAxis(at.X, level.Width, Game1::ScreenWidth),
        isRoom ? level.Height * 32 : clampAxis(at.Y, level.Height, Game1::ScreenHeight)};
  const int above = (Game1::ScreenHeight - level.Height * 64) / 2;
  // Centring a low level has discarded the shift for the cover, so it is added again here, but no
  // further than the empty strip above the level.
  if (above > 0) at.Y += std::min(cover / 2, float(above));
  return at;
}

void Camera2D::OverridePosition(Vector2 position, float roc) {
  overridePosition = position;
  overridePositionROC = roc == 0 ? SteeredRate : roc;
}

void Camera2D::OverrideZoom(float zoom, float roc) {
  overrideZoom = clampZoom(zoom);
  overrideZoomROC = roc == 0 ? SteeredRate : roc;
}

void Camera2D::snapTo(Vector2 position) {
  // Rate 1 closes the whole gap in a single update, which also advances zoom, cover and shake.
  OverridePosition(position, 1);
  Update(position);
}

void Camera2D::Snap(std::optional<Vector2> position, std::optional<float> zoom) {
  finalPosition = position.value_or(finalPosition);
  finalZoom = zoom.value_or(finalZoom);
}

void Camera2D::Shake(float intensity, float degredation) {
  if (std::abs(intensity) <= std::abs(shakeIntensity)) return;
  shakeIntensity = intensity;
  shakeDegredation = std::clamp(degredation, 0.5f, 0.999f);
  float power = std::abs(intensity) / 16;
  Game1::ControllerShaker->Shake(power, toInt(power * 1000), 0.02f);
}

void Camera2D::shake() {
  // Without this limit the shrinking shake would never quite end. From 8 at 0.96 it takes some 164
  // updates.
  if (std::abs(shakeIntensity) <= 0.01f) {
    shakeIntensity = 0;
    return;
  }
  float reach = shakeIntensity * finalZoom;
  shakeDirection = Vector2{randomNumber.part() - 0.5f, randomNumber.part() - 0.5f} * reach;
  shakeIntensity *= shakeDegredation;
}

void Camera2D::Reset() { rotation = shakeIntensity = 0; }

// Everything lands on whole pixels, so that nothing flickers while the camera glides.
Matrix Camera2D::GetTransformation() const {
  auto moved = [](float x, float y) { return Matrix::CreateTranslation(Vector3(toInt(x), toInt(y), 0)); };
  // Reads from right to left: the centre goes to the origin, is scaled and turned there, then
  // moves to the middle of the screen.
  return moved(shakeDirection.X, shakeDirection.Y) * moved(view.X / 2, view.Y / 2) *
         Matrix::CreateRotationZ(rotation) * Matrix::CreateScale(Vector3(finalZoom, finalZoom, 1)) *
         moved(-finalPosition.X, -finalPosition.Y);
}
