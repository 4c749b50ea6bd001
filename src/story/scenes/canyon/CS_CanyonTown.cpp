/*
 * Plays two scenes in a town, each a chain of steps in which a finished line, camera move or wait
 * calls the next. The constructor gathers the crowd if the objective is canyons_headToTown, and
 * that chain runs through popLily, launchNarration and heyLook to goPlayer, which pays her and
 * moves the objective on. Meanwhile Update makes the crowd act by counting the lines that begin.
 * The second chain is started from outside with beggarComplete and ends in isGone; it moves the
 * beggar, and the wings follow her.
 */
#include <string>
#include <vector>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// Dustwood: its people have questions, its mayor has answers, and its beggar has a secret.
class CS_CanyonTown final : public CutScene {
 public:
  CS_CanyonTown() {
    // From state 5 on she is not placed and beggar stays null, so beggarComplete and the steps
    // after it may run only in a visit that began with state 4 or lower.
    if (Game1::Globals->beggarState <= 4) {
      beggar = puppet("beggar", {980, 0, 1616});
      beggar->play("sit");
      beggar->isNPC = true;
      beggar->DialogNum = 163;
    }
    if (objective() == Globaler::canyons_headToTown) gatherTown();  // not before the owl has sent her
  }

  void Update(GameTime time) override {
    CutScene::Update(time);
    // The wings have no movement of their own: the tweens move the beggar, and this copies her
    // place in each update. isGone sets wings to null, which ends it.
    if (wings) wings->setPosition(beggar->getPosition());
    if (aLineBegins() && !crowd.empty()) takesTheWord();
  }

  // --- The beggar has got all that she asked for
  void beggarComplete() {
    Game1::player->RemovePlayerControls = true;
    after(2, &CS_CanyonTown::beggarThanks);
  }

 private:
  enum Looks { Jacob = 45, Raider, Mayor };
  enum Talks { Villagers = 202, MayorsSayings = 104 };
  // By which she comes to the meeting: from outside the picture to the edge of the crowd.
  struct Way {
    Vector3 start, end;
  };
  static constexpr Vector3 Middle{1316, 0, 770};  // of the crowd
  static constexpr Way FromNorth{{1184, 0, 384}, {1184, 0, 592}}, FromWest{{616, 0, 740}, {1060, 0, 740}},
      FromEast{{2008, 0, 740}, {1600, 0, 790}};

  // --- The meeting
  void gatherTown() {
    for (int looks : {Raider, Jacob}) placePerson(looks, Villagers, {});
    placePerson(Mayor, MayorsSayings, {});
    // The mayor has the last place.
    constexpr Vector3 Places[] = {{1140, 0, 692}, {1152, 0, 826}, {1258, 0, 884}, {1384, 0, 888},
                                  {1488, 0, 822}, {1500, 0, 684}, {1316, 0, 656}};
    const auto* next = std::begin(Places);
    // Places are handed out in the order in which eachThing finds the people, and that order is
    // also their number in crowd, which Speakers relies on. An eighth person still gets the talk
    // and way point settings but keeps his position and stays out of the crowd.
    eachThing("NPC_2", [&](LevelObject& person) {
      if (person.IDNumber != Mayor) Level::set(person, "NPC2talkP1", std::to_string(Villagers));
      Level::set(person, "NPC2totalWayPoints", "1");
      if (next == std::end(Places)) return pose(person, Ahead);
      crowd.push_back(&person);
      person.Position = *next++;
    });
    faceEachOther();
    keepHorseOff(lying(Middle), {2196, 0, 690});  // but at the trough
    Player& player = *Game1::player;
    // Where she came in is read now, for comesIn later overwrites her position. Tiles are 64 wide:
    // in a level of 40 tiles the east edge begins at 2496, so X 2500 gives FromEast, 30 gives
    // FromWest and 1300 gives FromNorth.
    const float eastEdge = float(Game1::CurrentLevel->Width * 64 - 64);
    way = player.Position.X < 64 ? FromWest : player.Position.X > eastEdge ? FromEast : FromNorth;
    player.EnteringDoor = false;
    player.RemovePlayerControls = Game1::Gui->HideHud = true;
    after(1, &CS_CanyonTown::looksAtCrowd);
  }
  void faceEachOther() {
    for (LevelObject* person : crowd) turnPerson(*person, Middle);
  }
  // Whoever speaks hops, and a gasp lifts them all. As soon as she has spoken they look at her, and she at
  // whoever answers.
  void takesTheWord() {
    constexpr int Everybody = -1, Raze = -2, TheMayor = 6;
    // One entry for each line said at the meeting, in order: nine for popLily, five for heyLook.
    // The narrated lines between them have no entry. Numbers from 0 are places in crowd, so a line
    // added, dropped or moved there needs the same change here.
    constexpr int Speakers[] = {0,        4,         TheMayor, 1, 5,        2,         TheMayor,
                                TheMayor, Everybody, Raze,     3, TheMayor, Everybody, TheMayor};
    if (spoken == std::size(Speakers)) return;
    const int speaker = Speakers[spoken++];
    for (int i = 0; i < int(crowd.size()); ++i) {
      if (speaker == Everybody) crowd[i]->Velocity.Y = 4;
      if (speaker == i) crowd[i]->bounce(4.4f, 0.1f, 1);
      // Raze's own line is the tenth and leaves spoken at 10, so they turn from the eleventh on,
      // when the villager asks who she is.
      if (spoken > 10) turnPerson(*crowd[i], Game1::player->Position);
    }
    if (spoken > 10 && speaker >= 0) Game1::player->lookAt(crowd[speaker]->Position);
  }
  void looksAtCrowd() { focusCameraOnTarget({1312, 764}, 2, {this, &CS_CanyonTown::popLily}); }
  void comesIn() const { Game1::player->Position = way.start; }
  void popLily() {
    comesIn();
    says("Villager: First bandits, and now monsters made of rock?! What's next? Sand?");
    says("Villager: What are you going to do about it, Mayor? And don't say 'a statue'!");
    says("Mayor: Rock monsters? What rock monsters? I see no rock monsters. I see rocks.");
    says("Villager: They crush our cacti! I've got one left, and it's leaning!");
    says("Villager: They raise sandstorms! I swallowed half a dune this morning!");
    says("Villager: They stepped on Gerald! He was only a beetle, but he was MY beetle!");
    says("Mayor: Ah! THOSE rock monsters! I made them... my first concern! Day and night!");
    says("Mayor: And I have found out who sends them! It is... an <R>evil <R>bard!");
    says("Villagers: *gasp!*", &CS_CanyonTown::launchNarration);
  }
  void launchNarration() {
    comesIn();
    narrates(1, "Zavud: Oh no...");
    narrates(11, "Raze: Not an <R>evil <R>bard!");
    narrates(1, "Zavud: What's a bard?");
    narrates(11, "Raze: I don't know.");
    narrates(12, "Grandpa: A bard tells stories, with songs and music and a little magic.");
    narrates(12, "Grandpa: But this one, it was said, used his gifts for evil.");
    narrates(1, "Zavud: That's so mean! Who would tell stories to be evil?!");
    narrates(12, "Grandpa: The people of Dustwood, however, were in luck...", &CS_CanyonTown::moveLilyDown);
  }
  void moveLilyDown() {
    sendPlayer(way.end, facing::Down);
    after(1, &CS_CanyonTown::heyLook);
  }
  void heyLook() {
    // One second may be too short: the way from the north is 208 long, from the east about 411,
    // from the west 444. heyLook hands itself over to be tried again, and nothing is said until
    // she is there.
    if (awaitsHer(&CS_CanyonTown::heyLook)) return;  // from the east it is further
    says("Raze: I'll take care of your bard! I just don't know where he lives.");
    says("Villager: Who's that? She isn't from here. Her boots are clean.");
    says("Mayor: Why, that's... the great warrior! Whom I hired! Yes! Isn't she tall?");
    says("Villagers: *gasp!*");
    says("Mayor: Go <R>East, great warrior, and follow the awful singing! Here's something for the road.",
         &CS_CanyonTown::goPlayer);
  }
  void goPlayer() {
    Game1::player->ChangeGoldAmount(30);
    // After this objective() is no longer canyons_headToTown, so the next visit gathers no crowd.
    Game1::Globals->reach(Globaler::canyons_headToBard);
    faceEachOther();
    releasePlayer();
    updateMap();
  }

  // --- Her secret
  void beggarThanks() {
    says("Beggar Woman: All that, for an old woman with no soup? Child, I have waited ninety years for you.",
         &CS_CanyonTown::transformBeggar);
  }
  void transformBeggar() {
    Game1::playSoundCue(cue::SecretFound);
    beggar->collide = false;  // she will fly over Raze
    wings = puppet("fairyWings", beggar->getPosition());
    wings->play("glow");
    wings->Zdepth = beggar->Zdepth + 1;
    wings->Alpha = 0;
    tweener.tween(wings, 0.8f).to(wings->Alpha, 1);
    // She moves away from Raze: with the beggar at 980, Raze at 900 sends her to 1080, and Raze at
    // 1000, or exactly level with her, to 880.
    const float aside = Game1::player->Position.X < beggar->myX ? Aside : -Aside;
    // The third argument is a delay: she rises from 1.0 to 1.7 seconds, while unfolds begins at
    // 1.0 and becomesFairy at 1.7. So the hovering there starts from the height of 12 that she has
    // just reached.
    tweener.tween(beggar, 0.7f, 1).to(beggar->myX, beggar->myX + aside).to(beggar->myY, 12);
    after(1, &CS_CanyonTown::unfolds);
  }
  void unfolds() {
    Game1::makeRadialLight(wings->getPosition(), Color::White, 20, 1.2f, 0, 0.1f);
    Game1::makeLightOrb(wings->getPosition(), 20, 1.2f, 0, 4);
    beggar->play("hide");
    wings->play("unfold");
    after(0.7f, &CS_CanyonTown::becomesFairy);
  }
  void becomesFairy() {
    const Vector3 at = beggar->getPosition();
    Game1::playSoundCue("poof");
    Game1::Camera->Shake(8, 0.95f);
    Game1::makeParticleExplosion(at, Color::White, 20, 10, 0.5f);
    Game1::makeRadialLight(at, Color::White, 20, 0.5f, 0, 0.1f);
    Game1::makeLightOrb(at, 10, 0.5f, 0, 0);
    Game1::makeLightOrb(at, 30, 1, 0, 4);
    tweener.tween(beggar, 2).to(beggar->myY, 20).reflect().forever();
    beggar->play("float");
    wings->play("float");
    wings->Zdepth = beggar->Zdepth - 1;
    says("Beggar Fairy: I'm no beggar, dear! I'm a fairy. Take a piece of my heart. It grows back.",
         &CS_CanyonTown::giveHeart);
  }
  void giveHeart() {
    give(ItemList::HeartQ_1);
    after(0, &CS_CanyonTown::fairyLeaves);
  }
  void fairyLeaves() {
    says("Beggar Fairy: Farewell, kind child! I've got five hundred and twenty-one gold pieces to spend!",
         &CS_CanyonTown::flyAway);
  }
  void flyAway() {
    for (Puppet* part : {beggar, wings}) part->play("fly");
    // The hovering never ends by itself and also sets myY, so it would pull against the climb to
    // 500.
    tweener.cancel(beggar);
    tweener.tween(beggar, 3)
        .to(beggar->myY, 500)
        .to(beggar->myX, beggar->myX + 500)
        .then(this, &CS_CanyonTown::isGone);
  }
  void isGone() {
    for (Puppet* part : {beggar, wings}) part->play("kill");
    wings = nullptr;
    Game1::player->RemovePlayerControls = false;
  }

  static constexpr float Aside = 100;  // that far she makes room for her wings

  std::vector<LevelObject*> crowd;  // the mayor last
  std::size_t spoken = 0;
  Puppet* beggar = nullptr;
  Puppet* wings = nullptr;
  Way way = FromNorth;
};

SCENE(CS_CanyonTown);

}  // namespace

SCENE_STEP(CS_CanyonTown, beggarComplete);
