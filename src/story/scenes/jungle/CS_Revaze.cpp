/*
 * Plays the talks with a giant turtle at a shore, and lays her out in the level, raised or sunk,
 * as the objective asks. The constructor settles her place and the walls of her shell; Update()
 * keeps the door and the slime in place and notices when the crabs are gone. Each step books the
 * next with a tween, a timer, a camera move or the end of a speech. Three sneezes share the chain
 * from sneeze() to shakesHerself(), where visit, set beforehand, decides how it starts and where
 * it goes on. The last sneeze has steps of its own, with a puppet in the player's place.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "core/effects/Squares.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"

namespace {

// Revaze, a turtle as old as the world, has a cold, crabs, and pirates in her shell. She sneezes through four
// visits: as they meet, when the crabs are gone, before she lets Raze in, and when all is over.
class CS_Revaze final : public CutScene {
 public:
  CS_Revaze() {
    flipperR->Se = SpriteEffects::FlipHorizontally;
    slimeOverlay->Alpha = slimePuddle->Alpha = 0;
    slimeOverlay->Zdepth += 64;
    slimePuddle->ForceZdepth = 6;  // on the ground
    const int now = objective();
    // She lies up from the first talk until the crabs are caught, and again when all is over. At
    // any other objective, before her part of the story or once her shell is open, she is sunk.
    const bool complete = now == Globaler::jungles_revazeComplete;
    if (complete || (now >= Globaler::jungles_talkToRevaze && now <= Globaler::jungles_crabsCaughtRevaze))
      placeRevazeOutOfWater();
    else
      placeRevazeInWater();
    // Only after she has been placed, because the walls are measured from body->myZ, which differs
    // by Sunk between the two cases.
    closeShell();
    if (complete) finalSneeze();
  }

  void Update(GameTime time) override {
    CutScene::Update(time);
    // Only the body is made to breathe; the door and its top take over its height each frame, so
    // they never drift apart from it.
    door->myY = doorTop->myY = body->myY;
    slimeOverlay->setPosition(raze().Position - Vector3{0, slimeSlid, 0});
    if (objective() == Globaler::jungles_fishCrabsRevaze && isFree() && !hasCrabs()) fishCaught();
  }

  // --- She comes to the shore for the first time; not before the story is there, and not drowning
  bool goTurtle() {
    if (objective() != Globaler::jungles_talkToRevaze || raze().Health < 1) return false;
    sendPlayer(Shore, facing::Up);
    focusCameraOnTarget(Sight, 3, {this, &CS_Revaze::revazeTalk});
    return true;
  }
  // imSorry() has already set visit to Complaint, so the sneeze at the end of this talk fades into
  // a false alarm before it breaks out after all.
  void revazePirateTalk() {
    says("<P>Revaze: Are you another one of the pirates?");
    says("Raze: I'm not a pirate. I need help finding the <A>Minotaur <A>King's labyrinth.");
    says("Raze: He took my brother, and I need to rescue him!");
    says("<P>Revaze: Not that it matters, but yes. We know where it is.");
    says("<P>Revaze: But we feel strange. Our inside and outside hurts.", &CS_Revaze::sneeze);
  }

  // --- The crabs are gone
  void sink() {
    // It must be set before sneeze() runs: with Entry the chain ends in orDont(), and so in the
    // opening of the shell.
    visit = Entry;
    sendPlayer(Shore, facing::Up);
    focusCameraOnTarget(Sight, 1);
    says("<P>Revaze: Enter our shell to find the key and get out the nasty pirates.", &CS_Revaze::sneeze);
  }

  // --- All is over
  void goToCanyons() {
    head->bounce();
    head->play("blink", "idle");
    says(
        "<P>Revaze: Head <R>West to the <N>Sunkiss <N>Canyons. There you will find another piece of the "
        "key.");
    says("<P>Revaze: Or don't. Nothing matters. Everything comes and goes...except us.",
         &CS_Revaze::revazeDone);
  }

 private:
  enum Visits { Greeting, Complaint, Entry };     // what the next sneeze interrupts
  static constexpr Vector3 Shore{1280, 0, 1900};  // before her
  static constexpr Vector3 Mouth{1280, 0, 1740};
  static constexpr Vector2 Sight{1280, 1736};
  static constexpr Vector2 LowerSight{1280, 1820};  // in which no answer hides her face
  static constexpr float Sunk = 128;                // how much further down she lies in the water

  static Player& raze() { return *Game1::player; }

  // --- How she lies

  static void setGround(int row, std::initializer_list<int> columns, int code) {
    for (int column : columns) Game1::CurrentLevel->Grid_Collision.set(row, column, code);
  }
  // Her head is in the way to her door. Beside it lies open water, but nobody swims under her.
  static void raiseHead(bool isUp) {
    // Both states write the same cells, so lowerMorky() can turn the raised layout into the sunk
    // one while the level is running, and no cell of the old one is left over.
    for (int row : {25, 26, 27, 28}) setGround(row, {19, 20}, isUp ? ground::Wall : ground::Doorsteps);
    for (int row : {26, 27}) {
      setGround(row, {18, 21}, isUp ? ground::Wall : ground::Rim);
      setGround(row, {14, 15, 16, 17, 22, 23, 24, 25}, isUp ? ground::DeepWater : ground::Rim);
    }
  }
  // A shift of 5000 either way takes the signs out of reach. It is not used to fetch them back:
  // revazeDone() shifts by -5000, but there they still stand in their own places, since the
  // constructor moves them only when she is sunk.
  static void moveTalk(float by) {
    eachThing("Sign", [&](LevelObject& sign) { sign.Position.X += by; });
  }
  // Above the waves, and below all that stands in the level, wherever she lies.
  void lieFlat() {
    // Taking myZ off cancels the part's place, so head, body and flippers keep their order at any
    // Z: the head at 1694 gets -1691.4. The value is worked out once and goes stale when myZ
    // changes, so this has to be called again after each move.
    const struct {
      Puppet* part;
      float depth;
    } Flat[] = {{head, 2.6f}, {body, 2.5f}, {flipperR, 2.4f}, {flipperL, 2.4f}};
    for (const auto& [part, depth] : Flat) part->Zdepth = depth - part->myZ;
  }
  void placeRevazeOutOfWater() {
    raiseHead(true);
    if (light) {
      // lightsUp() adds the same 5000 again, so the two numbers must stay equal.
      light->maxOpacity = light->minOpacity = 0;
      light->opacity = 0;
      light->position.X -= 5000;
    }
    head->play("idle");
    lieFlat();
    // Just above the head's 2.6, as flat as the rest. When she is sunk, the door top gets a plain
    // 200 instead and is sorted by its own place.
    doorTop->Zdepth = 3 - doorTop->myZ;
    bodyBob();
  }
  void placeRevazeInWater() {
    raiseHead(false);
    moveTalk(5000);
    // All six parts move by the same amount, which is also what lowerMorky() adds, so that coming
    // back to the level shows her where she sank.
    for (Puppet* part : {head, body, doorTop, door, flipperR, flipperL}) part->myZ += Sunk;
    head->play("sunk");
    door->play("hide");
    lieFlat();
    doorTop->Zdepth = 200;
    paddle();
  }
  // Nobody swims over her back; only the way to her door stays free.
  void closeShell() const {
    // Rows of blocks, 32 deep, fill her outline on both sides of X 1280; Length and Width are half
    // measures. Near the middle side is about 408, so the blocks run from 872 to 1280 and on to
    // 1688; in the first row along is about -0.96 and side about 226. In rows that start at Z 1500
    // or further down, 72 stay free on either side of the centre.
    constexpr float Length = 356, Width = 408, Step = 32, Door = 1500, DoorWidth = 72;
    const float middle = body->myZ - 25;
    for (float z = middle - Length; z < middle + Length; z += Step) {
      // The last row starts at middle + 348, so its centre would give 364/356. Without the limit
      // of 1 the root of a negative number would be NaN, which passes the check below; with it
      // side is 0 and the row is skipped.
      const float along = std::min((z + Step / 2 - middle) / Length, 1.f),
                  side = Width * std::sqrt(1 - std::pow(along, 8.f));
      const float free = z < Door ? 0 : DoorWidth;
      if (side <= free) continue;
      for (float left : {Shore.X - side, Shore.X + free})
        Game1::CurrentLevel->place("CollisionRect", {left, 0, z}).Size = {(side - free) / 4, 0, Step / 4};
    }
  }
  void bodyBob() {
    breathe(body, 12);
    breathe(head, 8);
    paddle();
  }
  // Endless, on the scene's tweener. Whoever wants to move the part's height otherwise must cancel
  // this first, and start it again later.
  void breathe(Puppet* part, float to) { tweener.tween(part, 2).to(part->myY, to).reflect().forever(); }
  void paddle() {
    breathe(flipperR, 25);
    breathe(flipperL, 25);
  }
  static void blinks() {
    Game1::SControl->playSounds({cue::EyelidBlinks, cue::EyelidBlinks}, {0, 500}, false);
  }
  void blinkTwice() {
    head->play("blink", "blink", "idle");
    blinks();
  }
  static void splashAtDoor() { bigSplash({1280, 0, 1790}, {64, 64}); }

  // --- The first meeting

  void revazeTalk() {
    head->play("blink", "idle");
    Game1::playSoundCue(cue::Pop);
    narrates(12, "Raze / Zavud: AHHHH!!! A giant turtle!!!", &CS_Revaze::lookAround);
  }
  void lookAround() {
    turn(facing::Left);
    tweener.after(1).then(this, [] { turn(facing::Right); });
    after(2, &CS_Revaze::areYouRevaze);
  }
  static void turn(int direction) {
    raze().Direction = direction;
    raze().Se = direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }
  void areYouRevaze() {
    turn(facing::Up);
    says("Raze: Are you <P>Revaze, the ancient one?", &CS_Revaze::revazeI);
  }
  // The head rises in three draws, to 10, 20 and 35, and each calls the next step as it ends.
  void draws(float to, float delay, void (CS_Revaze::*then)()) {
    tweener.tween(head, 0.5f, delay).to(head->myY, to).ease(Ease::BackIn).then(this, then);
  }
  // What lies on the shore flies into her mouth.
  void gasps(std::string_view then) {
    head->play("openMouth", then);
    for (int i = 0; i < 30; ++i) {
      const Vector3 from{Game1::Next(1040, 1520), 0, Game1::Next(1840, 2040)};
      auto& grain = spawn<P_VekParticle>(from, Vector3(5), Color::Cornsilk, 4.f, 0.f, 1.f);
      grain.speck = Particle::Speck::Dust;
      // Each grain flies on its own tweener, so the cancel() in sneeze() doesn't stop it halfway,
      // and it removes itself at her mouth.
      grain.tweener.tween(&grain, Game1::RandomFloat(2, 6, 10))
          .to(grain.myX, Mouth.X)
          .to(grain.myZ, Mouth.Z)
          .ease(Ease::SineIn)
          .then(&grain, &P_VekParticle::killThis);
    }
  }
  void revazeI() {
    // Her breathing would go on pulling at the same height as the draws that follow.
    tweener.cancel(head);
    draws(10, 0, &CS_Revaze::ahh);
  }
  void ahh() {
    gasps("idle");
    Game1::playSoundCue(cue::SneezeBegins);
    says("<P>Revaze: Ahh...", &CS_Revaze::revazeII);
  }
  void revazeII() {
    Game1::playSoundCue(cue::SneezeBegins);
    draws(20, 0.25f, &CS_Revaze::ahhAgain);
  }
  void ahhAgain() {
    gasps("blink");
    says("<P>Revaze: Ahh...", &CS_Revaze::revazeIII);
  }
  void revazeIII() {
    Game1::playSoundCue(cue::SneezeBegins);
    draws(35, 0.25f, &CS_Revaze::ahchoo);
  }
  void ahchoo() {
    head->play("openMouth", "sneeze");
    says("<P>Revaze: AHCHOOOOO!!!!", &CS_Revaze::sneeze);
  }

  void imSorry() {
    constexpr std::string_view Line = "<P>Revaze: Not that it matters, but yes. We are Revaze.";
    visit = Complaint;
    Game1::playSoundCue(cue::Pop);
    head->bounce();
    // The question is asked in English only; in other languages her line leads straight into the
    // talk about the pirates.
    if (Game1::Language == English)
      ask({Line}, "revazeChoice1", "We? Is there someone\nelse here?", "Why doesn't your\nname matter?");
    else
      says(Line, &CS_Revaze::revazePirateTalk);
  }
  void piratesPoisoned() {
    says("<P>Revaze: Pirates bring snappy sea critters into our waters.");
    if (owns(ItemList::FishingRod)) {
      says("<P>Revaze: Use your <R>Fishing <R>Rod and cast your line into the ripples around our pool.");
      says("<P>Revaze: Fish the critters out. Then we can help you.", &CS_Revaze::goPlayer);
    } else {
      says("<P>Revaze: You'll need a <R>Fishing <R>Rod to get them out. Then we can help you.");
      says("<P>Revaze: You can probably find one in <J>Anchortown.", &CS_Revaze::goPlayer);
    }
    // This happens at once, while her lines are still to be read. From now on Update() looks for
    // crabs, but isFree() holds it back as long as somebody speaks.
    Game1::Globals->advance(Globaler::jungles_talkToRevaze, Globaler::jungles_fishCrabsRevaze);
  }
  void goPlayer() { releasePlayer(); }

  // --- Her sneeze

  void sneeze() {
    // Ends her breathing and paddling, which shakeOffSnot() starts again. It has to come before
    // the draws below, or it would cancel them too.
    tweener.cancel();
    if (visit != Greeting) {
      Game1::SControl->playSounds({cue::SneezeBegins, cue::SneezeNears, cue::Pop}, {0, 750, 750}, false);
      draws(10, 0, &CS_Revaze::drawsHigher);
    }
    head->play("openMouth", "blink");
    // At the greeting she has drawn breath during the talk, so the sneeze comes at once. Otherwise
    // the three draws take 0.5, 0.75 and 0.75 s, 2 s in all, and the head waits at the top for
    // half a second more. That is why drawsHighest() names no next step.
    after(visit == Greeting ? 0 : 2.5f, visit == Complaint ? &CS_Revaze::falseAlarm : &CS_Revaze::shootSnot);
  }
  void drawsHigher() {
    gasps("blink");
    draws(20, 0.25f, &CS_Revaze::drawsHighest);
  }
  void drawsHighest() {
    gasps("blink");
    tweener.tween(head, 0.5f, 0.25f).to(head->myY, 35).ease(Ease::BackIn);
  }
  void falseAlarm() {
    blinkTwice();
    after(1.5f, &CS_Revaze::nevermind);
  }
  void nevermind() { says("<P>Revaze: Nevermind, our sneeze went away...", &CS_Revaze::shootSnot); }
  void shootSnot() {
    head->bounce();
    head->play("sneeze");
    tweener.tween(head, 0.4f).to(head->myY, 0).ease(Ease::BackOut);
    // The head is back at 0 after the same 0.4 s, so the breathing that begins there doesn't fight
    // with this tween.
    after(0.4f, &CS_Revaze::shakeOffSnot);
    blast(9);
    for (float moment : {0.f, 0.05f, 0.1f, 0.15f, 0.2f}) tweener.after(moment).then(this, [] { flutters(); });
    // After the last flutter at 0.2 s; an earlier hit would be undone by the next pose.
    after(0.25f, &CS_Revaze::isHit);
  }
  // She holds out, and her hair streams in the storm.
  static void flutters() {
    enum { Left = 9, Right };
    // Each call swaps the two poses and pushes her 3 back, so the five from shootSnot() make 15.
    posePlayer(4, raze().PuppetRow == Left ? Right : Left);
    raze().Position.Z += 3;
  }
  void isHit() {
    // The pose has to end before the knocked-back animation can show.
    raze().PuppetMode = false;
    raze().CurrentAnimation = Animations::KnockedBack;
    raze().Frame = 5;
    raze().Timer = 0;
    turn(facing::Down);
    // The sneeze before has left it at 32, and the slime would appear too low.
    slimeSlid = 0;
    tweener.tween(slimeOverlay, 0.1f).to(slimeOverlay->Alpha, 1);
    Game1::playSoundCue(cue::SlimeSplits);
    sprayDrops(raze().Position);
  }
  static P_VekParticle& spawnDrop(Vector3 at, int sizes) {
    const Vector3 size{Game1::Next(4, sizes), Game1::Next(4, sizes), Game1::Next(4, sizes)};
    auto& drop = spawn<P_VekParticle>(at, size, Color::GreenYellow, 4.f, 0.f, 1.f);
    drop.speck = Particle::Speck::Spark;  // a streak, as it flies
    return drop;
  }
  void blast(float strength) {
    Game1::makeShockWave(head->getPosition() + Vector3{0, 0, 60}, 0, 8, 0);
    Game1::playSoundCue(cue::JetShoots);
    Game1::Camera->Shake(strength, 0.98f);
    raze().DamageVelocity.Z = 7;
    // The first 25 drops go right and the others left, none straight down, so the spray opens like
    // a fan.
    for (int i = 0; i < 50; ++i) {
      auto& drop = spawnDrop(Mouth, 16);
      drop.Velocity.Z = float(Game1::Next(4, 12));
      drop.Velocity.X = float(i < 25 ? Game1::Next(4, 12) : Game1::Next(-12, -4));
      drop.fadeOut(Game1::RandomFloat(1, 5, 10), 0);
    }
    constexpr int Gobs = 36;
    // One gob every 0.3/36 s, about 0.008 s. The number is captured by value, for the loop is over
    // when they fly, and aim() asks for her place only as each gob leaves, so the hits follow her
    // as she is pushed back.
    for (int i = 0; i < Gobs; ++i) tweener.after(0.3f * float(i) / Gobs).then(this, [this, i] { spits(i); });
  }
  // One gob in four hits her, another makes a puddle round her, and the rest fly past.
  Vector3 aim(int gob) const {
    // One place for each gob whose number leaves 1 when divided by 4: gob 1 takes the first, gob
    // 17 the fifth, and gob 33 the ninth and last. With more than 36 gobs, number 37 would read
    // past the end, so the table must grow with Gobs.
    static constexpr Vector3 Puddles[] = {{1010, 0, 1930}, {1400, 0, 1990}, {1150, 0, 2020},
                                          {1540, 0, 1920}, {1270, 0, 2060}, {1160, 0, 1890},
                                          {1560, 0, 2050}, {1390, 0, 1870}, {960, 0, 2060}};
    // In the last scene the player is hidden, and the puppet takes the hits.
    if (gob % 4 == 0)
      return (lily ? lily->getPosition() : raze().Position) + Vector3{Game1::Next(-32, 33), 0, 0};
    if (gob % 4 == 1) return Puddles[gob / 4];
    return {Game1::Next(600, 1960), 0, Game1::Next(2250, 2500)};
  }
  // It grows as it comes nearer, and its tail points back.
  void spits(int number) {
    const bool hits = number % 4 == 0;
    const Vector3 to = aim(number);
    // Gob 17 flies from Mouth to {1270, 0, 2060}, a way of about 320. At 900 a second that takes
    // 0.36 s, and it grows to 3.2; from a way of 400 on the size stays at 4. The arc to a height
    // of 40 and back fills the same time in two halves.
    const float way = (to - Mouth).Length(), seconds = way / 900;
    Puppet* gob = puppet("slimeGob", Mouth);
    gob->Scale = 0;
    gob->rotation = Game1::VectorToAngle(lying(Mouth - to));
    // On the gob's own tweener, because a wet spot outlives the step that made it and must not
    // freeze when the scene's tweens are cancelled.
    gob->tweener.tween(gob, seconds)
        .to(gob->myX, to.X)
        .to(gob->myZ, to.Z)
        .to(gob->Scale, std::min(way / 100, 4.f))
        .then(gob, [gob, hits] { hits ? gob->play("kill") : splats(*gob); });
    gob->tweener.tween(gob, seconds / 2).to(gob->myY, 40).ease(Ease::SineOut).repeat(1).reflect();
  }
  // Open ground stays wet for a while. A bush throws it off, also one whose leaves reach up from below.
  static void splats(Puppet& gob) {
    // The area reaches 32 up but 128 down: a gob at {1270, 0, 2060} needs X 1194 to 1346 and Z
    // 2028 to 2188 to be open.
    const Rectangle wet{toInt(gob.myX) - 76, toInt(gob.myZ) - 32, 152, 160};
    if (!Game1::CurrentLevel->isOpen(wet, std::array{ground::Wall})) {
      sprayDrops(gob.getPosition());
      gob.play("kill");
      return;
    }
    // It bursts to a size of 5 to 7, shrinks to 5 between the 5th and the 7th second, and is gone
    // after 7.5 s. One that starts at 5 only fades.
    gob.Scale = float(Game1::Next(5, 8));
    gob.rotation = 0;
    gob.ForceZdepth = 5;
    gob.tweener.tween(&gob, 2, 5).to(gob.Scale, 5);  // it dries from the edge
    gob.tweener.tween(&gob, 0.5f, 7).to(gob.Alpha, 0).then(&gob, [&gob] { gob.play("kill"); });
  }
  void shakeOffSnot() {
    bodyBob();
    blinkTwice();
    after(1, &CS_Revaze::shakesHerself);
  }
  void shakesHerself() {
    raze().Velocity.Y = 6;
    tweener.tween(slimeOverlay, 0.5f).to(slimeOverlay->Alpha, 0).to(slimeSlid, 32);
    if (visit == Greeting) focusCameraOnTarget(LowerSight, 1.5f);
    dripOff();
    // The blast has pushed her away from the shore, and the next talk needs her before the turtle.
    // She has 1.5 s for the way until it begins.
    tweener.after(1).then(this, [] { raze().MoveToPosition(Shore, facing::Up); });
    // visit still names the sneeze just over; imSorry() changes it only afterwards for the next
    // one.
    after(2.5f, visit == Greeting    ? &CS_Revaze::imSorry
                : visit == Complaint ? &CS_Revaze::piratesPoisoned
                                     : &CS_Revaze::orDont);
  }

  static void sprayDrops(Vector3 from) {
    for (int i = 0; i < 16; ++i) {
      const Vector3 offset{Game1::Next(-28, 29), Game1::Next(20, 80), 8};
      auto& drop = spawnDrop(from + offset, 8);
      // The sideways speed grows with the distance from her middle, so the drops part: one that
      // starts 16 to the right flies at 2, one 24 to the left at -3.
      drop.Velocity = {offset.X / 8, 2, 0};
      drop.fadeOut(0.5f, 0);
    }
  }
  void dripOff() {
    sprayDrops(raze().Position);
    slimePuddle->setPosition(raze().Position + Vector3{0, 0, 8});
    slimePuddle->Alpha = 1;
    slimePuddle->Scale = 1;
    slimePuddle->tweener.finish();
    // The puddle has its own tweener too: its fade waits 7 s, and by then lowerMorky() may long
    // have cleared the scene's.
    slimePuddle->tweener.tween(slimePuddle, 0.5f).to(slimePuddle->Scale, 4).ease(Ease::SineOut);
    slimePuddle->tweener.tween(slimePuddle, 0.5f, 7).to(slimePuddle->Alpha, 0);  // it seeps away
  }

  // --- The crabs

  static bool isFree() {
    // The last catch is shown to its end first, for the crabs may be gone while she still reels in
    // or holds up what she got.
    const Animations doing = raze().CurrentAnimation;
    return doing != Animations::GetItem && doing != Animations::Fishing && !raze().RemovePlayerControls &&
           !Dialoguer::somebodySpeaks();
  }
  // A level without fishing spots also counts as fished empty, so only the objective that Update()
  // checks first ties this to the crab hunt.
  static bool hasCrabs() {
    bool any = false;
    eachThing("FishingSpot", [&](const LevelObject& spot) { any |= spot.Alive && spot.Frame != Dormant; });
    return any;
  }
  static constexpr int Dormant = -10;  // the frame of a fishing spot that waits its turn

  void fishCaught() {
    // This makes isFree() false, so Update() doesn't come here again while the camera moves.
    raze().RemovePlayerControls = true;
    raze().lookAt(head->getPosition());
    Game1::Globals->reach(Globaler::jungles_crabsCaughtRevaze);
    // Wherever she has fished, both are seen, and she above what is said.
    constexpr float AboveWords = 100;
    // Halfway between the two across, and never above the turtle's usual view: if she fished at X
    // 1600 and Z 1900, the camera goes to 1440 and 1800; at Z 1800 it would stay at 1736.
    focusCameraOnTarget(
        {(Sight.X + raze().Position.X) / 2, std::max(Sight.Y, raze().Position.Z - AboveWords)}, 1.5f,
        {this, &CS_Revaze::allFishCaught});
  }
  void allFishCaught() {
    says("<P>Revaze: You did it! Not that it matters... Come and stand before me.", &CS_Revaze::backToLily);
  }
  void backToLily() { returnCamToLily(1.5f, 0); }

  // --- She sinks and opens her shell

  void orDont() { says("<P>Revaze: Or don't. It doesn't matter.", &CS_Revaze::lowerMorky); }
  void lowerMorky() {
    // From here on the constructor lays her in the water, also if the player leaves at once.
    Game1::Globals->reach(Globaler::jungles_revazeEnter);
    // The breathing must stop, or it would pull at the heights that sink to 0 below.
    tweener.cancel();
    head->play("sink");
    raiseHead(false);
    eachThing("Sign", [](LevelObject& sign) { sign.Alive = false; });
    Game1::Camera->Shake(8, 0.98f);
    Game1::playSoundCue(cue::HugeThingRises);
    splashAtDoor();
    tweener.after(0.12f).repeat(8).begins(this, &CS_Revaze::ripples);
    for (Puppet* part : {body, flipperR, flipperL, head, doorTop, door})
      tweener.tween(part, 1.5f).to(part->myZ, part->myZ + Sunk).to(part->myY, 0);
    after(1.5f, &CS_Revaze::openDoor);
  }
  // Along the rim of her shell, but not on the steps
  void ripples() {
    // At least 110 from the middle, and so clear of the door, which takes up 72 on either side.
    const int aside = Game1::Next(110, 320) * (Game1::Next(2) == 0 ? 1 : -1);
    spawn<WaterRipple>(Vector3{body->myX + float(aside), 0, body->myZ + 360}, 2, 4.f);
  }
  void openDoor() {
    Game1::playSoundCue("doorShut");
    splashAtDoor();
    Game1::Camera->Shake(8, 0.98f);
    paddle();
    after(1, &CS_Revaze::doorOpens);
  }
  void doorOpens() {
    Game1::playSoundCue("chestOpen");
    Game1::playSoundCue(cue::SecretFound);
    // She now lies 128 further down, so the old depths no longer fit: the head's goes from -1691.4
    // to -1819.4.
    lieFlat();
    doorTop->Zdepth = 200;
    door->play("open", "hide");
    after(0.1f, &CS_Revaze::lightsUp);
  }
  void lightsUp() {
    if (light) {
      light->position.X += 5000;
      tweener.tween(light, 0.75f).to(light->opacity, 255);
    }
    releasePlayer();
  }

  // --- The last sneeze throws her out

  void finalSneeze() {
    hidePlayer();
    raze().RemovePlayerControls = true;
    setGround(29, {19, 20}, ground::Wall);
    Game1::FadeAlpha = 1;  // black over the white would be grey
    Game1::fadeController->flashScreen(Color::White, {}, 1, 0, 1);
    // No time for the camera, so that it is already there when the white clears.
    focusCameraOnTarget(Sight, 0);
    after(1, &CS_Revaze::aichoo);
  }
  void aichoo() {
    head->play("openMouth", "sneeze");
    says("<P>Revaze: AICHOOOOO", &CS_Revaze::shootSnot1);
  }
  void shootSnot1() { after(0.75f, &CS_Revaze::throwsHerOut); }
  void throwsHerOut() {
    focusCameraOnTarget(LowerSight, 1);
    head->bounce(6);
    head->play("sneeze");
    blast(15);
    // This puppet plays the fall while the player stays hidden; aim() turns to it as soon as lily
    // is set.
    lily = puppet("lily", {1280, 0, 1736});
    lily->play("rollDown");
    // Left of her long answers
    tweener.tween(lily, 0.75f).to(lily->myX, 1164).to(lily->myZ, 1960).then(this, &CS_Revaze::liesThere);
  }
  void liesThere() {
    head->play("idle");
    lily->jump();
    lily->play("dead");
    after(1, &CS_Revaze::shakeOffSnot1);
  }
  void shakeOffSnot1() {
    lily->play("idleUp");
    blinkTwice();
    after(1, &CS_Revaze::isHerselfAgain);
  }
  void isHerselfAgain() {
    giveControlToPlayer(*lily, facing::Up);
    // She is herself again, but the talk goes on, so the camera, the HUD and her controls are held
    // until revazeDone() lets go.
    focusCam = Game1::Gui->HideHud = raze().RemovePlayerControls = true;
    after(1.5f, &CS_Revaze::stillSick);
  }
  void stillSick() {
    says("<P>Revaze: Not that it matters, but we feel better.");
    says("Raze: Then why are you still sneezing?");
    says("<P>Revaze: We are allergic to something. Children, perhaps.");
    says("Raze: I found the key inside you, but it looks... broken!");
    says("<P>Revaze: That is right. The key was broken long ago.");
    says("<P>Revaze: Yes, by heroes to stop the <A>Minotaur <A>King from returning.");
    says("<P>Revaze: They gave Revaze a piece for safekeeping. One day, we forgot what it was and ate it.");
    // Without the question, the other languages go directly to the step that sends her to the
    // canyons.
    if (Game1::Language != English) {
      says("Raze: Where can I find the next piece?", &CS_Revaze::goToCanyons);
      return;
    }
    says("Raze: Where can I find the next piece?");
    ask("<P>Revaze: It doesn't matter to us. We don't care.", "revazeChoice2",
        "If that were true,\nthen you'd just tell me.", "I do! I want to see\nmy brother again...");
  }
  void revazeDone() {
    moveTalk(-5000);
    Game1::Globals->reach(Globaler::canyons_talkToBowGuy);
    updateMap();
    releasePlayer();
  }

  Puppet* head = puppet("revazeHead", {1280, 0, 1694});
  Puppet* body = puppet("revazeBody", {1280, 0, 1282});
  Puppet* doorTop = puppet("revazeDoorTop", {1280, 0, 1378});
  Puppet* door = puppet("revazeDoor", {1280, 0, 1446});
  Puppet* flipperR = puppet("revazeFlipper", {1616, 0, 1598});
  Puppet* flipperL = puppet("revazeFlipper", {948, 0, 1598});
  Puppet* slimeOverlay = puppet("slimeOverlay", {});  // what her sneeze leaves on Raze
  Puppet* slimePuddle = puppet("slimePuddle", {});
  float slimeSlid = 0;  // so far down her
  Puppet* lily = nullptr;
  Light* light = lightAt(1164);  // of the shell's door
  // Every new scene begins with Greeting, so a step that starts a later visit, as sink() does,
  // must set its own.
  Visits visit = Greeting;
};

SCENE(CS_Revaze);

}  // namespace

// These steps are public because they are started from outside the class; the private ones follow
// from the constructor, from Update() or from a step before them.
SCENE_STEP(CS_Revaze, goTurtle);
SCENE_STEP(CS_Revaze, revazePirateTalk);
SCENE_STEP(CS_Revaze, sink);
SCENE_STEP(CS_Revaze, goToCanyons);
