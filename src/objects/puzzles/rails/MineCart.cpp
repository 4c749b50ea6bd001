/*
 * Lets her board a waiting cart. Each Update counts the cooldown down, and if she is close, faces
 * the cart and is free to ride, takeIn writes the start of the jump into her own state.
 * MineCartPre links the two sides: at 0 she may board and the cart's usual collision applies, at
 * any other value a cart in view does neither.
 */
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A cart that waits on its rails. She rides it (see Player::rideCart), and it stays where she gets off.
class MineCart final : public LevelObject {
 public:
  explicit MineCart(Vector3 at) : LevelObject("MineCart", at) {
    Size = {16, 16, 16};
    Collidable = true;
    PlayerSlideOff = false;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "cooldown" && parse(value, cooldown);
  }

  void onCollision(Axis axis, Player& player) override {
    if (isHidden() || player.MineCartPre == 0) LevelObject::onCollision(axis, player);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (cooldown > 0) cooldown -= slowed(time);
    Player& raze = *Game1::player;
    // The reach is 8 beyond the box on each side, so a box from 100 to 164 takes her in from 92 to
    // 172.
    const Rectangle box = GetRectangle(), near{box.X - 8, box.Y - 8, box.Width + 16, box.Height + 16};
    if (isHidden() || raze.PickedUpObject || raze.DamageTimer > 49 || cooldown > 49 ||
        raze.MineCartPre != 0 || raze.InMineCart || !near.Intersects(raze.GetRectangle()) ||
        !raze.IsFacing(Position, 0.1f))
      return;
    if (raze.uses(raze.ShowCartJump) && !raze.RidingHorse) takeIn(raze);
  }

  void Draw(SpriteBatch& batch) override {
    if (isHidden()) return;
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {18 * Frame, 0, 18, 17},
                        .origin = {9, 9},
                        .scale = Scale,
                        .depth = Zdepth + float(toInt(Position.Z) - 16)});
  }

 private:
  // Until a plate brings it.
  bool isHidden() const { return Frame != 0 && Frame != 1; }

  void takeIn(Player& raze) const {
    Game1::playSoundCue("hop");
    // Update asks for 0 here, so this also keeps the next frame from starting the jump again.
    raze.MineCartPre = 1;
    raze.MineCartPreX = toInt(Position.X);
    raze.MineCartPreZ = toInt(Position.Z);
    raze.Frame = 1;
    raze.Timer = 0;
    raze.CurrentAnimation = jumpTowards(raze.Direction);
    raze.Velocity = {0, 6, 0};
  }

  int cooldown = 0;  // ms
};

OBJECT_KIND(MineCart);

}  // namespace
