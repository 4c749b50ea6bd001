/*
 * Carries out explosions in two stages. The constructor of the base makes all that is seen at
 * once, such as waves, sparks, fires, soot, shaking and flash; Update then counts frames and calls
 * harm() and later smoke(). What is hurt, and how badly, is decided by the harm() of each kind of
 * bomb, with the base lending the loops for enemies and player. Harm waits for a frame because a
 * virtual call from the base constructor would not reach the derived class.
 */
#include "core/effects/Explosions.h"

#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/effects/Fires.h"
#include "core/effects/GroundMarks.h"
#include "core/effects/Lights.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Ground.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace explosions {

// Neither on water nor in the air.
bool leavesSoot(Vector3 at) {
  const int code = Game1::CurrentLevel->codeAt(at);
  return !ground::isPit(code) && code != ground::TrackOverPit && code != ground::Wall &&
         !ground::isWater(code);
}

// How much further down the screen flames may stand: over the edge of a gallery they would hang before the
// wall below.
float roomBefore(Vector3 at) {
  constexpr float Flame = 56, Most = 100;
  const auto isFloor = [&](float way) {
    const int code = Game1::CurrentLevel->codeAt(at + Vector3{0, 0, way});
    return !ground::isWall(code) && !ground::isPit(code);
  };
  // From a place that is no floor itself, nothing is measured and the full 100 is taken.
  float room = isFloor(0) ? 0 : Most;
  while (room < Most && isFloor(room)) ++room;
  // With an edge 70 away, flames may stand 14 further down; with open floor, 44. Close to an edge
  // the result is negative, and the fires are moved back up the screen.
  return room - Flame;
}

}  // namespace explosions

Blast::Blast(Vector3 at, const Force& force) : area(force.area) {
  Position = at;
  Zdepth = Game1::RandomFloat(1600, 1700, 100);
  const Vector3 foot{at.X, 0, at.Z};
  for (int reach : {8, force.wave}) spawn<Shockwave>(foot, 0.f, reach, 0);
  for (Color colour : {Color::White, Color::Orange, Color::Yellow})
    Game1::makeParticleExplosion(at, colour, 10, 20, 0.25f);
  spawn<LightOrb>(at + Vector3{0, 32, 0}).scaleThis(float(Game1::Next(22, 30)), 0.5f, true, 0, 0);
  const float room = explosions::roomBefore(at);
  for (int i = 0; i < force.fires; ++i) {
    Vector3 offset{Game1::Next(-force.spread, force.spread), 0, Game1::Next(-force.spread, force.spread)};
    offset.Z = std::min(offset.Z, room);
    spawn<GroundFire>(at + offset).explosionSpeed = Game1::RandomFloat(2, 70, 1000);
  }
  if (explosions::leavesSoot(at)) spawn<BlastMark>(at);
  Game1::Camera->Shake(force.shake, force.decay);
  Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, force.flash, 0.2f, true, 1);
}

void Blast::Update(GameTime time) {
  // All below runs once a frame, not once an update; otherwise harm() would strike again and again
  // during frame 1. The smoke follows at frame 8, and the end at 10.
  if (!frameIsOver(time.ms, 60)) return;
  if (Frame > 9)
    Alive = false;
  else if (Frame == 8)
    smoke();
  else if (Frame == 1)
    harm({toInt(Position.X) - area.X / 2, toInt(Position.Z) - area.Y / 2, area.X, area.Y});
}

// Two dark clouds of three puffs each, of which the upper one rises faster.
void Blast::smoke() const {
  // The height also sets the speed: 40 gives a rise of 1.1 and 92 one of 1.75, so the clouds draw
  // apart.
  for (const Vector3 cloud : {Vector3{-12, 40, 4}, Vector3{20, 92, 4}})
    for (int side : {-1, 0, 1}) {
      const Vector3 offset{24 * side, side == 0 ? 14 : 0, 0};
      const Vector3 drift{0.3f * float(side), 0.6f + cloud.Y / 80, 0};
      spawn<P_WhiteSmoke>(Position + cloud + offset, drift, P_WhiteSmoke::White, false).Colour = {92, 84, 96};
    }
}

void Blast::harmEnemies(Rectangle area, int damage) {
  for (Enemy* enemy : Game1::CurrentLevel->Enemies)
    if (enemy->GetRectangle().Intersects(area)) enemy->UnavoidableDamage(Position, damage, 9);
}

void Blast::harmPlayer(int damage) {
  // She is hurt only within 96 by 80 around the middle, however large the area is for everything
  // else.
  const Rectangle heart{toInt(Position.X) - 48, toInt(Position.Z) - 40, 96, 80};
  if (heart.Intersects(Game1::player->GetRectangle())) Game1::player->DamageMe(Position, damage, 6);
}

void Blast::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {512 + 32 * Frame, 96, 32, 32},
                                    .colour = Color::White * Alpha,
                                    .origin = {16, 24},
                                    .scale = Scale,
                                    .depth = Zdepth + Position.Z});
}

BombExplode::BombExplode(Vector3 at, bool enemyBomb)
    : Blast(at, Game1::player->BombUpgrade ? Force{{260, 230}, 30, 7, 44, 16, 0.98f, 0.6f}
                                           : Force{{200, 180}, 20, 4, 32, 10, 0.97f, 0.3f}),
      enemyBomb(enemyBomb) {}

void BombExplode::harm(Rectangle area) {
  ++Game1::player->SwordSwipeNumber;
  // An enemy's bomb spares enemies, but still strikes objects and her.
  if (!enemyBomb) harmEnemies(area, 4);
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->GetRectangle().Intersects(area)) strike(*thing);
  harmPlayer(2);
}

void BombExplode::strike(LevelObject& thing) {
  // Blowup() is asked before any weapon hit, and a thing that answers true is finished with. A
  // TrackSwitch is left out before that call is even made.
  if (thing.is("TrackSwitch") || thing.Blowup()) return;
  bool isHit = thing.Breakable;
  // The two cases below overrule Breakable: this switch answers only to bombs that are not an
  // enemy's, and of the singing stones in reach only the first is hit by each bomb.
  if (thing.is("SwitchBasic")) isHit = !enemyBomb;
  if (thing.is("SingingStone")) {
    isHit = !hitStone;
    hitStone = true;
  }
  if (isHit) thing.WeaponCollision(4, WeaponTypes::Bomb);
}

BombExplode_Double::BombExplode_Double(Vector3 at) : Blast(at, {{200, 180}, 30, 4, 32, 10, 0.97f, 0.3f}) {}

void BombExplode_Double::harm(Rectangle area) {
  harmEnemies(area, 6);
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    // The area is tested first, so Blowup() is never called on things out of reach. There are no
    // special cases here: what does not blow up is hit if it is breakable.
    if (!thing->GetRectangle().Intersects(area) || thing->Blowup()) continue;
    if (thing->Breakable) thing->WeaponCollision(4, WeaponTypes::Bomb);
  }
  harmPlayer(1);
}
