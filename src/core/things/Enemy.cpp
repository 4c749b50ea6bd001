/*
 * What all enemies share is done here: taking hits, flying back, blinking, dying, turning and
 * being drawn. A hit only lowers Health and sets DamageTimer and DamageVelocity; BaseUpdate later
 * counts the timer down and calls Die once the flight has ended. A kind sets its Velocity first
 * and then calls endUpdate, which turns, moves and ages it in this order. The timer also chooses
 * the picture, through DamageHeight, which drawBody adds to the row in the sheet.
 */
#include "core/things/Enemy.h"

#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/effects/Smoke.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

Enemy::Enemy(std::string name, Vector3 at, std::string_view folder)
    : Name(std::move(name)), StartPosition(at) {
  Position = at;
  Zdepth = Game1::RandomFloat(10, 999, 1000);
  // Reads the member, as the parameter has been moved from by now.
  Sprite = Game1::content->Load<Texture>("Sprites/" + std::string(folder) + "/" + Name);
  if (Game1::LevelName == "colosseum.tmx") AttackRadius = {800, 600};
}

bool Enemy::setProperty(std::string_view, std::string_view) { return false; }

// A swing hurts each enemy once, however long the blade touches it.
void Enemy::WeaponCollision(Vector3 from, int damage, float force) {
  if (LastHitNumber == Game1::player->SwordSwipeNumber) return;
  // Noted before the damage is dealt, so the swing is used up even if DamageMe turns it away.
  LastHitNumber = Game1::player->SwordSwipeNumber;
  DamageMe(from, damage, force);
}

bool Enemy::isHit(Rectangle body, Rectangle weapon) {
  if (!body.Intersects(weapon)) return false;
  if (isInReach()) return true;
  // Only a weapon that really touches the body gets here, so letThrough is not called for a miss.
  letThrough();
  return false;
}

namespace enemy {

Vector3 knockBack(const Enemy& enemy, Vector3 from, float force) {
  const Vector3 way = enemy.Position - from;
  // Only the direction is kept: neither the distance nor the height between the two changes the
  // push. A greater Weight flies farther.
  const Vector2 direction = Game1::AngleToVector(Game1::VectorToAngle({way.X, way.Z}));
  return Vector3{direction.X, 0, direction.Y} * (force * enemy.Weight);
}

}  // namespace enemy

// A small hit, for one point, does not keep others of the same moment away.
void Enemy::DamageMe(Vector3 from, int damage, float force) {
  // A hit of 2 or more sets 400 and shuts this gate until blink has taken something off. A hit of
  // 1 sets 399, which leaves it open.
  if (DamageTimer <= 399) {
    Velocity = {};
    DamageVelocity = enemy::knockBack(*this, from, force);
    if (force != 0 && Position.Y < 4) Velocity.Y = 5;
    // A push without damage ends here, before timer, health and star.
    if (damage < 1) return;
    DamageTimer = damage == 1 ? 399 : 400;
    Health -= damage;
    showBlow();
  }
  if (damage > 90) {  // ends at once, without flying back
    // 199 and no speed are what BaseUpdate takes for a landing, so an enemy without health dies in
    // its next update. The star has taken its speed from the flight before this clears it.
    DamageTimer = 199;
    DamageVelocity = {};
  }
}

// With a star a little above the middle of its picture.
void Enemy::showBlow() const {
  Game1::playSoundCue(cue::EnemyHit);
  // The picture is drawn four times as large. With Center.Y 28 and a frame 32 high this is 112 -
  // 64 + 8 = 56 above the feet.
  const float face = 4 * Center.Y - 2 * float(FrameSize.Y) + 8;
  BlowStar& star = spawn<BlowStar>(Position + Vector3{0, face, 0});
  star.Velocity = DamageVelocity * 0.6f;
  star.Zdepth += Zdepth;
}

void Enemy::UnavoidableDamage(Vector3 from, int damage, float force) {
  // Unlike DamageMe, this asks CanAttack itself, lifts its victim from any height and shuts the
  // gate even after a hit of 1.
  if (DamageTimer > 399 || !CanAttack()) return;
  Velocity = {};
  DamageVelocity = enemy::knockBack(*this, from, force);
  if (force != 0) Velocity.Y = 5;
  if (damage < 1) return;
  DamageTimer = 400;
  Health -= damage;
  Game1::playSoundCue(cue::EnemyHit);
}

void Enemy::FinishGrapplePull() {
  GrapplePause = AttackTimer = 0;
  Velocity = {};
  wasOverDepth = swingsAshore = false;
}

void Enemy::Die() {
  // Asked here as well as in endInSmoke, which does not tell whether it did anything; otherwise a
  // second call would drop things again.
  if (!Alive) return;
  endInSmoke("poof", puffScale, puffScale);
  // Without its first letter the word is found as "Boss" and as "boss". It is also in
  // "colosseum.tmx", so nothing is dropped there either.
  const bool bossRoom = Game1::LevelName.find("oss") != std::string::npos;
  if (drops == None || bossRoom || Game1::LevelName.starts_with("orrin-")) return;
  // Six times in ten the first drop is "none", otherwise "guts". The coins below come in addition,
  // and are all that CoinsOnly leaves.
  if (drops == Usual) {
    if (Game1::Next(10) < 6)
      Game1::dropItem(Position, 1, 40, "none");
    else
      Game1::dropItem(Position, 1, 30, "guts");
  }
  Game1::dropItem(Position, Game1::Next(1, 4), drops == CoinsOnly ? 50 : 40, "coin");
}

void Enemy::endInSmoke(std::string_view cue, float scale, float scaleTo) {
  if (!Alive) return;
  Alive = false;
  Game1::playSoundCue(cue);
  spawn<SmokePuff>(Position + Vector3{0, puffOffset, 0}, scale, scaleTo);
}

bool Enemy::endInDarkness() {
  if (!Alive) return false;
  Alive = false;
  Game1::playSoundCue("poof");
  spawn<BlackSmokeA>(Position + Vector3{0, puffOffset, 0}, 4.f, false);
  return true;
}

void Enemy::comeFromDarkness() {
  spawn<BlackSmokeA>(Position + Vector3{0, float(std::max(puffOffset, 32)), 0}, 5.f, false);
  // At 16 ms a call, appear needs thirteen calls to bring this to 0, when isShown becomes true.
  hiddenFor = 200;
}

void Enemy::appear(int ms) { hiddenFor = std::max(hiddenFor - ms, 0); }

void Enemy::BaseUpdate(int ms, int) {
  const int slow = slowed({.ms = ms});
  lasting.Update(float(ms) / 1000 * Game1::TimeDelta);
  blink(slow);
  if (DazedTimer > 0) {
    DazedTimer -= slow;
    DazedStarTimer += slow;
    if (DazedStarTimer > 280) {
      DazedStarTimer = 0;
      DazedStarFrame = (DazedStarFrame + 1) % 5;
      // The five stars go from left to right, at -1.7, -0.9, -0.1, 0.7 and 1.5 times Size.X.
      const float x = Size.X * (0.8f * float(DazedStarFrame) - 1.7f);
      spawn<P_DazedStar>(Vector3{Position.X + x, 4 * Size.Y + float(Game1::Next(4, 12)), Position.Z + 16});
    }
  }
  const auto slowEnough = [](float speed) { return speed > -1.5f && speed < 1.5f; };
  const bool hasLanded = slowEnough(DamageVelocity.X) && slowEnough(DamageVelocity.Z) && DamageTimer <= 199;
  // With Health at -5 it first flies back and slows down; at -11 it dies at once. This comes after
  // blink, so the timer is already that of this update.
  if (Health <= 0 && (Health < -10 || hasLanded)) Die();
}

void Enemy::blink(int ms) {
  // Cleared first, so that the ordinary picture returns when the timer has run out.
  DamageHeight = 0;
  if (DamageTimer <= 0) return;
  DamageTimer -= ms;
  // 79 of every 160 milliseconds.
  const int left = DamageTimer % 160;
  // With 383 left the rest is 63 and the hurt copy shows; with 250 it is 90 and it does not. From
  // 880 up there is no blinking.
  if (DamageTimer > 0 && DamageTimer < 880 && left > 0 && left < 80) DamageHeight = DamageOffset;
}

bool Enemy::timeIsUp(int ms) {
  SecondTimer -= ms;
  return SecondTimer < 1;
}

void Enemy::turnTo(Vector3 way) {
  if (ViewOffset == 0 || (way.X == 0 && way.Z == 0)) return;
  const bool aside = std::abs(way.X) >= std::abs(way.Z);
  // From the side, from the front and from behind lie ViewOffset apart. With 96, a way of {3, 0,
  // -5} leads to 192, and equal parts count as sideways.
  TextureOffset.X = aside ? 0 : way.Z > 0 ? ViewOffset : 2 * ViewOffset;
}

void Enemy::faceVelocity() {
  // Whoever is stopped in a run still drifts a little aside.
  if (std::abs(Velocity.X) + std::abs(Velocity.Z) > 1) turnTo(Velocity);
  lookAside(Velocity);
}

void Enemy::facePlayer() {
  const Vector3 way = Game1::player->Position - Position;
  turnTo(way);
  lookAside(way);
}

bool Enemy::reaches(Rectangle sweep) const {
  sweep.X += toInt(Position.X);
  sweep.Y += toInt(Position.Z);
  // The sweep moves over by its own width. One from 0 to 60 covers 300 to 360 for an enemy at 300,
  // and 240 to 300 if it is flipped.
  if (Se == SpriteEffects::FlipHorizontally) sweep.X -= sweep.Width;
  return sweep.Intersects(Game1::player->GetRectangle());
}

// Nobody changes hands on the way straight up or down.
void Enemy::lookAside(Vector3 way) {
  // A way of {1, 0, 3} still turns it, {1, 0, 5} does not.
  if (4 * std::abs(way.X) > std::abs(way.Z))
    Se = way.X < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
}

void Enemy::endUpdate(GameTime time, float brake) {
  // Turns by the speed the kind has just chosen, before the brake and collisions can change it.
  // BaseUpdate comes last, as it may end in Die.
  faceVelocity();
  PositionPlusVelocities(brake);
  BaseUpdate(time.ms, -1);
}

void Enemy::wade(bool inFlood) {
  const Level& level = *Game1::CurrentLevel;
  const bool isDeep = level.codeAt(Position) == ground::DeepWater;
  // Deep water counts only in a flood, and from height 4 up the feet are out of any water.
  wades = Position.Y < 4 && (isDeep ? inFlood : isInShallows(Position) || level.isLapped(Position));
}

void Enemy::drawBody(SpriteBatch& batch, float depth) {
  drawCell(batch,
           {TextureOffset.X + Frame * FrameSize.X, TextureOffset.Y + Row * FrameSize.Y + DamageHeight,
            FrameSize.X, FrameSize.Y},
           Center, depth);
}

void Enemy::drawCell(SpriteBatch& batch, Rectangle cell, Vector2 center, float depth) {
  // Cut before the call is made up, so that showThrough gets the same shortened body. The division
  // by 4 turns distance in the level into rows of the sheet: center 28 and Ankles.Z 8 leave 31.
  if (wades) cell.Height = toInt(center.Y + Ankles.Z / 4) + 1;  // the feet are under water
  const DrawCall body{.at = standing(Position),
                      .cell = cell,
                      .origin = center,
                      .scale = Scale,
                      .effects = Se,
                      .depth = Zdepth + depth};
  batch.Draw(Sprite, body);
  constexpr int Small = 20;  // of a rat one would see but a red blot
  if (cell.Height >= Small) showThrough(batch, body);
  if (wades) drawWadingRing(batch, Position + Ankles, Frame, Zdepth + depth + 0.19f);
}

void Enemy::showThrough(SpriteBatch& batch, const DrawCall& body, const DrawCall& arms) {
  const Level& level = *Game1::CurrentLevel;
  // The arms go first, with the count of the last picture, and their own result is dropped. The
  // body alone moves coveredFor on, so it is counted once a picture.
  if (arms.cell.Height > 0) level.drawHidden(batch, Sprite, arms, Level::Danger, coveredFor);
  coveredFor = level.drawHidden(batch, Sprite, body, Level::Danger, coveredFor);
}

void Enemy::drawShadow(SpriteBatch& batch, Point cell, Vector2 center, float depth) {
  if (Game1::CurrentLevel->isOpenAir(Position)) return;
  batch.Draw(Sprite, {.at = lying(Position),
                      .cell = {cell.X, cell.Y, FrameSize.X, FrameSize.Y},
                      .colour = Color::White * 0.3f,
                      .origin = center,
                      .effects = Se,
                      .depth = Zdepth + depth});
}

void Enemy::makeWalkDust() {
  spawn<P_DustWalk>(Position + Vector3{0, 0, 4}, Vector3{0, 0.5f, 0}, Vector3{1, 0, 1});
}

void Enemy::makeRunDust(int every, bool kickedBack) {
  // `every` must be at least 1. With 6, dust comes at the sixth call, the twelfth and so on.
  if (++updatesOfRunning % every != 0) return;
  const float behind = Se == SpriteEffects::None ? -1 : 1;
  const Vector3 offset{behind * float(Game1::Next(12, 24)), 0, Game1::Next(-4, 16)};
  const float aside =
      kickedBack ? behind * Game1::RandomFloat(80, 120, 100) : Game1::RandomFloat(-100, 100, 100);
  const Vector3 drift{aside, 0, Game1::RandomFloat(-100, 100, 100)};
  spawn<P_Dust>(Vector3{Position.X, 0, Position.Z} + offset, drift, Vector3{2, 0, 2});
}

void Enemy::clash(Vector3 at) {
  spawn<Shockwave>(at, 0.f, 6, 0);
  Game1::Camera->Shake(8, 0.98f);
}

void Enemy::spitBubble(float aim, int count, Vector3 mouth) {
  Game1::playSoundCue(cue::FrogCroaks, Position);
  const float side = Se == SpriteEffects::None ? 1 : -1;
  // Bubbles 0, 1 and 2 leave at -0.5, 0 and 0.5 from the aim, and in reverse order if it looks
  // left.
  const Vector2 way = Game1::AngleToVector(aim + side * 0.5f * float(count - 1)) * 2;
  LevelObject& bubble =
      Game1::CurrentLevel->place("SlimeBubble", Position + Vector3{side * mouth.X, mouth.Y, mouth.Z});
  bubble.Velocity = {way.X, 0, way.Y};
}

LevelObject& Enemy::throwBomb(Vector3 velocity) {
  LevelObject& bomb = Game1::CurrentLevel->place("Bomb", Position + Vector3{0, 32, 0});
  bomb.Velocity = velocity;
  Level::set(bomb, "enemyBomb", "true");
  // Properties are passed as text; the sign tells the side on which the arm is.
  Level::set(bomb, "beside", std::to_string((Se == SpriteEffects::None ? 4 : -4) * Size.X));
  return bomb;
}

Enemy* nearestEnemy(Vector3 from, int beyond, int within, bool beforeHer) {
  Enemy* nearest = nullptr;
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    const int distance = enemy->DistanceTo(from);
    // Both limits are themselves excluded.
    if (distance <= beyond || distance >= within || !enemy->isInReach()) continue;
    if (beforeHer && !Game1::player->looksTowards(enemy->Position)) continue;
    nearest = enemy;
    // The limit shrinks to the best so far. Between 50 and 300, enemies at 200, 120 and 40 give
    // the one at 120; of two equally near, the first is kept.
    within = distance;
  }
  return nearest;
}
