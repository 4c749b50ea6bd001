/*
 * Carries a pirate through idling, walking and attacking, and leaves the pictures and the blow
 * itself to the subclasses. act runs the timers and calls the virtual steps, while Update turns
 * him, moves him and finishes with BaseUpdate. Idle and Walk end when their time is up, but
 * nothing in act ends an attack: unless he touches her, a subclass has to call rest or endAttack,
 * or he stays in it.
 */
#include "enemies/jungle/Pirate.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/world/Level.h"
#include "state/Motion.h"

Pirate::Pirate(std::string name, Vector3 at, Manners manners) : Enemy(std::move(name), at), manners(manners) {
  Size = {12, 17, 6};
  puffOffset = 16;
  for (int passable : {ground::ShallowWater, ground::Ladder, ground::LadderTop})
    std::erase(CollisionInts, passable);
}

void Pirate::Update(GameTime time) {
  tweener.Update(time.seconds);
  wade(true);
  if (DamageTimer < 100) act(slowed(time));
  // While he attacks he keeps the side that facePlayer gave him at the start.
  if (animation != Animations::Attack) look();
  PositionPlusVelocities(0.4f);
  BaseUpdate(time.ms, -1);
}

void Pirate::act(int ms) {
  if (AttackTimer > 0) AttackTimer -= ms;
  switch (animation) {
    case Animations::Idle:
      VelocityToZero(0.3f);
      if (timeIsUp(ms)) setOut();
      return;
    case Animations::Walk:
      if (frameIsOver(ms, 100)) stepWalk();
      if (timeIsUp(ms) || GetDistanceToPlayer() < manners.keepsAway) rest(500, 1000);
      // Comes after the rest, so a chance to attack overrides it.
      if (seesChance()) attack();
      return;
    case Animations::Attack:
      VelocityToZero(0.2f);
      if (frameIsOver(ms, manners.attackFrames)) stepAttack();
      return;
  }
}

void Pirate::setOut() {
  animation = Animations::Walk;
  Row = Timer = 0;
  Velocity = GetNewVelocity(2);
  SecondTimer = Game1::Next(1500, 2500);
}

bool Pirate::seesChance() const { return AttackTimer < 1 && GetDistanceToPlayer() < manners.reach; }

void Pirate::attack() {
  animation = Animations::Attack;
  Row = 1;
  Frame = Timer = SecondTimer = 0;
  facePlayer();
}

void Pirate::rest(int least, int below) {
  animation = Animations::Idle;
  Row = Frame = Timer = 0;
  SecondTimer = Game1::Next(least, below);
}

void Pirate::endAttack(int least, int below) {
  AttackTimer = Pause;
  rest(least, below);
}

void Pirate::CollisionPlayer() {
  rest(1000, 1500);
  Enemy::CollisionPlayer();
}

// The hook pulls them through everything.
void Pirate::HitSomething() { SecondTimer = std::min(SecondTimer, 2000); }

void Pirate::Draw(SpriteBatch& batch) { drawBody(batch, Position.Z); }
