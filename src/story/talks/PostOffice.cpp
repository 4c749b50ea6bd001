/*
 * The postmaster hires Raze, pays her for delivered letters and hands out the next, with
 * Postal_State as the number of the current step and Postal_DeliveryStatus telling whether its
 * letter has arrived. Steps with a scene of their own are settled in the switch, and the others go
 * through the checks below it, where nothing is paid before the delivery has been confirmed.
 */
#include "core/text/Post.h"
#include "core/text/Say.h"
#include "state/Achievements.h"

TALK(62) {
  switch (story.Postal_State) {
    // Moves to 1 before asking, so that whoever answers "Maybe" gets the short question of case 1
    // next time and not the whole introduction.
    case 0:
      story.Postal_State = 1;
      return ask(
          {"Postmaster Zerazo: You've come about the poster! Please say that you've come about the poster.",
           "Postmaster Zerazo: When the <A>Minotaur <A>King came back, all of my letter carriers resigned.",
           taleIsOver()
               ? "Postmaster Zerazo: He's gone, and so are they. One even mailed me his hat. I had "
                 "to fetch it myself."
               : "Postmaster Zerazo: They're too scared to travel. One even mailed me his hat. I had "
                 "to fetch it myself.",
           "Postmaster Zerazo: Are you brave enough to deliver letters across the land?"},
          "postal_joboffer", "Yes", "Maybe");
    case 1:
      return ask("Postmaster Zerazo: I see you're back! Changed your mind about that job, haven't you?",
                 "postal_joboffer", "Yes", "Maybe");
    case 23:  // the letters from Blockburg are for himself
      raze.ChangeGoldAmount(10);
      // He is the recipient as well as the sender, so a single talk settles the delivery, with its
      // pay, and hands out 24.
      story.Postal_DeliveryStatus = post::Waits;
      post::deliver();
      return post::handOut(24);
    case 30:
      return say("Postmaster Zerazo: The best letter carrier this office ever saw! Also the last one.");
  }
  // Must stay ahead of the payment: a status below Delivered brings a reminder and no gold.
  if (story.Postal_DeliveryStatus < post::Delivered) return post::remind();
  // Leaves 11 to 28 without 22 to be paid here. Step 22 ends with Derada in TALK(308), and 23 has
  // been dealt with above.
  if (story.Postal_State == 22 || story.Postal_State < 11 || story.Postal_State > 28) return;

  raze.ChangeGoldAmount(10);
  if (story.Postal_State == 21)
    return say(
        {"Postmaster Zerazo: I found those letters for <R>Blockburg! Not one. A whole bunch of them!",
         "Postmaster Zerazo: Not only that, while I was digging around, I found a special item... and I "
         "want you to have it."},
        "postal_giveHeart");
  // Step 12 leads to 13, and 27 to 28. Only 28 itself gets past this line, so what follows is the
  // farewell.
  if (story.Postal_State < 28) return post::handOut(story.Postal_State + 1);

  Game1::Achievementer->CheckAchievment(7);
  raze.RemovePlayerControls = true;
  say({"Postmaster Zerazo: <B>Raze, you've delivered so well that this office has run out of letters.",
       "Postmaster Zerazo: I looked in the storage room, too. There's only a mop in there.",
       "Postmaster Zerazo: People have seen you walk about out there, and now they leave their towns again.",
       "Postmaster Zerazo: They don't write to their loved ones anymore. They just go and hug them!",
       "Postmaster Zerazo: So the decline of the letter is all your doing. I've never been so proud.",
       "Postmaster Zerazo: Maybe letters will be back one day. Like hats. Or minotaurs.",
       "Postmaster Zerazo: Until then I'm closing shop. And you should take this bird.",
       "Postmaster Zerazo: It isn't even my bird. It came in one morning and looked at me.",
       "Postmaster Zerazo: Its claws were too sharp to deliver letters, but perhaps they can help protect "
       "you. "
       "Bye!"},
      "postal_giveFalcon");
}

TALK(63) { say("Sign: Help wanted at the post office! Must like walking. Must not mind minotaurs."); }
