/*
 * Picks a short talk that fits the player's progress, plays it by the fire, and then sends the
 * player on to the level held in Game1's _B fields. The constructor seats the family and starts
 * the fade, whose callback startDialog asks recap for the lines and queues them with says. The
 * last of those lines carries endCutScene, the way out of the scene. What is said depends on
 * MainQuestObjective and, in some rows, on possessions or flags, while the seating is picked by a
 * number of its own and has no bearing on the talk.
 */
#include <array>

#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/things/Find.h"
#include "core/world/FadeController.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "story/scenes/campfire/Campfire.h"

namespace {

// A saved game goes on: by the fire, grandfather finds the place where he had stopped.
class CS_LoadCutscene final : public Campfire {
 public:
  // Campfire's constructor has already run, so the three puppets are on their seats and the player
  // is hidden. The common poses come first and sitDown last, because two seatings replace a pose:
  // case 1 turns Lily to sitLeft, and case 2 sets all three roasting. Called earlier, sitDown
  // would have its poses overwritten by the plain ones here.
  CS_LoadCutscene() {
    grandpa->play("idle3");
    lily->play("sit");
    zavud->play("sit");
    // The black goes from 1 to 0, and startDialog is handed along as the callback, where CS_Intro
    // passes an empty one. Nothing else in this class starts the talk, so without it the scene
    // would never come to endCutScene.
    Game1::fadeController->flashScreen(Color::Black, {this, &CS_LoadCutscene::startDialog}, 1, 0, 2, false,
                                       1);
    clouds();
    // The 5 covers the four cases of sitDown and its default, which counts as a seating too. A new
    // case needs a higher number here, or it takes the default's place.
    sitDown(Game1::Next(5));
  }

 private:
  // Moves the children only. Grandfather keeps his place from Campfire, x 796 and z 332, so a new
  // seating has to leave that spot free.
  void sitDown(int evening) {
    switch (evening) {
      case 0:
        zavud->setPosition({720, 0, 384});
        lily->setPosition({432, 0, 324});
        break;
      case 1:
        zavud->setPosition({520, 0, 304});
        lily->setPosition({748, 0, 300});
        lily->play("sitLeft");
        break;
      case 2:
        zavud->setPosition({536, 0, 308});
        lily->setPosition({612, 0, 356});
        for (Puppet* eater : {grandpa, zavud, lily}) eater->play("marshMallowRoast");
        // Campfire's constructor set both shadows to 1. They go off for this seating alone, and
        // grandfather's is left as it is.
        lily->showShadow = zavud->showShadow = 0;
        break;
      case 3:
        // The places of case 0 with the children swapped.
        zavud->setPosition({432, 0, 324});
        lily->setPosition({720, 0, 384});
        break;
      default:
        // Keeps the seats from Campfire's constructor, Lily at 716, 376 and Zavud at 632, 396,
        // where CS_Intro leaves them as well.
        break;
    }
  }

  // Queues the whole talk in one go and hangs endCutScene on the last text alone, since on an
  // earlier one it would leave with lines still to come. The last is found by looking one ahead:
  // with three texts, 0 and 1 see another behind them, 2 sees null and gets the follow-up, and at
  // 3 the loop stops.
  void startDialog() {
    const Lines& lines = recap();
    // A row needs at least one text and may have five at most. With none, the loop ends at once
    // and endCutScene is never queued. With six, no null would be left, and lines[i + 1] would
    // read past the array when i is 5.
    for (int i = 0; lines[i]; ++i) {
      if (lines[i + 1])
        says(lines[i]);
      else
        says(lines[i], &CS_LoadCutscene::endCutScene);
    }
  }

  // The door's number, type and side are copied from the _B fields, and the level name comes from
  // the same set, so the four belong together. The copies are made before leaveFor, so that they
  // are in place when the change of level starts.
  void endCutScene() {
    tweener.finish();
    Game1::FadeNewDoorNumber = Game1::FadeNewDoorNumber_B;
    Game1::FadeNewDoorType = Game1::FadeNewDoorType_B;
    Game1::FadeNewDoorSidePosition = Game1::FadeNewDoorSidePosition_B;
    leaveFor(Game1::FadeNewLevelName_B);
  }

  using Lines = std::array<const char*, 6>;  // the rest is null
  // One row of the table in recap. As a plain aggregate it can be written in braces and built at
  // compile time, and a row may leave out when, which is then null and means no further condition.
  // A bare function pointer takes only lambdas without captures, so the conditions read the game's
  // state through Game1 or helpers such as owns.
  struct Recap {
    // Both ends count: 8 and 10 fit the objectives 8, 9 and 10, and a row for a single objective
    // has its number twice.
    int from, to;  // objectives
    Lines lines;
    bool (*when)() = nullptr;
  };

  // The first row that fits the state of the story.
  static const Lines& recap() {
    // The order of the rows matters, because ranges overlap and the first fit wins. A row with a
    // condition has to stand above a general one for the same objective: for 14 the row that asks
    // for the fishing rod comes first, or the other would hide it. Overlap can also be partial. At
    // 21 without either bow the row from 20 to 21 is taken, and with one the row from 20 to 22
    // below it. At 22 the first is out of range, so the bows are not asked about.
    static constexpr Recap Recaps[] = {
        {1,
         1,
         {"Grandpa: Now, where were we? Ah yes. <B>Raze was still snoring.", "Raze: I don't snore!",
          "Grandpa: Then somebody was sawing wood in her bed."}},
        {2,
         2,
         {"Grandpa: The <A>Minotaur <A>Moon <A>Festival had come, and the whole town smelled of pie.",
          "Zavud: I bet the prince had three pies!",
          "Grandpa: Four. He was waiting for his sister and got bored.", "Zavud: Best prince ever."}},
        {3,
         3,
         {"Grandpa: Every game at the fair had a silver <E>Minotaur <E>Coin for a prize.",
          "Grandpa: Whoever won five of them could fight in the tournament.",
          "Grandpa: There were cups, flags, and a bell that rang only for a spin of the sword.",
          "Raze: The bell first. Obviously."}},
        {4,
         4,
         {"Grandpa: So she paid her five coins, and stepped into the ring.", "Raze: And beat them all!",
          "Zavud: And the crowd went wild!", "Grandpa: Not yet. The Mayor was still talking."}},
        {5,
         5,
         {"Grandpa: And then the sky went dark, and the <A>Minotaur <A>King took the boy away.",
          "Zavud: I wasn't scared. I mean, he wasn't.", "Raze: She'll get him back!",
          "Grandpa: First she had to wake up, dear."}},
        {6,
         6,
         {"Grandpa: A wooden sword is a fine thing against wooden monsters.",
          "Grandpa: The King, alas, was not made of wood.", "Raze: So she needed a real one.",
          "Zavud: There's always one in a graveyard!",
          "Grandma: Who is telling these children about graveyards at this hour?"}},
        {7,
         7,
         {"Grandpa: Under the graveyard lies the Old King, and beside him the sword he was so proud of.",
          "Raze: Would he mind if she borrowed it?", "Grandpa: Nobody had ever come back to say.",
          "Grandpa: So she lit her lantern, to light every bowl that he had let go out."},
         [] { return Game1::player->SwordLevel == 1; }},
        {8,
         10,
         {"Grandpa: East of the town, a troll called Gruff sat on the only bridge.",
          "Grandpa: He was not wicked. He was thirsty, and that is worse.",
          "Grandpa: And behind him the <J>Emerald <J>Jungles were steaming."}},
        {7,
         7,
         {"Grandpa: East of the town, a troll called Gruff sat on the only bridge.",
          "Grandpa: He was not wicked. He was thirsty, and that is worse.",
          "Grandpa: And behind him the <J>Emerald <J>Jungles were steaming."},
         [] { return Game1::player->SwordLevel == 2; }},
        {11,
         11,
         {"Grandpa: The jungle had leaves bigger than beds, and somewhere behind them lay Anchortown.",
          "Zavud: Where the pirates live!",
          "Grandpa: Where the fishermen live. The pirates only came for the soup."}},
        {12,
         12,
         {"Raze: So the pirates had built a wall right across the beach.", "Zavud: And she climbed it!",
          "Raze: No, she blew it up.", "Grandpa: With what, my dear? That was exactly her trouble."}},
        {13,
         13,
         {"Grandpa: <P>Revaze is as old as the sea, and nearly as wet.",
          "Grandpa: If anybody knew the way to the Labyrinth, it was the Ancient One.",
          "Raze: Is that a wizard?", "Zavud: I bet it's a crab. A really big one."}},
        {14,
         14,
         {"Grandpa: Poor <P>Revaze! Crabs in every fold of the shell, and not one arm to scratch with.",
          "Grandpa: So they had to be fished out, one by one.",
          "Zavud: Good thing that she had a fishing rod!"},
         [] { return owns(ItemList::FishingRod); }},
        {14,
         14,
         {"Grandpa: Poor <P>Revaze! Crabs in every fold of the shell, and not one arm to scratch with.",
          "Grandpa: So they had to be fished out, one by one.",
          "Raze: She'd need a rod. Somebody in town must have one!"}},
        {16,
         16,
         {"Grandpa: Inside the turtle it was dark, and it dripped.",
          "Grandpa: Pirates had moved in, with hammocks and everything.", "Raze: Without asking?",
          "Grandpa: Without even wiping their feet."}},
        {17,
         17,
         {"Grandpa: One-Hook Willy was beaten, and his hat floated away.", "Raze: Now she could swim!",
          "Grandpa: So she could. And the shell was full of water.",
          "Grandpa: You see how neatly I arrange these things."}},
        {18,
         18,
         {"Grandpa: The skull had both its eyes back, and its mouth stood wide open.",
          "Zavud: And she walked in?!", "Raze: Heroes do that.",
          "Grandpa: It was wet in there, and much too quiet."},
         [] { return Game1::Globals->placedBlueGem && Game1::Globals->placedGreenGem; }},
        {18,
         18,
         {"Grandpa: Deep in the shell a stone skull barred the way, and it had lost both its eyes.",
          "Zavud: Maybe they rolled under something.", "Raze: That's where everything is in your room.",
          "Grandpa: A blue one and a green one, then. Off she went to look."}},
        {20,
         21,
         {"Raze: A third of the key! Where's the next bit?",
          "Grandpa: Westward, in the <H>Sunkiss <H>Canyons. But the drawbridge was up.",
          "Zavud: She should have asked it nicely.",
          "Grandpa: A man by the river had a better idea. It involved a bow."},
         [] { return !owns(ItemList::Bow) && !owns(ItemList::TriBow); }},
        {20,
         22,
         {"Grandpa: She had a bow now, and there was a wheel on the far bank.", "Zavud: Twang!",
          "Raze: Let her aim first!", "Grandpa: One arrow would do. If she hit."}},
        {23,
         23,
         {"Grandpa: Beyond the bridge the rocks were red, and the sun sat on everybody's shoulders.",
          "Zavud: Did she take a hat?", "Raze: Heroes don't wear hats.",
          "Grandpa: Heroes with a sunburn say otherwise. Ask the owl by the temple."}},
        {24,
         24,
         {"Grandpa: The temple had a door without a handle, a lock or a bell.",
          "Zavud: That's a wall, Grandpa.",
          "Grandpa: That's what everybody said. But in Dustwood they knew more."}},
        {25,
         25,
         {"Grandpa: Only music opened the temple, and in Dustwood all music was forbidden.",
          "Raze: You can't lock up music!", "Grandpa: You can lock up the harps. It comes to the same thing.",
          "Zavud: And everybody blamed the bard."}},
        {26,
         26,
         {"Grandpa: She had the song, and she had something to play it on.", "Raze: And the door listened?",
          "Grandpa: Doors love a good tune.", "Zavud: She played it on her guitar! Strummm!",
          "Grandpa: She had better hurry, before a string broke."},
         [] { return owns(ItemList::Guitar); }},
        {26,
         26,
         {"Grandpa: She had the song, and she had something to play it on.", "Raze: And the door listened?",
          "Grandpa: Doors love a good tune.", "Zavud: She played it on her accordion! Hoooonk!",
          "Grandpa: It would open at once, if only to make her stop."}},
        {27,
         27,
         {"Grandpa: Inside the temple, mine carts rattled about as if they were late for work.",
          "Raze: And something big was flapping on the roof."}},
        {28,
         28,
         {"Raze: With the Yo-Yo she could get everywhere!", "Zavud: Except to bed.",
          "Grandpa: Except past the last door. Behind it, somebody was rubbing his lamp."}},
        {29,
         29,
         {"Raze: With the Yo-Yo she could get everywhere!", "Zavud: Except to bed.",
          "Grandpa: And the last door stood open. Behind it, somebody was polishing his lamp."}},
        {30,
         30,
         {"Grandpa: Two thirds of a key, and sand in both her boots.", "Raze: The owl will know the way.",
          "Zavud: Owls always know. That's why they look so surprised.",
          "Grandpa: Quite right. So back she went to ask."}},
        {31,
         31,
         {"Grandpa: The road to the <P>Periwinkle <P>Woods had lost its bridge.", "Zavud: Again?!",
          "Grandpa: This kingdom is very careless with its bridges.", "Raze: So who builds them?",
          "Grandpa: Barb does. She was standing there with half a crew and a whole headache."}},
        {32,
         32,
         {"Grandpa: Betty, the best carpenter in the land, had gone for firewood, and had not come back.",
          "Zavud: Wolves!", "Grandpa: I was going to say that slowly, to make it exciting."}},
        {33,
         33,
         {"Grandpa: Hammer, hammer, hammer, and there stood the bridge.", "Raze: What's on the other side?",
          "Zavud: Ghosts. It's always ghosts.", "Raze: You can hold my hand. For the story."}},
        {34,
         34,
         {"Grandpa: In the blue woods, on the tallest tree, lives the Great Owl.", "Zavud: Another owl?",
          "Raze: The big boss owl!", "Grandpa: Please don't call him that to his beak."}},
        {35,
         35,
         {"Grandpa: The town in the woods let nobody in who was still alive.",
          "Zavud: That's unfair. Being alive isn't her fault!"}},
        {36,
         36,
         {"Grandpa: The witch knew a drink that makes a ghost of anybody, for a while.",
          "Zavud: What does it taste of?", "Raze: Boo-berries.",
          "Grandpa: ... I wish I had thought of that."}},
        {37,
         37,
         {"Grandpa: In Monsterton the neighbours have one head too many, but they are always polite.",
          "Zavud: Did she stay for dinner?", "Raze: She was there for the song that wakes people up!",
          "Grandpa: A bard upstairs knew it. But a man slept on his harp, and wouldn't wake up."}},
        {38,
         38,
         {"Grandpa: She had the song. The owl was asleep. You can guess the rest.",
          "Raze: She played it right in his ear!", "Grandpa: Owls have very good ears, poor thing."}},
        {39,
         39,
         {"Grandpa: In the last corner of the woods stands a house with too many windows.",
          "Zavud: I don't like this one.", "Raze: It's only a house.",
          "Grandpa: That's what the house wanted her to think."}},
        {40,
         40,
         {"Grandpa: The clocks walked, the chairs bit, and the paintings had opinions.",
          "Raze: Where was the key?", "Zavud: Under the scariest thing in there. It always is.",
          "Grandpa: The boy should write stories himself."}},
        {41,
         41,
         {"Grandpa: In the cellar lived a count who only got up for supper.", "Zavud: What was for supper?",
          "Raze: Guess.", "Grandpa: Let us say that she kept her scarf on."}},
        {42,
         42,
         {"Zavud: Don't touch anything that hums.",
          "Grandpa: The scientist had wild hair, wild eyes and a wild electricity bill."},
         [] { return Game1::Globals->bossScientistDoorLeft && Game1::Globals->bossScientistDoorRight; }},
        {42,
         42,
         {"Zavud: The count was gone! Now for the long way round the house!",
          "Grandpa: And at its end there were sparks under a door. Somebody was busy in there."}},
        {43,
         43,
         {"Grandpa: The scientist had wild hair, wild eyes and a wild electricity bill.",
          "Raze: And the last piece of the key!", "Zavud: Don't touch anything that hums."}},
        {44,
         44,
         {"Grandpa: Three pieces do not make a key. They make a rattle.",
          "Zavud: The blacksmith can glue them!"},
         [] { return Game1::Globals->orrinInvasionState != 0; }},
        {44,
         44,
         {"Grandpa: Three pieces do not make a key. They make a rattle.",
          "Zavud: The blacksmith can glue them!",
          "Raze: Something is wrong at home, though. There's smoke."}},
        {45,
         45,
         {"Grandpa: The blacksmith scratched his head. This was no work for hammers.",
          "Zavud: For whom, then?",
          "Grandpa: For somebody with a cauldron. And she had been baking their bread all along."}},
        {46,
         46,
         {"Grandpa: It turned out that their Grandma had some very old friends.", "Zavud: As old as you?",
          "Raze: What did they want?",
          "Grandpa: To help, dear. They were waiting in the North Woods, round a very large pot."}},
        {47,
         47,
         {"Grandpa: The key was whole, and still warm.", "Raze: To the Labyrinth!",
          "Zavud: Did she take a very long string?",
          "Grandpa: She took a sandwich. One can't think of everything."}},
        {48,
         48,
         {"Grandpa: The gates opened with a sound like an old man getting up.", "Raze: Like you!",
          "Zavud: Left, left, right, left ...",
          "Grandpa: The hedges had not been cut for a hundred years, and neither had the guards."}},
        {49,
         49,
         {"Grandpa: The one large eye had closed, and a chest had dropped out of the sky.",
          "Grandpa: She had now dodged two things that day."}},
        {50,
         50,
         {"Grandpa: With a mirror on her arm she could look anybody in the eye.",
          "Raze: I can see the castle from here!", "Grandpa: So could she. The door was another matter."}},
        {51,
         51,
         {"Grandpa: The castle had more stairs than anybody would want to sweep.",
          "Raze: Her brother's at the top!", "Zavud: Hurry! I mean, he can look after himself. But hurry.",
          "Grandpa: She took two steps at a time."}},
        {52,
         52,
         {"Grandpa: The castle went up and up, and so did she.", "Raze: Her brother's at the top!",
          "Zavud: Hurry! I mean, he can look after himself. But hurry.",
          "Grandpa: She took two steps at a time."}},
        {53,
         54,
         {"Grandpa: And then the King himself got up, horns and all.", "Raze: Shhh! This is the good bit!"}},
        {55,
         55,
         {"Grandpa: The King was beaten, and the whole town was dancing.", "Zavud: Even the Mayor?",
          "Raze: Especially the Mayor."}},
        {56,
         56,
         {"Raze: I can't sleep.", "Zavud: Me neither. Tell us more!",
          "Grandpa: The story is over, little ones.",
          "Grandpa: But I do remember that she had left a few things undone ..."}},
    };
    // Static like the table, because recap hands out a reference, and an ordinary local would be
    // gone when startDialog reads it. Its single text leaves the other slots null, so startDialog
    // hangs endCutScene on it straight away.
    static constexpr Lines Lost{"Grandpa: Hmm, I have lost my place. Never mind! On with the story."};
    const int objective = Game1::Globals->MainQuestObjective;
    // The range is tested first, so a condition is asked only for rows that are in range, and the
    // test for null keeps a row without one from calling a null pointer. The table is constant,
    // but its conditions run anew at each call and see the game as it is then. With objective 18
    // and only the blue gem placed, the first row for 18 fails and the second is taken.
    for (const Recap& recap : Recaps)
      if (objective >= recap.from && objective <= recap.to && (!recap.when || recap.when()))
        return recap.lines;
    // Reached when no row fits. Objectives 15 and 19 have none, nor has anything below 1 or above
    // 56. At 7 both rows ask for a certain sword, so a SwordLevel other than 1 or 2 ends up here
    // too.
    return Lost;
  }
};

SCENE(CS_LoadCutscene);

}  // namespace
