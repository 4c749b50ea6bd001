/*
 * Runs a bomb from throw to blast. Stopped and PickedUp decide what Update does: a held bomb
 * follows her hands, a lying one burns its fuse, and any other flies. Flight ends in land, which
 * bounces the bomb or sets Stopped, or in Blow when it strikes something. Blow takes the bomb out
 * and puts an explosion in its place, while one that falls into a pit or leaves the map goes
 * without a blast.
 */
#include <algorithm>

#include "core/effects/Dust.h"
#include "core/effects/Explosions.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/PickUpableGeneric.h"
#include "core/things/Steps.h"
#include "core/world/CameraController.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Motion.h"

namespace {

// A lit bomb. Its fuse burns only while it lies still; a hard blow sets it off at once.
class Bomb final : public PickUpableGeneric {
 public:
  explicit Bomb(Vector3 at) : PickUpableGeneric("PickUpableGeneric", at) {
    Name = "Bomb";
    Size = {10, 16, 6};
    Center = {7, 11};
    // It begins in flight, so even a bomb set down without any speed passes through fly and land
    // before its fuse burns.
    Stopped = false;
    overHead = -32;  // she takes it out at her belt
    tweener.after(0.3f).forever().then(this, [] { Game1::playSoundCue("footstep"); });
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key == "enemyBomb") {
      overHead = 0;
      return parse(value, enemyBomb);
    }
    if (key == "beside") return parse(value, beside);
    // A higher start shortens the fuse: 3 leaves one round. It has to be below FuseCycles, as lie
    // tests for equality.
    if (key == "BlowTimer") return parse(value, BlowTimer);
    return false;
  }

  void Blow() {
    // Several walls, a landing and a struck thing can all call for a blast in one frame; this lets
    // the first one through alone.
    if (!Alive) return;
    ++Game1::player->SwordSwipeNumber;
    ++Game1::player->SwordSwipeNumberObj;
    Game1::playSoundCue(cue::BombBlast);
    Alive = false;
    spawn<BombExplode>(Position, enemyBomb);
  }

  // One that flies against her drops, and gives way.
  void onCollision(Axis axis, Player& player) override {
    // From a height of 32 on it passes over her.
    if (Position.Y >= 32) return;
    if (Stopped) return LevelObject::onCollision(axis, player);
    Stopped = true;
    moveOutOfPlayer(axis);
  }

  // A blow kicks it away from her, the blast of another bomb, too.
  void WeaponCollision(int, WeaponTypes) override {
    if (!Stopped || PickedUp || Game1::CurrentLevel->codeAt(Position) == ground::Wall) return;
    Stopped = false;
    // Five away from her and five up: with her at (100, 100) and the bomb at (130, 140), Velocity
    // becomes (3, 5, 4).
    const Vector2 away = (PositionV2() - Game1::player->PositionV2()).Normalized() * 5;
    Velocity = {away.X, 5, away.Y};
  }

  void Update(GameTime time) override {
    // Holds up the whole Update, so fuse, ticking and sparks pause together.
    if (Stopped && !PickedUp && (trapsRest() || Game1::CamController->Running))
      return;  // she could not get away
    tweener.Update(time.seconds);
    comeDown();
    damp(beside, 2 * Game1::TimeDelta, 2);
    // From here on neither fuse nor flight goes on, and it vanishes once it has shrunk below half
    // size.
    if (fallinginpit) {
      if (Scale < 0.5f) Alive = false;
      return;
    }
    spark();
    if (PickedUp)
      beHeld();
    else if (Stopped)
      lie(slowed(time));
    else
      fly();
    if (!enemyBomb) Position.Y = std::min(Position.Y, 64 + drop);
    const Level& level = *Game1::CurrentLevel;
    // The extra 1 counts the far border as inside. Beyond it the bomb is removed without a blast,
    // but never while she holds it.
    const Rectangle map{0, 0, 64 * level.Width + 1, 64 * level.Height + 1};
    if (!PickedUp && !map.Contains(toInt(Position.X), toInt(Position.Z - drop))) Alive = false;
  }

  // Straight above her on the screen she would hide it, so there it gets beside her, over the same ground.
  float besideHer() const override {
    const Player& raze = *Game1::player;
    if (raze.Direction != facing::Up) return 0;
    // Goes towards the middle of her cell: X = 100 is 36 into it, so the bomb moves left; X = 80
    // is 16 into it, so it moves right.
    return toInt(raze.Position.X) % 64 > 32 ? -0.7f : 0.7f;
  }

  void Draw(SpriteBatch& batch) override {
    const bool lapped = inWater && !PickedUp;
    DrawCall bomb{.at = shownAt() + Vector2{beside, 0},
                  .cell = {624 + 13 * Frame, 256, 13, lapped ? 12 : 15},
                  .colour = Color::White * Alpha,
                  .origin = Center,
                  .scale = Scale,
                  .effects = Se,
                  .depth = Position.Z + (PickedUp ? 8.101f : Zdepth + 1)};
    batch.Draw(Game1::masterTileset, bomb);
    if (!PickedUp) Game1::CurrentLevel->drawHidden(batch, Game1::masterTileset, bomb, Level::Danger);
    if (lapped) return drawWadingRing(batch, Position, Frame / 2, Position.Z + Zdepth + 2);
    if (PickedUp && Game1::player->Frame > 2) return;
    if (isInOpenAir()) return;
    bomb.at = lying(Position) + Vector2{beside, 0};
    bomb.cell.X = 624;
    // The shadow grows fainter with height: 0.2 at 40, and 0.05 from 100 on. It also shrinks, but
    // not below 2 unless the bomb itself is smaller.
    bomb.colour = Color::Black * std::max(0.05f, 0.3f - Position.Y / 400);
    bomb.origin.Y -= 2;
    bomb.scale = std::min(Scale, std::max(2.f, 4 - Position.Y / 400));
    bomb.depth = Position.Z - 8.37f;
    batch.Draw(Game1::masterTileset, bomb);
  }

 private:
  static constexpr Step Held[] = {{44, -28, 28, 0}, {40, -24, 24, 16}, {24, -16, 16, 32}, {0, 0, 0, 44}};
  static constexpr int FuseCycles = 4, FuseFrameTime = 80;

  void beHeld() {
    // Her later frames keep using the last step, so the index stays inside the table.
    const Step& step = Held[std::min(Game1::player->Frame, 3)];
    PickUpableGeneric::beHeld(step);
    Position.X += besideHer() * step.aside;
  }

  void spark() {
    const Vector3 tip{Game1::Next(4), Game1::Next(36, 44), Game1::Next(8, 12)};
    const Vector3 speed{Game1::RandomFloat(-500, 500, 100), Game1::RandomFloat(-500, 500, 100),
                        Game1::RandomFloat(-500, 500, 100)};
    spawn<P_Spark>(Position + tip + Vector3{beside, overHead, 0}, speed, Color::White);
  }

  void lie(int ms) {
    // At rest, an enemy's bomb turns into an ordinary one: kicked away again, it goes off at
    // enemies and no longer at her.
    enemyBomb = false;
    // What is over 80 ms is dropped, so with frames of 16 ms a picture lasts 96 ms. Four rounds of
    // four pictures then take about 1.5 seconds.
    if ((Timer += ms) > FuseFrameTime) {
      Timer = 0;
      Frame = (Frame + 1) % 4;
      if (Frame == 0 && ++BlowTimer == FuseCycles) return Blow();
    }
    settle();
    inWater = Game1::CurrentLevel->codeAt(Position) == ground::ShallowWater;
    if (isLost()) return fallIn();
    ride();
  }

  void settle() {
    // Needed for a bomb that was stopped in the air, as when it flew against her: it drops
    // straight down.
    if (Position.Y <= 0) return;
    if (Velocity.Y > -10) Velocity.Y -= 0.5f;
    Position.Y += Velocity.Y;
    if (Position.Y > 0) return;
    Position.Y = 0;
    if (Velocity.Y < -3) Velocity.Y *= -0.5f;
  }

  // Over a pit or deep water, unless something carries it.
  bool isLost() const {
    const Level& level = *Game1::CurrentLevel;
    const int code = level.codeAt(Position);
    if (!ground::isPit(code) && code != ground::DeepWater) return false;
    for (const LevelObject* thing : level.LevelObjects) {
      if (thing->is("MovingPlatform") && isOn(*thing)) return false;
      // Something bombable in the same cell covers a plain pit, but not deep water or other kinds
      // of pit.
      if (code == ground::Pit && thing->is("BombableGeneric") &&
          Level::cellOf(thing->Position) == Level::cellOf(Position))
        return false;
    }
    return true;
  }

  bool isOn(const LevelObject& platform) const {
    return platform.GetRectangle().Contains(toInt(Position.X), toInt(Position.Z));
  }

  void fallIn() {
    if (Game1::CurrentLevel->codeAt(Position) == ground::DeepWater) smallSplash(Position);
    // Also reached from land, while the bomb still counts as flying.
    Stopped = true;
    sink();
  }

  // A platform on its way takes the bomb along, which pushes her before it.
  void ride() {
    Player& player = *Game1::player;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (!thing->is("MovingPlatform") || !isOn(*thing) || steps::MovingPlatform::isWaiting(*thing)) continue;
      Position += thing->Velocity * Game1::TimeDelta;
      if (thing->Velocity.X == 0 || !GetRectangle().Intersects(player.GetRectangle())) continue;
      // Puts her clear of the bomb on the side it moves to: with sizes of 10 each, 40 from its
      // middle. Platforms that move along Z alone don't push her.
      const float reach = 2 * (Size.X + player.Size.X);
      player.Position.X = Position.X + (thing->Velocity.X > 0 ? reach : -reach);
    }
  }

  void fly() {
    const float slow = Game1::TimeDelta;
    if (ignoreColl > 0) --ignoreColl;
    inWater = false;
    // An enemy's bomb is braked far less and so flies further.
    const float friction = enemyBomb ? 0.05f : 0.25f, still = enemyBomb ? 0.1f : 0.2f;
    damp(Velocity.X, friction * slow, still);
    damp(Velocity.Z, friction * slow, still);
    if (enemyBomb && Velocity.Y > -8) Velocity.Y -= 0.3f;
    if (!enemyBomb && Velocity.Y > -10) Velocity.Y -= 0.5f * slow;
    // One axis at a time, so that a wall turns back the motion that ran into it and leaves the
    // other alone. The test at the top ends the move once the first axis has stopped or blown up
    // the bomb.
    for (Axis axis : {Axis::X, Axis::Z}) {
      if (Stopped || !Alive) break;
      if (meetsParapet(axis)) along(Velocity, axis) *= -0.5f;
      along(Position, axis) += along(Velocity, axis) * slow;
      if (axis == Axis::Z) passLedge();
      if (Position.Y < 90 || isAboveAll()) meetWalls(axis);
    }
    Position.Y += Velocity.Y * slow;
    if (Position.Y < 0) land();
    if (!isAboveAll() && isSetOff()) Blow();
  }

  // High up it goes off at a wall, below it bounces back.
  void meetWalls(Axis axis) {
    constexpr int Solid[] = {ground::Wall, ground::Ladder};
    Game1::CurrentLevel->walls(Position, 1, GetRectangle(), Solid, [&](Rectangle wall) {
      if (wall.Width < 64 || wall.Height < 64) return;  // only whole cells stop it
      if (Position.Y > 16 && !isAboveAll()) return Blow();
      // Pushed out before it turns round; left inside the wall, it would meet it again in the next
      // frame and turn back.
      along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
      along(Velocity, axis) *= -0.5f;
    });
  }

  void land() {
    Position.Y = 0;
    // A fall faster than 3 bounces: -8 becomes 4 upwards, with 0.6 of the sideways speed. A slower
    // one just stops, and lie looks for a pit in the next frame.
    if (Velocity.Y < -3) {
      Velocity = {Velocity.X * 0.6f, Velocity.Y * -0.5f, Velocity.Z * 0.6f};
      Game1::playSoundCue("land");
      if (isLost()) {
        if (Game1::CurrentLevel->codeAt(Position) == ground::DeepWater) spawn<WaterRipple>(Position, 3, 4.f);
        return fallIn();
      }
    } else {
      Stopped = true;
    }
    if (!Collidable) Blow();  // struck out of her hands
  }

  bool isSetOff() {
    const Rectangle box = GetRectangle();
    const Level& level = *Game1::CurrentLevel;
    // Her own bombs pass this test by, so they don't go off at her touch.
    bool blows = enemyBomb && box.Intersects(Game1::player->GetRectangle());
    if (!enemyBomb)
      for (Enemy* enemy : level.Enemies) {
        const int across = toInt(enemy->Size.X), deep = toInt(enemy->Size.Z);
        // Reaches twice as far up the screen as down: at (200, 200) with sizes 8 and 6 it spans
        // 184 to 216 across and 176 to 212 in depth.
        const Rectangle body{toInt(enemy->Position.X) - 2 * across, toInt(enemy->Position.Z) - 4 * deep,
                             4 * across, 6 * deep};
        if (enemy->is("Ghost") || !enemy->CanAttack() || !body.Intersects(box)) continue;
        // The loop goes on, so that every enemy touched is hurt, whereas among things the first
        // one struck ends the search.
        enemy->DamageMe(Position, 0, 7);
        blows = true;
      }
    // Counted down once per frame of flight from 15, this lets things be struck from the sixth
    // frame on. Enemies and scenery count from the start.
    if (ignoreColl <= 9)
      for (LevelObject* thing : level.LevelObjects)
        if (thing != this && thing->GetRectangle().Intersects(box) && strikes(*thing)) {
          blows = true;
          break;
        }
    return blows || level.hasScenery(box);
  }

  // Tells whether a thing sets off the bomb, and hits breakable ones on the way. Because of that
  // hit it must be asked last, after the boxes are known to meet.
  bool strikes(LevelObject& thing) {
    static constexpr KindName Soft[] = {"PickUpItem",    "Bomb",      "CuttableGeneric",
                                        "LO_BananaPeel", "TallGrass", "TrackSwitch"};
    if (thing.isPassedOver() || thing.isOneOf(Soft)) return false;
    if (thing.Breakable) {
      // A SwitchHit sets off the bomb like other breakables but isn't hit directly.
      if (!thing.is("SwitchHit")) thing.WeaponCollision(4, WeaponTypes::Bomb);
      return true;
    }
    if (thing.is("Door")) return toInt(thing.Velocity.Y) == doorType::Plain;
    return thing.Enemy_Collidable;
  }

  bool enemyBomb = false;  // thrown by an enemy: it goes off at the heroine
  float beside = 0;        // how much further aside it is shown, as it leaves an outstretched arm
  bool inWater = false;    // shallow, where it can lie
  int BlowTimer = 0;       // how often the fuse has flared up
  int ignoreColl = 15;     // it first has to leave what it was thrown from
};

OBJECT_KIND(Bomb);

}  // namespace

OBJECT_STEP(Bomb, Blow);
