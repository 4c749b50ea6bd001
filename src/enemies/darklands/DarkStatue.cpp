/*
 * Wakes a statue once and then moves it between idling, walking and attacking; nothing here
 * returns to Wait. Timer has two uses: in Idle it counts down to the end of the pause, elsewhere
 * it drives the frames, where a negative value holds one longer. That is why setOff and attack
 * both clear it. AttackTimer runs in every state, and a blow starts only once it is down and the
 * player is near with no wall halfway.
 */
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Stone until somebody comes near. Then it walks, slowly, and its one blow is a heavy one.
class DarkStatue final : public Enemy {
 public:
  explicit DarkStatue(Vector3 at) : Enemy("DarkStatue", at) {
    Health = 25;
    Size = {16, 16, 12};
    FrameSize = {40, 40};
    Center = {20, 31};
    DamageOffset = 212;
    ViewOffset = 320;
    puffOffset = 16;
    walksOn = 500;
    GrappleOutcome = 0;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    if (AttackTimer > 0) AttackTimer -= ms;
    act(ms);
    // Where it strikes does not change on the way.
    const Point view = TextureOffset;
    endUpdate(time);
    // Put back after endUpdate, so the view from the start of the attack holds until its end.
    if (animation == Animations::Attack) TextureOffset = view;
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // Cuts short only a walk; a raised fist comes down all the same.
    if (animation == Animations::Walk) rest(100);
    Enemy::DamageMe(from, damage, force);
    // Comes after the base call, so that a push set there is weakened too.
    DamageVelocity = DamageVelocity * 0.7f;
  }
  // Neither a cart nor a bubble breaks it.
  void CollisionPlayer() override {
    // Ends a walk at its next step, with a pause of 1500 ms or more.
    SecondTimer = 0;
    Game1::player->DamageMe(Position, 1, 8, false);
  }

  void Draw(SpriteBatch& batch) override {
    drawShadow(batch, {320, 0}, Center, 5);
    if (animation == Animations::Wait || animation == Animations::Walk) return drawBody(batch, Position.Z);
    // There are four frames to a row of 66: frame 5 is the second in the lower row, which starts
    // at 80 + 66 = 146.
    DrawCall body{.at = standing(Position),
                  .cell = {TextureOffset.X + 73 * (Frame % 4), (Frame < 4 ? 80 : 146) + DamageHeight, 73, 66},
                  .origin = {36, 39},
                  .scale = Scale,
                  .effects = Se,
                  .depth = Zdepth + Position.Z};
    batch.Draw(Sprite, body);
    const bool strikesDown = TextureOffset.X == ViewOffset && Frame / 2 == 2;
    if (!strikesDown) return;
    // Its fist comes over her, but is not what she would have to be seen through.
    batch.record = nullptr;
    body.cell = {619, 146 + DamageHeight, 14, 16};
    body.origin = {10, Frame == 4 ? 3.f : 2.f};
    // Adding the reach draws the fist in front of her wherever it can hit her.
    body.depth += Reach;
    batch.Draw(Sprite, body);
  }

 private:
  enum class Animations { Wait, Idle, Walk, Attack };
  static constexpr int Reach = 130;

  void act(int ms) {
    switch (animation) {
      case Animations::Wait:
        wait(ms);
        return;
      case Animations::Idle:
        VelocityToZero(0.4f);
        if ((Timer -= ms) > 0) return;
        if (isOpenTo(150) && AttackTimer < 1)
          attack();
        else
          setOff();
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        if (frameIsOver(ms, 80)) step();
        if (isOpenTo(150) && AttackTimer < 1) attack();
        return;
      case Animations::Attack:
        VelocityToZero(0.2f);
        if (frameIsOver(ms, 80)) punch();
        return;
    }
  }

  void wait(int ms) {
    if (Frame == 0) {
      DamageVelocity = {};  // no blow moves so much stone
      if (!noticesPlayer()) return;
      Frame = 1;
      Game1::playSoundCue(cue::ChainFlies, Position);
    }
    if (!frameIsOver(ms, 100)) return;
    if (Frame == 3 || Frame == 6) Game1::playSoundCue(cue::HeavySettles, Position);
    ++Frame;
    // Holds the last frame for about 900 ms instead of 100, so waking takes some 1500 ms in all.
    if (Frame == 7) Timer = -800;
    if (Frame == 8) setOff();
  }
  void setOff() {
    animation = Animations::Walk;
    Row = 1;
    Frame = Timer = 0;
    Velocity = GetNewVelocity(2);
    SecondTimer = Game1::Next(1500, 3000);
  }
  void rest(int ms) {
    animation = Animations::Idle;
    Row = Frame = SecondTimer = 0;
    Timer = ms;
  }
  void step() {
    // A walk that has come to a stop gets a new direction at the next step.
    if (standsStill()) Velocity = GetNewVelocity(2);
    if (Frame == 1 || Frame == 5) {
      Game1::playSoundCue(cue::HeavySettles, Position);
      makeWalkDust();
      makeWalkDust();
    }
    Frame = (Frame + 1) % 8;
    if (SecondTimer < 1) rest(Game1::Next(1500, 2000));
  }

  void attack() {
    animation = Animations::Attack;
    Frame = Timer = SecondTimer = 0;
    facePlayer();
  }
  // She is so near, and no wall is between them.
  bool isOpenTo(int distance) const {
    // Looks at one point only: with the statue at X 100 and her at X 200, the ground at 150
    // decides.
    const Vector3 between = (Position + Game1::player->Position) / 2;
    return GetDistanceToPlayer() < distance && Game1::CurrentLevel->codeAt(between) != ground::Wall;
  }
  void punch() {
    ++Frame;
    if (Frame == 1) Game1::playSoundCue(cue::WoodGives, Position);
    if (Frame == 2) Timer = -500;  // there is time to run from the raised fist
    if (Frame == 3) {
      Game1::playSoundCue("roundHouse_charged", Position);
      Velocity = GetVelocityToPlayer(9);
    }
    // Either frame can hit and each asks anew, so whoever gets beyond 130 in time is spared.
    if ((Frame == 4 || Frame == 5) && isOpenTo(Reach)) {
      Player& raze = *Game1::player;
      Game1::makeParticleExplosion(raze.Position, Color::White, 20, 8, 0.2f);
      raze.DamageMe(Position, 4, 12, false);
    }
    if (Frame < 8) return;
    // Outlasts the pause set below, so it has to walk again before its next blow.
    AttackTimer = 3000;
    rest(Game1::Next(1500, 2000));
  }

  Animations animation = Animations::Wait;
};

ENEMY_KIND(DarkStatue);

}  // namespace
