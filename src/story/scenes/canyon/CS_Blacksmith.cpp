#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "state/Globaler.h"

namespace {

// The blacksmith goes to his anvil and makes a bow.
class Smithy : public CutScene {
 public:
  void switchNPC() {
    eachThing("NPC_2", [this](LevelObject& person) {
      person.Alive = false;
      blacksmith->setPosition(person.Position);
      blacksmith->play(blacksmith->myX > mapCenter.X ? "runLeft" : "runRight");
      tweener.tween(blacksmith, 2)
          .to(blacksmith->myX, 480)
          .to(blacksmith->myZ, 312)
          .then(this, &Smithy::startWork);
    });
  }

 protected:
  static constexpr Vector3 Away{-100, 0, -100};

  virtual void hammers() {}
  virtual void isFinished() = 0;

  Puppet* blacksmith = puppet("npc21", Away);
  Puppet* bowBuild = puppet("bowBuild", Away);

 private:
  void startWork() {
    blacksmith->play("blacksmithWork");
    blacksmith->standsFirm();
    hammers();
    bowBuild->play("build");
    bowBuild->setPosition({480, -16, 320});
    bowBuild->Zdepth += 64;  // it lies on the anvil, and he stands behind that
    after(6, &Smithy::finishes);
  }
  void finishes() {
    blacksmith->play("idleDown");
    // He holds it up in his free hand, at once, or it would pass before his face.
    bowBuild->setPosition({424, 40, 320});
    bowBuild->rotation = MathHelper::PiOver2;
    isFinished();
  }
};

// She has paid for a bow, and now she can watch how it is made.
class CS_Blacksmith final : public Smithy {
 public:
  void sayGetStarted() {
    says("Blacksmith: Then stand back, and don't touch anything that glows.", &CS_Blacksmith::standsBack);
  }

 private:
  // She goes out of his way, on her side of the anvil.
  void standsBack() {
    const bool isLeft = Game1::player->Position.X < 500;
    Game1::player->MoveToPosition({isLeft ? 376.f : 592.f, 0, 436}, isLeft ? facing::Right : facing::Left);
    Game1::player->RemovePlayerControls = true;  // he has said enough
    setsOut();
  }
  void setsOut() {
    if (!awaitsHer(&CS_Blacksmith::setsOut)) switchNPC();  // or he would walk through her
  }
  void hammers() override {
    Game1::player->RemovePlayerControls = false;  // now that he stands where he stays
    constexpr float Swing = 0.952f;               // as long as his picture takes for one
    tweener.after(Swing, 0.35f).repeat(5).begins(this, [] { Game1::playSoundCue("ding"); });
  }
  void isFinished() override {
    Game1::player->lookAt(blacksmith->getPosition());
    says("Blacksmith: There! It bends, it twangs, and it's still warm.", &CS_Blacksmith::giveBow);
  }
  void giveBow() {
    Game1::Globals->Blacksmith_State = 4;
    bowBuild->setPosition(Away);
    give(ItemList::Bow);
    Game1::player->Direction = facing::Down;
    blacksmith->play("kill");
    placePerson(20, 102, blacksmith->getPosition() - Vector3{0, 0, 4});
  }
};

SCENE(CS_Blacksmith);

// The same in a smaller smithy, where nobody has ordered one yet.
class CS_Zezovuduz final : public Smithy {
  void isFinished() override { says("Blacksmith: Finished! Now, who was it for?"); }
};

SCENE(CS_Zezovuduz);

}  // namespace

SCENE_STEP(CS_Blacksmith, sayGetStarted);
SCENE_STEP(CS_Zezovuduz, switchNPC);
