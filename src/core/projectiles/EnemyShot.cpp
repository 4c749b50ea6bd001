/*
 * The common flight, hit test and drawing for shots at the player. A subclass calls fly() in its
 * Update, looks at Stopped to see whether something was in the way, and passes a touch on to
 * hitPlayer(), which ends the shot by the subclass's own Die().
 */
#include "core/projectiles/EnemyShot.h"

#include "core/player/Player.h"
#include "core/things/Find.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

EnemyShot::EnemyShot(Vector3 at, Vector3 velocity, int size, int ignoredWalls) {
  Position = at;
  Velocity = velocity;
  Size = {size, size};
  IgnoreCollision = ignoredWalls;
  if (velocity.X != 0 || velocity.Z != 0) Rotation = Game1::VectorToAngle(lying(velocity));
}

bool EnemyShot::isInWall() const {
  const Level& level = *Game1::CurrentLevel;
  return level.codeAt(Position) == ground::Wall ||
         level.hasScenery({toInt(Position.X), toInt(Position.Z), 1, 1});
}

bool EnemyShot::meetsPillar() const {
  const Rectangle box = GetRectangle();
  bool meets = false;
  eachThing("RaisingWall", [&](const LevelObject& pillar) {
    if (pillar.Collidable && pillar.GetRectangle().Intersects(box)) meets = true;
  });
  return meets;
}

// While IgnoreCollision lasts, only a middle that goes from open ground into a wall stops the
// shot, so wasInWall must be read before the move. With 30 and steps of 1, the full tests begin in
// the 30th update.
void EnemyShot::fly(int passed) {
  const bool wasInWall = IgnoreCollision > 0 && isInWall();
  if (IgnoreCollision > 0) IgnoreCollision -= passed;
  damp(aside.X, settling * Game1::TimeDelta, settling);
  damp(aside.Y, settling * Game1::TimeDelta, settling);
  Position.X += Velocity.X * Game1::TimeDelta;
  if (IgnoreCollision < 1) CollisionX();
  if (Stopped) return;
  Position.Z += Velocity.Z * Game1::TimeDelta;
  if (IgnoreCollision < 1) {
    CollisionZ();
    if (!Stopped && meetsPillar()) Stop();
  } else if (!wasInWall && isInWall()) {
    Stop();
  }
}

// At full speed a shot of Scale 1 shrinks to 0.8, 0.6 and 0.4, and is gone in the third step.
void EnemyShot::fallInPit() {
  Scale -= 0.2f * Game1::TimeDelta;
  if (Scale < 0.5f) Alive = false;
}

bool EnemyShot::meetsPlayer(Rolling rolling) const {
  const Player& player = *Game1::player;
  return (rolling == HitsRolling || !player.Rolling) && !isSinking(player.CurrentAnimation) &&
         player.GetRectangle().Intersects(GetRectangle());
}

// The place is passed by value, so whatever Die() changes in the shot does not alter the direction
// of the push.
void EnemyShot::hitPlayer(Vector3 from, int damage, float force) {
  Die();
  Game1::player->DamageMe(from, damage, force, false);
}

// For a shot at X 100, Z 200 with a Velocity.Z of 4 and her at X 106, this gives X 106, Z 196: a
// push along Z only. A diagonal shot counts as flying along Z.
Vector3 EnemyShot::beside() const {
  Vector3 from = behind();
  if (Velocity.Z != 0)
    from.X = Game1::player->Position.X;
  else
    from.Z = Game1::player->Position.Z;
  return from;
}

bool EnemyShot::frameIsOver(GameTime time, int limit) { return frameIsOver(slowed(time), limit); }

// The limit must be passed, not just reached, and what is over is dropped. Steps of 16 ms and a
// limit of 60 give true on the fourth call, at 64.
bool EnemyShot::frameIsOver(int ms, int limit) {
  Timer += float(ms);
  if (Timer <= float(limit)) return false;
  Timer = 0;
  return true;
}

void EnemyShot::draw(SpriteBatch& batch, Rectangle cell, Vector2 origin) {
  const DrawCall shot = picture(cell, origin);
  batch.Draw(Game1::masterTileset, shot);
  drawShadow(batch, shadowOf(shot, 0.3f * Alpha, Zdepth + 5));
}

DrawCall EnemyShot::picture(Rectangle cell, Vector2 origin) const {
  return {.at = standing(Position) + aside,
          .cell = cell,
          .colour = Color::White * Alpha,
          .rotation = Rotation,
          .origin = origin,
          .scale = Scale,
          .effects = Se,
          .depth = Position.Z + aside.Y + Zdepth};
}

DrawCall EnemyShot::shadowOf(DrawCall picture, float shade, float depth) const {
  picture.at = lying(Position) + aside;
  picture.colour = Color::Black * shade;
  picture.depth = depth;
  return picture;
}
