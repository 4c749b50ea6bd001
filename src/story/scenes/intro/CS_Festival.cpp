/*
 * Runs the festival square: the mayor's speeches, the lively guests and the two games played in
 * the open. Two things go on side by side. The speeches are chains of steps begun by enterFestival
 * or MayorReminder, while Update makes guests hop and passes time on to cups and race. The games
 * keep their own rules, and the public methods for them only forward the call. Talk ties the two
 * together, since an open line of dialogue holds up the race.
 */
#include <vector>

#include "core/effects/Celebration.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"
#include "story/scenes/games/CupsGame.h"
#include "story/scenes/games/FlagRace.h"

namespace {

// The Minotaur Moon Festival: the mayor opens it, and five of its games' coins lead into the tournament. The
// race and the cups are played here, the others in tents.
class CS_Festival final : public CutScene {
 public:
  CS_Festival() {
    mayor->play("idleDown");
    Game1::CurrentLevel->place("StrongestSwing", {768, 0, 1232});
    eachThing("NPC_2", [](LevelObject& guest) {
      // Measured from the maypole's foot; guests at 240 or more are left as the map placed them.
      if (guest.Position.DistanceTo(Maypole) < 240) steps::NPC_2::eneablePartyMode(guest);
    });
  }

  void Update(GameTime time) override {
    // Read once, so both games get the same answer in this update. The race gets no time at all
    // while somebody speaks, whereas the cups are still updated and told about the talk.
    const bool somebodySpeaks = !Game1::Dialoger->DLines.empty();
    cups.Update(time, somebodySpeaks);
    if (!somebodySpeaks) race.Update(time.ms);
    somebodyHops(time.ms);
    CutScene::Update(time);
  }
  void Draw(SpriteBatch& batch) override {
    CutScene::Draw(batch);
    cups.Draw(batch);
    race.Draw(batch);
  }
  void OverlayDraw(SpriteBatch& batch) override { race.drawClock(batch); }

  // --- She comes to the square for the first time
  void enterFestival() {
    // This is 64 behind the 872 at which he was made, and mayorStepsForward brings him back there.
    // Without it his run would lead nowhere.
    mayor->myZ = 808;
    Game1::player->RemovePlayerControls = true;
    Game1::player->Direction = facing::Up;
    Game1::Globals->advance(Globaler::intro_enterFestival, Globaler::intro_playGames);
    Game1::SwitchBGMusic("KM2_Festival", 0.02f, 1);
    focusCameraOnTarget({mayor->myX, 1058}, 2, {this, &CS_Festival::mayorWelcome});
    // A quarter of a second less than the camera's 2, so he is already running when mayorWelcome
    // begins.
    after(1.75f, &CS_Festival::mayorStepsForward);
  }

  // --- She has won enough coins
  void MayorReminder() {
    Game1::player->RemovePlayerControls = true;
    focusCameraOnTarget({mayor->myX, mayor->myZ}, 1.5f, {this, &CS_Festival::MayorReminder2});
  }

  // --- The games
  void StartFlagGame() { race.start(); }
  bool hasTimeLeft() { return race.hasTimeLeft(); }
  bool hasAllFlags() { return race.hasAllFlags(); }

  void StartCupsGame() { cups.start(); }
  void PickedUpCup(int x) { cups.pickedUp(x); }
  void GiveGold() { cups.takeCoin(); }

 private:
  static constexpr Vector3 Maypole{762, 0, 1773};

  // Somebody is always so happy that they hop.
  void somebodyHops(int ms) {
    // Counts down in milliseconds from 0, so the first update already sets off a hop. With 200
    // drawn and 16 ms a frame, twelve frames leave 8 and the thirteenth hops; the overshoot is
    // dropped when a new wait is drawn.
    if ((untilNextHop -= ms) > 0) return;
    untilNextHop = Game1::Next(80, 300);
    // Gathered anew for each hop, so no pointer to a guest is kept from one hop to the next.
    std::vector<LevelObject*> guests;
    eachThing("NPC_2", [&](LevelObject& guest) { guests.push_back(&guest); });
    guests[Game1::Next(guests.size())]->Velocity.Y = 4.5f;
  }

  // Whoever stands before his stage turns to it, or back again.
  void guestsListen(bool listen) {
    // Taken from where the mayor is at the moment of the call. Guests farther away than 440 are
    // skipped when turning and when turning back alike.
    const Vector3 stage = mayor->getPosition();
    eachThing("NPC_2", [&](LevelObject& guest) {
      if (guest.Position.DistanceTo(stage) > 440) return;
      if (listen)
        turnPerson(guest, stage);
      else
        pose(guest, Ahead);
    });
  }

  void mayorStepsForward() {
    mayor->play("runDown");
    tweener.tween(mayor, 0.5f).to(mayor->myZ, 872);
  }
  void mayorWelcome() {
    mayor->jump(48, 0.3f, true, true);
    mayor->play("staffPound");
    guestsListen(true);
    after(0.15f, &CS_Festival::mayorSpeaks);
  }
  void mayorSpeaks() {
    says("Mayor: Hello, citizens of <M>Zezovuduz, and welcome to the <A>Minotaur <A>Moon <A>Festival!");
    // The step hangs on the last line of the group, so he jumps again only when both have been
    // read. The later speeches are built the same way.
    says("Mayor: Please enjoy our games! They commemorate the great minotaur battle fought long ago!",
         &CS_Festival::bounceMayor);
  }
  void bounceMayor() {
    mayor->jump(48, 0.3f, true, true);
    says(
        "Mayor: Today is the tournament honoring the heroes who fought against the dreaded <A>Minotaur "
        "<A>King!");
    says("Mayor: Those who wish to participate must bring me <E>5 <E>Minotaur <E>Coins!");
    says("Mayor: Now then, let our special 500th <A>Minotaur <A>Moon <A>Festival celebration commence!",
         &CS_Festival::endMayorWelcome);
  }
  void endMayorWelcome() {
    mayor->jump(48, 0.3f, true, true);
    // side picks the end of the stage and -side the direction of the throw, so both clouds fly
    // inward: -1 throws from X 1408 - 236 = 1172 toward larger X, and 1 throws from 1644 toward
    // smaller X.
    for (const float side : {-1.f, 1.f})
      throwConfetti(mayor->getPosition() + Vector3{236 * side, 0, 0}, -side);
    eachThing("NPC_2", [](LevelObject& guest) { guest.Velocity.Y = Game1::RandomFloat(45, 65, 10); });
    Game1::SControl->playSounds({cue::Shout, cue::Cheer}, {0, 150}, false);
    after(1.2f, &CS_Festival::gamesBegin);
  }
  // Out of the balloons beside his stage, up and over the square.
  static void throwConfetti(Vector3 from, float side) {
    for (int i = 0; i < 140; ++i) {
      // Both ranges are uneven. More of aside is positive, so the pieces lean toward side, and
      // more of up is negative, which the minus sign below turns into a rise.
      const float aside = Game1::RandomFloat(-80, 220, 10), up = Game1::RandomFloat(-160, 140, 10);
      spawn<P_Confetti>(from, Vector3{side * aside, 0, -up});
    }
  }
  void gamesBegin() {
    mayor->play("idleDown");
    // Takes back the guestsListen(true) of mayorWelcome. A speech needs both calls, or the guests
    // would go on facing the stage.
    guestsListen(false);
    returnCamToLily(1.5f, 0.05f);
  }

  void MayorReminder2() {
    Game1::player->lookAt(mayor->getPosition());
    guestsListen(true);
    says(
        "Mayor: Just a reminder, the tournament will be starting soon. Come speak to me if you want to "
        "participate.",
        &CS_Festival::MayorReminderEnd);
  }
  void MayorReminderEnd() {
    guestsListen(false);
    returnCamToLily(1, 0.05f);
  }

  // The guests and the camera take their bearings from him too, so moving him moves the whole
  // stage.
  Puppet* mayor = puppet("mayor", {1408, 0, 872});
  // Both games are handed values from Game1::Globals while the scene is being built, so the
  // globals have to exist before it does.
  CupsGame cups{{.middle = {1576, 0, 1616},
                 .behind = {1572, 0, 1504},
                 .swaps = 6,
                 .wideWait = 1300,
                 .closeWait = 1100,
                 .pace = 1,
                 .won = 26,
                 .lost = 27,
                 .tableEnds = 88},
                Game1::Globals->Festival_CupGame};
  // Ten flags in 30000 ms make 3 seconds a flag on average. Talk uses up none of it, because
  // Update holds the race back meanwhile.
  FlagRace race{{.flagPositions = {{1312, 992},
                                   {1120, 672},
                                   {864, 480},
                                   {512, 672},
                                   {608, 992},
                                   {736, 1312},
                                   {928, 1632},
                                   {1440, 1696},
                                   {1696, 1440},
                                   {1696, 1120}},
                 .time = 30000,
                 .host = 35,
                 .timeUp = "Carnival Guy: Time's up.",
                 .won = "Carnival Guy: Wow, those little legs of yours sure can move! Your <E>Minotaur "
                        "<E>Coin, as promised.",
                 .prize = "race_goldcoin"},
                Game1::Globals->Festival_FlagRace};
  int untilNextHop = 0;  // ms
};

SCENE(CS_Festival);

}  // namespace

SCENE_STEP(CS_Festival, enterFestival);
SCENE_STEP(CS_Festival, MayorReminder);
SCENE_STEP(CS_Festival, StartFlagGame);
SCENE_STEP(CS_Festival, hasTimeLeft);
SCENE_STEP(CS_Festival, hasAllFlags);
SCENE_STEP(CS_Festival, StartCupsGame);
SCENE_STEP(CS_Festival, PickedUpCup);
SCENE_STEP(CS_Festival, GiveGold);
