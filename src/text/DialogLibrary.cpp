/*
 * Finds handlers registered by LINE_EVENT and TALK under an event's name or talk's number;
 * unregistered ones are passed over.
 */
#include "text/DialogLibrary.h"

#include <string>

void DialogLibrary::LineTrigger(std::string_view event, int choice) {
  fire(completion);
  if (Named<void(int)>::all.has(event)) Named<void(int)>::find(event)(choice);
}

void DialogLibrary::NPC_RunLine(int id, int talk, Vector2 at) {
  if (auto* says = Named<void(int, Vector2)>::find(std::to_string(talk))) says(id, at);
}
