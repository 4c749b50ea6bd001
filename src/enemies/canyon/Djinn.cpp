/*
 * Runs a floating enemy that roams and, when the player is near, throws two flames in one attack.
 * act() switches between Idle, Walk and Attack; during the attack SecondTimer counts waves of the
 * hands, and both the throws and the empty-handed picture are derived from it. The smoke tail and
 * the bobbing have clocks of their own and run on through all states. Bobbing changes the drawing
 * alone, not Position.
 */
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Drops.h"
#include "enemies/canyon/Roamer.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Floats over a wisp of smoke and throws two flames, one from each hand.
class Djinn final : public CanyonRoamer {
 public:
  explicit Djinn(Vector3 at) : CanyonRoamer("Djinn", at) {
    Health = 5;
    Size = {14, 16, 8};
    FrameSize = {32, 32};
    Center = {16, 30};
    DamageOffset = 80;
    puffOffset = 16;
    SecondTimer = Game1::Next(4);
    AttackTimer = Game1::Next(800, 2000);
    // Swings height between 0 and 12 for as long as it lives.
    lasting.tween(this, 4, 0.1f).to(height, 12).ease(Ease::SineInOut).reflect().forever();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    if ((tailTimer += ms) > 100) {
      tailTimer = 0;
      tailFrame = (tailFrame + 1) % 6;
    }
    if (AttackTimer > 0) AttackTimer -= ms;
    act(ms);
    // Without sideways speed it keeps its last direction, so the one chosen in attack() holds
    // while it stands and throws.
    if (Velocity.X != 0) lookTowards(Velocity.X);
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  void Die() override {
    if (Alive) perhapsDropGem(Position);
    Enemy::Die();
  }

  void Draw(SpriteBatch& batch) override {
    // The pictures with an empty hand lie in the top row, apart from the normal grid of frames.
    const Point picture = hasThrown() ? Point{emptyHand(), 0} : Point{Frame * 32, Row * 32};
    const DrawCall body = part({picture.X, picture.Y + DamageHeight, 32, 32}, Center, Position.Z);
    batch.Draw(Sprite, body);
    showThrough(batch, body);
    batch.Draw(Sprite, part({tailFrame * 32, 64 + DamageHeight, 32, 16}, {16, 11}, Position.Z - 1));
    drawShadow(batch, {160, 0}, {16, 25}, 4);
  }

 private:
  // It is drawn looking left.
  void lookTowards(float x) { Se = x > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None; }

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        VelocityToZero(0.1f);
        if (!frameIsOver(ms, 180)) return;
        if (++Frame > 4) {
          Frame = 0;
          ++SecondTimer;
        }
        // SecondTimer counts loops of five frames here. Starting from 0, it sets off after 1.8
        // seconds; the random start in the constructor makes this shorter.
        if (SecondTimer > 1) walk(2, 2.3f);
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        if (frameIsOver(ms, 80)) {
          Frame = (Frame + 1) % 5;
          if (SecondTimer < 0) rest();
        }
        if (AttackTimer < 1 && GetDistanceToPlayer() < 400) attack();
        return;
      case Animations::Attack:
        if (frameIsOver(ms, 100)) conjure();
        return;
    }
  }

  void attack() {
    animation = Animations::Attack;
    Row = 1;
    Frame = Timer = SecondTimer = 0;
    Velocity = {};
    lookTowards(Game1::player->Position.X - Position.X);
    Game1::playSoundCue(cue::DoorGivesWay, Position);
  }

  // It waves its hands four times. With the second and the fourth it throws.
  void conjure() {
    ++Frame;
    // The first wave ends after 400 ms, the next three after 200 ms each, so the flames fly at 600
    // and 1000 ms. After the fourth wave the frames run on to 8, and it rests at 1600 ms.
    if (Frame > 3 && SecondTimer <= 3) {
      Frame = 2;
      ++SecondTimer;
      if (SecondTimer % 2 == 0) throwFlame(SecondTimer == 2 ? -48 : 48);
    }
    if (Frame <= 7) return;
    rest();
    AttackTimer = Game1::Next(2500, 3500);
  }

  bool hasThrown() const {
    // True for the one frame after a throw, when SecondTimer is 2 or 4. Without the test for 0,
    // the first wave would show an empty hand too early.
    return animation == Animations::Attack && Frame == 2 && SecondTimer > 0 && SecondTimer % 2 == 0;
  }
  // Mirroring the picture swaps the hands, so the choice has to swap as well: the first throw
  // takes 192 unmirrored and 224 mirrored, the second the other way round.
  int emptyHand() const { return (SecondTimer == 2) == (Se == SpriteEffects::None) ? 192 : 224; }

  void throwFlame(float hand) {
    Game1::playSoundCue(cue::FlameLicks, Position);
    Game1::makeParticleExplosion_Circle(Position + Vector3{hand, 0, -80}, {255, 222, 0}, 10, 5, 0.15f);
    // Up to 10 of stray on X and Z against a speed of 7 makes the flames start off well beside the
    // line to her.
    const Vector3 stray{Game1::RandomFloat(-10, 10, 7), 4, Game1::RandomFloat(-10, 10, 7)};
    shots::B_DjinnFlame({Position.X, 64, Position.Z}, GetVelocityToPlayer(7) + stray, hand);
  }

  DrawCall part(Rectangle cell, Vector2 origin, float depth) const {
    return {.at = standing(Position) - Vector2{0, height},
            .cell = cell,
            .origin = origin,
            .scale = Scale,
            .effects = Se,
            .depth = Zdepth + depth};
  }

  int tailFrame = 0, tailTimer = 0;
  float height = 0;
};

ENEMY_KIND(Djinn);

}  // namespace
