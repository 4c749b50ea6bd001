/*
 * Plays the entrance of a boss as a chain of callbacks, in which one step names the next, to
 * follow after a delay or a spoken line. Update starts the chain when the player has come far
 * enough up the room, and walkIn hands over to closeDoor once she stands inside. The boss is
 * placed, talks, watches her draw her sword, and begins passes control to startFight. The flag
 * inited guards the start and also decides how the room looks when it is built.
 */
#include "core/effects/GroundMarks.h"
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "story/scenes/darklands/MansionArena.h"

namespace {

// The crypt. A coffin opens, and Vlad is hungry.
class CS_VampireBoss final : public MansionArena {
 public:
  CS_VampireBoss() {
    coffin->play(inited ? "open" : "closed");
    if (inited) placeChest({mapCenter.X, 0, 448}, 13, owns(ItemList::RexTeleporter));
  }

  void Update(GameTime time) override {
    // She walks towards smaller Z, so this stays true in the frames that follow. The flag must be
    // set at once, or the walk would start again with the next Update.
    if (!inited && Game1::player->Position.Z < 1280) {
      inited = true;
      walkIn({this, &CS_VampireBoss::closeDoor});
    }
    CutScene::Update(time);
  }

 private:
  void closeDoor() {
    shutGates();
    Game1::Camera->Shake(6, 0.98f);
    tweener.after(0.5f).repeat(2).begins(this, [] {
      Game1::playSoundCue(cue::CalledWind);
      Game1::fadeController->flashScreen(Color::Black, {}, 0, 1, 0.2f, true, 1);
    });
    // Both delays count from the shutting of the gates, not from each other: the coffin opens at
    // 1.2 s and the vampire comes at 2.2 s, one second later.
    tweener.after(1.2f).then(this, [this] { coffin->play("open"); });
    after(2.2f, &CS_VampireBoss::spawnVampire);
  }
  void spawnVampire() {
    const Vector3 heart{mapCenter.X, 48, 384};
    Game1::Camera->Shake(6, 0.98f);
    spawn<SpinParticleControl>(heart, 0.f, 0.3f, 2.f, 10.f, 100, 25);
    Game1::playSoundCue(cue::HeavyKnock);
    Game1::makeParticleExplosion(heart, Color::Purple, 55, 10, 0.5f);
    // The burst comes first and the boss 0.1 s later, on the floor below it. He must be in the
    // level before vampTalk at 1.5 s, because bounceBoss takes the first enemy and does nothing if
    // there is none.
    tweener.after(0.1f).then(this, [this] {
      Game1::CurrentLevel->placeEnemy("BossVampire", {mapCenter.X, 0, 384}).comeFromDarkness();
    });
    after(1.5f, &CS_VampireBoss::vampTalk);
  }

  void vlad(std::string_view line, void (CS_VampireBoss::*next)()) {
    bounceBoss();
    says(line, next);
  }
  void vampTalk() {
    vlad("Vlad: At last! I am avake! Vas it you who let me out, leetle child?", &CS_VampireBoss::vampTalk2);
  }
  void vampTalk2() {
    vlad("Vlad: Vonderful! I am famished, and I smell a vhole vorld of varm, vobbly people!",
         &CS_VampireBoss::vampTalk3);
  }
  void vampTalk3() {
    vlad("Vlad: First I vill feed. Then I vill find a tall vampire vife. Vhat a time to be undead!",
         &CS_VampireBoss::lilyDrawSword);
  }
  void lilyDrawSword() {
    Player& player = *Game1::player;
    player.PuppetMode = true;
    player.PuppetRow = 3;
    // Frames 6, 7 and 8 follow at 0, 0.05 and 0.1 s with sword frames 1, 2 and 3; the first two
    // also make her hop. Puppet mode then lasts through two more lines, until begins ends it.
    drawsFurther(6);
    tweener.after(0.05f).then(this, [] { drawsFurther(7); });
    tweener.after(0.1f).then(this, [] { drawsFurther(8); });
    after(1, &CS_VampireBoss::vampTalk4);
  }
  static void drawsFurther(int frame) {
    Player& player = *Game1::player;
    if (frame < 8) player.bounce(4.2f, 0.1f, 1);
    player.PuppetFrame = frame;
    player.PuppetSwordFrame = frame - 5;
  }
  void vampTalk4() {
    vlad("Vlad: Vait. Vhat are you doing vith that? You vant to stand in my vay? Very vell!",
         &CS_VampireBoss::vampTalk5);
  }
  void vampTalk5() { vlad("Vlad: A fate vorse than death avaits youuuuuuu!", &CS_VampireBoss::begins); }
  void begins() {
    Game1::player->PuppetMode = false;
    Game1::player->PuppetSwordFrame = -1;
    startFight("KM2_Boss_Mini");
  }

  // Member initialisers run before the constructor's body, which already reads both of these.
  bool inited = objective() >= Globaler::dark_openBossDoor;
  Puppet* coffin = puppet("coffinOpen", {748, 0, 188});
};

SCENE(CS_VampireBoss);

}  // namespace

SCENE_STEP(CS_VampireBoss, freeExit);
