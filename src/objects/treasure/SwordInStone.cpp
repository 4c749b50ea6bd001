#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/LevelObject.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// The king's sword sticks in a rock. She pulls at it from above, and it is hers once she has pulled often
// enough.
class SwordInStone final : public LevelObject {
 public:
  explicit SwordInStone(Vector3 at) : LevelObject("SwordInStone", at) {
    Size = {24, 0, 22};
    Collidable = true;
  }

  void Init() override { Frame = Game1::player->SwordLevel == 3 ? Empty : Sword; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    Player& player = *Game1::player;
    if (player.Direction != facing::Down || player.PullingSword || Frame != Sword || player.RidingHorse ||
        !player.canHandle())
      return;
    const Rectangle box = GetRectangle();
    const Rectangle grip{box.X + 40, box.Y - 4, box.Width - 80, box.Height};
    if (!grip.Intersects(player.GetRectangle())) return;
    player.ShowPickUpButton = true;
    // Finding nothing to lift, she has spent the press by now: it must not swing her sword.
    if (!Input::A_Button_Pressed() || !Game1::Narrator->DLines.empty()) return;
    player.PullingSword = true;
    player.Position.X = Position.X;  // where the hilt is
    player.Frame = player.PullingSwordTimer = player.PullingSwordCount = 0;
    player.pullingSwordTimerTimer = 1;
    player.pullingSwordForced = 2;
  }

  void Draw(SpriteBatch& batch) override {
    const Player& player = *Game1::player;
    const bool isBehindSword = Frame == Empty && player.PullingSword;  // she has it out, over the rock
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {34 * Frame, 0, 34, 35},
                        .origin = {17, 20},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + (isBehindSword ? player.Position.Z - 1 : Position.Z)});
  }

 private:
  enum { Sword, Empty };
};

OBJECT_KIND(SwordInStone);

}  // namespace
