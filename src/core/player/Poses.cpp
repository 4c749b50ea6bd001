/*
 * Plays the poses that stop her in place: showing a find, using an item, being shocked and the
 * overhead slam. holdPose picks one by CurrentAnimation, and each steps on when frameIsOver says
 * its time has run out. A find ends by going idle and only then passing giveNewItemDescription
 * through tellOfFind to describe, which queues dialogue, starts a boss's closing steps or does
 * nothing. One-time lines depend on flags in Game1::Globals that are cleared as they are read. The
 * slam strikes enemies and level objects around a point ahead of her.
 */
#include <utility>

#include "core/effects/Bursts.h"
#include "core/player/Player.h"
#include "core/player/Sword.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/text/Post.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// What holds her for a moment: a find, a shock, the slam of her sword.
namespace poses {

// showFind takes one off these, so frames 0 to 4 wait 80 each and frame 5, the raised find, waits
// 1500.
constexpr int RaiseTime = 81, Raised = 5, ShowTime = 1501;
constexpr int UseTime = 301, ShockTime = 30, SlamTime = 71;
// Second argument of AddLine. tell switches from Grandpa to Below when she stands high in the
// view.
constexpr int Grandpa = 12, Below = 6, Zavud = 1;

// At the upper edge of a level his bubble would hide her and her find.
void tell(std::string_view line, std::string_view event = {}) {
  // Smaller Z is further up. With the camera's finalPosition.Y at 500, she counts as high up once
  // her Z is under 420.
  const bool isHighUp = Game1::player->Position.Z < Game1::Camera->finalPosition.Y - 80;
  Game1::Narrator->AddLine(line, isHighUp ? Below : Grandpa, event);
}

// True for the first of its kind in a game.
bool isFirst(bool& flag) {
  // A set flag means it has not happened yet. Asking uses it up, so call this only where the line
  // is really about to be told.
  bool first = flag;
  flag = false;
  return first;
}

// hasOther is the found flag of the other colour. The event goes with the second line, and only
// the green gem has one.
void tellOfGem(bool green, bool hasOther) {
  std::string_view event = green ? "opendoors" : "";
  if (hasOther) {
    tell(green ? "Grandpa: <B>Raze held the green gem in her hands as it stared back at her."
               : "Grandpa: <B>Raze held the blue gem in her hands as it stared back at her.");
    tell("Grandpa: Now she could proceed through the skull door.", event);
  } else {
    tell(green ? "Grandpa: The green gem sparkled in the torchlight. It was fashioned in the shape of a "
                 "lidless eye."
               : "Grandpa: The blue gem sparkled in the torchlight. It was fashioned in the shape of a "
                 "lidless eye.");
    tell("Grandpa: Perhaps it fits into the skull door's empty eye socket.", event);
  }
}

}  // namespace poses

// Returns true while a pose has hold of her, including the call in which that pose ends and sets
// Idle.
bool Player::holdPose(GameTime time) {
  switch (CurrentAnimation) {
    case Animations::GetItem:
      showFind(time);
      return true;
    case Animations::UseItem:
      Velocity = {};
      if (frameIsOver(time.ms, poses::UseTime - 1)) {
        Frame = 0;
        CurrentAnimation = Animations::Idle;
      }
      return true;
    case Animations::Electrocute:
      beShocked(time);
      return true;
    case Animations::OverHeadSlash:
      slam(time);
      return true;
    default:
      return false;
  }
}

void Player::showFind(GameTime time) {
  using namespace poses;
  Velocity = DamageVelocity = {};
  // Renewed on each call, so it still stands at 600 when the pose ends.
  noDialogBuffer = 600;
  if (!frameIsOver(time.ms, (Frame < Raised ? RaiseTime : ShowTime) - 1)) return;
  if (Frame < Raised) {
    // Frame is raised first, so both checks look at the frame just entered, and each fires once
    // per find.
    if (++Frame == 2) Game1::playSoundCue("newWeapon");
    // Works only because giveNewItemDescription keeps its value until tellOfFind clears it at the
    // end of the pose.
    if (Frame == 4 && giveNewItemDescription == int(ItemList::HeartQ_1)) RefillHearts = 10;
    return;
  }
  // The pose is closed before the find is told, because describe may turn her or start boss steps,
  // and resetting afterwards would undo that.
  CurrentAnimation = Animations::Idle;
  Frame = 0;
  turn(Direction);
  tellOfFind();
}

void Player::tellOfFind() {
  // Cleared as it is read, so a find is told once and a value set while telling it is not wiped.
  const int find = std::exchange(giveNewItemDescription, 0);
  // Compared first because this value stands for a parcel, not an ItemList entry. Zero means there
  // is nothing to tell.
  if (find == post::ReturnedParcel)
    post::handOut(22);
  else if (find > 0)
    describe(ItemList(find));
}

// What grandfather says about it.
void Player::describe(ItemList item) {
  using namespace poses;
  Globaler& story = *Game1::Globals;
  switch (item) {
    case ItemList::Bow:
      if (!BowUpgrade)
        tell(
            "Grandpa: A strong <R>Bow, mighty and true! <B>Raze was now a threat to her enemies even at long "
            "distances!");
      break;
    case ItemList::Bombs:
      if (BombUpgrade) break;
      Game1::Narrator->AddLine("Zavud: Whoa, really?! Bombs?! Cool!", Zavud);
      tell("Grandpa: Oh ho! Indeed! The bombs would allow <B>Raze to blow up rocks in her path!",
           "updateMap");
      break;
    case ItemList::RexTeleporter:
      tell("Grandpa: This machine of advanced science would let <B>Raze teleport back to a beacon.");
      break;
    case ItemList::Jar_BubbleShield:
      if (isFirst(story.First_JarShield))
        tell(
            "Grandpa: <B>Raze found a <B>Bubble <B>Shield potion! This potion makes Raze invulnerable for a "
            "while!");
      break;
    case ItemList::Jar_Ghost:
      if (!isFirst(story.First_GhostPotion)) break;
      tell(
          "Grandpa: <B>Raze had successfully brewed the <C>Ghoul-ixir and could now visit the spirit realm.");
      tell("Grandpa: But its effects would only last for a short while.");
      // The warning is added only if screen 24, 17 is among those she has found.
      for (Point screen : story.FoundOW) {
        if (screen == Point{24, 17})
          tell("Grandpa: Best not to drink it until she's outside of <P>Monsterton.");
      }
      break;
    case ItemList::GrappleHook:
      tell("Grandpa: With this <R>Yo-Yo, <B>Raze could cross dangerous pits with ease!");
      break;
    case ItemList::HeartQ_1:
      // The first piece gets the explanation, whatever completedHeart says. Later pieces stay
      // silent unless completedHeart is set.
      if (isFirst(story.First_Heart))
        tell(
            "Grandpa: Ah! A sacred heart piece. If <B>Raze finds three more of these, she'll become even "
            "stronger!");
      else if (completedHeart)
        tell("Grandpa: <B>Raze just found her fourth heart piece and became even stronger!.",
             "firstNewHeart");
      break;
    case ItemList::HeartQ_4:
      // The Old King stands before her.
      if (completedHeart)
        Game1::Narrator->AddLine("Grandpa: With a full heart, <B>Raze was now even stronger!", Below,
                                 "firstNewHeart");
      break;
    case ItemList::Crystal:
      if (isFirst(story.First_Crystal))
        tell(
            "Grandpa: If <B>Raze finds three more pieces of these special crystals, she'll have more "
            "energy!");
      break;
    case ItemList::Honeycomb:
      if (isFirst(story.First_Honeycomb))
        tell(
            story.QueenBee_State != 0
                ? "Grandpa: Ah! One of the Queen Bee's golden <H>Honeycombs!"
                : "Grandpa: And then, the knight pulled a golden <H>Honeycomb out! I bet some bees would bee "
                  "interested!");
      break;
    case ItemList::CanyonBone:
      if (isFirst(story.First_CanyonBone))
        tell(story.Archaeologist_State != 0
                 ? "Grandpa: There, in the dusty canyon sands lay one of the ancient <R>Bones the "
                   "archeologist "
                   "sought."
                 : "Grandpa: There, in the dusty canyon sands lay an ancient <R>Bone.");
      break;
    case ItemList::Shovel:
      tell(
          "Grandpa: The archeologist handed over his most prized possession. A beautifully handcrafted "
          "<R>Shovel!");
      break;
    case ItemList::KeyPiece1:
      // Key pieces queue no line here; the boss's own steps take over. This turn holds because
      // showFind has already done its own.
      turn(facing::Down);
      steps::CS_OctopusBoss::achoo();
      break;
    case ItemList::KeyPiece2:
      steps::CS_GenieBoss::postFight();
      break;
    case ItemList::KeyPiece3:
      steps::CS_BossScientist::postFight();
      break;
    case ItemList::GreenGem:
      tellOfGem(true, story.foundBlueGem);
      break;
    case ItemList::BlueGem:
      tellOfGem(false, story.foundGreenGem);
      break;
    case ItemList::Flippers:
      tell("Grandpa: With her new <R>Floaties in hand, <B>Raze leaped into the water.");
      break;
    case ItemList::MirrorShield:
      Game1::SaveStuff();
      tell("Grandpa: The knight winked at her reflection in the golden shield and fastened it to her back.");
      break;
    case ItemList::KingSword:
      // Bypasses tell, so the place does not depend on where she stands: the two Grandpa lines go
      // Below, the other three pass -1.
      for (std::string_view line :
           {"Grandpa: For her strength and unwavering spirit, the <B>King's <B>Sword deemed <B>Raze worthy "
            "of "
            "companionship.",
            "Raze: Hooray!", "Zavud: Niiiiice!",
            "Grandpa: <B>Raze had never felt such power from a weapon before. Evil better beware, oh ho ho!",
            "Zavud: Yeah, bad guys! Prepare to be chopped to bits... royal style!"})
        Game1::Narrator->AddLine(line, line.starts_with("Grandpa") ? Below : -1);  // clear of the sword
      break;
    case ItemList::CombatScroll:
      if (isFirst(story.First_CombatScroll))
        tell(
            story.RaveRevi_Darav != 0
                ? "Grandpa: <B>Raze had found the first <R>Combat <R>Scroll! Return it to <G>Dojo <G>Vodu to "
                  "have it deciphered!"
                : "Grandpa: <B>Raze found a <R>Combat <R>Scroll! If she finds someone to decipher it, she "
                  "will "
                  "learn a new move!");
      break;
    default:
      break;
  }
}

void Player::beShocked(GameTime time) {
  Velocity = DamageVelocity = {};
  // Tested before the countdown, so the shock ends one call after the timer drops below 1. With 20
  // left and steps of 16 it goes to 4, then -12, and the next call frees her.
  if (ElectrocuteTimer < 1) {
    ClearPlayer();
    // Set after ClearPlayer so that nothing reset there can undo it. On horseback, rein ignores
    // steering until this falls below 300.
    DamageTimer = 800;
    return;
  }
  ElectrocuteTimer -= time.ms;
  if (frameIsOver(time.ms, poses::ShockTime)) Frame = Game1::Next(2);
}

void Player::slam(GameTime time) {
  if (!frameIsOver(time.ms, poses::SlamTime - 1)) return;
  // from is the frame being left. Leaving 0 launches her, leaving 3 lands the blow, and leaving 6
  // makes Frame 7, which ends the pose.
  int from = Frame++;
  if (from == 0) Velocity.Y = 7;
  if (from == 3) hitTheGround();
  if (Frame > 6) ClearPlayer();
}

void Player::hitTheGround() {
  if (Position.Y > 2) Position.Y = 0;
  Velocity = DamageVelocity = {};
  Game1::playSoundCue(cue::HeavyImpact);
  Game1::ControllerShaker->Shake(0.8f, 1000, 0.03f);
  // Ordered up, right, down, left, so Direction must lie between 1 and 4. Facing right, 2 picks
  // the second entry: 64 to the right and 8 up.
  constexpr Vector3 ahead[] = {{-16, 0, -64}, {64, 0, -8}, {16, 0, 48}, {-64, 0, -8}};
  Vector3 point = Position + ahead[Direction - 1];
  int x = toInt(point.X), z = toInt(point.Z);
  auto lies = [](Vector3 at, Rectangle area) { return area.Contains(toInt(at.X), toInt(at.Z)); };
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    // A box of 184 by 174 centred on the point of impact. Only the enemy's Position has to lie in
    // it, not its whole body.
    if (!lies(enemy->Position, {x - 92, z - 87, 184, 174})) continue;
    Game1::makeParticleExplosion(enemy->Position, Color::White, 5, 2, 0.3f);
    enemy->UnavoidableDamage(point, 5, 10);
  }
  for (float delay : {0.f, 0.1f, 0.2f}) spawn<Shockwave>(point, delay, 8, 0);
  Game1::Camera->Shake(20, 0.95f);
  // Begins the stroke before the loop below stamps its number on what it hits.
  newStroke();
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    // These two kinds ignore the slam. For the rest the box is 200 square, a little larger than
    // for enemies, and sword::isMeant has the last word.
    if (thing->is("SwitchHit") || thing->is("RopeLadder") ||
        !lies(thing->Position, {x - 100, z - 100, 200, 200}) || !sword::isMeant(*this, *thing))
      continue;
    // Stamped before the collision, so the object already carries this stroke's number when it
    // reacts.
    thing->LastHitNumber = SwordSwipeNumberObj;
    thing->WeaponCollision(5, WeaponTypes::Sword);
  }
}
