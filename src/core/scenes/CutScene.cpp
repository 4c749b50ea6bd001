/*
 * Gives scripted scenes their tools for camera, player, light, text and puppets. Much of it is
 * started here and finished later by the scene's tweener, which Update() drives, so a puppet or
 * light handed to a tween must outlive it. A scene either hides the player and lets a puppet stand
 * in, from removeControlFromPlayer() to giveControlToPlayer(), or steers the player herself, from
 * leadPlayer() or sendPlayer() to releasePlayer(). The camera is held as long as focusCam is set.
 */
#include "core/scenes/CutScene.h"

#include <cmath>
#include <cstdlib>
#include <utility>

#include "core/effects/Bursts.h"
#include "core/effects/Lights.h"
#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/Log.h"
#include "state/Globaler.h"

// Needs a current level. A tile is 64 units wide, so half of it per tile gives the middle: 20
// tiles across put it at X 640.
CutScene::CutScene()
    : mapHeight(Game1::CurrentLevel->Height * 64),
      mapCenter(Game1::CurrentLevel->Width * 32, Game1::CurrentLevel->Height * 32) {}

// Scenes run at full speed while the world is slow.
void CutScene::Update(GameTime time) {
  // The tweens go first: the camera then gets this update's CameraPosition, and a step that has
  // just cleared focusCam is obeyed at once.
  tweener.Update(time.seconds);
  if (focusCam) overrideCamera(CameraPosition, 1);
  puppets.walk([&](Puppet* puppet) {
    puppet->Update(time);
    return puppet->Alive;
  });
}

void CutScene::Draw(SpriteBatch& batch) {
  for (Puppet* puppet : puppets) puppet->Draw(batch);
}

Puppet* CutScene::puppet(std::string_view name, Vector3 at) {
  Puppet* made = Lifetime::make<Puppet>(name, at);
  puppets.add(made);
  return made;
}

void CutScene::posePlayer(int column, int row) {
  Game1::player->PuppetMode = true;
  Game1::player->PuppetFrame = column;
  Game1::player->PuppetRow = row;
}

void CutScene::hidePlayer() {
  Game1::player->layDownLoad();
  Game1::player->stopHaunting();
  Game1::player->closeShields();
  Game1::player->EnteringDoor = false;
  // She stays unseen and frozen until handOver() clears both flags.
  Game1::player->StopDrawing = Game1::player->StopUpdating = true;
  Game1::Gui->HideHud = true;
  Game1::Gui->HudOpacity = 0;
}

void CutScene::flashWhite(float seconds, float strength) {
  Game1::fadeController->flashScreen(Color::White, {}, 0, strength, seconds, true, 1);
}

void CutScene::sleeps(Vector3 at, float size) {
  // Starts 1.3 seconds apart in a rise of 4 seconds spread the three letters along the way.
  for (const float delay : {0.f, 1.3f, 2.6f}) {
    Puppet* mark = puppet("Z", at);
    sleepMarks.add(mark);
    mark->play("idle");
    // Has to follow play(), which sets Scale to 4.
    mark->Scale = size;
    mark->Alpha = 6;  // it only fades at the very end
    tweener.tween(mark, 4, delay)
        .to(mark->myX, at.X + 120)
        .to(mark->myY, at.Y + 100)
        .to(mark->Scale, 10)
        .to(mark->Alpha, 0)
        .forever();
  }
}

void CutScene::wakes() {
  for (Puppet* mark : sleepMarks) mark->Alive = false;
}

// The darkness is switched on at full transparency and then deepens to 0.55, so that the level
// does not turn dark at a stroke.
Light& CutScene::duskFalls(Vector2 middle, float seconds) {
  Game1::Dark_Level = 1;
  Game1::Darkness_Alpha = 0;
  tweener.after(seconds).to(Game1::Darkness_Alpha, 0.55f);
  return shine("even-16x16", middle, 26, Color(110, 70, 255), 120);
}

Light& CutScene::shine(std::string_view sheet, Vector2 middle, float opacity, Color colour, float scale) {
  Light& light = Game1::CurrentLevel->placeLight(sheet, middle);
  // Half of the picture's size at scale 4: a sheet 16 wide moves 32 to the left.
  light.position -= Vector2(light.width, light.height) * 2;
  light.opacity = opacity;
  light.colour = colour;
  light.scale = light.scaleY = scale;
  // Remembered so that dayReturns() can fade it out together with the darkness.
  nightLights.add(&light);
  return light;
}

void CutScene::dayReturns() {
  for (Light* light : nightLights) tweener.after(1).to(light->opacity, 0);
  // Dark_Level goes back to 0 when the fade has ended; earlier, the rest of the darkness would
  // vanish in one step.
  tweener.after(1).to(Game1::Darkness_Alpha, 0).then(this, [] { Game1::Dark_Level = 0; });
}

Light* CutScene::lightAt(float x) {
  Light* found = nullptr;
  // X must match exactly. If several lights share it, the last in the list is the answer.
  for (Light* light : Game1::CurrentLevel->Lights)
    if (light->position.X == x) found = light;
  return found;
}

LevelObject& CutScene::placePerson(int looks, int talk, Vector3 at) {
  LevelObject& person = Game1::CurrentLevel->place("NPC_2", at);
  // place() knows neither looks nor talk, so both are filled in before Init() runs.
  person.IDNumber = looks;
  Level::set(person, "NPC2talkP1", std::to_string(talk));
  person.Init();
  return person;
}

void CutScene::pose(LevelObject& person, Poses pose) {
  Level::set(person, "NPC2wayPointAction1", std::to_string(pose));
}

void CutScene::turnPerson(LevelObject& person, Vector3 towards) {
  const Vector3 way = towards - person.Position;
  // The longer way decides. X 30 and Z -50 give Away; a tie goes by Z, and no distance at all
  // gives Away as well.
  if (std::abs(way.X) > std::abs(way.Z))
    pose(person, way.X > 0 ? ToTheRight : ToTheLeft);
  else
    pose(person, way.Z > 0 ? Ahead : Away);
}

void CutScene::placeChest(Vector3 at, int contents, bool isOpen) {
  LevelObject& chest = Game1::CurrentLevel->place("Chest", at);
  chest.IDNumber = contents;
  chest.Init();
  if (isOpen) chest.Frame = 7;
}

void CutScene::setWalls(bool up) {
  eachThing("RaisingWall", [&](LevelObject& wall) { setRaised(wall, up); });
}

void CutScene::parkCameraRegions(bool park) {
  // The shift is relative, so each call with true needs exactly one with false. Parking twice
  // would leave the regions 2000 off after one return.
  eachThing("CameraOverrider", [&](LevelObject& region) { region.Position.X += park ? 2000 : -2000; });
}

void CutScene::runsOut(Puppet& person, float end, float seconds) {
  constexpr float Further = 60, Fading = 0.3f;  // it is still too light for a head when the feet are there
  person.play("runDown");
  person.passesDoor = true;
  // The walk aims 60 beyond the door, and the fade takes its last 0.3 seconds: with seconds at 1
  // it begins at 0.7. A time below 0.3 would make that delay negative. The person must live until
  // the end, since the last step still calls play() on them.
  tweener.tween(&person, seconds).to(person.myZ, end + Further);
  tweener.tween(&person, Fading, seconds - Fading).to(person.Alpha, 0).then(&person, [&person] {
    person.play("hide");
  });
}

bool CutScene::isSheIn(Rectangle area) {
  // Height does not matter: X and Z are compared with the area's X and Y.
  const Vector3 at = Game1::player->Position;
  return area.Contains(toInt(at.X), toInt(at.Z));
}

bool CutScene::hasWon() {
  // She must be alive herself. A level without enemies counts as won.
  bool isOver = Game1::player->Health > 0;
  for (const Enemy* enemy : Game1::CurrentLevel->Enemies) isOver &= enemy->Health <= 0;
  return isOver;
}

void CutScene::keepPlayer() {
  Player& player = *Game1::player;
  player.RemovePlayerControls = true;
  // FadeOut is cleared just when a door was taking her away, so that a fade begun for another
  // reason goes on.
  if (player.EnteringDoor) player.EnteringDoor = Game1::FadeOut = false;
}

void CutScene::leadPlayer(Vector3 to, int endDirection) {
  Player& player = *Game1::player;
  player.layDownLoad();
  player.stopHaunting();
  player.RemovePlayerControls = true;
  player.EnteringDoor = false;
  player.EnteringDoorAmount = 0;
  // The walk takes time. Scenes wait for its end with awaitsHer(), which tries the step again
  // every 0.1 seconds.
  player.MoveToPosition(to, endDirection);
  sendHorseOff(to);
}

bool CutScene::isOnHerWay() { return Game1::player->MoveToTarget; }

void CutScene::keepHorseOff(Vector2 middle, Vector3 place, float reach) {
  Globaler& progress = *Game1::Globals;
  const float away = Vector2::Distance(lying(progress.HorsePosition), middle);
  // Nothing changes unless the horse was left in this very level and nearer to the middle than
  // reach.
  if (progress.HorseLevelName == Game1::LevelName && away < reach) progress.HorsePosition = place;
}

void CutScene::sendPlayer(Vector3 to, int endDirection) {
  Game1::Gui->HideHud = true;
  leadPlayer(to, endDirection);
}

void CutScene::releasePlayer() {
  Player& player = *Game1::player;
  Game1::Gui->HideHud = focusCam = player.RemovePlayerControls = false;
  centreView();
}

void CutScene::centreView() {
  Game1::player->HasMoved = false;
  Game1::player->CamOffset = {};
}

void CutScene::strike(Puppet& victim) {
  flashWhite();
  // The sparks ask for the victim's position as they fly, so the puppet must outlast all the
  // repeats.
  tweener.after(0.01f).repeat(6).begins(this, [&victim] {
    const Vector3 away = Game1::GetRandomVelocity(10, 10, 0, 0);
    // About six sparks in ten are large.
    const float size = Game1::Next(10) < 6 ? 4 : 2;
    spawn<P_BasicRect>(victim.getPosition(), away, Vector3{size, size, size}, Color::White, 1.f);
  });
}

void CutScene::overrideCamera(Vector2 at, float rate) {
  Game1::camOverrider = {.doit = true, .position = at, .zoom = 1, .poc = rate};
}

void CutScene::snapCamera(Vector2 at) {
  Game1::Camera->OverridePosition(at, 1);
  Game1::Camera->Update(at);
}

void CutScene::focusCameraOnTarget(Vector2 at, float seconds, Action then) {
  Logger::LogInfo("T: " + at.ToString());
  // Stays set when the pan is over: the camera rests at its goal until releaseCamera(),
  // releasePlayer() or handOver() lets go.
  focusCam = true;
  // Starting from where the camera is now avoids a jump at the first step.
  CameraPosition = Game1::Camera->finalPosition;
  tweener.tween(this, seconds).to(CameraPosition, at).ease(Ease::SineInOut).then(then);
}

void CutScene::returnCamToLily(float seconds, float delay, Action then) {
  // Delay and action are kept in members because the pan and the wait lie in between. A second
  // call before the end replaces both.
  releaseDelay = delay;
  afterRelease = then;
  // The goal is where she stands at the time of the call; the pan does not follow her.
  focusCameraOnTarget(lying(Game1::player->Position), seconds, {this, &CutScene::waitForRelease});
}

void CutScene::waitForRelease() { tweener.after(releaseDelay).then(this, &CutScene::releaseCamera); }

void CutScene::releaseCamera() {
  Game1::player->RemovePlayerControls = focusCam = false;
  centreView();
  // Comes last, so that the next step may take the camera or her controls again without losing
  // them here.
  fire(afterRelease);
}

void CutScene::removeControlFromPlayer(Puppet& lily, std::string_view animation) {
  hidePlayer();
  Player& player = *Game1::player;
  player.ClearPlayer();
  player.RemovePlayerControls = true;
  lily.setPosition(player.Position);
  lily.play(animation);
  lily.showShadow = 1;
  // After play(), which chooses Se by the animation's name and would overwrite hers.
  lily.Se = player.Se;
}

void CutScene::giveControlToPlayer(Puppet& lily, int idleDirection, bool focusFirst, float seconds,
                                   bool updateMap) {
  Game1::player->ClearPlayer();
  // Noted for handOver(), which may run only after the pan. The puppet has to exist until then.
  stands = {&lily, idleDirection, updateMap};
  if (focusFirst)
    focusCameraOnTarget({lily.myX, lily.myZ}, seconds, {this, &CutScene::handOver});
  else
    handOver();
}

void CutScene::handOver() {
  Player& player = *Game1::player;
  Puppet& lily = *stands.lily;
  Game1::Gui->HideHud = false;
  Game1::Gui->HudOpacity = 0;
  focusCam = false;
  lily.play("hide");
  lily.showShadow = 0;
  // Position and Se can still be read after the puppet is hidden, because play("hide") leaves them
  // alone.
  player.Position = lily.getPosition();
  player.Se = lily.Se;
  player.Direction = stands.direction;
  player.Velocity = {};
  player.CamOffset = {};
  player.StopDrawing = player.StopUpdating = player.HasMoved = player.RemovePlayerControls = false;
  if (stands.updateMap) Game1::Gui->ShowMapUpdated();
}

void CutScene::createShockWave(Vector3 at, float delay, int size, int repeat) {
  spawn<Shockwave>(at, delay, size, repeat);
  spawn<LightOrb>(at).scaleThis(float(size), 1.5f, true, 0, 0);
  spawn<LightOrb>(at).scaleThis(float(size), 0.5f, true, 0, 0);
}

void CutScene::startWalking(int furtherSteps, float delay) {
  tweener.after(delay).repeat(furtherSteps).begins(this, [] { Game1::playSoundCue("footstep"); });
}

void CutScene::simulateDoorEnter(Point at, std::string_view level) {
  Game1::aimCurtain(at);
  Game1::FadeAlpha = 1;
  Game1::leaveFor(level);
}

void CutScene::advanceText() { Game1::Narrator->advance(); }

bool CutScene::aLineBegins() {
  const std::size_t lines = Game1::Dialoger->DLines.size();
  // The new count is stored on every call, even when it is 0. Counts of 0, 1, 1, 2, 0 answer no,
  // yes, no, yes, no.
  return std::exchange(linesInBox, lines) != lines && lines > 0;
}

void CutScene::saysThen(std::string_view line, Action next) {
  // An empty Action is not passed on; such a line takes the overload without one.
  if (next)
    Game1::Dialoger->AddLine(line, next);
  else
    Game1::Dialoger->AddLine(line);
}

void CutScene::narratesThen(int clock, std::string_view line, Action next) {
  if (next)
    Game1::Narrator->AddLine(line, clock, next);
  else
    Game1::Narrator->AddLine(line, clock);
}
