#include "enemies/bosses/Boss.h"

#include "core/effects/Bursts.h"
#include "core/effects/Smoke.h"
#include "core/projectiles/Projectile.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"

Boss::Boss(std::string name, Vector3 at) : Enemy(std::move(name), at, "Bosses") { drops = None; }

void Boss::Die() {
  if (isBeaten()) return;
  beginEnd();
  Game1::SwitchBGMusic("stop", 0.01f, 1);
}

void Boss::explode(GameTime time, const End& end) {
  ++ExplodingTimer;
  if (ExplodingTimer == 3) {
    for (const Ref<Projectile>& shot : Game1::Projectiles) shot->Die();
    falls();
  }
  const Vector3 heart = middle() + Vector3{0, 0, end.before};
  if (ExplodingTimer % 10 == 0) {
    Game1::Camera->Shake(end.shake, 0.95f);
    const Vector3 offset{Game1::Next(-end.across, end.across), Game1::Next(end.lowest, end.highest + 1), 0};
    spawn<WhiteCircleExplosion>(heart + offset);
    Game1::playSoundCue("poof");
  }
  if (ExplodingTimer >= end.updates) {
    Alive = false;
    Game1::playSoundCue(cue::MagicBursts);
    Game1::Camera->Shake(12, 0.95f);
    spawn<SmokePuff>(heart);
    Game1::makeLightOrb(heart, 30, 1, 0, 4);
    Game1::makeParticleExplosion(heart, Color::White, 100, 50, 0.5f);
    leavesReward();
  }
  if (DamageTimer < 1) DamageTimer = 620;  // it blinks to the end
  blink(time.ms);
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
