/*
 * Plays the opening talk as a chain of small steps, where a step names the one to follow: through
 * after for a wait, says for a line, a tween's then, or a puppet's completion. If a link in the
 * main chain is left out, the scene stops there. Side branches such as marshmallowFlies run along
 * with it, so their times have to fit together. The repeated shouts are counted apart from the
 * chain, in Update. The children run in, quarrel, and end on the seats that Campfire gave them,
 * before endCutScene records the progress and leaves.
 */
#include "core/effects/Smoke.h"
#include "core/scenes/Puppet.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"
#include "story/scenes/campfire/Campfire.h"

namespace {

// A new game begins: grandfather is yelled awake, two sticks make one quarrel, and the tale starts.
class CS_Intro final : public Campfire {
 public:
  CS_Intro() {
    grandpa->play("sleeping");
    // Campfire's constructor has already put them on their seats. They are moved out to the left
    // because runOnKids and zavudRunsOn bring them in running.
    for (Puppet* child : {lily, zavud}) {
      child->setPosition({-72, 0, 396});  // with all her hair
      child->play("idleDown");
    }
    // The quarrel plays stickOut and stickIdle, so this sheet replaces the one Campfire has just
    // loaded for him.
    zavud->Sprite = Game1::content->Load<Texture>("Sprites/CutScenes/fireside-zavudStick");
    marshmallow->play("hide");
    // Black goes from 1 to 1 and so stays up, until fadeIn takes it from 1 to 0.
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 1, 0, false, 1);
    clouds();
    after(1, &CS_Intro::fadeIn);
  }

  void Update(GameTime time) override {
    // The timer counts only while shouts are left, because && skips the addition when yells is 0.
    // With frames of 16 ms the fourteenth brings it to 224, a shout is played and the count starts
    // again. With the one in shout that makes four.
    if (yells > 0 && (yellTimer += time.ms) > 220) {
      yellTimer = 0;
      --yells;
      Game1::playSoundCue(cue::Shout);
    }
    CutScene::Update(time);
  }

 private:
  void fadeIn() {
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 0, 3, false, 1);
    Game1::SControl->playSounds({cue::SnoreIn, cue::SnoreOut}, {2000, 2000}, true);
    after(6, &CS_Intro::shout);
  }
  void shout() {
    yells = 3;
    Game1::playSoundCue(cue::Shout);
    Game1::Camera->Shake(12, 0.985f);
    says("Zavud: GRAAAAAANDPAAAAAAA!", &CS_Intro::wakeGrandpa);
  }
  void wakeGrandpa() { after(0.8f, &CS_Intro::startsUp); }
  void startsUp() {
    grandpa->play("wakeUp", "stickAway", "eyebrowRaise");
    Game1::playSoundCue(cue::Tick);
    // Two branches start here. The marshmallow flies at 0.17 and burns at 0.67, well before the
    // blink at 1.8. A much longer flight would let marshmallowBurns play eyebrowRaise over the
    // blink, whose completion carries the scene on.
    after(0.17f, &CS_Intro::marshmallowFlies);
    after(1.8f, &CS_Intro::grandpaBlink);
  }
  void marshmallowFlies() {
    Game1::playSoundCue("hop_11");
    marshmallow->play("idle");
    marshmallow->Zdepth = 73;
    // The jump and the tween both last 0.5, so it comes down just as it reaches its goal.
    marshmallow->jump(40, 0.5f, false);
    tweener.tween(marshmallow, 0.5f)
        .to(marshmallow->myX, 644)
        .to(marshmallow->myZ, 264)
        .then(this, &CS_Intro::marshmallowBurns);
  }
  void marshmallowBurns() {
    marshmallow->play("hide");
    grandpa->play("eyebrowRaise");
    Game1::playSoundCue(cue::WoodGives);
    spawn<P_RexSmoke>(marshmallow->getPosition(), Vector3{}).Zdepth += 73;
  }

  void blinks(void (CS_Intro::*next)()) {
    grandpa->play("blink");
    grandpa->completion = Action(this, next);
    Game1::SControl->playSounds({cue::EyelidBlinks, cue::EyelidBlinks}, {200, 200}, false);
  }
  void grandpaBlink() { blinks(&CS_Intro::runOnKids); }
  void runOnKids() {
    patter();
    grandpa->play("idle3");
    lily->play("runRight");
    tweener.tween(lily, 3).to(lily->myX, 668).then(this, [this] { lily->play("idleDown"); });
    after(1, &CS_Intro::zavudRunsOn);
  }
  void zavudRunsOn() {
    zavud->play("runRight");
    tweener.tween(zavud, 2.5f).to(zavud->myX, 388).to(zavud->myZ, 396).then(this, &CS_Intro::zavudStops);
  }
  void zavudStops() {
    zavud->play("idleDown");
    // Ends the patter from runOnKids. Zavud gets here 3.5 after it began, 1 of waiting and 2.5 of
    // running, when Lily's run of 3 is over, so hers is not cut short.
    tweener.finish();
    after(0.5f, &CS_Intro::hopOnLog);
  }
  void hopOnLog() {
    zavud->play("jump");
    zavud->jump(48, 0.6f);
    Game1::playSoundCue(cue::BigHop);
    tweener.tween(zavud, 0.6f).to(zavud->myX, 448).to(zavud->myZ, 328).then(this, &CS_Intro::accuse);
  }
  void accuse() {
    Game1::playSoundCue(cue::WoodBounces);
    zavud->play("stickOut");
    tweener.finish();
    lily->play("idleLeft");
    landsOn(*zavud);
    says("Zavud: She broke my sword! The best sword in the whole world!", &CS_Intro::lilyTurnToZavud);
  }

  // The puppet lily speaks under the name Raze in the lines.
  void lilySpeak() {
    zavud->play("stickIdle");
    lily->play("footStomp");
  }
  void zavudSpeak() {
    zavud->play("stickOut");
    lily->play("idleLeft");
  }
  void lilyTurnToZavud() {
    lilySpeak();
    Game1::SControl->playSounds({cue::Shout, cue::Shout}, {220, 220}, false);
    says("Raze: It was a stick! A soggy one!", &CS_Intro::zavudYell);
  }
  void zavudYell() {
    zavudSpeak();
    says("Zavud: It was a stick until you hit it with your head!", &CS_Intro::lilyRetort);
  }
  void lilyRetort() {
    lilySpeak();
    says("Raze: That is called blocking!", &CS_Intro::grandpaBlink1);
  }
  void grandpaBlink1() { blinks(&CS_Intro::grandpaCutIn); }
  void grandpaCutIn() {
    lily->play("idleRight");
    zavud->play("idleRight");
    grandpa->play("point");
    says("Grandpa: Enough, you two! I was having a lovely dream about soup.");
    says("Grandpa: And who set fire to my marshmallow?", &CS_Intro::lowerPoint);
  }
  void lowerPoint() {
    grandpa->play("pointLower");
    grandpa->completion = Action(this, &CS_Intro::stacheTwitch);
  }
  void stacheTwitch() {
    grandpa->play("twitchMustache");
    says("Grandpa: Hmm. Two heroes, half a sword each. That won't do.");
    says("Grandpa: Perhaps it is time that heroes went to bed.", &CS_Intro::zavudNooo);
  }
  void zavudNooo() {
    grandpa->play("idle3");
    zavud->play("stickOut");
    Game1::playSoundCue(cue::Shout);
    says("Zavud: Nooooo! Not bed!", &CS_Intro::lilyNooo);
  }
  void lilyNooo() {
    lily->play("footStomp");
    says("Raze: You promised us a story! A long one!", &CS_Intro::grandpaLaugh);
  }
  void grandpaLaugh() {
    grandpa->play("laugh");
    lily->play("idleRight");
    zavud->play("idleRight");
    Game1::SControl->playSounds({cue::GrandfatherHums, cue::GrandfatherHums}, {300, 300}, false);
    says("Grandpa: Ho ho ho! So I did.", &CS_Intro::gatherRound);
  }
  void gatherRound() {
    grandpa->play("idle3");
    says("Grandpa: Come here by the fire, then. And mind my feet.", &CS_Intro::kidsSit);
  }
  void kidsSit() {
    zavud->play("jump");
    zavud->jump(40, 0.4f);
    tweener.tween(zavud, 0.25f).to(zavud->myX, 524).to(zavud->myZ, 384).then(this, &CS_Intro::zavudRunToSit);
  }
  void zavudRunToSit() {
    Game1::playSoundCue(cue::WoodBounces);
    zavud->play("runRight");
    lily->play("runRight");
    patter();
    // Both tweens end on the seats from Campfire's constructor. Only his carries the scene on, and
    // as both last 0.5, she has arrived too when lilySits calls finish.
    tweener.tween(lily, 0.5f).to(lily->myX, 716).to(lily->myZ, 376);
    tweener.tween(zavud, 0.5f).to(zavud->myX, 632).to(zavud->myZ, 396).then(this, &CS_Intro::lilySits);
  }
  // The jump and the wait are both 0.3, so lands runs as the child touches down. Change them
  // together, or the dust comes at the wrong moment.
  void sits(Puppet& child, void (CS_Intro::*lands)()) {
    Game1::playSoundCue(cue::WoodBounces);
    child.jump(32, 0.3f);
    child.play("sit");
    after(0.3f, lands);
  }
  void lilySits() {
    tweener.finish();
    sits(*lily, &CS_Intro::lilyLands);
    after(0.25f, &CS_Intro::zavudSits);
  }
  void lilyLands() {
    landsOn(*lily);
    lily->play("idleRight");  // at Grandpa
  }
  void zavudSits() {
    sits(*zavud, &CS_Intro::zavudLands);
    says("Grandpa: Tonight you shall hear of a mischievous <A>Minotaur <A>King, and of his young prince.",
         &CS_Intro::soundsCool);
  }
  void zavudLands() {
    landsOn(*zavud);
    zavud->play("idleRight");
  }
  void soundsCool() {
    lily->bounce();
    says("Raze: Is there a girl in it who is better with the sword than everybody?", &CS_Intro::hoho);
  }
  void hoho() {
    grandpa->bounce();
    says("Grandpa: Ho ho! Funny that you should ask.", &CS_Intro::boutTime);
  }
  void boutTime() {
    zavud->bounce();
    says("Zavud: And her brother, who is even better! Start, Grandpa!", &CS_Intro::fadeOut);
  }
  // This only waits. The black comes from the transition that Campfire::leaveFor sets.
  void fadeOut() { after(1.5f, &CS_Intro::endCutScene); }
  void endCutScene() {
    Game1::Globals->reach(Globaler::intro_wakeUpLily);
    leaveFor("orrin-lilyHouse.tmx");
  }

  Puppet* marshmallow = puppet("marshmallow", {712, 0, 240});
  int yells = 0, yellTimer = 0;
};

SCENE(CS_Intro);

}  // namespace
