/*
 * Runs the graveyard's three encounters and shows their results again when the level is entered
 * later. The constructor reads the quest's progress and either shows the tomb open or closes it
 * and, if she has no torch yet, seats the traveler. From then on each encounter is a chain begun
 * by a public method, in which a step hands the next one to says, after, a tween or the camera.
 * Lights and blocks are found by their exact position, so the constants here have to agree with
 * the map.
 */
#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/things/Find.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"

namespace {

// The old graveyard: a traveler parts with his lantern, the last bowl of fire opens the tomb, and a ghost is
// thirsty.
class CS_Cemetery final : public CutScene {
 public:
  CS_Cemetery() {
    const Globaler& story = *Game1::Globals;
    // State 2 is set by giveEnergyPiece, the last step of the ghost's encounter, so he is alive
    // again on a later visit.
    if (story.ghostRejuvPotionState == 2) reviveGhosts();
    // openDoor advances the quest to this objective, which keeps the tomb open from then on. On
    // this path doorPuppet and lanternGuy stay null, so the steps that use them must not run.
    if (story.MainQuestObjective >= Globaler::intro_enterCatacombs)
      showAsOpened();
    else
      closeTomb();
  }

  // --- The traveler
  void wakeUpLanternGuy() {
    Player& player = *Game1::player;
    lanternGuy->isNPC = false;
    player.MoveToPosition({1038, 0, 761}, facing::Up);
    player.completion = Action(this, &CS_Cemetery::wakeDude);
  }
  void giveLantern() {
    lanternGuy->play("stand");
    // The torch in her inventory is what makes closeTomb leave the traveler out the next time.
    Game1::player->GiveItem(ItemList::Torch, true);
    removeBlocks(TravelersBlock);
    for (Light* light : Game1::CurrentLevel->Lights) {
      if (light->position.X != LanternLightX) continue;
      // Locked while the scene drives the opacity, as hide and show do it too; nothing here
      // unlocks this light again.
      light->locked = true;
      tweener.tween(light, 2).to(light->opacity, 0);
    }
    after(2, &CS_Cemetery::hurriesAway);
  }

  // --- The last bowl of fire burns
  void AllLit() {
    // Reached as a scene step or, a second after loading, from closeTomb. The chain ends up moving
    // doorPuppet, which only closeTomb makes.
    Game1::player->RemovePlayerControls = true;
    Game1::player->ClearPlayer();
    Game1::playSoundCue(cue::SecretFound);
    focusCameraOnTarget({1280, 512}, 2, {this, &CS_Cemetery::openDoor});
  }

  // --- The ghost gets what he asked for
  void rejuvPotionFound() {
    says(
        "Ghost: Don't sneak up on me like that! Oh, what's that? You found a <R>Rejuvenation "
        "<R>Potion?!");
    says("Ghost: Bless your heart, little knight!", &CS_Cemetery::drinkPotion);
  }

 private:
  static constexpr Vector3 DoorBlock{1248, 0, 448}, TravelersBlock{1004, 0, 672};
  static constexpr float TombLightsX = 1164, LanternLightX = 740, OutOfSight = 5000;

  // Compares positions for equality, without any tolerance, and removes each CollisionRect at that
  // spot. A block can only be taken away with the very constant it was placed by.
  static void removeBlocks(Vector3 at) {
    Game1::CurrentLevel->LevelObjects.removeIf([&](const LevelObject* thing) {
      return thing->is("CollisionRect") && lying(thing->Position) == lying(at);
    });
  }
  // A bowl counts as burning at any frame but 0. Frames 1, 1, 0 give false at the third bowl, and
  // a level without a Brazier gives false as well, so an empty list does not open the tomb.
  static bool allBurn() {
    bool any = false;
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (!thing->is("Brazier")) continue;
      if (thing->Frame == 0) return false;
      any = true;
    }
    return any;
  }
  static void showAsOpened() {
    EraseNPCStuff();
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("Brazier")) {
        thing->Frame = 1;
        Level::set(*thing, "flameScale", "4");
      }
  }

  // Builds the closed state from a door, a block and hidden lights. openDoor and doorRises take
  // these back one by one, so whatever is added here has to be undone there.
  void closeTomb() {
    doorPuppet = puppet("tombDoor", {1280, 0, 472});
    doorPuppet->Zdepth = 36.4f;
    Game1::CurrentLevel->place("CollisionRect", DoorBlock);
    for (Light* light : Game1::CurrentLevel->Lights)
      if (light->position.X == TombLightsX) hide(*light);
    const auto& items = Game1::player->Inventory;
    if (std::find(items.begin(), items.end(), ItemList::Torch) != items.end())
      EraseNPCStuff();
    else
      seatTraveler();
    // She has lit the last one, but fell before the tomb was open.
    if (allBurn()) after(1, &CS_Cemetery::AllLit);
  }

  // The one place that makes lanternGuy. wakeUpLanternGuy and giveLantern use him without a check,
  // so they may run only on a visit on which he was seated.
  void seatTraveler() {
    lanternGuy = puppet("lanternGuy", {1036, 0, 660});
    lanternGuy->isNPC = true;
    lanternGuy->DialogNum = 70;
    lanternGuy->play("sitEyesClosed");
  }
  // He, his lantern's light and the place where he sat.
  static void EraseNPCStuff() {
    removeBlocks(TravelersBlock);
    Game1::CurrentLevel->Lights.removeIf(
        [](const Light* light) { return light->position.X == LanternLightX; });
  }

  void wakeDude() {
    Game1::player->ClearPlayer();
    Game1::player->Direction = facing::Up;
    lanternGuy->bounce();
    lanternGuy->play("sitBlink", "sit");
    Game1::SControl->playSounds({cue::EyelidBlinks, cue::EyelidBlinks}, {200, 200}, false);
    // standUp hangs on the first of these two lines, not on the last.
    says("Traveler: Ugghh, how long have I been here? I only sat down for a quick rest...",
         &CS_Cemetery::standUp);
    says("Traveler: I was trying to enter the catacombs when a bunch of wrathful specters attacked me.");
  }
  void standUp() {
    lanternGuy->jump(8);
    lanternGuy->play("standWithLantern");
    // No step is chained after this question; giveLantern is entered as a scene step of its own.
    Game1::Dialoger->AddLine("Traveler: You're trying to get inside too, huh? It's not worth it, believe me.",
                             "lanternGuy", {"I'm not scared", "Can't let Gran down"});
  }
  void hurriesAway() {
    Game1::player->lookAt(lanternGuy->getPosition());
    says("Traveler: I'm getting out of here before you wake up something truly terrifying!",
         &CS_Cemetery::runOff);
  }
  // Down the road and out of the level, whoever stands in his way.
  void runOff() {
    constexpr Vector2 Way[] = {{484, 672},   {484, 1244},  {792, 1244},  {792, 1880},
                               {1124, 1880}, {1124, 2208}, {1436, 2208}, {1436, 2700}};
    // The actor gives way to a real NPC_2 at almost the same spot, 4 less on Z, which gets its
    // road as waypoint properties. The number 8 has to agree in the array, the total and the loop.
    lanternGuy->Alive = false;
    LevelObject& runner = Game1::CurrentLevel->place("NPC_2", {lanternGuy->myX, 0, lanternGuy->myZ - 4});
    runner.IDNumber = 35;
    runner.Collidable = false;
    runner.Velocity.X = 2.5f;
    Level::set(runner, "disablePlayerInteraction", "999999");
    Level::set(runner, "NPC2totalWayPoints", "8");
    for (int i = 0; i < 8; ++i) {
      // The property names count from 1: i = 0 takes {484, 672} and writes 484 to
      // NPC2wayPointPos1X and 672 to NPC2wayPointPos1Y.
      const std::string number = std::to_string(i + 1);
      Level::set(runner, "NPC2wayPointPos" + number + "X", std::to_string(Way[i].X));
      Level::set(runner, "NPC2wayPointPos" + number + "Y", std::to_string(Way[i].Y));
      Level::set(runner, "NPC2wayPointAction" + number, "-1");
    }
  }

  void openDoor() {
    removeBlocks(DoorBlock);
    Game1::Globals->advance(Globaler::intro_getLantern, Globaler::intro_enterCatacombs);
    Game1::Camera->Shake(12, 0.98f);
    Game1::playSoundCue(cue::HeavyKnock);
    // Thirty falls at 0.04 seconds take about 1.2 seconds, so dust is still coming down when the
    // door begins to move after 1.
    tweener.after(0.04f).repeat(30).begins(this, &CS_Cemetery::dustFalls);
    after(1, &CS_Cemetery::doorRises);
  }
  void dustFalls() {
    for (int i = 0; i < 2; ++i) {
      // Centred on the door, whose X is 1280, with 44 to either side.
      const Vector3 at{Game1::Next(1236, 1324), 0, 512};
      const Vector3 drift{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(-100, 100, 100)};
      spawn<P_Dust>(at, drift, Vector3{1, 0, 1});
    }
  }
  void doorRises() {
    Game1::playSoundCue(cue::OldDoors);
    Game1::Camera->Shake(12, 0.98f);
    doorPuppet->play("idle");
    // hide has moved these lights, so they are looked up at 1164 - 5000 = -3836 and no longer at
    // TombLightsX.
    for (Light* light : Game1::CurrentLevel->Lights)
      if (light->position.X == TombLightsX - OutOfSight) show(*light);
    tweener.tween(doorPuppet, 2)
        .to(doorPuppet->myY, doorPuppet->myY + 80)
        .ease(Ease::BackOut)
        .then(this, &CS_Cemetery::doorIsOpen);
  }
  // The shift on X is also the mark by which doorRises finds the light again. Each light may be
  // hidden only once: a second shift would leave it at -8836, where nothing looks for it.
  void hide(Light& light) {
    light.position.X -= OutOfSight;
    light.locked = true;
    light.opacity = 0;
  }
  void show(Light& light) {
    light.position.X += OutOfSight;
    // The light is captured by reference, so it has to stay in the level until the tween is done.
    // Only then, at full opacity, is it unlocked.
    tweener.tween(&light, 0.75f).to(light.opacity, 255).then(this, [&light] { light.locked = false; });
  }
  void doorIsOpen() { after(1, &CS_Cemetery::backToRaze); }
  void backToRaze() { returnCamToLily(1, 0); }

  void drinkPotion() {
    Player& player = *Game1::player;
    player.swapJar(ItemList::Jar_Resurrection, ItemList::Jar_Empty);
    // Stays set through the whole chain until giveEnergyPiece clears it.
    player.RemovePlayerControls = true;
    // Kept in a member because the bursts and lights in ghostLives need the place too. With
    // several NPC_2 the last one in the list counts.
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("NPC_2")) ghost = thing->Position;
    ghostDrink = puppet("ghostDrink", ghost + Vector3{0, 0, 12});
    ghostDrink->play("drink");
    ghostDrink->Alpha = 0.6f;  // as much of him as a ghost shows
    tweener.tween(ghostDrink, 1).to(ghostDrink->Alpha, 1);
    showGhosts(false);
    tweener.after(0.4f).repeat(2).begins(this, [] { Game1::playSoundCue(cue::Plip); }).then(this, [this] {
      ghostDrink->play("hide");
      showGhosts(true);
    });
    after(1, &CS_Cemetery::ghostLives);
  }
  // Not while he drinks: that is an actor.
  static void showGhosts(bool show) {
    // Scale 0 hides the person but leaves the object in the level, so that reviveGhosts still
    // finds it; 4 is the size at which it comes back.
    eachThing("NPC_2", [show](LevelObject& person) { person.Scale = show ? 4 : 0; });
  }
  void ghostLives() {
    Game1::makeParticleExplosion(ghost, Color::White, 50, 15, 0.5f);
    Game1::makeRadialLight(ghost, Color::White, 12, 1, 0, 1);
    Game1::makeLightOrb(ghost, 30, 1, 0, 4);
    Game1::Camera->Shake(12, 0.95f);
    reviveGhosts();
    after(1, &CS_Cemetery::ghostThanks);
  }
  // The constructor calls this as well, so it sets only the outcome; light, noise and talk belong
  // to ghostLives and the steps after it.
  static void reviveGhosts() {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (!thing->is("NPC_2")) continue;
      thing->IDNumber = 4;
      Level::set(*thing, "isGhost", "0");
    }
  }
  void ghostThanks() {
    says("Undead Ghost: It worked! I can feel my life force restoring!");
    says("Undead Ghost: Please take this as a token of my appreciation.", &CS_Cemetery::giveEnergyPiece);
  }
  void giveEnergyPiece() {
    Game1::player->RemovePlayerControls = false;
    Game1::Globals->ghostRejuvPotionState = 2;
    Game1::player->GiveItem(ItemList::Crystal, true);
  }

  // Each stays null until its own part of the scene makes it.
  Puppet *lanternGuy = nullptr, *doorPuppet = nullptr, *ghostDrink = nullptr;
  Vector3 ghost;  // where he floats
};

SCENE(CS_Cemetery);

}  // namespace

SCENE_STEP(CS_Cemetery, wakeUpLanternGuy);
SCENE_STEP(CS_Cemetery, giveLantern);
SCENE_STEP(CS_Cemetery, AllLit);
SCENE_STEP(CS_Cemetery, rejuvPotionFound);
