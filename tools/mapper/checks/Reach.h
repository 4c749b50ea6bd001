#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "mapper/map/Footing.h"

// What the game's rules let the heroine do with the things of a level, in parts of its footing.

bool isChest(const Placed&);

// Where she must stand to use a thing, and what is wrong if there is no such place. Nothing if she needn't.
struct Use {
  std::set<int> parts;
  std::string otherwise;
};
std::optional<Use> useOf(const Placed& object, const Footing& footing);

// Where she may stand to throw her line to a place where fish bite: a strip on each side of it.
std::vector<Box> banksOf(const Placed& spot);

// Where she stands when she has come in by a door, and whether she can go out from there.
struct Doorstep {
  int part = Footing::None;
  bool leadsOut = false;
  bool letsHerPast = false;
};
Doorstep doorstepOf(const Placed& door, const Footing& footing);

// Where she stands when she has come over that edge, so many pixels along it.
int partInside(const Footing& footing, Side edge, int along);
// Where she stands as she leaves there.
int partAtEdge(const Footing& footing, Side edge, int along);

// A pull of the hook to a post or a chest, or a hop from a ledge.
struct Jump {
  int from, to;  // None: a pit
  Side towards;
  bool byHook;

  auto operator<=>(const Jump&) const = default;
};
std::set<Jump> jumpsAt(const Placed& object, const Footing& footing);
