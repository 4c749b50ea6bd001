/*
 * Thins out a part of the picture step by step while it would cover somebody of note, and brings
 * it back when it covers nobody.
 */
#include "core/ui/Pane.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "state/Game1.h"

namespace pane {

bool hides(Rectangle place, Vector3 at) {
  // A figure is taken as 72 wide, from 88 above its feet to 16 below. Feet above the picture's top
  // don't count.
  const Vector2 feet = Game1::Camera->GetTransformation() * standing(at);
  return feet.Y > 0 && place.Intersects({toInt(feet.X) - 36, toInt(feet.Y) - 88, 72, 104});
}

}  // namespace pane

void Pane::Update(Rectangle place) {
  constexpr int Near = 400;  // from there they attack
  const Player& player = *Game1::player;
  bool hidesSomebody =
      pane::hides(place, player.Position) || pane::hides(place, player.Position + player.ahead(48));
  for (const Enemy* enemy : Game1::CurrentLevel->Enemies)
    hidesSomebody |= enemy->Alive && enemy->isShown() && enemy->DistanceTo(player.Position) < Near &&
                     pane::hides(place, enemy->Position);
  // She looks for them from across the mill.
  if (!Game1::isOutdoors(Game1::LevelName))
    eachThing("ChickenPUG",
              [&](const LevelObject& hen) { hidesSomebody |= pane::hides(place, hen.Position); });
  // From 1 down to 0.35 takes 13 calls, and as many back.
  alpha = std::clamp(alpha + (hidesSomebody ? -0.05f : 0.05f), 0.35f, 1.f);
}
