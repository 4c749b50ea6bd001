#include <algorithm>
#include <array>
#include <utility>

#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// Rails that can be laid in several ways. What lies beside them stops a cart.
class TrackJunction final : public LevelObject {
 public:
  explicit TrackJunction(Vector3 at) : LevelObject("TrackJunction", at) {
    Size = {16, 0, 16};
    Center = {24, 24};
    Row = Untouched;  // else its shape at first
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    int shape = 0;
    return key.starts_with("TJ_a") && parse(key.substr(4), shape) && shape >= 1 && shape <= Shapes &&
           parse(value, isAvailable[shape - 1]);
  }

  void Init() override {
    if (!hasShape(Frame)) Frame = next(Shapes - 1);
  }

  // Before it lays its rails: as it was at first, unless a cart at the end of others that lead here would be
  // turned back.
  void letCartIn() {
    if (Row != Untouched) Frame = Row;
    for (int i = 0, shape = Frame; i < Shapes; ++i, shape = next(shape)) {
      if (std::ranges::none_of(ends(shape), [&](Vector3 way) { return leadsToCart(way); })) continue;
      Frame = shape;
      return;
    }
  }

  void NextPosition() {
    Game1::playSoundCue("unlock_4");
    const int before = std::exchange(Frame, next(Frame));
    layRails();
    tweener.cancel();
    yetToTurn = MathHelper::PiOver2 * float(quartersFrom(before));
    tweener.tween(this, 0.28f).to(yetToTurn, 0).ease(Ease::SineOut).then(this, [this] { lockIn(); });
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (!isLaid) layRails();
    isLaid = true;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {48 * Frame, 0, 48, 48},
                        .rotation = -yetToTurn,
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + 3});
  }

 private:
  static constexpr int Untouched = -1;
  static constexpr int Corners = 4, Shapes = 6;  // clockwise from up and right; across, and up and down
  bool hasShape(int shape) const { return shape >= 0 && shape < Shapes && isAvailable[shape]; }

  int next(int shape) const {
    for (int i = 1; i <= Shapes; ++i)
      if (hasShape((shape + i) % Shapes)) return (shape + i) % Shapes;
    return shape;
  }

  // Clockwise; a corner goes the shorter way to another.
  int quartersFrom(int shape) const {
    return shape < Corners && Frame < Corners ? (Frame - shape + Corners + 1) % Corners - 1 : 1;
  }

  // Its lever may be far away, so this catches the eye.
  void lockIn() const {
    Game1::makeLightOrb(Position, 8, 0.6f, 0, 4);
    for (Vector3 end : ends(Frame))
      Game1::makeParticleExplosion_Circle(Position + end, {255, 200, 100}, 8, 4, 0.5f);
  }

  using Ends = std::array<Vector3, 2>;
  static const Ends& ends(int shape) {
    static constexpr Vector3 Up{0, 0, -64}, Right{64, 0, 0}, Down{0, 0, 64}, Left{-64, 0, 0};
    static constexpr Ends All[Shapes] = {{Up, Right}, {Right, Down}, {Down, Left},
                                         {Left, Up},  {Left, Right}, {Up, Down}};
    return All[shape];
  }

  // Straight on, or round corners.
  bool leadsToCart(Vector3 way) const {
    const Level& level = *Game1::CurrentLevel;
    const auto hasRails = [&](Vector3 at) { return level.codeAt(at) >= ground::Track; };
    Vector3 at = Position + way * 2;
    while (hasRails(at)) {
      for (const LevelObject* thing : level.LevelObjects)
        if (thing->is("MineCart") && Level::cellOf(thing->Position) == Level::cellOf(at)) return true;
      const Vector3 aside{way.Z, 0, way.X};
      if (!hasRails(at + way)) way = hasRails(at + aside) ? aside : -aside;
      at += way;
    }
    return false;
  }

  void layRails() const {
    for (int z = -64; z <= 64; z += 64)
      for (int x = -64; x <= 64; x += 64) lay({x, 0, z}, ground::Platform, ground::Pit);
    lay({}, ground::Track, ground::TrackOverPit);
    for (Vector3 end : ends(Frame)) lay(end, ground::Track, ground::TrackOverPit);
  }

  // Over a pit the rails carry nobody but a cart.
  void lay(Vector3 from, int code, int overPit) const {
    Level& level = *Game1::CurrentLevel;
    const int now = level.codeAt(Position + from);
    const bool isOverPit = now == ground::Pit || now == ground::TrackOverPit;
    level.setCodeAt(Position + from, isOverPit ? overPit : code);
  }

  std::array<bool, Shapes> isAvailable{true, true};
  float yetToTurn = 0;  // clockwise
  bool isLaid = false;
};

OBJECT_KIND(TrackJunction);

}  // namespace

OBJECT_STEP(TrackJunction, NextPosition);
OBJECT_STEP(TrackJunction, letCartIn);
