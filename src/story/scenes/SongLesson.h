#pragma once

#include <array>
#include <vector>

#include "core/player/Songs.h"
#include "core/ui/Pane.h"
#include "framework/Tweener.h"

class Puppet;
class SpriteBatch;

// Somebody teaches her a song: he plays it note by note, she repeats it, and then it is heard whole. The
// scene that has one updates it and draws its sheet over the picture.
class SongLesson {
 public:
  explicit SongLesson(Globaler::Songs);

  void demonstrate(Vector3 teacher, Action then);  // he whistles
  void demonstrate(Puppet& harpist, std::array<int, 4> poses, Action then);
  void letHerTry(Action then);  // again and again, until it is right
  // Now she knows it, and plays it for so many milliseconds. If she breaks off then, it does nothing.
  void perform(Action then, int length = 10000, bool breaksOff = false);
  static void takeInstrument();

  void Update(GameTime);
  void drawSheet(SpriteBatch&) const;

 private:
  enum States { Idle, Shows, Repeats, Learned };

  void showNote();
  void listen();
  void play(bool begins);
  void breakOff();
  void floatNote(int ms);

  const songs::Song& song;
  int result;  // what the heroine calls it
  Tweener tweener;
  Vector3 teacher;
  Puppet* harpist = nullptr;
  std::array<int, 4> poses{};
  States state = Idle;
  int noteIndex = 0;        // notes shown or repeated so far
  std::vector<int> played;  // by her
  bool showSheet = false;
  float sheetAlpha = 0;
  Pane sheet;
  bool shownotes = false;  // they float from him
  int notesTimer = 0;
  Action next;
};
