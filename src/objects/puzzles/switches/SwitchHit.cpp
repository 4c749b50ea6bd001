/*
 * A blow or an arrow sets off these switches, which then drive their group. A strike goes through
 * the shared WeaponCollision, which starts a countdown or flips the flag kept in Velocity.Z;
 * Update makes the animation rows follow and ends what has run out. The crystal and the wall
 * target differ in what may strike them, in their pictures and in settleGroup, which runs once a
 * strike finds the whole group lit.
 */
#include "core/effects/Lights.h"
#include "core/player/Player.h"
#include "core/projectiles/Arrow.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/things/Steps.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Motion.h"

namespace {

// What lights up when it is struck: for good, or for some seconds. As one of a group it does something only
// together with the others.
class LitSwitch : public LevelObject {
 public:
  bool setProperty(std::string_view key, std::string_view value) override {
    if (key.size() < 3 || key[0] != 'S') return false;
    key.remove_prefix(3);
    if (key == "hasTimer") return parse(value, HasTimer);
    if (key == "waitTime") return parse(value, WaitTime);
    if (key == "group") return parse(value, isGroup);
    return false;
  }

  // This reads HasTimer, so the properties have to be set before it runs.
  void Init() override { Row = isOn() && !HasTimer ? On : Off; }

  void WeaponCollision(int, WeaponTypes) override {
    if (lockit || waitTimer > 1) return shineAgain();
    if (isCovered() || !strokes.isNew()) return;
    // Taken before turn() changes Row. One that is still TurningOff does not count as off.
    const bool wasOff = Row == Off;
    bounce(5, 0.15f, 1);
    Game1::playSoundCue(wasOff ? "pressurePlate" : cue::CrystalOff);
    Game1::playSoundCue(wasOff ? cue::CrystalOn : "pressurePlate");
    flash(Position, wasOff);
    if (isOrnament()) return;
    if (HasTimer) {
      turn(TurningOn);
      waitTimer = WaitTime;
    } else {
      // Only the flag changes here. Update sees that it no longer fits Row and starts the
      // animation.
      isOn() = !isOn();
    }
    if (isGroup && !groupIsOn(*this)) return;
    driveGroup(*this, {.onlyOpens = isGroup});
    if (isGroup) settleGroup();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    if (waitTimer > 0) waitTimer -= ms;
    if (!HasTimer && isOn() != (Row == TurningOn || Row == On)) turn(isOn() ? TurningOn : TurningOff);
    if (!frameIsOver(ms, HasTimer ? 25 : look.frameTime)) return;
    ++Frame;
    if (Row == On && Frame >= look.framesOn) Frame = 0;
    if (Row == Off && Frame >= 6) Frame = 0;
    // Only the turning rows get past this, since Off wraps at 6. A timed switch stays in TurningOn
    // and replays frames 0 to 6 while waitTimer is above 0, so it goes out at the end of a round:
    // at 25 ms a frame, up to about 175 ms late.
    if (Frame < 7 || Row == On) return;
    if (!HasTimer)
      turn(Row == TurningOn ? On : Off);
    else if (waitTimer > 0)
      Frame = 0;
    else
      runOut();
  }

 protected:
  enum Rows { TurningOn, TurningOff, On, Off };
  struct Look {
    int frameTime, framesOn;
    float glowBehind;  // of the light in which it goes out
  };

  LitSwitch(std::string name, Vector3 at, const Look& look) : LevelObject(std::move(name), at), look(look) {
    Collidable = true;
    Row = Off;
  }

  float& isOn() { return Velocity.Z; }
  void turn(Rows row) {
    Row = row;
    Frame = 0;
  }

  virtual bool isCovered() const { return false; }
  virtual bool isOrnament() const { return false; }
  virtual void settleGroup() = 0;  // the group has done its work

  // Velocity.X and Velocity.Y pick a block of 8 frames by 4 rows, and the order of Rows is that of
  // the sheet. Frame 3 of On in block (1, 0) lies at x = 96 + 256 = 352 and y = 64.
  Rectangle cell() const {
    return {32 * Frame + 256 * toInt(Velocity.X), 32 * Row + 128 * toInt(Velocity.Y), 32, 32};
  }

  int waitTimer = 0, WaitTime = 5000;  // ms
  bool HasTimer = false, isGroup = false;
  bool lockit = false;  // on for good

 private:
  // A running countdown is already in TurningOn and is left alone. A locked crystal plays the row
  // from frame 2, and Update puts it back to On.
  void shineAgain() {
    if (Row == TurningOn) return;
    Game1::playSoundCue("pressurePlate");
    turn(TurningOn);
    Frame = 2;
    Timer = 0;
  }

  // What it did ends with it.
  void runOut() {
    turn(Off);
    // One of a group that runs out has driven nothing yet, as that needs the whole group, so there
    // is nothing to take back.
    if (!isGroup) driveGroup(*this, {});
    Game1::playSoundCue("pressurePlate");
    Game1::playSoundCue(cue::CrystalOn);
    flash(Position - Vector3{0, 0, look.glowBehind}, true);
  }

  static void flash(Vector3 at, bool opens) {
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.2f, 0.1f, true, 1);
    const float size = float(Game1::Next(10, 12));
    LightOrb& light = spawn<LightOrb>(at);
    if (!opens) light.Scale = size;
    light.scaleThis(opens ? size : 0, 0.5f, true, 0, 0);
  }

  // Held by reference, so it has to outlive the switch; both kinds hand in a static constant.
  const Look& look;
  Strokes strokes;
};

// A crystal.
class SwitchHit final : public LitSwitch {
 public:
  explicit SwitchHit(Vector3 at) : LitSwitch("SwitchHit", at, Crystal) {
    Size = {14, 16, 10};
    Enemy_Collidable = Breakable = true;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "lockit" ? parse(value, lockit) : LitSwitch::setProperty(key, value);
  }

  bool isLocked() const { return lockit; }

  std::vector<Cover> covers() const override {
    if (isBelow("BombableGeneric")) return {};
    return {Cover::of(Sprite, body())};
  }

  void Draw(SpriteBatch& batch) override {
    if (!isBelow("BombableGeneric")) batch.Draw(Sprite, body());
  }

 private:
  static constexpr Look Crystal{50, 8, 16};

  DrawCall body() const {
    return {.at = lying(Position), .cell = cell(), .origin = {16, 21}, .scale = Scale, .depth = Position.Z};
  }

  // Such a crystal, from block row 4 of the sheet, bounces, sounds and flashes but drives nothing.
  bool isOrnament() const override { return toInt(Velocity.Y) == 4; }
  bool isCovered() const override { return isBelow("DragableGeneric") || isBelow("BombableGeneric"); }

  bool isBelow(KindName kind) const {
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is(kind) && thing->GetRectangle().Contains(toInt(Position.X), toInt(Position.Z)))
        return true;
    return false;
  }

  // Those that were lit in time stay so for ever; the others can be struck anew.
  void settleGroup() override {
    // Kept before the loop, which clears HasTimer on this crystal too. Read inside, it would make
    // the crystals after this one count as untimed.
    const bool forGood = HasTimer;
    eachOf<SwitchHit>([&](SwitchHit& crystal) {
      if (crystal.IDNumber != IDNumber) return;
      crystal.turn(forGood ? On : Off);
      if (!forGood) return;
      // A timed strike does not set the flag. With HasTimer gone, Update would find On at odds
      // with it and turn the crystal off again.
      crystal.isOn() = true;
      crystal.lockit = true;
      crystal.HasTimer = false;
    });
  }
};

OBJECT_KIND(SwitchHit);

// A target on a wall for her arrows. It may look down or to the side, too.
class SwitchArrow final : public LitSwitch {
 public:
  explicit SwitchArrow(Vector3 at) : LitSwitch("SwitchArrow", at, Target) { Size = {14, 16, 14}; }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "SA_rot" ? parse(value, rotation) : LitSwitch::setProperty(key, value);
  }

  // The walls that it holds down for a while are up when she returns.
  void beLeft() override {
    // The walls are flipped, not set, so this may happen only while a strike is still in force. At
    // Off it would leave them the wrong way round.
    if (!HasTimer || isGroup || Row == Off) return;
    eachThing("RaisingWall", [&](LevelObject& wall) {
      if (wall.IDNumber == IDNumber) setRaised(wall, !isRaised(wall));
    });
  }

  void onCollision(Axis, Player&) override {}

  // An arrow stays in it. One from behind does nothing.
  ShotHit hitBy(Projectile& shot) override {
    if (!dynamic_cast<Arrow*>(&shot)) return ShotHit::Passes;
    // Only an unturned target looks at the arrow's direction, and the compare is exact. An arrow
    // that does not count still gets stuck.
    if (rotation != 0 || shot.Rotation != MathHelper::Pi)
      WeaponCollision(shot.AttackPower, WeaponTypes::Arrow);
    shot.Stopped = true;
    return ShotHit::Passes;
  }

  void Draw(SpriteBatch& batch) override {
    const float up = rotation == 1 || rotation == 3 ? 16 : 0;
    batch.Draw(Sprite, {.at = lying(Position) - Vector2{0, up},
                        .cell = cell(),
                        .rotation = float(rotation) * MathHelper::PiOver2,
                        .origin = {16, 19},
                        .scale = Scale,
                        .depth = Zdepth + Position.Z - up});
  }

 private:
  static constexpr Look Target{0, 7, 0};

  void settleGroup() override {
    eachOf<SwitchArrow>([&](SwitchArrow& target) {
      if (target.IDNumber != IDNumber) return;
      target.turn(Off);
      // Left running, the countdown would keep the target from being struck anew until it ended.
      target.waitTimer = 0;
    });
  }

  int rotation = 0;  // in quarter turns
};

OBJECT_KIND(SwitchArrow);

}  // namespace

OBJECT_STEP(SwitchHit, isLocked);
