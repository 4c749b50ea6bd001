/*
 * Shared helpers for the king's scenes: random hops among the soldiers, a purple blast, and a
 * barrier round the brother. Only the hops keep state, a timer that fidget counts down on each
 * call.
 */
#include "story/scenes/castle/Court.h"

#include "core/scenes/Puppet.h"
#include "core/things/Enemy.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

void Court::fidget(GameTime time, int least, int below, Who who) {
  const List<Enemy*>& soldiers = Game1::CurrentLevel->Enemies;
  if (soldiers.empty()) return;
  if (minoTimer >= 0) {
    minoTimer -= slowed(time);
    return;
  }
  // A new pause is set only after a hop. If the chosen soldier is turned down, the timer stays
  // below zero and another is drawn on the next call.
  Enemy& soldier = *soldiers[Game1::Next(int(soldiers.size()))];
  if (who == Idle && (!soldier.is("LabMiniMino") || soldier.CanAttack())) return;
  soldier.Velocity.Y = 2;
  minoTimer = Game1::Next(least, below);
}

void Court::guard(Puppet& brother, float up) {
  constexpr float Half = 44, Down = 10;
  const Vector3 corner = brother.getPosition() - Vector3{Half, 0, up};
  // Both sizes are quarters: the width of 88 gives 22, and an up of 90 would give (90 + 10) / 4 =
  // 25.
  Game1::CurrentLevel->place("CollisionRect", corner).Size = {Half / 2, 0, (up + Down) / 4};
  brother.ForceZdepth = 40;  // above his shadow, and below all that stands
}

void Court::purpleBurst(Vector3 at) {
  Game1::Camera->Shake(8, 0.95f);
  Game1::playSoundCue(cue::DarkHeartbeat);
  Game1::fadeController->flashScreen_Lights(Color::Purple, {}, 0, 0.8f, 0.4f, true, 1);
  Game1::makeParticleExplosion(at, Color::Purple, 50, 14, 0.25f);
}
