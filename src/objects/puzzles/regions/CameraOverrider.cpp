#include <algorithm>
#include <optional>

#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "framework/Parse.h"
#include "state/Game1.h"

namespace {

// While she is in this area it holds the camera: at a point, on a line, or within limits.
class CameraOverrider final : public LevelObject {
 public:
  explicit CameraOverrider(Vector3 at) : LevelObject("CameraOverrider", at, false) {
    Size = {240, 0, 160};
    TwoDimentional = Collidable = true;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key == "opX") return parse(value, x.emplace());
    if (key == "opY") return parse(value, y.emplace());
    if (key == "oZoom") return parse(value, zoom);
    if (key == "oROC") return parse(value, zoomRate);
    if (key == "oPOC") return parse(value, rate);
    if (key == "followPX") return parse(value, followsX);
    if (key == "followPY") return parse(value, followsY);
    if (key == "maxPX") return parse(value, right);
    if (key == "maxPY") return parse(value, bottom);
    if (key == "minPX") return parse(value, left);
    if (key == "minPY") return parse(value, top);
    return false;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player& raze) override {
    Vector2 wanted{x.value_or(float(toInt(Position.X) + 480)), y.value_or(float(toInt(Position.Z) + 320))};
    const Vector2 ahead = Game1::StaticCamera ? Vector2{} : raze.CamOffset;
    if (followsX) wanted.X = raze.Position.X + ahead.X;
    if (followsY) wanted.Y = raze.Position.Z + ahead.Y;
    keepWithin(wanted.X, left, right, Game1::ScreenWidth / 2);
    keepWithin(wanted.Y, top, bottom, Game1::ScreenHeight / 2);
    keepInView(wanted.X, raze.Position.X, Game1::ScreenWidth / (2 * zoom), 48, 48);
    keepInView(wanted.Y, raze.Position.Z, Game1::ScreenHeight / (2 * zoom), 112, 88);
    Game1::camOverrider = {.doit = true, .position = wanted, .zoom = zoom, .roc = zoomRate, .poc = rate};
  }

 private:
  // Where the limits leave less than a screen, the first one holds. 0 is none.
  static void keepWithin(float& middle, int least, int most, int halfView) {
    if (most != 0 && middle > float(most - halfView)) middle = float(most - halfView);
    if (least != 0 && middle < float(least + halfView)) middle = float(least + halfView);
  }

  // It gives way before she would leave the picture, and before the door does by which she leaves.
  static void keepInView(float& middle, float her, float halfView, float before, float behind) {
    middle = std::clamp(middle, her + behind - halfView, her - before + halfView);
  }

  std::optional<float> x, y;  // else the middle of an area of the usual size
  float zoom = 1, zoomRate = 0.115f, rate = 0.115f;
  bool followsX = false, followsY = false;
  int left = 0, top = 0, right = 0, bottom = 0;
};

OBJECT_KIND(CameraOverrider);

}  // namespace
