#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"

namespace {

// She draws a line by walking from tile to tile: it has to turn on some and to run straight over others, may
// not cross itself, and ends where it began.
class StraightOrTurn final : public LevelObject {
 public:
  explicit StraightOrTurn(Vector3 at) : LevelObject("StraightOrTurn", at) {
    Size = {16, 0, 16};
    Center = {8, 8};
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "Locked" && parse(value, Locked);
  }

  void Init() override { Game1::player->STX = {}; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (Locked && (line() != 0 || entered == Nowhere)) return;
    const bool wasOn = isOn(), failed = stepOn();
    if (isOn() && !wasOn) enter();
    if (!isOn() && wasOn) leave();
    if (closing > 0 && closing-- == 2) judge();
    if (failed) erase(true);
  }

  void Draw(SpriteBatch& batch) override {
    constexpr int Under = 13, Stub = 20;
    const auto draw = [&](int column, int row, float depth) {
      batch.Draw(Sprite, {.at = lying(Position),
                          .cell = {16 * column, 16 * row, 16, 16},
                          .origin = Center,
                          .scale = Scale,
                          .depth = Zdepth + depth});
    };
    draw(0, 0, 6);
    if (isOn()) draw(Under, 0, 6.1f);
    if (Frame > Free) draw(Frame, 0, 6.2f);
    if (line() > 0) draw(toInt(line()), Row, 6.3f);
    if (Frame == Free && line() == 0 && entered != Nowhere) draw(Stub + entered, 0, 6.22f);
  }

 private:
  enum Kinds { Free, Turn, Straight, Start = 20 };
  static constexpr int Nowhere = 0;
  // Of the sheet's lines, by the kind of tile; a start that she has only left shows an open end.
  static constexpr int OnMarked = 11, OpenEnd = 8;

  float& isOn() { return Velocity.X; }  // she stands on it
  float& line() { return Velocity.Y; }

  // True if she has come onto the path beside its start.
  bool stepOn() {
    isOn() = carriesPlayer(*this);
    if (!isOn()) return false;
    if (preLocked && Frame != Start) return true;
    eachOf<StraightOrTurn>([](StraightOrTurn& tile) { tile.preLocked = false; });
    return false;
  }

  void enter() {
    Game1::playSoundCue("foot_snow_7");
    Player& raze = *Game1::player;
    const Point cell = Level::cellOf(Position);
    entered = raze.STX == Point{} ? Nowhere : wayTo(raze.STX, cell);
    raze.STX = cell;
    if (line() == 0) return;
    const int leftBy = toInt(line()) - OpenEnd;
    if (Frame != Start || leftBy < facing::Up || leftBy > facing::Left) return erase(true);
    if (const int closed = joined(opposite(entered), leftBy)) line() = float(closed);
    closing = 3;
  }

  void leave() {
    const int left = wayTo(Level::cellOf(Position), Level::cellOf(Game1::player->Position));
    if (left != Nowhere) drawLine(left);
    if (!anyOf<StraightOrTurn>([](StraightOrTurn& tile) { return carriesPlayer(tile); })) erase(false);
  }

  void drawLine(int left) {
    if (Frame == Start && entered == Nowhere) line() = float(OpenEnd + left);
    if (Frame == Start || entered == Nowhere) return;
    const int shape = joined(opposite(entered), left);
    const bool isAllowed = Frame == Free || (Frame == Straight) == (left == entered);
    if (shape == 0 || !isAllowed) return erase(true);
    line() = float(Frame == Free ? shape : shape + OnMarked);
  }

  static int wayTo(Point from, Point to) {
    if (to.Y != from.Y) return to.Y < from.Y ? facing::Up : facing::Down;
    if (to.X != from.X) return to.X < from.X ? facing::Left : facing::Right;
    return Nowhere;
  }
  static int opposite(int way) { return way == Nowhere ? Nowhere : (way + 1) % 4 + 1; }

  // The line between two sides of a tile; none from a side to itself.
  static int joined(int one, int other) {
    constexpr int lines[5][5] = {
        {0, 0, 0, 0, 0}, {0, 0, 5, 4, 8}, {0, 5, 0, 6, 3}, {0, 4, 6, 0, 7}, {0, 8, 3, 7, 0}};
    return lines[one][other];
  }

  // The ring is closed: does it touch every tile with a mark?
  void judge() {
    const auto isMissed = [](StraightOrTurn& tile) {
      return (tile.Frame == Turn || tile.Frame == Straight) && tile.line() == 0;
    };
    if (anyOf<StraightOrTurn>(isMissed)) return erase(false);
    eachOf<StraightOrTurn>([](StraightOrTurn& tile) {
      remember(tile, toInt(tile.line()));
      tile.Locked = true;
      tile.Row = 1;
    });
    Game1::playSoundCue(cue::SecretFound);
    driveGroup(*this, {.onlyOpens = true});
  }

  static void erase(bool movesHer) {
    Player& raze = *Game1::player;
    if (movesHer && raze.ResettingAfterPuzzleFail == 0) {
      raze.StraightTurnReset = true;
      failPuzzle(0, {8, 0.97f, 25, 10, 0.25f});
      if (raze.RexTeleport_State > 1) raze.RexTeleport_State = 0;
    }
    raze.STX = {};
    eachOf<StraightOrTurn>([](StraightOrTurn& tile) {
      tile.entered = Nowhere;
      tile.Velocity = {};
      tile.preLocked = true;
      tile.closing = 0;
    });
  }

  int entered = Nowhere;  // the way she was going
  bool Locked = false;    // solved
  bool preLocked = true;  // the path has not been begun
  int closing = 0;        // updates until the closed ring is judged
};

OBJECT_KIND(StraightOrTurn);

}  // namespace
