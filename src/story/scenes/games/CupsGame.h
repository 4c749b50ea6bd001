#pragma once

#include <array>

#include "framework/Tweener.h"
#include "framework/Values.h"

class SpriteBatch;

// A coin lies under one of three cups. They change places before her eyes, then she lifts one.
class CupsGame {
 public:
  struct Rules {
    Vector3 middle;  // the place of the second cup
    Vector3 behind;  // where she waits for another game, unless she stands below the cups
    int swaps;
    int wideWait, closeWait;  // ms until the next swap: of the outer cups, of two neighbours
    float pace;               // of the hands; 1 takes longest
    int won, lost;            // what the worker says, by the number of his talk
    int abandoned = 0;        // the state after a game that she has left
    int tableEnds = 0;        // so far below the cups, if they stand on one: she lifts them from there
  };
  // What the story remembers of it: 1 until she has lifted a cup.
  CupsGame(const Rules&, int& state);

  void start();
  void Update(GameTime, bool somebodySpeaks);
  void Draw(SpriteBatch&);
  void pickedUp(int x);  // the cup that stood there
  void takeCoin();       // it is hers
  void tidyUp();         // after the last game

 private:
  static constexpr int Spacing = 56;

  void putBack();
  void makeLiftable();
  void step();
  void reveal();
  void lowers();
  void swap(int option);
  void letHerChoose();
  void walkOff(const Vector3& cup);
  void lift(const Vector3& place);

  Rules rules;
  int& state;
  Tweener tweener;
  std::array<Vector3, 3> cups;
  std::array<int, 3> cupOrder{0, 1, 2};  // which of them stands left, in the middle and right
  int goldCup = 0;                       // the one with the coin
  Vector3 coin;
  bool showGold = false;
  int cupsfps = 1000;  // ms until the next step
  int cupGameTimer = 0, cupGameCounter = 0;
};
