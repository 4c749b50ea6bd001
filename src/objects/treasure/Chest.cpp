#include <algorithm>
#include <array>

#include "cutscenes/CutScene.h"
#include "effects/Bursts.h"
#include "effects/Smoke.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "game/Achievements.h"
#include "game/Globaler.h"
#include "game/motion.h"
#include "objects/LevelObject.h"
#include "objects/drops.h"
#include "player/Player.h"
#include "ui/GUI.h"
#include "world/CameraController.h"
#include "world/Level.h"

namespace {

// What both sizes of chest do: they fall into a room, are opened from below, give what their IDNumber says,
// and stay open.
class AnyChest : public LevelObject {
 protected:
  struct Shape {
    Vector3 size;
    int height;  // of a lid's picture
    Vector2 origin;
    int open, gives;  // frames
  };

  AnyChest(std::string name, Vector3 at, const Shape& shape)
      : LevelObject(std::move(name), at), shape(shape) {
    Size = shape.size;
    Collidable = Enemy_Collidable = true;
    PlayerSlideOff = false;
    placedAt = at;
    if (at.Y > 699) Game1::playSoundCue("chestFall");
  }

  virtual void giveContents() = 0;
  virtual void openRoom() = 0;

  void coins(int least, int below, Vector3 from, Vector3 to) {
    for (int count = Game1::Next(least, below); count > 0; --count) {
      const float x = Game1::RandomFloat(toInt(from.X * 100), toInt(to.X * 100), 100);
      const float y = Game1::RandomFloat(toInt(from.Y * 100), toInt(to.Y * 100), 100);
      const float z = Game1::RandomFloat(toInt(from.Z * 100), toInt(to.Z * 100), 100);
      dropCoin(Position, {x, y, z});
    }
  }
  void fewCoins(int least, int below) { coins(least, below, {-6, 4, 3}, {6, 7, 6}); }
  static void gives(ItemList item) { Game1::player->GiveItem(item, true); }

  bool opendoors = false;  // the gates of the room open a second after the lid

 public:
  void Init() override { placedAt = Position; }

  bool setProperty(std::string_view key, std::string_view) override {
    if (key != "opendoors") return false;
    return opendoors = true;
  }

  void onCollision(Axis axis, Player& player) override {
    if (!isUnderWater()) LevelObject::onCollision(axis, player);
  }
  void onCollision(Axis axis, Enemy& enemy) override {
    if (!isUnderWater()) LevelObject::onCollision(axis, enemy);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (!isUnderWater()) {
      if (Frame == 0 && canBeOpened())
        offerToOpen();
      else if (Frame > 0 && Frame < shape.open)
        lift(slowed(time));
    }
    if (Frame == shape.open && opendoors && (Timer += slowed(time)) > 1000) {
      Timer = 0;
      opendoors = false;
      openRoom();
    }
    if (Position.Y > 0) fall();
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {32 * Frame, 0, 32, shape.height},
                        .origin = shape.origin,
                        .scale = Scale,
                        .depth = isUnderWater() ? Zdepth / 100 + 3 : Position.Z - 1 + Zdepth});
    if (Position.Y <= 0) return;
    const Point shadow{toInt(Size.X), toInt(Size.Z)};
    batch.Draw(Game1::square, {.at = lying(Position),
                               .colour = Color::Black * (0.3f - Position.Y / 500),
                               .origin = {shadow.X / 2, shadow.Y / 2},
                               .scale = 4 - Position.Y / 90,
                               .depth = 3.38f,
                               .size = shadow});
  }

 private:
  bool isUnderWater() const { return Game1::CurrentLevel->codeAt(Position) == ground::DeepWater; }

  // She stands below it, facing up, and nothing has been pushed onto it.
  bool canBeOpened() const {
    const Player& player = *Game1::player;
    if (player.Direction != facing::Up || Position.Y >= 10 || player.ghostTimer > 0) return false;
    const Rectangle hand{toInt(player.Position.X) - 4,
                         toInt(player.Position.Z) - 4 - 2 * toInt(player.Size.Z), 8, 6};
    const Rectangle box = GetRectangle();
    if (!hand.Intersects(box)) return false;
    const Rectangle inner{box.X + 8, box.Y + 8, box.Width - 16, box.Height - 16};
    for (const LevelObject* block : Game1::CurrentLevel->LevelObjects)
      if (block->Name == "DragableGeneric" && block->GetRectangle().Intersects(inner)) return false;
    return true;
  }

  void offerToOpen() {
    Player& player = *Game1::player;
    player.ShowOpenButton = true;
    if (!player.pressesUse()) return;
    player.ClearPlayer();
    Frame = 1;
    player.RemovePlayerControls = player.LockDirection = player.LockPosition = true;
    player.CurrentAnimation = Animations::UseItem;
    player.Frame = player.Timer = 0;
  }

  void lift(int ms) {
    Timer += ms;
    if (Timer <= 80) return;
    Timer = 0;
    ++Frame;
    if (Frame == 2) Game1::playSoundCue("unlock_4");
    if (Frame != shape.gives) return;
    Player& player = *Game1::player;
    player.LockDirection = player.LockPosition = player.RemovePlayerControls = false;
    for (LevelObject* room : Game1::CurrentLevel->LevelObjects)
      if (room->Name == "SpawnRectangle") room->call("chestIsOpen");
    Game1::playSoundCue("chestOpen");
    remember(*this, placedAt);
    giveContents();
  }

  void fall() {
    if (Velocity.Y > -18) Velocity.Y -= 0.4f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y >= 1) return;
    if (!hasHit) {
      hasHit = true;
      spawn<Shockwave>(Vector3{Position.X, 0, Position.Z}, 0.f, 8, 0);
      shake(8);
    }
    const bool bounces = Velocity.Y < -5;
    Position.Y = bounces ? 1 : 0;
    Velocity.Y = bounces ? Velocity.Y * -0.3f : 0;
  }

  const Shape& shape;
  Vector3 placedAt;  // by which it is remembered, though it may have fallen since
  bool hasHit = false;
};

class Chest final : public AnyChest {
 public:
  explicit Chest(Vector3 at) : AnyChest("Chest", at, Large) {}

 private:
  static constexpr Shape Large{{22, 16, 12}, 32, {16, 25}, 7, 6};

  void keyPiece(ItemList piece, int achievement) {
    gives(piece);
    Game1::player->RemovePlayerControls = true;  // until the scene that follows
    Game1::Achievementer->CheckAchievment(achievement);
  }

  void giveContents() override {
    Player& player = *Game1::player;
    int& objective = Game1::Globals->MainQuestObjective;
    switch (IDNumber) {
      case 0:
        return fewCoins(20, 30);
      case 27:
        return fewCoins(30, 50);
      case 2:
        opendoors = true;
        [[fallthrough]];
      case 1:
        return gives(ItemList::Gold_Key);
      case 5:
        return gives(ItemList::HeartQ_1);
      case 10:
        objective = Globaler::jungles_talkToRevaze;
        return gives(ItemList::Bombs);
      case 11:
        player.HasFlippers = true;
        if (!Game1::WaterLevelUp) Game1::playSoundCue("blank154");
        Game1::WaterLevelUp = true;
        return gives(ItemList::Flippers);
      case 12:
        return gives(ItemList::GrappleHook);
      case 13:
        return gives(ItemList::RexTeleporter);
      case 14:
        objective = std::max<int>(objective, Globaler::lab_findCastleEntrance);
        return gives(ItemList::MirrorShield);
      case 21:
        return keyPiece(ItemList::KeyPiece1, 2);
      case 22:
        return keyPiece(ItemList::KeyPiece2, 3);
      case 23:
        return keyPiece(ItemList::KeyPiece3, 4);
      case 101:  // no chest at all, but the genie's trap
        Alive = false;
        spawn<SmokePuff>(Position + Vector3{0, 0, -20}, 5.f, 6.f, true);
        CutScene::step("CS_GenieBoss.initScene");
        return;
      default:
        return;
    }
  }

  void openRoom() override {
    const bool cyclops = Game1::CurrentLevel->Name == "overworld-15x18.tmx";
    bool any = false;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (cyclops && thing->Name == "CameraOverrider") thing->Alive = false;
      if (thing->Name == "DoorGate" && !cyclops)
        thing->Velocity.Y = 0;
      else if (thing->Name == "RaisingWall" && (!cyclops || thing->IDNumber == 9))
        thing->Size.Y = 0;
      else
        continue;
      any = true;
    }
    if (any) shake(8);
  }
};

OBJECT_KIND(Chest);

class Chest_Small final : public AnyChest {
 public:
  explicit Chest_Small(Vector3 at) : AnyChest("Chest_Small", at, Small) {}

 private:
  static constexpr Shape Small{{16, 16, 8}, 23, {16, 18}, 3, 3};

  // Chests that a deed makes appear are known to the progress record, too.
  void tick() {
    static constexpr struct {
      std::string_view level;
      int contents;
      int Globaler::*chest;
    } Rewards[] = {{"mansion-4.tmx", 1, &Globaler::Mansion4Chest},
                   {"mansion-16.tmx", 1, &Globaler::Mansion16Chest},
                   {"mansion-20.tmx", 1, &Globaler::Mansion20Chest},
                   {"castle-7.tmx", 1, &Globaler::Castle7Chest},
                   {"revaze-8.tmx", 1, &Globaler::Revaze8Chest},
                   {"overworld-23x18.tmx", 3, &Globaler::Ow23x18Chest}};
    const std::string& level = Game1::LevelName;
    for (const auto& reward : Rewards)
      if (reward.level == level && reward.contents == IDNumber) Game1::Globals->*reward.chest = 2;
    if (level == "orrin-house4.tmx" && IDNumber == 0 && Position == Vector3{408, 0, 340})
      Game1::Globals->OrrinHouse4Chest = 2;
    if (IDNumber != 1 || (level != "castle-7.tmx" && level != "mansion-20.tmx")) return;
    opendoors = true;
    if (level == "castle-7.tmx") IDNumber = 4;  // the gates that it opens
  }

  void giveContents() override {
    Player& player = *Game1::player;
    Globaler& progress = *Game1::Globals;
    const int contents = IDNumber;
    tick();
    switch (contents) {
      case 0:
        return fewCoins(20, 26);
      case 30:
        return coins(30, 40, {-10, 5, 2}, {10, 9, 8});
      case 2:
        opendoors = true;
        [[fallthrough]];
      case 1:
        return gives(ItemList::Gold_Key);
      case 4:
        return gives(ItemList::Crystal);
      case 5:
        return gives(ItemList::Five_Gems);
      case 10:
        progress.foundBlueGem = true;
        return gives(ItemList::BlueGem);
      case 11:
        progress.foundGreenGem = true;
        return gives(ItemList::GreenGem);
      case 13:
        return gives(ItemList::CombatScroll);
      case 14:
        gives(ItemList::Honeycomb);
        return Game1::Gui->AddGuiTicker(IngredientList::HoneycombOLD, player.Count_Honeycombs);
      case 20:
        progress.sleepyManState = 3;
        return gives(ItemList::HeartQ_1);
      case 21:
        progress.Lighthouse_State = 5;
        return gives(ItemList::HeartQ_1);
      case 3:
        return gives(ItemList::HeartQ_1);
      case 22:
        progress.darklandsGhostTreasureState = 3;
        return gives(ItemList::Crystal);
      default:
        return;
    }
  }

  // Where a mark with its number stands, the camera shows the gates as they open.
  void openRoom() override {
    bool any = false;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->Name == "CameraOverrideObject" && thing->IDNumber == IDNumber) {
        CameraController& camera = *Game1::CamController;
        camera.focusCameraOnTarget(lying(thing->Position), thing->Velocity.X, thing->Velocity.Y);
        camera.OpenBoth = true;
        camera.IDNumber = IDNumber;
        return;
      }
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->Name != "DoorGate") continue;
      thing->Velocity.Y = 0;
      any = true;
    }
    if (any) shake(8);
  }
};

OBJECT_KIND(Chest_Small);

}  // namespace
