#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A subject of the Chipmunk King: it blinks, and stares at her while she stands before the throne.
class CKChipmunk final : public LevelObject {
 public:
  explicit CKChipmunk(Vector3 at) : LevelObject("CKChipmunk", at) {
    Size = {6, 6, 6};
    Frame = EyesOpen;
    if (Position.X > float(Game1::CurrentLevel->Width * 32)) Se = SpriteEffects::FlipHorizontally;
  }

  void Update(GameTime time) override {
    const int ms = slowed(time);
    if (frameIsOver(ms, 1700)) Frame = Frame == EyesOpen ? EyesShut : EyesOpen;
    if (Game1::player->Position.Z < Position.Z + 32)
      stare = 1;
    else if (stare > 0 && (stare += ms) > 1000)
      stare = 0;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {16 * (stare > 0 ? int(Turned) : Frame), 16 * Row, 16, 16},
                        .origin = {8, 13},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
  }

 private:
  enum { Turned = 1, EyesOpen, EyesShut };

  int stare = 0;  // 1 while it sees her, then the ms for which it looks on
};

OBJECT_KIND(CKChipmunk);

}  // namespace
