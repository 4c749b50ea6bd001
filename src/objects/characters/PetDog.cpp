/*
 * Moves a dog by three courses in fixed order: being petted comes first, then a red ball that lies
 * still enough, then keeping near the player. Row is both the picture and part of the state, and
 * the changes of frame drive it on, from sitting down to sitting and from dozing off to sleep. The
 * flag sitting says whether it must get up before it can walk, and sittingTimer decides when it
 * sleeps.
 */
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A dog that keeps near her, sits down, falls asleep, and fetches the red ball.
class PetDog final : public LevelObject {
 public:
  explicit PetDog(Vector3 at) : LevelObject("PetDog", at) {
    Size = {12, 16, 6};
    Collidable = true;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (Row == GettingPet)
      enjoy(time.ms);
    else if (const LevelObject* ball = lyingBall())
      fetch(*ball, time.ms);
    else
      keepNear(time.ms);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall dog{.at = standing(Position),
                 .cell = {32 * Frame, 32 * Row, 32, 32},
                 .colour = Color::White * Alpha,
                 .origin = {16, 20},
                 .scale = Scale,
                 .effects = Se,
                 .depth = Zdepth + Position.Z};
    batch.Draw(Sprite, dog);
    // The shadow lies in the row below the eight of the dog, 8 * 32 = 256.
    dog.cell = {0, 256, 32, 32};
    dog.colour = Color::White * 0.3f;
    dog.depth = Zdepth + 5;
    batch.Draw(Sprite, dog);
  }

 private:
  // The order is that of the rows in the picture, because Draw multiplies Row by 32.
  enum Rows { WalkSide, SitSide, SitIdle, PreSleep, Sleep, RunSide, PickUpBall, GettingPet };
  enum class BallStates { None, Chasing, PickingUp, Carrying };
  static constexpr int FallsAsleep = 5000, Asleep = 6000, Rested = 15000;

  void show(Rows row, int frame = 0) {
    Row = row;
    Frame = frame;
    Timer = 0;
  }

  // X is moved and checked before Z, so a wall on one axis still lets it slide along the other.
  // Below 0.1 sideways it keeps its side, which stops it flickering when it walks straight up or
  // down.
  void walkTo(Vector2 there, float speed) {
    const Vector2 way = (there - PositionV2()).Normalized() * speed;
    Velocity = {way.X, 0, way.Y};
    Position.X += Velocity.X;
    CollisionX();
    Position.Z += Velocity.Z;
    CollisionZ();
    if (way.X < -0.1f) Se = SpriteEffects::FlipHorizontally;
    if (way.X > 0.1f) Se = SpriteEffects::None;
  }

  void bePetted(Player& raze) {
    strokes = 0;
    show(GettingPet);
    raze.CurrentAnimation = Animations::PetDog;
    raze.Frame = raze.Timer = raze.SecondTimer = 0;
  }

  // She keeps on until it has had enough.
  void enjoy(int ms) {
    sittingTimer = 0;
    // A stroke is four frames of 100 ms. The fifth stroke ends it, after about two seconds.
    if (!frameIsOver(ms, 100) || ++Frame < 4) return;
    Frame = 0;
    if (++strokes <= 4) return;
    Row = SitIdle;
    // Her animation is cleared only if it is still the petting one, since something else may have
    // taken over meanwhile.
    if (Game1::player->CurrentAnimation == Animations::PetDog) Game1::player->ClearPlayer();
  }

  // --- The ball

  static const LevelObject* lyingBall() {
    const LevelObject* ball = nullptr;
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("RedBall") && thing->Velocity.X > -9 && thing->Velocity.X < 9) ball = thing;
    return ball;
  }

  void fetch(const LevelObject& ball, int ms) {
    // Comes before the tests of ballState, because the last frame of picking up is what turns
    // PickingUp into Carrying.
    if (frameIsOver(ms, 100) && ++Frame == 4) {
      Frame = 0;
      if (Row == PickUpBall) {
        Row = WalkSide;
        ballState = BallStates::Carrying;
      }
    }
    if (ballState == BallStates::PickingUp) return;
    if (ballState == BallStates::Carrying) return bring();
    ballState = BallStates::Chasing;
    Row = RunSide;
    // It runs at 6 until it is within 48, then stands still to pick up. The way back goes at 3.
    if (Vector2::Distance(PositionV2(), ball.PositionV2()) > 48) return walkTo(ball.PositionV2(), 6);
    ballState = BallStates::PickingUp;
    show(PickUpBall);
  }

  void bring() {
    const Player& player = *Game1::player;
    const bool arrives = GetDistanceToPlayer() <= 64;
    // The ball is held on the side towards her and bobs between 20 and 24 with the steps.
    const Vector3 mouth{player.Position.X < Position.X ? -32 : 32, Frame % 2 ? 20 : 24, 4};
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (!thing->is("RedBall")) continue;
      thing->Position = Position + mouth;
      // Handing over removes the ball, so the next update finds none and the dog keeps near her
      // again.
      if (arrives) thing->Alive = false;
    }
    if (!arrives) return walkTo(player.PositionV2(), 3);
    sitting = false;
    ballState = BallStates::None;
  }

  // --- Without one

  void keepNear(int ms) {
    ballState = BallStates::None;
    if (Row == RunSide) {
      Row = WalkSide;
      sitting = false;
    }
    if (frameIsOver(ms, 100)) stepFrame();
    // While asleep it doesn't follow, however far she goes. The timer jumps to 6000 when it dozes
    // off, so this lasts nine seconds, until 15000.
    const bool sleeps = sittingTimer >= Asleep && sittingTimer <= Rested;
    if (GetDistanceToPlayer() > 90 && !sleeps)
      follow();
    else
      settle(ms);
  }

  // It stands up by sitting down backwards.
  void stepFrame() {
    // Runs SitSide from frame 3 down to 0 and then clears sitting, which lets follow walk. Played
    // forwards, the same row ends in SitIdle with sitting set.
    if (Row == SitSide && sitting) {
      if (--Frame >= 0) return;
      Frame = 0;
      sitting = false;
    } else if (++Frame == 4) {
      Frame = 0;
      if (Row == PreSleep) Row = Sleep;
      if (Row != SitSide) return;
      Row = SitIdle;
      sitting = true;
    }
  }

  void follow() {
    if (sitting) {
      // Started once; asking again in each update would hold it at frame 3.
      if (Row != SitSide) show(SitSide, 3);
      return;
    }
    sittingTimer = 0;
    Row = WalkSide;
    walkTo(Game1::player->PositionV2(), 3);
  }

  void settle(int ms) {
    if (GetDistanceToPlayer() < 64) {
      Player& raze = *Game1::player;
      if (raze.uses(raze.ShowPetButton)) return bePetted(raze);
    }
    if (!sitting) {
      if (Row != SitSide) show(SitSide);
      return;
    }
    sittingTimer += ms;
    if (sittingTimer <= FallsAsleep || sittingTimer >= Asleep) return;
    // The jump over the rest of the range keeps PreSleep from being started again in the next
    // update.
    sittingTimer = Asleep;
    show(PreSleep);
  }

  bool sitting = false;
  int sittingTimer = 0;  // ms
  int strokes = 0;
  BallStates ballState = BallStates::None;
};

OBJECT_KIND(PetDog);

}  // namespace
