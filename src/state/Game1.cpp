/*
 * Gives the shared state of the game its storage and starting values, and holds the small helpers
 * for chance and angles. The pointers start out null, and nothing here creates what they point to.
 * The helpers build on one another: GetRandomVelocity takes its numbers from RandomFloat and its
 * direction from AngleToVector, and RandomFloat draws through Next. Next moves the one shared
 * generator on, so a draw added or dropped changes what later draws give.
 */
#include "state/Game1.h"

#include <cmath>

#include "framework/List.h"
#include "framework/Random.h"
#include "state/PermaListItem.h"

Game1* Game1::instance;
GameState *Game1::currentState, *Game1::newState;
SpriteBatch* Game1::spriteBatch;
ContentManager* Game1::content;
GraphicsDeviceManager* Game1::graphics;
bool Game1::BackToMainMenu = false;

Level* Game1::CurrentLevel;
std::string Game1::LevelName;
Player* Game1::player;
List<Puppet*> Game1::LOPuppets;
CutScene* Game1::CutSceneController;
std::vector<PermaListItem> Game1::Perma_Objects, Game1::Perma_Enemies, Game1::Perma_MineCarts;

int Game1::Show_Clouds = 0, Game1::Show_Birds = 0, Game1::Show_Fog = 0, Game1::Show_Beams = 0;
int Game1::Show_Butterflies = 0, Game1::Show_Rain = 0, Game1::Show_Overlay = 0;
bool Game1::Show_HUD = true;
int Game1::Dark_Level = 0;
float Game1::Darkness_Alpha = 0;
Color Game1::BGColor{0, 0, 0};
bool Game1::IsWaterLevel = false, Game1::WaterLevelUp = false, Game1::WaterLevelAtStart = false;
bool Game1::hasSwitchedWater = false;
float Game1::WaterLevelAlpha = 0;
bool Game1::insideHouse = false;
std::string Game1::Forest_Maze_Attempt;
bool Game1::killInteractButtons = false;

Game1::Transitions Game1::TransitionType = Transitions::FadeBlack;
int Game1::FadeAlpha = 254;  // the title appears out of the dark
bool Game1::FadeOut = false;
std::string Game1::FadeNewLevelName, Game1::FadeNewLevelName_B;
int Game1::FadeNewDoorNumber = 0, Game1::FadeNewDoorType = 0, Game1::FadeNewDoorSidePosition = 0;
int Game1::FadeNewDoorNumber_B = 0, Game1::FadeNewDoorType_B = 0, Game1::FadeNewDoorSidePosition_B = 0;
int Game1::TransRectDistance = 0;
Point Game1::TransRectPosition;
bool Game1::LoadingSave = true;

bool Game1::GameOver = false;
float Game1::GameOver_Alpha = 0;
Vector2 Game1::GameOverCamPosition;

float Game1::TimeDelta = 1, Game1::BandWfloat = 0;
int Game1::TimeDeltaTimer = 1, Game1::TileTimer = 0, Game1::OneSecondTimer = 0, Game1::HeartDropCounter = 0;

Camera2D* Game1::Camera;
CameraController* Game1::CamController;
FadeController* Game1::fadeController;
ControllerShake* Game1::ControllerShaker;
Game1::CamOverride Game1::camOverrider;
Rectangle Game1::CamRect;
bool Game1::StaticCamera = false;

GUI* Game1::Gui;
PauseScreen* Game1::Pauser;
Dialoguer* Game1::Dialoger;
Narratorer* Game1::Narrator;
Globaler* Game1::Globals;
Map* Game1::Mapper;
AlchemyStation* Game1::Alchemyer;
TradePopup* Game1::TradingPopup;
TelescopeSky* Game1::Telescoper;
Achievements_Steam* Game1::Achievementer;
SoundControl *Game1::SControl, *Game1::SControl2;

::Language Game1::Language = English;
int Game1::SaveSlotSelected = 0;
Game1::SaveSlotInfo Game1::SaveSlot[3];
bool Game1::DidntCompleteLoad = false;
float Game1::ShowSavingAlpha = 0;
int Game1::ShowSavingTimer = 0, Game1::ShowSavingFrame = 0;
// An index into screenResolutions: 1 is 1280 by 720, which agrees with the scale of 1 and the
// centre of 640, 360 set below.
int Game1::currentScreenResolution = 1;
bool Game1::IsFullScreen = false, Game1::ForcedFullscreen = false, Game1::DisableExit = false;
int Game1::ControllerButtonRow = 0;

SpriteFont *Game1::font0b, *Game1::fontPS12, *Game1::fontPS18;
Texture *Game1::square, *Game1::playersprite, *Game1::npcsheet, *Game1::masterTileset, *Game1::dungeonMaps,
    *Game1::tileset1, *Game1::tileset2;
RenderTarget2D *Game1::mainTarget, *Game1::lightsTarget, *Game1::satTarget, *Game1::finalTarget,
    *Game1::mapTarget;
Effect *Game1::lightingEffect, *Game1::saturationEffect;
float Game1::AdditionalSCALE = 1;
Vector2 Game1::ResolutionCenter{640, 360};

Cue* Game1::CurrentMusic;
AudioCategory *Game1::MusicCategory, *Game1::SfxCategory, *Game1::MenuCategory;
float Game1::MASTER_MusicVolume = 100, Game1::MASTER_SFXVolume = 100;
bool Game1::PLAY_SFX = true;
bool Game1::FadeMusicOut = false;
std::string Game1::FadeMusicSong;
float Game1::FadeMusicVol = 0, Game1::FadeMusic_Velocity = 0.05f, Game1::FadeMusic_MaxVol = 1;
int Game1::HalfMusicCauseSecret = 0;
std::vector<Game1::RecentCue> Game1::RecentlyPlayedSFXs;

Random Game1::RandomNumber;

int Game1::Next(int below) { return RandomNumber.Next(below); }
int Game1::Next(int least, int below) { return RandomNumber.Next(least, below); }

// Draws a whole number and divides it, so results lie on steps of 1 / divisor: -314, 314, 100
// gives hundredths from -3.14 up. The bounds 0, 0 answer 0 without a draw, which leaves the
// generator where it was.
float Game1::RandomFloat(int least, int below, float divisor) {
  return least == 0 && below == 0 ? 0 : float(Next(least, below)) / divisor;
}

// Y grows downwards, hence the minus: 0 gives (0, -1), and a quarter turn, pi / 2, gives (1, 0).
// The result has length 1.
Vector2 Game1::AngleToVector(float angle) { return {std::sin(double(angle)), -std::cos(double(angle))}; }
// Undoes AngleToVector for a vector of any length, within -pi to pi: (3, 0) gives pi / 2, and (-3,
// 0) gives -pi / 2.
float Game1::VectorToAngle(Vector2 v) { return float(std::atan2(double(v.X), -double(v.Y))); }

// The direction is drawn first, then the speed, then the rise; another order would hand the same
// draws to other parts. The flat direction lies in X and Z, and 0.9 makes the spread a tenth
// shorter along Z.
Vector3 Game1::GetRandomVelocity(float min, float max, float ymin, float ymax) {
  Vector2 direction = AngleToVector(RandomFloat(-314, 314, 100));
  // Bounds go in as tenths, so 1.5 and 3 become 15 and 30, and a drawn 22 is a speed of 2.2.
  float speed = RandomFloat(toInt(min * 10), toInt(max * 10), 10);
  float rise = RandomFloat(toInt(ymin * 10), toInt(ymax * 10), 10);
  return {direction.X * speed, rise, direction.Y * speed * 0.9f};
}
