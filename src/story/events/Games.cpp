/*
 * Handles the talk and the stakes for cups, arrows, a race, the colosseum and Gabby's chests.
 * Where a game costs gold, the event that takes the answer calls pay and goes on only if that
 * succeeds; the start events don't charge again. The games themselves run in steps, except for the
 * chests, which are cleared away and dropped here with prizes that depend on the story's progress.
 */
#include "core/effects/Smoke.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"

// Games that are played all over the land, most of them for money.

LINE_EVENT(camp_cups_intro) {
  if (choice == 2) return say("Carnival Worker: Come back if you change your mind. I'll be practicing.");
  if (choice != 1) return;
  if (pay(15))
    steps::CS_CupGame::StartCupsGame();
  else
    say("Carnival Worker: Sorry, you need <Y>15 <Y>gold coins to play.");
}
LINE_EVENT(camp_cups_start) { steps::CS_CupGame::StartCupsGame(); }
LINE_EVENT(camp_cups_again) {
  if (choice == 2) return say("Carnival Worker: Better luck next time! I've waited all year to say that.");
  if (choice != 1) return;
  // The new round is paid for here, because camp_cups_start begins it without asking for gold.
  if (pay(15))
    say("Carnival Worker: I'll reset the cups, get ready. Remember, follow the coin.", "camp_cups_start");
  else
    say("Carnival Worker: Sorry, you need <Y>15 <Y>gold coins to play.");
}
LINE_EVENT(camp_cups_goldcoin) { steps::CS_CupGame::GiveGold(); }

LINE_EVENT(tent_arrow_intro) {
  if (choice == 1)
    say("Carnival Girl: You must destroy all the dummies before the time is up. Good luck!",
        "tent_arrow_start");
}
LINE_EVENT(tent_arrow_start) { steps::CS_ArrowGame::StartGame(); }
LINE_EVENT(tent_arrow_again) {
  if (choice == 1) say("Carnival Girl: Get ready!", "tent_arrow_start");
  if (choice == 2) say("Carnival Girl: Better luck next time! Please pull your arrows out of my tent.");
}

LINE_EVENT(ow_race_intro) {
  if (choice != 1)
    return say("Radical Vek: No sweat! If you change your mind, I'm right here, being radical.");
  if (pay(15))
    say({"Radical Vek: Ready?!", "Radical Vek: Set?!", "Radical Vek: Go!!!!!"}, "ow_race_start");
  else
    say("Radical Vek: Sorry, you don't have <Y>15 <Y>gold, but please come back when you do.");
}
LINE_EVENT(ow_race_start) { steps::CS_OWRace::StartFlagGame(); }

LINE_EVENT(colosseum_openDoor) { openGates(); }
LINE_EVENT(colosseum_enterTournament) {
  if (choice != 1) return say("Guard: It's for the best. I just mopped in there.");
  // Paid before the gates open and the state becomes 2, so without the gold both stay as they
  // were.
  if (!pay(50)) return say("Guard: Come back when you have <Y>50 <Y>gold <Y>coins.");
  openGates();
  story.Colosseum_State = 2;
  say("Guard: Go through that door when you're ready. Don't trip. Everybody's watching.");
}
LINE_EVENT(colosseumNextRound) {
  if (choice == 1) {
    steps::CS_Colosseum::talkThenMoveCam();
    return;
  }
  Game1::TransitionType = Game1::Transitions::FadeBlack;
  Game1::FadeAlpha = 1;
  Game1::leaveFor("colosseum-interior.tmx", 2, Game1::FadeNewDoorType);
  raze.Direction = facing::Down;
  raze.EnteringDoorAmount = 64;
  story.Colosseum_State = 3;
}

namespace gambleChests {

// These numbers go into a chest's IDNumber, so they can't be changed here alone.
enum Prizes { Coins = 0, Nothing = 2, Gems = 3, QuarterHeart = 4, QuarterCrystal = 5, Wasp = 6 };

void remove() {
  for (LevelObject* chest : Game1::CurrentLevel->LevelObjects) {
    if (!chest->is("Chest_RandomRoll")) continue;
    // Marked rather than erased, as erasing would disturb the loop over the same list.
    chest->Alive = false;
    spawn<SmokePuff>(chest->Position);
  }
}

// Three new ones fall from above. One of them is worth it, until all its prizes have been won.
void drop(int prizesWon) {
  // 0 and 1 share a prize because the first paid game turns 0 into 1 whether or not she wins. From
  // 4 on, the clamp keeps the prize at Coins.
  constexpr int Best[] = {QuarterCrystal, QuarterCrystal, Gems, QuarterHeart, Coins};
  constexpr int Others[][2] = {{Wasp, Nothing},  {Coins, Wasp},   {Wasp, Coins},
                               {Nothing, Coins}, {Wasp, Nothing}, {Coins, Wasp}};
  const int best = Game1::Next(3);
  // A pair for the two chests that aren't the best; the pointer moves on only when one of them is
  // filled. With best = 1 and {Wasp, Nothing}, the chests at X 288, 480 and 672 get Wasp, the best
  // prize and Nothing.
  const int* other = Others[Game1::Next(6)];
  for (int i = 0; i < 3; ++i) {
    LevelObject& chest = Game1::CurrentLevel->place("Chest_RandomRoll", {float(288 + 192 * i), 700, 288});
    chest.Velocity.Y = -20;
    chest.IDNumber = i == best ? Best[std::clamp(prizesWon, 0, 4)] : *other++;
  }
}

}  // namespace gambleChests

LINE_EVENT(randomRollChests) {
  if (choice == 2)
    return say("Gambling Gabby: Come back when you're feeling lucky! You look lucky. Just saying.");
  if (choice != 1) return;
  if (!pay(30))
    return say({"Raze: But I don't have <Y>30 <Y>gold coins.",
                "Gambling Gabby: Come back if you're feeling lucky... and have <Y>30 <Y>gold coins."});
  // The old chests go first; in the other order the new ones would be removed as well.
  gambleChests::remove();
  Game1::playSoundCue("chestFall");
  gambleChests::drop(story.RandomRoll_Interaction);
  if (story.RandomRoll_Interaction == 0) story.RandomRoll_Interaction = 1;
}
