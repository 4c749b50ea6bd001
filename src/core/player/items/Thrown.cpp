/*
 * A press here sends out something that then moves by itself. Energy is checked first and, for
 * some, that nothing is still in flight; after that the thing is shot, placed or sent and the
 * energy is taken. The tomahawk and the falcon also need an enemy within Sight, and without one
 * the press costs nothing. The falcon is a level object looked up at each use, so no pointer to it
 * has to survive a change of level.
 */
#include "core/player/Player.h"
#include "core/projectiles/Boomerang.h"
#include "core/projectiles/GrappleHook.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace {

// What leaves her hand and comes back to it.

class E_Boomerang final : public EquipableItem {
 public:
  E_Boomerang() : EquipableItem(ItemList::Boomerang, "Boomerang") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    // Only one can be out: presses are ignored until the last one is gone.
    if (!raze.hasEnergy() || flying<Boomerang>()) return;
    raze.newStroke();
    Game1::ControllerShaker->Shake(0.6f, 800, 0.05f);
    Game1::playSoundCue("pickUp");
    raze.ThrowTimer = Player::ThrowTime;
    // An odd direction is up or down; that way it flies at 14.5, sideways at 12.
    shoot<Boomerang>(Vector3{raze.Position.X, 32, raze.Position.Z},
                     raze.ahead(raze.Direction % 2 ? 14.5f : 12), raze.Direction);
    RechargeTimer = RechargeTimeDefault;
    raze.RemoveEnergy(20);
    EquipableItem::Pressed();
  }
};

ITEM_KIND(E_Boomerang);

constexpr int Sight = 500;  // how far an enemy can be singled out

// It is thrown only at somebody before her.
class E_Tomahawk final : public EquipableItem {
 public:
  E_Tomahawk() : EquipableItem(ItemList::Tomahawk, "Tomahawk") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    if (!raze.hasEnergy() || flying<Tomahawk>()) return;
    if (Enemy* target = nearestEnemy(raze.Position, -1, Sight, true)) {
      raze.ThrowTimer = Player::ThrowTime;
      shoot<Tomahawk>(Vector3{raze.Position.X, 24, raze.Position.Z}, *target);
      raze.bounce(4.2f, 0.1f, 1);
      RechargeTimer = RechargeTimeDefault;
      raze.RemoveEnergy(20);
    }
    // The base class gets the press even if there was nobody to throw at.
    EquipableItem::Pressed();
  }
};

ITEM_KIND(E_Tomahawk);

// The falcon that goes with her, sent at the nearest enemy.
class E_Falcon final : public EquipableItem {
 public:
  // falcon() reads CurrentLevel, so the test for a level has to stand before it. A living bird is
  // not doubled when the item is made again.
  E_Falcon() : EquipableItem(ItemList::Falcon, "Falcon") {
    // A new level brings it along by itself; a save is read before there is one.
    if (!Game1::player || !Game1::CurrentLevel || falcon()) return;
    Game1::CurrentLevel->place("PlayerFalcon", Game1::player->Position + Vector3{-32, 0, 0});
  }

  void Pressed() override {
    Player& raze = *Game1::player;
    // A tomahawk in flight holds the falcon back, too.
    if (!raze.hasEnergy() || flying<Tomahawk>()) return;
    // The enemy found only decides whether the bird goes; it isn't passed on to it.
    if (nearestEnemy(raze.Position, -1, Sight)) {
      Game1::playSoundCue(cue::FalconCall);
      if (LevelObject* bird = falcon()) steps::PlayerFalcon::AttackEnemies(*bird);
      raze.bounce(4.2f, 0.1f, 1);
      RechargeTimer = RechargeTimeDefault;
      raze.RemoveEnergy(20);
    }
    EquipableItem::Pressed();
  }

 private:
  // A dead bird may still be in the list, hence the test of Alive. Null if there is none, which
  // callers have to check.
  static LevelObject* falcon() {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->is("PlayerFalcon") && thing->Alive) return thing;
    }
    return nullptr;
  }
};

ITEM_KIND(E_Falcon);

class E_GrappleHook final : public EquipableItem {
 public:
  E_GrappleHook() : EquipableItem(ItemList::GrappleHook, "GrappleHook") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    if (!raze.hasEnergy()) return;
    raze.Grappling = 1;
    Game1::playSoundCue(cue::ChainFlies);
    // Facing down, the hook starts 8 further along Z than she stands.
    const Vector3 from = raze.Position + Vector3{0, 0, raze.Direction == facing::Down ? 8 : 0};
    shoot<GrappleHook>(from, raze.ahead(GrappleHook::Speed), raze.Direction);
    raze.RemoveEnergy(10);
  }
};

ITEM_KIND(E_GrappleHook);

// Three bees that fight for her.
class E_BeeSwarm final : public EquipableItem {
 public:
  E_BeeSwarm() : EquipableItem(ItemList::BeeMedallion, "BeeSwarm", 500) {}

  void Pressed() override {
    Player& raze = *Game1::player;
    if (!raze.hasEnergy()) return;
    RechargeTimer = RechargeTimeDefault;
    raze.RemoveEnergy(80);
    Game1::playSoundCue(cue::BeesBuzz);
    Game1::playSoundCue("poof");
    // Each bee draws its own offset, within 48 on both axes, so they start scattered around her.
    for (int i = 0; i < 3; ++i)
      Game1::CurrentLevel->place("BeePlayer",
                                 raze.Position + Vector3{Game1::Next(-48, 48), 0, Game1::Next(-48, 48)});
  }
};

ITEM_KIND(E_BeeSwarm);

}  // namespace
