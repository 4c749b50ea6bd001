/*
 * Gives two zombies a common body. Zombie holds the climb from the grave, the rule for when they
 * can be touched, and the drawing; Row is the state, and Frame says how far it has got. DarkZombie
 * may fall from above, then wanders and stops to be sick, while Zombie_Bard walks to a place
 * beside StartPosition. A climb ends in the virtual standUp(), by itself or through a blow, and
 * DarkZombie extends it to set its own timers.
 */
#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/effects/Gibs.h"
#include "core/effects/GroundMarks.h"
#include "core/effects/Puddles.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// They crawl out of the ground, and nobody can touch them until they are halfway out.
class Zombie : public Enemy {
 public:
  // solidFrom is 5 for DarkZombie and 4 for Zombie_Bard. The height test also keeps a falling
  // zombie out of reach until it is within 4 of the ground.
  bool CanAttack() override { return Position.Y <= 4 && (Row != DigsOut || Frame >= solidFrom); }
  void DamageMe(Vector3 from, int damage, float force) override {
    if (!CanAttack()) return;
    // Comes before the base call, so that the blow is dealt to a zombie that is already in Walks.
    if (Row == DigsOut) standUp();  // the blow throws him out of the ground
    Enemy::DamageMe(from, damage, force);
  }
  void PlayerCollision(Axis axis, int damage) override {
    if (CanAttack()) Enemy::PlayerCollision(axis, damage);
  }
  // Nor does she push him off his grave.
  void PlayerCollisionX() override {
    if (CanAttack()) Enemy::PlayerCollisionX();
  }
  void PlayerCollisionZ() override {
    if (CanAttack()) Enemy::PlayerCollisionZ();
  }

  void Draw(SpriteBatch& batch) override {
    if (Frame == Buried) return;
    // The walk row has no picture for standing, so the last one of the climb serves: column 7, row
    // 0, which is 224 pixels into the sheet.
    const bool waits = Row == Walks && standsStill();
    const Point cell = waits ? Point{Stands, DigsOut} : Point{Frame, Row};
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {32 * cell.X, 32 * cell.Y + DamageHeight, 32, 32},
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
    if (Row == DigsOut) return;
    // Wide and faint below one that falls from far up.
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {160, 64, 32, 32},
                        .colour = Color::White * std::max(0.f, 0.3f - Position.Y / 2500),
                        .origin = Center,
                        .scale = 4 + Position.Y / 150,
                        .effects = Se,
                        .depth = Zdepth + 5});
  }

 protected:
  enum { DigsOut, Walks, Vomits };  // the rows of its sheet
  // Buried lies below every solidFrom, and Draw() skips it, so one value makes a zombie both
  // unseen and untouchable.
  static constexpr int Buried = -1, Stands = 7;

  Zombie(Vector3 at, int health, int solidFrom) : Enemy("DarkZombie", at), solidFrom(solidFrom) {
    Health = health;
    Size = {14, 0, 6};
    FrameSize = {32, 32};
    Center = {16, 23};
    DamageOffset = 96;
    puffOffset = 24;
    Frame = Buried;
    CollWithEnemies = false;
  }

  void digOut(int ms) {
    if (Frame == Buried) {
      Frame = 0;
      // Starts below zero, so the first frame of the climb lasts up to 750 longer than the rest.
      Timer = Game1::Next(-750, 0);
      spawn<ZombiePit>(Position, 0);
      CollWithEnemies = true;
      facePlayer();
    }
    if (Frame == 0 || Frame == 3) Game1::playSoundCue(cue::WoodGives, Position);
    if (Frame <= 3) {
      const Vector3 clod{toInt(Position.X) + Game1::Next(-24, 24), 0,
                         toInt(Position.Z) + Game1::Next(-12, 12)};
      scatter(clod, 1, 56, 59, 1, 4, 1, 4);
    }
    // Eight frames of 80 make 640, plus the delay above. A blow can call standUp() sooner.
    if (frameIsOver(ms, 80) && ++Frame == 8) standUp();
  }
  virtual void standUp() {
    Row = Walks;
    Frame = Stands;
    Game1::playSoundCue(cue::ZombieGroans, Position);
  }

 private:
  int solidFrom;
};

// Waits in its grave until she comes near. Every few steps it stops and is sick. Some fall from the sky.
class DarkZombie final : public Zombie {
 public:
  explicit DarkZombie(Vector3 at) : Zombie(at, 5, 5) { AttackTimer = Game1::Next(300, 700); }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    // The fall comes first, even when he is hurt, so that a blow cannot leave him hanging in the
    // air.
    if (Position.Y > 1)
      drop(ms);
    else if (DamageTimer < 1)
      act(ms);
    endUpdate(time);
  }

  void CollisionPlayer() override {
    if (!CanAttack()) return;
    stand(500, 1000);
    Velocity = {};
    Enemy::CollisionPlayer();
  }

 private:
  void drop(int ms) {
    // Falling borrows frames 6 and 7 of the row for being sick, which beSick() itself does not
    // reach.
    Row = Vomits;
    if (Frame < 6) Frame = 6;
    if (frameIsOver(ms, 80)) Frame = Frame == 6 ? 7 : 6;
    Position.Y -= 13 * Game1::TimeDelta;
    if (Position.Y > 1) return;
    Position.Y = 0;
    spawn<T_Shockwave>(Position, 24.f, 18.f, 8, 0.f, 0);
    // Row is still Vomits here; without this act() would take him for sick as soon as he lands.
    standUp();
  }

  // Distance matters only while he is buried. Once Frame has left Buried the climb goes on, even
  // if she walks away.
  void act(int ms) {
    if (Row == Walks)
      shamble(ms);
    else if (Row == Vomits)
      beSick(ms);
    else if (Frame != Buried || GetDistanceToPlayer() < float(AttackRadius.Y))
      digOut(ms);
  }

  // shamble() counts AttackTimer up to 1500, so a higher start means a shorter wait: 1100 to 1600
  // leaves at most 400, 500 to 1000 leaves 500 to 1000.
  void stand(int least, int below) {
    Row = Walks;
    Frame = Stands;
    Timer = 0;
    AttackTimer = Game1::Next(least, below);
  }
  void standUp() override {
    Zombie::standUp();
    stand(1100, 1600);
  }

  void shamble(int ms) {
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 8;
    AttackTimer += ms;
    if (AttackTimer <= 1500) return;
    // Starting anywhere below 1000 makes each walk last between 500 and 1500.
    AttackTimer = Game1::Next(1000);
    Velocity = GetNewVelocity(2);
    // It begins at 0, so the first turn already ends in sickness. After that a value of 3 allows
    // two more walks, and the third turn makes him sick.
    if (--turnsLeft > 0) return;
    turnsLeft = Game1::Next(3, 6);
    Row = Vomits;
    // SecondTimer serves as the count of rounds in beSick(), so it has to start at 0.
    Frame = SecondTimer = 0;
    Timer = -500;
    Velocity = {};
  }

  void beSick(int ms) {
    VelocityToZero(0.4f);
    const float side = Se == SpriteEffects::None ? 1 : -1;
    if (frameIsOver(ms, 100)) {
      if (Frame == 2) Game1::playSoundCue(cue::ZombieGroans, Position);
      if (++Frame == 5) {
        // Frame gets to 5 with SecondTimer at 0, 1, 2, 3 and 4. The first four send it back to 3,
        // so frames 3 and 4 are shown five times; the puddle comes with the first round only.
        if (SecondTimer > 3) return stand(1100, 1600);
        if (SecondTimer == 0) spillSlime(Position + Vector3{48 * side, 0, 28}, 0, TerraOzzPuddle::Small);
        ++SecondTimer;
        Frame = 3;
      }
    }
    // From frame 3 on, about one update in five throws a bit.
    if (Frame < 3 || Game1::Next(5) > 0) return;
    const Vector3 speed{side * Game1::RandomFloat(30, 60, 10), Game1::RandomFloat(20, 35, 10),
                        Game1::RandomFloat(-10, 30, 10)};
    spawn<Giblet>(Position + Vector3{32 * side, 20, 12}, speed, Game1::Next(90, 93), false);
  }

  int turnsLeft = 0;  // until it is sick again
};

// Shambles up beside the place where the bard plays: its StartPosition, which the scene sets. It cares for
// nobody else.
class Zombie_Bard final : public Zombie {
 public:
  explicit Zombie_Bard(Vector3 at) : Zombie(at, 4, 4) {}

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (DamageTimer < 1) {
      if (Row == DigsOut)
        digOut(time.ms);
      else
        shamble(time.ms);
    }
    endUpdate(time);
  }

  void CollisionPlayer() override {
    if (!CanAttack()) return;
    Row = Walks;
    Frame = Stands;
    Velocity = {};
    Enemy::CollisionPlayer();
  }
  void Die() override { endInSmoke("poof", puffScale); }

 private:
  void shamble(int ms) {
    constexpr float ArmsLength = 68;
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 8;
    const bool fromLeft = Position.X < StartPosition.X;
    // The goal lies 68 out on the side he comes from. With StartPosition.X at 500 and him at 400
    // it is 432, so he need not walk through the bard.
    const Vector2 goal = lying(StartPosition) + Vector2{fromLeft ? -ArmsLength : ArmsLength, 0};
    const Vector2 way = goal - lying(Position);
    if (way.Length() > 2) {
      Velocity = Vector3{way.X, 0, way.Y}.Normalized() * 0.75f;
    } else {
      // Within 2 of the goal he stops, or he would tremble about it. Frame runs on, but Draw()
      // shows the standing picture while he is still.
      Velocity = {};
      Se = fromLeft ? SpriteEffects::None : SpriteEffects::FlipHorizontally;
    }
  }
};

ENEMY_KIND(DarkZombie);
ENEMY_KIND(Zombie_Bard);

}  // namespace
