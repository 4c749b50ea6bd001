/*
 * Plays an attack on a town as a chain of small steps: each speaks its lines or starts its
 * movements and names the step that follows. The chain pauses once, when goPlayer hands back the
 * controls and raises isFighting. From then on Update watches for victory, lowers the flag and
 * starts the second half with Grandma. Rain, puddles and fires are level state that the later
 * steps change bit by bit through the tweener. At the end the story state is stored and another
 * map is loaded.
 */
#include "core/effects/Smoke.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"

namespace {

// The Minotaur King's soldiers burn the town. When the last one has fallen, Grandma comes out and makes it
// rain.
class CS_OrrinInvasion final : public CutScene {
 public:
  // The puppets exist already, since their member initialisers run before this body. Grandma and
  // the children stay hidden until their own steps show them. The mayor's door is open from the
  // start because he is outside.
  CS_OrrinInvasion() {
    mayor->play("idleDown");
    grandma->play("hide");
    openDoor(MayorsDoor);
    boy->play("hide");
    girl->play("hide");
    // No wishes in a battle: the button is the sword's.
    eachThing("WishingWell", [](LevelObject& well) { well.Collidable = false; });
    // Everybody has locked up.
    eachThing("Door", [](LevelObject& door) { door.setProperty("nextLevelName", ""); });
    after(1, &CS_OrrinInvasion::lookAtMayor);
  }

  void Update(GameTime time) override {
    CutScene::Update(time);
    if (!isFighting || !hasWon()) return;
    // Lowered before anything else, so that victory is acted on once although hasWon() may still
    // hold in later frames. Until goPlayer raises the flag, hasWon() isn't even asked.
    isFighting = false;
    keepPlayer();
    focusCameraOnTarget(Game1::player->PositionV2(), 0.5f, {this, &CS_OrrinInvasion::goGrandma});
  }

 private:
  static constexpr Vector2 MayorsDoor{1988, 640}, GrandmasDoor{452, 1860};
  static constexpr Vector3 Garden{480, 0, 1976};  // where she casts her spell

  static void openDoor(Vector2 at) { setDoor(at, 0); }
  // The tile shows the closed door, so opacity 0 opens it and 1 shuts it. Positions are compared
  // exactly: a constant that is slightly off matches no tile, and then nothing happens.
  static void setDoor(Vector2 at, float opacity) {
    for (AnimTile* door : Game1::CurrentLevel->Animations)
      if (door->position == at) door->opacity = opacity;
  }

  // --- The alarm
  void lookAtMayor() {
    Game1::player->RemovePlayerControls = Game1::Gui->HideHud = true;
    focusCameraOnTarget({2020, 784}, 2, {this, &CS_OrrinInvasion::goMayor});
  }
  void goMayor() {
    Game1::SControl->playSounds({cue::Shout, cue::Shout, cue::Shout, cue::Shout}, {220, 220, 220, 220},
                                false);
    says("Mayor: Help! The <A>Minotaur <A>King has sent his soldiers! They want to flatten the whole town!");
    says("Mayor: <B>Raze! By the power of my office, I appoint you our whole army! Please, save us!",
         &CS_OrrinInvasion::runMayor);
  }
  void runMayor() {
    mayor->play("runUp");
    // Three tweens run on the mayor at once, each on other values. He walks until 0.5, shrinks
    // from 0.15 to 0.45 and fades from 0.45 to 0.6, so the next step hangs on the fade, which ends
    // last.
    tweener.tween(mayor, 0.5f).to(mayor->myX, 2016).to(mayor->myZ, 684);
    tweener.tween(mayor, 0.3f, 0.15f).to(mayor->Scale, 2.8f);  // he stoops: his door is low
    tweener.tween(mayor, 0.15f, 0.45f).to(mayor->Alpha, 0).then(this, &CS_OrrinInvasion::hides);
  }
  void hides() {
    Game1::playSoundCue("unlock");
    // He has faded out completely by now, so the door shuts behind him and not in front of him.
    setDoor(MayorsDoor, 1);
    mayor->play("hide");
    after(0.25f, &CS_OrrinInvasion::looksBack);
  }
  void looksBack() { returnCamToLily(1, 0, {this, &CS_OrrinInvasion::goPlayer}); }
  void goPlayer() {
    releasePlayer();
    isFighting = true;
  }

  // --- All soldiers are beaten, and the roofs still burn
  void goGrandma() {
    // This Garden hides the class's constant of the same name inside this method. The camera and
    // the distance test use 640, 1940, while comesOut sends Grandma to 480, 1976.
    constexpr Vector3 Garden{640, 0, 1940}, BesideTheDoor{632, 0, 1996};
    focusCameraOnTarget(lying(Garden), 2);
    Game1::Gui->HideHud = Game1::player->RemovePlayerControls = true;
    // Where she has won she could be in Grandma's way, or behind the words.
    if (Garden.DistanceTo(Game1::player->Position) < 800) leadPlayer(BesideTheDoor, facing::Left);
    Game1::SwitchBGMusic("stop", 0.02f, 1);
    after(2, &CS_OrrinInvasion::comesOut);
  }
  void comesOut() {
    // While the player is still on her way, the step ends here and is handed over to be called
    // again. Nothing may stand above this test, or it would be repeated with each try.
    if (awaitsHer(&CS_OrrinInvasion::comesOut)) return;  // or they would collide
    Game1::playSoundCue("unlock");
    openDoor(GrandmasDoor);
    eachThing("ChickenPUG", [](LevelObject& hen) { hen.makeRoom(Garden); });
    grandma->play("runDown");
    grandma->Alpha = 0;
    grandma->Scale = 2.4f;  // her door is lower still
    // The mayor's exit in reverse: she appears in 0.15 s and grows from 0.05 to 0.35. The walk
    // takes 0.5 s and outlasts both, so it carries the next step.
    tweener.tween(grandma, 0.15f).to(grandma->Alpha, 1);
    tweener.tween(grandma, 0.3f, 0.05f).to(grandma->Scale, 4);
    tweener.tween(grandma, 0.5f)
        .to(grandma->myX, Garden.X)
        .to(grandma->myZ, Garden.Z)
        .then(this, &CS_OrrinInvasion::complains);
  }
  void complains() {
    grandma->play("idleDown");
    grandma->bounce();
    says("Grandma: What is all this racket? Some of us are trying to nap!", &CS_OrrinInvasion::goodness);
  }
  void goodness() {
    grandma->play("idleRight");  // to the washing line
    says("Grandma: Goodness gracious! The roofs! My laundry!", &CS_OrrinInvasion::goNarrs);
  }
  void goNarrs() {
    narrates(12, "Grandpa: <B>Raze's grandma muttered a few soft words, and the first drops began to fall.",
             &CS_OrrinInvasion::spellTime);
  }
  void spellTime() {
    // Read once before the jump, so that all three effects start from the place where she stood.
    const Vector3 at = grandma->getPosition();
    grandma->play("runDown");
    grandma->jump(40, 0.3f);
    Game1::makeParticleExplosion(at, Color::White, 20, 10, 0.5f);
    Game1::makeRadialLight(at, Color::White, 8, 1, 0, 0.1f);
    Game1::makeLightOrb(at, 25, 1, 0, 0);
    Game1::Show_Rain = 2;
    Game1::playSoundCue(cue::SecretFound);
    after(1, &CS_OrrinInvasion::itPours);
  }
  void itPours() {
    for (AnimTile* tile : Game1::CurrentLevel->Animations)
      if (contains(tile->name, "puddle")) tweener.tween(tile, 3).to(tile->opacity, 1);
    // The fires and the rain run on separate timers. Only the rain's leads on to clearsUp, so some
    // fires may still be steaming when the sky begins to clear.
    tweener.after(0.5f).repeat(9).begins(this, &CS_OrrinInvasion::dampsFires);
    tweener.after(1)
        .repeat(2)
        .begins(this,
                [this] {
                  Game1::playSoundCue(cue::LakeRises);
                  // The level is shown first and raised afterwards, so rainLevel ends one above
                  // the last level shown. After 1, 2 and 3 it stands at 4, and clearsUp, which
                  // lowers it before showing it, begins at 3 again.
                  Game1::Show_Rain = rainLevel++;
                })
        .then(this, &CS_OrrinInvasion::clearsUp);
  }
  void dampsFires() {
    eachThing("Emitor", [](LevelObject& fire) {
      // Velocity.Y serves as the strength that a fire has left. One that starts at 3 gives a
      // single puff at 2 and at 1, then eight at 0. After that this test skips it, or it would go
      // on steaming in later rounds.
      if (fire.Velocity.Y <= 0) return;
      --fire.Velocity.Y;  // flames a burst
      const bool isOut = fire.Velocity.Y <= 0;
      for (int i = 0; i < (isOut ? 8 : 1); ++i) steam(fire);
      if (isOut) Game1::player->lookAt(fire.Position);
    });
  }
  static void steam(const LevelObject& fire) {
    // Each puff starts at a random place along the fire, from its Position up to four times its
    // Size.X to the right.
    const Vector3 at = fire.Position + Vector3{Game1::Next(0, toInt(4 * fire.Size.X)), 0, 0};
    spawn<P_WhiteSmoke>(at, Vector3{0, Game1::RandomFloat(5, 15, 10), 0}, P_WhiteSmoke::White, true);
  }
  void clearsUp() {
    grandma->play("idleDown");
    childrenComeOut();
    tweener.after(1)
        .repeat(3)
        .begins(this,
                [this] {
                  Game1::Show_Rain = --rainLevel;
                  // Read anew in each round. The tween takes 0.9 s and the rounds are a second
                  // apart, so the last change is complete: 0.5 becomes 0.45, then 0.4. At 0.3 or
                  // below the darkness is left alone.
                  const float dark = Game1::Darkness_Alpha;
                  if (dark > 0.3f) tweener.after(0.9f).to(Game1::Darkness_Alpha, dark - 0.05f);
                })
        .then(this, &CS_OrrinInvasion::fadeOut);
  }

  // Two have hidden in a bush. Now there is a puddle.
  void childrenComeOut() {
    Game1::CurrentLevel->removeScenery("Overworld/hidingBush-46x36x4");
    runsToPuddle(*boy, 756, 0);
    runsToPuddle(*girl, 844, 0.2f);
  }
  // The child is a puppet of the scene, not a local, so the callbacks can hold the reference after
  // this method has returned. Each hop takes 0.2 s and is over before the next one, 0.45 s later.
  void runsToPuddle(Puppet& child, float x, float delay) {
    child.play("runUp");
    tweener.tween(&child, 0.5f, delay).to(child.myX, x).to(child.myZ, 2120).then(this, [this, &child] {
      child.play("idleDown");
      tweener.after(0.45f).repeat(8).begins(this, [&child] {
        Game1::playSoundCue("foot_water");
        smallSplash(child.getPosition());
        child.jump(40, 0.2f, false);
      });
    });
  }

  // --- By the fire
  void fadeOut() {
    Game1::fadeController->flashScreen(Color::Black, {this, &CS_OrrinInvasion::goNarrs1}, 0, 1, 1);
  }
  void goNarrs1() {
    narrates(-1, "Zavud: Grandma can do MAGIC?!");
    narrates(-1, "Raze: She's got a few tricks.");
    narrates(12, "Grandpa: More than a few. You should see her with the dishes.", &CS_OrrinInvasion::loadMap);
  }
  void loadMap() {
    // Stored before leaving, so that whatever the next map sets up can already depend on it.
    Game1::Globals->orrinInvasionState = 1;
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::FadeAlpha = 255;  // it is dark already
    Game1::leaveFor("overworld-20x20.tmx", 1);
  }

  Puppet* mayor = puppet("npc8", {2020, 0, 784});
  // Her x is already that of the class's Garden, so she walks straight down, from z 1880 to 1976.
  Puppet* grandma = puppet("npc7", {480, 0, 1880});
  Puppet* boy = puppet("npc18", {740, 0, 2192});
  Puppet* girl = puppet("npc17", {808, 0, 2192});
  bool isFighting = false;
  int rainLevel = 1;
};

SCENE(CS_OrrinInvasion);

}  // namespace
