/*
 * Keeps the LabMiniMino enemies updated during a scene, and at random intervals gives one of the
 * level's enemies an upward speed.
 */
#include "story/scenes/Soldiers.h"

#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "state/Motion.h"

void Soldiers::fidget(GameTime time) {
  const List<Enemy*>& soldiers = Game1::CurrentLevel->Enemies;
  // It starts at 0, so the first call already picks one.
  if (hopTimer >= 1) {
    hopTimer -= slowed(time);
  } else if (!soldiers.empty()) {
    soldiers[Game1::Next(int(soldiers.size()))]->Velocity.Y = 2;
    hopTimer = Game1::Next(250, 1000);
  }
  for (Enemy* soldier : soldiers)
    if (soldier->is("LabMiniMino")) soldier->Update(time);
}
