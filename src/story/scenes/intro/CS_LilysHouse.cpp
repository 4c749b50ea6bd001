/*
 * Plays the first morning as one long chain, from narration over a black screen to Raze's release.
 * Each step poses the puppets and names its successor in says, after or a tween, so a step that
 * named none would leave the scene standing still. Bedroom supplies the sleeping, hopping and
 * ending; this class adds the second child, the talk and the gifts. Grandma stands between the
 * beds, at X 480 against 192 and 704, and turns to the child whose turn it is.
 */
#include "core/effects/Items.h"
#include "core/effects/Lights.h"
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "story/scenes/intro/Bedroom.h"

namespace {

// The first morning: Grandma wakes the children, and Raze gets her shield and her sword.
class CS_LilysHouse final : public Bedroom {
 public:
  CS_LilysHouse() : Bedroom({480, 0, 500}) {
    // Bedroom's constructor has already put Raze to bed. It cannot do the same for Zavud, whose
    // puppets are made only after the base is complete.
    sleeps(*zavud, *bedSheetZavud);
    // Moves one frame's width along the same texture, to the picture beside Raze's.
    bedSheetZavud->TextureOffset.X = bedSheetZavud->FrameSize.X;  // his is green
    narrates(Middle, "Grandpa: Our story begins on a special day for the people of Zezovuduz.");
    narrates(Left, "Raze: Does a sleepyhead king rule there, Grandpa?");
    narrates(Right, "Zavud: Or a grumpy wizard with a ginormous head?");
    // Only the narration after this one carries a step, so the screen stays black until all five
    // have been told.
    narrates(Middle, "Grandpa: No lords or castles here! *snort*");
    narrates(Middle,
             "Grandpa: Only a small village, and a girl named after a brave hero from very long ago...",
             &CS_LilysHouse::fadeInScene);
  }

 private:
  void fadeInScene() {
    Game1::SwitchBGMusic("KM2_Inn", 0.01f, 1);
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 0, 2);
    tweener.tween(grandma, 4).to(grandma->myZ, 328).then(this, &CS_LilysHouse::startScene);
    startWalking(7, 0.4f);
  }
  void startScene() {
    grandma->play("idleLeft");
    tweener.after(0.9f).then(this, [this] { grandma->play("idleRight"); });
    grandma->bounce(4.2f, 0.2f, 3);
    says("Grandma: <B>Raze! <D>Zavud! Rise and shine!", &CS_LilysHouse::kidsAwaken);
  }
  void kidsAwaken() {
    openEyes({lily, zavud});
    // As long as the two 200 ms given with the blink sounds in openEyes.
    after(0.4f, &CS_LilysHouse::yawn);
  }
  void yawn() {
    lily->bounce();
    zavud->bounce();
    says("Raze / Zavud: *yawn*", &CS_LilysHouse::getOutOfBed);
  }
  void getOutOfBed() {
    tweener.after(0.2f).then(this, [] { Game1::playSoundCue("hop_8"); });
    for (Puppet* child : {lily, zavud}) {
      child->play("jump");
      child->jump();
    }
    // sleeps left both sheets at Alpha 0, so without this the beds would look bare once the
    // children are up.
    for (Puppet* sheet : {bedSheetLily, bedSheetZavud}) tweener.tween(sheet, 0.2f, 0.28f).to(sheet->Alpha, 1);
    after(0.3f, &CS_LilysHouse::kidsLandOnBed);
  }
  void kidsLandOnBed() {
    Game1::playSoundCue("land");
    lily->play("idleRight");
    zavud->play("idleLeft");
    // sleeps had taken the shadows away while they lay in bed.
    lily->showShadow = zavud->showShadow = 1;
    lily->bounce();
    bedSheetLily->bounce();
    after(0.4f, &CS_LilysHouse::lilyOnBed);
  }
  void lilyOnBed() {
    lily->bounce();
    grandma->play("idleLeft");
    Game1::playSoundCue(cue::BedSprings);
    says("Raze: Oh no! What time is it, Grandma?", &CS_LilysHouse::zavudOnBed);
  }
  void zavudOnBed() {
    zavud->bounce();
    grandma->play("idleRight");
    Game1::playSoundCue(cue::BedSprings);
    says("Zavud: Did we miss it?!", &CS_LilysHouse::grandmaGreeting);
  }
  void grandmaGreeting() {
    grandma->bounce();
    says("Grandma: Good morning, children!");
    says("Grandma: Don't worry, the <A>Minotaur <A>Moon <A>Festival is just getting started.",
         &CS_LilysHouse::lilyHopOffBed);
  }

  // The landing goes in as an Action, which hopsOffBed runs at the end of its tween; lilyLand can
  // therefore count on her being down.
  void lilyHopOffBed() { hopsOffBed(*lily, {this, &CS_LilysHouse::lilyLand}); }
  void lilyLand() {
    landsOnFloor(*lily, "idleRight");
    grandma->play("idleLeft");
    after(0.5f, &CS_LilysHouse::lilyCheers);
  }
  void lilyCheers() { says("Raze: Yaaaay! It's finally here!", &CS_LilysHouse::zavudHopOffBed); }
  void zavudHopOffBed() { hopsOffBed(*zavud, {this, &CS_LilysHouse::zavudLand}); }
  void zavudLand() {
    landsOnFloor(*zavud, "idleLeft");
    grandma->play("idleRight");
    after(0.5f, &CS_LilysHouse::zavudCheers);
  }
  void zavudCheers() {
    says("Zavud: Woohoo! I bet you can't get more <E>Minotaur <E>Coins than me, sis. See ya!",
         &CS_LilysHouse::zavudRunOut);
  }
  void zavudRunOut() {
    zavud->play("runLeft");
    startWalking(10, 0.2f);
    // Gives up the 999 from sleeps, which had put him in front of the bed, before he crosses the
    // room.
    zavud->Zdepth = 1;
    // Both coordinates share one tween, so he runs at a slant from (704, 284) to (480, 444) and
    // passes in front of Grandma, who stands at Z 328.
    tweener.tween(zavud, 1.5f)
        .to(zavud->myX, 480)
        .to(zavud->myZ, 444)
        .then(this, &CS_LilysHouse::zavudLeaves);
  }
  void zavudLeaves() {
    runsOut(*zavud, 640, 1.3f);
    // Shorter than the 1.3 given to runsOut, so Grandma speaks up while he is still on his way.
    after(0.7f, &CS_LilysHouse::grandMaWarn);
  }
  void grandMaWarn() {
    grandma->play("idleLeft");
    grandma->bounce();
    says(
        "Grandma: I've never seen <D>Zavud this excited! Please take care of your brother out there, "
        "<B>Raze.");
    says("Raze: Sure... Bye, Grandma!", &CS_LilysHouse::lilyRunOut);
  }
  void lilyRunOut() {
    lily->play("runRight");
    startWalking(3, 0.2f);
    // She stops at X 348, short of Grandma at 480, which is why the next step has her look right.
    tweener.tween(lily, 0.6f).to(lily->myX, 348).to(lily->myZ, 324).then(this, &CS_LilysHouse::forgotten);
  }
  void forgotten() {
    lily->play("idleRight");
    grandma->bounce();
    lily->bounce();
    says("Grandma: Aren't you forgetting something, dear?", &CS_LilysHouse::myStuff);
  }
  void myStuff() {
    lily->bounce();
    says("Raze: Oh, my sword and shield! I've been waiting all year to use them for the festival.",
         &CS_LilysHouse::equipShield);
  }

  // Only shows the item; what she owns is up to the caller, as equipShield does it before the
  // call. The step to follow comes as a member pointer, because it differs between shield and
  // sword.
  void holdsUp(ItemList item, void (CS_LilysHouse::*next)()) {
    lily->play("getItem");
    Game1::playSoundCue("newWeapon");
    Game1::player->Position = lily->getPosition();  // the light and the picture follow her
    spawn<P_GetItem>(lily->getPosition() + Vector3{0, 100, 0}, int(item), 0);
    spawn<GetItemLight>(lily->getPosition());
    after(2.3f, next);
  }
  void equipShield() {
    Game1::player->Inventory.push_back(ItemList::WoodShield);
    Game1::player->Ability[0] = makeItem("E_Shield");
    holdsUp(ItemList::WoodShield, &CS_LilysHouse::lowersShield);
  }
  void lowersShield() {
    // Ends the getItem pose for 0.2 seconds, so that holdsUp can start it afresh for the sword.
    lily->play("idleDown");
    after(0.2f, &CS_LilysHouse::equipSword);
  }
  void equipSword() { holdsUp(ItemList::WoodSword, &CS_LilysHouse::thanks); }
  void thanks() {
    lily->play("idleRight");
    says("Raze: Thanks, Grandma. Love you!", &CS_LilysHouse::endCutScene);
  }
  void endCutScene() {
    // The objective from which CS_Festival::enterFestival advances. It is set before end, which
    // stops the scene.
    Game1::Globals->reach(Globaler::intro_enterFestival);
    end({bedSheetLily, bedSheetZavud});
  }

  Puppet* zavud = puppet("zavud", {704, 0, 164});
  Puppet* bedSheetZavud = puppet("bedSheet", {704, 0, 252});
};

SCENE(CS_LilysHouse);

}  // namespace
