/*
 * Moves ghosts straight by their velocity, without any test for walls, and lets light decide what
 * becomes of them. Update first counts the light, then act chooses the velocity, then the ghost
 * moves, touches her and keeps clear of other ghosts. `light` leads from the usual state over
 * Held, where it turns solid, to Undone, where it leaves a P_Unhaunted behind and fades out.
 * Weapons only stir its picture. The bard's ghost keeps all this but replaces act, pace and the
 * touch.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// What the light leaves of a ghost: its sheet falls down empty, and a small soul flies up.
class P_Unhaunted final : public Particle {
 public:
  P_Unhaunted(Vector3 at, Texture* sheet, SpriteEffects side) : sheet(sheet) {
    Position = at;
    Se = side;
    // The soul rises for 1.6 s after a delay of 0.3 and fades for 0.6 s after 1.3, so both end at
    // 1.9 s, when the particle dies.
    tweener.tween(this, 1.6f, 0.3f).to(height, 200).ease(Ease::SineIn);
    tweener.tween(this, 0.4f).to(sway, 8).ease(Ease::SineInOut).reflect().forever();
    tweener.tween(this, 0.6f, 1.3f).to(Alpha, 0).then(this, [this] { Alive = false; });
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    frameIsOver(slowed(time), 90);
    const Rectangle sheetsPlace{toInt(Position.X) - 40, toInt(Position.Z) - 4, 80, 8};
    // One corner over a pit is enough once the sheet is down. It then shrinks from 4 to 0 in 20
    // updates at a TimeDelta of 1.
    const bool falls = isDown() && Game1::CurrentLevel->cornersOn(sheetsPlace, ground::isPit) > 0;
    if (falls) sheetScale = std::max(0.f, sheetScale - 0.2f * Game1::TimeDelta);
  }
  void Draw(SpriteBatch& batch) override {
    // A lying sheet stays in its last frame and gets a low depth, so that it is drawn under
    // whoever treads on it.
    draw(batch, isDown() ? Lies : Frame, lying(Position), isDown() ? -40 : BeforeDust, sheetScale);
    if (isOut()) draw(batch, Soul + Frame % SoulFrames, soul(), BeforeDust + 1, Scale);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    if (!isOut()) return;
    batch.Draw(Game1::masterTileset, {.at = soul() - Vector2{0, 32},
                                      .cell = {496, 496, 48, 48},
                                      .colour = Color::White * (0.4f * Alpha),
                                      .origin = {24, 24},
                                      .scale = Scale});
  }

 private:
  static constexpr int Lies = 4, Soul = 5, SoulFrames = 3;
  static constexpr float BeforeDust = 12;

  bool isDown() const { return Frame >= Lies; }  // one can tread on it
  bool isOut() const { return Frame >= 3; }
  // sway runs from 0 to 8, and taking off 4 makes the soul swing evenly to both sides.
  Vector2 soul() const { return lying(Position) + Vector2{sway - 4, -height}; }
  void draw(SpriteBatch& batch, int frame, Vector2 at, float depth, float scale) const {
    batch.Draw(sheet, {.at = at,
                       .cell = {frame * 32, 64, 32, 32},
                       .colour = Color::White * Alpha,
                       .origin = {16, 24},
                       .scale = scale,
                       .effects = Se,
                       .depth = Zdepth + Position.Z + depth});
  }

  Texture* sheet;
  float sheetScale = 4;        // it gets smaller as it falls into a pit
  float height = 0, sway = 0;  // of the soul
};

// Floats through walls towards whoever is near, and no blade can touch it. Light makes it solid, and then
// undoes it: her torch held close, or a fire pot.
class Ghost : public Enemy {
 public:
  explicit Ghost(Vector3 at) : Enemy("Ghost", at) {
    Size = {12, 16, 8};
    FrameSize = {32, 32};
    Center = {16, 24};
    CollWithEnemies = false;
    AttackRadius = {300, 300};
    SecondTimer = Game1::Next(1400);
    lasting.tween(this, 4, 0.1f).to(height, 16).ease(Ease::SineInOut).reflect().forever();
  }

  // Another light shines on it in this update.
  void Illuminate() { light += 3 * GameTime{}.ms; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    lasting.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    if (pauseAttackTimer > 0) pauseAttackTimer -= ms;
    // Stops once it is undone, which keeps leaveSheet from running a second time.
    if (!isUndone) beLit(toInt(float(time.ms) * pace()));
    act(ms);
    faceVelocity();
    Position += Vector3{Velocity.X, 0, Velocity.Z} * pace();
    if (meetsPlayer()) CollisionPlayer();
    for (const Enemy* other : Game1::CurrentLevel->Enemies)
      if (other->is("Ghost")) Position += stepAside(Position, other->Position, {88, 72}) * pace();
    VelocityToZero(0.1f);
    if (isUndone) vanish();
  }

  // Alpha is 0.6 at first and sinks to about 0.5; only a ghost that light has made solid gets
  // above 0.8.
  bool CanAttack() override { return Alpha > 0.8f; }
  void WeaponCollision(Vector3, int, float) override { letThrough(); }
  // As smoke would.
  void letThrough() override {
    // One stir has to die away, in 0.7 s, before the next can begin.
    if (stirred > 0) return;
    stirred = 1;
    tweener.tween(this, 0.7f).to(stirred, 0);
    raiseDust(8);
  }
  // It hurts whoever walks into it, but then she gets through.
  void PlayerCollision(Axis, int) override { CollisionPlayer(); }
  void CollisionPlayer() override {
    // Update calls this as long as they touch, so the pause limits it to one hit in about 1000 ms.
    // In a mine cart she gets no such respite.
    if (pauseAttackTimer > 0 && !Game1::player->InMineCart) return;
    rest();
    pauseAttackTimer = 1000;
    bounce(4.6f, 0.1f, 1);
    Enemy::CollisionPlayer();
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    raiseDust(32);
    // An undone ghost has left its sheet already.
    if (!isUndone) leaveSheet();
  }

  void Draw(SpriteBatch& batch) override {
    if (isUndone) return;
    draw(batch, Color::White * Alpha, Zdepth + Position.Z);
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {192, 0, 32, 32},
                        .colour = Color::White * (0.3f - Alpha / 10),
                        .origin = Center,
                        .scale = Scale - height / 50,
                        .effects = Se,
                        .depth = Zdepth + 6});
  }
  void Draw_Lights(SpriteBatch& batch) override {
    if (isUndone) return;
    draw(batch, Color::White * ((glow - height / 70) * Alpha), 1);
  }

 protected:
  float glow = 0.7f;

  // Scales movement and the time in which light counts. Tweens use TimeDelta directly and are not
  // affected by an override.
  virtual float pace() const { return Game1::TimeDelta; }
  virtual void act(int ms) {
    if (animation == Animations::Idle)
      idle(ms);
    else
      follow(ms);
  }

 private:
  enum class Animations { Idle, Moving };
  static constexpr int Held = 800, Caught = 1000, Undone = 1500;  // of `light`

  void start(Animations what) {
    animation = what;
    Row = what == Animations::Moving;
    Frame = Timer = SecondTimer = 0;
  }
  void rest() { start(Animations::Idle); }

  // Below Held only a torch closer than 128 matters: it lifts light to Caught at once. From Held
  // on the torch counts at any distance, so 1000 grows past 1500 after half a second. If she puts
  // it away at once, light drops below 800 after some 200 ms and the ghost thins out again.
  void beLit(int ms) {
    const bool torch = Game1::player->TorchOut > 0;
    if (light < Held) {
      if (Alpha > 0.5f) Alpha -= 0.05f;
      if (torch && GetDistanceToPlayer() < 128) beCaught();
      return;
    }
    if (torch) {
      light += ms;
      if (Alpha < 1) Alpha += 0.05f;
      raiseDust(2);
    } else {
      light -= ms;
      if (light < 500 && Alpha > 0.5f) Alpha -= 0.05f;
    }
    if (light <= Undone) return;
    isUndone = true;
    leaveSheet();
  }
  void beCaught() {
    rest();
    pauseAttackTimer = 1000;
    light = Caught;
    isDrifting = false;
    Velocity = {};
    Game1::playSoundCue(cue::GhostWails);
    // Four passes of 0.12 s, out and back twice, so the shaking ends at zero after 0.48 s.
    shaken = {};
    tweener.tween(this, 0.12f).to(shaken, {12, 8}).ease(Ease::SineInOut).repeat(3).reflect();
  }

  bool seesHer() const { return GetDistanceToPlayer() < 300 && Game1::player->ghostTimer <= 0; }

  void idle(int ms) {
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 6;
    if (seesHer() && pauseAttackTimer <= 0) return start(Animations::Moving);
    // Every two seconds it changes between drifting and hanging still. The constructor starts this
    // clock at random, so ghosts placed together do not change in step.
    if ((SecondTimer += ms) > 2000) {
      SecondTimer = 0;
      isDrifting = !isDrifting;
      if (isDrifting) drift = GetNewVelocity(1);
    }
    // Set anew in each update, because Update brakes the velocity at its end.
    if (isDrifting) Velocity = drift;
  }
  void follow(int ms) {
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 8;
    if (!seesHer()) return rest();
    Velocity = GetVelocityToPlayer(1);
  }
  void leaveSheet() const { spawn<P_Unhaunted>(Position, Sprite, Se); }
  // Draw shows nothing of an undone ghost, so only the dust is seen while Alpha runs down: about
  // 20 updates from 1. Alive is cleared here without a call of Die.
  void vanish() {
    Alpha -= 0.05f;
    raiseDust(2);
    if (Alpha <= 0) Alive = false;
  }

  void raiseDust(int motes) const {
    for (int i = 0; i < motes; ++i) {
      const Vector3 offset{Game1::Next(-28, 28), Game1::Next(16, 60), 8};
      spawn<P_Dust>(Position + offset, Vector3{0, 1, 0}, Vector3(Game1::Next(1, 3)), Color::White,
                    P_Dust::Square);
    }
  }

  // Its dazzled face shows from 256 on, twice the distance at which the torch catches it.
  bool isBlinded() const {
    return light >= Held || (Game1::player->TorchOut > 0 && GetDistanceToPlayer() < 256);
  }

  void draw(SpriteBatch& batch, Color colour, float depth) const {
    const Point cell = isBlinded() ? Point{Frame % 2 * 32, 96} : Point{Frame * 32, Row * 32};
    const Vector2 at = lying(Position) + shaken - Vector2{0, height};
    // Undisturbed, it is drawn in one piece; stirred, row by row, so that each row can slip by its
    // own amount.
    const int strip = stirred > 0 ? 1 : 32;
    for (int y = 0; y < 32; y += strip) {
      // Rounded to whole pixels of the sheet before it is multiplied by 4. Right after a hit, row
      // 0 gives 4 * sin(15) = 2.6, so 3, and slips by 12. With stirred at 0 it is 0.
      const float aside = std::round(4 * stirred * std::sin(0.4f * float(y) + 15 * stirred));
      batch.Draw(Sprite, {.at = at + Vector2{4 * aside, 0},
                          .cell = {cell.X, cell.Y + y, 32, strip},
                          .colour = colour,
                          .origin = Center - Vector2{0, float(y)},
                          .scale = Scale,
                          .effects = Se,
                          .depth = depth});
    }
  }

  Animations animation = Animations::Idle;
  float Alpha = 0.6f, height = 0;
  Vector2 shaken;
  float stirred = 0;  // by a weapon: its rows slip aside, from 1 to 0
  Vector3 drift;
  bool isDrifting = false, isUndone = false;
  int pauseAttackTimer = 0;  // ms in which it follows nobody
  int light = 0;             // ms in which it has been lit
};

// Cares only for the place where a bard plays, and slow motion does not hold it back. No scene calls one yet.
class Ghost_Bard final : public Ghost {
 public:
  Ghost_Bard(Vector3 at, Vector3 bardPosition) : Ghost(at), bardPosition(bardPosition) {
    SaveToMap = false;
    glow = 0.5f;
  }

  // Leaves out the pause, the rest and the bounce, so that touching her does not turn it from its
  // way.
  void CollisionPlayer() override { Enemy::CollisionPlayer(); }

 private:
  float pace() const override { return 1; }
  void act(int ms) override {
    Row = 1;
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 8;
    // The way is taken on the ground plane, and its second part becomes Z; the height plays no
    // role.
    const Vector2 way = lying(Position).DirectionTo(lying(bardPosition));
    Velocity = {way.X, 0, way.Y};
  }

  Vector3 bardPosition;
};

ENEMY_KIND(Ghost);
KIND(Enemy, Ghost_Bard, Vector3, Vector3);

}  // namespace

ENEMY_STEP(Ghost, Illuminate);
