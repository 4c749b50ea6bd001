/*
 * Guards a bard against zombies for a set time and then lets him teach his song. The constructor
 * decides whether he is here at all; bardTalk, called from outside, starts an attempt, and
 * theyCome opens the fight. While spawnEnemies is set, Update lets protect run the clocks for
 * graves, disturbances and peace. Too many disturbances lead to interrupted, after which he can be
 * asked again. Enough peace leads to success, the lesson and the balloon, whose own steps call
 * back into BardHopInBalloon.
 */
#include <cmath>

#include "core/effects/Celebration.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/Motion.h"
#include "story/scenes/SongLesson.h"
#include "story/scenes/quests/AnyCell.h"

namespace {

// A bard has nearly remembered a song, but the dead keep interrupting. If nobody disturbs him for a minute,
// he has it, and teaches it to her.
class CS_BardProtect final : public CutScene {
 public:
  CS_BardProtect() {
    const std::vector<Globaler::Songs>& known = Game1::Globals->Learned_Songs;
    const bool waitsByHisHorse = !isIn(known, Globaler::CallHorse);
    // He is absent until she knows the horse's song, and again once she knows his own. In both
    // cases bard stays null, and the early return leaves spawnEnemies false, so the fight can't
    // begin without him.
    if (waitsByHisHorse || isIn(known, Globaler::SummonBalloon)) {
      eachThing("Sign", [](LevelObject& sign) { sign.Alive = false; });
      return;
    }
    bard = puppet("bard", {1412, 0, 1628});
    bard->play("playHarpForever");
    bard->listens(Talk);
    startNotes();
  }

  void Update(GameTime time) override {
    if (spawnEnemies && !Game1::CurrentLevel->enemiesWait) protect(slowed(time));
    lesson.Update(time);
    CutScene::Update(time);
  }
  void OverlayDraw(SpriteBatch& batch) override { lesson.drawSheet(batch); }

  // She speaks to him, or to the sign before him.
  void bardTalk() {
    // A reference into the global state, so the assignment below is kept beyond this scene. 0
    // means that they haven't spoken, 1 that he has asked for help, and 10, set after the lesson,
    // ends these talks.
    int& state = Game1::Globals->BardProtect_State;
    if (!bard || state > 1) return;
    Game1::player->standBeside(bard->getPosition());
    stopPlaying();
    if (state == 0) {
      state = 1;
      says("Bard: Well met again, <B>Raze! Oh, stay and hear! A song's on the tip of my tongue. It's near!");
      says(
          "Bard: But every time I find the key, some rotten corpse falls over me! Please, keep them off "
          "while "
          "I play?",
          &CS_BardProtect::startPlaying);
    } else {
      says("Bard: That last attempt was much too short. I'd got two notes. Three, with a snort.");
      says("Bard: Just hold those zombies back once more, a little longer than before!",
           &CS_BardProtect::startPlaying);
    }
  }

  // The balloon that he called has landed.
  void BardHopInBalloon() {
    bard->jump(70, 0.6f);
    after(0.3f, &CS_BardProtect::finishBardDialog);
  }
  bool isForBard() { return FORBARD; }

 private:
  static constexpr int Talk = 165;
  static constexpr int Needed = 67000;  // ms of peace

  void startNotes() {
    tweener.after(1).forever().begins(this, [this] {
      spawn<P_MusicNote>(bard->getPosition() + Vector3{24, 40, 0});
    });
  }
  void stopPlaying() {
    // Ends the endless stream of notes. It acts on the whole tweener, so callers start new jumps
    // and movements after it and not before.
    tweener.finish();
    bard->play("putHarpAway", "idle");
    bard->collide = true;
    Game1::SwitchBGMusic("stop", 0.01f, 1);
  }
  // Moves by a distance, not to a place, so each move away needs one move back. interrupted brings
  // the signs back; after success they stay away, as he has nothing more to ask.
  static void moveSigns(float z) {
    eachThing("Sign", [&](LevelObject& sign) { sign.Position.Z += z; });
  }
  Vector2 place() const { return {bard->myX, bard->myZ}; }
  // The crowd may have pushed her right before him.
  void facesHim() const {
    const Vector3 him = bard->getPosition(), away = Game1::player->Position - him;
    // Inside this box she is set beside him. Farther off, turning towards him is enough.
    const bool isClose = std::abs(away.X) < 70 && std::abs(away.Z) < 100;
    if (isClose)
      Game1::player->standBeside(him);
    else
      Game1::player->lookAt(him);
  }

  // --- The dead
  void startPlaying() {
    bard->play("removeHarp", "playHarpForever");
    bard->isNPC = bard->collide = false;  // she has to get at them round him
    moveSigns(-OutOfReach);
    after(2, &CS_BardProtect::theyCome);
  }
  void theyCome() {
    startNotes();
    Game1::SwitchBGMusic("KM2_PirateCamp", 0.04f, 1);
    spawnEnemies = true;
    // Each attempt starts afresh, with the whole time to hold out and all ten disturbances,
    // whatever the last one had reached.
    enemySpawnTimer = musicPlayTimer = bardDamageTimer = 0;
    bardHealth = 10;
  }
  void protect(int ms) {
    // The time beyond the limit is dropped. With frames of 16 ms a grave is tried after 88 of
    // them, at 1408 ms.
    if ((enemySpawnTimer += ms) > 1400) {
      enemySpawnTimer = 0;
      digUpZombie();
    }
    // After a disturbance he is left in peace for a second. This method then only counts down and
    // doesn't look at the zombies.
    if (bardDamageTimer < 1)
      disturbBard();
    else
      bardDamageTimer -= ms;
    // Asked before the time, so if both limits are reached in the same frame the attempt is lost.
    if (bardHealth < 1) return interrupted();
    if ((musicPlayTimer += ms) > Needed) success();
  }
  // All of it is soil, and no seat stands over it: those are taller than their boxes.
  static bool canBeGrave(Point cell) {
    const Level& level = *Game1::CurrentLevel;
    // A cell holds its column in X and its row in Y, while middleOf takes the row first.
    const Vector3 at = Level::middleOf(cell.Y, cell.X);
    for (const float side : {-56.f, 0.f, 56.f}) {
      const Vector3 part = at + Vector3{side, 0, 0};
      if (level.codeAt(part) != ground::Floor || !level.isSoil(part)) return false;
    }
    // The box reaches 72 to either side of the middle, 48 up and 76 down.
    return !level.hasScenery({toInt(at.X) - 72, toInt(at.Z) - 48, 144, 124});
  }
  void digUpZombie() {
    const auto at = anyCell({13, 22, 16, 11}, canBeGrave);
    // No free cell was found. The clock has already been reset, so the next try comes after the
    // usual wait.
    if (!at) return;
    zombies.push_back(&Game1::CurrentLevel->placeEnemy("Zombie_Bard", *at));
    zombies.back()->StartPosition = bard->getPosition();
  }
  void disturbBard() {
    for (const Enemy* zombie : zombies) {
      // The fallen stay in the list until slayZombies, so they have to be skipped. The box is
      // centred on his x of 1412 and starts just below him.
      if (!zombie->Alive || !zombie->GetRectangle().Intersects({1340, 1632, 144, 72})) continue;
      // There is no break, so each zombie in the box counts. With 2 left, three at once bring it
      // to -1, which is why protect tests for less than 1 and not for 0.
      --bardHealth;
      bardDamageTimer = 1000;
      bard->play("damaged", "playHarpForever");
    }
  }
  void slayZombies() {
    for (Enemy* zombie : zombies) zombie->Die();
    // Emptied so that the next attempt doesn't test or slay these again.
    zombies.clear();
  }
  // A cry that shakes the ground.
  void shout() {
    Game1::playSoundCue(cue::BoltStrikes);
    flashWhite(0.25f);
    Game1::makeShockWave(bard->getPosition(), 0, 20, 0);
    Game1::Camera->Shake(35, 0.95f);
  }

  // --- Too many of them
  void interrupted() {
    // Stops protect first, or it would start this ending again in the next frame. The state stays
    // 1, so the next talk brings the bard's second speech.
    spawnEnemies = false;
    stopPlaying();
    bard->jump(50);
    moveSigns(OutOfReach);
    bard->listens(Talk);
    facesHim();
    focusCameraOnTarget(place(), 0.5f);
    says("Bard: I cannot think! It's no good! Hopeless! HOPELESS!", &CS_BardProtect::destroyEnemies);
  }
  void destroyEnemies() {
    bard->jump(50);
    // The zombies fall 0.6 s after his jump begins, and he speaks at 1, when the ground around him
    // is clear.
    after(0.6f, &CS_BardProtect::driveThemOff);
    after(1, &CS_BardProtect::despairs);
  }
  void driveThemOff() {
    slayZombies();
    shout();
  }
  void despairs() {
    facesHim();  // now there is room
    says("Bard: I'll never get that song again. It had a middle bit. And then...",
         &CS_BardProtect::stopFocus);
  }
  void stopFocus() {
    focusCam = false;
    Game1::SwitchBGMusic();
  }

  // --- He has it
  void success() {
    spawnEnemies = false;
    // Ends the notes at once, before the jump is started. The music plays on until remembers calls
    // stopPlaying.
    tweener.finish();
    focusCameraOnTarget(place(), 0.5f);
    bard->jump(50);
    slayZombies();
    after(0.6f, &CS_BardProtect::remembers);
  }
  void remembers() {
    shout();
    stopPlaying();
    facesHim();
    says("Bard: That's it! That's IT! I have the song! Come, stand by me, and play along!",
         &CS_BardProtect::learnSong);
  }
  void learnSong() {
    // She is led to the side on which she already stands, so she needn't walk through him. From
    // the left that is x 1412 - 130 = 1282, facing right.
    const bool fromLeft = Game1::player->Position.X < bard->myX;
    leadPlayer(bard->getPosition() + Vector3{fromLeft ? -130 : 130, 0, 0},
               fromLeft ? facing::Right : facing::Left);
    after(2, &CS_BardProtect::startLesson);
  }
  void startLesson() {
    // Tries again later while she is still walking, so that the lesson begins with her in place.
    if (awaitsHer(&CS_BardProtect::startLesson)) return;
    SongLesson::takeInstrument();
    lesson.demonstrate(*bard, {1, 4, 3, 2}, {this, &CS_BardProtect::lessonTwo});
  }
  void lessonTwo() {
    bard->play("holdHarp");
    says("Bard: And now it's you! Give it a try!", &CS_BardProtect::herTurn);
  }
  void herTurn() { lesson.letHerTry({this, &CS_BardProtect::learntLesson}); }
  void learntLesson() {
    Game1::Globals->BardProtect_State = 10;
    // Raised before she performs, so that whoever asks isForBard during the song is told yes. It
    // is lowered in goPlayer, when the balloon has been sent off.
    FORBARD = true;
    lesson.perform({}, 12500);
    after(12, &CS_BardProtect::callBalloon);
  }

  // --- What the song is good for
  void callBalloon() {
    bard->play("putHarpAway");
    // Kept in the member before the balloon is called, because the later steps reach it through
    // this pointer. It belongs to this scene alone and is therefore not saved with the map.
    balloon = &Game1::CurrentLevel->place("BalloonStand", bard->getPosition());
    balloon->SaveToMap = false;
    Level::set(*balloon, "hideStand", "true");
    steps::BalloonStand::CallBalloonForBard(*balloon);
  }
  void finishBardDialog() {
    // His puppet goes before the balloon is told to carry him, so that he isn't seen twice. Its
    // position can still be used below.
    bard->play("hide");
    Level::set(*balloon, "bardIn", "true");
    Game1::player->ClearPlayer();
    Game1::player->lookAt(bard->getPosition());
    says("Bard: Now I must fly! But when you're stuck, just play this song, and with some luck...");
    says("Bard: ...it comes to you, through wind and rain! Farewell, <B>Raze! We'll meet again!",
         &CS_BardProtect::goPlayer);
  }
  void goPlayer() {
    steps::BalloonStand::BardLeave(*balloon);
    FORBARD = false;
    releasePlayer();
    Game1::player->ClearPlayer();
    Game1::SwitchBGMusic();
  }

  static constexpr float OutOfReach = 2000;  // where the signs go while he plays

  SongLesson lesson{Globaler::SummonBalloon};
  std::vector<Enemy*> zombies;  // those that have come for him
  Puppet* bard = nullptr;
  LevelObject* balloon = nullptr;
  bool spawnEnemies = false;
  int enemySpawnTimer = 0, bardDamageTimer = 0, musicPlayTimer = 0;
  int bardHealth = 10;   // disturbances that he can still bear
  bool FORBARD = false;  // she plays for him, and the song has no other effect
};

SCENE(CS_BardProtect);

}  // namespace

// Makes the three public methods callable from outside by name. The private steps are reached only
// through the chain within the class.
SCENE_STEP(CS_BardProtect, bardTalk);
SCENE_STEP(CS_BardProtect, BardHopInBalloon);
SCENE_STEP(CS_BardProtect, isForBard);
