#pragma once

#include "core/things/LevelObject.h"

// A DoorGate and a RaisingWall keep what is wanted of them in generic fields, which levels and saves set,
// too. They then move there by themselves.

inline bool isOpen(const LevelObject& gate) { return gate.Velocity.Y == 0; }
inline void setOpen(LevelObject& gate, bool open) { gate.Velocity.Y = open ? 0 : 1; }
inline void openGate(LevelObject& gate) { setOpen(gate, true); }
inline void shutGate(LevelObject& gate) { setOpen(gate, false); }
// She has opened or passed it before: no switch shuts it again.
inline void openForGood(LevelObject& gate) {
  openGate(gate);
  gate.Velocity.Z = 1;
}
inline bool isOpenForGood(const LevelObject& gate) { return isOpen(gate) && gate.Velocity.Z != 0; }

inline bool isRaised(const LevelObject& wall) { return wall.Size.Y > 0; }
inline void setRaised(LevelObject& wall, bool up) { wall.Size.Y = up ? 1 : 0; }
inline void raiseWall(LevelObject& wall) { setRaised(wall, true); }
inline void lowerWall(LevelObject& wall) { setRaised(wall, false); }

// As if it had long been so: nobody sees them move.
inline void openAtOnce(LevelObject& gate) {
  openGate(gate);
  gate.Frame = 0;
}
inline void lowerAtOnce(LevelObject& wall) {
  lowerWall(wall);
  wall.Frame = 0;
}
