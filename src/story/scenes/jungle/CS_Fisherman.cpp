/*
 * Plays a rescue in which the player drags a fisherman back from the water and earns his rod. The
 * constructor either clears the scene away, if the rod is owned, or starts the struggle;
 * callForHelp, cameToHelp and pulledBack are the steps that enter it later. Two pointers decide
 * what Update does: while coat is alive, man and fish follow the object she drags, and once stew
 * is set, the fish follows a walking character home. PulledOut ends the first phase, and goPlayer
 * begins the second after the talk and the gift.
 */
#include <algorithm>

#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/SoundControl.h"

namespace {

// Stew has hooked a fish that is stronger than he is. Whoever pulls him back by his coat can have his rod.
class CS_Fisherman final : public CutScene {
 public:
  CS_Fisherman() {
    if (owns(ItemList::FishingRod)) {
      fisherman->play("kill");
      fish->play("kill");
      stopCalling();
      return;
    }
    fisherman->showShadow = 1;
    fisherman->play("struggle");
    fish->play("idle");
    tweener.after(0.1f).forever().begins(this, &CS_Fisherman::makeBubbles);
    Game1::CurrentLevel->place("SpawnDialogRect", {448, 0, 1016}).Size = {64, 0, 50};
  }

  // He holds on to her end of the rope, and the fish to his.
  void Update(GameTime time) override {
    // The man is placed before the fish, whose place is taken from his. cameToHelp puts the coat
    // at his position less Grip, {588, 0, 1124} for {596, 0, 1156}, so the first update gives the
    // same place back and he does not jump.
    if (coat && coat->Alive) {
      fisherman->setPosition(coat->Position + Grip);
      fish->setPosition(fisherman->getPosition() + Line);
    }
    if (stew) carriesFish();
    CutScene::Update(time);
  }

  // --- She comes near
  void callForHelp() {
    Game1::player->RemovePlayerControls = true;
    focusCameraOnTarget(Sight, 2, {this, &CS_Fisherman::gitOverHere});
  }
  void cameToHelp() {
    Player& player = *Game1::player;
    player.RemovePlayerControls = true;
    if (player.RidingHorse) player.MoveToPosition(player.Position, facing::Down);
    sendHorseOff(Beach);  // she has to pull him there
    player.lookAt(fisherman->getPosition());
    coat = &Game1::CurrentLevel->place("DragableGeneric", fisherman->getPosition() - Grip);
    coat->Size = {20, 0, 26};
    coat->Row = 99;
    focusCameraOnTarget(Sight, 1, {this, &CS_Fisherman::itABigOne});
  }

  // --- She has pulled far enough
  void pulledBack() { says("Stew: Attagirl! I think I got it!", &CS_Fisherman::PulledOut); }

 private:
  enum { StewWithArmsUp = 104 };  // a look of the townspeople
  static constexpr Vector2 Sight{644, 1148};
  static constexpr Vector3 Beach{576, 0, 880};
  static constexpr Vector2 HutsPlace{1052, 452};  // of its picture
  static constexpr Vector3 Line{116, 0, 44};      // where it enters the water, seen from him
  static constexpr Vector3 Grip{8, 0, 32};        // so far behind him that her face is seen

  static void stopCalling() {
    eachThing("SpawnDialogRect", [](LevelObject& place) { place.Alive = false; });
  }
  static void splashes(std::vector<int> pauses) {
    Game1::SControl->playSounds(std::vector<std::string>(pauses.size(), cue::HugeThingRises), pauses, false);
  }
  void makeBubbles() {
    const Vector3 line = fisherman->getPosition() + Line;
    // Called every 0.1. With Next(10) drawing evenly from 0 to 9, half of the calls give a square
    // and one in ten a ripple, or about five and one in a second.
    if (Game1::Next(10) >= 5) {
      const Vector3 offset{Game1::Next(-4, 5), 0, Game1::Next(-4, 5)};
      const Vector3 velocity = Game1::GetRandomVelocity(1, 2, 2, 3);
      const int size = Game1::Next(1, 3);
      spawn<P_WaterSquare>(line + offset, velocity, Vector3{size, 0, size}, Color::LightBlue);
    }
    if (Game1::Next(10) == 9) spawn<WaterRipple>(line, 3, 4.f);
  }

  void gitOverHere() {
    splashes({500, 1000, 250});
    fisherman->jump();
    says("Stew: Hey! Kid! Help!!!", &CS_Fisherman::goToPlayer);
  }
  void goToPlayer() { returnCamToLily(1, 0); }

  void itABigOne() {
    splashes({1000, 1000, 500, 1000});
    says("Stew: This fish is a monster!!! I can barely hold on!!!");
    says("Stew: Grab my coat and pull me back!", &CS_Fisherman::keepHerThere);
  }
  void keepHerThere() {
    releasePlayer();
    Level& level = *Game1::CurrentLevel;
    // The last value is the direction that leads into the pen again: Down at the upper edge, Right
    // at the left one, Left at the right one. The side towards the water gets no edge. PulledOut
    // removes all three by their kind.
    const struct {
      Vector3 at, size;
      int back;
    } Edges[] = {{{448, 0, 944}, {64, 0, 2}, facing::Down},
                 {{416, 0, 944}, {2, 0, 68}, facing::Right},
                 {{728, 0, 944}, {2, 0, 68}, facing::Left}};
    for (const auto& [at, size, back] : Edges) {
      LevelObject& edge = level.place("CantLeaveBox", at);
      edge.Size = size;
      edge.IDNumber = 2;
      edge.InitCheckNum = back;
    }
  }

  // --- The fish
  void PulledOut() {
    Player& player = *Game1::player;
    // She lets go before the coat is killed below, so that she is not left dragging a dead object.
    player.DraggedObject = nullptr;
    player.DraggingObject = false;
    player.ClearPlayer();
    player.RemovePlayerControls = true;
    // Clear of him and of the fish that he holds up.
    const bool pushed = player.Position.Z > fisherman->myZ;
    // If her Z is greater than his, say 1200 against 1156, she is thrown to the left; otherwise
    // she is thrown up, away from the water.
    player.DamageVelocity = pushed ? Vector3{-7, 0, 0} : Vector3{0, 0, -7};
    player.Velocity.Y = 5;
    // With the coat dead, Update stops setting his position, which leaves him to the jump and the
    // steps that follow.
    for (KindName kind : {KindName("CantLeaveBox"), {"DragableGeneric"}})
      eachThing(kind, [](LevelObject& thing) { thing.Alive = false; });
    // Ends the endless bubbles. It stands before this step's own timers so that it can't touch
    // them.
    tweener.finish();  // the line lies still
    bigSplash({712, 0, 1200});
    Game1::playSoundCue(cue::HugeThingRises);
    fisherman->jump();
    fisherman->play("catch", "caught");
    fish->play("kill");
    after(0.05f, &CS_Fisherman::dropsRod);
    after(1, &CS_Fisherman::iGotEr);
  }
  void dropsRod() {
    rod = puppet("stewsRod", fisherman->getPosition() + Vector3{-4, 40, 56});
    rod->play("idle");
    tweener.tween(rod, 0.5f).to(rod->myY, 0).ease(Ease::BounceOut);
  }
  void iGotEr() {
    // Beside him, not behind his fish nor in his way home.
    leadPlayer({488, 0, fisherman->myZ + 16}, facing::Right);
    tweener.after(2).repeat(3).begins(this, [this] { fisherman->jump(); });
    Game1::Camera->Shake(16, 0.96f);
    says("Stew: I can't believe it!! This is the biggest fish ever!", &CS_Fisherman::calmDown);
  }
  void calmDown() {
    // The jumps from iGotEr may not be through when the line is closed, and he would go on leaping
    // while he talks.
    tweener.cancel();
    fisherman->play("idle");
    says("Stew: With this scaly beast, I can retire for good this time.");
    says("Stew: My grandkids didn't believe my old fishing stories, so I had to show 'em what's what.");
    says("Stew: Also, fish oil is good for inflammation. You'll understand when you're older, kiddo.");
    says("Stew: I can see you eyeing my <R>Fishing <R>Rod. Take it! I won't be needing it anymore.",
         &CS_Fisherman::getFishingRod);
  }

  // --- His rod
  void getFishingRod() {
    rod->play("kill");
    Game1::player->GiveItem(ItemList::FishingRod, true);
    after(3, &CS_Fisherman::calmDown2);
  }
  void calmDown2() {
    says("Stew: Oh, you've never fished before? I'll have ya hooked in no time!");
    says(
        "Stew: First, find a good fishing spot and equip your fishing rod. If you see ripples, the fish are "
        "hungry!");
    says("Stew: Next, cast your rod! The longer you hold when casting, the farther the lure will go.");
    says(
        "Stew: Be patient! Don't always reel in on the first nibble. Wait 'till you know the fish has "
        "bitten.");
    says("Stew: Happy fishin'!", &CS_Fisherman::returnToLily);
  }
  void returnToLily() {
    fisherman->play("lift");
    returnCamToLily(1, 0, {this, &CS_Fisherman::goPlayer});
  }
  void goPlayer() {
    releasePlayer();
    stopCalling();  // she may have come without hearing him
    fisherman->play("kill");
    // From here a level character takes the puppet's place and walks by way points: to {600, 800},
    // right to {1184, 800}, then up to 684, which entersHut counts as inside. The settings are
    // written before Init is called.
    stew = &Game1::CurrentLevel->place("NPC_2", fisherman->getPosition());
    stew->Collidable = false;
    stew->Velocity.X = 2;
    for (const auto& [key, value] :
         std::initializer_list<std::pair<const char*, const char*>>{{"disablePlayerInteraction", "999999"},
                                                                    {"NPC2startRandom", "false"},
                                                                    {"NPC2totalWayPoints", "3"},
                                                                    {"NPC2wayPointPos1X", "600"},
                                                                    {"NPC2wayPointPos1Y", "800"},
                                                                    {"NPC2wayPointPos2X", "1184"},
                                                                    {"NPC2wayPointPos2Y", "800"},
                                                                    {"NPC2wayPointPos3X", "1184"},
                                                                    {"NPC2wayPointPos3Y", "684"},
                                                                    {"NPC2wayPointAction1", "-1"},
                                                                    {"NPC2wayPointAction2", "-1"},
                                                                    {"NPC2wayPointAction3", "9"}})
      Level::set(*stew, key, value);
    stew->Init();
    stew->IDNumber = StewWithArmsUp;
    // From now on fish is a new puppet; the hooked one was put away in PulledOut. carriesFish is
    // called at once so that the new one doesn't wait for the next Update to get its pose.
    fish = puppet("fisherman", stew->Position);
    fish->Zdepth = stew->Zdepth + 1;
    carriesFish();
  }
  void carriesFish() {
    const bool toHisRight = stew->Row == 2;  // as he walks
    fish->play(toHisRight ? "carriedRight" : "carriedUp");
    fish->setPosition(stew->Position);
    fish->Alpha = stew->Alpha;
    // Comes before the test of Alive, so the last call, with him already gone, still draws the
    // curtain shut. Setting stew to null after that keeps Update from calling again.
    if (stew->Position.X > HutsPlace.X) entersHut();
    if (stew->Alive) return;
    fish->play("kill");
    stew = nullptr;
  }
  // The doorway is low, so the fish has to go in before him, and it is dark in there.
  void entersHut() {
    constexpr float Inside = 684, Sill = 720;
    // This is 0 at Z 720 and above, 1 at 684 and below. At 702 it is 0.5: both are drawn at scale
    // 3 and the fish hangs 16 lower. Without the clamp, his approach at 800 would give a negative
    // value and swell them.
    const float way = std::clamp((Sill - stew->Position.Z) / (Sill - Inside), 0.f, 1.f);
    stew->Scale = fish->Scale = 4 - 2 * way;
    // Does not add up over frames, because carriesFish has just set the position anew.
    fish->myY -= 32 * way;
    if (way > 0.5f) fish->Zdepth = stew->Zdepth - 4;
    // Open from Z 760 down, so 40 before he reaches the sill, and shut again when he is gone.
    drawCurtain(!stew->Alive || stew->Position.Z > Sill + 40);
  }
  static void drawCurtain(bool isClosed) {
    // The tile is found by its exact position, so HutsPlace has to change along with the map.
    for (AnimTile* tile : Game1::CurrentLevel->Animations)
      if (tile->position == HutsPlace)
        tile->sprite =
            Game1::content->Load<Texture>(isClosed ? "Sprites/Animations/jungles/hutRed-66x64x1"
                                                   : "Sprites/Animations/jungles/hutRedOpen-66x64x1");
  }

  Puppet* fisherman = puppet("fisherman", {596, 0, 1156});
  // Built from fisherman, so it must stay declared after it: 596 + 116 and 1156 + 44 give {712, 0,
  // 1200}.
  Puppet* fish = puppet("hookedFish", fisherman->getPosition() + Line);
  Puppet* rod = nullptr;        // on the planks, until he gives it away
  LevelObject* coat = nullptr;  // what she holds him by
  LevelObject* stew = nullptr;  // on his way home
};

SCENE(CS_Fisherman);

}  // namespace

SCENE_STEP(CS_Fisherman, callForHelp);
SCENE_STEP(CS_Fisherman, cameToHelp);
SCENE_STEP(CS_Fisherman, pulledBack);
