#pragma once

#include <string>
#include <vector>

#include "framework/Values.h"

// One line waiting to be shown, in the language of the game.
struct DialogueLine {
  std::string name;         // as shown
  std::string englishName;  // which voice speaks
  std::string line;
  std::string flag;                    // the event that the end of the line sets off; often none
  std::vector<std::string> questions;  // the answers on offer, if it asks something
  Color colour;                        // of the name
  int clockPosition = -1;              // of a narration bubble
  bool asksForGold = false;
};
