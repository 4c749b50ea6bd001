/*
 * Keeps a barrel in place and has it throw TerraJumper slimes in bursts. Update() runs bubble()
 * only while no hurt timer is running, so a hit holds up both the animation and the attack.
 * bubble() counts AttackTimer down while the player is within 600, and each time it runs out
 * either calls throwSlime() or starts the long rest. Die() leaves a puddle and flying staves.
 */
#include "core/effects/Bursts.h"
#include "core/effects/Gibs.h"
#include "core/effects/Puddles.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A barrel that bubbles over: it throws three small slimes at whoever is near, rests, and starts again.
class SlimeBarrel final : public Enemy {
 public:
  explicit SlimeBarrel(Vector3 at) : Enemy("SlimeBarrel", at) {
    Health = 6;
    Size = {14, 8, 8};
    FrameSize = {18, 21};
    Center = {9, 14};
    DamageOffset = 42;
    AttackTimer = Game1::Next(1000, 3000);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (DamageTimer < 1) bubble(slowed(time));
    DamageVelocity = {};  // it is too heavy to be moved
    BaseUpdate(time.ms, -1);
  }

  void Die() override {
    // A second call would repeat the sound, the puddle and the staves.
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue("poof");
    spawn<GooPuff>(Position);
    scatter(Position + Vector3{0, 32, 0}, 7, 420, 424, 3, 7, 4, 8, 2);  // staves
    Game1::makeLightOrb(Position, 4, 0.25f, 0, 2);
    spawn<TerraOzzPuddle>(Position, 0.f, TerraOzzPuddle::Splash);
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }
  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {0, 84, 95, 96},
                        .colour = Color::White * 0.4f,
                        .origin = {47, 54},
                        .scale = Scale,
                        .effects = Se,
                        .depth = 1});
  }

 private:
  void bubble(int ms) {
    if (frameIsOver(ms, 100) && ++Frame > 5) {
      Frame = 0;
      Row = !Row;
    }
    if (GetDistanceToPlayer() < 600) AttackTimer -= ms;
    // In a crowded level the timer stays below zero, so the throw is put off, not lost: it comes
    // on the first update with room, however far away she is by then.
    if (AttackTimer >= 0 || Game1::CurrentLevel->Enemies.size() > Most) return;
    // The fourth time the timer runs out nothing is thrown: thrown goes 1, 2, 3, then back to 0
    // with a rest of 4000 to 6000.
    if (thrown < 3) {
      ++thrown;
      AttackTimer = Game1::Next(400, 600);
      throwSlime();
    } else {
      thrown = 0;
      AttackTimer = Game1::Next(4000, 6000);
    }
  }

  static constexpr int Most = 16;  // enemies in the level: with more, it waits

  void throwSlime() {
    Vector3 way = GetVelocityToPlayer(Game1::RandomFloat(40, 60, 10));
    way.Y = 3;
    // It starts 32 + 3 * 3 = 41 above the barrel and three steps along its way, clear of the
    // barrel's middle.
    Enemy& slime = Game1::CurrentLevel->placeEnemy("TerraJumper", Position + Vector3{0, 32, 0} + way * 3);
    // Replaces the 400 to 800 set by the slime's own constructor. A hop overwrites Velocity, so an
    // early one would break off the throw.
    slime.AttackTimer = Game1::Next(1000, 1100);
    slime.Velocity = way;
  }

  int thrown = 0;  // in this burst
};

ENEMY_KIND(SlimeBarrel);

}  // namespace
