/*
 * Plays the closing scene in the town square as a chain of steps, each started by a timer, a
 * finished tween or the last spoken line. The constructor swaps the level's townspeople for
 * puppets; then the owl drops the two children, the guests run in and cheer, and they are turned
 * back into level objects that dance. The steps share the pointers to the actors and the two lists
 * of dancers, so their order matters: lily and zavud do not exist before the owl comes. The last
 * step marks the story as over and leaves for the intro map.
 */
#include <optional>
#include <string>
#include <vector>

#include "core/effects/Celebration.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"
#include "story/scenes/GreatOwl.h"

namespace {

// The owl brings the children home, and the whole town comes running.
class CS_TownEnding final : public CutScene {
 public:
  CS_TownEnding() {
    focusCameraOnTarget({mapCenter.X, 472}, 0);
    hidePlayer();
    Game1::player->RemovePlayerControls = true;
    Game1::player->Position = {640, 0, 560};
    Game1::FadeAlpha = 1;  // black over the white would be grey
    Game1::fadeController->flashScreen(Color::White, {}, 1, 0, 2);
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->is("Butterfly")) thing->Alive = true;  // today all of them fly
      if (thing->is("NPC_2")) waitOutside(*thing);
    }
    after(6, &CS_TownEnding::goOwl);
  }

 private:
  enum Townsfolk { Grandma = 6, Mayor = 7, RazeDances = 80, ZavudDances = 81 };
  static constexpr float BehindTables = 256;
  struct EndingPuppet {
    Puppet* puppet;
    std::string_view animation;  // the way it runs in
    Vector3 targetPosition;
  };

  // Whoever stands in the level is an actor here, who runs to that place later.
  void waitOutside(LevelObject& person) {
    person.Alive = false;
    const Vector3 at = person.Position;
    // The name holds the number plus one: person 12 becomes npc13, and danceParty cuts off the
    // three letters and subtracts one to get 12 back.
    Puppet* actor = puppet("npc" + std::to_string(person.IDNumber + 1), at);
    actor->showShadow = 1;
    if (person.IDNumber == Grandma) {
      grandMa = actor;
      actor->myZ -= 400;
      actor->play("runDown");
      // Her run takes the same 6 seconds that the constructor waits before goOwl, which puts her
      // into idleDown, so change both together. She is not added to puppetNpcs, and the shared
      // run-in, hops and dancing pass her by.
      tweener.tween(actor, 6).to(actor->myZ, at.Z);
    } else if (at.Z < BehindTables) {
      actor->myZ -= 200;
      // The mayor is recognised in this branch alone, so his place must lie at a Z below 256. He
      // stays off the list and waits until mayorStepForward sends for him.
      if (person.IDNumber == Mayor)
        mayor = actor;
      else
        puppetNpcs.push_back({actor, "Down", at});
    } else if (at.Z > 564) {
      actor->myZ += 400;
      puppetNpcs.push_back({actor, "Up", at});
    } else if (at.X != 700) {
      // Someone at X 600 starts at 100 and runs Right, someone at 800 starts at 1300 and runs
      // Left. At exactly 700 the puppet keeps its place and does not join the list.
      const bool left = at.X < 700;
      actor->myX += left ? -500 : 500;
      puppetNpcs.push_back({actor, left ? "Right" : "Left", at});
    }
  }

  static void hops(Puppet& puppet, int height = 45) { puppet.jump(height, 0.3f, true, true, true); }

  // --- The owl
  void goOwl() {
    grandMa->play("idleDown");
    Game1::SControl->playSounds({cue::BigWingBeat, cue::BigWingBeat}, {0, 700}, false);
    after(1.2f, &CS_TownEnding::owlSwoops);
  }
  void owlSwoops() {
    lily = puppet("lily", {-224, -GreatOwl::Hold, 192});
    zavud = puppet("zavud", {-152, -GreatOwl::Hold, 188});
    owl.emplace(Vector3{-188, 0, 8}, 128);
    for (Puppet* piece : owl->pieces) puppets.add(piece);
    owl->seizes(*lily, *zavud);
    tweener.after(0.5f).forever().begins(this, [this] { owl->flutters(4.4f); });
    // The children fly by tweens of their own, matched to the owl's path: lily starts 36 to its
    // left and ends 32 to its left (668 against 700). If the owl's goal moves, these goals have to
    // follow.
    tweener.tween(lily, GreatOwl::Flight).to(lily->myX, 668).to(lily->myZ, 420);
    tweener.tween(zavud, GreatOwl::Flight).to(zavud->myX, 740).to(zavud->myZ, 416);
    Game1::playSoundCue(cue::CalledWind);
    owl->swoops({700, 24, 272}).then(this, &CS_TownEnding::dropsChildren);
  }
  void dropsChildren() {
    owl->letsGo();
    tweener.tween(lily, 0.1f).to(lily->myX, 672).to(lily->myY, 0).to(lily->myZ, 480).then(this, [this] {
      lands(*lily);
    });
    tweener.tween(zavud, 0.1f, 0.05f)
        .to(zavud->myX, 744)
        .to(zavud->myY, 0)
        .to(zavud->myZ, 484)
        .then(this, [this] { lands(*zavud); });
    // Both children are down after 0.15 seconds, the last 0.1 of them being zavud's fall. The
    // leaving has to take longer, because getUpKids turns their faces and a late landing would set
    // idleDown again.
    owl->leaves({1788, 24, 8}).then(this, &CS_TownEnding::getUpKids);
  }
  static void lands(Puppet& child) {
    Game1::makeLandDust(child.getPosition(), 1);
    Game1::playSoundCue("land");
    child.showShadow = 1;
    child.ForceZdepth = 0;
    child.jump();
    child.play("idleDown");
  }

  // --- Home
  void getUpKids() {
    Game1::Camera->Shake(20, 0.98f);
    grandMa->bounce();
    lily->play("faceRight");
    zavud->play("faceNotRight");
    hops(*lily);
    hops(*zavud, 25);
    // They hop apart to X 632 and 784, whose middle is 708, the spot where goGma puts Grandma.
    // Both moves take 0.3, so it is enough that one of them calls the next step.
    tweener.tween(lily, 0.3f).to(lily->myX, 632);
    tweener.tween(zavud, 0.3f).to(zavud->myX, 784).then(this, &CS_TownEnding::goGma);
  }
  void goGma() {
    grandMa->bounce();
    hops(*grandMa);
    tweener.tween(grandMa, 0.3f).to(grandMa->myX, 708).to(grandMa->myZ, 476);  // between the two
    after(1, &CS_TownEnding::grandmaCalls);
  }
  void grandmaCalls() {
    says("Grandma: <B>Raze! <D>Zavud! My darlings! You're home, both of you, and the soup is still warm!",
         &CS_TownEnding::jumpUpDown);
  }
  void jumpUpDown() {
    tweener.after(0.75f).repeat(2).begins(this, [this] {
      Game1::playSoundCue(cue::Shout);
      hops(*grandMa);
    });
    walkInPeople();
    says("Grandma: Everybody! Come out, come out! Look who's back!");
    says("Grandma: <B>Raze has beaten the <A>Minotaur <A>King and brought her brother home!",
         &CS_TownEnding::mayorStepForward);
  }
  void walkInPeople() {
    // The lambdas below hold a reference to the element and run after this loop has ended, so
    // guest must refer into puppetNpcs and not to a copy, and the vector must not grow any more.
    // It is filled from the constructor alone.
    for (EndingPuppet& guest : puppetNpcs) {
      Puppet* actor = guest.puppet;
      actor->haste = 2;
      tweener.tween(actor, 1, Game1::RandomFloat(1, 30, 10))
          .to(actor->myX, guest.targetPosition.X)
          .to(actor->myZ, guest.targetPosition.Z)
          .begins(this, [&guest] { guest.puppet->play("run" + std::string(guest.animation)); })
          .then(this, [&guest] { guest.puppet->play("idle" + std::string(guest.animation)); });
    }
  }

  // --- Three cheers
  void mayorStepForward() {
    mayor->play("runDown");
    tweener.tween(mayor, 2).to(mayor->myX, 708).to(mayor->myZ, 352).then(this, &CS_TownEnding::mayorSpeaks);
  }
  void childrenLook(std::string_view pose) {
    for (Puppet* child : {lily, zavud}) child->play(pose);
  }
  void mayorSpeaks() {
    childrenLook("idleUp");
    mayor->play("idleDown");
    mayor->bounce();
    says(
        "Mayor: Citizens! I call for three cheers for the hero of <M>Zezovuduz, and for the boy she brought "
        "home!");
    says("Mayor: Hip hip!", &CS_TownEnding::jumpPeople);
  }
  void jumpPeople() {
    childrenLook("idleDown");  // all cheer them
    const Vector2 view = Game1::Camera->finalPosition;
    for (int i = 0; i < 200; ++i) {
      const int x = Game1::Next(-660, 660), z = Game1::Next(-400, 400);
      spawn<P_Confetti>(Vector3{view.X + float(x), 0, float(toInt(view.Y) + z)});
    }
    cheer(&CS_TownEnding::jumpPeople1);
  }
  void jumpPeople1() { cheer(&CS_TownEnding::jumpPeople2); }
  void jumpPeople2() {
    everybodyHops();
    says("Everyone: Hooray!", &CS_TownEnding::timeFor);
  }
  // Speaks one Hooray and then the Hip hip for the following one. The first Hip hip comes from
  // mayorSpeaks, and jumpPeople2 ends with a Hooray of its own, so two calls of this make three
  // full cheers.
  void cheer(void (CS_TownEnding::*next)()) {
    everybodyHops();
    says("Everyone: Hooray!");
    says("Mayor: Hip hip!", next);
  }
  void everybodyHops() {
    for (const EndingPuppet& guest : puppetNpcs) guest.puppet->jump();
    Game1::Camera->Shake(20, 0.98f);
    Game1::SControl->playSounds({cue::Shout, cue::Shout}, {0, 220}, false);
  }
  void timeFor() { after(1, &CS_TownEnding::mayorInvites); }
  void mayorInvites() {
    says("Mayor: And now, by the power of my office, I declare this square a... DANCE PARTY!",
         &CS_TownEnding::danceParty);
  }

  // --- The party
  void dances(Puppet& actor, int number) {
    // The puppet gives way to a level object at the same spot, whose address is kept in one of the
    // two lists. Grandma and the mayor are not sent through here, and so danceOn can still make
    // their puppets jump.
    actor.play("kill");
    LevelObject& dancer = Game1::CurrentLevel->place("NPC_2", actor.getPosition());
    dancer.IDNumber = number;
    dancer.Sprite = dancersSheet;
    steps::NPC_2::eneablePartyMode(dancer);
    Level::set(dancer, "puppetMode", "true");  // all keep the same time
    (dancer.Position.Z < BehindTables ? lookers : dancers).add(&dancer);
  }
  void danceParty() {
    Game1::SwitchBGMusic("KM2_Tavern", 0.05f, 1);
    grandMa->play("runDown");
    mayor->play("runDown");
    tweener.after(2).to(Game1::Darkness_Alpha, 0.8f);
    // The order of this loop decides who dances with whom, since danceOn pairs neighbours in the
    // dancers list. The children are appended two seconds later and pair up with each other if an
    // even number is dancing by then.
    for (const EndingPuppet& guest : puppetNpcs)
      dances(*guest.puppet, std::stoi(guest.puppet->name.substr(3)) - 1);
    constexpr float Step = 0.21f, Silence = 0.35f;  // half a beat of the tune, and what comes before it
    tweener.after(Step, Silence).forever().begins(this, &CS_TownEnding::danceOn);
    after(2, &CS_TownEnding::switchKids);
  }
  // Hand in hand to one side, once round, back again, and two leaps: half a beat for each step.
  void danceOn() {
    enum Rows { Cheers, Ahead, ToPartner, Away };  // of their sheet
    static constexpr Rows Dance[] = {ToPartner, ToPartner, ToPartner, ToPartner, Ahead,     ToPartner,
                                     Away,      ToPartner, ToPartner, ToPartner, ToPartner, ToPartner,
                                     Cheers,    Cheers,    Cheers,    Cheers};
    // Sixteen steps of 0.21 seconds make a round of 3.36. The counter itself runs on: when danced
    // is 17, the step is 1 again.
    const int step = danced++ % int(std::size(Dance));
    const bool onBeat = step % 2 == 0, leaps = Dance[step] == Cheers, turnsAway = step == 5;
    if (onBeat) spawn<P_MusicNote>(Vector3{float(Game1::Next(580, 840)), 72, 244});  // from the band
    if (onBeat && leaps)
      for (Puppet* host : {grandMa, mayor}) host->littleJump(24, 0.2f);
    for (LevelObject* looker : lookers) looker->Frame = step % 2;
    bool isLeft = false;
    for (LevelObject* dancer : dancers) {
      isLeft = !isLeft;  // of a pair, who comes first
      dancer->Row = Dance[step];
      dancer->Frame = step % 2;
      // Usually the first of a pair is drawn as it is and the second is flipped, so they face each
      // other. In step 5 the comparison comes out the other way for both, and they turn their
      // backs in the middle of the round.
      dancer->Se = isLeft == turnsAway ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
      if (onBeat) dancer->Velocity.Y = leaps ? 5.2f : 2.6f;
      // 0.8 is just less than four steps (0.84), so the shift is over before step 4 or 12. Step 8
      // takes away the 32 that step 0 has added: from 480 to 512, and back to 480.
      if (step == 0 || step == 8)
        tweener.after(0.8f).to(dancer->Position.Z, dancer->Position.Z + (step == 0 ? 32 : -32));
    }
  }
  void switchKids() {
    dances(*lily, RazeDances);
    dances(*zavud, ZavudDances);
    after(7, &CS_TownEnding::preFadeOut);
  }
  void preFadeOut() {
    narrates(12, "Grandpa: And that is how the brave <B>Raze rescued the <A>Minotaur <A>Prince.",
             &CS_TownEnding::fadeOut);
  }
  void fadeOut() {
    Game1::fadeController->flashScreen(Color::Black, {this, &CS_TownEnding::loadLevel}, 0, 1, 2);
  }
  void loadLevel() {
    Game1::Globals->reach(Globaler::over);
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::FadeAlpha = 250;  // it is dark already
    Game1::leaveFor("intro.tmx", 0);
  }

  Puppet *lily = nullptr, *zavud = nullptr;
  std::optional<GreatOwl> owl;
  // Nobody sees these two: they play the parts if the level has nobody for them.
  Puppet* grandMa = Lifetime::make<Puppet>("npc7", Vector3{});
  Puppet* mayor = Lifetime::make<Puppet>("npc8", Vector3{});
  std::vector<EndingPuppet> puppetNpcs;
  Texture* const dancersSheet = Game1::content->Load<Texture>("Sprites/CutScenes/dancers");
  List<LevelObject*> dancers, lookers;
  int danced = 0;  // steps of it
};

SCENE(CS_TownEnding);

}  // namespace
