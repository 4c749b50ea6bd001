#pragma once

#include <string_view>

#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Globaler.h"

// With an instrument in her hands the directions are notes, and four of them can be a song.
namespace songs {

enum Notes { Up = 1, Right, Left, Down };

inline constexpr struct {
  bool (*pressed)();
  int note;
  Vector3 from;  // where it rises
  std::string_view guitar, accordion;
} strings[] = {{Input::PressedUp, Up, {20, 44, 0}, cue::GuitarUp, cue::AccordionUp},
               {Input::PressedRight, Right, {24, 40, 0}, cue::GuitarRight, cue::AccordionRight},
               {Input::PressedLeft, Left, {20, 36, 0}, cue::GuitarLeft, cue::AccordionLeft},
               {Input::PressedDown, Down, {16, 40, 0}, cue::GuitarDown, cue::AccordionDown}};

// In the order in which they are tried. A song's result is its place here, counted from 1.
enum Results { Nothing, OpenSesame, SummonBalloon, WakeUp, CallHorse, GrandpaHint };

inline constexpr struct Song {
  Globaler::Songs song;
  int notes[4];
  int length;
  const char *accordion, *guitar;
} all[] = {{Globaler::OpenSesame, {Down, Left, Right, Down}, 10000, "KM2_Song1_Accord", "KM2_Song1_Guitar"},
           {Globaler::SummonBalloon, {Right, Down, Up, Right}, 12500, "KM2_Song3_Accord", "KM2_Song3_Guitar"},
           {Globaler::WakeUp, {Left, Left, Right, Left}, 10000, "KM2_Song2_Accord", "KM2_Song2_Guitar"},
           {Globaler::CallHorse, {Right, Down, Down, Right}, 6500, "KM2_Song4_Accord", "KM2_Song4_Guitar"},
           {Globaler::GrandpaHint, {Down, Left, Right, Up}, 11000, "KM2_Song5_Accord", "KM2_Song5_Guitar"}};

}  // namespace songs
