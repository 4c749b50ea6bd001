#pragma once

#include <string_view>

#include "framework/Action.h"
#include "framework/Kind.h"
#include "framework/Values.h"

class Globaler;
class Player;

// What the people of the land say, and what the end of a line sets off.
namespace DialogLibrary {

inline Action completion;                             // the one step that waits for the end of a line,
inline constexpr std::string_view AwaitedLine = "f";  // which has this event

// The event of a line that has been read; the choice counts the answers from 1, 0 where nothing was asked.
void LineTrigger(std::string_view event, int choice);

// Somebody speaks: the number of his talk chooses the lines, by the state of the story. `id` is the number of
// his looks, -1 for an actor of a scene.
void NPC_RunLine(int id, int talk, Vector2 at);
inline void RunLine(int talk) { NPC_RunLine(-1, talk, {}); }

}  // namespace DialogLibrary

// Both get the state of the story and the heroine: `story` and `raze`.
using TalkScript = void(Globaler& story, Player& raze);
using EventScript = void(int choice, Globaler& story, Player& raze);

// LINE_EVENT(giveLetter) { ... } says what the event "giveLetter" does; `choice` is the answer.
#define LINE_EVENT(name)                                                                  \
  static EventScript event_##name;                                                        \
  static const Named<EventScript> lineEvent_##name(#name, &event_##name);                 \
  static void event_##name([[maybe_unused]] int choice, [[maybe_unused]] Globaler& story, \
                           [[maybe_unused]] Player& raze)

// TALK(199) { ... } lets whoever has this talk say something.
#define TALK(number)                                                       \
  static TalkScript talk_##number;                                         \
  static const Named<TalkScript> talkOf_##number(#number, &talk_##number); \
  static void talk_##number([[maybe_unused]] Globaler& story, [[maybe_unused]] Player& raze)
