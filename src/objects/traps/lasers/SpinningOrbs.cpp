#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A pillar with arms of glowing orbs that turn round it. Its velocity holds the speed, the angle and the
// number of the arms.
class SpinningOrbs final : public LevelObject {
 public:
  explicit SpinningOrbs(Vector3 at) : LevelObject("SpinningOrbs", at) {
    Size = {14, 5, 8};
    Velocity = {0.01f, 0, 3};
    tweener.tween(this, 0.1f).to(scaAdd, 0.5f).ease(Ease::SineInOut).forever().reflect();
  }

  void Update(GameTime time) override {
    if (firstrun) standFirmly();
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (frameIsOver(slowed(time), 120)) Frame = (Frame + 1) % 4;
    if (!Game1::camOverrider.doit) angle() += Velocity.X * Game1::TimeDelta;
    for (int arm = 0; arm < arms(); ++arm) sweep(arm);
    forOrbs([](Vector2 orb, int, int) { breakPots({toInt(orb.X) - 12, toInt(orb.Y) - 12, 24, 24}); });
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position) + Vector2{0, 20},
                        .cell = {32 * Frame, 38 * Row, 32, 38},
                        .origin = {16, 27},
                        .scale = Scale,
                        .depth = Position.Z + Zdepth});
    // They grow from the pillar to the end of the arm, and fly with their tails behind them.
    const float ahead = Velocity.X < 0 ? -MathHelper::PiOver2 : MathHelper::PiOver2;
    forOrbs([&](Vector2 orb, int arm, int number) {
      const int size = (3 * number - 1) / orbs();
      batch.Draw(Sprite, {.at = orb - Vector2{0, 24},
                          .cell = {128 + 13 * size, 38 + 13 * ((Frame + number) % 2), 13, 13},
                          .colour = Color::White * Alpha,
                          .rotation = turnOf(arm) + ahead,
                          .origin = {7, 7},
                          .scale = (Scale + scaAdd) * outOfWalls(orb),
                          .depth = orb.Y + Zdepth});
    });
  }

  void Draw_Lights(SpriteBatch& batch) override {
    forOrbs([&](Vector2 orb, int, int) {
      batch.Draw(Sprite, {.at = orb - Vector2{0, 24},
                          .cell = {141, 0, 31, 35},
                          .colour = Color::White * 0.4f,
                          .origin = {16, 22},
                          .scale = Scale * outOfWalls(orb)});
    });
  }

 private:
  static constexpr float Spacing = 48;

  // The foot of the pillar is solid.
  void standFirmly() {
    firstrun = false;
    LevelObject& foot = Game1::CurrentLevel->place("CollisionRect", Position + Vector3{-28, 0, 4});
    foot.Size = {13, 0, 8};
    foot.SaveToMap = false;
  }

  float& angle() { return Velocity.Y; }
  int arms() const { return toInt(Velocity.Z); }
  int orbs() const { return std::max(toInt(Size.Y) - 1, 0); }  // of one arm

  float turnOf(int arm) const { return MathHelper::TwoPi / Velocity.Z * float(arm) + Velocity.Y; }
  Vector2 orbAt(int arm, int orb) const {
    return PositionV2() + Game1::AngleToVector(turnOf(arm)) * (Spacing * float(orb));
  }

  // An arm reaches through walls, and its orbs sink into them: how much of one is left to be seen.
  static float outOfWalls(Vector2 orb) {
    constexpr int Side = 5, Step = 8;
    int seen = 0;
    for (int i = 0; i < Side * Side; ++i) {
      const Vector2 part = orb + Vector2{float(i % Side - Side / 2), float(i / Side - Side / 2)} * Step;
      seen += Game1::CurrentLevel->codeAt({part.X, 0, part.Y}) != ground::Wall;
    }
    return float(seen) / (Side * Side);
  }

  // The whole arm hurts, between the orbs, too.
  void sweep(int arm) const {
    const Vector2 from = PositionV2(), to = orbAt(arm, orbs());
    Player& raze = *Game1::player;
    if (Player::LineIntersectsRect({toInt(from.X), toInt(from.Y)}, {toInt(to.X), toInt(to.Y)},
                                   raze.GetRectangle()))
      raze.DamageMe(Position, 1, 8);
  }

  template <class Each>
  void forOrbs(Each each) const {
    for (int arm = 0; arm < arms(); ++arm)
      for (int orb = 1; orb <= orbs(); ++orb) each(orbAt(arm, orb), arm, orb);
  }

  bool firstrun = true;
  float scaAdd = 0;
};

OBJECT_KIND(SpinningOrbs);

}  // namespace
