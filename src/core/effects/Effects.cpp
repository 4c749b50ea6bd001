// The bundles of effects that everybody asks for.

#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/effects/Lights.h"
#include "core/effects/Squares.h"
#include "core/effects/Weather.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/things/Drops.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/List.h"
#include "state/Game1.h"

void Game1::add(Particle* effect) { Particles.add(effect); }
void Game1::add(Projectile* shot) { Projectiles.add(shot); }

// --- What enemies, plants and pots leave behind

namespace spawners {

// What somebody leaves who dies in the air close beside a roof comes down on the roof.
Vector3 ontoRoof(Vector3 at) {
  constexpr float Close = 48;
  const Level& level = *Game1::CurrentLevel;
  // Only a drop over open air is moved. Four places 48 away are tried, beginning with the one
  // further down the screen, and the first with safe ground wins; if there is none, the place
  // stays as it was.
  if (level.codeAt(at) != ground::OpenAir) return at;
  for (const Vector3 way : {Vector3{0, 0, Close}, {0, 0, -Close}, {Close, 0, 0}, {-Close, 0, 0}})
    if (ground::isSafe(level.codeAt(at + way))) return at + way;
  return at;
}

void dropHeart(Vector3 at, int chance) {
  const Player& player = *Game1::player;
  // With full health, half of the hearts turn into coins. The chance has been passed already, so
  // the coin is asked for with 100.
  if (player.Health == player.MaxHealth && Game1::Next(10) >= 5) return Game1::dropItem(at, 1, 100, "coin");
  // The counter holds back only hearts asked for with a lower chance. Those that dropItem()
  // chooses itself come with 100 and get past it.
  if (chance != 100 && Game1::HeartDropCounter > 0) return;
  popUp(dropPickUp({at.X, 32, at.Z}, 0, Game1::GetRandomVelocity(2, 4, 1, 2)));
}

}  // namespace spawners

void Game1::dropItem(Vector3 at, int amount, int chance, std::string_view kind) {
  // A chance of 30 lets 0 to 29 through; 0 never drops anything and 100 always does.
  if (Next(100) >= chance) return;
  at = spawners::ontoRoof(at);
  // An unknown or empty kind becomes one random thing, whatever the amount: an item in 60 of 100
  // cases, a heart in 16, a coin in 24. The second call ends there, because its kind is a known
  // one.
  if (kind != "coin" && kind != "heart" && kind != "item" && kind != "guts" && kind != "either") {
    if (Next(10) >= 4)
      kind = "item";
    else
      kind = Next(10) < 4 ? "heart" : "coin";
    return dropItem(at, 1, 100, kind);
  }
  // Each piece is made by itself, so with "either" every one of them draws anew between coin and
  // heart.
  for (int i = 0; i < amount; ++i) {
    if (kind == "coin")
      popUp(dropCoin(at, GetRandomVelocity(3, 6, 4, 7)));
    else if (kind == "heart")
      spawners::dropHeart(at, chance);
    else if (kind == "item")
      popUp(dropPickUp(at, CurrentLevel->randomIngredient(), {}));
    else if (kind == "guts")
      popUp(dropPickUp(at, int(IngredientList::Guts), {}));
    else
      dropItem(at, 1, 100, Next(10) < 5 ? "coin" : "heart");
  }
}

// --- Light

void Game1::makeRadialLight(Vector3 at, Color colour, int Size, float speed, float delay, float rotSpeed) {
  // The light sits 24 above the place, at the height of a body rather than at the feet.
  spawn<RadialSpinner>(at + Vector3{0, 24, 0}, colour, rotSpeed)
      .scaleThis(float(Size), speed, true, 0, delay);
}

void Game1::makeLightOrb(Vector3 at, int Size, float speed, float delay, float startScale) {
  LightOrb& orb = spawn<LightOrb>(at + Vector3{0, 24, 0});
  orb.Scale = startScale;
  orb.scaleThis(float(Size), speed, true, 0, delay);
}

void Game1::makeShockWave(Vector3 at, float delay, int scaleSize, int repeatTimes) {
  spawn<Shockwave>(at, delay, scaleSize, repeatTimes);
  for (float time : {1.5f, 0.5f}) spawn<LightOrb>(at).scaleThis(float(scaleSize), time, true, 0, 0);
}

// --- Dust

namespace spawners {

// A range from least up to below. The divisor turns whole numbers into fractions: {50, 100} with
// 100 gives 0.5 to 1.
struct Span {
  int least, below;
  float pick(float divisor = 1) const { return Game1::RandomFloat(least, below, divisor); }
};

// One white mote on the ground beside a place; speeds are in hundredths.
void throwMote(Vector3 at, Span x, Span z, Span speedX, Span speedZ) {
  int size = Game1::Next(1, 3);
  Vector3 place{toInt(at.X) + Game1::Next(x.least, x.below), 0, toInt(at.Z) + Game1::Next(z.least, z.below)};
  Vector3 velocity{speedX.pick(100), 0, speedZ.pick(100)};
  spawn<P_Dust>(place, velocity, Vector3{size, 0, size}, Color::White, P_Dust::Square);
}

}  // namespace spawners

void Game1::makeLandDust(Vector3 at, int Direction) {
  // Seen from the side she is narrower, so the outer motes start 10 to 20 from the middle instead
  // of 20 to 40. Each of the six rounds throws one mote in the middle, which moves down the
  // screen, and one on either side, which moves outwards and up.
  bool sideways = Direction == facing::Right || Direction == facing::Left;
  for (int i = 0; i < 6; ++i) {
    spawners::throwMote(at, {-10, 10}, {8, 12}, {-100, 100}, {0, 100});
    spawners::throwMote(at, sideways ? spawners::Span{10, 20} : spawners::Span{20, 40}, {8, 12}, {50, 100},
                        {-100, 0});
    spawners::throwMote(at, sideways ? spawners::Span{-20, -10} : spawners::Span{-40, -20}, {8, 12},
                        {-100, -50}, {-100, 0});
  }
}

void Game1::dustPop(Vector3 at, int Amount, int extraForce) {
  // The force is in hundredths, so an extraForce of 50 gives speeds up to 1.5. It must stay above
  // -50, or the range that starts at 50 below would be empty or reversed.
  int force = extraForce + 100;
  for (int i = 0; i < Amount; ++i) {
    spawners::throwMote(at, {-10, 10}, {-10, 10}, {-force, force}, {0, 100});
    spawners::throwMote(at, {20, 40}, {8, 12}, {50, force}, {-100, 0});
    spawners::throwMote(at, {-40, -20}, {8, 12}, {-force, -50}, {-100, 0});
  }
}

void Game1::makeScreenDust() { spawn<CeilingDust>(player->Position); }

namespace spawners {

// The wind blows to the left, so its speeds are negative and the fastest is the lower bound: -1200
// and -800 give -12 to -8.
void addStreak(int furthestRight, int fastest, int slowest, bool once) {
  constexpr int W = Game1::ScreenWidth, H = Game1::ScreenHeight;
  Vector2 view = Game1::Camera->finalPosition;
  Vector3 at{view.X + Game1::Next(-W / 2, furthestRight), 0, view.Y + Game1::Next(-H / 2, H / 2)};
  spawn<P_WindDust>(at, Vector3{Game1::RandomFloat(fastest, slowest, 100), 0, 0}, once);
}

}  // namespace spawners

void Game1::makeWind(int amount) {
  // Gusts may start up to 500 beyond the right edge, so that they blow in one after another
  // instead of all at once.
  for (int i = 0; i < amount; ++i) spawners::addStreak(ScreenWidth / 2 + 500, -1200, -800, true);
}

void makeSteadyWind() {
  for (int i = 0; i < 6; ++i) spawners::addStreak(Game1::ScreenWidth / 2, -300, -200, false);
}

// --- Bursts of glowing squares

namespace spawners {

struct Spark {
  int reach, size;   // how far from the middle it starts; a size of 0 is any
  int latestFading;  // in hundredths of a second
};

// Shared by the bursts that scatter. It leaves the speed to the caller, who sets Velocity on the
// square that is returned.
P_VekParticle& throwSpark(Vector3 at, Color colour, Spark spark, float fadeOut) {
  auto away = [&] { return Game1::Next(-spark.reach, spark.reach); };
  Vector3 place = at + Vector3{away(), away(), away()};
  int size = spark.size ? spark.size : Game1::Next(1, 4);
  float scale = Game1::RandomFloat(40, 60, 10);
  float glowScale = Game1::RandomFloat(70, 80, 10);
  float glowAlpha = Game1::RandomFloat(10, 40, 100);
  P_VekParticle& square = spawn<P_VekParticle>(place, Vector3(size), colour, scale, glowScale, glowAlpha);
  square.Alpha = Game1::RandomFloat(10, 12, 10);
  // The fading starts after a random wait, up to 0.4 seconds for a latestFading of 40, so that a
  // burst does not vanish all at once.
  square.fadeOut(fadeOut, Game1::RandomFloat(0, spark.latestFading, 100));
  square.speck = Particle::speckOf(colour);
  // Squares that count as plain dust do not glow.
  square.glow = square.speck != Particle::Speck::Dust;
  square.scaleWobble();
  return square;
}

Vector3 outwards(float angle, int force) {
  Vector2 direction = Game1::AngleToVector(angle) * float(force);
  // The direction is worked out flat, and its Y becomes Z, so the burst spreads over the ground
  // and does not rise.
  return {direction.X, 0, direction.Y};
}

}  // namespace spawners

void Game1::makeParticleExplosion(Vector3 at, Color colour, int amount, int force, float fadeOut) {
  for (int i = 0; i < amount; ++i)
    spawners::throwSpark(at, colour, {24, 0, 40}, fadeOut).Velocity =
        GetRandomVelocity(float(-force), float(force), 0, 0);
}

void Game1::makeParticleExplosion_Circle(Vector3 at, Color colour, int amount, int force, float fadeOut) {
  for (int i = 0; i < amount; ++i) {
    P_VekParticle& square = spawners::throwSpark(at, colour, {16, 2, 20}, fadeOut);
    // The circle is shared out evenly and each angle is then shifted by up to 0.1: eight squares
    // lie about 0.79 apart. With an amount of 0 the loop does not run, and nothing is divided by
    // it.
    float angle = MathHelper::TwoPi / float(amount) * float(i) + RandomFloat(-10, 10, 100);
    square.Velocity = spawners::outwards(angle, force);
  }
}

void Game1::makeParticleExplosion_PerfectCircle(Vector3 at, Color colour, int amount, int force,
                                                float fadeOut, int size) {
  for (int i = 0; i < amount; ++i) {
    Vector3 velocity = spawners::outwards(MathHelper::TwoPi / float(amount) * float(i), force);
    // Without shift or scatter, all start at one point with the same speed and stay a true ring.
    // Both values for the glow are 0.
    P_VekParticle& square = spawn<P_VekParticle>(at, Vector3(size), colour, 4, 0, 0, velocity);
    square.speck = Particle::speckOf(colour);
    square.fadeOut(fadeOut, 0);
  }
}
