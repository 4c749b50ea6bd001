/*
 * Moves a pillar between Frame 0 and Frame 6 whenever the answer of isRaised changes. Update
 * switches the collision flags at once and lets the picture follow step by step, while covers and
 * Draw go by the Frame reached so far. In deep water, except in the one level known by name,
 * contacts are ignored and the lid is drawn faint.
 */
#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A pillar that rises out of the floor to bar a way. Switches, chests and many others tell it by its height
// where to be.
class RaisingWall final : public LevelObject {
 public:
  explicit RaisingWall(Vector3 at) : LevelObject("RaisingWall", at) {
    Size = {14, 0, 12};
    PlayerSlideOff = !isInCave();
  }

  void Init() override {
    // A pillar that is wanted up from the start stands there at once, without the rise or its
    // sound.
    if (isWantedUp()) Frame = Raised;
  }

  void onCollision(Axis axis, Player& raze) override {
    if (!isUnderWater()) LevelObject::onCollision(axis, raze);
  }
  void onCollision(Axis axis, Enemy& enemy) override {
    if (!isUnderWater()) LevelObject::onCollision(axis, enemy);
  }

  void Update(GameTime time) override {
    const bool up = isWantedUp();
    Collidable = Enemy_Collidable = Breakable = up;
    // Timer runs only while Frame is off its goal, and a step needs at least 41 ms.
    if (Frame == (up ? Raised : Sunk) || (Timer += slowed(time)) < 41) return;
    Timer = 0;
    // Has to be asked before Frame changes. Only a step away from either end brings the sound and
    // the random delay, so a pillar that turns round half way does so silently.
    const bool starts = Frame == (up ? Sunk : Raised);
    Frame += up ? 1 : -1;
    if (!starts) return;
    Game1::playSoundCue(up ? "pillarUp" : "pillarDown");
    Timer = Game1::Next(-100, 0);  // so that several do not move as one
  }

  std::vector<Cover> covers() const override {
    if (Frame != Raised) return {};
    return {Cover::of(Sprite, body(Raised, Position.Z + Zdepth))};
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall lid = body(Sunk, 3.06f);
    if (isUnderWater()) lid.colour = Color::White * 0.3f;
    batch.Draw(Sprite, lid);
    if (Frame == Sunk) return;
    const bool covered = !isInCave() && Game1::CurrentLevel->isCovered(Position);
    batch.Draw(Sprite, body(Frame, covered ? Zdepth / 100 + 3.07f : Position.Z + Zdepth));
  }

 private:
  enum { Sunk = 0, Raised = 6 };

  DrawCall body(int frame, float depth) const {
    return {.at = lying(Position), .cell = {16 * frame, 24 * Row, 16, 24}, .origin = {8, 18}, .depth = depth};
  }

  bool isWantedUp() const { return isRaised(*this); }
  static bool isInCave() { return Game1::CurrentLevel->Name == "overworld-22x16-cave.tmx"; }
  bool isInDeepWater() const { return Game1::CurrentLevel->codeAt(Position) == ground::DeepWater; }
  // Who swims passes over it.
  bool isUnderWater() const { return !isInCave() && isInDeepWater(); }
};

OBJECT_KIND(RaisingWall);

}  // namespace
