/*
 * Runs a race in which one flag at a time has to be reached before the clock is down. start resets
 * the counters, and Update then moves the clock, checks her distance to the flag and leads to one
 * of two ends: win, or the time-up part of runDown. The number of flags reached is also the index
 * of the flag that stands now. Nothing moves or is drawn unless the shared state is 1.
 */
#include "story/scenes/games/FlagRace.h"

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/text/Post.h"
#include "core/text/TextBox.h"
#include "core/ui/GUI.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"
#include "state/Game1.h"
#include "state/SoundControl.h"

namespace flagRace {

constexpr int Gone = -3999;  // the clock has left the screen
constexpr int ClockWidth = 248;

}  // namespace flagRace

FlagRace::FlagRace(Course course, int& state) : course(std::move(course)), state(state) {
  if (state == 1) state = 0;  // she left in the middle of it
}

// The count must be 0 before puff, which puts its smoke at the current flag.
void FlagRace::start() {
  state = 1;
  TimerTimer = course.time;
  flagCount = flagTimer = 0;
  pooflastflag = false;
  Game1::playSoundCue("poof");
  Game1::SwitchBGMusic("KM2_MiniGame", 0.02f, 1);
  puff();
}

void FlagRace::Update(int ms) {
  if (state != 1) return;
  clock.Update(clockTag(flagRace::ClockWidth));
  // Zero means that no prize is due. The last flag sets 500, so the win follows about half a
  // second later, and win sets it back to 0 so that it happens once.
  if (flagTimer > 0 && (flagTimer += ms) > 1000) return win();
  if ((flagFrameTimer += ms) > 80) {
    flagFrameTimer = 0;
    flagFrame = (flagFrame + 1) % 4;
  }
  // hasAllFlags has to be asked first: after the last flag the count is one past the end of the
  // list, and flag() would read outside it.
  if (!hasAllFlags() && TimerTimer >= 0 && (flag() - Game1::player->PositionV2()).Length() < 32) reach();
  if (TimerTimer >= flagRace::Gone) runDown(ms);
}

void FlagRace::reach() {
  ++flagCount;
  Game1::playSoundCue("poof");
  if (hasAllFlags())
    flagTimer = 500;
  else
    puff();
}

// Counts on below zero, so that the clock stays on screen for a while. With all flags reached the
// time can no longer be lost.
void FlagRace::runDown(int ms) {
  TimerTimer -= ms;
  if (TimerTimer >= 0 || hasAllFlags() || pooflastflag) return;
  pooflastflag = true;
  puff();
  end();
  Game1::Dialoger->AddLine(course.timeUp);
  // Jumps to -3900, so about 100 ms more of race time take the clock off the screen.
  TimerTimer = flagRace::Gone + 99;
}

void FlagRace::win() {
  flagTimer = 0;
  end();
  Player& raze = *Game1::player;
  // Shifts the view half the way from her to the host.
  raze.CamOffset = (lying(faceHost(course.host)) - raze.PositionV2()) * 0.5f;
  Game1::Dialoger->AddLine(course.won, course.prize);
}

void FlagRace::end() {
  Game1::SControl->playSounds({cue::Bell, cue::Bell, cue::Bell, cue::Bell}, {0, 100, 100, 100}, false);
  Game1::SwitchBGMusic("KM2_Festival", 0.02f, 1);
}

void FlagRace::puff() const { spawn<SmokePuff>(Vector3{flag().X, 24, flag().Y}); }

void FlagRace::Draw(SpriteBatch& batch) {
  if (state != 1 || TimerTimer <= 0 || hasAllFlags()) return;
  batch.Draw(Game1::masterTileset, {.at = flag(),
                                    .cell = {736 + 16 * flagFrame, 304, 16, 16},
                                    .origin = {8, 12},
                                    .depth = flag().Y + 0.431f});
}

void FlagRace::drawClock(SpriteBatch& batch) {
  if (state != 1 || TimerTimer < flagRace::Gone) return;
  constexpr int Middle = Game1::ScreenWidth / 2;
  const Color colour = Color::White * (Game1::Gui->HudOpacity * clock.visible());
  const int down = post::hasClock() ? 56 : 0;  // below the parcel's
  Rectangle tag = clockTag(flagRace::ClockWidth);
  tag.Y += down;
  drawTag(batch, tag, colour);
  batch.Draw(Game1::masterTileset, {.at = {Middle - 6, 80 + down},
                                    .cell = {736, 320, 16, 16},
                                    .colour = colour,
                                    .origin = {8, 6},
                                    .scale = 3});
  const auto write = [&](const std::string& text, int x) {
    batch.DrawString(Game1::font0b, text,
                     {.at = {float(Middle + x), float(66 + down)}, .colour = colour, .scale = 2});
  };
  // Below zero it shows 0. 45000 gives 0:45 and 9999 gives 0:09; the minute is fixed text, so a
  // course has to stay under 60000 ms.
  const int seconds = std::max(TimerTimer, 0) / 1000;
  // It blinks in the last five seconds.
  if (TimerTimer > 4999 || Game1::OneSecondTimer > 299)
    write((seconds < 10 ? "0:0" : "0:") + std::to_string(seconds), -104);
  // A count of two digits starts further left, as it is wider.
  write(std::to_string(flagCount) + "/" + std::to_string(flags()), flagCount < 10 ? 32 : 20);
}
