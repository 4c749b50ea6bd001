/*
 * Fades a picture in while no pot of its number is dark, and out again otherwise. Update looks
 * through the level's objects each time and moves shine between 0 and 1, and both drawing methods
 * take their strength from it.
 */
#include <algorithm>

#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Motion.h"

namespace {

// A picture that shines as long as all pots of its number burn. Its row is what it shows.
class FireSign final : public LevelObject {
 public:
  explicit FireSign(Vector3 at) : LevelObject("FireSign", at) {}

  void Update(GameTime time) override {
    bool isDark = false;
    // Looks for a dark pot, not for lit ones, so a sign whose number has no pots shines too.
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      isDark = isDark || (thing->is("FirePot") && thing->IDNumber == IDNumber && thing->Frame == 0);
    const float step = float(slowed(time)) / 400;
    // The orb comes only when the picture starts from nothing, not when a fade turns back halfway.
    if (!isDark && shine == 0) Game1::makeLightOrb(Position, 16, 0.5f, 0, 4);
    // A full fade takes 400 ms: an update of 16 ms moves it by 0.04.
    shine = std::clamp(shine + (isDark ? -step : step), 0.f, 1.f);
  }

  void Draw(SpriteBatch& batch) override {
    if (shine == 0) return;
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {0, 80 * Row, 96, 80},
                        .colour = Color::White * shine,
                        .origin = {48, 40},
                        .depth = Row == Lamp ? Position.Z + 64 : Position.Z - 150});
  }

  void Draw_Lights(SpriteBatch& batch) override {
    // Rows after Sunfall show their picture but give no light.
    if (shine == 0 || Row > Sunfall) return;
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = {928, 656, 80, 80},
                                      .colour = Color::White * (0.5f * shine),
                                      .origin = {40, 40},
                                      .scale = Row == Lamp ? 14.f : 7.f});
  }

 private:
  enum { Lamp, WestSky, EastSky, Sunfall };  // the lamp hangs, the others lie; then far fires by day
  float shine = 0;
};

OBJECT_KIND(FireSign);

}  // namespace
