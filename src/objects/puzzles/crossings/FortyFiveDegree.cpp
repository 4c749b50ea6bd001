#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "framework/Input.h"

namespace {

// A slope: whoever walks across it sideways goes up or down as well.
class FortyFiveDegree final : public LevelObject {
 public:
  explicit FortyFiveDegree(Vector3 at) : LevelObject("FortyFiveDegree", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = Collidable = Enemy_Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player& raze) override {
    if (Input::PressingUp() || Input::PressingDown() || raze.Velocity.X == 0) return;
    const bool fallsToTheRight = Size.Y != 0;
    raze.Velocity.Z = (raze.Velocity.X > 0) == fallsToTheRight ? 2 : -2;
  }
};

OBJECT_KIND(FortyFiveDegree);

}  // namespace
