/*
 * Lets dialogue, fights and things in a level set off one moment of a scene without knowing the
 * scene's type. Each step is a constant object around a function pointer and is called like a
 * function: the caller's number goes in, and the scene's yes or no comes back. The header includes
 * nothing, so using a step does not pull the scenes' own headers along. One namespace for each
 * scene keeps equal step names apart, and a caller therefore names both the scene and the step.
 */
#pragma once

// A step of a scene that a spoken line, a fight or a thing in the level may run: steps::CS_Owl::wakeOwl().
// False if that scene is not playing, or its answer is no. One that takes a number gets what was chosen.
struct SceneStep {
  // The call is const because the steps are const objects. Without an argument the function gets
  // 0, the number LineTrigger also hands on where nothing was asked; real answers count from 1, so
  // a step that takes a choice can tell the two apart.
  bool operator()(int choice = 0) const { return run(choice); }
  // A plain function pointer holds no data, so the function has to find its scene by itself. It is
  // called without a check and must therefore be set in each definition.
  bool (*run)(int choice);
};

// Each is defined by a SCENE_STEP in its scene's file.
// clang-format off
namespace steps {
namespace CS_ArrowGame { extern const SceneStep StartGame, countDestroyed; }
namespace CS_BardProtect { extern const SceneStep bardTalk, BardHopInBalloon, isForBard; }
namespace CS_Blacksmith { extern const SceneStep sayGetStarted; }
namespace CS_BossScientist { extern const SceneStep lightUpCoils, postFight, freeExit; }
namespace CS_BossScientistDoor { extern const SceneStep side1, side2; }
namespace CS_BridgeConstruction { extern const SceneStep completed; }
namespace CS_BridgeTroll { extern const SceneStep goTroll, FightTheTroll, armPump, giveGruffJuice; }
namespace CS_CanyonBard { extern const SceneStep startFight, positionCam, giveGuitar, giveAccordion; }
namespace CS_CanyonBossDoor { extern const SceneStep openDoor; }
namespace CS_CanyonBridge { extern const SceneStep firstTalk, lowerBridge; }
namespace CS_CanyonEntrance { extern const SceneStep goOwl, talkResponce, openDoor; }
namespace CS_CanyonTown { extern const SceneStep beggarComplete; }
namespace CS_CastleEntrance { extern const SceneStep walkUp; }
namespace CS_Cemetery { extern const SceneStep wakeUpLanternGuy, giveLantern, AllLit, rejuvPotionFound; }
namespace CS_Colosseum { extern const SceneStep talkThenMoveCam; }
namespace CS_CupGame { extern const SceneStep StartCupsGame, PickedUpCup, GiveGold; }
namespace CS_DarkTown { extern const SceneStep MoveGuardGhost; }
namespace CS_DarklandsDungeon { extern const SceneStep knockKnock; }
namespace CS_Falcon { extern const SceneStep flyToLily; }
namespace CS_Festival {
  // The last three names also stand in CS_CupGame, and StartFlagGame, hasTimeLeft and hasAllFlags
  // in CS_OWRace. They are separate objects, so the namespace in a call decides which scene
  // answers.
  extern const SceneStep enterFestival, MayorReminder, StartFlagGame, hasTimeLeft, hasAllFlags, StartCupsGame,
      PickedUpCup, GiveGold;
}
namespace CS_FirstMate { extern const SceneStep crewIsShocked; }
namespace CS_Fisherman { extern const SceneStep callForHelp, cameToHelp, pulledBack; }
namespace CS_ForceBalloonWiz { extern const SceneStep moveCam; }
namespace CS_GenieBoss { extern const SceneStep initScene, postFight; }
namespace CS_GolemForgeLily { extern const SceneStep moveToPosition, moveHammersToAnvil, notRightNow; }
namespace CS_HorseMud { extern const SceneStep choosePig, prePreLesson; }
namespace CS_JungleJigsaw { extern const SceneStep givesShovel; }
namespace CS_LabSlime { extern const SceneStep talkAboutSlime; }
namespace CS_LabyrinthEntrance { extern const SceneStep startScene; }
namespace CS_MinotaurThrone {
  // A const object at namespace scope is private to its source file by default. The extern here
  // gives it one shared definition, which the linker finds; a step declared but not defined fails
  // there as soon as it is used.
  extern const SceneStep throneLilyTalk, secondChoice, thirdChoice, replaceZavud, moveToPositions;
}
namespace CS_MinotaurThroneOutside { extern const SceneStep shootZavud, startFight, startCrumbling; }
namespace CS_OWRace { extern const SceneStep StartFlagGame, hasTimeLeft, hasAllFlags; }
namespace CS_OctopusBoss { extern const SceneStep throwRock, achoo; }
namespace CS_OrchidGhost { extern const SceneStep touchTomb, SwitchBack; }
namespace CS_Owl { extern const SceneStep wakeOwl; }
namespace CS_PuzzleChoice { extern const SceneStep showSingingStones; }
namespace CS_QueenBee { extern const SceneStep beginCutscene; }
namespace CS_Revaze { extern const SceneStep goTurtle, revazePirateTalk, sink, goToCanyons; }
namespace CS_RevazeBarrier { extern const SceneStep goPirates; }
namespace CS_RevazeBossDoor {
  extern const SceneStep focusOnDoor, AddBlueGemFromPlayer, AddGreenGemFromPlayer;
}
namespace CS_RevazeMiniBoss { extern const SceneStep initScene; }
namespace CS_SickZombie { extern const SceneStep zombieTalk; }
namespace CS_SleepingRaider { extern const SceneStep talkBard; }
namespace CS_SleepyMermaid { extern const SceneStep wakeUp; }
namespace CS_SleepyTavern { extern const SceneStep bardDialog, wakeUp; }
namespace CS_TentManager { extern const SceneStep goGrandma, choice1, choice2; }
namespace CS_Tent_Shield { extern const SceneStep StartGame, countBlocked; }
namespace CS_Tent_Sword { extern const SceneStep StartGame, countDestroyed; }
namespace CS_Tent_Throw { extern const SceneStep StartGame, countBlocked; }
namespace CS_Tournament {
  // The rounds and the fighters who walk out have a step each instead of one step with a number,
  // since the only argument is meant for a chosen answer.
  extern const SceneStep firstChoiceWas, JoustGuyWalkOut, SwordGuyWalkOut, RockGuyWalkOut, ZavudWalkOut,
      Round1Start, Round2Start, Round3Start, opponentFalls, ReplaceWithPuppets;
}
namespace CS_TreeLord { extern const SceneStep treeLordSpeak; }
namespace CS_TurtleBridge { extern const SceneStep getInWater; }
namespace CS_UFO { extern const SceneStep goUfo, goPlayerInShip, showAliens, showChickens; }
namespace CS_VampireBoss { extern const SceneStep freeExit; }
namespace CS_WitchHut {
  // These are identifiers, so a misspelt step does not compile, whereas a misspelt event name in
  // LineTrigger is just not found. Take care with continueLessonB and continueLesson1b, which are
  // two different steps.
  extern const SceneStep AboutTheTroll, NoImGood, ReturnTheBottle, continueLessonB, continueLesson1b,
      continueLesson2, PayCourseFee, continueLesson3b, continueLesson4;
}
namespace CS_ZavudTransform { extern const SceneStep zavudTalkReturn; }
namespace CS_Zezovuduz { extern const SceneStep switchNPC; }
}  // namespace steps
// clang-format on
