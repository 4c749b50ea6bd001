/*
 * Flies two thrown weapons that return to the player. Each Update first lets spin advance the
 * picture, the sound and the hand check, then moves and steers the weapon, tests for the catch and
 * for enemies, and ends with sweep, which gathers or strikes breakable things nearby. Boomerang
 * goes out along one axis and turns when its speed runs out, while Tomahawk chases targets through
 * its stages. A catch clears Alive directly, without Die.
 */
#include "core/projectiles/Boomerang.h"

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LooseThing.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

ReturningWeapon::ReturningWeapon(Vector3 at) {
  Size = {8, 8};
  Position = at;
  bounce(4.2f, 0.3f, 1);
  whoosh.after(0.2f).forever().then(this, [] { Game1::playSoundCue("foot_grass"); });
}

void ReturningWeapon::spin(GameTime time, int frameTime) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  whoosh.Update(time.seconds * Game1::TimeDelta);
  // Once her hand is down this stays false, so lifting it again doesn't draw the weapon back into
  // it.
  inHand = inHand && Game1::player->liftedHand();
  Timer += float(slowed(time));
  if (Timer <= float(frameTime)) return;
  Timer = 0;
  Frame = (Frame + 1) % 4;
}

bool ReturningWeapon::isBack() const {
  const Vector3 hand = Game1::player->Position;
  return Rectangle{toInt(hand.X) - 24, toInt(hand.Z) - 16, 48, 32}.Intersects(GetRectangle());
}

void ReturningWeapon::beCaught() {
  Alive = false;
  Game1::playSoundCue(cue::Caught);
  Game1::ControllerShaker->Shake(0.6f, 800, 0.05f);
  Game1::player->bounce(4.2f, 0.1f, 1);
}

void ReturningWeapon::sweep(WeaponTypes type) {
  // With a Size of 8 this is a square of 64, reaching 32 to each side of Position.
  const Rectangle reach{toInt(Position.X) - 4 * Size.X, toInt(Position.Z) - 4 * Size.Y, 8 * Size.X,
                        8 * Size.Y};
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!thing->Breakable || !thing->GetRectangle().Intersects(reach)) continue;
    if (auto* loose = dynamic_cast<LooseThing*>(thing)) {
      if (loose->Stopped) loose->sweptUp(type);
    } else {
      thing->WeaponCollision(4, WeaponTypes::Boomerang);  // it pulls no lever that takes her sword
    }
  }
}

void ReturningWeapon::draw(SpriteBatch& batch, Rectangle cell, Vector2 origin, float rotation,
                           float shadowDepth) {
  constexpr float BeforeHer = 8;
  const std::optional<Vector2> hand = inHand ? Game1::player->liftedHand() : std::nullopt;
  DrawCall weapon{.at = hand.value_or(standing(Position)),
                  .cell = cell,
                  .rotation = rotation,
                  .origin = origin,
                  .scale = Scale,
                  .effects = Se,
                  .depth = Zdepth + Position.Z + (hand ? BeforeHer : 0)};
  batch.Draw(Game1::masterTileset, weapon);
  // In her hand it has no shadow of its own.
  if (hand) return;
  weapon.at = lying(Position);
  weapon.colour = Color::Black * 0.3f;
  weapon.depth = Zdepth + shadowDepth;
  drawShadow(batch, weapon);
}

Boomerang::Boomerang(Vector3 at, Vector3 velocity, int direction) : ReturningWeapon(at) {
  Velocity = velocity;
  Direction = direction;
  if (direction == facing::Right) Se = SpriteEffects::FlipHorizontally;  // it whirls forwards
}

void Boomerang::Update(GameTime time) {
  spin(time, 80);
  if (canGrab > 0) --canGrab;
  Position.X += Velocity.X * Game1::TimeDelta;
  Position.Z += Velocity.Z * Game1::TimeDelta;
  if (turned)
    flyBack();
  else
    flyOut();
  // It always stays level with her.
  const Axis aside = Direction % 2 ? Axis::X : Axis::Z;
  // Odd directions take her X and even ones her Z, which leaves the other axis for the flight.
  // This comes before isBack and hitEnemies so that they test the corrected place.
  along(Position, aside) = along(Game1::player->Position, aside);
  if (turned && canGrab <= 0 && isBack()) beCaught();
  hitEnemies();
  sweep(WeaponTypes::Boomerang);
}

void Boomerang::flyOut() {
  const auto brake = [&](float& speed, float by) {
    // An axis without speed must be left out: at 0 it would count as flying backwards, gain speed
    // and set turned in the first update.
    if (speed == 0) return;
    const bool forwards = speed > 0;
    speed += (forwards ? -by : by) * Game1::TimeDelta;
    if (forwards ? speed <= 0 : speed >= 0) turned = true;
  };
  brake(Velocity.X, 0.16f);
  brake(Velocity.Z, 0.2f);
  if (turned) ++Game1::player->SwordSwipeNumber;  // everybody can be hit again on the way back
  const float way = Game1::player->Position.Z - Position.Z;
  // Thrown at -8 along Z with a TimeDelta of 1, it loses 0.2 to the brake and 0.1 to this pull in
  // an update, and turns after about 27 updates.
  if (way > 0 && Velocity.Z < 4) Velocity.Z += 0.1f;
  if (way < 0 && Velocity.Z > -4) Velocity.Z -= 0.1f;
}

void Boomerang::flyBack() {
  for (Axis axis : {Axis::X, Axis::Z}) {
    const float way = along(Game1::player->Position, axis) - along(Position, axis);
    float& speed = along(Velocity, axis);
    // From rest, 32 updates bring it to 8. Within 10 of her the speed is left alone.
    if (way > 10 && speed < 8) speed += 0.25f;
    if (way < -10 && speed > -8) speed -= 0.25f;
  }
}

void Boomerang::hitEnemies() {
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (!enemy->isInReach() || enemy->DamageTimer > 0 || !enemy->GetBody().Intersects(seen())) continue;
    bounce(4.5f, 0.1f, 1);
    Game1::playSoundCue(cue::WoodBounces);
    Game1::makeParticleExplosion(enemy->Position, Color::White, 5, 2, 0.3f);
    enemy->WeaponCollision(Position - Velocity, 2, 8);
  }
}

void Boomerang::Draw(SpriteBatch& batch) {
  draw(batch, {816 + 16 * Frame, 192, 16, 16}, {8, 8}, 0, Position.Z - 16);
}

Tomahawk::Tomahawk(Vector3 at, Enemy& target) : ReturningWeapon(at), target(&target) {}

void Tomahawk::Update(GameTime time) {
  spin(time, 60);
  steer();
  Position.X += Velocity.X * Game1::TimeDelta;
  Position.Z += Velocity.Z * Game1::TimeDelta;
  if (stage == Stages::Home && isBack()) beCaught();
  // A hit sets this to 16, so the next can come 16 updates later. Without the pause one enemy
  // could use up several hits while the weapon passes through.
  if (IgnoreCollision > 0) --IgnoreCollision;
  if (IgnoreCollision <= 0) hitEnemies();
  sweep(WeaponTypes::Sword);
}

void Tomahawk::steer() {
  // Choosing takes one update, in which the old velocity carries on; the new heading is set in the
  // next.
  if (stage == Stages::Seeks) {
    Enemy* next = nearestEnemy(Position, 64, 1000);
    stage = next ? Stages::Next : Stages::Home;
    if (next) target = next;
    return;
  }
  // A ghost that the light has driven out is gone in full health.
  if (target->Health <= 0 || !target->Alive) stage = Stages::Home;
  const Vector3 to = stage == Stages::Home ? Game1::player->Position : target->Position;
  const Vector2 way = Game1::AngleToVector(Game1::VectorToAngle(lying(to) - lying(Position))) * 12;
  Velocity = {way.X, 0, way.Y};
}

void Tomahawk::hitEnemies() {
  const int hits = Game1::player->TomahawkUpgrade;
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (!enemy->isInReach() || !enemy->GetRectangle().Intersects(GetRectangle())) continue;
    ++lifeLoop;
    // With a TomahawkUpgrade of 3, the first and second hits lead to Seeks, and the third, when
    // lifeLoop is 3, leads Home.
    const bool isLast = stage == Stages::First ? hits == 1 : lifeLoop >= hits;
    stage = isLast ? Stages::Home : Stages::Seeks;
    IgnoreCollision = 16;
    bounce(4.5f, 0.1f, 1);
    Game1::playSoundCue(cue::WoodBounces);
    // The hit has been counted even when the enemy's DamageTimer spares it the damage.
    if (enemy->DamageTimer <= 0) enemy->DamageMe(Position - Velocity, 3, 8);
  }
}

void Tomahawk::Draw(SpriteBatch& batch) {
  draw(batch, {560, 304, 32, 32}, {16, 16}, float(-Frame) * MathHelper::PiOver2, 5);
}
