#pragma once

#include "core/scenes/CutScene.h"
#include "core/things/KindName.h"

// A game in a tent: one target after another, and a prize for whoever gets them all.
class TentGame : public CutScene {
 public:
  void StartGame();
  void Update(GameTime) override;

  void countDestroyed() { countHit(); }
  void countBlocked() { countHit(); }

 protected:
  struct Rules {
    KindName thing;  // what comes into the tent in the game, and goes before the next one
    int targets;
    int interval;              // ms from one to the next
    int host, won, lost;       // what the worker says before the game and after it, by number
    bool waitsForLast = true;  // for a while, until none of the things is left
  };
  explicit TentGame(const Rules& rules) : rules(rules) {}

  virtual void nextTarget() = 0;
  // What else happens, by the time since the last target.
  virtual void meanwhile(int ms) { (void)ms; }
  // One of so many places by chance, but not where the last one was, or the last two.
  int newSpot(int spots, int avoided);

  static void placeBase(Vector2 at);  // the stand of a dummy

  int step = 0;  // targets of this game, and the steps after them

 private:
  void countHit();
  static void letTalk(bool);
  bool isOver() const;
  void end();

  Rules rules;
  int dummyTimer = 0;  // ms since the last step; 0: nobody plays
  int Total = 0;       // targets she got
  int dummySpot = 0, prevDummySpot = 0;
};
