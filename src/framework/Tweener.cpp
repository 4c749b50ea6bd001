/*
 * Moves numbers towards their ends along a curve, update by update, and calls actions at the
 * start, during and at the end of a cycle. A new tween waits in a list of its own and joins the
 * running list only after an update has stepped the others, so actions may make tweens while that
 * list is walked. Cancelling only marks a tween; it is unlinked after the steps and goes to a
 * spare list that all Tweeners share.
 */
#include "framework/Tweener.h"

#include <cmath>
#include <iterator>
#include <utility>

#include "framework/Log.h"

namespace tweens {

// Ended tweens wait here for their next use, so that a running game allocates none.
Tween* spare = nullptr;

float eased(Ease curve, float t) {
  const float back = 1.70158f;
  float u = t - 1;
  switch (curve) {
    case Ease::Linear:
      return t;
    case Ease::SineIn:
      return 1 - std::cos(t * 1.570795f);
    case Ease::SineOut:
      return std::sin(t * 1.570795f);
    case Ease::SineInOut:
      return 0.5f - 0.5f * std::cos(t * 3.14159f);
    // Dips below 0 before it rises: at t = 0.5 it gives about -0.088, so a number first backs away
    // from its end.
    case Ease::BackIn:
      return t * t * ((back + 1) * t - back);
    case Ease::BackOut:
      return 1 + (back + 1) * u * u * u + back * u * u;
    // Four arcs of one parabola that meet at 1: at t = 1 / 2.75 both bow(0, 0) and bow(1.5f,
    // 0.75f) give 1.
    case Ease::BounceOut: {
      auto bow = [&](float middle, float height) {
        return 7.5625f * (t - middle / 2.75f) * (t - middle / 2.75f) + height;
      };
      if (t < 1 / 2.75f) return bow(0, 0);
      if (t < 2 / 2.75f) return bow(1.5f, 0.75f);
      if (t < 2.5f / 2.75f) return bow(2.25f, 0.9375f);
      return bow(2.625f, 0.984375f);
    }
  }
  return t;
}

}  // namespace tweens

void Tween::add(float& at, float end) {
  if (members == int(std::size(member))) return Logger::LogError("a tween moves six numbers at most");
  member[members++] = {&at, at, end};
}

Tween& Tween::to(float& at, float end) {
  add(at, end);
  return *this;
}

Tween& Tween::to(Vector2& at, Vector2 end) { return to(at.X, end.X).to(at.Y, end.Y); }

Tween& Tween::to(Vector3& at, Vector3 end) {
  if (at.X != end.X) add(at.X, end.X);
  if (at.Y != end.Y) add(at.Y, end.Y);
  if (at.Z != end.Z) add(at.Z, end.Z);
  return *this;
}

Tween& Tween::ease(Ease to) {
  curve = to;
  return *this;
}

Tween& Tween::repeat(int further) {
  repeats = further;
  return *this;
}

Tween& Tween::forever() { return repeat(Endless); }

Tween& Tween::reflect() {
  reflects = true;
  return *this;
}

Tween& Tween::then(Action step) {
  atEnd = step;
  return *this;
}

Tween& Tween::begins(Action step) {
  atStart = step;
  return *this;
}

Tween& Tween::during(Action step) {
  atUpdate = step;
  return *this;
}

void Tween::apply(float part) {
  part = tweens::eased(curve, part);
  for (int i = 0; i < members; ++i) *member[i].at = member[i].from + (member[i].to - member[i].from) * part;
}

void Tween::step(float seconds) {
  // What overshoots the delay is lost: 0.02 s at steps of 0.017 s take two updates, and the third
  // one moves.
  if (delay > 0) {
    delay -= seconds;
    return;
  }
  if (time == 0) atStart();
  atUpdate();
  time += seconds;
  if (time < duration) return apply(time / duration);

  for (int i = 0; i < members; ++i) *member[i].at = member[i].to;  // no curve ends quite there
  bool another = repeats != 0;
  // Read before the countdown below: with repeat(2) the cycles end at 2, 1 and 0, and only the
  // third calls atEnd.
  bool completes = repeats <= 0;
  if (another) {
    time = 0;
    if (repeats > 0) --repeats;
    if (reflects)
      for (int i = 0; i < members; ++i) std::swap(member[i].from, member[i].to);
  } else {
    leaves = true;
  }
  if (completes) atEnd();
}

Tweener::~Tweener() {
  // Joined first, since cancel() marks only the running list.
  join();
  cancel();
  leave();
}

Tween& Tweener::tween(const void* target, float seconds, float delay) {
  Tween* tween = tweens::spare;
  if (tween)
    tweens::spare = tween->next;
  else
    tween = new Tween;
  *tween = {};
  // The reset above also cleared the old link, so spare had to move on before it.
  tween->target = target;
  tween->duration = seconds;
  tween->delay = delay;
  tween->next = made;
  made = tween;
  return *tween;
}

void Tweener::Update(float seconds) {
  if (paused) return;
  for (Tween* tween = first; tween; tween = tween->next) tween->step(seconds);
  leave();
  join();
}

void Tweener::leave() {
  for (Tween** place = &first; *place;) {
    Tween* tween = *place;
    if (!tween->leaves) {
      place = &tween->next;
      continue;
    }
    *place = tween->next;
    tween->next = tweens::spare;
    tweens::spare = tween;
  }
}

// Those of one target stand together, in the order in which they were made.
void Tweener::join() {
  Tween* oldest = nullptr;
  while (made) {
    Tween* tween = made;
    made = tween->next;
    tween->next = oldest;
    oldest = tween;
  }
  while (oldest) {
    Tween* tween = oldest;
    oldest = tween->next;
    // Skips to the first tween with this target, then past the last: into A A B a new A goes
    // third, a new C goes to the end.
    Tween** place = &first;
    while (*place && (*place)->target != tween->target) place = &(*place)->next;
    while (*place && (*place)->target == tween->target) place = &(*place)->next;
    tween->next = *place;
    *place = tween;
  }
}

void Tweener::cancel() {
  for (Tween* tween = first; tween; tween = tween->next) tween->leaves = true;
}

void Tweener::cancel(const void* target) {
  for (Tween* tween = first; tween; tween = tween->next)
    if (tween->target == target) tween->leaves = true;
}

void Tweener::finish() {
  for (Tween* tween = first; tween; tween = tween->next) {
    // For a tween that no longer waits, the next step then sets the final values instead of a
    // point on the curve.
    tween->time = tween->duration;
    tween->atUpdate = {};
    tween->leaves = true;
  }
}
