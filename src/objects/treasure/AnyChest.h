#pragma once

#include "core/things/LevelObject.h"
#include "state/ItemList.h"

class Player;

// What all chests do: they fall into a room, are opened from below, give what their IDNumber says, and stay
// open.
class AnyChest : public LevelObject {
 public:
  void Init() override { placedAt = Position; }
  bool setProperty(std::string_view key, std::string_view value) override;
  void onCollision(Axis, Player&) override;
  void onCollision(Axis, Enemy&) override;
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void beLeft() override;

 protected:
  struct Shape {
    Vector3 size;
    int height;  // of a lid's picture
    Vector2 origin;
    int open, gives;  // frames
    float gravity = 0.4f, fastest = 18, spring = 0.3f;
  };

  AnyChest(std::string name, Vector3 at, const Shape& shape);

  virtual bool isUnderWater() const;
  virtual bool isKeptShut() const;  // something has been pushed onto it
  virtual bool lidMoves() const { return true; }
  virtual float pace() const;  // of lid and fall
  virtual void holdPlayer(Player&);
  virtual void unlock();   // the lid begins to give
  virtual void openLid();  // what it holds comes out
  virtual void giveContents() = 0;
  virtual void openRoom() {}

  void coins(int least, int below, Vector3 from, Vector3 to);
  void fewCoins(int least, int below) { coins(least, below, {-6, 4, 3}, {6, 7, 6}); }
  void manyCoins(int least, int below) { coins(least, below, {-10, 5, 2}, {10, 9, 8}); }
  static void gives(ItemList);

  bool opendoors = false;  // the gates of the room open a second after the lid

 private:
  bool canBeOpened() const;
  void offerToOpen();
  void lift(int ms);
  void fall();
  bool isOverhead() const { return Position.Y > 0 && !hasHit; }

  const Shape& shape;
  Vector3 placedAt;  // by which it is remembered, though it may have fallen since
  bool hasHit = false;
};
