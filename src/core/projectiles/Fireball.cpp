/*
 * A fireball of the player's that burns along its way, strikes enemies and things in the level,
 * and draws two older places of itself behind it. Update flies first, then tests for hits, and
 * then records the place, so the newest entry of the trail is the place that Draw shows. Die()
 * ends it with a flash and thirty flames.
 */
#include <algorithm>
#include <vector>

#include "core/effects/Smoke.h"
#include "core/projectiles/Arrow.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"

namespace {

// While the dragonheart potion works, her sword throws fire.
class B_Fireball final : public StraightShot {
 public:
  B_Fireball(Vector3 at, Vector3 velocity) {
    Size = {4, 4};
    Position = at;
    Velocity = velocity;
    AttackPower = 2;
    OnFire = true;
    Game1::playSoundCue(cue::FireCatches);
    Game1::makeLightOrb(at, 10, 0.3f, 0, 4);
    Game1::makeParticleExplosion_Circle(at + Vector3{0, 16, 0}, Color::Yellow, 8, 5, 0.1f);
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
    // One more than Longest, because Update inserts before it removes and so holds eleven places
    // for a moment. The vector never has to grow in flight.
    trail.reserve(Longest + 1);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    burn(16);
    // Tells of the last update's fly(). In the update in which it is stopped, the hit tests still
    // run at the place where it came to rest.
    if (Stopped) return Die();
    fly();
    const Rectangle box = GetRectangle();
    EnemyCollision(seen());
    // The enemies come first. If one of them has ended the fireball, it does not strike a thing as
    // well.
    if (Alive) LevelObjectCollision(box);
    trail.insert(trail.begin(), Position);
    if (trail.size() > Longest) trail.pop_back();
  }

  void Die() override {
    Alive = false;
    flashOut(Position);
    for (int i = 0; i < 30; ++i) {
      const Vector3 offset{Game1::Next(-20, 20), Game1::Next(-4, 4), Game1::Next(-20, 20)};
      spawn<P_Fire>(Position + offset, GetRandomVelocity(1, 4, 0, 1), -1);
    }
  }

  void Draw(SpriteBatch& batch) override {
    draw(batch, standing(Position), {496, 544, 48, 48}, Color::White * Alpha, Scale, Position.Z + 1);
    eachShade([&](Vector3 at, int column) {
      draw(batch, standing(at), {column, 544, 48, 48}, Color::White * Alpha, Scale, at.Z + 1);
    });
  }

  void Draw_Lights(SpriteBatch& batch) override {
    const auto glow = [&](Vector2 at, int column) {
      draw(batch, at, {column, 496, 48, 48}, Color::White * 0.3f, Scale + 2, Position.Z + 1);
    };
    glow(standing(Position), 496);
    glow(lying(Position), 496);
    glow(lying(Position), 496);
    eachShade([&](Vector3 at, int column) {
      glow(standing(at), column);
      glow(lying(at), column);
    });
  }

 private:
  static constexpr size_t Longest = 10;

  // Two fainter pictures follow it.
  template <class Show>
  void eachShade(Show show) const {
    // The places are four and seven updates old, since trail[0] is the present one. At a speed of
    // 6 they lie 24 and 42 units back. The sizes are tested because a new fireball has no such
    // places yet: the first shade appears after five updates, the second after eight.
    if (trail.size() > 4) show(trail[4], 544);
    if (trail.size() >= 8) show(trail[7], 592);
  }

  void draw(SpriteBatch& batch, Vector2 at, Rectangle cell, Color colour, float scale, float depth) const {
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = cell,
                                      .colour = colour,
                                      .rotation = Rotation,
                                      .origin = {24, 24},
                                      .scale = scale,
                                      .effects = Se,
                                      .depth = depth});
  }

  std::vector<Vector3> trail;  // the newest place first
};

}  // namespace

Projectile& shots::B_Fireball(Vector3 at, Vector3 velocity) { return shoot<::B_Fireball>(at, velocity); }
