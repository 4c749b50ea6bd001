/*
 * Moves a hovering source along a patrol and measures anew, in each update, how far its rays
 * reach. Update stores the lengths in rays, and both drawing methods build their beams from these,
 * so what is seen matches what was last tested against the player. The numbers of the enum tie it
 * together: they index the rays, the steps through the grid and the distances, and give the angle
 * in quarter turns.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/projectiles/Beam.h"
#include "core/world/Level.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"

namespace {

// It sends a ray to each side, as far as the next wall or thing, and wanders with them through the room. Its
// row is their colour: red, gold or blue.
class FourWayLaser final : public LevelObject {
 public:
  explicit FourWayLaser(Vector3 at) : LevelObject("FourWayLaser", at) {
    Size = {16, 0, 16};
    TwoDimentional = true;
    patrol.size = {200, 200};
    patrol.speed = 2;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key == "FWLup") return parse(value, rays[Up].isOn);
    if (key == "FWLright") return parse(value, rays[Right].isOn);
    if (key == "FWLdown") return parse(value, rays[Down].isOn);
    if (key == "FWLleft") return parse(value, rays[Left].isOn);
    if (key == "FWLtravX") return parse(value, patrol.size.X);
    if (key == "FWLtravY") return parse(value, patrol.size.Y);
    if (key == "FWLstartCorner") return parse(value, patrol.corner);
    if (key == "FWLspeed") return parse(value, patrol.speed);
    // An unknown key ends here as false, just as a value that cannot be parsed does.
    return key == "FWLpattern" && parse(value, pattern);
  }

  // The pattern is handed over here, so a chosen one has to be set before.
  void Init() override { patrol.begin(*this, pattern); }

  void Update(GameTime) override {
    // At rest the rays keep their last lengths and hurt nobody.
    if (trapsRest()) return;
    patrol.step(*this, pattern, Game1::TimeDelta);
    Player& raze = *Game1::player;
    for (int way = Up; way <= Left; ++way) {
      Ray& ray = rays[way];
      if (!ray.isOn) continue;
      ray.length = freeWay(way);
      // Her position counts as a single point, not her whole box, so she is hit within about 16
      // units of the ray's middle line.
      if (band(way, ray.length).Contains(toInt(raze.Position.X), toInt(raze.Position.Z))) raze.Electrocute(1);
    }
  }

  void Draw(SpriteBatch& batch) override {
    const Vector2 corner = lying(Position);
    batch.Draw(Sprite, {.at = corner + Vector2{32, 0},
                        .cell = {0, 0, 32, 32},
                        .origin = {16, 13},
                        .depth = Position.Z + Zdepth + 32});
    // Position.Z is left out of this depth, so this faint picture keeps its layer wherever the
    // laser wanders.
    batch.Draw(Sprite, {.at = corner + Vector2{32, 32},
                        .cell = {0, 32, 32, 18},
                        .colour = Color::White * 0.3f,
                        .origin = {16, 7},
                        .depth = Zdepth + 7.5f});
    for (int way = Up; way <= Left; ++way) {
      // The source itself lies at 32. The upward ray stays below that at 0, while a downward one
      // of length 100 gets 131 and so comes above it.
      const float before = way == Up ? 0 : way == Down ? 31 + rays[way].length : 31;
      if (rays[way].isOn) beam(way).draw(batch, Position.Z + Zdepth + before);
    }
  }

  void Draw_Lights(SpriteBatch& batch) override {
    for (int way = Up; way <= Left; ++way)
      if (rays[way].isOn) beam(way).drawLight(batch);
  }

 private:
  enum { Up, Right, Down, Left };
  struct Ray {
    bool isOn = true;
    float length = 0;
  };

  Point middle() const { return {toInt(Position.X) + 32, toInt(Position.Z) + 32}; }

  // The ground that a ray of that length covers.
  Rectangle band(int way, float reach) const {
    // A rectangle starts at its upper left corner, so the rays going up and left have to start at
    // their far end.
    const Point from = middle();
    const int length = toInt(reach);
    switch (way) {
      case Up:
        return {from.X - 16, from.Y - length, 32, length};
      case Right:
        return {from.X, from.Y - 16, length, 32};
      case Down:
        return {from.X - 16, from.Y, 32, length};
      default:
        return {from.X - length, from.Y - 16, length, 32};
    }
  }

  // From the middle to the near side of a box that lies that way.
  float distanceTo(int way, Rectangle box) const {
    const Point from = middle();
    // In the order of the enum. A box that reaches over the middle gives a negative number, which
    // becomes 0.
    const int sides[] = {from.Y - box.Bottom(), box.X - from.X, box.Y - from.Y, from.X - box.Right()};
    return float(std::max(sides[way], 0));
  }

  float freeWay(int way) const {
    constexpr Point Steps[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    const Level& level = *Game1::CurrentLevel;
    Point cell{middle().X / 64, middle().Y / 64};
    // Nothing but a wall ends this walk, so there has to be one on every side.
    while (level.Grid_Collision.at(cell.Y, cell.X) != ground::Wall)
      cell = {cell.X + Steps[way].X, cell.Y + Steps[way].Y};
    float length = distanceTo(way, {64 * cell.X, 64 * cell.Y, 64, 64});
    // The way to the wall is the longest possible, and things in it can only shorten it. From X
    // 232 to the right, a wall at 384 gives 152, and a box at 300 cuts that to 68.
    const Rectangle ray = band(way, length);
    for (const LevelObject* thing : level.LevelObjects) {
      const Rectangle box = thing->GetRectangle();
      if (thing->Collidable && box.Intersects(ray)) length = std::min(length, distanceTo(way, box));
    }
    return length;
  }

  // The sun hovers over the middle, and its rays leave it at the muzzles. They end on the ground that they
  // burn.
  Beam beam(int way) const {
    constexpr float Muzzle = 46, Height = 20;
    constexpr Beam::Colours Colours[] = {Beam::Red, Beam::Yellow, Beam::Blue};
    const float rotation = float(way) * MathHelper::PiOver2;
    const float lift = way == Up ? -Height : way == Down ? Height : 0;
    return {.from = lying(Position) + Vector2{32, 32 - Height} + Game1::AngleToVector(rotation) * Muzzle,
            .rotation = rotation,
            .length = std::max(rays[way].length - Muzzle + lift, 1.f),
            .width = 8 / 3.f,
            .colour = Colours[std::clamp(Row, 0, 2)]};
  }

  Patrol patrol;
  int pattern = Patrol::Across;
  Ray rays[4];
};

OBJECT_KIND(FourWayLaser);

}  // namespace
