/*
 * Leads the player into an arena, shuts it behind her and starts the fight. walkIn stores the
 * scene's callback, and waitForHer calls it when she has arrived; the scene then calls shutGates
 * and startFight in its own time. The exit is blocked by the gates and also by two cells of the
 * collision grid.
 */
#include "story/scenes/darklands/MansionArena.h"

#include <string>

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"

void MansionArena::walkIn(Action then) {
  Game1::SwitchBGMusic("stop", 0.01f, 1);
  for (float x : {652.f, 692.f}) {
    LevelObject& gate = Game1::CurrentLevel->place("DoorGate", {x, 0, 704});
    gate.Row = 3;
    gate.Velocity = {2, 0, 0};
    // For 652 this gives -5 and for 692 it gives 5.
    gate.Center.X += (x - 672) / 4;  // both are drawn in the middle, as one
    gate.Init();
  }
  sendPlayer({mapCenter.X, 0, 512}, facing::Up);
  // Must be set before the camera moves, since waitForHer calls it.
  whenInside = then;
  focusCameraOnTarget({mapCenter.X, 352}, 2, {this, &MansionArena::waitForHer});
}

void MansionArena::waitForHer() {
  if (!awaitsHer(&MansionArena::waitForHer)) whenInside();
}

void MansionArena::shutGates() {
  eachThing("DoorGate", shutGate);
  setExit(ground::Wall);
}

void MansionArena::setExit(int code) {
  for (int column : {10, 11}) Game1::CurrentLevel->Grid_Collision.set(11, column, code);
}

void MansionArena::bounceBoss() {
  const auto& enemies = Game1::CurrentLevel->Enemies;
  if (!enemies.empty()) enemies[0]->bounce(4.2f, 0.1f, 1);
}

void MansionArena::startFight(std::string_view music) {
  Game1::SwitchBGMusic(music, 2, 1);
  releasePlayer();
  // All of the room fits the picture, so that nobody strikes from outside it.
  LevelObject& view = Game1::CurrentLevel->place("CameraOverrider", {192, 0, 256});
  view.Size = {256, 0, 112};
  Level::set(view, "opX", std::to_string(toInt(mapCenter.X)));
  Level::set(view, "opY", "400");
  // Reaches just the enemies that stand in the level now, so the boss has to be placed before.
  for (Enemy* boss : Game1::CurrentLevel->Enemies) boss->StartFight();
}
