#pragma once

#include "core/effects/Particle.h"
#include "framework/SpriteBatch.h"

// A bolt from the sky that strikes the same place again and again.
class LightningBolt : public Particle {
 public:
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 protected:
  struct Pictures {
    const Texture* sheet;
    Rectangle first;  // the others lie to its right
    int count;
    Vector2 foot;
  };
  static Pictures wideBolts(int row, float footY);

  LightningBolt(Vector3 at, int strikes, Pictures);
  virtual void strike() = 0;
  void drawBolt(SpriteBatch&, float alpha, float lower = 0) const;

 private:
  Pictures pictures;
  int strikesLeft, wait = 40;  // ms to the next one
};

// The heroine's: the whole picture flashes.
class LightningSpell final : public LightningBolt {
 public:
  explicit LightningSpell(Vector3 at);

 private:
  void strike() override;
};

// A glow warns of it; then every strike shocks her if she stands there.
class HostileBolt : public LightningBolt {
 public:
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&) override;

 protected:
  struct Look {
    Color warning;
    float light;
    float lightLower;  // than the bolt, in pixels of the picture
    int damage;
  };
  HostileBolt(Vector3 at, int warningMs, Pictures, Look);
  virtual void arrive();
  void strike() override;

 private:
  bool isWarning() const { return Timer <= -1; }

  Look look;
};

// The Minotaur King's.
class MKLightning final : public HostileBolt {
 public:
  MKLightning(Vector3 at, int warningMs);

 private:
  static constexpr Color Violet{242, 126, 245};

  void arrive() override;
  void strike() override;
};

// A weaker, purple one.
class Crocus_Lightning final : public HostileBolt {
 public:
  Crocus_Lightning(Vector3 at, int warningMs);

 private:
  void strike() override;
};
