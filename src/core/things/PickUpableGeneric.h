#pragma once

#include "core/things/LevelObject.h"

// What the heroine can lift over her head, carry and throw: pots and crates by their Row, and the base of all
// other such things.
class PickUpableGeneric : public LevelObject {
 public:
  explicit PickUpableGeneric(Vector3 at) : PickUpableGeneric("PickUpableGeneric", at) {}

  void Init() override { startPosition = Position; }
  bool setProperty(std::string_view key, std::string_view value) override;
  void onCollision(Axis, Player&) override;
  void CollisionX() override;
  void CollisionZ() override;
  void WeaponCollision(int damage, WeaponTypes) override;
  void Burn() override;
  bool givesWay() const override;
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Break();
  virtual float besideHer() const { return 0; }  // as a share of how far it is from her when she faces aside
  bool isPot() const { return is("PickUpableGeneric") && (Row < 3 || Row == 10 || Row == 11); }
  bool isPotOrKeg() const { return isPot() || (is("PickUpableGeneric") && Row == Barrel); }

  bool Stopped = true;  // it lies still
  bool PickedUp = false;
  bool CollWithPlayer = false;  // thrown at her: it hurts her once
  float overHead = 0;           // how much higher it is shown: it comes down in flight

 protected:
  // Where she holds it at one step of lifting: beside her, above or below her on the screen, over the ground.
  struct Step {
    float aside, up, down, height;
  };

  PickUpableGeneric(std::string name, Vector3 at);
  void beHeld(const Step&, float behind = 0);
  void beCarried(float behind);  // up from the ground, beside her and over her head, step by step
  void sink();
  // Where its picture stands. She is taller than a throw is high: it lies on her hands, and comes down to its
  // height in flight.
  Vector2 shownAt() const;
  void comeDown();
  bool isInOpenAir() const;  // where nothing throws a shadow
  // Over a ledge it comes down past the cliff, and is that much higher above the ground below.
  void passLedge();
  // A roof has a parapet, and only what is thrown over it falls.
  bool meetsParapet(Axis axis) const { return Position.Y < 40 && leavesRoof(axis); }
  bool isAboveAll() const { return drop > 0 && Position.Y >= 90; }  // still, on its way down from there

  bool fallinginpit = false;
  float drop = 0;  // the height of the ledge that it has come over

 private:
  enum Kinds { Boulder = 3, Barrel = 5, TentBall = 6, Cup = 7, Rock = 23, Shell = 25 };

  bool isOverPit() const;
  bool isUnderWater() const;
  bool isOnBridge() const;
  void fallFromCeiling();
  void lie();
  void fly();
  void stepAlong(Axis);
  void hitPlayer(Axis);
  void land();
  void goDown();
  void fallDown();
  void goUnder();
  void hitOthers();
  bool hits(const LevelObject&) const;
  Rectangle core() const;
  void collide(Axis);
  void throwDebris();
  void dropSomething();

  static constexpr int FootRow = 28;        // of its picture
  static constexpr int HighestLedge = 168;  // she hops no further
  static constexpr float LiftSpeed = 8;

  Vector3 startPosition;   // by which it is remembered
  float burstBelow = 0;    // how much further down the screen it is seen to break
  float ceilingY = 0;      // how far it has still to fall into the room
  float sunk = 0;          // how many rows of its picture the water hides
  bool permanent = false;  // broken once, it never returns
  bool festivalCup = false;
  int dropSpecific = 0;  // 1: always a heart for whoever needs one
  int changeTimer = 0;   // how long a curled animal has been left alone
};

// Something that is there only while she holds it is over her head already: a seed, a statue, the ball.
void putInHerHands(int row);

// What runs or flies through there breaks the pots and kegs that stand in its way; true if there were any.
bool breakPots(Rectangle);
