/*
 * Checks when and where bombs go off, what a blast or a fire reaches and what is remembered as
 * opened. Most scenes lay things in a bare room, step it by updates and compare Alive, Health,
 * Scale and the size of Game1::Perma_Objects. A bomb that goes off and one that falls both lose
 * Alive, so Scale tells them apart: below 0.5 it has shrunk out of sight. The last scene uses a
 * real level, because it needs somebody who speaks.
 */
#include "Hero.h"
#include "Room.h"
#include "Test.h"
#include "state/PermaListItem.h"

namespace {

// With 9 Health it survives a blast that takes 4, so a second hit would show as 1 and not be
// hidden by its death.
struct Bystander final : Enemy {
  explicit Bystander(Vector3 at) : Enemy("Snake", at) { Health = 9; }
};

LevelObject& lay(Room& room, const char* kind, Vector3 at) {
  LevelObject& thing = room.level().place(KindName(kind), at);
  thing.Init();
  return thing;
}

}  // namespace

TEST(BombsGoOffWhereTheyShould) {
  const struct {
    const char* about;
    Vector3 at, velocity;
    int wall;       // its column, if any
    int goesOffIn;  // updates
    float x;        // where
  } rows[] = {
      {"at rest, when its fuse is burnt", {200, 0, 200}, {}, 0, 81, 200},
      {"thrown, once it has come to rest", {200, 48, 200}, {13, 5, 0}, 0, 130, 483},
      {"at a wall that it hits in the air", {200, 48, 200}, {13, 5, 0}, 6, 15, 364},
      {"not at one that it rolls against", {320, 0, 200}, {8, 3, 0}, 6, 92, 352},
  };
  for (const auto& row : rows) {
    Room room;
    // Column 6 begins at x 384, and row 3 holds z 200, the bomb's line. Zero means no wall, so
    // column 0 cannot be asked for.
    if (row.wall) room.ground(row.wall, 3, ground::Wall);
    LevelObject& bomb = lay(room, "Bomb", row.at);
    // Set after lay has run Init, so that Init cannot overwrite the throw.
    bomb.Velocity = row.velocity;
    bomb.Collidable = true;
    int updates = 0;
    while (bomb.Alive && updates < 500) ++updates, room.play(1);
    // The fuse alone takes 81 updates. The thrown bomb needs 130, which is 49 more, and the one
    // that rolls against the wall 92, which is 11 more.
    expect(updates, row.goesOffIn, row.about);
    expectNear(bomb.Position.X, row.x, row.about, 6);
  }
  for (int depth : {ground::Pit, ground::OpenAir}) {
    Room room;
    room.ground(3, 3, depth);
    LevelObject& bomb = lay(room, "Bomb", {224, 0, 224});
    // 30 updates are far fewer than the fuse's 81, so a bomb that is gone by now has fallen.
    room.play(30);
    expect(bomb.Alive, false, "lost in a pit, or beside a roof");
    expect(bomb.Scale < 0.5f, true, "without going off");
  }
}

TEST(AParapetKeepsInWhatIsNotThrownOverIt) {
  for (bool throws : {false, true}) {
    Room room;
    for (int column = 14; column < 20; ++column)
      for (int row = 0; row < 20; ++row) room.ground(column, row, ground::OpenAir);
    room.raze().Ability[0] = makeItem("E_Bombs");
    // From column 14, x 896, there is only air. She walks further in the case where she does not
    // throw, so that the bomb is let go close to the parapet.
    room.play(throws ? 30 : 90, {Right});
    for (float x : {870.f, 920.f}) Game1::dropItem({x, 0, 300}, 4, 100, "coin");
    Pad::press(Pad::B_Button);
    room.play(30);
    if (throws) Pad::press(Right);
    room.play(2);
    // The two drops of four coins fill places 0 to 7, so the bomb comes next. At the end the list
    // must be back to those eight, though one drop was made at 920, beyond the edge.
    LevelObject& bomb = *room.level().LevelObjects[8];
    expect(bomb.is("Bomb"), true);
    Pad::release(Pad::B_Button);
    for (int i = 0; i < 200 && bomb.Alive; ++i) room.play(1);
    Pad::release(Right);
    expect(bomb.Alive, false);
    expect(bomb.Scale < 0.5f, throws, "it falls out of sight, or goes off beside her");
    expect(room.level().LevelObjects.size(), size_t(8), "what enemies leave there can be had");
  }
}

TEST(ABlastHitsOnceAndOpensWhatNothingElseDoes) {
  Room room;
  LevelObject& bomb = lay(room, "Bomb", {400, 0, 400});
  LevelObject& rock = lay(room, "BombableGeneric", {470, 0, 400});
  LevelObject& wall = lay(room, "BombableWall", {256, 0, 320});
  Bystander& near = room.place<Bystander>({400, 0, 460});
  Bystander& far = room.place<Bystander>({400, 0, 560});
  room.raze().Position = {320, 0, 430};
  rock.WeaponCollision(9, WeaponTypes::Sword);
  // 78 updates end just before the fuse does at 81, which shows that the sword opened nothing; the
  // next 10 include the blast.
  room.play(78);
  expect(rock.Alive && wall.Alive && bomb.Alive, true);
  room.play(10);
  expect(rock.Alive || wall.Alive || bomb.Alive, false);
  expect(near.Health, 5);
  expect(far.Health, 9);
  expect(room.raze().Health, 6, "80 units beside it she is safe");
  expect(Game1::Perma_Objects.size(), 2u, "both stay open");
  rock.Blowup();
  expect(Game1::Perma_Objects.size(), 2u, "a second blast finds nothing");
}

TEST(FireRunsAlongWhatBurns) {
  Room room;
  LevelObject& first = lay(room, "BurnableGeneric", {200, 0, 200});
  // The gaps are 95 units to the first and 96 to the third, so this pins the reach of the fire to
  // the unit.
  LevelObject& second = lay(room, "BurnableGeneric", {295, 0, 200});
  LevelObject& apart = lay(room, "BurnableGeneric", {391, 0, 200});
  first.Burn();
  room.play(100);
  expect(first.Alive || second.Alive, false);
  expect(apart.Alive && apart.Frame == 0, true, "too far away");
  expect(Game1::Perma_Objects.size(), 2u);
}

TEST(SheTakesOutABomb) {
  Room room;
  room.raze().Ability[0] = makeItem("E_Bombs");
  room.raze().Direction = facing::Right;
  room.play(20, {Pad::B_Button});
  expect(room.raze().Energy < 55, true, "it costs energy");
  LevelObject& bomb = *room.level().LevelObjects[0];
  expect(bomb.Position, Vector3{640, 44, 640}, "over her head");
  room.play(30);
  expect(room.raze().PickedUpObject || !bomb.Collidable, false, "let go, it stands before her");
  expect(bomb.Position, Vector3{684, 0, 640});
  room.play(80);
  expect(bomb.Alive, false);

  for (int column = 0; column < 20; ++column) room.ground(column, 11, ground::Wall);
  room.play(60, {Pad::MoveDown});
  room.play(20, {Pad::B_Button});
  room.play(30);
  // The floor ends at z 704. The first bomb has left the list, so index 0 is the new one.
  expect(room.level().LevelObjects[0]->Position.Z < 700, true, "at an edge it lies before that");
}

// She stands still and listens, and could not get away.
TEST(ALitBombWaitsUntilAllIsSaid) {
  Hero hero("overworld-17x20.tmx", {.objective = Globaler::canyons_headToTown});
  hero.wait(60);
  Player& raze = *Game1::player;
  raze.Ability[0] = makeItem("E_Bombs");
  raze.Position = {2016, 0, 1056};
  hero.hold(Up, 20);
  hero.press(B);
  hero.wait(20);
  hero.press(A);
  // More than twice the fuse of 81 updates, so a bomb that is still there has been waiting.
  hero.wait(200);
  expect(hero.somebodySpeaks(), true);
  expect(Hero::all("Bomb").size(), 1u);
  expect(hero.read(), true);
  hero.hold(Left, 40);
  hero.wait(60);
  expect(Hero::all("Bomb").size(), 0u, "then its fuse burns on");
  expect(raze.Health, raze.MaxHealth);
}
