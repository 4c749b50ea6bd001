/*
 * Speaks for the folk of the woods, the ghost town and the carnival. A talk usually reads progress
 * from story and raze, picks the lines that fit, and hands them to say, sayOneOf or ask, sometimes
 * with a name such as "giveQuarterHeart" that goes along with the lines. Some talks also move a
 * state on or start a scene from steps, so that the next talk takes another branch. Checks run
 * from the top and the first that fits ends the talk, which makes their order part of the logic.
 * States are shared: Benjamin_State is written by his own talk and read by the townsfolk.
 */
#include "core/scenes/Steps.h"
#include "core/text/Post.h"
#include "core/text/Say.h"
#include "core/ui/GUI.h"
#include "framework/CueNames.h"

// The Periwinkle Woods, with Monsterton and the camp of the carnival.

TALK(93) {
  // The singers read and write nothing in story, so the same seven lines can be heard at whatever
  // stage of the quest.
  sayOneOf({"Ghost: Ooooh, the night is long, and so are we...",
            "Ghost: Ooooh, we sing at three, we sing at four...",
            "Ghost: Ooooh, who's knocking at the old tomb door...",
            "Ghost: Ooooh, it's only Fred, he's dead, he's dead...",
            "Ghost: Ooooh, the moon is round, and Fred is not...",
            "Ghost: Ooooh, we knew more words, but we forgot...",
            "Ghost: Ooooh, that was the song. Ooooh, it starts again..."});
}

// The Great Owl, who sleeps until a song wakes him.
TALK(103) {
  // He's awake once the quest is strictly past dark_talkToOwl; while that objective is still the
  // current one he snores on. Nothing advances in this branch, and the end of the tale merely
  // swaps the sentence.
  if (story.MainQuestObjective > Globaler::dark_talkToOwl) {
    Game1::playSoundCue(cue::BigWingBeat);
    return say(taleIsOver()
                   ? "Owl: Two children carried home, and no quest left. Hoo... wake me for the next tale."
                   : "Owl: Be not careless on your quest. Or rather, be careful. I'm too tired for riddles.");
  }
  sayOneOf({"Owl: Zzzz... hoo... zzzz...", "Owl: Zzzz... who?... zzzz... nobody..."});
  // From dark_learnPotion onwards the visit ends with the snoring, and neither the objective nor
  // the map is touched. Without this return, coming back later would ask story to reach an
  // objective that's already behind the player.
  if (story.MainQuestObjective >= Globaler::dark_learnPotion) return;
  // Somebody who learned the potion before finding the owl would have nothing to do in
  // dark_learnPotion, so that objective is skipped and dark_enterTown comes next.
  const bool knowsPotion = isIn(story.Learned_Potions, ItemList::Jar_Ghost);
  story.reach(knowsPotion ? Globaler::dark_enterTown : Globaler::dark_learnPotion);
  // Comes after reach, so that the map is updated with the new objective in place.
  updateMap();
}

// WitchDark_State leads through her talks. For example, the first talk goes from 0 to 1 and
// teaches the recipe, the next one in her hut goes from 1 to 2 with a reminder, and a meeting in
// town then goes from 2 to 5. From there on she just chats, wherever she's met. Between the lesson
// and state 5, a player without a jar hears about the bottle instead, and the state stays as it
// was.
TALK(77) {
  // A reference, so that the assignments below change the story itself and not a local copy.
  int& state = story.WitchDark_State;
  // Two branches end in this small talk: state 5 and above in whatever level, and states 2 to 4 in
  // the hut.
  const auto chat = [] {
    sayOneOf(
        {"Witch: Do use my cauldron! And tell me, whom did you meet on the way? What was he wearing?",
         "Witch: I had such a recipe of slime and snails! I've forgotten it, and between us, so has the "
         "baker.",
         "Witch: Between you and me, <P>Moon <P>Flowers only open beneath the Great Owl. They like his "
         "company.",
         "Witch: I just love new recipes! Have you got one? Whose is it? Does she know that you have it?"});
  };
  if (state == 0) {
    // Moved on before the speech, so the lesson is given once. Every way through this block ends
    // with the recipe.
    state = 1;
    const Point monsterton{24, 17};
    // Looked up once and used twice. Those who have found the town hear about its guards before
    // the potion is explained, and the others hear about the town after it, so one of the two
    // passages is said and not both.
    const bool wasThere = isIn(story.FoundOW, monsterton);
    say("Witch: Good evening, fellow witch! Come in, come in! I've already heard all about you!");
    if (wasThere)
      say({"Witch: So you were hoping to get into the town?",
           "Witch: They're very careful about the living. The living "
           "always bring torches.",
           "Witch: But those Ghost Guards do have a soft spot for their own kind."});
    say("Witch: I'll teach you my <P>Ghoul-ixir <P>Potion. You turn into a ghost for a bit, and they'll "
        "adore you!");
    if (!wasThere)
      say({"Witch: There's a town nearby, <P>Monsterton, full of ghosts and ghouls. Such nice people!",
           "Witch: I always drink one of these to sneak in. The fellow at the gate thinks that I died in "
           "spring!"});
    say("Witch: And there's a bard in there whose song wakes anybody. Even the Great Owl!");
    // The recipe closes the lesson whichever passage came before. The return matters too: state is
    // 1 by now, so without it the same talk would run on into the bottle line or the reminder
    // below.
    return say(
        {"Witch: Combine a <P>Moon <P>Flower, an <P>Aster, a <P>Purple <P>Mushroom, and a <P>Moonglider.",
         "Witch: <P>Moonglider <P>Fish can only be caught in the waters around the <P>Periwinkle <P>Woods."},
        "newRecipe_ghost");
  }
  // none_of is also true for an empty inventory, so carrying nothing counts as having no bottle.
  // As this stands before the check of the level, a player without a jar who meets her in town
  // hears about the bottle first, and the greeting there waits for a later talk.
  if (state < 5 && std::ranges::none_of(Game1::player->Inventory, isJar))
    return say("Witch: No bottle, dear? The stall in <M>Zezovuduz sells them. I've even heard for how much!");
  // Has to stand before the check of the level, or she'd repeat her greeting at each meeting in
  // town.
  if (state > 4) return chat();
  // She isn't looked for in a particular town level: being anywhere but in the hut is enough.
  // States 1 to 4 all go straight to 5 here, so the reminder is skipped if it hasn't been given
  // yet.
  if (Game1::LevelName != "witchHut-darklands.tmx") {
    state = 5;
    return say("Witch: You've made it into town! Try the bakery. The bread is dead good.");
  }
  // In the hut, states 2 to 4 are for small talk. State 1 is what's left for the reminder, which
  // then moves on to 2 and so isn't given twice.
  if (state > 1) return chat();
  state = 2;
  say("Witch: You've forgotten a recipe? Check your notes, and I won't tell a soul. You know how souls "
      "talk!");
}

// --- Monsterton, where only the dead are welcome

TALK(106) {
  // Comes first, so that once the quest is past dark_enterTown the guard no longer cares whether
  // the visitor is a ghost.
  if (story.MainQuestObjective > Globaler::dark_enterTown)
    return say("Ghost Guard: It's tough being a ghost guard. Everybody walks through me. I need a vacation.");
  // A timer below 1 means that the visitor is alive at this moment. The last line depends on the
  // recipe: those who know it are told to use it, the others are sent to the witch who teaches it.
  if (raze.ghostTimer < 1)
    return say(
        {"Ghost Guard: Stop! Who ghost there?",
         "Ghost Guard: No new mortal visitors! The last one fixed the roof. "
         "We liked that roof!",
         "Ghost Guard: This is a dead end for you, kid. I've waited forty years to say that.",
         isIn(story.Learned_Potions, ItemList::Jar_Ghost)
             ? "Ghost Guard: Come back when you've died a little. Shoo. Or rather, boo."
             : "Ghost Guard: Go and ask the witch in the woods how to die a little. Shoo. Or rather, boo."});
  // He has watched how it happened.
  if (story.lastGhoulixerLevelName == Game1::LevelName && raze.ghostTimer > 10000)
    return say({"Ghost Guard: Oh no! I just saw you die! You drank something and, poof!",
                "Ghost Guard: Don't take it too hard. Death's just a part of life. The longer part.",
                "Ghost Guard: Please, come in, come in. You boo-long with us now!"},
               "moveGhostGuard");
  // Reached by a ghost who drank the potion in another level, or whose timer has run down to 10000
  // or less. With 12000 left in the same level he saw it happen; with 8000 he has to ask. Both
  // answers go out under the one name "ghostGuard".
  ask({"Ghost Guard: Well, well. Somebody woke up on the wrong side of the grass this morning!",
       "Ghost Guard: So you're one of us now.", "Ghost Guard: You are one of us, right?"},
      "ghostGuard", "BoOoOoOo!", "Ooooohhhh!");
}
TALK(107) {
  // Compares for equality, so the hint about the snoring is given during that single objective,
  // and before and after it the owner talks about his shop.
  if (story.MainQuestObjective == Globaler::dark_learnSong)
    return say("Ghost Owner: You hear that snoring? Go upstairs and listen. I've had to, all day.");
  say("Ghost Owner: Wanna buy something? I can't take it with me. I've tried.");
}

namespace monsterton {
// Shared by the villagers in town and the guests in the cemetery, so that the sentence is worded
// in one place.
const char* const noVampire =
    "Villager: Thanks to you there's no vampire in the mansion anymore. I can wear my scarf again. Or not!";
}

// The pool is put together anew for each talk: six lines that fit at all times, perhaps the hint
// about Benjamin, two lines for the stage of the tale, and six or eight for how the visitor looks.
// A living child who hasn't traded with Benjamin yet draws from 6 + 1 + 2 + 6 = 15 lines, a ghost
// from 17.
TALK(205) {
  Pool pool{"Villager: Lovely fog today. You can hardly see the other fog.",
            "Villager: I've lost my head again. If you find it, please don't let it talk to you.",
            "Villager: My husband's a werewolf. He's house-trained, but the moon isn't.",
            "Villager: We had a bat problem. Then we talked about it. Now they pay rent.",
            "Villager: Children under 200 pay half.",
            "Villager: Do you know what's really scary? Mornings."};
  // This is the state in which Benjamin thanks for the trade. Having met him isn't enough: the
  // first talk sets his state to 1, which is still below 10, so the villagers go on mentioning him
  // until the deal is done.
  constexpr int Greeted = 10;
  if (story.Benjamin_State < Greeted)
    pool.push_back("Villager: Old Benjamin haunts the woods <R>East of town. Only ghosts see him. He's shy.");
  // The second line changes once the quest gets to lab_talkToBlacksmith. Both are dropped when the
  // tale is over, because relieved then takes the place of this pool.
  const Pool wary{"Villager: Welcome to <P>Monsterton! Twinned with nowhere.",
                  story.MainQuestObjective < Globaler::lab_talkToBlacksmith
                      ? "Villager: The mansion on the hill? We don't go there. And we're monsters!"
                      : monsterton::noVampire};
  const Pool relieved{
      "Villager: Your brother had horns, and he gave them back? In our town they'd have been a birthday "
      "present!",
      "Villager: The <A>Minotaur <A>King's soldiers asked for asylum here. They're nice boys. They mop!"};
  const Pool toMonster{"Villager: What a great costume! You look just like a living girl! Ugh!",
                       "Villager: Warm hands! How do you do that? Is it a pump?",
                       "Villager: Is that your real face? Very daring.",
                       "Villager: You're breathing! In, out, in, out. It's so lifelike!",
                       "Villager: Let me guess. You're a vampire. No? A very clean zombie?",
                       "Villager: I love your teeth! So small! Are they still growing?"};
  const Pool toGhost{"Villager: Oh, you're new! I can still see your edges.",
                     "Villager: First day dead? Don't worry, it gets better. Then it stays the same.",
                     "Villager: Try walking through the wall! No, the other one. That's the butcher.",
                     "Villager: So young! And so see-through!",
                     "Villager: Welcome to the afterlife! There's a brochure.",
                     "Villager: How did you go? I fell over a chicken.",
                     "Villager: The first hundred years are the hardest. Then there's cake.",
                     "Villager: You float nicely! I hit my head for weeks."};
  // Picks one pool by the tale and one by the ghost timer, with the same limit of 1 that the guard
  // at the gate uses. The braces make a temporary list with copies of the two pools, which lives
  // until the loop ends, so the reference stays valid.
  for (const Pool& more : {taleIsOver() ? relieved : wary, raze.ghostTimer < 1 ? toMonster : toGhost})
    pool.insert(pool.end(), more.begin(), more.end());
  sayOneOf(pool);
}

TALK(307) {
  // A delivery comes before the small talk and replaces it for this visit. The call takes no
  // argument, so the talk itself doesn't say whom the letter is for.
  if (post::deliver())
    return say({"Victoria: A letter? For me? How wonderful! How... how does it open?",
                "Victoria: My hands go right through it. Would you be a dear and read it to me?",
                "Raze: 'Dearest Victoria, I'm well. How are you? Are you still dead?'",
                "Raze: 'It's sunny here, and I've got a spare room. With a wall that you can float through.'",
                "Raze: 'Please come and visit! Yours forever, Agatha.' And there's a pressed spider.",
                "Victoria: Agatha! We shared a coffin at school! I think I'll travel. I've packed nothing "
                "already!"});
  sayOneOf(
      {"Victoria: Do sit down! I'd offer you tea, but I can't lift the pot.",
       "Victoria: This town's so lively at night. Well, not lively.",
       "Victoria: I've haunted this house for ninety years. I still don't know where the draft comes from.",
       "Victoria: The neighbors howl. I knock on the wall, but my hand goes through."});
}
TALK(311) {
  // Same pattern as with Victoria: ask for a delivery first, and chat if there is none.
  if (post::deliver())
    return say({"Charlotte: From Wilbur! My dear old friend Wilbur!",
                "Charlotte: He writes that he's gained some weight, and that everybody says he's terrific.",
                "Charlotte: I'll write back tonight. I'll have to spin a longer thread this time."});
  sayOneOf({"Charlotte: Please shut the door. You're letting the light in.",
            "Charlotte: I like the dark. It goes with everything.",
            "Charlotte: A window? In <P>Monsterton? What for? To see more fog?",
            "Charlotte: That bard plays all night. It's the only thing I can stand about mornings.",
            "Charlotte: Mind your head. And the threads. And the one who lives on them."});
}

TALK(114) { say("Raider: So tired. I pillaged a pillow."); }
TALK(115) {
  if (story.DarkBard_State != 0)
    return say("Bard: I hope you'll come and see my show! It starts at eight, in the second row.");
  // Set before the scene starts, so the scene with the raider is started from here once, and later
  // talks get the invitation to the show.
  story.DarkBard_State = 1;
  steps::CS_SleepingRaider::talkBard();
}

// The zombie who has a cold, and his wife.
TALK(166) {
  // The scene handles both early states itself. From 2 on his wife gives thanks in her own talk,
  // so the two have to keep the same limit if it's ever moved.
  if (story.sickZombieState == 0 || story.sickZombieState == 1)
    steps::CS_SickZombie::zombieTalk();
  else
    say("Zombie: Do you feel a cold air in here? Oh. That goes right through my ribs.");
}
TALK(206) {
  if (story.sickZombieState >= 2)
    return say("Ms. Zombie: I told him to lose some weight, and look at him now! Thank you!");
  sayOneOf({"Ms. Zombie: My husband has been so cold since he came back from the dead. And I mean his feet!",
            "Ms. Zombie: He's been sick in bed for weeks. He coughs, and things fall off."});
}

// Somebody looks for a crystal that her grandmother hid, and a letter tells more.
TALK(178) {
  // Hands over to the talk with number 205, the mixed pool of the townsfolk, so that this villager
  // becomes one of the crowd.
  if (story.darklandsGhostTreasureState >= 2) return DialogLibrary::RunLine(205);  // it has been dug up
  say(
      {"Villager: I'm looking for Grandma's lost <G>Crystal. I've looked everywhere. I've looked behind the "
       "fog.",
       "Villager: She hid it, and then she died. In that order, luckily.",
       "Villager: If only we could speak once more! But she's at the cemetery, and I'm stuck here."});
}
TALK(179) {
  // The same for all readers, since neither the treasure's state nor the ghost timer is looked at
  // here.
  say({"Letter: My dear child. If you read this, then I have passed over. It's quite roomy.",
       "Letter: Come and visit my spirit at the <M>Zezovuduz Cemetery.",
       "Letter: And bring a <P>Ghoul-ixir <P>Potion, or you won't hear a word I say. You never did."});
}

// --- The rest of the woods

TALK(108) { steps::CS_DarklandsDungeon::knockKnock(); }

TALK(109) {
  // States 0 and 1 share the complaint, as nothing she says depends on the difference. The thanks
  // move the state from 2 to 3 by themselves, while the steps from 1 to 2 and from 3 to 4 aren't
  // taken in this talk.
  switch (story.SpiderFarmer_State) {
    case 0:
    case 1:
      return say(
          {"Farmer Conny: Those spiders! They're bigger than my cows! They've eaten... where ARE my cows?",
           "Farmer Conny: I've shut my chickens up in the mill, so they're safe. And furious."});
    case 2:
      // Moved on before the gift is announced, so that "giveQuarterHeart" goes out once and the
      // next talk is about the chickens.
      story.SpiderFarmer_State = 3;
      return say({"Farmer Conny: You did it! Every last spider! I counted the legs and divided by eight!",
                  "Farmer Conny: Please, take this as a token of my appreciation."},
                 "giveQuarterHeart");
    case 3:
      return say(
          "Farmer Conny: If only my chickens could get out! Put them down on the mill's doorstep, and "
          "they'll run home.");
    case 4:
      return say(
          "Farmer Conny: Back to work at last! Eggs don't lay themselves. I mean, they do. But still.");
  }
}

TALK(209) {
  // The first meeting explains the deal without counting gems, so somebody who arrives with ten of
  // them still has to talk to him a second time. State 10 ends the trade, and the states between
  // wait for the gems.
  switch (story.Benjamin_State) {
    case 0:
      story.Benjamin_State = 1;
      return say({"Benjamin: In life I was a healer. I cured everybody. Well, nearly. Hence, this.",
                  "Benjamin: And in death, all that I've got is this useless <G>Energy <G>Crystal.",
                  "Benjamin: Bring me <B>10 <B>Blue <B>Gems, and I'll part with it. I like how they sparkle "
                  "through me."});
    case 10:
      return say("Benjamin: Thank you for the trade! I'm wearing them. You can't tell, but I am.");
    default:
      // More than 9 means that ten are enough: with 9 he asks again, with 10 the trade goes ahead
      // under "removeGgiveC". The state isn't changed here, and neither are the gems.
      if (raze.Count_Gems > 9)
        return say(
            "Benjamin: A deal is a deal! May my <G>Energy <G>Crystal serve you well in your future "
            "adventures.",
            "removeGgiveC");
      return say(
          "Benjamin: Did you get the <B>10 <B>Blue <B>Gems? I've got all the time in the world. Sadly.");
  }
}

// The party in the cemetery.
TALK(176) {
  // The line about the vampire is in this pool without a check of the quest, unlike in town, where
  // it waits for lab_talkToBlacksmith.
  sayOneOf({"Villager: What a party! I haven't danced like this since I was alive!",
            "Villager: Somebody's lost an arm on the dance floor. It's still dancing!", monsterton::noVampire,
            "Villager: That mad scientist never came to parties. He only sent parts.",
            "Villager: The bard knows a song that wakes the dead. He's playing it right now!",
            "Villager: Try the punch! It punches back.",
            "Villager: A party in a cemetery! People are just dying to get in.",
            "Villager: Shake it! If something falls off, keep shaking!",
            "Villager: The last one to leave closes the coffins!"});
}

// --- The carnival, which has lost its way

TALK(304) {
  // The invitation is heard in place of his welcome, and nothing in story is changed here by
  // accepting it.
  if (post::deliver())
    return say({"Thomas: Some mayor invites our carnival! With free sausages!",
                "Thomas: The <A>Minotaur <A>King came to his last festival. He didn't even buy a ticket!",
                "Thomas: We'd go back for the sausages. We only have to find the way out of these woods."});
  sayOneOf({"Thomas: Welcome to the greatest show on earth! We're just not sure where on earth.",
            "Thomas: We pitched our tents here for one night. Then the woods turned round.",
            "Thomas: <P>Monsterton is a lovely audience! Nobody claps, but they rattle.",
            "Thomas: I'm the leader of this carnival. I lead, they follow, and so we're all lost."});
}
TALK(139) {
  // Two of the ten entries are chosen when the list is built, one by the result in the sword tent
  // and one by the end of the tale. The number of lines stays the same, so each stage has ten to
  // draw from.
  sayOneOf(
      {"Carnival Worker: We aren't lost. We're on tour.",
       "Carnival Worker: Our elephant has run off. He was two of us, so we're short of staff.",
       "Carnival Worker: I juggle fire. It's mostly to keep warm.",
       story.Festival_SwordTent == 9 ? "Carnival Worker: Didn't I see you at the festival? You broke all my "
                                       "dummies! They still talk about you."
                                     : "Carnival Worker: Didn't I see you at the festival? You fought in the "
                                       "ring! My dummies still talk about you.",
       "Carnival Worker: Three clowns share one bed here. The noses honk all night.",
       "Carnival Worker: Last night a ghost bought a ticket. He sat right in the middle of my aunt.",
       "Carnival Worker: The map says that we're in the sea. We've turned it round. Now we're in the sky.",
       "Carnival Worker: I walk the tightrope. It's the only straight line in these woods.",
       "Carnival Worker: Sausage? It's from the festival. It's seen things.",
       taleIsOver()
           ? "Carnival Worker: No more <A>Minotaur <A>King, so we're going to play the next festival! Which "
             "way is it?"
           : "Carnival Worker: When the fog lifts, we're off! We've been saying that since the festival."});
}
TALK(140) {
  // State 0 is before the first game, 1 while a cup has to be picked, 2 after a game that can be
  // repeated, and 10 when he has given up. This talk reads the state and doesn't change it.
  switch (story.CampCups_State) {
    case 0:
      // An extra greeting for those who played his game at the festival. It doesn't return, so the
      // offer below follows in the same talk.
      if (story.Festival_CupGame != 0)
        say({"Carnival Worker: You! I remember you from the festival! You and your eyes!",
             "Carnival Worker: I've been practicing ever since. Day and night. My hands are a blur. I "
             "can't hold soup."});
      return ask({"Carnival Worker: I'll wager my most prized possession, an <G>Energy <G>Crystal!",
                  "Carnival Worker: Only <Y>15 <Y>gold <Y>coins to play."},
                 "camp_cups_intro", "Play", "No");
    case 1:
      return say("Carnival Worker: Go on, pick a cup. My hands need a rest.");
    case 2:
      // Uses the same name as the question right after a loss in TALK(142), so the answer is
      // treated alike whether the player tries again at once or comes back later. The price is
      // just spoken here and not taken.
      return ask("Carnival Worker: Want to try again? Only another <Y>15 <Y>gold <Y>coins.",
                 "camp_cups_again", "Play", "No");
    case 10:
      return say("Carnival Worker: I give up. You're the best. I'm going to be a mime.");
  }
}
TALK(141) {
  // What the winner gets goes by the name "camp_cups_goldcoin"; neither the coins nor
  // CampCups_State are touched here.
  say("Carnival Worker: Wow, no one's beaten me since the festival. You won this <G>Energy <G>Crystal fair "
      "and square.",
      "camp_cups_goldcoin");
}
TALK(142) {
  ask("Carnival Worker: You lost it, didn't you? Want to try again? Only <Y>15 more <Y>gold <Y>coins.",
      "camp_cups_again", "Play", "No");
}

// Theresa, who told fortunes at the festival.
TALK(172) {
  // The first talk asks for the fish and moves to 1, and later talks open the same
  // "tradeMenu_FortuneTeller" with a shorter greeting. State 2 isn't set in this talk.
  switch (story.fortuneTellerState) {
    case 0:
      story.fortuneTellerState = 1;
      return say(
          {"Theresa: I foresaw that you'd come! I foresaw it yesterday, too. I put the kettle on every day.",
           taleIsOver() ? "Theresa: The <A>Minotaur <A>King is gone, but the fish from <J>Anchortown don't "
                          "know it yet."
                        : "Theresa: When the <A>Minotaur <A>King came back, the fish from <J>Anchortown "
                          "stopped coming.",
           "Theresa: Fetch me some, deary, and I'll tell you a secret recipe!",
           "Theresa: I want 3 <R>Bluefins, 3 <R>Greyscales, and 3 <R>Slimefish, for flavor!"},
          "tradeMenu_FortuneTeller");
    case 1:
      return say("Theresa: Hello deary! Do you have those fish I requested?", "tradeMenu_FortuneTeller");
    case 2:
      // Repeats the ingredients from TALK(173) for those who forgot them, so a change to the
      // recipe has to be made in both places.
      return say({"Theresa: Back so soon? I foresaw that you'd forget.",
                  "Theresa: The <O>Armor <O>Orb <O>Potion is made of <R>Fish <R>Bones, a <O>Spikeshell, a "
                  "<N>Jojoba fruit, "
                  "and a <R>Tulip.",
                  "Theresa: Write it on your hand, deary. Right across the life line."});
  }
}
TALK(173) {
  // The recipe goes out under "newRecipe_armorOrbs" with this speech, while the reminder in state
  // 2 has no such name and teaches nothing new.
  say({"Theresa: You're a true fisherfolk! I can smell it from here.",
       "Theresa: And now for my secret, the <O>Armor <O>Orb <O>Potion!",
       "Theresa: Take some <R>Fish <R>Bones, a <O>Spikeshell, a <N>Jojoba fruit, and a <R>Tulip.",
       "Theresa: Little orbs will dance around you and keep you from harm. Don't give them names.",
       "Theresa: Run along now deary and give my regards to your grandmother!"},
      "newRecipe_armorOrbs");
}
