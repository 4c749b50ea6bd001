// Which scene starts in which level, and when.

#include "core/scenes/CutScene.h"
#include "core/things/Find.h"
#include "state/Globaler.h"
#include "state/ItemList.h"
#include "story/Story.h"

namespace levelScenes {

// The first row that fits decides.
const struct {
  // The level is compared as a whole, unlike the patterns of levelMusic, so the ending is needed
  // and tent- alone would fit nothing. The scene is the name from which makeKind creates the
  // object.
  std::string_view level, scene;
  // Null means no condition, so such a row has to stand last among those of its level. For
  // intro.tmx, loading a save with an objective other than intro gives CS_LoadCutscene, a finished
  // story without loading gives CS_Ending, and what is left, even a save loaded at intro, gives
  // CS_Intro. The lambdas capture nothing, which lets them be plain function pointers; they read
  // the story at the time of the call.
  bool (*when)() = nullptr;
} rows[] = {
    {"menuBG.tmx", "CS_MainMenuBG"},
    {"credits.tmx", "CS_Credits"},
    {"intro.tmx", "CS_LoadCutscene", [] { return Game1::LoadingSave && objective() != Globaler::intro; }},
    {"intro.tmx", "CS_Ending", [] { return !Game1::LoadingSave && objective() == Globaler::over; }},
    {"intro.tmx", "CS_Intro"},
    {"orrin-lilyHouse.tmx", "CS_LilysHouse", [] { return objective() == Globaler::intro_wakeUpLily; }},
    {"orrin-lilyHouse.tmx", "CS_LilysHouseWakeUp",
     [] { return objective() == Globaler::intro_wakeUpLilyAgain; }},
    {"tent-sword.tmx", "CS_Tent_Sword"},
    {"tent-shield.tmx", "CS_Tent_Shield"},
    {"tent-throw.tmx", "CS_Tent_Throw"},
    {"overworld-20x20-festival.tmx", "CS_Festival"},
    {"overworld-20x20-tournament.tmx", "CS_Tournament"},
    {"overworld-20x20.tmx", "CS_TentManager"},
    {"overworld-20x18.tmx", "CS_Cemetery"},
    {"orchid-tomb-4.tmx", "CS_OrchidGhost"},
    {"jail.tmx", "CS_ZavudJail"},
    {"overworld-22x20.tmx", "CS_BridgeTroll"},
    {"witchHut.tmx", "CS_WitchHut"},
    {"jungles-23x21.tmx", "CS_Fisherman"},
    {"jungles-24x21.tmx", "CS_RevazeBarrier"},
    {"jungles-firstPrimate.tmx", "CS_FirstMate"},
    {"jungles-24x20.tmx", "CS_Revaze"},
    {"revaze-1.tmx", "CS_RevazeMiniBoss"},
    {"revaze-9.tmx", "CS_RevazeBossDoor"},
    {"revaze-pirateBoss.tmx", "CS_PirateCaptain"},
    {"revaze-octopus.tmx", "CS_OctopusBoss"},
    {"baseball.tmx", "CS_ZavudBaseball"},
    {"orrin-blacksmith.tmx", "CS_Blacksmith"},
    {"overworld-18x20.tmx", "CS_CanyonBridge"},
    {"overworld-16x20.tmx", "CS_CanyonEntrance"},
    {"overworld-16x22.tmx", "CS_CanyonTown"},
    {"overworld-19x22.tmx", "CS_CanyonBard", [] { return objective() < Globaler::canyons_enterDungeon; }},
    {"temple-vultureBoss.tmx", "CS_VultureBoss"},
    {"temple-19.tmx", "CS_CanyonBossDoor"},
    {"temple-genieBoss.tmx", "CS_GenieBoss"},
    {"owlMap.tmx", "CS_Owl"},
    {"overworld-23x16.tmx", "CS_OwlTreeClouds"},
    {"overworld-25x16.tmx", "CS_DarklandsDungeon"},
    {"overworld-24x17.tmx", "CS_DarkTown"},
    {"colosseum.tmx", "CS_Colosseum"},
    {"overworld-23x17.tmx", "CS_SpiderFarm"},
    {"overworld-23x17-farm.tmx", "CS_SpiderFarm"},
    {"mansion-9.tmx", "CS_MansionMiniDoor"},
    {"mansion-bossVampire.tmx", "CS_VampireBoss"},
    {"mansion-24.tmx", "CS_BossScientistDoor"},
    {"mansion-bossScientist.tmx", "CS_BossScientist"},
    {"darklands-house2-floor2.tmx", "CS_SleepingRaider"},
    {"overworld-21x16.tmx", "CS_KeyForge"},
    {"overworld-18x18.tmx", "CS_LabyrinthEntrance"},
    {"overworld-15x18.tmx", "CS_BossCyclops"},
    {"castle-1.tmx", "CS_ZavudTransform"},
    {"castle-minotaurThrone.tmx", "CS_MinotaurThrone"},
    {"castle-minotaurThroneOutside.tmx", "CS_MinotaurThroneOutside"},
    {"overworld-20x20-ending.tmx", "CS_TownEnding"},
    {"castle-6.tmx", "CS_CastleOutside"},
    {"castle-12.tmx", "CS_CastleOutside"},
    {"castle-16.tmx", "CS_CastleOutside"},
    {"overworld-21x17-wizHouse.tmx", "CS_EngineerHouse"},
    {"overworld-16x16.tmx", "CS_CastleEntrance"},
    {"labyrinth-forge.tmx", "CS_GolemForge", [] { return objective() == Globaler::lab_talkToBlacksmith; }},
    {"labyrinth-forge.tmx", "CS_GolemForgeLily"},
    {"overworld-24x18.tmx", "CS_CupGame"},
    {"overworld-24x16-party.tmx", "CS_DarklandsFestival"},
    {"overworld-20x17.tmx", "CS_FishingPond"},
    {"overworld-22x17.tmx", "CS_BridgeConstruction"},
    {"overworld-22x18-cave.tmx", "CS_BridgeConstructionBettyCave"},
    {"orrin-tavern.tmx", "CS_SleepyTavern"},
    {"jungles-21x22.tmx", "CS_TrollHunter"},
    {"jungles-23x19.tmx", "CS_JungleJigsaw"},
    {"jungles-23x22.tmx", "CS_HorseMud"},
    {"overworld-19x17.tmx", "CS_QueenBee"},
    {"overworld-19x16.tmx", "CS_TreeLord"},
    {"jungles-24x22.tmx", "CS_SandCastle"},
    {"tent-arrow.tmx", "CS_ArrowGame"},
    {"overworld-20x22.tmx", "CS_SleepyMermaid"},
    {"overworld-16x17.tmx", "CS_LabSlime"},
    {"overworld-16x17-sewer.tmx", "CS_LabSlime"},
    {"overworld-20x16.tmx", "CS_BardProtect"},
    {"darklands-house4.tmx", "CS_SickZombie"},
    {"overworld-20x19.tmx", "CS_ForceBalloonWiz", [] { return Game1::Globals->Engineer_State == 0; }},
    {"overworld-19x19.tmx", "CS_OWRace"},
    {"overworld-20x20-invasion.tmx", "CS_OrrinInvasion"},
    {"jungles-25x19.tmx", "CS_UFO"},
    {"ufo.tmx", "CS_UFO"},
    {"orrin-postOffice.tmx", "CS_Falcon", [] { return !owns(ItemList::Falcon); }},
    {"overworld-16x21-cave.tmx", "CS_PuzzleChoice"},
};

}  // namespace levelScenes

// Null comes back in two cases, when no row fits and when makeKind gives no scene, so a caller has
// to check the result.
CutScene* sceneFor(std::string_view level) {
  for (const auto& row : levelScenes::rows) {
    // The order of the tests matters: the condition is called only after the level has matched,
    // and only if there is one. So Engineer_State is read for overworld-20x19.tmx and for no other
    // level.
    if (row.level != level || (row.when && !row.when())) continue;
    CutScene* scene = makeKind<CutScene>(row.scene);
    // levelMusic::fits compares a Name with the scene of a music row, so both tables must spell a
    // scene alike. It tells the scene, not the level: CS_CastleOutside serves castle-6.tmx,
    // castle-12.tmx and castle-16.tmx.
    if (scene) scene->Name = row.scene;
    // Ends the search even if the scene is null; a later row of the same level is not tried
    // instead.
    return scene;
  }
  // A level in the table can end up here too: orrin-postOffice.tmx has a single row, and once she
  // owns the Falcon its condition fails and no scene starts.
  return nullptr;
}
