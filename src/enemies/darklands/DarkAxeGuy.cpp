/*
 * Runs a walker through idling, walking and attacking, with an axe that has a state of its own: in
 * hand, out or on its way back. An attack throws the axe on one frame and then holds its last one;
 * only catchAxe ends it, so there is no second axe in the air. While the axe is away, flyAxe runs
 * after act in each update and deals the damage. Axe positions are on the ground plane, so their Y
 * is the level's Z.
 */
#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Throws its axe far, and stands there with empty hands until that has come back. The helmet takes most of
// a blow; a hook tears it off.
class DarkAxeGuy final : public Enemy {
 public:
  explicit DarkAxeGuy(Vector3 at) : Enemy("DarkAxeGuy", at) {
    Health = 20;
    Size = {16, 16, 8};
    FrameSize = {38, 34};
    Center = {19, 29};
    DamageOffset = 136;
    puffOffset = 8;
    walksOn = 600;
    AttackTimer = Game1::Next(1200, 1800);
  }

  bool LoseHelmet() {
    if (isBareHeaded) return false;
    isBareHeaded = true;
    // Two rows of 34 further down the same pair of rows begins again without the helmet; the
    // DamageOffset of 136 clears all four.
    TextureOffset.Y = 68;
    return true;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    if (AttackTimer > 0) AttackTimer -= ms;
    act(ms);
    if (animation != Animations::Walk) VelocityToZero(0.4f);
    if (axe != Axe::InHand) flyAxe(ms);
    endUpdate(time);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // Interrupts a walk only; a throw goes on, as Attack has to last until the axe is caught.
    stop();
    // A blow of 3 is handed on as 3 with the helmet and as 6 without.
    Enemy::DamageMe(from, isBareHeaded ? 2 * damage : damage, force);
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override {
    Enemy::UnavoidableDamage(from, isBareHeaded ? 5 * damage : damage, force);
  }
  void CollisionPlayer() override {
    stop();
    Enemy::CollisionPlayer();
  }
  void Die() override {
    if (!endInDarkness()) return;
    if (axe != Axe::InHand) spawn<BlackSmokeA>(Vector3{axeAt.X, 24, axeAt.Y}, 3.f, false);
    if (!perhapsDropGem(Position)) Game1::dropItem(Position, 1, 25, "none");
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {304, 0}, Center, 6);
    if (axe == Axe::InHand) return;
    const Vector2 over = axeAt + besideAxe();
    DrawCall flying{.at = over - Vector2{0, 24},
                    .cell = {342, 0, 18, 18},
                    .rotation = axeRotation,
                    .origin = {9, 9},
                    .scale = Scale,
                    .effects = Se,
                    .depth = axeAt.Y + 0.1f + Zdepth};
    batch.Draw(Sprite, flying);
    batch.Draw(Sprite, {.at = flying.at,
                        .cell = {364, 0, 30, 30},
                        .colour = Color::White * 0.8f,
                        .rotation = axeRotation,
                        .origin = {15, 15},
                        .scale = Scale,
                        .depth = flying.depth});
    flying.at = over;
    flying.colour = Color::Black * 0.3f;
    flying.depth = Zdepth + 5.1f;
    batch.Draw(Sprite, flying);
  }

 private:
  enum class Animations { Idle, Walk, Attack };
  enum class Axe { InHand, Out, Back };
  enum { Walks, Throws };  // the rows of its sheet, and again without the helmet
  static constexpr int Stands = 7, EmptyHanded = 10;

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        // SecondTimer counts frames here, three of 250 ms, but milliseconds while walking, so rest
        // and walk both set it anew.
        if (frameIsOver(ms, 250) && ++SecondTimer >= 3) walk();
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        if (frameIsOver(ms, 80)) {
          Frame = (Frame + 1) % 8;
          if (SecondTimer < 0) rest();
        }
        if (GetDistanceToPlayer() < 360 && AttackTimer < 1) attack();
        return;
      case Animations::Attack:
        if (frameIsOver(ms, 80)) swing();
        return;
    }
  }

  void rest() {
    animation = Animations::Idle;
    Row = Walks;
    Frame = Stands;
    Timer = SecondTimer = 0;
  }
  void stop() {
    if (animation == Animations::Walk) rest();
  }
  void walk() {
    animation = Animations::Walk;
    Frame = 0;
    Velocity = GetNewVelocity(2);
    SecondTimer = Game1::Next(1500, 3000);
  }
  void attack() {
    animation = Animations::Attack;
    Row = Throws;
    Frame = Timer = 0;
    Velocity = {};
    facePlayer();
  }

  void swing() {
    ++Frame;
    if (Frame == 2) Game1::playSoundCue("hop_10");
    if (Frame == 3) facePlayer();
    // Reached once in each attack, about 560 ms after it began, because Frame only rises and then
    // stays at 10.
    if (Frame == 7) throwAxe();
    if (Frame > EmptyHanded) Frame = EmptyHanded;  // until he catches it
  }

  void throwAxe() {
    axe = Axe::Out;
    axeAt = lying(Position);
    // Aimed once, so she can still step out of its way.
    axeHeading = GetRotationToPlayer();
    axeSpeed = 11;
    Game1::playSoundCue(cue::HeavyCut);
  }
  void flyAxe(int ms) {
    if ((spinTimer += ms) > 40) {
      spinTimer = 0;
      axeRotation += MathHelper::PiOver4;
    }
    if ((whooshTimer += ms) > 250) {
      whooshTimer = 0;
      Game1::playSoundCue("slash_5");
    }
    if (axe == Axe::Out) {
      axeAt += Game1::AngleToVector(axeHeading) * (axeSpeed * Game1::TimeDelta);
      const bool meetsWall = ground::isWall(Game1::CurrentLevel->codeAt({axeAt.X, 0, axeAt.Y}));
      // From 11 down to 2 in steps of 0.15 takes about 60 updates. With TimeDelta at 1 that is
      // some 395 units, a little more than the 360 from which it attacks.
      if (axeSpeed > 2 && !meetsWall) {
        axeSpeed -= 0.15f;
      } else {
        turnBack();
      }
    } else {
      if (axeSpeed < 8) axeSpeed += 0.15f;
      // Steers for where he is now, so it finds him even if he has been pushed since. He catches
      // it at 48, so the two points need not meet.
      axeAt += axeAt.DirectionTo(lying(Position)) * (axeSpeed * Game1::TimeDelta);
      if (Vector2::Distance(axeAt, lying(Position)) < 48) catchAxe();
    }
    // It strikes on entering the circle of 48 round her, not in each update spent inside; leaving
    // and coming in again strikes again.
    const bool wasAtHer = isAtHer;
    isAtHer = Vector2::Distance(axeAt, lying(Game1::player->Position)) < 48;
    if (isAtHer && !wasAtHer) strikeHer();
  }
  // How far from its way it is seen, as it leaves his hand and comes back into it.
  Vector2 besideAxe() const {
    constexpr float Near = 144;
    const Vector2 hand{Se == SpriteEffects::None ? 64.f : -64.f, -8};
    // Full at his hand, half at 72 and gone from 144 on. Only the picture shifts; the hits go by
    // axeAt.
    return hand * std::max(0.f, 1 - Vector2::Distance(axeAt, lying(Position)) / Near);
  }
  // Her shield throws it back.
  void strikeHer() {
    Player& raze = *Game1::player;
    const Vector3 from{axeAt.X, 0, axeAt.Y};
    // Asked before the blow, which may change her animation.
    const bool meetsShield = isShield(raze.CurrentAnimation) && raze.looksTowards(from);
    raze.DamageMe(from, 2, 8, false);
    // On the way home turnBack would only slow it down to 1 again.
    if (meetsShield && axe == Axe::Out) turnBack();
  }
  void turnBack() {
    axe = Axe::Back;
    axeSpeed = 1;
  }
  void catchAxe() {
    axe = Axe::InHand;
    rest();
    AttackTimer = 2000;
    Game1::playSoundCue(cue::WoodGives);
  }

  Animations animation = Animations::Idle;
  bool isBareHeaded = false, isAtHer = false;
  Axe axe = Axe::InHand;
  Vector2 axeAt;
  float axeHeading = 0, axeSpeed = 0, axeRotation = 0;
  int spinTimer = 0, whooshTimer = 0;
};

ENEMY_KIND(DarkAxeGuy);

}  // namespace

ENEMY_STEP(DarkAxeGuy, LoseHelmet);
