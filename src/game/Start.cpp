// What the program makes before the first frame.

#include "core/effects/Revival.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/GUI.h"
#include "core/ui/Map.h"
#include "core/ui/PauseScreen.h"
#include "core/ui/TelescopeSky.h"
#include "core/ui/TradePopup.h"
#include "core/world/Camera.h"
#include "core/world/CameraController.h"
#include "core/world/ControllerShake.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/Audio.h"
#include "framework/Environment.h"
#include "framework/Font.h"
#include "framework/Graphics.h"
#include "framework/SpriteBatch.h"
#include "game/PlayState.h"
#include "game/TitleState.h"
#include "platform/Window.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"

void Game1::Initialize() {
  // Set before the rest, so that whatever is made below can already reach the game through it.
  instance = this;
  Language = GetOSLang();
  graphics = new GraphicsDeviceManager(*this);
  Window::AllowUserResizing = true;
  Achievementer = new Achievements_Steam;
  Camera = new Camera2D(ScreenWidth, ScreenHeight);
  MusicCategory = AudioEngine::GetCategory("Music");
  SfxCategory = AudioEngine::GetCategory("Default");
  MenuCategory = AudioEngine::GetCategory("Menu");
  CurrentMusic = SoundBank::GetCue("KM2_Title");
  CurrentMusic->Play();
  CurrentMusic->Pause();  // until the title asks for it
}

// Builds in the order of need: sound volumes, fonts, effects, render targets and textures first,
// then the objects of play, then the player and a level, and at last the state that runs first.
void Game1::LoadContent() {
  content = &Content;
  spriteBatch = new SpriteBatch;
  if (USE_TAOS) LoadTextureOffsets();
  if (PLAY_SFX) {
    // The volumes are kept as 0 to 100, while the categories take 0 to 1. Menu sounds follow the
    // volume of the effects.
    MusicCategory->SetVolume(MASTER_MusicVolume / 100);
    SfxCategory->SetVolume(MASTER_SFXVolume / 100);
    MenuCategory->SetVolume(MASTER_SFXVolume / 100);
  }
  font0b = content->LoadSpriteFont("font04_12");
  fontPS12 = content->LoadSpriteFont("fontPS_12");
  fontPS18 = content->LoadSpriteFont("fontPS_18");
  // Spacing belongs to the loaded font object, so it can be set only after loading and then holds
  // wherever that font is used.
  font0b->LineSpacing = 18;
  fontPS12->LineSpacing = 26;
  fontPS18->LineSpacing = 30;
  lightingEffect = content->Load<Effect>("Effect_Lighting");
  saturationEffect = content->Load<Effect>("Effect_Saturation");
  // The loop goes over the addresses of the pointers, so that each of the three members receives a
  // target of its own in the size of the screen.
  for (RenderTarget2D** target : {&satTarget, &mainTarget, &finalTarget})
    *target = new RenderTarget2D(ScreenWidth, ScreenHeight);
  // Light is soft, and a blast lays many sheets of it over each other: a quarter of the pixels are enough.
  lightsTarget = new RenderTarget2D(ScreenWidth, ScreenHeight, 2);
  // The map has a fixed size of its own, whatever the size of the screen.
  mapTarget = new RenderTarget2D(1024, 1024);
  square = content->Load<Texture>("Sprites/square");
  playersprite = content->Load<Texture>("Sprites/player");
  npcsheet = content->Load<Texture>("Sprites/NPC");
  masterTileset = content->Load<Texture>("Sprites/masterTileset");
  dungeonMaps = content->Load<Texture>("Sprites/dungeonMaps");
  tileset1 = content->Load<Texture>("Sprites/Tilesets/tileset1");
  tileset2 = content->Load<Texture>("Sprites/Tilesets/tileset2");
  // Many levels show these large ones, and one shows the largest. Asked for now, they are made ready behind
  // the splash, not at a door.
  for (const char* large :
       {"Sprites/CutScenes/castleTop", "Sprites/LevelObjects/Cloud", "Sprites/LevelObjects/CuttableGeneric",
        "Sprites/LevelObjects/DoorGate", "Sprites/LevelObjects/Fog", "Sprites/LevelObjects/LightBeam",
        "Sprites/LevelObjects/PickUpItem", "Sprites/LevelObjects/PickUpableGeneric",
        "Sprites/Enemies/LabMiniMino", "Sprites/Lights/radialLight-232x201",
        "Sprites/Lights/wasteTorch-158x158"})
    content->Load<Texture>(large);

  ControllerShaker = new ControllerShake;
  // Made now but not alive: updateGameOver asks for rflower->Alive without a test for null, so
  // there must be a flower from the start.
  rflower = new GameOverFlower({});
  rflower->Alive = false;
  Gui = new GUI;
  // GameState_Playing::Update reads Pauser, Alchemyer and Telescoper without a test for null and
  // updates the controllers each time. All of them must therefore exist before play begins.
  Pauser = new PauseScreen;
  Dialoger = new Dialoguer;
  Narrator = new Narratorer;
  Globals = new Globaler;
  SControl = new SoundControl;
  SControl2 = new SoundControl;
  fadeController = new FadeController;
  CamController = new CameraController;
  Mapper = new Map;
  Alchemyer = new AlchemyStation;
  TradingPopup = new TradePopup;
  Telescoper = new TelescopeSky;
  player = new Player;
  CurrentLevel = Lifetime::make<Level>("", 20, 12);  // there is always one, whatever files are missing

  prepareDeveloperStart();
  // A test game starts from here directly and skips the settings, the water and the title below.
  if (EDITING_MODE) return startTestGame();
  // The settings are read before the title state is reset, so it starts with the player's choices
  // in place.
  LoadSettings();
  // A starting value; LoadStuff replaces it with the one from the save.
  WaterLevelUp = true;
  currentState = &GameState_Menu::GetInstance();
  currentState->Reset();
}

// The slash at the end is part of the result, so a file name can be put straight behind it.
std::string Game1::OSDir() {
  return Environment::GetFolderPath(Environment::SpecialFolder::ApplicationData) + "/";
}

::Language Game1::GetOSLang() {
  constexpr std::pair<std::string_view, ::Language> spoken[] = {{"fr", French},   {"es", Spanish},
                                                                {"de", German},   {"pt", Portuguese},
                                                                {"ja", Japanese}, {"jp", Japanese}};
  const std::string culture = Environment::culture();
  // The part before the dash decides: "pt-BR" is cut to "pt" and gives Portuguese. Without a dash
  // find returns npos and the whole text is compared. A code that is not in the list, or an empty
  // one, ends in English.
  for (const auto& [code, language] : spoken)
    if (code == culture.substr(0, culture.find('-'))) return language;
  return English;
}

void Game1::ChangeResolution(int choice) {
  // A choice outside the table, such as -1 from a settings file, becomes 1, so the two lookups
  // below stay within it.
  currentScreenResolution = choice >= 0 && choice < int(std::size(screenResolutions)) ? choice : 1;
  graphics->PreferredBackBufferWidth = screenResolutions[currentScreenResolution].X;
  graphics->PreferredBackBufferHeight = screenResolutions[currentScreenResolution].Y;
  graphics->IsFullScreen = IsFullScreen;
  // Size and full screen are only wishes until this call, which puts them into effect together.
  graphics->ApplyChanges();
}

// The flag is turned first because ChangeResolution reads it; giving it the current choice again
// changes the mode and keeps the resolution.
void Game1::SwitchFullscreen() {
  IsFullScreen = !IsFullScreen;
  ChangeResolution(currentScreenResolution);
}
