/*
 * Runs the scene on the castle's roof in three stretches: the king's triumph and his fall, a last
 * duel, and the collapse with the flight. One step schedules the next, except for the duel, which
 * startFight opens and startCrumbling closes. While boss is set, Update compares his health with
 * the table Losses and takes parts of the roof away, in the picture and in the floor alike; the
 * count losses is read again when the castle crumbles. Forced depths keep the drawing order:
 * larger numbers lie in front, so 1.9 is behind the castle at 2, and 1790 before it.
 */
#include <algorithm>
#include <optional>

#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Ground.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"
#include "story/scenes/CloudRows.h"
#include "story/scenes/GreatOwl.h"
#include "story/scenes/castle/Court.h"

namespace {

// The roof of the world. The king has won, until somebody remembers whose brother he is.
class CS_MinotaurThroneOutside final : public Court {
 public:
  // Takes over the white in which the throne room ends and fades it out in 2 s. The real player is
  // hidden and the puppets act; endShock makes sure that no lightning shows before the first
  // strike.
  CS_MinotaurThroneOutside() {
    for (Puppet* cloud : clouds.pieces) puppets.add(cloud);
    hidePlayer();
    Game1::player->RemovePlayerControls = true;
    Game1::player->Position = {640, 0, 560};
    Game1::fadeController->flashScreen(Color::White, {}, 1, 0, 2);
    castleTop->play("idle");
    castleTop->ForceZdepth = 2;
    castleTopRubble->play("idle");
    moonlight->ForceZdepth = 2.1f;
    moonlight->Alpha = 0;
    zavud->play("dead");
    lily->play("dead");
    goblinKing->play("idleDown");
    goblinKing->showShadow = 2;
    orb->play("glow");
    orb->showShadow = 3;
    orb->pulseLightingAlpha();
    for (Puppet* light : {orb, zap, zap1, shockLight}) Game1::LOPuppets.add(light);
    endShock();
    focusCameraOnTarget({mapCenter.X, 556}, 1, {this, &CS_MinotaurThroneOutside::getUpLily});
  }

  // boss is set from letGoAgain to startCrumbling, and only in between does the fight break the
  // roof.
  void Update(GameTime time) override {
    CutScene::Update(time);
    clouds.drift();
    if (boss) breakRoof();
  }

  // --- The king deals with a traitor
  void shootZavud() {
    // Needs boss, whom letGoAgain has placed. The brother's fall is timed and not triggered by the
    // shot: zavudHit comes after 0.8 s, so the speed, the distance and this delay belong together.
    steps::BossMinoKing2::BallOff(*boss);
    Game1::player->Position = zavud->getPosition() + Vector3{16, 0, 0};  // there it flies
    constexpr int FastSpear = 9;
    shots::B_MKOrb(boss->Position + Vector3{64, 0, -170}, FastSpear, {});
    after(0.8f, &CS_MinotaurThroneOutside::zavudHit);
  }
  // ClearPlayer comes before the new values, so that it can't undo them, and the real player takes
  // the place of lily's puppet. The king has been there since letGoAgain; he is started last, when
  // she can already move.
  void startFight() {
    Player& player = *Game1::player;
    player.ClearPlayer();
    player.Position = lily->getPosition();
    player.Direction = facing::Up;
    player.StopDrawing = player.StopUpdating = false;
    lily->play("hide");
    lily->showShadow = 0;
    releasePlayer();
    player.HasMoved = true;
    player.CamOffset = {0, -96};
    guard(*zavud, 50);
    boss->StartFight();
  }

  // --- The king has been beaten, and his castle comes down
  void startCrumbling() {
    // The king's place has to be read before boss is dropped. Dropping it also stops breakRoof in
    // Update; from runsToZavud on, startCastleShake goes on with the damage.
    leavesCrownAndOrb(boss->Position);
    boss = nullptr;
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    after(1, &CS_MinotaurThroneOutside::runsToZavud);
  }

 private:
  // BesideHer is where he lies at first if he fell on the right, where zavudHit throws him, and
  // where runsToZavud lays him, so that he doesn't jump between them.
  static constexpr Vector3 BesideHer{936, 0, 660}, OnTheLeft{320, 0, 660};

  static void hops(Puppet& who, int height = 32) { who.jump(height, 0.3f); }
  static void hopsInDust(Puppet& who, int height = 45) { who.jump(height, 0.3f, true, true, true); }
  static void flashLight(float strength = 1, float seconds = 0.4f) {
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, strength, seconds, true, 1);
  }

  // --- Lightning. It strikes once, and so many times more.
  void shockLily(int further) {
    // Strikes are 2 s apart and one lasts little more than 1 s, so letGo frees her before the
    // next. With further at 1 she is struck twice, with 0 once.
    flashLight(Game1::RandomFloat(24, 90, 100), 0.06f);
    tweener.after(2).repeat(further).begins(this, &CS_MinotaurThroneOutside::strikes);
  }
  void strikes() {
    Game1::playSoundCue(cue::CoilsCrackle);
    Game1::Camera->Shake(20, 0.98f);
    goblinKing->bounce();
    orb->bounce();
    hopsInDust(*lily);
    zap->play("idle");
    zap1->play("idleLeft");
    zap->lightingAlpha = zap1->lightingAlpha = 0.5f;
    shockLight->play("idle");
    lily->play("shock");
    lily->bounce(4.1f, 0.1f, 9);
    const Vector3 source = orb->getPosition() + Vector3{0, 0, 20};
    Game1::makeRadialLight(source, Color::White, 40, 1, 0, 0.1f);
    for (float delay : {0.f, 0.4f, 0.8f}) {
      Game1::makeLightOrb(source, 20, 0.4f, delay, 0);
      Game1::makeLightOrb(lily->getPosition(), 10, 0.4f, delay, 4);
    }
    flashLight(1, 0.2f);
    Game1::SControl->playSounds({cue::Shock, cue::Shock, cue::Shock, cue::Shock, cue::Shock},
                                {0, 200, 200, 200, 200}, false);
    tweener.after(0.2f)
        .repeat(5)
        .begins(this,
                [this] { Game1::makeParticleExplosion(lily->getPosition(), Color::White, 20, 10, 0.25f); })
        .then(this, &CS_MinotaurThroneOutside::letGo);
  }
  void endShock() {
    for (Puppet* part : {shockLight, zap, zap1}) part->play("hide");
  }
  void letGo() {
    endShock();
    hopsInDust(*lily);
    lily->play("cryHandOut");
    if (zavudIsLeft()) lily->Se = SpriteEffects::FlipHorizontally;
  }

  // --- She has nothing left
  void getUpLily() {
    lily->play("deadGetUp", "idleUp");
    hops(*lily, 45);
    after(0.5f, &CS_MinotaurThroneOutside::bowDown);
  }
  void bowDown() {
    Game1::playSoundCue(cue::KingLaughs);
    goblinKing->play("laugh2", "laugh2", "idleDown");
    says("Minotaur King: Bow before me, little knight, or be blown off my roof!",
         &CS_MinotaurThroneOutside::moveOrbToPosition);
  }
  void moveOrbToPosition() {
    goblinKing->play("cast1");
    Game1::playSoundCue(cue::LightBallOpens);
    tweener.finish();
    after(0.5f, &CS_MinotaurThroneOutside::firstShock);
  }
  void firstShock() {
    Game1::makeLightOrb(orb->getPosition(), 0, 0.5f, 0, 30);
    shockLily(1);
    after(2, &CS_MinotaurThroneOutside::cryOut);
  }
  void cryOut() {
    Game1::SControl->playSounds({cue::Shout, cue::Shout, cue::Shout}, {0, 220, 220}, false);
    says("Raze: <D>Zavud! Please! Help me!", &CS_MinotaurThroneOutside::zapNTalk1);
  }
  void zapNTalk1() {
    shockLily(1);
    Game1::playSoundCue(cue::KingLaughs);
    goblinKing->play("point");
    says("Minotaur King: The <D>Minotaur <D>Prince does not hear you. He is mine, and you are finished!",
         &CS_MinotaurThroneOutside::kingPoint);
  }
  void kingPoint() {
    goblinKing->play("talk1");
    says("Minotaur King: Young fools. They only ever understand at the very end.",
         &CS_MinotaurThroneOutside::zavudGetUp);
  }

  // --- Somebody wakes up
  bool zavudIsLeft() const { return zavud->myX < Game1::ScreenWidth / 2; }
  // The king stands at X 640, so this is 184 to either side of him. These helpers go by where the
  // brother is now and hold only while he keeps to his half, so getsHoldOfHim asks them before it
  // sends him to the middle.
  float besideKing() const { return zavudIsLeft() ? 456.f : 824.f; }
  std::string_view towardsHer() const { return zavudIsLeft() ? "idleRight" : "idleLeft"; }
  std::string_view runsToHer() const { return zavudIsLeft() ? "runRight" : "runLeft"; }
  void zavudGetUp() {
    shockLily(0);
    goblinKing->play("cast1");
    after(0.5f, &CS_MinotaurThroneOutside::zavudStands);
  }
  void zavudStands() {
    hops(*zavud);
    zavud->showShadow = 1;
    zavud->play("jump", towardsHer());
    after(0.25f, &CS_MinotaurThroneOutside::zavudWonders);
  }
  void zavudWonders() {
    says("Zavud: What... what's going on?", &CS_MinotaurThroneOutside::everybodyWatches);
  }
  void everybodyWatches() {
    shockLily(1);
    narrates(6, "Grandpa: <B>Raze lay in the thunder, and stretched out her hand towards <D>Zavud.");
    narrates(1, "Raze: <D>Zavud's going to save her. Isn't he? ISN'T HE?");
    narrates(11, "Zavud: Grandpa, make it stop!", &CS_MinotaurThroneOutside::walkOverZavud);
  }
  void walkOverZavud() {
    // The strikes go on however long the talk is read; tweener.finish in pickUpKing ends them.
    tweener.after(2).forever().then(this, [this] { shockLily(0); });
    narrates(6, "Grandpa: And <D>Zavud could not bear to see anybody hurt his sister.");
    says("Minotaur King: Stay back, my prince! Have I ever asked you to interfere?");
    says("Minotaur King: And now, <B>Raze, it ends!", &CS_MinotaurThroneOutside::pickUpKing);
    zavud->play(runsToHer());
    // He stops beside the king, on the side he comes from, and is about to slip behind his cloak. Nothing
    // that ends the scene's other movements stops him.
    zavud->tweener.tween(zavud, 1.6f).to(zavud->myX, besideKing()).to(zavud->myZ, 464).then(this, [this] {
      zavud->play(towardsHer());
    });
  }
  // Ends the endless lightning but not the brother's walk, which runs on his own tweener. He may
  // still be on his way, since a talk that is read quickly can be over before his 1.6 s are.
  void pickUpKing() {
    Game1::playSoundCue(cue::HookBites);
    tweener.finish();
    after(0.9f, &CS_MinotaurThroneOutside::getsHoldOfHim);
  }
  // Looks again every 0.1 s until he is within 1 of his stop. If the talk ends 0.2 s after he set
  // off, the first look comes at 1.1 s, about 0.5 s too early, and a few repeats bridge the rest.
  void getsHoldOfHim() {
    const bool stillRuns = std::abs(zavud->myX - besideKing()) > 1;
    if (stillRuns) return after(0.1f, &CS_MinotaurThroneOutside::getsHoldOfHim);
    zavud->play(runsToHer());
    tweener.tween(zavud, 0.3f).to(zavud->myX, 640).then(this, [this] {
      zavud->play("lift");
      goblinKing->bounce();
    });
    after(0.7f, &CS_MinotaurThroneOutside::lifts);
  }
  // The king goes up to 90 in 0.2 s and settles at 60 in another 0.3 s, just as both reach their
  // places in Z. He is then at 504 and his bearer at 480, the 24 that carriesHim keeps.
  void lifts() {
    goblinKing->play("pickedUp");
    goblinKing->showShadow = 0;
    goblinKing->bounce();
    hops(*zavud);
    Game1::fadeController->flashScreen(Color::White, {}, 0, Game1::RandomFloat(20, 70, 100), 0.06f, true, 1);
    tweener.tween(zavud, 0.5f).to(zavud->myZ, 480);
    tweener.tween(orb, 0.25f).to(orb->myX, 800).to(orb->myY, 0).to(orb->myZ, -70);
    tweener.tween(goblinKing, 0.5f).to(goblinKing->myZ, 504);
    tweener.tween(goblinKing, 0.2f).to(goblinKing->myY, 90).ease(Ease::SineOut).then(this, [this] {
      tweener.tween(goblinKing, 0.3f).to(goblinKing->myY, 60);
    });
    after(1, &CS_MinotaurThroneOutside::kingProtests);
  }
  void kingProtests() {
    goblinKing->bounce();
    Game1::playSoundCue(cue::Roar);
    says("Minotaur King: What?! Put me down! I am a KING!", &CS_MinotaurThroneOutside::moveToEdge);
  }
  void moveToEdge() {
    zavud->play("liftWalk");
    carriesHim(424, 1);
    focusCameraOnTarget({mapCenter.X, 388}, 1);
    after(1, &CS_MinotaurThroneOutside::zavudSaysIt);
  }
  // Moves both in one call, so that the king stays 24 before his bearer. The callers schedule
  // their next step for the same number of seconds, so a changed duration has to be changed there
  // as well.
  void carriesHim(float z, float seconds) {
    tweener.tween(zavud, seconds).to(zavud->myZ, z);
    tweener.tween(goblinKing, seconds).to(goblinKing->myZ, z + 24);
  }
  void zavudSaysIt() {
    zavud->play("lift");
    says("Zavud: Nobody picks on my sister. Except ME!", &CS_MinotaurThroneOutside::tossEm);
  }
  // He takes a run-up to the gap in the wall.
  void tossEm() {
    zavud->play("liftWalkUp");
    carriesHim(480, 0.35f);
    after(0.35f, &CS_MinotaurThroneOutside::bracesHimself);
  }
  void bracesHimself() {
    zavud->play("heave");
    tweener.tween(goblinKing, 0.1f).to(goblinKing->myY, 48);
    after(0.25f, &CS_MinotaurThroneOutside::runsUp);
  }
  void runsUp() {
    zavud->play("liftWalkUp");
    carriesHim(380, 0.2f);
    after(0.2f, &CS_MinotaurThroneOutside::kingFlies);
  }
  void kingFlies() {
    constexpr float Rises = 0.55f, Falls = 0.6f;
    hops(*zavud);
    zavud->play("hurl", "idleUp");
    Game1::playSoundCue(cue::HeavyJump);
    Game1::playSoundCue(cue::KingFliesOff);
    goblinKing->play("hide");
    // A puppet of its own flies, while the hidden king keeps his place for kingLands to change.
    // bracesHimself has lowered him to 48, so it starts at 128.
    Puppet* flung = puppet("kingFlung", goblinKing->getPosition() + Vector3{0, 80, 0});
    flung->play("idle", "hide");
    tweener.tween(flung, Rises + Falls).to(flung->myX, 712);
    // It rises before the castle and falls behind it, so the depth may change only at the top. The
    // pointer is copied into the lambda, because the local variable is gone by then.
    tweener.tween(flung, Rises).to(flung->myY, 296).ease(Ease::SineOut).then(this, [=, this] {
      flung->ForceZdepth = 1.9f;  // behind the castle
      tweener.tween(flung, Falls).to(flung->myY, 60).ease(Ease::SineIn);
    });
    after(1.4f, &CS_MinotaurThroneOutside::kingLands);
    after(2.4f, &CS_MinotaurThroneOutside::runsToLily);
  }
  // Far below, from where he will come back
  void kingLands() {
    // Moves the hidden puppet to the place where letGoAgain will put the enemy.
    goblinKing->setPosition({832, 60, 608});
    Game1::playSoundCue(cue::LightningStrikes);
    Game1::Camera->Shake(20, 0.98f);
    flashLight();
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    hops(*zavud);
    for (const Vector3 stone : {Vector3{590, 0, 290}, {676, 40, 290}, {724, 0, 310}})
      tumbles("block", stone, 1.98f);
  }

  // --- Brother and sister
  void runsToLily() {
    lily->play("faint");
    zavud->play("runDown");
    tweener.tween(zavud, 1).to(zavud->myZ, 600).then(this, &CS_MinotaurThroneOutside::checkLily);
    focusCameraOnTarget({mapCenter.X, 623}, 2);
  }
  void moonlightOn(Vector3 place) {
    moonlight->setPosition(place);
    moonlight->play("idle");
    tweener.tween(moonlight, 1.5f).to(moonlight->Alpha, 1);
  }
  void moonlightFades() { tweener.tween(moonlight, 0.5f).to(moonlight->Alpha, 0); }
  void checkLily() {
    moonlightOn(lily->getPosition());
    zavud->play("kneel", "bendsOver");
    // At her own Z of 640 she would be drawn over him, who is at 600. lilyPopUp takes this back
    // when she gets up.
    lily->ForceZdepth = zavud->myZ;  // below his hands
    Game1::SControl->playSounds({cue::Shout, cue::Shout}, {0, 200}, false);
    says("Zavud: <B>Raze! <B>Raze! Wake up! I didn't mean it! Any of it!",
         &CS_MinotaurThroneOutside::lilyPopUp);
  }
  void lilyPopUp() {
    lily->play("deadGetUp", "faceRight");
    lily->ForceZdepth = 0;
    hopsInDust(*lily);
    hopsInDust(*zavud, 25);
    tweener.tween(lily, 0.3f).to(lily->myX, 596).to(lily->myZ, 628);
    tweener.tween(zavud, 0.3f).to(zavud->myX, 680).to(zavud->myZ, 628).then(this, [this] {
      zavud->play("faceNotRight");
    });
    after(1, &CS_MinotaurThroneOutside::makeUp);
  }
  void makeUp() {
    says("Raze: I'm fine. You did it! You threw a whole king off a roof!");
    says("Raze: Does that mean that you don't hate me?");
    says("Zavud: I never could. I tried really hard.", &CS_MinotaurThroneOutside::hugItOut);
  }
  void hugItOut() {
    meet("hug", "hug", 632, 660, 624);
    after(0.5f, &CS_MinotaurThroneOutside::letGoAgain);
  }
  // Brings both into a shared pose in 0.3 s: 28 apart for the hug, with him 4 further back than
  // her, and 84 apart when they let go.
  void meet(std::string_view hers, std::string_view his, float herX, float hisX, float hisZ) {
    lily->play(hers);
    zavud->play(his);
    for (Puppet* child : {lily, zavud}) hops(*child);
    tweener.tween(lily, 0.3f).to(lily->myX, herX).to(lily->myZ, 628);
    tweener.tween(zavud, 0.3f).to(zavud->myX, hisX).to(zavud->myZ, hisZ);
  }
  void letGoAgain() {
    meet("faceRight", "faceNotRight", 596, 680, 628);
    moonlightFades();
    boss = &Game1::CurrentLevel->placeEnemy("BossMinoKing2", goblinKing->getPosition());
    Game1::SwitchBGMusic("KM2_Boss_Minotaur", 0.02f, 1);
    focusCameraOnTarget({mapCenter.X, 388}, 1.5f, {this, &CS_MinotaurThroneOutside::mk2Talk});
  }

  // --- Kings have wings
  void mk2Talk() {
    for (Puppet* child : {lily, zavud}) {
      child->play("runUp");
      tweener.tween(child, 0.3f).to(child->myZ, 528);
    }
    after(0.3f, &CS_MinotaurThroneOutside::kingScorns);
  }
  void kingScorns() {
    for (Puppet* child : {lily, zavud}) child->play("idleUp");
    says("Minotaur King: How touching. And which of you has thought of thanking the host?");
    say("Minotaur King: Did you think that one cheap throw would finish me? THIS is what traitors get!",
        "mto_ShootZavud");
  }
  // He is thrown to BesideHer in 0.75 s, with a second, lower hop on the way. BallOn is the
  // counterpart to BallOff in shootZavud, so the two steps have to stay a pair.
  void zavudHit() {
    hops(*zavud, 48);
    flashWhite();
    zavud->play("dead");
    lily->play("faceRight");
    Game1::playSoundCue(cue::FireCatches);
    Game1::makeParticleExplosion(zavud->getPosition(), {255, 139, 251}, 25, 20, 0.5f);
    tweener.after(0.3f).then(this, [this] { hops(*zavud, 24); });
    tweener.tween(zavud, 0.75f).to(zavud->myX, BesideHer.X).to(zavud->myZ, BesideHer.Z);
    Game1::SControl->playSounds({cue::Shout, cue::Shout, cue::Shout}, {0, 220, 220}, false);
    steps::BossMinoKing2::BallOn(*boss);
    focusCameraOnTarget({mapCenter.X, 492}, 0.9f);  // her brother lies above the words
    after(1, &CS_MinotaurThroneOutside::kingThreatens);
  }
  void kingThreatens() {
    lily->play("idleUp");
    says("Minotaur King: And now for you, little knight. My new reign begins with your end!");
    say("Minotaur King: AGONY! DEATH! AND NO MORE MANNERS!", "mto_startFight");
  }

  // --- The weaker he is, the less is left of his roof
  void breakRoof() {
    // Takes at most one entry per call, in the table's order, and waits while he or she is in the
    // strip that would break. With Health at 40 and nothing lost yet, both entries are due, but
    // the second has to wait for a later call. Once all are gone, it only edges the hole when the
    // king is beaten.
    if (losses == std::size(Losses)) {
      if (boss->Health < 1) edgeHole();
      return;
    }
    const Loss& next = Losses[losses];
    if (boss->Health > next.health || next.isNear(boss->Position) || next.isNear(Game1::player->Position))
      return;
    ++losses;
    rumble(next.picture);
    const Vector3 middle{(next.left + next.right) / 2, 0, (next.top + next.bottom) / 2};
    createShockWave(middle);
    Game1::makeParticleExplosion(middle, {168, 208, 200}, 60, 25, 0.5f);
    becomes(next.ground, next.left, next.top, next.right, next.bottom);
  }
  // Changes the floor in tiles of 64, with right and bottom left out: X 128 to 192 and Z 448 to
  // 640 make one column of three tiles. Limits are best kept at multiples of 64, as all of them
  // are here.
  static void becomes(int ground, int left, int top, int right, int bottom) {
    for (int x = left; x < right; x += 64)
      for (int z = top; z < bottom; z += 64) Game1::CurrentLevel->setCodeAt({float(x), 0, float(z)}, ground);
  }

  // Nobody steps into it any more, and her way leads round it.
  static void edgeHole() { becomes(ground::DropWall, Hole.left, Hole.top, Hole.right, Hole.bottom); }

  // --- Everything falls
  // His wings lie in a heap below the crown, and the orb rolls away: to the right, or up if there is no room.
  void leavesCrownAndOrb(Vector3 king) {
    // Works out the final places first, clears her from them and blocks them, and only then lets
    // heap and orb travel there. A king beaten at (1000, 750) counts as standing at (920, 700), so
    // his heap comes to rest at (956, 756) and the orb at (832, 644).
    const bool isRight = king.X > 800;  // all stays on the roof, and clear of where she will kneel
    // He is thrown back from the points and fires of the crown, which would hide him, and so would the words.
    const Vector3 fell = king;
    king.X = std::clamp(king.X, 290.f, 920.f);
    king.Z = std::min(king.Z, isRight ? 700.f : 652.f);
    goblinKing->setPosition(king + Vector3{isRight ? 36.f : 0.f, 0, 56});
    goblinKing->ForceZdepth = king.Z;  // where he was: who stands close before him is still seen
    goblinKing->play("ends");
    const Vector3 heap = goblinKing->getPosition() - Vector3{100, 0, 64};
    const Vector3 rest = king + (isRight ? Vector3{-88, 0, -56} : Vector3{132, 0, 44});
    // She makes room for both, and runs round them.
    const int left = toInt(std::min(heap.X, rest.X - 28)), top = toInt(std::min(heap.Z, rest.Z - 24));
    const int right = toInt(std::max(heap.X + 200, rest.X + 28)), bottom = toInt(heap.Z + 72);
    // One rectangle across heap and orb: for a king at (500, 600) it covers X 400 to 660 and Z 592
    // to 664.
    Game1::player->stepFromUnder({left, top, right - left, bottom - top});
    // Size counts in fours: 50 and 18 are the 200 by 72 used for the rectangle above, and 14 and 8
    // make 56 by 32 round the orb.
    Game1::CurrentLevel->place("CollisionRect", heap).Size = {50, 0, 18};
    Game1::CurrentLevel->place("CollisionRect", rest - Vector3{28, 0, 16}).Size = {14, 0, 8};
    // The targets are read while the puppet already stands at its end; only then is it shifted
    // back to where he fell, and the tween brings it home. For the king at X 1000 it starts at
    // 1036 and slides to 956. If the shift came first, the heap would stay where he fell.
    tweener.tween(goblinKing, 0.4f)
        .to(goblinKing->myX, goblinKing->myX)
        .to(goblinKing->myZ, goblinKing->myZ)
        .ease(Ease::SineOut);
    goblinKing->setPosition(goblinKing->getPosition() + fell - king);
    orb->setPosition(king + Vector3{64, 96, isRight ? 0.f : 44.f});
    tweener.tween(orb, 0.9f).to(orb->myY, 0).ease(Ease::BounceOut);
    tweener.tween(orb, 1.2f).to(orb->myX, rest.X).to(orb->myZ, rest.Z).ease(Ease::SineOut);
  }
  void runsToZavud() {
    Game1::TimeDeltaTimer = 0;  // she may have slowed time since he fell
    zavud->setPosition(BesideHer);
    zavud->ForceZdepth = 0;
    zavud->play("dead");
    // The hole is edged even if it hasn't opened yet. If it is still shut and the remains lie in
    // its strip, startCastleShake won't open it either, and the floor stays as it is.
    const bool isOpen = losses == std::size(Losses);
    if (isOpen || !Hole.isNear(goblinKing->getPosition())) edgeHole();  // it may open as she runs
    // Round him, wherever she stands.
    sendPlayer(BesideHer - Vector3{0, 0, 80}, facing::Down);
    // Set after sendPlayer, for the way that has just begun. She comes in two legs, to Z 580 and
    // then to 620, so that she reaches him from above whichever side she was on.
    Game1::player->completion = Action(this, &CS_MinotaurThroneOutside::comesClose);
    focusCameraOnTarget({640, 568}, 2);
    tweener.after(1).forever().begins(this, &CS_MinotaurThroneOutside::startCastleShake);
  }
  void comesClose() {
    sendPlayer(BesideHer - Vector3{0, 0, 40}, facing::Down);
    Game1::player->completion = Action(this, &CS_MinotaurThroneOutside::lilyKneel);
  }
  void startCastleShake() {
    // Called once a second, but about half of the calls do nothing, which makes the rumbling
    // irregular. The timer has no end; the flag that picksThemUp clears silences it.
    if (!shakeParticlesGo || Game1::Next(1, 20) <= 10) return;
    // Not below her, nor below what is left of him.
    const bool opens = !Hole.isNear(Game1::player->Position) && !Hole.isNear(goblinKing->getPosition());
    // The hole may open here if the fight hasn't made it. Otherwise the picture shown last is
    // kept, and that can be the ruined one already.
    rumble(losses == std::size(Losses) || opens ? "ruined" : roof);
    constexpr std::string_view Pieces[] = {"horn", "merlon", "block", "bowl"};
    for (float x : {170.f, 1110.f}) tumbles(Pieces[Game1::Next(4)], {x, 0, 420}, 1790);
  }
  // Remembers in roof which picture it shows, so that startCastleShake can rumble without changing
  // it. The parts swing 5 to either side in three steps of 0.15 s; x is read once and carried
  // through all three, so that they end exactly where they began.
  void rumble(std::string_view leaves) {
    Game1::SControl->playSounds({cue::BoulderBreaks, cue::BoulderBreaks, cue::BoulderBreaks}, {0, 400, 400},
                                false);
    dropStones();
    castleTop->play(roof = leaves);
    for (Puppet* part : {castleTop, castleTopRubble}) {
      const float x = part->myX;
      tweener.tween(part, 0.15f).to(part->myX, x + 5).then(this, [this, part, x] {
        tweener.tween(part, 0.15f).to(part->myX, x - 5).then(this, [this, part, x] {
          tweener.tween(part, 0.15f).to(part->myX, x);
        });
      });
    }
    Game1::Camera->Shake(20, 0.98f);
  }
  static void dropStones() {
    for (int i = 0; i < 10; ++i)
      for (int side : {-1, 1}) {
        const Vector3 at{side < 0 ? 184 : 1100, 800, 800 + Game1::Next(412, 820)};
        const float aside = float(side) * Game1::RandomFloat(20, 90, 10);
        const float up = Game1::RandomFloat(20, 50, 5);
        spawn<Giblet>(at, Vector3{aside, up, 0}, Game1::Next(365, 371), false, false, 4.f);
      }
  }
  void lilyKneel() {
    hidePlayer();
    lily->setPosition(Game1::player->Position);
    lily->play("kneel", "tendsLeft");
    lily->showShadow = 1;
    moonlightOn(BesideHer);
    says("Zavud: What happened? Where's the <A>Minotaur <A>King?");
    says("Raze: Gone for good. But the castle's falling down.");
    says("Zavud: We're too high up. We'll never make it.");
    says("Raze: I'm sorry, <D>Zavud. I was supposed to save you.", &CS_MinotaurThroneOutside::zavudLookUp);
  }
  void zavudLookUp() {
    zavud->play("lookUpDead");
    says("Zavud: You did. I'm glad that you're here, <B>Raze. At the end of everything.",
         &CS_MinotaurThroneOutside::goOwl);
  }

  // --- Hoo?
  void goOwl() {
    Game1::SControl->playSounds({cue::BigWingBeat, cue::BigWingBeat}, {0, 700}, false);
    after(1.2f, &CS_MinotaurThroneOutside::owlSwoops);
  }
  void owlSwoops() {
    Game1::SwitchBGMusic("KM2_OW_Overworld", 1, 1);
    // owl is empty until here, so nothing may use it earlier. Its pieces can join the puppets only
    // once it is made.
    owl.emplace(Vector3{-640, 180, 316}, 316);
    for (Puppet* piece : owl->pieces) puppets.add(piece);
    tweener.after(0.5f).forever().begins(this, [this] { owl->flutters(4.05f); });
    Game1::playSoundCue(cue::CalledWind);
    owl->swoops({932, GreatOwl::Hold, 488}).then(this, &CS_MinotaurThroneOutside::picksThemUp);
    // Leaves reachUp 0.6 s, of which its movements need 0.3 s.
    tweener.after(GreatOwl::Flight - 0.6f).then(this, &CS_MinotaurThroneOutside::reachUp);
  }
  // They are on their feet, and below his claws, by the time that he is there.
  void reachUp() {
    lily->play("getItem");
    zavud->play("rise", "lift");
    zavud->showShadow = 1;
    tweener.tween(lily, 0.3f).to(lily->myX, 902).to(lily->myZ, 661);
    tweener.tween(zavud, 0.3f).to(zavud->myX, 972).to(zavud->myZ, 656);
  }
  // Owl and children move by separate tweens that have to agree: he flies from X 932 to 1956,
  // which is the 1024 that they are given, and Climb is added for him and for them. Whoever
  // changes one of these numbers has to change its partner.
  void picksThemUp() {
    constexpr float Climb = 300;
    owl->seizes(*lily, *zavud);
    moonlightFades();
    Game1::playSoundCue("unlock");
    Game1::playSoundCue(cue::CalledWind);
    for (Puppet* child : {lily, zavud}) {
      tweener.tween(child, GreatOwl::Flight).to(child->myX, child->myX + 1024);
      tweener.tween(child, GreatOwl::Flight).to(child->myY, Climb).ease(Ease::SineIn);
    }
    owl->leaves({1956, GreatOwl::Hold + Climb, 488}).then(this, [] { Game1::Camera->Shake(50, 0.98f); });
    shakeParticlesGo = false;
    Game1::Camera->Shake(50, 0.98f);
    after(0.5f, &CS_MinotaurThroneOutside::collapses);
    after(5, &CS_MinotaurThroneOutside::loadLevel);
  }

  // --- Its crown breaks, its north falls behind it, and all goes down into the clouds
  void collapses() {
    Game1::SControl->playSounds({cue::BoulderBreaks, cue::BoulderBreaks, cue::BoulderBreaks,
                                 cue::BoulderBreaks, cue::BoulderBreaks, cue::BoulderBreaks},
                                {0, 400, 400, 400, 400, 400}, false);
    dropStones();
    Game1::Camera->Shake(50, 0.98f);
    becomes(ground::Wall, 0, 0, 1280, 1088);  // no rain falls on it any more
    flashLight(0.7f, 0.1f);
    castleTop->play("south");
    castleTopRubble->play("torn");
    orb->showShadow = 0;
    southSinks();
    for (float x : {308.f, 524.f, 752.f, 980.f}) tumbles("point", {x, 0, 820}, 1790);
    northFalls("west", 140, 0.2f);
    northFalls("east", 716, 0.6f);
    tweener.after(0.14f).repeat(16).begins(this, &CS_MinotaurThroneOutside::dustWellsUp);
    tweener.after(0.9f).then(this, [this] { focusCameraOnTarget({mapCenter.X, 400}, 1.6f); });
    after(1, &CS_MinotaurThroneOutside::passesMoon);
    // It stays light until there is nothing left to see.
    tweener.after(2.1f).then(this, [] { Game1::fadeController->flashScreen(Color::Black, {}, 0, 1, 2.4f); });
  }
  // Its floor hangs on the crown in front, and tips away from there into the break, with what lies on it.
  void southSinks() {
    // The floor shrinks to 0.45 of its height about its Z of 860, and what lies on it has to go
    // down with it. A heap at Z 700 is 160 behind that line; shrunk, this is 72, so its Y goes to
    // 0.55 * -160 = -88. What lies in the north is skipped, for northFalls takes it along.
    constexpr float Tips = 0.55f, Seconds = 1.2f;
    Puppet* floor = puppet("castleTopFloor", {640, 0, 860});
    floor->play("idle");
    floor->ForceZdepth = 2.01f;
    tweener.tween(floor, Seconds).to(floor->tallness, 1 - Tips).ease(Ease::SineOut);
    for (Puppet* part : {castleTop, castleTopRubble, floor}) sinks(part, 3, Ease::BackIn);
    for (Puppet* part : {goblinKing, orb}) {
      if (liesInNorth(*part)) continue;
      part->ForceZdepth = 1791;  // no point of the crown flies before them
      tweener.tween(part, Seconds).to(part->myY, Tips * (part->myZ - floor->myZ)).ease(Ease::SineOut);
      sinks(part, 3, Ease::BackIn);
    }
  }
  // The target is fixed at the call, even if a delay holds the start back.
  void sinks(Puppet* part, float seconds, Ease ease, float delay = 0) {
    tweener.tween(part, seconds, delay).to(part->myZ, part->myZ + 800).ease(ease);
  }
  // The tear is level in the west and climbs northwards in the east.
  static bool liesInNorth(const Puppet& remains) {
    // At X 500 the tear is at Z 590; at X 940 it is 0.3 * 100 further up, at 560.
    return remains.myZ < 590 - 0.3f * std::max(0.f, remains.myX - 840);
  }
  // Behind what still stands, tipping as well, with whatever lies on it
  void northFalls(std::string_view side, float x, float delay) {
    // Called once for each half, which takes along only what lies on it: at X 500 the left
    // comparison is true, so only the west matches. The depths 1.97 and 1.975 keep the half behind
    // its load and both behind the castle.
    constexpr float Tips = 0.3f, Seconds = 1.2f;
    Puppet* north = puppet("castleTopNorth", {x, 0, 320});
    north->play(side);
    north->ForceZdepth = 1.97f;
    tweener.tween(north, Seconds, delay).to(north->tallness, 1 - Tips);
    sinks(north, 2, Ease::SineIn, delay);
    for (Puppet* part : {goblinKing, orb}) {
      if (!liesInNorth(*part) || (part->myX < 640) != (side == "west")) continue;
      part->ForceZdepth = 1.975f;
      // Shrinking draws things towards the half's own Z of 320: from 560, which is 240 away, by
      // 0.3 * 240 = 72.
      tweener.tween(part, Seconds, delay).to(part->myY, Tips * (part->myZ - north->myZ));
      sinks(part, 2, Ease::SineIn, delay);
    }
    tweener.after(delay).then(this, [this, x] {
      for (std::string_view piece : {"horn", "merlon", "block", "bowl"})
        tumbles(piece, {x + float(Game1::Next(0, 400)), 0, 300}, 1.98f);
    });
  }
  // Throws a piece outwards from the middle at X 640: from 1110 it drifts 235 to the right, give
  // or take 60, and turns in proportion. up is both the seconds of the rise and the measure of its
  // height, so a higher throw also takes longer.
  void tumbles(std::string_view piece, Vector3 from, float depth) {
    Puppet* shard = puppet("castleShard", from);
    shard->play(piece);
    shard->ForceZdepth = depth;
    const float aside = (from.X - 640) / 2 + float(Game1::Next(-60, 60));
    const float up = Game1::RandomFloat(30, 55, 100);
    tweener.tween(shard, 1.6f).to(shard->myX, from.X + aside).to(shard->rotation, aside / 30);
    tweener.tween(shard, up).to(shard->myY, 400 * up).ease(Ease::SineOut).then(this, [this, shard] {
      tweener.tween(shard, 1.2f).to(shard->myY, -1000).ease(Ease::SineIn);
    });
  }
  void dustWellsUp() {
    // Read anew for each puff, so that the dust goes down with the castle. Before it sinks, the
    // two lines are at Z 720 and 860.
    const float edge = castleTop->myZ + 400, front = edge + 140;
    const auto puff = [&](float x, float z, float depth) {
      Puppet* dust = puppet("castleDust", {x, 0, z});
      dust->play("idle", "kill");
      if (Game1::Next(2)) dust->Se = SpriteEffects::FlipHorizontally;
      dust->ForceZdepth = depth;
      tweener.tween(dust, 1).to(dust->myY, 80);
    };
    // About every second call sends up a puff behind the castle, and every call one before it, at
    // the outer sides, so that the middle stays in view. At 1789 it is still behind the crown's
    // points at 1790 and the remains at 1791.
    if (Game1::Next(2)) puff(float(Game1::Next(160, 1120)), edge, 1.985f);
    puff(float(Game1::Next(0, 2) ? Game1::Next(60, 200) : Game1::Next(1080, 1220)), front, 1789);
  }
  void passesMoon() {
    Puppet* afar = puppet("owlAfar", {1400, 0, 250});
    afar->play("fly");
    afar->ForceZdepth = 1.97f;
    tweener.tween(afar, 3.4f).to(afar->myX, -100).to(afar->myZ, 150);
  }
  // The darkness that collapses starts after 2.1 s takes 2.4 s, so it is complete 4.5 s into the
  // collapse, just when this runs.
  void loadLevel() {
    Game1::Globals->reach(Globaler::ending_celebration);
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::FadeAlpha = 250;  // it is dark already
    Game1::leaveFor("overworld-20x20-ending.tmx");
  }

  CloudRows clouds{{"clouds6", 720, 2, 1.95f},
                   {"clouds2", 552, 1.2f, 1.9f},
                   {"clouds3", 422, 0.4f, 1.8f},
                   {"clouds4", 280, 0.2f, 1.7f},
                   {"clouds5", 920, 2.4f, 5000}};
  Puppet* castleTop = puppet("castleTop", {140, 0, 320});
  Puppet* castleTopRubble = puppet("castleTopRubble", {652, 0, 912});
  Puppet* moonlight = puppet("moonlight", {});
  // The same flag chose his resting place in the throne room, so he lies on the same side here.
  Puppet* zavud = puppet("zavud", Game1::Globals->ZavudDiedLeft ? OnTheLeft : BesideHer);
  Puppet* lily = puppet("lily", {640, 0, 640});
  Puppet* goblinKing = puppet("goblinKing", {640, 0, 472});
  Puppet* orb = puppet("goblinOrb", {640, 220, 512});
  Puppet* zap = puppet("bossLightning", {620, 0, 284});
  Puppet* zap1 = puppet("bossLightning", {660, 0, 284});
  Puppet* shockLight = Lifetime::make<Puppet>("shockLight", Vector3{640, 0, 640});
  std::optional<GreatOwl> owl;
  Enemy* boss = nullptr;
  struct Loss {
    std::string_view picture;
    int health;  // the most that he has left by then
    int left, top, right, bottom, ground;
    // Looks at X only, so somebody far above or below the strip counts as near, too. The right
    // edge is outside: 767 is in the second strip, 768 isn't.
    bool isNear(Vector3 at) const { return at.X >= float(left) && at.X < float(right); }
  };
  // Has to stay in falling order of health, because breakRoof looks at one entry at a time and
  // can't reach the second before the first is gone.
  static constexpr Loss Losses[] = {{"cracked", 100, 128, 448, 192, 640, ground::Wall},
                                    {"broken", 50, 512, 512, 768, 640, ground::Pit}};
  // Tied to the second entry by its index, so a row put in before it would move the hole.
  static constexpr const Loss& Hole = Losses[1];
  // Counts the entries that are gone and so is the index of the next one; at the table's length
  // there is none left to read.
  std::size_t losses = 0;
  // Only a view of the name, so it may be given nothing but text that outlives the scene, such as
  // the literals and the table's pictures.
  std::string_view roof = "idle";
  bool shakeParticlesGo = true;  // until the owl has come
};

SCENE(CS_MinotaurThroneOutside);

}  // namespace

// No method above calls these three directly; they are entered by name.
SCENE_STEP(CS_MinotaurThroneOutside, shootZavud);
SCENE_STEP(CS_MinotaurThroneOutside, startFight);
SCENE_STEP(CS_MinotaurThroneOutside, startCrumbling);
