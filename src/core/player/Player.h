#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/player/EquipableItem.h"
#include "core/things/Breath.h"
#include "core/things/Entity.h"
#include "framework/Action.h"
#include "framework/Ref.h"
#include "framework/Tweener.h"

class LevelObject;
class PickUpableGeneric;
class Projectile;

// Raze, the heroine. What she is doing is her current animation; everybody reads and sets her fields.
// Timers are milliseconds unless they say otherwise.
class Player final : public Entity {
 public:
  using Animations = ::Animations;

  Player();
  ~Player() override;

  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Lights(SpriteBatch&);
  // These go on while she herself is held still.
  void LaserUpdate(GameTime);
  void touchCameraRegions();
  void stayGhostForTalk();
  void comeToRest(GameTime);
  void lowerArms();  // and with them shield, bow or blade
  void standBeside(Vector3 speaker);
  bool stepBackFrom(Vector3 place, int apart = 54);  // whether there is room, and need
  void stepFromUnder(Rectangle place);               // something comes down there

  // Back to standing still, from whatever she was doing.
  void ClearPlayer();
  void bounce(float scaleTo, float time, int repeat);
  void resetScale() { Scale = 4; }

  // Harm. Without damage it is only a push.
  void DamageMe(Vector3 otherPosition, int damage, float force, bool cantBlock = false);
  bool isThrown = false;  // by a blow: no door and no edge of a screen is open to her so
  void Electrocute(int damage);
  void StoneMe();
  void DeStoneMe();
  void GhostMe();
  void DeGhostMe();
  void stopHaunting();  // if she is a ghost
  void GameOverReset();
  void Ressurection();
  bool hasEnergy() const;  // else the bar flashes
  bool handsAreFree() const;
  void RemoveEnergy(float cost);
  int SwordDamage() const;
  void VelocityToZero(float speed);
  void DamageVelocityToZero(float speed);

  // What she owns.
  void GiveItem(ItemList, bool playAnimation);
  void GiveIngredient(IngredientList, int amount, bool playAnimation);
  void RemoveItem(ItemList, bool playAnimation);
  void RemoveItem_NE(ItemList, int amount);
  void RemoveIngredient(IngredientList, int amount);
  void ChangeGoldAmount(int change);
  // Fills or empties the first such bottle, also on the button that holds it. False if there is none.
  bool swapJar(ItemList from, ItemList to);

  // Where she is and where she can go.
  static constexpr int Walls[] = {1, 19, 26, 37, 40};  // ground that stops her
  // Where she is put ashore, if the water there belongs to the view and not to the way.
  static const Vector3* shoreOf(std::string_view level, int z);
  static std::string_view portalFrom(std::string_view level);  // to which other; empty while it doesn't work
  Rectangle GetRectangle() const override;
  Rectangle boxAt(Vector3 place) const;
  void turn(int direction);
  static bool steersTo(int direction);
  static bool steers();  // anywhere
  void turnTowards(Vector2 way);
  void lookAt(Vector3 place) { turnTowards(lying(place - Position)); }
  Vector3 seenAt() const override;  // not where she is beside a kerb, or while the sea throws her ashore
  bool trips() const;               // over the bank, and will drown
  int groundBelow() const;          // a basin's kerb is dry
  void WallCollisionHelper(Axis, int row, int column);
  void WallCollHelper(Axis, Rectangle tile);
  void AnimTileCollision(Axis, Rectangle tile);
  void AdjustDraggedObject();
  bool isStoppedBy(const LevelObject&) const;
  bool hasRoom(Rectangle place) const override { return hasRoom(place, false); }
  bool hasRoom(Rectangle, bool othersGiveWay) const;
  bool PositionClear(Rectangle, bool othersGiveWay = false) const;
  bool hasFooting(Rectangle) const;
  bool hasFootingAt(Vector3) const;
  bool staysOnScreen(Rectangle place) const;
  bool IsFacing(Vector3 position, float tolerance) const;
  bool looksTowards(Vector3 position) const;  // roughly: more than a quarter
  // What she opens, reads or talks to offers itself on the A button, if she could use it now. True if she
  // presses that: nobody speaks, and the press has not been used yet.
  bool uses(bool& prompt, bool evenAsGhost = false);
  bool canUse(bool evenAsGhost = false) const;
  bool pressesUse(bool evenAsGhost = false) const;
  bool canHandle() const;  // what she lifts, drags, mounts or brews in: not while she swims or climbs either
  bool isBusy() const;     // with what she carries, or with a tool that takes both hands
  bool hasInstrumentOut() const {
    return CurrentAnimation == Animations::Guitar || CurrentAnimation == Animations::Accordian;
  }
  bool isOnFoot() const { return !RidingHorse && ghostTimer < 1; }  // and in the flesh
  void MoveToPosition(Vector3 target, int endDirection);
  void fallAt(Vector3 place);  // a hole close by
  void callHorse();
  void takeBackBeacon();      // the teleporter's
  float beaconLight() const;  // how clearly it is seen
  // What she carries flies out of her hands.
  void letGo(Vector2 way, bool collidable = true);
  void layDownLoad();  // before a scene leads her; a lit bomb goes out
  static Vector2 anyWay();
  bool liftsRod() const;                      // and the lure swings in
  bool hasCatch() const;                      // on the hook
  float catchTurn() const;                    // as it hangs there
  std::optional<Vector2> liftedHand() const;  // on the screen, while she draws back her arm for a throw
  static bool LineIntersectsRect(Point from, Point to, Rectangle);
  static bool LineIntersectsLine(Point from1, Point to1, Point from2, Point to2);

  // Sword moves.
  void DoRoundHouse(bool charged);
  void SetUpRoundhouse();
  void AddToRoundhouse();
  void PerformGroundSlam();
  void newStroke();  // everything can be hit again

  // Potions.
  void DrinkPotionBase(ItemList potion);
  void MakeOrbShield();
  void closeShields();  // they open again when a scene gives her back
  void MakeBubbleShield();
  void MakeDragonheart();
  void MakeSpeedster();

  // Scripted effects on her body.
  void portalIn();
  void ResetAfterPuzzleFail(int IDNum);
  void throwBall(float height);

  // State and animation
  Animations CurrentAnimation = Animations::Run_Down;
  std::vector<int> FrameOrder;   // of a spin, still to play
  std::vector<int> ShadowOrder;  // the sword's trail beside it
  int ShadowFrame = -1;
  int idleTimer = 0, idleFrame = 0, idleCount = 0, idleWait = 5000, idleRow = 0, idleFps = 80;
  Breath breath{0.5f, "lily"};
  int giveNewItemDescription = 0;  // the item just received
  bool HoldsUpFind = false;        // it still hangs over her, though she may go on
  float Alpha = 1;
  float teleportAlpha = 1;
  bool PuppetMode = false;  // a scene chooses her picture
  int PuppetFrame = 0, PuppetRow = 0;
  int PuppetSwordFrame = -1;
  Tweener tweener;        // scale and delays
  Tweener swordTweener;   // the sword's charge
  Tweener shieldTweener;  // the bubble shield and a ghost's floating
  Tweener laserTweener;

  // Health and what is wrong with her
  int ElectrocuteTimer = 0;
  int stoneTimer = 0;
  int ghostTimer = 0;
  float ghostY = 0;
  int bubbleShieldTimer = 0;   // within the current second; 0: no shield
  int bubbleShieldCount = 0;   // seconds used
  int bubbleShieldDamage = 0;  // flash of an absorbed hit
  float shieldAlpha = 0, shieldScale = 0;
  int DragonheartTimer = 0;      // every swing shoots a fireball
  int SpeedsterTimer = 0;        // twice as fast
  int DoubleDamageTimer = 0;     // the sword hurts twice as much
  int ReduceMagicCostTimer = 0;  // half the cost, energy returns twice as fast
  int RefillHearts = 0;          // a refill runs
  int RefillAFewHearts = 0;      // half hearts that it still gives; 0: up to the maximum
  int RefillMagic = 0;
  int CanResurrectState = 0;  // a potion will bring her back
  bool DeathRegening = false;
  bool Died = false;         // the next level with water starts it anew
  Vector3 LastSafePosition;  // middle of the last safe ground tile with room for her
  int PitDeathTimer = 0;
  int BlockTimer = 0;   // her shield has just met a blow, which may go on
  int BreathTimer = 0;  // she is back from a fall or from stone: nobody pushes or hurts her yet
  bool pullingSwordDeath = false;

  // Energy
  float Energy = 80, MaxEnergy = 80;
  int EnergyWait = 0;         // until it returns
  int EnergySubtraction = 0;  // the last cost, as the heads-up display shows it

  // Equipment, belongings and progress
  int SwordLevel = 2, ShieldLevel = 2;  // 1 wooden, 2 steel, 3 the king's sword and the mirror shield
  bool HasChargeSword = false;
  bool HasSwordBeams = false;
  bool HasFlippers = false;
  bool BowUpgrade = false, BombUpgrade = false;
  int TomahawkUpgrade = 2;
  bool CombatMove_Pound = false, CombatMove_Spin = false, CombatMove_Roll = false, CombatMove_Blast = false;
  bool KeyPiece1 = false, KeyPiece2 = false, KeyPiece3 = false;
  std::array<std::shared_ptr<EquipableItem>, 2> Ability;  // on the buttons B and C; never null
  std::array<int, 2> AbilityIndex{0, 1};                  // their places in `Inventory`; -1: none
  ItemList PotionType = ItemList::Empty;                  // being drunk
  int PotionSlot = 0;                                     // the button that holds it
  std::vector<ItemList> Inventory;                        // what a button can hold; only jars repeat
  std::vector<ItemList> Inventory_NE;                     // key items
  std::vector<IngredientList> Ingredients;
  std::array<int, 60> Items_Count{};  // of each ingredient
  int Count_Honeycombs = 0, Count_CanyonBones = 0, Count_CombatScrolls = 0, Count_MinotaurCoins = 0;
  int Count_TreeSeeds = 0, Count_Gems = 0;
  int Gold = 0, Keys_Gold = 0;
  int QuarterHearts = 0, QuarterCrystals = 0;
  bool completedHeart = false;  // with the find that she holds up
  int EnemiesKilled = 0;
  bool ChoseGuitar = false;  // instead of the accordion
  bool ChosePig = false;     // instead of the horse
  IngredientList fishingIngredient{};
  IngredientList newFish{};  // the last that she had never caught before
  Vector3 HorsePosition;

  // Sword
  static constexpr int ChargeSwordWait = 800;
  int HoldDownSwordTimer = -1;      // -1: the button is up
  bool ChargingSword = false;       // this spin was charged
  bool IsRoundHouse = false;        // she spins
  bool NotComboRoundhouse = false;  // the spin came from holding the button, so a combat move may follow
  int roundhouseEverOther = 0;
  std::vector<int> Combo_Times;  // between the last swings
  int Combo_Timer = 0;           // since the last swing
  int tapDirectionTimer = 0;     // since the held spin began
  int SwordSwingWait = 0;        // until the next swing
  int SwordSwipeNumber = 0;      // each enemy is hit once a number
  int SwordSwipeNumberObj = 0;   // and each placed thing once a number of these
  bool backswing = false;
  float swordChargeAlpha = 0, swordChargeScale = 4;
  bool displaySwordCharge = false;
  int ChargeLoopSfxTimer = 0;
  bool hasPlayedChargeUpSfx = false;
  int SwordBeamTimer = 0, SwordBeamDirection = 0;  // a beam follows its swing
  std::vector<Ref<Projectile>> shieldOrbs;
  int hiddenFor = 0;  // pictures
  float aura = 1;     // how far what circles, burns and glitters round her has opened
  int DashTimer = 0;
  bool Rolling = false, WaterRolling = false;
  static constexpr int DiveFrameTime = 150;
  int RollDirection = 0;
  bool PerformingSpell = false;
  int SpellTimer = 0;

  // The laser that her mirror shield throws back
  int doLaserTimer = 0;
  float laserRotation = 0;
  int laserLength = 0, desLL = 0;  // now and wanted
  Vector2 laserEnd;
  Point laserOffset{0, 28};
  float laserWidth = 0;
  int endParticleCount = 0;

  // Movement, ground and camera
  bool LockDirection = false, LockPosition = false;
  bool SlowPlayer = false;
  bool tempSlow = false;  // in this update only
  bool SlipperyFloor = false;
  float InGrass = 0;  // how deep
  int InGrassRow = 0, grassFrame = 0;
  bool InGrass_Mire = false, InGrass_Snow = false, InGrass_Waste = false;
  bool InWater = false, InWater_Blue = false;
  bool InSurf = false;  // water covers her feet, but doesn't slow her down
  bool isInAnyWater() const { return InWater || InWater_Blue || InSurf; }
  int WadeDepth = 0;    // rows of her picture that water hides above her feet
  bool OnKerb = false;  // of a basin: dry, though the cell is water
  int InWaterTimer = 0;
  int WashedTimer = 0;  // the sea throws her ashore: she is there, but still seen on her way
  Vector3 washedFrom;
  bool OnStairs = false, OnSideStairs = false;
  bool OnWall = false;
  bool SkipWallX = false;  // she already slides round a corner
  float Grappling = 0;     // 1: the hook flies; above: how far it still pulls her
  int ButtFallTimer = 0;
  int FlippingTimer = 0, FlippingAmount = 6, FlipBufferTimer = 0, FlipDirection = 0;  // hops off ledges
  bool FlipBig = true;
  bool HasMoved = false;  // the camera looks ahead of her
  Vector2 CamOffset;
  bool MoveToTarget = false;  // somebody makes her walk there
  Vector3 TargetPosition;
  std::vector<Vector3> cornersAhead;  // on the way there, the next one last; none before she sets out
  int MoveToTargetDirection = 0;      // faced on arrival; 0: as she came
  Action completion;                  // runs on arrival
  bool dodust = false;

  // Control, prompts and what she holds
  bool RemovePlayerControls = false;
  bool StopUpdating = false, StopDrawing = false;
  bool OnlyInteract = false;        // no item buttons
  bool killInteractButton = false;  // this press of A is used up
  int noDialogBuffer = 0;           // nobody speaks to her again so soon
  bool ShowDialogButton = false, ShowOpenButton = false, ShowReadButton = false, ShowTeleportButton = false;
  bool ShowPetButton = false, ShowBrewButton = false, ShowPortalButton = false, ShowCartJump = false;
  bool ShowDragButton = false, ShowPickUpButton = false, ShowPickCropButton = false, ShowMountButton = false;
  int ShowDialogButtonNum = 0;                             // more updates in which it stays
  static constexpr int ThrowTime = 200, FollowTime = 133;  // all of a throw, and its end with an empty hand
  int ThrowTimer = 0;                                      // her arm still follows what has left her hand
  bool HoldingBomb = false;
  bool PickedUpObject = false;
  LevelObject* PickedObject = nullptr;  // over her head: always a PickUpableGeneric
  bool PuttingDown = false;
  bool DraggingObject = false;
  LevelObject* DraggedObject = nullptr;  // always a DragableGeneric
  int DraggingTimer = 0;
  bool PushingBlock = false;
  int PushBlockTimer = 0;
  int SecondTimer = 0;

  // Doors, teleports and puzzles
  bool EnteringDoor = false;  // she walks in or out by herself
  int EnteringDoorDirection = 1, EnteringDoorAmount = 32, DoorZ = 0;
  bool TeleportOut = false, FakeTeleport = false;
  Vector2 RexTeleport_Position;
  int RexTeleport_Timer = 0, RexTeleport_Frame = 0, RexTeleport_State = 0, RexTeleport_LifeTimer = 0;
  int ResettingAfterPuzzleFail = 0, failedPuzzle = 0;
  bool StraightTurnReset = false;
  Point STX;  // the cell of the path that she has come from; 0,0: none
  int FloorTilePuzzleInt = 0;
  std::array<int, 4> FloorTilePuzzle{1, 2, 3, 4};

  // Riding, fishing, songs
  bool RidingHorse = false;
  int HorseFrame = 0, HorseTimer = 0;
  int HorseJumpState = 0;
  Vector3 HorseJumpPosition;
  int horseFlipTimer = 0, horseFlipFrame = 0;
  bool InMineCart = false;
  int MineCartID = 0, MineCartID_atLoad = 0;
  int MineCartPre = 0, MineCartPreX = 0, MineCartPreZ = 0;
  int MineCartX = 0, MineCartY = 0, MineCartCount = 0;
  Vector3 LurePosition, LureVelocity;
  int LureHeldDown = 0, LureState = 0;
  bool LureBigThrow = false;
  int lureFrame = 0, lureTimer = 0, lureWaitTimer = 0, lureCount = 0;
  float RopeStartRotation = 0;
  std::vector<Vector2> RopePositions;
  std::vector<float> RopeRotations;
  int SongTimer = 0, SongStartWait = 0;
  std::vector<int> MusicSong;
  int MusicWait = 0, MusicSuccessful = 0;
  std::string_view fightMusic;  // goes on after her song
  int ignoreMusicTimer = 0;
  bool PullingSword = false;
  int PullingSwordTimer = 0, PullingSwordCount = 0, pullingSwordTimerTimer = 0, pullingSwordForced = 4;
  int TorchOut = 0;  // 1: she holds it lit
  float TorchLightAlpha = 0;
  int torchParticleTimer = 0;
  std::string doorCode;  // the last 20 buttons, newest first

  // For developers
  bool DEBUG_INVINCIBLE = false, DEBUG_MAXENERGY = false, DEBUG_SPEEDSTER = false;

 private:
  // The phases of an update in their order (see Player.cpp). Those that answer are true if the update is
  // theirs.
  void passTime(GameTime);
  bool isTaken(GameTime);
  bool lieDead(GameTime);
  bool rideCart(GameTime);
  bool jumpToBeacon(GameTime);
  bool fish(GameTime);
  bool pullSword(GameTime);
  bool playSong(GameTime);
  bool hopOnHorse();
  void runDownPotions(GameTime);
  bool isHeld(GameTime);
  bool hopIntoCart(GameTime);
  bool beStone(GameTime);
  void crumbles(int pieces) const;
  bool ride(GameTime);
  bool haunt(GameTime);
  bool sink(GameTime);
  bool roll(GameTime);
  void rollOn(GameTime);
  void act(GameTime);
  void move(Vector3 from);
  void endUpdate(GameTime);

  // Time
  void openAura();
  void regainEnergy(int ms);
  void shootSwordBeam();
  void wearBubbleShield(int ms);
  void openBubble();
  void endBubbleShield();
  void lookAhead();
  void keepBeacon(int ms);
  bool hasBeaconGround() const;
  void refill(int ms);

  // Held by what happens to her
  void collapse(GameTime);
  void drinkDeathAway();
  void regenerate(GameTime);
  bool goDown();
  void topple();
  void dropPastWall();
  Vector3 fallsAt;  // where the pit has drawn her
  void comeBack(bool drowned);
  void findRoom();
  bool holdPose(GameTime);
  void showFind(GameTime);
  void tellOfFind();
  void describe(ItemList);
  void beShocked(GameTime);
  void slam(GameTime);
  void hitTheGround();
  bool leap(GameTime);
  void crush();
  void comeDown(bool sideways);
  bool teleport(GameTime);
  void fadeAway();
  void burstIntoLight();
  void returnToPuzzle();
  void growAgain(float delay);
  void arriveAtBeacon();
  bool lean(GameTime);
  bool castSpell(GameTime);
  bool tellOfKingsSword(Action then);

  // In the water
  bool swim(GameTime);
  bool paddle();
  void rollInWater(GameTime);
  void changeElement();
  void comeAshore();
  bool flyAshore(GameTime);
  static Vector3 offBank(Vector3);

  // On her horse, in a cart, as a ghost
  void mount();
  void sitUp();
  void standBeside();
  LevelObject& parkHorse(Vector3 at);
  void leaveHorse();
  void jumpOff();
  void rein();
  void gallop(GameTime);
  void leapWithHorse();
  void chooseTrack();
  void leaveCart(Point cell);
  void floatAbout(GameTime);

  // On her feet
  bool climb(GameTime);
  bool followHook();
  bool sitOnTheGround(GameTime);
  bool walkThroughDoor(GameTime);
  void dropIn();
  void walkOn(GameTime, bool stairs);
  void stepThroughDoor(bool stairs);
  bool dash(GameTime);
  void lowerHeldItems();
  void hearCode();
  void steer();
  void coast(float& speed) const;
  void stepAshore();
  void skid(int way);
  void faceSteps(int way);
  void walkToTarget();
  void limitSpeed();

  // With her hands
  bool carry(GameTime);
  bool losesLoad();
  void stepUnderLoad();
  Vector3 placeBefore(const PickUpableGeneric& load) const;
  bool findPlaceFor(const PickUpableGeneric& load);
  void putDown(int timer);
  void setDown();
  void throwObject();
  void useButtons(GameTime);
  bool takeAction();
  void lift();
  void grab();
  bool drag(GameTime);
  bool stepsLevel();
  void dragPose(int way);
  void letGoOfBlock();
  void openTravelMap();
  void enterPortal();
  void useItems(GameTime);
  void noteWishes();
  void pressItems(GameTime);
  void takeUp(EquipableItem&);
  void takeUpAgain();
  bool canUseItems() const;
  bool holdsButtonOf(std::string_view item) const;
  bool pressesButtonOf(std::string_view item) const;
  void startRoll();
  void trailDust();
  bool drink(GameTime);
  void emptyBottle();
  void feelPotion();
  bool dig(GameTime);
  void breakGround();
  void unearth();

  // With an instrument
  bool playInstrument(GameTime);
  int pluck();
  void addNote(int note);
  void endTune();
  void breakOffSong();
  void bringMusicBack();

  // With her fishing rod
  void layLine();
  void windUp(GameTime);
  void throwLure();
  void moveLure();
  void watchFloat(GameTime);
  void pullOut(int timer = 0);
  void dropLure();
  void reel(GameTime);
  void hookCatch();
  void landCatch();

  // With her sword
  void useSword(GameTime);
  void swing();
  void releaseSword();
  bool turnBlade(GameTime);
  void stepSwing(GameTime);
  void cut(Rectangle area);
  void holdSwordOut();
  void chargeSword(GameTime);
  void showCharge();
  void steerSpin();
  void finishSpin();

  // Frames
  void stepAnimation(GameTime);
  void walk(GameTime, bool moving);
  void leaveFootprint();
  void setFoot(bool runs);
  void hopOffLedge();
  bool stepTo(Vector3 place, int before = 0);
  bool makesRoom = false;  // her feet move, though she doesn't run
  void fidget(GameTime);
  bool tapFoot();
  bool gesture();
  bool sitDown();
  void stopFidgeting();

  // The ground
  bool walksFreely() const;
  void step(Axis);
  void stopAt(Rectangle wall, Axis);
  void touch(Axis, Vector3 from);
  void feelGround(Point cell, Rectangle box);
  void fallInto(Vector3 pit);
  void burnFeet(Vector3 fire);
  void enterMusicZone(int zone);
  void riseAndFall();
  void wade();
  void clearPrompts();
  void offerActions();

  // Harm
  void takeHit(Vector3 from, int damage, float force, bool cantBlock);
  bool strikeBubble();
  bool invulnerable() const;
  void knockBack(Vector2 away, float force);
  void dropEverything(Vector2 way, bool collidable);
  bool block(Vector3 from);
  void changeForm();

  // Belongings
  void betterShield(ItemList old, ItemList better);
  void equip(int slot, ItemList);
  void showOff(int picture, int row);

  // The end of an update
  void burnTorch(GameTime);
  void setAlight(Rectangle flame);
  void freeFromWall();
  void leaveScreen();
  void stopAtEdge(Axis, float from);
  void die();
  void fallOffLadder();
};
