/*
 * Runs the game frame by frame: events are heard first, then come the updates, then the picture,
 * and last one step of preparing content.
 */
#include "framework/Host.h"

#include <algorithm>
#include <cmath>

#include "framework/Drawing.h"
#include "framework/Input.h"
#include "framework/Log.h"
#include "framework/Rehearsal.h"
#include "framework/TouchController.h"
#include "platform/Sound.h"
#include "platform/Window.h"

int GameHost::currentGameLoopItr = 0;

GameHost::GameHost(SpriteGame& game) : game(game) {
  game.Initialize();
  game.LoadContent();
}

// A frame of 2 seconds would need 120 updates but gets 60, so the game falls behind rather than
// stalling further.
int GameHost::updatesIn(float seconds) { return std::clamp(toInt(seconds / (1 / 60.f)), 1, 60); }

void GameHost::run() {
  Pad::open();
  if (std::string silence = Sound::open(); !silence.empty()) Logger::LogWarn("no sound: " + silence);
  while (Window::listen(Input::hear)) {
    const bool rests = Window::isMinimised();
    Sound::rest(rests);
    rests ? Window::doze() : frame(Window::pace());
  }
  Sound::close();
}

void GameHost::frame(float seconds) {
  TouchController::frame(seconds);
  update(updatesIn(seconds));
  draw(seconds);
  ContentManager::prepareNext();
}

void GameHost::update(int count) {
  for (currentGameLoopItr = 0; currentGameLoopItr < count; ++currentGameLoopItr) game.Update({});
  // The loop ends one too far; drawing is to find the number of the last update that ran.
  currentGameLoopItr = count - 1;
  Input::endFrame();
}

void GameHost::draw(float seconds) {
  int ms = toInt(std::round(seconds * 1000));
  game.Draw({ms, float(ms) / 1000});
  TouchController::draw();
  // Made at the first picture and not in the constructor, as it needs an open window.
  if (!gpu) Rehearsal::begin(gpu.emplace());
  Drawing::current().replay(*gpu);
  gpu->complete();
  Window::show();
}
