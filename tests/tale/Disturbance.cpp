/*
 * Interrupts play as the dice decide: first a quit through the pause menu, then a deadly blow,
 * once each for a level and objective. Both throw Anew, so that whatever she was doing is dropped.
 */
#include "tale/Disturbance.h"

#include "core/ui/PauseScreen.h"
#include "tale/Hands.h"

namespace tale {

void Disturbance::update() {
  if (isDying) isDying = raze().Health < 1;
  const bool isBetween = Game1::FadeOut || Game1::FadeAlpha > 0 || Game1::GameOver || raze().Health < 1;
  if (isBusy || isBetween || !isPlaying() || here() == "intro" || here() == "credits") return;
  int& what = next[{here(), objective()}];
  if (what == Nothing || (what == Die && !isFree()) || --wait > 0) return;
  // Three times in four the wait is below 40 updates, else below 200.
  wait = dice(4) ? dice(40) : dice(200);
  if (what == Die) {
    note("is struck dead");
    raze().Health = 0;
    isDying = true;
    ++deaths;
    what = Nothing;
    throw Anew{};
  }
  // Her hands may have been in the middle of anything.
  struct Busy {
    bool& is;
    ~Busy() { is = false; }
  } busy{isBusy = true};
  if (Game1::Pauser->IsPaused) return;
  if (!openSettings()) throw Anew{};
  note("quits");
  ++quits;
  what = Die;
  leaveForTitle();
  throw Anew{};
}

}  // namespace tale
