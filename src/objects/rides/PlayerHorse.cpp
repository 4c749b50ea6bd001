#include <algorithm>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <utility>

#include "core/effects/Dust.h"
#include "core/effects/Smoke.h"
#include "core/player/Hooves.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"
#include "objects/rides/HorseWay.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// Her horse, or her pig, while she isn't on it. It comes when called, stands where it was left, and wanders a
// little when she is away. The level where it was parked remembers it.
class PlayerHorse final : public LevelObject {
 public:
  explicit PlayerHorse(Vector3 at) : LevelObject("PlayerHorse", at), startPosition(at) {
    Size = {16, 0, 6};
    Center = {16, 27};
    FrameSize = {32, 32};
    Frame = Standing;
    Row = Game1::player->ChosePig ? 1 : 0;
    Collidable = true;
    SaveToMap = false;
    CollisionInts.insert(CollisionInts.end(), {ground::ShallowWater, ground::Doorsteps});
  }

  // A scene may have begun with the level, and has her where it wants her.
  void Init() override {
    const Player& raze = *Game1::player;
    if (!raze.RemovePlayerControls) return;
    if (const auto place = placeOff(raze.MoveToTarget ? raze.TargetPosition : raze.Position)) {
      Position = *place;
      park();
    }
  }
  void GetOff() { park(); }
  // Whoever gets off before a door wants to go in.
  void ClearWay() {
    const LevelObject* thing = barred(GetRectangle());
    if (!thing) return;
    const Rectangle box = thing->GetRectangle();
    const float middle = box.X + box.Width / 2.f;
    const float aside = (box.Width / 2.f + 48) * (Position.X < middle ? -1 : 1);
    const auto place = freePlace({middle, 0, Position.Z}, {{aside, 0, 0},
                                                           {-aside, 0, 0},
                                                           {aside, 0, 48},
                                                           {-aside, 0, 48},
                                                           {aside, 0, 96},
                                                           {-aside, 0, 96},
                                                           {0, 0, 96}});
    if (place) setOff(HorseWay::straight(Position, *place), 0.5f);
  }
  void RunOff() {
    forceRun = 1;
    boltsToTheRight = Se == SpriteEffects::None;
  }

  // Without a place beside her it doesn't come.
  bool MoveToPlayer() {
    const Vector3 her = Game1::player->Position;
    const int toMiddle = 32 - toInt(her.X) % 64;  // of a way that is only as wide as the horse is long
    comesToHer = gallopTo(freePlace(her, {{0, 0, -40},
                                          {0, 0, 40},
                                          {-64, 0, 0},
                                          {64, 0, 0},
                                          {toMiddle, 0, -40},
                                          {toMiddle, 0, 40},
                                          {-96, 0, 0},
                                          {96, 0, 0},
                                          {0, 0, 96}}));
    if (!comesToHer) return false;
    Game1::Camera->Shake(12, 0.95f);
    Game1::playSoundCue(cue::ShortJet);
    tweener.after(0.9f).then(
        this, [] { Game1::playSoundCue(Game1::player->ChosePig ? cue::PigGrunts : cue::HorseNeighs); });
    return true;
  }

  bool givesWay() const override { return true; }
  void makeRoom(Vector3 middle) override {
    wanders = false;
    idleTimer = 10000;
    gallopTo(placeOff(middle));
  }

  void Update(GameTime time) override {
    if (!Alive) return;
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (forceRun > 0)
      bolt(time.ms);
    else if (runs)
      run(time.ms);
    else if (wanders && !Game1::player->RemovePlayerControls)  // in no scene
      wander(time.ms);
    else
      stand(time.ms);
  }

  void Draw(SpriteBatch& batch) override {
    const Hooves hooves(Position);
    const LevelObject* grass = highGrass();
    DrawCall call = body();
    const bool facesUs = isCrampedIn();
    if (hooves.wade() || grass) {
      call.cell.Height = Hooves::Belly - 3 * facesUs;  // from there its legs look shorter
      call.origin.Y -= 2.f * facesUs;
    }
    batch.Draw(Sprite, call);
    if (grass) return hooves.drawGrass(batch, grass->IDNumber, 0, 1, call.depth + 0.19f);
    if (!hooves.wade()) return;
    if (!facesUs) hooves.drawLegs(batch, Sprite, call);
    hooves.drawRings(batch, Frame, call.depth + 0.1f);
  }

  std::vector<Cover> coversBombs() const override { return {Cover::of(Sprite, body())}; }

 private:
  DrawCall body() const {
    return {.at = lying(Position),
            .cell = {picture() * 32, Row * 32, 32, 32},
            .origin = Center,
            .scale = Scale,
            .effects = Se,
            .depth = Zdepth + Position.Z};
  }

  static constexpr int Standing = 8, FacingUs = 9;  // the frames before them gallop
  static constexpr float FarFromHome = 200, WanderSpeed = 1.5f;

  int picture() const {
    constexpr int Breathes = 10, Nods = 11, LiftsTail = 12, FlicksTail = 13;
    constexpr int Rests[] = {Standing,  Breathes,   Breathes, Standing, LiftsTail, FlicksTail,
                             LiftsTail, FlicksTail, Standing, Breathes, Breathes,  Standing,
                             Breathes,  Nods,       Breathes, Nods,     Breathes,  Standing};
    if (Frame != Standing) return Frame;
    return isCrampedIn() ? FacingUs : Rests[restTime / 170 % std::size(Rests)];
  }

  // A jetty may be narrower than it is long.
  bool isCrampedIn() const {
    if (Frame != Standing) return false;
    for (float hoof : {-36.f, 36.f})
      if (const int code = Game1::CurrentLevel->codeAt(Position + Vector3{hoof, 0, 0});
          code == ground::DeepWater || ground::isPit(code))
        return true;
    return false;
  }

  const LevelObject* highGrass() const {
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("TallGrass") && thing->Alive && thing->GetRectangle().Intersects(GetRectangle()))
        return thing;
    return nullptr;
  }

  // What she couldn't get into, open or read if it stood there. Out of doors she does so from below.
  static const LevelObject* barred(Rectangle place) {
    constexpr KindName Used[] = {"Door",     "Chest", "Chest_Small",  "FrogStatue",
                                 "ShopItem", "Sign",  "CemeteryGate", "BalloonStand"};
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (!thing->isOneOf(Used)) continue;
      Rectangle before = thing->GetRectangle();
      before.Height += 64;
      if (before.Intersects(place)) return thing;
    }
    return nullptr;
  }

  // So much more of it is seen than it stands on.
  static Rectangle pictureAt(Rectangle box) {
    constexpr int Rump = 40, Height = 64;
    return {box.X - Rump, box.Y - Height, box.Width + 2 * Rump, box.Height + Height};
  }
  // Her also where somebody makes her walk.
  std::vector<Rectangle> everybody() const {
    const Player& raze = *Game1::player;
    std::vector<Rectangle> people = othersInTheWay(*this);
    const Rectangle her = raze.GetRectangle();
    people.push_back(her);
    if (raze.MoveToTarget) {
      const Vector3 way = raze.TargetPosition - raze.Position;
      people.push_back({her.X + toInt(way.X), her.Y + toInt(way.Z), her.Width, her.Height});
    }
    return people;
  }
  bool hidesSomebody(Rectangle box) const {
    const std::vector<Rectangle> people = everybody();
    return std::any_of(people.begin(), people.end(),
                       [&](Rectangle person) { return person.Intersects(pictureAt(box)); });
  }

  // The first of those places where it can stand: rather one where it bars nothing, and hides nobody either.
  std::optional<Vector3> freePlace(Vector3 middle, std::initializer_list<Vector3> ways) {
    const bool wasSolid = std::exchange(Collidable, false);  // or it would be in its own way
    enum { Clear, Hiding, Barring, Taken };
    int best = Taken;
    std::optional<Vector3> place;
    for (const Vector3 way : ways) {
      const int across = 4 * toInt(Size.X), deep = 4 * toInt(Size.Z);
      const Rectangle box{toInt(middle.X) + toInt(way.X) - across / 2,
                          toInt(middle.Z) + toInt(way.Z) - deep / 2, across, deep};
      const int harm = barred(box) ? Barring : hidesSomebody(box) ? Hiding : Clear;
      if (harm >= best || !Game1::player->hasFooting(box)) continue;
      best = harm;
      place = Vector3{middle.X + way.X, 0, middle.Z + way.Z};
    }
    Collidable = wasSolid;
    return place;
  }

  // None if it is far enough away, or can go nowhere.
  std::optional<Vector3> placeOff(Vector3 middle) {
    constexpr int Far = 150, Near = 220;  // whoever she talks to there is seen, too
    if (Vector2::Distance(lying(Position), lying(middle)) > Near) return {};
    const int aside = Position.X < middle.X ? -Far : Far;
    return freePlace(middle,
                     {{aside, 0, 0}, {-aside, 0, 0}, {0, 0, Far}, {2 * aside, 0, 0}, {-2 * aside, 0, 0}});
  }

  // False without a place.
  bool gallopTo(std::optional<Vector3> place) {
    if (!place) return false;
    Collidable = false;
    setOff(HorseWay(Position, *place), 1);
    return true;
  }

  void setOff(HorseWay way, float seconds) {
    wanders = Collidable = false;
    runs = true;
    path = std::move(way);
    left = path.length();
    if (path.start() != Position) {
      // What can be seen of it vanishes here and appears there.
      for (Vector3 at : {Position, path.start()}) spawn<SmokePuff>(at + Vector3{0, 40, 0}, 8.f, 8.f);
      Position = path.start();
    }
    tweener.cancel();
    tweener.tween(this, seconds).to(left, 0).ease(Ease::SineOut);
  }

  void park() {
    startPosition = Position;
    Game1::Globals->HorsePosition = Position;
    Game1::Globals->HorseLevelName = Game1::LevelName;
  }

  void run(int ms) {
    const Vector3 from = std::exchange(Position, path.at(left));
    if (Position.X != from.X)
      Se = Position.X < from.X ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    const float ahead = Se == SpriteEffects::None ? 1 : -1;
    if (gallop(ms, 80)) kickUpGround(Position, {ahead, 0, 0}, Frame);
    const int size = Game1::Next(1, 3);
    const Vector3 at{toInt(Position.X) + Game1::Next(-20, 20), 0, toInt(Position.Z) + Game1::Next(12, 16)};
    const Vector3 speed{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(0, 100, 100)};
    spawn<P_Dust>(at, speed, Vector3{size, 0, size}, Color::White, P_Dust::Square);
    if (left >= 1) return;
    tweener.cancel();
    runs = false;
    Frame = Standing;
    Collidable = true;
    if (comesToHer) Game1::player->RemovePlayerControls = false;
    comesToHer = false;
    park();
  }

  void stand(int ms) {
    Frame = Standing;
    restTime += ms;
    constexpr int Aside = 8, Before = 16;  // as far as it comes up to her
    const Rectangle box = GetRectangle();
    const Player& raze = *Game1::player;
    const Vector3 nearest{std::clamp(raze.Position.X, float(box.X), float(box.Right())), 0, Position.Z};
    if (Rectangle{box.X - Aside, box.Y - Before, box.Width + 2 * Aside, box.Height + 2 * Before}.Intersects(
            raze.GetRectangle()) &&
        raze.IsFacing(nearest, 0) && raze.canHandle())
      Game1::player->ShowMountButton = true;
    if (GetDistanceToPlayer() <= 100) {
      idleTimer = Game1::Next(2500, 3500);
    } else if (!Game1::player->RemovePlayerControls && (idleTimer -= ms) < 0) {
      wanders = true;
      idleTimer = Game1::Next(1500, 2500);
      const Vector2 home = lying(startPosition) - lying(Position);
      const float angle =
          home.Length() > FarFromHome ? Game1::VectorToAngle(home) : Game1::RandomFloat(-314, 314, 100);
      const Vector2 way = Game1::AngleToVector(angle) * WanderSpeed;
      Velocity = {way.X, 0, way.Y};
    }
  }

  void wander(int ms) {
    idleTimer -= ms;
    const bool isStopped = Velocity.X == 0 && Velocity.Z == 0;
    if (gallop(ms, 110) && (idleTimer < 0 || isStopped || GetDistanceToPlayer() < 80)) {
      idleTimer = Game1::Next(2500, 3500);
      wanders = false;
      Frame = Standing;
      ClearWay();
    }
    if (Velocity.X != 0) Se = Velocity.X > 0 ? SpriteEffects::None : SpriteEffects::FlipHorizontally;
    step(Axis::X);
    step(Axis::Z);
  }

  void step(Axis axis) {
    const Vector3 before = Position;
    along(Position, axis) += along(Velocity, axis);
    if (!comesTooNear(axis, before)) return;
    Position = before;
    along(Velocity, axis) = 0;
  }

  // To what it touches, to whom it hides, or to the edge of the land. Away from them it can always go.
  bool comesTooNear(Axis axis, Vector3 before) const {
    const Level& level = *Game1::CurrentLevel;
    const Rectangle box = GetRectangle(), land{0, 0, 64 * level.Width, 64 * level.Height};
    const auto approaches = [&](Rectangle other) {
      const float middle = axis == Axis::X ? other.X + other.Width / 2.f : other.Y + other.Height / 2.f;
      return std::abs(along(Position, axis) - middle) < std::abs(along(before, axis) - middle);
    };
    bool meets = !land.Contains(box) && !approaches(land);
    const auto meet = [&](Rectangle other) { meets |= other.Intersects(box) && approaches(other); };
    std::vector<int> codes = CollisionInts;
    std::erase(codes, level.codeAt(before));  // it may have been left in a ford
    level.walls(Position, 1, box, codes, meet);
    for (const Rectangle scenery : level.Coll_Anims) meet(scenery);
    for (const LevelObject* thing : level.LevelObjects)
      if (thing != this && (thing->Enemy_Collidable || Game1::player->isStoppedBy(*thing)))
        meet(thing->GetRectangle());
    for (const Rectangle person : everybody())
      meets |= person.Intersects(pictureAt(box)) && approaches(person);
    return meets;
  }

  // Something has frightened it: off the way that it looked, and then half a step back.
  void bolt(int ms) {
    gallop(ms, 70);
    forceRun += ms;
    const bool toTheRight = boltsToTheRight == (forceRun < 800);
    if (forceRun >= 900) {
      forceRun = 0;
      idleTimer = 100000;
      return;
    }
    Position.X += (toTheRight ? 1 : -1) * (forceRun < 800 ? 2 : 1);
    Se = toTheRight ? SpriteEffects::None : SpriteEffects::FlipHorizontally;
  }

  // True when the next frame shows.
  bool gallop(int ms, int frameTime) {
    if ((Timer += ms) <= frameTime) return false;
    Timer = 0;
    Frame = Frame + 1 >= Standing ? 0 : Frame + 1;
    if (Frame == 2 || Frame == 6) Game1::playSoundCue("footstep", Position);
    return true;
  }

  bool runs = false, comesToHer = false, wanders = false;
  HorseWay path;
  float left = 0;  // of its path
  Vector3 startPosition;
  int idleTimer = 4000;  // until it wanders, or stops
  int restTime = 0;      // that it has stood
  int forceRun = 0;      // since it was frightened
  bool boltsToTheRight = false;
};

OBJECT_KIND(PlayerHorse);

}  // namespace

OBJECT_STEP(PlayerHorse, ClearWay);
OBJECT_STEP(PlayerHorse, GetOff);
OBJECT_STEP(PlayerHorse, MoveToPlayer);
OBJECT_STEP(PlayerHorse, RunOff);
