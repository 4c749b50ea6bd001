#include "core/player/Player.h"
#include "core/scenes/Steps.h"
#include "core/things/Drops.h"
#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A gate in the ground or in a doorway. Others open and shut it by Gates.h. A swimmer passes over it,
// while enemies never do, open or not. Row 1 is the look for a doorway in a side wall.
class DoorGate final : public LevelObject {
 public:
  explicit DoorGate(Vector3 at) : LevelObject("DoorGate", at) {
    Size = {16, 0, 16};
    PlayerSlideOff = false;
    TwoDimentional = Collidable = Enemy_Collidable = true;
    Zdepth = 3.17f;
  }

  void Init() override {
    Frame = isShut() ? Shut : Open;
    // Below the arches there. The one under the arena must be seen, or its doorway would look open.
    const std::string& level = Game1::CurrentLevel->Name;
    if (level.find("castle-") != level.npos || level == "colosseum.tmx") Zdepth -= 1;
  }

  void onCollision(Axis axis, Player& player) override {
    if (isShut() && !player.InWater && !hasFallenOnHer) LevelObject::onCollision(axis, player);
  }

  void Update(GameTime time) override {
    const bool isAtHer = GetRectangle().Intersects(Game1::player->GetRectangle());
    hasFallenOnHer = isAtHer && (hasFallenOnHer || !isShut());
    const int wanted = isShut() ? Shut : Open;
    if (Frame == wanted) return;
    Timer += time.ms;
    if (Timer < 51) return;
    Timer = 0;
    if (isShut() && Frame == Open) Game1::playSoundCue("doorShut_2");
    if (!isShut() && Frame == Shut) Game1::playSoundCue("pillarUp");
    Frame += isShut() ? 1 : -1;
  }

  void Draw(SpriteBatch& batch) override {
    if (Row < 0 || Row > 3) return;
    const bool small = Row == 0;
    const Rectangle cell =
        small ? Rectangle{Frame * 16, 0, 16, 15} : Rectangle{Frame * 32, 32 * Row - 16, 32, 32};
    batch.Draw(Sprite, {.at = lying(Position) + Vector2{32, 32},
                        .cell = cell,
                        .rotation = Velocity.X * MathHelper::PiOver2,
                        .origin = small ? Vector2{8, 8} : Vector2{16, 16},
                        .depth = Zdepth});
  }

 private:
  enum { Open = 0, Shut = 7 };
  bool isShut() const { return !isOpen(*this); }

  bool hasFallenOnHer = false;  // and lets her out, to either side
};

OBJECT_KIND(DoorGate);

// A lock before the gates of a room. It takes a golden key.
class KeyDoor final : public LevelObject {
 public:
  explicit KeyDoor(Vector3 at) : LevelObject("KeyDoor", at) {
    Size = {16, 0, 16};
    Collidable = true;
    PlayerSlideOff = false;
  }

  void onCollision(Axis axis, Player& player) override {
    if (Frame == Locked && player.Keys_Gold > 0) {
      Frame = Unlocking;
      Alpha = 0.99f;
      --player.Keys_Gold;
      Game1::playSoundCue("unlock_3");
      remember(*this);
    }
    LevelObject::onCollision(axis, player);
  }

  void Update(GameTime) override {
    if (Alpha < 1) Alpha -= 0.05f;
    if (Alpha < 0 && !openedDoor) openGates();
    if (Alpha < -1) Alive = false;
  }

  void Draw(SpriteBatch& batch) override {
    if (Alpha <= 0) return;
    DrawCall part{.at = lying(Position),
                  .cell = {0, 0, 32, 16},
                  .colour = Color::White * Alpha,
                  .rotation = Size.Y * MathHelper::PiOver2 - MathHelper::Pi,
                  .origin = {16, 9},
                  .depth = Zdepth + 10};
    batch.Draw(Sprite, part);
    // The bars turn with the wall, but the lock hangs down in any.
    part.cell = {32, 0, 16, 16};
    part.rotation = 0;
    part.origin = {8, 8};
    part.depth += 0.01f;
    batch.Draw(Sprite, part);
  }

 private:
  enum { Locked, Unlocking };

  void openGates() {
    openedDoor = true;
    for (LevelObject* gate : Game1::CurrentLevel->LevelObjects) {
      if (!gate->is("DoorGate") || isOpen(*gate)) continue;
      openGate(*gate);
      shake(8);
    }
    if (Game1::CurrentLevel->Name == "temple-19.tmx") steps::CS_CanyonBossDoor::openDoor();
  }

  bool openedDoor = false;
};

OBJECT_KIND(KeyDoor);

}  // namespace
