/*
 * Feeds particles into a level from fixed places. Emitor keeps its settings in Velocity: X is the
 * time between bursts in ms, Y the number of motes in a burst and Z the kind. Its Update runs the
 * delayed effects, waits for the interval and then calls emit, which picks a spot in the area and
 * makes the particle for that kind. Emitor_FakeSnow takes its mode from IDNumber; in the snow
 * modes it compares the player's position with its own, then adds or takes away one flake.
 */
#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/effects/Squares.h"
#include "core/effects/Weather.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/List.h"
#include "framework/Parse.h"
#include "state/Motion.h"

namespace {

// Unseen, it keeps a place alive with smoke, steam, sparkles or flames from anywhere in its area.
class Emitor final : public LevelObject {
 public:
  explicit Emitor(Vector3 at) : LevelObject("Emitor", at, false) {
    // Settings, not a speed: 500 ms between bursts, one mote in each, kind Smoke. Nothing in this
    // class adds Velocity to Position.
    Velocity = {500, 1, Smoke};
    Size = {16, 0, 16};
    TwoDimentional = true;
    Timer = Game1::Next(2000);  // neighbours keep out of step
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key == "externalVelX") return parse(value, externalVelX);
    if (key == "externalVelY") return parse(value, externalVelY);
    return key == "direction" && parse(value, direction);
  }

  void Update(GameTime time) override {
    // Runs before the early return because the puffs of LateSmoke wait in the tweener; below it
    // they would age only in frames with a burst.
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (!frameIsOver(slowed(time), interval())) return;
    // A fraction rounds up: 2.5 makes three motes, while 0 or less makes none.
    for (int made = 0; float(made) < amount(); ++made) emit();
  }

 private:
  // Velocity.Z is matched against these numbers, so the order matters. 8 and 9 have no case in
  // emit and make nothing.
  enum Kinds {
    Smoke,
    WhiteSmoke,
    GreenShinies,
    Mist,
    PinkMagic,
    BlueSmoke,
    Gas,
    Fire,
    RisingMist = 10,
    LateSmoke
  };

  int interval() const { return toInt(Velocity.X); }  // ms
  float amount() const { return Velocity.Y; }
  int kind() const { return toInt(Velocity.Z); }
  Color smokeColour() const { return Row == 0 ? Color::White : Color{208, 255, 60}; }  // over a witch's pots
  Vector3 draught() const { return {externalVelX, externalVelY, 0}; }

  void emit() {
    // Position is a corner of the area, not its middle: a Size.X of 16 gives offsets from 0 to
    // below 64. The lower limit of 1 keeps the range from being empty when a size is 0.
    const Vector3 at = Position + Vector3{Game1::Next(0, std::max(1, 4 * toInt(Size.X))), 0,
                                          Game1::Next(0, std::max(1, 4 * toInt(Size.Z)))};
    switch (kind()) {
      case Smoke:
        spawn<P_RexSmoke>(at, Vector3::Zero);
        break;
      case WhiteSmoke:
        spawn<P_WhiteSmoke>(at, Vector3::Zero, P_WhiteSmoke::White, true).Colour = smokeColour();
        break;
      case GreenShinies:
        risingMote(at, {106, 219, 59});
        break;
      case Mist:
        steam(at);
        break;
      case PinkMagic:
        sparkle(at);
        break;
      case BlueSmoke:
        flicker(at);
        break;
      case Gas: {
        P_VekParticle& cloud = anyMote(at, {215, 204, 144});
        // The sideways draught counts here, but the other part is fixed at 1, so externalVelY has
        // no effect on gas.
        cloud.Velocity = {externalVelX, 1, 0};
        cloud.expandOut(5, 20);
        break;
      }
      case Fire:
        burn(at);
        break;
      case RisingMist:
        spawn<P_Mist>(at, Vector3(Game1::RandomFloat(5, 40, 100)));
        break;
      case LateSmoke: {
        const float delay = Game1::RandomFloat(0, 50, 100);
        // The place is captured by value, since emit has long returned when the delay is over.
        tweener.after(delay).then(this, [at] {
          spawn<P_RexSmoke>(at, Vector3::Zero, Game1::Next(60, 100));
          Game1::makeLightOrb(at, 3, 0.5f, 0, 0);
        });
        break;
      }
    }
  }

  static void steam(Vector3 at) {
    P_VekParticle& mote = anyMote(at, Color::White);
    mote.glow = true;
    mote.sineX();
    mote.scaleWobble();
    mote.fadeOut(float(Game1::Next(1, 3)), 0);
    mote.Velocity.Y = Game1::RandomFloat(5, 15, 10);
  }

  void sparkle(Vector3 at) const {
    const bool small = Size.X < 16;
    P_VekParticle& mote = anyMote(at, Game1::Next(10) > 5 ? Color{255, 110, 255} : Color::White);
    mote.glow = true;
    const float seconds = small ? Game1::RandomFloat(50, 150, 100) : Game1::RandomFloat(100, 200, 100);
    const float delay = small ? Game1::RandomFloat(50, 150, 100) : Game1::RandomFloat(100, 300, 100);
    mote.fadeOut(seconds, delay);
    const std::string& level = Game1::LevelName;
    // Part of the level's name decides whether the draught carries the sparkles; elsewhere they
    // get a random speed along Y alone.
    const bool blown = level.find("wd-") != level.npos || level.find("CROCUS") != level.npos;
    mote.Velocity = blown ? draught() : Vector3{0, Game1::RandomFloat(10, 30, 10), 0};
    // The sway goes across the drift: along Y for a sideways direction, otherwise along X. It
    // follows the direction property, not the draught itself.
    if (blown && (direction == facing::Right || direction == facing::Left))
      mote.sineY();
    else
      mote.sineX();
  }

  void flicker(Vector3 at) const {
    P_VekParticle& mote = anyMote(at, Game1::Next(10) > 5 ? Color::White : Color{0, 234, 255});
    mote.glow = true;
    const float seconds = Game1::RandomFloat(30, 50, 100);
    mote.fadeOut(seconds, Game1::RandomFloat(10, 50, 100));
    mote.Velocity = draught();
  }

  void burn(Vector3 at) const {
    // A direction outside this range makes no flame, which also keeps the index handed to P_Fire
    // from going below 0.
    if (direction < facing::Up || direction > facing::Left) return;
    const Vector3 aside{Game1::Next(-4, 4), Game1::Next(-4, 4), Game1::Next(-4, 4)};
    Vector3 velocity = flameSpeed();
    // The sign must change before the swap. From a speed of (x, y), Down gets (x, -y), Right gets
    // (y, x) and Left gets (-y, x).
    if (direction == facing::Down || direction == facing::Left) velocity.Y = -velocity.Y;
    if (direction == facing::Right || direction == facing::Left) std::swap(velocity.X, velocity.Y);
    spawn<P_Fire>(at + aside, velocity, direction - facing::Up);
  }

  float externalVelX = 0, externalVelY = 0;  // of some of its motes, sideways and up
  int direction = facing::Up;                // of its flames
};

OBJECT_KIND(Emitor);

// The border of a snowy country: on one side of it the picture fills with snow, on the other the flurry
// thins out.
class Emitor_FakeSnow final : public LevelObject {
 public:
  explicit Emitor_FakeSnow(Vector3 at) : LevelObject("Emitor_FakeSnow", at, false) { TwoDimentional = true; }

  void Update(GameTime time) override {
    // Takes the plain frame time, where Emitor takes the slowed one.
    if (!frameIsOver(time.ms, 60)) return;
    if (IDNumber == Wind) return blow();
    if (IDNumber < AboveIt || IDNumber > Around) return;
    const Vector3 her = Game1::player->Position;
    // AboveIt looks at Z alone, LeftOfIt at X alone, and Around is content with either. With the
    // border at (1000, 1000) and her at (1200, 900), AboveIt and Around add a flake at the top,
    // while LeftOfIt removes one.
    const bool isAbove = IDNumber != LeftOfIt && her.Z < Position.Z;
    const bool isLeft = IDNumber != AboveIt && her.X < Position.X;
    if (isAbove || isLeft)
      addFlake(isAbove);
    else
      removeFlake();
  }

 private:
  enum Modes { AboveIt, LeftOfIt, Around, Wind = 5 };

  static void blow() {
    const int half = Game1::ScreenHeight / 2;
    // Starts up to 300 beyond the right edge of the map and blows left, at a height within half a
    // screen of the camera.
    const Vector3 at{Game1::Next(300) + Game1::CurrentLevel->Width * 64, 0,
                     Game1::Camera->finalPosition.Y + float(Game1::Next(-half, half))};
    spawn<P_WindDust_Fake>(at, Vector3{Game1::RandomFloat(-1200, -800, 100), 0, 0});
  }

  static void addFlake(bool atTop) {
    // The limit counts particles of every kind, so other effects hold back the snow as well.
    if (Game1::Particles.size() >= 300) return;
    const Vector2 view = Game1::Camera->finalPosition;
    if (atTop)
      spawn<P_SnowFake>(Vector3{view.X + float(Game1::Next(-660, 660)), 0, view.Y - Game1::ScreenHeight / 2});
    else
      spawn<P_SnowFake>(Vector3{view.X - Game1::ScreenWidth / 2, 0, view.Y + float(Game1::Next(-400, 400))});
  }

  void removeFlake() {
    for (const Ref<Particle>& particle : Game1::Particles) {
      auto* flake = dynamic_cast<P_SnowFake*>(&*particle);
      // Flakes already dead are passed over, so that a beat takes a living one. The list itself
      // stays unchanged while it is walked through.
      if (!flake || !flake->Alive) continue;
      flake->Alive = false;
      Timer = 50;
      return;
    }
  }
};

OBJECT_KIND(Emitor_FakeSnow);

}  // namespace
