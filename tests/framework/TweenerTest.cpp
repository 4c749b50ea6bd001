/*
 * Runs tweens in updates of a quarter second and compares what they did, step by step. Stage owns
 * a Tweener and a number to move, and its steps write a letter with the number they find: b for
 * begun, u for under way, e for ended. A bar closes each update, so the text shows what happened
 * in which one. The later tests look at places, curves and the reuse of tweens without a Stage.
 */
#include <cmath>
#include <string>

#include "Test.h"
#include "framework/Tweener.h"

namespace {

// A number that is moved, and what happens to it: each step writes its letter and the number it finds.
struct Stage : OfLevel {
  Tweener tweener;
  float number = 0, other = 0;
  std::string seen;

  Tween& tween(float seconds, float delay = 0) { return tweener.tween(this, seconds, delay); }
  // From 0 to 4 in four updates.
  Tween& walk(float delay = 0) { return tell(tween(1, delay).to(number, 4)); }
  Tween& tell(Tween& tween) {
    // The steps belong to the Stage, which is of a level: after Lifetime::turn they fall silent.
    return tween.begins(this, &Stage::begins).during(this, &Stage::moves).then(this, &Stage::ends);
  }
  void note(char letter) { seen += letter + std::to_string(int(std::lround(number))); }
  void begins() { note('b'); }
  void moves() { note('u'); }
  void ends() { note('e'); }
  void cancels() { tweener.cancel(); }
  void finishes() { tweener.finish(); }
  void update(int times = 1) {
    while (times--) {
      tweener.Update(0.25f);
      // Written even if nothing happened, so an empty update is seen as two bars in a row.
      seen += '|';
    }
  }
};

}  // namespace

TEST(TweensKeepTheirOrder) {
  // "|b0u0|u1|u2|u3e4||" reads: the first update only lets the tween join. In the second it
  // begins, and u still finds 0 because the number moves after that step. The fifth finds 3, lands
  // on 4 and ends. A tween starts from the value at the time it was made: a 9 written later is
  // seen by b and u, but the next value is 1.
  const struct {
    const char* about;
    void (*play)(Stage&);
    const char* seen;
    int number;
  } rows[] = {
      {"joins after an update, then starts, moves, lands and ends", [](Stage& s) { s.walk(), s.update(6); },
       "|b0u0|u1|u2|u3e4||", 4},
      {"a delay is used up by whole updates, from the value at the start",
       [](Stage& s) { s.walk(0.3f), s.number = 9, s.update(5); }, "|||b9u9|u1|", 2},
      {"each cycle starts anew, only the last one ends", [](Stage& s) { s.walk().repeat(1), s.update(10); },
       "|b0u0|u1|u2|u3|b4u4|u1|u2|u3e4||", 4},
      {"there and back", [](Stage& s) { s.walk().repeat(1).reflect(), s.update(10); },
       "|b0u0|u1|u2|u3|b4u4|u3|u2|u1e0||", 0},
      {"an endless one ends each cycle", [](Stage& s) { s.tell(s.tween(0.5f)).forever(), s.update(6); },
       "|b0u0|u0e0|b0u0|u0e0|b0u0|", 0},
      {"no time at all", [](Stage& s) { s.tween(0).to(s.number, 7).then(&s, &Stage::ends), s.update(3); },
       "|e7||", 7},
      {"no time, without end",
       [](Stage& s) { s.tweener.after(0).forever().then(&s, &Stage::ends), s.update(4); }, "|e0|e0|e0|", 0},
      {"a long cycle never shoots over its end",
       [](Stage& s) { s.tween(0.3f).to(s.number, 8).repeat(1), s.update(3), s.note('='); }, "|||=8", 8},

      {"a cancelled one takes its last step",
       [](Stage& s) { s.walk(), s.update(2), s.tweener.cancel(), s.update(2); }, "|b0u0|u1||", 2},
      {"what has not joined cannot be cancelled",
       [](Stage& s) { s.walk(), s.tweener.cancel(), s.tweener.finish(), s.update(3); }, "|b0u0|u1|", 2},
      {"only those of the target",
       [](Stage& s) {
         // The second tween has another target and survives. The first leaves number at 2, other
         // gets to 3, and 2 + 10 * 3 makes 32.
         s.walk(), s.tweener.tween(&s.other, 1).to(s.other, 4);
         s.update(2), s.tweener.cancel(&s), s.update(2), s.number += 10 * s.other;
       },
       "|b0u0|u1||", 32},
      {"finished from outside", [](Stage& s) { s.walk(), s.update(2), s.tweener.finish(), s.update(2); },
       "|b0u0|e4||", 4},
      {"finished before its last cycle: the end value, but no end",
       [](Stage& s) { s.walk().repeat(2).reflect(), s.update(2), s.tweener.finish(), s.update(2); },
       "|b0u0|||", 4},
      {"finished without end: once more",
       [](Stage& s) { s.walk().forever(), s.update(2), s.tweener.finish(), s.update(3); }, "|b0u0|e4|||", 4},
      {"finished while it waits: nothing",
       [](Stage& s) { s.walk(1), s.update(2), s.tweener.finish(), s.update(9); }, "|||||||||||", 0},

      {"a step starts the next, which moves from the next update on",
       [](Stage& s) {
         // Made during the second update, the walk has joined by the end of it and begins in the
         // third.
         s.tween(0.25f).then(&s, [s = &s] { s->note('n'), s->walk(); });
         s.update(4);
       },
       "|n0|b0u0|u1|", 2},
      {"cancelled by a step: the later ones still move in that update",
       [](Stage& s) { s.tween(0).then(&s, &Stage::cancels), s.walk(), s.update(4); }, "|b0u0|||", 1},
      {"finished by a step: the later ones end in that update",
       [](Stage& s) { s.tween(0).then(&s, &Stage::finishes), s.walk(), s.update(4); }, "|e4|||", 4},
      {"finished by a step: the earlier ones are gone",
       [](Stage& s) { s.walk(), s.tween(0).then(&s, &Stage::finishes), s.update(4); }, "|b0u0|||", 1},
      {"a step may cancel itself",
       [](Stage& s) { s.tween(0).forever().then(&s, &Stage::cancels), s.walk(), s.update(4); }, "|b0u0|||",
       1},
      {"those of one target go together",
       [](Stage& s) {
         s.tween(0).then(&s, [s = &s] { s->note('1'); });
         // Made second but run last: after has no target, while the two tweens of s are kept
         // together. Each digit is followed by the number 0, hence 102030.
         s.tweener.after(0).then(&s, [s = &s] { s->note('3'); });
         s.tween(0).then(&s, [s = &s] { s->note('2'); });
         s.update(2);
       },
       "|102030|", 0},
      {"two move one number: the newer wins",
       [](Stage& s) { s.walk(), s.tween(1).to(s.number, 40), s.update(3), s.note('='); }, "|b0u0|u10|=20",
       20},
      {"paused", [](Stage& s) { s.walk(), s.update(2), s.tweener.paused = true, s.update(3); }, "|b0u0||||",
       1},
      {"a left level", [](Stage& s) { s.walk(), s.update(2), Lifetime::turn(), s.update(4); }, "|b0u0|||||",
       4},
  };
  for (const auto& row : rows) {
    Stage stage;
    row.play(stage);
    expect(stage.seen, row.seen, row.about);
    // Some rows differ only here. After the level was left the steps are silent, but the number
    // still travels to 4.
    expect(std::lround(stage.number), row.number, row.about);
  }
}

TEST(TweensMoveWholePlaces) {
  Tweener tweener;
  Vector2 flat{0, 5};
  Vector3 place{0, 5, 0};
  tweener.tween(&place, 1).to(place, {10, 5, -10}).to(flat, {10, 5});
  // This update only lets the tween join, so both Y are changed before anything has moved. The
  // next one goes half of the way.
  tweener.Update(0.5f);
  place.Y = 7;
  flat.Y = 7;
  tweener.Update(0.5f);
  // Y was to go from 5 to 5, so the 7 stays. A Vector2 writes both of its axes and puts the 5
  // back.
  expect(place, Vector3(5, 7, -5), "an axis that is to stay the same is left to others");
  expect(flat, Vector2(5, 5), "but not on the screen");
}

TEST(TweensEase) {
  // Values after a quarter, a half and all of the time. SineIn is 1 - cos(45 degrees) = 0.2929 at
  // half time. The Back curves go below 0 or beyond 1 on their way, so the values must not be
  // clamped.
  const struct {
    Ease ease;
    float quarter, half, end;
  } rows[] = {
      {Ease::Linear, 0.25f, 0.5f, 1},         {Ease::SineIn, 0.0761f, 0.2929f, 1},
      {Ease::SineOut, 0.3827f, 0.7071f, 1},   {Ease::SineInOut, 0.1464f, 0.5f, 1},
      {Ease::BackIn, -0.0641f, -0.0877f, 1},  {Ease::BackOut, 0.8174f, 1.0877f, 1},
      {Ease::BounceOut, 0.4727f, 0.7656f, 1},
  };
  for (const auto& row : rows) {
    std::string about = "curve " + std::to_string(int(row.ease));
    Tweener tweener;
    float number = 0;
    tweener.tween(&number, 1).to(number, 1).ease(row.ease);
    // Lets the tween join without using up any time.
    tweener.Update(0);
    for (float wanted : {row.quarter, row.half}) {
      tweener.Update(0.25f);
      expectNear(number, wanted, about);
    }
    // The remaining half in one go, which must land on the end value.
    tweener.Update(0.5f);
    expectNear(number, row.end, about);
  }
}

TEST(EndedTweensServeAgain) {
  Tweener tweener;
  // Kept just to compare the address, as the tween behind it is about to end.
  const Tween* first = &tweener.after(0);
  tweener.Update(0);
  // The first update let it join, and this one ends it, so that its place is free for the next.
  tweener.Update(0);
  expect(&tweener.after(0) == first, true, "a warm game allocates none");
}
