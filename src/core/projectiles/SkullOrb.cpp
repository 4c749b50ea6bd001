/*
 * Flies an orb that harms the heroine until her shield turns it round, after which it hunts skulls
 * instead. The flag playerRicd decides this everywhere: once it is set, walls and the heroine no
 * longer count, and findSkull runs in place of meet. Whatever ends the orb goes through Die, which
 * also bursts a skull close by if the orb had been sent back.
 */
#include "core/effects/Dust.h"
#include "core/effects/Lights.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"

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
    // A stop during one update leads to the burst at the start of the next.
    if (Stopped) return Die();
    if (Position.Y > 48) --Position.Y;
    for (int i = 0; i < 2; ++i) shed();
    step(Axis::X);
    // Once X has stopped it, Z must not move it any further.
    if (!Stopped) step(Axis::Z);
    if (playerRicd)
      findSkull();
    else if (Game1::player->GetRectangle().Intersects(around(24)))
      meet(*Game1::player);
    endAtLevelsEdge();
  }

  void Die() override {
    // Update can go on after Die, so this keeps the burst from happening twice.
    if (!Alive) return;
    Alive = false;
    const float size = float(Game1::Next(4, 8));
    spawn<LightOrb>(Position).scaleThis(size, 0.5f, true, 0, 0);
    orbSparks(Position, Pink, 20);
    spawn<LightCircle_Expanding>(Position);
    // Its burst reaches further than it does itself.
    if (LevelObject* skull = playerRicd ? skullIn(around(32)) : nullptr) {
      // Only an orb that was sent back may do this, or one that bursts early could take the skull
      // that spat it.
      skull->Alive = false;
      spawn<SmokePuff>(Position);
    }
  }

  void Draw(SpriteBatch& batch) override {
    draw(batch, standing(Position), Alpha, Position.Z + Position.Y + 1.62f);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    draw(batch, standing(Position), 0.4f, 0);
    draw(batch, lying(Position), 0.3f, 0);
  }

 private:
  static constexpr Color Pink{255, 165, 250};

  Rectangle around(int reach) const {
    return {toInt(Position.X) - reach, toInt(Position.Z) - reach, 2 * reach, 2 * reach};
  }

  void step(Axis axis) {
    along(Position, axis) += along(Velocity, axis) * Game1::TimeDelta;
    // Counted on one axis only, so that it measures updates and not steps. A value of 5 gives four
    // updates without walls, as the fifth brings it to 0 before the test.
    if (axis == Axis::X && IgnoreCollision > 0) --IgnoreCollision;
    if (IgnoreCollision < 1 && !playerRicd) collide(axis);
  }

  void shed() const {
    // The dust starts at height 32 wherever the orb flies, as the offset adds nothing to Y.
    const Vector3 offset{Game1::Next(-28, 28), 0, Game1::Next(-16, 16) + 12};
    const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    const int size = Game1::Next(1, 3);
    spawn<P_Dust>(Vector3{Position.X, 32, Position.Z} + offset, drift, Vector3{size, 0, size}, Pink,
                  P_Dust::Square);
  }

  void meet(Player& raze) {
    // Both must hold: the shield is up, and it faces the orb. Otherwise she is hit.
    if (!isShield(raze.CurrentAnimation) || !isBlockedFrom(raze.Direction)) return hitPlayer(behind());
    static constexpr Vector3 Recoil[] = {{0, 0, 4}, {-4, 0, 0}, {0, 0, -4}, {4, 0, 0}};  // as she faces
    playerRicd = true;
    Velocity = Velocity * -0.9f;
    // Direction must be 1 to 4 here, the table being counted from 0.
    raze.DamageVelocity = Recoil[raze.Direction - 1];
  }

  // One that comes more or less from the side can be met facing up or down.
  bool isBlockedFrom(int direction) const {
    // An orb with velocity {6, 0, 0} is blocked facing up (0 > -3), down (0 < 3) and left (6 > 3),
    // but not right, as 6 is not below -3.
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

  static LevelObject* skullIn(Rectangle box) {
    // Takes the first match in the level's list, which need not be the nearest.
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("WasteSkull") && thing->GetRectangle().Intersects(box)) return thing;
    return nullptr;
  }

  void findSkull() {
    LevelObject* skull = skullIn(around(24));
    if (!skull) return;
    steps::WasteSkull::Burst(*skull);
    // Comes after the burst, and searches again in a wider box that covers this one.
    Die();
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

}  // namespace

Projectile& shots::Skull_Orb(Vector3 at, Vector3 velocity) { return shoot<::Skull_Orb>(at, velocity); }
