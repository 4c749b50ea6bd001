
/*
 * These tools put the player into a state and leave the rest to what runs on it. The shovel tests
 * the ground before it starts her digging, and the rod clears what was left of the last cast. The
 * teleporter takes two presses, told apart by RexTeleport_State: the first stores her position,
 * the second sets her leaving.
 */
#include "core/player/Player.h"
#include "core/things/PickUpableGeneric.h"
#include "core/ui/Map.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace {

// She digs where there is soil and nothing stands.
class E_Shovel final : public EquipableItem {
 public:
  E_Shovel() : EquipableItem(ItemList::Shovel, "Shovel") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    // The spot is 32 further down the level than she stands, whichever way she faces.
    if (!canDig({raze.Position.X, 0, toInt(raze.Position.Z) + 32})) return Game1::playSoundCue("ding_2");
    raze.ClearPlayer();
    raze.CurrentAnimation = Animations::Shoveling;
    HoldDownTimer = 0;
    RechargeTimer = RechargeTimeDefault;
  }

 private:
  static bool canDig(Vector3 at) {
    const Level& level = *Game1::CurrentLevel;
    // "ouse" finds both "House" and "house" in a level's name.
    const bool indoors =
        Game1::LevelName.find("ouse") != std::string::npos || Game1::Mapper->Map_CurrentNum != 0;
    const Point spot{toInt(at.X), toInt(at.Z)};
    // The hole is 64 wide, but soil is tested only 24 to each side of its middle, so it may reach
    // 8 past the soil at either end.
    const Rectangle hole{spot.X - 32, spot.Y - 12, 64, 24};
    if (indoors || level.codeAt(at) != ground::Floor) return false;
    for (float x : {-24.f, 24.f})
      for (float z : {-12.f, 12.f})
        if (!level.isSoil(at + Vector3{x, 0, z})) return false;
    // Scenery is in the way only if it covers the middle of the hole; a thing, as soon as it
    // touches the hole at all.
    for (Rectangle scenery : level.Coll_Anims) {
      if (scenery.Contains(spot)) return false;
    }
    for (const LevelObject* thing : level.LevelObjects) {
      if (isInTheWay(*thing) && thing->GetRectangle().Intersects(hole)) return false;
    }
    return true;
  }

  // The list is for kinds that count even when they neither block enemies nor can be picked up.
  static bool isInTheWay(const LevelObject& thing) {
    constexpr KindName others[] = {"SwitchHit",  "SwitchPressure", "CemeterySwitch",
                                   "Portal",     "RaisingWall",    "NPC",
                                   "FrogStatue", "SwordInStone",   "PlayerHorse"};
    return thing.Enemy_Collidable || dynamic_cast<const PickUpableGeneric*>(&thing) || thing.isOneOf(others);
  }
};

ITEM_KIND(E_Shovel);

class E_FishingRod final : public EquipableItem {
 public:
  E_FishingRod() : EquipableItem(ItemList::FishingRod, "FishingRod") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    // Soon after a blow she can't fish. A DamageTimer below 100 lets her, and is set to zero with
    // the rest.
    if (raze.DamageTimer >= 100) return;
    Game1::playSoundCue("hop_9");
    raze.Se = raze.Direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    raze.CurrentAnimation = Animations::Fishing;
    raze.Timer = raze.LureHeldDown = raze.LureState = raze.DamageTimer = 0;
    raze.LurePosition = raze.LureVelocity = {};
    raze.RopePositions.clear();
    EquipableItem::Pressed();
  }
};

ITEM_KIND(E_FishingRod);

// First it leaves a beacon, then it takes her back there.
class E_RexTeleport final : public EquipableItem {
 public:
  E_RexTeleport() : EquipableItem(ItemList::RexTeleporter, "Teleporter") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    // Leaving is the highest state, so presses are ignored while she is on her way.
    if (!raze.hasEnergy() || raze.RexTeleport_State > Placed) return;
    Game1::makeLightOrb(raze.Position, 8, 0.5f, 0, 2);
    Game1::makeParticleExplosion(raze.Position, Color::White, 15, 10, 0.25f);
    raze.RexTeleport_LifeTimer = 0;
    // Only the journey costs energy; leaving the beacon just requires that she has some.
    if (raze.RexTeleport_State == Placed) {
      Game1::playSoundCue(cue::MagicSplash);
      raze.CurrentAnimation = Animations::Teleporting;
      raze.RexTeleport_State = Leaving;
      raze.Frame = raze.Timer = 0;
      raze.RemoveEnergy(20);
    } else {
      Game1::playSoundCue(cue::AnswerChosen);
      raze.RexTeleport_Position = raze.PositionV2();
      raze.RexTeleport_Timer = raze.RexTeleport_Frame = 0;
      raze.RexTeleport_State = Placed;
    }
  }

 private:
  // The order matters, as Pressed compares with >. Any state below Placed means that no beacon
  // stands.
  enum { Placed = 1, Leaving };
};

ITEM_KIND(E_RexTeleport);

}  // namespace
