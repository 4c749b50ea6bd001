/*
 * Runs an enemy that winds up near the player and then throws a long arm in a fixed direction. Two
 * clocks drive it: act counts slowed milliseconds for walking and winding up, while the arm
 * tweener runs on plain time and moves reach out and back. From punch() to armIsBack() the tween
 * callbacks alone lead the attack on, and armIsOut tells Update, Draw and Die that there is a
 * glove to hit with, to show or to blow away.
 */
#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "enemies/canyon/Roamer.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Its arm is a spring with a glove at the end: after some shadow boxing it shoots far out, through walls and
// all.
class CanyonBoxer final : public CanyonRoamer {
 public:
  explicit CanyonBoxer(Vector3 at) : CanyonRoamer("CanyonBoxer", at) {
    Health = 6;
    Size = {16, 16, 10};
    FrameSize = {38, 32};
    Center = {19, 23};
    DamageOffset = 128;
    puffOffset = 16;
    walksOn = 800;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    arm.Update(time.seconds);
    const int ms = slowed(time);
    if (AttackTimer > 0) AttackTimer -= ms;
    act(ms);
    // Tested on the way out and on the way back. Height plays no part, as the box is made from X
    // and Z alone.
    if (armIsOut && fistBox().Intersects(Game1::player->GetRectangle()))
      Game1::player->DamageMe(Position, 1, 8, false);
    if (animation != Animations::Walk) VelocityToZero(0.4f);
    endUpdate(time);
  }

  void Die() override {
    if (armIsOut) {
      spawn<SmokePuff>((shoulder + fistPosition()) / 2, 3.f);
      spawn<SmokePuff>(fistPosition(), 3.f);
    }
    CanyonRoamer::Die();
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {152, 16, 38, 16},
                        .colour = Color::White * 0.3f,
                        .origin = {19, 7},
                        .depth = Zdepth + 4});
    if (!armIsOut) return;
    const Vector3 fist = fistPosition();
    // Only downwards does it go across his front.
    const float side = direction.Z > 0.4f ? 1 : -1;
    // Near the body the glove is sorted just before or behind him. From a reach of 80 on it is
    // sorted by its own Z, like a thing that stands there.
    const float front = reach < 80 ? Position.Z + 2 * side : fist.Z;
    // The spring is fixed to the joint that is seen at his back, and starts there.
    const Vector2 hand = lying(fist) - Vector2{0, 16};
    const Vector2 joint = lying(Position) + Vector2{Se == SpriteEffects::None ? -20.f : 20.f, 0};
    const Vector2 spring = hand - joint;
    constexpr float Link = 32;
    // Starting half a link in centres the pictures on their stretch: a spring 100 long gets links
    // at 16, 48 and 80. Their depth stays below the glove's, so it covers them.
    for (float at = Link / 2; at < spring.Length(); at += Link)
      drawArm(batch, 144, joint + spring.Normalized() * at, spring, std::min(Position.Z + side, front - 1));
    drawArm(batch, 160, hand, lying(direction), front);
  }

 private:
  static constexpr int Punches = 2;  // the row
  static constexpr int Thrown = 4;   // the frame
  static constexpr float Longest = 300;

  Vector3 fistPosition() const { return shoulder + direction * (reach * Game1::TimeDelta); }
  Rectangle fistBox() const {
    const Vector3 fist = fistPosition();
    return {toInt(fist.X) - 20, toInt(fist.Z) - 15, 40, 30};
  }

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (frameIsOver(ms, 100) && ++SecondTimer > 2) walk(0);
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        if (frameIsOver(ms, 80)) {
          Frame = !Frame;
          if (SecondTimer < 0) rest();
        }
        if (AttackTimer < 1 && GetDistanceToPlayer() < 400) windUp();
        return;
      case Animations::Attack:
        if (armIsOut) {
          // He may still slide after a bump, so the shoulder is taken anew and the whole arm moves
          // along with him. The frame stays at Thrown meanwhile.
          shoulder = Position + shoulderOffset;
        } else if (frameIsOver(ms, 100) && ++Frame > 2) {
          facePlayer();
          // SecondTimer counts the feints here. The first takes 300 ms, the later rounds 200 ms
          // each, so the punch comes after 900 ms. Leaving at once keeps Thrown from being
          // overwritten by Frame = 1 below.
          if (SecondTimer == 3) return punch();
          if (SecondTimer != 1) Game1::playSoundCue(cue::SneezeBegins, Position);
          ++SecondTimer;
          Frame = 1;
        }
        return;
    }
  }

  void windUp() {
    animation = Animations::Attack;
    Row = Punches;
    Frame = Timer = SecondTimer = 0;
    facePlayer();
  }
  void punch() {
    Game1::playSoundCue(cue::SmallWhoosh, Position);
    Frame = Thrown;
    // Relies on the facePlayer() just before in act, which settles the side the arm comes from.
    shoulderOffset = {Se == SpriteEffects::None ? -32 : 32, 0, 0};
    shoulder = Position + shoulderOffset;
    // Taken once, so she can step out of the line while the arm is on its way.
    direction = GetVelocityToPlayer(1);
    armIsOut = true;
    reach = 1;
    arm.tween(this, 0.8f).to(reach, Longest).ease(Ease::SineOut).then(this, &CanyonBoxer::pullBack);
  }
  void pullBack() {
    arm.tween(this, 0.8f).to(reach, 0).ease(Ease::SineInOut).then(this, &CanyonBoxer::armIsBack);
  }
  void armIsBack() {
    armIsOut = false;
    // The pause starts when the glove is home, not when it was thrown, and Update counts it down
    // in whatever state he is.
    AttackTimer = 3000;
    rest();
  }

  // Its pictures point up.
  void drawArm(SpriteBatch& batch, int column, Vector2 at, Vector2 along, float depth) const {
    batch.Draw(Sprite, {.at = at,
                        .cell = {column, DamageHeight, 16, 16},
                        .rotation = Game1::VectorToAngle(along),
                        .origin = {8, 8},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + depth});
  }

  Tweener arm;  // neither a bump nor slow motion holds it up
  bool armIsOut = false;
  Vector3 shoulder, shoulderOffset, direction;
  float reach = 0;
};

ENEMY_KIND(CanyonBoxer);

}  // namespace
