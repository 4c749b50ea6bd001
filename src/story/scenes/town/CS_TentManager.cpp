/*
 * Fits the home town to the story's progress and plays two cutscenes there. The constructor first
 * edits the level, keeping either a building site or a finished tent, and then, if the town has
 * just been saved, starts the thanks. Update waits for Raze to come near Grandma, which starts a
 * chain of callbacks through her question, the owl and the letters up to goPlayer, where the quest
 * moves on. The edits pick things by rectangle, so they depend on their order: what one step moves
 * may land in the rectangle of the next.
 */
#include <optional>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/things/Find.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"
#include "story/scenes/MessengerOwl.h"

namespace {

// Home, as far as it changes: first an arrow tent is built, then it stands there. Later the town thanks Raze,
// and Grandma has letters to send.
class CS_TentManager final : public CutScene {
 public:
  CS_TentManager() {
    Globaler& story = *Game1::Globals;
    const bool justSaved = story.orrinInvasionState == 1;
    // Empties the tent's rectangle before showArrowTent could move it, so on this visit neither
    // tent nor building site stands there.
    if (justSaved) clearTent();
    if (story.MainQuestObjective < Globaler::jungles_revazeComplete)
      showBuildingSite();
    else
      showArrowTent();
    grandmaWaits = story.MainQuestObjective == Globaler::lab_talkToBlacksmith ||
                   story.MainQuestObjective == Globaler::lab_talkToGrandma;
    // The match is exact: something is taken away if it lies at precisely 396, 1936. Moving her in
    // the level's file means changing GrandmasPlace too.
    if (!grandmaWaits)
      objects().removeIf([](const LevelObject* thing) { return lying(thing->Position) == GrandmasPlace; });
    // Comes last, as the edits above would catch the crowd. The person at 1188, 1232 stands inside
    // killRect2 and would be removed by showArrowTent.
    if (justSaved) townThanks();
  }

  void Update(GameTime time) override {
    const Vector2 raze = Game1::player->PositionV2();
    if (grandmaWaits && Rectangle{256, 1920, 320, 112}.Contains(toInt(raze.X), toInt(raze.Y))) goGrandma();
    CutScene::Update(time);
  }

  // --- Grandma's letters
  void goGrandma() {
    grandmaTurnsTo(BesideHer);
    // Cleared at once, or Update would start the scene again while Raze is in the area.
    grandmaWaits = false;
    sendPlayer(BesideHer, facing::Right);
    // Halfway between 308 and 396, so at X 352.
    sendHorseOff({(BesideHer.X + GrandmasPlace.X) / 2, 0, BesideHer.Z});  // beside both
    focusCameraOnTarget({640, 1939}, 2);
    Game1::Dialoger->AddLine("Grandma: There you are, dear! How is your adventure going?",
                             "grandmaLettersChoice", {"Zavud is still gone...", "I'm so close, Grandma!"});
  }
  // Both answers lead on to sheKnowsThatLook; they differ in her reply alone.
  void choice1() {
    says(
        "Grandma: Chin up, dear! You have all the key pieces, you have courage, and you have me. He'll come "
        "home.");
    sheKnowsThatLook();
  }
  void choice2() {
    says("Grandma: So you are, dear! You have all the key pieces, and it's still light outside.");
    sheKnowsThatLook();
  }

 private:
  static constexpr Rectangle killRect{1432, 1020, 260, 240};  // the arrow tent
  static constexpr Rectangle killRect2{900, 1000, 500, 360};  // its building site, and its door
  static constexpr Vector2 GrandmasPlace{396, 1936};
  static constexpr Vector3 BesideHer{308, 0, 2012};
  static constexpr Vector3 Perch{668, 0, 1916};  // of the owl, between her house and the washing
  static constexpr float ThreeCells = 192, OutOfSight = 5000;
  // Values of IDNumber. The last two are other looks of Grandma, put on for a while by
  // grandmaTurnsTo.
  enum { Builder = 65, Mayor = 7, Grandma = 6, GrandmaPrays = 105, GrandmaPosts = 107 };

  static List<LevelObject*>& objects() { return Game1::CurrentLevel->LevelObjects; }
  static bool isIn(const Rectangle& area, Vector2 at) { return area.Contains(toInt(at.X), toInt(at.Y)); }
  static bool isIn(const Rectangle& area, Vector3 at) { return isIn(area, lying(at)); }

  // The boxes of solid scenery go with it.
  static void removeScenery(const Rectangle& area) {
    Level& level = *Game1::CurrentLevel;
    level.Animations.removeIf([&](const AnimTile* tile) {
      if (!isIn(area, tile->position)) return false;
      level.Coll_Anims.remove(tile->solidBox());
      return true;
    });
  }
  static void moveAll(const Rectangle& area, float by) {
    Level& level = *Game1::CurrentLevel;
    for (AnimTile* tile : level.Animations) {
      if (!isIn(area, tile->position)) continue;
      // The old box has to go while the tile is still in its old place. Once it has moved,
      // solidBox would no longer match, and an invisible wall would stay behind.
      level.Coll_Anims.remove(tile->solidBox());
      tile->position.X += by;
      if (tile->collidable) level.makeSolid(*tile);
    }
    for (LevelObject* thing : objects())
      if (isIn(area, thing->Position)) thing->Position.X += by;
  }
  static void moveTentLights(float by) {
    for (Light* light : Game1::CurrentLevel->Lights)
      if (isIn(killRect, light->position)) light->position.X += by;
  }

  static void clearTent() {
    moveTentLights(OutOfSight);
    removeScenery(killRect);
    // People in the tent's rectangle are spared. The door goes as well, though it lies in the
    // other rectangle, because without a tent it would lead in from bare ground.
    objects().removeIf([](const LevelObject* thing) {
      return (isIn(killRect, thing->Position) && !thing->is("NPC_2")) ||
             (isIn(killRect2, thing->Position) && thing->is("Door"));
    });
  }
  static void showBuildingSite() {
    // Before the move, since the site lands partly in the tent's rectangle: a tile at X 1300 comes
    // to 1492, where clearTent would remove it.
    clearTent();
    moveAll(killRect2, ThreeCells);
  }
  static void showArrowTent() {
    // Here too the clearing comes first. The tent moves from X 1500, say, to 1308, which is inside
    // killRect2. The door there is kept, as it already lies where the tent will stand.
    removeScenery(killRect2);
    objects().removeIf([](const LevelObject* thing) {
      return (thing->is("NPC_2") && thing->IDNumber == Builder) ||
             (isIn(killRect2, thing->Position) && !thing->is("Door"));
    });
    // Lights are not part of moveAll and have to follow by themselves. After clearTent they are
    // 5000 away, so none is found here and none comes back.
    moveTentLights(-ThreeCells);
    moveAll(killRect, -ThreeCells);
  }

  // --- The town has been saved
  void townThanks() {
    constexpr Vector3 Middle{1408, 0, 1224};
    constexpr struct {
      int number;
      float x, z;
      int talk;
    } People[] = {{Mayor, 1412, 1088, 2023}, {8, 1596, 1204, 2022},  {9, 1540, 1104, 2022},
                  {5, 1188, 1232, 2022},     {11, 1264, 1120, 2022}, {13, 1540, 1308, 2022},
                  {14, 1284, 1308, 2022}};
    for (const auto& one : People) turnPerson(placePerson(one.number, one.talk, {one.x, 0, one.z}), Middle);
    Player& player = *Game1::player;
    player.EnteringDoor = false;
    player.Position = Middle;
    player.Direction = facing::Up;
    player.RemovePlayerControls = true;
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 0, 1);
    focusCameraOnTarget(lying(player.Position), 0);
    after(1, &CS_TentManager::mayorThanks);
  }
  void mayorThanks() {
    for (LevelObject* person : objects())
      if (person->is("NPC_2") && person->IDNumber == Mayor) person->bounce(4.2f, 0.2f, 1);
    says("Mayor: Citizens! I declare <M>Zezovuduz to be in <B>Raze's debt, on weekdays and on holidays!",
         &CS_TentManager::townCheers);
    // From 1 to 2, so that the next visit does not thank her again.
    Game1::Globals->orrinInvasionState = 2;
  }
  void townCheers() {
    Game1::SControl->playSounds({cue::Shout, cue::Shout}, {0, 220}, false);
    tweener.after(0.5f).repeat(2).begins(this, [] {
      eachThing("NPC_2", [](LevelObject& person) {
        if (person.IDNumber != Mayor) person.Velocity.Y = 4.5f;
      });
    });
    // Does not wait for the jumping: Raze can walk while the town still cheers.
    goPlayer1();
  }

  void goPlayer1() {
    Player& player = *Game1::player;
    player.Direction = facing::Down;
    player.CamOffset = {};
    // Undoes what both cutscenes set up, the hold on her controls and on the camera; goPlayer ends
    // the letter scene through here as well.
    player.HasMoved = player.RemovePlayerControls = focusCam = false;
    Game1::Gui->HideHud = false;
  }

  static void grandmaTurnsTo(Vector3 whom, int look = Grandma) {
    for (LevelObject* person : objects()) {
      // She is found by her place and not by her number, because the number changes with her look:
      // 6, then 105, 107, and 6 again. A call without a look puts back the usual one.
      if (lying(person->Position) != GrandmasPlace) continue;
      turnPerson(*person, whom);
      person->IDNumber = look;
    }
  }
  void sheKnowsThatLook() {
    says("Grandma: I know that look. Your mother had it, too. Wait, I'll show you how I can help.",
         &CS_TentManager::goNarr);
  }
  void goNarr() {
    grandmaTurnsTo(BesideHer, GrandmaPrays);
    narrates(12, "Grandpa: <B>Raze's grandmother closed her eyes and whispered a prayer to the wind.",
             &CS_TentManager::goWind);
  }
  void goWind() {
    Game1::playSoundCue(cue::CalledWind);
    Game1::makeWind(40);
    after(2, &CS_TentManager::goOwl);
  }
  void goOwl() {
    // There is no owl before this step, so those that use it, from owlLands to flyAway, must come
    // later.
    owl.emplace(Vector3{844, 340, 1904}, Perch);
    for (Puppet* piece : owl->pieces) puppets.add(piece);
    Game1::playSoundCue(cue::BigWingBeat);
    tweener.after(1.25f).then(this, [] { Game1::playSoundCue(cue::BigWingBeat); });
    owl->comes().then(this, &CS_TentManager::owlLands);
  }
  void owlLands() {
    Game1::player->turn(facing::Right);
    grandmaTurnsTo(Perch);
    owl->lands();
    says("Owl: Whooo called? Was it you, madame?", &CS_TentManager::showLetters);
  }
  void showLetters() {
    grandmaTurnsTo(Perch, GrandmaPosts);
    // One puppet plays all the letters. It is hidden until throwLetter shows it and puts it at her
    // side.
    letter = puppet("letter", {});
    letter->ForceZdepth = 5000;
    letter->play("hide");
    says(
        "Grandma: Deliver these right away, please, one to each, and knock twice for the one who never "
        "opens.",
        &CS_TentManager::giveLetters);
  }
  // A throw starts every half second and its flight takes 0.4, so the single letter has arrived
  // before it is needed again.
  void giveLetters() {
    tweener.after(0.5f)
        .repeat(5)
        .begins(this, &CS_TentManager::throwLetter)
        .then(this, &CS_TentManager::lettersGiven);
  }
  void throwLetter() {
    Game1::playSoundCue(cue::BonesRattle);
    letter->play("idle");
    letter->setPosition({GrandmasPlace.X + 32, 0, GrandmasPlace.Y - 24});
    // Two tweens make the arc. This one goes steadily from 428, 1912 to 678, 1812 in 0.4 seconds;
    // the other lifts the letter to 200 in the first half, and letterFalls brings it down in the
    // second.
    tweener.tween(letter, 0.4f)
        .to(letter->myX, Perch.X + 10)
        .to(letter->myZ, Perch.Z - 104)
        .then(this, &CS_TentManager::owlTakesLetter);
    tweener.tween(letter, 0.2f)
        .to(letter->myY, 200)
        .ease(Ease::SineOut)
        .then(this, &CS_TentManager::letterFalls);
  }
  void letterFalls() { tweener.tween(letter, 0.2f).to(letter->myY, 0).ease(Ease::SineIn); }
  void owlTakesLetter() {
    Game1::playSoundCue(cue::Ratchet);
    owl->hops();
    letter->play("hide");
  }
  void lettersGiven() {
    grandmaTurnsTo(Perch);
    after(1, &CS_TentManager::childrenWonder);
  }
  void childrenWonder() {
    constexpr int BySpeaker = -1;
    narrates(BySpeaker, "Zavud: Whooo are they for? Get it? WHOOO?");
    narrates(BySpeaker, "Grandpa: I was going to say that. I've waited the whole evening to say that.");
    narrates(BySpeaker, "Raze: But who is it, Grandpa? Please! Pleeease!");
    narrates(BySpeaker, "Grandpa: The <B>Raze of the story wanted to know it, too. She asked nine times.");
    narrates(BySpeaker, "Grandpa: But surprises are so much more fun. Aren't they?");
    // The callback is on the last line, so the owl answers when the whole talk is over.
    narrates(12, "Raze / Zavud: ...Yes, Grandpa.", &CS_TentManager::owlTalk);
  }
  void owlTalk() {
    owl->hops();
    says("Owl: At once, madame. I shall not even stop for mice.", &CS_TentManager::flyAway);
  }
  void flyAway() { owl->leavesFor({312, 396, 1960}).then(this, &CS_TentManager::owlIsGone); }
  void owlIsGone() { after(1, &CS_TentManager::grandmaSendsHer); }
  void grandmaSendsHer() {
    grandmaTurnsTo(BesideHer);
    says("Grandma: Now head up to the <R>North <R>Woods, dear. They'll be waiting for you there.",
         &CS_TentManager::goPlayer);
  }
  void goPlayer() {
    goPlayer1();
    // Nothing earlier in the chain touches the objective, so if the level is loaded again before
    // this, Grandma is still waiting.
    Game1::Globals->reach(Globaler::lab_assembleTheWitches);
    Game1::Gui->AddGuiTicker(IngredientList::MapUpdated, 1);
  }

  // Has no value of its own; the constructor sets it before Update can read it.
  bool grandmaWaits;  // for Raze to come near
  std::optional<MessengerOwl> owl;
  Puppet* letter = nullptr;
};

SCENE(CS_TentManager);

}  // namespace

SCENE_STEP(CS_TentManager, goGrandma);
SCENE_STEP(CS_TentManager, choice1);
SCENE_STEP(CS_TentManager, choice2);
