/*
 * Alternates between drifting and being charged, with isCharged as the switch and AttackTimer
 * counting up through each phase. drift() ends by charging; crackle() shoots the orbs shortly
 * before its end and then picks the next course. The tide has the last word: a jellyfish that
 * lives in water and is left dry flees towards StartPosition instead of following its course.
 */
#include "core/projectiles/Shots.h"
#include "enemies/jungle/Swimmer.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Drifts about. Every other moment it charges itself: then whoever strikes it gets a shock, and four orbs fly
// off aslant.
class Jellyfish final : public Swimmer {
 public:
  explicit Jellyfish(Vector3 at) : Swimmer("Jellyfish", at) {
    Health = 6;
    Size = {14, 16, 10};
    FrameSize = {32, 28};
    Center = {16, 19};
    DamageOffset = 28;
    puffOffset = 28;
    CollisionInts = {25};
    CollWithEnemies = false;
    Velocity = anyWay(2);
    AttackTimer = Game1::Next(2000);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    AttackTimer += ms;
    if (isCharged)
      crackle(ms);
    else
      drift(ms);
    if (isLeftDry())
      fleeTo(lying(StartPosition), Ebb);
    else
      PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  // Neither touching her nor running into something changes its course.
  void CollisionPlayer() override {}
  void HitSomething() override {}
  void Die() override { endInSmoke("poof", puffScale); }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z + 32);
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {448, 0, 32, 32},
                        .colour = Color::White * 0.3f,
                        .origin = {16, 10},
                        .scale = Scale,
                        .depth = Zdepth + 5});
  }

 private:
  static constexpr int FirstSpark = 8, LastSpark = 13;  // the frames in which it must not be struck
  static constexpr float Ebb = 6;

  void drift(int ms) {
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 4;
    // It stops 100 before charging. crackle() sets no speed until its end, so it hangs still for
    // the whole charge.
    if (AttackTimer > 1400) Velocity = {};
    if (AttackTimer <= 1500) return;
    isCharged = true;
    hasShot = false;
    Frame = 4;
    Timer = AttackTimer = 0;
    lasting.after(0.75f).then(this, [this] { Game1::playSoundCue("charge_up", Position); });
  }
  void crackle(int ms) {
    // Frames 4 to 7 play once, about 400, and then 8 to 13 repeat until the charge is over.
    if (frameIsOver(ms, 100)) Frame = Frame < LastSpark ? Frame + 1 : FirstSpark;
    // The timer stays above 1399 for several updates before the phase ends; hasShot keeps that to
    // one volley.
    if (AttackTimer > 1399 && !hasShot) shootOrbs();
    if (AttackTimer <= 1600) return;
    isCharged = false;
    Frame = Timer = AttackTimer = 0;
    const Vector2 home = lying(StartPosition) - PositionV2();
    const Vector2 way = home.Normalized() * 2;
    // A trial course, set first because leadsAstray() reads Velocity. It is kept if it leads
    // nowhere bad and home is within 350; otherwise it heads home at speed 2.
    Velocity = anyWay(2);
    if (home.Length() > 350 || leadsAstray()) Velocity = {way.X, 0, way.Y};
  }
  // Judged by where it started, so one placed on dry ground is not driven back for being dry.
  bool livesInWater() const { return !isDry(Game1::CurrentLevel->codeAt(StartPosition)); }
  // Into a wall, or out of the water where it lives.
  bool leadsAstray() const {
    // At speed 2 this looks 160 ahead. Only that one point is tested, not the way to it.
    constexpr float Drift = 80;  // updates
    const int there = Game1::CurrentLevel->codeAt(Position + Velocity * Drift);
    return there == ground::Wall || (isDry(there) && livesInWater());
  }
  // Then the last of the tide takes it along.
  bool isLeftDry() const { return livesInWater() && cornersOn(isDry) > 0; }
  void shootOrbs() {
    hasShot = true;
    // The four diagonals, each with 4 along both axes.
    for (Vector3 way : {Vector3{4, 0, -4}, Vector3{4, 0, 4}, Vector3{-4, 0, -4}, Vector3{-4, 0, 4}})
      shots::Orb(Position, way, 2, false);
  }

  bool isCharged = false, hasShot = false;
};

ENEMY_KIND(Jellyfish);

}  // namespace
