/*
 * Renders each part of a tune alone, scales it by its measured loudness and sums the parts into
 * one mix. The order matters: the room is added while the buffer still has space for its tail, the
 * tail is then folded back, and the final gain is measured on the folded result.
 */
#include "compose/Band.h"

#include "compose/Loudness.h"
#include "compose/Player.h"
#include "compose/Room.h"

namespace {

constexpr double Loud = -16;  // LUFS of every tune

Mix alone(const Tune& tune, size_t part) {
  const Tune::Part& it = tune.parts[part];
  Chance chance(it.name);
  Mix mix;
  bool two = it.twice > 0;  // one on each side, never quite together
  for (int who = 0; who <= two; who++) {
    Player player(*it.instrument, chance);
    Track track;
    double loose = two ? .01 : .004, last = -1;
    int string = 0;
    for (const Tune::Event& event : tune.events) {
      if (event.part != part) continue;
      // Counts the notes of this part that begin together, so each is strummed after the one
      // before: with a strum of 15 the third starts 30 ms late. Such notes must follow each other
      // in the events.
      string = event.at == last ? string + 1 : 0;
      last = event.at;
      double start = tune.seconds(event.at);
      double length = (tune.seconds(event.at + event.length) - start) * it.cut;
      if (event.at == 0 && it.role == Tune::Chord) {  // the bellows open before the tune begins
        start = 0;
        length += tune.leadIn;
      }
      if (it.instrument->held) length = std::max(.04, length - .012);
      start = std::max(0., start + string * it.instrument->strum / 1000 + loose * chance());
      player.play({start, length, double(event.key), event.force * (1 + .05 * chance())}, track);
    }
    mix.add(track, 0, 1, !two ? it.pan : who ? it.twice : -it.twice, it.instrument->room);
  }
  return mix;
}

}  // namespace

Mix perform(const Tune& tune) {
  auto length = size_t(std::lround(tune.duration() * Rate));
  // Space for the echoes of a loop: a room of 1 second adds 1 * 1.2 + 3 = 4.2 seconds.
  size_t whole = length + (tune.once > 0 ? 0 : size_t((tune.roomSeconds * 1.2 + 3) * Rate));
  Mix all;
  all.fit(whole);
  for (size_t part = 0; part < tune.parts.size(); part++) {
    Mix one = alone(tune, part);
    if (one.left.empty()) continue;
    auto gain = float(factor(tune.parts[part].volume - Loudness(one.left, one.right).average()));
    for (size_t i = 0; i < std::min(whole, one.left.size()); i++) {
      all.left[i] += gain * one.left[i];
      all.right[i] += gain * one.right[i];
      all.room[i] += gain * one.room[i];
    }
  }
  addRoom(all, tune.roomShare, tune.roomSeconds);
  for (Track* side : {&all.left, &all.right}) {
    // The modulo lets a tail longer than the tune wrap again: with a length of 100, sample 250
    // lands on 50.
    for (size_t i = length; i < whole; i++) (*side)[i % length] += (*side)[i];
    side->resize(length);
  }
  auto gain = float(factor(Loud - Loudness(all.left, all.right).average()));
  for (Track* side : {&all.left, &all.right})
    for (float& x : *side) x = bent(x * gain);
  return all;
}
