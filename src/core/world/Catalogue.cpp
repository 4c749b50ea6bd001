/*
 * Lists the names of things, lights and scenery by group, and assembles the sheet paths of a group
 * on request. The names of things and lights are plain arrays to read directly. Scenery is kept
 * more compactly, as rows of a group number, a folder and one long text of sheet names, which
 * animatedtiles splits and joins to the folder. The group number ties it together: it is both the
 * position in groupnames and the key of the rows, so the two tables must change together.
 */
#include "core/world/Catalogue.h"

#include <strings.h>

#include <algorithm>
#include <sstream>

// clang-format off
const std::array<std::string_view, 59> Catalogue::objecttypes{
    "Armadillo", "BarrelPirate", "Cactus", "CactusHead", "CanyonArcher", "CanyonBat", "CanyonBoxer",
    "CanyonPounder", "CanyonSkeleton", "CanyonSwords", "CanyonWorm", "Crab", "Crab2", "DarkAxeGuy",
    "DarkBat", "DarkClock", "DarkCouch", "DarkReaper", "DarkStatue", "DarkSwordGuy", "DarkZombie", "Djinn",
    "DropSpider", "FrogBurp", "Furcoon", "Ghost", "Jellyfish", "LabCyclops", "LabMedusa", "LabMiniMino",
    "LabSandWorm", "LabSpringWorm", "LabTileShooter", "Mosquito", "Mushroom", "Octo", "OctoWater",
    "PigSpear", "PiranhaPlant", "PirateAnchor", "PirateBombs", "PirateKnives", "PirateRapier",
    "PirateSlash", "Rat", "Ratt", "Skeleton_Sword", "SlimeBarrel", "Snake", "SpaceEnemy", "SpiderSac",
    "SpitPlant", "Snail", "TerraJumper", "TerraOzzling", "Troll", "Wasp", "Wasp2", "Wolf"};

// These entries carry no folder, unlike the paths that animatedtiles returns. The size is part of
// the name, and so, in some, is a third number: torchLight-48x48x9 has one, radial-45x45 does not.
// The array's length is written out and must grow with the list. One name too many does not
// compile, but one too few compiles and leaves an empty view at the end. The views point at string
// literals, which last as long as the program.
const std::array<std::string_view, 24> Catalogue::lighttypes{
    "radial-45x45", "iceDoor-114x128", "bigOrbLight-228x228", "wasteTorchLight-64x64", "wasteTorch-158x158",
    "torchLight-48x48x9", "houseLight-48x35", "light-entrance-55x42", "fireLight-32x13",
    "entranceLight-58x54", "doorLight-68x47", "windowLight-26x30", "fireplaceLight-62x72",
    "castleWindowLight-24x47", "roseyLight-203x203", "windowGlow-64x97", "squareDoorLight-52x64",
    "spotLight-254x342", "firePlace-320x176", "genericSoft-32x32", "genericSoftLightOrb-64x64",
    "radialLight-232x201", "mireLight-101x102", "skullDoorLight-28x36x1"};

// The position of a name is its group number, counted from 0: temple is 4 and KM2 is 14. A name
// inserted in the middle would shift those behind it and give them the wrong scenery, unless the
// numbers in the rows below are shifted as well; adding at the end disturbs nothing. The names are
// not folders: jungle reads from jungles/, and houseDecor2 draws on three folders. Three of them
// are also compared by exact spelling, capitals included, in animatedtiles, so renaming one there
// would silently end its sorting.
const std::array<std::string_view, 15> Catalogue::groupnames{
    "labyrinth", "darklandsDungeon", "houseDecor3", "darklands", "temple", "canyonlands", "turtle",
    "houseDecor2", "HouseDecor", "effects", "Overworld", "graveyard", "cutscenes", "jungle", "KM2"};

namespace catalogue {

// Each row holds one folder's share of a group. Neighbouring string literals are joined with
// nothing between them, so each piece that is followed by another must end in a blank; without it
// the last name of one line and the first of the next would become a single wrong name. A name
// itself cannot contain a blank. The folder must end in a slash, because it is put in front of the
// name as it stands. Its capitals are kept too: canyonLands/ and canyonlands/ are separate rows of
// group 5, and would be different places on a file system that tells case apart.
constexpr struct {
  int group;
  const char *folder, *sheets;
} scenery[] = {
    // labyrinth
    {0, "labyrinth/",
     "mkStatue-63x86x1 frontBricks-56x31x1 backBricks-72x55x1 castleBrick-16x11x1 throneHolder-120x87x1 "
     "slimePillar-7x29x1 slimeFall-16x16x8 brick-10x7x1 brickBit-3x4x1 brickBit-4x4x1 brickBit-5x5x1 "
     "rubble1-224x22x1 rubble-15x17x1 wallSconce-16x24x8 lgBottom-60x31x1 lgTop-60x66x1 midBottom-60x27x1 "
     "midTop-60x56x1 smBottom-50x25x1 smTop-50x47x1 waterFall-16x16x8 slimeWaterPipe-28x30x1 "
     "waterPipe-28x30x1 gateS-62x58x1 castleTower-194x160x1 bridge-69x65x1 castleDoor-40x64x1 "
     "castleGate-122x88x1 castleShadow-259x156x1 eyeFlame-16x16x8 minotaurSkull-92x79x1 shield-32x29x1 "
     "gate-150x113x1 statuePlatform-52x35x1 wallAlcove-96x81x1 torch-15x19x8 labStatue-61x99x1 "
     "sconce-12x18x4 cellWall-126x36x1 axe-16x23x1 blueTree-19x42x1 bone-15x15x1 bonePile-14x13x1 "
     "campFire-32x32x6 fencePeg-10x12x1 fire-16x16x6 fire-16x32x6 firepit-22x23x1 grass-14x7x1 mace-9x22x1 "
     "moonBanner-25x28x1 shackle1-26x15x1 shackle2-19x15x1 shackle3-26x15x1 shackle4-19x15x1 "
     "shackle-12x21x1 shackle-20x21x1 shackleO-12x22x1 shackles-28x35x1 skull-16x13x1 skull-25x19x1 "
     "skull-29x20x1 spikeAni-7x15x7 spikeFloorPanel-27x25x1 tree-54x39x1 vines-7x23x1 vines-21x21x1 "
     "wallPost-22x56x1 wallTorch-16x16x6 wheel-22x17x1 tree-57x56x1 treeShadow-52x24x1"},
    // darklandsDungeon
    {1, "darklandsDungeon/",
     "table-176x33x1 pig-26x16x1 fireplace-78x99x1 carpetTrackBottom-16x16 carpetTrackMid-16x16 "
     "carpetTrackTop-16x16 statueBase-24x12x1 bookShelf-20x32x1 bookShelf-31x32x1 groundTorch-16x21x5 "
     "wallTorch-10x21x8"},
    // houseDecor3
    {2, "houseDecor3/",
     "perch-18x18x1 window-32x29x1 teleScope-46x38x1 birdCage-19x25x1 bookPile-30x16x1 bookShelf-32x37x1 "
     "caliper-12x16x1 magicPowder-12x11x1 mapThing-27x18x1 orbStand-21x33x1 scales-24x19x1 "
     "emptyFlowerPot-16x19x1 bed-29x42x1 clock-20x33x1 carpet-47x51x1 jar-6x11x3 carpet-40x29x1 "
     "carpet-26x14x1 blueBed-24x38x1 bookShelf-21x31x1 candleStick-11x16x4 chain-7x19x1 chainSeg-7x11x1 "
     "chair-22x25x1 fireplaceBack-16x14x1 fireplaceFront-34x24x1 lilTable-19x12x1 redBed-24x39x1 "
     "table-31x28x1 trophy-18x17x1 vampirePic-18x19x1 bigVampPic-24x25x1"},
    // darklands
    {3, "darklands/",
     "spout-44x45x6 mill-48x81x1 millBlades-60x60x1 millCenter-8x8x1 millShadow-60x32x1 "
     "millSideHouse-16x41x1 brokeEgg1-30x20x1 brokeEgg2-28x22x1 greenTop-47x34x1 blueBase-10x8x1 "
     "blueShadow-42x20x1 blueTop-41x38x1 rockPile-16x17x1 tree-58x67x1 fence-9x13x1 fence-20x13x1 "
     "grave-17x17x1 hutShadow-96x40x1 lantern-25x29x4 tree-18x17x1 witchHut-88x69x1 bigHsShadow-68x17x1 "
     "fence-6x13x1 fence-11x13x1 grave1-18x28x1 grave2-17x17x1 grave3-16x20x1 grave4-17x14x1 "
     "hsSign-15x11x1 medHouse-64x50x1 medHsShadow-64x26x1 mushShadow-46x25x1 mushStalk-12x11x1 "
     "mushTop-47x34x1 smHs-56x44x1 smHsShadow-56x17x1 bigHs-68x80x1"},
    {3, "darkLands/",
     "mausoleumShadow-56x29x1 mausoleumTop-56x60x1 glowEyes-3x2x11"},
    // temple
    {4, "temple/",
     "canyonBossDoor-38x60x1 symbols-18x18x4 torchPot-16x20x4 wallTorch-16x23x4"},
    // canyonlands
    {5, "canyonLands/",
     "canyonWindmill-29x48x1 windmillBlades-39x39x1 canyonRock-35x48x1 canyonRock-27x37x1 "
     "whitePillar-16x37x1 carpet-24x20x1 pan-11x10x1 dojoHouse-78x76x1 pillar-16x41x1 scroll-14x18x1 "
     "dojoEntry-48x40x1 rib-60x24x1 rib-66x27x1 skull-70x43x1 boneRib-70x31x1 bossDoor-86x59x1 "
     "flagPost-4x25x1 smhouseShadow-64x22x1 house-90x74x1 smHouse-64x55x1 rockbox1-17x17x1 "
     "waterOasis-19x50x4 well-22x25x1 fenceRope-18x7x1 flag-19x22x6 houseShadow-88x27x1 mayorHouse-90x94x1 "
     "post-6x9x1 post-10x17x1 torch-16x17x4 rock2-8x7x1 rock3-11x9x1 rock4-13x12x1 rock5-11x10x1 "
     "rock6-9x7x1 rock1-5x5x1 rock1-36x38x1 rock-9x9x1 rock-18x18x1 rock-20x14x1 rock-34x37x1 rock-36x38x1 "
     "rock-38x60x1 rock-41x68x1"},
    {5, "canyonlands/",
     "canyonTree-58x64x1 canyonTree2-58x64x1"},
    // turtle
    {6, "turtle/",
     "vine-21x30x1 vine-26x24x1 vine-27x28x1 revazeTorch-15x20x8 slimeBubble-6x4x5 slimeBubble-16x16x10 "
     "slimeDrip1-3x16x11 slimeDrip2-7x59x13 slimeDrip3-5x31x8 slimeDrip4-1x20x7 slimeDrip5-1x44x14 "
     "slimeDrip6-1x33x14 vine-20x31x1 vine-22x46x1 vine-25x38x1 vine-25x66x1 vine-30x41x1 vine-33x45x1 "
     "pipeDoorTop-30x32x1"},
    // houseDecor2
    {7, "HouseDecor/",
     "bed-34x47x1 bedGreen-34x47x1 bedPnk-28x39x1 carpet-16x7x1 carpet-28x29x1 carpet-30x13x1 "
     "carpet-30x74x1 carpet-42x19x1 carpet-48x49x1 carpet-96x65x1 carpetBlk-66x38x1 carpetBlue-21x9x1 "
     "carpetDarkPurp-93x51x1 carpetPurp-42x73x1 carpetRed-16x7x1 carpetRedT-72x43x1 carpetRoundRed-72x72x1"},
    {7, "houseDecor/",
     "carpet-112x64x1"},
    {7, "houseDecor2/",
     "bannerGR-28x28x1 bannerPB-25x23x1 bed-25x38x1 bed-28x45x1 bedGrn-24x43x1 bedPurple-26x43x1 "
     "blueBench-34x17x1 bookShelfSm-26x19x1 box-19x19x1 boxRound-16x16x1 broom-10x26x1 cabinet-23x19x1 "
     "candle-10x13x1 clock-17x17x1 closet-26x34x1 cloverBox-16x20x1 cookingPot-30x26x10 emptyBox-16x18x1 "
     "fireBase-35x15x1 fireplace1-40x58x2 grassPot-16x15x1 locker-17x29x1 motar-16x19x1 painting-16x17x1 "
     "paintingB-14x14x1 paintingB-14x15x1 paintingO-16x17x1 paintingR-13x14x1 paintingS-13x15x1 "
     "paintingS-15x16x1 plantAloe-22x19x1 plantCactus-16x21x1 plantGrass-16x12x1 plantLongGrass-18x14x1 "
     "shoesG-15x11x1 shoesR-15x11x1 tableBed-17x17x1 tableThin-26x17x1 tanBed-26x45x1 wallChilis-9x21x1 "
     "wallFeathers-31x16x1 wallHerbs-24x13x1 witchBox-16x18x1"},
    // HouseDecor
    {8, "HouseDecor/",
     "rolledRug-10x17x1 carpet-36x37x1 flagPost-4x25x1 pickaxe-15x17x1 anvil-19x14x1 arrowPad-19x21x1 "
     "bannerPost-25x44x1 barrel-15x16x1 box-15x20x1 bucket-15x17x1 hammer-8x12x1 fence-5x11x1 "
     "fenceD-5x11x1 fenceM-8x11x1 fireWood-20x10x1 laundryLine-26x21x1 postSm-5x10x1 shopBasket1-20x13x1 "
     "shopBasket-20x13x1 sign-14x17x1 standPost-5x28x1 table-22x9x1 torch-14x24x8 crummyBed-32x16x1 "
     "gems-8x11x4 potions-16x18x6 shelf-24x9x1 table-13x29x1 table-30x21x1 table-32x17x1 bowl-14x13x1 "
     "brazier-16x18x4 candle1-9x10x2 candle-7x14x2 table-11x10x1 feather-11x11x1 paper-10x8x1 "
     "skull-11x12x1 crystalBall-20x20x4 shield-10x13x1 shield-12x13x1 sqShield-10x13x1 barrier-12x18x1 "
     "woodFloorSquare-16x16x1 sword-7x19x1 sword-16x17x1 backpack-13x15x1 banner-25x29x1 "
     "bookRedSide-11x8x1 bookShelf-26x33x1 candleOut-9x9x1 chairBlue-10x10x1 cup-9x8x1 firePlace-16x16x2 "
     "fireplace-50x44x1 fishWall-18x10x1 flowerVase-9x14x1 plant-15x15x1 plate-17x9x1 shieldBlue-14x14x1 "
     "shieldRed-12x13x1 stool-14x14x1 sword-22x7x1 tableWood-31x24x1 tableLil-11x13x1 flagGreen-26x25x1 "
     "jarButterFly-15x20x1 table-16x19x1 tableEnd-16x16x1 tableFlipTop-16x18x1 tableItemSpot-14x12x1 "
     "tableMid-16x16x1 tableSideEnd-16x19x1 tableSideMid-16x19x1 tableTopEnd-16x19x1 broom-8x24x1 "
     "barLEnd-16x18x1 barMid-16x18x1 barREnd-16x18x1 barStool-10x15x1 benchRedSide-10x37x1 caskLg-25x42x1 "
     "caskNoLegs-19x27x1 caskWLegs-19x30x1 cupEmpty-9x10x1 cupFull-9x10x1 firewoodHolder-16x12x1 "
     "longRedCloth-40x10x1 tableTavern-26x25x1 tavernFireplace-48x51x1 tableLongSide-26x49x1 "
     "tavernTableLSide-50x25x1 plate-8x7x1 fork-3x5x1 knife-1x5x1 forge-40x64x5 halfAxe-7x21x1 "
     "newAnvil-19x15x1 shieldBlu-14x15x1 shieldRndBlu-17x18x1 spear-6x26x1 swordLg-10x24x1 swordLil-8x20x1 "
     "tongs-11x15x1 waterBarrel-15x16x5 weaponRack-34x27x1 axe-12x21x1 bow-8x19x1 inkBottle-8x11x1 "
     "letter-3x12x1 letter-4x12x1 letter-10x7x1 letterFront-14x9x1 mailboxes-84x44x1 package-13x14x1 "
     "quill-11x11x1 writtenLetter-15x14x1 letterSide-8x13x1"},
    {8, "houseDecor/",
     "bench-18x10x1 raisedFlowerBed-25x14x2 brazier-16x18x4 wallSconce-16x16x4"},
    // effects
    {9, "effects/",
     "squareShadow-50x28x1 entranceShadow-16x16x1 blackOverlay-16x15x1 shadowSquare-16x16x1 "
     "blackOverlay-182x183 flame5-31x32x8 tinyFlame-3x5x4"},
    // Overworld
    {10, "Overworld/",
     "potionSign-16x20x1 caveEntrance-38x25x1 chipmunkKingAni-10x12x7 chipThrone-22x29x1 chipmunk-14x14x2 "
     "gabbyHouse-64x45x1 houseShadow-56x15x1 stump-34x16x1 beehive-30x34x1 shrineShadow-16x25x1 "
     "combatShrine-68x70x1 shrineSide1-82x20x1 shrineSide2-82x20x1 largeSword-32x51x1 bridgeUnderC-32x38x1 "
     "singlePillar-7x29x1 lumber-21x28x1 toolBox-9x15x1 hammer-8x10x1 fence-33x23x1 fishHutTop-51x57x1 "
     "flagO-14x7x4 arrowTable1-89x48x1 arrow2-91x59x1 stanCart-42x35x1 shadowWiz-70x31x1 wizHouse-70x76x1 "
     "flowerShop-66x54x1 hengeStones-48x37x1 stumpSmall-16x11x1 darkWindow-4x5x1 bridge-110x38x1 "
     "pillarsWithRope-82x29x1 pillarsWithRope-119x29x1 waterRocks-10x13x6 waterRocks-14x16x6 "
     "waterRocks-7x9x6 waterRocks-8x10x6 door-14x14x1 fairPlatform-85x56x1 tree-60x64x1 bigTree-75x90x1 "
     "houseSm-46x43x1 dirt-16x16x1 doorFloor-16x18x1 houseLg-68x59x1 houseMd-64x43x1 houseShadowSm-46x14x1 "
     "houseShadowLg-68x25x1 houseShadowMd-64x14x1 houseStore-66x53x1 houseTavern-88x51x1 lilyHouse-68x59x1 "
     "shadowBlacksmith-79x21x1 shadowPostOffice-54x22x1 houseBlackSmith-95x59x1 housePostOffice-54x48x1 "
     "mailbox-16x21x1 festivalRibbonPosts-64x45x1 flag-14x7x4 flagB-14x7x4 flagG-14x7x4 flagP-14x7x4 "
     "flagR-14x7x4 floorShadow-42x24x1 flowerP-7x8x1 flowerW-7x8x1 flowers-7x8x7 grass-14x7x1 grass-1x5x1 "
     "grass-3x6x1 grass-6x6x1 grass-12x10x1 grass-13x9x1 grass-16x11x6 postShadow-66x5x1 rock-32x37x1 "
     "rock-16x15x1 rock-16x16x1 rock-32x28x1 shadow-16x16x5 standShadow-38x19x1 standTop-30x15x4 "
     "tent-40x48x4 waterGrass-3x13x1 waterGrass-8x11x1 waterGrass-8x16x1 waterGrass-3x10x1 "
     "waterGrass-7x9x1 waterGrass-9x11x1 waterFall-9x11x6 waterFallTop-24x6x6 waterWave-5x3x13 "
     "bridgeTwoWide-40x21x1 pFenceSide-3x12x1 pFenceEnd-7x11x1 pFenceMid-8x11x1 laundryPost-31x22x1 "
     "rock-9x5x1 rock-13x9x1 rock-22x18x1 stump-16x12x1 flowers-22x18x1"},
    // graveyard
    {11, "graveyard/",
     "cemetaryStatue-20x28x1 doorSlab-28x23x1 fenceEnd-18x50x1 fenceSide-9x46x1 gate-41x40x1 "
     "gatePost-24x62x4 grave-10x14x1 grave-16x17x1 grave-16x18x1 grave-20x21x1 grave-20x27x1 grave-30x19x1 "
     "graveDecor-12x12x1 graveDoor-48x38x1 lantern-11x12x3 lightPost-22x37x3 orchidWindow-16x33x1 "
     "orchidWindow-37x37x1 post-7x40x1 skull-12x11x1 tomb-24x38x1 tombBase-46x23x1 tombOverlay2-16x48x1 "
     "tombStatue-19x34x1 vine-15x43x1 vine-17x40x1 vine-21x52x1"},
    // cutscenes
    {12, "cutscenes/",
     "blinker-1x1x9 soot-12x11x1 soot-15x18x1 soot-18x15x1 soot-22x21x1 star-30x30x5 "
     "teleportPlatform-52x30x1 treeLordBase-60x48x1 treeLordFace-28x22x9 treeLordShadow-121x51x1 "
     "treeLordTop-114x89x1 windowStuff-23x14x1"},
    {12, "cutscenes/intro/",
     "campfire-16x20x15 campfireFront-320x88x1 campfireLights-82x28x1 clouds-48x32x7 moon-17x18x1 "
     "sky-10x36x1 star-5x5x4"},
    // jungle
    {13, "jungles/",
     "skullWater-46x39x1 tent-40x48x1 lighthouse-46x37x1 lighthouse-58x54x1 lightHouse-64x36x1 "
     "shipHole-34x33x1 waterMid-16x32x4 waterCorner-16x32x4 waterEdge-16x32x4 fireBack-21x14x3 "
     "fireFront-21x14x3 tents-24x31x3 flag-79x75x7 rock1-32x32x2 rock2-32x32x2 rock3-32x32x2 rock4-32x32x2 "
     "rock5-32x32x2 rock6-32x32x2 rock7-32x32x2 rock8-32x32x2 shipBottom-143x46x1 shipTop-167x115x1 "
     "anchor-17x22x1 bowl-14x14x1 bunkBed-34x42x1 carpet-30x23x1 carpet-34x25x1 carpet-35x29x1 "
     "carpet-46x30x1 chain-5x6x1 chain-5x22x1 chain-13x12x1 chain-30x8x1 coral-13x12x1 fish1-15x14x1 "
     "fish2-18x12x1 fish3-17x11x1 fish4-11x10x1 fish5-13x9x1 fish6-18x13x1 fish7-14x10x1 fish8-12x10x1 "
     "fish9-13x16x1 fish10-17x16x1 fishBones-14x11x1 fishTrap-18x24x1 hook-6x8x1 mountFull-24x16x1 "
     "mountFullV-16x24x1 mountMid-6x16x1 mountSide-6x16x1 net-21x27x1 net-33x29x1 rope-18x16x1 "
     "seaWeed-11x13x1 shell1-12x15x1 shell2-17x14x1 shell3-15x15x1 shell4-16x14x1 spear-7x28x1 "
     "starFish-16x16x1 stove-21x67x4 trap-18x19x1 tikiTorch-10x29x6 tree-42x42x1 rock-21x21x1 "
     "fencePost-8x19x2 grass-4x9x1 grass-4x11x1 grass-11x14x1 houseBase-48x15x1 housebase-66x16x1 "
     "housePost-10x7x2 houseShadow-56x23x1 houseTop-56x42x1 houseTop-76x45x1 lilyPad-15x9x2 post-6x13x1 "
     "rock-21x21x1 rock-32x28x1 steps-16x15x1 watergrass-4x7x1 cutLog-20x16x1 cutLogWAxe-21x20x1 "
     "fallenLog-26x60x1 fallenLog-54x26x1 anchor-49x43x2"},
    // KM2
    {14, "KM2/",
     "cauldron-32x28x11"},
    {14, "flowers/",
     "flower1-16x16x1 flower2-16x16x1 flower3-16x16x1 flower4-16x16x1 flower5-16x16x1 flower6-16x16x1 "
     "flower7-16x16x1 flower8-16x16x1 flower9-16x16x1 flower10-16x16x1 flower11-16x16x1 flower12-16x16x1 "
     "flower13-16x16x1 flower14-16x16x1 flower15-16x16x1 flower16-16x16x1"},
};

}  // namespace catalogue
// clang-format on

std::vector<std::string> Catalogue::animatedtiles(int group) {
  // Built afresh on each call, so a caller that needs the list often may want to keep it. Nothing
  // is removed as a duplicate: group 13 names rock-21x21x1 twice in its text, and both entries
  // reach the result.
  std::vector<std::string> names;
  // The walk does not stop at the first match, because a group may have several rows. Group 3 has
  // two, so its list begins with darklands/spout-44x45x6 and ends with darkLands/glowEyes-3x2x11.
  // Rows of one group need not be neighbours, but their order in the table is the order of the
  // result unless the group is sorted below.
  for (const auto& row : catalogue::scenery) {
    // Rows are chosen by their number alone; neither the folder's spelling nor the comments
    // between the rows play a part. The stream works on its own copy of the text, so reading from
    // it leaves the table as it was.
    std::istringstream sheets(row.group == group ? row.sheets : "");
    // Extraction skips white space of any length, so extra blanks between names or at the end do
    // no harm, and the loop ends when no further name can be read. In group 4, temple/ and
    // symbols-18x18x4 give temple/symbols-18x18x4. The size stays in the name, which keeps apart
    // sheets that share the rest of it, such as carpet-40x29x1 and carpet-26x14x1 in group 2.
    for (std::string sheet; sheets >> sheet;) names.push_back(row.folder + sheet);
  }
  // The checked access is what rejects a bad group number. For 15 or -1 no row matches above, and
  // at then throws std::out_of_range, -1 having become a huge unsigned index. So a caller gets an
  // exception rather than an empty list, and valid numbers run from 0 to 14.
  const std::string_view name = groupnames.at(group);
  // In these three groups a new name may go anywhere in the text, since sorting decides its place;
  // elsewhere its place in the table decides. Whole paths are compared, character by character and
  // without regard to case. So houseDecor/carpet-112x64x1 lands among the sheets of HouseDecor/,
  // just before carpet-16x7x1, as 1 comes before 6 whatever the numbers mean. The sheets of
  // cutscenes/intro/ likewise end up between blinker and the first soot. Entries that differ only
  // in case would count as equal, and std::sort promises no order between those.
  if (name == "houseDecor2" || name == "graveyard" || name == "cutscenes")
    std::sort(names.begin(), names.end(),
              [](auto& a, auto& b) { return strcasecmp(a.c_str(), b.c_str()) < 0; });
  // The caller owns the strings and may change them without touching the table. Each is a folder
  // and a sheet name, with neither a root directory in front nor a file extension behind.
  return names;
}
