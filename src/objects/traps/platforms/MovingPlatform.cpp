#include "core/player/Player.h"
#include "core/things/Steps.h"
#include "core/world/CameraController.h"
#include "core/world/Level.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Motion.h"

namespace {

// A slab that travels over a pit and takes along who stands on it. Its IDNumber is the way that it goes.
// Those of one group wait for each other; a one-way slab sinks at its end and starts again.
class MovingPlatform final : public LevelObject {
 public:
  explicit MovingPlatform(Vector3 at) : LevelObject("MovingPlatform", at) {
    Size = {32, 0, 32};
    TwoDimentional = Collidable = true;
    Zdepth = 40;
    patrol.size = {128, 128};
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key == "MP_speed") return parse(value, patrol.speed);
    if (key == "MP_waitTime") return parse(value, WAIT_TIME);
    if (key == "MP_travelDistanceX") return parse(value, patrol.size.X);
    if (key == "MP_travelDistanceY") return parse(value, patrol.size.Y);
    if (key == "MP_startCorner") return parse(value, patrol.corner);
    if (key == "MP_IDNum") return parse(value, IDNum);
    if (key == "MP_OneWay") return parse(value, OneWay);
    return key == "MP_startPositionX" || key == "MP_startPositionY";  // it starts where it is placed
  }

  // Half sunk, it bears nobody.
  Rectangle GetRectangle() const override {
    const int side = Scale < FullSize / 2 ? 0 : toInt(Size.X * FullSize);
    return {toInt(Position.X), toInt(Position.Z), side, side};
  }

  void Init() override {
    if (OneWay) {
      Scale = 0;
      waitTimer = WAIT_TIME;
    }
    patrol.begin(*this, IDNumber);
    firstStop = Position;
  }

  bool isWaiting() const { return waitTimer >= 1; }

  bool isPassedOver() const override { return true; }
  // She stands on it, and goes where it goes in this update.
  void onCollision(Axis axis, Player& raze) override {
    if (axis == Axis::Z && Scale > 3 &&
        GetRectangle().Contains(toInt(raze.Position.X), toInt(raze.Position.Z)))
      carriesHer = true;
  }

  void Update(GameTime time) override {
    const Vector3 before = Position;
    const Rectangle deck = GetRectangle();
    const auto holds = [&](Vector2 at) { return deck.Contains(toInt(at.X), toInt(at.Y)); };
    travel(time);
    Player& raze = *Game1::player;
    if (raze.CurrentAnimation == Animations::Teleporting) carriesHer = holds(raze.PositionV2());
    if (carriesHer && Scale >= FullSize) raze.Position += Position - before;
    const bool comesUp = Scale < FullSize && !ScaleOut;
    if (comesUp && holds(raze.PositionV2())) liftOut(raze);
    if (holds(raze.RexTeleport_Position)) raze.RexTeleport_Position += lying(Position - before);
    carriesHer = false;
  }

  // What comes up out of water or fire and goes down again has pictures of that to the right of the others.
  // As long as it is too deep to bear her it drifts: towards its first stop, and on beyond the last, where it
  // has turned. Feet reach a little below a place, and so does it.
  void Draw(SpriteBatch& batch) override {
    const int picture = Scale < FullSize ? Pictures + toInt(Scale / FullSize * Pictures) : Frame;
    const float drift = std::max(FullSize / 2 - Scale, 0.0f) / Growth;
    batch.Draw(Sprite, {.at = lying(Position - Velocity * drift) + Vector2{0, 8},
                        .cell = {32 * picture, 32 * Row, 32, 32},
                        .colour = Color::White * std::min(Scale, 1.0f),
                        .depth = Zdepth + 8});
  }

 private:
  // She has stepped on before it was there.
  static void liftOut(Player& raze) {
    const int tooDeep = raze.CurrentAnimation == Animations::Fall ? 3 : 8;
    if (!isSinking(raze.CurrentAnimation) || raze.Frame >= tooDeep) return;
    raze.ClearPlayer();
    raze.Position.Y = 0;
    raze.bounce(4.2f, 0.1f, 1);
  }

  static constexpr float FullSize = 4, Growth = 0.1f;
  static constexpr int Pictures = 12;
  static constexpr int Held = 1;  // of the timer: it waits for others

  void travel(GameTime time) {
    const Player& raze = *Game1::player;
    if (trapsRest() || Game1::CamController->Running || raze.Grappling != 0 || raze.SongTimer > 0) return;
    if (frameIsOver(slowed(time), 80)) Frame = (Frame + 1) % Pictures;
    if (Ready) return;
    if (ScaleOut) return shrink();
    if (Scale < FullSize) {
      Scale = std::min(Scale + Growth, FullSize);
      waitTimer = WAIT_TIME;
    } else if (isWaiting()) {
      waitTimer -= slowed(time);
      if (!isWaiting()) setOff();
    } else if (patrol.step(*this, IDNumber, Game1::TimeDelta)) {
      waitTimer = WAIT_TIME;
    }
  }

  void setOff() {
    if (OneWay) {
      ScaleOut = Position != firstStop;
      if (ScaleOut) waitTimer = Held;
    } else if (IDNum >= 1) {
      waitTimer = Held;
      Ready = true;
      releaseGroup();
    }
  }

  void shrink() {
    Scale -= Growth;
    if (Scale > 0) return;
    Scale = 0;
    ScaleOut = false;
    Position = patrol.origin;
    patrol.begin(*this, IDNumber);
  }

  // Only those that come to stops of their own are waited for.
  bool isMissing() const {
    return !Ready && !OneWay && IDNumber >= Patrol::Across && IDNumber <= Patrol::Anticlockwise;
  }

  template <class Tell>
  void forGroup(Tell tell) {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (auto* other = dynamic_cast<MovingPlatform*>(thing); other && other->IDNum == IDNum) tell(*other);
  }

  void releaseGroup() {
    bool complete = true;
    forGroup([&](const MovingPlatform& other) { complete = complete && !other.isMissing(); });
    if (!complete) return;
    forGroup([](MovingPlatform& other) {
      if (!other.Ready) return;
      other.Ready = false;
      other.waitTimer = 0;
    });
  }

  Patrol patrol;
  int WAIT_TIME = 1000, waitTimer = 0;
  int IDNum = 0;
  bool Ready = false;  // it waits for the others of its group
  bool OneWay = false, ScaleOut = false;
  bool carriesHer = false;
  Vector3 firstStop;
};

OBJECT_KIND(MovingPlatform);

}  // namespace

OBJECT_STEP(MovingPlatform, isWaiting);
