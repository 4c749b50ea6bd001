/*
 * Sets up the shield game of the tent and, while zavudCoinState is 0, a short scene before it.
 * TentGame keeps time and score and asks nextTarget for archers. The scene is a chain from
 * startZavud to goPlayer, which takes her controls and the HUD away at the start and gives them
 * back at the end.
 */
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/Level.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "story/scenes/games/TentGame.h"

namespace {

// Archers of straw shoot across the tent, now from one side, now from the other. At her first visit Zavud has
// just won his coin.
class CS_Tent_Shield final : public TentGame {
 public:
  CS_Tent_Shield()
      : TentGame(
            {.thing = "DummyArcher", .targets = 5, .interval = 4000, .host = 15, .won = 16, .lost = 17}) {
    for (const float z : {256, 320, 384})
      for (const float x : {132, 772}) placeBase({x, z});
    if (Game1::Globals->zavudCoinState == 0) startZavud();
  }

 private:
  void nextTarget() override {
    // Of two places the last one is barred, so the sides strictly alternate. The last spot starts
    // as 0, which makes the first archer come from the right.
    const bool fromRight = newSpot(2, 1) == 1;
    // The bases stand at 4, 5 and 6 times 64, that is 256, 320 and 384; the archer lands 8 further
    // down, at 264 for the first row.
    const float z = float(Game1::Next(4, 7) * 64 + 8);
    LevelObject& archer = Game1::CurrentLevel->place("DummyArcher", {fromRight ? 800.f : 160.f, 600, z});
    Level::set(archer, "direction", std::to_string(fromRight ? facing::Left : facing::Right));
  }

  void startZavud() {
    zavud = puppet("zavud", {480, 0, 264});
    zavud->showShadow = 1;
    zavud->play("idleUp");
    Player& player = *Game1::player;
    player.MoveToPosition(player.Position - Vector3{0, 0, 100}, facing::Up);
    player.completion = Action(this, &CS_Tent_Shield::speakCarny);
    player.RemovePlayerControls = true;
    Game1::Gui->HideHud = true;
  }
  void speakCarny() {
    says("Carnival Worker: Congrats on winning your <E>Minotaur <E>Coin!", &CS_Tent_Shield::jumpZavud);
  }
  void jumpZavud() {
    zavud->jump();
    says("Zavud: Thank you!", &CS_Tent_Shield::turnAround);
  }
  void turnAround() {
    zavud->play("idleDown");
    says("Zavud: Hey sis! Did you see that? I got a <E>Minotaur <E>Coin!");
    // The first of these two lines names no next step; the chain goes on from the second.
    says("Zavud: Hah hah! See ya!", &CS_Tent_Shield::runOut);
  }
  void runOut() {
    runsOut(*zavud, 576, 1.6f);
    after(1.25f, &CS_Tent_Shield::goPlayer);
    // Comes before goPlayer although it is written after it: both delays start now, so he bumps
    // into her at 0.5 s and she is free at 1.25 s.
    after(0.5f, &CS_Tent_Shield::bumpsIntoRaze);
  }
  void bumpsIntoRaze() {
    Game1::playSoundCue("land");
    Player& player = *Game1::player;
    player.DamageVelocity.X = -6;
    player.Velocity.Y = 4;
    player.turn(facing::Right);
  }
  // Undoes what startZavud took from her. The state changes here, at the very end, and keeps him
  // away when the tent is next built.
  void goPlayer() {
    Game1::Globals->zavudCoinState = 1;
    Game1::Gui->HideHud = false;
    Player& player = *Game1::player;
    player.RemovePlayerControls = player.HasMoved = false;
    player.CamOffset = {};
  }

  // Stays null otherwise; the steps that use it are reached through startZavud, which sets it
  // first.
  Puppet* zavud = nullptr;  // only at her first visit
};

SCENE(CS_Tent_Shield);

}  // namespace

SCENE_STEP(CS_Tent_Shield, StartGame);
SCENE_STEP(CS_Tent_Shield, countBlocked);
