/*
 * Three kinds of plate share their drawing and their idea of the middle, but act differently.
 * SwitchPressure looks each Update for a weight and drives its group when that changes, SwitchFoot
 * sets traps going at the moment she steps on, and WastePad fails the puzzle from its collision.
 * In the first two, Frame is both the picture and the memory of the last Update.
 */
#include "core/player/Player.h"
#include "core/things/DragableGeneric.h"
#include "core/things/PickUpableGeneric.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Game1.h"

namespace {

// A stone in the floor that gives way.
class Plate : public LevelObject {
 public:
  bool isPassedOver() const override { return true; }
  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position), .cell = {16 * Frame, 16 * Row, 16, 16}, .depth = depth});
  }

 protected:
  Plate(std::string name, Vector3 at, float side, float depth)
      : LevelObject(std::move(name), at), depth(depth) {
    Size = {side, 0, side};
    TwoDimentional = true;
  }

  enum { Up, Down };

  // What counts has to reach the middle half.
  Rectangle middle() const {
    // Size is a quarter of the extent in the world: a plate of 16 at X 100 covers 100 to 164, and
    // its middle runs from 116 to 148.
    const int across = toInt(Size.X), deep = toInt(Size.Z);
    return {toInt(Position.X) + across, toInt(Position.Z) + deep, 2 * across, 2 * deep};
  }
  bool bearsHer() const { return middle().Intersects(Game1::player->GetRectangle()); }

 private:
  float depth;
};

// Alone it acts when it is pressed and when it is let go, as one of a group once, when all are down.
class SwitchPressure final : public Plate {
 public:
  explicit SwitchPressure(Vector3 at) : Plate("SwitchPressure", at, 16, 4) { Collidable = true; }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "SP_group" && parse(value, isGroup);
  }

  // Nothing is done on contact, as isPressed looks for her itself.
  void onCollision(Axis, Player&) override {}

  void Update(GameTime time) override {
    const int before = Frame;
    Frame = isPressed() ? Down : Up;
    // What already lay on it when she came in changes nothing.
    if (ignoreTimer > 0) {
      // Frame is already kept up to date meanwhile, so the first Update that counts compares with
      // the real state and sees no change.
      ignoreTimer -= time.ms;
      return;
    }
    // This runs as long as the plate is down, not just at the change, so a hidden cart that comes
    // on screen later still appears.
    if (Frame == Down) bringCarts();
    if (Frame == before) return;
    if (isGroup) {
      // Letting go is silent in a group, and pressing counts only once groupIsOn agrees.
      if (Frame == Up || !groupIsOn(*this)) return;
      Game1::playSoundCue(cue::SecretFound);
    }
    if (!driveGroup(*this, {.shakes = Answer::Never, .onlyOpens = isGroup}))
      Game1::playSoundCue("pressurePlate");
    settle();
  }

 private:
  bool isForBlocks() const { return Row > 5; }

  bool isPressed() const {
    const Rectangle area = middle();
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (presses(*thing, area)) return true;
    return !isForBlocks() && bearsHer();
  }

  bool presses(LevelObject& thing, Rectangle area) const {
    const bool isBlock = thing.is("PushBlock");
    if (isForBlocks())
      return isBlock && area.Contains(toInt(thing.Position.X) + 32, toInt(thing.Position.Z) + 32);
    // Blocks and draggable things press wherever they touch the middle. Something that can be
    // picked up must also be lower than 16 and not over a pit.
    if (!isBlock && !dynamic_cast<DragableGeneric*>(&thing)) {
      const bool falls = thing.Position.Y >= 16 || ground::isPit(Game1::CurrentLevel->codeAt(thing.Position));
      if (falls || !dynamic_cast<PickUpableGeneric*>(&thing)) return false;
    }
    return area.Intersects(thing.GetRectangle());
  }

  static void bringCarts() {
    constexpr int Hidden = 2, Upwards = 1;
    for (LevelObject* cart : Game1::CurrentLevel->LevelObjects)
      if (cart->is("MineCart") && cart->Frame == Hidden && cart->IsOnScreen()) cart->Frame = Upwards;
  }

  // The floor of the puzzle lights up, and its blocks stay where they are.
  void settle() {
    constexpr int OnPlate = 1, Locked = 10;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->IDNumber != IDNumber) continue;
      steps::PuzzlePlatform::beComplete(*thing);
      // Row 2 becomes 12, and the bound of 10 keeps a later call from adding to it again.
      if (!thing->is("PushBlock") || thing->Frame != OnPlate || thing->Row >= Locked) continue;
      thing->Frame = 0;
      thing->Row += Locked;
    }
  }

  int ignoreTimer = 1000;
  bool isGroup = false;
};

OBJECT_KIND(SwitchPressure);

// It sets off the arrow traps of its number.
class SwitchFoot final : public Plate {
 public:
  explicit SwitchFoot(Vector3 at) : Plate("SwitchFoot", at, 14, 3.415f) {}

  void Update(GameTime) override {
    if (isUnderWater(*this)) return;
    const int before = Frame;
    Frame = bearsHer() ? Down : Up;
    // Only the step from up to down counts, so standing on it doesn't set a trap off again.
    if (Frame == Up || before == Down) return;
    Game1::playSoundCue(cue::TrapPlate);
    for (LevelObject* trap : Game1::CurrentLevel->LevelObjects)
      if (trap->is("ArrowTrap") && trap->IDNumber == IDNumber && trap->Frame == 0) trap->Frame = 1;
  }
};

OBJECT_KIND(SwitchFoot);

// Whoever steps on it has failed, unless the level began there.
class WastePad final : public Plate {
 public:
  explicit WastePad(Vector3 at) : Plate("WastePad", at, 16, 2.234f) { Collidable = Enemy_Collidable = true; }

  void onCollision(Axis, Player& raze) override {
    const Rectangle box = GetRectangle();
    // Her position, rather than her box, has to be inside an edge of 8, so brushing a corner is
    // forgiven.
    const Rectangle inside{box.X + 8, box.Y + 8, box.Width - 16, box.Height - 16};
    if (!hasSteppedOff || raze.ResettingAfterPuzzleFail != 0 ||
        !inside.Contains(toInt(raze.Position.X), toInt(raze.Position.Z)))
      return;
    failPuzzle(IDNumber, {12, 0.98f, 50, 30, 0.5f});
  }

  void Update(GameTime) override { hasSteppedOff |= !carriesPlayer(*this); }

 private:
  bool hasSteppedOff = false;
};

OBJECT_KIND(WastePad);

}  // namespace
