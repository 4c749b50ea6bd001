#pragma once

#include <optional>

#include "framework/Random.h"
#include "framework/Values.h"

// The view of the world. It follows what it is told to, and who wants to steer it says so before every
// update.
class Camera2D {
 public:
  static constexpr float MIN_ZOOM = 0.5f, MAX_ZOOM = 1.5f;
  static constexpr int VIEW_AREA_PADDING_HOR = 128, VIEW_AREA_PADDING_VER = 128;

  Camera2D(float backBufferWidth, float backBufferHeight);

  void Update(Vector2 targetPosition);
  // For the next update only. A rate of 1 is there at once, 0 is the usual one.
  void OverridePosition(Vector2 position, float roc);
  void OverrideZoom(float zoom, float roc);
  // For the next update only, too: a window hides so much of the picture from below. What the camera looks at
  // glides to the middle of the rest.
  void CoverFromBelow(float height) { coverGoal = height; }
  void snapTo(Vector2 position);  // there now, as far as the level's edges allow
  void Snap(std::optional<Vector2> position, std::optional<float> zoom = {});  // and whatever they allow
  float Zoom() const { return finalZoom; }
  Vector2 Center() const { return finalPosition; }
  Vector2 Goal() const { return goal; }            // where it comes to rest, if nobody moves any more
  Rectangle ViewArea() const { return viewArea; }  // with the padding, as of the last update

  // A stronger shake replaces a weaker one, and rumbles in the player's hands.
  void Shake(float shakeIntensity, float shakeDegredation);
  void Reset();
  Matrix GetTransformation() const;

  Vector2 finalPosition;
  float rotation = 0;
  float finalZoom = 1, targetZoom = 1;
  float shakeIntensity = 0, shakeDegredation = 0.95f;
  Vector2 shakeDirection;

 private:
  void shake();
  Vector2 withinLevel(Vector2 at) const;

  Vector2 goal;
  Vector2 view;  // the size of the picture at zoom 1
  Rectangle viewArea;
  Vector2 overridePosition;
  float overrideZoom = 0;
  float overridePositionROC = 0.115f, overrideZoomROC = 0.115f;
  float cover = 0, coverGoal = 0;
  Random randomNumber;  // of its own, so that shakes change nothing in the game
};
