#include "core/effects/Items.h"
#include "core/text/Say.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "objects/treasure/AnyChest.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

// One of three chests of a gamble. Once it is open, the others show what she has missed.
class Chest_RandomRoll final : public AnyChest {
 public:
  explicit Chest_RandomRoll(Vector3 at) : AnyChest("Chest_Small", at, Falling) {
    Name = "Chest_RandomRoll";
    Enemy_Collidable = false;
  }

  void showLoss() {
    Frame = Falling.open;
    if (prize() != ItemList::Empty) spawn<P_RemoveItem>(Position, int(prize()), true);
  }

 private:
  static constexpr Shape Falling{{16, 16, 8}, 23, {16, 18}, 3, 3, 0.5f, 20, 0.5f};
  enum { Coins = 0, Gems = 3, QuarterHeart = 4, QuarterCrystal = 5, Wasp = 6 };

  ItemList prize() const {
    if (IDNumber == Gems) return ItemList::Five_Gems;
    if (IDNumber == QuarterHeart) return ItemList::HeartQ_1;
    if (IDNumber == QuarterCrystal) return ItemList::Crystal;
    return ItemList::Empty;
  }

  // It is lighter than a real chest: nothing keeps it shut or slows it, and she stays her own mistress.
  bool isUnderWater() const override { return false; }
  bool isKeptShut() const override { return false; }
  float pace() const override { return 1; }
  void holdPlayer(Player&) override {}
  void unlock() override { Game1::playSoundCue("chestOpen"); }

  void openLid() override {
    giveContents();
    tweener.after(0.1f).then(this, [this] {
      for (LevelObject* other : Game1::CurrentLevel->LevelObjects)
        if (other != this && other->Name == Name) steps::Chest_RandomRoll::showLoss(*other);
    });
  }

  void giveContents() override {
    if (IDNumber == Coins) manyCoins(5, 15);
    if (IDNumber == Wasp) Game1::CurrentLevel->placeEnemy("Wasp", Position);
    if (prize() == ItemList::Empty) return;
    int& won = Game1::Globals->RandomRoll_Interaction;
    if (++won > 3) won = 99;  // nothing more to win but coins
    award(prize());
  }
};

OBJECT_KIND(Chest_RandomRoll);

}  // namespace

OBJECT_STEP(Chest_RandomRoll, showLoss);
