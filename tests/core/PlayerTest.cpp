/*
 * Drives the player with scripted buttons and compares where she ends, how she looks and what she
 * has left with fixed numbers. Most tests walk a table: a row gets a fresh Room, ground codes or
 * things are set into it, buttons are held for counted updates, and the row's text labels the
 * checks. Buttons handed to room.play count for that call, while Pad::press holds one over several
 * calls until Pad::release. Tiles are 64 units wide, so column 10 begins at x 640; she starts at x
 * 640, z 640 unless a test moves her.
 */
#include <vector>

#include "Play.h"
#include "Room.h"
#include "Test.h"
#include "core/effects/Gibs.h"
#include "core/things/DragableGeneric.h"
#include "core/things/PickUpableGeneric.h"

namespace {

using Buttons = std::vector<Pad::Button>;

// Counts what hits it.
struct Dummy final : Enemy {
  explicit Dummy(Vector3 at) : Enemy("Dummy", at) {
    Size = {8, 8, 8};
    Health = 100;
  }
  void Update(GameTime) override {}
  void WeaponCollision(Vector3, int damage, float) override {
    // A swing can touch the dummy in several updates, but SwordSwipeNumber stays the same for all
    // of them, so only the first touch is written down.
    if (LastHitNumber == Game1::player->SwordSwipeNumber) return;
    LastHitNumber = Game1::player->SwordSwipeNumber;
    // Damages are strung together in the order they land: a hit of 2 followed by another of 2
    // reads "22". One comparison thus checks number, strength and order.
    hits += std::to_string(damage);
    // With hurts off the timer stays at 0, which is how the recoil test makes an enemy that takes
    // no harm.
    DamageTimer = hurts ? 400 : 0;
  }
  void PlayerCollision(Axis, int) override {}
  bool hurts = true;
  std::string hits;
};

// It does not move by itself, so that its throw can be read.
struct Pot final : PickUpableGeneric {
  using PickUpableGeneric::PickUpableGeneric;
  // Without an update of its own the pot keeps the velocity it was given at the throw, so a test
  // can compare it exactly many updates later.
  void Update(GameTime) override {}
};

// What stands to her right, in a run to the right.
void liftAndThrow(Room& room) {
  // The order matters. One update lets her notice what is in front of her, A then lifts it, and 30
  // updates let the lift finish. Right is held for 5 updates before and during the second A,
  // because without a direction she would put the thing down instead of throwing it.
  room.raze().Direction = facing::Right;
  room.play(1);
  room.play(1, {A});
  room.play(30);
  Pad::press(Right);
  room.play(5);
  room.play(1, {A});
  Pad::release(Right);
}

}  // namespace

TEST(SheWalks) {
  // Distances are relative to the start at 640, and moved.Y stands for Z, where up is negative. A
  // second to the right makes 252 units, 4.2 an update. The diagonal of 192.75 and 162.2 has a
  // length of about 252 too, so two directions together give no extra speed.
  const struct {
    const char* about;
    std::vector<std::pair<Buttons, int>> play;
    Vector2 moved;
    int direction;
    Animations animation;
  } rows[] = {
      {"a second to the right", {{{Right}, 60}}, {252, 0}, facing::Right, Animations::Run_Side},
      {"she stops within half a step", {{{Right}, 60}, {{}, 20}}, {270, 0}, facing::Right, Animations::Idle},
      {"a diagonal is no faster",
       {{{Right, Up}, 60}},
       {192.75f, -162.2f},
       facing::Right,
       Animations::Run_Side},
      {"up wins over down, left over right",
       {{{Up, Down, Left, Right}, 9}},
       {-20.3f, -19.1f},
       facing::Left,
       Animations::Run_Side},
  };
  for (const auto& row : rows) {
    Room room;
    for (const auto& [held, updates] : row.play) room.play(updates, held);
    expectNear(room.raze().Position.X - 640, row.moved.X, row.about, 0.5);
    expectNear(room.raze().Position.Z - 640, row.moved.Y, row.about, 0.5);
    expect(room.raze().Direction, row.direction, row.about);
    expect(room.raze().CurrentAnimation, row.animation, row.about);
  }
}

TEST(SheStopsAtWallsAndSlipsRoundCorners) {
  // The tile at column 10, row 10 covers 640 to 704 both ways. Head on she stops at 616, 24 short
  // of it. At z 655 she is 15 units from the upper edge and is led round it to 624; at 690 she is
  // 14 from the lower edge and passes at 720. Both ways round leave 16 units to the tile.
  const struct {
    const char* about;
    int code;
    Vector3 start;
    Pad::Button way;
    Vector2 end;
  } rows[] = {
      {"against a wall, in its middle", ground::Wall, {600, 0, 672}, Right, {616, 672}},
      {"half a wall lets her nearer", 3, {600, 0, 672}, Right, {648, 672}},
      {"past its upper corner", ground::Wall, {600, 0, 655}, Right, {740, 624}},
      {"past its lower corner", ground::Wall, {600, 0, 690}, Right, {740, 720}},
      {"past its left corner", ground::Wall, {655, 0, 600}, Down, {616, 740}},
      {"past the corner of open air", ground::OpenAir, {655, 0, 600}, Down, {616, 740}},
  };
  for (const auto& row : rows) {
    Room room;
    room.ground(10, 10, row.code);
    room.raze().Position = row.start;
    // A reference, so the loop below and the checks read her position as it changes.
    Vector3& at = room.raze().Position;
    // Rows that pass the tile end at 740, while those that stop at it use up all 120 updates. One
    // step can carry her about 4 units beyond 740, which the tolerance of 5 allows for.
    for (int i = 0; i < 120 && at.X < 740 && at.Z < 740; ++i) room.play(1, {row.way});
    expectNear(at.X, row.end.X, row.about, 5);
    expectNear(at.Z, row.end.Y, row.about, 5);
  }
}

TEST(NothingStopsWhomASceneLeads) {
  const std::pair<const char*, int> rows[] = {{"a wall", ground::Wall}, {"the sea", ground::DeepWater}};
  for (const auto& [between, code] : rows) {
    Room room;
    // Two columns are filled over rows 0 to 19, so the barrier from x 640 to 768 leaves no way
    // round. She can only reach 820 by going straight through it.
    for (int row = 0; row < 20; ++row)
      for (int column : {10, 11}) room.ground(column, row, code);
    Player& raze = room.raze();
    raze.Position = {600, 0, 672};
    raze.MoveToPosition({820, 0, 672}, facing::Left);
    room.play(120);
    // MoveToTarget drops once she has arrived, so a walk that got stuck would still show it here.
    expect(raze.MoveToTarget, false, between);
    expectNear(raze.Position.X, 820, between, 4);
  }
}

TEST(WhomASceneLeadsGoesRoundWhatIsInHerWay) {
  Room room;
  // Unlike the barrier in the test before, this one covers only rows 7 to 13 and can be walked
  // round at either end. Wall and deep water take turns, so both kinds must be avoided on the same
  // walk.
  for (int row = 7; row < 14; ++row) room.ground(11, row, row % 2 == 0 ? ground::Wall : ground::DeepWater);
  Player& raze = room.raze();
  raze.Position = {600, 0, 672};
  raze.MoveToPosition({820, 0, 672}, facing::Left);
  int through = 0;
  for (int i = 0; i < 300 && raze.MoveToTarget; ++i) {
    room.play(1);
    // Adds one for an update in which she stands on anything but floor. The sum must stay 0, so
    // arriving is not enough if she cut across a tile on the way.
    through += room.level().codeAt(raze.Position) != ground::Floor;
  }
  expect(through, 0);
  expectNear(raze.Position.X, 820, "she arrives", 4);
}

TEST(SheSwingsHerSword) {
  struct Press {
    // Both are counts of updates; wait runs from the end of the previous press.
    int wait, hold;
  };
  // An enemy at 690 is in front of her, one at 580 behind her back. The sword held out therefore
  // touches nobody at 580, yet a spin reaches there as well. Letting go after 30 updates brings no
  // spin, after 55 it does. For the third stroke, a wait of 18 updates still makes a spin and 32
  // only another plain swing.
  const struct {
    const char* about;
    float enemyX;
    std::vector<Press> presses;  // of A
    const char* hits;            // on an enemy beside her
    Animations animation;        // right after the last press
  } rows[] = {
      {"one swing hits once", 690, {{0, 1}}, "2", Animations::RoundHouse},
      {"swing, back swing, spin", 690, {{0, 1}, {15, 1}, {18, 1}}, "2233", Animations::RoundHouse},
      {"too late for a spin", 690, {{0, 1}, {15, 1}, {32, 1}}, "222", Animations::RoundHouse},
      {"held, the sword stays out", 580, {{0, 30}}, "", Animations::Sword_Side},
      {"until it has pricked somebody", 690, {{0, 30}}, "2", Animations::Idle},
      {"held long, it spins when let go", 580, {{0, 55}, {1, 0}}, "55", Animations::RoundHouse},
  };
  for (const auto& row : rows) {
    Room room;
    Dummy& enemy = room.place<Dummy>({row.enemyX, 0, 640});
    room.raze().Direction = facing::Right;
    room.play(60);
    for (Press press : row.presses) {
      room.play(press.wait);
      // A hold of 0 presses nothing, so {1, 0} is just one update with the button up. The spin
      // begins on release, and the animation check below needs that update to see it.
      if (press.hold) room.play(press.hold, {A});
    }
    expect(room.raze().CurrentAnimation, row.animation, row.about);
    // Lets the last stroke run out, so that late hits are counted and she is idle again.
    room.play(60);
    expect(enemy.hits, row.hits, row.about);
    expect(room.raze().CurrentAnimation, Animations::Idle, row.about);
  }
}

TEST(SheRecoilsFromWhatSheCannotHurt) {
  Room room;
  Dummy& enemy = room.place<Dummy>({690, 0, 640});
  // The enemy still takes the touch but its DamageTimer stays 0, and that is what sends her back
  // from 640 to below 635.
  enemy.hurts = false;
  room.raze().Direction = facing::Right;
  room.play(20, {A});
  expect(room.raze().Position.X < 635, true, "pushed back");
  expect(room.raze().Health, 6, "unhurt");
}

TEST(SheRolls) {
  Room room;
  room.play(1, {D, Right, Down});
  expect(room.raze().Rolling, true);
  expect(room.raze().RollDirection, 4, "towards the held directions");
  expect(room.raze().CurrentAnimation, Animations::Flip_Side, "as she faces");
  room.play(20);
  // Taken 21 updates after the press, while she is still moving; 20 updates later the roll must be
  // over.
  expect(room.raze().Velocity.X, 4.f, "she slides on at the end");
  room.play(20);
  expect(room.raze().Rolling, false);
  expect(room.raze().CurrentAnimation, Animations::Idle);
  expectNear(room.raze().Position.X - 640, 116, "as far as always", 0.5);
}

TEST(NoRollCarriesHerOverDeepWater) {
  // Same roll, same water; only the flippers decide whether she swims or drowns where the water
  // catches her.
  for (bool flippers : {false, true}) {
    Room room;
    room.raze().HasFlippers = flippers;
    for (int row = 8; row < 13; ++row) room.ground(11, row, ground::DeepWater);
    room.play(1, {D, Right});
    room.play(20);
    expect(room.raze().CurrentAnimation, flippers ? Animations::Swim_Side : Animations::Drowning);
  }
}

TEST(SheSwimsOnceSheHasComeDownOnTheWater) {
  // Two ways into the air: a slam out of a spin, or a blow from behind that flings her over the
  // water, which begins at x 704, 24 units ahead of her.
  for (const bool isSlam : {true, false}) {
    Room room;
    Player& raze = room.raze();
    raze.HasFlippers = raze.CombatMove_Pound = true;
    for (int column = 11; column < 20; ++column)
      for (int row = 8; row < 13; ++row) room.ground(column, row, ground::DeepWater);
    raze.Position.X = 680;
    raze.Direction = facing::Right;
    if (isSlam) {
      // Holding A for 55 updates charges the spin, letting go for 5 sets it off, and A pressed
      // during it turns it into the slam that CombatMove_Pound allows.
      room.play(55, {A});
      room.play(5);
      room.play(1, {A});
    } else {
      raze.DamageMe({600, 0, 640}, 1, 10);
    }
    int inTheAir = 0;
    for (int i = 0; i < 60 && !isSwim(raze.CurrentAnimation); ++i) {
      room.play(1);
      // Counts the updates above ground before she swims. If water took hold of her as soon as she
      // was over it, the jump would be cut short and the count would stay at 12 or below.
      inTheAir += raze.Position.Y > 0;
    }
    expect(isSwim(raze.CurrentAnimation), true, isSlam ? "a slam" : "a blow");
    expect(inTheAir > 12, true, "as long as over land");
  }
}

TEST(TheRoundCornerOfABankIsLand) {
  // The pond covers x 704 to 896 and z 512 to 704. At x 722 she is 18 units in from its left edge.
  // With z 650 the lower edge is 54 away and she is in the water; with z 694 it is only 10 away,
  // which falls into the rounded corner, and she runs on.
  for (const auto& [z, expected] : {std::pair{650, Animations::Drowning}, {694, Animations::Run_Side}}) {
    Room room;
    for (int row = 8; row < 11; ++row)
      for (int column = 11; column < 14; ++column) room.ground(column, row, ground::DeepWater);
    room.raze().Position = {690, 0, z};
    for (int i = 0; i < 30 && room.raze().Position.X < 722; ++i) room.play(1, {Right});
    expect(room.raze().CurrentAnimation, expected);
  }
}

TEST(SheLiftsAndThrows) {
  const struct {
    const char* about;
    Buttons held;
    Vector3 velocity;
    bool stands;
  } rows[] = {{"walking, she throws", {Right}, {13, 6, 0}, false},
              {"standing, she puts it down", {}, {}, true}};
  for (const auto& row : rows) {
    Room room;
    Pot& pot = room.place<Pot>({694, 0, 640});
    room.raze().Direction = facing::Right;
    // She needs one update to find the pot before A is pressed; only then does A lift instead of
    // swinging the sword.
    room.play(1);
    expect(room.raze().ShowPickUpButton, true, "offered");
    room.play(1, {A});
    expect(room.raze().CurrentAnimation, Animations::PickUp_Side, "lifts instead of a swing");
    // While carried the pot must not collide, or it would be in the way of the one who holds it;
    // it becomes solid again once it leaves her hands.
    expect(pot.PickedUp && !pot.Collidable, true);
    room.play(30);
    // A held direction decides what the second A does: with Right the pot leaves at 13 across and
    // 6 up, with none its velocity stays zero.
    for (Pad::Button button : row.held) Pad::press(button);
    room.play(5);
    room.play(30, {A});
    for (Pad::Button button : row.held) Pad::release(button);
    expect(room.raze().PickedUpObject, false, row.about);
    expect(pot.Velocity, row.velocity, row.about);
    expect(pot.PickedUp, false, row.about);
    expect(pot.Collidable, true, row.about);
  }
  Room room;
  Pot& pot = room.place<Pot>({694, 0, 640});
  room.raze().Direction = facing::Right;
  room.play(1);
  // A single long press only lifts. The pot is still in her hands when it is made to die, and she
  // must let go of it by herself.
  room.play(30, {A});
  pot.Alive = false;
  room.play(2);
  expect(room.raze().PickedUpObject, false, "it broke in her hands");
}

TEST(WhatSheSetsDownStandsOnFreeGround) {
  // The blocked ground begins at column 14, x 896. In the narrow row all lines but the tenth are
  // blocked too, so the only free ground is the lane from z 640 to 704 in which she walks.
  const struct {
    const char* about;
    int ground;  // from the 14th column on
    Pad::Button faces;
    bool isNarrow;  // only the tenth row is free
  } rows[] = {{"before a wall she steps back", ground::Wall, Right, false},
              {"and before water", ground::DeepWater, Right, false},
              {"or turns where there is no room for that", ground::Wall, Down, true}};
  for (const auto& row : rows) {
    Room room;
    for (int column = 0; column < 20; ++column)
      for (int line = 0; line < 20; ++line)
        if (column > 13 || (row.isNarrow && line != 10)) room.ground(column, line, row.ground);
    // 672 is the middle of the tenth row, which keeps her clear of both sides of the narrow lane.
    room.raze().Position.Z = 672;
    room.raze().Direction = facing::Right;
    const PickUpableGeneric& pot = room.place<PickUpableGeneric>({694, 0, 672});
    room.play(1);
    room.play(1, {A});
    room.play(30);
    while (room.raze().Position.X < 860) room.play(1, {Right});
    room.play(5, {row.faces});
    room.play(20);
    room.play(1, {A});
    room.play(40);
    expect(room.raze().PickedUpObject, false, row.about);
    const Rectangle box = pot.GetRectangle();
    // Right() and Bottom() lie just past the box. A box ending exactly at 896 covers no part of
    // column 14, so its last unit, 895, is the one to look up.
    for (int x : {box.X, box.Right() - 1})
      for (int z : {box.Y, box.Bottom() - 1})
        expect(room.level().codeAt({x, 0, z}), int(ground::Floor), row.about);
  }
}

TEST(WhatSheThrowsBreaksOnLandAndGoesDownInALakeOrAPit) {
  for (int ground : {ground::Floor, ground::DeepWater, ground::Pit, ground::OpenAir}) {
    // The strip from column 12 to 17 is where the throw comes down. On floor the pot bursts at
    // once, on the other three codes it has to sink first.
    const bool isLand = ground == ground::Floor;
    Room room;
    for (int column = 12; column < 18; ++column)
      for (int row = 8; row < 13; ++row) room.ground(column, row, ground);
    PickUpableGeneric& pot = room.place<PickUpableGeneric>({694, 0, 640});
    pot.setProperty("PUG_drop", "1");
    // Below full health she can take up the heart, and a health above 3 then tells that she did.
    room.raze().Health = 3;
    liftAndThrow(room);
    // At this moment a pot on land has already burst into five pieces, while a sinking one must
    // still be alive without any; 60 updates later both are gone.
    room.play(39);
    int pieces = 0;
    for (const Ref<Particle>& particle : Game1::Particles)
      pieces += dynamic_cast<Giblet*>(particle.get()) != nullptr;
    expect(pieces, isLand ? 5 : 0);
    expect(pot.Alive, !isLand, "it goes down slowly");
    room.play(60);
    expect(pot.Alive, false);
    // The heart is either still lying in the level or already in her health, so both places are
    // added up. A sum of 1 rules out a lost heart as well as a doubled one.
    int hearts = room.raze().Health > 3;  // or she has it already
    for (const LevelObject* thing : room.level().LevelObjects) hearts += thing->is("PickUpItem");
    expect(hearts, 1, "the heart that it owes her stays on land");
  }
}

TEST(WhatSheThrowsBreaksOnWhomItHits) {
  for (KindName kind : {KindName("NPC_2"), KindName("PlayerHorse"), KindName("FrogStatue")}) {
    // 584 is behind her and 840 in the line of the throw. The pot must fly past 840 when the other
    // stands behind, and break before it when the other stands ahead.
    for (int x : {584, 840}) {
      const bool isBehindHer = x < 640;
      Room room;
      room.level().place(kind, {x, 0, 640});
      PickUpableGeneric& pot = room.place<PickUpableGeneric>({694, 0, 640});
      liftAndThrow(room);
      // Stops at the break, so the position read next is where the pot ended.
      for (int i = 0; i < 60 && pot.Alive; ++i) room.play(1);
      expect(pot.Position.X > 840, isBehindHer);
    }
  }
}

TEST(NoStrokeKnocksABombFromHerHands) {
  Room room;
  room.raze().SwordLevel = 1;
  room.raze().Ability[0] = makeItem("E_Bombs");
  room.play(1);
  // Both buttons go down before the same update, so the stroke and the lifting of the bomb
  // compete; after 30 updates she must still hold it.
  Pad::press(A);
  Pad::press(Pad::B_Button);
  room.play(30);
  expect(room.raze().PickedUpObject, true);
  Pad::release(A);
  Pad::release(Pad::B_Button);
}

TEST(WhatSlipsFromHerHandsDoesNotShoveHer) {
  // The direction in which a thing slips away varies, so one run proves little. Twenty runs
  // alternate between a bomb from the ability button and a pot lifted with A.
  for (int i = 0; i < 20; ++i) {  // it flies anywhere
    const Pad::Button lifts = i % 2 ? Pad::B_Button : A;
    Room room;
    room.raze().HasFlippers = true;
    room.raze().Ability[0] = makeItem("E_Bombs");
    room.raze().Direction = facing::Right;
    for (int column = 11; column < 18; ++column)
      for (int row = 8; row < 13; ++row) room.ground(column, row, ground::DeepWater);
    if (lifts == A) room.place<PickUpableGeneric>({694, 0, 640});
    room.play(1);
    Pad::press(lifts);
    room.play(30);
    expect(room.raze().PickedUpObject, true);
    Pad::press(Right);
    for (int update = 0; update < 90; ++update) {
      const Vector2 before = room.raze().PositionV2();
      room.play(1);
      // Walking takes about 4 units an update. A shove by the thing she lost would show as a jump
      // of 8 or more.
      expect(Vector2::Distance(before, room.raze().PositionV2()) < 8, true, "step by step");
    }
    expect(isSwim(room.raze().CurrentAnimation), true);
    Pad::release(Right);
    Pad::release(lifts);
  }
}

TEST(TheSeaThrowsHerBackWhereItIsNoWay) {
  Play game("jungles-23x21.tmx");
  Player& raze = *Game1::player;
  game.wait(60);
  raze.HasFlippers = true;
  raze.Position = {1312, 0, 864};
  const int health = raze.Health;
  game.hold(Down, 40);
  expect(raze.seenAt().X < 1400, true, "she is seen where she went in");
  float furthest = 0;
  // seenAt trails behind Position while the sea carries her, so the loop goes on until both agree
  // and WashedTimer has run out. The largest step between two updates is kept: under 24 means that
  // she glides back and does not jump.
  for (Vector3 last = raze.seenAt(); raze.seenAt() != raze.Position || raze.WashedTimer > 0;) {
    game.wait(1);
    furthest = std::max(furthest, last.DistanceTo(raze.seenAt()));
    last = raze.seenAt();
  }
  expect(furthest < 24, true, "and all the way");
  game.wait(60);
  expect(raze.Position, Vector3{1568, 0, 992});
  expect(raze.Health, health);
  game.hold(Up, 30);
  expect(raze.Position.Z < 992, true, "she walks on");

  // The second visit starts far from the first landing at x 1568. Ending at x 352 shows that the
  // earlier shore is not used again.
  raze.Position = {352, 0, 864};
  game.hold(Down, 60);
  expect(raze.WashedTimer > 0, true, "in again, far from that shore");
  game.wait(200);
  expect(raze.Position, Vector3{352, 0, 992}, "back where she stood");
}

TEST(SheDragsBlocks) {
  Room room;
  DragableGeneric& block = room.place<DragableGeneric>({696, 0, 640});
  room.raze().Direction = facing::Right;
  room.play(1);
  expect(room.raze().ShowDragButton, true, "offered");
  // A stays down across several plays because letting go ends the dragging; Left is added to it in
  // the next call.
  Pad::press(A);
  room.play(1);
  room.play(40, {Left});
  expect(room.raze().CurrentAnimation, Animations::Pull_Side);
  // 40 updates at 2 units in every other one make 40, from 640 to 600. The block keeps the 56
  // units it had at the start, 696 less 640.
  expectNear(room.raze().Position.X, 600, "two units in every other update", 2);
  expect(block.Position.X, room.raze().Position.X + 56, "the block comes along");
  Pad::release(A);
  room.play(10, {Left});
  expect(room.raze().DraggingObject || block.Dragging, false);
  expect(room.raze().Position.X < 590, true, "free again");
}

TEST(SheIsHurt) {
  struct Hit {
    // wait is the number of updates before the blow, and with a shield also how long it has been
    // held when the first blow falls.
    int wait, damage;
    Vector3 from;
  };
  constexpr Vector3 Ahead{640, 0, 700}, Behind{640, 0, 580};
  // She begins with 6 health and 80 energy, facing down, so Ahead at z 700 meets the shield and
  // Behind at z 580 does not. A shield held for 20 updates pays 5 energy for a blow, one held for
  // 2 pays nothing. After a hit, a second one does nothing 30 updates later but counts again after
  // 70.
  const struct {
    const char* about;
    bool shield;
    std::vector<Hit> hits;
    int health;
    float energy;
  } rows[] = {
      {"a hit", false, {{0, 1, Ahead}}, 5, 80},
      {"half a second later she is safe", false, {{0, 1, Ahead}, {30, 1, Ahead}}, 5, 80},
      {"but not for ever", false, {{0, 1, Ahead}, {70, 1, Ahead}}, 4, 80},
      {"a shield held for long takes it for energy", true, {{20, 1, Ahead}}, 6, 75},
      {"one raised in time costs nothing", true, {{2, 1, Ahead}}, 6, 80},
      {"it does not cover her back", true, {{20, 1, Behind}}, 5, 80},
      {"held through a blow, it is up again", true, {{20, 1, Behind}, {70, 1, Ahead}}, 5, 75},
      {"a push does no harm", false, {{0, 0, Ahead}}, 6, 80},
  };
  for (const auto& row : rows) {
    Room room;
    Player& raze = room.raze();
    raze.Ability[0] = makeItem("E_Shield");
    if (row.shield) Pad::press(B);
    for (const Hit& hit : row.hits) {
      room.play(hit.wait);
      raze.DamageMe(hit.from, hit.damage, 6);
    }
    expect(raze.Health, row.health, row.about);
    expect(raze.Energy, row.energy, row.about);
    Pad::release(B);
  }
}

TEST(AShieldRaisedInARollOrAStrokeComesUpAfterIt) {
  // In the last row no update runs between press and release, so when the next one comes A is
  // already up and B is down. The shield must still come up.
  constexpr struct {
    Pad::Button first;
    int held;
    const char* about;
  } rows[] = {{D, 5, "a roll"}, {A, 5, "a stroke"}, {A, 0, "a tap within one update"}};
  for (const auto& row : rows) {
    Room room;
    room.raze().Ability[0] = makeItem("E_Shield");
    Pad::press(row.first);
    room.play(row.held);
    Pad::release(row.first);
    Pad::press(B);
    room.play(60);
    expect(isShield(room.raze().CurrentAnimation), true, row.about);
    Pad::release(B);
  }
}

TEST(WhatSheHoldsIsBackAsSoonAsHerHandsAreFree) {
  for (const bool isStroke : {true, false}) {
    Room room;
    Player& raze = room.raze();
    raze.Ability[0] = makeItem(isStroke ? "E_Shield" : "E_Torch");
    Pad::press(B);
    room.play(10);
    int emptyHanded = 0;
    for (int i = 0; i < 10; ++i) {
      if (!isStroke) raze.DamageMe({640, 0, 700}, 1, 6);
      // Ten blows of 1 would use up her 6 health, and blows or strokes might drain her energy, so
      // both are filled up again before each round.
      raze.Health = raze.MaxHealth;
      raze.Energy = raze.MaxEnergy;
      for (int update = 0; update < 80; ++update) {
        room.play(1, isStroke && update == 0 ? Buttons{A} : Buttons{});
        // Standing idle with no torch out means that her hands are empty although B is held. One
        // such update between the end of a stroke or blow and the return of what she holds already
        // fails the test.
        emptyHanded += raze.CurrentAnimation == Animations::Idle && raze.TorchOut == 0;
      }
    }
    expect(emptyHanded, 0, isStroke ? "a shield after a stroke" : "a torch after a blow");
    Pad::release(B);
  }
}

TEST(EnergyComesBack) {
  Room room;
  Player& raze = room.raze();
  // 80 less 20 leaves 60. The 62 updates that follow bring nothing back, and the next one brings
  // the first 0.15.
  raze.RemoveEnergy(20);
  room.play(62);
  expect(raze.Energy, 60.f, "after a while");
  room.play(1);
  expectNear(raze.Energy, 60.15, "slowly");
  raze.Health = 2;
  raze.MaxHealth = 12;
  raze.RefillHearts = 10;
  // At one heart every six updates, 30 updates give 5 hearts. A heart is 2 points of health, so 2
  // becomes 12.
  room.play(30);
  expect(raze.Health, 12, "a potion's hearts, one every six updates");
  raze.RefillHearts = 10;
  // She is at full health here, so the refill has to end unused. If it waited instead, it would
  // raise the 6 set next.
  room.play(10);
  raze.Health = 6;
  room.play(20);
  expect(raze.Health, 6, "a refill with nothing to fill is over");
}

TEST(TheGroundActsOnHer) {
  const struct {
    const char* about;
    int code;
    Animations animation;
    bool flippers;
  } rows[] = {
      {"a pit", ground::Pit, Animations::Fall, false},
      {"deep water", ground::DeepWater, Animations::Drowning, false},
      {"deep water with floaties", ground::DeepWater, Animations::Swim_Side, true},
      {"a ladder", ground::Ladder, Animations::Climbing, false},
      {"shallow water", ground::ShallowWater, Animations::Run_Side, false},
  };
  for (const auto& row : rows) {
    Room room;
    room.raze().HasFlippers = row.flippers;
    for (int column = 11; column < 14; ++column) {
      for (int z = 8; z < 13; ++z) room.ground(column, z, row.code);
    }
    for (int i = 0; i < 30 && room.raze().CurrentAnimation != row.animation; ++i) room.play(1);
    for (int i = 0; i < 40; ++i) {
      room.play(1, {Right});
      // She runs from the first step, so for shallow water that animation proves nothing yet; that
      // row plays all 40 updates to take her into the water.
      if (room.raze().CurrentAnimation == row.animation && row.animation != Animations::Run_Side) break;
    }
    expect(room.raze().CurrentAnimation, row.animation, row.about);
    // 672 is the middle of column 10, the last tile before the changed ground at x 704. It is
    // remembered even where nothing pulls her down, and those who sink are put back there.
    expect(room.raze().LastSafePosition.X, 672.f, row.about);
    bool sinks = row.animation == Animations::Fall || row.animation == Animations::Drowning;
    if (!sinks) continue;
    room.play(80);
    expect(room.raze().Position.X, 672.f, "back on safe ground");
    expect(room.raze().Health, 5, "half a heart poorer");
  }
}

TEST(WhatStandsByAPitDoesNotPushHerBackIn) {
  Room room;
  // Pits lie on both sides of column 10, and the anchor stands in the middle of the tile between
  // them, where she is put back. If it pushed her aside she would fall again, and each fall costs
  // one health.
  for (int row = 9; row < 12; ++row) {
    room.ground(9, row, ground::Pit);
    room.ground(11, row, ground::Pit);
  }
  room.level().place("GrappleAnchor", {672, 0, 672});
  room.play(40, {Left});
  room.play(180);
  expect(room.raze().Health, 5, "she fell once");
}

TEST(SheWalksIntoTheNextScreen) {
  const struct {
    const char *level, *next;
    Vector3 at;
    Pad::Button way;
  } rows[] = {
      {"overworld-20x18.tmx", "overworld-21x18.tmx", {1270, 0, 500}, Right},
      {"overworld-20x20-festival.tmx", "overworld-20x19.tmx", {500, 0, 40}, Up},
      {"overworld-15x18.tmx", "", {10, 0, 500}, Left},  // the land ends here
      {"revaze-3.tmx", "", {10, 0, 500}, Left},
  };
  for (const auto& row : rows) {
    Room room(row.level);
    room.raze().Position = row.at;
    room.play(20, {row.way});
    expect(Game1::FadeNewLevelName, row.next, row.level);
    expect(Game1::FadeOut, *row.next != 0, row.level);
    expect(room.raze().EnteringDoor, *row.next != 0, row.level);
    // The fade is kept in Game1, not in the Room, so it has to be undone by hand or the next row
    // would start in the middle of a change of level.
    Game1::FadeNewLevelName.clear();
    Game1::FadeOut = false;
    Game1::FadeAlpha = 0;
  }
  Room room("overworld-20x18.tmx");
  room.raze().Position = {1265, 0, 500};
  // Both blows come from the left and push her towards the edge at 1280, only 15 units away. The
  // second falls 45 updates after the first. Neither may start a fade, and her x may not shrink,
  // so she is held at the edge.
  for (const char* blow : {"no blow takes her there", "nor does the next, while she still blinks"}) {
    room.raze().DamageMe({1200, 0, 500}, 1, 12);
    for (int i = 0; i < 45; ++i) {
      const float before = room.raze().Position.X;
      room.play(1);
      expect(room.raze().Position.X >= before, true, "nor does she bounce off");
    }
    expect(Game1::FadeOut, false, blow);
  }
}

TEST(SheGoesThroughDoors) {
  // Both ways in start with an amount of 32, so it is the level that makes the boss's room lead
  // her 64 units. On the way out she slows down and gets 50.5 of her 64 units far.
  const struct {
    const char* about;
    const char* level;
    bool out;
    float moved;
  } rows[] = {
      {"into a level", "room.tmx", false, 32},
      {"into a boss's room", "temple-bossRoom.tmx", false, 64},
      {"out, ever slower", "room.tmx", true, 50.5f},
  };
  for (const auto& row : rows) {
    Room room(row.level);
    room.raze().EnteringDoor = true;
    room.raze().EnteringDoorDirection = facing::Up;
    room.raze().EnteringDoorAmount = row.out ? 64 : 32;
    Game1::FadeOut = row.out;
    Game1::FadeAlpha = 1;
    room.play(70);
    expect(640 - room.raze().Position.Z, row.moved, row.about);
    // 70 updates are plenty for the walk, but FadeAlpha is still 1. The door lets go of her only
    // in the first update after it is 0.
    expect(room.raze().EnteringDoor, true, "not before the picture is clear");
    Game1::FadeAlpha = 0;
    Game1::FadeOut = false;
    room.play(1);
    expect(room.raze().EnteringDoor, false, row.about);
  }
}

TEST(HerBelongingsKeepTheirPlaces) {
  using enum ItemList;
  Room room;
  Player& raze = room.raze();
  for (ItemList item : {Jar_Empty, Bow, Jar_Health}) raze.GiveItem(item, false);
  raze.GiveItem(Bow, false);
  raze.GiveItem(Jar_Health, false);
  expect(raze.Inventory == std::vector{Jar_Empty, Bow, Jar_Health, Jar_Health}, true, "only jars repeat");
  // These are places in Inventory: the bow at 1 and the full jar at 2. When the empty jar at 0
  // goes, both must drop by one to keep pointing at the same items.
  raze.AbilityIndex = {1, 2};
  raze.RemoveItem(Jar_Empty, false);
  expect(raze.AbilityIndex == std::array{0, 1}, true, "what lay behind moves up");

  raze.GiveItem(Shield, false);
  expect(raze.Ability[0]->ListType, Shield, "the first shield goes to an empty button");
  raze.GiveItem(MirrorShield, false);
  expect(raze.Ability[0]->ListType, MirrorShield, "a better one takes its place");
  expect(raze.Inventory.back(), MirrorShield);

  raze.GiveItem(CanyonBone, false);
  raze.GiveItem(CanyonBone, false);
  // Asks for five of the two she has: the count stops at 0 instead of going to -3, and the entry
  // leaves the list.
  raze.RemoveItem_NE(CanyonBone, 5);
  expect(raze.Count_CanyonBones, 0);
  expect(raze.Inventory_NE.empty(), true);
}

TEST(LinesCross) {
  // The rectangle spans 10 to 30 both ways. A line wholly inside touches no edge and still counts,
  // and so does one that ends on the corner; one that ends at x 9 does not.
  const struct {
    const char* about;
    Point from, to;
    bool crosses;
  } rows[] = {
      {"through", {0, 15}, {100, 15}, true},    {"past", {0, 5}, {100, 5}, false},
      {"inside", {12, 12}, {15, 15}, true},     {"to its corner", {0, 0}, {10, 10}, true},
      {"short of it", {0, 15}, {9, 15}, false},
  };
  for (const auto& row : rows)
    expect(Player::LineIntersectsRect(row.from, row.to, {10, 10, 20, 20}), row.crosses, row.about);
  expect(Player::LineIntersectsLine({0, 0}, {9, 0}, {3, 0}, {5, 0}), false, "lines on top of each other");
}

TEST(APitCanLeadToAnotherLevel) {
  Room room;
  LevelObject& door = room.level().place("Door", {704, 0, 640});
  // The door's velocity carries data, not movement: the direction first, then the door type, which
  // turns up below as FadeNewDoorType 4.
  door.Velocity = {facing::Up, 4, 0};
  door.setProperty("nextLevelName", "below.tmx");
  room.ground(11, 10, ground::Pit);
  room.raze().Position = {672, 0, 672};
  room.play(100, {Right});
  expect(Game1::FadeNewLevelName, "below.tmx");
  expect(Game1::FadeNewDoorType, 4);
  // A fall into an ordinary pit would leave her with 5.
  expect(room.raze().Health, 6, "unharmed");
}
