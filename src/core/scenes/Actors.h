#pragma once

#include <string_view>
#include <vector>

#include "framework/Values.h"

struct Puppet_Animation {
  std::string_view Name;
  int Row = 0;
  std::vector<int> FrameOrder;  // columns, in playing order
  bool Repeat = false;
  int Fps = 0;
};

// What an actor's name stands for.
struct Actor {
  std::string_view name, sheet;  // below Sprites/CutScenes/; the heroine and the townsfolk have their own
  Point FrameSize;
  Vector2 Center;
  std::vector<Puppet_Animation> animations;
  Vector2 Size{};
  enum : int {
    Plain = 0,
    Shadow = 1,
    Lily = 2,
    Solid = 4,
    Light = 8,
    Glows = 16,
    Grows = 32,   // it has a picture for each size, so that it grows in whole pixels
    Towers = 64,  // larger than his cells: the whole of him lies in others of 64x64, to their right
  };
  int traits = Plain;
};

// Null for a name that nobody bears. "npc" and a number from 2 to 80 is one of the townsfolk.
const Actor* findActor(std::string_view name);
