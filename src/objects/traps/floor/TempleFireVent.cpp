/*
 * Opens a plate under her, burns for a while and closes again. Frame is the plate and flameFrame
 * the fire. While the plate is shut, listen() waits for her; otherwise play() moves either the
 * plate or the flame, and reverse says whether things open or close. The flame starts only on an
 * open plate, and the plate closes only when the flame is out. glow() follows along at every step.
 */
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A plate that opens under her and throws up a flame, as long as somebody fights her; but not under the
// genie himself, nor once he is beaten.
class TempleFireVent final : public LevelObject {
 public:
  explicit TempleFireVent(Vector3 at) : LevelObject("TempleFireVent", at) { Size = {32, 0, 32}; }

  void Update(GameTime time) override {
    const int ms = slowed(time);
    if (Frame == Shut)
      listen(ms);
    else
      play(ms);
    glow();
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall part{.at = lying(Position),
                  .cell = {0, 36 * Frame, 36, 36},
                  .origin = {18, 18},
                  .scale = Scale,
                  .effects = Se,
                  .depth = Zdepth + 4};
    batch.Draw(Sprite, part);
    if (flameFrame < 0) return;
    part.cell = {36 * flameFrame + 36, 0, 36, 82};
    part.origin = {18, 68};
    part.depth = Position.Z + Zdepth;
    batch.Draw(Sprite, part);
  }

  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {36, 82, 98, 109},
                        .colour = Color::White * lightAlpha,
                        .origin = {49, 62}});
  }

 private:
  enum { Shut = 0, Open = 5 };
  static constexpr int NoFlame = -1;

  void listen(int ms) {
    const Level& level = *Game1::CurrentLevel;
    // Without enemies in the level it stays shut. The area is looked at only every 20 milliseconds
    // or so.
    if (level.Enemies.size() == 0 || !frameIsOver(ms, 20)) return;
    const Rectangle area = GetRectangle();
    if (!area.Intersects(Game1::player->GetRectangle())) return;
    for (const Enemy* enemy : level.Enemies)
      if (enemy->is("BossGenie") && (enemy->Health < 1 || area.Intersects(enemy->GetRectangle()))) return;
    Frame = 1;
    // The plate stops at its first picture for over half a second, which gives her time to step
    // off.
    Timer = -600;
    Game1::playSoundCue("unlock");
  }

  void play(int ms) {
    // This stands before the timer so that the fire hurts at every step, not just when its picture
    // changes. The first picture, 0, is still harmless.
    if (flameFrame > 0) burn();
    if (!frameIsOver(ms, 50)) return;
    if (Frame < Open)
      turnPlate();
    else if (reverse)
      dieDown();
    else
      flare();
  }

  void turnPlate() {
    Frame += reverse ? -1 : 1;
    if (Frame == Open) Game1::playSoundCue(cue::FireCatches);
    // Cleared when the plate has shut, or the next opening would run backwards.
    if (Frame == Shut) reverse = false;
  }

  // The flame plays its last two pictures ten times.
  void flare() {
    // The pictures go 0, 1, 2, 3, and then 4 is turned into 2. The first nine such returns play 2
    // and 3 again; the tenth sets reverse, and dieDown() goes on from 2.
    if (++flameFrame <= 3) return;
    flameFrame = 2;
    Game1::playSoundCue(cue::FireCatches);
    if (++secondTimer <= 9) return;
    secondTimer = 0;
    reverse = true;
  }

  void dieDown() {
    // Taking the plate one picture below Open hands control back to turnPlate(), which closes it
    // the rest of the way.
    if (--flameFrame == NoFlame) Frame = Open - 1;
  }

  void burn() {
    Player& raze = *Game1::player;
    const Rectangle flame{toInt(Position.X) - 48, toInt(Position.Z) - 48, 96, 96};
    if (flame.Intersects(raze.GetRectangle())) raze.DamageMe(Position, 2, 8);
  }

  void glow() {
    // At about 0.3 the other branch takes one step off and this one puts it back, so the light
    // flickers between some 0.25 and 0.3, with a new spark every other step. Once the flame dies
    // down it fades to nothing.
    if (flameFrame > 0 && !reverse && lightAlpha < 0.3f) {
      lightAlpha += 0.05f;
      const Vector3 offset{Game1::Next(-32, 32), Game1::Next(200), 16};
      spawn<P_Fire>(Position + offset, Vector3{0, 2, 0});
    } else if (lightAlpha > 0) {
      lightAlpha -= 0.05f;
    }
  }

  int flameFrame = NoFlame;
  bool reverse = false;  // it closes
  int secondTimer = 0;   // times that the flame has flared up
  float lightAlpha = 0;
};

OBJECT_KIND(TempleFireVent);

}  // namespace
