/*
 * What people in a level share: blocking the way, facing her, offering and starting talk, and
 * being drawn. A Talker's linePointer names its usual script and also serves as the key by which
 * the free functions find a host among the level's objects. What is said goes through listen,
 * whether by button in talk, by nearness in callOut or after a game in listenToHost. isInTheWay is
 * the shared test of who blocks, used by stopsEnemies and othersInTheWay alike.
 */
#include "objects/characters/Talker.h"

#include <cmath>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/DialogLibrary.h"
#include "core/text/Dialoguer.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

void listen(int speaker, int script, Vector3 at) {
  Game1::player->lowerArms();
  DialogLibrary::NPC_RunLine(speaker, script, {toInt(at.X), toInt(at.Z)});
}

static Talker* hostWith(int talk) {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (auto* host = dynamic_cast<Talker*>(thing); host && host->has(talk)) return host;
  return nullptr;
}

Vector3 faceHost(int talk) {
  Player& player = *Game1::player;
  player.ClearPlayer();
  Talker* host = hostWith(talk);
  // Without a host her own place stands in, so the caller still gets a position to pass on.
  if (!host) return player.Position;
  player.lookAt(host->Position);
  host->watchHer(6000);
  return host->Position;
}

void listenToHost(int talk, int script) { listen(-1, script, faceHost(talk)); }

void hostHops(int talk) {
  Talker* host = hostWith(talk);
  if (!host) return;
  host->Velocity.Y = 5.5f;
  Game1::playSoundCue(cue::SoftHop);
}

Talker::Talker(std::string name, Vector3 at) : LevelObject(std::move(name), at, false) {
  Sprite = Game1::npcsheet;
  Size = {12, 16, 6};
  Center = {16, 22};
  Collidable = Breakable = true;
}

bool Talker::stopsEnemies() const { return isInTheWay(*this); }

// Whoever goes about may have run into the enemy, so it leaves by the shortest way, but never into a wall.
void Talker::onCollision(Axis axis, Enemy& enemy) {
  // Positions are taken as middles and 2 * Size as half an extent. With Sizes of 12 and 8 across,
  // 6 and 8 deep, and distances of 30 and 10, the overlap is 10 on X and 18 on Z: the call for X
  // pushes, the one for Z returns.
  const auto overlap = [&](Axis way) {
    return 2 * (along(Size, way) + along(enemy.Size, way)) -
           std::abs(along(enemy.Position, way) - along(Position, way));
  };
  if (overlap(axis) > overlap(axis == Axis::X ? Axis::Z : Axis::X)) return;
  const Vector3 before = enemy.Position;
  LevelObject::onCollision(axis, enemy);
  if (!enemy.hasRoom(enemy.GetRectangle())) enemy.Position = before;
}

Rectangle Talker::grown(Rectangle box, int by) {
  return {box.X - by, box.Y - by, box.Width + 2 * by, box.Height + 2 * by};
}

bool Talker::isNear() const { return grown(GetRectangle(), 32).Intersects(Game1::player->GetRectangle()); }

bool isInTheWay(const LevelObject& thing) {
  const bool lives = dynamic_cast<const Talker*>(&thing) || thing.is("PlayerHorse");
  return lives && thing.Collidable && !thing.isPassedOver();
}

std::vector<Rectangle> othersInTheWay(const LevelObject& walker) {
  std::vector<Rectangle> boxes;
  for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing != &walker && isInTheWay(*thing)) boxes.push_back(thing->GetRectangle());
  if (const CutScene* scene = Game1::CutSceneController)
    for (const Puppet* actor : scene->puppets)
      if (actor->takesRoom()) boxes.push_back(actor->GetRectangle());
  return boxes;
}

bool isFacedByHer(Vector3 spot) {
  const Player& player = *Game1::player;
  const Vector3 way = spot - player.Position;
  // The comparisons are strict, so a spot level with her on the axis she looks along is not faced.
  return (player.Direction == facing::Up && way.Z < 0) || (player.Direction == facing::Down && way.Z > 0) ||
         (player.Direction == facing::Right && way.X > 0) || (player.Direction == facing::Left && way.X < 0);
}

void Talker::turnToPlayer() {
  const Vector3 way = Game1::player->Position - Position;
  const float angle = MathHelper::ToDegrees(Game1::VectorToAngle({way.X, way.Z}));  // 0 is up, clockwise
  // The 360 lifts negative angles, and the 45 centres each quarter on its direction. With her at
  // the right, 90 gives 495 / 90 = 5 and 5 % 4 = 1, sideways; with her at the left, -90 gives 315
  // / 90 = 3, which is mirrored.
  const int quarter = toInt(angle + 360 + 45) / 90 % 4;
  const bool sideways = quarter % 2 == 1;
  Row = sideways ? 2 : 0;
  Frame = quarter == 0;
  if (sideways) Se = quarter == 3 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
}

void Talker::offerTalk() const {
  Player& player = *Game1::player;
  // Talk gives way to another button that is already shown.
  if (hasWords() && Game1::Dialoger->DLines.empty() && player.canUse(true) && !player.ShowOpenButton &&
      !player.ShowTeleportButton && !player.ShowPickUpButton)
    player.ShowDialogButton = true;
}

bool Talker::talk() {
  const Player& player = *Game1::player;
  if (!hasWords() || !player.pressesUse(true) || player.SwordSwingWait > 0) return false;
  Game1::player->standBeside(Position);
  listen(IDNumber, linePointer, Position);
  return true;
}

void Talker::callOut() {
  Player& player = *Game1::player;
  if (proxInt == 0 || player.EnteringDoor) return;
  const Vector2 at = player.PositionV2();
  const Rectangle earshot{toInt(Position.X) - proxRadius.X, toInt(Position.Z) - proxRadius.Y,
                          2 * proxRadius.X, 2 * proxRadius.Y};
  if (!earshot.Contains(toInt(at.X), toInt(at.Y))) return;
  // The number is copied because proxInt is cleared first; that way it is called out once, however
  // long she stays in earshot.
  const int script = proxInt;
  proxInt = 0;
  listen(IDNumber, script, Position);
}

// Reads a single digit. "NPC2wayPointPos3X" with "NPC" gives 2 and leaves "wayPointPos3X"; a key
// that doesn't fit gives 0 and stays whole.
int Talker::numberIn(std::string_view& key, std::string_view before) {
  int number = 0;
  if (!key.starts_with(before) || key.size() == before.size() || !parse(key.substr(before.size(), 1), number))
    return 0;
  key.remove_prefix(before.size() + 1);
  return number;
}

void Talker::drawPerson(SpriteBatch& batch, Rectangle cell, Color colour, float raised) const {
  DrawCall call = person(cell);
  call.at.Y -= raised;
  call.colour = colour;
  for (const DrawCall& part : breath.parts(call)) batch.Draw(Sprite, part);
}

DrawCall Talker::person(Rectangle cell) const {
  return {.at = standing(Position),
          .cell = cell,
          .origin = Center,
          .scale = Scale,
          .effects = Se,
          .depth = Zdepth + Position.Z};
}

std::vector<Cover> Talker::coversBombs() const {
  // Person 18 has the block at {128, 128}, so Frame 1 in Row 2 is cut from {160, 192}.
  const Point sheet = block();
  return {Cover::of(Sprite, person({sheet.X + 32 * Frame, sheet.Y + 32 * Row, 32, 32}))};
}

void Talker::drawPersonsShadow(SpriteBatch& batch) const {
  // The depth leaves out Position.Z, unlike the person's, so a shadow isn't sorted by where its
  // owner stands.
  batch.Draw(Sprite, {.at = lying(Position),
                      .cell = {992, 1008, 32, 16},
                      .colour = Color::White * Alpha,
                      .origin = {16, 7},
                      .depth = Zdepth + 5});
}
