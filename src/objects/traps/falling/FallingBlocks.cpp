/*
 * Lets blocks fall from the ceiling. The base class draws a block with its shadow and offers the
 * parts of a fall: sink() for a step down, smash() for the end and hurtIn() for the blow. The two
 * kinds below decide when to fall, how fast and whom to hit. Both use Position.Y as their state
 * too, so its exact values matter: 801 is a trap that waits, and 0 is a boss's block that slips
 * into a pit.
 */
#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Motion.h"

namespace {

// A block of the ceiling. Its shadow tells where it comes down.
class FromTheCeiling : public LevelObject {
 public:
  void Draw(SpriteBatch& batch) override {
    DrawCall block{.at = standing(Position),
                   .cell = {32 * Frame, 32 * Row, 32, 32},
                   .origin = {16, 25},
                   .scale = Scale,
                   .depth = Position.Z + Zdepth};
    batch.Draw(Sprite, block);
    if (Scale < 4) return;  // it is below the floor
    block.at = lying(Position);
    block.cell.X = 64;
    block.colour = Color::White * (0.7f - Position.Y / 1000);
    // The shadow draws together and darkens as the block nears. At a height of 300 and a spread of
    // 75 its scale is 8 and its alpha 0.4; on the ground they are 4 and 0.7.
    block.scale = 4 + Position.Y / shadowSpread;
    block.depth = Zdepth + 5;
    Game1::CurrentLevel->drawShadow(batch, Sprite, block);
  }

 protected:
  enum { FirstPiece = 300, LastPiece = 304, FirstOfFloor, LastOfFloor = 311 };

  FromTheCeiling(Vector3 at, float shadowSpread)
      : LevelObject("FallingBlock", at), shadowSpread(shadowSpread) {}

  // Takes the way down as a positive number, and gives it to the three streaks as their upward
  // speed.
  void sink(float by) {
    Position.Y -= by;
    for (const int aside : {-44, 0, 40})
      spawn<P_Streak>(Position + Vector3{aside, 64, 0}, Vector3{0, by, 0}).Alpha = 1;
  }

  void smash(std::string_view cue, float shakes) {
    Alive = false;
    // A fall seldom ends at exactly 0. The height is set first, because the smoke here and the
    // rubble that callers throw afterwards start from Position.
    Position.Y = 0;
    Game1::playSoundCue(cue);
    shake(shakes, 0.95f);
    spawn<SmokePuff>(Position);
    breakPots(GetRectangle());
  }

  void hurtIn(Rectangle area, bool cantBlock) const {
    Player& raze = *Game1::player;
    if (area.Intersects(raze.GetRectangle())) raze.DamageMe(Position, 1, 8, cantBlock);
  }

 private:
  float shadowSpread;
};

// Hidden above the room, it drops once when she comes near.
class FallingBlockTrap final : public FromTheCeiling {
 public:
  explicit FallingBlockTrap(Vector3 at) : FromTheCeiling(at, 75), speed(float(Game1::Next(10, 13))) {
    Name = "FallingBlockTrap";
    Position.Y = Armed;
    Size = {14, 16, 6};
    Frame = Game1::Next(2);
  }

  void Update(GameTime) override {
    if (trapsRest()) return;
    // Comparing floats is sound here, as the height is set from the same constant and nothing
    // moves the trap before it is sprung. Going from 801 to 800 marks it as sprung; the fall
    // starts with the next step.
    if (Position.Y == Armed) {
      if (!isNear()) return;
      Position.Y = Ceiling;
      Game1::playSoundCue(cue::StoneBreaksOff);
      return;
    }
    sink(speed * Game1::TimeDelta);
    if (Position.Y >= 1) return;
    smash("poof", 10);
    throwRubble(Position, 4, FirstPiece, LastPiece);
    hurtIn({toInt(Position.X) - 64, toInt(Position.Z) - 64, 128, 128}, false);
  }

  void Draw(SpriteBatch& batch) override {
    if (Position.Y < Ceiling) FromTheCeiling::Draw(batch);
  }

 private:
  static constexpr float Ceiling = 800, Armed = 801;

  // The whole trap must lie within a square of 200 around her. Touching its edge is not enough.
  bool isNear() const {
    const Player& raze = *Game1::player;
    return Rectangle{toInt(raze.Position.X) - 100, toInt(raze.Position.Z) - 100, 200, 200}.Contains(
        GetRectangle());
  }

  float speed;
};

OBJECT_KIND(FallingBlockTrap);

// What bosses bring down on her. No shield is strong enough. Those of the second look, in the throne room,
// fall without a warning sound, and faster.
class FallingBlock final : public FromTheCeiling {
 public:
  explicit FallingBlock(Vector3 at) : FromTheCeiling(at, 100) {
    Position.Y = 700;
    Size = {16, 16, 10};
    SaveToMap = false;
  }

  void Update(GameTime) override {
    if (trapsRest()) return;
    // Just passEdge() leaves a living block at exactly 0, so this means that it is going down a
    // pit.
    if (Position.Y == 0) return fallAway();
    const bool inThroneRoom = Row == 1;
    // The speed is zero in the first step alone, so the whistle sounds once.
    if (Velocity.Y == 0 && !inThroneRoom) Game1::playSoundCue(cue::FallingWhistle);
    // Both looks gain speed alike. The limit makes the difference: one stops at 11 after about 55
    // steps, while the other goes on to 18.
    if (Velocity.Y > (inThroneRoom ? -18 : -11)) Velocity.Y -= 0.2f * Game1::TimeDelta;
    sink(-Velocity.Y * Game1::TimeDelta);
    if (Position.Y > 0) return;
    // The blow comes before the look at the ground, so a block that goes down a pit hurts her as
    // well.
    hurtIn({toInt(Position.X) - 64, toInt(Position.Z) - 60, 128, 120}, true);
    if (ground::isPit(Game1::CurrentLevel->codeAt(Position))) return passEdge();
    smash(cue::CrateBursts, 8);
    scatter(Position, 4, FirstPiece, LastPiece, 3, 7, 5, 9);
    if (Game1::LevelName == "temple-vultureBoss.tmx") leaveHole();
  }

 private:
  // A hole is open there already.
  void passEdge() {
    Position.Y = 0;
    Game1::playSoundCue(cue::RockChips);
    shake(4, 0.95f);
    scatter(Position, 4, FirstPiece, LastPiece, 2, 5, 4, 8);
  }
  void fallAway() {
    // From a scale of 4 this takes 32 steps. The first of them already brings it below 4, which
    // turns off the shadow in Draw().
    Scale *= 0.92f;
    if (Scale < 0.3f) Alive = false;
  }

  // The rim of the roof is too thick to break.
  void leaveHole() const {
    constexpr Rectangle InsideRim{3, 7, 18, 6};  // cells
    if (!InsideRim.Contains(Level::cellOf(Position))) return;
    Level& level = *Game1::CurrentLevel;
    level.place("TempPit", Position);
    // From now on the cell counts as a pit, so the next block that comes down here goes through
    // passEdge() and doesn't open a second hole.
    level.setCodeAt(Position, ground::Pit);
    scatter(Position, 6, FirstOfFloor, LastOfFloor, 2, 5, 4, 8);
  }
};

OBJECT_KIND(FallingBlock);

}  // namespace
