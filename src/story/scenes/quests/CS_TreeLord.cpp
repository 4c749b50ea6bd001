/*
 * Chooses the tree's words by TreeLord_State and, at 10, hands over a reward and closes the quest.
 */
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "state/Globaler.h"

namespace {

// The last of the great trees has five children, and no feet to go and plant them.
class CS_TreeLord final : public CutScene {
 public:
  void treeLordSpeak() {
    // Values other than these four pass through in silence.
    switch (Game1::Globals->TreeLord_State) {
      case 0:
        return ask("Tree Lord: Hooooom. A true knight. Have you come to aid me?", "treeLord_help");
      case 1:
        return sayOneOf({"Tree Lord: Plant my tree babies, little one. They're getting restless.",
                         "Tree Lord: Look for the best soil. Crumbly. Dark. A few worms, for company.",
                         "Tree Lord: Once there were many of us. Now only I remain. It's quiet."});
      case 10:
        return says("Tree Lord: I can feel them grow. Well done, knight. Receive my blessing.",
                    &CS_TreeLord::giveHeart);
      case 11:
        return says("Tree Lord: Farewell. Come back in a hundred years. I'll be here.");
    }
  }

 private:
  void giveHeart() {
    // Set before the gift, so that talking again, even during the three seconds' wait, leads to
    // the farewell and not to a second reward.
    Game1::Globals->TreeLord_State = 11;
    give(ItemList::HeartQ_1);
    after(3, &CS_TreeLord::isContent);
  }
  void isContent() { says("Tree Lord: Your quest is complete. And so is my family."); }
};

SCENE(CS_TreeLord);

}  // namespace

SCENE_STEP(CS_TreeLord, treeLordSpeak);
