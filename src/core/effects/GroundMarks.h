#pragma once

#include "core/effects/Particle.h"

// What is left on the ground, or comes out of it.

// Where a laser has touched the ground. Neither water nor open air keeps a mark.
void scorchGround(Vector2 at);

// What a laser throws up where it ends: over a pit only sparks.
void throwUpGround(Vector2 at);

// A hole that opens and closes again.
class Pit : public Particle {
 public:
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 protected:
  Pit(Vector3 at, Rectangle cell, float opening);

 private:
  Rectangle cell;
  float opening;  // an update
  bool closes = false;
};

// Dug with the shovel, with the earth beside it.
class ShovelPit final : public Pit {
 public:
  explicit ShovelPit(Vector3 at) : Pit(at, {480, 64, 32, 16}, 0.02f) {}
};

// A grave from which somebody has risen.
class ZombiePit final : public Pit {
 public:
  ZombiePit(Vector3 at, int row) : Pit(at, {480, 16 + 16 * row, 32, 16}, 0.01f) {}
};

// Soot where something has exploded.
class BlastMark final : public Pit {
 public:
  explicit BlastMark(Vector3 at) : Pit(at, {1168, 860, 44, 26}, 0.1f) {}
};

// The hole of something that crawls out, with the earth that it throws up.
class CrawlOutPit final : public Particle {
 public:
  CrawlOutPit(Vector3 at, int frame);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

class GroundBurrow final : public Particle {
 public:
  explicit GroundBurrow(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// What remains of a slime.
class SlimePop final : public Particle {
 public:
  SlimePop(Vector3 at, float scale);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// Sand that shoots up, and hurts her if she stands right there.
class P_SandPillar final : public Particle {
 public:
  explicit P_SandPillar(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  bool inWater;
};

// The next of a line. None breaks out of a wall.
void raiseSandPillar(Vector3 at);

// Unseen, it circles outwards or inwards and leaves black smoke behind.
class SpinParticleControl final : public Particle {
 public:
  SpinParticleControl(Vector3 at, float rotation, float rotationSpeed, float expansion, float radius,
                      int greatest, int smokeTime);
  void Update(GameTime) override;

 private:
  float expansion, radius;
  int greatest, smokeTime;
};
