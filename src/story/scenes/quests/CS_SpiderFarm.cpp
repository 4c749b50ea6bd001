/*
 * Sets up the farm fields or the mill to match SpiderFarmer_State and moves that state on as the
 * player clears them. The constructor dresses the level once, and from then on Update watches for
 * the next turn: the player coming near the farmer, the last enemy gone, or the last chicken gone.
 * The cutscenes are chains of callbacks in which one step names the next. A chain takes the
 * player's controls at its start and gives them back through releasePlayer at its end, so a broken
 * link would leave her unable to move.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "core/world/FadeController.h"
#include "state/Globaler.h"

namespace {

// Spiders have taken over Farmer Conny's fields. Once they are gone, somebody has to carry his chickens home.
class CS_SpiderFarm final : public CutScene {
 public:
  CS_SpiderFarm() {
    // The flock is in one place at a time. At Rewarded (3) the mill keeps its chickens and the
    // fields lose theirs; at ChickensOut (4) it is the other way round.
    if (isInMill() ? state >= ChickensOut : state <= Rewarded)
      eachThing("ChickenPUG", [](LevelObject& chicken) { chicken.Alive = false; });
    if (isInMill()) return;
    if (state == Unknown) callFarmer();
    if (state <= Infested)
      infest();
    else
      tidyUp();
  }

  void Update(GameTime time) override {
    if (isInMill())
      countChickens();
    else
      watchFields();
    CutScene::Update(time);
  }

 private:
  // The order matters, because the constructor compares with <= and >=. A new state has to go
  // where those ranges still hold.
  enum States { Unknown, Infested, Cleared, Rewarded, ChickensOut };
  static constexpr Vector3 Lookout{1152, 0, 1500}, Paddock{704, 0, 1700};
  static constexpr int Conny = 67;                    // by his looks
  static constexpr int GreatWeb = 1;                  // what stops her there
  enum Growth { Egg = 3, LastEgg, Overgrowth = 10 };  // rows of what can be cut

  static bool isInMill() { return Game1::CurrentLevel->Name == "overworld-23x17-farm.tmx"; }

  // He has come to meet her, and will run home.
  void callFarmer() {
    farmer = puppet("npc68", {1184, 0, 951});
    eachThing("NPC_2", [this](LevelObject& person) {
      if (person.IDNumber != Conny) return;
      person.Alive = false;
      home = person.Position;
    });
  }

  // The eggs of the level's file only say where the sacs are.
  template <class Visit>
  static void eachEgg(Visit visit) {
    eachThing("CuttableGeneric", [&](LevelObject& egg) {
      // Rows 3 and 4 are taken. The egg itself goes and its place is handed to the visitor, so
      // infest can put a sac there and tidyUp, with an empty visitor, just clears it.
      if (egg.Row != Egg && egg.Row != LastEgg) return;
      egg.Alive = false;
      visit(egg.Position);
    });
  }
  static void showCows(bool there) {
    Level& level = *Game1::CurrentLevel;
    for (AnimTile* tile : level.Animations) {
      if (tile->name != "darklands/cow-34x26x2" && tile->name != "effects/shadow-26x6x1") continue;
      // Opacity and collision box change together, or an unseen cow would still block the way.
      tile->opacity = there ? 1 : 0;
      if (!tile->collidable) continue;
      if (there)
        level.makeSolid(*tile);
      else
        level.Coll_Anims.remove(tile->solidBox());
    }
  }
  static void infest() {
    Level& level = *Game1::CurrentLevel;
    showCows(false);
    // The sacs must come after this. Placed earlier, they would be removed too, since they are not
    // DropSpiders.
    level.Enemies.removeIf([](const Enemy* enemy) { return !enemy->is("DropSpider"); });
    for (Enemy* spider : level.Enemies) steps::DropSpider::startOnGround(*spider);
    eachEgg([&](Vector3 at) { level.placeEnemy("SpiderSac", at); });
  }
  static void tidyUp() {
    Level& level = *Game1::CurrentLevel;
    level.Enemies.removeIf([](const Enemy* enemy) { return enemy->is("DropSpider"); });
    level.Animations.removeIf([](const AnimTile* tile) { return tile->name.starts_with("darklands/web"); });
    // With &= a web that is already gone stays gone, and just the one numbered GreatWeb is taken
    // away.
    eachThing("CollisionRect", [](LevelObject& web) { web.Alive &= web.IDNumber != GreatWeb; });
    eachEgg([](Vector3) {});
    eachThing("CuttableGeneric", [](LevelObject& plant) {
      if (plant.Row == Overgrowth) plant.Alive = false;
    });
  }

  // --- In the mill
  void countChickens() {
    // Setting ChickensOut below closes this check again, so the farmer speaks once and not at each
    // update.
    if (state != Cleared && state != Rewarded) return;
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("ChickenPUG")) return;
    state = ChickensOut;
    says(
        "Farmer Conny: (through the door) That's everybody who wanted out! Now I can get back to work. After "
        "a nap.");
  }

  // --- In the fields
  void watchFields() {
    const Vector2 at = Game1::player->PositionV2();
    // The state stays Unknown until hideFarmer, several steps later. Without inited the scene
    // would start over at each update while she stands in the area.
    if (!inited && state == Unknown && Rectangle{676, 832, 1024, 1328}.Contains(toInt(at.X), toInt(at.Y)))
      startCutscene();
    const bool isHere = Game1::player->Health > 0 && !Game1::FadeOut;
    // Falling together with the last spider, or leaving the level, does not count as a win.
    // Cleared is set at once so that this runs a single time.
    if (state != Infested || !isHere || !Game1::CurrentLevel->Enemies.empty()) return;
    state = Cleared;
    Game1::Gui->HideHud = Game1::player->RemovePlayerControls = true;
    after(1, &CS_SpiderFarm::fadeOut);
  }
  void fadeOut() {
    Game1::fadeController->flashScreen(Color::Black, {this, &CS_SpiderFarm::bringCowsHome}, 0, 1, 1);
  }
  void bringCowsHome() {
    tidyUp();
    // Needed because infest hid the cows during this same visit. On a later visit the constructor
    // calls tidyUp alone, as nothing has hidden them.
    showCows(true);
    Game1::player->Position = Lookout;
    sendHorseOff(Lookout);
    Game1::player->lookAt(Paddock);
    narrates(12, "Grandpa: At last the farm was clear of spiders.", &CS_SpiderFarm::fadeIn);
  }
  void fadeIn() {
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 0, 1);
    releasePlayer();
  }
  void startCutscene() {
    inited = true;
    Game1::Gui->HideHud = Game1::player->RemovePlayerControls = true;
    Game1::player->lookAt(farmer->getPosition());
    farmer->turnToPlayer();
    says("Farmer Conny: Hey! You there, with the sword! Help!", &CS_SpiderFarm::lookForHim);
  }
  void lookForHim() { focusCameraOnTarget({1184, 908}, 2, {this, &CS_SpiderFarm::talkFarmer}); }
  void talkFarmer() {
    says(
        "Farmer Conny: My crops are crawling with spiders! One of them's wearing my hat! Please, do "
        "something!",
        &CS_SpiderFarm::hideFarmer);
  }
  void hideFarmer() {
    // From here a reload no longer brings the farmer out to call, and watchFields begins to wait
    // for the enemies to run out.
    state = Infested;
    farmer->play("runUp");
    tweener.tween(farmer, 1)
        .to(farmer->myX, home.X)
        .to(farmer->myZ, home.Z)
        .then(this, &CS_SpiderFarm::goPlayer);
  }
  void goPlayer() {
    farmer->play("hide");
    // callFarmer took the level's own person away, so one is put back where the puppet's run
    // ended.
    placePerson(Conny, 109, home);
    releasePlayer();
  }

  // A reference into the globals, so an assignment to state is at once a change of the story's
  // progress.
  int& state = Game1::Globals->SpiderFarmer_State;
  Puppet* farmer = nullptr;
  // Used as it stands if the level has no person numbered 67; otherwise callFarmer overwrites it.
  Vector3 home{1184, 0, 831};
  bool inited = false;  // he has called her
};

SCENE(CS_SpiderFarm);

}  // namespace
