#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Values.h"
#include "state/ItemList.h"

// How far a game has come: the story, everybody's quest, the places found. All of it is saved unless it says
// otherwise.
class Globaler {
 public:
  enum MainGameObjective {
    intro,
    intro_wakeUpLily,
    intro_enterFestival,
    intro_playGames,
    intro_enterTournament,
    intro_wakeUpLilyAgain,
    intro_getLantern,
    intro_enterCatacombs,
    jungles_talkToGruff,
    jungles_talkToWitch,
    jungles_giveGruffJuice,
    jungles_headToTown,
    jungles_getBombs,
    jungles_talkToRevaze,
    jungles_fishCrabsRevaze,
    jungles_crabsCaughtRevaze,
    jungles_revazeEnter,
    jungles_pirateDefeated,
    jungles_revazeGetEyes,
    jungles_revazeComplete,
    canyons_talkToBowGuy,
    canyons_getBow,
    canyons_crossBridge,
    canyons_talkWithOwl,
    canyons_headToTown,
    canyons_headToBard,
    canyons_enterDungeon,
    canyons_headToVulture,
    canyons_headToGolem,
    canyons_fightGolem,
    canyons_talkToOwlAgain,
    dark_headToConstruction,
    dark_saveBetty,
    dark_crossBridge,
    dark_headToOwl,
    dark_learnPotion,
    dark_enterTown,
    dark_learnSong,
    dark_talkToOwl,
    dark_enterDungeon,
    dark_openMiniBossDoor,
    dark_headToVlad,
    dark_openBossDoor,
    dark_fightScientist,
    lab_talkToBlacksmith,
    lab_talkToGrandma,
    lab_assembleTheWitches,
    lab_openDoor,
    lab_enterLabyrinth,
    lab_getMirrorShield,
    lab_findCastleEntrance,
    lab_headToTop,
    lab_fightZavud,
    lab_fightMK,
    lab_fightMK2,
    ending_celebration,
    over
  };
  enum Songs { OpenSesame, WakeUp, SummonBalloon, CallHorse, GrandpaHint };

  // What the pause screen tells of an objective, the screen of the land where it is marked, and the level or
  // room where it waits. Empty for a number that is none.
  static std::string_view Return_QuestDescription(int number);
  static std::string_view Return_ObjectiveMapNameOW(int number);
  static std::string_view Return_ObjectiveMapNameAnywhere(int number);

  void LogSomething(std::string_view name, std::string_view body, Color colour);
  static std::array<IngredientList, 4> ReturnRecipe(ItemList potionType);
  static Vector3 FirePotPosition();                   // where the current level puts the reward
  static Color ReturnColour(std::string_view chara);  // of a letter in a line, as in "<B>Raze"
  void GrandpaSongHint();
  // The story has come so far, if it was no further. All steps are taken by this or by `advance`: a scene
  // that is played late, or once more, cannot turn it back.
  void reach(int objective) {
    if (objective > MainQuestObjective) MainQuestObjective = objective;
  }
  // The story goes on, but only from where it should be: she may come to a place too early, or once more.
  bool advance(int from, int to) {
    if (MainQuestObjective != from) return false;
    MainQuestObjective = to;
    return true;
  }
  static bool IsOwMap();  // the current level is a screen of the land

  // --- The story
  int MainQuestObjective = intro;
  std::vector<Songs> Learned_Songs;
  std::vector<ItemList> Learned_Potions;
  std::vector<IngredientList> SoldFlowers;
  bool mansionShowUpdate = true;  // the map has still to be updated there
  bool ZavudDiedLeft = false;     // beaten to the left of the heroine
  bool Def_BossOctopus = false, Def_BossDjinn = false, Def_BossScientist = false;
  bool placedGreenGem = false, foundGreenGem = false, placedBlueGem = false, foundBlueGem = false;
  bool placedDoorLight = false;
  bool bossScientistDoorLeft = false, bossScientistDoorRight = false;
  bool playedGenieIntro = false;  // not saved
  int Portal_Revaze = 1, Portal_Temple = 1, Portal_Mansion = 1, Portal_Castle = 1;

  // --- The festival
  int Festival_CupGame = 0, Festival_FlagRace = 0, Festival_StrengthTest = 0, Festival_SwordTent = 0;
  int Festival_ShieldTent = 0, Festival_ThrowTent = 0, Festival_FortuneTeller = 0, Festival_Mayor = 0;

  // --- Shops, trade and gifts
  int FishShop_State = 0, FlowerShop_State = 0;
  int Fish1_State = 0, Fish2_State = 0, Fish3_State = 0, Fish4_State = 0, Fish5_State = 0;
  int Fish6_State = 0, Fish7_State = 0, Fish8_State = 0, Fish9_State = 0, Fish10_State = 0;
  int Stan_State = 0, Stan_TradeInt = 0;
  int FishTrader_State = 0, FishTrader_TradeInt = 20;
  int fortuneTellerState = 0;
  int DonatedApples = 0, DonatedOranges = 0, DonatedJojobas = 0, DonatedMelons = 0;
  // What lies on each counter (ItemList), by the counter's IDNumber - 1.
  std::vector<int> ShopItems{26, 11, 28, 11, 28, 26, 26, 28, 11, 11, 26, 28, 14, 26, 28, 11, 26, 28};

  // --- The post
  int Postal_State = 0;
  std::string Postal_DeliveryMap;  // the level where it is awaited
  int Postal_NPCIndex = 0, Postal_DeliveryStatus = 0, Postal_DeliveryType = 0;
  int Postal_DeliveryTimer = -3000;  // ms left; -3000 while nothing is delivered

  // --- People and their quests
  int Witch_State = 0, WitchDark_State = 0, WitchCanyon_State = 0, WitchJungle_State = 0;
  int WitchLabyrinth_State = 0, Blacksmith_State = 0, Colosseum_State = 0, DarkBard_State = 0;
  int Engineer_State = 0, Archaeologist_State = 0, GolemForge_State = 0, ArchJungle_State = 0;
  int CampCups_State = 0, RaveRevi_Darav = 0, HorseInMud_State = 0, ZezovuduzBard_State = 0;
  int QueenBee_State = 0, SandCastle_State = 0, SandCastleMom_State = 0, TreeLord_State = 0;
  int ArrowGame_State = 0, Lighthouse_State = 0, BardProtect_State = 0, RandomRoll_Interaction = 0;
  int OWRace_State = 0, Benjamin_State = 0, Rose_State = 0, SpiderFarmer_State = 0, Chipmunk_State = 0;
  int trollHunterState = 0, sleepyManState = 0, sleepyMermaidState = 0, beggarState = 0, labSlimeState = 0;
  int sickZombieState = 0, darklandsGhostTreasureState = 0, ghostRejuvPotionState = 0;
  int orrinInvasionState = 0, zavudCoinState = 0, ufoState = 0;
  bool BorrowedJar = true;  // from the witch

  // --- Chests that a deed makes appear
  int Mansion4Chest = 0, Mansion16Chest = 0, Mansion20Chest = 0, Castle7Chest = 0, Ow23x18Chest = 0;
  int Revaze8Chest = 0, OrrinHouse4Chest = 0;

  // --- Things still to be explained when they are met for the first time
  bool FirstLabyrinthVisit = true, First_GhostPotion = true, First_CombatScroll = true;
  bool First_CanyonBone = true, First_Honeycomb = true, First_BabyTree = true, First_SwordPull = true;
  bool First_Heart = true, First_Crystal = true, First_Book = true, First_ResFlower = true;
  bool First_FullHeart = true, First_HealthPotion = true, First_JarShield = true, First_Butterfly = true;
  bool First_Key = true, First_FairyFountain = true, First_Soup = true;
  bool First_Ressurection = true;  // not saved

  // --- Places found
  std::vector<std::string> FoundLevels;  // rooms, for the maps of the dungeons
  std::vector<Point> FoundOW;            // screens of the land: column and row
  std::vector<std::string> Teleporters_Found;
  std::vector<std::string> Hint_Levels;
  std::vector<std::string> MirrorPuzzCompleted, FirePotsCompleted;

  // --- Where everybody is
  std::string LastDoorName = "overworld-20x20.tmx";  // a continued game starts there
  int LastDoorNumber = 1, LastDoorType = 0, LastDoorSidePos = 0;
  std::string LastPortalLevel;
  int PlayerDirection = 0, PlayerDoorDirection = 0;  // when the level was last changed
  int OW_Current_X = 27, OW_Current_Y = 28;          // the screen of the land; at first none
  int PlayerLastDoorX = 1056, PlayerLastDoorY = 800;
  Vector3 HorsePosition;
  std::string HorseLevelName;
  std::string lastGhoulixerLevelName, LastTrollLevelName;  // not saved

  // --- Time played
  int TotalTimePlayed_Timer = 0;  // ms that make no whole second yet; not saved
  int TotalTimePlayed_Days = 0, TotalTimePlayed_Hours = 0;
  int TotalTimePlayed_Minutes = 0, TotalTimePlayed_Seconds = 0;

  // --- Counted for the achievements
  int achieve_totalGrassCut = 0, achieve_totalEnemiesDefeated = 0, achieve_totalFishFished = 0;
  int achieve_totalGoldSpent = 0;

  // --- What has been said, the newest first; not saved
  std::vector<std::string> log_names, log_text;
  std::vector<Color> log_colour;
};
