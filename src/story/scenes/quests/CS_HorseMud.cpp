/*
 * Plays the rescue of a stuck horse, a quarrel over what it is, and a song lesson. Update watches
 * an enemy in the mud until it is pulled or moved away; popOut then swaps it for a puppet, and
 * addRealHorse swaps the puppet for the mount that stays. After that each step names the next,
 * until the question to the children halts the chain and the scene steps choosePig or prePreLesson
 * take it up again. ChosePig, kept on the player, decides the later texts. The lesson gets its
 * time and drawing through this scene's Update and OverlayDraw.
 */
#include <cmath>
#include <utility>

#include "core/effects/Smoke.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "story/scenes/SongLesson.h"

namespace {

// The bard's horse is stuck in the mud. Who pulls it out may keep it, if the children can agree on what it
// is.
class CS_HorseMud final : public CutScene {
 public:
  CS_HorseMud() {
    // Until the temple is open he has been locked up, or waits there.
    if (objective() <= Globaler::canyons_enterDungeon ||
        isIn(Game1::Globals->Learned_Songs, Globaler::CallHorse)) {
      // Too early, or the song is already known: bard and mud go, and horse stays null, so Update
      // has nothing to watch.
      eachBard([](LevelObject& person) { person.Alive = false; });
      calmsMud();
      return;
    }
    // Placed as an enemy, because Update reads its GrapplePause to see whether she is pulling.
    horse = &Game1::CurrentLevel->placeEnemy("Horse", Mud);
  }

  void Update(GameTime time) override {
    // popOut sets horseMoved at once, which keeps it from running a second time.
    if (horse && !horseMoved) {
      const Vector3 way = horse->Position - Mud;
      // exchange stores the new state and returns the old one, and only then is the new one read.
      // So this is true just in the update in which a pull ends: true before, GrapplePause back at
      // 0 now.
      const bool wasPulled = std::exchange(isPulled, horse->GrapplePause > 0) && !isPulled;  // however near
      // Without a pull, distance alone decides: at X 1861 the horse is 93 from the mud's middle,
      // and that is enough.
      if (wasPulled || std::abs(way.X) > 92 || std::abs(way.Z) > 40) popOut();
    }
    lesson.Update(time);
    CutScene::Update(time);
  }
  void OverlayDraw(SpriteBatch& batch) override { lesson.drawSheet(batch); }

  // Grandfather has asked, and they have answered.
  void choosePig() {
    // The quarrel ends with a horse, so only the answer "Pig" needs a change. It calls changes and
    // not becomes, which leaves out the sound.
    changes(true);
    prePreLesson();
  }
  void prePreLesson() { after(0.2f, &CS_HorseMud::goesOn); }

 private:
  static constexpr Vector3 Mud{1768, 0, 1312}, BelowMud{2000, 0, 1440};
  static constexpr int Muddy = 2;  // how the horse looks until he is changed

  static void calmsMud() { Game1::CurrentLevel->removeScenery("jungles/churnCarpet-58x26x4"); }

  template <class Change>
  static void eachBard(Change change) {
    eachThing("NPC_2", [&](LevelObject& person) {
      if (person.IDNumber == 48) change(person);
    });
  }

  // --- Out of the mud, to where neither the wagon nor what is said hides it
  void popOut() {
    horseMoved = true;
    Player& raze = *Game1::player;
    Game1::Gui->HideHud = raze.RemovePlayerControls = true;
    horseP = puppet("horseMud", horse->Position);
    const bool fromAbove = raze.Direction == facing::Down;
    horseP->play(fromAbove ? "jumpLeft" : "jump");  // the way that it will bolt
    horse->Alive = false;
    calmsMud();
    raze.Grappling = 0;
    // The targets are added in the branches below. The callback comes when the leap is over, after
    // the same quarter of a second as the jump.
    Tween& leap = tweener.tween(horseP, 0.25f).then(this, &CS_HorseMud::addRealHorse);
    if (fromAbove) {
      // The horse goes up the picture, towards her. The leap carries her sideways to X 1868, and
      // she walks the rest to 1880.
      leap.to(horseP->myZ, 1160).to(raze.Position.X, Mud.X + 100);  // she gets out of its way
      raze.MoveToPosition({Mud.X + 112, 0, raze.Position.Z}, facing::Left);
    } else {
      const Vector3 landing{1968, 0, 1360};  // clear of the bard
      leap.to(horseP->myX, landing.X).to(horseP->myZ, landing.Z);
      // Facing left she is on the side where the horse comes down, so the leap itself moves her
      // clear, to Z 1360 + 72 = 1432.
      if (raze.Direction == facing::Left) leap.to(raze.Position.Z, landing.Z + 72);
      raze.MoveToPosition(landing + Vector3{0, 0, 88}, facing::Up);
    }
    horseP->jump(48, 0.25f);
    Game1::makeParticleExplosion(horseP->getPosition(), {64, 48, 8}, 30, 50, 0.5f);
    Game1::Camera->Shake(12, 0.95f);
  }
  void addRealHorse() {
    Game1::Globals->HorseInMud_State = 2;
    horseP->play("hide");
    LevelObject& mount = Game1::CurrentLevel->place("PlayerHorse", {horseP->myX, 0, horseP->myZ});
    mount.Collidable = false;
    mount.Row = Muddy;
    // The landing place tells which way popOut chose: 1160 is less than the mud's 1312, 1360 is
    // not. New landing places must stay on these two sides of it, or the mount is turned the wrong
    // way.
    const bool fromAbove = horseP->myZ < Mud.Z;
    if (fromAbove) mount.Se = SpriteEffects::FlipHorizontally;
    steps::PlayerHorse::RunOff(mount);
    // This place counts only if no bard is found in the level. Otherwise the puppet takes over his
    // position, so it has to exist before the search.
    bard = puppet("bard", {724, 0, 1260});
    eachBard([this](LevelObject& person) {
      person.Alive = false;
      bard->setPosition(person.Position);
    });
    bard->play("idle");
    bard->listens(148);
    after(1, &CS_HorseMud::bardRejoices);
  }
  void bardRejoices() {
    bard->jump();
    says(
        "Bard: You did it! Free! My steed, so fine! But he likes you. He's no more mine! So take this "
        "noble...",
        &CS_HorseMud::kidsInterupt);
  }

  // --- A horse? A pig?
  void becomes(bool pig) {
    Game1::playSoundCue("poof");
    changes(pig);
  }
  static void changes(bool pig) {
    Game1::player->ChosePig = pig;
    eachThing("PlayerHorse", [&](LevelObject& mount) {
      // The bool serves as the row: 0 is the horse, 1 the pig. Either one replaces Muddy, so the
      // first change also cleans him.
      mount.Row = pig;
      spawn<SmokePuff>(mount.Position + Vector3{0, 40, 0}, 8.f, 8.f);
    });
  }
  void kidsInterupt() {
    narrates(1, "Raze: I don't like horses. They've got such long faces.");
    narrates(1, "Raze: <B>Raze should ride a pig!", &CS_HorseMud::switchToPig);
  }
  void switchToPig() {
    becomes(true);
    narrates(1, "Raze: Awww! Look at its little nose!");
    narrates(11, "Zavud: A knight on a pig?! Her enemies will die laughing!");
    narrates(11, "Zavud: Grandpa, change it back!", &CS_HorseMud::switchToHorse);
  }
  void switchToHorse() {
    becomes(false);
    narrates(1, "Raze: Pig! Pig! Pig!", &CS_HorseMud::switchToPig2);
  }
  void switchToPig2() {
    becomes(true);
    narrates(11, "Zavud: Horse! Horse! Horse!", &CS_HorseMud::switchToHorse2);
  }
  void switchToHorse2() {
    becomes(false);
    narrates(1, "Raze: Oink! Oink!", &CS_HorseMud::switchToPig3);
  }
  void switchToPig3() {
    becomes(true);
    narrates(11, "Zavud: Neeeiiigh!", &CS_HorseMud::switchToHorse3);
  }
  void switchToHorse3() {
    // The last of six changes, and it must end on the horse: the answer "Horse" changes nothing
    // any more.
    becomes(false);
    askChildren("Grandpa: Children! It was muddy, it had four legs, and it was a...", "pigOrHorse", "Pig",
                "Horse");
  }
  void goesOn() {
    narrates(12, "Grandpa: Good. Now, where was I? Ah, yes. The bard...");
    says(Game1::player->ChosePig
             ? "Bard: This pig is yours! You saved its bacon, and pigs don't let a debt go unpaid. I'm not "
               "mistaken."
             : "Bard: This horse is yours! He owes you his life, and horses pay. You should meet my wife.");
    says("Bard: I'll teach you now the song he knows. He hears it everywhere he goes!",
         &CS_HorseMud::preLesson);
  }

  // --- The lesson
  void preLesson() {
    Vector3 herPlace = Game1::player->Position;
    // herPlace is overwritten within the call, so the camera aims at the middle between the bard
    // and where she will stand, not where she is now.
    if (herPlace.Z > BelowMud.Z)
      leadPlayer(herPlace = BelowMud, facing::Up);  // too far from him for one view
    focusCameraOnTarget(lying(bard->getPosition() + herPlace) / 2, 1);
    bard->play("removeHarp");
    // Two seconds, so the camera's move of one second is over before the lesson starts.
    after(2, &CS_HorseMud::startLesson);
  }
  void startLesson() {
    Game1::SwitchBGMusic("stop", 0.02f, 1);
    SongLesson::takeInstrument();
    lesson.demonstrate(*bard, {1, 4, 3, 2}, {this, &CS_HorseMud::lessonTwo});
  }
  void lessonTwo() {
    bard->play("holdHarp");
    says("Bard: Now you! Four notes, and not one more!", &CS_HorseMud::herTurn);
  }
  void herTurn() { lesson.letHerTry({this, &CS_HorseMud::learntLesson}); }
  void learntLesson() {
    Game1::player->RemovePlayerControls = true;
    lesson.perform({this, &CS_HorseMud::finishBardDialog}, 7000, true);
    tweener.after(6).then(this, [] { Game1::player->callHorse(); });
  }
  void finishBardDialog() {
    says(Game1::player->ChosePig
             ? "Bard: Take care of him! He likes his mud, but not so deep. That's in his blood."
             : "Bard: Take care of him! He likes his hay, and naps at noon, and right of way.",
         &CS_HorseMud::goPlayer);
  }
  void goPlayer() {
    bard->play("putHarpAway");
    releasePlayer();
    Game1::player->ClearPlayer();
    Game1::SwitchBGMusic();
  }

  SongLesson lesson{Globaler::CallHorse};
  // Null if the constructor left early, and no longer read once popOut has run.
  Enemy* horse = nullptr;
  Puppet *horseP = nullptr, *bard = nullptr;
  bool isPulled = false, horseMoved = false;
};

SCENE(CS_HorseMud);

}  // namespace

SCENE_STEP(CS_HorseMud, choosePig);
SCENE_STEP(CS_HorseMud, prePreLesson);
