#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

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
  void QuickOpen() { hidden = Height; }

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
    Game1::FadeAlpha = 1;
    Game1::leaveFor(nextLevelName, IDNumber, doorType::MineTrack);
    Game1::aimCurtain({toInt(Position.X) + 2 * toInt(Size.X), toInt(Position.Z) + 2 * toInt(Size.Z)});
  }

  std::string nextLevelName;
  int hidden = 0;          // how much of the door has risen into the frame
  int ignoretimer = 1000;  // ms of her ride in which it doesn't send her back to where she comes from
  Vector3 lastSeen;
};

OBJECT_KIND(MineGate);

}  // namespace

OBJECT_STEP(MineGate, QuickOpen);
