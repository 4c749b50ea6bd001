#pragma once

#include <string>
#include <vector>

// One line waiting to be shown, in the language of the game.
struct DialogueLine {
  std::string name;  // who speaks, without a colour tag
  std::string line;
  std::string flag;                    // the event that the end of the line sets off; often none
  std::vector<std::string> questions;  // the answers on offer, if it asks something
};
