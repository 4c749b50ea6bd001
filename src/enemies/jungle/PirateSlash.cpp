#include "enemies/jungle/Pirate.h"
#include "framework/SpriteBatch.h"
#include "game/motion.h"
#include "player/Player.h"

namespace {

// Swings his cutlass three times, or until he has hit her.
class PirateSlash final : public Pirate {
 public:
  explicit PirateSlash(Vector3 at) : Pirate("PirateSlash", at, {128, 0, 80}) {
    Health = 5;
    FrameSize = {48, 25};
    Center = {24, 20};
    DamageOffset = 68;
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    if (damage > 0) {
      rest(200, 500);
      AttackTimer = 0;
    }
    Enemy::DamageMe(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    if (animation == Animations::Walk) return Pirate::Draw(batch);
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {Frame * 48, 25 + DamageHeight, 48, 43},
                        .origin = {24, 29},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
    drawWater(batch);
  }

 private:
  static constexpr int Swings = 3;

  void stepWalk() override {
    if (++Frame > 7) {
      Frame = 0;
      if (GetDistanceToPlayer() < 300) Velocity = GetVelocityToPlayer(2);
    }
    if (standsStill()) Velocity = GetNewVelocity(2);
  }

  void stepAttack() override {
    if (Frame == 2) {
      Game1::playSoundCue("slash_3", Position);
      Velocity = GetVelocityToPlayer(6);
    }
    ++Frame;
    if (Frame >= 3 && Frame <= 5) cut();
    if (Frame <= 7) return;
    Frame = 0;
    facePlayer();
    if (++SecondTimer >= Swings) endAttack();
  }
  // From above his head down before him.
  void cut() {
    constexpr Rectangle sweep[] = {{-32, -80, 64, 80}, {0, -70, 80, 70}, {0, 0, 70, 60}};
    if (!reaches(sweep[Frame - 3])) return;
    Game1::player->DamageMe(Position, 1, 8, false);
    DamageMe(Game1::player->Position, 0, 4);
    SecondTimer = Swings;
  }
};

ENEMY_KIND(PirateSlash);

}  // namespace
