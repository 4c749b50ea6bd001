/*
 * Sends a boulder down the screen in bounces. leap() gives it a random velocity, Update() slows
 * that and pulls it down, and land() makes the noise and rubble and calls leap() again. So there
 * is no resting state, and a landing never ends it. It is gone once it is more than 600 below the
 * centre of the view.
 */
#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A boulder that bosses let loose above the view. It bounces down the whole screen.
class CanyonRock final : public LevelObject {
 public:
  explicit CanyonRock(Vector3 at) : LevelObject("CanyonRock", at) {
    Size = {24, 80, 16};
    SaveToMap = false;
    leap();
  }

  void Update(GameTime) override {
    const float slow = Game1::TimeDelta;
    damp(Velocity.X, 0.05f * slow, 0.05f);
    damp(Velocity.Z, 0.025f * slow, 0.05f);
    // The pull stops once the speed has reached -6, so a long fall ends at an even pace.
    if (Velocity.Y > -6) Velocity.Y -= 0.25f * slow;
    Position += Velocity * slow;
    if (Position.Y < 0) land();
    Player& raze = *Game1::player;
    // The last argument says that a shield can't block the blow.
    if (GetRectangle().Intersects(raze.GetRectangle())) raze.DamageMe(Position, 1, 8, true);
    if (Position.Z > Game1::Camera->Center().Y + 600) Alive = false;
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall rock{.at = standing(Position) - Vector2{0, 32},
                  .cell = {0, 0, 33, 33},
                  .rotation = float(turns) * MathHelper::PiOver2,
                  .origin = {16, 16},
                  .scale = Scale,
                  .effects = Se,
                  .depth = Position.Z + Zdepth};
    batch.Draw(Sprite, rock);
    rock.at = lying(Position) - Vector2{0, 24};
    rock.cell.X = 33;
    rock.colour = Color::White * 0.5f;
    rock.stretch = {1.2f, 1.7f};  // as large as what it hits, as it is all that tells where it comes down
    rock.rotation = 0;
    rock.depth = Zdepth + 6;
    batch.Draw(Sprite, rock);
  }

 private:
  void leap() {
    Velocity = {Game1::RandomFloat(-30, 30, 8), Game1::RandomFloat(40, 60, 8),
                Game1::RandomFloat(30, 60, 10)};
  }

  void land() {
    // It goes back to the ground before the sound, the rubble and the next leap, which would
    // otherwise start from below the floor.
    Position.Y = 0;
    Game1::playSoundCue(cue::PotBreaks, Position);
    throwRubble(Position, 10, 305, 311);
    shake(8, 0.95f);
    leap();
    // One quarter turn either way at each landing. The count may go below zero or past four, as it
    // serves just as an angle.
    turns += Game1::Next(10) < 5 ? -1 : 1;
  }

  int turns = 0;  // quarters of a circle
};

OBJECT_KIND(CanyonRock);

}  // namespace
