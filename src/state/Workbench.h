#pragma once

#include <string>
#include <vector>

#include "framework/Values.h"

class AnimTile;
class Enemy;
class LevelObject;
class Light;
class SpriteFont;
struct Texture;

struct Editor {
  bool debugging = false;  // the heroine and her enemies stand still
};
using AnimationsEditor = Editor;
using LightEditor = Editor;
using ObjectsEditor = Editor;
using EnemyEditor = Editor;

// The part of Game1 that is kept for tools and for other machines. Nothing in here changes how the game
// plays.
struct Workbench {
  // --- The editors
  static inline AnimationsEditor animEditor;
  static inline LightEditor lightEditor;
  static inline ObjectsEditor objectEditor;
  static inline EnemyEditor enemyEditor;
  static inline std::vector<int> selectedIndexes;
  static inline int subSelectedIndex = -1;
  static inline std::vector<AnimTile*> pasteAnimTiles;
  static inline std::vector<Light*> pasteLights;
  static inline std::vector<LevelObject*> pasteObjects;
  static inline std::vector<Enemy*> pasteEnemies;
  static inline Vector2 debugTarget, paletteCameraPosition{500, 500}, paletteTempPosition;
  static inline float paletteCameraZoom = 1, paletteTempZoom = 1;
  static inline bool shouldReloadCutSceneController = false;  // a scene that has ended is kept

  // --- Switches and numbers to try things with
  static inline bool ShowTab = false, DEBUG_Show = false, QuenbyStuff = false, IS_LILY = true;
  static inline int STORYMODE_debugview = 0, debug_x = 0, debug_y = 0;
  static inline float debugValue1 = 0, debugValue2 = 0;
  Rectangle tab_button{160, 0, 80, 60};

  // --- A tour that takes a picture of every level
  static inline std::vector<std::string> LocalLevelList;
  static inline int LevelListTimer = 0, LevelListCount = 0, LevelListStart = 0, LevelSelected = 0;
  static inline bool LevelListTakeSS = false;
  int ssState = 0, ssTimer = 0, SSCounter = 0;

  // --- Atlases and fonts, of which none is loaded
  static inline Texture *ta_anims, *ta_bosses, *ta_objs, *ta_en_1, *ta_en_2;
  static inline SpriteFont *theFont, *fontVs;

  // --- Other machines, and those that show something while a level loads
  enum class DeviceTypes { iphone4, iphone5, iphone6, iphone6p, ipad1, ipad2, PC };
  static constexpr bool IsConsole = false, IsPhone = true;
  static inline DeviceTypes DeviceType = DeviceTypes::PC;
  static inline bool IsActiveWindow = true, SteamOverlayShowing = false, TryToPlugBackIn = false;
  bool wasInactive = false, LOADING_LEVEL = false;
  int loadFrame = 6, loadTimer = 0, playerFrame = 0, playerTimer = 0;
  std::string OPLastLevel;

  // --- What the game notes and never asks for
  static inline std::string LOAD_levelname;  // and the door: where the last change of level led
  static inline int LOAD_doornumber = 0;
  static inline Rectangle CamRect0;           // the view
  static inline float AdditionalSCALE_F = 1;  // when the settings were read
  static inline bool ExitTheGame = false;     // she has quit a game
  static inline bool TwoGotIt = false;        // the last text had a translation
  static inline bool MusicWasStopped = false, PlaceSnow = false, WaterAtLevelLoad = false;
  static inline bool BossCamOverride = false;
  static inline Vector2 BossCamPosition;
  static inline int GameOver_Timer = 0;
};
