/*
 * Cycles through idling, walking, vanishing, appearing and attacking, with start setting
 * animation, row and frame and clearing both timers at every change. A walk close to her becomes a
 * vanishing; the end of that moves the body, plays the same row backwards and then leads to a
 * lunge or a rest. The new place is found by trying: fits really moves Position, and its caller
 * puts it back if no spot will do. A blow can also set off the vanishing, whatever the swordsman
 * was doing.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// Vanishes in a flash, shows up behind her and lunges. A blow often makes it vanish at once.
class DarkSwordGuy final : public Enemy {
 public:
  explicit DarkSwordGuy(Vector3 at) : Enemy("DarkSwordGuy", at) {
    Health = 8;
    Size = {14, 16, 8};
    FrameSize = {48, 36};
    Center = {24, 24};
    DamageOffset = 108;
    puffOffset = 24;
    walksOn = 500;
    AttackTimer = Game1::Next(1200, 1800);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (DamageTimer < 1) act(slowed(time));
    if (animation != Animations::Walk) VelocityToZero(0.4f);
    endUpdate(time);
  }

  // False on frames 3 to 5 of the vanishing row, going and coming, about 360 ms together. The
  // shadow goes by the same answer.
  bool CanAttack() override { return Row != Vanishes || Frame <= 2; }
  void DamageMe(Vector3 from, int damage, float force) override {
    Enemy::DamageMe(from, damage, force);
    if (damage > 0 && Game1::Next(10) > 5) {
      vanish();
      // Set after vanish, which clears it; it holds the first frame for about 160 ms instead of
      // 60.
      Timer = -100;
    } else {
      rest();
      // Already past the 3 that Idle counts to, so the first frame of 250 ms ends the rest.
      SecondTimer = 5;  // it walks on at once
    }
  }
  void CollisionPlayer() override {
    // A lunge that touches her plays on to its end, though it loses its speed.
    if (animation != Animations::Attack) rest();
    Velocity = {};
    Enemy::CollisionPlayer();
  }
  void Die() override {
    if (endInDarkness()) Game1::dropItem(Position, 1, 25, "none");
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    if (CanAttack()) drawShadow(batch, {192, 0}, Center, 5);
  }

 private:
  enum class Animations { Idle, Walk, TeleportIn, TeleportOut, Attack };
  enum { Walks, Vanishes, Slashes };  // the rows of its sheet

  void act(int ms) {
    if (AttackTimer > 0) AttackTimer -= ms;
    switch (animation) {
      case Animations::Idle:
        if (frameIsOver(ms, 250) && ++SecondTimer >= 3) walk();
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        if (frameIsOver(ms, 80)) {
          Frame = (Frame + 1) % 4;
          if (SecondTimer < 0) rest();
        }
        if (GetDistanceToPlayer() >= 400 || AttackTimer > 0) return;
        vanish();
        Game1::playSoundCue(cue::BigWhoosh);
        return;
      case Animations::TeleportOut:
        // Frame 6 is not drawn: appear sets 5 in the same update, and the count goes down from
        // there.
        if (frameIsOver(ms, 60) && ++Frame == 6) appear();
        return;
      case Animations::TeleportIn:
        if (!frameIsOver(ms, 60) || --Frame >= 0) return;
        if (GetDistanceToPlayer() < 200)
          strike();
        else
          rest();
        return;
      case Animations::Attack:
        if (frameIsOver(ms, 80)) slash();
        return;
    }
  }

  void start(Animations what, int row, int frame) {
    animation = what;
    Row = row;
    Frame = frame;
    Timer = SecondTimer = 0;
  }
  void rest() { start(Animations::Idle, Walks, 0); }
  void walk() {
    start(Animations::Walk, Walks, 0);
    Velocity = GetNewVelocity(2);
    SecondTimer = Game1::Next(1500, 3000);
  }
  void vanish() {
    start(Animations::TeleportOut, Vanishes, 0);
    Velocity = {};
    flash();
  }
  void appear() {
    // Without room it appears where it vanished, and it can still lunge if she is within 200; the
    // pause holds back the next vanishing.
    if (!moveBesideHer()) AttackTimer = 2000;
    start(Animations::TeleportIn, Vanishes, 5);
    flash();
    Game1::playSoundCue(cue::BigWhoosh);
    facePlayer();
  }
  void strike() {
    start(Animations::Attack, Slashes, 1);
    Game1::playSoundCue(cue::HeavyCut);
  }

  void slash() {
    ++Frame;
    // Counted from frame 1, the lunge comes after about 80 ms, the cut after 160 and the end after
    // 400.
    if (Frame == 2) Velocity = GetVelocityToPlayer(8);
    if (Frame == 3) {
      const bool left = Se == SpriteEffects::FlipHorizontally;
      const Rectangle blade{toInt(Position.X) - (left ? 90 : 0), toInt(Position.Z) - 25, left ? 80 : 90, 50};
      Player& raze = *Game1::player;
      if (blade.Intersects(raze.GetRectangle())) raze.DamageMe(Position, 1, 8, false);
    }
    if (Frame < 6) return;
    rest();
    AttackTimer = 2000;
  }

  // Behind her if there is room, else anywhere near. False if it must stay.
  bool moveBesideHer() {
    const Vector3 before = Position, her{Game1::player->Position.X, 0, Game1::player->Position.Z};
    // Beyond her as seen from where it stood: from X 100 with her at 300 it tries 390 first, then
    // 210, then 64 to either side in depth.
    const float behind = her.X > before.X ? 90 : -90;
    const float deeper = float(Game1::Next(-12, 13));
    for (Vector3 offset : {Vector3{behind, 0, deeper}, {-behind, 0, deeper}, {0, 0, 64}, {0, 0, -64}})
      if (fits(her + offset)) return true;
    // The last failed try has left Position at a spot that is not free.
    Position = before;
    return false;
  }
  // It shuns even grass, which she would not.
  bool fits(Vector3 at) {
    constexpr int Blocked[] = {1, 19, 21, 22, 25, 27, 28, 37, 40};
    // Has to come before GetRectangle, so that the body is measured at the new spot. On success
    // this is already the move itself.
    Position = at;
    const Level& level = *Game1::CurrentLevel;
    const Rectangle body = GetRectangle();
    bool isFree = true;
    // One hit is enough: isFree does not turn true again, and later rectangles are no longer
    // compared.
    const auto meet = [&](Rectangle other) { isFree = isFree && !other.Intersects(body); };
    level.walls(at, 1, body, Blocked, meet);
    for (Rectangle scenery : level.Coll_Anims) meet(scenery);
    for (const LevelObject* thing : level.LevelObjects)
      if (thing->Collidable) meet(thing->GetRectangle());
    for (const Enemy* other : level.Enemies)
      if (other != this) meet(other->GetRectangle());
    for (Puppet* actor : Game1::LOPuppets) meet(actor->GetRectangle());
    if (Game1::CutSceneController)
      for (Puppet* actor : Game1::CutSceneController->puppets) meet(actor->GetRectangle());
    return isFree;
  }

  void flash() const {
    const Vector3 middle = Position + Vector3{0, 30, 0};
    Game1::makeParticleExplosion_Circle(middle, Color::White, 10, 5, 0.25f);
    Game1::makeLightOrb(middle, 10, 0.5f, 0, 4);
  }

  Animations animation = Animations::Idle;
};

ENEMY_KIND(DarkSwordGuy);

}  // namespace
