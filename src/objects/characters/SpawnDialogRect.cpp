/*
 * Starts scenes and lines that belong to a place or a tally rather than to a person. On each
 * Update a SpawnDialogRect tests whether she is inside its rectangle, then lets begin pick what
 * happens from the level's name; outside the telescope's level, a true answer uses the place up.
 * HintHandler instead watches the coin count and lets a tweener wait before its reminder runs.
 * Both end by setting Alive to false.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/ui/TelescopeSky.h"
#include "core/world/Level.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

// A place where something begins once she walks into it.
class SpawnDialogRect final : public LevelObject {
 public:
  explicit SpawnDialogRect(Vector3 at) : LevelObject("SpawnDialogRect", at, false) {
    Size = {128, 0, 64};
    TwoDimentional = true;
  }

  void Update(GameTime) override {
    Player& player = *Game1::player;
    const Vector2 at = player.PositionV2();
    const bool hops = player.HorseJumpState != 0;  // onto her horse or off it
    const bool isBusy =
        hops || player.RemovePlayerControls || player.StopUpdating;  // or still in the balloon
    // Her single point counts, not her box, so merely brushing the edge starts nothing.
    if (!Alive || player.Health < 1 || isBusy || !GetRectangle().Contains(toInt(at.X), toInt(at.Y))) return;
    const Animations doing = player.CurrentAnimation;
    if (doing == Animations::Run_Down || doing == Animations::Run_Side || doing == Animations::Run_Up)
      player.Frame = 0;
    // The telescope does not use its place up: this returns before Alive is cleared, so she can
    // look again.
    if (Game1::LevelName == "overworld-21x17-wizHouse.tmx") return lookThroughTelescope(player);
    if (!begin()) return;
    Alive = false;
    remember(*this);
  }

 private:
  static void lookThroughTelescope(Player& player) {
    if (player.Direction != facing::Left && player.Direction != facing::Up) return;
    if (player.uses(player.ShowOpenButton)) Game1::Gui->HideHud = Game1::Telescoper->SkyView = true;
  }

  // False if the scene does not play or is not ready for it: then the place waits for another time.
  bool begin() const {
    // The first row that fits is the only one tried, even if its step returns false. So the row
    // with x 752 must stand before the other one for jungles-23x21: a place at 752 calls for help,
    // and one at another x falls to the row with -1, which accepts every position.
    static constexpr struct {
      std::string_view level;
      const SceneStep& step;
      int x = -1;
    } Steps[] = {{"overworld-20x20-festival.tmx", steps::CS_Festival::enterFestival},
                 {"overworld-22x20.tmx", steps::CS_BridgeTroll::goTroll},
                 {"jungles-24x20.tmx", steps::CS_Revaze::goTurtle},
                 {"jungles-23x21.tmx", steps::CS_Fisherman::callForHelp, 752},
                 {"jungles-23x21.tmx", steps::CS_Fisherman::cameToHelp},
                 {"jungles-24x21.tmx", steps::CS_RevazeBarrier::goPirates},
                 {"revaze-1.tmx", steps::CS_RevazeMiniBoss::initScene},
                 {"overworld-16x20.tmx", steps::CS_CanyonEntrance::goOwl},
                 {"overworld-18x18.tmx", steps::CS_LabyrinthEntrance::startScene},
                 {"overworld-16x16.tmx", steps::CS_CastleEntrance::walkUp},
                 {"overworld-22x17.tmx", steps::CS_BridgeConstruction::completed},
                 {"overworld-19x17.tmx", steps::CS_QueenBee::beginCutscene},
                 {"overworld-20x19.tmx", steps::CS_ForceBalloonWiz::moveCam},
                 {"overworld-16x17.tmx", steps::CS_LabSlime::talkAboutSlime},
                 {"jungles-25x19.tmx", steps::CS_UFO::goUfo}};
    const std::string& level = Game1::CurrentLevel->Name;
    if (level == "overworld-23x18.tmx") {
      if (Game1::player->ghostTimer > 0) return false;  // they greet the living
      Game1::Dialoger->AddLine("Ghost: A living soul to hear our song!");
      Game1::Dialoger->AddLine("Ghost: Sing along with us, Miss Knight!");
      return true;
    }
    for (const auto& row : Steps)
      if (row.level == level && (row.x < 0 || row.x == toInt(Position.X))) return row.step();
    return false;
  }
};

OBJECT_KIND(SpawnDialogRect);

// Reminds her of the Mayor when she has won enough coins at the festival.
class HintHandler final : public LevelObject {
 public:
  explicit HintHandler(Vector3 at) : LevelObject("HintHandler", at, false) {}

  void Update(GameTime time) override {
    // Must run before the early return below, since Row is already 1 while the delay counts down;
    // placed after it, remind would never be called.
    tweener.Update(time.seconds);
    Player& player = *Game1::player;
    if (Row || Game1::LevelName != "overworld-20x20-festival.tmx" || player.Count_MinotaurCoins < 5 ||
        player.CurrentAnimation == Animations::GetItem)
      return;
    Row = 1;  // once
    // She has to stand still during the delay, too.
    player.RemovePlayerControls = true;
    tweener.after(1).then(this, &HintHandler::remind);
  }

 private:
  void remind() {
    // If no scene plays, the controls taken in Update are given back here.
    if (!steps::CS_Festival::MayorReminder()) Game1::player->RemovePlayerControls = false;
    Alive = false;
    Game1::Globals->Hint_Levels.push_back(Game1::LevelName);
  }
};

OBJECT_KIND(HintHandler);

}  // namespace
