#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "state/Globaler.h"

namespace {

// The town of the dead has a guard, until he has met a ghost that he likes.
class CS_DarkTown final : public CutScene {
 public:
  CS_DarkTown() {
    if (objective() >= Globaler::dark_learnSong) withGuard([](LevelObject& guard) { guard.Alive = false; });
  }

  void MoveGuardGhost() {
    Game1::Globals->reach(Globaler::dark_learnSong);
    withGuard([](LevelObject& guard) {
      spawn<SmokePuff>(guard.Position + Vector3{0, 32, 0}, 6.f, 6.f, true);
      Game1::makeParticleExplosion(guard.Position, Color::White, 10, 5, 0.25f);
      Game1::Camera->Shake(12, 0.98f);
      guard.Alive = false;
    });
  }

 private:
  template <class Change>
  static void withGuard(Change change) {
    eachThing("NPC_2", [&](LevelObject& person) {
      if (person.Position == Vector3{1344, 0, 2264}) change(person);
    });
  }
};

SCENE(CS_DarkTown);

}  // namespace

SCENE_STEP(CS_DarkTown, MoveGuardGhost);
