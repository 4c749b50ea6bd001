#pragma once

#include <climits>
#include <string>
#include <string_view>
#include <vector>

#include "core/things/Entity.h"
#include "core/things/KindName.h"
#include "framework/Kind.h"
#include "framework/Lifetime.h"
#include "framework/SpriteBatch.h"
#include "framework/Tweener.h"

class GrappleHook;
class LevelObject;
class SpriteBatch;
struct Texture;

// The base of all that fights the heroine. A kind's Update runs its state machine and ends in endUpdate.
class Enemy : public Entity, public OfLevel {
 public:
  // Loads the sheet "Sprites/Enemies/" + name, or from another folder.
  explicit Enemy(std::string name, Vector3 at, std::string_view folder = "Enemies");

  virtual void Init() {}
  virtual bool setProperty(std::string_view key, std::string_view value);
  virtual void Draw_Lights(SpriteBatch&) {}

  // The sword: at most one hit a swing.
  virtual void WeaponCollision(Vector3 from, int damage, float force);
  // Any other hit. Without force there is no knock-back, without damage only that.
  virtual void DamageMe(Vector3 from, int damage, float force);
  // Blasts and fire, which also reach what is in the air.
  virtual void UnavoidableDamage(Vector3 from, int damage, float force);
  virtual void Burn() {}  // her torch has reached it
  virtual void Die();
  virtual bool CanAttack() { return true; }
  virtual bool isInReach() { return CanAttack(); }  // of blows, shots and what seeks its way to an enemy
  bool isHit(Rectangle body, Rectangle weapon);
  virtual void letThrough() {}  // a weapon has met it while it can't be attacked
  // Bosses do not wait until somebody has finished speaking.
  virtual bool fightsDuringTalk() const { return false; }
  // Nor do those who have a part in a scene until it lets the heroine go.
  virtual bool actsInScenes() const { return fightsDuringTalk(); }
  virtual void drag(Vector3 step);  // the hook brings it
  virtual void FinishGrapplePull();
  // Scenes hold enemies back and let them go.
  virtual void Hold() {}
  virtual void release(int delayMs) { (void)delayMs; }
  virtual void StartFight() {}  // of those who wait while a scene presents them

  virtual void PlayerCollision(Axis, int damage);
  virtual void EnemyCollision(Axis, Enemy&);
  virtual void CollisionX();
  virtual void CollisionZ();
  virtual void LevelObjectColl(Axis);
  virtual void PlayerCollisionX();
  virtual void PlayerCollisionZ();
  virtual void CollisionPlayer();  // this enemy has touched the heroine
  virtual void HitSomething();     // anything has stopped it

  virtual void VelocityToZero(float speed);
  virtual void DamageVelocityToZero(float speed);
  virtual void PositionPlusVelocities(float brake);
  virtual void BaseUpdate(int ms, int attackMs);  // hurt time, blinking, stars, death

  Rectangle GetRectangle() const override;
  Rectangle GetBody() const;  // that, and half its height above: what flies at this height hits it
  Rectangle GetAttackRectangle() const;
  bool hasRoom(Rectangle) const override;
  virtual int GetDistanceToPlayer() const;
  virtual float GetRotationToPlayer() const;
  virtual float GetNewRotation();
  virtual Vector3 GetNewVelocity(float force);
  virtual Vector3 GetVelocityToPlayer(float force, int offsetX = 0, int offsetZ = 0) const;
  int DistanceTo(Vector3) const;
  bool is(KindName kind) const { return Name == kind; }
  bool isStoppedBy(int code) const;  // such ground
  // The hook brings it through the air, over water or a pit, to ground on which it can stand.
  bool isCarriedOver() const;

  virtual void bounce(float scaleTo, float time, int repeat);
  void jump(int height, float duration);
  virtual void comeFromDarkness();  // in a burst of smoke, out of which its whole figure steps
  void appear(int ms);              // so much later, be it that somebody speaks
  bool isShown() const { return hiddenFor == 0; }

  Tweener tweener;
  Tweener lasting;  // hops and all that never ends, which a bounce must not cut short
  std::string Name;
  Texture* Sprite = nullptr;
  Vector3 StartPosition;
  int AttackTimer = 0, SecondTimer = 0;
  Point AttackRadius{400, 300};  // X: how near its home and the heroine count as near
  bool DieOnce = false, SaveToMap = true;
  Point TextureOffset;  // to the pictures of a changed body, or from another side
  bool stopsAtScenery = true;
  bool passesHooked = true;  // going sideways it is not stopped by one whom the hook brings
  bool CollWithEnemies = true;
  bool isInFlood = false;        // the tide has caught it, and it may wade ashore
  bool squeezesThrough = false;  // between the others, as long as they don't touch
  std::vector<DrawCall> seen;    // what was drawn of it last
  bool hidesHer = true;          // if it is tall or broad, so that she is seen through it
  int LastHitNumber = 0;         // the swing that hit last
  int DamageOffset = 0;          // from a frame to its hurt copy below
  int ViewOffset = 0;            // from a frame to the same from the front, and on to that from behind
  int DazedTimer = 0, DazedStarTimer = 0, DazedStarFrame = 0;
  std::vector<int> CollisionInts{1, 17, 19, 21, 22, 25, 26, 27, 30, 31, 37, 40, 43, 44, 52};
  int puffOffset = 0;
  float puffScale = 4;
  Point FrameSize;
  Vector2 Center;
  int ChanceToSpawn = 100;
  int GrappleOutcome = 1;  // the hook: 0 passes, 1 pulls it, 2 pulls the heroine, 3 hurts
  int GrapplePause = 0;
  bool swingsAshore = false;  // round her, over whatever is there
  int walksOn = INT_MAX;      // ms at the most, once something has stopped it

 protected:
  enum Drops { Usual, CoinsOnly, None };
  Drops drops = Usual;

  bool timeIsUp(int ms);        // takes from SecondTimer; true below 1
  void showBlow() const;        // and lets it be heard
  void ring(int damage);        // a blow has done it no harm; a touch is silent
  void blink(int ms);           // while it has been hurt
  bool playerInRadius() const;  // both near its home
  bool noticesPlayer() const;   // she is within the rectangle around it
  void turnTo(Vector3 way);     // shows its front or its back, if it has a ViewOffset
  void lookAside(Vector3 way);  // to the left or right
  void faceVelocity();
  void facePlayer();
  bool reaches(Rectangle sweep) const;  // she is in what its blade sweeps, if it looks right
  void pushPlayerOut(Axis) const;
  bool meetsPlayer(Vector3 ahead = {}) const;  // or would so far ahead, where its weapon points
  bool stopAtPlayer();                         // true if it has walked into her
  bool getsNowhere();                          // has hardly moved since this was last asked, a picture ago
  bool standsStill() const { return Velocity.X == 0 && Velocity.Z == 0; }
  static Vector3 anyWay(float speed);
  void march(int direction, float speed);  // for those with a row each for up, aside and down
  void makeWalkDust();
  void makeRunDust(int every, bool kickedBack = false);  // behind it, every so many updates
  // One of a fan of three slime bubbles, counted from 0, out of its mouth.
  void spitBubble(float aim, int count, Vector3 mouth);
  LevelObject& throwBomb(Vector3 velocity);  // it is seen to come from an arm stretched out forwards
  static void clash(Vector3);                // something heavy has hit
  bool fall(float gravity, float fastest);   // true as it lands from a hop
  void endInSmoke(std::string_view cue, float scale, float scaleTo = 4);  // and leaves nothing behind
  bool endInDarkness();                          // the same for dark creatures; false if it has ended before
  void endUpdate(GameTime, float brake = 0.4f);  // faces its way, moves, collides, blinks, dies
  // For those who go into shallow water, in each update: it hides their feet. A flood can catch some.
  void wade(bool inFlood = false);
  void drawBody(SpriteBatch&, float depth);
  void drawCell(SpriteBatch&, Rectangle cell, Vector2 center, float depth);
  void showThrough(SpriteBatch&, const DrawCall& body, const DrawCall& arms = {});  // what hides its body
  void drawShadow(SpriteBatch&, Point cell, Vector2 center, float depth);

 private:
  int hiddenFor = 0;  // milliseconds
  int updatesOfRunning = 0;
  Vector2 wasAt;     // when getsNowhere was last asked
  Vector2 setOutAt;  // when it last chose a way
  int detours = 0;   // so many more before it heads home again
  bool wades = false;
  bool isDragged = false;     // just now
  bool wasOverDepth = false;  // as it was last dragged
  int coveredFor = 0;         // pictures, by scenery
};

// The nearest enemy that can be attacked, farther away than `beyond` and nearer than `within`; only one
// before the heroine, if so asked. Null if there is none.
Enemy* nearestEnemy(Vector3 from, int beyond, int within, bool beforeHer = false);

#define ENEMY_KIND(Class) KIND(Enemy, Class, Vector3)
