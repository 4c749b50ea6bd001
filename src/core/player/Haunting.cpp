/*
 * Runs her whole turn while ghostTimer is above zero, and returns false at once otherwise, so that
 * a caller can go on with something else. Each turn takes one of three ways: a walk to a set
 * target, a step through a door, or free floating. Time runs off the timer only in the last of
 * these, and not while somebody speaks. When it is used up, DeGhostMe ends the state.
 */
#include <algorithm>

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/Motion.h"

// As a ghost she floats about for a while and can do nothing but listen.
namespace haunting {

constexpr int FrameTime = 60;
constexpr int LeastAfterTalk = 5000;
constexpr float Push = 3, MostAcross = 3.5f, MostAlong = 3;

void leaveWisp(Vector3 at) {
  int size = Game1::Next(1, 4);
  Vector3 from = at + Vector3{Game1::Next(-24, 24), 0, Game1::Next(-16, 16)};
  float scale = Game1::RandomFloat(30, 40, 10), glowScale = Game1::RandomFloat(70, 80, 10);
  float glowAlpha = Game1::RandomFloat(10, 40, 100);
  auto& wisp = spawn<P_VekParticle>(from, Vector3{size, size, size}, Color{173, 235, 255}, scale, glowScale,
                                    glowAlpha, Vector3{0, Game1::RandomFloat(5, 15, 15), 0});
  wisp.glow = true;
  wisp.sineX();
  wisp.scaleWobble();
  wisp.fadeOut(Game1::RandomFloat(50, 150, 100), 0);
}

}  // namespace haunting

bool Player::haunt(GameTime time) {
  using namespace haunting;
  if (ghostTimer <= 0) return false;
  DamageVelocityToZero(0.4f);
  if (MoveToTarget) {
    walkToTarget();
  } else if (EnteringDoor) {
    if (frameIsOver(time.ms, 80)) Frame = (Frame + 1) % 8;
    stepThroughDoor(Game1::FadeNewDoorType == doorType::Stairs);
    if (EnteringDoorAmount < 1) EnteringDoor = false;
  } else {
    if (Dialoguer::somebodySpeaks())
      stayGhostForTalk();
    else
      ghostTimer -= time.ms;
    // Returning here matters: the line after the branches would put her back into the ghost's
    // animation, which DeGhostMe has just cleared.
    if (ghostTimer < 1) {
      DeGhostMe();
      return true;
    }
    floatAbout(time);
  }
  CurrentAnimation = Animations::Ghost;
  return true;
}

// With 1200 left the timer rises to 5000, and with 9000 it stays. The test keeps a talk from
// making a ghost of her when she is none.
void Player::stayGhostForTalk() {
  if (ghostTimer > 0) ghostTimer = std::max(ghostTimer, haunting::LeastAfterTalk);
}

void Player::floatAbout(GameTime time) {
  using namespace haunting;
  if (frameIsOver(time.ms, FrameTime)) {
    Frame = (Frame + 1) % 8;
    if (!(Velocity == Vector3{}) || Game1::Next(10) > 5) leaveWisp(Position);
  }
  constexpr struct {
    bool (*held)();
    int way;
  } pulls[] = {{Input::PressingUp, facing::Up},
               {Input::PressingDown, facing::Down},
               {Input::PressingRight, facing::Right},
               {Input::PressingLeft, facing::Left}};
  // Opposite keys cancel out, as each adds its own push. Without control she gets no push, but the
  // damping below still brings her to rest.
  for (const auto& pull : pulls) {
    if (RemovePlayerControls || DamageTimer >= 300 || !pull.held()) continue;
    if (!LockDirection) turn(pull.way);
    // In the order of the facing codes, which count from 1.
    Point way[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    Velocity += Vector3{way[pull.way - 1].X, 0, way[pull.way - 1].Y} * Push;
  }
  damp(Velocity.Z, 0.5f, 0.5f);
  damp(Velocity.X, 0.5f, 0.5f);
  Velocity.X = std::clamp(Velocity.X, -MostAcross, MostAcross);
  Velocity.Z = std::clamp(Velocity.Z, -MostAlong, MostAlong);
}
