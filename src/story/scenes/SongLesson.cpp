/*
 * Teaches a song in three stages: demonstrate plays it note by note, letHerTry waits until she has
 * repeated it, and perform adds it to her songs and plays it out. noteIndex is shared by the first
 * two and by drawSheet, as the number of notes shown or matched so far. Update has to run
 * throughout, as it drives the tweens, the sheet and the listening. Each stage takes an action
 * that starts what follows.
 */
#include "story/scenes/SongLesson.h"

#include <algorithm>

#include "core/effects/Celebration.h"
#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/text/Dialoguer.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "framework/SpriteBatch.h"
#include "state/Achievements.h"
#include "state/Game1.h"

// The wanted song must be in songs::all, as the search result is used unchecked. result is its
// place counted from 1, worked out from song, so song has to be declared before it in the class.
SongLesson::SongLesson(Globaler::Songs wanted)
    : song(*std::find_if(std::begin(songs::all), std::end(songs::all),
                         [&](const songs::Song& known) { return known.song == wanted; })),
      result(int(&song - songs::all) + 1) {}

void SongLesson::demonstrate(Vector3 at, Action then) {
  teacher = at;
  showSheet = true;
  state = Shows;
  noteIndex = 0;
  tweener.after(0.8f, 0.8f).repeat(3).begins(this, &SongLesson::showNote).then(then);
}

// The poses are numbers from 1 to 4, one for each note, since showNote subtracts 1 to find the
// name.
void SongLesson::demonstrate(Puppet& player, std::array<int, 4> struck, Action then) {
  harpist = &player;
  poses = struck;
  demonstrate(player.getPosition(), then);
}

void SongLesson::showNote() {
  static constexpr std::string_view Poses[] = {"playHarp1", "playHarp2", "playHarp3", "playHarp4"};
  const int note = song.notes[noteIndex];
  // Without a puppet, in the plain demonstration, only sound and note appear.
  if (harpist) harpist->play(Poses[poses[noteIndex] - 1]);
  Game1::playSoundCue(songs::strings[note - 1].guitar);
  spawn<P_MusicNote>(teacher + songs::strings[0].from);
  ++noteIndex;
}

void SongLesson::takeInstrument() {
  Player& raze = *Game1::player;
  raze.stopHaunting();
  Game1::Gui->HideHud = true;  // and with it the sheet for her own tunes
  raze.CurrentAnimation = raze.ChoseGuitar ? Animations::Guitar : Animations::Accordian;
  raze.Frame = 1;
  // She stays halted until perform clears this, so a try has to lead there or be ended in another
  // way.
  raze.StopUpdating = true;
}

void SongLesson::letHerTry(Action then) {
  takeInstrument();
  state = Repeats;
  noteIndex = 0;
  played.clear();
  next = then;
}

// Of several at once the last one counts.
void SongLesson::listen() {
  Player& raze = *Game1::player;
  int note = 0;
  for (const auto& string : songs::strings) {
    if (!string.pressed()) continue;
    raze.Frame = (raze.Frame + 1) % 4;
    note = string.note;
  }
  if (note == 0) return;
  // The match grows by one and then shrinks until the last notes played equal the beginning of the
  // song. For a song 1 2 1 3 and the notes 1 2 1 2, lengths 4 and 3 fail and 2 fits, so she goes
  // on from the third note. Length 0 fits in any case, which ends the loop.
  played.push_back(note);
  // As much of the song as her last notes are: after a wrong one that may be its beginning once more.
  ++noteIndex;
  while (!std::equal(played.end() - noteIndex, played.end(), song.notes)) --noteIndex;
  // A note that fits nowhere makes no sound and starts no song.
  if (noteIndex == 0) return;
  const auto& string = songs::strings[note - 1];
  spawn<P_MusicNote>(raze.Position + string.from);
  raze.Timer = 25;
  Game1::playSoundCue(raze.ChoseGuitar ? string.guitar : string.accordion);
  if (noteIndex < int(std::size(song.notes))) return;
  // Set before the action is fired, so that a new stage begun by it isn't overwritten.
  state = Learned;
  fire(next);
}

void SongLesson::perform(Action then, int length, bool breaksOff) {
  auto& learned = Game1::Globals->Learned_Songs;
  // A song performed again is neither added nor announced twice, and achievement 15 is checked
  // when the last missing one comes in.
  if (std::find(learned.begin(), learned.end(), song.song) == learned.end()) {
    learned.push_back(song.song);
    Game1::Gui->AddGuiTicker(IngredientList::NewSong, 1);
    if (learned.size() == std::size(songs::all)) Game1::Achievementer->CheckAchievment(15);
  }
  showSheet = false;
  Player& raze = *Game1::player;
  raze.StopUpdating = false;
  raze.MusicSuccessful = result;
  // With a length of 8000 and breaksOff the timer gets 16000, and breakOff sets it to 0 after 8
  // seconds.
  raze.SongTimer = breaksOff ? 2 * length : length;
  raze.SongStartWait = 500;
  const float seconds = float(length) / 1000;
  tweener.after(0.5f).then(this, [this] { play(true); });
  // The notes start at half a second and stop one second before the end, so length has to be above
  // 1500.
  tweener.after(seconds - 1).then(this, [this] { play(false); });
  if (breaksOff) tweener.after(seconds).then(this, &SongLesson::breakOff);
  tweener.after(seconds).then(then);
}

void SongLesson::breakOff() {
  Game1::player->SongTimer = 0;
  Game1::player->ClearPlayer();
  Game1::player->lookAt(teacher);
  Game1::SwitchBGMusic();
}

void SongLesson::play(bool begins) {
  shownotes = begins;
  if (harpist) harpist->play(begins ? "playHarpForever" : "holdHarp");
}

void SongLesson::Update(GameTime time) {
  tweener.Update(time.seconds);
  // The sheet fades by 0.05 a call, so it takes 20 updates from unseen to full.
  sheetAlpha = std::clamp(sheetAlpha + (showSheet ? 0.05f : -0.05f), 0.f, 1.f);
  sheet.Update(GUI::SongSheet);
  if (showSheet) Game1::Camera->CoverFromBelow(Game1::ScreenHeight - GUI::SongSheet.Y);
  if (shownotes) floatNote(time.ms);
  if (state == Repeats) listen();
}

void SongLesson::floatNote(int ms) {
  notesTimer += ms;
  if (notesTimer <= 500) return;
  // Starting again from a random value below 100 makes the gaps vary between about 400 and 500 ms.
  notesTimer = Game1::Next(100);
  spawn<P_MusicNote>(teacher + songs::strings[Game1::Next(4)].from);
}

void SongLesson::drawSheet(SpriteBatch& batch) const {
  // The sheet gives way while there are lines of dialogue.
  if (sheetAlpha <= 0 || !Game1::Dialoger->DLines.empty()) return;
  constexpr float Middle = Game1::ScreenWidth / 2, Bottom = Game1::ScreenHeight;
  const Color colour = Color::White * sheetAlpha;
  batch.Draw(Game1::masterTileset, {.at = {Middle, Bottom - 150},
                                    .cell = {304, 656, 90, 39},
                                    .colour = colour * std::max(0.65f, sheet.visible()),
                                    .origin = {45, 20},
                                    .depth = 1});
  // During the demonstration the notes appear one by one. Afterwards the whole song is there, and
  // those she has matched use another row of pictures.
  const int shown = state == Shows ? noteIndex : int(std::size(song.notes));
  for (int i = 0; i < shown; ++i) {
    const int note = song.notes[i];
    // The second note of a song, if it is a 2, lies at Middle - 70 and Bottom - 170, with its
    // picture at 411.
    batch.Draw(Game1::masterTileset, {.at = {Middle - 130 + 60 * float(i), Bottom - 234 + 32 * float(note)},
                                      .cell = {389 + 11 * note, i < noteIndex ? 656 : 667, 11, 11},
                                      .colour = colour,
                                      .origin = {5, 5},
                                      .depth = 1});
  }
}
