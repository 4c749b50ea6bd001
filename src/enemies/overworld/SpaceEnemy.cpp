#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// The crew of a flying saucer: aliens, or chickens from space. They stand there until they are released, then
// roam, and shoot at whoever is near.
class SpaceEnemy final : public Enemy {
 public:
  explicit SpaceEnemy(Vector3 at) : Enemy("SpaceEnemy", at) {
    Health = 6;
    Size = {14, 16, 10};
    FrameSize = {32, 32};
    Center = {16, 25};
    DamageOffset = 128;
    CollWithEnemies = false;
  }

  void release(int delayMs) override { pause(delayMs); }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    switch (animation) {
      case Animations::Waits:
        break;
      case Animations::Pauses:
        VelocityToZero(0.4f);
        if ((idleTimer -= time.ms) < 1) roam();
        break;
      case Animations::Roams:
        walk(ms);
        break;
      case Animations::Shoots:
        attack(ms);
        break;
    }
    endUpdate(time);
  }

  void HitSomething() override {}
  void Die() override { endInSmoke("poof", 5); }

  void Draw(SpriteBatch& batch) override {
    const int top = Row * 64 + DamageHeight;
    const bool shoots = animation == Animations::Shoots;
    const int picture = shoots && SecondTimer >= charges() ? HasShot : Frame;
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {picture * 32, top + (shoots ? 32 : 0), 32, 32},
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
    drawShadow(batch, {192, 32}, Center, 4);
  }

 private:
  enum { Alien, Chicken };  // its Row
  enum class Animations { Waits, Pauses, Roams, Shoots };
  static constexpr int HasShot = 7;  // the picture

  int charges() const { return Row == Alien ? 3 : 2; }  // before it shoots

  void pause(int ms) {
    animation = Animations::Pauses;
    Frame = 0;
    idleTimer = ms;
  }
  // SecondTimer goes on from where it stood: after its first shot it soon attacks again.
  void roam() {
    animation = Animations::Roams;
    Velocity = GetNewVelocity(2);
  }
  void walk(int ms) {
    if (!frameIsOver(ms, 100) || ++Frame <= 7) return;
    Frame = 0;
    if (++SecondTimer <= 3) return;
    if (GetDistanceToPlayer() >= 500) return pause(1000);
    facePlayer();
    animation = Animations::Shoots;
    SecondTimer = 0;
  }

  // The last pictures come again and again: it charges, shoots and calms down.
  void attack(int ms) {
    VelocityToZero(0.4f);
    if (!frameIsOver(ms, 80)) return;
    if (SecondTimer < charges()) facePlayer();
    const bool isAlien = Row == Alien;
    if (++Frame <= (isAlien ? 5 : 4)) return;
    Frame = isAlien ? 4 : 0;
    ++SecondTimer;
    if (SecondTimer == charges()) shoot();
    if (SecondTimer < (isAlien ? 5 : 3)) return;
    pause(Game1::Next(1000, 1500));
  }
  void shoot() {
    Game1::playSoundCue(cue::OrbPops, Position);
    const int ahead = Se == SpriteEffects::None ? 48 : -48;
    const int height = Row == Chicken ? 48 : 16;  // of her beak, or of his gun
    constexpr int ToWall = 2;
    shots::B_GenieOrb(Position + Vector3{ahead, height, 0}, GetVelocityToPlayer(7, ahead), ToWall);
  }

  Animations animation = Animations::Waits;
  int idleTimer = 0;
};

ENEMY_KIND(SpaceEnemy);

}  // namespace
