/*
 * Flies a small enemy through three states: it idles while its speed fades, flies off in a new
 * direction, and, once AttackTimer has run out and she is nearer than 200, hums and darts. Update
 * calls act, which moves the timers and frames and changes state through rest, flyOn and attack.
 * SecondTimer has two jobs: in Idle and Walk it is the time left in ms, in Attack it counts rounds
 * of the wings, so whoever changes the state must set it as well. The hovering is in the picture
 * alone: a tween moves height and leaves Position as it is.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Hovers about, hums, and darts at her. Its bite is worse than a blow.
class Mosquito final : public Enemy {
 public:
  explicit Mosquito(Vector3 at) : Enemy("Mosquito", at) {
    Health = 5;
    Size = {12, 17, 6};
    FrameSize = {32, 20};
    Center = {16, 11};
    DamageOffset = 20;
    ViewOffset = 274;
    puffOffset = 32;
    CollisionInts = {25};
    AttackTimer = Game1::Next(1000, 2000);
    lasting.tween(this, 0.5f).to(height, 8).ease(Ease::SineInOut).reflect().forever();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    // From 100 upwards DamageTimer halts act, and with it AttackTimer, the frames and the state,
    // while the hovering goes on.
    if (DamageTimer < 100) act(slowed(time));
    endUpdate(time);
  }

  void CollisionPlayer() override {
    // The rest has to come first: if her bubble shield strikes back, DamageMe replaces it with a
    // shorter one and clears AttackTimer.
    rest(1000, 1500);
    Player& player = *Game1::player;
    player.DamageMe(Position, 2, 8, false);
    if (player.bubbleShieldTimer > 0) DamageMe(player.Position, 1, 8);
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    if (damage > 0) {
      rest(200, 500);
      AttackTimer = 0;
    }
    Enemy::DamageMe(from, damage, force);
  }
  void HitSomething() override { SecondTimer = std::min(SecondTimer, 2000); }

  void Draw(SpriteBatch& batch) override {
    draw(batch, {}, DamageHeight, 1, Position.Z);
    if (animation == Animations::Attack) {
      draw(batch, lying(Velocity) * -2, DamageOffset, 0.5f, Position.Z - 1);
      draw(batch, lying(Velocity) * -4, DamageOffset, 0.2f, Position.Z - 1);
    }
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {256, 0, 18, 8},
                        .colour = Color::Black * 0.3f,
                        .origin = {9, 2},
                        .depth = Zdepth + 8});
  }

 private:
  enum class Animations { Idle, Walk, Attack };

  void act(int ms) {
    if (AttackTimer > 0) AttackTimer -= ms;
    const bool stepped = frameIsOver(ms, 60);
    switch (animation) {
      case Animations::Idle:
        VelocityToZero(0.4f);
        if (stepped) Frame = (Frame + 1) % 4;
        if (timeIsUp(ms)) flyOn();
        return;
      case Animations::Walk:
        if (stepped) Frame = (Frame + 1) % 4;
        if (timeIsUp(ms)) rest(500, 1000);
        // Tested after the rest above, so if both fall together the attack wins.
        if (AttackTimer < 1 && GetDistanceToPlayer() < 200) attack();
        return;
      case Animations::Attack:
        if (!stepped || ++Frame <= 7) return;
        Frame = 4;
        // Frames 4 to 7 at 60 ms make a round of 240 ms. After the first it darts at her, and
        // after the fifth, some 1200 ms in, it rests.
        if (++SecondTimer == 1) Velocity = GetVelocityToPlayer(5);
        if (SecondTimer <= 4) return;
        rest(500, 1000);
        AttackTimer = 2000;
        return;
    }
  }

  void rest(int least, int below) {
    animation = Animations::Idle;
    Frame = Timer = 0;
    SecondTimer = Game1::Next(least, below);
  }
  void flyOn() {
    animation = Animations::Walk;
    Velocity = GetNewVelocity(1.5f);
    SecondTimer = Game1::Next(1500, 2500);
  }
  void attack() {
    animation = Animations::Attack;
    Frame = 4;
    Timer = SecondTimer = 0;
    Velocity = {};
    turnTo(Game1::player->Position - Position);
    Game1::playSoundCue(cue::BeesBuzz, Position);
  }

  void draw(SpriteBatch& batch, Vector2 offset, int top, float strength, float depth) const {
    batch.Draw(Sprite, {.at = lying(Position) + offset - Vector2{0, 32 + height},
                        .cell = {TextureOffset.X + Frame * 32, top, 32, 20},
                        .colour = Color::White * strength,
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + depth});
  }

  Animations animation = Animations::Idle;
  float height = 0;  // of its hovering
};

ENEMY_KIND(Mosquito);

}  // namespace
