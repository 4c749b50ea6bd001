#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// What the player reads of the game. Nothing here changes it.
namespace tale {

using Thing = LevelObject;
using Things = std::vector<Thing*>;

inline constexpr int Any = -1;
inline constexpr int Facings[] = {facing::Up, facing::Right, facing::Down, facing::Left};

inline Player& raze() { return *Game1::player; }
inline Level& level() { return *Game1::CurrentLevel; }
inline Globaler& story() { return *Game1::Globals; }
std::string here();  // "temple-3"

inline Vector2 feet() { return raze().PositionV2(); }
inline float distanceTo(Vector2 place) { return Vector2::Distance(feet(), place); }
inline Vector2 middle(Rectangle box) { return {box.X + box.Width / 2.f, box.Y + box.Height / 2.f}; }
inline Vector2 middle(const Thing* thing) { return middle(thing->GetRectangle()); }
inline Vector2 middle(Point cell) { return {cell.X * 64 + 32.f, cell.Y * 64 + 32.f}; }
inline Vector2 middleOfLevel() { return {level().Width * 32.f, level().Height * 32.f}; }
inline Point cellOf(Vector2 place) { return {toInt(place.X) / 64, toInt(place.Y) / 64}; }
inline Point cellOf(const Thing* thing) { return cellOf(middle(thing)); }
inline bool covers(Rectangle box, Vector2 place) { return box.Contains(toInt(place.X), toInt(place.Y)); }
inline Rectangle grown(Rectangle box, int across, int along) {
  return {box.X - across, box.Y - along, box.Width + 2 * across, box.Height + 2 * along};
}

Rectangle between(Vector2 from, Vector2 to, int half);  // a straight strip, so wide to either side
Vector2 ahead(int facing);                              // one unit that way
Point beside(Point cell, int facing);
inline int opposite(int facing) { return (facing + 1) % 4 + 1; }
int facingOf(Vector2 way);

Things things(std::string_view kind, int number = Any);  // the nearest first
Thing* thing(std::string_view kind, int number = Any);
Thing* thingAt(std::string_view kind, Point cell);
bool isThere(const Thing*);
Enemy* foe(std::string_view nameBegins);  // the nearest
Puppet* actor(std::string_view name);
bool somebodySpeaks();
std::string spokenLine();  // or none

inline int count(IngredientList kind) { return raze().Items_Count[int(kind)]; }
// The game remembers something of such a thing there, or of the one at that place: a lock is gone, a chest is
// open.
bool isRemembered(std::string_view level, std::string_view kind, std::optional<Vector2> at = {});
// She has a golden key, or has spent one on the lock of that level.
inline bool hasKeyFor(std::string_view level) {
  return raze().Keys_Gold > 0 || isRemembered(level, "KeyDoor");
}

// What a kind keeps to itself stands in the level's file: a key's value, where "true" is 1, and where the
// thing began. Only for kinds of which none ever leaves.
float written(const Thing*, std::string_view key, float otherwise = 0);
Vector2 writtenPlace(const Thing*);
int writtenGround(Point cell);

}  // namespace tale
