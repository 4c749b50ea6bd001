/*
 * Turns presses of the attack button into swings, thrusts and spins, and finds what they hit.
 * useSword() starts a swing on a press, counts HoldDownSwordTimer up while the button stays down,
 * and has releaseSword() spin if that was long enough. Swings and spins queue their frames in
 * FrameOrder and ShadowOrder; stepSwing() takes them off one by one through turnBlade() and cuts
 * with each. HoldDownSwordTimer is 0 at a press and -1 once the hold is used up.
 */
#include "core/player/Sword.h"

#include <cmath>

#include "core/effects/Bursts.h"
#include "core/effects/Charge.h"
#include "core/effects/Lights.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/ControllerShake.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/SoundControl.h"

// Swings, the held blade, the charge, and the spins. The sword points in eight directions: 0 down-right, and
// on from there against the clock. A swing shows four of them, a spin them all.
namespace sword {

constexpr int FrameTime = 45, ChargedFrameTime = 40;
constexpr int SwingPause = 200;
constexpr int ComboLeast = 101, ComboMost = 499, ComboEnd = 1000;
constexpr int BeamDelay = 80;
constexpr int HeldOut = 100;  // ms from which the button counts as held
constexpr int FinisherWindow = 400;
constexpr float Force = 8, DoubleForce = 12, Recoil = 3, ChargedRecoil = 6;

constexpr int firstFrame[] = {1, 7, 5, 3};  // of a forward swing, by facing
constexpr int spinFrame[] = {3, 1, 7, 5};   // where a spin begins and ends

void rumble(float power) { Game1::ControllerShaker->Shake(power, 1000, 0.02f); }

// How far the blade reaches from her into a direction that it points to, or doesn't.
int corner(int side, int towards) { return towards > 0 ? 10 : towards < 0 ? -side - 10 : -side / 2; }

// A square of the given side on the ground, 10 away from her on each axis the blade points along
// and centred on the other. With side 70 at the origin, frame 1 (right) covers x 10 to 80 and z
// -35 to 35, and frame 5 (left) covers x -80 to -10.
Rectangle reach(Vector3 at, int frame, int side) {
  constexpr Point pointsTo[] = {{1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}, {0, 1}};
  Point way = pointsTo[frame & 7];
  return {toInt(at.X) + corner(side, way.X), toInt(at.Z) + corner(side, way.Y), side, side};
}

// A blade held out, by facing.
Rectangle thrust(Vector3 at, int direction, bool longBlade) {
  int x = toInt(at.X), z = toInt(at.Z), length = longBlade ? 100 : 90;
  switch (direction) {
    case facing::Up:
      return {x - 20, z - (longBlade ? 100 : 80), 40, length};
    case facing::Right:
      return {x, z - 20, length, 40};
    case facing::Left:
      return {x - (longBlade ? 100 : 80), z - 20, length, 40};
    default:
      return {x - 20, z, 40, length};
  }
}

// A spark rushes over whoever strikes a charged one.
bool stings(const Enemy& enemy) { return enemy.is("Jellyfish") && enemy.Frame > 7; }

// False if it did no harm, as the enemy can't be hurt now.
bool strike(Player& raze, Enemy& enemy) {
  Game1::makeParticleExplosion(enemy.Position, Color::White, 5, 2, 0.3f);
  enemy.WeaponCollision(raze.Position, raze.SwordDamage(), raze.DoubleDamageTimer > 0 ? DoubleForce : Force);
  // WeaponCollision() has to run first: a DamageTimer above 49 after it is taken as the sign that
  // the blow told.
  return enemy.DamageTimer > 49;
}

// How far to the right of her middle she holds the blade, by facing.
constexpr float bladeX[] = {36, 0, 8, 0};

// The glow of a charged sword bursts.
void discharge(Player& raze) {
  // The tween has to end before the alpha is cleared, or it could write to swordChargeAlpha again.
  raze.swordTweener.finish();
  raze.swordChargeAlpha = 0;
  clearChargeGlow();
  spawn<P_ChargeCircle>();
}

// Queues the eight frames after from, the last of them twice so that the blade rests there: from 3
// it is 4, 5, 6, 7, 0, 1, 2, 3, 3. Both lists grow alike, since turnBlade() takes from both at
// once.
void appendTurn(Player& raze, int from) {
  for (int step = 1; step <= 9; ++step) {
    int frame = (from + std::min(step, 8)) % 8;
    raze.FrameOrder.push_back(frame);
    raze.ShadowOrder.push_back(frame);
  }
}

void burst(Vector3 at) {
  Game1::makeLightOrb(at, 12, 0.3f, 0, 4);
  Game1::makeParticleExplosion_PerfectCircle(at, Color::White, 50, 14, 0.5f, 1);
}

// Lets a stroke hit one SingingStone at most: of all in the level, the one nearest to a point 50
// ahead of her. If two are equally near, the first in the list gets it; cut() has then stored the
// stroke's number in that one, which rules out the other.
bool isMeant(const Player& raze, const LevelObject& thing) {
  if (!thing.is("SingingStone")) return true;
  const Vector3 tip = raze.Position + raze.ahead(50);
  const auto distance = [&](const LevelObject& stone) {
    return Vector2::Distance(stone.PositionV2(), {tip.X, tip.Z});
  };
  for (const LevelObject* other : Game1::CurrentLevel->LevelObjects) {
    if (other == &thing || !other->is("SingingStone")) continue;
    if (other->LastHitNumber == raze.SwordSwipeNumberObj || distance(*other) < distance(thing)) return false;
  }
  return true;
}

}  // namespace sword

int Player::SwordDamage() const {
  // Only the level is doubled, not the extras. At level 2 a swing does 2, a combo spin 3 and a
  // released spin 5; with double damage it is 4, 5 and 7.
  return SwordLevel * (DoubleDamageTimer > 0 ? 2 : 1) + (IsRoundHouse ? 1 : 0) + (ChargingSword ? 2 : 0);
}

// There are two numbers because a long spin raises only SwordSwipeNumber on its way. Things are
// marked with the other, so a stroke hits each of them once.
void Player::newStroke() {
  ++SwordSwipeNumber;
  ++SwordSwipeNumberObj;
}

void Player::useSword(GameTime time) {
  using namespace sword;
  using enum Animations;
  if (Input::A_Button_Pressed()) {
    if (CurrentAnimation != RoundHouse && CurrentAnimation != OverHeadSlash && SwordSwingWait < 1 &&
        DamageTimer < 400 && SwordLevel > 0)
      swing();
  } else if (Input::A_Button_Down()) {
    // At -1 the hold has been used up. Without this check a button still down after a combo spin
    // would start to charge.
    if (HoldDownSwordTimer >= 0) HoldDownSwordTimer += time.ms;
  } else if ((Input::A_Button_Released() || HoldDownSwordTimer >= 0) && CurrentAnimation != OverHeadSlash) {
    releaseSword();  // a quick tap goes down and up in one update
  }
  if ((CurrentAnimation == RoundHouse || CurrentAnimation == OverHeadSlash) && !SlipperyFloor) Velocity = {};
}

void Player::swing() {
  using namespace sword;
  killInteractButton = true;
  IsRoundHouse = NotComboRoundhouse = false;
  roundhouseEverOther = 0;
  newStroke();
  bounce(4 + Game1::Next(50) / 100.f, 0.2f, 1);
  hasPlayedChargeUpSfx = displaySwordCharge = false;
  ClearPlayer();
  SwordSwingWait = SwingPause;
  HoldDownSwordTimer = 0;
  CurrentAnimation = Animations::RoundHouse;
  if ((Health == MaxHealth && HasSwordBeams) || DragonheartTimer > 0) {
    SwordBeamTimer = BeamDelay;
    SwordBeamDirection = Direction;
  }

  auto inTime = [](int pause) { return pause >= ComboLeast && pause <= ComboMost; };
  // At most two pauses are kept. Presses 300 apart give {}, {300} and {300, 300}: forward swing,
  // backswing, spin. The next press finds two and clears them. A pause of 700 is kept as well, but
  // rules out both the backswing and the spin.
  bool goesOn = Combo_Timer < ComboEnd && Combo_Times.size() < 2;
  if (goesOn)
    Combo_Times.push_back(Combo_Timer);
  else
    Combo_Times.clear();
  Combo_Timer = 0;
  if (Combo_Times.size() == 2 && inTime(Combo_Times[0]) && inTime(Combo_Times[1])) {
    // NotComboRoundhouse stays false here, so finishSpin() offers no move after a combo.
    DoRoundHouse(false);
    return;
  }

  backswing = Combo_Times.size() == 1 && Combo_Times[0] <= ComboMost;
  Game1::playSoundCue(cue::HeavyCut);
  ShadowFrame = -1;
  int first = firstFrame[Direction - 1], last = first + 4;
  // Facing up, first is 1 (right) and last is 5 (left). A forward swing shows 1 and queues 2, 3,
  // 4, 5; a backswing shows 5 and queues 4, 3, 2, 1, with the shadow one frame behind at 5, 4, 3,
  // 2. The frame shown at once doesn't cut, as stepSwing() cuts only with queued ones.
  Frame = (backswing ? last : first) % 8;
  for (int step = 1; step <= 4; ++step) {
    FrameOrder.push_back((backswing ? last - step : first + step) % 8);
    ShadowOrder.push_back((backswing ? last - step + 1 : first + step) % 8);
  }
}

void Player::releaseSword() {
  using namespace sword;
  tapDirectionTimer = 0;
  SlowPlayer = false;
  if (HoldDownSwordTimer > ChargeSwordWait) {
    newStroke();
    if (HasChargeSword) {
      Game1::playSoundCue("roundHouse_charged");
      rumble(0.4f);
      discharge(*this);
    } else {
      Game1::playSoundCue("roundHouse");
      rumble(0.8f);
    }
    bounce(4.6f, 0.3f, 1);
    displaySwordCharge = backswing = false;
    // ChargingSword is set even without HasChargeSword, so a released spin gets the larger reach,
    // the shorter frame time and 2 more damage either way.
    ChargingSword = NotComboRoundhouse = IsRoundHouse = true;
    Timer = 0;
    CurrentAnimation = Animations::RoundHouse;
    SetUpRoundhouse();
  } else if (CurrentAnimation >= Animations::Sword_Down && CurrentAnimation <= Animations::Sword_Up) {
    // Held too briefly for a spin, so only the held-out pose is dropped. A swing still under way
    // shows RoundHouse and runs to its end.
    ClearPlayer();
  }
  HoldDownSwordTimer = -1;
}

void Player::DoRoundHouse(bool charged) {
  using namespace sword;
  SlowPlayer = backswing = false;
  HoldDownSwordTimer = -1;
  if (HasChargeSword && charged) {
    displaySwordCharge = false;
    Game1::playSoundCue("roundHouse_charged");
    discharge(*this);
    ChargingSword = true;
  } else {
    Game1::playSoundCue("roundHouse");
  }
  rumble(0.8f);
  bounce(4.5f, 0.3f, 1);
  Timer = 0;
  CurrentAnimation = Animations::RoundHouse;
  IsRoundHouse = true;
  SetUpRoundhouse();
}

void Player::SetUpRoundhouse() {
  Frame = sword::spinFrame[Direction - 1];
  sword::appendTurn(*this, Frame);
}

// One more turn: the old one no longer rests on its last frame.
void Player::AddToRoundhouse() {
  if (FrameOrder.empty()) return;
  int last = FrameOrder.back();
  // Drops the doubled resting frame, so a full queue from 3 grows from 9 frames to 17 and shows 3
  // only once between the turns.
  FrameOrder.pop_back();
  if (!ShadowOrder.empty()) ShadowOrder.pop_back();
  if (last % 2 == 1) sword::appendTurn(*this, last);
}

// Swing and spin alike: true when the next frame shows.
bool Player::turnBlade(GameTime time) {
  using namespace sword;
  if ((Timer += time.ms) <= (ChargingSword ? ChargedFrameTime : FrameTime)) return false;
  Timer = 0;
  // Only now has the last frame had its full time. A button still down leads into the held-out
  // blade, and false keeps stepSwing() from cutting again.
  if (FrameOrder.empty()) {
    ChargingSword = false;
    Frame = 0;
    ShadowFrame = -1;
    CurrentAnimation = HoldDownSwordTimer > 1 ? towards(Animations::Sword_Down, Direction) : Animations::Idle;
    return false;
  }
  Frame = FrameOrder.front();
  FrameOrder.erase(FrameOrder.begin());
  if (!ShadowOrder.empty()) {
    ShadowFrame = ShadowOrder.front();
    ShadowOrder.erase(ShadowOrder.begin());
  }
  return true;
}

void Player::stepSwing(GameTime time) {
  using namespace sword;
  if (!turnBlade(time)) return;
  // The fifth frame resets the count and raises SwordSwipeNumber alone. A plain swing starts at 0
  // and cuts four times, so it never gets there, while a combo spin with its nine frames does so
  // once.
  if (++roundhouseEverOther > 4) {  // a long spin hits again
    roundhouseEverOther = 0;
    ++SwordSwipeNumber;
  }
  cut(reach(Position, Frame, SwordLevel == 3 || ChargingSword ? 100 : 70));
}

// All that a swing hits with one frame.
void Player::cut(Rectangle area) {
  using namespace sword;
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    Vector3 size = enemy->Size;
    // Four sizes wide around the enemy's middle, but reaching further up than down: at size 10 it
    // runs from z - 40 to z + 20.
    Rectangle body{toInt(enemy->Position.X - 2 * size.X), toInt(enemy->Position.Z - 4 * size.Z),
                   toInt(4 * size.X), toInt(6 * size.Z)};
    if (!enemy->isHit(body, area)) continue;
    if (stings(*enemy)) {
      Electrocute(1);
      continue;
    }
    rumble(0.8f);
    if (!strike(*this, *enemy)) DamageMe(enemy->Position, 0, Recoil);
  }
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!thing->Breakable || thing->LastHitNumber == SwordSwipeNumberObj ||
        !thing->GetRectangle().Intersects(area) || !isMeant(*this, *thing))
      continue;
    thing->LastHitNumber = SwordSwipeNumberObj;
    thing->WeaponCollision(SwordDamage(), WeaponTypes::Sword);
    if (IsRoundHouse) steps::Statue::WeaponCollision2(*thing);
    rumble(0.8f);
  }
}

// The blade that she holds out pricks the first enemy it touches.
void Player::holdSwordOut() {
  using namespace sword;
  if (HoldDownSwordTimer <= HeldOut) return;
  SlowPlayer = true;
  Rectangle area = thrust(Position, Direction, SwordLevel == 3);
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (!enemy->isInReach() || !enemy->GetRectangle().Intersects(area)) continue;
    if (stings(*enemy)) {
      Electrocute(1);
    } else if (HoldDownSwordTimer < ChargeSwordWait) {
      rumble(0.8f);
      if (!strike(*this, *enemy)) DamageMe(enemy->Position, 0, Recoil);
      if (HoldDownSwordTimer > 400) ClearPlayer();
    } else if (!strike(*this, *enemy)) {
      DamageMe(enemy->Position, 0, ChargedRecoil);
    } else {
      DoRoundHouse(true);
      IsRoundHouse = false;  // it hurts no more than the thrust
    }
    return;
  }
}

void Player::chargeSword(GameTime time) {
  using namespace sword;
  if (HoldDownSwordTimer > 300 && HasChargeSword && !hasPlayedChargeUpSfx) {
    hasPlayedChargeUpSfx = true;
    Game1::playSoundCue("charge_up_2");
  }
  if (HoldDownSwordTimer < ChargeSwordWait) return;
  if (!displaySwordCharge) showCharge();
  if (!HasChargeSword || HoldDownSwordTimer <= ChargeSwordWait) return;
  if ((ChargeLoopSfxTimer += time.ms) > 200) {
    ChargeLoopSfxTimer = 0;
    Game1::playSoundCue("charge_loop_1");
    rumble(0.4f);
  }
  for (int i = 0; i < 2; ++i) {
    // Sparks fly from all sides into a point of the blade.
    constexpr Point along[] = {{-110, -50}, {48, 112}, {30, 90}, {-112, -48}};
    Point range = along[Direction - 1];
    float way = Game1::Next(range.X, range.Y);
    Vector2 out = Game1::AngleToVector(Game1::RandomFloat(-314, 314, 100));
    Vector3 tip = Direction % 2 ? Vector3{bladeX[Direction - 1], 0, way} : Vector3{way, 0, 0};
    Vector3 from{out.X, 0, out.Y};
    // A spark starts about 30 out from the tip and moves at -3 times the same direction, so it
    // heads straight back to it.
    spawn<P_Charge1x1>(tip + from * float(Game1::Next(27, 33)), from * -3);
  }
  if (HoldDownSwordTimer > 1000) {
    // While she holds on, the timer falls back to just above ChargeSwordWait and not onto it,
    // since releaseSword() wants more than that for a spin.
    HoldDownSwordTimer = ChargeSwordWait + Game1::Next(1, 50);
    spawn<P_ChargeSquare>();
  }
}

// The sword is ready for a spin.
void Player::showCharge() {
  using namespace sword;
  displaySwordCharge = true;
  if (!HasChargeSword) {
    Game1::playSoundCue("hop_6");
    rumble(0.8f);
    constexpr Vector3 ahead[] = {{bladeX[0], 0, -64}, {48, 0, -20}, {bladeX[2], 0, 32}, {-48, 0, -20}};
    spawn<Shockwave>(Position + ahead[Direction - 1], 0, 8, 0).Rotation =
        Direction % 2 ? MathHelper::PiOver2 : 0;
    return;
  }
  Game1::playSoundCue(cue::SwordCharged);
  Game1::fadeController->flashScreen_Lights({214, 239, 250}, {}, 0, 0.5f, 0.1f, true, 1);
  constexpr Vector3 tip[] = {{bladeX[0], 0, -64}, {80, 0, -10}, {bladeX[2], 0, 32}, {-80, 0, -10}};
  spawn<Shockwave>(Position + tip[Direction - 1], 0, 8, 0);
  spawn<LightOrb>(Position + tip[Direction - 1]).scaleThis(8, 0.2f, true, 0, 0);
  swordChargeAlpha = 0.5f;
  swordChargeScale = 4;
  // The glow swings between alpha 0.5 and 1 and between scale 4 and 4.4 until discharge() finishes
  // the tween.
  swordTweener.tween(this, 0.05f).to(swordChargeScale, 4.4f).to(swordChargeAlpha, 1).reflect().forever();
}

// A spin drifts where she leans.
void Player::steerSpin() {
  // Plain swings show RoundHouse too, so they can be steered as well. While she has a speed of her
  // own nothing is added.
  if (CurrentAnimation != Animations::RoundHouse || RemovePlayerControls || Velocity.X != 0 ||
      Velocity.Z != 0)
    return;
  // The limit is tested before the step, so from 0 the drift goes -1, -2, -3 and stops there; up
  // and down it stops at 2. A harder knock isn't sped up, but leaning against it slows it.
  if (Input::PressingLeft() && DamageVelocity.X > -2.5f) DamageVelocity.X -= 1;
  if (Input::PressingRight() && DamageVelocity.X < 2.5f) DamageVelocity.X += 1;
  if (Input::PressingUp() && DamageVelocity.Z > -2) DamageVelocity.Z -= 1;
  if (Input::PressingDown() && DamageVelocity.Z < 2) DamageVelocity.Z += 1;
}

// A released spin can end in a move that she has learned.
void Player::finishSpin() {
  using namespace sword;
  if (!NotComboRoundhouse || tapDirectionTimer >= FinisherWindow) return;
  bool pound = CombatMove_Pound && Input::A_Button_Pressed();
  bool blast = CombatMove_Blast && Input::B_Button_Pressed();
  bool spin = CombatMove_Spin && Input::C_Button_Pressed();
  if (!pound && !blast && !spin) return;
  if (!hasEnergy()) return;
  if (pound) {
    RemoveEnergy(20);
    killInteractButton = true;
    SlowPlayer = false;
    FrameOrder.clear();
    ShadowOrder.clear();
    PerformGroundSlam();
  } else if (blast) {
    burst(Position);
    for (int i = 0; i < 6; ++i) {
      float angle = i * MathHelper::Pi / 3;
      Vector2 way = Game1::AngleToVector(angle) * 8;
      shots::B_PlayerOrb(Position, {way.X, 0, way.Y}, angle);
    }
  } else {
    RemoveEnergy(20);
    killInteractButton = true;
    SlowPlayer = false;
    // 500 is past FinisherWindow, so the same spin can't be prolonged again.
    tapDirectionTimer = 500;
    burst(Position);
    Game1::SControl->playSounds({"", "roundHouse", "roundHouse"}, {0, 200, 500}, false);
    AddToRoundhouse();
    AddToRoundhouse();
  }
}

// A leap with the sword overhead, towards the held direction or straight on.
void Player::PerformGroundSlam() {
  Frame = Timer = 0;
  CurrentAnimation = Animations::OverHeadSlash;
  Game1::playSoundCue(cue::DownwardCut);
  if (Input::PressingRight())
    Direction = facing::Right;
  else if (Input::PressingLeft())
    Direction = facing::Left;
  else if (Input::PressingDown())
    Direction = facing::Down;
  else if (Input::PressingUp())
    Direction = facing::Up;
  turn(Direction);
  Row = Direction == facing::Up ? 2 : Direction == facing::Down ? 0 : 1;
  // Only the axis she faces along gets the lunge; the other keeps what it had.
  Vector3 lunge = ahead(5);
  (Direction % 2 ? DamageVelocity.Z : DamageVelocity.X) = Direction % 2 ? lunge.Z : lunge.X;
  displaySwordCharge = false;
}
