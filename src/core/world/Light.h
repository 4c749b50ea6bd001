#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/Lifetime.h"
#include "framework/Tweener.h"
#include "framework/Values.h"

class SpriteBatch;
struct Texture;

// A glow in the light map. It plays its frames, or breathes between two opacities if those differ.
class Light : public OfLevel {
 public:
  void Update(GameTime);
  void Draw(SpriteBatch&);

  Tweener tweener;
  bool saveToMap = true;
  Texture* sprite = nullptr;
  Vector2 position;  // of its top left corner at scale 4
  int width = 0, height = 0;
  float scale = 4, scaleY = 4;
  bool locked = false;  // a scene holds its opacity
  int totalFrames = 0;
  float fps = 0;
  float animationTimer = 0, lightTimer = 0;
  int frame = 0, startFrame = 0;
  bool pingPong = false, isPonging = false, startRandom = false;
  int flickerPercent = 0;
  float flickerTimer = 0;  // dark for so long
  bool flipHorizontally = false, flipVertically = false;
  float rotation = 0, rotationSpeed = 0;  // in degrees
  bool doesRotate = false;
  std::vector<int> frameOrder{1};  // counts from three entries on
  int intensity = 1;               // so many times on top of itself
  Color colour{255, 255, 255};
  float opacity = 255;
  int minOpacity = 255, maxOpacity = 255;
  float fadeInSpeed = 0.5f, fadeOutSpeed = 0.5f;
  int pauseOn = 0, pauseOff = 0;
  bool on = true;
  int fading = 0;  // 1 towards maxOpacity, -1 towards minOpacity
  std::string name = "wrongsies";
  Point texture_offset;

 private:
  void playFrames(int ms);
  void breathe(int ms);
};

struct LightTypes {
  static Light* ReturnTile(std::string_view type);
};
