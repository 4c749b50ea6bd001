/*
 * Keeps the time and score of a tent game, while derived classes supply the targets. StartGame
 * sets dummyTimer going, Update counts a step whenever an interval is over, and end stops the
 * timer and lets the host give his verdict. The steps run on past the last target, which leaves
 * time for late hits.
 */
#include "story/scenes/games/TentGame.h"

#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "objects/characters/Talker.h"
#include "state/Motion.h"

void TentGame::StartGame() {
  // Part of the first interval is already spent: with 4000 ms the first target comes after 2 s,
  // with 2000 ms at once.
  dummyTimer = 2000;
  step = Total = 0;
  letTalk(false);
  if (Game1::player->PickedUpObject) Game1::player->ClearPlayer();
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->is(rules.thing) && !steps::StrawMan::Die(*thing)) thing->Alive = false;
}

void TentGame::Update(GameTime time) {
  if (dummyTimer > 0) {
    dummyTimer += slowed(time);
    meanwhile(dummyTimer);
    if (dummyTimer > rules.interval) {
      // Back to 1 and not 0, which would mean that nobody plays.
      dummyTimer = 1;
      if (++step <= rules.targets) nextTarget();
    }
    if (step > rules.targets && isOver()) end();
  }
  CutScene::Update(time);
}

void TentGame::countHit() {
  ++Total;
  hostHops(rules.host);
}

bool TentGame::isOver() const {
  // The longest wait. With five targets the game may end from step 6 on, and at step 8 it ends
  // whatever is still about.
  if (step > rules.targets + 2) return true;
  for (const auto& arrow : Game1::Projectiles)
    if (arrow->Alive) return false;
  if (!rules.waitsForLast) return true;
  for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->is(rules.thing)) return false;
  return true;
}

void TentGame::end() {
  dummyTimer = step = 0;
  letTalk(true);
  listenToHost(rules.host, Total >= rules.targets ? rules.won : rules.lost);
}

void TentGame::letTalk(bool may) {
  for (LevelObject* person : Game1::CurrentLevel->LevelObjects)
    if (person->is("NPC_2")) Level::set(*person, "disablePlayerInteraction", may ? "0" : "999999");
}

int TentGame::newSpot(int spots, int avoided) {
  // Starting from the last spot makes the loop draw at least once. It ends only if spots is
  // greater than avoided.
  int spot = dummySpot;
  while (spot == dummySpot || (avoided > 1 && spot == prevDummySpot)) spot = Game1::Next(spots);
  prevDummySpot = dummySpot;
  return dummySpot = spot;
}

void TentGame::placeBase(Vector2 at) {
  AnimTile& base = Game1::CurrentLevel->placeScenery("HouseDecor/dummyBase-14x8x1", at, 3);
  base.additionalZdepth = Game1::RandomFloat(1, 999, 1000);
}
