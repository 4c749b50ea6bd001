/*
 * Runs the people of the town, among them dancers, floating figures and ghosts. Init fixes the
 * kind and the starting point from the properties. Each update then takes one course: an unseen
 * ghost does nothing more, a dancer dances, a puppet merely falls, and the rest step aside, walk
 * their way points or answer the player. Walking, stepping aside and answering share Row, Frame
 * and Timer, while waitTimer holds back walking alone. Velocity.X is a plain walking speed here;
 * the direction comes from the target.
 */
#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "core/player/Player.h"
#include "core/text/DialogLibrary.h"
#include "core/text/Post.h"
#include "core/things/Drops.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// Somebody who goes about the town, stops when she is in the way, and has something to say. Some float, some
// dance, and some have been dead for years.
class NPC_2 final : public Talker {
 public:
  explicit NPC_2(Vector3 at) : Talker("NPC_2", at) {
    Velocity.X = 1.5f;
    danceTime = Game1::Next(130, 200);
    if (Game1::LevelName == "overworld-24x16-party.tmx") eneablePartyMode();
  }

  // Runs after the properties are set. Way points left at (0, 0) become his own place, and this
  // must come before startAnywhere, which may put him on any of them.
  void Init() override {
    for (Vector2& point : wayPointPosition)
      if (point == Vector2::Zero) point = lying(Position);
    // IDs above 87 are ghosts unless isGhost was already set, so one that is Freed is not made to
    // haunt again. Party mode has to end here, since dancing returns from Update before the swirl
    // is reached.
    if (IDNumber > 87 && isGhost == Living) {
      partyMode = false;
      Frame = Timer = 0;
      isGhost = Haunting;
    }
    if (StartRandom && TotalWayPoints > 1) startAnywhere();
    if (expectsPost()) floating.tween(this, 0.8f).to(postBob, 4).ease(Ease::SineInOut).forever().reflect();
    if (floats()) {
      const float seconds = partyMode ? 1 : 3;
      floating.tween(this, seconds, partyMode ? 0 : 0.1f)
          .to(ypos, 16)
          .ease(Ease::SineInOut)
          .forever()
          .reflect();
    }
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    // The arrays hold eight points, and the code that picks one needs at least one to choose from,
    // so a count outside 1 to 8 reports failure.
    if (key == "NPC2totalWayPoints")
      return parse(value, TotalWayPoints) && TotalWayPoints >= 1 && TotalWayPoints <= 8;
    if (key == "NPC2pingPong") return parse(value, PingPong);
    if (key == "NPC2startRandom") return parse(value, StartRandom);
    if (key == "NPC2talkP1") return parse(value, linePointer);
    if (key == "NPC2proxInt") return parse(value, proxInt);
    if (key == "NPC2proxRadiusX") return parse(value, proxRadius.X);
    if (key == "NPC2proxRadiusY") return parse(value, proxRadius.Y);
    if (key == "isGhost") return parse(value, isGhost);
    if (key == "puppetMode") return parse(value, puppetMode);
    if (key == "disablePlayerInteraction") return parse(value, disablePlayerInteraction);
    if (const int number = numberIn(key, "NPC2wayPointAction"); number > 0 && number <= 8)
      return parse(value, wayPointAction[number - 1]);
    if (const int number = numberIn(key, "NPC2wayPointPos"); number > 0 && number <= 8)
      return parse(value, key == "X" ? wayPointPosition[number - 1].X : wayPointPosition[number - 1].Y);
    return false;
  }

  void eneablePartyMode() {
    partyMode = true;
    Frame = Game1::Next(2);
    Timer = Game1::Next(150);
  }

  // Ends a rest or a watch early; he walks on at the next update that reaches walk.
  void GoOn() { waitTimer = 0; }

  // Whoever has a round stops to watch, and steps aside first if need be.
  bool givesWay() const override { return isUnseen() || (TotalWayPoints > 1 && !partyMode && !puppetMode); }
  // Everyone within 300 who gives way stops for 8 seconds. Those close to the middle, less than
  // 128 to the side and between 84 above and 40 below, also get a place to go to. Since waitTimer
  // runs down in walk alone, the 8 seconds start after he has got there.
  void makeRoom(Vector3 middle) override {
    constexpr int WatchTime = 8000, Far = 300, Aside = 128;
    const Vector2 away = lying(Position) - lying(middle);
    if (!givesWay() || away.Length() > Far) return;
    waitTimer = WatchTime;
    pose(0);
    if (std::abs(away.X) >= Aside || away.Y < -84 || away.Y > 40) return;
    // His own side is tried first, then the other. If neither has footing he stays where he is.
    const int side = away.X < 0 ? -Aside : Aside;
    const bool wasSolid = std::exchange(Collidable, false);  // or he would be in his own way
    for (const int x : {side, -side}) {
      Rectangle place = GetRectangle();
      // Shifts his rectangle to where it would be beside the middle. With the middle at X 500 and
      // him at 470, away.X is -30 and side -128, so it moves by -98 to 372, which is 500 - 128.
      place.X += x - toInt(away.X);
      place.Y -= toInt(away.Y);
      if (!placeAside && Game1::player->hasFooting(place))
        placeAside = Vector2{middle.X + float(x), middle.Z};
    }
    Collidable = wasSolid;
  }

  bool isPassedOver() const override { return isUnseen(); }
  // An unseen ghost doesn't stop her; she walks through it.
  void onCollision(Axis axis, Player& player) override {
    if (!isUnseen()) LevelObject::onCollision(axis, player);
  }

  // Nobody is hurt, but nobody likes it either.
  void WeaponCollision(int, WeaponTypes) override {
    const int swing = Game1::player->SwordSwipeNumberObj;
    if (lasthit == swing || linePointer == -1 || floats() || IDNumber >= 87) return;
    lasthit = swing;
    bounce(4.5f, 0.2f, 1);
    if (Game1::LevelName == "overworld-20x20-festival.tmx" && Game1::Next(10) > 7)
      DialogLibrary::RunLine(Complaint);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    floating.Update(time.seconds * Game1::TimeDelta);
    if (isUnseen()) return;
    const int ms = slowed(time);
    // Dancers skip falling, walking and the check for leaving the level. A scene's puppet goes
    // past this, so that the scene and not the dance sets its frames.
    if (partyMode && !puppetMode) {
      dance(ms);
      if (isNear()) chat();
      return;
    }
    fall();
    if (puppetMode) return;
    if (placeAside)
      stepAside(ms);
    else if (ignoresPlayer(time.ms) || (!isNear() && playerInWayTimer < 1))
      walk(ms);
    else
      answer(ms);
    callOut();
    leaveLevel();
    if (isGhost != Living)
      swirl(ms);
    else if (!floats())
      breath.Update(ms, Position);
  }

  void Draw(SpriteBatch& batch) override {
    if (isGhost != Living) {
      if (isUnseen()) return;
      drawPerson(batch, look(), Color::White * 0.6f, ypos);
      batch.Draw(Sprite, {.at = {Position.X, Position.Z - ypos},
                          .cell = {10 * swirlFrame, 800, 10, 4},
                          .colour = Color::White * 0.6f,
                          .origin = {5, 1},
                          .depth = Position.Z + Zdepth - 0.01f});
    } else if (floats()) {
      drawPerson(batch, look(), Color::White, ypos);
    } else {
      drawPerson(batch, look(), Color::White * Alpha);
      drawPersonsShadow(batch);
    }
    if (expectsPost()) drawPostMark(batch);
  }

  // Uses the same cell and the same lift by ypos as Draw, so that the cover matches the picture on
  // the screen.
  std::vector<Cover> coversBombs() const override {
    if (isUnseen()) return {};
    DrawCall call = person(look());
    call.at.Y -= ypos;
    return {Cover::of(Sprite, call)};
  }

  // Floating figures and visible ghosts cast a glow that weakens as they rise: 0.4 at ypos 0 and
  // about 0.29 at 16, before Alpha.
  void Draw_Lights(SpriteBatch& batch) override {
    if (!floats() && (isGhost == Living || isUnseen())) return;
    batch.Draw(Game1::masterTileset, {.at = {Position.X, Position.Z - ypos},
                                      .cell = {368, 776, 122, 125},
                                      .colour = Color::White * ((0.4f - ypos / 140) * Alpha),
                                      .origin = {61, 77},
                                      .scale = 1,
                                      .depth = 1,
                                      .stretch = {2.2f, 2.7f}});
  }

 private:
  enum { Victoria = 49, GhostGuard = 52, Complaint = 200, ForEver = 999999 };
  enum Ghosts { Living, Haunting, Freed };
  enum { GoesIn = 9 };  // or far away: a way ends there
  enum Rows { Standing, WalksDown, WalksSideways, WalksUp };

  bool floats() const { return IDNumber == Victoria || IDNumber == GhostGuard; }
  // Only another ghost sees one.
  bool isUnseen() const { return isGhost == Haunting && Game1::player->ghostTimer < 1; }

  Rectangle look() const {
    Point cell{Frame, Row};
    // Ghosts keep to the first column but still turn by row; floating figures have a single cell.
    if (isGhost != Living)
      cell.X = 0;
    else if (floats())
      cell = {};
    return {block().X + 32 * cell.X, block().Y + 32 * cell.Y, 32, 32};
  }

  void startAnywhere() {
    const int start = Game1::Next(TotalWayPoints);
    Position.X = wayPointPosition[start].X;
    Position.Z = wayPointPosition[start].Y;
    nextWaypoint = start;
    // Moves on to the following point. Otherwise he would arrive at once at the one he stands on
    // and take its action.
    chooseNext();
    waitTimer = Game1::Next(2000);
  }

  void dance(int ms) {
    Timer += ms;
    if (Timer <= danceTime) return;
    Timer = 0;
    Frame = !Frame;
    // The step changes when Frame is back at 0 and partyCount has run out. A count of 2 means two
    // full swaps of the frames. It starts at 0, so the first swap already picks a step.
    if (Frame != 0 || --partyCount > 0) return;
    partyCount = Game1::Next(10) >= 5 ? 2 : 4;
    Row = Game1::Next(1, 5);
    Se = Row == 4 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    // Row 4 stands for sideways to the left: the flip is set above, then the row becomes the
    // shared sideways one.
    if (Row == 4) Row = WalksSideways;
  }

  void fall() {
    if (Velocity.Y > -8) Velocity.Y -= 0.4f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    // The ground is at height 0. Clearing the speed as well keeps it from building up while he
    // stands.
    if (Position.Y < 0) Position.Y = Velocity.Y = 0;
  }

  bool ignoresPlayer(int ms) {
    // This value is never counted down, so he ignores her for good.
    if (disablePlayerInteraction == ForEver) return true;
    if (disablePlayerInteraction > 0) disablePlayerInteraction -= ms;
    return disablePlayerInteraction > 0;
  }

  void answer(int ms) {
    playerInWayTimer -= ms;
    turnToPlayer();
    if (!isNear()) return;
    playerInWayTimer = 600;
    chat();
  }

  // Needs her to face him. The offer is hidden during a song, and talk is not tried while her
  // controls are taken away. A successful talk with a haunting ghost frees it: it stays visible
  // without ghostTimer, and its ID is remembered.
  void chat() {
    if (!isFacedByHer(Position)) return;
    if (Game1::player->SongTimer <= 0) offerTalk();
    if (Game1::player->RemovePlayerControls || !talk()) return;
    bounce(4.2f, 0.1f, 1);
    if (isGhost != Haunting) return;
    isGhost = Freed;
    remember(*this, IDNumber);
  }

  void walk(int ms) {
    // Looks again after each half second, so he goes on soon after the block or the horse has
    // gone.
    if (waitTimer < 1 && blockInTheWay()) waitTimer = 500;
    if (waitTimer > 0) {
      waitTimer -= ms;
      return;
    }
    stepFrame(ms);
    if (TotalWayPoints > 1)
      goOn();
    else
      pose(wayPointAction[0]);
  }

  void stepAside(int ms) {
    stepFrame(ms);
    if (!goTo(*placeAside)) return;
    placeAside.reset();
    pose(0);
  }

  // The faster he is, the quicker.
  void stepFrame(int ms) {
    constexpr float Stride = 225;
    Timer += ms;
    // At speed 1.5 the frame changes after 150 ms, at 3 after 75 ms.
    if (float(Timer) * Velocity.X <= Stride) return;
    Timer = 0;
    Frame = !Frame;
  }

  bool blockInTheWay() const {
    constexpr int Rump = 40;  // so much longer than it stands is her horse
    const Rectangle near = grown(GetRectangle(), 8);
    // The horse is tested against a box 40 wider on both sides, a block against the narrow one.
    const Rectangle wide{near.X - Rump, near.Y, near.Width + 2 * Rump, near.Height};
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if ((thing->is("DragableGeneric") && thing->GetRectangle().Intersects(near)) ||
          (thing->is("PlayerHorse") && thing->GetRectangle().Intersects(wide)))
        return true;
    return false;
  }

  // True when he is there.
  bool goTo(Vector2 target) {
    const Vector2 way = target - PositionV2();
    const float angle = Game1::VectorToAngle(way);
    // Angle 0 is up and 90 is right. Adding 45 centres each quarter on its direction, and 360
    // keeps the sum positive: -90 gives 315 / 90 = 3, left, and 180 gives 585 / 90 = 6, which is 2
    // modulo 4, down.
    const int quarter = toInt(MathHelper::ToDegrees(angle) + 360 + 45) / 90 % 4;
    constexpr int RowTo[] = {WalksUp, WalksSideways, WalksDown, WalksSideways};
    Row = RowTo[quarter];
    if (quarter == 1) Se = SpriteEffects::None;
    if (quarter == 3) Se = SpriteEffects::FlipHorizontally;
    // Within 4 counts as there. A step longer than 8 could jump over that zone, so Velocity.X has
    // to stay small.
    if (way.Length() <= 4) return true;
    const Vector2 step = Game1::AngleToVector(angle) * (Velocity.X * Game1::TimeDelta);
    Position += Vector3{step.X, 0, step.Y};
    return false;
  }

  void goOn() {
    if (!goTo(wayPointPosition[nextWaypoint])) return;
    const int action = wayPointAction[nextWaypoint];
    // nextWaypoint stays as it is, so every update comes back here and fades him further. After
    // about ten updates at TimeDelta 1 he is gone.
    if (action == GoesIn) {
      Alpha -= 0.1f * Game1::TimeDelta;
      Alive = Alpha > 0;
      return;
    }
    // A negative action means passing through without a stop.
    if (action >= 0) {
      pose(action);
      waitTimer = Game1::Next(2000, 4000);
    }
    chooseNext();
  }

  void chooseNext() {
    nextWaypoint += nextWayPointVelocity;
    if (nextWaypoint >= 0 && nextWaypoint < TotalWayPoints) return;
    if (PingPong) {
      nextWayPointVelocity = -nextWayPointVelocity;
      // Undoes the step too far and takes one back. With 4 points, going from 3 gives 4, then 4 -
      // 2 = 2; going from 0 gives -1, then 1.
      nextWaypoint += 2 * nextWayPointVelocity;
    } else {
      nextWaypoint = 0;
    }
    nextWaypoint = std::clamp(nextWaypoint, 0, TotalWayPoints - 1);
  }

  // Actions 1 and 3 show the second frame of the standing row, 2 and 4 the sideways row to the
  // right and left, and those above 4 are the row itself. Row 0 leaves Se as it was.
  void pose(int action) {
    Frame = action == 1 || action == 3;
    Row = action == 2 || action == 4 ? int(WalksSideways) : action > 4 ? action : int(Standing);
    if (action == 2 || action > 4) Se = SpriteEffects::None;
    if (action == 4) Se = SpriteEffects::FlipHorizontally;
  }

  void leaveLevel() {
    const Level& level = *Game1::CurrentLevel;
    // One tile of 64 beyond the edge, so that he is outside before he is removed.
    if (Position.X < -64 || Position.Z < -64 || Position.X > float(level.Width * 64 + 64) ||
        Position.Z > float(level.Height * 64 + 64))
      Alive = false;
  }

  void swirl(int ms) {
    swirlTimer += ms;
    if (swirlTimer <= 150) return;
    swirlTimer = 0;
    swirlFrame = (swirlFrame + 1) % 8;
  }

  bool expectsPost() const {
    const Globaler& progress = *Game1::Globals;
    return (progress.Postal_DeliveryStatus == 1 || progress.Postal_DeliveryStatus == 2) &&
           progress.Postal_DeliveryMap == Game1::LevelName && progress.Postal_NPCIndex == IDNumber;
  }

  void drawPostMark(SpriteBatch& batch) const {
    const bool letter = Game1::Globals->Postal_DeliveryType == 0;
    batch.Draw(Game1::masterTileset,
               {.at = standing(Position + Vector3{0, post::Overhead + ypos + postBob, 0}),
                .cell = letter ? Rectangle{685, 336, 14, 10} : Rectangle{699, 336, 14, 14},
                .origin = letter ? Vector2{7, 5} : Vector2{7, 8},
                .depth = Zdepth + Position.Z + 1});
  }

  std::array<Vector2, 8> wayPointPosition;
  std::array<int, 8> wayPointAction{};
  int TotalWayPoints = 1, nextWaypoint = 0, nextWayPointVelocity = 1;
  bool PingPong = true;  // back the same way, not round
  bool StartRandom = true;
  int waitTimer = 0;
  std::optional<Vector2> placeAside;  // where he lets something large come down
  int disablePlayerInteraction = 0;   // how long she is ignored
  Tweener floating;                   // goes on when a bounce ends
  float ypos = 0;
  float postBob = 0;
  bool partyMode = false;
  int partyCount = 0, danceTime;
  int isGhost = Living;
  int swirlFrame = 0, swirlTimer = 0;
  bool puppetMode = false;  // a scene moves it
  int lasthit = 0;
};

OBJECT_KIND(NPC_2);

}  // namespace

OBJECT_STEP(NPC_2, eneablePartyMode);
OBJECT_STEP(NPC_2, GoOn);
