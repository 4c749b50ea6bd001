/*
 * Handles things that lie on the ground to be collected, and the random spots where some may grow.
 * A PickUpItem either flies until it has landed or lies still, glinting and drifting towards the
 * player; touch, sword and boomerang all end in take, which decides whether she may have it and
 * what she gains. Those placed in the level start at rest and are remembered when taken, while
 * dropped ones are not. A HeartQuarter_PU stays where it is and has its own, simpler rule for
 * being taken.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/things/Drops.h"
#include "core/things/LooseThing.h"
#include "core/ui/GUI.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Motion.h"

namespace {

// A heart, or something to brew with. Its IDNumber is an ingredient, but for hearts and mushrooms.
class PickUpItem final : public LooseThing {
 public:
  explicit PickUpItem(Vector3 at) : LooseThing("PickUpItem", at, true) {
    Size = {12, 8, 10};
    Collidable = true;
    // Init turns this on for placed items; one that keeps it off is not remembered by take.
    SaveToMap = false;
    nextGlint = Game1::Next(2000, 5000);
  }

  // Placed in the level, and gone for good once taken.
  void Init() override {
    Stopped = SaveToMap = true;
    startPosition = Position;
  }

  void onCollision(Axis, Player&) override { take(); }
  void WeaponCollision(int, WeaponTypes type) override {
    if (type == WeaponTypes::Sword && Position.Y < 4 && tooNew < 1) take();
  }
  // The boomerang brings a thing to her under the usual conditions of take. Anything else destroys
  // it: a heart then heals 1 instead of 2, and other things give her nothing.
  void sweptUp(WeaponTypes by) override {
    if (by == WeaponTypes::Boomerang) return take();
    Alive = false;
    if (IDNumber != Heart) return;
    Game1::playSoundCue(cue::GoodFind);
    Player& player = *Game1::player;
    player.Health = std::min(player.Health + 1, player.MaxHealth);
  }
  ShotHit hitBy(Projectile& shot) override {
    return shot.fliesOverSmallThings() ? ShotHit::Passes : LevelObject::hitBy(shot);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (tooNew > 0) --tooNew;
    // A hooked item goes on to lie or fly only if followHook returns false.
    if (isSinking() || (isHooked() && followHook())) return;
    if (Stopped)
      lie(slowed(time));
    else
      fly(slowed(time));
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall item{.at = standing(Position),
                  .cell = {16 * Frame, 16 * IDNumber, 16, 16},
                  .origin = {8, 12},
                  .scale = Scale,
                  .depth = Position.Y <= 0 ? depthOnGround() : Position.Z + Zdepth};
    if (isHooked()) item.depth = Position.Z + Zdepth + 32;
    batch.Draw(Sprite, item);
    // The second picture is a faint one from the third column (32 / 16 = 2). Neither animation
    // shows that column: they use 0 and 1, or 3 to 9.
    item.at = lying(Position);
    item.cell.X = 32;
    item.colour = Color::White * 0.3f;
    item.depth = 3.02f;
    batch.Draw(Sprite, item);
  }

 private:
  enum { Heart = 0, Toadstool = 1, FirstGlint = 3, LastGlint = 9 };

  void take() {
    Player& player = *Game1::player;
    // A refusal leaves the item alive, so she can try again later. Hearts alone can be caught at a
    // height of 4 or more.
    if (!Alive || player.InWater || (Position.Y >= 4 && IDNumber != Heart)) return;
    const auto kind = IDNumber == Toadstool ? IngredientList::Mushroom : IngredientList(IDNumber);
    // A heart's kind is only its IDNumber cast to an ingredient and means nothing, so hearts are
    // ruled out first.
    const bool isTreasure =
        IDNumber != Heart && (kind == IngredientList::Bones || kind == IngredientList::Gem);
    if (isTreasure && !player.isOnFoot()) return;
    Alive = false;
    if (IDNumber == Heart) {
      Game1::playSoundCue("heart");
      // The sum is capped: with 5 of 6, a heart that adds 2 leaves her at 6.
      player.Health = std::min(player.Health + 2, player.MaxHealth);
      return;
    }
    // lie may have drawn it towards her by now, so it is remembered by the place where it began,
    // not by where it was taken.
    if (SaveToMap) remember(*this, startPosition);
    Game1::playSoundCue("pickUp");
    if (kind == IngredientList::Bones) {
      player.GiveItem(ItemList::CanyonBone, true);
      Game1::Gui->AddGuiTicker(kind, player.Count_CanyonBones);
    } else if (kind == IngredientList::Gem) {
      player.GiveItem(ItemList::Ingred_Gem, true);
      Game1::Gui->AddGuiTicker(kind, player.Count_Gems);
    } else {
      player.GiveIngredient(kind, 1, false);
    }
  }

  void lie(int ms) {
    sinkIfOverPit(true);
    // Indoors the countdown does not even run, as the subtraction is skipped.
    if (!Game1::insideHouse && (nextGlint -= ms) < 1) {
      Timer = 0;
      nextGlint = Game1::Next(3000, 6000);
      Frame = FirstGlint;
    }
    Timer += ms;
    const bool glints = Frame > 1;
    // A glint runs through frames 3 to 9, each for a little over 40 ms, then returns to 0.
    // Otherwise frames 0 and 1 take turns about once a second.
    if (Timer > (glints ? 40 : 1000)) {
      Timer = 0;
      if (glints)
        Frame = Frame == LastGlint ? 0 : Frame + 1;
      else
        Frame = !Frame;
    }
    // It comes a little to meet her.
    if (GetDistanceToPlayer() < 30) {
      const Vector3 way = Game1::player->Position - Position;
      // One unit in each update, along the ground only; its height is left alone.
      Position += Vector3{way.X, 0, way.Z}.Normalized();
    }
  }

  void fly(int ms) {
    Timer += ms;
    if (Timer > 80) {
      Timer = 0;
      Frame = !Frame;
    }
    // Hearts sink like feathers.
    const bool heart = IDNumber == Heart;
    flyOverGround(heart ? 0.05f : 0.1f, true);
    // Gravity stops adding speed once the limit is passed. For a heart that is about -2, short of
    // the -3 that a bounce needs, so a falling heart settles at its first touch.
    if (Velocity.Y > (heart ? -2 : -8)) Velocity.Y -= (heart ? 0.05f : 0.25f) * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y >= 0) return;
    Position.Y = 0;
    // Landing at -6 sends it up again at 3; landing at -2 ends the flight. What is left of
    // Velocity does no harm, since lie does not apply it.
    if (Velocity.Y < -3) {
      Velocity.Y *= -0.5f;
    } else {
      Stopped = true;
      Frame = 1;
    }
  }

  int tooNew = 30;  // updates before the sword can take it
  int nextGlint;
  Vector3 startPosition;
};

OBJECT_KIND(PickUpItem);

// A quarter of a heart that lies about.
class HeartQuarter_PU final : public LevelObject {
 public:
  explicit HeartQuarter_PU(Vector3 at) : LevelObject("HeartQuarter_PU", at) {
    Size = {12, 8, 6};
    Collidable = true;
  }

  void onCollision(Axis, Player& player) override {
    if (!Alive || !player.isOnFoot()) return;
    Alive = false;
    // It never moves by itself, so its present position will do, unlike that of a PickUpItem.
    remember(*this);
    player.GiveItem(ItemList::HeartQ_1, true);
  }

  void Update(GameTime time) override {
    Timer += time.ms;
    if (Timer <= 100) return;
    Timer = 0;
    Frame = (Frame + 1) % 15;
  }

  // Its row shows how much of the next heart she has already.
  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {32 * Frame, 32 * Game1::player->QuarterHearts, 32, 32},
                        .origin = {16, 22},
                        .depth = Position.Z});
  }
};

OBJECT_KIND(HeartQuarter_PU);

// A place where, on some days, something grows. The level looks for these when it is entered.
class PickUp_Random final : public LevelObject {
 public:
  explicit PickUp_Random(Vector3 at) : LevelObject("PickUp_Random", at, false) { Size = {12, 0, 12}; }
};

OBJECT_KIND(PickUp_Random);

}  // namespace
