#include "core/effects/Water.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// Turtles make a bridge with their backs, for a friend. The crossing has got a drawbridge instead.
class CS_TurtleBridge final : public CutScene {
 public:
  CS_TurtleBridge() {
    if (objective() > Globaler::canyons_crossBridge) {
      makeTurtles(6, 1320, false);
      hideSign();
      return;
    }
    turtle = puppet("turtleBridge", {1440, 0, 994});
    turtle->play("idle");
    turtle->collide = true;
  }

  // She has accepted their help.
  void getInWater() {
    turtle->play("run");
    tweener.tween(turtle, 1).to(turtle->myX, 1320).then(this, &CS_TurtleBridge::splash);
  }

 private:
  // Low in the water, below whoever walks over it.
  static void swims(Puppet& turtle) {
    turtle.collide = false;
    turtle.Zdepth = 4 - turtle.myZ;
  }
  static void hideSign() {
    eachThing("Sign", [](LevelObject& sign) { sign.Position.X -= 6400; });
  }

  // One after another they come up, or they are there already.
  void makeTurtles(int numberOfTurtles, float startX, bool comeUp) {
    for (const int column : {14, 21}) Game1::CurrentLevel->Grid_Collision.set(15, column, ground::Floor);
    next = {startX, 0, 994};
    const float pause = comeUp ? 0.25f : 0;
    tweener.after(pause, pause).repeat(numberOfTurtles - 1).begins(this, [this, comeUp] {
      Puppet* young = puppet("turtleBridge", next);
      young->play(comeUp ? "popout" : "out");
      swims(*young);
      next.X -= 68;
      if (!comeUp) return;
      Game1::playSoundCue(cue::HugeThingRises);
      bigSplash(young->getPosition() + Vector3{12, 0, 0});
    });
  }
  void splash() {
    turtle->play("sink");
    swims(*turtle);
    bigSplash(turtle->getPosition());
    hideSign();
    makeTurtles(5, 1252, true);
  }

  Puppet* turtle = nullptr;  // the mother
  Vector3 next;              // where the next of her young comes up
};

SCENE(CS_TurtleBridge);

}  // namespace

SCENE_STEP(CS_TurtleBridge, getInWater);
