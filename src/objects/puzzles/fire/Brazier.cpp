/*
 * Lights a bowl when something burns it and keeps it alight. Frame is both picture and state: 0 is
 * dark, anything above is lit. Burn leads to TurnOn, which remembers the bowl, lets the flame grow
 * through the tweener and tells the cemetery scene once no other bowl is dark. From then on Update
 * runs the flame pictures and the smoke, and raises the light that Draw_Lights paints.
 */
#include "core/effects/Smoke.h"
#include "core/scenes/Steps.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A bowl on a foot that her torch lights, for good.
class Brazier final : public LevelObject {
 public:
  explicit Brazier(Vector3 at) : LevelObject("Brazier", at) {
    Size = {24, 0, 16};
    Collidable = true;
    PlayerSlideOff = false;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    // A bowl that is lit without TurnOn gets its flame size from here; otherwise the scale stays 0
    // and no flame shows.
    return key == "flameScale" && parse(value, flameScale);
  }

  void Burn() override {
    if (!isLit()) TurnOn();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (!isLit()) return;
    if (frameIsOver(slowed(time), 100)) {
      // The pictures run from 1 to 7 and start over, with smoke at two of them, so there are two
      // puffs a round.
      if (++flameFrame > 7) flameFrame = 1;
      if (flameFrame == 1 || flameFrame == 5) smoke();
    }
    // The light takes about 20 updates to reach its full strength.
    if (lightAlpha < 1) lightAlpha += 0.05f;
  }

  void Draw(SpriteBatch& batch) override {
    const float depth = Zdepth + float(toInt(Position.Z));
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {28 * Frame, 0, 28, 28},
                        .origin = {14, 18},
                        .scale = Scale,
                        .depth = depth});
    if (!isLit()) return;
    batch.Draw(Sprite, {.at = lying(Position) - Vector2{0, 16},
                        .cell = {56 + 21 * flameFrame, 0, 21, 28},
                        .origin = {11, 22},
                        .scale = flameScale,
                        .depth = depth + 1});
  }

  void Draw_Lights(SpriteBatch& batch) override {
    if (!isLit()) return;
    batch.Draw(Game1::playersprite, {.at = standing(Position) - Vector2{0, 32},
                                     .cell = {1889, 865, 158, 158},
                                     .colour = Color::White * (lightAlpha * 0.7f),
                                     .origin = {79, 79},
                                     .scale = 4.25f,
                                     .effects = Se});
  }

 private:
  bool isLit() const { return Frame > 0; }

  void TurnOn() {
    Frame = 1;
    Game1::playSoundCue(cue::FireCatches);
    Game1::makeParticleExplosion_Circle(Position + Vector3{0, 32, 0}, Color::Yellow, 8, 8, 0.15f);
    remember(*this);
    // The flame swells to 4 and then, through flare, to 4.4. Both steps need the tweener to be
    // updated in Update.
    tweener.tween(this, 0.8f).to(flameScale, 4).ease(Ease::BackOut).then(this, &Brazier::flare);
    // Frame was set above, so this bowl no longer counts as dark itself. One dark bowl of the same
    // name is enough to end here.
    for (const LevelObject* other : Game1::CurrentLevel->LevelObjects)
      if (other->Name == Name && other->Frame == 0) return;
    steps::CS_Cemetery::AllLit();
  }

  void flare() { tweener.tween(this, 0.8f).to(flameScale, 4.4f).ease(Ease::BackOut); }

  void smoke() const {
    const Vector3 flame{Game1::Next(-16, 16), 48, Game1::Next(-4, 4)};
    spawn<P_Fire>(Position + flame, Game1::GetRandomVelocity(0.5f, 1, 0, 1));
    const Vector3 above{Game1::Next(-20, 20), 48, 0};
    spawn<P_WhiteSmoke>(Position + above, Game1::GetRandomVelocity(0.5f, 1, 0, 1), P_WhiteSmoke::White, true);
  }

  int flameFrame = 1;
  float flameScale = 0, lightAlpha = 0;
};

OBJECT_KIND(Brazier);

}  // namespace
