/*
 * Lets clouds, fog and sunbeams drift over a level. Drifting gives them a random picture, speed
 * and depth, and the classes built on it move themselves by Velocity in each Update. Clouds and
 * fog that have left at one side come in again at another. Cloud and Fog also set their Alpha by
 * distance, so that they don't cover the heroine too thickly.
 */
#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// Half of the sky drifts up and to the left.
class Drifting : public LevelObject {
 protected:
  Drifting(std::string name, Vector3 at, Vector3 size) : LevelObject(std::move(name), at) {
    Size = size;
    Frame = Game1::Next(3);
    // One number serves both axes, so the path is an exact diagonal.
    const float speed = Game1::RandomFloat(-15, -10, 100);
    Velocity = {speed, 0, speed};
    Zdepth = Game1::RandomFloat(0, 1000, 1000);
    SaveToMap = false;
  }
  static int width() { return Game1::CurrentLevel->Width * 64; }
  static int height() { return Game1::CurrentLevel->Height * 64; }
};

// It thins out over the heroine and in the middle of the picture.
class Cloud final : public Drifting {
 public:
  explicit Cloud(Vector3 at) : Drifting("Cloud", at, {64, 0, 64}) {
    showShadow = Game1::LevelName.find("castle-") == std::string::npos;
  }

  void Update(GameTime) override {
    Position += Velocity;
    // Z needs no test: X shrinks along with it, so a cloud that has left over the top still gets
    // to -700 and returns.
    if (Position.X < -700) {
      Frame = Game1::Next(3);
      Position.X = float(width() + 200);
      Position.Z = float(Game1::Next(500, height()));
    }
    const float toHer = Vector2::Distance(lying(Game1::player->Position), lying(Position));
    const float toView = Vector2::Distance(Game1::Camera->finalPosition, lying(Position));
    // The nearer of the two counts: 250 away gives 0.5, less than 150 stays at 0.3, and from 500
    // on the cloud is full.
    Alpha = std::clamp(std::min(toHer, toView) / 500, 0.3f, 1.f);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall cloud{.at = lying(Position),
                   .cell = {146 * Frame, 110 * Row, 146, 110},
                   .colour = Color::White * Alpha,
                   .origin = {73, 55},
                   .depth = Zdepth + 5999};
    batch.Draw(Sprite, cloud);
    if (!showShadow) return;
    // The shadow reuses the call, moved right and far down, one step behind the cloud, and with
    // the first row of pictures whatever Row is.
    cloud.at += Vector2{126, 536};
    cloud.cell.Y = 0;
    cloud.colour = Color::Black * 0.1f;
    cloud.depth -= 1;
    batch.Draw(Sprite, cloud);
  }

 private:
  bool showShadow;
};

OBJECT_KIND(Cloud);

// One of those around a high roof. Its maker says how far in front it lies.
class SceneryCloud final : public Drifting {
 public:
  // Replaces the diagonal speed of the base with a slow drift to the left.
  explicit SceneryCloud(Vector3 at) : Drifting("Cloud", at, {64, 0, 64}) { Velocity = {-0.12f, 0, 0}; }

  void Update(GameTime) override {
    Position += Velocity;
    // Adding a fixed distance, rather than setting a place, keeps the gaps between the clouds:
    // -301 becomes 1999.
    if (Position.X < -300) Position.X += 2300;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {146 * Frame, 0, 146, 110},
                        .origin = {73, 55},
                        .depth = Zdepth - Position.X / 50000});
  }
};

OBJECT_KIND(SceneryCloud);

class Fog final : public Drifting {
 public:
  explicit Fog(Vector3 at) : Drifting("Fog", at, {64, 0, 64}) {}

  void Update(GameTime) override {
    Position += Velocity;
    // The range holds a single value, so fog that left on the left comes back exactly 500 beyond
    // the right edge. Its new Z is at least 300, so the next test doesn't move it again.
    if (Position.X < -600) returns(width() + 500, width() + 501, 300, height() + 300);
    if (Position.Z < -200) returns(500, width() + 500, height() + 100, height() + 400);
    const Vector3 away = Game1::player->Position - Position;
    // Adds the distances along both axes: 400 and 240 give 0.8, and a sum below 320 stays at 0.4.
    Alpha = std::clamp((std::abs(away.X) + std::abs(away.Z)) / 800, 0.4f, 1.f);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {245 * Frame, 0, 245, 66},
                        .colour = Color::White * (Alpha * 0.7f),
                        .origin = {123, 33},
                        .depth = Zdepth + 5999});
  }

 private:
  void returns(int left, int right, int top, int bottom) {
    Frame = Game1::Next(3);
    Position.X = float(Game1::Next(left, right));
    Position.Z = float(Game1::Next(top, bottom));
  }
};

OBJECT_KIND(Fog);

// A slanting ray of the sun.
class LightBeam final : public Drifting {
 public:
  explicit LightBeam(Vector3 at) : Drifting("LightBeam", at, {64, 0, 700}) {
    Alpha = Game1::RandomFloat(10, 50, 100);
    width = Game1::Next(1, 5);
    length = Game1::Next(1, 16);
    const float seconds = float(Game1::Next(3, 7));
    // The light swings without end between its random first strength and 0.1.
    tweener.tween(this, seconds).to(Alpha, 0.1f).forever().reflect();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    Position += Velocity;
  }

  // Drawn in the pass for lights instead of Draw. It is turned about its upper end, as the origin
  // has a Y of 0, and stretched from there.
  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .colour = Color::White * Alpha,
                        .rotation = -MathHelper::PiOver4,
                        .origin = {32, 0},
                        .scale = 1,
                        .stretch = {width, length}});
  }

 private:
  // The stretch of the picture; here this width hides the width() of the base.
  int width, length;
};

OBJECT_KIND(LightBeam);

}  // namespace
