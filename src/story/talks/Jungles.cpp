/*
 * Gives the people and creatures of the jungle and its coast their lines and moves their small
 * quests along. A typical TALK block switches on a number in the story object, may write the next
 * one, and passes the chosen text to say or sayOneOf, sometimes with a name such as sellFish for
 * what is to follow. Those who can get mail ask post::deliver before their everyday lines. A block
 * writes only the steps that talking brings about; at other numbers it repeats itself until the
 * number has changed.
 */
#include "core/scenes/Steps.h"
#include "core/text/Post.h"
#include "core/text/Say.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "story/Story.h"

// The Emerald Jungles, with Anchortown and the coast.

// --- Anchortown

TALK(74) {
  sayOneOf({"Fisherman: How's the rod? Don't let go of it. I've lost three that way, and one uncle.",
            "Fisherman: See that one on the wall? That's the fish that tried to eat me! Who's laughing now?",
            "Fisherman: You say you've caught a bigger one? ...Prove it. No, don't. Let me have this."});
}

// Tim, who sells fish on his houseboat.
TALK(80) {
  // Lateness is settled first, so a late parcel ends the talk before deliver is ever called.
  // Neither kind of postal talk touches the shop's own state, and a first visit with a parcel
  // leaves the welcome for the next talk.
  if (post::comesTooLate()) {
    story.Postal_DeliveryStatus = post::CameTooLate;
    return say({"Tim: My eels! You made it! But not in time. I can hear them smell.",
                "Tim: They've gone bad. You'll have to fetch another batch from the post office."});
  }
  if (post::deliver())
    return say({"Tim: My eels! Fresh, wet, and furious!",
                "Tim: And you made it with time to spare! Sit down before you "
                "fall down."});
  switch (story.FishShop_State) {
    case 0:
      story.FishShop_State = 1;
      return say(
          {"Tim: It's you! We met in the cemetery. I looked worse then. Well, welcome to my shop!",
           "Tim: Or what's left of it. The pirates ransacked the place.",
           "Tim: They even took my collection of fish plaques! One of every kind, and all of them unique!",
           "Tim: And nobody buys from a fisherman who hasn't got a single fish on his wall.",
           "Tim: So I'll have to fill those boards again, and I'll pay for every fish you bring me.",
           "Tim: Do you have any fish you'd like to sell me?"},
          "sellFish");
    // The state isn't moved on here, so the thanks and the name giveFishingHeart come again at
    // each talk while it is 10. At 11 one more thank-you follows and sets 12, which the default
    // case treats just like 1 to 9.
    case 10:
      return say({"Tim: That's all of them! My wall is full again! Look how they stare!",
                  "Tim: I have a special item I'd like to give you as thanks."},
                 "giveFishingHeart");
    case 11:
      story.FishShop_State = 12;
      return say("Tim: Again, thank you so much! Do you have any more fish you'd like to sell me?",
                 "sellFish");
    default:
      return sayOneOf({"Tim: Do you have any fish you'd like to sell me?",
                       "Tim: Fresh fish, fresh fish! Oh, I'm the one who's buying. Got any?",
                       "Tim: If it has fins, I'm interested. If it has a hat, it's a pirate.",
                       "Tim: Mind the plank, it's loose. Mind the other one, too. Any fish?",
                       "Tim: I smell something fishy! I hope it's you.",
                       "Tim: The boat rocks a bit today. So does the price! Got any fish?",
                       "Tim: My cat can't wait to see what you've caught.",
                       "Tim: Sell me a fish, and I'll tell you its name. I name them all Tim.",
                       "Tim: Business is picking up! A man came in yesterday. He was lost, but he came in."},
                      "sellFish");
  }
}

TALK(302) {
  if (post::deliver())
    return say({"Joanne: My smoked fish! I ordered it last summer!",
                "Joanne: Smell that! Go on, smell it! ...Are you all right?",
                "Joanne: The last parcel never got here. The mailman had to cross that bridge.",
                "Joanne: And the troll took my fish as a toll! He even sent a note. It said 'Nom'.",
                "Joanne: You can't trust anybody under a bridge these days. Thank you, dear!"});
  // The list is built anew at each talk, so its first line follows taleIsOver at that moment: the
  // door is bolted while the king is a danger and open afterwards.
  sayOneOf(
      {taleIsOver()
           ? "Joanne: The <A>Minotaur <A>King's gone, so I keep my door open all day! The gulls say thank "
             "you."
           : "Joanne: I've bolted the door because of the <A>Minotaur <A>King. Then I had to let you in.",
       "Joanne: The pirates wanted my jewels. I showed them my fish. They left.",
       "Joanne: A pirate winked at me! Or he'd just got used to having one eye.",
       "Joanne: Would you like a bite? It's smoked. It's all smoked. Even the chair."});
}

// Sharon, whose son builds castles, and whose Steve writes letters.
TALK(157) {
  // Runs from 0 to 5: 0 and 1 before a letter, 2 and 3 while she and Steve write, 4 and 5 once he
  // lives with her. The even numbers are said once and step on at the end of the block; the odd
  // ones return before that and so repeat.
  int& state = story.SandCastleMom_State;
  if (post::deliver()) {
    // Adding 2 lands on the same place in the next pair. 0 becomes 2, so she still gets to tell
    // her worries; 1 becomes 3, because she has told them already. A letter that comes at 2 or
    // later leaves the state alone.
    if (state <= 1) state += 2;
    return say({"Sharon: A letter! It's from Steve, my new boyfriend! Look, he drew a heart. Or a turnip.",
                "Sharon: I'll write back right away! What rhymes with 'Steve'?",
                "Sharon: You get to meet people, and they're all happy to see you. Maybe I should deliver "
                "mail, too!"});
  }
  constexpr int SteveMovesIn = 25;
  // Takes a Postal_State of 26 or more, since 25 itself isn't enough. Without the limit on state,
  // a 5 would fall back to 4 at each talk and she would announce his arrival over and over. A talk
  // with a letter has returned by now, so the news waits for the next one.
  if (story.Postal_State > SteveMovesIn && state <= 3) state = 4;
  const Lines worries{"Sharon: My son is out there by the sea again. All by himself. With a shovel.",
                      "Sharon: I told him to beware of the waves, and the crabs, and the pirates.",
                      "Sharon: He said, 'Mom, I'm building.' He's seven!",
                      "Sharon: Oh well. You have to let kids be kids. You do, don't you?"};
  switch (state) {
    case 0:
      say(worries);
      say("Sharon: He's so independent, and this big house is getting lonely.");
      break;
    case 1:
      return say("Sharon: I wish I could find a date. I asked the sea. It only sent me a boot.");
    case 2:
      say(worries);
      say("Sharon: He's so independent. That's why I've started dating Steve.");
      break;
    case 3:
      // Only a Postal_State of exactly 21 brings the first line. The return keeps her at 3 until
      // the test above lifts her to 4.
      return say(
          story.Postal_State == 21
              ? "Sharon: I don't know what to write back to Steve. So far I have 'Dear Steve'. And a blot."
              : "Sharon: I do hope that Steve writes back. I put a shell in the envelope, so it rattles.");
    case 4:
      say("Sharon: Steve has moved in! He owns one sock. We'll give it a shot.");
      break;
    default:
      return say("Sharon: So far it's been great with Steve! He even found the other sock.");
  }
  // Reached only through break, so from 0, 2 and 4. A new case that is meant to repeat has to
  // return, or it would be pushed on after a single talk.
  ++state;
}

// --- The beach

TALK(156) {
  // Talking moves the state only from 0 to 1, from 8 to 9 and from 10 to 11. At 1 and 9 he repeats
  // himself until the number has changed, and at values without a case, such as 2 to 7, he says
  // nothing.
  switch (story.SandCastle_State) {
    case 0:
      story.SandCastle_State = 1;
      return say({"Kid: I'm gonna build a sand castle! A big one! With a dungeon, for vegetables!",
                  "Kid: But it always falls over. It needs a solid frame, says my book. The rest of the book "
                  "got wet.",
                  "Kid: I need shells. Do you have any shells?"},
                 "tradeMenu_Kid");
    case 1:
      return say("Kid: Do you have shells for me?", "tradeMenu_Kid");
    case 8:
      story.SandCastle_State = 9;
      return say("Kid: This is great! Wait and see! No, don't wait here. You're standing in the kitchen!");
    case 9:
      return say("Kid: It takes a minute to build! Rome wasn't built in two!");
    case 10:
      story.SandCastle_State = 11;
      return say({"Kid: It turned out great! You can go inside! Wipe your feet. With sand.",
                  "Kid: I found a chest while I was digging. You can have it. I'm a king now, I've got "
                  "everything."});
    case 11:
      return say("Kid: You may admire my castle! It's open until the tide comes in.");
  }
}

TALK(158) {
  int& state = story.Lighthouse_State;
  switch (state) {
    case 0:
      state = 1;
      return say(
          {"Keeper Ottil: A visitor! At last! Are you real? The last one was a coat.",
           "Keeper Ottil: I'd offer you something, but there's only bread. It's green. It has started to "
           "hum.",
           "Keeper Ottil: Tell ya what, if you fish me up some grub, I'll let you in on a little secret."},
          "tradeMenu_Lighthouse");
    // Passes the same name as the first talk, so arriving without fish costs nothing: the trade
    // comes up again at each talk until the state is 2.
    case 1:
      return say({"Keeper Ottil: I'm starving! I licked the lamp this morning. I don't recommend it.",
                  "Keeper Ottil: Did you get have any luck with the fish!?"},
                 "tradeMenu_Lighthouse");
    case 2:
      // The whole secret is told only once. Case 3 therefore repeats the clue of 5 trees in an X,
      // for a player who has forgotten it.
      state = 3;
      return say({"Keeper Ottil: Fish! Glorious fish! Thank you, thank you! *munch*",
                  "Keeper Ottil: Now for the secret, as promised. Come closer. Not that close, I've got fish "
                  "in my beard.",
                  "Keeper Ottil: One night a bottle washed up here, and in the bottle was a map!",
                  "Keeper Ottil: It shows a treasure, buried at the base of <R>5 <R>trees.",
                  "Keeper Ottil: They stand in an <R>X, like the dots on a die. I'd go myself, but who'd "
                  "turn the lamp?"});
    case 3:
      return say({"Keeper Ottil: Did you find the treasure yet?",
                  "Keeper Ottil: Remember, <R>5 <R>trees in an <R>X. If it's an O, you've gone in circles."});
    case 4:
      return say(
          {"Keeper Ottil: You found it, and you didn't open it?!",
           "Keeper Ottil: Is it because of the pirate curse? I wasn't going to mention the pirate curse."});
    case 5:
      return say("Keeper Ottil: Make good use of that booty! And don't blame me for the curse.");
  }
}

// The last pirate, who wants to go home to his mum.
TALK(130) {
  if (post::comesTooLate()) {
    story.Postal_DeliveryStatus = post::CameTooLate;
    return say(
        "Pirate Jimmy: Arr, too late! Me mum's muffins have gone hard as cannonballs. Fetch another batch "
        "from the post office!");
  }
  // Worked out before the delivery, because the talk needs it with a parcel and without one. It
  // starts as true, so a level with no ShopItem at all counts as sold out.
  bool isSoldOut = true;
  // An item number is kept in Row, and both 0 and ItemList::Empty stand for a bare counter. Two
  // counters with 0 and Empty leave him sold out; a third with any other value is enough to clear
  // the flag.
  for (const LevelObject* counter : Game1::CurrentLevel->LevelObjects)
    if (counter->is("ShopItem") && counter->Row != 0 && counter->Row != int(ItemList::Empty))
      isSoldOut = false;
  const char* soldOut = "Pirate Jimmy: Now I've got enough money for me ticket.";

  // The one call to deliver splits the talk. Without a parcel he makes his offer, or speaks of his
  // ticket, and is done; with one, his thanks come first and the stock then decides the closing
  // line.
  if (!post::deliver())
    return say(isSoldOut
                   ? soldOut
                   : "Pirate Jimmy: Ahoy! Would ye like to buy one of me items? They be hardly stolen.");
  say({"Pirate Jimmy: Arr, thank ye! It be a care package from me mum!",
       "Pirate Jimmy: Me favorite! Blueberry muffins! She's put a little skull on each of 'em!",
       "Pirate Jimmy: Now that the pirates have disbanded, I just want to go home."});
  say(isSoldOut
          ? soldOut
          : "Pirate Jimmy: But a ticket costs a lot of gold, so I be selling what I found on this ship.");
}

TALK(162) {
  // At any value but 0 the block ends without a word.
  if (story.sleepyMermaidState == 0)
    sayOneOf({"Mermaid Marigold: Zzzz... blub... zzzz...",
              "Mermaid Marigold: Zzzz... no, you hang up... blub... zzzz..."});
}

TALK(210) {
  switch (story.Rose_State) {
    case 0:
      story.Rose_State = 1;
      // Runs only in state 0, which the line above has just left. Without that step the necklace
      // would be placed again at each talk.
      placeRosesNecklace();
      return say({"Rose: Oh, woe! I've lost my <R>Heart <R>Shaped <R>Necklace!",
                  "Rose: Well, lost... He made me so angry that I tore it off.",
                  "Rose: And then I threw it into the ocean, just <R>South of here.",
                  "Rose: It was a very good throw. I was quite proud, for about a minute.",
                  "Rose: Now I need it back! Please, you look like somebody who gets wet."});
    case 10:
      return say("Rose: Thank you for bringing it back! Next time I'll throw his hat.");
    default:
      // Every state but 0 and 10 ends up here, so what counts is whether she has the necklace at
      // this moment. The state isn't written: the block only passes on the name removeNgiveH, and
      // it would say the same again while she has the item and the state isn't 10.
      if (!has(ItemList::HeartNecklace))
        return say("Rose: Have you found my necklace? I threw it into the ocean, <R>South of here.");
      return say({"Rose: My necklace! You've found it! It's a locket, you know. It opens here, where the "
                  "seaweed is.",
                  "Rose: Please accept its contents as my gift!"},
                 "removeNgiveH");
  }
}

// --- Revaze and her children

TALK(81) {
  // Follows the main quest and has no state of its own. Two objectives get special lines, and any
  // other, earlier or later, gets the default.
  switch (story.MainQuestObjective) {
    case Globaler::jungles_fishCrabsRevaze:
      // Without the rod she is told where to get one; with it, she only hears what to use it for.
      if (!has(ItemList::FishingRod))
        return say(
            "<P>Revaze: Go to <J>Anchortown and get a <R>Fishing <R>Rod. Use it to fish the crabs from the "
            "waters "
            "around my shell!");
      return sayOneOf(
          {"<P>Revaze: Those cursed pirates! They filled my waters with foul sea creatures! Use a <R>Fishing "
           "<R>Rod to get them out!",
           "<P>Revaze: Please, use a <R>Fishing <R>Rod to remove these crabs from around me!",
           "<P>Revaze: The pirates dumped crabs in the waters around my shell! Use a <R>Fishing <R>Rod to "
           "get "
           "them out!",
           "<P>Revaze: You have to help me, you're my only hope."});
    case Globaler::jungles_crabsCaughtRevaze:
      return say("<P>Revaze: You need a key to enter the labyrinth. I ate it long ago.", "lowerRevaze");
    default:
      return sayOneOf({"<P>Revaze: The <N>Sunkiss <N>Canyons to the <R>West are a dangerous place...",
                       taleIsOver() ? "<P>Revaze: You found your brother. We felt it in the waves."
                                    : "<P>Revaze: We do hope you find your brother.",
                       "<P>Revaze: Good luck on your quest."});
  }
}
TALK(82) {
  // Matches this one objective and no later one, so once the quest has moved on, the little ones
  // treat her as a stranger again.
  if (story.MainQuestObjective == Globaler::canyons_talkToBowGuy)
    return say(
        "<P>Baby Turtle: You helped Mama <P>Revaze! Turtle friend you are. Please, allow us to assist you in "
        "your "
        "quest.");
  sayOneOf({"<P>Baby Turtle: Stranger! Mama says we don't talk to strangers. Oops.",
            "<P>Baby Turtle: Go away! I'm a rock! Rocks can't talk!",
            "<P>Baby Turtle: You've got no shell. That's embarrassing.",
            "<P>Baby Turtle: Don't step on me! Everybody steps on me!",
            "<P>Baby Turtle: Are you a pirate? You smell like feet. Pirates smell like feet."});
}
// The skull with the empty eyes.
TALK(83) {
  // Blue goes first, and at most one gem is added in a talk. With both in her bag, the green one
  // has to wait for a talk at which she no longer has the blue. With neither, nothing happens.
  if (has(ItemList::BlueGem))
    steps::CS_RevazeBossDoor::AddBlueGemFromPlayer();
  else if (has(ItemList::GreenGem))
    steps::CS_RevazeBossDoor::AddGreenGemFromPlayer();
}

// --- In the jungle

TALK(75) {
  // Shared by the second talk and the default case. The first talk spells out the four ingredients
  // in a line of its own, so a change to the recipe has to be made there as well.
  const char* recipe =
      "Witch: Remember, sweetie, an <O>Orange, <G>Seaweed, <R>Chrysanthemum, and <O>Starfish. I sing it to "
      "myself.";
  switch (story.WitchJungle_State) {
    case 0:
      story.WitchJungle_State = 1;
      return say(
          {"Witch: Well, aren't you a sweet little plum! And with a bag full of potion ingredients!",
           "Witch: A little lady who takes up witchery! That warms my heart like a peach on the windowsill!",
           "Witch: Children these days only stare at their stone tablet games.",
           "Witch: I'll teach you a potion that cheats death itself, sweetie!",
           "Witch: But drink only one. There's just room for a single <R>Rejuvenation in a belly.",
           "Witch: Now, what was in it again? Something fruity. Something that wriggles...",
           "Witch: Combine an <O>Orange, <G>Seaweed, <R>Chrysanthemum, and <O>Starfish. Use it well, "
           "sweetie!"},
          "newRecipe_resurrection");
    case 1:
      // The second talk is certain to repeat the recipe. From state 2 on it is just one of three
      // lines to choose from, so a talk may pass without it.
      story.WitchJungle_State = 2;
      return say(
          {"Witch: Did you forget the ingredients, my little apricot? I wrote them on... oh, what a pretty "
           "frog!",
           recipe});
    default:
      return sayOneOf(
          {"Witch: Use my cauldron whenever you like, sweetie! And have a fig, and sit down, and... what was "
           "I saying?",
           "Witch: If you forget a recipe, my little cherry, check your notes. I'd check mine, but where...",
           recipe});
  }
}

TALK(117) {
  switch (story.ArchJungle_State) {
    case 0:
      story.ArchJungle_State = 1;
      return say(
          {"Archeologist: Look at these stones I dug up! They seem to fit together!",
           "Archeologist: But I'm worn out. I've been digging since the last new moon. With a teaspoon.",
           "Archeologist: Please, drag them around a bit, and let's see what they become!"});
    case 1:
      return say(
          "Archeologist: Just drag them around until they fit! It's like a puzzle, but it ruins your back.");
    case 2:
      // The state stays at 2 here, so the name giveShovel is passed at each talk until the number
      // has become 3.
      return say({"Archeologist: I was right! It's a face! My twin brother will be green with envy!",
                  "Archeologist: Here, take this <R>Shovel as thanks. Happy digging!"},
                 "giveShovel");
    case 3:
      return say("Archeologist: It's a face of our ancestors. I've got the nose, he says. I mean, I say.");
  }
}

// The hunter and the troll.
TALK(145) {
  switch (story.trollHunterState) {
    case 0:
      story.trollHunterState = 1;
      return say(
          {"Hunter Conner: Oi! How did a little thing like you get this far into the jungle?",
           "Hunter Conner: There's a troll about! It terrorizes my camp. Last night it threw a rock at me!",
           "Hunter Conner: To catch it you've got to be silent, quick, and clever. I'm two of those. I'm "
           "one.",
           "Hunter Conner: Come back when you've caught it!"});
    case 1:
      return sayOneOf(
          {"Hunter Conner: Remember, silent, quick, and clever! SILENT! Sorry.",
           "Hunter Conner: Walk up to it, and it's gone like smoke. An arrow from afar might do it.",
           "Hunter Conner: Catch it, and there's a powerful <R>Bow in it for you!",
           "Hunter Conner: Search around the camp. It never goes far. It likes my stew."});
    case 2:
      // Already 3 by the time giveTriBow is passed, so the upgrade is offered in one talk only,
      // unlike the archeologist's shovel.
      story.trollHunterState = 3;
      return say(
          {"Hunter Conner: So it was all a misunderstanding! He wasn't attacking me. The rock was a present!",
           "Hunter Conner: His name is Dunker. We're best mates now. He's promised me a hat like his!",
           "Hunter Conner: It makes you think about your whole life as a hunter. I've never even liked meat.",
           "Hunter Conner: I've got this upgrade for a <R>Bow, and I don't need it anymore.",
           taleIsOver()
               ? "Hunter Conner: You should take it. You never know when a brother needs saving again."
               : "Hunter Conner: You should take it. I'm sure it will come in handy on your quest to save "
                 "your brother."},
          "giveTriBow");
    case 3:
      return sayOneOf(
          {"Hunter Conner: Dunker makes a lovely mushroom stew. He IS sorry about my boot.",
           "Hunter Conner: We hunt together now. Mostly for his glasses.",
           "Hunter Conner: I used to have a trophy wall. Now I've got a friend. It's much warmer."});
  }
}
TALK(146) {
  // Reads no state, so these lines speak of the friendship with Conner whatever trollHunterState
  // is.
  sayOneOf(
      {"Dunker: I asked Conner if I'm his best friend, and he said yes. I asked again at lunch, just to hear "
       "it.",
       "Dunker: Conner snores, and I snore, and the owls have moved out. I hope they've found something "
       "nice.",
       "Dunker: I folded Conner's socks, and he was so pleased that I folded the tent. He was still in it.",
       "Dunker: I gave him my rock, the good one. He keeps it right next to his bed. Did you see it?"});
}
TALK(177) {
  sayOneOf({"Troll: Do you think that a hat with a feather would suit me? Mine only ever had a snail.",
            "Troll: I've only ever seen other hats from far away, running. They're even nicer when they "
            "stand still."});
}

// The bard whose horse is stuck.
TALK(148) {
  // Only the first talk writes a state. At 1 the Bard asks for rope again and again until the
  // number is 2, which is the last one with a line.
  switch (story.HorseInMud_State) {
    case 0:
      story.HorseInMud_State = 1;
      return say({"Bard: Alas, my steed! My noble horse! Stuck in the mud, by stubborn force!",
                  "Bard: These boots were dear, I can't go in. Have you some rope? Some string? Some gin?",
                  "Bard: I'll wait right here. I shan't grow old. I'll hum, in case the mud gets cold."});
    case 1:
      return say("Bard: Did you find rope? Is there some hope?");
    case 2:
      // There are just two outcomes, and ChosePig being false counts as the horse. State 2
      // therefore has to mean that the choice has been made.
      return say(raze.ChosePig
                     ? "Bard: You and the pig, both brave, one big! The best of friends until the end!"
                     : "Bard: You and the horse, of course, of course! The best of friends until the end!");
  }
}
