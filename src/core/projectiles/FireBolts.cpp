/*
 * Bolts of fire that start at a blade, leave flames behind them and go up in a burst. The base
 * class does the flying, burning and hitting, and its two kinds add their pictures, sound and
 * starting place. The bolt is seen at Position plus aside, which fly() brings back to nothing,
 * while hits are tested at Position alone.
 */
#include "core/effects/Smoke.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"

namespace {

// A bolt of fire, which is seen to leave a blade, sheds flames as it flies and bursts into them.
class FireBolt : public EnemyShot {
 public:
  void Update(GameTime time) override {
    // Scaled by TimeDelta like the flight, so the pulse slows down with it. The reaper's trail
    // grows by the same tweener.
    tweener.Update(time.seconds * Game1::TimeDelta);
    // fly() only sets Stopped, so a bolt that met a wall bursts at the start of the next update.
    if (Stopped) return Die();
    burn(36, {0, 1, 0});
    if (frameIsOver(time, 60)) Frame = (Frame + 1) % 3;
    fly();
    if (meetsPlayer(MissesRolling)) hitPlayer(behind(), 2);
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    // burn() adds aside to the place of its flames. Clearing it first puts the burst where the
    // flash is, even if the bolt was still seen off its line.
    aside = {};
    flashOut(Position);
    for (int i = 0; i < 30; ++i) burn(20, GetRandomVelocity(1, 4, 0, 1));
  }
  void Draw_Lights(SpriteBatch& batch) override { drawBoltLight(batch, *this, aside); }

 protected:
  FireBolt(Vector3 at, Vector3 velocity, Vector2 blade, const char* cue)
      : EnemyShot({at.X, 32, at.Z}, velocity, 16, 30) {
    aside = blade;
    settling = 5;
    Size.Y = 14;
    Rotation -= MathHelper::PiOver2;  // it is drawn flying right
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
    Game1::playSoundCue(cue);
  }

  void draw(SpriteBatch& batch, Rectangle cell, Vector3 at, float strength, float depth) const {
    batch.Draw(Game1::masterTileset, {.at = standing(at) + aside,
                                      .cell = cell,
                                      .colour = Color::White * (Alpha * strength),
                                      .rotation = Rotation,
                                      .origin = {cell.Width / 2.f, cell.Height / 2.f},
                                      .scale = Scale,
                                      .effects = Se,
                                      .depth = depth + aside.Y});
  }

 private:
  static constexpr int NoWay = -1;  // the flames go where they are sent

  void burn(int around, Vector3 speed) const {
    const Vector3 offset{Game1::Next(-around, around), Game1::Next(-4, 4), Game1::Next(-around, around)};
    spawn<P_Fire>(Position + Vector3{aside.X, 0, aside.Y} + offset, speed, NoWay);
  }
};

// A reaper's, with a fading trail.
class B_ReaperBolt final : public FireBolt {
 public:
  B_ReaperBolt(Vector3 at, Vector3 velocity, Vector2 blade) : FireBolt(at, velocity, blade, cue::OrbPops) {
    // The trail grows from 0 to 6 updates in 0.2 seconds, so the fainter pictures come out from
    // under the bolt instead of starting behind the blade. At a speed of 4 they end up 12 and 24
    // units behind it.
    tweener.tween(this, 0.2f).to(trail, 6);
  }

  void Draw(SpriteBatch& batch) override {
    const Rectangle cell{904 + 25 * Frame, 240, 25, 36};
    const float depth = Position.Z + 16.62f;
    draw(batch, cell, Position, 1, depth);
    draw(batch, cell, behind(trail / 2), 0.6f, depth - 1);
    draw(batch, cell, behind(trail), 0.2f, depth - 2);
  }

 private:
  float trail = 0;  // how many updates back it reaches
};

// Zavud's, when he has become a minotaur.
class B_MinoBolt final : public FireBolt {
 public:
  // Starts two steps ahead on its way. The base constructor gets the moved place but the same
  // velocity, so the angle is unchanged.
  B_MinoBolt(Vector3 at, Vector3 velocity, Vector2 blade)
      : FireBolt(at + velocity * 2, velocity, blade, cue::BoltStrikes) {}

  void Draw(SpriteBatch& batch) override {
    draw(batch, {944 + 32 * Frame, 560, 32, 32}, Position, 1, Zdepth + Position.Z + 32);
  }
};

}  // namespace

Projectile& shots::B_ReaperBolt(Vector3 at, Vector3 velocity, Vector2 blade) {
  return shoot<::B_ReaperBolt>(at, velocity, blade);
}
Projectile& shots::B_MinoBolt(Vector3 at, Vector3 velocity, Vector2 blade) {
  return shoot<::B_MinoBolt>(at, velocity, blade);
}
