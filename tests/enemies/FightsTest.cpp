/*
 * Sets her against one kind of enemy after another and compares what happens with a table of
 * expected numbers. A Duel builds the walled room, places the enemy and offers small steps, which
 * the tests repeat until an enemy has shown what its row promises or the tries run out. She is
 * healed before each measured update, so a result is the cost of that moment and not of the whole
 * bout. The rooms share the static state of Game1, so bouts have to follow one another and not
 * overlap.
 */
#include <algorithm>

#include "Room.h"
#include "Test.h"

// Every kind of enemy, alone with her.
namespace fights {

enum End { Drops, Nothing, Otherwise };  // what her sword makes of it; some need more than that

struct Foe {
  const char* kind;
  int touch;   // what it costs her to walk into it
  int reach;   // the most that its shots and weapons do to her from afar
  float rush;  // it comes at her at least that fast
  End end;
};

// PirateRapier, for one, costs her 1 by touch and 1 from afar, and has to near her by 7.5 in some
// update: 8 less the half that is allowed.
constexpr Foe foes[] = {
    // overworld
    {"Armadillo", 1, 0, 2, Otherwise},
    {"Crow", 1, 0, 0, Drops},
    {"Furcoon", 1, 0, 7, Drops},
    {"Horse", 1, 0, 0, Otherwise},
    {"MiniBlob", 1, 0, 5, Drops},
    {"Mushroom", 1, 0, 4, Drops},
    {"Rat", 1, 0, 2, Drops},
    {"Ratt", 1, 0, 5, Drops},
    {"Skeleton_Sword", 1, 0, 5, Drops},
    {"Snail", 1, 1, 0, Nothing},
    {"Snake", 1, 0, 2, Nothing},
    {"SpaceEnemy", 1, 0, 2, Nothing},
    {"Troll", 1, 0, 5, Otherwise},
    {"Wasp", 1, 0, 2, Drops},
    {"Wasp2", 0, 0, 2, Drops},
    {"Wolf", 1, 0, 5, Drops},
    // tournament
    {"Tourn_JoustGuy", 1, 0, 5, Otherwise},
    {"Tourn_RockGuy", 1, 1, 0, Nothing},
    {"Tourn_SwordGuy", 1, 1, 0, Nothing},
    {"Tourn_Zavud", 1, 1, 0, Otherwise},
    // jungle
    {"BarrelPirate", 1, 1, 0, Drops},
    {"Crab", 1, 0, 0, Drops},
    {"Crab2", 1, 0, 0, Drops},
    {"Jellyfish", 0, 1, 0, Nothing},
    {"Mosquito", 2, 0, 5, Drops},
    {"Octo", 1, 0, 0, Nothing},
    {"OctoWater", 1, 0, 0, Nothing},
    {"PiranhaPlant", 1, 0, 0, Drops},
    {"PirateAnchor", 1, 2, 0, Drops},
    {"PirateBombs", 1, 2, 0, Drops},
    {"PirateKnives", 1, 1, 0, Drops},
    {"PirateRapier", 1, 1, 8, Drops},
    {"PirateSlash", 1, 1, 0, Drops},
    {"PirateSlash2", 1, 0, 0, Drops},
    {"SpitPlant", 0, 1, 0, Drops},
    // canyon
    {"Cactus", 1, 0, 0, Otherwise},
    {"CactusHead", 1, 1, 0, Drops},
    {"CanyonArcher", 1, 1, 0, Drops},
    {"CanyonBat", 1, 0, 2, Nothing},
    {"CanyonBoxer", 1, 1, 0, Drops},
    {"CanyonPounder", 1, 1, 0, Drops},
    {"CanyonSkeleton", 1, 0, 2, Otherwise},
    {"CanyonSwords", 1, 2, 3, Drops},
    {"CanyonWorm", 1, 1, 0, Nothing},
    {"CrystalMage", 1, 0, 2, Drops},
    {"Djinn", 1, 1, 0, Drops},
    {"RockSnake", 1, 0, 0, Drops},
    // darklands
    {"Bat", 1, 0, 2, Drops},
    {"DarkAxeGuy", 1, 2, 0, Drops},
    {"DarkBat", 1, 0, 2, Drops},
    {"DarkClock", 1, 2, 6, Drops},
    {"DarkCouch", 1, 0, 6, Drops},
    {"DarkReaper", 1, 2, 0, Drops},
    {"DarkStatue", 1, 4, 9, Drops},
    {"DarkSwordGuy", 1, 0, 8, Drops},
    {"DarkZombie", 1, 0, 2, Drops},
    {"DropSpider", 1, 0, 2, Drops},
    {"FireBat", 1, 0, 2, Nothing},
    {"FireSkeleton", 1, 1, 3, Nothing},
    {"FireSkull", 1, 0, 6, Nothing},
    {"FlameEnemy", 1, 0, 5, Nothing},
    {"FrogBurp", 1, 1, 9, Drops},
    {"Ghost", 1, 0, 1, Otherwise},
    {"Skeleton", 1, 1, 0, Nothing},
    {"SlimeBarrel", 1, 1, 0, Nothing},
    {"SpiderSac", 0, 0, 0, Nothing},
    {"TerraJumper", 1, 0, 6, Nothing},
    {"TerraOzzling", 1, 0, 4, Nothing},
    {"Zombie_Bard", 1, 0, 0, Nothing},
    // labyrinth
    {"LabCyclops", 1, 2, 0, Drops},
    {"LabMedusa", 1, 2, 0, Otherwise},
    {"LabMiniMino", 1, 0, 5, Drops},
    {"LabSandWorm", 1, 0, 0, Nothing},
    {"LabSpringWorm", 2, 2, 5, Nothing},
    {"LabTileShooter", 0, 1, 0, Otherwise},
    {"PigSpear", 1, 4, 0, Drops},
    // bosses
    {"BabyVulture", 1, 0, 2, Nothing},
    {"BossCyclops", 1, 2, 0, Otherwise},
    {"BossFirstMate", 1, 2, 0, Nothing},
    {"BossGenie", 1, 1, 0, Otherwise},
    {"BossMayor", 1, 1, 0, Nothing},
    {"BossMinoKing", 1, 2, 0, Nothing},
    {"BossMinoKing2", 1, 2, 0, Nothing},
    {"BossMinoZavud", 0, 2, 0, Nothing},
    {"BossOctopus", 1, 1, 0, Otherwise},
    {"BossOrchidGhost", 0, 1, 0, Otherwise},
    {"BossPirateCaptain", 0, 2, 0, Nothing},
    {"BossScientist", 1, 2, 0, Nothing},
    {"BossVampire", 1, 1, 0, Nothing},
    {"BossVulture", 1, 1, 0, Nothing},
    {"VampireHead", 1, 0, 2, Nothing},
};

// A walled room in whose middle she stands, and can't be beaten.
struct Duel : Room {
  static constexpr Vector3 Middle{640, 0, 640};

  explicit Duel(const char* kind, int farther = 0) {
    // Both lists are static and outlast a room: a shot left over from the last bout would be put
    // down to the wrong enemy.
    Game1::Projectiles.clear();
    Game1::Particles.clear();
    Game1::PLAY_SFX = false;  // a room has no music for a boss to end
    for (int i = 0; i < 20; ++i)
      for (const auto& [column, row] : {std::pair{i, 0}, {i, 19}, {0, i}, {19, i}})
        ground(column, row, ground::Wall);
    raze().MaxHealth = 20;
    raze().Direction = facing::Left;
    // The water has to lie in the cell where the enemy is placed: 836 / 64 is column 13, 660 / 64
    // is row 10.
    if (std::string_view(kind) == "BarrelPirate") ground(13 + farther, 10, ground::DeepWater);
    foe = &level().placeEnemy(KindName(kind), {836 + 64 * farther, 0, 660});
    foe->Init();
    foe->release(0);
    if (foe->Name.starts_with("Tourn_")) foe->Size.Y = 2;  // the bout begins
    foe->StartFight();
  }

  // One update; what it has cost her.
  int harm(const std::vector<Pad::Button>& held = {}) {
    // Filled up first, so that the result is the loss of this one update alone.
    raze().Health = raze().MaxHealth;
    play(1, held);
    return raze().MaxHealth - raze().Health;
  }
  float distance() { return Vector2::Distance(lying(foe->Position), lying(raze().Position)); }
  // Her rectangle is grown by 12 on each side: X 100 and width 32 become 88 and 56. Harm done by a
  // body that close is then not taken for a shot.
  bool touches() {
    const Rectangle her = raze().GetRectangle();
    return foe->GetRectangle().Intersects({her.X - 12, her.Y - 12, her.Width + 24, her.Height + 24});
  }
  void standBeside(float gap) {
    raze().Position = {foe->Position.X - 2 * (foe->Size.X + raze().Size.X) - gap, 0, foe->Position.Z};
    raze().Direction = facing::Right;
  }

  void sendOthersAway() {
    level().Enemies.removeIf([&](const Enemy* other) { return other != foe; });
  }

  // It stands still meanwhile, and all that it has called up is gone, so that only the touch counts.
  int walkIntoIt() {
    level().LevelObjects.clear();
    sendOthersAway();
    raze().ClearPlayer();
    // Earlier updates may have left her knocked back or turned to stone, and the five steps would
    // not measure a plain touch.
    raze().DamageTimer = raze().stoneTimer = 0;
    raze().DamageVelocity = {};
    raze().Health = raze().MaxHealth;
    standBeside(1);
    Pad::press(Pad::MoveRight);
    for (int i = 0; i < 5; ++i) {
      // Her Update is called alone instead of play, so the enemy doesn't move, and the pad has to
      // be moved on by hand.
      raze().Update({});
      Pad::nextFrame();
    }
    Pad::release(Pad::MoveRight);
    // Summed over all five updates: a touch of 1 that hurt twice would give 2 and fail.
    return raze().MaxHealth - raze().Health;
  }

  // How often one swing has hurt it.
  int swing() {
    int hits = 0;
    for (int i = 0; i < 30 && foe->Alive; ++i) {
      standBeside(16);
      raze().DamageTimer = 100;    // nothing cuts her swing short
      Game1::Projectiles.clear();  // nor does what it throws at her burn itself
      sendOthersAway();
      const int before = foe->Health;
      harm(i == 0 ? std::vector{Pad::A_Button} : std::vector<Pad::Button>{});
      hits += foe->Health < before;
    }
    return hits;
  }
  bool somethingLies() {
    for (const LevelObject* thing : level().LevelObjects)
      if (thing->Name == "Coin_PU" || thing->Name == "PickUpItem") return true;
    // Coins that she has already gathered no longer lie there, but show in her gold.
    return raze().Gold > 0;
  }

  Enemy* foe;
};

}  // namespace fights

TEST(LeftAloneWithHerEveryEnemyAttacks) {
  for (const fights::Foe& row : fights::foes) {
    if (row.reach == 0 && row.rush == 0) continue;  // it is only in her way
    bool isHurt = false;
    int reach = 0;
    float rush = 0;
    const auto hasShownAll = [&] { return isHurt && reach >= row.reach && rush >= row.rush - 0.5f; };
    for (int bout = 0; bout < 12 && !hasShownAll(); ++bout) {
      // It starts 0, 64, 128 or 192 pixels farther away in turn. A bout is played to its end even
      // when all has been shown, so a harder blow than the table's can still turn up.
      fights::Duel duel(row.kind, bout % 4);
      for (int i = 0; i < 1500; ++i) {
        const bool wasApart = !duel.touches();
        const float before = duel.distance();
        const int harm = duel.harm();
        // This has to come before the distance is taken again: with her on the same spot, the
        // difference is the enemy's own movement.
        duel.raze().Position = duel.Middle;
        isHurt |= harm > 0;
        if (!wasApart || duel.touches()) continue;
        reach = std::max(reach, harm);
        // While it is being knocked back, its movement is no rush.
        if (duel.foe->DamageVelocity == Vector3{}) rush = std::max(rush, before - duel.distance());
      }
    }
    expect(hasShownAll(), true, row.kind + (": rushes at " + std::to_string(rush)));
    if (row.reach > 0) expect(reach, row.reach, row.kind);
  }
}

TEST(WalkingIntoAnEnemyHurts) {
  for (const fights::Foe& row : fights::foes) {
    fights::Duel duel(row.kind);
    int harm = 0;
    // Ends at the first touch that hurts; a row with a touch of 0 has to get through all 150 tries
    // unharmed.
    for (int tries = 0; tries < 150 && harm == 0; ++tries) {
      duel.raze().Position = duel.Middle;
      for (int i = 0; i < 10; ++i) duel.harm();  // some must come out first
      harm = duel.walkIntoIt();
    }
    expect(harm, row.touch, row.kind);
  }
}

// Or he would stay in there.
TEST(VladDashesIntoNoWall) {
  fights::Duel duel("BossVampire");
  int inWall = 0;
  for (int i = 0; i < 6000; ++i) {
    duel.sendOthersAway();  // his heads
    duel.harm();
    // She changes places every 75 updates, 6 pixels short of the wall that begins at 1216, so a
    // dash at her ends close to it.
    duel.raze().Position = {i / 75 % 2 == 0 ? 1200.f : 1000.f, 0, 1210};  // near a corner
    inWall += duel.level().codeAt(duel.foe->Position) == ground::Wall;
  }
  expect(inWall, 0);
}

TEST(ASwingCountsOnceAndTheBeatenLeaveSomething) {
  using namespace fights;
  for (const Foe& row : foes) {
    // One beaten enemy may leave nothing, so Drops gets up to 60 bouts and stops at the first
    // find, while Nothing has to stay empty in all 4. Otherwise gets 20 swings and need not die,
    // but may leave nothing either.
    const int bouts = row.end == Drops ? 60 : row.end == Nothing ? 4 : 1;
    bool hasDropped = false;
    for (int bout = 0; bout < bouts && !hasDropped; ++bout) {
      Duel duel(row.kind);
      int most = 0;
      for (int i = 0; i < (row.end == Otherwise ? 20 : 400) && duel.foe->Alive; ++i)
        most = std::max(most, duel.swing());
      expect(most <= 1, true, row.kind);
      if (row.end != Otherwise) expect(duel.foe->Alive, false, row.kind);
      hasDropped = duel.somethingLies();
    }
    expect(hasDropped, row.end == Drops, row.kind);
  }
}
