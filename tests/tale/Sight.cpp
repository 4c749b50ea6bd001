/*
 * Looks things up in the running game and in the file of its level. Searches go through the live
 * lists and pass over what is no longer alive. For what the live things don't tell, placementOf
 * pairs a thing with its entry in the file, which file() keeps until the level changes.
 */
#include "tale/Sight.h"

#include <memory>

#include "AllLevels.h"
#include "core/scenes/CutScene.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "framework/Parse.h"
#include "state/PermaListItem.h"

namespace tale {

std::string here() { return level().Name.substr(0, level().Name.find(".tmx")); }

Point beside(Point cell, int facing) {
  // Indexed by facing, from 1 for up clockwise to 4 for left; 0 stays put. Rows grow downwards.
  constexpr Point Ways[] = {{}, {0, -1}, {1, 0}, {0, 1}, {-1, 0}};
  return {cell.X + Ways[facing].X, cell.Y + Ways[facing].Y};
}

Vector2 ahead(int facing) {
  const Point way = beside({}, facing);
  return {float(way.X), float(way.Y)};
}

// A tie goes to up or down: (5, 5) is down, and no way at all is up.
int facingOf(Vector2 way) {
  if (std::abs(way.X) > std::abs(way.Y)) return way.X > 0 ? facing::Right : facing::Left;
  return way.Y > 0 ? facing::Down : facing::Up;
}

Rectangle between(Vector2 from, Vector2 to, int half) {
  const Rectangle line{toInt(std::min(from.X, to.X)), toInt(std::min(from.Y, to.Y)),
                       toInt(std::abs(to.X - from.X)), toInt(std::abs(to.Y - from.Y))};
  // Widened only across its length, so it doesn't reach past its ends: from (0, 0) to (100, 0)
  // with half 12 gives x 0 to 100 and y -12 to 12.
  return line.Width > line.Height ? grown(line, 0, half) : grown(line, half, 0);
}

Things things(std::string_view kind, int number) {
  Things found;
  for (Thing* each : level().LevelObjects)
    if (each->Name == kind && each->Alive && (number == Any || each->IDNumber == number))
      found.push_back(each);
  // Distances are from her feet at this moment, so the order can change from call to call.
  std::ranges::stable_sort(found, {}, [](const Thing* each) { return distanceTo(middle(each)); });
  return found;
}

Thing* thing(std::string_view kind, int number) {
  const Things found = things(kind, number);
  return found.empty() ? nullptr : found[0];
}

Thing* thingAt(std::string_view kind, Point cell) {
  for (Thing* each : level().LevelObjects)
    if (each->Name == kind && each->Alive && cellOf(each) == cell) return each;
  return nullptr;
}

// Compares the pointer before reading through it, so one whose thing has left the level just gives
// false.
bool isThere(const Thing* wanted) {
  for (const Thing* each : level().LevelObjects)
    if (each == wanted) return each->Alive;
  return false;
}

Enemy* foe(std::string_view nameBegins) {
  Enemy* nearest = nullptr;
  for (Enemy* each : level().Enemies) {
    if (!each->Alive || !each->Name.starts_with(nameBegins)) continue;
    if (!nearest || distanceTo(each->PositionV2()) < distanceTo(nearest->PositionV2())) nearest = each;
  }
  return nearest;
}

Puppet* actor(std::string_view name) {
  if (!Game1::CutSceneController) return nullptr;
  for (Puppet* each : Game1::CutSceneController->puppets)
    if (each->Alive && each->name == name) return each;
  return nullptr;
}

bool somebodySpeaks() { return !Game1::Dialoger->DLines.empty() || !Game1::Narrator->DLines.empty(); }

std::string spokenLine() {
  for (const auto* lines : {&Game1::Dialoger->DLines, &Game1::Narrator->DLines})
    if (!lines->empty()) return lines->front().line;
  return "";
}

bool isRemembered(std::string_view level, std::string_view kind, std::optional<Vector2> at) {
  const std::string file = std::string(level) + ".tmx";
  return std::ranges::any_of(Game1::Perma_Objects, [&](const PermaListItem& item) {
    // The places are compared on the floor, by X and Z, with a little play of under 8 pixels.
    return item.LevelName == file && item.Name == kind &&
           (!at || Vector2::Distance({item.Position.X, item.Position.Z}, *at) < 8);
  });
}

namespace sight {

const LevelFile& file() {
  static std::string name;
  static std::unique_ptr<LevelFile> file;
  // Reads the file anew only when the name has changed, and that drops the old one: don't keep
  // references into it across levels.
  if (std::exchange(name, here()) != here()) file.reset(new LevelFile(readLevel(name)));
  return *file;
}

// Things stand in the level in the order of its file.
const Placement* placementOf(const Thing* thing) {
  // Counts the namesakes ahead of it. With two before it, the third entry of that name is its own.
  // Dead ones still in the list count too, or the numbers would slip.
  int before = 0;
  for (const Thing* each : level().LevelObjects) {
    if (each == thing) break;
    before += each->Name == thing->Name;
  }
  for (const Placement& placed : file().objects)
    if (placed.name == thing->Name && before-- == 0) return &placed;
  return nullptr;
}

}  // namespace sight

float written(const Thing* thing, std::string_view key, float otherwise) {
  const Placement* placed = sight::placementOf(thing);
  if (!placed) return otherwise;
  for (const auto& property : placed->properties) {
    if (property.key != key) continue;
    // Tried as a bool first, so that "true" gives 1; other values are read as numbers into
    // otherwise.
    if (bool answer = false; parse(property.value, answer)) return answer;
    parse(property.value, otherwise);
  }
  return otherwise;
}

Vector2 writtenPlace(const Thing* thing) {
  const Placement* placed = sight::placementOf(thing);
  return placed ? Vector2{placed->x, placed->z} : thing->PositionV2();
}

// The ground as the file has it, whatever has since been changed in the live grid.
int writtenGround(Point cell) { return sight::file().collision.at(cell.Y, cell.X); }

}  // namespace tale
