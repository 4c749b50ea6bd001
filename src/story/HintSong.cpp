/*
 * Picks what grandfather says for one playing of the song and hands it line by line to the
 * narrator. GrandpaSongHint asks its sources in a fixed order, from the nearest to the widest: a
 * secret in the current level, a line for that very place, by chance a general tip, and last the
 * state of the main quest. The tellers share one contract: true means that lines have gone to the
 * narrator, false that nothing was said and the next source may be asked. Nothing is remembered
 * here between calls; the choice follows from the level, the player, the progress kept in Globals
 * and the dice.
 */
#include <algorithm>
#include <initializer_list>

#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// What grandfather sings when the heroine plays the song of hints.
namespace hintSong {

// A new kind of secret needs both a test in secretHere and a case in tellOf. Without the case
// tellOf returns false, and the song goes on to less local hints as if nothing were there.
enum Secrets { None, Chest, Wall, Statue, Treasure, Bone, Balloon };

// The answer is a constant true, so that callers can return it directly or hang it behind a
// condition with &&. The lines are then added only if the condition holds, and the value of the
// whole expression says whether anything was told.
bool tell(std::initializer_list<const char*> lines) {
  for (const char* line : lines) Game1::Narrator->AddLine(line);
  return true;
}

// T is deduced from both arguments, so the value must have exactly the element type of the list: a
// string literal looked up in a list of std::string would not compile.
template <class T>
bool has(const std::vector<T>& list, const T& value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

// What is still to be found in this level; of several things the last one.
Secrets secretHere() {
  Secrets secret = None;
  // The list is walked to its end without a break, as a later find overwrites an earlier one. With
  // a chest of frame 0 at the start and a bombable wall at the end the answer is Wall; the order
  // of the tests below has no say in it.
  for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    // Being in the level isn't enough for a chest: its frame must still be 0. The chests that
    // LevelAdjustments puts back as emptied ones get frame 3, for instance.
    if (thing->is("Chest") && thing->Frame == 0) secret = Chest;
    // For walls and buried treasure it is enough to be in the list; no frame is asked for, unlike
    // with the chest and the statue.
    if (thing->is("BombableWall")) secret = Wall;
    if (thing->is("FrogStatue") && thing->Frame == 0) secret = Statue;
    if (thing->is("BuriedTreasure")) secret = Treasure;
    // Many things can be a PickUpItem; the IDNumber tells which ingredient it is, and other
    // ingredients are no secret.
    if (thing->is("PickUpItem") && thing->IDNumber == int(IngredientList::Bones)) secret = Bone;
    // Found teleporters are listed by the name of their level, so the stand counts as a secret
    // until the current level's name is in that list.
    if (thing->is("BalloonStand") && !has(Game1::Globals->Teleporters_Found, Game1::LevelName))
      secret = Balloon;
  }
  return secret;
}

// Each case ends in a return, so none runs on into the next. False comes back for None, which
// sends the caller on to tellOfPlace.
bool tellOf(Secrets secret) {
  switch (secret) {
    case None:
      return false;
    case Chest:
      // The default takes whatever isn't 0 or 1, so each draw tells something and control can't
      // slip into the case for walls.
      switch (Game1::Next(3)) {
        case 0:
          return tell({"Grandpa: Near Raze was a chest with treasure inside.",
                       "Grandpa: What happened to its owner? They probably died.",
                       "Raze: I'll never see treasure chests the same way again..."});
        case 1:
          return tell({"Grandpa: A chest was close by, of that there's no doubt.",
                       "Grandpa: What does it hold? There's only one way to find out!",
                       "Raze: The suspense is terrible! (I hope it will last...)"});
        default:
          return tell({"Grandpa: Not far from Raze was a long-lost treasure chest.",
                       "Grandpa: Did another hero misplace it during their quest?",
                       "Zavud: Who cares? Finders, keepers!"});
      }
    case Wall:
      // A draw of 1 gives the first text, any other the second. The buried treasure below is told
      // in the same way.
      if (Game1::Next(2) == 1)
        return tell({"Grandpa: Raze felt a faint breeze coming from another room.",
                     "Grandpa: To find a way in, she'll need something that goes boom!",
                     "Zavud: Bombs, duh!"});
      return tell({"Grandpa: Raze sensed a nearby wall not quite sturdy or thick.",
                   "Grandpa: Surely something explosive can do the trick!", "Raze: Kabooooooom!"});
    case Statue:
      return tell({"Grandpa: A close-by stone friend asks, would you be so kind.",
                   "Grandpa: As to share some fresh fruit you worked hard to find?",
                   "Raze: Sharing is caring!", "Zavud: *eyeroll*"});
    case Treasure:
      if (Game1::Next(2) == 1)
        return tell({"Grandpa: Treasure was close at hand, but still in the ground.",
                     "Grandpa: Only with a trusty shovel can it be found!",
                     "Raze: I'm so bringing a shovel on our next camping trip!"});
      return tell({"Grandpa: Some secrets are hidden right under our nose.",
                   "Grandpa: Who buried them in the first place? Nobody knows!",
                   "Zavud: Maybe it was that knight with a shovel you guys mentioned in the last story!"});
    case Bone:
      return tell({"Grandpa: An old canyon bone laid nearby in the dust.",
                   "Grandpa: Return it to the archeologist Raze must!",
                   "Raze: I hope she finds all 20 of them!"});
    case Balloon:
      return tell({"Grandpa: The Sky Wizard's balloon flies so high in the sky.",
                   "Grandpa: An undiscovered platform rests somewhere nearby!",
                   "Raze: I wish magic balloons were real, Grandpa. I'd take it to school!"});
  }
  return false;
}

// These hints hang on the name of the level and not on a thing in it. In other levels the answer
// is false and the search goes on.
bool tellOfPlace() {
  const std::string& level = Game1::LevelName;
  if (level == "overworld-21x17-wizHouse.tmx" || level == "forestMaze.tmx")
    return tell({"Grandpa: See the forest maze's path in the stars up high.",
                 "Grandpa: Why not give the Sky Wizard's telescope a try?", "Raze: I love stargazing!"});
  // Exactly level 2 is asked for. With sword level 1 or 3 nothing is said here, and the song falls
  // through to a tip or the story.
  if (level == "overworld-22x16.tmx" && Game1::player->SwordLevel == 2)
    return tell({"Grandpa: The King's Sword is a blade no evil hopes to face.",
                 "Grandpa: Only heroes with great heart can pull it from its resting place!",
                 "Zavud: I bet Raze is too wimpy to take it, haha!",
                 "Raze: Wait 'till she finds enough <R>Quarter <R>Hearts. Then you'll see!"});
  return false;
}

// Something worth knowing, unless she knows it already.
bool tellTip() {
  const Player& player = *Game1::player;
  // There is a single draw. If the condition of the drawn tip fails, no other tip is tried: the
  // function returns false and GrandpaSongHint turns to the story.
  switch (Game1::Next(1, 8)) {
    case 1:
      // The condition has to stand to the left of &&, for tell speaks as soon as it is called.
      // Once Chipmunk_State has left 0 the right side isn't run and not a line is added.
      return Game1::Globals->Chipmunk_State == 0 &&
             tell({"Grandpa: A small, furry ruler from his throne he doth reign.",
                   "Grandpa: In the trees south of <M>Zezovuduz will you find his domain!",
                   "Zavud: Doth?! That word sounds older than you, Grandpa!"});
    case 2:
      // This tip and the next have no condition, so when drawn they are told, however far she has
      // come.
      return tell({"Grandpa: Foes with projectiles can be tricky to slay.",
                   "Grandpa: Rolling is best to dodge out of the way!"});
    case 3:
      return tell({"Grandpa: Count on your shield to block almost any attack.",
                   "Grandpa: Just don't forget to still watch your back!"});
    case 4:
      return !has(player.Inventory, ItemList::Shovel) &&
             tell({"Grandpa: In the <J>Emerald <J>Jungles is a tool that can dig.",
                   "Grandpa: Use it to unearth treasures both small and big!"});
    case 5:
      // The reverse of the shovel's test: that tip says where to find a tool and ends when she has
      // it, this one explains a use of the boomerang and needs it in the inventory.
      return has(player.Inventory, ItemList::Boomerang) &&
             tell({"Grandpa: Use the Boomerang to strike things that you couldn't before.",
                   "Grandpa: Like far away switches, rope ladders, and more!"});
    case 6:
      // This holds for level 2 and everything below it, while tellOfPlace wants exactly 2. At
      // sword level 1 the tip can therefore be told although the place itself stays silent.
      return player.SwordLevel <= 2 &&
             tell({"Grandpa: On the northernmost river is a sword with great might.",
                   "Grandpa: It will lend itself only to a great-hearted knight!"});
    // Takes the draws that have no case of their own, and is told until the song that calls the
    // horse has been learned.
    default:
      return !has(Game1::Globals->Learned_Songs, Globaler::CallHorse) &&
             tell({"Grandpa: A horse stuck in the Jungles with mud to its knees.",
                   "Grandpa: Find the item in the canyonlands temple to save it with ease!"});
  }
}

// The number is MainQuestObjective, written out as plain values, so a change to the numbering of
// the objectives has to be repeated here. A number without a case, such as 25 or 55, adds no line
// and returns false.
bool tellStory(int objective) {
  switch (objective) {
    case 26:
      return tell({"Grandpa: To the canyon temple <B>Raze must go; its door awaits a musical show!",
                   "Zavud: Ohh, so that's why the temple door has a music note on it!",
                   "Raze: Go <B>Raze! Show that temple door how to jam out!"});
    case 27:
      return tell(
          {"Grandpa: A terrible buzzard must our hero fight; its favorite snack? Young little knights!",
           "Raze: That feathered freak has eaten its last meal! Tear him up, <B>Raze!"});
    // Stacked labels let neighbouring steps share one hint: 28 and 29 here, and 52 to 54 further
    // down.
    case 28:
    case 29:
      return tell({"Grandpa: In the canyon temple an ancient being takes rest...",
                   "Grandpa: To seize the second key piece from it will be <B>Raze's next great test!",
                   "Raze: That thing sounds tough...but <B>Raze is the toughest!"});
    case 30:
    case 31:
      return tell({"Grandpa: Northeast to <P>Periwinkle <P>Woods must our hero go next...",
                   "Grandpa: Few ever return from there alive or unhexed!", "Raze: *gulp!*"});
    case 32:
      return tell({"Grandpa: A bridge must be fixed to reach the <P>Periwinkle <P>Woods...",
                   "Grandpa: <B>Raze must go and save Betty as fast as she could!",
                   "Raze: I hope Betty is OK!"});
    case 33:
      return tell({"Grandpa: Betty was saved, and thus the bridge was complete!",
                   "Grandpa: But to survive <P>Periwinkle <P>Woods will be no small feat...",
                   "Zavud: I'd never go into a haunted forest for you, sis. Sorry!",
                   "Raze: 'Cause unlike <B>Raze, you're a scaredy-cat. Hah!"});
    case 34:
      return tell({"Grandpa: In the northwest of <P>Periwinkle <P>Woods the Great Owl takes its rest.",
                   "Grandpa: Seek out his wisdom to learn where you must venture next!",
                   "Zavud: I wonder if he makes that other owl look wimpy!"});
    case 35:
    case 36:
      return tell({"Grandpa: In the southeast of <P>Periwinkle <P>Woods one can find a lone witch.",
                   "Grandpa: Drink her special potion to enter Monsterton in a cinch!",
                   "Raze: Oooh, I can't wait to see what that witch's potion does!"});
    case 37:
      return tell(
          {"Grandpa: In <P>Monsterton <B>Raze must learn a new song; it has the power to awake those who've "
           "slept long!",
           "Raze: I wish we knew that song to wake you up, Grandpa.",
           "Zavud: The Great Owl has got nothing on your super long naps!", "Grandpa: Oh ho ho!"});
    case 38:
      return tell(
          {"Grandpa: In <P>Monsterton <B>Raze learned a new song; it can awaken those who've slept long!",
           "Raze: Do you think the song would work on the Great Owl, Grandpa?",
           "Grandpa: Oh ho ho! Let's find out..."});
    case 39:
      return tell({"Grandpa: In the northeast of <P>Periwinkle <P>Woods is a mansion most haunted!",
                   "Grandpa: Our hero must tread cautiously for the living are unwanted...",
                   "Zavud: Can we just skip this creepy mansion, Grandpa? It's, uh, too scary for <B>Raze!",
                   "Raze: No, it isn't! (I hope...)"});
    case 40:
    case 41:
      return tell({"Grandpa: The mansion's monsters are anything but kind...",
                   "Grandpa: One of the worst has warm blood on his mind!",
                   "Zavud: *gulp* Don't tell me that he's a va...va..."});
    case 42:
    case 43:
      return tell({"Grandpa: The final key piece feels closer with the defeat of Vlad...",
                   "Grandpa: At the end of the mansion awaits its owner most mad!",
                   "Raze: What kind of person owns a mansion this creepy...? *gulp*"});
    case 44:
      return tell(
          {"Grandpa: <B>Raze had the three key pieces, and for that, she was happy! Perhaps the Blacksmith "
           "could forge them together in a snap...py.",
           "Zavud: Snappy?! Is that some kind of special nap only old people take?",
           "Grandpa: Oh ho ho, how'd you know?... *cough*", "Raze: Hurry back to <M>Zezovuduz, <B>Raze!"});
    case 45:
      return tell(
          {"Grandpa: The Blacksmith pointed <B>Raze home to restore the old key; can Grandma help rebuild "
           "it? Soon we shall see!",
           "Zavud: There's something sus about that grannie, that's for sure!",
           "Raze: No one says sus anymore, bro."});
    case 46:
      return tell(
          {"Grandpa: For Grandma to help, north of home they must meet! <B>Raze was anxious to get there; "
           "she could feel her heartbeat!",
           "Raze: Me too! I always knew Grandma would help <B>Raze sooner or later.",
           "Zavud: Suuuure ya did!"});
    // Two calls of tell follow one another, and their lines are heard in that order: three lines
    // in English, two in other languages. The result of the first may be dropped because the
    // second returns true anyway.
    case 47:
      // Only the English storyteller begins with this line.
      if (Game1::Language == English)
        tell(
            {"Grandpa: At long last, the magic key was made whole; opening the <R>Labyrinth west of the "
             "graveyard was <B>Raze's next goal."});
      return tell({"Raze: You're so close, <B>Raze! Find the <R>Labyrinth entrance!",
                   "Zavud: Yeah, close to getting another butt-kicking from <D>Zavud the Crusher!"});
    case 48:
      return tell({"Grandpa: <B>Raze opened the <R>Labyrinth! What traps and trouble will she find?",
                   "Grandpa: Can she reach the <R>Minotaur <R>King's castle without losing her mind?",
                   "Zavud: I bet I could find the end, Grandpa. I'm a pro at mazes.",
                   "Raze: You can't even do the ones on the back of cereal boxes, tee hee!"});
    case 49:
      return tell(
          {"Grandpa: In the depths of the maze is a mean one-eyed beast; will he forfeit his treasure "
           "freely? Not in the least!",
           "Raze: I guess <B>Raze's gonna have to poke his big eyeball out!", "Zavud: Grooooooss!"});
    case 50:
      return tell(
          {"Grandpa: North of the <R>Labyrinth town, the <R>Minotaur <R>King lies in wait; if <B>Raze fails "
           "to defeat him, what will be <D>Zavud' fate?",
           "Raze: She's come too far to let that horned jerk win!", "Zavud: (You can do it, <B>Raze...)"});
    case 51:
      return tell(
          {"Grandpa: To the top of the fortress <B>Raze must climb; can our hero save her brother? Is there "
           "still time?",
           "Zavud: Pshh, maybe it's <D>Zavud who saves her in the end! You never know..."});
    case 52:
    case 53:
    case 54:
      return tell(
          {"Grandpa: <B>Raze felt she was near the end of her quest; defeating the <R>Minotaur <R>King would "
           "require her best!",
           "Raze: I hope <B>Raze is strong enough to win, Grandpa!", "Grandpa: Oh ho ho, me too!"});
    case 56:
      return tell({"Grandpa: Thanks to the <B>Hero <B>of <B>Zezovuduz, the Minotaur King was no more!",
                   "Grandpa: But for <B>Raze, there were more secrets to find and places to explore!",
                   "Raze: Woohoo! I'm so glad there's still more to the story!", "Zavud: Yeaaaaah!"});
  }
  return false;
}

}  // namespace hintSong

void Globaler::GrandpaSongHint() {
  using namespace hintSong;
  // The || stops at the first teller that has spoken, so the lines of two sources are not mixed.
  // In overworld-22x16 with sword level 2 and a secret still to be found, the secret is told and
  // the King's Sword is passed over.
  if (tellOf(secretHere()) || tellOfPlace()) return;
  // The coin is tossed first, and a tip is drawn only if it shows 1. A tip that doesn't apply, say
  // the one on the shovel when she owns it, leaves the way free for the story.
  if (Game1::Next(2) == 1 && tellTip()) return;
  // In the tavern an explanation of the song itself takes the place of the story. A secret or a
  // tip still goes before it.
  if (Game1::LevelName == "orrin-tavern.tmx")
    Game1::Narrator->AddLine(
        "Grandpa: If something is close but hidden nearby; play this song and a hint I'll provide.", 12);
  else
    tellStory(MainQuestObjective);
}
