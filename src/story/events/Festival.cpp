/*
 * Runs the talk around the games of the festival. The tents and the cups go through a chain of
 * events: the intro acts on the answer, a start event hands over to the game in steps, another
 * offers a new try, and the goldcoin event pays out through win. The fortune teller stands apart:
 * her events form a chain of questions that ends with a mark but no coin.
 */
#include "core/scenes/Steps.h"
#include "core/text/Say.h"

// The games of the Minotaur Moon Festival: offered, begun, lost and tried again, won.
namespace festival {

// Takes the story's own field by reference, so one function serves all the games. It doesn't look
// at the old value: each call gives another coin.
void win(int& game) {
  // The mark and the coin come before the save, so that the saved state can hold both.
  game = 9;
  Game1::player->GiveIngredient(IngredientList::MinotaurCoin, 1, true);
  Game1::SaveStuff();  // half of the games are played in the square, where no door would do it
}

// Callers pass the choice on untested; an answer other than 2 says nothing.
void sorry(const char* line, int choice) {
  if (choice == 2) say(line);
}

}  // namespace festival

LINE_EVENT(tent_sword_intro) {
  // The game doesn't start from here directly: the line carries the name tent_sword_start, and
  // that event begins it. Any other answer ends the talk without a word.
  if (choice == 1)
    say("Carnival Girl: You must destroy all the dummies before the time is up. Good luck!",
        "tent_sword_start");
}
LINE_EVENT(tent_sword_start) { steps::CS_Tent_Sword::StartGame(); }
LINE_EVENT(tent_sword_again) {
  if (choice == 1) say("Carnival Girl: Get ready!", "tent_sword_start");
  festival::sorry("Carnival Girl: Better luck next time! The dummies say thank you.", choice);
}
LINE_EVENT(sword_goldcoin) { festival::win(story.Festival_SwordTent); }

LINE_EVENT(tent_shield_intro) {
  if (choice == 1) steps::CS_Tent_Shield::StartGame();
}
LINE_EVENT(tent_shield_start) { steps::CS_Tent_Shield::StartGame(); }
LINE_EVENT(tent_shield_again) {
  if (choice == 1) steps::CS_Tent_Shield::StartGame();
  festival::sorry("Carnival Guy: Better luck next time. And put some ice on that.", choice);
}
LINE_EVENT(shield_goldcoin) { festival::win(story.Festival_ShieldTent); }

LINE_EVENT(tent_throw_intro) {
  if (choice == 1) steps::CS_Tent_Throw::StartGame();
}
LINE_EVENT(tent_throw_start) { steps::CS_Tent_Throw::StartGame(); }
LINE_EVENT(tent_throw_again) {
  if (choice == 1) steps::CS_Tent_Throw::StartGame();
  festival::sorry("Carnival Guy: Better luck next time. The baskets aren't going anywhere.", choice);
}
LINE_EVENT(throw_goldcoin) { festival::win(story.Festival_ThrowTent); }

LINE_EVENT(festival_cups_intro) {
  if (choice == 1) steps::CS_Festival::StartCupsGame();
}
LINE_EVENT(festival_cups_start) { steps::CS_Festival::StartCupsGame(); }
LINE_EVENT(festival_cups_again) {
  if (choice == 1)
    say("Carnival Girl: I'll reset the cups. Get ready; remember to follow the coin!", "festival_cups_start");
  festival::sorry("Carnival Girl: Better luck next time! My brother's hands are quicker than your eyes.",
                  choice);
}
LINE_EVENT(cups_goldcoin) {
  // Comes before win, because the save is the last step there and should follow the gold.
  steps::CS_Festival::GiveGold();
  festival::win(story.Festival_CupGame);
}

LINE_EVENT(festival_race_intro) {
  if (choice != 1) return;
  say({"Carnival Guy: Three tips, free of charge. Roll a lot with the ^ button. Rolling is running, but "
       "round.",
       "Carnival Guy: Rolling costs energy, though. If you're out of breath, so is your score.",
       "Carnival Guy: And don't walk round the ledges. Walk into them, and you'll hop down.",
       "Carnival Guy: Ready?!", "Carnival Worker: Set?!", "Carnival Worker: Go!!!!!"},
      "festival_race_start");
}
LINE_EVENT(festival_race_start) { steps::CS_Festival::StartFlagGame(); }
LINE_EVENT(race_goldcoin) { festival::win(story.Festival_FlagRace); }

LINE_EVENT(strength_goldcoin) { festival::win(story.Festival_StrengthTest); }

LINE_EVENT(festival_fortuneStart) {
  if (choice != 1) {
    // The old mark is read before it is set to 1 below, so a first refusal gets the second text
    // and a repeated one gets the first.
    say(story.Festival_FortuneTeller == 1
            ? "Theresa: Still no? It's still a good decision, deary."
            : "Theresa: That may be a wise decision. Or it may not. I could tell you "
              "which.");
    story.Festival_FortuneTeller = 1;
    return;
  }
  say({"Theresa: Clear your mind, child. Clearer. ...Goodness, that was quick.",
       "Theresa: Hmmmmmmmmmmmmmmmmmmmm...",
       "Theresa: I see anger. I see regret. I see valor, and... yes, that's a hero! Or a stain on the "
       "ball."});
  // The two last words are the answers in order, so Allies? arrives as choice 1;
  // fortune_foesAllies treats anything else as Foes?.
  ask("Theresa: I see extraordinary allies and tremendous foes!", "fortune_foesAllies", "Allies?", "Foes?");
}
LINE_EVENT(fortune_foesAllies) {
  say(choice == 1 ? "Theresa: You'll have allies as old as the world itself. Bring cushions."
                  : "Theresa: I see beings made of stone, and terrors of the sea. And they see you.");
  ask("Theresa: Hmm, I am also seeing ill-fated treasure seekers and monstrous friendships. How interesting!",
      "fortune_treasureMonster", "Treasure?", "Friendship?");
}
LINE_EVENT(fortune_treasureMonster) {
  say(choice == 1
          ? "Theresa: Beware of those who value gold over cheer! That'll be two gold. I'm only joking."
          : "Theresa: You'll find good company in unlikely places. Look under bridges.");
  ask("Theresa: Oh my, I also see ghastly enemies! Wait, is that... the Minotaur Moon?!",
      "fortune_enemiesMoon", "Enemies?", "Moon?");
}
LINE_EVENT(fortune_enemiesMoon) {
  say({choice == 1
           ? "Theresa: Some of them are see-through. Some have been dead for weeks. They're in a mood."
           : "Theresa: The moon grows in power. It has never looked at me like that before.",
       "Theresa: A great adventure awaits you, child! Now run along, I need to lie down."});
  // Set only here, at the end of the chain, so a talk broken off earlier leaves the mark as it
  // was. It doesn't go through win, hence no coin and no save.
  story.Festival_FortuneTeller = 9;
}
