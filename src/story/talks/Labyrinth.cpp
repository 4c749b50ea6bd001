/*
 * Conversations in the maze and in the town at its middle. The TALK bodies read how far things
 * have come from story and choose their lines by it. Some talks also move that state on: the witch
 * notes that she has taught her potion, and Derada takes in letters through post::deliver, which
 * ties her to the postmaster's own talk. The villagers gather lines in a Pool first and then let
 * sayOneOf pick, so a new situation needs only another batch of lines.
 */
#include "core/scenes/Steps.h"
#include "core/text/Post.h"
#include "core/text/Say.h"

// The Labyrinth, with Blockburg in its middle.

// The golem who forges.
TALK(92) { steps::CS_GolemForgeLily::moveToPosition(); }

// The first talk teaches the potion, and later talks give one short answer out of four.
// WitchLabyrinth_State tells the two apart: 0 means that she hasn't spoken yet.
TALK(78) {
  // Repeated here in short form so that a player who has forgotten the ingredients can hear them
  // again. It is only one of four answers, so it may take several talks. The ingredients must
  // agree with those in the long speech below.
  const char* recipe =
      "Witch: A <B>Bellflower, a <R>Poinsettia, an <R>Orrincod, and a <Y>Carambola. I won't say it again. I "
      "will, of course.";
  // Tested against 0 and not against 1, so that a higher value would also count as taught. The
  // early return keeps the state untouched and the long speech from being repeated.
  if (story.WitchLabyrinth_State != 0)
    return sayOneOf({"Witch: Cauldron. Over there. If you must.",
                     "Witch: How did that recipe go. You needn't answer. You're still here, so it went.",
                     taleIsOver()
                         ? "Witch: The castle fell down. It was loud. I could leave now. Perhaps on Thursday."
                         : "Witch: Somebody broke the seal on this maze. It's still a maze.",
                     recipe});
  // This must be written on the first talk, since nothing else in this function leaves state 0.
  // Without it the whole speech, and newRecipe_bubbleShield with it, would come up at every talk.
  story.WitchLabyrinth_State = 1;
  say({"Witch: What.", "Witch: I ought to be more excited. You're my first visitor in ages.",
       "Witch: I've been trapped in this maze for years. Left, right, hedge. Left, right, hedge.",
       "Witch: My escape spell works just once in ten years, and only for a day.",
       "Witch: Last time I was about to travel to a land of elves. I had shoes for it. These.",
       "Witch: And then your grandma needed me, to fix some key. So back I went.",
       "Witch: I suppose that I could teach you a potion. It puts you in a bubble. I know the feeling.",
       "Witch: You hardly look like you need more protection. But here it is.",
       "Witch: Combine a <B>Bell <B>Flower, <R>Poinsettia, <R>Orrincod, and a <Y>Carambola."},
      "newRecipe_bubbleShield");
}

// --- Blockburg

TALK(308) {
  // The order of the two tests matters: post::deliver() is called only when the letter of state 20
  // is the current one, so talking to her at another time can't deliver a different letter. If it
  // returns false, she goes on to her ordinary welcome.
  if (story.Postal_State == 20 && post::deliver())
    return say({"Derada: A letter? From outside?!",
                "Derada: It's for my great-grandfather! He's a bit past reading.",
                "Derada: It's the first one in ages. We'd turned the letter box into a bird house.",
                "Derada: 'Wish you were here', it says. And he was! He was here the whole time!"});
  // The second delivery gets no words of thanks here. She passes 23 to post::handOut at once, and
  // 23 is the state which the postmaster's TALK(62) handles in a case of its own.
  if (story.Postal_State == 22 && post::deliver()) return post::handOut(23);
  // These two welcomes are in the pool whatever the state, so sayOneOf has something to pick from
  // even when nothing is added below.
  Pool pool{"Derada: Welcome to <R>Blockburg! The way out is... well. Welcome to <R>Blockburg!",
            "Derada: You must be tired. Sit down! Not there, that's somebody's roof."};
  // She wonders at a stranger only up to state 20, and 20 itself is included because its letter
  // may still be undelivered. From 21 on, or once the tale is over, two of the four lines drop
  // out.
  if (story.Postal_State <= 20 && !taleIsOver()) {
    pool.push_back("Derada: A new face! We've known all the old ones for years.");
    pool.push_back("Derada: You walked in? Just like that? Through the hedges?!");
  }
  sayOneOf(pool);
}

// A villager who talks of nothing but the slime. State 0 begs for help and state 2 gives thanks.
// With another value, such as 1, neither test holds and nothing is said here.
TALK(164) {
  if (story.labSlimeState == 0)
    sayOneOf({"Villager: The sewer's full of slime! Please help! I can't feel my cellar!",
              "Villager: Something fat lives down there, and it's getting fatter. Please do something!",
              "Villager: It came up through my sink and said 'blorp'. Please help us!",
              "Villager: I've called the plumber. He's slime now."});
  if (story.labSlimeState == 2)
    sayOneOf({"Villager: You cleared out the slime! I can see my feet again! Oh. I'd forgotten.",
              "Villager: Thank you! The canal flows again, and my soup is only soup.",
              "Villager: No more slime! My boy's a bit sad. He'd named it."});
}

// Builds the pool in layers: 12 lines that fit at any time, then one of two sets about the king,
// then a set about the slime if its state is 0 or 2. Before the celebration with the slime still
// there, that makes 12 + 10 + 5 = 27 lines. After it with the sewer cleared, it's 12 + 13 + 4 =
// 29.
TALK(204) {
  Pool pool{"Villager: Everything's square in <R>Blockburg. It's easier to sweep.",
            "Villager: I went for a walk in the maze once. That was my honeymoon. It took four years.",
            "Villager: We don't get lost. We get... elsewhere.",
            "Villager: The hedges grow at night. You can hear them giggle.",
            "Villager: My house leans a bit. So do I. We get along.",
            "Villager: We used to have a map. Somebody took it along, so as not to get lost.",
            "Villager: If you hear hammering at night, that's only the golem. He's very polite.",
            "Villager: Don't look at the statues for too long. Some of them used to be my neighbors.",
            "Villager: I hung my laundry up on Monday. It's still on its way back.",
            "Villager: My grandmother was born here. Her grandmother took a wrong turn.",
            "Villager: Left, left, right, bakery. That's the only way I know.",
            "Villager: There's a sky over there, too? The same one?"};
  // Captures by reference because it has to grow the pool above. The lines are copied in, so the
  // temporary Pool made from a braced list may vanish as soon as the call ends.
  const auto add = [&](const Pool& more) { pool.insert(pool.end(), more.begin(), more.end()); };
  // Compares by order, so it relies on the objectives being numbered as the story goes. Exactly
  // one of the two sets is added, which keeps fear of the king and joy at his end from mixing in
  // one pool.
  if (story.MainQuestObjective < Globaler::ending_celebration)
    add({"Villager: Shh! The king's castle has ears. And horns.",
         "Villager: Nobody leaves this town. It's the law. It's also the hedges.",
         "Villager: I saw his guards drag a boy through here. He was shouting at them the whole way.",
         "Villager: We pay the king in turnips. He never says thank you.",
         "Villager: When the skull's eyes glow, we all stay in and hold hands.",
         "Villager: You've got a sword! Put it away! No, keep it out! Oh, I don't know!",
         "Villager: He's coming back, isn't he? He's already back. I'll be under my bed.",
         "Villager: My grandfather fought the king. With words. They were his last.",
         "Villager: I used to dream of the sea. Now I dream of a door.",
         "Villager: You want to go up to the castle? Could you take a complaint along?"});
  else
    add({"Villager: The king is gone! I've said it twelve times today, and I'm not done!",
         "Villager: We're free! I think I'll stay. But now it's because I want to!",
         "Villager: You did it! You're so small! How did you do it?!",
         "Villager: I've packed my bags. Does anybody know the way?",
         "Villager: I'm going to see the sea! Is it big? Do you have to book?",
         "Villager: We're putting up a sign. It'll say 'Exit'. We only have to find one.",
         "Villager: No more turnips for the king! More turnips for us. Hm.",
         "Villager: I went outside. There were no walls! I had to lie down.",
         "Villager: The skull's eyes have gone out. We're turning it into a school.",
         "Villager: Is it true that your brother had horns? Did he keep them?",
         "Villager: My aunt has come to visit! I didn't know that I've got one!",
         "Villager: We're planting flowers where the guards used to stand. They're better company.",
         "Villager: Free! Free! Fr... ouch. Hedge."});
  // Independent of the king: if he falls while the slime is still at state 0, the villagers cheer
  // about the one and complain about the other.
  if (story.labSlimeState == 0)
    add({"Villager: It smells a bit today. It's the slime. It's in the sewer.",
         "Villager: The canal is blocked, and what's blocking it has eyes.",
         "Villager: I dropped my ring into the sewer. Something burped.",
         "Villager: Slime in the well, slime in the bath. My hair's never been so soft.",
         "Villager: If only somebody went down into the sewer! I would, but I'm standing here."});
  // Needs exactly 2. At 1 the slime isn't mentioned by either set, so nobody thanks the player too
  // early.
  if (story.labSlimeState == 2)
    add({"Villager: You're the one who cleared the sewer! Let me shake your hand. After you've washed it.",
         "Villager: The water runs again! I'd forgotten that it's see-through.",
         "Villager: No more slime! I miss it a little. It was warm.",
         "Villager: Thank you for what you did down there. We've all decided not to ask."});
  // Even with no slime lines there are at least 12 + 10 = 22 to choose from.
  sayOneOf(pool);
}

// Those who sell fruit.
TALK(375) { say("Villager: These are all kept for my neighbor. She set out to fetch them last spring."); }
TALK(376) {
  say("Villager: These aren't for sale. The orchard's behind the third hedge, and we can't find the third "
      "hedge.");
}
