#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/scenes/Steps.h"
#include "core/things/Drops.h"
#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A gate in the ground or in a doorway. Others open and shut it by Gates.h. A swimmer passes over it,
// while enemies never do, open or not. Row 1 is the look for a doorway in a side wall; only the small gate,
// row 0, turns with its wall. Two make one gate in a wide way: rows 4 and 5 in a side wall, 6 and 7 between
// posts.
class DoorGate final : public LevelObject {
 public:
  explicit DoorGate(Vector3 at) : LevelObject("DoorGate", at) {
    Size = {16, 0, 16};
    Center = {16, 16};
    PlayerSlideOff = false;
    TwoDimentional = Collidable = Enemy_Collidable = true;
    Zdepth = 3.17f;
  }

  void Init() override {
    Frame = isShut() ? Shut : Open;
    // Below the arches there. The one under the arena must be seen, or its doorway would look open.
    const std::string& level = Game1::CurrentLevel->Name;
    isBelowArch = level.find("castle-") != level.npos || level == "colosseum.tmx";
    if (isBelowArch) Zdepth -= 1;
  }

  bool isPassedOver() const override { return !isShut(); }
  void onCollision(Axis axis, Player& player) override {
    if (isShut() && !player.InWater && !hasFallenOnHer) LevelObject::onCollision(axis, player);
  }

  void Update(GameTime time) override {
    const bool isAtHer = GetRectangle().Intersects(Game1::player->GetRectangle());
    hasFallenOnHer = isAtHer && (hasFallenOnHer || !isShut());
    const int wanted = isShut() ? Shut : Open;
    if (Frame == wanted) return;
    Timer += time.ms;
    if (Timer < 51) return;
    Timer = 0;
    if (isShut() && Frame == Open) Game1::playSoundCue("doorShut_2");
    if (!isShut() && Frame == Shut) Game1::playSoundCue("pillarUp");
    Frame += isShut() ? 1 : -1;
  }

  void Draw(SpriteBatch& batch) override {
    if (Row < 0 || Row > 7 || (Frame == Open && isOnWallWalk())) return;
    const bool small = Row == 0;
    Rectangle cell = small ? Rectangle{Frame * 16, 0, 16, 15} : Rectangle{Frame * 32, 32 * Row - 16, 32, 32};
    Vector2 origin = small ? Vector2{8, 8} : Center;
    if (Row == 1 && isBelowArch && !isOnWallWalk()) {  // its posts are the jambs
      cell.Y += 8;
      cell.Height = 14;
      origin.Y -= 8;
    }
    const bool isUp = (Row == 2 || Row == 3) && Frame != Open && !Game1::CurrentLevel->isCovered(Position);
    batch.Draw(Sprite, {.at = lying(Position) + Vector2{32, 32},
                        .cell = cell,
                        .rotation = small ? Velocity.X * MathHelper::PiOver2 : 0,
                        .origin = origin,
                        .depth = isUp ? Position.Z + 32 : Zdepth});
  }

 private:
  enum { Open = 0, Shut = 7 };
  bool isShut() const { return !isOpen(*this); }
  // It is wider there, and no jambs hold it.
  bool isOnWallWalk() const { return Row == 1 && Size.Z > 16; }

  bool isBelowArch = false;
  bool hasFallenOnHer = false;  // and lets her out, to either side
};

OBJECT_KIND(DoorGate);

// A lock before the gates of a room. It takes a golden key.
class KeyDoor final : public LevelObject {
 public:
  explicit KeyDoor(Vector3 at) : LevelObject("KeyDoor", at) {
    Size = {16, 0, 16};
    Collidable = true;
    PlayerSlideOff = false;
  }

  void onCollision(Axis axis, Player& player) override {
    if (Frame == Locked && player.Keys_Gold > 0) {
      Frame = Unlocking;
      Alpha = 0.99f;
      hand = player.PositionV2() - Vector2{0, 112};
      --player.Keys_Gold;
      Game1::playSoundCue("unlock_3");
      remember(*this);
    }
    LevelObject::onCollision(axis, player);
  }

  void Update(GameTime) override {
    if (Alpha < 1) Alpha -= 0.05f;
    if (Alpha < 0 && !openedDoor) openGates();
    if (Alpha < -1) Alive = false;
  }

  // The key flies in, the lock rattles, springs open and leaps off, and the bars draw back into the wall.
  void Draw(SpriteBatch& batch) override {
    const float age = Frame == Locked ? 0 : 20 * (1 - Alpha);
    drawBars(batch, std::clamp(toInt(age - Springs), 0, 16));
    drawLock(batch, age);
    if (age > 0 && age < Arrives) drawKey(batch, age / Arrives);
  }

 private:
  enum { Locked, Unlocking };
  static constexpr float Arrives = 9, Springs = 14, Lands = 31, Fades = 34, Ends = 40;  // updates
  static constexpr float InFront = 5000;

  void drawBars(SpriteBatch& batch, int back) const {
    DrawCall half{.at = lying(Position),
                  .cell = {back, 0, 16 - back, 16},
                  .rotation = Size.Y * MathHelper::PiOver2 - MathHelper::Pi,
                  .origin = {16, 9},
                  .depth = Zdepth + 10};
    batch.Draw(Sprite, half);
    half.cell.X = 16;
    half.origin.X = float(-back);
    batch.Draw(Sprite, half);
  }

  // The bars turn with the wall, but the lock hangs down in any. In an upper or a lower one it leaps over her
  // head and lands beside her.
  void drawLock(SpriteBatch& batch, float age) const {
    const bool isAside = age >= Arrives && age < Springs && toInt(age) % 2 == 0;
    const float flight = std::clamp((age - Springs) / (Lands - Springs), 0.f, 1.f);
    const float aside = toInt(Size.Y) % 2 == 0 ? 15 * flight : 0;
    const Vector2 leap{isAside ? 1 : std::round(aside), std::round(flight * (9 - 72 * (1 - flight)))};
    batch.Draw(Sprite, {.at = lying(Position) + leap * 4,
                        .cell = {age < Springs ? 32 : 48, 0, 16, 16},
                        .colour = Color::White * std::clamp((Ends - age) / (Ends - Fades), 0.f, 1.f),
                        .origin = {8, 8},
                        .depth = flight > 0 ? InFront : Zdepth + 10.01f});
  }

  void drawKey(SpriteBatch& batch, float progress) const {
    const Vector2 way = lying(Position) - hand;
    const float quarters = std::round(Game1::VectorToAngle(way) / MathHelper::PiOver2);
    batch.Draw(Sprite, {.at = hand + way * progress,
                        .cell = {64, 0, 16, 16},
                        .rotation = quarters * MathHelper::PiOver2,
                        .origin = {8, 8},
                        .depth = InFront});
  }

  void openGates() {
    openedDoor = true;
    for (LevelObject* gate : Game1::CurrentLevel->LevelObjects) {
      if (!gate->is("DoorGate") || isOpen(*gate)) continue;
      openGate(*gate);
      shake(8);
    }
    if (Game1::CurrentLevel->Name == "temple-19.tmx") steps::CS_CanyonBossDoor::openDoor();
  }

  bool openedDoor = false;
  Vector2 hand;  // from which the key flies
};

OBJECT_KIND(KeyDoor);

}  // namespace
