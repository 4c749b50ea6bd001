/*
 * Insects that drift between four points, with a bob and a glow laid over the flight. Insect keeps
 * the true place in way: tweener moves it from point to point and is cancelled at each new target,
 * while bobbing runs on untouched for height, light and motes. Points from a level must have come
 * through setProperty() before Init() calls spread(), which makes up four if none was given.
 * Update() copies way to Position, which drawing uses, and moves both tweeners on.
 */
#include <algorithm>
#include <array>

#include "core/effects/Dust.h"
#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// What flits about between four points and leaves a mote of light now and then. Not every one that a level
// asks for comes.
class Insect : public LevelObject {
 protected:
  Insect(std::string name, Vector3 at, int absentBelow) : LevelObject(std::move(name), at), way(at) {
    Position.Y = way.Y = 64;
    Health = 1;
    // The pointer names a virtual method, so the subclass's own spawnParticle() is called, every
    // two seconds of this tweener's time.
    bobbing.tween(this, 2).forever().then(this, &Insect::spawnParticle);
    if (Game1::Next(10) < absentBelow) Alive = false;
  }

  virtual void changeTarget() = 0;
  virtual void spawnParticle() = 0;

  Vector2 pickTarget() {
    // The old flight has to end first, or two tweens would pull way to different places.
    tweener.cancel();
    goal = (goal + Game1::Next(1, 4)) % 4;  // never where it is
    return positions[goal];
  }
  void spread(int x, int z) {
    way = Position;
    // One point set by the level is enough to keep all four as they are.
    for (const Vector2& point : positions)
      if (point != Vector2::Zero) return;
    constexpr Point Ways[] = {{-1, -1}, {1, 1}, {1, -1}, {-1, 1}};  // or it would hardly stir
    for (size_t i = 0; i < positions.size(); ++i) {
      // Each point gets a quarter of its own around the start: 400 gives 100 to 399 along an axis,
      // 80 gives 20 to 79.
      const int aside = Ways[i].X * Game1::Next(x / 4, x);
      const int on = Ways[i].Y * Game1::Next(z / 4, z);
      positions[i] = lying(way) + Vector2{aside, on};
    }
  }

  Tweener bobbing;
  Vector3 way;  // where it is on its flight

 public:
  // FFPosX0 to FFPosY3 are the points.
  bool setProperty(std::string_view key, std::string_view value) override {
    int number = 0;
    // In FFPosY2 the sixth letter is the axis and the seventh the number, so this sets
    // positions[2].Y, which the flight uses as Z.
    if (key.size() != 7 || !key.starts_with("FFPos") || !parse(key.substr(6), number) || number > 3)
      return false;
    return parse(value, key[5] == 'X' ? positions[number].X : positions[number].Y);
  }

 private:
  std::array<Vector2, 4> positions;
  int goal = 0;
};

class Butterfly final : public Insect {
 public:
  explicit Butterfly(Vector3 at) : Insect("Butterfly", at, 6) {
    Size = {10, 0, 11};
    Row = Game1::Next(4);
    Breakable = true;
    Alpha = 0.4f;
    wingTime = Game1::Next(240, 280);
    // On the way up from 64 to 96 the shadow shrinks and pales, from a strength of 0.12 to 0.03.
    // Alpha acts on the shadow alone; the insect is drawn without it.
    bobbing.tween(this, 2)
        .to(way.Y, 96)
        .to(Alpha, 0.1f)
        .to(Scale, 4.2f)
        .to(shadowScale, 3.1f)
        .ease(Ease::SineInOut)
        .forever()
        .reflect();
  }

  void Init() override {
    spread(400, 400);
    changeTarget();
  }

  ShotHit hitBy(Projectile&) override { return ShotHit::Passes; }
  bool isPassedOver() const override { return true; }

  void WeaponCollision(int, WeaponTypes) override {
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue(cue::Tick);
    const Vector3 toHer = Game1::player->Position - Position;
    const Vector3 velocity = Vector3{toHer.X, 0, toHer.Z}.Normalized();
    for (int i = 0; i < 12; ++i) {
      const float size = float(Game1::Next(1, 3));
      spawn<P_Dust>(Position, velocity, Vector3{size, 0, size}, Color::White, P_Dust::Square);
    }
  }

  void Update(GameTime time) override {
    Timer += slowed(time);
    if (Timer > wingTime) {
      Timer = 0;
      Frame = !Frame;
    }
    leaveSpeakers();
    // The shift is kept out of way, since the tweens write way and would wipe it out.
    Position = way + Vector3{aside.X, 0, aside.Y};
    tweener.Update(time.seconds * Game1::TimeDelta);
    bobbing.Update(time.seconds * Game1::TimeDelta);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall insect{.at = standing(Position),
                    .cell = {13 * Frame, 9 * Row, 13, 9},
                    .origin = {6, 4},
                    .scale = Scale,
                    .depth = Position.Z};
    batch.Draw(Sprite, insect);
    insect.at = lying(Position);
    insect.colour = Color::Black * (0.3f * Alpha);
    insect.scale = shadowScale;
    insect.stretch = {1, 0.5f};
    insect.depth = Zdepth + 5;
    batch.Draw(Sprite, insect);
  }

 private:
  // As long as somebody speaks, it gives way to the faces of those who stand together.
  void leaveSpeakers() {
    constexpr float Reach = 260, Head = 80;
    const Player& player = *Game1::player;
    const bool isSeen = !player.StopDrawing && Game1::CamRect.Contains(player.GetRectangle());
    // Her face is taken to be 80 above her feet; when she is hidden or out of the picture, the
    // middle of the view stands in.
    const Vector2 faces = isSeen ? lying(player.Position) - Vector2{0, Head} : Game1::Camera->Center();
    const Vector2 apart = standing(way) - faces;
    const float distance = std::max(apart.Length(), 1.f);
    const bool inTheWay = !Game1::Dialoger->DLines.empty() && distance < Reach;
    // The push fills the distance up to 260: at 100 away the factor is 1.6, which adds 160. It is
    // measured from way without aside, so it does not react to itself.
    const Vector2 goal = inTheWay ? apart * ((Reach - distance) / distance) : Vector2::Zero;
    // A twentieth of the rest each call, so it glides aside and, once the talk ends, back again.
    aside += (goal - aside) * 0.05f;
  }

  void changeTarget() override {
    const Vector2 target = pickTarget();
    tweener.tween(this, 10)
        .to(way.X, target.X)
        .to(way.Z, target.Y)
        .ease(Ease::SineInOut)
        .then(this, &Butterfly::changeTarget);
  }
  void spawnParticle() override {
    const float size = float(Game1::Next(10, 20));
    P_VekParticle& mote = spawn<P_VekParticle>(Position, Vector3::One, Color::White, 4.f, 0.f, 1.f);
    mote.Zdepth = -10;
    mote.scaleThis(size, 2, true, 0, 0);
  }

  int wingTime;
  float shadowScale = 4;
  Vector2 aside;  // of its flight
};

OBJECT_KIND(Butterfly);

class Firefly final : public Insect {
 public:
  explicit Firefly(Vector3 at) : Insect("FireFly", at, 2) {
    Size = {3, 0, 3};
    const float height = Game1::Next(10) < 5 ? 96 : 32;
    const float seconds = float(Game1::Next(5, 10));
    bobbing.tween(this, seconds)
        .to(way.Y, height)
        .to(Alpha, 0.5f)
        .to(glowBelow, 0)
        .ease(Ease::SineInOut)
        .forever()
        .reflect();
    bobbing.tween(this, 2).to(glow, 4).ease(Ease::SineInOut).forever().reflect();
    // The flight to a target swings to and fro without end, so this timer has to break it off. It
    // sits in bobbing because pickTarget() cancels everything in tweener.
    bobbing.tween(this, float(Game1::Next(10, 20))).forever().then(this, &Firefly::changeTarget);
  }

  void Init() override {
    spread(192, 80);
    tweener.after(float(Game1::Next(4))).then(this, &Firefly::changeTarget);
  }

  // Out of sight it rests.
  void Update(GameTime time) override {
    // With both tweeners halted, it also sheds no motes and changes no target.
    if (!IsOnScreen()) return;
    if (frameIsOver(slowed(time), 90)) Frame = !Frame;
    Position = way;
    tweener.Update(time.seconds);
    bobbing.Update(time.seconds);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {5 * Frame, 0, 5, 5},
                        .origin = {2, 3},
                        .scale = Scale,
                        .depth = Position.Z});
    shine(batch, {.at = standing(Position), .colour = Glow * (0.6f * Alpha), .depth = Position.Z - 1});
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {17 * toInt(glowBelow + 0.5f), 24, 17, 9},
                        .colour = Glow * (0.25f * Alpha),
                        .origin = {8, 4},
                        .depth = Zdepth + 5});
  }
  void Draw_Lights(SpriteBatch& batch) override {
    shine(batch, {.at = standing(Position), .colour = Glow * 0.3f});
  }

 private:
  static constexpr Color Glow{190, 255, 80};

  // A picture for each size, so that its light swells in whole pixels.
  void shine(SpriteBatch& batch, DrawCall light) const {
    // Rounded, a glow of 2.6 takes picture 3, at 51 in the sheet; the clamp keeps it to the
    // pictures 0 to 4.
    light.cell = {17 * std::clamp(toInt(glow + 0.5f), 0, 4), 6, 17, 17};
    light.origin = {8, 8};
    batch.Draw(Sprite, light);
  }

  void changeTarget() override {
    const Vector2 target = pickTarget();
    const float seconds = float(Game1::Next(8, 20));
    tweener.tween(this, seconds)
        .to(way.X, target.X)
        .to(way.Z, target.Y)
        .ease(Ease::SineInOut)
        .forever()
        .reflect();
  }
  void spawnParticle() override {
    P_VekParticle& mote = spawn<P_VekParticle>(Position, Vector3::One, Glow, 3.5f, 0.f, 1.f);
    mote.Zdepth = -10;
    mote.Alpha = 0.5f;
    mote.fadeOut(1, 1);
  }

  float glow = 0, glowBelow = 4;  // the numbers of their pictures
};

OBJECT_KIND(Firefly);

}  // namespace
