/*
 * Runs a spider whose height and flags tell its state: above Ceiling it lurks, with dropping set
 * it comes down, then its thread fades, and after that act switches between idling and running.
 * Update picks one of these branches, moves the spider and ends in BaseUpdate. One that comes out
 * of a sac skips the hanging part: PopOut sets up a flight that flyOut moves and settle ends.
 * While dropping or poppingOut is set, CanAttack is false and the collision and damage handlers
 * pass nothing on.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/things/Enemy.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Hangs out of sight until somebody comes near, drops on its thread, and runs about in little hops. Out of an
// egg sac it pops sideways.
class DropSpider final : public Enemy {
 public:
  explicit DropSpider(Vector3 at) : Enemy("DropSpider", {at.X, Hidden, at.Z}) {
    StartPosition = at;
    Health = 3;
    Size = {14, 12, 8};
    FrameSize = {32, 22};
    Center = {16, 12};
    DamageOffset = 22;
  }

  // Puts the spider into the state that it has after a drop. With webAlpha at 0, Update goes on to
  // act at once instead of fading a thread first.
  void startOnGround() {
    Position.Y = webAlpha = 0;
    dropping = false;
    shadowAlpha = FullShadow;
  }

  // Velocity must be set beforehand: it gives the direction, and six times its size is the speed
  // of the throw. Both tweens end together after half a second, since the height goes up to 32 and
  // back in two passes of 0.25 s.
  void PopOut() {
    startOnGround();
    CollWithEnemies = false;
    poppingOut = true;
    Scale = 0;
    Velocity = Velocity * 6;
    lasting.tween(this, 0.5f).to(Scale, 4).then(this, &DropSpider::settle);
    lasting.tween(this, 0.25f).to(Position.Y, 32).repeat(1).reflect();
  }

  void Update(GameTime time) override {
    const CutScene* scene = Game1::CutSceneController;
    // Nothing at all is updated while this scene holds the camera, neither tweens nor timers nor
    // movement.
    if (scene && scene->focusCam && scene->Name == "CS_SpiderFarm") return;
    tweener.Update(time.seconds * Game1::TimeDelta);
    // `lasting` is advanced only in this branch, so settle is reached only from here. The return
    // skips act and BaseUpdate; flyOut does its own moving.
    if (poppingOut) {
      lasting.Update(time.seconds * Game1::TimeDelta);
      return flyOut();
    }
    // The height has to be tested first, because dropping is already true while it lurks. After
    // the landing webAlpha goes down from 1.2 by 0.05 at a time, about 24 updates in which act is
    // not called.
    if (Position.Y > Ceiling)
      lurk();
    else if (dropping)
      drop();
    else if (webAlpha > 0)
      webAlpha -= 0.05f;
    else if (DamageTimer < 100)
      act(slowed(time));
    // Once true, this stays true. After settle has cleared it, the spider can walk off the shell,
    // and the first update in which it stands on no scenery switches the stop on again.
    stopsAtScenery = stopsAtScenery || !standsOnScenery();
    if (!dropping) PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  bool CanAttack() override { return !dropping && !poppingOut; }
  void CollisionPlayer() override {
    if (!CanAttack()) return;
    animation = Animations::Idle;
    SecondTimer = Game1::Next(1000, 1500);
    Enemy::CollisionPlayer();
  }
  void PlayerCollision(Axis axis, int damage) override {
    if (CanAttack()) Enemy::PlayerCollision(axis, damage);
  }
  void EnemyCollision(Axis axis, Enemy& walker) override {
    if (CanAttack()) Enemy::EnemyCollision(axis, walker);
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    if (CanAttack()) Enemy::DamageMe(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    if (Position.Y >= Ceiling) return;
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {Frame * 32, DamageHeight, 32, 22},
                        .origin = Center,
                        .scale = Scale,
                        .depth = Zdepth + Position.Z});
    // The shadow grows as the spider comes down: 4 - 800 / 400 = 2 at the ceiling, 3 at a height
    // of 400, and 4 on the floor.
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {256, 0, 32, 22},
                        .colour = Color::White * shadowAlpha,
                        .origin = {16, 11},
                        .scale = std::max(4 - Position.Y / 400, 2.f),
                        .depth = Zdepth + 6});
    if (webAlpha > 0) drawThread(batch);
  }

 private:
  enum class Animations { Idle, Run };
  // Hidden lies one above Ceiling, so the height alone tells whether it still lurks. Draw shows it
  // at neither height.
  static constexpr int Ceiling = 800, Hidden = Ceiling + 1;

  void lurk() {
    if (!noticesPlayer()) return;
    Position.Y = Ceiling;
    Game1::playSoundCue(cue::Swoop);
  }
  void drop() {
    Position.Y -= 8 * Game1::TimeDelta;
    if (shadowAlpha < FullShadow) shadowAlpha += 0.05f;
    if (Position.Y > 0) return;
    Position.Y = 0;
    // From here on it can hurt and be hurt, and Update applies its velocities again.
    dropping = false;
    Game1::playSoundCue("land");
    jump(24, 0.1f);
  }

  // Walls and furniture stop it, but not the shell that it comes out of.
  void flyOut() {
    VelocityToZero(0.2f);
    const Level& level = *Game1::CurrentLevel;
    // Each axis is moved and checked by itself, so a wall takes away only the speed towards it and
    // the spider slides along.
    for (Axis axis : {Axis::X, Axis::Z}) {
      // Taken before the step: scenery that it overlapped already is ignored, and only what the
      // step newly touches stops it.
      const Rectangle before = GetRectangle();
      const auto stop = [&](Rectangle wall) {
        along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
        along(Velocity, axis) = 0;
      };
      along(Position, axis) += along(Velocity, axis) * Game1::TimeDelta;
      level.walls(Position, 2, GetRectangle(), CollisionInts, stop);
      for (Rectangle scenery : level.Coll_Anims)
        if (scenery.Intersects(GetRectangle()) && !scenery.Intersects(before)) stop(scenery);
    }
  }

  // In a corner it lands on that shell again, which then must not push it into the wall.
  void settle() {
    poppingOut = stopsAtScenery = false;
    CollWithEnemies = true;
  }
  bool standsOnScenery() const { return Game1::CurrentLevel->hasScenery(GetRectangle()); }

  void act(int ms) {
    const bool isOnGround = Position.Y == 0;
    if (animation == Animations::Idle) {
      VelocityToZero(0.4f);
      Frame = 0;
      // idleTimer is reduced in the first operand, so it runs on in the air as well, while the hop
      // waits for the ground.
      if ((idleTimer -= ms) < 1 && SecondTimer > 100 && isOnGround) {
        idleTimer = Game1::Next(100, 700);
        hop();
      }
      if (timeIsUp(ms)) run();
      return;
    }
    if (isOnGround && GetDistanceToPlayer() < 200) {
      if (Game1::Next(1, 100) > 80) Game1::playSoundCue(cue::Scurry);
      hop();
    }
    // With her in reach it takes a new direction every 80 ms. Otherwise SecondTimer is cut to 1000
    // at most, so that a long run ends soon after she has got away.
    if (frameIsOver(ms, 80)) {
      Frame = (Frame + 1) % 8;
      if (playerInRadius())
        Velocity = GetNewVelocity(2);
      else
        SecondTimer = std::min(SecondTimer, 1000);
    }
    if (!timeIsUp(ms)) return;
    animation = Animations::Idle;
    SecondTimer = Game1::Next(500, 1000);
  }
  void run() {
    animation = Animations::Run;
    Timer = 0;
    Velocity = GetNewVelocity(2);
    SecondTimer = playerInRadius() ? Game1::Next(7000, 11000) : Game1::Next(2000, 3000);
  }
  void hop() { jump(Game1::Next(4, 13), 0.1f); }

  // One sees the end that it hangs on; the rest is lost in the dark above.
  void drawThread(SpriteBatch& batch) const {
    constexpr int Piece = 12, Seen = 240;
    // Twenty pieces, from the spider upwards. Each shows three rows of the sheet and starts three
    // rows before the one below it, wrapping at 42, so they join: the lowest starts at 57 % 42 =
    // 15, the highest at 0. Halfway up, at 120, half of webAlpha is left, and at 240 nothing.
    for (int above = Piece; above <= Seen; above += Piece) {
      batch.Draw(Sprite, {.at = standing(Position) - Vector2{0, 32 + above},
                          .cell = {288, (Seen - above) / 4 % 42, 3, Piece / 4},
                          .colour = Color::White * (webAlpha * (1 - float(above) / Seen)),
                          .origin = {1, 0},
                          .depth = Position.Z - Zdepth});
    }
  }

  static constexpr float FullShadow = 0.65f;

  Animations animation = Animations::Idle;
  bool dropping = true, poppingOut = false;
  float webAlpha = 1.2f, shadowAlpha = 0;
  int idleTimer = 0;
};

ENEMY_KIND(DropSpider);

}  // namespace

ENEMY_STEP(DropSpider, startOnGround);
ENEMY_STEP(DropSpider, PopOut);
