#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/text/DialogLibrary.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// The words in which all talk is written, so that a script is conditions and lines and nothing else.

// One line "Name: text", or several that follow each other.
struct Lines : std::vector<std::string_view> {
  Lines() = default;
  Lines(const char* line) : vector{line} {}
  Lines(const std::string& line) : vector{line} {}
  Lines(std::initializer_list<std::string_view> lines) : vector(lines) {}
};
using Pool = std::vector<Lines>;

// People speak in the box; the event belongs to the last line.
void say(const Lines&, std::string_view event = {});
void ask(const Lines&, std::string_view event, std::string yes = "Yes", std::string no = "No");
// One of these, by chance. If there are more chances than that, the last one has the rest.
void sayOneOf(const Pool&, std::string_view event = {}, int chances = 0);

// Grandfather and the children speak from the camp fire, each from his place unless a clock tells another.
void narrate(const Lines&, int clock = -1);
void askChildren(std::string_view line, std::string_view event, std::string first, std::string second);

void give(ItemList);                  // into her hands, for all to see
void award(ItemList);                 // the same as the prize of a game, which is hers even if she quits now
void take(ItemList, int amount = 1);  // a thing of the story
bool pay(int gold);                   // false if she has not got that much
bool has(ItemList);
void updateMap();
bool isPlaying(std::string_view scene);
bool taleIsOver();  // the credits have rolled, and everybody knows
bool openGates();   // all of this level; false if it has none

template <class Value, class Values>
bool isIn(const Values& values, const Value& value) {
  return std::find(std::begin(values), std::end(values), value) != std::end(values);
}
