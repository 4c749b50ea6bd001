/*
 * Slides a blade along the line that Shuttle keeps, and hurts her or an enemy through the two
 * collision handlers. Each step it also turns the blade and breaks the pots it runs into. The
 * direction that a level gives decides both its size and its picture.
 */
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/PickUpableGeneric.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Motion.h"

namespace {

// A blade that runs to and fro in its slot and cuts whoever stands there, enemies, too.
class FloorSaw final : public Shuttle {
 public:
  explicit FloorSaw(Vector3 at) : Shuttle("FloorSaw", at, 4) {
    Size = {14, 0, 4};
    Collidable = Enemy_Collidable = true;
  }

  void Init() override {
    // The base must note the starting point, or the blade would run around the wrong place. The
    // direction is read here and not in the constructor, which knows just the default one.
    Shuttle::Init();
    if (!runsAcross()) Size = {6, 0, 12};
  }

  void onCollision(Axis, Player& raze) override { raze.DamageMe(Position, 1, 8); }
  void onCollision(Axis, Enemy& enemy) override { enemy.DamageMe(Position, 1, 8); }

  void Update(GameTime time) override {
    if (trapsRest()) return;
    if (frameIsOver(slowed(time), 40)) Frame = (Frame + 1) % 4;
    // run() tells of an end in the step where it turns, so the sound comes once a turn.
    if (run(Game1::TimeDelta) != OnItsWay) Game1::playSoundCue("hop_4", Position);
    breakPots(GetRectangle());
  }

  void Draw(SpriteBatch& batch) override {
    const bool across = runsAcross();
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {17 * Frame, across ? 0 : 10, 17, 10},
                        .rotation = across ? 0 : -MathHelper::PiOver2,
                        .origin = {8, across ? 9 : 7},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Position.Z + Zdepth});
  }
};

OBJECT_KIND(FloorSaw);

}  // namespace
