#pragma once

#include <cmath>
#include <functional>
#include <vector>

#include "Play.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "tale/Survey.h"

// Plays like somebody who knows the way: walks round what stands there, reads what is said, and presses only
// real buttons.
class Hero : public Play {
 public:
  using Play::Play;

  static bool somebodySpeaks() { return tale::somebodySpeaks(); }

  // Reads on until it is so; answers are the first ones. False if it took too long.
  bool readUntil(const std::function<bool()>& isSo, int seconds = 60) {
    for (int i = 0; i < seconds * 6 && !isSo(); ++i) {
      if (somebodySpeaks()) press(A);
      wait(9);
    }
    return isSo();
  }
  bool read() {
    wait(20);
    return readUntil([] { return !somebodySpeaks(); });
  }

  // All things of a kind in this level, and the first of them, which must be there.
  static std::vector<LevelObject*> all(std::string_view kind) {
    std::vector<LevelObject*> found;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->Name == kind) found.push_back(thing);
    return found;
  }
  static LevelObject& find(std::string_view kind) { return *all(kind).at(0); }

  // To a place in the level, as near as one can get. False if she is held up for too long.
  bool walkTo(float x, float z, float near = 10) {
    const Vector2 target{x, z};
    for (int tries = 0; tries < 12; ++tries) {
      for (const Vector2 point : wayTo(target))
        if (!stepTo(point)) break;
      if (Vector2::Distance(Game1::player->PositionV2(), target) < near) return true;
    }
    return false;
  }

  // With the instrument on B, and waits for what the song does.
  void sing(std::initializer_list<Pad::Button> notes) {
    lean(B, true);
    wait(30);
    for (const Pad::Button note : notes) {
      press(note);
      wait(10);
    }
    lean(B, false);
    wait(900);
  }

  // Runs at whoever can be hurt, and strikes. Her hearts are filled again and again: this is about the fight,
  // not about her skill. Says how many updates it took, or 0 if it never ended.
  int fight(const std::function<bool()>& isOver, int seconds = 300) {
    const int limit = seconds * 60;
    Player& raze = *Game1::player;
    Vector2 before;
    bool isHeldUp = false;
    for (int updates = 0; updates < limit; ++updates) {
      if (isOver()) {
        for (const Pad::Button button : {Left, Right, Up, Down, A, B}) lean(button, false);
        return updates + 1;
      }
      raze.Health = raze.MaxHealth;
      const Enemy* foe = nearestEnemy(raze.Position, -1, 2000);
      Vector2 way = foe ? foe->PositionV2() - raze.PositionV2() : Vector2{};
      if (updates % 60 == 0) {
        isHeldUp = !isHeldUp && way.Length() > 80 && Vector2::Distance(before, raze.PositionV2()) < 24;
        before = raze.PositionV2();
      }
      if (isHeldUp) way = {way.Y, -way.X};  // round what stands between them
      lean(Left, way.X < -40);
      lean(Right, way.X > 40);
      lean(Up, way.Y < -40);
      lean(Down, way.Y > 40);
      lean(A, updates % 12 < 2);
      lean(B, updates % 60 < 2);
      wait(1);
    }
    return 0;
  }

  // Leaves the level that way.
  bool leave(Pad::Button way, std::string_view next) {
    for (int i = 0; i < 40 && Game1::LevelName != next; ++i) hold(way, 10);
    wait(60);
    return Game1::LevelName == next;
  }

  // Holds the button as long as it is so.
  static void lean(Pad::Button way, bool on) {
    if (on && !Pad::isHeld(way)) Pad::press(way);
    if (!on && Pad::isHeld(way)) Pad::release(way);
  }

 private:
  // The corners of the way to the nearest place that can be reached.
  static std::vector<Vector2> wayTo(Vector2 target) {
    const tale::Survey survey;
    const tale::Ways ways(survey, survey.standingAt(tale::feet()));
    const std::vector<int> path = ways.pathTo(ways.nearestTo(target));
    std::vector<Vector2> corners;
    for (size_t i = 1; i < path.size(); ++i)
      if (i + 1 == path.size() || path[i + 1] - path[i] != path[i] - path[i - 1])
        corners.push_back(survey.placeOf(path[i]));
    if (!path.empty() && Vector2::Distance(survey.placeOf(path.back()), target) < 32)
      corners.push_back(target);
    return corners;
  }

  bool stepTo(Vector2 point) {
    int late = 0;
    float nearest = 1e9f;
    while (late < 30) {
      const Vector2 way = point - Game1::player->PositionV2();
      if (way.Length() < 8) break;
      nearest = way.Length() < nearest - 0.5f ? (late = 0, way.Length()) : (++late, nearest);
      lean(Left, way.X < -4);
      lean(Right, way.X > 4);
      lean(Up, way.Y < -4);
      lean(Down, way.Y > 4);
      wait(1);
    }
    for (const Pad::Button button : {Left, Right, Up, Down}) lean(button, false);
    return late < 30;
  }
};

// Strong, and at some point of the story.
struct Champion : Hero {
  Champion(std::string_view level, int objective, int door = 1)
      : Hero(level, Entry{.door = door, .objective = objective}) {
    raze().MaxHealth = raze().Health = 20;
    raze().SwordLevel = 3;
  }

  // Somewhere else, at another time.
  void go(std::string_view level, int objective, int door) {
    story().MainQuestObjective = objective;
    Game1::FadeNewLevelName = level;
    Game1::FadeNewDoorNumber = door;
    Game1::FadeNewDoorType = 0;
    Game1::ChangeLevel(door, level);
  }

  Globaler& story() { return *Game1::Globals; }
  Player& raze() { return *Game1::player; }
  bool reaches(int objective, int seconds = 60) {
    return readUntil([&] { return story().MainQuestObjective == objective && !raze().RemovePlayerControls; },
                     seconds);
  }
  bool isFree() {
    return !raze().RemovePlayerControls && !raze().StopUpdating && !raze().LockPosition && !somebodySpeaks();
  }
  // She stands below it, and reads what it gives her.
  bool opens(const LevelObject& chest) {
    hold(Up, 20);
    press(A);
    wait(200);
    return readUntil([&] { return isFree(); }) && chest.Frame != 0;
  }
};
