#pragma once

#include "framework/Tweener.h"
#include "framework/Values.h"

class SpriteBatch;

// A ray that follows somebody. It charges unseen for a second, shoots out, scorches the ground where it ends,
// and is over after three and a half seconds. Whoever has it counts its age.
class Beam {
 public:
  static constexpr int Charged = 1000, Over = 3500;

  Beam();

  bool isOut() const { return age > Charged; }
  bool hurts() const { return age > 1200 && age < Over; }  // a moment later than it is seen
  // A step of its end towards that place. True when it buzzes.
  bool follow(Vector2 from, Vector2 to, int ms);
  bool drawIn();  // true when nothing is left
  void goOut() { age = length = 0; }

  // `width` is that of its thinnest moment.
  void Draw(SpriteBatch&, Vector2 from, float width, float depth) const;
  void Draw_Lights(SpriteBatch&, Vector2 from, float width) const;

  int age = 0;  // ms; 0: there is none
  Vector2 end;
  Tweener tweener;  // its width

 private:
  void touchGround();
  void draw(SpriteBatch&, Vector2 from, float width, float depth, bool light) const;

  int length = 0, wanted = 0;
  float rotation = 0, pulse = 0;
  int buzzTimer = 0;
  bool scorches = false;  // every other time
};
