/*
 * Plays the game through its buttons and keeps the clock. The game moves on only in tick, which
 * counts the update, runs the hook given to takeUp and throws Anew when the level changes or a
 * fall begins, so a deed that waits can be cut off there. Calls such as press, stepTo and equip
 * come down to lean and tick. watch gets her through speech, menus and scenes until isFree holds.
 * takeUp must come first, since tick uses the game and the hook unchecked.
 */
#include "tale/Hands.h"

#include "core/player/Songs.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/MenuSettings.h"
#include "core/ui/PauseScreen.h"
#include "core/ui/TradePopup.h"
#include "core/world/CameraController.h"
#include "framework/Input.h"

namespace tale {

namespace hands {

Play* game;
// afterEachUpdate must be callable, while an empty afterEachPage just means that pages aren't
// read.
std::function<void()> afterEachUpdate, afterEachPage;
long updates;
std::vector<std::string> notes;
// A fixed seed, so that a run can be repeated with the same rolls.
Random chance(1);
std::optional<Globaler::Songs> lesson;

bool isFalling() {
  const Animations doing = raze().CurrentAnimation;
  return doing == Animations::Fall || doing == Animations::Drowning || raze().ResettingAfterPuzzleFail != 0;
}

void turnToPage(int page) {
  for (int i = 0; i < 8 && !Game1::Pauser->OnlySettings && Game1::Pauser->MenuOptionInt != page; ++i)
    press(Pad::RightBumper);
}

void readPage() {
  const std::string line = spokenLine();
  // A line of 50 letters gets 160 updates. If it still stands unchanged after that, it counts as a
  // whole page.
  const int typing = 60 + 2 * int(line.size());
  if (!waitUntil([&] { return spokenLine() != line; }, typing)) afterEachPage();
}

}  // namespace hands

void takeUp(Play& game, std::function<void()> afterEachUpdate) {
  hands::game = &game;
  hands::afterEachUpdate = std::move(afterEachUpdate);
}

void readAll(std::function<void()> afterEachPage) { hands::afterEachPage = std::move(afterEachPage); }

long now() { return hands::updates; }

void note(const std::string& what) {
  const Point cell = cellOf(feet());
  hands::notes.push_back("[" + std::to_string(now()) + "] " + here() + " " + std::to_string(cell.X) + "," +
                         std::to_string(cell.Y) + ": " + what);
}

const std::vector<std::string>& notes() { return hands::notes; }

int dice(int sides) { return hands::chance.Next(sides); }

void tick(int updates) {
  while (updates-- > 0) {
    const Level* before = Game1::CurrentLevel;
    // A fall that had begun before this update doesn't throw again, so she can wait until it is
    // over.
    const bool fell = hands::isFalling();
    hands::game->wait(1);
    ++hands::updates;
    hands::afterEachUpdate();
    if (Game1::CurrentLevel != before) note("comes in");
    if (!fell && hands::isFalling()) note("falls");
    if (Game1::CurrentLevel != before || (!fell && hands::isFalling())) throw Anew{};
  }
}

bool waitUntil(const std::function<bool()>& isSo, int updates) {
  for (; updates > 0 && !isSo(); --updates) tick();
  return isSo();
}

void lean(Pad::Button button, bool on) {
  if (on && !Pad::isHeld(button)) Pad::press(button);
  if (!on && Pad::isHeld(button)) Pad::release(button);
}

void hold(Pad::Button button, int updates) {
  lean(button, true);
  tick(updates);
  lean(button, false);
  // One more update with the button up, or two presses in a row would look like one long one.
  tick();
}

void press(Pad::Button button) { hold(button, 1); }

void letGo() {
  for (int button = 0; button < Pad::Count; ++button) lean(Pad::Button(button), false);
}

// Facings run from 1 to 4, so 0 must not come here.
Pad::Button buttonFor(int facing) { return std::array{Up, Right, Down, Left}[facing - 1]; }

void steer(Vector2 to, float slack) {
  const Vector2 way = to - feet();
  lean(Left, way.X < -slack);
  lean(Right, way.X > slack);
  lean(Up, way.Y < -slack);
  lean(Down, way.Y > slack);
}

// She glides on by the square of her speed.
void steerToRest(Vector2 at) {
  const Vector3 speed = raze().Velocity;
  // At a speed of 5 she would glide 25 further, so she lets go 25 before the place.
  steer(at - Vector2{speed.X * std::abs(speed.X), speed.Z * std::abs(speed.Z)});
}

// Steering to where she is lets go of the four directions and leaves A and B as they are.
void stop() { steer(feet()); }

bool stepTo(Vector2 place, int updates) {
  const auto isThere = [&] {
    const Vector2 way = place - feet();
    const Vector3 speed = raze().Velocity;
    return std::abs(way.X) <= 4 && std::abs(way.Y) <= 4 && std::abs(speed.X) + std::abs(speed.Z) <= 1;
  };
  for (; updates > 0 && !isThere() && isFree(); --updates) {
    steerToRest(place);
    tick();
  }
  stop();
  // More lenient than isThere, as time may have run out or something taken hold of her just short
  // of it.
  return distanceTo(place) < 12;
}

void turn(int facing) {
  stop();
  for (int tries = 0; tries < 20 && raze().Direction != facing; ++tries) press(buttonFor(facing));
}

void face(Vector2 place) { turn(facingOf(place - feet())); }

bool isPlaying() { return Game1::currentState == &GameState_Playing::GetInstance(); }

bool isFree() {
  const Player& her = raze();
  const Animations doing = her.CurrentAnimation;
  const bool isHeld = her.RemovePlayerControls || her.StopUpdating || her.EnteringDoor || her.MoveToTarget ||
                      her.InMineCart || her.MineCartPre != 0 || her.Grappling != 0 || her.stoneTimer > 0;
  const bool isBusy = doing == Animations::GetItem || doing == Animations::Teleport ||
                      doing == Animations::Teleporting || doing == Animations::Fishing ||
                      (isFlip(doing) && !her.Rolling) || hands::isFalling() || her.SongTimer > 0 ||
                      her.Health < 1;
  return isPlaying() && !isHeld && !isBusy && !somebodySpeaks() && !Game1::Pauser->IsPaused &&
         !Game1::Alchemyer->IsOpen && !Game1::TradingPopup->IsOpen && !Game1::FadeOut &&
         Game1::FadeAlpha < 1 && !Game1::CamController->Running;
}

void watch() {
  if (isFree()) return;
  letGo();
  // Two free checks in a row are needed, for she may be free for a moment between two pages or
  // scenes.
  for (int calm = 0; calm < 2; calm = isFree() ? calm + 1 : 0) {
    if (hands::afterEachPage && somebodySpeaks()) hands::readPage();
    if (!isPlaying() || somebodySpeaks())
      press(A);
    else if (Game1::Pauser->IsPaused)
      press(Start);
    else if (Game1::TradingPopup->IsOpen)
      press(A);
    else if (Game1::Alchemyer->IsOpen)
      press(Game1::Alchemyer->ForceHealthPotion ? A : B);
    else if (raze().CurrentAnimation == Animations::Fishing)
      hold(B, 30);
    else if (hands::lesson && raze().StopUpdating)
      playNotes(*hands::lesson);
    tick();
  }
}

void expectLesson(std::optional<Globaler::Songs> song) { hands::lesson = song; }

void playNotes(Globaler::Songs song) {
  for (const int note : std::ranges::find(songs::all, song, &songs::Song::song)->notes) {
    // Notes have their own order, with left before down, unlike facings.
    press(std::array{Up, Right, Left, Down}[note - 1]);
    tick(10);
  }
}

void equip(ItemList item) {
  if (!owns(item)) throw Stuck{"she lacks the " + std::string(ReturnItemName(item))};
  // A round in which the menu didn't open or the item wasn't found just begins again.
  while (raze().Ability[0]->ListType != item) {
    watch();
    stop();
    press(Start);
    if (!Game1::Pauser->IsPaused) continue;
    hands::turnToPage(PauseScreen::Equipment);
    for (int i = 0; i < 40 && raze().Inventory[Game1::Pauser->InventorySelection] != item; ++i) press(Right);
    press(B);
    press(Start);
  }
  waitUntil([] { return raze().Energy >= 30; }, 600);
}

bool openSettings() {
  // Everything is released first so that Start counts as a new press.
  letGo();
  tick();
  press(Start);
  if (Game1::Pauser->IsPaused) hands::turnToPage(PauseScreen::Settings);
  return Game1::Pauser->IsPaused;
}

void leaveForTitle() {
  // Expects the settings page to be open already, as openSettings leaves it.
  for (int i = 0; i < 12 && Game1::Pauser->menuSettings->settingInt != MenuSettings::Leave; ++i) press(Down);
  press(A);
  press(A);
  if (!waitUntil([] { return !isPlaying(); }, 300)) throw Stuck{"the menu doesn't let her quit"};
}

}  // namespace tale
