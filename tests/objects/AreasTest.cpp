/*
 * Checks places that act on her or on what she throws: a ledge, a cliff's edge and healing spots.
 * Bare rooms serve where a few cells are enough, and real levels where the shape of the cliff
 * matters. Input is held for a number of updates, and then her state or the resting place of a
 * load is compared.
 */
#include "Hero.h"
#include "Room.h"
#include "Test.h"

TEST(SheHopsOffLedges) {
  Room room;
  // Row 11 spans z 704 to 768, so she starts above the wall and has to come down beyond 768.
  for (int column = 0; column < 20; ++column) room.ground(column, 11, ground::Wall);
  LevelObject& ledge = room.level().place("FlipRect", {576, 0, 688});
  ledge.IDNumber = facing::Down;
  ledge.Size = {32, 0, 4};
  room.play(25, {Pad::MoveDown});
  expect(isFlip(room.raze().CurrentAnimation), false, "she thinks about it first");
  room.play(40, {Pad::MoveDown});
  // The hop may already be over by now, so either the animation or her place will do.
  expect(isFlip(room.raze().CurrentAnimation) || room.raze().Position.Z > 768, true);
  room.play(60);
  expect(room.raze().Position.Z > 768, true, "she is over the edge");
}

TEST(WhatSheThrowsOverALedgeComesDownBelowIt) {
  Hero hero("overworld-21x20.tmx");
  Player& raze = *Game1::player;
  raze.Ability[0] = makeItem("E_Bombs");
  // The position is read after the load has gone, so it is where it ended.
  const auto endOf = [&](const LevelObject& load) {
    for (int i = 0; i < 300 && load.Alive; ++i) hero.wait(1);
    return load.Position;
  };
  const auto throwBomb = [&](Pad::Button way, int updates) {
    for (const Pad::Button button : {B, way}) hero.lean(button, true);
    hero.wait(updates);
    // B is let go while the direction is still held, which makes it a throw; the direction follows
    // two updates later.
    hero.lean(B, false);
    hero.wait(2);
    hero.lean(way, false);
    return endOf(Hero::find("Bomb"));
  };
  constexpr float Rim = 672, Foot = 768;
  for (const int updates : {30, 90}) {  // as she runs, and as she leans over it
    hero.walkTo(672, 560);
    const Vector3 end = throwBomb(Down, updates);
    expect(end.Y == 0 && end.Z > Foot, true, "it has come to rest before it goes off");
    expect(raze.Position.Z < Rim, true);
  }
  hero.walkTo(672, 900);
  const Vector3 end = throwBomb(Up, 30);
  expect(end.Y > 16 && end.Z < Foot + 16, true, "from below it hits the cliff");

  hero.begin("revaze-13.tmx", {.door = 14});
  for (Enemy* crab : Game1::CurrentLevel->Enemies) crab->Die();
  raze.Position = {1024, 0, 740};  // where the raft sets her ashore
  // The index relies on the order in which the level holds its pots, and at() throws if there are
  // fewer than four.
  const LevelObject& pot = *Hero::all("PickUpableGeneric").at(3);
  hero.walkTo(pot.Position.X, pot.Position.Z);
  hero.hold(Right, 10);
  hero.press(A);
  hero.wait(40);
  hero.walkTo(1024, 740);
  hero.lean(Down, true);
  hero.wait(60);
  hero.press(A);
  expect(endOf(pot).Z > 900, true, "a pot, too");
}

TEST(SheRecoversOncePerPlace) {
  Room room;
  room.raze().Health = 2;
  for (int i = 0; i < 2; ++i) room.level().place("HealthRegenBox", {600, 0, 600}).Size = {32, 0, 32};
  room.play(25);
  // Health rises from 2 by 2. Were both places to count, it would be 6 already.
  expect(room.raze().Health, 4, "two places heal no faster than one");
  room.play(100);
  expect(room.raze().Health, 6);
}
