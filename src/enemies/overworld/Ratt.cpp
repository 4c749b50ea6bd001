/*
 * AttackTimer is the clock of its thoughts: below 600 it stands, up to 1000 it may paw, at 1000 it
 * decides, and from there to 2000 it ambles. A charge is marked by Frame instead, from FirstCharge
 * on, and stops that clock until the last picture is over. Above the ground Update does nothing
 * but let it fall, so it cannot think or charge before it lands.
 */
#include "core/effects/Bursts.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// A large rat with horns. It stands and thinks, then paws the ground and charges, or ambles on if nobody is
// near. Some drop from above.
class Ratt final : public Enemy {
 public:
  explicit Ratt(Vector3 at) : Enemy("Ratt", at) {
    Health = 4;
    Size = {14, 15, 8};
    FrameSize = {32, 32};
    Center = {16, 18};
    DamageOffset = 32;
    ViewOffset = 384;
    puffOffset = -16;
    AttackTimer = Game1::Next(800);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (Position.Y > 0) return fall();
    act(slowed(time));
    endUpdate(time);
  }

  void CollisionPlayer() override {
    Enemy::CollisionPlayer();
    // A touch while it stands or ambles leaves its clock alone; a charge is broken off and the
    // clock starts again.
    if (Frame < FirstCharge) return;
    AttackTimer = 0;
    stand();
    facePlayer();
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {352 + TextureOffset.X, 0}, Center, Position.Z - 2);
  }

 private:
  static constexpr int Paws = 600, Decides = 1000, Stops = 2000;  // of AttackTimer
  static constexpr int FirstCharge = 2, LastCharge = 10;

  void fall() {
    if (Velocity.Y > -12) Velocity.Y -= 0.5f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y > 0) return;
    Position.Y = Velocity.Y = 0;
    bounce(4.2f, 0.2f, 1);
    spawn<Shockwave>(Position, 0.f, 6, 0);
  }

  void act(int ms) {
    if (DazedTimer > 0) {
      // The clock is pinned here while it is dazed, so on waking it has 100 ms before it can paw
      // and 500 before it decides. stand also ends a charge, since it sets Frame to 0.
      AttackTimer = 500;
      return stand();
    }
    if (Frame >= FirstCharge) {
      // Pictures 2 to 10 at 80 ms each make a charge of 720 ms.
      if (!frameIsOver(ms, 80) || ++Frame <= LastCharge) return;
      AttackTimer = Game1::Next(800);
      return stand();
    }
    // Taken before the clock moves on, so that decide runs once, on the tick that crosses 1000.
    // Going from 990 to 1006 decides; the next tick finds 1006 and ambles or, if decide began a
    // charge, goes on with that.
    const bool hadDecided = AttackTimer >= Decides;
    AttackTimer += ms;
    if (hadDecided)
      amble(ms);
    else if (AttackTimer >= Decides)
      decide();
    else
      threaten();
  }

  void stand() {
    Velocity = {};
    Frame = Timer = 0;
  }
  void threaten() {
    stand();
    if (AttackTimer < Paws || !noticesPlayer()) return;
    facePlayer();
    // stand has just cleared Frame, so the picture comes from the clock: 0 at 600, 1 at 700, 0
    // again at 800.
    Frame = AttackTimer / 100 % 2;
  }
  void amble(int ms) {
    // Any value from this draw lies below Decides, so the next tick goes to threaten, which stops
    // it.
    if (AttackTimer > Stops) AttackTimer = Game1::Next(-250, 500);
    if (Velocity == Vector3{}) {
      Frame = 0;
    } else if (frameIsOver(ms, 80)) {
      // This must stay at 0 or 1, because 2 would count as a charge.
      Frame = !Frame;
      if (Frame == 0) Game1::playSoundCue(cue::Scurry, Position);
    }
  }

  void decide() {
    if (noticesPlayer()) {
      Velocity = GetVelocityToPlayer(5);
      Frame = FirstCharge;
      Timer = 0;
      return;
    }
    // Starting between 1000 and 1800, the walk lasts 200 to 1000 ms until Stops.
    AttackTimer = Game1::Next(Decides, 1800);
    const float speed = Game1::RandomFloat(300, 400, 100);
    if (GetAttackRectangle().Contains(toInt(Position.X), toInt(Position.Z))) {
      Velocity = anyWay(speed);
      bounce(4.4f, 0.1f, 1);
      return;
    }
    const Vector2 home = lying(StartPosition) - lying(Position);
    const Vector2 way =
        Game1::AngleToVector(Game1::VectorToAngle(home) + Game1::RandomFloat(-50, 50, 500)) * speed;
    // The ground is X and Z, so the flat vector's Y becomes Z.
    Velocity = {way.X, 0, way.Y};
  }
};

ENEMY_KIND(Ratt);

}  // namespace
