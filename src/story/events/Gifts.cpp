/*
 * Carries out the gifts and trades that hang on lines of dialogue: items go to the player, others
 * are taken from her, and a numbered state in story records how far the giver has come. Handlers
 * that follow a question look at choice first, and 1 is the answer that lets the deal go ahead. A
 * handler can pass say the name of another one, which carries the deal on, so such names have to
 * match exactly.
 */
#include <algorithm>

#include "core/effects/Items.h"
#include "core/effects/Lights.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "framework/CueNames.h"

// What people give her, and what they take for it.

LINE_EVENT(giveQuarterHeart) { give(ItemList::HeartQ_1); }
LINE_EVENT(giveFishingHeart) {
  story.FishShop_State = 11;
  give(ItemList::HeartQ_1);
}
LINE_EVENT(giveFlowerHeart) {
  story.FlowerShop_State = 11;
  give(ItemList::HeartQ_1);
}
LINE_EVENT(arrow_goldcoin) {
  story.ArrowGame_State = 9;
  award(ItemList::HeartQ_1);
}
LINE_EVENT(race_crystal) {
  story.OWRace_State = 9;
  award(ItemList::Crystal);
}

LINE_EVENT(buyBow) {
  // Any answer but 1 ends here without a word, and nothing is paid.
  if (choice != 1) return;
  // A failed payment returns before Blacksmith_State becomes 3, so the offer stays where it was.
  if (!pay(200))
    return say(
        {"Blacksmith: I'm sorry. Steel is cheap, but string costs a fortune.",
         "Blacksmith: Come back to see me when you've collected <Y>200 <Y>gold coins.",
         "Blacksmith: The fish shop pays well for fish, and the flower shop for flowers. I only get rust."});
  story.Blacksmith_State = 3;
  steps::CS_Blacksmith::sayGetStarted();
}
LINE_EVENT(giveBow) {
  story.Blacksmith_State = 4;
  give(ItemList::Bow);
  raze.Direction = facing::Down;
}
// The bow that she has becomes a better one, wherever it is.
LINE_EVENT(giveTriBow) {
  raze.BowUpgrade = true;
  Game1::playSoundCue(cue::GoodFind);
  raze.ClearPlayer();
  raze.CurrentAnimation = Animations::GetItem;
  spawn<P_GetItem>(raze.Position + Vector3{0, 100, 0}, int(ItemList::TriBow), 0);
  spawn<GetItemLight>(raze.Position);
  raze.giveNewItemDescription = int(ItemList::TriBow);
  // The entry is exchanged in place, so the order of the inventory stays and no second bow is
  // added. Without a Bow in it nothing changes.
  std::replace(raze.Inventory.begin(), raze.Inventory.end(), ItemList::Bow, ItemList::TriBow);
  // The ability slots hold pointers to items, so the type is changed on the item itself, and empty
  // slots are passed over.
  for (auto& item : raze.Ability)
    if (item->is("E_Bow")) item->ListType = ItemList::TriBow;
}

LINE_EVENT(archGiveCrystal) {
  take(ItemList::CanyonBone, 20);
  give(ItemList::Crystal);
}
LINE_EVENT(giveShovel) { steps::CS_JungleJigsaw::givesShovel(); }
LINE_EVENT(giveBeePendant) {
  story.QueenBee_State = 2;
  // Her whole count is the amount, so with 7 honeycombs 7 are taken.
  take(ItemList::Honeycomb, raze.Count_Honeycombs);
  give(ItemList::BeeMedallion);
  raze.Direction = facing::Down;
}
LINE_EVENT(removeGgiveC) {
  take(ItemList::Ingred_Gem, 10);
  give(ItemList::Crystal);
  story.Benjamin_State = 10;
}
LINE_EVENT(removeNgiveH) {
  take(ItemList::HeartNecklace);
  give(ItemList::HeartQ_1);
  story.Rose_State = 10;
}

LINE_EVENT(treeLord_help) {
  if (choice != 1) return say("Tree Lord: Hmmmmmph.");
  // The seeds are handed over by treeLord_giveSeeds, not here, so refusing leaves TreeLord_State
  // alone.
  say("Tree Lord: Take these seedlings and plant them in fertile ground. Return to me when your task is "
      "complete.",
      "treeLord_giveSeeds");
}
LINE_EVENT(treeLord_giveSeeds) {
  story.TreeLord_State = 1;
  give(ItemList::TreeSeed);
  // Set and not added, after the gift, so the count is 5 whatever it was before.
  raze.Count_TreeSeeds = 5;
}

LINE_EVENT(gruffFishTrade) {
  if (choice != 1) return say("Gruff: Gruff not hungry anyway! *GRRRUMBLE* ...That were cat.");
  // One fishbone goes for ten coins. A refusal has returned above and changes neither.
  raze.RemoveIngredient(IngredientList::Fishbones, 1);
  raze.ChangeGoldAmount(10);
  say("Gruff: Gruff belly say thanks! Cat belly say thanks, too! Hear 'em? They singin'!");
}

LINE_EVENT(steveAdvice) {
  say({choice == 1 ? "Steve: Yes! YES! You're right! The heart wants what it wants!"
                   : "Steve: Sleep on it. Great. I was hoping to lie awake for one more night.",
       "Steve: Thanks, kid. You're wiser than my barber."});
}
