/*
 * Plays the pirate's entrance and exit while the player is locked and the HUD hidden. initScene
 * moves the camera, and each step then starts the next when its camera move, tween, line or wait
 * ends; the last one, releasesHer, frees the player.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/ui/GUI.h"
#include "state/Game1.h"

namespace {

// Just inside the turtle's shell: One-Hook Willy claims it for himself and runs off.
class CS_RevazeMiniBoss final : public CutScene {
 public:
  CS_RevazeMiniBoss() { boss->play("hide"); }

  void initScene() {
    Game1::player->Direction = facing::Up;
    Game1::player->RemovePlayerControls = Game1::Gui->HideHud = true;
    focusCameraOnTarget({768, 368}, 1.5f, {this, &CS_RevazeMiniBoss::goPirate});
  }

 private:
  // He starts here and runs back here, so the puppet's first place and the last tween share the
  // number.
  static constexpr float InTheDark = 48;  // behind the arch, which is low for a hat like his
  static constexpr float Stoops = 2;

  void goPirate() {
    boss->play("run");
    boss->passesDoor = true;
    boss->showShadow = 1;
    boss->Scale = Stoops;
    tweener.tween(boss, 0.4f, 0.2f).to(boss->Scale, 4);
    // Only the move carries the next step: at 1.5 seconds it outlasts the growing, which is done
    // by 0.6.
    tweener.tween(boss, 1.5f).to(boss->myZ, 364).then(this, &CS_RevazeMiniBoss::pirateDialog);
  }
  void pirateDialog() {
    boss->play("idle");
    boss->bounce();
    says("One-Hook Willy: Oi! What's this?! A lil' girlie waltzin' about me humble new abode?",
         &CS_RevazeMiniBoss::pB1);
  }
  void pB1() {
    boss->jump();
    says(
        "One-Hook Willy: This here tortie shell be claimed by One-Hook Willy! Turn back now lest ye wanna "
        "become chopped chum!",
        &CS_RevazeMiniBoss::goInDoor);
  }
  void goInDoor() { after(0.4f, &CS_RevazeMiniBoss::runsOff); }
  void runsOff() {
    boss->play("runUp");
    tweener.tween(boss, 0.3f, 0.75f).to(boss->Scale, Stoops);
    // Again the move is the longer one, 1.25 seconds against 1.05 for the stooping.
    tweener.tween(boss, 1.25f).to(boss->myZ, InTheDark).then(this, &CS_RevazeMiniBoss::focusOnPlayer);
  }
  void focusOnPlayer() {
    focusCameraOnTarget(Game1::player->PositionV2(), 1, {this, &CS_RevazeMiniBoss::lilyTalk});
  }
  void lilyTalk() { says("Raze: ...", &CS_RevazeMiniBoss::releasesHer); }
  void releasesHer() { releasePlayer(); }

  Puppet* boss = puppet("pirateBoss", {800, 0, InTheDark});
};

SCENE(CS_RevazeMiniBoss);

}  // namespace

SCENE_STEP(CS_RevazeMiniBoss, initScene);
