#include <algorithm>

#include "core/player/Player.h"
#include "enemies/jungle/Swimmer.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Swims a while and rests a while. It hurts only whom it touches.
class AnyOctopus : public Swimmer {
 public:
  void HitSomething() override { AttackTimer = std::min(AttackTimer, 500); }

 protected:
  AnyOctopus(std::string name, Vector3 at) : Swimmer(std::move(name), at) {
    Health = 6;
    for (int passable : {ground::DeepWater, ground::ShallowWater, ground::Ladder, ground::LadderTop})
      std::erase(CollisionInts, passable);
  }

  Rectangle span() const override {
    constexpr int Foam = 24;
    const int arms = toInt(Center.X) * 4, top = GetRectangle().Y;
    return {toInt(Position.X) - arms, top, 2 * arms, toInt(Position.Z) + Foam - top};
  }
  // The tide may have risen around it while its arms lay there.
  void leaveBank() {
    if (!isInWater()) return;
    const Vector3 way = Game1::CurrentLevel->wayOffLand(span()) * Game1::TimeDelta;
    if (way.X != 0) drag({way.X, 0, 0});
    if (way.Z != 0) drag({0, 0, way.Z});
  }

  bool isInWater() const { return Game1::CurrentLevel->codeAt(Position) == ground::DeepWater; }
  // From that row of its sheet.
  DrawCall picture(int top, float strength, float depth) const {
    return {.at = standing(Position),
            .cell = {Frame * FrameSize.X, top, FrameSize.X, FrameSize.Y},
            .colour = Color::White * strength,
            .origin = Center,
            .scale = Scale,
            .depth = Zdepth + Position.Z + depth};
  }
  void draw(SpriteBatch& batch, int top, float strength, float depth) const {
    batch.Draw(Sprite, picture(top, strength, depth));
  }
  void wave(int ms) {
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 6;
  }
  void swimAndRest(int ms, int swims) {
    AttackTimer += ms;
    if (!isResting && AttackTimer > swims) Velocity = {};
    if (AttackTimer <= (isResting ? 1600 : swims + 100)) return;
    if (isResting) Velocity = anyWay(2);
    isResting = !isResting;
    Frame = Timer = AttackTimer = 0;
  }

  bool isResting = false;
};

class OctoWater final : public AnyOctopus {
 public:
  explicit OctoWater(Vector3 at) : AnyOctopus("OctoWater", at) {
    Size = {14, 16, 8};
    FrameSize = {24, 22};
    Center = {12, 16};
    DamageOffset = 22;
    Timer = Game1::Next(100);
    AttackTimer = Game1::Next(1000);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    wave(ms);
    swimAndRest(ms, 900);
    PositionPlusVelocities(0.4f);
    leaveBank();
    BaseUpdate(time.ms, -1);
  }
  void Die() override { endInSmoke(cue::EnemyHit, 5); }
  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    constexpr int Foam = 44, Shadow = 66;
    if (isInWater())
      draw(batch, Foam, 1, 1);
    else
      draw(batch, Shadow, 1, -1);
  }
};

// It lives by the water level: it swims differently when that is high, and flees from the ground that falls
// dry.
class Octo final : public AnyOctopus {
 public:
  explicit Octo(Vector3 at) : AnyOctopus("Octo", at) {
    Size = {14, 16, 10};
    FrameSize = {28, 24};
    Center = {14, 16};
    DamageOffset = 72;
    AttackTimer = Game1::Next(1000, 1500);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    const float water = Game1::WaterLevelAlpha;
    if (refuge != Vector2{}) {
      wave(ms);
      flee();
    } else if (water > 0 && water < 1) {
      if (!Game1::WaterLevelUp && !hasRoom(GetRectangle())) refuge = freeCell();
    } else {
      wave(ms);
      if (water >= 1)
        swimAndRest(ms, 1400);
      else
        glide(ms);
      PositionPlusVelocities(0.4f);
    }
    if (refuge == Vector2{}) leaveBank();
    // Behind a great anchor there is water, too, though nobody may go there.
    const bool swims = isInWater() || ground::isWall(Game1::CurrentLevel->codeAt(Position));
    afloat = std::clamp(afloat + (swims ? 0.03f : -0.03f), 0.f, 1.f);
    if (water > 0 && water < 1 && Game1::CurrentLevel->isTidal(Position)) afloat = std::min(afloat, water);
    BaseUpdate(time.ms, -1);
  }

  void CollisionPlayer() override {
    Player& player = *Game1::player;
    player.DamageMe(Position, 1, 8, false);
    if (player.bubbleShieldTimer > 0) DamageMe(player.Position, 1, 8);
  }
  void Die() override { endInSmoke("poof", 5); }

  void Draw(SpriteBatch& batch) override {
    draw(batch, 24 + DamageHeight, 1, 1);
    draw(batch, DamageHeight, 1 - afloat, 0);
    if (afloat > 0) draw(batch, 48, afloat, 1.1f);
    showThrough(batch, picture(24 + DamageHeight, 1, 1), picture(afloat > 0 ? 48 : DamageHeight, 1, 0));
  }

 private:
  // In shallow water it slows down gently, and its turns are the other way round: it swims when it would
  // rest.
  void glide(int ms) {
    if (!isResting) VelocityToZero(0.15f);
    if ((AttackTimer -= ms) >= 0) return;
    isResting = !isResting;
    AttackTimer = isResting ? Game1::Next(1500, 2000) : Game1::Next(500, 1500);
    if (isResting) Velocity = anyWay(2);
  }

  void flee() {
    fleeTo(refuge, 2);
    if (Vector2::Distance(lying(Position), refuge) < 8) refuge = {};
  }
  // The middle of the nearest free cell of water or sand, also beyond a great anchor; or none.
  Vector2 freeCell() const {
    constexpr int Furthest = 4;
    const Level& level = *Game1::CurrentLevel;
    const Point here = Level::cellOf(Position);
    Vector2 nearest;
    float distance = 64 * 64;
    for (int row = here.Y - Furthest; row <= here.Y + Furthest; ++row)
      for (int column = here.X - Furthest; column <= here.X + Furthest; ++column) {
        if (!level.Grid_Collision.has(row, column)) continue;
        const int code = level.Grid_Collision.at(row, column);
        const Vector3 middle = Level::middleOf(row, column);
        const bool isSand = code == ground::Floor && level.isTidal(middle);
        const float away = lying(middle).DistanceTo(lying(Position));
        if ((!isSand && !ground::isWater(code)) || away >= distance) continue;
        if (!hasRoom({64 * column, 64 * row, 64, 64})) continue;
        distance = away;
        nearest = lying(middle);
      }
    return nearest;
  }

  float afloat = 1;  // how far the water hides its arms
  Vector2 refuge;    // where it flees to; zero: nowhere
};

ENEMY_KIND(OctoWater);
ENEMY_KIND(Octo);

}  // namespace
