#include <algorithm>

#include "core/effects/Dust.h"
#include "core/things/Drops.h"
#include "core/things/Find.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Game1.h"
#include "state/SoundControl.h"

namespace {

// A stone door that only a song moves. It slides up into the wall and stays there. Several in a column are
// the leaves of one door, and push together into the wall above the first.
class SongDoor final : public LevelObject {
 public:
  explicit SongDoor(Vector3 at) : LevelObject("SongDoor", at) {
    Size = {22, 0, 22};
    TwoDimentional = Collidable = Enemy_Collidable = true;
    PlayerSlideOff = false;
    Zdepth = 2.81f;
  }

  // All of its leaves, even if one of them is out of the picture.
  void Unlock() {
    if (unlocked) return;
    eachOf<SongDoor>([this](SongDoor& leaf) {
      if (leaf.Position.X == Position.X) leaf.openUp();
    });
  }

  void Update(GameTime) override {
    if (!unlocked) return;
    speed += (3 - speed) * 0.01f;
    if (speed < 0.5f && Game1::Next(10) >= 6) shedDust();
    if (speed >= 0) risen += speed;
    if (risen < Height) return;
    Alive = false;
    shake(8, 0.95f);
    Game1::playSoundCue(cue::StoneDoorPushed);
    remember(*this);
  }

  void Draw(SpriteBatch& batch) override {
    const float toWall = Position.Z - wall;
    const int up = toInt(risen * (toWall + Height) / Height);
    const int hidden = std::max(0, (up - toInt(toWall)) / 4);
    batch.Draw(Sprite, {.at = lying(Position) + Vector2{0, float(4 * hidden - up)},
                        .cell = {22 * Frame, hidden, 22, 22 - hidden},
                        .depth = Zdepth});
  }

 private:
  static constexpr float Height = 88;

  void openUp() {
    unlocked = true;
    wall = Position.Z;
    eachThing("SongDoor", [this](const LevelObject& leaf) {
      if (leaf.Position.X == Position.X) wall = std::min(wall, leaf.Position.Z);
    });
    shake(8, 0.95f);
    Game1::SControl->playSounds(
        {cue::StoneDoorPushed, cue::StoneDoorPushed, cue::StoneDoorPushed, cue::DoorGivesWay},
        {0, 200, 200, 400}, false);
  }

  void shedDust() const {
    const Rectangle box = GetRectangle();
    const Vector3 at{Game1::Next(box.Left(), box.Right()), 0,
                     Game1::Next(box.Bottom() - 4, box.Bottom() + 4)};
    const Vector3 velocity{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(0, 100, 50)};
    const int size = Game1::Next(1, 3);
    spawn<P_Dust>(at, velocity, Vector3{size, 0, size});
  }

  bool unlocked = false;
  float risen = 0;
  float wall = 0;    // where it slides in
  float speed = -2;  // below zero it only trembles
};

OBJECT_KIND(SongDoor);

}  // namespace

OBJECT_STEP(SongDoor, Unlock);
