/*
 * Turns a bare plot into a tree once she plants a seed there. Frame is the state: 0 waits, 1 to 8
 * grow, 9 is grown. plant() takes her controls and sets two timed steps, rollsIn() and
 * stepsAside(), the second of which moves Frame to 1. From then on Update() calls grow() until
 * finish() gives her the controls back, adds the trunk and the sign, and lets the tree speak.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Drops.h"
#include "core/things/Find.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// A plot for one of the Tree Lord's seeds. What grows on it stays for ever.
class TreeLordBaby final : public LevelObject {
 public:
  explicit TreeLordBaby(Vector3 at) : LevelObject("TreeLordBaby", at) {
    Size = {16, 0, 6};
    Center = {40, 69};
    Collidable = true;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // A tree that is grown from the start has not been through finish(), so its trunk and sign are
    // added here. addedStuff keeps it to one pair.
    if (Frame == Grown && !addedStuff) AddCollSign();
    // Frame stays Bare for 0.9 s after planting, and without disable she could plant a second seed
    // in that time.
    if (Frame == Bare && !disable) waitForSeed();
    if (Frame > Bare && Frame < Grown && frameIsOver(slowed(time), 250)) grow();
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall tree = body();
    batch.Draw(Sprite, tree);
    if (Frame != Grown) return;
    // A grown tree is drawn once more from the cell beside it, at 800, with a depth that does not
    // depend on Position.Z as that of the tree does.
    tree.cell.X = 80 * Roots;
    tree.depth = Zdepth + 5;
    batch.Draw(Sprite, tree);
  }

  std::vector<Cover> covers() const override { return {Cover::of(Sprite, body())}; }

 private:
  enum { Bare, Grown = 9, Roots };

  DrawCall body() const {
    return {.at = lying(Position),
            .cell = {80 * Frame, 0, 80, 84},
            .origin = Center,
            .scale = Scale,
            .effects = Se,
            .depth = Zdepth + Position.Z - 16};
  }

  void waitForSeed() {
    Player& player = *Game1::player;
    // The hint comes first: until she has been within 90 of a plot and heard it, she cannot plant,
    // even if she has a seed.
    if (Game1::Globals->First_BabyTree) {
      if (GetDistanceToPlayer() < 90) tellOfSeeds();
      return;
    }
    const Rectangle box = GetRectangle();
    // Wider by 8 on each side, so that she can plant from beside the plot without overlapping it.
    const Rectangle reach{box.X - 8, box.Y - 8, box.Width + 16, box.Height + 16};
    if (!player.IsFacing(Position, 0.1f) || player.Count_TreeSeeds < 1 ||
        !reach.Intersects(player.GetRectangle()))
      return;
    if (player.uses(player.ShowOpenButton)) plant();
  }

  void tellOfSeeds() {
    Game1::Globals->First_BabyTree = false;
    Game1::player->ClearPlayer();
    if (Game1::player->Count_TreeSeeds > 0) {
      Game1::Narrator->AddLine(
          "Grandpa: This is definitely the spot where <B>Raze needed to plant the seeds from the <G>Tree "
          "<G>Lord.");
      return;
    }
    Game1::Narrator->AddLine("Grandpa: It looked like something could be planted there. Something large.");
    Game1::Narrator->AddLine("Grandpa: If only <B>Raze had a seed...");
  }

  void plant() {
    Player& player = *Game1::player;
    disable = true;
    player.RemoveItem_NE(ItemList::TreeSeed, 1);
    // The order counts: the seed is put in her hands first and then read from PickedObject,
    // because both timed steps work on it.
    putInHerHands(Seed);
    seed = player.PickedObject;
    player.PuttingDown = player.RemovePlayerControls = true;
    // The roll starts at 0.52 s and takes 0.15 s, so it is over at about 0.67, before stepsAside()
    // takes the seed away at 0.9. The seed has to exist until then.
    tweener.after(0.52f).then(this, &TreeLordBaby::rollsIn);
    tweener.after(0.9f).then(this, &TreeLordBaby::stepsAside);
  }

  // She has let go of it.
  void rollsIn() {
    const Vector3 bottom = Position - Vector3{0, 12, 0};
    tweener.tween(seed, 0.15f).to(seed->Position, bottom).ease(Ease::SineIn);
  }

  void stepsAside() {
    Player& player = *Game1::player;
    Game1::playSoundCue(cue::WoodBounces);
    player.ClearPlayer();
    seed->Alive = false;  // what grows of it is there
    Frame = Bare + 1;
    // She goes to the side on which she already stands and looks at the plot. With the plot at X
    // 500 and her at 450, she goes to 340 and faces right; an equal X counts as the right side.
    const bool isLeft = player.Position.X < Position.X;
    player.MoveToPosition(Position + Vector3{isLeft ? -160 : 160, 0, 0},
                          isLeft ? facing::Right : facing::Left);
    sendHorseOff(Position);
  }

  void grow() {
    // Eight steps of 250 ms lead from 1 to 9, about two seconds in all. The last one goes to
    // finish() and skips the sparks below.
    if (++Frame == Grown) return finish();
    if (Frame != 2 && Frame != 4 && Frame != 6) return;
    Game1::makeLightOrb(Position, 10, 1, 0, 0);
    Game1::makeParticleExplosion(Position, Color::White, 20, 10, 1);
    shake(12, 0.95f);
    Game1::playSoundCue(cue::PortalOpens);
  }

  void finish() {
    static constexpr const char* Thanks[] = {
        "Tree: Thank you, young knight. It feels good to be alive!",
        "Tree: Ahh, that's much better! I was starting to feel cramped as a seed.",
        "Tree: Hey, thanks for planting me! May the forest be with you, knight.",
        "Tree: Woooo, I'm grown! I feel treemendous! Thanks, little knight.",
        "Tree: Yay, I've been planted! I hope I'm not just tree-ming."};
    Game1::playSoundCue(cue::SecretFound);
    AddCollSign();
    remember(*this);
    Player& player = *Game1::player;
    player.RemovePlayerControls = false;
    // The line goes by the number of seeds she has left, held between 0 and 4 to stay within the
    // five of them. With 2 left it is the third line, with 6 the last. With none left it is the
    // first, and the Tree Lord's state moves on as well.
    Game1::Dialoger->AddLine(Thanks[std::clamp(player.Count_TreeSeeds, 0, 4)]);
    if (player.Count_TreeSeeds > 0) return;
    Game1::Globals->TreeLord_State = 10;
    Game1::Dialoger->AddLine("Tree: Return to my father and tell him of the good news.");
  }

  // Its trunk, and a place from which one can talk to it.
  void AddCollSign() {
    addedStuff = true;
    Level& level = *Game1::CurrentLevel;
    LevelObject& trunk = level.place("CollisionRect", {Position.X - 88, 0, Position.Z - 96});
    trunk.Size = {44, 0, 32};
    LevelObject& mouth = level.place("Sign", {Position.X - 48, 0, Position.Z + 20});
    mouth.Size = {24, 0, 8};
    mouth.IDNumber = 174;
    mouth.Velocity.X = 1;  // it offers to talk
  }

  static constexpr int Seed = 49;  // the row of things in her hands

  LevelObject* seed = nullptr;
  bool disable = false;  // planted
  bool addedStuff = false;
};

OBJECT_KIND(TreeLordBaby);

}  // namespace
