#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// The door of the crypt is locked, and something behind it wants out. It takes a golden key.
class CS_MansionMiniDoor final : public CutScene {
 public:
  CS_MansionMiniDoor() {
    door->ForceZdepth = 3.17f;  // as a gate before the arch
    door->play(isLocked ? "closed" : "open");
    door->collide = isLocked;
  }

  void Update(GameTime time) override {
    if (isLocked) {
      rattle(slowed(time));
      tryKey();
    }
    CutScene::Update(time);
  }

 private:
  // Three times, then it listens.
  void rattle(int ms) {
    if ((doorTimer -= ms) >= 0) return;
    if (rattles == 3) {
      rattles = 0;
      doorTimer = 3000;
      return;
    }
    ++rattles;
    doorTimer = 700;
    door->bounce(4.4f, 0.1f, 1);
    Game1::playSoundCue(cue::OldDoors, door->getPosition());
    Game1::Camera->Shake(4, 0.95f);
  }

  void tryKey() {
    Player& player = *Game1::player;
    if (player.Direction != facing::Up || player.Keys_Gold < 1) return;
    if (!player.GetRectangle().Intersects({1028, 316, 64, 20})) return;
    isLocked = false;
    --player.Keys_Gold;
    Game1::playSoundCue("unlock_3");
    Game1::Globals->reach(Globaler::dark_headToVlad);
    door->play("opening");
    tweener.after(1).then(this, [this] { door->collide = false; });
  }

  Puppet* door = puppet("mansionMiniDoor", {1056, 0, 284});
  bool isLocked = objective() < Globaler::dark_headToVlad;
  int rattles = 0, doorTimer = 3000;  // ms to the next one
};

SCENE(CS_MansionMiniDoor);

}  // namespace
