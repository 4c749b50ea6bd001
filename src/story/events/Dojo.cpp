/*
 * Turns each combat scroll into a short tale in which the children choose the heroine's next move.
 * RaveRevi_Darav holds the stage: dojo_combatScroll reads it, tells the lines of that stage and
 * names the event that takes over. That event teaches a move and then calls closeScroll, which
 * uses up the scroll, uncovers what hangs on the wall and sets the next stage, from 2 through 3, 4
 * and 5 to 10. Later questions are built from the moves she already knows.
 */
#include "core/effects/Smoke.h"
#include "core/text/Say.h"
#include "core/things/LevelObject.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "state/Achievements.h"

// Each combat scroll holds one of four moves, and the children decide which.
namespace dojo {

struct Move {
  bool Player::*learned;
  const char* name;
  const char* howTo;
  // Stage 4 reads exactly two of these, each with the clock at the same index. OrbBlast can leave
  // both lists empty because that stage doesn't loop over it.
  Lines children;  // on behalf of it
  int clocks[2];
  const char* lastScroll;
};

// Each value is an index into moves(), so both lists must keep the same order.
enum Moves { Pound, Dash, Spin, OrbBlast };

const std::vector<Move>& moves() {
  static const std::vector<Move> all{
      {&Player::CombatMove_Pound,
       "Ground Pound",
       "Dojo Vodu: Hold # until your roundhouse is charged. Let go, and press # again at once. Mind the "
       "floor!",
       {"Zavud: Ground Pound! Ground Pound! Ground Pound!", "Raze: You sound like a butcher, <D>Zavud."},
       {11, 1},
       "Dojo Vodu: The pictures in this scroll show a powerful attack called the Ground Pound."},
      {&Player::CombatMove_Roll,
       "Dash Strike",
       "Dojo Vodu: Press ^ to roll, and # while you are still rolling. The enemy expects neither.",
       {"Zavud: She still can't hit anybody while she rolls!",
        "Raze: Then it's time for the Dash Strike, Grandpa!"},
       {11, 1},
       "Dojo Vodu: The pictures in this scroll show a powerful attack called the Dash Strike."},
      {&Player::CombatMove_Spin,
       "Whirlwind",
       "Dojo Vodu: Hold # until your roundhouse is charged. Let go, and press { at once. Then find a wall to "
       "lean "
       "on.",
       {"Raze: Whirlwind! Whirlwind! Whirlwind!", "Zavud: You're a windbag already, sis."},
       {1, 11},
       "Dojo Vodu: The pictures in this scroll show a powerful attack called the Whirlwind."},
      {&Player::CombatMove_Blast,
       "Orb Blast",
       "Dojo Vodu: Hold # until your roundhouse is charged. Let go, and press $ at once. Please not indoors.",
       {},
       {},
       "Dojo Vodu: The pictures in this scroll show a powerful attack called the Orb Blast."},
  };
  return all;
}

// The index and .learned bind before ->*, so the table is read first and the member pointer found
// there is then applied to the player.
bool knows(Moves move) { return Game1::player->*moves()[move].learned; }

void learn(Moves move) {
  Game1::player->*moves()[move].learned = true;
  say(moves()[move].howTo);
}

// Teaches one move at most, and nothing if she knows all that are listed.
void learnFirstOf(std::initializer_list<Moves> wanted) {
  for (Moves move : wanted)
    if (!knows(move)) return learn(move);
}

// The scrolls of the moves that she knows hang on the wall; the others wait above the ceiling.
void MoveScrolls() {
  // Hidden things lie at a negative coordinate and come down by this much. A thing at -800 moves
  // to 200, is no longer negative, and so stays put when this is called again.
  constexpr float Ceiling = 1000;
  const auto isShown = [](float x) {
    // The place on the wall tells the move: an X of 500 is not below 480 but is below 600, so it
    // stands for Spin.
    return knows(x < 340 ? Pound : x < 480 ? Dash : x < 600 ? Spin : OrbBlast);
  };
  for (AnimTile* scroll : Game1::CurrentLevel->Animations)
    if (scroll->name == "canyonlands/scroll-14x18x1" && scroll->position.Y < 0 &&
        isShown(scroll->position.X)) {
      scroll->position.Y += Ceiling;
      spawn<SmokePuff>(Vector3{scroll->position.X + 28, 40, scroll->position.Y + 76});
    }
  for (LevelObject* sign : Game1::CurrentLevel->LevelObjects)
    if (sign->is("Sign") && sign->Position.Z < 0 && isShown(sign->Position.X)) sign->Position.Z += Ceiling;
}

// To be called after learn: MoveScrolls asks knows, and the scroll of a move not yet learned would
// stay hidden.
void closeScroll(int state) {
  take(ItemList::CombatScroll);
  MoveScrolls();
  Game1::Globals->RaveRevi_Darav = state;
}

}  // namespace dojo

LINE_EVENT(dojo_combatScroll) {
  using namespace dojo;
  switch (story.RaveRevi_Darav) {
    case 2:
      narrate("Grandpa: And so Dojo Vodu unrolled the old scroll, and the pictures on it showed...", 12);
      narrate("Zavud: A Ground Pound! BAM! Right into the ground!", 11);
      narrate({"Raze: No, no! Her roundhouse, but longer! She just never stops!",
               "Raze: She spins until everybody else is sick!"},
              1);
      return askChildren("Grandpa: Well, the special attack that will help <B>Raze the most is ...",
                         "dojo_firstAttack", "Ground Pound", "Whirlwind");
    case 3:
      if (knows(Pound)) {
        narrate("Raze: I still say that she needs a whirlwind. Everybody needs a whirlwind!", 1);
        narrate("Zavud: Can she roll and stab at the same time? Please?", 11);
      } else {
        narrate({"Zavud: All right, the whirlwind was kind of cool.",
                 "Zavud: But NOW she needs the Ground Pound!"},
                11);
        narrate("Raze: Or a strike while she's rolling! A Dash Strike!", 1);
      }
      // The first answer is whichever of Pound and Spin was not chosen at stage 2.
      // dojo_secondAttack has to work it out in the same way, or she would learn another move than
      // the one named.
      return askChildren("Grandpa: The combat scroll revealed a secret move called the ...",
                         "dojo_secondAttack", moves()[knows(Pound) ? Spin : Pound].name, moves()[Dash].name);
    case 4:
      // Two of these three are known by now, so the question is asked once. With Pound and Dash
      // known, only Spin gets past the test.
      for (Moves move : {Pound, Dash, Spin}) {
        if (knows(move)) continue;
        for (int i : {0, 1}) narrate(std::string(moves()[move].children[i]), moves()[move].clocks[i]);
        askChildren("Grandpa: Well kids, the combat scroll revealed a secret move called the ...",
                    "dojo_thirdAttack", moves()[move].name, moves()[OrbBlast].name);
      }
      return;
    case 5:
      for (Moves move : {Pound, Dash, Spin, OrbBlast})
        if (!knows(move)) say(moves()[move].lastScroll, "dojo_lastAttack");
  }
}
LINE_EVENT(dojo_firstAttack) {
  dojo::learn(choice == 1 ? dojo::Pound : dojo::Spin);
  dojo::closeScroll(3);
}
LINE_EVENT(dojo_secondAttack) {
  using namespace dojo;
  learn(choice != 1 ? Dash : knows(Pound) ? Spin : Pound);
  closeScroll(4);
}
LINE_EVENT(dojo_thirdAttack) {
  using namespace dojo;
  if (choice == 1)
    learnFirstOf({Pound, Spin, Dash});
  else
    learn(OrbBlast);
  closeScroll(5);
}
LINE_EVENT(dojo_lastAttack) {
  using namespace dojo;
  learnFirstOf({Pound, Spin, Dash, OrbBlast});
  // No case handles 10, so after this dojo_combatScroll has nothing more to tell.
  closeScroll(10);
  Game1::Achievementer->CheckAchievment(10);
}
