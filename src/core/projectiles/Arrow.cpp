/*
 * A shot moves straight, one axis at a time, until a wall, a practice target or an enemy stops it;
 * after that an arrow quivers and fades. Arrow::Update chooses between the two phases by Stopped,
 * and it tries targets, then walls, then enemies, so whatever comes first keeps the arrow.
 * StraightShot holds the flight and the hits, and Arrow adds fire, targets and drawing. An arrow
 * in an enemy keeps a pointer and an offset and is drawn relative to it.
 */
#include "core/projectiles/Arrow.h"

#include <algorithm>

#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace arrow {

constexpr int Stuck = 17;  // the frame in which it has stopped quivering

constexpr std::string_view Torches[] = {
    "jungles/tikiTorch-10x29x6",  "canyonlands/torch-16x17x4", "canyonlands/fireBowl-18x28x4",
    "turtle/revazeTorch-15x20x8", "temple/torchPot-16x20x4",   "darklandsDungeon/groundTorch-16x21x5",
    "labyrinth/torch-15x19x8",    "HouseDecor/torch-14x24x8"};

// It can be hit from one column of its sheet to another, above a height. From below, an arrow sticks in its
// rings.
struct PracticeTarget {
  // Has to equal the tile's name. One name may have several entries, each with its own part of the
  // picture.
  std::string_view name;
  // left and right are columns of the sheet, 4 units wide each in the level; lowest is in level
  // units already.
  int left, right, lowest;
  float rings;

  // Seen from the side, it is hit as high as it is.
  Rectangle box(const AnimTile& tile, bool fromTheSide) const {
    // For a tile 66 high with lowest 76, a shot from the side meets a box from 132 above the
    // feet's upper edge to 76 above their lower edge. From above or below only the feet count.
    const Rectangle feet = tile.solidBox();
    const int up = fromTheSide ? 2 * tile.height : 0, down = fromTheSide ? lowest : 0;
    return {toInt(tile.position.X) + 4 * left, feet.Y - up, 4 * (right - left), feet.Height + up - down};
  }
};
constexpr PracticeTarget Targets[] = {{"Overworld/archeryButt-28x32x1", 1, 27, 0, 44},
                                      {"Overworld/quintain-68x66x1", 1, 22, 76, 104},  // his shield
                                      {"Overworld/quintain-68x66x1", 22, 46, 0, 104},
                                      {"Overworld/strawTroll-58x62x1", 17, 43, 0, 64},
                                      {"canyonlands/balloonTarget-64x52x1", 6, 47, 0, 88},
                                      {"canyonlands/strawMan-40x52x1", 9, 31, 0, 76},
                                      {"canyonlands/strawManRed-40x52x1", 9, 31, 0, 76},
                                      {"fair/target-26x32x1", 1, 25, 0, 44}};

// Some have their place on the ground below them.
bool isInTheAir(const Enemy& enemy) {
  constexpr int Hovers = 48;
  return enemy.Position.Y >= 16 || enemy.puffOffset >= Hovers;
}

}  // namespace arrow

void StraightShot::fly() {
  spawn<P_Streak>(Position, Velocity * Game1::TimeDelta);
  // Along its way first: shot right at a wall, its tip is in there from the start.
  const bool goesAcross = std::abs(Velocity.X) > std::abs(Velocity.Z);
  for (Axis axis : {goesAcross ? Axis::X : Axis::Z, goesAcross ? Axis::Z : Axis::X}) {
    if (Stopped) break;
    along(Position, axis) += along(Velocity, axis) * Game1::TimeDelta;
    // In the first update hasLeft is false and no wall is tested. Later each axis is tested right
    // after its own step, so it is clear which one ran into the wall.
    if (hasLeft) axis == Axis::X ? CollisionX() : CollisionZ();
  }
  hasLeft = true;
}

// Covers a square around the shot: 4 gives 8 by 8.
void StraightShot::burn(int around) const {
  const Vector3 reach{around, 0, around};
  blaze(Position - reach, Position + reach);
}

// Its tip goes into the wall: half a cell deep from above, and it hangs below the edge when it came from
// there.
void StraightShot::stick(Axis axis) {
  const Rectangle tip{toInt(Position.X) - 4, toInt(Position.Z) - 4, 8, 8};
  Game1::CurrentLevel->wholeWalls(Position, tip, [&](Rectangle wall) {
    Stopped = true;
    // Sideways it goes to the nearer edge: with a wall from 128 to 192, a shot at 131 ends at 128
    // and one at 190 at 192. Going up, it ends no more than 96 below the wall's top and at least 4
    // short of her.
    if (axis == Axis::X)
      Position.X = float(Position.X > float(wall.X + 32) ? wall.Right() : wall.X);
    else if (Velocity.Z > 0)
      Position.Z = float(wall.Y + 32);
    else  // in front of her only if she stood away from it
      Position.Z = std::min(float(wall.Y + 96), Game1::player->Position.Z - 4);
  });
}

void StraightShot::EnemyCollision(Rectangle box) {
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    // Much taller than the footprint: a Size of 16 by 16 gives a body 64 wide, from 96 above
    // Position to 32 below it.
    const int across = toInt(enemy->Size.X), deep = toInt(enemy->Size.Z);
    const Rectangle body{toInt(enemy->Position.X) - 2 * across, toInt(enemy->Position.Z) - 6 * deep,
                         4 * across, 8 * deep};
    if (!enemy->isHit(body, box)) continue;
    ++Game1::player->SwordSwipeNumber;
    if (enemy->DamageTimer == 400) enemy->DamageTimer = 399;  // a second arrow of the same moment counts, too
    // One step back along its way, so the blow comes from where the shot came, even if its tip is
    // already past the middle.
    enemy->DamageMe(Position - Velocity, AttackPower, 8);
    // A timer still below 1 is taken as a blow that did nothing: the shot breaks instead of
    // sticking.
    if (enemy->DamageTimer < 1)
      Die();
    else
      stickIn(*enemy);
  }
}

void StraightShot::stickIn(Enemy& enemy) {
  const bool sideways = Velocity.X != 0;
  // Not in the air above its head.
  if (sideways) Position.Z = std::max(Position.Z, enemy.Position.Z - std::max(20.f, 1.5f * enemy.Size.Y));
  // From 16 to 28 nothing is shifted. Taller ones are hit at a random height, so that arrows don't
  // all sit in one spot.
  if (enemy.Size.Y < 16) {
    if (Velocity.Z > 0) Position.Z += 32;
  } else if (enemy.Size.Y > 28) {
    Position.Y += float(sideways ? Game1::Next(4, 8) : Game1::Next(26, 40));
  }
  // A quarter of a step deeper: 4 at a speed of 16.
  Position.X += 0.25f * Velocity.X;
  Stop();
  // Skips the quivering, so the fading starts almost at once.
  Frame = arrow::Stuck;
}

Arrow::Arrow(Vector3 at, Vector3 velocity) {
  Size = {4, 4};
  Position = at;
  Velocity = velocity;
  AttackPower = 3;
  OnFire = Game1::player->DragonheartTimer > 0;
  // The bow gives its side arrows 3 across. That is not more than 3, so when shot up or down they
  // point straight ahead like the middle one.
  if (velocity.X > 3)
    Rotation = MathHelper::PiOver2;
  else if (velocity.X < -3)
    Rotation = -MathHelper::PiOver2;
  else if (velocity.Z > 3)
    Rotation = MathHelper::Pi;
}

void Arrow::Update(GameTime time) {
  if (OnFire) burn(4);
  if (Stopped) return quiver(time);
  Timer += float(slowed(time));
  if (Timer > 80) {
    Timer = 0;
    // In flight it changes between frames 0 and 1 only.
    Frame = !Frame;
  }
  meetPracticeTargets();  // or the ground would stop it that is closed behind them
  if (!Stopped) fly();
  // Taken before the enemies, because sticking in one moves the arrow. The fire test below wants
  // the place where it ended and asks anew.
  const Rectangle box = GetRectangle();
  if (!Stopped) EnemyCollision(seen());
  if (Alive) LevelObjectCollision(box);
  if (!OnFire) catchFire(GetRectangle());
}

void Arrow::quiver(GameTime time) {
  if (OnFire && Frame >= 15) OnFire = false;
  if (Frame <= arrow::Stuck) {
    // Counted double, so a frame lasts about 25 milliseconds.
    Timer += float(2 * slowed(time));
    if (Timer > 50) {
      Timer = 0;
      if (Frame++ == 0) shakeTargets();
    }
  } else {
    Alpha -= 0.01f;
  }
  if (!enemyParent) return;
  // In an enemy it fades from the start, and twice as fast once past the last frame: 0.02 an
  // update instead of 0.01.
  Alpha -= 0.01f;
  // The enemy is read here and in Draw, so it has to exist as long as the arrow does.
  if (!enemyParent->Alive) Alive = false;
}

void Arrow::shakeTargets() {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->is("SwitchArrow") && thing->GetRectangle().Intersects(GetRectangle())) thing->hitBy(*this);
}

void Arrow::meetPracticeTargets() {
  const bool isAcross = std::abs(Velocity.X) > std::abs(Velocity.Z);
  Rectangle next = GetRectangle();
  // The arrow hasn't moved yet in this update, so the test is made one step ahead.
  next.X += toInt(Velocity.X * Game1::TimeDelta);
  next.Y += toInt(Velocity.Z * Game1::TimeDelta);
  for (const AnimTile* tile : Game1::CurrentLevel->Animations)
    for (const arrow::PracticeTarget& target : arrow::Targets) {
      if (tile->name != target.name) continue;
      const Rectangle box = target.box(*tile, isAcross);
      if (box.Intersects(next)) return stickIn(box, float(tile->solidBox().Bottom()), target.rings);
    }
}

// Its tip goes in. From above it stays hidden behind.
void Arrow::stickIn(Rectangle target, float front, float rings) {
  constexpr int Deep = 14;
  Stopped = true;
  if (std::abs(Velocity.X) > std::abs(Velocity.Z)) {
    Position.X = float(Velocity.X > 0 ? target.X + Deep : target.Right() - Deep);
    // What Z gains below is added to the height: from 300 to a front at 340, Y grows by 40. The
    // arrow stays where it was seen but is sorted with the target's front, so this has to come
    // before Z changes.
    Position.Y += front - Position.Z;
  } else if (Velocity.Z < 0) {
    Position.Y = rings;
  } else {
    return;
  }
  Position.Z = front;
}

void Arrow::catchFire(Rectangle box) {
  for (const AnimTile* torch : Game1::CurrentLevel->Animations) {
    const bool isTorch = std::ranges::find(arrow::Torches, torch->name) != std::end(arrow::Torches);
    if (!isTorch ||
        !Rectangle{toInt(torch->position.X), toInt(torch->position.Y) + 20, 64, 64}.Intersects(box))
      continue;
    OnFire = true;
    Game1::playSoundCue(cue::FireCatches);
    Game1::makeLightOrb(Position, 10, 0.3f, 0, 4);
    Game1::makeParticleExplosion_Circle(Position + Vector3{0, 16, 0}, Color::Yellow, 8, 5, 0.1f);
  }
}

void Arrow::stickIn(Enemy& enemy) {
  // Moves the arrow in first; the offset is then taken from its final place.
  StraightShot::stickIn(enemy);
  enemyParent = &enemy;
  enemyOffset = lying(Position) - lying(enemy.Position);
  if (!arrow::isInTheAir(enemy)) return;
  // It flies low, but sticks well inside whoever flies higher.
  const float reach = float(enemy.FrameSize.Y) / 2, middle = 4 * (reach - enemy.Center.Y);
  const float height = standing(Position).Y - standing(enemy.Position).Y;
  // Held to the middle quarter of the picture, which is drawn four times as large. With a frame 40
  // high and its centre at 30, the range is -60 to -20, so a height of -10 becomes -20. Position.Y
  // is added because Draw takes it off again.
  enemyOffset.Y = Position.Y + std::clamp(height, middle - reach, middle + reach);
}

void Arrow::Die() {
  if (!Alive) return;
  Alive = false;
  Game1::playSoundCue("ding_5", Position);
  // In five of ten cases it stays one piece, otherwise it falls into four.
  if (Game1::Next(10) <= 4) {
    spawn<Giblet>(Position, GetRandomVelocity(3, 7, 5, 9), 11);
    return;
  }
  for (int piece = 12; piece <= 15; ++piece)
    spawn<Giblet>(Position,
                  Vector3{Game1::RandomFloat(-400, 400, 80), Game1::RandomFloat(500, 900, 100),
                          Game1::RandomFloat(-400, 400, 80)},
                  piece);
}

void Arrow::Draw(SpriteBatch& batch) {
  DrawCall shaft{.at = standing(Position),
                 .cell = {320 + 11 * Frame, 432, 11, 14},
                 .colour = Color::White * Alpha,
                 .rotation = Rotation,
                 .origin = {6, 7},
                 .effects = Se,
                 .depth = Zdepth + Position.Z + 1};
  if (enemyParent) {
    shaft.at = standing(enemyParent->Position) + enemyOffset - Vector2{0, Position.Y};
    // For an enemy in the air its height counts in the order of drawing, too.
    if (arrow::isInTheAir(*enemyParent))
      shaft.depth = Zdepth + enemyParent->Position.Z + enemyParent->Position.Y + 1;
    shaft.depth += 1;
    batch.Draw(Game1::masterTileset, shaft);
    return;
  }
  batch.Draw(Game1::masterTileset, shaft);
  shaft.at = lying(Position);
  // Coming from above, the tip was put 32 into the wall; the shadow goes back to the wall's upper
  // edge.
  if (Stopped && Velocity.Z > 0) shaft.at.Y -= 32;
  shaft.colour = Color::Black * (0.5f * Alpha);
  shaft.depth = Position.Z;
  drawShadow(batch, shaft);
}
