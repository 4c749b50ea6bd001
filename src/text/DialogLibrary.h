#pragma once

#include <string_view>

#include "framework/Action.h"
#include "framework/Kind.h"
#include "framework/Values.h"

// What the people of the land say, and what the end of a line sets off.
namespace DialogLibrary {

inline Action completion;  // the one step that waits for the end of a line

// The event of a line that has been read; the choice counts the answers from 1, 0 where nothing was asked.
void LineTrigger(std::string_view event, int choice);

// Somebody speaks: the number of his talk chooses the lines, by the state of the story. `id` is the number of
// his looks, -1 for an actor of a scene.
void NPC_RunLine(int id, int talk, Vector2 at);

}  // namespace DialogLibrary

// LINE_EVENT(giveLetter) { ... } says what the event "giveLetter" does; `choice` is the answer.
#define LINE_EVENT(name)                                                          \
  static void event_##name(int choice);                                           \
  static const Named<void(int)> lineEvent_##name(#name, &event_##name);           \
  static void event_##name([[maybe_unused]] int choice)

// TALK(199) { ... } lets whoever has this talk say something. `id` and `at` are the speaker's.
#define TALK(number)                                                              \
  static void talk_##number(int id, Vector2 at);                                  \
  static const Named<void(int, Vector2)> talkOf_##number(#number, &talk_##number); \
  static void talk_##number([[maybe_unused]] int id, [[maybe_unused]] Vector2 at)
