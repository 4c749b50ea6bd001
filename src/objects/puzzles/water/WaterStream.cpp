#include <algorithm>
#include <array>
#include <cstdint>

#include "core/effects/Particle.h"
#include "core/effects/Water.h"
#include "core/things/Drops.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Motion.h"

namespace {

// A picture of water, so many pixels ahead of where it is.
void drawWater(SpriteBatch& batch, const Particle& water, Rectangle cell, int ahead, float alpha,
               float depth) {
  batch.Draw(Game1::masterTileset, {.at = lying(water.Position),
                                    .cell = cell,
                                    .colour = Color::White * alpha,
                                    .rotation = water.Rotation,
                                    .origin = {float(cell.Width / 2), float(ahead)},
                                    .depth = depth});
}

// Water that has run out of the pipes lies before the open end. It sinks away when no more comes.
class P_Spill final : public Particle {
 public:
  static constexpr int Stages = 4;

  // It has come so far from that open end.
  static void spread(Vector3 end, int way, int stage) {
    for (const Ref<Particle>& particle : Game1::Particles)
      if (auto* spill = dynamic_cast<P_Spill*>(particle.operator->());
          spill && spill->way == way && spill->Position == end)
        return spill->feed(stage);
    spawn<P_Spill>(end, way);
  }

  P_Spill(Vector3 end, int way) : way(way) {
    Position = end;
    Rotation = float(way) * MathHelper::PiOver2;
    Alpha = 0;
  }

  bool livesOffScreen() const override { return true; }

  void Update(GameTime) override {
    Alpha = std::min(Alpha + (wetFor > 0 ? 0.1f : -0.02f), 1.f);
    if (wetFor > 0) --wetFor;
    if (Alpha <= 0) Alive = false;
    ++age;
  }

  void Draw(SpriteBatch& batch) override {
    drawWater(batch, *this, {1184 + 26 * Frame, 388, 26, 52}, 52, 0.6f * Alpha, 2.45f);
    constexpr int Lengths[Stages] = {15, 26, 31, 49}, Apart = 10, First = 14;
    const int end = Lengths[Frame] - 3;
    for (int ahead = First + age / 3 % Apart; ahead < end; ahead += Apart)
      drawWater(batch, *this, {1184 + 16 * std::min((ahead - First) / 5, 2), 384, 16, 4}, ahead,
                0.8f * Alpha * float(end - ahead) / float(end - First), 2.46f);
  }

 private:
  void feed(int stage) {
    Frame = std::max(Frame, stage);
    wetFor = 10;
  }

  const int way;
  int wetFor = 10;  // updates until it feels that no more comes
  int age = 0;
};

// A piece of a stream. It runs straight on until it meets something.
class P_WaterTile final : public Particle {
 public:
  // The ways in which water runs, clockwise from up, and as many sides of a pipe.
  static constexpr int Ways = 4;
  static int turned(int way) { return (way + 2) % Ways; }

  template <class Act>
  static void each(Act act) {
    for (const Ref<Particle>& particle : Game1::Particles)
      if (auto* water = dynamic_cast<P_WaterTile*>(particle.operator->()); water && water->Alive) act(*water);
  }
  template <class Act>
  static void eachIn(Rectangle area, Act act) {
    each([&](P_WaterTile& water) {
      if (water.GetRectangle().Intersects(area)) act(water);
    });
  }

  // Its number, counted at the spout, tells which part of the waves it shows.
  P_WaterTile(Vector3 at, int way, int number, int ignoreColl = 4)
      : way(way), number(number), ignoreColl(ignoreColl) {
    constexpr Vector3 Speeds[] = {{0, 0, -4}, {4, 0, 0}, {0, 0, 4}, {-4, 0, 0}};
    Position = at;
    Velocity = Speeds[way];
    Rotation = float(way) * MathHelper::PiOver2;
    Size = {6, 6, 6};
    Zdepth = Game1::RandomFloat(1, 99, 1000);
  }

  // What goes on through another open side of a pipe.
  P_WaterTile(Vector3 middle, int way, const P_WaterTile& from) : P_WaterTile(middle, way, from.number, 25) {
    passed = from.passed | pipeAt(middle);
    isCutOff = from.isCutOff;
    Alpha = from.Alpha;
  }

  bool livesOffScreen() const override { return true; }

  void Update(GameTime) override {
    if (!flows) {
      if ((Alpha -= 0.06f) <= 0) Alive = false;
      return;
    }
    if (isCutOff) Alpha = std::max(Alpha - 0.03f, 0.4f);  // the last of it is still seen to arrive
    Position += Velocity;
    onFloor = isHeld ? 0 : onFloor + 1;
    isHeld = false;
    if (!isCutOff && onFloor > Jet && onFloor % Jet == 1 && onFloor / Jet <= P_Spill::Stages)
      P_Spill::spread(Position - Velocity * float(onFloor + 1), way, onFloor / Jet - 1);
    if (ignoreColl > 0) --ignoreColl;
    if (isInside) {
      if (ignoreColl < 1) Alive = false;
      return;
    }
    const Level& level = *Game1::CurrentLevel;
    if (Position.X < 0 || Position.Z < 0 || Position.X > float(level.Width * 64) ||
        Position.Z > float(level.Height * 64))
      Alive = false;
    if (ignoreColl > 0) return;
    const Point next = Level::cellOf(Position + Velocity);
    const Grid<int>& cells = level.Grid_Collision;
    const int code = cells.has(next.Y, next.X) ? cells.at(next.Y, next.X) : ground::Floor;
    if (code != ground::Floor) Die();
    if (code == ground::DeepWater) joinPool();
    meetThings();
  }

  // It splashes.
  void Die() override {
    if (!flows) return;
    flows = false;
    if (isSunk()) return;
    const Vector3 beside{Game1::Next(-8, 9), 0, Game1::Next(-8, 9)};
    const Vector3 speed = Game1::GetRandomVelocity(1, 3, 2, 4);
    const int size = Game1::Next(1, 3);
    spawn<P_WaterSquare>(Position + beside, speed, Vector3{size, size, size}, Water);
  }

  // Another piece goes on for it, while it is still seen to run as far as the middle of the pipe.
  void runOut(Vector3 middle) {
    isInside = true;
    ignoreColl = toInt(Vector2::Distance(lying(Position), lying(middle))) / 4;
  }

  // A pipe or a spout keeps it together. Out of them it soon spreads.
  void hold() { isHeld = true; }

  // What has run through the pipe there sinks away while it still goes on.
  static void cutOff(Vector3 middle) {
    each([pipe = pipeAt(middle)](P_WaterTile& water) {
      if (water.passed & pipe) water.isCutOff = true;
    });
  }

  void Draw(SpriteBatch& batch) override {
    if (isSunk()) return;
    const auto draw = [&](Rectangle cell, float alpha, float depth) {
      drawWater(batch, *this, cell, cell.Height / 2, alpha, depth);
    };
    // A drop below it rounds off the ends of the stream.
    const float jet = Alpha * std::min(float(2 * Jet - onFloor) / float(Jet), 1.f);
    draw({1192, 352, 6, 10}, jet, 2.5f);
    draw({1184, 352 + 4 * (number % 8), 6, 4}, jet, Zdepth + 2.5f);
    if (flows) return;
    const int splash = std::clamp(toInt(4 * (1 - Alpha)), 0, 3);
    draw({1200, 352, 20, 11}, std::min(3 * Alpha, 1.f), 2.499f);  // a puddle
    draw({1224 + 16 * splash, 352, 16, 8}, 1, splashDepth);
  }

  bool isLoose() const { return ignoreColl < 1; }  // of what has sent it out

  const int way, number;

 private:
  static constexpr Color Water{108, 198, 255};
  static constexpr int Jet = 13;  // updates in which it shoots out in one piece. Then it spreads.
  void meetThings();

  // Its foam lies on that, and now and then a ring spreads.
  void joinPool() {
    splashDepth = 5;
    if (number % 8 == 0) spawn<WaterRipple>(Position + Velocity * 4, 4, 4.f);
  }

  bool isSunk() const { return Alpha <= 0 || onFloor >= 2 * Jet; }

  // One bit for each pipe of a puzzle: they stand three cells apart.
  static std::uint64_t pipeAt(Vector3 middle) {
    const auto place = [](float at) { return toInt(at) / (3 * 64) % 8; };
    return std::uint64_t{1} << (8 * place(middle.Z) + place(middle.X));
  }

  int ignoreColl;  // updates in which it meets nothing
  bool flows = true;
  bool isInside = false;  // a pipe that has passed it on
  bool isHeld = true;
  bool isCutOff = false;
  int onFloor = 0;           // updates since it was held
  float splashDepth = 2.6f;  // over a pool it is higher
  std::uint64_t passed = 0;  // the pipes behind it
};

// What belongs to the water. Swimmers pass over it.
class WaterThing : public LevelObject {
 public:
  void onCollision(Axis axis, Player& player) override {
    if (!isUnderWater(*this)) LevelObject::onCollision(axis, player);
  }
  void onCollision(Axis axis, Enemy& enemy) override {
    if (!isUnderWater(*this)) LevelObject::onCollision(axis, enemy);
  }

 protected:
  using LevelObject::LevelObject;
};

// A spout from which a stream runs.
class WaterGenerator final : public WaterThing {
 public:
  explicit WaterGenerator(Vector3 at) : WaterThing("WaterGenerator", at) {
    Size = {16, 16, 16};
    Collidable = Enemy_Collidable = true;
    PlayerSlideOff = false;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "on" && parse(value, on);
  }

  void Update(GameTime) override {
    const bool runs = on && !isUnderWater(*this) && Frame >= 0 && Frame < P_WaterTile::Ways;
    if (runs && frameIsOver(1, 3)) spawn<P_WaterTile>(Position, Frame, sent++);  // it counts updates
    P_WaterTile::eachIn(GetRectangle(), [this](P_WaterTile& water) {
      water.hold();
      if (water.isLoose() && water.way != Frame) water.Alive = false;
    });
  }

  // The water comes out between the two halves.
  void Draw(SpriteBatch& batch) override {
    for (auto [x, depth] : {std::pair{0, 2.43f}, {16, 3.81f}})
      batch.Draw(Sprite, {.at = standing(Position),
                          .cell = {x, 0, 16, 18},
                          .rotation = float(Frame) * MathHelper::PiOver2,
                          .origin = {8, 12},
                          .depth = depth});
  }

 private:
  bool on = true;
  int sent = 0;
};

OBJECT_KIND(WaterGenerator);

// A piece of pipe that a blow turns. What comes in at one open side goes out at the others.
class WaterRotator final : public WaterThing {
 public:
  explicit WaterRotator(Vector3 at) : WaterThing("WaterRotator", at) {
    Size = {12, 12, 12};
    Collidable = Enemy_Collidable = Breakable = true;
    PlayerSlideOff = false;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "locked" && parse(value, locked);
  }

  void WeaponCollision(int damage, WeaponTypes) override {
    constexpr int AtOnce = 999;
    if (!strokes.isNew() || isTurning() || locked) return;
    Row = (Row + 1) % 4;
    P_WaterTile::eachIn(around(), [](P_WaterTile& water) { water.Alive = false; });
    P_WaterTile::cutOff(Position);
    if (damage == AtOnce) return;
    Game1::playSoundCue(cue::BonesRattle);
    rotation = -MathHelper::PiOver2;
    tweener.tween(this, 0.5f).to(rotation, 0);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (showOverlay > 0) --showOverlay;
    P_WaterTile::eachIn(around(), [this](P_WaterTile& water) {
      water.hold();
      if (isTurning() || (water.isLoose() && !isOpen(P_WaterTile::turned(water.way)))) water.Die();
    });
    P_WaterTile::eachIn(GetRectangle(), [this](P_WaterTile& water) {
      if (water.isLoose()) passOn(water);
    });
  }

  void beWet() { showOverlay = 5; }

  void Draw(SpriteBatch& batch) override {
    const float angle = rotation + float(Row) * MathHelper::PiOver2;
    const auto draw = [&](Rectangle cell, float turn, float depth) {
      batch.Draw(Sprite, {.at = lying(Position),
                          .cell = cell,
                          .rotation = turn,
                          .origin = {float(cell.Width / 2), float(cell.Height / 2)},
                          .depth = depth});
    };
    draw({288, 0, 48, 48}, 0, 2.34f);
    draw({48 * Frame, 0, 48, 48}, angle, 2.44f);
    draw({48 * Frame + 144, 0, 48, 48}, angle, 2.94f);
    if (locked) draw({48 * Frame + 144, 48, 48, 48}, angle, 2.95f);
    if (showOverlay > 0) draw({16 * Frame, 48, 16, 16}, angle, Zdepth + 8);
  }

 private:
  bool isTurning() const { return rotation != 0; }

  bool isOpen(int side) const {
    constexpr std::array<bool, P_WaterTile::Ways> Straight{true, false, true, false},
        Corner{true, true, false, false}, Fork{true, true, true, false};
    const auto& shape = Frame == 0 ? Straight : Frame == 1 ? Corner : Fork;
    return shape[(side - Row + P_WaterTile::Ways) % P_WaterTile::Ways];
  }

  // Water that finds its side closed splashes at some distance.
  Rectangle around() const { return {toInt(Position.X) - 88, toInt(Position.Z) - 88, 176, 176}; }

  void passOn(P_WaterTile& water) {
    constexpr int MostEffects = 499;
    for (int side = 0; side < P_WaterTile::Ways; ++side) {
      if (!isOpen(side) || side == P_WaterTile::turned(water.way)) continue;
      const Vector3 middle{toInt(Position.X), 0, toInt(Position.Z)};
      water.runOut(middle);
      if (Game1::Particles.size() <= MostEffects) spawn<P_WaterTile>(middle, side, water);
    }
  }

  Strokes strokes;
  int showOverlay = 0;  // updates in which water is seen inside
  float rotation = 0;   // still to turn
  bool locked = false;
};

OBJECT_KIND(WaterRotator);

// A glass that water fills. When all of a group are full at once, the group opens and the water may rest.
class WaterSwitch final : public WaterThing {
 public:
  explicit WaterSwitch(Vector3 at) : WaterThing("WaterSwitch", at) {
    Size = {16, 0, 16};
    Center = {9, 18};
    Collidable = true;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "turnedOn" && parse(value, turnedOn);
  }
  bool isOn() const { return turnedOn; }

  void beWet() { wetFor = 16; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (turnedOn) return;
    if (wetFor <= 0) {
      if (Frame > 0 && frameIsOver(slowed(time), 80)) --Frame;
      return;
    }
    --wetFor;
    if (Frame == Full) {
      if (!anyOf<WaterSwitch>([this](WaterSwitch& glass) { return isOfGroup(glass) && glass.Frame < Full; }))
        complete();
    } else if (frameIsOver(slowed(time), 80)) {
      rise();
    }
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {18 * Frame, 0, 18, 26},
                        .origin = Center,
                        .scale = Scale,
                        .depth = depthOnGround(8)});
  }

 private:
  static constexpr int Full = 7;
  bool isOfGroup(const WaterSwitch& glass) const { return glass.IDNumber == IDNumber; }

  void rise() {
    if (Frame++ == 0) Game1::playSoundCue(cue::WaterTurns);
    if (Frame < Full) return;
    Game1::playSoundCue(cue::Plip);
    tweener.tween(this, 0.5f).to(Scale, 4.1f).repeat(1).reflect();
  }

  void complete() {
    driveGroup(*this, {.lowersWalls = true, .opensGates = true});
    eachOf<WaterSwitch>([this](WaterSwitch& glass) {
      if (!isOfGroup(glass)) return;
      glass.turnedOn = true;
      remember(glass);
    });
    Game1::LockWaterRotators();
  }

  bool turnedOn = false;  // for good
  int wetFor = 0;         // updates until it feels that no more comes
};

OBJECT_KIND(WaterSwitch);

void P_WaterTile::meetThings() {
  const Rectangle box = GetRectangle();
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!thing->GetRectangle().Intersects(box)) continue;
    if (auto* glass = dynamic_cast<WaterSwitch*>(thing)) {
      glass->beWet();
      Alive = false;
      return;
    }
    if (auto* pipe = dynamic_cast<WaterRotator*>(thing)) return pipe->beWet();
  }
}

}  // namespace

OBJECT_STEP(WaterSwitch, isOn);
