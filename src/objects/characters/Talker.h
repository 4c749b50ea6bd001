#pragma once

#include "core/things/Breath.h"
#include "core/things/LevelObject.h"

// Somebody to talk to: the townsfolk share how they stand, turn to her and speak.
class Talker : public LevelObject {
 public:
  bool has(int talk) const { return linePointer == talk; }
  void watchHer(int ms) { playerInWayTimer = ms; }

  std::vector<Cover> coversBombs() const override;
  bool stopsEnemies() const override;
  using LevelObject::onCollision;
  void onCollision(Axis, Enemy&) override;

 protected:
  Talker(std::string name, Vector3 at);

  static Rectangle grown(Rectangle, int by);
  bool isNear() const;  // close enough to talk
  void turnToPlayer();
  void offerTalk() const;
  bool talk();  // if she presses the button
  // Speaks once when she comes near.
  void callOut();
  // Where a key such as "NPC2wayPointPos3X" counts waypoints, and the rest of it.
  static int numberIn(std::string_view& key, std::string_view before);
  void drawPerson(SpriteBatch&, Rectangle cell, Color, float raised = 0) const;
  DrawCall person(Rectangle cell) const;
  void drawPersonsShadow(SpriteBatch&) const;
  Point block() const { return {IDNumber % 16 * 64, IDNumber / 16 * 128}; }  // of the sheet, for this person

  bool hasWords() const { return linePointer > 0; }

  int linePointer = 0;  // what is said; 0 or -1: nothing
  Point proxRadius{200, 200};
  int proxInt = 0;  // what is called out when she comes near; 0: nothing
  int playerInWayTimer = 0;
  Breath breath{Zdepth};
};

// She lowers what she holds up and listens.
void listen(int speaker, int script, Vector3 at);
// At the end of a game she and its host turn to each other. His usual talk tells him from others.
Vector3 faceHost(int talk);               // where he stands
void listenToHost(int talk, int script);  // and he says something else
void hostHops(int talk);                  // for joy at what she has hit
// A person or her horse, whom one can run into.
bool isInTheWay(const LevelObject&);
// The boxes of all of them but the walker himself, and of a scene's actors.
std::vector<Rectangle> othersInTheWay(const LevelObject& walker);
// It lies ahead of her, however far to the side.
bool isFacedByHer(Vector3 spot);
