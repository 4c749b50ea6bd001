#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/Find.h"
#include "state/Globaler.h"

namespace {

// The hunter has met his troll at last. Now they share a fire.
class CS_TrollHunter final : public CutScene {
 public:
  CS_TrollHunter() {
    if (Game1::Globals->trollHunterState < 2) return;
    keepHorseOff({604, 520}, {920, 0, 740}, 220);
    eachThing("NPC_2", [](LevelObject& person) {
      if (person.IDNumber == 72) person.Alive = false;
    });
    sit("npc73", {680, 0, 520}, "hunterRoast", 145).Se = SpriteEffects::FlipHorizontally;  // to the fire
    sit("npc74", {528, 0, 520}, "trollRoast", 146);
  }

 private:
  Puppet& sit(std::string_view name, Vector3 at, std::string_view animation, int talk) {
    Puppet* friendly = puppet(name, at);
    friendly->play(animation);
    friendly->Size = {12, 6};
    friendly->listens(talk);
    return *friendly;
  }
};

SCENE(CS_TrollHunter);

}  // namespace
