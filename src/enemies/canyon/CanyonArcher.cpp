/*
 * Runs an enemy that idles, roams and, once the player is near, stands still to shoot an arrow at
 * her. Update hands its milliseconds to act, a state machine over Idle, Walk and Attack.
 * SecondTimer has two meanings there: finished frame loops in Idle, milliseconds left to go in
 * Walk. Before aiming, it steps away from others of its kind that stand too close.
 */
#include <cmath>

#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Drops.h"
#include "core/world/Level.h"
#include "enemies/canyon/Roamer.h"
#include "state/Motion.h"

namespace {

// Walks about, and stops to shoot at whoever is near.
class CanyonArcher final : public CanyonRoamer {
 public:
  explicit CanyonArcher(Vector3 at) : CanyonRoamer("CanyonArcher", at) {
    Health = 5;
    Size = {14, 16, 8};
    FrameSize = {32, 32};
    Center = {16, 22};
    DamageOffset = 128;
    puffOffset = 16;
    walksOn = 800;
    SecondTimer = Game1::Next(4);
    facePlayer();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    // A hurt archer holds its pose until DamageTimer has run out, while tweens and endUpdate go
    // on.
    if (DamageTimer < 1) act(slowed(time));
    endUpdate(time);
  }

  void Die() override {
    if (Alive && Game1::player->Count_Gems < 50) perhapsDropGem(Position);
    Enemy::Die();
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }

 private:
  enum { Roams, ShootsUp, ShootsAside, ShootsDown };  // the rows of its sheet
  static constexpr int Apart = 88;

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        VelocityToZero(0.15f);
        if (!frameIsOver(ms, 250)) return;
        if (++Frame > 1) {
          Frame = 0;
          ++SecondTimer;
        }
        if (SecondTimer > 2) walk(2);
        return;
      case Animations::Walk: {
        const bool isNear = GetDistanceToPlayer() < 400;
        const float aside = isNear ? wayFromOthers() : 0;
        if (aside != 0) Velocity = {2 * aside, 0, 0};
        SecondTimer -= ms;
        if (frameIsOver(ms, 80)) {
          if (Frame == 2) makeWalkDust();
          if (++Frame > 9) Frame = 1;
          if (SecondTimer < 0) rest();
        }
        // rest() may just have ended the walk. Asking for the state again lets it shoot in that
        // case, so two archers that crowd each other do not sidestep for good.
        const bool makesRoom = aside != 0 && animation == Animations::Walk;
        if (isNear && !makesRoom) takeAim();
        return;
      }
      case Animations::Attack:
        if (!frameIsOver(ms, 100)) return;
        if (Frame == 1) Game1::playSoundCue("bow_Draw", Position);
        // Five frames of 100 ms pass before the arrow flies, and five more before it rests.
        if (++Frame == 5) shoot();
        if (Frame > 9) rest();
        return;
    }
  }

  // Two in one place would look like a beast with two heads. 1 and -1 lead away from the other.
  float wayFromOthers() const {
    float way = 0;
    const int x = toInt(Position.X), z = toInt(Position.Z);
    Game1::CurrentLevel->enemiesNear({x - Apart, z - Apart, 2 * Apart, 2 * Apart}, [&](const Enemy& other) {
      const Vector3 from = Position - other.Position;
      if (&other == this || !other.is("CanyonArcher") || std::abs(from.X) >= Apart ||
          std::abs(from.Z) >= Apart)
        return;
      // With this one at X 100 and the other at 150, from.X is -50 and the way is -1. At equal X,
      // Z decides, so the two still part.
      way = (from.X != 0 ? from.X : from.Z) < 0 ? -1.f : 1.f;
    });
    return way;
  }

  void takeAim() {
    animation = Animations::Attack;
    Frame = Timer = 0;
    Velocity = {};
    const float quarters = GetRotationToPlayer() / MathHelper::PiOver2;  // up is 0, a quarter turn 1
    const bool isAside = std::abs(quarters) > 0.5f && std::abs(quarters) < 1.5f;
    // 0.3 shoots up, 1 and -1 aside, 1.8 down. One row serves both sides, mirrored for negative
    // turns.
    Row = isAside ? ShootsAside : std::abs(quarters) < 0.5f ? ShootsUp : ShootsDown;
    Se = isAside && quarters < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }
  void shoot() { shots::B_CanyonArrow({Position.X, 24, Position.Z + 8}, GetVelocityToPlayer(8)); }
};

ENEMY_KIND(CanyonArcher);

}  // namespace
