/*
 * Grows a bridge out of its root, piece by piece, once the player stands close behind it. Velocity
 * is no motion here: X holds the direction, Y the full length and Z the length so far, while
 * Size.Y tells whether growth has begun. Update waits for her, calls start once and then lengthens
 * the bridge; Draw shows one piece for each whole unit of length.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A bridge that grows over a gap as she comes near its root.
class ExtendABridge final : public LevelObject {
 public:
  explicit ExtendABridge(Vector3 at) : LevelObject("ExtendABridge", at) {
    Size = {16, 0, 16};
    Enemy_Collidable = true;
    Velocity = {facing::Right, 4, 1};
  }

  // One that was there already stands from the start.
  void Init() override {
    // Marked as growing and already at full length, it is neither started nor lengthened by
    // Update.
    if (length() >= fullLength()) Size.Y = 1;
  }

  bool isPassedOver() const override { return true; }
  void Update(GameTime) override {
    if (!isGrowing()) {
      if (GetDistanceToPlayer() < 84 && isAtRoot(Game1::player->Position)) start();
    } else if (length() < fullLength()) {
      // At 0.2 an update, a length of 8 takes about 40 updates, and half of that while
      // SpeedsterTimer runs.
      length() += Game1::player->SpeedsterTimer > 0 ? 0.4f : 0.2f;
      if (length() >= fullLength())
        length() = float(toInt(fullLength()));
      else if (++steps % 10 == 0)
        Game1::playSoundCue(cue::Ratchet);
    }
  }

  void Draw(SpriteBatch& batch) override {
    const int direction = toInt(Velocity.X);
    // The direction indexes origins below, so anything but the four ways must be turned away
    // first.
    if (direction < facing::Up || direction > facing::Left) return;
    const bool across = direction % 2 == 0;
    constexpr Vector2 origins[] = {{8, 0}, {8, 9}, {8, 8}, {0, 9}};
    for (int i = 0; i < std::min(toInt(fullLength()), toInt(length())); ++i) {
      const int piece = i % 8;
      batch.Draw(Sprite, {.at = lying(Position + way() * float(32 * i)),
                          .cell = across ? Rectangle{8 * piece, 0, 8, 18} : Rectangle{16 * piece, 18, 16, 8},
                          .origin = origins[direction - 1],
                          .scale = Scale,
                          .depth = Zdepth + 5});
    }
  }

 private:
  // Lengths count in half cells.
  float fullLength() const { return Velocity.Y; }
  float& length() { return Velocity.Z; }
  bool isGrowing() const { return toInt(Size.Y) != 0; }

  Vector3 way() const {
    constexpr Vector3 ways[] = {{0, 0, -1}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}};
    const int direction = toInt(Velocity.X);
    return direction < facing::Up || direction > facing::Left ? Vector3{} : ways[direction - 1];
  }

  bool isAtRoot(Vector3 her) const {
    const Vector3 out = her - Position;
    // Negative means that she stands on the side away from the gap. A direction out of range makes
    // way() zero, so the bridge never starts.
    return out.X * way().X + out.Z * way().Z < 0;
  }

  // The whole gap can be walked at once; she is no faster than the bridge.
  void start() {
    Size.Y = 1;
    remember(*this);
    Vector3 cell = Position;
    Game1::CurrentLevel->setCodeAt(cell, ground::Floor);
    // A piece is 32 long and a cell 64, so two pieces cover one cell. A length of 6 lays the root
    // cell and two more.
    for (int covered = 2; covered < toInt(fullLength()); covered += 2)
      Game1::CurrentLevel->setCodeAt(cell += way() * 64, ground::Floor);
  }

  int steps = 0;
};

OBJECT_KIND(ExtendABridge);

}  // namespace
