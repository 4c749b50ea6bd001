#pragma once

#include "framework/List.h"
#include "framework/Ref.h"
#include "framework/Tweener.h"
#include "framework/Values.h"
#include "state/Game1.h"

class SpriteBatch;
struct DrawCall;

// Everything shot or thrown. Its class decides whom it hurts: the heroine's missiles call EnemyCollision and
// LevelObjectCollision from their update, hostile ones PlayerCollision.
class Projectile : public Counted {
 public:
  Projectile();
  virtual ~Projectile() = default;

  virtual void Update(GameTime);  // one step with its walls
  virtual void Draw(SpriteBatch&) {}
  virtual void Draw_Lights(SpriteBatch&) {}

  virtual void CollisionX();
  virtual void CollisionZ();
  virtual void Stop();
  virtual void PlayerCollision(int power);
  virtual void EnemyCollision(Rectangle box);
  virtual void LevelObjectCollision(Rectangle box);
  virtual void Die() {}

  virtual Rectangle GetRectangle() const;
  Rectangle seen() const;  // that, and up to where it is seen to fly
  virtual Vector3 GetVelocityToPlayer(float force) const;
  virtual float GetRotationToPlayer() const;
  virtual void VelocityToZero(float speed);
  // In a circle, where the game's own scatters in an oval.
  static Vector3 GetRandomVelocity(int min, int max, int ymin, int ymax);
  void bounce(float scaleTo, float time, int repeat, bool infinite = false);
  void resetScale() { Scale = 4; }

  // What goes on while somebody talks: the heroine's own missiles.
  virtual bool fliesDuringTalk() const { return false; }
  // Beyond the level's edge it is gone, unless it comes back by itself.
  virtual bool diesOutside(bool duringTalk) const {
    (void)duringTalk;
    return true;
  }

  // Grass, coins and the like don't stop it.
  virtual bool fliesOverSmallThings() const { return false; }

  Tweener tweener;
  Vector3 Position, StartPosition, Velocity;
  Point Size;  // the box's width and depth in art pixels
  float Rotation = 0;
  int AttackPower = 1, Health = 1, Row = 0, Frame = 0;
  float Timer = 0, Alpha = 1;
  bool Alive = true, Stopped = false;
  float Scale = 4;
  int Direction = 0, IgnoreCollision = 0;
  bool OnFire = false;
  SpriteEffects Se = SpriteEffects::None;
  float Zdepth;

 protected:
  static float quarterTurnTo(Vector3 way);  // from up; any step aside counts as going sideways
  void collide(Axis);
  void endAtLevelsEdge();                                       // others may fly a little beyond it
  void drawShadow(SpriteBatch&, const DrawCall& shadow) const;  // none in the open air
};

// The first shot of that class that is in the air, or null.
template <class Shot>
Shot* flying() {
  for (const Ref<Projectile>& shot : Game1::Projectiles) {
    if (auto* found = dynamic_cast<Shot*>(shot.operator->()); found && found->Alive) return found;
  }
  return nullptr;
}
