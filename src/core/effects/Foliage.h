#pragma once

#include "core/effects/Particle.h"

// What flies off plants that are cut.

// As their leaves or blades follow each other in the sheets.
enum class Plant {
  Bush,
  BerryBush,
  DryBush,
  Brambles,
  MeadowGrass,
  JungleGrass,
  WoodsGrass,
  CanyonGrass,
  Straw
};

// A leaf or a blade. It is thrown up, swings from side to side as it sinks, and lies there for a moment.
class P_Cutting final : public Particle {
 public:
  P_Cutting(Vector3 at, Vector3 velocity, Plant);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  float swing;
};

void throwLeaves(Vector3 at, Plant, int count);
// Its stem or stubble stays until she leaves.
void leaveStump(Vector3 at, Plant, bool isCharred = false);

// A clipping that hops once or twice.
class P_GrassSquare final : public Particle {
 public:
  P_GrassSquare(Vector3 at, Vector3 velocity, Vector3 size, Color colour);
  void Update(GameTime) override;
  void Draw(SpriteBatch& batch) override { drawSpeck(batch, Speck::Spark); }
};

void throwClippings(Vector3 at, Color, int count);
