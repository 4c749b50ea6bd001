/*
 * Plays the meeting with the Old King in two halves with a fight between them. touchTomb begins
 * the first chain, which ends in SwitchWithBoss, where the puppets are hidden and an enemy takes
 * their place. SwitchBack begins the second where that enemy stands and leads through the gifts to
 * the jail level. The king is two puppets, orchid and orchidLight, made in wakeOrchid and moved as
 * a pair, so the second half depends on the first having run.
 */
#include "core/effects/Bursts.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "state/Achievements.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"

namespace {

// The Old King's burial chamber. He wakes, takes her for a grave robber, fights her, and makes her a knight.
class CS_OrchidGhost final : public CutScene {
 public:
  CS_OrchidGhost() {
    orchidTomb->play("closed");
    if (glow) {
      glow->opacity = 0;
      glow->minOpacity = glow->maxOpacity = 255;
    }
    Game1::CurrentLevel->place("CollisionRect", {1248, 0, 448});
    // For a knight the signs are gone and the inlay is in bloom from the start, which is the state
    // that orchidVanish leaves behind.
    const bool isKnight = objective() >= Globaler::jungles_talkToGruff;
    if (isKnight) letTombRest();
    petals->play("hide");
    inlay->play(isKnight ? "bloom" : "hide");
    inlay->ForceZdepth = OnTheFloor;
    inlay->Alpha = inlay->lightingAlpha = isKnight ? 1 : 0;
  }

  // --- She touches the tomb
  void touchTomb() {
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    letTombRest();
    Game1::player->RemovePlayerControls = true;
    Game1::player->Direction = facing::Up;
    focusCameraOnTarget({640, 320}, 1.4f, {this, &CS_OrchidGhost::wakeOrchid});
    Game1::Camera->Shake(10, 0.97f);
    tweener.after(0.3f).then(this, [] { Game1::makeWind(10); });
    // Sooner than the camera's 1.4 seconds, so the gates shut before the king wakes.
    after(0.4f, &CS_OrchidGhost::shutGates);
  }

  // --- The fight is over
  void SwitchBack() {
    // The puppet's own place serves if no boss is in the list. The search has to come before the
    // Die calls below, while the boss can still be found.
    Vector3 at = orchid->getPosition();
    orchid->showShadow = 2;
    orchid->shadowAlpha = 0.5f;  // as in the fight
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->is("BossOrchidGhost")) at = enemy->Position;
    // Pushes him away from her: with her at X 500 and him at 600 he reels to 620. On equal X he
    // goes toward the smaller side.
    const float recoil = Game1::player->Position.X < at.X ? 20 : -20;
    for (Puppet* king : {orchid, orchidLight}) {
      king->setPosition(at);
      king->play("beaten", "dazed");
      // Nothing else drives the puppets now, because SwitchWithBoss has cancelled the hover.
      tweener.tween(king, 0.3f).to(king->myX, at.X + recoil).ease(Ease::SineOut);
    }
    Game1::SwitchBGMusic("stop", 0.01f, 1);
    Game1::player->ClearPlayer();
    Game1::player->RemovePlayerControls = true;
    // Goes over the whole list, the boss included, so that nobody fights on beside the puppets.
    for (Enemy* ghost : Game1::CurrentLevel->Enemies) ghost->Die();
    after(1, &CS_OrchidGhost::returnsToTomb);
  }

 private:
  static void letTombRest() {
    eachThing("Sign", [](LevelObject& sign) { sign.Alive = false; });
  }

  void shutGates() {
    eachThing("DoorGate", [](LevelObject& gate) {
      gate.Frame = 7;
      shutGate(gate);
    });
    Game1::playSoundCue(cue::CalledWind);
    eachThing("FirePot", [](LevelObject& pot) {
      pot.Frame = 0;
      Game1::makeLightOrb(pot.Position, 10, 0.3f, 0, 4);
    });
    Game1::Darkness_Alpha = 0.5f;
  }

  // --- He rises
  void wakeOrchid() {
    Player& player = *Game1::player;
    // Only a pose and a push; her controls have been off since touchTomb.
    player.CurrentAnimation = Animations::KnockedBack;
    player.DamageVelocity = {0, 0, 5};
    orchid = puppet("orchid", King);
    // Built directly and not through puppet(), so IsLight is set before it joins LOPuppets. It has
    // to be given the same moves as orchid, or the shine would part from him.
    orchidLight = Lifetime::make<Puppet>("orchid", King);
    orchidLight->IsLight = true;
    Game1::LOPuppets.add(orchidLight);
    Game1::makeShockWave(King, 0, 12, 0);
    Game1::makeParticleExplosion(King, Color::White, 40, 20, 0.8f);
    Game1::Camera->Shake(16, 0.98f);
    Game1::playSoundCue(cue::WaterTurns);
    Game1::playSoundCue(cue::TimeSlows);
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.8f, 0.4f, true, 1);
    for (int i = 0; i < 3; ++i) Game1::makeRadialLight(King, Color::White, 30, 0.5f, 0, 0.1f);
    Game1::makeLightOrb(King, 30, 1, 0, 4);
    for (Puppet* king : {orchid, orchidLight}) {
      king->play("idle");
      // Both start from nothing and within a second reach height 120 and size 4. The body becomes
      // solid, while the shine over it stops at 0.55.
      king->Alpha = king->Scale = 0;
      tweener.tween(king, 1)
          .to(king->myY, 120)
          .to(king->Scale, 4)
          .to(king->Alpha, king == orchid ? 1 : 0.55f);
    }
    // As long as the tween above, so that hovers starts from the full 120.
    after(1, &CS_OrchidGhost::yawns);
    // repeat(1) with reflect plays the tween once more backwards: up to 255 in 1.5 seconds and
    // down again in another 1.5.
    if (glow) tweener.tween(glow, 1.5f).to(glow->opacity, 255).repeat(1).reflect();
  }
  void yawns() {
    hovers(130);
    Game1::playSoundCue(cue::GhostKing2);
    orchidLight->bounce();
    speaks("<E>Old King: *yawn*", &CS_OrchidGhost::howDareYou);
  }
  void howDareYou() {
    Game1::playSoundCue(cue::GhostKing3);
    speaks("<E>Old King: How darest thou disturb <R>the <R>sleeping <R>king.",
           &CS_OrchidGhost::proveYourself);
  }
  void proveYourself() {
    Game1::playSoundCue(cue::GhostKing1);
    says("<E>Old King: Thine punishment for grave robbery shalt be... death!",
         &CS_OrchidGhost::SwitchWithBoss);
  }
  void SwitchWithBoss() {
    Game1::SwitchBGMusic("KM2_Boss_Mini", 2, 1);
    // The boss takes over the king's place and frame, so the change from puppet to enemy does not
    // jump. Both are read before the puppets are hidden.
    Enemy& boss = Game1::CurrentLevel->placeEnemy("BossOrchidGhost", orchid->getPosition());
    boss.Frame = orchid->Frame;
    for (Puppet* king : {orchid, orchidLight}) king->play("hide");
    // Cancels everything at once; the hover has no end of its own and would still be moving the
    // puppets when SwitchBack sets them down.
    tweener.cancel();
    releasePlayer();
  }

  // Swings between the height he has at the call and the one given: 120 and 130 before the fight,
  // 120 and 110 after it. Call it only when he has finished rising or sinking, and cancel it when
  // he is to stop.
  void hovers(float to) {
    for (Puppet* king : {orchid, orchidLight})
      tweener.tween(king, 1.5f).to(king->myY, to).reflect().forever();
  }
  void speaks(std::string_view line, void (CS_OrchidGhost::*next)()) {
    orchid->bounce();
    says(line, next);
  }

  // --- He is pleased
  void returnsToTomb() {
    focusCameraOnTarget({576, 320}, 2.5f, {this, &CS_OrchidGhost::talkOrchid});
    Game1::playSoundCue(cue::TimeSlows);
    for (Puppet* king : {orchid, orchidLight}) {
      king->play("comesTo", "idle");
      tweener.tween(king, 2).to(king->myX, 604).to(king->myY, 120).to(king->myZ, 304);
    }
    tweener.tween(orchid, 2).to(orchid->shadowAlpha, 0);  // none falls on his tomb
    tweener.tween(orchidLight, 2).to(orchidLight->Alpha, 0.35f);
    // Waits for the 2 seconds above, because that tween and the hover both drive myY.
    tweener.after(2).then(this, [this] { hovers(110); });
    // She sets out half a second before he has settled and may still be walking when he has
    // spoken, hence the check in giveHeart.
    tweener.after(1.5f).then(this, [] { Game1::player->MoveToPosition({604, 0, 500}, facing::Up); });
  }
  void talkOrchid() {
    Game1::playSoundCue(cue::GhostKing1);
    speaks("<E>Old King: Thou hast defeated me in battle. Accept thy humble reward.",
           &CS_OrchidGhost::giveHeart);
  }
  void giveHeart() {
    // Leaves before anything is handed over, so that coming here again cannot give the heart
    // twice.
    if (awaitsHer(&CS_OrchidGhost::giveHeart)) return;  // however fast she reads
    Game1::Gui->HideHud = false;
    Game1::player->GiveItem(ItemList::HeartQ_4, true);
    after(3, &CS_OrchidGhost::asksHer);
  }
  void asksHer() {
    // The HUD was brought back only for the heart and goes away again for the talk.
    Game1::Gui->HideHud = true;
    says("<E>Old King: Thou fightest with valor and ambition not seen since my mortal days.");
    says("<E>Old King: But thou art strangely dressed... for a knight.");
    says("<E>Old King: What is thy purpose for coming here, young one?");
    says("Raze: I need help defeating the <A>Minotaur <A>King. He took my brother!");
    says(
        "<E>Old King: Ah, the <A>Minotaur <A>King! I recall hearing stories about him when I was but a young "
        "lad.");
    says(
        "<E>Old King: If the fables are true, the <A>Minotaur <A>King took <D>Zavud to a castle hidden "
        "within "
        "a labyrinth.");
    says("Raze: I'm not afraid! I'll rescue him, no matter where he is.");
    // The last of eight lines and the only one with a step, so the tomb stays shut until she has
    // read them all.
    says(
        "<E>Old King: Thy courage may ring true, but none can embark on such a journey wielding wooden "
        "weaponry.",
        &CS_OrchidGhost::openTomb);
  }

  // --- His gifts
  void openTomb() { after(1, &CS_OrchidGhost::tombOpens); }
  void tombOpens() {
    Game1::Camera->Shake(16, 0.96f);
    orchidTomb->play("open");
    Game1::playSoundCue("unlock_4");
    Game1::SControl->playSounds({cue::StoneKnocks, cue::StoneKnocks}, {200, 200}, false);
    Game1::makeShockWave(orchid->getPosition(), 0, 12, 0);
    Game1::makeLightOrb(orchidTomb->getPosition(), 30, 1, 0, 4);
    // A tenth of a second ahead of dubsHer, which puts her on her knee, so this pose is the
    // movement in between.
    tweener.after(0.9f).then(this, [] { posePlayer(5, 6); });  // she bends her knees
    after(1, &CS_OrchidGhost::dubsHer);
  }
  void dubsHer() {
    Game1::playSoundCue(cue::GhostKing1);
    posePlayer(4, 11);  // on one knee
    for (Puppet* king : {orchid, orchidLight}) king->play("raisesSword", "dubs", "idle");
    // The times below belong together: he is there after 0.7, touches her shoulders at 0.9 and
    // 1.3, and is done at 1.7. If one of them changes, the others have to follow.
    glides(488, 0.7f);
    tweener.after(0.9f).then(this, [] { touchShoulder(-20); });
    tweener.after(1.3f).then(this, [] { touchShoulder(20); });
    tweener.after(1.7f).then(this, [this] { isDubbed = true; });
    says("<E>Old King: I hereby dub thee a true knight! Accept my gifts, and with them, my royal blessing.",
         &CS_OrchidGhost::takeSword);
  }
  // Tweens the field myZ and not the puppet, so that cancel stops an earlier glide alone and the
  // hover on myY goes on.
  void glides(float to, float seconds) {
    for (Puppet* king : {orchid, orchidLight}) {
      tweener.cancel(&king->myZ);
      tweener.tween(&king->myZ, seconds).to(king->myZ, to).ease(Ease::SineInOut);
    }
  }
  // side is -20 or 20 on X from where she kneels, one for each shoulder, with the light 24 above
  // her position.
  static void touchShoulder(float side) {
    const Vector3 shoulder = Game1::player->Position + Vector3{side, 24, 4};
    Game1::makeLightOrb(shoulder, 12, 0.5f, 0, 2);
    Game1::makeParticleExplosion(shoulder, Color::PaleTurquoise, 14, 4, 0.6f);
  }
  void takeSword() {
    // If she closes the line after 1 second, this asks again every 0.1 seconds until dubsHer sets
    // isDubbed at 1.7. The sword therefore cannot come before the second touch.
    if (!isDubbed) return after(0.1f, &CS_OrchidGhost::takeSword);  // however fast she reads
    // Ends the kneeling before she is handed the sword.
    Game1::player->PuppetMode = false;
    glides(King.Z, 0.5f);
    Game1::Achievementer->CheckAchievment(1);
    // The tomb's picture keeps step with the gifts: noSword here, and empty once takeShield has
    // given the other.
    orchidTomb->play("noSword");
    Game1::player->GiveItem(ItemList::Sword, true);
    after(3, &CS_OrchidGhost::takeShield);
  }
  void takeShield() {
    orchidTomb->play("empty");
    Game1::player->GiveItem(ItemList::Shield, true);
    after(3, &CS_OrchidGhost::orchidRevaze);
  }
  void orchidRevaze() {
    Game1::player->Direction = facing::Up;
    says("Raze: Thank you! But I still don't know where to go next...");
    says("<E>Old King: There is one who can help thee. A wise being whose age rivals that of our world.");
    says(
        "<E>Old King: Travel <R>Southeast to the <J>Emerald <J>Jungles and seek out the being known as "
        "<P>Revaze.");
    says("<E>Old King: May the spirit of the knights who long defended this realm endure in thee...",
         &CS_OrchidGhost::orchidVanish);
  }

  // --- He sleeps again
  void orchidVanish() {
    Game1::playSoundCue(cue::WaterTurns);
    Game1::makeLightOrb(orchid->getPosition(), 30, 1, 0, 4);
    Game1::Camera->Shake(16, 0.98f);
    orchidTomb->play("close");
    tweener.after(0.8f).then(this, [] {
      Game1::playSoundCue("doorShut");
      Game1::player->Direction = facing::Down;
    });
    for (Puppet* king : {orchid, orchidLight}) {
      // The hover was started on the puppet itself, so cancelling by puppet ends it; it would
      // otherwise run on unseen.
      tweener.cancel(king);
      king->play("hide");
    }
    // A hidden puppet still has its position, so the petals appear just where he was hovering.
    petals->setPosition(orchid->getPosition());
    petals->play("fall");
    tweener.tween(petals, 0.4f).to(petals->myY, 110);
    inlay->play("bloom");
    // Raises both values together to what the constructor gives a knight at once.
    tweener.tween(inlay, 1).to(inlay->Alpha, 1).to(inlay->lightingAlpha, 1);
    after(1, &CS_OrchidGhost::fadeOut);
  }
  void fadeOut() {
    Game1::fadeController->flashScreen(Color::Black, {}, 0, 1, 2);
    // As long as the fade, so the level is left on a screen that is fully black.
    after(2, &CS_OrchidGhost::leave);
  }
  void leave() {
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::leaveFor("jail.tmx", 0);
  }

  static constexpr Vector3 King{608, 0, 304};
  static constexpr float OnTheFloor = 3;  // a depth
  // May be null if no such light is found, so each use is checked first.
  Light* glow = lightAt(492);
  bool isDubbed = false;
  Puppet* orchidTomb = puppet("orchidTomb", {608, 0, 284});
  Puppet* inlay = puppet("orchidInlay", {608, 0, 512});  // blooms below her, now that she is a knight
  Puppet* petals = puppet("orchidPetals", King);         // to which he turns
  // Both are null until wakeOrchid. SwitchBack uses them without a check and may run only after
  // that.
  Puppet *orchid = nullptr, *orchidLight = nullptr;      // he himself, and how he shines
};

SCENE(CS_OrchidGhost);

}  // namespace

SCENE_STEP(CS_OrchidGhost, touchTomb);
SCENE_STEP(CS_OrchidGhost, SwitchBack);
