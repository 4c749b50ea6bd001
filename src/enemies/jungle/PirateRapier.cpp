#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/world/Level.h"
#include "enemies/jungle/Pirate.h"
#include "state/Motion.h"

namespace {

// He seeks a place beside her, lunges and stabs, and steps back before he tries again.
class PirateRapier final : public Pirate {
 public:
  explicit PirateRapier(Vector3 at) : Pirate("PirateRapier", at, {150, 0, 70}) {
    Health = 6;
    FrameSize = {64, 28};
    Center = {32, 22};
    DamageOffset = 56;
    facePlayer();
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    rest(200, 600);
    justAttacked = 0;
    Enemy::DamageMe(from, damage, force);
  }
  void HitSomething() override {
    SecondTimer = std::min(SecondTimer, 4000);
    if (detour > 0) return;
    detour = 5;
    aside = Game1::Next(2) == 0 ? MathHelper::PiOver2 : -MathHelper::PiOver2;
  }

  float GetNewRotation() override {
    if (!playerInRadius()) return Pirate::GetNewRotation();
    const Vector3 her = Game1::player->Position;
    const float beside = her.X < Position.X ? Spot : -Spot;
    Vector2 spot{her.X + beside, her.Z};
    if (isTaken(spot)) spot += spot.DirectionTo(PositionV2()) * Apart;
    const float way = Game1::VectorToAngle(spot - PositionV2());
    return detour > 0 ? way + aside : way;
  }

 private:
  static constexpr float Spot = 84;    // from her, where he lunges from
  static constexpr float Apart = 100;  // from there, where others wait for their turn
  static constexpr int Near = 140;     // so near he keeps his eyes on her
  static constexpr int TooNear = 120;  // unless he may attack again

  // By somebody who is nearer to it.
  bool isTaken(Vector2 spot) const {
    const float away = std::min(Vector2::Distance(PositionV2(), spot), Spot);
    for (const Enemy* other : Game1::CurrentLevel->Enemies)
      if (other->is("PirateRapier") && Vector2::Distance(other->PositionV2(), spot) < away) return true;
    return false;
  }

  bool isLevelWithHer() const { return std::abs(Game1::player->Position.Z - Position.Z) < 16; }
  void look() override {
    faceVelocity();
    if (GetDistanceToPlayer() < Near) facePlayer();
  }

  void setOut() override {
    Pirate::setOut();
    --justAttacked;
    SecondTimer = playerInRadius() ? Game1::Next(7000, 11000) : Game1::Next(2000, 3000);
  }
  void stepWalk() override {
    if (standsStill()) Velocity = GetNewVelocity(2);
    ++Frame;
    if (Frame == 3) --justAttacked;
    if (Frame == 4 || Frame == 9) think();
    if (Frame > 8) Frame = 1;
  }
  void think() {
    if (detour > 0) --detour;
    if (playerInRadius())
      Velocity = GetNewVelocity(2);
    else
      SecondTimer = std::min(SecondTimer, 1000);
    if (justAttacked > 0 && isLevelWithHer() && GetDistanceToPlayer() < TooNear)
      Velocity = GetNewVelocity(-2);
  }

  bool seesChance() const override { return justAttacked < 1 && isLevelWithHer() && Pirate::seesChance(); }
  void attack() override {
    Pirate::attack();
    Timer = -230;  // he draws back, and she sees it
    justAttacked = 2;
    hasHit = false;
  }
  void stepAttack() override {
    if (Frame == 1) {
      Game1::playSoundCue("slash_3", Position);
      const Vector3 lunge = GetVelocityToPlayer(float(Game1::Next(5, 9)));
      // Whoever has slipped past him meanwhile is safe.
      const bool isBehindHim = (lunge.X < 0) != (Se == SpriteEffects::FlipHorizontally);
      if (!isBehindHim) Velocity = lunge;
    }
    if (++Frame > 4) return Game1::player->DamageTimer > 0 ? rest(1000, 1500) : rest(500, 1000);
    const int length = Frame == 2 || Frame == 3 ? 116 : 96;
    if (hasHit || !reaches({0, -12, length, 24})) return;
    hasHit = true;
    Game1::player->DamageMe(Position, 1, 8, false);
  }

  int justAttacked = 0;  // counts down while he walks; above 0 he attacks nobody
  bool hasHit = false;   // with this stab
  int detour = 0;        // so often he still thinks before he is round what has stopped him
  float aside = 0;       // and meanwhile turns off his way by that much
};

ENEMY_KIND(PirateRapier);

}  // namespace
