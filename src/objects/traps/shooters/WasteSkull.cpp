/*
 * Waits on its first picture until the player enters a rectangle around it, then plays one round
 * of pictures that creaks, glows, spits an orb and creaks shut. After the round it is idle and
 * looks for her again. Burst is the step by which other code ends it.
 */
#include "core/effects/Lights.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Drops.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"
#include "state/Motion.h"

namespace {

// A skull that spits at her as long as she is near. Only its own orb, sent back by a shield, bursts it; one
// without a height stays so for good.
class WasteSkull final : public LevelObject {
 public:
  explicit WasteSkull(Vector3 at) : LevelObject("WasteSkull", at) { Size = {14, 16, 6}; }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "WS_rot" && parse(value, rotation);
  }

  // It has got its orb back.
  void Burst() {
    Alive = false;
    spawn<SmokePuff>(Position);
    // The constructor gives a height of 16, so a skull is remembered as gone only if its height
    // has been set to 0 since.
    if (Size.Y == 0) remember(*this);
  }

  void Update(GameTime time) override {
    if (trapsRest()) return;
    const Player& raze = *Game1::player;
    // Her place is tested only while idle: a round once begun goes on to its spit even if she has
    // left.
    if (Frame == Idle) {
      const Rectangle area{toInt(Position.X) - 300, toInt(Position.Z) - 250, 600, 500};
      if (area.Contains(toInt(raze.Position.X), toInt(raze.Position.Z))) Frame = 1;
      return;
    }
    if (!frameIsOver(slowed(time), 80)) return;
    // Pictures without a case are merely shown for their time.
    switch (++Frame) {
      case 2:
      case 5:
        return Game1::playSoundCue(cue::WoodGives, Position);
      case 8:
      case 10:
        return glow();
      case Spits:
        return spit();
      case End:
        Frame = Idle;
        Game1::playSoundCue(cue::WoodGives, Position);
    }
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {18 * Frame, 0, 18, 30},
                        .rotation = rotation * MathHelper::PiOver2,
                        .origin = {9, 20},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Position.Z + 32});
  }

 private:
  enum { Idle = 0, Spits = 12, End = 17 };

  Vector3 mouth() const { return {Position.X, 32, Position.Z + 32}; }

  void glow() {
    const float size = float(Game1::Next(4, 8));
    spawn<LightOrb>(mouth()).scaleThis(size, 0.5f, true, 0, 0);
  }

  void spit() {
    // The aim is taken at the moment of the spit, not when the round began, and the orb gets a
    // speed of 7 at any distance. The flat Y becomes Z in the room.
    const Vector2 way = (lying(Game1::player->Position) - lying(mouth())).Normalized() * 7;
    Game1::playSoundCue(cue::FireSpat, Position);
    glow();
    shots::Skull_Orb(mouth(), {way.X, 0, way.Y});
  }

  float rotation = 0;  // quarter turns
};

OBJECT_KIND(WasteSkull);

}  // namespace

OBJECT_STEP(WasteSkull, Burst);
