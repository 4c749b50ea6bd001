/*
 * Throws a bottle along a ThrownArc whose goal is the player's place at the moment of the throw,
 * so she can step out of its way. Update lets the arc move Position until fly returns false, and
 * then Die breaks the bottle. The kind is kept in Frame and chooses both the picture and what
 * happens on landing.
 */
#include "core/effects/Explosions.h"
#include "core/effects/Puddles.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/projectiles/ThrownArc.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"

namespace {

// A bottle from the scientist's table, thrown to where she stands. It spills, or it blows up.
class B_Beaker final : public Projectile {
 public:
  B_Beaker(Vector3 at, int kind, float hand)
      : arc({at.X, at.Z - 44}, Game1::player->PositionV2(), {80, 90, 110, 130, 170}) {
    const Vector2 ahead{hand, 44};  // to the hand that lets it go
    // The start moves to the hand and the way gives up the same amount, so the sum of the two
    // stays as it was. With a hand of 10, from goes from {X, Z - 44} to {X + 10, Z}.
    arc.from += ahead;
    arc.way -= ahead;
    arc.hurledFrom = 28;
    Frame = kind;
    Size = {6, 6};
    Position = arc.at(1);
  }

  void Update(GameTime) override {
    if (!arc.fly(Position)) Die();
  }

  void Die() override {
    // A second call must not spill or explode again.
    if (!Alive) return;
    Alive = false;
    spawn<SmokePuffSmall>(Position);
    Game1::playSoundCue(cue::CrateBursts);
    // Kind 1 explodes; every other value spills.
    if (Frame == Explosive) {
      Game1::playSoundCue(cue::BombBlast);
      spawn<BombExplode>(Position, false);
    } else {
      constexpr Color Goo{125, 255, 15};
      Game1::makeRadialLight(Position, Goo, 20, 0.5f, 0, 0.1f);
      Game1::makeParticleExplosion(Position, Goo, 50, 10, 0.5f);
      spillSlime(Position, 4, TerraOzzPuddle::Splash);
    }
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = {736 + 13 * Frame, 384, 13, 16},
                                      .colour = Color::White * Alpha,
                                      .origin = {7, 8},
                                      .depth = Zdepth + Position.Z + 48});
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {627, 289, 11, 11},
                                      .colour = Color::White * 0.3f,
                                      .origin = {5, 8},
                                      .depth = Zdepth + 4});
  }

 private:
  enum { Spills, Explosive };

  ThrownArc arc;
};

}  // namespace

Projectile& shots::B_Beaker(Vector3 at, int kind, float hand) { return shoot<::B_Beaker>(at, kind, hand); }
