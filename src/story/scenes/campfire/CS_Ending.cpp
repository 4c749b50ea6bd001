/*
 * Plays the scene after the tale as a chain of short steps: a step poses the puppets, starts
 * tweens, sounds or a line of speech, and hands the following step to after or says. The chain
 * runs from fadeIn through the talk and the race to the tent, back out again, and on to the owl's
 * arrival. The steps share the puppets and one tweener, so a step relies on the positions and
 * opacity its predecessor left behind. The last fade calls endCutScene, which records the ending
 * and leads to the credits.
 */
#include <string>

#include "core/effects/Squares.h"
#include "core/scenes/Puppet.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "services/UsageEvents.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"
#include "story/scenes/campfire/Campfire.h"

namespace {

// The tale is told and the fire burns low. The children ought to be asleep.
class CS_Ending final : public Campfire {
 public:
  CS_Ending() {
    grandpa->play("idle3");
    for (Puppet* child : {lily, zavud}) child->play("sit");
    owl->play("idle");
    wings->play("glide");
    // It stays transparent until hovers fades it in, although it stands in its final place from
    // the start.
    mirrored->Alpha = 0;
    mirrored->ForceZdepth = 200;  // on the brook, below what glitters there
    // It is late, and the moon has wandered on.
    each("cutscenes/intro/moon", [](AnimTile& light) { light.position.X += 232; });
    // Holds the picture black at once, so nothing shows in the second before fadeIn takes over
    // from full black.
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 1, 0, false, 1);
    clouds();
    after(1, &CS_Ending::fadeIn);
    after(3, &CS_Ending::startDialog);
    // Without an instance the event is skipped and the scene plays on as usual.
    if (UsageEventsApi* events = UsageEventsApi::Instance)
      events->Track(Actions::GameCompleted, {{MetaDataKeyNames::PackageName, UsageEventsApi::PackageName}});
  }

 private:
  static constexpr Vector2 TentDoor{208, 352};
  // Added to a depth to lift it over the rest. The wings get 9999 and the owl 10000, while the
  // people and the things round the fire keep their own depth plus 10000, so their order among
  // themselves survives.
  static constexpr float Above = 10000;  // all else in the clearing

  // Matches by the beginning of the name, so one call can change several tiles, and it does
  // nothing if none fits.
  static void each(std::string_view scenery, const auto& change) {
    for (AnimTile* tile : Game1::CurrentLevel->Animations)
      if (tile->name.starts_with(scenery)) change(*tile);
  }

  // It begins after one second and takes three, so startDialog, due at three, sets in while the
  // last of the black still clears.
  void fadeIn() { Game1::fadeController->flashScreen(Color::Black, {}, 1, 0, 3, false, 1); }
  void startDialog() {
    lily->jump(32, 0.3f);
    lily->play("faceRight");
    after(1, &CS_Ending::lilyLikesIt);
  }
  void lilyLikesIt() {
    says("Raze: That was the best story ever. And the girl was definitely the best in it.",
         &CS_Ending::getUpZavud);
  }
  void getUpZavud() {
    zavud->jump(32, 0.3f);
    zavud->play("idleRight");
    after(1, &CS_Ending::zavudThanks);
  }
  void zavudThanks() {
    says("Zavud: Thanks, Grandpa. I liked the part where I had horns.", &CS_Ending::faceEachOther);
  }

  // --- Two halves of a stick
  void faceEachOther() {
    lily->play("faceNotRight");
    zavud->bounce();
    after(1, &CS_Ending::zavudIsSorry);
  }
  void zavudIsSorry() {
    says("Zavud: <B>Raze? Sorry that I didn't let you have a go with my sword.", &CS_Ending::goLily);
  }
  void goLily() {
    lily->bounce();
    says("Raze: Sorry that I broke it. It really was a good stick.", &CS_Ending::goZavud);
  }
  void goZavud() {
    zavud->bounce();
    says("Zavud: Grandpa! Tell us another one!", &CS_Ending::goGrandpa);
    // Timed apart from the spoken line: she turns back a second after it starts, not when it is
    // over.
    tweener.after(1).then(this, [this] { lily->play("faceRight"); });
  }
  void goGrandpa() {
    grandpa->bounce();
    says("Grandpa: One tale a night, that is the law of the fire. Off to bed, both of you!",
         &CS_Ending::jumpZavud);
  }
  void jumpZavud() {
    zavud->jump(32, 0.3f);
    lily->play("faceNotRight");
    after(1, &CS_Ending::zavudRaces);
  }
  void zavudRaces() { says("Zavud: Last one in the tent is a mushroom!", &CS_Ending::pewYew); }
  void pewYew() {
    lily->play("footStomp");
    after(0.5f, &CS_Ending::lilyLaughs);
  }
  void lilyLaughs() {
    lily->play("faceNotRight");
    Game1::SControl->playSounds({cue::Shout, cue::Shout, cue::Shout}, {0, 220, 220}, false);
    says("Raze: Ha ha! You already smell like one!", &CS_Ending::runOff);
  }

  // --- Off to bed
  // Whoever is nearer wins. It is dark in there.
  void runsToTent(void (CS_Ending::*next)()) {
    // Both run equally fast, so the time follows from the distance: from x 628 it is (628 - 208) /
    // 420 = 1 second, then a quarter of a second to fade and shrink in the door. A child has to
    // start to the right of the door, or the time would be negative.
    constexpr float Speed = 420, Entering = 0.25f;
    patter();
    for (Puppet* child : {lily, zavud}) {
      const float arrives = (child->myX - TentDoor.X) / Speed;
      child->play("runLeft");
      tweener.tween(child, arrives).to(child->myX, TentDoor.X).to(child->myZ, TentDoor.Y);
      tweener.tween(child, Entering, arrives).to(child->Alpha, 0).to(child->Scale, 3.5f);
    }
    // A fixed wait that must cover the longest run plus Entering: 2 seconds of running reach 840
    // pixels from the door.
    after(2.25f, next);
  }
  void runOff() { runsToTent(&CS_Ending::stopPitter); }
  void stopPitter() {
    tweener.finish();
    grandpaBlink();
  }
  void grandpaBlink() {
    grandpa->play("blink", "idle3");
    Game1::SControl->playSounds({cue::EyelidBlinks, cue::EyelidBlinks}, {200, 200}, false);
    after(2, &CS_Ending::goToSleepGpa);
  }
  void goToSleepGpa() {
    Game1::SControl->playSounds({cue::GrandfatherHums, cue::GrandfatherHums}, {300, 300}, false);
    grandpa->bounce();
    says("Grandpa: *Yaaawn* Good children, those two. I wonder where they get it from...",
         &CS_Ending::snooze);
  }
  void snooze() { after(1.5f, &CS_Ending::snores); }
  void snores() {
    grandpa->play("sleepingNoStick");
    Game1::SControl->playSounds({cue::SnoreIn, cue::SnoreOut}, {2000, 2000}, true);
    after(4, &CS_Ending::reEnter);
  }

  // --- And back again
  void comesOut(Puppet* child, Vector2 to) {
    // Starts from where runsToTent left the child, transparent at the door. The walk takes 0.6
    // seconds, the same as the waits in reEnter and zavudComesOut.
    child->play("runRight");
    tweener.tween(child, 0.25f).to(child->Alpha, 1);
    tweener.tween(child, 0.6f).to(child->myX, to.X).to(child->myZ, to.Y);
  }
  void reEnter() {
    patter();
    comesOut(lily, {360, 376});
    after(0.6f, &CS_Ending::lilyStops);
  }
  void lilyStops() {
    lily->play("faceRight");
    after(0.5f, &CS_Ending::zavudComesOut);
  }
  void zavudComesOut() {
    comesOut(zavud, {296, 396});
    after(0.6f, &CS_Ending::stopRunning);
  }
  void standStill() {
    tweener.finish();
    lily->play("faceRight");
    zavud->play("idleRight");
  }
  void stopRunning() {
    standStill();
    says("Raze: Grandpa...? Are you asleep...?", &CS_Ending::goOwl);
  }
  void goOwl() {
    each("cutscenes/intro/owl", [this](AnimTile& small) {
      small.frameOrder = {1, 2, 3, 4};
      small.fps = 12;
      small.additionalZdepth = 200;  // before the moon
      tweener.tween(&small, 1.6f).to(small.position.X, 600);
      // Starts 0.4 later and lasts 1.2, so the climb ends together with the sideways flight at
      // 1.6.
      tweener.tween(&small, 1.2f, 0.4f).to(small.position.Y, -64).ease(Ease::SineIn);
    });
    after(1, &CS_Ending::owlComes);
  }
  void owlComes() {
    Game1::SControl->playSounds({cue::BigWingBeat, cue::BigWingBeat}, {0, 700}, false);
    Game1::Camera->Shake(8, 0.95f);
    // Its wings pass behind all that stands round the fire.
    wings->ForceZdepth = Above - 1;
    owl->ForceZdepth = Above;
    for (Puppet* person : {grandpa, lily, zavud}) person->Zdepth += Above;
    for (const char* thing : {"campfire", "sparks", "stump", "log"})
      each(std::string("cutscenes/intro/") + thing, [](AnimTile& tile) { tile.additionalZdepth += Above; });
    // Wings and body are separate puppets and get the same tweens to stay together. Both movements
    // end after 2 seconds, at the x where the mirrored owl already waits.
    for (Puppet* part : {wings, owl}) {
      tweener.tween(part, 2).to(part->myX, 460).ease(Ease::SineOut);  // between the fire and the children
      tweener.tween(part, 1.5f, 0.5f).to(part->myZ, 192);
    }
    after(0.25f, &CS_Ending::wingsBeat);
    after(1, &CS_Ending::startled);
  }
  void wingsBeat() {
    tweener.after(0.75f).repeat(2).begins(this, [] { Game1::playSoundCue(cue::SwimStroke); });
  }
  // It rises with each stroke, and sparks leave the fire.
  void hovers() {
    constexpr float Stroke = 0.8f;
    owl->play("fly");
    wings->play("fly");
    // The bobbing moves only myY, so it doesn't disturb the flight still under way in myX and myZ.
    // It runs on the puppets' own tweeners, apart from the scene's, which standStill finishes.
    // Down and up take 0.4 each, which keeps it in step with the sparks every 0.8.
    for (Puppet* part : {wings, owl})
      part->tweener.tween(part, Stroke / 2).to(part->myY, 8).ease(Ease::SineInOut).forever().reflect();
    mirrored->play("fly");
    tweener.tween(mirrored, 1, 0.5f).to(mirrored->Alpha, 0.9f);
    tweener.after(Stroke).forever().begins(this, &CS_Ending::sparksFly);
  }
  void sparksFly() {
    for (int i = 0; i < 12; ++i) {
      auto& spark = risingMote({Game1::Next(540, 750), Game1::Next(0, 40), 304}, Color{255, 190, 90});
      spark.fadeOut(1.2f, 0);
      // Lifted like the fire itself, or the sparks would vanish behind the owl.
      spark.Zdepth += Above;
    }
  }
  void startled() {
    hovers();
    for (Puppet* child : {lily, zavud}) child->jump(32, 0.3f);
    after(0.75f, &CS_Ending::flee);
  }
  void flee() { runsToTent(&CS_Ending::fadeOut); }
  void fadeOut() {
    // The way out hangs on the fade, not on the tweener, which standStill finishes right
    // afterwards.
    Game1::fadeController->flashScreen(Color::Black, {this, &CS_Ending::endCutScene}, 0, 1, 2, false, 1);
    standStill();
  }
  void endCutScene() {
    Game1::Globals->reach(Globaler::over);
    leaveFor("credits.tmx");
  }

  Puppet* wings = puppet("darkOwlWings", {1640, 0, 100});
  Puppet* owl = puppet("darkOwl", {1640, 0, 100});
  Puppet* mirrored = puppet("darkOwlMirrored", {460, 0, 584});
};

SCENE(CS_Ending);

}  // namespace
