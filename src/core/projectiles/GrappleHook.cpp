/*
 * Flies the heroine's hook out on its chain and brings it back, as a small machine of stages.
 * While Out, each update moves it, then tries things, walls, the chain's length, enemies and the
 * edge of the view, and whatever it meets picks the next stage. Back and BackWithPrey retrace the
 * way to her hand, where come() ends the flight, at once or after prey has swung ashore. In Holds
 * the hook stays put and Player::Grappling carries the length of her pull. An enemy's GrapplePause
 * is 2 while it is brought to her and 1 while she is pulled to it.
 */
#include "core/projectiles/GrappleHook.h"

#include <algorithm>
#include <cmath>

#include "core/effects/Bursts.h"
#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LooseThing.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Globaler.h"

namespace hook {

// Compared with the chain after each step: at 16 a step the 22nd makes 352, and the hook turns
// back.
constexpr float Longest = 345;
constexpr float Swing = 0.25f;  // seconds

void playHit() { Game1::playSoundCue(cue::HookBites); }

// What can bear her pull. Other things are struck, picked up or passed.
bool holds(const LevelObject& thing) {
  return thing.is("GrappleAnchor") || thing.is("Chest") || thing.is("Chest_Small");
}

}  // namespace hook

GrappleHook::GrappleHook(Vector3 at, Vector3 velocity, int direction) {
  Size = {8, 8};
  Position = StartPosition = at;
  Velocity = velocity;
  Direction = direction;
}

void GrappleHook::Update(GameTime time) {
  tweener.Update(time.seconds);
  // The 30th update widens the box from 8 to 12 a side. With TimeDelta 1 the hook has long turned
  // by then, so this serves the way home.
  if (waitcount > 0 && --waitcount == 0) Size = {12, 12};
  if (stage == Stages::Out)
    flyOut();
  else if (stage == Stages::Back || stage == Stages::BackWithPrey)
    flyBack();
  // It always stays on her line.
  const Axis aside = Direction % 2 ? Axis::X : Axis::Z;
  // An odd direction flies along Z, so X is taken from her, and the other way round. This comes
  // after the move, so the chain stays straight even if she shifts.
  along(Position, aside) = along(Game1::player->Position, aside);
  if (stage != Stages::Out || !Alive) return;
  catchEnemies();
  if (stage == Stages::Out && isOutOfView()) stage = Stages::Back;
}

void GrappleHook::flyOut() {
  distance += Speed * Game1::TimeDelta;
  Position.X += Velocity.X * Game1::TimeDelta;
  Position.Z += Velocity.Z * Game1::TimeDelta;
  const Rectangle box = GetRectangle();
  // A thing that sends the hook back does not end the loop, so another one touched in the same
  // update can still take hold.
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->GetRectangle().Intersects(box)) meet(*thing);
    if (stage == Stages::Holds) return;  // or what lies behind would send it home, and drop her half way
  }
  // Walls are tried with a box of 16 a side round the hook, larger than its own.
  const Rectangle tip{toInt(Position.X) - 8, toInt(Position.Z) - 8, 16, 16};
  Game1::CurrentLevel->wholeWalls(Position, tip, [&](Rectangle) {
    Game1::playSoundCue("ding");
    stage = Stages::Back;
  });
  if (distance > hook::Longest && stage == Stages::Out) stage = Stages::Back;
}

// The first case that fits decides. Loose things and tall grass leave the stage alone, so the hook
// flies on through them and can gather several.
void GrappleHook::meet(LevelObject& thing) {
  if (thing.isPassedOver()) return;
  if (auto* loose = dynamic_cast<LooseThing*>(&thing)) {
    hook::playHit();
    thing.Position.Y = 0;
    // Kept relative to the hook, so that the thing can ride along with it.
    loose->grappleOffset = {toInt(thing.Position.X) - Position.X, toInt(thing.Position.Z) - Position.Z};
  } else if (hook::holds(thing)) {
    hook::playHit();
    // The mermaid sleeps on hers.
    const bool asleep = Game1::LevelName == "overworld-20x22.tmx" && thing.is("Chest_Small") &&
                        Game1::Globals->sleepyMermaidState == 0;
    if (asleep)
      stage = Stages::Back;
    else
      holdOn(thing.Position, 40, 16);
    thing.WeaponCollision(AttackPower, WeaponTypes::Grapple);
  } else if (thing.Breakable) {
    hook::playHit();
    thing.WeaponCollision(AttackPower, WeaponTypes::Grapple);
    if (!thing.is("TallGrass")) stage = Stages::Back;
  } else if (thing.Collidable) {
    Game1::playSoundCue("ding");
    thing.WeaponCollision(AttackPower, WeaponTypes::Grapple);
    stage = Stages::Back;
  }
}

// It pulls her, unless she stands too near already.
void GrappleHook::holdOn(Vector3 to, float nearest, float slack) {
  if (distance <= nearest) {
    stage = Stages::Back;
    return;
  }
  stage = Stages::Holds;
  spawn<BlowStar>(to + Vector3{0, 20, 0});
  Game1::player->Grappling = distance - (Direction % 2 ? slack : 2 * slack);
}

void GrappleHook::flyBack() {
  distance -= Speed * Game1::TimeDelta;
  const Vector3 step{Velocity.X * Game1::TimeDelta, 0, Velocity.Z * Game1::TimeDelta};
  Position -= step;
  // The length ends it too, in case she has moved out of the way and the boxes never touch.
  if (GetRectangle().Intersects(Game1::player->GetRectangle()) || distance < 0) come();
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    // Prey moves by the hook's own step. If come() has just begun a swing ashore the stage
    // differs, and the drag does not disturb the tweens.
    if (stage == Stages::BackWithPrey && enemy->GrapplePause == 2) enemy->drag(-step);
  }
}

// With prey to set ashore, end() waits as long as the swing takes. Update does not move the hook
// meanwhile.
void GrappleHook::come() {
  for (Enemy* enemy : Game1::CurrentLevel->Enemies)
    if (enemy->isCarriedOver()) swingAshore(*enemy);
  if (stage == Stages::SwingsAshore)
    tweener.after(hook::Swing).then(this, &GrappleHook::end);
  else
    end();
}

void GrappleHook::end() {
  Alive = false;
  Player& raze = *Game1::player;
  raze.Grappling = 0;
  raze.bounce(4.1f, 0.2f, 0);
  Game1::playSoundCue("hop_11");
  for (Enemy* enemy : Game1::CurrentLevel->Enemies)
    if (enemy->GrapplePause == 2) enemy->FinishGrapplePull();
}

// Up by 24 and down again take half the swing each, so height and place arrive together. The
// unlike easings bend the path: flying along X, Z changes quickly at first and X late.
void GrappleHook::swingAshore(Enemy& enemy) {
  stage = Stages::SwingsAshore;
  enemy.swingsAshore = true;
  const Vector3 to = placeAshore(enemy);
  const float height = enemy.Position.Y + 24;
  tweener.tween(&enemy, hook::Swing / 2).to(enemy.Position.Y, height).ease(Ease::SineOut).repeat(1).reflect();
  // First aside and then back, so round her.
  const bool isAcross = Direction % 2 == 0;
  tweener.tween(&enemy, hook::Swing).to(enemy.Position.X, to.X).ease(isAcross ? Ease::SineIn : Ease::SineOut);
  tweener.tween(&enemy, hook::Swing).to(enemy.Position.Z, to.Z).ease(isAcross ? Ease::SineOut : Ease::SineIn);
}

// The nearest place at her side, for she may stand at the edge, and rather not behind her.
Vector3 GrappleHook::placeAshore(const Enemy& enemy) const {
  constexpr int Step = 8, Farthest = 160;
  constexpr float Behind = 0.5f;  // so much farther it counts there
  const Player& raze = *Game1::player;
  const Vector3 ahead = Velocity / Speed;
  const float apart = 2 * (raze.Size.X + enemy.Size.X) + 16;
  // The place must suit both the enemy and her, and no other solid enemy may stand in it.
  const auto hasRoom = [&](Rectangle box) {
    bool isFree = enemy.hasRoom(box) && raze.hasRoom(box);
    Game1::CurrentLevel->enemiesNear(box, [&](const Enemy& other) {
      if (&other != &enemy && other.CollWithEnemies && other.GetRectangle().Intersects(box)) isFree = false;
    });
    return isFree;
  };
  const auto stops = [&](int code) { return enemy.isStoppedBy(code); };
  Vector3 nearest = raze.Position;
  float least = Farthest;
  for (int x = -Farthest; x <= Farthest; x += Step)
    for (int z = -Farthest; z <= Farthest; z += Step) {
      const Vector3 way{float(x), 0, float(z)}, at = raze.Position + way;
      const float far = way.Length() - Behind * std::min(0.f, way.X * ahead.X + way.Z * ahead.Z);
      // The cheap tests go first, as the ground and the neighbours need only be searched for a
      // place that would beat the best so far.
      if (way.Length() < apart || far >= least) continue;
      Rectangle box = enemy.GetRectangle();
      box.X += toInt(at.X) - toInt(enemy.Position.X);
      box.Y += toInt(at.Z) - toInt(enemy.Position.Z);
      if (Game1::CurrentLevel->cornersOn(box, stops) > 0 || !hasRoom(box)) continue;
      least = far;
      nearest = at;
    }
  return nearest;
}

// Several enemies may be caught in one pass. It stops early when the hook is full or has taken
// hold.
void GrappleHook::catchEnemies() {
  const Rectangle box = GetRectangle();
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if ((!enemy->CanAttack() && !enemy->is("Horse")) || !enemy->GetBody().Intersects(box)) continue;
    const bool isFull = grab(*enemy);
    if (stage != Stages::Out) hook::playHit();  // else it has passed
    if (isFull || stage == Stages::Holds) return;
  }
}

// Some lose a part of what protects them, the others are pulled, pull, or are hurt. True if it has all it can
// carry.
bool GrappleHook::grab(Enemy& enemy) {
  constexpr struct {
    KindName kind;
    EnemyStep* lose;
    int piece;     // what flies off
    Vector2 worn;  // how far before its middle and above the ground
  } special[] = {{"BossGenie", steps::BossGenie::RemoveShield, 0, {}},
                 {"CanyonSkeleton", steps::CanyonSkeleton::LoseBones, 200, {0, 40}},
                 {"DarkAxeGuy", steps::DarkAxeGuy::LoseHelmet, 201, {-12, 68}},
                 {"LabMiniMino", steps::LabMiniMino::LoseShield, 203, {-36, 16}}};
  // The hook turns back whether or not a part came off. Only a LabMiniMino with no shield left to
  // lose goes on, to be dragged below.
  for (const auto& row : special) {
    if (!enemy.is(row.kind)) continue;
    const bool lost = row.lose(enemy);
    if (lost && row.piece != 0) knockOff(enemy, row.piece, row.worn);
    if (!lost && enemy.is("LabMiniMino")) break;
    stage = Stages::Back;
    return false;
  }
  if (enemy.is("Cactus")) {
    // With no part to lose the stage stays Out, so the hook passes the cactus in silence.
    if (!steps::Cactus::LosePart(enemy)) return false;
    // The head starts somewhat on her side of the cactus, unless a wall is there. Hook and chain
    // are then shortened to match, or the head would not hang at the hook.
    Vector3 nearer = Game1::player->ahead(Direction % 2 ? -32 : -56);
    if (Game1::CurrentLevel->codeAt(enemy.Position + nearer) == ground::Wall) nearer = {};  // behind her
    Enemy& head = Game1::CurrentLevel->placeEnemy(
        "CactusHead", Vector3{toInt(enemy.Position.X), 0, toInt(enemy.Position.Z)} + nearer);
    head.GrapplePause = 2;
    Game1::player->Grappling = 0;
    Position += nearer;
    distance -= nearer.Length();
    stage = Stages::BackWithPrey;
    return true;
  }
  if (enemy.is("Snail") || enemy.is("DarkStatue") || enemy.is("LabSpringWorm")) {
    Game1::playSoundCue("ding_2");
    stage = Stages::Back;
    return false;
  }
  const bool isDragged = enemy.is("Horse") || enemy.is("LabMiniMino") || enemy.GrappleOutcome == 1;
  if (isDragged) {
    stage = Stages::BackWithPrey;
    // Lifts the drawn hook to a flier's height, by 20 at most.
    height = std::min(enemy.Position.Y, 20.f);
    enemy.GrapplePause = 2;
  } else if (enemy.GrappleOutcome == 2) {
    holdOn(enemy.Position, 16, 8);
    // holdOn() sends the hook back if she is too near, and then the enemy must not be paused.
    if (stage == Stages::Holds) enemy.GrapplePause = 1;
  } else if (enemy.GrappleOutcome == 3) {
    ++Game1::player->SwordSwipeNumber;
    enemy.DamageMe(Position, 1, 6);
    stage = Stages::Back;
  }
  return false;
}

// It rides on the hook over the enemy and drops when the hook is gone.
void GrappleHook::knockOff(Enemy& enemy, int piece, Vector2 worn) {
  if (piece > 200) Game1::playSoundCue(cue::WoodGives);
  // A mirrored enemy wears the piece on the other side: the helmet's -12 becomes 12.
  const float aside = enemy.Se == SpriteEffects::None ? worn.X : -worn.X;
  spawn<P_GrappleGib>(Vector3{toInt(Position.X), worn.Y, toInt(Position.Z)},
                      Vector3{enemy.Position.X + aside - Position.X, 0, enemy.Position.Z - Position.Z},
                      Direction, piece);
}

bool GrappleHook::isOutOfView() const {
  const Vector2 way = lying(Position) - Game1::Camera->Center();
  return std::abs(way.X) > Game1::ScreenWidth / 2 || std::abs(way.Y) > Game1::ScreenHeight / 2;
}

void GrappleHook::Draw(SpriteBatch& batch) {
  // Direction 1 is drawn unturned, and each further one adds a quarter turn.
  const float turned = float(Direction - 1) * MathHelper::PiOver2;
  const Vector2 at = lying(Position) - Vector2{0, 8 + height};
  batch.Draw(Game1::masterTileset, {.at = at,
                                    .cell = {739, 368, 16, 16},
                                    .rotation = turned,
                                    .origin = {8, 8},
                                    .scale = Scale,
                                    .depth = Position.Z + Zdepth});
  const Vector2 home = -Game1::AngleToVector(turned);
  // Links run from the hook towards her every 12, short of her hand: a length of 100 gives eight,
  // the last at 84. Each has the depth of its own place, so a chain along Z sorts properly against
  // what it passes.
  for (int link = 0; link < toInt(distance) - 8; link += 12)
    batch.Draw(Game1::masterTileset, {.at = at + home * float(link),
                                      .cell = {757, 370, 4, 3},
                                      .rotation = turned,
                                      .origin = {2, 0},
                                      .depth = Position.Z - 4 + home.Y * float(link)});
}
