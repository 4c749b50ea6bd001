/*
 * Runs one large orb through its stages: it grows for half a second, waits for a fifth, flies in a
 * straight line, then bursts and fades. The tweener drives the first stages by chaining waits and
 * flies, so Update has to advance it each time. A Velocity of zero means that it isn't flying yet,
 * and hasBurst means that only the fading is left. Die therefore doesn't clear Alive; fade does so
 * at the end.
 */
#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"

namespace {

// The ghost king's. It grows in the air, waits, and flies to where she stands at that moment.
class OrbOrchid final : public Projectile {
 public:
  OrbOrchid(Vector3 at, float startScale, float endScale) {
    Size = {8, 8};
    Position = at;
    Scale = startScale;
    for (float delay : {0.f, 0.15f, 0.3f}) Game1::makeRadialLight(at, Color::White, 20, 0.5f, delay, 0.1f);
    // Equal scales start no chain at all, so such an orb hangs where it is unless something else
    // sets its Velocity.
    if (startScale != endScale)
      tweener.tween(this, 0.5f).to(Scale, endScale).ease(Ease::SineInOut).then(this, &OrbOrchid::waits);
  }

  void Update(GameTime time) override {
    if (hasBurst) return fade();
    tweener.Update(time.seconds);
    Timer += float(time.ms);
    if (Timer > 80) {
      Timer = 0;
      Frame = (Frame + 1) % 6;
    }
    Position += Velocity;
    const Level& level = *Game1::CurrentLevel;
    const Point cell = Level::cellOf(Position);
    // Leaves out the outermost cells and everything beyond, so that codeAt is asked only about
    // places within the level.
    const bool inside = cell.X > 0 && cell.Y > 0 && cell.X < level.Width - 1 && cell.Y < level.Height - 1;
    if (inside && level.codeAt(Position) == ground::Wall) Die();
    // While it grows and waits it leaves no trail and does no harm.
    if (Velocity == Vector3{}) return;
    trail();
    if (!Game1::player->GetRectangle().Intersects(GetRectangle())) return;
    Die();
    // The hit comes from where the orb was one step earlier. This needs Velocity, which Die leaves
    // alone.
    Game1::player->DamageMe(Position - Velocity, 1, 8, false);
  }

  void Die() override {
    // A wall and the player can be met in the same update. The second call must not burst it
    // again.
    if (hasBurst) return;
    hasBurst = true;
    Alpha = 0.5f;
    Game1::Camera->Shake(8, 0.95f);
    Game1::makeRadialLight(Position, Color::White, 20, 0.5f, 0, 0.1f);
    Game1::makeLightOrb(Position, 20, 1, 0, 4);
    Game1::makeLightOrb(Position, 20, 1, 0, 4);
    Game1::playSoundCue(cue::OrbBursts);
    Game1::makeParticleExplosion(Position, Pale, 20, 8, 0.5f);
    Game1::makeParticleExplosion_Circle(Position, Pale, 20, 8, 0.5f);
  }

  void Draw(SpriteBatch& batch) override {
    draw(batch, standing(Position), Frame, Color::White * Alpha, Zdepth + Position.Z + 200);
    // A faint patch on the ground below it, always with frame 2.
    if (!hasBurst) draw(batch, lying(Position), 2, Color::White * 0.1f, Zdepth + 5);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    if (!hasBurst) draw(batch, standing(Position), Frame, Color::White * 0.55f, 1);
  }

 private:
  static constexpr Color Pale{173, 231, 255};

  void waits() { tweener.after(0.2f).then(this, &OrbOrchid::flies); }
  void flies() {
    // The aim is taken once, at speed 9. She can step aside, for the orb doesn't turn after her.
    Velocity = GetVelocityToPlayer(9);
    tweener.after(0.3f).repeat(3).begins(this, [this] { Game1::makeLightOrb(Position, 4, 0.5f, 0, 4); });
  }
  void trail() const {
    for (int i = 0; i < 2; ++i) {
      const Vector3 from{Game1::Next(-28, 28), 0, Game1::Next(-28, 28)};
      const Vector3 speed{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                          Game1::RandomFloat(-100, 100, 100)};
      spawn<P_Dust>(Position + from, speed, Vector3{2, 0, 2}, Pale, P_Dust::Square);
    }
  }
  void fade() {
    // Starting from the 0.5 that Die sets, it is gone after ten updates, having swollen by 5 in
    // Scale.
    Alpha -= 0.05f;
    Scale += 0.5f;
    if (Alpha < 0.01f) Alive = false;
  }
  void draw(SpriteBatch& batch, Vector2 at, int frame, Color colour, float depth) const {
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = {784 + 39 * frame, 503, 39, 39},
                                      .colour = colour,
                                      .origin = {20, 20},
                                      .scale = Scale,
                                      .depth = depth});
  }

  bool hasBurst = false;
};

}  // namespace

Projectile& shots::OrbOrchid(Vector3 at, float startScale, float endScale) {
  return shoot<::OrbOrchid>(at, startScale, endScale);
}
