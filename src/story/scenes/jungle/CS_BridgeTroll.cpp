/*
 * Drives a troll who bars a bridge until he is given a jar. The constructor turns the story
 * objective into a state: the troll hidden and waiting, standing on the bridge, or with nothing
 * left to say. Four entry points, goTroll, FightTheTroll, armPump and giveGruffJuice, start chains
 * of timers and lines. The fight runs into armPump, and both the refusal and the gift end in
 * goPlayer. The steps share the puppet, the player's motion, and a sign and a barrier that are
 * moved for the talk.
 */
#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/effects/Items.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// Gruff, a small troll with a bridge of his own. He lets nobody pass until he has had his Nomnom Juice.
class CS_BridgeTroll final : public CutScene {
 public:
  CS_BridgeTroll() {
    bridgeTroll->showShadow = 0;
    bridgeTroll->play("hide");
    const int now = objective();
    bool wasHere = true;
    // With a SpawnDialogRect in the level, he counts as met only past jungles_talkToGruff. Without
    // one, wasHere stays true, so at exactly that objective he already stands on the bridge.
    eachThing("SpawnDialogRect", [&](LevelObject&) { wasHere = now > Globaler::jungles_talkToGruff; });
    if (now < Globaler::jungles_talkToGruff || now >= Globaler::jungles_headToTown)
      leaveBridge();
    else if (wasHere)
      putTrollOnBridge();
    if (now >= Globaler::jungles_headToTown) openBridge();
    // Before he comes up, what others have paid bars the way.
    if (now < Globaler::jungles_talkToGruff)
      Game1::CurrentLevel->placeScenery("cave/tollOfBoots-74x58x1", {970, 770}, 990);
  }

  // --- She steps onto the bridge
  void goTroll() {
    sendPlayer({930, 0, 976}, facing::Right);
    // Shifts the sign and the barrier 64 to the right; endOfVisit takes them back by the same
    // amount. The two calls must stay a pair, or the shift would remain after the talk.
    moveTalk(64);
    after(0.9f, &CS_BridgeTroll::leapsOut);
  }
  void FightTheTroll() {
    says("Raze: Step aside! I need to cross this bridge, whether you like it or not.",
         &CS_BridgeTroll::WalkUp);
  }
  void armPump() {
    bridgeTroll->jump();
    bridgeTroll->play("armPump");
    hasAsked();
    says("Gruff: Now go on! Git Gruff <R>Nomnom <R>Juice.", &CS_BridgeTroll::endOfVisit);
  }

  // --- She has the juice
  void giveGruffJuice() {
    Game1::player->RemovePlayerControls = Game1::Gui->HideHud = true;
    bridgeTroll->jump();
    bridgeTroll->play("armPump");
    says("Gruff: It is true!? You gots it??", &CS_BridgeTroll::gruffLuv);
  }

 private:
  static constexpr Vector3 OnBridge{1036, 0, 960}, Under{1100, 0, 968};
  static constexpr Vector3 Hand{-40, 36, 0};  // his free one, seen from him
  static constexpr float BehindBridge = -163.41f, BeforeBridge = 0.59f;

  static Globaler& story() { return *Game1::Globals; }

  static constexpr int Talk = 72;  // with him
  static void moveTalk(float by) {
    eachThing("Sign", [&](LevelObject& sign) {
      if (sign.IDNumber == Talk) sign.Position.X += by;
    });
    eachThing("CollisionRect", [&](LevelObject& barrier) {
      if (barrier.IDNumber == 9) barrier.Position.X += by;
    });
  }
  static void leaveBridge() {
    // The &= clears the flag of the one sign and leaves the others as they were, so a sign that is
    // already dead is not revived.
    eachThing("Sign", [](LevelObject& sign) { sign.Alive &= sign.IDNumber != Talk; });
    eachThing("SpawnDialogRect", [](LevelObject& place) { place.Alive = false; });
  }
  static void openBridge() {
    eachThing("CollisionRect", [](LevelObject& barrier) { barrier.Alive &= barrier.IDNumber != 9; });
  }
  // Whoever has been to the witch before may have his juice with her.
  static void hasAsked() {
    const bool hasJuice = has(ItemList::Jar_Health);
    // The first argument is the step being left. putTrollOnBridge makes this call too, at
    // objectives that may already be past it.
    story().advance(Globaler::jungles_talkToGruff,
                    hasJuice ? Globaler::jungles_giveGruffJuice : Globaler::jungles_talkToWitch);
  }
  // Sets up at once the state in which leapsOut leaves him: same place, same depth, same shadow.
  void putTrollOnBridge() {
    hasAsked();
    eachThing("SpawnDialogRect", [](LevelObject& place) { place.Alive = false; });
    bridgeTroll->play("idle");
    bridgeTroll->setPosition(OnBridge);
    standsBefore(true);
  }
  // Depth and shadow change together, so that he casts none while he is behind the bridge.
  void standsBefore(bool bridge) {
    bridgeTroll->Zdepth = bridge ? BeforeBridge : BehindBridge;
    bridgeTroll->showShadow = bridge;
  }
  static void hitWater() {
    Game1::playSoundCue(cue::HugeThingRises);
    Game1::Camera->Shake(12, 0.98f);
    bigSplash({1092, 0, 780});  // behind the wall
  }
  void stomp(float width, float height, float before) const {
    spawn<T_Shockwave>(bridgeTroll->getPosition(), width, height, 8, 0.f, 0).Zdepth += before;
  }
  // Ends a scripted walk first, since it would pull her on towards its target against the push.
  // Velocity.Y lifts her, and the negative X sends her left, away from him.
  static void throwBack(float by) {
    Game1::player->MoveToTarget = false;
    Game1::player->Velocity.Y = 4;
    Game1::player->DamageVelocity.X = -by;
    Game1::playSoundCue(cue::Wound);
  }
  static void raiseDust(Vector3 at, float size) {
    constexpr int Billows = 9;
    for (int i = 0; i < Billows; ++i) {
      // Nine puffs 40 degrees apart, on a ring squeezed to 20 across and 8 deep so that it seems
      // to lie on the ground, and set 6 further along Z.
      const Vector2 way = Game1::AngleToVector(MathHelper::TwoPi * float(i) / Billows);
      spawn<P_DustWalk>(at + Vector3{way.X * 20, 0, way.Y * 8 + 6}, Vector3{way.X * 2, 0.2f, way.Y} * size,
                        Vector3::One * size);
    }
  }
  static void stand() {
    Player& player = *Game1::player;
    player.Position.Y = player.Velocity.Y = 0;
    player.DamageTimer = player.DamageHeight = 0;
  }

  // --- The first meeting
  void leapsOut() {
    Game1::SwitchBGMusic("KM2_OW_Overworld", 1, 0.35f);
    hitWater();
    standsBefore(false);
    bridgeTroll->play("idle");
    bridgeTroll->jump(120, 1);
    // The moments overlap: he glides for 1 in all, changes to the jump pose at 0.3, comes in front
    // of the bridge at 0.5, halfway, and throws her back at 0.7. standsThere comes with the end of
    // the glide.
    tweener.tween(bridgeTroll, 1)
        .to(bridgeTroll->myX, OnBridge.X)
        .to(bridgeTroll->myZ, OnBridge.Z)
        .then(this, &CS_BridgeTroll::standsThere);
    tweener.after(0.3f).then(this, [this] { bridgeTroll->play("slowJump"); });
    tweener.after(0.5f).then(this, [this] { standsBefore(true); });
    after(0.7f, &CS_BridgeTroll::lands);
  }
  void lands() {
    throwBack(2);
    stomp(24, 16, bridgeTroll->myZ - 10);
  }
  void standsThere() {
    // The push from lands may still have her in the air, so this looks again every 0.05. Going on
    // too early would let stand() drop her to the ground at a stroke.
    const bool isInTheAir = Game1::player->Position.Y > 0;
    if (isInTheAir) return after(0.05f, &CS_BridgeTroll::standsThere);
    stand();
    bridgeTroll->play("armPump");
    says("Gruff: Hey! What think ya doin tryna cross Gruff bridge??", &CS_BridgeTroll::idle);
  }
  void idle() {
    bridgeTroll->play("idle");
    says("Gruff: This 'ere Gruff bridge! An' Gruff feel bad...", &CS_BridgeTroll::juice);
  }
  void juice() {
    bridgeTroll->jump();
    says("Gruff: You want pass?! Get Gruff some <R>Nomnom <R>Juice.");
    says(
        "Gruff: Lady up river have <R>Nomnom <R>Juice but Gruff eat her cat one time and now she hate Gruff.",
        &CS_BridgeTroll::lilyButtIn);
  }
  void lilyButtIn() {
    narrates(11, "Raze: Are you for real, Grandpa? That troll is a pipsqueak!");
    narrates(1, "Zavud: So? Never count the small guy out. I kicked your butt in the tournament, remember?");
    narrates(11, "Raze: You CHEATED!!!!");
    narrates(12, "Grandpa: Oh ho ho! Our story has already proven that looks can be deceiving!");
    askChildren("Grandpa: So, what do you think she did?", "fightTheTroll", "Fight the troll",
                "Help the troll");
  }

  // --- She fights him
  void WalkUp() {
    Player& player = *Game1::player;
    player.MoveToPosition(player.Position + Vector3{100, 0, 0}, facing::Right);
    // Counted from the start, he leaps at 0.3, hits at 0.65 and speaks at 1.3. knockedFlat first
    // looks at 1.15; should she still be in the air by 1.3, stand() in GruffTalk sets her height
    // to 0 and the next look succeeds.
    after(0.3f, &CS_BridgeTroll::HulkSmashPre);
    after(0.65f, &CS_BridgeTroll::HulkSmash);
    after(1.3f, &CS_BridgeTroll::GruffTalk);
  }
  void HulkSmashPre() {
    bridgeTroll->play("armPump");
    bridgeTroll->jump(100, 0.4f);
  }
  void HulkSmash() {
    Player& player = *Game1::player;
    bridgeTroll->play("idle");
    bridgeTroll->bounce();
    throwBack(6);
    player.CurrentAnimation = Animations::KnockedBack;
    player.Frame = 2;
    player.Timer = -350;  // until she lands
    player.DamageTimer = 700;
    // Health of 0 becomes 1, while 3 stays 3, so the blow leaves her with some.
    player.Health = std::max(player.Health, 1);
    stomp(32, 20, bridgeTroll->myZ);
    Game1::playSoundCue(cue::HeavyImpact);
    Game1::Camera->Shake(20, 0.95f);
    raiseDust(bridgeTroll->getPosition(), 2);
    spawn<BlowStar>(player.Position + Vector3{24, 32, 0});
    after(0.5f, &CS_BridgeTroll::knockedFlat);
  }
  // On her back, for as long as he speaks.
  void knockedFlat() {
    Player& player = *Game1::player;
    if (player.Position.Y > 0) return after(0.02f, &CS_BridgeTroll::knockedFlat);
    posePlayer(OnHerBack, Lies);
    Game1::playSoundCue("land");
    raiseDust(player.Position, 1);
    seesStars();
  }
  void seesStars() {
    // The pose doubles as the loop's switch. Once getsUp has changed the frame to OnHerKnees, the
    // next call returns and sets no further one.
    if (Game1::player->PuppetFrame != OnHerBack) return;
    const Vector3 overHead{Game1::Next(-56, -4), Game1::Next(52, 68), 16};
    spawn<P_DazedStar>(Game1::player->Position + overHead);
    after(0.15f, &CS_BridgeTroll::seesStars);
  }
  enum { OnHerKnees = 7, OnHerBack, Lies = 15 };
  void GruffTalk() {
    stand();
    says("Gruff: Hah! You thought Gruff weak 'cause Gruff small?");
    says("Gruff: Ya not gonna pass 'till Gruff gets his <R>Nomnom <R>Juice!", &CS_BridgeTroll::getsUp);
  }
  void getsUp() {
    posePlayer(OnHerKnees, Lies);
    after(0.3f, &CS_BridgeTroll::isUp);
  }
  void isUp() {
    // She leaves the pose here because the shared ending, from armPump to endOfVisit, does nothing
    // about it.
    Game1::player->PuppetMode = false;
    Game1::player->ClearPlayer();
    armPump();
  }

  void endOfVisit() {
    goPlayer();
    moveTalk(-64);
  }
  void goPlayer() {
    releasePlayer();
    updateMap();
    bridgeTroll->play("idle");
    Game1::SwitchBGMusic("KM2_OW_Overworld", 0.02f, 1);
  }

  // --- He drinks
  void gruffLuv() {
    Player& player = *Game1::player;
    Game1::playSoundCue("hop_2");
    // The jar is exchanged here, at the start. The steps up to emptyBottle act it out: he takes it
    // at 1.1, drinks at 1.5 and is happy at 2.5.
    player.swapJar(ItemList::Jar_Health, ItemList::Jar_Empty);
    bridgeTroll->play("reach");
    spawn<P_GiveNPCItem>(player.Position, int(ItemList::Jar_Health), bridgeTroll->getPosition() + Hand);
    tweener.after(1.1f).then(this, [this] { bridgeTroll->play("take"); });
    after(1.5f, &CS_BridgeTroll::drinks);
    after(2.5f, &CS_BridgeTroll::isHappy);
  }
  void drinks() {
    Game1::playSoundCue("ding_2");
    tweener.after(0.4f).repeat(2).begins(this, [] { Game1::playSoundCue(cue::Plip); });
    bridgeTroll->play("drink");
  }
  void isHappy() {
    Game1::playSoundCue("ding_2");
    bridgeTroll->play("armPump");
    bridgeTroll->jump();
    says("Gruff: You make Gruff so happy.", &CS_BridgeTroll::emptyBottle);
  }
  void emptyBottle() {
    spawn<P_GetItem>(Game1::player->Position + Vector3{0, 100, 0}, int(ItemList::Jar_Empty), 0);
    after(1.5f, &CS_BridgeTroll::letsHerPass);
  }
  void letsHerPass() { says("Gruff: You pass over Gruff's bridge anytime!", &CS_BridgeTroll::preBye); }
  void preBye() {
    narrates(12,
             "Grandpa: See, kids? Gruff may look scary and not be the nicest, but he's a troll of his word.",
             &CS_BridgeTroll::bye);
  }
  void bye() {
    bridgeTroll->play("jump");
    bridgeTroll->bounce();
    // Up to 150 in 0.3 and reflected down in another 0.3 makes 0.6, just as long as the glide to
    // Under. He goes behind the bridge at 0.3, the top of the arc, so the fall happens behind it.
    tweener.tween(bridgeTroll, 0.3f).to(bridgeTroll->myY, 150).repeat(1).reflect();
    tweener.tween(bridgeTroll, 0.6f)
        .to(bridgeTroll->myX, Under.X)
        .to(bridgeTroll->myZ, Under.Z)
        .then(this, &CS_BridgeTroll::isGone);
    tweener.after(0.3f).then(this, [this] { standsBefore(false); });
  }
  void isGone() {
    // Clears the sign, the dialog place and the barrier by the same calls that the constructor
    // makes for jungles_headToTown, so this visit and the next one find the bridge alike.
    hitWater();
    leaveBridge();
    openBridge();
    goPlayer();
    story().reach(Globaler::jungles_headToTown);
  }

  Puppet* bridgeTroll = puppet("bridgeTroll", Under);
};

SCENE(CS_BridgeTroll);

}  // namespace

SCENE_STEP(CS_BridgeTroll, goTroll);
SCENE_STEP(CS_BridgeTroll, FightTheTroll);
SCENE_STEP(CS_BridgeTroll, armPump);
SCENE_STEP(CS_BridgeTroll, giveGruffJuice);
