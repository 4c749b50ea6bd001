/*
 * Something she lifts, carries and throws, which mostly breaks where it lands. Each Update puts it
 * in one state: falling from a ceiling, going down in a pit or water, held, lying or flying.
 * Flight moves it along X, then Z, then in height, and each part may end in Break, while land
 * chooses between resting, bouncing, going under, falling and breaking. Alive and fallinginpit
 * keep these endings from running twice. overHead, sunk and Scale shape the picture.
 */
#include "core/things/PickUpableGeneric.h"

#include <algorithm>

#include "core/effects/Explosions.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/Steps.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"
#include "state/Motion.h"

PickUpableGeneric::PickUpableGeneric(std::string name, Vector3 at) : LevelObject(std::move(name), at) {
  Size = {14, 16, 10};
  Center = {16, 22};
  Collidable = Breakable = true;
  PlayerSlideOff = false;
  Health = 1;
  CollisionInts = {ground::Wall};  // it flies over water and pits
}

// False means that the key is not one of these; otherwise the answer is that of parse.
bool PickUpableGeneric::setProperty(std::string_view key, std::string_view value) {
  if (key == "PUG_permanent") return parse(value, permanent);
  if (key == "PUG_drop") return parse(value, dropSpecific);
  if (key == "ceilingY") return parse(value, ceilingY);
  return false;
}

// What slips from her hands and comes down on her doesn't shove her about.
void PickUpableGeneric::onCollision(Axis axis, Player& player) {
  if (Stopped && Position.Y < 32) LevelObject::onCollision(axis, player);
}

// A blow only lowers Health; Update does the breaking once it is below 1. A Shell takes no harm,
// and a RoundHouse kick against it calls DamageMe on her instead.
void PickUpableGeneric::WeaponCollision(int damage, WeaponTypes) {
  if (Row == TentBall || Row == Cup) return;
  Player& player = *Game1::player;
  if (Row != Shell)
    Health -= damage;
  else if (player.CurrentAnimation == Animations::RoundHouse)
    player.DamageMe(Position, 0, 3);
}

// A slab across the pit counts as ground, so what lies on it does not sink.
bool PickUpableGeneric::isOverPit() const {
  const Level& level = *Game1::CurrentLevel;
  return ground::isPit(level.codeAt(Position)) && !level.slabAt(Position, 0);
}

bool PickUpableGeneric::isInOpenAir() const {
  const Level& level = *Game1::CurrentLevel;
  return level.isOpenAir(Position) && !level.slabAt(Position);
}

bool PickUpableGeneric::isUnderWater() const { return Game1::CurrentLevel->isWet(Position); }

// A bridge goes up and down with the water, and what stands on it does, too.
bool PickUpableGeneric::isOnBridge() const {
  for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->is("BarrierBridge") && thing->GetRectangle().Contains(toInt(Position.X), toInt(Position.Z)))
      return true;
  return false;
}

// Works only while it flies towards greater Z. The box is moved on one unit at a time until it is
// clear of walls, and height and Z grow by the same amount. drop grows too, or the limit in Update
// would cut the new height: after a ledge of 40 it is 110 instead of 70. If no place is open,
// nothing changes.
void PickUpableGeneric::passLedge() {
  if (Velocity.Z <= 0 || !Game1::CurrentLevel->isLedge(Position)) return;
  Rectangle place = GetRectangle();
  for (int height = 0; height <= HighestLedge; ++height, ++place.Y) {
    if (!Game1::CurrentLevel->isOpen(place, CollisionInts)) continue;
    Position += Vector3{0, height, height};
    drop += float(height);
    return;
  }
}

void PickUpableGeneric::Update(GameTime time) {
  // Runs before the early returns below, because sinking and going under rest on the tweens.
  tweener.Update(time.seconds * Game1::TimeDelta);
  comeDown();
  // Until it has come to rest from the ceiling, nothing below is reached, so lost Health does not
  // break it yet.
  if (ceilingY > 0) return fallFromCeiling();
  if (fallinginpit) {
    // Only sink shrinks it this far. fallDown stops at 0.6 and goUnder leaves Scale alone, so both
    // end it in their own last step.
    if (Scale < 0.5f) Alive = false;
    return;
  }
  if (PickedUp)
    beCarried(Size.Z > 6 ? -4 : 0);
  else if (Stopped)
    lie();
  else
    fly();
  if (!PickedUp && Row != Rock) Position.Y = std::min(Position.Y, 70 + drop);
  if (Health < 1) Break();

  // An armadillo that is left alone uncurls.
  if (Row != Shell || PickedUp || Position.Y >= 2) return;
  // Time held or in the air is not counted, but it doesn't set the count back either.
  changeTimer += slowed(time);
  if (changeTimer <= 3000) return;
  Alive = false;
  Enemy& animal = Game1::CurrentLevel->placeEnemy("Armadillo", Position + Vector3{0, 0, 4});
  animal.Se = Se;
  steps::Armadillo::startRolledUp(animal);
}

// ceilingY is both the exact height and the sign that it still falls, so a bounce sets it to 1 to
// stay in this state and the end sets it to 0. A landing at -10 goes up again at 3, comes back too
// slow for another bounce, and rests.
void PickUpableGeneric::fallFromCeiling() {
  if (Velocity.Y > -10) Velocity.Y -= 0.5f * Game1::TimeDelta;
  ceilingY += Velocity.Y * Game1::TimeDelta;
  if (ceilingY < 1) {
    const bool bounces = Velocity.Y < -4;
    if (bounces) {
      Game1::playSoundCue("land");
      Game1::makeLandDust(Position, 1);
    }
    ceilingY = bounces ? 1 : 0;
    Velocity.Y = bounces ? Velocity.Y * -0.3f : 0;
  }
  Position.Y = float(toInt(ceilingY));
}

void PickUpableGeneric::beCarried(float behind) {
  const Player& player = *Game1::player;
  CollWithPlayer = false;
  // festivalCup makes sure that the scenes are told once per cup. The second is asked only if the
  // first answers false, and both know the cup by where it started.
  if (Row == Cup && !festivalCup && player.Frame > 2) {
    festivalCup = true;
    steps::CS_Festival::PickedUpCup(toInt(startPosition.X)) ||
        steps::CS_CupGame::PickedUpCup(toInt(startPosition.X));
  }
  // From the third frame on it stays in the last place, 48 above her. The rows before it lift it
  // by 0, 16 and 32.
  const int step = std::min(player.Frame, 3);
  const Step steps[] = {
      {2 * (player.Size.X + Size.X), -2 * (player.Size.Z + Size.Z), 2 * (player.Size.Z + Size.Z), 0},
      {40, -20, 16, 16},
      {20, -16, 8, 32},
      {0, 0, 0, 48}};
  beHeld(steps[step], step < 3 ? behind : 0);
}

// The place is worked out afresh from hers on each call, so a held load never drifts. overHead is
// further height for the picture alone and stops at three quarters of Position.Y: 36 when held at
// 48.
void PickUpableGeneric::beHeld(const Step& now, float behind) {
  const Player& player = *Game1::player;
  drop = 0;
  Vector3 offset{0, now.height, 0};
  if (player.Direction == facing::Right) offset = {now.aside, now.height, behind};
  if (player.Direction == facing::Left) offset = {-now.aside, now.height, behind};
  if (player.Direction == facing::Up) offset.Z = now.up;
  if (player.Direction == facing::Down) offset.Z = now.down;
  Position = Vector3{toInt(player.Position.X), 0, toInt(player.Position.Z)} + offset;
  overHead = std::min(overHead + LiftSpeed * Game1::TimeDelta, 0.75f * Position.Y);
}

Vector2 PickUpableGeneric::shownAt() const {
  const int step = Game1::player->Frame;
  // On these two frames of her walk the load dips by 4 with her.
  const float withHerSteps = PickedUp && (step == 4 || step == 6) ? 4 : 0;
  return standing(Position) + Vector2{0, withHerSteps - overHead};
}

// Once let go, the extra height shrinks by 3 at a time rather than at once: 36 takes 12 updates at
// a TimeDelta of 1.
void PickUpableGeneric::comeDown() {
  if (!PickedUp) overHead = std::max(0.f, overHead - 3 * Game1::TimeDelta);
}

// Asked on each update while it lies, so a load also sinks when the slab under it is no longer
// there.
void PickUpableGeneric::lie() {
  if (isOverPit()) sink();
}

// Unlike goDown this neither remembers it nor drops anything. With fallinginpit set, Update no
// longer gets to lie, so the tween starts once.
void PickUpableGeneric::sink() {
  fallinginpit = true;
  Game1::playSoundCue("hop_11");
  tweener.tween(this, 0.2f).to(Scale, 0);
}

// The Z step is left out if the X step has stopped it. While CollWithPlayer is set the load is
// meant for her: it can hit her but passes enemies and things by.
void PickUpableGeneric::fly() {
  damp(Velocity.X, 0.2f * Game1::TimeDelta, 0.2f);
  damp(Velocity.Z, 0.2f * Game1::TimeDelta, 0.2f);
  if (Velocity.Y > -10) Velocity.Y -= 0.5f * Game1::TimeDelta;
  stepAlong(Axis::X);
  if (!Stopped) stepAlong(Axis::Z);
  Position.Y += Velocity.Y * Game1::TimeDelta;
  if (Position.Y < 0) land();
  if (!CollWithPlayer && !fallinginpit && !isAboveAll()) hitOthers();
}

void PickUpableGeneric::stepAlong(Axis axis) {
  if (meetsParapet(axis)) {
    along(Velocity, axis) = 0;
    Break();
  }
  along(Position, axis) += along(Velocity, axis) * Game1::TimeDelta;
  // Has to come before the walls are tested, or the face of the ledge would break what should fly
  // over it.
  if (axis == Axis::Z) passLedge();
  if (axis == Axis::X)
    CollisionX();
  else
    CollisionZ();
  if (CollWithPlayer && GetRectangle().Intersects(Game1::player->GetRectangle())) hitPlayer(axis);
}

// It is put back on the side where its middle lies, just clear of her, and returns at a quarter of
// its speed: 8 becomes -2. Clearing CollWithPlayer keeps it from hitting her again and lets it
// break on the ground.
void PickUpableGeneric::hitPlayer(Axis axis) {
  Player& player = *Game1::player;
  const float reach = 2 * (along(player.Size, axis) + along(Size, axis));
  const float middle = along(player.Position, axis);
  along(Position, axis) = along(Position, axis) < middle ? middle - reach : middle + reach;
  along(Velocity, axis) *= -0.25f;
  player.DamageMe(Position, 1, 7, false);
  CollWithPlayer = false;
  if (axis == Axis::Z) shake(8, 0.98f);
}

// The order decides. A soft landing rests anywhere, even over a pit, where lie then sinks it. A
// Rock, or a load still meant for her, bounces at 0.3 of its speed: -8 becomes 2.4, and the next
// landing is soft. In a water level it goes under only while the water shows.
void PickUpableGeneric::land() {
  Position.Y = 0;
  if (Velocity.Y >= -3) {
    Game1::playSoundCue("land");
    Stopped = true;
    shake(8, 0.98f);
  } else if (Row == Rock || CollWithPlayer) {
    Game1::playSoundCue("land");
    Velocity.Y *= -0.3f;
  } else if (isUnderWater() && (!Game1::IsWaterLevel || Game1::WaterLevelAlpha > 0)) {
    goUnder();
  } else if (isOverPit()) {
    fallDown();
  } else {
    Break();
  }
}

// It is remembered by where it started, not by where it was lost. fallinginpit must be set before
// dropSomething, which then puts the heart at her last safe position instead of in the pit.
void PickUpableGeneric::goDown() {
  if (permanent) remember(*this, startPosition);
  Game1::playSoundCue("hop_11");
  fallinginpit = true;
  dropSomething();
}

// It is out of sight when it breaks.
void PickUpableGeneric::fallDown() {
  goDown();
  tweener.tween(this, 0.4f).to(Scale, 0.6f).then(this, [this] {
    Alive = false;
    Game1::playSoundCue(Row == Barrel ? cue::LightningStrikes : cue::PotBreaks);
  });
}

void PickUpableGeneric::goUnder() {
  goDown();
  const Vector3 foot = Position + Vector3{0, 0, 16};
  spawn<WaterRipple>(foot, 0, 6.f);
  spawn<WaterRipple>(foot, 3, 6.f);
  smallSplash(foot);
  // Draw takes sunk rows off the foot of the picture and moves it down as far, so it seems to slip
  // below the surface.
  tweener.tween(this, 0.6f).to(sunk, FootRow).ease(Ease::SineIn).then(this, [this] { Alive = false; });
}

void PickUpableGeneric::hitOthers() {
  const Rectangle box = GetRectangle();
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    const int across = toInt(enemy->Size.X), deep = toInt(enemy->Size.Z);
    // An enemy's body reaches further up than down: with Size 8 by 8 it is 32 wide and runs from Z
    // - 48 to Z + 16. The loop goes on after a hit, so one throw can hurt several.
    const Rectangle body{toInt(enemy->Position.X) - 2 * across, toInt(enemy->Position.Z) - 6 * deep,
                         4 * across, 8 * deep};
    if (enemy->is("Ghost") || !body.Intersects(box)) continue;
    enemy->DamageMe(Position, Row == Boulder ? 20 : 1, 8);
    Break();
    // Break does nothing to a Rock, so it is shattered here by hand, once.
    if (Row != Rock || !Alive) continue;
    Alive = false;
    Game1::playSoundCue(cue::PotBreaks);
    spawn<SmokePuff>(Position);
    scatter(Position, 4, 270, 272, 4, 7, 3, 6);
  }
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!hits(*thing)) continue;
    // Still behind that and high in the air, it would be seen to burst above nothing.
    const Rectangle body = thing->GetRectangle();
    // Must be set before Break, which throws the debris that much further down. If the middle of
    // the thing is 20 further on, that is 20; at 50 it is held to 36.
    burstBelow = std::clamp(float(body.Y + body.Height / 2) - Position.Z, 0.f, 36.f);
    Break();
    if (thing->Breakable) thing->WeaponCollision(1, WeaponTypes::Sword);
  }
}

// A person or her horse only with its middle: else it would burst on whoever stands close behind her.
bool PickUpableGeneric::hits(const LevelObject& thing) const {
  if (thing.Enemy_Collidable)
    return !dynamic_cast<const PickUpableGeneric*>(&thing) && !thing.isPassedOver() &&
           thing.GetRectangle().Intersects(GetRectangle());
  return isInTheWay(thing) && thing.GetRectangle().Intersects(core());
}

// Half as far as Size reaches in hitPlayer: 14 by 10 gives a box 28 wide and 20 deep about
// Position.
Rectangle PickUpableGeneric::core() const {
  const int across = toInt(Size.X), deep = toInt(Size.Z);
  return {toInt(Position.X) - across, toInt(Position.Z) - deep, 2 * across, 2 * deep};
}

void PickUpableGeneric::CollisionX() { collide(Axis::X); }
void PickUpableGeneric::CollisionZ() { collide(Axis::Z); }

// Walls meet only its middle, too.
void PickUpableGeneric::collide(Axis axis) {
  // Walls push it out and stop it on this axis at any height, but break it only when it is not
  // above all. Scenery is then not tested at all.
  Level& level = *Game1::CurrentLevel;
  level.walls(Position, 1, core(), CollisionInts, [&](Rectangle wall) {
    along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
    along(Velocity, axis) = 0;
    if (!isAboveAll()) Break();
  });
  if (isAboveAll()) return;
  for (Rectangle scenery : level.Coll_Anims)
    if (scenery.Intersects(core())) Break();
}

// Several causes may call this in one update; after the first, Alive is false and the rest do
// nothing.
void PickUpableGeneric::Break() {
  if (!Alive || Row == Rock) return;
  Game1::playSoundCue(cue::PotBreaks);
  if (permanent) remember(*this, startPosition);
  Alive = false;
  Position.Y = std::min(Position.Y, 90.f);
  throwDebris();
  dropSomething();
}

void PickUpableGeneric::Burn() {
  if (Row == Barrel) Break();  // of powder
}

// Pots break, unless something would blow up or be lost.
bool PickUpableGeneric::givesWay() const {
  return !permanent && Row != Barrel && Row != TentBall && Row != Cup && Row != Rock;
}

void PickUpableGeneric::throwDebris() {
  struct Debris {
    int row, count, first, last;  // pieces of the shared sheet
    float out, most, up, highest;
  };
  // Searched by row, not by index. A row that is not listed bursts in smoke without pieces, and a
  // Barrel has left for its explosion before the search.
  static constexpr Debris Pieces[] = {{0, 5, 0, 6, 3, 7, 5, 9},      {1, 5, 171, 177, 3, 7, 5, 9},
                                      {2, 5, 280, 286, 3, 7, 5, 9},  {4, 8, 20, 29, 3, 7, 5, 9},
                                      {Cup, 1, 78, 78, 3, 8, 4, 8},  {9, 40, 140, 144, 2, 7, 8, 13},
                                      {10, 8, 206, 212, 2, 7, 5, 9}, {28, 8, 220, 224, 2, 7, 5, 9},
                                      {29, 8, 225, 229, 2, 7, 5, 9}, {30, 8, 230, 234, 2, 7, 5, 9}};
  if (Row == Barrel) {
    Game1::playSoundCue(cue::LightningStrikes, Position);
    spawn<BombExplode_Double>(Position);
    return;
  }
  const Vector3 at = Position + Vector3{0, 0, burstBelow};
  if (Row != Cup) spawn<SmokePuff>(at + Vector3{0, 12, 0}).Frame = Row > 8 ? 3 : 0;
  for (const Debris& debris : Pieces)
    if (debris.row == Row)
      scatter(at, debris.count, debris.first, debris.last, debris.out, debris.most, debris.up, debris.highest,
              2.5f);
}

void PickUpableGeneric::dropSomething() {
  const Player& player = *Game1::player;
  const bool hurt = player.Health < player.MaxHealth;
  // Comes before the test of the ground, so this heart can appear even over a pit, where nothing
  // else is dropped.
  if (dropSpecific == 1 && hurt)
    return Game1::dropItem(fallinginpit ? player.LastSafePosition : Position, 1, 100, "heart");
  if (Row == TentBall || Row == Cup || Game1::CurrentLevel->codeAt(Position) != ground::Floor) return;
  if (player.Health < 5) return Game1::dropItem(Position, 1, 95, "heart");
  // The worse her health, the likelier the first drop. With a MaxHealth of 20, luck is 60 below
  // 10, 40 below 14 and 10 from there on. Coins need both throws to miss: at 10 that is 0.9 * 0.4,
  // or 36 in 100, and then one coin is certain and up to four more may follow.
  const int luck = player.Health < player.MaxHealth / 2 ? 60 : player.Health < player.MaxHealth - 6 ? 40 : 10;
  if (Game1::Next(100) < luck) return Game1::dropItem(Position, 1, 100, "none");
  if (Game1::Next(100) >= 40) return Game1::dropItem(Position, 1, 5, "none");
  dropCoin(Position, Game1::GetRandomVelocity(2, 9, 5, 9));
  for (int i = 0; i < 4; ++i)
    if (Game1::Next(100) < 50) dropCoin(Position, Game1::GetRandomVelocity(2, 9, 5, 9));
}

// One DrawCall serves twice: first for the load, then, changed, for its shadow. Whatever the load
// needs must therefore be drawn before the shadow's values are set.
void PickUpableGeneric::Draw(SpriteBatch& batch) {
  const int step = Game1::player->Frame;
  const bool underwater = !PickedUp && Stopped && Game1::WaterLevelAlpha > 0 &&
                          Game1::CurrentLevel->isCovered(Position) && !isOnBridge();
  DrawCall load{.at = shownAt(),
                .cell = {0, 32 * Row, 32, 32},
                .origin = Center,
                .scale = Scale,
                .effects = Se,
                .depth = Position.Z + Zdepth + (isPot() ? 7.3f : 0.3f)};
  if (PickedUp) load.depth = Zdepth + Position.Z + 16.101f;
  if (underwater) load.depth = Zdepth / 2000 + 4.0002f;  // on plates, and below the water's tiles
  if (fallinginpit) {
    // It darkens as it shrinks: Scale 4 gives 255, 2 gives 127.
    const int light = toInt(255 * Scale / 4);
    load.colour = {light, light, light};
  }
  if (sunk > 0) {
    load.origin.Y -= float(toInt(sunk));
    load.cell.Height = FootRow - toInt(sunk);
  }
  batch.Draw(Sprite, load);
  if (PickedUp)
    Game1::CurrentLevel->drawHidden(batch, Sprite, load, Level::Heroine, Game1::player->hiddenFor, true);
  // Held at full height it casts no shadow of its own, nor does it while going down.
  if (fallinginpit || (PickedUp && step > 2)) return;
  if (isInOpenAir()) return;
  const float shadowDepth = underwater ? load.depth - 0.0001f
                            : PickedUp ? Position.Z - 64.37f - Zdepth
                                       : Zdepth + 8.37f;
  load.at = lying(Position);
  load.cell.X = 32;
  // The higher it is, the paler and smaller the shadow: 0.3 and 4 on the ground, 0.2 and 3.8 at
  // 40. From 100 up it stays at 0.05 but goes on shrinking.
  load.colour = Color::Black * std::max(0.05f, 0.3f - Position.Y / 400);
  load.scale = 4 - Position.Y / 200;
  load.depth = shadowDepth;
  batch.Draw(Sprite, load);
}

// Load and player must agree, so PickedUp on the one and PickedUpObject and PickedObject on the
// other are set together. The cast relies on the name given to place being the one registered for
// this class below.
void putInHerHands(int row) {
  Player& player = *Game1::player;
  const Vector3 overHead{toInt(player.Position.X), 48, toInt(player.Position.Z)};
  auto& load = static_cast<PickUpableGeneric&>(Game1::CurrentLevel->place("PickUpableGeneric", overHead));
  load.Row = row;
  load.PickedUp = true;
  load.Collidable = false;
  player.PickedUpObject = true;
  player.PickedObject = &load;
  player.CurrentAnimation = towards(Animations::PickUp_Down, player.Direction);
  player.Frame = 2;
  player.Timer = -100;
}

// Held or flying pots are left out. The blow only takes Health, so the pots burst in their own
// Update, after this has returned; true means that at least one was struck.
bool breakPots(Rectangle place) {
  bool any = false;
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    auto* pot = dynamic_cast<PickUpableGeneric*>(thing);
    if (!pot || !pot->isPotOrKeg() || !pot->Stopped || pot->PickedUp ||
        !pot->GetRectangle().Intersects(place))
      continue;
    pot->WeaponCollision(1, WeaponTypes::Sword);
    any = true;
  }
  return any;
}

OBJECT_KIND(PickUpableGeneric);
