#include "core/player/Player.h"
#include "core/things/PickUpableGeneric.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Motion.h"

namespace {

// A roller full of spikes, so many cells long, that goes to and fro in a corridor.
class SpikeLog final : public Shuttle {
 public:
  explicit SpikeLog(Vector3 at) : Shuttle("SpikeLog", at, 2) {
    Size = {16, 4, 16};
    Collidable = TwoDimentional = true;
    PlayerSlideOff = false;
  }

  void Init() override {
    Shuttle::Init();
    (runsAcross() ? Size.Z : Size.X) = 16 * Size.Y;
  }

  // It throws her back on the side that it has met.
  void onCollision(Axis axis, Player& raze) override {
    LevelObject::onCollision(axis, raze);
    Vector3 from = lie(raze.Position);
    along(from, axis) += along(raze.Position, axis) < along(Position, axis) ? 16 : -16;
    raze.DamageMe(from, 1, 8);
  }

  void Update(GameTime time) override {
    if (frameIsOver(slowed(time), 70)) {
      Frame = (Frame + turns + 5) % 5;
      gearFrame = (gearFrame + turns + 4) % 4;
    }
    if (const Ends end = run(Game1::TimeDelta); end != OnItsWay) {
      Game1::playSoundCue("hop_4", Position);
      turns = runsAcross() ? end : -end;
    }
    breakPots(GetRectangle());
    Player& raze = *Game1::player;
    if (GetRectangle().Intersects(raze.GetRectangle())) onCollision(runsAcross() ? Axis::X : Axis::Z, raze);
  }

  void Draw(SpriteBatch& batch) override {
    const bool across = runsAcross();  // then it lies from top to bottom
    const int pieces = toInt(Size.Y);
    DrawCall piece{.rotation = across ? MathHelper::PiOver2 : 0,
                   .scale = Scale,
                   .effects = Se,
                   .depth = Position.Z + Zdepth};
    const Vector2 corner = lying(Position), step = across ? Vector2{0, 64} : Vector2{64, 0};
    for (int i = 0; i < pieces; ++i) {
      const int row = i == pieces - 1 ? 2 : i == 0 ? 1 : 0;
      piece.at = corner + Vector2{32, 32} + step * float(i);
      piece.cell = {16 * Frame, 22 * row, 16, 22};
      piece.origin = {8, 11};
      batch.Draw(Sprite, piece);
    }
    piece.cell = {80 + 6 * gearFrame, 0, 6, 22};
    piece.origin = {};
    piece.depth += 1;
    const Vector2 first = corner + (across ? Vector2{76, 0} : Vector2{0, -12});
    for (float end : {0.f, float(pieces) - 0.375f}) {
      piece.at = first + step * end;
      batch.Draw(Sprite, piece);
    }
  }

 private:
  static Vector3 lie(Vector3 at) { return {at.X, 0, at.Z}; }

  int gearFrame = 0;  // of the caps at both ends
  int turns = 1;      // the way that it rolls
};

OBJECT_KIND(SpikeLog);

}  // namespace
