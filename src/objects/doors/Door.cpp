/*
 * Leads her out of a level by a rectangle on the floor. Velocity.X holds the side it faces and
 * Velocity.Y its kind, so neither is a speed. Update notes where she stood and whether she has let
 * go of the button or stepped out; onCollision reads those notes and then ignores her, holds her
 * back in keepOut or sends her off in take. Both take and FallThrough close the picture first and
 * then call leave, which sets the destination.
 */
#include <algorithm>
#include <cstdlib>
#include <optional>

#include "core/effects/Charge.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/List.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

// An unseen rectangle that leads into another level, where the door with the same number is. Without a level
// it is locked.
class Door final : public LevelObject {
 public:
  explicit Door(Vector3 at) : LevelObject("Door", at, false) {
    Velocity.X = facing::Up;
    Size = {16, 0, 16};
    TwoDimentional = Collidable = Enemy_Collidable = true;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key != "nextLevelName") return false;
    nextLevelName = value;
    return true;
  }

  // Under some pits lies a level.
  bool FallThrough() {
    if (kind() != doorType::Pit || faces() != facing::Up) return false;
    closeOverIt();
    leave(*Game1::player);
    return true;
  }

  bool isPassedOver() const override { return kind() == doorType::Pad; }
  void onCollision(Axis axis, Player& player) override {
    if (player.Health <= 0) return keepOut(axis, player);
    // In these cases she passes as if nothing were there. A pad waits until she has been off it
    // once, or arriving on it would send her straight back.
    if ((kind() == doorType::Plain && player.InWater) || kind() == doorType::Pit ||
        (kind() == doorType::Pad && !steppedOut))
      return;
    if (nextLevelName.empty() || player.PickedUpObject || player.DraggingObject || player.RidingHorse ||
        player.isThrown || isHeldOn()) {
      if (kind() != doorType::Pad) keepOut(axis, player);
      return;
    }
    // Nothing happens yet: she walks on until she is well inside, and a fade under way can't start
    // a second departure.
    if (Game1::FadeOut || Game1::FadeAlpha > 0 || !isWellInside(player.Position)) return;
    take(player);
  }

  void Update(GameTime) override {
    const Player& raze = *Game1::player;
    stoodAt.reset();
    if (GetRectangle().Intersects(raze.GetRectangle())) stoodAt = raze.Position;
    // Once set it stays, so pressing the same way again takes her out.
    if (!Player::steersTo(wayOut())) letGo = true;
    if (steppedOut) return;
    if (kind() == doorType::Pad) steppedOut = isOutside(16);
    if (kind() == doorType::Pit && isOutside(4)) {
      steppedOut = true;
      Game1::CurrentLevel->setCodeAt(Position, ground::Pit);  // nobody climbs back
    }
  }

  void Draw_Lights(SpriteBatch& batch) override {
    if (kind() != doorType::Pad) return;
    DrawCall beam{.at = lying(Position) + Vector2{32, 32},
                  .cell = {1024, 696, 32, 141},
                  .colour = Color::White * 0.8f,
                  .origin = {16, 105}};
    batch.Draw(Game1::masterTileset, beam);
    beam.cell = {1024, 840, 32, 15};
    beam.origin = {16, 7};
    batch.Draw(Game1::masterTileset, beam);
  }

 private:
  int kind() const { return toInt(Velocity.Y); }
  int faces() const { return toInt(Velocity.X); }
  // Opposite sides are two apart in a ring of 1 to 4: 1 gives 3, and 4 gives 2. Odd sides lie
  // along Z, even ones along X.
  int wayOut() const { return (faces() + 1) % 4 + 1; }  // she leaves against the side that the door faces

  // The button by which she came in through it may lead back, too.
  bool isHeldOn() const {
    // Holds only for the door she arrived by, and until she first stops pressing that way;
    // meanwhile the door acts like a locked one.
    return !letGo && Game1::FadeNewDoorNumber == IDNumber &&
           Game1::Globals->PlayerDoorDirection == wayOut() && Player::steersTo(wayOut());
  }

  bool isWellInside(Vector3 at) const {
    // A door with Size.X 16 is 64 wide and leaves her middle a strip from 19 to 45, both ends
    // excluded. With a Size.X of 9 or less there is no such strip, and it could never take her.
    return Position.X < at.X - 19 && at.X + 19 < Position.X + 4 * Size.X && Position.Z < at.Z - 7 &&
           at.Z + 7 < Position.Z + 4 * Size.Z;
  }
  bool isOutside(int margin) const {
    const Rectangle box = GetRectangle();
    const Vector2 at = Game1::player->PositionV2();
    return !Rectangle{box.X - margin, box.Y - margin, box.Width + 2 * margin, box.Height + 2 * margin}
                .Contains(toInt(at.X), toInt(at.Y));
  }

  // Whoever stands in it already gets no further, and is moved back to its threshold, but neither thrown nor
  // moved into somebody behind.
  void keepOut(Axis axis, Player& player) {
    const Axis way = faces() % 2 ? Axis::Z : Axis::X;
    const float out = faces() == facing::Right || faces() == facing::Down ? 1 : -1;
    float& at = along(player.Position, way);
    if (!stoodAt) {
      // Whoever slips round somebody before it comes over the threshold from the side.
      const float threshold = along(Position, way) + (out > 0 ? 4 * along(Size, way) : 0);
      // For a door facing Down at Z 100 with Size.Z 16, the threshold is 164. If her own Size.Z is
      // 6, she has slipped once she is beyond 172, and the contact is then handled along Z,
      // whichever axis was reported.
      const bool hasSlipped = (at - threshold) * out > 2 * along(player.Size, way) - 4;
      return LevelObject::onCollision(hasSlipped ? way : axis, player);
    }
    constexpr float Back = 2;
    const float stood = along(*stoodAt, way), gone = (at - stood) * out;
    if (axis != way || gone >= Back) return;
    // This writes into player.Position, so hasRoomFor tests the new place. Facing Down, with 150
    // noted and her now at 147, gone is -3: she is put at 152, or at 150 if there is no room, and
    // her inward speed is dropped.
    at = stood + out * Back;
    if (!hasRoomFor(player)) at = stood + out * std::max(gone, 0.f);
    if (gone < 0) along(player.Velocity, way) = 0;
  }

  // As if there were no door.
  bool hasRoomFor(const Player& player) {
    // Otherwise the test could run into this very door and refuse the step.
    Collidable = false;
    const bool isFree = player.PositionClear(player.GetRectangle());
    Collidable = true;
    return isFree;
  }

  void take(Player& player) {
    closeOverIt();
    player.DamageVelocity = player.Velocity = {};
    if (kind() != doorType::Swimming && player.ghostTimer < 1) player.ClearPlayer();
    clearChargeGlow();
    if (kind() == doorType::Pad)
      beamUp(player);
    else if (kind() != doorType::Swimming)
      walkThrough(player);

    const int way = wayOut();
    leave(player);
    // This is 16 below the door's middle: with a Size.Z of 16, 48 below Position.Z.
    if (kind() == doorType::Plain && way % 2 == 0) player.DoorZ = toInt(Position.Z) + 16 + 2 * toInt(Size.Z);
    player.EnteringDoorDirection = player.Direction = way;
    // Must follow the line above, since it reads player.Direction. It also replaces the pose that
    // walkThrough chose.
    if (player.InWater) swimThrough(player);
  }

  void leave(Player& player) {
    // A pad sets no fade here; beamUp has set TeleportOut for it instead.
    if (kind() != doorType::Pad) {
      Game1::FadeOut = player.EnteringDoor = true;
      Game1::FadeAlpha = 1;
      player.EnteringDoorAmount = 64;
    }
    Game1::setDestination(nextLevelName, IDNumber, kind());
  }

  // The picture closes over the door, from beyond every edge of the screen.
  void closeOverIt() {
    if (kind() == doorType::Wide) {
      Game1::TransitionType = Game1::Transitions::FadeBlack;
      return;
    }
    Game1::aimCurtain({toInt(Position.X) + 2 * toInt(Size.X), toInt(Position.Z) + 2 * toInt(Size.Z)});
  }

  void beamUp(Player& player) {
    player.Se = SpriteEffects::None;
    player.FakeTeleport = player.TeleportOut = true;
    player.CurrentAnimation = Animations::Teleport;
    Game1::playSoundCue(cue::Heartbeat);
  }

  void walkThrough(Player& player) {
    const bool sideways = faces() % 2 == 0;
    // Facing Right means that she walks left, which is the mirrored picture. Stairs in a side wall
    // mirror her either way.
    player.Se = faces() == facing::Right || (kind() == doorType::Stairs && sideways)
                    ? SpriteEffects::FlipHorizontally
                    : SpriteEffects::None;
    if (kind() == doorType::Stairs) {
      player.CurrentAnimation = Animations::Run_Up;
    } else {
      const float along = sideways ? player.Position.Z - Position.Z : player.Position.X - Position.X;
      Game1::FadeNewDoorSidePosition = toInt(along);
      player.CurrentAnimation = sideways                ? Animations::Run_Side
                                : faces() == facing::Up ? Animations::Run_Down
                                                        : Animations::Run_Up;
    }
    // Comes last, since a ghost keeps its look whichever way it walks.
    if (player.ghostTimer > 0) player.CurrentAnimation = Animations::Ghost;
  }

  static void swimThrough(Player& player) {
    player.Se = player.Direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    player.CurrentAnimation = player.Direction == facing::Up     ? Animations::Swim_Up
                              : player.Direction == facing::Down ? Animations::Swim_Down
                                                                 : Animations::Swim_Side;
  }

  std::string nextLevelName;
  bool steppedOut = false;         // since she came in through it
  bool letGo = false;              // of the button that leads out by it
  std::optional<Vector3> stoodAt;  // if she was in it
};

OBJECT_KIND(Door);

}  // namespace

OBJECT_STEP(Door, FallThrough);
