/*
 * Builds the owl from five puppets and moves them together by tweens. Both swoops and leaves set
 * the shadow going and then call flies, whose returned tween lets the caller add to the flight.
 */
#include "story/scenes/GreatOwl.h"

#include "core/scenes/Puppet.h"

GreatOwl::GreatOwl(Vector3 at, float shadowZ) {
  // His shadow lies on the ground. He is in front of everybody, with room for the children between his body
  // and his claws.
  const auto piece = [&](const char* actor, float depth) {
    Puppet* made = Lifetime::make<Puppet>(actor, at);
    made->ForceZdepth = depth;
    // Kept in the list as well, so that leaves can hide them all.
    pieces.push_back(made);
    return made;
  };
  shadow = piece("owlShadow", 3);
  leftWing = piece("owlStrokes", 1901);
  rightWing = piece("owlStrokes", 1902);
  body = piece("swoopOwlBody", 2000);
  claws = piece("owlClaws", 2003);
  shadow->setPosition({at.X, -360, shadowZ});
  shadow->play("idle");
  // Starts unseen and small. swoops brings it to 0.9 and 4, and leaves takes it back.
  shadow->Alpha = 0;
  shadow->Scale = 1;
  body->play("idle");
  claws->play("open");
  beatsWings();
}

void GreatOwl::beatsWings() {
  leftWing->play("idle");
  rightWing->play("idleLeft");
}

void GreatOwl::flutters(float scaleTo) {
  for (Puppet* wing : {leftWing, rightWing}) wing->bounce(scaleTo);
}

Tween& GreatOwl::flies(Vector3 to, Ease height) {
  shadow->tweener.tween(shadow, Flight).to(shadow->myX, to.X);
  for (Puppet* part : {leftWing, rightWing, body, claws}) {
    // Height has a tween of its own with its own easing, so the path is a curve. The shadow
    // follows only in X.
    part->tweener.tween(part, Flight).to(part->myY, to.Y).ease(height);
    part->tweener.tween(part, Flight).to(part->myX, to.X).to(part->myZ, to.Z);
  }
  return body->tweener.tween(body, Flight);
}

Tween& GreatOwl::swoops(Vector3 to) {
  shadow->tweener.tween(shadow, 0.5f, 0.7f).to(shadow->Alpha, 0.9f).to(shadow->Scale, 4);
  return flies(to, Ease::SineOut);
}

Tween& GreatOwl::leaves(Vector3 to) {
  beatsWings();
  shadow->tweener.tween(shadow, 0.8f).to(shadow->Alpha, 0).to(shadow->Scale, 1);
  // The wait equals the flight, so nothing vanishes on the way.
  for (Puppet* piece : pieces) piece->tweener.after(Flight).then(piece, [piece] { piece->play("hide"); });
  return flies(to, Ease::SineIn);
}

void GreatOwl::seizes(Puppet& lily, Puppet& zavud) {
  claws->play("shut");
  lily.play("owlClawPose");
  zavud.play("liftWalk");
  // Both fit between body and claws: 2000, Zavud 2001, Lily 2002, 2003.
  lily.ForceZdepth = 2002;
  zavud.ForceZdepth = 2001;
  lily.showShadow = zavud.showShadow = 0;
}

void GreatOwl::letsGo() { claws->play("open"); }
