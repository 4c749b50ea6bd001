/*
 * Plays her portal animation both ways, rising and sinking, and moves her back after a failed
 * puzzle. teleport works update by update from Timer, Frame and TeleportOut, while the bursts,
 * shrinking and growing hang on the tweener. A failed puzzle runs as a chain: ResetAfterPuzzleFail
 * takes her controls and shrinks her, returnToPuzzle then sets her and the blocks back, and
 * growAgain gives the controls back at its end. A break in that chain would leave her tiny and
 * unable to move.
 */
#include "core/effects/Bursts.h"
#include "core/effects/Lights.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

// She rises into a portal and sinks out of another one; and a failed puzzle takes her back to its start.
namespace teleports {

constexpr int FrameTime = 250;
constexpr int ArmsUp = 5, LastFrame = 9;  // from here to there it goes round
constexpr int StartTile = 20, StartPlatform = 2, Platform = 1;

void puff(const LevelObject& block) {
  spawn<SmokePuff>(block.Position + Vector3{32, 0, 48}, 4.f, 4.f, false);
}

}  // namespace teleports

bool Player::teleport(GameTime time) {
  using namespace teleports;
  if (CurrentAnimation != Animations::Teleport) return false;
  HasMoved = false;
  CamOffset = {};
  Velocity = DamageVelocity = {};
  // A negative Timer is a wait: set to -500, it holds her still for half a second before anything
  // moves.
  if ((Timer += time.ms) < 0) return true;
  if (TeleportOut)
    Position.Y += FakeTeleport ? 1 : 0.2f;
  else if (Position.Y > 0)
    Position.Y -= 0.1f;
  if (Position.Y > 12 && teleportAlpha > 0) teleportAlpha -= 0.01f;
  // Above a height of 12 the line before takes away what is added here, so on arrival she begins
  // to show once she has sunk to 12.
  if (!TeleportOut && teleportAlpha < 1) teleportAlpha += 0.01f;
  if (Timer <= FrameTime) return true;
  Timer = 0;
  if (!TeleportOut) {
    // Arriving plays the same pictures backwards, and going below 0 ends the animation.
    if (--Frame >= 0) return true;
    teleportAlpha = 1;
    ClearPlayer();
    return true;
  }
  if (Frame == 1 && !FakeTeleport) Game1::playSoundCue("teleportOut");
  // Reached just once, because the round below sets Frame to ArmsUp directly. Otherwise she would
  // burst into light again in every round.
  if (++Frame == ArmsUp) {
    if (FakeTeleport)
      fadeAway();
    else
      tweener.after(0.1f).then(this, &Player::burstIntoLight);
  }
  if (Frame <= LastFrame) return true;
  // Pictures 5 to 9 repeat until the fade is over. A real portal starts its white fade here, after
  // the first round; a fake one has been fading since her arms went up.
  Frame = ArmsUp;
  if (!FakeTeleport) {
    Game1::TransitionType = Game1::Transitions::FadeWhite;
    fadeAway();
  }
  return true;
}

void Player::fadeAway() {
  // The rounds go on calling this during the fade, and without the check each call would set
  // FadeAlpha back to 1.
  if (Game1::FadeOut) return;
  Game1::FadeOut = true;
  Game1::FadeAlpha = 1;
}

void Player::burstIntoLight() {
  Game1::Camera->Shake(12, 0.98f);
  Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 1, 0.1f, true, 1);
  Game1::makeParticleExplosion(Position, Color::White, 25, 50, 0.5f);
  tweener.tween(this, 0.5f).to(Scale, 0).ease(Ease::BackIn);
  Vector3 above = Position - Vector3{0, 0, 64};
  spawn<Shockwave>(above, 0.f, 8, 0);
  spawn<LightOrb>(above).scaleThis(25, 1, true, 0, 0);
}

// She grows again where a portal has brought her.
void Player::portalIn() {
  // burstIntoLight shrinks Scale on the same tweener, so that has to be finished before she grows.
  tweener.finish();
  tweener.tween(this, 0.8f, 1).to(Scale, 4).ease(Ease::SineOut);
  for (float delay : {1.f, 1.25f})
    tweener.after(delay).then(this, [this] { Game1::makeLightOrb(Position, 20, 0.5f, 0, 4); });
  Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.7f, 0.2f, true, 1);
}

// The puzzle of that number has to be begun anew.
void Player::ResetAfterPuzzleFail(int IDNum) {
  RemovePlayerControls = true;
  ClearPlayer();
  ResettingAfterPuzzleFail = 1;
  failedPuzzle = IDNum;
  tweener.finish();
  Game1::playSoundCue(cue::ShrinksAway);
  tweener.tween(this, 0.5f).to(Scale, 0).ease(Ease::BackIn).then(this, &Player::returnToPuzzle);
}

void Player::returnToPuzzle() {
  using namespace teleports;
  Velocity = DamageVelocity = {};
  CamOffset = {};
  HasMoved = false;
  const List<LevelObject*>& things = Game1::CurrentLevel->LevelObjects;
  if (StraightTurnReset) {
    StraightTurnReset = false;
    // The first start tile counts. If there is none, she grows again where she stands.
    for (LevelObject* thing : things) {
      if (!thing->is("StraightOrTurn") || thing->Frame != StartTile) continue;
      Position = thing->Position;
      break;
    }
    Game1::makeLightOrb(Position, 10, 0.3f, 0, 4);
    Game1::makeParticleExplosion(Position, Color::White, 25, 10, 0.25f);
    return growAgain(0);
  }
  bool foundStart = false;
  for (LevelObject* thing : things) {
    if (thing->IDNumber != failedPuzzle) continue;
    if (thing->is("PuzzlePlatform") && thing->Frame == StartPlatform) {
      foundStart = true;
      Position = thing->Position + Vector3{32, 0, 32};
      growAgain(0.5f);
    } else if (thing->is("PuzzlePlatform") && thing->Frame == Platform) {
      steps::PuzzlePlatform::FlashIfSteppedOn(*thing);
    } else if (thing->is("PushBlock")) {
      // Kept before the block goes back, so that smoke rises at the old place here and at the new
      // one through puff.
      Vector3 from = thing->Position;
      if (!steps::PushBlock::ReturnToStart(*thing)) continue;
      spawn<SmokePuff>(from + Vector3{32, 0, 48}, 4.f, 4.f, false);
      puff(*thing);
      Game1::Camera->Shake(12, 0.98f);
    }
  }
  // Without this her Scale would stay at 0 and her controls would stay locked.
  if (!foundStart) growAgain(0);  // then she goes on from here
}

void Player::growAgain(float delay) {
  tweener.tween(this, 0.5f, delay)
      .to(Scale, 4)
      .ease(Ease::BackOut)
      .begins(this, [] { Game1::playSoundCue(cue::Pop); })
      .then(this, [this] {
        ResettingAfterPuzzleFail = 0;
        RemovePlayerControls = false;
      });
}
