/*
 * Plays a film without the player: two figures and an orb enter a yard, the orb becomes a ball,
 * and the two throw it back and forth while they talk. The steps call each other as tweens, waits
 * and lines end. The middle is a loop of throwBall, letsGo and isCaught, driven by turn, which
 * decides who throws and which entry of Turns is spoken; the entry names the step after it. One
 * entry leads aside to the throw at mino and then back into the loop, and the last one leads to
 * fadeOut and the next level.
 */
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "story/scenes/Soldiers.h"

namespace {

// Meanwhile, in the yard of the Labyrinth: the Minotaur King teaches Zavud to play catch, and other things.
class CS_ZavudBaseball final : public CutScene {
 public:
  CS_ZavudBaseball() {
    hidePlayer();
    Game1::player->RemovePlayerControls = true;
    zavud->play("runDown");
    goblinKing->play("runDown");
    orb->play("glow");
    mino->play("idle");
    zavud->showShadow = mino->showShadow = 1;
    goblinKing->showShadow = 2;
    orb->showShadow = OrbShadow;
    goblinKing->Zdepth = zavud->Zdepth = 1;  // the ball is always before who has it
    // Hovers between 78 and 100 without end, until transformOrb cancels it.
    tweener.tween(orb, 1.5f).to(orb->myY, 100).reflect().forever();
    focusCameraOnTarget({CentreX, 380}, 0);
    CameraPosition = {CentreX, 380};
    fadeIn();
  }

  void Update(GameTime time) override {
    soldiers.fidget(time);
    CutScene::Update(time);
  }

 private:
  enum { OrbShadow = 3, BallShadow = 5 };
  static constexpr float CentreX = 736, KingsPlace = 1068;
  static constexpr float InHand = 75;  // how high the king holds the ball
  // Where the ball is when the king, and when Zavud, holds it, winds up, and lets go of it or catches it.
  static constexpr Vector3 Held[] = {{988, InHand, 800}, {432, 0, 770}};
  // Index 0 is the king, 1 is Zavud. On the king's turn isKingsTurn() counts as 1, so
  // [!isKingsTurn()] picks the thrower's place and [isKingsTurn()] the catcher's, in all three
  // tables.
  static constexpr Vector3 DrawnBack[] = {{996, 146, 800}, {370, 32, 770}};
  static constexpr Vector3 Reached[] = {{992, 130, 800}, {434, 30, 770}};

  // --- They come out into the yard
  void fadeIn() {
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 0, 1);
    tweener.tween(this, 4).to(CameraPosition, {CentreX, 744}).ease(Ease::SineInOut);
    tweener.tween(goblinKing, 4).to(goblinKing->myZ, 764);
    tweener.tween(orb, 4).to(orb->myZ, 800);
    // The four tweens last 4 seconds each, so king, orb and camera are in place when stopWalking
    // is called.
    tweener.tween(zavud, 4).to(zavud->myZ, 788).then(this, &CS_ZavudBaseball::stopWalking);
    after(0.8f, &CS_ZavudBaseball::showsTheYard);
  }
  void showsTheYard() {
    says("Minotaur King: And this is the yard. How do you like the place so far, <D>Zavud?");
  }
  void stopWalking() {
    zavud->play("idleRight");
    goblinKing->play("idleDown");
    zavud->jump();
    says("Zavud: It's pretty cool! I like the spikes. I just wish there was something fun to do.");
    says("Minotaur King: Fun? I could teach you a game. It's older than these walls. My father taught me.");
    says("Zavud: Does it have, like, swords in it? Because I'm really good with-",
         &CS_ZavudBaseball::transformOrb);
  }

  // --- An orb can be many things
  void sparkle() const {
    const Vector3 at = orb->getPosition();
    Game1::makeRadialLight(at, Color::White, 12, 1, 0, 1);
    Game1::makeLightOrb(at, 8, 1, 0, 2);
    Game1::makeParticleExplosion(at, Color::White, 100, 50, 0.5f);
  }
  void becomeBall() {
    sparkle();
    orb->play("baseball");
    orb->showShadow = BallShadow;
    Game1::playSoundCue(cue::MagicBubbles);
  }
  void transformOrb() {
    goblinKing->bounce();
    // Without this the endless hovering would still set myY and pull the orb back from each new
    // height.
    tweener.cancel(orb);
    tweener.tween(orb, 0.5f).to(orb->myY, 200).then(this, &CS_ZavudBaseball::isBall);
  }
  void isBall() {
    becomeBall();
    after(0.5f, &CS_ZavudBaseball::dropBall);
  }
  void dropBall() {
    goblinKing->play("idleDownFreeze");
    zavud->jump();
    says("Zavud: WHOA!");
    tweener.tween(orb, 0.5f).to(orb->myY, InHand).then(this, &CS_ZavudBaseball::hasBall);
  }
  void hasBall() {
    orb->showShadow = 0;
    goblinKing->bounce();
    says("Minotaur King: It's called 'catch'. I throw, and you... catch. Go and stand over there.",
         &CS_ZavudBaseball::moveApart);
  }
  void moveApart() {
    zavud->play("runLeft");
    tweener.tween(zavud, 2).to(zavud->myX, 400).to(zavud->myZ, 772).then(this, [this] {
      zavud->play("idleRight");
    });
    // From one hand to the other, over his crown
    goblinKing->play("passBall");
    // He still stands at 780, so the ball goes from 848 to 780 + 988 - 1068 = 700, as far from him
    // as it will be at KingsPlace. The two tweens of the height take 0.3 seconds each and so end
    // together with this one.
    tweener.tween(orb, 0.6f).to(orb->myX, goblinKing->myX + Held[0].X - KingsPlace);
    tweener.tween(orb, 0.3f).to(orb->myY, 240).ease(Ease::SineOut).then(this, [this] {
      tweener.tween(orb, 0.3f)
          .to(orb->myY, InHand)
          .ease(Ease::SineIn)
          .then(this, &CS_ZavudBaseball::kingWalks);
    });
  }
  void kingWalks() {
    goblinKing->play("carryBall");
    // Both cover 288 in the same 2 seconds, 700 to 988 and 780 to 1068, so the ball stays 80 to
    // the left of him. Zavud set off 0.6 seconds earlier and is in place when the first throw
    // begins.
    tweener.tween(orb, 2).to(orb->myX, Held[0].X);
    tweener.tween(goblinKing, 2).to(goblinKing->myX, KingsPlace).then(this, &CS_ZavudBaseball::throwBall);
  }

  // --- The game: after each throw they talk
  struct Turn {
    Lines lines;
    // Called when the last line of the entry is over; an entry that names no step goes on with the
    // next throw.
    void (CS_ZavudBaseball::*next)() = &CS_ZavudBaseball::throwBall;
  };
  static const Turn Turns[];

  bool isKingsTurn() const { return turn % 2 == 0; }
  Puppet& thrower() { return isKingsTurn() ? *goblinKing : *zavud; }
  Puppet& catcher() { return isKingsTurn() ? *zavud : *goblinKing; }
  void carryBall(Vector3 to, float delay) {
    tweener.tween(orb, 0.06f, delay).to(orb->myX, to.X).to(orb->myY, to.Y).to(orb->myZ, to.Z);
  }
  void windsUp() {
    thrower().play("windUp");
    carryBall(DrawnBack[!isKingsTurn()], 0);
  }
  void throwBall() {
    windsUp();
    after(0.4f, &CS_ZavudBaseball::letsGo);
  }
  void letsGo() {
    const Vector3 target = Reached[isKingsTurn()];
    orb->setPosition(Reached[!isKingsTurn()]);
    orb->showShadow = BallShadow;
    thrower().play("throw", isKingsTurn() ? "idleDown" : "idleRight");
    thrower().bounce();
    thrower().jump();
    orb->bounce();
    Game1::playSoundCue(cue::BonesRattle);
    // Across the yard in 1 second, while the height goes up for half of it and down for the other
    // half. The eases slow the rise and quicken the fall, which bends the path into an arc that
    // comes down to the catcher's height as isCaught is called.
    tweener.tween(orb, 1)
        .to(orb->myX, target.X)
        .to(orb->myZ, target.Z)
        .then(this, &CS_ZavudBaseball::isCaught);
    tweener.tween(orb, 0.5f).to(orb->myY, 200).ease(Ease::SineOut).then(this, &CS_ZavudBaseball::ballFalls);
  }
  void ballFalls() {
    catcher().play("reach");
    tweener.tween(orb, 0.5f).to(orb->myY, Reached[isKingsTurn()].Y).ease(Ease::SineIn);
  }
  void isCaught() {
    orb->showShadow = 0;
    catcher().play("catch", "holdBall");
    catcher().bounce();
    // Waits 0.13 seconds, by which time the fall, which ends with the flight, no longer sets myY.
    carryBall(Held[isKingsTurn()], 0.13f);
    Game1::playSoundCue(cue::Ratchet);
    // Everything above needs the old turn and everything after it the new one. From now on the
    // catcher is the thrower: after turn 0 Zavud holds the ball, and turn 1 is his.
    const Turn& talk = Turns[turn++];
    for (const std::string_view& line : talk.lines) {
      // Compares addresses, so a line repeated within an entry can't start the next step early.
      // The loop variable must stay a reference: a copy has an address of its own, so next would
      // never be handed over and the film would stop.
      if (&line == &talk.lines.back())
        says(line, talk.next);
      else
        says(line);
    }
  }

  // --- The king does not like to hear of home
  void throwAtMiniminotaur() {
    // turn is 6 here, since entry 5 has just been spoken, so thrower() is the king. This throw
    // doesn't count: turn stays 6, and the next throw is his again when kingConsoles leads back to
    // throwBall.
    windsUp();
    after(0.75f, &CS_ZavudBaseball::throwsHard);
  }
  void throwsHard() {
    orb->showShadow = BallShadow;
    goblinKing->play("throw", "idleDown");
    goblinKing->bounce();
    goblinKing->jump();
    Game1::playSoundCue(cue::Roar);
    tweener.tween(orb, 0.5f)
        .to(orb->myX, mino->myX)
        .to(orb->myZ, mino->myZ)
        .then(this, &CS_ZavudBaseball::hitsMino);
    tweener.tween(orb, 0.25f).to(orb->myY, 200).ease(Ease::SineOut).then(this, &CS_ZavudBaseball::comesDown);
    // The hit comes at 0.5 seconds and the ball has rolled out by 1.0, so the talk begins half a
    // second after all is still.
    after(1.5f, &CS_ZavudBaseball::talkOfHome);
  }
  void comesDown() { tweener.tween(orb, 0.25f).to(orb->myY, 7).ease(Ease::SineIn); }
  void hitsMino() {
    orb->jump();
    mino->jump();
    Game1::makeParticleExplosion(mino->getPosition(), Color::White, 22, 50, 0.5f);
    Game1::playSoundCue(cue::AnchorDrops);
    Game1::Camera->Shake(10, 0.98f);
    mino->play("onSide");
    mino->showShadow = 0;  // he lies on one of his own
    tweener.tween(mino, 0.25f).to(mino->myX, mino->myX - 28);
    tweener.after(0.25f).then(this, [this] { Game1::makeLandDust(mino->getPosition(), 1); });
    // One full turn as it rolls off, which leaves the ball looking unturned.
    tweener.tween(orb, 0.5f)
        .to(orb->rotation, 2 * MathHelper::Pi)
        .to(orb->myX, 548)
        .to(orb->myY, 8)
        .to(orb->myZ, 710);
  }
  void talkOfHome() {
    Game1::playSoundCue(cue::KingProclaimsLong);
    says("Minotaur King: *grunt* Visit... home?");
    says(
        "Minotaur King: Nobody's waiting for you in <M>Zezovuduz. They've given your bed to the cat by now.");
    says("Zavud: We don't have a cat. And Grandma's waiting! She loves me!");
    says("Minotaur King: Does she? Has she ever let you win a throne?");
    says("Zavud: She lets me lick the spoon.");
    says("Minotaur King: And who licks it first?");
    says("Minotaur King: Think about it, <D>Zavud. Who always, always licks it first?");
    says("Zavud: ...", &CS_ZavudBaseball::reformBall);
  }
  void reformBall() {
    orb->play("baseballToOrb", "glow");
    sparkle();
    orb->showShadow = OrbShadow;
    Game1::playSoundCue(cue::LightBallOpens);
    after(1, &CS_ZavudBaseball::orbReturns);
  }
  void orbReturns() {
    goblinKing->play("holdBall");
    // Stops high above his hand, as in transformOrb, so that the change into a ball and the drop
    // to InHand can be played again.
    tweener.tween(orb, 0.5f)
        .to(orb->myX, Held[0].X)
        .to(orb->myY, 200)
        .to(orb->myZ, 798)
        .then(this, &CS_ZavudBaseball::isBallAgain);
  }
  void isBallAgain() {
    becomeBall();
    tweener.after(0.5f).then(this, [this] {
      tweener.tween(orb, 0.5f).to(orb->myY, InHand).then(this, &CS_ZavudBaseball::kingConsoles);
    });
  }
  void kingConsoles() {
    orb->showShadow = 0;
    goblinKing->bounce();
    says("Minotaur King: I'm not your grandmother. I like having you around. You've got a good arm.");
    says("Minotaur King: Why visit home, when you are home already?", &CS_ZavudBaseball::throwBall);
  }

  // --- Back to Raze
  void fadeOut() {
    Game1::fadeController->flashScreen(Color::Black, {this, &CS_ZavudBaseball::gPaTalk}, 0, 1, 1);
  }
  void gPaTalk() {
    narrates(12, "Grandpa: <B>Raze now had two pieces of the broken Labyrinth key.");
    narrates(12, "Grandpa: And so began the search for the third...", &CS_ZavudBaseball::loadMap);
  }
  void loadMap() {
    Game1::TransitionType = Game1::Transitions::FadeBlack;
    Game1::FadeAlpha = 255;
    Game1::leaveFor("overworld-16x20.tmx", 1);
    Game1::Globals->reach(Globaler::canyons_talkToOwlAgain);
    Game1::player->RemovePlayerControls = false;
  }

  Puppet* orb = puppet("goblinOrb", {848, 78, 322});
  Puppet* goblinKing = puppet("goblinKing", {780, 0, 298});
  Puppet* zavud = puppet("zavud", {676, 0, 310});
  Puppet* mino = puppet("mino", {292, -26, 710});
  int turn = 0;
  Soldiers soldiers;
};

// Entry n is spoken after throw n, counted from 0: the king throws the even ones, Zavud the odd
// ones. throwAtMiniminotaur must stay at an odd entry, so that the king has the ball afterwards,
// and the last entry must name a step other than throwBall, or turn would run past the end.
const CS_ZavudBaseball::Turn CS_ZavudBaseball::Turns[] = {
    {{"Minotaur King: Those were the basics. There's nothing more to it. Go on, throw it back!"}},
    {{"Zavud: Hey, I'm good at this!",
      "Minotaur King: Good? You are extraordinary, <D>Zavud! Did you think it was chance that brought you to "
      "me?"}},
    {{"Zavud: You really think so?"}},
    {{"Minotaur King: Everybody envied you at home. And <B>Raze most of all.",
      "Minotaur King: Siblings! I had eleven, my boy, and which of them ever threw me a ball?"}},
    {{"Zavud: <B>Raze and me had fun sometimes. But we fought a LOT.",
      "Zavud: And now I know why! It's because I was the coolest."}},
    {{"Minotaur King: If you feel superior now, wait until this Labyrinth is yours!",
      "Minotaur King: One day you'll rule all of it. Even the parts that nobody has come back from.",
      "Zavud: Awesome! Then I'll go visit home, and I'll wear a crown, and <B>Raze will be so-"},
     &CS_ZavudBaseball::throwAtMiniminotaur},
    {{"Zavud: I guess living with minotaurs wouldn't be that bad. Nobody here makes me wash my ears.",
      "Zavud: But <B>Raze might come to rescue me. She's annoying like that."}},
    {{"Minotaur King: You're right about your sister. She'll come. But you're asking the wrong question.",
      "Minotaur King: When she's here, will you want to be rescued?"}},
    {{"Zavud: Nah. I'm having way too much fun!",
      "Minotaur King: Well thrown, my young prince. Well thrown."},
     &CS_ZavudBaseball::fadeOut},
};

SCENE(CS_ZavudBaseball);

}  // namespace
