#pragma once

#include "framework/TouchController.h"
#include "framework/Values.h"

class SpriteBatch;

// Either the title or play: the one that is current is updated and drawn.
class GameState {
 public:
  virtual ~GameState() = default;
  virtual void Reset() {}  // a fade has made this state current
  virtual void Update(GameTime) {}
  virtual void Draw(SpriteBatch&) {}
  // The buttons it has use for on a touch screen.
  virtual TouchController::Shown touchControls() const { return TouchController::Everything; }
};
