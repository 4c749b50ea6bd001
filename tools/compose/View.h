#pragma once

#include <string>

#include "art/Png.h"
#include "compose/Signal.h"
#include "compose/Tune.h"

// For people who write sounds and cannot listen.

// The notes: what crosses, crowds or never rests? One colour a player, drums left out.
Image notesOf(const Tune& tune);
// Time to the right, pitch upwards from 60 Hz to 12 kHz, and how loud it is as a line.
Image spectrumOf(const Mix& mix);
// Length, loudness, how fast it rises and dies, and below which pitch 10, 50 and 90% of it lie.
std::string figuresOf(const Mix& mix);
