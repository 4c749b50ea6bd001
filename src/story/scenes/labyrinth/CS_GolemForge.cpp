/*
 * Plays a scene without the player: she is hidden and locked in the constructor, and puppets act
 * out a walk, a talk, a forging and a blow. Control passes by callbacks, from a finished tween,
 * line or wait to the next method, while Update keeps the soldiers and the base class going. The
 * screen is black at both ends, and loadMap, the last step, moves the objective on, gives the
 * controls back and leaves the map, so the chain must reach it.
 */
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/things/Find.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "story/scenes/Soldiers.h"
#include "story/scenes/labyrinth/GolemForge.h"

namespace {

// Elsewhere, the Minotaur King has a present for Zavud. It is a stick, at first.
class CS_GolemForge final : public GolemForge {
 public:
  CS_GolemForge() {
    work = stick;
    // The orb sways between its starting 78 and 100 without end. This touches only myY, so the
    // walk in fadeIn can move the orb along the other two axes meanwhile.
    tweener.tween(orb, 1.5f).to(orb->myY, 100).reflect().forever();
    // Full black is held while the camera is set in no time at all; fadeIn then takes the black
    // from 1 to 0.
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 1, 0);
    hidePlayer();
    Game1::player->RemovePlayerControls = true;
    zavud->play("runUp");
    zavud->showShadow = 1;
    goblinKing->play("runUp");
    goblinKing->showShadow = 2;
    orb->play("glow");
    orb->showShadow = 3;
    mino->play("idleBandage");
    mino->showShadow = 1;
    focusCameraOnTarget({centerX, 736}, 0, {this, &CS_GolemForge::fadeIn});
  }

  void Update(GameTime time) override {
    soldiers.fidget(time);
    GolemForge::Update(time);
  }

 private:
  // --- A walk among friends
  void fadeIn() {
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 0, 1);
    focusCameraOnTarget({centerX, 484}, 4);
    // Three walks of 4 seconds run side by side: the king and Zavud both cover 258 in Z, and only
    // Zavud's, listed last, carries the scene on.
    tweener.tween(goblinKing, 4).to(goblinKing->myX, 832).to(goblinKing->myZ, 592);
    tweener.tween(orb, 4).to(orb->myX, 900).to(orb->myZ, 624);
    tweener.tween(zavud, 4).to(zavud->myX, 588).to(zavud->myZ, 596).then(this, &CS_GolemForge::stopWalking);
    // Spoken a second into the walk. It names no next step, since stopWalking comes from the
    // tween.
    tweener.after(1).then(this, [this] { says("King: So, <D>Zavud! How do you enjoy my labyrinth?"); });
  }
  void faceEachOther() {
    zavud->play("idleRight");
    goblinKing->play("idleDown");
  }
  void lookAtAnvil() {
    zavud->play("idleUp");
    goblinKing->play("idleUp");
  }
  void stopWalking() {
    faceEachOther();
    zavud->jump();
    says("Zavud: It's great! I got lost twice before breakfast! And the minotaurs are good at the game now!");
    says("King: They had a good teacher. You had none, I hear, and became a fine swordsman all the same?");
    says("Zavud: I practiced every day! With <B>Raze.");
    says("King: Ah, your sister. And which of you was the better fighter?");
    says("Zavud: Me, of course!");
    says("Zavud: I'd have won that tournament, too! I had a really sneaky trick.");
    says("King: Sneaky? In this house we call it princely. Hrm hrm hrm!");
    says("King: And did anybody at home give you a prize for it? No? Then allow me.",
         &CS_GolemForge::showStick);
  }

  // --- The prize
  void showStick() {
    goblinKing->bounce();
    after(1, &CS_GolemForge::stickAppears);
  }
  void stickAppears() {
    lookAtAnvil();
    stick->play("idle");
    stick->bounce();
    Game1::playSoundCue(cue::BeamFalls);
    orbsAtWork();
    Game1::makeRadialLight(stick->getPosition(), Color::White, 20, 0.5f, 0, 0.1f);
    sparksAtWork();
    after(2, &CS_GolemForge::goNarrs);
  }
  void goNarrs() {
    narrates(12, "Raze / Zavud: A sti-");
    narrates(12, "Grandpa: Hush! The <A>Minotaur <A>King dislikes being interrupted.");
    narrates(12, "Raze / Zavud: *gasp!*");
    narrates(12, "Grandpa: Oh ho ho!");
    // This happens at once, while the lines above are still waiting their turn, so the two face
    // each other as the narration starts.
    faceEachOther();
    says(
        "King: An old relic of an old fight. A knight broke it on my brow. Would you not have kept it, too?");
    says("Zavud: It's half a stick. That's kind of lame.");
    says("King: *grunt* I do not give lame presents.");
    says("Zavud: So what does it do?");
    says("King: Let me show you.", &CS_GolemForge::moveHammersToAnvil);
  }

  // --- The chant
  void moveHammersToAnvil() {
    lookAtAnvil();
    moveHandsToAnvil({this, &CS_GolemForge::firstVerse});
  }
  void firstVerse() {
    goblinKing->play("talkUp");
    says("King: Hammer of stone and fire of old, turn splintered wood to steel so cold!",
         &CS_GolemForge::callDiadlog1);
  }
  // The next verse comes by the clock, 2 seconds after the blow is ordered, not by any sign from
  // the hammers.
  void blowsUntil(void (CS_GolemForge::*verse)()) {
    strikeAnvil();
    after(2, verse);
  }
  void callDiadlog1() { blowsUntil(&CS_GolemForge::secondVerse); }
  void secondVerse() {
    says("King: All hail the prince whom the shadows bring! Hail, and the labyrinth shall sing!",
         &CS_GolemForge::callDiadlog2);
  }
  void callDiadlog2() { blowsUntil(&CS_GolemForge::thirdVerse); }
  void thirdVerse() {
    says("King: What kin has sealed, kin shall undo! The lock shall break, and the door shall, too!",
         &CS_GolemForge::callDiadlog3);
  }
  void callDiadlog3() { blowsUntil(&CS_GolemForge::fourthVerse); }
  void fourthVerse() {
    says("King: Then let them tremble, then let them mourn, when they face once more the king with the horn!",
         &CS_GolemForge::strikeAnvilSwap);
  }
  // The fourth verse leads here instead of through blowsUntil, because the wait is 1.1 seconds and
  // not 2.
  void strikeAnvilSwap() {
    strikeAnvil();
    after(1.1f, &CS_GolemForge::swordAppears);  // out of the last blow
  }
  void swordAppears() {
    // Stick and sword lie only 4 apart in X and in Z, so hiding one and showing the other looks
    // like a change in place.
    stick->play("hide");
    goblinKing->play("idleUp");
    forgedSword->play("idle");
    Game1::playSoundCue(cue::SecretFound);
    Game1::makeRadialLight(forgedSword->getPosition(), Color::White, 8, 1, 0, 0.1f);
    Game1::makeParticleExplosion_PerfectCircle(forgedSword->getPosition(), Color::White, 100, 12, 2, 1);
    forgedSword->bounce();
    after(1, &CS_GolemForge::zavudGetSword);
  }

  // --- A prince needs a sword
  void zavudGetSword() {
    zavud->play("runUp");
    tweener.tween(zavud, 1).to(zavud->myX, 692).to(zavud->myZ, 532).then(this, &CS_GolemForge::reaches);
  }
  void reaches() {
    zavud->play("idleUp");
    zavud->jump(48);
    // Made only now, because it needs the spot where his walk ended. It rises hidden along with
    // him until takesSword shows it.
    zavudSword = puppet("zavudSword", {zavud->myX, 0, zavud->myZ});
    zavudSword->play("hide");
    zavudSword->jump(48, 0.3f, false);  // as high as he, to come down in his place
    // Half of the 0.3 seconds of the jump, so the two change places at the top.
    after(0.15f, &CS_GolemForge::takesSword);
  }
  void takesSword() {
    // From here on zavudSword is both Zavud and blade; the two puppets it replaces stay hidden for
    // the rest of the scene.
    zavud->play("hide");
    forgedSword->play("hide");
    zavudSword->play("forgeSwordTaken");
    zavudSword->showShadow = 1;
    after(0.15f, &CS_GolemForge::holdsSword);
  }
  void holdsSword() {
    zavudSword->play("forgeSwordIdle");
    goblinKing->play("idleDown");
    after(1, &CS_GolemForge::marvels);
  }
  void marvels() { says("Zavud: Whoooa! It's as long as my bed!", &CS_GolemForge::jumpZavud); }
  void jumpZavud() {
    zavudSword->jump();
    tweener.tween(zavudSword, 0.3f).to(zavudSword->myX, 612).to(zavudSword->myZ, 592);
    // Both waits count from the leap: he is across by 0.3, cuts at 0.55 and hits at 1.15. He stops
    // at X 612, 120 short of the minotaur's 492.
    tweener.after(0.55f).then(this, [this] { zavudSword->play("forgeSwordCut", "forgeSwordCutLeft"); });
    after(1.15f, &CS_GolemForge::hitsMino);
  }
  void hitsMino() {
    mino->jump();
    Game1::makeParticleExplosion(mino->getPosition(), Color::White, 22, 50, 0.5f);
    Game1::playSoundCue(cue::AnchorDrops);
    mino->play("onSideBandage");
    mino->showShadow = 0;                    // he lies on one of his own
    focusCameraOnTarget({centerX, 532}, 1);  // above the words
    after(1.6f, &CS_GolemForge::praises);
  }
  void praises() {
    zavudSword->play("forgeSwordIdle");
    says("Zavud: Oops! I mean... awesome!");
    says("King: Whoever is to rule needs a royal blade.");
    says("King: It is yours, for good. (Pay him no mind. He is honored to have been of use.)",
         &CS_GolemForge::fadeOut);
  }

  // --- And meanwhile
  void fadeOut() {
    // gPaTalk is handed to the fade, so the narration runs over black.
    Game1::fadeController->flashScreen(Color::Black, {this, &CS_GolemForge::gPaTalk}, 0, 1, 1);
    Game1::SwitchBGMusic("stop", 0.02f, 1);
  }
  void gPaTalk() {
    narrates(12, "Grandpa: But <B>Raze had some forging of her own to do.");
    narrates(12,
             "Grandpa: If anybody could mend the key to the labyrinth, it was the blacksmith of "
             "<M>Zezovuduz.");
    narrates(11, "Raze: Hurry, <B>Raze! Run!", &CS_GolemForge::loadMap);
  }
  void loadMap() {
    Game1::Globals->reach(Globaler::lab_talkToBlacksmith);
    // Taken away in the constructor, so it must be given back before the next map.
    Game1::player->RemovePlayerControls = false;
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    // The screen is black already, so the change of map starts at full alpha.
    Game1::FadeAlpha = 255;
    Game1::leaveFor("overworld-25x16.tmx", 1);
  }

  Puppet* zavud = puppet("zavud", {608, 0, 854});
  Puppet* goblinKing = puppet("goblinKing", {800, 0, 850});
  Puppet* orb = puppet("goblinOrb", {860, 78, 878});
  Puppet* mino = puppet("mino", {492, -26, 626});
  Puppet* stick = placeWork("zavudStick", {700, -26, 414});
  Puppet* forgedSword = placeWork("zavudSwordForged", {704, -26, 418});
  // Null until reaches makes it; only the steps after that use it.
  Puppet* zavudSword = nullptr;  // he himself, with it
  Soldiers soldiers;
};

SCENE(CS_GolemForge);

}  // namespace
