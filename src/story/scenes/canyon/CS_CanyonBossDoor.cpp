#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/PermaListItem.h"

namespace {

// The door to the temple's treasure. Fire opens it, or a key.
class CS_CanyonBossDoor final : public CutScene {
 public:
  CS_CanyonBossDoor() {
    door->Zdepth = 2.5f - door->myZ;  // part of the wall
    if (objective() > Globaler::canyons_headToGolem) {
      door->play("isOpen");
      door->collide = false;
      return;
    }
    door->play("closed");
    if (glow) glow->position.X -= Parked;
    // The game may have ended while the key was turning.
    for (const PermaListItem& item : Game1::Perma_Objects)
      if (item.Name == KindName("KeyDoor") && item.LevelName == Game1::LevelName)
        after(1, &CS_CanyonBossDoor::openDoor);
  }

  // Pots may be lit, and key doors opened, long after the way is free. The signs keep their order: she may
  // still be on her way across them.
  void openDoor() {
    if (objective() > Globaler::canyons_headToGolem) return;
    Player& player = *Game1::player;
    player.TorchOut = 0;
    player.Keys_Gold = 0;  // the one for this door fits no other
    Game1::Globals->reach(Globaler::canyons_fightGolem);
    Game1::Gui->HideHud = player.RemovePlayerControls = true;
    player.Direction = facing::Up;
    focusCameraOnTarget({1152, 371}, 2);
    Game1::playSoundCue("chestOpen");
    after(2, &CS_CanyonBossDoor::opens);
  }

 private:
  static constexpr float Parked = 10000;

  void opens() {
    Game1::playSoundCue(cue::DoorGivesWay);
    Game1::Camera->Shake(8, 0.96f);
    door->play("open");
    if (glow) {
      glow->position.X += Parked;
      glow->locked = true;
      glow->opacity = 0;
      tweener.tween(glow, 1).to(glow->opacity, 255).then(this, [this] { glow->locked = false; });
    }
    after(0.75f, &CS_CanyonBossDoor::isOpen);
  }
  void isOpen() {
    Game1::playSoundCue(cue::DoorArrives);
    Game1::Camera->Shake(8, 0.96f);
    door->collide = false;
    after(0.75f, &CS_CanyonBossDoor::looksBack);
  }
  void looksBack() { returnCamToLily(2, 0, {this, &CS_CanyonBossDoor::finalBoss}); }
  void finalBoss() {
    Game1::player->Direction = facing::Down;
    Game1::Gui->HideHud = false;
  }

  Light* glow = lightAt(1036);  // of the room behind it
  Puppet* door = puppet("canyonBossDoor", {1152, 0, 236});
};

SCENE(CS_CanyonBossDoor);

}  // namespace

SCENE_STEP(CS_CanyonBossDoor, openDoor);
