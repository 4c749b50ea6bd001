/*
 * Runs an arena contest of ten waves, with talk, pay and a question between them and a prize at
 * the end. The constructor walks the player in, and from there each step hands the next one on as
 * a callback: talk, camera, spawning, fight. Update notices when a wave is dead and calls
 * endRound, which leads to the praise or, after the last row of the table, to the prize.
 * currentRount picks the row in Rounds, and inRound tells Update when an empty enemy list means a
 * win. After the question the chain rests until the scene step talkThenMoveCam starts the next
 * wave.
 */
#include <algorithm>
#include <cstdlib>

#include "core/effects/Smoke.h"
#include "core/projectiles/Projectile.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "framework/CueNames.h"
#include "state/Motion.h"
#include "story/scenes/quests/AnyCell.h"

namespace {

// Ten rounds in the arena, each against something else. Nobody has ever lasted that long.
class CS_Colosseum final : public CutScene {
 public:
  CS_Colosseum() {
    // Once the crystal has been given no talk is queued and inRound stays false, so a later visit
    // finds neither crowd nor contest.
    if (Game1::Globals->Colosseum_State >= Won) {
      sendCrowdHome();
      return;
    }
    eachThing("NPC_2", &CS_Colosseum::seat);
    Game1::Gui->HideHud = true;
    stepForward(3, &CS_Colosseum::round1Talk);
  }

  void Update(GameTime time) override {
    const int ms = slowed(time);
    // The timer has to fall below zero before cheer runs, so even a value of 0 waits for one more
    // update.
    if (jumpTimer >= 0)
      jumpTimer -= ms;
    else
      cheer();
    auto& enemies = Game1::CurrentLevel->Enemies;
    // inRound keeps the empty list before a wave from counting as a win, and the health check does
    // the same for a wave that falls together with her.
    if (inRound && enemies.empty() && Game1::player->Health > 0) endRound();
    // Some fly or float over walls, but nobody may wait among the crowd until she gives up.
    for (Enemy* enemy : enemies) {
      // A margin of 16 units is kept inside the sand: X stays between 4 * 64 + 16 = 272 and 18 *
      // 64 - 16 = 1136, Z between 400 and 944.
      enemy->Position.X = std::clamp(enemy->Position.X, Sand.X * 64.f + 16, Sand.Right() * 64.f - 16);
      enemy->Position.Z = std::clamp(enemy->Position.Z, Sand.Y * 64.f + 16, Sand.Bottom() * 64.f - 16);
    }
    // No shot flies in among it, either, nor out at the gate.
    for (const auto& shot : Game1::Projectiles)
      if (shot->Alive && !Sand.Contains(Level::cellOf(shot->Position))) shot->Die();
    CutScene::Update(time);
  }

  // She goes on.
  void talkThenMoveCam() {
    // Round 1 needs nothing here, since round1Talk queues moveCamThenSpawn itself. Without this
    // check a call in that round would bring the rats in twice.
    if (currentRount != 1) moveCamThenSpawn();
  }

 private:
  enum { Won = 10 };                             // the story's state
  // A cell is 64 units wide, so this is X 256 to 1152 and Z 384 to 960. Clamping, shots, spawning
  // and the coin throws all depend on it.
  static constexpr Rectangle Sand{4, 6, 14, 9};  // where they fight, in cells

  struct Round {
    KindName enemy;
    int count, height;                                // of them, and of the smoke that they come in
    std::string_view praise, reward, next, question;  // once the round before this one has been won
  };
  // Row currentRount - 1 is the wave that is fought, but its texts look back at the wave before,
  // so the first row has none. The end of the contest follows from the number of rows. The pay
  // does not come from here: payAndAsk has its own fixed 5, which the texts must match.
  static constexpr Round Rounds[] = {
      {"Rat", 12, 0, "", "", "", ""},
      {"Mosquito", 8, 32,
       "Announcer: She's beaten the rats! My cat could do that! But my cat didn't sign up!",
       "Announcer: That's worth <Y>5 <Y>coins!", "Announcer: Next come wild mosquitos! I itch already!",
       "Announcer: (Psst! Do you want to continue?)"},
      {"Wolf", 7, 16, "Announcer: Swatted! Was that a sword or a fly swatter?!",
       "Announcer: Another <Y>5 <Y>gold for the lady!", "Announcer: Now for something with teeth! WOLVES!",
       "Announcer: Are you ready for the next round?"},
      {"PirateAnchor", 6, 16, "Announcer: Now THAT was fighting! We've got a real contender here, folks!",
       "Announcer: Here are <Y>5 <Y>coins!", "Announcer: Next, straight from the sea, and unwashed: PIRATES!",
       "Announcer: (Psst! Keep going?)"},
      {"Jellyfish", 5, 16, "Announcer: Arrr! Ye've sent the scurvy dogs to the bottom! Sorry. It's catching.",
       "Announcer: That be <Y>5 <Y>gold doubloons!",
       "Announcer: Don't touch the next ones! They're electric jellyfish!",
       "Announcer: Have you still got some fight left in you?"},
      {"CanyonSkeleton", 8, 16, "Announcer: She's beaten the jellyfish! I'm shocked! And so is she!",
       "Announcer: Take these <Y>5 <Y>coins!",
       "Announcer: They've got no guts, but they're coming: SKELETONS!", "Announcer: (Psst! Keep going?)"},
      {"CactusHead", 7, 16, "Announcer: Amazing! They didn't have a leg to stand on! She's got one of them!",
       "Announcer: That makes <Y>5 <Y>gold!", "Announcer: Nobody hug the next ones! Here come the CACTI!",
       "Announcer: Do you want to continue?"},
      {"FrogBurp", 7, 16, "Announcer: They've pricked the wrong girl!",
       "Announcer: And <Y>5 <Y>gold <Y>coins for her!",
       "Announcer: What hops, burps, and is bigger than my house? GIANT FROGS!",
       "Announcer: (Psst! Keep going?)"},
      {"DarkReaper", 6, 16, "Announcer: Frog legs! Fresh frog legs, at the stand behind the west gate!",
       "Announcer: But first, <Y>5 <Y>gold <Y>coins!",
       "Announcer: They're dead, they're grim, and they've brought their own scythes! SPECTERS!",
       "Announcer: Do you want to continue?"},
      {"DarkAxeGuy", 6, 16,
       "Announcer: She's reaped the reapers! And the daisy in her hair hasn't lost a petal!",
       "Announcer: The last <Y>5 <Y>gold <Y>coins!",
       "Announcer: The final battle! Nobody's ever seen it! Not even I! UNDEAD AXE KNIGHTS!",
       "Announcer: (Psst! Are you quite sure?)"}};

  float middle() const { return mapCenter.X; }

  // --- The crowd
  static constexpr int SideSteps = 192;  // so wide are those left and right of the sand
  static void seat(LevelObject& spectator) {
    Level::set(spectator, "puppetMode", "true");
    const Vector3 at = spectator.Position;
    // The look for the near stands is set first and the one for the sides after it, so whoever
    // sits in a corner ends up with the side look.
    if (at.Z > 1088) {
      spectator.Frame = 1;
      spectator.Row = 0;
    }
    // In a level 22 cells wide, for example, this is 1408 - 192 = 1216, and spectators beyond it
    // are mirrored to face the sand.
    const int right = Game1::CurrentLevel->Width * 64 - SideSteps;
    if (at.X >= SideSteps && at.X <= right) return;
    spectator.Frame = 0;
    spectator.Row = 2;
    if (at.X > right) spectator.Se = SpriteEffects::FlipHorizontally;
  }
  // The crowd is made of objects and of animated tiles, so both lists have to be cleared.
  static void sendCrowdHome() {
    eachThing("NPC_2", [](LevelObject& spectator) { spectator.Alive = false; });
    for (AnimTile* tile : Game1::CurrentLevel->Animations)
      if (contains(tile->name, "arenaCrowd")) tile->Alive = false;
  }
  void cheer() {
    const auto& things = Game1::CurrentLevel->LevelObjects;
    // The draw is among all the level's objects, not just the spectators. A miss sets the timer to
    // 0 for another try soon, while a hit waits a little longer.
    LevelObject& any = *things[Game1::Next(int(things.size()))];
    const bool cheers = any.is("NPC_2");
    if (cheers) any.Velocity.Y = 2.5f;
    jumpTimer = cheers ? Game1::Next(20, 100) : 0;
  }

  // --- Before a round
  void stepForward(float seconds, void (CS_Colosseum::*then)()) {
    // The next step hangs on the camera's move, not on her walk, so seconds must leave her time to
    // get to her place.
    leadPlayer({middle(), 0, 512}, facing::Up);
    focusCameraOnTarget({middle(), 320}, seconds, {this, then});
  }
  static void shutGates(bool shut) {
    eachThing("DoorGate", [&](LevelObject& gate) { setOpen(gate, !shut); });
  }
  void round1Talk() {
    shutGates(true);
    // This must be set before anyone is spawned: spawnEnemies reads Rounds[currentRount - 1], and
    // 0 would point in front of the table.
    currentRount = 1;
    says("Announcer: Ladies and gentlemen! Trolls and others! We have a new contender!");
    says(
        "Announcer: It's... a tiny girl in a blue dress! I bet she'll wish she hadn't skipped school today!");
    // Only the last line carries the callback, so the rats wait until everything has been said.
    says("Announcer: Let round 1 begin! Release the rats!", &CS_Colosseum::moveCamThenSpawn);
  }
  void moveCamThenSpawn() {
    Game1::player->Direction = facing::Down;
    focusCameraOnTarget({middle(), 512}, 1, {this, &CS_Colosseum::spawnEnemies});
  }
  // Nobody comes out of the ground next to her, or where somebody else does.
  void spawnEnemies() {
    Level& level = *Game1::CurrentLevel;
    const Round& round = Rounds[currentRount - 1];
    const Point her = Level::cellOf(Game1::player->Position);
    std::vector<Point> taken;
    const auto isFree = [&](Point cell) { return level.Grid_Collision.at(cell.Y, cell.X) == ground::Floor; };
    const auto isGood = [&](Point cell) {
      // If she stands in cell (11, 8), columns 9 to 13 and rows 6 to 10 are barred, a square of 25
      // cells.
      const bool near = std::abs(cell.X - her.X) <= 2 && std::abs(cell.Y - her.Y) <= 2;
      return isFree(cell) && !near && !isIn(taken, cell);
    };
    Game1::playSoundCue(cue::PotBreaks);
    for (int i = 0; i < round.count; ++i) {
      // The first search wants a cell away from her and from the others. If there is none, any
      // floor cell will do, even one beside her. Without any floor the enemy is left out, and the
      // wave is smaller than its count.
      auto at = anyCell(Sand, isGood);
      if (!at) at = anyCell(Sand, isFree);
      if (!at) continue;
      level.placeEnemy(round.enemy, *at);
      spawn<SmokePuff>(*at + Vector3{0, float(round.height), 0});
      // The next turn of the loop sees this cell as taken, which is what spreads the wave out.
      taken.push_back(Level::cellOf(*at));
    }
    startRound();
  }
  void startRound() {
    releasePlayer();
    Game1::SwitchBGMusic("KM2_Boss_Mini", 2, 1);
    // Set only now that the wave is there. During the talk the enemy list is still empty, and
    // Update would end the round before it had begun.
    inRound = true;
  }

  // --- After it
  void endRound() {
    // Cleared at once, because the list is still empty at the next Update and the same win would
    // be counted again.
    inRound = false;
    Game1::player->ClearPlayer();
    // Shots still in the air would otherwise fly on while she is led to the announcer.
    for (const auto& shot : Game1::Projectiles) shot->Die();
    eachThing("SlimeBubble", [](LevelObject& bubble) { bubble.Frame = 2; });
    // With ten rows, round 10 leads to the prize and the earlier ones to praise, so praise always
    // finds another row to read.
    stepForward(3, currentRount == int(std::size(Rounds)) ? &CS_Colosseum::postRound : &CS_Colosseum::praise);
  }
  void praise() {
    // The index is used before it is raised: after round 1 this reads row 1, the mosquitos, and
    // currentRount becomes 2. payAndAsk then finds the same row with currentRount - 1.
    const Round& next = Rounds[currentRount++];
    says(next.praise);
    says(next.reward, &CS_Colosseum::payAndAsk);
  }
  void payAndAsk() {
    const Round& next = Rounds[currentRount - 1];
    Game1::player->ChangeGoldAmount(5);
    says(next.next);
    ask(std::string(next.question), "colosseumNextRound");
  }

  // --- The champion
  void postRound() {
    Game1::Gui->HideHud = true;
    Game1::SwitchBGMusic("stop", 0.02f, 1);
    says("Announcer: I... I don't believe it. Somebody's lasted 10 rounds! I haven't prepared anything!");
    says("Announcer: You'll tell your grandchildren about this! Once in a lifetime! Twice, for cats!");
    says("Announcer: And for the champion we have a very special gift!", &CS_Colosseum::giveHeart);
  }
  void giveHeart() {
    give(ItemList::HeartQ_1);
    after(3, &CS_Colosseum::preCrystal);
  }
  void preCrystal() { says("Announcer: And that's not all! There's this, too!", &CS_Colosseum::giveCrystal); }
  void giveCrystal() {
    // From here on the constructor takes the contest as won, although the applause and the coins
    // are still to come.
    Game1::Globals->Colosseum_State = Won;
    award(ItemList::Crystal);
    after(3, &CS_Colosseum::keepTalking);
  }
  void keepTalking() {
    says("Announcer: One more round of applause! And throw something! Something nice, this time!",
         &CS_Colosseum::throwGifts);
  }
  void throwGifts() {
    // The throwing goes on in the tweener while the gates open and she is released, so she can
    // gather coins as they fall.
    tweener.after(0.1f).repeat(30).begins(this, &CS_Colosseum::throwCoins);
    shutGates(false);
    releasePlayer();
    Game1::SwitchBGMusic();
  }
  // From the far stands, from the left and from the right, and all of it onto the sand, clear of the bends.
  void throwCoins() {
    struct Throw {
      Vector2 from;
      Vector3 velocity;
    };
    // The Y of from is a depth on the ground, so it becomes the coin's Z, while every coin starts
    // at a height of 150.
    const auto toss = [](const Throw& gift) {
      LevelObject& coin = Game1::CurrentLevel->place("Coin_PU", {gift.from.X, 150, gift.from.Y});
      coin.SaveToMap = true;
      coin.Velocity = gift.velocity;
    };
    const auto speed = [](int least, int below) { return Game1::RandomFloat(least, below, 10); };
    // Half a cell is kept free at either end: within(4, 2) lies between 4 * 64 + 32 = 288 and 6 *
    // 64 - 32 = 352.
    const auto within = [](int cell, int cells) {
      return Game1::Next(cell * 64 + 32, (cell + cells) * 64 - 32);
    };
    // Each call throws three coins: one down from rows 4 and 5, one to the right from columns 1
    // and 2, one to the left from columns 19 and 20. The inset by one cell keeps the first to
    // columns 5 to 16.
    toss({{within(Sand.X + 1, Sand.Width - 2), within(4, 2)}, {0, speed(60, 120), speed(80, 120)}});
    toss({{within(1, 2), within(Sand.Y + 1, Sand.Height - 2)}, {speed(70, 130), speed(50, 120), 0}});
    toss({{within(19, 2), within(Sand.Y + 1, Sand.Height - 2)}, {-speed(70, 130), speed(50, 120), 0}});
  }

  bool inRound = false;
  int currentRount = 0;  // fought or announced, from 1
  int jumpTimer = 0;     // ms until the next spectator hops
};

SCENE(CS_Colosseum);

}  // namespace

SCENE_STEP(CS_Colosseum, talkThenMoveCam);
