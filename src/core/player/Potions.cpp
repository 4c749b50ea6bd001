/*
 * Plays the drinking pose and sets off what each potion does. DrinkPotionBase stores PotionType
 * and starts the pose; drink then counts frames until the bottle is empty, swaps it for an empty
 * jar and calls feelPotion. A bottle is recorded both in Inventory and in an ability slot, with
 * AbilityIndex linking the two, so swapJar and emptyBottle have to keep them in step. Effects
 * start timers, set refill counters or build a shield.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/ui/GUI.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace potions {

constexpr int DragonheartTime = 30000, SpeedsterTime = 40000;
// MushroomTime starts ReduceMagicCostTimer, StrengthTime starts DoubleDamageTimer and SlowTime
// starts Game1::TimeDeltaTimer.
constexpr int MushroomTime = 20000, StrengthTime = 30000, SlowTime = 10000;
constexpr int SipTime = 80, Empty = 8;

void shimmer(Vector3 at) {
  Game1::makeParticleExplosion_Circle(at, Color::White, 20, 4, 0.5f);
  Game1::makeLightOrb(at, 10, 0.5f, 0, 0);
  Game1::makeRadialLight(at, Color::White, 7, 1, 0, 0.1f);
}

}  // namespace potions

// She stands and drinks; the bottle works when it is empty.
void Player::DrinkPotionBase(ItemList potion) {
  // drink relies on Frame starting at 0, both for its sounds and for counting up to Empty.
  Frame = Timer = 0;
  CurrentAnimation = Animations::DrinkPotion;
  PotionType = potion;
}

bool Player::drink(GameTime time) {
  using namespace potions;
  if (CurrentAnimation != Animations::DrinkPotion) return false;
  Velocity = DamageVelocity = {};
  if (!frameIsOver(time.ms, SipTime)) return true;
  // Only the step that leaves frame 0 schedules the sounds, so they are set up once per drink.
  if (Frame++ == 0) tweener.after(0.4f).repeat(2).begins(this, [] { Game1::playSoundCue(cue::Plip); });
  // Reached on the eighth step. The pose lasts one step more, until Frame is 9 and ClearPlayer
  // ends it.
  if (Frame == Empty) {
    emptyBottle();
    feelPotion();
  }
  if (Frame > Empty) ClearPlayer();
  return true;
}

// Changes the first matching jar and returns false, touching nothing, if there is none.
bool Player::swapJar(ItemList from, ItemList to) {
  const auto bottle = std::find(Inventory.begin(), Inventory.end(), from);
  if (bottle == Inventory.end()) return false;
  *bottle = to;
  // A slot follows only if it points at this very place and still holds the old kind; another jar
  // of the same kind stays as it is.
  for (int slot : {0, 1})
    if (AbilityIndex[slot] == int(bottle - Inventory.begin()) && Ability[slot]->ListType == from)
      Ability[slot] = makeItem(to);
  return true;
}

void Player::emptyBottle() {
  // The slot she drank from is tried first. Only one slot is emptied, even if both hold this
  // potion.
  for (int slot : {PotionSlot, 1 - PotionSlot}) {
    if (Ability[slot]->ListType != PotionType) continue;
    Ability[slot] = makeItem(ItemList::Jar_Empty);
    int& place = AbilityIndex[slot];
    bool isThere = place >= 0 && place < int(Inventory.size()) && Inventory[place] == PotionType;
    // The stored place may be out of range or name another item, such as place 5 in an inventory
    // of 4. It is then looked up again, and -1 means no inventory entry is changed.
    if (!isThere) {
      auto found = std::find(Inventory.begin(), Inventory.end(), PotionType);
      place = found == Inventory.end() ? -1 : int(found - Inventory.begin());
    }
    if (place >= 0) Inventory[place] = ItemList::Jar_Empty;
    return;
  }
}

void Player::feelPotion() {
  using namespace potions;
  switch (PotionType) {
    case ItemList::Jar_Health:
      RefillHearts = 10;
      return Game1::playSoundCue(cue::HealthFlows);
    case ItemList::Jar_ReduceCost:
      ReduceMagicCostTimer = MushroomTime;
      return Game1::playSoundCue(cue::MagicBubbles);
    case ItemList::Jar_DoubleDamage:
      DoubleDamageTimer = StrengthTime;
      return Game1::playSoundCue(cue::Transformation);
    case ItemList::Jar_SlowTime:
      Game1::makeRadialLight(Position, Color::White, 7, 1, 0, 0.1f);
      Game1::TimeDeltaTimer = SlowTime;
      return Game1::playSoundCue(cue::TimeSlows);
    case ItemList::Jar_BubbleShield:
      return MakeBubbleShield();
    case ItemList::Jar_ArmorOrbs:
      return MakeOrbShield();
    case ItemList::Jar_Resurrection:
      return Game1::Gui->DrankResurrectionPotion();
    case ItemList::Jar_Ghost:
      return GhostMe();
    case ItemList::Jar_Fire:
      return MakeDragonheart();
    case ItemList::Jar_Speedster:
      return MakeSpeedster();
    case ItemList::Jar_Sludge:
      RefillHearts = 1;
      RefillAFewHearts = 6;
      return;
    default:
      return;
  }
}

void Player::MakeOrbShield() {
  // Drinking again replaces the old orbs instead of adding to them.
  shieldOrbs.clear();
  Game1::playSoundCue(cue::TurnsToStone);
  potions::shimmer(Position);
  // Eight steps of an eighth turn close the circle: orb 2 starts at 90 degrees, orb 7 at 315.
  for (int i = 0; i < 8; ++i) shieldOrbs.push_back(makeShieldOrb(Position, i * MathHelper::PiOver4));
}

void Player::MakeBubbleShield() {
  // Any value above zero marks the bubble as active, which is what closeShields tests.
  bubbleShieldTimer = 1;
  bubbleShieldCount = 0;
  Game1::playSoundCue(cue::MagicBubbles);
  potions::shimmer(Position);
  openBubble();
}

void Player::openBubble() {
  shieldAlpha = shieldScale = 0;
  // Grows to 4 first; the endless swing between 4 and 4.2 is started from the callback so the two
  // never pull at shieldScale together.
  shieldTweener.tween(this, 0.2f).to(shieldScale, 4).ease(Ease::SineInOut).then(this, [this] {
    shieldTweener.tween(this, 0.5f).to(shieldScale, 4.2f).ease(Ease::SineInOut).reflect().forever();
  });
  shieldTweener.tween(this, 0.2f).to(shieldAlpha, 1).ease(Ease::SineInOut);
}

// The shields stay in force: the timer and the orbs are left alone. Cancelling first stops the
// endless swing, which would otherwise fight the new opening over shieldScale.
void Player::closeShields() {
  if (bubbleShieldTimer > 0) {
    shieldTweener.cancel();
    openBubble();  // not before she moves again
  }
  if (bubbleShieldTimer > 0 || !shieldOrbs.empty()) potions::shimmer(Position);
  aura = 0;
}

void Player::MakeDragonheart() {
  DragonheartTimer = potions::DragonheartTime;
  Game1::playSoundCue(cue::FireCatches);
  Game1::makeLightOrb(Position, 10, 0.3f, 0, 4);
  Game1::makeParticleExplosion_Circle(Position + Vector3{0, 16, 0}, Color::Yellow, 8, 5, 0.1f);
}

void Player::MakeSpeedster() {
  SpeedsterTimer = potions::SpeedsterTime;
  Game1::playSoundCue(cue::RodWhips);
  Game1::makeRadialLight(Position, Color::White, 7, 0.2f, 0, 0.1f);
  Game1::makeLightOrb(Position, 10, 0.1f, 0, 4);
}
