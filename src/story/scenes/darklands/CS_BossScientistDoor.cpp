/*
 * Two levers each send a bolt of lightning to a door, and the door goes up once the flags of both
 * sides are set in Globals. The constructor rebuilds the room from those flags, so what was done
 * on an earlier visit is there again. side1 and side2 lead into power, which takes the controls
 * away, strikes the bolt, sets its flag and then either raises the door or lets the player go. The
 * laboratory lights are found by their x alone, so darken and brighten must shift them by the same
 * distance.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// The door of the laboratory hangs on two bolts of lightning, one from either side of the room.
class CS_BossScientistDoor final : public CutScene {
 public:
  CS_BossScientistDoor() {
    const Globaler& story = *Game1::Globals;
    for (Sides side : {Left, Right}) Game1::CurrentLevel->place("SwitchPower", lever(side)).Init();
    const bool isUp = story.bossScientistDoorLeft && story.bossScientistDoorRight;
    // The raised height must match what rises() reaches: 0 + 90 = 90.
    door = puppet("darkBossDoor", {800, isUp ? 90.f : 0.f, 288});
    door->play("idle");
    // Takes the door's own z off again, so that z and Zdepth add up to 1.5.
    door->Zdepth = 1.5f - 288;
    door->collide = !isUp;
    if (isUp)
      eachThing("RaisingWall", lowerAtOnce);  // the pillars still stand if she left before they sank
    else
      darken();
    if (story.bossScientistDoorLeft) strike(Left, true);
    if (story.bossScientistDoorRight) strike(Right, true);
    // Who comes out walks on until the bolts are behind her.
    if (Game1::FadeNewDoorNumber == 1) Game1::player->EnteringDoorAmount = 88;
  }

  void side1() { power(Left); }
  void side2() { power(Right); }

 private:
  enum Sides { Left, Right };
  static Vector3 lever(Sides side) { return {side == Left ? 264.f : 1336.f, 0, 204}; }
  static constexpr float LabLights = 684, HallLights = 784, Away = 10000;

  template <class Change>
  static void eachLight(float x, Change change) {
    // An exact comparison of floats. It holds because the positions are whole numbers: 684 - 10000
    // = -9316 is exact, and so is the way back.
    for (Light* light : Game1::CurrentLevel->Lights)
      if (light->position.X == x) change(*light);
  }
  // As long as it is shut, nothing shines from behind it.
  static void darken() {
    // The new x of -9316 is also the mark by which brighten finds these lights again.
    eachLight(LabLights, [](Light& light) {
      light.position.X -= Away;
      light.locked = true;
      light.opacity = 0;
      light.maxOpacity = light.minOpacity = 0;
    });
    eachLight(HallLights, [](Light& light) { light.position.X -= Away; });
  }

  // From that side of the room to the door, with its glow. The right one is the left one's mirror image.
  void strike(Sides side, bool isOld) {
    // Both starts lie 512 from the door's x of 800.
    const float from = side == Left ? 288 : 1312;
    Puppet* bolt = puppet("darkLightning", {from, 0, 272});
    Puppet* glow = Lifetime::make<Puppet>("darkLightning", Vector3{from, 0, 272});
    glow->IsLight = true;
    Game1::LOPuppets.add(glow);
    // Bolt and glow get the same animations at the same moment, so they stay in step.
    for (Puppet* part : {bolt, glow}) {
      const std::string_view on = side == Left ? "on" : "onLeft";
      // A bolt from an earlier visit is simply there, without its start.
      if (isOld)
        part->play(on);
      else
        part->play(side == Left ? "start" : "startLeft", on);
    }
    glow->Alpha = 0.3f;
  }

  void power(Sides side) {
    Player& player = *Game1::player;
    focusCameraOnTarget({800, 360}, 1);
    Game1::Gui->HideHud = player.RemovePlayerControls = true;
    tweener.after(0.25f).then(this, [] { Game1::Camera->Shake(12, 0.95f); });
    player.Direction = side == Left ? facing::Right : facing::Left;
    player.Se = side == Left ? SpriteEffects::None : SpriteEffects::FlipHorizontally;
    player.stepBackFrom(lever(side), 176);  // out of the lightning
    strike(side, false);
    Game1::playSoundCue(cue::CoilsCrackle);
    Globaler& story = *Game1::Globals;
    (side == Left ? story.bossScientistDoorLeft : story.bossScientistDoorRight) = true;
    // Worked out after this side's flag is set, so the order of the levers doesn't matter. Left
    // first gives true and false, and she is let go. Right after that gives true twice, and the
    // door goes up.
    const bool both = story.bossScientistDoorLeft && story.bossScientistDoorRight;
    after(2, both ? &CS_BossScientistDoor::raiseDoor : &CS_BossScientistDoor::goPlayer);
  }

  // The door starts up at 0.5 s and is there at 1 s, the light follows from 0.8 s, and the player
  // is released at 1.5 s, when all of it has ended.
  void raiseDoor() {
    Game1::playSoundCue("chestOpen");
    door->collide = false;
    after(0.5f, &CS_BossScientistDoor::rises);
    setWalls(false);
    tweener.after(0.8f).then(this, &CS_BossScientistDoor::brighten);
    after(1.5f, &CS_BossScientistDoor::goPlayer);
  }
  void rises() {
    tweener.tween(door, 0.5f).to(door->myY, door->myY + 90);
    Game1::Camera->Shake(12, 0.95f);
    Game1::playSoundCue(cue::DoorGivesWay);
  }
  void brighten() {
    eachLight(LabLights - Away, [this](Light& light) {
      light.position.X += Away;
      light.locked = false;
      // darken left the bounds at 0 too. They go to 160 at once, while the opacity itself takes
      // half a second.
      light.minOpacity = light.maxOpacity = 160;
      tweener.tween(&light, 0.5f).to(light.opacity, 160);
    });
  }
  void goPlayer() { releasePlayer(); }

  Puppet* door;
};

SCENE(CS_BossScientistDoor);

}  // namespace

SCENE_STEP(CS_BossScientistDoor, side1);
SCENE_STEP(CS_BossScientistDoor, side2);
