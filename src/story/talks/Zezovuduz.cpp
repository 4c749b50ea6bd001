/*
 * Gives the people of the home town their words, from small talk in the tavern to the smith and
 * the grandmother who carry the main quest. The talks choose by MainQuestObjective or by a state
 * of their own, and the first branch that fits ends the talk. Two of them work hand in hand: the
 * smith moves the quest to lab_talkToGrandma, and that very objective lets her talk start its
 * scene. Her hints come from a table sorted by objective, which has to be kept in order.
 */
#include "core/scenes/Steps.h"
#include "core/text/Post.h"
#include "core/text/Say.h"

// Raze's home town.

TALK(61) { say("Barkeep: Hey there, <B>Raze. Apple juice, shaken? It comes shaken. The floor's uneven."); }

// Geoff, whose fire went out.
TALK(301) {
  // A letter comes before everything else he might say, and the pool isn't even built then.
  if (post::deliver())
    return say("Geoff: A letter from my brother! He's alive! And he still can't spell 'Geoff'.");
  // Three lines, two of which follow the tale. The third has three versions: the end of the tale
  // is checked first, so the invasion counts only while the king is still about.
  Pool pool{"Geoff: My brother went out west to find himself. I told him that he's right here.",
            taleIsOver()
                ? "Geoff: The <A>Minotaur <A>King never came knocking! And I'd practiced under the table for "
                  "weeks!"
                : "Geoff: If the <A>Minotaur <A>King comes knocking, I'm not home. I'm under the table.",
            taleIsOver() ? "Geoff: Your brother was a minotaur, wasn't he? Ask him how it is with hooves and "
                           "doors. I have to know."
            : story.orrinInvasionState == 0
                ? "Geoff: Do you think minotaurs can open doors? With hooves? Please say no."
                : "Geoff: So many minotaurs, and not one at my door! Can they open it? I'll never know."};
  // The wish for a warm chimney joins as a fourth line while OrrinHouse4Chest is still 0.
  if (story.OrrinHouse4Chest == 0)
    pool.push_back("Geoff: One wish, that's all I'd need. I'd wish for a warm chimney.");
  sayOneOf(pool);
}

// Three phases, checked in this order: the pieces of the key, the time before the ships sail
// again, and the sale of the bow. The first ignores Blacksmith_State, so the key is dealt with no
// matter how far the bow has got.
TALK(102) {
  int& state = story.Blacksmith_State;
  if (story.MainQuestObjective == Globaler::lab_talkToBlacksmith) {
    // Leaves the objective that led in here, so the next talk goes on to the bow. It also opens
    // the way for grandma's scene in TALK(133).
    story.reach(Globaler::lab_talkToGrandma);
    return say({"Blacksmith: <B>Raze! Alive and well! That'll be my weapons. And you, a little.",
                "Blacksmith: Let me see... These are pieces of a key. Very old. Very powerful. Very bent.",
                "Blacksmith: My hammer won't do. What magic took apart, magic has to forge again.",
                "Blacksmith: Ask your grandma. Nobody knows this town's old stories better than she does."});
  }
  // While the jungles aren't finished he can't build, and no price is named. The state counts how
  // often he has explained himself, up to 2, where he stays with the short question.
  if (story.MainQuestObjective < Globaler::jungles_revazeComplete) {
    if (state == 0)
      say({"Blacksmith: I heard about your brother. I'm no good with words, but I want to help.",
           "Blacksmith: There's an ancient weapon, called a <R>Bow. It hurts people who are far away.",
           "Blacksmith: I could build you one, but I don't get any shipments from <J>Anchortown these days.",
           "Blacksmith: No string, no wood, no bow. Maybe you could look into it?"});
    if (state == 1)
      say({"Blacksmith: That <R>Bow is going to be great. I've drawn it eleven times.",
           "Blacksmith: Did you find out why the shipments from <J>Anchortown have stopped?"});
    if (state == 2) say("Blacksmith: Any news from <J>Anchortown? My shelves are getting lonely.");
    // Has to wait until after the three checks. Were state raised inside the first block, it would
    // be 1 in time for the second, and he'd say both speeches in one talk. Going from 0 to 1 here,
    // he says the second one next time.
    if (state == 0 || state == 1) ++state;
    return;
  }
  // The shipments are back. State 0 means that he was not asked about the bow before, so he
  // explains it from the start, while 1 and 2 get the short offer. Both questions share the name
  // "buyBow", and the 200 gold aren't taken here.
  switch (state) {
    case 0:
      state = 1;
      return ask(
          {"Blacksmith: I've been thinking about how to help you get your brother back. It hurt a little.",
           "Blacksmith: There's an ancient weapon, called a <R>Bow. It hurts people who are far away.",
           "Blacksmith: I could make you one, but the materials are expensive. It would cost you <Y>200 "
           "<Y>gold <Y>coins.",
           "Blacksmith: Should I get started?"},
          "buyBow", "Pay 200 gold", "Not right now");
    case 1:
    case 2:
      return ask({"Blacksmith: The ships from <J>Anchortown are back! Now I can make you that <R>Bow.",
                  "Blacksmith: It'll cost you, of course. Blacksmith's gotta make a living."},
                 "buyBow", "Pay 200 gold", "Not right now");
    case 3:
      // The bow in hand is what tells whether it has been given out already, since the state is 3
      // both before and after. Without this check he'd hand over another one at each talk.
      if (has(ItemList::Bow)) return say("Blacksmith: Take it outside to shoot it. I've only got two ears.");
      return say("Blacksmith: I finished your <R>Bow!", "giveBow");
    case 4:
      return say("Blacksmith: Enjoying that <R>Bow? You pull the string, not the stick. You'd be surprised.");
  }
}

// Rumple sleeps in the corner of the tavern.
TALK(144) {
  // State 0 is asleep, 1 awake with directions, 2 dug up but not opened, 3 opened. His
  // congratulations move 3 to 4 by themselves, so they're heard once, and default then takes over
  // for good.
  switch (story.sleepyManState) {
    case 0:
      return sayOneOf({"Rumple: Zzz... it's mine... I buried it myself... zzz...",
                       "Rumple: Zzz... no, Mother... I can't come in... I'm digging... zzz...",
                       "Rumple: Zzz... the treasure... next to the... mmh, soup... zzz...",
                       "Rumple: Zzz... ten steps... or was it ten beers... zzz...",
                       "Rumple: Zzz... shiny... so shiny... get off it, you squirrel... zzz..."});
    case 1:
      say({"Rumple: The treasure, the treasure! All right, once more, and then I'm asleep again.",
           "Rumple: Start at the giant sword, <R>West of town.",
           "Rumple: Go <R>North until you see three big rocks. They look like my uncles.",
           "Rumple: Then follow the road <R>East, and dig by the big tree with the flowers.",
           "Rumple: And tell me what you find! I've forgotten what it was."});
      // An extra line for those who couldn't dig yet. It follows the directions and doesn't
      // replace them.
      if (!has(ItemList::Shovel))
        say("Rumple: Oh, and bring a <R>Shovel. I once tried it with a spoon. That's how I got so tired.");
      return;
    case 2:
      return say("Rumple: You dug it up, and you didn't open it?! What's wrong with young people!?");
    case 3:
      story.sleepyManState = 4;
      return say({"Rumple: By the tree! I knew it! I told everybody, and then I woke up.",
                  "Rumple: And what was inside? A <R>Quarter <R>Heart? So that's where I'd put it!",
                  "Rumple: You did it, <B>Raze. You made an old man's dream come true. Literally.",
                  "Rumple: Hm? There were rats? ...I don't remember any rats."});
    default:
      return say("Rumple: I can't believe it was really there. I can't believe I'm really awake.");
  }
}

// Grandma, who knows what comes next.
TALK(199) {
  // Stands before all the returns, so a hurt visitor is healed whatever she goes on to say. With
  // full health nothing is set.
  if (raze.Health < raze.MaxHealth) raze.RefillHearts = 10;
  // A copy on purpose: it may be raised below to pick another hint, and the quest itself must not
  // move because of that.
  int objective = story.MainQuestObjective;
  // She has been to the smith, but not yet back to the bridge.
  if (objective == Globaler::canyons_getBow && (has(ItemList::Bow) || has(ItemList::TriBow))) ++objective;
  // This and the next check have to come before the table, whose ranges would swallow them: 45
  // would get the hint for 46, and 33 and 34 the one for 36.
  if (objective == 45) return say("Grandma: So you've really done it. All three of them. Oh, my brave girl.");
  if (objective == 33 || objective == 34)
    return say(
        "Grandma: The workers have fixed the bridge to the <P>Periwinkle <P>Woods! Go back there, dear, and "
        "keep searching.");

  // Built on the first visit and kept from then on. An entry covers the objectives after the
  // previous upTo up to its own, so the order must be ascending: a smaller number placed behind a
  // larger one would not be found.
  static const struct {
    int upTo;  // the last objective for which she says it
    Pool lines;
  } hints[] = {
      {4,
       {"Grandma: Festival first, dear, then the tournament, then home, and the potatoes will be just done.",
        "Grandma: Find your brother, wish him good luck from me, and tie his left shoe while you're down "
        "there.",
        "Grandma: I oiled your wooden sword and shield with the good butter, dear, and just look how they "
        "shine!",
        "Grandma: You had two breakfasts, dear, and <D>Zavud had one, so you'll win more <E>Minotaur "
        "<E>Coins."}},
      {7,
       {"Grandma: Our ancestor rests in the <P>Old <P>Graveyard <R>North of town, dear, and he likes to be "
        "greeted first.",
        "Grandma: Light every bowl down there, dear, and you'll find the sword, and then you'll get <D>Zavud "
        "back.",
        "Grandma: The whole town is rooting for you, dear, and I'm baking for the whole town, so off you "
        "go."}},
      {13,
       {"Grandma: Seek out <P>Revaze, dear. She lives far in the <R>East, in the <J>Emerald <J>Jungles.",
        "Grandma: Take the road <R>East to the <J>Emerald <J>Jungles, ask for <P>Revaze, and speak up, dear, "
        "she's old."}},
      {19,
       {"Grandma: Pirates inside of <P>Revaze, with their boots on? Sweep them out, dear, and do the "
        "corners, too."}},
      {20,
       {"Grandma: <P>Revaze sends you to the <N>Sunkiss <N>Canyons? Then it's <R>West, dear, hat on, and "
        "drink plenty."}},
      {21,
       {"Grandma: The bridge is up? Then you need something that reaches far. Ask our blacksmith for a "
        "<R>Bow!"}},
      {22, {"Grandma: What a lovely <R>Bow! Now head <R>West, and mind the neighbors' windows."}},
      {23,
       {"Grandma: So you lowered the bridge with an arrow, dear, and I thought I'd felt a draft. Keep going "
        "<R>West."}},
      {24,
       {"Grandma: An owl spoke to you, dear? How nice. Do as it says, thank it, and eat a little something "
        "first."}},
      {25, {"Grandma: A mayor who sends a child after an evil bard? I'd like a word with that man."}},
      {26,
       {"Grandma: What a pretty instrument! Why don't you play something for that temple in the canyons?"}},
      {27, {"Grandma: Do that temple room by room, dear, top shelves and all, just as we do the pantry."}},
      {28, {"Grandma: You beat that vulture, dear? Then shake off the feathers, and fetch the key piece."}},
      {29,
       {"Grandma: You were at the very end of the temple, and you came home for tea? Back you go, dear!"}},
      {32,
       {"Grandma: <R>Northeast now, dear, to the Haunted Forest, and change your socks when the fog gets "
        "in."}},
      {36,
       {"Grandma: The third key piece is the last one. It's somewhere in the <P>Periwinkle <P>Woods, so back "
        "you "
        "go."}},
      {37,
       {"Grandma: Back to that town in the Haunted Forest, dear, and knock first, because the dead sleep "
        "late."}},
      {38, {"Grandma: First wake the Great Owl, dear, then go into that old mansion, and wipe your feet."}},
      {43,
       {"Grandma: Go into that old mansion in the Haunted Forest, dear, wipe your feet, and bring out the "
        "key piece."}},
      {46, {"Grandma: Come to the North Woods, dear, bring all the key pieces, and I'll bring the big pot."}},
      {47, {"Grandma: You have the key! Now go and open the <R>Labyrinth."}},
      {54,
       {"Grandma: Get to the end of the <R>Labyrinth and bring your brother home. I'll keep his soup warm."}},
  };
  // The first entry that isn't below the objective wins. With 10, the entries for 4 and 7 are
  // passed over and the one for 13 speaks; with 30 it's the one for 32. Beyond 54 nothing fits and
  // the talk goes on below.
  for (const auto& hint : hints)
    if (objective <= hint.upTo) return sayOneOf(hint.lines);
  sayOneOf(
      {"Grandma: Eager for more adventure, dear? You've just hung up your sword!",
       "Grandma: More adventure, dear? Then take your brother along, he's been telling it all to the hens.",
       "Grandma: Eager for more adventure, dear? There's a castle less in the way now, so you'll be back by "
       "six."});
  // Reached when the objective is past the whole table, so the bard's song is recommended after
  // the adventure and not during it, and just to those who haven't learned it.
  if (!isIn(story.Learned_Songs, Globaler::GrandpaHint))
    say({"Grandma: There's a bard in the tavern these days. He knows a song that finds hidden secrets.",
         "Grandma: Bye now! And be home before the story ends."});
}

TALK(133) {
  // The smith sets this objective in TALK(102). It's compared for equality, so before and after it
  // she just names the place to meet.
  if (story.MainQuestObjective == Globaler::lab_talkToGrandma) {
    steps::CS_TentManager::goGrandma();
    return;
  }
  say("Grandma: Meet me in the North Woods, dear. I'll feed the hens, bank the fire, and be there before "
      "you.");
}

TALK(149) { steps::CS_SleepyTavern::bardDialog(); }

// When all is over, everybody who matters sits in the tavern.
TALK(180) {
  // The inner braces keep the lines of one boast together. A whole story is drawn, with its lines
  // in order, and not single lines from different ones.
  sayOneOf({{"Zavud: So there I was, all alone against the <A>Minotaur <A>King.",
             "Zavud: I picked him up with one hand, because I needed the other one to wave.",
             "Zavud: And then I threw him off the tower!"},
            {"Zavud: The tower was crumbling! Stones everywhere! <B>Raze was crying!",
             "Zavud: So I whistled. Like this. Pffft.",
             "Zavud: And the <P>Great <P>Owl came, just because I'd summoned him!"},
            {"Zavud: You think they turned me into a minotaur? Ha!",
             "Zavud: That was my plan all along. I only wanted to see the horns."}});
}
TALK(181) {
  sayOneOf({"Villager: A castle in the middle of a maze? Who delivers the milk?",
            "Villager: I got lost in the <R>Labyrinth once. Well, in front of it.",
            "Villager: He's told the story five times now. The minotaur gets bigger every time.",
            "Villager: So his sister came all that way to fetch him? Mine won't even fetch the salt.",
            "Villager: Let the boy talk! We know who did it."});
}
TALK(182) {
  // The joke needs the fixed order, from the boast to the correction, so nothing is drawn by
  // chance here.
  say({"Zavud: ...and then I destroyed the <A>Minotaur <A>King, all by my... oh. Hi, <B>Raze.",
       "Zavud: I mean we! WE destroyed the <A>Minotaur <A>King! Didn't I say we?"});
}

TALK(322) {
  sayOneOf(
      {"Mayor: Next year we celebrate two defeats of the <A>Minotaur <A>King! I declare twice the sausages!",
       "Mayor: I hereby declare this tavern the town hall, <B>Raze, for as long as your brother keeps "
       "talking!",
       "Mayor: Might your grandmother come by tonight? I've prepared a few words, on eleven pages."});
}

// After the minotaurs have been driven out of the town.
TALK(2023) {
  // Five lines to draw from, with no check of the invasion: the talk relies on being used after
  // the town has been saved.
  sayOneOf(
      {"Mayor: I hereby declare the town saved, the fires out, and <B>Raze the hero of the day!",
       "Mayor: I led the defense from the cellar, <B>Raze, where a mayor can keep a clear view of things.",
       "Mayor: We shall name a street after you! There will be a ribbon, a speech, and then the main speech.",
       "Mayor: Your grandmother must be so proud. Do tell her that I was very brave.",
       "Mayor: Never in 500 years has anybody swept so many minotaurs out of this square!"});
}
