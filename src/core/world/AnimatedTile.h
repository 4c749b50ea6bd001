#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/world/Cover.h"
#include "framework/Lifetime.h"
#include "framework/Values.h"

class SpriteBatch;
struct Texture;

// A piece of scenery with a sheet of its own: a tree, a torch, a carpet, a shadow.
class AnimTile : public OfLevel {
 public:
  void Update(GameTime);
  void Draw(SpriteBatch&);
  Rectangle solidBox() const;  // in the world; counts only while the tile is collidable
  Cover cover() const;

  std::string name = "tree-48x54";  // of the sheet, with the size of a frame and the number of frames
  Texture* sprite = nullptr;
  Vector2 position;  // of the frame's top left corner
  Point offset;      // from there to the solid box, in art pixels
  Vector2 center;    // what it turns around, and where it stands among other things
  int width = 0, height = 0;
  int collWidth = 0, collHeight = 0;
  bool collidable = false;
  float zDepth = 11, additionalZdepth = 0;
  int totalFrames = 0;
  float fps = 0;
  float timer = 0;
  int frame = 0;
  bool pingPong = false, isPonging = false;
  int flickerPercent = 0;
  bool doesRotate = false;
  float rotation = 0, rotationSpeed = 0;  // in degrees
  bool flipHorizontally = false, flipVertically = false;
  bool hides = false;              // whoever is behind it, who else would shine through
  bool flows = false;              // water that sweeps away who falls in
  bool sunken = false;             // it lies deep in a pit, below whoever falls in
  bool floats = false;             // it bobs on the tide, and lies still when that is out
  std::vector<int> frameOrder{0};  // counts from three entries on
  int dim = 0;                     // up to 255: black
  float opacity = 1;
  float scale = 4, scaleY = 4;
  bool saveToMap = true;
  bool Alive = true;
  Point texture_offset;
};

struct AnimationsTypes {
  // A tile with its sheet and with what is known of it: its solid base, its feet, how it moves.
  static AnimTile* ReturnTile(std::string_view type);
};
