/*
 * Runs the tournament from the mayor's question to the start of the third round. The butt-in
 * handlers narrate and then ask the children, and their answer arrives in the matching choice
 * handler, which sends the opponent out. The second round depends on the first choice, which
 * CS_Tournament remembers and firstChoiceWas reads. Zavud comes last, with no question asked.
 */
#include "core/scenes/Steps.h"
#include "core/text/Narratorer.h"
#include "core/text/Say.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/SoundControl.h"

// The children choose whom Raze fights: first the jouster or the swordsman, then one of the two who are left.

LINE_EVENT(festival_startTournament) {
  // Any other answer returns before the story, the level or her coins are touched.
  if (choice != 1)
    return say("Mayor: Then I declare this tournament open a little later! Come back when you're ready.");
  story.reach(Globaler::intro_enterTournament);
  Game1::TransitionType = Game1::Transitions::FadeBlack;
  Game1::leaveFor("overworld-20x20-tournament.tmx");
  // The amount is the number she holds, so no coins are left over.
  take(ItemList::MinotaurCoin, raze.Count_MinotaurCoins);
}

LINE_EVENT(tourn_zavudButtIn) {
  narrate({"Zavud: The mail carrier?! Boooring! What will he do, lick her?",
           "Zavud: She should fight somebody with muscles on his muscles!",
           "Raze: Ooh, a swordsman! A daring one, who's been all over the world!",
           "Zavud: No, a knight! With a lance! Only a shield could knock him off his horse!"});
  askChildren("Grandpa: Alright, alright. Emm, uhh, what were those choices again?", "tourn_round1Choice",
              "Jouster", "Swordsman");
}
LINE_EVENT(tourn_round1Choice) {
  // Her health is filled up before the opponent walks out, as in the two later rounds, so damage
  // from one fight doesn't count in the next.
  raze.Health = raze.MaxHealth;
  (choice == 1 ? steps::CS_Tournament::JoustGuyWalkOut : steps::CS_Tournament::SwordGuyWalkOut)();
}

LINE_EVENT(tourn_lilyButtIn) {
  const bool choseSwordsman = steps::CS_Tournament::firstChoiceWas(2);
  if (choseSwordsman)
    narrate({"Zavud: And now the knight! He's been sitting on that horse since round one!",
             "Raze: Or a hulking brute, who throws rocks! Big ones!"});
  else
    narrate({"Raze: I still want the swordsman, Grandpa. He polished his boots and everything!",
             "Zavud: Nobody wants the one that we skipped!",
             "Zavud: I want a hulking brute! With a neck like a tree! And he throws rocks!"});
  // Whoever was skipped in round one is offered beside the brute, but the order differs: Jouster
  // and Hulking Brute after the swordsman, Hulking Brute and Swordsman after the jouster.
  askChildren("Grandpa: Wait, who were they again?", "tourn_round2Choice",
              choseSwordsman ? "Jouster" : "Hulking Brute", choseSwordsman ? "Hulking Brute" : "Swordsman");
}
LINE_EVENT(tourn_round2Choice) {
  raze.Health = raze.MaxHealth;
  // Has to follow the order of the answers in tourn_lilyButtIn, as choice is only a position. If
  // the jouster came first, 1 now means the brute and 2 the swordsman. Changing one place without
  // the other sends out the wrong fighter.
  if (steps::CS_Tournament::firstChoiceWas(2))
    (choice == 1 ? steps::CS_Tournament::JoustGuyWalkOut : steps::CS_Tournament::RockGuyWalkOut)();
  else
    (choice == 1 ? steps::CS_Tournament::RockGuyWalkOut : steps::CS_Tournament::SwordGuyWalkOut)();
}

LINE_EVENT(tourn_zavudButtInAgain) {
  Game1::Camera->Shake(8, 0.96f);
  Game1::SControl->playSounds({cue::Shout, cue::Shout, cue::Shout}, {0, 220, 220}, false);
  Game1::Narrator->AddLine("Zavud: <D>Zavud the Crusher!", 12, "zavudWalksOut");
}
LINE_EVENT(zavudWalksOut) {
  raze.Health = raze.MaxHealth;
  steps::CS_Tournament::ZavudWalkOut();
}

namespace tournament {

// The horn is sounded before the step runs, the same for the three rounds.
void begin(SceneStep round) {
  Game1::playSoundCue(cue::Horn);
  round();
}

}  // namespace tournament

LINE_EVENT(tourn_r1start) { tournament::begin(steps::CS_Tournament::Round1Start); }
LINE_EVENT(tourn_r2start) { tournament::begin(steps::CS_Tournament::Round2Start); }
LINE_EVENT(tourn_r3start) { tournament::begin(steps::CS_Tournament::Round3Start); }
