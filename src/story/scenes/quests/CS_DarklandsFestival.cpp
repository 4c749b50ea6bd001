/*
 * Swaps one person of the level for a puppet that plays the harp, and lets music notes rise from
 * it at random intervals. The constructor makes the swap, and Update times the notes.
 */
#include "core/effects/Celebration.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/Find.h"

namespace {

// The haunted mansion is empty, and all of Monsterton dances on its graves.
class CS_DarklandsFestival final : public CutScene {
 public:
  CS_DarklandsFestival() {
    constexpr int Bard = 48, LastVillager = 89;
    Game1::SwitchBGMusic("KM2_Festival", 0.001f, 1);
    eachThing("NPC_2", [this](LevelObject& person) {
      // This case has to come first, since 48 would also pass the test for the villagers.
      if (person.IDNumber == Bard) {
        person.Alive = false;
        bard = puppet("bard", person.Position);
        bard->play("playHarpForever");
        bard->listens(0);
      } else if (person.IDNumber <= LastVillager) {
        Level::set(person, "NPC2talkP1", "176");
      }
    });
  }

  void Update(GameTime time) override {
    noteTimer -= time.ms;
    // The puppet is null if nobody with that number was found, and then no notes appear.
    if (bard && noteTimer < 1) {
      noteTimer = Game1::Next(300, 800);
      const Vector3 from{20 + Game1::Next(-16, 16), 50, Game1::Next(0, 20)};
      spawn<P_MusicNote>(bard->getPosition() + from);
    }
    CutScene::Update(time);
  }

 private:
  Puppet* bard = nullptr;
  int noteTimer = 0;
};

SCENE(CS_DarklandsFestival);

}  // namespace
