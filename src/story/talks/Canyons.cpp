/*
 * Answers for the people of the canyons, one numbered handler for each talk. Where mail can come,
 * it is asked for first; then a state number in story decides, and the handler returns as soon as
 * one answer fits, so what stands lower down is for the remaining cases. The lines go to say,
 * sayOneOf or ask, and a name passed after them, such as newRecipe_dragonheart, stands for what
 * follows the talk. States are set beside the words that belong to them, so that a first meeting
 * is not played twice.
 */
#include "core/scenes/Steps.h"
#include "core/text/Post.h"
#include "core/text/Say.h"

// The Sunkiss Canyons, with Dustwood, the dojo and the colosseum.

TALK(101) { steps::CS_CanyonBridge::firstTalk(); }

// --- Dustwood

TALK(303) {
  // When deliver returns true, the thanks and the recipe take the place of the small talk. Without
  // the return, Jacob would go on about his sleeve as well.
  if (post::deliver())
    return say(
        {"Jacob: Yes! The last page of my recipe subscription! I've been eating page eleven since spring.",
         "Jacob: It's <R>Mushroom <R>Soup! It says that you use half the energy while you're full of it.",
         "Jacob: A <R>Toadstool, a <G>Slimefish, a <N>Canyon <N>Wisp, and a <B>Clam. Stir until somebody "
         "faints.",
         "Jacob: I'm trying this bad boy out ASAP. Thanks, mail girl!"},
        "newRecipe_mushroomSoup");
  sayOneOf(
      {"Jacob: Do you smell that? That's dinner. Or my sleeve.",
       "Jacob: In this town everybody eats dust. I season it.",
       "Jacob: Salt, pepper, sand. Two of them I have to buy.",
       "Jacob: They say that a fire in the kitchen brings luck. I must be the luckiest man in <N>Dustwood!"});
}

// The mayor, as long as they believe him.
TALK(104) {
  sayOneOf(
      {"Mayor: That bard! We gave him a stage, and he gave us golems!",
       "Mayor: He used to sing about love and spring. Now he sings, and rocks get up!",
       "Mayor: Who says that he's evil? I say it! I've said it so often that it has to be true!",
       "Mayor: I never liked music. I mean, I loved it! Before he ruined it!",
       "Mayor: Where he is? <R>East of here, in his cage... in his cave! Who said cage? Nobody said cage!",
       "Mayor: What's keeping you? What's keeping ME? I have a town to... to look after! Off you go!"});
}
TALK(105) {
  // The inner braces keep the two halves of a rhyme together as one choice. In a flat list each
  // half would be a choice of its own.
  sayOneOf({{"Bard: The mayor was not always bad, I knew him as a tiny lad.",
             "Bard: He shared his toys, he shared his bread. Then someone horned got in his head."},
            {"Bard: So many tunes are yet to learn, behind each hill, at every turn!",
             "Bard: Just write them down, and play them clear. Some open doors. Some clean your ear."},
            {"Bard: Why should one speak, time after time, without a song, without a rhyme?",
             "Bard: I ordered lunch in prose one day. They brought me soup, and went away."},
            {"Bard: In <M>Zezovuduz, where taverns glow, there sits a bard you ought to know.",
             "Bard: He has a song, so I've been told, that shows you secrets, new and old."}},
           "", 5);
}
TALK(143) {
  say({"Bard: The <N>Minuet of the Desert's a magical song! It opens what's been shut too long.",
       "Bard: The notes are in your notes, you know. Hold on as you play them, and don't let go!"});
}

// She is no beggar at all, but nobody knows that yet.
TALK(163) {
  // The position counts: the plea at index 0 goes with the event beggar0 and asks for a single
  // coin, the one at index 4 goes with beggar4 and asks for 250. A plea added at the end needs an
  // event beggar5.
  static constexpr const char* pleas[] = {
      "Beggar Woman: Please miss, could you spare a <Y>single <Y>gold piece?",
      "Beggar Woman: Please miss, could you spare <Y>20 <Y>gold pieces?",
      "Beggar Woman: Please miss, could you spare <Y>100 <Y>gold pieces?",
      "Beggar Woman: Please miss, could you spare <Y>150 <Y>gold pieces?",
      "Beggar Woman: Please miss, could you spare <Y>250 <Y>gold pieces?"};
  const int gifts = story.beggarState;
  // Both ends are checked before the array is read, and outside 0 to 4 she says nothing. The cast
  // makes the size an int, so the comparison stays signed.
  if (gifts >= 0 && gifts < int(std::size(pleas))) ask(pleas[gifts], "beggar" + std::to_string(gifts));
}

// --- Out in the sand

TALK(76) {
  // One of the three things she may say on later visits, so the player can hear the ingredients
  // again. The list has to agree with the one in the long speech below.
  const char* recipe =
      "Broomhilda: A <O>Sunkiss, <A>Monster <A>Guts, a <R>Flame <R>Tongue, and <O>Jojoba. Then stand back. "
      "Further.";
  if (post::deliver())
    return say(
        {"Broomhilda: The National Witch Academy! They've accepted my paper on the essence of Dragonheart!",
         "Broomhilda: And I'm to speak at the Annual Witch Gathering! In the Netherrealm!",
         "Broomhilda: Whatever does one pack for the Netherrealm? The cape, of course! And the larger "
         "cape!"});
  if (story.WitchCanyon_State != 0)
    return sayOneOf(
        {"Broomhilda: My cauldron is open to every fellow witch! Applause is welcome, but it isn't required!",
         "Broomhilda: It leaves a trail of flames! Your blade shoots fireballs! And then, my dear public, "
         "you bow!",
         recipe});
  // Set together with the first speech, so the recipe event goes out once from here and later
  // visits end in the branch above.
  story.WitchCanyon_State = 1;
  // Neighbouring literals without a comma are joined into one page, and a comma starts the next.
  // The last page here is made of three pieces.
  say({"Broomhilda: All praise to the Dark Lord!", "Broomhilda: ...",
       "Broomhilda: You're supposed to say, 'And to his cat'. Nobody keeps up the old greetings.",
       "Broomhilda: You have come for my newest recipe, and from so far away! Do take a seat in the front "
       "row!",
       "Broomhilda: It was this heat that inspired me. I give you... the <O>Dragonheart <O>Potion!",
       "Broomhilda: Eye of newt and ten fat lice, steal a child's youth in a trice! Hihihi!",
       "Broomhilda: I'm only joking! Look at your face! I haven't got that one to work yet.",
       "Broomhilda: To make a <O>Dragonheart <O>Potion, combine a <O>Sunkiss, <A>Monster <A>Guts, <R>Flame "
       "<R>Tongue, "
       "and <O>Jojoba."},
      "newRecipe_dragonheart");
}

TALK(116) {
  constexpr int Skeleton = 20;
  int& state = story.Archaeologist_State;
  // Two ways lead here: all the bones are in the bag at the first meeting, or they are brought
  // later. The state becomes 2 along with the gem, and case 2 does not give another.
  const auto thank = [&] {
    state = 2;
    say({"Archeologist: All 20! Thank you! I wish I could pay you, but there's no money in science.",
         "Archeologist: There's only this gem, from an earlier dig. It isn't even a bone.",
         "Archeologist: It's all yours! Thanks again."},
        "archGiveCrystal");
  };
  switch (state) {
    case 0:
      state = 1;
      say(
          {"Archeologist: Monsters have raided my dig site! They've run off with the bones of my giant "
           "lizard!",
           "Archeologist: It used to have more ribs. Now it looks like a rake.",
           "Archeologist: My twin brother digs in the jungle, you know. I'll never outdo him with a rake!",
           "Archeologist: My only hope is that somebody finds all <R>20 lost bones."});
      // The state was set to 1 above, and thank can raise it to 2 in the same talk: whoever
      // arrives with 20 bones hears the request and the thanks in a row. With 19 it stays at 1.
      if (raze.Count_CanyonBones >= Skeleton) thank();
      return;
    case 1:
      // Tested from the top down: 20 or more are thanked, 1 to 19 get the encouragement, and 0 is
      // left for the last line. What she hears about the brother depends on ArchJungle_State,
      // which is merely read here.
      if (raze.Count_CanyonBones >= Skeleton) return thank();
      if (raze.Count_CanyonBones > 0)
        return say(
            {"Archeologist: You've found some! But it's worthless without every single piece.",
             story.ArchJungle_State < 2
                 ? "Archeologist: I need a complete specimen to outdo my brother. He's got nine stones, and "
                   "he's already smug!"
                 : "Archeologist: I need a complete specimen to outdo my brother. He's got a whole face!"});
      return say("Archeologist: I'm missing exactly <R>20 bones. My own are all there. I've checked.");
    case 2:
      return say("Archeologist: Now, where did each of these go? I think that he had two left feet.");
  }
}

// Steve, who writes letters to Sharon and hopes for an answer.
TALK(310) {
  if (post::deliver()) {
    say({"Steve: It's from Sharon! Let's see... 'Dear Steve', blot, blot...",
         "Steve: She's asking me to move in with her! By the sea! With a door, and everything!",
         "Steve: But I'm an adventurer. I sleep under the stars. It's cold, and things crawl on me."});
    return ask("Steve: I can't believe I'm asking a little girl what she thinks, but... any advice?",
               "steveAdvice", "The heart wants\nwhat it wants!", "Sleep on it");
  }
  constexpr int SteveMovesIn = 25;
  // Strictly greater: at 25 he still has the stone in his boot, and from 26 on he speaks as a man
  // who has moved.
  say(story.Postal_State > SteveMovesIn
          ? "Steve: I made the move, and I've never been happier! There are towels!"
          : "Steve: It's nice to meet another adventurer! Do you also have a stone in your boot? For years?");
}

// --- The dojo

TALK(147) {
  // Lateness is asked before delivery, and this branch returns, so spoiled goods lead neither to
  // the thanks nor to the talk about scrolls.
  if (post::comesTooLate()) {
    story.Postal_DeliveryStatus = post::CameTooLate;
    return say("Dojo Vodu: Too late. They have begun to hiss. Pick up another parcel at the post office.");
  }
  if (post::deliver())
    return say({"Dojo Vodu: Ah, my energy bars! Made from the most venomous snakes.",
                "Dojo Vodu: You are the first who has ever delivered them before they spoiled.",
                "Dojo Vodu: I do not eat them. I only order them for the slogan.",
                "Dojo Vodu: 'Ssssnack like a champion!' Ha! Every time!"});
  // Stages as the switch uses them: 0 not met, 1 told about the scrolls, 5 one scroll left, 10 all
  // learned. Other numbers above 0, such as 2 or 3, leave the switch and get the general answers
  // at the end. The handler itself writes 1 and 2 alone.
  int& state = story.RaveRevi_Darav;
  const bool hasScroll = raze.Count_CombatScrolls >= 1;
  switch (state) {
    case 0:
      say("Dojo Vodu: Welcome to the dojo of Vodu, master of combat! Please take off your boots. No. Put "
          "them back on.");
      // With a scroll in the bag at the first meeting, stage 1 is skipped, since its reminder to
      // go and find one would make no sense.
      state = hasScroll ? 2 : 1;
      if (hasScroll)
        return say(
            "Dojo Vodu: I see you have a <R>Combat <R>Scroll in your inventory. I can decipher it for you.",
            "dojo_combatScroll");
      return say({"Dojo Vodu: If you ever find a <R>Combat <R>Scroll, bring it to me straight away.",
                  "Dojo Vodu: I shall read it, and you shall learn a new move. Then I shall lie down."});
    case 1:
      if (!hasScroll)
        return say({"Dojo Vodu: Have you found any <R>Combat <R>Scrolls yet?",
                    "Dojo Vodu: Keep an eye out for them. And the other one on your enemy."});
      state = 2;
      return say("Dojo Vodu: I see you found a <R>Combat <R>Scroll! I can decipher it for you.",
                 "dojo_combatScroll");
    case 5:
      if (hasScroll)
        return say("Dojo Vodu: I see you found the last <R>Combat <R>Scroll! I will decipher it for you.",
                   "dojo_combatScroll");
      return say("Dojo Vodu: Look out for the last of the scrolls. It is always in the last place.");
    case 10:
      return say(
          {"Dojo Vodu: You have learned all the special attacks. Now only experience matters. And knees.",
           "Dojo Vodu: If you forget one, consult the scrolls on my wall."});
  }
  // A negative stage ends in silence. Without this line it would get the general talk about
  // further scrolls.
  if (state < 0) return;
  if (hasScroll)
    return say("Dojo Vodu: I see you found another <R>Combat <R>Scroll! I can decipher it for you.",
               "dojo_combatScroll");
  say({"Dojo Vodu: There are more scrolls out there. Keep an eye out for them.",
       "Dojo Vodu: And if you forget a move, consult the scrolls on my wall. I do."});
}
// In these four lessons the signs #, ^, { and $ stand for buttons. The same # is held in one place
// and pressed in another, so the words around it must say which.
TALK(152) { say("Ground Pound: Hold # until the roundhouse is charged. Let go, and press # again at once."); }
TALK(153) { say("Dash Strike: Press ^ to roll. While you roll, press # to strike."); }
TALK(154) { say("Whirlwind: Hold # until the roundhouse is charged. Let go, and press { at once."); }
TALK(155) { say("Orb Blast: Hold # until the roundhouse is charged. Let go, and press $ at once."); }

// --- The colosseum

TALK(125) {
  int& state = story.Colosseum_State;
  // Fits a question of a single page. Case 0 has three pages and therefore calls ask itself, with
  // the same event but without labels of its own for the answers.
  const auto offer = [](const char* line) { ask(line, "colosseum_enterTournament", "Pay", "No"); };
  switch (state) {
    case 0:
      state = 1;
      return ask({"Guard: Halt! There are things to know before you enter the arena. I've got them written "
                  "on my hand.",
                  "Guard: There are <R>10 rounds. You may quit after each one. There's a grand prize at the "
                  "end, and "
                  "a nurse.",
                  "Guard: It costs <Y>50 <Y>gold <Y>coins to enter. Would you like to participate in the "
                  "tournament?"},
                 "colosseum_enterTournament");
    case 1:
      return offer(
          "Guard: Hello again. Did you change your mind? <Y>50 <Y>gold <Y>coins to enter the tournament.");
    case 2:
      return say("Guard: You've already paid the fee. Just walk through the door there. Don't be nervous.",
                 "colosseum_openDoor");
    case 3:
      return offer(
          "Guard: No shame in dropping out. Nobody makes it all 10 rounds. <Y>50 <Y>gold <Y>coins to try "
          "again.");
    case 4:
      // The remark on the fall is made once: 4 becomes 5, which has no case of its own and lands
      // in default on the next visit.
      state = 5;
      return offer(
          "Guard: Ouch! Saw you go down. But glad you are back! <Y>50 <Y>gold <Y>coins to try again.");
    case 10:
      return say("Guard: Congratulations, champion! Enjoy your retirement. You're how old?");
    default:
      return offer(
          "Guard: You're back! Do you want to enter the tournament? Still just <Y>50 <Y>gold <Y>coins to "
          "participate.");
  }
}
TALK(127) {
  // Must come before the test for 3 or more, which 10 would pass as well: the champion would be
  // told that she is not bad for a first-timer.
  if (story.Colosseum_State == 10)
    return say(
        "Guard: You're the one who lasted all 10 rounds! Can I have your autograph? It's for my shield.");
  if (story.Colosseum_State >= 3)
    return say("Guard: Tough out there, isn't it? Not bad for a first-timer. You've still got both ears.");
  say({"Knight: Thinking of entering the tournament, new girl?",
       "Knight: There are no breaks out there. I once had to sneeze in round four. I woke up in June.",
       "Knight: It's hard work to last all 10 rounds. It's hard work to last one."});
}
TALK(128) { say("Knight: I could be a great archer, if only somebody had drawn me a <R>Bow."); }
