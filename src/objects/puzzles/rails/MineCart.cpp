#include "framework/Input.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "game/motion.h"
#include "objects/LevelObject.h"
#include "player/Player.h"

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
    const Rectangle box = GetRectangle(), near{box.X - 8, box.Y - 8, box.Width + 16, box.Height + 16};
    if (isHidden() || raze.DamageTimer > 49 || cooldown > 49 || raze.MineCartPre != 0 || raze.InMineCart ||
        !near.Intersects(raze.GetRectangle()) || !raze.IsFacing(Position, 0.1f))
      return;
    raze.ShowCartJump = true;
    if (Input::A_Button_Pressed()) takeIn(raze);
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
    raze.MineCartPre = 1;
    raze.MineCartPreX = toInt(Position.X);
    raze.MineCartPreZ = toInt(Position.Z);
    raze.Frame = 1;
    raze.Timer = 0;
    raze.CurrentAnimation = towards(Animations::Jump_Down, raze.Direction);
    raze.Velocity = {0, 6, 0};
  }

  int cooldown = 0;  // ms
};

OBJECT_KIND(MineCart);

// The gate of a mine. It rises before a cart and takes the ride on into another level.
class MineGate final : public LevelObject {
 public:
  explicit MineGate(Vector3 at) : LevelObject("MineGate", at) {
    Size = {20, 0, 16};
    Collidable = Enemy_Collidable = true;
    PlayerSlideOff = false;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key != "GATEnextLevelName") return false;
    nextLevelName = value;
    return true;
  }

  // A ride arrives through it.
  bool call(std::string_view step) override {
    if (step != "QuickOpen") return false;
    hidden = Height;
    return true;
  }

  void onCollision(Axis axis, Player& player) override {
    if (!player.InMineCart) LevelObject::onCollision(axis, player);
  }

  void Update(GameTime time) override {
    const Player& raze = *Game1::player;
    const bool rides = raze.InMineCart, stands = raze.Position == lastSeen;
    lastSeen = raze.Position;
    if (rides && GetDistanceToPlayer() < 150) {
      if (hidden < Height) ++hidden;
    } else if (hidden > 0) {
      --hidden;
    }
    if (ignoretimer > 0)
      ignoretimer -= rides && stands ? 0 : time.ms;
    else if (rides && hidden > 5 && !Game1::FadeOut && Game1::FadeAlpha == 0)
      leaveLevel();
  }

  void Draw(SpriteBatch& batch) override {
    const auto draw = [&](Rectangle cell, float originY, float depth) {
      batch.Draw(Sprite, {.at = lying(Position),
                          .cell = cell,
                          .rotation = float(toInt(Velocity.Y)) * MathHelper::PiOver2,
                          .origin = {16, originY},
                          .scale = Scale,
                          .depth = Zdepth + depth});
    };
    draw({0, 0, 32, 28}, 17, 4.2f);
    draw({32, hidden, 32, 28 - hidden}, 16, 4.1f);
    draw({64, 0, 32, 28}, 17, 4.0f);
  }

 private:
  static constexpr int Height = 26;  // of the door, in art pixels

  void leaveLevel() const {
    Game1::player->Alpha = 2;
    Game1::FadeOut = true;
    Game1::FadeAlpha = 1;
    Game1::FadeNewLevelName = nextLevelName;
    Game1::FadeNewDoorNumber = IDNumber;
    Game1::FadeNewDoorType = -4;
    Game1::aimCurtain({toInt(Position.X) + 2 * toInt(Size.X), toInt(Position.Z) + 2 * toInt(Size.Z)});
  }

  std::string nextLevelName;
  int hidden = 0;          // how much of the door has risen into the frame
  int ignoretimer = 1000;  // ms of her ride in which it doesn't send her back to where she comes from
  Vector3 lastSeen;
};

OBJECT_KIND(MineGate);

}  // namespace
