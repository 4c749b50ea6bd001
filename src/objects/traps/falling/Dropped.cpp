/*
 * Drops three kinds of things from the sky. Each lowers its Position.Y step by step, shows a
 * shadow on the ground meanwhile, and acts once when it gets to 0. The block hurts her or opens a
 * pit, the stone makes lava walkable until it sinks, and the egg leaves an enemy. The block and
 * the stone change the codes of the level's ground, which outlast the things themselves unless
 * they are put back.
 */
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"

// What falls out of the sky and leaves something where it lands.

namespace {

// A block that hangs over her until it is low, and comes down on her. Two of its numbers open the ground, one
// of them as a way down.
class FallingBlock2 final : public LevelObject {
 public:
  // The height is separate from the place, as a block that starts above Ceiling spends the way
  // down to it over her head.
  FallingBlock2(Vector3 at, float height) : LevelObject("FallingBlock", {at.X, height, at.Z}) {
    Size = {16, 16, 10};
    Frame = 1;
  }

  void Update(GameTime) override {
    if (!sheIsBusy()) fall();
    // Number 9 stays over her all the way down, and even while she is busy, so that the ground
    // opens where she is. The others let go of her at Ceiling.
    if (IDNumber == Exit) follow();
  }

  void Die() {
    Alive = false;
    shake(4, 0.95f);
    spawn<SmokePuff>(Position).Frame = 1;
    if (IDNumber == Hole || IDNumber == Exit) openGround(*Game1::player);
  }

  void Draw(SpriteBatch& batch) override {
    if (Position.Y >= Ceiling) return;
    DrawCall block{.at = standing(Position),
                   .cell = {32 * Frame, 0, 32, 32},
                   .origin = {16, 25},
                   .scale = Scale,
                   .depth = Position.Z + Zdepth};
    batch.Draw(Sprite, block);
    block.at = lying(Position);
    block.colour = Color::Black * 0.3f;
    // The shadow grows as the block comes down: 1.25 at a height of 700, 2 at 400 and 3 on the
    // ground.
    block.scale = 3 - Position.Y / 400;
    block.depth = Zdepth + 5;
    batch.Draw(Sprite, block);
  }

 private:
  enum { Hole = 8, Exit = 9 };
  static constexpr float Ceiling = 700;

  void follow() {
    const Vector3 her = Game1::player->Position;
    Position = {her.X, Position.Y, her.Z};
  }

  // Above Ceiling it moves along with her. From 700 down its place is fixed, and at the full speed
  // of 8 that leaves her about 88 steps of normal length to get away.
  void fall() {
    if (Velocity.Y > -8) Velocity.Y -= 0.5f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y > Ceiling) follow();
    if (Position.Y > 0) return;
    Position.Y = 0;
    Die();
    Player& raze = *Game1::player;
    // A square of 64 with the block's place in its middle. Blocks numbered 8 or 9 do no harm, as
    // they open the ground instead.
    const Rectangle under{toInt(Position.X) - 32, toInt(Position.Z) - 32, 64, 64};
    if (IDNumber < Hole && under.Intersects(raze.GetRectangle())) raze.DamageMe(Position, 1, 2, true);
  }

  void openGround(Player& raze) const {
    constexpr Tile Pit{5068};
    Level& level = *Game1::CurrentLevel;
    const Point cell = Level::cellOf(Position);
    // The grid takes the row first and then the column, so Y comes before X.
    level.Grid_2.set(cell.Y, cell.X, Pit);
    // Number 8 changes just the picture of the ground here. Number 9 goes on to make it a real pit
    // with a door in it.
    if (IDNumber != Exit) return;
    level.setCodeAt(Position, ground::Pit);
    // The door stands on the top left corner of the cell, not where the block fell: column 3 gives
    // an X of 192.
    LevelObject& door = level.place("Door", {cell.X * 64, 0, cell.Y * 64});
    door.IDNumber = 6;
    door.Velocity = {facing::Up, doorType::Pit, 0};
    Level::set(door, "nextLevelName", "mines-f3.tmx");
    raze.Timer = -2000;
    raze.RemovePlayerControls = false;
  }
};

KIND(LevelObject, FallingBlock2, Vector3, float);

// In lava it becomes a stone to step on for a while, anywhere else it shatters.
class RockPath final : public LevelObject {
 public:
  // The delay is in milliseconds. Until it has run out the stone neither moves nor shows, so
  // several made at once can come down one after another.
  RockPath(Vector3 at, int delay) : LevelObject("RockPath", at), delayTimer(delay) {
    Size = Vector3(16);
    Velocity.Y = -11;
    Alpha = 0;
  }

  void Update(GameTime time) override {
    if (delayTimer > 0)
      delayTimer -= time.ms;
    else if (Frame == Falls)
      fall();
    else if ((lifeTimer += time.ms) > 4000 && (Alpha -= 0.01f) <= 0)
      sink();
  }

  void Die() {
    shake(8, 0.95f);
    spawn<SmokePuff>(Position);
    shatter();
  }

  void Draw(SpriteBatch& batch) override {
    if (Position.Y >= 700) return;
    DrawCall rock{.at = standing(Position),
                  .cell = {16 * Frame, 0, 16, 16},
                  .colour = Color::White * Alpha,
                  .origin = {8, 8},
                  .depth = Frame == Falls ? Position.Z + Zdepth : Zdepth + 4};
    batch.Draw(Sprite, rock);
    // A stone that lies in the lava has no shadow.
    if (Position.Y <= 1) return;
    rock.at = lying(Position);
    // The shadow gets darker and smaller on the way down. At a height of 100 it has an alpha of
    // 0.2 and a scale of 5; from 300 up it can't be seen, and max() keeps the alpha from going
    // below zero.
    rock.colour = Color::Black * std::max(0.3f - Position.Y / 1000, 0.f);
    rock.scale = 4 + Position.Y / 100;
    rock.depth = Zdepth + 5;
    batch.Draw(Sprite, rock);
  }

 private:
  enum { Falls, Lies };

  void fall() {
    if (Alpha < 1) Alpha += 0.05f;
    if (Velocity.Y > -14) Velocity.Y -= 0.2f;
    Position.Y += Velocity.Y;
    if (Position.Y > 0) return;
    Position.Y = 0;
    Level& level = *Game1::CurrentLevel;
    // The code of the cell decides. Lava turns into floor, so that the cell can be stepped on, and
    // Frame moves on to Lies, which ends the fall and starts the life timer.
    if (level.codeAt(Position) == ground::Lava) {
      Frame = Lies;
      level.setCodeAt(Position, ground::Floor);
      return;
    }
    Position.Y = 1;
    shatter();
  }

  void shatter() {
    Alive = false;
    scatter(Position, 4, 111, 113, 3, 6, 5, 9);
  }

  void sink() {
    Alive = false;
    // Puts back the lava that fall() replaced. Only a stone that lies gets here, and it lies
    // nowhere but in former lava.
    Game1::CurrentLevel->setCodeAt(Position, ground::Lava);
  }

  int delayTimer, lifeTimer = 0;
};

KIND(LevelObject, RockPath, Vector3, int);

// It bursts where it lands, and a chick is in it.
class VultureEgg final : public LevelObject {
 public:
  explicit VultureEgg(Vector3 at) : LevelObject("VultureEgg", at, false) {
    Position.Y = 700;
    Size = {16, 16, 10};
  }

  void Update(GameTime) override {
    if (trapsRest()) return;
    // It gains speed for 60 steps and then keeps to 12 a step, so the way down from 700 takes
    // about 88 steps. Its shadow fades in during the first twenty.
    if (Velocity.Y > -12) Velocity.Y -= 0.2f;
    Position.Y += Velocity.Y;
    if (shadowAlpha < 0.4f) shadowAlpha += 0.02f;
    if (Position.Y > 0) return;
    Position.Y = 0;
    // The egg is already marked as gone when she is hurt, so the blow falls once.
    Die();
    Player& raze = *Game1::player;
    const Rectangle around{toInt(Position.X) - 75, toInt(Position.Z) - 64, 150, 128};
    if (around.Intersects(raze.GetRectangle())) raze.DamageMe(Position, 1, 8, true);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall egg{.at = standing(Position),
                 .cell = {656, 304, 16, 18},
                 .origin = {8, 14},
                 .depth = Position.Z + Zdepth};
    batch.Draw(Game1::masterTileset, egg);
    egg.at = lying(Position);
    egg.cell = {656, 323, 16, 11};
    egg.origin = {8, 5};
    egg.colour = Color::White * shadowAlpha;
    egg.scale = 4 + Position.Y / 150;
    egg.depth = Zdepth + 5;
    batch.Draw(Game1::masterTileset, egg);
  }

 private:
  void Die() {
    Alive = false;
    Game1::playSoundCue(cue::CrateBursts);
    shake(8, 0.95f);
    spawn<SmokePuff>(Position).Alpha = 0.3f;  // it hides neither shell nor chick
    for (int half : {40, 41}) spawn<Giblet>(Position, tossed(7), half).Alpha = 2;
    scatter(Position, 7, 42, 45, 5, 9, 4, 8, 2);
    Game1::CurrentLevel->placeEnemy("BabyVulture", Position);
  }

  float shadowAlpha = 0;
};

OBJECT_KIND(VultureEgg);

}  // namespace
