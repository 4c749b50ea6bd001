/*
 * Lets code that holds only a LevelObject or an Enemy run a method of one particular kind without
 * including that kind's class. Each step is declared here as a free function in a namespace called
 * after the kind, and is defined by macro in the file where the class is known. The definition
 * casts the object and leaves the call to runStep, so a caller may offer a step to a whole list of
 * mixed things.
 */
#pragma once

#include <type_traits>

class Enemy;
class LevelObject;

// What others may ask of one kind of thing or enemy: steps::MineGate::QuickOpen(gate). False if it is of
// another kind, or its answer is no. What several kinds answer is a virtual function of their base instead.
using ObjectStep = bool(LevelObject&);
using EnemyStep = bool(Enemy&);

// Each is defined by an OBJECT_STEP or ENEMY_STEP in its kind's file.
// clang-format off
namespace steps {

namespace AlchemyPot { ObjectStep ThrowIngredients; }
namespace BalloonStand { ObjectStep CallBalloon, GetOffBalloon, WizGoUp, CallBalloonForBard, BardLeave; }
namespace BarrierBridge { ObjectStep beRaised; }
namespace Bomb { ObjectStep Blow; }
namespace BuriedTreasure { ObjectStep GiveAway; }
namespace Chest_RandomRoll { ObjectStep showLoss; }
namespace CloneSkeleton { ObjectStep vanish; }
namespace Door { ObjectStep FallThrough; }
namespace FirePot { ObjectStep TurnOn; }
namespace FishingSpot { ObjectStep Die; }
namespace FloorTilePuzzle { ObjectStep HasFallen; }
namespace LaserShooter { ObjectStep endBeam; }
namespace MineGate { ObjectStep QuickOpen; }
namespace MirrorPost { ObjectStep Reflect; }
namespace MovingPlatform { ObjectStep isWaiting; }
namespace NPC_2 { ObjectStep eneablePartyMode, GoOn; }
namespace PlayerFalcon { ObjectStep AttackEnemies; }
namespace PlayerHorse { ObjectStep ClearWay, GetOff, MoveToPlayer, RunOff; }
namespace PushBlock { ObjectStep ReturnToStart; }
namespace PuzzlePlatform { ObjectStep beComplete, FlashIfSteppedOn, HasDrowned; }
namespace RollingBall { ObjectStep Die; }
namespace SingingStone { ObjectStep PlayAnimation; }
namespace SongDoor { ObjectStep Unlock; }
namespace SpawnRectangle { ObjectStep chestIsOpen, swapEnemies1, swapEnemies2; }
namespace SpinBridge { ObjectStep RotateBridge; }
namespace Statue { ObjectStep WeaponCollision2; }
namespace StrawMan { ObjectStep Die; }
namespace SwitchHit { ObjectStep isLocked; }
namespace SwitchLaser { ObjectStep ChargeMe; }
namespace SwitchPipe { ObjectStep Reset; }
namespace TempPit { ObjectStep close; }
namespace TrackJunction { ObjectStep NextPosition, letCartIn; }
namespace WasteSkull { ObjectStep Burst; }
namespace WaterPipe { ObjectStep TurnOn, TurnOff; }
namespace WaterSwitch { ObjectStep isOn; }

namespace Armadillo { EnemyStep startRolledUp; }
namespace BossCyclops { EnemyStep IsPermaIdle; }
namespace BossFirstMate { EnemyStep GoWild, StopShort; }
namespace BossGenie { EnemyStep RemoveShield; }
namespace BossMinoKing2 { EnemyStep BallOn, BallOff; }
namespace BossOctopus { EnemyStep LowerRise; }
namespace BossOrchidGhost { EnemyStep MakeVulnerable; }
namespace BossScientist { EnemyStep Turn; }
namespace Cactus { EnemyStep LosePart; }
namespace CanyonSkeleton { EnemyStep LoseBones; }
namespace DarkAxeGuy { EnemyStep LoseHelmet; }
namespace DropSpider { EnemyStep startOnGround, PopOut; }
namespace Ghost { EnemyStep Illuminate; }
namespace LabMiniMino { EnemyStep LoseShield, JumpIn; }

}  // namespace steps
// clang-format on

template <class Kind, class Step>
bool runStep(Kind* thing, Step step) {
  // The cast in KIND_STEP gives null for an object of another kind, which is how a wrong kind
  // comes to answer false.
  if (!thing) return false;
  // A void method has no answer of its own, so having run counts as true; a bool method's answer
  // is passed on. The choice must be made while compiling, since a void result cannot be returned
  // as bool.
  if constexpr (std::is_void_v<decltype((thing->*step)())>)
    return (thing->*step)(), true;
  else
    return (thing->*step)();
}

// These stand below the kind's anonymous namespace.
#define OBJECT_STEP(Class, Step) KIND_STEP(LevelObject, Class, Step)
#define ENEMY_STEP(Class, Step) KIND_STEP(Enemy, Class, Step)
// The leading colons are needed: inside steps::Class the bare name would find the namespace, not
// the class. The method must take no arguments and bear the step's name, and a step that is not
// declared above does not compile.
#define KIND_STEP(Base, Class, Step) \
  bool steps::Class::Step(Base& thing) { return runStep(dynamic_cast<::Class*>(&thing), &::Class::Step); }
