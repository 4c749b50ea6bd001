/*
 * Runs a stand for a hot-air balloon: it draws stand, balloon and passengers, and plays the scenes
 * in which the player, a wizard or a bard rides. A scene starts in a public method and goes on as
 * a chain of private ones, linked by delays on the tweener, which Update advances. comeDown and
 * goUp move the balloon by tweening its height and shadow, and balloonState tells drawing,
 * collision and covers what is there. The flags lilyIn, wizIn and bardIn decide who is drawn in
 * the basket. Delays are tuned to the tweens, so changing one length means checking the steps that
 * follow it.
 */
#include <algorithm>
#include <array>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "core/scenes/Steps.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// Where the balloon lands that takes her from one part of the land to another. Once seen, it is on the map.
class BalloonStand final : public LevelObject {
 public:
  explicit BalloonStand(Vector3 at) : LevelObject("BalloonStand", at) {
    Size = {24, 0, 12};
    Collidable = true;
    // Swings the offset between 0 and 0.25 without end, so the envelope is drawn at a scale
    // between 4 and 4.25.
    tweener.tween(this, 4, 0.1f).to(balloonScaleOffset, 0.25f).ease(Ease::SineInOut).forever().reflect();
  }

  // Until she has met the Sky Wizard, he sits in a balloon at every stand.
  void Init() override {
    if (Game1::Globals->Engineer_State != 0) return;
    wizIn = true;
    balloonState = Parked;
    balloon = {toInt(Position.X), 0, toInt(Position.Z)};
    balloonShadowScale = 4;
    balloonShadowAlpha = 0.5f;
    // The pointer is kept so that Update can switch this obstacle on and off with balloonState. It
    // stays null where the wizard isn't waiting, hence the test there.
    basket = &Game1::CurrentLevel->place("CollisionRect", Position + Vector3{-80, 0, -85});
    basket->Size = {40, 0, 27};
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    if (key == "hideStand") return parse(value, hideStand);
    return key == "bardIn" && parse(value, bardIn);
  }

  // Starts the boarding chain: the descent takes 3 seconds, she jumps at 3.5, is aboard at 3.8,
  // the horn sounds at 4.5, the ascent begins at 5.5 and the fade at 6.
  void CallBalloon() {
    Player& player = *Game1::player;
    player.RemovePlayerControls = true;
    // Else it would come down on her head. Only before a stand is there always room.
    if (hideStand) player.stepBackFrom(Position);
    // Without a stand her target is the place she has just stepped back to; with one she walks to
    // 54 in front of it.
    player.MoveToPosition(hideStand ? player.Position : Position + Vector3{0, 0, 54}, facing::Up);
    Game1::playSoundCue(cue::Horn);
    comeDown(Empty);
    tweener.after(1).then(this, &BalloonStand::roars);
    tweener.after(3.5f).then(this, &BalloonStand::lilyJumps);
  }

  void GetOffBalloon() {
    Game1::player->RemovePlayerControls = true;
    Game1::player->Position = Position;
    lilyIn = true;
    // Init may have seated the wizard here, and he must not be drawn beside her.
    wizIn = false;
    roars();
    comeDown(Aboard);
    tweener.after(3.5f).then(this, &BalloonStand::lilyHopsOut);
  }

  void WizGoUp() { tweener.after(0.1f).then(this, &BalloonStand::wizardBurns); }

  void CallBalloonForBard() {
    roars();
    Game1::playSoundCue(cue::Horn);
    comeDown(Empty);
    tweener.after(3.5f).then(this, &BalloonStand::bardHopsIn);
  }

  void BardLeave() {
    goUp(Aboard);
    fadeAway();
    tweener.after(4).then(this, &BalloonStand::vanishes);
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player& player) override {
    if (player.Direction != facing::Up) return;
    if (balloonState == None && player.canHandle()) player.ShowTeleportButton = true;
    // The balloon is Parked also when she has just boarded, so wizIn is needed to keep the talk to
    // the wizard.
    if (balloonState != Parked || !wizIn) return;
    if (!player.uses(player.ShowDialogButton) || steps::CS_ForceBalloonWiz::moveCam()) return;
    player.stepBackFrom(Position);
    listen(-1, 137, Position);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (!hideStand) beFound();
    roar = std::max(roar - time.seconds, 0.f);
    // Wraps at 640, which gives eight pictures of 80 each: a flame of 200 shows picture 2.
    flame = (flame + slowed(time)) % (8 * FlameTime);
    if (basket) basket->Alive = balloonState == Parked;
    for (Pennant& pennant : pennants) {
      if ((pennant.timer += slowed(time)) <= 175) continue;
      pennant = {(pennant.frame + 1) % 4, 0};
    }
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall piece{.at = lying(Position),
                   .cell = {46 * Frame, 0, 46, 45},
                   .origin = {23, 25},
                   .scale = Scale,
                   .effects = Se};
    // The offsets here order the parts in depth. Those of envelope and basket are repeated in
    // covers() and must be changed in both places.
    const auto draw = [&](float depth) {
      piece.depth = Zdepth + Position.Z - 20 + depth;
      batch.Draw(Sprite, piece);
    };
    if (!hideStand) draw(-80);  // she walks on it as far as its back edge
    if (balloonState == None) return;

    piece.at = lying(Position) - Vector2{0, 48};
    piece.cell = {49, 1, 156, 75};
    piece.origin = {78, 37.5f};
    piece.scale = balloonShadowScale;
    // goUp takes the alpha down to -0.1, so the shadow is gone before the balloon reaches its top;
    // the clamp keeps the negative rest out of the colour.
    piece.colour = Color::White * std::max(balloonShadowAlpha, 0.f);
    draw(-17);

    piece.colour = Color::White * Alpha;
    piece.at = standing(balloon);
    piece.cell = Envelope;
    piece.origin = EnvelopeOrigin;
    piece.scale = 4 + balloonScaleOffset;
    draw(-11);
    piece.colour = Color::White * Alpha;
    // The flame keeps its size but follows the breathing envelope, up to 36 * 0.25 = 9 higher.
    piece.at.Y -= 36 * balloonScaleOffset;
    piece.cell = {13 * (flame / FlameTime), roar > 0 ? 206 : 186, 13, 20};
    piece.origin = {5, 57};
    piece.scale = 4;
    draw(-13);
    piece.at = standing(balloon);
    piece.cell = Basket;
    piece.origin = BasketOrigin;
    draw(-12);
    if (wizIn) drawPassenger(piece, {112, 156, 32, 20}, {16, 32}, draw);
    if (bardIn) drawPassenger(piece, {144, 156, 32, 20}, {16, 32}, draw);
    piece.effects = SpriteEffects::FlipHorizontally;
    for (int i = 0; i < int(pennants.size()); ++i) {
      // A pennant has a strip of four pictures of 14, so strips are 56 apart: pennant 2 in frame 1
      // is cut at 112 + 14 = 126.
      piece.cell = {56 * i + 14 * pennants[i].frame, 178, 14, 7};
      piece.origin = {43 - 4 * i, 44 - 9 * i};
      draw(-13);
    }
    piece.effects = Se;
    // Full white again, so that Alpha, which fades balloon, wizard and bard, doesn't touch her.
    piece.colour = Color::White;
    if (lilyIn) drawPassenger(piece, {16, 48, 32, 16}, {15, 28}, draw);
  }

  std::vector<Cover> covers() const override {
    if (balloonState != Parked) return {};
    // Must give the same scale and depth as Draw. The corner is the drawing point less the scaled
    // origin: at scale 4.25 the envelope starts 53 * 4.25 = 225.25 to the left.
    const float breathes = 4 + balloonScaleOffset, depth = Zdepth + Position.Z - 20;
    return {{.sheet = Sprite,
             .cell = Envelope,
             .corner = standing(balloon) - EnvelopeOrigin * breathes,
             .scale = {breathes, breathes},
             .depth = depth - 11},
            {.sheet = Sprite,
             .cell = Basket,
             .corner = standing(balloon) - BasketOrigin * 4,
             .depth = depth - 12}};
  }

  void Draw_Lights(SpriteBatch& batch) override {
    if (balloonState == None || roar <= 0) return;
    batch.Draw(Game1::masterTileset,
               {.at = standing(balloon) - Vector2{0, 176},
                .cell = {928, 656, 80, 80},
                .colour = Color{255, 170, 90} * (std::min(roar, 0.35f) * (flame / FlameTime % 2 ? 1 : 0.85f)),
                .origin = {40, 40},
                .scale = 3});
  }

 private:
  // The state doesn't tell up from down: Empty and Aboard serve for both. Only Parked turns on the
  // covers and the basket's obstacle.
  enum States { None, Empty, Parked, Aboard };     // Aboard: it carries somebody up, or her down
  static constexpr float High = 550, Gone = 1400;  // out of sight, even if she walks the same way
  static constexpr int FlameTime = 80;
  static constexpr Rectangle Envelope{1, 78, 108, 99}, Basket{112, 80, 92, 73};
  static constexpr Vector2 EnvelopeOrigin{53, 132}, BasketOrigin{46, 73};

  template <class Draw>
  static void drawPassenger(DrawCall& piece, Rectangle cell, Vector2 origin, Draw draw) {
    piece.cell = cell;
    piece.origin = origin;
    draw(-10);
  }

  // Not before it is well in the picture.
  void beFound() const {
    std::vector<std::string>& found = Game1::Globals->Teleporters_Found;
    const Vector2 camera = Game1::Camera->finalPosition;
    // The picture less 64 on every side. With a 1280 by 720 screen and the camera at (1000, 600),
    // it spans 424 to 1576 across and 304 to 896 down.
    const Rectangle view{toInt(camera.X) + 64 - Game1::ScreenWidth / 2,
                         toInt(camera.Y) + 64 - Game1::ScreenHeight / 2, Game1::ScreenWidth - 128,
                         Game1::ScreenHeight - 128};
    if (!view.Contains(toInt(Position.X), toInt(Position.Z)) ||
        std::find(found.begin(), found.end(), Game1::LevelName) != found.end())
      return;
    // Entered by level name, which also stops the ticker and horn from coming again on the next
    // Update.
    found.push_back(Game1::LevelName);
    Game1::Gui->AddGuiTicker(IngredientList::NewBalloon, 1);
    Game1::playSoundCue(cue::Horn);
  }

  // --- Up and down

  void comeDown(States state) {
    balloonState = state;
    // An earlier departure may have faded Alpha to 0, and the balloon would come down unseen.
    Alpha = 1;
    balloon = {toInt(Position.X), High, toInt(Position.Z)};
    balloonShadowScale = 8;
    balloonShadowAlpha = 0;
    // Early in the descent, so that things which move aside, such as the horse with its gallop of
    // one second, can be gone before crushes() strikes at 3 seconds.
    tweener.after(0.5f).then(this, [this] {
      for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) thing->makeRoom(Position);
    });
    tweener.tween(this, 3)
        .to(balloon.Y, 0)
        .to(balloonShadowScale, 4)
        .to(balloonShadowAlpha, 0.5f)
        .ease(Ease::SineInOut)
        .then(this, &BalloonStand::touchesDown);
  }
  void touchesDown() {
    Game1::playSoundCue(cue::AnchorDrops);
    traces::puffs(Position, 88, 2);
    shake(8, 0.98f);
    blowsAway();
    crushes();
  }
  void crushes() {
    // Reaches 80 to either side and 84 back from the stand: at (800, 600) it covers 720 to 880
    // across and 516 to 600 down.
    const Rectangle below{toInt(Position.X) - 80, toInt(Position.Z) - 84, 160, 84};
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->givesWay() && thing->GetRectangle().Intersects(below))
        thing->WeaponCollision(1, WeaponTypes::Bomb);
  }
  // Those who wait below for her.
  void blowsAway() {
    for (Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->DistanceTo(Position) < 350) enemy->UnavoidableDamage(Position, 0, 18);
  }

  // Moves the same fields as comeDown, so it must not start before the landing. The chains here
  // that bring her or fetch her wait at least 3.5 seconds against a descent of 3.
  void goUp(States state) {
    balloonState = state;
    roars();
    tweener.tween(this, 4)
        .to(balloon.Y, Gone)
        .to(balloonShadowScale, 8)
        .to(balloonShadowAlpha, -0.1f)
        .ease(Ease::SineInOut);
  }

  // --- It takes her along

  void roars() {
    Game1::playSoundCue(cue::LakeRises);
    roar = 2.5f;
  }
  void lilyJumps() {
    Player& player = *Game1::player;
    // Ends the walk begun in CallBalloon, so that the jump's velocity carries her.
    player.MoveToTarget = false;
    player.Velocity.Y = 6;
    player.Velocity.Z = -4;
    player.CurrentAnimation = Animations::Jump_Up;
    Game1::playSoundCue("hop_6");
    tweener.after(0.3f).then(this, &BalloonStand::lilyIsAboard);
  }
  void lilyIsAboard() {
    Player& player = *Game1::player;
    Game1::playSoundCue("land");
    balloonState = Parked;
    lilyIn = true;
    // From here the passenger picture stands in for her; lilyIn and these two flags have to change
    // together, as lilyHopsOut does in reverse.
    player.StopDrawing = player.StopUpdating = true;
    spawn<CampFire>(player.Position);
    tweener.after(0.7f).then(this, &BalloonStand::burns);
  }
  void burns() {
    Game1::playSoundCue(cue::Horn);
    tweener.after(1).then(this, &BalloonStand::takesLilyAway);
  }
  void takesLilyAway() {
    goUp(Aboard);
    tweener.after(0.5f).then(this, &BalloonStand::leavesLevel);
  }
  void leavesLevel() {
    Game1::FadeAlpha = 1;
    Game1::FadeOut = true;
  }

  // --- It brings her

  void lilyHopsOut() {
    Player& player = *Game1::player;
    lilyIn = false;
    player.StopDrawing = player.StopUpdating = false;
    player.Direction = player.FlipDirection = facing::Down;
    player.Position = {toInt(Position.X), 0, toInt(Position.Z) - 32};
    player.Velocity.Y = 2;
    player.FlippingAmount = 4;
    player.FlipBig = false;
    player.CurrentAnimation = Animations::Flip_Down;
    Game1::playSoundCue("hop_6");
    tweener.after(0.5f).then(this, &BalloonStand::leavesLily);
  }
  void leavesLily() {
    // Controls come back only now, half a second after the hop, when the balloon is about to rise.
    Game1::player->RemovePlayerControls = false;
    Game1::playSoundCue(cue::Horn);
    blowsAway();
    goUp(Empty);
    tweener.after(4).then(this, &BalloonStand::isGone);
  }
  void isGone() {
    // With None the balloon is no longer drawn, and a player facing up at the stand is offered the
    // teleport button again.
    balloonState = None;
    wizIn = false;
  }

  // --- The wizard and the bard

  void wizardBurns() {
    Game1::playSoundCue(cue::Horn);
    tweener.after(0.5f).then(this, &BalloonStand::takesWizardAway);
  }
  void takesWizardAway() {
    goUp(Aboard);
    fadeAway();
    tweener.after(3.9f).then(this, &BalloonStand::isGone);
  }
  void fadeAway() { tweener.tween(this, 0.5f, 3).to(Alpha, 0); }

  void bardHopsIn() { steps::CS_BardProtect::BardHopInBalloon(); }
  // Takes away the whole stand, whereas isGone leaves it ready for another call.
  void vanishes() { Alive = false; }

  struct Pennant {
    int frame, timer;
  };
  LevelObject* basket = nullptr;  // one walks round it while the wizard rests
  // Different frames and timers at the start keep the pennants from fluttering in step.
  std::array<Pennant, 3> pennants{{{2, 50}, {3, 10}, {1, 0}}};
  int balloonState = None;
  // Y is the height above the ground. Set by Init or comeDown, and not read for drawing while the
  // state is None.
  Vector3 balloon;
  float balloonShadowScale = 8, balloonShadowAlpha = -0.1f;
  float balloonScaleOffset = 0;  // the envelope breathes
  int flame = 0;                 // where it is in its flickering
  float roar = 0;                // how long it still shoots up
  bool lilyIn = false, wizIn = false, bardIn = false;
  bool hideStand = false;  // the balloon has been called to where no stand is
};

OBJECT_KIND(BalloonStand);

}  // namespace

OBJECT_STEP(BalloonStand, CallBalloon);
OBJECT_STEP(BalloonStand, GetOffBalloon);
OBJECT_STEP(BalloonStand, WizGoUp);
OBJECT_STEP(BalloonStand, CallBalloonForBard);
OBJECT_STEP(BalloonStand, BardLeave);
