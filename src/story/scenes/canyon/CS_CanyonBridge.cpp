/*
 * Shows the drawbridge up or down according to the story, and while it is up has a raider wait
 * before it who sends the player for a bow. firstTalk picks his words by whether he has been heard
 * before and whether she owns a bow. lowerBridge plays the fall, which runs by timers through
 * comesDown, settles and raiderCheers, and moveNPC sends him off after his last line. setGround
 * keeps the collision grid in step with the picture, so it is called at the start and again when
 * the deck lands.
 */
#include "core/effects/Water.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// The way into the canyons: a drawbridge that is up, its wheel on the wrong side, and a raider who wants to
// go home.
class CS_CanyonBridge final : public CutScene {
 public:
  CS_CanyonBridge() {
    bridgeBottom->Zdepth -= 200;
    // lowerBridge reaches this very objective, so on a later visit the deck lies down and no
    // raider is placed.
    const bool isUp = objective() < Globaler::canyons_talkWithOwl;
    for (Puppet* part : puppets) part->play(isUp ? "up" : "downIdle");
    LevelObject& wheel = Game1::CurrentLevel->place("BridgeWheel", {isUp ? 884 : 880, 0, 1092});
    // The flag becomes a frame number: 0 while the deck is up, 1 when it is down.
    wheel.Frame = !isUp;
    setGround(isUp);
    if (isUp) placePerson(46, 101, {1464, 0, 1040}).Se = SpriteEffects::FlipHorizontally;
  }

  // Whoever waits here hops with impatience until somebody listens.
  void Update(GameTime time) override {
    // The time runs only while nobody has listened. If 500 ms are drawn and a frame takes 16, the
    // hop comes in the 32nd frame, when the rest is -12.
    if (pretalk && (pretalktimer -= time.ms) < 0) {
      pretalktimer = Game1::Next(300, 2000);
      eachThing("NPC_2", hops);
    }
    CutScene::Update(time);
  }

  void firstTalk() {
    // Read before the next line clears it, which also ends the hopping. Either kind of bow will
    // do, and whoever has one hears praiseBow on each visit.
    const bool isFirst = pretalk, needsBow = !owns(ItemList::Bow) && !owns(ItemList::TriBow);
    pretalk = false;
    if (isFirst) {
      says(
          "Raider: I go to a festival for two days, and somebody pulls up the bridge to the <N>Sunkiss "
          "<N>Canyons!");
      says("Raider: It's this news about the <A>Minotaur <A>King. Now everybody locks up. With me outside!");
      says("Raider: The wheel's right there, on the far side! Have you got anything that could hit it?");
    } else if (needsBow) {
      says("Raider: Found anything yet that'll drop this bridge? I've tried shouting at it.");
    }
    if (needsBow)
      sendToSmithy(isFirst);
    else
      praiseBow();
  }

  void lowerBridge() {
    // Recorded before anything moves, so the bridge is down for good even if the scene is left
    // halfway.
    Game1::Globals->reach(Globaler::canyons_talkWithOwl);
    for (Puppet* part : puppets) {
      part->play("down");
      // Every part starts its animation from zero, so that posts and deck move together.
      part->Timer = 0;
    }
    Game1::playSoundCue(cue::Ratchet);
    focusCameraOnTarget({1200, 1060}, 0.5f);  // she may have shot from far away
    eachThing("NPC_2", [](LevelObject& raider) { Level::set(raider, "disablePlayerInteraction", "999999"); });
    after(0.3f, &CS_CanyonBridge::comesDown);
  }

 private:
  static void hops(LevelObject& person) { person.Velocity.Y = 3; }

  void sendToSmithy(bool isFirst) {
    const int now = objective();
    // At other objectives he sends her nowhere, and the story isn't touched.
    if (now != Globaler::canyons_talkToBowGuy && now != Globaler::canyons_getBow) return;
    if (!isFirst) return says("Raider: The blacksmith in <M>Zezovuduz makes all sorts of pointy things.");
    Game1::Globals->reach(Globaler::canyons_getBow);
    says("Raider: A sword, a shield... no, it's too far to throw those. I threw mine.");
    says("Raider: Try the blacksmith in <M>Zezovuduz! He'll know something sharp that flies.");
    says("Raider: I'd buy one myself, but I spent all my money at the festival. I won a goldfish.");
    say("Raider: And the rest of it I threw at the wheel. Coin by coin. I hit it once. It went 'ding'.",
        "updateMap");
  }
  void praiseBow() {
    says("Raider: Is that a <R>Bow?! Oh, you beautiful, dangerous little girl!");
    says("Raider: One arrow into that wheel over there, and we're both in the canyons!");
  }

  void comesDown() {
    setGround(false);
    Game1::playSoundCue(cue::HugeThingRises);
    Game1::Camera->Shake(12, 0.95f);
    bigSplash({1150, 0, 1080}, {210, 15});
    strikes(12);
    eachThing("NPC_2", hops);
    // She may shoot the wheel without ever having talked to him, and then his impatient hops have
    // to end here.
    pretalk = false;
    after(0.28f, &CS_CanyonBridge::settles);
  }
  // Its planks beat dust out of the banks and waves out of the river.
  static void strikes(int force) {
    for (int i = 0; i < force; ++i) {
      for (float bank : {926.f, 1372.f})
        Game1::makeLandDust({bank, 0, float(Game1::Next(1010, 1130))}, facing::Right);
      spawn<WaterRipple>(Vector3{Game1::Next(950, 1350), 0, Game1::Next(1126, 1170)}, Game1::Next(4), 6.f);
      for (int drops = 0; drops < 4; ++drops)
        spawn<P_WaterSquare>(Vector3{Game1::Next(940, 1360), 0, 1116}, Game1::GetRandomVelocity(1, 4, 4, 9),
                             Vector3(float(Game1::Next(2, 5))), Color::LightBlue);
    }
  }
  void settles() {
    Game1::playSoundCue(cue::HeavySettles);
    Game1::Camera->Shake(6, 0.92f);
    strikes(5);
    after(0.4f, &CS_CanyonBridge::raiderCheers);
  }
  void raiderCheers() {
    eachThing("NPC_2", [](LevelObject& raider) {
      // She is moved first, as he has to turn to the place where she ends up.
      Game1::player->standBeside(raider.Position);
      turnPerson(raider, Game1::player->Position);
    });
    says("Raider: Ha! Right in the wheel! If you ever come to town, I'll pay for your soup.");
    says("Raider: Watch your feet out there. In the <N>Sunkiss <N>Canyons even the sand bites!",
         &CS_CanyonBridge::moveNPC);
  }
  void moveNPC() {
    returnCamToLily(1, 0);
    updateMap();
    eachThing("NPC_2", [](LevelObject& raider) {
      // He would otherwise get stuck on her or on the posts as he runs off.
      raider.Collidable = false;
      raider.Velocity.X = 6;  // she doesn't catch up with him
      // Both way points are the same spot, left of the level's edge and in the row where he stands
      // now, so he runs straight across the bridge.
      const std::string row = std::to_string(toInt(raider.Position.Z));
      for (const std::string point : {"1", "2"}) {
        Level::set(raider, "NPC2wayPointPos" + point + "X", "-66");
        Level::set(raider, "NPC2wayPointPos" + point + "Y", row);
        Level::set(raider, "NPC2wayPointAction" + point, "9");  // and is gone
      }
      Level::set(raider, "NPC2totalWayPoints", "2");
    });
  }

  // While the deck is up, the river is open, and its ends are shut, though not for arrows.
  static void setGround(bool isUp) {
    constexpr int First = 14, Last = 21;
    for (int row : {15, 16})
      for (int column = First; column <= Last; ++column) {
        // With the deck up, columns 14 and 21 are rim and the six between them deep water, in both
        // rows. With the deck down all sixteen cells are floor.
        const int below = column == First || column == Last ? ground::Rim : ground::DeepWater;
        Game1::CurrentLevel->Grid_Collision.set(row, column, isUp ? below : ground::Floor);
      }
  }

  Puppet* post1 = puppet("bridgePost", {1140, 0, 970});
  Puppet* post2 = puppet("bridgePost", {1140, 0, 1058});
  Puppet* bridgeBottom = puppet("bridgeBottom", {1148, 0, 1106});
  bool pretalk = true;
  int pretalktimer = 0;  // ms to the next hop
};

SCENE(CS_CanyonBridge);

}  // namespace

SCENE_STEP(CS_CanyonBridge, firstTalk);
SCENE_STEP(CS_CanyonBridge, lowerBridge);
