/*
 * Runs a tournament of scripted bouts and then plays out its ending as a puppet show. A counter of
 * stages, fed with milliseconds on each Update, starts the dialogue lines, waits for the ring to
 * be empty and moves on, while the public steps bring in opponents and open the rounds. A hit on
 * Zavud swaps the real enemy and the player for puppets, and from there control runs through a
 * chain of private methods, each naming its successor in a timer, a tween or a spoken line. The
 * puppets share positions through hand-overs, so a hidden one still matters as a marker of place.
 * Two dark layers, dusk and night, decide by depth who stays visible.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Celebration.h"
#include "core/effects/GroundMarks.h"
#include "core/effects/Lights.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/DialogLibrary.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "enemies/tournament/Opponent.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Motion.h"
#include "state/SoundControl.h"

namespace {

// The tournament: two opponents of the children's choice, then Zavud, and then somebody whom nobody has
// invited, or so they thought.
class CS_Tournament final : public CutScene {
 public:
  CS_Tournament() {
    // The puppets come from the member initialisers, which run before this body, so they can be
    // hidden here at once. The player and the level's own enemies act until the puppets are
    // needed.
    for (Puppet* later :
         {lily, zavud, lilySword, zavudSword, lostSword, goblinKing, orb, chalk, kingsShadow}) {
      later->play("hide");
      later->showShadow = 0;
    }
    // Both depths lie above the Night layer, so the burning chalk and the king's shadow stay
    // visible when that layer has turned fully black.
    chalk->ForceZdepth = Night + 1;
    kingsShadow->ForceZdepth = Night + 2;
    Game1::Gui->HideHud = true;
    Player& player = *Game1::player;
    player.Position = Home;
    player.EnteringDoor = false;
    player.turn(facing::Right);
    player.RemovePlayerControls = true;
    seatCrowd();
  }

  void Update(GameTime time) override {
    // The crowd runs on slowed time, while the stage timers below count the plain milliseconds of
    // the frame.
    cheer(slowed(time));
    playStage(time.ms);
    announce();
    CutScene::Update(time);
  }

  void Draw(SpriteBatch& batch) override {
    CutScene::Draw(batch);
    // The rectangle spans twice the centre's X, which is the whole width of the map. Both layers
    // are drawn on every frame and show nothing while their factor is 0.
    const Rectangle everywhere{0, 0, toInt(2 * mapCenter.X), mapHeight};
    batch.Draw(Game1::square, everywhere, Color(22, 8, 72) * dusk, Dusk);
    batch.Draw(Game1::square, everywhere, Color::Black * night, Night);
  }

  // --- The opponents walk in
  bool firstChoiceWas(int opponent) { return FirstChoice == opponent; }
  void JoustGuyWalkOut() {
    // The choice must be noted before the walk, and only the first call counts: if the jouster
    // comes first and the swordsman second, FirstChoice stays 1.
    choose(Jouster);
    walkOut("Tourn_JoustGuy");
  }
  void SwordGuyWalkOut() {
    choose(Swordsman);
    walkOut("Tourn_SwordGuy");
  }
  void RockGuyWalkOut() {
    walkOut("Tourn_RockGuy");
    // Thirty attempts at 0.05 s apart make about 1.5 s of scattered hops.
    everybodyHops(30);
  }
  void ZavudWalkOut() {
    Game1::SwitchBGMusic("KM2_Boss_Mini", 0.02f, 1);
    walkOut("Tourn_Zavud");
  }

  // --- The mayor has said "Begin!"
  void Round1Start() { startRound(FirstBout); }
  void Round2Start() { startRound(SecondBout); }
  void Round3Start() { startRound(Final); }

  // Beaten is not dead: he is thrown back, sits in the sand for a while, and goes home to the tent.
  void opponentFalls() {
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies) {
      // A living enemy is skipped, so this has to be called while the beaten one is still in the
      // level's list and already marked as not alive.
      if (enemy->Alive) continue;
      const Vector2 from = lying(enemy->Position), raze = lying(Game1::player->Position);
      // He flies 72 units straight away from Raze and is then kept within the ring. With her at
      // (860, 500) and him at (960, 500), the throw would end at X 1032, which the clamp cuts to
      // 1000.
      const Vector2 away = from + Game1::AngleToVector(Game1::VectorToAngle(from - raze)) * 72;
      const Vector2 to = besideHome({std::clamp(away.X, 400.f, 1000.f), std::clamp(away.Y, 380.f, 670.f)});
      loser = puppet(enemy->Name, {from.X, 0, from.Y});
      loser->showShadow = 1;
      looksTo(raze.X, "thrown");
      loser->jump(40, 0.5f, true, true);
      // The flight lasts as long as the jump above it, 0.5 s, so he reaches his place as he lands
      // and sits down from there.
      tweener.tween(loser, 0.5f)
          .to(loser->myX, to.X)
          .to(loser->myZ, to.Y)
          .then(this, &CS_Tournament::loserSits);
    }
  }

  // Her first hit ends the fight against Zavud. From here on it is told, not played.
  void ReplaceWithPuppets() {
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
      // Clearing Alive below makes this test fail on a second call, so the hand-over to the
      // puppets happens once.
      if (!enemy->is("Tourn_Zavud") || !enemy->Alive) continue;
      enemy->Alive = false;
      focusCameraOnTarget({704, 424}, 0);
      zavud->setPosition(enemy->Position);
      zavud->showShadow = 1;
      zavud->play("dead");
      zavud->jump(48);
      strike(*zavud);
      threeKnocks();
      // He is thrown across the ring: from Z 450 to 590, from Z 560 to 400. X always ends at 850,
      // which is what fromRight relies on later.
      const float z = enemy->Position.Z < 500 ? 590 : 400;
      tweener.tween(zavud, 0.75f).to(zavud->myX, 850).to(zavud->myZ, z);
      zavudSword->setPosition(enemy->Position);
      zavudSword->play("dropped");
      zavudSword->jump(100, 0.75f, false);
      tweener.tween(zavudSword, 0.75f).to(zavudSword->myX, 950).to(zavudSword->myZ, z + 12);
      // This fires while the 0.75 s flight is still going on, so Raze turns towards a point on his
      // way and not towards where he lands.
      after(0.3f, &CS_Tournament::razeStops);
    }
  }

 private:
  static constexpr Vector3 Home{512, 0, 512};  // where Raze waits for her fights
  // Seconds between the start of a whirl and the swap of the king's puppets. The flashes have
  // begun by then and cover the moment at which he appears or is gone.
  static constexpr float BehindTheFlash = 0.05f;
  // A larger depth lies in front. The gap between the two holds the puppets lit during the dusk,
  // at 1501 to 1506, and the night then covers them as well.
  static constexpr float Dusk = 1500, Night = 6000;  // depths
  enum Opponents { Jouster = 1, Swordsman = 2 };
  // The order is part of the logic: a new opponent and a won bout both advance with TourStage + 1.
  // Waiting must stay directly before FirstWalksIn, each bout directly before its Won stage, and
  // each Won stage directly before the next walk.
  enum Stages {
    Opening = -1,
    Waiting,  // for the mayor and the children to finish
    FirstWalksIn,
    FirstBout,
    FirstWon,
    SecondWalksIn,
    SecondWaits,
    SecondBout,
    SecondWon,
    ZavudWalksIn,
    ZavudWaits,
    Final,
    Over
  };

  // --- The crowd

  // The townsfolk of the level are actors here, who look at the arena.
  void seatCrowd() {
    constexpr int Mayor = 7;
    for (LevelObject* person : Game1::CurrentLevel->LevelObjects) {
      if (!person->is("NPC_2")) continue;
      // The level's own figure is switched off and a puppet takes its place, so that it can hop
      // and leap with the crowd.
      person->Alive = false;
      const Vector3 at = person->Position;
      // The picture number is one above the ID: the mayor, ID 7, uses npc8.
      Puppet* guest = puppet("npc" + std::to_string(person->IDNumber + 1), at);
      guest->showShadow = 1;
      // Z is tested first, so the rows above and below the ring win over the sides: a guest at
      // (1200, 250) looks down, one at (1200, 500) looks left.
      guest->play(at.Z < 300 ? "idleDown" : at.Z > 700 ? "idleUp" : at.X < 1000 ? "idleRight" : "idleLeft");
      crowd.add(guest);
      if (person->IDNumber == Mayor) mayor = guest;
    }
  }
  // The mayor hops at each line that he has for the crowd.
  void announce() {
    // While the narrator has lines, the state is left untouched, so an interruption does not make
    // the mayor hop again for a line he had already begun.
    if (!Game1::Narrator->DLines.empty()) return;
    const auto& lines = Game1::Dialoger->DLines;
    const std::string line = !lines.empty() && lines[0].englishName == "Mayor" ? lines[0].line : "";
    // Comparing with the last line seen gives one hop per line instead of one per frame. When he
    // has nothing to say the memory becomes empty, so the same words spoken later count as new.
    // The level must have seated a person with ID 7 before his first line, since mayor is used
    // without a test.
    if (line == announced) return;
    announced = line;
    if (!line.empty()) mayor->jump(24, 0.3f, false);
  }

  void cheer(int ms) {
    // Zero still counts as waiting. With jumpTimer set to 0 below, the next call takes it below
    // zero and the one after that hops, so quick hops come on every second call.
    if (jumpTimer >= 0) {
      jumpTimer -= ms;
      return;
    }
    hop();
    jumpTimer = Game1::Next(500, 2000);
    // In normal times the pause is a random 500 to 2000 ms. While fastJumpCount lasts, that pause
    // is thrown away again: a count of 100 takes about 200 updates.
    if (fastJumpCount <= 0) return;
    --fastJumpCount;
    jumpTimer = 0;
  }
  void hop() {
    // Without guests there is no index to draw.
    if (crowd.empty()) return;
    Puppet& guest = *crowd[Game1::Next(crowd.size())];
    // A guest who is already in the air is left alone, so the number of hops seen can be lower
    // than the number of calls.
    if (guest.myY == 0) guest.littleJump(8, 0.2f);
  }
  void everybodyHops(int times) { tweener.after(0.05f).repeat(times).begins(this, &CS_Tournament::hop); }

  // For a winner.
  void celebrate() {
    const Vector2 view = Game1::Camera->finalPosition;
    // The confetti is scattered around the camera's target, 660 units to either side, and reaches
    // further up than down.
    for (int i = 0; i < 168; ++i) {
      const int x = Game1::Next(-660, 660), z = Game1::Next(-430, 200);
      spawn<P_Confetti>(Vector3{view.X + float(x), 0, view.Y + float(z)}, Vector3{});
    }
    everybodyLeaps();
  }
  void everybodyLeaps() {
    tweener.after(0.45f).repeat(2).begins(this, [this] {
      // A height is drawn for each guest and each leap, so that the crowd does not rise as one
      // block.
      for (Puppet* guest : crowd) guest->littleJump(Game1::Next(16, 32), 0.35f);
    });
  }
  // The last of the confetti fades.
  static void celebrationEnds() {
    for (const Ref<Particle>& piece : Game1::Particles)
      if (dynamic_cast<P_Confetti*>(piece.operator->())) piece->Alpha = std::min(piece->Alpha, 0.4f);
  }

  void everybodyStartles() {
    for (Puppet* guest : crowd) guest->jump();
    lily->jump();
    orb->jump();
  }

  // --- The stages

  void enter(int stage) {
    TourStage = stage;
    // The timer is shared by all stages, so it has to start from zero whenever the stage changes.
    TourTimer = 0;
  }

  // Adds the frame's time and compares in one go, so it must be called once per update. The limit
  // has to be exceeded: at exactly 1000 of 1000 ms the stage still waits.
  bool hasPassed(int ms, int limit) { return (TourTimer += ms) > limit; }

  void playStage(int ms) {
    Player& player = *Game1::player;
    switch (TourStage) {
      case Opening:
        if (!hasPassed(ms, 1000)) return;
        // The stage changes before the line is started, so the next update cannot start it again.
        enter(Waiting);
        player.Direction = facing::Up;
        return DialogLibrary::RunLine(45);
      case FirstWalksIn:
        if (!hasPassed(ms, 3000)) return;
        enter(Waiting);
        return DialogLibrary::RunLine(46);
      case SecondWalksIn:
        if (!hasPassed(ms, 3000)) return;
        enter(SecondWaits);
        return DialogLibrary::RunLine(48);
      case ZavudWalksIn:
        if (!hasPassed(ms, 3000)) return;
        enter(ZavudWaits);
        return DialogLibrary::RunLine(50);
      case FirstBout:
      case SecondBout:
        // The list is tested first, so the second of rest begins to count when the last enemy has
        // left the level and not at the start of the bout.
        if (!Game1::CurrentLevel->Enemies.empty() || !hasPassed(ms, 1000)) return;
        // This has to precede enter, because the choice of the line still reads the bout that has
        // just ended.
        DialogLibrary::RunLine(TourStage == FirstBout ? 47 : 49);
        enter(TourStage + 1);
        fastJumpCount = 100;
        celebrate();
        Game1::Gui->HideHud = true;
        player.RemovePlayerControls = true;
        // The walk home is ordered now but waits: razeRejoices stops the player's updates until
        // razeIsReady lets her go after 1.4 s.
        player.MoveToPosition(Home, facing::Up);
        razeRejoices();
        return after(1.4f, &CS_Tournament::razeIsReady);
      case FirstWon:
      case SecondWon:
        // This runs on every update. Once she has arrived, the first call puts the puppet in her
        // place and its own guard turns the later calls away. She remains a puppet until the next
        // opponent comes out.
        if (!player.MoveToTarget) razeRejoices();
        return;
      // Final ends up here too: an empty ring after the last fight starts nothing, as the ending
      // is driven by ReplaceWithPuppets.
      default:
        return;
    }
  }

  void choose(int opponent) {
    // Zero means that nobody has been chosen yet.
    if (FirstChoice == 0) FirstChoice = opponent;
  }
  // Where she has won, and back in her place until the next opponent comes out.
  void razeRejoices() {
    Player& player = *Game1::player;
    // StopDrawing doubles as the sign that the puppet already stands in for her. Without this test
    // the leaps would pile up from frame to frame.
    if (player.StopDrawing) return;
    player.StopDrawing = player.StopUpdating = true;
    lily->setPosition(player.Position);
    lily->showShadow = 1;
    lily->play("raise");
    everybodyLeaps();
    tweener.after(0.5f).repeat(2).begins(this, [this] { lily->littleJump(24, 0.35f); });
  }
  void razeIsReady() {
    // Undoes razeRejoices and does no harm if she is already back, which matters because both the
    // timer and the next opponent's entrance call it.
    Game1::player->StopDrawing = Game1::player->StopUpdating = false;
    lily->play("hide");
    lily->showShadow = 0;
  }
  void walkOut(KindName opponent) {
    Game1::player->MoveToPosition(Home, facing::Right);  // she may still be on her way
    next = opponent;
    // The gate serves one at a time. With nobody in the ring the opponent enters now; otherwise
    // his name waits in next, and loserHasLeft lets him in.
    if (!loser) return nextComesOut();
    // The wait for getting up is kept on the loser's own tweener, so it can be cut short here
    // without hurrying the scene's other tweens.
    loser->tweener.finish();  // he has sat there long enough
  }
  void nextComesOut() {
    // A loser may be home before anybody has been called. Nothing happens then, and the next
    // walkOut finds the way free.
    if (next.empty()) return;
    razeIsReady();
    Game1::CurrentLevel->placeEnemy(KindName(next), Opponent::Doorway);
    // The name is cleared once it is used, so that this opponent is not placed a second time when
    // he himself has lost and left.
    next = {};
    enter(TourStage + 1);
  }
  void startRound(int stage) {
    enter(stage);
    Game1::Gui->HideHud = false;
    Game1::player->RemovePlayerControls = false;
    // Opponents already stand in the ring since their entrance; the round merely wakes them, so
    // the stage must have passed through walkOut first.
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
      enemy->Size.Y = 2;  // he may fight
      enemy->StartFight();
    }
  }

  // --- Who has lost
  static constexpr float LosersPace = 220;

  // Raze comes back there while he still sits.
  static Vector2 besideHome(Vector2 at) {
    constexpr float Along = 130, Across = 96;
    // A place outside the box of 130 by 96 around Home is kept. Inside it, only Z moves, to the
    // nearer edge: (520, 500) becomes (520, 416), and (520, 530) becomes (520, 608). Both edges
    // lie within the limits that opponentFalls sets.
    if (std::abs(at.X - Home.X) > Along || std::abs(at.Y - Home.Z) > Across) return at;
    return {at.X, at.Y < Home.Z ? Home.Z - Across : Home.Z + Across};
  }
  void looksTo(float x, std::string_view animation) {
    // The animation is started first and the mirroring set after it, the order used throughout
    // this scene. The flip is set for a target on his left and is not cleared here for one on his
    // right.
    loser->play(animation);
    if (x < loser->myX) loser->Se = SpriteEffects::FlipHorizontally;
  }
  void loserSits() {
    looksTo(Game1::player->Position.X, "sits");
    loser->tweener.after(2.5f).then(this, &CS_Tournament::loserGetsUp);
  }
  void loserGetsUp() {
    const SpriteEffects mirrored = loser->Se;  // he turns when he is on his feet
    loser->play("getsUp");
    loser->Se = mirrored;
    tweener.after(0.25f).then(this, &CS_Tournament::loserLeaves);
  }
  // Across the ring, until the gate in the fence is straight ahead.
  void loserLeaves() {
    looksTo(Opponent::Doorway.X, "crosses");
    // Distance divided by pace gives the seconds, so he walks equally fast from anywhere: 440
    // units take 2 s.
    tweener.tween(loser, std::abs(loser->myX - Opponent::Doorway.X) / LosersPace)
        .to(loser->myX, Opponent::Doorway.X)
        .then(this, &CS_Tournament::loserGoesIn);
  }
  void loserGoesIn() {
    // The distance is taken without its sign, so he has to stand below the doorway, at a larger Z.
    const float seconds = (loser->myZ - Opponent::Doorway.Z) / LosersPace;
    loser->play("leaves");
    // It is dark in there.
    tweener.tween(loser, 0.3f, seconds - 0.3f).to(loser->Scale, 2).to(loser->Alpha, 0);
    tweener.tween(loser, seconds)
        .to(loser->myZ, Opponent::Doorway.Z)
        .then(this, &CS_Tournament::loserHasLeft);
  }
  void loserHasLeft() {
    loser->play("hide");
    loser->showShadow = 0;
    // Cleared before the next one is let in: walkOut reads a null loser as a free gate.
    loser = nullptr;
    nextComesOut();
  }

  // --- Zavud's sneak attack

  static void knocks(int count) {
    // The round brackets matter: they build count equal entries, so 3 gives {220, 220, 220},
    // whereas braces would give the two numbers {3, 220}. Both lists must have the same length.
    Game1::SControl->playSounds(std::vector<std::string>(count, cue::Shout), std::vector<int>(count, 220),
                                false);
  }
  static void threeKnocks() { knocks(3); }

  void razeStops() {
    constexpr std::string_view Poses[] = {"idleUp", "idleRight", "idleDown", "idleLeft"};
    // She has to turn first, because the pose below is picked from her new Direction.
    Game1::player->lookAt(zavud->getPosition());
    removeControlFromPlayer(*lily);
    // Directions run from 1 to 4 in the order up, right, down, left, hence the subtraction; a 0
    // would read before the array.
    lily->play(Poses[Game1::player->Direction - 1]);
    zavud->jump(40);
    tweener.after(0.3f).then(this, [this] { Game1::makeLandDust(zavud->getPosition(), 1); });
    after(0.5f, &CS_Tournament::zavudOww);
  }
  void zavudOww() {
    Game1::SwitchBGMusic("stop", 0.02f, 1);
    zavud->bounce();
    says("Zavud: OWWW! That really hurt!", &CS_Tournament::pleaseWait);
  }
  void pleaseWait() {
    zavud->bounce();
    says("Zavud: Please wait, sis! *sniff*", &CS_Tournament::areYouOk);
  }
  void areYouOk() {
    lily->bounce();
    says("Raze: Oh no, are you hurt?!", &CS_Tournament::qNarratotrs);
  }
  void qNarratotrs() {
    narrates(12,
             "Grandpa: Sensing that her brother was hurt, <B>Raze did the honorable thing and stopped her "
             "attack.");
    // When several lines are queued, the last one carries the next step, so that the story goes on
    // after all of them.
    narrates(
        12, "Grandpa: She did so because even though siblings may fight, deep down they care for each other.",
        &CS_Tournament::runToZavud);
  }
  void runToZavud() {
    const Vector2 way{zavud->myX - lily->myX, zavud->myZ - lily->myZ};
    // At 240 units a second, 120 units take 0.5 s. The limits keep the run between 0.2 and 2 s,
    // even if she already stands beside him or is far away.
    const float seconds = std::clamp(way.Length() / 240, 0.2f, 2.f);
    lily->play(way.X < 0 ? "runLeft" : "runRight");
    startWalking(5, 0.2f);
    tweener.tween(lily, seconds)
        .to(lily->myX, zavud->myX)
        .to(lily->myZ, zavud->myZ - 40)
        .then(this, &CS_Tournament::lilyKneel);
  }
  void lilyKneel() {
    lily->play("kneel", "tendsLeft");
    after(1, &CS_Tournament::butThen);
  }
  void butThen() {
    narrates(1, "Zavud: But then <D>Zavud unleashed his sneak attack on his sister!",
             &CS_Tournament::zavudGetUp);
  }

  // He stands right of the middle: all that follows goes to the left.
  bool fromRight() const { return zavud->myX > 700; }

  void changes(Puppet& from, Puppet& to, std::string_view animation) {
    from.play("hide");
    from.showShadow = 0;
    // The new puppet takes over the exact place, height included, and starts its animation from
    // the beginning. The old one keeps its position and can still be asked for it.
    to.setPosition(from.getPosition());
    to.showShadow = 1;
    to.play(animation);
    to.Timer = 0;
  }
  void zavudGetUp() {
    zavud->play("rise");
    after(0.15f, &CS_Tournament::zavudLeaps);
  }
  void zavudLeaps() {
    changes(*zavud, *zavudSword, fromRight() ? "jumpLeft" : "jumpRight");
    zavud->jump(48);  // only heard: the leap that shows is in the pictures
    after(0.25f, &CS_Tournament::zavudStrikes);
  }
  void zavudStrikes() {
    strike(*lily);
    lily->play("dead");
    if (fromRight()) lily->Se = SpriteEffects::FlipHorizontally;
    lily->jump(48);
    zavudSword->play(fromRight() ? "cut2Left" : "cut2Right");
    Game1::playSoundCue(cue::Slam);
    threeKnocks();
    tweener.tween(lily, 0.6f).to(lily->myX, 704).to(lily->myZ, 508);
    after(0.3f, &CS_Tournament::lilyHitsTheGround);
  }
  void lilyHitsTheGround() {
    Game1::makeLandDust(lily->getPosition(), 1);
    lily->jump(24);
    after(0.5f, &CS_Tournament::yellLily);
  }
  void yellLily() {
    Game1::Camera->Shake(20, 0.98f);
    narrates(11, "Raze: Nooooo! You cheater! That's not fair, Grandpa!");
    narrates(1, "Zavud: The crowd cheered for <D>Zavud, the tournament champion!",
             &CS_Tournament::focusOnMayor);
  }
  void focusOnMayor() {
    focusCameraOnTarget({704, 378}, 1, {this, &CS_Tournament::zavudCheer});
    // At 200 units a second: he stands at Z 590 and she lies at 508, so 82 units take 0.41 s.
    // Below 0.2 s he does not run at all.
    const float seconds = std::min(std::abs(lily->myZ - zavudSword->myZ) / 200, 2.f);
    zavudSword->play(fromRight() ? "runLeft" : "runRight");
    if (seconds < 0.2f) return zavudStops();
    tweener.tween(zavudSword, seconds).to(zavudSword->myZ, lily->myZ).then(this, &CS_Tournament::zavudStops);
  }
  void zavudStops() {
    const SpriteEffects mirrored = zavudSword->Se;  // the sword stays in the same hand
    zavudSword->play("idleDown");
    zavudSword->Se = mirrored;
  }
  void zavudCheer() {
    everybodyHops(60);
    celebrate();
    // He stands still again 0.4 s after each leap, before the next one is due at 0.6 s.
    tweener.after(0.6f).repeat(2).begins(this, &CS_Tournament::championLeaps);
    Game1::SControl->playSounds({cue::Cheer, cue::Cheer, cue::Cheer}, {0, 400, 450}, false);
    says("Mayor: Three cheers for <D>Zavud, the tournament champion!", &CS_Tournament::goNarrs);
  }

  void championLeaps() {
    zavudSword->play(fromRight() ? "jumpLeft" : "jumpRight");
    zavudSword->jump();
    tweener.after(0.4f).then(this, &CS_Tournament::zavudStops);
  }

  // --- A wish comes true

  void goNarrs() {
    narrates(11, "Raze: You're such a brat, <D>Zavud!");
    narrates(12, "Grandpa: Now, kids!");
    narrates(1, "Zavud: Hey, it's just a story... where I'm the champion! Nah nah!");
    narrates(11, "Raze: Grrrr! I wish...");
    narrates(13, "Raze: I WISH THE <A>MINOTAUR <A>KING WOULD COME TO TAKE YOU AWAY!");
    narrates(12, "Grandpa: *gasp!*", &CS_Tournament::getUpLily);
  }
  void getUpLily() {
    celebrationEnds();
    Game1::SwitchBGMusic("stop", 0.75f, 1);
    lily->play("jump");
    lily->jump(48);
    tweener.after(0.3f).then(this, [this] { lily->play("idleDown"); });
    after(0.5f, &CS_Tournament::lilyWishes);
  }
  void lilyWishes() {
    lily->bounce();
    Game1::fadeController->flashScreen_Lights(Color::DarkBlue, {}, 0, 1, 5);
    says("Raze: Oh <A>Minotaur <A>King, oh <A>Minotaur <A>King, wherever you may be!");
    says("Raze: I wish you'd take my brother far away from me!", &CS_Tournament::goGoblinKing);
  }
  void goGoblinKing() {
    Game1::fadeController->Clear();
    // The delays below form one timetable, counted from here: strikes at 0.5 and 1 s, Zavud lifted
    // at 0.5, gone at 1.2, Raze startled at 1.6 and the king at 2.5. Moving one of them means
    // checking the others.
    tweener.after(0.5f).repeat(2).begins(this, &CS_Tournament::darkPowerStrikes);
    itGrowsDark();
    zavudStartles();
    tweener.after(0.5f).then(this, &CS_Tournament::zavudIsSeized);
    tweener.after(1.2f).then(this, &CS_Tournament::zavudIsGone);
    tweener.after(1.6f).then(this, &CS_Tournament::razeStartles);
    after(2.5f, &CS_Tournament::kingArrives);
  }
  // Only those whom it concerns are still in the light.
  void itGrowsDark() {
    float depth = Dusk;
    // The depths count up from 1501, so these six lie in front of the dusk and, among themselves,
    // in the order of the list.
    for (Puppet* lit : {goblinKing, lostSword, zavudSword, lily, lilySword, orb}) lit->ForceZdepth = ++depth;
    tweener.tween(this, 1).to(dusk, 0.6f);
    for (AnimTile* painted : Game1::CurrentLevel->Animations)
      if (painted->totalFrames == 2) painted->fps = 0;  // nobody on the stands stirs
  }
  void zavudStartles() {
    zavudSword->jump();
    knocks(1);
  }
  // Something dark lifts him off the ground.
  void zavudIsSeized() {
    tweener.after(0.2f).repeat(2).begins(this, [this] { darkSmoke(3); });
    knocks(3);
    razeStartles();
    tweener.tween(zavudSword, 0.1f).to(zavudSword->rotation, 0.2f).repeat(5).reflect();
    // The lift takes 0.7 s from its start at 0.5 s, so he is at the top when zavudIsGone replaces
    // him at 1.2 s.
    tweener.tween(zavudSword, 0.7f).to(zavudSword->myY, 72).ease(Ease::SineOut);
  }
  void zavudIsGone() {
    // The smoke is placed by the puppet with the sword, at the height it has reached. The sword
    // left behind takes over that height, which is why it can fall.
    darkSmoke(5);
    changes(*zavudSword, *lostSword, "dropped");
    // The hand-over has just switched the shadow on, so this has to come after it.
    lostSword->showShadow = 0;
    tweener.tween(lostSword, 0.4f, 0.2f).to(lostSword->myY, 0).ease(Ease::BounceOut);
    // The fall runs from 0.2 to 0.6 s; the knock comes within it because a bounce touches the
    // ground before it ends.
    tweener.after(0.35f).then(this, [] { Game1::playSoundCue(cue::WoodBounces); });
  }
  void darkSmoke(float size) {
    for (const Vector3& puff : {Vector3{0, 24, 5}, {24, 0, 5}, {-24, 0, 5}})
      spawn<BlackSmokeA>(zavudSword->getPosition() + puff, size, false);
  }
  void razeStartles() {
    lily->play(fromRight() ? "idleRight" : "idleLeft");
    lily->jump();
  }
  void darkPowerStrikes() {
    Game1::fadeController->flashScreen(Color::Black, {}, 0, 1, 0.25f, true, 1);
    Game1::Camera->Shake(20, 0.98f);
    Game1::playSoundCue(cue::LightningStrikes);
    flashBlueLight();
  }
  static void flashBlueLight() {
    Game1::fadeController->flashScreen_Lights(Color::Blue, {}, 0, 1, 0.5f, true, 1);
  }

  // He comes and goes in a dark whirl, which throws up the sand.
  void whirl(int sand, int force, int ringForce) {
    constexpr Color Sand{224, 186, 130};
    // The whirl stays on the ground whatever the king's height, and it works while he is hidden,
    // since his puppet stands in its place from the start.
    const Vector3 at{goblinKing->myX, 0, goblinKing->myZ};
    Game1::Camera->Shake(20, 0.98f);
    Game1::playSoundCue(cue::MagicBursts);
    flashBlueLight();
    flashWhite();
    spawn<SpinParticleControl>(at, 0.f, 0.3f, 2.f, 10.f, 100, 25);
    spawn<LightOrb>(at).scaleThis(50, 1.5f, true, 0, 0);
    const Vector3 behind = at - Vector3{0, 0, 32};
    Game1::makeParticleExplosion(behind, Sand, sand, force, 1);
    Game1::makeParticleExplosion_Circle(behind, Sand, 111, ringForce, 1);
    createShockWave(at + Vector3{0, 0, 64}, 0, 20);
  }
  void kingArrives() {
    Game1::playSoundCue(cue::LightningStrikes);
    Game1::SwitchBGMusic("KM2_MinotaurTheme", 0.01f, 1);
    whirl(111, 20, 15);
    after(BehindTheFlash, &CS_Tournament::kingAppears);
    tweener.after(0.25f).then(this, [] { Game1::playSoundCue(cue::Roar); });
    goOrb();
    tweener.after(0.9f).then(this, &CS_Tournament::everybodyStartles);
    after(1.15f, &CS_Tournament::kingSpeak);
  }
  void kingAppears() {
    goblinKing->showShadow = 2;
    goblinKing->play("appear", "idleDown");
    for (const Vector3& puff : {Vector3{0, -20, 5}, {0, 60, 5}, {50, 30, 5}, {-50, 30, 5}})
      spawn<BlackSmokeA>(goblinKing->getPosition() + puff, 4.f, false);
  }
  void goOrb() {
    orb->play("glow");
    orb->showShadow = 3;
    // The orb sways between its starting height of 85 and 100 without end, until startCast
    // finishes it.
    tweener.tween(orb, 1.5f).to(orb->myY, 100).reflect().forever();
  }

  // --- The king

  // The orb follows him.
  Tween& kingSteps(float by, float seconds, float orbDelay) {
    // The targets are worked out from the positions at the time of the call, so a step should be
    // over before the next begins. The steps of the scene are 30, 30 and -60, which bring the king
    // from Z 353 to 413 and back.
    tweener.tween(orb, 0.5f, orbDelay).to(orb->myZ, orb->myZ + by);
    // The king's tween is returned, not the orb's, so that the caller can add what happens when he
    // has arrived.
    return tweener.tween(goblinKing, seconds).to(goblinKing->myZ, goblinKing->myZ + by);
  }
  void kingSpeak() {
    lily->play("idleUp");  // at him
    goblinKing->bounce();
    kingSteps(30, 0.5f, 0.2f).then(this, &CS_Tournament::kingLaugh);
  }
  void kingLaugh() {
    Game1::playSoundCue(cue::KingLaughs);
    goblinKing->play("laugh");
    Game1::Camera->Shake(5, 0.98f);
    says("Minotaur King: Ahaha!", &CS_Tournament::lilyTalk);
  }
  void lilyTalk() {
    lily->jump();
    goblinKing->play("idleDown");
    says("Raze: You're him, aren't you? You're the... <A>Minotaur <A>King!",
         &CS_Tournament::kingWheresInvite);
  }
  void kingWheresInvite() {
    goblinKing->play("point");
    goblinKing->bounce();
    Game1::playSoundCue(cue::KingProclaims);
    says("Minotaur King: I am. I should thank you for inviting the guest of honor.",
         &CS_Tournament::myFestival);
  }
  void myFestival() {
    goblinKing->play("talk1");
    says("Minotaur King: This is the <A>Minotaur <A>Moon <A>Festival, after all!",
         &CS_Tournament::lilyWheresBro);
  }
  void lilyWheresBro() {
    lily->jump();
    goblinKing->play("idleDown");
    knocks(1);
    says("Raze: Where'd you take my brother?!", &CS_Tournament::youKnowWhere);
  }
  void youKnowWhere() {
    goblinKing->jump();
    kingSteps(30, 0.3f, 0.2f).then(this, &CS_Tournament::kingLands);
    goblinKing->play("point");
    Game1::playSoundCue(cue::Roar);
    says("Minotaur King: You know very well where he is. Far away, just as you wished!",
         &CS_Tournament::lilyPlease);
  }
  void kingLands() {
    Game1::playSoundCue("land");
    Game1::makeLandDust(goblinKing->getPosition(), 1);
    Game1::Camera->Shake(10, 0.98f);
  }
  void lilyPlease() {
    lily->jump(32, 0.3f, false);
    knocks(4);
    says("Raze: B - but I didn't mean it! Please bring him back!", &CS_Tournament::forgetZavud);
  }
  void forgetZavud() {
    goblinKing->bounce();
    goblinKing->play("talk2");
    says("Minotaur King: What's said is said, so forget your brother, take your sword, and go play.",
         &CS_Tournament::backUp);
  }
  void backUp() {
    goblinKing->bounce();
    goblinKing->play("point");
    kingSteps(-60, 1, 1);
    Game1::playSoundCue(cue::KingLaughs);
    says("Minotaur King: Farewell, <M>Zezovuduz! Enjoy your festival...while you still can! Ahaha!",
         &CS_Tournament::lilyGiveBackBro);
  }

  // --- She swings at him

  void lilyGiveBackBro() {
    changes(*lily, *lilySword, "swordCutUp");
    lilySword->jump();
    goblinKing->play("idleDown");
    tweener.tween(lily, 0.6f).to(lily->myX, 704).to(lily->myZ, lily->myZ - 64);
    threeKnocks();
    says("Raze: Give me back my brother... NOW!", &CS_Tournament::goblinLaugh);
  }
  void goblinLaugh() {
    goblinKing->play("laugh");
    Game1::playSoundCue(cue::KingProclaimsLong);
    after(1.5f, &CS_Tournament::startCast);
  }
  void startCast() {
    goblinKing->play("cast1");
    // The endless sway must end before the orb gets new targets, or two tweens would work on its
    // height at once.
    tweener.finish();  // the orb has hovered long enough
    Game1::playSoundCue("charge_up_2");
    tweener.tween(orb, 0.5f)
        .to(orb->myX, goblinKing->myX)
        .to(orb->myY, 160)
        .to(orb->myZ, orb->myZ + 10)
        .then(this, &CS_Tournament::orbGlows);
  }
  void orbGlows() {
    flashWhite(0.06f);
    Game1::makeLightOrb(orb->getPosition(), 0, 0.5f, 0, 30);
    tweener.after(0.6f).then(this, [] { Game1::playSoundCue(cue::OrbGrows); });
    // The half second of delay leaves time for the glow; the orb then flies at the puppet with the
    // sword, which is the visible Raze at this point.
    tweener.tween(orb, 0.3f, 0.5f)
        .to(orb->myX, lilySword->myX)
        .to(orb->myY, 80)
        .to(orb->myZ, lilySword->myZ)
        .ease(Ease::BackIn)
        .then(this, &CS_Tournament::blastLily);
  }
  void blastLily() {
    goblinKing->play("idleDown");
    Game1::playSoundCue(cue::MagicBursts);
    Game1::playSoundCue(cue::Slam);
    Game1::Camera->Shake(20, 0.98f);
    flashBlueLight();
    Game1::makeParticleExplosion(orb->getPosition(), Color::White, 111, 15, 1);
    Game1::makeParticleExplosion_Circle({orb->myX, 0, orb->myZ}, Color::White, 111, 11, 1);
    Game1::makeLightOrb(orb->getPosition(), 15, 1, 0, 4);
    orb->play("hide");
    orb->showShadow = 0;
    // She changes back before the throw, so the target below is counted from where she was struck,
    // 116 units further down.
    changes(*lilySword, *lily, "dead");
    lily->jump(48);
    strike(*lily);
    tweener.tween(lily, 0.6f)
        .to(lily->myX, 704)
        .to(lily->myZ, lily->myZ + 116)
        .then(this, &CS_Tournament::vanishKing);
  }
  void vanishKing() {
    tweener.after(0.5f).then(this, [this] { goblinKing->play("laugh"); });
    after(0.9f, &CS_Tournament::kingVanishes);
  }
  void kingVanishes() {
    Game1::playSoundCue(cue::LightningStrikes);
    Game1::playSoundCue(cue::KingLaughs);
    whirl(311, 15, 11);
    everybodyStartles();
    Game1::SwitchBGMusic("stop", 0.005f, 1);
    // The king's puppet is swapped for his shadow under the flash, as at his arrival.
    after(BehindTheFlash, &CS_Tournament::kingIsSmoke);
    // The night needs 3 s to become complete, and only then does the shadow close its eyes.
    tweener.tween(this, 3).to(night, 1).then(this, &CS_Tournament::fadeOut);
  }
  // His shadow laughs over the ring until it is torn, and the chalk on which he stood burns.
  void kingIsSmoke() {
    dusk = 0;  // the night takes over
    lostSword->play("hide");
    goblinKing->play("hide");
    goblinKing->showShadow = 0;
    kingsShadow->play("laugh");
    chalk->play("burn");
    // The chalk starts to fade 2.4 s later and is gone shortly after the night is complete, so it
    // is the shadow that remains last.
    tweener.tween(chalk, 0.8f, 2.4f).to(chalk->Alpha, 0);
  }
  // His eyes are still there when all else is dark.
  void fadeOut() {
    tweener.after(0.7f).then(this, [this] { kingsShadow->play("close", "hide"); });
    after(2, &CS_Tournament::leave);
  }
  void leave() {
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 1, 1);  // the next scene begins in the dark
    Game1::Globals->reach(Globaler::intro_wakeUpLilyAgain);
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::leaveFor("orrin-lilyHouse.tmx", 0);
  }

  Puppet* lily = puppet("lily", {});
  Puppet* lilySword = puppet("lilySword", {});
  Puppet* zavud = puppet("zavud", {});
  Puppet* zavudSword = puppet("zavudSword", {});
  Puppet* lostSword = puppet("zavudSword", {});  // all that is left of him
  Puppet* goblinKing = puppet("goblinKing", {704, 0, 353});
  Puppet* orb = puppet("goblinOrb", {796, 85, 380});
  Puppet* chalk = puppet("burningChalk", {304, 0, 296});  // on the ring of the level
  // Members are set up in the order of their declaration, so this one has to stay below
  // goblinKing, whose position it reads.
  Puppet* kingsShadow = puppet("kingsShadow", goblinKing->getPosition());
  Puppet* loser = nullptr;  // of the last bout, until he is in the tent
  std::string_view next;    // who waits in there for the gate to be free
  List<Puppet*> crowd;
  Puppet* mayor = nullptr;  // one of them
  std::string announced;    // what he is saying
  int jumpTimer = 0;        // ms until somebody in the crowd hops
  int fastJumpCount = 0;    // hops that follow each other at once
  int TourStage = Opening, TourTimer = 0;
  // One of Opponents, or 0 before the first choice.
  int FirstChoice = 0;
  float dusk = 0;   // while the king is there
  float night = 0;  // that he leaves behind
};

SCENE(CS_Tournament);

}  // namespace

// The public steps are listed here by name; the private ones follow one another through member
// pointers instead.
SCENE_STEP(CS_Tournament, firstChoiceWas);
SCENE_STEP(CS_Tournament, JoustGuyWalkOut);
SCENE_STEP(CS_Tournament, SwordGuyWalkOut);
SCENE_STEP(CS_Tournament, RockGuyWalkOut);
SCENE_STEP(CS_Tournament, ZavudWalkOut);
SCENE_STEP(CS_Tournament, Round1Start);
SCENE_STEP(CS_Tournament, Round2Start);
SCENE_STEP(CS_Tournament, Round3Start);
SCENE_STEP(CS_Tournament, opponentFalls);
SCENE_STEP(CS_Tournament, ReplaceWithPuppets);
