/*
 * Runs a floor puzzle whose tiles are set off by the player and by a skeleton that copies her.
 * Stepping on a start places the skeleton on the other start; from then on each tile's Update
 * looks for either walker, while the skeleton's Update repeats her movement and checks that both
 * still stand on some tile. Leaving the tiles, or reaching an end too early, puts the tiles back
 * through beginAnew. Two used ends with no target left complete the level, which is kept by name
 * in Globals.
 */
#include <algorithm>
#include <vector>

#include "core/player/Player.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// Where she sets foot on one start, her double appears on the other. Together they press all targets, and
// both must end on an end tile without ever leaving the path.
class MirrorPuzzleTile final : public LevelObject {
 public:
  explicit MirrorPuzzleTile(Vector3 at) : LevelObject("MirrorPuzzleTile", at) {
    Size = {16, 0, 16};
    Center = {8, 8};
    Frame = Target;
  }

  void Init() override {
    // In a level listed as completed each tile starts out used, which makes Update return early,
    // so no attempt can begin.
    if (!std::ranges::count(Game1::Globals->MirrorPuzzCompleted, Game1::LevelName)) return;
    isUsed() = 1;
    if (Frame == Target) Frame = Pressed;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // Between attempts just the start tiles respond, and a used tile stays deaf until beginAnew.
    if (isUsed() || (!isRunning() && Frame != Start)) return;
    if (!carriesPlayer(*this) && !carriesDouble()) return;
    isUsed() = 1;
    if (Frame == Start)
      begin();
    else if (Frame == Target)
      bePressed();
    else if (Frame == End)
      finish();
  }

  bool carries(Vector3 feet) const { return GetRectangle().Contains(toInt(feet.X), toInt(feet.Z)); }
  static bool isOnPath(Vector3 feet) {
    return anyOf<MirrorPuzzleTile>([&](MirrorPuzzleTile& tile) { return tile.carries(feet); });
  }

  // Frees the starts as well, so that she can begin again, and turns pressed tiles back into the
  // targets that finish looks for.
  static void beginAnew() {
    eachOf<MirrorPuzzleTile>([](MirrorPuzzleTile& tile) {
      tile.isRunning() = tile.isUsed() = 0;
      if (tile.Frame == Pressed) tile.Frame = Target;
    });
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {16 * Frame, 17 * toInt(Velocity.Z), 16, 17},
                        .origin = Center,
                        .scale = Scale,
                        .depth = Zdepth + 6});
  }

 private:
  enum Kinds { Start, Target, Pressed, End };
  float& isRunning() { return Velocity.Y; }  // an attempt
  float& isUsed() { return Velocity.Z; }     // in this attempt

  static std::vector<LevelObject*> doubles() {
    std::vector<LevelObject*> found;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("CloneSkeleton")) found.push_back(thing);
    return found;
  }

  bool carriesDouble() const {
    const auto all = doubles();
    // Of several doubles, the last in the level's list is the one that counts.
    return !all.empty() && carries(all.back()->Position);
  }

  void begin() {
    Game1::playSoundCue(cue::Ratchet);
    // Her offset from this tile is kept on the other: if she is at X 104 on a tile at 100, the
    // double appears at 304 on a start at 300. Marking that start as used keeps the double from
    // beginning a second attempt there.
    const Vector3 from = Game1::player->Position - Position;
    eachOf<MirrorPuzzleTile>([&](MirrorPuzzleTile& tile) {
      tile.isRunning() = 1;
      if (&tile == this || tile.Frame != Start) return;
      tile.isUsed() = 1;
      Game1::CurrentLevel->place("CloneSkeleton", {tile.Position.X + from.X, 0, tile.Position.Z + from.Z});
    });
  }

  void bePressed() {
    Frame = Pressed;
    bounce(4.4f, 0.2f, 1);
    Game1::playSoundCue("pressurePlate_3");
  }

  void finish() {
    if (anyOf<MirrorPuzzleTile>([](MirrorPuzzleTile& tile) { return tile.Frame == Target; })) {
      for (LevelObject* clone : doubles()) steps::CloneSkeleton::vanish(*clone);
      return beginAnew();
    }
    const auto isOtherEnd = [this](MirrorPuzzleTile& tile) {
      return &tile != this && tile.Frame == End && tile.isUsed();
    };
    // The first to reach an end just leaves it marked as used; the second finds that mark and
    // completes the puzzle.
    if (!anyOf<MirrorPuzzleTile>(isOtherEnd)) return;
    for (LevelObject* clone : doubles()) steps::CloneSkeleton::vanish(*clone);
    Game1::playSoundCue(cue::HealthFlows);
    auto& completed = Game1::Globals->MirrorPuzzCompleted;
    if (!std::ranges::count(completed, Game1::LevelName)) completed.push_back(Game1::LevelName);
    if (!dropRewardChest()) driveGroup(*this, {.onlyOpens = true});
  }
};

OBJECT_KIND(MirrorPuzzleTile);

// A double of bones that does as she does.
class CloneSkeleton final : public LevelObject {
 public:
  explicit CloneSkeleton(Vector3 at) : LevelObject("CloneSkeleton", at, false) {
    Size = {12, 0, 8};
    Collidable = Enemy_Collidable = Breakable = true;
    PlayerSlideOff = false;
    Velocity = Game1::player->Velocity;
    Scale = Alpha = 0;
    CollisionInts = {19};
    flash();
    Game1::playSoundCue(cue::BonesRattle);
  }

  void onCollision(Axis, Player&) override {}
  void CollisionX() override { keepOut(Axis::X); }
  void CollisionZ() override { keepOut(Axis::Z); }

  void vanish() {
    flash();
    Alive = false;
  }

  void Update(GameTime time) override {
    const Player& raze = *Game1::player;
    if (Alpha < 0.75f) Alpha += 0.1f;
    if (Scale < 4) Scale += 0.2f;
    const float speed = raze.SpeedsterTimer > 0 ? 2 : 1;
    follow(Axis::X, Input::PressingRight() - Input::PressingLeft(), 4.5f * speed);
    follow(Axis::Z, Input::PressingDown() - Input::PressingUp(), 3.75f * speed);
    // Both calls of follow need her place of the last update, so it is renewed after them, but
    // before the stop for grappling and teleporting: ground she covers meanwhile is not made up
    // later.
    herPlace = raze.Position;
    if (raze.Grappling > 0 || raze.RexTeleport_State > 1) Velocity = {};
    // One axis at a time, so that a wall met on X is answered on X before the step on Z is taken.
    Position.X += Velocity.X;
    CollisionX();
    Position.Z += Velocity.Z;
    CollisionZ();
    animate(slowed(time));
    if (MirrorPuzzleTile::isOnPath(Position) && MirrorPuzzleTile::isOnPath(raze.Position)) return;
    vanish();
    Game1::playSoundCue(cue::BonesRattle);
    MirrorPuzzleTile::beginAnew();
  }

  void Draw(SpriteBatch& batch) override {
    // Standing looks lie in the first row by direction, counted from 1. Steps start at 160, so
    // frame 3 of WalkUp is at 256, 64. Idle is -1 and must not reach the row formula.
    const Rectangle cell = look == Idle ? Rectangle{32 * (Game1::player->Direction - 1), 0, 32, 32}
                                        : Rectangle{160 + 32 * Frame, 32 * look, 32, 32};
    batch.Draw(Game1::playersprite, {.at = lying(Position),
                                     .cell = cell,
                                     .colour = Color::White * Alpha,
                                     .origin = {16, 22},
                                     .scale = Scale,
                                     .effects = Se,
                                     .depth = Zdepth + Position.Z});
  }

 private:
  enum Looks { Idle = -1, WalkDown, WalkSide, WalkUp };  // by their rows in her sheet

  void flash() const {
    Game1::makeParticleExplosion(Position, Color::White, 8, 5, 0.45f);
    Game1::makeLightOrb(Position, 5, 0.45f, 0, 0);
  }

  // Her own step, or one that she would take if nothing were in her way.
  void follow(Axis axis, int way, float most) {
    float& speed = along(Velocity, axis);
    // Normally it copies the distance she really covered. When she runs against something that
    // would be nothing, so it gains 0.5 an update instead: 4.2 to the right becomes 4.7, cut to
    // 4.5.
    speed = isHeldUp(axis, way) ? std::clamp(speed + 0.5f * float(way), -most, most)
                                : along(Game1::player->Position - herPlace, axis);
  }

  static bool isHeldUp(Axis axis, int way) {
    const Player& raze = *Game1::player;
    // Tries her rectangle one unit further in the pressed direction; no room there, while she is
    // running, means that she is held up.
    Rectangle next = raze.GetRectangle();
    (axis == Axis::X ? next.X : next.Y) += way;
    return way != 0 && isRun(raze.CurrentAnimation) && !raze.hasRoom(next);
  }

  void keepOut(Axis axis) {
    const auto stop = [&](Rectangle wall) {
      along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
    };
    const Level& level = *Game1::CurrentLevel;
    // It walks through the halves and quarters of walls.
    level.walls(Position, 1, GetRectangle(), CollisionInts, [&](Rectangle wall) {
      if (wall.Width == 64 && wall.Height == 64) stop(wall);
    });
    for (Rectangle scenery : level.Coll_Anims)
      if (scenery.Intersects(GetRectangle())) stop(scenery);
  }

  void animate(int ms) {
    look = Velocity.X != 0 ? WalkSide : Velocity.Z > 0 ? WalkDown : Velocity.Z < 0 ? WalkUp : Idle;
    const bool isLeft = look == Idle ? Game1::player->Direction == facing::Left : Velocity.X < 0;
    Se = isLeft ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    if (look == Idle)
      Frame = 0;
    else if (frameIsOver(ms, 80))
      Frame = (Frame + 1) % 8;
  }

  Looks look = Idle;
  // Taken at creation, so that the first step is the distance since then and not her whole
  // Position.
  Vector3 herPlace = Game1::player->Position;  // in the last update
};

OBJECT_KIND(CloneSkeleton);

}  // namespace

// The tiles are defined before this class and hold doubles as plain LevelObjects, so they call
// vanish through this step.
OBJECT_STEP(CloneSkeleton, vanish);
