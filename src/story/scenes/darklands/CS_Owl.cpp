/*
 * Shows an owl asleep in the sky, wakes him and lets him tell a long story. The constructor
 * chooses by the objective: past dark_talkToOwl he is awake from the start, or else two marks of
 * sleep rise from him in turn. The step wakeOwl hides the marks, takes the controls and begins a
 * chain of dialogues and timers that leads over a gift to endScene. Update meanwhile moves his
 * beak whenever one of his lines begins. A second, separate scene just lets three clouds bob.
 */
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "story/scenes/campfire/CloudSky.h"

namespace {

// Before the Great Owl, who fills half the sky and sleeps. The right song wakes him, and then he tells how
// the Minotaur King came to be.
class CS_Owl final : public CloudSky {
 public:
  CS_Owl() : CloudSky(382, 280) {
    focusCameraOnTarget({640, 348}, 0);  // for as long as she is here
    lies(owlBody, 11);
    lies(owlHead, 12);
    lies(treeBase, 2);
    owlHead->play("sleep");
    tweener.tween(owlHead, 3).to(owlHead->myY, -15).reflect().forever();
    for (Puppet* mark : {z1, z2}) {
      // The same value as the head's, 12 - 32 = -20, though the marks stand at another z.
      mark->Zdepth = 12 - 32;
      mark->Alpha = 0;
    }
    if (objective() > Globaler::dark_talkToOwl) {
      // The marks are still transparent here, but Update takes z1->Hide as the sign that he is
      // awake.
      isAwake();
      owlHead->play("blink");
      return;
    }
    z1->Scale = 2;
    z2->Scale = 0;
    rises(*z1);
    // Half of the 6 s that a mark is under way, so one is halfway up when the other sets out.
    tweener.after(3).then(this, [this] { rises(*z2); });
  }

  // Awake, he opens his beak for each of his lines.
  void Update(GameTime time) override {
    CloudSky::Update(time);
    // The order matters: the first line of the dialogue is looked at only when one has just begun.
    // The ending "Owl" fits both "Great Owl" and plain "Owl", and leaves out those who interrupt
    // him.
    if (!aLineBegins() || !z1->Hide || !Game1::Dialoger->DLines[0].englishName.ends_with("Owl")) return;
    owlHead->play("speaks", "blink");
    owlHead->bounce();
  }

  // She has played him awake.
  void wakeOwl() {
    // endScene reaches this objective, so he is woken and gives his present only once.
    if (objective() >= Globaler::dark_enterDungeon) return;
    owlHead->play("awake", "blink");
    owlHead->bounce();
    Game1::Camera->Shake(12, 0.95f);
    Game1::Gui->HideHud = true;
    isAwake();
    Game1::playSoundCue(cue::BigWingBeat);
    Player& raze = *Game1::player;
    raze.RemovePlayerControls = true;
    raze.lookAt(Perch);
    // Farther down the words would hide her.
    constexpr float AboveThem = 488;
    // From z 600 she walks up to 488, while at 450 she stays where she is.
    if (raze.Position.Z > AboveThem) raze.MoveToPosition({raze.Position.X, 0, AboveThem}, facing::Up);
    after(1, &CS_Owl::looksDown);
  }

 private:
  static constexpr Vector3 Perch{628, 0, 300};

  // Each piece of the picture has its own depth, wherever it stands.
  static void lies(Puppet* piece, float depth) {
    piece->play("idle");
    // The body at z 76 with depth 11 gets -65, the head at z 32 with depth 12 gets -20. Added to z
    // again, that gives 11 and 12, so the depths alone decide.
    piece->Zdepth = depth - piece->myZ;
  }
  void rises(Puppet& mark) {
    tweener.tween(&mark, 6).to(mark.myX, 900).to(mark.myZ, 8).to(mark.Scale, 4).forever();
    // Up to 4 and back takes 6 s, as long as the way up. At an even pace Alpha is at 1 or more
    // from 0.75 s to 5.25 s, and the mark is transparent again just as it starts anew.
    tweener.tween(&mark, 3).to(mark.Alpha, 4).reflect().forever();  // whole for most of its way
  }
  void isAwake() {
    z1->play("hide");
    z2->play("hide");
  }

  void looksDown() {
    // Once more, because she may have walked since and now faces up.
    Game1::player->lookAt(Perch);
    says("Great Owl: Whoooooo... hoooooo... who?");
    says(
        "Great Owl: I dreamt. I had only shut one eye, to wait for the girl who made the wish. Then the "
        "other "
        "one joined in.");
    says("Great Owl: And here you are! Had you not woken me, I might have slept another decade.",
         &CS_Owl::kidsInterupt);
  }
  void kidsInterupt() {
    narrates(5, "Zavud: Psst, <B>Raze! That owl reminds me of somebody.");
    narrates(7, "Raze: Hihi! Me too!");
    narrates(12, "Grandpa: ...", &CS_Owl::backToStory);
  }
  void backToStory() {
    // None of these lines carries a next step. The chain goes on from the call after the loop, so
    // that one has to stay the last.
    for (std::string_view line :
         {"Great Owl: Your wish has brought much trouble. But it may at last put an end to the <A>Minotaur "
          "<A>King.",
          "Great Owl: I knew him when he had no horns. The <A>Minotaur <A>King was once a prince of this "
          "kingdom.",
          "Great Owl: His sister was the queen, and he was her counsellor. He counselled her every day. She "
          "listened twice.",
          "Great Owl: Everybody loved the queen. And so, bit by bit, the prince grew envious.",
          "Great Owl: One night he went to an evil wizard, and bargained for power.",
          "Great Owl: He got it. It changed him from the inside out, until there was no prince left to see.",
          "Great Owl: Then he raised an army, and it spread over the land like the dark.",
          "Great Owl: But some fought back who had never sat at one table. They still haven't, since.",
          "Great Owl: Elves, humans and trolls, side by side! Together they broke his forces.",
          "Great Owl: The <A>Minotaur <A>King fled into an ancient labyrinth, and shut the door.",
          "Great Owl: A key was made for it, and broken into three, so that nobody could get in. Or out.",
          "Great Owl: There he waited for a brother or a sister who would make the same wish as he.",
          "Great Owl: You lack one more piece of that key. Seek it in the great mansion of these lands.",
          "Great Owl: Nobody who went in there has come back. It may be very cozy. I doubt it."})
      says(line);
    says("Great Owl: Take this. The heroes of old threw it at everything, and it always came back to them.",
         &CS_Owl::giveBoomerang);
  }
  void giveBoomerang() {
    Game1::player->GiveItem(ItemList::Boomerang, true);
    after(3, &CS_Owl::talkMore);
  }
  void talkMore() { says("Owl: Good luck on your quest. And shut the sky behind you.", &CS_Owl::endScene); }
  void endScene() {
    // Undoes the two flags that wakeOwl set. The camera is left as it is.
    Game1::Gui->HideHud = Game1::player->RemovePlayerControls = false;
    updateMap();
    Game1::Globals->reach(Globaler::dark_enterDungeon);
  }

  // Members are made before the constructor's body runs, so it can lay out and move them at once.
  Puppet *z1 = puppet("sleepZ", {800, 0, 96}), *z2 = puppet("sleepZ", {800, 0, 96});
  Puppet* owlBody = puppet("owlBody", {480, 0, 76});
  Puppet* owlHead = puppet("owlHead", {444, 0, 32});
  Puppet* treeBase = puppet("treeBase", {300, 0, 192});
};

SCENE(CS_Owl);

// Below the tree one sees only the clouds that his snoring moves.
class CS_OwlTreeClouds final : public CutScene {
 public:
  CS_OwlTreeClouds() {
    // Different heights and times keep the clouds from moving in step.
    constexpr struct {
      float x, z, bobs, seconds;
    } Clouds[] = {{620, -320, -10, 4.5f}, {1400, -304, 8, 3.5f}, {992, -320, -5, 4}};
    for (const auto& place : Clouds) {
      Puppet* cloud = puppet("darkCloud", {place.x, 0, place.z});
      cloud->play("idle");
      cloud->Zdepth = 5000;
      tweener.tween(cloud, place.seconds).to(cloud->myY, place.bobs).reflect().forever();
    }
  }
};

SCENE(CS_OwlTreeClouds);

}  // namespace

SCENE_STEP(CS_Owl, wakeOwl);
