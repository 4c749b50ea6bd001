/*
 * Carries out the dash for as long as DashTimer is at least 1. Each update sets her speed anew,
 * scatters two motes, then strikes the enemies and breaks or cuts the things inside an area that
 * lies mostly ahead of her. It returns true for each update it has handled.
 */
#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "core/things/Enemy.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "state/Game1.h"

// Out of a roll she charges straight on, sword first, over whatever stands in her way.
namespace dashing {

constexpr int Length = 350, Grace = 100;
constexpr float Across = 10, Along = 9;
constexpr float Force = 12, ThrownBack = 10;

// What she hits, counted in parts of her own size from her middle.
constexpr Rectangle reach[] = {{-3, -6, 6, 8}, {-2, -3, 7, 6}, {-3, -2, 7, 8}, {-5, -3, 6, 7}};

Rectangle area(const Player& raze) {
  // Directions count from 1, in the order up, right, down, left. Facing up at x = 100 with a
  // Size.X of 10, the area runs from 70 to 130 across, and from six of her sizes ahead to two
  // behind.
  Rectangle parts = reach[raze.Direction - 1];
  int across = toInt(raze.Size.X), along = toInt(raze.Size.Z);
  return {toInt(raze.Position.X) + parts.X * across, toInt(raze.Position.Z) + parts.Y * along,
          parts.Width * across, parts.Height * along};
}

void mow(LevelObject& thing) {
  // It can be carried like a pot, so it has to be spared before the cast below.
  if (thing.is("ChickenPUG")) return;
  if (auto* pot = dynamic_cast<PickUpableGeneric*>(&thing))
    pot->Break();
  else if (thing.is("CuttableGeneric") || thing.is("TallGrass"))
    thing.WeaponCollision(5, WeaponTypes::Sword);
}

}  // namespace dashing

bool Player::dash(GameTime time) {
  using namespace dashing;
  if (DashTimer < 1) return false;
  // Odd directions run along Z, even ones along X.
  if (Direction % 2)
    DamageVelocity.Z = ahead(Along).Z;
  else
    DamageVelocity.X = ahead(Across).X;
  for (int i = 0; i < 2; ++i) {
    int size = Game1::Next(1, 3);
    Vector3 at = Position + Vector3{Game1::Next(-16, 16), 0, Game1::Next(12)};
    Vector3 speed{Game1::RandomFloat(50, 100, 100), 0, Game1::RandomFloat(-100, 0, 100)};
    traces::mote(at, speed, size);
  }
  // The update that passes 350 ms still strikes below, as nothing returns here.
  if ((DashTimer += time.ms) > Length) {
    ClearPlayer();
    DamageTimer = Grace;
  }

  Rectangle hit = area(*this);
  ++SwordSwipeNumber;
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (!enemy->isInReach() || !enemy->GetRectangle().Intersects(hit)) continue;
    enemy->DamageMe(Position, SwordLevel == 3 ? 2 : 1, Force);
    // Set after DamageMe, so this push is the one that stays. Height is left out to keep it level.
    Vector3 away = enemy->Position - Position;
    enemy->DamageVelocity = Vector3{away.X, 0, away.Z}.Normalized() * ThrownBack;
  }
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->GetRectangle().Intersects(hit)) mow(*thing);
  }
  return true;
}
