#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/things/LooseThing.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A gold coin, which spins until somebody touches it.
class Coin_PU final : public LooseThing {
 public:
  explicit Coin_PU(Vector3 at) : LooseThing("Coin_PU", at, false) {
    Size = Vector3(8);
    Zdepth = Game1::RandomFloat(0, 999, 1000);
    Timer = Game1::Next(-300, -200);
    Frame = Game1::Next(8);
    Scale = 3.4f;
    CollisionInts.clear();
  }

  // One that comes to light inside a wall would be out of reach.
  void Init() override {
    if (Game1::CurrentLevel->codeAt(Position) == ground::Wall) Alive = false;
  }

  void WeaponCollision(int, WeaponTypes type) override {
    if (type == WeaponTypes::Sword && Position.Y < 4 && untouchable < 2) collect();
  }
  void sweptUp(WeaponTypes) override {
    if (!Alive) return;
    Alive = false;
    Game1::player->ChangeGoldAmount(1);
  }
  ShotHit hitBy(Projectile& shot) override {
    return shot.fliesOverSmallThings() ? ShotHit::Passes : LevelObject::hitBy(shot);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (isSinking()) return;
    if (isHooked()) {
      followHook();
      return meetPlayer();
    }
    Timer += slowed(time);
    if (Timer > 80) {
      Timer = 0;
      Frame = (Frame + 1) % 8;
    }
    if (!Stopped) {
      flyOverGround(0.1f, Position.Y < 90);  // higher up there are no walls
      if (Velocity.Y > -10) Velocity.Y -= 0.4f * Game1::TimeDelta;
    }
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y < 0 && land()) return;
    if (Position.Y >= 4) return;
    if (untouchable > 0)
      --untouchable;
    else
      meetPlayer();
  }

  void CollisionX() override { bump(Axis::X); }
  void CollisionZ() override { bump(Axis::Z); }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = {320 + 13 * Frame, 176, 13, 15},
                                      .origin = {6, 12},
                                      .scale = Scale,
                                      .depth = Zdepth + Position.Z + (isHooked() ? 64.f : 0.f)});
  }

 private:
  // A whole wall stops it where it is; all else pushes it out.
  void bump(Axis axis) {
    Game1::CurrentLevel->wholeWalls(Position, GetRectangle(), [&](Rectangle) { along(Velocity, axis) = 0; });
    leaveWalls();
  }

  // True if it is lost. One at rest lands anew in each update, and so finds out when the floor has gone.
  bool land() {
    Position.Y = 0;
    const bool isHard = Velocity.Y < -3;
    if (sinkIfOverPit(isHard)) return true;
    const Point cell = Level::cellOf(Position);
    if (!isHard) {
      Stopped = true;
    } else if (Game1::CurrentLevel->Grid_Collision.has(cell.Y, cell.X)) {
      Velocity.Y *= -0.5f;
      Game1::playSoundCue("ding_2");
    } else {
      Alive = false;
    }
    return !Alive;
  }

  void meetPlayer() {
    const int half = 3 * toInt(Size.X);
    const Rectangle reach{toInt(Position.X) - half, toInt(Position.Z) - half, 2 * half, 2 * half};
    if (reach.Intersects(Game1::player->GetRectangle())) collect();
  }

  void collect() {
    if (!Alive) return;
    sweptUp(WeaponTypes::Sword);
    Game1::playSoundCue("coin");
  }

  int untouchable = 5;  // updates near the ground in which it is still too quick for her
};

OBJECT_KIND(Coin_PU);

}  // namespace
