#pragma once

#include <cstdint>
#include <filesystem>

#include "tale/Deeds.h"
#include "tale/Puzzles.h"

// A walkthrough, and the playing of it.
namespace tale {

// When an errand is done. That is read from the game, so she can go on from any save.
struct Until {
  Until(Globaler::MainGameObjective objective) : objective(objective) {}  // the story has come so far
  Until(ItemList item) : isSo([=] { return has(item); }) {}
  template <std::predicate Test>
  Until(Test test) : isSo(test) {}

  // Once an objective is reached, all errands before it are done. Any other sign need only last until then.
  int objective = Any;
  std::function<bool()> isSo;
};

struct Errand {
  std::string_view what;
  std::string_view level;  // she travels there first; empty: wherever she is
  std::function<void()> deed;
  Until until;
};

struct Chapter {
  std::string name;
  std::vector<Errand> errands;
};

// In chapters/, one file each.
Chapter festival(), tomb(), jungle(), shell(), canyon(), temple(), woods(), mansion(), labyrinth(), castle();
std::vector<Chapter> wholeTale();
// After the tale, side by side. Each begins with the same save.
std::vector<Chapter> treasureHunts(), favours(), gamesForPrizes(), collections();

struct Playing {
  std::string name;  // of this run, for its pictures
  std::string from;  // a chapter with whose kept save she starts; empty: no save at all
  std::string last;  // the chapter after which she stops; empty: none
  bool isDisturbed = false;
  // Told when a chapter's save has been kept. Without it none is.
  std::function<void(std::string_view chapter)> onKept;
};

// Starts the game as a player does and plays. It tells how each chapter went, or where she is stuck: then it
// is false. Once in a process.
bool playThrough(const std::vector<Chapter>&, const Playing&);

// Beside the program: saves/CHAPTER, and RUN/ for the logs and the pictures of each run.
std::filesystem::path folder();
std::string setting(const char* name);  // of the environment

}  // namespace tale
