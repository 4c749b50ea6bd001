#pragma once

#include "core/projectiles/Beam.h"
#include "framework/Tweener.h"

// A ray that follows somebody. It charges unseen for a second, shoots out, scorches the ground where it ends,
// and is over after three and a half seconds. Whoever has it counts its age.
class FollowingBeam {
 public:
  static constexpr int Charged = 1000, Over = 3500;

  // As wide as in its thinnest moment.
  explicit FollowingBeam(float width, float longest = 500, Beam::Colours = Beam::Red, float halo = 0);

  void pulse(float seconds) { tweener.Update(seconds); }
  static constexpr Vector2 ToGlass{0, -28};  // from the foot of a mirror, which throws it back

  // A step towards that place. True when it buzzes.
  bool follow(Vector2 from, Vector2 to, int ms);
  // The same after her: it takes aim while it charges, and creeps after her once it burns.
  bool followPlayer(Vector2 from, int ms);
  // The two halves of that, for several beams that buzz as one.
  void chase(Vector2 from);
  bool buzzes(int ms);
  void shrink();
  bool drawIn();  // shrinks, and goes out when nothing is left: true then
  void goOut();
  bool isLongerThan(int units) const { return length > units; }
  float width() const { return beam.width; }
  Vector2 end() const { return aim; }
  bool hurtsPlayer() const { return age < Over && touchesPlayer(); }
  bool touchesPlayer() const;  // counts from a moment after it is seen
  bool crosses(Rectangle box) const { return beam.crosses(box); }
  void endSoon();
  // Hurts her if she is in its way, and then ends. It does so a moment later than it is seen. A mirror shield
  // throws it back.
  void harm(Vector3 from, int damage);
  // It has met her. False if her mirror shield is up.
  static bool strike(Vector3 from, int damage);

  void Draw(SpriteBatch& batch, float depth) const {
    if (isOut()) beam.draw(batch, depth);
  }
  void Draw_Lights(SpriteBatch& batch) const {
    if (isOut()) beam.drawLight(batch);
  }

  int age = 0;          // ms; 0: there is none
  int nearEnough = 16;  // to her, for it to stop creeping

 private:
  bool isOut() const { return age > Charged; }
  void reach(Vector2 from, Vector2 to);
  void touchGround();

  Beam beam;
  Vector2 aim;
  float longest;
  int length = 0;
  int buzzTimer = 0;
  bool scorches = false;  // every other time
  Tweener tweener;        // of its width
};
