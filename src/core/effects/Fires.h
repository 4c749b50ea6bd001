#pragma once

#include <array>

#include "core/effects/Particle.h"
#include "framework/Random.h"

class LevelObject;

// A pillar of flame: it glows on the ground until it rises, burns for its time and sinks.
class FirePillar : public Particle {
 public:
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;

 protected:
  FirePillar(Vector3 at, int wait, int duration, bool big);

  virtual void rises() {}
  virtual void leaps() {}  // from its first picture to the second
  virtual void burn(Rectangle area) = 0;
  virtual bool staysLow() const { return false; }

  float glow = 0.5f, glowScale = 5;  // of the warning on the ground
  bool restless = false;             // the flame itself flickers, not only its light

 private:
  int waitTime, duration;
  Vector2 flicker;  // of its light's strength and size
  bool big;
};

// The heroine's: it burns enemies and all that fire changes.
class FireCircle final : public FirePillar {
 public:
  FireCircle(Vector3 at, int wait, float seconds, bool big)
      : FirePillar(at, wait, toInt(seconds * 1000), big) {}

 private:
  void rises() override;
  void burn(Rectangle area) override;
  bool staysLow() const override;
  void kindle(LevelObject&);
};

class Enemy_GroundFire final : public FirePillar {
 public:
  Enemy_GroundFire(Vector3 at, int wait, int duration, bool big);

 private:
  void leaps() override;
  void burn(Rectangle area) override;
};

// A column of flames that shoots up and falls together; it burns nobody.
class GroundFire final : public Particle {
 public:
  explicit GroundFire(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;

  float explosionSpeed = 0.1f;  // seconds a flame takes to fall

 private:
  struct Flame {
    float height = 0, scale = 0;
  };
  void pulse(Flame&);
  void flash(float seconds);
  void collapse();

  std::array<Flame, 5> flames;  // the lowest first
  float flashAlpha = 1, flashScale = 0;
};

// A quick blast that hurts enemies and strikes switches of crystal.
class FireExplosion final : public Particle {
 public:
  explicit FireExplosion(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// The short flash of a torch: it sets alight what it touches.
class PlayerTorch final : public Particle {
 public:
  explicit PlayerTorch(Vector3 at) { Position = at; }
  void Update(GameTime) override;
  void Draw_Lights(SpriteBatch&) override;
};

// A tall flame that never goes out, and burns the enemies that walk into it.
class CampFire2 final : public Particle {
 public:
  explicit CampFire2(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;
  bool livesOffScreen() const override { return true; }

 private:
  Random flicker;  // pictures change nothing in the game
};
