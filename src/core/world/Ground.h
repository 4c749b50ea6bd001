#pragma once

// What the ground of a cell does to those who step on it. The numbers are those of the marker tiles in the
// level files.
namespace ground {
enum {
  Floor = 0,
  Wall = 1,
  TopHalf = 2,  // 2 to 9 block a half or a quarter of the cell, clockwise
  BottomHalf = 4,
  BottomLeftQuarter = 9,
  BottomRightOpen = 11,  // 11 to 14 block three quarters
  BottomLeftOpen,
  TopLeftOpen,
  TopRightOpen,
  EnemyBarrier = 17,
  Platform = 18,  // also the end of an open track
  Rim = 19,       // stops whoever swims or walks, and nothing that flies
  PlayerStart = 20,
  DeepWater = 21,
  Stairs = 22,
  PuzzleFloor = 23,  // floor that nobody comes back to after a fall
  OpenAir = 26,      // around a roof: nobody walks off it, but what is thrown there falls
  Pit = 27,
  SideStairs = 28,
  Ice = 29,
  ShallowWater = 30,
  HurtingFloor = 31,
  EnemySpot = 32,   // perhaps an enemy, and floor
  PickUpSpot = 33,  // perhaps something to pick up, and floor
  Paving = 34,      // floor that no spade gets into
  HurtingPit = 35,
  Lava = 36,
  Doorsteps = 38,  // floor before a door under whose arch no horse fits
  Jetty = 39,      // planks over water
  DropWall = 40,   // what falls on it is lost
  Ladder = 43,
  LadderTop = 44,
  FirstMusic = 45,
  LastMusic = 49,
  Track = 51,
  TrackOverPit = 52
};

// There is no way on for walkers, be it only for want of ground.
constexpr bool isWall(int code) { return code == Wall || code == OpenAir; }

constexpr bool isLadder(int code) { return code == Ladder || code == LadderTop; }
constexpr bool isWater(int code) { return code == DeepWater || code == ShallowWater; }

// After a fall she comes back to the last such ground.
constexpr bool isSafe(int code) {
  return code == Floor || code == EnemyBarrier || (code >= FirstMusic && code <= LastMusic);
}

// What lands there is gone.
constexpr bool isPit(int code) {
  return code == Pit || code == OpenAir || code == DropWall || code == HurtingPit || code == Lava;
}
}  // namespace ground
