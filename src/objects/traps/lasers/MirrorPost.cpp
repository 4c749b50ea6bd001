#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/lasers/FollowingBeam.h"
#include "state/Motion.h"

namespace {

// It throws the cyclops' own look back into its eye. Then it is hot, and of no use until it has cooled down.
class MirrorPost final : public LevelObject {
 public:
  explicit MirrorPost(Vector3 at) : LevelObject("MirrorPost", at) {
    Size = {14, 0, 10};
    Collidable = true;
    SaveToMap = false;
  }

  // The cyclops' beam ends here. True if it is thrown back, which dazes him.
  bool Reflect() {
    if (toastedAlpha < 1 || toastedAlpha > Toasted) {
      beam.age = 3400;  // it lasts while he looks here
      return true;
    }
    if (toastedAlpha > 2 && toastedAlpha < Toasted) toastedAlpha = Toasted - 1;
    return false;
  }

  void Update(GameTime time) override {
    beam.pulse(time.seconds * Game1::TimeDelta);
    if (toastedAlpha > 0) toastedAlpha -= 0.01f;
    if (toastedAlpha > 0 && toastedAlpha < Toasted) beam.goOut();
    if (beam.age < 1) return;
    toastedAlpha = Hottest;
    beam.age += slowed(time);
    if (beam.age > FollowingBeam::Over)
      beam.goOut();
    else
      beam.follow(PositionV2() + FollowingBeam::ToGlass, target(), slowed(time));
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall post{.at = lying(Position),
                  .cell = {0, 0, 16, 28},
                  .origin = {8, 19},
                  .scale = Scale,
                  .depth = Position.Z + Zdepth};
    batch.Draw(Sprite, post);
    post.cell.X = 16;
    // The glass turns black only when the beam has gone out.
    post.colour = Color::White * std::clamp(std::min(toastedAlpha, 3 * (Hottest - toastedAlpha)), 0.f, 1.f);
    post.depth += 1;
    batch.Draw(Sprite, post);
    beam.Draw(batch, Position.Z + Zdepth + 200);
  }
  void Draw_Lights(SpriteBatch& batch) override { beam.Draw_Lights(batch); }

 private:
  static constexpr float Toasted = 17, Hottest = 20;

  static Vector2 target() {
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->is("BossCyclops")) return lying(enemy->Position) - Vector2{0, 32};
    return lying(Game1::player->Position);
  }

  FollowingBeam beam{3};
  float toastedAlpha = 0;  // how hot it is
};

OBJECT_KIND(MirrorPost);

}  // namespace

OBJECT_STEP(MirrorPost, Reflect);
