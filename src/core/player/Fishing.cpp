#include <algorithm>
#include <cmath>

#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/things/Enemy.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/Motion.h"

// She throws a lure as far as she has wound up, waits, and strikes while a fish has it in its mouth. What
// she catches stands in Catches.cpp.
namespace fishing {

enum States { WindsUp, Flies, Floats, Empty = 4, Caught = 5 };
enum Float { Off, Low, High, Under };

constexpr int FrameTime = 80;
constexpr int Thrown = 7, Waits = 9, Tugs = 10;
constexpr int Bites = 4, Hooked = 5, Gone = 15;  // of lureCount: below these a fish only nibbles
constexpr int FloatTime = 600, DipTime = 400, BiteTime = 80;
constexpr int EmptyTime = 500, CatchTime = 700;
constexpr float Near = 72;
constexpr float FlightDrag = 0.2f;

constexpr float HangsBelow = 32, HangsBefore = 12;  // the lifted rod's tip, and her
constexpr float Pull = 0.03f, Drag = 0.24f;         // of the line, which swings but little

constexpr int LineLength = 100;  // pieces of three units
constexpr float LineBend = 4;    // degrees from piece to piece
constexpr float lineStarts[] = {0, 60, 180, 300};

Vector2 rodTip(const Player& raze) {
  constexpr Vector2 tips[] = {{48, -100}, {72, -38}, {54, 26}, {-72, -38}};
  constexpr Vector2 lifted[] = {{58, -80}, {66, -82}, {64, -92}, {-66, -82}};
  return raze.PositionV2() + (raze.liftsRod() ? lifted : tips)[raze.Direction - 1];
}

bool isOverWater(Vector3 lure) {
  const Level& level = *Game1::CurrentLevel;
  return lure.X > 0 && lure.Z > 0 && lure.X < level.Width * 64 && lure.Z < level.Height * 64 &&
         level.codeAt(lure) == ground::DeepWater;
}

// Open water before the rock that hides the lure; the lure itself if there is none.
float frontOf(Vector3 lure) {
  const Level& level = *Game1::CurrentLevel;
  for (const AnimTile* tile : level.Animations) {
    const Rectangle picture{toInt(tile->position.X), toInt(tile->position.Y), 4 * tile->width,
                            4 * tile->height};
    const Vector2 foot = tile->position + tile->center * 4;
    const bool hides = tile->zDepth + tile->additionalZdepth > lure.Z + 8;
    const Vector3 front{lure.X, 0, foot.Y + 8};
    if (hides && picture.Contains(toInt(lure.X), toInt(lure.Z)) && isOverWater({foot.X, 0, foot.Y}) &&
        isOverWater(front))
      return front.Z;
  }
  return lure.Z;
}

void splash(Vector3 lure) {
  Game1::playSoundCue(cue::FloatLands);
  for (int i = 0; i < 20; ++i) {
    int size = Game1::Next(1, 3);
    Vector3 at = lure + Vector3{Game1::Next(-8, 9), 0, Game1::Next(4, 8)};
    Vector3 velocity{Game1::Next(-3, 4), Game1::Next(3, 6), Game1::Next(2, 4)};
    spawn<P_WaterSquare>(at, velocity, Vector3{size, 0, size}, Color::LightBlue);
  }
  spawn<WaterRipple>(Vector3{lure.X - 2, 0, lure.Z + 14}, 3, 4.f);
}

// The horse in the mud is no fish.
void scold(Vector3 lure) {
  if (lure.X <= 1624 || lure.X >= 1888 || lure.Z <= 1240 || lure.Z >= 1376) return;
  for (const Enemy* animal : Game1::CurrentLevel->Enemies) {
    if (!animal->is("Horse")) continue;
    for (std::string_view line : {"Bard: Are you trying to use your fishing hook!?!",
                                  "Bard: You could have poked the poor girl's eye out!!",
                                  "Bard: ANIMAL CRUELTY! ANIMAL CRUELTY! ANIMAL CRUELTY!"})
      Game1::Dialoger->AddLine(line);
  }
}

}  // namespace fishing

bool Player::fish(GameTime time) {
  using namespace fishing;
  if (CurrentAnimation != Animations::Fishing) return false;
  if (!Ability[0]->is("E_FishingRod") && !Ability[1]->is("E_FishingRod")) {  // she has put it away
    ClearPlayer();
    return true;
  }
  Velocity.X = Velocity.Z = 0;
  DamageVelocity = {};
  windUp(time);
  moveLure();
  if (LureState == Floats)
    watchFloat(time);
  else
    lureFrame = Off;
  if (LurePosition.Y < 0) dropLure();
  if (LureState == Floats && std::abs(LurePosition.X - Position.X) < Near &&
      std::abs(LurePosition.Z - Position.Z) < Near)
    pullOut();
  if (LureState >= Empty && (lureTimer += time.ms) > (LureState == Caught ? CatchTime : EmptyTime)) {
    if (hasCatch()) landCatch();  // from the hook, before she puts the rod away
    if (CurrentAnimation == Animations::Fishing) ClearPlayer();
    LureState = WindsUp;
    return true;
  }
  if (LureState <= Floats) reel(time);
  layLine();
  return true;
}

bool Player::liftsRod() const { return LureState >= fishing::Empty; }

bool Player::hasCatch() const {
  return CurrentAnimation == Animations::Fishing && LureState == fishing::Caught;
}

// From the tip of the rod the line bends towards the lure: the nearer it is, the tighter. The lifted rod
// pulls it straight.
void Player::layLine() {
  using namespace fishing;
  RopePositions.clear();
  RopeRotations.clear();
  if (LureState == WindsUp) return;
  if (Direction == facing::Right && RopeStartRotation < 170) RopeStartRotation += 1.2f;
  if (Direction == facing::Left && RopeStartRotation > 190) RopeStartRotation -= 1.2f;
  Vector2 at = rodTip(*this), lure = standing(LurePosition) - Vector2{0, 8};
  float angle = RopeStartRotation;
  const float bend =
      liftsRod() ? 180 : std::max(LineBend, MathHelper::ToDegrees(16 / std::max(at.DistanceTo(lure), 16.f)));
  for (int i = 0; i < LineLength && at.DistanceTo(lure) > 3; ++i) {
    float off = std::remainder(MathHelper::ToDegrees(Game1::VectorToAngle(lure - at)) - angle, 360.f);
    angle += std::clamp(off, -bend, bend);
    float turned = MathHelper::ToRadians(angle);
    at += Game1::AngleToVector(turned) * 3;
    RopePositions.push_back(at);
    RopeRotations.push_back(turned);
  }
}

// The longer she holds the button the farther it flies.
void Player::windUp(GameTime time) {
  using namespace fishing;
  if (!frameIsOver(time.ms, FrameTime)) return;
  int from = Frame++;
  if (from == 1) LureBigThrow = true;
  if (from >= 2 && Frame <= 5 && !holdsButtonOf("E_FishingRod")) {
    Frame = Thrown;
    LureBigThrow = false;
  }
  if (Frame == Thrown) throwLure();
  if (Frame > Waits) Frame = Waits;
}

void Player::throwLure() {
  using namespace fishing;
  Game1::playSoundCue(cue::RodWhips);
  LureState = Flies;
  lureCount = 0;
  LurePosition = Position + ahead(48) + Vector3{0, Direction % 2 ? 32 : 48, 0};
  RopeStartRotation = lineStarts[Direction - 1];
  bool weak = LureHeldDown <= 200, strong = LureHeldDown > 500;
  LureVelocity = ahead(weak ? 6 : strong ? 9.2f : 7.5f) + Vector3{0, weak ? 4 : strong ? 6.5f : 6, 0};
  if (Direction % 2 == 0) return;
  // Beside her head and feet the rod's tip isn't before her: from there the float swings into its line.
  const float beside = rodTip(*this).X - Position.X;
  LurePosition.X += beside;
  LureVelocity.X = -std::copysign(std::sqrt(2 * FlightDrag * std::abs(beside)), beside);
}

void Player::moveLure() {
  using namespace fishing;
  float slow = Game1::TimeDelta;
  if (liftsRod()) {
    const Vector2 tip = rodTip(*this);
    const float z = Position.Z + ahead(HangsBefore).Z;
    const Vector3 home{tip.X, z - tip.Y - HangsBelow, z};
    LureVelocity += ((home - LurePosition) * Pull - LureVelocity * Drag) * slow;
  } else {
    float drag = LureState <= Flies ? FlightDrag : 0.1f;
    damp(LureVelocity.X, drag * slow, drag);
    damp(LureVelocity.Z, drag * slow, drag);
    if (LureVelocity.Y > -5) LureVelocity.Y -= 0.3f * slow;
  }
  LurePosition += LureVelocity * slow;
}

void Player::watchFloat(GameTime time) {
  using namespace fishing;
  auto dip = [&] {
    Game1::playSoundCue(cue::Plip);
    lureFrame = Under;
    lureTimer = DipTime;
  };
  lureWaitTimer -= time.ms;
  if (lureCount == 0 && lureWaitTimer < 0) {
    lureWaitTimer = Game1::Next(800, 1500);
    for (LevelObject* spot : Game1::CurrentLevel->LevelObjects) {
      if (!spot->is("FishingSpot") || spot->Frame == -10 ||
          !spot->GetRectangle().Contains(toInt(LurePosition.X), toInt(LurePosition.Z)))
        continue;
      ++lureCount;
      dip();
    }
  } else if (lureCount > 0 && lureCount < Bites && lureWaitTimer < 0) {
    lureWaitTimer = Game1::Next(800, 1500);
    // Some fish make up their minds sooner, some later.
    if (++lureCount < Bites && Game1::Next(10) >= 8)
      ++lureCount;
    else if (Game1::Next(10) >= 8)
      --lureCount;
    dip();
  }
  if (lureCount >= Bites) {
    if ((lureTimer += slowed(time)) > BiteTime) {
      lureTimer = 0;
      ++lureCount;
      if (lureFrame == Under) Game1::playSoundCue(cue::Plip);
      lureFrame = lureFrame == Under ? Low : Under;
    }
    if (lureCount >= Gone) {
      Game1::playSoundCue(cue::BigSplash);
      return pullOut();
    }
  } else if ((lureTimer += time.ms) > FloatTime) {
    lureTimer = 0;
    lureFrame = lureFrame >= High ? Low : lureFrame + 1;
  }
  if (!isOverWater(LurePosition)) {
    Game1::playSoundCue(cue::BigSplash);
    pullOut(100);
  }
}

// The lure comes back, with nothing on it.
void Player::pullOut(int timer) {
  LureState = fishing::Empty;
  lureTimer = timer;
  LureVelocity = {0, 5, 0};
}

void Player::dropLure() {
  using namespace fishing;
  if (LureVelocity.Y < -2 && LureState == Flies) {
    const float front = frontOf(LurePosition);
    if (front > LurePosition.Z) {  // it slides down there
      LurePosition.Y = front - LurePosition.Z;
      LurePosition.Z = front;
      LureVelocity = {0, -2, 0};
      return;
    }
    LureState = Floats;
    if (isOverWater(LurePosition)) {
      lureFrame = Under;
      lureTimer = DipTime;
      splash(LurePosition);
    } else {
      Game1::playSoundCue("land");
      scold(LurePosition);
    }
  }
  LurePosition.Y = 0;
  LureVelocity = {};
}

// A press tugs at the line; held, the button strikes if something bites, and else brings the lure home.
void Player::reel(GameTime time) {
  using namespace fishing;
  Vector3 home = ahead(-1);
  if (pressesButtonOf("E_FishingRod")) {
    if (LureState != Floats) return;
    Frame = Tugs;
    Timer = -10;
    LureVelocity += home * 3;
    if (Direction == facing::Right && RopeStartRotation > 130) RopeStartRotation -= 20;
    if (Direction == facing::Left && RopeStartRotation < 230) RopeStartRotation += 20;
    return;
  }
  if (!holdsButtonOf("E_FishingRod")) return;
  if (lureCount > 0 && LureState == Floats) {
    if (lureCount >= Hooked)
      hookCatch();
    else
      pullOut();
  }
  lureWaitTimer = 2000;
  lureCount = 0;
  LureHeldDown += time.ms;
  if (LureState != Floats) return;
  if (Frame == Waits) Frame = Tugs;
  LureVelocity += home * 1.5f;
}
