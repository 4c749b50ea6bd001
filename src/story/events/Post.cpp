#include "core/text/Post.h"

#include "core/scenes/Steps.h"
#include "core/text/Say.h"

LINE_EVENT(postal_joboffer) {
  if (choice == 1) return post::handOut(11);
  story.Postal_State = 1;
  say("Postmaster Zerazo: I understand. Come back if you change your mind. I'll be here, under the letters.");
}

LINE_EVENT(giveLetter) { give(ItemList::Letter); }

LINE_EVENT(givePackage) { give(ItemList::Package); }

LINE_EVENT(givePackage_Timed) {
  story.Postal_DeliveryTimer = story.Postal_State == 19 ? 180000 : 120000;
  story.Postal_DeliveryStatus = post::Express;
  give(ItemList::Package);
}

// He goes on talking when she has looked at it. A ghost does not look at what it gets.
LINE_EVENT(postal_giveHeart) {
  give(ItemList::HeartQ_1);
  if (raze.ghostTimer < 1)
    raze.giveNewItemDescription = post::ReturnedParcel;
  else
    post::handOut(22);
}

LINE_EVENT(postal_giveFalcon) {
  story.Postal_State = 30;
  // Nobody but the falcon gives her the controls back.
  if (!steps::CS_Falcon::flyToLily()) raze.RemovePlayerControls = false;
}
