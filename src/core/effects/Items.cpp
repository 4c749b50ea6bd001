/*
 * Shows an item's picture as it changes hands, as a chain of tweens on each icon's own tweener. A
 * constructor starts the climb and calls rise(), and the end of each stage calls the member
 * function that starts the next, until vanish() shrinks the icon and clears Alive. A stage that is
 * never reached therefore leaves the icon alive. P_GetItem also overwrites its X and Z in every
 * update to stay with the player, and lays rays behind itself according to who stands near.
 */
#include "core/effects/Items.h"

#include <algorithm>
#include <utility>

#include "core/effects/Lights.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/Find.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

ItemIcon::ItemIcon(Vector3 at, int frame, int row, float over) : over(over) {
  // The height of `at` is dropped here, so a subclass that wants to start above the ground sets
  // Position.Y afterwards, as P_GetItem does.
  Position = {at.X, 0, at.Z};
  Zdepth = Game1::RandomFloat(500, 1000, 100);
  Alpha = Scale = 0;
  Frame = frame;
  Row = row;
}

Tween& ItemIcon::appear(float seconds) {
  return tweener.tween(this, seconds).to(Alpha, 1).to(Scale, 4).ease(Ease::BackOut);
}

Tween& ItemIcon::vanish(float seconds, float delay) {
  return tweener.tween(this, seconds, delay).to(Alpha, 0).to(Scale, 0).ease(Ease::BackIn).then(this, [this] {
    Alive = false;
  });
}

void ItemIcon::Draw(SpriteBatch& batch) {
  // A pale light parts it from what it came out of.
  drawSoftLight(batch, {.at = standing(Position),
                        .colour = Color{255, 248, 220} * (0.6f * Alpha * glow),
                        .scale = 0.24f * Scale,
                        .depth = Zdepth + Position.Z + over - 0.1f});
  drawPicture(batch);
}

void ItemIcon::drawPicture(SpriteBatch& batch) const {
  // The two sheets differ in cell size: frame 3 starts at x 96 among the items, but at x 60 among
  // the ingredients.
  if (Row == Items)
    drawCell(batch, {32 * Frame, 592, 32, 32}, {16, 16}, Zdepth + Position.Z + over);
  else
    drawCell(batch, {20 * Frame, 624, 20, 20}, {10, 10}, Zdepth + Position.Z + over);
}

// It shines from behind, so that its colours stay. In the dark it needs the light.
void ItemIcon::Draw_Shades(SpriteBatch& batch) {
  if (Game1::Dark_Level == 1) return;
  // drawCell() takes its tint from Colour, so the member is swapped for the length of one call. If
  // it were not put back, the next Draw would show a black icon.
  const Color own = std::exchange(Colour, Color::Black * 0.85f);
  drawPicture(batch);
  Colour = own;
}

P_GetItem::P_GetItem(Vector3 at, int frame, int row) : ItemIcon(at, frame, row, 100) {
  Position.Y = 55;
  const Player& raze = *Game1::player;
  constexpr float CatchHangs = 24, Hilt = 8;  // from hook or hands to its middle
  // Both cases must come before the tweens and lights below, which start from the Position that
  // leaves() has shifted. In neither case the icon simply grows out of nothing.
  if (raze.hasCatch())
    leaves(standing(raze.LurePosition) + Vector2{0, CatchHangs}, raze.catchTurn());
  else if (raze.PullingSword)
    leaves(standing(raze.Position) + Vector2{0, Hilt}, MathHelper::Pi * 3 / 4);
  tweener.tween(this, 0.75f).to(Position, {Position.X, 100, Position.Z}).ease(Ease::BackOut);
  Game1::makeLightOrb(Position + Vector3{0, -12, 0}, 10, 0.5f, 0, 4);
  Game1::makeRadialLight(Position + Vector3{0, 0, -24}, Color::White, 10, 1, 0, 0.1f);
  Game1::makeParticleExplosion_PerfectCircle(Position + Vector3{0, 0, -55}, Color::White, 5, 4, 0.5f, 1);
  // After leaves() Alpha and Scale are already at their goals, so nothing grows, but the 0.75 s
  // still pass before sinks().
  rise(0.75f, &P_GetItem::sinks);
}

// It is in sight already: on her hook, or in her hands.
void P_GetItem::leaves(Vector2 place, float turned) {
  Alpha = 1;
  Scale = 4;
  shine = glow = 0;
  Rotation = turned;
  // Measured before Position is shifted, so the rays fit the place where the item will hang and
  // not the one it comes from. Update would not do it, as it lays them only while Alpha is below
  // 1.
  layRays();
  aside = place - standing(Position);
  // The screen offset goes into X and Z and leaves the height to the climb. While `aside` shrinks
  // to zero, Update brings the item over her.
  Position += Vector3{aside.X, 0, aside.Y};
  tweener.tween(this, 0.4f).to(aside, {}).to(Rotation, 0).to(shine, 1).to(glow, 1).ease(Ease::SineInOut);
}

// Counted from the making: 0.75 s of growing, 1 s of hanging and 0.6 s of vanishing make 2.35 s
// until arrives(). The rays are gone 1.15 s after this call, before the icon is.
void P_GetItem::sinks() {
  tweener.tween(this, 0.25f, 0.9f).to(shine, 0);  // before she may go on
  tweener.tween(this, 0.5f, 1).to(Position.Y, 44).ease(Ease::BackIn);
  vanish(0.6f, 1).then(this, &P_GetItem::arrives);
}

void P_GetItem::arrives() {
  Game1::playSoundCue(cue::Caught);
  Game1::player->bounce(4.2f, 0.1f, 1);
  Alive = false;
}

void P_GetItem::Update(GameTime time) {
  Player& raze = *Game1::player;
  // `time` is a copy, so only this icon runs faster: a remaining second takes 0.2 s while she
  // moves.
  if (raze.Velocity.X != 0 || raze.Velocity.Z != 0) time.seconds *= 5;  // she puts it away as she goes on
  ItemIcon::Update(time);
  turn += 0.3f * time.seconds;
  // This replaces whatever the tween of Position gave X and Z, so only its height counts.
  Position.X = raze.Position.X + aside.X;
  Position.Z = raze.Position.Z + aside.Y;
  // Set after the tweens have run, so that the update in which arrives() clears Alive also
  // releases her.
  raze.HoldsUpFind = Alive;
  // Once they shine it stays so, or a post would leap out of the light as somebody passes.
  if (Alpha < 1) layRays();
}

// The rays lie between her and the chest, but behind whoever they would hide: above all who has given it to
// her.
void P_GetItem::layRays() {
  // 190 is half of the 95 pixel cell at the full Scale of 4, which is how far the longer rays
  // reach.
  constexpr float Rays = 190, Height = 100;
  const Player& raze = *Game1::player;
  behind = 0;
  reach = 1;
  const auto keepBehind = [&](Vector3 person) {
    Vector2 away = lying(person) - lying(Position) + Vector2{0, Height};
    // Takes the point of the body nearest to the middle of the rays. An away.Y of 130 spans 30 to
    // 130 and gives 30; one of 40 spans -60 to 40 and gives 0.
    away.Y = std::clamp(0.f, away.Y - Height, away.Y);  // of what is nearest, from head to foot
    if (away.Length() >= Rays) return;
    // Only people further back than the item count, since the others give a negative difference.
    // Somebody 60 behind puts the rays at 64 behind, with the 4 from drawRays().
    behind = std::max(behind, Position.Z - person.Z);
    // Behind a counter, too, they are so short that none looks out below it.
    const Vector3 between = (person + raze.Position) / 2;
    if (!raze.hasRoom({toInt(between.X) - 4, toInt(between.Z) - 4, 8, 8})) reach = 0.5f;
  };
  if (const CutScene* scene = Game1::CutSceneController)
    for (const Puppet* actor : scene->puppets) {
      const bool standsOnFeet = actor->Center != Vector2::Zero;  // what hangs on a wall has its corner there
      if (!actor->Hide && standsOnFeet) keepBehind(actor->getPosition());
    }
  eachThing("NPC_2", [&](const LevelObject& person) { keepBehind(person.Position); });
}

void P_GetItem::drawRays(SpriteBatch& batch, Color colour) const {
  // Position.Z contains aside.Y, which is taken out again so that the depth does not slide while
  // the item comes to her.
  const float depth = Position.Z - aside.Y - behind - 4;
  for (bool longer : {false, true})
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = {552, 920, 95, 95},
                                      .colour = colour * (Alpha * shine),
                                      .rotation = longer ? turn : turn + MathHelper::Pi / 8,
                                      .origin = {47.5f, 47.5f},
                                      .scale = (longer ? 1 : 0.75f) * Scale * shine * reach,
                                      .depth = longer ? depth : depth - 1});
}

void P_GetItem::Draw_Shades(SpriteBatch& batch) {
  if (Game1::Dark_Level != 1) drawRays(batch, Color::Black * 0.85f);
  ItemIcon::Draw_Shades(batch);
}

void P_GetItem::Draw(SpriteBatch& batch) {
  drawRays(batch, Color::White);
  ItemIcon::Draw(batch);
  const bool upgraded = (Frame == int(ItemList::Bombs) && Game1::player->BombUpgrade) ||
                        (Frame == int(ItemList::Bow) && Game1::player->BowUpgrade);
  // Bombs and Bow are frame numbers in the row of items; an ingredient may have the same number
  // and must not get the mark.
  if (Row != Items || !upgraded) return;
  batch.Draw(Game1::masterTileset, {.at = standing(Position) + Vector2{-16, 16},
                                    .cell = {448, 240, 8, 8},
                                    .origin = {4, 4},
                                    .depth = Position.Z + Zdepth + over + 1});
}

namespace items {

void handOver() {
  Game1::playSoundCue("pickUp");
  Game1::player->bounce(4.2f, 0.2f, 1);
}

}  // namespace items

// The icon rises to 100, or higher if the receiver stands behind her. With at.Z 200 and a
// destination at height 80 and Z 140, it climbs to 80 + 60 = 140.
P_GiveNPCItem::P_GiveNPCItem(Vector3 at, int frame, Vector3 destination)
    : ItemIcon(at, frame, Items, 64), destination(destination) {
  items::handOver();
  // Not into the face of whoever stands behind her.
  const float height = std::max(100.f, destination.Y + at.Z - destination.Z);
  tweener.tween(this, 0.5f).to(Position, {Position.X, height, Position.Z}).ease(Ease::BackOut);
  rise(0.3f, &P_GiveNPCItem::flies);
}

void P_GiveNPCItem::flies() {
  // rise() ends after 0.3 s, but the climb takes 0.5 s. The delay moves the start of the flight to
  // 0.8 s, so the two tweens of Position do not overlap.
  tweener.tween(this, 0.5f, 0.5f).to(Position, destination).ease(Ease::BackOut);
  vanish(0.5f, 0.5f);
}

P_GivePlayerItem::P_GivePlayerItem(Vector3 at, int frame, Vector3 destination)
    : ItemIcon(at, frame, Items, 64), destination(destination) {
  items::handOver();
  tweener.tween(this, 0.5f).to(Position, {Position.X, 100, Position.Z}).ease(Ease::BackOut);
  rise(0.3f, &P_GivePlayerItem::flies);
}

void P_GivePlayerItem::flies() {
  // The flight stays at height 100 and ends above the receiver; the destination's own height is
  // left to sinks().
  Vector3 over{destination.X, 100, destination.Z};
  tweener.tween(this, 0.6f, 0.5f).to(Position, over).ease(Ease::BackOut).then(this, &P_GivePlayerItem::sinks);
}

void P_GivePlayerItem::sinks() {
  tweener.tween(this, 0.5f, 0.5f).to(Position.Y, destination.Y).ease(Ease::BackOut);
  vanish(0.5f, 0.5f).then(this, &P_GivePlayerItem::arrives);
}

// She owns the item only now, 2.4 s after the making: 0.3 to rise, 1.1 to wait and fly, 1 to wait
// and sink. Frame is both picture and ItemList value, so the caller must pass a frame that is a
// valid item.
void P_GivePlayerItem::arrives() {
  Alive = false;
  Game1::player->GiveItem(ItemList(Frame), false);
}

P_RemoveItem::P_RemoveItem(Vector3 at, int frame, bool withLight)
    : ItemIcon(at, frame, Items, 100), wait(withLight ? 1 : 0.75f) {
  if (withLight) Game1::makeLightOrb({at.X, 84, at.Z}, 4, 0.5f, 0.2f, 4);
  items::handOver();
  tweener.tween(this, 0.5f).to(Position, {Position.X, 100, Position.Z}).ease(Ease::BackOut);
  rise(0.25f, &P_RemoveItem::goes);
}

// The wait outlasts the rest of the climb, so the icon shrinks at its full height. It is gone
// after 1.5 s, or 1.75 s with the light.
void P_RemoveItem::goes() { vanish(0.5f, wait); }
