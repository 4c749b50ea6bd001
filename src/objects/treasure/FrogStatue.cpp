/*
 * Lets the player give one fruit to an animal's shrine and counts what each kind has received.
 * Update waits until she stands before it with the right fruit and uses it; offer then takes away
 * her controls and starts a delay, and receive gives them back, takes the fruit, and raises a
 * counter in Globals. Frame and inProgress together keep out a second offering. IDNumber picks
 * both the row of Animals and the row of the sheet.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/Drops.h"
#include "core/things/PickUpableGeneric.h"
#include "core/ui/GUI.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/PermaListItem.h"

namespace {

// The shrine of an animal god that likes one sort of fruit. Six shrines of a kind, and he is pleased.
class FrogStatue final : public LevelObject {
 public:
  explicit FrogStatue(Vector3 at) : LevelObject("FrogStatue", at) {
    Size = {16, 6, 8};
    Center = {13, 33};
    Collidable = Enemy_Collidable = true;
    PlayerSlideOff = false;
  }

  void Update(GameTime time) override {
    // This has to come before the early return: receive hangs on the tweener, and while inProgress
    // is set the rest is skipped. Without it she would never get her controls back.
    tweener.Update(time.seconds * Game1::TimeDelta);
    Player& player = *Game1::player;
    // isAnimal is asked before animal(), which indexes the table unchecked. A statue with an
    // IDNumber of 4 is drawn but takes no fruit.
    if (isFed() || inProgress || !isAnimal() || player.RemovePlayerControls || player.Rolling ||
        !isBefore(player) || player.Items_Count[int(animal().fruit)] < 1)
      return;
    if (player.uses(player.ShowOpenButton)) offer(player);
  }

  void Draw(SpriteBatch& batch) override { batch.Draw(Sprite, body()); }
  std::vector<Cover> covers() const override { return {Cover::of(Sprite, body())}; }

 private:
  // Shared by Draw and covers, so that both use the same place and cell. A fed statue with
  // IDNumber 1 has its cell at {26, 48}.
  DrawCall body() const {
    return {.at = standing(Position),
            .cell = {26 * Frame, 48 * IDNumber, 26, 48},
            .origin = Center,
            .scale = Scale,
            .effects = Se,
            .depth = Zdepth + Position.Y + Position.Z};
  }

  struct Animal {
    IngredientList fruit;
    int load;  // the fruit as she holds it over her head
    // A pointer to the member: receive raises the counter of its own row through it and reads
    // those of the others.
    int Globaler::*offerings;
    IngredientList ticker;
    const char* thanks;
  };
  static constexpr Animal Animals[] = {
      {IngredientList::Orange, 51, &Globaler::DonatedOranges, IngredientList::FrogStatue,
       "Grandpa: The Frog God smiles upon you."},
      {IngredientList::Melon, 53, &Globaler::DonatedMelons, IngredientList::BunnyStatue,
       "Grandpa: The Bunny God smiles upon you."},
      {IngredientList::Apple, 50, &Globaler::DonatedApples, IngredientList::ChipmunkStatue,
       "Grandpa: The Chipmunk God smiles upon you."},
      {IngredientList::Jojoba, 52, &Globaler::DonatedJojobas, IngredientList::LizardStatue,
       "Grandpa: The Lizard God smiles upon you."}};
  static constexpr int Enough = 6;

  bool isFed() const { return Frame != 0; }
  bool isAnimal() const { return IDNumber >= 0 && IDNumber < int(std::size(Animals)); }
  const Animal& animal() const { return Animals[IDNumber]; }

  bool isBefore(const Player& player) const {
    const Rectangle box = GetRectangle();
    // It sticks out by 8 on either side and ends 28 beyond the lower edge of the box (16 + 12).
    const Rectangle reach{box.X - 8, box.Y + 16, box.Width + 16, box.Height + 12};
    return reach.Intersects(player.GetRectangle()) && player.IsFacing(Position + Vector3{0, 0, 16}, 0.2f);
  }

  void offer(Player& player) {
    inProgress = true;
    putInHerHands(animal().load);
    player.PuttingDown = player.RemovePlayerControls = true;
    makeRoom(player);
    tweener.after(0.5f).then(this, &FrogStatue::receive);
  }

  // She steps aside, so that the fruit is seen.
  void makeRoom(Player& player) {
    const Vector3 from = player.Position - Position;
    Vector3& push = player.DamageVelocity;
    // The same push can mean different things: facing up at from.X = 20, -3 brings her back
    // towards the middle; facing right at from.X = -20, it takes her further away.
    if (player.Direction == facing::Up) {
      if (from.X > 16) push.X = -3;
      if (from.X < -16) push.X = 3;
    } else if (player.Direction != facing::Down) {
      const bool right = player.Direction == facing::Right;
      if (right && from.X > -24) push.X = -3;
      if (!right && from.X < 24) push.X = 3;
      if (from.Z > 48) push.Z = -4;
    }
  }

  void receive() {
    Frame = 1;
    Game1::player->RemovePlayerControls = false;  // even if the fruit broke in her hands
    Game1::player->RemoveIngredient(animal().fruit, 1);
    remember(*this);
    // The woods look different during the party, but it is the same shrine.
    if (Game1::LevelName == "overworld-24x16.tmx")
      for (const char* level : {"overworld-24x16.tmx", "overworld-24x16-party.tmx"})
        if (level != Game1::CurrentLevel->Name) Game1::Perma_Objects.push_back({level, Name, Position, 0});
    Game1::playSoundCue("pickUp");
    bounce(4.2f, 0.2f, 1);
    Game1::makeParticleExplosion_PerfectCircle(Position, Color::White, 34, 10, 0.5f, 1);
    Game1::makeLightOrb(Position, 5, 0.45f, 0, 0);

    Globaler& progress = *Game1::Globals;
    const int offerings = ++(progress.*animal().offerings);
    Game1::Gui->AddGuiTicker(animal().ticker, 1);
    // Equality gives the thanks once per kind, at the sixth fruit; a seventh passes silently.
    if (offerings == Enough) Game1::Narrator->AddLine(animal().thanks, 12, "giveQuarterHeart");
    // Asked after the counter has gone up, so with 6, 6, 6 and 5 the next fruit of the last kind
    // completes the set, whatever the order of the kinds.
    const bool all = std::all_of(std::begin(Animals), std::end(Animals),
                                 [&](const Animal& each) { return progress.*each.offerings >= Enough; });
    if (all) Game1::Achievementer->CheckAchievment(18);
  }

  bool inProgress = false;
};

OBJECT_KIND(FrogStatue);

}  // namespace
