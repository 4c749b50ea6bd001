/*
 * Fixed texts for signposts, shop signs, plaques and the like, each tied to its number by TALK.
 * None of them reads or changes the state of the story, so they say the same from beginning to
 * end. A say with one string gives a single line, and one with a braced list gives several in that
 * order.
 */
#include "core/text/Say.h"

// Signs, where only the words differ. The direction signs end in a blank, as their translations do.

TALK(84) { say({"Sign: <R>East - <J>Emerald <J>Jungles ", "Sign: <R>West - <M>Zezovuduz Village "}); }
TALK(85) {
  // Both words of the jungles and the canyons carry a tag, but only the first word of the village
  // does. The other signs here write these names the same way.
  say({"Sign: <R>North - <M>Zezovuduz Village ", "Sign: <R>East - <J>Emerald <J>Jungles ",
       "Sign: <R>West - <N>Sunkiss <N>Canyons "});
}
TALK(86) { say("Sign: <R>South - <J>Anchortown "); }
TALK(87) { say({"Sign: <R>West - <J>Anchortown ", "Sign: <R>South - <J>Pirate's <J>Cove "}); }
TALK(98) {
  say({"Sign: <R>North - Combat School ", "Sign: <R>East - Ancient Temple ", "Sign: <R>South - Colosseum "});
}
TALK(99) { say({"Sign: <R>North - Dig Site ", "Sign: <R>South - <J>Anchortown "}); }
TALK(100) {
  say({"Sign: <R>North - <P>Monsterton ", "Sign: <R>East - Witch Hut ", "Sign: <R>South - Campsite "});
}

// What the arms of the fingerposts say.
TALK(360) { say({"Sign: <R>East - <M>Zezovuduz Village ", "Sign: <R>West - <N>Sunkiss <N>Canyons "}); }
TALK(361) { say({"Sign: <R>East - <M>Zezovuduz Village ", "Sign: <R>West - River's End "}); }
// Neighboring signs have to agree. The Old Orchard is East of this one and West of 363, so it lies
// between the two, and moving it would mean changing both.
TALK(362) { say({"Sign: <R>East - Old Orchard ", "Sign: <R>West - River's End "}); }
TALK(363) { say({"Sign: <R>East - <J>Emerald <J>Jungles ", "Sign: <R>West - Old Orchard "}); }
TALK(364) { say({"Sign: <R>East - Witch Hut ", "Sign: <R>West - <M>Zezovuduz Village "}); }
TALK(365) { say({"Sign: <R>East - Flower Shop ", "Sign: <R>West - Labyrinth Gates "}); }
TALK(366) { say({"Sign: <R>East - The Sky Wizard ", "Sign: <R>West - Fisher Yelna "}); }
TALK(367) { say({"Sign: <R>East - <P>Periwinkle <P>Woods ", "Sign: <R>West - <P>Old <P>Graveyard "}); }
TALK(368) { say({"Sign: <R>East - <P>Periwinkle <P>Woods ", "Sign: <R>West - Tree Lord "}); }
// Directions hold only from where the sign stands: the Flower Shop is North here but East on 365.
// Texts can't be swapped between numbers.
TALK(369) { say({"Sign: <R>North - Flower Shop ", "Sign: <R>South - River's End "}); }
TALK(370) { say({"Sign: <R>North - <P>Old <P>Graveyard ", "Sign: <R>South - <M>Zezovuduz Village "}); }
TALK(371) { say({"Sign: <R>North - The Sky Wizard ", "Sign: <R>South - <M>Zezovuduz Village "}); }
TALK(372) { say({"Sign: <R>North - <P>Old <P>Graveyard ", "Sign: <R>East - <J>Emerald <J>Jungles "}); }
TALK(373) { say({"Sign: <R>North - Sage the Mage ", "Sign: <R>East - Tree Lord "}); }
// Names no place and no direction, so it has no blank at its end either.
TALK(374) { say("Sign: This way. Or this way. This way, too."); }  // in the forest maze

TALK(88) { say("Sign: The Dusty Sprocket. If it's broken, we sold it to you."); }
TALK(89) { say("Ms. Nancy's Flower Shop: I beg your garden? We're open!"); }
TALK(90) { say("<F>THE FORGOTTEN FOREST: Here you may get lost. Look to the stars to find your way."); }
TALK(91) { say("Sign: Test your aim! Bring your own arrows. Leave your own brother outside."); }
// TALK(235) says this line too, so a change here shows in both places.
TALK(94) { say("Sign: Gone to lunch. It might be a long one. There's soup."); }
// Runs the other talk by its number instead of repeating the text, so 94 has to exist as long as
// this does.
TALK(235) { DialogLibrary::RunLine(94); }  // where a shop is closed
TALK(97) { say("Memorial: Here, many years ago, the <A>Minotaur <A>King was defeated."); }
TALK(110) { say("Sign: The Apple's Bottom Shop"); }
TALK(111) { say("Sign: The Rusty Dory Shop"); }
TALK(112) { say("Sign: The Wilted Tulip Shop"); }
TALK(171) { say("Sign: Radical Vek's Totally Radical Flag Race"); }
TALK(252) { say("Wishing Well: Throw in your worries. Coins are welcome, too."); }

// The rules of the king's castle.
TALK(350) {
  // The green tile is both start and end of the line, which makes it the one exception to "no tile
  // twice".
  say({"Plaque: Walk one line from the <J>green tile back to it, over every mark, and over no tile twice.",
       "Plaque: Turn on the <R>red marks. Go straight over the blue ones."});
}
TALK(351) { say("Plaque: A mirror throws light back as steeply as it came. Mind which way you hold it."); }
TALK(352) {
  say("Plaque: A pillar wants as many beams as it has lamps. Strike it, and one runs to the next.");
}
TALK(353) { say("Plaque: Reserved for <B>Raze. Kindly stand still."); }
// The two rules together mean that each tile is stepped on exactly once. Either of them alone
// would leave room for a wrong path.
TALK(354) { say("Plaque: These tiles bear nobody twice. Leave none of them out."); }
TALK(355) { say("Plaque: In case of heroes, light all beacons. The whole land will come running."); }
