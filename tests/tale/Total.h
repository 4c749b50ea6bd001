#pragma once

#include <string>
#include <vector>

// What several runs have had together.
namespace tale {

void expectAchieved(const std::vector<std::string>& runs);  // whatever an errand of theirs brings about
void expectAllQuarters(
    const std::vector<std::string>& runs);  // of hearts and crystals, with those of the tale

}  // namespace tale
