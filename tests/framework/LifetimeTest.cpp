/*
 * Watches when objects of a level are destroyed, and what becomes of steps and references that
 * point to them. Things and motes write to the shared text "ended" as they go, so it shows both
 * whether and in which order they went. Each test needs that text to be empty when it starts.
 * Survivor does not belong to a level, so its steps go on working after a turn.
 */
#include <string>

#include "Test.h"
#include "framework/Action.h"
#include "framework/Lifetime.h"
#include "framework/Ref.h"

namespace {

std::string ended;

struct Thing : OfLevel {
  explicit Thing(char name, char child = 0) : name(name) {
    if (child) Lifetime::make<Thing>(child);
  }
  ~Thing() { ended += name; }
  void speak() { ended += '!'; }
  char name;
};

struct Survivor {
  void walk() { ++steps; }
  void run() { steps += 10; }
  void stumble() {
    ++steps;
    next = Action(this, &Survivor::run);
  }
  int steps = 0;
  Action next;
};

struct Mote : Counted {
  ~Mote() { ended += '.'; }
};

}  // namespace

TEST(ThingsOutliveTheirLevelByOne) {
  // b is made inside the constructor of a and is complete before it. That makes a the younger, and
  // it goes first.
  Lifetime::make<Thing>('a', 'b');
  Thing* old = new Thing('p');
  Lifetime::turn();
  Lifetime::make<Thing>('c');
  // Retired after the first turn, p goes together with c and not with a and b.
  Lifetime::retire(old);
  Lifetime::retire<Thing>(nullptr);
  expect(ended, "", "one level later they can still be looked at");
  Lifetime::turn();
  expect(ended, "ab", "the youngest first");
  Lifetime::turn();
  expect(ended, "abpc");
}

TEST(StepsOfALeftLevelDoNothing) {
  Thing* thing = Lifetime::make<Thing>('a');
  Survivor hero;
  Action speaks(thing, &Thing::speak), walks(&hero, &Survivor::walk),
      runs(&hero, [hero = &hero] { hero->run(); });
  speaks(), walks(), runs(), Action()();
  expect(ended, "!");
  expect(hero.steps, 11);
  // The thing itself still exists after one turn, but its step is already dead.
  Lifetime::turn();
  speaks(), walks(), runs();
  expect(ended, "!", "the level has been left");
  expect(hero.steps, 22, "the heroine goes on");

  expect(walks == Action(&hero, &Survivor::walk), true, "same owner, same step");
  expect(walks == Action(&hero, &Survivor::run), false, "another step");
  Survivor twin;
  expect(walks == Action(&twin, &Survivor::walk), false, "another owner");
}

TEST(AFiredStepMayStoreTheNext) {
  Survivor hero;
  hero.next = Action(&hero, &Survivor::stumble);
  // The first firing walks one step and stores run, the second runs ten more, and the third finds
  // nothing. What stumble stores must survive the firing that called it.
  int steps[] = {1, 11, 11};
  for (int wanted : steps) {
    fire(hero.next);
    expect(hero.steps, wanted);
  }
  expect(bool(hero.next), false);
}

TEST(RefsKeepAThing) {
  Ref<Mote> mote = new Mote;
  {
    // The last owner knows the mote as a Counted, and ~Mote must run all the same.
    Ref<Counted> other = mote;
    mote = nullptr;
    expect(ended, "");
  }
  expect(ended, ".");
}
