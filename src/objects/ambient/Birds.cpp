/*
 * Sends small flocks across the picture, and lets single birds sit until the player scares them. A
 * BirdController sleeps until her Z comes near its own, moves beyond one side of the screen, adds
 * one to four Birds there and dies. A Bird fixes its course when it is made and lives until it has
 * left the level. A SittingBird has no part in this: Init() settles whether it shows, the first
 * Update() its look, then sit() runs until takeOff() hands over to fly().
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// One of a flock that crosses the land high above it.
class Bird final : public LevelObject {
 public:
  enum Kinds { OfFields, OfJungles, OfLabyrinth };

  Bird(Vector3 at, Kinds kind) : LevelObject("Bird", at), look(Looks[kind]), myY(at.Y) {
    Size = {64, 0, 64};
    SaveToMap = false;
    Row = Game1::Next(3);
    Timer = Game1::Next(200);
    Frame = Game1::Next(4) % look.frames;
    // The controller has put it beyond one side of the screen, so heading for her takes it across
    // the view.
    const bool toTheRight = Game1::player->Position.X > at.X;
    const float speed = Game1::RandomFloat(300, 500, 100);
    Velocity.X = toTheRight ? speed : -speed;
    if (!toTheRight) Se = SpriteEffects::FlipHorizontally;
    const float higher = myY + float(Game1::Next(30, 40));
    const float seconds = Game1::RandomFloat(750, 1500, 1000);
    // The tween sways myY, which Update() copies over Position.Y.
    tweener.tween(this, seconds).to(myY, higher).ease(Ease::SineInOut).forever().reflect();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    Position.X += Velocity.X * Game1::TimeDelta;
    Position.Y = myY;
    if (frameIsOver(slowed(time), look.fps)) Frame = (Frame + 1) % look.frames;
    if (Position.X < -64 || Position.X > float(Game1::CurrentLevel->Width * 64 + 64)) Alive = false;
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall bird{.at = standing(Position),
                  .cell = {look.startX + look.size.X * Frame, look.size.Y * Row, look.size.X, look.size.Y},
                  .origin = look.center,
                  .effects = Se,
                  .depth = Zdepth + Position.Y + Position.Z};
    batch.Draw(Sprite, bird);
    if (Game1::CurrentLevel->isOpenAir(Position)) return;
    bird.at = lying(Position);
    // The higher it flies, the fainter and smaller its shadow: at 160 the strength is 0.2 and the
    // scale 3.2, while at 130 a strength of 0.35 is held down to 0.25.
    bird.colour = Color::Black * std::clamp(1 - Position.Y / 200, 0.15f, 0.25f);
    bird.scale = 4 - Position.Y / 200;
    bird.depth = Zdepth + Position.Z;
    batch.Draw(Sprite, bird);
  }

 private:
  struct Look {
    Point size;
    Vector2 center;
    int fps;     // ms a frame
    int startX;  // in the sheet
    int frames;
  };
  // Kinds indexes this table, so both must keep the same order. The strips lie side by side in the
  // sheet: two frames of 22 end at 44, and four of 24 from there end at 140.
  static constexpr Look Looks[] = {
      {{22, 16}, {11, 6}, 200, 0, 2}, {{24, 22}, {12, 12}, 80, 44, 4}, {{16, 16}, {8, 8}, 90, 140, 5}};

  const Look& look;
  float myY;
};

// Waits unseen until she comes along, then sends a flock across the picture.
class BirdController final : public LevelObject {
 public:
  explicit BirdController(Vector3 at) : LevelObject("BirdController", at, false) {
    TwoDimentional = true;
    SaveToMap = false;
  }

  void Update(GameTime) override {
    const float z = Game1::player->Position.Z;
    if (!Alive || z <= Position.Z - 100 || z >= Position.Z + 100) return;
    Alive = false;
    const int aside = Game1::ScreenWidth / 2 + 200;
    // Position moves first, as send() adds its offsets to it. Six times in ten the flock comes
    // from the left; the 200 beyond the half screen leave room for offsets of up to 140 to the
    // right.
    Position.X = Game1::Camera->finalPosition.X + float(Game1::Next(10) < 6 ? -aside : aside);
    const bool many = Game1::Show_Birds > 1;
    send({0, 130, 0});
    // Without many, a second bird comes seven times in ten and no more follow. With many, the
    // second is certain, the third has seven chances in ten, and the fourth four in ten once the
    // third has come.
    if (Game1::Next(10) > 2 || many) send({Game1::Next(60, 90), Game1::Next(125, 135), Game1::Next(45, 55)});
    if (!many || Game1::Next(10) <= 2) return;
    send({Game1::Next(90, 120), Game1::Next(125, 135), -Game1::Next(45, 55)});
    if (Game1::Next(10) > 5) send({Game1::Next(120, 140), Game1::Next(125, 135), Game1::Next(75, 85)});
  }

 private:
  void send(Vector3 place) const {
    Level& level = *Game1::CurrentLevel;
    const Bird::Kinds kind = level.Zone == Zones::labyrinth                   ? Bird::OfLabyrinth
                             : level.Name.find("jungle") != std::string::npos ? Bird::OfJungles
                                                                              : Bird::OfFields;
    level.LevelObjects.add(Lifetime::make<Bird>(Position + place, kind));
  }
};

OBJECT_KIND(BirdController);

// Sits on a roof, a fence or a tree, hops now and then, and flies off when she comes near. Most perches are
// empty, but there are always gulls on a beach.
class SittingBird final : public LevelObject {
 public:
  explicit SittingBird(Vector3 at) : LevelObject("SittingBird", at) {
    Size = {8, 200, 6};
    Timer = Game1::Next(5000);
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "startY" && parse(value, startY);
  }

  void Init() override {
    // Row 3 is only an order for a gull: it becomes the first row of the shore pictures, and the
    // early return leaves hide false. Of the others, eight in ten hide.
    if (Row == Gull) {
      startY = OfShore;
      Row = 0;
      return;
    }
    Row = Game1::Next(3);
    hide = Game1::Next(10) >= 2;
  }

  void Update(GameTime time) override {
    if (startY == Undecided) chooseLook();
    if (hide) return;
    if (animation == Animations::Idle)
      sit(slowed(time));
    else
      fly(slowed(time));
    const Level& level = *Game1::CurrentLevel;
    if (Position.X < -64 || Position.X > float(level.Width * 64 + 64) || Position.Z < -64 ||
        Position.Z > float(level.Height * 64 + 300))
      Alive = false;
  }

  void Draw(SpriteBatch& batch) override {
    if (hide) return;
    DrawCall bird{.at = standing(Position),
                  .cell = {24 * Frame, startY + 22 * Row, 24, 22},
                  .origin = {12, 13},
                  .scale = Scale,
                  .effects = Se,
                  .depth = Zdepth + Position.Z + 200};
    batch.Draw(Sprite, bird);
    bird.at = lying(Position);
    if (animation == Animations::Idle) {  // it lies at its feet
      bird.at.Y += 11;
      bird.stretch.Y = -0.25f;
    }
    bird.colour = Color::Black * 0.3f;
    bird.depth = Zdepth + 5;
    batch.Draw(Sprite, bird);
  }

 private:
  enum class Animations { Idle, Fly };
  enum { Undecided = -1, OfFields = 0, OfLabyrinth = 66, OfShore = 132 };
  static constexpr int Gull = 3;  // as a level names it

  // Size.Y serves as the distance at which it takes fright, not as a height.
  float& scareDistance() { return Size.Y; }

  void chooseLook() {
    const Zones zone = Game1::CurrentLevel->Zone;
    startY = OfFields;
    if (zone == Zones::labyrinth) {
      startY = OfLabyrinth;
      scareDistance() = 300;
    } else if (zone == Zones::jungles && Game1::Globals->OW_Current_Y == 22 && Position.Z > 1152) {
      startY = OfShore;
      Row = 0;
    }
  }

  void sit(int ms) {
    if (Timer < 1) {
      Timer = Game1::Next(5000);
      Velocity.Y = 3;
      Se = Game1::Next(10) >= 6 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    } else {
      Timer -= ms;
    }
    // Gravity counts calls, not time: a hop from the ground at 3 rises by 2.5, 2, 1.5, 1 and 0.5
    // to 7.5 and is back at 0 after eleven calls.
    if (Velocity.Y > -4) Velocity.Y -= 0.5f;
    Position.Y += Velocity.Y;
    if (Position.Y < 0) Position.Y = Velocity.Y = 0;
    if (GetDistanceToPlayer() < scareDistance()) takeOff();
  }

  void takeOff() {
    const float aside = Game1::RandomFloat(-10, 10, 10);
    const Vector2 toHer = Game1::player->PositionV2() - PositionV2();
    // Straight away from her, turned by up to one radian to either side. Velocity holds just this
    // direction; fly() supplies the speed through velVel and does the climbing itself.
    const Vector2 away = -Game1::AngleToVector(Game1::VectorToAngle(toHer) + aside);
    Velocity = {away.X, 0, away.Y};
    animation = Animations::Fly;
  }

  void fly(int ms) {
    const float pace = Game1::TimeDelta;
    // The frames run 1, 2, 3, 4, 1, so the sitting picture, frame 0, does not return in flight.
    if (frameIsOver(ms, 80)) Frame = Frame % 4 + 1;
    if (Position.Y < 300) Position.Y += pace;
    if (velVel < 5) velVel += 0.05f * pace;
    Position += Velocity * (velVel * pace);
    if (Velocity.X != 0) Se = Velocity.X < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  Animations animation = Animations::Idle;
  int startY = Undecided;  // of its look in the sheet
  float velVel = 1;        // its flight grows ever faster
  bool hide = false;
};

OBJECT_KIND(SittingBird);

}  // namespace
