#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A thin post that bars the way until the player's sword has been upgraded.
class WoodPost final : public LevelObject {
 public:
  explicit WoodPost(Vector3 at) : LevelObject("WoodPost", at) {
    Size = {4, 0, 4};
    Collidable = Enemy_Collidable = Breakable = true;
    PlayerSlideOff = false;
  }

  // Only the sword's level decides, whatever the weapon: a bomb set off with the first sword in hand throws
  // the player back, too.
  void WeaponCollision(int, WeaponTypes) override {
    if (Frame != Standing) return;
    if (Game1::player->SwordLevel > 1)
      breakOff();
    else if (Game1::player->SwordLevel == 1)
      jarPlayer();
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {8 * Frame, 0, 8, 16},
                        .origin = {4, 14},
                        .scale = Scale,
                        .depth = Zdepth + Position.Z});
  }

 private:
  enum { Standing, Stump };

  void breakOff() {
    Frame = Stump;
    Collidable = Enemy_Collidable = false;
    Game1::playSoundCue(cue::WoodGives);
    spawn<Giblet>(Position, Game1::GetRandomVelocity(2, 5, 4, 6), 77);
    remember(*this);
  }

  void jarPlayer() {
    Game1::playSoundCue(cue::BladeJars);
    Game1::player->DamageMe(Position, 0, 4);
  }
};

OBJECT_KIND(WoodPost);

}  // namespace
