#pragma once

#include "core/effects/Particle.h"

// A mote of dust from landings, hits and bursts: it grows, drifts and fades within half a second.
class P_Dust final : public Particle {
 public:
  enum Shape { Any, Square, Circle };

  P_Dust(Vector3 at, Vector3 velocity, Vector3 size, Color colour = Color::White, int shape = Any,
         int zadd = 0);
  void Update(GameTime) override;
  void Draw(SpriteBatch& batch) override { drawSpeck(batch, speck); }
  bool playsAtGameOver() const override { return true; }

 private:
  Speck speck = Speck::Dust;
};

// What somebody who leaps or lunges kicks up behind, from so far to both sides.
void kickUpDust(Vector3 at, Vector3 velocity, int aside);

// Dust from under the feet. Of size 2 it is a billow that a hoof throws back.
class P_DustWalk final : public Particle {
 public:
  P_DustWalk(Vector3 at, Vector3 velocity, Vector3 size, Color colour = Color::White);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// A piece of the ground, with what grows or lies on it. It tumbles.
class P_Clod final : public Particle {
 public:
  P_Clod(Vector3 at, Vector3 velocity, Color soil, Color top, bool isSmall);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  Color top;
};

// One of the eight frames of a gallop: what the hooves throw back, most of it where the hind ones push off.
void kickUpGround(Vector3 horse, Vector3 ahead, int frame);

// A spark of a fuse.
class P_Spark final : public Particle {
 public:
  P_Spark(Vector3 at, Vector3 velocity, Color colour);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// One step of the thin line that a shot draws through the air. It narrows as it fades.
class P_Streak final : public Particle {
 public:
  P_Streak(Vector3 from, Vector3 step);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// A drop that stays where it has fallen.
class P_Blood final : public Particle {
 public:
  using Particle::Particle;
  void Update(GameTime) override;
  void Draw(SpriteBatch& batch) override { drawSpeck(batch, Speck::Drop); }
};

// A cloud of dirt that hangs in the air.
class DirtPuff final : public Particle {
 public:
  explicit DirtPuff(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// A print that her wet feet leave; the frame is the foot. Other prints lie further right in the sheet.
class P_Footprint final : public Particle {
 public:
  P_Footprint(Vector3 at, int frame, float rotation, int startX = 0);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  int startX;
};

// Dust that falls from the ceiling all over the screen when something heavy lands.
class CeilingDust final : public Particle {
 public:
  explicit CeilingDust(Vector3 at) { Position = at; }
  void Update(GameTime) override;
};

class P_CeilingDust final : public Particle {
 public:
  P_CeilingDust(Vector3 at, Vector3 velocity, Vector3 size);
  void Update(GameTime) override;
  void Draw(SpriteBatch& batch) override { drawSpeck(batch, Speck::Dust); }
};
