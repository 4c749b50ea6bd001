/*
 * Runs a puzzle of pillars joined by beams, where each pillar wants a certain number of them.
 * groundLaser holds how long the path is each way and lasers how many beams lie on it, both in the
 * order up, right, down, left. A stroke changes the count here and at the neighbour alike. Update
 * adds up the beams into Velocity.Y, compares them with the wanted number in Velocity.X and sets
 * Frame. Once all pillars are right, solve locks and remembers them and drives the group.
 */
#include <array>

#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"

namespace {

// A pillar that wants as many beams as its number says. She sends one along a path to the next pillar by
// striking it that way; beams may not cross.
class ConduitNode final : public LevelObject {
 public:
  explicit ConduitNode(Vector3 at) : LevelObject("ConduitNode", at) {
    Size = {16, 0, 10};
    Collidable = Breakable = true;
    Velocity.X = 1;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    int way = 0, state = 0;
    if (key == "beams" && parse(value, state)) return shineAgain(state);
    // The digit after the eight letters of the key is the way, from 1 to 4: "CN_laser3" sets
    // groundLaser[2], the path down. Other digits are refused before they can index the array.
    return key.starts_with("CN_laser") && parse(key.substr(8), way) && way >= 1 && way <= 4 &&
           parse(value, groundLaser[way - 1]);
  }

  void WeaponCollision(int, WeaponTypes) override {
    const Player& raze = *Game1::player;
    if (!strokes.isNew() || Locked || !raze.IsFacing(Position, 0.1f)) return;
    const int way = raze.Direction - 1;
    // Crossing matters only for the first beam. A second one lies where the first already does,
    // and the stroke after that clears the path.
    if (groundLaser[way] == 0 || (lasers[way] == 0 && crossesBeam(way))) return;
    // Strokes go from none to one, to two and back to none.
    lasers[way] = (lasers[way] + 1) % 3;
    pulse(4.3f, 0.1f);
    // Both ends must hold the same count, since each pillar adds up only its own lasers.
    if (ConduitNode* other = neighbour(way)) other->lasers[opposite(way)] = lasers[way];
    Game1::playSoundCue(cue::AirRush);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (Locked) {
      Frame = Satisfied;
      return;
    }
    const int before = Frame;
    // has() is still the count of the last update, so a pillar turns Satisfied one update after
    // its beams are right. Only at that change does it ask whether all the others are right as
    // well.
    if (has() == wanted() && before != Satisfied &&
        !anyOf<ConduitNode>([](ConduitNode& node) { return node.has() != node.wanted(); }))
      solve();
    Frame = has() == wanted() ? Satisfied : Short;
    has() = float(lasers[0] + lasers[1] + lasers[2] + lasers[3]);
    if (has() > wanted()) {
      // Held at one too many, as the count also picks the picture: with 3 wanted, 5 beams show as
      // 4. The real count isn't lost, because lasers are added up anew each time.
      has() = wanted() + 1;
      Frame = Over;
    }
    if (Frame != before && Frame != Short) tellChange();
  }

  std::vector<Cover> covers() const override { return {Cover::of(Sprite, pillar())}; }

  void Draw(SpriteBatch& batch) override {
    const float depth = Zdepth + Position.Z;
    batch.Draw(Sprite, pillar());
    batch.Draw(Sprite, {.at = lying(Position) - Vector2{0, 48},
                        .cell = {48 + 16 * Frame, 48, 16, 16},
                        .origin = {8, 9},
                        .scale = gemScale,
                        .depth = depth + 0.01f});
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {48 + 9 * toInt(has()), 7 * (toInt(wanted()) - 1), 9, 7},
                        .origin = {4, 4},
                        .scale = Scale,
                        .depth = depth + 0.01f});
    for (int way = 0; way < 4; ++way) drawPath(batch, way);
  }

 private:
  enum States { Short, Satisfied, Over };
  static constexpr Point Ways[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
  static int opposite(int way) { return (way + 2) % 4; }

  DrawCall pillar() const {
    return {.at = lying(Position),
            .cell = {16 * Frame, 32 * Row, 16, 32},
            .origin = {8, 27},
            .scale = Scale,
            .depth = Zdepth + Position.Z};
  }

  float& wanted() { return Velocity.X; }
  float& has() { return Velocity.Y; }

  // The beam starts and ends half a cell from the middle of the pillars, so that it touches no other there.
  bool crossesBeam(int way) const {
    // With a path of 3 cells the tested stretch runs from 32 to 160, not from 0 to 192.
    const Point at = foot(), from = along(at, way, 32), to = along(at, way, 64 * groundLaser[way] - 32);
    return anyOf<ConduitNode>([&](ConduitNode& node) {
      for (int other = 0; other < 4; ++other) {
        if (&node == this || node.groundLaser[other] == 0 || node.lasers[other] == 0) continue;
        const Point start = node.foot(), end = along(start, other, 64 * node.groundLaser[other]);
        if (Player::LineIntersectsLine(start, end, from, to)) return true;
      }
      return false;
    });
  }

  Point foot() const { return {toInt(Position.X), toInt(Position.Z)}; }
  static Point along(Point from, int way, int distance) {
    return {from.X + Ways[way].X * distance, from.Y + Ways[way].Y * distance};
  }

  // Goes outward cell by cell, so the nearest pillar that way is found, whatever length
  // groundLaser gives. It is null if none stands within ten cells.
  ConduitNode* neighbour(int way) const {
    Point cell = Level::cellOf(Position);
    for (int away = 1; away <= 10; ++away) {
      cell = along(cell, way, 1);
      ConduitNode* found = nullptr;
      eachOf<ConduitNode>([&](ConduitNode& node) {
        if (!found && Level::cellOf(node.Position) == cell) found = &node;
      });
      if (found) return found;
    }
    return nullptr;
  }

  Vector3 gem() const { return Position - Vector3{0, 0, 40}; }

  void pulse(float scale, float seconds) {
    // Back to the resting size first, so that a pulse that interrupts another doesn't start from a
    // swollen gem.
    gemScale = 4;
    tweener.tween(this, seconds).to(gemScale, scale).repeat(1).reflect();
  }

  void tellChange() {
    Game1::makeLightOrb(gem(), Frame == Over ? 3 : 4, 1, 0, 0);
    Game1::playSoundCue(Frame == Over ? cue::LightBallOpens : cue::OrbPops);
    pulse(4.4f, 0.25f);
  }

  void solve() {
    Game1::playSoundCue(cue::SecretFound);
    Game1::makeLightOrb(gem(), 3, 1, 0, 0);
    eachOf<ConduitNode>([](ConduitNode& node) {
      Game1::makeRadialLight(node.gem(), Color::LightGreen, 6, 1, 0, 0.1f);
      node.Locked = true;
      remember(node, node.beams());
    });
    driveGroup(*this, {.onlyOpens = true});
  }

  // All four in one number.
  int beams() const { return lasers[0] + 3 * lasers[1] + 9 * lasers[2] + 27 * lasers[3]; }
  // Undoes beams(), which works because each way holds 0 to 2. One beam up and two down make 1 + 9
  // * 2 = 19, and 19 gives back 1, 0, 2, 0.
  bool shineAgain(int beams) {
    for (int& laser : lasers) {
      laser = beams % 3;
      beams /= 3;
    }
    // A locked pillar no longer adds up its beams in Update, so the number it shows has to be set
    // here.
    has() = wanted();
    return Locked = true;
  }

  // On the ground, from pillar to pillar.
  void drawPath(SpriteBatch& batch, int way) const {
    const bool upright = way % 2 == 0;
    for (int i = 1; i <= groundLaser[way]; ++i) {
      const Point at = upright ? Point{0, way == 0 ? -12 - 64 * i : 64 * i - 12} : along({}, way, 64 * i);
      // The beam count raises the depth, so a lit path lies over a dark one where the two cross.
      batch.Draw(Sprite, {.at = lying(Position) + Vector2{float(at.X), float(at.Y)},
                          .cell = {16 * lasers[way], upright ? 48 : 32, 16, 16},
                          .origin = {8, 8},
                          .scale = Scale,
                          .depth = Zdepth / 2 + float(lasers[way]) + 4});
    }
  }

  std::array<int, 4> groundLaser{};  // how many cells a path is long; 0: none
  std::array<int, 4> lasers{};       // its beams, up to two
  Strokes strokes;
  bool Locked = false;  // solved
  float gemScale = 4;
};

OBJECT_KIND(ConduitNode);

}  // namespace
