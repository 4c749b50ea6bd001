#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "enemies/labyrinth/LabGuard.h"
#include "framework/Parse.h"
#include "state/Motion.h"

namespace {

// A soldier of the minotaurs, who lunges three times in a row. A hook tears his shield away. At court he
// stands guard until he is let go.
class LabMiniMino final : public LabGuard {
 public:
  explicit LabMiniMino(Vector3 at) : LabGuard("LabMiniMino", at, Walks, Stabs) {
    Health = 7;
    Size = {14, 20, 8};
    FrameSize = {42, 25};
    Center = {21, 19};
    DamageOffset = 100;
    ViewOffset = 462;
    puffOffset = 20;
    AttackTimer = Game1::Next(1000, 2000);
    Timer = Game1::Next(1000);
    for (const char* court : {"castle-minotaurThrone.tmx", "baseball.tmx", "labyrinth-forge.tmx"})
      forceIdle |= Game1::LevelName == court;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return (key == "forceIdle" && parse(value, forceIdle)) || (key == "swordDown" && parse(value, swordDown));
  }
  bool LoseShield() {
    if (TextureOffset.Y != 0) return false;
    TextureOffset.Y = WithoutShield;
    return true;
  }

  // He comes from beyond the picture's edge, and lands as if he had leapt from his place.
  void JumpIn() {
    constexpr float Middle = 1088, HalfWidth = 84, Flight = 47;  // updates in the air
    jumpingIn = true;
    forceIdle = false;
    AttackRadius = {1000, 1000};
    leap = {float(Game1::Next(7, 9)), 7, 0};
    if (Position.X > Middle) leap.X = -leap.X;
    const Rectangle view = Game1::CamRect0;
    const float start = Position.X > Middle ? std::max(Position.X, view.Right() + HalfWidth)
                                            : std::min(Position.X, view.X - HalfWidth);
    leap.X += (Position.X - start) / Flight;
    Position.X = start;
    Velocity = leap;
    faceVelocity();
    Game1::playSoundCue("hop");
  }
  void release(int delayMs) override {
    forceIdle = false;
    Timer = delayMs;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    if (AttackTimer > 0) AttackTimer -= ms;
    if (jumpingIn) {
      fly();
    } else {
      if (forceIdle)
        standGuard(ms);
      else if (DamageTimer < 1 && DazedTimer < 1)
        fight(ms);
      fall(0.3f, 8);
      Position.Y = std::min(Position.Y, 16.f);
      PositionPlusVelocities(0.4f);
    }
    BaseUpdate(time.ms, -1);
  }

  bool CanAttack() override { return !forceIdle; }
  bool actsInScenes() const override { return forceIdle || jumpingIn; }
  void DamageMe(Vector3 from, int damage, float force) override {
    if (!forceIdle) Enemy::DamageMe(from, suffers(damage), force);
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override {
    if (!forceIdle) Enemy::UnavoidableDamage(from, suffers(damage), force);
  }
  void PlayerCollision(Axis axis, int damage) override {
    if (!jumpingIn) Enemy::PlayerCollision(axis, damage);
  }
  void CollisionPlayer() override {
    if (animation == Animations::Walk) SecondTimer = 3000;
    while (animation == Animations::Attack && Frame < 8) Frame += 3;  // straight to the last lunge
    Player& raze = *Game1::player;
    raze.DamageMe(Position, 1, 8, false);
    if (raze.bubbleShieldTimer > 0) DamageMe(raze.Position, 1, 8);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {336, 25}, Center, 4);
  }

 private:
  static constexpr int Stabs = 2;           // the row
  static constexpr int WithoutShield = 25;  // so far below are the same pictures of him

  int suffers(int damage) const { return TextureOffset.Y == 0 ? damage : 2 * damage; }

  void standGuard(int ms) {
    Timer = (Timer + ms) % 1000;
    Row = swordDown ? Stabs : Walks;
    if (swordDown)
      Frame = 3;
    else
      breathe(9);
    VelocityToZero(0.2f);
    if (Position.X > float(32 * Game1::CurrentLevel->Width)) Se = SpriteEffects::FlipHorizontally;
  }

  // No blow ends it, or he would come down in the wall.
  void fly() {
    leap.Y -= 0.3f * Game1::TimeDelta;
    Position += leap * Game1::TimeDelta;
    damp(leap.X, 0.1f * Game1::TimeDelta, 0.1f);
    DamageVelocityToZero(0.4f);
    if (Position.Y < 0) land();
  }
  void land() {
    jumpingIn = false;
    Position.Y = 0;
    Velocity = {leap.X, 0, 0};
    Game1::playSoundCue("land");
    spawn<T_Shockwave>(Position, 32.f, 20.f, 8, 0.f, 0);
  }

  // --- Among others
  static constexpr int Near = 260;  // as far as his lunges carry him

  template <class Visit>
  void fellows(Visit visit) const {
    for (Enemy* other : Game1::CurrentLevel->Enemies)
      if (other != this && other->is("LabMiniMino") && other->CanAttack()) visit(*other);
  }
  // They come running all at once, but near her only one strikes at a time.
  bool isHisTurn() const override {
    bool isFree = true;
    fellows([&](const Enemy& other) {
      const bool isHeldUp = other.DamageTimer > 0 || other.DazedTimer > 0;
      if (other.Row == Stabs && !isHeldUp && other.GetDistanceToPlayer() < Near) isFree = false;
    });
    return isFree || GetDistanceToPlayer() >= Near;
  }
  Vector3 GetNewVelocity(float speed) override {
    const Vector3 way = Enemy::GetNewVelocity(speed);
    return playerInRadius() ? clearOfOthers(way, speed) : way;
  }
  // Each comes at her from another side.
  Vector3 clearOfOthers(Vector3 way, float speed) const {
    return (way.Normalized() + elbowRoom()).Normalized() * speed;
  }
  Vector3 elbowRoom() const {
    constexpr float Room = 280;
    Vector2 way;
    fellows([&](const Enemy& other) {
      const Vector2 apart = PositionV2() - other.PositionV2();
      way += apart.Normalized() * std::max(0.f, 2 - 2 * apart.Length() / Room);
    });
    return {way.X, 0, way.Y};
  }
  // Whoever has had his turn hops back for the next one.
  void makesRoom() {
    if (elbowRoom() == Vector3()) return;
    Velocity = clearOfOthers(-GetVelocityToPlayer(1), 5);
    Velocity.Y = 3;
  }

  void fight(int ms) {
    const bool stood = animation == Animations::Idle;
    act(ms);
    if (animation == Animations::Idle) breathe(9);
    if (stood && GetDistanceToPlayer() < 300) facePlayer();
  }
  // Lunge, strike, and back again.
  void attack() override {
    if (Frame == 1 || Frame == 4 || Frame == 7) {
      if (!isHisTurn()) return rest();
      Velocity = GetVelocityToPlayer(5);
      if (GetDistanceToPlayer() >= Near) Velocity = clearOfOthers(Velocity, 5);
      faceVelocity();
      kickUpDust(Position, Velocity, 28);
    }
    ++Frame;
    if (Frame == 3 || Frame == 6 || Frame == 9) {
      Rectangle blade = GetRectangle();
      const bool sideways = TextureOffset.X == 0;
      const bool back = sideways ? Se == SpriteEffects::FlipHorizontally : TextureOffset.X != ViewOffset;
      (sideways ? blade.X : blade.Y) += back ? -48 : 48;
      Player& raze = *Game1::player;
      if (blade.Intersects(raze.GetRectangle())) raze.DamageMe(Position, 2, 8, false);
    }
    if (Frame < 11) return;
    rest();
    AttackTimer = 3500;
    makesRoom();
  }

  bool forceIdle = false, swordDown = false, jumpingIn = false;
  Vector3 leap;  // his speed while he jumps in
};

ENEMY_KIND(LabMiniMino);

}  // namespace

ENEMY_STEP(LabMiniMino, LoseShield);
ENEMY_STEP(LabMiniMino, JumpIn);
