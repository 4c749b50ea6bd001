/*
 * Gives a pirate an anchor that is thrown, falls, lies and is pulled home. stepAttack hurls it;
 * from then on sinceThrow above 0 means it is out, and Update moves it and tests it against her
 * before the pirate himself is updated. The attack lasts as long as the throw: his picture stays
 * at 3 until moveAnchor, past 2400 ms, clears sinceThrow and lets him rest. Touching or hurting
 * him, therefore, doesn't break the throw off but brings the yank forward.
 */
#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/world/Level.h"
#include "enemies/jungle/Pirate.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Hurls an anchor at its chain, and yanks it back after two seconds. It hurts on either way, and where it
// lies.
class PirateAnchor final : public Pirate {
 public:
  explicit PirateAnchor(Vector3 at) : Pirate("PirateAnchor", at, {350, 0, 80}) {
    Health = 10;
    FrameSize = {32, 28};
    Center = {16, 22};
    DamageOffset = 28;
    AttackTimer = Game1::Next(800, 2000);
  }

  void Update(GameTime time) override {
    if (isOut()) moveAnchor(time);
    // Asks isOut again, as moveAnchor may just have ended the throw.
    if (animation == Animations::Attack && Frame > 2 && isOut() && DamageTimer < 100) strike();
    Pirate::Update(time);
  }

  void CollisionPlayer() override {
    // Pirate's version would put him to rest with the anchor still out, so meanwhile he keeps
    // attacking and hurries it back.
    if (!isOut()) return Pirate::CollisionPlayer();
    hurryBack();
    Enemy::CollisionPlayer();
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    hurryBack();
    // In an attack he isn't put to rest, so the throw runs its course. Otherwise AttackTimer no
    // longer holds him back once he walks again.
    if (animation != Animations::Attack) {
      rest(200, 600);
      AttackTimer = 0;
    }
    Enemy::DamageMe(from, damage, force);
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override { DamageMe(from, damage, force); }

  void Die() override {
    if (isOut()) {
      spawn<SmokePuff>((Position + anchor) / 2, 3.f);
      if (!isSunk()) spawn<SmokePuff>(anchor, 3.f);
    }
    Pirate::Die();
  }

  void Draw(SpriteBatch& batch) override {
    Pirate::Draw(batch);
    if (!isOut()) return;
    // Just thrown, with held at 1, the anchor is seen in his fist; at 0 it is seen where it really
    // is. With Se at None the whole shift is 48 across and 20 down, so at 0.5 it is 24 across and
    // 10 down.
    const Vector3 end = anchor + (fist() - hurledFrom()) * held;
    drawChain(batch, standing(fist()), standing(end), Color::White, {4, 4},
              {Position.Z + Zdepth - Underfoot, end.Z + Zdepth - Underfoot});
    if (isSunk()) return drawWadingRing(batch, anchor, sinceThrow / 200, anchor.Z + Zdepth + 0.1f);
    drawChain(batch, lying(fist()), lying(end), Color::Black * 0.3f, {4, 3}, {Zdepth + 6, Zdepth + 6.1f});
    drawAnchor(batch, standing(end), Color::White, end.Z + Zdepth + 0.1f);
    drawAnchor(batch, lying(end), Color::Black * 0.3f, Zdepth + 5.1f);
  }

 private:
  // The 400 ms between them are 24 updates at 60 a second, so YankUpdates has to change with them.
  static constexpr int Yank = 2000, Gone = 2400;  // ms since the throw
  static constexpr float YankUpdates = 24;        // between the two
  static constexpr float TooNear = 64;            // to leave it where a wall stops it
  static constexpr float Underfoot = 26;          // so far the chain lies behind those who stand on it
  static constexpr int FirstStep = 5, LastStep = 12;

  bool isOut() const { return sinceThrow > 0; }
  Vector3 hurledFrom() const { return Position + Vector3{0, 32, 0}; }
  Vector3 fist() const { return Position + Vector3{Se == SpriteEffects::None ? 48.f : -48.f, 12, 0}; }
  bool isOverWater() const { return Game1::CurrentLevel->isWet(anchor); }
  bool isSunk() const { return anchor.Y == 0 && isOverWater(); }

  void setOut() override {
    Pirate::setOut();
    Frame = FirstStep;
  }
  void stepWalk() override { Frame = Frame < LastStep ? Frame + 1 : FirstStep; }
  void attack() override {
    Pirate::attack();
    Row = 0;
  }
  void stepAttack() override {
    // A Timer below 0 makes the next picture last longer: at 80 ms a picture the throw comes after
    // about 80 + 380 + 80 = 540 ms.
    if (Frame == 0) Timer = -300;  // he swings it back
    if (Frame == 2) hurl();
    Frame = std::min(Frame + 1, 3);
  }

  void hurl() {
    Game1::playSoundCue(cue::AnchorSwings);
    const Vector3 way = GetVelocityToPlayer(7);
    sinceThrow = 1;
    anchor = hurledFrom();
    held = 1;
    speed = way + Vector3{0, 3, 0};
    isYanked = false;
    rotation = nearestQuarter(GetRotationToPlayer());
  }
  void hurryBack() {
    // Moves the clock forward but not back: 700 becomes 2000, 2100 stays, and the next moveAnchor
    // starts the yank.
    if (isOut()) sinceThrow = std::max(sinceThrow, Yank);
  }

  void moveAnchor(GameTime time) {
    sinceThrow += slowed(time);
    held = std::clamp(held + (isYanked ? 1 : -1) * Game1::TimeDelta / YankUpdates, 0.f, 1.f);
    const Vector3 before = anchor;
    anchor += speed * Game1::TimeDelta;
    if (meetsWall()) {
      // Its height is kept, so the anchor drops at the foot of the wall instead of hanging there.
      anchor = {before.X, anchor.Y, before.Z};
      speed.X = speed.Z = 0;
      if (Vector2::Distance(lying(anchor), PositionV2()) < TooNear) hurryBack();
    }
    damp(speed.X, 0.02f * Game1::TimeDelta, 0.02f);
    damp(speed.Z, 0.02f * Game1::TimeDelta, 0.02f);
    anchor.Y += speed.Y * Game1::TimeDelta;  // it is heavy: up and down it moves twice as fast
    if (speed.Y > -8) speed.Y -= 0.2f * Game1::TimeDelta;
    if (anchor.Y < 0) land();
    if (sinceThrow > Yank && !isYanked) {
      isYanked = true;
      if (isSunk()) smallSplash(anchor);
      Game1::playSoundCue(cue::ChainFlies);
      // Shares the way left among the updates of the yank: from 240 away it starts at 10 an
      // update. It aims at where he stands now.
      speed = (Position - anchor) / YankUpdates + Vector3{0, 3, 0};
    }
    if (sinceThrow <= Gone) return;
    sinceThrow = 0;
    rest(500, 1000);
    AttackTimer = 1500;
  }
  // The flukes lie before the end of the chain.
  bool meetsWall() const {
    const Level& level = *Game1::CurrentLevel;
    const Vector2 tip = lying(anchor) + Game1::AngleToVector(rotation) * 34;
    const Rectangle box{toInt(tip.X) - 8, toInt(tip.Y) - 8, 16, 16};
    bool meets = false;
    level.wholeWalls(anchor, box, [&](Rectangle) { meets = true; });
    return meets || level.hasScenery(box);
  }
  void land() {
    anchor.Y = 0;
    // Gravity goes on while it lies there, so it lands again and again at a small speed. Without
    // this test those landings would splash or thud, too.
    const bool isHeard = speed.Y < -4;
    speed = {};
    if (!isHeard) return;
    if (isOverWater()) {
      Game1::playSoundCue(cue::BigSplash, anchor);
      bigSplash(anchor);
    } else {
      Game1::playSoundCue(cue::AnchorDrops);
      Game1::makeLandDust(anchor, 1);
    }
  }
  void strike() {
    if (isSunk()) return;
    // Its height doesn't count: it hits in the air as on the ground.
    const Rectangle iron{toInt(anchor.X) - 20, toInt(anchor.Z) - 20, 40, 40};
    Player& raze = *Game1::player;
    if (!iron.Intersects(raze.GetRectangle())) return;
    raze.DamageMe(anchor, 2, 8, false);
    if (raze.BlockTimer > 0 && !isYanked) speed.X = speed.Z = 0;  // it doesn't go through her shield
  }

  // The depths are those of its two ends.
  void drawChain(SpriteBatch& batch, Vector2 from, Vector2 to, Color colour, Vector2 origin,
                 Vector2 depths) const {
    const Vector2 way = from.DirectionTo(to);
    const int length = toInt(Vector2::Distance(from, to));
    // Links stand 16 apart: a chain of 40 has them at 0, 16 and 32. With length 0 the loop doesn't
    // run, so nothing is divided by it.
    for (int link = 0; link < length; link += 16)
      batch.Draw(Sprite, {.at = from + way * float(link),
                          .cell = {416, 16, 8, 7},
                          .colour = colour,
                          .origin = origin,
                          .depth = MathHelper::Lerp(depths.X, depths.Y, float(link) / float(length))});
  }
  void drawAnchor(SpriteBatch& batch, Vector2 at, Color colour, float depth) const {
    batch.Draw(Sprite, {.at = at,
                        .cell = {416, 0, 16, 16},
                        .colour = colour,
                        .rotation = rotation,
                        .origin = {8, 12},
                        .depth = depth});
  }

  Vector3 anchor, speed;
  int sinceThrow = 0;  // ms; 0 while he holds it
  bool isYanked = false;
  float held = 0;  // how near his fist it is seen, as it leaves it and comes home
  float rotation = 0;
};

ENEMY_KIND(PirateAnchor);

}  // namespace
