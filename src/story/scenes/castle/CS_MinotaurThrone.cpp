/*
 * Plays the audience before the throne as a chain of short methods, in which one starts movements
 * or a talk and hands on to the next through after, a tween's then or the talk's last line.
 * Puppets act while the real player is hidden or led. For each of the two duels an enemy takes a
 * puppet's place, and fighter points at him, so that Update can hold him between the columns and
 * keep both in view. The chain pauses during a duel and goes on at replaceZavud or
 * moveToPositions, which read where that enemy stood. The objective decides at the start which of
 * two entries is taken.
 */
#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"
#include "story/scenes/castle/Court.h"

namespace {

// The throne room: past the soldiers, against her own brother, and against the king. Who has beaten the
// brother once comes straight to the king.
class CS_MinotaurThrone final : public Court {
 public:
  // The puppets below exist before this body runs, because member initialisers come first, and
  // lily starts on the very spot where the real player is hidden. At lab_fightMK the brother
  // already lies at his resting place and she walks 4 s to Z 830; otherwise she stops after 2 s at
  // Z 1688, among the soldiers.
  CS_MinotaurThrone() {
    parkCameraRegions(true);  // the scene frames both duels, too
    Player& player = *Game1::player;
    player.RemovePlayerControls = true;
    player.EnteringDoorAmount = 0;
    player.Position = {mapCenter.X, 0, 2072};
    hidePlayer();
    goblinKing->play("sit");
    chrysm->play("idleLeft");
    chrysm->showShadow = 1;
    lily->play("runUp");
    orb->play("glow");
    orb->showShadow = 3;
    orb->pulseLightingAlpha();
    Game1::LOPuppets.add(orb);
    // Bobs between its height of 83 and 90 and has no end of its own; startCast has to finish it.
    tweener.tween(orb, 1.5f).to(orb->myY, 90).reflect().forever();
    after(0, &CS_MinotaurThrone::playTheme);
    if (objective() == Globaler::lab_fightMK) {
      chrysm->setPosition(restingPlace());
      chrysm->play("deadZavud");
      chrysm->showShadow = 0;  // he lies on one of his own
      tweener.tween(lily, 4).to(lily->myZ, 830).then(this, &CS_MinotaurThrone::preKingLaugh2);
      focusCameraOnTarget({mapCenter.X, 680}, 4);
    } else {
      tweener.tween(lily, 2).to(lily->myZ, 1688).then(this, &CS_MinotaurThrone::swordsOut);
      focusCameraOnTarget({mapCenter.X, 1688}, 2);
    }
  }

  // Until the first duel fighter is null and both helpers are skipped. From then on it stays set,
  // so the clamp goes on between the duels, while watchDuel gives way as long as focusCam is set.
  void Update(GameTime time) override {
    fidget(time, 200, 400);
    CutScene::Update(time);
    if (fighter) keepOffColumns(fighter->Position.X);
    if (fighter && !focusCam) watchDuel();
  }

  // --- Her answers
  void throneLilyTalk(int choice) {
    // An answer other than 1 takes the second branch, and both meet again in the same quarrel.
    // Only the last line names zavudJump, so a line added to this talk belongs before it.
    chrysm->jump(55, 0.3f, true, true);
    tweener.tween(chrysm, 0.3f).to(chrysm->myX, BesideTheKing + 40).to(chrysm->myZ, 664);
    if (choice == 1) {
      says("Prince Chrysanthemum: Hey! I'm here, too! You always talk as if I weren't!");
      says("Prince Chrysanthemum: If you want him, you'll have to get past me!");
    } else {
      says("Prince Chrysanthemum: You never ask what I want!");
      says("Prince Chrysanthemum: All this will be mine one day. I AM home!");
    }
    says("Raze: He only needs you to break out of here, <D>Zavud! He doesn't care about you!");
    says("Minotaur Zavud: It's <R>Prince <R>Chrysanthemum! And what do YOU know about caring?");
    says(
        "Minotaur Zavud: He made me strong. He's giving me a whole Labyrinth! You wouldn't even lend me a "
        "sword!",
        &CS_MinotaurThrone::zavudJump);
  }
  void secondChoice(int choice) {
    chrysm->bounce();
    if (choice == 1) {
      says("Prince Chrysanthemum: Well... I'd have been angry, too.");
      says("Prince Chrysanthemum: But I don't need any tricks to beat you now!");
    } else {
      says("Prince Chrysanthemum: I didn't think so, either.");
      says("Prince Chrysanthemum: But you wished it. So you really wanted me gone!");
    }
    says("Minotaur King: Enough chatter! My prince, show her what you have become.",
         &CS_MinotaurThrone::yesKing);
  }
  void thirdChoice() {
    says("Minotaur King: I offer you a labyrinth, and is that how one says no where you come from?",
         &CS_MinotaurThrone::goblinKingJumpDown);
  }

  // --- Her brother has fallen
  void replaceZavud() {
    // The fallen enemy hands over to the puppet: it takes his last position, with Y set to 0, and
    // is then thrown aside to restingPlace. The slide takes 0.75 s, so he lies still when
    // transformZavud comes after 1.5 s.
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    chrysm->setPosition({fighter->Position.X, 0, fighter->Position.Z});
    chrysm->play(Game1::Globals->ZavudDiedLeft ? "dead" : "deadLeft");  // his face to her
    chrysm->showShadow = 1;
    chrysm->jump(48, 0.3f);
    Game1::player->RemovePlayerControls = true;
    // Both are to be seen, wherever she beat him.
    constexpr float South = 1080;
    Game1::Gui->HideHud = true;
    const Vector3 her = Game1::player->Position, rest = restingPlace();
    const float inwards = Game1::Globals->ZavudDiedLeft ? 120 : -120;
    // She is led only if she is too far down or in his way. From Z 1300 she goes to 1080 while the
    // view stops at 980. Within 110 of his resting place she goes 120 to its inner side, X 796 for
    // a rest at 676, and turns to face him.
    if (her.Z > South)
      leadPlayer({her.X, 0, South}, facing::Up);
    else if (Vector2::Distance(lying(her), lying(rest)) < 110)
      leadPlayer(rest + Vector3{inwards, 0, 16}, inwards > 0 ? facing::Left : facing::Right);
    focusCameraOnTarget({mapCenter.X, std::clamp(her.Z, 760.f, 980.f)}, 1);
    strike(*chrysm);
    tweener.after(0.3f).then(this, [this] { chrysm->jump(24, 0.3f); });
    tweener.tween(chrysm, 0.75f).to(chrysm->myX, rest.X).to(chrysm->myZ, rest.Z);
    tweener.after(0.05f).repeat(13).begins(this, [this] {
      spawn<P_DustWalk>(chrysm->getPosition() + Vector3{0, 0, 12}, Vector3{0, 0.5f, 0}, Vector3::One * 2);
    });
    Game1::SControl->playSounds({cue::Shout, cue::Shout, cue::Shout}, {0, 220, 220}, false);
    after(1.5f, &CS_MinotaurThrone::transformZavud);
  }

  // --- The king has had enough
  void moveToPositions() {
    const Vector3 at = fighter->Position;
    keepPlayer();
    Game1::Gui->HideHud = true;
    // Out from behind him, and off the place where he is going to land.
    const auto makeRoom = [](Vector3 his, int above) {
      // A strip 176 wide that ends 12 below his feet: for a king at (1000, 900) and 200 above, it
      // covers X 912 to 1088 and Z 700 to 912.
      Game1::player->stepFromUnder({toInt(his.X) - 88, toInt(his.Z) - above, 176, above + 12});
    };
    makeRoom(at, 200);
    // Any nearer, the two strips would touch or overlap sideways, and stepping out of the second
    // could put her back into the first. A king at X 1000 is 88 from 1088, so only his own strip
    // counts; at 800 he is 288 away, and both do.
    if (std::abs(at.X - Landing.X) > 176) makeRoom(Landing, 100);
    constexpr float LowInView = 320;  // she may have struck from afar
    focusCameraOnTarget({mapCenter.X, std::max(824.f, Game1::player->Position.Z - LowInView)}, 1);
    goblinKing->setPosition(at);
    goblinKing->play("kneel");
    goblinKing->showShadow = 2;
    strike(*goblinKing);
    Game1::Camera->Shake(12, 0.95f);
    orb->setPosition({at.X + 88, orb->myY, at.Z + 16});
    orb->play("glow");
    orb->showShadow = 3;
    after(1, &CS_MinotaurThrone::kingGetsUp);
  }
  void kingGetsUp() {
    goblinKing->play("laugh1");
    goblinKing->jump(64, 0.3f);
    // Blocks the landing place before she sets off and before he gets there, so that her way
    // doesn't lead through it.
    Game1::CurrentLevel->place("CollisionRect", Landing - Vector3{72, 0, 40}).Size = {36, 0, 14};
    leadPlayer({Landing.X, 0, 950}, facing::Up);    // round him
    focusCameraOnTarget({mapCenter.X, 824}, 1.8f);  // at her pace
    Game1::playSoundCue(cue::KingLaughs);
    tweener.tween(orb, 0.5f, 0.15f).to(orb->myX, 1176).to(orb->myZ, 832);
    tweener.tween(goblinKing, 0.3f)
        .to(goblinKing->myX, Landing.X)
        .to(goblinKing->myZ, Landing.Z)
        .then(this, &CS_MinotaurThrone::kingLands);
  }

 private:
  static constexpr Vector3 Landing{1088, 0, 800};  // of the king, once he has had enough
  static constexpr float BeforeTheThrone = 768;    // where long names leave her in view
  static constexpr float BesideTheKing = 896;      // the answers cover the other side

  // In view beside the words, and clear of every place where the king stands.
  static Vector3 restingPlace() { return {Game1::Globals->ZavudDiedLeft ? 676 : 1500, 0, 820}; }
  static void ripple(const Puppet& who) { spawn<T_Shockwave>(who.getPosition(), 32.f, 20.f, 8, 0.f, 0); }
  void playTheme() { Game1::SwitchBGMusic("KM2_MinotaurTheme", 0.02f, 1); }

  // She is herself again, in the place of her puppet.
  void showPlayer() {
    // Swaps the puppet for the real player on the same spot. ClearPlayer comes first, so that it
    // can't undo the values set after it. Control isn't given back here: startFight does so at
    // once, while after preKingLaugh2 she waits for startSecondFight.
    Player& player = *Game1::player;
    player.ClearPlayer();
    player.Position = lily->getPosition();
    player.Direction = facing::Up;
    player.StopDrawing = player.StopUpdating = player.HasMoved = false;
    lily->play("hide");
    lily->showShadow = 0;
  }

  // --- Past the soldiers
  static void soldiersStep(bool towardsHer, int least, int below) {
    // Sends the soldiers near her either at her or away from her, each at a speed of his own.
    // Distance and direction are taken from the real player and not from the puppet, so her
    // position has to be set beforehand.
    Player& player = *Game1::player;
    for (Enemy* soldier : Game1::CurrentLevel->Enemies) {
      if (!soldier->is("LabMiniMino") || soldier->GetDistanceToPlayer() >= 400) continue;
      Level::set(*soldier, "swordDown", towardsHer ? "true" : "false");
      const float speed = Game1::RandomFloat(least, below, 10);
      const Vector2 way = lying(soldier->Position).DirectionTo(lying(player.Position)) * speed;
      soldier->Velocity = towardsHer ? Vector3{way.X, 0, way.Y} : Vector3{-way.X, 0, -way.Y};
      Game1::playSoundCue("slash");
    }
  }
  // The puppet with the sword stands in for lily during the threat. It is made only here, so
  // lilyWalkUp, which hides it again, has to come later on the same path.
  void swordsOut() {
    lily->play("hide");
    lily->showShadow = 0;
    lilySword = puppet("lilySwordWhite", lily->getPosition());
    lilySword->play(Game1::player->SwordLevel == 3 ? "swordCutUp_KING" : "swordCutUp");
    lilySword->jump(32, 0.3f);
    after(0.5f, &CS_MinotaurThrone::swordsDown);
    after(1.5f, &CS_MinotaurThrone::hoho);
  }
  // The real player has been waiting at Z 2072, 384 behind the puppet. At 1788 she is close enough
  // for soldiersStep to measure from, and swordsBack uses the same place to send them the other
  // way.
  void swordsDown() {
    Game1::player->Position = lily->getPosition() + Vector3{0, 0, 100};
    soldiersStep(true, 40, 45);
  }
  void hoho() {
    Game1::Camera->Shake(20, 0.98f);
    Game1::playSoundCue(cue::Roar);
    says("Minotaur King: Ho ho ho! Put those away. Let her pass!", &CS_MinotaurThrone::swordsBack);
  }
  void swordsBack() {
    soldiersStep(false, 35, 40);
    after(0.5f, &CS_MinotaurThrone::lilyWalkUp);
  }
  void lilyWalkUp() {
    lilySword->play("hide");
    lily->play("runUp");
    lily->showShadow = 1;
    tweener.tween(lily, 3).to(lily->myZ, BeforeTheThrone).then(this, &CS_MinotaurThrone::stopWalkingUp);
    focusCameraOnTarget({mapCenter.X, 644}, 3);
  }
  void stopWalkingUp() {
    closeRanks();
    lily->play("idleUp");
    after(1, &CS_MinotaurThrone::goKing);
  }

  // --- The talk
  void goKing() {
    Game1::playSoundCue(cue::HelmetRings);
    goblinKing->bounce();
    says("Minotaur King: So this is the child who means to stop me? And has nobody offered her a chair?");
    ask("Minotaur King: I do admire your courage, little knight. Shall I have it framed, when you are gone?",
        "throneLilyTalk", "I'm taking you down,\nMinotaur King!", "Zavud, we just want\nyou back home!");
  }
  void zavudJump() {
    chrysm->jump(32, 0.3f);
    tweener.tween(chrysm, 0.3f).to(chrysm->myX, BesideTheKing);
    ask("Minotaur Zavud: And you wished me away!", "throneLilyTalk1", "I was angry that\nyou cheated!",
        "I didn't think the\nwish would work!");
  }
  void yesKing() {
    chrysm->bounce();
    says("Prince Chrysanthemum: Yes, my king!", &CS_MinotaurThrone::zavudHopDown);
  }
  // She hops back to Z 992 in 0.4 s, and he lands at 852 after 0.5 s, so she is out of his way
  // before he comes down.
  void zavudHopDown() {
    chrysm->play("jump");
    chrysm->jump(50, 0.75f);
    tweener.tween(chrysm, 0.5f)
        .to(chrysm->myX, 1092)
        .to(chrysm->myZ, 852)
        .then(this, &CS_MinotaurThrone::zavudLand);
    lily->jump(48, 0.5f, false);
    tweener.tween(lily, 0.4f).to(lily->myZ, 992).ease(Ease::SineOut);
    focusCameraOnTarget({1088, 991}, 1);
  }
  void zavudLand() {
    chrysm->bounce();
    ripple(*chrysm);
    Game1::Camera->Shake(12, 0.95f);
    chrysm->play("idle");
    after(1, &CS_MinotaurThrone::startFight);
  }

  // Nobody as broad as these two fights on the feet of the columns.
  void keepOffColumns(float& x) const { x = std::clamp(x, mapCenter.X - 440, mapCenter.X + 440); }

  // Both are seen, he up to his horns, and she in any case: neither low in the picture nor behind her hearts.
  // While he is nowhere, it is all hers.
  void watchDuel() {
    // Starts from the middle between them and cuts it down to at most 130 below him, 160 below
    // her, and 1080. With her at 1000 and him at 800 it stays 900; with her at 700 and him at 1100
    // it is 860 instead of 900. Her own limit comes last and wins: at 1400 against 700 the view
    // would be 830, but 1400 - 320 makes it 1080.
    constexpr float Lowest = 1080;  // his soldiers stand at its edge
    const float her = Game1::player->Position.Z, his = fighter->CanAttack() ? fighter->Position.Z : her;
    const float middle = std::min({(her + his) / 2, his + 130, her + 160, Lowest});
    overrideCamera({mapCenter.X, std::max(middle, her - 320)});
  }

  // Nobody slips away from a duel at court: while she stands before the throne, his soldiers close ranks
  // behind her.
  void closeRanks() const {
    // Each call adds another barrier, so either path calls this once. The soldiers fill their
    // places outwards from the middle, left and right in turn: the integer division gives 64, 64,
    // 192, 192 and so on. Enemies of other kinds are skipped before the count and leave no gap.
    constexpr float Line = 1424, Apart = 128;
    int places = 0;
    for (Enemy* soldier : Game1::CurrentLevel->Enemies) {
      if (!soldier->is("LabMiniMino")) continue;
      const float aside = (float(places / 2) + 0.5f) * Apart;
      soldier->Position = {mapCenter.X + (places % 2 == 0 ? -aside : aside), 0, Line};
      Level::set(*soldier, "swordDown", "true");
      ++places;
    }
    Game1::CurrentLevel->place("CollisionRect", {576, 0, Line - 80}).Size = {256, 0, 4};
  }

  // --- Against her brother
  void startFight() {
    // The puppets give way to the fighting pair: she appears where lily stood and gets control,
    // and the enemy is placed where his puppet is hidden. Setting fighter is what starts the clamp
    // and the camera in Update.
    Game1::SwitchBGMusic("KM2_Boss_Mini", 2, 1);
    showPlayer();
    releasePlayer();
    chrysm->play("hide");
    chrysm->showShadow = 0;
    fighter = &Game1::CurrentLevel->placeEnemy("BossMinoZavud", chrysm->getPosition() - Vector3{0, 0, 8});
    lightKing(0.55f);
  }
  // While the king is in the shade, nobody takes him for a part of the prince before him.
  void lightKing(float brightness) { tweener.tween(goblinKing, 1).to(goblinKing->brightness, brightness); }
  void transformZavud() {
    const Vector3 at = chrysm->getPosition();
    purpleBurst(at);
    Game1::makeLightOrb(at, 10, 0.5f, 0, 2);
    Game1::makeRadialLight(at, Color::Purple, 40, 1, 0, 0.1f);
    chrysm->play(Game1::Globals->ZavudDiedLeft ? "deadTransform" : "deadTransformLeft");
    chrysm->showShadow = 0;
    Game1::player->lookAt(at);
    says("Raze: <D>ZAVUD!", &CS_MinotaurThrone::focusOnKing);
  }
  void focusOnKing() {
    Game1::player->Direction = facing::Up;
    lightKing(1);
    focusCameraOnTarget({mapCenter.X, 680}, 1, {this, &CS_MinotaurThrone::kingLaugh});
  }

  // --- He rises from his throne
  void kingRises() {
    // Shared by both ways to the king, from kingLaugh after the first duel and from preKingLaugh2
    // without one. The orb follows him 0.15 s later.
    goblinKing->play("laugh1", "point", "talk1");
    Game1::playSoundCue(cue::KingLaughs);
    tweener.tween(goblinKing, 0.3f).to(goblinKing->myZ, 604);
    tweener.tween(orb, 0.3f, 0.15f).to(orb->myZ, 624);
    goblinKing->jump(64, 0.3f);
    goblinKing->showShadow = 4;
    focusCameraOnTarget({mapCenter.X, 680}, 1);
  }
  void kingLaugh() {
    kingRises();
    leadPlayer({848, 0, BeforeTheThrone}, facing::Right);  // left of her long answers
    says("Minotaur King: Ha! Forget about him. Fate has played another joke on me.");
    says("Minotaur King: The wrong child made the wish. The strong one was the sister, all along!");
    says("Minotaur King: But the ritual is done, and soon these walls will hold me no longer.");
    ask("Minotaur King: Join me! You shall rule the Labyrinth, and I'll take the rest of the world.",
        "throneLilyTalk2", "Eeewwwwwww! Never!", "You're not going anywhere!");
  }
  void preKingLaugh2() {
    closeRanks();
    lily->play("idleUp");
    showPlayer();
    kingRises();
    says("Minotaur King: My poor prince! Is that how you treat a boy in his own house, you little bully?",
         &CS_MinotaurThrone::goblinKingJumpDown);
  }

  // --- Against the king
  void goblinKingJumpDown() {
    // Both ways meet here. She is pushed towards positive Z, away from the throne, while he takes
    // 0.5 s to reach Z 840, where kingFights swaps him for the enemy.
    goblinKing->play("cast1");
    goblinKing->jump(50, 0.75f);
    Game1::player->DamageVelocity.Z = 9;
    focusCameraOnTarget({1088, 890}, 1);
    tweener.tween(orb, 0.5f).to(orb->myX, 1154).to(orb->myZ, 852);
    tweener.tween(goblinKing, 0.5f).to(goblinKing->myZ, 840).then(this, &CS_MinotaurThrone::kingFights);
  }
  // fighter turns from the brother to the king here, so the limits in Update now follow him. The
  // puppets are only hidden, since moveToPositions needs them again once he is beaten.
  void kingFights() {
    ripple(*goblinKing);
    for (Puppet* actor : {goblinKing, orb}) {
      actor->play("hide");
      actor->showShadow = 0;
    }
    fighter = &Game1::CurrentLevel->placeEnemy("BossMinoKing", goblinKing->getPosition() - Vector3{0, 0, 12});
    Game1::SwitchBGMusic("KM2_Boss_Minotaur", 2, 1);
    after(0.5f, &CS_MinotaurThrone::startSecondFight);
  }
  void startSecondFight() {
    guard(*chrysm, 82);
    releasePlayer();
  }

  // --- His true power
  void kingLands() {
    goblinKing->bounce();
    goblinKing->showShadow = 2;
    ripple(*goblinKing);
    after(1, &CS_MinotaurThrone::powerExplosion);
  }
  void powerExplosion() {
    says("Minotaur King: Enough games! Now you shall see my TRUE power!", &CS_MinotaurThrone::startCast);
  }
  void startCast() {
    goblinKing->play("cast1");
    // Ends what still moves, above all the orb's endless bobbing, which works on the same height
    // as the rise to 190. It has to come before the new tweens, or they would be ended with the
    // rest.
    tweener.finish();
    Game1::playSoundCue("charge_up_2");
    Game1::playSoundCue(cue::Transformation);
    tweener.tween(orb, 0.5f)
        .to(orb->myX, goblinKing->myX)
        .to(orb->myY, 190)
        .to(orb->myZ, orb->myZ + 10)
        .then(this, &CS_MinotaurThrone::ceilingFalls);
    after(1, &CS_MinotaurThrone::blastLily);
  }
  void ceilingFalls() {
    Game1::Camera->Shake(20, 0.98f);
    flashWhite(0.06f);
    Game1::makeLightOrb(orb->getPosition(), 0, 0.5f, 0, 30);
    tweener.after(0.6f).then(this, [] { Game1::playSoundCue(cue::OrbGrows); });
    tweener.after(0.1f).repeat(20).begins(this, &CS_MinotaurThrone::dropBlock);
  }
  void dropBlock() {
    // The view's Y stands for the floor's Z. With the view at (1088, 824), blocks fall at X 448 to
    // 1728 and Z 464 to 1184, so they come down within the picture.
    const Vector2 view = Game1::Camera->finalPosition;
    const float x = view.X + float(Game1::Next(-640, 640)), z = view.Y + float(Game1::Next(-360, 360));
    Game1::CurrentLevel->place("FallingBlock", {x, 700, z}).Row = 1;
  }
  void blastLily() {
    goblinKing->play("cast1", "cast2");
    Game1::Camera->Shake(20, 0.98f);
    tweener.after(0.5f).repeat(3).begins(this, &CS_MinotaurThrone::blast);
    // One delay for each of the ten cues. The round brackets matter: braces would make a list of
    // two numbers, 10 and 200.
    Game1::SControl->playSounds(
        {cue::BoulderBreaks, cue::StoneDoorPushed, cue::StoneDoorShoved, cue::BoulderBreaks,
         cue::BoulderBreaks, cue::StoneDoorPushed, cue::StoneDoorShoved, cue::BoulderBreaks,
         cue::StoneDoorShoved, cue::BoulderBreaks},
        std::vector<int>(10, 200), false);
    after(1, &CS_MinotaurThrone::lastBlast);
  }
  void shine() const {
    const Vector3 at = orb->getPosition();
    Game1::makeRadialLight(at, Color::White, 40, 1, 0, 0.1f);
    Game1::makeParticleExplosion(at, Color::White, 111, 15, 1);
    Game1::makeParticleExplosion_Circle(at, Color::White, 111, 11, 1);
  }
  void blast() {
    orb->bounce(8);
    Game1::Camera->Shake(20, 0.98f);
    Game1::playSoundCue(cue::MagicBursts);
    flashWhite();
    Game1::makeScreenDust();
    Game1::makeWind(40);
    shine();
    Game1::fadeController->flashScreen_Lights({255, 139, 251}, {}, 0, 1, 0.5f, true, 1);
  }
  // The orb is hidden, but its position still serves for the last light. White covers the picture
  // within 1 s, so the change of level after 3 s goes unseen, and the scene on the roof opens in
  // the same white.
  void lastBlast() {
    orb->play("hide");
    orb->showShadow = 0;
    Game1::Camera->Shake(20, 0.98f);
    Game1::playSoundCue(cue::CoilsCrackle);
    shine();
    Game1::fadeController->flashScreen_Lights(Color::Blue, {}, 0, 1, 0.5f, true, 1);
    Game1::fadeController->flashScreen(Color::White, {}, 0, 1, 1);
    after(3, &CS_MinotaurThrone::changeLevel);
  }
  void changeLevel() {
    centreView();
    Game1::TransitionType = Game1::Transitions::FadeWhite;
    Game1::FadeAlpha = 250;  // it is white already
    Game1::leaveFor("castle-minotaurThroneOutside.tmx", 1);
  }

  Puppet* goblinKing = puppet("goblinKing", {1088, 0, 532});
  Puppet* chrysm = puppet("zavudMino", {BesideTheKing, 0, 616});
  Puppet* lily = puppet("lily", {mapCenter.X, 0, 2072});
  Puppet* orb = puppet("goblinOrb", {1168, 83, 560});
  // Null until swordsOut, and for good if she comes straight to the king; only swordsOut and
  // lilyWalkUp touch it.
  Puppet* lilySword = nullptr;
  Enemy* fighter = nullptr;  // whom she fights, or has fought last
};

SCENE(CS_MinotaurThrone);

}  // namespace

// No method above calls these five directly: they are the replies to her answers and what follows
// each duel. Whoever renames one of the methods has to rename it here, too.
SCENE_STEP(CS_MinotaurThrone, throneLilyTalk);
SCENE_STEP(CS_MinotaurThrone, secondChoice);
SCENE_STEP(CS_MinotaurThrone, thirdChoice);
SCENE_STEP(CS_MinotaurThrone, replaceZavud);
SCENE_STEP(CS_MinotaurThrone, moveToPositions);
