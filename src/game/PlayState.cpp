/*
 * Advances the game in play by one update and decides who may move in it. Update sets the view
 * rectangles, then gives the update to a single branch: game over, pause menu, alchemy, telescope
 * or the world; interface, sound, fades and camera controller follow whichever branch ran.
 * updateWorld takes the scene, the player, the things and the enemies in that order and the camera
 * last, so that it follows where she stands now. Player, shots and enemies ask for themselves
 * about talk and camera trips, since their exceptions differ.
 */
#include "game/PlayState.h"

#include <algorithm>

#include "core/effects/Particle.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/GUI.h"
#include "core/ui/PauseScreen.h"
#include "core/ui/TelescopeSky.h"
#include "core/ui/TradePopup.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/CameraController.h"
#include "core/world/ControllerShake.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/Host.h"
#include "framework/Input.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/PermaListItem.h"
#include "state/SoundControl.h"

bool GameState_Playing::cameraIsAway() { return Game1::CamController->Running; }

// She can only watch, and cannot defend herself.
bool GameState_Playing::sceneLeadsHer() {
  const Player& player = *Game1::player;
  const CutScene* scene = Game1::CutSceneController;
  // A scene alone is not enough: it must also have focusCam set or hide the interface, and her
  // controls must be gone. A scene beside which she can still move leaves the enemies free to act.
  return scene && (scene->focusCam || Game1::Gui->HideHud) &&
         (player.RemovePlayerControls || player.StopUpdating);
}

// Width and Height count cells of 64 units. With a width of 20 and a margin of 16, X may run from
// -16 to 1296. The height above the ground, Y, does not matter.
bool GameState_Playing::isOutside(Vector3 at, float margin) {
  const Level& level = *Game1::CurrentLevel;
  return at.X < -margin || at.Z < -margin || at.X > level.Width * 64 + margin ||
         at.Z > level.Height * 64 + margin;
}

GameState_Playing& GameState_Playing::GetInstance() {
  static GameState_Playing state;
  return state;
}

void GameState_Playing::Reset() {
  // The old screen goes to Lifetime first, as the pointer to it is overwritten next.
  Lifetime::retire(Game1::Pauser);
  Game1::Pauser = new PauseScreen;
}

void GameState_Playing::Update(GameTime time) {
  constexpr int W = Game1::ScreenWidth, H = Game1::ScreenHeight;
  Game1::killInteractButtons = false;
  Vector2 view = Game1::Camera->finalPosition;
  // The camera moves later in the update, so both rectangles show the view as it was left before.
  // CamRect reaches 72 further on all four sides, hence the 144; updateParticles tests against it.
  Game1::CamRect0 = {toInt(view.X) - W / 2, toInt(view.Y) - H / 2, W, H};
  Game1::CamRect = {toInt(view.X) - 72 - W / 2, toInt(view.Y) - 72 - H / 2, W + 144, H + 144};
  // These run before the branch is chosen, so clocks, music volume and play time go on in menus
  // and at game over too.
  runClocks(time.ms);
  setMusicLevel();
  countPlayTime(time.ms);

  // The order is a ranking: where two conditions hold, the upper one takes the update and the
  // other has to wait.
  if (Game1::GameOver)
    updateGameOver(time);
  else if (Game1::Pauser->IsPaused)
    Game1::Pauser->Update(time);
  else if (Game1::Alchemyer->IsOpen)
    Game1::Alchemyer->Update(time);
  else if (Game1::Telescoper->SkyView)
    Game1::Telescoper->Update(time);
  else
    updateWorld(time);

  Game1::Gui->Update(time);
  Game1::SControl->Update(time);
  Game1::SControl2->Update(time);
  Game1::fadeController->Update(time);
  Game1::CamController->Update(time);
  Game1::ControllerShaker->Update(time);
}

void GameState_Playing::updateGameOver(GameTime time) {
  Player& player = *Game1::player;
  Vector2 target = Game1::GameOverCamPosition;
  // During a camera trip particles, player, flower and narrator stand still here, and the change
  // of GameOver_Alpha waits with them.
  if (cameraIsAway()) {
    Game1::Camera->OverridePosition(Game1::CamController->CameraPosition, 0.105f);
    target = player.PositionV2() + player.CamOffset;
  } else {
    Game1::Particles.walk([&](const Ref<Particle>& particle) {
      if (!particle->playsAtGameOver()) return true;
      particle->Update(time);
      return particle->Alive;
    });
    player.Update(time);
    if (Game1::rflower->Alive) Game1::rflower->Update(time);
    // In steps of 0.005 the alpha needs about 140 updates to reach 0.7. Once DeathRegening is set
    // it falls at the same pace, but only while her Frame is 15 or lower.
    if (!player.DeathRegening) {
      if (Game1::GameOver_Alpha < 0.7f) Game1::GameOver_Alpha += 0.005f;
    } else if (player.Frame <= 15 && Game1::GameOver_Alpha > 0) {
      Game1::GameOver_Alpha -= 0.005f;
    }
    Game1::Narrator->Update(time);
  }
  Game1::Camera->Update(target);
}

void GameState_Playing::updateWorld(GameTime time) {
  // This changes TimeDelta, by which turnTiles multiplies, so it goes first.
  rampSlowMotion(time.ms);
  turnTiles(time.ms);
  restockFish(time.ms);
  if (Game1::TradingPopup->IsOpen) Game1::TradingPopup->Update(time);
  moveWater();
  rain();
  openPause();
  if (Game1::Pauser->IsPaused) return;  // else a door, a scene or her death could begin behind the menu
  updateScene(time);
  updatePlayer(time);
  updateThings(time);
  updateEnemies(time);
  Game1::Narrator->Update(time);
  Game1::Dialoger->Update(time);
  updateCamera();
}

void GameState_Playing::openPause() {
  const Player& player = *Game1::player;
  const std::string& level = Game1::LevelName;
  // The first update only: Start counts as pressed in every update of its frame, and would close again what
  // it has just opened.
  if (GameHost::currentGameLoopItr != 0) return;
  if (Game1::FadeAlpha >= 1 || Game1::TradingPopup->IsOpen || Game1::killInteractButtons || cameraIsAway() ||
      Game1::isEditing() || level == "credits.tmx" || player.CurrentAnimation == Animations::DrinkPotion)
    return;
  // Without allPages the menu still opens, but PressedPause is told so and the jump to the map
  // page is left out.
  bool allPages = level != "intro.tmx" && level != "end.tmx" && !Dialoguer::somebodySpeaks() &&
                  !player.RemovePlayerControls;
  if (!Input::P_Button_Pressed()) return;
  Game1::Pauser->PressedPause(!allPages);
  if (allPages) Game1::Pauser->MenuOptionInt = PauseScreen::Map;
}

// Pause, alchemy and telescope are asked in the same ranking as in Update, so the controls shown
// belong to the screen that is being updated.
TouchController::Shown GameState_Playing::touchControls() const {
  if (const PauseScreen& pause = *Game1::Pauser; pause.IsPaused) {
    // These two count before MenuOptionInt, whatever page it names.
    if (pause.OnlySettings || pause.ShowTeleportMap) return TouchController::LonePage;
    const bool picks =
        pause.MenuOptionInt == PauseScreen::Equipment || pause.MenuOptionInt == PauseScreen::Map;
    return picks ? TouchController::PickPages : TouchController::Pages;
  }
  if (Game1::Alchemyer->IsOpen)
    return Game1::Alchemyer->ingredients.empty() ? TouchController::Counter : TouchController::Pot;
  if (Game1::Telescoper->SkyView) return TouchController::Sky;
  if (Game1::TradingPopup->IsOpen) return TouchController::Trade;
  if (Game1::LevelName == "credits.tmx") return TouchController::Credits;
  if (!Dialoguer::somebodySpeaks()) {
    const bool watches = sceneLeadsHer() && !Game1::player->hasInstrumentOut();  // in a lesson she plays
    return watches ? TouchController::Talk : TouchController::Everything;
  }
  const auto& told = Game1::Narrator->DLines;
  // The narrator's line is preferred. Without one, the somebodySpeaks check above is what vouches
  // for a first line at the Dialoger.
  const DialogueLine& line = told.empty() ? Game1::Dialoger->DLines[0] : told[0];
  if (!line.questions.empty()) return TouchController::Question;
  const bool isInCorner = !told.empty() && (line.clockPosition == 4 || line.clockPosition == 5);
  return isInCorner ? TouchController::Aside : TouchController::Talk;
}

void GameState_Playing::updateScene(GameTime time) {
  CutScene* scene = Game1::CutSceneController;
  if (!scene) return;
  scene->Update(time);
  if (Game1::shouldReloadCutSceneController) return;
  // The comparison spares a scene that was put in place while the old one updated; otherwise the
  // new one would be cleared before its first update.
  if (!scene->Running && Game1::CutSceneController == scene) Game1::CutSceneController = nullptr;
}

void GameState_Playing::updatePlayer(GameTime time) {
  Player& player = *Game1::player;
  player.breath.Update(time.ms, player.Position);
  // isHeld is the stricter stop, as it leaves out comeToRest too. A camera trip stops her but
  // still lets her come to rest.
  const bool isHeld = player.StopUpdating || Game1::TradingPopup->IsOpen || Game1::isEditing();
  const bool stops = isHeld || cameraIsAway();
  // Talk holds her as well, except during GetItem or on the way to a target, both of which need
  // player.Update to go on.
  if (!stops && (!Dialoguer::somebodySpeaks() || player.CurrentAnimation == Animations::GetItem ||
                 player.MoveToTarget)) {
    player.Update(time);
    return;
  }
  player.idleTimer = player.DamageHeight = 0;
  if (!isHeld) player.comeToRest(time);
  // What remains for the else branch is talk alone, without a hold or a camera trip.
  if (stops) {
    player.LaserUpdate(time);
  } else {
    player.touchCameraRegions();  // the camera keeps to the place where she stands
    player.stayGhostForTalk();
  }
}

void GameState_Playing::updateThings(GameTime time) {
  Level& level = *Game1::CurrentLevel;
  for (Puppet* puppet : Game1::LOPuppets) puppet->Update(time);
  level.Animations.walk([&](AnimTile* tile) {
    tile->Update(time);
    return tile->Alive;
  });
  for (Light* light : level.Lights) light->Update(time);
  updateParticles(time);
  updateProjectiles(time);
  level.LevelObjects.walk([&](LevelObject* thing) {
    // While the object editor is debugging, just these two kinds move. The others are still asked
    // whether they are alive.
    if (!Game1::objectEditor.debugging || thing->is("Emitor") || thing->is("SpinningOrbs"))
      thing->Update(time);
    return thing->Alive;
  });
}

void GameState_Playing::updateParticles(GameTime time) {
  Game1::Particles.walk([&](const Ref<Particle>& particle) {
    particle->Update(time);
    // Height lifts the picture: a particle at Z 300 and Y 40 is seen at 260.
    Point seen{toInt(particle->Position.X), toInt(particle->Position.Z) - toInt(particle->Position.Y)};
    if (!particle->livesOffScreen() && !Game1::CamRect.Contains(seen)) particle->Alive = false;
    return particle->Alive;
  });
}

void GameState_Playing::updateProjectiles(GameTime time) {
  bool frozen = Dialoguer::somebodySpeaks() || cameraIsAway();
  Game1::Projectiles.walk([&](const Ref<Projectile>& shot) {
    // A shot that is held stays in the list untouched, without the tests for edge and alpha below.
    if (frozen && !shot->fliesDuringTalk()) return true;
    shot->Update(time);
    if (shot->diesOutside(frozen) && (isOutside(shot->Position, 16) || shot->Alpha < 0)) shot->Alive = false;
    return shot->Alive;
  });
}

void GameState_Playing::updateEnemies(GameTime time) {
  Level& level = *Game1::CurrentLevel;
  const Player& player = *Game1::player;
  for (Enemy* enemy : level.Enemies) enemy->appear(time.ms);
  const bool isSong = player.SongTimer > 0;
  // A song outranks talk: isTalk is then false, and even an enemy that fights during talk stays
  // still.
  const bool isTalk = !isSong && (Dialoguer::somebodySpeaks() || Game1::TradingPopup->IsOpen);
  level.enemiesWait = isSong || isTalk || cameraIsAway() || Game1::isEditing() ||
                      player.CurrentAnimation == Animations::GetItem;
  if (level.enemiesWait) {
    for (Enemy* enemy : level.Enemies) {
      enemy->DamageHeight = 0;  // nobody stays white
      if (isTalk && enemy->fightsDuringTalk()) enemy->Update(time);
    }
    return;
  }
  const bool wait = sceneLeadsHer();
  level.sortCrowd();
  level.Enemies.walk([&](Enemy* enemy) {
    // An enemy without health is updated even while a scene leads, so that its death is not held
    // up.
    if (!wait || enemy->Health <= 0 || enemy->actsInScenes())
      enemy->Update(time);
    else
      enemy->DamageHeight = 0;
    // An enemy this far out counts as dead and passes through the same bookkeeping as a beaten
    // one.
    if (isOutside(enemy->Position, 64)) enemy->Alive = false;
    if (enemy->Alive) return true;
    // The entry holds where the enemy started, not where it died, since that place varies.
    // SaveStuff writes the list into the save.
    if (enemy->DieOnce && !Game1::EDITING_MODE)
      Game1::Perma_Enemies.push_back({level.Name, enemy->Name, enemy->StartPosition, 0});
    // A reference into Globals, so the count is saved with them. It stops at 1000: 999 becomes
    // 1000, and 1000 stays.
    int& defeated = Game1::Globals->achieve_totalEnemiesDefeated;
    defeated = std::min(defeated + 1, 1000);
    Game1::Achievementer->AchieveStat("STAT_ENEMIES_DEFEATED", defeated);
    return false;
  });
  level.scatterCrowd();
}

void GameState_Playing::updateCamera() {
  Camera2D& camera = *Game1::Camera;
  Game1::CamOverride& hold = Game1::camOverrider;
  // An override holds for one update, as doit is cleared at the end; whoever wants to keep the
  // camera must set it again. A zoom of 1 means that the zoom is left alone.
  if (hold.doit) {
    camera.OverridePosition(hold.position, hold.poc);
    if (hold.zoom != 1) camera.OverrideZoom(hold.zoom, hold.roc);
  }
  if (cameraIsAway()) camera.OverridePosition(Game1::CamController->CameraPosition, 0.105f);
  Vector2 target = Game1::player->PositionV2();
  if (!Game1::StaticCamera) target += Game1::player->CamOffset;
  // The genie's chamber is shown whole until he is beaten.
  if (Game1::LevelName == "temple-genieBoss.tmx" && !Game1::CurrentLevel->Enemies.empty())
    target.Y = std::min(target.Y, 672.f);
  if (Game1::TradingPopup->IsOpen) camera.CoverFromBelow(TradePopup::Height);
  camera.Update(target);
  hold.doit = false;
}
