#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "Play.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "game/LevelChange.h"
#include "state/PermaListItem.h"
#include "tale/Hands.h"

// Everywhere that she can get to at one point of the story, over the real collision of the levels, through
// their doors and over their edges. In doubt it lets her pass, so what it doesn't reach, nobody does. In one
// level it can stop wherever a scene takes hold of her.
class Flood {
 public:
  struct Errand {
    int objective;
    std::string start;  // a level, from its first door
    std::string scene;  // the level whose scene stops her, if any
  };

  explicit Flood(Errand errand) : errand(std::move(errand)) {
    enter(this->errand.start, {});
    eachThing("Door", [&](const LevelObject& door) {
      if (waiting.empty()) waiting[this->errand.start].push_back({.door = door.IDNumber});
    });
    while (!waiting.empty()) {
      auto next = waiting.extract(waiting.begin());
      std::erase_if(next.mapped(), [&](const Entrance& by) { return leadsNowhereNew(next.key(), by); });
      if (!next.mapped().empty()) fill(next.key(), next.mapped());
    }
  }

  bool metScene = false;
  // "jungles-24x20.tmx" for a level, "jungles-24x20.tmx Sign" and "jungles-24x20.tmx Sign 81" for a thing
  // that she has stood at. Each with the way there: the levels, and the cells where she came into them.
  std::map<std::string, std::string> reached;
  // Where she comes into a screen over its edge, every quarter of a cell.
  struct Crossing {
    std::string level;
    int direction, along;
    auto operator<=>(const Crossing&) const = default;
  };
  std::set<Crossing> crossings;
  static constexpr int Step = 16;

 private:
  // Before she can swim, a roll carries her 220 over deep water: thirteen steps, or nine askew.
  static constexpr int Dry = 28, Straight = 2, Askew = 3;
  static constexpr int Hop = 320;                                          // from a ledge
  static constexpr Point Ways[] = {{}, {0, -1}, {1, 0}, {0, 1}, {-1, 0}};  // by facing
  enum { OverTheEdge = -9 };

  struct Entrance {
    int door = 0, type = 0, along = 0, direction = facing::Down;
    std::string trail = "";
  };
  struct Spot {
    int breath = 0;  // what is left of a roll over deep water; negative where the scene began
    int trail = 0;   // by which of the trails she came
  };
  struct Land {
    Grid<int> solid;
    Grid<Spot> seen;
  };

  // Loading a level takes longer than flooding it, and most ways lead back to where she has been.
  bool leadsNowhereNew(const std::string& name, const Entrance& by) const {
    const auto land = lands.find(name);
    if (by.door != OverTheEdge || land == lands.end()) return false;
    const auto& [solid, seen] = land->second;
    const Point way = Ways[by.direction];
    const int x = way.X == 0 ? by.along / Step : way.X < 0 ? solid.columns() - 1 : 0;
    const int y = way.Y == 0 ? by.along / Step : way.Y < 0 ? solid.rows() - 1 : 0;
    return solid.at(y, x) || std::abs(seen.at(y, x).breath) == Dry;
  }

  void enter(const std::string& name, const Entrance& by) {
    *Game1::Globals = Globaler();
    Game1::Globals->MainQuestObjective = errand.objective;
    Game1::Perma_Objects.clear();
    Game1::CurrentLevel->LevelObjects.clear();  // nothing is remembered
    Lifetime::retire(Game1::player);
    Game1::player = new Player;
    Game1::player->EnteringDoorDirection = by.direction;
    Game1::FadeNewLevelName = name;
    Game1::FadeNewDoorNumber = by.door;
    Game1::FadeNewDoorType = by.type;
    Game1::FadeNewDoorSidePosition = by.along;
    Game1::ChangeLevel(by.door, name);
    if (errand.objective <= Globaler::dark_talkToOwl) return;
    eachThing("RopeLadder", [](const LevelObject& ladder) {  // she has the boomerang
      for (int down : {16, 80})
        Game1::CurrentLevel->setCodeAt(ladder.Position + Vector3{4, 0, down}, ground::Ladder);
    });
  }

  static Vector3 placeOf(Point at) { return {at.X * Step + Step / 2, 0, at.Y * Step + Step / 2}; }
  static Point spotOf(Vector3 place) {
    const Level& level = *Game1::CurrentLevel;
    return {std::clamp(toInt(place.X) / Step, 0, level.Width * 64 / Step - 1),
            std::clamp(toInt(place.Z) / Step, 0, level.Height * 64 / Step - 1)};
  }
  // Slimmer than she is by a step, so that no gap lies between two spots.
  static Rectangle boxAt(Point at) {
    const Vector3 place = placeOf(at), size = Game1::player->Size * 4 - Vector3{Step, 0, Step};
    return {toInt(place.X - size.X / 2), toInt(place.Z - size.Z / 2), toInt(size.X), toInt(size.Z)};
  }
  static Rectangle grown(Rectangle box, int by) {
    return {box.X - by, box.Y - by, box.Width + 2 * by, box.Height + 2 * by};
  }
  template <class Visit>
  static void eachSpotAt(Rectangle area, Visit visit) {
    const Point first = spotOf({area.X - 32, 0, area.Y - 32});
    const Point last = spotOf({area.Right() + 32, 0, area.Bottom() + 32});
    for (int y = first.Y; y <= last.Y; ++y)
      for (int x = first.X; x <= last.X; ++x)
        if (boxAt({x, y}).Intersects(area)) visit(Point{x, y});
  }

  static bool othersThrowBombs() {
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->is("PirateBombs")) return true;
    return false;
  }

  bool staysInHerWay(const LevelObject& thing) const {
    if (thing.Name == "RaisingWall") return thing.Size.Y > 0;
    if (!thing.Alive || !thing.Collidable) return false;
    if (thing.Name.starts_with("Bombable"))
      return errand.objective <= Globaler::jungles_getBombs && !othersThrowBombs();
    if (thing.Name == "DoorGate") return thing.Velocity.Y != 0;
    if (thing.Name == "CollisionRect") return !thing.isPassedOver();
    return thing.Name == "CantLeaveBox" || thing.Name == "NPC_2" || thing.Name == "SongDoor";
  }

  Grid<int> solidSpots() const {
    const Level& level = *Game1::CurrentLevel;
    Grid<int> solid = gridOfSpots(1);
    const auto block = [&](Rectangle box) {
      eachSpotAt(box, [&](Point at) { solid.set(at.Y, at.X, true); });
    };
    for (int row = 0; row < level.Height; ++row)
      for (int column = 0; column < level.Width; ++column) {
        const Rectangle cell{column * 64, row * 64, 64, 64};
        level.walls(Level::middleOf(row, column), 0, cell, Player::Walls, block);
        if (level.Grid_Collision.at(row, column) == ground::Pit) block({cell.X + 20, cell.Y + 16, 24, 33});
      }
    for (const Rectangle box : level.Coll_Anims) block(box);
    for (const LevelObject* thing : level.LevelObjects)
      if (staysInHerWay(*thing)) block(grown(thing->GetRectangle(), Step / 2));
    if (const CutScene* scene = Game1::CutSceneController)
      for (const Puppet* actor : scene->puppets)
        if (actor->collide && actor->Size != Vector2::Zero) block(grown(actor->GetRectangle(), Step / 2));
    return solid;
  }
  template <class Cell>
  static Grid<Cell> gridOfSpots(Cell beyond) {
    return {Game1::CurrentLevel->Height * 64 / Step, Game1::CurrentLevel->Width * 64 / Step, beyond};
  }

  // Asks the scene itself, and the places that begin one. The level is as new afterwards.
  bool isSeizedAt(Point at, const std::string& name, const Entrance& by) {
    Player& raze = *Game1::player;
    raze.Position = placeOf(at);
    if (Game1::CutSceneController) Game1::CutSceneController->Update({});
    eachThing("SpawnDialogRect", [](LevelObject& place) { place.Update({}); });
    if (!raze.RemovePlayerControls) return false;
    enter(name, by);
    return metScene = true;
  }

  void goOn(const std::string& level, const Entrance& by) {
    reached.emplace(level, by.trail);
    const auto way = std::tuple(level, by.door, by.along, by.direction);
    // A cave may have two mouths; houses and dungeons have one.
    const bool isLand = level.starts_with("overworld-") || level.starts_with("jungles-");
    if (!isLand && level != errand.scene) return;
    if (taken.insert(way).second) waiting[level].push_back(by);
  }

  void crossEdge(const std::string& name, Point at, int direction, const std::string& trail) {
    const auto cell = Game1::outdoorCell(name);
    if (!cell) return;
    const Point way = Ways[direction];
    const int along = toInt(way.X ? placeOf(at).Z : placeOf(at).X);
    for (const std::string land : {"overworld-", "jungles-"}) {
      const std::string beside =
          land + std::to_string(cell->X + way.X) + "x" + std::to_string(cell->Y + way.Y) + ".tmx";
      if (!Game1::isOutdoors(beside)) continue;
      crossings.insert({beside, direction, along});
      goOn(beside, {OverTheEdge, 0, along, direction, trail});
    }
  }

  // Where she stands when she has walked in.
  Point arrive(const Entrance& by) const {
    Player& raze = *Game1::player;
    raze.EnteringDoorDirection = by.direction;
    Game1::FadeNewDoorType = by.type;
    Game1::FadeNewDoorSidePosition = by.along;
    if (by.door == OverTheEdge) return placeArrival(by.door), spotOf(raze.Position);
    placeArrival(by.door);
    const Point way = Ways[raze.EnteringDoorDirection];
    return spotOf(raze.Position + Vector3{way.X * 32, 0, way.Y * 32});
  }

  void fill(const std::string& name, const std::vector<Entrance>& entrances) {
    enter(name, entrances[0]);
    Land& land = lands[Game1::CurrentLevel->Name];
    if (land.solid.rows() == 0) land = {solidSpots(), gridOfSpots(Spot{})};
    const Grid<int>& solid = land.solid;
    Grid<Spot>& seen = land.seen;
    std::deque<Point> next;
    const auto stepOn = [&](Point at, Spot from, int cost = Straight) {
      if (solid.at(at.Y, at.X)) return;
      const bool sinks = errand.objective < Globaler::jungles_pirateDefeated &&
                         Game1::CurrentLevel->codeAt(placeOf(at)) == ground::DeepWater;
      const int breath = sinks ? from.breath - cost : Dry;
      if (breath <= std::abs(seen.at(at.Y, at.X).breath)) return;
      const bool isSeized = name == errand.scene && isSeizedAt(at, name, entrances[0]);
      seen.set(at.Y, at.X, {isSeized ? -Dry : breath, from.trail});
      if (!isSeized) next.push_back(at);
    };

    for (const Entrance& by : entrances) {
      const Point at = arrive(by), cell = Level::cellOf(placeOf(at));
      trails.push_back(by.trail + " > " + name + " " + std::to_string(cell.X) + "," + std::to_string(cell.Y));
      stepOn(at, {Dry, int(trails.size()) - 1});
    }
    while (!next.empty()) {
      for (; !next.empty(); next.pop_front()) {
        const Point at = next.front();
        const Spot here = seen.at(at.Y, at.X);
        for (int direction = facing::Up; direction <= facing::Left; ++direction) {
          const Point to{at.X + Ways[direction].X, at.Y + Ways[direction].Y};
          const Point aside = Ways[direction % 4 + 1];
          stepOn(to, here);
          if (!solid.at(to.Y, to.X)) stepOn({to.X + aside.X, to.Y + aside.Y}, here, Askew);
          if (!solid.has(to.Y, to.X) && here.breath == Dry)
            crossEdge(name, at, direction, trails[here.trail]);
        }
      }
      for (const auto& [from, way] : hops(seen))
        for (int far = 1; far * Step <= Hop; ++far)
          stepOn({from.X + way.X * far, from.Y + way.Y * far}, seen.at(from.Y, from.X));
    }
    meetThings(name, seen);
  }

  // The ledges that she has come to, and where they lead.
  static std::vector<std::pair<Point, Point>> hops(const Grid<Spot>& seen) {
    std::vector<std::pair<Point, Point>> found;
    eachThing("FlipRect", [&](const LevelObject& ledge) {
      eachSpotAt(ledge.GetRectangle(), [&](Point at) {
        if (seen.at(at.Y, at.X).breath > 0) found.emplace_back(at, Ways[ledge.IDNumber]);
      });
    });
    return found;
  }

  void meetThings(const std::string& name, const Grid<Spot>& seen) {
    const auto trailTo = [&](Rectangle area) {
      const std::string* trail = nullptr;
      eachSpotAt(area, [&](Point at) {
        if (seen.at(at.Y, at.X).breath > 0) trail = &trails[seen.at(at.Y, at.X).trail];
      });
      return trail;
    };
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      const std::string* beside = trailTo(grown(thing->GetRectangle(), 2 * Step));
      if (!beside || !thing->Alive) continue;
      reached.emplace(name + " " + thing->Name, *beside);
      reached.emplace(name + " " + thing->Name + " " + std::to_string(thing->IDNumber), *beside);
      if (thing->Name == "Door") tryDoor(*thing, seen, *beside);
    }
  }

  // Only the door knows whether she is far enough in, and where it leads. A step may take her further than
  // she could stand, so she also walks against what bars it.
  void tryDoor(LevelObject& door, const Grid<Spot>& seen, const std::string& trail) {
    Player& raze = *Game1::player;
    bool isOpen = false;
    const auto tryFrom = [&](Rectangle area, auto enters) {
      eachSpotAt(area, [&](Point at) {
        if (seen.at(at.Y, at.X).breath <= 0) return;
        raze.Position = placeOf(at);
        Game1::FadeOut = false;
        Game1::FadeAlpha = 0;
        enters();
        if (!Game1::FadeOut) return;
        isOpen = true;
        goOn(Game1::FadeNewLevelName, {door.IDNumber, Game1::FadeNewDoorType, 32, facing::Down, trail});
      });
    };
    tryFrom(door.GetRectangle(), [&] { door.onCollision(Axis::Z, raze); });
    if (isOpen) return;
    tryFrom(grown(door.GetRectangle(), 4 * Step), [&] { walkOn(tale::opposite(toInt(door.Velocity.X))); });
  }

  static void walkOn(int direction) {
    Player& raze = *Game1::player;
    raze.ClearPlayer();
    raze.EnteringDoor = raze.RemovePlayerControls = false;
    const Pad::Button on = tale::buttonFor(direction);
    Pad::press(on);
    for (int updates = 0; updates < 45 && !Game1::FadeOut; ++updates) raze.Update({});
    Pad::release(on);
  }

  const Errand errand;
  std::map<std::string, std::vector<Entrance>> waiting;
  std::set<std::tuple<std::string, int, int, int>> taken;
  std::map<std::string, Land> lands;
  std::vector<std::string> trails;
};
