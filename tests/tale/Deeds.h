#pragma once

#include "tale/Moves.h"
#include "tale/Travel.h"

// What a walkthrough tells her to do. Each deed finds its own way there and is one try: an errand repeats it
// until it has helped. One that is given no thing waits a moment, as it may be yet to come.
namespace tale {

inline Thing* person(int number) { return thing("NPC_2", number); }
inline Thing* sign(int number) { return thing("Sign", number); }

// Stands before it, from the side from which she faces that way, and presses A: talks, reads, opens, lifts.
bool use(Thing*, int facing = Any);
bool use(Puppet*);
void comeNear(Thing*, float distance);
void comeNear(Puppet*, float distance);
void stepInto(Thing*);  // such as the place where a scene or an ambush begins
void unlock(Thing* lock);
void openChests();  // all that she can get to in this level
void setWater(bool high);

Thing* potWithin(const Ways&);
bool liftPot();  // true once she carries one
void putDown();  // whatever she carries
void toss(int facing);
bool drag(Thing* block, Vector2 to);  // false if it isn't there yet
void light(Thing* bowl);
void drink(ItemList potion);
void play(Globaler::Songs);
void fish();

void gather(float within);  // what lies about
// Goes round these levels and takes what lies there and in chests; from the second round on she cuts plants.
void forageIn(std::vector<std::string_view> levels);

void attack(Enemy*);           // one step or one blow
void fight();                  // until nobody is left
void fightNear(float within);  // for a while, so as to be left in peace
void winAmbush();
void beatBoss();  // walks in, and fights

}  // namespace tale
