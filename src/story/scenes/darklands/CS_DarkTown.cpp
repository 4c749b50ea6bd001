/*
 * Takes a guard away from one fixed spot. The constructor does it silently if the objective is
 * already dark_learnSong or later, while the step MoveGuardGhost does it in full view, with smoke
 * and a fading ghost in his place. Both find him through withGuard.
 */
#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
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
    withGuard([this](LevelObject& guard) {
      spawn<SmokePuff>(guard.Position, 3.f, 4.f, true);
      Game1::makeParticleExplosion(guard.Position, Color::White, 10, 5, 0.25f);
      Game1::Camera->Shake(12, 0.98f);
      guard.Alive = false;
      thinsOut(guard.Position);
    });
  }

 private:
  // He sways upwards and thins out, until there is only mist.
  void thinsOut(Vector3 at) {
    constexpr float Seconds = 2;
    Puppet* ghost = puppet("npc53", at);
    ghost->showShadow = 0;
    ghost->hasLight = true;
    tweener.tween(ghost, Seconds)
        .to(ghost->myY, 130)
        .to(ghost->Alpha, 0)
        .to(ghost->lightingAlpha, 0)
        .then(this, [ghost] { ghost->play("kill"); });
    // Four passes of half a second, the first and three repeats, fill the same 2 s as the rise.
    // Being an even number, they end at the x where he began.
    tweener.tween(ghost, Seconds / 4).to(ghost->myX, at.X + 20).ease(Ease::SineInOut).repeat(3).reflect();
    tweener.after(0.4f, 0.6f).repeat(3).begins(this, [ghost] {
      spawn<P_WhiteSmoke>(ghost->getPosition(), Vector3{0, 0.5f, 0}, P_WhiteSmoke::White, false).Alpha = 0.6f;
    });
  }

  template <class Change>
  static void withGuard(Change change) {
    // He is told from others of that name by his exact position, so moving him in the map means
    // changing it here too.
    eachThing("NPC_2", [&](LevelObject& person) {
      if (person.Position == Vector3{1344, 0, 2264}) change(person);
    });
  }
};

SCENE(CS_DarkTown);

}  // namespace

SCENE_STEP(CS_DarkTown, MoveGuardGhost);
