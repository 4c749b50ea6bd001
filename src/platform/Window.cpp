#include "platform/Window.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <string_view>
#include <utility>

#include "platform/Picture.h"

namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool isOnScreen = false, fillsScreen = false, mustClose = false;
double frameDue = 0, lastFrame = 0;  // in ticks; 0 before the first frame

// What a machine without a screen needs to draw. Whoever has set one of these means it.
void drawOffScreen() {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
  setenv("GALLIUM_DRIVER", "llvmpipe", 0);
}

bool failed(const char* reason) {
  const std::string text = std::string("Kestrelmoor 2 cannot open its window: ") + reason;
  Window::close();
  Window::complain(text);
  return false;
}

// Between the desktop's bars, with a title bar of its own.
bool hasRoom(int width, int height) {
  constexpr int TitleBar = 40;
  SDL_Rect room;
  return SDL_GetDisplayUsableBounds(0, &room) != 0 || (width <= room.w && height + TitleBar <= room.h);
}

bool switchesFullScreen(const SDL_Event& event) {
  if (event.type != SDL_KEYDOWN) return false;
  const SDL_Keysym& key = event.key.keysym;
  return key.sym == SDLK_F11 || ((key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER) && key.mod & KMOD_ALT);
}

}  // namespace

bool Window::open(const char* title, Kind kind, int width, int height) {
  if (window) return true;
  isOnScreen = kind == OnScreen;
  if (kind == OffScreen) drawOffScreen();
  // By this name the desktop finds the game's entry in its menu.
  for (const char* name : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"})
    setenv(name, "kestrelmoor", 0);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return failed(SDL_GetError());
  // Where there is no screen, SDL draws for nobody without saying so.
  if (kind == OnScreen && !std::getenv("SDL_VIDEODRIVER") &&
      SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
    return failed("there is no display. Start it from a desktop session.");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  // With a depth buffer or other colours, a driver without a graphics card leaves its quick way to draw.
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  for (auto colour : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) SDL_GL_SetAttribute(colour, 8);
  Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  if (isOnScreen && !hasRoom(width, height)) flags |= SDL_WINDOW_MAXIMIZED;  // the desktop knows what is left
  window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!window) return failed(SDL_GetError());
  context = SDL_GL_CreateContext(window);
  if (!context) return failed(SDL_GetError());
  SDL_SetWindowMinimumSize(window, StartWidth / 4, StartHeight / 4);
  SDL_ShowCursor(SDL_DISABLE);
  SDL_StopTextInput();  // an input method would keep the letter keys for itself
  SDL_GL_SetSwapInterval(kind == OnScreen ? 1 : 0);
  setFullScreen(fillsScreen);
  return true;
}

void Window::close() {
  if (context) SDL_GL_DeleteContext(context);
  if (window) SDL_DestroyWindow(window);
  context = nullptr;
  window = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::setIcon(const Picture& icon) {
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(icon.pixels.data()), icon.width,
                                         icon.height, 32, 4 * icon.width, SDL_PIXELFORMAT_RGBA32);
  if (window && surface) SDL_SetWindowIcon(window, surface);
  SDL_FreeSurface(surface);
}

void Window::complain(const std::string& text) {
  std::fprintf(stderr, "%s\n", text.c_str());
  if (std::getenv("XDG_CURRENT_DESKTOP") && !isatty(STDIN_FILENO) && !isatty(STDERR_FILENO))
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Kestrelmoor 2", text.c_str(), nullptr);
}

bool Window::listen(void (*event)(const SDL_Event&)) {
  SDL_Event happened;
  while (SDL_PollEvent(&happened)) {
    if (happened.type == SDL_QUIT) askToClose();
    if (!switchesFullScreen(happened))
      event(happened);
    else if (!happened.key.repeat)
      setFullScreen(!fillsScreen);
  }
  return !mustClose;
}

void Window::askToClose() { mustClose = true; }

void Window::show() { SDL_GL_SwapWindow(window); }

float Window::pace() {
  static const double ticks = double(SDL_GetPerformanceFrequency()), frame = ticks / 60;
  double now = double(SDL_GetPerformanceCounter());
  if (lastFrame == 0) frameDue = lastFrame = now;
  // Frames are due at even times, so one that is a little late does not delay those after it. What was missed
  // whole is not caught up with: the game makes more steps in such a frame.
  frameDue += frame * std::max(1.0, std::floor((now - frameDue) / frame));
  for (; now < frameDue; now = double(SDL_GetPerformanceCounter())) {
    SDL_Delay(frameDue - now > ticks / 500 ? 1 : 0);  // sleeping is only good to a millisecond or two
  }
  // A picture stays on the screen for whole sixtieths, round which the measured time trembles. Whoever counts
  // them would now and then miss one.
  constexpr double Tremble = 0.1, Hair = 0.01;
  const double frames = (now - std::exchange(lastFrame, now)) / frame, whole = std::ceil(frames);
  return float((whole - frames < Tremble ? whole + Hair : frames) / 60);
}

bool Window::isMinimised() {
  return isOnScreen && window && SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN);
}

void Window::doze() {
  SDL_Delay(100);
  lastFrame = 0;
}

void Window::setFullScreen(bool full) {
  fillsScreen = full;
  if (window && isOnScreen) SDL_SetWindowFullscreen(window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool Window::isFullScreen() { return fillsScreen; }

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
