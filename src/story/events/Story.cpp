/*
 * Joins lines of dialogue to the scenes and to things in the level. Some handlers pass straight on
 * to a step of a scene, and others use choice to pick a step or a reply, with 1 for the first and
 * anything else for the second. Where a reply must be read before the scene goes on, say or ask
 * gets the name of the handler that continues, as lanternGuy does with giveLantern.
 */
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/CameraController.h"
#include "core/world/Level.h"

// Lines on which the scenes of the story wait, and what a line does to the level.

// --- The map, the camera and the doors
LINE_EVENT(updateMap) { updateMap(); }
// There are two ways to open the doors. If the level has a CameraOverrideObject, the first one
// found sends the camera there, and the opening is left to the camera controller. Without one the
// gates open at once, and the camera shakes only if openGates reports success.
LINE_EVENT(opendoors) {
  for (const LevelObject* sight : Game1::CurrentLevel->LevelObjects) {
    if (!sight->is("CameraOverrideObject")) continue;
    // The object's Velocity is no movement here: its X and Y are simply the two further arguments
    // for the camera. The target is a point on the ground, so it is made of X and Z.
    Game1::CamController->focusCameraOnTarget({sight->Position.X, sight->Position.Z}, sight->Velocity.X,
                                              sight->Velocity.Y);
    Game1::CamController->OpenTheDoors = true;
    return;
  }
  if (openGates()) Game1::Camera->Shake(8, 0.96f);
}

// --- The graveyard and the jungles
LINE_EVENT(lanternGuy) {
  say({choice == 1
           ? "Traveler: You ain't 'fraid of no ghosts, huh? I admire your courage!"
           : "Traveler: Someone's depending on you, huh? I admire your courage! It's dangerous to go alone!",
       "Traveler: Use this <R>Lantern to fend off those spirits and brighten things up around here."},
      "giveLantern");
}
LINE_EVENT(giveLantern) { steps::CS_Cemetery::giveLantern(); }
// Only answer 1 leads to the fight. Otherwise trollArmPump takes over by its name, after the talk
// about the juice.
LINE_EVENT(fightTheTroll) {
  if (choice == 1)
    steps::CS_BridgeTroll::FightTheTroll();
  else
    say({"Raze: Fine. Where can I find this <R>Nomnom <R>Juice?",
         "Gruff: Ask witch. She mean, but she know."},
        "trollArmPump");
}
LINE_EVENT(trollArmPump) { steps::CS_BridgeTroll::armPump(); }
LINE_EVENT(lowerRevaze) { steps::CS_Revaze::sink(); }
// The answer changes only what Revaze says, and the same step follows. The same goes for
// revazeChoice2.
LINE_EVENT(revazeChoice1) {
  say(choice == 1 ? "<P>Revaze: We have been alone for many years, so we talk to ourselves."
                  : "<P>Revaze: Names, people, heroes. They come and go. Exist, then don't.");
  steps::CS_Revaze::revazePirateTalk();
}
LINE_EVENT(revazeChoice2) {
  say(choice == 1 ? "<P>Revaze: Hah hah, clever girl."
                  : "<P>Revaze: Not all of us can speak to ourselves for centuries, I suppose.");
  steps::CS_Revaze::goToCanyons();
}
LINE_EVENT(octopusThrowRock) { steps::CS_OctopusBoss::throwRock(); }

// --- The canyons
LINE_EVENT(owlFirst) {
  // Both answers lead to owlSecond, which doesn't look at choice.
  ask("Owl: Did you not fail to misunderstand what you just heard?", "owlSecond", "Wait, what?",
      "*confused stare*");
}
LINE_EVENT(owlSecond) { steps::CS_CanyonEntrance::talkResponce(); }
LINE_EVENT(bounceMayor) {
  for (Enemy* enemy : Game1::CurrentLevel->Enemies)
    if (enemy->is("BossMayor")) enemy->bounce(4.2f, 0.12f, 1);
}
LINE_EVENT(mayorStartFight) { steps::CS_CanyonBard::startFight(); }
LINE_EVENT(bardInstrumentChoice) {
  (choice == 1 ? steps::CS_CanyonBard::giveGuitar : steps::CS_CanyonBard::giveAccordion)();
}

// --- The woods
LINE_EVENT(ghostGuard) {
  say({choice == 1 ? "Ghost Guard: Hah! That was boo-tiful!" : "Ghost Guard: Ooooh! You've got spirit, kid!",
       "Ghost Guard: Come in and make ghoul-self at home."},
      "moveGhostGuard");
}
LINE_EVENT(moveGhostGuard) { steps::CS_DarkTown::MoveGuardGhost(); }

// --- The Labyrinth and the castle
LINE_EVENT(grandmaLettersChoice) {
  (choice == 1 ? steps::CS_TentManager::choice1 : steps::CS_TentManager::choice2)();
}
LINE_EVENT(doSwordUpgrade) {
  // The 50 gems are taken before the hammers move. Any other answer costs nothing and goes to
  // notRightNow.
  if (choice == 1) take(ItemList::Ingred_Gem, 50);
  (choice == 1 ? steps::CS_GolemForgeLily::moveHammersToAnvil : steps::CS_GolemForgeLily::notRightNow)();
}
// This handler and the three throne talks below don't branch themselves but hand the answer to the
// scene.
LINE_EVENT(lilyTalk3) { steps::CS_ZavudTransform::zavudTalkReturn(choice); }
LINE_EVENT(throneLilyTalk) { steps::CS_MinotaurThrone::throneLilyTalk(choice); }
LINE_EVENT(throneLilyTalk1) { steps::CS_MinotaurThrone::secondChoice(choice); }
LINE_EVENT(throneLilyTalk2) { steps::CS_MinotaurThrone::thirdChoice(choice); }
LINE_EVENT(mto_ShootZavud) { steps::CS_MinotaurThroneOutside::shootZavud(); }
LINE_EVENT(mto_startFight) { steps::CS_MinotaurThroneOutside::startFight(); }

// --- On the way
LINE_EVENT(pigOrHorse) { (choice == 1 ? steps::CS_HorseMud::choosePig : steps::CS_HorseMud::prePreLesson)(); }
LINE_EVENT(ufoChoice) {
  // Needed for both answers, so it stands before the branch: she is in the ship before aliens or
  // chickens are shown.
  steps::CS_UFO::goPlayerInShip();
  (choice == 1 ? steps::CS_UFO::showAliens : steps::CS_UFO::showChickens)();
}
LINE_EVENT(puzzleChoice) {
  if (choice != 1) steps::CS_PuzzleChoice::showSingingStones();
  // Outside the condition, so she gets her controls back whichever answer she gave.
  raze.RemovePlayerControls = false;
}
LINE_EVENT(spawnDialogChoice) {
  raze.RemovePlayerControls = false;
  // The answer picks one function, which eachThing gets for the things named SpawnRectangle. So a
  // single answer decides for them all.
  eachThing("SpawnRectangle",
            choice == 1 ? steps::SpawnRectangle::swapEnemies1 : steps::SpawnRectangle::swapEnemies2);
}
LINE_EVENT(balloonLeave) { eachThing("BalloonStand", steps::BalloonStand::WizGoUp); }
