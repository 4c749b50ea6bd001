/*
 * While turnOn's 0.2 seconds last, each update tests the player's box: a shield calls onComplete
 * and sets wasHit, which stays set and rules out damage from then on.
 */
#include "core/projectiles/BlankBox.h"

#include "core/player/Player.h"

BlankBox::BlankBox(Vector3 at, int size, Action blocked) : onComplete(std::move(blocked)) {
  Position = at;
  Size = {size, size};
}

void BlankBox::turnOn() {
  damageOn = true;
  tweener.after(0.2f).then(this, &BlankBox::turnOff);
}

void BlankBox::Update(GameTime time) {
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
