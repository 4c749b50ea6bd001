/*
 * Locks the player into a fight and lets her out when it is won, all on one timer. It rests at
 * zero until she enters the rectangle. Then shut() takes her controls and may close gates and
 * switch walls, rise() may bring enemies at 1000 ms, tell() may begin a tale at 2000 ms, and after
 * that end() is tried at each update until it can finish. The level's name picks the enemy and the
 * tale. In a tale the narrator's lines call back into swapEnemies(), which trades one kind of
 * enemy for the other.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "core/effects/Lights.h"
#include "core/text/Narratorer.h"
#include "core/text/Say.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/CameraController.h"
#include "core/world/Level.h"
#include "framework/Parse.h"

namespace {

// An ambush. The room shuts behind her, enemies rise from black smoke, and the gates open once all are
// beaten. On four screens the children quarrel about who it is that she meets.
class SpawnRectangle final : public LevelObject {
 public:
  // Velocity is no speed here but three settings: X is how many enemies come, a Y other than zero
  // leaves the gates alone, and Z is the kind of ambush.
  explicit SpawnRectangle(Vector3 at) : LevelObject("SpawnRectangle", at, false) {
    Size = {128, 0, 64};
    TwoDimentional = true;
    Velocity.X = 3;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key == "SR_openDoors") return parse(value, openDoors);
    if (key == "SR_switchWalls") return parse(value, SwitchRaisingWalls);
    if (key == "SR_deleteForever") return parse(value, DeleteForever);
    return false;
  }

  void chestIsOpen() { isRewarded = awaitsChest; }
  void swapEnemies1() { swapEnemies(1); }
  void swapEnemies2() { swapEnemies(2); }

  // What it has shut would stay so for ever, and its walls would be the wrong way round when it is sprung
  // again.
  void beLeft() override {
    // Gates that were shut before the ambush are not in this list and stay shut. The walls go back
    // only after an odd number of switches, for a second switch clears the flag again.
    for (LevelObject* gate : shutGates) openGate(*gate);
    if (wallsAreSwitched) SwitchWalls();
  }

  void Update(GameTime time) override {
    // While the chest is awaited play() no longer runs, so end() cannot drop a second one.
    if (isRewarded)
      Alive = false;
    else if (!awaitsChest)
      play(time.ms);
    if (!Alive && DeleteForever && !isRemembered) remember(*this);
  }

 private:
  // Read from Velocity.Z by kind(). Spawns brings enemies and perhaps a tale. AlsoAtRest can be
  // sprung standing still and brings nobody. Any other value shuts on a runner and brings nobody
  // either.
  enum Kinds { Spawns = 3, AlsoAtRest = 11 };
  enum Stages { Armed = 0, Rises = 1000, Waits = 2000 };  // milliseconds since it was sprung

  struct Ambush {
    std::string_view level;
    KindName enemy;
    bool onlyFirstRoom = false;
    bool fromFarAway = false;  // with a flash of light, and a second before they stir
  };
  // The first of the enemies must be the kind that ambush() gives for the same level, since the
  // first swap looks for that kind to replace it. A tale with one line of story leaves the second
  // null.
  struct Quarrel {
    std::string_view level;
    std::array<KindName, 2> enemies;
    std::array<const char*, 2> story;
    const char* objection;
    int whoObjects;  // the place of a child on the clock
    const char* reply;
    int whoReplies;
    const char* question;
    std::array<const char*, 2> answers;
  };
  static constexpr int Raze = 11, Zavud = 1, Grandpa = 12;

  int kind() const { return toInt(Velocity.Z); }
  bool leavesGatesAlone() const { return Velocity.Y != 0; }

  const Quarrel* quarrel() const {
    static constexpr Quarrel Quarrels[] = {
        {"overworld-21x18.tmx",
         {"PirateRapier", "CanyonArcher"},
         {"Grandpa: And then, from out of the woods appeared a fearsome gang of wild pirates!"},
         "Raze: No, no! They were deadly canyon archers!",
         Raze,
         "Zavud: But pirates are way cooler than archers!",
         Zavud,
         "Grandpa: Alright, alright. Emm, uhh, what were those choices again?",
         {"Pirates", "Archers"}},
        {"overworld-19x21.tmx",
         {"Snail", "Wolf"},
         {"Grandpa: The earth rumbled as desert snails raised from the sand!"},
         "Zavud: No! Desert Wolves would be cooler!",
         Zavud,
         "Raze: Snails are so slimy and cool, though!",
         Raze,
         "Grandpa: Snails or wolves, eh? Hmmm....",
         {"Snails", "Wolves"}},
        {"jungles-24x22.tmx",
         {"FrogBurp", "Furcoon"},
         {"Grandpa: Suddenly the young knight heard a thunderous croaking sound!",
          "Grandpa: Frogs from the <P>Periwinkle <P>Woods had traveled downstream!"},
         "Raze: Ew, I hate frogs! Honey Badgers are just so much cuter!",
         Raze,
         "Zavud: Stop changing the story, you dweeboid!",
         Zavud,
         "Grandpa: I'll flip a coin!",
         {"Frogs", "Badgers"}},
        {"overworld-25x18.tmx",
         {"DarkZombie", "CanyonSkeleton"},
         {"Grandpa: As she strode down the path, darkness suddenly closed in around the young knight.",
          "Grandpa: Zombies! Zombies burst from their graves!"},
         "Raze: Ya, skeleton zombies!",
         Raze,
         "Zavud: I like my zombies completely decomposed!",
         Zavud,
         "Grandpa: Ew!",
         {"Partially decomposed", "Completely decomposed"}}};
    for (const Quarrel& quarrel : Quarrels)
      if (quarrel.level == Game1::LevelName) return &quarrel;
    return nullptr;
  }

  const Ambush& ambush() const {
    static constexpr Ambush Ambushes[] = {{"revaze-17.tmx", "PirateRapier", true, true},
                                          {"overworld-21x18.tmx", "PirateRapier", true, true},
                                          {"overworld-19x21.tmx", "Snail", false, true},
                                          {"jungles-24x22.tmx", "FrogBurp", false, true},
                                          {"overworld-25x18.tmx", "DarkZombie", false, true},
                                          {"temple-10.tmx", "CanyonBat", true},
                                          {"mansion-3.tmx", "TerraOzzling"},
                                          {"mansion-11.tmx", "DarkAxeGuy"},
                                          {"mansion-19.tmx", "DarkReaper"},
                                          {"mansion-21.tmx", "DarkCouch"},
                                          {"castle-11.tmx", "LabCyclops"},
                                          {"temple-7-8.tmx", "CanyonArcher"},
                                          {"temple-15-16.tmx", "Cactus"}};
    static constexpr Ambush Elsewhere{"", "Rat"};
    for (const Ambush& ambush : Ambushes)
      if (ambush.level == Game1::LevelName) return ambush;
    return Elsewhere;
  }

  void play(int ms) {
    if (Timer == Armed) {
      if (isSprung()) shut();
      return;
    }
    if (Timer >= Waits) return end();
    // A stage begins in the one update that crosses its mark. With updates of 16 ms the timer goes
    // from 1 to 993, then to 1009, which calls rise(). A single long step over both marks still
    // calls rise() before tell().
    const int before = Timer;
    Timer += ms;
    if (Timer == Armed) Timer = 1;
    if (before < Rises && Timer >= Rises) rise();
    if (before < Waits && Timer >= Waits && kind() == Spawns) tell();
  }

  // By somebody who runs into it. She may come in through a door and look around. One that brings nobody
  // waits for those who are there, and has no reason to shut when they are gone.
  bool isSprung() const {
    const Player& player = *Game1::player;
    if (Velocity.X < 1 && Game1::CurrentLevel->Enemies.empty()) return false;
    if (player.InWater || !GetRectangle().Intersects(player.GetRectangle())) return false;
    if (standsInGate(player)) return false;
    // One axis alone must pass 2, so a slow slant of 1.5 on both is not running. A runner springs
    // it even while she is entering by a door.
    const bool runs = std::abs(player.Velocity.X) > 2 || std::abs(player.Velocity.Z) > 2;
    return runs || (kind() == AlsoAtRest && !player.EnteringDoor);
  }

  // It would shut on her, and she might step out on the wrong side.
  static bool standsInGate(const Player& player) {
    for (const LevelObject* gate : Game1::CurrentLevel->LevelObjects)
      if (gate->is("DoorGate") && gate->GetRectangle().Intersects(player.GetRectangle())) return true;
    return false;
  }

  void shut() {
    Timer = 1;
    standStill();
    if (!leavesGatesAlone()) CloseDoors();
    if (SwitchRaisingWalls) SwitchWalls();
    // holdsHer notes that the controls were taken here, so that rise() gives back what this ambush
    // took. When a tale is to come, rise() leaves them taken.
    Game1::player->RemovePlayerControls = holdsHer = true;
    if (!quarrel()) return;
    // This tale is told only once, even if she runs away from it.
    isRemembered = true;
    remember(*this);
  }

  static void standStill() {
    Player& player = *Game1::player;
    const Animations now = player.CurrentAnimation;
    const bool runs = now == Animations::Run_Down || now == Animations::Run_Side || now == Animations::Run_Up;
    if (runs && player.Frame == 5) player.Frame = 0;
  }

  void rise() {
    standStill();
    const bool tellsStory = quarrel() && kind() == Spawns;
    if (holdsHer && !tellsStory) Game1::player->RemovePlayerControls = holdsHer = false;
    if (kind() != Spawns) return;
    banishGhosts();
    spawnEnemies();
  }

  // One outside the bars could not come in to be beaten.
  void banishGhosts() const {
    for (Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->is("Ghost") && !GetRectangle().Intersects(enemy->GetRectangle())) enemy->Die();
  }

  void spawnEnemies() {
    const Ambush& ambush = this->ambush();
    if (ambush.onlyFirstRoom && IDNumber != 1) return;
    for (int i = 0; i < toInt(Velocity.X); ++i) {
      const std::optional<Point> cell = freeCell();
      if (!cell) return;
      const Vector3 at = Level::middleOf(cell->Y, cell->X);
      Enemy& enemy = Game1::CurrentLevel->placeEnemy(ambush.enemy, at);
      enemy.AttackRadius = {700, 700};
      enemy.comeFromDarkness();
      if (ambush.fromFarAway) {
        const bool rests = enemy.is("PirateRapier") || enemy.is("FrogBurp");
        (rests ? enemy.SecondTimer : enemy.AttackTimer) = 1100;  // the tale begins before they stir
        spawn<LightOrb>(at).scaleThis(float(Game1::Next(8, 12)), 0.5f, true, 0, 0);
      }
    }
  }

  // Somewhere in the room; if there is enough space, not against what stands there, and not beside her or
  // another enemy. Where there is little, it may be ever nearer to them.
  std::optional<Point> freeCell() const {
    constexpr int Patience = 100, Apart = 128;
    const Point corner = Level::cellOf(Position);
    for (int i = 0; i <= 2 * Patience + Apart; ++i) {
      // A cell measures 16 in units of Size, so a Size.X of 128 makes 8 columns. Counting from 1
      // leaves out the column and the row of the corner itself.
      const int column = corner.X + Game1::Next(1, toInt(Size.X) / 16);
      const int row = corner.Y + Game1::Next(1, toInt(Size.Z) / 16);
      if (Game1::CurrentLevel->Grid_Collision.at(row, column) != ground::Floor) continue;
      const int apart = Apart - std::max(0, i - 2 * Patience);
      if (isBesideSomebody(Level::middleOf(row, column), float(apart))) continue;
      if (!isCluttered(column, row, i < Patience)) return Point{column, row};
    }
    return {};
  }

  // The larger of the two distances decides, so the space kept free is a square: with 128 apart,
  // somebody 100 away on both axes is still beside.
  static bool isBesideSomebody(Vector3 at, float apart) {
    const auto isBeside = [&](const Entity& other) {
      return std::max(std::abs(other.Position.X - at.X), std::abs(other.Position.Z - at.Z)) < apart;
    };
    if (isBeside(*Game1::player)) return true;
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (isBeside(*enemy)) return true;
    return false;
  }

  static bool isCluttered(int column, int row, bool alsoBeside) {
    constexpr int Reach = 24, Tall = 128;  // what stands so near below hides whoever is behind it
    Rectangle around{column * 64, row * 64, 64, 64};
    // Widened, the 64 by 64 of the cell become 112 by 216: 24 more to the left, to the right and
    // above, and 128 more below.
    if (alsoBeside) around = {around.X - Reach, around.Y - Reach, 64 + 2 * Reach, 64 + Reach + Tall};
    const Level& level = *Game1::CurrentLevel;
    if (level.hasScenery(around)) return true;
    for (const LevelObject* thing : level.LevelObjects)
      if (thing->Collidable && !thing->TwoDimentional && thing->GetRectangle().Intersects(around))
        return true;
    return false;
  }

  void tell() {
    standStill();
    // swapEnemies() counts on from here. The objection's swap makes it 1 and adds the reply, the
    // reply's swap makes it 2 and asks the question, and a swap after that adds no words.
    choiceStep = 0;
    const Quarrel* tale = quarrel();
    if (!tale) return;
    for (const char* line : tale->story)
      if (line) narrate(line, Grandpa);
    Game1::Narrator->AddLine(tale->objection, tale->whoObjects, Action(this, [this] { swapEnemies(2); }));
  }

  // The first or the second sort of enemies takes the place of the other.
  void swapEnemies(int wanted) {
    const Quarrel* tale = quarrel();
    if (!tale) return;
    // Wanted 2 brings the second kind and sends the first away; 1 does the reverse. If the kind to
    // be sent away is not there, nobody is changed.
    const KindName come = tale->enemies[wanted == 2], go = tale->enemies[wanted != 2];
    // The places are gathered first and filled afterwards, so the list does not grow while it is
    // walked. As many come as went, and those already beaten do not return.
    std::vector<Vector3> places;
    Game1::CurrentLevel->Enemies.removeIf([&](Enemy* enemy) {
      if (enemy->is(go)) places.push_back(enemy->Position);
      return enemy->is(go);
    });
    for (Vector3 at : places) {
      Enemy& enemy = Game1::CurrentLevel->placeEnemy(come, at);
      enemy.comeFromDarkness();
      if (!enemy.is("DarkZombie")) continue;
      enemy.AttackTimer = Game1::Next(1100, 1600);
      enemy.Row = 1;
      enemy.Frame = 7;  // out of its grave already
    }
    if (choiceStep++ == 0)
      Game1::Narrator->AddLine(tale->reply, tale->whoReplies, Action(this, [this] { swapEnemies(1); }));
    else if (choiceStep == 2)
      askChildren(tale->question, "spawnDialogChoice", tale->answers[0], tale->answers[1]);
  }

  void end() {
    // With neither set it ends at once, even with enemies alive. With both set the doors win, and
    // the walls stay as they were switched at the start.
    if (openDoors || SwitchRaisingWalls) {
      if (Game1::CurrentLevel->Enemies.size() > 0) return;
      CameraController& camera = *Game1::CamController;
      if (camera.showMark(IDNumber))
        (openDoors ? camera.OpenTheDoors : camera.SwitchTheWalls) = true;
      else if (!openDoors)
        SwitchWalls();
      else if (dropReward())
        return;
      else
        OpenDoors();
    }
    Alive = false;
  }

  // Two rooms open with the chest that falls from above.
  bool dropReward() {
    const Level& level = *Game1::CurrentLevel;
    Vector3 at{1540, 800, 732};
    int contents = 10;
    if (Game1::LevelName == "orchid-tomb-3.tmx") {
      // Halving drops the fraction first: 21 columns give 10 * 64 + 32 = 672, the middle of the
      // middle column.
      at = {float(level.Width / 2 * 64 + 32), 800, float(level.Height / 2 * 64)};
      contents = 2;
    } else if (Game1::LevelName != "revaze-17.tmx") {
      return false;
    }
    LevelObject& chest = Game1::CurrentLevel->place("Chest_Small", at);
    chest.IDNumber = contents;
    chest.Velocity.Y = -20;
    chest.setProperty("opendoors", "True");
    // Sets the flag and reports success in one. The ambush stays alive until chestIsOpen() is
    // called.
    return awaitsChest = true;
  }

  void CloseDoors() {
    for (LevelObject* gate : Game1::CurrentLevel->LevelObjects) {
      if (!gate->is("DoorGate") || !isOpen(*gate)) continue;
      shutGate(*gate);
      shutGates.push_back(gate);
    }
    const std::string& level = Game1::CurrentLevel->Name;
    const bool isQuiet = level.find("boss") != level.npos || level.find("s-") != level.npos;
    if (!shutGates.empty() && !isQuiet) Game1::playSoundCue("doorShut_2");
  }

  void OpenDoors() {
    shake(8);
    openGates();
    Game1::playSoundCue("unlock");
  }

  void SwitchWalls() {
    // Each wall turns from its own state, so two that differed still differ afterwards. The sound
    // follows the last wall with this number; with no such wall it is the one for going down.
    bool raised = false;
    for (LevelObject* wall : Game1::CurrentLevel->LevelObjects) {
      if (!wall->is("RaisingWall") || wall->IDNumber != IDNumber) continue;
      raised = !isRaised(*wall);
      setRaised(*wall, raised);
    }
    wallsAreSwitched = !wallsAreSwitched;
    Game1::playSoundCue(raised ? "pillarUp" : "pillarDown");
  }

  bool openDoors = true;            // it ends so; else by switching walls, or at once
  bool SwitchRaisingWalls = false;  // at its start, too
  bool DeleteForever = true;
  bool awaitsChest = false, isRewarded = false, isRemembered = false;
  int choiceStep = 0;  // of the quarrel
  bool holdsHer = false;
  std::vector<LevelObject*> shutGates;
  bool wallsAreSwitched = false;
};

OBJECT_KIND(SpawnRectangle);

}  // namespace

OBJECT_STEP(SpawnRectangle, chestIsOpen);
OBJECT_STEP(SpawnRectangle, swapEnemies1);
OBJECT_STEP(SpawnRectangle, swapEnemies2);
