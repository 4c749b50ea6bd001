#pragma once

#include "core/things/Enemy.h"

class LevelObject;

// The base of the great fights. A boss goes on while somebody speaks, cannot be beaten too early, and does
// not vanish at once when it is: it bursts for a while, and leaves something behind.
class Boss : public Enemy {
 public:
  bool fightsDuringTalk() const override { return true; }
  Rectangle GetRectangle() const override;  // nowhere once it is beaten: it neither hurts nor is hit
  void Die() override;                      // the end begins, and the music fades

 protected:
  // Loads the sheet "Sprites/Bosses/" + name.
  Boss(std::string name, Vector3 at);

  bool isBeaten() const { return ExplodingTimer > 0; }
  // Which of its last pictures is seen: it goes down step by step, and stays down until it bursts.
  int lastPose(int count, int each = 20) const;
  void beginEnd() {
    if (!isBeaten()) ExplodingTimer = 1;
  }

  // It stands in a light of its own, which sets it off from a dark floor.
  void drawGlow(SpriteBatch&, Color) const;

  // What it leaves behind, in the order of their sheet.
  enum class Keepsake {
    None,
    CaptainsHat,
    MatesHat,
    EyePatch,
    TopHat,
    Napkin,
    LampLid,
    Teeth,
    Glasses,
    Horn
  };

  // Where it bursts, from its middle, and for how many updates.
  struct End {
    Keepsake leaves = Keepsake::None;
    float lasts = 8;
    int across = 52;
    int lowest = -16, highest = 71;
    int before = 0;
    int wings = 0;  // spread to each side, which the last cloud hides, too
    int updates = 101;
    int clears = 0;   // the last of them, in which its cloud clears before the reward shines
    Vector3 chest{};  // where that will stand, if it comes so late
    float shake = 8;
  };
  void explode(GameTime, const End&);  // one update of a beaten boss, which sinks to the ground
  virtual float& height() { return Position.Y; }
  virtual void falls() {}         // right after it has been beaten: what it does and has called ends, too
  virtual void leavesReward() {}  // it is gone

  void dismissOthers();  // whoever else fights
  LevelObject& dropChest(Vector3 at, int contents, bool opensGates);

  // Of a fight that has lasted less than `limit` milliseconds: health at `floor` or below returns to `refill`
  // and up to `spread` - 1 more.
  void outlast(int limit, int floor, int refill, int spread = 1);

  int ExplodingTimer = 0;  // updates since it was beaten
  bool isGone = false;     // and out of sight
  int fightTimer = 0;      // ms since the fight has begun

 private:
  void goesUp(Vector3 heart, const End&);
};
