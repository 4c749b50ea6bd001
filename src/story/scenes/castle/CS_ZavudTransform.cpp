/*
 * Plays the scene in which Zavud becomes a Minotaur prince before a hall of soldiers, then leaves
 * the player to fight them. At construction the objective decides whether there is a scene, only a
 * fight, or nothing to set up. Update starts goCutscene once the player is near, and from there
 * the steps hand on to one another through says, after or a tween, with one branch for her answer,
 * until endCutscene. They share the puppet pointers, and chrysm is null until transform, so no
 * earlier step may use it. Soldiers held at the start are released at the end.
 */
#include "core/effects/GroundMarks.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Remembered.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "story/scenes/castle/Court.h"

namespace {

// The Minotaur King makes himself a prince, and all his soldiers are invited.
class CS_ZavudTransform final : public Court {
 public:
  // Past lab_fightZavud nobody is placed. Past lab_headToTop only guests with a Z of 600 or more
  // return, eight of the twelve, and forceIdle is off for them. Otherwise all twelve are placed
  // with forceIdle on, and the king, the boy and the orb are set out. In the first two cases the
  // puppet pointers stay null.
  CS_ZavudTransform() {
    const bool isOver = objective() > Globaler::lab_headToTop;
    if (objective() > Globaler::lab_fightZavud) return;
    for (const Guest& guest : guests) {
      // Whoever slips out and comes back still has to get past those by the tables.
      if (isOver && guest.place.Z < 600) continue;
      Enemy& soldier = Game1::CurrentLevel->placeEnemy("LabMiniMino", guest.place);
      soldier.DieOnce = true;
      Level::set(soldier, "forceIdle", isOver ? "false" : "true");
      soldier.AttackRadius.X = guest.notices;
    }
    // Whether a guest has died is asked of the placed enemy itself, so all are placed first and
    // the dead taken out afterwards. The list can end up empty here, which Update then treats like
    // a fight already won.
    const Remembered remembered(*Game1::CurrentLevel);
    Game1::CurrentLevel->Enemies.removeIf([&](Enemy* guest) { return !remembered.isAlive(*guest); });
    if (isOver) return;
    goblinKing = puppet("goblinKing", {832, 0, 576});
    goblinKing->showShadow = 2;
    goblinKing->play("idleDown");
    zavud = puppet("zavud", {832, 0, 688});
    zavud->showShadow = 1;
    zavud->play("idleDown");
    orb = puppet("goblinOrb", {908, 85, 596});
    orb->showShadow = 3;
    orb->play("glow");
    // The orb floats between heights 85 and 100, 1.5 seconds each way. Only myY is driven here, so
    // goKing and runAway can move its myZ while it goes on floating.
    tweener.tween(orb, 1.5f).to(orb->myY, 100).reflect().forever();
  }

  void Update(GameTime time) override {
    fidget(time, 500, 2000, Anybody);
    // Without a scene to play zavud is null and this never starts. During one, inited stops the
    // chain from beginning again on the next update, as she is still past the line.
    if (zavud && !inited && Game1::player->Position.Z < 1152) {
      inited = true;
      goCutscene();
    }
    // They go on while others talk.
    if (focusCam)
      for (Enemy* soldier : Game1::CurrentLevel->Enemies)
        if (soldier->actsInScenes()) soldier->Update(time);
    // This covers both the last guest falling now and a room that was already empty on entry.
    if (Game1::CurrentLevel->Enemies.empty()) closeEyes();
    CutScene::Update(time);
  }

  // --- What she has answered
  void zavudTalkReturn(int choice) {
    // Choice 1 is the offer to rescue him, as his reply shows. Either reply is followed by the
    // same last line, and only that one carries the next step, so the choice changes his words and
    // not the course of the scene.
    zavud->jump(32, 0.3f);
    if (choice == 1)
      says("Zavud: Rescue me? I'm here because of YOU! You wished me away!");
    else
      says("Zavud: You're only jealous! Nobody ever wanted to make YOU a prince!");
    says("Zavud: This is what I want, <B>Raze. Don't try to stop them.", &CS_ZavudTransform::lilyTalk4);
  }

 private:
  // Three come running from either side. The others stay where they are served until she is near, so that
  // they never all stand round her.
  struct Guest {
    Vector3 place;
    int notices;
  };
  // Values for AttackRadius.X. Six guests have the long one, three on each side of the king's X of
  // 832, and the other six have the short one.
  static constexpr int Runs = 700, Dines = 240;
  static constexpr Guest guests[] = {
      {{556, 0, 628}, Runs},   {{400, 0, 640}, Dines}, {{516, 0, 788}, Runs},   {{384, 0, 752}, Runs},
      {{664, 0, 584}, Dines},  {{700, 0, 468}, Dines}, {{1100, 0, 640}, Runs},  {{1132, 0, 768}, Runs},
      {{1264, 0, 620}, Dines}, {{1280, 0, 736}, Runs}, {{1016, 0, 588}, Dines}, {{1004, 0, 476}, Dines}};

  // Nobody is left whom the kings could watch, and she may pass in peace.
  static void closeEyes() {
    for (LevelObject* eye : Game1::CurrentLevel->LevelObjects) {
      if (!eye->is("LaserShooter")) continue;
      remember(*eye);
      eye->Alive = false;
      spawn<SmokePuff>(eye->Position);
      Game1::playSoundCue(cue::EyelidBlinks);
    }
  }

  // The offset is -46 from goCutscene until endCutscene puts it back to 0. A new way out of the
  // scene has to reset it too.
  static void setPlatforms(float depth) {
    for (AnimTile* tile : Game1::CurrentLevel->Animations)
      if (tile->name == "labyrinth/statuePlatform-52x35x1") tile->additionalZdepth = depth;
  }
  static void hops(Puppet& who) { who.jump(32, 0.3f); }

  // --- She bursts in
  void goCutscene() {
    setPlatforms(-46);
    // Each soldier held here needs the matching release in endCutscene.
    for (Enemy* soldier : Game1::CurrentLevel->Enemies) soldier->Hold();
    focusCameraOnTarget({836, 720}, 1);
    // She stops at Z 836, which is 148 in front of Zavud at 688. The talk waits 2.5 seconds to
    // give her time to get there.
    sendPlayer({836, 0, 836}, facing::Up);
    after(2.5f, &CS_ZavudTransform::lilyTalk1);
  }
  void lilyTalk1() {
    Game1::player->bounce(4.5f, 0.25f, 1);
    says("Raze: STOP!", &CS_ZavudTransform::zavudTalk1);
  }
  void zavudTalk1() {
    zavud->play("jumpAndLand");
    says("Zavud: What are YOU doing here?!", &CS_ZavudTransform::mkTalk1);
  }
  void mkTalk1() {
    hops(*goblinKing);
    says("Minotaur King: Ah, a special guest! And just in time for the best part of the ceremony.",
         &CS_ZavudTransform::lilyTalk2);
  }
  void lilyTalk2() {
    Game1::player->bounce(4.5f, 0.25f, 1);
    says("Raze: Let my brother go, or I'll...", &CS_ZavudTransform::zavudTalk2);
  }
  void zavudTalk2() {
    hops(*zavud);
    says("Zavud: Go away! I'm about to be stronger than you'll ever be!", &CS_ZavudTransform::lilyTalk3);
  }
  void lilyTalk3() {
    Game1::player->bounce(4.25f, 0.15f, 1);
    // The chain pauses here for her answer and goes on in zavudTalkReturn.
    ask("Raze: But...", "lilyTalk3", "I'm here to\nrescue you!", "He's only\nusing you!");
  }
  void lilyTalk4() {
    Game1::player->bounce(4.25f, 0.15f, 1);
    says("Raze: But... <D>Zavud...", &CS_ZavudTransform::mkTalk2);
  }
  void mkTalk2() {
    hops(*goblinKing);
    zavud->play("idleUp");
    says("Minotaur King: Enough! One does not quarrel in front of the guests. Let us finish this.",
         &CS_ZavudTransform::goKing);
  }
  void goKing() {
    hops(*goblinKing);
    // King and orb both come 15 forward, the orb 0.2 seconds later. Targets are worked out from
    // where they stand now, so a change here also shifts where runAway takes them.
    tweener.tween(goblinKing, 0.3f).to(goblinKing->myZ, goblinKing->myZ + 15);
    tweener.tween(orb, 0.5f, 0.2f).to(orb->myZ, orb->myZ + 15);
    goblinKing->play("point");
    zavud->play("kneelUp");
    says("Minotaur King: Kneel, boy, and rise as the <R>Minotaur <R>Prince!", &CS_ZavudTransform::rises);
  }
  void rises() {
    zavud->play("idleUp", "idleRight", "idleDown");
    after(0.6f, &CS_ZavudTransform::transform);
  }

  // --- A boy goes up in purple smoke
  static constexpr float Faint = 0.25f;  // a flash through which he can be seen

  void transform() {
    // The new puppet stands exactly where the boy was placed, and he is hidden in the same step,
    // so one picture takes over from the other without a gap. From here on zavud is no longer
    // used.
    chrysm = puppet("zavudMino", {832, 0, 688});
    chrysm->showShadow = 1;
    chrysm->play("idleZavud");
    zavud->play("hide");
    goblinKing->play("laugh", "idleDown", "cast1");
    Game1::playSoundCue(cue::KingLaughs);
    Game1::playSoundCue("charge_up_2");
    Game1::makeLightOrb(orb->getPosition(), 0, 0.5f, 0, 30);
    Game1::makeRadialLight(chrysm->getPosition(), Color::Violet, 10, 1, 0, 0.1f);
    after(1, &CS_ZavudTransform::changes);
  }
  void changes() {
    // The pulses come 0.4 seconds apart, and growsHorns follows when the repeats are done. The
    // repeat count is tied to the table in pulse.
    tweener.after(0.4f)
        .repeat(6)
        .begins(this, &CS_ZavudTransform::pulse)
        .then(this, &CS_ZavudTransform::growsHorns);
  }
  void pulse() {
    constexpr std::string_view Grows[] = {"transformLoop", "transformBuds", "transformHorns",
                                          "transformSwell"};
    // The count goes up before it is halved: 1 gives picture 0, 2 and 3 give 1, 4 and 5 give 2, 6
    // and 7 give 3. An eighth pulse would read past the four entries, so more repeats need more
    // pictures.
    chrysm->play(Grows[++pulses / 2]);
    const Vector3 at = chrysm->getPosition();
    purpleBurst(at);
    flashWhite(0.1f, Faint);
    Game1::makeLightOrb(at, 10, 0.5f, 0, 2);
    spawn<SpinParticleControl>(at, 0.f, 0.3f, 2.f, 10.f, 100, 25);
    Game1::makeRadialLight(at, Color::White, 20, 0.5f, 0, 0.1f);
  }
  void growsHorns() {
    Game1::makeLightOrb(chrysm->getPosition(), 20, 0.5f, 0, 2);
    Game1::playSoundCue(cue::DarkHeartbeat);
    Game1::playSoundCue(cue::LightBallOpens);
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.8f, 0.2f, true, 1);
    flashWhite(0.1f, Faint);
    chrysm->play("transform", "idle");
    // The bursts and the two-second wait below both count from this moment and run side by side,
    // so the bursts must fit within the wait.
    tweener.after(0.3f).repeat(2).begins(this, &CS_ZavudTransform::burst);
    after(2, &CS_ZavudTransform::presentsPrince);
  }
  void burst() {
    const Vector3 at = chrysm->getPosition();
    purpleBurst(at);
    flashWhite(0.1f, Faint);
    Game1::playSoundCue(cue::LightBallOpens);
    Game1::makeLightOrb(at, 20, 0.5f, 0, 2);
    Game1::makeRadialLight(at, Color::White, 20, 0.5f, 0, 0.1f);
    Game1::makeRadialLight(at, Color::Violet, 40, 1, 0, 0.1f);
  }
  void presentsPrince() {
    Game1::playSoundCue(cue::KingLaughs);
    goblinKing->play("laugh", "laugh", "idleDown");
    // The lines are queued, and only the last names a next step; giving one to an earlier line
    // would start the jump while the king still speaks.
    says("Minotaur King: Behold: Prince <D>Chrysanthemum of the Minotaur Kingdom!");
    says("Minotaur King: Come, my prince. Your kingdom is waiting. Has anybody ever waited for you before?");
    says("Raze: What have you done to my brother?!", &CS_ZavudTransform::jumpZavud);
  }
  void jumpZavud() {
    chrysm->play("jump");
    chrysm->jump(88, 0.5f, true, true);
    // As long as the jump itself, so that the shaking in zavudLands comes as he touches the
    // ground.
    after(0.5f, &CS_ZavudTransform::zavudLands);
  }
  void zavudLands() {
    chrysm->play("idle");
    Game1::Camera->Shake(8, 0.95f);
    says("Prince Chrysanthemum: I feel... strong. I could lift a cow. I could BE a cow!",
         &CS_ZavudTransform::callGuards);
  }
  void callGuards() {
    goblinKing->play("point");
    says("Minotaur King: Guards! See to it that our guest never leaves.", &CS_ZavudTransform::runAway);
  }

  // --- They leave, and the guests are let loose
  void runAway() {
    goblinKing->play("runUp");
    startWalking(15, 0.25f);
    goblinKing->haste = chrysm->haste = 2;
    // King and orb take 2 seconds. The prince covers the same 515 in 1.6 after waiting 0.4, so all
    // three arrive together, just as areGone is due. With the 15 from goKing, king and orb end 500
    // behind their first places.
    for (Puppet* first : {goblinKing, orb}) tweener.tween(first, 2).to(first->myZ, first->myZ - 515);
    // Behind his cape, not on it.
    tweener.tween(chrysm, 1.6f, 0.4f).to(chrysm->myZ, chrysm->myZ - 515).begins(this, [this] {
      chrysm->play("walk");
    });
    after(2, &CS_ZavudTransform::areGone);
  }
  void areGone() {
    tweener.finish();
    for (Puppet* actor : {goblinKing, orb, chrysm}) {
      actor->play("hide");
      actor->showShadow = 0;
    }
    endCutscene();
  }
  void endCutscene() {
    setPlatforms(0);
    releasePlayer();
    // Once this is reached, coming back into the room no longer sets up the scene.
    Game1::Globals->reach(Globaler::lab_fightZavud);
    // A separate random delay below 1000 for each keeps them from all setting off at once.
    for (Enemy* soldier : Game1::CurrentLevel->Enemies) soldier->release(Game1::Next(1000));
  }

  Puppet *zavud = nullptr, *goblinKing = nullptr, *orb = nullptr;
  Puppet* chrysm = nullptr;  // what becomes of him
  int pulses = 0;            // that he has gone through
  bool inited = false;
};

SCENE(CS_ZavudTransform);

}  // namespace

SCENE_STEP(CS_ZavudTransform, zavudTalkReturn);
