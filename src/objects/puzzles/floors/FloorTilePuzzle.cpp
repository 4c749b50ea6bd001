#include <algorithm>

#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"

namespace {

// A way across tiles with signs, which have to be trodden in the order that the level asks for. Any other
// tile, and any for the second time, gives way.
class FloorTilePuzzle final : public LevelObject {
 public:
  explicit FloorTilePuzzle(Vector3 at) : LevelObject("FloorTilePuzzle", at) {
    Size = {16, 0, 16};
    Center = {8, 8};
    Collidable = Enemy_Collidable = true;
    PlayerSlideOff = false;
  }

  // After a fall she comes back to where the way begins, not onto one of its tiles.
  void Init() override {
    if (Game1::CurrentLevel->codeAt(Position) == ground::Floor)
      Game1::CurrentLevel->setCodeAt(Position, ground::PuzzleFloor);
  }

  void HasFallen() {
    if (Game1::player->FloorTilePuzzle == Solved) return;
    Row = Dark;
    hasLeft = false;
  }

  // The way is done.
  void stayLit() {
    if (Row != Lit) return;
    hasLeft = false;
    remember(*this);
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player& raze) override {
    if (!carriesPlayer(*this)) return;
    if (Row == Lit) {
      if (hasLeft) drop(raze);
      return;
    }
    Game1::playSoundCue(cue::TileTurns);
    int& next = raze.FloorTilePuzzleInt;
    if (raze.FloorTilePuzzle[next] != toInt(sign()) + 1) return drop(raze);
    Row = Lit;
    hasLeft = false;
    next = (next + 1) % int(raze.FloorTilePuzzle.size());
    if (!isLast()) return;
    Game1::playSoundCue(cue::SecretFound);
    raze.FloorTilePuzzle = Solved;
    eachOf<FloorTilePuzzle>([](FloorTilePuzzle& tile) { tile.stayLit(); });
  }

  void Update(GameTime time) override {
    if (Row == Lit && Game1::player->FloorTilePuzzle != Solved && !carriesPlayer(*this)) hasLeft = true;
    if (sign() == Hole && frameIsOver(time.ms, HoleTime)) sign() = float(Frame);
  }

  void Draw(SpriteBatch& batch) override {
    const float depth = Position.Z / 10000 + 5;
    const auto draw = [&](int column, float size, float layer) {
      batch.Draw(Sprite, {.at = standing(Position),
                          .cell = {16 * column, 17 * Row, 16, 17},
                          .colour = Color::White * size,
                          .origin = Center,
                          .scale = Scale * size,
                          .depth = layer});
    };
    draw(toInt(sign()), 1, depth);
    const float sunk = float(std::min(Timer, HoleTime - Timer)) / SinkTime;
    if (sign() == Hole && sunk < 1) draw(Frame, 1 - sunk * sunk, depth + 0.001f);
  }

 private:
  enum Lights { Dark, Lit };
  static constexpr std::array<int, 4> Solved{-1, -1, -1, -1};
  static constexpr float Hole = 5;
  static constexpr int HoleTime = 1000, SinkTime = 300;  // the tile sinks away, and rises again
  float& sign() { return Velocity.X; }                   // 0 to 3; kept in Frame while the hole shows
  bool isLast() const { return Size.Y > 0; }

  void drop(Player& raze) {
    const Point cell = Level::cellOf(raze.Position);
    raze.fallAt(Level::middleOf(cell.Y, cell.X));
    raze.FloorTilePuzzleInt = 0;
    if (sign() != Hole) Frame = toInt(sign());
    sign() = Hole;
    Timer = 0;
  }

  bool hasLeft = false;  // since it was lit
};

OBJECT_KIND(FloorTilePuzzle);

}  // namespace

OBJECT_STEP(FloorTilePuzzle, HasFallen);
