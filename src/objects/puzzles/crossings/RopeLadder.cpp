#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"
#include "state/PermaListItem.h"

namespace {

// Rolled up at the top of a wall until a sword or a boomerang loosens it.
class RopeLadder final : public LevelObject {
 public:
  explicit RopeLadder(Vector3 at) : LevelObject("RopeLadder", at) {
    Size = {12, 0, 6};
    Breakable = true;
  }

  void WeaponCollision(int, WeaponTypes type) override {
    if (Frame != RolledUp || (type != WeaponTypes::Sword && type != WeaponTypes::Boomerang)) return;
    Frame = RolledUp + 1;
    Game1::playSoundCue("unlock_3");
    tweener.after(0.5f).then(this, [] { Game1::playSoundCue("land"); });
    if (Game1::LevelName != "overworld-24x16.tmx") return remember(*this);
    // The same wall stands there during the party.
    for (const char* level : {"overworld-24x16.tmx", "overworld-24x16-party.tmx"})
      Game1::Perma_Objects.push_back({level, Name, Position, 0});
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (Frame == RolledUp || Frame == Down || !frameIsOver(slowed(time), 70)) return;
    if (++Frame != ReachesGround) return;
    const Vector3 rung = Position + Vector3{4, 0, 4};
    Game1::CurrentLevel->setCodeAt(rung, ground::Ladder);
    Game1::CurrentLevel->setCodeAt(rung + Vector3{0, 0, 64}, ground::Ladder);
  }

  // Let down it hangs from the edge, and never before her.
  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {32 * Frame, 0, 32, 48},
                        .origin = {16, 11},
                        .scale = Scale,
                        .depth = Zdepth + Position.Z - (Frame == RolledUp ? 0 : 44)});
  }

 private:
  enum { RolledUp, ReachesGround = 4, Down = 7 };
};

OBJECT_KIND(RopeLadder);

}  // namespace
