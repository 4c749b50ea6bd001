/*
 * A short-lived helper that flies at the nearest enemy and hurts what it touches. aim writes the
 * wanted course into Velocity, which moves nothing by itself; fly bends newVelocity towards it and
 * shifts the bee, and sting then tests the new place. jitter supplies random drift, and hover
 * handles the height separately. A sting or the end of lifeTimer leads to vanish, which clears
 * Alive.
 */
#include <algorithm>
#include <limits>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A bee that fights for her: it finds the nearest enemy wherever that is, stings once and is gone.
class BeePlayer final : public LevelObject {
 public:
  explicit BeePlayer(Vector3 at) : LevelObject("BeePlayer", at) {
    Size = {12, 16, 6};
    SaveToMap = false;
    // In milliseconds: a bee that stings nothing lasts eight to nine seconds.
    lifeTimer = Game1::Next(8000, 9000);
    Scale = 0;
    tweener.tween(this, 1).to(Scale, 4).ease(Ease::BackOut);
    spawn<SmokePuff>(Position, 2.f);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (--randomMoveTimer == 0) jitter();
    if (frameIsOver(time.ms, 80)) Frame = (Frame + 1) % 5;
    // Below zero this is a wait: -12 means twelve updates on the old course before aim looks
    // again. At zero aim runs on each update, so the bee tracks an enemy that moves.
    if (AttackTimer < 0)
      ++AttackTimer;
    else
      aim();
    fly();
    keepApart();
    sting();
    hover();
    // Alive is tested because sting may have ended the bee in this same update, and a second puff
    // would follow.
    if ((lifeTimer -= time.ms) < 0 && Alive) {
      Game1::playSoundCue("poof");
      vanish(3);
    }
    const float way = Velocity.X + randomMoveVelocity.X;
    if (way != 0) Se = way < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall bee{.at = standing(Position),
                 .cell = {16 * Frame, 0, 16, 12},
                 .origin = {8, 10},
                 .scale = Scale,
                 .effects = Se,
                 .depth = Position.Z};
    batch.Draw(Sprite, bee);
    if (Game1::CurrentLevel->isOpenAir(Position)) return;
    bee.at = lying(Position);
    // The shadow fades and shrinks with height: at 16 it has strength 0.32 and scale 2.89, at 48
    // only 0.16 and 2.68.
    bee.colour = Color::Black * (0.4f - Position.Y / 200);
    bee.scale = 3 - Position.Y / 150;
    batch.Draw(Sprite, bee);
  }

 private:
  void jitter() {
    const float across = Game1::RandomFloat(-20, 20, 10);
    randomMoveVelocity = {across, Game1::RandomFloat(-20, 20, 10)};
    randomMoveTimer = Game1::Next(60, 90);
  }

  // Prepares a wait and a random course of length 2 first; an enemy, if found, replaces them with
  // no wait and length 3.
  void aim() {
    AttackTimer = Game1::Next(-20, -5);
    Vector2 way = Game1::AngleToVector(Game1::RandomFloat(-314, 314, 100)) * 2;
    if (const Enemy* enemy = nearestEnemy(Position, -1, std::numeric_limits<int>::max())) {
      AttackTimer = 0;
      way = (lying(enemy->Position) - lying(Position)).Normalized() * 3;
    }
    Velocity = {way.X, 0, way.Y};
  }

  // A tenth per call turns sharp changes into curves: from 0 to 3 takes about 30 updates. It
  // settles within a tenth of the wanted speed, not exactly on it.
  static void chase(float& speed, float wanted) {
    if (wanted < speed) speed -= 0.1f;
    if (wanted > speed) speed += 0.1f;
  }

  // It flutters about at half its speed, then flies straight on for a while.
  void fly() {
    chase(newVelocity.X, Velocity.X);
    chase(newVelocity.Y, Velocity.Z);
    // A timer set to 75 gives 35 updates of flutter, down to 41, then 40 of straight flight until
    // jitter draws anew.
    const Vector2 step = randomMoveTimer > 40 ? randomMoveVelocity + newVelocity * 0.5f : newVelocity;
    Position += Vector3{step.X, 0, step.Y};
  }

  void keepApart() {
    eachThing("BeePlayer", [this](const LevelObject& other) {
      Position += stepAside(Position, other.Position, {88, 68});
    });
  }

  void sting() {
    const Rectangle box = GetRectangle();
    // The loop does not end at the first hit: each enemy in reach that overlaps the bee is hurt in
    // this update, though the bee vanishes once.
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
      if (!enemy->isInReach() || !enemy->GetRectangle().Intersects(box)) continue;
      if (Alive) vanish(2);
      ++Game1::player->SwordSwipeNumber;
      ++Game1::player->SwordSwipeNumberObj;
      enemy->DamageMe(Position, 1, 6);
    }
  }

  // Up and down between two heights.
  void hover() {
    if (Position.Y > desY && velY > -1)
      velY -= 0.1f;
    else if (Position.Y < desY && velY < 1)
      velY += 0.1f;
    Position.Y += velY;
    // Close to its goal it picks one in the other band: from 16 up to 44 or more, and from there
    // back to 18 or less.
    if (Position.Y > desY - 1 && Position.Y < desY + 1)
      desY = float(desY < 32 ? Game1::Next(44, 48) : Game1::Next(14, 18));
  }

  void vanish(float puff) {
    Alive = false;
    spawn<SmokePuff>(Position, puff);
  }

  float desY = 16, velY = 0;  // the height it makes for, and how fast it rises
  Vector2 randomMoveVelocity, newVelocity;
  int randomMoveTimer = 60, AttackTimer = 0;  // updates
  int lifeTimer;
};

OBJECT_KIND(BeePlayer);

}  // namespace
