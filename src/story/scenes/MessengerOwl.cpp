/*
 * Flies an owl and its shadow between the sky and a perch. comes brings him to the perch, lands
 * settles him there, and leavesFor takes him off and hides both puppets. The two flights share
 * flies, which returns the body's tween for the caller to continue.
 */
#include "story/scenes/MessengerOwl.h"

#include <algorithm>

#include "core/scenes/Puppet.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace {

constexpr float Flight = 3;

// The number of its picture, of seven.
float shadowAt(float height) { return std::max(0.f, 6.9f - height / 70); }

}  // namespace

MessengerOwl::MessengerOwl(Vector3 sky, Vector3 perch)
    : perch(perch),
      shadow(Lifetime::make<Puppet>("owlsShadow", Vector3{sky.X, 0, sky.Z})),
      body(Lifetime::make<Puppet>("owl", sky)) {
  pieces = {shadow, body};
  shadow->ForceZdepth = 3;  // on the ground
  shadow->play("idle");
  // The shadow shrinks with height: 6.9 on the ground, 4.9 at 140, and 0 from 483 up.
  shadow->Scale = shadowAt(sky.Y);
  body->play("fly");
}

Tween& MessengerOwl::flies(Vector3 to, Ease ease) {
  body->tweener.after(0.75f).repeat(3).begins(body, [] { Game1::playSoundCue(cue::SwimStroke); });
  shadow->tweener.tween(shadow, Flight)
      .to(shadow->myX, to.X)
      .to(shadow->myZ, to.Z)
      .to(shadow->Scale, shadowAt(to.Y))
      .ease(ease);
  return body->tweener.tween(body, Flight)
      .to(body->myX, to.X)
      .to(body->myY, to.Y)
      .to(body->myZ, to.Z)
      .ease(ease);
}

Tween& MessengerOwl::comes() {
  // He brakes at 2.75 of the 3 seconds, just before he arrives.
  body->tweener.after(Flight - 0.25f).then(body, [this] { body->play("brake"); });
  return flies(perch, Ease::SineOut);
}

void MessengerOwl::lands() {
  body->play("fold", "idle");
  hops();
  raisesDust();
  Game1::playSoundCue("land");
}

void MessengerOwl::hops() { body->bounce(); }

Tween& MessengerOwl::leavesFor(Vector3 sky) {
  body->play("unfold", "leave");
  hops();
  raisesDust();
  for (Puppet* piece : pieces) piece->tweener.after(Flight).then(piece, [piece] { piece->play("hide"); });
  return flies(sky, Ease::SineIn);
}

// The height of the perch is taken off Z: a perch at Y 40 and Z 500 gets its dust at Y 0 and Z
// 460.
void MessengerOwl::raisesDust() const { Game1::makeLandDust({perch.X, 0, perch.Z - perch.Y}, 1); }
