/*
 * Runs a chest from its fall to its emptying. Frame is the state of the lid: 0 is shut,
 * offerToOpen makes it 1 and takes hold of the player, and lift counts on to shape.gives, where
 * she is let go and the contents come out, and to shape.open, where the gates may follow. Height
 * is handled apart from this by fall, for as long as the chest is above the floor. Derived chests
 * supply the shape and the contents.
 */
#include "objects/treasure/AnyChest.h"

#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/PickUpableGeneric.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

// The shape is kept by reference and must outlive the chest, so pass a constant with static
// storage.
AnyChest::AnyChest(std::string name, Vector3 at, const Shape& shape)
    : LevelObject(std::move(name), at), shape(shape), placedAt(at) {
  Size = shape.size;
  Collidable = Enemy_Collidable = true;
  PlayerSlideOff = false;
}

// The key alone sets the flag; its value is not looked at.
bool AnyChest::setProperty(std::string_view key, std::string_view) {
  if (key != "opendoors") return false;
  return opendoors = true;
}

void AnyChest::coins(int least, int below, Vector3 from, Vector3 to) {
  for (int count = Game1::Next(least, below); count > 0; --count) {
    const float x = Game1::RandomFloat(toInt(from.X * 100), toInt(to.X * 100), 100);
    const float y = Game1::RandomFloat(toInt(from.Y * 100), toInt(to.Y * 100), 100);
    const float z = Game1::RandomFloat(toInt(from.Z * 100), toInt(to.Z * 100), 100);
    dropCoin(Position, {x, y, z});
  }
}

void AnyChest::gives(ItemList item) { Game1::player->GiveItem(item, true); }

// She can walk beneath a chest that is still coming down. From its first hit on it is solid to
// her, even while it bounces.
void AnyChest::onCollision(Axis axis, Player& player) {
  if (!isUnderWater() && !isOverhead()) LevelObject::onCollision(axis, player);
}

void AnyChest::onCollision(Axis axis, Enemy& enemy) {
  if (!isUnderWater()) LevelObject::onCollision(axis, enemy);
}

void AnyChest::Update(GameTime time) {
  tweener.Update(time.seconds * pace());
  if (lidMoves()) {
    if (Frame == 0 && canBeOpened()) offerToOpen();
    if (Frame > 0 && Frame < shape.open) lift(toInt(float(time.ms) * pace()));
  }
  // Timer also paces the lid, but lift sets it to 0 with each new picture, so this wait starts
  // from nothing when the last one is reached.
  if (Frame == shape.open && opendoors && (Timer += slowed(time)) > 1000) {
    Timer = 0;
    opendoors = false;
    openRoom();
  }
  if (Position.Y > 0) fall();
}

void AnyChest::Draw(SpriteBatch& batch) {
  batch.Draw(Sprite, {.at = standing(Position),
                      .cell = {32 * Frame, 0, 32, shape.height},
                      .origin = shape.origin,
                      .scale = Scale,
                      .depth = depthOnGround(1)});
  if (Position.Y <= 0) return;
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {816, 70, 16, 10},
                                    .colour = Color::White * (0.3f - Position.Y / 500),
                                    .origin = {8, 5},
                                    .scale = (4 - Position.Y / 90) * Size.X / 12,
                                    .depth = 3.38f});
}

// Leaving before the wait is over must not cost her the gates, so they open at once if the
// contents are already out.
void AnyChest::beLeft() {
  if (opendoors && Frame >= shape.gives) openRoom();
}

bool AnyChest::isUnderWater() const { return Game1::CurrentLevel->codeAt(Position) == ground::DeepWater; }

float AnyChest::pace() const { return Game1::TimeDelta; }

// She stands below it, facing up.
bool AnyChest::canBeOpened() const {
  const Player& player = *Game1::player;
  if (player.Direction != facing::Up || Position.Y >= 10) return false;
  // With her at 100, 200 and a Size.Z of 8, the hand covers 96 to 104 across and 180 to 186 in
  // depth, just above her.
  const Rectangle hand{toInt(player.Position.X) - 4, toInt(player.Position.Z) - 4 - 2 * toInt(player.Size.Z),
                       8, 6};
  return hand.Intersects(GetRectangle()) && !isKeptShut();
}

bool AnyChest::isKeptShut() const {
  const Rectangle box = GetRectangle();
  // The box is drawn in by 8 on each side, so a block that only stands against the chest doesn't
  // hold it shut.
  const Rectangle inner{box.X + 8, box.Y + 8, box.Width - 16, box.Height - 16};
  for (const LevelObject* block : Game1::CurrentLevel->LevelObjects)
    if (block->is("DragableGeneric") && block->GetRectangle().Intersects(inner)) return true;
  return false;
}

void AnyChest::offerToOpen() {
  Player& player = *Game1::player;
  if (!player.uses(player.ShowOpenButton)) return;
  holdPlayer(player);
  Frame = 1;
  player.LockDirection = player.LockPosition = true;
  player.CurrentAnimation = Animations::UseItem;
  player.Frame = player.Timer = 0;
}

void AnyChest::holdPlayer(Player& player) {
  player.ClearPlayer();
  player.RemovePlayerControls = true;
}

void AnyChest::unlock() { Game1::playSoundCue("unlock_4"); }

void AnyChest::lift(int ms) {
  Timer += ms;
  if (Timer <= 80) return;
  Timer = 0;
  ++Frame;
  if (Frame == 2) unlock();
  Player& player = *Game1::player;
  // A chest that gives at frame 6 moves her back at 3; one that gives at 3 does so at 2, because
  // frame 1 is set by offerToOpen and never arrives here.
  if (Frame == std::max(2, shape.gives - 3)) player.stepBackFrom(Position, 84);  // so that the lid is seen
  if (Frame != shape.gives) return;
  // She is let go before openLid, because the contents may take her controls away again for a
  // scene.
  player.LockDirection = player.LockPosition = player.RemovePlayerControls = false;
  openLid();
}

void AnyChest::openLid() {
  for (LevelObject* room : Game1::CurrentLevel->LevelObjects) steps::SpawnRectangle::chestIsOpen(*room);
  Game1::playSoundCue("chestOpen");
  remember(*this, placedAt);
  giveContents();
}

void AnyChest::fall() {
  constexpr float Seen = 300;
  if (Velocity.Y == 0 && !hasHit) {
    if (Game1::player->CurrentAnimation == Animations::GetItem) return;  // until she has shown her find
    if (Position.Y > 699) Game1::playSoundCue("chestFall");
  }
  const bool wasAbove = Position.Y > Seen;
  if (Velocity.Y > -shape.fastest) Velocity.Y -= shape.gravity * pace();
  Position.Y += Velocity.Y * pace();
  // True in just the one update in which it passes this height, so she is moved away once, before
  // it lands.
  if (wasAbove && Position.Y <= Seen) Game1::player->stepFromUnder(GetRectangle());
  if (Position.Y >= 1) return;
  if (!hasHit) {
    hasHit = true;
    Game1::playSoundCue(cue::AnchorDrops);
    breakPots(GetRectangle());
    spawn<Shockwave>(Vector3{Position.X, 0, Position.Z}, 0.f, 8, 0);
    shake(8);
  }
  // A landing at speed 18 throws it up again at 5.4. At 5 or slower it comes to rest at height 0,
  // and Update no longer calls fall.
  const bool bounces = Velocity.Y < -5;
  Position.Y = bounces ? 1 : 0;
  Velocity.Y = bounces ? Velocity.Y * -shape.spring : 0;
}
