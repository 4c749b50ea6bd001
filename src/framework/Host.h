#pragma once

#include "framework/Content.h"
#include "framework/Values.h"

// The base of Game1, which GameHost drives.
class SpriteGame {
 public:
  virtual ~SpriteGame() = default;
  virtual void Initialize() {}
  virtual void LoadContent() {}
  virtual void Update(GameTime) {}
  virtual void Draw(GameTime) {}

  bool IsActive() const { return active; }

  ContentManager Content;
  bool active = true;
};

// Drives a game: updates of 17 ms each, and one picture a frame.
class GameHost {
 public:
  explicit GameHost(SpriteGame&);  // initialises it and loads its content

  // One frame that took so many seconds.
  void frame(float seconds);
  // The frame's single steps, for tests that need no picture each time.
  void update(int count = 1);
  void draw(float seconds = 1 / 60.f);
  // Frames at 60 Hz until the player closes the window.
  void run();

  // How many updates make up for a frame of that length: 1 to 60.
  static int updatesIn(float seconds);
  static int currentGameLoopItr;  // which update of its frame runs: 0 for the first

 private:
  SpriteGame& game;
};
