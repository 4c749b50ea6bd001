/*
 * Runs a tavern with two stories that share the scene but not their saved states. The bard's goes
 * from bardDialog through a music lesson, in which the scene and its SongLesson hand control to
 * and fro by callbacks, to goPlayer. The sleeper's starts in the constructor, which swaps a
 * villager for a puppet in bed, and goes on when wakeUp is called. The constructor also decides
 * whether the guests of the final feast are here.
 */
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "objects/characters/Talker.h"
#include "story/scenes/SongLesson.h"

namespace {

// The tavern of Zezovuduz. The bard knows a song for whoever has brought an instrument, and Rumple sleeps off
// the search for a treasure. When all is over, everybody celebrates here.
class CS_SleepyTavern final : public CutScene {
 public:
  CS_SleepyTavern() {
    bard->play("holdHarp");
    bard->listens(149);
    // With the story over, the guests stay and a line is run after a second. At any other time
    // they are removed.
    if (objective() == Globaler::over)
      tweener.after(1).then(this, [] { DialogLibrary::RunLine(180); });
    else
      sendGuestsHome();
    if (Game1::Globals->sleepyManState == 0) putRumpleToBed();
  }

  void Update(GameTime time) override {
    // The lesson is a plain member, so it moves on and draws its sheet just because the scene
    // passes these calls to it.
    lesson.Update(time);
    CutScene::Update(time);
  }
  void OverlayDraw(SpriteBatch& batch) override { lesson.drawSheet(batch); }

  void bardDialog() {
    int& state = Game1::Globals->ZezovuduzBard_State;
    if (state > 1) return says("Bard: No, thank you! And mind the beer. It's mine.");
    // Read before the state is changed below, or the first greeting would never be heard. State 1
    // means that they have met, 2 that he has offered the lesson.
    const bool first = state == 0, guitar = has(ItemList::Guitar);
    state = 1;
    if (!guitar && !has(ItemList::Accordian))
      return says(first ? "Bard: Hello, <B>Raze! I'm on my break. I've been on it since the festival."
                        : "Bard: My fingers need their rest. Look at them! They're asleep.");
    state = 2;
    Game1::player->RemovePlayerControls = true;
    // With both instruments on her, the guitar is the one he speaks of.
    says(guitar ? "Bard: <B>Raze! Is that a guitar? Those are like harps, but for people with friends!"
                : "Bard: <B>Raze! Is that an accordion? I thought somebody had sat on a cat!");
    says("Bard: I know a song that could help you on your way. Sit down. I'll teach you!",
         &CS_SleepyTavern::makeRoom);
  }

  // --- She has played the song that wakes the dead
  void wakeUp() {
    Game1::Globals->sleepyManState = 1;
    Game1::player->RemovePlayerControls = true;  // or she could still speak to the bard
    wakes();
    Game1::player->lookAt(sleepyGuy->getPosition());
    sleepyGuy->isNPC = false;
    sleepyGuy->play("idleDown");
    sleepyGuy->jump();
    sleepyGuy->bounce();
    after(1, &CS_SleepyTavern::tellsHisDream);
  }

 private:
  // Boaster follows Listeners and is 182.
  enum Guests { Listeners = 181, Boaster, Mayor = 322 };

  static void sendGuestsHome() {
    eachThing("NPC_2", [](LevelObject& person) {
      // A villager who is no Talker gives null here and stays.
      const auto* guest = dynamic_cast<const Talker*>(&person);
      if (guest && (guest->has(Listeners) || guest->has(Boaster) || guest->has(Mayor))) person.Alive = false;
    });
  }
  void putRumpleToBed() {
    eachThing("NPC_2", [this](LevelObject& person) {
      // Just the villager with this number is replaced. If the level has none, sleepyGuy stays
      // null and nobody is put to sleep, so wakeUp must not be called then.
      if (person.IDNumber != 71) return;
      person.Alive = false;
      sleepyGuy = puppet("npc72", {260, 0, 276});
      sleepyGuy->play("asleep");
      sleepyGuy->Zdepth += 120;  // on the bed
      sleepyGuy->Size = {26, 44};
      sleepyGuy->listens(144);
    });
    if (sleepyGuy) sleeps({300, 0, 244});
  }
  void tellsHisDream() {
    // The controls that wakeUp took come back before he speaks, as no step follows these lines
    // that could do it. He can be spoken to again as well.
    Game1::player->RemovePlayerControls = false;
    sleepyGuy->isNPC = true;
    Game1::Dialoger->speaker = sleepyGuy->getPosition();
    says("Rumple: Aaaah! I feel so fresh! What year is it? Don't tell me.");
    says("Rumple: I dreamt of the treasure again. The one that I've never found.");
    says(
        "Rumple: I followed the directions to the letter. I've dug a hundred holes! I fell into most of "
        "them.");
    says("Rumple: My back's had enough. You can have them. The directions, I mean. The holes are all over.");
    says("Rumple: Start in front of the giant sword, in the <R>West.");
    says("Rumple: Go <R>North, until you come to three big rocks.");
    says("Rumple: From the rocks follow the road <R>East. Dig at the big tree with flowers at its foot!");
    says("Rumple: And tell me if you find anything! Even if it's only my hat.");
    if (!has(ItemList::Shovel))
      says("Rumple: You'll need a <R>Shovel, of course. Don't use a spoon. I've tried.");
  }

  // --- The lesson
  void makeRoom() {  // else her instrument would hide his
    // To the bard's right, at x 646, since he stands at 516. The lesson starts when she has got
    // there.
    leadPlayer(bard->getPosition() + Vector3{130, 0, 0}, facing::Left);
    Game1::player->completion = {this, &CS_SleepyTavern::startLesson};
  }
  void startLesson() {
    // The music stays off for the whole lesson, until goPlayer calls for it again.
    Game1::SwitchBGMusic("stop", 0.02f, 1);
    SongLesson::takeInstrument();
    // From here the lesson calls back at the end of each part: he plays the four notes, she tries
    // them in herTurn, and learntLesson has the song performed before he says goodbye.
    lesson.demonstrate(*bard, {1, 4, 3, 2}, {this, &CS_SleepyTavern::lessonTwo});
  }
  void lessonTwo() {
    bard->play("holdHarp");
    says("Bard: Your turn! From the bottom to the top.", &CS_SleepyTavern::herTurn);
  }
  void herTurn() { lesson.letHerTry({this, &CS_SleepyTavern::learntLesson}); }
  void learntLesson() { lesson.perform({this, &CS_SleepyTavern::finishBardDialog}, 7000, true); }
  void finishBardDialog() {
    says("Bard: With a song like that you'll find all kinds of useful things. I once found a sandwich.",
         &CS_SleepyTavern::goPlayer);
  }
  void goPlayer() {
    bard->play("holdHarp");
    // Ends the hold on her that began in bardDialog, so each way through the lesson has to come
    // out here.
    releasePlayer();
    Game1::SwitchBGMusic();
  }

  SongLesson lesson{Globaler::GrandpaHint};
  Puppet* bard = puppet("bard", {516, 0, 136});
  Puppet* sleepyGuy = nullptr;
};

SCENE(CS_SleepyTavern);

}  // namespace

SCENE_STEP(CS_SleepyTavern, bardDialog);
SCENE_STEP(CS_SleepyTavern, wakeUp);
