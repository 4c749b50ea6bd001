#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "state/Globaler.h"

namespace {

// Furcoons are after the honey, and the queen of the bees is too royal to sting them herself.
class CS_QueenBee final : public CutScene {
 public:
  CS_QueenBee() {
    queen->play("idle");
    if (Game1::Globals->QueenBee_State == 0) {
      // They wait for the queen to call her, which she does only once.
      eachThing("SpawnDialogRect", [](LevelObject&) {
        for (Enemy* furcoon : Game1::CurrentLevel->Enemies) furcoon->Hold();
      });
    } else {
      Game1::CurrentLevel->Enemies.clear();
      queen->listens(Talk);
    }
  }

  void Update(GameTime time) override {
    if (Game1::Globals->QueenBee_State == 0 && Game1::CurrentLevel->Enemies.empty() &&
        Game1::player->Health > 0)
      thankYou();
    CutScene::Update(time);
  }

  // She comes near.
  void beginCutscene() {
    if (Game1::Globals->QueenBee_State != 0) return;
    focusCameraOnTarget(Throne, 1);
    sendPlayer({928, 0, 1304}, facing::Up);
    Game1::player->completion = {this, &CS_QueenBee::queenTalk};
  }

 private:
  static constexpr Vector2 Throne{936, 1176};
  static constexpr int Talk = 150;

  void queenTalk() {
    Game1::player->Direction = facing::Up;
    says("Queen Bee: Save uzzz, brave knight! Those furry brutes are eating our houses!",
         &CS_QueenBee::startFight);
  }
  void startFight() {
    for (Enemy* furcoon : Game1::CurrentLevel->Enemies) furcoon->release(Game1::Next(1000));
    goPlayer();
  }
  void goPlayer() {
    releasePlayer();
    Game1::player->ClearPlayer();
    Game1::player->Direction = facing::Down;
  }

  // --- They are gone
  void thankYou() {
    Game1::Globals->QueenBee_State = 1;
    queen->listens(Talk);
    Player& raze = *Game1::player;
    raze.RemovePlayerControls = true;
    raze.Direction = facing::Up;
    tweener.tween(queen, 1)
        .to(queen->myX, raze.Position.X)
        .to(queen->myZ, raze.Position.Z - 100)
        .then(this, &CS_QueenBee::speakThank);
    focusCameraOnTarget(raze.PositionV2(), 1);
  }
  void speakThank() {
    says("Queen Bee: You've saved us from the dreaded Furcoons! Bzzzt! That was a royal bow.");
    says("Queen Bee: But they've already stolen <H>10 <H>Honeycombs, the sticky-fingered thieves!");
    says("Queen Bee: Bring the <H>10 <H>Honeycombs back to me, and your reward will be sweet!",
         &CS_QueenBee::returnToStartPos);
  }
  void returnToStartPos() {
    tweener.tween(queen, 2).to(queen->myX, Throne.X).to(queen->myZ, Throne.Y);
    goPlayer();
  }

  Puppet* queen = puppet("queenBee", {Throne.X, 0, Throne.Y});
};

SCENE(CS_QueenBee);

}  // namespace

SCENE_STEP(CS_QueenBee, beginCutscene);
