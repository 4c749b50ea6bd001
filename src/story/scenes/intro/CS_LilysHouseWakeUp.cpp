/*
 * Plays the second morning, again as one chain of steps, from narration over black to an opened
 * map. Bedroom does the staging, here for a single child, and each step poses the puppets, lets
 * somebody speak and names the next. What outlasts the talk, namely the quest, the map page and
 * her health, is settled in endCutScene.
 */
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/things/LevelObject.h"
#include "core/ui/PauseScreen.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "story/scenes/intro/Bedroom.h"

namespace {

// The morning after the tournament: Zavud is gone, and Raze makes up her mind.
class CS_LilysHouseWakeUp final : public Bedroom {
 public:
  CS_LilysHouseWakeUp() : Bedroom({352, 0, 264}) {
    // The map shows her at home.
    Game1::Globals->PlayerLastDoorX = 480;
    Game1::Globals->PlayerLastDoorY = 1888;
    Game1::SwitchBGMusic("stop", 0.0001f, 1);
    // Raze and Zavud keep the sides their bubbles had on the first morning.
    narrates(Right, "Zavud: Dang, Grandpa. I've been kidnapped?! That's sorta... COOL!");
    narrates(Left, "Raze: So the <A>Minotaur <A>King stole <D>Zavud away?");
    narrates(Middle, "Grandpa: He did indeed! Far far away, just like you said...",
             &CS_LilysHouseWakeUp::fadeInScene);
  }

 private:
  void fadeInScene() {
    Game1::SwitchBGMusic("KM2_FairyCave", 0.01f, 0.3f);
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 0, 1);
    // Leads her at a slant from (352, 264) to (296, 200). Raze's bed, at X 192, is then to her
    // left, where startScene makes her look.
    tweener.tween(grandma, 3)
        .to(grandma->myX, 296)
        .to(grandma->myZ, 200)
        .then(this, &CS_LilysHouseWakeUp::startScene);
    startWalking(6, 0.4f);
  }
  void startScene() {
    grandma->play("idleLeft");
    grandma->bounce(4.2f, 0.2f, 3);
    says("Grandma: <B>Raze?", &CS_LilysHouseWakeUp::wakeLily);
  }
  void wakeLily() {
    openEyes({lily});
    // Gives the two blinks of openEyes their 200 ms each before she stirs.
    after(0.4f, &CS_LilysHouseWakeUp::yawn);
  }
  void yawn() {
    lily->bounce();
    says("Raze: I feel...TERRIBLE! Where is <D>Zavud?", &CS_LilysHouseWakeUp::wait);
  }
  // A step apart from yawn, so that the bed springs sound with the shout and not with the line
  // before it.
  void wait() {
    Game1::playSoundCue(cue::BedSprings);
    says("Raze: WAIT!!!", &CS_LilysHouseWakeUp::getOutOfBed);
  }
  void getOutOfBed() {
    tweener.after(0.2f).then(this, [] { Game1::playSoundCue("hop_8"); });
    lily->play("jump");
    lily->jump();
    // The sheet has been at Alpha 0 since sleeps and has to show again now that nobody covers it.
    tweener.tween(bedSheetLily, 0.2f, 0.28f).to(bedSheetLily->Alpha, 1);
    after(0.3f, &CS_LilysHouseWakeUp::lilyLandsOnBed);
  }
  void lilyLandsOnBed() {
    Game1::playSoundCue("land");
    lily->play("idleDown");
    // Undoes what sleeps did to her shadow.
    lily->showShadow = 1;
    lily->bounce();
    bedSheetLily->bounce();
    after(0.4f, &CS_LilysHouseWakeUp::lilyOnBed);
  }
  void lilyOnBed() {
    lily->bounce();
    lily->play("footStomp");
    Game1::playSoundCue(cue::BedSprings);
    says("Raze: The <A>Minotaur <A>King took my brother, and it's all my fault!",
         &CS_LilysHouseWakeUp::grandmaGreeting);
  }
  void grandmaGreeting() {
    grandma->bounce();
    lily->play("idleRight");
    says("Grandma: We all make mistakes, honey. You-", &CS_LilysHouseWakeUp::iGottaSaveHim);
  }
  void iGottaSaveHim() {
    says("Raze: I've got to save him! I don't care if the <A>Minotaur <A>King is powerful!",
         &CS_LilysHouseWakeUp::lilyHopOffBed);
  }
  // Shares the hop with the first morning; lilyLand runs when the tween in hopsOffBed ends.
  void lilyHopOffBed() { hopsOffBed(*lily, {this, &CS_LilysHouseWakeUp::lilyLand}); }
  void lilyLand() {
    landsOnFloor(*lily, "idleRight");
    grandma->play("runDown");
    // Raze's myZ is read after her hop, so it is the final 164 + 120 = 284, and Grandma comes down
    // from 200 to the same height in the room. Her turn waits for the end of the walk, but the
    // talk does not: lilyWonders follows after 0.5 of the 1.5 seconds.
    tweener.tween(grandma, 1.5f).to(grandma->myZ, lily->myZ).then(this, [this] {
      grandma->play("idleLeft");
    });
    startWalking(3, 0.4f);
    after(0.5f, &CS_LilysHouseWakeUp::lilyWonders);
  }
  void lilyWonders() {
    says("Raze: This is all my fault, so I'll get stronger and defeat him!");
    says("Raze: How do I even do that, though?", &CS_LilysHouseWakeUp::grandMaWarn);
  }
  void grandMaWarn() {
    grandma->bounce();
    says("Grandma: Well, first thing you'll need is a better weapon, dear.");
    says("Grandma: You can find what you're looking for in the <P>Old <P>Graveyard <R>North of town.",
         &CS_LilysHouseWakeUp::lilyThank);
  }
  void lilyThank() {
    lily->jump(40);
    says("Raze: Thanks, Grandma! Do ya really think I can do it?", &CS_LilysHouseWakeUp::gmaWink);
  }
  void gmaWink() {
    grandma->bounce();
    says("Grandma: I believe anyone can change the course of the future...",
         &CS_LilysHouseWakeUp::lilyThankAgain);
  }
  void lilyThankAgain() {
    lily->jump(40);
    // Four lines by two speakers follow one another, and the step hangs on the last, so the map
    // opens only after all of them.
    says("Raze: Thanks, Grandma! I won't let you and <D>Zavud down.");
    says("Grandma: Good luck, <B>Raze! And please be safe!");
    says("Grandma: If you ever need help, come back to me for advice.");
    says("Grandma: Show me your map. I'll mark the <P>Old <P>Graveyard for you.",
         &CS_LilysHouseWakeUp::endCutScene);
  }
  void endCutScene() {
    // The objective from which the cemetery's openDoor later advances.
    Game1::Globals->reach(Globaler::intro_getLantern);
    // Opens the pause screen and turns it to the map that Grandma has just asked for; the
    // constructor's door position belongs to it.
    Game1::Pauser->PressedPause(false);
    Game1::Pauser->MenuOptionInt = PauseScreen::Map;
    // end returns the NPC who takes the place of the Grandma puppet, and she is set 8 back on Z
    // from where the puppet stood. Only Raze's sheet is kept, as no other was made.
    end({bedSheetLily}).Position.Z -= 8;
    Game1::player->Health = Game1::player->MaxHealth;
  }
};

SCENE(CS_LilysHouseWakeUp);

}  // namespace
