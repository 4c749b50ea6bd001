/*
 * A thrower who keeps his distance and is open to blows unless his shield is out. Once his arms
 * are pumped, fight first checks how near the player is, which can break off whatever he does, and
 * then act advances the current animation. Idle cycles end in decide, which picks a throw, a walk
 * or more idling. The rocks he throws are ordinary level objects, so they are found again by kind
 * and Row, both to limit their number and to destroy them when he dies.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "enemies/tournament/Opponent.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace {

// Throws rocks from afar and hides behind his shield when she comes near: his own rocks beat him.
class Tourn_RockGuy final : public Opponent {
 public:
  explicit Tourn_RockGuy(Vector3 at) : Opponent("Tourn_RockGuy", at) {
    Health = 3;
    Size = {14, WalksOut, 8};
    Position.Y = 20;
    puffOffset = 32;
    DamageOffset = 102;
    Se = SpriteEffects::None;  // unlike the others, he is drawn looking left
  }

  void Update(GameTime time) override {
    Opponent::Update(time);
    // He dies only when the push of the last blow has nearly run out, so he is first seen sliding
    // away.
    if (Health <= 0 && std::abs(DamageVelocity.X) < 4 && std::abs(DamageVelocity.Z) < 4) Die();
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // Only the raised shield protects him. While it is being put away, in ShieldIn, a blow counts.
    if (animation == Animations::ShieldOut) return bounce(4.2f, 0.2f, 1);
    Enemy::DamageMe(from, damage, force - 1);
    rest(-1);
    Frame = 1;
  }

  void Die() override {
    if (!Alive) return;
    for (LevelObject* rock : Game1::CurrentLevel->LevelObjects) {
      if (!isRock(*rock)) continue;
      rock->Alive = false;
      spawn<SmokePuff>(rock->Position);
      scatter(rock->Position, 4, 270, 272, 4, 7, 3, 6);
    }
    Opponent::Die();
  }

  void Draw(SpriteBatch& batch) override {
    const Look shadow{{256, 32}, {32, 32}, {16, 21}};
    const int row = animation == Animations::Walk ? 32 : 0;
    // For the first half of frame 3 the picture of the release is shown, just after throwRock has
    // run at the end of frame 2.
    const int swing = Frame == 3 && Timer < 50 ? LetsGo : Frame;
    if (animation == Animations::Throw)
      draw(batch, {{48 * swing, 64}, {48, 38}, {24, 26}}, shadow, 6);
    else
      draw(batch, {{32 * Frame, DamageHeight + row}, {32, 32}, {16, 19}}, shadow, 6);
  }

 private:
  enum class Animations { Idle, Walk, ShieldOut, ShieldIn, Throw };
  enum { RockRow = 23 };  // among the things that she can lift
  enum { LetsGo = 6 };    // the picture in which the rock leaves his hand

  static bool isRock(const LevelObject& thing) {
    return thing.is("PickUpableGeneric") && thing.Row == RockRow;
  }

  // Nothing in fight slows him down, so Velocity has to be cleared here or he would drift on while
  // idle.
  void rest(int idleCycles) {
    animation = Animations::Idle;
    Velocity = {};
    Frame = 0;
    SecondTimer = idleCycles;
  }

  void wait(int ms) override {
    animation = Animations::Idle;
    if (frameIsOver(ms, 200)) Frame = !Frame;
  }

  void walk(int ms) override { stride(ms, 7); }

  void stride(int ms, int secondStep) {
    animation = Animations::Walk;
    if (!frameIsOver(ms, 100)) return;
    if (Frame == 2 || Frame == secondStep) Game1::playSoundCue(cue::GiantStep);
    Frame = (Frame + 1) % 8;
  }

  void fight(int ms) override {
    if (!armPumped) {
      pumpArms(ms);
    } else {
      // The shield goes up at 139 but is put away beyond 150. At 145 it stays as it is, so she
      // cannot make it flicker by standing at the edge.
      if (GetDistanceToPlayer() <= 139 && animation != Animations::ShieldOut) {
        animation = Animations::ShieldOut;
        Frame = 1;
        Velocity = {};
      }
      if (DamageTimer <= 1) act(ms);
    }
    PositionPlusVelocities(0.4f);
  }

  void pumpArms(int ms) {
    animation = Animations::Idle;
    // The pumping runs from frame 6 to 11. A blow in the meantime sets Frame to 1, and so it
    // begins again at 6.
    Frame = std::max(Frame, 6);
    if (!frameIsOver(ms, 100) || ++Frame <= 11) return;
    armPumped = true;
    rest(SecondTimer);
  }

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (!frameIsOver(ms, 160)) return;
        Frame = !Frame;
        // A cycle is counted when Frame returns to 0. From rest(-1) it takes three of them, six
        // frames of 160 ms; starting at Frame 1, as after a blow, five frames.
        if (Frame == 0 && ++SecondTimer >= 2) decide();
        return;
      case Animations::Walk:
        stride(ms, 6);
        if (DistanceTo(desiredPosition) > 8) {
          const Vector2 way =
              Game1::AngleToVector(Game1::VectorToAngle(lying(desiredPosition) - lying(Position))) * 3;
          Velocity = {way.X, 0, way.Y};
        } else {
          rest(-2);
          Frame = 1;
          Timer = 0;
        }
        return;
      case Animations::ShieldOut:
        if (Frame <= 4 && frameIsOver(ms, 70)) {
          if (Frame == 1) Game1::playSoundCue("slash_11");
          if (Frame == 4) Game1::playSoundCue("ding_4");
          ++Frame;
        }
        if (GetDistanceToPlayer() > 150) animation = Animations::ShieldIn;
        return;
      case Animations::ShieldIn:
        if (!frameIsOver(ms, 80)) return;
        if (Frame == 5) Game1::playSoundCue("ding_4");
        if (Frame == 2) Game1::playSoundCue("slash_11");
        // Plays the frames of ShieldOut backwards from wherever it had got to, so a shield that
        // was only half raised is away sooner.
        if (Frame-- <= 1) rest(-1);
        return;
      case Animations::Throw:
        if (!frameIsOver(ms, 100)) return;
        if (Frame == 0) Game1::playSoundCue("slash_11");
        if (Frame == 1) Game1::playSoundCue("hop_5");
        if (Frame == 2) throwRock();
        if (++Frame > 5) rest(-1);
        return;
    }
  }

  // He walks about more often than he throws, and never litters the arena.
  void decide() {
    SecondTimer = 0;
    const int rocks = rocksInArena();
    // Two throws never follow each other directly. With no rock in the arena he throws at the
    // second decision after a throw. If one to four lie there, didntThrowCount must first reach 4,
    // which makes it the fifth. With five or more he does not throw.
    if ((rocks == 0 || didntThrowCount > 3) && rocks <= 4 && !justThrew) {
      didntThrowCount = 0;
      justThrew = true;
      animation = Animations::Throw;
      const float ahead = Game1::player->Position.X - Position.X;
      if (ahead != 0) Se = ahead > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
      return;
    }
    justThrew = false;
    ++didntThrowCount;
    // Staying put leaves him in Idle with SecondTimer at 0, so he decides again two cycles later.
    if (Game1::Next(10) > 4) return;
    animation = Animations::Walk;
    Frame = 0;
    desiredPosition = anotherPlace();
  }

  static int rocksInArena() {
    int count = 0;
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      const Vector3 at = thing->Position;
      // Rocks outside this rectangle do not count, so they do not keep him from throwing.
      count += isRock(*thing) && at.X > 350 && at.X < 1050 && at.Z > 350 && at.Z < 750;
    }
    return count;
  }

  Vector3 anotherPlace() const {
    // The places lie at X 500 to 900, a hundred apart, and he picks a neighbour of the one he is
    // at. The limits are 10 below each hundred because he stops up to 8 short: coming from the
    // left to 600 he may stand at 592, which still counts as 600.
    if (Position.X < 590) return {600, 0, 420};
    if (Position.X >= 890) return {800, 0, 420};
    const bool first = Game1::Next(10) < 5;
    if (Position.X < 690) return first ? Vector3{700, 0, 380} : Vector3{500, 0, 500};
    if (Position.X < 790) return {first ? 800.f : 600.f, 0, 420};
    return first ? Vector3{900, 0, 500} : Vector3{700, 0, 380};
  }

  void throwRock() {
    Game1::playSoundCue("throw_5");
    // Unflipped he looks left, so his drawn-back arm is 50 to the right.
    const float aside = Se == SpriteEffects::None ? 50 : -50;  // his arm is drawn back
    auto& rock = static_cast<PickUpableGeneric&>(
        Game1::CurrentLevel->place("PickUpableGeneric", Position + Vector3{aside, 20, 0}));
    rock.Row = RockRow;
    rock.Breakable = rock.Stopped = false;
    rock.CollWithPlayer = true;
    rock.overHead = 36;  // out of his raised hand
    rock.Size = {12, 16, 8};
    const int distance = GetDistanceToPlayer();
    const float speed = distance < 200 ? 12 : distance < 400 ? 14 : 16;
    const Vector3 target = Game1::player->Position;
    // Aimed from the rock and not from him, as it starts 50 beside him. The aim is taken once, at
    // where she stands now, so she can step aside.
    const Vector2 way =
        Game1::AngleToVector(Game1::VectorToAngle(lying(target) - lying(rock.Position))) * speed;
    rock.Velocity = {way.X, 6, way.Y};
  }

  Animations animation = Animations::Walk;
  bool armPumped = false;
  Vector3 desiredPosition;
  int didntThrowCount = 0;
  bool justThrew = false;
};

ENEMY_KIND(Tourn_RockGuy);

}  // namespace
