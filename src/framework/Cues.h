#pragma once

#include <map>

#include "framework/Audio.h"

// Every sound that the game can ask for, by name.
std::map<std::string_view, Cue> allCues();
