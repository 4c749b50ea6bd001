/*
 * Moves an enemy over the ground one axis at a time. PositionPlusVelocities weakens the
 * knock-back, lets nextStep find a way round other enemies, moves X and settles its collisions,
 * then does the same for Z, so what blocks one axis leaves the other free. Each half pushes the
 * enemy out of walls, scenery, objects, other enemies, the heroine and the level's edge, in that
 * order, changing Position and Velocity in place. The rest picks headings, tests for room and
 * plays short tweens of the scale.
 */
#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "state/Motion.h"

// How enemies walk, what stops them, and where they head.

namespace enemyMovement {

float anyHeading() { return Game1::RandomFloat(-314, 314, 100); }

float heading(Vector3 from, Vector3 to) { return Game1::VectorToAngle({to.X - from.X, to.Z - from.Z}); }

// How far apart two stand that touch.
float reachOf(const Entity& one, const Entity& other, Axis axis) {
  // A box reaches 2 * Size to either side of its Position, so sizes 5 and 3 touch at a distance of
  // 16.
  return 2 * (along(one.Size, axis) + along(other.Size, axis));
}

// Along which they part with the shorter step.
Axis nearerWayOut(const Entity& one, const Entity& other) {
  // The overlap along one axis: with a reach of 16, middles 10 apart overlap by 6. If they overlap
  // by only 2 along the other, that one wins; a tie goes to Z.
  const auto depth = [&](Axis axis) {
    return reachOf(one, other, axis) - std::abs(along(one.Position, axis) - along(other.Position, axis));
  };
  return depth(Axis::X) < depth(Axis::Z) ? Axis::X : Axis::Z;
}

// Puts one against the other, on the side where it is, but not into a wall: it would come out behind that.
// Who is already in the other glides out, unless it has to be `atOnce`: he would seem to leap. False if it
// stays where it is.
bool pushApart(Entity& moved, const Entity& stays, Axis axis, bool atOnce = false) {
  constexpr float Glide = 4;
  const float reach = reachOf(moved, stays, axis);
  const float from = along(stays.Position, axis), now = along(moved.Position, axis);
  const float out = now > from ? 1 : -1;
  const float stepIn = -out * (along(moved.Velocity, axis) + along(moved.DamageVelocity, axis));
  // With `atOnce` the bound never bites, as overlapping boxes are at most one reach from the goal.
  // Otherwise, with a reach of 16, the other at 100 and this one at 106 moving by -2, the goal is
  // 116 but the bound is 2 + 4: it gets to 112, and later calls do the rest.
  const float most = atOnce ? 2 * reach : std::max(stepIn, 0.f) + Glide;
  Vector3 place = moved.Position;
  along(place, axis) = MathHelper::Clamp(from + out * reach, now - most, now + most);
  along(moved.Velocity, axis) = 0;
  return moved.moveTo(place);
}

void push(Enemy& enemy, Rectangle wall, Axis axis) {
  along(enemy.Position, axis) = pushedOut(along(enemy.Position, axis), along(enemy.Size, axis), wall, axis);
  along(enemy.Velocity, axis) = 0;
  enemy.HitSomething();
}

bool isInDeepWater(const Enemy& enemy) {
  Rectangle box = enemy.GetRectangle();
  --box.Width, --box.Height;  // it may stand at the very edge
  return Game1::CurrentLevel->cornersOn(box, [](int code) { return code == ground::DeepWater; }) > 0;
}

void collide(Enemy& enemy, Axis axis) {
  // While it is carried over, nothing stops it, not even the level's edge.
  if (enemy.isCarriedOver()) return;
  Level& level = *Game1::CurrentLevel;
  enemy.isInFlood = enemy.isInFlood && isInDeepWater(enemy);
  if (!enemy.CollisionInts.empty())  // or it would still stop where a part of a cell is blocked
    level.walls(
        enemy.Position, 2, enemy.GetRectangle(), enemy.CollisionInts,
        [&](Rectangle wall) { push(enemy, wall, axis); }, enemy.isInFlood);
  // Taken anew, since the walls may have moved the enemy.
  Rectangle box = enemy.GetRectangle();
  for (Rectangle scenery : level.Coll_Anims)
    if (enemy.stopsAtScenery && scenery.Intersects(box)) push(enemy, scenery, axis);
  enemy.LevelObjectColl(axis);

  if (enemy.CollWithEnemies) {
    box = enemy.GetRectangle();
    level.enemiesNear(box, [&](Enemy& other) {
      const bool isPassed = axis == Axis::X && enemy.passesHooked && other.GrapplePause == 2;
      const bool inTheWay = other.CollWithEnemies && !isPassed;
      if (&other == &enemy || !inTheWay || !other.GetRectangle().Intersects(box)) return;
      other.EnemyCollision(axis, enemy);
      enemy.HitSomething();
    });
  }
  if (axis == Axis::X)
    enemy.PlayerCollisionX();
  else
    enemy.PlayerCollisionZ();

  // The middle keeps 2 * Size away from the edge: 20 cells are 1280 units, and size 5 leaves 10 to
  // 1270. A value within the bounds comes back unchanged, so the exact comparison tells whether it
  // met the edge.
  const float reach = 2 * along(enemy.Size, axis);
  const float end = float(64 * (axis == Axis::X ? level.Width : level.Height));
  const float before = along(enemy.Position, axis);
  along(enemy.Position, axis) = MathHelper::Clamp(before, reach, end - reach);
  if (along(enemy.Position, axis) == before) return;
  along(enemy.Velocity, axis) = 0;
  enemy.HitSomething();
}

// As far apart as they are tall, one beside or behind the other, they can be told from each other.
constexpr int MostRoom = 80;
// Heights of 16 and 12 ask for 56; 30 and 20 would ask for 100 and get 80. The cap belongs to the
// square that inTheWay searches.
float roomFor(const Enemy& one, const Enemy& other) {
  return std::min(2 * (one.Size.Y + other.Size.Y), float(MostRoom));
}

// Whom he would come too near by that step.
const Enemy* inTheWay(const Enemy& walker, Vector3 step) {
  const Vector3 at = walker.Position;
  const Rectangle around{toInt(at.X) - MostRoom, toInt(at.Z) - MostRoom, 2 * MostRoom, 2 * MostRoom};
  const Enemy* found = nullptr;
  Game1::CurrentLevel->enemiesNear(around, [&](const Enemy& other) {
    if (&other == &walker || !other.CollWithEnemies) return;
    // `left` is what remains of the way after the step. Only a step towards the other has a
    // positive product, so one who already stands too close can still walk off. Of several in the
    // way, the last one visited is returned, not the nearest.
    const Vector3 way = other.Position - at, left = way - step;
    const bool comesNearer = way.X * step.X + way.Z * step.Z > 0;
    if (comesNearer && std::max(std::abs(left.X), std::abs(left.Z)) < roomFor(walker, other)) found = &other;
  });
  return found;
}

// Enemies go round each other, or they would all look like one heap. Nobody turns back for that: he takes
// what is free of his way, steps aside from whoever is straight ahead, or waits.
Vector3 nextStep(const Enemy& walker) {
  const Vector3 step{walker.Velocity.X, 0, walker.Velocity.Z};
  const bool goesRound = walker.CollWithEnemies && !walker.squeezesThrough;
  if (!goesRound || (step.X == 0 && step.Z == 0)) return step;
  const Enemy* other = inTheWay(walker, step);
  if (!other) return step;
  const bool isAcross = std::abs(step.X) > std::abs(step.Z);
  const Axis ahead = isAcross ? Axis::X : Axis::Z, beside = isAcross ? Axis::Z : Axis::X;
  // The larger part of the step is tried alone, then the smaller. A part of zero is skipped:
  // standing still brings him nearer to nobody, so it would pass as free and he would never step
  // aside.
  for (const Axis axis : {ahead, beside}) {
    Vector3 part;
    along(part, axis) = along(step, axis);
    if (along(part, axis) != 0 && !inTheWay(walker, part)) return part;
  }
  const float speed = std::abs(along(step, ahead));
  Vector3 aside;
  along(aside, beside) = along(walker.Position, beside) < along(other->Position, beside) ? -speed : speed;
  // Aside leads away from the other, which may be against the sideways part of his own step. At
  // speed 2, a part of 1.5 gives -3, below -2, so he waits; one of 0.5 gives -1, and he steps
  // aside.
  const bool turnsBack = along(aside, beside) * along(step, beside) < -0.5f * speed * speed;
  return turnsBack || inTheWay(walker, aside) ? Vector3{} : aside;
}

}  // namespace enemyMovement

void Enemy::PositionPlusVelocities(float brake) {
  DamageVelocityToZero(brake);
  // Settled before anything moves: a hit in the X half can end a grapple pull or clear Velocity,
  // and Z must still finish the step that was chosen. One that is held doesn't move here, but
  // still collides.
  const bool free = GrapplePause == 0;
  const Vector3 step = enemyMovement::nextStep(*this);
  if (free) Position.X += (step.X + DamageVelocity.X) * Game1::TimeDelta;
  CollisionX();
  if (free) Position.Z += (step.Z + DamageVelocity.Z) * Game1::TimeDelta;
  CollisionZ();
}

void Enemy::VelocityToZero(float speed) {
  damp(Velocity.X, speed * Game1::TimeDelta, speed);
  damp(Velocity.Z, speed * Game1::TimeDelta, speed);
}

void Enemy::DamageVelocityToZero(float speed) {
  damp(DamageVelocity.X, speed * Game1::TimeDelta, speed);
  damp(DamageVelocity.Z, speed * Game1::TimeDelta, speed);
}

bool Enemy::fall(float gravity, float fastest) {
  if (Velocity.Y > -fastest) Velocity.Y -= gravity;
  Position.Y += Velocity.Y;
  if (Position.Y >= 0) return false;
  // One that stands sinks by one gravity in each call and is put back: at 0.5 its speed is -0.5,
  // which is no landing. Only a fall faster than 2 is reported.
  const bool wasInTheAir = Velocity.Y < -2;
  Position.Y = Velocity.Y = 0;
  return wasInTheAir;
}

// What is in its way must push it back, and not aside.
void Enemy::drag(Vector3 step) {
  // Remembered before the move, as isCarriedOver counts a bank as depth only for one that comes
  // from over the depth.
  wasOverDepth = isCarriedOver();
  Position += step;
  isDragged = true;
  if (step.X != 0)
    CollisionX();
  else
    CollisionZ();
  isDragged = false;
}

void Enemy::CollisionX() { enemyMovement::collide(*this, Axis::X); }
void Enemy::CollisionZ() { enemyMovement::collide(*this, Axis::Z); }

void Enemy::LevelObjectColl(Axis axis) {
  const Rectangle box = GetRectangle();
  Game1::CurrentLevel->objectsNear(box, [&](LevelObject& object) {
    if (!object.stopsEnemies() || !object.GetRectangle().Intersects(box)) return;
    object.onCollision(axis, *this);
    HitSomething();
  });
}

void Enemy::EnemyCollision(Axis axis, Enemy& walker) {
  if (CollWithEnemies && walker.CollWithEnemies)
    enemyMovement::pushApart(walker, *this, axis, walker.isDragged);
}

void Enemy::pushPlayerOut(Axis axis) const { enemyMovement::pushApart(*Game1::player, *this, axis); }

// The heroine walked into it.
void Enemy::PlayerCollision(Axis axis, int) {
  Player& player = *Game1::player;
  if (player.InMineCart) {
    Health = 0;
    Die();
    return;
  }
  pushPlayerOut(axis);
  CollisionPlayer();
  DamageMe(player.Position, 0, 6);
  if (Scale < 4.1f) bounce(4.6f, 0.1f, 1);
}

// Nothing meets her while she is in a door, falls or flies over it.
bool Enemy::meetsPlayer(Vector3 ahead) const {
  const Player& player = *Game1::player;
  const bool flies = isFlip(player.CurrentAnimation) && !player.Rolling;
  Rectangle box = GetRectangle();
  // Z lies on the rectangle's Y. Given a step, this asks about the place it would reach, without
  // moving it.
  box.X += toInt(ahead.X);
  box.Y += toInt(ahead.Z);
  return !player.EnteringDoor && player.CurrentAnimation != Animations::Fall && !flies &&
         player.horseFlipTimer == 0 && box.Intersects(player.GetRectangle());
}

// Whoever she has walked into must not leap aside, unless he has his back to a wall.
bool Enemy::stopAtPlayer() {
  if (!meetsPlayer()) return false;
  const Player& player = *Game1::player;
  const Axis nearer = enemyMovement::nearerWayOut(*this, player);
  // pushApart fails only if it had room before and would have none after; then the other axis is
  // tried. Even if both fail the answer is true, as they still touch.
  if (!enemyMovement::pushApart(*this, player, nearer, isDragged))
    enemyMovement::pushApart(*this, player, nearer == Axis::X ? Axis::Z : Axis::X, isDragged);
  return true;
}

void Enemy::PlayerCollisionX() {
  if (stopAtPlayer()) CollisionPlayer();
}

void Enemy::PlayerCollisionZ() {
  if (!stopAtPlayer()) return;
  if (Scale < 4.1f) bounce(4.6f, 0.1f, 1);
  CollisionPlayer();
}

void Enemy::CollisionPlayer() {
  Player& player = *Game1::player;
  // In a cart she takes no hit and deals 100. The shield doesn't replace the hit on her: it adds
  // one on the enemy.
  if (player.InMineCart)
    DamageMe(player.Position, 100, 8);
  else
    player.DamageMe(Position, 1, 8, false);
  if (player.bubbleShieldTimer > 0) DamageMe(player.Position, 1, 8);
}

void Enemy::HitSomething() {
  SecondTimer = std::min(SecondTimer, walksOn);
  if (GrapplePause > 0) FinishGrapplePull();
}

bool Enemy::isStoppedBy(int code) const {
  return std::ranges::find(CollisionInts, code) != CollisionInts.end();
}

bool Enemy::isCarriedOver() const {
  if (GrapplePause != 2) return false;
  if (swingsAshore) return true;
  // Ground depends on the enemy: it is whatever CollisionInts doesn't list. For one that water
  // doesn't stop, water is no depth to be carried over.
  const auto isGround = [this](int code) { return !isStoppedBy(code); };
  const auto isDepth = [&](int code) {
    const bool isBank = wasOverDepth && code == ground::EnemyBarrier;
    const bool isDeep = ground::isPit(code) || ground::isWater(code) || code == ground::TrackOverPit;
    return (isDeep || isBank) && !isGround(code);
  };
  const Level& level = *Game1::CurrentLevel;
  // One corner over the depth is enough, but she must have a corner on ground where this enemy
  // could stand.
  return level.cornersOn(GetRectangle(), isDepth) > 0 &&
         level.cornersOn(Game1::player->GetRectangle(), isGround) > 0;
}

bool Enemy::hasRoom(Rectangle place) const {
  const Level& level = *Game1::CurrentLevel;
  // Y of the place is Z in the level, and a cell is 64 units wide. Other enemies and the heroine
  // aren't looked at, so someone may stand where there is room.
  if (place.X < 0 || place.Y < 0 || place.Right() > 64 * level.Width || place.Bottom() > 64 * level.Height)
    return false;
  if (stopsAtScenery && level.hasScenery(place)) return false;
  if (!CollisionInts.empty() && level.hasWall(place, CollisionInts, isInFlood)) return false;
  bool isFree = true;
  level.objectsNear(place, [&](const LevelObject& thing) {
    if (thing.stopsEnemies() && thing.GetRectangle().Intersects(place)) isFree = false;
  });
  return isFree;
}

Rectangle Enemy::GetRectangle() const {
  // Sizes are made whole first, so the box keeps its width while Position moves by fractions. At X
  // 100 with size 5 it runs from 90 to 110.
  const int across = toInt(Size.X), deep = toInt(Size.Z);
  return {toInt(Position.X) - 2 * across, toInt(Position.Z) - 2 * deep, 4 * across, 4 * deep};
}

Rectangle Enemy::GetBody() const {
  Rectangle box = GetRectangle();
  const int up = 2 * toInt(Size.Y);
  box.Y -= up;
  box.Height += up;
  return box;
}

Rectangle Enemy::GetAttackRectangle() const {
  return {toInt(Position.X) - AttackRadius.X, toInt(Position.Z) - AttackRadius.Y, 2 * AttackRadius.X,
          2 * AttackRadius.Y};
}

int Enemy::DistanceTo(Vector3 other) const { return toInt(Vector2::Distance(lying(Position), lying(other))); }

int Enemy::GetDistanceToPlayer() const {
  return toInt(Vector2::Distance(PositionV2(), Game1::player->PositionV2()));
}

bool Enemy::getsNowhere() {
  // Measured from the last call, so calls must lie some time apart: two in a row give true.
  const bool stays = Vector2::Distance(lying(Position), wasAt) < 4;
  wasAt = lying(Position);
  return stays;
}

bool Enemy::playerInRadius() const {
  return Vector2::Distance(PositionV2(), lying(Game1::player->Position)) < float(AttackRadius.X);
}

bool Enemy::noticesPlayer() const {
  const Vector3 her = Game1::player->Position;
  return GetAttackRectangle().Contains(toInt(her.X), toInt(her.Z));
}

// Anywhere, but home from too far away, and above all towards the heroine when she is near. Who can't get on
// goes a few other ways first, or a corner would keep him for good, and a fence between him and her.
float Enemy::GetNewRotation() {
  constexpr int Detours = 3, CloseBy = 160;
  const float anywhere = enemyMovement::anyHeading();
  // Less than 4 units since the last call means that he is stuck. That buys three headings, this
  // one included, which ignore his home, and her too unless she is closer than 160. If he is stuck
  // again, the count starts anew.
  if (Vector2::Distance(lying(Position), setOutAt) < 4) detours = Detours;
  setOutAt = lying(Position);
  const bool goesRound = detours > 0;
  if (goesRound) --detours;
  if (playerInRadius() && (!goesRound || GetDistanceToPlayer() < CloseBy)) return GetRotationToPlayer();
  const bool isFarOff = Vector2::Distance(PositionV2(), lying(StartPosition)) > float(AttackRadius.X);
  return isFarOff && !goesRound ? enemyMovement::heading(Position, StartPosition) : anywhere;
}

float Enemy::GetRotationToPlayer() const { return enemyMovement::heading(Position, Game1::player->Position); }

Vector3 Enemy::anyWay(float speed) {
  const Vector2 way = Game1::AngleToVector(enemyMovement::anyHeading()) * speed;
  return {way.X, 0, way.Y};
}

void Enemy::march(int direction, float speed) {
  Direction = direction;
  Velocity = ahead(speed);
  // Up, right and down, 1 to 3, take rows 0 to 2; left, 4, shows the row of right mirrored.
  Row = direction == facing::Left ? 1 : direction - 1;
  Se = direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
}

Vector3 Enemy::GetNewVelocity(float force) {
  // Each call may use up one of the detours, so asking twice can change where it goes.
  const Vector2 way = Game1::AngleToVector(GetNewRotation()) * force;
  return {way.X, 0, way.Y};
}

Vector3 Enemy::GetVelocityToPlayer(float force, int offsetX, int offsetZ) const {
  // Shifting the start is like aiming at her place less the offset: with her at X 100, an offset
  // of 30 makes it head for 70.
  const Vector3 from = Position + Vector3{offsetX, 0, offsetZ};
  const Vector2 way = Game1::AngleToVector(enemyMovement::heading(from, Game1::player->Position)) * force;
  return {way.X, 0, way.Y};
}

void Enemy::bounce(float scaleTo, float time, int repeat) {
  tweener.finish();
  Scale = 4;
  tweener.tween(this, time).to(Scale, scaleTo).repeat(repeat).reflect();
}

void Enemy::ring(int damage) {
  if (damage < 1) return;
  Game1::playSoundCue("ding", Position);
  bounce(4.4f, 0.1f, 1);
}

void Enemy::jump(int height, float duration) {
  Scale = 4;
  // Runs on `lasting`, so the finish in bounce doesn't cut it short. The division is in whole
  // numbers: a height of 120 scales to 6, while 40 stays at 4.
  lasting.tween(this, duration)
      .to(Position.Y, Position.Y + float(height))
      .to(Scale, float(height / 50 + 4))
      .repeat(1)
      .reflect();
}
