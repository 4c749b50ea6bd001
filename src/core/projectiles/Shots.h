/*
 * Declares the functions through which the rest of the game makes shots, so that callers need not
 * know the classes behind them. Each takes the place and whatever else its shot needs, and hands
 * back a plain Projectile that the caller may still adjust.
 */
#pragma once

#include "framework/Ref.h"
#include "framework/Values.h"

// Names are enough here, since the shots only pass pointers and references; whoever touches a
// member of the result must include Projectile.h.
class Enemy;
class Projectile;

// Each makes a shot and adds it to what flies in this level. It is defined in the file of that shot.
namespace shots {

// Most need no more than this; for tables of them.
using Straight = Projectile&(Vector3 at, Vector3 velocity);

// Only those with exactly a place and a velocity fit Straight. A default argument doesn't help, as
// it is no part of a function's type.
Projectile& B_Arrow(Vector3 at, Vector3 velocity);
Projectile& B_BananaPeel(Vector3 at, Vector3 velocity, Vector2 paw);
Projectile& B_Beaker(Vector3 at, int kind, float hand);
Projectile& B_Bomb(Vector3 at, Vector3 velocity);
Projectile& B_CactusSpike(Vector3 at, Vector3 velocity);
Projectile& B_CannonBall(Vector3 at, Vector3 velocity);
Projectile& B_CanyonArrow(Vector3 at, Vector3 velocity);
Projectile& B_CyclopsRock(Vector3 at);
Projectile& B_DjinnFlame(Vector3 at, Vector3 velocity, float hand);
Projectile& B_ExplodingBarrel(Vector3 at, Vector3 velocity);
Projectile& B_Fireball(Vector3 at, Vector3 velocity);
Projectile& B_FlyingBook(Vector3 at);
Projectile& B_GenieOrb(Vector3 at, Vector3 velocity, int path);
Projectile& B_GenieOrbBig(Vector3 at, Vector3 velocity, float startScale, float endScale);
Projectile& B_MKOrb(Vector3 at, int kind, Vector3 velocity, const Vector2* fists = nullptr);
Projectile& B_MKSwordFall(Vector3 at);
Projectile& B_MinoBolt(Vector3 at, Vector3 velocity, Vector2 blade);
Projectile& B_OctoRock(Vector3 at, Vector3 velocity);
Projectile& B_OrbTrain(Vector3 at, Vector3 velocity, int row, bool showDie);
Projectile& B_PirateHat(Vector3 at, Vector3 velocity, Enemy* captain);
Projectile& B_PlayerOrb(Vector3 at, Vector3 velocity, float angle);
Projectile& B_ReaperBolt(Vector3 at, Vector3 velocity, Vector2 blade);
Projectile& B_ScientistOrb(Vector3 at, Vector3 velocity);
Projectile& B_TileRock(Vector3 at, Vector3 velocity, float hand = 0);
// Starts at height 16 whatever the given height. The velocity's Y should be 0, as it counts
// reflections: a start at 1 leaves two of the three.
Projectile& BeamShot(Vector3 at, Vector3 velocity);
// Keeps the given height, and is thrown back twice if the velocity's Y is 0.
Projectile& BeamShot_Player(Vector3 at, Vector3 velocity);
// The heading is in degrees and the speed is a step per update; it starts at height 88.
Projectile& Cactus_Orb(Vector3 at, float heading, float speed);
Projectile& Crocus_BigOrb(Vector3 at, Vector3 velocity);
// Heading and speed as for Cactus_Orb, but it starts at the given height.
Projectile& Crocus_HomingOrb(Vector3 at, float heading, float speed);
Projectile& Crocus_Orb(Vector3 at, Vector3 velocity, int colour);
Projectile& Crocus_SinOrb(Vector3 at);
Projectile& DummyArrow(Vector3 at, Vector3 velocity);
Projectile& FallingSword(Vector3 at);
Projectile& Feather(Vector3 at);
// The velocity is a whole step per update, without regard to slow motion.
Projectile& Fire_Orb(Vector3 at, Vector3 velocity);
Projectile& OctopusOrb(Vector3 at, Vector3 velocity, int row, bool playSound);
Projectile& Orb(Vector3 at, Vector3 velocity, int colour, bool playSound);
Projectile& OrbOrchid(Vector3 at, float startScale, float endScale);
Projectile& Orb_Circling(Vector3 at, float rotation, float turn, float distance, float widening, int colour,
                         float scale);
Projectile& PigsSpear(Vector3 at, Vector3 velocity);
Projectile& PlantSpit(Vector3 at, Vector3 velocity);
// 600 makes a burning bone and 664 a dark one; any other startX makes a plain one.
Projectile& Skeleton_Bone(Vector3 at, Vector3 velocity, int startX);
Projectile& Skull_Orb(Vector3 at, Vector3 velocity);
Projectile& SlimeSpit(Vector3 at, Vector3 velocity);
Projectile& SpinThree(Vector3 at, Vector3 velocity, int colour, bool playSound);
// Starts at height 24 whatever the given height, with a velocity per update.
Projectile& SwordBeam(Vector3 at, Vector3 velocity);
Projectile& ThrowingKnife(Vector3 at, Vector3 velocity);
Projectile& Vulture_FeatherCircle(Vector3 at, Vector3 velocity);
Projectile& WormFang(Vector3 at, Vector3 velocity);
Projectile& Yeti_SnowBall(Vector3 at, Vector3 velocity);

}  // namespace shots

// One of the orbs that circle the heroine. It is hers to keep, and not among what flies.
Ref<Projectile> makeShieldOrb(Vector3 at, float angle);
