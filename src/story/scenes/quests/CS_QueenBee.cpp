#include <algorithm>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "state/Globaler.h"

namespace {

// Furcoons are after the honey, and the queen of the bees is too royal to sting them herself.
class CS_QueenBee final : public CutScene {
 public:
  CS_QueenBee() {
    queen->play("idle");
    queen->Size.Y = 8;  // nobody walks under her
    queen->collide = true;
    // Nor between her and her doorstep, where she would hide them.
    Game1::CurrentLevel->place("CollisionRect", {Throne.X - 52, 0, 1100}).Size = {26, 0, 28};
    if (Game1::Globals->QueenBee_State == 0) {
      atHive([](Enemy& furcoon, LevelObject&) { furcoon.Hold(); });
    } else {
      Game1::CurrentLevel->Enemies.clear();
      queen->listens(Talk);
    }
  }

  void Update(GameTime time) override {
    if (Game1::Globals->QueenBee_State == 0) {
      // Whoever shoots at them from afar is called at once.
      atHive([this](Enemy& furcoon, LevelObject& place) {
        if (furcoon.DamageTimer <= 0 || Game1::player->RemovePlayerControls) return;
        place.Alive = false;
        remember(place);
        beginCutscene();
      });
      if (hasWon()) thankYou();
    }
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
  static constexpr float Height = 44;      // over her shadow
  static constexpr float BeforeAll = 999;  // she is seen before all that stands there

  // Until the queen has called, which she does only once, those beyond the place of her call wait for it.
  template <class Change>
  static void atHive(Change change) {
    eachThing("SpawnDialogRect", [&](LevelObject& place) {
      for (Enemy* furcoon : Game1::CurrentLevel->Enemies)
        if (furcoon->Position.Z < place.Position.Z) change(*furcoon, place);
    });
  }

  void queenTalk() {
    queen->play("pleads");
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
    constexpr float Above = 100, Saddle = 60, Below = 120, TopEdge = 144, Words = 220;
    Game1::Globals->QueenBee_State = 1;
    Player& raze = *Game1::player;
    const float overHer = Above + (raze.RidingHorse ? Saddle : 0);
    const float above = std::min(raze.Position.Z - overHer, float(mapHeight) - Words);
    const bool isAbove = above > TopEdge;
    keepPlayer();
    raze.Direction = isAbove ? facing::Up : facing::Down;
    queen->inTheAir = BeforeAll;
    queen->collide = false;
    queen->play("idle");
    tweener.tween(queen, 1)
        .to(queen->myX, std::clamp(raze.Position.X, 88.f, 2 * mapCenter.X - 88))
        .to(queen->myZ, isAbove ? above : raze.Position.Z + Below + Height)
        .then(this, &CS_QueenBee::speakThank);
    focusCameraOnTarget(raze.PositionV2(), 1);
  }
  void speakThank() {
    queen->play("bow", "idle");
    says("Queen Bee: You've saved us from the dreaded Furcoons! Bzzzt! That was a royal bow.");
    says("Queen Bee: But they've already stolen <H>10 <H>Honeycombs, the sticky-fingered thieves!");
    says("Queen Bee: Bring the <H>10 <H>Honeycombs back to me, and your reward will be sweet!",
         &CS_QueenBee::returnToStartPos);
  }
  void returnToStartPos() {
    tweener.tween(queen, 2)
        .to(queen->myX, Throne.X)
        .to(queen->myZ, Throne.Y + Height)
        .then(this, &CS_QueenBee::settles);
    goPlayer();
  }
  void settles() {
    if (queen->GetRectangle().Intersects(Game1::player->GetRectangle()))
      return after(0.2f, &CS_QueenBee::settles);
    queen->inTheAir = 0;
    queen->listens(Talk);
  }

  Puppet* queen = puppet("queenBee", {Throne.X, Height, Throne.Y + Height});
};

SCENE(CS_QueenBee);

}  // namespace

SCENE_STEP(CS_QueenBee, beginCutscene);
