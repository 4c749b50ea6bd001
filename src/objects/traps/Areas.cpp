#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/Level.h"
#include "framework/Parse.h"
#include "state/Game1.h"

// Unseen places in a level that do something to her.

namespace {

// The edge of a ledge. Pressing on in its direction makes her hop down, or over a gap.
class FlipRect final : public LevelObject {
 public:
  explicit FlipRect(Vector3 at) : LevelObject("FlipRect", at, false) {
    Size = {4, 0, 4};
    TwoDimentional = Collidable = true;
    IDNumber = facing::Up;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "FRbigone" && parse(value, bigone);
  }

  bool isPassedOver() const override { return true; }
  // She touches it twice an update, once along each axis, and the hop counts on it.
  void onCollision(Axis, Player& player) override {
    if (player.Direction != IDNumber) {
      if (player.InWater || player.InWater_Blue) throwDrop(player.Position);
      return;
    }
    if (!spans(player)) return;
    if (Player::steersTo(IDNumber) && player.ghostTimer < 1 && player.HoldDownSwordTimer <= 9 &&
        !player.PickedUpObject) {
      ++player.FlipBufferTimer;
      player.FlipDirection = IDNumber;
    }
    const bool down = IDNumber == facing::Down, up = IDNumber == facing::Up;
    player.FlipBig = bigone;
    if (bigone)
      player.FlippingAmount = down ? 12 : up ? 8 : 9;
    else
      player.FlippingAmount = down ? 8 : 6;
    if (player.InWater) throwDrop(player.Position);
  }

 private:
  // She stands before it with her whole width.
  bool spans(const Player& player) const {
    const Axis side = IDNumber == facing::Up || IDNumber == facing::Down ? Axis::X : Axis::Z;
    const float middle = along(player.Position, side), half = 2 * along(player.Size, side) - 1;
    const float from = along(Position, side);
    return middle - half >= from && middle + half <= from + 4 * along(Size, side);
  }

  bool bigone = false;
};

OBJECT_KIND(FlipRect);

// Where her health returns. Of several that she stands in only one helps.
class HealthRegenBox final : public LevelObject {
 public:
  explicit HealthRegenBox(Vector3 at) : LevelObject("HealthRegenBox", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player&) override {}

  void Update(GameTime time) override {
    Player& player = *Game1::player;
    if (player.Health < 1 || !GetRectangle().Intersects(player.GetRectangle()) || anotherHelps()) {
      Timer = 0;
      return;
    }
    Timer += time.ms;
    if (Timer <= 200) return;
    Timer = 0;
    if (player.Health >= player.MaxHealth) return;
    if (++player.Health == player.MaxHealth) {
      Game1::Gui->FlashHearts();
      Game1::Gui->FlashHeartsTimer = 900;
    }
    Game1::playSoundCue("heart");
  }

 private:
  bool anotherHelps() const {
    for (const LevelObject* other : Game1::CurrentLevel->LevelObjects)
      if (other != this && other->Name == Name && other->Timer != 0) return true;
    return false;
  }
};

OBJECT_KIND(HealthRegenBox);

// It shocks whoever touches it.
class ElectrocuteBox final : public LevelObject {
 public:
  explicit ElectrocuteBox(Vector3 at) : LevelObject("ElectrocuteBox", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = Collidable = true;
    PlayerSlideOff = false;
  }

  void onCollision(Axis axis, Player& player) override {
    LevelObject::onCollision(axis, player);
    player.Electrocute(1);
  }
};

OBJECT_KIND(ElectrocuteBox);

// Where she stands again after a fall into a pit.
class PitDieRegenSpot final : public LevelObject {
 public:
  explicit PitDieRegenSpot(Vector3 at) : LevelObject("PitDieRegenSpot", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = true;
  }
};

OBJECT_KIND(PitDieRegenSpot);

}  // namespace
