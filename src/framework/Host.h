#pragma once

#include <optional>

#include "framework/Content.h"
#include "framework/Values.h"
#include "platform/Gpu.h"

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

// Drives a game: updates that count 17 ms each, and one picture a frame.
class GameHost {
 public:
  explicit GameHost(SpriteGame&);  // initialises the game and loads its content

  void run();                  // frames at 60 Hz until the window is closed; none while it is minimised
  void frame(float seconds);   // one that follows so long after the last
  void update(int count = 1);  // the updates of a frame
  void draw(float seconds = 1 / 60.f);  // its picture, which needs an open window

  // How many updates make up for a frame of that length: 1 to 60.
  static int updatesIn(float seconds);
  static int currentGameLoopItr;  // which update of its frame runs, from 0

 private:
  SpriteGame& game;
  std::optional<Gpu> gpu;
};
