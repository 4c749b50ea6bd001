/*
 * Plays a game of pairs, or of threes, on floor tiles that have no common board: each tile holds
 * its symbol, side and countdown in the three parts of its own Velocity and looks at the others
 * through eachOf. The first Update that finds no symbol deals for the whole room. Stepping off a
 * tile turns it and compares the open ones, which may start a countdown; when that runs out,
 * turnBack or stayUp settles the attempt and lifts the hold.
 */
#include <algorithm>
#include <utility>
#include <vector>

#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Motion.h"

namespace {

// All tiles of a room are one game of pairs. She turns one by walking over it; a wrong pair calls somebody up
// from below.
class FlipPuzzle final : public LevelObject {
 public:
  explicit FlipPuzzle(Vector3 at) : LevelObject("FlipPuzzle", at) {
    Size = {20, 0, 20};
    Center = {14, 13};
  }

  // Solved before, with this symbol.
  bool setProperty(std::string_view key, std::string_view value) override {
    // A symbol other than 0 also keeps this tile's Update from dealing.
    if (key != "ForceOpen" || !parse(value, symbol())) return false;
    hold = true;
    Frame = FaceUp;
    isUp() = 1;
    return true;
  }

  void Update(GameTime time) override {
    if (symbol() == 0) return deal();
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (!hold && !isUp() && !Done) feelHer();
    // A mistake counts 50 updates down to 0. A match starts at -40 and is settled at -10, so 30
    // updates later.
    if (countdown() > 0 && --countdown() <= 0) turnBack();
    if (countdown() < 0 && ++countdown() >= -10) stayUp();
    if (Frame != (isUp() ? FaceUp : FaceDown) && frameIsOver(slowed(time), 80)) Frame += isUp() ? 1 : -1;
  }

  void Draw(SpriteBatch& batch) override {
    constexpr int Pressed = 6;
    if (symbol() < 1) return;
    const int column = Frame == FaceDown && colliding ? Pressed : Frame;
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {28 * column, 26 * (toInt(symbol()) - 1), 28, 26},
                        .origin = Center,
                        .scale = Scale,
                        .depth = Zdepth + 4});
  }

 private:
  enum Faces { FaceDown = 0, FaceUp = 5 };
  float& symbol() { return Velocity.X; }     // from 1; 0 before they are dealt
  float& isUp() { return Velocity.Y; }       // or on its way
  float& countdown() { return Velocity.Z; }  // updates: down to 0 after a mistake, up to it after a match

  // Pairs, and in a room of nine tiles threes.
  static void deal() {
    std::vector<int> symbols;
    eachOf<FlipPuzzle>([&](FlipPuzzle&) { symbols.push_back(0); });
    const int count = int(symbols.size()), same = count == 9 ? 3 : 2;
    // Twelve tiles give two each of 1 to 6; nine give three each of 1 to 3. Beyond twelve the cap
    // repeats symbol 6. The swaps below change places, never amounts.
    for (int i = 0; i < count; ++i) symbols[i] = std::min(i / same + 1, 6);
    for (int i = 0; i < 20; ++i) {
      const int one = Game1::Next(count), other = Game1::Next(count);
      std::swap(symbols[one], symbols[other]);
    }
    int next = 0;
    eachOf<FlipPuzzle>([&](FlipPuzzle& tile) {
      tile.symbol() = float(symbols[next++]);
      tile.matchCount = same;
    });
  }

  void feelHer() {
    if (carriesPlayer(*this)) {
      if (!colliding) Game1::playSoundCue("pressurePlate");
      colliding = true;
    } else if (colliding) {
      // It turns when she steps off, not on. isUp has to be set before compare, which counts this
      // tile among the open ones.
      isUp() = 1;
      Game1::playSoundCue("unlock_4");
      compare();
      colliding = false;
    }
  }

  void compare() {
    std::vector<FlipPuzzle*> open;
    eachOf<FlipPuzzle>([&](FlipPuzzle& tile) {
      if (tile.isUp() && !tile.Done) open.push_back(&tile);
    });
    if (open.size() == 1) firstFlipped = true;
    const bool all = int(open.size()) >= matchCount;
    // In a room of threes, two unlike tiles already fail, but without a hold: a third one turned
    // before they fall back restarts the count for all three.
    if (!all && open.size() != 2) return;
    const bool equal =
        std::ranges::all_of(open, [&](FlipPuzzle* tile) { return tile->symbol() == open[0]->symbol(); });
    if (equal && !all) return;  // the third is still missing
    if (all) holdAll(true);
    for (FlipPuzzle* tile : open) tile->countdown() = equal ? -40 : 50;
  }

  static void holdAll(bool held) {
    eachOf<FlipPuzzle>([&](FlipPuzzle& tile) { tile.hold = held; });
  }

  // Each open tile gets here by its own countdown, but just the one turned first carries
  // firstFlipped, so a failed attempt calls one enemy, at that tile's place.
  void turnBack() {
    isUp() = countdown() = 0;
    if (firstFlipped) callEnemy();
    firstFlipped = false;
    holdAll(false);
  }

  void callEnemy() const {
    constexpr KindName Below[] = {"DarkAxeGuy", "DarkReaper", "DarkSwordGuy", "TerraOzzling",
                                  "FrogBurp",   "DropSpider", "TerraOzzling", "DropSpider"};
    Game1::playSoundCue("death");
    Game1::CurrentLevel->placeEnemy(Below[Game1::Next(8)], Position).comeFromDarkness();
  }

  void stayUp() {
    countdown() = 0;
    Done = true;
    firstFlipped = false;
    Game1::playSoundCue("confirm");
    holdAll(false);
    // Nothing is remembered until the whole room is Done. The group is driven when no chest drops.
    if (anyOf<FlipPuzzle>([](FlipPuzzle& tile) { return !tile.Done; })) return;
    Game1::playSoundCue(cue::SecretFound);
    eachOf<FlipPuzzle>([](FlipPuzzle& tile) { remember(tile, toInt(tile.symbol())); });
    if (!dropRewardChest()) driveGroup(*this, {.shakes = Answer::ForEachGate, .onlyOpens = true});
  }

  int matchCount = 2;
  bool hold = false;          // what she does is not felt
  bool colliding = false;     // she stands on it
  bool Done = false;          // matched
  bool firstFlipped = false;  // of an attempt
};

OBJECT_KIND(FlipPuzzle);

}  // namespace
