/*
 * Lets the player learn a song from a bard and wake a raider with it who lies on the bard's harp.
 * The constructor looks for the song among those learned: if it is there, the raider sleeps
 * elsewhere and the bard is gone, or else the harp is put under him. The step talkBard starts a
 * chain through lesson, performance, waking and the harp's flight, until goPlayer gives the
 * controls back. For the last part puppets stand in for the people, and then people for the
 * puppets. The lesson needs its share of both Update and OverlayDraw.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"
#include "story/scenes/SongLesson.h"

namespace {

// A raider has fallen asleep on the bard's harp. There is a song against that, but he needs the harp for it.
class CS_SleepingRaider final : public CutScene {
 public:
  CS_SleepingRaider() {
    focusCameraOnTarget(mapCenter, 0);
    const auto& learned = Game1::Globals->Learned_Songs;
    const bool isOver = std::find(learned.begin(), learned.end(), Globaler::WakeUp) != learned.end();
    sleepingRaider = puppet("sleepingRaider", {isOver ? 516.f : 720.f, 0, 244});
    sleepingRaider->play("sleeping");
    if (isOver) {
      eachThing("NPC_2", [](LevelObject& person) { person.Alive = false; });
    } else {
      Game1::Globals->DarkBard_State = 0;  // whoever left before the lesson can still have it
      harp = puppet("harp", {752, 60, 276});
      harp->play("idle");
      harp->Zdepth = -35;  // under him, but for its top
    }
    const Vector3 bed = sleepingRaider->getPosition();
    // Measured from where he lies, so it fits both of his places: 720, 244 gives 668, 220, and
    // with the song learned x is 464.
    sleeper = &Game1::CurrentLevel->place("CollisionRect", bed - Vector3{52, 0, 24});
    sleeper->Size = {26, 0, 16};
    sleeps(bed + Vector3{32, 40, 0}, 4);
  }

  void Update(GameTime time) override {
    lesson.Update(time);
    CutScene::Update(time);
  }
  void OverlayDraw(SpriteBatch& batch) override { lesson.drawSheet(batch); }

  void talkBard() {
    Game1::SwitchBGMusic("stop", 0.02f, 1);
    Player& player = *Game1::player;
    // Two of these are locks that goPlayer takes off by itself, after releasePlayer.
    Game1::Gui->HideHud = player.LockDirection = player.LockPosition = player.RemovePlayerControls = true;
    player.stopHaunting();
    says("Bard: I left my room for one moment, and now there's a raider asleep. On my harp!");
    says("Bard: I've tried to hit him with a pillow. He took the pillow.");
    says(
        "Bard: I do know a song that rouses the heaviest sleepers. Perhaps even the dead! My neighbors sleep "
        "badly.");
    says("Bard: But I need my harp to play it. And he's got my harp. Under him.");
    says("Bard: You look like a musician! I'll whistle it, and you'll play it after me.",
         &CS_SleepingRaider::startLesson);
  }

 private:
  // --- The lesson
  void startLesson() {
    // Stands in if no NPC_2 is found, with the same values as bardAt.
    Vector3 bardPosition{500, 0, 400};
    eachThing("NPC_2", [&](LevelObject& person) {
      bardPosition = person.Position;
      Level::set(person, "NPC2totalWayPoints", "1");
      turnPerson(person, Game1::player->Position);
      Level::set(person, "disablePlayerInteraction", "999999");
    });
    lesson.demonstrate(bardPosition, {this, &CS_SleepingRaider::yourTurn});
  }
  void yourTurn() { says("Bard: Now you play it!", &CS_SleepingRaider::lessonTwo); }
  void lessonTwo() { lesson.letHerTry({this, &CS_SleepingRaider::startTheSong}); }
  void startTheSong() {
    // She needs the controls to perform, while the locks on direction and position from talkBard
    // stay on. turnPlayer takes the controls away again.
    Game1::player->RemovePlayerControls = false;
    lesson.perform({this, &CS_SleepingRaider::turnPlayer});
  }

  // --- He wakes
  void turnPlayer() {
    Player& player = *Game1::player;
    player.CurrentAnimation = Animations::Idle;
    player.Frame = 0;
    player.RemovePlayerControls = true;
    player.lookAt(sleepingRaider->getPosition());
    eachThing("NPC_2", [this](LevelObject& person) { turnPerson(person, sleepingRaider->getPosition()); });
    sleepingRaider->play("wake", "yawn", "sit");
    tweener.tween(harp, 0.4f).to(harp->myX, 756).to(harp->myY, 40);  // it slides out from under him
    wakes();
    after(1, &CS_SleepingRaider::bardTalkAgain);
  }
  void bardTalkAgain() {
    says("Raider: *yaaaaawn*");
    says(
        "Raider: Sorry. It was a long way from the canyons. I thought this was a bed. With very thin "
        "sheets.");
    says("Bard: Would you please get off my harp?", &CS_SleepingRaider::jumpOff);
  }
  void jumpOff() {
    // He is about to leave the spot, so what blocked it must go too.
    sleeper->Alive = false;
    // Noted here because the flight of the harp, the bard's puppet and the last dialogue all go by
    // it.
    eachThing("NPC_2", [this](LevelObject& person) { bardAt = person.Position; });
    // He jumps to the side away from the bard. From 720, 244, with the bard at x 500, he lands at
    // 800, 264. With the bard on his right it would be 640.
    const Vector3 place =
        sleepingRaider->getPosition() + Vector3{sleepingRaider->myX > bardAt.X ? 80 : -80, 0, 20};
    tweener.tween(sleepingRaider, 0.5f).to(sleepingRaider->myX, place.X).to(sleepingRaider->myZ, place.Z);
    sleepingRaider->jump(32, 0.6f);
    // The same time, height and length of jump as his own, so that the harp keeps with him. The
    // depth of one more than his puts it before him.
    tweener.tween(harp, 0.5f).to(harp->myX, place.X).to(harp->myZ, place.Z + 20);  // in his arms
    harp->jump(32, 0.6f, false);
    harp->Zdepth = sleepingRaider->Zdepth + 1;
    sleepingRaider->showShadow = 1;
    sleepingRaider->play("awake");
    after(1.5f, &CS_SleepingRaider::throwsHarp);
  }
  void throwsHarp() {
    constexpr float Flight = 0.8f;
    sleepingRaider->jump(16, 0.3f);
    harp->showShadow = 5;
    tweener.tween(harp, Flight)
        .to(harp->myX, bardAt.X)
        .to(harp->myZ, bardAt.Z)
        .then(this, &CS_SleepingRaider::switchNPC);
    // Up for 0.4 s and down for 0.4 s, so it is back at its old height just when the 0.8 s of
    // flight are over.
    tweener.tween(harp, Flight / 2).to(harp->myY, harp->myY + 90).ease(Ease::SineOut).repeat(1).reflect();
  }

  // --- He plays
  void switchNPC() {
    harp->play("hide");
    // The puppet takes the bard's place as the harp arrives. The person is removed below, but
    // first passes on which way he was turned.
    bard = puppet("bard", bardAt);
    bard->play("holdHarp");
    eachThing("NPC_2", [this](LevelObject& person) {
      person.Alive = false;
      bard->Se = person.Se;
    });
    after(0.5f, &CS_SleepingRaider::bardPlays);
    // Counted from the same moment as the line above, which leaves 2 s for the playing.
    after(2.5f, &CS_SleepingRaider::bardTalkLast);
  }
  void bardPlays() {
    bard->play("playHarpOnce", "putHarpAway", "idle");
    Game1::SControl->playSounds({cue::GuitarDown, cue::GuitarLeft, cue::GuitarRight, cue::GuitarUp},
                                {200, 200, 200, 200}, false);
  }
  // From now on both can be talked to.
  static void becomesPerson(Puppet& actor, int looks, int talk) {
    // Position and turn are read from the puppet before it is removed, so the raider becomes a
    // person where his jump has taken him.
    placePerson(looks, talk, actor.getPosition()).Se = actor.Se;
    actor.play("kill");
  }
  void bardTalkLast() {
    becomesPerson(*bard, 48, 115);
    becomesPerson(*sleepingRaider, 45, 114);
    Game1::player->lookAt(bardAt);
    says("Bard: Still in tune! He must have dreamt in the right key. Thank you!");
    says(
        "Bard: Come to the cemetery, once the mansion's quiet! I'll play for the whole town. Most of it "
        "lives there.",
        &CS_SleepingRaider::goPlayer);
  }
  void goPlayer() {
    Player& player = *Game1::player;
    releasePlayer();
    player.LockDirection = player.LockPosition = false;
    Game1::Globals->reach(Globaler::dark_talkToOwl);
    updateMap();
    Game1::SwitchBGMusic();
  }

  SongLesson lesson{Globaler::WakeUp};
  // The harp is made only if the song is still unknown, and the bard not before switchNPC. The
  // later steps use both without a check and rely on running in this order.
  Puppet *sleepingRaider = nullptr, *harp = nullptr, *bard = nullptr;
  LevelObject* sleeper = nullptr;  // what stops her at him
  Vector3 bardAt{500, 0, 400};
};

SCENE(CS_SleepingRaider);

}  // namespace

SCENE_STEP(CS_SleepingRaider, talkBard);
