/*
 * A hen that acts by itself, can be carried and thrown, and runs home when it is brought to the
 * right door. Each Update() first settles what has happened to it (a fall, being let go, an actor
 * nearby); then behave() turns the current animation into a wished Velocity, and leave(),
 * beInHerHands() or move() carries it out. move() also reports back: a zeroed Velocity tells
 * behave() that the way is blocked, and detour then turns the next start.
 */
#include <algorithm>

#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/Drops.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/Wander.h"
#include "objects/characters/Talker.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// Pecks, walks and flaps about. It can be carried and thrown like a pot, but takes no harm.
class ChickenPUG final : public PickUpableGeneric {
 public:
  explicit ChickenPUG(Vector3 at) : PickUpableGeneric("ChickenPUG", at), home(at) {
    Size = {12, 16, 6};
    FrameSize = {20, 16};
    Center = {10, 12};
  }

  void Init() override { home = Position; }

  // On its way home nobody meets it or picks it up.
  Rectangle GetRectangle() const override { return leavesAt > 0 ? Rectangle{} : LevelObject::GetRectangle(); }

  void onCollision(Axis axis, Player& player) override {
    if (Position.Y < 32) LevelObject::onCollision(axis, player);
  }
  void CollisionX() override {
    LevelObject::CollisionX();
    if (Position.Y < 48) PlayerCollisionX();
  }
  void CollisionZ() override {
    LevelObject::CollisionZ();
    if (Position.Y < 48) PlayerCollisionZ();
  }

  void WeaponCollision(int, WeaponTypes) override {
    const Vector2 away =
        Game1::AngleToVector(Game1::VectorToAngle(lying(Position) - lying(Game1::player->Position)));
    // In Idle and Peck this push lasts until move() has damped it; in Walk and Fly behave() writes
    // X and Z anew and only the hop remains.
    Velocity = {5 * away.X, 3, 5 * away.Y};
  }

  bool givesWay() const override { return true; }
  void makeRoom(Vector3 middle) override {
    if (PickedUp || Vector2::Distance(lying(Position), lying(middle)) > 150) return;
    // Without a detour the speed is 0, so it goes purely sideways, away from middle. After having
    // been stuck it gets a share of Z as well, to slip past what blocks it.
    setOff(Animations::Fly, Wings, detour > 0 ? 2.5f : 0);
    walkVelocity.X = Position.X < middle.X ? -2.5f : 2.5f;
    SecondTimer = 10;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    comeDown();
    if (fallinginpit) {
      if (Scale < 0.4f) Alive = false;
      return;
    }
    if (wasCarried && !PickedUp) {  // thrown, it tumbles instead of flapping its own way
      rest();
      tumbles = true;
    }
    wasCarried = PickedUp;
    // One already in flight is not sent off again, as setOff() would put vChange back to 0 each
    // time and it would hardly move.
    if (const Puppet* actor = animation == Animations::Fly ? nullptr : actorAt(Position))
      makeRoom(actor->getPosition());
    behave(slowed(time));
    if (leavesAt > 0) return leave();
    if (PickedUp)
      beInHerHands();
    else
      move();
    if (Velocity.X != 0) Se = Velocity.X < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    Position.Y = std::min(Position.Y, 70.f);
    const Level& level = *Game1::CurrentLevel;
    if (Position.X < -32 || Position.X > float(level.Width * 64 + 32) || Position.Z < -32 ||
        Position.Z > float(level.Height * 64 + 32))
      Alive = false;
  }

  void Draw(SpriteBatch& batch) override {
    // The third cell of the Wings row is the shadow drawn below, and Frame can reach 3 in other
    // animations, hence the remainder.
    const bool flaps = Position.Y > 0 && !PickedUp;
    DrawCall chicken{.at = shownAt(),
                     .cell = {20 * (flaps ? Frame % 2 : Frame), 16 * (flaps ? int(Wings) : Row), 20, 16},
                     .origin = Center,
                     .scale = Scale,
                     .effects = Se,
                     .depth = Zdepth + Position.Z + (PickedUp ? 8 : 0)};
    batch.Draw(Sprite, chicken);
    if (PickedUp) return;
    chicken.at = lying(Position);
    chicken.cell = {40, 16, 20, 16};
    chicken.colour = Color::White * 0.3f;
    chicken.origin = {10, 11};
    chicken.scale = 4;
    chicken.depth = Zdepth + 5;
    batch.Draw(Sprite, chicken);
  }

 private:
  enum class Animations { Idle, Peck, Fly, Walk };
  enum Rows { Steps, Wings, Pecks };

  void behave(int ms) {
    switch (animation) {
      case Animations::Idle:
        // Six spells of 200 ms pass before it chooses. Idle and Peck return without touching
        // Velocity, so a throw or a blow carries on.
        if (frameIsOver(ms, 200) && ++SecondTimer == 6) choose();
        return;
      case Animations::Peck:
        if (frameIsOver(ms, 60) && ++Frame == 4) {
          Frame = 0;
          ++SecondTimer;
          Timer = Game1::Next(-1000, 1000);
          // After the first peck it stops one time in three, after the second two in three, after
          // the third for certain.
          if (Game1::Next(3) < SecondTimer) rest();
        }
        return;
      case Animations::Fly:
        if (frameIsOver(ms, 80) && ++Frame == 2) {
          if (Game1::Next(10) >= 4 && SecondTimer >= 3) Velocity.Y = Game1::RandomFloat(20, 30, 10);
          endCycle();
        }
        break;
      case Animations::Walk:
        if (frameIsOver(ms, 100) && ++Frame == 4) endCycle();
        break;
    }
    // Once vChange is full, the speeds were last set to the whole of walkVelocity; if both are
    // zero now, something has stopped it. The next start is turned by a quarter circle, and after
    // a second stop by a half.
    const bool isStuck = vChange >= 1 && Velocity.X == 0 && Velocity.Z == 0;
    if (isStuck && !PickedUp) {
      detour += MathHelper::PiOver2;
      return rest();
    }
    if (vChange < 1) vChange += 0.05f;
    Velocity.X = walkVelocity.X * vChange;
    Velocity.Z = walkVelocity.Z * vChange;
  }

  void choose() {
    SecondTimer = 0;
    // Of a hundred choices about 30 are to walk, 21 to peck and 49 to fly, as the second draw
    // comes only after the first has failed.
    if (Game1::Next(10) >= 7) {
      setOff(Animations::Walk, Steps, 1.5f);
      SecondTimer = Game1::Next(2, 5);
    } else if (Game1::Next(10) >= 7) {
      animation = Animations::Peck;
      Row = Pecks;
    } else {
      setOff(Animations::Fly, Wings, 2.5f);
      Velocity.Y = 2.5f;
      SecondTimer = Game1::Next(5, 10);
    }
  }

  // What has stopped it, it tries to get round.
  void setOff(Animations way, Rows row, float speed) {
    animation = way;
    Row = row;
    // Within 300 of home wander() gives any direction, further off the way back; detour turns
    // either. From 0, vChange takes about twenty updates to reach full speed.
    const Vector3 straight = wander(*this, home, 300, speed);
    const Vector2 round = Game1::AngleToVector(Game1::VectorToAngle(lying(straight)) + detour) * speed;
    walkVelocity = {round.X, 0, round.Y};
    vChange = 0;
  }

  void endCycle() {
    Frame = 0;
    if (--SecondTimer > 0) return;
    detour = 0;
    rest();
  }

  void rest() {
    animation = Animations::Idle;
    SecondTimer = 0;
    Row = Pecks;
    Frame = 0;
  }

  void beInHerHands() {
    const Player& player = *Game1::player;
    Velocity = {};
    // It turns round only when she changes between left and any other direction, so it keeps its
    // side towards her. With Velocity zero, the line in Update() that sets Se leaves this alone.
    const bool turns = (player.Direction == facing::Left) != (playerDirection == facing::Left);
    if (turns) Se = Se == SpriteEffects::None ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    playerDirection = player.Direction;
    beCarried(-4);
  }

  static const LevelObject* doorAt(Vector3 at, int around = 0) {
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      const Rectangle door = thing->GetRectangle();
      // The area grows upwards and to both sides but not downwards: Y moves up by around and
      // Height grows by as much, which leaves the bottom edge.
      const Rectangle area{door.X - around, door.Y - around, door.Width + 2 * around, door.Height + around};
      if (thing->is("Door") && area.Contains(toInt(at.X), toInt(at.Z))) return thing;
    }
    return nullptr;
  }

  // --- Out of the mill, through whose door she has put or thrown it
  static bool isMissedOutside() {
    return Game1::CurrentLevel->Name == "overworld-23x17-farm.tmx" && Game1::Globals->SpiderFarmer_State == 3;
  }
  void setOffHome(const LevelObject& door) {
    const Rectangle way = door.GetRectangle();
    leavesAt = float(way.Bottom());
    // This keeps it 24 clear of both sides; the door has to be at least 48 wide, as clamp needs
    // its bounds in order.
    tweener.tween(this, 0.2f).to(Position.X, std::clamp(Position.X, way.X + 24.f, way.Right() - 24.f));
    remember(*this, home);
    animation = Animations::Fly;
    Row = Wings;
    SecondTimer = 10;
    walkVelocity = {0, 0, 4};
    vChange = 1;
    Velocity = {0, 2, 5};
  }
  void leave() {
    constexpr float Height = 64;
    const float pace = Game1::TimeDelta;
    Position.Z += Velocity.Z * pace;
    Velocity.Y -= 0.3f * pace;
    Position.Y = std::max(Position.Y + Velocity.Y * pace, 0.f);
    if (Position.Z - Position.Y > leavesAt + Height) Alive = false;
  }

  void move() {
    constexpr int Doorstep = 48;  // it finds its way from there
    // Kept before land() clears tumbles. A hen that came down from a throw in this very update may
    // be up to 48 beside or above the door and still go home; otherwise it has to be on the door.
    const bool isBrought = tumbles;
    const float pace = Game1::TimeDelta;
    const Vector3 before = Position;
    damp(Velocity.X, 0.3f * pace, 0.3f);
    damp(Velocity.Z, 0.3f * pace, 0.3f);
    Position.X += Velocity.X * pace;
    CollisionX();
    Position.Z += Velocity.Z * pace;
    CollisionZ();
    const bool hasMoved = Position.X != before.X || Position.Z != before.Z;
    const bool joinsActor = !tumbles && actorAt(Position) && !actorAt(before);
    // Only a step from free ground onto barred ground is taken back; one that already stands there
    // may walk off. The zeroed speed is what behave() takes for being stuck.
    if (hasMoved && (joinsActor || (isBarred(Position) && !isBarred(before)))) {
      Position = before;
      Velocity.X = Velocity.Z = 0;
    }
    if (Velocity.Y > -8) Velocity.Y -= 0.3f * pace;
    Position.Y += Velocity.Y * pace;
    if (Position.Y < 0) land();
    const LevelObject* door =
        isMissedOutside() ? doorAt(Position, isBrought && !tumbles ? Doorstep : 0) : nullptr;
    if (door) setOffHome(*door);
  }

  // Only a throw takes it off the land, or over somebody.
  bool isBarred(Vector3 at) const {
    const Level& level = *Game1::CurrentLevel;
    const Rectangle map{0, 0, 64 * level.Width, 64 * level.Height};
    const bool isOnLand = !isLost(at) && map.Contains(toInt(at.X), toInt(at.Z));
    if (tumbles) return doorAt(at) && !isMissedOutside();
    return doorAt(at) || !isOnLand || meetsAnybody(at);
  }

  // Who plays in a scene, and would be hidden by a hen that flaps about there, or would hide it
  static const Puppet* actorAt(Vector3 at) {
    if (!Game1::CutSceneController) return nullptr;
    const Rectangle around{toInt(at.X) - 64, toInt(at.Z) - 70, 128, 170};
    for (const Puppet* actor : Game1::CutSceneController->puppets)
      if (!actor->Hide && actor->showShadow > 0 && around.Contains(toInt(actor->myX), toInt(actor->myZ)))
        return actor;
    return nullptr;
  }

  bool meetsAnybody(Vector3 at) const {
    Rectangle box = GetRectangle();
    box.X += toInt(at.X) - toInt(Position.X);
    box.Y += toInt(at.Z) - toInt(Position.Z);
    return std::ranges::any_of(othersInTheWay(*this), [&](Rectangle other) { return other.Intersects(box); });
  }

  // Over a pit, or over water that nobody can stand in.
  static bool isLost(Vector3 at) {
    const Level& level = *Game1::CurrentLevel;
    const int code = level.codeAt(at);
    return ground::isPit(code) || (code == ground::DeepWater && !level.isBank(at));
  }

  void land() {
    Position.Y = 0;
    tumbles = false;
    const bool hard = Velocity.Y < -3;
    // A fall at -6 bounces up at 3; at -3 or slower it stays down. On the ground gravity pulls it
    // below 0 again in each update, so this also runs while it walks, and what lies under it is
    // looked at each time.
    Velocity.Y = hard ? Velocity.Y * -0.5f : 0;
    if (!isLost(Position)) return;
    fallinginpit = true;
    tweener.tween(this, 0.2f).to(Scale, 0);
    if (Game1::CurrentLevel->codeAt(Position) == ground::DeepWater) splash();
  }

  // Most of it to both sides.
  void splash() {
    // Sixty drops, of which forty start about 20 to 40 to one side.
    for (int i = 0; i < 20; ++i) {
      for (const Point span : {Point{-10, 10}, Point{20, 40}, Point{-40, -20}}) {
        const Vector3 from{Game1::Next(span.X, span.Y), 0, Game1::Next(-8, 12)};
        const Vector3 velocity{Game1::RandomFloat(-500, 500, 100), Game1::RandomFloat(200, 500, 100),
                               Game1::RandomFloat(-300, 300, 100)};
        const int size = Game1::Next(10) < 5 ? 1 : 2;
        spawn<P_WaterSquare>(Vector3{Position.X, 0, Position.Z} + from, velocity, Vector3{size, 0, size},
                             Color::LightBlue);
      }
    }
  }

  Animations animation = Animations::Idle;
  Vector3 home, walkVelocity;
  float vChange = 0;  // how much of its speed it has reached
  // In Idle it counts waits and in Peck pecks, both upwards; in Fly and Walk it holds the cycles
  // left.
  int SecondTimer = 0;
  int playerDirection = 0;  // as she last carried it
  float leavesAt = 0;       // the threshold over which it runs home
  bool wasCarried = false, tumbles = false;
  float detour = 0;  // how far it turns off its way
};

OBJECT_KIND(ChickenPUG);

}  // namespace
