/*
 * Plays a talk between two puppets in a dungeon as one chain of callbacks. The constructor poses
 * the puppets behind a black screen and starts the narration; after that a step sets animations,
 * sounds and tweens, and hands the next step to its last line of speech, to a timer or to the end
 * of a tween. The steps share the puppets and the tweener, so a step finds the puppets where the
 * one before left them. The last step moves the story on and leaves for the overworld map.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

// Meanwhile, in the dungeons of the Minotaur King: he has an offer for a boy who wants a room of his own.
class CS_ZavudJail final : public CutScene {
 public:
  // The puppets are fields with initializers, so they exist before this body runs, although they
  // are declared at the bottom of the class. The first two narrated lines name no next step; the
  // third does, so fadeInScene waits for the whole opening.
  CS_ZavudJail() {
    hidePlayer();
    zavud->play("dead");
    lock->play("shut");
    goblinKing->play("idleUp");
    goblinKing->showShadow = 2;
    narrates(3, "Zavud: Enough about <B>Raze and her moldy dead guy sword, Grandpa!");
    narrates(3,
             "Zavud: I wanna know what's going on with the <A>Minotaur <A>King and me! I bet his castle is "
             "awesome.");
    narrates(13,
             "Grandpa: Oh ho, well... meanwhile, far away in the dungeons of the <A>Minotaur <A>King's "
             "palace...",
             &CS_ZavudJail::fadeInScene);
    focusCameraOnTarget({640, Game1::ScreenHeight / 2 + 28}, 0);
    // Black goes from 1 to 1 in no time here, so it covers the scene at once and stays.
    // fadeInScene takes it from 1 to 0 over 2, and fadeOut from 0 to 1 over 3.
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 1, 0);
    goOrb();
  }

 private:
  void goOrb() {
    orb->play("glow");
    orb->showShadow = 3;
    // From its starting height of 70 the orb climbs to 100 and sinks back, 1.5 for each way. The
    // tween is endless, so no step may wait for it.
    tweener.tween(orb, 1.5f).to(orb->myY, 100).reflect().forever();
  }
  void fadeInScene() {
    Game1::fadeController->flashScreen(Color::Black, {this, &CS_ZavudJail::talkKing}, 1, 0, 2);
  }

  // --- Through the bars
  void talkKing() {
    goblinKing->bounce();
    goblinKing->play("talkUp");
    Game1::playSoundCue(cue::Roar);
    says("Minotaur King: Wake up!!", &CS_ZavudJail::getUpZavud);
  }
  void getUpZavud() {
    zavud->jump();
    zavud->showShadow = 1;
    zavud->play("jump", "idleDown");
    goblinKing->play("idleUp");
    says("Minotaur King: Hello, <D>Zavud. I apologize for these temporary barbaric accommodations.");
    says("Minotaur King: It is a pleasure to meet you formally. I am... the <A>Minotaur <A>King!");
    says("Zavud: I know who you are! Let me outta here!", &CS_ZavudJail::gkLaugh);
  }
  void gkLaugh() {
    goblinKing->play("laughUp");
    says("Minotaur King: That's what I'm here to do. But when I open your cell, where will you go?");
    says("Zavud: Home, duh. <B>Raze must feel really bad for what she did. She owes me big time!");
    says("Minotaur King: Is that what you think? I'm not so sure she cares at all.");
    says("Minotaur King: She made the wish, did she not? She sent you here... with me!",
         &CS_ZavudJail::zavudJumpBack);
  }
  void zavudJumpBack() {
    goblinKing->play("idleUp");
    // The target is reckoned from where he stands as the step begins: 280 - 20 = 260. zavudWalk
    // goes to a fixed Z, so this retreat doesn't shift it.
    tweener.tween(zavud, 1).to(zavud->myZ, zavud->myZ - 20);
    zavud->jump();
    says("Zavud: Well, yeah, but-", &CS_ZavudJail::jumpGk);
  }
  void jumpGk() {
    goblinKing->jump();
    goblinKing->play("talkUp");
    Game1::playSoundCue(cue::Roar);
    says("Minotaur King: She hasn't even tried to save you, has she? I don't think she feels bad at all.");
    says(
        "Minotaur King: Don't you see, <D>Zavud? Your sister remembered something - she was happier before "
        "you were born.",
        &CS_ZavudJail::goNarrs);
  }
  void goNarrs() {
    narrates(1, "Zavud: Oof, that stings...");
    narrates(11, "Raze: Hee hee, keep going, Grandpa!", &CS_ZavudJail::talkZavud);
  }
  void talkZavud() {
    zavud->jump();
    goblinKing->play("idleUp");
    says("Zavud: That's not true-", &CS_ZavudJail::gKingLaugh);
  }
  void gKingLaugh() {
    goblinKing->bounce();
    goblinKing->play("laughUp", "idleUp");
    says(
        "Minotaur King: Without you, she gets Grandma to herself. She doesn't have to share. She gets all "
        "the "
        "attention.");
    says("Minotaur King: Why not stay with me? I won't hurt you. In fact, you'll be quite important here.",
         &CS_ZavudJail::talkZavud2);
  }
  void talkZavud2() {
    zavud->bounce();
    says("Zavud: Really? Does that mean I'd get my own room and stuff?", &CS_ZavudJail::openDoor);
  }

  // --- The cell is open
  void openDoor() {
    goblinKing->play("talkUp");
    after(0.4f, &CS_ZavudJail::lockSprings);
  }
  void lockSprings() {
    Game1::playSoundCue("chestOpen");
    Game1::makeParticleExplosion(lock->getPosition(), Color::Violet, 20, 5, 0.5f);
    lock->play("open");
    // Sideways and down are separate tweens because the bounce belongs to the fall alone. The lock
    // goes from {486, 46, 430} to {440, 0, 490}.
    tweener.tween(lock, 0.5f).to(lock->myX, 440).to(lock->myZ, 490);
    tweener.tween(lock, 0.5f).to(lock->myY, 0).ease(Ease::BounceOut);
    after(0.4f, &CS_ZavudJail::doorSlides);
  }
  void doorSlides() {
    // The door slides 112 to the right, from 504 to 616. BackOut carries it a little past the mark
    // and back, and the crash in doorIsOpen waits for the end of the tween.
    tweener.tween(cellDoor, 0.8f)
        .to(cellDoor->myX, 616)
        .ease(Ease::BackOut)
        .then(this, &CS_ZavudJail::doorIsOpen);
  }
  void doorIsOpen() {
    Game1::playSoundCue("doorShut_2");
    Game1::Camera->Shake(12, 0.97f);
    says("Minotaur King: Of course! You can have those things and many more...");
    says("Minotaur King: ...as my <A>Minotaur <A>Prince! Heir to my throne!", &CS_ZavudJail::zavudWalk);
  }
  void zavudWalk() {
    zavud->play("runDown");
    goblinKing->play("idleUp");
    // Fifteen steps at 0.2 make about 3, the length of the three legs of his walk at 1 each, so
    // goesToKing has no sound to stop.
    tweener.after(0.2f).repeat(15).begins(this, [] { Game1::playSoundCue(cue::HurriedFeet); });
    // X 512 lies in the gap that the door left at 504. He has to be in line with it before
    // leavesCell takes him straight down past the door's Z of 428.
    tweener.tween(zavud, 1).to(zavud->myX, 512).to(zavud->myZ, 332).then(this, &CS_ZavudJail::leavesCell);
  }
  void leavesCell() { tweener.tween(zavud, 1).to(zavud->myZ, 492).then(this, &CS_ZavudJail::goesToKing); }
  void goesToKing() {
    zavud->play("runRight");
    goblinKing->play("idleDown");
    tweener.tween(zavud, 1).to(zavud->myX, 608).then(this, &CS_ZavudJail::talkZavud1);
  }
  void talkZavud1() {
    zavud->bounce();
    zavud->play("idleRight");
    says("Zavud: <A>Minotaur <A>Prince, huh? I guess I can stay for a while!", &CS_ZavudJail::gkTalk1);
  }
  void gkTalk1() {
    goblinKing->play("laugh");
    goblinKing->bounce();
    Game1::playSoundCue(cue::KingLaughs);
    says("Minotaur King: Marvelous! Ahahahahaha!", &CS_ZavudJail::fadeOut);
  }

  // --- Back to Raze
  void fadeOut() {
    Game1::SwitchBGMusic("stop", 0.005f, 1);
    Game1::fadeController->flashScreen(Color::Black, {this, &CS_ZavudJail::narrGo}, 0, 1, 3);
  }
  void narrGo() {
    narrates(13, "Grandpa: Ah, but <B>Raze was looking for <D>Zavud!");
    narrates(13,
             "Grandpa: With royal weapons in hand, she began heading <R>Southeast, towards the <J>Emerald "
             "<J>Jungles.",
             &CS_ZavudJail::loadMap);
  }
  void loadMap() {
    // The bridge scene tests for this story step in its constructor, so it is set before the map
    // change is asked for.
    Game1::Globals->reach(Globaler::jungles_talkToGruff);
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::FadeAlpha = 255;
    Game1::leaveFor("overworld-20x18.tmx", 1, Game1::FadeNewDoorType);
    // This ending does not go through releasePlayer, so the flag is cleared by hand.
    Game1::player->RemovePlayerControls = false;
  }

  // Positions are X, height and Z. The steps move to fixed coordinates laid out around these, so a
  // puppet that starts elsewhere needs its targets changed too.
  Puppet* cellDoor = puppet("cellDoor", {504, 0, 428});
  Puppet* lock = puppet("cellLock", {486, 46, 430});
  Puppet* goblinKing = puppet("goblinKing", {748, 0, 488});
  Puppet* zavud = puppet("zavud", {640, 0, 280});
  Puppet* orb = puppet("goblinOrb", {832, 70, 512});
};

SCENE(CS_ZavudJail);

}  // namespace
