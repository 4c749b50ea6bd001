/*
 * The mayor's speeches for the three rounds, in the order in which the tournament runs. Each ends
 * by handing say a name, such as tourn_r1start, for what comes after the words. Announcements that
 * break off with a dash are cut short by somebody butting in.
 */
#include "core/text/Say.h"
#include "framework/CueNames.h"
#include "state/SoundControl.h"

namespace tournament {

// Shared by the two victory speeches. The lists have three entries each, so a further cheer needs
// a number in the second list as well.
void threeCheers() {
  Game1::SControl->playSounds({cue::Cheer, cue::Cheer, cue::Cheer}, {0, 400, 450}, false);
}

}  // namespace tournament

TALK(45) {
  say({"Mayor: Welcome, one and all, to the <A>Minotaur <A>Moon <A>Tournament!",
       "Mayor: A grand battle, all in good fun, in honor of the finest defeat a <A>Minotaur <A>King ever "
       "had!",
       "Mayor: The first match is between <B>Raze and Tovan from our post office. I'm expecting-"},
      "tourn_zavudButtIn");
}
TALK(46) { say("Mayor: Round 1. Fighters ready? Begin!", "tourn_r1start"); }

TALK(47) {
  tournament::threeCheers();
  say({"Mayor: And the winner is... <B>Raze!",
       "Mayor: <B>Raze's next opponent will be the legendary Sir Vigo Mondoya of-"},
      "tourn_lilyButtIn");
}
TALK(48) { say("Mayor: Round 2. Fighters ready? Begin!", "tourn_r2start"); }

TALK(49) {
  tournament::threeCheers();
  say({"Mayor: <B>Raze wins again! That is twice in one day, and twice in 500 years!",
       "Mayor: For the final match, <B>Raze's opponent will be-"},
      "tourn_zavudButtInAgain");
}
TALK(50) {
  // The quarrel comes before the mayor's lines and carries no name, so tourn_r3start is tied only
  // to the final announcement.
  narrate({"Raze: What?! No way! <D>Zavud can't be in the final. He can't even tie his shoes!",
           "Grandpa: Now, now, children, let's all just calm-", "Zavud: Too late! He's already in there!"});
  say({"Mayor: <B>Raze's final opponent is... her very own brother, <D>Zavud!",
       "Mayor: Brother against sister! I hereby declare it a family matter of the very first rank!",
       "Mayor: Final round! Fighters ready? Begin!!"},
      "tourn_r3start");
}
