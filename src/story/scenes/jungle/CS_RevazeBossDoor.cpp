#include <cmath>

#include "core/effects/Items.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// A skull bars the way to the heart of the shell. It opens for whoever gives it its eyes back.
class CS_RevazeBossDoor final : public CutScene {
 public:
  CS_RevazeBossDoor() {
    door->ForceZdepth = 3.561733f;  // part of the floor
    surf->ForceZdepth = 4.002f;     // on the water
    if (glow) glow->opacity = 0;
    for (const Eye* eye : {&blue, &green}) eye->puppet->play(eye->isPlaced() ? "idle" : "hide");
    if (blue.isPlaced() && green.isPlaced()) doorIsUp();
  }

  // High water drowns the light above the door.
  void Update(GameTime time) override {
    if (glow && Game1::WaterLevelUp && glow->opacity > 0) glow->opacity -= 5;
    if (glow && !Game1::WaterLevelUp && Game1::Globals->placedDoorLight && glow->opacity < 255)
      glow->opacity += 5;
    surf->Alpha = Game1::WaterLevelAlpha;
    offerEyes();
    CutScene::Update(time);
  }

  // --- The water has sunk for the first time, and the skull is to be seen
  void focusOnDoor() {
    Game1::player->RemovePlayerControls = true;
    focusCameraOnTarget(Sight, 1.5f, {this, &CS_RevazeBossDoor::goNarr});
  }

  // --- She has an eye; if she has both, the other follows
  void AddBlueGemFromPlayer() { giveEye(blue); }
  void AddGreenGemFromPlayer() { giveEye(green); }

 private:
  static constexpr Vector2 Sight{832, 360};
  struct Eye {
    Puppet* puppet;
    ItemList gem;
    bool Globaler::*placed;
    bool& isPlaced() const { return Game1::Globals->*placed; }
  };

  static bool owns(const Eye& eye) { return isIn(Game1::player->Inventory_NE, eye.gem); }

  // Whoever has no eye to give finds nothing to do there.
  void offerEyes() {
    constexpr float Talk = 0, Off = 9;  // what the sign before it shows her
    eachThing("Sign", [&](LevelObject& skull) { skull.Velocity.X = owns(blue) || owns(green) ? Talk : Off; });
  }

  void goNarr() {
    narrates(8, "Grandpa: There ahead of <B>Raze was a giant skull and bones.");
    narrates(8, "Grandpa: The empty eye sockets stared back at her...", &CS_RevazeBossDoor::goPlayer);
  }
  void goPlayer() { releasePlayer(); }

  void giveEye(Eye& eye) {
    Player& raze = *Game1::player;
    raze.RemovePlayerControls = true;
    raze.RemoveItem_NE(eye.gem, 1);
    spawn<P_GiveNPCItem>(raze.Position, int(eye.gem), eye.puppet->getPosition());
    tweener.after(1.3f).then(this, [this, eye = &eye] { place(*eye); });
  }
  void place(Eye& eye) {
    eye.isPlaced() = true;
    eye.puppet->play("gleam");
    eye.puppet->bounce();
    Game1::makeLightOrb(eye.puppet->getPosition(), 9, 0.8f, 0, 4);
    Game1::playSoundCue("unlock_4");
    Eye& other = &eye == &blue ? green : blue;
    if (other.isPlaced()) return doorUp();
    if (!owns(other)) return goPlayer();
    tweener.after(1).then(this, [this, other = &other] { giveEye(*other); });
  }

  // --- It opens
  void doorUp() {
    focusCameraOnTarget(Sight, 1);
    Game1::playSoundCue(cue::SecretFound);
    after(1.5f, &CS_RevazeBossDoor::rises);
  }
  void rises() {
    Game1::makeScreenDust();
    Game1::Camera->Shake(8, 0.95f);
    Game1::playSoundCue("pillarUp");
    const bool isDrowned = Game1::WaterLevelUp;  // then it bursts through the surface
    if (isDrowned) {
      flashWhite();
      bigSplash({832, 0, Teeth}, {120, 24});
    }
    after(0.04f, &CS_RevazeBossDoor::openWay);
    for (const Eye* eye : {&blue, &green}) eye->puppet->play("gleam");
    for (Puppet* part : {door, blue.puppet, green.puppet})
      tweener.tween(part, isDrowned ? 0.3f : 1)
          .to(part->myY, Raised)
          .ease(isDrowned ? Ease::BackOut : Ease::BackIn);
    if (glow) tweener.tween(glow, 1).to(glow->opacity, 255).ease(Ease::BackIn);
    after(1, &CS_RevazeBossDoor::isUp);
  }
  void isUp() {
    Game1::playSoundCue("doorShut");
    Game1::Camera->Shake(8, 0.95f);
    Game1::Globals->placedDoorLight = true;
    goPlayer();
  }

  void doorIsUp() {
    openWay();
    if (glow) glow->opacity = 255;
    for (Puppet* part : {door, blue.puppet, green.puppet}) part->myY = Raised;
    Game1::Globals->placedDoorLight = true;
    // Whoever comes out is not to be seen behind it.
    Vector3& at = Game1::player->Position;
    if (std::abs(at.X - door->myX) < 64 && at.Z < Teeth) at.Z = Teeth;
  }
  // She walks in below its teeth.
  void openWay() {
    door->ForceZdepth = 0;
    door->Zdepth = 121;
    surf->play("risen");
    for (const Eye* eye : {&blue, &green}) eye->puppet->Zdepth = 106;
    eachThing("CollisionRect", [](LevelObject& wall) { wall.Alive &= toInt(wall.Position.X) != 768; });
  }

  static constexpr float Raised = 72, Teeth = 312;
  Light* glow = lightAt(776);
  Puppet* door = puppet("skullDoor", {832, 0, 200});
  Puppet* surf = puppet("skullSurf", {832, 0, 128});
  Eye blue{puppet("blueGem", {780, 0, 216}), ItemList::BlueGem, &Globaler::placedBlueGem};
  Eye green{puppet("greenGem", {884, 0, 216}), ItemList::GreenGem, &Globaler::placedGreenGem};
};

SCENE(CS_RevazeBossDoor);

}  // namespace

SCENE_STEP(CS_RevazeBossDoor, focusOnDoor);
SCENE_STEP(CS_RevazeBossDoor, AddBlueGemFromPlayer);
SCENE_STEP(CS_RevazeBossDoor, AddGreenGemFromPlayer);
