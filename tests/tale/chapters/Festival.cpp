/*
 * Plays the games of the fair and then the tournament, and strings them together as a chapter. A
 * call is one try or one small step of play, and the story's state or objective tells when an
 * errand is done. In the tents, playInTent repeats such a step until the time is up or she is no
 * longer free; in the arena, winTournament chooses the step by the rival's name.
 */
#include "core/effects/Smoke.h"
#include "tale/chapters/Fair.h"

namespace tale {

namespace fair {

constexpr int Won = 9;

void playInTent(int host, void (*playOn)()) {
  use(person(host));  // he says nothing if she plays already, as after a game that she has lost
  watch();
  for (const long end = now() + 5000; now() < end && isFree(); tick()) playOn();
}

// She strikes only while the dummy's height is 0, and otherwise stands waiting before it.
void beheadStrawMen() {
  const Thing* dummy = thing("Dummy");
  if (!dummy)
    steer(middleOfLevel(), 20);
  else if (distanceTo(middle(dummy)) > 75)
    steer(middle(dummy), 12);
  else if (stop(), dummy->Position.Y == 0)
    swing(middle(dummy));
}

void blockArrows() {
  constexpr int Shoots = 9, HasShot = 13;
  equip(ItemList::WoodShield);
  for (const Thing* archer : things("DummyArcher")) {
    // From frame 9 on it is too late to line up with this archer, so she tries the next. For the
    // one she faces, the shield stays up until 50 updates after frame 13.
    if (archer->Frame >= Shoots) continue;
    stepTo({middleOfLevel().X, middle(archer).Y});
    face(middle(archer));
    lean(B, true);
    waitUntil([=] { return !isThere(archer) || archer->Frame >= HasShot; }, 300);
    tick(50);
    return lean(B, false);
  }
}

void throwBalls() {
  constexpr float Throw = 270;
  if (!raze().PickedUpObject) {
    Thing* ball = thing("PickUpableGeneric");
    if (ball && ball->Position.Y == 0 && ball->Velocity == Vector3{} && use(ball)) tick(16);
    return;
  }
  for (const Thing* bin : things("PotBin")) {
    if (bin->Frame == 0 || bin->Frame > 5 || bin->Row != 0) continue;
    // She throws away from the middle: a bin at X 100, with the middle at 400, is aimed at from X
    // 370.
    const int way = bin->Position.X < middleOfLevel().X ? facing::Left : facing::Right;
    stepTo(bin->PositionV2() - ahead(way) * Throw);
    toss(way);
    return tick(30);
  }
  steer(middleOfLevel(), 8);
}

void ringBell() {
  use(person(51));
  watch();
  reach(before(thing("StrongestSwing")->GetRectangle(), facing::Up));
  turn(facing::Up);
  hold(A, 90);
  tick(120);
}

void runRace(int host, int Globaler::*state) {
  use(person(host));
  while (somebodySpeaks()) press(A);
  for (Vector2 flag;;) {
    const Vector2 last = flag;
    // The last puff in the list marks the flag. If it lies where the previous one did, there is
    // nothing new to run to and the try ends.
    for (const auto& puff : Game1::Particles)
      if (dynamic_cast<SmokePuff*>(&*puff)) flag = {puff->Position.X, puff->Position.Z};
    if (story().*state != 1 || flag == last) return tick(60);
    walk(near(flag, 28), Pace::Hasty, 600);
    waitUntil([&] { return steer(flag), distanceTo(flag) < 28; }, 20);
    tick();
  }
}

void guessCup(int host, int Globaler::*state) {
  constexpr int Cup = 7, Runs = 1;
  watch();
  // Talking to the host takes up this whole call; a cup is picked in a later one, once the state
  // is 1.
  if (story().*state != Runs) return void(use(person(host)));
  for (Thing* cup : things("PickUpableGeneric"))
    if (cup->Row == Cup && use(cup)) return tick(60);
}

// Only his own charge, caught on her shield, throws him off his horse.
void unhorse(Enemy* jouster) {
  constexpr int Charges = 2;
  const Vector2 at = jouster->PositionV2();
  equip(ItemList::WoodShield);
  // Until he charges, or if he is too near, she heads for a spot 250 from him towards the middle:
  // from 600 to 350, if the middle is 400.
  if (jouster->Row != Charges || distanceTo(at) < 40)
    return steer(at + Vector2{at.X > middleOfLevel().X ? -250.f : 250, 0}, 8);
  face(at);
  lean(B, true);
  const int way = raze().Direction;
  // The shield also comes down when he has got round to another side, where it no longer faces
  // him.
  waitUntil(
      [=] {
        return !isFree() || jouster->DazedTimer > 0 || jouster->Row != Charges ||
               facingOf(jouster->PositionV2() - feet()) != way;
      },
      300);
  lean(B, false);
}

// Only his own rocks hurt him.
void stone(Enemy* brute) {
  const Vector2 at = brute->PositionV2();
  if (!raze().PickedUpObject) {
    for (Thing* rock : things("PickUpableGeneric"))
      if (rock->Position.Y == 0 && Vector2::Distance(middle(rock), at) > 150 &&
          canWalk(before(rock->GetRectangle())))
        return use(rock), tick(16);
    // No rock will do, so she keeps away for 10 updates and the next call looks again.
    return void(walk({[=](Vector2 place) { return Vector2::Distance(place, at) > 300; }}, Pace::Hasty, 10));
  }
  // With him at X 500 she throws from X 256 to 304 or 696 to 744, at most 16 off his row.
  const Goal inLine{[=](Vector2 place) {
    return std::abs(place.Y - at.Y) <= 16 && std::abs(std::abs(place.X - at.X) - 220) <= 24;
  }};
  if (!walk(inLine, Pace::Hasty, 15)) return;
  toss(facingOf(at - feet()));
  tick(30);
}

void winTournament() {
  watch();
  if (here() != "overworld-20x20-tournament")
    return travelTo("overworld-20x20"), void(use(sign(60), facing::Up));
  Enemy* rival = foe("Tourn_");
  if (!rival) return;
  // Once dazed, he is attacked like other rivals.
  if (rival->Name == "Tourn_JoustGuy" && rival->DazedTimer < 1) return unhorse(rival);
  if (rival->Name == "Tourn_RockGuy") return stone(rival);
  attack(rival);
}

}  // namespace fair

Chapter festival() {
  using namespace fair;
  using enum Globaler::MainGameObjective;
  return {
      "festival",
      {{"listen to Grandpa", "", watch, intro_wakeUpLily},
       {"get up", "orrin-lilyHouse", openChests, intro_enterFestival},
       {"come to the festival", "overworld-20x20", [] { stepInto(thing("SpawnDialogRect")); },
        intro_playGames},
       {"throw balls", "tent-throw", [] { playInTent(60, throwBalls); },
        [] { return story().Festival_ThrowTent >= Won; }},
       {"ring the bell", "overworld-20x20", ringBell, [] { return story().Festival_StrengthTest >= Won; }},
       {"run the race", "overworld-20x20", [] { runRace(57, &Globaler::Festival_FlagRace); },
        [] { return story().Festival_FlagRace >= Won; }},
       {"guess the cup", "overworld-20x20", [] { guessCup(34, &Globaler::Festival_CupGame); },
        [] { return story().Festival_CupGame >= Won; }},
       {"behead straw men", "tent-sword", [] { playInTent(30, beheadStrawMen); },
        [] { return story().Festival_SwordTent >= Won; }},
       {"block arrows", "tent-shield", [] { playInTent(27, blockArrows); },
        [] { return story().Festival_ShieldTent >= Won; }},
       {"win the tournament", "", winTournament, intro_wakeUpLilyAgain}}};
}

}  // namespace tale
