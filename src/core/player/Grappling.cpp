#include <algorithm>

#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "core/projectiles/GrappleHook.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "state/Game1.h"

// She stands while her hook flies, and is pulled after it once it has caught hold.
namespace grappling {

constexpr float Speed = 16, Fall = 4;

}  // namespace grappling

bool Player::followHook() {
  if (Grappling <= 0) return false;
  Velocity = DamageVelocity = {};
  Position.Y = std::max(0.f, Position.Y - grappling::Fall);  // if a blow has thrown her up
  auto* hook = flying<GrappleHook>();
  if (hook && Grappling <= 1) return true;
  if (hook) {
    Grappling -= grappling::Speed;
    hook->distance -= grappling::Speed;
    Position += ahead(grappling::Speed);
    if (Grappling > 1) return true;
    hook->Alive = false;
    traces::dustAllRound(Position, Direction % 2 == 0);
  }
  // She has arrived, or the hook is lost. At the edge of a bank she gets a foot on it.
  Grappling = 0;
  const Level& level = *Game1::CurrentLevel;
  if (level.cornersOn(GetRectangle(), ground::isPit) > 0 &&
      !ground::isPit(level.codeAt(Position + ahead(16))))
    Position += ahead(8);
  RemovePlayerControls = false;
  ClearPlayer();
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) enemy->GrapplePause = 0;
  return true;
}
