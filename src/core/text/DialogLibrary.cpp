/*
 * Turns the event of a finished line into its script or a purchase, and a talk number into the
 * lines somebody says.
 */
#include "core/text/DialogLibrary.h"

#include <string>

#include "core/text/Dialoguer.h"
#include "core/text/Shop.h"
#include "state/Game1.h"

void DialogLibrary::LineTrigger(std::string_view event, int choice) {
  // Not by what grandfather says in between.
  if (event == AwaitedLine) fire(completion);
  // A registered script wins; "buy_" anywhere in the name counts only without one.
  if (Named<EventScript>::all.has(event))
    Named<EventScript>::find(event)(choice, *Game1::Globals, *Game1::player);
  else if (event.find("buy_") != event.npos)
    buyFromShop(event, choice);
}

void DialogLibrary::NPC_RunLine(int, int talk, Vector2 at) {
  if (at != Vector2::Zero) Game1::Dialoger->speaker = {at.X, 0, at.Y};
  if (auto* says = Named<TalkScript>::find(std::to_string(talk))) says(*Game1::Globals, *Game1::player);
}
