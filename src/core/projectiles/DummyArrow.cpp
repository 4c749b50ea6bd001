/*
 * An arrow that pushes the player without taking health and checks whether she caught it on her
 * shield. Update moves it, then tests her box and then the wall; both end in Die(), which acts
 * only once, so an arrow that meets both in one update breaks once. A caught arrow is reported to
 * the shield lesson, and the answer decides whether her DamageTimer is set.
 */
#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/Steps.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// The blunt arrow of a man of straw: it only pushes her, and teaches her to hold up her shield.
class DummyArrow final : public Projectile {
 public:
  DummyArrow(Vector3 at, Vector3 velocity) {
    Position = {at.X, 24, at.Z};
    Velocity = velocity;
    Size = {4, 4};
    Rotation = Game1::VectorToAngle({velocity.X, velocity.Z});
  }

  void Update(GameTime) override {
    Position += Velocity * Game1::TimeDelta;
    if (GetRectangle().Intersects(Game1::player->GetRectangle())) hitPlayer();
    if (Game1::CurrentLevel->codeAt(Position) == ground::Wall) Die();
  }

  void Die() override {
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue("land", Position);
    spawn<Giblet>(Position, GetRandomVelocity(1, 4, 4, 8), 79);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall arrow{.at = standing(Position),
                   .cell = {672, 336, 13, 21},
                   .colour = Color::White * Alpha,
                   .rotation = Rotation,
                   .origin = {7, 10},
                   .depth = Position.Z + 6 + Zdepth};
    batch.Draw(Game1::masterTileset, arrow);
    arrow.at = lying(Position);
    arrow.colour = Color::Black * 0.3f;
    arrow.depth = Zdepth + 5;
    batch.Draw(Game1::masterTileset, arrow);
  }

 private:
  void hitPlayer() {
    Player& player = *Game1::player;
    // Read before DamageMe() is called, so that it judges her as the arrow found her.
    const bool blocked = isShield(player.CurrentAnimation) && isFacedBy(player);
    Die();
    player.DamageMe(Position, 0, 5, false);
    // countBlocked() is asked only after a block, since || stops at the first true side. The timer
    // is left alone only if she blocked and the lesson counted it.
    if (!blocked || !steps::CS_Tent_Shield::countBlocked()) player.DamageTimer = 700;
  }

  // She must look against its flight: an arrow with a Velocity.X of -4 is faced by looking right.
  // Looking down has no case and gives false.
  bool isFacedBy(const Player& player) const {
    return (player.Direction == facing::Right && Velocity.X < -1) ||
           (player.Direction == facing::Left && Velocity.X > 1) ||
           (player.Direction == facing::Up && Velocity.Z > 1);
  }
};

}  // namespace

Projectile& shots::DummyArrow(Vector3 at, Vector3 velocity) { return shoot<::DummyArrow>(at, velocity); }
