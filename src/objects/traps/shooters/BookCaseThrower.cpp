/*
 * Counts a timer down and then throws a book from a random spot up to 26 to either side, if the
 * player is nearer than 256; if she is not, it looks again after 1000.
 */
#include "core/projectiles/Shots.h"
#include "core/things/LevelObject.h"
#include "state/Motion.h"

namespace {

// Somebody unseen before a shelf, who throws books at her.
class BookCaseThrower final : public LevelObject {
 public:
  explicit BookCaseThrower(Vector3 at) : LevelObject("BookCaseThrower", at, false) {
    Size = {16, 0, 16};
    Timer = Game1::Next(4000, 6000);
  }

  void Update(GameTime time) override {
    if (Timer > 0) {
      Timer -= slowed(time);
      return;
    }
    Timer = 1000;
    if (GetDistanceToPlayer() >= 256) return;
    Timer = Game1::Next(5000, 8000);
    shots::B_FlyingBook(Position + Vector3{Game1::Next(-26, 26), 0, 0});
  }
};

OBJECT_KIND(BookCaseThrower);

}  // namespace
