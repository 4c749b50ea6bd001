/*
 * Stages two pirates who give away where their bombs are, then swaps them for real enemies.
 * goPirates locks the player and moves the camera to them; from there each spoken line names the
 * method that follows it, so the talk runs as one chain down to shesHere and goPlayer. The
 * objective decides whether it happens: it is tested when the scene is built and again in
 * goPirates, and moved on just before the fight.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "state/Globaler.h"

namespace {

// Two pirates have blocked the way to Revaze, and cannot keep to themselves where their bombs are.
class CS_RevazeBarrier final : public CutScene {
 public:
  CS_RevazeBarrier() {
    if (objective() >= Globaler::jungles_getBombs) return;
    pirateSlash = puppet("pirateSlash", {1232, 0, 628});
    pirateRapier = puppet("pirateRapier", {1404, 0, 628});
    pirateSlash->play("idle");
    pirateRapier->play("idle");
    pirateRapier->Se = SpriteEffects::FlipHorizontally;
  }

  // False if they have long gone.
  bool goPirates() {
    // The objective stops a second run on the same visit, when the puppets still exist but are
    // hidden; the pointer stops one where the constructor returned early. Either way her controls
    // have not been touched yet.
    if (objective() >= Globaler::jungles_getBombs || !pirateSlash) return false;
    Player& player = *Game1::player;
    player.turn(facing::Right);
    player.RemovePlayerControls = true;
    const bool comesFromTheWest = player.Position.X < 800;  // so far that we would see her listen
    // Her own Z is kept, so she only shifts sideways: from X 700 she goes to 640, from X 900 she
    // stays.
    if (comesFromTheWest) player.MoveToPosition({640, 0, player.Position.Z}, facing::Right);
    focusCameraOnTarget({1344, 688}, 2, {this, &CS_RevazeBarrier::talkPirates});
    return true;
  }

 private:
  void pete(std::string_view line, void (CS_RevazeBarrier::*next)()) {
    pirateSlash->bounce();
    says(line, next);
  }
  void tom(std::string_view line, void (CS_RevazeBarrier::*next)()) {
    pirateRapier->bounce();
    says(line, next);
  }

  void talkPirates() {
    pete("Pirate Pete: There! Now that bilge-eatin' lassie will never get to <P>Revaze!",
         &CS_RevazeBarrier::rapierTalk);
  }
  void rapierTalk() {
    tom("Pirate Tom: Aye! Not without <R>bombs, she won't!", &CS_RevazeBarrier::slashTalk);
  }
  void slashTalk() {
    pete("Pirate Pete: Keep it down, ya barnacle brain! The pipsqueak might hear ya!",
         &CS_RevazeBarrier::slashTalk2);
  }
  void slashTalk2() {
    pete(
        "Pirate Pete: If my stone stackin' blisters are for naught 'cause of ya big mouth, I'm makin' ya "
        "shark bait, savvy?",
        &CS_RevazeBarrier::rapierTalk2);
  }
  void rapierTalk2() {
    tom("Pirate Tom: Aye aye. Consider these salty lips sealed, sir.", &CS_RevazeBarrier::slashTalk3);
  }
  void slashTalk3() {
    Player& player = *Game1::player;
    // She is put at a fixed start first, so the walk is the same 120 right and 76 up from wherever
    // she stood.
    player.Position = {676, 0, 746};
    player.MoveToPosition({796, 0, 670}, facing::Right);
    pete("Pirate Pete: Good! Besides, our <R>Bombs are kept safely at our <R>Beach <R>Hideout. So unless...",
         &CS_RevazeBarrier::rapierTalk3);
  }
  void rapierTalk3() { tom("Pirate Tom: Oi! Sir, ya might wanna-", &CS_RevazeBarrier::slashTalk4); }
  void slashTalk4() {
    pete("Pirate Pete: I'm talkin' here, ya scallywag! As I was sayin'...", &CS_RevazeBarrier::slashTalk5);
  }
  void slashTalk5() {
    pirateSlash->Se = SpriteEffects::FlipHorizontally;
    pete("Pirate Pete: Blimey, it's the little landlubber!!! Give no quarter, matey!",
         &CS_RevazeBarrier::shesHere);
  }
  void shesHere() {
    Game1::Globals->reach(Globaler::jungles_getBombs);
    tom("Pirate Tom: Yaaarrrrr!", &CS_RevazeBarrier::goPlayer);
  }
  void goPlayer() {
    updateMap();
    releasePlayer();
    // She has her controls for a second before the enemies appear.
    after(1, &CS_RevazeBarrier::attack);
  }
  void attack() {
    // Each enemy takes its puppet's place and the way it faces, then the puppet is hidden. From X
    // 796, Pete at 1232 is 436 away and Tom at 1404 is 608, both within 1000.
    const auto fights = [](Puppet& pirate, KindName kind) {
      Enemy& enemy = Game1::CurrentLevel->placeEnemy(kind, pirate.getPosition());
      enemy.AttackRadius = {1000, 500};
      enemy.Se = pirate.Se;
      pirate.play("hide");
    };
    fights(*pirateSlash, "PirateSlash");
    fights(*pirateRapier, "PirateRapier");
  }

  Puppet *pirateSlash = nullptr, *pirateRapier = nullptr;  // Pete and Tom
};

SCENE(CS_RevazeBarrier);

}  // namespace

SCENE_STEP(CS_RevazeBarrier, goPirates);
