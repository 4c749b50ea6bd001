/*
 * Runs two crabs that share their behaviour in deep water. Each Update() first asks
 * liesUnderWater(), which does the whole update itself if it returns true; otherwise the crab
 * follows its own pattern of steps. In both patterns AttackTimer counts up through a step and
 * SecondTimer counts the steps.
 */
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "state/Motion.h"

namespace {

// In deep water it lies on the ground, safe from all but blasts.
class AnyCrab : public Enemy {
 public:
  bool isInReach() override { return !underwater; }
  void DamageMe(Vector3 from, int damage, float force) override {
    if (!underwater) Enemy::DamageMe(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    const bool covered = Game1::CurrentLevel->isCovered(Position);
    drawBody(batch, covered ? 3 + Zdepth / 100 - Zdepth : Position.Z);
    if (!covered || !Game1::IsWaterLevel) return;
    // What stands before or behind it cuts it off only as the tide closes over it.
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {Frame * FrameSize.X, DamageHeight, FrameSize.X, FrameSize.Y},
                        .colour = Color::White * (1 - Game1::WaterLevelAlpha),
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
  }

 protected:
  AnyCrab(std::string name, Vector3 at) : Enemy(std::move(name), at) {
    Health = 4;
    AttackTimer = Game1::Next(800);
  }

  void moveLegs(int ms) {
    if (frameIsOver(ms, 100)) Frame = !Frame;
    // Has to follow the switch above, so that a crab at rest shows frame 0 whatever the timer did.
    if (standsStill()) Frame = 0;
  }

  // When this returns true, movement and BaseUpdate() are done. A caller that went on would run
  // them twice in one update.
  bool liesUnderWater(GameTime time) {
    wade();
    underwater = Game1::CurrentLevel->codeAt(Position) == ground::DeepWater;
    if (!underwater) return false;
    DamageVelocity = {};
    Velocity = Game1::CurrentLevel->wayOffLand(picture());  // there its claws would stick out of the water
    moveLegs(slowed(time));
    if (!standsStill()) PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
    return true;
  }

  // The area its picture covers in the level, from the top left corner. A Crab's 16 by 16 pixels
  // become 64 by 64.
  Rectangle picture() const {
    const Vector2 corner = lying(Position) - Center * Scale;
    return {toInt(corner.X), toInt(corner.Y), FrameSize.X * 4, FrameSize.Y * 4};
  }

  // Set afresh at each update; the hits and touches that come in between go by it.
  bool underwater = false;
};

// Scuttles a little one way, then another.
class Crab final : public AnyCrab {
 public:
  explicit Crab(Vector3 at) : AnyCrab("Crab", at) {
    Size = {14, 15, 10};
    FrameSize = {16, 16};
    Center = {8, 10};
    DamageOffset = 48;
    puffOffset = 4;
    for (int passable : {ground::ShallowWater, ground::Ladder, ground::LadderTop})
      std::erase(CollisionInts, passable);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (liesUnderWater(time)) return;
    const int ms = slowed(time);
    if (DamageTimer < 1) moveLegs(ms);
    scuttle(ms);
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  void PlayerCollision(Axis axis, int damage) override {
    // Only a crab on the ground and out of deep water hurts her by touch.
    if (Position.Y >= 2 || underwater) return;
    // 1200 is past Turns, so unless it is dazed the next scuttle() ends this step at once and it
    // does not keep pressing against her.
    AttackTimer = Turns + 200;
    Enemy::PlayerCollision(axis, damage);
  }

 private:
  // It walks until 800 and stands until 1000, so each turn ends with a short stop.
  static constexpr int Stands = 800, Turns = 1000;  // of AttackTimer

  void scuttle(int ms) {
    if (DazedTimer > 0) {
      Velocity = {};
      return;
    }
    AttackTimer += ms;
    if (AttackTimer > Stands) Velocity = {};
    if (AttackTimer <= Turns) return;
    AttackTimer = 0;
    // Five marches bring the count to 5. The sixth turn only resets it, and as Velocity is already
    // zero the crab stands for that whole second too.
    if (SecondTimer >= 5) {
      SecondTimer = 0;  // it rests for a while
    } else {
      ++SecondTimer;
      march(Game1::Next(facing::Up, facing::Left + 1), 3);
    }
  }
};

// Two slow walks, then four quick dashes, each another way.
class Crab2 final : public AnyCrab {
 public:
  explicit Crab2(Vector3 at) : AnyCrab("Crab2", at) {
    Size = {14, 15, 8};
    FrameSize = {32, 16};
    Center = {16, 12};
    DamageOffset = 16;
    puffOffset = 16;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (liesUnderWater(time)) return;
    const int ms = slowed(time);
    if (DazedTimer > 0) {
      // The step clock stops as well, but the speed is lost: after a daze it stands for the rest
      // of the step.
      Velocity = {};
    } else {
      moveLegs(ms);
      if ((AttackTimer += ms) > stepTime) nextStep();
    }
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  void PlayerCollision(Axis, int) override {
    // Deals a fixed 1 and leaves the damage it is given unused, unlike Crab, which passes it to
    // the base.
    if (Position.Y < 2 && !underwater) Game1::player->DamageMe(Position, 1, 8, false);
  }

 private:
  static constexpr int Slow = 600, Quick = 300;  // ms a step

  // Steps 1, 3 and 5 are stops, 2 and 4 walks, 6 to 9 dashes, and 10 a stop that starts the count
  // again. With six steps of 600 and four of 300 a round takes about 4800.
  void nextStep() {
    AttackTimer = 0;
    Velocity = {};
    ++SecondTimer;
    if (SecondTimer == 2 || SecondTimer == 4) {
      Direction = Game1::Next(facing::Up, facing::Left + 1);
      Velocity = ahead(3);
    } else if (SecondTimer >= 6 && SecondTimer <= 9) {
      stepTime = Quick;
      // Directions run from 1 to 4. Shifting by 1 to 3 within the circle cannot give the old one:
      // from 4, a shift of 1 gives 4 % 4 + 1 = 1 and a shift of 3 gives 6 % 4 + 1 = 3.
      Direction = (Direction - 1 + Game1::Next(1, 4)) % 4 + 1;
      Velocity = ahead(4);
    } else if (SecondTimer == 10) {
      SecondTimer = 0;
      stepTime = Slow;
    }
  }

  int stepTime = Slow;
};

ENEMY_KIND(Crab);
ENEMY_KIND(Crab2);

}  // namespace
