/*
 * Gives the people at the festival their lines, with a numbered TALK block for each conversation.
 * A booth's main talk reads its progress number in the shared story object, picks the text for it
 * and passes that to say, ask or sayOneOf, often with a name such as tent_sword_intro for what is
 * to follow. Blocks like 11 and 12 hold the lines for winning and losing and check nothing
 * themselves. The mayor in TALK(60) ties the games together, but by the number of coins she holds
 * and not by the state of each booth.
 */
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "state/Translate.h"

// The Minotaur Moon Festival. The state of a game is 9 once she has won its coin.

TALK(10) {
  // Has to be tested before the question, because any value but 9 falls through to it and gets the
  // opening offer.
  if (story.Festival_SwordTent == 9)
    return say("Carnival Girl: I'm all out of dummies. The last one has asked for a day off.");
  ask("Carnival Girl: Hello there! My game tests your skills wielding the noblest of weapons. Want to play?",
      "tent_sword_intro");
}
TALK(11) {
  // The bracketed letter is written again before each word it belongs to, here both Minotaur and
  // Coin. No coin is counted in this block; it only passes on the name sword_goldcoin.
  say({"Carnival Girl: Quite the swordswoman, aren't you? Nobody's ever been that fast. Not even my mom!",
       "Carnival Girl: You've rightfully earned this <E>Minotaur <E>Coin."},
      "sword_goldcoin");
}
TALK(12) {
  ask("Carnival Girl: Uh oh, it looks like you ran out of time. You have to destroy all the dummies. Care to "
      "try again?",
      "tent_sword_again");
}

TALK(15) {
  if (story.Festival_ShieldTent == 9)
    return say("Carnival Worker: A warrior's most priceless armor is her shield. Dents are its medals.");
  // Only 0 leads to the offer. At a value other than 0 or 9 the block ends without a word, unlike
  // the sword tent.
  if (story.Festival_ShieldTent == 0)
    ask({"Carnival Worker: Any fool can swing a sword. Show me how well you hide behind a plank!",
         "Carnival Worker: To win, block every arrow my dummies shoot at you. Want to play?"},
        "tent_shield_intro");
}
TALK(16) {
  say("Carnival Worker: You did it! That was some fine blocking, shield-maiden. This <E>Minotaur <E>Coin "
      "belongs to you!",
      "shield_goldcoin");
}
TALK(17) {
  ask("Carnival Worker: Oops! You didn't quite block them all. Want to try again?", "tent_shield_again");
}

TALK(20) {
  switch (story.Festival_ThrowTent) {
    case 0:
      return ask(
          {"Carnival Worker: Look at those arms! Strong as two noodles. You've got what it takes, kid.",
           "Carnival Worker: When a ball drops, throw it in the open basket. Want to try?"},
          "tent_throw_intro");
    case 9:
      // Moves on to 10 so that the star's introduction is heard once, and later talks pick one of
      // the short lines. A won game at this booth is therefore 9 or 10, and a test for 9 alone
      // would miss it after this talk.
      story.Festival_ThrowTent = 10;
      return say({"Carnival Worker: And now, the star of the <M>Zezovuduz Tulips... Raaaaaze...",
                  "Carnival Worker: What was your last name again?"});
    case 10:
      return sayOneOf({"Carnival Worker: She shoots... she scores!",
                       "Carnival Worker: She pulls up from the logo and drains the three!",
                       "Carnival Worker: Three seconds left on the clock... and <B>Raze wins the game!",
                       "Carnival Worker: Buckets.",
                       "Carnival Worker: Post, jab, upfake... and she'll take two shots at the line!"});
  }
}
TALK(21) {
  say({"Carnival Worker: Such accuracy! Such strength! Have you ever played basketball?",
       "Carnival Worker: Take this <E>Minotaur <E>Coin as your reward."},
      "throw_goldcoin");
}
TALK(22) {
  ask("Carnival Worker: Sorry, you lost. You have to get every ball in a basket. Do you want to play again?",
      "tent_throw_again");
}

TALK(25) {
  // Only 0 and 2 lead to an offer. At 1 she is just told to pick a cup and no name is passed, so
  // talking can't bring up the offer again.
  switch (story.Festival_CupGame) {
    case 0:
      return ask(
          {"Carnival Worker: Three cups, one <E>Minotaur <E>Coin, and two very quick hands. Can your eyes "
           "keep up?",
           "Carnival Worker: Prove it and the coin is yours! Want to play?"},
          "festival_cups_intro");
    case 1:
      return say("Carnival Worker: Go on, pick a cup. They don't bite.");
    case 2:
      return ask("Carnival Worker: Want to try again?", "festival_cups_again");
    case 9:
      return say("Carnival Worker: I'm not betting any more coins against those eyes of yours.");
  }
}
TALK(26) {
  say("Carnival Worker: That's a swift set of peepers you've got there! The coin is all yours.",
      "cups_goldcoin");
}
TALK(27) { ask("Carnival Worker: You lost it, didn't you? Want to try again", "festival_cups_again"); }

TALK(30) {
  const Lines howTo{"Carnival Guy: Hold out your sword until it's charged.",
                    "Carnival Guy: Then let go, and spin right into that lever!"};
  switch (story.Festival_StrengthTest) {
    case 0:
      // Set at the first talk whether or not she tries the lever, so the invitation is heard once
      // and later talks give the hint instead.
      story.Festival_StrengthTest = 1;
      say({"Carnival Guy: Step up, small person! Can you ring the bell on my Strength Tester?",
           "Carnival Guy: All you do is hit the lever. With your strongest strike, not your cutest."});
      return say(howTo);
    case 1:
      say("Carnival Guy: The bell hasn't noticed you yet. Let me give you a hint.");
      return say(howTo);
    case 9:
      return say("Carnival Guy: I've never seen anyone ring that bell. I thought it was painted on.");
  }
}
TALK(31) {
  say("Carnival Guy: That was quite the powerful strike! This <E>Minotaur <E>Coin is all yours.",
      "strength_goldcoin");
}
TALK(32) { say("Carnival Guy: Hey! Don't break the thing, Hercules!"); }

TALK(35) {
  switch (story.Festival_FlagRace) {
    case 1:
      // The clock comes before the flags: all of them in hand after the time is up win nothing,
      // and she drops through to the question below. With time left but a flag missing, she is
      // sent off again.
      if (steps::CS_Festival::hasTimeLeft()) {
        if (steps::CS_Festival::hasAllFlags())
          return say(
              "Carnival Guy: Wow, those little legs of yours sure can move! Your <E>Minotaur <E>Coin, as "
              "promised.",
              "race_goldcoin");
        return say("Carnival Guy: I count flags, not excuses. Bring me all <O>10!");
      }
      // The race is marked as lost only while CS_Festival is playing, and the next talk then uses
      // the greeting of case 2. Otherwise the state stays at 1 and this same question comes back.
      if (isPlaying("CS_Festival")) story.Festival_FlagRace = 2;
      return ask(
          "Carnival Guy: You have to find <O>10 <O>flags and bring them back before the time runs out. Do "
          "you want to try again?",
          "festival_race_intro");
    case 0:
      return ask(
          "Carnival Guy: Are you fast enough to collect my <O>10 <O>flags and bring them back to me "
          "before the time is up?!",
          "festival_race_intro");
    case 2:
      return ask(
          "Carnival Guy: Hello again! So you've been working on your cardio and you're ready to try "
          "again?",
          "festival_race_intro");
    case 9:
      return sayOneOf(
          {"Carnival Guy: Do you run around this town all day? Doesn't anybody feed you?",
           "Carnival Guy: I've never seen anyone move that quick. And I've seen a goose fall in love.",
           "Carnival Guy: You still hold the record! I carved it into my bench.",
           "Carnival Guy: The only one I ever saw that fast was my uncle. And he was chased by wasps."},
          "", 5);
  }
}

TALK(40) {
  if (story.Festival_FortuneTeller == 9)
    return say("Theresa: All fortunes are final, deary. No refunds, no exchanges.");
  // A state of 1 changes only the words of the question. The name passed on is the same for both.
  ask(story.Festival_FortuneTeller == 1 ? "Theresa: Have you changed your mind?"
                                        : "Theresa: Greetings, young one. Do you want a glimpse at what your "
                                          "future holds? Money? Glory? Death?",
      "festival_fortuneStart");
}

namespace festival {

// "one more coin", or the line with the number in it.
std::string coinsMissing(int coins, const char* one, const char* several) {
  // One coin needs a sentence without a number. The mayor calls this only when at least 1 coin is
  // missing, so 0 and negative counts don't get here.
  if (coins == 1) return one;
  // Looked up while the text still holds %d, so that one translation serves every count. With the
  // number filled in first, 2, 3, 4 and 5 would each need an entry.
  std::string line = TranslationLibrary::translate(several);
  // With 3 coins missing, "%d more" becomes "3 more". Only the first placeholder is replaced, and
  // a translation without one is returned as it is, with no number in it.
  if (const std::size_t at = line.find("%d"); at != line.npos) line.replace(at, 2, std::to_string(coins));
  return line;
}

}  // namespace festival

TALK(60) {
  // Drops to 0 or below once she has 5 coins or more. The 5 is also written out in the mayor's
  // lines and in one of the villagers' in TALK(201), so all of them have to change together.
  const int missing = 5 - raze.Count_MinotaurCoins;
  int& state = story.Festival_Mayor;
  if (state == 0) say("Mayor: Ah, <B>Raze! How is your grandmother? Quite a woman. Quite... a woman.");
  // Leaves before the assignments below, which would otherwise set a value outside 0 to 2 back to
  // 1 or 2.
  if (state < 0 || state > 2) return;
  if (missing > 0 && state < 2) {
    say(state == 0
            ? festival::coinsMissing(
                  missing,
                  "Mayor: Oh, you want to enter the tournament? You need just one more <E>Minotaur <E>Coin.",
                  "Mayor: Oh, you want to enter the tournament? I believe you need <E>%d more <E>Minotaur "
                  "<E>Coins.")
            : festival::coinsMissing(
                  missing, "Mayor: So close, <B>Raze! Only one more <E>Minotaur <E>Coin to go.",
                  "Mayor: Hi again, <B>Raze. You still need <E>%d more <E>Minotaur <E>Coins to enter the "
                  "tournament."));
    // Has to come after the say above, which picks its text by the old state. With 2 coins at the
    // first talk she hears that 3 more are needed; with 4 at the next, that only one is.
    state = 1;
    return;
  }
  if (state == 0)
    say({"Mayor: Oh, you want to enter the tournament? And you have all <E>5 <E>Coins already!",
         "Mayor: There was just one spot left. Now we can begin!"});
  // At most one of these two tests speaks: 0 is for bringing all the coins to the first meeting, 1
  // for having been sent away before. At 2 both are skipped, the coins no longer matter, and he
  // goes straight to the question.
  if (state == 1) say("Mayor: You've collected <E>5 <E>Coins! And there's just one spot left.");
  state = 2;
  ask("Mayor: Are you ready to enter the tournament?", "festival_startTournament");
}

// Somebody has been hit with a sword, for fun.
TALK(200) {
  sayOneOf({"Villager: Ouch! That's what the dummies are for!", "Villager: Hey! This is my good shirt!",
            "Villager: Do I look like a bush to you?", "Villager: I'm telling your grandmother!",
            "Villager: That tickles. Stop that. It also hurts.",
            "Villager: Save it for the tournament, will you?",
            "Villager: Excuse me! I was standing here first!"});
}

TALK(201) {
  // No state is read here, so a line about getting into the tournament can still come up after the
  // mayor has let her in.
  sayOneOf({
      "Villager: Happy <A>Minotaur <A>Moon <A>Festival!",
      "Villager: I've eaten nine sausages. The tenth one is looking at me.",
      "Villager: They say that it's the 500th festival. I've been to at least six hundred.",
      "Villager: My husband won a goldfish. He's teaching it to sit.",
      "Villager: The fortune teller told me I'd lose a coin. I'd just paid her one!",
      "Villager: Don't play the cups. I watched the coin all the time, and then he asked me about my mother.",
      "Villager: Five <E>Minotaur <E>Coins will get you into the tournament. I've got one, and it's "
      "chocolate.",
      "Villager: Is that a real sword? Oh, it's wood. Is that a real girl?",
      "Villager: I rang the bell last year! With my head.",
      "Villager: Your brother ran past here. And back. And past here.",
      "Villager: That <D>Zavud says he'll win the tournament. He says it rather a lot.",
      "Villager: The moon turns red tonight. It's only for decoration. Isn't it?",
      "Villager: When I was young, the minotaur was two men in a blanket. Now it's only one. Times are hard.",
      "Villager: Grandma's apple pie is gone already? I've been good all year for that!",
      "Villager: Have you seen the arrows in the shield tent? They're blunt. Mostly.",
      "Villager: I'm not lost. I'm queuing. I just don't know what for.",
      "Villager: Our letter carrier wants to fight this year. He's trained on dogs.",
      "Villager: The drummer has been at it since sunrise. Somebody hide his sticks!",
      "Villager: They beat the <A>Minotaur <A>King right here in this valley, you know. With a very big "
      "sword.",
      "Villager: What if he's not dead? The king, I mean. Pass the mustard.",
      "Villager: Try the basket game! My aunt threw her back out, and it still counted.",
      "Villager: I lost my shoe in the flag race. If you find the shoe, you may keep the flag.",
      "Villager: The mayor has practised his speech all week. My cow knows it by heart.",
      "Villager: I love the lanterns. I love the music. I love that it's only once a year.",
      "Villager: My little one wants to be a knight. Yesterday he wanted to be a cheese.",
      "Villager: You're <B>Raze, aren't you? You've got your grandmother's elbows.",
      "Villager: A carnival that comes from far away! Well, from behind the hill.",
      "Villager: Shh. I'm hiding from the dancing.",
  });
}
