/*
 * Turns a press of A near things into an action. offerActions and the things themselves raise
 * prompts, and in the next update useButtons lets takeAction serve one of them in a fixed order
 * before items and sword get their turn. killInteractButton marks a press as spent, so that it
 * doesn't set off a second action. Things ask through uses and pressesUse, which share canUse's
 * test of her state with the lifting and dragging here.
 */
#include <algorithm>
#include <utility>

#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/things/DragableGeneric.h"
#include "core/things/PickUpableGeneric.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/PauseScreen.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// What the A button means near things, and when it is left to the sword.
namespace actions {

// Across the edge of her box on the side that she faces.
Rectangle strip(const Player& raze, bool widerDown) {
  // The strip starts 4 outside the edge and is 8 deep, so it lies half inside her box and half
  // outside.
  Rectangle box = raze.GetRectangle();
  switch (raze.Direction) {
    case facing::Up:
      return {box.X + 8, box.Y - 4, box.Width - 16, 8};
    case facing::Right:
      return {box.Right() - 4, box.Y, 8, box.Height};
    case facing::Left:
      return {box.X - 4, box.Y, 8, box.Height};
    default:
      // With a box 32 wide, dragging gets a strip of 28 and lifting one of 16.
      return {box.X + 8, box.Bottom() - 4, box.Width - (widerDown ? 4 : 16), 8};
  }
}

// At her sides whatever stops her, else a small patch before the middle.
Rectangle probe(const Player& raze) {
  // Relies on left and right having even facing values; the code below knows only up and down.
  if (raze.Direction % 2 == 0) return strip(raze, false);
  const Rectangle box = raze.GetRectangle();
  return {toInt(raze.Position.X) - 4, raze.Direction == facing::Up ? box.Y - 4 : box.Bottom(), 8, 4};
}

}  // namespace actions

// Leaves ShowDialogButtonNum alone, so offerActions can raise the dialogue prompt again for as
// many updates as that count has left.
void Player::clearPrompts() {
  ShowDialogButton = ShowOpenButton = ShowReadButton = ShowTeleportButton = ShowPetButton = false;
  ShowBrewButton = ShowPortalButton = ShowCartJump = ShowDragButton = ShowPickUpButton = false;
  ShowPickCropButton = ShowMountButton = false;
}

// Things offer most actions themselves when she touches them; lifting and dragging are offered here. An offer
// is taken up in the next update.
void Player::offerActions() {
  Rectangle before = actions::probe(*this);
  const bool isAble = canHandle();
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (dynamic_cast<PickUpableGeneric*>(thing)) {
      if (isAble && thing->Position.Y < 24 && thing->GetRectangle().Intersects(before))
        ShowPickUpButton = true;
    } else if (auto* block = dynamic_cast<DragableGeneric*>(thing)) {
      // While she drags, canHandle is false because isBusy counts dragging, so DraggingObject is
      // asked too and keeps the prompt up.
      if ((isAble || DraggingObject) && block->Draggable && !block->Locked &&
          block->GetRectangle().Intersects(before))
        ShowDragButton = true;
    }
  }
  if (DraggingObject) {
    Rectangle near = GetRectangle();
    // Allows a gap of up to 4 on each side before the block slips from her hands. DraggedObject
    // must be set whenever DraggingObject is.
    near = {near.X - 4, near.Y - 4, near.Width + 8, near.Height + 8};
    if (!DraggedObject->GetRectangle().Intersects(near)) letGoOfBlock();
  }
  if (ShowDialogButtonNum > 0) {
    --ShowDialogButtonNum;
    ShowDialogButton = true;
  }
  if (PickedUpObject || HoldDownSwordTimer > 100) SlowPlayer = true;
}

void Player::useButtons(GameTime time) {
  if (RemovePlayerControls || MoveToTarget) {
    // Drops a long hold of the sword, so that it isn't carried over to when she has control again.
    if (HoldDownSwordTimer > 100) HoldDownSwordTimer = 0;
    lowerArms();
    return;
  }
  if (Health <= 0) return;
  // A press that takeAction uses up reaches neither her items nor her sword in this update.
  if (!Input::A_Button_Pressed() || !takeAction()) {
    if (CurrentAnimation == Animations::RoundHouse)
      finishSpin();
    else
      useItems(time);
    if (!PickedUpObject) useSword(time);  // no stroke with the bomb that she has just lit
  }
}

// True if the press of A is used up.
bool Player::takeAction() {
  if (ShowPickUpButton)
    lift();
  else if (ShowDragButton)
    grab();
  else if (ShowPickCropButton)
    return true;
  else if (ShowBrewButton) {
    killInteractButton = true;
    Game1::Alchemyer->OpenMe(AlchemyStation::MenuStates::Alchemy);
  } else if (ShowMountButton)
    mount();
  else if (killInteractButton)
    return false;
  else if (ShowTeleportButton)
    openTravelMap();
  else if (ShowPortalButton)
    enterPortal();
  // Whoever has offered these acts on the press by itself.
  else
    return ShowDialogButton || ShowOpenButton || ShowReadButton || ShowPetButton || ShowCartJump;
  return true;
}

void Player::lift() {
  killInteractButton = true;
  TorchOut = 0;
  // Wider than the patch that raised the prompt when she faces up or down. The first load in the
  // level's list that touches it is taken, and without one nothing changes, though the press is
  // still used up.
  Rectangle hands = actions::strip(*this, false);
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    auto* load = dynamic_cast<PickUpableGeneric*>(thing);
    if (!load || !load->GetRectangle().Intersects(hands)) continue;
    CurrentAnimation = towards(Animations::PickUp_Down, Direction);
    Frame = Timer = 0;
    // Both direction and position are locked while she lifts; grab locks only the direction, since
    // she has to walk with the block.
    LockDirection = LockPosition = SlowPlayer = PickedUpObject = true;
    PuttingDown = false;
    PickedObject = load;
    load->Collidable = false;
    load->PickedUp = true;
    Game1::playSoundCue("pickUp");
    Game1::ControllerShaker->Shake(0.4f, 1000, 0.02f);
    return;
  }
}

void Player::grab() {
  killInteractButton = true;
  TorchOut = 0;
  // Takes the first draggable block that touches the strip; the rest of the list isn't looked at.
  Rectangle hands = actions::strip(*this, true);
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    auto* block = dynamic_cast<DragableGeneric*>(thing);
    if (!block || !block->Draggable || !block->GetRectangle().Intersects(hands)) continue;
    Game1::playSoundCue("foot_snow");
    dragPose(Direction);
    Frame = Timer = 0;
    LockDirection = SlowPlayer = DraggingObject = true;
    DraggedObject = block;
    block->Dragging = true;
    return;
  }
}

void Player::openTravelMap() {
  killInteractButton = true;
  Game1::Pauser->openTravelMap(false);
  const auto& stands = Game1::Globals->Teleporters_Found;
  const auto here = std::find(stands.begin(), stands.end(), Game1::CurrentLevel->Name);
  // Preselects the teleporter of this level. If it isn't among those found, the selection stays as
  // it was.
  if (here != stands.end()) Game1::Pauser->Teleport_Selection = int(here - stands.begin());
}

// The one at an entrance works once she has been near another.
std::string_view Player::portalFrom(std::string_view level) {
  enum { Unknown = 1, Halfway, AtTheBoss };
  const Globaler& story = *Game1::Globals;
  const int temple = story.Portal_Temple, mansion = story.Portal_Mansion;
  if (level == "temple-1.tmx" && temple != Unknown) return "temple-8.tmx";
  if (level == "temple-8.tmx") return temple < AtTheBoss ? "temple-1.tmx" : "temple-19.tmx";
  if (level == "temple-19.tmx") return "temple-1.tmx";
  if (level == "mansion-1.tmx" && mansion != Unknown) return "mansion-9.tmx";
  if (level == "mansion-9.tmx") return mansion < AtTheBoss ? "mansion-1.tmx" : "mansion-24.tmx";
  if (level == "mansion-24.tmx") return "mansion-1.tmx";
  if (level == "overworld-16x16.tmx" && story.Portal_Castle != Unknown &&
      story.MainQuestObjective != Globaler::over)
    return "castle-16.tmx";
  if (level == "castle-16.tmx") return "overworld-16x16.tmx";
  return {};
}

void Player::enterPortal() {
  // The name isn't tested here, so the prompt must be raised only where portalFrom has an answer.
  Game1::setDestination(portalFrom(Game1::LevelName), doorNumber::Portal, doorType::Travel);
  Frame = Timer = 0;
  turn(facing::Down);
  TeleportOut = true;
  FakeTeleport = false;
  CurrentAnimation = Animations::Teleport;
  // Position is read when the delay is over, not when she steps in.
  tweener.after(1.25f).then(this, [this] { Game1::makeLightOrb(Position, 20, 0.5f, 0, 4); });
}

bool Player::isBusy() const {
  using enum Animations;
  constexpr Animations Pursuits[] = {Fishing, DrinkPotion, Shoveling, Guitar, Accordian, Teleporting};
  return PickedUpObject || DraggingObject ||
         std::ranges::find(Pursuits, CurrentAnimation) != std::end(Pursuits);
}

bool Player::canUse(bool evenAsGhost) const {
  // The timers count as run out below 1. Ghosts are turned away unless the caller asks for them.
  return Health > 0 && !isBusy() && DashTimer < 1 && stoneTimer < 1 &&
         CurrentAnimation != Animations::Electrocute && (evenAsGhost || ghostTimer < 1);
}

bool Player::pressesUse(bool evenAsGhost) const {
  return Input::A_Button_Pressed() && canUse(evenAsGhost) && !killInteractButton && !RemovePlayerControls &&
         noDialogBuffer < 1 && !Dialoguer::somebodySpeaks();
}

bool Player::uses(bool& prompt, bool evenAsGhost) {
  // Shows the prompt even when a press wouldn't count yet, for instance during dialogue. It only
  // ever raises the flag; clearPrompts lowers it.
  if (canUse(evenAsGhost)) prompt = true;
  return pressesUse(evenAsGhost);
}

bool Player::canHandle() const {
  return canUse() && !isSwim(CurrentAnimation) && CurrentAnimation != Animations::Climbing;
}
