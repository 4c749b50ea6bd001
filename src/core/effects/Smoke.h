#pragma once

#include "core/effects/Particle.h"

// A puff of smoke: something appears, vanishes or dies.
class SmokePuff final : public Particle {
 public:
  SmokePuff(Vector3 at, float scale = 4, float scaleTo = 4, bool playSound = false);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool playsAtGameOver() const override { return true; }
};

// The small puff of a shot that breaks.
class SmokePuffSmall final : public Particle {
 public:
  explicit SmokePuffSmall(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// A puff of one of several shapes, in any of three colours.
class SmokePuff2 final : public Particle {
 public:
  SmokePuff2(Vector3 at, int row, int colour, float scale);  // 1 is black, 2 to 5 are red, others white
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// The dark burst in which dark things come and go.
class BlackSmokeA final : public Particle {
 public:
  BlackSmokeA(Vector3 at, float scale, bool addSmoke);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  bool addSmoke;
};

// Smoke that rises: for two seconds each way, or freely until it has thinned out.
class P_WhiteSmoke final : public Particle {
 public:
  enum Colours { White, Green, Black };

  P_WhiteSmoke(Vector3 at, Vector3 velocity, int colour, bool timed);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  void shrinks();
  void fades();

  float playSpeed = 2;
  int fps = 0;
  float startZ;
  bool timed;
};

// A thin thread of smoke.
class P_RexSmoke final : public Particle {
 public:
  P_RexSmoke(Vector3 at, Vector3 velocity, int frameTime = 80);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  int frameTime;
};

// A flame that drifts one way: 0 up, 1 right, 2 down, 3 left. With any other number it keeps its speed.
class P_Fire final : public Particle {
 public:
  P_Fire(Vector3 at, Vector3 velocity, int direction = 0);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;

  bool glows = true;  // not where so many burn that they would outshine each other

 private:
  void steer(float slow);
  void draw(SpriteBatch&, int sheetY, Color, float depth) const;

  int direction;
};

// What trails behind a ball of magic.
class P_FirePurple final : public Particle {
 public:
  P_FirePurple(Vector3 at, Vector3 velocity);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// A glowing piece that is thrown out of a fire.
class P_Ember final : public Particle {
 public:
  P_Ember(Vector3 at, Vector3 velocity);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// Of a flame that rises from a steady fire.
Vector3 flameSpeed();
// Two flames and an ember of something that burns, each somewhere between these corners.
void blaze(Vector3 from, Vector3 to);
// The end of a creature of fire.
void burstIntoFlames(Vector3 at, int flames);
void shedFlames(Vector3 at, int flames, int aside = 28, int highest = 48);

// The burner of a balloon.
class CampFire final : public Particle {
 public:
  explicit CampFire(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool livesOffScreen() const override { return true; }
};
