/*
 * Finds the way to a goal, first within a level and then across levels. Inside one, a
 * breadth-first search goes through the moves that change what she can reach. Between levels, a
 * best-first search really enters them one by one, collects the exits she can get to, and queues
 * each as a longer trail. As this changes the whole state of the game, it runs in a forked copy,
 * which sends the legs back as text through a pipe. The door table is read from the map files once
 * and serves both the estimate and the search.
 */
#include "tale/Atlas.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <deque>
#include <filesystem>
#include <ranges>
#include <sstream>

#include "framework/Parse.h"
#include "platform/Files.h"
#include "tale/Hands.h"
#include "tale/Moves.h"

namespace tale {

// Works through a queue, so situations with fewer moves are looked at first. Returns true as soon
// as the callback is content, and false when the queue runs dry or after 500 surveys. Situations
// that are skipped do not count towards those.
bool lookAhead(Vector2 from, const Look& isEnough) {
  struct Situation {
    Move last;
    std::optional<Move> first;
    int moves;
  };
  // The start has no move behind it, so its spot is -1 and its first move is empty. The checks on
  // `first` keep that -1 from being used as an index.
  std::deque<Situation> waiting{{{.what = "", .make = {}, .then = {}, .spot = -1}, {}, 0}};
  std::map<Supposed, std::vector<bool>> seen;
  for (int looks = 0; !waiting.empty() && looks < 500; waiting.pop_front()) {
    // Stays valid while moves are pushed below, since growing a deque at its end does not move its
    // elements.
    const Situation& next = waiting.front();
    std::vector<bool>& known = seen[next.last.then];
    // An empty list means that this supposed state is new, which is surely so for the start.
    // Otherwise a landing on a known spot would only show ground that has been seen.
    if (!known.empty() && known[next.last.spot]) continue;
    ++looks;
    const Survey survey(next.last.then);
    const Ways ways(survey, survey.standingAt(next.first ? survey.placeOf(next.last.spot) : from));
    if (isEnough(ways, next.first ? &*next.first : nullptr, next.moves)) return true;
    known.resize(survey.prices.size());
    // The landing spot is marked by itself, in case the survey finds nowhere to go from there.
    if (next.first) known[next.last.spot] = true;
    for (const int spot : ways.spots) known[spot] = true;
    // Each situation carries on the very first move of its chain, because that is the one she has
    // to make now; the later ones only tell how far the chain goes.
    for (const Move& move : movesFrom(ways))
      waiting.push_back({move, next.first.value_or(move), next.moves + 1});
  }
  return false;
}

// The order of the endings matters: ".tmx" has to go before the others can stand at the end.
// "overworld-20x20-festival.tmx" loses first the one and then the other and becomes
// "overworld-20x20".
std::string plainName(std::string level) {
  for (const char* ending : {".tmx", "-festival", "-invasion", "-party"})
    if (level.ends_with(ending)) level.resize(level.rfind(ending));
  return level;
}

// Falls back on a small circle round the stored place when the leg crosses an edge or the level
// has no such door. A door that is found gives its own rectangle instead, drawn in by 16 and 4.
// The water matters only in a water level.
Goal Leg::goal() const {
  Goal goal = near(at, door == doorNumber::Portal ? 12 : 1);
  if (const Thing* way = door == Any ? nullptr : thing("Door", door)) {
    goal = inside(grown(way->GetRectangle(), -16, -4));
    goal.isDry = toInt(way->Velocity.Y) != doorType::Swimming;
  }
  if (Game1::IsWaterLevel) goal.highWater = highWater;
  return goal;
}

namespace atlas {

// Gives the name without its ending, and an empty one for levels that are not outdoors or have no
// neighbour there. Where both lands had such a screen, the overworld would win.
std::string screenBeside(const std::string& level, int facing) {
  const std::optional<Point> cell = Game1::outdoorCell(level + ".tmx");
  if (!cell) return "";
  const Point next = beside(*cell, facing);
  for (const char* land : {"overworld-", "jungles-"}) {
    const std::string name = land + std::to_string(next.X) + "x" + std::to_string(next.Y);
    if (Game1::isOutdoors(name + ".tmx")) return name;
  }
  return "";
}

// Where the doors of all levels lead, by their numbers. A door keeps that to itself, so the files are asked.
using Doors = std::map<std::string, std::map<int, std::string>>;
Doors readDoors() {
  const auto value = [](std::string_view door, const std::string& key) {
    const size_t at = door.find(key + "\" value=\"");
    if (at == door.npos) return std::string();
    // Nine is the length of the piece between key and value, from the closing quote of the key to
    // the opening quote of the value.
    door.remove_prefix(at + key.size() + 9);
    return std::string(door.substr(0, door.find('"')));
  };
  Doors doors;
  for (const auto& file : std::filesystem::directory_iterator(Files::contentFolder() + "/Maps")) {
    if (file.path().extension() != ".xml") continue;
    const std::string text = Files::read(file.path()).value_or("");
    // Makes an entry even for a level without doors. The lookups by `at` and `contains` further
    // down count on that.
    auto& ofLevel = doors[file.path().stem()];
    // Starts at the first group of objects, so equal text before it is not taken for a door. In a
    // file without groups the search begins at npos and ends at once.
    for (size_t at = text.find("<objectgroup"); (at = text.find("name=\"Door\"", at)) != text.npos; ++at) {
      const std::string_view door = std::string_view(text).substr(at, text.find("</object>", at) - at);
      if (int number = 0; parse(value(door, "IDNumber"), number))
        ofLevel[number] = plainName(value(door, "nextLevelName"));
    }
  }
  return doors;
}

const Doors& doors() {
  static const Doors all = readDoors();
  return all;
}

// How many levels lie between each and this one, if nothing were in the way.
std::map<std::string, int> stepsTo(const std::string& level) {
  // Holds the ways backwards, from a level to those that lead into it, so that one walk from the
  // goal gives the distance of all others.
  std::multimap<std::string, std::string> leadsHere;
  for (const auto& [from, ofLevel] : doors()) {
    for (const auto& door : ofLevel) leadsHere.emplace(door.second, plainName(from));
    for (const int way : Facings) leadsHere.emplace(screenBeside(from, way), from);
  }
  std::map<std::string, int> steps{{level, 0}};
  // A level is queued only when its count is new. The first count is the smallest, and circles of
  // doors come to an end.
  for (std::deque<std::string> next{level}; !next.empty(); next.pop_front())
    for (auto [each, end] = leadsHere.equal_range(next[0]); each != end; ++each)
      if (steps.emplace(each->second, steps[next[0]] + 1).second) next.push_back(each->second);
  return steps;
}

// It enters one level after the other, so it is for a copy of the process only.
class Search {
 public:
  // The parameter has been moved from by the time `steps` is made, hence `this->level`. That in
  // turn needs `level` to be declared before `steps`. The goal is only referred to and must
  // outlive the search.
  Search(std::string level, const Goal& goal)
      : level(std::move(level)), goal(goal), steps(stepsTo(this->level)) {}

  // An empty list means that the goal can be reached without leaving the level; no list at all
  // means that the trails ran out.
  std::optional<std::vector<Leg>> run() {
    if (lookRound({}, feet())) return std::vector<Leg>{};
    while (!waiting.empty()) {
      // The map is sorted by estimated cost, so the first is the most promising. Extracting the
      // node lets the trail be moved out instead of copied.
      const Trail trail = std::move(waiting.extract(waiting.begin()).mapped());
      // Checked when a trail is taken out and not when it is added, so the most promising of
      // several trails to the same entrance is the one that counts.
      if (isKnown(trail.legs.back())) continue;
      if (lookRound(trail, enter(trail))) return trail.legs;
      byNearness.insert({steps.at(trail.legs.back().to), trail.legs.back().to});
    }
    return {};
  }

  std::set<std::pair<int, std::string>> byNearness;  // the levels that she gets into

 private:
  // The first two are in the same measure as the costs of walking: what a level still to cross is
  // reckoned at, and what each move adds. The third stands in for a door number when she comes
  // over an edge.
  static constexpr int ALevel = 900, AMove = 200, OverTheEdge = -9;
  struct Trail {
    std::vector<Leg> legs;
    int cost = 0, doorType = 0;
  };

  // Where she comes over an edge: all screens are of one size.
  static Vector2 arrivalOf(const Leg& leg) {
    constexpr float Size = 40 * 64;
    // Going up or left she arrives at the far end, 2560 - 32 = 2528, otherwise at 48. Leaving
    // upwards at X 700 thus puts her at 700, 2528 on the next screen.
    const float at = leg.facing == facing::Up || leg.facing == facing::Left ? Size - 32 : 48;
    return leg.facing % 2 ? Vector2{leg.at.X, at} : Vector2{at, leg.at.Y};
  }

  bool isKnown(const Leg& leg) {
    // The insertion is also the question: it fails if this entrance was recorded before. The water
    // is part of it, as the same door may open on other ground when it is high.
    if (leg.door != Any) return !entered.insert({leg.to, leg.door, leg.highWater}).second;
    const Point cell = cellOf(arrivalOf(leg));
    return !borders.insert({leg.to, cell.X, cell.Y}).second;
  }

  static Vector2 enter(const Trail& trail) {
    const Leg& leg = trail.legs.back();
    // What happened to her in the level before must not follow her into this one, as trails are
    // taken up in no connected order.
    raze().Died = raze().PickedUpObject = raze().InWater = false;
    raze().EnteringDoorDirection = leg.facing;
    Game1::WaterLevelUp = leg.highWater;
    Game1::FadeNewLevelName = leg.to + ".tmx";
    Game1::FadeNewDoorNumber = leg.door == Any ? OverTheEdge : leg.door;
    Game1::FadeNewDoorType = trail.doorType;
    // Over an edge she keeps her place along it, which is X when she goes up or down and Y when
    // she goes sideways.
    Game1::FadeNewDoorSidePosition = leg.door != Any ? 32 : toInt(leg.facing % 2 ? leg.at.X : leg.at.Y);
    Game1::ChangeLevel(Game1::FadeNewDoorNumber, leg.to + ".tmx");
    return feet() + ahead(raze().EnteringDoorDirection) * 32;
  }

  bool lookRound(const Trail& trail, Vector2 from) {
    const std::string name = plainName(here());
    const bool isOverEdge = !trail.legs.empty() && trail.legs.back().door == Any;
    bool hasArrived = false;
    // The answer of lookAhead is not used, since the callback also says true to give up. Only
    // `hasArrived` tells the two apart.
    lookAhead(from, [&](const Ways& ways, const Move*, int moves) {
      // An edge is crossed only where she comes out on free ground. A door is taken even into a wall, so that
      // she gets stuck where the fault is.
      if (moves == 0 && ways.spots.empty()) hasArrived = name == level && !trail.legs.empty() && !isOverEdge;
      // With no ground under the start there is nothing more to see here. After a later move it
      // only rules out that one move, and the others go on.
      if (ways.spots.empty()) return moves == 0;
      // The survey has put her on a spot more than 20 away from where she came in, so the edge is
      // blocked at this place.
      if (moves == 0 && isOverEdge && Vector2::Distance(ways.survey.placeOf(ways.spots[0]), from) > 20)
        return true;
      hasArrived = name == level && ways.first(goal) >= 0;
      addDoors(trail, ways, moves);
      addPortal(trail, ways, moves);
      for (const int way : Facings) addEdge(name, trail, ways, moves, way);
      return hasArrived;
    });
    return hasArrived;
  }

  void addDoors(const Trail& trail, const Ways& ways, int moves) {
    for (const auto& [number, to] : doors().at(here())) {
      const Thing* door = thing("Door", number);
      // The files list doors that the story may have taken away, so the thing itself has to be
      // there. Its Velocity holds no speed: X is read as the direction and Y as the type of door.
      if (!door || toInt(door->Velocity.Y) == doorType::Pit) continue;
      const Leg leg{to, number, opposite(toInt(door->Velocity.X)), middle(door),
                    ways.survey.supposed.highWater};
      // Two moves and a walk of 350 cost 350 + 2 * 200 = 750.
      if (const int spot = ways.first(leg.goal()); spot >= 0)
        add(trail, leg, ways.costs[spot] + AMove * moves, toInt(door->Velocity.Y));
    }
  }

  void addPortal(const Trail& trail, const Ways& ways, int moves) {
    const Thing* portal = thing("Portal");
    const std::string to = plainName(std::string(Player::portalFrom(Game1::LevelName)));
    if (!portal || to.empty()) return;
    const Leg leg{to, doorNumber::Portal, facing::Down, portal->PositionV2(), Game1::WaterLevelUp};
    // Taking the portal is reckoned as one more move, so a door at the same distance is preferred.
    if (const int spot = ways.first(leg.goal()); spot >= 0)
      add(trail, leg, ways.costs[spot] + AMove * (moves + 1), doorType::Travel);
  }

  void addEdge(const std::string& name, const Trail& trail, const Ways& ways, int moves, int way) {
    const std::string to = screenBeside(name, way);
    if (to.empty()) return;
    const Point last{tale::level().Width - 1, tale::level().Height - 1};
    // Goes along the whole border, since each cell may come out on different ground. A wall beyond
    // one of them does not rule out the next.
    for (int i = 0; i <= (way % 2 ? last.X : last.Y); ++i) {
      const Point cell =
          way % 2 ? Point{i, way == facing::Up ? 0 : last.Y} : Point{way == facing::Left ? 0 : last.X, i};
      const Vector2 at = middle(cell) + Vector2{0, cell.Y == 0 ? 16.f : 0};
      const int spot = ways.survey.spotAt(at);
      if (!ways.reaches(spot) || ways.survey.isWet(spot)) continue;
      // Coming back over a cell that she could already reach would show nothing new, so it counts
      // as entered. The level where the search starts is left out of this.
      if (!trail.legs.empty()) borders.insert({name, cell.X, cell.Y});
      add(trail, {to, Any, way, at, Game1::WaterLevelUp}, ways.costs[spot] + AMove * moves, 0);
    }
  }

  void add(Trail trail, const Leg& leg, int cost, int doorType) {
    const auto left = steps.find(leg.to);
    // Levels from which neither doors nor edges lead to the goal have no count, and trails into
    // them are dropped. This is also why run may look the count up with `at`.
    if (left == steps.end()) return;
    trail.legs.push_back(leg);
    trail.cost += cost;
    trail.doorType = doorType;
    // What the trail has cost plus a guess at the rest: 750 with three levels to go is filed under
    // 750 + 3 * 900 = 3450.
    waiting.emplace(trail.cost + ALevel * left->second, std::move(trail));
  }

  const std::string level;
  const Goal& goal;
  const std::map<std::string, int> steps;
  std::multimap<int, Trail> waiting;
  std::set<std::tuple<std::string, int, bool>> entered;  // by door and water
  std::set<std::tuple<std::string, int, int>> borders;   // the cells of them that have been reached
};

// What a copy of this process answers. It can write no file, so it leaves the saves alone.
std::string askCopy(const std::function<std::string()>& think) {
  int ends[2];
  if (pipe(ends) != 0) throw Stuck{"there is no pipe to be had"};
  // Text still in the buffers would otherwise be inherited by the copy and might be written twice.
  std::fflush(nullptr);
  const pid_t copy = fork();
  if (copy == 0) {
    const rlimit nothing{};
    // A write past the limit would normally end the process by this signal. Ignored, it merely
    // makes the write fail, and the copy can go on thinking. The limit is for files and does not
    // touch the pipe.
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &nothing);
    const std::string answer = think();
    // Leaves without running the destructors and exit handlers that belong to the parent. The
    // status is 0 only if the whole answer went out.
    _exit(write(ends[1], answer.data(), answer.size()) != ssize_t(answer.size()));
  }
  // As long as this end is open here, the reading below would never see the end of the answer.
  close(ends[1]);
  std::string answer;
  char bytes[4096];
  for (ssize_t got; (got = read(ends[0], bytes, sizeof bytes)) > 0;) answer.append(bytes, size_t(got));
  close(ends[0]);
  // Stays 1 if the fork failed, so that case ends in the same exception as a copy that crashed.
  // Waiting comes after reading, because a copy with a long answer would block on a full pipe.
  int status = 1;
  if (copy > 0) waitpid(copy, &status, 0);
  if (status != 0) throw Stuck{"the game broke down in a level that she only looked into"};
  return answer;
}

}  // namespace atlas

std::optional<std::vector<Leg>> routeTo(const std::string& level, const Goal& goal) {
  // Also fills the door table in this process, so that each copy inherits it instead of reading
  // the files again.
  if (!atlas::doors().contains(level)) throw Stuck{"there is no level " + level};
  std::istringstream answer(atlas::askCopy([&] {
    atlas::Search search(level, goal);
    const auto legs = search.run();
    std::ostringstream text;
    // The first character is 1 or 0, for found or not. A bare "1" is the route of somebody who is
    // already there. Names and numbers are parted by blanks, so no level name may contain one.
    text << legs.has_value();
    if (!legs)
      for (const auto& each : search.byNearness | std::views::take(12)) text << ' ' << each.second;
    for (const Leg& leg : legs.value_or(std::vector<Leg>{}))
      text << ' ' << leg.to << ' ' << leg.door << ' ' << leg.facing << ' ' << leg.at.X << ' ' << leg.at.Y
           << ' ' << leg.highWater;
    return text.str();
  }));
  if (answer.get() != '1') {
    // `str` gives the whole text again, whatever has been read from it, so the flag has to be cut
    // off.
    note("sees no way; the nearest levels that she gets into:" + answer.str().substr(1));
    return {};
  }
  std::vector<Leg> legs;
  for (Leg leg; answer >> leg.to >> leg.door >> leg.facing >> leg.at.X >> leg.at.Y >> leg.highWater;)
    legs.push_back(leg);
  return legs;
}

}  // namespace tale
