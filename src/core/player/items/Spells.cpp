/*
 * These items turn a press into an effect around the player at once. The two spells take the same
 * path: check the energy, set PerformingSpell and SpellTimer, stop her, spawn the effects and hand
 * over to the base class. The ball and the seeds search the level's objects instead, and what they
 * find decides whether anything happens.
 */
#include <vector>

#include "core/effects/Bursts.h"
#include "core/effects/Fires.h"
#include "core/effects/Lightning.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace {

// Two spells that only old saves still know, and three things that nobody hands out.

// Flames rise around her, first in a cross and then in a ring.
class E_FireCircle final : public EquipableItem {
 public:
  E_FireCircle() : EquipableItem(ItemList::Empty, "Fire Ring") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    if (!raze.hasEnergy()) return;
    // Her controls are taken away here as well; the lightning leaves them to her.
    raze.PerformingSpell = raze.RemovePlayerControls = true;
    raze.SpellTimer = 700;
    raze.Velocity = {};
    raze.newStroke();
    Game1::makeLightOrb(raze.Position, 10, 2, 0, 4);
    Game1::makeLightOrb(raze.Position, 10, 1, 0, 4);
    constexpr Point cross[] = {{64, 0}, {-64, 0}, {0, -64}, {0, 64}};
    // The corners lie about 90 from her (64 across and 64 deep) and the other four points 112, so
    // together they close a rough ring outside the cross at 64.
    constexpr Point ring[] = {{64, 64}, {64, -64}, {-64, -64}, {-64, 64},
                              {112, 0}, {-112, 0}, {0, -112},  {0, 112}};
    for (Point at : cross) flame(raze, at, 1);
    for (Point at : ring) flame(raze, at, 300);
    RechargeTimer = RechargeTimeDefault;
    raze.RemoveEnergy(50);
    EquipableItem::Pressed();
  }

 private:
  // The Y of a Point is depth in the level, so it becomes Z and the flame keeps her height.
  static void flame(const Player& raze, Point at, int wait) {
    spawn<FireCircle>(raze.Position + Vector3{at.X, 0, at.Y}, wait, 0.4f, true);
  }
};

ITEM_KIND(E_FireCircle);

// It strikes up to five enemies around her.
class E_Lightning final : public EquipableItem {
 public:
  E_Lightning() : EquipableItem(ItemList::Empty, "Lightning") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    if (!raze.hasEnergy()) return;
    raze.PerformingSpell = true;
    raze.SpellTimer = 200;
    raze.Velocity = {};
    // Centred on her, 300 to each side and 250 up and down. An enemy counts by its Position, not
    // by its body.
    const Rectangle around{toInt(raze.Position.X) - 300, toInt(raze.Position.Z) - 250, 600, 500};
    // A list of its own, so that enemies can be taken out of it without touching the level's.
    std::vector<Enemy*> near;
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
      if (around.Contains(toInt(enemy->Position.X), toInt(enemy->Position.Z))) near.push_back(enemy);
    }
    // With nobody near no energy is taken, but the spell state set above stays and the base class
    // still gets the press.
    if (near.empty())
      Game1::playSoundCue(cue::NoEnergy);
    else
      raze.RemoveEnergy(60);
    // Whoever is struck leaves the list, so nobody is hit twice by one press: 3 enemies near get 3
    // bolts, 8 get 5.
    for (int bolts = 0; bolts < 5 && !near.empty(); ++bolts) {
      const int i = Game1::Next(int(near.size()));
      strike(raze, *near[i]);
      near.erase(near.begin() + i);
    }
    EquipableItem::Pressed();
  }

 private:
  static void strike(const Player& raze, Enemy& enemy) {
    spawn<LightningSpell>(enemy.Position);
    Game1::makeParticleExplosion(enemy.Position, Color::White, 10, 10, 0.3f);
    spawn<Shockwave>(enemy.Position, 0.f, 15, 0);
    enemy.UnavoidableDamage(raze.Position, 10, 0);
    Game1::Camera->Shake(10, 0.95f);
  }
};

ITEM_KIND(E_Lightning);

class E_RedBall final : public EquipableItem {
 public:
  E_RedBall() : EquipableItem(ItemList::GoldCoin, "RedBall") {}

  // One ball at a time: while there is one in the level, a press does nothing.
  void Pressed() override {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->is("RedBall")) return;
    }
    Game1::player->throwBall(32);
  }
};

ITEM_KIND(E_RedBall);

// Sown into the first free bed beside her.
class E_Seeds_Flowers final : public EquipableItem {
 public:
  E_Seeds_Flowers() : EquipableItem(ItemList::Empty, "Flower Seeds") {}

  void Pressed() override {
    const Player& raze = *Game1::player;
    const Rectangle box = raze.GetRectangle();
    Rectangle beside{box.X + 8, box.Y - 4, box.Width - 16, 84};
    if (raze.Direction == facing::Down) beside.Y = box.Bottom() - 4;
    // Sideways it is a strip 8 wide across the edge of her box, 4 inside and 4 outside, and 4
    // shorter at both ends.
    if (raze.Direction == facing::Right) beside = {box.Right() - 4, box.Y + 4, 8, box.Height - 8};
    if (raze.Direction == facing::Left) beside = {box.X - 4, box.Y + 4, 8, box.Height - 8};
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      // A bed with Row -1 is passed over. The first that fits ends the search, so a press sows one
      // bed.
      if (!thing->is("GrowPatch") || thing->Row == -1 || !thing->GetRectangle().Intersects(beside)) continue;
      thing->setProperty("PlantSeed", "0");
      return;
    }
  }
};

ITEM_KIND(E_Seeds_Flowers);

class E_ResurrectionFlower final : public EquipableItem {
 public:
  E_ResurrectionFlower() : EquipableItem(ItemList::ResurrectionFlower, "Resurrection Flower") {}
};

ITEM_KIND(E_ResurrectionFlower);

}  // namespace
