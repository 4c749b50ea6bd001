#include "enemies/EyeBeam.h"

#include "game/Game1.h"
#include "player/Player.h"

bool EyeBeam::burn(Vector2 eye, Vector3 from, int ms) {
  constexpr int Aimed = 749, Creeps = 1250;
  age += ms;
  if (age > Over) return drawIn();
  const Vector2 her = Game1::player->PositionV2();
  if (age <= Aimed) aim = her;
  if (age > Creeps && Vector2::Distance(aim, her) > 16) aim += aim.DirectionTo(her) * (3 * Game1::TimeDelta);
  if (follow(eye, aim, ms)) Game1::makeLightOrb({eye.X, 0, eye.Y}, 4, 0.5f, 0, 1);
  harm(from, 2);
  return false;
}
