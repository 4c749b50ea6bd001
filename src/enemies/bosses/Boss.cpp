#include "enemies/bosses/Boss.h"

#include <algorithm>
#include <cmath>

#include "core/effects/Bursts.h"
#include "core/effects/Lights.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// It drops out of the smoke, lies there for some seconds, and fades.
class P_Keepsake final : public Particle {
 public:
  P_Keepsake(Vector3 at, Vector3 chest, int column, float lasts) {
    Position = at;
    Frame = column;
    Alpha = lasts;
    const float away = at.X < Game1::player->Position.X ? -1.f : 1.f;
    Vector2 way{8 * away, 40};
    for (const Vector2 to :
         {Vector2{200, 40}, {-200, 40}, {120, 130}, {-120, 130}, {120, -130}, {-120, -130}})
      if (canLie(at + Vector3{to.X * away, 0, to.Y}, chest)) {
        way = {to.X * away, to.Y};
        break;
      }
    Velocity = {speedFor(way.X), 8, speedFor(way.Y)};
  }
  void Update(GameTime) override {
    fall(true);
    if (Stopped) Alpha -= 0.02f;
    // Gone before she stands on it.
    if (Stopped && (Position - Game1::player->Position).Length() < 90) Alpha = std::min(Alpha, 1.f) - 0.06f;
    if (Alpha < 0.01f) Alive = false;
  }
  void Draw(SpriteBatch& batch) override {
    DrawCall thing{.at = standing(Position),
                   .cell = {32 * Frame, 0, 32, 24},
                   .colour = Color::White * Alpha,
                   .origin = {16, 21},
                   .scale = Scale,
                   .depth = Position.Z + Zdepth};
    batch.Draw(sheet, thing);
    thing.at = lying(Position) + Vector2{0, 8};
    thing.colour = Color::Black * (0.4f * std::min(Alpha, 1.f));
    thing.stretch = {1.15f, 0.6f};
    thing.depth = 5;  // under the smoke that it flies out of
    batch.Draw(sheet, thing);
  }
  bool livesOffScreen() const override { return true; }

 private:
  // It flies so far until the air has stopped it.
  static float speedFor(float way) { return std::copysign(std::sqrt(std::abs(way) / 2), way); }
  // On firm ground, clear of her, of the chest that drops, and of whoever is freed from a cage.
  static bool canLie(Vector3 at, Vector3 chest) {
    constexpr float Half = 72;  // of the widest hat
    const auto isGround = [&](float aside) {
      const int code = Game1::CurrentLevel->codeAt(at + Vector3{aside, 0, 0});
      return !ground::isWall(code) && !ground::isPit(code) && code != ground::DeepWater;
    };
    const Rectangle around{toInt(at.X) - 80, toInt(at.Z) - 120, 160, 240};
    bool isFree = isGround(-Half) && isGround(0) && isGround(Half) &&
                  Vector2::Distance(lying(at), Game1::player->PositionV2()) > 120 &&
                  Vector2::Distance(lying(at), lying(chest)) > 160;
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      isFree &= !thing->Collidable || thing->isPassedOver() || !thing->GetRectangle().Intersects(around);
    return isFree;
  }

  Texture* sheet = Game1::content->Load<Texture>("Sprites/Bosses/Keepsakes");
};

}  // namespace

// It enters at the pace of its scene, which slow time does not hold up.
Boss::Boss(std::string name, Vector3 at) : Enemy(std::move(name), at, "Bosses") {
  drops = None;
  Game1::TimeDeltaTimer = 0;
  Game1::TimeDelta = 1;
}

void Boss::Die() {
  if (isBeaten()) return;
  beginEnd();
  Game1::player->fightMusic = {};  // no song of hers brings it back
  Game1::SwitchBGMusic("stop", 0.01f, 1);
}

Rectangle Boss::GetRectangle() const { return isBeaten() ? Rectangle{} : Enemy::GetRectangle(); }

void Boss::drawGlow(SpriteBatch& batch, Color colour) const {
  if (!isGone) drawSoftLight(batch, {.at = standing(Position) - Vector2{0, 32}, .colour = colour});
}

int Boss::lastPose(int count, int each) const { return std::min(ExplodingTimer / each, count - 1); }

void Boss::explode(GameTime time, const End& end) {
  ++ExplodingTimer;
  if (ExplodingTimer == 3) {
    for (const Ref<Projectile>& shot : Game1::Projectiles) shot->Die();
    Game1::TimeDeltaTimer = 0;  // the triumph has its colours
    falls();
    eachThing("TempPit", steps::TempPit::close);  // the reward needs a floor
  }
  float& above = height();
  above = std::max(above - float(ExplodingTimer) / 3, 0.f);
  const Vector3 heart{Position.X, above, Position.Z + float(end.before)};
  if (ExplodingTimer % 10 == 0) {
    Game1::Camera->Shake(end.shake, 0.95f);
    const int side = Game1::Next(2) ? end.across : -end.across;
    const Vector3 offset{side, Game1::Next(end.lowest, end.highest + 1), 0};
    auto& puff = spawn<WhiteCircleExplosion>(heart + offset);
    if (offset.Y > 8) puff.Zdepth = Zdepth - float(end.before) - 1;  // behind it: its last pose is seen
    Game1::playSoundCue("poof");
  }
  Scale = ExplodingTimer % 10 < 4 ? 4.25f : 4;  // each burst jolts it
  if (ExplodingTimer >= end.updates) {
    Alive = false;
    Game1::playSoundCue(cue::MagicBursts);
    Game1::Camera->Shake(12, 0.95f);
    spawn<SmokePuff>(heart);
    Game1::makeLightOrb(heart, 30, 1, 0, 4);
    Game1::makeParticleExplosion(heart, Color::White, 100, 50, 0.5f);
    leavesReward();
  }
  if (ExplodingTimer == end.updates - end.clears) goesUp(heart, end);
  if (DamageTimer < 1) DamageTimer = 620;  // it blinks to the end
  blink(time.ms);
}

// In a cloud as large as it was, and ragged.
void Boss::goesUp(Vector3 heart, const End& end) {
  isGone = true;
  if (Alive) spawn<SmokePuff>(heart);  // else the last burst has done so
  int frame = 0;
  for (const Vector2 off : {Vector2{-44, 40}, {48, 28}, {4, 84}})
    spawn<SmokePuff>(heart + Vector3{off.X, off.Y, 0}).Frame = ++frame;
  for (int side = -end.wings; side <= end.wings && end.wings > 0; side += end.wings / 4) {
    ++frame;
    spawn<SmokePuff>(heart + Vector3{side, 0, frame % 2 ? 56 : 20}).Frame = 1 + frame % 3;
  }
  if (end.leaves != Keepsake::None) spawn<P_Keepsake>(heart, end.chest, int(end.leaves) - 1, end.lasts);
}

void Boss::dismissOthers() {
  for (Enemy* enemy : Game1::CurrentLevel->Enemies)
    if (enemy != this) enemy->Die();
}

LevelObject& Boss::dropChest(Vector3 at, int contents, bool opensGates) {
  LevelObject& chest = Game1::CurrentLevel->place("Chest", at);
  chest.IDNumber = contents;
  if (opensGates) Level::set(chest, "opendoors", "true");
  chest.Init();
  return chest;
}

void Boss::outlast(int limit, int floor, int refill, int spread) {
  if (Health <= floor && fightTimer < limit) Health = refill + (spread > 1 ? Game1::Next(spread) : 0);
}
