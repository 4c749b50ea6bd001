#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/projectiles/ThrownArc.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Thrown to where she stands. It breaks a hole into the floor, which closes again after a while. At the foot
// of a wall the ground holds: between two holes and a mirror post she would be shut in.
class B_CyclopsRock final : public Projectile {
 public:
  explicit B_CyclopsRock(Vector3 at)
      : arc({at.X, at.Z - 32}, lying(middleOfCell(Game1::player->Position)), {70, 80, 90, 110, 140}) {
    arc.hurledFrom = 32;  // above his head: it is past his face before he has lifted the next
    Size = {6, 6};
    Position = arc.at(1);
  }

  void Update(GameTime) override {
    if (!arc.fly(Position)) Die();
  }

  void Die() override {
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue(cue::BoulderBreaks);
    for (int i = 0; i < 5; ++i) {
      const Vector3 offset{Game1::Next(-20, 20), Game1::Next(12), Game1::Next(-12, 12)};
      spawn<Giblet>(Position + offset, GetRandomVelocity(4, 7, 5, 7), 240);
    }
    spawn<SmokePuff>(Position).Frame = 2;
    const Vector3 hole = middleOfCell(Position);
    if (isBelowWall(hole)) return;
    Game1::CurrentLevel->place("TempPit", hole).Row = 1;
    Game1::CurrentLevel->setCodeAt(hole, ground::Pit);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = {750, 336, 17, 17},
                                      .origin = {8, 14},
                                      .depth = Zdepth + Position.Z + 32});
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {672, 360, 18, 8},
                                      .colour = Color::White * 0.3f,
                                      .origin = {9, 3},
                                      .depth = Zdepth + 4});
  }

 private:
  static Vector3 middleOfCell(Vector3 at) {
    const Point cell = Level::cellOf(at);
    return Level::middleOf(cell.Y, cell.X);
  }

  static bool isBelowWall(Vector3 at) {
    return !Game1::CurrentLevel->isOpen(Game1::player->boxAt(at - Vector3{0, 0, 64}), Player::Walls);
  }

  ThrownArc arc;
};

}  // namespace

Projectile& shots::B_CyclopsRock(Vector3 at) { return shoot<::B_CyclopsRock>(at); }
