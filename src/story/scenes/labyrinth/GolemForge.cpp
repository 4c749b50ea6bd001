/*
 * Keeps a golem's head and two hands alive while nothing happens, and lends a derived scene the
 * movements for working at the anvil. Update picks the head's animation, counts down to the next
 * breath and makes each hammer follow its hand. The flag works joins the two halves: it is raised
 * when the hands set out for the anvil and lowered a second after they are sent back, and in
 * between there is neither a new throw nor a breath from the countdown. A derived scene has to set
 * work before the first breath or blow, since both light up its position.
 */
#include "story/scenes/labyrinth/GolemForge.h"

#include <cmath>

#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/text/Dialoguer.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

GolemForge::GolemForge() {
  golem = puppet("golemHead", {centerX, Floor, 246});
  golem->play("idle");
  right = placeHand(1);
  left = placeHand(-1);
  puppet("anvil", {708, Floor, 466})->play("idle");
  Puppet* shadow = puppet("golemHeadShadow", {centerX, Floor, 350});
  shadow->play("idle");
  shadow->Alpha = 0.5f;
  shadow->Zdepth = -111;
  tweener.tween(golem, 4.5f).to(golem->myY, 5).reflect().forever();
  breath = puppet("golemBreath", {centerX, 0, 0});
  breath->play("hide");
  breath->Zdepth = 150;  // before the anvil
  // Both timers have the same period and differ by one second in their delay, so the hands throw
  // in turn and never drift together.
  tweener.after(6, 2).forever().then(this, [this] { toss(right); });
  tweener.after(6, 3).forever().then(this, [this] { toss(left); });
}

void GolemForge::Update(GameTime time) {
  const std::string_view now = golem->CurrentAnimation, next = mood();
  // mood() doesn't return "talk" or "blow", so without these two exceptions the next frame would
  // cut them short. A breath falls back to "idle" by itself, and then the mood takes over again.
  if (now != next && now != "talk" && now != "blow") golem->play(next);
  // The head's height is turned into depth, because the breath itself stays at height 0. With the
  // head at z 246, a height of -26 gives 338 and a height of 5 gives 307, so the breath rises with
  // the mouth.
  breath->setPosition({centerX, 0, golem->myZ - golem->myY + 66});  // out of his mouth
  const bool isBusy = works || isBeforeHim() || !Game1::Dialoger->DLines.empty();
  // Anything that keeps him busy sets the wait back to 2, so he needs two quiet seconds
  // afterwards, however little was left before.
  untilBreath = isBusy ? 2 : untilBreath - time.seconds;
  if (untilBreath <= 0) blow();
  CutScene::Update(time);
  // Placed after the base update, so that the hammers follow whatever it has moved in this frame.
  // The list holds copies of the hands, which is enough here because their puppets are pointers.
  for (const Hand& hand : {left, right}) {
    hand.hammer->setPosition(hand.hand->getPosition() + Vector3{28 * hand.side, hand.flight, 0});
    hand.hammer->Zdepth = hand.hand->Zdepth + 1;
  }
}

// He looks at whoever speaks, or else at her.
std::string_view GolemForge::mood() const {
  if (!Game1::Dialoger->DLines.empty()) {
    const DialogueLine& line = Game1::Dialoger->DLines.front();
    if (line.englishName == "Golem") return line.questions.empty() ? "speak" : "think";
    // While he works, other speakers don't turn his head, and the choice falls through to "work".
    if (!works) return line.englishName == "King" ? "lookEast" : "lookWest";
  }
  if (works) return "work";
  const Player& player = *Game1::player;
  if (player.StopDrawing) return "idle";
  const float aside = player.Position.X - centerX;
  // With the centre at 704 he looks west below 600 plus 8, that is 608, and east above 800.
  // Exactly 608 or 800 still counts as down.
  return aside < -96 ? "lookWest" : aside > 96 ? "lookEast" : "lookDown";
}

// Where his fire would burn her.
bool GolemForge::isBeforeHim() {
  const Vector3 her = Game1::player->Position;
  return std::abs(her.X - centerX) < 128 && her.Z < 440;
}

void GolemForge::blow() {
  untilBreath = 6;
  golem->play("blow", "idle");
  tweener.after(0.45f).then(this, [this] {
    // Asked again after the delay, since in 0.45 s she may have stepped before him or another
    // animation may have begun. Then the fire is left out, and the countdown runs on from 6.
    if (golem->CurrentAnimation != "blow" || isBeforeHim()) return;
    breath->play("blow", "hide");
    orbsAtWork();
  });
}

GolemForge::Hand GolemForge::placeHand(float side) {
  const Hand made{puppet("hammerHand", {centerX + side * 156, Floor, 390}),
                  puppet("hammerHandShadow", {centerX + side * 212, Floor, 458}), puppet("tossedHammer", {}),
                  side};
  made.play("idle");
  made.hammer->play("hide");
  made.shadow->play("idle");
  made.shadow->Alpha = 0.5f;
  bob(*made.hand);
  return made;
}

void GolemForge::Hand::play(const std::string& pose) const {
  // Side 1 is the hand at the larger x, and it uses the animations that end in "Left": "dip"
  // becomes "dipLeft" and then rests in "idleLeft".
  const std::string turned = side > 0 ? "Left" : "";
  hand->play(pose + turned, "idle" + turned);
  hand->Timer = 0;
}

void GolemForge::toss(Hand& hand) {
  // Only the start of a throw is checked. One that is already under way when work begins runs to
  // its end, with the hammer still following its hand.
  if (works) return;
  hand.play("dip");
  tweener.after(0.15f).then(this, [this, &hand] { letsGo(hand); });
}

void GolemForge::letsGo(Hand& hand) {
  hand.play("open");
  hand.hammer->play(hand.side > 0 ? "turnLeft" : "turn");
  hand.hammer->Timer = 0;
  // Up to 120 in 0.35 s and back again by the reflected repeat, so flight is 0 once more at the
  // end. The tween writes into the hand itself, so it must be given the member left or right and
  // not a copy.
  tweener.tween(hand.hammer, 0.35f)
      .to(hand.flight, 120)
      .ease(Ease::SineOut)
      .repeat(1)
      .reflect()
      .then(this, [&hand] {
        hand.hammer->play("hide");
        hand.play("dip");
      });
}

void GolemForge::bob(Puppet& hand) { tweener.tween(&hand, 4.2f).to(hand.myY, 8).reflect().forever(); }

Puppet* GolemForge::placeWork(std::string_view actor, Vector3 at) {
  Puppet* made = puppet(actor, at);
  made->play("hide");
  made->Zdepth = 53;
  return made;
}

void GolemForge::moveHandsToAnvil(Action then) {
  works = true;
  moveHands(82, 0, 334, {146, 410}, then);
}

void GolemForge::moveHandsBack(Action then) {
  // These numbers repeat the places that placeHand gives to hands and shadows. Change them
  // together, or the hands will come to rest somewhere else.
  moveHands(156, Floor, 390, {212, 458}, then);
  tweener.after(1).then(this, [this] {
    works = false;
    blow();  // cools what he has made
    bob(*left.hand);
    bob(*right.hand);
  });
}

void GolemForge::moveHands(float aside, float height, float z, Vector2 shadow, Action then) {
  for (const Hand& hand : {right, left}) {
    hand.hand->Zdepth = 10000;  // before all else
    // Ends the endless bobbing, which would pull at the same height. It has to come before the new
    // tween, and moveHandsBack starts the bobbing again.
    tweener.cancel(hand.hand);
    tweener.tween(hand.hand, 1)
        .to(hand.hand->myX, centerX + hand.side * aside)
        .to(hand.hand->myY, height)
        .to(hand.hand->myZ, z);
    tweener.tween(hand.shadow, 1)
        .to(hand.shadow->myX, centerX + hand.side * shadow.X)
        .to(hand.shadow->myZ, shadow.Y);
  }
  tweener.after(1).then(then);
}

void GolemForge::strikeAnvil() {
  strike(left);
  tweener.after(1).then(this, [this] { strike(right); });
}

void GolemForge::strike(Hand& hand) {
  hand.play("strike");
  Game1::playSoundCue(cue::AirRush);
  // The shake, the crash and the sparks wait 0.1 s, until the hand has come down.
  tweener.after(0.1f).then(this, [this] {
    Game1::Camera->Shake(12, 0.95f);
    Game1::playSoundCue(cue::BoulderBreaks);
    orbsAtWork();
    sparksAtWork();
  });
}

void GolemForge::orbsAtWork() const {
  for (float delay : {0.f, 0.13f, 0.26f}) Game1::makeLightOrb(work->getPosition(), 20, 0.5f, delay, 0);
}

void GolemForge::sparksAtWork() const {
  // 300 up and 300 forward cancel out on the screen, so the sparks appear at the work but are
  // sorted far in front of it.
  Game1::makeParticleExplosion(work->getPosition() + Vector3{0, 300, 300}, Color::White, 25, 20, 0.5f);
}
