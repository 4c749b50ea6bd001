#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/Host.h"
#include "framework/Values.h"
#include "state/DoorTypes.h"
#include "state/Translate.h"
#include "state/Workbench.h"

class Achievements_Steam;
class AlchemyStation;
class AudioCategory;
class Camera2D;
class CameraController;
class ControllerShake;
class Cue;
class CutScene;
class Dialoguer;
class Effect;
class FadeController;
class GameState;
class Globaler;
class GUI;
class Level;
class Map;
class Narratorer;
class Particle;
class PauseScreen;
class Player;
class Projectile;
class Puppet;
class Random;
class SoundControl;
class SpriteBatch;
class SpriteFont;
class TelescopeSky;
class TradePopup;
struct GraphicsDeviceManager;
struct PermaListItem;
struct RenderTarget2D;
struct Texture;
template <class T>
struct List;
template <class T>
struct Ref;

// The game: everything that all of it shares. A change of level or state is only ever asked for here, as by
// leaveFor, and it happens once the screen is covered.
struct Game1 final : SpriteGame, Workbench {
  enum class Transitions { FadeBlack, FadeWhite, Rectangle };

  // Holds the camera for one update.
  struct CamOverride {
    bool doit = false;
    Vector2 position;
    float zoom = 0;
    float roc = 0, poc = 0;  // how fast the zoom and the position follow
  };

  // What the title shows of a save.
  struct SaveSlotInfo {
    bool exists = false;
    std::string lastPlayed, timePlayed, maxhealth, health, gold;
  };

  static constexpr int SCALE = 1;
  static constexpr int DRAW_SCALE = 4;  // world units of a pixel of the art
  static constexpr int TILE_SIZE = 64, TILE_SIZE_2 = 32;
  static constexpr int ScreenWidth = 1280, ScreenHeight = 720;
  static constexpr int CameraWidth = ScreenWidth, CameraHeight = ScreenHeight;
  static constexpr Point screenResolutions[] = {
      {960, 540}, {1280, 720}, {1920, 1080}, {2560, 1440}, {3840, 2160}};
  static constexpr const char* VersionNum = "25.10.19";

  // --- The program
  void Initialize() override;
  void LoadContent() override;
  void Update(GameTime) override;
  void Draw(GameTime) override;
  static Game1* Instance() { return instance; }
  static void Exit() {}  // it ends when its window is closed
  static void ChangeGameState(GameState&);
  static void OnDeviceReset();            // fits the picture into the window
  static void showPicture(SpriteBatch&);  // finalTarget, as large as the window allows
  static std::string OSDir();             // where saves and settings lie, ending in "/"
  static std::string GetOSDir() { return OSDir(); }
  static ::Language GetOSLang();  // English if the game does not speak the system's

  static Game1* instance;
  static GameState* currentState;
  static GameState* newState;  // takes over once the screen is covered
  static SpriteBatch* spriteBatch;
  static ContentManager* content;
  static GraphicsDeviceManager* graphics;
  static bool BackToMainMenu;  // asks for the title after this update

  // --- The level
  static Level* CurrentLevel;
  static std::string LevelName;  // without the variant that CurrentLevel->Name keeps
  static Player* player;
  static List<Ref<Particle>> Particles;
  static List<Ref<Projectile>> Projectiles;
  static List<Puppet*> LOPuppets;
  static CutScene* CutSceneController;  // the scene that is playing, if any
  static std::vector<PermaListItem> Perma_Objects, Perma_Enemies, Perma_MineCarts;  // lasting changes

  // One of the 77 screens under the open sky.
  static bool isOutdoors(std::string_view level);
  // Column and row of a screen whose name tells them, such as "overworld-20x19.tmx".
  static std::optional<Point> outdoorCell(std::string_view level);
  static void ChangeLevel(int DoorNumber, std::string_view LevelName);
  static void LockWaterRotators();

  static int Show_Clouds, Show_Birds, Show_Fog, Show_Beams, Show_Butterflies, Show_Overlay;
  static int Show_Rain;  // 1 to 3 ever heavier rain, above that snow
  static bool Show_HUD;
  static int Dark_Level;
  static float Darkness_Alpha;
  static Color BGColor;
  static bool IsWaterLevel;
  static bool WaterLevelUp, WaterLevelAtStart;  // raised now, and when the level was entered
  static bool hasSwitchedWater;                 // the ground has been flooded
  static float WaterLevelAlpha;
  static bool insideHouse;
  static std::string Forest_Maze_Attempt;  // the doors taken so far, or "DONE"
  static bool killInteractButtons;         // the heroine ignores her buttons in this update

  // --- Changing level
  static Transitions TransitionType;
  static int FadeAlpha;  // 0 clear to 255 covered; of a rectangle, how far it has closed
  static bool FadeOut;
  static std::string FadeNewLevelName;
  static int FadeNewDoorNumber, FadeNewDoorType, FadeNewDoorSidePosition;
  // Where a continued game goes after the recap by the camp fire.
  static std::string FadeNewLevelName_B;
  static int FadeNewDoorNumber_B, FadeNewDoorType_B, FadeNewDoorSidePosition_B;
  // Where the next change of level leads, whoever closes the curtain.
  static void setDestination(std::string_view level, int door, int type = doorType::Plain);
  // The same, and the curtain closes. Without a door it is the one that was asked for last.
  static void leaveFor(std::string_view level, int door, int type = doorType::Plain);
  static void leaveFor(std::string_view level) { leaveFor(level, FadeNewDoorNumber, FadeNewDoorType); }
  static int TransRectDistance;
  static Point TransRectPosition;
  static void aimCurtain(Point);  // the picture closes over this place, or opens from it
  static bool LoadingSave;

  // --- Game over
  static bool GameOver;
  static float GameOver_Alpha;
  static Vector2 GameOverCamPosition;
  static Ref<Particle> rflower;  // never none

  // --- Time
  static float TimeDelta;     // 1, and down to 0.3 in slow motion
  static int TimeDeltaTimer;  // ms of slow motion left
  static float BandWfloat;    // how grey the picture is
  static int TileTimer, OneSecondTimer;
  static int HeartDropCounter;  // ms in which nothing drops hearts

  // --- Camera
  static Camera2D* Camera;
  static CameraController* CamController;
  static FadeController* fadeController;
  static ControllerShake* ControllerShaker;
  static CamOverride camOverrider;
  static Rectangle CamRect;  // the view and 72 units around it
  static bool StaticCamera;

  // --- Screens
  static GUI* Gui;
  static PauseScreen* Pauser;
  static Dialoguer* Dialoger;
  static Narratorer* Narrator;
  static Globaler* Globals;
  static Map* Mapper;
  static AlchemyStation* Alchemyer;
  static TradePopup* TradingPopup;
  static TelescopeSky* Telescoper;
  static Achievements_Steam* Achievementer;
  static SoundControl *SControl, *SControl2;

  // --- Sound
  static void playSoundCue(std::string_view cue);
  // Heard only near the camera; a sound at the zero point is heard everywhere.
  static void playSoundCue(std::string_view cue, Vector2 at);
  static void playSoundCue(std::string_view cue, Vector3 at);
  static void SwitchBGMusic();  // to the level's own
  static void SwitchBGMusic(std::string_view cue, float fadeSpeed, float maxVolume);
  static void SwitchBGMusicACTUALLY(std::string_view cue, float fadeSpeed);
  static void fadeMusic();     // one step towards what was asked for
  static void ageSoundCues();  // once an update: a cue is not heard again within five

  static bool PLAY_SFX;  // off: silence, and nobody asks for music
  static Cue* CurrentMusic;
  static AudioCategory *MusicCategory, *SfxCategory, *MenuCategory;
  static float MASTER_MusicVolume, MASTER_SFXVolume;  // 0 to 100
  static bool FadeMusicOut;
  static std::string FadeMusicSong;
  static float FadeMusicVol, FadeMusic_Velocity, FadeMusic_MaxVol;
  static int HalfMusicCauseSecret;  // ms in which the music stays low
  struct RecentCue {
    std::string name;
    int updatesLeft;
  };
  static std::vector<RecentCue> RecentlyPlayedSFXs;

  // --- Chance and effects
  static Random RandomNumber;  // behind every choice of the game
  static int Next(int below);  // from 0
  static int Next(int least, int below);
  static float RandomFloat(int least, int below, float divisor);
  static Vector3 GetRandomVelocity(float min, float max, float ymin, float ymax);
  static Vector2 AngleToVector(float angle);  // 0 is up, clockwise
  static float VectorToAngle(Vector2);
  // "coin", "heart", "item", "guts", "either" of the first two; anything else is one drop at random.
  static void dropItem(Vector3 at, int amount, int chance, std::string_view coin_heart);
  static void add(Particle*);
  static void add(Projectile*);
  static void makeScreenDust();
  static void makeRadialLight(Vector3 at, Color, int Size, float speed, float delay, float rotSpeed);
  static void makeLightOrb(Vector3 at, int Size, float speed, float delay, float startScale);
  static void makeShockWave(Vector3 at, float delay, int scaleSize, int repeatTimes);
  static void makeLandDust(Vector3 at, int Direction);
  static void makeWind(int amount);
  static void makeParticleExplosion(Vector3 at, Color, int amount, int force, float fadeOut);
  static void makeParticleExplosion_Circle(Vector3 at, Color, int amount, int force, float fadeOut);
  static void makeParticleExplosion_PerfectCircle(Vector3 at, Color, int amount, int force, float fadeOut,
                                                  int size);
  static void dustPop(Vector3 at, int Amount, int extraForce);

  // --- Saves and settings
  static void SaveStuff();
  static void LoadStuff();
  static void LoadInitialValues();
  static void SaveSettings();
  static void LoadSettings();
  static void ChangeResolution(int choice);
  static void SwitchFullscreen();
  static std::string KeyName(std::string_view key);  // a short label

  static ::Language Language;
  static int SaveSlotSelected;
  static SaveSlotInfo SaveSlot[3];
  static bool DidntCompleteLoad;
  static float ShowSavingAlpha;
  static int ShowSavingTimer, ShowSavingFrame;
  // Tells her that something could not be written: once, until it has worked again.
  struct Warning {
    const char* text;
    bool told = false;
    int ms = 0;                             // for which it still shows
    void note(const std::string& problem);  // empty if all went well
  };
  static Warning notSaved, settingsNotSaved;
  static int currentScreenResolution;  // of screenResolutions
  static bool IsFullScreen;
  static bool ForcedFullscreen;    // whatever the settings say
  static bool DisableExit;         // no "Quit To Desktop"
  static int ControllerButtonRow;  // which pictures stand for the buttons

  // --- Shared pictures
  static SpriteFont *font0b, *fontPS12, *fontPS18;
  static Texture *square, *playersprite, *npcsheet, *masterTileset, *dungeonMaps, *tileset1, *tileset2;
  static RenderTarget2D *mainTarget, *lightsTarget, *satTarget, *finalTarget, *mapTarget;
  static Effect *lightingEffect, *saturationEffect;
  static float AdditionalSCALE;  // from the picture to the window, in whose middle it stands
  static Vector2 ResolutionCenter;

  // --- For developers (Developer.cpp). All is off in play; tools/stage switches it on.
  using Offsets = std::vector<std::pair<std::string_view, Point>>;
  static void prepareDeveloperStart();
  static void startTestGame();
  static void giveTestKit();  // she owns, knows and has seen everything
  static void SaveLastLevelName();
  static void LoadLastLevelName();
  static void LoadTextureOffsets();
  static bool isEditing();

  // A test game: no title, saves, scenes or music, and levels as their files have them.
  static bool EDITING_MODE;
  static bool QuenbysBuild;  // it starts in the jungle, and has music
  static bool USE_TAOS;
  static Offsets TextureOffsets, TextureOffsets_Enemies;  // where a sheet lies in an atlas
  static int SHOWCOLL;                                    // above 0: boxes instead of the heads-up display
  static int TakingScreensTimer;  // at 3 the level is drawn without those who move in it
  static int updatefps, drawfps;  // counted in the last second

 private:
  struct RateCounter {
    int frames = 0, ms = 0;
    void count(GameTime, int& rate);
  };
  RateCounter updates, draws;
};

// A new effect, added to the game: configure it and forget it.
template <class T, class... Args>
T& spawn(Args&&... args) {
  T* made = new T(std::forward<Args>(args)...);
  Game1::add(static_cast<Particle*>(made));
  return *made;
}

// The same for a shot.
template <class T, class... Args>
T& shoot(Args&&... args) {
  T* made = new T(std::forward<Args>(args)...);
  Game1::add(static_cast<Projectile*>(made));
  return *made;
}
