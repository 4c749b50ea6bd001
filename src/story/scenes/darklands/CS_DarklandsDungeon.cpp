/*
 * Stages a knocking at the mansion's gate that ends in a swarm of bats. The constructor skips it
 * if the objective has reached dark_openMiniBossDoor, or else clears the enemies and hangs a door
 * puppet in the gate. knockKnock begins it, called by Update when the player is near or as a scene
 * step. From there camera, dialogue and timers pass control along until goPlayer releases her and
 * reaches the objective that skips the scene next time.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// Before the haunted mansion. She walks up to its gate, and somebody knocks. From the inside.
class CS_DarklandsDungeon final : public CutScene {
 public:
  CS_DarklandsDungeon() {
    if (objective() >= Globaler::dark_openMiniBossDoor) {
      letSignsRest();
      inited = true;
    } else {
      Game1::CurrentLevel->Enemies.clear();  // nobody stands about with a sword while it knocks
      door = puppet("dlandsDoor", {Gate.X, 0, 784});
      door->play("idle");
    }
    if (objective() >= Globaler::dark_openBossDoor)  // he no longer looks out of his window
      Game1::CurrentLevel->removeScenery("darklands/count-19x15x1");
    // A reference, so that clearing it below clears it in Globals and the map is updated once.
    // With another objective it stays set for a later visit.
    bool& isDue = Game1::Globals->mansionShowUpdate;
    if (objective() != Globaler::lab_talkToBlacksmith || !isDue) return;
    isDue = false;
    updateMap();
  }

  void Update(GameTime time) override {
    const Player& player = *Game1::player;
    // The rectangle's second axis is the world's z: x from 1152 and z from 832, 128 wide and 192
    // deep, with the gate's x of 1216 in its middle.
    if (Rectangle{1152, 832, 128, 192}.Contains(toInt(player.Position.X), toInt(player.Position.Z)))
      knockKnock();
    CutScene::Update(time);
  }

  // She comes near, or reads the sign.
  void knockKnock() {
    // She is sent to z 960, which lies inside the rectangle, so Update goes on calling this while
    // the scene runs. Without inited it would start over on each frame.
    if (inited) return;
    inited = true;
    sendPlayer({Gate.X, 0, 960}, facing::Up);
    focusCameraOnTarget(Gate, 2, {this, &CS_DarklandsDungeon::talk});
  }

 private:
  static constexpr Vector2 Gate{1216, 768};

  static void letSignsRest() {
    eachThing("Sign", [](LevelObject& sign) { sign.Alive = false; });
  }

  void talk() {
    narrates(12, "Grandpa: As <B>Raze came closer to the mansion, she heard something that grew louder...");
    narrates(11, "Raze: What? What grew louder?");
    narrates(12, "Grandpa: Howls! And groans! And shrieks that would curdle your cocoa!");
    narrates(12, "Raze / Zavud: *gasp!*");
    narrates(12, "Grandpa: If the mansion scares you, wait until you meet the monsters inside. Oh ho ho!",
             &CS_DarklandsDungeon::moveForward);
  }
  void moveForward() {
    Game1::player->MoveToPosition({Gate.X, 0, 896}, facing::Up);
    // Waits for the clock and not for her arrival, 64 nearer to the gate.
    after(0.5f, &CS_DarklandsDungeon::somebodyKnocks);
  }
  void somebodyKnocks() {
    // Three knocks: the first and two repeats.
    tweener.after(1.2f).repeat(2).begins(this, &CS_DarklandsDungeon::knock);
    narrates(12, "Grandpa: Knock, knock, knock!");
    narrates(11, "Raze: No, <B>Raze! Don't knock! Go home! There's soup at home!");
    narrates(1, "Zavud: Who's going to open?");
    narrates(12, "Grandpa: But it wasn't <B>Raze who had knocked.");
    narrates(12, "Grandpa: It came from inside the house! Mwahaha! Mwaha-hack! Hrm. Excuse me.");
    narrates(12, "Raze / Zavud: *gasp!*", &CS_DarklandsDungeon::openDoor);
  }
  void knock() {
    Game1::playSoundCue(cue::HeavyKnock);
    Game1::Camera->Shake(8, 0.95f);
    door->bounce();
  }

  // --- Twenty-one bats
  void openDoor() {
    Game1::playSoundCue("chestOpen");
    // The bats come 1.25 s from now, a quarter of a second after the burst, and she is released at
    // 5 s.
    after(1, &CS_DarklandsDungeon::bursts);
    after(5, &CS_DarklandsDungeon::goPlayer);
  }
  void bursts() {
    Game1::playSoundCue(cue::BoltStrikes);
    door->play("open", "hide");
    door->collide = false;
    after(0.25f, &CS_DarklandsDungeon::batsFly);
    tweener.after(0.5f).then(this, [] {
      Game1::playSoundCue("doorShut");
      Game1::Camera->Shake(8, 0.95f);
    });
  }
  void batsFly() {
    Game1::playSoundCue(cue::HugeThingRises);
    tweener.after(0.1f).repeat(20).begins(this, [] { Game1::playSoundCue(cue::AirRush); });
    // Towards larger z, which is away from the door.
    Game1::player->DamageVelocity.Z = 6;
    // Twenty-one bats within 0.3 s, as 20 × 0.015 s lie between the first and the last. The rush
    // of air is repeated as often, but over 2 s.
    tweener.after(0.015f).repeat(20).begins(this, &CS_DarklandsDungeon::batFlies);
  }
  void batFlies() {
    // They start around the gate, with x between 1152 and 1280 and z between 724 and 796.
    const float x = float(Game1::Next(-64, 64)), z = float(Game1::Next(-8, 64));
    Puppet* bat = puppet("DarkBat", Vector3{Gate.X + x, 0, 732 + z});
    bat->play("idle");
    bat->showShadow = 1;
    const float toX = Gate.X + float(Game1::Next(-900, 900)), toZ = 732 + float(Game1::Next(400, 600));
    // The flight may be drawn longer than the 2 s after which "kill" is played, and such a bat
    // never gets to its goal.
    tweener.tween(bat, float(Game1::Next(1, 5))).to(bat->myX, toX).to(bat->myZ, toZ);
    tweener.tween(bat, 2).to(bat->myY, 1200).ease(Ease::SineIn).then(this, [bat] { bat->play("kill"); });
    tweener.tween(bat, 0.4f, 1.3f).to(bat->Alpha, 0).ease(Ease::SineIn);
  }

  void goPlayer() {
    releasePlayer();
    Game1::Globals->reach(Globaler::dark_openMiniBossDoor);
    // The constructor does the same on later visits, so the signs are gone either way.
    letSignsRest();
  }

  // Null if the scene is skipped. inited is true then, so knockKnock returns and the steps that
  // use the door are never reached.
  Puppet* door = nullptr;
  bool inited = false;  // it has been knocked, or needn't be
};

SCENE(CS_DarklandsDungeon);

}  // namespace

SCENE_STEP(CS_DarklandsDungeon, knockKnock);
