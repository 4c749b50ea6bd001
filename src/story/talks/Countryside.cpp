/*
 * Talks for the graves, bridges, shops and games of the countryside, found by number. The plain
 * ones pick one of several lines; others use a number in story as a small state machine, choose
 * the words that fit it and pass on the name of an event for trades, gifts and questions. Some
 * hand the talk over to a step of a cutscene. In several handlers the order of the tests is the
 * logic: mail first, then the finished state, then the running one, and the introduction last,
 * since an answer returns at once.
 */
#include "core/scenes/Steps.h"
#include "core/text/Post.h"
#include "core/text/Say.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"

// The land round Zezovuduz.

// --- The Old Graveyard

TALK(70) { steps::CS_Cemetery::wakeUpLanternGuy(); }
TALK(71) { steps::CS_OrchidGhost::touchTomb(); }

// He buried something before he was buried himself.
TALK(168) {
  // The one change made here is from 0 to 1, when he tells where to dig. 2 stands for a treasure
  // that is dug up but still closed, and default takes whatever number is left.
  switch (story.darklandsGhostTreasureState) {
    case 0:
      story.darklandsGhostTreasureState = 1;
      return say(
          "Ghost: When I was alive, I buried my most prized belonging in my backyard in <P>Monsterton. "
          "Shovels were fun then.");
    case 1:
      return say("Ghost: As I said, it's in my backyard in <P>Monsterton. I've got time, but have you?");
    case 2:
      return say("Ghost: You dug it up and you didn't open it? Even I'd open it, and I can't touch things!");
    default:
      return say("Ghost: May my <G>Quarter <G>Crystal help you! It never did much for me.");
  }
}

// Being dead has not cured him of his fear of death.
TALK(169) {
  switch (story.ghostRejuvPotionState) {
    case 0:
      // On the first visit he asks even if the potion is already in the bag. It is looked for from
      // the next visit on.
      story.ghostRejuvPotionState = 1;
      return say(
          {"Ghost: I was always so afraid of dying. Then I died, and you know what? I still am!",
           "Ghost: Please, find me a <R>Rejuvenation <R>Potion! I want to stop being dead. It's so drafty."});
    case 1:
      // This handler neither takes the potion nor leaves state 1 by itself: with a jar in the bag
      // it passes the talk to CS_Cemetery and is done.
      if (has(ItemList::Jar_Resurrection))
        steps::CS_Cemetery::rejuvPotionFound();
      else
        say("Ghost: Please find me a <R>Rejuvenation <R>Potion! I'd go myself, but there are ghosts out "
            "there.");
      return;
    case 2:
      // The same person under another name: alive in state 2, he is a Villager in front of the
      // colon.
      return say("Villager: Thank you again! It feels so good to be alive. Ow, my back. It feels so good!");
  }
}

// --- The bridge to the Periwinkle Woods

TALK(95) {
  // Read once at the top, so the tests below judge the objective as it was when the talk began,
  // before reach is called.
  const int objective = story.MainQuestObjective;
  if (objective > Globaler::dark_saveBetty)
    return sayOneOf(
        {"Barb: Thanks again, Miss Knight! You've earned yourself a helmet. It's a bucket, really.",
         "Barb: Careful when you cross over to the <P>Periwinkle <P>Woods. They don't have handrails there.",
         "Barb: There's an owl across the river that hoots all night. I've written him a letter.",
         "Barb: You saved Betty, and you saved my bridge! In that order. I think."});
  say({"Barb: Stop! The bridge is out. It's more of a jetty, right now.",
       "Barb: My co-worker Betty has vanished, and she's got all the nails!",
       "Barb: Please find Betty! She's the only one who laughs when I drop something."});
  // The map event is named just when the objective lies before dark_saveBetty. If it is exactly
  // that one, Barb repeats her plea and sends no map event; anything later was answered above.
  say("Barb: I saw her last just <R>South of here poking around a cave! Please hurry!",
      objective < Globaler::dark_saveBetty ? "updateMap" : "");
  story.reach(Globaler::dark_saveBetty);
}
TALK(96) {
  sayOneOf({"Betty: All those wolves! And not one of them could hold a hammer.",
            "Betty: You cross this bridge toll free, for ever! We don't have a toll. But still.",
            "Betty: Barb was worried sick about me. Well, about the nails. But also about me.",
            "Betty: Keep your torch ready on the other side. It's so dark that the bats carry lamps."});
}

// --- Gruff, the troll under the bridge

TALK(72) {
  // Done before the jar is looked for, so it applies in both cases, for the handing over as well
  // as for the refusal.
  Game1::player->stepFromUnder({960, 896, 152, 128});  // his long arms
  // What Gruff calls Nomnom Juice is Jar_Health, the same thing that the witch insists on calling
  // Health Potion.
  if (has(ItemList::Jar_Health)) {
    steps::CS_BridgeTroll::giveGruffJuice();
    return;
  }
  sayOneOf(
      {"Gruff: No <R>Nomnom <R>Juice, no bridge! Gruff belly say so, an' belly is boss 'ere!",
       "Gruff: Evil lady still mad 'cause Gruff eat one cat! An' it were a small 'un! Gone in two bites!",
       "Gruff: <R>Nomnom <R>Juice is Gruff favorite. It red. It go down nomnom.",
       "Gruff: Life under bridge not so bad. Ya gots fish, ya gots frogs, ya gots soup when it rain.",
       "Gruff: Gruff eat goat once. Goat have big brother. Gruff feel sick since."});
}
TALK(207) {
  if (post::deliver())
    return say({"Gruff: Letter? For Gruff?! Nobody ever write Gruff!", "Gruff: *nom* *nom* *nom*",
                "Gruff: Best letter Gruff ever eat! Stamp extra tasty. Tell friend, next time more stamp!"});
  say({"Gruff: Welcome to Gruff home! This mud 'ere is chair, an' that mud there is supper!",
       "Gruff: Cat live here, too. Gruff not eat cat. Gruff learn.",
       "Gruff: Cat an' Gruff both like <R>Fish <R>Bones. Cat get thin end, Gruff get thick end."});
  // Asked after the small talk, and only with Fish Bones in the bag. A visit that delivered mail
  // has returned above, so the trade has to wait for the next one.
  if (isIn(raze.Ingredients, IngredientList::Fishbones))
    ask("Gruff: You give Gruff <R>Fish <R>Bones? Gruff give you gold.", "gruffFishTrade");
}
TALK(208) {
  Game1::playSoundCue(cue::CatMeows);
  say("Cat: Meow.");
}

// --- The witch who gives lessons

TALK(73) {
  // The course in numbers: up to 3 before the second lesson is under way, 4 bottle wanted, 5
  // lesson goes on, 6 waiting for the third, 7 fee wanted, 8 lesson goes on, 10 finished. The
  // handler itself writes 3, 4 and 7, and a number without a branch, such as 9, gets no answer.
  int& state = story.Witch_State;
  const int objective = story.MainQuestObjective;
  const Pool remarks{
      "Witch: You may use my cauldron anytime, my dear. Cleanliness counts for a third of your mark.",
      "Witch: It is too early for your next lesson. Read chapters two to nine, and be prepared for "
      "questions.",
      "Witch: It is not easy being a witch, my dear. Write that down. It will be in the examination."};
  // Works on a copy: the three common remarks stay as they are, and the one that suits the moment
  // makes it a choice of four.
  const auto remark = [&](const char* fourth) {
    Pool pool = remarks;
    pool.push_back(fourth);
    sayOneOf(pool);
  };
  // Needed in two places: right after the state becomes 4, and again on each visit for as long as
  // it stays there.
  const auto returnBottle = [] {
    ask("Witch: Before we begin, please return the <B>bottle you borrowed from me.", "returnBottle",
        "Return bottle", "Can't yet");
  };
  const auto payFee = [] {
    ask("Witch: I'm going to need that <Y>150 <Y>gold before we continue.", "payCourseFee", "Pay course fee",
        "Not right now");
  };

  const bool gruffWaits =
      objective == Globaler::jungles_talkToWitch || objective == Globaler::jungles_giveGruffJuice;
  // The request for the juice is heard once. The state goes to 3, so the next visit skips this
  // block even if Gruff is still waiting, and the tests below decide instead.
  if (state <= 2 && gruffWaits) {
    state = 3;
    // advance is given the objective to leave and the one to enter, and the map is updated only if
    // it returns true.
    if (story.advance(Globaler::jungles_talkToWitch, Globaler::jungles_giveGruffJuice)) updateMap();
    return say(
        {"Witch: Yes? My office hours are from nine to ten, and it is eleven. Be brief, my dear.",
         "Raze: Can you help me make some <R>Nomnom <R>Juice? Gruff won't let me cross his bridge without "
         "it!",
         "Witch: That troll! He ate Professor Whiskers, my cat and assistant, in the middle of the term!",
         "Witch: He calls it <R>Nomnom <R>Juice. The correct term is <R>Health <R>Potion. I gave him an F."});
  }
  if (state <= 3) {
    // The two limits are tested in rising order: before jungles_headToTown a common remark, from
    // there to jungles_revazeComplete perhaps one on Gruff's potion, and after that the second
    // lesson. Swapped, the wider test would swallow the narrower one.
    if (objective < Globaler::jungles_headToTown) return sayOneOf(remarks);
    if (objective < Globaler::jungles_revazeComplete)
      return remark(
          "Witch: I trust that the <R>Health <R>Potion worked on Gruff. I expect a report, my dear. One "
          "page.");
    // Without a borrowed jar there is nothing to give back, so the lesson goes on at once and the
    // bottle question of state 4 is left out.
    if (!story.BorrowedJar) {
      steps::CS_WitchHut::continueLessonB();
      return;
    }
    state = 4;
    say("Witch: You are back for your second lesson. That puts you among the better half of my pupils.");
    return returnBottle();
  }
  switch (state) {
    case 4:
      return returnBottle();
    case 5:
      steps::CS_WitchHut::continueLesson1b();
      return;
    case 6:
      if (objective < Globaler::dark_headToConstruction)
        return remark("Witch: You are on quite an adventure, I hear. That is no excuse for late homework.");
      // The greeting and the search in the registry are now past: the next visit finds 7 and hears
      // the short reminder. Both ways end in the same question about the fee.
      state = 7;
      say({"Witch: You are on time for your third and final lesson. I shall note it in the registry.",
           "Witch: Let me see... I can't find you on the course registry.",
           "Witch: Ah. I see. Somebody has not paid her course fee."});
      return payFee();
    case 7:
      say("Witch: The course fee, my dear. It is still unpaid, and I am still patient. One of them will "
          "end.");
      return payFee();
    case 8:
      steps::CS_WitchHut::continueLesson3b();
      return;
    case 10:
      return say(
          "Witch: I do hope that my lessons help you out there. You have an A, my dear, and I do not give "
          "many.");
  }
}

// --- Shops and traders

TALK(135) {
  if (post::deliver())
    return say(
        {"Flo: My permit! It's approved! It took them only two years!",
         "Flo: I opened a little before it arrived. Well, a lot before. Don't tell anybody. Thank you!"});
  // The welcome in 0 and the renewed thanks in 11 are each said once, because the state moves on
  // to 1 and to 12, and both of these belong to default. 10 is not changed here: as long as it
  // holds, the talk sends giveFlowerHeart.
  switch (story.FlowerShop_State) {
    case 0:
      story.FlowerShop_State = 1;
      return say(
          {"Flo: Welcome to my flower shop! You're my very first customer! Take your pick of... oh no.",
           "Flo: Oh no, no, no. I forgot the flowers!",
           "Flo: I inherited this shop from my grandfather. He was a man of few words, most of them in "
           "Latin.",
           "Flo: Then came the permits. What a thorn in my side!",
           "Flo: And now I need somebody's help, or this shop will never take root.",
           "Flo: Could you bring me one of every flower that grows in these lands?",
           "Flo: I'll pay you, of course! I'm not asking for free-sias.",
           "Flo: So, do you have any flowers you'd like to sell me?"},
          "sellFlowers");
    case 10:
      return say(
          {"Flo: That's it! Those are all the flowers I was missing! Look at them! It smells like a Sunday!",
           "Flo: If only I had something to reward you with...",
           "Flo: Hah, I'm just pollen your leg! Take this. Thank you, <B>Raze!"},
          "giveFlowerHeart");
    case 11:
      story.FlowerShop_State = 12;
      return say(
          "Flo: Thanks again for collecting all those flowers for me! Do you have any more you'd like to "
          "sell?",
          "sellFlowers");
    default:
      return sayOneOf({"Flo: Aloe there! Did you bring me any flowers?",
                       "Flo: I'm so glad you dropped by, bud! Any flowers for me?",
                       "Flo: I rose early, in case you'd come! What have you got today?",
                       "Flo: Lilac it when you visit! Do you have flowers to sell?",
                       "Flo: Don't leaf yet! Won't you sell me some flowers?"},
                      "sellFlowers");
  }
}

TALK(136) {
  // 10 has to be asked for first, since it also differs from 0 and would otherwise open the trade
  // menu with nothing left to trade.
  if (story.Stan_State == 10)
    return say("Stan: I've got nothing left to trade! You've cleaned me out, kid. Thanks for all the food!");
  if (story.Stan_State != 0)
    return sayOneOf({"Stan: Step right up! Step right back! Step right up again! Now let's trade!",
                     "Stan: You bring the lunch, I bring the legends!",
                     "Stan: Psst! Want to see something that fell off a king?",
                     "Stan: Coins? Don't say that word around my cart. It's had a hard life. Let's trade!",
                     "Stan: What's that in your bag? No, don't tell me. Trade me!",
                     "Stan: I once traded a boat for a spoon. Best soup of my life!",
                     "Stan: No refunds, no returns, no regrets! Shall we?",
                     "Stan: I've GOT what YOU need! And YOU'VE got what I'd EAT!",
                     "Stan: My great great grandpappy never said no to a trade. That's why he had no house!"},
                    "tradeMenu_Stan");
  story.Stan_State = 1;
  // One line in the middle is chosen by taleIsOver, so that the rescue is spoken of as done or as
  // still going on. The rest of the introduction is the same either way.
  say({"Stan: STAN's the name! The famous traveling trader! You've heard of me. Say that you've heard of me.",
       "Stan: I'm here to bring back the ancient art of the TRADE!",
       "Stan: You see, coins are heavy. I carried some once. I'm two inches shorter now.",
       "Stan: And you, kid, you carry quite a weight on those little shoulders already.",
       taleIsOver()
           ? "Stan: Saving a brother from wizards with horns? That was HARD work! But now you're in LUCK!"
           : "Stan: Saving brothers from wizards with horns? That's HARD work! But you're in LUCK!",
       "Stan: As my great great great great great great grandpappy used to say; I've GOT what YOU need!"},
      "tradeMenu_Stan");
}

TALK(137) {
  // No state is looked at, so each talk with him here ends in balloonLeave.
  say({"Sky Wizard: Oh! Don't mind me. I'm just having a little rest. On the ground. Lovely, lovely ground.",
       "Sky Wizard: I'm so afraid of heights. But find another stand like this one, and you can travel "
       "between them.",
       "Sky Wizard: But I should be going, anyway."},
      "balloonLeave");
}
TALK(309) {
  if (post::deliver())
    return say(
        {"Sky Wizard: It's here! The new lens for my telescope!",
         "Sky Wizard: A craftsman in the <R>Labyrinth cut it from a single gem. It took him eleven years.",
         "Sky Wizard: I'd only ordered it for the weekend.",
         "Sky Wizard: Have a look through it, if you like. The stars are so nice and far away."});
  // Whether the recipe was given is read from the learned potions, not from a state. Until
  // Jar_Speedster is among them, the long talk comes again with its event, and writing 2 into
  // Engineer_State once more changes nothing.
  if (isIn(story.Learned_Potions, ItemList::Jar_Speedster))
    return say(
        {"Sky Wizard: I once got lost in the darkest forest of them all. No light, no path, no sandwiches.",
         "Sky Wizard: Then I looked up, and the stars showed me the way out. I've owned a telescope ever "
         "since."});
  story.Engineer_State = 2;
  say({"Sky Wizard: I'll never fly that balloon again! Never! You can have it. It's full of my lunch.",
       "Sky Wizard: You see, I've found a way to travel that's even faster. And it's on the ground!",
       "Sky Wizard: Where everything stays where it is. Except for me.",
       "Sky Wizard: Do you know your way around potions?",
       "Sky Wizard: Then try this recipe of mine. Tie your shoes first.",
       "Sky Wizard: Combine a <R>Crab, <P>Raze, <G>Green <G>Mushroom, and a <O>Sunscale <O>Fish, then hold "
       "onto your "
       "butt."},
      "newRecipe_speedster");
}

TALK(138) {
  if (story.FishTrader_State == 10)
    return say({"Fisher Yelna: That's enough fish for years. I've counted.",
                "Fisher Yelna: Maybe it's too much. My bed smells."});
  if (story.FishTrader_State != 0)
    return sayOneOf({"Fisher Yelna: Shh. He's looking at my worm.", "Fisher Yelna: You again. Got fish?",
                     "Fisher Yelna: Forty years at this pond. He's won every time. The big one.",
                     "Fisher Yelna: Fishing isn't waiting. It's waiting with a stick.",
                     "Fisher Yelna: I had a boat once. It's down there now.",
                     "Fisher Yelna: A fish never talks. That's why we get along.",
                     "Fisher Yelna: Rain's good. Sun's good. Splashing children, not so good.",
                     "Fisher Yelna: I can smell that you've got fish. Or is that me?"},
                    "tradeMenu_Fish");
  story.FishTrader_State = 1;
  // The last page is an unfinished sentence that leads over to the trade menu.
  say({"Fisher Yelna: I'm fishing. In the pond. That's about it.",
       "Fisher Yelna: You bring me fish, I give you things that I've fished out. Good things. One boot.",
       "Fisher Yelna: I'm looking for..."},
      "tradeMenu_Fish");
}

// --- Those who live in trees and hives

TALK(150) {
  // The count goes before the state: ten combs bring the reward whatever QueenBee_State says. The
  // two tests below are for fewer than ten, and a state other than 1 or 2 gets no answer there.
  if (raze.Count_Honeycombs >= 10)
    return say({"Queen Bee: All of our honeycombs, returned! Bzzzzt! That was a royal clap.",
                "Queen Bee: Take this <H>Jeweled <H>Honeycomb, brave one without wings.",
                "Queen Bee: Use it to call my worker bees to your aid."},
               "giveBeePendant");
  if (story.QueenBee_State == 1)
    say({"Queen Bee: Return the <H>10 <H>Honeycombs that were stolen from us!",
         "Queen Bee: Those wretched Furcoons have hidden them everywhere. We'd look ourselves, but we're "
         "very round."});
  if (story.QueenBee_State == 2) say("Queen Bee: We thank you. You may bow. Lower. Yezzz.");
}

TALK(151) { steps::CS_TreeLord::treeLordSpeak(); }
// One of the seedlings that she has planted.
TALK(174) {
  sayOneOf({"Tree: I grew a leaf today! Do you want to see it? It's this one!",
            "Tree: What's a tree's favorite drink? Root beer! What's beer?",
            "Tree: A bird sat on me! I'm somebody's chair!", "Tree: When I'm big, I want to be a forest.",
            "Tree: The wind tickles! Hihihi! Do it again!",
            "Tree: Knock knock! You have to say 'Who's there?' ...It's wood!",
            "Tree: I've been standing here all day, and I'm not even tired!", "Tree: Are you my mommy?",
            "Tree: Yesterday I was a seed. Where does the time go?",
            "Tree: A squirrel told me a secret. I don't speak squirrel.",
            "Tree: Why did the tree go to the dentist? It had a root canal! I don't get it either.",
            "Tree: Water! It fell on my head, and now I'm taller!"});
}

TALK(175) {
  // The King's lines name the 100 in words of their own, so they have to be changed along with
  // this.
  constexpr int Tribute = 100;
  switch (story.Chipmunk_State) {
    case 0:
      story.Chipmunk_State = 1;
      return say(
          {"Chipmunk King: Who dareth enter our hollow? Speak, giant! Art thou friend, or art thou foe?",
           "Chipmunk King: If thou art a foe, then we shall nibble thee. It taketh a while, but we are many.",
           "Chipmunk King: If thou art a friend, then prove thy allegiance!",
           "Chipmunk King: Bring unto us <R>100 <R>Apples, and make it snappy-eth!"});
    case 1:
      say("Chipmunk King: Hast thou brought the <R>100 <R>Apples, giant?");
      if (raze.Items_Count[int(IngredientList::Apple)] < Tribute)
        return say({"Chipmunk King: That is not 100! We can count! We have counted it twice, with our toes!",
                    "Chipmunk King: Begone, and return not until thy task is done!"});
      story.Chipmunk_State = 2;
      // With 130 apples in the bag, 30 remain; 99 were turned away above with nothing taken. The
      // state is already 2 by now, so the tribute is asked for and the quarter heart given once.
      raze.RemoveIngredient(IngredientList::Apple, Tribute);
      return say({"Chipmunk King: Behold! A mountain of apples! We shall need more cheeks!",
                  "Chipmunk King: Thou art a true friend of the realm. We hereby knight thee, if thou "
                  "wouldst kneel. "
                  "Lower. Lower.",
                  "Chipmunk King: Take this as a token of our appreciation."},
                 "giveQuarterHeart");
    case 2:
      // The hint about the six stone images is repeated as long as no apple has been laid down.
      // After that, one of the other lines is picked.
      if (story.DonatedApples == 0)
        return say(
            {"Chipmunk King: Six stone images of our god stand in thy world. Lay an apple before each, and "
             "He shall smile!",
             "Chipmunk King: The stone frog, the bunny and the lizard? They eat other fruit. "
             "Heathens!"});
      return sayOneOf({"Chipmunk King: Hail, giant! Thine <R>100 <R>Apples have restored our realm!",
                       "Chipmunk King: They shall sing of thee for generations! So, until about Thursday.",
                       "Chipmunk King: There is apple pie in every hollow. There is also apple in every pie.",
                       "Chipmunk King: We had a statue made of thee. We ate it. It was apple."});
  }
}

TALK(165) { steps::CS_BardProtect::bardTalk(); }

// --- The tower of the singing stones

TALK(321) {
  // This talk reads no number in story: a controller that is alive in the level means that the
  // tunes are still to be played, and none, or one that is not alive, means that they are done.
  // The loop returns at the first hit, so the line below it is reached when the whole list holds
  // no such controller.
  for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->Alive && thing->is("SingingStoneController"))
      return say(
          {"Sage the Mage: Welcome, young knight! My four stones will sing. Sing after them, with thy sword.",
           "Sage the Mage: Three tunes, each longer than the last. Whoever knows them all is a wizard."});
  say("Sage the Mage: Ah, the young wizard! Dost thou hear? They are still humming thy tune.");
}

// --- The coven in the North Woods

TALK(131) {
  sayOneOf(
      {"Witch: The key's whole again! The last time we tried something this big, it snowed frogs.",
       "Witch: An eye guards the way to his castle, child. Whoever takes its mirror can stare back.",
       "Witch: Can you feel the power of the coven? Take some along, child, we've brewed too much.",
       "Witch: Your grandma's the most powerful witch of us all. Why do you think it never rains on her "
       "washing day?",
       "Witch: We've forged the key, but it's you who must open the lock.",
       "Witch: That <A>Minotaur <A>King won't stand a chance, child! Six witches are cross with him!",
       "Witch: Brew some <R>Health <R>Potions before you enter the <R>Labyrinth. There's no inn in there."});
}
TALK(132) {
  sayOneOf({"Grandma: Hurry, dear, and bring your brother home!",
            "Grandma: You must reach <D>Zavud before the <A>Minotaur <A>King turns him into one of them.",
            "Grandma: First you hug <D>Zavud, dear, then you shout at him, and then you hug him again.",
            "Grandma: Let nothing stand in your way, dear, and what stands there all the same, you ask once, "
            "politely.",
            "Grandma: Get that <A>Minotaur <A>King, dear, and his goons, and close the door behind you when "
            "you're done."});
}

// --- Games

TALK(159) {
  // State 9 closes the stall before the bow is looked for. After that, either kind of bow is
  // enough to be invited, and without one the player is sent to the blacksmith.
  if (story.ArrowGame_State == 9)
    return say("Carnival Worker: I'm all out of dummies. They're more hole than dummy now.");
  if (has(ItemList::Bow) || has(ItemList::TriBow))
    return ask("Carnival Worker: Hello there! My game tests your accuracy with the <R>Bow. Want to play?",
               "tent_arrow_intro");
  say({"Carnival Worker: Welcome to the greatest game in the land! There's just one little thing.",
       "Carnival Worker: You need a <R>Bow. I tried it without one. You get very tired from throwing.",
       "Carnival Worker: I hear that the blacksmith in town can make you one."});
}
TALK(160) {
  say({"Carnival Worker: Quite the archer, aren't you? You even hit the ones that ducked.",
       "Carnival Worker: You've rightfully earned this <R>Quarter <R>Heart."},
      "arrow_goldcoin");
}
TALK(161) {
  // Both are spoken in one visit, the verdict first and then the question. The answer goes out as
  // tent_arrow_again, not as the tent_arrow_intro of the first offer.
  say("Carnival Worker: Time's up! You have to destroy every last dummy.");
  ask("Carnival Worker: Oh, you think you did? I'm pretty sure you missed at least 1. Care to try again?",
      "tent_arrow_again");
}
// She keeps the time.
TALK(323) { say("Carnival Girl: I turn the hourglass, and my uncle pulls the arrows out of the wall."); }

namespace gabby {

// There are chests, and none of them has been opened.
bool chestsWait() {
  // Counted so that a level without such chests gives false. Frames 0, 0, 0 give true; with 0, 2,
  // 0 the search ends at the second chest with false, since one opened chest settles it.
  int closed = 0;
  for (const LevelObject* chest : Game1::CurrentLevel->LevelObjects) {
    if (!chest->is("Chest_RandomRoll")) continue;
    if (chest->Frame != 0) return false;
    ++closed;
  }
  return closed > 0;
}

}  // namespace gabby

TALK(167) {
  // Chests that are all still closed mean that a round is waiting to be played, so no new stake is
  // asked for.
  if (gabby::chestsWait())
    return say(
        "Gambling Gabby: Open one, sweetie! One in three is a winner. The other two are character building.");
  // Switched on ahead of the next test, so the gold is shown even when there is nothing left to
  // win.
  Game1::Gui->ForceShowGold = true;
  if (story.RandomRoll_Interaction == 99)
    return say("Gambling Gabby: You've already won all of my prizes! I'm smiling, but I'm crying.");
  // 0 gets the long invitation with the rules of the stall, and any other number that comes this
  // far gets the short one. The event and the two labels are the same for both.
  ask(story.RandomRoll_Interaction == 0 ? "Gambling Gabby: Step right up, miss! Would you like to play a "
                                          "game of chance? It's only <Y>30 <Y>Gold to "
                                          "play!"
                                        : "Gambling Gabby: Want to play again? Still <Y>30 <Y>Gold coins.",
      "randomRollChests", "Pay 30 gold", "No");
}

TALK(170) {
  // The numbers used here: 0 before the first race, 1 race entered, 2 time ran out, 9 record set.
  // The one change made in this handler is from 1 to 2, and other numbers get no answer.
  switch (story.OWRace_State) {
    case 0:
      return ask({"Radical Vek: Duuude! Remember me from the fair? I've got my own stand now! It's, like, "
                  "permanent!",
                  "Radical Vek: The race is way tougher, too. This time you need <O>25 <O>flags. Gnarly!",
                  "Radical Vek: <Y>15 <Y>gold to play!"},
                 "ow_race_intro", "Pay gold", "No thanks");
    case 1:
      // While there is time left, this branch gives the answer: all 25 flags bring the prize, 24
      // bring the reminder. A new race is not offered until the time is up.
      if (steps::CS_OWRace::hasTimeLeft()) {
        if (steps::CS_OWRace::hasAllFlags())
          return say(
              "Radical Vek: Duuude! You're the fastest kid in all of <M>Zezovuduz! Here, you've earned this!",
              "race_crystal");
        return say("Radical Vek: You have to bring back all <O>25 <O>flags.");
      }
      // If the race is still playing with its time gone, it counts as lost and the state becomes
      // 2, which has its own greeting on the next visit. Otherwise it stays 1 and the same
      // question comes again. Another try is offered now in both cases.
      if (isPlaying("CS_OWRace")) story.OWRace_State = 2;
      return ask(
          {"Radical Vek: You have to find <O>25 <O>flags before the time runs out. Do you want to try again?",
           "Radical Vek: Still just <Y>15 <Y>gold, what a deal."},
          "ow_race_intro", "Pay gold", "No thanks");
    case 2:
      return ask(
          "Radical Vek: So you've been working on your cardio and you're ready to try again? Still only "
          "<Y>15 "
          "<Y>gold.",
          "ow_race_intro", "Pay gold", "No thanks");
    case 9:
      return sayOneOf(
          {"Radical Vek: Your record still stands, dude! It's the only thing around here that does.",
           "Radical Vek: You're so fast that my flags get dizzy!",
           "Radical Vek: I tried to beat your time. I fell over a sheep. It was radical.",
           "Radical Vek: You run like the wind! And the wind still owes me <Y>15 <Y>gold."},
          "", 5);
  }
}
