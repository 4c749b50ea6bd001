#include "framework/Action.h"
#include "player/Player.h"
#include "projectiles/Projectile.h"

namespace {

// Unseen. Armed for a moment, it pushes her away, or tells its maker that she has held her shield against it.
// Nobody makes one yet.
class BlankBox final : public Projectile {
 public:
  BlankBox(Vector3 at, int size, Action blocked) : onComplete(std::move(blocked)) {
    Position = at;
    Size = {size, size};
    turnOn();
  }

  void turnOn() {
    damageOn = true;
    tweener.after(0.2f).then(this, &BlankBox::turnOff);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    Player& raze = *Game1::player;
    if (!damageOn || !GetRectangle().Intersects(raze.GetRectangle())) return;
    if (isShield(raze.CurrentAnimation)) {
      wasHit = true;
      onComplete();
    } else if (!wasHit) {
      raze.DamageMe(Position, 0, 10, false);
    }
  }

 private:
  void turnOff() { damageOn = false; }

  Action onComplete;
  bool damageOn = false, wasHit = false;
};

KIND(Projectile, BlankBox, Vector3, int, Action);

}  // namespace
