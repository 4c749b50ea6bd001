/*
 * Checks those who go with her or help her: falcon, bees, chicks, troll, dog and a child she
 * escorts. Most scenes put them into a bare room at measured distances, let it run and compare
 * health, position or animation; the falcon's visibility is followed through real levels. Quarry
 * serves as the enemy whose health shows how much harm was done.
 */
#include "Hero.h"
#include "Room.h"
#include "Test.h"
#include "core/projectiles/Arrow.h"
#include "core/things/Steps.h"

namespace {

struct Quarry final : Enemy {
  explicit Quarry(Vector3 at) : Enemy("Mushroom", at) {
    Size = {8, 8, 8};
    Health = 100;
  }
  // Only subtracts the damage, with no push and no death here, so that 100 minus Health is the sum
  // of the hits.
  void DamageMe(Vector3, int damage, float) override { Health -= damage; }
};

}  // namespace

TEST(TheFalconStrikesAndBringsHearts) {
  Room room;
  room.raze().Health = 4;
  LevelObject& falcon = room.level().place("PlayerFalcon", room.raze().Position);
  room.play(5);
  // The step tells by its result whether it found a target, so it is asked once with no enemy in
  // the room and once with two.
  expect(steps::PlayerFalcon::AttackEnemies(falcon), false, "nobody is there");
  const Quarry& near = room.place<Quarry>({800, 0, 640});
  // 560 units from her, against 160 for the near one.
  const Quarry& far = room.place<Quarry>({640, 0, 1200});
  const LevelObject& heart = room.level().place("PickUpItem", {720, 0, 640});
  // It lies exactly where the heart does, so only its IDNumber can decide that it is left there.
  LevelObject& herb = room.level().place("PickUpItem", {720, 0, 640});
  herb.IDNumber = 5;
  room.play(60);
  expect(steps::PlayerFalcon::AttackEnemies(falcon), true);
  room.play(200);
  expect(near.Health < 100, true);
  expect(far.Health, 100, "she sees it only up to some distance");
  expect(room.raze().Health, 5);
  expect(heart.Alive, false);
  expect(herb.Alive, true, "what she has to pick herself");
  expect(falcon.GetDistanceToPlayer() < 200, true, "back");
}

TEST(TheFalconIsSeenOnlyWhereSheIs) {
  Champion game("overworld-20x20.tmx", Globaler::lab_fightMK);
  game.raze().Ability[0] = makeItem("E_Falcon");
  game.wait(60);
  expect(game.find("PlayerFalcon").Alpha, 1.f);
  game.go("castle-minotaurThroneOutside.tmx", Globaler::lab_fightMK, 1);
  game.wait(2);
  // Looked up again after the change of level, since the falcon found before belonged to the level
  // she has left.
  const LevelObject& falcon = game.find("PlayerFalcon");
  expect(falcon.Alpha, 0.f, "the king speaks");
  expect(game.readUntil([&] { return !game.raze().StopDrawing; }, 120), true);
  game.wait(30);
  expect(falcon.Alpha, 1.f, "she fights");
  expect(falcon.GetDistanceToPlayer() < 150, true);
  game.go("overworld-20x20-ending.tmx", Globaler::ending_celebration, 1);
  game.wait(2);
  expect(game.find("PlayerFalcon").Alpha, 0.f, "she is not home yet");
}

TEST(BeesStingOnce) {
  Room room;
  const Quarry& enemy = room.place<Quarry>({900, 0, 640});
  const LevelObject& bee = room.level().place("BeePlayer", room.raze().Position);
  const LevelObject& late = room.level().place("BeePlayer", {200, 0, 200});
  for (int i = 0; i < 400 && bee.Alive; ++i) room.play(1);
  expect(bee.Alive, false);
  // One bee takes 1 of the 100, and it is gone after that.
  expect(enemy.Health, 99);
  room.play(540);
  expect(late.Alive, false, "spent or tired");
}

TEST(ThoseOfASwarmAreSeenApart) {
  for (const bool areChicks : {false, true}) {
    Room room;
    room.place<Quarry>({1200, 0, 640});
    // Pointers to the positions, so that the loop below sees the swarm as it moves.
    std::vector<const Vector3*> swarm;
    for (int x : {-10, 0, 10}) {
      const Vector3 at{300 + x, 0, 640};
      if (areChicks)
        swarm.push_back(&room.level().placeEnemy("BabyVulture", at).Position);
      else
        swarm.push_back(&room.level().place("BeePlayer", at).Position);
    }
    // They start only 10 units apart and get 60 updates to spread before it counts.
    room.play(60);
    int hidden = 0;
    for (int updates = 0; updates < 120; ++updates) {
      room.play(1);
      for (std::size_t i = 0; i < swarm.size(); ++i) {
        // Taking the next one modulo 3 gives the pairs 0-1, 1-2 and 2-0, so each pair is looked at
        // once per update. It counts as hidden only if it is close in both directions.
        const Vector2 way = standing(*swarm[i]) - standing(*swarm[(i + 1) % swarm.size()]);
        hidden += std::abs(way.X) < 32 && std::abs(way.Y) < 24;
      }
    }
    expect(hidden, 0, areChicks ? "chicks" : "bees");
  }
}

TEST(OnlyAnArrowFindsTheTroll) {
  const struct {
    const char* about;
    float distance;
    bool arrow, stays, talks;
  } rows[] = {{"from afar it is left alone", 400, false, true, false},
              {"near her it vanishes", 250, false, false, false},
              {"an arrow reaches it", 400, true, true, true}};
  for (const auto& row : rows) {
    Room room;
    LevelObject& troll = room.level().place("HunterTroll", {640 + row.distance, 0, 640});
    // It starts 100 units before the troll and flies 14 per update, so it arrives after about 7 of
    // the 20 updates.
    if (row.arrow) shoot<Arrow>(Vector3{troll.Position.X - 100, 24, 640}, Vector3{14, 0, 0});
    room.play(20);
    expect(troll.Alive, row.stays, row.about);
    expect(room.raze().RemovePlayerControls, row.talks, row.about);
    // Projectiles belong to Game1 and not to the room, so a leftover arrow must not reach the next
    // row.
    Game1::Projectiles.clear();
  }
}

TEST(TheDogFetchesTheBall) {
  Room room;
  const LevelObject& dog = room.level().place("PetDog", {700, 0, 640});
  room.play(600);
  expect(dog.Row, 4, "asleep");
  const LevelObject& ball = room.level().place("RedBall", {1000, 0, 640});
  room.play(40);
  // More than 150 units in 40 updates, which leaves little time for waking up.
  expect(dog.Position.X > 850, true, "wide awake");
  for (int i = 0; i < 300 && ball.Alive; ++i) room.play(1);
  expect(ball.Alive, false, "handed over");
  expect(dog.GetDistanceToPlayer() < 80, true);
  room.play(8, {Pad::MoveRight});
  room.play(1, {Pad::A_Button});
  // Holding a direction must not break off the petting, which runs to its own end.
  room.play(30, {Pad::MoveLeft});
  expect(room.raze().CurrentAnimation, Animations::PetDog);
  room.play(120);
  expect(room.raze().CurrentAnimation, Animations::Idle);
}

TEST(WhoIsLedThroughDangerCanBeLost) {
  Room room;
  const LevelObject& child = room.level().place("EscortNPC", {840, 0, 640});
  room.play(60);
  expect(child.GetDistanceToPlayer() < 130, true, "follows");
  room.place<Quarry>(child.Position);
  room.play(50);
  expect(child.Health, 9, "hurt once a second");
  room.raze().Position = {200, 0, 200};
  room.play(30);
  // Measured after she has been away for 30 updates. When she is back at 600 the child must not
  // take up following by itself.
  const float from = child.Position.X;
  room.raze().Position = {600, 0, 640};
  room.play(30);
  expect(std::abs(child.Position.X - from) < 40, true, "left behind, it waits");
}
