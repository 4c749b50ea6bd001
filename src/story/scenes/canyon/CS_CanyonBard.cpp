/*
 * Plays the encounter with the caged bard from the trap through the fight with the mayor to the
 * rescue, the choice of an instrument and the first song lesson. Update springs the trap when the
 * player stands in the trigger cell; from there the steps hand over to each other by callbacks of
 * camera moves, delays, tweens and dialog. The chain is taken up again through scene steps at
 * startFight, at positionCam and at the two give methods. Once the mayor exists, Update also moves
 * the lights and the audience, and during the fight the camera.
 */
#include <algorithm>
#include <vector>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "story/scenes/SongLesson.h"

namespace {

// The evil bard sits in a cage, and the good mayor drops out of the sky to keep him there. Who frees him gets
// an instrument and her first song.
class CS_CanyonBard final : public CutScene {
 public:
  CS_CanyonBard() {
    // The puppets come from member initializers, so they exist before this body runs.
    cage->Zdepth -= 20;
    cage->showShadow = 2;
    Game1::CurrentLevel->placeScenery("canyonlands/cageBackbar-22x16x1", {680, 1184}, 11);
    Game1::CurrentLevel->place("CollisionRect", {672, 0, 1216}).Size = {26, 0, 18};
    setWalls(false);
  }

  void Update(GameTime time) override {
    const Vector2 at = Game1::player->PositionV2();
    const bool isDue = objective() >= Globaler::canyons_headToBard;
    // The cell reaches from 960 to 1024 across and from 1728 to 1792 down. She stays in it for
    // many frames, so inited makes sure that goBard starts once.
    if (isDue && !inited && Rectangle{960, 1728, 64, 64}.Contains(toInt(at.X), toInt(at.Y))) goBard();
    lesson.Update(time);
    // A mayor also means that both lights exist, for goMayor calls startShow before it places him.
    if (mayor) {
      // Lights are placed by their corner, so the offset brings the bright patch under him: for a
      // ground point of {992, 1348} the corner comes to {484, 386}.
      spotlight->position = lying(mayor->Position) - UnderSpotlight;
      footlight->position = at - Vector2{128, 168};
      moveGuests();
      if (focusCam && fights) watchDuel(at.Y);
    }
    CutScene::Update(time);
  }
  void OverlayDraw(SpriteBatch& batch) override { lesson.drawSheet(batch); }

  void startFight() {
    Game1::SwitchBGMusic("KM2_Boss_Mini", 2, 1);
    mayor->StartFight();
    releasePlayer();
    focusCam = fights = true;  // the whole arena is in view, until he is beaten
  }

  // --- The mayor has been beaten
  void positionCam() {
    // This comes first, for it stops watchDuel from pulling at the camera that is about to be sent
    // to the arena, and it turns the audience from gasps to cheers.
    fights = false;
    setWalls(false);
    dayReturns();
    focusCameraOnTarget(Arena, 2, {this, &CS_CanyonBard::openCage});
    sendPlayer({992, 0, 1468}, facing::Up);
  }

  // The two answers need a method each, as a scene step is registered by a method's name and
  // brings no argument.
  void giveGuitar() { giveInstrument(true); }
  void giveAccordion() { giveInstrument(false); }

 private:
  static constexpr Vector2 Arena{988, 1400};
  static constexpr Vector2 UnderSpotlight{508, 962};  // from its corner to the patch on the ground

  // --- The trap
  void goBard() {
    inited = true;
    focusCameraOnTarget(Arena, 2, {this, &CS_CanyonBard::talkBard});
    sendPlayer({992, 0, 1532}, facing::Up);
    Game1::SwitchBGMusic("stop", 0.01f, 1);
  }
  void talkBard() {
    bard->bounce();
    says("Bard: Alas, another hero, brave and small! They told you I was evil, one and all.");
    says("Bard: The Mayor's words are honey, thick and sweet. He's poured them over you, from head to feet.");
    says("Raze: ...");
    says("Bard: So turn around, dear girl, and run, and skip! This is a trap, and you are standing in it!",
         &CS_CanyonBard::raiseWalls);
  }
  void raiseWalls() {
    // Both delays count from here, so the walls are up half a second before the mayor comes.
    tweener.after(0.3f).then(this, [] { setWalls(true); });
    after(0.8f, &CS_CanyonBard::goMayor);
  }
  void goMayor() {
    startShow();
    Game1::playSoundCue(cue::FallingWhistle);
    mayor = &Game1::CurrentLevel->placeEnemy("BossMayor", {992, 0, 1348});
    after(2, &CS_CanyonBard::talkMayor);
  }
  void talkMayor() {
    mayor->bounce(4.2f, 0.12f, 1);
    say("Mayor: That didn't rhyme! But thank you, girl. You set the <A>Minotaur <A>King free!",
        "bounceMayor");
    say("Mayor: Tell me, what is he like? Did he say anything about me? Is he taller than his portrait?",
        "bounceMayor");
    say("Mayor: Such horns! Such power! I've had his face stitched on my pillow for thirty years!",
        "bounceMayor");
    say("Mayor: He shall rule again, and I'll be mayor of everything! All I need to do is stop YOU!",
        "mayorStartFight");
  }

  // --- The daylight goes, for it is his show. A spotlight keeps to him, and a little light to her.
  void startShow() {
    constexpr Vector2 Stage{992, 1356};
    duskFalls(Stage);
    shine("arenaLight-300x240", Stage, 60);
    for (const float x : {624.f, 1360.f}) shine("wasteTorch-158x158", {x, 1080}, 80);      // the braziers
    for (const float x : {456.f, 1528.f}) shine("wasteTorchLight-64x64", {x, 1570}, 130);  // his public
    shine("wasteTorchLight-64x64", {456, 1310}, 160);  // and his king's pillow
    // These two get no place yet. Update gives them one as soon as the mayor is set, and then
    // moves them every frame.
    footlight = &shine("wasteTorchLight-64x64", {}, 150);
    spotlight = &shine("spotLight-254x342", {}, 255, Color(255, 244, 214));
    spotlight->scale = 1.5f;
    spotlight->scaleY = 2;
    spotlight->intensity = 2;
  }

  // At the upper end of the stage they would be cut off, she or he with his hat.
  void watchDuel(float her) {
    constexpr float AboveHim = 216, Rate = 0.05f;
    // The smallest value wins, so the view moves up from the arena's middle but not below it. With
    // her at 1200 and him at 1100 the candidates are 1400, 1310 and 1316, and the camera heads for
    // 1310. From 1400 its first step, a twentieth of the way, brings it to 1395.5.
    const float middle =
        std::min({Arena.Y, MathHelper::Lerp(Arena.Y, her, 0.45f), mayor->Position.Z + AboveHim});
    CameraPosition.Y = MathHelper::Lerp(CameraPosition.Y, middle, Rate);
  }

  // His public is of plywood: what a rock comes down on falls over, and gets up again. The bard can only hop.
  void moveGuests() {
    for (AnimTile* guest : Game1::CurrentLevel->Animations)
      if (contains(guest->name, "rallyGuest"))
        guest->frameOrder = mood(nearestRock(guest->position + Vector2{48, 80}));
    // He must be on the ground to hop, or a near rock would launch him again in mid-air.
    if (bard->myY <= 0 && nearestRock({bard->myX, bard->myZ - 32}) < 140) bard->littleJump(16, 0.25f);
  }
  // They are startled at his fall, cheer her, and listen to the bard.
  const std::vector<int>& mood(float rock) const {
    static const std::vector<int> Claps{0, 1, 2, 3, 4, 5, 6, 7}, Sinks{8, 8, 8}, Lies{9, 10, 9, 10},
        Gasps{11, 11, 11}, Cheers{12, 13, 12, 13}, Listens{1, 1, 1};
    // The order matters. The mayor stays beaten while the bard walks about, so walker is asked
    // first. Between his last hit and positionCam fights is still true, which gives the gasps;
    // after that come the cheers.
    if (walker) return Listens;
    if (mayor->Health < 1) return fights ? Gasps : Cheers;
    // A rock at 160 leaves them clapping, at 130 they sink, at 100 they lie.
    return rock < 110 ? Lies : rock < 150 ? Sinks : Claps;
  }
  static float nearestRock(Vector2 to) {
    // Also the answer when there is no rock, and far enough to count as none.
    float away = 1000;
    eachThing("CanyonRock", [&](LevelObject& rock) {
      away = std::min(away, Vector2::Distance(standing(rock.Position), to));
    });
    return away;
  }

  // --- The cage is open
  void openCage() {
    cage->play("opening", "open");
    Game1::playSoundCue("chestOpen");
    after(1, &CS_CanyonBard::walkOutCage);
  }
  void walkOutCage() {
    bard->play("hide");
    // The walker takes the caged puppet's place at the same spot. Setting it also makes mood()
    // return Listens from now on.
    walker = puppet("npc49", bard->getPosition());
    walker->play("runDown");
    tweener.tween(walker, 0.8f).to(walker->myZ, 1348).then(this, &CS_CanyonBard::comesOver);
  }
  void comesOver() {
    walker->play("runRight");
    // The next step waits for his walk alone; hers runs beside it. She ends 104 to the right of
    // him and faces him.
    tweener.tween(walker, 1).to(walker->myX, 852).then(this, &CS_CanyonBard::bardTalk1);
    sendPlayer({956, 0, 1352}, facing::Left);
  }
  void bardTalk1() {
    walker->play("idleRight");
    says("Bard: The door is open, and the bird is free! You've saved my songs. You've also rescued me.");
    says("Bard: He jumped on me when I was at my scales. He has no ear. He only has long nails.");
    says("Bard: Now take, for all your courage and your pluck, a wondrous instrument! It brings good luck.");
    says("Bard: It's slim, it's silver, and it's never mute! I give to you this ancient, magic fl-",
         &CS_CanyonBard::kidsInterupt);
  }
  void kidsInterupt() {
    narrates(1, "Zavud: A flute? Again?! <B>Raze always gets a flute!");
    narrates(11, "Raze: Those were other stories.");
    narrates(1, "Zavud: He should give <B>Raze something cool! Like a guitar! With flames on it!");
    narrates(11, "Raze: Boring! I want an accordion, like Grandpa's.");
    askChildren("Grandpa: Very well, very well! The bard offered <B>Raze...", "bardInstrumentChoice",
                "A guitar!", "An accordion!");
  }

  void giveInstrument(bool guitar) {
    Game1::player->ChoseGuitar = guitar;
    give(guitar ? ItemList::Guitar : ItemList::Accordian);
    after(2, &CS_CanyonBard::lessonPre);
  }

  // --- Her first lesson
  void lessonPre() {
    // The place is read before the walker is played out. Its pointer is not reset, because mood()
    // still needs it to keep the audience quiet.
    bard->setPosition(walker->getPosition());
    bard->play("removeHarp");
    walker->play("kill");
    Game1::player->turn(facing::Left);
    says("Bard: Now listen to my harp, and watch the string. Then play it back to me, the selfsame thing.");
    says("Bard: This song is old. It's special. It's a key. No lock on earth can bear its melody!",
         &CS_CanyonBard::startLesson);
  }
  void startLesson() {
    SongLesson::takeInstrument();
    // The lesson goes in a fixed order: demonstrate gets the notes, letHerTry and perform follow
    // without any, and each gets the next step as its callback. Update has to keep running the
    // lesson meanwhile.
    lesson.demonstrate(*bard, {1, 4, 3, 1}, {this, &CS_CanyonBard::lessonTwo});
  }
  void lessonTwo() {
    bard->play("holdHarp");
    says("Bard: And now it's you! Just play what you have heard. If you go wrong, I shall not say a word.",
         &CS_CanyonBard::herTurn);
  }
  void herTurn() { lesson.letHerTry({this, &CS_CanyonBard::startTheSong}); }
  void startTheSong() { lesson.perform({this, &CS_CanyonBard::focusMusicDoor2}); }
  void focusMusicDoor2() {
    // Without a song door the camera simply stays on the arena. With several it goes to the last
    // one found, though openMusicDoor unlocks them all.
    Vector2 doors = Arena;
    eachThing("SongDoor", [&](const LevelObject& door) { doors = lying(door.Position); });
    focusCameraOnTarget(doors, 1.5f, {this, &CS_CanyonBard::openMusicDoor});
  }
  void openMusicDoor() {
    eachThing("SongDoor", steps::SongDoor::Unlock);
    after(2.5f, &CS_CanyonBard::backToBard);
  }
  void backToBard() { focusCameraOnTarget(Arena, 1, {this, &CS_CanyonBard::bardTalkAgain}); }
  void bardTalkAgain() {
    says("Bard: You see? A song can open up a wall. There's other magic, too. You'll learn it all.");
    says("Bard: Your journey through the music's just begun. The temple waits out <R>West, beneath the sun!",
         &CS_CanyonBard::goPlayer);
  }
  void goPlayer() {
    updateMap();
    releasePlayer();
    // The one place in this scene where progress is recorded, so the trap, the fight and the
    // lesson count as done only when the lesson is over.
    Game1::Globals->reach(Globaler::canyons_enterDungeon);
    bard->play("kill");
    // An ordinary person takes over from the puppet at the same spot, turned towards her.
    turnPerson(placePerson(48, 105, bard->getPosition()), Game1::player->Position);
    Game1::SwitchBGMusic();
  }

  Puppet* cage = puppet("cage", {720, 0, 1288});
  Puppet* bard = puppet("bard", {724, 0, 1260});
  Puppet* walker = nullptr;  // he, from all sides, until he takes out his harp
  Enemy* mayor = nullptr;
  Light *footlight = nullptr, *spotlight = nullptr;
  bool inited = false, fights = false;
  SongLesson lesson{Globaler::OpenSesame};
};

SCENE(CS_CanyonBard);

}  // namespace

SCENE_STEP(CS_CanyonBard, startFight);
SCENE_STEP(CS_CanyonBard, positionCam);
SCENE_STEP(CS_CanyonBard, giveGuitar);
SCENE_STEP(CS_CanyonBard, giveAccordion);
