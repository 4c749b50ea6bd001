#pragma once

#include <string_view>

#include "framework/Action.h"

// What the people of the land say, and what the end of a line sets off.
namespace DialogLibrary {

extern Action completion;  // the one step that waits for the end of a line

// The event of a line that has been read; choice counts the answers from 1, 0 where nothing was asked.
void LineTrigger(std::string_view event, int choice);

// Lets somebody speak: the number in his level file chooses his lines by the state of the story. `id` is the
// number of the person, -1 where nobody placed speaks.
void NPC_RunLine(int id, int talk, Vector2 at);

}  // namespace DialogLibrary
