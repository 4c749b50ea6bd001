/*
 * Draws the crown of a tree with one ripe fruit, and lets that fruit fall after a blow of damage 3
 * or more, or when she rolls or dashes into the trunk. Frame tells the kind of tree and Row the
 * wanted place of the fruit. Alpha is a flag here rather than a shade: above 0 the tree bears
 * fruit. DropFruit() sets it to 0, which closes both ways of shaking the tree.
 */
#include <algorithm>
#include <array>

#include "core/effects/Bursts.h"
#include "core/effects/TreeTopBounce.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// What hangs in the crown of a tree, which itself is scenery. A hard blow, or somebody who rolls into the
// trunk, shakes the fruit down, once a visit.
class FruitOverlay final : public LevelObject {
 public:
  explicit FruitOverlay(Vector3 at) : LevelObject("FruitOverlay", at) {
    Size = {40, 16, 16};
    Breakable = true;
    Alpha = 0;
  }

  // Frame must be set by now, since it picks the size; with a Frame outside the table the size
  // from the constructor stays.
  void Init() override {
    if (isTree()) Size = tree().size;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    // This hides the pictures, but the fruit can still be shaken down.
    return key == "hide" && parse(value, hide);
  }

  void WeaponCollision(int damage, WeaponTypes) override {
    if (damage < 3 || !bearsFruit()) return;
    bounce(4.2f, 0.3f, 1);
    // A blow from farther away brings the fruit down as well, but does not jar her.
    if (GetDistanceToPlayer() < SwordsReach) stopHerSpin(*Game1::player);
    DropFruit();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    Player& player = *Game1::player;
    if (!bearsFruit() || (!player.Rolling && player.DashTimer < 1)) return;
    if (!trunk().Intersects(player.GetRectangle()) || !player.IsFacing(Position, 0.3f)) return;
    player.ClearPlayer();
    jar(player);
    DropFruit();
  }

  void Draw(SpriteBatch& batch) override {
    if (hide) return;
    // tree() does not check its index, so a Frame outside the table is drawn as the first tree.
    const Tree& look = isTree() ? tree() : Trees[0];
    const int width = look.frame.X, height = look.frame.Y;
    const float depth = Zdepth + look.depth + Position.Z;
    // The crown takes its picture row from the same ripePlace() that positions the ripe fruit, so
    // the two agree. The fruit's depth is 0.1 higher than the crown's.
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {look.sheetX, ripePlace() * height, width, height},
                        .origin = look.center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = depth - 0.1f});
    if (!bearsFruit()) return;
    batch.Draw(ripe, {.at = standing(Position + ripeFruit()),
                      .cell = {0, 16 * int(look.fruit), 16, 16},
                      .origin = {8, 12},
                      .depth = depth});
  }

 private:
  struct Tree {
    Vector3 size;
    Point frame;
    Vector2 center;
    int sheetX;
    float depth;
    IngredientList fruit;
    int crown;  // its picture while it shakes
  };
  static constexpr Tree Trees[] = {{{36, 16, 18}, {60, 24}, {30, 24}, 0, 32, IngredientList::Apple, 1},
                                   {{24, 16, 10}, {32, 24}, {16, 22}, 60, 32, IngredientList::Orange, 1},
                                   {{28, 16, 10}, {48, 24}, {24, 31}, 92, 32, IngredientList::Jojoba, 2},
                                   {{34, 16, 18}, {51, 28}, {27, 26}, 140, 64, IngredientList::Melon, 3},
                                   {{28, 16, 22}, {48, 26}, {25, 20}, 191, 56, IngredientList::Carambola, 4}};
  enum { OrangeTree = 1, JojobaTree = 2 };
  static constexpr int SwordsReach = 200;  // not that of what she throws

  int kind() const { return Frame; }
  bool isTree() const { return kind() >= 0 && kind() < int(std::size(Trees)); }
  const Tree& tree() const { return Trees[kind()]; }
  bool bearsFruit() const { return Alpha > 0; }

  Rectangle trunk() const {
    // Size is doubled to reach from the middle to one side. For the first tree across is 72 and
    // deep is 36, so the box spans 104 to either side in X, and runs from 100 below Position.Z to
    // 68 above it.
    const int across = 2 * toInt(Size.X), deep = 2 * toInt(Size.Z);
    const int x = toInt(Position.X) - across, z = toInt(Position.Z) - deep;
    if (kind() == OrangeTree) return {x - 36, z - 76, 2 * across + 72, 2 * deep + 116};
    if (kind() == JojobaTree) return {x - 20, z - 76, 2 * across + 40, 2 * deep + 108};
    return {x - 32, z - 64, 2 * across + 64, 2 * deep + 96};
  }

  using Places = std::array<Vector3, 4>;
  const Places& places() const {
    // Entry 0 is no offset at all, for a Row outside 1 to 3. The three real places follow, so that
    // Row can serve as the index.
    static constexpr Places Usual{{{}, {-64, 100, 80}, {0, 100, 80}, {72, 100, 80}}};
    static constexpr Places Jojobas{{{}, {-80, 144, 60}, {32, 144, 60}, {72, 144, 60}}};
    return kind() == JojobaTree ? Jojobas : Usual;
  }

  // The ripe one hangs over open ground, as a wall or the trunk would push it aside when it falls. The
  // fruit in the other two places is green.
  int ripePlace() const {
    if (Row < 1 || Row > 3) return 0;
    // Tries the wanted place, then the other two in turn: Row 2 gives 2, 3, 1. If none has open
    // ground below, the wanted one is kept.
    for (const int place : {Row, Row % 3 + 1, (Row + 1) % 3 + 1}) {
      const Vector3 at = Position + places()[place];
      const Rectangle below{toInt(at.X) - 24, toInt(at.Z) - 20, 48, 40};
      if (Game1::CurrentLevel->isOpen(below, std::array{ground::Wall})) return place;
    }
    return Row;
  }

  Vector3 ripeFruit() const { return places()[ripePlace()]; }

  void stopHerSpin(Player& player) {
    jar(player);
    // On an empty list the subtraction below would wrap round, and resize(1) would add an entry
    // instead of taking some away.
    if (player.FrameOrder.size() <= 1) return;
    const size_t left = player.FrameOrder.size() - 1;
    player.FrameOrder.resize(1);
    // The shadows lose as many entries from their end as the frames did, but no more than they
    // have: with 5 frames and 3 shadows, left is 4 and 3 are taken.
    player.ShadowOrder.resize(player.ShadowOrder.size() - std::min(left, player.ShadowOrder.size()));
  }

  void jar(Player& player) {
    player.DamageMe(Position, 0, 6);
    spawn<T_Shockwave>(player.Position, 16.f, 10.f, 8, 0.f, 0);
    shake(6);
  }

  void DropFruit() {
    Alpha = 0;
    Game1::playSoundCue("land");
    shake(6, 0.97f);
    // A Frame outside the table gets the sound and the shaking but no fruit, since tree() would
    // read past the table.
    if (!isTree()) return;
    Vector3 speed{Game1::RandomFloat(-20, 20, 8), 0,
                  Game1::RandomFloat(5, 15, kind() == OrangeTree ? 5.f : 4.f)};
    // Both bounds for X are negative here, so this fruit flies to the left, while the usual throw
    // can go either way.
    if (kind() == OrangeTree && Row == 1)
      speed = {Game1::RandomFloat(-20, -5, 5), 0, Game1::RandomFloat(-10, 10, 5)};
    dropPickUp(Position + ripeFruit(), int(tree().fruit), speed);
    spawn<TreeTopBounce>(Position, tree().crown);
  }

  bool hide = false;
  Texture* ripe = Game1::content->Load<Texture>("Sprites/LevelObjects/PickUpItem");
};

OBJECT_KIND(FruitOverlay);

}  // namespace
