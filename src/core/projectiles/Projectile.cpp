/*
 * Holds what shots have in common: moving with wall tests, hitting the player, enemies and level
 * objects, and working out directions. A move is made along X and then along Z, each followed by
 * its own collision, so that a wall pushes the shot out along the axis on which it was met.
 * Collisions report through Stop and Die, which subclasses override. Several tests can call them
 * repeatedly in one pass, so overrides have to bear that.
 */
#include "core/projectiles/Projectile.h"

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/List.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Motion.h"

List<Ref<Projectile>> Game1::Projectiles;

// A small random share of depth, so that shots at the same place seldom tie in the drawing order.
Projectile::Projectile() : Zdepth(Game1::RandomFloat(1, 999, 1000)) {}

// A subclass that overrides this has to advance the tweener itself.
void Projectile::Update(GameTime time) {
  tweener.Update(time.seconds);
  Position.X += Velocity.X;
  CollisionX();
  Position.Z += Velocity.Z;
  CollisionZ();
}

void Projectile::CollisionX() { collide(Axis::X); }
void Projectile::CollisionZ() { collide(Axis::Z); }

// Only a whole wall stops a shot: it flies over half ones, water and all else.
void Projectile::collide(Axis axis) {
  const Level& level = *Game1::CurrentLevel;
  const Rectangle before = GetRectangle();
  // Size.Y is measured along the level's Z, not its height.
  const float half = float(axis == Axis::X ? Size.X : Size.Y);
  level.wholeWalls(Position, before, [&](Rectangle wall) {
    along(Position, axis) = pushedOut(along(Position, axis), half, wall, axis);
    Stop();
  });
  // Taken again, because the walls may have pushed the shot since the first box.
  const Rectangle box = GetRectangle();
  for (Rectangle scenery : level.Coll_Anims)
    if (scenery.Intersects(box)) Stop();
}

float Projectile::quarterTurnTo(Vector3 way) {
  // X wins when both are set. No direction at all gives 0, the same as up the screen.
  if (way.X != 0) return way.X > 0 ? MathHelper::PiOver2 : -MathHelper::PiOver2;
  return way.Z > 0 ? MathHelper::Pi : 0;
}

void Projectile::endAtLevelsEdge() {
  const Level& level = *Game1::CurrentLevel;
  if (Position.X < 0 || Position.X > float(level.Width * 64) || Position.Z < 0 ||
      Position.Z > float(level.Height * 64))
    Alive = false;
}

void Projectile::drawShadow(SpriteBatch& batch, const DrawCall& shadow) const {
  if (!Game1::CurrentLevel->isOpenAir(Position)) batch.Draw(Game1::masterTileset, shadow);
}

void Projectile::Stop() {
  Stopped = true;
  Velocity = {};
}

void Projectile::PlayerCollision(int power) {
  if (!Game1::player->GetRectangle().Intersects(GetRectangle())) return;
  Die();
  // Comes after Die, so an override of Die must leave Position and Velocity as they were. Their
  // difference is where the shot came from.
  Game1::player->DamageMe(Position - Velocity, power, 8, false);
}

Rectangle Projectile::seen() const {
  Rectangle box = GetRectangle();
  // Raises the top by the height and keeps the bottom: at a height of 32 the box begins 32 further
  // up and is 32 taller.
  box.Y -= toInt(Position.Y);
  box.Height += toInt(Position.Y);
  return box;
}

void Projectile::EnemyCollision(Rectangle box) {
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    const int across = toInt(enemy->Size.X), deep = toInt(enemy->Size.Z);
    // It reaches further up the screen than down, over the body as it is drawn.
    const Rectangle body{toInt(enemy->Position.X) - 2 * across, toInt(enemy->Position.Z) - 3 * deep,
                         4 * across, 5 * deep};
    if (!enemy->isHit(body, box)) continue;
    enemy->DamageMe(Position - Velocity, AttackPower, 8);
    // The loop goes on, so one shot can strike several enemies that stand together, and calls Die
    // for each.
    Die();
  }
}

void Projectile::LevelObjectCollision(Rectangle box) {
  for (LevelObject* object : Game1::CurrentLevel->LevelObjects) {
    if (!object->GetRectangle().Intersects(box)) continue;
    switch (object->hitBy(*this)) {
      case ShotHit::Passes:
        break;
      case ShotHit::Ends:
        Die();
        break;
      case ShotHit::Strikes:
        object->WeaponCollision(AttackPower, WeaponTypes::Arrow);
        Die();
        // A struck object takes the whole shot. After Ends the loop goes on to the other objects.
        return;
    }
  }
}

Rectangle Projectile::GetRectangle() const {
  // Size is a quarter of the box: {8, 8} gives 32 by 32 about Position.
  return {toInt(Position.X) - 2 * Size.X, toInt(Position.Z) - 2 * Size.Y, 4 * Size.X, 4 * Size.Y};
}

float Projectile::GetRotationToPlayer() const {
  const Vector3 way = Game1::player->Position - Position;
  return Game1::VectorToAngle({way.X, way.Z});
}

Vector3 Projectile::GetVelocityToPlayer(float force) const {
  const Vector2 way = Game1::AngleToVector(GetRotationToPlayer()) * force;
  return {way.X, 0, way.Y};
}

Vector3 Projectile::GetRandomVelocity(int min, int max, int ymin, int ymax) {
  // Hundredths from -3.14 to 3.14, which is a whole turn. The speeds below are drawn in tenths in
  // the same way.
  const Vector2 way = Game1::AngleToVector(Game1::RandomFloat(-314, 314, 100));
  const float speed = Game1::RandomFloat(min * 10, max * 10, 10);
  return {way.X * speed, Game1::RandomFloat(ymin * 10, ymax * 10, 10), way.Y * speed};
}

void Projectile::VelocityToZero(float speed) {
  // Y is left out, so a rising or falling shot keeps that part of its motion.
  damp(Velocity.X, speed * Game1::TimeDelta, speed);
  damp(Velocity.Z, speed * Game1::TimeDelta, speed);
}

void Projectile::bounce(float scaleTo, float time, int repeat, bool infinite) {
  // Ends what the tweener still runs, so that an older tween of Scale doesn't work against the new
  // one.
  tweener.finish();
  Tween& tween = tweener.tween(this, time).to(Scale, scaleTo).reflect();
  // An endless bounce ignores repeat and doesn't reach resetScale.
  if (infinite)
    tween.forever();
  else
    tween.repeat(repeat).then(this, &Projectile::resetScale);
}
