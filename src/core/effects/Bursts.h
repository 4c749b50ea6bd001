#pragma once

#include "core/effects/Particle.h"

// An explosion that plays the cells of one strip of the shared sheet and is gone.
class SheetBurst : public Particle {
 public:
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 protected:
  struct Look {
    Rectangle cell;  // the first; the others follow to the right
    int cells, frameTime;
    Vector2 origin;
    bool rises = false;  // drawn at its height, not on the ground
  };
  SheetBurst(Look, Vector3 at);
  void grow(int most);  // a little further than it starts, below `most` more

 private:
  Look look;
};

class ExplosionAD_A final : public SheetBurst {
 public:
  explicit ExplosionAD_A(Vector3 at);
};
class ExplosionAD_B final : public SheetBurst {
 public:
  explicit ExplosionAD_B(Vector3 at);
};
class GooExplode final : public SheetBurst {
 public:
  explicit GooExplode(Vector3 at);
};
class GooPuff final : public SheetBurst {
 public:
  explicit GooPuff(Vector3 at);
};
class WhiteCircleExplosion final : public SheetBurst {
 public:
  explicit WhiteCircleExplosion(Vector3 at);
};
// Bursts of fire from large to small; the small ones throw embers up, or along the ground.
class WeirdFireExplosion_L final : public SheetBurst {
 public:
  WeirdFireExplosion_L(Vector3 at, float scale);
};
class WeirdFireExplosion_M final : public SheetBurst {
 public:
  WeirdFireExplosion_M(Vector3 at, float scale);
};
class WeirdFireExplosion_S final : public SheetBurst {
 public:
  WeirdFireExplosion_S(Vector3 at, float scale);
};
class WeirdFireExplosion_SM final : public SheetBurst {
 public:
  WeirdFireExplosion_SM(Vector3 at, float scale);
};
// The flash of a sword.
class SwordBlast final : public SheetBurst {
 public:
  SwordBlast(Vector3 at, float rotation);
};
// A dark one, which may throw out smoke.
class BlackSmokeB final : public SheetBurst {
 public:
  BlackSmokeB(Vector3 at, bool addSmoke);
  void Update(GameTime) override;

 private:
  bool addSmoke;
};

// A white rectangle that spreads over the ground as it fades.
class GroundWave : public Particle {
 public:
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 protected:
  GroundWave(Vector3 at, float width, float height, float depth);
};

class Shockwave final : public GroundWave {
 public:
  Shockwave(Vector3 at, float delay, int scaleTarget, int repeat);
};
// In any proportion.
class T_Shockwave final : public GroundWave {
 public:
  T_Shockwave(Vector3 at, float width, float height, int scaleTarget, float delay, int repeat);
};
// With a border only that is drawn.
class T_Shockwave2 final : public GroundWave {
 public:
  T_Shockwave2(Vector3 at, float width, float height, int border, float startScale, float endScale,
               float seconds, float delay, int repeat);
  void Draw(SpriteBatch&) override;

 private:
  int borderWidth;
};

// Where a blow has gone home, or her hook has bitten. It also shines in the dark.
class BlowStar final : public Particle {
 public:
  explicit BlowStar(Vector3 at) : Particle(1) {
    Position = at;
    Zdepth = 16;
  }
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;
};

// A star over the head of somebody who is dazed.
class P_DazedStar final : public Particle {
 public:
  explicit P_DazedStar(Vector3 at) { Position = at; }
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};
