/*
 * Seats the three puppets and holds what the fireside scenes share. A scene's own constructor runs
 * afterwards and may move them.
 */
#include "story/scenes/campfire/Campfire.h"

#include "core/scenes/Puppet.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

Campfire::Campfire()
    : grandpa(puppet("grandpa", {796, 0, 332})),
      lily(puppet("lily", {716, 0, 376})),
      zavud(puppet("zavud", {632, 0, 396})) {
  hidePlayer();
  lily->showShadow = zavud->showShadow = 1;
  lily->Sprite = Game1::content->Load<Texture>("Sprites/CutScenes/fireside-raze");
  zavud->Sprite = Game1::content->Load<Texture>("Sprites/CutScenes/fireside-zavud");
}

void Campfire::clouds() {
  constexpr Point Between[] = {{0, 300}, {300, 600}, {600, 1000}, {900, 1300}, {400, 800}, {0, 1300}};
  for (Point range : Between) {
    const int x = Game1::Next(range.X, range.Y);
    const int z = Game1::Next(60, 130);
    Game1::CurrentLevel->place("IntroCloud", {x, 0, z});
  }
}

// This has no end of its own, so the caller has to call tweener.finish() before starting it again,
// or the steps double.
void Campfire::patter() {
  tweener.after(0.2f).forever().begins(this, [] { Game1::playSoundCue(cue::HurriedFeet); });
}

void Campfire::landsOn(Puppet& seat) { Game1::makeLandDust(seat.getPosition(), 1); }

void Campfire::leaveFor(std::string_view level) {
  // Set before the call, so that the change of level finds it.
  Game1::TransitionType = Game1::Transitions::FadeBlack;
  Game1::leaveFor(level);
}
