/*
 * Puts common enemies, or shots without a shooter, into a test room and checks the rules of their
 * fights: what hurts them, how they keep clear of each other, what comes out of them and where
 * shots end. Typically a test builds an Arena, places enemies by name, steps the game with fight
 * and counts bad updates or keeps an extreme value for the last expect. Where only one thing may
 * move, tests call its Update or walk the Projectiles themselves, and the rest of the room stands
 * still. Projectiles and TimeDelta belong to Game1 and outlast a loop's Arena, so tests that fill
 * or change them set them back.
 */
#include <algorithm>
#include <cmath>

#include "Room.h"
#include "Test.h"
#include "core/projectiles/Shots.h"
#include "core/things/Gates.h"
#include "core/things/Steps.h"

namespace {

// A room in which she can't be beaten.
struct Arena : Room {
  // Refills her Health before an update and not after it, so that after fight(1) Health still
  // shows what this update cost her. After a longer fight only the last update can be read from
  // it; who counts wounds must go one update at a time.
  void fight(int updates) {
    for (int i = 0; i < updates; ++i) {
      raze().Health = 6;
      play(1);
    }
  }
  // One stroke after another, as soon as it can be struck.
  void hack(Enemy& enemy, int strokes) {
    for (int i = 0; i < strokes && enemy.Alive; ++i) {
      // Each stroke gets its own number, so that the enemy meets a new swipe and not the last one
      // again.
      ++raze().SwordSwipeNumber;
      // An enemy that can't be struck now is spared, but the stroke is used up all the same. So
      // the number of strokes is an upper limit, not a count of hits.
      if (enemy.CanAttack()) enemy.WeaponCollision(raze().Position, 1, 8);
      fight(30);
    }
  }
  // Counts only the living, because the list may still hold others.
  int count(std::string_view name) {
    int found = 0;
    for (const Enemy* enemy : level().Enemies) found += enemy->Alive && enemy->Name == name;
    return found;
  }
};

// These two fill in the third argument, so that they fit the pointer to a Straight, which takes
// just a place and a velocity. The tables of shots below need that.
Projectile& reapersFire(Vector3 at, Vector3 velocity) { return shots::B_ReaperBolt(at, velocity, {}); }
Projectile& princesFire(Vector3 at, Vector3 velocity) { return shots::B_MinoBolt(at, velocity, {}); }

}  // namespace

TEST(SomeNeedMoreThanASword) {
  Arena arena;
  Enemy& skeleton = arena.level().placeEnemy("CanyonSkeleton", {840, 0, 640});
  arena.hack(skeleton, 30);
  expect(skeleton.Health, 4, "it only falls apart");
  // Four blasts of 1 use up exactly the 4 Health that thirty strokes have left.
  for (int i = 0; i < 4; ++i) {
    skeleton.UnavoidableDamage({640, 0, 640}, 1, 8);
    arena.fight(30);
  }
  expect(skeleton.Alive, false, "a blast");

  Enemy& armadillo = arena.level().placeEnemy("Armadillo", {840, 0, 640});
  arena.hack(armadillo, 1);
  expect(armadillo.Alive, false, "it has rolled up");
  arena.fight(250);
  // Looked up by name, since the armadillo placed above was no longer Alive when it rolled up.
  expect(arena.count("Armadillo"), 1, "and uncurls");

  Enemy& cactus = arena.level().placeEnemy("Cactus", {840, 0, 640});
  arena.hack(cactus, 5);
  expect(cactus.Health, 4);
  // The second call follows without an update in between and must be refused. After 20 updates the
  // next piece can go, and then only the head is left.
  for (bool lost : {true, false}) expect(steps::Cactus::LosePart(cactus), lost, "one piece at a time");
  arena.fight(20);
  expect(steps::Cactus::LosePart(cactus), true);
  arena.fight(20);
  expect(arena.count("CactusHead"), 1, "what is left");
}

TEST(ATrollMustRunIntoAShield) {
  Arena arena;
  Enemy& troll = arena.level().placeEnemy("Troll", {840, 0, 640});
  arena.hack(troll, 10);
  expect(troll.Health, 5);
  // Lasts far longer than the 900 updates below, so the troll meets the shield whenever it
  // charges.
  arena.raze().bubbleShieldTimer = 100000;
  // Stops with the first update in which he is dazed, to leave the strokes as much of that time as
  // possible.
  for (int i = 0; i < 900 && troll.DazedTimer < 1; ++i) arena.fight(1);
  expect(troll.DazedTimer > 0, true);
  // Six strokes for 5 Health: one may miss.
  arena.hack(troll, 6);
  expect(troll.Alive, false);
}

TEST(LightUndoesGhosts) {
  Arena arena;
  Enemy& ghost = arena.level().placeEnemy("Ghost", {740, 0, 640});
  arena.hack(ghost, 10);
  expect(ghost.Health, 1, "a blade goes through");
  ghost.Position = arena.raze().Position + Vector3{100, 0, 0};
  for (int i = 0; i < 120 && ghost.Alive; ++i) {
    arena.raze().TorchOut = 1;
    // Only the ghost is updated. She isn't, so nothing changes her torch or her place meanwhile.
    ghost.Update({});
  }
  expect(ghost.Alive, false);
}

TEST(AMirrorTurnsMedusaToStone) {
  for (int shield : {2, 3}) {
    Arena arena;
    Player& raze = arena.raze();
    Enemy& medusa = arena.level().placeEnemy("LabMedusa", {900, 0, 640});
    // Without effect while Medusa is flesh. The same blast of 4 after the loop tells whether she
    // has become stone.
    medusa.UnavoidableDamage({}, 4, 8);
    expect(medusa.Alive, true, "a blast does nothing to living flesh");
    // Sets her stance again before each look and updates Medusa alone, so that neither buttons nor
    // her own Update can lower the shield.
    for (int i = 0; i < 60; ++i) {
      raze.Direction = facing::Right;
      raze.CurrentAnimation = Animations::Shield_Side;
      raze.ShieldLevel = shield;
      medusa.Update({});
    }
    // Exactly one of the two is turned to stone: she with shield 2, Medusa with shield 3, and then
    // the blast breaks Medusa.
    expect(raze.stoneTimer > 0, shield == 2);
    medusa.UnavoidableDamage({}, 4, 8);
    expect(medusa.Alive, shield == 2);
  }
}

TEST(WhoRunsOutOfMedusasGazeIsSafe) {
  for (const bool runs : {false, true}) {
    Arena arena;
    arena.level().placeEnemy("LabMedusa", {900, 0, 570});
    // Both branches need the same type, so standing still is written as an empty vector of
    // buttons.
    arena.play(60, runs ? std::vector{Pad::MoveDown} : std::vector<Pad::Button>{});
    expect(arena.raze().stoneTimer > 0, !runs);
  }
}

TEST(WhoWakesFromStoneCanLiftHerMirrorBeforeMedusaLooksAgain) {
  Arena arena;
  Player& raze = arena.raze();
  // This test uses play, which refills nothing, so she needs enough Health to be turned to stone
  // several times.
  raze.Health = raze.MaxHealth = 20;
  raze.ShieldLevel = 3;
  raze.Ability[1] = makeItem("E_Shield");
  raze.Direction = facing::Right;
  arena.level().placeEnemy("LabMedusa", {900, 0, 640});
  // Plays until she is stone, or until she isn't, and returns how many updates that took, at most
  // 600.
  const auto playUntil = [&](bool isStone) {
    int updates = 0;
    for (; updates < 600 && (raze.stoneTimer > 0) != isStone; ++updates) arena.play(1);
    return updates;
  };
  playUntil(true);
  playUntil(false);
  // She has just woken, so this counts the updates until she is stone again. Sixty of them are
  // about a second.
  expect(playUntil(true) >= 60, true, "she has a second");
  playUntil(false);
  // Half of that second passes before she lifts the shield, and it must still be in time.
  arena.play(30);
  arena.play(200, {Pad::C_Button});
  expect(raze.stoneTimer, 0);
}

TEST(WhatTheHookHasTornOffProtectsNobody) {
  for (const auto& [kind, step] : {std::pair{"DarkAxeGuy", &steps::DarkAxeGuy::LoseHelmet},
                                   {"LabMiniMino", &steps::LabMiniMino::LoseShield}}) {
    Arena arena;
    Enemy& enemy = arena.level().placeEnemy(KindName(kind), {840, 0, 640});
    const int health = enemy.Health;
    enemy.DamageMe({}, 1, 0);
    expect(enemy.Health, health - 1, kind);
    for (bool lost : {true, false}) expect(step(enemy), lost, kind);
    enemy.DamageMe({}, 1, 0);
    // The first blow of 1 cost 1 Health. Tearing the piece off and the second blow, with no update
    // between them, cost 2 together.
    expect(enemy.Health, health - 3, kind);
  }
}

// He leaps over the wall of the hall.
TEST(TheKingsSoldierLandsInTheHallThoughHeIsStruckOrSlowed) {
  for (const auto& [damage, speed] : {std::pair{0, 1.f}, {2, 1.f}, {0, 0.3f}}) {
    Arena arena;
    Enemy& soldier = arena.level().placeEnemy("LabMiniMino", {512, 0, 200});
    steps::LabMiniMino::JumpIn(soldier);
    Game1::TimeDelta = speed;
    // He is on his way by now, so the blow catches him in the air.
    arena.play(20);
    if (damage > 0) soldier.DamageMe(arena.raze().Position, damage, 8);
    for (int i = 0; i < 200 && soldier.Position.Y > 0; ++i) arena.play(1);
    // Set back before the expect and the next row, because TimeDelta is shared by all that runs
    // after it.
    Game1::TimeDelta = 1;
    // He must come down between 710 and 830 in each case; a blow or slow time may not cut the leap
    // short.
    expectNear(soldier.Position.X, 770, "where he lands", 60);
  }
}

TEST(ArchersInOnePlacePartAndGoOnShooting) {
  Arena arena;
  Enemy& front = arena.level().placeEnemy("CanyonArcher", {900, 0, 640});
  // Only 40 behind the first, so at the start the two count as merged.
  Enemy& behind = arena.level().placeEnemy("CanyonArcher", {900, 0, 600});
  int merged = 0, flying = 0;
  for (int i = 0; i < 600; ++i) {
    arena.raze().Position = {640, 0, 640};  // their arrows push her away
    arena.fight(1);
    // The first 300 updates are theirs to part in. Only the second half is judged.
    if (i < 300) continue;
    const Vector3 apart = front.Position - behind.Position;
    // They are merged only if they are closer than 64 on both axes; side by side or in a column is
    // fine.
    merged += std::abs(apart.X) < 64 && std::abs(apart.Z) < 64;
    flying += Game1::Projectiles.size() > 0;
  }
  expect(merged, 0);
  expect(flying > 0, true);
}

TEST(PiratesWithRapiersDontKeepEachOtherFromStabbing) {
  for (int pirates : {2, 3}) {
    Arena arena;
    for (int i = 0; i < pirates; ++i) arena.level().placeEnemy("PirateRapier", {900, 0, 560 + i * 80});
    int hits = 0;
    for (int i = 0; i < 1800; ++i) {
      arena.raze().Position = {640, 0, 640};
      // What the last update left her, read before fight refills it. A hit takes her from 6 to 5
      // and counts; another in the very next update leaves 5 again and does not, so the number is
      // rather too low than too high.
      const int before = arena.raze().Health;
      arena.fight(1);
      hits += arena.raze().Health < before;
    }
    expect(hits > 9, true, std::to_string(pirates) + " hit her " + std::to_string(hits) + " times");
  }
}

TEST(WhoeverFollowsHerGoesRoundTheOthers) {
  for (const char* kind : {"TerraOzzling", "LabMiniMino"}) {
    Arena arena;
    for (int i = 0; i < 4; ++i) arena.level().placeEnemy(KindName(kind), {640, 0, 200 + i * 90});
    int crowded = 0;
    for (int i = 0; i < 900; ++i) {
      arena.raze().Position = {640, 0, 640};
      arena.fight(1);
      for (const Enemy* one : arena.level().Enemies)
        for (const Enemy* other : arena.level().Enemies) {
          const Vector3 apart = one->Position - other->Position;
          // Comparing the pointers takes each pair once and nobody with himself.
          crowded += one < other && std::abs(apart.X) < 50 && std::abs(apart.Z) < 50;
        }
    }
    // Four of them make six pairs, so 900 updates give 5400 chances to crowd. Fewer than 90 allows
    // short brushes, but nobody may stay inside another.
    expect(crowded < 90, true, kind + std::string(": ") + std::to_string(crowded));
  }
}

TEST(SoldiersStrikeHerInTurns) {
  Arena arena;
  // Two rows around her: those with an even number start below her at 860, the others above her at
  // 400.
  for (int i = 0; i < 5; ++i) arena.level().placeEnemy("LabMiniMino", {360 + 140 * i, 0, i % 2 ? 400 : 860});
  int alone = 0, together = 0;
  for (int i = 0; i < 1800; ++i) {
    arena.raze().Position = {640, 0, 640};
    arena.fight(1);
    int strikers = 0;
    for (const Enemy* soldier : arena.level().Enemies)
      strikers += soldier->Row == 2 && soldier->GetDistanceToPlayer() < 250;
    // These are updates and not strikes, so a long strike weighs more. Over 400 of 1800 shows that
    // they do attack and don't just wait for each other.
    alone += strikers == 1;
    together += strikers > 1;
  }
  expect(alone > 400, true, "strikes " + std::to_string(alone));
  expect(together < 100, true, "two at once " + std::to_string(together));
}

TEST(NobodyLeapsAsideWhenSheWalksIntoHim) {
  for (const char* name : {"Crab2", "Ghost", "Wasp2"}) {
    for (Pad::Button way : {Pad::MoveUp, Pad::MoveDown}) {
      Arena arena;
      // A little off her line, 8 to the side, so that there is a shorter way out sideways.
      const Vector3 ahead{8, 0, way == Pad::MoveUp ? -150.f : 150.f};
      Enemy& enemy = arena.level().placeEnemy(KindName(name), arena.raze().Position + ahead);
      float furthest = 0;
      Pad::press(way);
      for (int i = 0; i < 100 && enemy.Alive; ++i) {
        const Vector2 before = lying(enemy.Position);
        arena.fight(1);
        // The longest way made in a single update. Being pushed along gives many small steps; a
        // leap aside would give one above 16.
        furthest = std::max(furthest, Vector2::Distance(before, lying(enemy.Position)));
      }
      // The button stays down through the updates until it is released, and would otherwise still
      // be held in the next round.
      Pad::release(way);
      expect(furthest <= 16, true, name);
    }
  }
}

TEST(SheGetsThroughAGhost) {
  for (Pad::Button way : {Pad::MoveUp, Pad::MoveDown}) {
    Arena arena;
    const float ahead = way == Pad::MoveUp ? -1 : 1;
    const Enemy& ghost =
        arena.level().placeEnemy("Ghost", arena.raze().Position + Vector3{0, 0, 110 * ahead});
    Pad::press(way);
    arena.fight(120);
    Pad::release(way);
    // The factor makes one test do for both ways: walking up, with her at 500 and the ghost at
    // 560, it gives -60 * -1 = 60, which is enough.
    expect((arena.raze().Position.Z - ghost.Position.Z) * ahead > 48, true, "it is behind her");
  }
}

TEST(TheSaucersCrewTurnsAfterHerAsItCharges) {
  Arena arena;
  Enemy& alien = arena.level().placeEnemy("SpaceEnemy", {640, 0, 400});
  alien.release(1);
  int shots = 0, astray = 0;
  for (int updates = 0; updates < 3000 && shots < 6; ++updates) {
    // She changes sides every five updates: to his left for updates 0 to 4, to his right for 5 to
    // 9. So she crosses over many times while it charges.
    const float side = updates / 5 % 2 ? 200 : -200;
    arena.raze().Position = {alien.Position.X + side, 0, alien.Position.Z + 20};
    arena.fight(1);
    if (Game1::Projectiles.size() == 0) continue;
    ++shots;
    // Adds 1 if the shot comes out on the side where she is not.
    astray += ((*Game1::Projectiles.begin())->Position.X > alien.Position.X) != (side > 0);
    Game1::Projectiles.clear();
  }
  expect(shots, 6);
  expect(astray, 0, "through its own body");
}

// He throws it straight ahead, from anywhere near her row or column.
TEST(ThePigsSpearFindsWhoeverStandsStill) {
  // 260 off along one axis and 60 along the other, once from each of the four sides.
  for (Vector3 from : {Vector3{260, 0, -60}, {-260, 0, 60}, {60, 0, -260}, {-60, 0, 260}}) {
    Room room;
    room.level().placeEnemy("PigSpear", room.raze().Position + from);
    // Played without refilling her Health, as the wound itself is what the test reads.
    room.play(200);
    expect(room.raze().Health, 2, "from " + std::to_string(from.X) + ", " + std::to_string(from.Z));
  }
}

TEST(NoSpearFliesThroughARaisedPillar) {
  Room room;
  // Three pillars next to each other, 64 apart, so that the spear finds no gap beside the middle
  // one.
  for (int aside : {-64, 0, 64})
    raiseWall(room.level().place("RaisingWall", room.raze().Position + Vector3{aside, 0, -100}));
  room.level().placeEnemy("PigSpear", room.raze().Position + Vector3{0, 0, -260});
  room.play(200);
  expect(room.raze().Health, room.raze().MaxHealth);
}

TEST(NoAnchorFliesThroughAWall) {
  Room room;
  // The wall runs through every column from 0 to 19, so that the pirate can't simply walk round
  // it.
  for (int column = 0; column < 20; ++column) room.ground(column, 8, ground::Wall);
  room.level().placeEnemy("PirateAnchor", room.raze().Position + Vector3{0, 0, -200});
  room.play(250);
  expect(room.raze().Health, room.raze().MaxHealth);
}

TEST(WhoGetsIntoAnotherGlidesOutOfHim) {
  Arena arena;
  const auto longestStep = [&](const Entity& one, const Entity& other) {
    float longest = 0;
    for (int i = 0; i < 30; ++i) {
      const Vector3 before = one.Position, otherBefore = other.Position;
      arena.fight(1);
      // Both are measured, since either of them may be the one that gives way.
      longest = std::max({longest, one.Position.DistanceTo(before), other.Position.DistanceTo(otherBefore)});
    }
    // Small steps alone aren't enough: after 30 updates the two must really be clear of each
    // other.
    expect(one.GetRectangle().Intersects(other.GetRectangle()), false);
    return longest;
  };
  const Enemy& one = arena.level().placeEnemy("DarkCouch", {1000, 0, 900});
  const Enemy& other = arena.level().placeEnemy("DarkCouch", {1012, 0, 904});
  // They start 12 apart in X and 4 in Z. Being set free at one go would show as a long step here.
  expect(longestStep(one, other) < 12, true, "no leap");
  const Vector3 onHer = arena.raze().Position + Vector3{12, 0, 4};
  const Enemy& third = arena.level().placeEnemy("DarkCouch", onHer);
  expect(longestStep(third, arena.raze()) < 18, true, "they are thrown back, too");
}

TEST(WhatComesOutOfTheDying) {
  const struct {
    const char* about;
    const char* kind;
    bool burnt;
    const char* young;
    int count;
  } rows[] = {{"a slime falls apart", "TerraOzzling", false, "TerraJumper", 3},
              {"a hacked sac", "SpiderSac", false, "DropSpider", 3},
              {"a burnt sac", "SpiderSac", true, "DropSpider", 1}};
  for (const auto& row : rows) {
    Arena arena;
    Enemy& parent = arena.level().placeEnemy(KindName(row.kind), {1000, 0, 900});
    if (row.burnt)
      parent.Burn();
    else
      parent.Health = 0;
    // The young may come some time after the blow or the fire, so this waits until the parent is
    // gone, for at most 150 updates.
    for (int i = 0; i < 150 && parent.Alive; ++i) arena.fight(1);
    expect(arena.count(row.young), row.count, row.about);
    arena.fight(60);
    // Nobody may be left out of reach: 60 updates later each enemy in the room can be struck.
    for (Enemy* young : arena.level().Enemies) expect(young->CanAttack(), true, row.about);
  }
}

TEST(ShotsHurtOnlyWhomTheyMeet) {
  const struct {
    const char* about;
    shots::Straight* shot;
    bool rolls;
    // 0 stands for no wall. The shot starts at 370, which is in column 5, so a wall there encloses
    // it, while 7 and 8 lie between it and her.
    int wall;  // the column of one
    bool hurts;
  } rows[] = {{"a knife", shots::ThrowingKnife, false, 0, true},
              {"it hits a rolling one, too", shots::ThrowingKnife, true, 0, true},
              {"a wall in between", shots::ThrowingKnife, false, 8, false},
              {"an archer's arrow", shots::B_CanyonArrow, false, 0, true},
              {"she rolls below it", shots::B_CanyonArrow, true, 0, false},
              {"a reaper's fire", reapersFire, false, 0, true},
              {"it bursts at the first wall", reapersFire, false, 8, false},
              {"a trap shoots out of its wall", shots::B_Arrow, false, 5, true},
              {"but not through others", shots::B_Arrow, false, 7, false}};
  for (const auto& row : rows) {
    Arena arena;
    if (row.wall) arena.ground(row.wall, 10, ground::Wall);
    row.shot(Vector3{370, 24, 660}, Vector3{8, 0, 0});
    int most = 0;
    // At 8 an update a shot gets 480 far, from 370 to 850, and so well past her if it doesn't hit.
    for (int i = 0; i < 60; ++i) {
      arena.raze().Rolling = row.rolls;
      // Moves the shots alone and drops those that are no longer Alive.
      Game1::Projectiles.walk([](const Ref<Projectile>& shot) {  // she stays where she is
        shot->Update({});
        return shot->Alive;
      });
      most = std::max(most, arena.raze().DamageTimer);
    }
    expect(most > 0, row.hurts, row.about);
    // A shot that has missed may still be flying and would hurt her in the next row.
    Game1::Projectiles.clear();
  }
}

TEST(NoShotFliesForEver) {
  const std::pair<const char*, shots::Straight*> kinds[] = {{"B_ReaperBolt", reapersFire},
                                                            {"B_MinoBolt", princesFire},
                                                            {"PigsSpear", shots::PigsSpear},
                                                            {"BeamShot", shots::BeamShot},
                                                            {"BeamShot_Player", shots::BeamShot_Player},
                                                            {"Fire_Orb", shots::Fire_Orb},
                                                            {"SlimeSpit", shots::SlimeSpit},
                                                            {"Yeti_SnowBall", shots::Yeti_SnowBall},
                                                            {"B_ExplodingBarrel", shots::B_ExplodingBarrel},
                                                            {"B_ScientistOrb", shots::B_ScientistOrb},
                                                            {"B_CactusSpike", shots::B_CactusSpike}};
  for (const auto& [kind, shot] : kinds) {
    Arena arena;
    for (int i = 0; i < 20; ++i)
      for (const auto& [column, row] : {std::pair{i, 0}, {i, 19}, {0, i}, {19, i}})
        arena.ground(column, row, ground::Wall);
    // Flies aslant and with some height, so that it has to end at a wall, on the ground or by its
    // age, whatever its kind.
    shot(Vector3{800, 24, 700}, Vector3{7, 2, 5});
    expect(Game1::Projectiles.size(), 1, kind);
    arena.fight(900);
    expect(Game1::Projectiles.size(), 0, kind);
    // The next kind expects to find exactly one shot, so nothing may be left over.
    Game1::Projectiles.clear();
  }
}

TEST(TheMagicOfTheMinotaurKing) {
  const struct {
    const char* about;
    int kind;
    bool rolls, hurts;
  } rows[] = {{"a sword sweeps past", 1, false, false},
              {"a spear finds her", 2, false, true},
              {"she rolls below a fast one", 9, true, false},
              {"but not below the ball", 3, true, true}};
  for (const auto& row : rows) {
    Arena arena;
    // Only kind 1 is given a direction, to the left and towards her. The others get none.
    const Vector3 way{row.kind == 1 ? -1 : 0, 0, 0};
    shots::B_MKOrb({900, 0, 640}, row.kind, way);
    bool isHurt = false;
    for (int i = 0; i < 400; ++i) {
      arena.raze().Rolling = row.rolls;
      Game1::Projectiles.walk([](const Ref<Projectile>& shot) {
        shot->Update({});
        // What has passed her is dropped at the left edge, so the list can be expected to be empty
        // at the end.
        return shot->Alive && shot->Position.X > 0;
      });
      isHurt |= arena.raze().DamageTimer > 0;
    }
    expect(isHurt, row.hurts, row.about);
    expect(Game1::Projectiles.size(), 0, row.about);
  }
}

TEST(TheKingsSwordStrikesHerOnceAndSwingsOn) {
  Arena arena;
  // This Ref keeps hold of the sword, so that it can still be asked whether it is Alive when the
  // list has let go of it.
  const Ref<Projectile> sword = &shots::B_MKOrb({700, 0, 640}, 1, {-1, 0, 0});
  int hearts = 0, updatesAfter = 0;
  for (int i = 0; i < 200; ++i) {
    arena.raze().Position = {640, 0, 640};
    // Takes away the pause after a wound. Otherwise that pause, and not the sword, might be what
    // prevents a second hit.
    arena.raze().DamageTimer = 0;
    arena.fight(1);
    // Works because fight has refilled her to 6 just before the update, so the difference is what
    // this one update cost her.
    hearts += 6 - arena.raze().Health;
    updatesAfter += hearts > 0 && sword->Alive;
  }
  expect(hearts, 2);
  expect(updatesAfter > 60, true, "it swings on");
  expect(sword->Alive, false, "to its end");
}

TEST(TheCyclopsBreaksTheFloor) {
  Arena arena;
  shots::B_CyclopsRock({1000, 0, 640});
  arena.fight(60);
  expect(arena.level().codeAt({640, 0, 640}), int(ground::Pit), "below her");
  // She steps away from the hole, and the rock must not have left it for good.
  arena.raze().Position = {200, 0, 200};
  arena.fight(700);
  expect(arena.level().codeAt({640, 0, 640}), int(ground::Floor), "it closes again");

  arena.raze().Position = {640, 0, 640};
  // A wall in the cell right above her. With it the same rock may not open the floor, although
  // nothing else has changed.
  arena.level().setCodeAt({640, 0, 576}, ground::Wall);
  shots::B_CyclopsRock({1000, 0, 640});
  arena.fight(60);
  expect(arena.level().codeAt({640, 0, 640}), int(ground::Floor), "not where holes would shut her in");
}

TEST(SteeringOrbsFindHer) {
  for (const auto& [kind, shot] :
       {std::pair{"the cactus'", &shots::Cactus_Orb}, {"the crocus'", &shots::Crocus_HomingOrb}}) {
    Arena arena;
    constexpr float Left = 270, Speed = 4;
    // Sent off to the left at a height of 800 in Z. Without steering it would pass 160 below her.
    shot(Vector3{1000, 24, 800}, Left, Speed);
    bool isHurt = false;
    for (int i = 0; i < 400 && !isHurt; ++i) {
      arena.fight(1);
      isHurt = arena.raze().DamageTimer > 0;
    }
    expect(isHurt, true, kind);
    Game1::Projectiles.clear();
  }
}

TEST(HatchedSpidersFleeFromHer) {
  Arena arena;
  Enemy& sac = arena.level().placeEnemy("SpiderSac", {840, 0, 640});
  sac.Health = 0;
  arena.fight(30);
  expect(arena.count("DropSpider"), 3);
  for (const Enemy* spider : arena.level().Enemies)
    expect(spider->Position.X > 839 && spider->DistanceTo(sac.Position) > 80, true);
}

TEST(SpidersHatchedInACornerStayInTheRoom) {
  Arena arena;
  // Row 11 starts at 704 and column 12 at 768. The sac at 712, 660 is thus 44 from one wall and 56
  // from the other, less than the way the spiders leap.
  for (int i = 0; i < 20; ++i)
    for (const auto& [column, row] : {std::pair{i, 11}, {12, i}}) arena.ground(column, row, ground::Wall);
  arena.level().placeEnemy("SpiderSac", {712, 0, 660}).Health = 0;
  for (int i = 0; i < 200; ++i) {
    // Looked at after every update, since a spider might pass through a wall and be back on the
    // floor at the end.
    arena.fight(1);
    for (const Enemy* spider : arena.level().Enemies)
      expect(arena.level().codeAt(spider->Position), int(ground::Floor));
  }
}

TEST(TheSaucersCrewKeepsFiring) {
  Arena arena;
  arena.level().placeEnemy("SpaceEnemy", {840, 0, 640}).release(1);
  int shots = 0;
  for (int i = 0; i < 30000 / 17; ++i) {
    arena.fight(1);
    shots += int(Game1::Projectiles.size());
    // Removed at once, so that each shot is counted in one update only.
    Game1::Projectiles.clear();
  }
  expect(shots >= 8, true, "shots in half a minute: " + std::to_string(shots));
}

TEST(HerShieldStopsARockFromTheSide) {
  for (const bool shields : {false, true}) {
    Arena arena;
    arena.raze().GiveItem(ItemList::Shield, false);
    // One step to the right turns her that way, and the rock then comes in aslant from there.
    arena.play(1, {Pad::MoveRight});
    // At 7 an update it needs 30 updates from 850 to 640, and in that time Z goes from 610 to 640.
    shots::B_TileRock({850, 20, 610}, {-7, 0, 1});
    const int health = arena.raze().Health;
    arena.play(40, shields ? std::vector{Pad::B_Button} : std::vector<Pad::Button>{});
    expect(arena.raze().Health == health, shields);
  }
}

TEST(ABlowCostsHerShieldOnceAndABeamGoesOn) {
  for (const auto& [kind, isBeam] :
       {std::pair{"CanyonBoxer", false}, {"PirateAnchor", false}, {"LabCyclops", true}}) {
    Arena arena;
    Player& raze = arena.raze();
    raze.GiveItem(ItemList::Shield, false);
    arena.level().placeEnemy(KindName(kind), {840, 0, 640});
    arena.play(1, {Pad::MoveRight});
    // Held through both loops, because a shield that is lowered and lifted again would blur what a
    // single blow costs.
    Pad::press(Pad::B_Button);
    for (int i = 0; i < 600 && raze.Energy == raze.MaxEnergy; ++i) arena.play(1);
    // The loop ends with the first update that costs Energy, so this is the price of the first
    // contact alone.
    expect(raze.Energy, raze.MaxEnergy - 5, kind);
    float least = raze.Energy;
    for (int i = 0; i < 120; ++i) {
      arena.play(1);
      // Energy may come back in the meantime, so the lowest value is kept and not the last.
      least = std::min(least, raze.Energy);
    }
    Pad::release(Pad::B_Button);
    // A blow takes its 5 once and no more, though the enemy is still touching the shield; a beam
    // goes on draining it.
    expect(least < raze.MaxEnergy - 5, isBeam, kind);
    expect(raze.Health, 6, kind);
  }
}

TEST(NoBlowDrivesASwimmerAshoreNorItsArms) {
  // Columns 3 to 8 and rows 3 to 7, which is 192 to 576 in X and 192 to 512 in Z.
  constexpr Rectangle Pond{3, 3, 6, 5};
  constexpr Vector3 blows[] = {{20, 0, 0}, {0, 0, 20}, {-20, 0, 0}, {0, 0, -20}};
  // How far the arms reach to either side of its Position. An Octo with 56 must therefore keep
  // between 248 and 520 in X.
  for (const auto& [kind, arms] : {std::pair{"Octo", 56}, {"OctoWater", 48}, {"Jellyfish", 28}}) {
    Arena arena;
    for (int row = Pond.Top(); row < Pond.Bottom(); ++row)
      for (int column = Pond.Left(); column < Pond.Right(); ++column)
        arena.ground(column, row, ground::DeepWater);
    Enemy& swimmer = arena.level().placeEnemy(KindName(kind), {384, 0, 320});
    int ashore = 0;
    for (int i = 0; i < 3000; ++i) {
      // A blow of no damage every 100 updates, from each of the four sides in turn. It would live
      // through all thirty, and only the push is tested.
      if (i % 100 == 0) swimmer.DamageMe(swimmer.Position + blows[i / 100 % 4], 0, 12);
      arena.fight(1);
      const Rectangle box = swimmer.GetRectangle();
      ashore += swimmer.Position.X - arms < 64 * Pond.Left() ||
                swimmer.Position.X + arms > 64 * Pond.Right() || box.Top() < 64 * Pond.Top() ||
                box.Bottom() > 64 * Pond.Bottom();
    }
    expect(ashore, 0, kind);
    // One that never stirs would pass the test above, too, so it must have left its starting
    // place.
    expect(swimmer.Position == Vector3{384, 0, 320}, false, "it swims");
  }
}
