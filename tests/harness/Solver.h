#pragma once

#include <stdexcept>
#include <string>

#include "Hero.h"

// Goes from cell to cell, as puzzles want it, and nobody disturbs her.
struct Solver : Champion {
  using Champion::Champion;

  void enter(std::string_view level, int door) {
    Game1::FadeNewLevelName = level;
    Game1::FadeNewDoorNumber = door;
    Game1::ChangeLevel(door, level);
    Game1::CurrentLevel->Enemies.removeIf([](const Enemy*) { return true; });
    wait(60);
  }

  Point cell() { return Level::cellOf(raze().Position); }

  // She lets go in time to come to rest in the middle of a cell.
  bool isCareful = false;
  // Where in each cell she sets her feet.
  Vector2 foothold{32, 32};

  // Straight on, first aside and then up or down.
  void step(int column, int row) {
    const Vector2 target = Vector2{float(column * 64), float(row * 64)} + foothold;
    const auto glide = [this](float speed) { return isCareful ? speed * std::abs(speed) : 0; };
    for (int i = 0; i < 600; ++i) {
      const Vector3 speed = raze().Velocity;
      const Vector2 way = target - raze().PositionV2() - Vector2{glide(speed.X), glide(speed.Z)};
      const bool aside = std::abs(way.X) > 5;
      lean(Left, way.X < -5);
      lean(Right, way.X > 5);
      lean(Up, !aside && way.Y < -5);
      lean(Down, !aside && way.Y > 5);
      const bool moves = speed.X != 0 || speed.Z != 0;
      if (!aside && std::abs(way.Y) <= 5 && !(isCareful && moves)) break;
      wait(1);
    }
    for (const Pad::Button button : {Left, Right, Up, Down}) lean(button, false);
    wait(2);
  }
  void walk(std::initializer_list<Point> cells) {
    for (const Point cell : cells) step(cell.X, cell.Y);
  }
  // From cell to cell, such as "URR".
  void tread(Point at, std::string_view steps) {
    step(at.X, at.Y);
    for (const char way : steps) {
      at.X += (way == 'R') - (way == 'L');
      at.Y += (way == 'D') - (way == 'U');
      step(at.X, at.Y);
    }
  }

  void strike(int column, int row) {
    step(column, row);
    hold(Up, 2);
    press(A);
    wait(60);
  }

  LevelObject& thing(std::string_view name) {
    for (LevelObject* each : Game1::CurrentLevel->LevelObjects)
      if (each->Name == name) return *each;
    throw std::runtime_error("there is no " + std::string(name));
  }
};
