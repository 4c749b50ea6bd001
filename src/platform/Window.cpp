#include "platform/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <string_view>

namespace {

constexpr int StartWidth = 1280, StartHeight = 720;

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;

// What a machine without a screen needs to draw. Whoever has set one of these means it.
void drawOffScreen() {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
  setenv("GALLIUM_DRIVER", "llvmpipe", 0);
}

bool failed(const char* reason) {
  std::fprintf(stderr, "Kestrelmoor 2 cannot open its window: %s\n", reason);
  Window::close();
  return false;
}

void switchFullScreen() {
  bool full = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
  SDL_SetWindowFullscreen(window, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

}  // namespace

bool Window::open(const char* title, Kind kind) {
  if (kind == OffScreen) drawOffScreen();
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return failed(SDL_GetError());
  // Where there is no screen, SDL draws for nobody without saying so.
  if (kind == OnScreen && !std::getenv("SDL_VIDEODRIVER") &&
      SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
    return failed("there is no display. Start it from a desktop session.");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, StartWidth, StartHeight,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window) return failed(SDL_GetError());
  context = SDL_GL_CreateContext(window);
  if (!context) return failed(SDL_GetError());
  SDL_SetWindowMinimumSize(window, StartWidth / 4, StartHeight / 4);
  SDL_ShowCursor(SDL_DISABLE);
  SDL_GL_SetSwapInterval(kind == OnScreen ? 1 : 0);
  return true;
}

void Window::close() {
  if (context) SDL_GL_DeleteContext(context);
  if (window) SDL_DestroyWindow(window);
  context = nullptr;
  window = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::listen(void (*event)(const SDL_Event&)) {
  SDL_Event happened;
  while (SDL_PollEvent(&happened)) {
    if (happened.type == SDL_QUIT) return false;
    if (happened.type == SDL_KEYDOWN && happened.key.keysym.sym == SDLK_F11 && !happened.key.repeat)
      switchFullScreen();
    else
      event(happened);
  }
  return true;
}

void Window::show() { SDL_GL_SwapWindow(window); }

float Window::pace() {
  static const double ticks = double(SDL_GetPerformanceFrequency()), frame = ticks / 60;
  static double due = double(SDL_GetPerformanceCounter()), last = due;
  double now = double(SDL_GetPerformanceCounter());
  // Frames are due at even times, so one that is a little late does not delay those after it. What was missed
  // whole is not caught up with: the game makes more steps in such a frame.
  due += frame * std::max(1.0, std::floor((now - due) / frame));
  for (; now < due; now = double(SDL_GetPerformanceCounter())) {
    SDL_Delay(due - now > ticks / 500 ? 1 : 0);  // sleeping is only good to a millisecond or two
  }
  float seconds = float((now - last) / ticks);
  last = now;
  return seconds;
}

int Window::width() {
  int width = StartWidth, height;
  if (window) SDL_GL_GetDrawableSize(window, &width, &height);
  return width;
}

int Window::height() {
  int width, height = StartHeight;
  if (window) SDL_GL_GetDrawableSize(window, &width, &height);
  return height;
}

float Window::density() {
  float dots = 0;
  if (window) SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dots, nullptr, nullptr);
  return dots;
}
