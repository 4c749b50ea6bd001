/*
 * Picks cells from the player's sheet by her animation, facing and state, and draws them with what
 * she holds and stands in. Player::Draw tries her modes in a fixed order and takes the first that
 * fits; pose() handles what is left, and onGround() adds ring, grass or shadow. Helpers build a
 * DrawCall with body(), may cut it at the water with dipped(), and hand it to draw(), which deals
 * with doors and with her being hidden. Greater depths lie in front, so small offsets from
 * depthOf() order the pieces. Player::Draw_Lights adds the glows from the same state.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Water.h"
#include "core/player/Doorway.h"
#include "core/player/Hooves.h"
#include "core/player/HouseDoor.h"
#include "core/player/Player.h"
#include "core/projectiles/Beam.h"
#include "core/projectiles/Projectile.h"
#include "core/things/Find.h"
#include "core/world/Level.h"
#include "framework/Random.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

// Her picture, chosen from what she does. The sheet has 32 pixels a frame; 512 below most of them lies the
// same in the colours of pain.
namespace drawing {

// Has to stay above 2.953 and 2.954, the depths that shadow() falls back on, or her shadow would
// cover her in a doorway.
constexpr float OnDoorstep = 2.955f;  // below everything that stands in the doorway
constexpr float InPit = 47;           // below slabs, and all that stands in there
constexpr float OverLintel = 640;     // of a way down
constexpr float ShadowStrength = 0.3f;
const Color Firelight{255, 214, 150}, Moonlight{170, 205, 255};

// The strip of an animation that has no rule of its own.
Point stripOf(Animations animation) {
  // The animation's number counts rows of 32 pixels, and the sheet is folded into columns. Number
  // 20 gives row 640, which lies past 512 and lands at {160, 128}; number 39 gives 1248 and lands
  // at {800, 256}. The order of the enum therefore decides which picture is found.
  int row = int(animation) * 32;
  if (row < 16 * 32) return {0, row};
  if (row < 32 * 32) return {160, row - 512};
  if (row < 39 * 32) return {544, row - 768};
  return {800, row - 992};
}

// By facing: up, right, down, left.
int bySide(int direction, int up, int side, int down) {
  // Left and right get the same value; mirroring is left to the effects of the call.
  return direction == facing::Up ? up : direction == facing::Down ? down : side;
}

// Level 2 shares the first row with whatever is neither 1 nor 3.
int swordRow(int level) { return level == 1 ? 256 : level == 3 ? 384 : 0; }

// The sword lies behind her while it points up.
float swordDepth(int frame) { return frame >= 2 && frame <= 4 ? -0.2f : 0.2f; }

// Out of the water, through the air.
bool isTossed(const Player& raze) { return raze.seenAt().Y > raze.Position.Y; }

// The first test that holds wins, so a house door that she has passed counts before a toss, and
// both before a fall or a doorway. In a level 20 tiles high a toss gives 20 * 64 + 301 = 1581,
// while standing at Z 1280 would give 1287.
float depthOf(const Player& raze) {
  constexpr float BeforeTheHouse = 96;
  if (HouseDoor(raze).isPassed()) return raze.Position.Z + BeforeTheHouse;
  if (isTossed(raze)) return Game1::CurrentLevel->Height * 64 + 301;  // above trees and roofs
  // As she topples, her head is still above the edge.
  if (raze.CurrentAnimation == Animations::Fall && raze.Frame > 0) return InPit;
  return leavesDownwards(raze) ? OnDoorstep : raze.seenAt().Z + 7;
}

// What most sprites of hers have in common; each call changes what it needs.
DrawCall body(const Player& raze, Rectangle cell) {
  // The origin is the pixel of the cell that lies on `at`: row 22 of 32, so ten rows hang below
  // that point. Whoever passes a cell of another size has to set an origin that suits it.
  return {.at = standing(raze.seenAt()),
          .cell = cell,
          .colour = Color::White * raze.Alpha,
          .origin = {16, 22},
          .scale = raze.Scale,
          .effects = raze.Se,
          .depth = depthOf(raze)};
}

// From a height of 8 she counts as out of the shallows, so a jump shows her uncut there and
// without a ring.
bool wades(const Player& raze) {
  return (raze.InWater_Blue || raze.InSurf || raze.InGrass_Mire) && raze.Position.Y < 8;
}

// What keeps her from swimming doesn't lift her out of deep water.
bool isAfloat(const Player& raze) {
  // Ordinary swimming doesn't count, so the swimming strips are not cut at the chest by dipped().
  return raze.InWater && (raze.stoneTimer > 0 || raze.CurrentAnimation == Animations::Electrocute);
}

// In shallow water her feet are under it, where it is deeper her legs, too, and in deep water she sinks in up
// to her chest.
DrawCall dipped(const Player& raze, DrawCall call) {
  // The cut is measured from the origin, and `at` is moved, so callers set both before they come
  // here. With an origin of 22 she keeps 22 + 1 - 5 = 18 rows and moves down by 5 * 4 = 20 screen
  // pixels.
  constexpr int Chest = 5;
  if (isAfloat(raze)) {
    call.cell.Height = toInt(call.origin.Y) + 1 - Chest;
    call.at.Y += Chest * 4;
    return call;
  }
  // The height is set anew, not reduced: with an origin of 22 and a WadeDepth of 3, 20 rows
  // remain. A roll is shown whole.
  if (wades(raze) && !raze.Rolling) call.cell.Height = toInt(call.origin.Y) + 1 - raze.WadeDepth;
  return call;
}

// Cuts with the usual origin of 22. A picture with another origin has to go through body() and
// dipped() by itself, as in slam() and fishing().
DrawCall figure(const Player& raze, Point cell) { return dipped(raze, body(raze, {cell.X, cell.Y, 32, 32})); }

// On horseback she is taller than a cell, and her `top` is in another.
void draw(SpriteBatch& batch, const DrawCall& call, Rectangle top = {}) {
  // Her state comes from Game1::player and not from the caller, and it is changed below: hiddenFor
  // is written while drawing.
  Player& raze = *Game1::player;
  const HouseDoor door(raze);
  const auto show = [&](const DrawCall& part) {
    if (door.isPassed()) return door.draw(batch, Game1::playersprite, part);
    Doorway(raze.PositionV2()).draw(batch, Game1::playersprite, part);
  };
  // Only the cell itself passes through breath; `top` is added as it is.
  for (const DrawCall& part : raze.breath.parts(call)) show(part);
  if (top.Height > 0) {
    DrawCall above = call;
    above.cell = top;
    // Moving the origin down by the height of `top` sets its lower edge on the upper edge of the
    // cell. With an origin of 27 and a top of 31 rows the origin becomes 58, and 31 - 58 = 0 - 27.
    above.origin.Y += float(top.Height);
    show(above);
  }
  if (door.isPassed()) return;
  // The depths are compared exactly, so a shift of even 0.01 marks a call as something other than
  // herself. A picture of her with a changed depth is therefore not shown when hidden.
  const bool isHerself = call.depth == depthOf(raze);  // not what she holds, nor her shadow
  if (!isHerself || isSinking(raze.CurrentAnimation) || standsInDoorway(raze) || Game1::GameOver) return;
  // The old hiddenFor goes in and the new one comes back, so it carries over from one draw to the
  // next. The returns above leave it as it was.
  raze.hiddenFor = Game1::CurrentLevel->drawHidden(batch, Game1::playersprite, call, Level::Heroine,
                                                   raze.hiddenFor, true, top);
}

void shadow(SpriteBatch& batch, const Player& raze, float strength, float under) {
  // The floor of 2.953 keeps the shadow from sinking too low: on a doorstep 2.955 - 48 would be
  // far below zero, and the shadow ends up just under her instead.
  draw(batch, {.at = lying(raze.seenAt()),
               .cell = {1008, 0, 16, 16},
               .colour = Color::Black * strength,
               .origin = {8, 8},
               .scale = raze.Scale,
               .effects = raze.Se,
               .depth = raze.EnteringDoor ? 2.954f : std::max(depthOf(raze) - under, 2.953f)});
}

// One of the eight ways that the sword points.
DrawCall sword(const Player& raze, int frame, int row, float depth) {
  // Each direction has a cell of its own, so no effects are set. It is placed by Position, not by
  // seenAt().
  return {.at = standing(raze.Position),
          .cell = {1536 + frame * 64, row, 64, 64},
          .colour = Color::White,
          .origin = {32, 38},
          .scale = raze.Scale,
          .depth = depth};
}

// With the arm that holds it out.
void torch(SpriteBatch& batch, const Player& raze, int bob) {
  constexpr Vector2 offsets[] = {{-16, -40}, {32, -24}, {16, 0}, {-32, -24}};
  // Eight pictures take turns, one for each 100 of the timer: at 350 it is number 3, in row 320 +
  // 96 = 416.
  const int flicker = raze.torchParticleTimer / 100 % 8;
  DrawCall call = body(raze, {1440 + bySide(raze.Direction, 0, 32, 64), 320 + flicker * 32, 32, 32});
  call.at += offsets[raze.Direction - 1] + Vector2{0, bob};
  call.origin = {16, 16};
  bool walks = raze.CurrentAnimation != Animations::Idle;
  // Behind her unless she faces down. Then it lies in front, and by a whole unit more while she
  // moves.
  call.depth += raze.Direction != facing::Down ? -0.01f : walks ? 1.01f : 0.01f;
  draw(batch, call);
}

void shield(SpriteBatch& batch, const Player& raze) {
  // The shields are laid out like her own strips, so the same strip and frame, shifted by 1294 and
  // 160, find the one that fits her pose. Each level has its own block below that.
  Point strip = stripOf(raze.CurrentAnimation);
  int level = raze.ShieldLevel == 1 ? 96 : raze.ShieldLevel == 3 ? 192 : 0;
  DrawCall call =
      body(raze, {1294 + strip.X + raze.Frame * 32, 160 + level + strip.Y + raze.DamageHeight, 32, 32});
  call.depth += raze.CurrentAnimation == Animations::Shield_Up ? -0.1f : 0.1f;
  draw(batch, call);
}

void heldSword(SpriteBatch& batch, const Player& raze) {
  // Indexed by Direction - 1. The first entry, 3, is among the frames that swordDepth() puts
  // behind her.
  constexpr int frames[] = {3, 1, 7, 5};
  int frame = frames[raze.Direction - 1];
  float depth = depthOf(raze) + (raze.Direction == facing::Up ? -0.21f : 0.21f);
  if (raze.HoldDownSwordTimer > Player::ChargeSwordWait && raze.HasChargeSword) {
    // The glow lies 0.2 in front of the blade. Facing up that makes -0.21 + 0.2 = -0.01, so it is
    // still behind her.
    DrawCall glow = sword(raze, frame, 128, depth + 0.2f);
    glow.at.Y += 1;
    glow.colour = Color::White * raze.swordChargeAlpha;
    glow.scale = raze.swordChargeScale;
    draw(batch, glow);
  }
  draw(batch, sword(raze, frame, swordRow(raze.SwordLevel), depth));
}

void blade(SpriteBatch& batch, const Player& raze) {
  DrawCall call = figure(raze, {160 + raze.Frame * 32, 96 + raze.DamageHeight});
  // Set after figure() has taken over her effects, so that this strip is not mirrored.
  call.effects = SpriteEffects::None;
  draw(batch, call);
  float depth = depthOf(raze) + swordDepth(raze.Frame);
  draw(batch, sword(raze, raze.Frame, swordRow(raze.SwordLevel), depth));
  bool charged = raze.ChargingSword && raze.HasChargeSword;
  if (charged) draw(batch, sword(raze, raze.Frame, 128, depth + 0.1f));
  // A negative ShadowFrame means that there is no trail to draw. Her figure and the sword are done
  // by now.
  if (raze.ShadowFrame < 0) return;
  DrawCall trail = sword(raze, raze.ShadowFrame, charged ? 192 : raze.backswing ? 320 : 64, depth - 0.1f);
  // Before her it sweeps over what stands there, like a railing.
  constexpr float Reach = 48;
  // The sign of swordDepth() tells whether the trail is on her near side; frames 2 to 4 are not
  // raised. Behind scenery it stays low, or it would show through what hides her.
  if (raze.Direction == facing::Down && swordDepth(raze.ShadowFrame) > 0 &&
      !Game1::CurrentLevel->isBehindScenery(raze.PositionV2()))
    trail.depth += Reach;
  // Round a small room all is black, and the lintel hides where that begins.
  const bool isSmall =
      Game1::CurrentLevel->Height * Game1::TILE_SIZE < Game1::ScreenHeight + Game1::TILE_SIZE;
  const Doorway door(raze.PositionV2());
  // This comes on top of Reach if both apply, so the trail can rise by 48 + 640 = 688. It has to
  // be settled before `inner` is copied from the trail.
  if (!isSmall && door.leadsDown()) trail.depth += OverLintel;
  // Out of an arch it sweeps into the room, past the posts that hide what she is.
  const auto sweep = [&](DrawCall call) {
    // Goes past draw(), and with it past Doorway::draw(), which would cut the trail off. The
    // dimming by the dark is therefore applied by hand.
    if (!door.leadsUp()) return draw(batch, call);
    call.colour = call.colour * door.light();
    batch.Draw(Game1::playersprite, call);
  };
  if (charged) {
    trail.colour = Color::White * 0.8f;
    trail.scale -= 0.2f;
  } else if (raze.SwordLevel != 2) {
    // Light outside, the colour of the blade inside, where it begins at the tip.
    const bool isKings = raze.SwordLevel == 3;
    // The outer trail grows by 1.3 and the inner one is 0.9 smaller than that, so it is still 0.4
    // above the usual scale. At level 1 the outer one keeps its scale and the inner one loses 0.5.
    if (isKings) trail.scale += 1.3f;
    DrawCall inner = trail;
    inner.scale -= isKings ? 0.9f : 0.5f;
    inner.colour = isKings ? Color{60, 224, 150} : Color{150, 92, 48};
    inner.depth -= 0.01f;
    sweep(inner);
    if (!isKings) trail.colour = {255, 240, 204};
  }
  // A level 2 sword without a charge gets here unchanged, with a single white trail.
  sweep(trail);
}

void slam(SpriteBatch& batch, const Player& raze) {
  DrawCall call = body(raze, {1024 + raze.Frame * 32, raze.Row * 32 + raze.DamageHeight, 32, 32});
  call.origin = {16, 23};
  // dipped() works on a copy, so the sword that follows from `call` is not moved down with her in
  // deep water.
  draw(batch, dipped(raze, call));
  int row = raze.Row * 64 + (raze.SwordLevel == 3 ? 640 : 832);
  call.cell = {1440 + raze.Frame * 64, row, 64, 64};
  call.origin = {32, 40};
  call.depth += raze.Direction == facing::Up ? -0.2f : 1;
  draw(batch, call);
}

void waterRing(SpriteBatch& batch, const Player& raze) {
  constexpr int steps[] = {0, 0, 16, 16, 0, 0, 16, 16};
  // A frame outside the table falls back to the first picture instead of reading past its end.
  int step = raze.Frame >= 0 && raze.Frame < 8 ? steps[raze.Frame] : 0;
  Point cell{raze.Direction % 2 ? 1296 : 1328, 155};
  if (raze.Direction == facing::Down && raze.CurrentAnimation == Animations::Fishing) {
    if (raze.Frame < 2 || raze.Frame > 6) cell.Y = 171;
    if (raze.Frame == 1 || raze.Frame == 7) cell.X = 1328;
  }
  DrawCall call = body(raze, {cell.X + step, cell.Y, 16, 5});
  // Rises by 4 screen pixels for each pixel of WadeDepth, and so follows the line at which
  // dipped() cuts her legs.
  call.at = lying(raze.Position) - Vector2{0, 4.f * float(raze.WadeDepth)};
  call.colour = raze.InGrass_Mire ? Color{192, 112, 70} : Color::White;
  call.origin = {8, 1};
  // Just under her, so that the ring doesn't cover the picture it surrounds.
  call.depth -= 0.01f;
  draw(batch, call);
}

void puppet(SpriteBatch& batch, const Player& raze) {
  draw(batch, figure(raze, {raze.PuppetFrame * 32, raze.PuppetRow * 32}));
  if (raze.PuppetSwordFrame >= 0)
    draw(batch, sword(raze, raze.PuppetSwordFrame, swordRow(raze.SwordLevel),
                      depthOf(raze) + swordDepth(raze.PuppetSwordFrame)));
  // Player::Draw returns after a puppet and never gets to onGround(), so the ring or the shadow
  // has to be drawn here.
  if (wades(raze)) return waterRing(batch, raze);
  shadow(batch, raze, ShadowStrength, 70);
}

void rider(SpriteBatch& batch, const Player& raze) {
  using enum Animations;
  const Hooves hooves(raze.Position);
  const bool isIdle = raze.CurrentAnimation == Horse_Idle;
  const int rests = Game1::OneSecondTimer < 450 ? 288 : 416;  // a tail swishes, a head nods
  // Rows 96 and 192 begin with the picture going up; side and down follow 32 and 64 below.
  // DamageHeight is left out of `row` and added in the cells, because the row is compared further
  // down.
  int row = isIdle ? rests : raze.ChosePig ? 96 : 192;
  if (raze.CurrentAnimation == Horse_Down) row += 64;
  if (raze.CurrentAnimation == Horse_Side) row += 32;
  DrawCall call = body(raze, {1024 + raze.HorseFrame * 32, row + raze.DamageHeight, 32, 32});
  call.colour = Color::White;
  // Returns early with a single cell of 64 rows, so neither water nor grass is added to this
  // picture.
  if (isIdle && raze.Direction != facing::Up && hooves.lackRoom()) {
    call.cell = {raze.ChosePig ? 1216 : 1184, 448 + raze.DamageHeight, 32, 64};
    call.origin = {16, 59};
    return draw(batch, call);
  }
  call.origin = {16, 27};
  // Coming and going they are taller than the cell.
  const int way = isIdle ? raze.HorseFrame : (row - 192) / 32;
  // Riding on row 192, 224 or 256 gives a way of 0, 1 or 2, and 0 and 2 need a top. The pig's rows
  // 96 to 160 give -3 to -1, so it gets none. At rest the frame stands for the way, and the two
  // resting rows use tops 8 and 9.
  const int picture = row < 288 ? raze.HorseFrame : row == 288 ? 8 : 9;
  Rectangle top;
  if (way == 0) top = {1280 + picture % 5 * 32, picture / 5 * 32 + raze.DamageHeight, 32, 31};
  if (way == 2) top = {704 + picture * 32, 416 + raze.DamageHeight, 32, 31};
  const bool wades = hooves.wade() && raze.Position.Y == 0;
  if (wades && top.Height > 0) {  // and gallop higher: they sink in, instead of flying over the water
    // When the depth equals Legs this is 3: the picture moves down by 12 screen pixels and loses
    // three rows more than the depth. The two cancel out at the lower edge, so the waterline stays
    // where it is.
    const int sinks = hooves.depth() * 3 / Hooves::Legs;
    call.at.Y += 4 * float(sinks);
    call.cell.Height -= hooves.depth() + sinks;
  } else if (wades || raze.InGrass > 0.9f) {
    // Cut at the belly. In water drawLegs() puts the legs back on below; in high grass they stay
    // away.
    call.cell.Height = Hooves::Belly;
  }
  draw(batch, call, top);
  if (wades) {
    // A picture with a top has kept what shows of its legs in its own cell, so they are not drawn
    // a second time.
    if (top.Height == 0) hooves.drawLegs(batch, Game1::playersprite, call);
    hooves.drawRings(batch, raze.HorseFrame, call.depth + 0.1f);
  }
  if (raze.InGrass > 0)
    hooves.drawGrass(batch, raze.InGrassRow, raze.grassFrame, raze.InGrass, call.depth + 0.19f);
}

// She falls and lies there. In deep water she splashes about first, and then floats.
void fallen(SpriteBatch& batch, const Player& raze) {
  constexpr int Falls = 160, Drowns = 352, Lying = 3, Waterline = 23;
  const int code = raze.groundBelow();
  DrawCall call = body(raze, {Falls + raze.Frame * 32, 480, 32, 32});
  // Moves from column 160 to column 352 for frames 0 to 2; from frame 3 on she lies in the usual
  // strip, cut at the waterline.
  if (code == ground::DeepWater && raze.Frame < Lying) {
    call.cell.X += Drowns - Falls;
  } else if (ground::isWater(code)) {
    call.cell.Height = Waterline;
    for (const float apart : {-32.f, 24.f})
      drawWadingRing(batch, raze.Position + Vector3{apart, 0, 0}, Game1::OneSecondTimer / 500,
                     call.depth + 0.1f);
  }
  draw(batch, call);
}

void fishing(SpriteBatch& batch, const Player& raze) {
  // A short throw has a picture of its own for frame 7. Lifting the rod goes over both.
  int pose = raze.Frame == 7 && !raze.LureBigThrow ? 11 : raze.Frame;
  if (raze.liftsRod()) pose = bySide(raze.Direction, 2, 6, 2);
  DrawCall call = body(raze, {544 + pose * 40, bySide(raze.Direction, 128, 168, 208), 40, 40});
  call.origin = {20, 25};
  draw(batch, dipped(raze, call));
  // Towards us she holds it out over whatever is before her, be it water or a boat.
  const float rod = depthOf(raze) + (raze.Direction == facing::Down ? 96 : -1);
  if (raze.Direction == facing::Down) {
    // The lower right corner of the same cell, 15 by 14 pixels, is drawn again in front. Taking
    // the same 25 and 26 off the origin keeps it exactly over the first drawing. It comes from the
    // uncut call, so wading doesn't shorten it.
    DrawCall tip = call;
    tip.cell = {call.cell.X + 25, call.cell.Y + 26, 15, 14};
    tip.origin -= Vector2{25, 26};
    tip.depth = rod;
    draw(batch, tip);
  }
  // Before frame 7, and in state 3, there is no lure to see, and with it no shadow and no catch.
  if (raze.Frame > 6 && raze.LureState != 3) {
    Vector3 lure = raze.LurePosition;
    int column = 988 + raze.lureFrame * 9;
    draw(batch, {.at = standing(lure),
                 .cell = {column, 65, 9, 8},
                 .colour = Color::White,
                 .origin = {5, 3},
                 .scale = raze.Scale,
                 .depth = lure.Z + 8.43f});
    // Near the water the shadow would lie right under the lure, so it only appears above a height
    // of 2.
    if (lure.Y > 2)
      draw(batch, {.at = lying(lure),
                   .cell = {988, 74, 7, 4},
                   .colour = Color::Black * ShadowStrength,
                   .origin = {4, 0},
                   .scale = raze.Scale,
                   .depth = lure.Z + 8.42f});
    if (raze.hasCatch()) {
      constexpr float Trails = 0.03f, Wriggles = 0.12f, WriggleTime = 140;
      const float turn = raze.catchTurn();
      // The sine takes 280 of lureTimer for a full swing, and turns the catch by at most 0.12
      // radians either way. The lean from the lure's own speed is added to it.
      const float wriggle = Wriggles * std::sin(MathHelper::Pi * raze.lureTimer / WriggleTime);
      batch.Draw(Game1::masterTileset, {.at = standing(lure),
                                        .cell = {int(raze.fishingIngredient) * 20, 624, 20, 20},
                                        .rotation = turn + wriggle + raze.LureVelocity.X * Trails,
                                        .origin = turn > 0 ? Vector2{4, 10} : Vector2{10, 4},
                                        .depth = lure.Z + 0.45f});
    }
  }
  if (raze.Frame <= 7) return;
  // The shorter list sets the count, so lists of unequal length are not read past their end, and
  // an empty one draws nothing. The depth runs from rod to lure: for 500, 600 and four pieces it
  // is 500, 525, 550 and 575.
  size_t pieces = std::min(raze.RopePositions.size(), raze.RopeRotations.size());
  for (size_t i = 0; i < pieces; ++i)
    batch.Draw(Game1::square, {.at = raze.RopePositions[i],
                               .cell = {0, 0, 3, 4},
                               .rotation = raze.RopeRotations[i],
                               .origin = {2, 0},
                               .scale = 1,
                               .effects = raze.Se,
                               .depth = std::lerp(rod, raze.LurePosition.Z, float(i) / float(pieces))});
}

// Three fainter pictures stay behind.
void dash(SpriteBatch& batch, const Player& raze) {
  int column = raze.SwordLevel == 3 ? 1 : 0, row = bySide(raze.Direction, 2, 1, 0);
  DrawCall call = body(raze, {1888 + column * 64, 699 + row * 55, 64, 55});
  call.at = lying(raze.Position);
  call.origin = {32, 32};
  call.effects = raze.Direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  draw(batch, call);
  for (int i = 1; i <= 3; ++i) {
    // Copied afresh from `call` each time, so the changes don't add up. The three lie 2, 4 and 6
    // times her velocity behind, at 0.6, 0.4 and 0.2 of her alpha.
    DrawCall after = call;
    after.at -= lying(raze.DamageVelocity) * float(2 * i);
    after.colour = Color::White * (raze.Alpha * (0.8f - 0.2f * i));
    after.depth -= 0.01f * i;
    draw(batch, after);
  }
}

void ghost(SpriteBatch& batch, const Player& raze) {
  DrawCall call = body(raze, {128, bySide(raze.Direction, 32, 64, 96), 32, 32});
  // A greater ghostY lifts her on the screen, while the pale spot drawn last stays on the ground
  // at her Position.
  call.at = lying(raze.Position) - Vector2{0, raze.ghostY};
  call.colour = Color::White * (raze.Alpha * 0.6f);
  draw(batch, call);
  call.cell = {907 + raze.Frame * 10, 66, 10, 4};
  call.origin = {5, 0};
  draw(batch, call);
  draw(batch, {.at = lying(raze.Position),
               .cell = {1008, 16, 16, 8},
               .colour = Color::White * 0.2f,
               .origin = {8, 2},
               .scale = raze.Scale,
               .effects = raze.Se,
               .depth = 5.517f});
}

void drinking(SpriteBatch& batch, const Player& raze) {
  DrawCall call = figure(raze, {704 + raze.Frame * 32, 448 + raze.DamageHeight});
  call.colour = Color::White;
  // Not mirrored, because the jar is set to the right of her, 32 pixels across, whichever way she
  // faced.
  call.effects = SpriteEffects::None;
  draw(batch, call);
  if (raze.Frame < 1 || raze.Frame > 5 || raze.PotionType == ItemList::Jar_Health) return;
  call.at += Vector2{32, -24};
  call.cell = {1440 + raze.Frame * 16, int(raze.PotionType) * 20 - 228, 16, 20};
  call.origin = {8, 8};
  call.depth += 0.01f;
  draw(batch, call);
}

// A throw doesn't stop her; it only shows while she has her hands free.
bool throws(const Player& raze) {
  using enum Animations;
  const Animations now = raze.CurrentAnimation;
  // The range holds only as long as the running animations stand together in the enum, from
  // Run_Down to Run_Up.
  return raze.ThrowTimer > 0 && raze.TorchOut == 0 && (now == Idle || (now >= Run_Down && now <= Run_Up));
}

void throwing(SpriteBatch& batch, const Player& raze) {
  // While liftedHand() gives a point the arm is up; for the rest of ThrowTimer it follows through.
  const int picture = raze.liftedHand() ? 0 : 1;
  const int row = bySide(raze.Direction, 192, 160, 128);
  draw(batch, figure(raze, {416 + picture * 32, row + raze.DamageHeight}));
}

// Head first under water, and up again, in eight pictures. What is below the surface lies under lily pads and
// foam.
void dive(SpriteBatch& batch, const Player& raze) {
  constexpr int Size = 48, Waterline = 32;
  // Each frame is split into two pictures by the timer: frame 1 is picture 2 in its first half and
  // 3 in its second.
  const int picture = 2 * raze.Frame + (raze.Timer >= Player::DiveFrameTime / 2);
  // In pictures 4 and 5 she is wholly under, so the upper part is empty and the lower one takes up
  // all 48 rows.
  const int above = picture == 4 || picture == 5 ? 0 : Waterline;
  const Point cell{1536 + picture * Size, 448 + bySide(raze.Direction, 0, Size, 2 * Size)};
  DrawCall call = body(raze, {cell.X, cell.Y, Size, above});
  call.origin = {24, 30};
  if (above > 0) draw(batch, call);
  call.cell = {cell.X, cell.Y + above, Size, Size - above};
  // Keeps the two parts joined: 32 rows lower in the sheet and 30 - 32 = -2 as the origin put the
  // lower part right below the upper one.
  call.origin.Y -= above;
  call.depth = Game1::IsWaterLevel ? 4.01f : 1.5f;  // the tide lies above the ground
  Game1::CurrentLevel->drawAfloat(batch, Game1::playersprite, call);
}

// She turns over on the way down, and grows small only past the wall.
void plunge(SpriteBatch& batch, const Player& raze) {
  constexpr int Fall = 544, Past = 5;
  Point cell{Fall, 416};
  if (raze.Frame > 0) cell = stripOf(Animations::Flip_Side);
  // The frame is still added below, so three cells are taken off first: frame 5 shows column 448 +
  // 160 = 608, the third cell of the fall. From frame 7 on nothing is drawn.
  if (raze.Frame >= Past) cell = {Fall - 3 * 32, 416};
  if (raze.Frame < Past + 2) draw(batch, figure(raze, {cell.X + raze.Frame * 32, cell.Y}));
}

// The tide is in, and a bridge floats on it there.
bool isBridged(Vector3 at) {
  const Level& level = *Game1::CurrentLevel;
  return Game1::hasSwitchedWater && level.isTidal(at) && level.codeAt(at) == ground::Floor;
}

// The planks of a bridge reach over the edge of the water: they hide her when she is behind them, and she is
// seen clear of them when she is in front. A basin's kerb hides what of her is behind it.
void swimmer(SpriteBatch& batch, const Player& raze, int row) {
  constexpr float UnderPlanks = 4.6f;
  const Vector3 reach{0, 0, 40}, behind = raze.Position - reach;
  DrawCall call = figure(raze, {416 + raze.Frame * 32, row + raze.DamageHeight});
  // Looks 40 ahead towards the viewer. If planks float there she goes beneath them.
  if (isBridged(raze.Position + reach)) call.depth = UnderPlanks;
  // Moves her down by half of what is left of the tile behind her. At Z 340 the point behind is
  // 300, which is 44 into its tile, so she moves by (64 - 44) / 2 = 10.
  if (isBridged(behind)) call.at.Y += (64 - std::fmod(behind.Z, 64.f)) / 2;
  // The ground point under the lowest row still shown, at 4 units a row. It reads the cell anew
  // each time, so the loop below takes rows off until that point has left the kerb or nothing
  // remains.
  const auto lowest = [&] {
    return raze.Position + Vector3{0, 0, (float(call.cell.Height) - call.origin.Y) * 4 - 1};
  };
  while (call.cell.Height > 0 && Game1::CurrentLevel->isKerb(lowest())) --call.cell.Height;
  draw(batch, call);
}

// A blow or a scene throws her back, and both her hands are free.
bool reels(const Player& raze) {
  constexpr float Least = 2;
  const bool isThrown = raze.isThrown || raze.RemovePlayerControls;
  // Slow pushes don't count, and a torch, a sword held out or a find keeps its own picture.
  return isThrown && isUpright(raze.CurrentAnimation) && lying(raze.DamageVelocity).Length() > Least &&
         !raze.HoldsUpFind && raze.TorchOut <= 0 && raze.HoldDownSwordTimer <= 100;
}

// The many poses that are one strip of cells.
void pose(SpriteBatch& batch, const Player& raze) {
  using enum Animations;
  // Comes before the rest because a dive has larger cells and is split at the surface, which the
  // strips below don't know.
  if (raze.WaterRolling && isSwim(raze.CurrentAnimation)) return dive(batch, raze);
  int x = raze.Frame * 32, hurt = raze.DamageHeight;
  auto strip = [&](int left, int top) { draw(batch, figure(raze, {left + x, top + hurt})); };
  // The origin lies five rows lower than usual, which raises her on the screen. She isn't dipped,
  // unlike in strip().
  auto jump = [&](int top) {
    DrawCall call = body(raze, {160 + x, top + hurt, 32, 32});
    call.origin = {16, 27};
    draw(batch, call);
  };
  auto firstOfJump = [&](int top) { draw(batch, body(raze, {160, top + hurt, 32, 32})); };
  // Replaces whatever the animation would show, so it has to come before the switch.
  if (reels(raze)) {
    const Point cell = stripOf(KnockedBack);
    return draw(batch, figure(raze, {cell.X + 32 * bySide(raze.Direction, 0, 2, 4), cell.Y + hurt}));
  }
  switch (raze.CurrentAnimation) {
    case Idle:
      if (raze.HoldsUpFind) return draw(batch, figure(raze, {320, 448 + hurt}));
      if (raze.TorchOut > 0) torch(batch, raze, 0);
      return draw(batch, figure(raze, {(raze.Direction - 1) * 32, hurt}));
    case Fall:
      // Below the ground plunge() takes over. Above it four pictures are shown, and then nothing.
      if (raze.Position.Y < 0) return plunge(batch, raze);
      if (raze.Frame <= 3) strip(544, 416);
      return;
    case UseItem:
      return draw(batch, figure(raze, {512 + raze.Direction * 32, 448 + hurt}));
    case PetDog:  // she stoops, as for a pot
      return strip(544, stripOf(towards(PickUp_Down, raze.Direction)).Y);
    case Shoveling: {  // the earth flies to the right, whichever way she faced
      DrawCall call = figure(raze, {704 + x, 480 + hurt});
      call.effects = SpriteEffects::None;
      return draw(batch, call);
    }
    case OverHeadSlash:
      return slam(batch, raze);
    case Jump_Up:
      return jump(192);
    case Jump_Down:
      return jump(128);
    case Jump_Side:
      return jump(160);
    case Jump2_Up:
      return firstOfJump(192);
    case Jump2_Down:
      return firstOfJump(128);
    case Jump2_Side:
      return firstOfJump(160);
    case Guitar:
      return strip(416, 96);
    case Accordian: {  // it hangs before her, over the water
      const Point cell = wades(raze) ? Point{544, 352} : Point{736, 96};
      return draw(batch, body(raze, {cell.X + x, cell.Y + hurt, 32, 32}));
    }
    case Drowning:
      if (raze.trips()) return firstOfJump(bySide(raze.Direction, 192, 160, 128));
      return draw(batch, body(raze, {352 + x, 480, 32, 32}));
    case Swim_Down:
      return swimmer(batch, raze, 0);
    case Swim_Side:
      return swimmer(batch, raze, 32);
    case Swim_Up:
      return swimmer(batch, raze, 64);
    default:
      break;
  }
  // What reaches this point has no rule of its own above and is found by its number.
  Point cell = stripOf(raze.CurrentAnimation);
  // Standing, she holds her sword out with both feet on the ground.
  const bool stands = raze.Frame == 0 && raze.Velocity.X == 0 && raze.Velocity.Z == 0;
  if (stands && raze.CurrentAnimation >= Sword_Down && raze.CurrentAnimation <= Sword_Up)
    cell = {416 + 32 * (int(raze.CurrentAnimation) - int(Sword_Down)), 288};
  DrawCall call = figure(raze, {cell.X + x, cell.Y + hurt});
  if (raze.Rolling) {
    // The middle of the roll lies lowest: frames 1 to 4 move her down by 8, 16, 16 and 8.
    if (raze.Frame == 2 || raze.Frame == 3) call.at.Y += 16;
    if (raze.Frame == 1 || raze.Frame == 4) call.at.Y += 8;
  }
  draw(batch, call);
  // While she rolls, neither shield, torch nor sword is drawn.
  if (raze.Rolling) return;
  if (isShield(raze.CurrentAnimation)) shield(batch, raze);
  // In screen pixels, in step with her stride. Frames outside the table use -4.
  constexpr int bobs[] = {-4, 0, 4, 0, -4, 0, 4, 0};
  if (raze.TorchOut > 0) torch(batch, raze, raze.Frame >= 0 && raze.Frame < 8 ? bobs[raze.Frame] : -4);
  if (raze.HoldDownSwordTimer > 100) heldSword(batch, raze);
}

void grass(SpriteBatch& batch, const Player& raze) {
  DrawCall call = body(raze, {1376 + raze.grassFrame * 16, 144 + raze.InGrassRow * 16, 16, 16});
  call.colour = Color::White * raze.InGrass;
  call.origin = {8, 10};
  call.depth += 0.19f;
  for (const Vector2 tuft : {Vector2{-12, 4}, {12, 4}}) {  // as wide as her stride
    call.at = lying(raze.Position) + tuft;
    draw(batch, call);
  }
}

// It waits for her, whatever she does. The whirl lies on slabs, rugs and flowers, below whoever stands or
// rolls on it. Its light rises out of the grass.
void beacon(SpriteBatch& batch, const Player& raze) {
  if (raze.RexTeleport_State != 1 && raze.RexTeleport_State != 2) return;
  const Vector2 at = raze.RexTeleport_Position;
  // Two depths, because the lower half lies flat and the upper half stands up. Both depend on
  // where the beacon is, not on her.
  float floor = at.Y - 40, light = at.Y - 16;
  const Rectangle whirl{toInt(at.X) - 48, toInt(at.Y) - 24, 96, 60};
  // A log that touches the whirl has to cover it. With at.Y 500 the depths are 460 and 484; a log
  // at Z 450 brings both down to 449.
  eachThing("SpikeLog", [&](const LevelObject& log) {
    if (log.GetRectangle().Intersects(whirl)) floor = light = std::min(floor, log.Position.Z - 1);
  });
  DrawCall part{.at = at,
                .cell = {800 + raze.RexTeleport_Frame * 32, 384, 32, 16},
                .colour = Color::White * raze.beaconLight(),
                .origin = {16, 22},
                .depth = light};
  batch.Draw(Game1::playersprite, part);
  // The lower half follows 16 rows further down the sheet; taking 16 off the origin joins it to
  // the upper one.
  part.cell.Y += 16;
  part.origin.Y -= 16;
  part.depth = floor;
  batch.Draw(Game1::playersprite, part);
}

void onGround(SpriteBatch& batch, const Player& raze) {
  using enum Animations;
  Animations now = raze.CurrentAnimation;
  constexpr int Lands = 4;  // of the pictures in which she leaps
  // A flip counts as in the air for frames 0 to 3; from 4 on she has landed and gets her shadow
  // back. A roll uses flip animations but never leaves the ground.
  bool offGround =
      (isFlip(now) && !raze.Rolling && raze.Frame < Lands) || now == Die || now == Drowning || now == Ghost;
  if (!offGround) {
    bool teleports = now == Teleport && raze.RexTeleport_State < 3;
    if (wades(raze) || isAfloat(raze)) {
      if (!teleports) waterRing(batch, raze);
    } else if (raze.InGrass > 0) {
      grass(batch, raze);
    }
    // With FakeTeleport the shadow fades as she rises: at a height of 60 it has 0.3 - 0.2 = 0.1
    // left.
    if (!wades(raze) && !raze.isInAnyWater() && now != Fall && raze.bubbleShieldTimer < 1)
      shadow(batch, raze, raze.FakeTeleport ? ShadowStrength - raze.Position.Y / 300 : ShadowStrength, 48);
  } else if (isTossed(raze)) {
    // Of those off the ground only someone tossed has a shadow, drawn from seenAt() like her
    // picture.
    shadow(batch, raze, ShadowStrength, 48);
  }
  if (raze.Grappling > 0 && raze.Direction == facing::Down)
    batch.Draw(Game1::masterTileset, {.at = lying(raze.Position) + Vector2{0, 12},
                                      .cell = {757, 370, 4, 3},
                                      .rotation = MathHelper::Pi,
                                      .origin = {2, 0},
                                      .effects = raze.Se,
                                      .depth = raze.Position.Z + 400});
}

Beam laser(const Player& raze) {
  // Built in one place for Player::Draw and Player::Draw_Lights, so the beam and its light always
  // agree.
  return {.from = raze.PositionV2() - Vector2{raze.laserOffset.X, raze.laserOffset.Y},
          .rotation = raze.laserRotation,
          .length = float(raze.laserLength),
          .width = raze.laserWidth + 3,
          .hasArrived = raze.laserLength >= raze.desLL,
          .colour = Game1::LevelName == "castle-minotaurThrone.tmx" ? Beam::Dark : Beam::Red};
}

void bubble(SpriteBatch& batch, const Player& raze) {
  int flash = raze.bubbleShieldDamage;
  // Blinks by the hundreds of the counter: 250 shows the hit, 150 doesn't, and neither does a
  // round 200 or zero.
  bool hit = flash % 100 != 0 && flash / 100 % 2 == 0;
  DrawCall call = body(raze, {1440, hit ? 288 : 256, 32, 32});
  call.at.Y -= raze.RidingHorse ? 68 : raze.InMineCart ? 28 : 20;
  call.colour = Color::White * raze.shieldAlpha;
  call.origin = {16, 16};
  // A shieldScale of 4 leaves her own scale as it is; on horseback that grows by half, in a mine
  // cart by a fifth.
  call.scale *= raze.shieldScale / 4 * (raze.RidingHorse ? 1.5f : raze.InMineCart ? 1.2f : 1);
  call.depth += 4;
  draw(batch, call);
}

}  // namespace drawing

std::optional<Vector2> Player::liftedHand() const {
  constexpr Vector2 hands[] = {{40, -52}, {-44, -48}, {44, -60}, {44, -48}};
  // Asks the same throws() as the drawing does, so there is no hand to hold something when another
  // picture is shown. Callers have to expect an empty result.
  if (ThrowTimer <= FollowTime || !drawing::throws(*this)) return {};
  return standing(Position) + hands[Direction - 1];
}

void Player::Draw(SpriteBatch& batch) {
  using namespace drawing;
  using enum Animations;
  // From here to the bubble things are drawn whatever mode she is in, so they stand before the
  // early returns.
  HouseDoor(*this).open(batch);
  beacon(batch, *this);
  for (Ref<Projectile>& orb : shieldOrbs) orb->Draw(batch);
  if (doLaserTimer > 0) {
    // A rotation beyond a quarter turn either way lifts the beam by 500, in front of what stands
    // nearby.
    const bool down = std::abs(laserRotation) > MathHelper::PiOver2;
    laser(*this).draw(batch, Position.Z + Zdepth + (Direction == facing::Up ? 3 : 10) + (down ? 500 : 0));
  }
  if (shieldScale > 0 && !isSinking(CurrentAnimation)) bubble(batch, *this);

  auto lyingCell = [&](Rectangle cell, Vector2 origin) {
    // `at` and origin are replaced before dipped(), which moves the one and measures from the
    // other.
    DrawCall call = body(*this, cell);
    call.at = lying(Position);
    call.origin = origin;
    draw(batch, dipped(*this, call));
  };
  // These modes return and so skip onGround(); what they need beneath them they draw themselves.
  if (PuppetMode) return puppet(batch, *this);
  if (InMineCart) return lyingCell({768 + Direction * 32, 320 + Frame * 32, 32, 32}, {16, 25});
  if (PullingSword) return lyingCell({Frame * 32, 256, 32, 32}, {16, 22});
  if (CurrentAnimation == Die) return fallen(batch, *this);
  if (RidingHorse) return rider(batch, *this);

  // From here the order is the priority: stone hides fishing, a dash hides a swing, and the idle
  // pictures come last before pose().
  if (stoneTimer > 0) {
    draw(batch, figure(*this, {128, 128 + bySide(Direction, 0, 32, 64)}));
  } else if (CurrentAnimation == Fishing) {
    fishing(batch, *this);
  } else if (ButtFallTimer > 0) {
    draw(batch, figure(*this, {0, 32 + DamageHeight}));
  } else if (DashTimer > 0) {
    drawing::dash(batch, *this);
  } else if (Grappling > 0) {
    draw(batch, figure(*this, {480, bySide(Direction, 192, 160, 128) + DamageHeight}));
  } else if (CurrentAnimation == RoundHouse) {
    blade(batch, *this);
  } else if (CurrentAnimation == Climbing) {
    DrawCall call = body(*this, {544 + Frame * 32, 96 + DamageHeight, 32, 32});
    call.colour = Color::White;
    call.effects = SpriteEffects::None;
    draw(batch, call);
  } else if (CurrentAnimation == Teleporting) {
    // This cell is 48 rows high, so the origin moves down to 29, and is set before the cut that
    // depends on it.
    DrawCall call = body(*this, {544 + Frame * 32, DamageHeight + (RexTeleport_State == 3 ? 48 : 0), 32, 48});
    call.origin = {16, 29};
    call.effects = SpriteEffects::None;
    draw(batch, dipped(*this, call));
  } else if (CurrentAnimation == DrinkPotion) {
    drinking(batch, *this);
  } else if (CurrentAnimation == Ghost) {
    ghost(batch, *this);
  } else if (throws(*this)) {
    throwing(batch, *this);
  } else if (idleTimer > idleWait) {
    DrawCall call = figure(*this, {992 + idleFrame * 32, 320 + idleRow * 32 + DamageHeight});
    call.effects = SpriteEffects::None;
    draw(batch, call);
  } else {
    pose(batch, *this);
  }
  // Reached by each branch of the chain above, so what lies beneath her is decided there by her
  // animation and not by the branch taken.
  onGround(batch, *this);
}

void Player::Draw_Lights(SpriteBatch& batch) {
  using namespace drawing;
  if (ElectrocuteTimer > 0) {
    DrawCall white = body(*this, {896, 288, 32, 32});
    static Random flicker;  // pictures change nothing in the game
    white.colour = Color::White * (flicker.part() * 0.5f);
    white.origin = {16, 23};
    white.depth = 0;
    draw(batch, dipped(*this, white));
    batch.Draw(Game1::masterTileset, {.at = lying(Position) - Vector2{0, 32},
                                      .cell = {960, 144, 64, 63},
                                      .colour = Color::MediumPurple * (0.067f + flicker.part() * 0.1f),
                                      .origin = {32, 32},
                                      .scale = Scale - 0.5f + flicker.part()});
  }
  auto glow = [&](Color colour, float strength, float scale) {
    const DrawCall light{.at = standing(Position) - Vector2{0, 16},
                         .cell = {1889, 865, 158, 158},
                         .colour = colour * strength,
                         .origin = {79, 79},
                         .scale = scale,
                         .effects = Se};
    // In a house door draw() would leave the light to the door, which shows only part of it.
    if (HouseDoor(*this).isPassed())
      return batch.Draw(Game1::playersprite, light);  // the lintel cuts none off
    draw(batch, light);
  };
  // The darker the place the more a light shows, but not where nothing else does.
  const float dark = Game1::Darkness_Alpha;
  float shows = dark >= 1 ? 0.3f : dark >= 0.6f ? 1 : dark >= 0.4f ? 0.8f : 0.6f;
  // Overrides the steps above, however dark Darkness_Alpha makes it.
  if (Game1::Dark_Level < 1) shows = 0.16f;
  // Once the torch is out, its light sinks quickly and then lingers on faintly.
  float lit = TorchOut > 0 ? std::min(TorchLightAlpha, 1.f) : std::pow(TorchLightAlpha / 1.2f, 6.f);
  // After the torch is out, an alpha of 1.2 still gives full light, 1.0 about a third and 0.6 only
  // 1/64. The even power would turn a negative alpha into light, which the test for zero prevents.
  if (TorchLightAlpha > 0) glow(Firelight, lit * shows, 5);
  // Capped at 0.5, so darkness doesn't strengthen it as far as firelight.
  if (CurrentAnimation == Animations::Ghost) glow(Moonlight, std::min(shows, 0.5f), 4);
  if (doLaserTimer > 0) laser(*this).drawLight(batch);
}
