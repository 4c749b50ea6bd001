/*
 * Picks a line for a villager by where he lives and by what has happened so far. TALK(202) first
 * chooses one of three basic pools from the level's name or zone and copies it. It then adds the
 * worries that still hold for these folk, and after that the pools that fit the state of the
 * story, and sayOneOf draws from the result. The pools themselves are constant and shared, and
 * which folk is speaking is told by a pool's address, not by its contents.
 */
#include "core/text/Say.h"
#include "core/world/Level.h"

// What people talk about, by the place where they live.
namespace villagers {

// Appends copies and leaves the source as it was. The two must not be the same pool, since a
// standard container can't insert a range of its own elements.
void add(Pool& pool, const Pool& more) { pool.insert(pool.end(), more.begin(), more.end()); }

// Lines that fit at any time, so nothing here may depend on the pirates or the king being there or
// gone. Such lines belong in the pools below or in worries.
const Pool fishingFolk{
    "Villager: The fish are biting today. So is the bait.",
    "Villager: My father was a fisherman, and so was his father. The fish must hate us.",
    "Villager: I once caught one THIS big. Hold my cup, I need both hands.",
    "Villager: Our houses stand on stilts because of the tide. And because of the crabs.",
    "Villager: A pirate asked me for the way to the treasure. I sent him to my mother-in-law.",
    "Villager: Smoked fish for breakfast, fried fish for lunch. For dinner I like a bit of fish.",
    "Villager: The sea is calm, the nets are full, and my socks are wet. It's a good day.",
    "Villager: Don't whistle on the jetty! It brings wind. Last time it brought Uncle Bert.",
    "Villager: Never trust a parrot. He'll tell everybody.",
    "Villager: A good fisherman needs patience. I'd like some right now, please.",
    "Villager: My wife left me for a lighthouse. I can see why. Every twelve seconds.",
    "Villager: Bluefins in the morning, Bluefins in the evening. Don't ask me when they sleep.",
    "Villager: You can tell the weather by my knee. It's wet. The weather, I mean. The knee, too.",
};

// Takes over at the very objective where the pirate lines in worries end, so nobody complains of a
// stolen boat and rejoices over its return in the same pool.
const Pool fishingFolkFreed{
    "Villager: The pirates have lost their captain, and I've got my boat back! They've even scrubbed her!",
    "Villager: You chased off the pirate captain! Who's going to dig up my mother-in-law's garden now?",
};

// Paired with fishingFolkRelieved: taleIsOver() decides between them, and one of the two is always
// added for the fishing folk.
const Pool fishingFolkAfraid{
    "Villager: If the <A>Minotaur <A>King is really back, I hope he can't swim.",
    "Villager: They say the <A>Minotaur <A>King has horns as long as oars. Who measured them?",
};

const Pool fishingFolkRelieved{
    "Villager: There was a brick in my net this morning, black, and as big as a cow! Did you drop a castle?",
    "Villager: When the <A>Minotaur <A>King fell, we rang the harbor bell so hard that it swam away.",
    "Villager: I've named my boat after you, Miss Knight! She's small, she leaks, and she goes out in any "
    "weather.",
};

// The smallest of the basic pools. Until the mayor has told his story, the canyon folk have just
// these four lines and what worries adds.
const Pool canyonFolk{
    "Villager: It's so hot that my hens lay boiled eggs.",
    "Villager: We had rain once. My grandfather still talks about the drop.",
    "Villager: Sand in my shoes, sand in my soup. At least it's free.",
    "Villager: You're not from here. You still blink.",
};

// Holds from canyons_headToBard until just before canyons_enterDungeon, while the town still
// believes the mayor. The lines praise him and blame the bard, so they would be wrong on either
// side of that span.
const Pool canyonFolkDeceived{
    "Villager: Hush! No singing! The evil bard might hear you!",
    "Villager: The bard made golems out of our own garden walls. The mayor told us so.",
    "Villager: Our mayor is so brave. He's fought that bard three times, and nobody was even watching.",
    "Villager: One tune, and the rocks get up and walk! That's what the mayor says.",
    "Villager: I had a flute. I buried it. Please don't tell the mayor.",
    "Villager: We don't hum in this town. Humming is how it starts.",
    "Villager: My boy clapped his hands twice. Now he has to write 'Music is evil' a hundred times.",
    "Villager: That bard used to play at our weddings. Now nobody gets married. It's too quiet.",
    "Villager: Golems! As tall as a house! I only ever see them up to the knees.",
    "Villager: Thank goodness for our mayor. Isn't his voice wonderful? So big!",
    "Villager: Even the crickets have stopped. The mayor had a word with them.",
    "Villager: The mayor collected all our instruments, to keep them safe. Very thoughtful.",
    "Villager: If you meet a man with a harp, run. If you meet a man with a triangle, walk quickly.",
    "Villager: An evil bard, an evil king... Whatever happened to evil dentists?",
    "Villager: The mayor says that the bard's golems eat children. You should stand behind me.",
    "Villager: I miss dancing. I mean, I don't! Long live the mayor!",
    "Villager: That bard sits somewhere <R>East of here, tuning up. It gives me the shivers.",
    "Villager: He sang about the mayor's hat. And the next day, golems! That's no coincidence.",
    "Villager: We have a new song in town. It goes like this. ... That was it.",
    "Villager: My parrot knew a sea shanty. We had to send him away.",
    "Villager: The mayor never sleeps. I hear him stomping around at night. So dutiful!",
    "Villager: Why do his golems only come when the mayor's out? He's just unlucky, I guess.",
};

// Stays for good once the mayor has been found out, and is joined by either canyonFolkAshamed or
// canyonFolkFestive. These lines therefore have to fit both before and after the end of the tale.
const Pool canyonFolkFreed{
    "Villager: The mayor worked for the <A>Minotaur <A>King! And I voted for him! Twice!",
    "Villager: Listen! Somebody's humming! Oh, it's me!",
    "Villager: I dug up my flute again. It has a worm in it. He's quite musical.",
    "Villager: We owe that poor bard an apology. We're rehearsing it, in four voices.",
    "Villager: I always knew that there was something odd about the mayor. It was the evil laugh.",
    "Villager: Who's the mayor now? We took a vote, and the goat won.",
    "Villager: There's dancing tonight! Bring your own sand.",
    "Villager: The bard forgave us. He also wrote a very long song about it.",
    "Villager: My boy wants to be a bard now. I gave him a triangle. I regret it.",
    "Villager: Next time, I'll ask more questions. For example, 'Why are you cackling, Sir?'",
    "Villager: We got our instruments back! Does anybody know which end of this one you blow?",
    "Villager: A little girl with a sword did what none of us did. I mean you. Thank you.",
    "Villager: The crickets are back! All of them! Under my bed!",
    "Villager: 'Music is evil'. What was I thinking? My singing is evil. Music is fine.",
};

// The first shock, for as long as the tale isn't over. Afterwards canyonFolkFestive takes its
// place.
const Pool canyonFolkAshamed{
    "Villager: So the golems were his all along. I feel as stupid as a cactus.",
    "Villager: You unmasked him! I'd never have dared. He had my trumpet.",
    "Villager: No more stomping at night. I can't sleep, it's so quiet.",
};

// Needs the whole tale to be over and not just the mayor to be gone, since it speaks of the king's
// defeat and of the brother being home.
const Pool canyonFolkFestive{
    "Villager: We've made a doormat out of the old mayor's pillow. Now everybody wipes his feet on the king!",
    "Villager: The goat's first order as mayor was a holiday for you and your brother. Well, he ate the "
    "calendar.",
    "Villager: Is it true that you flew home on an owl? The bard sings it so, and it's a lovely high note!",
};

// Also the fallback: whoever lives neither by the sea nor in the canyons speaks from this pool.
const Pool neighbours{
    "Villager: Good morning, <B>Raze! Or evening. I've lost my hat, so I can't tell.",
    "Villager: If you see my cow, tell her that I'm sorry.",
    "Villager: Your grandma looked at my back, and it stopped hurting. Then she looked at my gutters, and I "
    "ran.",
    "Villager: Please don't cut the grass in front of my house. I'm hiding from my cousin.",
    "Villager: I water my flowers every day. They still don't talk to me.",
    "Villager: Careful with that sword, dear. It's sharp at the end where the others are.",
    "Villager: Do you hear that? No? Me neither. My ears are full of bees.",
    "Villager: I put a gold coin in a pot, and I can't remember which one. Nobody break any pots!",
};

// As long as their trees bear.
const Pool neighboursWithApples{
    "Villager: Those apples up there are the best ones. Lay one before every stone chipmunk. It's good luck!",
};

// Can share a pool with neighboursSaved, because the town may be rescued while the brother is
// still missing.
const Pool neighboursWorried{
    "Villager: Any news of your brother? The apple stall misses him. It has apples left over.",
    "Villager: Since the <A>Minotaur <A>King came back, I sleep with one eye open. The other one's jealous.",
    "Villager: You'll bring <D>Zavud home, won't you? He still owes me a window.",
};

// After the minotaurs have been driven out of the town.
const Pool neighboursSaved{
    "Villager: You saved us all! And my hens! Mostly my hens!",
    "Villager: That rain came just in time. It put out every single fire.",
    "Villager: I hit one with a pan, you know. It's a good pan.",
    "Villager: Thank you, <B>Raze. My roof thanks you, too. What's left of it.",
    "Villager: First the fire, then the rain. I'm never doing laundry again.",
    "Villager: Our <B>Raze! I always said so. I said it just now, for example.",
    "Villager: I hid in the well. It was quite full down there.",
};

// Replaces neighboursWorried when the tale is over, so the brother isn't missed and welcomed back
// at once.
const Pool neighboursRelieved{
    "Villager: Your brother's back, and so is the line at the apple stall! I've never been so glad to wait.",
    "Villager: The <A>Minotaur <A>King's gone, and I've slept with both eyes shut! I missed the whole "
    "market.",
    "Villager: <D>Zavud mended my window! Then he showed me how he'd thrown the king, and now it needs "
    "mending.",
};

// What they say only until something has been put right.
const struct {
  // A reference, because TALK(202) compares addresses to find the entries of its folk. A copy
  // would hold the same words but never match.
  const Pool& folk;
  // Points to a member of Globaler and not to a value, so one table can watch different counters
  // and each is read afresh at every talk.
  int Globaler::*state;
  // The first value at which the lines are no longer said. With Postal_State and 12, a villager
  // still misses his post at 11 and has stopped at 12. With 1, as for the mermaid, the lines last
  // only while the state is 0.
  int until;
  // Held by the entry itself. One folk may have several entries, each with an end of its own, and
  // they don't affect one another.
  Pool lines;
} worries[] = {
    {fishingFolk,
     &Globaler::MainQuestObjective,
     Globaler::jungles_revazeComplete,
     {"Villager: Pirates took my boat! They left a receipt. It only says 'Arr'.",
      "Villager: I'm not scared of pirates. I'm scared of how they smell.",
      "Villager: Nobody dares to sail since the pirates came. My boat thinks it's a shed.",
      "Villager: Somebody should do something about those pirates. Somebody with a sword. Somebody short.",
      "Villager: The old island in the lagoon sneezed again last night."}},
    {fishingFolk,
     &Globaler::sleepyMermaidState,
     1,
     {"Villager: A mermaid sleeps on the beach, far <R>West of here. We've shouted. Perhaps she'd wake for a "
      "song."}},
    {canyonFolk,
     &Globaler::MainQuestObjective,
     Globaler::canyons_headToVulture,
     {"Villager: There's a temple out there in the rock. Its door has a music note on it, and no handle."}},
    {canyonFolk,
     &Globaler::MainQuestObjective,
     Globaler::canyons_talkToOwlAgain,
     {"Villager: They say that something ancient sleeps in the temple. I'd sleep, too. It's cool in there."}},
    {neighbours,
     &Globaler::MainQuestObjective,
     Globaler::jungles_headToTown,
     {"Villager: You can cross the river at the old bridge, if you like being shouted at by a troll."}},
    {neighbours,
     &Globaler::orrinInvasionState,
     1,
     {"Villager: Nothing ever happens in this town. Except for the things that do."}},
    {neighbours,
     &Globaler::Postal_State,
     12,
     {"Villager: No post again! I've started to write to myself, and even that gets lost."}},
};

}  // namespace villagers

TALK(202) {
  using namespace villagers;
  // Finds the word anywhere in the level's name, but minds upper and lower case: "anchor" would
  // not be found in "Anchortown".
  const auto isAt = [](std::string_view place) { return Game1::LevelName.find(place) != std::string::npos; };
  // The name is looked at before the zone, so a level with "jungles" in its name has fishing folk
  // whatever its zone. This has to stay a reference: the comparisons below ask which pool it is,
  // and a copy would have an address of its own and match none of them.
  const Pool& folk = isAt("jungles") || isAt("anchor")             ? fishingFolk
                     : Game1::CurrentLevel->Zone == Zones::canyons ? canyonFolk
                                                                   : neighbours;
  // This one is a copy on purpose, because lines are added to it and the shared pool must stay as
  // it is for the next talk.
  Pool pool = folk;
  // Goes through the whole table without stopping at a match, as several worries can hold at once.
  // At the start of the story the fishing folk have 13 lines of their own, 5 about pirates and 1
  // about the mermaid. With the 2 about the king added below, that makes 21.
  for (const auto& worry : worries)
    if (&worry.folk == &folk && story.*worry.state < worry.until) add(pool, worry.lines);

  if (&folk == &fishingFolk) {
    // The same objective as the end of the pirate entry in worries. If one is changed, the other
    // has to follow, or the two moods will overlap or leave a gap.
    if (story.MainQuestObjective >= Globaler::jungles_revazeComplete) add(pool, fishingFolkFreed);
    // Doesn't depend on the pirates, so fear of the king or relief is heard in either case.
    add(pool, taleIsOver() ? fishingFolkRelieved : fishingFolkAfraid);
  } else if (&folk == &neighbours) {
    add(pool, taleIsOver() ? neighboursRelieved : neighboursWorried);
    // The invasion's state alone isn't enough: it may still be set after the end, and the tale
    // being over is what puts the burnt town behind them.
    const bool isBurnt = story.orrinInvasionState != 0 && !taleIsOver();
    // While the town is burnt, the apple line is left out even if no apples have been donated.
    // Once the tale is over it can come back, as long as fewer than 6 have been given.
    if (isBurnt)
      add(pool, neighboursSaved);
    else if (story.DonatedApples < 6)
      add(pool, neighboursWithApples);
  } else if (story.MainQuestObjective >= Globaler::canyons_enterDungeon) {
    // The later objective is tested before canyons_headToBard. The other way round, the earlier
    // test would also catch everything after it, and the town would never stop believing the
    // mayor.
    add(pool, canyonFolkFreed);
    add(pool, taleIsOver() ? canyonFolkFestive : canyonFolkAshamed);
  } else if (story.MainQuestObjective >= Globaler::canyons_headToBard) {
    add(pool, canyonFolkDeceived);  // the mayor has told them of the bard
  }
  // Never empty, since each of the three basic pools has lines of its own, at least the four of
  // the canyon folk.
  sayOneOf(pool);
}

// Draws from the lines of thanks without looking at the place or the invasion, so it fits only
// where the town has already been saved.
TALK(2022) { sayOneOf(villagers::neighboursSaved); }
