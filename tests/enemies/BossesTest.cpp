/*
 * Plays boss fights in a small test room and checks how they go and end: how long a boss lasts,
 * when it can be hurt, where it comes down and how far its shots and arms reach. A test builds a
 * Room, places a boss by name, usually calls StartFight, and then steps the game with room.play,
 * often setting her Health back to 6 before an update so that she outlasts the loop. Open-ended
 * waits have a cap on updates, so a boss that never gets there fails an expect and does not hang.
 * Projectiles, TimeDelta and PLAY_SFX belong to Game1 and not to the Room, so tests clear or set
 * them where they matter.
 */
#include "Room.h"
#include "Test.h"
#include "core/effects/Smoke.h"
#include "core/projectiles/Shots.h"
#include "core/things/Steps.h"

TEST(NoBossIsBeatenInTheFirstSeconds) {
  const struct {
    const char* name;
    // Milliseconds divided by 17 for one update, rounded down: 20000 / 17 gives 1176 updates,
    // 45000 / 17 gives 2647.
    int updates;  // for which it must last, whatever she does
  } rows[] = {{"BossFirstMate", 20000 / 17},
              {"BossPirateCaptain", 30000 / 17},
              {"BossMayor", 30000 / 17},
              {"BossVulture", 45000 / 17}};
  Game1::PLAY_SFX = false;
  for (const auto& row : rows) {
    Room room;
    Enemy& boss = room.level().placeEnemy(KindName(row.name), {400, 0, 400});
    // She can stand far off, since the blows below come from a fixed point and not from her.
    room.raze().Position = {1000, 0, 1000};
    boss.StartFight();
    // Strikes before every update, so only the boss's own limits can keep it alive. It stops early
    // once the boss is beaten, and the expect that follows sees that.
    const auto hits = [&](int updates) {
      for (; updates > 0 && boss.Alive; --updates) {
        room.raze().Health = 6;
        boss.DamageMe({500, 0, 400}, 9, 0);
        room.play(1);
      }
    };
    hits(row.updates);
    expect(boss.Alive && boss.Health > 0, true, row.name);
    // The other bound: under the same blows it must fall within 1500 more updates, or nobody could
    // beat it.
    hits(1500);
    expect(boss.Alive, false, row.name);
  }
}

TEST(ABossBeatenInTheAirComesDownAndHarmsNobody) {
  Game1::PLAY_SFX = false;
  for (const char* name : {"BossFirstMate", "BossMayor", "BossVulture"}) {
    Room room;
    Player& raze = room.raze();
    Enemy& boss = room.level().placeEnemy(KindName(name), {640, 0, 400});
    boss.StartFight();
    // Not being open to attack is the sign that it has left the ground. If 2000 updates pass
    // without it, the next expect fails.
    for (int updates = 0; updates < 2000 && boss.CanAttack(); ++updates) {
      raze.Health = 6;
      room.play(1);
    }
    expect(boss.CanAttack(), false, std::string(name) + " is in the air");
    boss.Die();
    room.play(3);
    // Whatever hurt her up to here does not count. From now on her Health is left alone, so that a
    // single wound in the 90 updates shows at the end.
    raze.Health = 6;
    for (int updates = 0; updates < 90; ++updates) {
      // She is put right into the boss before each update, where a touch would surely hurt.
      raze.Position = boss.Position;
      room.play(1);
    }
    // Still Alive although Die was called: its end takes longer than these 93 updates. CanAttack
    // is true again, which means it is back on the ground.
    expect(boss.Alive && boss.CanAttack(), true, std::string(name) + " is down");
    expect(raze.Health, 6, name);
  }
}

TEST(TheFirstMateDoesNotComeDownOnHer) {
  Game1::PLAY_SFX = false;
  for (const float x : {160, 480, 800}) {  // at a wall he falls to the other side
    Room room;
    room.raze().Position = {x, 0, 400};
    // He starts almost above her, 10 to the right and 60 up, so falling straight down would bring
    // him onto her.
    Enemy& mate = room.level().placeEnemy("BossFirstMate", {x + 10, 60, 420});
    mate.Die();
    room.play(40);
    // Together with the bounds of the hold this fixes the side at a wall: with her at 160 he must
    // land beyond 260, with her at 800 below 700.
    expect(std::abs(mate.Position.X - x) > 100, true, "beside her at " + std::to_string(x));
    expect(mate.Position.X > 140 && mate.Position.X < 820, true, "in the hold");
  }
}

TEST(NoBossIsHurtWhereItHasVanished) {
  Game1::PLAY_SFX = false;
  for (const char* name : {"BossMinoKing", "BossVampire"}) {
    Room room;
    Enemy& boss = room.level().placeEnemy(KindName(name), {640, 0, 400});
    boss.StartFight();
    LevelObject* bomb = nullptr;
    int seen = 0, unseen = 0;
    for (int updates = 0; updates < 4000; ++updates) {
      room.raze().Health = 6;
      room.raze().Position = {1200, 0, 1200};
      // Full again before each update, so that bombs can't kill it and any wound shows as less
      // than 60.
      boss.Health = 60;
      if (!bomb || !bomb->Alive) bomb = &room.level().place("Bomb", boss.Position);
      // The counter is chosen before the update, by whether the boss could be struck when the
      // update began. Chosen afterwards, a boss that vanishes or returns within it would be booked
      // on the wrong side.
      int& wounds = boss.CanAttack() ? seen : unseen;
      room.play(1);
      wounds += boss.Health < 60;
    }
    expect(seen > 0, true, std::string(name) + " is hurt by bombs");
    expect(unseen, 0, name);
  }
}

// They take three times as long for the same poses, and get no farther: else they would slide.
TEST(SlowTimeHoldsUpTheirWholeBody) {
  const struct {
    const char* name;
    // How many changes of Frame to wait for; the time they take is what gets measured.
    int poses;
  } rows[] = {{"BossFirstMate", 12}, {"BossPirateCaptain", 120}, {"BossMayor", 120}, {"BossCyclops", 120}};
  Game1::PLAY_SFX = false;
  for (const auto& row : rows) {
    // Both arrays are indexed by isSlow: 0 is the run at full speed, 1 the slow one.
    int updates[2] = {};
    float way[2] = {};
    for (const bool isSlow : {false, true}) {
      Room room;
      Enemy& boss = room.level().placeEnemy(KindName(row.name), {640, 0, 400});
      boss.StartFight();
      Game1::TimeDelta = isSlow ? 0.3f : 1;
      for (int poses = 0; poses < row.poses && updates[isSlow] < 9000; ++updates[isSlow]) {
        room.raze().Health = 6;
        // She is held in one place so that the boss has the same target in both runs.
        room.raze().Position = {640, 0, 900};
        const Vector3 before = boss.Position;
        const int frame = boss.Frame;
        room.play(1);
        // Adds up the path update by update, so that walking to and fro counts as well.
        way[isSlow] += (boss.Position - before).Length();
        poses += boss.Frame != frame;
      }
    }
    // TimeDelta is shared, so without this the tests that run later would be slow, too.
    Game1::TimeDelta = 1;
    // At 0.3 of the speed the ideal is 1 / 0.3, about 3.33 times the updates. Whole updates round
    // it up a little, hence 3.4 with 0.4 to either side.
    expectNear(float(updates[true]) / float(updates[false]), 3.4f, row.name, 0.4f);
    expectNear(way[true], way[false], row.name, 0.1f * way[false]);
  }
}

TEST(TheFloorIsWholeAgainBeforeTheRewardComes) {
  Room room;
  Enemy& cyclops = room.level().placeEnemy("BossCyclops", {640, 0, 300});
  shots::B_CyclopsRock({1000, 0, 640});
  room.play(60);
  expect(room.level().codeAt({640, 0, 640}), int(ground::Pit), "his boulder has broken it");
  cyclops.Die();
  room.play(60);
  expect(cyclops.Alive, true, "he still bursts");
  // Checked while he is still Alive, so the floor must close during his end and not after it.
  expect(room.level().codeAt({640, 0, 640}), int(ground::Floor));
}

// Its light would drown the end of whom she has beaten.
TEST(AHeartShinesWhenTheSmokeHasCleared) {
  Game1::PLAY_SFX = false;
  constexpr int Thins = 6, Gone = 10;  // pictures of a puff
  for (const char* name : {"BossOctopus", "BossGenie", "BossScientist"}) {
    Room room;
    room.level().placeEnemy(KindName(name), {640, 0, 400}).Die();
    const auto isWon = [&] { return room.raze().CurrentAnimation == Animations::GetItem; };
    // The lowest Frame among the puffs, as the youngest puff is the thickest. With no puff left it
    // stays at Gone.
    int thickest = Gone;  // right before she has it
    for (int updates = 0; updates < 200 && !isWon(); ++updates) {
      // Starts anew before each update, so that after the loop it tells of the smoke just before
      // the update in which she got the heart.
      thickest = Gone;
      for (const Ref<Particle>& each : Game1::Particles)
        if (const auto* puff = dynamic_cast<SmokePuff*>(each.get()))
          thickest = std::min(thickest, puff->Frame);
      room.play(1);
    }
    expect(isWon(), true, name);
    // The youngest puff must show picture 6 to 9: thin already, but not gone, so the heart does
    // not come too late either.
    expect(thickest >= Thins && thickest < Gone, true, name);
  }
}

// Out of reach from its last pass until it has glided down to its perch.
TEST(TheVultureStaysInTheSkyWhileBlocksFall) {
  Room room;
  Enemy& vulture = room.level().placeEnemy("BossVulture", {768, 0, 448});
  room.play(150);
  vulture.StartFight();
  const auto blockFalls = [&] {
    for (const LevelObject* thing : room.level().LevelObjects)
      if (thing->Name == "FallingBlock") return true;
    return false;
  };
  // Returns the number of updates played until the condition holds, or 2000 if it never does,
  // which is far outside the range expected below.
  const auto updatesUntil = [&](auto happens) {
    int updates = 0;
    for (; updates < 2000 && !happens(); ++updates) {
      room.raze().Health = 6;
      room.play(1);
    }
    return updates;
  };
  // Only a wait: the count that matters starts with the first falling block.
  updatesUntil(blockFalls);
  const int away = updatesUntil([&] { return vulture.CanAttack(); });
  expect(away > 400 && away < 450, true, "updates: " + std::to_string(away));
}

// Both raise four beams, one after the other, and go on to something else.
TEST(BeamsHurtHerAndEnd) {
  for (const char* name : {"BossGenie", "BossMinoKing"}) {
    Room room;
    Player& raze = room.raze();
    Enemy& boss = room.level().placeEnemy(KindName(name), {640, 0, 300});
    boss.StartFight();
    int burns = 0;
    const Vector3 start = boss.Position;
    // A boss that leaves its place has ended its beams, so the loop lasts for just that one
    // attack.
    for (int updates = 0; updates < 2000 && boss.Position == start; ++updates) {
      raze.Health = 6;
      raze.Position = {640, 0, 640};
      Game1::Projectiles.clear();  // only beams count
      room.play(1);
      // Counts updates in which she was burnt. Her Health is refilled each time, so one burn can't
      // hide the next.
      burns += raze.Health < 6;
    }
    expect(burns >= 3, true, name);
    expect(boss.Position != start, true, name);
  }
}

// Each swings it with the arm on her side.
TEST(TheKingsSwordReachesHerOnEitherSide) {
  Game1::PLAY_SFX = false;
  for (const auto& [name, away] : {std::pair{"BossMinoKing", 115.f}, {"BossMinoKing2", 190.f}})
    for (const float side : {-1.f, 1.f}) {
      Room room;
      Game1::Projectiles.clear();
      Player& raze = room.raze();
      Enemy& king = room.level().placeEnemy(KindName(name), {640, 0, 500});
      king.StartFight();
      bool isHit = false;
      for (int updates = 0; updates < 4000 && !isHit; ++updates) {
        // Leaves only shots of Row 1, which stand for the sword here; nothing else he throws may
        // count as a hit.
        Game1::Projectiles.removeIf([](const Ref<Projectile>& shot) { return shot->Row != 1; });
        raze.Health = 6;
        raze.Position = king.Position + Vector3{away * side, 0, 40};
        // Read before the update: a wound counts only if the sword was out already.
        const bool isSwung = Game1::Projectiles.size() > 0;
        room.play(1);
        isHit = isSwung && raze.Health < 6;
      }
      expect(isHit, true, std::string(name) + (side < 0 ? " to his left" : " to his right"));
    }
}

TEST(WhatTheKingHasThrownEndsWithHim) {
  Room room;
  Game1::Projectiles.clear();
  Enemy& king = room.level().placeEnemy("BossMinoKing", {640, 0, 500});
  for (int updates = 0; updates < 600 && Game1::Projectiles.size() == 0; ++updates) {
    room.raze().Health = 6;
    room.play(1);
  }
  expect(Game1::Projectiles.size() > 0, true, "his sword is drawn");
  // With 1 Health left the next blow ends him, while his sword is still in the room.
  king.Health = 1;
  king.DamageMe({640, 0, 600}, 4, 0);
  room.play(2);
  expect(king.Alive, false);
  expect(Game1::Projectiles.size(), 0);
}

// Three bottles and five balls of fire. After each she is on his other side.
TEST(TheScientistTurnsAfterHerBeforeEachShot) {
  Room room;
  Game1::PLAY_SFX = false;
  Game1::Projectiles.clear();
  Enemy& doctor = room.level().placeEnemy("BossScientist", {640, 0, 400});
  doctor.StartFight();
  float side = 200;
  int shots = 0, astray = 0;
  for (int updates = 0; updates < 2000 && shots < 8; ++updates) {
    room.raze().Health = 6;
    room.raze().Position = {doctor.Position.X + side, 0, doctor.Position.Z};
    room.play(1);
    if (Game1::Projectiles.size() == 0) continue;
    ++shots;
    // Adds 1 if the shot is on one side of him and she on the other. With side at 200, a shot that
    // appears to his left is astray.
    astray += ((*Game1::Projectiles.begin())->Position.X > doctor.Position.X) != (side > 0);
    // Makes the next shot found a new one, and keeps this one from being counted twice.
    Game1::Projectiles.clear();
    side = -side;
  }
  expect(shots, 8);
  expect(astray, 0, "out of the wrong hand");
}

TEST(ABlowAsTheScientistLandsDoesNotLeaveHimInTheAir) {
  Room room;
  Enemy& doctor = room.level().placeEnemy("BossScientist", {640, 0, 400});
  doctor.StartFight();
  bool falls = false;
  const auto playUntil = [&](auto&& isSo) {
    for (int updates = 0; updates < 600 && !isSo(); ++updates) {
      room.raze().Health = 6;
      room.play(1);
      // Stays true once he has been above 700, so that the height asked for below is met on his
      // way down and not as he takes off.
      falls |= doctor.Position.Y > 700;
    }
    return isSo();
  };
  expect(playUntil([&] { return falls && doctor.Position.Y > 0 && doctor.Position.Y <= 8; }), true);
  doctor.DamageMe(room.raze().Position, 1, 4);
  expect(playUntil([&] { return doctor.Position.Y == 0; }), true);
}

// It swallows whatever comes near its mouth, and has to let her go again.
TEST(TheOctopusSpitsHerOut) {
  for (const bool withBomb : {false, true}) {
    Room room;
    Player& raze = room.raze();
    Enemy& octopus = room.level().placeEnemy("BossOctopus", {640, 0, 400});
    octopus.StartFight();
    bool inside = false;
    for (int updates = 0; updates < 2000 && !inside; ++updates) {
      raze.Health = 6;
      raze.Position = octopus.Position + Vector3{0, 0, 78};
      if (withBomb) room.level().place("Bomb", octopus.Position + Vector3{0, 0, 50});
      const int before = octopus.Health;
      room.play(1);
      // Either she is no longer updated, or the octopus has lost Health, as when it has swallowed
      // the bomb along with her.
      inside = raze.StopUpdating || octopus.Health < before;
    }
    expect(inside, true, withBomb ? "it has swallowed both" : "it has swallowed her");
    room.play(60);
    expect(raze.StopUpdating || raze.StopDrawing, false, "she is out");
    expect(octopus.CanAttack(), true, "and it fights on");
  }
}

// While it hides, they look for her in all of the flooded pool, but never on its dry banks or under the
// pipes.
TEST(TheOctopusKeepsItsArmsInTheWater) {
  Room room;
  Grid<int>& cells = room.level().Grid_Collision;
  // Cells are 64 wide, so the pool reaches from 256 to 1024 in X and from 192 to 960 in Z.
  for (int row = 3; row < 15; ++row)
    for (int column = 4; column < 16; ++column) cells.set(row, column, ground::DeepWater);
  Enemy& octopus = room.level().placeEnemy("BossOctopus", {640, 0, 448});
  octopus.StartFight();
  room.raze().Position = {100, 0, 1200};
  float left = 640, right = 640, top = 448;
  int ashore = 0;
  for (int updates = 0; updates < 6000; ++updates) {
    room.raze().Health = 6;
    room.play(1);
    if (octopus.CanAttack()) continue;
    for (const Enemy* arm : room.level().Enemies) {
      if (arm->Name != "OctopusArm") continue;
      left = std::min(left, arm->Position.X);
      right = std::max(right, arm->Position.X);
      top = std::min(top, arm->Position.Z);
      ashore += room.level().codeAt(arm->Position) != ground::DeepWater;
    }
  }
  // Below 320 and above 960 are the outermost columns of the pool, so the arms must have searched
  // its whole width.
  expect(left < 320 && right > 960, true, "they get about");
  expect(ashore, 0, "on the banks");
  expect(top > 380, true, "before the mouths of the pipes");
}

// At low water they come for her under the sand, up to the planks on which she stands.
TEST(TheOctopusSendsItsArmsNoFurtherThanTheSand) {
  Room room;
  for (int row = 3; row < 15; ++row)
    for (int column = 6; column < 14; ++column) room.level().Grid_4.set(row, column, {194});
  Enemy& octopus = room.level().placeEnemy("BossOctopus", {640, 0, 448});
  octopus.StartFight();
  float left = 640;
  int onPlanks = 0;
  for (int updates = 0; updates < 900; ++updates) {
    room.raze().Health = 6;
    // She stands left of the sand, which begins at column 6, that is at 384. The arms must come
    // below 450 and still not cross that edge.
    room.raze().Position = {200, 0, 600};
    room.play(1);
    for (const Enemy* arm : room.level().Enemies) {
      if (arm->Name != "OctopusArm") continue;
      left = std::min(left, arm->Position.X);
      onPlanks += !room.level().isTidal(arm->Position);
    }
  }
  expect(left < 450, true, "they come near her");
  expect(onPlanks, 0, "on the planks");
}

// His shield keeps all but fire off, until a hook tears it away. He grows a new one.
TEST(TheGenieLosesHisShield) {
  Game1::PLAY_SFX = false;
  Room room;
  Enemy& genie = room.level().placeEnemy("BossGenie", {640, 0, 400});
  // Health lost to one hit. The wait comes first, so that blows in a row are judged one by one.
  const auto lost = [&](auto hit) {
    room.play(30);  // until the last one has passed
    const int before = genie.Health;
    hit();
    return before - genie.Health;
  };
  const auto sword = [&] { genie.DamageMe({640, 0, 500}, 9, 0); };
  expect(lost(sword), 0, "shielded");
  // A blow of 9 costs him only 4, by blast or by sword, so there is a limit to what a single hit
  // can do.
  expect(lost([&] { genie.UnavoidableDamage({640, 0, 500}, 9, 0); }), 4, "a blast");
  expect(lost([&] { expect(steps::BossGenie::RemoveShield(genie), true); }), 1, "the hook");
  expect(steps::BossGenie::RemoveShield(genie), false, "it is gone already");
  expect(lost(sword), 4, "open");
  genie.StartFight();
  bool isShielded = false;
  for (int updates = 0; updates < 3000 && !isShielded; updates += 31) {
    room.raze().Health = 6;
    isShielded = lost(sword) == 0;
  }
  expect(isShielded, true, "a new one");
}
