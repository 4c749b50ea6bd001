/*
 * Runs the witch's three lessons, with Witch_State remembering how far the player has got. The
 * first starts in the constructor and goes from step to step as far as the pot; there it stops,
 * and Update picks it up again once a new health potion is in the inventory. The later lessons
 * start from the steps registered at the end, share moveToSpots, and part again by the state,
 * which must therefore be set before that call. Whatever locks the player along the way has to be
 * undone by a lesson's last step.
 */
#include "core/effects/Items.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/GUI.h"
#include "state/Globaler.h"

namespace {

// Three lessons in brewing: the first by itself as she comes in, the others when she asks for them.
class CS_WitchHut final : public CutScene {
 public:
  CS_WitchHut() {
    // resumeDialog sets the state to 2 once the potion is brewed, so leaving before that starts
    // the lesson afresh.
    if (story().Witch_State > 1) return;
    eachThing("NPC_2", [](LevelObject& witch) {
      witch.Position = {512, 0, 292};
      // One way point keeps her in place, and cutsceneOver sets both values back, to 3 and 0.
      Level::set(witch, "NPC2totalWayPoints", "1");
      Level::set(witch, "disablePlayerInteraction", "999999");
    });
    sendPlayer(raze().Position + Vector3{0, 0, -92}, facing::Up);
    raze().Se = SpriteEffects::None;
    after(0.5f, &CS_WitchHut::youAreLate);
  }

  // Only a potion that she brews here ends the lesson.
  void Update(GameTime time) override {
    // The talk waits until she has lowered the potion, or its lines would come up over the pickup
    // pose.
    const bool holdsItUp = raze().CurrentAnimation == Animations::GetItem || raze().PuppetMode;
    if (isBrewing && potions() > potionsBefore && !holdsItUp) resumeDialog();
    CutScene::Update(time);
  }

  // --- The end of the first lesson
  void AboutTheTroll() {
    story().Witch_State = KnowsTheJuice;
    says("Witch: Oh Gruff, he's the worst. Don't worry, he doesn't eat humans.");
    says(
        "Witch: What!? He's sick again!? <R>Nomnom <R>Juice is just a basic <R>Health <R>Potion like the one "
        "you just made!");
    says(story().BorrowedJar ? "Witch: See you next time! And don't forget to bring my <B>bottle back!"
                             : "Witch: See you next time!",
         &CS_WitchHut::cutsceneOver);
  }
  void NoImGood() {
    says(story().BorrowedJar ? "Witch: Great! See you next time. And don't forget to bring my <B>bottle back!"
                             : "Witch: Great! See you next time.",
         &CS_WitchHut::cutsceneOver);
  }

  // --- The second lesson
  void ReturnTheBottle() {
    // Without a bottle nothing changes, neither the state nor her controls, so she can come back
    // and ask again.
    if (!has(ItemList::Jar_Empty))
      return says("Witch: You don't have an <B>empty <B>bottle in your inventory.");
    raze().RemovePlayerControls = true;
    raze().RemoveItem(ItemList::Jar_Empty, true);
    after(2, &CS_WitchHut::continueLesson);
  }
  // This way in takes no bottle, so it must set the state itself before moveToSpots reads it.
  void continueLessonB() {
    story().Witch_State = SecondLesson;
    raze().RemovePlayerControls = true;
    says("Witch: Hello again. Are you back for your second lesson? Let us continue.",
         &CS_WitchHut::moveToSpots);
  }
  void continueLesson1b() {
    raze().RemovePlayerControls = true;
    says("Witch: Open your textbook and turn to page three... Wait, where's your alchemy book?");
    says("Witch: I thought we discussed this during our last lesson; always come prepared!");
    says(
        "Witch: For today's lesson we will learn a potion very important to a witch who fancies herself a "
        "warrior.");
    says("Witch: Or sometimes a witch's business might put her in an undesirable situation.");
    says("Witch: Drink this potion down and double the damage of your sword strikes for a short time.");
    // No next method is named here: her controls stay off until continueLesson2, a step of its
    // own, gives them back.
    say("Witch: Combine a <B>Water <B>Drop, <I>Willowbloom, <P>Skyorrin, and <G>Melon.",
        "newRecipe_doubleDamage");
  }
  void continueLesson2() {
    raze().RemovePlayerControls = false;
    story().Witch_State = 6;
    walksAbout();
    says("Witch: That's all for today's lesson. Next time we'll learn all about something else.");
  }

  // --- The third lesson
  void PayCourseFee() {
    // The result of pay doubles as the lock: if she paid, her controls go off for the lesson; if
    // not, they are on again and only the refusal is said.
    raze().RemovePlayerControls = pay(150);
    if (!raze().RemovePlayerControls)
      return says("Witch: Come back when you have the 150 gold. The final lesson is a good one.");
    after(1, &CS_WitchHut::continueLesson3);
  }
  void continueLesson3b() {
    raze().RemovePlayerControls = true;
    says("Witch: Our final lesson is a very powerful potion. Be very careful when using it.");
    says("Witch: In the wrong hands, this potion could cause unimaginable damage.");
    says("Witch: For our final lesson, we will learn how to move extremely fast.");
    says("Witch: So fast that it's going to appear as though everything around you is moving slowly.");
    say("Witch: Combine a <P>Darkroot, <G>Snailshell, <R>Red <R>Mushroom, and <B>Bluefin.",
        "newRecipe_slowTime");
  }
  void continueLesson4() {
    raze().RemovePlayerControls = false;
    story().Witch_State = 10;
    walksAbout();
    says("Witch: That's all the lessons I have to teach you. You are now a full-fledged witch.");
  }

 private:
  // The ends of the lessons write 2, 6 and 10 as plain numbers. Only two tests are made here:
  // above 1 in the constructor, and SecondLesson in moveToSpots.
  enum { KnowsTheJuice = 3, SecondLesson = 5, ThirdLesson = 8 };  // of Witch_State

  static Globaler& story() { return *Game1::Globals; }
  static Player& raze() { return *Game1::player; }
  static int potions() {
    return int(std::count(raze().Inventory.begin(), raze().Inventory.end(), ItemList::Jar_Health));
  }

  // --- The first lesson
  void youAreLate() {
    says("Witch: Well, it's about time! You are exceptionally late, my dear.", &CS_WitchHut::lookLeftRight);
  }
  void lookLeftRight() {
    // All three waits count from this moment: she turns at 0.5, turns back at 1.5, and the witch
    // goes on at 2.5.
    tweener.after(0.5f).then(this, [] {
      posePlayer(4, 0);
      raze().Se = SpriteEffects::FlipHorizontally;
    });
    tweener.after(1.5f).then(this, [] { raze().Se = SpriteEffects::None; });
    after(2.5f, &CS_WitchHut::comeIn);
  }
  void comeIn() {
    // Update takes PuppetMode for holding something up, so while it stayed on, the brewed potion
    // would not end the lesson.
    raze().PuppetMode = false;
    says("Witch: Come in, come in; we're already behind. Let's get started immediately.",
         &CS_WitchHut::walkUp);
  }
  void walkUp() {
    raze().MoveToPosition(raze().Position + Vector3{0, 0, -72}, facing::Up);
    after(1, &CS_WitchHut::alchemy101);
  }
  void alchemy101() {
    says(
        "Witch: Welcome to Alchemy 101 - An Introduction to Potion Making and Other Magical Food and Drink.");
    says(
        "Witch: When brewing a potion, first thing you will need is a pot. Any pot will do... like this "
        "one.");
    says("Witch: You will also need <R>4 <R>ingredients, and any 4 ingredients will not do!");
    says(
        "Witch: The easiest potion to make, and the one we will be learning today, is the <R>Health "
        "<R>Potion.");
    says("Witch: All you need is an <R>Apple, <R>Mushroom, <G>Clover, and <I>Tulip.",
         &CS_WitchHut::giveApples);
  }
  void giveApples() {
    using enum IngredientList;
    for (IngredientList thing : {Tulip, Clover, Mushroom, Apple}) {
      // A reference into her bag: with 5 apples it is set to 0, the gift makes it 1, and adding
      // the 5 back makes 6.
      int& count = raze().Items_Count[int(thing)];
      const int before = std::exchange(count, 0);  // the notice tells what is new
      raze().GiveIngredient(thing, 1, false);
      count += before;
    }
    Game1::Gui->AddGuiTicker(NewRecipe, 1);
    std::vector<ItemList>& known = story().Learned_Potions;
    // The lesson can be started over, and would then list the recipe twice.
    if (!isIn(known, ItemList::Jar_Health)) known.push_back(ItemList::Jar_Health);
    after(1.5f, &CS_WitchHut::DidYouBring);
  }
  void DidYouBring() {
    says("Witch: Did you bring an <B>empty <B>bottle?");
    // Settled before giveJar, since afterwards she has a bottle either way. Both endings read it
    // to remind her of the loan.
    story().BorrowedJar = !has(ItemList::Jar_Empty);
    if (!story().BorrowedJar) {
      says("Witch: Great! I'm glad someone read the course syllabus. Let's proceed.");
      return toThePot();
    }
    says("Raze: ...");
    says("Witch: It was written in bold letters on the front page of the course syllabus!");
    says(
        "Witch: Here, you may borrow one of my <B>bottles today, but please bring it back for our next "
        "lesson.",
        &CS_WitchHut::giveJar);
  }
  void giveJar() {
    raze().GiveItem(ItemList::Jar_Empty, true);
    after(1.5f, &CS_WitchHut::toThePot);
  }
  void toThePot() {
    says("Witch: Interact with the pot and add the 4 ingredients.", &CS_WitchHut::interactWithPot);
  }
  void interactWithPot() {
    releasePlayer();
    // She has her controls again, but only to interact: she can neither walk nor turn until
    // cutsceneOver.
    raze().LockDirection = raze().LockPosition = raze().OnlyInteract = true;
    Game1::Alchemyer->ForceHealthPotion = isBrewing = true;
    // Taken as the brewing starts, so potions she brought do not count: with 2 in the bag, the
    // third ends the lesson.
    potionsBefore = potions();
  }
  void resumeDialog() {
    // Cleared first, or Update would call this again on the next frame.
    isBrewing = Game1::Alchemyer->ForceHealthPotion = raze().OnlyInteract = false;
    raze().RemovePlayerControls = true;
    story().Witch_State = 2;
    says("Witch: Well, well! At least you're a quick learner. The potion looks fantastic.");
    const char* anyQuestions = "Witch: That concludes our first lesson. Unless you have any questions?";
    if (objective() >= Globaler::jungles_talkToWitch)
      return ask(anyQuestions, "witchAnyQuestions", "Gruff the troll", "No, I'm good");
    says(anyQuestions);  // she hasn't met him yet
    NoImGood();
  }
  void cutsceneOver() {
    if (story().advance(Globaler::jungles_talkToWitch, Globaler::jungles_giveGruffJuice)) updateMap();
    // The locks on place and direction from interactWithPot last until here, so both endings have
    // to pass through.
    raze().LockDirection = raze().LockPosition = raze().RemovePlayerControls = false;
    eachThing("NPC_2", [](LevelObject& witch) {
      Level::set(witch, "NPC2totalWayPoints", "3");
      Level::set(witch, "disablePlayerInteraction", "0");
    });
  }

  // --- The others
  void continueLesson() {
    story().Witch_State = SecondLesson;
    says("Witch: Ah, thank you. Let us continue.", &CS_WitchHut::moveToSpots);
  }
  void continueLesson3() {
    story().Witch_State = ThirdLesson;
    says("Witch: Ah, thank you. Let us continue.", &CS_WitchHut::moveToSpots);
  }
  void moveToSpots() {
    // She stops 116 from the middle on the side where she already is, and faces inwards; standing
    // exactly in the middle counts as right. The Y of the map's centre serves as her Z.
    const bool left = raze().Position.X < mapCenter.X;
    raze().MoveToPosition({mapCenter.X + (left ? -116.f : 116.f), 0, mapCenter.Y + 56},
                          left ? facing::Right : facing::Left);
    eachThing("NPC_2", [](LevelObject& witch) {
      steps::NPC_2::GoOn(witch);
      Level::set(witch, "disablePlayerInteraction", "3000");
      // With all three points on one spot she ends up there whichever is next. walksAbout later
      // moves the second and third apart again, but leaves their Y at 300.
      for (const char* point : {"NPC2wayPointPos1", "NPC2wayPointPos2", "NPC2wayPointPos3"}) {
        Level::set(witch, std::string(point) + "X", "508");
        Level::set(witch, std::string(point) + "Y", "300");
      }
    });
    after(1, story().Witch_State == SecondLesson ? &CS_WitchHut::continueLesson1b
                                                 : &CS_WitchHut::continueLesson3b);
  }
  // Behind her pot nobody can speak to her.
  static void walksAbout() {
    eachThing("NPC_2", [](LevelObject& witch) {
      Level::set(witch, "NPC2wayPointPos2X", "736");
      Level::set(witch, "NPC2wayPointPos3X", "288");
    });
  }

  bool isBrewing = false;
  int potionsBefore = 0;  // that she had when she began
};

SCENE(CS_WitchHut);

}  // namespace

SCENE_STEP(CS_WitchHut, AboutTheTroll);
SCENE_STEP(CS_WitchHut, NoImGood);
SCENE_STEP(CS_WitchHut, ReturnTheBottle);
SCENE_STEP(CS_WitchHut, continueLessonB);
SCENE_STEP(CS_WitchHut, continueLesson1b);
SCENE_STEP(CS_WitchHut, continueLesson2);
SCENE_STEP(CS_WitchHut, PayCourseFee);
SCENE_STEP(CS_WitchHut, continueLesson3b);
SCENE_STEP(CS_WitchHut, continueLesson4);
