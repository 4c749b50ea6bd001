#include <optional>

#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/LevelObject.h"
#include "state/Game1.h"

namespace {

// The story isn't ready for her to go this way: grandfather says why, and she turns round.
class CantLeaveBox final : public LevelObject {
 public:
  explicit CantLeaveBox(Vector3 at) : LevelObject("CantLeaveBox", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player& player) override {
    if (player.EnteringDoor || (IDNumber != Town && IDNumber != Fisherman)) return;
    player.EnteringDoor = true;
    constexpr int Top = 12;
    const Action back(this, &CantLeaveBox::goBack);
    if (IDNumber == Fisherman) {
      Game1::Narrator->AddLine(
          "Grandpa: The fisherman cried out and the young knight turned around, determined to help.", Top,
          back);
      return;
    }
    Game1::Narrator->AddLine("Grandpa: <B>Raze wasn't ready to leave town just yet.", Top, back);
    Game1::Narrator->AddLine(
        "Grandpa: She was trying to collect <E>5 <E>Minotaur <E>Coins to enter the tournament.", Top);
  }

  // If she falls later, she has to come back through the door by which she entered.
  void Update(GameTime) override {
    if (!cameBy || Game1::player->EnteringDoor) return;
    Game1::FadeNewDoorType = cameBy->type;
    Game1::player->EnteringDoorDirection = cameBy->direction;
    cameBy.reset();
  }

 private:
  struct Way {
    int type, direction;
  };
  enum { Town = 1, Fisherman = 2 };

  int wayBack() const {
    return InitCheckNum >= facing::Up && InitCheckNum <= facing::Left ? InitCheckNum : int(facing::Right);
  }

  // As through a door that leads nowhere else.
  void goBack() {
    Player& player = *Game1::player;
    player.ClearPlayer();
    cameBy = {Game1::FadeNewDoorType, player.EnteringDoorDirection};
    Game1::FadeNewDoorType = doorType::Wide;
    player.EnteringDoor = true;
    player.Direction = player.EnteringDoorDirection = wayBack();
    player.EnteringDoorAmount = 32;
    player.CurrentAnimation = towards(Animations::Run_Down, player.Direction);
    player.Se = player.Direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  std::optional<Way> cameBy;  // while she walks back
};

OBJECT_KIND(CantLeaveBox);

}  // namespace
