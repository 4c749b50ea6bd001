/*
 * Plays a short visit as one straight chain of steps, each started by the end of a line, a
 * movement or a wait in the one before. The player loses her controls at the first step and gets
 * them back at the last, after the camera has returned to the place remembered in ogcampos. The
 * same beam method brings the visitors in and takes them away. Beside the chain, the robot's hops
 * run on timers of their own and don't hold up the talk.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/world/Camera.h"
#include "story/scenes/quests/Sparkle.h"

namespace {

// Three visitors beam down, find nobody worth talking to, and leave in a hurry. No level shows them yet.
class CS_AwayTeam final : public CutScene {
 public:
  CS_AwayTeam() {
    // The puppets are made by their member initialisers before this body runs. They are in place
    // from the start and merely transparent, so beaming in needs nothing but a change of Alpha.
    for (Puppet* visitor : {rex, rexanna, borg}) {
      visitor->play("idle");
      visitor->Alpha = 0;
    }
    after(2, &CS_AwayTeam::sceneTriggered);
  }

 private:
  static constexpr Vector3 Spots[] = {{1536, 0, 1248}, {1472, 0, 1232}, {1600, 0, 1232}};

  // --- They come
  void sceneTriggered() {
    Game1::player->RemovePlayerControls = true;
    // Has to be read before the camera is sent away, or the scene would end by returning to the
    // visitors.
    ogcampos = Game1::Camera->finalPosition;
    focusCameraOnTarget(lying(Spots[0]), 2, {this, &CS_AwayTeam::startParticles});
  }
  // Fades all three towards the given alpha: 1 to arrive, 0 to leave. The sparkles come every
  // hundredth of a second for about a second, at each visitor's place at that moment.
  void beam(float alpha) {
    tweener.after(0.01f).repeat(100).begins(this, [this] {
      for (const Puppet* visitor : {rex, rexanna, borg}) sparkle(visitor->getPosition());
    });
    float wait = 0.5f;
    for (Puppet* visitor : {rex, rexanna, borg}) {
      tweener.tween(visitor, 1, wait).to(visitor->Alpha, alpha).ease(Ease::SineInOut);
      // Rex starts at 0.5 and the other two together at 0.7. The last fade ends at 1.7, well
      // within the 3 seconds that both callers wait.
      wait = 0.7f;
    }
  }
  void startParticles() {
    beam(1);
    after(3, &CS_AwayTeam::rexJump);
  }
  void rexJump() {
    rex->jump();
    tweener.after(0.5f).then(this, [this] { rex->jump(); });
    after(1.4f, &CS_AwayTeam::rexTalk1);
  }
  void rexTalk1() {
    says("Captain Rex: The ground seems stable. It's green, and it holds me.");
    says("Captain Rex: The air is breathable. Unless I've been holding my breath. No. It's breathable.",
         &CS_AwayTeam::rexScan);
  }

  // --- They look around
  void rexScan() {
    rex->play("pullOut", "scanning");
    after(2, &CS_AwayTeam::rexTalk2);
  }
  void rexTalk2() {
    rexanna->play("footTapPre", "footTap");
    says("Captain Rex: No sign of intelligent life.", &CS_AwayTeam::putAway);
  }
  void putAway() {
    rex->play("putAway", "idle");
    rexanna->play("unTap", "lookLLookR");
    after(1, &CS_AwayTeam::rexTalk3);
  }
  void rexTalk3() {
    rex->play("lookR");
    says("Captain Rex: What do you think, John Luke?", &CS_AwayTeam::borgMove);
  }
  void borgMove() {
    borg->play("walk");
    // He starts at x 1600, to the right of the others, and walks on to 1728, away from them.
    tweener.tween(borg, 1).to(borg->myX, toInt(borg->myX) + 128).then(this, &CS_AwayTeam::borgScan);
  }
  void borgScan() {
    borg->play("scanning");
    after(2, &CS_AwayTeam::borgTalk);
  }
  void borgTalk() {
    borg->play("idle");
    borgFaces(true);
    says("John Luke: Beep. Boop. Bap.", &CS_AwayTeam::rexTurn);
  }
  void rexTurn() {
    rex->play("lookL");
    says("Captain Rex: Remind me, why did we bring the robot?", &CS_AwayTeam::rexannaTurn);
  }
  void rexannaTurn() {
    rexanna->play("lookR");
    says("Rexanna: He's your brother, Captain. And he's much nicer since we unplugged him.",
         &CS_AwayTeam::bothTurn);
  }

  // --- Something is wrong with him
  void borgFaces(bool left) { borg->Se = left ? SpriteEffects::FlipHorizontally : SpriteEffects::None; }
  // Returns at once and only sets a timer. Several calls in a row therefore all count from the
  // same moment, and their numbers are start times, not pauses between hops.
  void borgHops(float seconds) {
    tweener.after(seconds).then(this, [this] { borg->jump(); });
  }
  // Like borgHops, but he turns just before he leaves the ground.
  void borgTurns(float seconds, bool left) {
    tweener.after(seconds).then(this, [this, left] {
      borgFaces(left);
      borg->jump();
    });
  }
  void bothTurn() {
    rex->play("lookR");
    borg->jump();
    borgHops(0.7f);
    borgTurns(1.4f, false);
    // The alarm comes between the hops at 1.4 and 2.1, so those at 2.1, 2.8 and 3.5 go on while he
    // is speaking.
    after(1.8f, &CS_AwayTeam::borgAlarm);
    borgHops(2.1f);
    borgTurns(2.8f, true);
    borgHops(3.5f);
  }
  void borgAlarm() {
    says("John Luke: ERROR! ERROR! Intruder! It is me! Self-destruct in ten! Nine! Four!",
         &CS_AwayTeam::notAgain);
  }
  // Six more hops, 0.7 s apart, with a turn at 2.1 and one back at 3.5. They are set before the
  // line, so he keeps hopping behind it.
  void notAgain() {
    borgHops(0.7f);
    borgHops(1.4f);
    borgTurns(2.1f, false);
    borgHops(2.8f);
    borgTurns(3.5f, true);
    borgHops(4.2f);
    says("Captain Rex: *sigh* Not again.", &CS_AwayTeam::beamMeUp);
  }

  // --- They go
  void beamMeUp() {
    rex->play("scottie");
    says("Captain Rex: Get us out of here! Quickly! All three, if you must!", &CS_AwayTeam::beamOut);
  }
  void beamOut() {
    beam(0);
    after(3, &CS_AwayTeam::endScene);
  }
  // The controls come back only when the camera has arrived, since goPlayer is the callback of
  // this movement.
  void endScene() { focusCameraOnTarget(ogcampos, 2, {this, &CS_AwayTeam::goPlayer}); }
  void goPlayer() { focusCam = Game1::player->RemovePlayerControls = false; }

  Puppet* rex = puppet("rex", Spots[0]);
  Puppet* rexanna = puppet("rexanna", Spots[1]);
  Puppet* borg = puppet("borg", Spots[2]);
  Vector2 ogcampos;  // where the camera looked before
};

SCENE(CS_AwayTeam);

}  // namespace
