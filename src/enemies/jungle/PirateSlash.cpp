/*
 * Walks a pirate towards her and has him attack in swings of eight frames, with the blade tested
 * on three of them. SecondTimer counts the swings, and a hit fills it so that the attack ends with
 * the swing under way. The second kind makes for a fixed place instead, and overrides the lunge
 * and the turn between swings so that the same attack also serves against what stands there.
 */
#include "core/player/Player.h"
#include "core/world/Level.h"
#include "enemies/jungle/Pirate.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Swings his cutlass three times, or until he has hit her.
class PirateSlash : public Pirate {
 public:
  explicit PirateSlash(Vector3 at) : Pirate("PirateSlash", at, {128, 0, 80}) {
    Health = 5;
    FrameSize = {48, 25};
    Center = {24, 20};
    DamageOffset = 68;
    ViewOffset = 384;
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // cut() passes 0 damage just to throw him back from her, and that must not break off his
    // swing.
    if (damage > 0) {
      rest(200, 500);
      AttackTimer = 0;
    }
    Enemy::DamageMe(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    if (animation == Animations::Walk) return Pirate::Draw(batch);
    drawCell(batch, {TextureOffset.X + Frame * 48, 25 + DamageHeight, 48, 43}, {24, 29}, Position.Z);
  }

 protected:
  virtual void lunge() { Velocity = GetVelocityToPlayer(6); }

  virtual void swingAgain() { facePlayer(); }

  void stride() {
    if (++Frame <= 7) return;
    Frame = 0;
    // Reached once in eight steps, when the frame wraps, so between these moments he keeps his
    // course even if she moves aside.
    if (GetDistanceToPlayer() < 300) Velocity = GetVelocityToPlayer(2);
  }
  void stepWalk() override {
    stride();
    if (getsNowhere()) return rest(1000, 2500);
    if (standsStill()) Velocity = GetNewVelocity(2);
  }

 private:
  static constexpr int Swings = 3;

  void stepAttack() override {
    if (Frame == 2) {
      Game1::playSoundCue("slash_3", Position);
      lunge();
    }
    ++Frame;
    // Frames 3, 4 and 5 pick sweep[0], sweep[1] and sweep[2]; a wider range here would index past
    // the array in cut().
    if (Frame >= 3 && Frame <= 5) cut();
    if (Frame <= 7) return;
    Frame = 0;
    swingAgain();
    if (++SecondTimer >= Swings) endAttack();
  }
  // From above his head down before him.
  void cut() {
    constexpr Rectangle sweep[] = {{-32, -80, 64, 80}, {0, -70, 80, 70}, {0, 0, 70, 60}};
    if (!reaches(sweep[Frame - 3])) return;
    Game1::player->DamageMe(Position, 1, 8, false);
    DamageMe(Game1::player->Position, 0, 4);
    // The swing still plays out to its last frame, where the count goes from 3 to 4 and ends the
    // attack.
    SecondTimer = Swings;
  }
};

// Has come to hack at something that stands at a certain place, and at her only if she is in his way. No
// level has him yet.
class PirateSlash2 final : public PirateSlash {
 public:
  explicit PirateSlash2(Vector3 at) : PirateSlash(at) {
    SaveToMap = false;
    AttackRadius = {800, 800};
    stopsAtScenery = false;
    CollisionInts.insert(CollisionInts.end(), {ground::ShallowWater, ground::Ladder, ground::LadderTop});
  }

 private:
  static constexpr Vector2 Goal{830, 540};

  bool isThere() const { return Vector2::Distance(PositionV2(), Goal) < 130; }
  void setOut() override {
    PirateSlash::setOut();
    const Vector2 way = lying(Position).DirectionTo(Goal) * 3;
    Velocity = {way.X, 0, way.Y};
  }
  void stepWalk() override { stride(); }
  bool seesChance() const override { return isThere() || PirateSlash::seesChance(); }
  void attack() override {
    // Decided once for the whole attack: lunge() reads it on frame 2, and at his goal he must not
    // leap away.
    attackingtree = isThere();
    if (!attackingtree) return PirateSlash::attack();
    Velocity = {};
    if (AttackTimer > 0) return rest(500, 1000);
    // The base attack may turn him towards her, so the way he looks is kept and put back after the
    // call.
    const SpriteEffects looks = Se;
    const Point view = TextureOffset;
    PirateSlash::attack();
    Se = looks;
    TextureOffset = view;
  }
  void lunge() override {
    if (!attackingtree) PirateSlash::lunge();
  }
  void swingAgain() override {}

  bool attackingtree = false;  // and not her
};

ENEMY_KIND(PirateSlash);
ENEMY_KIND(PirateSlash2);

}  // namespace
