/*
 * A shot that can be turned against its maker. It moves one axis at a time and sheds sparks, and
 * playerRicd decides what it looks for: the player at first, and a skull once her shield has sent
 * it back. Update runs the flight, meet makes the change, and findSkull or a wall brings the orb
 * to Die.
 */
#include "effects/Dust.h"
#include "effects/Lights.h"
#include "framework/SpriteBatch.h"
#include "objects/LevelObject.h"
#include "player/Player.h"
#include "projectiles/EnemyShot.h"
#include "world/Level.h"

namespace {

// What a skull spits. A raised shield sends it back through all walls, and it bursts the skull that it finds.
class Skull_Orb final : public EnemyShot {
 public:
  Skull_Orb(Vector3 at, Vector3 velocity) : EnemyShot(at, velocity, 6, 50) {
    Rotation = 0;
    tweener.tween(this, 0.1f).to(Scale, 4.5f).reflect().forever();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (Stopped) return Die();
    if (Position.Y > 48) --Position.Y;
    for (int i = 0; i < 2; ++i) {
      const Vector3 offset{Game1::Next(-28, 28), 0, Game1::Next(-16, 16) + 12};
      shed(offset, {Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                    Game1::RandomFloat(-100, 100, 100)});
    }
    // Walls are tested after each axis, so one that stops it on X keeps it from moving on along Z
    // in the same update.
    step(Axis::X);
    if (!Stopped) step(Axis::Z);
    // Once sent back it no longer tests for the player, so she can't be hit by it or block it
    // twice.
    if (playerRicd)
      findSkull();
    else if (meetsPlayer(HitsRolling))
      meet(*Game1::player);
  }

  void Die() override {
    // Guards against a second burst if Die is called again.
    if (!Alive) return;
    Alive = false;
    const float size = float(Game1::Next(4, 8));
    spawn<LightOrb>(Position).scaleThis(size, 0.5f, true, 0, 0);
    const auto any = [] { return Game1::RandomFloat(-600, 600, 100); };
    for (int i = 0; i < 20; ++i) {
      const Vector3 offset{Game1::Next(-20, 20), 0, Game1::Next(2, 8)};
      shed(offset, {any(), any(), any()});
    }
    spawn<LightCircle_Expanding>(Position);
  }

  void Draw(SpriteBatch& batch) override {
    // Height counts towards the depth here, unlike in the lights, which are drawn at depth 0.
    draw(batch, standing(Position), Alpha, Position.Z + Position.Y + 1.62f);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    draw(batch, standing(Position), 0.4f, 0);
    draw(batch, lying(Position), 0.3f, 0);
  }

 private:
  void step(Axis axis) {
    along(Position, axis) += along(Velocity, axis);
    // Counted on X alone, so once an update and not twice. When it goes from 1 to 0, walls count
    // at once for both axes.
    if (axis == Axis::X && IgnoreCollision > 0) --IgnoreCollision;
    if (IgnoreCollision < 1 && !playerRicd) collide(axis);
  }

  void shed(Vector3 offset, Vector3 drift) const {
    const int size = Game1::Next(1, 3);
    // The sparks start from height 32, whatever the height of the orb.
    spawn<P_Dust>(Vector3{Position.X, 32, Position.Z} + offset, drift, Vector3{size, 0, size},
                  Color{255, 165, 250}, P_Dust::Square);
  }

  void meet(Player& raze) {
    // The shield must be up and face the right way; otherwise she is hit as if she had none.
    if (!isShield(raze.CurrentAnimation) || !isBlockedFrom(raze.Direction)) return hitPlayer(behind());
    // Indexed by direction, 1 to 4, and pushes her backwards: facing right, the second entry moves
    // her by -4 on X.
    static constexpr Vector3 Recoil[] = {{0, 0, 4}, {-4, 0, 0}, {0, 0, -4}, {4, 0, 0}};  // as she faces
    playerRicd = true;
    // It goes back the way it came, a little slower: 5 becomes -4.5.
    Velocity = Velocity * -0.9f;
    raze.DamageVelocity = Recoil[raze.Direction - 1];
  }

  // One that comes more or less from the side can be met facing up or down.
  bool isBlockedFrom(int direction) const {
    // An orb with velocity {-5, 0, 0} comes from the right. Facing right blocks it, as -5 is below
    // -3, and so do up and down, as its Z is 0; facing left does not.
    switch (direction) {
      case facing::Up:
        return Velocity.Z > -3;
      case facing::Right:
        return Velocity.X < -3;
      case facing::Down:
        return Velocity.Z < 3;
      default:
        return Velocity.X > 3;
    }
  }

  void findSkull() {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->Name != "WasteSkull" || !thing->GetRectangle().Intersects(GetRectangle())) continue;
      thing->call("Burst");
      // Leaves the loop at once, so one orb bursts one skull, and the list is not walked further
      // after a call that may change it.
      return Die();
    }
  }

  void draw(SpriteBatch& batch, Vector2 at, float strength, float depth) const {
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = {909, 304, 19, 19},
                                      .colour = Color::White * strength,
                                      .origin = {10, 10},
                                      .scale = Scale,
                                      .effects = Se,
                                      .depth = depth});
  }

  bool playerRicd = false;  // her shield has sent it back
};

KIND(Projectile, Skull_Orb, Vector3, Vector3);

}  // namespace
