/*
 * Carries her to the beacon that she placed and checks whether the ground there still holds.
 * RexTeleport_State leads the way: jumpToBeacon plays the animation once while leaving, calls
 * arriveAtBeacon, plays it again while arriving and then frees her. RexTeleport_Position is flat,
 * so its Y is the world's Z.
 */
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

// The teleporter takes her back to the beacon that she has left: she fades there and appears here.
namespace beacon {

enum States { None, Placed, Leaving, Arriving };

constexpr int FrameTime = 30, Frames = 10;

// A spiked log that rolls over the beacon throws her out on the side it comes from.
void leaveLog(Player& raze, const LevelObject& log) {
  // Rolling right from X 200, with her size at 8, the log puts her at 200 - 16 = 184; rolling
  // left, at 200 + 64 + 16 = 280.
  Axis way = toInt(log.Velocity.Z) < 3 ? Axis::X : Axis::Z;
  float half = 2 * along(raze.Size, way);
  along(raze.Position, way) = along(log.Position, way) + (log.Velocity.X > 0 ? -half : 64 + half);
}

}  // namespace beacon

bool Player::jumpToBeacon(GameTime time) {
  using namespace beacon;
  if (CurrentAnimation != Animations::Teleporting) return false;
  // True means that the jump is still going on. Each half takes ten frames of 30 milliseconds, and
  // arriveAtBeacon sets Frame back to 0 for the second.
  if (!frameIsOver(time.ms, FrameTime) || ++Frame < Frames) return true;
  if (RexTeleport_State == Leaving) {
    arriveAtBeacon();
  } else {
    RexTeleport_State = None;
    ClearPlayer();
  }
  return true;
}

void Player::takeBackBeacon() {
  if (RexTeleport_State == beacon::None) return;
  RexTeleport_State = beacon::None;
  Game1::makeLightOrb({RexTeleport_Position.X, 0, RexTeleport_Position.Y}, 6, 0.5f, 0, 0);
}

// Bridges turn away, slabs fall, rafts sink, the tide comes in, and gates shut.
bool Player::hasBeaconGround() const {
  const Point place{toInt(RexTeleport_Position.X), toInt(RexTeleport_Position.Y)};
  const auto isOn = [&](const LevelObject& thing) { return thing.GetRectangle().Contains(place.X, place.Y); };
  bool isFree = true, isBorne = false;
  eachThing("DoorGate", [&](const LevelObject& gate) { isFree &= isOpen(gate) || !isOn(gate); });
  // A platform bears the beacon only while its Scale is above 3.
  eachThing("MovingPlatform", [&](const LevelObject& deck) { isBorne |= deck.Scale > 3 && isOn(deck); });
  const int code = Game1::CurrentLevel->codeAt({RexTeleport_Position.X, 0, RexTeleport_Position.Y});
  const bool isGone = ground::isPit(code) || code == ground::DeepWater || code == ground::Rim;
  // A deck makes up for lost ground, but not for a shut gate over the place.
  return isFree && (isBorne || !isGone);
}

void Player::arriveAtBeacon() {
  Game1::playSoundCue(cue::LightGathers);
  RexTeleport_State = beacon::Arriving;
  Frame = 0;
  Position = {RexTeleport_Position.X, 0, RexTeleport_Position.Y};
  const Level& level = *Game1::CurrentLevel;
  // She hasn't walked here, so what she stands in is worked out afresh rather than kept from the
  // place she left.
  InWater = InGrass_Mire = false;
  InWater_Blue = ground::isWater(level.codeAt(Position)) && !level.isBank(Position);
  InSurf = level.isLapped(Position);
  InGrass = 0;
  List<LevelObject*>& things = Game1::CurrentLevel->LevelObjects;
  for (LevelObject* thing : things) {
    if (thing->is("SpikeLog") && thing->GetRectangle().Intersects(GetRectangle()))
      beacon::leaveLog(*this, *thing);
  }
  // Runs after the logs have moved her, because her box decides what has to go. Loads and the
  // horse vanish in smoke instead of overlapping her.
  things.removeIf([&](LevelObject* thing) {
    bool gives = dynamic_cast<PickUpableGeneric*>(thing) || thing->is("PlayerHorse");
    if (!gives || !thing->GetRectangle().Intersects(GetRectangle())) return false;
    spawn<SmokePuff>(thing->Position + Vector3{0, 16, 0}, 4.f, 4.f, false);
    return true;
  });
  Game1::makeLightOrb(Position, 8, 0.5f, 0, 2);
  Game1::makeParticleExplosion(Position, Color::White, 15, 10, 0.25f);
}
