/*
 * Plays a strength test in which one stroke gives the puck its speed and Update() does the rest.
 * The puck rises ever more slowly, may strike the bell at the top, and falls back to the bottom,
 * where a win makes the host talk. Until it has landed, further strokes are ignored.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Bursts.h"
#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"

namespace {

// The festival's test of strength. Only a spin from a charged sword drives the puck up to the bell.
class StrongestSwing final : public LevelObject {
 public:
  explicit StrongestSwing(Vector3 at) : LevelObject("StrongestSwing", at) {
    Size = {14, 0, 14};
    Collidable = Breakable = true;
    PlayerSlideOff = SaveToMap = false;
  }

  void WeaponCollision(int, WeaponTypes) override {
    const Player& player = *Game1::player;
    if (inFlight || Position.Z >= player.Position.Z + 16) return;
    const bool charged = player.IsRoundHouse && player.NotComboRoundhouse;
    inFlight = true;
    // The puck starts at 24 and loses 0.5 of speed at each update before it moves. So 6 lifts it
    // to 57 and 9 to 100.5, both short of the top at 124, while 13 would carry it to 186.5.
    thingVel = charged ? 13 : player.IsRoundHouse ? 9 : 6;
    buttonTimer = charged ? 600 : 200;
    Game1::playSoundCue(cue::Bell);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (thingVel > -12) thingVel -= 0.5f;
    thingY += thingVel;
    // At rest too the pull takes the puck below the bottom, so land() runs at each update. It is
    // the flag won that makes the host speak once for each win.
    if (thingY < Bottom) land();
    buttonTimer = std::max(0, buttonTimer - time.ms);
    if (thingY > Top) reachTop();
    bellTimer = std::max(0, bellTimer - time.ms);
    bellShake = bellTimer == 0 ? 0 : bellShake == -2 ? 2 : -2;
  }

  void Draw(SpriteBatch& batch) override {
    const auto draw = [&](Vector2 offset, Rectangle cell, Vector2 origin, float scale, float depth,
                          float rotation = 0) {
      batch.Draw(Sprite, {.at = lying(Position) + offset,
                          .cell = cell,
                          .rotation = rotation,
                          .origin = origin,
                          .scale = scale,
                          .depth = Zdepth + Position.Z + depth});
    };
    const int pressed = buttonTimer > 0;
    // Runs from 1 down to 0, so the bell makes five full swings that grow smaller and end upright.
    const float fading = float(bellTimer) / RingTime;
    draw({bellShake, -164 - 7 * Scale}, {1, 1, 16, 17}, {8, 1}, Scale, -22,
         0.5f * fading * std::sin(fading * 5 * MathHelper::TwoPi));
    draw({0, 0}, {1, 20, 16, 58}, {8, 51}, 4, -24);
    draw({0, -toInt(thingY)}, {1, 80, 6, 5}, {3, 3}, 4, -23);
    draw({0, 0}, {1 + 8 * pressed, 87, 8, 6}, {4, 3}, 4, -23);
  }

 private:
  static constexpr float Bottom = 24, Top = 124;
  static constexpr int Host = 30;  // his talk
  static constexpr int RingTime = 1000;

  void land() {
    thingY = Bottom;
    thingVel = 0;
    inFlight = false;
    if (!won) return;
    won = false;
    if (Game1::Globals->Festival_StrengthTest != 9) listenToHost(Host, 31);
    // Both talks can follow the same win. The count belongs to this object and starts at 0 with a
    // new one.
    if (amountWon == 8 || amountWon == 11) listenToHost(Host, 32);
  }

  void reachTop() {
    thingY = Top;
    won = true;
    // The first arrival comes with a speed of 8, rings the bell and is cut to 6. For the next 11
    // updates the puck still pushes against the top and comes here again, but at 5.5 or less, so
    // it is just held there and the win is not counted twice.
    if (thingVel <= 6) return;
    thingVel = 6;
    bellTimer = RingTime;
    ++amountWon;
    Game1::SControl->playSounds({cue::Bell, cue::Bell, cue::Bell, cue::Bell}, {0, 100, 100, 100}, false);
    shine();
    shake(10);
    hostHops(Host);
  }
  void shine() const {
    const Vector3 bell = Position + Vector3{0, 164, 0};
    spawn<BlowStar>(bell);
    Game1::makeRadialLight(bell, Color::Gold, 12, 0.6f, 0, 0.05f);
    // Every third square is white, 8 of the 24, and the others are golden.
    for (int i = 0; i < 24; ++i) {
      const Vector3 away = Game1::GetRandomVelocity(6, 12, 0, 0);
      const float size = float(Game1::Next(3, 7));
      spawn<P_BasicRect>(bell, away, Vector3(size), i % 3 ? Color{255, 220, 100} : Color::White, 2.f)
          .Zdepth += 100;
    }
  }

  float thingY = Bottom, thingVel = 0;  // the puck's height and speed
  bool inFlight = false, won = false;
  int amountWon = 0;
  int buttonTimer = 0;  // ms for which the pad stays down
  int bellTimer = 0, bellShake = 0;
};

OBJECT_KIND(StrongestSwing);

}  // namespace
