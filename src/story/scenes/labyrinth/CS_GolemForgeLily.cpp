/*
 * Plays the golem's talk with the player and the forging that follows once she takes his offer.
 * The scene is a chain of short steps that hand over through a walk's completion, a callback on
 * the last line of talk, or a timer. GolemForge_State in the globals remembers how far she has
 * got, and so chooses his words. The base class moves the hands, and this class supplies what
 * happens before, between and after. A refusal, a lack of means and a finished sword all lead to
 * goPlayer().
 */
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "framework/CueNames.h"
#include "state/Achievements.h"
#include "state/Globaler.h"
#include "story/scenes/labyrinth/GolemForge.h"

namespace {

// The golem works for others, too. For fifty gems he puts a blast into the king's sword.
class CS_GolemForgeLily final : public GolemForge {
 public:
  CS_GolemForgeLily() {
    Game1::CurrentLevel->Enemies.clear();  // the soldiers have gone with their king
    // masterSword already points to its puppet here, because default member initializers run
    // before the constructor's body.
    work = masterSword;
  }

  // She talks to him.
  void moveToPosition() {
    focusCameraOnTarget({centerX, 484}, 2);
    Player& player = *Game1::player;
    player.RemovePlayerControls = true;
    // The walk to the centre starts from Z 532 or more. From Z 500 she first goes to 532 with her
    // X unchanged, and walkCenter() follows on arrival; from Z 540 that leg is left out.
    if (player.Position.Z >= 532) return walkCenter();
    player.completion = Action(this, &CS_GolemForgeLily::walkCenter);
    player.MoveToPosition({player.Position.X, player.Position.Y, 532}, 0);
  }
  // She pays.
  void moveHammersToAnvil() {
    Game1::Gui->HideHud = true;
    moveHandsToAnvil({this, &CS_GolemForgeLily::waits});
  }
  void notRightNow() {
    says("Golem: As you wish. I have waited for 612 years, and I wait very well.",
         &CS_GolemForgeLily::goPlayer);
  }

 private:
  enum { NeverMet, Met, Done = 3 };

  void walkCenter() {
    Game1::player->completion = Action(this, &CS_GolemForgeLily::talkGolem);
    Game1::player->MoveToPosition({centerX, 0, 555}, facing::Up);
  }

  void talkGolem() {
    Game1::player->Direction = facing::Up;
    golem->play("talk", "idle");
    golem->bounce();
    int& state = Game1::Globals->GolemForge_State;
    if (state == Done)
      return says("Golem: I hope that you enjoy the new sword. I think of it every evening.",
                  &CS_GolemForgeLily::goPlayer);
    // Read this before state becomes Met: state is a reference into the globals, so the old value
    // is gone after the assignment, and offer() still needs it.
    const bool isFirst = state == NeverMet;
    if (isFirst) introduce();
    state = Met;
    offer(isFirst);
  }
  void introduce() {
    says("Golem: HELLO! I beg your pardon. Hello.");
    says("Golem: You are no minotaur. They never say hello back. I always say it, all the same.");
    says(
        "Golem: So you are the knight who took up her sword against the <A>Minotaur <A>King, for her little "
        "brother.");
    says(
        "Golem: That was brave, and I should like to do something for you. I must only ask you for a small "
        "price.");
    says("Golem: I can forge powerful magic into your sword. That is <D>49 <D>gems, if you please.");
    says("Golem: And <D>1 <D>gem for the forging. I have added it up twice. It came to <D>50 both times.");
  }
  // Both conditions must hold for the question to be asked. With 49 gems and a level 3 sword she
  // is told to come back with the gems; with 50 gems and a level 2 sword she hears that the sword
  // won't do.
  void offer(bool isFirst) {
    const bool enough = Game1::player->Count_Gems >= 50, goodSword = Game1::player->SwordLevel == 3;
    if (enough && goodSword) {
      says(
          isFirst
              ? "Golem: I see that you already carry <D>50 <D>gems. How very well prepared you are."
              : "Golem: You have collected the <D>50 <D>gems. I have thought of little else since you left.");
      // The return keeps the closing line below from being queued, as its callback would release
      // her while the question is still open.
      return ask("Golem: May I make your sword mighty now? It would be a pleasure.", "doSwordUpgrade",
                 "Upgrade sword", "Not right now");
    }
    if (!goodSword) {
      says(enough ? "Golem: You have the <D>50 <D>gems, and I thank you. But that sword will not do."
                  : "Golem: I am sorry to say that even with <D>50 <D>gems, that sword would not do.");
      says("Golem: It is rusty junk. Forgive the expression. I have looked for a kinder one.");
      says(enough || isFirst ? "Golem: Please find a great sword, one that a king would carry."
                             : "Golem: Please find a great sword, and <D>50 <D>gems.");
    } else {
      says(
          isFirst
              ? "Golem: Please come back with <D>50 <D>gems. And pardon the rumbling. I last dined in spring."
              : "Golem: Please come back with <D>50 <D>gems.");
    }
    says("Golem: Then, and only then, may I forge.", &CS_GolemForgeLily::goPlayer);
  }

  // --- He forges
  void waits() { after(1, &CS_GolemForgeLily::startForge); }
  static void hops() {
    Game1::player->Velocity.Y = 8;
    Game1::playSoundCue("hop_11");
  }
  void startForge() {
    hops();
    tweener.after(0.2f).then(this, [this] { masterSword->play("idle"); });
    after(1.2f, &CS_GolemForgeLily::forges);
  }
  void forges() {
    // repeat() counts the rounds after the first, so the anvil is struck three times. The wait of
    // 5 seconds has to outlast the last blow, or the sword would glow while he still hammers.
    tweener.after(2).repeat(2).begins(this, [this] { strikeAnvil(); });
    after(5, &CS_GolemForgeLily::glows);
  }
  void glows() {
    masterSword->play("glow");
    masterSword->bounce();
    orbsAtWork();
    sparksAtWork();
    Game1::makeRadialLight(masterSword->getPosition(), Color::White, 40, 0.5f, 0, 0.1f);
    Game1::makeParticleExplosion_PerfectCircle(masterSword->getPosition() + Vector3{0, 300, 300},
                                               Color::White, 100, 13, 1, 1);
    Game1::playSoundCue(cue::SecretFound);
    after(1, &CS_GolemForgeLily::removeHammers);
  }
  void removeHammers() { moveHandsBack({this, &CS_GolemForgeLily::handsRest}); }
  void handsRest() { after(1, &CS_GolemForgeLily::getSword); }
  // The state is set to Done before the parting words, so that the next talk takes the short
  // branch in talkGolem(). Health is filled because the blast needs full health, as he is about to
  // tell her, and so it works at once. The sword leaves the anvil 0.2 seconds into her hop, just
  // as it came in startForge().
  void getSword() {
    Game1::Globals->GolemForge_State = Done;
    Player& player = *Game1::player;
    player.HasSwordBeams = true;
    player.Health = player.MaxHealth;
    hops();
    Game1::Achievementer->CheckAchievment(6);
    tweener.after(0.2f).then(this, [this] { masterSword->play("hide"); });
    after(2.2f, &CS_GolemForgeLily::handsOver);
  }
  void handsOver() {
    says(
        "Golem: Here is your <B>sword. It is now the mightiest weapon in the whole Labyrinth. TAKE CARE. "
        "Pardon.");
    says("Golem: When you are in full health, it fires a blast. So please eat your greens.",
         &CS_GolemForgeLily::goPlayer);
  }

  void goPlayer() { releasePlayer(); }

  Puppet* masterSword = placeWork("masterSword", {700, -26, 414});
};

SCENE(CS_GolemForgeLily);

}  // namespace

// The macro stands outside the class, so the methods named here have to be public.
SCENE_STEP(CS_GolemForgeLily, moveToPosition);
SCENE_STEP(CS_GolemForgeLily, moveHammersToAnvil);
SCENE_STEP(CS_GolemForgeLily, notRightNow);
