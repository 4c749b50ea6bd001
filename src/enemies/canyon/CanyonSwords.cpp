/*
 * Runs an enemy that roams until the player is within 200, then stands, draws and slashes in a
 * loop of frames. swing() moves the frames and counts the loops in SecondTimer, while cut() does
 * the harm on each update of the slashing part. SecondTimer counts frames in Idle and milliseconds
 * in Walk, so draw() must clear it.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/projectiles/Arrow.h"
#include "enemies/canyon/Roamer.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Comes close, draws and whirls its blades, lunging after her. They cut her arrows out of the air, too.
class CanyonSwords final : public CanyonRoamer {
 public:
  explicit CanyonSwords(Vector3 at) : CanyonRoamer("CanyonSwords", at) {
    Health = 5;
    Size = {14, 16, 8};
    FrameSize = {38, 40};
    Center = {19, 26};
    DamageOffset = 80;
    puffOffset = 16;
    walksOn = 800;
    SecondTimer = Game1::Next(4);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    act(slowed(time));
    endUpdate(time);
    if (Health < 1) Die();
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {342, 0}, Center + Vector2{0, Position.Y / 4}, 4);
  }

 private:
  static constexpr int FirstSlash = 7, LastSlash = 10;
  static constexpr int Passes = 10;

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        VelocityToZero(0.15f);
        if (frameIsOver(ms, 250) && ++SecondTimer > 4) walk(0, 2, 2500);
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        if (frameIsOver(ms, 80)) step();
        return;
      case Animations::Attack:
        if (frameIsOver(ms, 60)) swing();
        // swing() may have ended the attack, and then nothing must be cut any more.
        if (animation == Animations::Attack && Frame >= FirstSlash) cut();
        return;
    }
  }

  void step() {
    if (Frame == 1) makeWalkDust();
    if (++Frame > 8) Frame = 1;
    if (SecondTimer < 0) rest();
    // Comes after rest() on purpose or not, it wins: near her, a walk that has just run out still
    // turns into an attack.
    if (GetDistanceToPlayer() < 200) draw();
  }
  void draw() {
    animation = Animations::Attack;
    Row = 1;
    Frame = Timer = SecondTimer = 0;
    Velocity = {};
  }

  void swing() {
    // Seven frames of 60 ms draw the blades. Then frames 7 to 10 repeat, 240 ms a pass, so ten
    // passes last 2.4 seconds.
    if (++Frame > LastSlash) {
      Frame = FirstSlash;
      if (++SecondTimer == Passes) return rest();
    }
    if (Frame == 8) Game1::playSoundCue("slash_6");
    if (Frame == 9) makeWalkDust();
    // Lunges on passes 0, 2, 4 and so on, and aims anew each time.
    if (Frame == 10 && SecondTimer % 2 == 0) Velocity = GetVelocityToPlayer(3);
  }
  void cut() {
    if (GetDistanceToPlayer() < 80) {
      Game1::player->DamageMe(Position, 2, 8, false);
      // A hit on pass 3 jumps to 8, which leaves at most two passes. On pass 9 the count stays, so
      // it is not prolonged.
      SecondTimer = std::max(SecondTimer, Passes - 2);  // that was enough
    }
    for (const Ref<Projectile>& shot : Game1::Projectiles) {
      auto* arrow = dynamic_cast<Arrow*>(shot.operator->());
      // Other kinds of shots give a null pointer in the cast and fly on.
      if (arrow && Vector2::Distance(lying(arrow->Position), lying(Position)) < 90) arrow->Die();
    }
  }
};

ENEMY_KIND(CanyonSwords);

}  // namespace
