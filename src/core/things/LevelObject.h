#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/things/KindName.h"
#include "core/world/Cover.h"
#include "framework/Kind.h"
#include "framework/Lifetime.h"
#include "framework/Tweener.h"
#include "framework/Values.h"

class Enemy;
class Player;
class Projectile;
class SpriteBatch;
struct Texture;

// What can hit a placed thing.
enum class WeaponTypes { Sword, Bomb, Arrow, Magic, Grapple, Boomerang };

// What becomes of the heroine's missile that meets a thing: it flies on, it ends, or it strikes and ends.
enum class ShotHit { Passes, Ends, Strikes };

// Everything placed in a level that is neither an enemy nor a light. Its generic fields are also the
// parameters that a level file may set, so each kind gives those it reads in its own way a name.
class LevelObject : public OfLevel {
 public:
  // Loads the sheet "Sprites/LevelObjects/" + name, unless the kind draws nothing of its own.
  explicit LevelObject(std::string name, Vector3 at, bool hasSheet = true);
  virtual ~LevelObject() = default;

  // Called once for a placed thing, after its parameters and what is remembered of it have been applied.
  virtual void Init() {}
  // A parameter that only this kind has; false if it knows no such key or the value is of the wrong form.
  virtual bool setProperty(std::string_view key, std::string_view value);

  virtual void Update(GameTime) {}
  virtual void Draw(SpriteBatch&) {}
  virtual void Draw_Lights(SpriteBatch&) {}
  virtual std::vector<Cover> covers() const { return {}; }  // what of it is so large that it hides others
  virtual std::vector<Cover> coversBombs() const { return covers(); }
  virtual bool isPassedOver() const { return false; }  // by her hook and by what is thrown

  virtual bool stopsEnemies() const { return Enemy_Collidable; }

  // Something that walks has run into this thing: it is put against the nearer face and stops.
  virtual void onCollision(Axis, Player&);
  virtual void onCollision(Axis, Enemy&);
  virtual void onCollision(Axis, LevelObject&);
  virtual void HitSomething() {}
  virtual void WeaponCollision(int damage, WeaponTypes) { (void)damage; }
  virtual ShotHit hitBy(Projectile&) {
    return Breakable && !isPassedOver() ? ShotHit::Strikes : ShotHit::Passes;
  }
  virtual void Burn() {}                   // a flame has reached it
  virtual bool Blowup() { return false; }  // a blast has; true if it is of those that only blasts break
  // When something large comes down on it: whether it goes aside or breaks. Then it is told the place.
  virtual bool givesWay() const { return false; }
  virtual void makeRoom(Vector3 middle) { (void)middle; }
  // The level ends, and is remembered as this leaves it: what was to follow happens now, what was only for a
  // while is over.
  virtual void beLeft() {}

  // For things that move by themselves, right after the step along that axis.
  virtual void CollisionX();
  virtual void CollisionZ();
  virtual void PlayerCollisionX();
  virtual void PlayerCollisionZ();

  virtual Rectangle GetRectangle() const;
  virtual float GetDistanceToPlayer() const;
  virtual bool IsOnScreen() const;
  Vector2 PositionV2() const;
  bool is(KindName kind) const { return Name == kind; }
  bool isOneOf(std::span<const KindName> kinds) const;

  void bounce(float scaleTo, float time, int repeat);
  void scaleThis(float scaleTo, float time, bool fadeOut, int repeat, float delay);

  Tweener tweener;
  Texture* Sprite = nullptr;
  std::string Name;
  Vector3 Position, Velocity;
  Vector3 Size;                 // of the box, in art pixels
  Vector2 Center;               // the point of a frame that stands at the position
  bool TwoDimentional = false;  // the position is the box's top left corner, not its middle
  float Scale = 4, Alpha = 1;
  int Health = 0;
  SpriteEffects Se = SpriteEffects::None;
  float Zdepth;  // below 1: which of two things at the same depth lies in front
  bool Alive = true;
  int Frame = 0, Row = 0, Timer = 0;
  int IDNumber = 0;  // things with the same number belong together
  int SecondID = 0, InitCheckNum = 0;
  bool Collidable = false, Enemy_Collidable = false, Breakable = false;
  bool PlayerSlideOff = true;
  int LastHitNumber = -1;  // the swing that hit last
  bool SaveToMap = true;
  Point TextureOffset, Grid, FrameSize;
  bool OnScreen = true;
  std::vector<int> CollisionInts{1, 17, 19, 21, 22, 25, 27, 31, 37, 40};  // ground that stops this thing

 protected:
  // Adds to Timer; past the limit it starts anew and the next frame is due.
  bool frameIsOver(int ms, int limit);
  // For what stands on the ground, or drowns on it. It may lie a little behind its own row.
  float depthOnGround(float behind = 0) const;
  void moveOutOfWalls(Axis);
  bool leavesRoof(Axis) const;  // with its next step
  void moveOutOfPlayer(Axis);
};

// OBJECT_KIND(WoodPost); as the last line of a kind's file lets levels place it by name.
#define OBJECT_KIND(Class) KIND(LevelObject, Class, Vector3)
