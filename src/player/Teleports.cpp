#include "game/Game1.h"
#include "player/Player.h"
#include "world/FadeController.h"

// She grows again where a portal has brought her.
void Player::portalIn() {
  tweener.finish();
  tweener.tween(this, 0.8f, 1).to(Scale, 4).ease(Ease::SineOut);
  for (float delay : {1.f, 1.25f})
    tweener.after(delay).then(this, [this] { Game1::makeLightOrb(Position, 20, 0.5f, 0, 4); });
  Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.7f, 0.2f, true, 1);
}
