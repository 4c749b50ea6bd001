/*
 * Carries the player by a beam of light from an outdoor level into ufo.tmx and back. The story
 * crosses the level changes in ufoState: goUfo needs Waiting, Lifted makes the constructor lower
 * her into the ship, and Beaten makes it lower her outside and become Over. In between, callbacks,
 * narration and tweens lead from one step to the next, while a puppet stands in for the hidden
 * player. In the ship the chain pauses at a question, and goPlayerInShip is the step that gives
 * her control and lets the enemies go.
 */
#include "core/effects/Smoke.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Narratorer.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "story/scenes/quests/Sparkle.h"

namespace {

// A light picks her up and carries her into a flying ship. Its crew are aliens, or else they are chickens.
class CS_UFO final : public CutScene {
 public:
  CS_UFO() {
    if (!isInShip()) {
      // Has to come before lowerLilyOutside, since it gathers the lights that beamsDown then
      // brightens.
      hideLights();
      if (state == Beaten) {
        // Moved on before the descent begins, so that another visit does not play it again.
        state = Over;
        lowerLilyOutside();
      }
    } else if (state == Lifted) {
      lowerLilyInShip();
    } else {
      returnToOrrin();
    }
  }

  void Update(GameTime time) override {
    // The constructor has already placed the crew, so an empty list means they are beaten. The
    // state stays Lifted until getEnergy, after the narration, and so hasCompleted is what keeps
    // the prize from being announced again at each update.
    if (isInShip() && !hasCompleted && state == Lifted && Game1::CurrentLevel->Enemies.empty() &&
        Game1::player->Health > 0) {
      hasCompleted = true;
      flashWhite(0.5f);
      giveEnergyPiece();
    }
    CutScene::Update(time);
  }

  // --- The light comes
  void goUfo() {
    if (state != Waiting) return;
    sendPlayer(Clearing, facing::Down);
    Game1::Gui->HudOpacity = 0;
    narrates(12, "Grandpa: Suddenly a strange light appeared in the sky above the young knight.",
             &CS_UFO::goLight);
    focusCameraOnTarget(Sight, 1);
  }

  // --- What are they? They have told us
  void goPlayerInShip() {
    Player& raze = *Game1::player;
    // The same point to which the puppet was lowered, so player and puppet change places without a
    // jump.
    raze.Position = Landing;
    raze.StopDrawing = false;
    lily->play("hide");
    releasePlayer();
    Game1::Gui->HudOpacity = 1;
    for (Enemy* alien : Game1::CurrentLevel->Enemies) alien->release(Game1::Next(3));
  }
  void showAliens() { crewIs(Aliens); }
  void showChickens() { crewIs(Chickens); }

 private:
  enum States { Waiting, Lifted, Beaten, Over };
  // These values are written straight into an enemy's Row, so their order has to match its rows.
  enum Crew { Aliens, Chickens };
  static constexpr Vector3 Clearing{1444, 0, 480}, Landing{1056, 0, 280};
  static constexpr Vector2 Sight{1433, 432};

  static bool isInShip() { return Game1::CurrentLevel->Name == "ufo.tmx"; }

  // --- The beam
  void hideLights() {
    for (Light* light : Game1::CurrentLevel->Lights) {
      if (light->name != "spotLight-254x342" && light->name != "bigOrbLight-228x228") continue;
      light->locked = true;
      light->opacity = 0;
      beam.push_back(light);
    }
  }
  void shine(float opacity) {
    // Lights count opacity up to 255 here, unlike the 0 to 1 of the screen flashes.
    for (Light* light : beam) tweener.tween(light, 0.75f).to(light->opacity, opacity);
  }
  void beamsDown() {
    Game1::playSoundCue(cue::BeamFalls);
    Game1::Camera->Shake(12, 0.95f);
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.8f, 0.4f, true, 1);
    shine(255);
    Game1::makeRadialLight({1440, 0, 0}, Color::White, 60, 1, 0, 0.1f);
  }
  // She floats down there, in a shower of sparks.
  Tween& lower(Vector3 to, float height, float seconds) {
    hidePlayer();
    Game1::player->StopUpdating = false;
    Game1::player->RemovePlayerControls = true;
    lily = puppet("lily", to);
    lily->showShadow = 1;
    lily->play("raise");
    lily->myY = height;
    showerSparks();
    return tweener.tween(lily, seconds).to(lily->myY, 0);
  }
  void showerSparks() {
    // The position is read anew for each spark, so the shower follows her as she moves.
    tweener.after(0.01f).repeat(70).begins(this, [this] { sparkle(lily->getPosition()); });
  }
  static void leaveFor(std::string_view level) {
    Game1::TransitionType = Game1::Transitions::FadeWhite;
    Game1::FadeAlpha = 255;
    Game1::leaveFor(level, 1);
  }

  // --- Up
  void goLight() {
    beamsDown();
    after(2, &CS_UFO::isPulled);
  }
  void isPulled() {
    narrates(12, "Grandpa: And a mighty force pulled her up, into the unknown!", &CS_UFO::lift);
  }
  void lift() {
    lily = puppet("lily", Game1::player->Position);
    lily->showShadow = 1;
    lily->play("raise");
    Game1::player->StopDrawing = true;
    Game1::playSoundCue(cue::PuzzleFailed);
    showerSparks();
    tweener.tween(lily, 2).to(lily->myY, 350).ease(Ease::SineIn);
    // The white begins at 1.5 seconds, before the 2-second rise is over, so she is not seen to
    // stop in the air.
    after(1.5f, &CS_UFO::whitesOut);
  }
  void whitesOut() {
    Game1::fadeController->flashScreen(Color::White, {this, &CS_UFO::loadUfoInterior}, 0, 1, 0.5f);
  }
  void loadUfoInterior() {
    // Must be set before leaving. The ship's constructor reads it, and with Waiting it would send
    // her straight back out.
    state = Lifted;
    leaveFor("ufo.tmx");
  }

  // --- In the ship
  void lowerLilyInShip() {
    Game1::fadeController->flashScreen(Color::White, {}, 1, 0, 0.4f);
    // Once the level's music has begun, or it would go on.
    tweener.after(0).then(this, [] { Game1::SwitchBGMusic("KM2_Graveyard", 0.02f, 1); });
    // Flat pairs: the second number becomes Z, and the height is 0.
    for (const Vector2 at : {Vector2{1048, 564},
                             {1336, 636},
                             {1460, 760},
                             {1460, 1112},
                             {1724, 1148},
                             {1336, 1336},
                             {1208, 1468},
                             {888, 1468},
                             {760, 1336},
                             {628, 1112},
                             {376, 1148},
                             {628, 760},
                             {760, 636}})
      Game1::CurrentLevel->placeEnemy("SpaceEnemy", {at.X, 0, at.Y});
    lower(Landing, 150, 1.5f).then(this, &CS_UFO::looksAround);
  }
  void looksAround() {
    lily->play("idleDown");
    narrates(11, "Raze: Whoa! Are those... aliens?!");
    // The callback hangs on the second line alone, so that the crew changes after both have been
    // said.
    narrates(1, "Zavud: No! They're SPACE CHICKENS!", &CS_UFO::showChickens1);
  }
  void showChickens1() {
    showChickens();
    after(1, &CS_UFO::protests);
  }
  void protests() { narrates(11, "Raze: Grandpa! Space chickens are silly!", &CS_UFO::showAliens1); }
  void showAliens1() {
    showAliens();
    after(1, &CS_UFO::insists);
  }
  void insists() { narrates(1, "Zavud: SPACE! CHICKENS!", &CS_UFO::showChickens2); }
  void showChickens2() {
    showChickens();
    after(1, &CS_UFO::asks);
  }
  void asks() {
    askChildren("Grandpa: Hoho! It was dark up there, but they were...", "ufoChoice", "Aliens",
                "Space Chickens");
  }
  // The same enemies take on another look, so their number, on which the victory depends, does not
  // change however often the children disagree.
  static void crewIs(Crew crew) {
    for (Enemy* alien : Game1::CurrentLevel->Enemies) {
      alien->Row = crew;
      spawn<BlackSmokeA>(alien->Position + Vector3{0, 32, 0}, 4.f, false);
    }
  }

  // --- She has won
  void giveEnergyPiece() {
    Game1::playSoundCue(cue::SecretFound);
    narrates(12, "Grandpa: The hero beat the last of them, and claimed an <G>Energy <G>Crystal!",
             &CS_UFO::getEnergy);
  }
  void getEnergy() {
    Game1::player->RemovePlayerControls = true;
    // Set before the crystal's five seconds, so that coming into the ship again leads out and not
    // into a second fight.
    state = Beaten;
    give(ItemList::Crystal);
    after(5, &CS_UFO::hearsGrandpaOut);
  }
  void hearsGrandpaOut() {  // what a crystal is good for, if it is her first
    // Looks again every half second until the narrator has no lines left, and then leaves.
    if (Game1::Narrator->DLines.empty()) return returnToOrrin();
    after(0.5f, &CS_UFO::hearsGrandpaOut);
  }
  // The constructor also comes here when she is in the ship in a state other than Lifted. Beaten
  // is therefore set again: with Waiting or Over she would arrive outside without being lowered.
  void returnToOrrin() {
    flashWhite(0.5f);
    state = Beaten;
    leaveFor("jungles-25x19.tmx");
  }

  // --- Down
  void lowerLilyOutside() {
    focusCameraOnTarget(Sight, 0);
    hidePlayer();
    Game1::player->RemovePlayerControls = true;
    beamsDown();
    after(1.5f, &CS_UFO::floatsDown);
  }
  void floatsDown() {
    Game1::playSoundCue(cue::PuzzleFailed);
    lower(Clearing, 350, 2.5f).then(this, &CS_UFO::landsInClearing);
  }
  void landsInClearing() {
    shine(0);
    Game1::playSoundCue("land");
    giveControlToPlayer(*lily, facing::Down);
  }

  int& state = Game1::Globals->ufoState;
  // Filled outdoors, by hideLights; in the ship it stays empty.
  std::vector<Light*> beam;  // and where it meets the ground
  Puppet* lily = nullptr;    // while she floats
  bool hasCompleted = false;
};

SCENE(CS_UFO);

}  // namespace

SCENE_STEP(CS_UFO, goUfo);
SCENE_STEP(CS_UFO, goPlayerInShip);
SCENE_STEP(CS_UFO, showAliens);
SCENE_STEP(CS_UFO, showChickens);
