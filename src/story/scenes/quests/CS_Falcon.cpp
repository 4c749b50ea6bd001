#include <algorithm>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "state/Game1.h"

namespace {

// The post office's falcon cannot sit still. One day it is hers.
class CS_Falcon final : public CutScene {
 public:
  CS_Falcon() {
    falcon->showShadow = 1;
    falcon->Zdepth += 100;
    falcon->play("idle");
    tweener.after(10).forever().begins(this, &CS_Falcon::flyToLocation);
  }

  // The postmaster gives it to her.
  void flyToLily() {
    tweener.cancel();
    flyTo(Game1::player->Position, 110).then(this, &CS_Falcon::isHers);
  }

 private:
  static constexpr Vector3 flyPoints[] = {{640, 0, 112}, {400, 0, 48}, {252, 0, 400}, {604, 0, 240}};

  Tween& flyTo(Vector3 target, float hoversAt = 0) {
    falcon->play(target.X < falcon->myX ? "flyLeft" : "fly");
    falcon->ForceZdepth = 7001;  // over the black round the room, too
    const float rise = std::min(75.f, 0.15f * (falcon->myZ + target.Z));  // less by the upper wall
    tweener.tween(falcon, 1).to(falcon->myY, rise).then(this, [this, hoversAt] {
      tweener.tween(falcon, 1).to(falcon->myY, hoversAt);
    });
    return tweener.tween(falcon, 2).to(falcon->myX, target.X).to(falcon->myZ, target.Z);
  }
  void flyToLocation() {
    tarLocation = (tarLocation + 1) % int(std::size(flyPoints));
    flyTo(flyPoints[tarLocation]).then(this, &CS_Falcon::sitsDown);
  }
  void sitsDown() {
    falcon->ForceZdepth = 0;
    Game1::makeLandDust(falcon->getPosition() + Vector3{0, 0, 12}, 1);
    falcon->play(falcon->Se == SpriteEffects::None ? "idle" : "idleLeft");
  }
  void isHers() {
    tweener.tween(falcon, 0.2f).to(falcon->Scale, 0);
    Game1::player->GiveItem(ItemList::Falcon, true);
    Game1::player->RemovePlayerControls = false;
  }

  int tarLocation = Game1::Next(int(std::size(flyPoints)));  // where it sits, or flies to
  Puppet* falcon = puppet("falcon", flyPoints[tarLocation]);
};

SCENE(CS_Falcon);

}  // namespace

SCENE_STEP(CS_Falcon, flyToLily);
