/*
 * Measures effects in a running game. The first test starts a row of them together and counts the
 * updates for which each stays alive; the second drives a puppet by hand through jumps that are
 * interrupted in the air. Both compare with bounds rather than exact paths, as some lifetimes
 * vary.
 */
#include <algorithm>
#include <vector>

#include "Play.h"
#include "Test.h"
#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/effects/Fires.h"
#include "core/effects/Lightning.h"
#include "core/effects/Lights.h"
#include "core/effects/Smoke.h"
#include "core/effects/Weather.h"
#include "core/scenes/Puppet.h"

// No level shows these yet, so nobody would notice one that stays for ever.
TEST(SpareEffectsLastAsLongAsTheyShould) {
  Play game("witchHut-darklands.tmx");
  game.wait(60);
  const Vector3 at{600, 40, 400}, up{1, 4, 0}, size{2, 0, 2};
  // Also the length of the run, so an effect that is to last has to be alive at every count.
  constexpr int ForEver = 400;
  const struct {
    const char* name;
    Ref<Particle> effect;
    int least, most;  // updates
  } rows[] = {{"blood", &spawn<P_Blood>(at, up, size, Color::Red), 90, 91},
              {"dirt", &spawn<DirtPuff>(at), 81, 106},
              {"dark burst", &spawn<BlackSmokeB>(at, true), 20, 20},
              {"short puff", &spawn<SmokePuff2>(at, 0, 1, 4.f), 24, 24},
              {"long puff", &spawn<SmokePuff2>(at, 1, 2, 4.f), 40, 40},
              {"square", &spawn<P_BasicSquare>(at, up, size, Color::Blue), 18, 19},
              {"leaf", &spawn<P_Leaf>(at, up, size, Color::Green), 18, 19},
              {"soot", &spawn<P_BalrogSmoke>(at, Vector3{}), 60, 75},
              {"ember", &spawn<P_Ember>(at, up), 78, 79},
              {"bolt", &spawn<Crocus_Lightning>(at, 900), 73, 105},
              {"wave", &spawn<T_Shockwave2>(at, 32.f, 20.f, 4, 0.f, 6.f, 1.f, 0.f, 0), 59, 60},
              {"fire", &spawn<CampFire2>(at), ForEver, ForEver},
              {"light", &spawn<RadialLight>(at, 3.f, 1.f), ForEver, ForEver}};
  std::vector<int> lives(std::size(rows));
  for (int update = 0; update < ForEver; ++update) {
    // Counted before the game moves on, so a fresh effect has 1 at once. The rows are still read
    // after their effects have ended.
    for (size_t i = 0; i < lives.size(); ++i) lives[i] += rows[i].effect->Alive;
    game.wait(1);
  }
  // A count equals its clamped self only within its bounds. A leaf that lived 25 updates would be
  // compared with 19, which also shows the limit it broke.
  for (size_t i = 0; i < lives.size(); ++i)
    expect(lives[i], std::clamp(lives[i], rows[i].least, rows[i].most), rows[i].name);
}

TEST(AFigureThatJumpsAgainInTheAirComesDownWhereItStood) {
  Play game("orrin-postOffice.tmx");
  Puppet& figure = *Lifetime::make<Puppet>("falcon", Vector3{640, 0, 640});
  // The four moments fall at different heights of the first leap. The same figure is used again,
  // so each round relies on the last one having ended on the ground.
  for (const int again : {4, 8, 12, 15}) {
    figure.jump(32, 0.3f);
    float highest = 0, farthest = 0;
    for (int update = 0; update < 60; ++update) {
      if (update == again) figure.jump(32, 0.3f);
      const float before = figure.myY;
      figure.Update({});
      highest = std::max(highest, figure.myY);
      farthest = std::max(farthest, std::abs(figure.myY - before));
      if (update == again) expectNear(figure.myY, before, "it leaps on from there");
    }
    // The second leap peaks at 32 above the ground, not above the point where it began.
    expectNear(highest, 32, "it rises", 0.5);
    // Dropping to the ground from near the peak would be a step of about 32.
    expect(farthest < 24, true, "and nowhere in one leap");
    expectNear(figure.myY, 0, "back on the ground");
  }
}
