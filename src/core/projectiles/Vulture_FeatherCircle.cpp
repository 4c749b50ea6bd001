/*
 * Runs a ring that unfolds on the spot while it aims at the player, waits a moment, and then flies
 * along its last aim until it meets her, scenery or a wall. IgnoreCollision is the one clock for
 * these phases, and fly() counts it down. The tweener changes Scale for the picture alone; hits
 * use a box of fixed size.
 */
#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"

namespace {

// A ring of feathers that opens before the vulture, turns to her, and shoots off. For the first part of its
// way no wall stops it.
class Vulture_FeatherCircle final : public Projectile {
 public:
  // The velocity passed in lasts until the first update, when fly() replaces it with an aim at the
  // player.
  Vulture_FeatherCircle(Vector3 at, Vector3 velocity) {
    Position = at;
    Velocity = velocity;
    Size = {16, 16};
    IgnoreCollision = 60;
    Scale = 0;
    tweener.tween(this, 1).to(Scale, 4).ease(Ease::BackOut).then(this, &Vulture_FeatherCircle::breathes);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (Stopped) return Die();
    Timer += float(time.ms);
    if (Timer > 80) {
      Timer = 0;
      Frame = !Frame;
    }
    fly();
    // 64 to all sides of the centre, whatever Scale is at the moment.
    const Rectangle box{toInt(Position.X) - 64, toInt(Position.Z) - 64, 128, 128};
    if (Game1::player->GetRectangle().Intersects(box)) {
      Die();
      // The point handed over lies one step back along the aim, not at the centre of the ring.
      Game1::player->DamageMe(Position - Velocity, 1, 8, false);
    }
    // Several pieces of scenery may touch the box; Die() ignores the calls after the first.
    for (Rectangle scenery : Game1::CurrentLevel->Coll_Anims)
      if (scenery.Intersects(box)) Die();
  }

  void Die() override {
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue(cue::FlameLicks, Position);
    for (int i = 0; i < 7; ++i) {
      // Steps of 45 degrees, from 0 to 270, at a distance of 64 from the centre.
      const Vector2 out = Game1::AngleToVector(float(i) * MathHelper::PiOver2 / 2) * 64;
      spawn<Giblet>(Position + Vector3{out.X, 0, out.Y}, tossed(4), 60);
    }
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall ring{.at = standing(Position),
                  .cell = {490 + 60 * Frame, 850, 60, 60},
                  .origin = {30, 30},
                  .scale = Scale,
                  .depth = Zdepth + Position.Z};
    batch.Draw(Game1::masterTileset, ring);
    ring.at = lying(Position);
    ring.colour = Color::Black * 0.2f;
    ring.depth = Zdepth + 6;
    batch.Draw(Game1::masterTileset, ring);
  }

 private:
  static constexpr int Hangs = 30, Aims = 41;  // of IgnoreCollision

  void breathes() { tweener.tween(this, 0.4f).to(Scale, 4.5f).ease(Ease::SineInOut).forever().reflect(); }
  void fly() {
    // From 60, the first 19 updates (59 to 41) aim anew, the next 11 (40 to 30) keep the last aim
    // and hang still, and 29 more (29 to 1) fly through walls. From the 60th on, at 0, walls
    // count.
    if (IgnoreCollision > 0) --IgnoreCollision;
    if (IgnoreCollision >= Aims) Velocity = GetVelocityToPlayer(10);
    if (IgnoreCollision >= Hangs) return;
    Position.X += Velocity.X;
    if (IgnoreCollision < 1) CollisionX();
    // A ring stopped on X does not slide on along Z; the next Update() ends it.
    if (Stopped) return;
    Position.Z += Velocity.Z;
    if (IgnoreCollision < 1) CollisionZ();
  }
};

}  // namespace

Projectile& shots::Vulture_FeatherCircle(Vector3 at, Vector3 velocity) {
  return shoot<::Vulture_FeatherCircle>(at, velocity);
}
