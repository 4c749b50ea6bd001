/*
 * Throws up dust or drops around a pair of feet. The dust functions end in mote or puffs, which
 * turn to water where she wades, while drop and splash are water wherever they are called. Points
 * serve as ranges here, from X to Y.
 */
#include "core/player/Traces.h"

#include "core/effects/Dust.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "state/Game1.h"

namespace traces {

constexpr Point Middle{-10, 10};
// Read with sideways as the first index, so false is wide and true is narrow; then comes the right
// side, then the left.
constexpr Point sides[][2] = {{{20, 40}, {-40, -20}}, {{10, 20}, {-20, -10}}};  // wide, narrow

bool isWading() {
  // Asks about her, whoever's feet were handed in.
  const Player& raze = *Game1::player;
  return raze.InWater_Blue || raze.InSurf || raze.InGrass_Mire;
}
Color drops() { return Game1::player->InGrass_Mire ? Color{132, 92, 58} : Color::LightBlue; }

void mote(Vector3 at, Vector3 velocity, int size) {
  // dust gives no upward speed, so a drop gets its leap here.
  if (isWading())
    spawn<P_WaterSquare>(at, velocity + Vector3{0, 2, 0}, Vector3{size, 0, size}, drops());
  else
    spawn<P_Dust>(at, velocity, Vector3{size, 0, size});
}

void dust(Vector3 feet, Point aside, Point speed, bool forwards) {
  int size = Game1::Next(1, 3);
  Vector3 at = feet + Vector3{Game1::Next(aside.X, aside.Y), 0, Game1::Next(8, 12)};
  // Speeds come in hundredths: {50, 100} means 0.5 to 1.
  Vector3 velocity{Game1::RandomFloat(speed.X, speed.Y, 100), 0,
                   forwards ? Game1::RandomFloat(0, 100, 100) : Game1::RandomFloat(-100, 0, 100)};
  mote(at, velocity, size);
}

void drop(Vector3 feet, Point aside, float speed) {
  // Turned into hundredths for RandomFloat: a speed of 2 gives -2 to 2 both ways. The upward 2 to
  // 3 doesn't depend on it.
  int size = Game1::Next(10) < 5 ? 1 : 2, reach = toInt(speed * 100);
  Vector3 at = feet + Vector3{Game1::Next(aside.X, aside.Y), 0, Game1::Next(8, 12)};
  Vector3 velocity{Game1::RandomFloat(-reach, reach, 100), Game1::RandomFloat(200, 300, 100),
                   Game1::RandomFloat(-reach, reach, 100)};
  spawn<P_WaterSquare>(at, velocity, Vector3{size, 0, size}, drops());
}

void dustAllRound(Vector3 feet, bool sideways) {
  // Eighteen motes: those in the middle fly down the screen, those at the sides outwards and up
  // it.
  for (int i = 0; i < 6; ++i) {
    dust(feet, Middle, {-100, 100}, true);
    dust(feet, sides[sideways][0], {50, 100}, false);
    dust(feet, sides[sideways][1], {-100, -50}, false);
  }
  puffs(feet, 28, 2);
}

void puffs(Vector3 feet, float apart, float speed) {
  // In water the distance apart is dropped, and one wide set of 18 drops takes the place of the
  // clouds.
  if (isWading()) return dropsAllRound(feet, false, 1, speed);
  for (float way : {-1.f, 1.f})
    spawn<P_DustWalk>(feet + Vector3{way * apart, 0, 12}, Vector3{way * speed, 0.5f, 0}, Vector3::One);
}

void dropsAllRound(Vector3 feet, bool sideways, int each, float speed) {
  for (int i = 0; i < 6 * each; ++i) {
    drop(feet, Middle, speed);
    drop(feet, sides[sideways][0], speed);
    drop(feet, sides[sideways][1], speed);
  }
}

void splash(Vector3 feet, Vector3 velocity) {
  for (int i = 0; i < 40; ++i) {
    int size = Game1::Next(1, 3);
    // Shifted by four times the velocity, so the splash lies ahead of somebody who is moving.
    Vector3 at = feet + velocity * 4 + Vector3{Game1::Next(-24, 25), Game1::Next(12), Game1::Next(8, 24)};
    Vector3 speed{Game1::RandomFloat(-20, 20, 5), Game1::RandomFloat(20, 40, 6),
                  Game1::RandomFloat(20, 40, 10)};
    spawn<P_WaterSquare>(at, speed, Vector3{size, 0, size}, drops());
  }
}

}  // namespace traces
