/*
 * Runs the burning effects as particles that advance in Update and show themselves in Draw and
 * Draw_Lights. A FirePillar keeps the course of waiting, burning and sinking and calls rises,
 * leaps and burn at its turns, so FireCircle and Enemy_GroundFire add little more than whom they
 * harm and what is heard. GroundFire leaves its course to tweens, the last of which clears Alive.
 * The blast and the torch act once, on their second picture, whereas the camp fire harms at each
 * step and has no end of its own.
 */
#include "core/effects/Fires.h"

#include <algorithm>
#include <cmath>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/PickUpableGeneric.h"
#include "core/things/Steps.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace fires {

// A tongue of flame that flies off somewhere up to this height.
void throwFlame(Vector3 from, int highest) {
  const Vector3 at = from + Vector3{0, Game1::Next(highest), 0};
  const Vector3 speed = flameSpeed();
  spawn<P_Fire>(at, speed);
}

constexpr Vector2 Middle{24, 26};  // of the round flames

}  // namespace fires

FirePillar::FirePillar(Vector3 at, int wait, int duration, bool big)
    : waitTime(wait), duration(duration), big(big) {
  Position = at;
  Size = {16, 0, 14};
  Zdepth = Game1::RandomFloat(600, 700, 1000);
}

// The wait, the burning and the sinking follow each other here. The tweener and the flicker come
// first, since the warning on the ground needs its tween while the flame still waits. A pillar
// made with no wait goes straight to burning, and rises is then not called.
void FirePillar::Update(GameTime time) {
  tweener.Update(time.seconds);
  flicker = {Game1::RandomFloat(-10, 10, 100), Game1::RandomFloat(-10, 10, 100)};
  if (waitTime > 0) {
    if ((waitTime -= time.ms) < 1) rises();
    return;
  }
  const bool burns = duration > 0;
  duration -= burns ? time.ms : 0;
  if ((Timer += float(time.ms)) <= 40) return;
  Timer = 0;
  fires::throwFlame(Position, burns ? 128 : 111);
  if (!burns) {
    // Sinking plays the pictures backwards from wherever the burning stopped: from 5 it takes six
    // steps to fall below 0. Nothing is burned on the way down.
    if (--Frame < 0) Alive = false;
    return;
  }
  // The loop goes back to 2 or higher, so Frame becomes 1 here just once and the leap isn't
  // repeated. burn must follow the count, since kindle decides by the new Frame.
  if (++Frame == 1) leaps();
  if (Frame > 6) Frame = Game1::Next(2, 6);
  burn(GetRectangle());
}

void FirePillar::Draw(SpriteBatch& batch) {
  if (waitTime > 0) return;
  // Seven pictures of 16 make 112, where the small pillar's own begin: its Frame 3 lies at 112 +
  // 48 = 160. A low one keeps to the first picture and is turned about on odd frames, so that it
  // still moves.
  const bool low = staysLow();
  batch.Draw(Game1::masterTileset,
             {.at = lying(Position),
              .cell = {(big ? 0 : 112) + (low ? 0 : 16 * Frame), 776, 16, 56},
              .origin = {8, 46},
              .scale = big && restless ? 4 - flicker.Y : 4,
              .effects = low && Frame % 2 ? SpriteEffects::FlipHorizontally : SpriteEffects::None,
              .depth = Zdepth + Position.Z});
}

void FirePillar::Draw_Lights(SpriteBatch& batch) {
  if (waitTime > 0) {
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {496, 496, 48, 48},
                                      .colour = Color::White * glow,
                                      .origin = fires::Middle,
                                      .scale = glowScale});
    return;
  }
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {48 * std::min(Frame, 2) + (big ? 0 : 144), 832, 48, 80},
                                    .colour = Color::White * (0.2f - flicker.X),
                                    .origin = {24, 56},
                                    .scale = 4 - flicker.Y});
}

void FireCircle::rises() {
  Game1::ControllerShaker->Shake(0.8f, 1000, 0.02f);
  Game1::playSoundCue("pillarUp");
}

// Before her, or nobody would see her.
bool FireCircle::staysLow() const {
  // Depth grows with Z, so a positive difference means the pillar would be drawn over her. One
  // that stands 80 or more to her side may rise to its full height.
  const Vector3 away = Position - Game1::player->Position;
  return away.Z > 0 && std::abs(away.X) < 80;
}

void FireCircle::burn(Rectangle area) {
  for (Enemy* enemy : Game1::CurrentLevel->Enemies)
    if (enemy->GetRectangle().Intersects(area)) enemy->UnavoidableDamage(Position, 20, 8);
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->GetRectangle().Intersects(area)) kindle(*thing);
}

// One of its pictures strikes the switches of crystal, the others burn.
void FireCircle::kindle(LevelObject& thing) {
  constexpr int Heap = 9;  // of bones
  // This comes first in the chain, so on that picture nothing is burned, and a switch is struck
  // once in each pass through the pictures instead of at each step. A pillar whose time ends
  // before its third step strikes no switch.
  if (Frame == 3) {
    if (thing.is("SwitchHit")) thing.WeaponCollision(1, WeaponTypes::Magic);
  } else if (thing.is("FirePot")) {
    if (thing.Frame == 0) steps::FirePot::TurnOn(thing);
  } else if (thing.is("RollingBall")) {
    steps::RollingBall::Die(thing);
  } else if (thing.is("BurnableGeneric")) {
    thing.Burn();
  } else if (thing.Row == Heap && dynamic_cast<PickUpableGeneric*>(&thing)) {
    thing.Health = 0;
  }
}

Enemy_GroundFire::Enemy_GroundFire(Vector3 at, int wait, int duration, bool big)
    : FirePillar(at, wait, duration, big) {
  restless = true;
  glow = 0.9f;
  glowScale = 0;
  const float to = float(Game1::Next(4, 8));
  // BackOut carries the glow past its size before it settles. The tween runs while the pillar
  // waits, so a wait shorter than the tween cuts the growth off.
  tweener.tween(this, Game1::RandomFloat(50, 90, 100)).to(glowScale, to).ease(Ease::BackOut);
}

void Enemy_GroundFire::leaps() {
  Game1::playSoundCue(cue::FlameLicks);
  for (int i = 0; i < 2; ++i) Game1::makeLightOrb(Position, 4, 0.8f, 0, 4);
}

void Enemy_GroundFire::burn(Rectangle area) {
  if (area.Intersects(Game1::player->GetRectangle())) Game1::player->DamageMe(Position, 1, 8, true);
}

GroundFire::GroundFire(Vector3 at) {
  // Heights and delays go by flame, the lowest first: the one for 72 sets out after 0.3 seconds.
  // explosionSpeed is read later, by pulse and collapse, so whoever makes the fire can still set
  // it afterwards.
  constexpr float Heights[] = {0, 40, 72, 96, 116}, Delays[] = {0, 0.1f, 0.3f, 0.4f, 0.5f};
  Position = at;
  flash(0.4f);
  for (size_t i = 0; i < flames.size(); ++i) {
    // The tweens keep pointers into flames and to this, so a GroundFire must stay where it was
    // made as long as they run.
    Flame* flame = &flames[i];
    tweener.tween(this, 0.1f, Delays[i])
        .to(flame->scale, 4)
        .to(flame->height, Heights[i])
        .ease(i == 0 ? Ease::Linear : Ease::SineInOut)
        .then(this, [this, flame] { pulse(*flame); });
  }
  tweener.after(0.5f).then(this, &GroundFire::collapse);
}

void GroundFire::flash(float seconds) {
  flashScale = 0;
  flashAlpha = 1;
  tweener.tween(this, seconds).to(flashScale, 12).to(flashAlpha, 0);
}

void GroundFire::pulse(Flame& flame) {
  tweener.tween(this, explosionSpeed).to(flame.scale, 5).forever().reflect();
}

// From the top down.
void GroundFire::collapse() {
  flash(4 * explosionSpeed);
  for (int i = 4; i > 0; --i) {
    // With a speed of 0.1 the top flame falls at once, the next ones after 0.2, 0.3 and 0.4
    // seconds and the lowest after 0.5. That last tween ends the particle, 0.6 seconds after the
    // collapse began.
    const float delay = i == 4 ? 0 : float(5 - i) * explosionSpeed;
    tweener.tween(this, explosionSpeed, delay)
        .to(flames[i].scale, 0)
        .to(flames[i].height, 0)
        .ease(Ease::SineInOut);
  }
  tweener.tween(this, explosionSpeed, 5 * explosionSpeed).to(flames[0].scale, 0).then(this, [this] {
    Alive = false;
  });
}

void GroundFire::Update(GameTime time) {
  tweener.Update(time.seconds);
  if ((Timer += float(time.ms)) <= 30) return;
  Timer = 0;
  fires::throwFlame(Position, 111);
}

void GroundFire::Draw(SpriteBatch& batch) {
  const Vector2 foot = lying(Position);
  auto draw = [&](int cell, float height, float scale, float depth) {
    batch.Draw(Game1::masterTileset, {.at = foot - Vector2{0, float(toInt(height))},
                                      .cell = {496 + 48 * cell, 544, 48, 48},
                                      .colour = Color::White * Alpha,
                                      .origin = fires::Middle,
                                      .scale = scale,
                                      .depth = Position.Z + depth});
  };
  draw(0, flames[0].height, flames[0].scale, 1);
  for (int i = 1; i < 5; ++i) draw(i, flames[i].height, flames[i].scale, float(std::min(i + 1, 3)));
}

void GroundFire::Draw_Lights(SpriteBatch& batch) {
  const Vector2 foot = lying(Position);
  auto glow = [&](Rectangle cell, float height, Vector2 origin, float alpha, float scale = 4) {
    batch.Draw(Game1::masterTileset, {.at = foot - Vector2{0, height},
                                      .cell = cell,
                                      .colour = Color::White * alpha,
                                      .origin = origin,
                                      .scale = scale});
  };
  glow({496, 496, 48, 48}, 0, fires::Middle, flashAlpha, flashScale);
  glow({784, 128, 31, 14}, -8, {15, 7}, 0.3f);
  constexpr float Heights[] = {0, 40, 72, 96};
  for (int i = 0; i < 4; ++i) glow({496 + 48 * i, 496, 48, 48}, Heights[i], fires::Middle, 0.3f);
}

FireExplosion::FireExplosion(Vector3 at) {
  Position = at;
  Zdepth = Game1::RandomFloat(1600, 1700, 100);
}

void FireExplosion::Update(GameTime time) {
  if (!frameIsOver(time.ms, 70)) return;
  if (Frame > 7) Alive = false;
  // frameIsOver lets one tick through for each picture, so this harms once; without the return
  // above, harm would repeat for as long as the second picture shows.
  if (Frame != 1) return;
  // The area reaches 128 to each side and 100 forth and back: for a blast at X 500, Z 300 it runs
  // from 372 to 628 and from 200 to 400.
  const Rectangle area{toInt(Position.X) - 128, toInt(Position.Z) - 100, 256, 200};
  for (Enemy* enemy : Game1::CurrentLevel->Enemies)
    if (enemy->GetRectangle().Intersects(area)) enemy->DamageMe(Position, 1, 6);
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->is("SwitchHit") && thing->GetRectangle().Intersects(area))
      thing->WeaponCollision(0, WeaponTypes::Bomb);
}

void FireExplosion::Draw(SpriteBatch& batch) {
  drawCell(batch, {512 + 32 * Frame, 0, 32, 32}, {16, 24}, Zdepth + Position.Z);
}

void PlayerTorch::Update(GameTime time) {
  if (!frameIsOver(slowed(time), 70)) return;
  if (Frame > 3) Alive = false;
  if (Frame != 1) return;
  const Rectangle flame{toInt(Position.X) - 16, toInt(Position.Z) - 16, 32, 32};
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if ((thing->is("FirePot") || thing->is("TallGrass")) && thing->GetRectangle().Intersects(flame))
      thing->Burn();
}

void PlayerTorch::Draw_Lights(SpriteBatch& batch) {
  batch.Draw(
      Game1::masterTileset,
      {.at = lying(Position), .cell = {320, 64, 32, 32}, .colour = Color::White * 0.5f, .origin = {16, 20}});
}

CampFire2::CampFire2(Vector3 at) {
  Position = at;
  Size = {16, 0, 14};
  Zdepth = Game1::RandomFloat(400, 800, 1000);
}

void CampFire2::Update(GameTime time) {
  if (!frameIsOver(time.ms, 40)) return;
  if (Frame > 6) Frame = Game1::Next(2, 6);
  const Vector3 from = Position + Vector3{0, Game1::Next(128), 0};
  spawn<P_Fire>(from, flameSpeed());
  for (Enemy* enemy : Game1::CurrentLevel->Enemies)
    if (enemy->GetRectangle().Intersects(GetRectangle())) enemy->DamageMe(Position, 3, 8);
}

void CampFire2::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {112 + 16 * Frame, 776, 16, 56},
                                    .origin = {8, 46},
                                    .scale = 1,
                                    .depth = Zdepth + Position.Z,
                                    .stretch = {4, 3}});
}

void CampFire2::Draw_Lights(SpriteBatch& batch) {
  // Drawing takes its chance from a generator of its own, so the number of pictures drawn can't
  // shift the numbers that Game1::Next gives to the game.
  const float glow = 0.2f - float(flicker.Next(-10, 10)) / 100;
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {144 + 48 * std::min(Frame, 2), 832, 48, 80},
                                    .colour = Color::White * glow,
                                    .origin = {24, 56},
                                    .scale = 1,
                                    .stretch = {4, 3}});
}
