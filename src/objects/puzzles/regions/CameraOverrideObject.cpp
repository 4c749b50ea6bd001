#include "core/things/LevelObject.h"

namespace {

// Where a switch of the same number has the camera look at what it does.
class CameraOverrideObject final : public LevelObject {
 public:
  explicit CameraOverrideObject(Vector3 at) : LevelObject("CameraOverrideObject", at, false) {
    Size = {16, 0, 16};
    Velocity = {1, 1.5f, 0};  // seconds to get there and to stay
  }
};

OBJECT_KIND(CameraOverrideObject);

}  // namespace
