/*
 * Runs a boss fight as a cycle of hovering, volleys and about four seconds on the floor. Update
 * picks idles, shoots or rises by the current animation; MakeVulnerable breaks into that cycle and
 * drops him, and rises with isUp sends him back into the air. His height lives in myY, apart from
 * Position, so the tweens on myY decide where he is drawn and whether weapons reach him. dropCount
 * is kept from fall to fall and sets the length of a volley, how many ghosts come and whether a
 * blow may finish him.
 */
#include <cmath>

#include "core/effects/Dust.h"
#include "core/effects/Lights.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/Steps.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"

namespace {

// The Old King's ghost hovers out of reach and sends orbs after the robber of his grave. The light of all
// fire pots at once brings him to the floor for a moment, and only the third time can he be beaten.
class BossOrchidGhost final : public Enemy {
 public:
  explicit BossOrchidGhost(Vector3 at) : Enemy("BossOrchidGhost", at, "Bosses"), myY(at.Y) {
    Position.Y = 0;
    Health = 10;
    Size = Hovers;
    FrameSize = {48, 48};
    Center = {24, 29};
    DamageOffset = 48;
    Row = Hovering;
    // With SecondTimer at 6 and Timer below zero the first volley comes after three frame steps,
    // about 0.75 seconds, instead of the usual nine steps.
    Timer = -150;
    SecondTimer = 6;
    movetoZ = toInt(at.Z) + 100;
    hover(at.Y - 10);
  }

  // All fire pots burn.
  void MakeVulnerable() {
    // A pending letsGo would still fire and the endless hover would pull myY against the fall, so
    // both tweeners are emptied before the new tweens are added.
    tweener.cancel();
    lasting.cancel();
    lasting.tween(this, 0.1f).to(Scale, 4);  // outlasts the last step of a bounce
    lasting.tween(this, 0.7f).to(myY, 0).ease(Ease::BounceOut);
    lasting.tween(this, 0.3f).to(Position.X, Position.X + 16).repeat(1).reflect();
    Game1::Camera->Shake(8, 0.95f);
    Game1::makeParticleExplosion_Circle(heart(), Color::White, 40, 10, 0.5f);
    Game1::playSoundCue(cue::PowerLetGo);
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.8f, 0.4f, true, 1);
    start(Animations::Vulnerable, Casting);
    // start has just set Frame to 0 and doesn't touch Timer, so both get their values after it.
    Frame = OnTheFloor;
    Size = Sprawls;
    Timer = 0;
    Game1::makeLightOrb(Position + Vector3{0, myY, 0}, 10, 0.3f, 0, 4);
    for (const Ref<Projectile>& shot : Game1::Projectiles) shot->Die();
    ++dropCount;
    if (Health == 1) Health = 2;
  }

  Vector3 seenAt() const override { return Position + Vector3{0, myY - 64, 0}; }  // the hem of his robe
  bool CanAttack() override { return myY < 4; }
  // The check on his health runs before Update looks for death. On the first two falls a blow that
  // takes him from 2 to -1 leaves him with 3; from the third fall on it stays at -1 and he dies.
  void WeaponCollision(Vector3 from, int damage, float force) override {
    if (CanAttack()) Enemy::WeaponCollision(from, damage, force);
    if (dropCount <= 2 && Health < 1) Health = 3;
  }
  void PlayerCollision(Axis axis, int) override {
    if (CanAttack()) pushPlayerOut(axis);
  }
  void CollisionPlayer() override {}

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    // Taken before the branches below, because rises changes animation. The light then goes by the
    // state in which this update began, and needs about eleven updates between 0.55 and 0.
    const bool wasDown = animation == Animations::Vulnerable;
    Timer += time.ms;
    if (animation == Animations::Shoot)
      shoots();
    else if (animation == Animations::Idle)
      idles();
    else if (Timer > 4000)
      rises();
    else
      Frame = OnTheFloor + Timer / 150 % 8;
    if (wasDown && lightAlpha > 0) lightAlpha -= 0.05f;
    if (!wasDown && lightAlpha < 0.55f) lightAlpha += 0.05f;
    if (Health <= 0) return Die();
    BaseUpdate(time.ms, -1);
  }

  // The scene goes on from where he hovers.
  void Die() override {
    if (!Alive) return;
    Alive = false;
    Position.Y = myY;
    Game1::makeLightOrb(Position, 20, 0.7f, 0, 4);
    Game1::makeParticleExplosion(heart(), Color::White, 100, 50, 0.5f);
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.8f, 0.4f, true, 1);
    Game1::Camera->Shake(12, 0.95f);
    Game1::playSoundCue(cue::MagicBursts);
    Game1::player->RemovePlayerControls = true;
    steps::CS_OrchidGhost::SwitchBack();
  }

  void Draw(SpriteBatch& batch) override {
    draw(batch, Color::White, Zdepth + Position.Z);
    // A faint second picture on the floor below him. It has his own scale at a myY of 110 and 1.1
    // more at 0, so it grows as he sinks.
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {768, DamageHeight, 48, 48},
                        .colour = Color::White * 0.5f,
                        .origin = Center,
                        .scale = Scale + (110 - myY) / 100,
                        .effects = Se,
                        .depth = Zdepth + 5});
  }
  void Draw_Lights(SpriteBatch& batch) override { draw(batch, Color::White * lightAlpha, 1); }

 private:
  enum class Animations { Idle, Shoot, Vulnerable };
  enum Rows { Casting, Hovering };
  static constexpr int OnTheFloor = 8;                              // the first of eight frames
  static constexpr Vector3 Hovers{22, 20, 8}, Sprawls{40, 20, 28};  // sizes
  static constexpr Color Pale{173, 231, 255};

  // The height is taken off Z because Position doesn't contain it: at a myY of 110 the offset is
  // {0, 32, -78}.
  Vector3 heart() const { return Position + Vector3{0, 32, 32 - myY}; }

  // Leaves Timer as it is, so a caller that needs a fresh count or a pause sets it itself.
  void start(Animations what, Rows row) {
    animation = what;
    Row = row;
    Frame = SecondTimer = 0;
  }
  // Swings between the height at the time of the call and the given one, without end, until
  // lasting is cancelled.
  void hover(float to) { lasting.tween(this, 1.5f).to(myY, to).reflect().forever(); }

  // --- In the air

  void idles() {
    DamageTimer = 0;
    if (Timer > 200) {
      Timer = 0;
      Frame = (Frame + 1) % 8;
      if (++SecondTimer == 9) {
        start(Animations::Shoot, Casting);
        Game1::makeLightOrb(heart(), 0, 1.5f, 0, 30);
        Game1::makeLightOrb(heart(), 0, 1.5f, 0, 30);
        // One orb before his first fall, two after it, three after the second and later ones.
        shootCount = std::min(dropCount, 2);
      }
    }
    // On his way up he keeps his place over the floor. Later hover swings between 120 and 110, so
    // this lets him move again.
    if (myY <= 109) return;
    if (Position.Z < float(movetoZ))
      Position.Z += 2;
    else
      circles();
  }

  void circles() {
    constexpr float Radius = 112;
    // A zero centre means that none is chosen yet. It is chosen once, one radius further down the
    // room, and kept through later falls, so he comes back to the same circle.
    if (pCenter == Vector2::Zero) {
      pCenter = {float(toInt(Position.X)), float(toInt(Position.Z)) + Radius};
      pRotVel = Game1::player->Position.X < Position.X ? -0.02f : 0.02f;
    }
    // rises sets Timer to -500, which holds him still for half a second.
    if (Timer < 0) return;
    pRotation += pRotVel;
    const Vector2 at = pCenter + Game1::AngleToVector(pRotation) * Radius;
    Position = {at.X, 0, at.Y};
  }

  // Each orb takes eleven steps of a good 100 ms: frames 1 and 2 play five times, counted by
  // SecondTimer. Then the next orb of the volley starts over at frame 0, or the frames run on to 8
  // and he idles. letsGo comes 0.6 seconds after the orb, before the next one starts.
  void shoots() {
    DamageTimer = 0;
    if (Timer <= 100) return;
    Timer = 0;
    if (Frame++ == 0) {
      Game1::playSoundCue("charge_up_3");
      shots::OrbOrchid(heart(), 0, 3);
      tweener.after(0.6f).then(this, &BossOrchidGhost::letsGo);
    }
    if (Frame == 3) {
      if (SecondTimer <= 3) {
        ++SecondTimer;
        Frame = 1;
      } else if (shootCount > 0) {
        --shootCount;
        SecondTimer = Frame = 0;
        // Already at the limit, so the next orb starts with the next update.
        Timer = 100;
      }
    }
    if (Frame >= 8) start(Animations::Idle, Hovering);
  }
  void letsGo() {
    Game1::playSoundCue(cue::OrbPops);
    Game1::makeParticleExplosion_Circle(heart(), Color::White, 40, 10, 0.5f);
    Game1::makeLightOrb(heart(), 30, 0.5f, 0, 4);
    bounce(5, 0.12f, 1);
  }

  // --- On the floor

  void rises() {
    start(Animations::Idle, Hovering);
    Size = Hovers;
    DamageTimer = 0;
    Timer = -500;
    // isUp has to wait for the end of this tween, since hover takes the height it finds as one end
    // of its swing.
    lasting.tween(this, 0.2f).to(myY, 120).ease(Ease::SineInOut).then(this, &BossOrchidGhost::isUp);
  }
  void isUp() {
    hover(110);
    // Two ghosts after the first fall, four after the second, six after the third, and two again
    // after further ones.
    for (int left = dropCount == 2 ? 4 : dropCount == 3 ? 6 : 2; left > 0; --left) summonGhost();
    eachThing("FirePot", [](LevelObject& pot) {
      pot.Frame = 0;
      Game1::makeLightOrb(pot.Position, 10, 0.3f, 0, 4);
    });
    Game1::makeWind(10);
    Game1::playSoundCue(cue::CalledWind);
    Game1::Camera->Shake(8, 0.95f);
    Game1::Darkness_Alpha = 0.5f;
    const Vector3 high = Position + Vector3{0, myY, 0};
    Game1::makeParticleExplosion_Circle(high, Pale, 20, 8, 0.5f);
    Game1::makeRadialLight(high, Color::White, 20, 0.5f, 0, 0.1f);
    Game1::makeRadialLight(high, Color::White, 20, 0.5f, 0, 0.1f);
  }
  static void summonGhost() {
    const float side = Game1::Next(2) == 0 ? 352 : 864;
    const Vector3 offset{Game1::Next(-100, 100), 0, Game1::Next(-100, 100)};
    const Vector3 at = Vector3{side, 0, 424} + offset;
    for (int i = 0; i < 64; ++i) {
      const Vector3 from{Game1::Next(-28, 28), Game1::Next(16, 60), 8};
      spawn<P_Dust>(at + from, Vector3{0, 1, 0}, Vector3(Game1::Next(1, 3)), Color::White, P_Dust::Square);
    }
    Game1::CurrentLevel->placeEnemy("Ghost", at);
  }

  void draw(SpriteBatch& batch, Color colour, float depth) const {
    // Frames 0 to 7 belong to the air and 8 to 15 to the floor; both stand in the same row when he
    // casts or lies down.
    batch.Draw(Sprite, {.at = lying(Position) - Vector2{0, myY},
                        .cell = {48 * Frame, DamageHeight + 48 * Row, 48, 48},
                        .colour = colour,
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = depth});
  }

  Animations animation = Animations::Idle;
  float myY;    // how high he hovers; he stands on the ground all the time
  int movetoZ;  // he drifts down the room to here before he circles
  float lightAlpha = 0.55f;
  Vector2 pCenter;  // of his circle, once he has chosen it
  float pRotation = 0, pRotVel = 0;
  int dropCount = 0;   // how often he has been brought down
  int shootCount = 0;  // further shots of this volley
};

ENEMY_KIND(BossOrchidGhost);

}  // namespace

ENEMY_STEP(BossOrchidGhost, MakeVulnerable);
