/*
 * Plays a single meeting that introduces the balloon. The scene step moveCam puts her in place,
 * the camera's arrival starts wizTalk, and the last line leads to endScene, which gives control
 * back. Engineer_State keeps the meeting from being played twice. The second scene adds nothing to
 * what CutScene does.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "state/Globaler.h"

namespace {

// The Sky Wizard has landed, seven hours late, and never wants to fly again.
class CS_ForceBalloonWiz final : public CutScene {
 public:
  void moveCam() {
    // With any state but 0 the step does nothing, so it may be called again after the meeting.
    if (Game1::Globals->Engineer_State != 0) return;
    sendPlayer({1120, 0, 2136}, facing::Up);
    focusCameraOnTarget({1132, 2000}, 1, {this, &CS_ForceBalloonWiz::wizTalk});
  }

 private:
  void wizTalk() {
    // Set before the first line rather than after the last, so that a call to moveCam during the
    // talk is already turned away.
    Game1::Globals->Engineer_State = 1;
    // None of these lines has a callback. The one after the loop does, so a new line belongs in
    // here and not behind it.
    for (std::string_view line :
         {"Sky Wizard: Am I too late for the festival? I am, aren't I? It's this contraption's fault!",
          "Sky Wizard: Oh, forgive me! I am the Grand Sky Wizard, Cornelius the Blue!",
          "Sky Wizard: And this is my newest invention: a <R>magic <R>hot-air <R>balloon!",
          "Sky Wizard: Magic, because it comes when it's called! I've built platforms for it all over the "
          "kingdom.",
          "Sky Wizard: There's just one little flaw. On the way here I found out that I'm afraid of heights.",
          "Sky Wizard: It took me over seven hours. I flew very slowly, and so low that I scared a cow.",
          "Sky Wizard: And so my balloon will never soar majestically above the clouds. Poor thing!",
          "Sky Wizard: Unless... Would you like to use it? You look like somebody who falls down a lot.",
          "Sky Wizard: When you find a platform, call the balloon, and it flies you to any other that you've "
          "found."})
      says(line);
    says("Sky Wizard: Up, up and away! Oh, no. I still have to get home...", &CS_ForceBalloonWiz::endScene);
  }
  void endScene() {
    eachThing("BalloonStand", steps::BalloonStand::WizGoUp);
    releasePlayer();
  }
};

SCENE(CS_ForceBalloonWiz);

// His house, where nothing happens. He likes it that way.
class CS_EngineerHouse final : public CutScene {};

SCENE(CS_EngineerHouse);

}  // namespace

SCENE_STEP(CS_ForceBalloonWiz, moveCam);
