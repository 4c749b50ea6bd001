/*
 * Two dangers on the ground, each with its own way to go. The peel is used up by a single touch or
 * blow, which hurts her or merely leaves a puff of smoke. The pit lives by Timer: it crumbles as
 * time passes, then fades, and at the very end gives the floor back. Closing it early just moves
 * Timer forward, so both endings share the same fade.
 */
#include <algorithm>

#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

// What enemies leave on the ground.

namespace {

// She slips on it, and slides on past it.
class LO_BananaPeel final : public LevelObject {
 public:
  explicit LO_BananaPeel(Vector3 at) : LevelObject("LO_BananaPeel", at, false) {
    Size = {12, 0, 6};
    Collidable = Breakable = true;
  }

  void onCollision(Axis axis, Player& player) override {
    // Alive keeps a peel that has already vanished from hurting her again.
    if (axis != Axis::Z || !Alive) return;
    vanish();
    player.DamageMe(Position, 1, 8);
    player.ButtFallTimer = 1000;
    // Turned round after DamageMe, so that the push carries her on over the peel and not back from
    // it.
    player.DamageVelocity = player.DamageVelocity * -1;
  }

  void WeaponCollision(int, WeaponTypes) override {
    if (Alive) vanish();
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall peel{.at = standing(Position),
                  .cell = {605 + 11 * Frame, 289, 11, 11},
                  .colour = Color::White * Alpha,
                  .origin = {5, 8},
                  .effects = Se,
                  .depth = Zdepth + Position.Z};
    batch.Draw(Game1::masterTileset, peel);
    // The same call is reused for a faint picture flat on the ground. Its X is fixed, so it stays
    // the same whatever Frame the peel shows.
    peel.at = lying(Position);
    peel.cell.X = 627;
    peel.colour = Color::White * 0.3f;
    peel.depth = Zdepth + 4;
    batch.Draw(Game1::masterTileset, peel);
  }

 private:
  void vanish() {
    Alive = false;
    spawn<SmokePuffSmall>(Position);
  }
};

OBJECT_KIND(LO_BananaPeel);

// A hole that something heavy has left. It closes after ten seconds, or when the fight is over. Whoever makes
// it opens the ground.
class TempPit final : public LevelObject {
 public:
  explicit TempPit(Vector3 at) : LevelObject("TempPit", at) {
    Size = {16, 0, 16};
    Enemy_Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  void Update(GameTime time) override {
    const int before = Timer;
    Timer += slowed(time);
    // Whole divisions tell when a multiple of 900 is passed: from 890 to 906 the result goes from
    // 0 to 1, and one chip falls.
    if (Timer / 900 != before / 900) crumble();
    if (Timer <= Lasts) return;
    // From an Alpha of 1 the fade takes about 18 updates. The ground code changes after it, so the
    // cell remains a pit while the hole is still to be seen.
    Alpha -= 0.05f;
    if (Alpha >= 0.1f) return;
    Alive = false;
    Game1::CurrentLevel->setCodeAt(Position, ground::Floor);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall hole{.at = lying(Position),
                  .cell = {832, 272 + 16 * Row, 16, 16},
                  .colour = Color::White * Alpha,
                  .origin = {8, 8},
                  .scale = Scale,
                  .depth = Zdepth + 3.1f};
    batch.Draw(Game1::masterTileset, hole);
    if (Row == 0) drawEdge(batch, hole);
  }

  // The larger value wins, so closing a pit that is already fading doesn't set it back.
  void close() { Timer = std::max(Timer, Lasts); }

 private:
  static constexpr int Lasts = 10000;

  // A chip breaks off the far edge.
  void crumble() const {
    const Vector3 at = Position + Vector3(Game1::Next(-20, 20), 4, -10);
    spawn<Giblet>(at, Vector3{0, 1, 1}, Game1::Next(2) ? 308 : 310, false);
  }

  // Holes side by side are one, and clouds drift by below them.
  void drawEdge(SpriteBatch& batch, DrawCall part) const {
    const auto goesOn = [&](int x, int z) {
      return ground::isPit(Game1::CurrentLevel->codeAt(Position + Vector3(64 * x, 0, 64 * z)));
    };
    part.depth = Zdepth + 7;  // no shadow falls on the sky
    for (const int x : {0, 1})
      for (const int z : {0, 1}) {
        // Each quarter looks at its own two neighbours: 1 for a hole beside it, 2 for one before
        // or behind, 3 for both. The left far quarter with a hole on its left alone gets 1 and is
        // cut at X 32.
        const int picture = goesOn(x ? 1 : -1, 0) + 2 * goesOn(0, z ? 1 : -1);
        part.cell = {32 * picture + 16 * x, 16 * z, 16, 16};
        part.origin = {x ? 0.f : 16.f, z ? 0.f : 16.f};
        batch.Draw(Sprite, part);
      }
    // A closed side trims the strip by 3, so a lone hole shows 3 to 13, ten wide. The column
    // shifts the cut by 16, which lets the strip run on from hole to hole, and Timer moves it by 1
    // every 3000.
    const int left = goesOn(-1, 0) ? 0 : 3, right = goesOn(1, 0) ? 16 : 13;
    part.cell = {16 * (Level::cellOf(Position).X % 4) + Timer / 3000 + left, 32, right - left, 7};
    part.origin = {float(8 - left), -1};
    part.depth += 0.1f;
    batch.Draw(Sprite, part);
  }
};

OBJECT_KIND(TempPit);

}  // namespace

OBJECT_STEP(TempPit, close);
