/*
 * Shows the gates of the Labyrinth in one of three states, by the player's objective: shut, about
 * to be opened with the key, or already open. The constructor sets up the gates, and Update()
 * calls startScene() once when she comes near. That method picks the short scene of a first sight
 * or the long one with the key, whose steps follow each other by timers, tweens and talk
 * callbacks. Both meet again in preGoPlayer() and goPlayer(), where the objective moves on if the
 * gates were opened. Objectives are compared by order, so their sequence matters here.
 */
#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// The gates of the Labyrinth, and the one key that moves them.
class CS_LabyrinthEntrance final : public CutScene {
 public:
  CS_LabyrinthEntrance() {
    for (Puppet* wing : {doorL, doorR}) wing->play("closed");
    // Both wings use the same puppet, so the right one is the left one mirrored.
    doorR->Se = SpriteEffects::FlipHorizontally;
    for (Puppet* half : {lockTop, lockBottom}) half->play("idle");
    lockTop->Zdepth = 144;
    lockBottom->Zdepth = 68.15f;
    key->play("hide");
    // A wizard whom she hasn't met doesn't stay to see what happens here.
    if (Game1::Globals->Engineer_State == 0 && objective() == Globaler::lab_openDoor)
      eachThing("BalloonStand", steps::BalloonStand::WizGoUp);
    // On a visit after the opening, the way is cleared and all four parts are hidden, so the gates
    // simply stand open. Otherwise they keep the closed look set above.
    if (objective() < Globaler::lab_enterLabyrinth) return;
    clearWay();
    for (Puppet* part : {doorL, doorR, lockTop, lockBottom}) part->play("hide");
  }

  void Update(GameTime time) override {
    constexpr Rectangle BeforeTheGates{1120, 560, 768, 320};
    // inited is set even if startScene() finds nothing to play, so that the question is asked once
    // for each time the scene is built.
    if (!inited && isSheIn(BeforeTheGates)) {
      inited = true;
      startScene();
    }
    CutScene::Update(time);
  }

  void startScene() {
    // The flag is cleared in this branch alone. If she first comes here with the key already in
    // hand, it is still set when keyStirs() looks at it, and the words of awe are spoken there
    // instead.
    if (objective() < Globaler::lab_openDoor && Game1::Globals->FirstLabyrinthVisit) {
      Game1::Globals->FirstLabyrinthVisit = false;
      after(1, &CS_LabyrinthEntrance::firstSight);
    } else if (objective() == Globaler::lab_openDoor) {
      after(1, &CS_LabyrinthEntrance::keyStirs);
    } else {
      return;
    }
    // Reached only when one of the two scenes was chosen; the return above leaves her free to walk
    // when there is nothing to show.
    sendPlayer({1440, 0, 696}, facing::Up);
    focusCameraOnTarget({1440, 420}, 2);
  }

 private:
  // Removes whatever has its position at exactly X 1280 and Z 436. If that thing is moved on the
  // map, these numbers must change too, or the way stays barred behind open gates.
  static void clearWay() {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->Position.X == 1280 && thing->Position.Z == 436) thing->Alive = false;
  }
  // The line has no callback, so the caller must queue another one after it that leads on.
  void inAwe() {
    narrates(12,
             "Grandpa: For the first time <B>Raze stood before the great Labyrinth Gates, and felt small.");
  }

  // --- Without a key
  void firstSight() {
    Game1::SwitchBGMusic("KM2_OW_Overworld", 0.01f, 0.75f);
    inAwe();
    narrates(
        12,
        "Grandpa: No ram had ever dented them. Only the key that was made for this lock could move them.");
    narrates(12, "Grandpa: And so her quest went on.", &CS_LabyrinthEntrance::preGoPlayer);
  }

  // --- With it
  void keyStirs() {
    if (Game1::Globals->FirstLabyrinthVisit) inAwe();
    narrates(12, "Grandpa: Her heart was pounding. But what if the key didn't fit?");
    narrates(1, "Zavud: It HAS to fit!");
    narrates(11, "Raze: After all that? It'd better!");
    narrates(12, "Grandpa: Well, it didn't, and so she went home and took up knitting. The end.");
    narrates(12, "Grandpa: Ho ho! No. <B>Raze felt the key come alive in her pocket.",
             &CS_LabyrinthEntrance::preRemoveKey);
  }
  void preRemoveKey() { after(1, &CS_LabyrinthEntrance::removeKey); }
  // The player is hidden while lily, a puppet at the same place, holds up the key. intoLock()
  // reverses this, and from there on the player herself stands before the gates.
  void removeKey() {
    hidePlayer();
    lily = puppet("lily", Game1::player->Position);
    lily->play("getItem");
    lily->bounce();
    key->setPosition({1444, -20, 618});
    key->play("idle");
    key->Scale = 0;
    tweener.tween(key, 0.5f).to(key->Scale, 4).to(key->myY, 0).ease(Ease::BackOut);
    Game1::SwitchBGMusic("KM2_OW_Labryinth", 0.02f, 1);
    Game1::playSoundCue(cue::LightBallOpens);
    after(0.25f, &CS_LabyrinthEntrance::keyShines);
    after(2, &CS_LabyrinthEntrance::intoLock);
  }
  void keyShines() {
    constexpr Vector3 At{1440, 0, 588};
    Game1::makeRadialLight(At, Color::White, 12, 1, 0, 1);
    Game1::makeParticleExplosion(At, Color::White, 15, 10, 0.3f);
    for (float delay : {0.f, 0.25f}) Game1::makeLightOrb(At, 12, 1, delay, 0);
  }
  void intoLock() {
    key->play("flipUp");
    Game1::playSoundCue(cue::BonesRattle);
    lily->play("hide");
    Player& player = *Game1::player;
    player.StopDrawing = player.StopUpdating = false;
    player.Direction = facing::Up;
    tweener.tween(key, 0.15f).to(key->myX, 1440).to(key->myY, 0).to(key->myZ, 574);
    after(1, &CS_LabyrinthEntrance::turns);
  }
  void turns() {
    key->play("turn");
    Game1::playSoundCue(cue::BonesRattle);
    after(0.5f, &CS_LabyrinthEntrance::slidesUp);
  }
  // Behind the upper half of the lock, before the lower one: the keyhole swallows its bit.
  void slidesUp() {
    // Higher depths are drawn in front: the key's 103 lies between the 68.15 of the lower half and
    // the 5000 of the upper one.
    key->Zdepth = 103;
    lockTop->Zdepth = 5000;
    tweener.tween(key, 0.25f).to(key->myZ, 464).then(this, &CS_LabyrinthEntrance::isIn);
  }
  void isIn() {
    Game1::playSoundCue(cue::HeavySettles);
    after(0.5f, &CS_LabyrinthEntrance::unlocks);
  }
  void unlocks() {
    Game1::playSoundCue(cue::AirRush);
    Game1::playSoundCue("unlock");
    key->play("unlock");
    after(0.25f, &CS_LabyrinthEntrance::rumbles);
  }
  void rumbles() {
    Game1::Camera->Shake(8, 0.97f);
    Game1::playSoundCue(cue::SecretFound);
    after(0.5f, &CS_LabyrinthEntrance::openDoor);
  }
  void openDoor() {
    // The constructor does the same when the objective is past this point, so the way is open both
    // now and on later visits.
    clearWay();
    Game1::Camera->Shake(30, 0.98f);
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 1, 0.4f, true, 1);
    flashWhite(0.4f);
    after(0.65f, &CS_LabyrinthEntrance::swingsOpen);
  }
  void swingsOpen() {
    constexpr Vector3 Seam{1440, 64, 524};
    Game1::makeParticleExplosion_Circle(Seam, Color::Gold, 40, 15, 0.75f);
    Game1::makeLightOrb(Seam, 35, 0.75f, 0, 0);
    for (Puppet* half : {lockTop, lockBottom}) {
      half->Center = {11, 9};  // it turns round its middle
      // The new centre would make the picture jump by 11 by 9 of its pixels, drawn at four times
      // their size. Adding 44 and 36 to the position cancels that. It must come before fallsOff(),
      // which starts from the position found here.
      half->setPosition(half->getPosition() + Vector3{44, 0, 36});
    }
    fallsOff(lockBottom, 176, 596, 1);
    fallsOff(key, 96, 644, -1);
    fallsOff(lockTop, -160, 660, -1);
    Game1::playSoundCue(cue::BoltStrikes);
    for (Puppet* wing : {doorL, doorR}) {
      wing->bounce();
      wing->play("open", "hide");
    }
    doorR->Se = SpriteEffects::FlipHorizontally;
    Game1::playSoundCue(cue::OldDoors);
    // Twice they stick, and are pushed on.
    tweener.after(0.54f, 0.54f)
        .repeat(1)
        .begins(this, &CS_LabyrinthEntrance::grinds)
        .then(this, &CS_LabyrinthEntrance::booms);
  }
  // From the gates onto the paving before them, where it lies for a while.
  void fallsOff(Puppet* part, float aside, float ground, float quarterTurns) {
    constexpr float Seconds = 0.7f, Lies = 1.5f;
    // Trades depth for height, so that the part doesn't jump on the screen as it begins to fall.
    // The lower half is at Z 492 and lands at 596: it starts at Z 596 with a height of 104, and
    // 596 - 104 is 492 again. This counts on a height of 0 beforehand, which all three parts have.
    part->setPosition({part->myX, ground - part->myZ, ground});
    part->Zdepth = 0;
    part->showShadow = 1;
    tweener.tween(part, Seconds).to(part->myY, 0).ease(Ease::BounceOut);
    tweener.tween(part, Seconds)
        .to(part->myX, part->myX + aside)
        .to(part->rotation, quarterTurns * MathHelper::PiOver2)
        .ease(Ease::SineOut);
    // The delay is the fall plus the rest, 0.7 + 1.5 = 2.2 seconds, and then the part fades within
    // half a second.
    tweener.tween(part, 0.5f, Seconds + Lies).to(part->Alpha, 0);
  }
  static void grinds() {
    Game1::Camera->Shake(9, 0.92f);
    Game1::playSoundCue(cue::StoneDoorShoved);
    Game1::playSoundCue(cue::BlockDragged);
    for (int i = 0; i < 60; ++i) {
      const Vector3 lintel{Game1::Next(1284, 1596), 232, 532};
      const Vector3 falls{0, Game1::RandomFloat(-150, -20, 100), 0};
      spawn<P_CeilingDust>(lintel, falls, Vector3(float(Game1::Next(1, 4))));
      // Of the 60 rounds, those with i at 0, 12, 24, 36 and 48 also drop a stone, so five fall
      // with each push.
      if (i % 12 == 0) spawn<Giblet>(lintel, falls, Game1::Next(370, 377), true, true, 2.f);
    }
  }
  void booms() {
    Game1::Camera->Shake(30, 0.94f);
    Game1::playSoundCue(cue::StoneDoorPushed);
    Game1::playSoundCue(cue::HeavyImpact);
    for (float x : {1290.f, 1590.f}) puppet("castleDust", {x, 0, 560})->play("idle", "kill");
    after(0.75f, &CS_LabyrinthEntrance::onward);
  }
  void onward() {
    narrates(12, "Grandpa: With a boom that woke three villages, the ancient gate swung open!");
    narrates(11, "Raze: YES!");
    narrates(1, "Zavud: She did it!");
    narrates(
        12, "Grandpa: Like the key, <B>Raze was ready for what she was made for. Onward, into the Labyrinth!",
        &CS_LabyrinthEntrance::preGoPlayer);
  }

  void preGoPlayer() {
    // The camera returns to her first, and goPlayer() runs as its callback, so that she can't walk
    // off while the view is still elsewhere.
    focusCameraOnTarget(lying(Game1::player->Position), 1, {this, &CS_LabyrinthEntrance::goPlayer});
  }
  void goPlayer() {
    // Kept in a variable because reach() below changes the objective. She faces the open gates
    // after the long scene, and turns away from the shut ones after the short one.
    const bool isOpen = objective() == Globaler::lab_openDoor;
    Game1::player->Direction = isOpen ? facing::Up : facing::Down;
    releasePlayer();
    if (isOpen) Game1::Globals->reach(Globaler::lab_enterLabyrinth);
  }

  // These initializers run before the constructor's body, which already plays and hides the
  // puppets. The key's place here doesn't matter, as it is hidden until removeKey() sets a new
  // one.
  Puppet* doorL = puppet("labDoor", {1360, 0, 516});
  Puppet* doorR = puppet("labDoor", {1520, 0, 516});
  Puppet* lockTop = puppet("lockTop", {1396, 0, 384});
  Puppet* lockBottom = puppet("lockBottom", {1396, 0, 456});
  Puppet* key = puppet("labKey", {1216, 0, 696});
  // Null until removeKey(), so intoLock() may run only after it.
  Puppet* lily = nullptr;
  bool inited = false;
};

SCENE(CS_LabyrinthEntrance);

}  // namespace

SCENE_STEP(CS_LabyrinthEntrance, startScene);
