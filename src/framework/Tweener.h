#pragma once

#include "framework/Action.h"
#include "framework/Values.h"

enum class Ease : unsigned char { Linear, SineIn, SineOut, SineInOut, BackIn, BackOut, BounceOut };

// One movement of numbers over time, or only a moment to wait for. Configure it where it is made:
//   tweener.tween(raze, 0.6f).to(raze->myX, 348).ease(Ease::SineOut).then(this, &Morning::runsOut);
// It goes from the value that a number has at that moment, even if it waits first.
class Tween {
 public:
  Tween& to(float& member, float end);
  Tween& to(Vector2& member, Vector2 end);
  // What is to stay the same on an axis is left alone, so that others may go on moving it.
  Tween& to(Vector3& member, Vector3 end);

  Tween& ease(Ease);
  Tween& repeat(int further);  // cycles after the first
  Tween& forever();
  Tween& reflect();  // every other cycle goes back

  // At the end of the last cycle; of an endless one at the end of each.
  template <class Owner, class Step>
  Tween& then(Owner* owner, Step step) {
    return then(Action(owner, step));
  }
  Tween& then(Action);
  // At the start of each cycle.
  template <class Owner, class Step>
  Tween& begins(Owner* owner, Step step) {
    return begins(Action(owner, step));
  }
  Tween& begins(Action);
  // In each update, before the numbers move.
  template <class Owner, class Step>
  Tween& during(Owner* owner, Step step) {
    return during(Action(owner, step));
  }
  Tween& during(Action);

 private:
  friend struct Tweener;
  struct Member {
    float* at;
    float from, to;
  };
  static constexpr int Endless = -1;

  void add(float& member, float end);
  void step(float seconds);
  void apply(float part);

  Tween* next = nullptr;
  const void* target = nullptr;
  float time = 0, duration = 0, delay = 0;
  int repeats = 0;
  Ease curve = Ease::Linear;
  bool reflects = false, leaves = false;
  int members = 0;
  Member member[6];
  Action atEnd, atStart, atUpdate;
};

// Runs the tweens of one thing. They join and leave it only at the end of an update: a new tween takes its
// first step in the one after, a cancelled one may still take its last, and what was made since the last
// update cannot be cancelled yet.
struct Tweener {
  Tweener() = default;
  Tweener(const Tweener&) = delete;
  ~Tweener();

  // The target is what the tween can be cancelled by. A Tween& is good until the tween ends.
  Tween& tween(const void* target, float seconds, float delay = 0);
  Tween& after(float seconds, float delay = 0) { return tween(nullptr, seconds, delay); }

  void Update(float seconds);

  void cancel();
  void cancel(const void* target);
  // Cancels all and lets them end as they would have: the last values, the last step.
  void finish();

  bool paused = false;

 private:
  void join();
  void leave();

  Tween *first = nullptr, *made = nullptr;  // made since the last update, the youngest first
};
