#pragma once

#include <string>

#include "compose/Signal.h"

// The bytes of an OGG file. Where both sides are alike it has one channel.
std::string ogg(const Track& left, const Track& right, double quality);
