/*
 * A shy creature that wanders until an arrow hits it, then plays a scripted talk. While Roaming it
 * goes from Idle to Walk or Rummage and back through rest, and it vanishes if the player or a
 * boomerang comes near. An arrow leads from hitBy to HitTroll, which switches to Talking and takes
 * the player's controls; then launchDialog, movePlayer, launchDialog2 and theend call one another
 * on through the tweener and the dialogue's callbacks. Only theend gives the controls back.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Arrow.h"
#include "core/projectiles/Boomerang.h"
#include "core/text/Dialoguer.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/Wander.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// The hunter's quarry. It vanishes when she comes near; only an arrow from afar reaches it, and then it turns
// out to be harmless.
class HunterTroll final : public LevelObject {
 public:
  explicit HunterTroll(Vector3 at) : LevelObject("HunterTroll", at), startPosition(at) {
    Size = {10, 0, 8};
    Center = {16, 24};
    Collidable = Enemy_Collidable = true;
    SaveToMap = false;
    Row = Standing;
  }

  // Shots other than arrows pass through. An arrow ends here even during the talk, when HitTroll
  // ignores it.
  ShotHit hitBy(Projectile& shot) override {
    if (!dynamic_cast<Arrow*>(&shot)) return ShotHit::Passes;
    const Vector3 way = shot.Velocity;
    // The way the arrow flew, with Z tested before X: a velocity of -3 in both counts as Up. If
    // neither exceeds 2, the result is 0 and movePlayer goes straight to its other choices.
    HitTroll(way.Z < -2   ? facing::Up
             : way.Z > 2  ? facing::Down
             : way.X < -2 ? facing::Left
             : way.X > 2  ? facing::Right
                          : 0);
    return ShotHit::Ends;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // Only while Roaming, or her walk up to it for the talk would make it vanish and leave her
    // without controls.
    if (state == Roaming && (GetDistanceToPlayer() < Shy || boomerangIsNear())) {
      spawn<BlackSmokeA>(Position, 4.f, false);
      Alive = false;
    }
    if (state == Talking) beSeen();
    switch (animation) {
      case Animations::Rummage:
        return rummage(slowed(time));
      case Animations::Walk:
        return walk(slowed(time));
      case Animations::Idle:
        // During the talk rest has left it Idle, and the test of state keeps it from wandering
        // off.
        if (state == Roaming && frameIsOver(slowed(time), 1000)) choose();
    }
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall troll{.at = lying(Position),
                   .cell = {32 * Frame, 32 * Row, 32, 32},
                   .origin = Center,
                   .scale = Scale,
                   .effects = Se,
                   .depth = Zdepth + Position.Z};
    batch.Draw(Sprite, troll);
    // The shadow sits in column 7 of the Standing row. Rummaging uses that row too, but goes to
    // rest on reaching frame 7, so the shadow is not shown as a pose.
    troll.cell = {224, 32, 32, 32};
    troll.colour = Color::White * 0.3f;
    troll.depth = Zdepth + 4;
    batch.Draw(Sprite, troll);
  }

 private:
  enum class Animations { Idle, Walk, Rummage };
  enum States { Roaming, Talking };
  enum Rows { Steps, Standing };
  static constexpr float Shy = 300;

  bool boomerangIsNear() const {
    // The cast yields null for other projectiles, so only boomerangs are measured, along the
    // ground without their height.
    for (const Ref<Projectile>& shot : Game1::Projectiles)
      if (dynamic_cast<Boomerang*>(&*shot) && Vector2::Distance(PositionV2(), lying(shot->Position)) < Shy)
        return true;
    return false;
  }

  // --- Roaming

  void choose() {
    // Both counters must start at 0, as walk and rummage use them to tell when they are done. Row
    // needs no change for rummaging, since rest has left it at Standing.
    secondTimer = Frame = 0;
    if (Game1::Next(10) >= 5) {
      animation = Animations::Walk;
      Row = Steps;
      Velocity = wander(*this, startPosition, 128, 1.5f);
    } else {
      animation = Animations::Rummage;
    }
  }

  void rest() {
    animation = Animations::Idle;
    Frame = 0;
    Row = Standing;
    Velocity = {};
  }

  void walk(int ms) {
    if (frameIsOver(ms, 80) && ++Frame == 8) {
      Frame = 0;
      // Two rounds of eight frames at 80 ms, about 1.3 seconds, make one walk.
      if (++secondTimer == 2) return rest();
    }
    Position.X += Velocity.X;
    CollisionX();
    Position.Z += Velocity.Z;
    CollisionZ();
    if (Velocity.X != 0) Se = Velocity.X < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  // It throws dirt about.
  void rummage(int ms) {
    if (frameIsOver(ms, 80)) {
      ++Frame;
      // The first time it reaches frame 5 it goes back to 1, so the digging is seen twice: 0 to 4,
      // then 1 to 6, then rest.
      if (Frame == 5 && secondTimer == 0) {
        Frame = 1;
        secondTimer = 1;
      }
      if (Frame == 7) rest();
    }
    // One clod for each update, not for each frame, so the shower is much denser than the
    // animation.
    const int number = 56 + Game1::Next(4);
    const Vector3 from{Game1::Next(-24, 24), 0, Game1::Next(-12, 12)};
    const Vector3 velocity = Game1::GetRandomVelocity(1, 5, 1, 4);
    spawn<Giblet>(Position + from, velocity, number);
  }

  // --- Found

  void HitTroll(int direction) {
    // Alive is tested as well, because a troll that has just vanished must not start the scene and
    // lock her controls. A second arrow cannot start it twice.
    if (state != Roaming || !Alive) return;
    Player& player = *Game1::player;
    state = Talking;
    rest();
    bounce(4.2f, 0.15f, 1);
    hitDirection = direction;
    Se = player.Position.X < Position.X ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    player.RemovePlayerControls = true;
    tweener.after(0.5f).then(this, &HunterTroll::launchDialog);
  }

  // With her, as soon as she comes from where she shot.
  void beSeen() const {
    // The camera is set anew on each update of the talk, so it follows her while she walks up.
    const Player& player = *Game1::player;
    const Vector2 middle = (PositionV2() + player.PositionV2()) / 2;
    Game1::camOverrider = {
        .doit = true, .position = player.MoveToTarget ? middle : PositionV2(), .zoom = 1, .poc = 0.06f};
  }

  void launchDialog() {
    Game1::Dialoger->AddLine("Troll: OOOWWWWWWWWCCHHH!!");
    // The callback on this line is what carries the scene on to movePlayer.
    Game1::Dialoger->AddLine("Troll: Why did you do that?!", Action(this, &HunterTroll::movePlayer));
  }

  // To the side from which the arrow came, if one can stand there.
  void movePlayer() {
    Player& player = *Game1::player;
    // Indexed by facing value, the same one that is then handed to MoveToPosition; entry 0 is a
    // filler for a hit without a clear direction.
    const Vector3 sides[] = {{}, {0, 0, 92}, {-100, 0, 0}, {0, 0, -130}, {100, 0, 0}};
    for (int side :
         std::initializer_list<int>{hitDirection, facing::Right, facing::Left, facing::Up, facing::Down}) {
      // The arrow's side is tried first, then the rest in fixed order. If she can stand nowhere,
      // she stays where she is and the talk goes on all the same.
      if (side == 0 || !player.hasFootingAt(Position + sides[side])) continue;
      player.MoveToPosition(Position + sides[side], side);
      break;
    }
    tweener.after(1).then(this, &HunterTroll::launchDialog2);
  }

  void launchDialog2() {
    const bool isStillComing = Game1::player->MoveToTarget;
    // Asks again every tenth of a second until she has arrived, so the talk does not start while
    // she walks. The cast to void drops the tween, which a void function cannot return.
    if (isStillComing) return void(tweener.after(0.1f).then(this, &HunterTroll::launchDialog2));
    for (const char* line :
         {"Raze: Oh my gosh, I am so sorry. Someone told me you were attacking people.",
          "Troll: I've never attacked anyone. I'm just out here minding my business looking for something to "
          "eat.",
          "Raze: A guy told me you threw a rock at him.",
          "Troll: The guy with the nice hat? I thought maybe he wanted to be friends.",
          "Troll: I was offering him my rock. It's a good rock. He didn't even look at it.",
          "Raze: I think there has been a big misunderstanding. I will talk to him and explain the "
          "situation.",
          "Troll: That would be great. Ask him if he wants to be friends."})
      Game1::Dialoger->AddLine(line);
    Game1::Dialoger->AddLine("Troll: Also, tell him I like his hat.", Action(this, &HunterTroll::theend));
  }

  // The troll removes itself and leaves an NPC_2 on the same spot, so later talks belong to that
  // object. Her controls must come back here, since nothing later in the scene would return them.
  void theend() {
    Game1::Globals->trollHunterState = 2;
    Game1::player->RemovePlayerControls = false;
    Alive = false;
    LevelObject& troll = Game1::CurrentLevel->place("NPC_2", Position);
    troll.IDNumber = 73;
    troll.setProperty("NPC2talkP1", "177");
  }

  Vector3 startPosition;
  States state = Roaming;
  Animations animation = Animations::Idle;
  int secondTimer = 0;   // rounds of what it does now
  int hitDirection = 0;  // of the arrow
};

OBJECT_KIND(HunterTroll);

}  // namespace
