/*
 * Drives a jet of fire through three stages that follow one another. turn says whether the trap is
 * on, turnNozzle then opens or shuts the nozzle picture by picture, and the opened nozzle sets
 * laserOn, by which Update lets len grow or shrink. len in turn decides whether the jet is drawn,
 * throws flames and hurts the player. Row gives the direction for the pictures, the flames and the
 * strip that burns.
 */
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"
#include "state/SoundControl.h"

namespace {

// A nozzle in the wall that opens and shoots a flame two cells long. Its row is the direction.
class FireTrap final : public Timed {
 public:
  // Neighbours don't flicker as one.
  explicit FireTrap(Vector3 at) : Timed("FireTrap", at, {4, 8, 8}), moment(toInt(at.X) / 16 % 8) {
    Size = {12, 0, 13};
    Row = Down;
    // The jet's width swings between 4 and 5 for as long as the trap is there, so that it quivers.
    tweener.tween(this, 0.05f).to(laserScale, 5).forever().reflect();
  }

  void Update(GameTime time) override {
    if (trapsRest()) return;
    tweener.Update(time.seconds);
    if (frameIsOver(time.ms, 40)) turnNozzle();
    // The jet changes by 32 an update, whatever time has passed: 32, 64, 96, 128, and back the
    // same way.
    if (laserOn)
      len = std::min(len + Growth, Length);
    else
      len = std::max(len - Growth, 0);
    keepTime(time.ms, 500);
    // A short jet is harmless. While growing it burns from 96 on, the third update; while
    // shrinking from 128 it still burns at 96 and stops at 64.
    if (len <= 64) return;
    if ((ptimer += time.ms) > 40) {
      ptimer = 0;
      throwFlame();
    }
    burn(*Game1::player);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {24 * Frame, 0, 24, 49},
                        .rotation = rotation(),
                        .origin = {12, 30},
                        .depth = 4});
    if (len < 1) return;
    DrawCall jet{.at = lying(Position) + way() * 12,
                 .cell = {232, 0, 16, 1},
                 .rotation = rotation(),
                 .origin = {8, 0},
                 .scale = 1,
                 .depth = Position.Z + 4.1f,
                 .stretch = {laserScale, len}};
    batch.Draw(Sprite, jet);
    // The flames hide the bare jet, which looks like a ray.
    if (Frame >= Opened && len == Length)
      batch.Draw(Sprite, {.at = jet.at,
                          .cell = {24 * moment, 49, 24, 50},
                          .rotation = rotation(),
                          .origin = {12, 2},
                          .scale = 4,
                          .depth = Position.Z + 4.25f});
    jet.at = jet.at + way() * float(len - 20);
    jet.cell = {217, 0, 14, 21};
    jet.origin = {7, 0};
    jet.depth = Position.Z + 4.2f;
    jet.stretch = {laserScale, laserScale};
    batch.Draw(Sprite, jet);
  }

  void Draw_Lights(SpriteBatch& batch) override {
    if (len < 1) return;
    DrawCall glow{.at = lying(Position) + way() * 12,
                  .cell = {290, 0, 40, 1},
                  .colour = Color::White * 0.4f,
                  .rotation = rotation(),
                  .origin = {20, 0},
                  .scale = 1,
                  .stretch = {4, len + 12}};
    batch.Draw(Sprite, glow);
    glow.cell = {249, 0, 40, 27};
    glow.stretch = {4, 4};
    // The same rounded end serves twice: turned by half a circle at the nozzle, and unturned at
    // the far end of the glow.
    DrawCall atNozzle = glow;
    atNozzle.rotation += MathHelper::Pi;
    batch.Draw(Sprite, atNozzle);
    glow.at = glow.at + way() * float(len + 12);
    batch.Draw(Sprite, glow);
  }

 private:
  enum { Down = 1, Left, Up, Right };
  enum { Shut = 0, Opened = 7, LastOpen = 8 };
  static constexpr int Length = 128, Growth = 32;

  float rotation() const { return float(Row - 1) * MathHelper::PiOver2; }
  // A Row outside 1 to 4 gives a zero vector, by which throwFlame knows that there is no
  // direction.
  Vector2 way() const {
    constexpr Vector2 Ways[] = {{0, 1}, {-1, 0}, {0, -1}, {1, 0}};
    return Row >= Down && Row <= Right ? Ways[Row - 1] : Vector2{};
  }

  // Switching on leaves the jet to turnNozzle, which waits for the opened nozzle. Switching off
  // lets the jet shrink from the next growth step, while the nozzle is still closing.
  void turn(bool on) override {
    ON = on;
    if (!on) laserOn = false;
  }

  void turnNozzle() {
    moment = (moment + 1) % 8;
    if (!ON) {
      Frame = std::max(Frame - 1, int(Shut));
      return;
    }
    if (Frame == Shut) Game1::playSoundCue("chestOpen", Position);
    // Once open, the nozzle flickers between pictures 7 and 8 until it is switched off.
    if (++Frame > LastOpen) Frame = Opened;
    // Picture 7 comes round again and again, so laserOn keeps the sounds from starting anew each
    // time.
    if (Frame != Opened || laserOn) return;
    laserOn = true;
    Game1::SControl->playSounds({cue::JetShoots, cue::JetShoots, cue::JetShoots, cue::JetShoots},
                                {0, 500, 500, 500}, false);
  }

  // Somewhere in the jet.
  void throwFlame() const {
    if (way() == Vector2::Zero) return;
    Vector2 at = way() * float(Game1::Next(16, len + 64));
    if (way().X == 0)
      at.X = float(Game1::Next(-28, 28));
    else
      at.Y = float(Game1::Next(-2, 4));
    const Vector3 from = Position + Vector3{at.X, Game1::Next(16, 32), at.Y};
    spawn<P_Fire>(from, flameSpeed());
  }

  // It pushes her aside, out of the jet.
  void burn(Player& raze) const {
    const int x = toInt(Position.X), z = toInt(Position.Z), reach = Length + 32;
    const Rectangle jets[] = {{x - 16, z + 16, 32, reach},
                              {x - 16 - reach, z - 16, reach, 32},
                              {x - 16, z - 16 - reach, 32, reach},
                              {x + 16, z - 16, reach, 32}};
    if (Row < Down || Row > Right || !jets[Row - 1].Intersects(raze.GetRectangle())) return;
    const bool upright = Row == Up || Row == Down;
    // The blow comes from a point level with her along the jet but on its middle line, so it has
    // no part that drives her along the flame.
    raze.DamageMe({upright ? Position.X : raze.Position.X, 0, upright ? raze.Position.Z : Position.Z}, 1, 8);
  }

  bool ON = false;
  bool laserOn = false;  // the jet grows
  int len = 0;
  int moment;  // of the flames
  float laserScale = 4;
  int ptimer = 0;
};

OBJECT_KIND(FireTrap);

}  // namespace
