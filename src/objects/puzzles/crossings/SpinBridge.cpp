#include <cmath>
#include <cstdlib>

#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A bridge that turns about its middle, and she with it. Only the ground below it can be walked on.
class SpinBridge final : public LevelObject {
 public:
  explicit SpinBridge(Vector3 at) : LevelObject("SpinBridge", at) { Size = {16, 0, 16}; }

  // All that it sweeps, while it carries her.
  Rectangle GetRectangle() const override {
    if (!Collidable) return LevelObject::GetRectangle();
    const int side = 64 * (2 * reach() + 1);
    return {toInt(Position.X) - side / 2, toInt(Position.Z) - side / 2, side, side};
  }
  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player& raze) override { raze.OnKerb = true; }

  // Below the old arm is a pit again, or water whose edge nobody can swim over.
  void RotateBridge() {
    Game1::playSoundCue("unlock_2");
    Timer = TurnTime;
    const bool overPit = Game1::CurrentLevel->Name.find("castle-") != std::string::npos;
    const Vector3 raze = Game1::player->Position;
    bool isOnIt = false;
    eachCell([&](Vector3 at, int away) {
      if (Level::cellOf(at) == Level::cellOf(raze)) isOnIt = true;
      const int water = away == reach() ? ground::Rim : ground::DeepWater;
      Game1::CurrentLevel->setCodeAt(at, overPit ? int(ground::Pit) : water);
    });
    Row = !isAcross();
    layArm();
    herPlace = raze - Position;
    Collidable = false;
    drawnIn = spaceAhead();
    Collidable = isOnIt;
    tweener.cancel();
    yetToTurn = MathHelper::PiOver2;
    tweener.tween(this, 0.22f).to(yetToTurn, 0);
  }

  void Update(GameTime time) override {
    const bool turns = yetToTurn > 0;
    tweener.Update(time.seconds);
    if (turns) turnWheel();
    if (Collidable) carryHer();
    if (Timer > 0) Timer -= slowed(time);
    if (!isLaid) layArm();
    isLaid = true;
  }

  void Draw(SpriteBatch& batch) override {
    // Its picture, and how it lies in the sheet.
    static constexpr struct {
      Rectangle cell;
      Vector2 origin;
      float rotation;
    } Looks[2][2] = {{{{0, 0, 80, 23}, {40, 14}, MathHelper::PiOver2}, {{0, 23, 80, 24}, {40, 9}, 0}},
                     {{{105, 0, 23, 112}, {9, 56}, 0}, {{80, 0, 25, 112}, {16, 56}, -MathHelper::PiOver2}}};
    // Clockwise from where it lies across. Its girder shows as long as it rather does so.
    const float angle = (isAcross() ? 0 : MathHelper::PiOver2) - yetToTurn;
    const bool showsGirder = std::abs(angle) < MathHelper::PiOver4;
    const auto& look = Looks[isLong()][showsGirder];
    const float upright = showsGirder ? 0 : std::copysign(MathHelper::PiOver2, angle);
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = look.cell,
                        .rotation = look.rotation + angle - upright,
                        .origin = look.origin,
                        .scale = Scale,
                        .depth = Zdepth + 4});
    if (Timer < 1) return;
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {0, 48, 80, 80},
                        .colour = Color::White * 0.3f,
                        .rotation = angle - MathHelper::PiOver2,
                        .origin = {40, 40},
                        .scale = isLong() ? 5.5f : Scale,
                        .depth = Zdepth + 3.9f});
  }

 private:
  static constexpr int TurnTime = 140;
  bool isAcross() const { return Row != 0; }
  bool isLong() const { return toInt(Velocity.X) != 0; }
  int reach() const { return isLong() ? 3 : 2; }  // in cells from the middle

  template <class Act>
  void eachCell(Act act) {
    for (int i = -reach(); i <= reach(); ++i)
      act(Position + (isAcross() ? Vector3{64 * i, 0, 0} : Vector3{0, 0, 64 * i}), std::abs(i));
  }

  void layArm() {
    eachCell([](Vector3 at, int) { Game1::CurrentLevel->setCodeAt(at, ground::Platform); });
  }

  // How much of her way from the middle is left to her where the arm will lie, beside what stands there.
  float spaceAhead() const {
    const Player& raze = *Game1::player;
    float part = 1;
    for (; part > 0.4f; part -= 0.1f) {
      const Vector3 way = Position + Vector3{-herPlace.Z, 0, herPlace.X} * part - raze.Position;
      Rectangle box = raze.GetRectangle();
      box.X += toInt(way.X);
      box.Y += toInt(way.Z);
      if (raze.hasRoom(box)) break;
    }
    return part;
  }

  void carryHer() {
    const float turned = MathHelper::PiOver2 - yetToTurn,
                part = MathHelper::Lerp(1, drawnIn, turned / MathHelper::PiOver2),
                cos = part * std::cos(turned), sin = part * std::sin(turned);
    Player& raze = *Game1::player;
    raze.Position.X = Position.X + herPlace.X * cos - herPlace.Z * sin;
    raze.Position.Z = Position.Z + herPlace.X * sin + herPlace.Z * cos;
    Collidable = yetToTurn > 0;
  }

  // The great one below shows a quarter turn in its pictures.
  void turnWheel() {
    const float turned = 1 - yetToTurn / MathHelper::PiOver2;
    for (AnimTile* tile : Game1::CurrentLevel->Animations)
      if (tile->name == "castle/wheelCarpet-208x88x4") tile->frame = toInt(4 * turned) % 4;
  }

  float yetToTurn = 0;  // clockwise
  Vector3 herPlace;     // on it, from its middle, before it turned
  float drawnIn = 1;    // of that, once it has
  bool isLaid = false;
};

OBJECT_KIND(SpinBridge);

}  // namespace

OBJECT_STEP(SpinBridge, RotateBridge);
